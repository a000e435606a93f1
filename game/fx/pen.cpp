/*
 * Draws shapes as horizontal runs of grid cells. The public methods bring their points into cells,
 * the add_ helpers append runs to the shared list spans, and fill merges the runs, mirrors them,
 * draws them as rectangles and empties the list. So whatever adds runs must end in fill before
 * another shape starts, and two threads can't draw at once. Text and pictures go straight to the
 * Draw. The methods further down build domes, limbs, wings and marks out of the simple shapes.
 */
#include "game/fx/pen.hpp"

// Shapes are worked out in cells of the grid, before mirroring: a figure is the same pixel for pixel on both sides.
namespace {
// Ordered by row and start alone; fill changes `to` while it searches and relies on this.
struct Span {
  int y, from, to; // up to, not including
  bool operator<(const Span &o) const { return y != o.y ? y < o.y : from < o.from; }
};
std::vector<Span> spans;     // of the shape that is being drawn
constexpr double GLOW = .35; // up to that a shape is light or shade round a body, which no blow turns white

// Rounds halves up, so 2.5 gives 3 and -.5 gives 0. The clamp also bounds the loops over rows.
int whole(double v) { return int(to_whole(std::floor(clamp(v, -9999, 9999) + .5))); } // of no number, 0

void add_poly(const std::vector<Vec2> &p) {
  if (p.size() < 3) return;
  double top = p[0].y, bottom = top;
  for (Vec2 v : p) top = min(top, v.y), bottom = max(bottom, v.y);
  static std::vector<double> cuts;
  // Takes the rows whose centre lies inside: from 0 to 3 these are 0, 1 and 2. A shape from 1.1 to
  // 1.4 meets no centre and adds nothing.
  for (int y = whole(top); y < whole(bottom); y++) {
    cuts.clear();
    double row = y + .5;
    for (size_t i = 0; i < p.size(); i++) {
      Vec2 a = p[i], b = p[(i + 1) % p.size()];
      // Counts a corner that lies on the row once, and skips level edges, so the division is never
      // by zero and the cuts come in pairs.
      if ((a.y <= row) != (b.y <= row)) cuts.push_back(a.x + (b.x - a.x) * (row - a.y) / (b.y - a.y));
    }
    std::sort(cuts.begin(), cuts.end());
    for (size_t i = 0; i + 1 < cuts.size(); i += 2) { // points and edges never break off
      int from = whole(cuts[i]);
      spans.push_back({y, from, max(whole(cuts[i + 1]), from + 1)});
    }
  }
}

// Between two radii. Even sizes sit on a corner, odd ones in a cell: small discs stay round wherever they are.
void add_round(Vec2 at, double hole, double r, double from = 0, double to = TAU) {
  // The diameter becomes a whole number of cells, at least 1. A radius of 2.3 gives 5 across, with
  // rows of 3, 5, 5, 5 and 3.
  int across = max(whole(2 * r), 1);
  at = across % 2 ? floor(at) + Vec2{.5, .5} : Vec2{whole(at.x), whole(at.y)};
  // The hole grows or shrinks by as much as the radius does, so a ring keeps its thickness.
  hole += across / 2. - r;
  r = across / 2.;
  auto half = [](double r, double y) { return r * r - .2 > y * y ? std::sqrt(r * r - .2 - y * y) : -1; };
  bool full = to - from >= TAU;
  for (int y = int(std::floor(at.y - r)); y <= at.y + r; y++) {
    double dy = y + .5 - at.y, out = across == 1 ? (dy ? -1 : 0) : half(r, dy), in = hole > 0 ? half(hole, dy) : -1;
    if (out < 0) continue;
    int a = int(std::ceil(at.x - out - .5)), b = int(std::floor(at.x + out - .5)) + 1;
    if (in < 0 && full) {
      spans.push_back({y, a, b});
      continue;
    }
    for (int x = a; x < b; x++) {
      double dx = x + .5 - at.x;
      if (in >= 0 && abs(dx) <= in) continue;
      // Measured from the start of the arc, so one that passes a full turn works: from 5.5 to 7, a
      // cell at .3 lies 1.08 in and is kept.
      if (full || mod(angle({dx, dy}) - from, TAU) <= to - from) spans.push_back({y, x, x + 1});
    }
  }
}

void add_line(Vec2 a, Vec2 b, double w) {
  if (w < 1.5) {
    // One sample for each cell of the longer axis leaves no gaps, and a line of no length still
    // gives one cell, which dot relies on. The tiny offsets stop rounding errors from adding a
    // cell or moving one.
    int n = int(std::ceil(max(abs(b.x - a.x), abs(b.y - a.y)) - 1e-6));
    for (int i = 0; i <= n; i++) {
      Vec2 p = floor(a + (b - a) * (n ? double(i) / n : 0) + Vec2{1e-6, 1e-6});
      spans.push_back({int(p.y), int(p.x), int(p.x) + 1});
    }
    return;
  }
  Vec2 side = unit(b - a) * (w / 2);
  side = {-side.y, side.x};
  add_poly({a - side, b - side, b + side, a + side});
}

// A picture in white. Made once for each; it keeps the picture, so that its address stays its own.
Texture white(const Texture &t) {
  static std::unordered_map<const void *, std::pair<Texture, Texture>> known;
  // Bounds the memory; white copies are made again when needed. The result is returned by value,
  // so clearing can't take it from a caller.
  if (known.size() > 300) known.clear();
  auto &[from, to] = known[t.data.get()];
  if (!to) {
    Image image = t.image();
    for (Rgba &p : image.px) p = {255, 255, 255, p.a};
    from = t, to = Texture(std::move(image));
  }
  return to;
}
} // namespace

