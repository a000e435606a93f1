/*
 * Flies a ship through small scenes and checks how it steers, fights, travels, hails places and is
 * saved. Most cases build an InSpace from a JSON text, feed it keys, sticks or blows, let a set
 * time pass and then read the ship, the sector or the messages in s.said. Those that need real
 * systems or saved games begin with Started and enter space through GameState. Equipment is
 * followed by GameState::changed() before the flight, and s.fly begins another scene within the
 * same game.
 */
#include "game/services/actions.hpp"
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/services/message_log.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"
#include "game/space/bolt.hpp"
#include "game/space/ships/foe.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

// Joins the foes, so that the player's guns and engines have something to harm, and writes down
// each blow in the order of arrival. It loses nothing by them, so it outlasts any number of hits
// and the list stays complete.
struct Target : SpaceBody {
  std::vector<double> hits;
  Target() { shapes = {Shape::circle(10)}; }
  void enter() override { foes.join(*this); }
  void take_damage(double amount, const std::string &, Vec2) override { hits.push_back(amount); }
};

TEST_CASE("the ship answers in the step in which a key goes down, and drifts on when it is let go") {
  InSpace s;
  s.app.hold("move_right");
  s.app.hold("move_up");
  s.app.steps(1);
  // Exactly one step's worth of turn and thrust: a delay of even one step between key and ship
  // would leave both at zero here.
  CHECK(s.ship->turn == doctest::Approx(s.ship->stats.turn * STEP));
  CHECK(s.ship->velocity.length() == doctest::Approx(s.ship->stats.thrust * STEP));
  s.app.release("move_right");
  s.app.run(3);
  CHECK(s.ship->velocity.length() == doctest::Approx(s.ship->stats.max_speed));
  s.app.hold("boost");
  s.app.run(1);
  CHECK(s.ship->velocity.length() > 1.4 * s.ship->stats.max_speed);
  s.app.release("boost");
  s.app.release("move_up");
  s.app.run(2);
  CHECK(s.ship->velocity.length() > .7 * s.ship->stats.max_speed);
}

TEST_CASE("whoever pushes ahead before the map has closed flies on, until he lets go") {
  InSpace s;
  // The axis is negative when the stick is pushed ahead, hence the minus.
  auto push = [](double ahead) { input::send({.kind = Event::AXIS, .code = 1, .value = -ahead}); };
  s.app.press("system_map");
  // The stick moves while the map is open and sends nothing more after it closes. The ship has to
  // go by where the stick stands, not by a fresh event.
  push(1);
  s.app.press("ui_cancel");
  REQUIRE(!tree.paused);
  s.app.run(.5);
  double speed = s.ship->velocity.x;
  CHECK(speed > 50);
  push(0);
  s.app.run(.5);
  CHECK(s.ship->velocity.x < speed);
}

TEST_CASE("a turret still points where the stick did for who lets go of it together with the trigger") {
  InSpace s;
  GameState::owned.set("gimbal_mount", true);
  GameState::fit("gimbal_mount");
  REQUIRE(GameState::has_turret());
  auto aim = [](double down) { input::send({.kind = Event::AXIS, .code = 3, .value = down}); };
  aim(1);
  s.app.steps(3);
  aim(0);
  s.app.steps(3);
  // Three steps after the stick went back to the middle the aim still points down, which is a
  // quarter turn as y grows downwards. Only some time later does it follow the nose again.
  CHECK(s.ship->aim == doctest::Approx(PI / 2));
  s.app.run(.3);
  CHECK(s.ship->aim == s.ship->turn);
}

TEST_CASE("whoever flies for the first time is told how, once") {
  InSpace s;
  auto told = [&] {
    s.app.run(2);
    return std::any_of(s.said.begin(), s.said.end(), [](auto &text) { return holds(text, "thrust"); });
  };
  CHECK(told());
  // The old lines must go first, or the second look would find the hint of the first flight among
  // them.
  s.said.clear();
  s.fly("{}");
  CHECK(!told());
}

