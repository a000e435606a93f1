// Hunter's arts, by the motions that a player makes.
#include "game/services/arts.hpp"
#include "game/services/surge.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// A wide room with the explorer at level 40, with fury for an art and no gun but the blaster. He
// has 40 steps to settle on the floor and then faces right, so R in a motion is forward. Another
// floor row can be given, under which the bottom row is still solid.
struct Dojo : Bench {
  explicit Dojo(const char *floor = "##############################")
    : Bench({"#                            #", "#                            #", "#                            #",
        "#                            #", floor, "##############################"}) {
    GameState::hunter_level = 40;
    GameState::_fury = 1;
    GameState::ground_weapons = Value::list({"blaster"});
    player(8, 3).run(40);
    explorer->facing = 1;
  }
  Dojo &move(const std::string &letters) { // Left Right Down Up, each let go before the next
    for (char c : letters) press(c == 'L' ? "move_left" : c == 'R' ? "move_right" : c == 'D' ? "move_down" : "move_up");
    return *this;
  }
  // Forgets the last cast first, so an empty answer means that this motion cast nothing, and not
  // that an older art is still noted.
  std::string cast(const std::string &letters) {
    explorer->_cast_id = "";
    move(letters);
    press("fire");
    return explorer->_cast_id;
  }
  // Stands x pixels to the right of the explorer. With 1000 health it outlasts the blows, and what
  // is missing afterwards is what they took.
  Creature &foe(double x) {
    Creature &c = *spawn(*level, "crawler", explorer->pos + Vec2{x, 0});
    c.max_hp = c.hp = 1000;
    c.kind = nullptr;
    return c;
  }
};
} // namespace

TEST_CASE("a motion and fire cast the longest art that is known, if there is fury for it") {
  struct Case {
    int level;
    double fury;
    const char *motion, *art;
  };
  // LDR ends in DR. At level 40 the longer one wins and casts wildfan; at level 6 that isn't known
  // yet and the same keys give crescent; at level 4 DR alone gives nothing either.
  for (Case c : {Case{40, 1, "DR", "crescent"}, {40, 1, "LDR", "wildfan"}, {6, 1, "LDR", "crescent"}, {4, 1, "DR", ""},
         {40, 1, "UR", "riposte"}, {40, 1, "DU", "skyward"}, {40, 1, "DLR", "tempest"}, {40, 1, "RDR", "dawnbreak"},
         {40, 1, "LUR", "undertow"}, {40, 1, "DUR", "lantern"}, {40, 1, "RLR", "harrow"}, {40, .1, "DR", ""},
         {40, 1, "UD", ""}}) { // starfall is for the air
    CAPTURE(std::string(c.motion));
    Dojo t;
    GameState::hunter_level = c.level;
    GameState::_fury = c.fury;
    CHECK(t.cast(c.motion) == c.art);
    // An empty name stands for no cast, which has no cost to look up.
    if (*c.art) CHECK(GameState::_fury == doctest::Approx(c.fury - GameState::art_cost(c.art)));
  }
  Dojo t;
  t.hold("move_down").run(2).press("move_right").press("fire"); // not let go: the gun fires
  CHECK(t.explorer->_cast_id == "");
  CHECK(player_shots.first());
  // The pause is longer than the 20 steps that are too late below, so no letter from before joins
  // the next motion.
  t.release("move_down").run(40);
  t.move("DR").run(20).press("fire"); // too late
  CHECK(t.explorer->_cast_id == "");
  t.run(40);
  // Four events arrive before one step runs, so the motion has to be read from their order and not
  // from which keys are down at the step.
  for (const char *way : {"move_down", "move_right"}) // while a blow holds the world still: one step sees both
    for (bool down : {true, false}) input::send({.code = input::codes(way)[0], .down = down});
  t.run(1).press("fire");
  CHECK(t.explorer->_cast_id == "crescent");
}

TEST_CASE("a different art straight after another is a weave, and some have names") {
  Dojo t;
  GameState::_fury = 1;
  t.cast("DR");
  double plain = player_shots.first()->damage;
  t.run(30);
  // The crescent's shots must be gone before the next cast, or first() would find one of them
  // instead of a wildfan's.
  for (Shot *s : player_shots) s->free();
  t.run(1);
  REQUIRE(t.cast("LDR") == "wildfan");
  CHECK(GameState::weaves_found.has("crescent>wildfan"));
  CHECK(player_shots.first()->pierce);
  // If a crescent's shot did 40, a woven wildfan's has to do about 40 / 4 * 1.5 * 1.3 = 19.5, give
  // or take some five percent.
  CHECK(player_shots.first()->damage == doctest::Approx(plain / 4 * 1.5 * 1.3).epsilon(.05));
}

