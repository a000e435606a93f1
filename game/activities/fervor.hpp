// Fervor: flames that quick kills keep burning.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(int64_t, _fervor, 0, KEEP | UNSAVED); // flames
int fervor_max();
double fervor_frac(); // what is left of the time they burn, 0 to 1
} // namespace GameState
