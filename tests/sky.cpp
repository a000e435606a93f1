/*
 * Checks what a sun does to a ship and how structures, queues and the sky are drawn. Scenes are
 * built from short JSON texts and stepped by a fixed number of frames, while the pictures of
 * structures need no scene. The sky case works on shared state, so it sets the system before
 * flying and switches keeps_drawn off again.
 */
#include "game/fx/pix.hpp"
#include "game/services/planes.hpp"
#include "game/space/places/structure.hpp"
#include "game/space/sky/star.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

TEST_CASE("a sun burns whoever comes near, most at its surface") {
  // The heat ends between 1.89 and 1.91 radii, so 378 burns and 382 doesn't for this sun of 200.
  // Below its surface it burns no more than there.
  struct {
    double at, burns; // radii from its middle; each half second
  } cases[] = {{.5, 29.9}, {1, 29.9}, {1.45, 10.4}, {1.89, 3.9}, {1.91, 0}, {4, 0}};
  for (auto &c : cases) {
    CAPTURE(c.at);
    InSpace s(R"({"stars": {"center": [0, 0], "period": 0, "single": {"radius": 200}}})");
    CHECK(stars.first()->pos == Vec2{});
    s.place({200 * c.at, 0});
    double before = s.ship->shield + s.ship->hull();
    s.app.steps(30);
    CHECK(before - s.ship->shield - s.ship->hull() == doctest::Approx(c.burns).epsilon(.02));
    CHECK((std::count(s.said.begin(), s.said.end(), "Hull temperature critical!") > 0) == (c.burns > 0));
  }
}

TEST_CASE("the pictures of stations and wrecks tell all apart that should differ") {
  auto info = [](const char *look, const char *type, const char *id) {
    return Value::dict({{"look", look}, {"type", type}, {"id", id}, {"kind", "station"}, {"color", "#9ab0c8"}});
  };
  auto same = [](const Texture &a, const Texture &b) { return a.image() == b.image(); };
  const char *hulks[] = {"watch_wreckage", "shoal_hauler_wreck", "drifting_freighter", "another"};
  for (const char *a : hulks)
    for (const char *b : hulks)
      CHECK(same(structure_picture(info("hulk", a, ""), 60), structure_picture(info("hulk", b, ""), 60)) == (a == b));

  // A ring with three spokes is another one after a quarter turn.
  for (int i = 0; i < 60; i++) {
    std::string id = format("port %d", {i});
    if (hash(id) % 4 != 1) continue;
    Value port = info("ring", "", id.c_str());
    CHECK(!same(structure_picture(port, 60, -1, 0), structure_picture(port, 60, -1, 8)));
  }

  // Each is bright where the sun stands.
  for (const char *look : {"ring", "post", "rockfort", "hulk"}) {
    CAPTURE(look);
    // Pixels right of the middle add their light and those to the left subtract it, so evenly lit
    // halves cancel out.
    auto right = [&](int light) {
      const Image i = structure_picture(info(look, "", ""), 60, light).image();
      double sum = 0;
      for (int y = 0; y < i.h; y++)
        for (int x = 0; x < i.w; x++) sum += (i.get(x, y).r + i.get(x, y).g) * sign(x - i.w / 2);
      return sum;
    };
    CHECK(right(0) > right(8));
  }
}

TEST_CASE("the ships that wait at a port move up without a jump") {
  InSpace s(R"({"locations": [{"id": "port", "kind": "station", "pos": [300, 0], "radius": 100, "queue": 35}]})");
  std::vector<Vec2> was;
  for (int i = 0; i < 15 * 60; i++) {
    std::vector<Vec2> is;
    for (Node *child : sector()->place("port")->children())
      for (Node *ship : child->children())
        if (ship->visible && ship->tint.a > .1) is.push_back(ship->pos);
    REQUIRE(is.size() >= 6);
    for (Vec2 p : is) {
      // Positions carry no identity, so each is matched with the nearest one of the step before.
      // The very first step has nothing to compare with and counts as unmoved.
      double moved = was.empty() ? 0 : 1e9;
      for (Vec2 q : was) moved = min(moved, distance(p, q));
      if (p.length() < 400) REQUIRE(moved < 5); // further out the next one appears
    }
    was = is;
    s.app.steps(1);
  }
}

TEST_CASE("a system has the same sky on every visit") {
  auto sky = [](const char *system) {
    InSpace s;
    GameState::current_system = system;
    s.fly("{}");
    s.app.steps(10);
    // Pictures still in the making could be missing from the drawn list, which would make two
    // visits differ by chance.
    PIX::wait_for_jobs();
    screen::keeps_drawn = true;
    screen::draw(false);
    std::vector<Rect> all;
    for (const Drawn &d : screen::drawn())
      if (d.plane == Plane::SKY) all.push_back(d.bounds);
    screen::keeps_drawn = false;
    return all;
  };
  // Without this, two empty skies would pass as the same.
  CHECK(sky("threshold").size() > 100);
  CHECK(sky("threshold") == sky("threshold"));
  CHECK(sky("threshold") != sky("hoar"));
}
