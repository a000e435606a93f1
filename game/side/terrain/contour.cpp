/*
 * Bends the square edge between rock and air into a sampled line and cuts the rock behind it into
 * convex pieces. The constructor picks a material's Nature and hands the grid to Shaper, upside
 * down for a ceiling, so that one set of rules serves both. Shaper gathers neighbouring surface
 * cells into runs, and shape() sums steps and grain, limits the slope and finishes the ends. The
 * constructor then turns the result back and indexes it by cell for at() and y(), while solid()
 * works from the runs themselves. Inside Shaper a smaller y lies towards the air.
 */
#include "game/side/terrain/contour.hpp"
#include "game/fx/pix.hpp"
#include <cstring>

namespace {
constexpr int N = Contour::SAMPLES;
// Both are less than a cell's 32 px: the line stays in its own cell or the one next to it on the
// air side, and at least 4 px of rock remain.
constexpr double UP = 30, DOWN = 28;          // how far it leaves its cells' edge
// 3.3 px down for 4 px across, a slope of about 40 degrees.
constexpr double STEEPEST = 3.3;              // from one sample to the next
constexpr const char *CREATURES = "EFGHJMQW"; // they find their footing by themselves

double wave(double x, double cell, uint32_t s) { return PIX::snoise(x, 0, s, cell); }
double part(double x) { return x - std::floor(x); }

// Each material's own roughness: of half a step's width in px, of its height, and its form, upward being negative.
struct Nature {
  const char *kind;
  double least, most, height;
  double (*grain)(double x, double a, uint32_t s);
};
double swells(double x, double a, uint32_t s) { return -(wave(x, 110, s) - .5) * a * 2; }
double humps(double x, double a, uint32_t s) {
  double h = wave(x, 70, s);
  return -(h * h - .3) * a * 2.2 - (wave(x, 24, s + 1) - .5) * a * .5;
}
double rims(double x, double a, uint32_t s) { // of old pools, one above the other
  double u = x / 150 + wave(x, 260, s) * 2.2 + wave(x, 90, s + 4) * .35, p = part(u);
  double d = min(p, 1 - p) * 150 / (10 + wave(x, 300, s + 5) * 10);
  // Rounding u gives both flanks of a rim the same height: 2.9 and 3.1 both ask for number 3.
  double lip = .45 + .55 * PIX::noise(int64_t(std::floor(u + .5)), 0, s + 6);
  return -(std::exp(-d * d) * lip - .2) * a * 1.8 + (wave(x, 13, s + 7) - .5) * 1.2;
}
double dunes(double x, double a, uint32_t s) { // long to windward, short to lee
  // The saw climbs over 78% of a cycle and falls over the other 22%: p = .39 and p = .89 both give
  // .5.
  double p = part(x / (180 + wave(x, 400, s + 3) * 120)), saw = p < .78 ? p / .78 : (1 - p) / .22;
  return -(saw - .5) * a * 1.6 + (wave(x, 23, s + 1) - .5) * 2;
}
double drifts(double x, double a, uint32_t s) {
  return -(wave(x, 150, s) - .5) * a * 2 - (wave(x, 47, s + 1) - .5) * a * .6;
}
double jagged(double x, double a, uint32_t s) {
  double r = 1 - abs(wave(x, 41, s) * 2 - 1), r2 = 1 - abs(wave(x, 17, s + 1) * 2 - 1);
  return -(.7 * r + .3 * r2 - .55) * a * 2 + std::round(wave(x, 9, s + 2) * 2);
}
double bog(double x, double a, uint32_t s) {
  return -(wave(x, 60, s) - .5) * a * 1.6 - max(0, wave(x, 19, s + 1) - .65) * a * 4;
}
double craters(double x, double a, uint32_t s) {
  // The first 45% of a cycle is the bowl, with u running from -1 to 1 across it: 1.2 a deep in the
  // middle, raised by .5 a at the rims. The jump from a rim to the level rest is left to the slope
  // limit in shape().
  double c = part(x / 150 + wave(x, 500, s) * .7), u = c / .45 * 2 - 1, rim = (abs(u) - 1) * 5;
  return (c < .45 ? (1 - u * u) * 1.2 - std::exp(-rim * rim) * .5 : 0) * a + (wave(x, 21, s + 1) - .5) * 2;
}
double ribs(double x, double a, uint32_t s) { return -(abs(std::sin(x / 22 + wave(x, 200, s) * 3)) - .5) * a * 1.4; }
double rubble(double x, double a, uint32_t s) {
  return -(wave(x, 31, s) - .5) * a * 1.6 - std::round(wave(x, 11, s + 1) * 2 - 1);
}
constexpr Nature NATURES[] = {{"jungle", 40, 72, 13, humps}, {"garden", 44, 80, 9, swells},
  {"travertine", 30, 44, 6, rims}, {"desert", 48, 100, 15, dunes}, {"silt", 48, 96, 6, swells},
  {"ice", 48, 96, 12, drifts}, {"lava", 30, 44, 12, jagged}, {"toxic", 36, 64, 9, bog},
  {"radioactive", 36, 60, 12, craters}, {"alien", 32, 52, 10, ribs}, {"mine", 32, 48, 9, rubble},
  {"clot", 32, 48, 6, swells}, {"cerebral", 32, 48, 7, ribs}, {"enamel", 30, 44, 4, swells},
  {"scalp", 32, 56, 6, humps}, {"brow", 30, 44, 4, swells}};

// One room's line, worked out for floors; for a ceiling the grid stands on its head.
struct Shaper {
  const Grid &g;
  const Nature &nature;
  const std::vector<Rect> &keep; // in cells
  bool ceiling;

