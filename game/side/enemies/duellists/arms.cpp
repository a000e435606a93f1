/*
 * Draws the gear that the duellists carry as lines and boxes measured from the belt, and gives the
 * pose for flight. Nothing is kept between calls: flame, sway and blink all follow from the time
 * passed in.
 */
#include "game/side/enemies/duellists/arms.hpp"

namespace arms {
void shield(const Pen &p, Vec2 top, double high) {
  p.rect({top.x - 3, top.y, 6, high}, "#3a4048").rect({top.x - 1, top.y + 1, 3, high - 2}, "#8a9aa8");
  p.rect({top.x + 1, top.y + 1, 1, high - 2}, {.85, .92, 1}).rect({top.x, top.y + high * .42, 3, 3}, "#d8e4f0");
}
void coil(const Pen &p) { p.ring({-2, 1}, 3, "#c8b478", 2); }
void blade(const Pen &p, Vec2 hilt, Vec2 tip) {
  p.line(hilt, tip, "#4a5868", 3).line(hilt, tip, {.85, .92, 1}, 2).line(hilt, mix(hilt, tip, .2), "#2a2e38", 3);
}

void harness(const Pen &p, double t, bool dives) {
  // The flames flicker between 4 and 10 px when hovering, and between 9 and 15, swept further
  // back, in a dive.
  double flame = (dives ? 12 : 7) + 3 * std::sin(30 * t), back = dives ? -6 : -1;
  for (int x : {-8, -5})
    p.line({x, -6}, {x + back, -6 + flame}, {1, .75, .3, .85}, 3).line({x, -6}, {x, -6 + flame / 2}, {1, .95, .7}, 1);
  p.rect({-10, -17, 7, 12}, "#2a241e").rect({-9, -16, 5, 10}, "#5a5048").rect({-9, -16, 1, 10}, "#8a8070");
  p.rect({-8, -14, 3, 2}, "#c8a048").line({-4, -15}, {3, -9}, "#3a342e");
}
Pose flying(double t, Vec2 velocity, Vec2 aim, bool dives) {
  // The lean grows with speed, .32 at 200, and the eye shuts for the last .12 s of every 3.9.
  double w = .1 * std::sin(3 * t);
  return {.lean = dives ? .9 : .08 + .0012 * abs(velocity.x),
    .legs = {.3 + w, .5, -.1 - w, .45},
    .arm_back = {.4, .5},
    .aim = aim,
    .hair = {-1, -1.5},
    .eye = mod(t, 3.9) > 3.78 ? "closed" : "open"};
}
} // namespace arms
