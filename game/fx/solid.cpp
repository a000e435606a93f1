/*
 * Gives flat masks light and shadow, and turns finished pictures. Large parts go through fill,
 * which asks plate's or dome's lambda for the lightness of a place and lets pick choose the
 * colour. Small parts draw a mask of their own and go through shade. plate and dome turn their
 * light back by how.turn, so the result has to go through turned with that same angle to end up
 * lit from the upper left.
 */
#include "game/fx/solid.hpp"

// What is outside the picture is outside the shape. `shade` answers how light a place of it is, before its grain.
template <class F> static void fill(Canvas &c, const Canvas &mask, const Ramp &ramp, Lit how, double rough, F shade) {
  Ramp r = std::vector<Rgba>(ramp.colors.begin() + 1, ramp.colors.end());
  for (int y = 0; y < mask.height; y++)
    for (int x = 0; x < mask.width; x++) {
      if (!mask.image.get(x, y).a) continue;
      double grain = (PIX::snoise(x, y, how.seed, 3) - .5) * how.grain * rough;
      Vec2 shown = round(Vec2{x, y}.turned(how.turn)); // colours mix in the pattern of the picture as it will lie
      c.image.set(x, y, pick(r, shade(x, y, grain), int(shown.x), int(shown.y)));
    }
}

