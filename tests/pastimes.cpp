// Rings, pits, trails, fishing and whatever else one does of an evening: played as a player would, paid once.
#include "game/activities/activity.hpp"
#include "game/activities/beasts.hpp"
#include "game/activities/familiars.hpp"
#include "game/activities/trails.hpp"
#include "game/activities/waves.hpp"
#include "game/fx/particles.hpp"
#include "game/services/console.hpp"
#include "game/services/feats.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/services_menu.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
// Each test builds a small room or loads a real one, sets the game's global state by hand, plays
// on by ticks and compares what was said, paid and saved. Evening is the player's side of it: it
// finds a use spot by its prompt, goes there and presses up, while `walk` and `tell` report moves
// and landings to the activities without playing them. Levels, flags and finds are read as a room
// is built, so tests set them first and then call `come_back`. Payments are measured as
// differences from a balance noted beforehand, and many tests repeat the deed to show that the
// second time adds nothing.
struct Evening : Bench {
  explicit Evening(const std::vector<std::string> &rows, const std::string &meta = "") : Bench(rows, meta) { settle(); }
  explicit Evening(const RoomFile &room) : Bench(room) { settle(); }
  Evening() : Evening(open(40)) {}
  static std::vector<std::string> open(size_t wide) {
    // Nine hollow rows and then a solid one: the floor is row 9, so whoever stands on it is in row
    // 8, the row most tests use. `wide` must be at least 2, or the unsigned subtraction wraps
    // round.
    std::vector<std::string> rows(9, "#" + std::string(wide - 2, ' ') + "#");
    rows.push_back(std::string(wide, '#'));
    return rows;
  }
  // Drops what was said while the room was being built, so that `heard` answers for the test's own
  // doings.
  void settle() {
    said.clear();
    run(2);
  }
  // Looks through everything said since `said` was last cleared, not just the latest line. To show
  // that something was not said again, clear it first, as the Pit's `fight` does.
  bool heard(const std::string &part) const {
    return std::any_of(said.begin(), said.end(), [&](auto &s) { return holds(s, part); });
  }
  // The explorer goes where one may do this, and does it.
  static UseSpot *find(Node &at, const std::string &prompt) {
    // Depth first, and the first spot whose prompt contains the text wins. A short text such as
    // "echo" therefore matches the deep echo's prompt as well, which the echo test relies on when
    // it checks that neither is offered.
    for (Node *n : at.children()) {
      if (auto *s = dynamic_cast<UseSpot *>(n); s && holds(s->prompt(), prompt)) return s;
      if (UseSpot *s = find(*n, prompt)) return s;
    }
    return nullptr;
  }
  void go(UseSpot &s) {
    explorer->jump_to(s.world_pos());
    // A few ticks at the new place before anything is pressed, so the game can notice the spot he
    // stands at.
    run(5);
  }
  void use(const std::string &prompt) {
    UseSpot *s = find(*level, prompt);
    REQUIRE_MESSAGE(s, prompt);
    go(*s);
    press("move_up").run(2);
  }
  void lucky(bool yes) {
    // The command flips luck and answers with the state it leaves, so there is no asking without
    // changing. If luck was on and `yes` is true, the first call turns it off, the answer
    // disagrees, and the second call turns it back on.
    if (yes != holds(Console::run("luck"), "on")) Console::run("luck");
  }
  Evening &build_lucky() { // the room once more, with all that may be found
    // Luck has to be on while `come_back` builds the room, as that is when finds are laid. It goes
    // off again at once so that later visits in the same test add no finds of their own.
    lucky(true);
    come_back();
    lucky(false);
    god_mode = true;
    return *this;
  }
  void fell_called() {
    // Far more damage than any creature here has health. The ticks afterwards let the deaths be
    // dealt with before the caller looks at `called_up` or the purse.
    for (Creature *c : called_up) c->_damage(1e9);
    run(3);
  }
};
// Tells the activities that he went from one room to another; the room in play stays as it is. The
// order matters, since trails follow the way it was walked.
void walk(const std::string &from, const std::string &to) { tell(&Activity::moved, from, to); }
Value get(const char *name) { return field(name)->get(); }
std::string dump(const char *name) { return write(field(name)->get()); }
} // namespace

