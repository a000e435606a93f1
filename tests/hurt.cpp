// How the explorer is hurt, dies and comes back.
#include "game/services/mods.hpp"
#include "game/services/shards.hpp"
#include "game/side/objects/pickup.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// A closed room with the explorer on its floor. A blow from left() comes from 30 to his left and
// so throws him to the right. The `::` is needed because Bench has a `player` of its own, and
// asking anew matters because a death replaces the explorer.
struct Ring : Bench {
  Ring() : Bench({"#          #", "#          #", "#          #", "############"}) {
    player(5, 2);
    run(5);
  }
  Vec2 left() const { return ::player()->pos - Vec2{30, 0}; } // of whoever stands there now
};
} // namespace

TEST_CASE("A blow costs health once, throws him back, and can be dodged unless it is a hazard's") {
  struct Case {
    std::string what;
    bool respawn, hazard;
    int lost;
    void (*ready)(Player &p);
  };
  auto nothing = [](Player &) {};
  auto dash = [](Player &p) { p._dash_left = .1; };
  auto spared = [](Player &p) { p._invulnerable = 1; };
  auto stomp = [](Player &p) { p._kick_guard = .1; };
  auto god = [](Player &) { GameState::god_mode = true; };
  // A dash or a kick avoids a blow, but a hazard reaches through a dash. Being spared or a god
  // stops the loss, though a fall still puts him back at the spawn point.
  for (const Case &c : {Case{"a blow", false, false, 1, nothing}, {"dodged", false, false, 0, dash},
         {"a hazard in a dash", false, true, 1, dash}, {"a fall", true, false, 1, nothing},
         {"a fall while spared", true, false, 0, spared}, {"while spared", false, true, 0, spared},
         {"kicking", false, false, 0, stomp}, {"as a god", true, true, 0, god}}) {
    CAPTURE(c.what);
    Ring r;
    Player &p = *r.explorer;
    p.spawn_point = {60, 40};
    c.ready(p);
    p.hurt(1, r.left(), c.respawn, c.hazard);
    CHECK(p.health == 5 - c.lost);
    CHECK((p.pos == Vec2{60, 40}) == c.respawn);
    if (!c.respawn) CHECK((p.velocity.x > 0) == (c.lost > 0));
    p.hurt(1, r.left());
    // If the first blow cost a point, this one must cost none, for he is spared by then; if it
    // cost nothing, this one may take one.
    CHECK(p.health >= 5 - max(c.lost, 1));
  }
}

TEST_CASE("Who falls out of a room stands where he came in, a point poorer") {
  Bench b({"#          #", "#  P       #", "######   ###"});
  Vec2 from = b.explorer->pos;
  b.player(7, 1).run(90);
  CHECK(b.explorer->health == 4);
  CHECK(distance(b.explorer->pos, from) < 20);
}

TEST_CASE("A share of each blow adds up to whole points") {
  // Parts of a point are carried over: four blows make 4 * .75 = 3 or 4 * 1.25 = 5.
  for (auto [share, lost] : {std::pair{.75, 3}, {1.25, 5}}) {
    Ring r;
    GameState::shards.set("shard_own", Value::dict({{"effects", Value::dict({{"damage_taken_mult", share}})}}));
    GameState::mods_fitted.add("shard_own");
    r.explorer->health = 9;
    // Each blow leaves him spared for a while, which would swallow the next.
    for (int i = 0; i < 4; i++) r.explorer->_invulnerable = 0, r.explorer->hurt(1, r.left());
    CHECK(r.explorer->health == 9 - lost);
  }
}

TEST_CASE("Hard blows cost twice; the next room knows what is left") {
  Ring r;
  GameState::difficulty = "hard";
  // The blow of 1 costs 2, and 5 - 2 = 3. Healing by 9 stops at 5, and ground_health follows both
  // ways.
  r.explorer->hurt(1, r.left());
  CHECK(r.explorer->health == 3);
  CHECK(GameState::ground_health == 3);
  r.explorer->heal(9);
  CHECK(GameState::ground_health == 5);
}

TEST_CASE("What he takes off and puts on again in a menu costs no health, and mends none") {
  Ring r;
  GameState::shards.set("shard_own", Value::dict({{"effects", Value::dict({{"max_health", 2}})}}));
  GameState::mods_owned.set("shard_own", true);
  auto toggle = [] { GameState::toggle_mod("shard_own"); };
  toggle();
  r.explorer->heal_full();
  r.explorer->hurt(1, r.left());
  // Four toggles end with the mod on again. Whole at 7, he was struck to 6, and must come out at 6
  // although the limit dipped to 5 on the way.
  for (int i = 0; i < 4; i++) toggle();
  CHECK(r.explorer->health == 6);
  toggle();
  // Once time passes with the mod off, the point above 5 is gone for good, and putting it on again
  // doesn't bring it back.
  r.run(30);
  toggle();
  CHECK(r.explorer->health == 5);
}

