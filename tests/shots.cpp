// Shots, and the guns that they leave.
#include "game/services/attunements.hpp"
#include "game/services/documents.hpp"
#include "game/services/options.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/shots/kinds.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// Hangs still and counts what strikes it.
const Rows<Kind> kinds{{"sandbag", nullptr, 1e6, {26, 26}, "#888888",
  {.contact_damage = 0, .flies = true, .struck = [](Creature &c, const Impact &) { c.own<int>()++; }}}};

// A room of 42 by 5 tiles with walls all round. Tiles measure 32, so the ceiling ends at y = 32
// and the floor begins at y = 128; a solid from 32 with a height of 96 closes the whole passage.
struct Alley : Bench {
  static std::string row(char c) { return "#" + std::string(40, c) + "#"; }
  Alley() : Bench({row('#'), row(' '), row(' '), row(' '), row('#')}) {
    player(1, 3);
    // Foes' shots don't fly while the explorer has only just entered, so the tests begin as if he
    // had been here for a second.
    explorer->_room_t = 1;
    run(2);
  }
  Creature &bag(double x, double y = 60) { return *spawn(*level, "sandbag", {x, y}); }
  Shot &shot(Vec2 from, Vec2 velocity, const ShotSpec &spec = {}) { return fire(*level, from, velocity, spec); }
};
} // namespace

TEST_CASE("However fast a shot is, it strikes whoever is in its way, and no wall lets it through") {
  // At 6000 a shot moves 100 in a step, further than a sandbag (26) or this wall (8) is wide. It
  // has to be tested along its way and not just where it lands.
  for (double speed : {300., 2100., 6000.}) {
    CAPTURE(speed);
    Alley r;
    Creature &first = r.bag(200), &second = r.bag(300);
    r.level->add_solid({380, 32, 8, 96});
    Creature &safe = r.bag(420);
    Ref<Shot> plain = r.shot({100, 60}, {speed, 0}, {.lifetime = 3}),
              through = r.shot({100, 60}, {speed, 0}, {.lifetime = 3, .pierce = true});
    r.run(80);
    // Both shots strike the first bag; only the piercing one goes on to the second. The wall ends
    // that one as well: neither would die of age within the 80 steps.
    CHECK(first.own<int>() == 2);
    CHECK(second.own<int>() == 1);
    CHECK(safe.own<int>() == 0);
    CHECK(!plain);
    CHECK(!through);
  }
}

TEST_CASE("A wave along the floor runs over a hump and meets who stands behind it") {
  Alley r;
  r.player(12, 3).run(2);
  r.level->add<Body>([](Body &b) {
    b.terrain = true, b.layer = 1, b.pos = {250, 128};
    b.shapes = {Shape::poly({{-30, 0}, {0, -16}, {30, 0}})};
  });
  int whole = r.explorer->health;
  // It starts 2 above the floor, too low to clear a hump of 16 by flying straight. In 50 steps it
  // covers some 316, enough to pass the explorer at about x = 400.
  r.shot({180, 118}, {380, 0}, {.lifetime = 2, .radius = 8, .from_player = false, .hug = true});
  r.run(50);
  CHECK(r.explorer->health < whole);
}

TEST_CASE("What foes let burst out of the ground flies up, and doesn't end there") {
  // With a radius of 7 each of the three overlaps the floor from the start, and two of them have
  // their centre on or below its surface.
  for (double deep : {-5, 0, 5}) {
    CAPTURE(deep);
    Alley r;
    r.explorer->_room_t = 1;
    Ref<Shot> s = r.shot({250, 128 + deep}, {0, -300}, {.lifetime = 1, .radius = 7, .from_player = false});
    r.run(6);
    CHECK(s);
  }
}