TEST_CASE("a proving ring is won inside it, pays once, and is lost by leaving it") {
  for (bool stays : {true, false}) {
    CAPTURE(stays);
    Evening w(Evening::open(60));
    hunter_level = 5;
    space_location = "verdant";
    // Four ordinary crawlers spread over a wide room, with champions ruled out so that chance
    // doesn't change the fight. The ring's own `due` is required below before it is placed.
    for (int x : {8, 20, 40, 50})
      spawn(*w.level, "crawler", Cell{x, 7}.centre(), [](Creature &c) { c.no_champion = true; });
    w.run(30);
    w.lucky(true);
    for (const ChanceFind &f : rows<ChanceFind>())
      if (f.key == std::string_view("ring")) {
        REQUIRE(f.due(*w.level));
        f.place(*w.level, {30, 8});
      }
    w.lucky(false);
    god_mode = true;
    // Writes down the placed ring as a find of this room, under the room's id and the find's key,
    // with its cell. Lighting the brazier must leave the entry, and the end of the proving, won or
    // lost, must remove it.
    field("finds_left")->set(Value::dict({{w.level->id() + "|ring", Value::list({30, 8, 0})}}));
    w.use("light the brazier");
    CHECK(w.heard("The proving ground wakes"));
    CHECK(get("finds_left").size() == 1); // it waits for who quits now
    int64_t had = credits, owned = relics;
    if (!stays) {
      // Column 4 is 26 cells from the ring at column 30, and he stays away for four seconds, long
      // enough to lose it.
      w.player(4, 8).run(60 * 4);
      CHECK(w.heard("You left the ring"));
      CHECK(called_up.size() == 0);
    }
    // Each round lets a wave come and fells it. For the one who left, all 60 rounds pass, which
    // shows that nothing is won later either.
    for (int i = 0; i < 60 && !provings_won; i++) w.run(40), w.fell_called();
    CHECK(provings_won == stays);
    CHECK(credits - had == (stays ? 270 : 0));
    CHECK(relics - owned == (stays ? 2 : 0));
    CHECK(get("finds_left").size() == 0);
    // Five more seconds and another felling after the end, to catch a win that would be counted
    // twice.
    w.run(300);
    w.fell_called();
    CHECK(provings_won == stays);
  }
}

TEST_CASE("the Pit pays each wave, its prizes once, and who falls wakes in the bar") {
  auto rows = Evening::open(40);
  rows[8][20] = 'K';
  Evening w(rows, "shop: pit | Pitmaster Odd: You ring, they come.\npit: 4 8 34 8\n");
  CHECK(checkpoint("level", "") == "dustmere_bar");
  god_mode = true;
  auto ring = [&] {
    ServicesMenu &menu = services_window();
    menu.open(Value::dict({{"id", "dustmere"}, {"name", "Odd"}, {"services", Value::list({"pit"})}}));
    w.run(2);
    // Searches the menu's tree for the button. The text alone isn't enough, as a control without a
    // `press` can't be rung. It is a `std::function` because the lambda has to call itself.
    std::function<Control *(Control &)> bell = [&](Control &c) -> Control * {
      if (c.text == "Ring the bell" && c.press) return &c;
      for (auto &child : c.children())
        if (Control *found = bell(*child)) return found;
      return nullptr;
    };
    Control *b = bell(menu.root);
    REQUIRE(b);
    b->press();
  };
  auto fight = [&](size_t waves) { // what the crowd hears of each
    std::vector<std::string> paid;
    w.said.clear();
    for (int i = 0; i < 3000 && paid.size() < waves; i++) {
      w.run(10);
      w.fell_called();
      // `said` keeps growing during the fight, so the list is made afresh each round; adding to it
      // would count the same wave again.
      paid.clear();
      for (const std::string &s : w.said)
        if (begins(s, "Wave ") && holds(s, " down: ")) paid.push_back(s.substr(s.find(": ") + 2, 3));
    }
    return paid;
  };
  ring();
  CHECK(fight(5) == std::vector<std::string>{"70 ", "100", "228", "160", "285"});
  CHECK(pit_best == 5);
  CHECK(w.heard("and 2 Razer relics"));
  w.come_back(); // a run ends with its room
  CHECK(dump("_pit_call") == write(Value("")));
  ring();
  CHECK(fight(5).size() == 5);
  // `fight` cleared `said` when it began, so this speaks of the second run alone: the waves paid
  // again, the relics didn't.
  CHECK(!w.heard("Razer relics"));
}

