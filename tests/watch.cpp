// The old watch's work: shades, lamps, the Long Night and what it was kept against.
#include "game/activities/activity.hpp"
#include "game/activities/fables.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/surge.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/strike.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
// Two rows of ceiling, eight open rows and a floor in row 10, so somebody put in row 9 stands on
// the ground.
const std::vector<std::string> CELLAR{"##################################", "##################################",
  "#                                #", "#                                #", "#                                #",
  "#                                #", "#                                #", "#                                #",
  "#                                #", "#                                #", "##################################"};
// The four default lamps are what the tests count on: some need all of them lit, others the order
// in which they are listed.
struct Cellar : Bench {
  explicit Cellar(const char *lamps = "watch_lamp: 6 6\nwatch_lamp: 13 5\nwatch_lamp: 22 5\nwatch_lamp: 28 6\n")
    : Bench(CELLAR, std::string("inside: cave\n") + lamps) {
    // Keeps the explorer unhurt through long runs; a test about being hurt has to switch it off.
    god_mode = true;
    player(16, 9).run(60);
    // What was said while the room settled is dropped, so that it is not taken for a result of the
    // test.
    said.clear();
  }
  size_t lit() const {
    size_t n = 0;
    for (WatchLamp *l : watch_lamps) n += l->lit;
    return n;
  }
  // Builds the bell's setting at 5, 9 and searches the level's last child, so it counts on the
  // build adding its node last. Each call builds another one; keep the reference.
  UseSpot &bell() {
    row<RoomSetting>("night_watch")->build(*level, recs("5 9", 2));
    for (Node *n : level->children().back()->children())
      if (auto *s = dynamic_cast<UseSpot *>(n)) return *s;
    throw "no bell";
  }
};
} // namespace

TEST_CASE("a shade smothers a lamp in its time, unless it is driven off; in the dark it stings") {
  Cellar c;
  WatchLamp &lamp = *watch_lamps.first();
  Shade *s = &raise_shade(*c.level, lamp.pos);
  c.run(80);
  CHECK(lamp.lit);
  s->reel(lamp.pos + Vec2{0, 40}); // begins anew
  // Without the new beginning the shade would have had 80 + 60 by now.
  c.run(60);
  CHECK(lamp.lit);
  c.run(60 * 6);
  CHECK(!lamp.lit);
  // Taken away by hand, so that only the shade raised below can sting or be counted.
  s->end();

  for (WatchLamp *l : watch_lamps) l->snuff();
  god_mode = false;
  int health = c.explorer->health;
  raise_shade(*c.level, c.explorer->pos - Vec2{60, 30});
  // Exactly one point is lost and no shade is left: it stings once and is gone.
  c.run(180);
  CHECK(c.explorer->health == health - 1);
  CHECK(shades.size() == 0);
}

TEST_CASE("a split shade falls in two, and only who is felled counts") {
  Cellar c;
  int felled = 0;
  shade_felled.on(*c.level, [&](Shade &) { felled++; });
  // The strike fells the first shade, which is the one that counts; its two halves are ended
  // below, and end does not call shade_felled.
  raise_shade(*c.level, {500, 200}, Shade::SPLIT).strike();
  c.run(2);
  CHECK(shades.size() == 2);
  for (Shade *s : shades) s->end();
  c.run(2);
  CHECK(felled == 1);
}

TEST_CASE("what the explorer strikes all round him strikes shades, too, and each once") {
  Cellar c;
  c.explorer->_room_t = 1;
  Shade &s = raise_shade(*c.level, c.explorer->pos + Vec2{10, 10}, Shade::GREAT);
  s.hp = 9;
  // A plain strike with creature set passes the shade by, so the losses that follow come from the
  // explorer's own moves.
  strike(Shape::circle(60), c.explorer->pos, {.creature = 1});
  CHECK(s.hp == 9);
  hunter_level = 40, _fury = 1, surge_art = "burst";
  c.press("surge");
  CHECK(s.hp == 8);
  // Ends the first surge, or the next press would come while it is still running. The fury has to
  // be filled again, too.
  _surge_left = 0;
  c.run(30);
  _fury = 1, surge_art = "storm";
  c.press("surge");
  CHECK(s.hp == 7);
  // Put 60 above the shade, so that the stomp comes down on it. Each of the three moves takes one
  // point: 9, 8, 7, 6.
  c.explorer->jump_to(s.pos - Vec2{0, 60});
  static_cast<Explorer *>(c.explorer)->start_stomp();
  c.run(30);
  CHECK(s.hp == 6);
}

