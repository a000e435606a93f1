// The first hour of the game, played by its keys: from the title to the ship, with a death, a save and a boss.
#include "game/services/leads.hpp"
#include "game/services/message_log.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/services/saves.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/space/bosses/boss.hpp"
#include "game/space/places/location.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "tests/started.hpp"
#include "tools/rooms/rooms.hpp"
#include <doctest/doctest.h>

namespace {
struct Journey {
  std::string folder = std::filesystem::temp_directory_path() / "journey", was = user::folder();
  std::unique_ptr<App> app;
  Journey() {
    user::set_folder(folder);
    forget_all();
    app = std::make_unique<App>(App::How{.game = true});
  }
  ~Journey() {
    app.reset();
    std::filesystem::remove_all(folder);
    user::set_folder(was);
  }

  bool until(const std::function<bool()> &done, double secs = 5) {
    for (int i = 0; i < secs * 60 && !done(); i++) app->steps(1);
    return done();
  }
  bool scene(const char *key) {
    return until([=] { return GameState::current_scene == key && !GameState::_fading; }, 8);
  }
  bool in(const char *room) {
    return until([=] { return GameState::current_level == room && !GameState::_fading && player(); }, 8);
  }
  void skip_story() {
    REQUIRE(scene(GameState::CUTSCENE_SCENE));
    app->key(KEY_ESCAPE);
  }

  void hold(const char *action, bool yes) { yes ? app->hold(action) : app->release(action); }
  void steer(int way, bool jumps) { hold("move_left", way < 0), hold("move_right", way > 0), hold("jump", jumps); }
  Cell cell() const { return cell_of(player()->pos); }

