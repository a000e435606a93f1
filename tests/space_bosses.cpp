/*
 * Fights each great one of space in a small sector made for the purpose. Arena builds the sector
 * from a line of text, puts the ship down and fetches the boss. A test then deals blows through
 * hit and break_all, moves the ship with place, lets the app run on, and reads what became of
 * hull, parts, escorts, pay and saves. Health, credits and flags change as steps go by, so most
 * checks stand after a run, and the length of that run is part of what is tested.
 */
#include "game/services/audio.hpp"
#include "game/services/saves.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/drift/loot.hpp"
#include "tests/each.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

namespace {
// The boss belongs to the sector, and this is a bare pointer to it. Once its last blasts are over
// the sector lets go of it, so a test that runs that long has to ask sector()->boss instead.
struct Arena : InSpace {
  SpaceBoss *boss = nullptr;
  explicit Arena(const std::string &key, Vec2 ship = {600, 0}) {
    fly(to_json(Value::dict({{"arena", Value::dict({{"boss", key}})}})).c_str());
    place(ship);
    boss = as<SpaceBoss>(sector()->boss.get());
    REQUIRE(boss);
  }
  // The blow comes in the player's name and lands 4 to the right of the centre. That name matters:
  // a hit of this kind starts the fight even where the hull takes nothing from it.
  void hit(SpaceBody &b, double amount) { b.take_damage(amount, "player", b.pos + Vec2{4, 0}); }
  // A part without health of its own (max_hp of 0) is passed over. The others get 10000 each, far
  // more than the tests need to break them.
  void break_all() {
    for (BossPart *p : boss->parts)
      if (p->max_hp > 0) hit(*p, 1e4);
  }
};

// Read from the table of rows, so a boss added there is put through bout and the loops below with
// no change here.
std::vector<std::string> all_bosses() { return keys_of<SpaceBossRow>(); }

// The ship is near, far and lost; the boss whole, then at a third of its health. Nothing breaks, nobody leaves the
// arena.
void bout(const std::string &key) {
  Arena a(key);
  GameState::god_mode = true;
  SpaceBoss &b = *a.boss;
  // Two states of health, three distances and 20 rounds of half a second make 2 * 3 * 20 * .5 = 60
  // seconds, the minute that the name of the row speaks of.
  for (double left : {1., .33}) {
    // The hull is set outright and not shot down, so that no guard, shield or armour has a say in
    // it.
    b.hull = left * b.max_hull;
    for (double at : {200., 500., 1400.})
      for (int i = 0; i < 20; i++) {
        // The angle is i radians, so the ship leaps about 57 degrees round the boss every half
        // second and it has to keep turning.
        a.place(b.pos + polar(i, at));
        a.app.run(.5);
        // Half of the rounds at each distance are fought with the parts whole, if they still are,
        // and half after they have been struck.
        if (i == 10) a.break_all();
      }
    CHECK(distance(b.pos, b.home) < 3600);
    CHECK(!b.dying);
  }
  CHECK(b.engaged);
  GameState::god_mode = false;
  // With god mode off the ship can be lost. A second later the boss has nobody to fight, and it
  // must not have run wild.
  a.ship->take_damage(1e6, "hazard", a.ship->pos);
  a.app.run(1);
  CHECK(b.velocity.length() < 600);
}
const Rows<Each> all{{"a minute's fight in space goes on, whatever the ship does, with", all_bosses, bout}};
} // namespace

TEST_CASE("whoever flees a great one leaves its music behind, and meets it again on his return") {
  Arena a("hollowfin");
  Audio::start();
  GameState::god_mode = true;
  // Near, far, near again: at 9000 the sector's own music has to be back, and at 900 the fight's
  // music once more. Three steps are enough for each change.
  for (auto [x, plays] : {std::pair{600., "boss_space"}, {9000, "threshold"}, {900, "boss_space"}}) {
    a.place({x, 0});
    a.app.steps(3);
    CHECK(Audio::current_music == plays);
  }
}