TEST_CASE("trails lead to the furthest room he has walked to, round dens and one-way doors") {
  Evening w;
  const std::string a = "jungle_crash", b = "jungle_gate", c = "jungle_shrine", d = "jungle_hive", e = "temple_camp",
                    den = "jungle_roots", beyond = "jungle_ship";
  // From the crash one can get to the hive in three steps, and to the ship in three as well, but
  // the latter leads through the den. The camp has a way in to the crash and none back, and the
  // hive's one exit goes to a room that doesn't exist.
  walk(a, b), walk(b, c), walk(c, d), walk(b, den), walk(den, beyond), walk(e, a), walk(d, "a room that is gone");
  // The numbers are the fewest and the most steps allowed. With up to 4 the hive, 3 steps off, is
  // the furthest; with up to 2 it is the shrine.
  CHECK(far_room(a, 2, 4) == d);
  CHECK(far_room(a, 2, 2) == c);
  // Had walks counted both ways, the hive would lead back to the shrine and the gate. It leads
  // nowhere, so a walk is good for its own direction only.
  CHECK(far_room(d, 1, 9) == "");
  CHECK(way_to(a, d) == std::vector<std::string>{b, c, d});
  CHECK(way_to(a, beyond).empty());
}

TEST_CASE("a runwisp pays who is there in time, once, and nobody who is late") {
  for (bool late : {false, true}) {
    CAPTURE(late);
    Evening w;
    god_mode = true;
    hunter_level = 4;
    space_location = "verdant";
    std::string start = w.level->id(), goal = "jungle_hive"; // a room without finds
    // Told before the room is built, so that there is a known room two steps on for the wisp to
    // lead to.
    walk(start, "jungle_gate"), walk("jungle_gate", goal);
    w.build_lucky();
    Vec2 asleep = NOWHERE;
    for (Node *n : w.level->children()) // it's the only thing there so far forward
      if (n->z == 5 && n->children().size() == 1) asleep = n->pos;
    w.run(100);
    REQUIRE(w.heard("small and green"));
    REQUIRE(asleep != NOWHERE);
    w.explorer->jump_to(asleep);
    w.run(5);
    CHECK(get("wisp_to") == Value(goal));
    CHECK(get("wisp_time") == Value(44.));
    // One second more than the 44 he was given.
    if (late) w.run(60 * 45);
    int64_t had = credits;
    // The second visit must leave the count as it was: 1 if he came in time, 0 if he was late.
    for (int visit = 0; visit < 2; visit++) {
      enter_room(goal, "");
      w.run(90);
      CHECK(wisps_caught == !late);
    }
    CHECK(w.heard(late ? "Too slow" : "Caught, with"));
    // A lower bound, not an exact sum, so other income on the way doesn't upset it.
    CHECK(credits - had >= (late ? 0 : 240));
  }
}

TEST_CASE("tracks wait for whoever comes back, until he has read them") {
  auto rows = Evening::open(70);
  rows[8][40] = 'E';
  Evening w(rows);
  hunter_level = 4;
  space_location = "verdant";
  walk(w.level->id(), "jungle_gate"), walk("jungle_gate", "jungle_hive");
  w.build_lucky();
  // Luck is off by now, so the tracks he reads are those laid on the visit before and kept, not
  // new ones.
  w.come_back();
  w.use("read the tracks");
  CHECK(get("spoor_to") == Value("jungle_hive"));
  w.come_back();
  CHECK(!Evening::find(*w.level, "read the tracks"));
}

