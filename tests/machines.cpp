// What moves by itself in rooms, carries people or strikes them.
#include "game/services/items.hpp"
#include "game/services/records.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/trials.hpp"
#include <doctest/doctest.h>

TEST_CASE("a blow meets by the middle or by any part, flings, and may strike one just struck") {
  Bench b({"            ", "            ", "############"});
  Vec2 at = b.player(5, 1).explorer->pos;
  Creature &mite = *spawn(*b.level, "crawler", at);
  mite.hp = mite.max_hp = 20;
  Shape beside = Shape::box(10, 10, {-14, 0}); // reaches his shoulder, not his middle
  CHECK(strike(beside, at, {.creature = 3}) == 0);
  // With touch, reaching any part is enough. The fling replaces his velocity although the blow
  // takes no health from him, and the count of one leaves him out: it is the mite that lost 3.
  CHECK(strike(beside, at, {.creature = 3, .touch = true, .fling = {200, -300}}) == 1);
  CHECK(b.explorer->velocity == Vec2{200, -300});
  CHECK(b.explorer->health == 5);
  CHECK(mite.hp == 17);
  strike(beside, at, {.creature = 3, .touch = true});
  CHECK(mite.hp == 17); // a hazard spares it for a while
  // Without anew the second blow in the same instant took nothing; with it the mite goes from 17
  // to 14.
  strike(beside, at, {.creature = 3, .touch = true, .anew = true});
  CHECK(mite.hp == 14);
}