TEST_CASE("a great one goes after nobody who has fled from it") {
  for (const std::string &key : all_bosses()) {
    CAPTURE(key);
    Arena a(key);
    a.app.run(1);
    // The boss has had a second to take up the fight before the ship is suddenly 6000 off. Ending
    // within 1000 of its home means that it did not follow.
    a.place({6000, 0});
    a.app.steps(40 * 60, false);
    CHECK(distance(a.boss->pos, a.boss->home) < 1000);
  }
}

TEST_CASE("whoever waits above a great one sees it") { // the picture is wider than high
  for (const std::string &key : all_bosses()) {
    CAPTURE(key);
    // Up is negative y, the direction in which the picture reaches least far. 20 seconds give the
    // boss time to move about before its place is looked up in the view.
    Arena a(key, {0, -1200});
    GameState::god_mode = true;
    a.app.run(20);
    CHECK(sector()->view->seen().has(a.boss->pos));
  }
}

TEST_CASE("who has fled from Ymir isn't dragged back to him") {
  Arena a("ymir");
  GameState::god_mode = true;
  a.app.run(1);
  a.boss->hull = .4 * a.boss->max_hull;
  a.place({4000, 0});
  // Nobody touches the controls, so any speed the ship gains here would come from his pull. It is
  // looked at every second, since a pull may come and go.
  for (int i = 0; i < 20; i++) {
    a.app.run(1);
    CHECK(a.ship->velocity.length() < 50);
  }
}

TEST_CASE("a patrol that flies past a great one leaves it to whoever comes for it") {
  Arena a("calder_lance", {4000, 0});
  // The patrol starts 350 from the middle and the player waits at 4000. If a friend's nearness
  // counted, the boss would be engaged long before the 20 seconds are over.
  add_friend(*sector(), "concord_patrol", {350, 0}, [](Friend &f) { f.strolls = {{}}; });
  a.app.run(20);
  CHECK(!a.boss->engaged);
  a.place({900, 0});
  a.app.run(1);
  CHECK(a.boss->engaged);
}

TEST_CASE("the Gutter King's hull rings until his guns are gone, and his bar counts them") {
  // At 2000 the ship is too far off to start the fight by being there, which leaves the first hit
  // as the thing that does.
  Arena a("gutter_king", {2000, 0});
  SpaceBoss &b = *a.boss;
  a.app.run(1);
  CHECK(!b.engaged);
  a.hit(b, 50);
  CHECK(b.engaged);
  CHECK(b.hull == b.max_hull);
  a.hit(*b.parts[0], 50);
  // A step has to go by before the bar's share is read.
  a.app.steps(1);
  CHECK(b.part < 1);
  a.break_all();
  a.hit(b, 50);
  // The same 50 that rang before now counts in full.
  CHECK(b.hull == b.max_hull - 50);
  Vec2 beside = b.out(-100, 90); // across his stern, as far as it is drawn
  // The shot has 90 to go to his middle line and flies 900 * .3 = 270 at most, so it gets there
  // within its life. Its 10 on top of the earlier 50 make the 60 checked below.
  shoot(*sector(), beside, aim(beside, b.out(-100)) * 900, {.damage = 10, .lifetime = .3});
  a.app.run(.3);
  CHECK(b.hull == b.max_hull - 60);
}

TEST_CASE("Shots at Surtr's fingers strike his hand") {
  Arena a("surtr", {2500, 0});
  a.app.run(.2);
  BossPart &hand = *a.boss->parts[0];
  int fingers = 0, struck = 0;
  for (int i = 0; i < 32; i++) {
    // 32 points round the hand, each 8 outside its radius. Where the picture still covers such a
    // point, there is a finger; the others are skipped.
    Vec2 out = polar(TAU * i / 32), at = hand.pos + out * (hand.radius + 8);
    if (!hand.drawn_at(at)) continue;
    a.boss->engaged = false; // until something strikes him
    // At a speed of 5 for a tenth of a second the shot moves by half a unit, so what counts is
    // where it starts. The run of .15 outlasts it, and none is left over for the next finger.
    shoot(*sector(), at, out * 5, {.lifetime = .1});
    a.app.run(.15);
    fingers++, struck += a.boss->engaged;
  }
  CHECK(fingers >= 4);
  CHECK(struck == fingers);
}

