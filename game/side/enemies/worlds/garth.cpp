// The old orchard garden. Its thistle throws seeds that drift.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// The way takes no notice of the aim beyond the facing. Seed 0 goes slow and high at (130, -90)
// and seed 3 fast and slightly down at (235, 30), so the four spread out along the ground ahead.
const Volley THISTLE_SHOTS{.range = 420,
  .reload = 3,
  .n = 4,
  .way =
    [](Creature &c, Vec2, int k) {
      return Vec2{c.direction * (130 + 35 * k), 40 * k - 90};
    },
  .shot = {.lifetime = 3.4, .color = "#f0ece4", .look = "seed", .fall = 60},
  .at = {4, -16},
  .snd = {"hiss", -14, 1.8}};

// The first word of each plan here agrees with the base kind in the table below: walker with
// CRAWLER, leaper with HOPPER, glider with FLYER.
constexpr Anatomy BARN_RAT = "walker color #5a4a3e belly #9a7a60 glow #e05050 w 40 h 22 len 14 tall 4.5 lift 3 legs 4 "
                             "head sucker eyes 4 back plates tail whip segs 6 mottle .2 seed 21";
constexpr Anatomy COCKEREL = "leaper color #a8502a belly #e0a060 glow #ffe060 w 34 len 7 tall 6 leg stilt head beak "
                             "back crest back spines tail fan mottle .2 hump 2 seed 22";
constexpr Anatomy MAGPIE = "glider color #1e2430 belly #d8d8e0 glow #60e8d0 wing_color #2a4a58 w 44 h 34 len 7 tall 4 "
                           "span 15 wings twin head stalks eyes 3 tail whip seed 23";

Canvas thistle(const Glimpse &m) {
  // The head sways and the foot of the stem doesn't. Florets, face and stem top are all placed
  // from this point, so they stay together.
  Vec2 head{m.wave(), -11};
  // Past a readiness of 2 the purple florets turn to thin, pale fluff, which shows that the seeds
  // are about to go.
  bool ripe = m.ready > 2;
  Sketch s(48, 34, 20);
  s.limb({{0, 17}, {1, 3}, head}, {3.5, 3, 3}, m.color);
  for (int i = 0; i < 3; i++)
    for (int side : {-1, 1}) {
      // Leaves climb by 7 a pair and shorten by 2. The pale thorn sits one pixel beyond the tip,
      // on whichever side the leaf points.
      Vec2 from{0, 13. - 7 * i}, tip{side * (13. - 2 * i), 8. - 7 * i};
      s.leaf(from, tip, 5, darken(m.color, .15))
        .mark(tip + Vec2{1. * side, -1}, "#e8f0c0")
        .mark(mix(from, tip, .6) - Vec2{0, 4}, m.color);
    }
  for (int i = 0; i < 7; i++) {
    // Seven directions over the upper half, shifted by half a step so that the middle one (i = 3)
    // stands straight up and none lies flat.
    Vec2 d = polar(-PI + PI * (i + .5) / 7);
    s.line({head, head + d * (8 + m.ready)},
      ripe      ? Color("#f8f4ec")
        : i % 2 ? Color("#a060c0")
                : Color("#c890e0"),
      ripe ? 1 : 2);
  }
  return s.ball(head + Vec2{0, 1}, {5.5, 5}, darken(m.color, .2))
    .eye(head + Vec2{-2, 1}, "#e0f0a0")
    .eye(head + Vec2{3, 1}, "#e0f0a0");
}

// The thistle attacks through its volley alone; the other three bring only their looks and, for
// two of them, a speed or the swoop.
const Rows<Kind> kinds{{"barn_rat", &CRAWLER, 4, {32, 14}, "#6a5444", {.speed = 80, .draw = shown<BARN_RAT>}},
  {"cockerel", &HOPPER, 4, {22, 26}, "#b8542a", {.draw = shown<COCKEREL>}},
  {"magpie", &FLYER, 3, {30, 14}, "#1a1a24", {.swoops = true, .draw = shown<MAGPIE>}},
  {"thistle", &SPITTER, 5, {24, 34}, "#5a7a4a", {.volley = &THISTLE_SHOTS, .draw = painted<thistle>}}};
const Rows<CreatureSet> set{{"garth", {{'E', "barn_rat"}, {'F', "magpie"}, {'G', "thistle"}, {'H', "cockerel"}}}};
} // namespace
