/*
 * Records drawing as corners that are already placed, four to a piece. The calls put their points
 * through the current matrix, multiply in the current alpha and append to a Recorded, which groups
 * corners into runs that can be drawn alike. Lines become strips of pieces, circles become paths
 * or polygons, and polygons are cut into pieces of three or four corners. within() sets a base for
 * place, alpha and clip; place(), alpha() and box_clip() start from that base again, so a later
 * call replaces an earlier one.
 */
#include "engine/render/layout.hpp"
#include "engine/render/recorded.hpp"

Matrix Matrix::of(Vec2 at, double turn, Vec2 scale, double lean) {
  Vec2 right = turn ? polar(turn) : Vec2{1, 0}, down{-right.y, right.x};
  return {right * scale.x, down * scale.y + right * (scale.x * lean), at};
}
// A matrix that flattens everything has no inverse and gives all zeros. Otherwise `m.at` is still
// zero when `at` goes through m: scales 2 and 4 at (6, 8) give .5 and .25 at (-3, -2).
Matrix Matrix::inverse() const {
  double area = cross(x, y);
  if (area == 0) return {{}, {}, {}};
  Matrix m{Vec2{y.y, -x.y} / area, Vec2{-y.x, x.x} / area, {}};
  m.at = -(m * at);
  return m;
}
// The upright box around the four placed corners. With x = (0, 1) and y = (-1, 0), a box of 4 by 2
// at zero becomes one of 2 by 4 at (-2, 0).
Rect Matrix::operator*(Rect r) const {
  Vec2 a = *this * r.at(), b = x * r.w, c = y * r.h;
  Vec2 least{a.x + min(b.x, 0) + min(c.x, 0), a.y + min(b.y, 0) + min(c.y, 0)};
  return {least, Vec2{abs(b.x) + abs(c.x), abs(b.y) + abs(c.y)}};
}

void Recorded::clear() {
  corners.clear(), runs.clear(), materials.clear(), notes.clear();
  lasts = true;
}
// Appends n corners, to the last run if they can join it. The caller must fill them all before the
// next add, which may move the corners and leave the pointer dangling.
Corner *Recorded::add(int n, Stretch like) {
  if (runs.empty() || !runs.back().joins(like)) runs.push_back(std::move(like));
  size_t first = corners.size();
  corners.resize(first + n);
  runs.back().end = corners.size();
  return corners.data() + first;
}
void Recorded::finish() {
  bounds = box_of(corners.data(), corners.size());
  for (const Stretch &r : runs)
    if (r.nodes) bounds = join(bounds, r.nodes->bounds());
}
Rect box_of(const Corner *c, size_t n) {
  if (!n) return {};
  float left = c->x, top = c->y, right = left, bottom = top;
  for (const Corner *end = c + n; c < end; c++)
    left = min(left, c->x), right = max(right, c->x), top = min(top, c->y), bottom = max(bottom, c->y);
  return {left, top, right - left, bottom - top};
}

Draw::Draw(Recorded &out, Rng &rnd) : rnd(rnd), _out(out), _part(EVERYWHERE), _clip(EVERYWHERE) {}

Draw &Draw::place(Vec2 at, double turn, Vec2 scale, double lean) { return through(Matrix::of(at, turn, scale, lean)); }
Draw &Draw::through(const Matrix &m) {
  _at = _from * m;
  return *this;
}
// An empty box lifts the clip back to the base's. The box is placed by the base, not by place(),
// and if that is turned, the upright box around it is what clips.
Draw &Draw::box_clip(Rect r) {
  _clip = r.w > 0 && r.h > 0 ? common(_part, _from * r) : _part;
  return *this;
}
Draw &Draw::alpha(double a) {
  _alpha = _full * float(a);
  return *this;
}
Draw &Draw::within(Vec2 at, double alpha, Rect clip) {
  _from = _at = Matrix::of(at);
  _full = _alpha = float(alpha);
  _part = _clip = clip.w > 0 && clip.h > 0 ? clip : EVERYWHERE;
  return *this;
}