TEST_CASE("a great one falls after its last blasts, pays once in full, and leaves nothing that harms") {
  Arena a("gutter_king");
  SpaceBoss &b = *a.boss;
  a.app.run(9); // his mines are under way
  a.break_all();
  a.hit(b, 1e5);
  CHECK(b.dying);
  a.app.steps(1);
  // One step after the deadly hit his faction's bolts must be gone from the sector, though he
  // himself is still blowing up.
  for (Node *n : sector()->children())
    if (Bolt *shot = as<Bolt>(n)) CHECK(shot->faction != "rustfang");
  CHECK(!GameState::space_boss_beaten("gutter_king"));
  GameState::save_slot = 1;
  // Saving pays out at once what the blasts would have brought at their end. The checks after the
  // next 2.5 seconds show that the end doesn't pay a second time.
  CHECK(GameState::save_game()); // who quits now has won, and who stays gets as much
  CHECK(GameState::space_boss_beaten("gutter_king"));
  a.app.run(2.5);
  CHECK(GameState::space_boss_beaten("gutter_king"));
  CHECK(GameState::items("trophy_gutter_king", 0) == 1);
  CHECK(!sector()->boss);
  CHECK(GameState::credits == 2400);
  CHECK(!loot.first());
}

TEST_CASE("whom a great one has called goes up with it") {
  Arena a("hollowfin");
  for (int i = 0; i < 3; i++) a.boss->escort("shoal_krill", a.boss->pos + Vec2{300. + 20 * i, 0});
  // With a hull of 1 the next blow is deadly, even though this boss takes half of it while it is
  // shut: 5 of 10.
  a.boss->hull = 1;
  a.hit(*a.boss, 10);
  a.app.steps(1);
  CHECK(a.boss->dying);
  CHECK(!escorts.first());
}

TEST_CASE("what is shut on a great one rings; once its guards are broken, hits on it count") {
  struct {
    const char *key;
    // The two hits add up in the checks: hollowfin has lost 50 after the first and 50 + 50 = 100
    // after the second, ymir 0 and then 160. More than 100 means that the open body takes extra
    // harm.
    double shut, open; // what a hit of 100 takes
  } const ALL[] = {{"gutter_king", 0, 100}, {"hollowfin", 50, 50}, {"calder_lance", 100, 100}, {"ringwright", 100, 100},
    {"twin_lamps", 0, 130}, {"ymir", 0, 160}, {"surtr", 0, 0}}; // he has a fleet, too
  for (auto &[key, shut, open] : ALL) {
    CAPTURE(key);
    Arena a(key, {2000, 0});
    SpaceBoss &b = *a.boss;
    // A shield would swallow part of the hit and spoil the sums.
    b.shield = b.max_shield = 0;
    a.hit(b, 100);
    CHECK(b.max_hull - b.hull == doctest::Approx(shut));
    a.break_all();
    a.hit(b, 100);
    CHECK(b.max_hull - b.hull == doctest::Approx(shut + open));
  }
}

TEST_CASE("A shot that seeks goes for what it can hurt, past armour that lies nearer") {
  Arena a("hollowfin", {2000, 0});
  SpaceBoss &b = *a.boss;
  Vec2 from = b.pos + Vec2{150, -300};
  // It starts about 335 away and flies 460 a second, so it arrives within the second that is run,
  // with half its life to spare.
  shoot(*sector(), from, aim(from, b.pos) * 460, {.damage = 20, .lifetime = 2, .homing = 5});
  a.app.run(1);
  CHECK(b.hull < b.max_hull);
}

