// Random rooms with natural ground, as the game builds them: a line of short segments over filled columns, laid on rows
// of merged boxes. Whoever runs and jumps there for long must find nothing to trip over, sink into or fall through.
#include "engine/core/core.hpp"
#include "engine/physics/physics.hpp"
#include <doctest/doctest.h>

namespace {
constexpr int COLUMNS = 70, TILE = 32, SAMPLES = COLUMNS * 8; // of the ground's height, one every 4 px

// A Room lives in the shared tree and its destructor empties that whole tree, so two must not
// exist at once. Walkers hang under root too and stay until then.
struct Room {
  Rng rng;
  std::vector<double> height;
  Node &root = tree.root.add<Node>();
  ~Room() { tree.clear(); }

  void solid(std::vector<Shape> shapes) {
    root.add<Body>([&](Body &b) { b.shapes = std::move(shapes); });
  }
  void box(double x, double y, double w, double h) { solid({Shape::box(w, h, {x + w / 2, y + h / 2})}); }
  static double x(int sample) { return 2 + 4 * sample; }

  explicit Room(int seed) : rng(seed), height(SAMPLES) {
    std::vector<int> top(COLUMNS); // the first row of rock, a step up or down now and then
    int row = 12;
    for (int i = 0; i < COLUMNS; i++) {
      // The row can change at columns 6, 12 and so on up to 60, by at most one, so both ends stay
      // flat.
      if (i > 4 && i < COLUMNS - 5 && i % 6 == 0) row = int(clamp(row + rng.whole(-1, 1), 7, 17));
      top[i] = row;
    }
    // The line: steps smoothed, waves and grain, nowhere steeper than it may be, level at both ends.
    double phase = rng.real(0, 100);
    for (int k = 0; k < SAMPLES; k++) {
      // free grows from 0 at either end to 1 at 20 samples inwards, which fades out waves and
      // grain near the walls.
      double y = top[0] * TILE, free = min(1, min(k, SAMPLES - 1 - k) / 20.);
      for (int i = 1; i < COLUMNS; i++)
        y += (top[i] - top[i - 1]) * TILE * smoothstep(i * TILE - 40, i * TILE + 40, x(k));
      height[k] = y + free * (7.8 * std::sin(x(k) / 23 + phase) + double(rng.whole(-1, 1)));
    }
    // Neighbours more than 3.3 px apart each give up half of the excess: 5.3 px apart, each moves
    // by 1. That may spoil the next pair, hence many passes, alternately from left and right. 3.3
    // px over 4 is about 40 degrees, under the walker's 54.
    for (int pass = 0; pass < 60; pass++)
      for (int k = 1; k < SAMPLES; k++) {
        int i = pass % 2 ? SAMPLES - k : k;
        double d = height[i] - height[i - 1], over = sign(d) * max(abs(d) - 3.3, 0) / 2;
        height[i] -= over, height[i - 1] += over;
      }

    std::vector<Vec2> outline{{0, height[0]}};
    for (int k = 0; k < SAMPLES; k++) outline.push_back({x(k), height[k]});
    outline.push_back({COLUMNS * TILE, height.back()});
    for (int i = COLUMNS - 1; i >= 0; i--)
      for (int side : {1, 0}) outline.push_back({(i + side) * TILE, (top[i] + 1) * TILE});
    outline.push_back(outline[0]);
    solid({Shape::chain(outline)});
    std::vector<Shape> fill;
    // The pieces begin 1 px under the line, so feet meet the line and not the seams between
    // pieces. bottom - 1 keeps a piece from turning inside out where the line dips below its row.
    for (int k = 0; k + 1 < SAMPLES; k++) {
      double bottom = (top[k / 8] + 1) * TILE, a = min(height[k] + 1, bottom - 1),
             b = min(height[k + 1] + 1, bottom - 1);
      fill.push_back(Shape::poly({{x(k), a}, {x(k + 1), b}, {x(k + 1), bottom}, {x(k), bottom}}));
    }
    solid(fill);
    for (int y = 5; y < 20; y++)
      for (int i = 0, from = -1; i <= COLUMNS; i++) {
        // The loop goes one column past the last, where rock is false, so a run that reaches the
        // right end is closed as well.
        bool rock = i < COLUMNS && y > top[i];
        if (rock && from < 0) from = i;
        if (!rock && from >= 0) {
          box(from * TILE, y * TILE, (i - from) * TILE, TILE);
          from = -1;
        }
      }
    // The walls reach 1920 px above row 0, far beyond the highest jump: 900 px/s against a pull of
    // 1500 rises 270 px.
    for (int y = -60; y < 20; y++)
      for (int x : {-96, COLUMNS * TILE}) box(x, y * TILE, 96, TILE);
  }
  bool amid(const Mover &m) const { return m.pos.x > 60 && m.pos.x < COLUMNS * TILE - 60; } // where no wall is

