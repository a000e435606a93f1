// What one may come upon in the wild: a shrine, a cache, a nest. A kind of find is a row in its own file:
//   const Rows<ChanceFind> here{{"shrine", 1, [](Level &l) { return comes(l, _shrine_landing, 3, .12); },
//     [](Level &l, Cell at) { l.add<Shrine>([&](Shrine &s) { s.pos = l.floor_at(at); }); }}};
// Where people live nothing is found, and nothing is asked.
#pragma once
#include "game/services/rooms/grid.hpp"

struct Level;
struct Node;
struct Walk;

struct ChanceFind {
  const char *key;
  double order;
  bool (*due)(Level &l); // a yes is kept by the rules: it counts, even where no place is free
  void (*place)(Level &l, Cell at);
  bool otherwise = false; // asked only if the row before it was not due
  bool stays = false;     // it waits for whoever goes away and comes back on the same landing, until `find_used`
  std::optional<Cell> (*spot)(const Level &l) = nullptr; // where it fits, if that isn't on any level spot
};
void find_used(const char *key);         // the one in this room: it won't wait there again
void stand_behind(Level &l, Node &find); // it hides no creature, and no mushroom hides it

// The open cells of a room as its file has it, over three of level rock and with room to stand about: dry, and in no
// machine's way, but for what is given `besides`, say FLOODS. It takes a look at the whole room: ask once.
std::vector<Cell> level_spots(const std::string &room, int besides = 0);
bool by_a_find(Cell c); // one of this room, so near that the two would overlap
// Neither behind false rock nor in a door, a machine or a find; and if it is to be clear, neither among furniture nor
// where the key does something already.
bool stands_free(const Level &l, Cell c, bool clear = true);
bool key_at(const Level &l, Cell c);       // it does something there
Walk walk_here(const Level &l, Cell from); // with what the explorer is able to do by now, and what is open
PerCell<char> in_reach(const Level &l);    // where he can stand
// Such a place in this room, on each call another; rather so far from the explorer.
std::optional<Cell> free_spot(const Level &l, double away = 0);
