// What clings, burns, falls and lies in wait, and what one finds in the wilds.
#include "game/services/records.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/people/alien.hpp"
#include "game/side/room/finds.hpp"
#include "tests/trials.hpp"
#include <doctest/doctest.h>

// Row 14 is tried at three columns: honey clings at 5, is gone again at 10, and at 13 he climbs
// the wall.
TEST_CASE("honey holds him to a wall, up which he climbs, and lets go of him beside it") {
  Trial t("combe_honey");
  t.player(5, 14).run(20);
  CHECK(t.explorer->honey > 0);
  t.player(10, 14).run(20);
  CHECK(t.explorer->honey == 0);
  // He has to meet the wall in the air, so right and jump are held together for 25 steps. Right
  // stays held while he climbs, since nothing releases it.
  t.player(13, 14).run(5).hold("move_right").hold("jump").run(25).release("jump").hold("move_up");
  // y grows downwards: from row 14 he must get above the middle of row 5 within the time given.
  t.until([&] { return t.explorer->pos.y < 5.5 * TILE; }, 8);
  t.press("jump").hold("jump");
  t.until([&] { return t.done(); }, 4);
}

TEST_CASE("gorse burns from one end to the other, again and again; a dash saves him") {
  Trial t("swale_swale");
  Machine &gorse = *machines.first();
  t.player(15, 9);
  // The ten steps more give the fire a start, yet it must still be short of column 10 while he
  // stands at 15, so nothing can have burnt him by then.
  t.until([&] { return gorse.phase() == "fire"_s; }, 8).run(10);
  CHECK(gorse.heart(t.explorer->pos).x < 10 * TILE);
  CHECK(t.explorer->health == 5);
  t.until([&] { return t.explorer->health < 5; }, 2);
  t.until([&] { return gorse.phase() == "char"_s; }, 5);
  // Health is noted only once the fire has burnt out. He is then put back on the charred ground
  // for 60 steps, which must cost him nothing more.
  int left = t.explorer->health;
  t.player(15, 9).run(60);
  CHECK(t.explorer->health == left);
  // Nobody lights it this time: it has to go from char to fire by itself.
  t.until([&] { return gorse.phase() == "fire"_s; }, 8);
}

TEST_CASE("a tunnel comes down behind him, throws him on if he lingers, and lies still for good once he is through") {
  Trial t("marrowfall_collapse");
  Machine &fall = *machines.first();
  t.run(2);
  // It waits until he comes: armed while he is still at the entry, at work two steps after he
  // stands at column 8.
  CHECK(fall.phase() == "armed"_s);
  t.player(8, 10).run(2);
  CHECK(fall.works());
  t.until([&] { return t.explorer->health < 5; }, 4);
  // The blow that costs him health also has to push him to the right, the way out, or he would be
  // caught again at once.
  CHECK(t.explorer->velocity.x > 300);
  t.player(29, 10).run(5);
  CHECK(fall.phase() == "done"_s);
  // The machine is looked up anew after the return, as the reference above was taken on the
  // earlier visit.
  t.come_back().player(10, 10).run(30);
  CHECK(!machines.first()->works());
}
TEST_CASE("a tunnel that comes down breaks the growth that would hold whoever runs from it") {
  // Both growths, at columns 10 to 11 and 20 to 21, fill all three open rows, so there is no way
  // over or round them.
  Bench b({"##############################", "#         tt        tt       #", "#         tt        tt       #",
            "#         tt        tt       #", "##############################"},
    "collapse: 6 4 27");
  // He only runs and never strikes, so the growths have to be broken for him. Full health at the
  // end shows that they did not hold him long enough to be caught.
  b.player(2, 3).hold("move_right").run(400);
  CHECK(machines.first()->phase() == "done"_s);
  CHECK(b.explorer->health == 5);
}
TEST_CASE("whoever comes to himself half way through a falling tunnel has a start") {
  Trial t("marrowfall_collapse");
  // Checkpoint and entry are set before the change of level, because the new level places him by
  // them.
  GameState::checkpoint = Value::dict({{"pos", Cell{18, 10}.centre()}});
  GameState::room_entry = "checkpoint";
  tree.change([] { return make<Level>(); });
  t.run(2);
  Machine &fall = *machines.first();
  CHECK(fall.works());
  // The start is measured from the front of the fall to him: ten tiles, give or take about half a
  // tile.
  CHECK(player()->pos.x - fall.heart({}).x == doctest::Approx(10 * TILE).epsilon(.05));
}

