/*
 * Reduces a creature's state to a few small integers and paints pixel pictures from them. A
 * picture function chains Sketch calls, and each paints over what the calls before it left, so
 * what lies behind has to come first. Turning the sketch into a Canvas is the last step: it cuts
 * off what hangs below the floor row and then draws the outline.
 */
#include "game/side/enemies/sketch.hpp"
#include "game/side/enemies/creature.hpp"

// Later tests override earlier ones: a shooter's cooldown replaces the wait, "rise" sets one half,
// and a brace, rush or dive sets it full. The cast rounds down: a cooldown of .4 leaves .6 * 4 =
// 2.4, so 2 quarters, and 4 comes only at a full 1.
Glimpse Glimpse::of(const Creature &c) {
  bool shoots = !std::isnan(c._cooldown), angry = c.hurries();
  double rate = shoots ? 6 : !c.uses_gravity ? 12 : angry ? 18 : 10, ready = max(1 - c._wait, 0);
  if (shoots) ready = 1 - c._cooldown;
  if (c._sw_state == "rise"_s) ready = .5;
  if (c._brace > 0 || c._rush > 0 || c._sw_state == "dive"_s) ready = 1;
  bool flying = !c.on_floor && c.uses_gravity;
  return {int(c._t * rate) % 4, int(clamp(ready, 0, 1) * 4), flying ? (c.velocity.y < 0 ? 1 : 2) : 0, 0, c.color,
    c.kind->key};
}

Ramp hide_ramp(Color c, int steps) {
  // A brightest channel of .2 is lightened by (.34 - .2) * .5 = .07, black by the most, .12, and
  // from .34 upward nothing changes.
  return hue_ramp(lighten(c, clamp((.34 - max(c.r, max(c.g, c.b))) * .5, 0, .12)), steps);
}

void paint_eye(Canvas &c, Vec2 at, Color glow) {
  // A plain cast would round toward zero and shift eyes left of or above the origin: -2.5 has to
  // become -3, not -2.
  int x = int(std::floor(at.x)), y = int(std::floor(at.y));
  c.rect(x - 1, y - 1, 3, 3, darken(glow, .5)).rect(x - 1, y - 1, 2, 2, glow);
  c.set_px(x - 1, y - 1, lighten(glow, .65)).set_px(x, y, INK);
}

// Height 14 with 16 above gives 46 rows, the origin in row 23 and the floor at 6. With height 0
// the floor is 16, just past the last row, so nothing of a flier is cut.
Sketch::Sketch(int width, double size_y, int above)
  : c(width, int(size_y) + 2 * above, {width / 2, int(size_y) / 2 + above}),
    floor(size_y > 0 ? int(size_y / 2) - 1 : above) {}
Sketch::operator Canvas() {
  // The cut has to come before the outline, or the feet would stay open along the floor.
  c.rect(-c.ox, floor + 1, c.width, c.height, Rgba{});
  return c.outline(INK);
}

Sketch &Sketch::ball(Vec2 at, Vec2 half, Color color, double shade) {
  Ramp r = hide_ramp(color);
  c.oval(at + Vec2{.7, .5}, half + Vec2{.7, .7}, r[1]).oval(at, half, tone(r, shade, .15, .35, SOFT));
  return *this;
}
Sketch &Sketch::dome(Vec2 at, Vec2 half, Color color, double shade) {
  Ramp r = hide_ramp(color);
  c.oval(at + Vec2{.7, 0}, half + Vec2{.7, .7}, r[1], -1, 0).oval(at, half, tone(r, shade - .2, .15, .5, SOFT), -1, 0);
  return *this;
}
Sketch &Sketch::slab(const std::vector<Vec2> &points, Color color, double shade) {
  c.poly(points, tone(hide_ramp(color), shade, .12, .25, SOFT));
  return *this;
}
Sketch &Sketch::limb(const std::vector<Vec2> &points, const std::vector<double> &widths, Color color) {
  c.limb(points, widths, tone(hide_ramp(color), .5, .2, .3, SOFT));
  return *this;
}
Sketch &Sketch::legs(
  std::initializer_list<double> hips, double top, const Glimpse &m, Color color, double wide, double out) {
  constexpr double STEP[] = {0, 2, 0, -2}, RAISED[] = {1, 0, 0, 0};
  Ramp r = hide_ramp(color);
  for (bool far : {true, false}) {
    int i = 0;
    for (double x : hips) {
      // Each next leg is a quarter of the cycle on, and the far one of a pair half a cycle from
      // the near one. As i has already moved on here, the next line takes i - 1.
      int turn = (m.step + i++ + 2 * far) % 4;
      double away = out * (hips.size() > 1 ? 2. * (i - 1) / double(hips.size() - 1) - 1 : 0);
      Vec2 hip{x + 2 * far, top}, foot{hip.x + away + (m.air ? 2 * far : STEP[turn]), floor - RAISED[turn]};
      Vec2 knee = mix(hip, foot, .5) + Vec2{away / 3 + 1, out ? -2 : 0};
      c.limb({hip, knee, foot}, {wide, wide * .8, wide * .6}, far ? mix(r[0], INK, .4) : Color(r[1]));
      if (!far) c.dot(foot - Vec2{1, 0}, r[2]);
    }
  }
  return *this;
}
Sketch &Sketch::eye(Vec2 at, Color glow) {
  paint_eye(c, at, glow);
  return *this;
}
Sketch &Sketch::mark(Vec2 at, Color color) {
  c.dot(at, color);
  return *this;
}
Sketch &Sketch::spot(Vec2 at, double radius, Color color) {
  c.oval(at, {radius, radius}, color);
  return *this;
}
Sketch &Sketch::leaf(Vec2 from, Vec2 to, double wide, Color color, double shade) {
  Vec2 d = unit(to - from), side = Vec2{-d.y, d.x} * wide / 2;
  return slab({from, mix(from, to, .3) + side * .8, mix(from, to, .65) + side, to, mix(from, to, .65) - side,
                mix(from, to, .3) - side * .8},
    color, shade);
}
Sketch &Sketch::line(const std::vector<Vec2> &points, Color color, int size) {
  // Written as i + 1 < size, since size() - 1 would wrap round on an empty list.
  for (size_t i = 0; i + 1 < points.size(); i++) c.line(points[i], points[i + 1], color, size);
  return *this;
}
Sketch &Sketch::shape(const std::vector<Vec2> &points, Color color) {
  c.poly(points, color);
  return *this;
}
