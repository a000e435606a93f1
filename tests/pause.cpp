// Nothing may go on behind a menu: two players press the same keys, and one of them pauses.
#include "game/fx/fx.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

// What has become of everything solid or alive in the room.
static std::vector<std::string> played(const char *room, bool pauses) {
  constexpr int STEPS = 400, PAUSES_AT = 170;
  rnd.seed(0), fx_rnd.seed(0);
  Bench b(room_file(room));
  GameState::god_mode = true;
  b.hold("move_right");
  for (int i = 0; i < STEPS; i++) {
    rnd.seed(i), fx_rnd.seed(i); // the same dice fall in the same step
    if (i % 40 == 0) b.hold("jump");
    if (i % 40 == 20) b.release("jump");
    if (i % 90 == 45) b.press("fire");
    if (pauses && i == PAUSES_AT) {
      tree.paused = true;
      b.run(75, false);
      tree.paused = false;
    }
    b.run(1, false);
  }
  std::vector<std::string> all;
  auto note = [&](auto &self, Node &n) -> void {
    if (auto *c = as<Creature>(&n))
      all.push_back(format("%s, %.1f left", {c->creature_id(), c->hp})); // where it flies is never quite the same
    else if (auto *b = as<Body>(&n))
      all.push_back(format("%.1f %.1f, %d shapes", {b->pos.x, b->pos.y, std::ranges::count_if(b->shapes, &Shape::on)}));
    for (Node *c : n.children()) self(self, *c);
  };
  REQUIRE(GameState::current_level == room); // he has not run out of it
  note(note, *b.level);
  return all;
}

TEST_CASE("A pause changes nothing in a room") {
  for (const char *room : {"cadence_choir", "jungle_gate", "jungle_hive", "tock_movement"}) {
    std::vector<std::string> with = played(room, true), without = played(room, false);
    REQUIRE(with.size() == without.size());
    for (size_t i = 0; i < with.size(); i++) {
      INFO(room);
      CHECK(with[i] == without[i]);
    }
  }
}
