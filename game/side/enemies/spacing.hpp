// Soldiers of a kind make for the same spot, and would stand there drawn as one.
#pragma once
#include "game/side/enemies/creature.hpp"

inline bool shares_spot(const Creature &c) { // with one who was there first
  constexpr Vec2 ROOM{26, 20};
  for (Creature *o : enemy) {
    Vec2 d = o->pos - c.pos;
    if (o->kind == c.kind && o->id < c.id && o->reachable() && abs(d.x) < ROOM.x && abs(d.y) < ROOM.y) return true;
  }
  return false;
}