  bool opened = false; // the gates here
  bool fights = false;
  std::set<uint64_t> spared; // whom he has shot at in vain: they turn away what comes from before them
  void fight() {
    for (Creature *foe; fights && player() && player()->on_floor;) {
      foe = nearest(enemy, player()->pos, 200,
        [&](Creature &c) { return c.alive() && !spared.contains(c.id) && c.line_of_sight(*player()); });
      if (!foe) return;
      steer(0, false);
      Ref<Creature> it = foe;
      for (int i = 0; i < 10 && it && it.get()->alive(); i++) shoot_at(it.get()->pos);
      if (it) spared.insert(foe->id);
    }
  }
  // As somebody with thumbs would: along the quickest way, a little late, and again if it went wrong.
  bool go(Cell to) {
    Grid cells = level()->grid;
    for (std::string &row : cells.rows)
      for (char &c : row)
        c = holds(opened ? "EHMFGXJIWQZC&|" : "EHMFGXJIWQZC&", std::string(1, c)) ? ' ' : c == '%' ? '#' : c;
    for (const char *solid : {"kegs", "cache", "nest"})
      for (Machine *m : machines_of(solid, player()->pos))
        cells.set(cell_of(m->heart({})).x, cell_of(m->heart({})).y, '#');
    until([] { return player() && player()->on_floor; }, 2);
    const Ref<Player> he = player(); // in another room, or after a death, it is another one
    for (int tries = 0; tries < 8 && he; tries++) {
      until([&] { return !he || he.get()->on_floor; }, 2);
      bool dashes = GameState::has_ability("dash") && !things(cells, "p").empty(); // where he has to
      Walk walk(cells, {.double_jump = GameState::has_ability("double_jump"), .dash = dashes});
      walk.go(cell());
      auto way = walk.way_to(to);
      bool jumps = false;
      size_t at = 0;
      for (int late = 0; at + 1 < way.size() && late < 60 && he;) {
        Player &p = *player();
        const Walk::Moment &now = way[at], &next = way[at + 1];
        if (!now.phase) fight();
        double x = next.feet().x; // who lands on an edge slips off it
        auto ground = [&](double x) {
          Cell under = cell_of({x, next.feet().y + 4});
          return closed(cells, under.x, under.y) || cells.at(under.x, under.y) == '=';
        };
        if (!next.phase && !ground(x)) x += ground(x - 12) ? -12 : ground(x + 12) ? 12 : 0;
        double off = x - p.pos.x;
        bool rises = next.phase && next.phase < now.phase + (now.phase ? 0 : 3) && next.feet().y <= now.feet().y;
        if (int way = sign(next.x - now.x); abs(next.x - now.x) > 2) {
          steer(way, false);
          until([&] { return app->press("dash"), way * (player()->pos.x - x) > -12; }, .8);
          at++, late = 0, jumps = false;
        } else if (!now.phase && !next.phase) {
          abs(off) < 9 ? at++, late = 0 : late++;
          jumps = false;
        } else if (!now.phase) {
          if (!p.on_floor && late++ < 30) {
            app->steps(1);
            continue;
          }
          if (next.x == now.x && next.y > now.y) { // through the boards he stands on
            hold("move_down", true), steer(0, true);
            app->steps(2);
            hold("move_down", false);
          }
          jumps = rises, at++, late = 0;
        } else if (next.phase) {
          if (rises && jumps) steer(int(sign(off)), false), app->steps(1); // lets go, to press once more
          jumps |= rises;
          at++, late = 0;
        } else if (p.on_floor)
          at++, late = 0, jumps = false;
        else
          late++;
        steer(abs(off) > 4 ? int(sign(off)) : 0, jumps);
        app->steps(next.phase ? 2 : 1);
      }
      steer(0, false);
      app->steps(12);
      if (he && distance(cell().centre(), to.centre()) <= TILE * 1.5) return true;
    }
    return false;
  }
  // Through the hatch that leads there, which stands at a side of the room.
  bool leave_for(const char *room) {
    for (const Level::Way &w : level()->ways) {
      if (w.to != room) continue;
      int side = w.at.x < level()->level_size.x / 2 ? -1 : 1;
      Cell at = cell_of(w.at);
      if (!go({at.x - 2 * side, at.y + 1}) && GameState::current_level != room) return false; // he may slide through
      steer(side, false);
      bool came = in(room);
      steer(0, false);
      return came;
    }
    return false;
  }
  void read_card() { // of a new power
    REQUIRE(until([] { return tree.paused; }, 3));
    app->run(2.5);
    app->press("jump");
    REQUIRE(until([] { return !tree.paused; }));
  }
  void beat_boss() { // and take what he leaves
    Boss *b = bosses.first();
    REQUIRE(b);
    GameState::god_mode = true;
    for (int i = 0; i < 400 && b->alive(); i++) {
      if (i % 20 == 0) go(cell_of(b->pos));
      shoot_at(b->pos);
    }
    REQUIRE(!b->alive());
    GameState::god_mode = false;
    REQUIRE(until([] { return !bosses.first(); }, 5));
    app->run(5); // the pad comes down, the game is saved
    for (int i = 0; i < 8 && pickups.first(); i++) {
      go(cell_of(pickups.first()->pos));
      if (tree.paused) read_card();
    }
  }
  void lead(const char *id) const { // what the journal says is next
    Value now = GameState::current_lead();
    CHECK(now("id", "") == id);
    CHECK((!now.has("where") || now("where_name", "") != ""));
  }
  Cell find(char c) const { return things(level()->grid, std::string(1, c)).at(0); }
  void aim_at(Vec2 target) { input::send({.kind = Event::MOVE, .at = to_view(target)}); }
  void shoot_at(Vec2 target) {
    app->tap(to_view(target).x, to_view(target).y); // the mouse aims, and its button fires
    app->steps(14);
  }
};
} // namespace

