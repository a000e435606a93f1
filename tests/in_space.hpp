// For tests of what flies.
#pragma once
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "tests/started.hpp"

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
    sector()->put_ship(at);
    ship->turn = turn;
  }
};