// Must come before corners(): the note keeps the number of corners so far as the place where this
// drawing starts.
void Draw::begin(int kind, Color c, const Texture &t, std::string_view text) {
  if (!_out.noted) return;
  c.a *= _alpha;
  _out.notes.push_back({Drawn::Kind(kind), _out.corners.size(), c, t, std::string(text), nullptr});
}

Corner *Draw::corners(int pieces, const Texture &t, bool repeats, int material) {
  return _out.add(4 * pieces, {0, t, repeats, material, nullptr, _clip});
}

void Draw::quad(Corner *p, Rect r, Rect from, Color c) {
  c.a *= _alpha;
  Vec2 at = _at * r.at(), right = _at.x * r.w, down = _at.y * r.h;
  float u = from.x, v = from.y, u2 = from.right(), v2 = from.bottom();
  p[0] = {float(at.x), float(at.y), u, v, c};
  p[1] = {float(at.x + right.x), float(at.y + right.y), u2, v, c};
  p[2] = {float(at.x + right.x + down.x), float(at.y + right.y + down.y), u2, v2, c};
  p[3] = {float(at.x + down.x), float(at.y + down.y), u, v2, c};
}

// --- Shapes

constexpr Rect WHOLE{0, 0, 1, 1};

Draw &Draw::rect(Rect r, Color c) {
  begin(Drawn::SHAPE, c);
  quad(corners(1), r, WHOLE, c);
  return *this;
}

// The width is held to half the shorter side, and the upright sides fit between the other two, so
// see-through edges never overlap. A box of 10 by 6 with w = 4 gets 3, and its sides have height
// 0.
Draw &Draw::box(Rect r, Color c, double w) {
  begin(Drawn::SHAPE, c);
  w = min(w, min(r.w, r.h) / 2);
  Corner *p = corners(4);
  quad(p, {r.x, r.y, r.w, w}, WHOLE, c);
  quad(p + 4, {r.x, r.bottom() - w, r.w, w}, WHOLE, c);
  quad(p + 8, {r.x, r.y + w, w, r.h - 2 * w}, WHOLE, c);
  quad(p + 12, {r.right() - w, r.y + w, w, r.h - 2 * w}, WHOLE, c);
  return *this;
}

Draw &Draw::strip(const Vec2 *points, size_t count, Color c, double w, bool closed) {
  begin(Drawn::SHAPE, c);
  static std::vector<Vec2> p, side; // kept, for their memory
  p.clear(), side.clear();
  // A point equal to the one before is dropped, because a segment without length has no direction
  // for across().
  for (size_t i = 0; i < count; i++)
    if (p.empty() || points[i] != p.back()) p.push_back(points[i]);
  if (closed && p.size() > 1 && p.front() == p.back()) p.pop_back();
  size_t n = p.size();
  if (n < 2) return *this;
  closed = closed && n > 2;
  auto across = [&](size_t i) {
    Vec2 d = unit(p[(i + 1) % n] - p[i]);
    return Vec2{-d.y, d.x};
  };
  for (size_t i = 0; i < n; i++) { // corners are mitred, so that see-through lines never cover themselves
    Vec2 before = i || closed ? across((i + n - 1) % n) : across(0), behind = i + 1 < n || closed ? across(i) : before;
    // The sum of both normals over k reaches the mitre's tip: at a right angle k is 1, and (0, 1)
    // with (-1, 0) gives (-1, 1). For k down to .25 the tip stays within about 2.8 half widths;
    // sharper turns use the plain normal, or it would shoot far out.
    double k = 1 + dot(before, behind);
    side.push_back((k > .25 ? (before + behind) / k : before) * (w / 2));
  }
  c.a *= _alpha;
  Corner *q = corners(int(closed ? n : n - 1));
  for (size_t i = 0; i + !closed < n; i++) {
    size_t j = (i + 1) % n;
    Vec2 at[4] = {p[i] - side[i], p[j] - side[j], p[j] + side[j], p[i] + side[i]};
    for (int k = 0; k < 4; k++) {
      Vec2 v = _at * at[k];
      *q++ = {float(v.x), float(v.y), float((i + (k == 1 || k == 2)) / double(n)), float(k / 2), c};
    }
  }
  return *this;
}

