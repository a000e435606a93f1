// Hurt, the grub's wick flares up, and it hurries.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Drives a crawler that speeds up from 55 to 95 once its hp is below the full amount, setting the
// speed before crawl uses it. The mood makes the same test, so the tall flame and the haste begin
// together.
void hurry(Creature &c) {
  if (c.hp < c.max_hp) c.speed = 95;
  crawl(c);
}
int wick_grub_mood(Creature &c) { return c.hp < c.max_hp; }
Canvas wick_grub(const Glimpse &m) {
  double tall = (m.mood ? 14 : 8) + 1.5 * m.wave();
  Sketch s(60, 16, 24);
  for (int k = 4; k >= 0; k--) {
    // Taking r from y keeps the undersides on one line at 7, less the ripple, though r runs from
    // 6.3 at the ends to 7.5 in the middle.
    double r = 7.5 - .6 * abs(k - 2), y = 7 - r - 2 * abs(m.wave(.8 * k));
    // Flame and wick come before their segment, which then covers the wick's foot.
    if (k == 2) {
      Vec2 wick{0, y - r - 5};
      s.leaf(wick + Vec2{0, 2}, wick + Vec2{m.wave(1), -tall}, tall * .55, "#ff8a20", .8)
        .leaf(wick + Vec2{0, 1}, wick + Vec2{m.wave(1) / 2, -tall * .55}, tall * .3, "#fff0a0", .9);
      s.line({{0, y - r}, wick}, "#1a1410", 2);
    }
    s.ball({7. * k - 14, y}, {r, r}, m.color, .64)
      .line({{7. * k - 17, y + r - 2}, {7. * k - 11, y + r - 2}}, "#c8b48c");
  }
  return s.ball({-17, 1}, {5.5, 5}, m.color, .66).eye({-18, 0}, "#ffb060");
}

const Rows<Kind> kinds{{"wick_grub", &CRAWLER, 5, {36, 16}, "#f0e4c8",
  {.speed = 55, .behave = hurry, .draw = painted<wick_grub, wick_grub_mood>}}};
const Rows<CreatureSet> set{
  {"tallow", {{'E', "wick_grub"}, {'F', "lamp_moth"}, {'G', "sap_spitter"}, {'H', "camel_cricket"}}}};
} // namespace
