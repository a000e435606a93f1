// Under ground one does not see the sky: behind tunnels, pockets and secrets stands the same rock, in shadow. It breaks
// off where the open begins.
#include "engine/core/recent.hpp"
#include "engine/core/work.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr int LOW = 3, LONG = 23, DEEP = 8; // of a tunnel, how high, and how far it goes on to each side; of a shaft,
                                            // how far below its roof
constexpr int POCKET = 100, NICHE = 8;      // cells: more is a place of its own, less is nothing
constexpr int BUILT = 2;                    // its edge is straight
constexpr int N = 8;                        // cells along a side of a painted piece

bool shut(const Grid &g, int x, int y) { return y >= 0 && cell_bits(g.at(x, y, '#')) & SOLID; }
} // namespace

PerCell<int> under_ground(const Level &l) {
  const Grid &g = l.grid;
  auto wall = [&](int x, int y, int dx, int dy, int most) {
    for (int n = 1; n <= most; n++)
      if (shut(g, x + n * dx, y + n * dy)) return n;
    return 99;
  };
  auto shaft = [&](int x, int y) { return wall(x, y, -1, 0, LOW) + wall(x, y, 1, 0, LOW) - 1 <= LOW; };
  auto ends = [&](int x, int y) { return wall(x, y, -1, 0, LONG) <= LONG && wall(x, y, 1, 0, LONG) <= LONG; };
  PerCell<int> in(g);
  auto open = [&](int x, int y) { return g.at(x, y, 0) && !shut(g, x, y) && !in.at(x, y); };
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      char is = g.at(x, y);
      if (is == 'h' ? l.look.place == Place::OUT || l.look.place == Place::CAVE : l.hidden({x, y})) in(x, y) = true;
      if (l.look.place != Place::OUT) continue;    // walls of their own stand behind halls and caves
      if (is == 'k' || is == 't') in(x, y) = true; // what may be cleared away
      if (!open(x, y)) continue;
      int up = wall(x, y, 0, -1, DEEP), down = wall(x, y, 0, 1, DEEP);
      bool low = up + down - 1 <= LOW;
      for (int j = y - up + 1; low && j < y + down; j++) low = ends(x, j);
      in(x, y) = low || (shaft(x, y) && up <= DEEP);
    }
  auto clears = [&](int x, int y) { // by now, or once a gate there stands open
    return !(cell_bits(g.at(x, y, '#')) & ROCK) && !l.hidden({x, y});
  };
  for (const std::string &line : l.file.list("hollow"))
    for (const Rec &box : recs(line, 4))
      for (int y = box.i(1); y <= box.i(3); y++)
        for (int x = box.i(0); x <= box.i(2); x++)
          if (bool rock = box.w(4) == "rock"; rock ? open(x, y) : clears(x, y)) in(x, y) = rock ? 1 : BUILT;
  for (int x = 0; x < g.w; x++) // a wall that somebody built goes on up to a roof near by
    for (int y = 1; y < g.h; y++) {
      auto bare = [&](int y) { return open(x, y) || (in.at(x, y) == 1 && !shut(g, x, y) && !l.hidden({x, y})); };
      int up = 1;
      while (in.at(x, y) == BUILT && up <= LOW && bare(y - up)) up++;
      for (int n = 1; n < up && shut(g, x, y - up); n++) in(x, y - n) = BUILT;
    }
  if (l.look.place != Place::OUT) return in;

  // What these shut off from the sky belongs to them, and a few cells alone are no cave.
  PerCell<int> seen(g);
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      if (seen.at(x, y) || shut(g, x, y)) continue;
      bool inside = in.at(x, y), keep = false;
      std::vector<Cell> all;
      g.flood(
        {x, y}, [&](int i, int j) { return inside ? in.at(i, j) : open(i, j); }, [&](Cell c) { all.push_back(c); });
      for (Cell c : all) {
        seen(c.x, c.y) = true;
        for (Cell o : {Cell{c.x - 1, c.y}, {c.x + 1, c.y}, {c.x, c.y - 1}}) // somebody has closed it
          keep |= inside && shut(g, o.x, o.y) && !(cell_bits(g.at(o.x, o.y, '#')) & ROCK);
        keep |= inside ? l.hidden(c) : c.x == 0 || c.y == 0 || c.x == g.w - 1 || c.y == g.h - 1;
      }
      if (!keep && int(all.size()) < (inside ? NICHE : POCKET))
        for (Cell c : all) in(c.x, c.y) = !inside;
    }
  return in;
}

