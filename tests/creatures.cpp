// Creatures of every kind.
#include "game/fx/particles.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

// Steps creatures through small rooms drawn as text and checks how they move, take aim, shoot and
// get hurt. Cases build a Bench from rows of characters, put the explorer in a cell, spawn a
// creature by its kind and then call run(), reading positions, health and private counters between
// steps. In the shooting cases the explorer is usually placed and run for a while before the
// creature is spawned, since nobody shoots at someone who has just come in. Many loops put him
// back in his cell after each step, so that he stays a fixed target. Shots and enemies are read
// from the shared lists enemy_shots, player_shots and enemy.
TEST_CASE("A crawler turns at walls and ledges, braces before it rushes, and turns on who hits it") {
  Bench b({"#                  #", "#                  #", "#   #####          #", "#                  #",
    "####################"});
  b.player(17, 0);
  Creature &c = *spawn(*b.level, "crawler", Cell{6, 1}.foot() - Vec2{0, 9});
  double left = 1e9, right = 0;
  for (int i = 0; i < 400; i++) {
    b.run(1);
    left = min(left, c.pos.x), right = max(right, c.pos.x);
    // The ledge is row 2 itself, so a crawler on top of it stays above that row's centre; one that
    // walked off the end would sink past it and stop the case here.
    REQUIRE(c.pos.y < Cell{0, 2}.centre().y);
  }
  CHECK(right - left > 90); // it walks its whole ledge

  Creature &d = *spawn(*b.level, "crawler", Cell{12, 3}.foot() - Vec2{0, 9});
  // He stands three cells to its left on the same floor. After 4 steps it must still be bracing,
  // and only 30 steps later is it measured at its rushing speed of 102.
  b.player(9, 3).run(4);
  CHECK(d._brace > 0);
  b.run(30);
  CHECK(abs(d.velocity.x) == doctest::Approx(102));
  // With _riled cleared and the crawler facing right, a shot that flies right strikes its back.
  // Turning on the shooter therefore means direction -1, and the second, equal hit must finish it.
  d._riled = 0, d.direction = 1;
  d.take_hit({.at = d.pos, .velocity = {300, 0}});
  CHECK(d.direction == -1);
  d.take_hit({.at = d.pos, .velocity = {300, 0}});
  CHECK(d.hp <= 0);
}

namespace {
// Rows 1 to 5 are open and row 6 is the floor: a creature in row 5 starts at the ground and one in
// row 1 right under the ceiling. Cases that need boards or a ledge change a copy.
const std::vector<std::string> LONG_HALL{"############################", "#                          #",
  "#                          #", "#                          #", "#                          #",
  "#                          #", "############################"};
} // namespace

TEST_CASE("Those who shoot wait for a clear view, then keep their pace") {
  struct Row {
    const char *kind;
    int cells;           // between it and the explorer
    double first, again; // seconds; at least, from coming into view
  };
  for (const Row &r : {Row{"spitter", 8, 1.5, 2.2}, {"turret", 8, 1, 1.6}, {"trooper", 8, 1, 1.3},
         {"shieldbearer", 8, 1.5, 2}, {"wisp", 6, 1.5, 2.2}}) {
    CAPTURE(r.kind);
    Bench b(LONG_HALL);
    b.player(20, 5).run(40); // nobody shoots at who has just come in
    // Enough health to outlast 400 steps of fire, for at least three shots are needed to measure
    // the pace.
    b.explorer->health = b.explorer->max_health = 50;
    Creature &c = *spawn(*b.level, r.kind, Cell{20 - r.cells, 5}.centre());
    c.no_champion = true;
    std::vector<double> shots;
    size_t before = 0;
    for (int i = 0; i < 400; i++) {
      b.run(1);
      // A shot is noted when more are in flight than after the step before, so one that flies for
      // many steps counts once. The time is the creature's own _t, not the loop's index.
      if (enemy_shots.size() > before) shots.push_back(c._t);
      before = enemy_shots.size();
      b.player(20, 5);
    }
    REQUIRE(shots.size() >= 3);
    CHECK(shots[0] >= r.first - .02);
    CHECK(shots[0] < r.first + .6);
    // Approx scales its epsilon by 1 plus the larger value, so for the spitter's 2.2 the gap may
    // be off by about .16. Its first shot must fall between 1.48 and 2.1.
    CHECK(shots[1] - shots[0] == doctest::Approx(r.again).epsilon(.05));
  }
}