TEST_CASE("riposte turns each touch once, and sends shots back") {
  Dojo t;
  t.foe(85);
  t.cast("UR");
  int64_t health = t.explorer->health;
  // Six hurts on six steps in a row count as one touch: no health is lost, and the record below
  // goes up by one and not by six.
  for (int i = 0; i < 6; i++) { // a creature that leans on him
    t.explorer->hurt(1, t.explorer->pos + Vec2{20, 0});
    t.run(1);
  }
  CHECK(t.explorer->health == health);
  CHECK(GameState::field("records")->get()("ripostes", 0) == 1);
  // At 300 a second it comes 20 pixels nearer in the four steps, from 40 ahead of him. It must
  // then be gone from the enemy's shots and fly to the right as one of his.
  fire(*t.level, t.explorer->pos + Vec2{40, -4}, {-300, 0}, {.from_player = false, .always_flies = true});
  t.run(4);
  CHECK(enemy_shots.size() == 0);
  Shot *back = player_shots.first();
  REQUIRE(back);
  CHECK(back->weapon_id == "riposte");
  CHECK(back->velocity.x > 0);
}

TEST_CASE("starfall strikes where he lands, once") {
  Dojo t;
  Creature &near = t.foe(50), &far = t.foe(300);
  // Fourteen steps into the jump he is still in the air, where UD is a starfall; on the ground the
  // same motion casts nothing.
  t.press("jump").run(14);
  REQUIRE(t.cast("UD") == "starfall");
  t.run(40);
  CHECK(near.hp < 1000);
  CHECK(far.hp == 1000);
  double hp = near.hp;
  // A plain jump and landing beside the same creature. Had the strike not ended with the first
  // landing, it would lose health again here.
  t.press("jump").run(80);
  CHECK(near.hp == hp);
}

TEST_CASE("whom he comes down on with a starfall doesn't hurt him") {
  Dojo t;
  Creature &foe = *spawn(*t.level, "spitter", t.explorer->pos + Vec2{200, 0});
  foe.max_hp = foe.hp = 1000;
  t.run(60);
  t.press("jump").run(14);
  // Right above the creature, so that he comes down on its body and not beside it.
  t.explorer->jump_to(foe.pos - Vec2{0, 70});
  int health = t.explorer->health;
  REQUIRE(t.cast("UD") == "starfall");
  t.run(25);
  CHECK(foe.hp < 1000);
  CHECK(t.explorer->health == health);
}

TEST_CASE("what arts leave in a room drags, stings, shoots and ends") {
  struct Case {
    const char *motion;
    double least;
  };
  for (Case c : {Case{"LUR", 3}, {"DUR", 5}, {"RLR", 5}}) {
    CAPTURE(std::string(c.motion));
    Dojo t;
    Creature &foe = t.foe(110);
    // Counted with the creature already in the room, so that what is more afterwards comes from
    // the art.
    size_t nodes = t.level->children().size();
    t.cast(c.motion);
    t.run(290);
    CHECK(foe.hp <= 1000 - c.least);
    // After 490 steps in all, what the art left must have ended; one node more than before is let
    // pass.
    t.run(200);
    CHECK(t.level->children().size() <= nodes + 1);
  }
}

TEST_CASE("thorns and pillars of light stand on the ground, also below a ledge and under who is frozen") {
  for (const char *motion : {"RLR", "DU", "RLR ice", "DU ice"}) {
    CAPTURE(std::string(motion));
    // This floor ends after eleven cells. Beyond it the ground is the bottom row, one cell lower
    // than where he stands.
    Dojo t("###########                  #");
    GameState::art_uses.set("skyward", 40);
    Creature &foe = t.foe(104);
    t.run(40);
    // The comma keeps both under the if: the first creature is frozen, and a second one is set
    // down frozen right beside it.
    if (holds(motion, "ice")) foe.freeze(4), t.foe(108).freeze(4);
    t.cast(split(motion, " ")[0]);
    t.run(60);
    CHECK(foe.hp < 1000);
  }
}

TEST_CASE("thick shots fly through a passage as high as himself") {
  // The passage is one cell high, so a shot that met floor or ceiling with its whole thickness
  // would end before it came to the creature 110 pixels on.
  for (const char *gun : {"", "sickle", "tumbler", "spate"}) { // none: the lance
    CAPTURE(std::string(gun));
    Bench b({"##############################", "#                            #", "##############################"});
    GameState::hunter_level = 40;
    GameState::_fury = 1;
    GameState::ground_weapons = Value::list({"blaster", "charge"});
    if (*gun) GameState::ground_weapons.add(gun);
    b.player(8, 1).run(40);
    b.explorer->facing = 1;
    Creature &foe = *spawn(*b.level, "crawler", b.explorer->pos + Vec2{110, 0});
    foe.max_hp = foe.hp = 1000;
    foe.kind = nullptr;
    if (*gun)
      b.hold("special").run(150).release("special");
    else
      b.press("move_right").press("move_down").press("move_right").press("fire");
    b.run(60);
    // A loss of 2 or less doesn't pass, so a light touch isn't taken for the thick shot.
    CHECK(foe.hp < 998);
  }
}
