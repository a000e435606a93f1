// Creatures of the salt flats, pale as the crust they live on.
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color SALT = "#f0c8c8", DARK = "#5a4a4a";

// A fan of shards, from a flower that opens for it.
const Volley SHARDS{.range = 400,
  .reload = 2.6,
  .n = 3,
  .fan = .22,
  .speed = 320,
  .shot = {.lifetime = 1.8, .color = "#f0e0e0", .radius = 3, .look = "splinter"},
  .at = {0, -6},
  .mark = {0, -10},
  .snd = {"ice_crack", -10, 1.5}};

Canvas bloom(const Glimpse &m) {
  Sketch s(48, 24, 20);
  // Lengthens all crystals alike as the shot nears, by 2.25 when ready is 3.
  double out = .75 * m.ready;
  s.slab({{-11, 12}, {-7, 8}, {0, 6}, {7, 8}, {11, 12}}, "#c8b0b0", .6);
  // Outer crystals first, so that the upright one, 3, ends up in front.
  for (int i : {0, 6, 1, 5, 2, 4, 3}) { // crystals in place of petals
    // Odd crystals are 17 long and even ones 12, which gives a jagged crown with a long one in the
    // middle.
    double a = -PI + PI * (i + .5) / 7, long_ = 12 + 5 * (i % 2) + out;
    s.leaf(Vec2{0, 5} + polar(a, 2), Vec2{0, 5} + polar(a, long_), 5, lighten(m.color, .08 * (i % 3)), .75 - .06 * i);
  }
  return s.ball({0, 4}, {4, 3.5}, m.ready > 2 ? Color{} : mix(m.color, SALT, .8), .8).eye({-1, 4}, "#e06a6a");
}
Canvas beetle(const Glimpse &m) {
  Sketch s(56, 14, 18);
  s.legs({-7, 0, 7}, 2, m, DARK, 1.5, 5);
  for (int i = 0; i < 5; i++) {
    // The heights come to 6, 10, 8, 10 and 6: odd crystals stand taller, and each loses a little
    // with its distance from the middle one.
    Vec2 root{-8 + 4.2 * i, -3}, tip = root - Vec2{0, 8. + 3 * (i % 2) - abs(i - 2)};
    // The whole crystal first, then its right half again in a darker tone, which makes the edge
    // between two faces.
    s.shape({root - Vec2{3, 0}, tip, root + Vec2{3, 0}}, i % 2 ? lighten(m.color, .1) : SALT);
    s.shape({root, tip, root + Vec2{3, 0}}, darken(i % 2 ? m.color : SALT, .25));
  }
  // The shell goes on after the crystals, so that they seem to grow out from behind it.
  s.dome({1, 5}, {14, 10}, m.color, .52).line({{-4, -4}, {-2, 0}, {-2, 4}}, darken(m.color, .3));
  return s.ball({-13, 2}, {3.8, 3.2}, DARK).line({{-15, 0}, {-20, -5. + m.wave()}}, DARK).eye({-14, 1}, SALT);
}
Canvas fly(const Glimpse &m) {
  Sketch s(32, 0, 14);
  // Two wing poses are enough: on odd steps the tips sit 3 lower.
  double beat = m.step % 2 ? 3 : 0;
  s.ball({3, 1}, {5, 4}, m.color, .6).ball({5, 2}, {2.5, 2}, "#3a7ac8", .7); // full of brine
  s.ball({-3, 0}, {3.2, 3}, lighten(m.color, .1));
  for (int i : {0, 1}) s.leaf({1, -2}, {5. + 4 * i, -8. + beat + 2 * i}, 4, "#c8cce8", i ? .85 : .6);
  return s.line({{1, 4}, {0, 7}}, DARK).line({{4, 4}, {5, 7}}, DARK).eye({-4, 0}, "#e0482a");
}

const Rows<Kind> kinds{{"brine_fly", &FLYER, 1, {14, 10}, "#2a3a5a", {.draw = painted<fly>}},
  {"salt_beetle", &CRAWLER, 5, {30, 14}, "#e8e0e0", {.speed = 66, .draw = painted<beetle>}},
  {"salt_bloom", &SPITTER, 4, {24, 24}, "#f0d8d8", {.volley = &SHARDS, .draw = painted<bloom>}}};
// A set may name creatures that the table above does not hold, as H, I, J and M do. The letters
// need not run on without a gap either: M follows J.
const Rows<CreatureSet> set{{"melah",
  {{'E', "salt_beetle"}, {'F', "brine_fly"}, {'G', "salt_bloom"}, {'H', "scrap_jackal"}, {'I', "well_lurker"},
    {'J', "carrion_buzzard"}, {'M', "dune_roller"}}}};
} // namespace
