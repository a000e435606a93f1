// A steel anvil as large as a house: one smooth piece in place of rock, with an inscription that still glows.
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/runes.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/on_ground.hpp"
using PIX::noise;

namespace {
// Paints the rock inside a room's anvil box as one steel anvil and lays it over the level. build
// finds the box; paint_anvil turns its rock into runs, Anvil turns those into a map of pixels with
// their distances to the edges, and face and body choose colours by these distances. inscribe sets
// the glowing runes on top, and the outline comes last. The shape is reckoned in pixels from the
// corner of the box; PAD matters only for the canvas and when the picture is drawn.
constexpr int PAD = 2, BAND = 11; // px: round the picture; of its polished face
const Ramp STEEL{
  "#0c0d12", "#15171d", "#1e2128", "#282c35", "#333843", "#3f4452", "#4d5362", "#5e6575", "#767d8d", "#959cab"};
constexpr Color FACE[BAND] = {"#e2e6f0", "#b4bac6", "#9aa0ac", "#848a96", "#6e7480", "#555a66", "#17181e", "#6a7182",
  "#596070", "#4a5060", "#121318"};
constexpr Color LAVA = "#ff6a1c", EMBER = "#ff8a2a";
constexpr const char *MARK[] = {"f", "e", "h", "u", "r", "th", "a", "n", "d", "o"};

// NOTHING has to stay zero, since a new map of parts is filled with zeros.
enum Part : uint8_t { NOTHING, BODY, ARCH };

// Its rock in rows of one width, whose ends flow into each other.
struct Run {
  // bottom is the last row that belongs to it, but right is one past the last column.
  int top, bottom, left, right;
};
// Takes each row from its first rock to its last, so gaps between them are filled. Rows with the
// same ends grow into one run if they touch; a row without rock is skipped and separates them.
std::vector<Run> runs_of(const Grid &g, Rect cells) {
  std::vector<Run> all;
  for (int y = 0; y < int(cells.h); y++) {
    int a = -1, b = 0;
    for (int x = 0; x < int(cells.w); x++)
      if (g.at(int(cells.x) + x, int(cells.y) + y) == '#') a = a < 0 ? x : a, b = x + 1;
    if (a < 0) continue;
    if (!all.empty() && all.back().bottom == y * TILE - 1 && all.back().left == a * TILE &&
      all.back().right == b * TILE)
      all.back().bottom += TILE;
    else
      all.push_back({y * TILE, (y + 1) * TILE - 1, a * TILE, b * TILE});
  }
  return all;
}
// The left and right outline at height y. Every run has a say, but less the farther its rows are
// from y, so the steps of the cells become curves.
std::pair<double, double> edges(const std::vector<Run> &runs, double y) {
  constexpr double SOFT = 14;
  auto flow = [&](auto end) { // the least of the ends, softly
    double least = INFINITY, sum = 0;
    for (const Run &r : runs) least = min(least, end(r));
    // The least is subtracted first, so no exponent is above zero and nothing can overflow. Two
    // equal ends give 14 * ln 2, almost 10 px beyond them, so the outline bulges a little past the
    // rock.
    for (const Run &r : runs) sum += std::exp((least - end(r)) / SOFT);
    return least - SOFT * std::log(sum);
  };
  // Nothing within the run's own rows, then the square of the distance: 12 px at 10 rows away, 48
  // at 20.
  auto off = [&](const Run &r) { return .12 * std::pow(max(max(r.top - y, y - r.bottom), 0), 2); };
  // The right side is negated on the way in and out, so the same soft least finds the greatest.
  return {flow([&](const Run &r) { return r.left + off(r); }), -flow([&](const Run &r) { return off(r) - r.right; })};
}

struct Anvil {
  int w, h;
  std::vector<Part> parts;
  std::vector<std::array<uint8_t, 4>> steel = {}; // how far it goes on up, down, left and right
  Part at(int x, int y) const { return x < 0 || y < 0 || x >= w || y >= h ? NOTHING : parts[size_t(y * w + x)]; }

