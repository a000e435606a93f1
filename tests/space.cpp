#include "game/services/goods.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

// A star system of its own, with the ship in its middle.
struct InSpace : Started {
  PlayerShip *ship = nullptr;
  explicit InSpace(const char *system = "{}") {
    GameState::current_system = "threshold";
    fly(system);
    place({});
    app.steps(2);
  }
  void fly(const char *system) {
    Value document = json(system);
    tree.change([=] {
      GameState::current_scene = GameState::SPACE_SCENE;
      return make<Sector>([&](Sector &s) { s.system = document; });
    });
    app.steps(2);
    ship = player_ship();
  }
  void place(Vec2 at, double turn = 0) {
    ship->jump_to(at);
    ship->turn = turn;
    ship->velocity = {};
  }
};

struct Target : SpaceBody {
  std::vector<double> hits;
  Target() { shapes = {Shape::circle(10)}; }
  void enter() override { foes.join(*this); }
  void take_damage(double amount, const std::string &, Vec2) override { hits.push_back(amount); }
};

TEST_CASE("the ship answers in the step in which a key goes down, and drifts on when it is let go") {
  InSpace s;
  s.app.hold("move_right");
  s.app.hold("move_up");
  s.app.steps(1);
  CHECK(s.ship->turn == doctest::Approx(s.ship->stats.turn * STEP));
  CHECK(s.ship->velocity.length() == doctest::Approx(s.ship->stats.thrust * STEP));
  CHECK(s.ship->thrusts());
  s.app.release("move_right");
  s.app.run(3);
  CHECK(s.ship->velocity.length() == doctest::Approx(s.ship->stats.max_speed));
  s.app.hold("boost");
  s.app.run(1);
  CHECK(s.ship->velocity.length() > 1.4 * s.ship->stats.max_speed);
  s.app.release("boost");
  s.app.release("move_up");
  s.app.run(2);
  CHECK(s.ship->velocity.length() > .7 * s.ship->stats.max_speed);
}

TEST_CASE("one flies to a place, hails it and lands") {
  InSpace s(R"({"locations": [{"id": "haven", "name": "Haven", "kind": "planet", "pos": [900, 0], "radius": 100,
    "services": ["land"], "level": "haven_port"}]})");
  s.app.press("interact");
  CHECK(!tree.paused);
  s.app.hold("move_up");
  for (int i = 0; i < 600 && s.ship->pos.x < 600; i++) s.app.steps(1);
  s.app.release("move_up");
  s.app.press("interact");
  CHECK(tree.paused);
  s.app.press("ui_accept"); // into the page, then its one button
  s.app.press("ui_accept");
  CHECK(!tree.paused);
  s.app.press("interact"); // the way down has begun
  CHECK(!tree.paused);
  s.app.run(2);
  CHECK(GameState::on_foot());
  CHECK(GameState::current_level == "haven_port");
}

TEST_CASE("a shot strikes the first on its way, and a piercing one each of them once") {
  for (bool pierce : {false, true}) {
    CAPTURE(pierce);
    InSpace s;
    std::vector<Target *> row;
    for (double x : {200, 260}) row.push_back(&sector()->add<Target>([&](Target &t) { t.pos = {x, 0}; }));
    shoot(*sector(), {}, {1800, 0}, {.damage = 7, .pierce = pierce});
    s.app.run(.5);
    CHECK(row[0]->hits == std::vector<double>{7});
    CHECK(row[1]->hits.size() == pierce);
  }
}