TEST_CASE("a beast asleep in its den takes three times as much from the first blow, and pays once") {
  Evening w(Evening::open(70));
  god_mode = true;
  hunter_level = 10;
  field("spoor_to")->set(w.level->id());
  field("spoor_kind")->set("crawler");
  // Looked up anew after every `come_back`, since the room and its creatures are built again and
  // an old pointer would be stale. The cast at the end gives both returns the same type, which a
  // lambda without a declared return type needs.
  auto beast = [] {
    for (Creature *c : enemy)
      if (c->raised && c->raised->key == std::string_view("spoor")) return c;
    return static_cast<Creature *>(nullptr);
  };
  w.come_back();
  REQUIRE(beast());
  CHECK(beast()->_asleep);
  CHECK(beast()->max_hp == 44);
  w.come_back(); // he has been there: it's up
  REQUIRE(beast());
  CHECK(!beast()->_asleep);
  // Makes the den one he hasn't entered yet, so that the beast sleeps again on the next visit.
  field("spoor_found")->set(false);
  w.come_back();
  w.player(2, 8).run(60);
  beast()->_damage(2);
  w.run(3);
  // A blow of 2 counts as 6 on a sleeper: 44 - 6 = 38.
  CHECK(beast()->hp == 38);
  CHECK(records("ambushes", 0) == 1);
  beast()->_damage(1e9);
  w.run(5);
  CHECK(spoor_hunts == 1);
  CHECK(feats.has("unseen"));
  w.come_back();
  CHECK(!beast());
}

TEST_CASE("fish bite for who stands still and strikes in time; a legend is landed once") {
  std::vector<std::string> rows = Evening::open(30);
  // Turns rows 8 and 9 into ground with a pool in columns 11 to 19, two cells deep, and a new
  // bottom row closes it. He now stands in row 7, and column 10 is the last dry one.
  for (int y : {8, 9})
    for (int x = 0; x < 30; x++) rows[size_t(y)][size_t(x)] = x > 10 && x < 20 ? '~' : '#';
  rows.push_back(std::string(30, '#'));
  Evening w(rows, "liquid: sea\n");
  god_mode = true;
  auto at_edge = [&] {
    // Walking right for a moment turns him to the water; then he is put back on the brink, in case
    // the step took him off it.
    w.player(10, 7).hold("move_right").run(2).release("move_right").run(20);
    w.player(10, 7).run(10);
  };
  at_edge();
  CHECK(w.hears.prompt.empty()); // without a rod
  gear.set("angler_rod", true);
  w.run(5);
  CHECK(holds(w.hears.prompt, "cast"));
  // The same key casts and strikes. Forty ticks after the cast nothing has bitten, so this strike
  // comes too soon.
  w.press("move_down").run(40).press("move_down").run(2);
  CHECK(w.heard("Too soon"));
  auto under = [&] { // the float: it splashes
    for (Node *n : w.level->children())
      if (auto *e = dynamic_cast<Emitter *>(n); e && e->row.amount == 8 && e->row.lifetime == .35) return true;
    return false;
  };
  // Which fish bites is chance, hence up to 400 casts. Each waits at most 400 ticks for the
  // splash, strikes, and leaves 80 ticks for the landing before the next cast.
  for (int i = 0; i < 400 && !legends_landed.size(); i++) {
    w.press("move_down");
    for (int t = 0; t < 400 && !under(); t++) w.run(1);
    w.press("move_down").run(80);
  }
  CHECK(legends_landed.has("old_salt"));
  CHECK(items("old_salt", 0) == 1);
  CHECK(fish_caught > 5);
}

TEST_CASE("nobody fishes through the floor") {
  for (char floor : {' ', '#'}) {
    std::vector<std::string> rows = Evening::open(30);
    // Below the usual ten rows come an empty one, a wet one and a solid one. Only row 9 over them
    // differs: open, he can cast down to the water; solid, the same water is out of reach.
    for (char c : {' ', '~', '#'}) rows.push_back("#####" + std::string(20, c) + "#####");
    rows[9] = "#####" + std::string(20, floor) + "#####";
    Evening w(rows, "liquid: sea\n");
    gear.set("angler_rod", true);
    w.player(4, 8).hold("move_right").run(2).release("move_right").run(30);
    CHECK(holds(w.hears.prompt, "cast") == (floor == ' '));
  }
}

