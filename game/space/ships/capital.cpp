/*
 * Builds great ships as height maps seen from above, with the bow toward +x and 0, 0 in the
 * middle. A design function lays shapes on a grid of cells that hold a height, a stuff and a tone;
 * where shapes overlap the later one wins, even if it is lower, so the order of calls is part of
 * each design. Engines and lamps are gathered in lists beside the cells. After that, finish
 * derives slopes, hollows and the ship's extent from the heights. capital_model runs this once for
 * each design and hands out the same model from then on.
 */
#include "game/space/ships/capital.hpp"
#include "game/services/data_keys.hpp"
#include "game/fx/pix.hpp"
#include <map>
#include <mutex>

using Model = CapitalModel;

// --- What models are made of

const Model::Cell *Model::at(double x, double y) const {
  // Rounds down before it shifts to the middle, so -.5 belongs to the cell just left of the middle
  // and not to the middle one. Outside the grid there is no cell, and callers must expect null.
  int cx = int(std::floor(x)) + w / 2, cy = int(std::floor(y)) + h / 2;
  return cx < 0 || cy < 0 || cx >= w || cy >= h ? nullptr : &cells[size_t(cy) * size_t(w) + size_t(cx)];
}

// Replaces the whole cell without comparing heights, which is how wells are cut into a deck. What
// finish worked out for the cell is lost too, so nothing may be put after it. Points off the grid
// are dropped.
void Model::put(double x, double y, double height, Stuff s, int tone) {
  if (Cell *c = at(x, y)) *c = {float(height), s, int8_t(tone)};
}

// Calls f for the middle of every cell of a box.
template <class F> static void each(double x0, double y0, double x1, double y1, F f) {
  // Bounds are widened to whole cells: 0 to 3 visits three columns, .5 to 2.5 visits the same
  // three. A box whose end is not beyond its start visits none.
  for (double y = std::floor(y0); y < std::ceil(y1); y++)
    for (double x = std::floor(x0); x < std::ceil(x1); x++) f(Vec2{x + .5, y + .5});
}

// Needs at least one point, as the box starts from the first.
void Model::poly(const std::vector<Vec2> &points, double height, Stuff s) {
  Vec2 low = points[0], high = low;
  for (Vec2 p : points) low = {min(low.x, p.x), min(low.y, p.y)}, high = {max(high.x, p.x), max(high.y, p.y)};
  each(low.x, low.y, high.x, high.y, [&](Vec2 q) {
    bool in = false;
    for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
      Vec2 a = points[i], b = points[j];
      // Even-odd rule: each side that crosses the row of q to its right flips the answer. The
      // first test also lets level sides through without a division by zero.
      if ((a.y > q.y) != (b.y > q.y) && q.x < a.x + (b.x - a.x) * (q.y - a.y) / (b.y - a.y)) in = !in;
    }
    if (in) put(q.x, q.y, height, s);
  });
}
// Takes one side of the outline and adds its mirror image, walking backward so that the points
// stay in order around the ship. Points on the axis aren't doubled: the cruiser's first outline
// has eight, two of them on the axis, and becomes fourteen. If an end lies off the axis, a
// straight edge across the ship closes it.
void Model::hull(std::vector<Vec2> side, double height, Stuff s) {
  for (size_t i = side.size(); i--;)
    if (side[i].y != 0) side.push_back({side[i].x, -side[i].y});
  poly(side, height, s);
}
void Model::rect(double x0, double y0, double x1, double y1, double height, Stuff s, int tone) {
  // Only y is sorted, because the designs mirror by multiplying y with -1 or 1. x0 must be the
  // smaller one, or nothing is drawn.
  each(x0, min(y0, y1), x1, max(y0, y1), [&](Vec2 q) { put(q.x, q.y, height, s, tone); });
}
// Lays a rounded body whose half width is asked for anew in each column. Across it the height
// follows a half circle, from base at the rims to base + rise on the axis.
void Model::lathe(double x0, double x1, const std::function<double(double)> &half, double base, double rise, Stuff s) {
  for (double x = std::floor(x0); x < std::ceil(x1); x++) {
    double wide = half(x + .5);
    // Such a column has no cell to fill, and a half width of zero or less must not reach the
    // division.
    if (wide <= .5) continue;
    for (double y = std::floor(-wide); y < std::ceil(wide); y++)
      if (double k = (y + .5) / wide; abs(k) <= 1) put(x, y, base + rise * std::sqrt(1 - k * k), s);
  }
}
void Model::tube(double x0, double x1, double y0, double r, double base, Stuff s) {
  each(x0, y0 - r, x1, y0 + r, [&](Vec2 q) {
    if (double k = (q.y - y0) / r; abs(k) <= 1) put(q.x, q.y, base + .8 * r * std::sqrt(1 - k * k), s);
  });
}
void Model::dome(Vec2 at, double r, double base, Stuff s) {
  each(at.x - r, at.y - r, at.x + r, at.y + r, [&](Vec2 q) {
    if (double k = distance(q, at) / r; k <= 1) put(q.x, q.y, base + .7 * r * std::sqrt(1 - k * k), s);
  });
}
void Model::ring(Vec2 at, double inner, double outer, double height, Stuff s) {
  double half = (outer - inner) / 2;
  each(at.x - outer, at.y - outer, at.x + outer, at.y + outer, [&](Vec2 q) {
    // k is 0 on the middle line of the band and -1 or 1 at its rims. With 58 and 74 half is 8, so
    // a cell 66 away gets the full .7 * 8 = 5.6 on top of height.
    double k = (distance(q, at) - inner) / half - 1;
    if (abs(k) <= 1) put(q.x, q.y, height + .7 * half * std::sqrt(1 - k * k), s);
  });
}
void Model::line(Vec2 a, Vec2 b, double width, double height, Stuff s) {
  Vec2 way = b - a;
  double r = width / 2, far = width + 1;
  each(min(a.x, b.x) - far, min(a.y, b.y) - far, max(a.x, b.x) + far, max(a.y, b.y) + far, [&](Vec2 q) {
    // The nearest point of the stretch, held between its ends, which makes them round. a and b
    // must differ, since the squared length is the divisor.
    Vec2 near = a + way * clamp(dot(q - a, way) / dot(way, way), 0, 1);
    if (distance(q, near) <= r) put(q.x, q.y, height, s);
  });
}

