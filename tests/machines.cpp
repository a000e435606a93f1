// What moves by itself in rooms, carries people or strikes them.
#include "game/services/goods.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/machines/waters.hpp"
#include "tests/trials.hpp"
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

TEST_CASE("a balloon carries up whoever loosens its brake, and is reeled in again") {
  Trial t("graupel_balloons");
  Body &basket = *machines.first()->body;
  double moored = basket.pos.y;
  t.player(9, 16).run(20);
  CHECK(strike(Cell{7, 17}.centre()) == 1); // its winch
  t.run(2);
  CHECK(rides(basket));
  t.until([&] { return !working("balloons", {}); });
  CHECK(rides(basket));
  CHECK(t.explorer->pos.y < 11 * TILE);
  t.hold("move_right").press("jump").run(60).release("move_right");
  CHECK(t.explorer->pos.x > 13 * TILE);
  CHECK(t.explorer->on_floor);
  t.until([&] { return basket.pos.y == moored; });
  machines.first()->use();
  t.run(2);
  CHECK(working("balloons", {}));
}

TEST_CASE("jets burn who stands in them, in turns, and frost puts one out") {
  Trial t("cinder_jets");
  auto burns = [&] { return working("jets", t.explorer->pos, 20) != nullptr; };
  t.player(6, 11);
  t.until([&] { return burns(); }).run(2);
  CHECK(t.explorer->health == 4);
  t.run(30);
  CHECK(t.explorer->health == 4);
  t.until([&] { return !burns(); });
  Ref<Shot> frost = fire(*t.level, t.explorer->pos, {10, 0}, {.effect = "freeze"});
  t.run(2);
  CHECK(!frost);
}

TEST_CASE("the tide draws back, comes up, carries a swimmer along and drains away") {
  Trial t("brinefall_tide");
  Waters &sea = *waters.first();
  double low = sea.y;
  CHECK(low == 12 * TILE + 4);
  t.player(14, 13).run(5);
  CHECK(t.explorer->liquid_kind() == "acid");
  t.until([&] { return sea.phase() == "tell"_s; }).run(50);
  CHECK(sea.y > low + 10);
  double x = t.explorer->pos.x;
  t.until([&] { return sea.phase() == "rise"_s; }).run(60);
  CHECK(t.explorer->pos.x < x - 50);
  t.until([&] { return sea.phase() == "high"_s; });
  CHECK(sea.y == doctest::Approx(7 * TILE + 4));
  t.until([&] { return sea.phase() == "low"_s; });
  CHECK(sea.y == doctest::Approx(low));
}

TEST_CASE("open water is found where it is wide and deep enough") {
  struct Case {
    int cells;
    double deep;
    std::vector<std::pair<int, int>> found; // columns
  };
  Bench pool(
    {"#          #", "#          #", "#~~~~#~~~~~#", "#~####~~~~~#", "#######~~~##", "############"}, "liquid: spring");
  Bench *room = &pool;
  auto check = [&](const Case &c) {
    CAPTURE(c.cells);
    CAPTURE(c.deep);
    std::vector<std::pair<int, int>> found;
    for (const Surface &s : surfaces(*room->level, c.cells, c.deep))
      found.push_back({int(s.left / TILE), int(s.right / TILE)});
    CHECK(found == c.found);
  };
  for (const Case &c : {Case{1, 0, {{1, 5}, {6, 11}}}, {5, 0, {{6, 11}}}, {1, 70, {{7, 10}}}, {4, 70, {}}}) check(c);
  Trial bog("fenmark_bog");
  room = &bog;
  for (const Case &c : {Case{1, 0, {{6, 18}}}, {1, 200, {}}}) check(c);
  CHECK(surfaces(*bog.level)[0].look == "bog");
}

TEST_CASE("a cable catches who jumps onto it, and brings him across") {
  Trial t("haven_zip");
  t.player(4, 7).hold("move_right").hold("jump");
  t.until([&] { return t.explorer->is_zipping(); }, 1);
  t.until([&] { return t.explorer->pos.x > 21 * TILE && t.explorer->on_floor; }, 6);
  CHECK(t.explorer->health == 5);
}

TEST_CASE("whoever swings on a rope flies on from it") {
  Trial t("verdant_strands");
  t.explorer->jump_to(Cell{10, 6}.centre() + Vec2{-6, 16});
  t.run(3).hold("move_right");
  CHECK(t.explorer->is_hooked());
  t.until([&] { return t.explorer->pos.x > 11.5 * TILE && t.explorer->velocity.x > 120; }, 12);
  t.press("jump").run(20);
  CHECK(!t.explorer->is_hooked());
  CHECK(t.explorer->pos.x > 13 * TILE);
}