Pen Pen::raw() const {
  Pen p = *this;
  p.flash = false;
  return p;
}
Pen Pen::turned(Vec2 about, double angle) const {
  Pen p = *this;
  // Read from the right: move the point to the origin, turn, move back, then apply the frame so
  // far. Turns therefore nest, as a hand does on an arm.
  p.frame = frame * Matrix::of(about, angle) * Matrix::of(-about);
  return p;
}
Pen Pen::room(Vec2 origin) const {
  // A new pen, so turning, mirroring and flash are not carried over; the grid and home are.
  Pen p(*d);
  p.grid = grid;
  p.at = origin - home;
  p.home = home;
  return p;
}

const Pen &Pen::clip(Rect r) const {
  // Mirrored, the right edge becomes the left one: a box from 2 to 7 covers -7 to -2.
  d->box_clip(r.w > 0 && r.h > 0 ? Rect(round(at) + Vec2{dir < 0 ? -r.right() : r.x, r.y}, r.size()) : Rect{});
  return *this;
}

// Draws the spans: merged where they overlap, and equal rows as one rectangle.
const Pen &Pen::fill(Color c) const {
  if (flash && c.a > GLOW) c = fade({}, c.a);
  std::sort(spans.begin(), spans.end());
  size_t n = 0;
  // Without merging, a see-through colour would be laid twice where runs overlap.
  for (const Span &s : spans)
    if (n && spans[n - 1].y == s.y && s.from <= spans[n - 1].to)
      spans[n - 1].to = max(spans[n - 1].to, s.to);
    else
      spans[n++] = s;
  spans.resize(n);
  // Snapped to the grid, so that a moving figure steps by whole cells and keeps its shape.
  Vec2 origin = round(at / grid) * grid;
  for (size_t i = 0; i < n; i++) {
    Span s = spans[i];
    if (s.from == s.to) continue; // drawn with the row above
    int h = 1;
    // Looks for the same run in the rows below and marks each one found as empty, so a square of 3
    // by 3 cells takes one rectangle instead of three.
    for (auto j = spans.begin() + i;; h++) {
      j = std::lower_bound(j, spans.end(), Span{s.y + h, s.from, 0});
      if (j == spans.end() || j->y != s.y + h || j->from != s.from || j->to != s.to) break;
      j->to = j->from;
    }
    // The run from 2 up to 5 starts at -5 when mirrored.
    double x = (dir < 0 ? -s.to : s.from) * grid;
    d->rect({origin.x + x, origin.y + s.y * grid, (s.to - s.from) * grid, h * grid}, c);
  }
  spans.clear();
  return *this;
}

