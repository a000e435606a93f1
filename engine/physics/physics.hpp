// Bodies, movers, sensing areas and queries. Pixels, y down, layers as bit values: A meets B when A's mask holds B's
// layer. By convention 1 is terrain and solid things, 2 the player, 4 creatures and what can be shot.
#pragma once
#include "engine/scene/node.hpp"
#include <optional>

struct Shape {
  enum Kind : uint8_t { BOX, CIRCLE, POLY, CHAIN } kind = BOX;
  std::vector<Vec2> points; // box: its corners; poly: convex, any order of turning; chain: a line of segments
  Vec2 at;                  // a circle's centre
  double r = 0;
  bool on = true;
  static Shape box(double w, double h, Vec2 centre = {});
  static Shape circle(double r, Vec2 centre = {});
  static Shape poly(std::vector<Vec2> points);
  static Shape chain(std::vector<Vec2> points);
  Rect bounds() const;
};

struct Body;
struct Touch {
  Vec2 at, normal; // the surface's, toward whoever touched it
  Ref<Body> body;
};

// Something solid. It answers queries from the moment it is added. Shapes follow its turn and scale.
struct Body : Node {
  std::vector<Shape> shapes;
  uint32_t layer = 1, mask = 0;
  bool one_way = false; // holds only what comes down on it from above
  bool terrain = false; // the room's own rock
  bool moves = false;   // will change its place, turn or scale; without this its first move is noticed a step late
  Vec2 belt;            // px/s that it carries what stands on it, without giving it speed
  Body();
  ~Body() override;
  void move_to(Vec2 pos) { move_to(pos, turn); } // carries riders and pushes what it enters; setting `pos` does neither
  void move_to(Vec2 pos, double turn);
  void resize(double w, double h, Vec2 centre = {}); // one box in place of its shapes
  void reshape();                                    // after changing `shapes` by hand; `on` needs no call

private:
  friend struct Space;
  friend struct Mover;
  std::unique_ptr<struct Placed> _placed;
  bool _fixed = false;     // lies in the grid
  int _bears = 0;          // movers that stand on it
  bool _under_way = false; // just being moved: what it carries does not carry it
  void booked(bool joined) final;
  friend void carry_to(Node &n, Vec2 pos, double turn);
};

// Moves any node and carries what stands on the bodies that hang on it: a balloon with a platform on its top.
void carry_to(Node &n, Vec2 pos, double turn);

// A body that walks, falls and flies. `velocity` never holds the speed of a deck or belt under it.
struct Mover : Body {
  Vec2 velocity;
  double snap = 2;           // how far down the floor is looked for, to stay on slopes and crests
  double steepest = deg(46); // what still counts as floor
  bool on_floor = false, on_wall = false, on_ceiling = false; // of the last slide; they stay until the next
  Vec2 floor_normal{0, -1}, wall_normal;
  std::vector<Touch> touched; // each body once for each side; also of the last shift
  Mover();
  ~Mover() override;

  // Moves by velocity, sliding along what it meets, and writes back the speed that is left. `push` moves the body, too,
  // but never enters velocity: wind, magnets, recoil.
  void slide(double dt, Vec2 push = {});
  std::optional<Touch> shift(Vec2 by);   // up to a wall; who stands goes along the floor, over its humps
  bool fits(Vec2 by, Vec2 from);         // could it go so from there, touching nothing? Moves nothing
  void ignore(Body &b, bool yes = true); // for all its moves; rays and areas still see b
  bool ignores(const Body &b) const;
  Body *floor() const { return _on.get(); } // what it stands on

private:
  friend void carry_to(Node &n, Vec2 pos, double turn);
  Ref<Body> _on;
  std::vector<Ref<Body>> _ignored;
  void stand_on(Body *b);
  void go(Vec2 by); // in the world, with what it bears
};

// A sensor. No query finds it. `met` comes once for each entry, after all nodes have stepped, also for a body that was
// already inside when the area appeared or sensed again. `left` does not come for a body that was removed.
struct Area : Node {
  uint32_t mask = 2;
  Shape shape;
  // Fast shots: tests the whole way since the last step and reports in order along it. `met` finds the area where it
  // touched; an area that is elsewhere after it (it glanced off) drops the rest of the way.
  bool sweeps = false;
  Area();
  ~Area() override;
  virtual void met(Body &) {}
  virtual void left(Body &) {}
  std::vector<Body *> inside(); // exact, at the call
  void forget(Body &b);         // so that it can be met again: after a glance

private:
  friend void step_contacts();
  struct Contact;
  std::vector<Ref<Body>> _in;
  Vec2 _from; // where its way began, in the world
  uint32_t _from_jumps = 0;
  void booked(bool joined) final;
  void start_way();
  std::vector<Contact> sense();
  void tell(const std::vector<Contact> &contacts);
};

struct RayOptions {
  const Body *skip = nullptr;
  bool one_way = true; // meets one-way platforms, from both sides
};
// The first thing on the way. A shape that holds the start is passed over.
std::optional<Touch> ray(Vec2 from, Vec2 to, uint32_t mask = 1, RayOptions options = {});
// All bodies that a shape at this place overlaps, each once. Shape::circle(0) asks for a point.
std::vector<Body *> bodies(const Shape &shape, Vec2 at, uint32_t mask = 1, const Body *skip = nullptr);

void step_contacts(); // the tree calls it after all nodes have stepped
