// The vineyards at dusk.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// Three flecks leave together and spread out: k runs 0 to 2, giving throwing speeds of 340, 370
// and 400 and a sideways push of -50, 0 and 50. The 800 and 380 passed to thrown repeat the fall
// and range given here, so change them in pairs.
const Volley SPITTLEBUG_SHOTS{.range = 380,
  .reload = 2.3,
  .n = 3,
  .way =
    [](Creature &, Vec2 to, int k) {
      return thrown(to, 340 + 30 * k, 800, 380) + Vec2{50. * (k - 1), 0};
    },
  .shot = {.lifetime = 2.2, .color = "#f0f0e8", .radius = 5, .fall = 800},
  .at = {0, -8},
  .snd = {"splash", -10, 1.6}};

constexpr Anatomy STARLING = "glider color #1a2620 belly #3a4a40 glow #e0ffe0 wing_color #2a4038 w 38 h 28 len 6 "
                             "tall 3.5 span 13 wings fin head beak tail barb dangle 1 mottle .6 seed 71";

Canvas mantis(const Glimpse &m) {
  Sketch s(56, 34);
  // The mantis faces left, so smaller x is forward. The head sinks half a pixel with each ready
  // step.
  Vec2 shoulder{-5, -8}, head{-8, -16. + .5 * m.ready};
  s.legs({2, 8}, 4, m, m.color, 2.5, 4)
    .limb({{13, 8}, {4, 4}, shoulder}, {7, 8, 5}, m.color)
    .leaf({0, 0}, {19, 9}, 7, lighten(m.color, .12));
  // The foreleg reaches out in a leap and already at the end of the wind-up; otherwise it stays
  // folded against the chest.
  if (m.air || m.ready > 2)
    s.limb({shoulder, {-14, -13}, {-22, -7}}, {3, 4, 2}, lighten(m.color, .15))
      .line({{-15, -12}, {-22, -6}}, "#e8f0c0");
  else
    s.limb({shoulder, {-14, -3}, {-11, -12}}, {3, 4, 2}, lighten(m.color, .15))
      .line({{-14, -3}, {-11, -11}}, "#e8f0c0");
  s.limb({shoulder, head}, {4, 4}, m.color)
    .slab({head + Vec2{-6, -4}, head + Vec2{5, -4}, head + Vec2{-2, 5}}, m.color, .65);
  return s.line({head + Vec2{-3, -4}, head + Vec2{-9, -10}}, m.color)
    .eye(head + Vec2{-4, -2}, "#ffe070")
    .eye(head + Vec2{3, -2}, "#ffe070");
}
Canvas spittlebug(const Glimpse &m) {
  Sketch s(44, 22);
  double up = m.ready;
  // The bug comes first and the foam over it, so only its upper part shows, rising a pixel with
  // each ready step.
  s.slab({{-6, 4}, {-8, -7 - up}, {-1, -11 - up}, {5, 2}}, m.color).eye({-4, -7 - up}, "#ff5a3a");
  for (int i = 0; i < 9; i++) {
    // Nine bubbles stand 40 degrees apart on a flat ring, which turns .15 rad with each step, so
    // the foam seethes.
    Vec2 at = Vec2{1, 5} + polar(TAU * i / 9 + .15 * m.step) * Vec2{9, 4};
    // The remainder is taken after the product, so the radii go 3.5, 4.5, 5.5 and then repeat.
    s.ball(at, Vec2{1, 1} * (3.5 + i * 7 % 3), "#eef0e4", .75).mark(at - Vec2{1, 2}, "#ffffff");
  }
  return s.ball({0, 5}, {6, 5}, "#eef0e4", .8).mark({-2, 2}, "#ffffff");
}
Canvas vine_weevil(const Glimpse &m) {
  Sketch s(56, 18);
  s.legs({-6, 1, 8}, 3, m, m.color, 2, 3).limb({{-9, 1}, {-15, 3}, {-19, 8}}, {5, 3, 2.5}, m.color);
  s.line({{-14, 1}, {-17, -4}, {-22, -3}}, "#8a7a60").ball({4, -1}, {12, 8.5}, m.color).ball({-9, 0}, {5, 5}, m.color);
  // Odd spots sit 4 px lower than even ones, which makes a zigzag along the back.
  for (int i = 0; i < 5; i++) s.spot({-3 + 3.5 * i, -4. + i % 2 * 4}, 1.2, "#e0b040");
  return s.eye({-10, -1}, "#e0b040");
}

// Only the spittlebug has a volley; the others rely on the shared behaviour named in their row.
const Rows<Kind> kinds{{"mantis", &HOPPER, 5, {22, 34}, "#6aa04a", {.draw = painted<mantis>}},
  {"spittlebug", &SPITTER, 4, {26, 22}, "#6a8a3a", {.volley = &SPITTLEBUG_SHOTS, .draw = painted<spittlebug>}},
  {"starling", &FLYER, 3, {24, 12}, "#1e2a24", {.swoops = true, .draw = shown<STARLING>}},
  {"vine_weevil", &CRAWLER, 6, {30, 18}, "#2a2422", {.speed = 50, .draw = painted<vine_weevil>}}};
const Rows<CreatureSet> set{
  {"evenfall", {{'E', "vine_weevil"}, {'F', "starling"}, {'G', "spittlebug"}, {'H', "mantis"}}}};
} // namespace
