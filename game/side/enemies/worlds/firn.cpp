// Old snow, and who lives on it.
#include "game/side/enemies/anatomy.hpp"

namespace {
// Three shots leave in a narrow fan. Each covers about 462 at speed 330 over its lifetime of 1.4,
// so it outlives the range of 360 by a good margin.
const Volley RIME_SPIDER_SHOTS{.range = 360,
  .reload = 2.5,
  .n = 3,
  .fan = .12,
  .speed = 330,
  .shot = {.lifetime = 1.4, .color = "#c8f0ff", .radius = 3.5},
  .at = {8, -4},
  .mark = {0, -8},
  .snd = {"shot_ice", -10, 1.4}};

constexpr Anatomy ERMINE = "walker color #c8ccd8 belly #f0f0f4 glow #ff3050 w 44 h 20 len 14 tall 3.5 lift 3 legs 4 "
                           "eyes 4 tail barb taper .1 seed 72";
constexpr Anatomy SNOW_BUNTING = "glider color #c0c8d4 belly #f0f0f4 glow #202030 wing_color #3a3a48 w 34 h 26 len 5 "
                                 "tall 3.5 span 11 wings fin head beak dangle 0 seed 73";

Canvas rime_spider(const Glimpse &m) {
  Sketch s(60, 16);
  for (int i = 0; i < 4; i++)
    for (int side : {-1, 1}) {
      // The side plays no part in the lift, so both legs of a pair rise together, by one pixel,
      // and the other three pairs stay down. At step 0 that is pair 0, at step 1 pair 3, at step 2
      // pair 2.
      double out = side * (12. + 3.5 * i), lift = (m.step + i) % 4 == 0;
      s.line({{side * 3., 0}, {out * .6, -9 + 1. * i}, {out, 7 - lift}},
        i % 2 ? darken(m.color, .45) : darken(m.color, .25));
    }
  // The crystal climbs a full pixel for each unit of readiness and the back only half of one, so
  // it stands clear of the body before a volley.
  s.ball({5, -3. - .5 * m.ready}, {8, 6.5}, m.color, .6)
    .slab({{3, -6. - m.ready}, {6, -9. - m.ready}, {9, -5. - m.ready}, {6, -2. - m.ready}}, "#6aa8d8");
  return s.ball({-5, 0}, {5, 4.5}, m.color).eye({-7, 0}, "#60c0ff").eye({-3, -2}, "#60c0ff");
}
Canvas snow_flea(const Glimpse &m) {
  Sketch s(52, 16);
  // In the air the hind leg trails out behind to x 20; on the ground it folds under the belly,
  // with the foot forward at x -4.
  if (m.air)
    s.limb({{6, 3}, {14, 6}, {20, 12}}, {3, 2.5, 1.5}, "#6a6a8a");
  else
    s.limb({{9, 4}, {2, 6}, {-4, 6}}, {3, 2.5, 1.5}, "#6a6a8a");
  s.legs({-7, -3, 2}, 3, m, m.color).ball({2, -1}, {11, 6.5}, m.color);
  // The stripes come after the body ball, which would cover them otherwise.
  for (int x : {-2, 3, 8}) s.line({{x, -6}, {x + 1.5, 0}, {x, 4}}, "#8a8aa8");
  s.line({{-11, -3}, {-17, -8}}, "#8a8aa0").line({{-9, -4}, {-13, -10}}, "#8a8aa0");
  return s.ball({-9, 0}, {5, 4.5}, lighten(m.color, .12)).eye({-10, 0}, "#c8d8ff");
}

const Rows<Kind> kinds{{"ermine", &CRAWLER, 4, {32, 12}, "#f0f0ea", {.speed = 120, .draw = shown<ERMINE>}},
  {"rime_spider", &SPITTER, 4, {26, 16}, "#d8e8f0", {.volley = &RIME_SPIDER_SHOTS, .draw = painted<rime_spider>}},
  {"snow_bunting", &FLYER, 2, {22, 10}, "#f0ece4", {.swoops = true, .draw = shown<SNOW_BUNTING>}},
  {"snow_flea", &HOPPER, 4, {24, 16}, "#2a2a34", {.draw = painted<snow_flea>}}};
// The names must match the rows of a kinds table letter for letter, since they are the only tie
// between a set and its creatures.
const Rows<CreatureSet> set{
  {"firn", {{'E', "ermine"}, {'F', "snow_bunting"}, {'G', "rime_spider"}, {'H', "snow_flea"}}}};
} // namespace
