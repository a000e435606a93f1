#include "game/services/audio.hpp"
#include "game/services/goods.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/drift/raiders.hpp"
#include "game/space/ships/foe.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

TEST_CASE("a raider fights whoever comes near its home, and nobody else") {
  struct Case {
    const char *what;
    Vec2 raider, home;
    bool fights;
  };
  for (Case c : {Case{"near", {420, 0}, {420, 0}, true}, {"too far away", {1100, 0}, {1500, 0}, false},
         {"lured too far from home", {420, 0}, {2400, 0}, false}}) {
    CAPTURE(c.what);
    InSpace s;
    add_foe(*sector(), "raider_skiff", c.home, 600, c.raider);
    bool struck = false;
    for (int i = 0; i < 900 && !struck; i++) {
      s.app.steps(1);
      struck = s.ship->shield < s.ship->stats.shield;
    }
    CHECK(struck == c.fights);
  }
}

TEST_CASE(
  "a raider's shield holds first, then its hull; its own side can't hurt it; what it leaves comes to the ship") {
  InSpace s;
  int fallen = 0;
  Foe &foe = *add_foe(*sector(), "raider_corsair", {5000, 0}, 100, {200, 0});
  foe.destroyed.on(*sector(), [&] { fallen++; });
  foe.take_damage(30, "player", {190, 0});
  foe.take_damage(30, "player", {190, 0});
  foe.take_damage(999, "rustfang", {190, 0});
  CHECK(foe.shield == 0);
  CHECK(foe.hull == 170 - 20);
  foe.take_damage(150, "player", {190, 0});
  CHECK(fallen == 1);
  CHECK(GameState::pilot_kills == 1);
  s.app.run(3);
  CHECK(GameState::credits > 150);
  CHECK(GameState::scrap >= 2);
}

TEST_CASE("a full tank leaves a fuel cell where it is, until there is room") {
  InSpace s;
  GameState::fuel = GameState::fuel_capacity();
  drop_loot(*sector(), {20, 0}, "fuel");
  s.app.run(.2);
  CHECK(loot.size() == 1);
  GameState::fuel--;
  s.app.run(.2);
  CHECK(loot.size() == 0);
  CHECK(GameState::fuel == GameState::fuel_capacity());
}

TEST_CASE("a zone fills up again, but not while somebody is near") {
  InSpace s(R"({"spawn_zones": [{"center": [3000, 0], "radius": 300, "types": ["shoal_krill"], "count": 2,
    "respawn": 5}]})");
  REQUIRE(foes.size() == 2);
  s.place({2000, 0});
  for (SpaceBody *f : foes) f->take_damage(999, "player", {});
  s.app.run(8);
  CHECK(foes.size() == 0);
  s.place({-2000, 0});
  s.app.run(3);
  CHECK(foes.size() == 1);
  s.app.run(6);
  CHECK(foes.size() == 2);
}

TEST_CASE("raiders tear a ship out of its split cruise, and the fight's music ends with them") {
  InSpace s;
  Audio::start();
  s.fly(R"({"music": "threshold"})");
  REQUIRE(s.ship->start_split());
  s.app.run(2);
  REQUIRE(s.ship->split == PlayerShip::CRUISING);
  interdict(json(R"({"types": ["raider_brute"], "count": [4]})"));
  CHECK(!s.ship->split);
  CHECK(foes.size() == 4);
  for (SpaceBody *f : foes) {
    CHECK(distance(f->pos, s.ship->pos) == doctest::Approx(750).epsilon(.15));
    CHECK(abs(turn_between(f->turn, angle(s.ship->pos - f->pos))) < .01);
  }
  CHECK(Audio::current_music == "skirmish");
  for (SpaceBody *f : foes) f->take_damage(999, "player", {});
  s.app.run(6);
  CHECK(Audio::current_music == "threshold");
}
