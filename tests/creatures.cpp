// Creatures of every kind.
#include "game/side/enemies/creature.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("A crawler turns at walls and ledges, braces before it rushes, and turns on who hits it") {
  Bench b({"#                  #", "#                  #", "#   #####          #", "#                  #",
    "####################"});
  b.player(17, 0);
  Creature &c = *spawn(*b.level, "crawler", Cell{6, 1}.foot() - Vec2{0, 9});
  double left = 1e9, right = 0;
  for (int i = 0; i < 400; i++) {
    b.run(1);
    left = min(left, c.pos.x), right = max(right, c.pos.x);
    REQUIRE(c.pos.y < Cell{0, 2}.centre().y);
  }
  CHECK(right - left > 90); // it walks its whole ledge

  Creature &d = *spawn(*b.level, "crawler", Cell{12, 3}.foot() - Vec2{0, 9});
  b.player(9, 3).run(4);
  CHECK(d._brace > 0);
  b.run(30);
  CHECK(abs(d.velocity.x) == doctest::Approx(102));
  d._riled = 0, d.direction = 1;
  d.take_hit({.at = d.pos, .velocity = {300, 0}});
  CHECK(d.direction == -1);
  d.take_hit({.at = d.pos, .velocity = {300, 0}});
  CHECK(d.hp <= 0);
}
