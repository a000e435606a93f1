/*
 * Draws a feathered wing onto a canvas and gives a boss a part that can be hit on each of two
 * wings. paint_wing lays the long feathers first, then shorter rows over their roots, and domes
 * the arm on top. WingParts::grow has to run before put, which writes through the pointers that
 * grow stores.
 */
#include "game/side/bosses/feathers.hpp"

void feather(Canvas &c, Vec2 root, Vec2 way, double length, double wide, const Ramp &ramp, double bias) {
  Vec2 side{-way.y, way.x};
  auto at = [&](double along, double across) { return root + way * (along * length) + side * (across * wide); };
  fill_poly(c, {at(0, -.35), at(.6, -.5), at(.9, -.35), at(1, 0), at(.9, .35), at(.6, .5), at(0, .35)}, ramp, bias, .2);
  c.line(at(.1, 0), at(.92, 0), ramp[1]);
}

void paint_wing(Canvas &c, const Wing &w) {
  Ramp vane = lit(material_ramp(w.vane)), arm = material_ramp(w.arm), cover = lit(arm);
  auto way = [&](double angle) { return Vec2{w.side * std::cos(angle), std::sin(angle)}; };
  double size = w.span / 118;
  Vec2 wrist = w.root + way(w.lift - .12) * (.42 * w.span);
  for (int f = 7; f >= 0; f--) // the long ones, spread like fingers
    feather(c, wrist, way(w.lift + f * w.fan), w.span * (.66 - .035 * f), 9.5 * size, vane, .1 - .03 * f);
  for (int f = 0; f < 7; f++)
    feather(
      c, mix(wrist, w.root, f / 6.), way(w.lift + 1.15 + .05 * f), w.span * (.4 - .02 * f), 12 * size, vane, -.02 * f);
  for (int row = 0; row < 2; row++)
    for (int f = 0; f < 8; f++)
      feather(c, mix(wrist + way(w.lift) * 10 * size, w.root, f / 7.), way(w.lift + 1.2), w.span * (.22 - .09 * row),
        10 * size, cover, .05 + .12 * row);
  Canvas bone(c.width, c.height, {c.ox, c.oy});
  bone.limb({w.root, mix(w.root, wrist, .5) - Vec2{0, 3}, wrist, wrist + way(w.lift) * 16 * size},
    {13 * size, 12 * size, 9 * size, 4 * size}, INK);
  dome(c, bone, arm, 7 * size, {.grain = .3, .seed = 4});
}

void WingParts::grow(Boss &of, double span) {
  for (HitPart *&wing : both) wing = &of.part(.3 * span), wing->touch = 0;
}
void WingParts::put(const Boss &of, const Spread &s, double tilt) {
  // The part lies .66 of the span out, one and a half fans past the lift. x is mirrored for the
  // first wing before the tilt is applied, so a tilted body lowers one wing and lifts the other.
  Vec2 middle = polar(s.lift + 1.5 * s.fan, .66 * s.span);
  for (int i : {0, 1}) {
    Vec2 at = Vec2{-4, -8} + (middle * Vec2{i ? 1. : -1, 1}).turned(tilt);
    both[i]->put(of.at(at.x, at.y));
  }
}
