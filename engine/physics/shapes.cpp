/*
 * Cuts shapes into convex pieces and measures those: how deep two overlap, which side they meet at
 * and where a ray enters. A Shape keeps its points as given; cut sends them through a placing
 * function, and piece() gives them one turning and their normals. Placed stores the pieces
 * relative to `at`, so a plain move rebuilds nothing, and the measuring functions take the offset
 * between two places as `to_b`. They count on sides[i] starting at points[i].
 */
#include "engine/physics/space.hpp"

static Shape shape(Shape::Kind kind, std::vector<Vec2> points) {
  Shape s;
  s.kind = kind;
  s.points = std::move(points);
  return s;
}
Shape Shape::box(double w, double h, Vec2 c) {
  double x = w / 2, y = h / 2;
  return shape(BOX, {{c.x - x, c.y - y}, {c.x + x, c.y - y}, {c.x + x, c.y + y}, {c.x - x, c.y + y}});
}
Shape Shape::poly(std::vector<Vec2> points) { return shape(POLY, std::move(points)); }
Shape Shape::chain(std::vector<Vec2> points) { return shape(CHAIN, std::move(points)); }
Shape Shape::circle(double r, Vec2 centre) {
  Shape s = shape(CIRCLE, {});
  s.at = centre;
  s.r = r;
  return s;
}

Rect around(Rect a, Rect b) {
  Vec2 at{min(a.x, b.x), min(a.y, b.y)};
  return {at, Vec2{max(a.right(), b.right()), max(a.bottom(), b.bottom())} - at};
}
static Rect around(const std::vector<Vec2> &points) {
  Rect box;
  for (const Vec2 &p : points) box = &p == &points[0] ? Rect{p, {}} : around(box, {p, {}});
  return box;
}
Rect Shape::bounds() const { return kind == CIRCLE ? Rect{at, {}}.grow(r) : around(points); }

static Piece piece(std::vector<Vec2> points, double r, int shape) {
  auto same = [](Vec2 a, Vec2 b) { return distance(a, b) < 1e-9; };
  points.erase(std::unique(points.begin(), points.end(), same), points.end());
  while (points.size() > 1 && same(points[0], points.back())) points.pop_back();
  size_t n = points.size();
  auto next = [&](size_t i) { return points[(i + 1) % n]; };
  double area = 0;
  for (size_t i = 0; i < n; i++) area += cross(points[i], next(i));
  // A negative area means the other turning, as after mirroring by a negative scale; left so, the
  // normals below would point inward. A segment has area 0 and stays as it is.
  if (area < 0) std::reverse(points.begin(), points.end());

  Piece p;
  p.r = r;
  p.box = around(points).grow(r);
  p.level = n == 4;
  p.shape = shape;
  for (size_t i = 0; i < n && n > 1; i++) {
    Vec2 side = unit(next(i) - points[i]);
    p.sides.push_back({side.y, -side.x});
    if (abs(side.x * side.y) > 1e-9) p.level = false;
  }
  p.points = std::move(points);
  return p;
}

template <class F> static void cut(const Shape &s, int index, double size, F place, std::vector<Piece> &to) {
  if (s.kind == Shape::CIRCLE) return to.push_back(piece({place(s.at)}, s.r * size, index));
  std::vector<Vec2> points;
  for (Vec2 p : s.points) points.push_back(place(p));
  // A chain of four points gives three pieces, all with the same index, so that `on` switches them
  // together.
  if (s.kind != Shape::CHAIN) {
    if (!points.empty()) to.push_back(piece(std::move(points), 0, index));
  } else
    for (size_t i = 1; i < points.size(); i++) to.push_back(piece({points[i - 1], points[i]}, 0, index));
}

Placed::Placed(const Shape &shape, Vec2 at) : at(at) {
  cut(
    shape, 0, 1, [](Vec2 p) { return p; }, pieces);
  for (Piece &p : pieces) box = &p == &pieces[0] ? p.box : around(box, p.box);
}

void Placed::follow(const Node &n, std::span<const Shape> shapes) {
  at = n.world_pos();
  double new_turn = n.world_turn();
  Vec2 new_scale = n.world_scale();
  if (!stale && new_turn == turn && new_scale == scale) return;
  stale = false, turn = new_turn, scale = new_scale;
  // The grid points at these pieces, so a fixed body must have left it before they are rebuilt;
  // Body::reshape sees to that.
  pieces.clear();
  // A circle stays round under an uneven scale: 4 by 1 doubles its radius.
  double size = std::sqrt(abs(scale.x * scale.y));
  for (size_t i = 0; i < shapes.size(); i++)
    cut(
      shapes[i], int(i), size, [&](Vec2 p) { return n.to_world(p) - at; }, pieces);
  box = {};
  for (Piece &p : pieces) box = &p == &pieces[0] ? p.box : around(box, p.box);
}

// The least a reaches along n.
static double least(const Piece &a, Vec2 n) {
  double d = dot(a.points[0], n);
  for (size_t i = 1; i < a.points.size(); i++) d = min(d, dot(a.points[i], n));
  return d - a.r;
}