  // Outside the grid everything reads as rock, here and in the next three tests, so a room's
  // border does not look open.
  bool rock(int x, int y) const { return g.at(x, y, '#') == '#'; }
  bool creature(int x, int y) const { return std::strchr(CREATURES, g.at(x, y, '#')); }
  bool air(int x, int y) const { return g.at(x, y, '#') == ' ' || creature(x, y); }
  bool wet(int x, int y) const { return std::strchr("~L", g.at(x, y, '#')); }

  bool surface(int x, int y) const {
    if (x < 0 || x >= g.w || y <= 0 || y >= g.h || !rock(x, y) || !air(x, y - 1)) return false;
    if (ceiling && !rock(x, y + 1)) return false; // thin slabs keep one of their sides
    for (const Rect &r : keep)
      if (r.w > 0 && r.grow(1).has({x, y})) return false;
    // Ground three cells thick passes at once. Thinner ground must not be a link in a diagonal
    // stair, with rock higher on one side and a drop of one cell on the other.
    if (ceiling || (rock(x, y + 1) && rock(x, y + 2))) return true;
    auto up = [&](int side) { return rock(x + side, y - 1); };
    auto down = [&](int side) { return !rock(x + side, y) && rock(x + side, y + 1); };
    return !(up(-1) && down(1)) && !(up(1) && down(-1)); // a stair of single cells
  }
  // Something stands on it or beside it.
  bool pinned(int x, int y) const {
    // Liquid counts from two columns away, other things only from the next column.
    for (int i = x - 2; i <= x + 2; i++)
      for (int j = y - 1; j <= y + 2; j++)
        if (wet(i, j)) return true;
    for (int i = x - 1; i <= x + 1; i++) {
      for (int j = ceiling ? y - 1 : y - 2; j < y; j++)
        if (!air(i, j) && !rock(i, j)) return true;
      for (int j : {y, y + 1})
        if (g.at(i, j) == '^') return true;
      if (ceiling && g.at(i, y) == '=') return true; // boards end at it
    }
    return false;
  }
  // How far the ground may heap up under what room there is.
  double rise(Cell c) const {
    for (int i = c.x - 1; i <= c.x + 1; i++)
      if (creature(i, c.y - 1)) return 0;
    // Four open cells allow the full 30 px, three allow 10, fewer none.
    int open = 0;
    while (open < 4 && air(c.x, c.y - 1 - open)) open++;
    double most = open == 4 ? UP : open == 3 ? 10 : 0;
    return ceiling ? min(most, 12) : most;
  }

