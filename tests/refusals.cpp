// A key that can do nothing just now says why, and what would help.
#include "game/services/crew.hpp"
#include "game/services/items.hpp"
#include "game/services/shards.hpp"
#include "game/services/surge.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("keys on foot that can do nothing just now say why") {
  const struct {
    const char *key, *says;
    // Rows without a third entry keep this empty default.
    void (*prepare)(Player &p) = [](Player &) {};
  } KEYS[] = {
    {"use_medkit", "You aren't hurt."},
    {"use_medkit", "No medkits left. Any trader sells them.", [](Player &p) { p.health = 1; }},
    {"use_medkit", "Medkit used", [](Player &p) { p.health = 1, GameState::add_item("medkit", 1); }},
    {"use_tonic", "No tonics left. Any trader sells and brews them."},
    {"crew_call", "Nobody's aboard just now.", [](Player &) { GameState::crew_hired.set("pip", true); }},
    {"surge", "The fury gem beside your health isn't full yet. Hits fill it.",
      [](Player &) { GameState::hunter_level = GameState::SURGE_LEVEL; }},
  };
  for (auto &k : KEYS) {
    Bench b({"#     #", "#     #", "#######"});
    b.player(2, 1).run(10);
    k.prepare(*b.explorer);
    // Whatever was said while he landed or was prepared doesn't count, only the answer to the key.
    b.said.clear();
    b.press(k.key).run(2);
    // The whole list is compared, so a second message would fail as well as a wrong one.
    CHECK(b.said == std::vector<std::string>{k.says});
  }
}

TEST_CASE("a locked door names the keycard that it takes, and opens to it") {
  Bench b({"#     R   #", "#     R   #", "###########"});
  b.player(2, 1).hold("move_right").run(60);
  // He goes on pushing against the door after he has reached it, and still it speaks only once.
  REQUIRE(b.said.size() == 1);
  CHECK(begins(b.said[0], "Locked. It takes the red keycard"));
  // He backs off before he gets the card, so that the next try is a fresh approach.
  b.release("move_right").hold("move_left").run(30).release("move_left");
  GameState::keycards.set(GameState::keycard_id("red"), true);
  b.hold("move_right").run(90);
  // The door fills column 6, so its far edge is at 7 tiles.
  CHECK(b.explorer->pos.x > 7 * TILE);
}

TEST_CASE("whoever finds a shard with a full bag hears of it once on a landing") {
  Started s;
  while (!GameState::roll_shard(0).empty()) continue;
  // The loop ended on a find that was refused, and this is another, yet one message is expected
  // for both.
  GameState::roll_shard(0);
  s.app.run(2);
  CHECK(s.said.size() == 1);
}

TEST_CASE("growth that fire clears burns at shots with Ember Oil on them, too") {
  Bench b({"#       #", "#    t  #", "#########"});
  GameState::ground_weapons.add("blaster");
  b.player(2, 1).run(10).press("fire").run(40);
  // The plain shot has to leave the growth standing, or the second shot would prove nothing about
  // the oil.
  CHECK(solid(Cell{5, 1}.centre()));
  GameState::field("_tonics")->set(Value::dict({{"ember_oil", 60.}}));
  b.press("fire").run(60);
  CHECK_FALSE(solid(Cell{5, 1}.centre()));
}
