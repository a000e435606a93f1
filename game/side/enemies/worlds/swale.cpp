// Heather that smoulders underground.
#include "game/side/enemies/anatomy.hpp"

namespace {
// Three heath enemies: a beetle and a tussock painted by hand, and a grouse built from an Anatomy
// string. Both painters mix their glow from EMBER, the beetle by the wave and the tussock by how
// near its foe is, and use that one colour for the eyes too, so that eyes and embers change
// together.
constexpr Color EMBER = "#ff7a20";
const Volley SMOULDER_TUSSOCK_SHOTS{.range = 380,
  .reload = 2.3,
  .n = 3,
  .fan = .16,
  .speed = 290,
  .shot = {.lifetime = 1.8, .color = "#f07020", .radius = 3},
  .at = {0, -6},
  .mark = {0, -10},
  .snd = {"ignite", -10, 1.2}};

constexpr Anatomy RED_GROUSE = "glider color #7a3a28 belly #a86040 glow #ff2020 wing_color #8a4a30 len 7 tall 5 "
                               "span 12 wings vanes head stalks tail fan dangle 0 mottle .5 seed 105";

Canvas ember_beetle(const Glimpse &m) {
  // The halves turn a wave from -1 to 1 into a share from 0 to 1.
  Color glow = mix(darken(EMBER, .35), Color("#ffc060"), .5 + .5 * m.wave());
  Sketch s(48, 14);
  s.legs({-8, 0, 8}, 2, m, m.color, 2.5, 4)
    .limb({{-13, 1}, {-17, -3}}, {2, 1}, "#a08070")
    .ball({-12, 1}, {4.5, 4}, m.color);
  s.slab({{-10, 4}, {-8, -4}, {-2, -7}, {7, -7}, {12, -2}, {14, 4}}, m.color, .6);
  for (int i = 0; i < 3; i++) s.line({{-5 + 6. * i, -5}, {-3 + 6. * i, -1}, {-5 + 6. * i, 3}}, glow);
  return s.eye({-13, 0}, glow);
}
Canvas smoulder_tussock(const Glimpse &m) {
  Sketch s(56, 20, 24);
  Color glow = mix(darken(EMBER, .3), Color("#ffd060"), m.near());
  // From the outside in, so that the middle blades lie over the outer ones. Heights go by i % 3,
  // with tips at -6, -10 and -14 before the next row begins again.
  for (int i : {0, 8, 1, 7, 2, 6, 3, 5, 4}) {
    double lean = (i - 4) * 3.6 + m.wave(i);
    s.leaf({(i - 4) * 1.6, 10}, {lean, -6. - 4 * (i % 3)}, 5, i % 2 ? m.color : darken(m.color, .2), .6);
  }
  s.dome({0, 10}, Vec2{7, 6} + Vec2{.5, .7} * m.ready, glow, .85).mark({-2, 6}, "#fff0a0").mark({2, 7}, "#fff0a0");
  // One spark for each step of readiness, none at rest. Adding m.step moves them among the heights
  // -12, -14 and -16.
  for (int i = 0; i < m.ready; i++) s.mark({-6 + 4. * i, -12 - 2. * ((i + m.step) % 3)}, "#ffc040");
  return s.eye({-3, 3}, glow).eye({4, 3}, glow);
}

const Rows<Kind> kinds{{"ember_beetle", &CRAWLER, 5, {30, 14}, "#2a1a14", {.speed = 68, .draw = painted<ember_beetle>}},
  {"red_grouse", &FLYER, 3, {26, 16}, "#6a3020", {.swoops = true, .draw = shown<RED_GROUSE>}},
  {"smoulder_tussock", &SPITTER, 4, {26, 20}, "#6a5a2a",
    {.volley = &SMOULDER_TUSSOCK_SHOTS, .draw = painted<smoulder_tussock>}}};
const Rows<CreatureSet> set{
  {"swale", {{'E', "ember_beetle"}, {'F', "red_grouse"}, {'G', "smoulder_tussock"}, {'H', "natterjack"}}}};
} // namespace
