/*
 * Puts the player's ship into a sector, often one described by a short JSON text, lets frames pass
 * and checks how raiders, traffic, rocks, hazards and wrecks behave. What a test spawns enters the
 * shared lists foes, friends, rocks and loot, and their sizes serve as results, since a body that
 * is destroyed, docked or collected drops out of its list. Many effects need a step or more to
 * show, so tests let the game run on between cause and check.
 */
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/space/bolt.hpp"
#include "game/space/drift/clouds.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/drift/raiders.hpp"
#include "game/space/drift/rocks.hpp"
#include "game/space/ships/foe.hpp"
#include "game/space/ships/friend.hpp"
#include "tests/in_space.hpp"
#include <algorithm>
#include <doctest/doctest.h>
#include <set>

TEST_CASE("a raider fights whoever comes near its home, and nobody else") {
  struct Case {
    const char *what;
    Vec2 raider, home;
    bool fights;
  };
  // The second raider is 1100 away and stays out of it. The third is as close as the first, 420,
  // but 1980 from its own home, and so turns back instead of fighting.
  for (Case c : {Case{"near", {420, 0}, {420, 0}, true}, {"too far away", {1100, 0}, {1500, 0}, false},
         {"lured too far from home", {420, 0}, {2400, 0}, false}}) {
    CAPTURE(c.what);
    InSpace s;
    add_foe(*sector(), "raider_skiff", c.home, 600, c.raider);
    bool struck = false;
    for (int i = 0; i < 900 && !struck; i++) {
      s.app.steps(1);
      struck = s.ship->shield < s.ship->stats.shield;
    }
    CHECK(struck == c.fights);
  }
}

TEST_CASE("no raider fires before one sees him, and each comes near enough for that") {
  for (const std::string &type : keys_of(GameState::data("galaxy")["enemy_types"])) {
    CAPTURE(type);
    InSpace s;
    Foe *foe = add_foe(*sector(), type, {0, -400}, 600, {0, -640}); // above: there the view ends first
    // With so wide a range it wants to fight from the start, so that only the rule about sight can
    // hold its fire.
    foe->type.aggro = 2000;
    int shots = 0;
    for (int i = 0; i < 900; i++) {
      s.app.steps(1);
      // A bolt no older than one step was fired just now, so each is looked at once, at the point
      // where it began. That point may lie up to 30 outside the picture.
      for (Node *n : sector()->children())
        if (Bolt *b = as<Bolt>(n); b && b->t <= STEP && b->faction != "player")
          shots++, CHECK(camera()->seen().grow(30).has(b->from));
    }
    // Without this a raider that stays away and holds its fire would pass.
    CHECK(shots > 0);
  }
}

TEST_CASE(
  "a raider's shield holds first, then its hull; its own side can't hurt it; what it leaves comes to the ship") {
  InSpace s;
  int fallen = 0;
  Foe &foe = *add_foe(*sector(), "raider_corsair", {5000, 0}, 100, {200, 0});
  foe.destroyed.on(*sector(), [&] { fallen++; });
  // Two hits of 30 against a shield of 40: the first leaves 10, the second uses those up and
  // passes its other 20 on to the hull. The 999 come from its own faction and do nothing.
  foe.take_damage(30, "player", {190, 0});
  foe.take_damage(30, "player", {190, 0});
  foe.take_damage(999, "rustfang", {190, 0});
  CHECK(foe.shield == 0);
  CHECK(foe.hull == 170 - 20);
  // Exactly the hull that is left: reaching zero is enough to destroy it, and the signal comes
  // once.
  foe.take_damage(150, "player", {190, 0});
  CHECK(fallen == 1);
  CHECK(GameState::pilot_kills == 1);
  s.app.run(3);
  CHECK(GameState::credits > 150);
  CHECK(GameState::scrap >= 2);
}

TEST_CASE("a full tank leaves a fuel cell where it is, until there is room") {
  InSpace s;
  GameState::fuel = GameState::fuel_capacity();
  drop_loot(*sector(), {20, 0}, "fuel");
  s.app.run(.2);
  CHECK(loot.size() == 1);
  // Room for one unit is enough to take the cell; the tank fills to its capacity and no further.
  GameState::fuel--;
  s.app.run(.2);
  CHECK(loot.size() == 0);
  CHECK(GameState::fuel == GameState::fuel_capacity());
}

