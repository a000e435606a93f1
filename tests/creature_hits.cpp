// How creatures are hurt, die and pay; what makes elites.
#include "game/activities/beasts.hpp"
#include "game/activities/omens.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/outline.hpp"
#include "game/side/enemies/status.hpp"
#include "game/side/hazards/lightning.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/kinds.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// A plain creature without a bestiary, that nothing moves.
struct Fight : Bench {
  Creature &c;
  // The creature stands on the floor ten cells from the explorer, so that they do not touch unless
  // a case moves one of them.
  Fight(const char *kind = "crawler")
    : Bench({"#                      #", "#                      #", "#                      #",
        "########################"}),
      c(*spawn(*level, kind, Cell{12, 2}.foot() - Vec2{0, 9})) {
    player(2, 2);
    c.speed = 0;
  }
  // Strikes the creature where it is. Only fire and ice bring an effect along, other elements just
  // their name. With a damage of 1 the multipliers can be read straight from the lost health.
  Fight &hit(const std::string &element, bool charged = false, double damage = 1) {
    static const std::map<std::string, std::string> EFFECTS{{"fire", "burn"}, {"ice", "freeze"}};
    auto effect = EFFECTS.find(element);
    c.take_hit({.at = c.pos,
      .effect = effect == EFFECTS.end() ? "" : effect->second,
      .velocity = {300, 0},
      .damage = damage,
      .charged = charged,
      .element = element});
    return *this;
  }
  // A plain crawler has 2 health. With 100 it outlives a series of blows and the losses add up
  // visibly.
  Fight &tough(double hp = 100) {
    c.hp = c.max_hp = hp;
    return *this;
  }
};
} // namespace

TEST_CASE("fire and cold undo each other, shock sets a fire free") {
  // Each blow has damage 1. An element that meets its opposite counts double, and fire half as
  // much again on a crawler: cold on fire costs 2, fire on ice 1 * 2 * 1.5 = 3. Both effects are
  // then gone, except under a charged shot, which leaves the ice at 4 and sets a burn of 3.
  struct {
    const char *what;
    double burning, frozen;
    const char *element;
    bool charged;
    double costs, burns, freezes; // crawlers fear fire: half as much again
  } cases[] = {{"cold on fire", 3, 0, "ice", false, 2, 0, 0}, {"fire on ice", 0, 4, "fire", false, 3, 0, 0},
    {"a charged shot chips the ice", 0, 4, "fire", true, 3, 3, 4}, {"shock on fire", 3, 0, "shock", false, 1, 0, 0},
    {"cold alone", 0, 0, "ice", false, 1, 0, 4}};
  for (auto &k : cases) {
    INFO(k.what);
    Fight f;
    f.tough().c.suffer("burn", k.burning);
    if (k.frozen) f.c.freeze(k.frozen);
    f.hit(k.element, k.charged);
    CHECK(f.c.hp == doctest::Approx(100 - k.costs));
    CHECK(f.c.suffers("burn") == k.burns);
    CHECK(f.c.suffers("ice") == k.freezes);
    CHECK(f.c.layer == (k.freezes ? 5 : 4)); // ice is there to stand on
  }
}

TEST_CASE("a marked creature costs the explorer less, and nobody else") {
  Fight f;
  f.tough().c.suffer("mark", 9);
  f.hit("blade");
  CHECK(f.c.hp == doctest::Approx(100 - 1.33));
  // The default damage is 1. It comes from somebody else, so the factor 1.33 of the mark does not
  // apply and exactly 1 is lost.
  f.c.take_hit({.at = f.c.pos, .from_player = false});
  CHECK(f.c.hp == doctest::Approx(99 - 1.33));
}

TEST_CASE("fire that is set free takes hold of those who are near") {
  Fight f;
  Creature &near = *spawn(*f.level, "crawler", f.c.pos + Vec2{60, 0}),
           &far = *spawn(*f.level, "crawler", f.c.pos + Vec2{120, 0});
  // With more health it survives the burst, so the burn it caught can still be read.
  near.hp = near.max_hp = 9;
  f.tough().c.suffer("burn", 3);
  f.hit("blast").run(1);
  CHECK(near.hp < 9);
  CHECK(near.suffers("burn") > 1);
  CHECK(far.hp == far.max_hp);
  CHECK(!far.suffers("burn"));
}

