// The cuts of the sword: three that follow one another, and one for whoever is below.
#pragma once
#include "engine/core/values.hpp"

struct Cut {
  Vec2 arc; // of the blade, from and to, about the aim
  double time, damage, reach, cooldown;
};
constexpr Cut CUTS[] = {{{-2, 1.1}, .13, 1, 1, 0}, {{1.3, -1.9}, .13, 1.15, 1.05, 0}, {{-2.9, 1.3}, .2, 2, 1.3, .34},
  {{-1.1, .5}, .12, 1, 1, 0}};
constexpr double SWING_HOLD = .08; // the blade rests where it came to
constexpr int FINISHER = 2, DOWNWARD = 3;
