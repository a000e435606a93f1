// Creatures that stand out: champions, the wanted, the pale.
#include "game/side/enemies/creature.hpp"

void Creature::roll_elite() {}
void Creature::elite_step(double) {}
void Creature::touched_foe() {}
