// Mushrooms with legs.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// Three painted enemies on the shared crawler, flyer and hopper, two of them with a hook of their
// own. A struck walker throws spores through puff, and a puffhop that lands is sent up again by
// bounce, which keeps its count in the creature itself. The painters only read the Glimpse and
// change nothing.
constexpr Color SPORE = "#a8ffe0";

// Struck, the walker puffs.
void puff(Creature &c, const Impact &hit) {
  // The row's struck slot holds puff, so the crawler's own reaction has to be called from here. It
  // goes first, and the alive test then sees what the hit has done.
  CRAWLER.struck(c, hit);
  if (!c.alive() || !aimed(hit)) return; // he can't hold back his familiars
  // At 160 to 220 upward against a fall of 260, a spore climbs some 49 to 93 and is back at its
  // starting height after 1.2 to 1.7 seconds, just inside its lifetime of 1.8.
  for (int i = 0; i < 3; i++)
    c.fire(
      c.pos - Vec2{0, 20}, {rnd.real(-90, 90), rnd.real(-220, -160)}, {.lifetime = 1.8, .color = SPORE, .fall = 260});
  play({.snd = {{"hiss", -12, 1.6}}, .sparkle = {8, 14, 0, SPORE}}, c.pos - Vec2{0, 18});
}
Canvas cap_walker(const Glimpse &m) {
  Sketch s(52, 26);
  s.legs({-9, -4, 1, 6, 10}, 4, m, "#d8ccc0", 3).limb({{0, 1}, {0, 7}}, {20, 17}, "#e8dcd0");
  s.dome({0, 3}, {17, 16}, m.color, .62).line({{-15, 3}, {15, 3}}, "#7a4a6a", 2);
  for (int i = 0; i < 4; i++) s.ball({-9 + 6. * i, -3. - 5 * (i == 1 || i == 2)}, {2.3, 2}, "#ffe8f4", .75);
  return s.eye({-7, 7}, SPORE).eye({-1, 7}, SPORE);
}
Canvas glowspore(const Glimpse &m) {
  Sketch s(52, 0, 26);
  for (int i = 0; i < 5; i++)
    s.line({{-6 + 3. * i, 6}, {-7 + 3.4 * i, 11}, {-8 + 4. * i + 2 * m.wave(i), 16. + i % 2 * 4}},
      i % 2 ? m.color : darken(m.color, .2));
  s.ball({0, 0}, Vec2{10, 9.5} + Vec2{.6, .6} * m.wave(), mix(m.color, Color(), .3 * m.near()), .72)
    .spot({-4, -4}, 2.4, "#ffffff");
  for (int i = 0; i < 4; i++) s.mark(polar(.7 * i - .2, 6), "#ffffff");
  return s.eye({-4, 1}, "#ffffff").eye({2, 1}, "#ffffff");
}

// After a pounce it bounces on, twice and higher each time.
struct Bounces {
  int n = 0;
};
void bounce(Creature &c) {
  int &n = c.own<Bounces>().n;
  // Landings one and two send it up at 460 and 540. The third sets the count back to 0 and makes
  // it wait, so the next pounce starts afresh.
  if (++n > 2) {
    n = 0, c._wait = 1.6;
    return;
  }
  c.velocity = {150. * c.direction, -380. - 80 * n};
  c._pounce = true;
  play({.snd = {{"land", -10, .6}}, .dust = {4, 60, 0, c.color}}, c.pos + Vec2{0, 12});
}
Canvas puffhop(const Glimpse &m) {
  double squash = m.air ? -1 : m.ready;
  // The middle is worked out from the half height, so the underside stays at 14: a squash of 4
  // gives a half height of 9 and a middle of 5.
  Vec2 half{14 + squash, 13 - squash}, mid{0, 14 - half.y};
  Sketch s(52, 28);
  s.ball(mid, half, m.color, .62);
  for (int i = 0; i < 5; i++) s.ball(mid + polar(-2.7 + .75 * i) * half * .65, {2.2, 1.8}, "#b890d0", .62);
  return s.eye(mid + Vec2{-7, 2}, "#ffffff")
    .eye(mid + Vec2{0, 2}, "#ffffff")
    .line({mid + Vec2{-6, 6}, mid + Vec2{-2, 6}}, "#7a5a8a");
}

const Rows<Kind> kinds{
  {"cap_walker", &CRAWLER, 4, {30, 26}, "#c86aa0", {.speed = 45, .draw = painted<cap_walker>, .struck = puff}},
  {"glowspore", &FLYER, 2, {24, 24}, "#6ae8c8", {.swoops = true, .draw = painted<glowspore>}},
  {"puffhop", &HOPPER, 5, {30, 28}, "#e8d8f0", {.draw = painted<puffhop>, .land = bounce}}};
const Rows<CreatureSet> set{{"spore", {{'E', "cap_walker"}, {'F', "glowspore"}, {'G', "puffcap"}, {'H', "puffhop"}}}};
} // namespace
