#include "engine/physics/physics.hpp"
#include "engine/core/core.hpp"
#include <doctest/doctest.h>

namespace {
const Shape UPRIGHT = Shape::box(20, 30);
const Shape BEVELLED = Shape::poly({{-10, -15}, {10, -15}, {10, 12}, {7, 15}, {-7, 15}, {-10, 12}});
constexpr double GRAVITY = 1400;

struct Stage { // a room of its own for each test
  ~Stage() { tree.clear(); }
  Body &solid(std::vector<Shape> shapes, Vec2 at = {}) {
    return tree.root.add<Body>([&](Body &b) { b.shapes = std::move(shapes), b.pos = at; });
  }
  Body &box(double x, double y, double w, double h, bool one_way = false) {
    Body &b = solid({Shape::box(w, h)}, {x + w / 2, y + h / 2});
    b.one_way = one_way;
    return b;
  }
  Mover &mover(Vec2 at, Shape shape = UPRIGHT) {
    return tree.root.add<Mover>([&](Mover &m) { m.shapes = {shape}, m.pos = at, m.layer = 2, m.mask = 1; });
  }
  // As the player in rooms with slopes.
  Mover &hiker(Vec2 at, Vec2 velocity = {0, 50}) {
    Mover &m = mover(at, BEVELLED);
    m.snap = 14, m.steepest = deg(54), m.velocity = velocity;
    return m;
  }
};
struct Count { // of the steps in which it was so
  int floor = 0, wall = 0, ceiling = 0;
  void operator()(const Mover &m) { floor += m.on_floor, wall += m.on_wall, ceiling += m.on_ceiling; }
};
} // namespace

TEST_CASE("a run over abutting boxes never trips, with or without gravity and bevels") {
  for (double gravity : {0., GRAVITY})
    for (const Shape &shape : {UPRIGHT, BEVELLED}) {
      Stage s;
      for (int i = 0; i < 40; i++) s.box(i * 32, 100, 32, 32);
      Mover &m = s.mover({20, 84.98}, shape);
      Count n;
      for (int i = 0; i < 300; i++) {
        m.velocity = {230, m.velocity.y + gravity * STEP};
        m.slide(STEP);
        n(m);
      }
      CHECK(n.wall == 0);
      CHECK(n.floor == 300);
      CHECK(m.pos.x == doctest::Approx(20 + 230 * 5));
    }
}

TEST_CASE("a fall along a wall of boxes always feels the wall when pressed against it, and never a floor") {
  Stage s;
  for (int i = 0; i < 40; i++) s.box(100, i * 32, 32, 32);
  Mover &m = s.mover({90, 50});
  Count n;
  for (int i = 0; i < 120; i++) {
    m.velocity = {30, 500};
    m.slide(STEP);
    n(m);
  }
  CHECK(n.wall == 120);
  CHECK(n.floor == 0);
  CHECK(m.wall_normal == Vec2{-1, 0});
  m.velocity = {-30, 0};
  m.slide(STEP);
  CHECK(!m.on_wall);
}

TEST_CASE("slopes and crests keep the pace and the floor") {
  Stage s;
  s.box(0, 100, 200, 32);
  s.solid({Shape::poly({{200, 100}, {264, 36}, {264, 100}})});
  s.box(264, 36, 200, 96);
  Mover &m = s.hiker({100, 85});
  m.slide(STEP);
  Count n;
  for (int i = 0; i < 70; i++) {
    m.velocity = {230, 0};
    double x = m.pos.x;
    m.slide(STEP);
    n(m);
    CHECK(m.pos.x - x == doctest::Approx(230 * STEP));
    CHECK(m.velocity == Vec2{230, 0});
    if (m.pos.x > 210 && m.pos.x < 250) CHECK(distance(m.floor_normal, {-std::sqrt(.5), -std::sqrt(.5)}) < .01);
  }
  CHECK(m.pos.x > 300);
  while (m.pos.x > 60) {
    m.velocity = {-520, 0};
    m.slide(STEP);
    n(m);
    if (!m.on_floor) break;
  }
  CHECK(m.pos.x <= 60);
  CHECK(n.wall == 0);
}