TEST_CASE("bells give what they keep to whoever plays their tune, and it waits until it is taken") {
  Trial t("chime_chimes");
  Machine &bells = *machines.first();
  t.player(3, 9);
  t.until([&] { return bells.works(); }, 3).run(2);
  std::vector<Vec2> tune; // what he hears: no bell twice in a row
  // The place of the sounding bell is read at each step and kept only when it differs from the
  // last one kept. A bell that sounds for many steps is thus noted once, which works because no
  // tune has the same bell twice running.
  for (bool sings = true; sings; sings = bells.works(), t.run(1))
    if (Vec2 bell = bells.heart({}); tune.empty() || tune.back() != bell) tune.push_back(bell);
  REQUIRE(tune.size() == 4);
  auto solved = [] { return GameState::collected.has("chime_chimes:chimes"); };
  for (bool right : {false, true}) {
    // The flag picks the second bell: the wrong round strikes 0, 0, 2, 3 and the right one 0, 1,
    // 2, 3. The wrong one goes first, since a solved tune would stay in the collected things.
    for (size_t i : {size_t(0), size_t(right), size_t(2), size_t(3)}) {
      strike(tune[i]), strike(tune[i]);      // one shot may meet a bell twice
      t.run(right ? 300 : 12);               // whoever is right may think about it
      if (right) strike(tune[i]), t.run(30); // a second shot at it spoils nothing
    }
    CHECK(solved() == right);
    // After a mistake the bells play their tune again. The next round waits for its beginning and
    // its end, so that no strike falls into the playing.
    if (!right) t.until([&] { return bells.works(); }, 15).until([&] { return !bells.works(); }, 5);
  }
  // The reward has to survive leaving the room as long as it lies there, and must not be given a
  // second time once he has walked over it.
  t.run(1);
  CHECK(pickups.size() == 1);
  t.come_back();
  CHECK(pickups.size() == 1);
  t.player(20, 9).run(60);
  t.come_back();
  CHECK(pickups.size() == 0);
}

namespace {
// Five open rows, 3 to 7, between a ceiling and a floor of three rows each. What a test adds comes
// after the common settings, so it must begin with a line break.
struct IceCave : Bench {
  explicit IceCave(const std::string &more = "")
    : Bench({"##################################", "##################################",
              "##################################", "                                  ",
              "                                  ", "                                  ",
              "                                  ", "                                  ",
              "##################################", "##################################",
              "##################################"},
        "ground: #8ab0d0\ntiles: ice\ntheme: ice\ninside: cave" + more, "myr_drip") {}
};
} // namespace

TEST_CASE("no icicles hang under water") {
  IceCave flooded("\nriver: 2 0");
  // The river is the only difference from the dry cave below, which is required to have several
  // icicles.
  CHECK(machines_of("icicles", {}).empty());
}

TEST_CASE("icicles shiver and fall on who walks below, not on who stood there, and grow again") {
  IceCave b;
  auto spikes = machines_of("icicles", {});
  REQUIRE(spikes.size() > 1);
  b.player(1, 7).run(70);
  Machine &spike = *spikes.back(); // the farthest
  b.player(int(spike.pos.x / TILE), 7);
  // A cell's middle may lie beside the icicle, so he is moved to its exact x and keeps his height.
  b.explorer->jump_to({spike.pos.x, b.explorer->pos.y});
  b.run(30);
  // For thirty steps it only shivers, which is the time he has to get away. It must then hit
  // within sixty more, and take exactly one health.
  CHECK(b.explorer->health == 5);
  for (int i = 0; i < 60 && b.explorer->health == 5; i++) b.run(1);
  CHECK(b.explorer->health == 4);
  b.player(1, 7).run(60 * 18);
  // After 18 seconds with nobody below it hangs again: a blow meets it, and sets it to work as a
  // passer-by would.
  CHECK(strike(spike.pos + Vec2{0, 10}) == 1);
  CHECK(spike.works());
}