TEST_CASE("a boost that has run dry is over until the key is let go") {
  InSpace s;
  for (const char *key : {"move_up", "boost"}) s.app.hold(key);
  s.app.run(5);
  double most = 0;
  // Keeps the strongest shake of a whole second, as a boost that flickers on and off might be
  // missed by a single look at the end.
  for (int i = 0; i < 60; i++) s.app.steps(1), most = max(most, camera()->shake.length());
  CHECK(most < .5);
  // The store has filled up again while the key is still down, so it isn't want of boost that
  // holds the speed at its normal limit below.
  CHECK(s.ship->boost > 20);
  CHECK(s.ship->velocity.length() < 1.01 * s.ship->stats.max_speed);
}

TEST_CASE("nobody boosts out of a system") {
  InSpace s(R"({"radius": 3000})");
  GameState::equipped.set("engine", "long_match"); // the strongest
  GameState::changed();
  s.place({2500, 0});
  for (const char *key : {"move_up", "boost"}) s.app.hold(key);
  s.app.run(30);
  CHECK(s.ship->pos.x > 3000);
  // The border gives way a little but not far: with radius 3000 even this engine is held within
  // 500 beyond it, and once the keys are let go the ship comes back to within 50.
  CHECK(s.ship->pos.x < 3500);
  for (const char *key : {"move_up", "boost"}) s.app.release(key);
  s.app.run(6);
  CHECK(s.ship->pos.x < 3050);
}

TEST_CASE("one flies to a place, hails it and lands") {
  InSpace s(R"({"locations": [{"id": "haven", "name": "Haven", "kind": "planet", "pos": [900, 0], "radius": 100,
    "services": ["land"], "level": "haven_port"}]})");
  s.app.press("interact");
  CHECK(!tree.paused);
  s.app.hold("move_up");
  // The count of 600 steps ends the loop even if the ship doesn't move, so that a failure shows in
  // the checks below and not as a test that hangs.
  for (int i = 0; i < 600 && s.ship->pos.x < 600; i++) s.app.steps(1);
  s.app.release("move_up");
  s.app.press("interact");
  CHECK(tree.paused);
  s.app.press("ui_accept"); // into the page, then its one button
  s.app.press("ui_accept");
  CHECK(!tree.paused);
  s.app.press("interact"); // the way down has begun
  CHECK(!tree.paused);
  s.app.run(2);
  CHECK(GameState::on_foot());
  CHECK(GameState::current_level == "haven_port");
}

TEST_CASE("a shot strikes the first on its way, and a piercing one each of them once") {
  for (bool pierce : {false, true}) {
    CAPTURE(pierce);
    InSpace s;
    std::vector<Target *> row;
    for (double x : {200, 260}) row.push_back(&sector()->add<Target>([&](Target &t) { t.pos = {x, 0}; }));
    // At 1800 a second the shot covers 30 in a step while a target is 20 across. Testing only the
    // spots where it stands after each step could let it leap over one, so its whole way has to
    // count.
    shoot(*sector(), {}, {1800, 0}, {.damage = 7, .pierce = pierce});
    s.app.run(.5);
    CHECK(row[0]->hits == std::vector<double>{7});
    // The bool counts as 0 or 1: a plain shot ends at the first target, a piercing one strikes the
    // second exactly once.
    CHECK(row[1]->hits.size() == pierce);
  }
}

