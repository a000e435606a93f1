// For those who throw in a high arc.
#pragma once
#include "engine/core/core.hpp"

// Thrown up at this speed it comes down on him, also on a ledge or in a hollow; harder only where he stands too high.
inline Vec2 thrown(Vec2 to, double up, double fall, double fastest = 1e9) {
  constexpr double OVER = 24; // px over his middle, or it would strike his ledge
  up = max(up, std::sqrt(2 * fall * max(0, OVER - to.y)));
  double secs = (up + std::sqrt(up * up + 2 * fall * to.y)) / fall;
  return {clamp(to.x / secs, -fastest, fastest), -up};
}