TEST_CASE("Dead, he stands at the last checkpoint again, whole and with all that he had") {
  Ring r;
  GameState::set_checkpoint({80, 80});
  GameState::credits = 70;
  drop(*r.level, {300, 60}, "relic"); // from somebody whom he has just brought down
  // Unlike the relic above, this one has a save key. After the death only the loose one has been
  // credited to him, and this one isn't marked as collected.
  drop(*r.level, {300, 60}, "relic", {.save_key = "lies here"});
  // The dash mustn't save him: the blow below is a hazard's.
  r.explorer->_dash_left = .1;
  r.explorer->hurt(9, r.left(), false, true);
  CHECK(r.explorer->_dying);
  CHECK(r.explorer->controls_locked);
  CHECK(r.said.back() == "Suit failure. Back to the last checkpoint.");
  r.explorer->heal(3); // too late
  CHECK(GameState::ground_health == 0);
  // A Ref turns null once its node is freed, which shows that another explorer has taken his
  // place.
  Ref<Player> old = r.explorer;
  r.app.run(3);
  CHECK(!old);
  REQUIRE(player());
  CHECK(player()->health == 5);
  CHECK(distance(player()->pos, {80, 80}) < 40);
  CHECK(GameState::credits == 70);
  CHECK(GameState::relics == 1);
  CHECK(!GameState::collected.has("lies here"));
  CHECK(r.said.back() == "Ancient relic recovered (1)");
  CHECK(now.scale == 1);
  r.app.run(4); // nothing harms him until somebody plays on
  player()->hurt(1, r.left());
  CHECK(player()->health == 5);
  r.hold("move_right").run(90);
  player()->hurt(1, r.left());
  CHECK(player()->health == 4);
}

TEST_CASE("Whoever is already on his way out of the room is struck no more") {
  Ring r;
  // Leaving has begun, so even a blow of 99 mustn't start a death on top of the change of room.
  GameState::enter_room(r.level->id(), "");
  r.explorer->hurt(99, r.left());
  CHECK(!r.explorer->_dying);
}

TEST_CASE("A bed of spikes throws him to the left as often as to the right") {
  int thrown[2] = {};
  // Drops him at points across the middle one of three spikes and counts the sides. With an odd
  // number of drops one is left over, hence the difference of 1.
  for (int x = 1; x < TILE; x += 3) {
    Bench r({"#         #", "#         #", "#         #", "#   ^^^   #", "###########"});
    r.explorer->jump_to({5 * TILE + x + .5, 2.5 * TILE});
    // Up is negative, so this waits for the throw, for 60 steps at most.
    for (int i = 0; i < 60 && r.explorer->velocity.y > -600; i++) r.run(1);
    thrown[r.explorer->velocity.x > 0]++;
  }
  CHECK(abs(thrown[0] - thrown[1]) <= 1);
}

TEST_CASE("Spikes throw him clear, also while he is spared") {
  Ring r;
  for (double side : {-10., 10.})
    for (bool hanging : {false, true}) {
      // Spikes on the floor throw him up, hanging ones down. Only the first of the four hits costs
      // health, but each must set the velocity.
      r.explorer->spike_hit(r.explorer->pos - Vec2{side, 0}, hanging);
      CHECK(r.explorer->velocity == Vec2{32 * side, hanging ? 380 : -660});
    }
  CHECK(r.explorer->health == 4);
}

TEST_CASE("He is in lava before all else, and dry once the pool has gone") {
  Ring r;
  Node &water = r.level->add<Node>(), &lava = r.level->add<Node>(), &more = r.level->add<Node>();
  Player &p = *r.explorer;
  p.enter_liquid(water, {"spring"});
  CHECK(p.liquid_kind() == "spring");
  p.enter_liquid(lava, {"lava"});
  // Acid is entered last, yet lava wins; without lava the latest pool still there counts.
  p.enter_liquid(more, {"acid"});
  CHECK(p.liquid_kind() == "lava");
  p.exit_liquid(lava);
  CHECK(p.liquid_kind() == "acid");
  // Freed without exit_liquid being called, the pool must still stop counting.
  more.free();
  CHECK(p.liquid_kind() == "spring");
  p.exit_liquid(water);
  CHECK(p.liquid_kind() == "");
}