TEST_CASE("a zone fills up again, but not while somebody is near") {
  InSpace s(R"({"spawn_zones": [{"center": [3000, 0], "radius": 300, "types": ["shoal_krill"], "count": 2,
    "respawn": 5}]})");
  REQUIRE(foes.size() == 2);
  // The ship waits 1000 from the zone's centre, so even after 8 s, longer than the respawn time of
  // 5, nothing returns. From 5000 away the zone fills one by one: the first within 3 s, the second
  // within 6 more.
  s.place({2000, 0});
  for (SpaceBody *f : foes) f->take_damage(999, "player", {});
  s.app.run(8);
  CHECK(foes.size() == 0);
  s.place({-2000, 0});
  s.app.run(3);
  CHECK(foes.size() == 1);
  s.app.run(6);
  CHECK(foes.size() == 2);
}

TEST_CASE("raiders tear a ship out of its split cruise, and the fight's music ends with them") {
  InSpace s;
  Audio::start();
  s.fly(R"({"music": "threshold"})");
  REQUIRE(s.ship->start_split());
  s.app.run(2);
  REQUIRE(s.ship->split == PlayerShip::CRUISING);
  // The cruise ends within this very call, not a frame later, and the raiders are already there.
  interdict(json(R"({"types": ["raider_brute"], "count": [4]})"));
  CHECK(!s.ship->split);
  CHECK(foes.size() == 4);
  for (SpaceBody *f : foes) {
    // They appear in a ring about the ship, roughly 640 to 860 away, each with its nose toward it.
    CHECK(distance(f->pos, s.ship->pos) == doctest::Approx(750).epsilon(.15));
    CHECK(abs(turn_between(f->turn, angle(s.ship->pos - f->pos))) < .01);
  }
  CHECK(Audio::current_music == "skirmish");
  for (SpaceBody *f : foes) f->take_damage(999, "player", {});
  s.app.run(6);
  CHECK(Audio::current_music == "threshold");
}

TEST_CASE("beyond a system's edge the split drive only carries one home") {
  // Outside the edge on the x axis, 0 points further out and PI back in. The drive starts either
  // way, but after 1.7 s only the ship that heads home is cruising.
  for (double turn : {0., PI}) {
    InSpace s;
    s.fly("{}");
    s.ship->jump_to({sector()->radius + 700, 0});
    s.ship->turn = turn;
    REQUIRE(s.ship->start_split());
    s.app.run(1.7);
    CHECK(s.ship->split == (turn > 0 ? PlayerShip::CRUISING : PlayerShip::OFF));
  }
}

// A is a port, B becomes a stop through lane_stops, and C is neither, so no lane leads there.
constexpr const char *PORTS = R"({"locations": [
  {"id": "a", "name": "A", "kind": "station", "pos": [3000, 0], "radius": 100, "port": true},
  {"id": "b", "name": "B", "kind": "planet", "pos": [3000, 2000], "radius": 100},
  {"id": "c", "name": "C", "kind": "planet", "pos": [-3000, 2000], "radius": 100}],
  "lane_stops": ["b"], "traffic": [{"type": "hauler", "count": 2}, {"type": "liner"}]})";

TEST_CASE("whoever cruises out to a system's edge has time to look round before he jumps") {
  InSpace s;
  s.fly("{}");
  s.ship->jump_to({sector()->radius - 900, 0});
  s.ship->turn = 0;
  REQUIRE(s.ship->start_split());
  // Long enough to cross the 900 to the edge: the drive switches itself off at the jump point, and
  // the ship is still in the same sector.
  s.app.run(30);
  CHECK(s.ship->split == PlayerShip::OFF);
  CHECK(sector()->at_jump_point());
}