TEST_CASE("A shot passes over what only its rim touches, and ends at a wall") {
  struct Case {
    double radius, high;
    bool passes;
    int bounces = 0;
  };
  // The centre flies at 108, and the block's top lies at 128 minus its height. A height of 10 puts
  // the top at 118: the rim of a shot of radius 15 reaches 123 and scrapes it, but the centre is
  // clear, so it passes. At 24 the top is at 104, the centre meets the block, and even a small
  // shot ends. One that may bounce doesn't bounce off a mere touch, either.
  for (Case c : {Case{15, 10, true}, {15, 40, false}, {4, 17, true}, {4, 17, true, 1}, {4, 24, false}}) {
    CAPTURE(c.radius);
    CAPTURE(c.high);
    Alley r;
    Creature &bag = r.bag(320, 108);
    r.level->add_solid({240, 128 - c.high, 12, c.high});
    r.shot({180, 108}, {1300, 0},
      {.lifetime = 2, .radius = c.radius, .charged = true, .pierce = true, .bounces = c.bounces});
    r.run(40);
    CHECK((bag.own<int>() > 0) == c.passes);
  }
}

TEST_CASE("The long cut and the lunge go up a hill, neither into it nor past whom ice holds there") {
  struct Case {
    const char *gun;
    Vec2 at;
    bool frozen;
  };
  for (auto [gun, at, frozen] : {Case{"sword", {96, -44}, false}, {"sword", {80, -40}, true},
         {"heronbill", {96, -44}, false}, {"heronbill", {45, -26}, true}}) {
    CAPTURE(std::string(gun));
    CAPTURE(frozen);
    // Each step of the hill is two tiles long and one high, so 96 ahead means 48 up. The bags hang
    // along that slope, where a level stroke would run into the ground.
    Bench b({"#                    #", "#                    #", "#                    #", "#                    #",
              "#          ###########", "#        #############", "#      ###############", "######################"},
      "tiles: jungle");
    GameState::ground_weapons = Value::list({"blaster", "charge", gun});
    b.player(7, 5).run(30);
    b.explorer->facing = 1;
    Creature &bag = *spawn(*b.level, "sandbag", b.explorer->pos + at);
    if (frozen) bag.freeze(9);
    // Holding the button for 90 steps charges the blow, and letting go strikes it.
    b.hold("special").run(90).release("special").run(40);
    CHECK(bag.own<int>() > 0);
  }
}

TEST_CASE("A seed leaves thorns on the floor, however flat it comes in") {
  for (double radius : {5., 9.})
    for (double down : {20., 200., 600.}) {
      CAPTURE(down);
      Alley r;
      Ref<Shot> seed =
        fire<SeedShot>(*r.level, {100, 100}, {560, down}, {.lifetime = 2, .radius = radius, .fall = 950});
      Vec2 at;
      while (seed) at = seed.get()->pos, r.run(1);
      r.run(30);
      // The bag is hung there only after the seed has gone and the thorns have grown, so the harm
      // comes from them and not from the seed.
      Creature &bag = r.bag(at.x, 116);
      r.run(40);
      CHECK(bag.hp < bag.max_hp);
    }
}

TEST_CASE("Thorns that sprout on a lift ride with it") {
  Alley r;
  Body &lift = r.level->add_solid({200, 100, 96, 12});
  grow_thorns(*r.level, {248, 98});
  r.run(20);
  // One up per step, so the lift's top goes from 100 to 80. The bag hangs 30 above the new top but
  // 50 above the old one.
  for (int i = 0; i < 20; i++) lift.pos.y--, r.run(1);
  Creature &bag = r.bag(248, 50);
  r.run(10);
  CHECK(bag.hp < bag.max_hp);
}

TEST_CASE("Creatures neither shoot unseen nor at who has just come in") {
  Alley r;
  double edge = camera()->seen().right();
  // Tells whether a foe's shot is still there after one step. It has no speed of its own, so only
  // the rules on sight and on time in the room decide.
  auto flies = [&](double x, double room_t, ShotSpec spec = {}) {
    r.explorer->_room_t = room_t;
    spec.from_player = false;
    Ref<Shot> s = r.shot({x, 60}, {}, spec);
    r.run(1);
    return bool(s);
  };
  CHECK(flies(100, .7));
  CHECK(!flies(100, .4));
  // Just outside the picture is still allowed; the limit lies between 10 and 14 beyond its edge.
  // In time it lies between .4 and .7 s after he came in.
  CHECK(flies(edge + 10, .7));
  CHECK(!flies(edge + 14, .7));
  // This field lifts both rules at once: the shot is too far out and too early.
  CHECK(flies(edge + 14, .4, {.always_flies = true}));
}

