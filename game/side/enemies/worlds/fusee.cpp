// The birch slopes under the great clock's weight.
#include "game/side/enemies/anatomy.hpp"

namespace {
// At 280 for 1.8 a shot covers about 504, more than the range of 420.
const Volley FUSE_THISTLE_SHOTS{.range = 420,
  .reload = 2.6,
  .n = 3,
  .fan = .18,
  .speed = 280,
  .shot = {.lifetime = 1.8, .color = "#f08030", .radius = 3},
  .at = {0, -14},
  .mark = {0, -10},
  .snd = {"ignite", -10, 1.4}};

constexpr Anatomy BIRCH_JAY = "glider color #b08878 belly #e0c8b8 glow #4080ff wing_color #5a7ab0 len 7 tall 4 "
                              "wings twin head horn tail fan dangle 1 seed 74";
constexpr Anatomy SCREE_MARMOT = "walker color #8a4a2a belly #d0a070 glow #ffe060 w 40 h 26 tall 6.5 lift 3 legs 2 "
                                 "leg stout back plates hump 3 taper .3 seed 75";

Canvas fuse_thistle(const Glimpse &m) {
  Sketch s(44, 30, 20);
  s.limb({{0, 15}, {1, 2}, {0, -8}}, {3, 2.5, 2.5}, m.color);
  // Each pair of leaves sits 6 higher and reaches 2 less to the side than the one below, from 11
  // at the foot to 7 at the top.
  for (int i = 0; i < 3; i++)
    for (int side : {-1, 1}) s.leaf({0, 11. - 6 * i}, {side * (11. - 2 * i), 6. - 6 * i}, 5, darken(m.color, .1));
  // One colour serves the bristles and the eyes, so both brighten together as near() grows.
  Color fuse = mix(Color("#c85a20"), "#ffe060", m.near());
  for (int i = 0; i < 6; i++) {
    // The half step keeps the six bristles even about the upright: they run from 15 degrees above
    // the one side to 15 above the other, and none lies flat.
    Vec2 d = polar(-PI + PI * (i + .5) / 6);
    s.line({Vec2{0, -10} + d * 5, Vec2{0, -10} + d * (9 + .5 * m.ready)}, fuse, 2);
    // Sparks show only once readiness passes 1. Neighbours sit a pixel apart and swap with each
    // step, which makes them flicker.
    if (m.ready > 1) s.mark(Vec2{0, -10} + d * (11 + .5 * m.ready + (m.step + i) % 2), "#fff0a0");
  }
  return s.ball({0, -9}, {6, 5.5}, "#8a4aa0", .62).eye({-2, -9}, fuse).eye({3, -9}, fuse);
}

const Rows<Kind> kinds{{"birch_jay", &FLYER, 3, {28, 12}, "#b08878", {.swoops = true, .draw = shown<BIRCH_JAY>}},
  {"fuse_thistle", &SPITTER, 3, {20, 30}, "#6a7a4a", {.volley = &FUSE_THISTLE_SHOTS, .draw = painted<fuse_thistle>}},
  {"scree_marmot", &CRAWLER, 5, {30, 18}, "#8a5a32", {.speed = 72, .draw = shown<SCREE_MARMOT>}}};
// A set finds its creatures by name alone, so H can be one that has no row in the table above.
const Rows<CreatureSet> set{
  {"fusee", {{'E', "scree_marmot"}, {'F', "birch_jay"}, {'G', "fuse_thistle"}, {'H', "spring_jack"}}}};
} // namespace
