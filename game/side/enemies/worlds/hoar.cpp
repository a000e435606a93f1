// Hoarfrost.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// Nothing here depends on the shot's number: each of the four takes its own random turn of up to
// .2 radians and its own speed from 260 to 340, so the volley scatters.
const Volley FROST_LILY_SHOTS{.range = 440,
  .reload = 2.4,
  .n = 4,
  .way = [](Creature &, Vec2 to, int) { return aim({}, to).turned(rnd.real(-.2, .2)) * rnd.real(260, 340); },
  .shot = {.lifetime = 1.4, .color = "#e8f8ff", .radius = 3},
  .at = {0, -14},
  .snd = {"ui_tick", -10, 1.8}};

constexpr Anatomy DRIFT_HARE = "leaper color #a2b4ca belly #f0f4ff glow #40e0ff w 40 h 32 tall 6.5 head stalks eyes 3 "
                               "back spines tail whip seed 37";
constexpr Anatomy HOAR_OWL = "glider color #b0bccc belly #ffffff glow #ffb020 wing_color #c8d0e0 w 50 h 38 len 9 "
                             "tall 5.5 span 20 head horn tail fan seed 38";
constexpr Anatomy SNOW_VOLE = "walker color #aeb8c8 belly #f4f4f8 glow #3060ff w 40 h 28 len 12 tall 7 lift 3 "
                              "leg stout head snout back plates mottle .1 hump 3 seed 39";

// The vole throws a snowball now and then, and walks on.
void snowball(Creature &c) {
  c._cooldown -= c.dt;
  // The cooldown runs on while nobody is about, so it may lie well below zero, and the first foe
  // seen within 380 is thrown at straight away. c.foe() is dereferenced only once near has said
  // yes.
  if (c._cooldown <= 0 && c.near(380) && c.line_of_sight(*c.foe())) {
    c._cooldown = 2.6;
    c.face();
    Vec2 paw = c.at(10, -8);
    // Both 800s belong together: the throw is reckoned with the fall that the snowball then has.
    c.fire(paw, thrown(c.foe()->pos - paw, 320, 800),
      {.lifetime = 2, .color = "#f4faff", .radius = 5, .look = "stone", .fall = 800});
    play({.snd = {{"land", -12, 1.5}}}, c.pos);
  }
  crawl(c);
}

Canvas frost_lily(const Glimpse &m) {
  Color stem = "#7a9ab0";
  // The petals close as m.ready grows: the outermost stand 2.5 * .5 = 1.25 radians from upright at
  // 0, and 1 radian at 2.
  double apart = .5 - .05 * m.ready;
  Sketch s(48, 30);
  s.limb({{2, 14}, {-1, 4}, {0, -8}}, {3, 2.5, 2.5}, stem)
    .leaf({0, 9}, {11, 3}, 5, stem)
    .leaf({0, 7}, {-10, 1}, 5, stem);
  // From the outside in, so that the middle petals lie on top.
  for (int i : {0, 5, 1, 4, 2, 3})
    s.leaf({0, -8}, Vec2{0, -8} + polar(apart * (i - 2.5) - PI / 2, 13), 6, i % 2 ? m.color : lighten(m.color, .5), .7);
  return s.dome({0, 15}, {10, 6}, "#f4faff", .8).ball({0, -9}, Vec2{3, 3} + Vec2{.3, .3} * m.ready, "#8ad8ff", .7);
}

// The hare's own leap callback touches only the sideways speed, so it goes a quarter farther out
// without rising faster.
const Rows<Kind> kinds{{"drift_hare", &HOPPER, 3, {22, 22}, "#e0e4e8",
                         {.draw = shown<DRIFT_HARE>, .leap = [](Creature &c) { c.velocity.x *= 1.25; }}},
  {"frost_lily", &SPITTER, 3, {22, 30}, "#d8f0ff", {.volley = &FROST_LILY_SHOTS, .draw = painted<frost_lily>}},
  {"hoar_owl", &FLYER, 3, {30, 20}, "#f0f4f8", {.swoops = true, .draw = shown<HOAR_OWL>}},
  {"snow_vole", &CRAWLER, 3, {30, 18}, "#e8eef4",
    {.speed = 55, .cooldown = 2, .behave = snowball, .draw = shown<SNOW_VOLE>}}};
const Rows<CreatureSet> set{
  {"hoar", {{'E', "snow_vole"}, {'F', "hoar_owl"}, {'G', "frost_lily"}, {'H', "drift_hare"}}}};
} // namespace