  std::vector<Contour::Run> runs(uint32_t seed) const {
    std::vector<Contour::Run> all;
    PerCell<char> taken(g);
    auto free = [&](Cell c) { return surface(c.x, c.y) && !taken.at(c); };
    auto next = [&](Cell &c, int side) {
      // The same row is tried first, so a run changes rows only where it cannot go on level.
      for (int dy : {0, -1, 1})
        if (Cell to{c.x + side, c.y + dy}; free(to)) return c = to, true;
      return false;
    };
    for (int y = 0; y < g.h; y++)
      for (int x = 0; x < g.w; x++) {
        Cell c{x, y};
        if (!free(c)) continue;
        // The scan meets a run at its highest row, which may be its middle, so walk to the left
        // end before collecting.
        while (next(c, -1)) {}
        Contour::Run run;
        do {
          taken(c.x, c.y) = true;
          run.cells.push_back(c);
        } while (next(c, 1));
        // A single cell stays square, though it remains taken. shape() relies on two cells or
        // more: it rounds off nine samples at an end, and one cell has eight.
        if (run.cells.size() < 2) continue;
        shape(run, seed + uint32_t(x * 131 + y * 977));
        all.push_back(std::move(run));
      }
    return all;
  }

  struct Step {
    double x, change, left, right; // where, how high, how far it reaches to each side
  };
  // Steps between cells of different rows, wide where there is room between the cells that stay as they are.
  std::vector<Step> steps(const Contour::Run &run, const std::vector<double> &pins, uint32_t seed) const {
    std::vector<Step> all;
    Rng rng(seed);
    for (size_t i = 1; i < run.cells.size(); i++) {
      Cell a = run.cells[i - 1], b = run.cells[i];
      if (a.y == b.y) continue;
      double at = b.x * TILE, width = rng.real(nature.least, nature.most), left = 1e9, right = 1e9;
      // The room on each side ends 12 px short of the nearest pin's centre, where its fixed
      // samples begin. Pins in the two cells beside a step leave 16 - 12 = 4 px each way.
      for (double pin : pins) (pin < at ? left : right) = min(pin < at ? left : right, abs(pin - at) - 12);
      left = max(left, 0), right = max(right, 0);
      Step s{at, double(b.y - a.y) * TILE, min(width, left), min(width, right)};
      // A step should be 40 px wide in all; what is missing comes from the roomier side, as far as
      // that goes.
      if (double lack = 40 - s.left - s.right; lack > 0) {
        if (left > right)
          s.left = min(left, s.left + lack);
        else
          s.right = min(right, s.right + lack);
      }
      bool down = b.y > a.y;
      // The test looks at the lower of the two cells. Ceilings take this branch every time, since
      // their rise is at most 12.
      if (rise(down ? b : a) < 20) { // no head room below: cut into the upper side
        double whole = max(s.left + s.right, 44);
        s.left = down ? min(left, whole) : 0;
        s.right = down ? 0 : min(right, whole);
      }
      // Keeps the smoothstep from having no width. The samples nearest the step lie 2 px to either
      // side, so even the narrowest one runs exactly from one to the other.
      s.left = max(s.left, 2), s.right = max(s.right, 2);
      all.push_back(s);
    }
    return all;
  }

