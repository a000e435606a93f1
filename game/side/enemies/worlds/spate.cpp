// The river in flood.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Four river enemies, two painted in code and two built from Anatomy strings, on shared
// behaviours. Small hooks in the rows make the difference: parries decides whether the crayfish
// stops a hit, lunge reshapes the otter's leap, and archer_fish_mood hands the fish's painter the
// number it reads as m.mood.
const Volley ARCHER_FISH_SHOTS{.range = 460,
  .reload = 2.2,
  .n = 3,
  .speed = 620,
  .more = -50,
  .shot = {.lifetime = 1, .color = "#c8f0ff", .radius = 3.5},
  .at = {10, -4},
  .mark = {0, -6},
  .snd = {"enemy_shot", -8, 1.5}};

constexpr Anatomy DIPPER = "glider color #3a3028 belly #f0ece0 glow #80e0ff wing_color #4a3e34 w 36 h 28 len 6 "
                           "span 11 wings fin head snout gills dangle 0 seed 101";
constexpr Anatomy OTTER = "leaper color #5a4030 belly #a08060 glow #ffe080 w 44 h 28 len 13 tall 5 leg stout "
                          "back sail tail fan gills seed 102";

// Its claw turns what comes level at its front.
bool parries(Creature &c, const Impact &hit) {
  // The first test asks that the hit flies against the way the creature faces, so one from behind
  // gets through. The second limits the slope to about 37 degrees. Facing right, {-300, 200}
  // becomes {-.83, .55} and is turned; {-300, 250} becomes {-.77, .64} and is not.
  Vec2 way = unit(hit.velocity);
  return way.x * c.direction < -.6 && abs(way.y) < .6;
}

// Makes the leap flat and quick: .7 of the rise reaches about half the height, and 1.35 * .7 keeps
// the distance on level ground near .95 of what it was.
void lunge(Creature &c) { c.velocity = c.velocity * Vec2{1.35, .7}; }

// Counted down from the reload of 2.2, this holds for the first .25 seconds after a shot and lifts
// the snout. Move 1.95 along with the reload.
int archer_fish_mood(Creature &c) { return c._cooldown > 1.95; }
Canvas archer_fish(const Glimpse &m) {
  Color water = "#5ab0c0";
  // Readying raises the whole fish; the water is painted last and hides what stays below its line.
  double up = m.wave() - m.ready;
  Sketch s(52, 16);
  s.slab({{10, -1 + up}, {18, -6 + up + m.wave()}, {18, 4 + up}}, darken(m.color, .15))
    .slab({{2, -5 + up}, {9, -10 + up}, {9, -3 + up}}, darken(m.color, .1));
  s.slab(
    {{-14, -2 + up - m.mood * 2}, {-5, -6 + up}, {5, -5 + up}, {12, -1 + up}, {4, 5 + up}, {-6, 5 + up}}, m.color, .62);
  for (int i = 0; i < 3; i++) s.line({{-3 + 5. * i, -4 + up}, {-3 + 5. * i, 1 + up}}, "#2a3a40", 2);
  s.line({{-14, -2 + up - m.mood * 2}, {-10, 0 + up}}, INK).eye({-8, -2 + up}, "#f8e070");
  return s.shape({{-18, 4}, {-9, 3}, {0, 4}, {9, 3}, {18, 4}, {18, 8}, {-18, 8}}, water)
    .line({{-16, 4}, {-9, 3}, {0, 4}, {9, 3}, {16, 4}}, "#c8f0f8");
}
Canvas crayfish(const Glimpse &m) {
  // The upper finger opens by the full snap, the lower by half of it.
  double snap = 2. * (m.step == 1) + 2 * m.near();
  Sketch s(76, 16);
  s.legs({-6, 0, 6}, 2, m, m.color, 2, 4);
  for (int i : {-1, 0, 1}) s.leaf({13, 2}, {22, 2 + 4. * i}, 4.5, darken(m.color, .1));
  for (int i = 0; i < 4; i++)
    s.ball({12 - 6. * i, 1 - .4 * i}, Vec2{5.5, 4.7} + Vec2{.4, .4} * i, lighten(m.color, .04 * i), .6);
  Vec2 claw{-21, -6};
  s.limb({{-10, 1}, {-15, -1}, claw}, {4, 4, 5}, m.color)
    .leaf(claw, claw + Vec2{-11, -3 - snap}, 6, lighten(m.color, .12))
    .leaf(claw, claw + Vec2{-10, 3 + snap / 2}, 4.5, m.color);
  s.line({{-9, -3}, {-16, -12}, {-27, -14 + m.wave()}}, lighten(m.color, .4))
    .line({{-8, -3}, {-11, -12}, {-19, -17 + m.wave(1)}}, lighten(m.color, .4));
  return s.eye({-9, -3}, "#ffb060");
}

const Rows<Kind> kinds{{"archer_fish", &SPITTER, 3, {26, 16}, "#a8b8c0",
                         {.volley = &ARCHER_FISH_SHOTS, .draw = painted<archer_fish, archer_fish_mood>}},
  {"crayfish", &CRAWLER, 4, {34, 16}, "#2a3a5a",
    {.speed = 40, .turns_on_hit = false, .draw = painted<crayfish>, .blocks = parries}},
  {"dipper", &FLYER, 2, {20, 16}, "#3a3028", {.swoops = true, .draw = shown<DIPPER>}},
  {"otter", &HOPPER, 4, {36, 16}, "#6a4a2a", {.draw = shown<OTTER>, .leap = lunge}}};
const Rows<CreatureSet> set{{"spate", {{'E', "crayfish"}, {'F', "dipper"}, {'G', "archer_fish"}, {'H', "otter"}}}};
} // namespace
