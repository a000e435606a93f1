// Moves that patterns and dressings are made of. Whoever paints with them keeps to PIX::noise, so a room looks the
// same on every visit.
#pragma once
#include "game/fx/pix.hpp"

// Where a pixel lies in a wall of bricks w x h, joints included, every other course moved by `shift`.
struct Brick {
  int column, row; // which brick
  int x, y;        // within it
  bool joint;      // on the joint below or to the right
  bool edge;       // on the lit edge, above or to the left
};
constexpr Brick brick(int x, int y, int w, int h, int shift) {
  int row = y / h, along = x + (row & 1) * shift;
  Brick b{along / w, row, along % w, y % h, false, false};
  b.joint = b.x == w - 1 || b.y == h - 1;
  b.edge = !b.joint && (b.x == 0 || b.y == 0);
  return b;
}

Rgba wickerwork(int x, int y, double lit); // woven willow, shaded by `lit`: hull_art.cpp

// Soft noise, 0 to 1, whose cells have a side of 1. It repeats after so many.
inline double soft_noise(double x, double y, int across, int down, int seed) {
  double gx = std::floor(x), gy = std::floor(y), tx = x - gx, ty = y - gy;
  tx *= tx * (3 - 2 * tx);
  ty *= ty * (3 - 2 * ty);
  auto corner = [&](int dx, int dy) { return PIX::noise(mod(int(gx) + dx, across), mod(int(gy) + dy, down), seed); };
  return mix(mix(corner(0, 0), corner(1, 0), tx), mix(corner(0, 1), corner(1, 1), tx), ty);
}
// In cells of that size. It repeats with a picture w x h, which they have to divide.
inline double soft_noise(double x, double y, Vec2 cell, int w, int h, int seed) {
  return soft_noise(x / cell.x, y / cell.y, int(w / cell.x), int(h / cell.y), seed);
}

// f(i, x, y) at n places, x and y from 0 to 1.
template <class F> void specks(int n, int seed, F f) {
  for (int i = 0; i < n; i++) f(i, PIX::noise(i, 1, seed), PIX::noise(i, 2, seed));
}

// A crack, root, vein or burrow: plot(i, x, y) on the way, turn(i) answers where each step leads, also by parts of a
// pixel: polar(heading += ...).
template <class Turn, class Plot> void walk(double x, double y, int steps, Turn turn, Plot plot) {
  for (int i = 0; i < steps; i++) {
    plot(i, int(std::floor(x)), int(std::floor(y)));
    Vec2 d = turn(i);
    x += d.x, y += d.y;
  }
}

// A column of a top dressing, from `top` down.
inline void layers(Canvas &c, int x, int top, std::initializer_list<Rgba> colors) {
  for (Rgba k : colors) c.set_px(x, top++, k);
}

// An icicle, tooth or drip that hangs from (x, y): as wide as it has colours, narrowing to the left one.
inline void spike(Canvas &c, int x, int y, int length, std::initializer_list<Rgba> colors) {
  int wide = int(colors.size());
  for (int j = 0; j < length; j++)
    for (int i = 0; i < wide - wide * j / length; i++) c.set_px(x + i, y + j, colors.begin()[i]);
}
