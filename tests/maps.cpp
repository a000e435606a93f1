/*
 * Plays the galaxy's map and the maps of the star systems as a player would, with keys, pad
 * buttons and taps sent to a running app, and compares the game's state and the drawn words with
 * what is expected. GameState, the scene tree and the sector are shared by all of it, so each
 * world is built first, then flags, fuel or gear are changed, and then a map is opened. What lies
 * on a map is asked of the map itself or of the texts in the last picture.
 */
#include "engine/core/files.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/planes.hpp"
#include "game/services/saves.hpp"
#include "game/space/maps/galaxy.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

namespace {
// Searches the sector's children anew at each call and throws if no such map is among them, so the
// map has to be opened before.
GalaxyMap &galaxy() {
  for (Node *n : sector()->children())
    if (auto *m = as<GalaxyMap>(n)) return *m;
  throw "no map";
}
// Takes a step first, so that the picture already shows what the last input changed. The text has
// to match as a whole; of several, the first counts.
Vec2 drawn_at(App &app, const std::string &text) {
  app.steps(1);
  for (const Drawn &d : app.drawn())
    if (d.text == text) return d.bounds.centre();
  FAIL("not to be seen: " << text);
  // FAIL has thrown by now; this return is for the compiler.
  return {};
}

// At the edge of the first system, with the first jump drive.
struct AtEdge : InSpace {
  AtEdge() {
    GameState::equipped.set("jump", "skipdrive");
    // The jump burns one cell: 3 must become 2, and not before he arrives.
    GameState::fuel = 3;
    place({5000, 0});
  }
};
} // namespace

TEST_CASE(
  "one jumps from the galaxy's map with keys, with a pad and with the mouse, and goes on there after quitting") {
  const std::function<void(App &)> WAYS[] = {[](App &app) {
                                               for (int key : {KEY_TAB, KEY_LEFT, KEY_ENTER}) app.key(key);
                                             },
    [](App &app) {
      for (int button : {PAD_LEFT_STICK, PAD_TOP, DPAD_LEFT, PAD_BOTTOM}) app.key(button);
    },
    [](App &app) {
      app.press("galaxy_map");
      for (const char *what : {"Dustreach", "Jump"}) {
        Vec2 at = drawn_at(app, what);
        // The name has to be drawn, or drawn_at fails the case, but the tap goes to the star's own
        // spot.
        if (what[0] == 'D') at = galaxy().spots()[1].at;
        app.tap(at.x, at.y);
      }
    }};
  for (auto &jump : WAYS) {
    AtEdge s;
    GameState::save_slot = 1;
    jump(s.app);
    CHECK(!tree.paused);
    CHECK(GameState::fuel == 3);
    CHECK(GameState::current_system == "threshold"); // the ship is on its way
    s.app.run(.5);
    REQUIRE(GameState::_fading);
    // The fade has begun but the system is still the old one, so the file must still hold all 3
    // cells.
    GameState::save_at_end(); // whoever quits now has burnt nothing
    CHECK(holds(*user::read("saves/slot_1.save"), " fuel: 3\n"));
    s.app.run(3);
    CHECK(GameState::current_system == "dustreach");
    REQUIRE(player_ship());
    CHECK(distance(player_ship()->pos, sector()->arrival) < 150);
    CHECK(GameState::fuel == 2);

    // The state is spoilt on purpose, with another slot, system and place, so that Dustreach can
    // come back only out of slot 1.
    GameState::save_slot = 0; // the arrival was saved: whoever quits now goes on here
    GameState::current_system = "threshold";
    GameState::enter_level("haven_port");
    s.app.run(1);
    REQUIRE(GameState::load_game(1));
    s.app.run(2);
    CHECK(GameState::current_system == "dustreach");
    REQUIRE(player_ship());
    CHECK(distance(player_ship()->pos, sector()->arrival) < 150);
  }
}

