// The sinter terraces and their hot pools.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// The 800 given to thrown is the shot's own fall; change both together, or the mud will miss the
// spot it was aimed at.
const Volley MUD_POT_SHOTS{.range = 440,
  .reload = 2.4,
  .way = [](Creature &, Vec2 to, int) { return thrown(to, 420, 800, 340); },
  .shot = {.lifetime = 2.6, .color = "#6a6058", .radius = 7, .fall = 800},
  .at = {0, -8},
  .snd = {"splash", -10, .6}};

constexpr Anatomy TERRACE_GOAT = "leaper color #c8c4b8 belly #f0ece0 glow #e0c020 w 40 h 34 tall 8 leg stout "
                                 "head horn back quills tail fan hump 3 seed 84";

Canvas mud_pot(const Glimpse &m) {
  Color rim = "#e8e0c8";
  Sketch s(56, 18, 20);
  // The big bubble appears once ready passes 2; at 3 it sits at -9.5 with a radius of 4.3. It is
  // painted before the basin, which covers its lower part.
  if (m.ready > 2) s.ball({0, -5. - m.ready * 1.5}, Vec2{1, 1} * (2.5 + .6 * m.ready), m.color, .6);
  s.slab({{-19, 9}, {-14, -4}, {14, -4}, {19, 9}}, rim, .6);
  s.c.oval({0, -4}, {14, 3.5}, darken(m.color, .15));
  for (int i = 0; i < 3; i++) {
    // The three bubbles take turns: at step 0 their radii are 2, 3 and 4, at step 1 they are 3, 4
    // and 2. Readiness swells all of them.
    double r = 2 + (m.step + i) % 3 + .4 * m.ready;
    s.dome({-8 + 8. * i, -3}, {r, r}, lighten(m.color, .1), .7);
  }
  return s.line({{-13, -3}, {-7, 0}, {7, 0}, {13, -3}}, lighten(rim, .6))
    .line({{-9, 3}, {-10, 6}}, darken(rim, .3))
    .line({{5, 3}, {6, 7}}, darken(rim, .3));
}
Canvas sinter_crab(const Glimpse &m) {
  Color leg = "#c86a4a";
  Vec2 claw{-20, -4 + m.wave() - 2 * m.near()};
  Sketch s(60, 18);
  s.legs({-8, -2, 4, 9}, 3, m, leg, 2.5, 4)
    .limb({{-10, 3}, {-17, 4}, claw}, {3.5, 3.5, 4}, leg)
    .ball(claw, {5, 4.5}, leg, .62)
    .leaf(claw, claw + Vec2{-4, -8}, 3.5, darken(leg, .25));
  s.dome({1, 6}, {15, 15}, m.color, .6);
  // The comparison counts as 0 or 1, so the two middle knobs sit 4 higher, at -5, and follow the
  // curve of the shell.
  for (int i = 0; i < 4; i++) s.ball({-7 + 5.5 * i, -1. - 4 * (i == 1 || i == 2)}, {2, 2}, lighten(m.color, .35), .7);
  return s.eye({-11, 1}).eye({-6, 2});
}
Canvas steam_moth(const Glimpse &m) {
  double beat = 8 * m.wave();
  Sketch s(60, 0, 24);
  for (int side : {1, -1}) {
    // Wing, vein and spot all hang on this one point, so they beat together; the spot stays .7 of
    // the way out.
    Vec2 tip{side * 18. + 2, -6 - beat};
    s.slab({{side * 1., -1}, tip, tip + Vec2{-side * 2., 9}, {side * 4., 5}}, m.color, .65)
      .line({{side * 2., -1}, tip}, "#c8b890")
      .spot(mix({0, 0}, tip, .7) + Vec2{0, 3}, 2.3, "#c8b890");
  }
  s.line({{-8, -1}, {-14, -7}}, darken(m.color, .3))
    .line({{-7, -2}, {-10, -9}}, darken(m.color, .3))
    .limb({{-7, 1}, {8, 3}}, {6.5, 4}, darken(m.color, .2));
  return s.eye({-8, 0}, "#ffb060");
}

const Rows<Kind> kinds{
  {"mud_pot", &SPITTER, 6, {36, 18}, "#7a7068", {.volley = &MUD_POT_SHOTS, .draw = painted<mud_pot>}},
  {"sinter_crab", &CRAWLER, 5, {34, 18}, "#d8d0b8", {.speed = 70, .draw = painted<sinter_crab>}},
  {"steam_moth", &FLYER, 3, {28, 18}, "#f0ece0", {.swoops = true, .draw = painted<steam_moth>}},
  {"terrace_goat", &HOPPER, 6, {30, 26}, "#e8e4d8", {.draw = shown<TERRACE_GOAT>}}};
// The names must match the keys in kinds above.
const Rows<CreatureSet> set{
  {"seethe", {{'E', "sinter_crab"}, {'F', "steam_moth"}, {'G', "mud_pot"}, {'H', "terrace_goat"}}}};
} // namespace
