/*
 * Paints two ships pixel by pixel from outlines given as fractions of the hull's length, so one
 * set of points serves all sizes. Each ship is built from back to front on a Canvas whose origin
 * is the stern on the keel line: later parts cover earlier ones, then comes the ink outline, then
 * the flames, which fill only empty pixels. `frame` moves the lights and changes the flames'
 * length. The helpers above the ships scale points, shade shapes by column, and add flames and
 * plants.
 */
#include "game/fx/ship_art.hpp"

namespace {
using Points = std::vector<Vec2>; // in lengths of the hull, from its stern on the keel line
constexpr Color TEAL = "#7fe0c8", DEEP = "#3a9a8c", GLOW = "#d8fff4", RUNE_DIM = "#2a7a6c", RUNE_LIT = "#9ffff0",
                GOLD = "#e8c46a", AFTERGLOW = "#5fd8c4";
// Runs along the upper edge from stern to bow, then back underneath; negative y is up.
const Points SKID_HULL{{0, -.035}, {.08, -.07}, {.3, -.095}, {.58, -.1}, {.78, -.08}, {.92, -.04}, {1, 0}, {.94, .03},
  {.75, .075}, {.5, .095}, {.26, .085}, {.1, .055}, {.02, .025}};
// Not an outline but the middle line of a curl, to which `curl` gives a thickness. The same goes
// for SKID_STERN.
const Points SKID_PROW{{.85, -.06}, {.905, -.11}, {.94, -.16}, {.948, -.2}, {.93, -.224}, {.904, -.222}, {.893, -.2},
  {.906, -.185}, {.922, -.19}};
const Points SKID_STERN{{.09, -.065}, {.045, -.1}, {.035, -.135}, {.05, -.158}, {.072, -.156}, {.078, -.138}};
const Points SKID_FIN{{.4, -.09}, {.33, -.15}, {.27, -.2}, {.33, -.198}, {.45, -.14}, {.53, -.095}};
const Points SKID_WING{{.74, .02}, {.5, .02}, {.26, .1}, {.15, .15}, {.24, .152}, {.44, .11}, {.66, .07}};
// Each rune is five rows of three, with '#' for a painted cell.
constexpr const char *RUNES[7][5] = {{"#..", "##.", "#.#", "##.", "#.."}, {".#.", "###", ".#.", ".#.", ".#."},
  {".#.", "#.#", ".#.", "#.#", "#.#"}, {"#.#", "##.", "#.#", "##.", "#.."}, {"#..", "#.#", "###", "#.#", "..#"},
  {"#.#", "#.#", ".#.", "#.#", "#.#"}, {"#.#", "###", ".#.", ".#.", ".#."}};

// Both ends are included: part(deep, 1, 4) keeps four colours.
Ramp part(const Ramp &r, int from, int to) { return {{r.colors.begin() + from, r.colors.begin() + to + 1}}; }

Points times(Points p, double length) {
  for (Vec2 &v : p) v *= length;
  return p;
}

// A shape that is shaded from its top to its bottom, column by column: f(x, y, top, height).
template <class F> void columns(Canvas &c, const Points &outline, F f) {
  // The outline is filled on a scratch canvas of the same size and origin, from which the top and
  // bottom of each column are then read.
  Canvas mask(c.width, c.height, {c.ox, c.oy});
  mask.poly(outline, Color{});
  for (int x = -c.ox; x < c.width - c.ox; x++) {
    int top = -c.oy, end = c.height - c.oy;
    while (top < end && !mask.filled(x, top)) top++;
    while (end > top && !mask.filled(x, end - 1)) end--;
    // An empty column has top == end and paints nothing. The height is the distance from first to
    // last pixel, at least 1, so that `f` can divide by it where a column is a single pixel.
    for (int y = top; y < end; y++) c.set_px(x, y, f(x, y, top, max(1, end - 1 - top)));
  }
}

// A flame to the left of `at`, in four colours from its heart outwards.
void plume(Canvas &c, Vec2 at, double length, double half, const Ramp &colors) {
  for (int x = 0; x < int(length); x++) {
    // `k` runs from 0 at the nozzle towards 1 at the tip. The colour index grows with it and with
    // the distance from the middle: halfway along, on the axis, 1.5 picks colour 1. It is capped
    // at 3, so `colors` needs four entries.
    double k = x / length, h = (1 - k) * half + 1;
    for (int y = -int(h); y <= int(h); y++)
      if (!c.filled(int(at.x) - x, int(at.y) + y))
        c.set_px(int(at.x) - x, int(at.y) + y, colors[size_t(min(3 * k + 1.2 * abs(y) / h, 3))]);
  }
}

// Moss lies on whatever faces up, and vines hang down.
void overgrow(Canvas &c, int length, int u) {
  const Ramp &leaf = PIX::ramp_colors("leaf"), &moss = PIX::ramp_colors("moss");
  // Edges are looked up in this copy; on the canvas itself the moss just painted would raise the
  // top from which the vines start.
  const Canvas was = c;
  auto top = [&](int x) {
    int y = -c.oy;
    while (y < c.height - c.oy && !was.filled(x, y)) y++;
    return y;
  };
  for (int x = 0; x < length; x++) {
    // The first `u` rows lie above the edge, the rest only on painted pixels. With `deep` at -u or
    // less the column stays bare, so the division by deep + u never meets zero.
    int deep = int((PIX::snoise(x, 3, 21, 5 * u) * 5 + PIX::noise(x / u, 1) * 2 - 2) * u), y = top(x);
    for (int i = -u; i < deep; i++)
      if (i < 0 || was.filled(x, y + i)) c.set_px(x, y + i, pick(moss, .85 - .6 * (i + u) / (deep + u), x, y + i));
  }
  for (double f : {.12, .36, .55, .8}) {
    int x0 = int(f * length), rows = int(length * (.2 + .12 * PIX::noise(x0, 1, 5))) / u;
    for (int i = 0; i < rows; i++) {
      int x = x0 + int(std::lround(1.5 * std::sin(.45 * i))) * u, y = top(x0) + i * u;
      c.rect(x, y, u, u, leaf[4]).rect(x + u, y, u, u, leaf[1]);
      // Leaves sit on rows 2, 7, 12 and so on, to the right and left in turn.
      if (i % 5 != 2) continue;
      int side = i / 5 % 2 ? -1 : 1, at = x + (side > 0 ? 2 : -1) * u; // a leaf, turned up
      c.rect(at, y, u, u, moss[4]).rect(at + side * u, y, u, u, moss[2]).rect(at + side * u, y - u, u, u, moss[5]);
    }
  }
}
} // namespace