void Model::turret(Vec2 at, double r, double base, double aim, int barrels) {
  Vec2 way = polar(aim), side{way.y, -way.x};
  for (int b = 0; b < barrels; b++) {
    // Spreads the barrels evenly around the aim: one sits at 0, two at -1.2 and 1.2, three at
    // -2.4, 0 and 2.4.
    Vec2 from = at + side * ((b - (barrels - 1) / 2.) * 2.4);
    line(from, from + way * 2.4 * r, 1.6, base + .55 * r, METAL);
  }
  // Comes after the barrels so that it covers their roots. The plate on top lies at .75 r, just
  // above the dome's .7 r, and doesn't turn with the aim.
  dome(at, r, base, METAL);
  rect(at.x - .4 * r, at.y - .25 * r, at.x + .3 * r, at.y + .25 * r, base + .75 * r, METAL, -1);
}
void Model::engine(double x, double y0, double r, double base) { // its bell widens toward the stern
  each(x - 1.3 * r, y0 - r, x + 2, y0 + r, [&](Vec2 q) {
    double k = abs(q.y - y0) / r, flare = clamp((x - q.x + .5) / (1.3 * r), 0, 1);
    // The bell starts at .7 of r and reaches full r at the stern end; its outermost cells are a
    // tone darker.
    if (k <= min(.7 + .3 * flare, 1)) put(q.x, q.y, base + .6 * r * std::sqrt(1 - k * k), METAL, k > .85 ? -1 : 0);
  });
  // The nozzle goes over the last cells of the bell. Its place is noted in engines along with r,
  // so a design needn't list its engines apart.
  double rear = x - 1.3 * r - 1;
  rect(rear, y0 - .75 * r, rear + 1.5, y0 + .75 * r, base, NOZZLE);
  engines.push_back({{rear, y0}, r});
}
void Model::windows(double x0, double x1, double y, double step, int seed) {
  int n = 0;
  for (double x = x0; x < x1; x += step, n++) {
    Cell *c = at(x, y);
    // Only plain hull and accent turn into windows, and they keep their height. So this has to
    // come after the plating, and a row may run past the ship: the cruiser's at y of 38 starts on
    // empty cells ahead of about x = -67.
    if (!c || (c->stuff != HULL && c->stuff != ACCENT)) continue;
    // n counts skipped cells too, so the pattern of lights depends on the place in the row and not
    // on what lies before it.
    bool lit = PIX::noise(n, int(y), seed + 77) > .22;
    c->stuff = lit ? WINDOW : HULL;
    c->tone = !lit ? -1 : PIX::noise(n, int(y), seed + 5) > .6;
  }
}

