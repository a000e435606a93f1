// Who comes along: familiars, and the crew when it is called.
#include "game/services/crew.hpp"
#include "game/services/mods.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/people/ally.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
// Thirty columns of open ground with the explorer in column 8. post() gives his helpers a target
// that does nothing itself and fit() puts on a mod, so the help he gets can be read from the
// target's health and his own.
struct Yard : Bench {
  Yard()
    : Bench({"                              ", "                              ", "                              ",
        "                              ", "                              ", "##############################"}) {
    for (Body *b : bodies(Shape::box(2000, 400), {480, 90}, 4)) b->free(); // troves
    player(8, 4).run(90);
    said.clear();
  }
  Creature &post(int x) { // it stands, and bears much
    // A champion might not match the plain numbers that the tests compare with, so it is ruled out
    // in the callback and not on the finished creature.
    Creature &c = *spawn(*level, "crawler", Cell{x, 4}.foot() - Vec2{0, 9}, [](Creature &c) { c.no_champion = true; });
    c.speed = 0, c.hp = c.max_hp = 100, c.contact_damage = 0;
    return c;
  }
  void fit(const char *mod) {
    // The mod is owned and listed before mods_changed() makes it count. The list is replaced, not
    // added to, so one mod is fitted at a time, and ten steps let its familiar turn up.
    mods_owned.set(mod, true);
    mods_fitted = Value::list({mod});
    mods_changed();
    run(10);
  }
};
} // namespace

TEST_CASE("familiars come with what is fitted, help in their way, and go with it") {
  {
    Yard y;
    Creature &c = y.post(12);
    y.fit("wisp_in_a_jar");
    y.run(240);
    CHECK(c.hp < 100);
    double hp = c.hp;
    mods_fitted = Value::list();
    mods_changed();
    // A second for whatever is still in the air to land. The health taken after it must then hold
    // for four more.
    y.run(60);
    hp = c.hp;
    y.run(240);
    CHECK(c.hp == hp);
  }
  { // Who has just come in is left alone, and so it stays until he strikes.
    Yard y;
    Creature &c = y.post(12);
    y.fit("wisp_in_a_jar");
    // This makes it look as if he had come in just now: he stands on his spawn point and his time
    // in the room is 0.
    y.explorer->spawn_point = y.explorer->pos, y.explorer->_room_t = 0;
    y.run(180);
    CHECK(c.hp == 100);
    y.explorer->_stirred = true;
    c.take_hit({.at = c.pos});
    y.run(120);
    // His own blow has already cost it something, so the mark is 99 and not 100: the rest must
    // come from the familiar.
    CHECK(c.hp < 99);
  }
  { // Nobody who has come back to a boss wins while he isn't at the keys, and nothing harms him.
    Yard y;
    auto &kettle = static_cast<Boss &>(y.level->add(make_boss("old_kettle", Cell{14, 4}.centre())));
    y.fit("wisp_in_a_jar");
    y.explorer->_away = true;
    y.run(400);
    CHECK(kettle.hp == kettle.max_hp);
    // Five steps of walking have to end his absence, as _away isn't reset by hand here.
    y.hold("move_right").run(5).release("move_right").run(400);
    CHECK(kettle.hp < kettle.max_hp);
  }
  {
    Yard y;
    Creature &c = y.post(9);
    y.fit("carving_knife");
    y.run(240);
    CHECK(c.hp < 100);
  }
  {
    Yard y;
    y.fit("green_mote");
    y.explorer->health = 2;
    y.run(60 * 35);
    CHECK(y.explorer->health > 2);
  }
  {
    Yard y;
    y.fit("faithful_moth");
    drop(*y.level, y.explorer->pos + Vec2{120, 0}, "credits:40", {.loot_from = "crawler"});
    Pickup &orb = drop(*y.level, y.explorer->pos + Vec2{60, 0}, "health", {.loot_from = "crawler"});
    double lay = orb.pos.x;
    int64_t had = credits;
    y.run(240);
    CHECK(credits > had);
    CHECK(orb.pos.x == lay); // he is well, and would leave it lying again
  }
  {
    Yard y;
    y.fit("ward_beetle");
    y.run(90);
    int health = y.explorer->health;
    // From 200 away at a speed of 300 the shot would reach him after two thirds of a second. The
    // 60 steps below and its lifetime of 3 are both longer, so if he is unhurt, it was stopped on
    // its way.
    Shot &s = fire(*y.level, y.explorer->pos + Vec2{200, -8}, {-300, 0},
      {.lifetime = 3, .from_player = false, .always_flies = true});
    (void)s;
    y.run(60);
    CHECK(y.explorer->health == health);
  }
}

