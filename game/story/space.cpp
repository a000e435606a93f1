// Ships among the worlds: the expedition's, the white fleet's, the explorer's own.
#include "game/fx/ship_art.hpp"
#include "game/story/hulls.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr Color HULL = "#e6e9ee", SHADE = "#6a7280", JET = "#7ab8ff", AIR{.5, .9, 1};

Canvas paint_huginn(const int *k) { return Canvas(huginn(k[0], k[1])); }

Texture vessel(const View &v, int length) { return sprite("huginn", {length, v.turn(8, 3)}, paint_huginn); }

Canvas paint_air(const int *r) {
  // The air is thicker round a larger world: 7 pixels for a radius of 40, 21 for 170. Below the
  // rim the formula goes on rising, so the disc has to be drawn over it, as planet does.
  int high = *r / 9 + 3, m = *r + high;
  return Canvas(paint(2 * m + 1, 2 * m + 1, [=, r = *r](int x, int y) {
    double up = (std::hypot(x - m, y - m) - r) / high;
    return fade(AIR, up > 1 ? 0 : std::floor(7 * (1 - up) * (1 - up) + PIX::dither(x, y)) / 9);
  }));
}
void planet(const View &v, Vec2 at, int r) { // in its air
  v.pic(sprite("air", {r}, paint_air), at).pic(jungle_disc(r), at);
}

void science_vessel(const View &v) {
  // Whole pixels, and used again for the shuttle below, which thereby stays in step with the
  // vessel that it approaches.
  double sway = std::round(5 * std::sin(.5 * v.t));
  v.pic(ice_disc(18), {-230, -90});
  v.pic(fire_disc(22), {240, -80});
  planet(v, {-44, 114}, 40);
  v.pic(vessel(v, 300), {sway, 0});
  if (v.cutscene != "blockade") return;

  // Four seconds from the lower left to a spot under the hull. QUAD_OUT slows it down toward the
  // end, and at a k of 1 its jets go out.
  double k = clamp(v.t / 4, 0, 1); // a shuttle comes up to its belly
  Pen p = v.here(Vec2{sway - 20, 0} + mix(Vec2{-70, 70}, Vec2{0, 40}, QUAD_OUT(k)));
  p.rect({-7, -2, 14, 5}, "#c8ccd4").rect({-7, -2, 14, 1}, "#eef0f4").rect({-7, 3, 14, 1}, SHADE);
  p.rect({4, -1, 3, 2}, JET).rect({-5, 4, 10, 1}, "#3a6ad0");
  if (k < 1 && v.turn(12, 2) == 0) p.rect({-9, 0, 2, 1}, JET).rect({-1, 5, 2, 2}, fade(JET, .7));
}

void jungle_planet(const View &v) {
  // Moves planet and temple down together by 40 pixels in ten seconds, so the rings stay on their
  // place on the ground.
  double sinks = std::floor(4 * min(v.t, 10));
  Vec2 temple{-34, 34 + sinks}; // somewhere down there a stone hums
  planet(v, {0, 150 + sinks}, 170);
  for (int i = 0; i < 3; i++) {
    // Three rings a third of a cycle apart, growing from 6 to 106 pixels in three seconds. They
    // fade to nothing just before they start again.
    double k = mod(v.t / 3 + i / 3., 1.);
    for (int a = 0; a < 80; a++)
      v.dot(temple + polar(TAU * a / 80) * Vec2{1, .55} * (6 + 100 * k), fade(TEAL, .9 * (1 - k)));
  }
  v.light(temple, {18, 14}, fade(TEAL, .5 + .3 * std::sin(4 * v.t))).rect({temple, Vec2{2, 2}}, {});
}

void capital_ship(const View &v) {
  Vec2 at{-340 + std::floor(6 * min(v.t, 10)), -84};
  // Lit before the flagship is drawn, so that the hull covers the part of the glow that reaches
  // over it.
  for (int y : {56, 78, 100}) v.light(at + Vec2{2, y}, {60, 22}, fade(JET, .5 + .1 * std::sin(11 * v.t + y)));
  v.d->pic(sprite("flagship", {}, paint_flagship), at);
  for (int i = 0; i < 9; i++) {
    double x = 80 + 46 * i;
    // The row of lamps drops by .012 a pixel along the hull. Neighbours are one radian apart in
    // the sine below, so the light seems to run along them.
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
    constexpr Vec2 PREY{130, 80}; // held in its lights
    // The hangar moves with the flagship while the prey stays where it is, so the beams are drawn
    // anew from both ends. The narrow one lies within the wide one and makes a brighter core.
    Vec2 hangar = at + Vec2{256, 118};
    v.pic(vessel(v, 70), PREY);
    for (double half : {26., 17.})
      v.poly(
        {hangar - Vec2{6, 0}, hangar + Vec2{6, 0}, PREY + Vec2{30, -half}, PREY + Vec2{-10, half}}, {.8, .92, 1, .1});
  } else {
    constexpr Vec2 RIFT{236, 74}; // still a slit, with light behind it
    v.light(RIFT, {40, 52}, fade("#8a5aff", .4 + .06 * std::sin(2 * v.t))).light(RIFT, {12, 30}, fade("#d8c0ff", .6));
    for (int y = -22; y <= 22; y++) {
      // The slit shifts sideways in steps, since y / 4 is a whole number; it rounds toward zero,
      // so the seven rows round the middle share one step. Dividing by 23 leaves a little width at
      // the tips, row 22.
      double half = 3.2 * (1 - abs(y) / 23.), x = RIFT.x + 2 * (PIX::noise(y / 4, 3, 11) - .5) * 4;
      v.rect({std::round(x - half), RIFT.y + y, std::round(2 * half) + 1, 1}, "#efe4ff");
    }
    for (int i = 0; i < 4; i++) {
      Pen p = v.here({84 + 32 * i, 74});
      p.rect({0, 0, 14 - i, 3}, "#d8dce4").rect({0, 3, 14 - i, 1}, "#8a92a0").rect({-2, 1, 2, 1}, fade(JET, .7));
    }
  }
}

