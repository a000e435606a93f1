// What relics do in a fight that no number says: the same moment, without one and with it.
#include "game/services/items.hpp"
#include "game/services/mods.hpp"
#include "game/services/shards.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/tonics.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
struct Hall : Bench { // the explorer stands on the left, and a creature that doesn't move before him
  static std::string row(char c) { return "#" + std::string(30, c) + "#"; }
  // It is bound after the base class has built the room, because add() spawns into that room.
  Creature &c;
  Hall()
    : Bench(
        {row('#'), row(' '), row(' '), row(' '), row(' '), row(' '), row(' '), row(' '), row(' '), row(' '), row('#')}),
      c(add(400)) {
    for (const char *ability : {"dash", "double_jump"}) GameState::unlock_ability(ability);
    for (const char *gun : {"blaster", "sword"}) GameState::give_ground_weapon(gun);
    // Both get a second to come to rest, so that no moment starts in mid-air.
    player(4, 9).run(60);
  }
  Creature &add(double x) {
    Creature &c = *spawn(*level, "crawler", {x, 10 * 32 - 9}, [](Creature &c) { c.no_champion = true; });
    // Neither walking nor touching may disturb a moment. One that needs a touch sets
    // contact_damage again itself.
    c.speed = c.contact_damage = 0;
    // With 100 points, 100 - hp is the damage done so far, and a stray point doesn't kill.
    c.hp = c.max_hp = 100;
    return c;
  }
  // Fits a shard that has this one effect and no other. The record is stored before its id is
  // fitted, and mods_changed() follows once both are in place.
  void wear(const char *effect, double amount) {
    GameState::shards.set("shard_own", Value::dict({{"effects", Value::dict({{effect, amount}})}}));
    GameState::mods_fitted.add("shard_own");
    GameState::mods_changed();
    run(1);
  }
  // Whatever is read from the shot must be read at once: after more steps it may have hit
  // something and be gone.
  Shot &shot() {
    press("fire");
    REQUIRE(player_shots.first());
    return *player_shots.first();
  }
  double after_shot(int steps = 30) { // what it lost
    return shot(), run(steps), 100 - c.hp;
  }
  // A return of 3 means that the blow cost nothing. With mortal he has one point, so 0 means that
  // he fell.
  double blow(bool mortal = false) { // what he has left of three points
    explorer->health = mortal ? 1 : 3;
    explorer->hurt(1, explorer->pos + Vec2{20, 0});
    return explorer->health;
  }
  // He starts 60 pixels to its left and holds right for one step first, so that the dash goes
  // through the creature.
  double passed() { // what it lost to a dash
    explorer->jump_to({c.pos.x - 60, c.pos.y - 6});
    hold("move_right").run(1).press("dash").run(12);
    return 100 - c.hp;
  }
  // The step before the death lets a creature that was only just added settle in the room.
  double killed(Creature &other) { // what that did to another
    run(1);
    c._damage(999);
    run(2);
    return 100 - other.hp;
  }
};
double damage(Hall &h) { return h.shot().damage; }
double woven(Hall &h) { // a crescent, and a wildfan out of it
  GameState::hunter_level = 40;
  for (const char *motion : {"DR", "LDR"}) {
    // Old shots have to go, since first() at the end must find one of the second motion's.
    for (Shot *s : player_shots) s->free();
    GameState::_fury = 1;
    for (const char *c = motion; *c; c++) h.press(*c == 'L' ? "move_left" : *c == 'R' ? "move_right" : "move_down");
    h.press("fire");
    // Only the first motion is given time to play out. The shot of the second is read fresh.
    if (motion[0] == 'D') h.run(30);
  }
  REQUIRE(player_shots.first());
  return player_shots.first()->damage;
}

