// Where things may lie buried, or stand by chance.
#include "game/services/activities.hpp"
#include "game/side/room/room_file.hpp"
#include <cstring>

namespace GameState {
Cell _chart_spot(const std::string &level_id, Rng &rng) {
  const Grid &g = room_file(level_id).grid;
  auto all = [&](int x, int y, int high, const char *of) { // three cells across
    for (int i = 0; i < 3 * high; i++)
      if (!std::strchr(of, g.at(x + i % 3, y + i / 3, '#'))) return false;
    return true;
  };
  std::vector<Cell> spots;
  for (int y = 2; y < g.h; y++)
    for (int x = 3; x < g.w - 3; x++)
      if (all(x - 1, y, 1, "#") && all(x - 1, y - 2, 2, " .")) spots.push_back({x, y - 1});
  return spots.empty() ? Cell{-1, -1} : rng.pick(spots);
}
} // namespace GameState