// Being defined is enough to make this status known by its key. It halves the speed, doubles each
// blow, and adds the elapsed time to max_hp, which so serves as a clock for how long it was at
// work.
const Rows<Status> mud{{.key = "test_mud",
  .hurry = -.5,
  .step = [](Creature &c) { c.max_hp += c.dt; },
  .opens = [](const Impact &) { return 2.; }}};
TEST_CASE("what a creature suffers slows it, works in it and opens it, for as long as was said") {
  Fight f;
  f.tough().run(30);
  f.c.speed = 60, f.c.rushes = false;
  // Measures the way covered in 30 steps, half a second.
  auto walks = [&] {
    double from = f.c.pos.x;
    f.run(30);
    return abs(f.c.pos.x - from);
  };
  double whole = walks();
  // Just under half a second, so the status fills nearly the whole walk and is over at its end.
  // The clock then shows 100.5, and the next walk is back at full speed.
  f.c.suffer("test_mud", .49);
  CHECK(walks() == doctest::Approx(whole / 2).epsilon(.1));
  CHECK(!f.c.suffers("test_mud"));
  CHECK(f.c.max_hp == doctest::Approx(100.5).epsilon(.001));
  CHECK(walks() == doctest::Approx(whole).epsilon(.1));
  f.c.suffer("test_mud", 1);
  f.hit("blade");
  CHECK(f.c.hp == doctest::Approx(98));
}

TEST_CASE("what blasts, boots and surges take rises as a number, too") {
  // The plus signs turn the lambdas into plain function pointers, since lambdas of different types
  // could not share one list.
  for (auto harm : {+[](Creature &c) { c.hurt_later(7); }, +[](Creature &c) { batter(c, 7, {}, 0); },
         +[](Creature &c) { tell_creatures("seam", c.pos, 40, 7); }}) {
    Fight f;
    harm(f.tough().c);
    // Harm may be put off to the next step, so a little time passes before health and the drawn
    // number are checked.
    f.run(2);
    CHECK(f.c.hp == 93);
    auto &all = f.app.drawn();
    CHECK(std::any_of(all.begin(), all.end(), [](const Drawn &d) { return d.text == "7"; }));
  }
}

TEST_CASE("the same element in quick succession adds up to more") {
  Fight f;
  f.tough();
  // The pause after the second blow breaks the series, so these four cost just 1 each.
  for (int i = 0; i < 4; i++) f.hit("blade").run(i == 1 ? 250 : 2); // too long a pause
  CHECK(f.c.hp == doctest::Approx(96));
  // Continues the two blows made after the pause. They cost 2 themselves and complete the series,
  // which tears off another 20: 96 - 2 - 20 = 74.
  f.hit("blade").hit("blade").run(2);
  CHECK(f.c.hp == doctest::Approx(74)); // torn open
  f.hit("blast").hit("blast").hit("blast");
  CHECK(f.c.suffers("daze") == doctest::Approx(1.6));

  Fight g;
  Creature &near = *spawn(*g.level, "crawler", g.c.pos + Vec2{60, 0}),
           &far = *spawn(*g.level, "crawler", g.c.pos + Vec2{200, 0});
  // Health is refilled before each blow, as only the neighbours matter. The discharge takes 1.5
  // from the one 60 away and does not reach the one at 200.
  for (int i = 0; i < 4; i++) g.tough().hit("shock");
  g.run(1);
  CHECK(near.hp == doctest::Approx(.5));
  CHECK(far.hp == 2);
}