  explicit Anvil(const std::vector<Run> &runs, int w, int h) : w(w), h(h), parts(size_t(w * h)) {
    constexpr double HORN = 160;
    int tip = runs[0].left, top = runs[0].top;
    auto [foot, heel] = edges(runs, h - 1);
    // Half the width of the hollow under the foot: a base of 200 px gives 48.
    double mid = (foot + heel) / 2, arch = .24 * (heel - foot);
    for (int y = top; y <= runs.back().bottom; y++) {
      auto [left, right] = edges(runs, y);
      // The foot widens over its last rows, by almost 6 px at the lowest.
      double flare = y > h - 12 ? 7 * std::pow((y - h + 12) / 12., 2) : 0;
      int end = int(min(std::ceil(right + flare), w));
      for (int x = int(max(std::floor(left - flare), 0)); x < end; x++) {
        int down = y - top;
        double k = (x - tip) / HORN;
        // Cuts away what is below the horn, which grows thicker from its tip: 8 px there, about 34
        // halfway, 66 where it meets the body.
        if (k >= 0 && k < 1 && down > 8 + 58 * std::pow(k, 1.15)) continue;
        // Bevels the upper corners, four pixels at the tip and three at the other end.
        if ((x - tip < 4 && down < 4 - (x - tip)) || (down < 3 && x >= end - 3 + down)) continue;
        // Half an ellipse, 46 px high, open at the bottom. A narrow base gets none.
        bool under = arch > 8 && std::pow((x - mid) / arch, 2) + std::pow((y - h) / 46., 2) < 1;
        parts[size_t(y * w + x)] = under ? ARCH : BODY;
      }
    }
    steel.resize(parts.size());
    // Counts steel in one direction, the pixel itself included: 1 at an edge, 0 outside the body,
    // at most 255. It builds on the neighbour's count, so up and left must run forwards through
    // the picture, down and right backwards.
    auto count = [&](int x, int y, size_t way, int dx, int dy) {
      int before =
        x + dx < 0 || y + dy < 0 || x + dx >= w || y + dy >= h ? 0 : steel[size_t((y + dy) * w + x + dx)][way];
      steel[size_t(y * w + x)][way] = at(x, y) == BODY ? uint8_t(min(before + 1, 255)) : 0;
    };
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) count(x, y, 0, 0, -1), count(x, y, 2, -1, 0);
    for (int y = h; y--;)
      for (int x = w; x--;) count(x, y, 1, 0, 1), count(x, y, 3, 1, 0);
  }
};

std::vector<float> dents(int w, int h) { // of hammers
  std::vector<float> all(size_t(w * h));
  // One dent for every 1400 square px, placed by noise from fixed numbers, so the same size gives
  // the same dents.
  for (int n = 0; n < w * h / 1400; n++) {
    int cx = int(noise(n, 1, 57) * w), cy = 15 + int(noise(n, 2, 57) * (h - 15));
    double r = 2 + noise(n, 3, 57) * 2.5;
    for (int y = max(cy - 4, 0); y <= min(cy + 4, h - 1); y++)
      for (int x = max(cx - 5, 0); x <= min(cx + 5, w - 1); x++) {
        Vec2 d{(x - cx) / r, (y - cy) / (.7 * r)};
        // Dark at the upper left and bright at the lower right, as a hollow looks when lit from
        // the upper left.
        double lit = .7 * (d.x + d.y);
        if (d.length() <= 1) all[size_t(y * w + x)] = lit < -.2 ? -.12f : lit > .45 ? .1f : -.03f;
      }
  }
  return all;
}