TEST_CASE("cuttings never grown before go first, bloom after three landings and are paid once") {
  Evening w(Evening::open(30), "garden: 8 8\n");
  // Myr has bloomed twice and Verdant not yet, so Verdant is planted first although Myr comes
  // before it. Cinder has bloomed too, but he holds no cutting of it.
  cuttings = Value::dict({{"Myr", 1}, {"Verdant", 1}});
  garden_bloomed = Value::dict({{"Myr", 2}, {"Cinder", 1}});
  w.use("plant a cutting");
  CHECK(garden.at(0)("world", "") == "Verdant");
  CHECK(cuttings == Value::dict({{"Myr", 1}}));
  // Five landings, more than the three it needs, and on another world than the plant's: neither
  // changes what it pays.
  for (int i = 0; i < 5; i++) tell(&Activity::landed, std::string("myr"));
  int64_t had = credits, owned = relics;
  w.use("pick the Verdant");
  CHECK(credits - had == 225);
  CHECK(relics - owned == 1);
  CHECK(garden.at(0).size() == 0);
  w.press("move_up").run(5); // now the other goes in
  CHECK(credits - had == 225);
  CHECK(garden.at(0)("world", "") == "Myr");
}

TEST_CASE("the gallery pays each medal once") {
  Evening w(Evening::open(30), "gallery: 4 8\n");
  god_mode = true;
  int64_t had = credits, owned = relics, medals = 0;
  for (int round = 0; round < 4; round++) {
    w.use("gallery bell");
    // Thirty-one seconds of hitting every board on each tick, so a round is over before the bell
    // is rung again.
    for (int i = 0; i < 60 * 31; i++) {
      w.run(1);
      for (Node *n : w.level->children())
        if (auto *board = dynamic_cast<Hittable *>(n); board && !n->freed()) board->take_hit({.at = n->pos});
    }
    CHECK(gallery_medal >= medals);
    medals = gallery_medal;
    // These are totals since before the first round, so a medal paid twice would show. The first
    // two medals stand at 300 credits, the third brings it to 1100, and the 2 relics come with the
    // second.
    CHECK(credits - had == (medals == 3 ? 1100 : medals ? 300 : 0));
    CHECK(relics - owned == (medals >= 2 ? 2 : 0));
  }
  CHECK(medals > 0);
}

// Sixteen open rows over three solid ones, 60 wide, with the boss's mark in the lowest open row at
// the middle.
std::vector<std::string> den() { // of Thornmaw
  std::vector<std::string> rows(16, "#" + std::string(58, ' ') + "#");
  for (int i = 0; i < 3; i++) rows.push_back(std::string(60, '#'));
  rows[15][30] = 'Z';
  return rows;
}
constexpr const char *LAIR = "boss: thornmaw\nboss_music: boss\nboss_reward: relic\n";

TEST_CASE("a quick fight, an untouched one and a crown pay at once, and once") {
  Evening w(den(), LAIR);
  god_mode = true;
  ng_plus = 1;
  w.come_back();
  auto fight = [&](double secs) { // the relics for it
    REQUIRE(bosses.first());
    int64_t owned = relics;
    // The first scratch starts the fight, the wait makes its length, and the last blow ends it. No
    // tick passes before the relics are counted, so only what is paid at the moment of death is
    // seen.
    bosses.first()->_damage(1);
    w.run(int(60 * secs));
    bosses.first()->_damage(1e9);
    return relics - owned;
  };
  CHECK(crowned.size() == 1);
  CHECK(fight(50) == 3); // too slow for the fourth
  CHECK(flags.has("boss_thornmaw"));
  w.come_back();
  CHECK(!bosses.first());
  // While the flag stands the room is built without its boss, as just checked, so it has to go
  // before `come_back`.
  flags.erase("boss_thornmaw"); // the next cycle
  w.come_back();
  // Faster than before and yet paid less: what the first fight won isn't given again, and the
  // quicker time adds what 50 seconds had missed.
  CHECK(fight(40) == 2);
  w.come_back();
  flags.erase("boss_thornmaw");
  w.come_back();
  CHECK(fight(1) == 1);
}