TEST_CASE("A journey from the title to the ship") {
  Journey j;
  // The title, and who one is.
  j.app->steps(30);
  j.app->key(KEY_SPACE);
  j.app->run(1.7);
  j.app->key(KEY_SPACE);
  REQUIRE(j.scene(GameState::TITLE_SCENE));
  j.app->run(.5);
  j.app->press("ui_accept");
  j.app->steps(10);
  j.app->type("Mara");
  j.app->key(KEY_ENTER);
  j.skip_story();
  REQUIRE(j.in("temple_camp"));
  CHECK(GameState::player_name == "Mara");
  j.lead("dig");

  // The crystal below the dig, and the shuttle.
  REQUIRE(j.leave_for("temple_altar"));
  REQUIRE(j.go(j.find('V')));
  REQUIRE(j.until([] { return GameState::flags.has("artifact"); }, 2));
  j.app->run(1);
  j.app->key(KEY_ESCAPE);
  REQUIRE(j.until([] { return !tree.paused; }));
  j.lead("shuttle");
  REQUIRE(j.leave_for("temple_camp"));
  REQUIRE(j.go(j.find('S')));
  j.app->press("interact");
  j.skip_story();

  // The crash: a checkpoint, a death, and there again.
  REQUIRE(j.in("jungle_crash"));
  j.lead("find_way");
  CHECK(GameState::ground_weapons.has("blaster"));
  REQUIRE(j.go(j.find('C'))); // or a step beside it
  double lamp = j.find('C').centre().x;
  auto touches = [&] { return j.steer(sign(lamp - player()->pos.x), false), GameState::checkpoint.has("pos"); };
  REQUIRE(j.until(touches, 2));
  j.steer(0, false);
  Vec2 there = player()->pos;
  player()->health = 1;
  Ref<Player> he = player(); // when he dies, another one wakes
  Ref<Creature> beast = nearest(enemy, player()->pos, 1e9, [](Creature &c) { return c.uses_gravity; });
  REQUIRE(beast);
  for (int i = 0; i < 12 && he && !he.get()->_dying; i++) {
    j.go(cell_of(beast.get()->pos));
    j.until([&] { return !he || he.get()->_dying; }, 2); // it comes to him
  }
  REQUIRE(j.until([&] { return !he && player() && !GameState::_fading; }, 8));
  CHECK(distance(player()->pos, there) < 60);
  CHECK(player()->health == player()->max_health);

  // Saved, and taken up again from the title.
  GameState::add_credits(77);
  int64_t rich = GameState::credits;
  CHECK(GameState::save_game());
  GameState::add_credits(1000);
  GameState::go_to("title");
  REQUIRE(j.scene(GameState::TITLE_SCENE));
  j.app->run(.5);
  j.app->press("ui_accept"); // "Continue" has the focus
  REQUIRE(j.in("jungle_crash"));
  CHECK(GameState::credits == rich);
  CHECK(GameState::flags.has("artifact"));

  CHECK(GameState::flags.has("fire_told")); // by now he needs to know
  // From here on he shoots back. The boots in the lockers: from here on he jumps twice.
  j.fights = true;
  REQUIRE(j.leave_for("jungle_crew_lockers"));
  REQUIRE(j.go(j.find('1')));
  j.read_card();
  REQUIRE(GameState::has_ability("double_jump"));
  REQUIRE(j.leave_for("jungle_crash"));

  // Two switches open the gate, one above it and one below.
  REQUIRE(j.leave_for("jungle_gate"));
  for (auto [stand, at] : {std::pair{Cell{36, 7}, Cell{38, 6}}, {Cell{32, 20}, Cell{34, 18}}}) {
    REQUIRE(j.go(stand));
    for (int i = 0; i < 4; i++) j.shoot_at(at.centre());
  }
  REQUIRE(j.until([] { return GameState::collected.has("jungle_gate:gates"); }, 2));
  j.opened = true;
  REQUIRE(j.leave_for("jungle_shrine"));

  // Thornmaw keeps the way on. What he leaves passes the hive's combs.
  REQUIRE(j.leave_for("jungle_roots"));
  j.beat_boss();
  REQUIRE(GameState::has_ability("dash"));
  CHECK(GameState::energy_tanks == 1);
  REQUIRE(j.leave_for("jungle_hive"));
  REQUIRE(j.leave_for("jungle_roots"));
  CHECK(!bosses.first()); // he doesn't come back
  CHECK(!pickups.first());
  REQUIRE(j.leave_for("jungle_hive"));
  REQUIRE(j.leave_for("jungle_ship"));
  REQUIRE(j.go(j.find('A')));
  j.app->press("interact");
  j.skip_story();
  CHECK(j.scene(GameState::SPACE_SCENE));
  CHECK(GameState::flags.has("has_ship"));
  j.lead("port");

  // How one steers stands there for a while, and where the port lies until he has landed in it.
  j.app->run(7);
  CHECK(std::ranges::count(j.app->drawn(), "W thrusts, S brakes, A and D turn, Space fires.", &Drawn::text) == 1);
  j.app->run(12);
  auto calls = [] {
    return std::ranges::count_if(
      MessageLog::messages(), [](const std::string &text) { return begins(text, "Port Meridian: "); });
  };
  CHECK(calls() == 2);
  GameState::land_on("meridian");
  j.skip_story();
  REQUIRE(j.in("meridian_dock"));
  CHECK(calls() == 0);
}