TEST_CASE("A shot through a wing, a claw or a tail strikes whose it is, and none beside it") {
  for (const char *kind : {"flyer", "lead_scorpion", "clinker_crab", "cinder_moth"})
    for (int side : {-1, 1}) {
      CAPTURE(kind);
      CAPTURE(side);
      Fight f(kind);
      f.tough().run(2);
      // Past this margin the body's own box can no longer explain a hit.
      Vec2 box = f.c.size / 2 + Vec2{7, 7}; // a shot has its own size
      auto shoot = [&](Vec2 at) {           // on the spot
        double before = f.c.hp;
        // Lives for a twentieth of a second, so it strikes close to where it is put or not at all.
        fire(*f.level, at, {0, -1}, {.lifetime = .05});
        f.run(5);
        return f.c.hp < before;
      };
      Vec2 drawn;
      // Looks outward from the edge of the box for the first point where the creature is drawn, up
      // to 12 beyond it.
      for (double y = -box.y; y < box.y; y += 2)
        for (double x = box.x; x < box.x + 12; x += 2)
          if (Vec2 at = f.c.pos + Vec2{x * side, y}; drawn == Vec2{} && drawn_at(f.c, at, 0)) drawn = at;
      // Without such a point the hit below would be tried at the origin and mean nothing.
      REQUIRE(drawn != Vec2{});
      CHECK(shoot(drawn));
      CHECK(!shoot(f.c.pos + Vec2{(box.x + 24) * side, 0}));
    }
}

TEST_CASE("A crescent and a great sickle cut as far up as they are drawn") {
  for (const char *look : {"", "crescent", "sickle"}) {
    CAPTURE(look);
    Fight f;
    f.tough().run(2);
    // Starts to the left and 20 above the creature's top, so that the flight passes over it. A
    // plain shot of radius 13 misses from there, and only the taller looks reach down.
    Vec2 over = f.c.pos - Vec2{60, f.c.size.y / 2 + 20};
    if (std::string_view(look) == "sickle")
      fire<Sickle>(*f.level, over, {560, 0}, {.radius = 16});
    else
      fire(*f.level, over, {560, 0}, {.lifetime = .3, .radius = 13, .look = look, .pierce = true});
    f.run(20);
    CHECK((f.c.hp < 100) == (*look != 0));
  }
}

TEST_CASE("The blade goes along with him: who falls fast still cuts whom he falls on, and bounces off") {
  std::vector<std::string> shaft(30, "#              #");
  shaft.push_back("################");
  Bench b(shaft);
  GameState::ground_weapons = Value::list({"blaster", "sword"});
  // Lets him gather speed in the shaft before anything is below him.
  b.player(4, 2).hold("move_down").run(32);
  Creature &c = *spawn(*b.level, "crawler", b.explorer->pos + Vec2{0, 66});
  // Without kind and gravity it hangs still in the air, so only his fall brings them together.
  c.kind = nullptr, c.uses_gravity = false;
  c.max_hp = c.hp = 100;
  b.press("special").run(6);
  CHECK(c.hp < 100);
  // Up is negative, so a hit in the fall has turned him round.
  CHECK(b.explorer->velocity.y < 0);
}

TEST_CASE("who is untouchable meets nobody, whatever it was when it vanished") {
  Fight f;
  f.tough();
  // Harms the creature in five ways and returns what it lost. When it can be touched that is 1 + 2
  // + 1 + 3 + 5 = 12, the shot being worth 1.
  auto struck = [&] {
    double before = f.c.hp;
    fire(*f.level, f.c.pos - Vec2{60, 0}, {900, 0}, {.lifetime = .2});
    f.run(10);
    f.c.hazard_hurt(2);
    f.c.hurt_later(1);
    strike(Shape::circle(40), f.c.pos, {.creature = 3, .mine = true});
    tell_creatures("seam", f.c.pos, 40, 5);
    f.run(40); // and the room may hurt it again
    return before - f.c.hp;
  };
  for (bool frozen : {false, true}) {
    CAPTURE(frozen);
    // Vanishing has to undo the ice too, or a solid block would stay where nobody is.
    if (frozen) f.c.freeze(.1);
    f.c.untouchable(true);
    f.explorer->health = 5;
    f.explorer->jump_to(f.c.pos);
    CHECK(struck() == 0);
    CHECK(f.explorer->health == 5);
    CHECK(!f.c.is_frozen());
    CHECK(f.c.layer == 0);
    // He is moved away before it turns solid, so its touch does not disturb the second count.
    f.player(2, 2);
    f.c.untouchable(false);
    CHECK(f.c.contact_damage == 1);
    CHECK(struck() == doctest::Approx(12));
  }
}

