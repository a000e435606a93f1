/*
 * Checks what the player sees laid over the game: colour grade, edges, flashes and darkness. Each
 * case makes its own App, then asks SCREEN_FX for nodes under the tree. Most checks read a number
 * by name from the grade's material after some steps, which needs no window; the last case draws
 * real pictures and measures their pixels. Options switched off in a case are switched on again
 * before it ends.
 */
#include "engine/app.hpp"
#include "engine/core/log.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/options.hpp"
#include <doctest/doctest.h>

TEST_CASE("a world's light") {
  App app;
  auto look = [](const char *world, bool indoors, const char *input) {
    return SCREEN_FX::grade(tree.root, world, indoors)->mat.num(input);
  };
  CHECK(look("myr", true, "vignette") == doctest::Approx(.5));
  CHECK(look("myr", false, "glow") == doctest::Approx(1.2));
  CHECK(look("verdant", false, "glow") == doctest::Approx(2.4));
  // A world without a grade of its own gets the one of station.
  CHECK(look("nowhere", false, "sat") == look("station", false, "sat"));
  std::vector<std::string> worlds = SCREEN_FX::graded_worlds();
  CHECK(worlds.size() > 80);
  for (const std::string &w : worlds) {
    CAPTURE(w);
    const Material &m = SCREEN_FX::grade(tree.root, w)->mat;
    // A value equals its own clamp only inside the range. A sat of 1.3 would be compared with
    // 1.15, so a failure prints the value beside the bound it broke.
    for (auto [input, least, most] : {std::tuple{"sat", .75, 1.15}, {"vignette", .3, .55}, {"glow", 1.1, 2.4}})
      CHECK(m.num(input) == doctest::Approx(clamp(m.num(input), least, most)));
  }

  Options::set_value("screen_fx", false);
  ScreenGrade &myr = *SCREEN_FX::grade(tree.root, "myr");
  // With the option off the grade is still made, only hidden, so it can come back; heat_haze gives
  // null instead.
  CHECK_FALSE(myr.visible);
  CHECK(!SCREEN_FX::heat_haze(tree.root, {0, 0, 9, 9}));
  Options::set_value("screen_fx", true);
  CHECK(myr.visible); // at once
}

TEST_CASE("the strongest claim on the screen's edges shows") {
  App app;
  ScreenGrade &g = *SCREEN_FX::grade(tree.root, "haven");
  struct Claim {
    const char *source;
    double red, amount, shown, at;
  };
  // Each row builds on the claims left by those before. The boss at .5 outdoes the moon at .3, and
  // an amount of 0 withdraws the claim, so the moon shows again. The fey at .3 only equals the
  // moon and does not replace it until the moon is gone. An amount of 4 is held to 1, and with no
  // claim left the edge is 0.
  for (const Claim &c : {Claim{"moon", .2, .3, .2, .3}, {"boss", .4, .5, .4, .5}, {"boss", .4, 0, .2, .3},
         {"fey", .6, .3, .2, .3}, {"moon", .2, 0, .6, .3}, {"fey", .6, 4, .6, 1}, {"fey", .6, 0, 0, 0}}) {
    CAPTURE(std::string(c.source));
    g.set_edge({c.red, 0, 0}, c.amount, c.source);
    CHECK(g.mat.num("edge_color") == doctest::Approx(c.shown));
    CHECK(g.mat.num("edge") == doctest::Approx(c.at));
  }
}

