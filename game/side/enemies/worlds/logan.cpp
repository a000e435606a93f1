// The balanced stones.
#include "game/side/enemies/anatomy.hpp"

namespace {
const Volley AGAVE_SHOTS{.range = 430,
  .reload = 2.5,
  .n = 3,
  .fan = .2,
  .speed = 260,
  .shot = {.lifetime = 1.8, .color = "#2a2420", .radius = 3.5, .look = "seed"},
  .at = {0, -8},
  .mark = {0, -8},
  .snd = {"shot_seed", -10, .9}};

constexpr Anatomy BONE_VULTURE = "glider color #5a3a2a belly #b04a2a glow #ffe0a0 wing_color #6a4a38 w 62 h 44 len 10 "
                                 "tall 5 span 24 head snout tail fan seed 80";
constexpr Anatomy ROCK_HYRAX = "walker color #7a6248 belly #c0a880 glow #ff4040 w 40 h 26 tall 7 lift 2 legs 2 "
                               "leg stout head stalks back shell shell_color #8a7058 shell_plates 3 seed 81";
constexpr Anatomy WALLABY = "leaper color #8a6a58 belly #c8b0a0 glow #ffd040 w 42 h 42 len 9 tall 10 leg stout "
                            "head horn back crest back plates tail club hump 3 seed 82";

Canvas agave(const Glimpse &m) {
  // The fan narrows as the shot gets ready: at 3 the leaves reach only .88 as far sideways, while
  // their height stays the same.
  double flex = 1 - .04 * m.ready;
  Sketch s(64, 28);
  // From the outside in, so that the upright middle leaf, 4, is drawn last and lies over its
  // neighbours.
  for (int i : {0, 8, 1, 7, 2, 6, 3, 5, 4}) {
    // The nine angles spread over the upper half circle, as y grows downwards. Leaf 4 points
    // straight up with the full length of 27, and leaves 0 and 8 lie almost flat with 17.
    Vec2 d = polar(-PI + PI * (i + .5) / 9), tip = Vec2{0, 13} + d * Vec2{flex, 1} * (27 - 2.5 * abs(i - 4));
    s.leaf({0, 14}, tip, 8, i % 2 ? m.color : darken(m.color, .2), .6)
      .line({{0, 12}, mix({0, 13}, tip, .8)}, darken(m.color, .35))
      .spot(tip, 1.3, "#e8c0a0");
  }
  // The heart lights up just before the shot, once the leaves have drawn in.
  return m.ready > 2 ? s.spot({0, 2}, 2.5, "#ffe0a0") : s;
}

const Rows<Kind> kinds{{"agave", &SPITTER, 5, {36, 28}, "#6a8a8a", {.volley = &AGAVE_SHOTS, .draw = painted<agave>}},
  {"bone_vulture", &FLYER, 4, {34, 20}, "#5a4a3a", {.swoops = true, .draw = shown<BONE_VULTURE>}},
  {"rock_hyrax", &CRAWLER, 4, {30, 20}, "#8a6a4a", {.speed = 75, .draw = shown<ROCK_HYRAX>}},
  {"wallaby", &HOPPER, 6, {26, 34}, "#9a7a5a", {.draw = shown<WALLABY>}}};
const Rows<CreatureSet> set{{"logan", {{'E', "rock_hyrax"}, {'F', "bone_vulture"}, {'G', "agave"}, {'H', "wallaby"}}}};
} // namespace
