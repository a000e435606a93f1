// For what is painted over a room's rock, under everything else: plates, carvings, shadows, rails.
#pragma once
#include "game/side/room/level.hpp"
#include "game/side/terrain/terrain.hpp"

inline void lay_on_ground(Level &l, Node &n) {
  auto ground = std::find(l.children().begin(), l.children().end(), l.ground);
  l.place_child(n, ground == l.children().end() ? 0 : int(ground - l.children().begin()) + 1);
}