TEST_CASE("a friend stands beside him, also where a wall leaves one side, and isn't left behind it") {
  // The wall in column 12 leaves row 0 open, so there is a way over it. He stands in column 11
  // with the foe beyond in column 16, which leaves the friend room on his left alone.
  Bench b({"#                        #", "#           #            #", "#           #            #",
    "#           #            #", "#           #            #", "##########################"});
  Creature &foe = *spawn(*b.level, "crawler", Cell{16, 4}.foot() - Vec2{0, 9});
  foe.speed = 0, foe.hp = foe.max_hp = 1e6, foe.contact_damage = 0;
  b.player(11, 4).run(1);
  auto &he = static_cast<Mover &>(
    add_ally(*b.level, b.explorer->pos - Vec2{0, 6}, {"oskar", [](const Creature &c) { return c.alive(); }}));
  b.run(120);
  int hops = 0;
  // Counts the steps in which either of them is off the floor. A friend who kept trying for the
  // walled side would show up here.
  for (int i = 0; i < 120; i++) hops += !b.run(1).explorer->on_floor || !he.on_floor;
  CHECK(hops == 0);
  CHECK(distance(he.pos, b.explorer->pos) < 60);
  // Now he is beyond the wall, and the friend has six seconds to come over to him.
  b.player(15, 4).run(60 * 6);
  CHECK(distance(he.pos, b.explorer->pos) < 60);
}

TEST_CASE("who has a berth answers the call, each in their own way; then they rest") {
  Yard y;
  flags.set("has_ship", true);
  y.player(1, 4).run(30); // by the room's edge he sees further to one side
  Creature &c = y.post(18);
  crew_hired = Value::dict({{"kestrel_vane", true}, {"ansel_kroy", true}, {"pip", true}});
  crew_aboard = Value::list({"kestrel_vane", "ansel_kroy", "pip"}); // one more than there are berths
  REQUIRE(crew_berths() == 2);
  y.explorer->health = 1;
  y.press("crew_call").run(60);
  // Of 100 health the crew's fire takes 20, and the epsilon of .05 lets that be off by about 4.
  // The mending below is worth 2, from 1 to 3.
  CHECK(c.hp == doctest::Approx(80).epsilon(.05));
  CHECK(y.explorer->health == 3);
  double hp = c.hp;
  // A second after the first call they are still resting, so this one must do nothing.
  y.press("crew_call").run(60);
  CHECK(c.hp == hp);
}

TEST_CASE("the crew keep their call while a boss hides from every shot") {
  Yard y;
  flags.set("has_ship", true);
  crew_hired = Value::dict({{"kestrel_vane", true}});
  crew_aboard = Value::list({"kestrel_vane"});
  auto &kettle = static_cast<Boss &>(y.level->add(make_boss("old_kettle", Cell{16, 4}.centre())));
  y.run(120);
  // Nine seconds outlast the 30 steps of the call, so the boss can't leave the state by itself in
  // the meantime. The same goes for "plod" below.
  kettle._set_state("tuck", 9);
  y.press("crew_call").run(30);
  CHECK(kettle.hp == kettle.max_hp);
  CHECK(crew_call_ready());
  kettle._set_state("plod", 9);
  y.press("crew_call").run(30);
  CHECK(kettle.hp < kettle.max_hp);
  CHECK(!crew_call_ready());
}

TEST_CASE("the crew fire at nobody whose shell turns it, and at the next instead") {
  Yard y;
  flags.set("has_ship", true);
  crew_hired = Value::dict({{"kestrel_vane", true}});
  crew_aboard = Value::list({"kestrel_vane"});
  // In column 14 the crab is nearer than the target that comes later in column 18, so the crew
  // have to pass it over to hit the other.
  Creature &crab = *spawn(*y.level, "clinker_crab", Cell{14, 4}.foot() - Vec2{0, 8});
  crab.speed = 0, crab.hp = crab.max_hp = 200;
  y.run(10).press("crew_call").run(30);
  CHECK(crew_call_ready());
  Creature &c = y.post(18);
  y.run(10).press("crew_call").run(30);
  CHECK(c.hp < 100);
  CHECK(!crew_call_ready());
}

TEST_CASE("the crew keep their call while there is nobody to mend and nothing to fetch") {
  Yard y;
  flags.set("has_ship", true);
  crew_hired = Value::dict({{"ansel_kroy", true}, {"tobin_reyes", true}});
  crew_aboard = Value::list({"ansel_kroy", "tobin_reyes"});
  y.press("crew_call").run(30);
  // At full health and with nothing lying about, neither of the two can help, so the call isn't
  // spent. Once he is down to 1 there is mending to do, and that alone uses it up.
  CHECK(crew_call_ready());
  y.explorer->health = 1;
  y.press("crew_call").run(30);
  CHECK(y.explorer->health == 3);
  CHECK(!crew_call_ready());
}
} // namespace GameState
