// Those of a kind make for the same spot, and would be there drawn as one.
#pragma once
#include "game/side/enemies/creature.hpp"
#include <typeinfo>

// Another of its kind, so near, of whom `is` holds.
template <class Is> const Creature *fellow(const Creature &c, Vec2 room, Is &&is) {
  for (Creature *o : enemy) {
    Vec2 d = o->pos - c.pos;
    if (o != &c && abs(d.x) < room.x && abs(d.y) < room.y && o->kind == c.kind && o->reachable() &&
      typeid(*o) == typeid(c) && is(*o))
      return o;
  }
  return nullptr;
}
inline bool shares_spot(const Creature &c, double room = 26) { // with one who was there first
  return fellow(c, {room, 20}, [&](const Creature &o) { return o.id < c.id; });
}
inline const Creature *right_before(const Creature &c, double room) { // where it is heading
  return fellow(c, {room, 20}, [&](const Creature &o) {
    double ahead = (o.pos.x - c.pos.x) * c.direction;
    return ahead > 0 || (ahead == 0 && o.id < c.id);
  });
}
inline void part(Creature &c) { // in the air
  constexpr double PUSH = 600;
  const Creature *o = fellow(c, c.size * .8, [](const Creature &) { return true; });
  if (o)
    c.velocity = c.velocity + (o->pos == c.pos ? Vec2{o->id < c.id ? 1. : -1., 0} : aim(o->pos, c.pos)) * PUSH * c.dt;
}
