// What a room's things change in it while somebody is there: a tree comes down, a pool runs dry. The room check asks
// whether he still gets out then.
#pragma once
#include "game/services/rooms/keys.hpp"

struct Change { // of a room's cells; who was anywhere in the first has to get out of the second
  Grid before, after;
};
struct Upheaval {
  const char *key; // the thing's setting
  std::vector<Change> (*changes)(const Grid &room, const Recs &all);
};
