// What sets some of the worlds' creatures apart.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/machine.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// Seven rows of 28 cells: rock in rows 0 and 6, so row 5 is where one stands and row 1 is right
// under the ceiling.
const std::vector<std::string> HALL{"############################", "#                          #",
  "#                          #", "#                          #", "#                          #",
  "#                          #", "############################"};

// The position is that of the middle, so the foot of the cell is raised by half the creature's
// height. With 100 health whatever its kind, no blow of about 1 kills it, and the loss can be read
// off directly.
Creature &put(Bench &b, const char *kind, int x) { // looking left, at its best
  Creature &c = *spawn(
    *b.level, kind, Cell{x, 5}.foot() - Vec2{0, kind_of(kind)->size.y / 2}, [](Creature &c) { c.no_champion = true; });
  c.max_hp = c.hp = 100;
  return c;
}
} // namespace

// Each row gets a new hall and a new creature, but the blows of one row fall on the same creature
// with no step run between them. So the order counts: a hedgepig takes .5 of the first blow from
// the front and all of the second.
TEST_CASE("Shells, quills and wool take their share of a blow") {
  enum From { FRONT, BACK, ABOVE };
  struct Blow {
    From from;
    bool charged;
    double dealt;
  };
  struct Row {
    const char *kind;
    std::vector<Blow> blows; // one after another
  };
  for (const Row &r : {Row{"cuckoo", {{FRONT, true, 0}}}, {"hedgepig", {{FRONT, false, .5}, {FRONT, false, 1}}},
         {"hedgepig", {{BACK, false, 1}, {FRONT, true, 1}}}, {"dung_beetle", {{FRONT, false, .4}, {FRONT, true, 1}}},
         {"dung_beetle", {{BACK, false, 1}}}, {"sea_slater", {{FRONT, false, 1}, {FRONT, false, .35}, {BACK, true, 1}}},
         {"fleeceback", {{FRONT, false, .35}, {FRONT, false, 1}}}, {"crayfish", {{FRONT, true, 0}, {ABOVE, false, 1}}},
         {"crayfish", {{BACK, false, 1}}}, {"clinker_crab", {{ABOVE, true, 0}, {FRONT, false, 1}}},
         {"shore_crab", {{ABOVE, false, .5}, {ABOVE, true, 1}}}, {"brass_crayfish", {{FRONT, false, .7}}},
         {"lodeback", {{FRONT, false, 0}, {FRONT, true, 1}}}, {"gearback", {{FRONT, false, 1}, {BACK, true, 0}}},
         {"razor_clam", {{FRONT, false, 0}, {FRONT, true, 1}}}, {"lime_snail", {{ABOVE, false, .4}, {ABOVE, true, 1}}},
         {"barnacle_spout", {{BACK, false, 0}, {FRONT, true, 1}}},
         {"tide_crab", {{FRONT, false, 1}, {FRONT, false, 0}, {BACK, false, 1}, {FRONT, true, 1}}}}) {
    Bench b(HALL);
    b.player(3, 5);
    Creature &c = put(b, r.kind, 16);
    for (const Blow &w : r.blows) {
      CAPTURE(r.kind);
      CAPTURE(w.from);
      double before = c.hp;
      // A blow from the front lands 8 ahead of the middle and flies against the way the creature
      // looks: with direction -1 it hits at x - 8 with a speed of +300. From above, side is 0 and
      // the blow falls straight down.
      int side = w.from == FRONT ? c.direction : w.from == BACK ? -c.direction : 0;
      c.take_hit({.at = c.pos + Vec2{8. * side, w.from == ABOVE ? -8 : 0},
        .velocity = {-300. * side, w.from == ABOVE ? 300 : 0},
        .charged = w.charged});
      // Measured from the health before this blow, so that what earlier ones took doesn't add up.
      CHECK(before - c.hp == doctest::Approx(w.dealt));
    }
  }
}

TEST_CASE("A chough carries credits off, and whoever catches it has them back") {
  for (bool caught : {true, false}) {
    Bench b(HALL);
    b.player(12, 5).run(40);
    GameState::credits = 250;
    // The creature may be gone by the end of the run; the Ref then gives null, where a plain
    // reference would dangle.
    Ref<Creature> chough(&put(b, "chough", 16));
    // He is put back in his place before every step, and the loop ends at the first change of the
    // credits or after 900 steps.
    for (int i = 0; i < 900 && GameState::credits == 250; i++) b.player(12, 5).run(1);
    REQUIRE(GameState::credits == 225);
    if (caught) chough.get()->_damage(1000);
    b.run(400);
    CHECK(!chough.get());
    CHECK(GameState::credits >= (caught ? 250 : 225)); // and what it had on it
    // If it got away, exactly the 25 it took are missing; if it was caught, they must not be.
    CHECK((GameState::credits == 225) == !caught);
  }
}