Draw &Draw::line(Vec2 a, Vec2 b, Color c, double w) {
  const Vec2 points[] = {a, b};
  return strip(points, 2, c, w, false);
}
Draw &Draw::path(const std::vector<Vec2> &points, Color c, double w, bool closed) {
  return strip(points.data(), points.size(), c, w, closed);
}

// As many corners as keep it within a tenth of a pixel, unless n says how many.
static std::vector<Vec2> round_points(Vec2 at, double r, double from, double to, int n) {
  // A side of an n-cornered circle falls short by r * (1 - cos(PI / n)). Setting that to .1 gives
  // n: radius 10 needs 22.2, so 23 for a full circle and 12 for half. Holding r to .2 keeps acos
  // within its range.
  double full = abs(to - from) / TAU;
  if (!n) n = max(int(std::ceil(clamp(PI / std::acos(1 - .1 / max(r, .2)), 8, 128) * full)), 1);
  // An open arc needs both its ends; on a full circle the last point would repeat the first.
  std::vector<Vec2> points(full < 1 ? n + 1 : n);
  Vec2 out = polar(from, r), step = polar((to - from) / n);
  for (Vec2 &p : points) {
    p = at + out;
    out = {out.x * step.x - out.y * step.y, out.x * step.y + out.y * step.x};
  }
  return points;
}
Draw &Draw::disc(Vec2 at, double r, Color c) { return r > 0 ? poly(round_points(at, r, 0, TAU, 0), c) : *this; }
Draw &Draw::ring(Vec2 at, double r, Color c, double w, int n) {
  return r > 0 ? path(round_points(at, r, 0, TAU, n), c, w, true) : *this;
}
Draw &Draw::arc(Vec2 at, double r, double from, double to, Color c, double w) {
  if (abs(to - from) >= TAU) return ring(at, r, c, w);
  return r > 0 ? path(round_points(at, r, from, to, 0), c, w) : *this;
}

// --- Polygons

static double twice_area(Vec2 a, Vec2 b, Vec2 c) { return cross(b - a, c - a); }

// Every corner turns the same way, and all of them together only once.
static bool is_convex(const std::vector<Vec2> &p, double way) {
  // Going round once changes the direction along x at most twice. A five-pointed star drawn in one
  // stroke turns the same way at each corner too, but goes round twice and is found out by the
  // extra changes.
  size_t n = p.size();
  int turns = 0, last = 0;
  for (size_t i = 0; i < n; i++) {
    Vec2 a = p[i], b = p[(i + 1) % n], c = p[(i + 2) % n];
    if (twice_area(a, b, c) * way < 0) return false;
    int s = sign(b.x - a.x);
    if (s && last && s != last) turns++;
    if (s) last = s;
  }
  return turns <= 2;
}

static bool crosses_itself(const std::vector<Vec2> &p) {
  size_t n = p.size();
  for (size_t i = 0; i < n; i++)
    for (size_t j = i + 2; j < n; j++) {
      // The first and last edges are neighbours and share a corner.
      if (i == 0 && j == n - 1) continue;
      Vec2 a = p[i], b = p[i + 1], c = p[j], d = p[(j + 1) % n];
      if (sign(twice_area(a, b, c)) * sign(twice_area(a, b, d)) < 0 &&
        sign(twice_area(c, d, a)) * sign(twice_area(c, d, b)) < 0)
        return true;
    }
  return false;
}

