// What moves by itself in rooms, carries people or strikes them.
#include "game/side/room/strike.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("a blow meets by the middle or by any part, flings, and may strike one just struck") {
  Bench b({"            ", "            ", "############"});
  Vec2 at = b.player(5, 1).explorer->pos;
  Creature &mite = *spawn(*b.level, "crawler", at);
  mite.hp = mite.max_hp = 20;
  Shape beside = Shape::box(10, 10, {-14, 0}); // reaches his shoulder, not his middle
  CHECK(strike(beside, at, {.creature = 3}) == 0);
  CHECK(strike(beside, at, {.creature = 3, .touch = true, .fling = {200, -300}}) == 1);
  CHECK(b.explorer->velocity == Vec2{200, -300});
  CHECK(b.explorer->health == 5);
  CHECK(mite.hp == 17);
  strike(beside, at, {.creature = 3, .touch = true});
  CHECK(mite.hp == 17); // a hazard spares it for a while
  strike(beside, at, {.creature = 3, .touch = true, .anew = true});
  CHECK(mite.hp == 14);
}

TEST_CASE("a cycle that rests without end goes on when it is started") {
  double secs[] = {INFINITY, 2, 1};
  Cycle c{secs};
  auto high = [&] { return c.between({0, 0, 10}); };
  for (int i = 0; i < 100; i++) CHECK(!c.step(.1));
  CHECK(high() == 0);
  CHECK(c.start());
  CHECK(!c.start());
  CHECK(c.step(.1));
  CHECK(!c.start()); // under way
  c.step(.9);
  CHECK(high() == doctest::Approx(5));
  c.step(2);
  CHECK(c.at == 2);
  c.step(1);
  CHECK(c.at == 0);
  CHECK(high() == 0);
}
