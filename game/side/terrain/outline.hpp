// Cells are square, rock is not. The pictures of cells are laid out as a grid; the outline then says, for each pixel of
// the room, which pixel of that layout to show there, so that corners round, walls bulge and recede over many cells,
// and grass, lip and icicles move with the edge they stand on.
#pragma once
#include "game/side/terrain/contour.hpp"

struct Outline {
  struct Read {
    enum From : uint8_t { LAYOUT, PATTERN, NOTHING } from = LAYOUT; // PATTERN: rock that no cell's picture holds
    int dx = 0, dy = 0;                                             // of the layout, from the pixel itself
  };
  // The rock of `solid` cells: "#!" of the grid. Both lines have to outlive it.
  Outline(const Grid &grid, std::string_view kind, const Contour &floor, const Contour &roof);
  Read at(int x, int y) const;
  // On this side the cell has no wall: its floor goes on a step lower, its ceiling a step higher.
  bool goes_on(Cell c, int side) const;
  bool solid(int x, int y) const { return _spots.at(x, y).solid; }

private:
  struct Spot {                                      // what is known of a cell
    bool solid = false, floor = false, roof = false; // rock; on one of the lines
    bool edge = false;                               // some of the cells round it differ
    bool pool = false;                               // a liquid is near: the rock never draws back from it
    bool boards = false;                             // a platform: it shows whole
    float free = 1;                                  // how far its edges may move
  };
  struct Edge {
    Read read;
    double moved = 0;     // outward
    bool dressed = false; // in the band that moves with it
  };
  PerCell<Spot> _spots; // all rock outside the room
  const Contour &_floor, &_roof;
  double _sway = 0, _round = 0;
  Edge edge(Vec2 p, Cell c) const;
};
