// What one may come upon in the wild: a shrine, a cache, a nest. A kind of find is a row in its own file:
//   const Rows<ChanceFind> here{{"nest", 6, [](Level &l) { return GameState::nest_due(l.file.as_value()); },
//     [](Level &l, Cell at) { l.add<Nest>([&](Nest &n) { n.pos = l.floor_at(at); }); }}};
// Where people live nothing is found, and nothing is asked.
#pragma once
#include "game/side/room/level.hpp"

struct ChanceFind {
  const char *key;
  double order;
  bool (*due)(Level &l); // a yes is kept by the rules: it counts, even where no place is free
  void (*place)(Level &l, Cell at);
  bool otherwise = false; // asked only if the row before it was not due
};

// A free place on level ground, on each call another; rather so far from the explorer.
std::optional<Cell> free_spot(const Level &l, double away = 0);
