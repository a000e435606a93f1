// Cut stones that learned to walk.
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color SHINE = "#fff0a0";
// With no way of its own, this volley leaves its aim to fan and speed. At 300 px/s for 1.6 s a
// shot gets 480 px, a little beyond the range at which it is fired.
const Volley LENS_BLOOM_SHOTS{.range = 440,
  .reload = 2.4,
  .n = 3,
  .fan = .25,
  .speed = 300,
  .shot = {.lifetime = 1.6, .color = SHINE},
  .at = {0, -14},
  .snd = {"enemy_shot", -6, 1.4}};

Canvas glint_beetle(const Glimpse &m) {
  Sketch s(44, 16);
  // Legs and head come first so that the shell overlaps where they join it.
  s.legs({-6, 0, 6}, 3, m, "#5a6478", 2, 3).ball({-11, 2}, {4.5, 4}, "#6a7488");
  s.slab({{-11, 5}, {-9, -3}, {1, -9}, {11, -3}, {13, 5}}, m.color, .62)
    .shape({{1, -8}, {10, -3}, {12, 4}, {2, 4}}, "#a8c8e8");
  s.line({{1, -8}, {2, 4}}, "#7aa0c8")
    .line({{-9, -2}, {1, 0}, {11, -2}}, "#ffffff")
    .line({{-5, -4}, {-2, -6}}, "#ffffff");
  return s.eye({-12, 1}, SHINE);
}
Canvas lens_bloom(const Glimpse &m) {
  Sketch s(48, 30);
  s.limb({{2, 14}, {-1, 4}, {0, -8}}, {5, 3, 3}, "#8a9ab0").leaf({1, 11}, {11, 5}, 5, "#7a8aa0");
  // Radians between neighbouring petals. Each ready step adds .04, so the outermost pair, two
  // places from the middle, opens by .08.
  double wide = .55 + .04 * m.ready;
  // Drawn from the outside in, so the middle petal ends up on top of its neighbours.
  for (int i : {0, 4, 1, 3, 2})
    s.leaf({0, -9}, Vec2{0, -9} + polar(wide * (i - 2) - PI / 2, 13), 6, i % 2 ? m.color : lighten(m.color, .2), .7);
  // The heart warms from dull violet to pale yellow as somebody comes near.
  return s.ball({0, -10}, {4.5, 4.5}, mix(Color("#a8a0c0"), "#fff8c0", m.near()), .8).mark({-1, -12}, "#ffffff");
}
Canvas quartz_hopper(const Glimpse &m) {
  // Stretched out behind in the air, folded under the body on the ground, with the knee sinking as
  // it gets ready.
  Vec2 knee = m.air ? Vec2{12, 1} : Vec2{10, -6. + m.ready}, foot = m.air ? Vec2{20, 6} : Vec2{11, 8};
  Sketch s(60, 18);
  // Three crystals along the back, each reaching 2 px less high than the one before it.
  for (int i : {0, 1, 2}) s.leaf({-2 + 4. * i, -2}, {0 + 6. * i, -13 + 2. * i}, 5, "#f0e8ff", .7);
  s.line({{-10, -3}, {-19, -10}, {-24, -9}}, m.color).limb({{-6, 2}, {-8, 8}}, {3, 2}, darken(m.color, .3));
  s.slab({{-13, 0}, {-8, -6}, {4, -6}, {11, 1}, {3, 6}, {-8, 5}}, m.color, .6)
    .line({{-8, -5}, {-4, 1}, {10, 1}}, lighten(m.color, .5));
  return s.limb({{5, 1}, knee, foot}, {5, 3, 2.5}, darken(m.color, .25)).eye({-9, -1}, SHINE);
}
Canvas shardwing(const Glimpse &m) {
  bool folded = m.ready > 0;
  // Any ready step folds the wings: half the span, and a beat of 2 px instead of 6.
  double k = folded ? .5 : 1, flap = (folded ? 2 : 6) * m.wave();
  Sketch s(60, 0, 24);
  for (int side : {1, -1}) {
    // Folded, both tips shift 8 px towards the tail: the sides at 22 and -22 become 19 and -3, so
    // the wings sweep back instead of merely shrinking.
    Vec2 tip{side * 22 * k + (folded ? 8 : 0), -5 - flap};
    s.slab({{side * 2., -2}, tip, {side * 13 * k, 3}, {side * 3., 4}}, lighten(m.color, .25), .6)
      .line({{side * 2., -2}, tip}, "#ffffff");
    s.line({{side * 3., 1}, mix(tip, {side * 13 * k, 3}, .4)}, m.color);
  }
  // The body goes on last and hides the roots of both wings.
  return s.ball({0, 1}, {5, 5.5}, darken(m.color, .45)).eye({-2, 0}, SHINE).eye({3, 0}, SHINE);
}

const Rows<Kind> kinds{{"glint_beetle", &CRAWLER, 3, {26, 16}, "#d8e8f8", {.speed = 60, .draw = painted<glint_beetle>}},
  {"lens_bloom", &SPITTER, 3, {22, 30}, "#e0d0ff", {.volley = &LENS_BLOOM_SHOTS, .draw = painted<lens_bloom>}},
  {"quartz_hopper", &HOPPER, 3, {24, 18}, "#c8b8e8", {.draw = painted<quartz_hopper>}},
  {"shardwing", &FLYER, 2, {26, 14}, "#b8a8e0", {.swoops = true, .draw = painted<shardwing>}}};
const Rows<CreatureSet> set{
  {"facet", {{'E', "glint_beetle"}, {'F', "shardwing"}, {'G', "lens_bloom"}, {'H', "quartz_hopper"}}}};
} // namespace
