// For painting large bodies: part is laid over part, each of them round, lit from the upper left and edged.
//   Clay c(196, 108); // its origin is its middle
//   c.lump({{-60, 0}, {-20, -40}, {50, -20}, {60, 20}}, hide, 18).ball({-70, 4}, {20, 16}, skin, 9);
#pragma once
#include "game/fx/solid.hpp"

struct Clay : Canvas {
  Clay(int w, int h) : Canvas(w, h, Vec2{w / 2, h / 2}) {}

  // `round`: how far inward it rises; 0 is flat, with bevelled edges.
  Clay &lump(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain = .3); // soft corners
  Clay &slab(const std::vector<Vec2> &corners, const Ramp &ramp, double round = 0, double grain = .3);
  Clay &ball(Vec2 at, Vec2 half, const Ramp &ramp, double round, double grain = .3);
  Clay &tube(
    const std::vector<Vec2> &way, const std::vector<double> &widths, const Ramp &ramp, double round, double grain = .3);
  // Where it is filled: marks that keep to the body.
  Clay &mark(Vec2 at, Vec2 size, Color c);
  Clay &crease(Vec2 from, Vec2 to, const Ramp &ramp, int size = 1); // dark, with a light lip below it

private:
  int _parts = 0; // each has a grain of its own
  Clay &lay(const Canvas &mask, const Ramp &ramp, double round, double grain);
  Canvas mask() const { return {width, height, Vec2{ox, oy}}; }
};
std::vector<Vec2> soft(std::vector<Vec2> corners); // the same outline, its corners rounded off
