// Ships among the worlds: the expedition's, the white fleet's, the explorer's own.
#include "game/fx/planet_disc.hpp"
#include "game/fx/ship_art.hpp"
#include "game/story/hulls.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr Color HULL = "#e6e9ee", SHADE = "#6a7280", JET = "#7ab8ff", AIR{.5, .9, 1};

Canvas paint_ice(const int *r) { return Canvas(ice_world(*r)); }
Canvas paint_fire(const int *r) { return Canvas(fire_world(*r)); }
Canvas paint_jungle(const int *r) { return Canvas(jungle_world(*r)); }
Canvas paint_huginn(const int *k) { return Canvas(huginn(k[0], k[1])); }

Texture vessel(const View &v, int length) { return sprite("huginn", {length, v.turn(8, 3)}, paint_huginn); }

// The jungle world so near that it fills the lower half.
void verdant(const View &v, Vec2 at) {
  v.light(at, {230, 230}, fade(AIR, .5)).pic(sprite("jungle_world", {170}, paint_jungle), at);
}

void science_vessel(const View &v) {
  double sway = std::round(5 * std::sin(.5 * v.t));
  v.pic(sprite("ice_world", {18}, paint_ice), {-230, -90});
  v.pic(sprite("fire_world", {22}, paint_fire), {240, -80});
  v.light({-44, 114}, {64, 64}, fade(AIR, .5)).pic(sprite("jungle_world", {40}, paint_jungle), {-44, 114});
  v.pic(vessel(v, 300), {sway, 0});
  if (v.cutscene != "blockade") return;

  double k = clamp(v.t / 4, 0, 1); // a shuttle comes up to its belly
  Pen p = v.here(Vec2{sway - 20, 0} + mix(Vec2{-70, 70}, Vec2{0, 40}, QUAD_OUT(k)));
  p.rect({-7, -2, 14, 5}, "#c8ccd4").rect({-7, -2, 14, 1}, "#eef0f4").rect({-7, 3, 14, 1}, SHADE);
  p.rect({4, -1, 3, 2}, JET).rect({-5, 4, 10, 1}, "#3a6ad0");
  if (k < 1 && v.turn(12, 2) == 0) p.rect({-9, 0, 2, 1}, JET).rect({-1, 5, 2, 2}, fade(JET, .7));
}

void jungle_planet(const View &v) { verdant(v, {0, 150}); }

void capital_ship(const View &v) {
  Vec2 at{-340 + std::floor(6 * min(v.t, 10)), -84};
  v.d->pic(sprite("flagship", {}, paint_flagship), at);
  for (int i = 0; i < 9; i++) {
    double x = 80 + 46 * i;
    Vec2 lamp = floor(at + Vec2{x, 64 + .012 * x});
    bool lit = std::sin(4 * v.t + i) > 0;
    if (lit) v.rect({lamp.x - 1, lamp.y - 1, 5, 5}, {1, .3, .3, .3});
    v.rect({lamp, Vec2{3, 3}}, lit ? Color("#ff5a5a") : "#6a1a1a");
  }

  if (v.cutscene == "rift_opened") { // somebody leaves, with the key
    double k = min(v.t, 6), pulse = .5 + .5 * std::sin(5 * v.t);
    Pen p = v.here({40 + 14 * k, 20 + 9 * k});
    v.light(p.at, {22, 16}, fade(TEAL, .35 + .25 * pulse));
    p.rect({-3, -2, 9, 5}, HULL).rect({-3, -2, 9, 1}, {}).rect({-3, 2, 9, 1}, "#9aa2ae").rect({6, -1, 2, 3}, "#c8ccd4");
    p.rect({1, 0, 2, 1}, mix(TEAL, {}, pulse)).rect({-5, -1, 2, 3}, fade(JET, .8));
  } else if (v.cutscene == "blockade") {
    v.pic(vessel(v, 70), {130, 80});
  } else {
    Vec2 rift{200, 70};
    v.ring(rift, 26, fade("#a070ff", .25), 3)
      .ring(rift, 26, fade("#c8b0ff", .8))
      .ring(rift, 20, {.02, .01, .05, .6}, 10);
    for (int i = 0; i < 4; i++) {
      Pen p = v.here({110 + 34 * i, 52 + 22 * (i % 2)});
      p.rect({0, 0, 14 - i, 3}, "#d8dce4").rect({0, 3, 14 - i, 1}, "#8a92a0").rect({-2, 1, 2, 1}, fade(JET, .7));
    }
  }
}

void explosion(const View &v) {
  double k = min(v.t, 6);
  Texture ship = vessel(v, 300);
  double w = ship.w(), h = ship.h(), cut = std::floor(.48 * w);
  auto half = [&](double from, double to, Vec2 drift, double turn) { // about its end at the cut
    v.d->place(floor(Vec2{cut - w / 2, 0} + drift * k), std::round(turn * k / .02) * .02);
    v.d->part(ship, {from, 0, to - from, h}, {from - cut, -h / 2, to - from, h}, {1, .85, .75}).place();
  };
  half(0, cut, {-9, 2}, -.035);
  half(cut, w, {7, -1.5}, .025);
  v.light({}, {150, 120}, fade(FIRE, max(.8 - .3 * v.t, .12)));
  v.pic(sprite("blast", {min(int(8 * v.t), BLAST_FRAMES - 1)}, paint_blast));
}

void skidbladnir_flight(const View &v) {
  double k = min(v.t, 8);
  verdant(v, {-250 - 4 * k, 230 + 6 * k});
  v.pic(skid_flight(v, 200), {-90 + 26 * k, 50 - 13 * k});
}

const Rows<Tableau> here{
  {"science_vessel", science_vessel},
  {"jungle_planet", jungle_planet},
  {"capital_ship", capital_ship},
  {"explosion", explosion,
    {{.tex = "ember",
      .amount = 40,
      .lifetime = 2,
      .radius = 30,
      .spread = 180,
      .speed = {60, 220},
      .damping = {30, 60},
      .colors = {{}, "#ffe080", FIRE, {.66, .23, .06, .6}, {.23, .1, .06, 0}}}}},
  {"skidbladnir_flight", skidbladnir_flight, {STREAKS}},
};
} // namespace