TEST_CASE("Shots turn, leap, glance and roll as their fields say") {
  // doctest runs the whole test again for each subcase, so each gets a fresh room.
  Alley r;
  SUBCASE("toward whoever is ahead, not behind") {
    r.bag(60, 60);
    Shot &s = r.shot({200, 60}, {200, 0}, {.lifetime = 3, .homing = 6});
    r.run(10);
    // The only bag is behind, and the shot doesn't bend at all. As soon as one hangs ahead, it
    // curves down to it.
    CHECK(s.velocity.y == 0);
    Creature &c = r.bag(300, 110);
    r.run(60);
    CHECK(c.own<int>() == 1);
  }
  SUBCASE("toward whoever is in sight, not behind rock, however near") {
    // Below the floor's surface at 128, and so hidden by rock, though it is the nearest.
    Creature &under = r.bag(200, 146);
    Shot &s = r.shot({100, 60}, {300, 0}, {.lifetime = 3, .homing = 6});
    r.run(30);
    CHECK(s.velocity.y == 0);
    // Removed so that it can't strike the next bag and spoil the count.
    s.free();
    Creature &ahead = r.bag(320, 90);
    r.shot({100, 60}, {300, 0}, {.lifetime = 3, .homing = 6});
    r.run(70);
    CHECK(under.own<int>() == 0);
    CHECK(ahead.own<int>() == 1);
    r.shot({100, 60}, {300, 0}, {.lifetime = 3, .homing = 6, .ghost = true}); // which no rock holds up
    r.run(70);
    CHECK(under.own<int>() == 1);
  }
  SUBCASE("on to the next, each once") {
    std::vector<Creature *> all;
    for (int i = 0; i < 6; i++) all.push_back(&r.bag(120 + 60 * i));
    r.shot({60, 60}, {600, 0}, {.chain = 3});
    r.run(60);
    // The first strike and three leaps make four; nobody is struck twice, and the last two bags
    // are out of it.
    for (int i = 0; i < 6; i++) CHECK(all[size_t(i)]->own<int>() == (i < 4));
  }
  SUBCASE("off as many walls as they may") {
    // The right wall is 62 away, reached within 6 steps, and the one bounce turns it round at full
    // speed. The left wall comes after about 110 more, and there it ends.
    Ref<Shot> s = r.shot({1250, 60}, {700, 0}, {.lifetime = 9, .bounces = 1, .flies_on = true});
    r.run(10);
    REQUIRE(s);
    CHECK(s.get()->velocity.x == -700);
    r.run(120);
    CHECK(!s);
  }
  SUBCASE("off a ceiling and a floor, however flat they meet it") {
    for (double up : {-1., 1.}) {
      Ref<Shot> s = r.shot({100, 80}, {600, 90 * up}, {.lifetime = 9, .bounces = 9, .flies_on = true});
      r.run(80);
      REQUIRE(s);
      // The ceiling and the floor are 48 away, met after some 32 steps. Only a shot that keeps its
      // forward speed through the bounces gets beyond 800 in 80 steps.
      CHECK(s.get()->pos.x > 800);
    }
  }
  SUBCASE("along the floor and up a ramp") {
    r.level->add<Body>([](Body &b) {
      b.pos = {300, 128};
      b.shapes = {Shape::poly({{0, 0}, {64, -40}, {200, -40}, {200, 0}})};
    });
    Ref<Shot> s = r.shot({100, 90}, {400, 0}, {.lifetime = 9, .radius = 8, .effect = "roll", .fall = 1000});
    r.run(30);
    REQUIRE(s);
    // The floor at 128, less the radius of 8 and a gap of 1.5.
    CHECK(s.get()->pos.y == doctest::Approx(118.5));
    r.run(30);
    REQUIRE(s);
    CHECK(s.get()->pos.x > 364);
    // The ramp's top lies at 88 and starts at x = 364, so a ball of radius 8 that rolls on it has
    // its centre just above 80.
    CHECK(s.get()->pos.y < 80);
    r.level->add_solid({700, 32, 16, 96});
    Creature &c = r.bag(760, 110);
    r.run(90);
    CHECK(!s);
    CHECK(c.own<int>() == 0);
  }
  SUBCASE("away from armour, as a harmless spark") {
    // Flung back, the shot passes the bag behind its starting point but no longer harms anyone,
    // and soon goes out.
    target(*r.level, {200, 40, 20, 40}, [](const Impact &hit) { hit.ricochet(); });
    Ref<Shot> s = r.shot({150, 60}, {600, 0});
    Creature &c = r.bag(130, 60);
    r.run(8);
    REQUIRE(s);
    CHECK(s.get()->velocity.x < 0);
    r.run(30);
    CHECK(!s);
    CHECK(c.own<int>() == 0);
  }
}

