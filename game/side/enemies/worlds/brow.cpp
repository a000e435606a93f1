// Beasts of the great wall, and the troll that slings stones from it.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// The 640 handed to thrown is the same as the shot's .fall. Change both together, or the arc that
// was aimed is not the one that is flown.
const Volley SLING_TROLL_SHOTS{.range = 600,
  .reload = 2.4,
  .way = [](Creature &, Vec2 to, int) { return thrown(to, 360, 640, 460); },
  .shot = {.lifetime = 3, .color = "#8a8478", .radius = 6, .look = "stone", .fall = 640},
  .at = {0, -16},
  .snd = {"dash", -10, 1.2}};

constexpr Anatomy BROW_GOAT = "leaper color #7a7a7e belly #b0aca4 glow #ffd040 w 40 h 34 tall 8 leg stout head horn "
                              "back plates back quills tail club mottle .3 hump 3 seed 48";
constexpr Anatomy RAMPART_CROW = "glider color #222028 belly #6a6670 glow #c0e0ff wing_color #2e2a34 w 56 h 44 len 11 "
                                 "tall 6 span 22 head beak eyes 3 tail barb dangle 3 seed 49";
constexpr Anatomy RIMEHOUND = "walker color #a8b8cc belly #e0e8f0 glow #40c8ff w 50 h 34 len 15 lift 8 leg stilt "
                              "eyes 4 back spines tail whip taper .3 hump 3 seed 50";

Canvas troll(const Glimpse &m) {
  Sketch s(60, 32, 20);
  // The darker leg is painted first, so the body and the near leg cover it.
  s.limb({{6, 4}, {9, 15}}, {8, 6}, darken(m.color, .25)).limb({{-5, 4}, {-6, 15}}, {8, 7}, m.color);
  s.ball({2, 0}, {14, 12}, m.color).spot({8, -5}, 2, darken(m.color, .25)).spot({4, 5}, 2.5, darken(m.color, .25));
  // The raised arm that holds the sling; draw_troll has its own copy of where the hand is.
  s.limb({{4, -6}, {12, -14}, {8, -20 - m.near()}}, {6, 5, 5}, m.color);
  s.ball({-8, -7}, {7, 6.5}, m.color, .62).limb({{-13, -5}, {-16, -3}}, {4, 5}, lighten(m.color, .12));
  s.line({{-14, -10}, {-5, -9}}, darken(m.color, .5), 2).line({{-13, 0}, {-6, 0}}, INK);
  return s.eye({-8, -6}, "#ffd27a").limb({{-8, 3}, {-13, 9}}, {5, 5}, m.color);
}
// The stone whirls faster and faster over its hand.
void draw_troll(Creature &c, Pen &p) {
  painted<troll>(c, p);
  // The sketch ends this arm at x 8, but here the hand is at x -8: the sign is opposite. Move the
  // arm in troll and this point has to move too.
  Vec2 hand{-8, -21};
  // winds stays 0 until the cooldown drops below about .83 and reaches 1 when it runs out.
  // Squaring it starts the extra turn gently: at a cooldown of .5 winds is .4, which adds .16 of a
  // turn. The clamp limits the addition to one full turn.
  double winds = clamp(1 - 1.2 * c._cooldown, 0, 1), a = 6 * c._t + TAU * winds * winds;
  // The path is a flat ellipse, 12 to either side and 4.8 up and down, centred 3 above the hand,
  // so the circle looks tilted.
  Vec2 stone = hand + Vec2{12 * std::cos(a), 4.8 * std::sin(a) - 3};
  p.line(hand, stone, "#4a3a2a").disc(stone, 3.5, INK).disc(stone, 2.5, "#a8a294");
}

// The troll has its own draw function because the stone depends on the cooldown; the other three
// are drawn from their anatomy alone.
const Rows<Kind> kinds{{"brow_goat", &HOPPER, 13, {30, 28}, "#9a9284", {.draw = shown<BROW_GOAT>}},
  {"rampart_crow", &FLYER, 10, {34, 24}, "#2a2a30", {.swoops = true, .draw = shown<RAMPART_CROW>}},
  {"rimehound", &CRAWLER, 14, {42, 26}, "#d8e0e8", {.speed = 120, .draw = shown<RIMEHOUND>}},
  {"sling_troll", &SPITTER, 14, {30, 32}, "#6a6458", {.tall = 39, .volley = &SLING_TROLL_SHOTS, .draw = draw_troll}}};
const Rows<CreatureSet> set{
  {"brow", {{'E', "rimehound"}, {'F', "rampart_crow"}, {'G', "sling_troll"}, {'H', "brow_goat"}}}};
} // namespace
