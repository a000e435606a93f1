#include "engine/app.hpp"
#include "game/fx/fx.hpp"
#include <doctest/doctest.h>

namespace {
// What a pen leaves on a few pixels round the node's origin: '#' once, '2' where something is covered twice.
std::string penned(const std::function<void(const Pen &)> &f, Rect part = {-4, -3, 8, 6}) {
  App app;
  Node &scene = tree.root.add<Node>();
  fx(scene, {100, 100}, {}, [&](Pen &p, double) { f(p); });
  app.steps(1);
  std::string out;
  for (int y = 0; y < part.h; y++, out += '\n')
    for (int x = 0; x < part.w; x++) {
      int times = 0;
      for (const Drawn &d : app.drawn()) times += d.bounds.has(part.at() + Vec2{100.5 + x, 100.5 + y});
      out += ".#2345678"[min(times, 8)];
    }
  return "\n" + out;
}
} // namespace

TEST_CASE("a pen's shapes in whole pixels") {
  struct Case {
    const char *what;
    std::function<void(const Pen &)> draw;
    const char *shows;
  };
  auto left = [](Pen p) {
    p.dir = -1;
    return p;
  };
  std::vector<Vec2> hook{{-3, -2}, {3, -2}, {3, 2}};
  for (const Case &c : {
         Case{"a bent band covers nothing twice",
           [&](const Pen &p) {
             p.path(hook, {1, 1, 1, .5}, 2);
           },
           R"(
.#######
.#######
......##
......##
......##
........
)"},
         {"facing left it is the same, mirrored",
           [&](const Pen &p) {
             left(p).path(hook, {1, 1, 1, .5}, 2);
           },
           R"(
#######.
#######.
##......
##......
##......
........
)"},
         {"small discs are round between pixels too",
           [](const Pen &p) {
             p.disc({.4, -.3}, 2, {});
           },
           R"(
........
...##...
..####..
..####..
...##...
........
)"},
         {"blocks of two",
           [](Pen p) {
             p.grid = 2;
             p.line({-3, -2}, {3, 1}, {});
           },
           R"(
........
####....
####....
....####
....####
........
)"},
         {"turned in its own frame, then mirrored",
           [&](const Pen &p) {
             left(p).turned({}, PI / 2).rect({1, -1, 2, 1}, {});
           },
           R"(
........
........
........
........
...#....
...#....
)"},
         {"what stays in the room is neither moved nor mirrored",
           [&](const Pen &p) {
             Pen q = left(p);
             q.at = {3, 3};
             q.room({99, 99}).rect({0, 0, 3, 1}, {});
           },
           R"(
........
........
...###..
........
........
........
)"},
       }) {
    INFO(c.what);
    CHECK(penned(c.draw) == c.shows);
  }
}

TEST_CASE("a hit flash whitens a figure, but not what is drawn raw") {
  App app;
  fx(tree.root.add<Node>(), {}, {}, [](Pen &p, double) {
    p.flash = true;
    p.rect({0, 0, 1, 1}, {"#ff0000", .5}).raw().rect({0, 0, 1, 1}, "#ff0000");
  });
  app.steps(1);
  REQUIRE(app.drawn().size() == 2);
  CHECK(app.drawn()[0].color == Color{1, 1, 1, .5});
  CHECK(app.drawn()[1].color == Color("#ff0000"));
}

TEST_CASE("an effect ends after its life, on the clock it goes by") {
  App app;
  Node &scene = tree.root.add<Node>();
  now.scale = .5;
  fx(scene, {}, {.life = .5}, [](Pen &, double) {});
  fx(scene, {}, {.life = .5, .real = true}, [](Pen &, double) {});
  fx(scene, {}, {}, [](Pen &, double) {});
  app.run(.6);
  CHECK(scene.children().size() == 2);
  app.run(.6);
  CHECK(scene.children().size() == 1);
}