// Heights, smoothed twice by a box.
std::vector<float> Model::blurred(int radius) const {
  std::vector<float> from(cells.size()), to(cells.size());
  for (size_t i = 0; i < cells.size(); i++) from[i] = cells[i].height;
  // A running sum: each step adds the cell that enters the window and drops the one that leaves
  // it, so the cost doesn't grow with the radius. Cells off the grid count as 0 while the divisor
  // stays the same; with radius 1 a row of 0, 3, 0 becomes 1, 1, 1.
  auto pass = [&](int lines, int length, int next_line, int next) {
    for (int l = 0; l < lines; l++) {
      const float *in = &from[size_t(l * next_line)];
      float *out = &to[size_t(l * next_line)], sum = 0;
      for (int i = -radius; i < length; i++) {
        if (i + radius < length) sum += in[(i + radius) * next];
        if (i - radius - 1 >= 0) sum -= in[(i - radius - 1) * next];
        if (i >= 0) out[i * next] = sum / float(2 * radius + 1);
      }
    }
    // Every pass reads from and writes to, then swaps them, so the newest result is in from, also
    // at the end.
    std::swap(from, to);
  };
  // Along the rows, then down the columns, where neighbours are w cells apart.
  for (int twice = 0; twice < 2; twice++) pass(h, w, w, 1), pass(w, h, 1, w);
  return from;
}

// Must run once the design is complete, for it reads the heights of neighbours.
void Model::finish() {
  std::vector<float> soft = blurred(1), wide = blurred(3);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      Cell &c = cells[size_t(y * w + x)];
      // Empty cells get no values of their own, but their height of 0 is in the blur, so the rim
      // of a ship leans outward.
      if (!c.stuff) continue;
      auto near = [&](int dx, int dy) {
        bool in = x + dx >= 0 && x + dx < w && y + dy >= 0 && y + dy < h;
        return in ? soft[size_t((y + dy) * w + x + dx)] : 0.f;
      };
      // Positive where the surface falls toward +x or +y. If it drops by 1 per cell to the right,
      // across is 1 and lean_x becomes 1 / sqrt(2), about .71.
      double across = (near(-1, 0) - near(1, 0)) / 2, down = (near(0, -1) - near(0, 1)) / 2;
      double length = std::hypot(across, down, 1);
      c.lean_x = float(across / length), c.lean_y = float(down / length);
      // How far the cell lies below the mean around it: above 0 at the foot of a tower or in a
      // well, 0 on open deck and on top.
      c.sunk = max(0.f, wide[size_t(y * w + x)] - c.height);
      reach = max(reach, std::hypot(x - w / 2 + .5, y - h / 2 + .5));
    }
}

const CapitalDesign *capital_design(std::string_view key) {
  const CapitalDesign *d = row<CapitalDesign>(key);
  if (!d) error(format("Unknown capital ship \"%s\"", {key}));
  return d;
}

const Model &capital_model(const CapitalDesign &d) {
  struct Built {
    std::once_flag once;
    std::unique_ptr<Model> model;
  };
  // Gets an entry for every design on the first call and isn't changed afterwards, so threads can
  // search it without a lock. A design that isn't among the rows by then makes at throw.
  static std::map<std::string_view, Built> all = [] {
    std::map<std::string_view, Built> m;
    for (const CapitalDesign &d : rows<CapitalDesign>()) m[d.key];
    return m;
  }();
  Built &b = all.at(d.key);
  // The flag belongs to one ship: threads that want the same one wait until it is finished, while
  // others can be built meanwhile. The model stays until the program ends, and so does the
  // reference.
  std::call_once(b.once, [&] {
    b.model = std::make_unique<Model>(d.length);
    d.build(*b.model);
    b.model->finish();
  });
  return *b.model;
}