TEST_CASE("Cuts and charged shots clear the air of smaller shots") {
  // A charged shot of radius 8 clears one of 5 but not one of 9; a slash of the same radius clears
  // even that, and a plain shot clears nothing.
  for (auto [spec, radius, cleared] :
    {std::tuple{ShotSpec{.radius = 8, .charged = true}, 5., true}, {ShotSpec{.radius = 8, .charged = true}, 9., false},
      {ShotSpec{.radius = 8, .effect = "slash"}, 9., true}, {ShotSpec{.radius = 8}, 5., false}}) {
    Alley r;
    // It stands still, 10 from where the other starts, so the two overlap at once.
    Ref<Shot> theirs = r.shot({200, 60}, {}, {.lifetime = 9, .radius = radius, .from_player = false});
    r.shot({190, 60}, {60, 0}, spec);
    r.run(2);
    CHECK(bool(theirs) != cleared);
  }
}

TEST_CASE("A seam charge rides whom it sticks to and goes off; a sickle comes home through walls") {
  Alley r;
  Creature &host = r.bag(200);
  Ref<SeamCharge> charge = fire<SeamCharge>(*r.level, {150, 60}, {600, 0}, {.weapon_id = "seam_charge", .damage = 5});
  r.run(6);
  REQUIRE(charge);
  CHECK(host.own<int>() == 1);
  double hp = host.hp;
  // Moving the host takes the charge along. After 42 steps it is still ticking; 12 later it has
  // gone off and costs host and neighbour 5 each.
  host.pos.x += 100;
  Creature &near = r.bag(360);
  r.run(36);
  CHECK(charge.get()->pos.x > 270);
  CHECK(host.hp == hp);
  r.run(12);
  CHECK(!charge);
  CHECK(host.hp == hp - 5);
  CHECK(near.hp == near.max_hp - 5);

  // Between the explorer and the place where the sickle starts, so it has to pass this wall to get
  // home. On its way out and again on its way back it strikes the bag: two in all.
  r.level->add_solid({100, 32, 8, 96});
  Creature &c = r.bag(160, 112);
  Ref<Sickle> sickle = fire<Sickle>(*r.level, {120, 112}, {640, 0}, {.radius = 7});
  r.run(60);
  CHECK(c.own<int>() == 2);
  r.run(20);
  CHECK(!sickle);

  int rung = 0; // a door: it strikes that, and nobody behind it
  target(
    *r.level, {170, 32, 8, 96}, [&](const Impact &) { rung++; }, 1);
  Creature &behind = r.bag(220, 112);
  fire<Sickle>(*r.level, {120, 112}, {640, 0}, {.radius = 7});
  r.run(80);
  CHECK(rung == 1);
  CHECK(behind.own<int>() == 0);
}

