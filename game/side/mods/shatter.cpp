// What dies frozen bursts, and freezes its friends.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"

namespace {
constexpr double REACH = 90, FREEZES = 2.5;

void shatter(Player &, Creature &dead) {
  double amount = mod_value("shatter");
  if (amount <= 0 || !dead.is_frozen()) return;
  Emit splinters = PFX::pixels(18, {{}, "#c8f0ff", "#6ab8e8", {"#6ab8e8", 0}}, {120, 240}, .5);
  splinters.gravity = {0, 300};
  play({.snd = {{"ice_crack", -2, 1.1}}, .burst = {splinters}}, dead.pos);
  for (Creature *c : enemy) {
    if (c == &dead || !c->reachable() || c->boss() || distance(c->pos, dead.pos) > REACH) continue;
    c->hurt_later(amount);
    c->freeze(FREEZES);
  }
}
const Rows<PlayerExtra> here{{.key = "shatter", .felled = shatter}};
const Rows<EffectKey> effects{{"shatter", "attack"}};
} // namespace