TEST_CASE("Whoever stands at a room's letters can be shot dead, shield or shell") {
  Journey j;
  j.app->steps(30);
  GameState::start_new_game("Mara");
  j.skip_story();
  REQUIRE(j.in("temple_camp"));
  for (const char *gun : {"blaster", "charge"}) GameState::give_ground_weapon(gun);
  GameState::god_mode = true;
  for (char letter : std::string("EMHFGXWJQI")) {
    CAPTURE(letter);
    Ref<Creature> foe = spawn(
      *level(), creature_at(letter, ""), player()->pos + Vec2{130, -24}, [](Creature &c) { c.no_champion = true; });
    auto lives = [&] { return foe && foe.get()->alive(); };
    for (int i = 0; i < 80 && lives(); i++) {
      if (i % 4 < 3) {
        j.shoot_at(foe.get()->pos);
        continue;
      }
      j.hold("fire", true); // what a guard turns, a charged shot breaks
      j.app->run(1.5);
      if (lives()) j.aim_at(foe.get()->pos);
      j.hold("fire", false);
      j.app->steps(20);
    }
    CHECK(!lives());
  }
}

namespace {
struct Flight : Journey {
  // Turns until it lies ahead, thrusts, and slows down before it is there; or shoots at it.
  void steer_to(Vec2 to, double near, bool shoots) {
    PlayerShip &s = *player_ship();
    Vec2 way = to - s.pos - s.velocity * (shoots ? 0 : .9);
    double off = turn_between(s.turn, angle(way)), far = (to - s.pos).length();
    hold("move_left", off < -.08), hold("move_right", off > .08);
    hold("move_up", abs(off) < .5 && far > near), hold("move_down", far < near);
    hold("space_fire", shoots && abs(off) < .15);
    app->steps(1);
  }
  void let_go() {
    for (const char *a : {"move_left", "move_right", "move_up", "move_down", "space_fire"}) app->release(a);
  }
  bool fly_to(Vec2 to, double near, double secs = 60) {
    for (int i = 0; i < secs * 60 && player_ship() && distance(player_ship()->pos, to) > near; i++)
      steer_to(to, near, false);
    let_go();
    return player_ship() && distance(player_ship()->pos, to) <= near;
  }
  void tap(const std::string &text) { // a button, by what stands on it; the lowest of several
    app->steps(2);
    Vec2 at = NOWHERE;
    for (const Drawn &d : app->drawn())
      if (d.text == text) at = d.bounds.centre();
    REQUIRE_MESSAGE(at != NOWHERE, text);
    app->tap(at.x, at.y);
  }
  Vec2 place(const std::string &id) const {
    for (Location *l : sector()->places)
      if (l->info("id", "") == id) return l->pos;
    return NOWHERE;
  }
};
} // namespace