Rgba face(const Anvil &a, int x, int y) {
  auto [up, down, left, right] = a.steel[size_t(y * a.w + x)];
  // Rows 6 and 10 run through to both ends; the others are closed by a dark pixel there.
  if (y != 6 && y != 10) {
    if (left == 1 || right == 1) return to8(Color("#3a3e48"));
    if (y == 8 && noise(x / 7, 0, 43) > .85) return to8(FACE[7]);
    if (y == 1 && noise(x / 5, 0, 41) > .82) return to8(Color("#f4f6fc"));
  }
  return to8(FACE[y]);
}
Rgba body(const Anvil &a, int x, int y, double dent) {
  // Indexed by the distance to an edge. That starts at 1 for steel, so the first entry only holds
  // the place.
  constexpr double UP[] = {0, .34, .24, .15, .07}, SIDE[] = {0, .2, .13, .06}, LOW[] = {0, .22, .14, .07};
  auto [up, down, left, right] = a.steel[size_t(y * a.w + x)];
  // Leaning the coordinate makes the bands of sheen run slantwise over the body.
  double b = x + int(.6 * y), w = a.w;
  auto sheen = [&](double at, double wide) { return std::exp(-std::pow((b - at * w) / wide, 2)); };
  // Brightness falls from .56 at the top to about .2 at the bottom, before sheen and dents.
  double s = .56 - .36 * y / a.h + .15 * sheen(.27, 40) + .11 * sheen(.34, 9) + .08 * sheen(.74, 30) + dent;
  s += .05 * (noise(x / 11, y / 8, 31) - .5) - (noise(x / 13, y, 61) > .94 ? .06 : 0);
  if (y >= BAND && up < 5) s += UP[up];
  // Edges on the left catch light, those on the right and underneath lie in shadow.
  s += (left < 4 ? SIDE[left] : 0) - (right < 4 ? SIDE[right] : 0) - (down < 4 ? LOW[down] : 0);
  // Strongest at the lower edge, 5/6, and gone after five pixels. The last rows of the picture are
  // left out.
  double glow = down < 6 && y < a.h - 4 ? (6 - down) / 6. : 0; // of what flows below
  // In the lowest seven tiles the side edges glow too, fully from 120 px down.
  if (int low = y - (a.h - 7 * TILE); low > 0 && min(left, right) < 5)
    glow = max(glow, min(low / 120., 1) * (5 - min(left, right)) / 5.);
  Rgba c = pick(STEEL, s, x, y);
  // glow sets how many pixels take the colour of lava, by comparing it with the dither pattern,
  // not how strongly each one is tinted.
  return PIX::dither(x, y) < glow ? to8(mix(Color(c), LAVA, glow > .6 ? .5 : .3)) : c;
}

void inscribe(Canvas &c, const Anvil &a) {
  constexpr int HIGH = 16, GAP = 6;
  // Begins at minus one gap, since ten runes have only nine between them.
  int row = a.h / 2, x0 = 0, x1 = a.w - 1, total = -GAP;
  while (x0 < a.w && a.at(x0, row) != BODY) x0++;
  while (x1 > x0 && a.at(x1, row) != BODY) x1--;
  std::vector<Image> runes;
  for (const char *rune : MARK) {
    runes.push_back(Runes::rune_image(rune, HIGH, EMBER, 2));
    total += runes.back().w + GAP;
  }
  // The plate is 24 px wider than the runes. If the steel at half height is too narrow for it,
  // there is no inscription.
  if (total + 28 > x1 - x0) return;
  int left = (x0 + x1) / 2 - total / 2, top = row - 8, px = left - 12, py = top - 8, w = total + 24, h = 34;
  c.rect(px, py, w, h, STEEL[2]).rect(px, py + h - 1, w, 1, STEEL[7]).rect(px + w - 1, py, 1, h, STEEL[6]);
  c.rect(px, py, w, 1, STEEL[0]).rect(px, py, 1, h, STEEL[0]);
  for (int x : {px + 3, px + w - 5})
    for (int y : {py + 3, py + h - 5}) c.rect(x, y, 2, 2, STEEL[8]).set_px(x + 1, y + 1, STEEL[3]);
  for (const Image &rune : runes) {
    auto each = [&](auto f) {
      for (int y = 0; y < rune.h; y++)
        for (int x = 0; x < rune.w; x++)
          if (rune.get(x, y).a) f(x, y, left + x, top + y);
    };
    // The dark upper edge needs a pass of its own: drawn together with the colour, each row would
    // cover the one above it.
    each([&](int, int, int x, int y) { c.set_px(x, y - 1, STEEL[0]); });
    each([&](int u, int v, int x, int y) {
      c.set_px(x, y, noise(x, y, 9) < .55 ? Color("#7a2a10") : darken(EMBER, .15));
      if (!rune.get(u, v + 1).a) c.set_px(x, y + 1, STEEL[6]);
    });
    left += rune.w + GAP;
  }
}