TEST_CASE("a ghost that turns solid within him leaves him a moment to get away") {
  Fight f("flicker_moth");
  f.explorer->jump_to(f.c.pos);
  // Steps until the ghost state is the wanted one, for at most 300 steps, and fails if it never
  // comes.
  auto until = [&](bool ghost) {
    for (int i = 0; i < 300 && f.c.untouchable() != ghost; i++) f.run(1);
    REQUIRE(f.c.untouchable() == ghost);
  };
  // Going through the ghost state first catches the very step in which it turns solid, from which
  // the grace time is counted: none hurt after 25 steps, hurt by 45.
  until(true), until(false);
  int had = f.explorer->health;
  f.run(25);
  CHECK(f.explorer->health == had);
  f.run(20);
  CHECK(f.explorer->health < had);
}

TEST_CASE("ice is solid, but nobody freezes in with a creature") {
  Fight f;
  f.player(12, 2);
  const Vec2 there = f.explorer->pos;
  // Asks about the creature's place, wherever he himself is at the moment.
  auto fits = [&] { return f.explorer->fits({}, there); };
  f.c.freeze(2);
  f.run(5);
  // He was inside when it froze, so the ice must let him out. Once he has left it closes, and
  // after a thaw the place is free at once.
  CHECK(fits());
  f.player(2, 2).run(2);
  CHECK_FALSE(fits());
  f.c.thaw();
  CHECK(fits());
}

TEST_CASE("the dead lie there or fly to pieces, and what they burn with is over") {
  Fight f;
  f.c.kind = nullptr; // drawn with shapes
  f.run(2);
  f.c.take_hit({.at = f.c.pos, .velocity = {300, 0}, .damage = 9});
  // f.c is a plain reference and of no use once the creature is freed. A Ref can be asked whether
  // it is still there.
  Ref<Creature> lies = f.c;
  f.run(2);
  CHECK(lies);
  // The body lies there but no longer counts: it is off the list of enemies and nothing collides
  // with it.
  CHECK_FALSE(enemy.has(f.c));
  CHECK(bodies(Shape::circle(20), f.c.pos, 4).empty());
  f.run(40);
  CHECK_FALSE(lies);

  Fight g;
  Ref<Creature> painted = g.c;
  g.run(2).explorer->jump_to(g.c.pos);
  g.c.hp = .2, g.c.suffer("burn", 3);
  // The burn would finish off .2 health within the second that follows, were it not untouchable.
  g.c.untouchable(true); // below the ground nobody dies of it
  g.run(60);
  REQUIRE(painted);
  g.c.untouchable(false);
  // The burn kills in the first step in which it can, and that comes before its touch could reach
  // the explorer standing in it.
  g.run(1);
  CHECK_FALSE(painted);
  CHECK(g.explorer->health == g.explorer->max_health); // it was not there to touch him any more
}

TEST_CASE("what flyers leave sinks to the ground, and floats on what is liquid") {
  Bench b({"#            #", "#            #", "#            #", "#            #", "#            #", "#            #",
            "####~~~~######", "####~~~~######", "##############"},
    "liquid: spring");
  for (auto [x, floor] : {std::pair{2, 6}, {5, 6}, {10, 6}}) {
    Pickup &p = drop(*b.level, Cell{x, 1}.centre(), "relic");
    // What was placed in the room under a save key stays where it was put, even in the air.
    Pickup &placed = drop(*b.level, Cell{x, 1}.centre(), "relic", {.save_key = "here"});
    b.player(12, 5).run(200);
    // The three columns end over ground, liquid and ground, all with their surface at row 6. A
    // drop rests about half a tile above that.
    CHECK(abs(p.pos.y - (floor * TILE - 8)) <= 12);
    CHECK(placed.pos.y == Cell{x, 1}.centre().y);
  }
}

