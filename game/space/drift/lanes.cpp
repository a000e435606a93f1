#include "game/space/drift/lanes.hpp"
#include "game/space/sector.hpp"

double to_lane(Vec2 at) {
  double least = 1e9;
  for (auto [a, b] : sector()->lanes) {
    Vec2 way = b - a;
    least = min(least, distance(at, a + way * clamp(dot(at - a, way) / max(dot(way, way), 1), 0, 1)));
  }
  return least;
}
