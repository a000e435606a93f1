// Birds' wings, feather by feather.
#pragma once
#include "game/side/bosses/boss.hpp"

void feather(Canvas &c, Vec2 root, Vec2 way, double length, double wide, const Ramp &ramp, double bias);

struct Wing { // seen from before or behind
  int side = 1;
  Vec2 root;
  double lift = 0, span = 100, fan = .2; // in radians, below 0 up; between two of its long feathers
  Color arm, vane;
};
void paint_wing(Canvas &c, const Wing &w);

struct Spread { // how it holds both wings
  double lift, span, fan;
};
struct WingParts { // shots strike them where they are drawn; touching them costs nothing
  HitPart *both[2] = {};
  void grow(Boss &of, double span);
  void put(const Boss &of, const Spread &s, double tilt);
};