TEST_CASE("a bush gives its fruit to whoever runs through it") {
  Bench b({"                                        ", "                                        ",
            "                                        ", "                                        ",
            "########################################", "########################################",
            "########################################"},
    "ground: #4a5a34\ntiles: jungle\ninside: out", "verdant_thicket");
  b.player(2, 3).run(2).hold("move_right");
  for (int i = 0; i < 60 * 8 && pickups.size() == 0; i++) b.run(1);
  // The run ends at the first fruit. He then waits 90 steps, in which no second one may appear.
  b.release("move_right").run(90);
  CHECK(pickups.size() == 1);
}

namespace {
// The key must name an existing row, since the result is dereferenced at once.
const ChanceFind &find(const char *key) { return *row<ChanceFind>(key); }
// The floor is row 4, so whatever is to stand on it goes into row 3.
std::vector<std::string> plain() {
  return {"              ", "              ", "              ", "              ", "##############"};
}
} // namespace
TEST_CASE("what one finds lies dry, and in no machine's way") {
  std::vector<std::string> rows(14, std::string(60, ' '));
  rows[12] = rows[13] = std::string(60, '#');
  // The bank spans columns 40 to 51, and its top is row 7. The second hammer comes down on columns
  // 44 to 46 of it, which leaves dry spots to both sides.
  rows[8].replace(40, 12, "############"); // a bank over the tide
  Bench b(rows, "inside: out\nhammers: 5,11,4,3;44,7,4,3\ntide: 11,9,20");
  // The second list also admits ground that floods. That lets in row 11, just above the floor, but
  // still nothing under a hammer.
  auto dry = level_spots(b.level->id()), low = level_spots(b.level->id(), FLOODS);
  auto under_hammer = [](Cell c) { return c.x >= 44 && c.x < 47 && c.y == 7; };
  CHECK(std::none_of(low.begin(), low.end(), under_hammer));
  CHECK(std::all_of(dry.begin(), dry.end(), [](Cell c) { return c.y == 7; }));
  // The check before this one would also hold for an empty list; this one demands a spot on the
  // bank left of the hammer.
  CHECK(std::any_of(dry.begin(), dry.end(), [](Cell c) { return c.x < 44; }));
  CHECK(std::any_of(low.begin(), low.end(), [](Cell c) { return c.y == 11; }));
}

TEST_CASE("what one finds lies in no burning light, nor by a sluice's wheel, nor where a tree will fall") {
  std::vector<std::string> rows(14, std::string(60, ' '));
  rows[12] = rows[13] = std::string(60, '#');
  Bench b(rows, "inside: out\nbeam: 10,6,0\nmirrors: 20,6;20,11\nsluice: 13,12;10,11\nfell: 18,11,4,-1");
  // What may be left is the ground before column 9 and columns 12 and 13. Columns 9 to 11, and all
  // from 14 on, are in the way of one machine or another.
  for (Cell c : level_spots(b.level->id())) CHECK((c.x < 9 || (c.x > 11 && c.x < 14)));
}

TEST_CASE("no treasure lies where boulders roll") {
  std::vector<std::string> rows(9, std::string(40, ' '));
  // Each row is solid from the left up to its number, which makes a stair down to the right with
  // edges at 16, 20 and 30. Only the level ground before column 13 may hold anything.
  for (size_t rock : {16, 20, 30, 40}) rows.push_back(std::string(rock, '#') + std::string(40 - rock, ' '));
  Bench b(rows, "inside: out\nrockslide: 13,7,6");
  for (Cell c : level_spots(b.level->id())) CHECK(c.x < 13);
}