// Half of the vessel, torn off in the middle: its engines are dead, and its edge still glows.
Canvas paint_wreck(const int *bow) {
  Canvas c(huginn(300, 0));
  int w = c.width, cut = int(.48 * w);
  for (int y = 0; y < c.height; y++) {
    int edge = cut + int(16 * PIX::snoise(y, 3, 44, 5)) - 8;
    for (int x = 0; x < w; x++) {
      // Counts pixels from the torn edge into the half that is kept, so one formula serves both.
      // Below zero lies the other half, which is cleared; from 0 to 6 the hull goes from yellow
      // through orange to charred.
      int inside = *bow ? x - edge : edge - x;
      if (inside < 0 || x < 42)
        c.set_px(x, y, Rgba{});
      else if (c.filled(x, y) && inside < 7)
        c.set_px(x, y, inside < 2 ? Color("#ffd27a") : inside < 4 ? Color("#e8641c") : "#3a1c18");
    }
  }
  return c;
}

void explosion(const View &v) {
  double k = min(v.t, 6);
  for (int bow : {0, 1}) { // each turns about its end at the cut
    Texture half = sprite("wreck", {bow}, paint_wreck);
    // Must be the same .48 as in paint_wreck. Both halves keep the full size of the vessel, so
    // this point is the tear in either.
    Vec2 cut{std::floor(.48 * half.w()), half.h() / 2};
    Vec2 drift = (bow ? Vec2{7, -1.5} : Vec2{-9, 2}) * k;
    // Places the origin on the tear and draws the picture back from it, which makes the half turn
    // about its broken end. Turning goes in steps of .02: after one second .025 becomes .02.
    v.d->place(floor(Vec2{cut.x - half.w() / 2, 0} + drift), std::round((bow ? .025 : -.035) * k / .02) * .02);
    v.d->pic(half, -cut, {1, .85, .75}).place();
  }
  double flicker = .85 + .15 * std::sin(17 * v.t) * std::sin(7.3 * v.t);
  // The flash sinks from .9 to .25 in a little over two seconds and then stays there. Two sines of
  // unrelated speed keep the flicker from looking regular.
  v.light({}, {190, 140}, fade(FIRE, max(.9 - .3 * v.t, .25) * flicker));
  v.pic(sprite("blast", {min(int(8 * v.t), BLAST_FRAMES - 1)}, paint_blast));
  v.light({}, {50, 44}, fade(FIRE, .5 * flicker));
}

void escape_pod(const View &v) {
  constexpr Vec2 CLOUD{-202, -77};
  double k = min(v.t, 6);
  planet(v, {0, 190}, 170);
  v.light(CLOUD, {90, 80}, fade(FIRE, .3 + .1 * std::sin(9 * v.t)));
  v.pic(sprite("blast", {13}, paint_blast), CLOUD, 0, {1, 1, 1, .9}, .5);
  for (int i = 0; i < 6; i++) v.rect({floor(CLOUD + polar(1.1 * i + .3, 20 + k * (4 + i))), Vec2{2, 1}}, "#c8ccd4");
  for (int i = 0; i < 3; i++) { // the others, to be counted for as long as one looks
    // Their speeds differ, 24, 33 and 42 pixels a second to the right, so the three draw apart
    // instead of moving as a block.
    Vec2 at = floor(CLOUD + Vec2{30 + (24 + 9 * i) * k, 14 * i - 20 + (5 * i - 3) * k});
    v.line(at - Vec2{10, 2 * i - 2}, at, fade(FIRE, .8))
      .rect({at, {3, 3}}, HULL)
      .rect({at + Vec2{1, 1}, {1, 1}}, "#3fc1ff");
  }
  Vec2 pod{-150 + 34 * k, -80 + 17 * k};
  v.light(pod - Vec2{14, 7}, {60, 46}, fade(FIRE, .45))
    .pic(sprite("pod", {v.turn(10, 3)}, paint_pod), pod - Vec2{19, 10});
}

void skidbladnir_flight(const View &v) {
  double k = min(v.t, 8);
  planet(v, {-250 - 4 * k, 230 + 6 * k}, 170);
  // Goes 26 to the right and 13 up each second, just against the direction of STREAKS. The lights
  // behind it step back by the same slope, so trail, streaks and course lie on one line.
  Vec2 ship{-90 + 26 * k, 50 - 13 * k};
  for (int i = 0; i < 6; i++) // the way that it has come
    v.light(ship + Vec2{-104 - 26 * i, 2 + 13 * i}, {40 - 5 * i, 14 - i}, fade(TEAL, .5 - .08 * i));
  v.pic(skid_flight(v, 200), ship);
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
  {"escape_pod", escape_pod, {STREAKS}},
  {"skidbladnir_flight", skidbladnir_flight, {STREAKS}},
};
} // namespace
