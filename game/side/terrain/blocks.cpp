// Blocks that were cut for a wall and never fetched. Whoever has waited so long begins to look it.
#include "game/side/props/sculpt.hpp"
#include "game/side/terrain/carved.hpp"
using PIX::noise, PIX::snoise;

namespace {
void dress(Canvas &c, int w, int h, int v, const Ramp &chalk) {
  for (int y = 0; y < h + 4; y++)
    for (int x = 0; x < w; x++) {
      int edge = min(min(x, w - 1 - x), y);
      double groove = mod(x + 2 * y + 5 * snoise(y / 9., x / 50., v), 11) < 1.6 ? -.12 : 0; // the chisel's
      double shade = .72 - .14 * x / w - .16 * y / h + groove + .1 * (snoise(x / 30., y / 20., v) - .5);
      if (edge < 7) shade = y < 7 ? .98 : x < 7 ? .84 : .4;
      if (edge == 7) shade -= .2;
      c.set_px(x, y, pick(chalk, shade, x, y, SOFT));
    }
  for (int k = 0; k < 5; k++) { // chipped corners
    int x = int(noise(k, v) * w), r = 2 + k % 3;
    c.disc(x, 0, r, Rgba{});
  }
}
void block(Canvas &c, int w, int h, int v, const Ramp &bone) { dress(c, w, h, v, bone), c.outline(OUTLINE); }

// Two holes for the tongs, and a crack. Nobody carved that.
void cross_block(Canvas &c, int w, int h, int v, const Ramp &chalk) {
  dress(c, w, h, v, chalk);
  double mid = w / 2., eyes = .4 * h;
  for (int side : {-1, 1}) {
    int x = int(mid + side * .2 * w);
    c.disc(x, int(eyes), .06 * w, chalk[0]).disc(x + 1, int(eyes) + 2, .04 * w, "#0c0c0e");
    Vec2 inner{mid + side * .08 * w, eyes - .03 * h}, outer{mid + side * .33 * w, eyes - .2 * h};
    for (int k = 0; k < 5; k++) { // a split in the stone
      Vec2 a = mix(inner, outer, k / 5.), b = mix(inner, outer, (k + 1) / 5.);
      a.y += k % 2 ? 2 : -1, b.y += k % 2 ? -1 : 2;
      c.line(a, b, chalk[0], 4).line(a + Vec2{0, 4}, b + Vec2{0, 4}, chalk[5]);
    }
  }
  Vec2 last{mid - .24 * w, .78 * h};
  for (int k = 1; k <= 12; k++) {
    double t = k / 12.;
    Vec2 at{mid + (t - .5) * .48 * w, h * (.78 - .12 * std::sin(PI * t)) + (k % 2 ? 3 : -2)};
    c.line(last, at, chalk[0], 4).line(last + Vec2{0, 4}, at + Vec2{0, 4}, chalk[5]), last = at;
  }
  c.outline(OUTLINE);
}

const Rows<Carved> here{
  {.key = "block", .paint = block, .lining = true}, {.key = "cross_block", .paint = cross_block, .stands = true}};
} // namespace