TEST_CASE("what hunts creatures by itself hunts shades, too") {
  for (const std::string by : {"wildhunt", "undertow", "wex_dunmore"}) {
    CAPTURE(by);
    Cellar c;
    // It stands 130 to the right, the side the explorer is turned to. With 99 points it outlives a
    // hit, and a lower number is proof enough.
    Shade &s = raise_shade(*c.level, c.explorer->pos + Vec2{130, -20}, Shade::GREAT, 0);
    s.hp = 99;
    hunter_level = 40, _fury = 1, surge_art = by;
    c.explorer->facing = 1;
    if (by == "undertow") {
      row<ArtMove>(by.c_str())
        ->cast({*c.explorer, by, "blaster", "", data("ground_weapons")["blaster"], 1, false, {}, 1});
    } else if (by == "wildhunt") {
      c.press("surge");
    } else {
      // The crew call needs a ship and somebody both hired and aboard.
      flags.set("has_ship", true);
      crew_hired = Value::dict({{by, true}});
      crew_aboard = Value::list({by});
      c.press("crew_call");
    }
    c.run(120);
    CHECK(s.hp < 99);
  }
}

TEST_CASE("a kept night pays by what was kept, a lost one nothing, and who walks out records nothing") {
  struct Case {
    const char *what;
    int snuffed, wins;
    int64_t credits, relics;
  };
  for (const Case &k :
    std::vector<Case>{{"all lamps", 0, 1, 350, 2}, {"one went out", 1, 1, 350, 2}, {"all dark", 4, 0, 0, 0}}) {
    CAPTURE(k.what);
    // A fresh Cellar for each case: the second expects 1 win and not 2, so the count has to start
    // again from nothing.
    Cellar c;
    flags.set("boss_unkept", true);
    hunter_level = 10;
    UseSpot &bell = c.bell();
    // Read before the bell is rung, so the checks compare only what the night itself has brought.
    int64_t had = credits, owned = relics;
    bell.use();
    feats.set("unbroken_watch", true);
    // 62 * 60 single steps, a little over a minute at 60 to the second, to be past the end of the
    // night.
    for (int i = 0; i < 62 * 60; i++) {
      for (Shade *s : shades) s->end(); // they fade: nobody is felled
      // Done once. The number of dark lamps is counted anew for each lamp: with snuffed at 1, the
      // first goes out as 1 > 0 and the second stays as 1 > 1 fails.
      if (i == 600)
        for (WatchLamp *l : watch_lamps)
          if (k.snuffed > int(watch_lamps.size() - c.lit())) l->snuff();
      c.run(1);
    }
    CHECK(long_night_wins == k.wins);
    // One lamp out costs nothing: both kept nights bring 350. With all four dark there is no pay.
    CHECK(credits - had == (k.wins ? 150 + 150 + 50 : 0));
    CHECK(relics - owned == k.relics);
    CHECK(c.lit() == 4); // for the next one
    // The night must not be paid or counted a second time when the room simply goes on.
    c.run(300);
    CHECK(long_night_wins == k.wins);
  }
  Cellar c;
  flags.set("boss_unkept", true);
  UseSpot &bell = c.bell();
  for (int i = 0; i < 2; i++) bell.use(); // pressed twice: the second ring is kept for the shades
  c.run(120);
  CHECK(shades.size() > 0);
  CHECK(holds(bell.prompt(), "again"));
  // Leaves in the middle of the night. A whole night's time then passes in the room without a win,
  // so the old night does not go on by itself.
  c.come_back();
  c.run(62 * 60);
  CHECK(long_night_wins == 0);
}

TEST_CASE("the Unkept is hurt where the light falls, and mends where none does") {
  Cellar c;
  auto boss = make_boss("unkept");
  boss->pos = Cell{13, 6}.centre(); // under the second lamp
  Boss &b = static_cast<Boss &>(c.level->add(std::move(boss)));
  c.run(60);
  // Hits by one of two ways, a shot through take_hit or plain damage through _damage, and says
  // what it cost. The points are filled up again, so each measurement starts from the same state.
  auto loss = [&](bool shot) {
    double before = b.hp;
    shot ? b.take_hit({.at = b.pos, .damage = 10}) : b._damage(10);
    double lost = before - b.hp;
    b.hp = b.max_hp;
    return lost;
  };
  double lit_shot = loss(true), lit_burn = loss(false);
  for (WatchLamp *l : watch_lamps) l->snuff();
  // In the dark both ways cost a fifth of what they did in the light.
  CHECK(loss(true) == doctest::Approx(lit_shot / 5));
  CHECK(loss(false) == doctest::Approx(lit_burn / 5));

  for (size_t lamps : {1, 2}) {
    for (WatchLamp *l : watch_lamps) l->snuff();
    // Lights lamps in the order of the list until the number is reached. One lamp leaves the boss
    // in the dark, as it stands under the second; two light it, and the mending stops.
    for (WatchLamp *l : watch_lamps)
      if (c.lit() < lamps) l->rekindle();
    b._set_state("drift", 9);
    b.hp = 100;
    c.run(30);
    CHECK((b.hp > 100) == (lamps == 1));
  }
}