TEST_CASE("a cycle that rests without end goes on when it is started") {
  // Seconds for each of three phases. The first has no end, so no amount of stepping leaves it.
  double secs[] = {INFINITY, 2, 1};
  Cycle c{secs};
  // The three numbers belong to the starts of the phases, with the values in between worked out: 0
  // at rest, from 0 to 10 during phase 1, and back to 0 during phase 2.
  auto high = [&] { return c.between({0, 0, 10}); };
  for (int i = 0; i < 100; i++) CHECK(!c.step(.1));
  CHECK(high() == 0);
  CHECK(c.start());
  // The start is already asked for, though the phase changes with the next step, so a second call
  // is refused.
  CHECK(!c.start());
  CHECK(c.step(.1));
  CHECK(!c.start()); // under way
  c.step(.9);
  // One second of the two has passed, the .1 of the first step included, which is half of the way
  // from 0 to 10.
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
  // The comparison is exact: the basket has to come to rest on the very height it started from, or
  // this never comes true.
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
  // Half a second later he has still lost one health, so standing in the jet does not cost him
  // something at each step.
  t.run(30);
  CHECK(t.explorer->health == 4);
  t.until([&] { return !burns(); });
  // The frost is fired while no jet burns there. Its Ref is empty once the shot is gone, which
  // tells that it was used up on the spot.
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
  // "acid" is the kind that swimmers are in here, as in the river and the lake further down.
  CHECK(t.explorer->liquid_kind() == "acid");
  t.until([&] { return sea.phase() == "tell"_s; }).run(50);
  // y grows downward, so a greater y is a lower surface: the sea sinks by more than 10 before it
  // rises.
  CHECK(sea.y > low + 10);
  double x = t.explorer->pos.x;
  t.until([&] { return sea.phase() == "rise"_s; }).run(60);
  // The rising water takes him to the left, more than 50 pixels in a second.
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
  // The left pool is four columns wide and mostly one cell deep. The right one is five wide, and
  // its columns 7 to 9 go down three cells.
  Bench pool(
    {"#          #", "#          #", "#~~~~#~~~~~#", "#~####~~~~~#", "#######~~~##", "############"}, "liquid: spring");
  // A Trial can stand in for a Bench here, so one check serves both rooms; it reads the pointer
  // anew at each call.
  Bench *room = &pool;
  auto check = [&](const Case &c) {
    CAPTURE(c.cells);
    CAPTURE(c.deep);
    std::vector<std::pair<int, int>> found;
    for (const Surface &s : surfaces(*room->level, c.cells, c.deep))
      found.push_back({int(s.left / TILE), int(s.right / TILE)});
    CHECK(found == c.found);
  };
  // The second number of a pair is the column after the last, so {6, 11} means 6 to 10. Asking for
  // five cells drops the left pool; asking for a depth of 70 leaves the three columns 7 to 9, and
  // these are too few once four are wanted.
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

TEST_CASE("whoever lets go of a rope drops, and whoever swings on it flies on") {
  Trial t("verdant_strands");
  t.explorer->jump_to(Cell{10, 6}.centre() + Vec2{-6, 16});
  t.run(60);
  CHECK(t.explorer->is_hooked());
  // He hangs still, so letting go gives him nothing and he drops.
  t.press("jump").run(40);
  CHECK(!t.explorer->is_hooked());
  // He is put clear of the rope for three steps before he is set on it a second time.
  t.explorer->jump_to(Cell{12, 6}.centre());
  t.run(3);
  t.explorer->jump_to(Cell{10, 6}.centre() + Vec2{-6, 16});
  t.run(3).hold("move_right");
  CHECK(t.explorer->is_hooked());
  // The moment matters: he has to be past the middle and still moving right, or the swing has no
  // speed to give him.
  t.until([&] { return t.explorer->pos.x > 11.5 * TILE && t.explorer->velocity.x > 120; }, 12);
  double y = t.explorer->pos.y;
  t.press("jump").run(20);
  CHECK(!t.explorer->is_hooked());
  CHECK(t.explorer->pos.x > 13 * TILE);
  CHECK(t.explorer->pos.y < y); // though he only tapped it
}

TEST_CASE("a lift leaves with its rider, is ambushed half way, and comes when it is called") {
  Trial t("haven_lift");
  Machine &car = *machines.first();
  GameState::god_mode = true;
  // The car waits before it leaves: at 30 steps it still stands, at 45 it is on its way.
  t.player(11, 17).run(30);
  CHECK(!car.works());
  t.run(15);
  CHECK(car.works());
  t.until([&] { return !car.works(); }, 5);
  CHECK(t.said.back().starts_with("The car lurches"));
  CHECK(enemy.size() == 0);
  // The ambush comes in two waves, three creatures and then one. The first is beaten, but the last
  // is merely moved away, and the lift has to go on all the same.
  for (int wave : {3, 1}) {
    t.until([&] { return enemy.size() > 0; }, 3);
    CHECK(int(enemy.size()) == wave);
    for (Creature *c : enemy)
      if (wave == 3)
        c->_damage(1000);
      else
        c->jump_to(Cell{20, 6}.centre()); // it has wandered off onto a storey: nobody waits for it
    t.run(2);
  }
  Ref<Pickup> loot =
    drop(*t.level, car.heart({}) + Vec2{t.explorer->pos.x < car.heart({}).x ? 40. : -40, -20}, "relic");
  t.until([&] { return car.heart({}).y == 7 * TILE; }, 6);
  CHECK(rides(*car.body));
  CHECK((loot && loot.get()->pos.y < 7 * TILE)); // what they left came along
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
  t.release("move_right").run(30);
  t.player(8, 17).run(30); // he waits below
  t.until([&] { return car.heart({}).y == 18 * TILE; }, 6);
  // The beaten ambush is noted under the room's name, so that it can be told from one that was
  // left unfinished.
  CHECK(GameState::collected.has("haven_lift:ambush"));
}

TEST_CASE("whoever falls off an ambushed lift gets it back, and meets the same ambush") {
  Trial t("haven_lift");
  Machine &car = *machines.first();
  GameState::god_mode = true;
  t.player(11, 17);
  t.until([&] { return enemy.size() > 0; }, 8);
  t.player(3, 17);
  // The car completes its way up without him, and only then does he go to wait for it below.
  t.until([&] { return car.heart({}).y == 7 * TILE; }, 8);
  t.player(8, 17);
  t.until([&] { return car.heart({}).y == 18 * TILE; }, 8);
  t.player(11, 17);
  // This condition also acts: until asks it again and again, so each wave is struck down as it
  // comes, until the ambush is noted as beaten.
  auto beaten = [&] {
    for (Creature *c : enemy) c->_damage(1000);
    return GameState::collected.has("haven_lift:ambush");
  };
  t.until(beaten, 15);
  t.until([&] { return car.heart({}).y == 7 * TILE; }, 6);
}

TEST_CASE("what stops a lift comes down to it, also if he stands at the end of its deck") {
  Bench b(room_file("rustfang_hold"));
  GameState::god_mode = true;
  size_t there = enemy.size(), came = 0;
  b.player(26, 39).run(1200);
  // The first creatures in the list were in the room from the start and are counted off; those
  // behind them came with the ambush. This relies on newcomers being added at the end and on none
  // of the old ones leaving.
  for (Creature *c : enemy)
    if (there)
      there--;
    else
      came += camera()->seen().has(c->pos);
  CHECK(came == 3);
}

TEST_CASE("a lift takes along who has one foot beside it, up past a storey and down through boards") {
  std::vector<std::string> rows(14, "#              #");
  // Row 3 is rock from column 9 on, row 7 has boards across the lift's way, and rows 12 and 13 are
  // the ground.
  rows[3] = "#        #######", rows[7] = "#   =======    #", rows[12] = rows[13] = "################";
  Bench b(rows, "lift: 6 8 12 3");
  Machine &car = *machines.first();
  // His middle is 4 pixels left of column 9, so on the way up part of him is below the rock of row
  // 3.
  b.explorer->jump_to({9 * TILE - 4, 12 * TILE - 16});
  for (double stop : {3., 12.}) {
    // A second lets the car wait and set off. Only then does it make sense to run until it no
    // longer works, with 300 steps as the limit.
    b.run(60);
    for (int i = 0; i < 300 && car.works(); i++) b.run(1);
    CHECK(car.heart({}).y == stop * TILE);
    CHECK(b.explorer->feet().y == doctest::Approx(stop * TILE).epsilon(.01));
  }
}

TEST_CASE("a belt carries, turns round where its end is struck, and stops in the frost") {
  Trial t("vantage_belts");
  Machine &belt = *machines_of("belts", Cell{8, 11}.centre())[0];
  // Sets him on the belt, gives him half a second to settle, and returns how far ten steps carry
  // him: 2 pixels a step make 20, negative to the left.
  auto way = [&] {
    t.player(9, 11).run(30);
    double x = t.explorer->pos.x;
    t.run(10);
    return std::lround(t.explorer->pos.x - x);
  };
  CHECK(way() == -20);
  // The belt takes the hit, as the count of one shows, yet keeps its way: its ends are what turns
  // it.
  CHECK(strike(belt.pos) == 1); // in its middle
  CHECK(way() == -20);
  strike(belt.pos + Vec2{124, 0});
  t.run(50);
  CHECK(way() == 20);
  Vec2 hub = belt.pos + Vec2{122, 0}, from = hub - Vec2{100, 20}; // aimed at from over the belt
  fire(*t.level, from, aim(from, hub) * 600, {});
  t.run(60);
  CHECK(way() == -20);
  strike(belt.pos, {.effect = "freeze"});
  CHECK(way() == 0);
}

TEST_CASE("a sword turns a belt at both its ends, from beside it and from where he stands on it") {
  // From columns 2 and 9 he faces the belt from beside it; on columns 3 and 8 he stands on its
  // ends and faces outward.
  for (auto [x, way] : {std::pair{2, 1}, {3, -1}, {8, 1}, {9, -1}}) {
    CAPTURE(x);
    Bench b({"############", "#          #", "#          #", "#          #", "############"}, "belts: 3 4 6 1");
    GameState::give_ground_weapon("sword");
    b.player(x, 3).run(2);
    b.explorer->facing = way;
    b.press("special").run(20);
    CHECK(machines_of("belts", {}, INFINITY)[0]->body->belt.x < 100);
  }
}

TEST_CASE("a rocking stone leans toward who stands on it, and keeps him") {
  Trial t("delf_rockers");
  Machine &stone = *machines.first();
  for (int side : {-1, 1}) {
    t.explorer->jump_to(stone.pos + Vec2{side * 90, -90});
    t.run(150);
    CHECK(rides(*stone.body));
    // Multiplied by side, the lean is positive both times: a stone that tips the wrong way fails
    // for either side.
    CHECK(stone.body->turn * side == doctest::Approx(deg(24)));
  }
}

TEST_CASE("a great wheel's tray bears its rider all the way round") {
  Trial t("verge_wheels");
  Body *tray = as<Body>(machines.first()->children()[1]); // at the foot of the wheel
  // The tray's pos is counted from the wheel's, so both are added to find it in the world.
  t.explorer->jump_to(machines.first()->pos + tray->pos - Vec2{0, 22});
  t.run(5);
  double highest = INFINITY;
  for (int i = 0; i < 600; i++) {
    t.run(1);
    REQUIRE(rides(*tray));
    // His feet stay 5 above the tray's middle all the way round, give or take 1.5, so he neither
    // sinks in nor is left hanging.
    CHECK(abs(t.explorer->feet().y - machines.first()->pos.y - tray->pos.y + 5) < 1.5);
    highest = min(highest, t.explorer->pos.y);
  }
  CHECK(highest < 6 * TILE);
  t.hold("jump").run(12).release("jump");
  t.until([&] { return t.explorer->on_floor; }, 2);
  CHECK(rides(*tray)); // it hasn't slid away under him
}

TEST_CASE("rising air lifts only who glides in it") {
  for (int x : {7, 15}) { // over a vent, in a shaft
    CAPTURE(x);
    Trial t("cirrus_updraft");
    auto risen = [&] {
      t.player(x, 14).run(2).hold("jump").run(60).release("jump");
      // That is the top of the cell he starts in. A plain jump is over after 60 steps and he is
      // back below it.
      return t.explorer->pos.y < Cell{x, 13}.foot().y;
    };
    // This has to be asked before glide is unlocked, for the ability stays with him for the second
    // try.
    CHECK(!risen());
    GameState::unlock_ability("glide");
    CHECK(risen());
  }
}

TEST_CASE("rising air doesn't hold him against a roof that slopes down ahead") {
  std::vector<std::string> hall(11, "#                  #");
  // The roof is open up to row 1 in columns 5 to 7 but closed from column 8 on, where the vent
  // blows. Held up against that step, he must still get on to the right.
  hall[0] = hall[10] = "####################", hall[1] = "#####   ############", hall[2] = "###              ###";
  hall[9] = "#       a          #";
  Bench b(hall, "tiles: alien");
  GameState::unlock_ability("glide");
  b.player(8, 9).run(2).hold("jump").run(200).hold("move_right").run(60);
  CHECK(b.explorer->pos.x > 12 * TILE);
}

TEST_CASE("a crate falls on whoever is below, and is a step afterwards") {
  Trial t("rustfang_crates");
  Machine &crate = *machines_of("crates", Cell{14, 5}.centre())[0];
  Creature &mite = *spawn(*t.level, "crawler", Cell{13, 12}.centre());
  mite.hp = mite.max_hp = 30;
  // A mite that stands still is sure to be below when the crate comes down.
  mite.speed = 0;
  t.player(14, 12).run(2);
  strike(crate.pos);
  // The first blow only loosens it; it takes the second to make it fall.
  CHECK(!crate.works());
  strike(crate.pos);
  CHECK(crate.works());
  t.until([&] { return !crate.works(); }, 2);
  t.run(2);
  CHECK(mite.hp <= 16);
  CHECK(t.explorer->health == 4);
  // The crate has landed where he stood, so this asks that he was moved out of it and is not stuck
  // inside.
  CHECK(t.explorer->fits({}, t.explorer->pos));
  t.explorer->jump_to(crate.pos - Vec2{0, 50});
  t.run(20).hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("what a crate falls on, or leaves of somebody, is found beside it") {
  Trial t("rustfang_crates");
  Machine &crate = *machines_of("crates", Cell{14, 5}.centre())[0];
  // The thing lies 6 pixels from the crate's middle, well under it; later it must be more than 30
  // away and in free air.
  Ref<Pickup> loot = drop(*t.level, Vec2{crate.pos.x + 6, Cell{14, 12}.centre().y}, "relic");
  t.player(3, 12).run(30);
  crate.use();
  t.until([&] { return !crate.works(); }, 3).run(5);
  REQUIRE(loot);
  CHECK(abs(loot.get()->pos.x - crate.pos.x) > 30);
  CHECK(!solid(loot.get()->pos));
}

TEST_CASE("kegs, gas and crates set one another off") {
  Trial t("underhew_gas");
  t.until([&] { return machines_of("firedamp", Cell{12, 10}.centre(), 200).size() > 0; }, 12);
  CHECK(machines_of("kegs", {}).size() == 2);
  t.run(60);
  // The cloud is put next to the kegs by hand, so the test need not wait for it to drift there.
  machines_of("firedamp", Cell{12, 10}.centre())[0]->pos = Cell{15, 10}.centre();
  // Frost is the one blow that sets nothing off: both kegs still stand a second later.
  strike(Cell{16, 11}.centre(), {.effect = "freeze"});
  t.run(60);
  CHECK(machines_of("kegs", {}).size() == 2);
  // No keg is struck here. The burning gas reaches them and they go up by themselves.
  machines_of("firedamp", Cell{15, 10}.centre())[0]->use();
  t.run(60);
  CHECK(machines_of("kegs", {}).empty());

  Trial hall("rustfang_crates");
  strike(machines_of("kegs", Cell{7, 12}.centre())[0]->pos);
  hall.run(120);
  CHECK(machines_of("kegs", {}).size() == 1); // one stands too far off
}

TEST_CASE("rock keeps a blast off who stands behind it") {
  for (bool wall : {true, false})
    for (bool keg : {true, false}) {
      CAPTURE(wall);
      CAPTURE(keg);
      std::string row = wall ? "#    #     #" : "#          #";
      Bench b({"#          #", row, row, "############"}, keg ? "kegs: 4,2" : "");
      b.player(6, 2).explorer->pos.x -= 4;
      // Without this a spell of being unhurt could hide the blast, and the open room would look as
      // if it had a wall.
      b.explorer->_invulnerable = 0;
      Creature &mite = *spawn(*b.level, "crawler", Cell{4, 2}.foot() - Vec2{0, 12});
      mite.take_affix("volatile");
      keg ? machines_of("kegs", {})[0]->use() : mite._damage(99);
      b.run(40);
      // The flag counts as a number here: no hit behind the wall and exactly one without it,
      // whether a keg or a dying creature makes the blast.
      CHECK(GameState::_hits_taken == !wall);
    }
}

TEST_CASE("a blade lights the gas that it sweeps through") {
  Trial t("underhew_gas");
  t.until([&] { return machines_of("firedamp", Cell{12, 10}.centre(), 60).size() > 0; }, 12).run(40);
  Machine &cloud = *machines_of("firedamp", Cell{12, 10}.centre())[0];
  REQUIRE(cloud.works());
  // The blade stands still with its middle 55 beside the cloud's and a reach of 30, so it meets
  // the edge of the gas and not its middle.
  fire(*t.level, cloud.pos - Vec2{55, 0}, {}, {.lifetime = .1, .radius = 30, .effect = "slash"});
  t.run(2);
  CHECK(!cloud.works());
}

TEST_CASE("what slams down warns, strikes once, and leaves nobody under it") {
  for (const char *room : {"cinder_crushers", "eldmark_hammers"}) {
    CAPTURE(room);
    Trial t(room);
    Machine &heavy = *machines.first();
    int x = int(heavy.pos.x / TILE);
    // Begin in a pause, so that the warning and the whole blow are still ahead when he is put
    // below.
    t.until([&] { return !heavy.works(); });
    t.player(x, t.level->grid.h - 3);
    // The hammer has to be hauled up more than 100 before he fits under it, so he is placed a
    // second time.
    if (room[0] == 'e') t.until([&] { return heavy.heart({}).y < heavy.pos.y - 100; }), t.player(x, 15);
    t.until([&] { return heavy.works(); }).run(30);
    // A hammer costs two, a crusher one, and half a second under either does not cost more.
    CHECK(t.explorer->health == (room[0] == 'e' ? 3 : 4));
    CHECK(t.explorer->fits({}, t.explorer->pos));
    CHECK(abs(t.explorer->pos.x - heavy.pos.x) > 35);
  }
}

TEST_CASE("a hammer hauls up whoever stands on it") {
  Trial t("eldmark_hammers");
  Machine &high = *machines_of("hammers", Cell{14, 15}.centre())[0];
  // At its lowest the hammer's heart lies on its pos; stepping on then leaves the whole way up
  // ahead.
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
  t.run(10); // it has come down
  CHECK(t.explorer->health == 4);
  t.until([&] { return !pot.works(); }, 5);
  t.player(13, 13).run(10);
  // While he stands in the slag's place nothing there is solid, or he would be shut in; three
  // steps after he has left, it is.
  CHECK(!solid(Cell{13, 13}.centre()));
  t.player(3, 13).run(3);
  CHECK(solid(Cell{13, 13}.centre()));
  t.run(60 * 6);
  CHECK(solid(Cell{13, 12}.centre())); // the next pour ends on it
  t.run(60 * 40);
  CHECK(!solid(Cell{13, 9}.centre())); // what lay on one that crumbled has come down
}

TEST_CASE("nothing from the sky strikes who rests at a checkpoint") {
  for (const char *sky : {"glare: 0", "storm: 1.2", "barrage: 1.5"})
    for (bool rests : {true, false}) {
      CAPTURE(std::string(sky));
      std::vector<std::string> rows(12, std::string(40, ' '));
      // Column 6 of the row above the ground gets the checkpoint, so column 7 is beside it and
      // column 25 far off.
      rows[10].replace(6, 1, "C"), rows[11] = std::string(40, '#');
      Bench b(rows, std::string("inside: out\n") + sky);
      GameState::god_mode = false;
      b.player(rests ? 7 : 25, 10);
      int left = 60 * 25;
      while (left && b.explorer->health == 5) b.run(1), left--;
      CHECK((left == 0) == rests);
    }
}

TEST_CASE("whoever presses jump while a geyser throws him up flies no lower") {
  // The jump is pressed at the moment of the throw, one step later and a quarter of a second
  // later. Neither pressing nor letting go may put a jump's own speed in place of the throw's.
  for (int after : {0, 1, 15}) { // steps
    CAPTURE(after);
    Trial t("seethe_geyser");
    t.player(11, 15);
    t.until([&] { return t.explorer->velocity.y < -800; }).run(after);
    t.hold("jump").run(6).release("jump");
    t.until([&] { return t.explorer->pos.y < 5.5 * TILE; }, 2);
  }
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
  // The burst takes 14 from the mite, while he still has all of his health at the end.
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
  // For half a second the ground only warns; the throw follows within the next 14 steps and costs
  // him one health.
  CHECK(b.explorer->velocity.y == 0);
  b.run(14);
  CHECK(b.explorer->velocity.y < -400);
  CHECK(b.explorer->health == 4);
  b.run(90);
  // The column stands three cells high on ground whose top is at 6, so his feet come to rest at 3.
  // Once it has crumbled they are back at 6.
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
    // Asked before each blow, so that the tree must not start to fall before the fourth.
    CHECK(!tree.works());
    CHECK(strike(tree.pos - Vec2{0, 20}) == 1);
  }
  CHECK(tree.works());
  t.until([&] { return !tree.works(); }, 4);
  // He comes back to the room first, so the bridge has to be there from what was remembered, not
  // from the fall just seen.
  t.come_back().player(11, 10);
  t.explorer->velocity.y = -760; // whoever is in the pit gets out between its ends
  t.run(2);
  t.until([&] { return t.explorer->on_floor; }, 3);
  CHECK(t.explorer->feet().y < 9 * TILE);
  t.player(3, 8).run(2).hold("move_right");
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
  // It is under way but has not moved yet: the climber gets a moment's lead.
  CHECK(sap.y == low);
  t.until([&] { return t.explorer->health < 5; }, 25);
  // The flood hurts him but also throws him up, so being caught once does not end the climb.
  CHECK(t.explorer->velocity.y < -600);
  t.player(16, 3).run(60);
  CHECK(!sap.works());
  CHECK(sap.y > 5 * TILE);
  t.come_back().player(4, 7).run(60);
  // The water is looked up again after coming back, for sap was taken from the earlier visit.
  CHECK(!waters.first()->works());
}

TEST_CASE("a pulsar's beam burns once whoever stands under open sky, and feeds who wears the ward") {
  for (bool ward : {false, true})
    for (int x : {11, 15}) { // in the open, under a roof
      CAPTURE(ward);
      CAPTURE(x);
      Trial t("pulse_sweep");
      if (ward) GameState::gear.set("pulse_ward", true);
      Machine &beam = *machines.first();
      t.player(x, 11);
      // He stays in place until the beam has passed, so one pass costs 2 health in all and not
      // something at each step.
      t.until([&] { return beam.works(); }, 8).run(30);
      t.until([&] { return !beam.works(); }, 3);
      CHECK(t.explorer->health == (ward || x == 15 ? 5 : 3));
      CHECK((t.explorer->haste > 0) == (ward && x == 11));
    }
  Bench low({"#            #", "#            #", "#  #######   #", "#            #", "##############"},
    "sweep: 4"); // no higher than he is
  // Ten seconds, turned into steps by the length of one.
  low.player(6, 3).run(int(10 / STEP));
  CHECK(low.explorer->health == 5);
}

TEST_CASE("the glare burns who stays in it; shade cools") {
  Trial t("glare_glare");
  Vec2 open = Cell{15, 11}.centre(), shade = Cell{10, 11}.centre(); // the sun stands to the right
  CHECK(in_sun(open));
  CHECK(!in_sun(shade));
  CHECK(sunward().x > 0);
  // Ten seconds in the shade leave him unhurt, and the same ten seconds in the sun do not.
  t.player(10, 11).run(600);
  CHECK(t.explorer->health == 5);
  t.player(15, 11).run(600);
  CHECK(t.explorer->health < 5);
  // A room without a glare has no sun, even under an open top.
  Bench dark({"   ", "###"});
  CHECK(!in_sun(Cell{1, 0}.centre()));
}

TEST_CASE("ledges of the two halves of a beat are there by turns") {
  Trial t("cadence_beats");
  auto there = [&] {
    return std::array{solid(Cell{8, 9}.centre() - Vec2{0, 10}), solid(Cell{12, 9}.centre() - Vec2{0, 10})};
  };
  for (bool first : {true, false, true}) {
    // Two steps after the change the ledges have had time to follow the beat.
    t.until([&] { return (beat() < .5) == first; }, 3).run(2);
    CHECK(there() == std::array{first, !first});
    tree.paused = true; // nobody may lose the ground under him behind a menu
    t.run(70);
    tree.paused = false;
    CHECK(there() == std::array{first, !first});
    // Now the beat runs again, and the time spent behind the menu must not have used up the half
    // that was under way.
    t.run(2);
    CHECK(there() == std::array{first, !first});
  }
}

TEST_CASE("one drops through a bridge of light, a fey ledge and one of crystal as through boards") {
  for (auto [room, on] :
    {std::pair{"glim_glim", Cell{12, 8}}, {"moor_hagstones", Cell{9, 9}}, {"cadence_beats", Cell{8, 8}}}) {
    CAPTURE(std::string(room));
    Trial t(room);
    machines.first()->use();
    // Wait until there is something below him to stand on. A ledge of the beat must also have just
    // come, or it could vanish by itself and pass for one that he dropped through.
    t.until([&] { return solid(on.centre() + Vec2{0, 21}) && (room[0] != 'c' || beat() < .1); }, 5);
    t.player(on.x, on.y).run(5);
    CHECK(t.explorer->on_floor);
    t.hold("move_down").run(2).press("jump").run(15);
    CHECK(t.explorer->pos.y > (on.y + 1.3) * TILE);
  }
}

TEST_CASE("a gale pushes by gusts, to the side it blows to") {
  Trial t("gale_wind");
  t.player(10, 11);
  t.until([] { return !working("wind", {}); }).run(60);
  // He is set back to the same place each time, so the two drifts can be compared.
  auto drift = [&] {
    t.player(10, 11).run(2);
    double x = t.explorer->pos.x;
    t.run(20);
    return t.explorer->pos.x - x;
  };
  double calm = drift();
  t.until([] { return machines.first()->phase() == "gust"_s; }).run(50);
  CHECK(calm >= 0);
  CHECK(drift() > calm + 20);

  Bench cave(
    {"############", "#          #", "#          #", "############"}, "inside: out\nwind: 400\nhollow: 1 1 10 2");
  cave.player(4, 2).run(2);
  double x = cave.explorer->pos.x;
  cave.run(360);
  // Compared exactly: inside the hollow there is no push at all, not just a weak one.
  CHECK(cave.explorer->pos.x == x); // no gale blows there
}

TEST_CASE("the wind that a boss makes drops for good once it has fallen") {
  Bench b({"############", "#          #", "#          #", "############"}, "inside: out\nwind: -400 hraesvelg");
  auto blows = [&] {
    for (int i = 0; i < 60 * 8; i++)
      if (b.run(1), working("wind", {})) return true;
    return false;
  };
  CHECK(blows());
  CHECK(wind(*b.level) == -1); // sand and gusts go that way, too
  GameState::flags.set("boss_hraesvelg", true);
  b.come_back();
  CHECK(!blows());
  // wind gives the direction as -1 or 1, and 0 once nothing blows any more.
  CHECK(wind(*b.level) == 0);
}

TEST_CASE("a candle's top burns until its flame is shot out") {
  Trial t("tallow_candles");
  Machine &candle = *machines_of("candles", Cell{10, 9}.centre())[0];
  strike(candle.heart({}));
  CHECK(!candle.works());
  t.run(2);
  // The blow that put the flame out met something; with the flame gone, the same blow passes
  // through and counts nobody.
  CHECK(strike(candle.heart({})) == 0); // shots fly through
  t.player(10, 8).run(60);
  CHECK(rides(*candle.body));
  CHECK(t.explorer->health == 5);
  // The candle lights again by itself while he stands on it, and burns him within two steps.
  t.until([&] { return candle.works(); }, 6).run(2);
  CHECK(t.explorer->health == 4);
}

TEST_CASE("hot air over a beacon carries him up for as long as it burns") {
  Trial t("bale_bale");
  Machine &fire = *machines.first();
  t.explorer->jump_to(fire.pos - Vec2{0, 16});
  strike(fire.pos - Vec2{0, 36});
  CHECK(fire.works());
  // At its foot he is spared for at least 40 steps after it is lit.
  t.run(40); // who stood before the logs can still get out
  CHECK(t.explorer->health == 5);
  t.explorer->jump_to(fire.pos - Vec2{0, 100});
  t.until([&] { return t.explorer->pos.y < 6 * TILE; }, 3);
  CHECK(t.explorer->health == 5);
  t.run(60);
  CHECK(t.explorer->pos.y < 6 * TILE); // he hovers
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
  t.release("move_right");
  t.until([&] { return !fire.works(); });
  fire.use();
  // Just after it has burnt out use() does nothing; 70 steps later it lights again.
  CHECK(!fire.works()); // it has to cool
  t.run(70);
  fire.use();
  CHECK(fire.works());
}

TEST_CASE("a horn's blast carries a leap across, and throws creatures back") {
  Trial t("haar_horns");
  Machine &horn = *machines.first();
  Creature &mite = *spawn(*t.level, "crawler", Cell{8, 7}.centre());
  t.player(6, 7).run(2);
  strike(horn.heart({}));
  CHECK(horn.works());
  double x = mite.pos.x;
  t.hold("move_right").hold("jump").run(10);
  // The mite is pushed to the right as well, the same way his leap is carried.
  CHECK(mite.pos.x > x + 40);
  t.until([&] { return t.done(); }, 4);
  t.until([&] { return !horn.works(); });
  horn.use();
  CHECK(!horn.works()); // it has to wind
}

TEST_CASE("a buoy's deck carries, and its bell rings once a second") {
  Trial t("swell_buoys");
  Machine &buoy = *machines_of("buoys", Cell{12, 10}.centre())[0];
  // The deck's pos is counted from the buoy's, above 0 when it is low and far below 0 when it is
  // high.
  t.explorer->jump_to(buoy.pos + buoy.body->pos - Vec2{0, 30});
  t.until([&] { return buoy.body->pos.y > 0; }, 8);
  CHECK(rides(*buoy.body));
  CHECK(!buoy.works());
  CHECK(strike(buoy.heart({})) == 1);
  t.run(30);
  // Half a second after the blow the bell is still at work.
  CHECK(buoy.works());
  t.until([&] { return buoy.body->pos.y < -140; }, 8);
  CHECK(rides(*buoy.body));
  t.hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("a withy throws whoever stands on its mat, and ties itself again") {
  Trial t("withy_withy");
  Machine &rod = *machines.first();
  Creature &mite = *spawn(*t.level, "crawler", rod.heart({}) - Vec2{0, 14});
  mite.hp = mite.max_hp = 20;
  t.explorer->jump_to(rod.heart({}) - Vec2{0, 13});
  t.run(2);
  Vec2 tie = rod.pos + Vec2{80, -18};
  strike(tie);
  CHECK(mite.hp == 12);
  t.run(12);
  // While the rod is loose there is nothing at the tie to strike.
  CHECK(strike(tie) == 0);
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
  // The condition strikes at every step, and the first blow that counts shows that the rod is tied
  // again.
  t.until([&] { return strike(tie) == 1; }, 3);
}

TEST_CASE("a heap of grain lifts who stands there, is climbed, and slumps away") {
  Trial t("tilth_grain");
  Machine &tower = *machines.first();
  t.player(12, 15).run(2);
  // The blow goes high up on the tower, more than four cells above its foot.
  strike(tower.pos - Vec2{30, 4 * TILE + 70});
  t.run(110);
  CHECK(t.explorer->pos.y < tower.pos.y - 4 * TILE);
  CHECK(t.explorer->fits({}, t.explorer->pos));
  t.hold("move_right").run(12).hold("jump");
  t.until([&] { return t.done(); }, 3);
  t.release("move_right").release("jump");
  // The heap's heart sinks below the foot of the tower once it has slumped away.
  t.until([&] { return tower.heart({}).y > tower.pos.y; }, 10);
  CHECK(!solid(tower.pos - Vec2{0, 20}));
}

TEST_CASE("a lamp bears a bridge of light while it burns; each shot renews it") {
  Trial t("glim_glim");
  Machine &lamp = *machines.first();
  Vec2 bridge = Cell{12, 9}.centre() - Vec2{0, 11};
  CHECK(!solid(bridge));
  strike(lamp.heart({}));
  t.run(300);
  // One shot burns for more than 300 steps but less than 390. Without this second one the bridge
  // would be gone well before step 600, where it is still found solid.
  strike(lamp.heart({}));
  t.run(300);
  CHECK(solid(bridge));
  t.run(90);
  CHECK(!solid(bridge));
  strike(lamp.heart({}));
  t.player(6, 8).hold("move_right");
  t.until([&] { return t.done(); }, 5);
}

TEST_CASE("who steps into a stone gate comes out of the other, and only once") {
  Trial t("moor_gates");
  t.player(5, 13).hold("move_right");
  t.until([&] { return t.explorer->pos.y < 6 * TILE; }, 3);
  t.release("move_right").run(90);
  // For a second and a half he stands near the gate he came out of and is not sent back.
  CHECK(t.explorer->pos.y < 6 * TILE);
  CHECK(other_gate(t.explorer->pos) == Cell{7, 13}.foot());
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("a river carries a swimmer; logs cross it again and again") {
  Trial t("spate_logs");
  Machine &log = *machines_of("logs", Cell{14, 8}.centre())[0];
  t.player(10, 10).run(30);
  double x = t.explorer->pos.x;
  t.run(30);
  CHECK(t.explorer->pos.x > x + 60);
  t.until([&] { return !log.works(); }, 12);
  // A log that has just come up at the head still has the whole river before it.
  t.until([&] { return log.works() && log.heart({}).x < 9 * TILE; }, 4); // at the head
  t.explorer->jump_to(log.heart({}) - Vec2{0, 22});
  t.until([&] { return log.heart({}).x > 19 * TILE; }, 12);
  CHECK(rides(*log.body));
  t.hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("who hops on a log comes down on it; who leaps off it gets as far with the current as against it") {
  // Filled for left and right only; the hop on the spot has no distance to keep.
  double far[2];
  for (int way : {-1, 0, 1}) {
    CAPTURE(way);
    Trial t("spate_logs");
    Machine &log = *machines_of("logs", Cell{14, 8}.centre())[0];
    t.explorer->jump_to(log.heart({}) - Vec2{0, 22});
    t.run(30);
    REQUIRE(rides(*log.body));
    double from = t.explorer->pos.x;
    if (way) t.hold(way < 0 ? "move_left" : "move_right");
    t.hold("jump").run(30);
    if (way) far[way > 0] = abs(t.explorer->pos.x - from);
    t.release("jump").run(40);
    // He is back on the log only when he hopped without a direction.
    CHECK(rides(*log.body) == !way);
  }
  // Were the log's speed added to his leap, the two distances would differ by far more than a
  // tenth.
  CHECK(far[1] == doctest::Approx(far[0]).epsilon(.1));
}

TEST_CASE("one swims under a ledge in still water, too") { // where nothing runs there is no way down the stream
  Bench b(
    {"            ", "            ", "    ####    ", "            ", "            ", "############"}, "river: 1 0");
  b.player(6, 4).run(5);
  CHECK(b.explorer->liquid_kind() == "acid");
}
TEST_CASE("no current holds a swimmer in a hollow under a ledge") {
  // The ledge covers columns 10 to 13 and the rock below it columns 12 and 13, so column 11 is a
  // pocket that opens to the left. The current presses him into it, and he still has to get out.
  std::string air(20, ' '), ledge = "          ####      ", hollow = "            ##      ";
  for (const char *way : {"river: 1 2", "tide: 9 1 8 4"}) {
    CAPTURE(way);
    Bench b({air, air, ledge, ledge, hollow, hollow, std::string(20, '#')}, way);
    b.player(11, 5).hold("move_left").run(90);
    CHECK(b.explorer->pos.x < 10 * TILE);
  }
  Bench b({air, air, ledge, ledge, hollow, hollow, std::string(20, '#')}, "river: 1 -2");
  b.player(11, 5).hold("move_right").run(90); // it runs out of there: nobody gets up it
  CHECK(b.explorer->pos.x < 10 * TILE);
}

TEST_CASE("creatures ride a log again and again, and end on no river's bed") {
  Trial t("spate_logs");
  t.player(2, 6);
  Machine &log = *machines_of("logs", Cell{14, 8}.centre())[0];
  Creature &c = *spawn(*t.level, "crawler", log.heart({}) - Vec2{0, 16});
  int sank = 0;
  for (bool was = true; sank < 3; t.run(1)) {
    // This counts the moments at which the log stops working, not the steps it spends sunk.
    if (was && !log.works()) sank++;
    was = log.works();
  }
  t.until([&] { return log.works(); }, 4).run(60);
  // After three sinkings the mite stands on the log once more, not on the bed of the river.
  CHECK(c.floor() == log.body);
}

TEST_CASE("crust on lava bears him only so long") {
  Trial t("cinder_logs");
  Machine &crust = *machines_of("logs", Cell{18, 8}.centre())[0];
  t.explorer->jump_to(crust.heart({}) - Vec2{0, 22});
  t.run(60);
  CHECK(t.explorer->health == 5);
  t.run(90);
  CHECK(t.explorer->health < 5);
}

TEST_CASE("one can run from a crust on lava to the next") {
  for (int waits : {2, 30}) {
    CAPTURE(waits);
    // The same room with its first log moved from column 10 to 14, which makes the gap to the next
    // four columns.
    Bench b(parse_room("cinder_test", replace(trial_text("cinder_logs"), "logs: 10 18", "logs: 14 18")));
    Machine &from = *machines_of("logs", Cell{14, 8}.centre())[0], &to = *machines_of("logs", Cell{18, 8}.centre())[0];
    b.explorer->jump_to(from.heart({}) - Vec2{0, 22});
    b.run(waits).hold("move_right");
    // Run until he is over the second crust, for a second at most, so that he does not run on past
    // it.
    for (int steps = 0; steps < 60 && b.explorer->pos.x < to.heart({}).x; steps++) b.run(1);
    CHECK(b.explorer->floor() == to.body);
    CHECK(b.explorer->health == 5);
  }
}

TEST_CASE("a lily pad gives way under who lingers; one can cross on them") {
  Trial t("fenmark_pads");
  Machine &pad = *machines_of("pads", Cell{12, 8}.centre())[0];
  auto stand = [&] { t.explorer->jump_to(pad.heart({}) - Vec2{0, 20}); };
  stand();
  t.run(25);
  CHECK(t.explorer->liquid_kind().empty());
  t.run(60);
  CHECK(!t.explorer->liquid_kind().empty());
  t.player(2, 7).run(90);
  // Relieved of him, the pad comes up again within a second and a half.
  CHECK(pad.heart({}).y < Cell{12, 9}.centre().y);
  pad.use();
  CHECK(!pad.works());
}

TEST_CASE("a sluice's wheels let the water up, with who swims in it, and down again") {
  Trial t("slake_sluice");
  Waters &pond = *waters.first();
  double low = pond.y;
  t.player(10, 14).run(20);
  CHECK(strike(Cell{3, 11}.centre()) == 1);
  // This second blow in the same instant must be ignored, or the water would never reach the upper
  // line.
  strike(Cell{3, 11}.centre()); // too soon to turn it back
  t.run(240);
  CHECK(pond.y == doctest::Approx(Waters::line(5)).epsilon(.01));
  strike(Cell{15, 5}.centre());
  t.run(60);
  CHECK(pond.y > Waters::line(5) + 50);
  t.run(240);
  CHECK(pond.y == doctest::Approx(low).epsilon(.01));
}

TEST_CASE("held fire, or a blade that flies back, turns a wheel, a belt and a mirror once; a familiar turns none") {
  struct Case {
    const char *room;
    Vec2 at;
    // A plain function pointer: the lambdas hold nothing and look the machine up when called,
    // since each round builds a new room.
    bool (*turned)();
  };
  auto raised = [] { return waters.first()->works(); };
  auto to_right = [] { return machines_of("belts", Cell{8, 11}.centre())[0]->body->belt.x > 0; };
  auto down = [] { return working("beam", Cell{10, 7}.centre(), 4) != nullptr; };
  for (const Case &c : {Case{"slake_sluice", Cell{3, 11}.centre(), raised}, {"vantage_belts", {412, 380}, to_right},
         {"lumen_beam", Cell{10, 4}.centre(), down}})
    for (const char *gun : {"rapid", "sickle", "wisp"}) {
      CAPTURE(std::string(c.room));
      CAPTURE(std::string(gun));
      Trial t(c.room);
      // A blade that stays far off and alive, so that both strikes of the sickle can name the same
      // shot as their source.
      Shot &blade = fire(*t.level, {60, 60}, {}, {.lifetime = 9});
      bool returns = gun[0] == 's';
      // Both counts are even. If each blow turned the thing, 2 or 16 of them would leave it as it
      // was, and the check below would fail.
      for (int i = 0; i < (returns ? 2 : 16); i++)
        strike(c.at, {.weapon_id = gun, .shot = returns ? &blade : nullptr}), t.run(returns ? 45 : 5);
      t.run(60);
      CHECK(c.turned() == (gun[0] != 'w'));
    }
}

TEST_CASE("a lake's ice bears, cracks, opens, and lifts a swimmer as it comes back") {
  Trial t("hoar_frostlake");
  Waters &lake = *waters.first();
  t.player(18, 6).run(30);
  CHECK(rides(*lake.body));
  t.until([&] { return lake.phase() == "crack"_s; }, 12).run(30);
  CHECK(rides(*lake.body));
  t.until([&] { return lake.phase() == "open"_s; }, 12).run(20);
  CHECK(t.explorer->liquid_kind() == "acid");
  t.until([&] { return lake.phase() == "skin"_s; }, 12);
  t.until([&] {
    if (lake.works()) return true;
    // He is held just under the surface until the new ice bears, then let go: the ice has to bring
    // him up with it.
    t.explorer->jump_to({Cell{18, 0}.centre().x, lake.y + 10});
    return false;
  });
  t.run(20);
  CHECK(rides(*lake.body));
  t.explorer->jump_to({Cell{18, 0}.centre().x, lake.y + 40});
  t.run(120);
  // Two seconds under the closed ice cost him one health.
  CHECK(t.explorer->health == 4);
  CHECK(!solid({696, lake.y + 5})); // a hole to breathe
}

TEST_CASE("ice leaves a hole to breathe even in a small pool") {
  Bench b({"            ", "####     ###", "####     ###", "####     ###", "############"}, "frostlake: 0");
  double y = waters.first()->y + 5;
  // The pool is five columns wide, 4 to 8. There is ice in column 4 and open water in column 7.
  CHECK(solid({4.5 * TILE, y}));
  CHECK(!solid({7.5 * TILE, y}));
}

TEST_CASE("who touches a hagstone can stand for a while on what only he sees") {
  Trial t("moor_hagstones");
  Vec2 ledge = Cell{9, 10}.centre() - Vec2{0, 11};
  CHECK(!solid(ledge));
  t.player(5, 12).run(3);
  CHECK(solid(ledge));
  // The sight lasts for these 350 steps but not for 120 more.
  t.player(9, 9).run(350);
  CHECK(t.explorer->on_floor);
  CHECK(t.explorer->pos.y < 10 * TILE);
  t.run(120);
  CHECK(t.explorer->pos.y > 11 * TILE);
}

TEST_CASE("light turned by mirrors opens the gates, and burns") {
  Trial t("lumen_beam");
  Vec2 upper = Cell{10, 4}.centre(), lower = Cell{10, 9}.centre();
  CHECK(!solid(Cell{10, 2}.centre()));
  CHECK(working("beam", Cell{10, 2}.centre(), 4)); // it goes up
  CHECK(solid(Cell{16, 10}.centre()));
  strike(upper);
  // Turned once, the upper mirror sends down the light that went up before.
  CHECK(working("beam", Cell{10, 7}.centre(), 4));
  t.run(30);
  CHECK(!solid(Cell{16, 10}.centre()));
  t.explorer->jump_to(lower - Vec2{0, 60});
  t.run(3);
  CHECK(t.explorer->health == 4);
}

TEST_CASE("a geyser throws him over its column, and creatures with him") {
  Trial t("seethe_geyser");
  Machine &spring = *machines_of("geyser", Cell{11, 15}.centre())[0];
  Creature &mite = *spawn(*t.level, "crawler", Cell{11, 15}.centre());
  mite.hp = mite.max_hp = 20;
  t.until([&] {
    // Both are put back over the spring until it works, or they could have left its mouth by then.
    if (!spring.works()) t.player(11, 15), mite.jump_to(Cell{11, 15}.centre());
    return spring.works();
  });
  t.until([&] { return t.explorer->pos.y < 5.5 * TILE; }, 2);
  // The mite pays 2 for the throw.
  CHECK(mite.hp == 18);
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
}

TEST_CASE("a pendulum's blade knocks him along its way") {
  Trial t("clock_pendulums");
  Machine &blade = *machines_of("pendulums", Cell{9, 12}.centre())[0];
  t.player(9, 13);
  t.until([&] { return t.explorer->health < 5; }, 4);
  double way = blade.heart({}).x;
  t.run(4);
  // The variable first holds the blade's place and now its way over four steps. A product above
  // zero means that he flies to the same side.
  way = blade.heart({}).x - way;
  CHECK(t.explorer->velocity.x * way > 0);
  CHECK(t.explorer->health == 4);
}

TEST_CASE("pods shoot him across, one by his jump, one by itself") {
  Trial t("haven_pods");
  t.player(7, 13).hold("move_right").hold("jump");
  t.until([&] { return t.explorer->is_in_pod(); }, 2);
  t.release("move_right").release("jump").run(60);
  // A second without a key leaves him in the first pod, whereas the later one shoots him off by
  // itself.
  CHECK(t.explorer->is_in_pod());
  t.press("move_down").run(20);
  CHECK(!t.explorer->is_in_pod()); // it lets him go
  t.player(2, 13).run(40);
  t.explorer->jump_to(Cell{8, 12}.centre());
  t.run(5).press("jump").run(3);
  CHECK(t.explorer->velocity.length() > 800);
  t.explorer->jump_to(Cell{18, 7}.centre());
  // His flight from the first pod must not be what carries him out of the second.
  t.explorer->velocity = {};
  t.run(40);
  CHECK(!t.explorer->is_in_pod());
  CHECK(t.explorer->pos.x > 20 * TILE);
}

TEST_CASE("a second tap of jump takes nothing from a pod's shot") {
  std::vector<std::string> rows(14, "#          #");
  rows.back() = "############";
  Bench b(rows, "pods: 5 12 -90");
  GameState::unlock_ability("double_jump");
  b.player(5, 12).run(3).press("jump").run(3).press("jump").run(15);
  CHECK(b.explorer->pos.y < 6 * TILE);
}

TEST_CASE("a cart takes him to the other end, throws him out there, and comes when he waits") {
  Trial t("delver_cart");
  Machine &cart = *machines.first();
  auto board = [&] { t.explorer->jump_to(cart.heart({}) - Vec2{0, 40}); };
  board();
  t.until([&] { return cart.works(); }, 1);
  t.until([&] { return cart.heart({}).x > 24 * TILE; }, 4);
  CHECK(rides(*cart.body));
  t.press("jump").hold("jump"); // over the beam, and in again
  t.until([&] { return cart.heart({}).x > 27 * TILE; }, 4);
  t.release("jump");
  t.until([&] { return !cart.works(); }, 6);
  t.hold("move_right");
  t.until([&] { return t.done(); }, 3);
  t.release("move_right").player(3, 6).run(60);
  // The cart does not set off for him at once: a second of waiting is not enough.
  CHECK(!cart.works());
  t.until([&] { return cart.heart({}).x < 6 * TILE; }, 10);
  board(); // before it has stopped
  t.until([&] { return cart.heart({}).x > 12 * TILE; }, 3);
}

TEST_CASE("a cart climbs on under who hops in it, and his blade goes along") {
  std::vector<std::string> rows(16, std::string(40, ' '));
  rows.back() = std::string(40, '#');
  Bench b(rows, "cart: 2 13 36 3");
  Machine &cart = *machines.first();
  GameState::unlock_ability("double_jump");
  b.run(10);
  b.explorer->jump_to(cart.heart({}) - Vec2{0, 40});
  b.run(30);
  Vec2 at{8, -4};
  // It lives .2 seconds, 12 steps, so it is still there when it is looked at 10 steps later.
  Ref<Shot> cut(fire(*b.level, b.explorer->pos + at, {70, 0}, {.lifetime = .2, .effect = "slash", .swing = 0}));
  b.run(10);
  CHECK(distance(cut.get()->pos, b.explorer->pos + at) < 16);
  double from = cart.heart({}).x;
  // A jump and a second one in the air: while he is aloft the cart has to keep climbing, or he
  // would come down behind it.
  b.hold("jump").run(20).release("jump").run(2).hold("jump").run(45);
  CHECK(cart.heart({}).x > from + 200);
}

TEST_CASE("a cart throws out at its end who hops in it just then, and isn't taken back by him") {
  for (int when : {0, 8, 16, 24, 32}) {
    CAPTURE(when);
    Trial t("delver_cart");
    Machine &cart = *machines.first();
    t.explorer->jump_to(cart.heart({}) - Vec2{0, 40});
    t.until([&] { return cart.works(); }, 1);
    for (int i = 0; cart.works() && i < 900; i++) {
      // He hops every 40 steps near the end of the rail, and the five values of when shift those
      // hops so that some fall close to the stop.
      if (i % 40 == when && cart.heart({}).x > 28 * TILE) t.press("jump");
      t.run(1);
    }
    t.run(60);
    // Had he come down in it again and counted as a new rider, it would be on its way back by now.
    CHECK(!cart.works());
  }
}

TEST_CASE("a cart carries to its end who boarded at its rear or runs on in it, and lets him out there") {
  for (bool runs : {false, true}) {
    CAPTURE(runs);
    std::vector<std::string> rows(16, std::string(40, ' '));
    rows.back() = std::string(40, '#');
    Bench b(rows, "cart: 4 14 24 14");
    Machine &cart = *machines.first();
    b.run(10);
    b.explorer->jump_to(cart.heart({}) - Vec2{30, 40});
    if (runs) b.hold("move_right");
    b.run(60);
    CHECK(rides(*cart.body));
    for (int i = 0; cart.works() && i < 600; i++) b.run(1);
    b.release("move_right").run(90);
    CHECK(!cart.works());
    CHECK(b.explorer->pos.x > cart.heart({}).x + 40);
  }
}

TEST_CASE("a cart sweeps aside who stands on its rail, and its rider is unharmed") {
  Trial t("delver_cart");
  Machine &cart = *machines.first();
  Ref<Creature> mite = spawn(*t.level, "crawler", cart.heart({}) + Vec2{110, -20});
  double was = mite.get()->hp;
  t.explorer->jump_to(cart.heart({}) - Vec2{0, 40});
  t.run(90);
  // The mite may be dead and gone, so the Ref is asked first.
  CHECK((!mite || mite.get()->hp < was));
  CHECK(t.explorer->health == 5);
}

TEST_CASE("who dashes out of a rolling cart leaves it behind") {
  Trial t("delver_cart");
  GameState::unlock_ability("dash");
  t.explorer->jump_to(machines.first()->heart({}) - Vec2{0, 40});
  t.run(40).press("jump").run(8).hold("move_left").press("dash").run(4);
  // He dashes against the cart's way, and its speed must not be taken off his.
  CHECK(t.explorer->velocity.x < -400);
}

TEST_CASE("a boulder rolls down the slope, knocks him along, and is shot apart") {
  Trial t("grike_rockslide");
  auto rolling = [] { return working("boulders", {}); };
  t.player(8, 8).run(60);
  CHECK(!rolling()); // nothing appears on top of him
  t.player(26, 13);
  t.until([&] { return rolling(); }, 5);
  t.until([&] { return t.explorer->health < 5; }, 6);
  CHECK(t.explorer->velocity.x > 100);
  // The source of the boulders goes first, so the one still rolling is the last and the wait below
  // can end.
  machines_of("rockslide", {})[0]->free();
  t.player(2, 8);
  t.until([&] { return !rolling(); }, 16); // it comes to rest, and bursts
  Machine &stone = drop_boulder(*t.level, Cell{30, 8}.centre());
  Ref<Machine> there = stone;
  fire(*t.level, stone.pos, {10, 0}, {.charged = true});
  t.run(2);
  CHECK(!there);
}

TEST_CASE("a thrown boulder strikes where its shadow lies, unless it is shot, or a roof is over him") {
  Trial t("thurse_barrage");
  // Nothing else may be thrown in between, or the health below would count other stones.
  machines.first()->free();
  t.player(15, 11).run(2);
  Machine *stone = throw_boulder(*t.level, t.explorer->pos.x);
  REQUIRE(stone);
  t.run(80);
  // The stone needs between 80 and 95 steps to come down on him, which leaves time to shoot it
  // after 60.
  CHECK(t.explorer->health == 5);
  t.run(15);
  CHECK(t.explorer->health == 4);
  t.run(90);
  stone = throw_boulder(*t.level, t.explorer->pos.x);
  t.run(60);
  CHECK(strike(stone->pos, {.charged = true}) == 1);
  t.run(60);
  CHECK(t.explorer->health == 4);
  Bench roofed({"####", "    ", "####"});
  CHECK(!throw_boulder(*roofed.level, 40));
  Bench beside({"            ", "            ", "    ####    ", "    ####    ", "            ", "############"});
  Ref<Machine> falls = *throw_boulder(*beside.level, 3.5 * TILE);
  // The step runs before the Ref is asked, so the loop ends when the stone has burst. Between one
  // place and the next no rock may lie, although the stone falls close beside the block that
  // starts at column 4.
  for (Vec2 was = falls.get()->pos; beside.run(1), falls; was = falls.get()->pos) CHECK(!ray(was, falls.get()->pos));
}

TEST_CASE("lightning between two knots burns who stands there; a shot makes it misfire") {
  for (bool shot : {false, true}) {
    CAPTURE(shot);
    Trial t("ommu_synapse");
    Machine &pair = *machines_of("synapse", Cell{8, 8}.centre())[0];
    t.player(8, 11);
    t.until([&] { return pair.works(); }, 4);
    // The stroke may already have burnt him before the shot meets it, so he is healed first; what
    // counts is whether he is hurt afterwards.
    if (shot) t.explorer->heal_full(), strike(pair.pos);
    t.run(30);
    CHECK(pair.works() == !shot);
    t.until([&] { return !pair.works(); }, 2);
    t.player(2, 11).run(180);
    CHECK(t.explorer->health == (shot ? 5 : 4));
  }
}

TEST_CASE("a stone on a crest rolls down when it is shoved, crushes what it meets, and breaks") {
  Bench b({"                              ", "                              ", "                              ",
            "                              ", "                              ", "          ####                ",
            "         ######               ", "##############################"},
    "ground: #4a4a34\ntiles: jungle\ninside: out", "verdant_crest");
  // The text asks for no boulder; the one found here was put on the hill in rows 5 and 6.
  auto stones = machines_of("boulders", {});
  REQUIRE(stones.size() == 1);
  Machine &stone = *stones[0];
  Vec2 at = stone.heart({});
  b.run(60);
  CHECK(stone.heart({}) == at);
  Creature &mite = *spawn(*b.level, "crawler", Cell{18, 6}.centre());
  mite.hp = mite.max_hp = 30, mite.speed = 0;
  // Two shoves to the right, given by the velocity of the blow. Until then the stone has not moved
  // at all.
  strike(at, {.velocity = {400, 0}});
  strike(at, {.velocity = {400, 0}});
  b.run(120);
  CHECK(stone.heart({}).x > at.x + 60);
  CHECK(mite.hp < 30);
  Ref<Machine> there = stone;
  strike(stone.heart({}), {.charged = true});
  b.run(1);
  CHECK(!there);
}

TEST_CASE("sinksand slows a fall, and drags down and along") {
  Trial t("dustmere_dunesea");
  t.player(12, 9).run(2);
  t.explorer->velocity = {0, 600};
  t.run(1);
  // A single step is enough to cut his fall from 600 to 200 or less.
  CHECK(t.explorer->velocity.y <= 200);
  double x = t.explorer->pos.x;
  t.run(30);
  CHECK(t.explorer->pos.x > x + 40);
}

TEST_CASE("a cap throws up who falls on it, higher with the jump held, highest after a plunge, and lets him through") {
  auto rise = [](const char *held, bool plunges) { // cells over the cap
    Trial t("mycel_caps");
    t.explorer->jump_to(Cell{6, 13}.centre() - Vec2{0, 80});
    t.explorer->_stomping = plunges;
    if (*held) t.hold(held);
    double top = INFINITY;
    // The first 26 steps are left out, or the height he is dropped from could pass for the height
    // of his bounce.
    for (int i = 0; i < 90; i++) t.run(1), top = i > 25 ? min(top, t.explorer->pos.y) : top;
    // His middle is 16 above his feet, so standing on the cap gives 0 and having gone through it a
    // number below 0.
    return (13 * TILE - 16 - top) / TILE;
  };
  double plain = rise("", false), jump = rise("jump", false);
  CHECK(plain > 4.5);
  CHECK(jump > plain + 1);
  CHECK(rise("", true) > jump + 1);
  CHECK(rise("move_down", false) < 0);
}

TEST_CASE("ice lies on its columns alone") {
  Trial t("hoar_slick");
  for (int x : {7, 8, 20, 21}) {
    CAPTURE(x);
    t.player(x, 9).run(20);
    // Columns 8 and 20 are the outermost with ice, and their neighbours 7 and 21 already have
    // none.
    CHECK(t.explorer->slick == (x == 8 || x == 20));
  }
}

TEST_CASE("a bubble carries him up, and bursts under him") {
  Trial t("seethe_bubbles");
  t.until([] { return working("bubble", {}); }, 5);
  Ref<Machine> bubble = working("bubble", {});
  t.explorer->jump_to(bubble.get()->pos - Vec2{0, 50});
  t.run(30);
  CHECK(rides(*bubble.get()->body));
  t.until([&] { return t.explorer->pos.y < 5.2 * TILE; }, 4);
  t.hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 3);
  // The bubble still bursts after he has left it.
  t.until([&] { return !bubble; }, 14);
}

TEST_CASE("thistledown carries a rider across, and lets him go at its end") {
  Trial t("veldt_down");
  t.until([] { return working("puff", {}); }, 5);
  Machine &puff = *working("puff", {});
  t.explorer->jump_to(puff.pos - Vec2{0, 45});
  t.run(40);
  CHECK(rides(*puff.body));
  // He jumps and comes down while the down flies on, and has to land on it again.
  t.hold("jump").run(30).release("jump").run(40);
  CHECK(rides(*puff.body)); // he hopped on it
  t.until([&] { return t.explorer->pos.x > 24 * TILE; }, 10);
  t.hold("move_right").hold("jump");
  t.until([&] { return t.done(); }, 4);
}

TEST_CASE("where less pulls, he jumps higher, and creatures fall more slowly, once and for all") {
  Trial t("umber_gravity");
  Creature &mite = *spawn(*t.level, "crawler", Cell{6, 11}.centre());
  double usual = mite.gravity;
  t.run(10);
  // Ten steps have passed. If the room took its share at each of them, far less than .4 of the
  // usual pull would be left.
  CHECK(mite.gravity == doctest::Approx(.4 * usual));
  t.player(9, 11).run(5).hold("jump").run(20).hold("move_right");
  t.until([&] { return t.done(); }, 4);
}

TEST_CASE("one sees what one is to shoot") {
  struct Case {
    const char *room;
    Cell from, thing;
  };
  for (const Case &c : {Case{"glim_crossing", {16, 12}, {27, 12}}, {"glim_crossing", {73, 11}, {59, 12}},
         {"glasir_orchard", {30, 19}, {26, 12}}, {"glasir_orchard", {38, 19}, {42, 12}}}) {
    CAPTURE(c.room);
    CAPTURE(c.from.x);
    Bench b(room_file(c.room));
    // A second and a half lets the view come to rest before it is asked what it shows.
    b.player(c.from.x, c.from.y).run(90);
    CHECK(b.level->view->seen().has(c.thing.centre()));
  }
}