// Tries directions in which a could leave b and keeps the shortest; one with nothing to go ends
// the search. Two level boxes of 10 px with to_b {0, 8}: up takes 2, left and right 10, down 18,
// so the depth is 2 and the way {0, -1}.
double overlap(const Piece &a, const Piece &b, Vec2 to_b, Vec2 *out) {
  double depth = 1e9;
  Vec2 way;
  auto apart = [&](double d, Vec2 n) { // going d along n would part them
    // The margin lets the earlier direction win a tie, so rounding does not flip the way between
    // equal sides.
    if (d < depth - 1e-9) depth = d, way = n;
    return d <= 0;
  };
  Rect p = a.box, q = b.box.moved(to_b);
  if (apart(p.bottom() - q.y, {0, -1}) || apart(p.right() - q.x, {-1, 0}) || apart(q.right() - p.x, {1, 0}) ||
    apart(q.bottom() - p.y, {0, 1}))
    return 0;
  if (!a.level || !b.level) {
    for (size_t i = 0; i < b.sides.size(); i++)
      if (Vec2 n = b.sides[i]; apart(dot(b.points[i] + to_b, n) - least(a, n), n)) return 0;
    for (size_t i = 0; i < a.sides.size(); i++)
      if (Vec2 n = a.sides[i]; apart(dot(a.points[i] - to_b, n) - least(b, n), -n)) return 0;
    if (a.sides.empty() || b.sides.empty()) { // a circle may also meet a corner, or a circle
      // The nearest corners give the missing direction. Two circles of radius 5 with to_b {6, 6}:
      // the boxes say 4, this one 10 - 8.49, about 1.5.
      Vec2 gap{1e9, 0};
      for (Vec2 i : a.points)
        for (Vec2 k : b.points)
          if (Vec2 d = i - k - to_b; dot(d, d) < dot(gap, gap)) gap = d;
      Vec2 n = unit(gap);
      if (n != Vec2{} && apart(dot(to_b, n) - least(b, -n) - least(a, n), n)) return 0;
    }
  }
  // Left untouched when they are apart, which lets surface() keep its own guess.
  if (out) *out = way;
  return depth;
}

bool Placed::touches(const Piece &p, Vec2 to_p) const {
  return std::any_of(pieces.begin(), pieces.end(), [&](const Piece &mine) { return overlap(mine, p, to_p) > INSIDE; });
}

Vec2 surface(const Piece &a, const Piece &b, Vec2 to_b, Vec2 toward) {
  Vec2 best = toward;
  double depth = 1e9;
  for (size_t i = 0; i < b.sides.size(); i++) {
    Vec2 n = b.sides[i];
    double d = dot(b.points[i] + to_b, n) - least(a, n);
    if (dot(n, toward) > .3 && d < depth) depth = d, best = n;
  }
  if (a.sides.empty() || b.sides.empty()) overlap(a, b, to_b, &best); // round things meet at one point
  return best;
}

Vec2 meeting(const Piece &a, const Piece &b, Vec2 to_b, Vec2 normal) {
  // The part of each that lies against the other, along the surface.
  Vec2 along{-normal.y, normal.x};
  double from = -1e9, to = 1e9;
  auto narrow = [&](const Piece &p, Vec2 at, Vec2 n) {
    // Points within 8 * SKIN of the outermost count as lying on the surface, so a slightly turned
    // box still meets with its whole side. Spans of -5 to 5 and -2 to 100 share -2 to 5, and the
    // middle is 1.5.
    double low = 1e9, high = -1e9, edge = least(p, n) + p.r;
    for (Vec2 q : p.points)
      if (dot(q, n) < edge + 8 * SKIN) low = min(low, dot(q + at, along)), high = max(high, dot(q + at, along));
    from = max(from, low), to = min(to, high);
  };
  narrow(a, {}, normal);
  narrow(b, to_b, -normal);
  return along * ((from + to) / 2) + normal * (dot(to_b, normal) - least(b, -normal));
}

double enters(const Piece &p, Vec2 from, Vec2 way, Vec2 &normal, Skim &skim) {
  constexpr double NEVER = 2;
  if (p.points.size() == 1) {
    Vec2 c = from - p.points[0];
    double a = dot(way, way), b = dot(c, way), inner = p.r - INSIDE;
    auto at = [&](double r) { return (-b - std::sqrt(max(0, b * b - a * (dot(c, c) - r * r)))) / a; };
    // Hits are decided on a circle drawn in by INSIDE, so a ray that only grazes the skin misses.
    // b >= 0 also catches a way of no length before anything divides by a.
    if (inner <= 0 || b >= 0 || dot(c, c) < inner * inner || dot(c, c) - b * b / a > inner * inner || at(inner) > 1)
      return NEVER;
    double t = max(0, at(p.r));
    normal = unit(c + way * t);
    return t;
  }
  if (p.points.size() == 2) {
    Vec2 n = p.sides[0], along = p.points[1] - p.points[0];
    double d = dot(from - p.points[0], n), rate = dot(way, n);
    if (d < 0) d = -d, rate = -rate, n = -n;
    if (d == 0 || d + rate > -INSIDE) return NEVER;
    double t = d / -rate, k = dot(from + way * t - p.points[0], along) / dot(along, along);
    if (k < -1e-9 || k > 1 + 1e-9) return NEVER;
    normal = n;
    return t;
  }
  // Cut the way by every side, each drawn in a little; then answer for the true side.
  double in = 0, out = 1, t = NEVER;
  for (size_t i = 0; i < p.sides.size(); i++) {
    double d = dot(from - p.points[i], p.sides[i]) + INSIDE, rate = dot(way, p.sides[i]);
    if (d >= 0 && d <= 2 * INSIDE && d + rate >= 0 && d + rate <= 2 * INSIDE) {
      skim.side = p.sides[i];
      continue;
    }
    // The last side entered is the one that is hit; `in` is measured on the drawn-in side, t on
    // the true one. Start at x -10, way 40, left side at 0: `in` is just over .25, t is .25. A
    // start inside never raises `in`, so t stays NEVER.
    if (rate < 0 && d / -rate > in) in = d / -rate, t = max(0, (d - INSIDE) / -rate), normal = p.sides[i];
    if (rate > 0) out = min(out, d / -rate);
    if (rate == 0 && d >= 0) return NEVER;
  }
  skim.until = out;
  return in <= out ? t : NEVER;
}
