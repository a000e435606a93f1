// What creatures and bosses have made or ask of a room's machines and hazards.
#pragma once
#include "game/side/machines/machine.hpp"

struct Gas {
  double radius = 46, life = 6;
  Vec2 drift{0, -10};
  double damage = 2;
};
Machine &firedamp(Node &room, Vec2 at, const Gas &gas = {}); // use() lights it
Machine &crucible(Node &room, Vec2 mouth);                   // pours molten iron each time it is used
void basalt_column(Node &room, Vec2 foot, double height = 96, double stand = 3.2, double tell = .7);