Image skidbladnir(int length, int frame, Skid how) {
  static const Ramp hull = material_ramp(TEAL), deep = material_ramp(DEEP),
                    plates{deep[1], deep[2], hull[2], hull[3], hull[4], hull[5]}, under = part(deep, 1, 4);
  const double L = length;
  const int u = max(1, length / 110), back = how.flame ? int(.12 * L) : 0; // u: how wide lines and runes are
  // The canvas leaves 4 pixels round the ship and, with a flame, room behind the stern. At length
  // 100 with legs and no flame it is 108 by 56 with its origin at (4, 28). skid_origin repeats
  // these margins, so change both together.
  Canvas c(
    length + 8 + back, int(.24 * L) + int(.16 * L) + 8 + (how.legs ? int(.08 * L) : 0), {4 + back, 4 + int(.24 * L)});

  for (int side : {-1, 1})
    if (how.legs) {
      // The legs stand at .3 and .7 of the length and are painted first, so that the hull hides
      // their roots.
      Vec2 root{(.5 + .2 * side) * L, .06 * L}, knee = root + Vec2{.035 * side, .045} * L,
                                                foot{root.x + .015 * side * L, int(.09 * L) + int(.07 * L)};
      c.line(root, knee, deep[1], 2 * u + 1).line(knee, foot, deep[2], 2 * u);
      c.line(knee - Vec2{u, 0}, foot - Vec2{u, 0}, deep[3], u);
      int x = int(foot.x), y = int(foot.y);
      c.rect(x - 3 * u, y, 7 * u, 2 * u, deep[1]).rect(x - 3 * u, y, 7 * u, u, deep[4]);
      c.rect(x + 3 * u, y - u, u, u, frame / 2 % 2 ? RUNE_DIM : RUNE_LIT);
    }

  c.poly(times(SKID_FIN, L), [&](double, double, int x, int y) {
    bool rib = mod((x * 22 + y * 14) / L, 1.) < .2, high = y < -.16 * L;
    return high ? hull[rib ? 5 : 3] : deep[rib ? 4 : 2];
  });
  auto curl = [&](const Points &p, double thick) {
    c.limb(times(p, L), {2 * thick, 1.1 * thick}, tone(part(hull, 2, 5), .6, .33, .33));
  };
  curl(SKID_STERN, max(1.5, .02 * L));
  curl(SKID_PROW, max(2, .026 * L));

  // Filled while the hull is painted and read by the rune loop, so the hull has to come first.
  std::map<int, int> band; // where the runes' band begins in each column
  columns(c, times(SKID_HULL, L), [&](int x, int y, int top, int height) {
    double v = double(y - top) / height;
    // At u = 1 the band has 8 rows: gold, a gap, five for the rune, dark gold. The runes therefore
    // start 2 rows below its top.
    int in = y - top - int(.3 * height), wide = 5 * u + 3;
    band[x] = top + int(.3 * height);
    if (x > .1 * L && x < .86 * L && in >= 0 && in < wide)
      return in == 0 ? to8(GOLD) : in == wide - 1 ? to8(darken(GOLD, .45)) : deep[1];
    // `off` counts pixels below the seam: the first is dark, the next a light edge, brighter on
    // the upper half.
    for (double seam : {.15, .72, .86})
      if (double off = (v - seam) * height; off >= 0 && off < 2) return hull[off < 1 ? 1 : v < .5 ? 5 : 3];
    return pick(plates, 1 - 1.05 * v, x, y);
  });
  int n = 0;
  for (int x = int(.13 * L); x < int(.84 * L) - 3 * u; x += 6 * u, n++) {
    // At frame 3 runes 3 and 11 are lit, and 4 and 12 have the softer glow; a frame later all of
    // it has moved one rune towards the bow.
    int lit = mod(n - frame, RUNE_FRAMES);
    for (int i = 0; i < 15; i++)
      if (RUNES[(3 * n + 1) % 7][i / 3][i % 3] == '#')
        c.rect(x + i % 3 * u, band[x] + 2 + i / 3 * u, u, u, lit == 0 ? RUNE_LIT : lit == 1 ? AFTERGLOW : "#2f9484");
  }

  Vec2 glass{.67 * L, -.075 * L};
  c.oval(
    glass, {.11 * L, .065 * L},
    [&](double dx, double dy, int, int) {
      static const Ramp shades{"#0c2a30", "#145a5a", "#2aa098", "#7ff0dc"};
      return dx * dx + dy * dy > .7 ? deep[1] : shades[size_t(clamp(1.6 - 1.1 * (dx + dy), 0, 3))];
    },
    -.97, 0); // a whole oval would end in a single pixel
  for (int i = 0; i < max(2, int(.044 * L)); i++)
    c.set_px(int(glass.x - .055 * L) + i, int(glass.y - .039 * L) - i / 3, "#e8fffa");

  // The wing comes after the runes and covers what lies under it; its top two rows form a bright
  // edge.
  columns(c, times(SKID_WING, L), [&](int x, int y, int top, int) {
    return y - top < 2 ? hull[4] : pick(under, .85 - (y - .02 * L) / (.13 * L), x, y);
  });
  Vec2 from{.62 * L, .04 * L}, to{.22 * L, .135 * L};
  n = int(distance(from, to));
  for (int i = 0; i < n; i++) {
    Vec2 p = mix(from, to, double(i) / n);
    // The line is cut into eight parts, one lit at a time, running towards the stern. The 8 has to
    // match RUNE_FRAMES.
    c.set_px(int(p.x), int(p.y) + 1, mod(i * 8 / n - frame, RUNE_FRAMES) ? "#3fb8a4" : RUNE_LIT);
  }

  int x = int(.918 * L), y = int(-.205 * L);
  c.disc(x, y, 1.3 * u, deep[0]).disc(x, y, u > 1 ? .7 * u : 0, frame % 4 == 3 ? RUNE_LIT : GLOW);
  Vec2 vent{.025 * L, 0};
  c.disc(int(vent.x), 0, 2.5 * u, deep[0]).disc(int(vent.x), 0, 1.6 * u, frame % 2 ? AFTERGLOW : RUNE_LIT);
  // Outlined before the flame is added, so the flame gets no ink edge of its own. Moss comes last
  // and may cover the ink.
  c.outline(INK);

  constexpr double LONG[] = {.85, 1, 1.15, 1};
  if (how.flame)
    plume(c, vent - Vec2{3, 0}, .11 * L * LONG[frame % 4], .025 * L, {GLOW, RUNE_LIT, "#3fc8b0", {.25, .7, .62, .6}});
  if (how.overgrown) overgrow(c, length, u);
  return c;
}