TEST_CASE("a kill teaches by the health it had and by how it was done") {
  Fight f;
  // Experience follows max_hp, so the blow of 9 still gives 8.
  f.c.max_hp = 8;
  f.player(4, 2).run(30);
  int64_t before = GameState::hunter_xp;
  f.c._damage(9);
  CHECK(GameState::hunter_xp == before + 8);
  // Read before another step is taken, while the dead creature is still there.
  CHECK(f.c._styles.empty());

  using Styles = std::vector<std::string>;
  struct {
    int x, wait;
    void (Creature::*how)(double);
    // The order matters. Waiting 60 steps breaks a chain of kills, 6 steps keep it going, so the
    // last three count on from the hazard kill as Double, Triple and Rampage.
    Styles styles;
  } cases[] = {{11, 60, &Creature::_damage, {"Point Blank"}}, {11, 60, &Creature::hazard_hurt, {"Hazard"}},
    {4, 6, &Creature::_damage, {"Double"}}, {4, 6, &Creature::_damage, {"Triple"}},
    {4, 6, &Creature::_damage, {"Rampage"}}};
  for (auto &k : cases) {
    f.player(k.x, 2).run(k.wait);
    Creature &c = *spawn(*f.level, "crawler", Cell{12, 2}.foot() - Vec2{0, 9});
    (c.*k.how)(99);
    CHECK(c._styles == k.styles);
  }
}

TEST_CASE("elites are tougher, and their traits turn blows") {
  Fight f;
  f.c._make_champion("warded");
  CHECK(f.c.max_hp == 6);
  // The ward swallows three blows whole, and the fourth gets through.
  for (int i = 0; i < 3; i++) f.hit("blast");
  CHECK(f.c.hp == 6);
  f.hit("blast");
  CHECK(f.c.hp < 6);
  f.c.own<Warded>()._aw = 3;
  double left = f.c.hp;
  // A charged blow strips all three layers at once but does no harm itself. Later one layer grows
  // back.
  f.hit("blast", true);
  CHECK((f.c.own<Warded>()._aw == 0 && f.c.hp == left));
  f.run(220);
  CHECK(f.c.own<Warded>()._aw == 1);

  Fight m;
  m.c._make_champion("mirrored");
  // Gives the mirror time to come up. A plain blow then does nothing, a charged one breaks it and
  // counts, and the next counts too, which makes 2.
  m.run(155);
  m.hit("blast");
  CHECK(m.c.hp == m.c.max_hp);
  m.hit("blast", true).hit("blast");
  CHECK(m.c.hp == doctest::Approx(m.c.max_hp - 2));

  Fight s;
  s.c._make_champion("splitting");
  s.c._walks_about = true;
  s.c._damage(99);
  s.run(2);
  int halves = 0;
  for (Creature *c : enemy) {
    // Each half has a fifth of the elite's 6 health and no trait, so it cannot split again.
    CHECK((c->max_hp == doctest::Approx(1.2) && !c->elite()));
    halves++;
  }
  CHECK(halves == 2);
}

TEST_CASE("every trait goes with every kind, to the end") {
  Fight f;
  f.c.free();
  // The explorer has to outlast a room full of elites.
  GameState::god_mode = true;
  std::vector<std::string> traits, kinds;
  for (auto &k : rows<Kind>()) kinds.push_back(k.key);
  // Draws until sixteen different traits have come up, so the loop ends only if there are that
  // many.
  while (traits.size() < 16)
    if (std::string a = any_affix(f.c); std::find(traits.begin(), traits.end(), a) == traits.end()) traits.push_back(a);
  for (size_t turn = 0; turn < 2; turn++) {
    // Steps of four through the kinds, shifted by one in the second turn, give each trait two
    // different partners.
    for (size_t i = 0; i < traits.size(); i++)
      spawn(*f.level, kinds[(i * 4 + turn) % kinds.size()], Cell{4 + int(i), 1}.centre())->_make_champion(traits[i]);
    f.player(12, 2).run(200);
    // A light blow sets off what answers to being hit, without killing the tougher ones.
    for (Creature *c : enemy) c->take_hit({.at = c->pos, .velocity = {300, 0}, .damage = .1});
    f.run(10);
    // The pause sits in the loop's own step and follows each round of kills. Halves born in the
    // first round are killed in the second.
    for (int i = 0; i < 2; i++, f.run(60)) // those that split, twice
      for (Creature *c : enemy) c->_damage(1e9);
    CHECK(enemy.size() == 0);
  }
}