TEST_CASE("Surtr guards himself only once his whole fleet has come and gone") {
  Arena a("surtr");
  GameState::god_mode = true;
  size_t fallen = 0;
  // 24 is the size of his whole fleet. The limit of 100 rounds ends the loop if the ships stop
  // coming, and the check after it then fails.
  for (int i = 0; i < 100 && fallen < 24; i++) {
    a.hit(*a.boss->parts[0], 50);
    CHECK(a.boss->parts[0]->hp == a.boss->parts[0]->max_hp);
    a.app.run(1);
    for (Foe *f : escorts) f->free(), fallen++;
  }
  a.app.run(.1);
  a.hit(*a.boss->parts[0], 50);
  // A hit of 50 takes 80, as the open hand suffers 1.6 times the harm.
  CHECK(a.boss->parts[0]->max_hp - a.boss->parts[0]->hp == doctest::Approx(80));
  GameState::god_mode = false;
}

TEST_CASE("who falls with a great one, or soon after it, is towed home with what it left") {
  // Counted from the end of the blasts, 2.5 seconds after the deadly hit. With -.5 the ship is
  // lost right away and 2 seconds are run; with 1 it is lost after 3.5, when the boss is gone.
  for (double after : {-.5, 1.}) {
    CAPTURE(after);
    Arena a("gutter_king");
    auto lose_ship = [&] { a.ship->take_damage(1e6, "hazard", a.ship->pos); };
    a.break_all();
    a.hit(*a.boss, 1e5);
    if (after < 0) lose_ship();
    a.app.run(2.5 + after);
    if (after > 0) lose_ship();
    a.app.run(.1);
    CHECK(GameState::credits == 2400);
    CHECK(GameState::items("keelstone", 0) == 6);
    CHECK(!loot.first());
  }
}

TEST_CASE("who beats a great one, saves in the menu and quits has been paid, and only once") {
  for (double after : {.5, 3.}) { // while it blows up; once it is gone
    CAPTURE(after);
    Arena a("gutter_king");
    GameState::save_slot = 1;
    a.break_all();
    a.hit(*a.boss, 1e5);
    a.app.run(after);
    tree.paused = true;
    CHECK(GameState::save_game());
    CHECK(GameState::credits == 2400);
    tree.paused = false;
    // Long enough for the blasts to end in the first case as well, so a second payment would show.
    a.app.run(3);
    CHECK(GameState::credits == 2400);
    CHECK(!loot.first());
  }
}

TEST_CASE("who jumps away while a great one blows up has been paid") {
  Arena a("gutter_king");
  GameState::save_slot = 1;
  a.break_all();
  a.hit(*a.boss, 1e5);
  a.app.run(.5);
  // No time passes between this call and the checks: the call itself has to pay out and clear what
  // floats.
  GameState::hold_save();
  CHECK(GameState::credits == 2400);
  CHECK(!loot.first());
}

TEST_CASE("Ymir's fall ends the story, after what floats has been paid out, or on the next arrival") {
  Arena a("ymir");
  auto fell = [&] {
    a.break_all();
    a.hit(*a.boss, 1e5);
    a.app.run(2.5);
    CHECK(GameState::flags.has("game_finished"));
    // The ending has to wait: his reward is still afloat, and a scene now would cut it off.
    CHECK(GameState::pending_cutscene.empty());
  };
  int64_t before = GameState::credits;
  fell();
  // doctest runs the whole case anew for each SUBCASE, so he falls once in each, and the last
  // check holds for both ways out.
  SUBCASE("he stays") {
    a.app.run(5);
    CHECK(GameState::credits - before == 8000);
  }
  SUBCASE("he leaves") {
    a.fly("{}");
    a.app.run(3);
  }
  CHECK(GameState::pending_cutscene == "ending");
}