// --- The designs

namespace {
constexpr Color PORT = "#ff4a4a", STARBOARD = "#5aff7a", AMBER = "#ffc040", WHITE{};
constexpr int SIDES[] = {-1, 1};

// Port is -y, as the bow points to +x and y runs down.
void side_lamps(Model &m, double x, double y) {
  m.lamps.push_back({{x, -y}, PORT, 0});
  m.lamps.push_back({{x, y}, STARBOARD, .4});
}

void concord_cruiser(Model &m) {
  // Each layer is narrower and higher than the one below: 4, then the accent bands at 6, the upper
  // hull at 9 and the tube from 10 up.
  m.hull({{172, 0}, {128, -12}, {60, -26}, {-40, -34}, {-108, -44}, {-150, -44}, {-164, -30}, {-164, 0}}, 4, HULL);
  for (int s : SIDES)
    m.poly({{110, 13 * s}, {56, 24 * s}, {-40, 31 * s}, {-104, 40 * s}, {-104, 35 * s}, {-40, 26 * s}, {56, 19 * s},
             {110, 9 * s}},
      6, ACCENT);
  m.hull({{142, 0}, {104, -8}, {30, -17}, {-96, -23}, {-136, -20}, {-146, -10}, {-146, 0}}, 9, HULL);
  m.tube(-130, 70, 0, 6, 10, METAL);

  m.rect(-112, -15, -66, 15, 16, HULL);
  m.rect(-104, -11, -74, 11, 22, METAL);
  m.rect(-98, -7, -82, 7, 27, HULL);
  // A rect stops short of its x1, so these cells lie just ahead of the tiers that end at -82 and
  // -74, level with their roofs.
  for (int y = -6; y <= 6; y += 2) m.put(-82, y, 27, GLASS), m.put(-74, 1.4 * y, 22, GLASS);
  m.line({-92, 0}, {-126, 0}, 1.2, 30, METAL);
  m.line({-118, -5}, {-118, 5}, 1, 30, METAL);

  m.turret({108, 0}, 7, 10);
  m.turret({80, 0}, 7, 12);
  for (int s : SIDES) {
    m.turret({30, 11 * s}, 5, 10, 0, 1);
    m.turret({-20, 14 * s}, 5, 10, 0, 1);
    // These two point aft and outward, 144 degrees from the bow to either side.
    m.turret({-130, 30 * s}, 4, 5, .8 * PI * s, 1);
    for (int x = -160; x <= -144; x += 4) m.rect(x, 14 * s - 2, x + 2, 14 * s + 2, 8, DARK);
    m.windows(-100, 100, 21 * s, 4, 1);
    m.windows(-140, 40, 38 * s, 5, 2);
  }
  for (int y : {-34, -18, -6, 6, 18, 34}) m.engine(-164, y, 6, 5);
  side_lamps(m, -108, 44);
  m.lamps.push_back({{-126, 0}, WHITE, 1});
  m.lamps.push_back({{170, 0}, WHITE, 1.1});
}

void concord_carrier(Model &m) {
  m.hull({{206, 0}, {196, -26}, {150, -44}, {-150, -50}, {-190, -46}, {-204, -34}, {-204, 0}}, 4, HULL);
  m.hull({{190, -4}, {184, -24}, {146, -38}, {-166, -40}, {-180, -34}, {-180, -4}}, 8, DECK);
  m.rect(-180, -4, 190, 4, 8, DECK);

  // Markings have the deck's own height of 8, so they change the color without raising an edge
  // that would catch light.
  for (int x = -170; x <= 166; x += 14) m.rect(x, -1, x + 7, 1, 8, MARK);
  for (int x = -160; x <= 164; x += 9) m.put(x, -36, 8, MARK), m.put(x, 36, 8, MARK);
  m.line({-170, 30}, {40, -6}, 1, 8, MARK);
  m.line({-170, 14}, {40, -22}, 1, 8, MARK);
  for (Vec2 lift : {Vec2{60, -26}, Vec2{-30, 24}}) {
    // One below the deck, so that the lift shows as a shallow well.
    m.rect(lift.x - 11, lift.y - 9, lift.x + 11, lift.y + 9, 7, DECK, -1);
    m.rect(lift.x - 9, lift.y - 7, lift.x + 9, lift.y + 7, 7, DECK, -1);
  }
  for (int y : {-14, 14}) m.rect(120, y - 5, 123, y + 5, 10, METAL);
  for (int x = 150; x > 120; x -= 8)
    for (int s : SIDES) m.line({x, 10 * s}, {x + 6, 0}, 1.2, 8, MARK);
  for (int y : {-18, 6}) { // where boats leave
    // At 3 these lie below both the deck at 8 and the hull at 4, and finish gives them a deep sunk
    // value.
    m.rect(166, y, 196, y + 12, 3, DARK);
    m.rect(166, y, 167, y + 12, 8, MARK);
  }

  // Stands on the starboard edge and reaches 6 beyond the hull's 50. The tiers follow from low to
  // high, since each one overwrites what is under it.
  m.rect(-80, 42, 10, 56, 4, HULL); // the island
  m.rect(-70, 38, -10, 54, 18, HULL);
  m.rect(-60, 41, -24, 52, 26, METAL);
  m.rect(-54, 43, -32, 50, 32, HULL);
  m.rect(-32, 43, -31, 50, 32, GLASS);
  m.dome({-44, 46}, 4, 32, METAL);
  m.line({-62, 46}, {-84, 46}, 1, 34, METAL);

  for (int x : {120, 20, -90}) {
    m.rect(x - 10, -54, x + 10, -44, 6, HULL);
    m.turret({x, -50}, 4.5, 6);
  }
  for (int x = -120; x > -160; x -= 16) // boats on deck
    m.poly({{x + 7, 24}, {x - 4, 19}, {x - 6, 24}, {x - 4, 29}}, 10, ACCENT);
  for (int s : SIDES) m.windows(-190, 190, 45 * s, 6, 3);
  for (int y : {-36, -22, -8, 8, 22, 36}) m.engine(-204, y, 6.5, 4);
  side_lamps(m, -150, 50);
  m.lamps.push_back({{-84, 46}, WHITE, 1});
  m.lamps.push_back({{196, -26}, PORT, .7});
  m.lamps.push_back({{196, 26}, STARBOARD, 1.1});
}

void bulk_freighter(Model &m) {
  m.rect(-176, -7, 194, 7, 3, METAL);
  for (int x = -176; x <= 192; x += 8)
    m.line({x, -7}, {x + 8, 7}, 1, 4, METAL), m.line({x, 7}, {x + 8, -7}, 1, 4, METAL);
  // Eleven blocks of 30: four columns of 7 fill 28, and the frame takes the last 2.
  for (int block = -146; block <= 154; block += 30) {
    for (int s : SIDES)
      for (int row = 0; row < 3; row++)
        for (int column = 0; column < 4; column++) {
          double n = PIX::noise(block + 7 * column, row + 5 * s, 41);
          // A slot with a low draw stays empty; the same number later decides between the two
          // stack heights.
          if (n < .08) continue;
          // Containers in a row of a block share one color, except where the first draw is above
          // .78 and gives a container its own.
          double color = PIX::noise(block + column, 3 * row + s, 19) > .78 ? PIX::noise(block + column, 3 * row + s, 9)
                                                                           : PIX::noise(block, row + 3 * s, 9);
          int x = block + 7 * column, y = (8 + 11 * row) * s, height = n > .6 ? 10 : 7;
          // A color of .6 gives 2, the third cargo stuff. The remainder keeps a draw of exactly 1
          // from going past the fourth.
          Stuff cargo = Stuff(CARGO + int(4 * color) % 4);
          for (int i = 0; i < 6; i++)
            m.rect(x + i, y, x + i + 1, y + 10 * s, height, cargo, i < 5 && i % 2 == 0 ? -1 : 0);
        }
    m.rect(block + 28, -44, block + 30, 44, 5, METAL);
  }

  m.hull({{222, 0}, {218, -12}, {206, -20}, {192, -22}, {192, 0}}, 8, HULL);
  for (int y = -12; y <= 12; y += 2) m.put(214, y, 8, GLASS);
  m.rect(196, -2, 212, 2, 9, ACCENT);

  // Neither end is on the axis, so straight edges at the front and the stern join the two halves.
  m.hull({{-160, -24}, {-170, -46}, {-206, -46}, {-216, -32}}, 6, HULL);
  m.rect(-200, -18, -170, 18, 16, HULL);
  m.rect(-196, -12, -178, 12, 22, METAL);
  for (int y = -10; y <= 10; y += 2) m.put(-178, y, 22, GLASS);
  for (int s : SIDES) {
    m.rect(-210, 36 * s, -164, 40 * s, 6.5, ACCENT);
    m.windows(-210, -170, 28 * s, 4, 4);
  }
  for (int y : {-30, 0, 30}) m.engine(-216, y, 10, 6);
  side_lamps(m, -188, 46);
  m.lamps.push_back({{220, 0}, WHITE, 1});
}

void liner(Model &m) {
  auto half = [](double x) {
    // The nose is a quarter of an ellipse that closes at x = 152; max keeps rounding from putting
    // a negative number under the root. Aft of -90 the hull tapers by .18 a pixel, from 34 to 25
    // at -140.
    return x > 40 ? 34 * std::sqrt(max(0, 1 - std::pow((x - 40) / 112, 2))) : 34 - max(0, (-x - 90) * .18);
  };
  m.lathe(-140, 152, half, 2, 12, HULL);
  for (int x = -140; x < 150; x++)
    if (double wide = half(x + .5); wide > 8)
      for (int s : SIDES)
        if (Model::Cell *c = m.at(x, (wide - 6) * s)) c->stuff = ACCENT;
  m.lathe(
    -120, 120, [&](double x) { return half(x) - 12; }, 12, 6, HULL);
  m.lathe(
    -88, 68, [](double) { return 4; }, 17, 1.5, GLASS);
  m.dome({92, 0}, 15, 10, GLASS);
  m.ring({92, 0}, 14, 17, 10, HULL);
  for (int s : SIDES) {
    for (int k = 0; k < 4; k++) m.windows(-132, 130, (31 - 4 * k) * s, 3, 10 + k);
    for (int k = 0; k < 2; k++) m.windows(-110, 110, (19 - 4 * k) * s, 3, 20 + k);
    for (int x = -100; x <= 92; x += 16) m.dome({x, 22 * s}, 2.5, 13, ACCENT);
    m.rect(-130, 28 * s - 3, -104, 28 * s + 3, 8, METAL);
    m.tube(-160, -100, 44 * s, 9, 4, HULL);
    m.rect(-150, 44 * s - 1, -110, 44 * s + 1, 11, ACCENT);
    m.engine(-160, 44 * s, 7, 4);
  }
  m.engine(-140, 0, 9, 5);
  side_lamps(m, -120, 52);
  m.lamps.push_back({{150, 0}, WHITE, 1});
}

void nahl_ark(Model &m) {
  m.ring({}, 58, 74, 6, HULL);
  // Centered on the ring, whose middle line has a radius of 66. The long tube laid later covers
  // the first and the seventh, so ten remain in sight.
  for (int k = 0; k < 12; k++) m.dome(polar(TAU * k / 12, 66), 7, 9, GARDEN);
  for (int k = 0; k < 4; k++) {
    Vec2 way = polar(TAU * k / 4 + PI / 4);
    // The spokes end 2 inside the ring, and the middle dome, with its radius of 18, hides where
    // they begin.
    m.line(way * 12, way * 60, 3, 8, METAL);
  }
  m.tube(-160, 150, 0, 11, 6, HULL);
  m.tube(-150, 140, 0, 5, 14, METAL);
  for (int x = -140; x <= 130; x += 10) m.rect(x, -11, x + 1, 11, 15, METAL, -1);
  m.dome({}, 18, 10, HULL);
  m.dome({}, 10, 20, GARDEN);

  m.lathe(
    110, 172, [](double x) { return 30 * std::sqrt(max(0, 1 - std::pow((x - 140) / 32, 2))); }, 4, 8, HULL);
  m.ring({140, 0}, 11, 17, 11, METAL);
  m.dome({140, 0}, 11, 8, METAL);
  m.dome({140, 0}, 2.5, 18, DARK);
  m.line({140, 0}, {176, 0}, 1.2, 16, METAL);

  m.tube(-200, -140, 0, 24, 4, HULL);
  for (int s : SIDES) {
    m.poly({{-146, 20 * s}, {-172, 42 * s}, {-194, 46 * s}, {-188, 20 * s}}, 7, HULL);
    m.line({-160, 26 * s}, {-186, 42 * s}, 1.5, 8, ACCENT);
  }
  for (int x = -196; x <= -148; x += 6) m.rect(x, -20, x + 1, 20, 18, HULL, -1);
  m.engine(-200, 0, 16, 6);
  for (int s : SIDES) m.windows(100, 170, 22 * s, 4, 30), m.windows(-190, -150, 16 * s, 4, 31);
  side_lamps(m, -200, 46);
  m.lamps.push_back({{176, 0}, WHITE, 1});
}

void ore_barge(Model &m) {
  m.hull({{130, -10}, {124, -36}, {100, -46}, {-120, -46}, {-142, -38}, {-142, 0}}, 4, HULL);
  m.rect(124, -10, 134, 10, 4, HULL);
  for (int s : SIDES) {
    m.rect(130, 22 * s - 5, 160, 22 * s + 5, 6, METAL);
    m.poly({{160, 22 * s - 5}, {172, 22 * s}, {160, 22 * s + 5}}, 6, ACCENT);
    m.rect(134, 22 * s - 1, 158, 22 * s + 1, 7, METAL);
  }
  for (int k = 0; k < 4; k++) {
    int x0 = 84 - 50 * k;
    // The rim goes down first and the floor is cut into it 3 cells further in, which leaves a wall
    // all around. In the other order the rim would fill the hold.
    m.rect(x0 - 40, -34, x0 + 4, 34, 9, RUST);
    m.rect(x0 - 37, -31, x0 + 1, 31, 1, DARK);
    for (int y = -30; y <= 30; y++)
      for (int x = x0 - 36; x < x0; x++) {
        // The heap is highest along the middle, about 9 before noise, and falls to 2.85 at y of
        // 30, so there the noise decides whether ore or floor shows. k goes into the seeds, so the
        // four holds differ.
        double heap = 9 - 7 * std::pow(y / 32., 2) + 5 * PIX::snoise(x, y, 7 * k + 3, 3) + 1.5 * PIX::noise(x, y, k);
        if (heap > 3) m.put(x, y, heap, ORE);
      }
  }
  for (int k = 0; k < 2; k++) { // cranes
    // The first crane swings from 60, -40 to 30, 10, the second from -40, -40 to -70, -4. They
    // come after the ore so that they lie over it.
    int x = 60 - 100 * k, y = 10 - 14 * k;
    m.dome({x, -40}, 5, 10, METAL);
    m.line({x, -40}, {x - 30, y}, 2.4, 18, ACCENT);
    m.rect(x - 33, y - 3, x - 27, y + 3, 17, METAL);
  }
  m.rect(-136, -30, -112, 30, 14, HULL);
  m.rect(-130, -18, -116, 18, 22, METAL);
  for (int y = -14; y <= 14; y += 2) m.put(-116, y, 22, GLASS);
  for (int s : SIDES) m.windows(-140, 120, 41 * s, 5, 40);
  for (int y : {-28, 0, 28}) m.engine(-142, y, 9, 5);
  side_lamps(m, -120, 46);
  for (int s : SIDES) m.lamps.push_back({{172, 22 * s}, AMBER, 1});
}

// The key is what capital_design looks for, and the function after the length is what
// capital_model runs. A new ship needs a function and a row here.
const Rows<CapitalDesign> here{{"concord_cruiser", "#5e7cae", "#e8eef8", "#8ad8ff", 340, concord_cruiser},
  {"concord_carrier", "#56709c", "#e8eef8", "#8ad8ff", 420, concord_carrier},
  {"bulk_freighter", "#4e8a5e", "#e8c050", "#ffb060", 460, bulk_freighter},
  {"liner", "#d8dce6", "#d8a840", "#9ae8ff", 300, liner, "smooth"},
  {"nahl_ark", "#78b8aa", "#e0f0c8", "#7affd8", 340, nahl_ark},
  {"ore_barge", "#6e9ab4", "#e8b030", "#ffa050", 290, ore_barge, "rusty"}};
const Rows<WordList> words{{"great_ship", keys_of<CapitalDesign>}};
} // namespace
