#include "game/fx/effects.hpp"
#include "engine/app.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/options.hpp"
#include "game/side/player.hpp"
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

// A scene with a camera that shakes.
struct Scene {
  App app;
  Node &node = tree.root.add<Node>();
  Camera &camera = node.add<Camera>();
  SHAKE::Shake &shake = SHAKE::attach(camera);
  Scene() { tree.scene = &node; }
  ~Scene() {
    Options::set_value("particles", "high");
    Options::set_value("screen_shake", true);
  }
  template <class T> std::vector<T *> all(Node *under = nullptr) {
    std::vector<T *> found;
    for (Node *n : (under ? under : &node)->children()) {
      if (T *t = as<T>(n); t && !n->freed()) found.push_back(t);
      for (T *t : all<T>(n)) found.push_back(t);
    }
    return found;
  }
};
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

TEST_CASE("the player's setting thins all particles out") {
  Scene s;
  struct Case {
    const char *setting;
    int wanted, made;
  };
  for (const Case &c : {Case{"high", 8, 8}, {"low", 8, 4}, {"low", 1, 1}}) {
    Options::set_value("particles", c.setting);
    CHECK(PFX::emitter(s.node, {}, {.amount = c.wanted}).row.amount == c.made);
  }
  Options::set_value("particles", "off");
  Emitter &still = PFX::emitter(s.node, {}, {.preprocess = 1});
  s.app.run(.5);
  CHECK(!still.visible);
  CHECK(still.living() == 0);
  CHECK(!PFX::burst(s.node, {}, {}));
  CHECK(!PFX::light(s.node, 20, {}).visible);
}

TEST_CASE("a burst ends by itself, and comes only where something still is") {
  Scene s;
  Node &gone = s.node.add<Node>();
  gone.free();
  CHECK(!PFX::burst(gone, {}, {}));
  auto loose = make<Node>();
  CHECK(!PFX::burst(*loose, {}, {}));
  PFX::sparks(s.node, {}, "#ff0000");
  CHECK(s.all<Emitter>().size() == 1);
  s.app.run(.5);
  CHECK(s.all<Emitter>().empty());
}

TEST_CASE("glows are enlarged by whole factors") {
  Scene s;
  struct Case {
    int radius, picture, times;
  };
  for (const Case &c : {Case{10, 8, 1}, {24, 16, 2}, {44, 32, 1}, {45, 64, 1}, {96, 64, 2}}) {
    PFX::Light &l = PFX::light(s.node, c.radius, {});
    CHECK(l.tex.w() == 2 * c.picture);
    CHECK(l.scale.x == c.times);
  }
}

TEST_CASE("the camera trembles and jolts, no more than it may, and comes to rest") {
  Scene s;
  SHAKE::kick(.6);
  SHAKE::kick(.6);
  CHECK(s.shake._trauma == 1);
  SHAKE::punch({0, 3}, 4);
  SHAKE::punch({1, 0}, 3);
  CHECK(s.shake._punch == Vec2{0, 4});
  SHAKE::punch({1, 0}, 20);
  CHECK(s.shake._punch == Vec2{9, 0});
  s.app.steps(1);
  CHECK(s.camera.shake != Vec2{});
  s.app.run(.6);
  CHECK(s.camera.shake == Vec2{});

  Options::set_value("screen_shake", false);
  SHAKE::kick(1);
  SHAKE::punch({1, 0});
  SHAKE::hit_stop();
  CHECK(s.shake._trauma == 0);
  CHECK(s.shake._punch == Vec2{});
  CHECK(now.scale == 1);
}

TEST_CASE("a hit stop ends in real time, and leaves other slow motion alone") {
  Scene s;
  SHAKE::hit_stop(.1);
  CHECK(now.scale == SHAKE::STOP_SCALE);
  tree.paused = true;
  s.app.run(.2);
  CHECK(now.scale == 1);
  SHAKE::hit_stop(.1);
  now.scale = .5;
  s.app.run(.2);
  CHECK(now.scale == .5);
  SHAKE::hit_stop(.1);
  CHECK(now.scale == .5);
}

TEST_CASE("a blast shakes a camera that is near") {
  struct Case {
    double size, away, kick;
  };
  for (const Case &c : {Case{19, 0, 0}, {32, 250, .2}, {32, 550, .1}, {32, 850, 0}, {200, 0, .7}}) {
    Scene s;
    explosion({c.away, 0}, c.size);
    CHECK(s.shake._trauma == doctest::Approx(c.kick));
    s.app.run(4);
    CHECK(s.node.children().size() == 1); // the camera
  }
}

TEST_CASE("a cue does all that its row says; what is heard and felt, only near the player") {
  Scene s;
  const Cue cue{.sparks = {5, 100, 0, "#ff0000"}, .dust = {6, 40}, .boom = {5}, .kick = .3, .stop = .1, .near = 500};
  Player &p = s.node.add<Player>();
  players.join(p);
  for (double away : {600., 400.}) {
    p.pos = {away, 0};
    play(cue, {}, "#00ff00");
    auto made = s.all<Emitter>();
    REQUIRE(made.size() == 2);
    CHECK(made[0]->row.amount == 5);
    CHECK(made[0]->row.colors[2] == Color("#ff0000"));
    CHECK(made[1]->row.colors[0] == Color{"#00ff00", .85});
    CHECK(s.shake._trauma == (away < 500 ? .3 : 0));
    CHECK(now.scale == (away < 500 ? SHAKE::STOP_SCALE : 1));
    s.app.run(1);
  }
}