TEST_CASE("A seam charge goes along with a lift that it sticks to") {
  Alley r;
  Body &lift = r.level->add_solid({200, 90, 60, 12});
  Ref<SeamCharge> charge = fire<SeamCharge>(*r.level, {230, 50}, {0, 400}, {.weapon_id = "seam_charge"});
  r.run(10);
  REQUIRE(charge);
  // The charge falls the 40 to the lift's top in about 6 steps, so by now it sticks. The jump of
  // 24 in one go must not change its distance.
  double above = lift.pos.y - charge.get()->pos.y;
  lift.pos.y -= 24;
  r.run(2);
  CHECK(lift.pos.y - charge.get()->pos.y == doctest::Approx(above));
}

TEST_CASE("A button fires at once, or, with the Charge Beam, when it is let go") {
  Alley r;
  GameState::give_ground_weapon("blaster");
  // Counts the shots now in the air that came from one weapon; the long waits between parts empty
  // the air again.
  auto flying = [&](const char *weapon) {
    int n = 0;
    for (Shot *s : player_shots) n += s->weapon_id == weapon;
    return n;
  };
  r.hold("fire").run(1);
  CHECK(flying("blaster") == 1);
  r.release("fire").run(7);
  // A press during the gun's pause is remembered and fired when the pause ends, not lost.
  r.press("fire"); // a little too soon: it waits
  CHECK(flying("blaster") == 1);
  r.run(6);
  CHECK(flying("blaster") == 2);
  r.run(120);

  GameState::give_ground_weapon("charge");
  r.hold("fire").run(2);
  CHECK(flying("blaster") == 0);
  r.release("fire").run(1);
  CHECK(flying("blaster") == 1);
  r.run(120);
  double damage[2];
  for (int late : {0, 1}) { // let go just when it is full, it hits harder
    // 46 steps end just as the charge is full, 80 well after it. The well-timed one does 1.35
    // times the damage.
    r.hold("fire").run(late ? 80 : 46).release("fire").run(1);
    REQUIRE(flying("charge") == 1);
    damage[late] = player_shots.first()->damage;
    r.run(120);
  }
  CHECK(damage[0] == doctest::Approx(1.35 * damage[1]));

  r.hold("fire").run(60);
  // The button is let go during the pause. The charge must be dropped without a shot, and the next
  // press has to work as usual.
  tree.paused = true;
  r.run(2).release("fire").run(2);
  tree.paused = false;
  r.run(3);
  CHECK(!player_shots.first()); // what a menu hid from him doesn't go off
  r.press("fire").run(1);
  CHECK(flying("blaster") == 1);
}

TEST_CASE("Whoever taps as he dashes, or faster than his gun, loses no shot, with the Charge Beam or without") {
  for (bool beam : {false, true}) {
    CAPTURE(beam);
    Alley r;
    GameState::give_ground_weapon("blaster");
    if (beam) GameState::give_ground_weapon("charge");
    GameState::unlock_ability("dash");
    // A reference, so that each step reads the current value; it changes whenever the gun fires.
    const double &shot_at = static_cast<Explorer *>(r.explorer)->gun.shot_at;
    // The press falls into the dash, when nothing can be fired. It is kept, and the shot leaves
    // once the dash is over.
    r.press("dash").run(2).press("fire").run(1);
    CHECK(r.explorer->is_dashing());
    CHECK(!player_shots.first());
    r.run(12);
    CHECK(player_shots.first());
    r.run(60);
    int shots = 0;
    for (int i = 0; i < 120; i++) {
      double last = shot_at;
      // One tap every 10 steps, held for 4 of them: 12 taps in all. The bare r does nothing; the
      // conditional just needs a third operand.
      i % 10 == 0 ? r.hold("fire") : i % 10 == 4 ? r.release("fire") : r;
      r.run(1);
      shots += shot_at != last;
    }
    CHECK(shots >= 9); // three fly at once
  }
}