TEST_CASE("a shot strikes a ship from its nose to its tail, as it is drawn, and not what lies beside it") {
  for (const std::string &type : keys_of(GameState::data("galaxy")["enemy_types"])) {
    CAPTURE(type);
    InSpace s;
    Foe *foe = add_foe(*sector(), type, {400, 0}, 600, {400, 0}, [](Foe &f) {
      f.turn = PI / 2; // across the way of the shots
      // Without a shield every hit shows in the hull at once, and 1e4 of it outlasts the shots of
      // 1 that follow.
      f.type.aggro = 0, f.type.pilot = {0, 0, 0}, f.type.shield = 0, f.type.hull = 1e4;
    });
    Texture picture = ship_picture(foe->type.look, heading_of(foe->turn));
    const Image &hull = picture.image();
    // Counts the well visible pixels of one row, y away from the middle. Rows beyond the picture
    // are clamped to its edge row.
    auto drawn = [&](int y) { // pixels in that row
      int all = 0;
      for (int x = 0; x < hull.w; x++) all += hull.get(x, clamp(hull.h / 2 + y, 0, hull.h - 1)).a > 128;
      return all;
    };
    Vec2 gun{foe->pos.x - 200, 0}; // of others who are after the explorer
    // A shot of another faction flies through the same middle where the player's would strike, and
    // must leave the hull whole.
    shoot(*sector(), gun, {900, 0}, {.damage = 1, .lifetime = .5, .faction = "keeper"});
    s.app.steps(30, false);
    CHECK(foe->hull == 1e4);
    for (int y = -48; y <= 48; y += 4) {
      CAPTURE(y);
      double before = foe->hull;
      shoot(*sector(), {foe->pos.x - 200, foe->pos.y + y}, {900, 0}, {.damage = 1, .lifetime = .5});
      // These 30 steps last as long as the shot's lifetime of .5, so none is left in flight to
      // spoil the next row.
      s.app.steps(30, false);
      // The outline itself is left open. A hit is demanded where the rows 2 above and below both
      // have more than 4 pixels, a miss where the rows at y and 4 to either side are empty; in
      // between both will do.
      if (min(drawn(y - 2), drawn(y + 2)) > 4) CHECK(foe->hull < before);
      if (!drawn(y - 4) && !drawn(y) && !drawn(y + 4)) CHECK(foe->hull == before);
    }
  }
}

TEST_CASE("a raider that is hit from afar comes for whoever did it") {
  for (bool hit : {false, true}) {
    InSpace s;
    Foe *foe = add_foe(*sector(), "raider_brute", {900, 0}, 450, {900, 0});
    // The ship is farther off than this, so an unhurt raider takes no notice. The pass without a
    // hit proves that it is the blow that draws it near.
    foe->type.aggro = 500;
    if (hit) foe->take_damage(5, "player", foe->pos);
    double shield = s.ship->shield;
    s.app.run(5);
    CHECK((s.ship->shield < shield) == hit);
  }
}

TEST_CASE("where a raider's way ends it doesn't hover before the guns, turning to and fro") {
  for (const char *type : {"raider_brute", "shoal_krill", "muspel_brand"}) {
    CAPTURE(std::string(type));
    InSpace s(R"({"radius": 9000})");
    const Vec2 at{1500, 0};
    s.place(at);
    Foe *foe = add_foe(*sector(), type, {}, 450, {1000, 0});
    int near = 0;
    for (int i = 0; i < 60; i++) {
      s.app.steps(60, false);
      // The ship is put back and its shield refilled every second, so that neither knocks nor its
      // loss can end the minute early.
      sector()->put_ship(at);
      s.ship->shield = s.ship->stats.shield;
      // Adds one for each second that the raider spends within half the view's width of the ship;
      // it may be there for less than half of the minute.
      near += distance(foe->pos, at) < VIEW.x / 2;
    }
    CHECK(near < 30);
  }
}

TEST_CASE("a gun does as much harm in a minute as its card promises for each second") {
  for (auto &[id, gun] : GameState::data("shop")["weapons"].items()) {
    if (gun("charge", 0.) > 0) continue;
    CAPTURE(id);
    InSpace s;
    GameState::equipped.set("weapon", id);
    GameState::changed();
    Target &ahead = sector()->add<Target>([](Target &t) {
      t.pos = {150, 0};
      // Wide and close, its near edge 60 from the ship, so that guns which scatter still land
      // their shots.
      t.shapes = {Shape::circle(90)};
    });
    s.app.hold("space_fire");
    s.app.steps(1800, false);
    double all = 0;
    for (double hit : ahead.hits) all += hit;
    // Damage times shots over cooldown: with the defaults 10 * 1 / .3, about 33 a second. The 1800
    // steps are 30 seconds, and the 4 percent leave room for shots still under way at the end.
    double each = gun("damage", 10.) * gun("shots", 1) / gun("cooldown", .3);
    CHECK(all / 30 == doctest::Approx(each).epsilon(.04));
  }
}

