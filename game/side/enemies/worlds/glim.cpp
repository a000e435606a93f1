// A slug that carries its own stars.
#include "game/side/enemies/sketch.hpp"

namespace {
Canvas glow_slug(const Glimpse &m) {
  // Widening the shell with the wave makes the slug stretch and draw together as it creeps.
  double wide = 15 + m.wave();
  // Half plus half a wave keeps the mix between 0 and 1, so the light pulses from green to nearly
  // white.
  Color light = mix(Color("#8aff6a"), "#e8ffd0", .5 + .5 * m.wave(1));
  Sketch s(56, 12);
  s.limb({{-12, 3}, {-16, -1}}, {6, 5}, m.color)
    .limb({{-15, -2}, {-17 + m.wave(), -9}}, {2, 1.5}, m.color)
    .spot({-17 + m.wave(), -9}, 1.5, light);
  s.dome({2, 6}, {wide, 11}, m.color);
  // The comparison counts as 1 for the two middle spots and lifts them by 2.5, so the row follows
  // the curve of the back.
  for (int i = 0; i < 4; i++)
    s.spot({-6 + 5.5 * i, 0. - 2.5 * (i == 1 || i == 2)}, 1.7, darken(light, .35))
      .mark({-6 + 5.5 * i, 0. - 2.5 * (i == 1 || i == 2)}, light);
  return s.eye({-16, -1}, light);
}

const Rows<Kind> kinds{{"glow_slug", &CRAWLER, 6, {32, 12}, "#5a5a48", {.speed = 40, .draw = painted<glow_slug>}}};
const Rows<CreatureSet> set{
  {"glim", {{'E', "glow_slug"}, {'F', "lamp_moth"}, {'G', "dusk_owlet"}, {'H', "marsh_light"}}}};
} // namespace