TEST_CASE("A charge goes along through a door, and is let go behind it") {
  // The next room has to be known before he reaches the door, since walking out on the right loads
  // it by this name.
  set_room(
    parse_room("verdant_next", "####################\n[                  #\n####################\n@@\ntiles: temple"));
  Bench r({"#           ", "#          ]", "# P         ", "############"}, "exit_right: verdant_next");
  for (const char *gun : {"blaster", "charge"}) GameState::give_ground_weapon(gun);
  r.run(20).hold("fire").run(10).hold("move_right");
  // The limit makes the test fail rather than hang if he doesn't get through. Fire stays held all
  // the way.
  for (int i = 0; i < 300 && GameState::current_level != "verdant_next"; i++) r.run(1);
  r.run(60).release("move_right").release("fire").run(2);
  REQUIRE(player_shots.first());
  CHECK(player_shots.first()->charged);
}

TEST_CASE("Who stands before a bell rings it, and strikes whom he aims at; the next bell stays still") {
  Alley r;
  int rung[2] = {};
  // The first bell covers the explorer himself, 20 to either side. The second begins 60 ahead of
  // him, in the line of fire to the bag at 160, and must let the shot pass.
  for (int i : {0, 1})
    target(*r.level, {r.explorer->pos.x - 20 + 80 * i, 60, 40, 68}, [&rung, i](const Impact &) { rung[i]++; });
  Creature &c = r.bag(r.explorer->pos.x + 160, r.explorer->pos.y);
  GameState::give_ground_weapon("blaster");
  r.press("fire").run(30);
  CHECK(c.own<int>() == 1);
  CHECK(rung[0] == 1);
  CHECK(rung[1] == 0);
}

TEST_CASE("A special gun let go fully charged strikes who leans on the explorer, and nobody behind a door") {
  for (const char *gun :
    {"fablebane", "harpoon", "magrail", "pulse_lance", "ice", "tumbler", "spate", "cogsling", "dunebore"}) {
    CAPTURE(gun);
    Alley r;
    r.explorer->jump_to({300, r.explorer->pos.y});
    // The door starts 11 to his right and is only 3 thick, so a shot that began at the end of a
    // long gun would already be behind it.
    r.run(2).level->add_solid({r.explorer->pos.x + 11, 32, 3, 96});
    Creature &leans = r.bag(294, r.explorer->pos.y), &behind = r.bag(360, r.explorer->pos.y);
    // Called directly, so that no gun has to be equipped and charged first.
    static_cast<Explorer *>(r.explorer)->_fire_special_charge(GameState::data("ground_weapons")[gun], gun);
    r.run(170);
    CHECK(leans.own<int>() > 0);
    CHECK(behind.own<int>() == 0);
  }
}

TEST_CASE("Nobody shoots through a door by standing at it") {
  Alley r;
  GameState::give_ground_weapon("blaster");
  r.level->add_solid({r.explorer->pos.x + 11, 32, 3, 96});
  Creature &c = r.bag(r.explorer->pos.x + 60, r.explorer->pos.y);
  r.press("fire").run(20);
  CHECK(c.own<int>() == 0);
}

TEST_CASE("The sword's cuts follow one another, and one from above throws the explorer up") {
  Alley r;
  GameState::give_ground_weapon("blaster");
  GameState::give_ground_weapon("sword");
  // The third cut needs twice the time, and after it the series begins again.
  for (int cut : {0, 1, 2, 0}) {
    r.press("special");
    REQUIRE(player_shots.first());
    CHECK(player_shots.first()->swing == cut);
    r.run(cut == 2 ? 36 : 18);
  }
  // Long enough for the last cut to be over before the one from above.
  r.run(40);
  Creature &c = r.bag(300, 100);
  r.explorer->jump_to({300, 60});
  r.hold("move_down").run(2).press("special").run(2);
  CHECK(c.own<int>() == 1);
  // Up is negative: striking the bag below him throws him off it.
  CHECK(r.explorer->velocity.y < -300);
}

