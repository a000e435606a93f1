// Birds' wings, feather by feather.
#pragma once
#include "game/fx/solid.hpp"

void feather(Canvas &c, Vec2 root, Vec2 way, double length, double wide, const Ramp &ramp, double bias);

struct Wing { // seen from before or behind
  int side = 1;
  Vec2 root;
  double lift = 0, span = 100, fan = .2; // in radians, below 0 up; between two of its long feathers
  Color arm, vane;
};
void paint_wing(Canvas &c, const Wing &w);