TEST_CASE("Whoever runs up to a creature sees its first shot coming, too") {
  for (const char *kind : {"leech", "marsh_light", "trooper", "lead_scorpion"}) {
    CAPTURE(kind);
    Bench b(LONG_HALL);
    b.player(2, 5).run(120); // nobody shoots at who has just come in
    b.explorer->health = b.explorer->max_health = 50;
    Creature &c = *spawn(*b.level, kind, Cell{20, kind == std::string("leech") ? 1 : 5}.centre());
    b.hold("move_right");
    int told = 0, left = 900;
    for (; left && enemy_shots.size() == 0; left--) {
      // Counts the unbroken run of steps in which the warning shows. A warning that is broken off
      // sets it back to 0, so only the one that leads straight to the shot counts, and it must
      // last 18 steps.
      told = c._tell_k() > 0 ? told + 1 : 0;
      b.run(1, false);
    }
    CHECK(left > 0);
    CHECK(told >= 18);
  }
}

TEST_CASE("Nobody takes aim from beyond the picture, but who was struck there answers") {
  for (const char *kind : {"spitter", "turret", "shieldbearer", "wisp", "fang_spitter", "bellows_toad"}) {
    CAPTURE(kind);
    Bench b(LONG_HALL);
    b.player(14, 5).run(40);
    GameState::god_mode = true;
    Creature &c = *spawn(*b.level, kind, Cell{3, 5}.centre(), [](Creature &c) { c.no_champion = true; });
    // It must not walk into the picture by itself, or the checks below would fail for a reason
    // that has nothing to do with aiming.
    c.speed = 0;
    for (int i = 0; i < 240; i++) {
      b.run(1).player(14, 5);
      REQUIRE(!camera()->seen().has(c.pos));
      // The cooldown has to be held up as well: if it ran out unseen, the creature could shoot in
      // the very moment it came into view.
      REQUIRE(c._cooldown > .3);
      REQUIRE(!enemy_shots.first());
    }
    c.max_hp = 50;
    int shots = 0;
    for (int i = 0; i < 120; i++) {
      b.run(1).player(14, 5);
      // Writing 40 of 50 health and a fresh _unhurt at each step keeps it in the state of one just
      // struck, though no shot has touched it.
      c.hp = 40, c._unhurt = 0;
      shots += enemy_shots.first() != nullptr;
    }
    CHECK(shots > 0);
  }
}

TEST_CASE("What hangs above the picture drops nothing until he sees it") {
  std::vector<std::string> rows(26, "##########");
  // All is rock but rows 10 to 16. The lurker hangs in row 10, right under the roof, and the
  // explorer stands six rows lower on row 17.
  for (size_t y = 10; y < 17; y++) rows[y] = "#        #";
  Bench b(rows);
  b.player(5, 16).run(60);
  Creature &c = *spawn(*b.level, "well_lurker", Cell{5, 10}.centre(), [](Creature &c) { c.no_champion = true; });
  for (int i = 0; i < 300; i++) {
    b.run(1).player(5, 16);
    REQUIRE(!camera()->seen().has(c.pos));
    REQUIRE(!enemy_shots.first());
  }
  int left = 300;
  for (; left && !enemy_shots.first(); left--) b.run(1).player(5, 13).explorer->velocity = {}; // up there, not falling
  CHECK(left > 0);
}