  void shape(Contour::Run &run, uint32_t seed) const {
    int n = int(run.cells.size()) * N;
    std::vector<double> &y = run.ys, pins, top(n), low(n), high(n);
    std::vector<bool> fixed(n);
    y.resize(size_t(n));
    for (int i = 0; i < n / N; i++) {
      Cell c = run.cells[i];
      // A floor's end cells are held level so that the line meets the square ground beside it.
      bool pin = pinned(c.x, c.y) || (!ceiling && (i == 0 || i == n / N - 1));
      if (pin) pins.push_back(c.centre().x);
      double up = rise(c);
      for (int k = i * N; k < i * N + N; k++) {
        top[k] = c.y * TILE;
        low[k] = top[k] - up, high[k] = top[k] + DOWN;
        // Holds the middle six of the cell's eight samples; the outer two lie 14 px from the
        // centre and may move.
        fixed[k] = pin && abs(run.x(k) - c.centre().x) < 12;
      }
    }

    std::vector<Step> all = steps(run, pins, seed);
    for (int k = 0; k < n; k++) {
      double x = run.x(k), near = 1e9;
      for (double pin : pins) near = min(near, abs(x - pin));
      y[k] = top[0];
      for (const Step &s : all) y[k] += s.change * smoothstep(s.x - s.left, s.x + s.right, x);
      // The grain is nothing within 14 px of a pin and has its full height from 44 px on.
      y[k] += (nature.grain(x, nature.height, seed) + (wave(x, 260, seed + 5) - .5) * nature.height * 1.2) *
        smoothstep(14, 44, near);
      if (fixed[k]) y[k] = top[k];
    }

    // Nowhere steeper than one can walk, between the samples that are fixed.
    std::vector<double> least = low, most = high;
    for (int way : {1, -1})
      for (int i = 0, from = -1; i < n; i++) {
        int k = way > 0 ? i : n - 1 - i;
        if (fixed[k]) from = k;
        if (from < 0) continue;
        double a = y[from] - STEEPEST * abs(k - from), b = y[from] + STEEPEST * abs(k - from);
        least[k] = clamp(least[k], a, b), most[k] = clamp(most[k], a, b);
      }
    // Easing one pair can steepen the next, hence the many passes, in alternating directions so
    // that neither side is favoured.
    for (int pass = 0; pass < 48; pass++) {
      for (int k = 0; k < n; k++)
        if (!fixed[k]) y[k] = clamp(y[k], least[k], most[k]);
      for (int i = 1; i < n; i++) {
        int k = pass % 2 ? n - i : i;
        double d = y[k] - y[k - 1], over = sign(d) * max(abs(d) - STEEPEST, 0);
        if (over == 0 || (fixed[k] && fixed[k - 1])) continue;
        // A fixed sample leaves the whole correction to its neighbour. Two free ones 9.9 px apart
        // move 3.3 px each, which leaves 3.3.
        double share = fixed[k] ? 0 : fixed[k - 1] ? 1 : .5;
        y[k] -= over * share, y[k - 1] += over * (1 - share);
      }
    }

    // Pits too narrow for a foot are filled.
    auto around = [n](const std::vector<double> &v, int k, bool greatest) {
      auto from = v.begin() + max(k - 3, 0), to = v.begin() + min(k + 4, n);
      return greatest ? *std::max_element(from, to) : *std::min_element(from, to);
    };
    // The highest point within three samples to each side, then the lowest of those: a dip of six
    // samples or fewer disappears, one of seven keeps its floor.
    std::vector<double> shallow(n);
    for (int k = 0; k < n; k++) shallow[k] = around(y, k, false);
    for (int k = 0; k < n; k++) {
      if (!fixed[k]) y[k] = min(y[k], around(shallow, k, true));
      y[k] = clamp(y[k], low[k], high[k]);
    }

    // The ends come last because they may move samples that were held level until now. last(j)
    // counts inwards from the end.
    for (int side : {-1, 1}) {
      Cell end = side < 0 ? run.cells.front() : run.cells.back();
      auto last = [&](int j) -> double & { return y[side < 0 ? j : n - 1 - j]; };
      if (g.at(end.x + side, end.y) == '~') // a bank
        for (int j = 0; j < 4; j++) last(j) = max(last(j), end.y * TILE + 4 * std::pow((4 - j) / 4., 2));
      if (ceiling && !pinned(end.x, end.y) && !rock(end.x + side, end.y) &&
        !rock(end.x + side, end.y + 1)) // an overhang rounds off
        for (int j = 0; j < 9; j++) last(j) = max(last(j), end.y * TILE + 22 * std::pow((9 - j) / 9., 2));
      // Ground heaps up against the foot of a wall two cells high: 7 px at the last sample, about
      // 4.5 at the one before.
      bool wall = rock(end.x + side, end.y - 1) && rock(end.x + side, end.y - 2);
      if (wall && !ceiling && !pinned(end.x, end.y) && g.at(end.x, end.y - 2) == ' ')
        for (int j = 0; j < 5; j++) last(j) = min(last(j), end.y * TILE - 7 * std::pow((5 - j) / 5., 2));
    }
  }
};
} // namespace