const Pen &Pen::rect(Rect r, Color c) const {
  if (r.w <= 0 || r.h <= 0) return *this;
  // Level runs can't show a turned rectangle, so that goes through the polygon.
  if (frame.x != Vec2{1, 0}) return poly({r.at(), {r.right(), r.y}, {r.right(), r.bottom()}, {r.x, r.bottom()}}, c);
  Vec2 a = cell(r.at()), b = cell({r.right(), r.bottom()});
  int x = whole(a.x), y = whole(a.y), x2 = max(whole(b.x), x + 1), y2 = max(whole(b.y), y + 1);
  for (; y < y2; y++) spans.push_back({y, x, x2});
  return fill(c);
}
const Pen &Pen::box(Rect r, Color c, double w) const {
  // Capped at half the shorter side and drawn along a line set in by half its width, so the frame
  // stays within r.
  w = min(w, min(r.w, r.h) / 2);
  Rect in = r.grow(-w / 2);
  return path({in.at(), {in.right(), in.y}, {in.right(), in.bottom()}, {in.x, in.bottom()}}, c, w, true);
}
const Pen &Pen::dot(Vec2 at, Color c) const { return line(at, at, c); }
const Pen &Pen::line(Vec2 a, Vec2 b, Color c, double w) const {
  add_line(cell(a), cell(b), w / grid);
  return fill(c);
}
const Pen &Pen::path(const std::vector<Vec2> &points, Color c, double w, bool closed) const {
  size_t n = points.size();
  // An open path has one piece fewer than points; a closed one wraps round. All pieces go into one
  // fill, so see-through joints don't show twice.
  for (size_t i = 0; i + !closed < n; i++) {
    Vec2 a = cell(points[i]), b = cell(points[(i + 1) % n]);
    add_line(a, b, w / grid);
    if (w / grid >= 1.5 && (i || closed)) add_round(a, 0, w / grid / 2); // fills the outside of the bend
  }
  return fill(c);
}
const Pen &Pen::disc(Vec2 at, double r, Color c) const {
  if (r <= 0) return *this;
  add_round(cell(at), 0, r / grid);
  return fill(c);
}
const Pen &Pen::ring(Vec2 at, double r, Color c, double w) const { return arc(at, r, 0, TAU, c, w); }
const Pen &Pen::arc(Vec2 at, double r, double from, double to, Color c, double w) const {
  if (r <= 0) return *this;
  // add_round knows nothing of the frame, so its turn is added to the angles here. The stroke is
  // at least one cell thick.
  double turn = angle(frame.x), half = max(w / grid, 1) / 2;
  add_round(cell(at), r / grid - half, r / grid + half, from + turn, to + turn);
  return fill(c);
}
const Pen &Pen::poly(const std::vector<Vec2> &points, Color c) const {
  static std::vector<Vec2> p;
  p.clear();
  for (Vec2 v : points) p.push_back(cell(v));
  add_poly(p);
  return fill(c);
}

