// Solid things: a flat shape becomes a lit one. The light comes from the upper left, as everywhere.
#pragma once
#include "game/fx/pix.hpp"

// For hulls and other large parts. The mask is a canvas like the target, on which any pixel belongs to the shape:
//   plate(c, Canvas(c.width, c.height).poly(HULL, INK), material_ramp("#8a6a4a"));
// The darkest colour of the ramp is left for details. `turn` is the angle at which the thing will be shown: what is
// painted for each heading is lit from the upper left in all of them.
struct Lit {
  double grain = .18;
  int seed = 0;
  double turn = 0;
};
void plate(Canvas &c, const Canvas &mask, const Ramp &ramp, Lit how = {}); // flat, with bevelled edges
void dome(Canvas &c, const Canvas &mask, const Ramp &ramp, double radius = 18, Lit how = {}); // rises so far inward
// The same picture, turned about its middle, which stays the middle; it grows as needed. Outline it afterwards.
Canvas turned(const Canvas &c, double angle);

// For small parts, with all colours of the ramp: `bias` makes them lighter, `bevel` their upper left edges.
void fill_poly(Canvas &c, const std::vector<Vec2> &points, const Ramp &ramp, double bias = 0, double bevel = .3);
void fill_ball(Canvas &c, Vec2 at, Vec2 radii, const Ramp &ramp, double bias = 0, double bevel = 0);