TEST_CASE("an echo is paid at once, even if he leaves while it falls, and never again") {
  Evening w(den(), LAIR);
  god_mode = true;
  flags.set("boss_thornmaw", true);
  hunter_level = 10;
  w.come_back();
  // Off for the rising, so that a hit taken then would be counted; on again before the fight.
  god_mode = false;
  int64_t hits = _hits_taken;
  w.use("wake the echo");
  Vec2 seal = w.explorer->pos;
  w.run(60);
  CHECK(abs(w.explorer->pos.x - seal.x) > 120); // it doesn't rise upon him
  w.run(60);
  CHECK(_hits_taken == hits);
  god_mode = true;
  REQUIRE(bosses.first());
  CHECK(bosses.first()->echo);
  int64_t had = credits;
  bosses.first()->_damage(1e9);
  // He leaves without a single tick after the blow, so the payment can't depend on the fall being
  // played out.
  w.come_back();
  CHECK(credits - had == 1000);
  CHECK(echoes.has("thornmaw"));
  CHECK(!Evening::find(*w.level, "echo"));
  // Already held, so the feat's own reward stays out of the sums below, which are 450 and then
  // 600.
  feats.set("still_deep", true); // which pays, too
  hunter_level = 15;             // and deeper each time, but once on a landing
  for (int depth : {1, 2}) {
    w.come_back();
    had = credits;
    w.use("wake the deep echo");
    w.run(90);
    CHECK(holds(bosses.first()->boss_name, depth == 1 ? " I" : " II"));
    bosses.first()->_damage(1e9);
    w.come_back();
    CHECK(credits - had == 300 + 150 * depth);
    CHECK(!Evening::find(*w.level, "echo"));
    // Stands for a new landing; without it the deep echo would not be offered a second time.
    field("deep_laid")->reset();
  }
}

TEST_CASE("an echo has as much room as its boss had, whatever stones have come to lie there") {
  for (const char *id : {"jungle_roots", "logan_plateau", "vazozoze_crown"}) {
    INFO(id);
    Evening w(room_file(id));
    god_mode = true;
    Boss *boss = bosses.first();
    boss->echo = true; // it needn't see him first
    w.run(5);
    // A copy, since the boss goes when the room is built again.
    Arena had = boss->arena;
    flags.set(boss->defeat_flag, true);
    hunter_level = 10;
    w.come_back();
    for (Pickup *p : pickups) p->free(); // or its card would stop all
    w.use("wake the echo");
    w.run(120);
    REQUIRE(bosses.first());
    CHECK(bosses.first()->arena.left == doctest::Approx(had.left));
    CHECK(bosses.first()->arena.right == doctest::Approx(had.right));
  }
}

TEST_CASE("who wakes an echo is thrown clear of it, and not out of the door, on ice either") {
  for (std::string floor : {"", "slick: all\n"}) {
    INFO(floor);
    Evening w(den(), LAIR + floor);
    god_mode = true;
    flags.set("boss_thornmaw", true);
    hunter_level = 10;
    w.come_back();
    w.use("wake the echo");
    Vec2 seal = w.explorer->pos;
    w.run(240);
    double thrown = abs(w.explorer->pos.x - seal.x);
    CHECK(thrown > 120);
    // The upper bound matters most on the slick floor, where he slides on after the throw.
    CHECK(thrown < 260);
  }
}

TEST_CASE("who wakes an echo beside its pool stays in the room") {
  Evening w(room_file("hvergel_deep_spring")); // between the door and the water
  god_mode = true;
  flags.set("boss_hverwyrm", true);
  hunter_level = 10;
  w.come_back();
  w.use("wake the echo");
  w.run(240);
  CHECK(current_level == "hvergel_deep_spring");
  CHECK(bosses.first());
}

TEST_CASE("a timed trial runs from the first kill, is won once, and ends with the job or the game") {
  Evening w;
  god_mode = true;
  const std::string job = "three_in_eighteen";
  Value held = Value::list({Value::dict({{"id", job}, {"board", "haven"}, {"progress", 0}})});
  // The change of `current_level` is what the trial notices as coming in, so it is set to another
  // room first; otherwise a second `begin` would change nothing. The room the crawlers are spawned
  // in stays the same throughout.
  auto begin = [&] { // the job's own room is another
    active_jobs = held;
    current_level = "elsewhere";
    w.run(2);
    current_level = job_def(job)("level", "");
    w.run(2);
  };
  auto kill = [&](int n) {
    for (int i = 0; i < n; i++) spawn(*w.level, "crawler", Cell{20, 7}.centre())->_damage(1e9);
    w.run(2);
  };
  begin();
  CHECK(w.heard("down 3 creatures within 18 seconds"));
  // Twenty seconds without a kill, more than the 18 allowed, must cost nothing: the clock starts
  // with the first kill.
  w.run(60 * 20);
  kill(2);
  CHECK(get("trial_runs")(false));
  w.run(60 * 19);
  CHECK(w.heard("Too slow: 2 of 3."));
  kill(3);
  // Kills after the time is up count for nothing, so the job still equals the untouched copy with
  // progress 0.
  CHECK(active_jobs == held);

  begin();
  kill(1);
  abandon_job(job);
  w.run(2);
  CHECK(get("_trial") == Value(""));

  begin();
  kill(1);
  for (const Field &f : fields()) // as a game that is loaded
    if (!(f.flags & KEEP) && begins(f.name, "_trial")) f.reset();
  w.run(2);
  CHECK(!get("trial_runs")(true));

  int64_t owned = relics;
  kill(3);
  CHECK(job_ready(active_jobs.at(0)));
  // Three more after the win; `owned` was noted before the first three, so a second payment would
  // make it 2.
  kill(3);
  CHECK(relics - owned == 1);
}

