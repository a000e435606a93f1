// A field where ships come down: a white ring on old paving, and beside it the other ring, which is beans.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// Two ellipses of the same size, the lower one moved down by EDGE. Where only the lower one
// reaches, the dark rim shows and gives the slab its thickness.
PropArt landing_ring(const PropLook &) {
  constexpr int W = 200, H = 16, EDGE = 2;
  constexpr double MID = W / 2., HIGH = (H - EDGE) / 2.;
  const Ramp paving{"#2e2c2a", "#4a4742", "#5e5a52", "#726d62", "#878174", "#a09a8a"};
  Canvas c(W, H);
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) {
      // Distance in units of the ellipse, so 1 is its border. The pixel at 180, 6 gives about .81,
      // which lies between .66 and .9 and is white unless worn.
      double u = (x + .5 - MID) / MID, d = std::hypot(u, (y + .5 - HIGH) / HIGH);
      double under = std::hypot(u, (y + .5 - EDGE - HIGH) / HIGH);
      bool worn = noise(x / 3, y, 5) < .07;
      if (d < 1)
        c.set_px(x, y, d > .66 && d < .9 && !worn ? Color("#f2efe6") : paving[noise(x / 9, y / 3, 2) < .5 ? 2 : 3]);
      else if (under < 1)
        c.set_px(x, y, paving[1]);
    }
  return {c};
}

PropArt bean_ring(const PropLook &how) {
  constexpr int W = 92, H = 54, POLES = 9;
  Canvas c(W, H);
  for (int row = 0; row < 2; row++) // those at the back first
    for (int k = 0; k < POLES; k++) {
      double a = TAU * (k + .5) / POLES;
      // Draws a pole only in the pass for its own half of the ring, so those in front cover those
      // behind.
      if ((std::sin(a) > 0) != (row == 1)) continue;
      // The top is 40 pixels up and up to 5 nearer the middle, so the poles lean in together.
      Vec2 foot{W / 2. + 38 * std::cos(a), H - 8 + 5 * std::sin(a)}, top = foot + Vec2{-5 * std::cos(a), -40};
      c.line(foot, top, row ? Color("#9c7c4c") : Color("#6a5232"), 2);
      for (int i = 0; i < 9; i++) {
        // Leaves run from .06 to .86 of the pole's length, by turns 3 pixels to its left and
        // right.
        Vec2 at = mix(foot, top, (i + .6) / 10) + Vec2{i % 2 ? 3 : -3, 0};
        c.disc(int(at.x), int(at.y), 3, how.leaf[size_t(row + 1 + (noise(i, k, 3) > .5))]);
        if (noise(i, k, 4) > .75)
          c.dot(at, "#e8523a");
        else if (noise(i, k, 4) < .2)
          c.line(at, at + Vec2{1, 6}, how.leaf[4], 2);
      }
    }
  return {c.outline(OUTLINE)};
}
const Rows<Prop> here{{"landing_ring", landing_ring, 1}, {"bean_ring", bean_ring, 1}};
} // namespace