  Mover &walker(int kind) {
    return root.add<Mover>([&](Mover &m) {
      // Layer 2 is not in mask 1, so walkers left from earlier kinds or speeds do not get in the
      // way.
      m.layer = 2, m.mask = 1;
      if (kind == 0) m.snap = 14, m.steepest = deg(54);
      m.shapes = {kind == 0 ? Shape::poly({{-10, -15}, {10, -15}, {10, 12}, {7, 15}, {-7, 15}, {-10, 12}})
          : kind == 1       ? Shape::box(26, 18)
                            : Shape::box(60, 40)};
      m.pos = {300, height[70] - 80};
    });
  }
};
} // namespace

TEST_CASE("random jumps in random rooms meet no false wall, and end neither in the rock nor under it") {
  for (int seed = 1; seed <= 4; seed++) {
    Room room(seed);
    int in_rock = 0, under = 0, tripped = 0;
    for (int kind = 0; kind < 3; kind++) {
      Mover &m = room.walker(kind);
      for (int i = 0; i < 4000; i++) {
        if (i % 40 == 0) m.velocity.x = room.rng.real(-520, 520);
        if (m.on_floor && room.rng.chance(.03)) m.velocity.y = -room.rng.real(200, 900);
        m.velocity.y = min(m.velocity.y + 1500 * STEP, 760);
        double x = m.velocity.x;
        m.slide(STEP);
        if (m.on_wall) m.velocity.x = -x;
        tripped += m.on_wall && room.amid(m);
        in_rock += !m.fits({}, m.pos);
        // The index undoes x(): 300 gives (300 - 2) / 4 = 74.5, so sample 74. The clamp keeps it
        // valid even for a walker outside the room.
        under += m.pos.y > room.height[int(clamp((m.pos.x - 2) / 4, 0, SAMPLES - 1))] + 5;
      }
    }
    CAPTURE(seed);
    CHECK(tripped == 0);
    CHECK(in_rock == 0);
    CHECK(under == 0);
  }
}

TEST_CASE("a run through a natural room never loses the floor") {
  for (int seed = 1; seed <= 4; seed++) {
    Room room(seed);
    for (double speed : {230., 520., -230., -520.}) {
      Mover &m = room.walker(0);
      if (speed < 0) m.pos = {COLUMNS * TILE - 100, room.height[SAMPLES - 26] - 80};
      while (!m.on_floor) {
        m.velocity.y += 20;
        m.slide(STEP);
      }
      int air = 0, walls = 0;
      // velocity is set level before each step, so snap has to hold him to falling ground. The
      // first wall ends the loop, since a stuck walker would never leave the middle.
      while (room.amid(m) && !walls) {
        m.velocity = {speed, 0};
        m.slide(STEP);
        air += !m.on_floor, walls += m.on_wall && room.amid(m);
      }
      CAPTURE(seed);
      CAPTURE(speed);
      CHECK(air == 0);
      CHECK(walls == 0);
    }
  }
}
