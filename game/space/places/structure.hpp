// Stations and wrecks, as seen from space. A look is a rule for a pixel: it answers what is there, and where that
// faces. All are then turned, lit from where the sun stands, and outlined alike.
//   Px buoy(Vec2 q, const Plan &p) { return q.length() < p.r ? dome(HULL, q / p.r) : Px{}; }
//   const Rows<StructureLook> here{{.key = "buoy", .paint = structure<buoy>}};
#pragma once
#include "game/fx/pix.hpp"
#include "game/space/places/location.hpp"
#include "game/space/places/pictures.hpp"

enum class Finish {
  NOTHING,
  HULL,
  ACCENT,
  METAL,
  RUST,
  PANEL,
  GOLD,
  LAMP,
  WARM,
  DARK,
  RED,
  PALE
}; // from LAMP on unlit

struct Px {
  Finish stuff = Finish::NOTHING;
  int shade = 0;  // steps lighter or darker
  Vec2 lean = {}; // where it faces: along the picture,
  double up = 1;  // and toward the viewer
  explicit operator bool() const { return stuff != Finish::NOTHING; }
};
struct Plan { // all that a look may know
  double r;
  int variant;
};

Px dome(Finish m, Vec2 k, int shade = 0);              // k: -1 to 1 over it
Px tube(Finish m, Vec2 side, double k, int shade = 0); // k: -1 to 1 across it, toward `side`
Px slab(Finish m, Vec2 p, Vec2 half, double bevel = 2, int shade = 0, double turn = 0); // a box; nothing outside of it
double octagon(Vec2 q); // how far out, by its flat sides
inline bool dash(double v, double pitch, double on) { return mod(v, pitch) < on; }
inline double around(Vec2 q, int parts) { return angle(q) / TAU * parts; } // which of so many parts of the turn

struct Arm { // a place as seen along a beam from the middle
  double along, across;
  Vec2 dir, side;
  Vec2 out(Vec2 v) const { return dir * v.x + side * v.y; }
  Px out(Px p) const { return p.lean = out(p.lean), p; }
};
Arm arm(Vec2 q, double angle);

Canvas paint_structure(Px (*look)(Vec2 q, const Plan &p), const int *k);
template <Px (*look)(Vec2 q, const Plan &p)> Canvas structure(const int *k) { return paint_structure(look, k); }

struct StructureLook {
  const char *key; // what a record's "look" says
  Paints paint;
  int frames = 1;                                                     // 8: it turns by a quarter; 32: all the way round
  void (*lights)(Draw &d, const Location &of, double turn) = nullptr; // what moves on it
  int (*variant)(const Value &info) = nullptr;
  const char *places = ""; // those that have it without saying so, by id
};
const StructureLook &structure_look(const Value &info);
