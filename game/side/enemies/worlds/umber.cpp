// Red canyons.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
const Volley HORNED_LIZARD_SHOTS{.range = 360,
  .reload = 2.6,
  .n = 4,
  .speed = 420,
  .more = -30,
  .shot = {.lifetime = 1.2, .color = "#c8202a", .radius = 3},
  .at = {10, -6},
  .mark = {0, -10},
  .snd = {"hiss", -8, 1.3}};

constexpr Anatomy CLIFF_SWALLOW = "glider color #2a3a5a belly #c87040 glow #ffffff wing_color #324a70 w 36 h 26 len 5 "
                                  "tall 3 span 12 wings fin head snout tail barb dangle 0 seed 109";
constexpr Anatomy HORNED_LIZARD = "pod color #c0a070 belly #e8d0a0 glow #ff2020 w 38 h 22 len 13 tall 5.5 head horn "
                                  "eyes 2 back spines mottle .5 seed 133";
constexpr Anatomy JACKRABBIT = "leaper color #a88458 belly #e0c8a0 glow #ff4020 w 40 h 34 len 8 leg stilt head stalks "
                               "back sail tail whip seed 110";

// Charged hits count in full, and so does any hit once the cooldown is down to 1.2, which leaves
// an opening before the next volley. Before that the factor turns a hit of 10 into 6.
double horned(Creature &c, const Impact &hit) { return c._cooldown > 1.2 && !hit.charged ? .6 : 1; }

Canvas tarantula(const Glimpse &m) {
  Sketch s(72, 18);
  for (int i = 0; i < 4; i++)
    for (int side : {-1, 1}) {
      // Outer legs stand wider with lower knees: on side 1 the foot goes from x 9 to 25.5 and the
      // knee from y -9 to -4.5, before the wave is added.
      double foot = side * (11. + 5.5 * i) - 2 + m.wave(i + side), knee = -9 + 1.5 * i;
      // This leg leaves the pattern: its foot is drawn in from about x -29.5 to -21 and hangs near
      // y -8, where the others stand at 8. near() lifts it further.
      if (side < 0 && i == 3) foot = -21, knee = -10; // held up
      s.limb({{side * 3. - 2, 0}, {foot * .65 - 1, knee},
               {foot, side < 0 && i == 3 ? -8 + 2 * m.wave() - 3 * m.near() : 8.}},
        {3.5, 3, 1.8}, i % 2 ? m.color : darken(m.color, .2));
    }
  s.ball({8, -1}, {10, 8.5}, m.color);
  // Seven hairs fan out from angle -2.4 to .3. They start inside the rim of the ball, 9 by 8
  // against 10 by 8.5, so no gap shows at the root.
  for (int i = 0; i < 7; i++)
    s.line({Vec2{8, -1} + polar(-2.4 + .45 * i) * Vec2{9, 8}, Vec2{8, -1} + polar(-2.4 + .45 * i) * Vec2{13, 12}},
      lighten(m.color, .25));
  s.spot({6, -4}, 1.7, "#d87a3a").spot({11, -4}, 1.7, "#d87a3a").ball({-5, 0}, {6.5, 5.5}, lighten(m.color, .1));
  return s.eye({-8, -1}, "#ff8a5a").eye({-4, -3}, "#ff8a5a").line({{-10, 3}, {-11, 6}}, "#e8dcc0");
}

const Rows<Kind> kinds{
  {"cliff_swallow", &FLYER, 2, {24, 10}, "#2a3a5a", {.swoops = true, .draw = shown<CLIFF_SWALLOW>}},
  {"horned_lizard", &SPITTER, 5, {30, 16}, "#b8805a",
    {.volley = &HORNED_LIZARD_SHOTS, .draw = shown<HORNED_LIZARD>, .hit_factor = horned}},
  {"jackrabbit", &HOPPER, 4, {28, 26}, "#a8805a", {.draw = shown<JACKRABBIT>}},
  {"tarantula", &CRAWLER, 6, {34, 18}, "#4a3020", {.speed = 45, .draw = painted<tarantula>}}};
const Rows<CreatureSet> set{
  {"umber", {{'E', "tarantula"}, {'F', "cliff_swallow"}, {'G', "horned_lizard"}, {'H', "jackrabbit"}}}};
} // namespace