TEST_CASE("who lands running on an uphill slope runs on") {
  Stage s;
  s.solid({Shape::poly({{0, 400}, {400, 0}, {400, 400}})});
  Mover &m = s.mover({60, 300});
  for (int i = 0; i < 60 && !m.on_floor; i++) {
    m.velocity = {230, m.velocity.y + GRAVITY * STEP};
    m.slide(STEP);
  }
  CHECK(m.on_floor);
  CHECK(m.velocity == Vec2{230, 0});
}

TEST_CASE("a jump leaves the floor at once, and standing on a slope does not creep") {
  Stage s;
  s.solid({Shape::poly({{0, 100}, {200, 0}, {200, 100}})});
  Mover &m = s.hiker({100, 20});
  for (int i = 0; i < 60; i++) {
    m.velocity.y += GRAVITY * STEP;
    m.slide(STEP);
  }
  Vec2 was = m.pos;
  for (int i = 0; i < 600; i++) {
    m.velocity.y += GRAVITY * STEP;
    m.slide(STEP);
  }
  CHECK(distance(m.pos, was) < .01);
  m.velocity.y = -590;
  m.slide(STEP);
  CHECK(!m.on_floor);
  CHECK(m.pos.y == doctest::Approx(was.y - 590 * STEP));
}

TEST_CASE("a one-way platform lets through from below, bears from above, and lets go of who is in it") {
  Stage s;
  Body &shelf = s.box(0, 100, 96, 10, true);
  Mover &m = s.mover({48, 125});
  m.velocity.y = -590;
  Count n;
  for (int i = 0; i < 60; i++) {
    m.velocity.y += 1500 * STEP;
    m.slide(STEP);
    n(m);
  }
  CHECK(n.ceiling == 0);
  CHECK(m.on_floor);
  CHECK(m.floor() == &shelf);
  CHECK(m.pos.y == doctest::Approx(85).epsilon(.0002));
  for (double from : {50., 150.}) CHECK(ray({48, from}, {48, 200 - from}).has_value());
  CHECK(!ray({48, 50}, {48, 150}, 1, {.one_way = false}));
  m.pos.y += 2;
  m.velocity = {0, 80};
  m.slide(STEP);
  CHECK(!m.on_floor);
  CHECK(m.pos.y > 87);
}

TEST_CASE("a deck carries its rider whether it steps before or after it") {
  for (bool deck_first : {true, false})
    for (double speed : {-330., -120., 330.}) {
      Stage s;
      Body &deck = s.box(0, 1000, 96, 10, true);
      Mover &m = s.mover({48, 985});
      m.velocity.y = 50;
      m.slide(STEP);
      Count n;
      double gap = 0;
      for (int i = 0; i < 60; i++) {
        auto move = [&] { deck.move_to(deck.pos + Vec2{speed / 2, speed} * STEP); };
        if (deck_first) move();
        m.velocity = {};
        m.slide(STEP);
        if (!deck_first) move();
        n(m);
        gap = max(gap, abs(deck.pos.y - 5 - 15 - m.pos.y));
        CHECK(m.velocity == Vec2{});
      }
      CAPTURE(speed);
      CHECK(n.floor == 60);
      CHECK(gap < .05);
      CHECK(m.pos.x - 48 == doctest::Approx(speed / 2));
    }
}

TEST_CASE("a rocking slab keeps its rider") {
  for (bool one_way : {false, true})
    for (bool slab_first : {true, false}) {
      Stage s;
      Body &slab = s.box(0, 100, 160, 14, one_way);
      Mover &m = s.hiker({130, 85});
      m.slide(STEP);
      Count n;
      double spin = 0, most = 0;
      for (int i = 0; i < 400; i++) {
        double wanted = deg(i / 100 % 2 ? -24 : 24);
        spin = clamp(spin + ((wanted - slab.turn) * 9 - spin * 3.2) * STEP, -2.4, 2.4);
        auto rock = [&] { slab.move_to(slab.pos, slab.turn + spin * STEP); };
        if (slab_first) rock();
        m.velocity = {i < 200 ? 0. : -20., 0};
        m.slide(STEP);
        if (!slab_first) rock();
        n(m);
        most = max(most, abs(slab.turn));
      }
      CAPTURE(one_way);
      CHECK(n.floor == 400);
      CHECK(n.wall == 0);
      CHECK(most > deg(20));
    }
}
