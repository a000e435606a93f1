// Creatures of the hot springs, white with lime.
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// What falls on the snail's shell does little; its foot is soft.
double blunt(Creature &c, const Impact &hit) {
  // Height grows downwards, so a point 2 or more below the centre is the foot and takes the full
  // blow, as the whole snail does when the hit is charged. The dust and the .4 are left for the
  // shell.
  if (hit.charged || hit.at.y >= c.pos.y + 2) return 1;
  PFX::dust(*c.parent(), hit.at, "#f0ece0", 3, 30);
  return .4;
}
Canvas snail(const Glimpse &m) {
  Color foot = "#8a8a7c";
  Sketch s(60, 20, 20);
  for (int i : {1, 0}) {
    Vec2 tip{-21. + 4 * i, -7 + 1.5 * m.wave(i) + i};
    s.line({{-15. + 2 * i, 3}, tip}, i ? darken(foot, .2) : foot, 2).spot(tip, 1.6, INK);
  }
  s.slab({{-20, 4}, {-16, 1}, {-8, 2}, {10, 4}, {17 + m.wave(), 8}, {16, 10}, {-18, 10}, {-20, 8}}, foot, .65);
  s.ball({2, -3}, {12, 11}, m.color, .56);
  Ramp r = hide_ramp(m.color);
  for (int i = 0; i < 40; i++) { // the coil
    // The angle makes almost 2.3 turns while the radius shrinks from 10 to about 1.2, all in 40
    // single dots.
    double k = i / 40., a = -.6 + k * 2.3 * TAU;
    s.mark(Vec2{2, -2} + polar(a, 10 * (1 - .9 * k)) * Vec2{1, .92}, r[1]);
  }
  return s.line({{-5, -10}, {0, -12}}, lighten(m.color, .6)).line({{12, 3}, {13, 6}}, r[2]).mark({-19, 6}, INK);
}

Canvas darter(const Glimpse &m) {
  double bob = m.wave();
  Sketch s(60, 0, 18);
  // tip comes by value, so flattening it here leaves the caller's point alone. On odd steps a tip
  // at -8 goes to -2.4, which makes the beat.
  auto wing = [&](double from, Vec2 tip, double shade) {
    tip.y *= m.step % 2 ? .3 : 1;
    s.leaf({from, -1 + bob}, tip + Vec2{0, bob - 1}, 3.5, "#cfe4f4", shade);
  };
  // The far pair goes in before the body and the near pair after it, with a higher shade; this
  // order puts the body between them.
  wing(2, {15, -8}, .35), wing(-1, {-5, -12}, .35);
  s.limb({{-4, bob}, {4, bob}, {18, 2 + bob}}, {5, 3, 2}, m.color);
  for (int x : {5, 9, 13}) s.mark({x, bob + 1}, INK).mark({x, bob}, INK);
  s.line({{17, 2 + bob}, {20, 3 + bob}}, "#18344e", 2);
  wing(1, {11, -12}, .8), wing(-3, {-11, -10}, .8);
  return s.ball({-8, bob}, {3.6, 3.4}, lighten(m.color, .2)).eye({-9, bob}, "#e8fbff");
}

const Volley PELLETS{.range = 380,
  .reload = 2.4,
  .n = 5,
  .fan = .12,
  .speed = 250,
  .shot = {.lifetime = 1.8, .color = "#e8e4d4", .radius = 2.5},
  .at = {0, -10},
  .mark = {0, -10},
  .snd = {"splash", -10, 1.6}};
Canvas lily(const Glimpse &m) { // arms of stone on a jointed stalk
  Sketch s(52, 26, 24);
  Color stalk = "#b0b09a";
  for (int side : {-1, 1}) s.leaf({0, 11}, {side * 11., 7}, 5, darken(stalk, .15), .6);
  for (int y = 12; y > -4; y -= 3) s.ball({.8 * std::sin(.5 * y) + .4 * m.wave(), y}, {3.2, 1.9}, stalk, .62);
  double spread = .17 + .09 * m.ready;
  // Outer arms first and the upright one (i = 3) last, so the middle overlaps the sides.
  for (int i : {0, 6, 1, 5, 2, 4, 3}) {
    double a = (i - 3) * spread;
    std::vector<Vec2> arm{{0, -4}};
    // The bend factor grows from .8 to 1.7 along the arm, so it curls outwards towards the tip.
    // For i = 6 at m.ready 2, a is 1.05 and the last piece leans about 1.8 radians from upright,
    // past level.
    for (int k = 1; k < 5; k++) arm.push_back(arm.back() + polar(-PI / 2 + a * (.5 + .3 * k), 4));
    s.limb(arm, {4, 4, 3.5, 3, 2}, lighten(m.color, .04 * (i % 3)));
    for (size_t k = 2; k < 5; k++) s.mark(arm[k] + Vec2{i < 3 ? -2. : 2., 0}, darken(m.color, .2));
  }
  return s.dome({0, -2}, {6, 6}, m.color, .6).eye({-1, -4}, "#d8a83a");
}

const Rows<Kind> kinds{{"lime_snail", &CRAWLER, 7, {30, 20}, "#e0dcc8",
                         {.speed = 34, .rushes = false, .draw = painted<snail>, .hit_factor = blunt}},
  {"spring_darter", &FLYER, 2, {26, 8}, "#3a8ad8", {.draw = painted<darter>}},
  {"stone_lily", &SPITTER, 5, {22, 26}, "#e8e4d4", {.tall = 34, .volley = &PELLETS, .draw = painted<lily>}}};
const Rows<CreatureSet> set{{"hvergel",
  {{'E', "lime_snail"}, {'F', "spring_darter"}, {'G', "stone_lily"}, {'H', "burr_hopper"}, {'I', "pitcher_vine"},
    {'M', "hedgeback"}}}};
} // namespace
