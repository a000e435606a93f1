// The weight of a blow: the camera trembles and jolts, the pads rumble, time stops for a blink. All of it does nothing
// for a player who has switched it off.
#pragma once
#include "engine/render/draw.hpp"

namespace SHAKE {
constexpr double MAX_OFFSET = 9;   // view pixels
constexpr double STOP_SCALE = .05; // the game's speed while it stands still

bool enabled();
void kick(double amount); // .04 is a tap, .12 to .35 a hit, 1 the heaviest
void punch(Vec2 dir, double pixels = 4);
void hit_stop(double secs = .05); // never over another slow motion
// The game runs at this speed for so long, by the real clock, unless somebody else changes it meanwhile.
void slow(double speed, double secs);

struct Shake : Node {
  Ref<Camera> camera;
  double _trauma = 0;
  Vec2 _punch;
  void add_trauma(double amount) { _trauma = clamp(_trauma + amount, 0, 1); }
  void add_punch(Vec2 push);
  void enter() override;
  void frame(double dt) override;
};
inline Group<Shake> camera_shake{"camera_shake"};
Shake &attach(Camera &cam); // once for each scene's camera
} // namespace SHAKE

// Draws a thing and its children on a coarse grid of pixels, with an ink edge and lit rims: what is drawn with shapes
// then looks like the painted sprites beside it. Glows stay as they are. `lit`: it glares, as one that was just hit.
void pixel_grid(Node &n, bool lit = false);