namespace {
// What people wall their cellars and passages with: as they do their homes, "" for bare rock.
std::string masonry_of(const Level &l) {
  const std::string &theme = l.look.theme;
  Recs hull = recs(l.meta("hull"), 4);
  if (std::string made = hull.empty() ? "" : hull[0].w(4, "steel"); made == "wicker")
    return made;
  else if (made == "steel" || theme == "station")
    return "plate";
  return theme == "ruins" ? "brick" : l.look.word("home", l.look.home || theme == "town" ? "timber" : "");
}
Image masonry(const Level &l, const std::string &of) {
  if (of == "wicker") return paint(504, 288, [](int x, int y) { return wickerwork(x, y, -.1); });
  Color stuff = mix(l.look.ground, "#a08060", .4);
  LayerSpec wall{.gen = "long_wall",
    .w = 512,
    .h = 288,
    .keys = {{"pal", shades(stuff, .8)}, {"of", of}, {"band", "none"}, {"has", "blank"},
      {"wood", shades("#6a4424", .8)}},
    .wall = true};
  const Art *art = row<Art>(wall.gen);
  return art->paint(wall, art->palette).image;
}

struct BackWall {
  static constexpr double FAR = 1e9;
  const Grid &cells;
  const PerCell<int> &in;
  const Image &rock, built; // of what people made; empty if they made nothing
  std::string of;
  Color shade;
  bool icy;               // ice is blue where it is deep
  Color post{0, 0, 0, 0}; // with which such a wall ends; of stone it ends with dressed blocks

  // What hangs on the room: a tiled foot, beams under a roof, mud thrown up from the floor.
  Color built_at(int x, int y, Cell c) const {
    Color k = built.get(x % built.w, y % built.h);
    int v = y % TILE, beam = x % 52 - 26;
    auto solid = [&](int y) { return shut(cells, c.x, y) && in.at(c.x, y) != BUILT; }; // a gate isn't
    bool floor = solid(c.y + 1), roof = solid(c.y - 1);
    if (of == "concrete" && floor && v >= 18)
      return x % 10 < 2 || v % 10 < 2 ? darken(k, .18) : mix(k, "#7a9aa0", (x / 10 + v / 10) % 3 ? .18 : .35);
    if (of == "adobe" && roof && v >= 4 && v < 20) {
      double d = std::hypot(beam, v - 12);
      if (d < 9) return d < 3 ? "#6a4a30" : d < 7 ? Color("#50341f") : Color("#20140c");
      if (abs(beam) < 9 && v > 12) return darken(k, .2);
    }
    if (of == "adobe" && floor && PIX::dither(x / 2, y / 2) < (v - 22) / 14.) return darken(k, .25);
    return k;
  }