TEST_CASE("lanes join the ports, the other stops and the jump beacon; ships wait in line, dock and come back") {
  InSpace s;
  s.fly(PORTS);
  // Two haulers at three each and a single liner make 7.
  REQUIRE(friends.size() == 7); // three haulers for each of the two; great ships are as many as they are
  Lanes *lanes = as<Friend>(friends.first())->lanes.get();
  // A, B and the beacon; two lanes are enough to join three stops.
  REQUIRE(lanes->stops.size() == 3);
  CHECK(sector()->lanes.size() == 2);
  // The lane from A to B runs straight down x = 3000, so this point lies 100 beside it.
  CHECK(to_lane({3100, 1000}) == doctest::Approx(100));

  std::vector<SpaceBody *> line;
  for (SpaceBody *f : friends) line.push_back(f);
  // The line at a station has four places, and the fifth ship is turned away. Once the first is
  // gone and a step has passed, there is room for another.
  for (size_t i = 0; i < 5; i++) CHECK(lanes->join_queue(0, *line[i]) == (i < 4));
  CHECK(!lanes->join_queue(1, *line[5])); // no station
  line[0]->free();
  s.app.steps(1);
  CHECK(lanes->join_queue(0, *line[5]));

  bool docked = false, back = false;
  for (int i = 0; i < 90 && !back; i++) {
    s.app.run(1);
    // Six are left after the one that was freed, so fewer than six means that a ship has gone into
    // dock and out of the list.
    docked = docked || friends.size() < 6;
    back = docked && friends.size() >= 5;
  }
  CHECK(docked);
  CHECK(back);
}

TEST_CASE("nobody holds up the line at a port") {
  InSpace s;
  s.fly(files::read("data/systems/ebb.json").value().c_str()); // its couriers are quick, and its tugs turn slowly
  Lanes *lanes = as<Friend>(friends.first())->lanes.get();
  auto port = std::find_if(lanes->stops.begin(), lanes->stops.end(), [](auto &stop) { return stop.station(); });
  Node *first = nullptr;
  int seconds = 0, longest = 0, docked = 0;
  for (int i = 0; i < 120; i++) {
    s.place(port->at);
    s.app.run(1);
    Node *now = port->waits.empty() ? nullptr : port->waits[0].get();
    // exchange stores who is first now and returns who was. The count of seconds starts again
    // whenever that changes, so longest is the longest time that one ship kept the head of the
    // line.
    if (now != std::exchange(first, now)) seconds = 0, docked++;
    if (first) longest = max(longest, ++seconds);
  }
  CHECK(longest < 30);
  CHECK(docked > 4);
}

TEST_CASE("patrols hunt raiders, and no shot meets them") {
  InSpace s;
  Friend &patrol = add_friend(*sector(), "concord_patrol", {600, 300});
  Foe &foe = *add_foe(*sector(), "raider_skiff", {900, 300}, 100, {900, 300});
  bool shot = false;
  foe.destroyed.on(*sector(), [&] { shot = true; });
  for (int i = 0; i < 40 && !shot; i++) s.app.run(1);
  CHECK(shot);
  shoot(*sector(), {0, 0}, {900, 0}, {.damage = 5});
  // Right in the path of the shot, which covers these 200 in less than a quarter of a second.
  patrol.pos = {200, 0};
  s.app.run(1);
  CHECK(!patrol.freed());
}

TEST_CASE("a ship that is hailed says one line after another") {
  InSpace s;
  Friend &f = add_friend(*sector(), "hauler", {100, 0});
  std::vector<std::string> lines = f.record["lines"].texts();
  std::set<std::string> heard;
  for (size_t i = 0; i < lines.size(); i++) {
    s.app.press("interact");
    heard.insert(s.said.back());
  }
  // As many different lines as there are calls: none comes twice before all have been said.
  CHECK(heard.size() == lines.size());
  CHECK(heard.count("Hauler: " + lines[0]));
  // Without a record there is neither a name nor a line, and both fall back to a default.
  f.record = {};
  CHECK(f.next_line() == "Ship: ...");
}

