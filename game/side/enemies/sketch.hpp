// Pictures of creatures that no body's text can give. They are painted about the creature's middle, its head to the
// left, once for each moment that differs:
//   Canvas slug(const Glimpse &m) { return Sketch(48, 14).dome({0, 7}, {18 + m.wave(), 9}, m.color).eye({-14, -2}); }
//   ... {.draw = painted<slug>}
#pragma once
#include "game/fx/pen.hpp"
#include "game/side/enemies/kind.hpp"

// What a creature is doing, as far as it can be seen.
struct Glimpse {
  int step = 0;  // of four: its legs, its wings, its breath
  int ready = 0; // how near its attack is, in quarters: braced, crouched, swollen, diving
  int air = 0;   // of those that hop: 1 rising, 2 falling
  int mood = 0;  // a kind's own, see `painted`
  Color color = {};
  const char *kind = "";
  double near() const { return ready / 4.; }
  double wave(double shift = 0) const { return std::sin((step + shift) * PI / 2); }
  static Glimpse of(const Creature &c);
};

// For `draw`. The picture stands with its middle at the creature's; `mood` may tell of a state of its own.
template <Canvas (*picture)(const Glimpse &), int (*mood)(Creature &) = nullptr> void painted(Creature &c, Pen &p) {
  Glimpse m = Glimpse::of(c);
  if constexpr (mood != nullptr) m.mood = mood(c);
  p.blit(m.kind, {m.step, m.ready, m.air, m.mood, pack(m.color)}, [](const int *k) {
    return picture({k[0], k[1], k[2], k[3], unpack(k[4])});
  });
}

struct Sketch {
  Canvas c;
  int floor;                                        // its feet's row: nothing is painted below
  Sketch(int width, double size_y, int above = 16); // the creature's height, 0 if it flies; room over it
  operator Canvas();                                // finished: cut at the floor, and outlined

  // Rounded and lit from the upper left; a dark rim sets them off from what lies behind.
  Sketch &ball(Vec2 at, Vec2 half, Color color, double shade = .55);
  Sketch &dome(Vec2 at, Vec2 half, Color color, double shade = .55); // flat below
  Sketch &slab(const std::vector<Vec2> &points, Color color, double shade = .55);
  Sketch &limb(const std::vector<Vec2> &points, const std::vector<double> &widths, Color color);
  // Pairs of legs from their hips down to the floor, as they walk; paint them before the body. `out`: their feet stand
  // so far apart.
  Sketch &legs(
    std::initializer_list<double> hips, double top, const Glimpse &m, Color color, double wide = 2, double out = 0);
  Sketch &eye(Vec2 at, Color glow = "#f4ecd0");
  Sketch &leaf(Vec2 from, Vec2 to, double wide, Color color, double shade = .6); // a wing, a petal, a fin
  // Flat.
  Sketch &mark(Vec2 at, Color color);
  Sketch &spot(Vec2 at, double radius, Color color);
  Sketch &line(const std::vector<Vec2> &points, Color color, int size = 1);
  Sketch &shape(const std::vector<Vec2> &points, Color color);
};

Ramp hide_ramp(Color c, int steps = 5); // of skins: the darkest are lifted, or they would sink into the walls of caves
void paint_eye(Canvas &c, Vec2 at, Color glow);