TEST_CASE("Whoever falls onto what he couldn't see from above has a moment to get off it") {
  std::vector<std::string> rows(40, "#        #");
  rows.push_back("##########");
  Bench b(rows);
  b.player(5, 39).run(400); // it has long been there
  Creature &c = *spawn(*b.level, "furze", Cell{5, 39}.centre(), [](Creature &c) { c.no_champion = true; });
  b.run(60);
  b.explorer->stand_at(Cell{5, 4}.centre());
  // The view must jump up with him. If it glided, it would still show the bottom of the shaft for
  // a while, and the furze would count as seen before he had fallen.
  b.level->view->snap();
  // Protection left over from earlier would hide a bite and make the check on his health
  // worthless.
  b.explorer->_invulnerable = 0;
  int health = b.explorer->health, seen = 0, harmed = 0;
  // Landing alone doesn't end the loop; the furze must also have been in the picture. The steps in
  // which it was seen add up, and more than 15 are needed by the time he is down.
  for (int i = 0; i < 300 && !(b.explorer->on_floor && seen); i++) b.run(1), seen += camera()->seen().has(c.pos);
  CHECK(seen > 15);
  CHECK(b.explorer->health == health);
  for (; b.explorer->health == health && harmed < 60; harmed++) b.run(1);
  CHECK(harmed < 60); // who stays there is bitten
}

TEST_CASE("Who walks over somebody that stands there hurts him once") {
  Bench b({"#                  #", "#                  #", "#                  #", "####################"});
  b.player(10, 2).run(60);
  Creature &c = *spawn(*b.level, "shellback", Cell{5, 2}.foot() - Vec2{0, 11}, [](Creature &c) { c.direction = 1; });
  b.explorer->health = b.explorer->max_health = 9;
  b.run(60 * 7);
  // It started five cells to his left, so being to his right proves that it has gone all the way
  // across him. Health of 7 out of 9 is then one hurt of 2; a second would leave 5.
  CHECK(c.pos.x > b.explorer->pos.x);
  CHECK(b.explorer->health == 7);
}

TEST_CASE("Two of a kind who come for the explorer are not drawn as one for long") {
  for (const char *kind :
    {"crawler", "trooper", "shieldbearer", "bloatfly", "flyer", "wisp", "sky_jelly", "waste_drum"}) {
    CAPTURE(kind);
    Bench b(LONG_HALL);
    b.player(20, 5).run(40);
    b.explorer->health = b.explorer->max_health = 50;
    // They start only 6 apart, one over the other, so they have to separate by their own doing.
    Creature *two[2];
    for (int i : {0, 1})
      two[i] = spawn(*b.level, kind, Cell{12, 5}.centre() - Vec2{6. * i, 0}, [](Creature &c) { c.no_champion = true; });
    int as_one = 0, longest = 0;
    for (int i = 0; i < 600; i++) {
      b.run(1).player(20, 5);
      Vec2 apart = two[0]->pos - two[1]->pos, half = two[0]->size / 2;
      // They count as one while their centres are nearer than half a body both across and down.
      // Passing through each other is allowed, since any step apart starts the count again; only
      // the longest unbroken run is judged.
      as_one = abs(apart.x) < half.x && abs(apart.y) < half.y ? as_one + 1 : 0;
      longest = max(longest, as_one);
    }
    CHECK(longest < 120);
  }
}

TEST_CASE("Soldiers who stand together behind something low all shoot over it") {
  Bench b(LONG_HALL);
  b.player(20, 5).run(40);
  GameState::god_mode = true;
  // A box 20 high standing on the floor one cell in front of both soldiers, on the line to the
  // explorer.
  b.level->add<Body>([](Body &low) {
    low.shapes = {Shape::box(20, 20)};
    low.pos = Cell{13, 5}.foot() - Vec2{0, 10};
  });
  for (int i = 0; i < 2; i++)
    spawn(*b.level, "trooper", Cell{12, 5}.centre(), [](Creature &c) { c.no_champion = true; })->direction = 1;
  b.run(300);
  // Each of the two is asked, because one shooting over the box while the other waits behind it
  // would still leave shots in the air.
  for (Creature *c : enemy) CHECK(c->_cooldown > -.5); // it has just shot
}

