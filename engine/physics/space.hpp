// The inside of the physics: shapes as they stand in the world, in convex pieces, and the books of all bodies.
// Everybody else includes physics.hpp.
#pragma once
#include "engine/physics/physics.hpp"
#include <array>
#include <span>

// Bodies come to rest sunk in by up to SKIN. Questions count only what goes deeper than INSIDE, so that whoever stands
// or leans somewhere lies on the surface for all of them, rays from its feet included, whatever the rounding.
constexpr double SKIN = 1 / 128., INSIDE = 2 * SKIN;

struct Piece {
  std::vector<Vec2> points; // about its node's place, clockwise; two of a segment, one of a circle
  std::vector<Vec2> sides;  // normals, outward: side i goes from point i to the next
  double r = 0;             // a circle's
  Rect box;
  bool level = false; // a box that stands straight: `box` says all
  int shape = 0;      // which of its body's
  uint32_t seen = 0;  // by which search last, as it may lie in several cells
};

// How deep a is in b, which lies `to_b` from it; 0 when they are apart. `out` is the short way out for a.
double overlap(const Piece &a, const Piece &b, Vec2 to_b, Vec2 *out = nullptr);
// The normal of b's side that a lies against, of those that face `toward`; never that of a bevel of a's.
Vec2 surface(const Piece &a, const Piece &b, Vec2 to_b, Vec2 toward);
// The middle of where a touches that surface.
Vec2 meeting(const Piece &a, const Piece &b, Vec2 to_b, Vec2 normal);
// Where a ray enters, 0 to 1; 2 if it does not, or starts inside. One that runs along a side, in its skin, only skims
// it.
struct Skim {
  Vec2 side;        // that side's normal; none for a ray that truly enters
  double until = 1; // where it leaves again
};
double enters(const Piece &p, Vec2 from, Vec2 way, Vec2 &normal, Skim &skim);

// A node's shapes where it stands now.
struct Placed {
  Vec2 at;
  double turn = 0;
  Vec2 scale{1, 1};
  std::vector<Piece> pieces;
  Rect box; // round them all
  bool stale = true;
  Placed() = default;
  Placed(const Shape &shape, Vec2 at);
  void follow(const Node &n, std::span<const Shape> shapes);
  Rect bounds() const { return box.moved(at); }
  bool touches(const Piece &p, Vec2 to_p) const;
};

struct Space {
  // What stands still lies in a grid that repeats every 4096 px: the bounds tell what is really there.
  static constexpr int CELL = 64, CELLS = 64;
  struct Fixed {
    Rect box;
    Piece *piece;
    Body *body;
  };
  std::array<std::vector<Fixed>, CELLS * CELLS> grid;
  std::vector<Body *> fresh, fixed, moving; // joined since the last question; in the grid; outside it
  std::vector<Area *> areas;
  bool still = false; // nobody moves just now: places need no second look
  uint32_t search = 0;

  void add(Body &b) { fresh.push_back(&b); }
  void remove(Body &b);
  void settle();    // books who joined
  void look_over(); // finds who moved though it was not said to
  Placed &where(Body &b) {
    if (!still && !b._fixed) b._placed->follow(b, b.shapes);
    return *b._placed;
  }
  static bool counts(const Body &b, const Piece &p) {
    return size_t(p.shape) < b.shapes.size() && b.shapes[p.shape].on && !b.freed();
  }

  template <class F> void each_cell(Rect box, F f) {
    int x0 = int(std::floor(box.x / CELL)), x1 = max(x0, int(std::ceil(box.right() / CELL)) - 1);
    int y0 = int(std::floor(box.y / CELL)), y1 = max(y0, int(std::ceil(box.bottom() / CELL)) - 1);
    for (int y = y0; y <= min(y1, y0 + CELLS - 1); y++)
      for (int x = x0; x <= min(x1, x0 + CELLS - 1); x++) f(grid[(y & (CELLS - 1)) * CELLS + (x & (CELLS - 1))]);
  }

  // f(body, piece, its place) for all in the box on these layers; who moves comes before what stands.
  template <class F> void near(Rect box, uint32_t layers, F f) {
    if (!layers) return;
    settle();
    for (Body *b : moving) {
      if (!(b->layer & layers)) continue;
      Placed &p = where(*b);
      if (!p.bounds().meets(box)) continue;
      for (Piece &q : p.pieces)
        if (q.box.moved(p.at).meets(box) && counts(*b, q)) f(*b, q, p.at);
    }
    search++;
    each_cell(box, [&](std::vector<Fixed> &cell) {
      for (Fixed &s : cell)
        if (s.box.meets(box) && s.piece->seen != search) {
          s.piece->seen = search;
          if (s.body->layer & layers && counts(*s.body, *s.piece)) f(*s.body, *s.piece, s.body->_placed->at);
        }
    });
  }
};
extern Space space;
std::vector<Body *> bodies_in(const Placed &place, uint32_t mask, const Body *skip = nullptr);

Rect around(Rect a, Rect b);                   // unlike join, it counts flat boxes
Vec2 pos_at(const Node &n, Vec2 world);        // the pos that puts it there
bool hangs_on(const Node *n, const Node &top); // n is `top` or somewhere below it
