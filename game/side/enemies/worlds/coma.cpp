// On the comet: dark, with a glimmer of ice.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// The lambda ignores the foe's place. Shot 2 goes straight up along -PI / 2, as y grows downward,
// and the others lean .22 rad per step, so shots 0 and 4 stand .44 off it. Speed climbs with k
// from 300 to 340, which keeps the five from travelling as one even arc.
const Volley FROST_VENT_SHOTS{.range = 320,
  .reload = 3.2,
  .n = 5,
  .way = [](Creature &, Vec2, int k) { return polar(.22 * (k - 2) - PI / 2, 300 + 10 * k); },
  .shot = {.lifetime = 1.4, .color = "#d8f0ff", .radius = 3.5},
  .at = {0, -8},
  .snd = {"hiss", -6, 1.3},
  .faces = Volley::NOBODY};

// Its tail points left in the room, whichever way it flies.
int coma_wisp_mood(Creature &c) { return c.direction < 0; }
// The art looks left, so mood 1 (flying left) puts the tail at negative x, and mood 0 puts it
// behind the eye, where mirroring for flight to the right brings it left again.
Canvas coma_wisp(const Glimpse &m) {
  Sketch s(64, 0, 24);
  // Counts down so that the far, small, dark spots are laid first and the near ones cover them: i
  // = 4 sits at 28 px with radius 1.4, i = 0 at 8 px with radius 5.
  for (int i = 4; i >= 0; i--)
    s.spot({(m.mood ? -1 : 1) * (8. + 5 * i), 2.5 * m.wave(i)}, 5 - .9 * i, mix(m.color, "#1a3a6a", .25 + .15 * i));
  return s.ball({0, 0}, Vec2{8, 8} + Vec2{.7, .7} * m.wave(), m.color, .75)
    .line({{-5, -4}, {-1, -6}}, "#ffffff")
    .eye({-4, 0}, "#ffffff");
}
// As m.ready grows the body's centre sinks by half a pixel per unit and its half height shrinks by
// as much. The underside therefore stays at y = 6 while the back comes down: a crouch with the
// feet still on the ground.
Canvas comet_flea(const Glimpse &m) {
  Sketch s(52, 14);
  s.line({{8, 3}, m.air ? Vec2{20, -6} : Vec2{18, 5}}, "#6a8ab8", 2).legs({-4, 1, 6}, 2, m, m.color);
  s.ball({2, -1. + .5 * m.ready}, {10, 7. - .5 * m.ready}, m.color).ball({-9, 0}, {5, 4.5}, lighten(m.color, .12));
  for (int i = 0; i < 4; i++) s.spot({-3 + 4. * i, -5 + i % 2 * 2.}, .9, "#a8c8f8");
  return s.line({{-12, -3}, {-18, -8}}, "#6a8ab8").eye({-10, 0}, "#c8e8ff");
}
// The puff is laid before the slab, so the vent hides its lower edge. At ready 2 it is centred at
// y = -11 with radius 3.1.
Canvas frost_vent(const Glimpse &m) {
  Sketch s(44, 16);
  if (m.ready) s.ball({0, -9. - m.ready}, Vec2{1, 1} * (1.5 + .8 * m.ready), "#e8f8ff", .7);
  s.slab({{-13, 8}, {-5, -6}, {5, -6}, {13, 8}}, m.color).shape({{-4, -6}, {4, -6}, {2, -3}, {-2, -3}}, "#1a2028");
  for (int x : {-6, 0, 5}) s.line({{x * .6, -2}, {x, 5}}, "#c8e0f0");
  return s;
}
Canvas tar_mite(const Glimpse &m) {
  Sketch s(52, 16);
  s.line({{6, 7}, {24, 7}}, "#5a4a58", 2).legs({-8, -3, 3, 8}, 3, m, m.color, 2, 5);
  s.ball({2, -2}, {11, 8}, m.color).line({{-4, -7}, {1, -9}, {6, -8}}, "#b8a0c8");
  return s.ball({-10, 1}, {5, 4.5}, lighten(m.color, .08)).eye({-11, 0}, "#d8c8a0");
}

const Rows<Kind> kinds{
  {"coma_wisp", &FLYER, 3, {20, 20}, "#8ad0f0", {.swoops = true, .draw = painted<coma_wisp, coma_wisp_mood>}},
  {"comet_flea", &HOPPER, 3, {22, 14}, "#2a3a58", {.draw = painted<comet_flea>}},
  {"frost_vent", &SPITTER, 6, {26, 16}, "#5a6a78", {.volley = &FROST_VENT_SHOTS, .draw = painted<frost_vent>}},
  {"tar_mite", &CRAWLER, 7, {30, 16}, "#3a3238", {.speed = 60, .draw = painted<tar_mite>}}};
// These ids are plain text and have to match the names in kinds, so rename in both places.
const Rows<CreatureSet> set{
  {"coma", {{'E', "tar_mite"}, {'F', "coma_wisp"}, {'G', "frost_vent"}, {'H', "comet_flea"}}}};
} // namespace
