// Round stones that roll, fall and fly.
#pragma once
#include "game/fx/pen.hpp"

// Lumpy, with cracks that turn with it, and lit from the upper left all the same. Of its colours, from dark to light,
// the last shows in patches.
void round_stone(const Pen &p, Vec2 at, double radius, double turn, const Ramp &colors);
