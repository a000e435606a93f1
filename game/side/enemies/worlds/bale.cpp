// The charcoal beetle smoulders under its shell, and flares when it is angry.
#include "game/side/enemies/sketch.hpp"

namespace {
Canvas charcoal_beetle(const Glimpse &m) {
  // Once ready, the cracks hold a steady yellow. Until then the wave, moved from -1..1 to 0..1,
  // lets them pulse between dark and bright red.
  Color crack = m.ready ? Color("#ffd060") : mix(Color("#8a2a0a"), "#ff6a1a", .5 + .5 * m.wave());
  Sketch s(48, 14);
  s.legs({-8, 0, 8}, 2, m, m.color, 2, 3).limb({{-12, 3}, {-17, 5}}, {2, 1}, "#8a8078");
  s.ball({-12, 1}, {4, 4}, m.color).dome({2, 5}, {13, 12}, m.color);
  s.line({{-6, 0}, {-3, -3}, {-1, 2}}, crack).line({{3, -6}, {5, -2}, {4, 3}}, crack).line({{9, -2}, {12, 3}}, crack);
  return s.eye({-13, 0}, "#ff9a3a");
}

const Rows<Kind> kinds{
  {"charcoal_beetle", &CRAWLER, 4, {30, 14}, "#1e1a18", {.speed = 70, .draw = painted<charcoal_beetle>}}};
// A set may name kinds that aren't in the rows above, such as the rook; the string is the only
// tie.
const Rows<CreatureSet> set{
  {"bale", {{'E', "charcoal_beetle"}, {'F', "rook"}, {'G', "bombardier"}, {'H', "fell_hare"}}}};
} // namespace