const struct {
  const char *effect;
  double amount;
  // A plain function pointer takes no lambda with captures, so each moment works through h alone.
  double (*moment)(Hall &h);
  double without, with;
} RELICS[] = {
  // His shots.
  {"steady", 1, damage, 1, 1.25},
  {"wound", 1, damage, 1, 1.4},
  {"headlong", 1, [](Hall &h) { return h.hold("move_right").run(30), damage(h); }, 1, 1.3},
  {"loft", 1, [](Hall &h) { return h.hold("jump").run(8), damage(h); }, 1, 1.3},
  {"pounce", 1, [](Hall &h) { return h.press("dash").run(30), damage(h); }, 1, 1.8},
  {"chime", 2,
    [](Hall &h) {
      // Two shots go ahead and the third is the one looked at. The second between them clears the
      // hall, so that first() can't return an old one.
      for (int i = 0; i < 2; i++) h.shot(), h.run(60);
      return double(h.shot().pierce);
    },
    0, 1},
  {"shot_bounces", 2, [](Hall &h) { return double(h.shot().bounces); }, 0, 2},
  {"shot_homing", 1.5, [](Hall &h) { return h.shot().homing; }, 0, 1.5},
  {"ignite", 1, [](Hall &h) { return double(h.shot().effect == "burn"); }, 0, 1},
  {"shot_echo", 1, [](Hall &h) { return h.after_shot(60); }, 1, 1.6},
  {"drip", 2, [](Hall &h) { return h.after_shot(90); }, 1, 1.7},
  {"weave_bonus", 1, woven, 1.95, 3.9},
  {"execute", .5,
    [](Hall &h) {
      // The reference turns empty when the creature is freed, so it can be asked after a death
      // where h.c can't.
      Ref<Creature> lives = h.c;
      // 40 of 100 is below the half that the relic asks for, and far more than a plain shot takes.
      h.c.hp = 40, h.shot(), h.run(30);
      return double(bool(lives));
    },
    1, 0},
  {"rockfall", 1,
    [](Hall &h) {
      fire(*h.level, h.c.pos - Vec2{40, 0}, {600, 0}, {.charged = true});
      return h.run(90), 100 - h.c.hp;
    },
    1, 4},
  {"rockfall", 1,
    [](Hall &h) {
      // The roof reaches from 100 down to 68 pixels above the creature. The rock must still hit
      // for the same 4 points as in the open.
      h.level->add_solid({h.c.pos.x - 60, h.c.pos.y - 100, 120, 32}); // a low roof
      fire(*h.level, h.c.pos - Vec2{40, 0}, {600, 0}, {.charged = true});
      return h.run(90), 100 - h.c.hp;
    },
    1, 4},
  {"riposte", 1,
    [](Hall &h) {
      h.press("special");
      // The shot starts 24 pixels to his right and flies slowly back at him, when the special is
      // already under way.
      fire(*h.level, h.explorer->pos + Vec2{24, -4}, {-60, 0}, {.from_player = false, .always_flies = true});
      return h.run(60), 100 - h.c.hp;
    },
    0, 2},
  // His dash, his jumps.
  {"dash_fire", 2, [](Hall &h) { return h.passed() > 0 && h.c.suffers("burn") ? 1. : 0; }, 0, 1},
  {"gore", 1, [](Hall &h) { return h.passed(); }, 0, 2},
  {"dash_strike", 3, [](Hall &h) { return h.passed(); }, 0, 3},
  {"hare", 2,
    [](Hall &h) {
      // He is dropped over the creature and jumps again in the air, which needs the double_jump
      // from the constructor.
      h.explorer->jump_to(h.c.pos - Vec2{0, 80});
      return h.run(9).press("jump").run(2), 100 - h.c.hp;
    },
    0, 3},
  {"landing_quake", 2,
    [](Hall &h) {
      h.explorer->jump_to(h.c.pos - Vec2{50, 230});
      // Only whether it was hurt is told, not by how much.
      return h.run(60), double(h.c.hp < 100);
    },
    0, 1},
  {"fleet", 1,
    [](Hall &h) {
      // The wait lets the push of the blow die down before his speed is measured. 325 is 1.25
      // times 260.
      h.blow(), h.run(90).hold("move_right").run(30);
      return h.explorer->velocity.x;
    },
    260, 325},
  {"pogo", 1,
    [](Hall &h) {
      h.explorer->jump_to(h.c.pos - Vec2{0, 40});
      return h.hold("move_down").run(2).press("special"), h.run(6), 100 - h.c.hp;
    },
    2, 3},
  {"wade", 1,
    [](Hall &h) {
      // In acid he makes 143, which is .55 of his 260. With the relic he keeps all of it.
      h.explorer->enter_liquid(h.c, {"acid"});
      return h.hold("move_right").run(40), h.explorer->velocity.x;
    },
    143, 260},
  {"ice_grip", 1,
    [](Hall &h) {
      h.hold("move_right").run(30).release("move_right");
      // The slickness is set again before each step, so that the floor stays slippery for all
      // twenty.
      for (int i = 0; i < 20; i++) h.explorer->slick = 1, h.run(1);
      return double(h.explorer->velocity.x > 0);
    },
    1, 0},
  {"magnet", 110,
    [](Hall &h) {
      // 90 pixels lie within the relic's 110, but too far for him to pick it up without.
      drop(*h.level, h.explorer->pos + Vec2{90, 0}, "credits:40", {.loot_from = "crawler"});
      return h.run(60), double(GameState::credits > 0);
    },
    0, 1},
  // Blows that he takes.
  {"lava_ward", 1,
    [](Hall &h) { // so often in a few seconds
      int burnt = 0;
      // again lives outside the loop's body, so burns() gets back what it had on the last step.
      // Six burns in 5.5 seconds fit one at the start and one each second after, three fit one
      // every two seconds.
      for (double until = now.game + 5.5, again = 0; now.game < until; h.run(1))
        burnt += burns(*h.explorer, true, again);
      return double(burnt);
    },
    6, 3},
  {"thorns", 2,
    [](Hall &h) {
      h.c.contact_damage = 1;
      return h.explorer->jump_to(h.c.pos - Vec2{10, 6}), h.run(9), 100 - h.c.hp;
    },
    0, 2},
  {"clutch_time", 2,
    [](Hall &h) {
      h.explorer->health = 2, h.explorer->hurt(1, h.explorer->pos + Vec2{20, 0});
      // The 400 steps of pause are far longer than the 25 that run around it.
      h.run(20), tree.paused = true, h.run(400), tree.paused = false, h.run(5); // a menu doesn't use it up
      return double(now.scale < .5);
    },
    0, 1},
  {"ward", 1, [](Hall &h) { return h.blow(); }, 2, 3},
  {"standfast", 4, [](Hall &h) { return h.blow(); }, 2, 3},
  {"second_wind", 1, [](Hall &h) { return h.blow(true); }, 0, 1},
  {"scald", 2,
    [](Hall &h) {
      return h.explorer->jump_to(h.c.pos - Vec2{60, 6}), h.blow(), h.run(2), 100 - h.c.hp;
    },
    0, 4},
  // Deaths.
  {"death_burst", 3, [](Hall &h) { return h.killed(h.add(440)); }, 0, 3},
  {"shatter", 3, [](Hall &h) { return h.c.freeze(9), h.killed(h.add(440)); }, 0, 3},
  {"kill_heal", 1,
    [](Hall &h) { return h.explorer->health = 2, h.c.max_hp = 1, h.c._damage(999), double(h.explorer->health); }, 2, 3},
};
} // namespace