TEST_CASE("a surge goes on through a door, and ends there") {
  set_room(parse_room("verdant_next", "######\nN    #\n######\n@@\ntiles: temple\ndoor: verdant_test"));
  Bench r({"######", "#    #", "######"});
  // Measured before the surge, so that both the gain and the return to it can be checked.
  double walks = r.player(2, 1).run(5).explorer->run_speed;
  GameState::hunter_level = 30;
  GameState::surge_art = "hearthfire";
  GameState::add_fury(9);
  r.press("surge").run(5);
  CHECK(r.explorer->run_speed > walks);
  GameState::enter_room("verdant_next", "left");
  r.run(120);
  // Asks for the player anew each time, since going through a door may put another one in place of
  // the bench's explorer.
  auto embers = [] { return player()->children().size(); };
  size_t burning = embers();
  CHECK(player()->run_speed > walks);
  r.run(900);
  CHECK(player()->run_speed == walks);
  CHECK(embers() < burning);
}

TEST_CASE("A surge strikes all round, or leaps from one to the next") {
  // The bags hang 100, 300 and 740 away. The burst reaches only the first; the storm leaps the 200
  // to the second, but not the 440 after it. Only the burst sweeps the foe's shot away.
  for (auto [art, struck] : {std::pair{"burst", std::vector{true, false, false}}, {"storm", {true, true, false}}}) {
    Alley r;
    GameState::hunter_level = 9;
    GameState::_fury = 1;
    GameState::surge_art = art;
    Vec2 at = r.explorer->pos;
    std::vector<Creature *> all{&r.bag(at.x + 100, at.y), &r.bag(at.x + 300, at.y), &r.bag(at.x + 740, at.y)};
    Ref<Shot> theirs = r.shot(at + Vec2{90, -40}, {}, {.lifetime = 9, .from_player = false});
    r.press("surge").run(2);
    CHECK(GameState::surging());
    for (size_t i = 0; i < 3; i++) CHECK((all[i]->hp < all[i]->max_hp) == struck[i]);
    CHECK(bool(theirs) == (art == std::string("storm")));
  }
}

// How many shots leave the gun of who taps for three seconds.
static int taps(Bench &r) {
  int shots = 0;
  uint64_t last = 0;
  for (int i = 0; i < 180; i++) {
    // Three steps held and three let go, so 30 taps in 180 steps.
    if (i % 6 == 0) r.hold("fire");
    if (i % 6 == 3) r.release("fire");
    r.run(1);
    // Ids grow from shot to shot, so one above the highest seen so far is new. Shots that stay in
    // the air are counted once.
    for (Shot *s : player_shots)
      if (s->id > last) last = s->id, shots++;
  }
  return shots;
}

TEST_CASE("A relic that lends shots a glance off walls doesn't hold up the gun") {
  for (bool glances : {false, true}) {
    Bench r({"####################", "#                  #", "#                  #", "#                  #",
      "####################"});
    GameState::ground_weapons = Value::list({"blaster"});
    // Shots that glance off walls live longer, and only so many may fly at once; in this narrow
    // room the gun would wait for them if they still counted.
    if (glances) GameState::attuned.set("might", 6);
    r.player(8, 3).run(60);
    CHECK(taps(r) > 12);
  }
}

TEST_CASE("Who chooses to see more of a room shoots as fast as before") {
  std::vector<std::string> hall(24, "#" + std::string(78, ' ') + "#");
  hall.front() = hall.back() = std::string(80, '#');
  // Once near a wall, where shots soon end, and once in the middle, where how far the picture
  // reaches could matter.
  for (int x : {2, 40}) {
    int shots[2] = {};
    for (bool wide : {false, true}) {
      // Set before the bench is built, so that the room opens with this view.
      Options::set_value("wide_view", wide);
      Bench r(hall);
      GameState::ground_weapons = Value::list({"blaster"});
      r.player(x, 22).run(60);
      shots[wide] = taps(r);
    }
    CHECK(shots[true] == shots[false]);
  }
  // Options outlive the test, so the default has to be put back for those that follow.
  Options::set_value("wide_view", false);
}