TEST_CASE("the galaxy's map says why one can't jump, and then doesn't") {
  // An empty reason means that the jump goes ahead; a row without a change keeps AtEdge as it is.
  struct Case {
    const char *to, *why;
    std::function<void(AtEdge &)> change = [](AtEdge &) {};
  };
  for (const Case &c : {
         Case{"threshold", "You are here."},
         {"hulkyard", "No direct jump lane from here."},
         {"dustreach", "This lane needs a Skipdrive, which Port Meridian builds. Your engine can't make the jump.",
           [](AtEdge &) { GameState::equipped.set("jump", ""); }},
         {"dustreach",
           "Too deep in the system's gravity to jump. Fly out to the jump point at the edge (98 km, split drive: C).",
           [](AtEdge &s) {
             // The 98 km in the text depend on this place: whoever changes one has to change the
             // other.
             s.place({.9 * sector()->radius - 987, 0});
           }},
         {"dustreach", "Not enough fuel: this jump burns 1 cell and you have 0. Shoot fuel ice or buy fuel cells.",
           [](AtEdge &) { GameState::fuel = 0; }},
         {"dustreach", ""},
       }) {
    CAPTURE(c.why);
    AtEdge s;
    c.change(s);
    s.app.press("galaxy_map");
    galaxy().pick(c.to);
    CHECK(galaxy().why_not(c.to) == c.why);
    // Read after the row's change, which may have emptied the tank, and before the jump is
    // confirmed.
    int fuel = int(GameState::fuel);
    s.app.press("ui_accept");
    // A refused jump leaves the map open and the game paused; one that goes ahead lets it run on.
    CHECK(tree.paused == (*c.why != 0));
    s.app.run(1);
    CHECK((GameState::fuel < fuel) == !*c.why);
  }
}

// No word on a map covers another, or any of these.
static void check_words(App &app, std::vector<Rect> taken) {
  app.steps(1);
  for (const Drawn &d : app.drawn()) {
    if (d.kind != Drawn::TEXT || d.plane != Plane::MAPS) continue;
    CAPTURE(d.text);
    // Each word is compared with those before it and then joins them, so each pair meets once.
    Rect r = d.bounds.grow(-2); // without its outline
    for (const Rect &t : taken) CHECK(!r.meets(t));
    taken.push_back(r);
  }
}

TEST_CASE("with the whole galaxy known no word on its map covers another or a star, and keys reach each") {
  AtEdge s;
  for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
    GameState::flags.set(info("after", "known"), true);
    GameState::flags.set("visited_" + id, true);
  }
  s.app.press("galaxy_map");
  std::vector<Rect> taken;
  CHECK(galaxy().stars.size() == GameState::data("galaxy")["systems"].size());
  for (const GalaxyMap::Star &star : galaxy().stars) taken.push_back(Rect{star.at, {}}.grow(12));
  check_words(s.app, taken);

  std::vector<std::string> reached{galaxy().picked};
  // A search over a list that grows as it goes, hence the index. The star is picked again before
  // each key, as the last key may have moved on. No star enters twice, so equal counts mean that
  // all were reached.
  for (size_t i = 0; i < reached.size(); i++)
    for (int key : {KEY_LEFT, KEY_RIGHT, KEY_UP, KEY_DOWN}) {
      galaxy().pick(std::string(reached[i]));
      s.app.key(key);
      if (std::find(reached.begin(), reached.end(), galaxy().picked) == reached.end())
        reached.push_back(galaxy().picked);
    }
  CHECK(reached.size() == galaxy().stars.size());
}

TEST_CASE("on the map of each star system no word covers another") {
  Started s;
  for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
    if (!files::exists("data/systems/" + id + ".json")) continue;
    CAPTURE(id);
    GameState::jump_to(id);
    s.app.run(2);
    s.app.press("system_map");
    CHECK(tree.paused);
    check_words(s.app, {});
    // The same key closes the map again, so that the next jump doesn't start in a paused game.
    s.app.press("system_map");
  }
}