TEST_CASE("a lift leaves with its rider, is ambushed half way, and comes when it is called") {
  Trial t("haven_lift");
  Machine &car = *machines.first();
  GameState::god_mode = true;
  t.player(11, 17).run(30);
  CHECK(!car.works());
  t.run(15);
  CHECK(car.works());
  t.until([&] { return !car.works(); }, 5);
  CHECK(t.said.back().starts_with("The car lurches"));
  CHECK(enemy.size() == 0);
  for (int wave : {3, 1}) {
    t.until([&] { return enemy.size() > 0; }, 3);
    CHECK(int(enemy.size()) == wave);
    for (Creature *c : enemy) c->_damage(1000);
    t.run(2);
  }
  t.until([&] { return car.heart({}).y == 7 * TILE; }, 6);
  CHECK(rides(*car.body));
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
  t.release("move_right").run(30);
  t.player(8, 17).run(30); // he waits below
  t.until([&] { return car.heart({}).y == 18 * TILE; }, 6);
  CHECK(GameState::collected.has("haven_lift:ambush"));
}

TEST_CASE("a belt carries, turns round where its end is struck, and stops in the frost") {
  Trial t("vantage_belts");
  Machine &belt = *machines_of("belts", Cell{8, 11}.centre())[0];
  auto way = [&] {
    t.player(9, 11).run(30);
    double x = t.explorer->pos.x;
    t.run(10);
    return std::lround(t.explorer->pos.x - x);
  };
  CHECK(way() == -20);
  CHECK(strike(belt.pos) == 1); // in its middle
  CHECK(way() == -20);
  strike(belt.pos + Vec2{124, 0});
  t.run(50);
  CHECK(way() == 20);
  strike(belt.pos, {.effect = "freeze"});
  CHECK(way() == 0);
}

TEST_CASE("a rocking stone leans toward who stands on it, and keeps him") {
  Trial t("delf_rockers");
  Machine &stone = *machines.first();
  for (int side : {-1, 1}) {
    t.explorer->jump_to(stone.pos + Vec2{side * 90, -90});
    t.run(150);
    CHECK(rides(*stone.body));
    CHECK(stone.body->turn * side == doctest::Approx(deg(24)));
  }
}

TEST_CASE("a great wheel's tray bears its rider all the way round") {
  Trial t("verge_wheels");
  Body *tray = as<Body>(machines.first()->children()[1]); // at the foot of the wheel
  t.explorer->jump_to(machines.first()->pos + tray->pos - Vec2{0, 22});
  t.run(5);
  double highest = INFINITY;
  for (int i = 0; i < 600; i++) {
    t.run(1);
    REQUIRE(rides(*tray));
    CHECK(abs(t.explorer->feet().y - machines.first()->pos.y - tray->pos.y + 5) < 1.5);
    highest = min(highest, t.explorer->pos.y);
  }
  CHECK(highest < 6 * TILE);
}

TEST_CASE("rising air lifts only who glides in it") {
  for (int x : {7, 15}) { // over a vent, in a shaft
    CAPTURE(x);
    Trial t("cirrus_updraft");
    auto risen = [&] {
      t.player(x, 14).run(2).hold("jump").run(60).release("jump");
      return t.explorer->pos.y < Cell{x, 13}.foot().y;
    };
    CHECK(!risen());
    GameState::unlock_ability("glide");
    CHECK(risen());
  }
}

