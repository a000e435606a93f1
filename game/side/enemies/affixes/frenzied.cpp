// Hurt, it acts half as often again.
#include "game/side/enemies/affix.hpp"

namespace {
struct Frenzy {
  bool shown = false;
};

void rage(Creature &c) {
  bool hurt = c.hp < c.max_hp / 2;
  // Set in each step, so it drops back to 0 once the bearer has healed to half or more.
  c.hurry = hurt ? .5 : 0;
  // The exchange is reached only when hurt, so the mark is not used up early and the show comes
  // once for each bearer.
  if (!hurt || std::exchange(c.own<Frenzy>().shown, true)) return;
  c.tint = c.tint * Color{1.15, .8, .75};
  play({.snd = {{"enemy_hit", -2, .55}},
         .burst = {PFX::pixels(12, {{}, "#ff8a6a", "#d03a2a", {"#d03a2a", 0}}, {40, 110}, .45)}},
    c.pos);
  PFX::emitter(c, {},
    {.tex = "mote",
      .amount = 6,
      .lifetime = .7,
      .rect = c.size * .35,
      .spread = 25,
      .speed = {14, 30},
      .colors = {{"#ff6a4a", 0}, {"#ff6a4a", .8}, {"#a02010", 0}},
      .add = true});
}
const Rows<Affix> here{{.key = "frenzied", .name = "Frenzied", .step = rage}};
} // namespace
