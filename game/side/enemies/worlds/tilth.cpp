// Fields, and all that eats from them.
#include "game/side/enemies/anatomy.hpp"

namespace {
const Volley GRAIN_WEEVIL_SHOTS{.range = 360,
  .reload = 2.3,
  .n = 3,
  .fan = .1,
  .speed = 300,
  .more = 30,
  .shot = {.lifetime = 1.4, .color = "#e8d090", .radius = 3, .look = "seed"},
  .at = {16, -2},
  .mark = {0, -8},
  .snd = {"plink", -8, 1.3}};

constexpr Anatomy BROWN_RAT = "walker color #6a5236 belly #b09068 glow #ff7040 w 42 len 15 tall 5 lift 3 legs 4 "
                              "back spines tail whip mottle .5 hump 2 seed 24";
constexpr Anatomy FIELD_CRICKET = "leaper color #2a2420 belly #6a5030 glow #f0c040 w 40 tall 5 head mandibles eyes 4 "
                                  "back sail segs 5 seed 25";
constexpr Anatomy KESTREL = "glider color #8a4a2a belly #d8a070 glow #fff0a0 wing_color #a0603a w 44 h 34 len 7 "
                            "tall 4 span 16 wings fin head beak tail fan dangle 0 mottle .4 seed 26";

// The picture looks towards negative x. Only the last joint of the snout takes near(), from x -19
// at 0 to -22 at 1, so the snout reaches out while the body stays put.
Canvas grain_weevil(const Glimpse &m) {
  Sketch s(56, 14);
  s.legs({-5, 2, 9}, 2, m, m.color, 2, 3)
    .limb({{-9, 0}, {-14, 1}, {-19 - m.near() * 3, 4}}, {5, 3, 2.5}, lighten(m.color, .1))
    .line({{-13, 0}, {-15, -5}, {-19, -5}}, lighten(m.color, .3));
  s.ball({4, -1}, {12, 7}, m.color, .6).ball({-8, 0}, {5, 4.5}, lighten(m.color, .06));
  // The seams must come after the ball or it would cover them. Their tops follow the curve of the
  // back: abs(i - 1.5) puts them at y -4.5, -5.5, -5.5 and -4.5.
  for (int i = 0; i < 4; i++) s.line({{-2 + 4. * i, -6. + abs(i - 1.5)}, {-1 + 4. * i, 4}}, darken(m.color, .35));
  return s.eye({-9, -1}, "#e8d090");
}

// shown<> draws from an anatomy text, painted<> from a function that is handed a Glimpse. The
// volley is held by address, so it has to live as long as this table.
const Rows<Kind> kinds{{"brown_rat", &CRAWLER, 5, {30, 14}, "#6a5440", {.speed = 105, .draw = shown<BROWN_RAT>}},
  {"field_cricket", &HOPPER, 4, {26, 14}, "#1e1a16", {.draw = shown<FIELD_CRICKET>}},
  {"grain_weevil", &SPITTER, 5, {26, 14}, "#5a4028", {.volley = &GRAIN_WEEVIL_SHOTS, .draw = painted<grain_weevil>}},
  {"kestrel", &FLYER, 3, {26, 12}, "#b8683a", {.swoops = true, .draw = shown<KESTREL>}}};
const Rows<CreatureSet> set{
  {"tilth", {{'E', "brown_rat"}, {'F', "kestrel"}, {'G', "grain_weevil"}, {'H', "field_cricket"}}}};
} // namespace
