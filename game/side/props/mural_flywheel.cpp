// The great wheel that drives all of a garden. It turns behind whoever stands before it, and needs a minute for that.
#include "game/fx/fx.hpp"
#include "game/side/props/mural.hpp"

namespace {
const Ramp IRON_RIM{"#0e120c", "#1c2418", "#2e3826", "#465036", "#6a6a42", "#9a8a4e"};
constexpr double ROUND = 60; // seconds

Canvas paint_flywheel(const int *k) { // its radius. Turned as it is drawn, so its light is even
  int r = k[0], side = 2 * r + 8;
  Canvas c(side, side, {side / 2, side / 2});
  for (int y = -r - 3; y <= r + 3; y++)
    for (int x = -r - 3; x <= r + 3; x++) {
      double d = std::hypot(x, y), a = std::atan2(y, x), curl = a + .5 * d / r;
      bool tooth = std::cos(a * int(r / 7)) > -.1, spoke = abs(std::sin(3 * curl)) * d < 6 + .05 * d;
      if (d < r * .2)
        c.set_px(x, y, IRON_RIM[d < r * .06 ? 0 : d < r * .16 ? 3 : 4]);
      else if (d < r * .8 ? spoke : d < r - 6 || (tooth && d < r + 2))
        c.set_px(x, y, IRON_RIM[d < r * .8 ? 2 : d < r * .82 || d > r - 8 ? 4 : d < r * .86 ? 3 : 2]);
    }
  for (int i = 0; i < 24; i++) c.dot(polar(TAU * i / 24, r * .87), IRON_RIM[5]);
  return c.outline(INK);
}

struct Flywheel : Node {
  int r = 0;
  double t = 0;
  void frame(double dt) override { t += dt; }
  void draw(Draw &d) override { Pen(d, *this).blit("flywheel", {r}, paint_flywheel, {}, TAU * t / ROUND); }
};

// What it leaves on the wall: a ring where it rubs, and what bears its axle.
Image wall(const Mural &m) {
  int w = m.w(), h = m.h(), r = min(w, h) / 2 - 6;
  Canvas c(w, h, {w / 2, h / 2});
  for (int k = 0; k < 6 * r; k++) c.dot(polar(TAU * k / (6 * r), r * .84), {0, 0, 0, .35});
  c.rect(-r / 9, -r / 3, 2 * r / 9, 2 * r / 3, IRON_RIM[1]).rect(-r / 9, -r / 3, 2, 2 * r / 3, IRON_RIM[3]);
  return std::move(c.image);
}
void turn(Node &on, const Mural &m) {
  on.add<Flywheel>([&](Flywheel &f) { f.r = min(m.w(), m.h()) / 2 - 6, f.pos = {m.w() / 2., m.h() / 2.}; });
}
const Rows<MuralKind> here{{"flywheel", wall, turn}};
} // namespace