Contour::Contour(
  Grid grid, std::string_view kind, const std::vector<Rect> &keep, uint32_t seed, bool ceiling, double rough)
  : ceiling(ceiling), _first(grid, -1) {
  auto whole = std::find_if(std::begin(NATURES), std::end(NATURES), [&](const Nature &n) { return n.kind == kind; });
  // With no runs, _first stays -1 everywhere and y() gives the plain edges of the rows.
  if (whole == std::end(NATURES)) return;
  Nature nature = *whole;
  nature.height *= rough;
  std::vector<Rect> turned = keep;
  if (ceiling) {
    std::reverse(grid.rows.begin(), grid.rows.end());
    // In a grid 10 high, rows 2 to 4 become 5 to 7, so the new top is 10 - 5 = 5.
    for (Rect &r : turned) r.y = grid.h - r.bottom();
  }
  runs = Shaper{grid, nature, turned, ceiling}.runs(seed);
  for (Run &run : runs) {
    if (ceiling) {
      for (Cell &c : run.cells) c.y = grid.h - 1 - c.y;
      for (double &y : run.ys) y = grid.h * TILE - y;
    }
    // The index is taken from the size of _ys before this run is appended, so the insertion has to
    // follow.
    for (size_t i = 0; i < run.cells.size(); i++) _first(run.cells[i].x, run.cells[i].y) = int(_ys.size() + i * N);
    _ys.insert(_ys.end(), run.ys.begin(), run.ys.end());
  }
}

const double *Contour::at(Cell c) const {
  int first = _first.at(c);
  return first < 0 || _ys.empty() ? nullptr : &_ys[size_t(first)]; // one without a grid has no lines
}

double Contour::y(double x, int row) const {
  int column = int(std::floor(x / TILE));
  const double *ys = at({column, row});
  if (!ys) return (row + ceiling) * TILE;
  // Sample 0 lies 2 px in: 12 px into the cell gives f = 2.5, halfway between samples 2 and 3. The
  // outermost 2 px on each side keep the value of the end sample.
  double f = clamp((x - column * TILE - 2) / 4, 0, N - 1);
  // At f = 7 this gives 6 with a fraction of 1, so ys[i + 1] stays within the cell's own samples.
  int i = min(int(f), N - 2);
  return mix(ys[i], ys[i + 1], f - i);
}

std::vector<Shape> Contour::solid() const {
  std::vector<Shape> all;
  for (const Run &run : runs)
    for (size_t i = 0; i < run.cells.size(); i++) {
      Cell c = run.cells[i];
      double back = (c.y + !ceiling) * TILE; // the cell's far side
      std::vector<Vec2> edge;                // as much of it as makes a convex piece
      // Drops the piece to the far side and starts the next from its last point, so that
      // neighbouring pieces share a side.
      auto close = [&] {
        Vec2 last = edge.back();
        edge.insert(edge.end(), {{last.x, back}, {edge[0].x, back}});
        all.push_back(Shape::poly(edge));
        edge = {last};
      };
      auto add = [&](double x, double y) {
        // At least 1 px of thickness, or a piece could collapse to nothing.
        Vec2 p{x, ceiling ? max(y, back + 1) : min(y, back - 1)};
        if (size_t n = edge.size(); n > 1) {
          Vec2 a = edge[n - 1] - edge[n - 2], b = p - edge[n - 1];
          // A turn towards the air makes a hollow, as where a floor goes down by 2 and up again by
          // 2. The piece ends there, since it would no longer be convex.
          if (cross(a, b) * (ceiling ? -1 : 1) < 0) close();
        }
        edge.push_back(p);
      };
      size_t k = i * N, end = run.ys.size();
      // The mean of the two samples beside the border; the neighbouring cell works out the same
      // point, so the pieces meet without a gap. At the end of a run the last sample serves alone.
      add(c.x * TILE, k ? (run.ys[k - 1] + run.ys[k]) / 2 : run.ys[0]);
      for (size_t j = k; j < k + N; j++) add(run.x(j), run.ys[j]);
      add((c.x + 1) * TILE, k + N < end ? (run.ys[k + N - 1] + run.ys[k + N]) / 2 : run.ys.back());
      close();
    }
  return all;
}