TEST_CASE("the shield takes blows first and comes back; what the hull has lost stays lost in the next scene") {
  InSpace s;
  double shield = s.ship->stats.shield, hull = s.ship->stats.hull;
  // Ten more than the shield holds, so exactly ten go on to the hull.
  s.ship->take_damage(shield + 10, "rustfang", {20, 0});
  CHECK(s.ship->shield == 0);
  CHECK(s.ship->hull() == hull - 10);
  // A blow that counts as the player's own costs no hull, even with the shield at zero.
  s.ship->take_damage(50, "player", {20, 0});
  CHECK(s.ship->hull() == hull - 10);
  s.app.run(s.ship->stats.shield_delay + .5);
  CHECK(s.ship->shield > 0);
  s.fly("{}");
  CHECK(s.ship->hull() == hull - 10);
}

TEST_CASE("whoever is badly hit is told once that a kit mends the hull, if there is one") {
  InSpace s;
  auto told = [&] {
    return std::count_if(s.said.begin(), s.said.end(), [](auto &t) { return holds(t, "repair kit"); });
  };
  GameState::items = {};
  s.ship->take_damage(s.ship->stats.shield + 60, "rustfang", {20, 0});
  s.app.steps(2);
  CHECK(told() == 0);
  GameState::add_item("repair_kit");
  // No further blow falls here. The hint has to come from the low hull and the kit together, and
  // in four steps it must come just once.
  s.app.steps(4);
  CHECK(told() == 1);
}

TEST_CASE("a lost ship is towed to the last port, for a fifth of the money and all salvage") {
  InSpace s;
  GameState::credits = 999, GameState::scrap = 7, GameState::last_station = "haven";
  s.ship->take_damage(1e6, "rustfang", {20, 0});
  CHECK(s.ship->hull() == 0);
  // A fifth of 999 is 199.8, of which 199 are taken, so 800 remain.
  CHECK(GameState::credits == 800);
  CHECK(GameState::scrap == 0);
  s.app.press("interact");
  s.app.run(4);
  CHECK(GameState::space_location == "haven");
  // Asked for anew, as the tow ends in a scene at the port and s.ship belongs to the one before.
  REQUIRE(player_ship());
  CHECK(player_ship()->hull() == player_ship()->stats.hull);
}

TEST_CASE("the split drive spools, outruns the ship and drops before a world or a sun; near one it won't spool") {
  struct {
    const char *system, *drops, *blocked;
  } cases[] = {{R"({"locations": [{"id": "far", "name": "Far", "kind": "planet", "pos": [4000, 0], "radius": 100}]})",
                 "Dropping out of split: Far ahead.", "Too deep in Far's gravity well to split. Fly clear first."},
    {R"({"stars": {"center": [4000, 0], "single": {"radius": 220}}})", "Solar gravity pulled you out of split.",
      "Too close to the sun to split."}};
  for (auto &c : cases) {
    InSpace s(c.system);
    s.app.press("split_drive");
    s.app.run(1.5);
    CHECK(s.ship->split == PlayerShip::SPOOLING);
    s.app.run(1);
    CHECK(s.ship->split == PlayerShip::CRUISING);
    CHECK(s.ship->velocity.length() > 1.5 * s.ship->stats.max_speed);
    s.app.run(3);
    CHECK(s.ship->split == PlayerShip::OFF);
    CHECK(s.said.back() == c.drops);
    // So far out it must really have cruised most of the way, and not dropped out early.
    CHECK(s.ship->pos.x > 2700);
    // This is 400 from the planet's surface and 280 from the sun's, near enough for both to forbid
    // the drive.
    s.place({3500, 0});
    s.app.press("split_drive");
    CHECK(s.ship->split == PlayerShip::OFF);
    CHECK(s.said.back() == c.blocked);
  }
}

