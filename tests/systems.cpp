// All star systems: what their files say, how they hang together, and whoever flies about in them.
#include "engine/audio/audio.hpp"
#include "game/services/documents.hpp"
#include "game/side/enemies/creature.hpp"
#include "tests/each.hpp"
#include "tests/in_space.hpp"
#include "tools/rooms/rooms.hpp"
#include <doctest/doctest.h>
#include <set>

namespace {
std::vector<std::string> all_systems() {
  std::vector<std::string> all;
  for (const std::string &file : files::list("data/systems", ".json")) all.push_back(file.substr(0, file.rfind('.')));
  return all;
}
// A file that can't be read counts as empty text, so a test has to ask for its size to notice.
Value document(const std::string &name) { return json(files::read("data/" + name + ".json").value_or("")); }

// Ten minutes in each system of somebody who presses whatever there is, a minute at a time: by its id, then by that and
// a number.
std::vector<std::string> more_flights() {
  // The numbers start at 2, because the flight named by the bare id is the first minute: "x", then
  // "x 2" to "x 10", ten in all.
  std::vector<std::string> all;
  for (const std::string &id : all_systems())
    for (int i = 2; i <= 10; i++) all.push_back(format("%s %d", {id, i}));
  return all;
}
// The name of the flight seeds both sources of chance, so a flight that fails can be flown again
// under the same name. Keys are picked blindly; what is checked is that the pilot is in space or
// on foot whenever he isn't where he should be.
void fly_about(const std::string &flight) {
  // A key that stands here more often is picked more often: move_up in 3 of 16 draws, space_fire
  // in 2. That keeps the ship moving forward and shooting.
  constexpr const char *KEYS[] = {"move_left", "move_right", "move_up", "move_up", "move_up", "move_down", "boost",
    "space_fire", "space_fire", "space_secondary", "split_drive", "interact", "use_repair", "system_map", "galaxy_map",
    "ui_cancel"};
  // Without a space find gives npos, and the whole name is taken as the id.
  std::string system = flight.substr(0, flight.find(' '));
  InSpace s;
  Rng dice(hash(flight));
  rnd.seed(hash(flight));
  auto there = [&] {
    return GameState::current_scene == GameState::SPACE_SCENE && GameState::current_system == system && player_ship();
  };
  for (double end = now.real + 60; now.real < end;) {
    if (!there()) { // not yet; or lost, landed, gone on
      CHECK((GameState::on_foot() || GameState::current_scene == GameState::SPACE_SCENE));
      // Keys from before may still be down, and they would act on whatever comes next. After that
      // a menu or a tale may hold the pause, so up to nine presses are spent on closing it before
      // the jump.
      for (const char *key : KEYS) s.app.release(key);
      for (int i = 0; i < 9 && tree.paused; i++) s.app.press("ui_cancel");
      s.app.run(2); // a change of scene may be under way
      GameState::jump_to(system);
      s.app.run(2);
      REQUIRE(there());
      // Anywhere between a tenth and nine tenths of the way to the edge, so that a flight doesn't
      // begin at the beacon each time.
      sector()->put_ship(polar(dice.real(0, TAU), dice.real(.1, .9) * sector()->radius));
    }
    const char *key = dice.pick(KEYS);
    s.app.hold(key);
    s.app.steps(int(dice.whole(0, 15)), false);
    // In four cases of ten the key stays down, so that keys pile up and act together.
    if (dice.chance(.6)) s.app.release(key);
  }
}
const Rows<Each> each{{"whatever a pilot presses, the journey goes on in", all_systems, fly_about},
  {"whatever he presses later, it goes on in", more_flights, fly_about, true}};
} // namespace

TEST_CASE("places keep their distance, and nobody waits for ships where they jump in") {
  // APART is the least distance between two places, QUIET the one kept free round the point of
  // arrival.
  constexpr double APART = 2500, QUIET = 1500;
  for (const std::string &id : all_systems()) {
    CAPTURE(id);
    Value system = document("systems/" + id), info = document("galaxy")["systems"][id], arena = system["arena"];
    Vec2 arrival = info("arrival", Vec2());
    double radius = system("radius", 5200.);
    // The boss is named both in the system's own file and on the galaxy's chart, and the two have
    // to agree.
    CHECK(arena("boss", "") == info("arena", ""));
    // Without an arena the beacon must lie well out: with the usual radius of 5200, further than
    // .9 * 5200 + 100 = 4780 from the middle.
    CHECK((arena.size() || arrival.length() > .9 * radius + 100)); // one can leave from anywhere round the beacon
    std::vector<std::pair<std::string, Vec2>> taken;
    // The arena goes in first, so that the places below are measured against it, too.
    if (arena.size()) taken = {{"the arena", arena("pos", Vec2())}}, CHECK(distance(taken[0].second, arrival) > APART);
    for (auto &[_, place] : system["locations"].items()) {
      Vec2 at = place("pos", Vec2());
      CAPTURE(place("id", ""));
      CHECK(at.length() < .9 * radius);
      CHECK(distance(at, arrival) > QUIET);
      // Places at the very same spot are let through; the distance counts between different spots.
      for (auto &[other, there] : taken)
        if (at != there) CHECK_MESSAGE(distance(at, there) > APART, "too near ", other);
      taken.push_back({place("id", ""), at});
    }
    // Measured to the rim of the zone and not to its centre: with the usual radius of 600 the
    // centre must be more than 2100 away.
    for (auto &[_, zone] : system["spawn_zones"].items())
      CHECK(distance(zone("center", Vec2()), arrival) > QUIET + zone("radius", 600.));
  }
}

