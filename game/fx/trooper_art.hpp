// The white fleet's soldier, 40 x 40, facing left.
#pragma once
#include "game/fx/pix.hpp"

// Colour of the armour, and the pose: 0 to 3 walks, 4 aims, 5 is about to fire, 6 fires.
Canvas paint_trooper(const int *k);
constexpr Color TROOPER_WHITE = "#e6e9ee";
