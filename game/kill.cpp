// The console's "kill", on foot and in flight.
#include "game/services/console.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/space/body.hpp"

static const Rows<Console::Command> console{
  {"kill", 9, "kill", "Destroy every enemy in the room or in space (bosses too).", [](const Console::Words &) {
     // Both lists are walked wherever the player is. An empty one adds nothing to n, so with
     // nobody about the answer is "Destroyed 0 enemies."
     int n = 0;
     for (Creature *c : enemy) c->_damage(99999), n++;
     for (SpaceBody *b : foes) b->take_damage(99999, "player", b->pos), n++;
     return format("Destroyed %d enemies.", {n});
   }}};