TEST_CASE("a thumb that steers a cruise may slip down a little; pulled back, the stick ends it") {
  InSpace s(R"({"radius": 90000})");
  auto stick = [&](double x, double y) {
    for (int axis : {0, 1}) input::send({.kind = Event::AXIS, .code = axis, .value = axis ? y : x});
    s.app.steps(2);
  };
  s.app.press("split_drive");
  s.app.run(2);
  for (double side : {.9, -.9}) {
    // Stick values of .9 aside and .6 down point about 34 degrees below level, which still counts
    // as steering. The later -.3 and .9 point about 72 degrees down, which is pulling back.
    stick(side, .6);
    CHECK(s.ship->split == PlayerShip::CRUISING);
  }
  stick(-.3, .9);
  CHECK(s.ship->split == PlayerShip::OFF);
}

TEST_CASE("each engine flies in its own way") {
  struct Case {
    const char *engine, *keys;
    double secs;
    std::function<bool(PlayerShip &, Target &)> shows; // the target stood 300 ahead
  };
  for (const Case &c : {
         Case{"crabwise", "boost move_right", .5, [](PlayerShip &p, Target &) { return !p.turn && p.velocity.y > 50; }},
         {"long_match", "boost move_up", .6, [](PlayerShip &p, Target &) { return p.velocity.x > 600; }},
         {"true_keel", "move_up move_right", 1,
           [](PlayerShip &p, Target &) { return abs(turn_between(angle(p.velocity), p.turn)) < .6; }},
         {"gutter_ram", "boost move_up", 1.2,
           [](PlayerShip &p, Target &t) { return t.hits.size() && t.hits[0] > 70 && p.shield == p.stats.shield; }},
         {"ion_drive", "boost move_up", 1.2, // which only bumps into it
           [](PlayerShip &p, Target &t) { return t.hits.empty() && p.shield < p.stats.shield; }},
       }) {
    CAPTURE(c.engine);
    InSpace s;
    GameState::equipped.set("engine", c.engine);
    GameState::changed();
    Target &ahead = sector()->add<Target>([](Target &t) { t.pos = {300, 0}; });
    for (const std::string &key : split(c.keys, " ")) s.app.hold(key);
    s.app.run(c.secs);
    CHECK(c.shows(*s.ship, ahead));
  }

  { // the road behind it burns, also beneath the flank of something great that it only brushes past
    InSpace s;
    GameState::equipped.set("engine", "smoulder");
    GameState::changed();
    auto beside = [](double y) -> Target & {
      return sector()->add<Target>([=](Target &t) {
        t.pos = {200, y};
        t.shapes = {Shape::circle(60)};
      });
    };
    // With radius 60 the first circle's edge lies 18 from the ship's line and the other's 40. Fire
    // behind the ship must reach the near flank, though its middle is far off, but not the other.
    Target &brushed = beside(78), &missed = beside(-100);
    for (const char *key : {"boost", "move_up"}) s.app.hold(key);
    s.app.run(2);
    CHECK(brushed.hits.size() > 3);
    CHECK(missed.hits.empty());
  }

  InSpace s; // twice on boost: through whatever lies ahead
  // Looked up by its trait, so the case doesn't depend on the engine's id.
  for (auto &[id, e] : GameState::data("shop")["engines"].items())
    if (e("trait", "") == "blink") GameState::equipped.set("engine", id);
  GameState::changed();
  Target &ahead = sector()->add<Target>([](Target &t) { t.pos = {100, 0}; });
  // Four presses make two double ones. One jump carries the ship past 260, so a second would take
  // it well beyond the 400 allowed below.
  for (int i = 0; i < 4; i++) s.app.press("boost"); // the second time it isn't ready again
  CHECK(s.ship->pos.x > 260);
  CHECK(s.ship->pos.x < 400);
  CHECK(ahead.hits.empty());
}