TEST_CASE("Garrow tells of no world that drifts away, nor of one that will get up") {
  Started s;
  for (const char *flag : {"has_ship", "seen_skull_found"}) flags.set(flag, true);
  // hunt_worlds is not emptied in here, so one recorded world would make later calls true as well.
  // The places that must not count therefore come first, and "verdant" last.
  auto hunted_at = [&](const char *place) {
    land_on(place);
    s.app.run(1.5);
    return hunt_worlds.size() > 0;
  };
  for (const char *site : {"comet", "split_world", "mining_rig"}) {
    CAPTURE(site);
    roll_anomaly("threshold", true, site);
    CHECK(!hunted_at(ANOMALY_SITE));
  }
  CHECK(!hunted_at("skull"));
  CHECK(hunted_at("verdant"));
}

TEST_CASE("Garrow tells his tales one by one; each beast rises once a landing, on its world, and pays once") {
  Bench b({"                                        ", "                                        ",
            "                                        ", "                                        ",
            "                                        ", "   E    H     E     H    E    E   H     ",
            "########################################"},
    "name: Testmoor - The Field\n");
  god_mode = true;
  lodge_stage = 1, hunter_level = 30;
  // Puts up a new Garrow for each talk and takes him away again, so none is left standing in the
  // room.
  auto ask = [&] {
    Npc &garrow = add_person(*b.level, Cell{4, 5}.centre(), "Old Hunter Garrow: Hm.");
    garrow.talk();
    garrow.free();
  };
  // The beast is told from other creatures by the Elite row it was raised with; null if none is
  // there.
  auto beast = [&]() -> Creature * {
    for (Creature *c : enemy)
      if (c->raised == row<Elite>("fable")) return c;
    return nullptr;
  };
  // Resets the fields that last for one landing and enters the room again, as a new landing would.
  auto land = [&] {
    for (const Field &f : fields())
      if (f.flags & LANDING) f.reset();
    b.come_back();
  };
  hunt_worlds = Value::dict();
  ask();
  CHECK(!fable_hunted()); // he has hunted nowhere yet
  // Entering the world once more gives him a place he has hunted, without which he has no tale to
  // tell.
  b.come_back();
  for (int n = 1; n <= 5; n++) {
    ask();
    const Fable *f = fable_hunted();
    REQUIRE(f);
    CAPTURE(f->id);
    ask(); // one at a time
    CHECK(fable_hunted() == f);
    land();
    CHECK(!beast()); // in the first room
    b.come_back();
    REQUIRE(beast());
    for (const Field &f : fields()) // he saves beside it, and goes on
      if (!f.saved() && f.flags & LANDING) f.reset();
    enter_room(b.level->id(), "savestate");
    b.run(60);
    // enter_room has built a new level behind the Bench's back, so its pointers must be fetched
    // again before they are used.
    b.level = side_level.first(), b.explorer = ::player();
    REQUIRE(beast());
    b.player(30, 5).run(60);
    // Leaves it 30 percent, and time to act on that before it is felled.
    beast()->_damage(.7 * beast()->max_hp); // past its tricks
    b.run(200);
    int64_t had = credits;
    REQUIRE(beast());
    beast()->_damage(1e9);
    b.run(5);
    // 300 + 40 * 30 = 1500 at least, with hunter_level at 30.
    CHECK(credits - had >= 300 + 40 * 30);
    // Grows by one each round, so no tale was told twice.
    CHECK(int(fables_slain.size()) == n);
    // Two entries without a new landing: the room where it rose before is passed again, and it
    // must stay away.
    b.come_back().come_back();
    CHECK(!beast());
  }
  CHECK(!door_shut("haven_lodge_cellar").empty());
  lodge_stage = LODGE_TOP;
  CHECK(door_shut("haven_lodge_cellar").empty());
  // All five are slain by now, which is what makes this a finished round.
  tell(&Activity::renewed);
  CHECK(fable_rounds == 1);
  CHECK(watch_pages() == 0);
  fables_told.set("ironjaw", "Eldmark"); // nobody gets there before the story's end
  tell(&Activity::renewed);
  CHECK(!fable_hunted());
}
} // namespace GameState
