// A crab under a limpet.
#include "game/fx/pix.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Paints a crab with a shell on its back and sets it on the shared crawler. The claw's place is
// worked out once, so arm, pincer and slit rise together as the foe comes near.
Canvas limpet_crab(const Glimpse &m) {
  Color shell = "#c8c0a8";
  Sketch s(60, 16, 18);
  Vec2 claw{-19, 0 + m.wave() - 3 * m.near()};
  s.legs({-8, -2, 4, 10}, 3, m, m.color, 2.5, 4)
    .limb({{-10, 3}, {-15, 4}, claw}, {4, 3.5, 4}, m.color)
    .ball(claw, {5, 4.5}, m.color, .62)
    .line({claw, claw - Vec2{5, 2}}, INK);
  s.dome({1, 6}, {15, 10}, m.color, .6).slab({{-9, -1}, {-1, -13}, {4, -13}, {12, -1}}, shell, .62);
  for (int x : {-4, 1, 6}) s.line({{x * .4 + 1, -11}, {x * 1.2 + 1, -2}}, darken(shell, .3));
  return s.eye({-9, 2}, mix(Color("#ff6a4a"), "#ffc0a0", .5 + .5 * m.wave()));
}

const Rows<Kind> kinds{{"limpet_crab", &CRAWLER, 6, {30, 16}, "#7a3a2a", {.speed = 85, .draw = painted<limpet_crab>}}};
// Creatures are picked by name, so a set can borrow: barnacle_spout and lantern_jelly have their
// rows in tidal.cpp.
const Rows<CreatureSet> set{
  {"swell", {{'E', "limpet_crab"}, {'F', "storm_petrel"}, {'G', "barnacle_spout"}, {'H', "lantern_jelly"}}}};
} // namespace