TEST_CASE("a game saved in space goes on in that system, beside the place where one was") {
  Started s;
  GameState::save_slot = 1;
  GameState::current_system = "threshold";
  GameState::enter_space("haven");
  s.app.run(2);
  REQUIRE(player_ship());
  // Thirty beyond the shield as it stands, so the hull is marked by exactly 30, and that mark must
  // come back with the loaded game.
  player_ship()->take_damage(player_ship()->shield + 30, "rustfang", {});
  REQUIRE(GameState::save_game());
  GameState::save_slot = 0; // or the room would save itself over it
  GameState::enter_level("haven_port");
  s.app.run(1);
  REQUIRE(GameState::load_game(1));
  s.app.run(2);
  REQUIRE(player_ship());
  CHECK(sector()->place("haven")->hail_range() > distance(player_ship()->pos, sector()->place("haven")->pos));
  CHECK(player_ship()->hull() == player_ship()->stats.hull - 30);
}

TEST_CASE("a click hails a place without a shot, or sets the course to one that is far; the map does so, too") {
  InSpace s(R"({"locations": [
    {"id": "near", "name": "Near", "kind": "planet", "pos": [200, 0], "radius": 60, "services": ["comms"]},
    {"id": "far", "name": "Far", "kind": "planet", "pos": [300, 300], "radius": 60, "hail_reach": 100},
    {"id": "out", "name": "Out", "kind": "planet", "pos": [0, 4000], "radius": 60}]})");
  auto click = [&](const char *place) {
    // Worked out at each click, since the place's spot on the screen depends on where the camera
    // is just then.
    Vec2 at = to_view(sector()->place(place)->pos);
    s.app.tap(at.x, at.y);
  };
  click("far");
  CHECK(!tree.paused);
  CHECK(sector()->course == sector()->place("far"));
  // Far is some 424 away with a reach of 100, so the click sets the course and tells why there was
  // no hail.
  CHECK(s.said.back() == "Too far to hail Far.");
  click("near");
  CHECK(tree.paused);
  s.app.press("ui_cancel");
  CHECK(!tree.paused);
  size_t shots = 0;
  // Counts the bolts in the sector: a click that was meant for a place must not fire the gun as
  // well.
  for (Node *n : sector()->children()) shots += as<Bolt>(n) != nullptr;
  CHECK(shots == 0);

  s.app.press("system_map");
  CHECK(tree.paused);
  s.app.press("ui_down"); // to what lies below on the map
  s.app.press("ui_accept");
  CHECK(!tree.paused);
  REQUIRE(sector()->course);
  // Ten units make a km and the rest is cut off, so 4000 units read 400 km.
  CHECK(s.said.back() ==
    format("Course set for %s, %d km.",
      {sector()->course.get()->name(), int(distance(sector()->course.get()->pos, s.ship->pos) / 10)}));
}

TEST_CASE("on its way out the ship takes neither keys nor harm, and leaves once") {
  InSpace s;
  int left = 0;
  // From here to the callback the ship is on its way out. Turn, map and a deadly blow all come
  // within that time, and the callback may run only once.
  sector()->depart([&] { left++; });
  s.app.hold("move_right");
  s.app.press("system_map");
  s.ship->take_damage(1e6, "rustfang", {});
  CHECK(!tree.paused);
  CHECK(s.ship->turn == 0);
  s.app.run(1);
  CHECK(left == 1);
  CHECK(!s.ship->dead);
  s.fly("{}");
  GameState::enter_level("haven_port"); // as onto a station, without a way down
  s.ship->take_damage(1e6, "rustfang", {});
  CHECK(!s.ship->dead);
}

TEST_CASE("places come and go with the story") {
  const char *DOCUMENT = R"({"locations": [{"id": "later", "hidden_until": "opened", "pos": [900, 0]},
    {"id": "before", "hidden_after": "opened", "pos": [900, 0]}, {"id": "always", "pos": [0, 900]}]})";
  InSpace s(DOCUMENT);
  for (bool opened : {false, true}) {
    // The flag is set before the scene is flown again, so that the places are chosen with it in
    // force.
    if (opened) GameState::flags.set("opened", true), s.fly(DOCUMENT);
    CHECK(bool(sector()->place("later")) == opened);
    CHECK(bool(sector()->place("before")) != opened);
    CHECK(sector()->place("always"));
  }
}

