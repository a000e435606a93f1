// Three wards take a shot each, and grow again. A charged one breaks them all.
#include "game/fx/float_text.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
constexpr double REGROWS = 3.5;
constexpr Color BLUE = "#7ad0ff";

void regrow(Creature &c) {
  Warded &w = c.own<Warded>();
  // At full count the clock is not advanced at all, since the first test already ends the
  // condition.
  if (w._aw >= AFFIX_WARD_MAX || (w._aw_t += c.dt) < REGROWS) return;
  w._aw_t = 0;
  w._aw++;
  play({.snd = {{"shield_up", -14, 1.6}}, .sparkle = {6, max(c.size.x, c.size.y) / 2, 0, BLUE}}, c.pos);
}
// True means that a ward took the hit. With none left it returns false and changes nothing.
bool break_ward(Creature &c, const Impact &hit) {
  Warded &w = c.own<Warded>();
  if (w._aw <= 0) return false;
  w._aw = hit.charged ? 0 : w._aw - 1;
  // Each hit taken starts the wait anew, so a ward is back only after 3.5 seconds without one.
  w._aw_t = 0;
  c._flash = .05;
  play({.burst = {PFX::pixels(w._aw ? 8 : 18, {{}, "#bfe8ff", BLUE, fade(BLUE, 0)})}}, hit.at);
  if (w._aw)
    Audio::play("plink", -2, .8);
  else {
    play({.snd = {{"shield_down", -4, 1.2}}, .kick = .1}, hit.at);
    toast_now("Its ward breaks.");
  }
  damage_number(hit.at, 0, "resist", &c);
  return true;
}
void draw(Creature &c, Pen &p) {
  int left = c.own<Warded>()._aw;
  if (left <= 0) return;
  int w = int(std::lround(c.size.x)), h = int(std::lround(c.size.y));
  p.ring({}, max(w, h) / 2. + 5, {.5, .8, 1, .25 + .1 * std::sin(c._t * 4)});
  for (int i = 0; i < AFFIX_WARD_MAX; i++) {
    // Squares of 4 at -8, -2 and 4 reach from -8 to 8, so three of them stand centred above the
    // body.
    Vec2 at{-8 + 6 * i, -h / 2 - 6};
    p.rect({at, {4, 4}}, {.05, .1, .2, .85});
    p.rect({at + Vec2{1, 1}, {2, 2}}, i < left ? Color("#9ad8ff") : Color{.3, .4, .5, .6});
  }
}
const Rows<Affix> here{{.key = "warded",
  .name = "Warded",
  .made = [](Creature &c) { c.own<Warded>()._aw = AFFIX_WARD_MAX; },
  .step = regrow,
  .draw = draw,
  .soaks = break_ward}};
} // namespace
