// The people of the hive.
#include "game/fx/pix.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color HONEY = "#f0a020", BLACK = "#2a1e14", WING = "#d8e8f8";
const Volley POLLEN_BLOOM_SHOTS{.range = 460,
  .reload = 2.6,
  .n = 3,
  .fan = .28,
  .speed = 110,
  .shot = {.lifetime = 3.2, .color = "#ffe060", .radius = 6},
  .at = {6, -14},
  .mark = {6, -14},
  .snd = {"hiss", -10, 1.4}};

// The far wing is laid before the body and the near one after it. Their wave terms have opposite
// signs, so one tip rises from y = -16 while the other drops from y = -18, and the wings beat
// against each other.
Canvas bumble(const Glimpse &m) {
  Sketch s(48, 24);
  s.leaf({2, -8}, {14, -16 + 3 * m.wave()}, 7, WING, .8).legs({-5, 1, 6}, 6, m, BLACK);
  s.ball({1, 0}, {13, 10.5}, m.color);
  // Six upright strokes form the band. The two with x < 0 are paler, which lights the side toward
  // the head.
  for (int x = -2; x < 4; x++) s.c.line({x, -9}, {x + 1, 9}, x < 0 ? Color("#ffd050") : HONEY);
  s.ball({13, 2}, {3.5, 5}, "#f8f0e0").ball({-10, 1}, {5.5, 5.5}, m.color);
  // Tufts follow an ellipse one pixel wider than the body, 14 by 11.5 against 13 by 10.5. Angles
  // run from -2.8 to -.35 rad, the upper half, so none hang below the belly. Numbers 0, 3 and 6
  // are honey coloured.
  for (int i = 0; i < 8; i++) s.mark(Vec2{1, 0} + polar(-2.8 + .35 * i) * Vec2{14, 11.5}, i % 3 ? m.color : HONEY);
  return s.leaf({0, -8}, {6, -18 - 3 * m.wave()}, 8, WING, .9)
    .line({{-13, -3}, {-17, -7}}, BLACK)
    .eye({-11, 0}, "#ffffff");
}
// Layered like the bumble, with a far wing, the body and then a near wing, but the tips swing 5 px
// instead of 3.
Canvas drone_bee(const Glimpse &m) {
  Sketch s(52, 0, 24);
  s.leaf({-1, -4}, {12, -14 + 5 * m.wave()}, 7, WING, .75).line({{14, 4}, {19, 6}}, BLACK, 2);
  s.ball({8, 2}, {9, 6}, m.color, .65).line({{5, -3}, {6, 7}}, BLACK, 2).line({{10, -3}, {11, 6}}, BLACK, 2);
  s.ball({-3, 0}, {5.5, 5.5}, "#6a4a28")
    .ball({-10, 1}, {4.5, 4.5}, BLACK)
    .line({{-4, 5}, {-6, 9}}, BLACK)
    .line({{0, 5}, {0, 9}}, BLACK);
  return s.leaf({-3, -4}, {4, -15 - 5 * m.wave()}, 8, WING, .9)
    .line({{-12, -3}, {-17, -7}}, BLACK)
    .eye({-11, 0}, "#ffffff");
}
// The head is worked out once and used by stalk, petals, seeds and glow, so the sway moves them as
// one. The stalk goes first, and the head covers its end.
Canvas pollen_bloom(const Glimpse &m) {
  Sketch s(56, 34);
  Vec2 head{m.wave() * .7, -8};
  s.limb({{2, 16}, {1, 4}, head}, {4, 3, 3}, "#4a7a2a")
    .leaf({1, 12}, {14, 6}, 7, "#5a9a3a")
    .leaf({1, 9}, {-12, 4}, 7, "#5a9a3a");
  // Charging spreads the petals: ready 2.5 lengthens them from 12 to 14 px.
  double r = 12 + .8 * m.ready;
  for (int i = 0; i < 12; i++)
    s.leaf(head, head + polar(TAU * i / 12 + .08 * m.step, r), 5, i % 2 ? m.color : lighten(m.color, .25));
  s.ball(head, {6, 6}, "#6a3a1a");
  // Each seed turns 2.4 rad, close to the golden angle, and sits .6 px further out than the last.
  // That packs them without visible rows, and the ninth, at 4.8 px, is still within the head's
  // radius of 6.
  for (int i = 0; i < 9; i++) s.mark(head + polar(2.4 * i, .6 * i), "#c88a3a");
  return m.ready > 2 ? s.spot(head, 2.5, "#ffe060") : s;
}
Canvas worker_ant(const Glimpse &m) {
  Sketch s(60, 18);
  s.legs({-8, -4, 0}, 2, m, m.color, 2, 5);
  s.ball({10, -2}, {11, 9}, HONEY, .7).line({{4, -6}, {9, -9}}, "#fff0b0", 2).limb({{-6, 0}, {1, 0}}, {6, 4}, m.color);
  s.ball({-14, -1}, {5.5, 5}, m.color, .6).limb({{-18, 2}, {-22, 3}}, {2.5, 1}, BLACK);
  return s.line({{-15, -5}, {-20, -10 + m.wave()}, {-24, -9 + m.wave()}}, m.color).eye({-15, -1});
}

// Hooked to the worker ant's death in kinds. It takes HONEY, as the ant's full abdomen does, so
// the splash matches what burst.
void spill(Creature &c) { play({.dust = {12, 140, 0, HONEY}}, c.pos); }

// The bloom keeps the address of its volley, so that volley must live as long as this table. Both
// are constants at namespace level.
const Rows<Kind> kinds{{"bumble", &HOPPER, 5, {30, 24}, "#2a2018", {.draw = painted<bumble>}},
  {"drone_bee", &FLYER, 3, {26, 18}, "#e8b020", {.swoops = true, .draw = painted<drone_bee>}},
  {"pollen_bloom", &SPITTER, 4, {26, 34}, "#e8c030", {.volley = &POLLEN_BLOOM_SHOTS, .draw = painted<pollen_bloom>}},
  {"worker_ant", &CRAWLER, 4, {32, 18}, "#b03a1a", {.speed = 65, .draw = painted<worker_ant>, .death = spill}}};
const Rows<CreatureSet> set{
  {"comb", {{'E', "worker_ant"}, {'F', "drone_bee"}, {'G', "pollen_bloom"}, {'H', "bumble"}}}};
} // namespace
