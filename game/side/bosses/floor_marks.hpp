// Where a blow will fall, as a boss's own picture says it: shown over heather and high grass, as its other marks are.
#pragma once
#include "game/side/bosses/boss.hpp"

struct FloorMarks { // of the frame that is being drawn
  struct One {
    Vec2 at;
    double half, k;
    Color color;
  };
  std::vector<One> all;
};
inline void floor_mark(Boss &b, Vec2 at, double half, double k, Color c) {
  b.own<FloorMarks>().all.push_back({at, half, k, c});
}
inline void floor_mark(Boss &b, Vec2 at, double half, double k) { // as bright as its ring
  floor_mark(b, at, half, k, lighten(b.burst_color, .3));
}