TEST_CASE("each relic does in a fight what it is worn for") {
  for (auto &r : RELICS)
    for (bool worn : {false, true}) {
      INFO(std::string(r.effect), worn ? std::string(", worn") : std::string(", not worn"));
      // Each run has a hall of its own, so no wound or shard carries over from the one before.
      Hall h;
      if (worn) h.wear(r.effect, r.amount);
      CHECK(r.moment(h) == doctest::Approx(worn ? r.with : r.without));
    }
}

TEST_CASE("a draught's bark is whole each time, and a new oil covers the last") {
  using namespace GameState;
  Hall h;
  add_item("ironbark_draught", 2);
  for (int i = 0; i < 2; i++) {
    CHECK(drink_tonic("ironbark_draught"));
    h.run(2);
    // Each blow starts from three points again, so 3, 3, 2 means that the bark takes two blows and
    // the third gets through.
    for (int left : {3, 3, 2}) {
      // A blow leaves him invulnerable for a while, which would swallow the next one and look like
      // bark.
      h.explorer->_invulnerable = 0;
      CHECK(h.blow() == left);
    }
    // The first draught has to run out before the second is drunk, and the second must again take
    // two blows.
    tick_tonics(999);
    h.run(2);
  }
  for (const char *oil : {"ember_oil", "rime_oil", "ember_oil"}) {
    add_item(oil);
    CHECK(drink_tonic(oil));
    // The list must hold the new oil alone, also when it is one that was covered before.
    CHECK(active_tonics() == std::vector<std::string>{oil});
  }
}
