// What carries the explorer. It catches him by his ride_zip, enter_pod or catch_vine when he can be caught.
#pragma once
#include "game/side/player/player.hpp"

struct ZipLine : Node {
  Vec2 from, to; // in the room
  double length() const { return distance(from, to); }
  Vec2 unit() const { return aim(from, to); }
  Vec2 point(double s) const { return from + unit() * clamp(s, 0, length()); }
};
struct LaunchPod : Node {
  virtual void fire() = 0; // puts him out along its aim and calls his pod_fire
  virtual void let_go(Player &p) = 0;
};
struct Vine : Node {
  virtual void released(Vec2 velocity) = 0; // it swings on with him gone
};
void fling(Player &p, Vec2 velocity, double secs = 1.2); // he can hardly steer for so long