  // How such a wall ends toward the open, so many px from there.
  std::optional<Color> end_at(int x, int y, double edge) const {
    constexpr int COURSE = 12, POST = 9;
    if (post.a > 0) {
      if (edge >= POST) return {};
      Color c = mix(post, shade, .2);
      return edge < 1 ? darken(c, .6) : edge < 3 ? lighten(c, .15) : edge < 7 ? c : darken(c, .35);
    }
    int row = y / COURSE, wide = row % 2 ? 10 : 16;
    if (edge >= wide) return {};
    Color stone = lighten(mix(shade, "#b0a890", .5), .1 * (PIX::noise(row, x / TILE, 8) - .5));
    return edge < 1 || edge >= wide - 1 || y % COURSE == COURSE - 1 ? darken(stone, .5)
      : y % COURSE == 0                                             ? lighten(stone, .18)
                                                                    : stone;
  }
  Rgba at(int x, int y) const {
    Cell c{x / TILE, y / TILE};
    Vec2 p{x % TILE, y % TILE};
    double air = FAR, stone = FAR, roof = FAR; // how far it is to each, squared
    bool near = false;
    for (int j = -1; j <= 1; j++)
      for (int i = -1; i <= 1; i++) {
        int cx = c.x + i, cy = c.y + j;
        double dx = i < 0 ? p.x + 1 : i > 0 ? TILE - p.x : 0, dy = j < 0 ? p.y + 1 : j > 0 ? TILE - p.y : 0;
        double away = dx * dx + dy * dy;
        if (in.at(cx, cy))
          near = true;
        else if (!shut(cells, cx, cy))
          air = min(air, away);
        else if (i || j) {
          double &least = j < 0 && !i ? roof : stone;
          least = min(least, away);
        } else // rock is round: behind its corners lies its shadow
          (in.at(c.x, c.y + 1) ? roof : stone) = -1;
      }
    if (!near) return {};
    // Overhangs are round, and what is built goes on up behind them.
    bool corner = !in.at(c) && shut(cells, c.x, c.y) && shut(cells, c.x, c.y - 1);
    int row = c.y + corner;
    bool made = built.w && in.at(c.x, row) == BUILT;
    double dots = PIX::dither(x, y);
    double rim = 0; // it ends as rock does: ragged, with a lit edge
    if (!made && air < TILE * TILE) {
      double ragged = 12 * PIX::snoise(x, y, 51, 40) + 8 * PIX::snoise(x, y, 52, 13) + 4 * PIX::snoise(x, y, 53, 5);
      double within = std::sqrt(air) - ragged;
      if (within < 0) return {};
      rim = within < 1 ? .2 : within < 3 ? -.14 : within < 6 * dots ? -.07 : 0;
    }
    double dark = .5 + (stone < 81 * dots * dots ? .14 : 0) + (roof < 256 * dots * dots ? .18 : 0) + rim;
    if (made) {
      auto open = [&](int cx) { return cx >= 0 && cx < cells.w && !in.at(cx, row) && !shut(cells, cx, row); };
      double edge = min(open(c.x - 1) ? p.x : FAR, open(c.x + 1) ? TILE - 1 - p.x : FAR);
      if (auto end = end_at(x, y, edge)) return to8(darken(*end, dark - .25));
      return to8(darken(mix(built_at(x, y, c), shade, .15), dark));
    }
    return to8(darken(mix(Color(rock.get(x % rock.w, y % rock.h)), shade, icy ? .75 : .45), dark));
  }
};

std::vector<GroundPiece> paint_walls(const Level &l, const PerCell<int> &in) {
  std::string of = l.file.list("hollow").empty() ? "" : masonry_of(l);
  bool icy = l.look.style.kind == "ice";
  BackWall wall{l.grid, in, pattern_of(l.look.style).color, of.empty() ? Image() : masonry(l, of), of,
    icy ? l.look.color("cave", "#3a6a9a") : mix(PIX::shift(l.look.ground, -.5), "#1a2438", .4), icy,
    of == "plate"                                        ? Color("#5a606a")
      : l.has("hull") || among(of, "timber logs wicker") ? Color("#6a5038")
                                                         : Color{0, 0, 0, 0}};
  int across = (in.w + N - 1) / N;
  std::vector<Image> pieces(size_t(across * ((in.h + N - 1) / N)));
  each(int(pieces.size()), [&](int i) {
    Cell first{i % across * N, i / across * N};
    bool any = false;
    for (int k = 0; k < (N + 2) * (N + 2); k++) any |= in.at(first.x - 1 + k % (N + 2), first.y - 1 + k / (N + 2)) > 0;
    if (any)
      pieces[size_t(i)] =
        paint(N * TILE, N * TILE, [&](int x, int y) { return wall.at(first.x * TILE + x, first.y * TILE + y); });
  });
  std::vector<GroundPiece> all;
  for (int i = 0; i < int(pieces.size()); i++)
    if (Image &p = pieces[size_t(i)]; !p.empty())
      all.push_back({Vec2{i % across, i / across} * (N * TILE), Texture(std::move(p)), {}});
  return all;
}

void build(Level &l) {
  if (!screen::is_open()) return;
  PerCell<int> in = under_ground(l);
  if (*std::max_element(in.all.begin(), in.all.end()) == 0) return;
  static Recent<std::vector<GroundPiece>> rooms{4};
  std::string key = l.id() + "|" + l.look.style.key + "|" + l.meta("hull");
  for (const std::string &row : l.grid.rows) key += "\n" + row;
  for (int n : in.all) key += char('0' + n);
  GroundLayer &layer = l.add<GroundLayer>([&](GroundLayer &g) {
    g.z = -1;
    g.pieces = rooms.get(key, [&] { return paint_walls(l, in); });
  });
  l.place_child(layer, 0);
}
const Rows<RoomStep> here{{"back walls", RoomStage::WALLS, build}};
const Rows<RoomSetting> settings{{"hollow",
  "x y x y rock/walled?+: a box that has a back wall, whatever is open round it: as people wall theirs, or bare rock"}};
} // namespace