Vec2 skid_origin(int length) {
  // At length 104 this is (56, 25): the feet are at row 44, and the line just below it is 20
  // pixels further down than 25. The flame's margin is not counted, so it fits pictures drawn
  // without one.
  return {4 + .5 * length, 4 + int(.24 * length) + int(.09 * length) + int(.07 * length) + 1 - 20};
}

Image huginn(int length, int frame) {
  static const Ramp steel = material_ramp("#8a90a0"), white = material_ramp("#d8dce6"), blue = material_ramp("#2f6fd0"),
                    metal = part(steel, 1, 5), plates = part(white, 1, 5);
  const double L = length;
  const int u = max(1, length / 120), h = int(.5 * L) + 8;
  Canvas c(length + int(.14 * L) + 8, h, {int(.14 * L) + 4, h / 2 + int(.03 * L)});

  // The hull passes through a ring: its far half is painted first, its near half later, with an edge of its own.
  auto ring = [&](bool back, int edge) {
    Vec2 half{.05 * L, .21 * L}, inner = half - Vec2{1, 1} * max(2, .45 * half.x);
    // With an `edge` the ring grows by that much outwards and inwards.
    half += Vec2{edge, edge}, inner = {max(inner.x, 1) - edge, inner.y - edge};
    c.oval({.36 * L, 0}, half, [&](double dx, double dy, int x, int y) {
      Vec2 in = Vec2{dx, dy} * half / inner;
      if ((dx < 0) != back || dot(in, in) < 1) return Rgba{};
      // The edge is inked only where something is painted already, which parts the ring from the
      // hull; against the empty background the final outline does that.
      if (edge) return c.filled(x, y) ? to8(INK) : Rgba{};
      return pick(metal, back ? .3 - .25 * dy : .75 - .35 * dy - .2 * dx, x, y);
    });
  };
  ring(true, 0);
  for (int i = 0; i < 3; i++) {
    double x = .1 + .06 * i;
    c.poly(
      times({{x, -.07}, {x + .015, -.16}, {x + .045, -.16}, {x + .05, -.07}}, L), tone(part(steel, 1, 4), .5, .3, .2));
  }
  c.line(Vec2{.7, -.07} * L, Vec2{.69, -.2} * L, steel[2], 2 * u);
  c.poly(times({{.66, -.29}, {.7, -.27}, {.72, -.21}, {.7, -.15}, {.66, -.13}, {.685, -.21}}, L),
    tone(part(white, 2, 5), .5, 0, .4));
  Vec2 feed{.75 * L, -.21 * L};
  c.line({.705 * L, feed.y}, feed, steel[3], u);
  c.rect(int(feed.x), int(feed.y), u, u, frame ? Color("#802020") : "#ff6060");

  c.poly(times({{0, -.075}, {.06, -.09}, {.62, -.09}, {.8, -.075}, {.92, -.04}, {1, 0}, {.93, .03}, {.8, .065},
                 {.62, .08}, {.06, .08}, {0, .065}},
           L),
    [&](double, double, int x, int y) {
      double v = (y + .09 * L) / (.17 * L);
      if (abs(v - .62) < .07) return blue[v < .62 ? 3 : 2];
      // A plate seam every .12 of the length. The step must not be 0, so the length has to be at
      // least 9.
      if (x % int(.12 * L) == 0 && v > .08) return white[2];
      return pick(plates, .95 - .75 * v, x, y);
    });
  for (int x = int(.1 * L); x < int(.82 * L); x += 4 * u)
    c.rect(x, int(-.035 * L), 2 * u, u + 1, PIX::noise(x, frame / 2, 4) > .15 ? Color("#9fe0ff") : "#2a4a6a");
  c.poly(times({{.86, -.06}, {.92, -.035}, {.95, -.015}, {.88, -.015}}, L),
    [](double, double, int x, int y) { return mod(x + y, 5) ? Color("#5ab4e8") : "#c8f4ff"; });
  // The wider ink goes first, then the metal over it, leaving a rim.
  ring(false, 1);
  ring(false, 0);
  for (int i : {-1, 0, 1})
    c.rect(-4 * u, int(.045 * i * L) - 2 * u, 4 * u, 4 * u + 1, steel[1])
      .rect(-4 * u, int(.045 * i * L) - 2 * u, 4 * u, u, steel[3]);
  c.outline(INK);
  constexpr double LONG[] = {.8, 1, .9};
  for (int i : {-1, 0, 1})
    plume(c, {-4 * u - 1, int(.045 * i * L)}, .14 * L * LONG[frame % 3] * (.9 + .2 * PIX::noise(4 * i, frame, 2)),
      2 * u, {"#ffffff", "#9fe8ff", "#3fa8ff", {.2, .4, 1, .5}});
  return c;
}
