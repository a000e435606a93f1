#include "game/side/terrain/outline.hpp"
#include "game/fx/pix.hpp"
#include <cstring>

namespace {
// The dressed band that moves with the edge: of walls, and of floors and ceilings.
constexpr double LIP = 9, TURF = 14;
constexpr const char *SQUARE = "=^LNDRB{}|pktw%vogSAO&Y:IX"; // things that fit against straight rock

struct Form {
  const char *kind;
  double sway, round;
};
constexpr Form FORMS[] = {{"jungle", 8, 1.3}, {"lava", 8, 1.2}, {"ice", 7, 1.3}, {"desert", 8, 1.3}, {"toxic", 8, 1.4},
  {"radioactive", 7, 1.2}, {"alien", 8, 1.4}, {"garden", 7, 1.2}, {"mine", 7, 1.1}, {"silt", 8, 1.3},
  {"travertine", 5, 1.4}, {"clot", 8, 1.4}, {"cerebral", 9, 1.5}, {"enamel", 6, 1.2}, {"scalp", 9, 1.4},
  {"brow", 6, 1.1}};

double wave(double x, double y, double cell, int seed = 1) { return PIX::snoise(x, y, seed, cell); }
} // namespace

Outline::Outline(const Grid &grid, std::string_view kind, const Contour &floor, const Contour &roof)
  : _spots(grid), _floor(floor), _roof(roof) {
  _spots.outside.solid = true;
  for (const Form &f : FORMS)
    if (f.kind == kind) _sway = f.sway, _round = f.round;
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++) _spots(x, y).solid = grid.is(x, y, ROCK);
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++) {
      Spot &s = _spots(x, y);
      s.floor = s.solid && _floor.has({x, y}) && !solid(x, y - 1);
      s.roof = s.solid && _roof.has({x, y}) && !solid(x, y + 1);
      s.boards = grid.at(x, y) == '=';
      int rock = 0;
      for (int j = y - 1; j <= y + 1; j++)
        for (int i = x - 1; i <= x + 1; i++) {
          rock += solid(i, j);
          char c = grid.at(i, j);
          if (c == '~' || c == 'L')
            s.pool = true;
          else if (c != ' ' && std::strchr(SQUARE, c))
            s.free = 0;
        }
      s.edge |= rock % 9;
      if (s.floor && y + 1 < grid.h) _spots(x, y + 1).edge = true; // turf may lie so deep
      if (s.roof && y > 0) _spots(x, y - 1).edge = true;
      bool slot = (solid(x - 1, y) && solid(x + 1, y)) || (solid(x, y - 1) && solid(x, y + 1));
      if (s.pool) s.free = min(s.free, .35f);
      if (!s.solid && slot) s.free = min(s.free, .3f);
    }
}

bool Outline::goes_on(Cell c, int side) const {
  Cell next{c.x + side, c.y};
  if (solid(next.x, next.y)) return false;
  double x = (c.x + (side > 0)) * TILE; // where they meet
  auto level = [&](const Contour &line, int down) {
    return abs(line.y(x - .5 * side, c.y) - line.y(x + .5 * side, c.y + down)) < 8;
  };
  return (_spots.at(c).floor && _spots.at(next.x, c.y + 1).floor && level(_floor, 1)) ||
    (_spots.at(c).roof && _spots.at(next.x, c.y - 1).roof && level(_roof, -1));
}

Outline::Read Outline::at(int px, int py) const {
  Vec2 p{px + .5, py + .5};
  Cell c{px / TILE, py / TILE};
  const Spot &here = _spots.at(c);
  if (_sway <= 0 || !here.edge) return {};

  // What grows on a floor's cells, or hangs from a ceiling's, follows the line, with plain rock behind it. `air` is the
  // way out of the rock, `far` how much of the dressing to take along.
  auto along = [&](const Contour &line, bool Spot::*on, int air, double far) -> std::optional<Read> {
    int row = here.*on ? c.y : _spots.at(c.x, c.y - air).*on ? c.y - air : c.y + air;
    if (!(_spots.at(c.x, row).*on)) return {};
    double flat = (row + (air > 0)) * TILE, y = line.y(p.x, row), depth = (y - p.y) * air;
    if (depth < TURF) {
      if (row == c.y || depth > -far) return Read{Read::LAYOUT, 0, int(std::lround(flat - y))};
      // What grew or hung where the edge is no more.
      if ((y - flat) * air < -2 && (p.y - flat) * air < (air < 0 ? 10 : 22)) return Read{Read::NOTHING};
      return {};
    }
    if (row == c.y + air) return {};
    Edge e = row == c.y ? edge(p, c) : Edge{};
    if (!e.dressed) return Read{Read::PATTERN};
    double in = (flat - p.y - e.read.dy) * air; // the sides keep their dressing, but not that of the old corner
    if (in < TURF) e.read.dy -= int(TURF - in) * air;
    return e.read;
  };
  if (auto r = along(_floor, &Spot::floor, -1, 14)) return *r;
  if (!here.solid && !here.boards) // a wall ends where its floor was cut down, or its ceiling up
    for (int x : {c.x - 1, c.x + 1}) {
      if (goes_on({x, c.y}, c.x - x)) continue;
      double side = x < c.x ? c.x * TILE - .5 : x * TILE + .5;
      if (_spots.at(x, c.y).floor && p.y < _floor.y(side, c.y) + 4) return {Read::NOTHING};
      if (_spots.at(x, c.y).roof && p.y > _roof.y(side, c.y) - 7) return {Read::NOTHING};
    }
  if (auto r = along(_roof, &Spot::roof, 1, solid(c.x, c.y + 1) ? 14 : 40)) return *r;

  if (!here.solid && solid(c.x, c.y - 1)) // icicles and roots rise in one piece with the rock
    if (double moved = edge({p.x, c.y * TILE - .5}, {c.x, c.y - 1}).moved; moved < -.5) {
      bool turf = solid(c.x, c.y + 1) && p.y - moved > (c.y + 1) * TILE - 10; // that of the floor stays below
      return {turf ? Read::NOTHING : Read::LAYOUT, 0, int(std::lround(-moved))};
    }
  return edge(p, c).read;
}

