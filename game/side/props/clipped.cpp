// What gardeners make of a bush if one lets them.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
struct Clipped : Canvas {
  // Only a reference, so the ramp has to outlive this object.
  const Ramp &leaf;
  Clipped(int w, int h, const Ramp &leaf) : Canvas(w, h), leaf(leaf) {}
  // Leaves within an ellipse, lit from the upper left, with a cut edge.
  void ball(Vec2 at, Vec2 half, int seed) {
    for (int y = int(at.y - half.y); y <= int(at.y + half.y); y++)
      for (int x = int(at.x - half.x); x <= int(at.x + half.x); x++) {
        double dx = (x - at.x) / half.x, dy = (y - at.y) / half.y;
        // Halving x and y gives each 2 by 2 clump one noise value, so the edge is bitten off in
        // leaves, not single pixels.
        if (dx * dx + dy * dy > 1 - .1 * noise(x / 2, y / 2, seed)) continue;
        double light = .52 - .3 * dy - .2 * dx + .34 * (noise(x / 2, y / 2, seed + 5) - .5);
        // With light near .52 the shade is 2. At the upper left light can pass 1, which would give
        // 5, so the clamp is needed.
        set_px(x, y, leaf[clamp(int(light * 5), 0, 4)]);
      }
  }
  void box(int x0, int y0, int w, int h, int seed) {
    for (int y = y0; y < y0 + h; y++)
      for (int x = x0; x < x0 + w; x++) {
        // Thins the top and both sides only; the bottom row stays whole, where the hedge meets the
        // ground.
        if ((x == x0 || x == x0 + w - 1 || y == y0) && noise(x, y, seed) > .6) continue;
        // The top four rows jump to .8 and read as an upper face; below them the light falls from
        // .5 toward .25.
        double light =
          (y < y0 + 4 ? .8 : .5 - .25 * (y - y0) / h) - .1 * (x - x0) / w + .4 * (noise(x / 2, y / 2, seed) - .5);
        set_px(x, y, leaf[clamp(int(light * 5), 0, 4)]);
      }
  }
  void trunk(int x, int top, int foot) {
    rect(x - 2, top, 4, foot - top, "#4a3422").rect(x - 2, top, 1, foot - top, "#7a5a3a");
  }
  void tub(int x, int foot) {
    rect(x - 9, foot - 12, 18, 12, "#8a5030")
      .rect(x - 10, foot - 13, 20, 3, "#b87850")
      .rect(x + 5, foot - 10, 4, 10, "#6a3a22");
  }
};

PropArt topiary(const PropLook &how) {
  int v = how.v;
  Clipped c(48, 88, how.leaf);
  // The trunk goes first: the tub's rim, from row 75, covers its foot at 78, and the leaves cover
  // its top.
  c.trunk(24, 30, 78), c.tub(24, 88);
  if (v == 0) // three balls
    c.ball({24, 64}, {13, 10}, 1), c.ball({24, 41}, {11, 9}, 2), c.ball({24, 22}, {8, 8}, 3);
  else if (v == 1) // a cone that winds
    for (int k = 0; k < 6; k++) c.ball({24. + (k % 2 ? 2 : -2), 70. - 11 * k}, {15. - 2.2 * k, 6.5}, k);
  else if (v == 2) // a hen, says the gardener
    c.ball({24, 50}, {17, 13}, 1), c.ball({38, 34}, {7, 7}, 2), c.ball({37, 42}, {5, 8}, 4), c.ball({9, 39}, {6, 9}, 3);
  else // a wheel
    for (int k = 0; k < 12; k++) {
      // Neighbours are about 8 apart and 12 wide, so they close into a ring with a hole in it.
      Vec2 at = Vec2{24, 38} + polar(TAU * k / 12, 16);
      c.ball(at, {6, 6}, k);
    }
  return {c.outline(OUTLINE)};
}

PropArt hedge(const PropLook &how) {
  int v = how.v, w = 92, h = std::array{44, 58, 36, 50}[size_t(v)];
  Clipped c(w + 4, h + 14, how.leaf);
  c.box(2, 14, w, h, v + 3);
  // The balls reach down to row 20 and the boxes to 16, past the hedge's top at 14, so no gap
  // shows.
  for (int k = 0; k < 3; k++) // what it wears on top
    if (v % 2)
      c.ball({16. + 32 * k, 12}, {8, 8}, k);
    else
      c.box(8 + 30 * k, 7, 16, 10, k);
  for (int k = 0; k < 5 + v; k++) {
    int x = 6 + int(84 * noise(k, v, 8)), y = 20 + int((h - 14) * noise(k, v, 9));
    c.set_px(x, y, "#f8f0b0").set_px(x + 1, y, "#e8a0b0").set_px(x, y + 1, "#e8a0b0");
  }
  return {c.outline(OUTLINE)};
}

const Rows<Prop> here{{"topiary", topiary, 4, SETTLES}, {"hedge", hedge, 4, SETTLES}};
} // namespace
