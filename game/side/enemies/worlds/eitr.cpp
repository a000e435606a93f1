// The poison wells: pale, blind, or shining green.
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Color EITR = "#6aff8a";
// The flight time is fixed at .8 s, so a farther target gets a faster glob: 240 px needs 300 px/s
// sideways. The 900 given to lob_speed has to match the shot's fall, or the glob lands elsewhere.
const Volley VENOM_TOAD_SHOTS{.range = 380,
  .reload = 2.4,
  .way = [](Creature &, Vec2 to, int) { return lob_speed(to, .8, 900); },
  .shot = {.lifetime = 2, .color = EITR, .radius = 6, .fall = 900},
  .at = {12, -8},
  .snd = {"splash", -6, 1.4},
  .faces = Volley::HIM_IN_SIGHT};

constexpr Anatomy BLIND_NEWT = "walker color #e0b8b8 belly #f8e0d8 glow #80ff60 w 44 h 20 len 13 tall 3.5 lift 2 "
                               "head sucker eyes 0 back fronds tail fan gills seed 124";
constexpr Anatomy VENOM_TOAD = "pod color #22281e belly #3a4a30 glow #7aff40 w 34 h 28 len 11 tall 8 head maw eyes 2 "
                               "back nodes back vents mottle .5 seed 125";

Canvas lantern_fly(const Glimpse &m) {
  double beat = 3 * m.wave();
  Color wing = "#b8d8c0";
  Sketch s(48, 0, 24);
  // The far wing goes down before the body and the near one after it, and their beats have
  // opposite signs, so the tips part and close like scissors.
  s.leaf({2, -3}, {15, -11 + beat}, 7, wing, .7);
  s.ball({5, 5}, Vec2{6.5, 5.5} + Vec2{.5, .5} * m.wave(1), EITR, .75).spot({4, 4}, 2, "#e8ffe8");
  s.ball({-1, 0}, {6, 5.5}, m.color)
    .leaf({-1, -3}, {8, -14 - beat}, 7, wing, .9)
    .line({{-5, -3}, {-10, -8}}, lighten(m.color, .3));
  return s.eye({-5, 0}, "#e84030");
}
Canvas well_cricket(const Glimpse &m) {
  // In the air the hind leg trails out behind. On the ground the knee stands high above the back
  // and sinks a pixel with each ready step, which reads as crouching.
  Vec2 knee = m.air ? Vec2{13, 0} : Vec2{9, -12. + m.ready}, foot = m.air ? Vec2{22, 5} : Vec2{13, 6};
  Sketch s(76, 14);
  s.line({{-11, -2}, {-22, -9 + m.wave()}, {-33, -6 + m.wave(1)}}, lighten(m.color, .3))
    .line({{-11, -1}, {-20, -3}, {-30, 1 + m.wave(2)}}, m.color);
  s.legs({-8, -4}, 2, m, m.color).limb({{9, 3}, {4, -3}, {-4, -3}, {-8, 1}}, {5, 9, 9, 7}, m.color);
  for (int x : {-2, 2, 6}) s.line({{x, -6}, {x + 1, 1}}, darken(m.color, .3));
  // The hind leg comes after the body to lie in front of it.
  return s.ball({-11, 0}, {4.5, 4}, m.color)
    .limb({{4, 0}, knee, foot}, {5, 3, 2}, m.color)
    .mark({-13, 0}, darken(m.color, .5));
}

// These four bring only measures, pictures and the toad's volley; how they move comes whole from
// the shared behaviours.
const Rows<Kind> kinds{{"blind_newt", &CRAWLER, 7, {34, 12}, "#e8d0d0", {.speed = 64, .draw = shown<BLIND_NEWT>}},
  {"lantern_fly", &FLYER, 3, {22, 16}, "#3a4a3a", {.swoops = true, .draw = painted<lantern_fly>}},
  {"venom_toad", &SPITTER, 7, {30, 20}, "#1a2418", {.volley = &VENOM_TOAD_SHOTS, .draw = shown<VENOM_TOAD>}},
  {"well_cricket", &HOPPER, 3, {22, 14}, "#d8c8a8", {.draw = painted<well_cricket>}}};
const Rows<CreatureSet> set{
  {"eitr", {{'E', "blind_newt"}, {'F', "lantern_fly"}, {'G', "venom_toad"}, {'H', "well_cricket"}}}};
} // namespace