TEST_CASE("trophies stay, also when what they were for begins anew") {
  Evening w(Evening::open(40), "trophies: 10 4\n");
  CHECK(!Evening::find(*w.level, "look at"));
  legends_landed.set("old_salt", true);
  // Three echoes count together for one trophy, the legend for the other.
  echoes = Value::dict({{"a", true}, {"b", true}, {"c", true}});
  tell(&Activity::saving);
  // Told twice, as the game saves often, to show that a trophy already kept isn't added again.
  tell(&Activity::saving);
  CHECK(kept_trophies.size() == 2);
  echoes = Value::dict();
  fables_slain = Value::list({"ironjaw", "stormson"}); // each with a skull of its own
  tell(&Activity::saving);
  fables_slain = Value::list();
  tell(&Activity::saving);
  CHECK(kept_trophies.size() == 4);
  w.come_back();
  w.player(11, 8).run(5);
  CHECK(holds(w.hears.prompt, "look at the trophy"));
  w.press("move_up").run(5);
  CHECK(w.heard("Old Ironjaw's skull"));
}

TEST_CASE("familiars grow with every kill that they see") {
  Evening w;
  // One short of level 2, which begins at 40. The first kill has no familiar to see it and isn't
  // counted; the same kill with one equipped is.
  familiar_kills = 39;
  auto kill = [&] {
    spawn(*w.level, "crawler", Cell{20, 7}.centre())->_damage(1e9);
    w.run(2);
  };
  kill();
  CHECK(familiar_kills == 39);
  mods_owned.set("wisp_in_a_jar", true);
  toggle_mod("wisp_in_a_jar");
  CHECK(familiar_next() == 1);
  kill();
  CHECK(familiar_level() == 2);
  CHECK(w.heard("Your familiars grow (level 2)"));
  familiar_kills = 100000;
  CHECK(familiar_level() == 5);
  CHECK(familiar_next() == 0);
}

TEST_CASE("Garrow spars once on a landing, and pays who beats him") {
  Evening w(Evening::open(40), "spar: 6 8\n");
  CHECK(Evening::find(*w.level, "isn't at the lodge yet"));
  lodge_stage = 1;
  // Held beforehand, so that the feat's reward doesn't mix with the 250 for the win.
  feats.set("clean_spar", true);
  int64_t had = credits;
  w.use("spar with Garrow");
  Creature *him = nullptr;
  for (Creature *c : enemy)
    if (c->creature_id() == "garrow_spar") him = c;
  REQUIRE(him);
  him->_damage(1e9);
  w.run(30);
  CHECK(spar_wins == 1);
  CHECK(credits - had == 250);
  CHECK(Evening::find(*w.level, "catching his breath"));
  w.press("move_up").run(30);
  CHECK(credits - had == 250);
  // The landing he sparred on is saved, so loading the game doesn't give him a second bout.
  CHECK(field("spar_landing")->saved());
}

TEST_CASE("the watch's feast is held once") {
  Evening w;
  // Everything the feast asks for except a win over the warden, so the first arrival pays nothing.
  // With that win added, two arrivals pay 3000 between them.
  lodge_stage = LODGE_TOP, pip_trips = 99, spar_wins = SPAR_TOP, gallery_medal = 3;
  auto come_in = [] { tell(&Activity::arrived, std::string("haven_lodge"), false); };
  int64_t had = credits;
  come_in();
  CHECK(credits == had);
  warden_wins = 1;
  come_in();
  come_in();
  CHECK(credits - had == 3000);
}
} // namespace GameState
