#include "game/side/liquid.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("pools: what is wet, where its surface is, and where it pours") {
  Bench b({"#          #", "#          #", "#~~~###  E##", "#~E~#L  ####", "#~~~#########", "#############"},
    "liquid: spring");
  const Pools &p = *pools.first();
  struct Case {
    Cell at;
    const char *liquid;
    bool surface, falling, top;
  };
  for (Case c : {Case{{1, 2}, "spring", true, false, true}, {{2, 3}, "spring", false, false, false},
         {{5, 3}, "lava", false, true, false}, {{8, 3}, "", false, false, false}, {{9, 2}, "", false, false, false}}) {
    const Pool &cell = p.cells.at(c.at);
    CAPTURE(c.at.x);
    CAPTURE(c.at.y);
    CHECK((cell.liquid ? cell.liquid->key : "") == std::string(c.liquid));
    CHECK(cell.surface == c.surface);
    CHECK(cell.falling == c.falling);
    CHECK(cell.top == c.top);
  }
  CHECK(p.crossed({48, 66}, {48, 72}) == &p.cells.at(1, 2));
  CHECK(!p.crossed({48, 72}, {48, 78}));
  CHECK(!p.crossed({48, 60}, {48, 66}));
}

TEST_CASE("a frozen pool carries the explorer until it melts") {
  Bench b({"#       #", "#       #", "#       #", "##~~~~~##", "##~~~~~##", "#########"});
  Pools &p = *pools.first();
  CHECK(!p.freeze({4 * 32, 32}));
  CHECK(p.freeze(Cell{4, 3}.centre()));
  CHECK(!p.crossed({130, 97}, {130, 104})); // under ice
  b.player(4, 2).run(300);
  CHECK(b.explorer->on_floor);
  CHECK(b.explorer->pos.y < 96);
  CHECK(p.freeze(Cell{4, 3}.centre())); // anew
  b.run(600);
  CHECK(b.explorer->on_floor);
  b.run(100);
  CHECK(b.explorer->pos.y > 100);
}