TEST_CASE("flashes, hurts and the drain of death come and go in held steps") {
  App app;
  ScreenGrade &g = *SCREEN_FX::grade(tree.root, "haven");
  // What an input shows over so many seconds, each value once.
  auto shown = [&](const char *input, double secs) {
    std::vector<int> percents;
    // Steps before it reads, so the list starts with the value after one frame. Only neighbours
    // are compared: a value that came back later would be listed again.
    for (int i = 0; i < secs * 60; i++) {
      app.steps(1);
      int v = int(std::lround(g.mat.num(input) * 100));
      if (percents.empty() || percents.back() != v) percents.push_back(v);
    }
    return percents;
  };
  using Steps = std::vector<int>;
  g.flash_screen({}, 1);
  CHECK(shown("flash", .3) == Steps{45, 30, 15, 0});
  now.scale = .05; // time stands still for a blow, the flash does not
  g.flash_screen({}, 1);
  g.hurt_flash(1);
  int frames = 0;
  while (g.flash > 0 && frames < 1000) tree.advance(STEP), frames++;
  // At scale .05, 20 frames hold a single step of game time, so a flash that ends sooner runs on
  // frames. The hurt at the edge does wait: it is still above .4 here and fades once the scale is
  // 1.
  CHECK(frames < 20);
  CHECK(g.mat.num("edge") > .4);
  now.scale = 1;
  CHECK(shown("edge", .5) == Steps{45, 30, 15, 0});

  Options::set_value("bright_flashes", false);
  g.flash_screen({}, 1.1);
  CHECK(shown("flash", .1) == Steps{0});
  Options::set_value("bright_flashes", true);

  g.drain(.9);
  // The held values are about 19 apart. The second call goes on from 66 and does not start over at
  // 105.
  CHECK(shown("sat", .5) == Steps{105, 86, 66});
  g.drain(9);
  CHECK(shown("sat", 1) == Steps{66, 47, 27, 8});
}

TEST_CASE("the air and the dark, as pictures") {
  App app{{.display = true}};
  // Without a window there is nothing to measure, and the case ends with no checks made.
  if (!screen::is_open()) return;
  std::vector<std::string> faults;
  // Any line logged from here on counts as a fault.
  log_sink = [&](const LogLine &line) { faults.push_back(line.text); };
  struct White : Node {
    void draw(Draw &d) override { d.rect({-2000, -2000, 4000, 4000}, {}); }
  };
  Node &room = tree.root.add<White>();
  room.add<Camera>([](Camera &c) { c.zoom = 2; });
  auto brightness = [&](double x, double y) { // of 16 pixels, in percent
    Image view = app.picture();
    Vec2 at = to_view({x, y});
    int sum = 0;
    // Takes every second pixel of a 7 by 7 patch, four by four. Red alone will do for a white
    // room, and dividing by 2.55 turns 255 into 100.
    for (int i = 0; i < 16; i++) sum += view.get(int(at.x) + i % 4 * 2, int(at.y) + i / 4 * 2).r;
    return int(std::lround(sum / 16. / 2.55));
  };
  Node &explorer = room.add<Node>();
  SCREEN_FX::Darkness &dark = SCREEN_FX::darkness(room, &explorer);
  Node &lamp = room.add<Node>([](Node &n) { n.pos = {250, 0}; });
  PFX::light(lamp, 16, "#ffffff", 1).scale = {2, 2};
  app.steps(1);
  CHECK(brightness(30, 0) == 100);
  CHECK(brightness(90, 0) > 35); // at the middle of its fall
  CHECK(brightness(90, 0) < 55);
  // 4 is the floor, as the dark is never fully black; the same number returns beyond the lamp's
  // reach and when the lamp is hidden.
  CHECK(brightness(160, 0) == 4);
  CHECK(brightness(250, 0) == 100);
  CHECK(brightness(250, 60) > 4); // lit further than the glow is seen
  CHECK(brightness(250, 75) == 4);
  dark.reach_mult = .5;
  lamp.visible = false;
  app.steps(1);
  // Half the reach brings the fall closer: 60 is now dimmer than 50 percent.
  CHECK(brightness(60, 0) < 50);
  CHECK(brightness(250, 0) == 4);
  dark.free();

  // These effects are only made and drawn once; the check is that nothing was logged meanwhile.
  SCREEN_FX::heat_haze(room, {0, 0, 50, 50});
  SCREEN_FX::caustics(room, {0, 0, 50, 50}, {});
  SCREEN_FX::reflection(room, {0, 0, 50, 50}, {});
  SCREEN_FX::lensing(room, 20);
  SCREEN_FX::grade(room, "space");
  app.steps(1);
  app.picture();
  CHECK(faults == std::vector<std::string>{});
  // The sink refers to the local list, which is destroyed before the App, so it must be taken away
  // first.
  log_sink = nullptr;
}