TEST_CASE("whoever jumps in may jump on from there") {
  Started s;
  for (const std::string &id : all_systems()) {
    CAPTURE(id);
    GameState::jump_to(id);
    s.app.run(1.5);
    REQUIRE(player_ship());
    // The ship has to arrive where jumping is allowed, and inside the sector's bounds.
    CHECK(sector()->at_jump_point());
    CHECK(player_ship()->pos.length() < sector()->radius);
  }
}

TEST_CASE("each star can be reached, none strands a ship, and what opens a gate is to be had") {
  Value galaxy = document("galaxy"), story = document("story"), shop = document("shop");
  // Collects every flag that something can set: two by the rules, then those granted by cutscenes,
  // one for each system visited and one for each boss. A gate that asks for another flag could not
  // be opened.
  std::set<std::string> reached{galaxy("start_system", "")}, flags{"game_finished", "watch_charts"}; // by the rules
  for (auto &[_, scene] : story["cutscenes"].items())
    for (const std::string &flag : scene["grant_flags"].texts()) flags.insert(flag);
  for (const std::string &id : all_systems()) {
    flags.insert("visited_" + id);
    if (Value arena = document("systems/" + id)["arena"]; arena.size()) flags.insert("space_boss_" + arena("boss", ""));
  }
  // An empty name means that there is no gate.
  auto opens = [&](const std::string &flag) { return flag.empty() || flags.count(flag); };
  // Lanes lead both ways and stand in no order, so they are gone through until a round adds
  // nothing. With a start at a and the lanes b-c, a-b, the first round finds b, the second c, and
  // the third ends it.
  for (size_t before = 0; before != reached.size();) {
    before = reached.size();
    for (auto &[_, lane] : galaxy["lanes"].items()) {
      std::string a = lane("a", ""), b = lane("b", "");
      if (reached.count(a) || reached.count(b)) reached.insert({a, b});
    }
  }
  for (auto &[id, info] : galaxy["systems"].items()) {
    CAPTURE(id);
    CHECK(reached.count(id));
    CHECK(opens(info("after", "")));
    Value system = document("systems/" + id);
    CHECK(system.size());
    CHECK(opens(system["arena"]("requires", "")));
    // A ship isn't stranded where there is a port or a field of the kind "fuel".
    bool fuel = false;
    for (auto &[_, place] : system["locations"].items()) {
      fuel |= place("port", false);
      // Only gear that the shop lists with "sold_at" is looked at, and then that list may not be
      // empty.
      for (const std::string &gear : place["requires"].texts()) // who may land wants to buy what it takes
        if (const Value &item = shop["items"][gear]; place["services"].has("land") && item.has("sold_at"))
          CHECK_MESSAGE(item["sold_at"].size(), "nobody sells ", gear);
      for (const char *gate : {"hidden_until", "hidden_after", "through_flag"}) CHECK(opens(place(gate, "")));
    }
    for (auto &[_, field] : system["asteroid_fields"].items()) fuel |= field("kind", "") == "fuel";
    CHECK(fuel);
  }
}

TEST_CASE("each star system has a piece of music of its own") {
  std::map<std::string, std::string> played;
  for (const std::string &id : all_systems()) {
    std::string track = document("systems/" + id)("music", "");
    CAPTURE(id);
    // try_emplace leaves an entry that is already there alone and returns it, so other names the
    // system that had the track first.
    auto [other, fresh] = played.try_emplace(track, id);
    CHECK_MESSAGE(fresh, "the same as in ", other->second);
  }
}

TEST_CASE("all music can be heard to the end of its round, which takes a minute at least") {
  for (auto &[track, how] : GameState::data("music").items()) {
    CAPTURE(track);
    // Bars are counted from 1, hence the - 1. At 120 beats a minute and 4 to the bar, a bar lasts
    // 2 seconds, and a loop from bar 1 to bar 33 lasts 64, just long enough. Without
    // "loop_end_bar" the end lies at bar 1000, beyond the length of ordinary files, so a track has
    // to name it.
    double bar = 60 / how("bpm", 1.) * how("beats_per_bar", 4.), end = bar * (how("loop_end_bar", 1000.) - 1);
    CHECK(sound(files::root() + "/audio/music/" + track + ".ogg").length > end);
    CHECK(end - bar * (how("loop_start_bar", 1.) - 1) > 60);
  }
}

TEST_CASE("what a port's board asks for flies, or lies about, where it says") {
  const Value &jobs = GameState::data("jobs");
  for (auto &[id, job] : jobs["jobs"].items()) {
    std::string type = job("type", ""), enemy = job("enemy", "");
    if (!among(type, "bounty wanted_ship mining")) continue;
    CAPTURE(id);
    Value system = document("systems/" + job("system", ""));
    if (type == "mining") CHECK(system["asteroid_fields"].size());
    if (type == "wanted_ship") CHECK(system["spawn_zones"].size()); // it keeps to the first
    // A bounty needs its enemy among the types of some zone; the other two kinds of job have had
    // their own check above.
    bool flies = type != "bounty";
    for (auto &[_, zone] : system["spawn_zones"].items()) flies |= zone["types"].has(enemy);
    CHECK(flies);
  }
  // Both ways round: a place that offers jobs needs a board, and a board needs a place that offers
  // jobs.
  for (const std::string &id : all_systems()) {
    Value system = document("systems/" + id);
    for (auto &[_, place] : system["locations"].items())
      CHECK_MESSAGE(place["services"].has("jobs") == jobs["boards"].has(place("id", "")), place("id", ""));
  }
}
