/*
 * Checks what liquids do in a side room: where they lie and pour, how they freeze and melt, whom
 * they burn and what the explorer knows of them. Each test draws its room as rows of text, where ~
 * is the liquid named by "liquid:" and L is lava. Pools::crossed finds the surface between two
 * points and also serves as the test for ice, as a frozen surface is not crossed.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/shots/shot.hpp"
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
  // An E amid the pool is as wet as its neighbours, one in the open is dry. The lone L under rock
  // pours and has no surface.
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
  // The cell begins at y 64 but its surface lies lower, between 66 and 72: the steps just above
  // and just below miss it.
  CHECK(p.crossed({48, 66}, {48, 72}) == &p.cells.at(1, 2));
  CHECK(!p.crossed({48, 72}, {48, 78}));
  CHECK(!p.crossed({48, 60}, {48, 66}));
}

TEST_CASE("a frozen pool carries the explorer until it melts") {
  Bench b({"#       #", "#       #", "#       #", "##~~~~~##", "##~~~~~##", "#########"});
  Pools &p = *pools.first();
  CHECK(!p.freeze({4 * 32, 32}));
  b.explorer->jump_to({144, 96 + 10 - 15}); // to his ankles in it
  CHECK(p.freeze(Cell{4, 3}.centre()));
  CHECK(!p.crossed({130, 97}, {130, 104})); // under ice
  b.run(3);
  CHECK(b.explorer->on_floor);
  CHECK(b.explorer->pos.y < 96);
  b.player(4, 2).run(300);
  CHECK(b.explorer->on_floor);
  CHECK(b.explorer->pos.y < 96);
  // The first ice is 303 steps old by now and would not last through the next 600. Freezing again
  // starts its time anew, and it is gone within 700.
  CHECK(p.freeze(Cell{4, 3}.centre())); // anew
  b.run(600);
  CHECK(b.explorer->on_floor);
  b.run(100);
  CHECK(b.explorer->pos.y > 100);
}

TEST_CASE("cold shots freeze a pool from above, and fly along in it") {
  Bench b({"#       #", "#       #", "#       #", "##~~~~~##", "##~~~~~##", "#########"}, "liquid: spring");
  auto frozen = [] { return !pools.first()->crossed({112, 97}, {112, 104}); };
  const ShotSpec frost{.lifetime = 1, .effect = "freeze"};
  // These start at y 112, already in the pool, and go along, up and down. None may freeze it, not
  // even the one that leaves through the surface; the shot after them comes from above.
  for (Vec2 way : {Vec2{300, 0}, {0, -300}, {200, 200}}) {
    fire(*b.level, {90, 3 * TILE + 16}, way, frost);
    b.run(20);
    CHECK(!frozen());
  }
  fire(*b.level, {100, 2 * TILE}, {200, 200}, frost);
  b.run(20);
  CHECK(frozen());
}

TEST_CASE("liquids burn who stands in them, unless they are harmless or he wears the suit") {
  struct Case {
    const char *liquid, *gear;
    char cell;
    int lost;        // by the explorer, in two seconds
    double creature; // at once
  };
  // The suit spares the explorer in silt but not in lava, and does nothing for the creature beside
  // him.
  for (const Case &c : {Case{"spring", "", '~', 0, 0}, {"silt", "", '~', 2, 1}, {"silt", "hazard_suit", '~', 0, 1},
         {"spring", "hazard_suit", 'L', 2, 3}}) {
    CAPTURE(c.liquid);
    CAPTURE(c.cell);
    std::string pool = "##" + std::string(7, c.cell) + "##";
    Bench b({"#         #", "#         #", pool, pool, "###########"}, format("liquid: %s", {c.liquid}));
    GameState::gear.set(c.gear, true);
    Creature &mite = *spawn(*b.level, "crawler", Cell{7, 3}.foot() - Vec2{0, 9});
    mite.hp = 9;
    b.player(3, 3).run(1);
    CHECK(9 - mite.hp == c.creature);
    mite.free();
    // He is put back before each step, so that he stays in the liquid for the whole count. The
    // creature is gone by then and cannot add to his losses.
    for (int i = 0; i < 120; i++) b.player(3, 3).run(1);
    CHECK(b.explorer->max_health - b.explorer->health == c.lost);
  }
}

TEST_CASE("the explorer knows what he swims in") {
  Bench b({"#     #     #", "#     #     #", "#~~~~~#     #", "#~~~LL#     #", "#############"}, "liquid: sea");
  // Cells 4, 2 and 4, 3 share a column, yet the lower is lava; 8, 3 is as deep as the pool but
  // dry.
  for (auto [x, y, kind] :
    {std::tuple{2, 0, ""}, {2, 2, "sea"}, {2, 3, "sea"}, {8, 3, ""}, {4, 2, "sea"}, {4, 3, "lava"}}) {
    CAPTURE(x);
    CAPTURE(y);
    b.player(x, y).run(1);
    CHECK(b.explorer->liquid_kind() == kind);
  }
}