TEST_CASE("Who is frozen or dazed stands still in its picture, too") {
  for (const char *kind : {"crawler", "flyer", "tiger_beetle", "glow_slug"})
    for (bool ice : {true, false}) {
      CAPTURE(kind);
      CAPTURE(ice);
      Bench b(LONG_HALL);
      b.player(3, 5).run(60);
      Creature &c = *spawn(*b.level, kind, Cell{20, 4}.centre(), [](Creature &c) { c.no_champion = true; });
      b.run(40);
      ice ? c.freeze(3) : c.daze(3);
      b.run(30); // it slides to a halt
      // The address of the image is kept, not a copy: another frame of the animation is another
      // image, so comparing pointers is enough to notice that the picture has moved on.
      const Image *picture = &c.own<Pen::Shown>().tex.image();
      for (int i = 0; i < 40; i++) {
        b.run(1);
        CHECK(&c.own<Pen::Shown>().tex.image() == picture);
      }
    }
}

TEST_CASE("What is no higher than a knee hides nobody") {
  for (const char *kind : {"spitter", "trooper"})
    for (double high : {18., 60.}) {
      CAPTURE(kind);
      CAPTURE(high);
      Bench b(LONG_HALL);
      b.player(20, 5).run(40);
      spawn(*b.level, kind, Cell{14, 5}.foot() - Vec2{0, 15})->no_champion = true;
      // The block's top lies at 6 * TILE - high and its foot on the floor, three cells from the
      // creature and three from the explorer. At 18 high he must be hit, at 60 he must not.
      b.level->add_solid({17 * TILE, 6 * TILE - high, 20, high});
      b.run(200);
      CHECK((b.explorer->health < b.explorer->max_health) == (high < 30));
    }
}

TEST_CASE("Grenades are thrown under a low roof, not into it") {
  Bench b({"##########################", "##########################", "#                        #",
    "#                        #", "#                        #", "##########################"});
  b.player(16, 4).run(40);
  Creature &c = *spawn(*b.level, "shieldbearer", Cell{6, 4}.foot() - Vec2{0, 16}, [](Creature &c) { c.direction = 1; });
  // Standing still at ten cells, it can only hurt him with what it throws, and the room is just
  // three cells high.
  c.speed = 0;
  for (int i = 0; i < 300; i++) b.run(1).player(16, 4);
  CHECK(b.explorer->health < b.explorer->max_health);
}

TEST_CASE("Shells and shields turn plain shots at their front") {
  for (const char *kind : {"shellback", "shieldbearer"}) {
    Bench b(LONG_HALL);
    b.player(3, 5);
    Creature &c = *spawn(*b.level, kind, Cell{14, 5}.centre());
    b.run(2);
    c.direction = -1;
    struct Row {
      Vec2 way;
      bool charged, turned;
    };
    // It faces left, so a shot with velocity 300 meets its front and is turned unless charged. One
    // with -300 comes from behind, and {200, 250} falls more than it flies and gets in over the
    // shield.
    for (const Row &r :
      {Row{{300, 0}, false, true}, {{300, 0}, true, false}, {{-300, 0}, false, false}, {{200, 250}, false, false}}) {
      double before = c.hp = c.max_hp = 100;
      bool ricocheted = false;
      c.take_hit({.at = c.pos, .ricochet = [&] { ricocheted = true; }, .velocity = r.way, .charged = r.charged});
      CHECK((c.hp == before) == r.turned);
      CHECK(ricocheted == r.turned);
      // A hit can turn a creature round, so the facing is set again before the next shot.
      c.direction = -1;
    }
  }
}