Image paint_anvil(const Grid &g, Rect cells) {
  int w = int(cells.w) * TILE, h = int(cells.h) * TILE;
  Canvas c(w + 2 * PAD, h + 2 * PAD, {PAD, PAD});
  std::vector<Run> runs = runs_of(g, cells);
  // Anvil reads the first run without asking, so a box without rock must end here.
  if (runs.empty()) return c;
  Anvil a(runs, w, h);
  std::vector<float> dent = dents(w, h);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      // The polished face needs unbroken steel up to the top of the box: row 4 must count 5
      // upwards. Other steel within the first rows is painted as body.
      Part p = a.at(x, y);
      if (p == ARCH)
        c.set_px(x, y,
          a.at(x - 1, y) == BODY || a.at(x + 1, y) == BODY || a.at(x, y - 1) == BODY ? STEEL[0]
                                                                                     : pick(STEEL, .08, x, y));
      else if (p == BODY)
        c.set_px(x, y,
          y < BAND && a.steel[size_t(y * w + x)][0] == y + 1 ? face(a, x, y) : body(a, x, y, dent[size_t(y * w + x)]));
    }
  inscribe(c, a);
  return c.outline(INK);
}

struct AnvilArt : Node {
  Rect cells;
  int front = -1; // px from its top: what lies below stands before all that swims beside it
  Texture art() const {
    const Level &l = *level();
    // The picture depends on the room and on its box, so both are in the key under which it is
    // kept.
    return PIX::cached("anvil|" + l.id() + "|" + l.meta("anvil"), [&] { return paint_anvil(l.grid, cells); });
  }
  struct Front : Node {
    const AnvilArt *of = nullptr;
    void draw(Draw &d) override {
      Texture t = of->art();
      double top = of->front + PAD;
      // Draws the lower part once more at the same place. PAD is added in the source only, since
      // front counts from the box and not from the edge of the picture.
      d.part(t, {0, top, t.w(), t.h() - top}, {-PAD, of->front, t.w(), t.h() - top});
    }
  };
  void enter() override {
    if (front >= 0) add<Front>([&](Front &f) { f.of = this, f.z = 1; });
  }
  void draw(Draw &d) override { d.pic(art(), Vec2{-PAD, -PAD}); }
};
void build(Level &l) {
  Rect cells = l.piece_rect("anvil");
  if (cells.w <= 0 || cells.h <= 0) return;
  auto wet = [&](int x, int y) { return l.grid.at(x, y) == 'L' || l.grid.at(x, y) == '~'; };
  Node &anvil = l.add<AnvilArt>([&](AnvilArt &a) {
    a.cells = cells, a.pos = cells.at() * TILE;
    // Looks for the highest row whose rock has liquid beside it; in row 3, front becomes 3 * TILE.
    // In a dry room it stays -1, and enter adds no Front.
    for (int y = int(cells.y); y < cells.bottom() && a.front < 0; y++)
      for (int x = int(cells.x); x < cells.right(); x++)
        if (l.grid.at(x, y) == '#' && (wet(x - 1, y) || wet(x + 1, y))) a.front = (y - int(cells.y)) * TILE;
  });
  lay_on_ground(l, anvil);
}
const Rows<RoomStep> here{{"anvil", RoomStage::WALLS, build, "carved"}};
const Rows<Contact> sheet{{"anvil", [] {
                             Grid room({" ################## ", "       ##########   ", "        ########    ",
                               "        ########    ", "      ############  "});
                             return Canvas(paint_anvil(room, {1, 0, 18, 5})).image.enlarge(2);
                           }}};
const Rows<RoomSetting> settings{{"anvil", "x y x y: a box whose rock is one great anvil"}};
} // namespace