TEST_CASE("a cache opens at the third blow, or at a charged one, and holds a tonic") {
  for (bool charged : {false, true}) {
    CAPTURE(charged);
    Bench b(plain());
    GameState::hunter_level = 1;
    Cell spot{4, 3};
    while (!stands_free(*b.level, spot)) spot.x++; // of urns and the like
    find("cache").place(*b.level, spot);
    size_t items = GameState::items.size();
    Vec2 at = spot.foot() - Vec2{0, 8};
    // Nothing may lie about before any of the blows, so of three plain ones the first two must
    // leave it shut. An open cache can't be struck again.
    for (int i = 0; i < (charged ? 1 : 3); i++) {
      CHECK(pickups.size() == 0);
      CHECK(strike(at, {.charged = charged}) == 1);
    }
    b.run(1);
    CHECK(pickups.size() >= 2);
    CHECK(GameState::items.size() == items + 1);
    CHECK(strike(at) == 0);
  }
}
// One beast is put in for the nest to breed from. He can't be hurt, because he has to stay near it
// for twenty seconds while its young gather round him.
static void breeds(Bench &b, const char *kind, int x) { // for who stands there
  GameState::god_mode = true;
  spawn(*b.level, kind, Cell{2, 3}.centre());
  find("nest").place(*b.level, {10, 3});
  b.player(x, 3).run(60 * 20);
  CHECK(enemy.size() == 4); // three of its own
}
TEST_CASE("a nest breeds what lives in its room while somebody is near, and all of it dies with the nest") {
  Bench b(plain());
  breeds(b, "crawler", 12);
  for (Creature *c : enemy) CHECK(c->pos.y > Cell{10, 3}.foot().y - 20); // none sits on it for good
  int64_t broken = GameState::nests_broken;
  // It takes many blows; the count of broken nests tells when to stop, and 80 is the limit.
  for (int i = 0; i < 80 && GameState::nests_broken == broken; i++) strike(Cell{10, 3}.foot() - Vec2{0, 13});
  b.run(60);
  CHECK(GameState::nests_broken == broken + 1);
  int left = 0;
  for (Creature *c : enemy) left += c->alive();
  // The survivor is the one that was put in by hand: only the three that were bred die with the
  // nest.
  CHECK(left == 1);

  Bench empty(plain());
  find("nest").place(*empty.level, {10, 3});
  empty.run(60);
  CHECK(strike(Cell{10, 3}.foot() - Vec2{0, 13}) == 0); // nothing to breed: it is gone
}
TEST_CASE("a nest shields none of its young, not even soldiers, who would stand and shoot where they are born") {
  Bench b(plain());
  breeds(b, "trooper", 14);
  // Measured from the nest's middle, half the body's width is added to 15, so even its near edge
  // stays clear. A body 20 wide has to stand more than 25 away.
  for (Creature *c : enemy) CHECK(abs(c->pos.x - Cell{10, 3}.centre().x) > 15 + c->size.x / 2);
}

TEST_CASE("what the other peoples carry and wear goes by whole words of a name, the first known one first") {
  for (auto [name, role] : {std::pair{"Old Guard Tahm", "old"}, {"Night Watcher", "night"}, {"Painter Ulo", "painter"},
         {"Weaver Ulo", "maker"}, {"Canal-Keeper Issa", "warden"}, {"Guardian Issa", ""}, {"Scribe-Student", "junior"},
         {"the Priest's Child", "kid"}, {"", ""}}) {
    CAPTURE(name);
    // The role is an index into a table, and a name without a known word leads to its empty entry.
    // "Guardian" is such a name, since a word must match whole, while a hyphen parts words as a
    // space does.
    CHECK(ALIEN::ROLES[ALIEN::role_of(name)] == std::string(role));
  }
}