TEST_CASE("Hoppers pounce, bats dive, and leeches keep to their ceiling") {
  Bench b(LONG_HALL);
  b.player(20, 5);
  b.explorer->health = b.explorer->max_health = 50;
  Creature &frog = *spawn(*b.level, "hopper", Cell{14, 5}.centre());
  Creature &bat = *spawn(*b.level, "flyer", Cell{16, 2}.centre());
  Creature &leech = *spawn(*b.level, "leech", Cell{5, 1}.centre());
  double highest = 1e9;
  bool pounced = false, dived = false;
  for (int i = 0; i < 300; i++) {
    b.run(1);
    pounced |= frog._pounce, highest = min(highest, frog.pos.y), dived |= bat._sw_state == "dive"_s;
    // The first three steps are left out so that it can settle. After that its centre stays half a
    // body, 7.5, below the ceiling's underside at 32.
    if (i > 2) CHECK(leech.pos.y == doctest::Approx(32 + 7.5));
  }
  CHECK(pounced);
  // y grows downwards, so the highest point is the smallest y. The floor less half the frog's size
  // is where its centre rests, and the leap must rise more than 60 above that.
  CHECK(Cell{0, 5}.foot().y - frog.size.y / 2 - highest > 60);
  CHECK(dived);
}

TEST_CASE("Who comes down hard raises dust") {
  for (int height : {1, 4}) {
    Bench b(LONG_HALL);
    b.player(20, 5);
    // Height 1 puts it on the floor at once; height 4 lifts it by 32 * 3 = 96, and only that fall
    // may raise dust.
    Creature &c = *spawn(*b.level, "crawler", Cell{8, 5}.foot() - Vec2{0, 9. + 32 * (height - 1)});
    c.speed = 0;
    bool dust = false;
    for (int i = 0; i < 60; i++) {
      b.run(1);
      for (Node *n : b.level->children()) dust |= as<Emitter>(n) && distance(n->pos, c.pos) < 20;
    }
    CHECK(c.on_floor);
    CHECK(dust == (height > 1));
  }
}

TEST_CASE("A room's letters stand for its world's creatures") {
  // creature_at is not handed this table, so building it is what makes the set known. A letter
  // that the set leaves out, such as F, and a set that doesn't exist both fall back to the usual
  // creatures.
  static const Rows<CreatureSet> sets{{"test_set", {{'E', "hopper"}}}};
  CHECK(creature_at('E', "test_set") == "hopper");
  CHECK(creature_at('F', "test_set") == "flyer");
  CHECK(creature_at('E', "nowhere") == "crawler");
  Bench b({"#########", "#  X    #", "#       #", "#   E   #", "#########"}, "enemy_set: test_set");
  std::vector<std::string> here;
  for (Creature *c : enemy) here.push_back(c->creature_id() + (c->ceiling ? " above" : ""));
  CHECK(here == std::vector<std::string>{"turret above", "hopper"});

  std::vector<std::string> valley(18, "#       #");
  valley[1] = "#   F   #", valley.push_back("#########");
  Bench deep(valley);
  // The letter stands 17 rows above the floor, over 500 at 32 a row, so a flyer left hanging where
  // it is drawn would be too far from an explorer at the bottom.
  CHECK(deep.explorer->pos.y - enemy.first()->pos.y < 330); // so far it sees
}

TEST_CASE("A level shot meets whoever walks, however low") {
  Bench b(LONG_HALL);
  GameState::give_ground_weapon("blaster");
  b.player(8, 5).run(40);
  for (const Kind &k : rows<Kind>()) {
    // A creature made only to be asked: _setup() has to run before uses_gravity is read. Those
    // that fly and those taller than 16 are passed over.
    auto probe = make_creature(k.key);
    probe->_setup();
    if (!probe->uses_gravity || k.size.y > 16) continue;
    std::string kind = k.key;
    CAPTURE(kind);
    // His feet are 15 below his centre, and this sets the creature's feet level with them. One 14
    // high goes 8 lower than his centre, and 8 + 7 is 15 again.
    Ref<Creature> c = spawn(*b.level, kind, b.explorer->pos + Vec2{70, 15 - k.size.y / 2});
    b.press("fire").run(12);
    for (Shot *s : player_shots) CHECK(s->_bounced); // the others have met it
    if (c) c.get()->free();
    // Shots that bounced would still be flying when the next kind is spawned, so they are cleared
    // away and a step is run.
    for (Shot *s : player_shots) s->free();
    b.run(1);
  }
}

