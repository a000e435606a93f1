/*
 * Times one step of the physics in two crowded scenes: walkers that turn round at walls, and areas
 * flying among bodies. Each scene fills a Room under tree.root, takes the median over runs of
 * sixty steps and divides it by 60. ~Room() clears the tree as the scene returns, after the
 * timing, so the next one starts without these bodies.
 */
#include "engine/physics/physics.hpp"
#include "tools/bench/bench.hpp"

namespace {
struct Room {
  Node &root = tree.root.add<Node>();
  Rng rng;
  ~Room() { tree.clear(); }
  void solid(double x, double y, double w, double h, bool one_way = false) {
    root.add<Body>([&](Body &b) {
      b.pos = {x + w / 2, y + h / 2}, b.shapes = {Shape::box(w, h)}, b.one_way = one_way;
    });
  }
};

struct Walker : Mover {
  Walker() { layer = 4, mask = 1, shapes = {Shape::box(26, 18)}; }
  void step(double dt) override {
    velocity.y = min(velocity.y + 1400 * dt, 700);
    // Taken before slide(), so the turn at a wall doesn't depend on what slide() leaves in
    // velocity.x.
    double x = velocity.x;
    slide(dt);
    if (on_wall) velocity.x = -x;
  }
};

double walkers() {
  Room room;
  for (int i = 0; i < 200; i++) room.solid(i * 32, 400, 32, 32);
  for (int i = 0; i < 200; i++)
    if (i % 7 == 0) room.solid(i * 32, 368, 32, 32);
  // Three rows of 77 ledges at heights 300, 240 and 180: i = 80 gives x 249, y 240. With 200 floor
  // tiles and 29 blocks on them that makes 460 solids.
  for (int i = 0; i < 231; i++) room.solid(i % 77 * 83, 300 - i / 77 * 60, 64, 10, true);
  for (int i = 0; i < 300; i++)
    room.root.add<Walker>([&](Walker &w) {
      w.pos = {room.rng.real(100, 6100), 200}, w.velocity.x = room.rng.real(-100, 100);
    });
  for (int i = 0; i < 120; i++) tree.advance(STEP);
  return median([] {
    for (int i = 0; i < 60; i++) tree.advance(STEP);
  }) /
    60;
}

struct Flyer : Area {
  Vec2 speed;
  Flyer() { mask = 5, shape = Shape::circle(5); }
  void step(double dt) override { pos += speed * dt; }
};

double contacts() {
  Room room;
  for (int i = 0; i < 200; i++) room.solid(i * 32, 400, 32, 32);
  for (int i = 0; i < 300; i++)
    room.root.add<Mover>([&](Mover &m) {
      m.layer = 4, m.shapes = {Shape::box(26, 18)}, m.pos = {room.rng.real(0, 6400), room.rng.real(0, 400)};
    });
  for (int i = 0; i < 200; i++)
    room.root.add<Flyer>([&](Flyer &f) {
      f.pos = {room.rng.real(0, 6400), room.rng.real(0, 400)}, f.speed = {room.rng.real(-400, 400), 0},
      f.sweeps = i % 2;
    });
  return median([] {
    for (int i = 0; i < 60; i++) { tree.advance(STEP); }
  }) /
    60;
}

const Rows<Measure> here{{"walkers", 60, "one step of 300 walkers over 460 solids", 1.5, 'N', walkers},
  {"contacts", 61, "contacts of 300 bodies and 200 areas", .5, 'N', contacts}};
} // namespace
