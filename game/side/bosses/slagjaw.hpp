// How Slagjaw and its forge are painted. All of it is iron that can be hot, white-hot or going cold.
#pragma once
#include "game/fx/solid.hpp"

namespace forge {
constexpr Color IRON = "#4a3a34", FIRE = "#ff8a3a", HOT = "#ffd166";
constexpr double SHOULDER = 290; // from the middle

// Each takes the colour of its iron; the hands also that of what glows in them, and the palm how its fingers stand.
Canvas head(const int *k), jaw(const int *k), torso(const int *k), stack(const int *k), joint(const int *k),
  fist(const int *k), palm(const int *k);
} // namespace forge
