// Rock that hides the explorer from head to foot keeps a blast off him.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/player/player.hpp"

inline bool sheltered(Vec2 from) {
  Player *p = player();
  auto hidden = [&](double up) { return ray(from, p->pos - Vec2{0, up}, 1, {.one_way = false}).has_value(); };
  return p && hidden(12) && hidden(0) && hidden(-10);
}
