// The cinder cones.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
constexpr Color EMBER = "#ff8a2a";
const Volley FUMAROLE_SHOTS{.range = 440,
  .reload = 2.8,
  .n = 4,
  .way =
    [](Creature &, Vec2 to, int k) {
      double sways = rnd.real(-25, 25); // or he would stand safe between them
      // The four rocks are spread -75, -25, 25 and 75 sideways. A sway of 25 either way makes
      // neighbouring bands just meet, so no gap stays open. The 900 has to match the shot's fall,
      // and the odd rocks are thrown with 580 instead of 520.
      return thrown(to, 520 + k % 2 * 60, 900) + Vec2{(k - 1.5) * 50 + sways, 0};
    },
  .shot = {.lifetime = 2.4, .color = EMBER, .radius = 5, .fall = 900},
  .at = {0, -12},
  .snd = {"ignite", -6, .8},
  .faces = Volley::NOBODY};

constexpr Anatomy LAVA_SKINK = "leaper color #1e1a1c belly #ff8020 glow #ffb040 w 40 h 24 len 12 tall 3.5 head snout "
                               "back vents tail whip segs 6 seed 129";
constexpr Anatomy SMOKE_BAT = "glider color #2a2420 belly #4a3e36 glow #ff6020 wing_color #3a302a w 42 len 6 tall 4 "
                              "span 16 tail barb seed 83";

// What falls on its shell glances off.
bool from_above(Creature &, const Impact &hit) { return unit(hit.velocity).y > .5; }

Canvas clinker_crab(const Glimpse &m) {
  Sketch s(60, 16);
  s.legs({-9, -6, 6, 9}, 3, m, m.color, 2.5, 5);
  for (int side : {-1, 1}) {
    Vec2 claw{side * 20., -7 + m.wave(side)};
    s.limb({{side * 11., 1}, {side * 18., 0}, claw}, {3.5, 3, 3}, m.color)
      .ball(claw, {4.5, 4.5}, lighten(m.color, .15))
      .line({claw, claw - Vec2{side * -1., 5}}, INK, 2);
  }
  s.dome({0, 5}, {15, 13}, m.color, .62)
    .line({{-9, 1}, {-6, -3}, {-7, -5}}, EMBER)
    .line({{-1, -7}, {1, -3}, {-1, 1}}, EMBER)
    .line({{7, -5}, {6, -1}, {9, 2}}, EMBER);
  return s.eye({-4, 2}, "#ffd070").eye({4, 2}, "#ffd070");
}
// With a reload of 2.8 this holds for the first .3 s after a volley, and fumarole then lifts its
// rim by 3.
int fumarole_mood(Creature &c) { return c._cooldown > 2.5; } // it heaves
Canvas fumarole(const Glimpse &m) {
  double top = -8 - 3. * m.mood;
  Color glow = mix(EMBER, Color("#fff0a0"), m.near());
  Sketch s(48, 22, 22);
  // The puff shows in steps 0 and 1, higher in the second, and is painted before the cone so that
  // the cone hides its foot.
  if (m.step < 2) s.ball({1. + m.step, top - 11 - 2 * m.step}, {3.5, 3}, "#9a9478", .7);
  s.slab({{-15, 11}, {-7, top}, {7, top}, {15, 11}}, m.color, .6).line({{-13, 10}, {-7, top}}, lighten(m.color, .35));
  s.c.oval({0, top}, {7, 3}, Color("#3a1a0a")).oval({0, top}, Vec2{4, 1.6} + Vec2{.5, .25} * m.ready, glow);
  return s.line({{2, top + 3}, {1, 2}, {4, 6}}, glow).line({{-4, top + 4}, {-6, 3}}, darken(m.color, .35));
}

// from_above blocks a hit whose path falls more steeply than 30 degrees below level, since the y
// of its unit vector must exceed .5; level and rising shots get through.
const Rows<Kind> kinds{{"clinker_crab", &CRAWLER, 4, {30, 16}, "#3a302c",
                         {.speed = 50, .turns_on_hit = false, .draw = painted<clinker_crab>, .blocks = from_above}},
  {"fumarole", &SPITTER, 5, {28, 22}, "#8a7a2a", {.volley = &FUMAROLE_SHOTS, .draw = painted<fumarole, fumarole_mood>}},
  {"lava_skink", &HOPPER, 3, {32, 12}, "#2a2220",
    {.draw = shown<LAVA_SKINK>,
      .leap =
        [](Creature &c) {
          // Flattens the leap: {100, -300} becomes {140, -180}, longer and lower.
          c.velocity = c.velocity * Vec2{1.4, .6};
        }}},
  {"smoke_bat", &FLYER, 2, {26, 14}, "#3a3434", {.swoops = true, .draw = shown<SMOKE_BAT>}}};
const Rows<CreatureSet> set{
  {"scoria", {{'E', "clinker_crab"}, {'F', "smoke_bat"}, {'G', "fumarole"}, {'H', "lava_skink"}}}};
} // namespace
