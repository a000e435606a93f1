// For painting large bodies: part is laid over part, each of them round, lit from the upper left and edged.
//   Clay c(196, 108); // its origin is its middle
//   c.lump({{-60, 0}, {-20, -40}, {50, -20}, {60, 20}}, hide, 18).ball({-70, 4}, {20, 16}, skin, 9);
#pragma once
#include "game/fx/pen.hpp"
#include "game/fx/solid.hpp"

struct Clay : Canvas {
  Clay(int w, int h, Vec2 origin) : Canvas(w, h, origin) {}
  Clay(int w, int h) : Clay(w, h, {w / 2, h / 2}) {}

  // `round`: how far inward it rises; 0 is flat, with bevelled edges.
  Clay &lump(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain = .3); // soft corners
  Clay &slab(const std::vector<Vec2> &corners, const Ramp &ramp, double round = 0, double grain = .3);
  Clay &ball(Vec2 at, Vec2 half, const Ramp &ramp, double round, double grain = .3);
  Clay &tube(
    const std::vector<Vec2> &way, const std::vector<double> &widths, const Ramp &ramp, double round, double grain = .3);
  // The same in shades of one colour, with the grain that is set here. A part's edge is a curve through its points.
  double grain = .25;
  Clay &part(const std::vector<Vec2> &through, Color c, double round = 10);
  Clay &slab(const std::vector<Vec2> &corners, Color c, double round = 6);
  Clay &ball(Vec2 at, Vec2 half, Color c, double round = 8);

  // Where it is filled: marks that keep to the body.
  Clay &mark(Vec2 at, Vec2 size, Color c);
  Clay &crease(Vec2 from, Vec2 to, const Ramp &ramp, int size = 1); // dark, with a light lip below it
  Clay &hair(int n, Vec2 way, Color dark, Color light, Rect in = ALL);
  Clay &spots(int n, double radius, Color c, Rect in = ALL);
  Clay &eye(Vec2 at, double radius, Color c);

private:
  static constexpr Rect ALL{-999, -999, 1999, 1999};
  int _parts = 0; // each has a grain of its own
  Clay &lay(const Canvas &mask, const Ramp &ramp, double round, double grain);
  Canvas mask() const { return {width, height, Vec2{ox, oy}}; }
  template <class F> void scatter(int n, Rect in, F mark);
};
std::vector<Vec2> soft(std::vector<Vec2> corners); // the same outline, its corners rounded off
std::vector<Vec2> curve(const std::vector<Vec2> &through, bool closed = true); // a smooth line through these points

// A wing at a moment of its beat: drawn in toward x = 0, its far end lifted by so many pixels for each one out.
Canvas beaten(const Canvas &wing, double across, double lift);

// A leg, an arm or a neck that moves: round, with a dark rim and light on its upper left.
void sinew(const Pen &p, const std::vector<Vec2> &through, double from, double to, Color c);