TEST_CASE("big rocks break in two, small ones for good, and each of them yields ore to who is to mine it") {
  struct Case {
    double radius;
    bool mines;
    size_t rocks, ore;
  };
  // 25 is the smallest radius that still breaks in two; 24 leaves nothing. Ore comes only while a
  // mining job for this system is taken, one piece from the rock that broke.
  for (Case c : {Case{25, false, 2, 0}, {25, true, 2, 1}, {24, true, 0, 1}}) {
    CAPTURE(c.radius);
    InSpace s;
    if (c.mines) {
      std::string job;
      for (auto &[id, def] : GameState::data("jobs")["jobs"].items())
        if (def("type", "") == "mining" && def("system", "threshold") == "threshold") job = id;
      REQUIRE(GameState::accept_job(job, "haven"));
    }
    Rock &r = sector()->add<Rock>([&](Rock &r) { r.radius = c.radius, r.pos = {1500, 0}; });
    // A hit that doesn't break the rock pushes it away from where it was struck, here to the
    // right.
    r.take_damage(1, "player", {1490, 0});
    CHECK(r.velocity.x > 0);
    r.take_damage(99, "player", {1490, 0});
    s.app.steps(1);
    CHECK(rocks.size() == c.rocks);
    size_t ore = 0;
    for (Loot *l : loot) ore += l->kind == "ore";
    CHECK(ore == c.ore);
  }
}

TEST_CASE("a black hole draws ships and loot in and crushes the hull; clouds burn or jam") {
  InSpace s;
  auto add = [](
               const char *info) -> Hazard & { return sector()->add<Hazard>([&](Hazard &h) { h.info = json(info); }); };
  Hazard &hole = add(R"({"type": "black_hole", "center": [600, 0], "radius": 100})");
  // There is no direction at the centre itself, and 1600 away, sixteen radii, the pull has ended.
  CHECK(hole.pull({600, 0}) == Vec2{});
  CHECK(hole.pull({2200, 0}) == Vec2{});
  drop_loot(*sector(), {600, 900}, "scrap");
  // Loot may start with a drift of its own; at rest, what it has after half a second comes from
  // the hole.
  loot.first()->velocity = {};
  s.app.run(.5);
  CHECK(s.ship->velocity.x > 50);
  CHECK(loot.first()->velocity.y < -20);
  // Within the radius, 40 from the centre, a single step costs 12.
  s.place({560, 0});
  s.app.steps(1);
  CHECK(s.ship->shield == doctest::Approx(s.ship->stats.shield - 12));
  hole.free();

  add(R"({"center": [-3000, 0], "radius": 200, "burn": 10, "jam": true})");
  s.app.run(5);
  s.place({-3000, 0});
  double before = s.ship->shield + s.ship->hull();
  s.app.run(2);
  // Two seconds at 10 each. Shield and hull are added up, so it doesn't matter which of them the
  // burning takes first.
  CHECK(s.ship->shield + s.ship->hull() == doctest::Approx(before - 20).epsilon(.06));
  // Told on the way in, not again in each frame inside.
  CHECK(std::count(s.said.begin(), s.said.end(), "Into the cloud: it burns the hull and shields can't recharge.") == 1);
}

TEST_CASE("a derelict is found, told apart, boarded once; bait brings raiders") {
  InSpace s;
  s.fly(R"({"radius": 7000, "deep_space": {"derelicts": 1, "bait": 1}})");
  s.place({});
  s.app.steps(2);
  REQUIRE(sector()->found.size() == 1);
  // A copy, since the entry changes when the ship comes near and is gone after boarding.
  Sector::Found wreck = sector()->found[0];
  CHECK(!wreck.known);
  s.place(wreck.at + Vec2{100, 0});
  s.app.steps(2);
  CHECK(sector()->found[0].known);
  s.app.press("interact");
  CHECK(GameState::scrap >= 3);
  CHECK(foes.size() == 0);
  int64_t scrap = GameState::scrap;
  // The wreck is used up: a second press brings nothing, and its mark is gone. The raiders come
  // only a little later.
  s.app.press("interact");
  CHECK(GameState::scrap == scrap);
  CHECK(sector()->found.empty());
  s.app.run(2);
  CHECK(foes.size() >= 2);
}
