// The moor, where lights walk.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
const Volley FURZE_SHOTS{.range = 420,
  .reload = 2.2,
  .n = 3,
  .way =
    [](Creature &, Vec2 to, int k) {
      // The middle seed, k = 1, leaves at 350 along the throw. Seeds 0 and 2 leave at 330 and 370
      // with 50 less and 50 more sideways speed, so the three fan out. The 700 here is the same as
      // the shot's own fall.
      return thrown(to, 330 + 20 * k, 700, 320) + Vec2{50. * (k - 1), 0};
    },
  .shot = {.lifetime = 2.5, .color = "#6a4a1a", .look = "seed", .fall = 700},
  .at = {0, -10},
  .snd = {"impact", -14, 2}};

constexpr Anatomy ADDER = "serpent color #6a6460 belly #a89c90 glow #ff5020 w 52 h 26 tall 5 eyes 3 pattern zigzag "
                          "back spines seed 123";
constexpr Anatomy NATTERJACK = "leaper color #6a5038 belly #c8b080 glow #f0e020 w 40 leg stout eyes 3 back crest "
                               "back nodes mottle .6 seed 134";

// Light has no outline.
void draw_light(Creature &c, Pen &p) {
  // Swings between 0 and 1 about every 1.26 seconds, so the halo goes from 22 to 26 and the core
  // from 5 to 6.
  double pulse = .5 + .5 * std::sin(5 * c._t);
  p.halo({}, 22 + 4 * pulse, fade(c.color, .45))
    .disc({}, 9, fade(c.color, .5))
    .disc({}, 5 + pulse, lighten(c.color, .4));
  for (int i = 0; i < 3; i++) {
    // Three sparks run a third of a cycle apart. Each sinks from y 8 to 26 while its radius goes
    // from 2 to 0, so the jump back to the top isn't seen.
    double k = mod(c._t * 1.1 + i / 3., 1.);
    p.disc({3 * std::sin(3 * c._t + i), 8 + 18 * k}, 2 * (1 - k), fade(c.color, .7));
  }
  p.rect({2, -2, 2, 3}, INK).rect({-2, -2, 2, 3}, INK).dot({3, 3}, INK);
}
Canvas furze(const Glimpse &m) {
  Color flower = "#f8d830";
  Sketch s(56, 26);
  for (int i = 0; i < 9; i++) {
    // A half circle of nine twigs, from nearly level on the left, i = 0, over upright, i = 4, to
    // nearly level on the right. The light line overshoots its tip by a quarter.
    Vec2 tip = Vec2{0, 8} + polar(-PI + PI * (i + .5) / 9) * Vec2{17, 16};
    s.limb({{0, 12}, tip}, {5, 3}, darken(m.color, .1)).line({tip, mix({0, 8}, tip, 1.25)}, lighten(m.color, .3));
  }
  // Drawn after the twigs, to cover their roots.
  s.dome({0, 12}, {14, 17}, m.color, .6);
  for (int i = 0; i < 11; i++)
    s.spot(Vec2{0, 8} + polar(-PI + .15 + .29 * i) * (i % 2 ? Vec2{13, 13} : Vec2{8, 9}), 1.9,
      i % 3 ? flower : lighten(flower, .4));
  // The seeds swell with m.ready, from 1.8 at 0 to 2.15 at 1, which gives notice of the volley.
  for (int x : {-5, 0, 5}) s.ball({x, 6}, Vec2{1, 1} * (1.8 + .35 * m.ready), "#7a4a1a", .62);
  return s.eye({-3, 1}, "#ffffff").eye({4, 1}, "#ffffff");
}

// The furze row keeps the address of FURZE_SHOTS, so that volley has to live as long as the table.
const Rows<Kind> kinds{{"adder", &CRAWLER, 4, {40, 12}, "#8a8070", {.speed = 85, .draw = shown<ADDER>}},
  {"corpse_light", &FLYER, 3, {20, 20}, "#a8f0e0", {.swoops = true, .draw = draw_light}},
  {"furze", &SPITTER, 5, {34, 26}, "#3a5a2a", {.volley = &FURZE_SHOTS, .draw = painted<furze>}},
  {"natterjack", &HOPPER, 6, {32, 22}, "#6a5a3a", {.draw = shown<NATTERJACK>}}};
const Rows<CreatureSet> set{{"wold", {{'E', "adder"}, {'F', "corpse_light"}, {'G', "furze"}, {'H', "natterjack"}}}};
} // namespace
