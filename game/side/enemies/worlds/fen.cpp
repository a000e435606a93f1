// The fen: its lights lead astray, its flowers wait with open mouths.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// Three drops at speeds 380, 410 and 440, pushed sideways by -40, 0 and 40, so they land spread
// out. The 900 stands both in thrown and in the shot's fall and must stay equal.
const Volley PITCHER_SHOTS{.range = 420,
  .reload = 2.6,
  .n = 3,
  .way =
    [](Creature &, Vec2 to, int k) {
      return thrown(to, 380 + 30 * k, 900) + Vec2{40. * (k - 1), 0};
    },
  .shot = {.lifetime = 2, .color = "#b8c860", .radius = 5, .fall = 900},
  .at = {0, -16},
  .snd = {"enemy_shot", -6, .7}};

constexpr Anatomy BOG_FROG = "leaper color #4a5a2a belly #e0e0c0 glow #ffe040 w 42 h 32 len 11 leg stout eyes 4 "
                             "back nodes mottle .5 hump 2 seed 126";
constexpr Anatomy NEWT = "walker color #22201e belly #e07020 glow #ff9030 w 40 h 20 len 12 tall 3.5 lift 2 legs 2 "
                         "leg stout back sail tail fan seed 127";

void flare(Creature &c) {
  constexpr double GATHERS = .45, FROM = 130; // s, px: it announces itself on its way to him
  fly(c);
  c._cooldown -= c.dt;
  // Beyond 130 px the wait can't drop below .45 s, so even a light whose cooldown starts at 0
  // can't burst the moment somebody arrives; it must first spend that time within the circle.
  if (!c.near(FROM)) c._cooldown = max(c._cooldown, GATHERS);
  // The burst needs both the nearer circle of 70 px and a finished wait.
  if (!c.near(70) || c._cooldown > 0) return;
  c._cooldown = 2.5;
  // Six sparks, 60 degrees apart, each turned by its own chance amount of up to .3 rad so that the
  // gaps differ. They reach 220 * .6 = 132 px, well past the distance that sets them off.
  for (int k = 0; k < 6; k++)
    c.fire(c.pos, polar(TAU * k / 6 + rnd.real(0, .3), 220), {.lifetime = .6, .color = c.color});
  play({.snd = {{"enemy_shot", -8, 1.6}}}, c.pos);
}
// Light has no outline.
void draw_light(Creature &c, Pen &p) {
  double k = .8 + .2 * std::sin(9 * c._t);
  p.halo({}, 20 * k, fade(c.color, .5)).disc({}, 7 * k, fade(c.color, .6)).disc({}, 4, "#f8fff0");
  // Adding side to the phase keeps the two wings from beating in step.
  for (int side : {-1, 1}) p.line({3. * side, -5}, {6. * side, -10 + 2 * std::sin(20 * c._t + side)}, c.color);
  p.dot({2, -1}, INK).dot({-1, -1}, INK);
}

// With a reload of 2.6 s, this is 1 while the cooldown is above 2.3, the first .3 s after a
// volley. It follows the reload if that is changed.
int pitcher_mood(Creature &c) { return c._cooldown > PITCHER_SHOTS.reload - .3; } // it has just spat
Canvas pitcher(const Glimpse &m) {
  // After spitting, the whole rim jerks 3 px forward; the foot keeps its place, so the cup bends.
  double lean = m.wave() - 3 * m.mood, top = -14;
  Color lip = "#d8e080";
  Sketch s(52, 34);
  s.line({{-2, 14}, {-11, 16}}, "#3a5a2a", 2).line({{2, 14}, {12, 16}}, "#3a5a2a", 2);
  // The lid is put down before the cup and stands behind it, lifting up to 2 px further as
  // somebody nears.
  s.leaf({8 + lean, top}, {-10 + lean, top - 9 - 2. * m.near()}, 8, "#5a8a3a", .65);
  s.slab({{-8 + lean, top}, {8 + lean, top}, {9, 2}, {5, 16}, {-4, 16}, {-9, 2}}, m.color);
  s.c.oval({lean, top}, {9, 3}, lip).oval({lean, top}, {7, 1.6 + .4 * m.ready}, Color("#2a0c10"));
  for (int i = 0; i < 4; i++) s.spot({-4 + 3. * i, -7 + 6. * (i % 2) + 2 * i}, 1.4, "#7aaa4a");
  return s.line({{-7, -4}, {-7, 4}}, lighten(m.color, .35));
}

const Rows<Kind> kinds{{"bog_frog", &HOPPER, 4, {28, 22}, "#5a6a2a",
                         {.draw = shown<BOG_FROG>,
                           .leap =
                             [](Creature &c) {
                               // Flattens the hop without shortening it much: the time in the air
                               // shrinks to .85, so the reach is 1.2 * .85 = 1.02 of the usual,
                               // but the height only about .72.
                               c.velocity = c.velocity * Vec2{1.2, .85};
                             }}},
  {"marsh_light", &FLYER, 2, {18, 18}, "#c8f0a0",
    {.cooldown = 0, .shines = Color{"#c8f0a0", .3}, .behave = flare, .draw = draw_light}},
  {"newt", &CRAWLER, 3, {32, 14}, "#2a2a24", {.speed = 45, .draw = shown<NEWT>}},
  {"pitcher", &SPITTER, 4, {22, 34}, "#8a3a2a",
    {.tall = 41, .volley = &PITCHER_SHOTS, .draw = painted<pitcher, pitcher_mood>}}};
const Rows<CreatureSet> set{{"fen", {{'E', "newt"}, {'F', "marsh_light"}, {'G', "pitcher"}, {'H', "bog_frog"}}}};
} // namespace