TEST_CASE("A badger comes up beneath the explorer, and cannot be struck below ground") {
  Bench b(HALL);
  b.player(6, 5).run(40);
  GameState::god_mode = true;
  Creature &c = put(b, "sett_badger", 14);
  c._rush_cd = 99; // it would run
  double high = c.pos.y;
  bool turned = false;
  // Up is towards smaller y: the loop ends once the badger is more than 30 above where it started,
  // or after 400 steps.
  for (int i = 0; i < 400 && c.pos.y > high - 30; i++) {
    b.run(1);
    // The speed of -190, towards the explorer on its left, is how the test knows that it is below
    // ground. One charged blow that leaves all 100 health is enough, and no more are struck after
    // it.
    if (c.velocity.x != -190 || turned) continue;
    c.take_hit({.at = c.pos, .velocity = {300, 0}, .charged = true});
    turned = c.hp == 100;
  }
  CHECK(turned);
  CHECK(c.pos.y < high - 30);
  CHECK(abs(c.pos.x - b.explorer->pos.x) < 20);
}

TEST_CASE("An anemone opens and shoots once the tide has covered it") {
  Bench b(HALL, "tide: 6 2 8");
  b.player(10, 5).run(40);
  GameState::god_mode = true;
  Creature &c = put(b, "anemone", 16);
  // Gives the health that one uncharged blow takes: 0 while it is closed, 1 once it is open.
  auto blow = [&] {
    double before = c.hp;
    c.take_hit({.at = c.pos, .velocity = {300, 0}});
    return before - c.hp;
  };
  CHECK(blow() == 0);
  size_t shots = 0;
  // A shot is added again in each step that it is in the air, so the sum only tells whether there
  // were shots, not how many.
  for (int i = 0; i < 290; i++) b.player(10, 5).run(1), shots += enemy_shots.size();
  CHECK(blow() == 1);
  CHECK(shots > 0);
}

TEST_CASE("An ooze is two when it dies, and they are none") {
  Bench b(HALL);
  b.player(3, 5).run(40);
  put(b, "mire_ooze", 16)._damage(1000);
  b.run(2);
  std::vector<Creature *> halves;
  // The dead ooze may still be in the list beside its halves, so only the living count.
  for (Creature *c : enemy)
    if (c->alive()) halves.push_back(c);
  REQUIRE(halves.size() == 2);
  CHECK(halves[0]->size.x == 16);
  CHECK(halves[0]->direction == -halves[1]->direction);
  for (Creature *c : halves) c->_damage(1000);
  b.run(60);
  // Had the halves split as well, there would be small ones left here.
  CHECK(enemy.size() == 0);
}

TEST_CASE("A polyp's tongue strikes who stays below it, and misses who steps aside as it shivers") {
  for (bool aside : {false, true}) {
    CAPTURE(aside);
    Bench b(HALL);
    b.player(12, 5).run(40);
    // It hangs in the top open row, in the same column as the explorer.
    Creature &c = *spawn(*b.level, "snare_polyp", Cell{12, 1}.centre(), [](Creature &c) { c.no_champion = true; });
    int64_t before = b.explorer->health;
    b.run(15);
    CHECK(c.velocity.x == 0); // it has seen him
    if (aside) b.player(16, 5);
    b.run(45);
    // The bool counts as a number: he loses 1 health if he stayed, and 0 if he stepped aside.
    CHECK(b.explorer->health == before - !aside);
  }
}

TEST_CASE("What a slug lets fall leaves gas, which a shot sets off") {
  Bench b(HALL);
  b.player(12, 5).run(40);
  GameState::god_mode = true;
  // With no cooldown left it needn't wait before it lets the first one fall.
  spawn(*b.level, "gas_slug", Cell{12, 1}.centre(), [](Creature &c) { c.no_champion = true; })->_cooldown = 0;
  b.run(80);
  Machine *cloud = working("firedamp", b.explorer->pos);
  REQUIRE(cloud);
  Ref<Machine> gas(cloud);
  // From 60 to the left at 600 a second the shot is there after .1 seconds, or 6 steps, well
  // within the 20 that follow.
  fire(*b.level, cloud->pos - Vec2{60, 0}, {600, 0}, {});
  b.run(20);
  CHECK(!gas);
}