void plate(Canvas &c, const Canvas &mask, const Ramp &ramp, Lit how) {
  Rect box = mask.image.used();
  Vec2 light = Vec2{-.7071, -.7071}.turned(-how.turn), span{max(box.w - 1, 1), max(box.h - 1, 1)};
  auto outside = [&](Vec2 p) { return !mask.image.get(int(std::lround(p.x)), int(std::lround(p.y))).a; };
  fill(c, mask, ramp, how, .5, [&](int x, int y, double grain) {
    Vec2 at{x, y};
    auto edge = [&](double side) { // toward the light, or away from it
      // Unturned, left and up score .71 and count as lit, right and down as shaded. At an eighth
      // of a turn one side looks straight at the light, and the two beside it score near 0 and
      // stay out of both.
      for (Vec2 d : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
        if (side * dot(d, light) > .3 && outside(at + d)) return true;
      return false;
    };
    if (edge(1)) return .92;
    if (edge(-1)) return .2;
    // Unturned, 2.83 along the light is two pixels left and two up: a second, softer band inside
    // the edge.
    if (outside(at + light * 2.83)) return .78;
    if (outside(at - light * 2.83)) return .34;
    return .51 + .212 * dot((at - box.at()) / span - Vec2{.5, .5}, light) + grain;
  });
}

void dome(Canvas &c, const Canvas &mask, const Ramp &ramp, double radius, Lit how) {
  int w = mask.width, h = mask.height;
  std::vector<double> field(size_t(w) * size_t(h));
  auto at = [&](int x, int y) { return mask.image.in(x, y) ? field[size_t(y) * size_t(w) + size_t(x)] : 0; };
  // How deep each place lies within the shape, by two passes over the neighbours that are known.
  for (int pass : {1, -1})
    for (int i = 0; i < w * h; i++) {
      // The second pass runs backwards from the last pixel, so the neighbours to the right and
      // below are known by then.
      int n = pass > 0 ? i : w * h - 1 - i, x = n % w, y = n / w;
      if (!mask.image.get(x, y).a) continue;
      double &d = field[size_t(n)], near = min(at(x - pass, y), at(x, y - pass)) + 1;
      near = min(near, min(at(x - 1, y - pass), at(x + 1, y - pass)) + 1.414);
      d = pass > 0 ? near : min(d, near);
    }
  for (double &d : field) {
    // Depth becomes height along a quarter circle: with radius 18, a depth of 9 gives k = .5 and a
    // height of 15.6. From 18 inward the top is flat.
    double k = 1 - min(d, radius) / radius;
    d = radius * std::sqrt(max(0, 1 - k * k));
  }
  Vec2 light = Vec2{-.55, -.65}.turned(-how.turn);
  constexpr double LIGHT_Z = .52, LIGHT = .9975; // its length, .55, .65 and .52 together
  fill(c, mask, ramp, how, .6, [&](int x, int y, double grain) {
    // The heights compared lie two pixels apart, hence the 2 as the upright part of the normal.
    // Level ground comes out at about .55.
    Vec2 slope{at(x - 1, y) - at(x + 1, y), at(x, y - 1) - at(x, y + 1)};
    double lit = (dot(slope, light) + 2 * LIGHT_Z) / (std::hypot(slope.x, slope.y, 2) * LIGHT);
    return .12 + .82 * clamp(lit, 0, 1) + grain;
  });
}

// Each pixel becomes four, with its corners cut where an edge runs across it: edges stay sharp when turned.
static Image twice(const Image &from) {
  Image to(2 * from.w, 2 * from.h);
  for (int y = 0; y < from.h; y++)
    for (int x = 0; x < from.w; x++) {
      Rgba own = from.get(x, y);
      for (int v : {0, 1})
        for (int u : {0, 1}) {
          Rgba a = from.get(x + 2 * u - 1, y), b = from.get(x, y + 2 * v - 1);
          // Both neighbours at the corner must agree and differ from those opposite, so straight
          // edges and lone pixels stay whole.
          bool cut = a == b && a != from.get(x - 2 * u + 1, y) && b != from.get(x, y - 2 * v + 1);
          to.set(2 * x + u, 2 * y + v, cut ? a : own);
        }
    }
  return to;
}
Canvas turned(const Canvas &c, double angle) {
  double cs = abs(std::cos(angle)), sn = abs(std::sin(angle));
  // The .01 comes off before rounding up because a quarter turn leaves a cosine just above 0, and
  // 120 x 80 could become 81 wide instead of 80.
  Vec2 old{c.width, c.height}, size{std::ceil(old.x * cs + old.y * sn - .01), std::ceil(old.x * sn + old.y * cs - .01)};
  Canvas t(int(size.x), int(size.y), round((Vec2{c.ox, c.oy} - old / 2).turned(angle) + size / 2));
  Image fine = twice(twice(c.image));
  t.image = paint(t.width, t.height, [&](int x, int y) {
    Vec2 p = floor(((Vec2{x + .5, y + .5} - size / 2).turned(-angle) + old / 2) * 4);
    return fine.get(int(p.x), int(p.y));
  });
  return t;
}

namespace {
constexpr Vec2 LIGHT_XY{-.5 / .9955, -.62 / .9955};
constexpr double LIGHT_Z = .6 / .9955;

void shade(Canvas &c, const Canvas &mask, Rect box, const Ramp &ramp, double bias, double bevel, bool ball) {
  auto in = [&](int x, int y) { return mask.filled(x, y); };
  for (int y = int(box.y); y <= box.bottom(); y++)
    for (int x = int(box.x); x <= box.right(); x++) {
      if (!in(x, y)) continue;
      double nx = (x + .5 - box.x) / max(box.w, 1) * 2 - 1, ny = (y + .5 - box.y) / max(box.h, 1) * 2 - 1;
      double nz = std::sqrt(max(0, 1 - nx * nx - ny * ny));
      // The middle of a ball gets about .57. A flat part runs from .96 at the upper left of its
      // box to .24 at the lower right, before bias and bevel.
      double k = ball ? .1 + .78 * max(0, nx * LIGHT_XY.x + ny * LIGHT_XY.y + nz * LIGHT_Z) : .6 - .14 * nx - .22 * ny;
      if (!in(x - 1, y) || !in(x, y - 1))
        k += bevel;
      else if (!in(x + 1, y) || !in(x, y + 1))
        k -= .8 * bevel;
      c.set_px(x, y, pick(ramp, k + bias, x, y, BAND));
    }
}
} // namespace

void fill_poly(Canvas &c, const std::vector<Vec2> &points, const Ramp &ramp, double bias, double bevel) {
  Canvas mask(c.width, c.height, {c.ox, c.oy});
  mask.poly(points, "#ffffff");
  Vec2 low = points[0], high = points[0];
  for (Vec2 p : points) low = {min(low.x, p.x), min(low.y, p.y)}, high = {max(high.x, p.x), max(high.y, p.y)};
  low = floor(low);
  // Points from 3.5 to 10 give a box that starts at 3 and is 8 wide, which covers the pixels 3 to
  // 10.
  shade(c, mask, {low, floor(high) + Vec2{1, 1} - low}, ramp, bias, bevel, false);
}
void fill_ball(Canvas &c, Vec2 at, Vec2 r, const Ramp &ramp, double bias, double bevel) {
  Canvas mask(c.width, c.height, {c.ox, c.oy});
  // The extra 1 makes up for low being rounded down, so the far rim still falls inside the box.
  Vec2 low = floor(at - r), wide{std::ceil(2 * r.x) + 1, std::ceil(2 * r.y) + 1};
  for (int y = int(low.y); y <= low.y + wide.y; y++)
    for (int x = int(low.x); x <= low.x + wide.x; x++)
      if (Vec2 d = (Vec2{x + .5, y + .5} - at) / r; dot(d, d) <= 1) mask.set_px(x, y, Rgba{255, 255, 255, 255});
  shade(c, mask, {low, wide}, ramp, bias, bevel, true);
}