TEST_CASE("A hare that skids comes down on whoever stands still, and a grub comes up under him") {
  struct Row {
    const char *kind;
    int cells, blows;
  };
  for (const Row &r : {Row{"drift_hopper", 1, 2}, {"drift_hopper", 2, 2}, {"drift_hopper", 5, 2},
         {"dune_burrower", 1, 1}, {"dune_burrower", 2, 1}, {"dune_burrower", 3, 1}}) {
    CAPTURE(r.kind);
    CAPTURE(r.cells);
    Bench b(LONG_HALL);
    b.player(14, 5).run(130);
    spawn(*b.level, r.kind, Cell{14 - r.cells, 5}.centre(), [](Creature &c) { c.no_champion = true; });
    int blows = 0;
    for (int i = 0; i < 600; i++) {
      // Health is put back to 5 at each step, so every blow is counted once and none can kill him.
      // Clearing his velocity and placing him again undoes any push.
      blows += b.explorer->health < 5;
      b.explorer->health = 5, b.explorer->velocity = {};
      b.player(14, 5).run(1);
    }
    CHECK(blows >= r.blows);
  }
}
TEST_CASE("A bat over the boards under which he stands comes down through them") {
  std::vector<std::string> hall = LONG_HALL;
  std::vector<std::string> high(4, hall[1]);
  hall.insert(hall.begin() + 1, high.begin(), high.end());
  hall[6] = "#    ===================    #";
  Bench b(hall);
  b.player(14, 9).run(130);
  REQUIRE(b.explorer->on_floor);
  Creature &bat = *spawn(*b.level, "flyer", Cell{14, 4}.centre(), [](Creature &c) { c.no_champion = true; });
  int dives = 0;
  for (int i = 0; i < 900; i++) {
    b.explorer->health = 5;
    b.run(1);
    // This counts steps, not separate dives: those in which it is diving and already below row 7's
    // centre, which means through the boards in row 6.
    dives += bat._sw_state == "dive"_s && bat.pos.y > Cell{0, 7}.centre().y;
  }
  CHECK(dives > 20);
}
TEST_CASE("A hopper comes down on whoever stands still, near or far, up a ledge, and under boards") {
  std::vector<std::string> ledge = LONG_HALL, boards = LONG_HALL;
  ledge[4] = "#                 ##########", ledge[5] = ledge[4];
  boards[3] = "#          ============    #";
  // The sign only chooses the room and his row; the distance is its absolute value. So -6 puts the
  // hopper six cells away on the low floor.
  for (int cells : {1, 2, 4, 8, -6, 3}) { // -6: he stands up there; 3: it lands on the boards over his head
    CAPTURE(cells);
    Bench b(cells < 0 ? ledge : cells == 3 ? boards : LONG_HALL);
    int y = cells < 0 ? 3 : 5;
    b.player(20, y).run(130);
    spawn(*b.level, "hopper", Cell{20 - abs(cells), 5}.centre(), [](Creature &c) { c.no_champion = true; });
    int blows = 0;
    for (int i = 0; i < 600; i++) {
      blows += b.explorer->health < 5;
      b.explorer->health = 5, b.explorer->velocity = {};
      b.player(20, y).run(1);
    }
    CHECK(blows >= 2);
    CHECK(blows <= 6); // it doesn't stay on him
  }
}