const Pen &Pen::text(std::string_view text, Vec2 where, const Ink &ink) const {
  Vec2 p = frame * where;
  // Just the place is mirrored and turned; the letters stay upright and readable.
  d->text(text, round(Vec2{p.x * dir, p.y} + at), ink);
  return *this;
}
const Pen &Pen::pic(const Texture &t, Vec2 where, double turn, Color tint, double size) const {
  Vec2 p = frame * where;
  turn += angle(frame.x);
  tint = flash ? fade({}, tint.a) : tint * wash;
  // Notes the biggest picture for a caller who asked; of equal ones the last wins.
  if (largest && t.w() * t.h() >= largest->tex.w() * largest->tex.h()) *largest = {t, p * Vec2{dir, 1}, dir != faces};
  // Mirroring reverses the sense of a turn, hence turn * dir, while tilt is added as it is.
  d->place(round(Vec2{p.x * dir, p.y} + at), turn * dir + tilt, Vec2{dir * faces, 1} * size);
  d->pic(flash ? white(t) : t, -floor(t.size() / 2), tint).place();
  return *this;
}

const Pen &Pen::limb(const std::vector<Vec2> &points, double from, double to, Color c) const {
  static std::vector<double> far; // how far along each point is
  far.assign(1, 0);
  for (size_t i = 1; i < points.size(); i++) far.push_back(far.back() + distance(points[i - 1], points[i]));
  // Thickness follows the distance along the limb, not the number of points: from 4 to 2 over
  // pieces of 10 and 30, the middle point gets 3.5. Points that all coincide would divide by zero,
  // so they take the starting thickness.
  auto half = [&](size_t i) { return mix(from, to, far.back() ? far[i] / far.back() : 0) / 2 / grid; };
  for (size_t i = 0; i < points.size(); i++) {
    Vec2 a = cell(points[i]);
    add_round(a, 0, half(i));
    if (!i) continue;
    Vec2 b = cell(points[i - 1]), side = unit(a - b);
    side = {-side.y, side.x};
    add_poly({b - side * half(i - 1), a - side * half(i), a + side * half(i), b + side * half(i - 1)});
  }
  return fill(c);
}
const Pen &Pen::legs(
  std::initializer_list<double> hips, double top, double ground, double phase, double stride, double w, Color c) const {
  int i = 0;
  for (double x : hips) {
    // Neighbouring legs are half a cycle apart. The lift is above zero just while the sine grows,
    // so a foot rises on its way forward and stays on the ground on its way back.
    double a = phase + PI * i++, step = stride * std::sin(a), lift = max(stride * std::cos(a), 0) * .5;
    Vec2 foot{x + step, ground - lift}, knee{x + step * .3 + lift * .6 + w * .2, mix(top, ground - lift, .5)};
    limb({x, top}, knee, foot, w, w * .6, c);
  }
  return *this;
}