// Cuts ears off, whose tips turn the right way and hold no other corner. Pieces of three or four corners each.
static std::vector<std::array<int, 4>> pieces(const std::vector<Vec2> &p) {
  std::vector<std::array<int, 4>> all;
  int n = int(p.size());
  double area = 0;
  for (int i = 0; i < n; i++) area += cross(p[i], p[(i + 1) % n]);
  // The sign of `area` tells which way the corners run, and later tests multiply by it so that
  // both ways work. Shapes without area give no pieces, and neither do those that cross
  // themselves.
  if (n < 3 || abs(area) < 1e-6) return all;
  if (is_convex(p, area)) {
    // A fan from corner 0, two triangles at a time. Five corners give 0, 1, 2, 3 and 0, 3, 4, 4,
    // where the repeated corner makes the second triangle vanish.
    for (int i = 1; i + 1 < n; i += 2) all.push_back({0, i, i + 1, min(i + 2, n - 1)});
    return all;
  }
  if (crosses_itself(p)) return all;
  std::vector<int> left(n);
  for (int i = 0; i < n; i++) left[i] = i;
  // Corners at the same spot as one of the tip's three do not count as inside, or an outline that
  // touches itself could have no ears. A straight corner passes as well and is cut off as a flat
  // piece.
  auto is_ear = [&](size_t k) {
    size_t m = left.size();
    int a = left[(k + m - 1) % m], b = left[k], c = left[(k + 1) % m];
    if (twice_area(p[a], p[b], p[c]) * area < 0) return false;
    for (int i : left)
      if (p[i] != p[a] && p[i] != p[b] && p[i] != p[c] && twice_area(p[a], p[b], p[i]) * area >= 0 &&
        twice_area(p[b], p[c], p[i]) * area >= 0 && twice_area(p[c], p[a], p[i]) * area >= 0)
        return false;
    return true;
  };
  while (left.size() > 2) {
    size_t m = left.size(), k = 0;
    while (k < m && !is_ear(k)) k++;
    // No ear is left to cut; the pieces found so far are still drawn.
    if (k == m) break;
    all.push_back({left[(k + m - 1) % m], left[k], left[(k + 1) % m], left[(k + 1) % m]});
    left.erase(left.begin() + int(k));
  }
  return all;
}

Draw &Draw::poly(const std::vector<Vec2> &points, const std::vector<Color> &colors) {
  auto all = pieces(points);
  if (all.empty() || colors.empty()) return *this;
  begin(Drawn::SHAPE, colors[0]);
  Vec2 least = points[0], most = least;
  for (Vec2 p : points) least = {min(least.x, p.x), min(least.y, p.y)}, most = {max(most.x, p.x), max(most.y, p.y)};
  Corner *q = corners(int(all.size()));
  for (auto &piece : all)
    for (int i : piece) {
      Vec2 at = _at * points[i], uv = (points[i] - least) / (most - least);
      // With fewer colours than corners, the last one serves for the rest.
      Color c = colors[min(i, colors.size() - 1)];
      c.a *= _alpha;
      *q++ = {float(at.x), float(at.y), float(uv.x), float(uv.y), c};
    }
  return *this;
}
Draw &Draw::poly(const std::vector<Vec2> &points, Color c) { return poly(points, std::vector<Color>{c}); }

// --- Pictures

Draw &Draw::part(const Texture &t, Rect from, Rect to, Color tint) {
  if (!t.w() || !t.h()) return *this;
  begin(Drawn::PICTURE, tint, t);
  Rect uv{from.at() / t.size(), from.size() / t.size()};
  // A negative width mirrors: the picture is read from right to left, while `to.x` remains the
  // left edge.
  if (to.w < 0) uv = {uv.right(), uv.y, -uv.w, uv.h};
  if (to.h < 0) uv = {uv.x, uv.bottom(), uv.w, -uv.h};
  quad(corners(1, t), {to.x, to.y, abs(to.w), abs(to.h)}, uv, tint);
  return *this;
}
Draw &Draw::pic(const Texture &t, Vec2 at, Color tint) { return pic(t, Rect{at, t.size()}, tint); }
Draw &Draw::pic(const Texture &t, Rect to, Color tint) { return part(t, {{}, t.size()}, to, tint); }

