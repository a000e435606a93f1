// Brass and water: the crayfish wears armour, the bell throws its clapper.
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color GOLD = "#e8d070";
// The clapper's colour and small radius suit the one lake_bell draws. Shots leave from y = -6,
// while the mark sits 4 px higher.
const Volley LAKE_BELL_SHOTS{.range = 360,
  .reload = 2,
  .n = 2,
  .fan = .1,
  .speed = 340,
  .shot = {.lifetime = 1.8, .color = "#c8a040", .radius = 3},
  .at = {0, -6},
  .mark = {0, -10},
  .snd = {"switch", -10, 1.8}};

// Tail fan, body and plates are laid from back to front, and the claw comes last so that it lies
// over the body.
Canvas brass_crayfish(const Glimpse &m) {
  Sketch s(68, 14);
  s.legs({-8, -3, 2, 7}, 2, m, m.color, 2, 4);
  for (int i : {-1, 0, 1}) s.leaf({14, 1}, {24, 1 + 5. * i}, 5, darken(m.color, .2));
  s.limb({{16, 1}, {6, -3}, {-6, -2}}, {7, 11, 10}, m.color);
  for (int i = 0; i < 4; i++) s.line({{2 + 4. * i, -7 + i}, {4 + 4. * i, 3}}, darken(m.color, .45));
  // Limb and both pincer halves start from this one point, so the wave carries the whole claw
  // without opening a gap at the joint.
  Vec2 claw{-21, -3 + m.wave()};
  // The upper half moves 3 px up and the lower 1 px down per unit of m.near(): the tips stand 6 px
  // apart at 0 and 10 px apart at 1.
  s.limb({{-10, 1}, {-15, 2}, claw}, {4, 4, 4}, m.color)
    .leaf(claw, claw + Vec2{-9, -4 - m.near() * 3}, 6, lighten(m.color, .2));
  s.leaf(claw, claw + Vec2{-9, 2 + m.near()}, 4, lighten(m.color, .1)).line({{-11, -5}, {-20, -11}, {-30, -10}}, GOLD);
  return s.eye({-10, -5}, GOLD);
}
// Charging lifts the bell by up while the clapper sinks by the same amount. At ready 2 the rim
// goes from y = 7 to 5.5 and the clapper hangs at 10.5. New parts of the bell need the same "- up"
// or they come loose from it.
Canvas lake_bell(const Glimpse &m) {
  double up = .75 * m.ready;
  Sketch s(40, 22);
  // Laid before the slab, so the rim hides the upper end of the cord.
  if (m.ready > 1) s.line({{0, 6}, {0, 8 + up}}, "#8a6a2a").spot({0, 9 + up}, 2.2, GOLD);
  s.slab({{-5, -9 - up}, {5, -9 - up}, {8, 2 - up}, {11, 7 - up}, {-11, 7 - up}, {-8, 2 - up}}, m.color, .6);
  s.ball({0, -11 - up}, {3, 2.5}, m.color).line({{-10, 7 - up}, {10, 7 - up}}, darken(m.color, .5), 2);
  for (int x : {-4, 0, 4}) s.line({{x * .7, -6 - up}, {x * 1.3, 4 - up}}, lighten(m.color, .35));
  return s.eye({-4, 0 - up}, GOLD).eye({4, 0 - up}, GOLD);
}
// Beat flips between 1 and -1 with each step, and the two wing pairs use it with opposite signs.
// At 1 the far tips are at y = -13 and the near ones at -1; at -1 they are at 3 and -17.
Canvas tick_darner(const Glimpse &m) {
  double beat = m.step % 2 ? -1 : 1;
  Color wing = "#d0e8f8";
  Sketch s(72, 0, 24);
  for (int x : {2, -4}) s.leaf({x, -2}, {x + 12, -8 * beat - 5}, 5, wing, .7);
  s.limb({{0, 0}, {28, 2}}, {3.5, 1.5}, m.color);
  for (int i = 0; i < 4; i++) s.spot({9 + 5. * i, .5 + .3 * i}, .9, "#e8c050");
  s.ball({-3, 0}, {5.5, 4}, m.color).ball({-10, 0}, {4.5, 4.5}, "#40c0b0", .65);
  for (int x : {0, -6}) s.leaf({x, -2}, {x + 9, 8 * beat - 9}, 6, wing, .9);
  return s.eye({-12, -1}, "#ffffff");
}

// The crayfish's factor scales damage by the kind of hit: a charged one counts in full, others at
// .7, so 10 becomes 7.
const Rows<Kind> kinds{{"brass_crayfish", &CRAWLER, 6, {36, 14}, "#8a8a3a",
                         {.speed = 58,
                           .draw = painted<brass_crayfish>,
                           .hit_factor = [](Creature &, const Impact &hit) { return hit.charged ? 1 : .7; }}},
  {"lake_bell", &SPITTER, 5, {22, 22}, "#a89048", {.volley = &LAKE_BELL_SHOTS, .draw = painted<lake_bell>}},
  {"tick_darner", &FLYER, 3, {34, 10}, "#2a8a8a", {.draw = painted<tick_darner>}}};
const Rows<CreatureSet> set{
  {"crown", {{'E', "brass_crayfish"}, {'F', "tick_darner"}, {'G', "lake_bell"}, {'H', "spring_jack"}}}};
} // namespace