// Leaves out the end point, so a full round doesn't repeat its first; dome adds its own last
// point. Shag pushes out every second point.
static std::vector<Vec2> oval(Vec2 at, Vec2 half, double from, double to, int n, double shag = 0) {
  std::vector<Vec2> points;
  for (int i = 0; i < n; i++) {
    Vec2 out = polar(mix(from, to, double(i) / n));
    points.push_back(at + out * (half + Vec2{1, 1} * (i % 2 ? shag : 0)));
  }
  return points;
}
const Pen &Pen::dome(Vec2 at, double half, double height, Color c) const {
  int n = 24;
  std::vector<Vec2> points = oval(at, {half, height}, PI, TAU, n);
  points.push_back(at + Vec2{half, 0});
  return poly(points, c);
}
// Without shag n is ignored and 40 points make it smooth. With shag an even n keeps spikes and
// dents alternating where the ends meet.
const Pen &Pen::blob(Vec2 at, Vec2 half, Color c, double shag, int n) const {
  return poly(oval(at, half, 0, TAU, shag ? n : 40, shag), c);
}
const Pen &Pen::beads(Vec2 from, Vec2 to, int n, double r, Color c) const {
  for (int i = 0; i < n; i++) disc(mix(from, to, n > 1 ? double(i) / (n - 1) : 0), r, c);
  return *this;
}
const Pen &Pen::strands(Vec2 from, Vec2 to, int n, double length, double t, Color c, double w) const {
  for (int i = 0; i < n; i++) {
    Vec2 root = mix(from, to, n > 1 ? double(i) / (n - 1) : 0);
    double l = length * (i % 2 ? .75 : 1), sway = l * .2;
    // The tip follows the middle by .8 of a radian and swings wider, which gives a whip-like bend;
    // adding i keeps neighbours out of step.
    path({root, root + Vec2{sway * .4 * std::sin(3 * t + i), l / 2}, root + Vec2{sway * std::sin(3 * t + i - .8), l}},
      c, w);
  }
  return *this;
}
const Pen &Pen::eyes(Vec2 first, Vec2 step, int n, double r, Color c, Color shine) const {
  for (int i = 0; i < n; i++) {
    Vec2 at = first + step * i;
    disc(at, r, c).disc(at + Vec2{r, -r} * .35, max(r * .4, .5), shine);
  }
  return *this;
}
const Pen &Pen::wings(const std::vector<Vec2> &right, Color c, Color edge) const {
  for (int s : {-1, 1}) {
    std::vector<Vec2> p = right;
    for (Vec2 &v : p) v.x *= s;
    poly(p, c).path(p, edge);
  }
  return *this;
}
const Pen &Pen::feelers(Vec2 root, Vec2 tip, Color c, int barbs) const {
  for (int s : {-1, 1}) {
    Vec2 side{s, 1}, bend = mix(root, tip, .5) + Vec2{-.15, -.1} * distance(root, tip);
    path({root * side, bend * side, tip * side}, c);
    for (int i = 0; i < barbs; i++) {
      Vec2 at = mix(bend, tip, (i + .5) / barbs);
      line(at * side, (at + Vec2{4, 1}) * side, c);
    }
  }
  return *this;
}

const Pen &Pen::halo(Vec2 at, double r, Color c) const {
  // Filled one by one on purpose: the discs overlap, so the glow builds up towards the centre.
  for (double part : {1., .7, .42}) disc(at, r * part, fade(c, c.a / 3));
  return *this;
}
const Pen &Pen::stars(Vec2 at, double rx, double ry, int n, double angle, Color c) const {
  for (int i = 0; i < n; i++) {
    Vec2 out = polar(angle + TAU * i / n), p = floor(at + out * Vec2{rx, ry});
    double g = grid;
    // y grows downwards, so the lower half of the ring counts as near; the far stars are darker
    // and fainter.
    bool front = out.y > 0;
    Color shade = front ? c : fade(darken(c, .25), c.a * .8);
    rect({p.x - g, p.y, 3 * g, g}, shade).rect({p.x, p.y - g, g, 3 * g}, shade);
    if (front) dot(p, fade({}, c.a));
  }
  return *this;
}
const Pen &Pen::floor_mark(Vec2 at, double half, double k, Color c) const {
  // Grows from .4 of the half width to all of it: with half 20 and k .5 it is 14. The posts at the
  // ends stay put and show the final size.
  double w = half * (.4 + .6 * clamp(k, 0, 1));
  // Near the end it blinks, changing at each .025 of k: lit at .83, plain at .86.
  if (k > .8 && int(k * 40) % 2) c = lighten(c, .5);
  Color edge = fade(INK, .8 * c.a); // it shows on snow, too
  for (double y : {-4., 0.}) rect({at.x - w, at.y + y, 2 * w, 1}, edge);
  for (int s : {-1, 1}) rect({at.x + half * s - (s > 0 ? 3 : 1), at.y - 9, 4, 10}, edge);
  rect({at.x - w, at.y - 3, 2 * w, 3}, fade(c, c.a * (.35 + .5 * clamp(k, 0, 1))));
  for (int s : {-1, 1}) rect({at.x + half * s - (s > 0 ? 2 : 0), at.y - 8, 2, 8}, c);
  return *this;
}
