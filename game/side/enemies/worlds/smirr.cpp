// Fine rain on black columns.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Stocks one world with a crawler, a spitter and a flyer, each a row that joins a shared behaviour
// to a body. The newt and the swift come from Anatomy strings; the wort is painted by hand from a
// Glimpse. The set then ties letters to row names, so a name changed in the rows must change there
// too.
const Volley DRIP_WORT_SHOTS{.range = 400,
  .reload = 2.4,
  .n = 3,
  .fan = .14,
  .speed = 300,
  .shot = {.lifetime = 1.8, .color = "#8ab8d0", .radius = 3.5},
  .at = {0, -12},
  .mark = {0, -10},
  .snd = {"splash", -10, 1.3}};

constexpr Anatomy BASALT_NEWT = "walker color #1a1c22 belly #e06020 glow #ff7030 w 42 h 18 len 13 tall 3 lift 1 "
                                "head snout tail whip seed 132";
constexpr Anatomy RAIN_SWIFT = "glider color #2a2a30 belly #4a4a52 glow #a0c0ff wing_color #34343c w 42 h 26 len 6 "
                               "tall 2.5 span 16 wings fin head snout tail barb dangle 0 seed 86";

// Gives the factor for a hit, .5 or 1. Y grows downward, so the hit must lie more than 4 above the
// middle and drop by at least .3 of its sideways speed: {300, 100} passes with 100 against 90,
// {300, 80} does not. A charged hit keeps the full 1.
double from_above(Creature &c, const Impact &hit) { // what comes level meets its face
  bool falls = hit.at.y < c.pos.y - 4 && hit.velocity.y >= .3 * abs(hit.velocity.x);
  return falls && !hit.charged ? .5 : 1;
}

Canvas drip_wort(const Glimpse &m) {
  double tilt = -.12 * m.ready;
  Vec2 mid{0, -8};
  // Only points sent through here tip round mid as the shot readies; stem and leaves stay put.
  auto at = [&](double x, double y) { return mid + Vec2{x, y}.turned(tilt); };
  Sketch s(48, 26);
  s.limb({{1, 13}, {-1, 4}, {0, -1}}, {4, 3, 4}, darken(m.color, .2))
    .leaf({0, 12}, {-12, 5}, 6, m.color)
    .leaf({1, 12}, {13, 6}, 6, darken(m.color, .1));
  s.slab({at(-11, 0), at(11, 0), at(8, 6), at(3, 9), at(-3, 9), at(-8, 6)}, m.color, .62)
    .line({at(-9, 3), at(-4, 7)}, lighten(m.color, .35));
  s.line({at(-10, 0), at(10, 0)}, "#8ad0f0", 3).line({at(-7, -1), at(2, -1)}, "#e8f8ff");
  return s.eye(at(-4, 4), "#c8f0ff").eye(at(3, 4), "#c8f0ff");
}

const Rows<Kind> kinds{{"basalt_newt", &CRAWLER, 5, {34, 12}, "#1e2226",
                         {.speed = 64, .draw = shown<BASALT_NEWT>, .hit_factor = from_above}},
  {"drip_wort", &SPITTER, 4, {22, 26}, "#5a7068", {.volley = &DRIP_WORT_SHOTS, .draw = painted<drip_wort>}},
  {"rain_swift", &FLYER, 3, {30, 10}, "#2a2c30", {.swoops = true, .draw = shown<RAIN_SWIFT>}}};
const Rows<CreatureSet> set{
  {"smirr", {{'E', "basalt_newt"}, {'F', "rain_swift"}, {'G', "drip_wort"}, {'H', "drip_wort"}}}};
} // namespace
