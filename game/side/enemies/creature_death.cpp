// What a creature's end looks like, leaves and pays.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hunter.hpp"
#include "game/services/people.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/pickup.hpp"

void Creature::count_kill() {
  if (std::exchange(_counted, true)) return;
  GameState::record_kill(creature_id());
  GameState::gain_xp(max(1, std::lround(max_hp)));
}
void Creature::_death_fx() {
  double big = max(size.x, size.y);
  PFX::debris(*parent(), pos, color, int(clamp(big / 3, 6, 18)), 120 + 2 * big, 520, big > 40);
}
void Creature::_die() {
  explosion(pos, max(size.x, size.y), mix(color, Color{}, .3));
  died();
  free();
}
void Creature::corpse_step(double) { free(); }
void Creature::leave() {}