// The nearest edge of square rock, and how far it has moved.
Outline::Edge Outline::edge(Vec2 p, Cell c) const {
  bool me = solid(c.x, c.y), corner = false;
  Cell wall = c, found = c; // the rock whose edge it is
  // A wall goes straight up to its ledge, and down to a ceiling that has a line of its own.
  auto ledge = [&] { return !solid(wall.x, wall.y - 1); };
  auto rock = [&](int x, int y) {
    y = int(clamp(y, ledge() ? wall.y : y, _spots.at(wall).roof ? wall.y : y));
    return solid(x, y) || (y == wall.y && abs(x - wall.x) == 1 && goes_on(wall, x - wall.x));
  };
  double near = 30.01;
  Vec2 q;
  for (int y = c.y - 1; y <= c.y + 1; y++)
    for (int x = c.x - 1; x <= c.x + 1; x++) {
      if ((me ? rock(x, y) : solid(x, y)) == me || (!me && y == c.y && goes_on({x, y}, c.x - x))) continue;
      Vec2 to{clamp(p.x, x * TILE, (x + 1) * TILE), clamp(p.y, y * TILE, (y + 1) * TILE)};
      double d = distance(p, to);
      if (d < near) near = d, q = to, found = {x, y}, corner = to.x != p.x && to.y != p.y;
    }
  if (near > 30) return {};
  if (!me) wall = found;
  double g = me ? near : -near; // how deep in square rock
  Vec2 in = unit(me ? p - q : q - p);

  // Rounder than the cells: rock blended between their middles.
  double x = p.x / TILE - .5, y = p.y / TILE - .5;
  int i = int(std::floor(x)), j = int(std::floor(y));
  double blend = mix(mix(double(rock(i, j)), double(rock(i + 1, j)), x - i),
    mix(double(rock(i, j + 1)), double(rock(i + 1, j + 1)), x - i), y - j);
  // What one stands on hardly moves; walls and overhangs do.
  double stand = smoothstep(.35, .85, in.y), loose = 1 - .88 * stand;
  double wobble = (.7 * wave(p.x, p.y, 83) + .3 * wave(p.x, p.y, 31) - .5) * 2.6 * _sway;
  double bulge = (wave(p.x / 290, p.y / 74, 1, 2) - .5) * 1.8 * _sway * (1 - stand);
  double sway = clamp(wobble * loose + bulge, -8, 5); // what looks solid has to be where one is stopped
  double d = ((blend - .5) * TILE - g) * _round * loose + sway;
  d *= 1 - smoothstep(14, 22, abs(g));
  // It meets floors and ceilings where the cells do, so that ledges are where one expects them.
  double down = p.y - wall.y * TILE, up = TILE - down;
  int side = wall.x - sign(in.x);
  if (ledge()) d *= mix(smoothstep(4, 32, down), 1, stand);
  if (_spots.at(wall).roof) d *= smoothstep(4, 32, up);
  if (solid(side, wall.y + 1)) d *= smoothstep(12, 32, up);
  if (_spots.at(side, wall.y - 1).roof) d *= smoothstep(12, 32, down);
  d = clamp(d, -20, 20) * _spots.smooth(p, [](const Spot &s) { return s.free; });
  if (_spots.at(c).pool) d = max(d, 0);
  if (!me && corner && (g + d < 0 || _spots.at(wall).floor)) d = 0; // off an outer corner its dressing stays

  Edge e{{}, d, g + d < LIP};
  if (e.dressed)
    e.read = {Read::LAYOUT, int(std::lround(in.x * d)), int(std::lround(in.y * d))};
  else if (g < LIP)
    e.read = {Read::PATTERN};
  return e;
}
