// How far an explorer gets in a room: a search through everything that running, jumping and falling lead to from where
// he stands. It asks the cells only; slopes, creatures and moving things are left out.
#pragma once
#include "game/services/rooms/keys.hpp"

struct Skills {
  bool double_jump = false, dash = false, glide = false, wall_grip = false, grapple = false;
};

struct Held { // where stairs and machines take him along
  Cell cell;
  Site::How how;
};
std::vector<Held> carried(const RoomFile &room);

struct Walk {
  struct Moment { // 1/30 s after the one before it
    int x, y;     // of his feet, in steps of 8 and 4 px
    int phase;    // 0 while he stands; then a jump's rise and fall
    int spare;    // what he may still do in the air: AIR_JUMP, AIR_DASH
    int before;   // index of the moment that led here, -1 for none
    Vec2 feet() const { return {x * 8, y * 4}; }
  };
  enum Spare { AIR_JUMP = 1, AIR_DASH = 2 };
  std::vector<Moment> moments; // in the order of their time

  // Whoever has opened a closed thing writes a blank over it. In `held` cells something carries the explorer: he may
  // stay and climb there, and jump as he can there.
  Walk(const Grid &cells, Skills skills, const std::vector<Held> &held = {});
  // Adds everything that he gets to from this cell; ends early, with true, once he stands where `enough` says so.
  bool go(Cell from, const std::function<bool(Cell)> &enough = nullptr);
  int last() const { return _last; }                       // the moment at which it was enough
  void forget();                                           // where he has been, to begin elsewhere
  bool touched(Cell c) const { return seen(c) & TOUCHED; } // his body was in it
  bool stood(Cell c) const { return seen(c) & STOOD; }     // with the middle of his feet
  std::vector<Moment> way_to(Cell c) const;                // the quickest; empty if he never touches it

private:
  enum { TOUCHED = 1, STOOD = 2 };
  int _w, _h, _nx, _ny, _last = -1;
  Skills _skills;
  std::vector<uint8_t> _places, _best, _seen;
  uint8_t seen(Cell c) const {
    return c.x < 0 || c.y < 0 || c.x >= _w || c.y >= _h ? 0 : _seen[size_t(c.y * _w + c.x)];
  }
  int place(int x, int y) const { return x < 0 || y < 0 || x >= _nx || y >= _ny ? 0 : _places[size_t(y * _nx + x)]; }
  bool free(int x, int y, int to_x, int to_y) const;
  void add(int x, int y, int phase, int spare, int before);
  void fly(int before, int phase, int dx, int spare);
};