TEST_CASE("an elite that leaves without dying takes its bar along and can come again") {
  // Keeps only the name on the bar, which is all that is looked at here.
  struct Bar : Hud {
    void toast(const std::string &, bool, Color) override {}
    void set_boss(const std::string &name, double, double) override { _boss_name = name; }
  };
  Fight f;
  Bar &bar = tree.root.add<Bar>();
  f.c._make_champion("gilded");
  raise(f.c, "moonbeast");
  f.c._damage(1);
  CHECK(bar._boss_name == "Moonbeast crawler");
  Ref<Creature> there = f.c;
  int64_t xp = GameState::hunter_xp;
  // Fifteen seconds, after which it goes by itself. An unchanged experience shows that this was no
  // kill, and the cleared flag lets another one come.
  f.run(15 * 60);
  CHECK_FALSE(there);
  CHECK(bar._boss_name == "");
  CHECK_FALSE(GameState::moonbeast_out);
  CHECK(GameState::hunter_xp == xp);
}

TEST_CASE("nobody is hurt by touch at once where halves fall apart, ice bursts or somebody blinks") {
  Fight s;
  s.run(400).player(11, 2);
  s.c._make_champion("splitting");
  s.c._walks_about = true;
  // Blows are counted for the whole game, so only the difference says anything.
  int64_t blows = GameState::_hits_taken;
  s.c._damage(99);
  s.run(20);
  CHECK(GameState::_hits_taken == blows);

  Fight ice;
  ice.run(40);
  ice.c.freeze(.5);
  // The ice holds him up for half a second. When it bursts he drops onto the creature and has a
  // moment before its touch hurts.
  ice.explorer->jump_to(ice.c.pos - Vec2{0, 40}); // he stands on it
  double health = ice.explorer->health;
  ice.run(50);
  CHECK_FALSE(ice.c.is_frozen());
  CHECK(ice.explorer->health == health);
  ice.run(40);
  CHECK(ice.explorer->health < health);

  for (int i = 0; i < 12; i++) {
    Fight b;
    b.run(30).player(9, 2);
    b.tough().c._make_champion("blinking");
    // Moves the shared random source on by another amount in each round, so the blinks end in
    // different places.
    for (int k = 0; k < i; k++) rnd.real();
    for (int k = 0; k < 8; k++) b.hit("", false, .1).run(2);
    CHECK(distance(b.c.pos, b.explorer->pos) > 40);
  }
}

TEST_CASE("rock keeps the explorer from waking and from being dragged") {
  for (bool floor : {false, true}) {
    CAPTURE(floor);
    // With the floor a slab separates the two. Without it they stand two cells apart in the same
    // row, with nothing between them.
    Bench b({"#              #", "#              #", floor ? "################" : "#    ######    #",
      "#              #", "################"});
    b.player(6, 3).run(400);
    Creature &sleeps = *spawn(*b.level, "crawler", Cell{floor ? 6 : 4, floor ? 1 : 3}.foot() - Vec2{0, 9});
    fall_asleep(sleeps);
    b.run(10);
    CHECK(sleeps._asleep == floor);
    sleeps.speed = 0;
    sleeps._make_champion("grasping");
    // Set to zero just before a single step, so any pull read afterwards comes from this creature.
    b.explorer->magnet_pull = 0;
    b.run(1);
    CHECK((b.explorer->magnet_pull == 0) == floor);
  }
}

