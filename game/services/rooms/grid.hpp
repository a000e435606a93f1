// A room's cells: one character each, 32 x 32 pixels. Every question about rock, floors and pockets is asked here.
#pragma once
#include "engine/core/core.hpp"

constexpr int TILE = 32;

struct Cell {
  int x = 0, y = 0;
  bool operator==(const Cell &) const = default;
  Vec2 centre() const { return {x * TILE + TILE / 2, y * TILE + TILE / 2}; }
  Vec2 foot() const { return {x * TILE + TILE / 2, (y + 1) * TILE}; } // where things in it stand, without a contour
};
inline Cell cell_of(Vec2 p) { return {int(std::floor(p.x / TILE)), int(std::floor(p.y / TILE))}; }

// What a character is to whoever places, digs or walks; what it becomes stands in the legend.
enum CellBits {
  ROCK = 1,    // # !
  SOLID = 2,   // counts as solid ground for placing things
  STANDS = 4,  // people and machines may stand on it
  SEE_PAST = 8 // they look further down through it
};
int cell_bits(char c);

struct Grid {
  int w = 0, h = 0;
  std::vector<std::string> rows; // all w long
  Grid() = default;
  explicit Grid(std::vector<std::string> rows); // pads them to one length

  char at(int x, int y, char outside = ' ') const { return x < 0 || y < 0 || x >= w || y >= h ? outside : rows[y][x]; }
  void set(int x, int y, char c) {
    if (x >= 0 && y >= 0 && x < w && y < h) rows[y][x] = c;
  }
  bool is(int x, int y, int bits) const { return cell_bits(at(x, y)) & bits; }
  Vec2 size() const { return {w * TILE, h * TILE}; }

  // How far a column of the same character reaches down from its top cell; 0 anywhere else in it.
  int run(int x, int y) const;
  // The row of the first solid cell from y on down, at most so many rows further; -1 for none.
  int floor_below(int x, int y, int most = 1000) const;
  // All cells that hang together with `from` (which always counts) by their sides, wherever `in(x, y)` allows; `each`
  // sees them. Ends at `most`. Answers how many.
  template <class In, class Each> int flood(Cell from, In in, Each each, int most = 1 << 30) const {
    std::vector<bool> seen(size_t(w + 2) * size_t(h + 2));
    auto mark = [&](Cell c) {
      size_t i = size_t(c.y + 1) * size_t(w + 2) + size_t(c.x + 1);
      bool was = seen[i];
      seen[i] = true;
      return !was;
    };
    std::vector<Cell> open{from};
    mark(from);
    int n = 0;
    while (n < int(open.size()) && n < most) {
      Cell c = open[size_t(n++)];
      each(c);
      for (Cell o : {Cell{c.x - 1, c.y}, {c.x + 1, c.y}, {c.x, c.y - 1}, {c.x, c.y + 1}})
        if (o.x >= -1 && o.y >= -1 && o.x <= w && o.y <= h && in(o.x, o.y) && mark(o)) open.push_back(o);
    }
    return n;
  }
};

// Something known of every cell.
template <class T> struct PerCell {
  int w = 0, h = 0;
  T outside{};
  std::vector<T> all;
  PerCell() = default;
  PerCell(const Grid &g, T fill = {}) : w(g.w), h(g.h), outside(fill), all(size_t(w) * size_t(h), fill) {}
  bool in(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
  const T &at(int x, int y) const { return in(x, y) ? all[size_t(y) * size_t(w) + size_t(x)] : outside; }
  const T &at(Cell c) const { return at(c.x, c.y); }
  T &operator()(int x, int y) { return all[size_t(y) * size_t(w) + size_t(x)]; } // only inside
  // f of the four cells round a point of the room, blended between their middles.
  template <class F> double smooth(Vec2 p, F f) const {
    double x = p.x / TILE - .5, y = p.y / TILE - .5;
    int i = int(std::floor(x)), j = int(std::floor(y));
    auto v = [&](int i, int j) { return double(f(at(int(clamp(i, 0, w - 1)), int(clamp(j, 0, h - 1))))); };
    return mix(mix(v(i, j), v(i + 1, j), x - i), mix(v(i, j + 1), v(i + 1, j + 1), x - i), y - j);
  }
};