TEST_CASE("The journey goes on in space: raiders, a port, a landing, a jump, and the same place after quitting") {
  Flight j;
  j.app->steps(30);
  GameState::start_new_game("Mara", {}, 1);
  j.skip_story();
  REQUIRE(j.in("temple_camp"));
  for (const char *done : {"artifact", "room_jungle_crash", "has_ship"}) GameState::flags.set(done, true);
  GameState::credits = 5000;
  GameState::scrap = 200;
  GameState::enter_space("verdant");
  REQUIRE(j.scene(GameState::SPACE_SCENE));

  // Two raiders beyond the lane.
  REQUIRE(j.fly_to({4300, 1300}, 300));
  auto kills = [] { return GameState::pilot_kills; };
  for (int i = 0; i < 90 * 60 && kills() < 2 && player_ship(); i++) {
    SpaceBody *foe = nearest(foes, player_ship()->pos, 3000, [](SpaceBody &) { return true; });
    if (foe)
      j.steer_to(lead(player_ship()->pos, *foe, 900), 260, true);
    else
      j.steer_to({4700, 1300}, 200, false);
  }
  j.let_go();
  REQUIRE(kills() >= 2);

  // Port Meridian builds the drive that leaves the system.
  REQUIRE(j.fly_to(j.place("meridian"), 300));
  j.app->press("interact");
  REQUIRE(j.until([] { return tree.paused; }));
  j.tap("Shipyard");
  j.tap("Jump cores");
  j.tap("Build");
  CHECK(GameState::owned.has("skipdrive"));
  for (int i = 0; i < 3 && tree.paused; i++) j.app->key(KEY_ESCAPE); // page by page
  REQUIRE(!tree.paused);

  // Down to Haven, and up again.
  REQUIRE(j.fly_to(j.place("haven"), 330));
  j.app->press("interact");
  REQUIRE(j.until([] { return tree.paused; }));
  j.app->press("ui_accept");
  j.app->press("ui_accept");
  REQUIRE(j.in("haven_port"));
  REQUIRE(j.go(j.find('S')));
  j.app->press("interact");
  REQUIRE(j.scene(GameState::SPACE_SCENE));

  for (const char *told : {"map_told", "hail_told", "split_told", "jump_told"}) CHECK(GameState::flags.has(told));

  // Out to the edge and on to the next star.
  Vec2 way = unit(player_ship()->pos);
  REQUIRE(j.fly_to(way * sector()->radius * .95, 120));
  for (int key : {KEY_TAB, KEY_LEFT, KEY_ENTER}) j.app->key(key);
  REQUIRE(j.until([] { return GameState::current_system == "dustreach" && !GameState::_fading; }, 10));
  j.app->run(1);

  // Quitting and going on.
  int64_t fuel = GameState::fuel;
  CHECK(GameState::save_game());
  GameState::go_to("title");
  REQUIRE(j.scene(GameState::TITLE_SCENE));
  j.app->run(.5);
  j.app->press("ui_accept");
  REQUIRE(j.scene(GameState::SPACE_SCENE));
  CHECK(GameState::current_system == "dustreach");
  CHECK(GameState::fuel == fuel);
}

namespace {
// Who already knows how to jump and to shoot: only what the story asks of him is done, in the order in which it does.
struct Tale : Flight {
  bool system(const char *id) {
    return until([=] { return GameState::current_system == id && player_ship() && !GameState::_fading; }, 12);
  }
  void picture(const char *cutscene) { // of the story
    auto shown = [=, this] { return GameState::pending_cutscene == cutscene && scene(GameState::CUTSCENE_SCENE); };
    bool seen = until(shown, 30);
    REQUIRE_MESSAGE(
      seen, std::string(cutscene), " was not shown in ", GameState::current_scene, " ", GameState::current_level);
    app->run(1);
    app->key(KEY_ESCAPE);
    app->run(1);
  }
  void take(const std::string &kind) { // something that lies in this room
    for (Pickup *p : pickups)
      if (begins(p->kind, kind)) {
        player()->jump_to(p->pos);
        app->run(.5);
        return;
      }
    FAIL("there is no ", kind);
  }
  void fell(const char *boss) {
    REQUIRE(until([] { return bosses.first(); }, 5));
    CHECK(bosses.first()->sheet->key == std::string(boss));
    auto down = [=] {
      for (Boss *b : bosses) b->_damage(1e6);
      return GameState::flags.has("boss_" + std::string(boss));
    };
    REQUIRE(until(down, 60));
  }
  void fell_in_space(const char *boss) { // with all that flies at his side
    REQUIRE(until([] { return sector() && sector()->boss; }, 5));
    sector()->put_ship(sector()->boss.get()->pos + Vec2{700, 0});
    auto down = [=] {
      for (SpaceBody *b : foes) b->take_damage(1e6, "player", b->pos + Vec2{4, 0});
      return GameState::flags.has("space_boss_" + std::string(boss));
    };
    REQUIRE(until(down, 120));
  }
};
} // namespace