TEST_CASE("who is molten leaves embers, whether he walks or hops, and none where he stands") {
  for (const char *kind : {"crawler", "hopper", "spitter"}) {
    CAPTURE(kind);
    Fight f(kind);
    f.c.speed = 60;
    f.c.take_affix("molten");
    f.run(300);
    // A spitter stays put in spite of its speed. The string_view makes this compare the letters
    // rather than two addresses.
    CHECK((patches.size() > 0) == (kind != std::string_view("spitter")));
  }
}

TEST_CASE("thorns bite once for each touch that hurts") {
  Fight f;
  GameState::mods_owned.set("hedgepig_coat", true);
  GameState::mods_fitted.add("hedgepig_coat");
  f.run(30);
  f.tough().explorer->jump_to(f.c.pos);
  // Keeps him from moving away, so this is one long touch. The coat bites for 2 when it first
  // hurts, not again in each of the 20 steps.
  f.explorer->controls_locked = true;
  f.run(20);
  CHECK(f.c.hp == 98);
}

TEST_CASE("lightning falls where it was called, on all in its way but the one with the rod") {
  for (bool rod : {false, true}) {
    Fight f;
    f.tough();
    Creature &beside = *spawn(*f.level, "crawler", f.c.pos + Vec2{60, 0});
    beside.speed = 0;
    if (rod) GameState::gear.set("lightning_rod", true);
    f.explorer->jump_to(f.c.pos + Vec2{-25, -6});
    // With its touch made harmless, only the lightning can cost him health.
    f.c.contact_damage = 0;
    call_down(*f.level, f.c.pos);
    // The warning lasts over 60 steps, and the strike follows within the next six. It costs 4
    // where it falls and nothing 60 away.
    f.run(60);
    CHECK(f.c.hp == 100);
    f.run(6);
    CHECK(f.c.hp == 96);
    CHECK(beside.hp == 2);
    // The one with the rod takes the strike as charge instead of harm.
    CHECK(f.explorer->storm_charge == (rod ? 3 : 0));
    CHECK((f.explorer->health < f.explorer->max_health) == !rod);
  }
}

TEST_CASE("What a room does to its creatures, it does where somebody sees it") {
  Bench b({std::string(90, ' '), std::string(90, ' '), std::string(90, '#')});
  b.player(4, 1).run(30);
  for (int x : {8, 80}) {
    // The flag is set while it is being made, which keeps chance from turning it into an elite.
    Creature &c = *spawn(*b.level, "shellback", Cell{x, 1}.centre(), [](Creature &c) { c.no_champion = true; });
    double whole = c.hp;
    c.hazard_hurt(1);
    // Only the creature near the explorer is within view, so the one at column 80 loses nothing.
    CHECK((c.hp < whole) == (x == 8));
  }
}

TEST_CASE("Whoever answers blows with shots answers his own, not those of his familiars") {
  Fight f;
  f.explorer->_stirred = true;
  int answered = 0;
  for (const Kind &k : rows<Kind>())
    for (const char *gun : {"wisp", "blaster"}) {
      CAPTURE(std::string(k.key));
      Creature *c = spawn(*f.level, k.key, f.c.pos, [](Creature &c) { c.no_champion = true; });
      size_t before = enemy_shots.size();
      // The shot flies to the right both times, while the creature faces first one way and then
      // the other, so those that guard just one side get their chance.
      for (int way : {1, -1}) {
        // Enough health that no kind dies before it could answer.
        c->direction = way, c->hp = 1000;
        c->take_hit({.at = c->pos - Vec2{20, 0}, .weapon_id = gun, .velocity = {300, 0}});
      }
      // Shots of earlier rounds may still be flying, so only growth counts as an answer.
      bool shot = enemy_shots.size() > before;
      if (gun[0] == 'w') CHECK(!shot);
      answered += shot;
      c->free();
      f.run(1);
    }
  // Counts the kinds that answer the blaster. Another kind that does so has to be added to this
  // number.
  CHECK(answered == 3);
}