namespace {
// The test sets the phase by hand through now, so the beam changes exactly when a check needs it.
struct Beam : Machine { // a sweep, or a sun that shines on the right half of the hall
  State now;
  State phase() const override { return now; }
  // The nearest lit point, with x no less than 448. For someone in cell 20, at x 656, that is his
  // own place; for someone in cell 8, at x 272, it is 176 away.
  Vec2 heart(Vec2 near) const override { return {max(near.x, 14. * 32), near.y}; }
};
} // namespace
TEST_CASE("Who lives under the pulsar curls up before its beam, and shoots thrice after it") {
  Bench b(HALL);
  b.player(10, 5).run(40);
  GameState::god_mode = true;
  Beam &beam = b.level->add<Beam>([](Beam &m) { m.key = "sweep"; });
  Creature &tick = put(b, "dust_tick", 20), &lens = put(b, "beam_lens", 16);
  // Has the lens shoot almost at once and gives the most shots in the air together during 30
  // steps. The 95 steps after that keep one round apart from the next.
  auto most = [&] {
    size_t n = 0;
    lens._cooldown = .1;
    for (int i = 0; i < 30; i++) b.player(10, 5).run(1), n = max(n, enemy_shots.size());
    b.run(95);
    return n;
  };
  CHECK(most() == 1);
  beam.now = "cross";
  b.run(10);
  tick.take_hit({.at = tick.pos, .velocity = {300, 0}});
  CHECK(tick.hp == 100);
  CHECK(tick.velocity.x == 0);
  beam.now = "quiet";
  CHECK(most() == 3);
  // The three shots come once for each beam; the round after that is back to one.
  CHECK(most() == 1);
}
TEST_CASE("A glint lizard is quick where the sun reaches it, and soft in the shade") {
  Bench b(HALL);
  b.player(3, 5).run(40);
  b.level->add<Beam>([](Beam &m) { m.key = "glare"; });
  for (bool lit : {true, false}) {
    CAPTURE(lit);
    Creature &c = put(b, "glint_lizard", lit ? 20 : 8);
    b.run(45);
    CHECK(c.speed == (lit ? 90 : 24));
    c.take_hit({.at = c.pos, .velocity = {300, 0}});
    // The same blow takes 1 in the sun and 1.3 in the shade.
    CHECK(c.hp == doctest::Approx(lit ? 99 : 98.7));
  }
}

TEST_CASE("A geode shoots each time that its beat opens it") {
  Bench b(HALL);
  b.player(10, 5).run(40);
  GameState::god_mode = true;
  put(b, "geode", 16);
  size_t shots = 0, before = 0;
  for (int i = 0; i < 60 * 9; i++) {
    b.player(10, 5).run(1);
    // Only a rise in the number counts: from 0 to 3 adds 3, from 3 to 2 adds 0. Taking the larger
    // first also keeps the unsigned difference from wrapping round.
    shots += max(enemy_shots.size(), before) - before;
    before = enemy_shots.size();
  }
  CHECK(shots >= 9);
  CHECK(shots <= 15);
}

TEST_CASE("Tall creatures stand on boards") {
  Bench b({"                              ", "                          G   ", "                        ===== ",
            "          ", "                              ", "##############################"},
    "enemy_set: fen");
  b.player(2, 4).run(60);
  // The boards are row 2, whose middle is at y 80. One that had dropped through them would be
  // standing on the rock of row 5, with its middle below that.
  CHECK(enemy.first()->pos.y < Cell{0, 2}.centre().y);
}

TEST_CASE("Who hangs over the explorer stays in the room, however high he stands") {
  for (const char *kind : {"wisp", "flyer", "ad_drone"}) {
    CAPTURE(std::string(kind));
    // The explorer stands in row 1 with only one open row above him, so whatever keeps its height
    // over him could be pushed past the top edge at y 0.
    Bench b({"                            ", "                            ", "############################",
      "############################"});
    b.player(12, 1).run(150);
    GameState::god_mode = true;
    Creature &c = *spawn(*b.level, kind, Cell{16, 1}.centre(), [](Creature &c) { c.no_champion = true; });
    b.run(60);
    for (int i = 0; i < 60 * 4; i++) {
      b.run(1, false);
      CHECK(c.pos.y > 0);
    }
  }
}