TEST_CASE("The story leads from the Watch's records to its end, and from there to Surtr") {
  Tale j;
  j.app->steps(30);
  GameState::start_new_game("Mara");
  j.skip_story();
  REQUIRE(j.in("temple_camp"));
  GameState::god_mode = true;
  for (const char *known : {"double_jump", "dash"}) GameState::unlock_ability(known);
  for (const char *gun : {"blaster", "fire", "ice", "sword"}) GameState::give_ground_weapon(gun);
  GameState::flags.set("has_ship", true);

  // The way through the galaxy, each step told by the journal.
  GameState::flags.set("artifact", true);
  GameState::flags.set("room_jungle_crash", true);
  j.lead("port");
  GameState::enter_level("meridian_dock");
  j.picture("port_arrival");
  REQUIRE(j.in("meridian_dock"));
  j.lead("lodge");
  GameState::enter_level("haven_lodge");
  REQUIRE(j.in("haven_lodge"));

  // Three records tell where the Rift is.
  for (auto [lead, room] : {std::pair{"record", "verdant_flooded_vault"}, {"record_cinder", "cinder_order_room"},
         {"record_myr", "myr_rime_vault"}}) {
    j.lead(lead);
    GameState::enter_level(room);
    REQUIRE(j.in(room));
    j.take("flag:watch_record");
  }
  REQUIRE(j.until([] { return tree.paused; })); // it is told over the room
  j.app->run(1);
  j.app->key(KEY_ESCAPE);
  CHECK(GameState::flags.has("watch_charts"));

  // Two drives, and between them who sits on the plans of the second.
  j.lead("skip");
  GameState::equipped.set("jump", "skipdrive");
  j.lead("far_drive");
  GameState::current_system = "hulkyard";
  GameState::enter_space("rustfang_den");
  REQUIRE(j.system("hulkyard"));
  j.fell_in_space("gutter_king");
  j.lead("longhaul");
  GameState::equipped.set("jump", "longhaul_drive");
  j.lead("lance");

  // The flagship's engine tears it open.
  GameState::enter_level("capital_core");
  REQUIRE(j.in("capital_core"));
  j.fell("keystone_engine");
  j.picture("rift_opened");
  REQUIRE(GameState::flags.has("rift_open"));
  j.lead("beyond");
  REQUIRE(j.in("capital_core"));
  GameState::enter_space("capital");
  REQUIRE(j.system("whitefleet"));

  // Beyond it a head lies asleep, with somebody in it.
  GameState::current_system = "threshold";
  GameState::land_on("rift_mouth");
  REQUIRE(j.system("the_beyond"));
  j.lead("skull");
  GameState::land_on("skull");
  j.picture("skull_found");
  REQUIRE(j.in("skull_landing"));
  GameState::enter_level("skull_brow");
  REQUIRE(j.in("skull_brow"));
  j.fell("first_director");
  j.lead("awake");
  GameState::enter_room("skull_crown", "door:skull_ear_shaft");
  j.picture("skull_wakes");
  REQUIRE(j.system("the_beyond"));
  REQUIRE(GameState::flags.has("ymir_awake"));
  j.lead("ymir");

  // It gets up.
  j.fell_in_space("ymir");
  j.picture("ending");
  CHECK(GameState::flags.has("game_finished"));
  REQUIRE(j.system("threshold"));
  REQUIRE(j.place("the_rift") != NOWHERE);

  // He was only a head. The rest keeps somebody who mends boots.
  j.lead("wake");
  GameState::flags.set("boss_sinmara", true);
  j.lead("hunt");

  // Much later it is warm there.
  GameState::hunter_level = 99;
  j.lead("rift");
  GameState::land_on("the_rift");
  j.picture("surtr_rising");
  REQUIRE(j.system("redgate"));
  j.lead("surtr");
  j.fell_in_space("surtr");
  j.picture("surtr_end");
  REQUIRE(j.system("threshold"));
  CHECK(GameState::current_lead().size() == 0);
}