TEST_CASE("A hopper leaps out of deep water after him, and onto the bank") {
  Bench b({"#            #", "#            #", "#            #", "#            #", "#            #", "#      #######",
            "#      #######", "#      #######", "#      #######", "#      #######", "##############"},
    "river: 5\n");
  b.player(11, 4).run(130);
  Creature &frog = *spawn(*b.level, "hopper", Cell{3, 9}.centre(), [](Creature &c) { c.no_champion = true; });
  // Being on the floor matters as much as the height, or the loop would stop in the middle of a
  // leap out of the water. Above 5 * TILE there is only the bank to stand on.
  for (int i = 0; i < 600 && !(frog.on_floor && frog.pos.y < 5 * TILE); i++) b.run(1);
  CHECK(frog.pos.y < 5 * TILE);
}

TEST_CASE("A bird doesn't follow a swimmer under water") {
  Bench b({"#            #", "#            #", "#            #", "#            #", "#            #", "#            #",
            "#            #", "#            #", "#            #", "##############"},
    "river: 5\n");
  b.player(8, 8).run(130);
  Creature &bird = *spawn(*b.level, "skua", Cell{4, 2}.centre(), [](Creature &c) { c.no_champion = true; });
  double deepest = 0;
  for (int i = 0; i < 600; i++) b.run(1), deepest = max(deepest, bird.pos.y);
  // Its centre may dip 4 below the waterline, which leaves room for skimming, while the swimmer
  // himself is several rows deeper.
  CHECK(deepest < Waters::line(5) + 4);
}

TEST_CASE("only what shines by itself lights the room") {
  Bench b({"          ", "          ", "##########"});
  for (auto [kind, shines] : {std::pair{"crawler", false}, {"flyer", false}, {"cachemaw", false}, {"wisp", true}}) {
    CAPTURE(std::string(kind));
    // Taken anew for each kind, since the creatures spawned before are still in the room with
    // whatever lights they brought.
    size_t lit = PFX::lights.size();
    Creature *c = spawn(*b.level, kind, {200, 40}, [](Creature &c) { c.no_champion = true; });
    REQUIRE(c);
    CHECK((PFX::lights.size() > lit) == shines);
  }
}

TEST_CASE("a glimmerkin blinks through no wall") {
  Bench b({"#     #        #", "#     #        #", "#     #        #", "################"});
  b.player(13, 2).run(30);
  Creature *c = spawn(*b.level, "glimmerkin", Cell{9, 2}.centre());
  for (int i = 0; i < 600; i++) {
    b.run(1);
    // The wall fills column 6, so its right face is at 7 * TILE. Asking at each step also catches
    // a blink through it and back.
    REQUIRE(c->pos.x > 7 * TILE);
  }
}

TEST_CASE("nobody comes for him who has come in and touches no key, until he stirs") {
  for (const char *kind : {"trooper", "turret", "shieldbearer", "revenant"})
    for (bool stirs : {false, true}) {
      CAPTURE(kind);
      std::string air(20, ' ');
      // The P in the room brings him in, not player(), so that he has truly just arrived and
      // touched nothing.
      Bench b({air, air, air, "  P                 ", std::string(20, '#')});
      spawn(*b.level, kind, Cell{10, 3}.centre())->direction = -1;
      if (stirs) b.hold("move_right").run(20).release("move_right");
      bool shot = false;
      // If he has stirred, 240 steps must be enough for a shot; if not, the quiet has to last for
      // 1200.
      for (int i = 0; i < 60 * (stirs ? 4 : 20); i++) b.run(1), shot |= bool(enemy_shots.first());
      CHECK(shot == stirs);
    }
  std::string air(20, ' ');
  Bench b({air, air, air, "  P                 ", std::string(20, '#')});
  spawn(*b.level, "shellback", Cell{5, 3}.centre())->direction = -1; // who walks up and down does him no harm
  b.run(60 * 20);
  CHECK(b.explorer->health == b.explorer->max_health);
}
