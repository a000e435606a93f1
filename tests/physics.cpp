/*
 * Sets movers, solids, areas and rays against each other in small scenes built by hand. A test
 * fills a Stage with bodies, then either gives a mover its velocity and calls slide or shift
 * itself, or lets tree.advance do the step, as for areas. The y axis points down and a body's
 * position is its middle, so a mover 30 high rests at 85 on ground whose top is at 100. Many
 * expected numbers follow from that and from 60 steps a second.
 */
#include "engine/physics/physics.hpp"
#include "engine/core/core.hpp"
#include <doctest/doctest.h>

namespace {
const Shape UPRIGHT = Shape::box(20, 30);
const Shape BEVELLED = Shape::poly({{-10, -15}, {10, -15}, {10, 12}, {7, 15}, {-7, 15}, {-10, 12}});
constexpr double GRAVITY = 1400;

struct Stage { // a room of its own for each test
  // The tree is global, so bodies left in it would stand in the way of the next test.
  ~Stage() { tree.clear(); }
  Body &solid(std::vector<Shape> shapes, Vec2 at = {}) {
    return tree.root.add<Body>([&](Body &b) { b.shapes = std::move(shapes), b.pos = at; });
  }
  // Takes the upper left corner, while the shape lies about its middle: box(0, 100, 96, 10) is
  // placed at (48, 105).
  Body &box(double x, double y, double w, double h, bool one_way = false) {
    Body &b = solid({Shape::box(w, h)}, {x + w / 2, y + h / 2});
    b.one_way = one_way;
    return b;
  }
  Mover &mover(Vec2 at, Shape shape = UPRIGHT) {
    // With layer 2 and mask 1 movers meet the solids but not each other; tests that want one to
    // bear another set its layer to 1.
    return tree.root.add<Mover>([&](Mover &m) { m.shapes = {shape}, m.pos = at, m.layer = 2, m.mask = 1; });
  }
  // As the player in rooms with slopes.
  Mover &hiker(Vec2 at, Vec2 velocity = {0, 50}) {
    Mover &m = mover(at, BEVELLED);
    // The snap lets it follow ground that drops by up to 14 in a step, and 54 degrees take in the
    // slope of 45 that it has to run over.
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
      // Starts .02 above its resting height, and without gravity nothing presses it down, yet each
      // step must report a floor.
      Mover &m = s.mover({20, 84.98}, shape);
      Count n;
      for (int i = 0; i < 300; i++) {
        m.velocity = {230, m.velocity.y + gravity * STEP};
        m.slide(STEP);
        n(m);
      }
      CHECK(n.wall == 0);
      CHECK(n.floor == 300);
      // 300 steps are 5 seconds; 230 * 5 = 1150, and the row of boxes is 1280 long.
      CHECK(m.pos.x == doctest::Approx(20 + 230 * 5));
    }
}

TEST_CASE("a fall along a wall of boxes always feels the wall when pressed against it, and never a floor") {
  Stage s;
  for (int i = 0; i < 40; i++) s.box(100, i * 32, 32, 32);
  Mover &m = s.mover({90, 50});
  Count n;
  for (int i = 0; i < 120; i++) {
    // The push of 30 keeps it against the wall while it falls 1000 past the joints, whose upper
    // edges must not pass for a floor.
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
    // The pace is measured along x: on the slope too it gets the full 230, not what a projection
    // onto the slope would leave.
    CHECK(m.pos.x - x == doctest::Approx(230 * STEP));
    CHECK(m.velocity == Vec2{230, 0});
    if (m.pos.x > 210 && m.pos.x < 250) CHECK(distance(m.floor_normal, {-std::sqrt(.5), -std::sqrt(.5)}) < .01);
  }
  CHECK(m.pos.x > 300);
  // On the way back at 520 a step is 8.7 wide, and the slope falls by as much, which is within the
  // snap of 14.
  while (m.pos.x > 60) {
    m.velocity = {-520, 0};
    m.slide(STEP);
    n(m);
    if (!m.on_floor) break;
  }
  CHECK(m.pos.x <= 60);
  CHECK(n.wall == 0);
}

TEST_CASE("who runs over a steep bank flies off it") {
  Stage s;
  s.box(0, 100, 200, 32);
  s.solid({Shape::poly({{200, 100}, {212, 160}, {200, 160}})});
  s.box(200, 160, 200, 32);
  Mover &m = s.hiker({100, 85});
  m.slide(STEP);
  while (m.pos.x < 250) {
    m.velocity = {260, m.on_floor ? 0 : m.velocity.y + GRAVITY * STEP};
    double y = m.pos.y;
    m.slide(STEP);
    // The bank falls 60 over a width of 12, too steep to stand on. Were the runner snapped to its
    // foot, one step would drop him by more than 14.
    CHECK(m.pos.y - y <= m.snap);
  }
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
  // Landing takes away the fall but none of the 230, though the slope rises at 45 degrees.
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
  // One step rises 590 / 60 = 9.8, less than the snap of 14, so the snap must not act on a body
  // that jumps.
  m.velocity.y = -590;
  m.slide(STEP);
  CHECK(!m.on_floor);
  CHECK(m.pos.y == doctest::Approx(was.y - 590 * STEP));
}

TEST_CASE("a one-way platform lets through from below, bears from above, and lets go of who is in it") {
  Stage s;
  Body &shelf = s.box(0, 100, 96, 10, true);
  Mover &m = s.mover({48, 125});
  // The head starts at 110, right under the shelf. The jump rises about 116, enough to pass
  // through and come down on top.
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
  // Puts the feet 2 below the top of the shelf, where it no longer bears.
  m.pos.y += 2;
  m.velocity = {0, 80};
  m.slide(STEP);
  CHECK(!m.on_floor);
  CHECK(m.pos.y > 87);
}

TEST_CASE("a deck carries its rider whether it steps before or after it") {
  for (bool deck_first : {true, false})
    for (double speed : {-330., -120., 100., 330.}) {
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
        // When they touch, half the deck, 5, and half the rider, 15, lie between the middles. At
        // 330 a carry that came one step late would leave a gap of 5.5.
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
        // The wanted tilt changes sides every 100 steps; the slab follows like a damped spring,
        // its speed of turning held within 2.4.
        double wanted = deg(i / 100 % 2 ? -24 : 24);
        spin = clamp(spin + ((wanted - slab.turn) * 9 - spin * 3.2) * STEP, -2.4, 2.4);
        auto rock = [&] { slab.move_to(slab.pos, slab.turn + spin * STEP); };
        if (slab_first) rock();
        // In the second half the rider also walks to the left, about 67 in all.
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

TEST_CASE("what a solid comes over is pushed out to the nearest free place") {
  struct Case {
    const char *what;
    Rect solid;
    Vec2 goes;
  };
  // The mover covers 40 to 60 across and 70 to 100 down, with ground beneath. The gate reaches 10
  // into its head: down is barred by the ground, right would take 28 and left takes 20, so it goes
  // left.
  for (Case c : {Case{"a creature freezes beside it", {55, 60, 60, 40}, {-5, 0}},
         {"a block grows up round its feet", {0, 90, 200, 10}, {0, -10}},
         {"a gate shuts on its head", {40, 50, 28, 30}, {-20, 0}}}) {
    Stage s;
    s.box(0, 100, 200, 64);
    Mover &m = s.mover({50, 85});
    s.box(c.solid.x, c.solid.y, c.solid.w, c.solid.h);
    m.slide(STEP);
    CAPTURE(c.what);
    CHECK(distance(m.pos, Vec2{50, 85} + c.goes) < 1.1);
    CHECK(m.fits({}, m.pos));
  }
}

TEST_CASE("pushes and belts move a body and leave its speed alone") {
  Stage s;
  s.box(0, 100, 400, 32).belt = {120, 0};
  s.box(300, 0, 32, 100);
  Mover &m = s.mover({50, 85});
  m.velocity.y = 50;
  m.slide(STEP);
  m.slide(STEP);
  // The first step only finds the floor; the second rides the belt for 120 / 60 = 2.
  CHECK(m.pos.x == doctest::Approx(52));
  CHECK(m.velocity == Vec2{});
  m.velocity.x = -20;
  m.slide(STEP, {140, 0});
  // Speed, push and belt add up for this step: -20 + 140 + 120 = 240, which makes 4.
  CHECK(m.pos.x == doctest::Approx(56));
  for (int i = 0; i < 200; i++) m.slide(STEP, {140, 0});
  CHECK(m.on_wall);
  CHECK(m.velocity == Vec2{-20, 0});
  m.velocity = {0, -300};
  double x = m.pos.x;
  m.slide(STEP);
  CHECK(m.pos.x == x);
}

TEST_CASE("a crate carries who stands on it, and a balloon who stands on its platform") {
  Stage s;
  s.box(0, 300, 400, 32);
  Mover &crate = s.mover({100, 100}, Shape::box(48, 48));
  crate.layer = 1;
  Mover &m = s.mover({100, 61});
  m.slide(STEP);
  REQUIRE(m.floor() == &crate);
  // Only the crate is stepped. The rider must come along through the floor found in its one slide,
  // and stays 24 + 15 = 39 above.
  for (int i = 0; i < 60; i++) {
    crate.velocity.y += GRAVITY * STEP;
    crate.slide(STEP);
  }
  CHECK(crate.on_floor);
  CHECK(m.pos.y == doctest::Approx(crate.pos.y - 39).epsilon(.001));

  Node &balloon = tree.root.add<Node>();
  balloon.pos = {200, 100};
  // Its top is at 100 - 16 - 4 = 80, where the feet of a rider at 65 are.
  Body &top = balloon.add<Body>([](Body &b) { b.pos = {0, -16}, b.shapes = {Shape::box(60, 8)}, b.one_way = true; });
  Mover &r = s.mover({200, 65});
  r.slide(STEP);
  REQUIRE(r.floor() == &top);
  for (int i = 0; i < 30; i++) carry_to(balloon, balloon.pos + Vec2{1, -1}, 0);
  CHECK(distance(r.pos, {230, 35}) < .05);
  balloon.pos += Vec2{0, -40}; // this carries nothing
  r.slide(STEP);
  CHECK(distance(r.pos, {230, 35}) < .05);
  CHECK(!r.on_floor);
}

TEST_CASE("two crates that last stood on each other do not carry each other for ever") {
  Stage s;
  Mover &a = s.mover({100, 100}), &b = s.mover({100, 70});
  a.layer = b.layer = 1;
  b.slide(STEP);
  a.pos.y = 40;
  a.slide(STEP);
  REQUIRE(a.floor() == &b);
  REQUIRE(b.floor() == &a);
  // Now they are side by side and overlap by .005, while each may still take the other for its
  // floor. The shift must move b by 1 and come to an end.
  a.pos = b.pos - Vec2{19.995, 0};
  double y = b.pos.y;
  b.shift({0, 1});
  CHECK(b.pos.y == doctest::Approx(y + 1));
}

TEST_CASE("decks pick up what their top passes and push what they enter, but not through rock") {
  Stage s;
  s.box(0, 0, 32, 200);
  Body &shelf = s.box(100, 100, 100, 10, true), &press = s.box(100, 0, 40, 40);
  Mover &above = s.mover({180, 83}), &beside = s.mover({89, 20});
  // The top passes the feet at 98 in the first step and takes them along; after 10 steps it is at
  // 60.
  for (int i = 0; i < 10; i++) shelf.move_to(shelf.pos - Vec2{0, 4});
  CHECK(above.pos.y == doctest::Approx(60 - 15).epsilon(.001));
  press.move_to(press.pos - Vec2{20, 0});
  CHECK(beside.pos.x == doctest::Approx(70).epsilon(.001));
  // This would put the mover at 35, but the rock ends at 32 and half the mover is 10, so it may
  // not come below 42.
  press.move_to(press.pos - Vec2{35, 0});
  CHECK(beside.pos.x >= 42 - .01);
}

TEST_CASE("a ship stops at the first contact, and reports none while it moves away") {
  Stage s;
  Body &rock = s.solid({Shape::circle(40)}, {200, 0});
  rock.moves = true;
  s.solid({Shape::box(20, 200)}, {0, 0}).turn = PI / 4;
  Mover &m = s.mover({100, 0}, Shape::circle(13));
  auto hit = m.shift({80, 0});
  REQUIRE(hit);
  CHECK(hit->body == &rock);
  CHECK(distance(hit->at, {160, 0}) < .05);
  CHECK(distance(hit->normal, {-1, 0}) < .01);
  CHECK(distance(m.pos, {147, 0}) < .05);
  CHECK(!m.shift({-10, 0}));
  rock.pos.x -= 20; // it drifts into the ship
  CHECK(!m.shift({-1, 0}));
  // Rock and ship overlapped by 20. The move away by 1 also brought the ship clear, to the 53 of
  // both radii and 1 more, without reporting a contact.
  CHECK(distance(m.pos, rock.pos) == doctest::Approx(54).epsilon(.01));
  hit = m.shift({-300, 0});
  REQUIRE(hit);
  CHECK(distance(hit->normal, polar(PI / 4)) < .01);
}

TEST_CASE("who stands is pulled over the humps of the ground, and who flies is held by them") {
  Stage s;
  s.solid({Shape::box(600, 40), Shape::poly({{-60, -20}, {0, -60}, {60, -20}})}, {300, 120});
  for (bool stands : {true, false})
    for (int way : {-1, 1}) {
      CAPTURE(stands);
      Mover &m = s.mover({300. - 100 * way, 84.9});
      m.velocity.y = 50;
      // This slide gives it ground to stand on. Without it the mover counts as flying and is held
      // at the foot of the hump: half the hump, 60, and half the mover, 10, make 70.
      if (stands) m.slide(STEP);
      for (int i = 0; i < 80; i++) m.shift({2.5 * way, 0});
      CHECK(way * (m.pos.x - 300) == doctest::Approx(stands ? 100 : -70).epsilon(.02));
      CHECK(m.pos.y == doctest::Approx(85).epsilon(.01));
      m.free();
    }
}

TEST_CASE("trial moves touch nothing and obey exceptions") {
  Stage s;
  Body &wall = s.box(100, 0, 4, 100);
  Mover &m = s.mover({50, 50});
  CHECK(m.fits({39, 0}, {50, 50}));
  // The place at 150 is free, but the way there leads through the wall.
  CHECK(!m.fits({100, 0}, {50, 50}));
  CHECK(!m.fits({1, 0}, {95, 50}));
  m.ignore(wall);
  CHECK(m.fits({100, 0}, {50, 50}));
  m.ignore(wall, false);
  CHECK(!m.fits({100, 0}, {50, 50}));
  CHECK(m.pos == Vec2{50, 50});
}

TEST_CASE("no ray slips through between two pieces of ground, and none is stopped by a wall that it runs along") {
  Stage s;
  Body &left = s.box(0, 100, 32, 100), &right = s.box(32, 116, 32, 100); // a step down at 32
  // The ray runs down the joint or a hair to either side. It must pass the flank of the left box,
  // whose top is at 100, and be caught by the top of the right one.
  for (double off : {-.015, -.005, 0., .005, .015}) {
    CAPTURE(off);
    auto hit = ray({32 + off, 50}, {32 + off, 200});
    REQUIRE(hit);
    CHECK(hit->at.y == doctest::Approx(116)); // where both begin
    CHECK(hit->normal == Vec2{0, -1});
    CHECK(!ray({32 + off, 50}, {32 + off, 114}));
    CHECK(!ray({32 + off, 125}, {32 + off, 200})); // begins between them
  }
  right.free();
  tree.advance(STEP);
  CHECK(!ray({32, 50}, {32, 200}));
  CHECK(ray({31.9, 50}, {31.9, 200})->body == &left);
}

TEST_CASE("rays pass over what holds their start, and see bodies as they stand now") {
  Stage s;
  Body &a = s.box(0, 0, 32, 32), &b = s.box(100, 0, 32, 32);
  auto hit = ray({16, 16}, {200, 16});
  REQUIRE(hit);
  CHECK(hit->body == &b);
  CHECK(hit->at == Vec2{100, 16});
  CHECK(hit->normal == Vec2{-1, 0});
  CHECK(ray({200, 16}, {16, 16}, 1, {.skip = &b})->body == &a);
  CHECK(!ray({200, 16}, {16, 16}, 4));
  CHECK(!ray({50, 16}, {50, 16}));
  b.resize(8, 8);
  CHECK(ray({16, 16}, {200, 16})->at.x == 112);
  b.shapes[0].on = false;
  CHECK(!ray({16, 16}, {200, 16}));
  a.pos.x = 166; // nobody said that it moves
  tree.advance(STEP);
  CHECK(ray({16, 16}, {200, 16})->at.x == 150);
  a.pos.x = 16;

  Mover &m = s.mover({16, -15});
  m.velocity.y = 60;
  m.slide(STEP);
  CHECK(ray(m.pos + Vec2{0, 15}, m.pos + Vec2{0, 19})->body == &a); // from its very feet
  m.layer = 4;
  m.pos = {300, 0};
  m.scale = {2, 2};
  CHECK(ray({300, 200}, {300, 0}, 4)->at.y == doctest::Approx(30));
  m.turn = PI / 2;
  // A circle of radius 0 asks for a point. The quarter turn lays the height of 60 along x, so 25
  // from the middle is inside, where the upright half width of 20 would not reach.
  CHECK(bodies(Shape::circle(0), {325, 0}, 4) == std::vector<Body *>{&m});
  m.free();
  CHECK(bodies(Shape::circle(0), {325, 0}, 4).empty());
}

namespace {
// Notes whom it meets and where it was at that moment. The function in then lets a test act from
// within the meeting.
struct Sensor : Area {
  std::vector<Body *> seen;
  std::vector<double> x;
  int gone = 0;
  std::function<void(Body &)> then;
  void met(Body &b) override {
    seen.push_back(&b), x.push_back(pos.x);
    if (then) then(b);
  }
  void left(Body &) override { gone++; }
};
} // namespace

TEST_CASE("an area meets a body once for each entry, also one that was there before it") {
  Stage s;
  Mover &m = s.mover({50, 50});
  Sensor &a = tree.root.add<Sensor>([](Sensor &a) { a.pos = {50, 50}, a.shape = Shape::circle(6); });
  auto steps = [] {
    for (int i = 0; i < 3; i++) tree.advance(STEP);
  };
  steps();
  CHECK(a.seen.size() == 1);
  a.mask = 0;
  steps();
  CHECK(a.gone == 1);
  a.mask = 2;
  steps();
  CHECK(a.seen.size() == 2);
  // Makes the area meet the body afresh without counting it as gone, so gone rises to 2 only when
  // the body moves away below.
  a.forget(m);
  steps();
  CHECK(a.seen.size() == 3);
  CHECK(a.inside() == std::vector<Body *>{&m});
  m.pos.x = 100;
  CHECK(a.inside().empty());
  steps();
  CHECK(a.gone == 2);
}

TEST_CASE("a fast shot meets what lies on its way in order, where it lies, and nothing that it jumped over") {
  Stage s;
  Body &wall = s.box(226, 0, 32, 100);
  Mover &m = s.mover({213, 50}, Shape::box(26, 18));
  auto shoot = [&](double x) -> Sensor & {
    return tree.root.add<Sensor>([&](Sensor &a) {
      a.pos = {x, 50}, a.shape = Shape::circle(6), a.mask = 3, a.sweeps = true;
    });
  };
  Sensor &a = shoot(190), &jumps = shoot(190), &glances = shoot(100);
  // Moving itself during the meeting ends the sweep: it stays at 194 - 1 = 193 and does not get to
  // the wall.
  glances.then = [&](Body &) { glances.pos.x -= 1; };
  tree.advance(STEP);
  for (Sensor *shot : {&a, &glances}) shot->pos.x = 300;
  jumps.jump_to({300, 50});
  tree.advance(STEP);
  CHECK(a.seen == std::vector<Body *>{&m, &wall});
  // The shot has a radius of 6, the mover begins at 200 and the wall at 226: hence 194 and 220.
  CHECK(a.x[0] == doctest::Approx(194).epsilon(.001));
  CHECK(a.x[1] == doctest::Approx(220).epsilon(.001));
  CHECK(a.pos.x == 300);
  CHECK(jumps.seen.empty());
  CHECK(glances.seen == std::vector<Body *>{&m});
  CHECK(glances.pos.x == doctest::Approx(193).epsilon(.001));
}

TEST_CASE("a settling node finds by ray what was added after it") {
  struct Seeker : Node {
    Ref<Body> found;
    void settle() override {
      if (auto hit = ray({}, {100, 0})) found = hit->body;
    }
  };
  Stage s;
  Seeker &a = tree.root.add<Seeker>();
  // Lies behind the start of the ray and must not be found.
  s.box(-100, -10, 32, 32);
  Body &b = s.box(50, -10, 32, 32);
  tree.advance(STEP);
  CHECK(a.found == &b);
}