TEST_CASE("a crate falls on whoever is below, and is a step afterwards") {
  Trial t("rustfang_crates");
  Machine &crate = *machines_of("crates", Cell{14, 5}.centre())[0];
  Creature &mite = *spawn(*t.level, "crawler", Cell{13, 12}.centre());
  mite.hp = mite.max_hp = 30;
  mite.speed = 0;
  t.player(14, 12).run(2);
  strike(crate.pos);
  CHECK(!crate.works());
  strike(crate.pos);
  CHECK(crate.works());
  t.until([&] { return !crate.works(); }, 2);
  t.run(2);
  CHECK(mite.hp <= 16);
  CHECK(t.explorer->health == 4);
  CHECK(t.explorer->fits({}, t.explorer->pos));
  t.explorer->jump_to(crate.pos - Vec2{0, 50});
  t.run(20).hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("kegs, gas and crates set one another off") {
  Trial t("underhew_gas");
  t.until([&] { return machines_of("firedamp", Cell{12, 10}.centre(), 200).size() > 0; }, 12);
  CHECK(machines_of("kegs", {}).size() == 2);
  t.run(60);
  machines_of("firedamp", Cell{12, 10}.centre())[0]->pos = Cell{15, 10}.centre();
  strike(Cell{16, 11}.centre(), {.effect = "freeze"});
  t.run(60);
  CHECK(machines_of("kegs", {}).size() == 2);
  machines_of("firedamp", Cell{15, 10}.centre())[0]->use();
  t.run(60);
  CHECK(machines_of("kegs", {}).empty());

  Trial hall("rustfang_crates");
  strike(machines_of("kegs", Cell{7, 12}.centre())[0]->pos);
  hall.run(120);
  CHECK(machines_of("kegs", {}).size() == 1); // one stands too far off
}

TEST_CASE("what slams down warns, strikes once, and leaves nobody under it") {
  for (const char *room : {"cinder_crushers", "eldmark_hammers"}) {
    CAPTURE(room);
    Trial t(room);
    Machine &heavy = *machines.first();
    int x = int(heavy.pos.x / TILE);
    t.until([&] { return !heavy.works(); });
    t.player(x, t.level->grid.h - 3);
    if (room[0] == 'e') t.until([&] { return heavy.heart({}).y < heavy.pos.y - 100; }), t.player(x, 15);
    t.until([&] { return heavy.works(); }).run(30);
    CHECK(t.explorer->health == (room[0] == 'e' ? 3 : 4));
    CHECK(t.explorer->fits({}, t.explorer->pos));
    CHECK(abs(t.explorer->pos.x - heavy.pos.x) > 35);
  }
}

TEST_CASE("a hammer hauls up whoever stands on it") {
  Trial t("eldmark_hammers");
  Machine &high = *machines_of("hammers", Cell{14, 15}.centre())[0];
  t.until([&] { return high.heart({}).y == high.pos.y; });
  t.explorer->jump_to(high.pos - Vec2{0, 90});
  t.until([&] { return t.explorer->pos.y < 9 * TILE; }, 5);
  t.hold("move_right");
  t.until([&] { return t.explorer->pos.x > 15.7 * TILE; }, 1);
  t.hold("jump");
  t.until([&] { return t.explorer->pos.x > 18 * TILE && t.explorer->on_floor; }, 2);
  CHECK(t.explorer->pos.y < 9 * TILE);
}

TEST_CASE("a crucible pours on who stands below, and its slag waits until he has gone") {
  Trial t("cinder_pour");
  Machine &pot = *machines_of("pour", Cell{13, 2}.centre())[0];
  GameState::god_mode = false;
  t.player(13, 13);
  t.until([&] { return pot.works(); }, 5);
  t.run(2);
  CHECK(t.explorer->health == 4);
  t.until([&] { return !pot.works(); }, 5);
  t.player(13, 13).run(10);
  CHECK(!solid(Cell{13, 13}.centre()));
  t.player(3, 13).run(3);
  CHECK(solid(Cell{13, 13}.centre()));
  t.run(60 * 6);
  CHECK(solid(Cell{13, 12}.centre())); // the next pour ends on it
}

TEST_CASE("a burst of marsh gas throws him high, and hurts others") {
  Trial t("withy_gas");
  Machine &seep = *machines_of("gas", Cell{12, 15}.centre())[0];
  Creature &mite = *spawn(*t.level, "crawler", Cell{10, 15}.centre());
  mite.hp = mite.max_hp = 30;
  t.player(13, 15);
  t.until([&] { return seep.works(); }, 3).run(30);
  CHECK(strike(seep.heart({})) == 1);
  t.run(2);
  CHECK(mite.hp == 16);
  t.until([&] { return t.explorer->pos.y < 6 * TILE; }, 2);
  t.hold("move_right");
  t.until([&] { return t.done(); }, 4);
  CHECK(t.explorer->health == 5);
}

TEST_CASE("a basalt column throws up who stands over it, and is ground to stand on") {
  Bench b({"          ", "          ", "          ", "          ", "          ", "          ", "##########"});
  basalt_column(*b.level, Cell{5, 5}.foot());
  b.player(5, 5).run(30);
  CHECK(b.explorer->velocity.y == 0);
  b.run(14);
  CHECK(b.explorer->velocity.y < -400);
  CHECK(b.explorer->health == 4);
  b.run(90);
  CHECK(b.explorer->feet().y == doctest::Approx(3 * TILE).epsilon(.02));
  b.run(300);
  CHECK(machines.size() == 0);
  CHECK(b.explorer->feet().y == doctest::Approx(6 * TILE).epsilon(.02));
}

TEST_CASE("four blows fell a tree, which is a bridge from then on") {
  Trial t("verdant_fell");
  Machine &tree = *machines.first();
  t.player(10, 8).run(2);
  CHECK(!solid(Cell{10, 8}.centre()));
  t.player(3, 8);
  for (int i = 0; i < 4; i++) {
    CHECK(!tree.works());
    CHECK(strike(tree.pos - Vec2{0, 20}) == 1);
  }
  CHECK(tree.works());
  t.until([&] { return !tree.works(); }, 4);
  t.come_back().player(3, 8).run(2).hold("move_right");
  t.until([&] { return t.done(); }, 6);
  CHECK(t.explorer->health == 5);
}

TEST_CASE("a flood rises behind the climber, throws him up, and is beaten for good at the top") {
  Trial t("verdant_flood");
  Waters &sap = *waters.first();
  double low = sap.y;
  t.run(60);
  CHECK(!sap.works());
  t.player(4, 7).run(10);
  CHECK(sap.works());
  CHECK(sap.y == low);
  t.until([&] { return t.explorer->health < 5; }, 25);
  CHECK(t.explorer->velocity.y < -600);
  t.player(16, 3).run(60);
  CHECK(!sap.works());
  CHECK(sap.y > 5 * TILE);
  t.come_back().player(4, 7).run(60);
  CHECK(!waters.first()->works());
}