Draw &Draw::tile(const Texture &t, Rect over, Vec2 start, Color tint) {
  if (!t.w() || !t.h()) return *this;
  begin(Drawn::PICTURE, tint, t);
  Vec2 from{mod(start.x, t.w()), mod(start.y, t.h())}; // small numbers, which stay exact
  // Going beyond 1 repeats the picture: 16 wide, over 40 from start 20, it is read from .25 to
  // 2.75.
  quad(corners(1, t, true), over, {from / t.size(), over.size() / t.size()}, tint);
  return *this;
}

Draw &Draw::nine(const Frame &f, Rect r, Color tint) {
  if (!f.tex.w() || !f.tex.h()) return *this;
  begin(Drawn::PICTURE, tint, f.tex);
  // With corners of 8 at pixel 2, a frame 20 wide gets 10 instead of 16 on each side, showing 5 of
  // the picture's pixels. The middle column then has no width and is skipped.
  Vec2 size = f.tex.size(), corner{min(f.corner * f.pixel, r.w / 2), min(f.corner * f.pixel, r.h / 2)};
  Vec2 part = corner / f.pixel; // of the picture; a small frame shows only part of its corners
  double x[] = {r.x, r.x + corner.x, r.right() - corner.x, r.right()}, u[] = {0, part.x, size.x - part.x, size.x};
  double y[] = {r.y, r.y + corner.y, r.bottom() - corner.y, r.bottom()}, v[] = {0, part.y, size.y - part.y, size.y};
  for (int j = 0; j < 3; j++)
    for (int i = 0; i < 3; i++)
      if (x[i + 1] > x[i] && y[j + 1] > y[j])
        quad(corners(1, f.tex), {x[i], y[j], x[i + 1] - x[i], y[j + 1] - y[j]},
          {Vec2{u[i], v[j]} / size, Vec2{u[i + 1] - u[i], v[j + 1] - v[j]} / size}, tint);
  return *this;
}

Draw &Draw::text(std::string_view text, Vec2 at, const Ink &ink) {
  static std::vector<PlacedGlyph> glyphs;
  glyphs.clear();
  lay_out(text, ink, glyphs);
  const Texture &t = font_texture();
  begin(Drawn::TEXT, ink.color, t, text);
  Corner *p = corners(int(glyphs.size()), t);
  for (const PlacedGlyph &g : glyphs) {
    quad(p, g.to.moved(at), {g.from.at() / t.size(), g.from.size() / t.size()}, g.color);
    p += 4;
  }
  return *this;
}

Draw &Draw::shaded(Rect r, const Material &m, Color tint) {
  begin(Drawn::SHADED, tint);
  // The run refers to its material by number, since the list may move as it grows.
  _out.materials.push_back(m);
  quad(corners(1, {}, false, int(_out.materials.size()) - 1), r, WHOLE, tint);
  return *this;
}

Draw &Draw::node(Node &n) {
  auto nodes = std::make_shared<Layer>();
  walk_detached(n, _at, {1, 1, 1, _alpha}, *nodes);
  if (_out.noted) _out.notes.push_back({Drawn::SHAPE, _out.corners.size(), {}, {}, {}, nodes});
  // This run ends where it starts and so holds no corners; it keeps the nodes' turn between what
  // was drawn before and after. Place and alpha are already worked into the layer, but the clip
  // goes with the run.
  _out.runs.push_back({_out.corners.size(), {}, false, -1, nodes, _clip});
  _out.lasts = false;
  return *this;
}
