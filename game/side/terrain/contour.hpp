// Natural ground: where rock meets open air its edge waves, heaps up and takes steps gently, each material in its own
// way. Beside doors, pools and whatever stands on it the ground is plain and level.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/services/rooms/grid.hpp"

struct Contour {
  static constexpr int SAMPLES = 8; // for each cell, 4 px apart; the first lies 2 px from its left side
  struct Run {
    std::vector<Cell> cells; // left to right, each at most one row above or below the last
    std::vector<double> ys;  // in the room's pixels
    double x(size_t sample) const { return cells[0].x * TILE + 2 + 4 * double(sample); }
  };
  std::vector<Run> runs;
  bool ceiling = false; // the line is the underside of its cells

  Contour() = default;
  // Cells in and beside the rectangles of `keep` stay square. Materials without a natural line have no runs. `rough`
  // is a share of what the material would do.
  Contour(Grid grid, std::string_view kind, const std::vector<Rect> &keep, uint32_t seed, bool ceiling = false,
    double rough = 1);
  bool has(Cell c) const { return at(c); }
  // Where the rock of this row begins below x, or ends above it. Off the line that is the row's edge.
  double y(double x, int row) const;
  std::vector<Shape> solid() const; // the rock of all its cells

private:
  std::vector<double> _ys;
  PerCell<int> _first; // where a cell's samples begin, or -1
  const double *at(Cell c) const;
};