TEST_CASE("names at the view's edge never cover one another, the ship's state, the radar or the messages") {
  Started s;
  GameState::current_system = "threshold";
  GameState::enter_space("verdant");
  s.app.run(2);
  for (Vec2 at : {Vec2{2600, 1500}, {0, 0}, {-5000, -4000}, {4800, 4200}, {-5400, 3000}, {5000, -5000}}) {
    CAPTURE(at.x);
    sector()->put_ship(at);
    s.app.steps(2);
    // The corners at the lower right and upper left are taken from the start. The message panel
    // joins them if it shows, and then each name once checked, so every later name is tested
    // against those before it.
    std::vector<Rect> taken{{VIEW.x - 224, VIEW.y - 134, 224, 134}, {6, 6, 210, 60}};
    if (Rect log = MessageLog::panel_rect(); log.w > 0) taken.push_back(log);
    int names = 0;
    for (const Drawn &d : s.app.drawn()) {
      if (d.kind != Drawn::TEXT || d.plane != Plane::HUD || !ends(d.text, " km")) continue;
      Rect r = d.bounds.grow(-2); // without its outline
      CAPTURE(d.text);
      for (const Rect &t : taken) CHECK(!r.meets(t));
      // What the name shares with the view is the name itself, so it lies wholly inside.
      CHECK(common(r, Rect({}, VIEW)) == r);
      taken.push_back(r);
      names++;
    }
    // Guards against a pass in which hardly any names were drawn.
    CHECK(names >= 6);
  }
}

TEST_CASE("in space no word lies over another, however many show at once") {
  using namespace GameState;
  Started s;
  dev_unlock_all();
  god_mode = true;
  active_jobs = json(R"([{"id": "early_crickets", "board": "haven", "progress": 0},
    {"id": "ribs_again", "board": "haven", "progress": 0}])");
  auto look = [&] {
    // These point into the drawn list and hold good only during this one look.
    std::vector<const Drawn *> words;
    for (const Drawn &d : s.app.drawn()) {
      if (d.kind != Drawn::TEXT || d.color.a < .3) continue;
      for (const Drawn *other : words) {
        Rect both = common(d.bounds, other->bounds);
        CAPTURE(d.text);
        CAPTURE(other->text);
        // Boxes may touch by less than 5 in either direction, as letters seldom fill them. The
        // second pair of parentheses is there because doctest can't take an || apart.
        CHECK((both.w < 5 || both.h < 5));
      }
      words.push_back(&d);
    }
  };
  for (const char *id : {"hulkyard", "saltwake", "underbough"}) {
    CAPTURE(std::string(id));
    jump_to(id);
    s.app.run(2);
    for (int i = 0; i < 4; i++) { // each place where the panel lies, and beside it
      // The remainder starts over at the first place where a system has fewer than four.
      const Location &at = *sector()->places[size_t(i) % sector()->places.size()];
      sector()->put_ship(at.pos + polar(i, 420));
      s.app.run(.5);
      look();
    }
    sector()->put_ship(polar(2, 2500));
    s.app.press("split_drive");
    // Four looks over 2.8 seconds take in the spooling as well as the cruise, whose messages
    // differ.
    for (int i = 0; i < 4; i++) s.app.run(.7), look();
  }
}

TEST_CASE("what the scanner finds lies apart, and leads nobody to a great one") {
  Started s;
  for (const char *id : {"hulkyard", "saltwake", "lampreach", "overcast"})
    for (int visit = 0; visit < 4; visit++) {
      CAPTURE(std::string(id));
      GameState::jump_to(id);
      s.app.run(1.5);
      // Carries the ship round at half the radius, one radian further each time, with a step at
      // each stop for the scanner to work.
      for (int i = 0; i < 6; i++) sector()->put_ship(polar(i, .5 * sector()->radius)), s.app.steps(1, false);
      const auto &found = sector()->found;
      CHECK(!found.empty());
      for (size_t i = 0; i < found.size(); i++) {
        if (SpaceBody *b = sector()->boss.get()) CHECK(distance(found[i].at, b->pos) > 1600);
        // With j below i each pair is compared once and nothing with itself.
        for (size_t j = 0; j < i; j++) CHECK(distance(found[i].at, found[j].at) > 500);
      }
    }
}
