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
// In the air: it comes no nearer, and drifts off. Thrown off, it would come back, and turn round each time.
inline void part(Creature &c) {
  constexpr double DRIFT = 200; // px/s of two in one spot
  Vec2 room = c.size * .8;
  const Creature *o = fellow(c, room, [](const Creature &) { return true; });
  if (!o) return;
  Vec2 off = c.pos - o->pos, way = off == Vec2{} ? Vec2{o->id < c.id ? 1. : -1., 0} : unit(off);
  c.velocity = c.velocity - way * min(dot(c.velocity, way), 0);
  c.shift(way * DRIFT * (1 - max(abs(off.x) / room.x, abs(off.y) / room.y)) * c.dt);
}
// Who hangs over him keeps below the room's top: above it nobody would see it.
constexpr double HIGHEST = 40; // px
inline Vec2 below_top(Vec2 to) { return {to.x, max(to.y, HIGHEST)}; }
// Its eyes go where it flies. Held off by another it only trembles, and keeps them where they are.
inline void face_flight(Creature &c) {
  constexpr double DRIFTS = 10; // px/s: so slow, it doesn't turn round
  if (abs(c.velocity.x) > DRIFTS) c.direction = sign(c.velocity.x);
}
