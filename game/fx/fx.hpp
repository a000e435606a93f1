// A node that is only its drawing. With a life it frees itself; without one it is a layer that lasts:
//   fx(room, at, {.life = .2, .z = 3}, [=](Pen &p, double t) { p.ring({}, 6 + 90 * t, GOLD, 2); });
// It may outlive its maker: capture values and Refs, never `this`.
#pragma once
#include "game/fx/pen.hpp"

struct Fx {
  double life = 0;
  int z = 0;
  bool add = false;  // additive
  bool real = false; // slow motion does not stretch it
  double rate = 0;   // drawn anew so many times a second; 0: each frame
};
using Drawing = std::function<void(Pen &p, double t)>; // t: seconds since it began
Node &fx(Node &parent, Vec2 at, Fx how, Drawing drawing);

// Dice for what only shows. The game's own would make a fight depend on how it is drawn.
inline Rng fx_rnd;
