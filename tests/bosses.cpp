// Bosses: what they all share, and each of them fought to its end.
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/items.hpp"
#include "game/side/bosses/ring.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "tests/bench.hpp"
#include "tests/each.hpp"
#include <doctest/doctest.h>
#include <set>

namespace {
// Thirty-two columns by eight rows: walls in columns 0 and 31, a floor in row 7. Explorers are put
// in row 6 and bosses in row 5, between columns 1 and 30.
const std::vector<std::string> ARENA{"#                              #", "#                              #",
  "#                              #", "#                              #", "#                              #",
  "#                              #", "#                              #", "################################"};

struct Sparrer : Boss { // stands, and thinks in the words that all bosses have
  void fight() override {
    announce();
    if (in("rest")) choose("rest", .5);
    // again() isn't asked until up() holds. If it has no further blow to give, the boss goes back
    // to rest for 1, where the next move can be chosen.
    if (in("jab") && up() && !again("jab", .2)) _set_state("rest", 1);
    contact_damage = 1;
  }
};
// Tests below count on these numbers: half of the size, 20, decides who is touched beside it; n =
// 2 with a wind of .4 gives two blows .4 apart; again = 3 keeps the pairs at least 3 apart.
const Sheet SPARRER{.key = "test_sparrer",
  .boss_name = "Sparrer",
  .max_hp = 100,
  .size = {40, 40},
  .color = "#888888",
  .burst_color = "#ff0000",
  .start = {"rest", .5},
  .tells = {{"jab", .2}},
  .opens = {{"jab", 3}},
  .moves = {{.to = "jab", .wind = .4, .first = 1, .again = 3, .n = 2, .near = 300}}};
// With this row make_boss("test_sparrer") finds him by his key, as it does the bosses of the game.
const Rows<BossRow> here{boss<Sparrer>(SPARRER)};

// The level takes ownership, so the reference holds just as long as the boss stays in it. The flag
// is made from the key, boss_thornmaw for thornmaw, and the tests look it up in GameState::flags.
Boss &place(Bench &b, const char *key, Cell at) {
  auto boss = make_boss(key);
  boss->pos = at.centre();
  boss->defeat_flag = std::string("boss_") + key;
  return static_cast<Boss &>(b.level->add(std::move(boss)));
}

// Against an explorer who comes near, goes far and is gone; struck all over, staggered and frozen in whatever it does.
void bout(const std::string &key) {
  const Sheet &sheet = *row<BossRow>(key)->sheet;
  RoomFile room = ring(sheet);
  Cell mark = ring_mark(room);
  int w = room.grid.w, floor = mark.y;
  Bench b(room);
  b.player(3, floor).run(120);
  scorch(*b.level, {}, "#000000"), float_text({}, "", "#000000"); // their layers stay
  // Pickups are left out of the count, since what a beaten boss drops may lie about without being
  // a leftover of the fight.
  auto things = [&] { return b.level->children().size() - pickups.size(); };
  size_t before = things();
  Boss &boss = place(b, key.c_str(), mark);

  std::map<std::string, int> seen;
  std::string state;
  // seen[s] enters a 0 for a state not met yet, so this works from the first step on. An empty
  // string means that all states of the sheet have come up; otherwise the check after the fight
  // prints the names of the rest.
  auto unseen = [&] {
    std::string all;
    for (const char *s : sheet.states())
      if (!seen[s]) all += std::string(s) + " ";
    return all;
  };
  // At 60 steps a second this is a minute at least, and up to four while some state is still to
  // come. The minute is fixed because the events below are timed by i, the last of them at step
  // 3000.
  for (int i = 0; i < 60 * 60 || (i < 60 * 240 && !unseen().empty()); i++) {
    // He is put elsewhere after 2.5 seconds: by the boss, in column 2, by the boss again, in
    // column w - 3. So step 150 gives column 2 and step 450 gives w - 3. The clamp keeps him
    // inside the room when the boss is near a wall, and 50 health lets him outlast the blows.
    if (i % 150 == 0) {
      int near = int(boss.pos.x) / TILE + (i % 4 ? 4 : -4), at[] = {near, 2, near, w - 3};
      b.player(clamp(at[i / 150 % 4], 2, w - 3), floor).explorer->health = b.explorer->max_health = 50;
    }
    // Step 1200 takes the boss to 45 percent of its health and step 3000 to 20, to bring out what
    // it does when hurt. With 94 of 100 left, the first of them costs 94 - 45 = 49.
    if (i == 60 * 20 || i == 60 * 50) boss._damage(boss.hp - (i == 60 * 20 ? .45 : .2) * boss.max_hp);
    if (i > 60 * 50) boss.hp = max(boss.hp, .2 * boss.max_hp); // it lives until all has been seen
    // For five seconds, from step 2400 to step 2700, the boss has to get by without this explorer
    // among the players.
    if (i == 60 * 40) players.leave(*b.explorer);
    if (i == 60 * 45) players.join(*b.explorer);
    if (state != boss._state.name) {
      state = boss._state.name;
      // n is the count before this entry. The first time a state runs its course, the second time
      // a daze breaks in, the third time ice does, and after that it is left alone. "thawed" is
      // lifted before the freeze, as an earlier thaw might otherwise ward it off.
      if (int n = seen[state]++; n == 1)
        boss.daze(.4);
      else if (n == 2)
        boss.recover("thawed"), boss.freeze(.4);
    }
    // The points reach .6 of its size from the centre while its edge is at .5, so some blows land
    // just outside. At .01 each, the 600 of a minute add up to 6, which leaves the large blows
    // above to set its health.
    if (i % 6 == 0 && boss.reachable())
      boss.take_hit({.at = boss.pos + Vec2{rnd.real(-.6, .6), rnd.real(-.6, .6)} * boss.size, .damage = .01});
    bool busy = i % 1800 < 900; // then the room rests, for those who can think of nothing else
    // This comes at steps 599, 2399 and so on, as step 1199 falls into the quiet half. The
    // children are copied before the loop, because a blow may add or remove nodes while it runs.
    if (busy && i % 600 == 599) // its parts, and what stands about in its room
      for (Node *in : {static_cast<Node *>(b.level), static_cast<Node *>(&boss)})
        for (Node *thing : std::vector(in->children()))
          if (auto *h = dynamic_cast<Hittable *>(thing); h && !dynamic_cast<Creature *>(thing))
            h->take_hit({.at = thing->world_pos(), .effect = "slash", .damage = .1});
    if (busy && i % 130 == 129)
      for (Machine *m : machines) m->use();
    b.run(1, false);
    INFO(state, " at ", i);
    REQUIRE(Rect{{0, 0}, b.level->level_size}.has(boss.pos));
    // The boss's centre must not be inside solid matter. Of its own mask just bit 1 is asked for,
    // and one-way bodies and those it ignores are let pass, since it may well be inside them.
    for (Body *in : bodies(Shape::circle(4), boss.pos, boss.mask & 1)) REQUIRE((in->one_way || boss.ignores(*in)));
  }
  CHECK(unseen() == "");

  // A fight can have two bosses, as the Warden's does, so the whole list is struck down and not
  // just the one placed here.
  for (Boss *each : bosses) each->_damage(1e6);
  b.player(3, floor).run(60 * 20);
  CHECK(!bosses.first());
  CHECK(!enemy.first());
  CHECK(!enemy_shots.first());
  // What the sheet says is left behind is allowed for: the count may grow by stays, and by one
  // more if something remains or the boss has a state to lie in.
  before += size_t(sheet.stays) + (sheet.remains || sheet.lies.state);
  for (int i = 0; i < 300 && things() > before; i++) b.run(1); // its machines stir up dust, too
  CHECK(things() <= before);
  // Whatever the fight did to the speed of time and to the wind must have been undone by now.
  CHECK(now.scale == 1);
  CHECK(b.explorer->wind == 0);
}
std::vector<std::string> all_bosses() {
  std::vector<std::string> all;
  // Rows without a sheet are passed over, because bout() reads the sheet of the key it is given.
  for (const BossRow &r : rows<BossRow>())
    if (r.sheet) all.push_back(r.key);
  return all;
}
const Rows<Each> all{{"a minute's fight shows all that it can do, and ends, with", all_bosses, bout}};
} // namespace

TEST_CASE("A boss sleeps until it is seen or struck") {
  for (std::string key : {"test_sparrer", "mother_lode", "keystone_engine"}) {
    INFO(key);
    Bench b(ARENA);
    Boss &s = place(b, key.c_str(), {26, 5});
    b.player(2, 6).run(20);
    // _t is the clock of the fight and stands still while the boss sleeps. From 24 columns away he
    // isn't noticed in 20 steps; a single blow starts the clock by the next one.
    CHECK(s._t == 0);
    s.take_hit({.at = s.pos});
    b.run(1);
    CHECK(s._t > 0); // nobody shoots it in its sleep
    s.free();
    b.run(1);
    CHECK(!bosses.first());
  }
}

TEST_CASE("A boss attacks when a move is due and the explorer in reach") {
  Bench b(ARENA);
  Boss &s = place(b, "test_sparrer", {16, 5});
  b.player(20, 6).run(20);
  CHECK(s.in("rest"));
  std::vector<double> begun; // of its blows
  for (int i = 0; i < 300; i++) {
    bool was = s.in("jab");
    double left = s._state_time;
    b.run(1);
    // One jab can follow another without the state being left. _state_time runs down within a
    // blow, so a rise in it also marks a new one.
    if (s.in("jab") && (!was || s._state_time > left)) begun.push_back(s._t);
  }
  REQUIRE(begun.size() >= 4); // in pairs, at least three seconds apart
  // Approx multiplies its epsilon by 1 plus the larger value, so .1 allows about .14 either way
  // around .4.
  CHECK(begun[1] - begun[0] == doctest::Approx(.4).epsilon(.1));
  CHECK(begun[2] - begun[0] >= 3);
}

TEST_CASE("The Hobman, who hops after whoever runs, strikes more often once he is hurt") {
  int begun[2] = {};
  for (int hurt : {0, 1}) {
    Bench b(ARENA);
    Boss &s = place(b, "hobman", {16, 5});
    b.player(20, 6).run(60);
    // God mode isn't part of the bench, so it has to be switched off again after the loop, or it
    // would stay on for whatever runs next.
    GameState::god_mode = true;
    for (int i = 0; i < 60 * 40; i++) {
      // Set again before each step, so that he stays hurt, or hale, for the whole 40 seconds
      // whatever befalls him.
      s.hp = (hurt ? .45 : .9) * s.max_hp;
      // Once the Hobman is within 150, the explorer is off to the far end: column 2 if the boss is
      // to the right of column 16, else column 29. That keeps up the chase.
      if (abs(b.explorer->pos.x - s.pos.x) < 150) b.player(s.pos.x > Cell{16, 6}.centre().x ? 2 : 29, 6);
      bool was = s.in("draw");
      b.run(1, false);
      begun[hurt] += !was && s.in("draw");
    }
    GameState::god_mode = false;
  }
  CHECK(begun[0] > 3);
  CHECK(begun[1] > begun[0]);
}

TEST_CASE("A boss that frenzy quickens leaps as high and as far as ever, and comes down where it was marked") {
  double far[2], high[2];
  for (int quick : {0, 1}) {
    Bench b(ARENA);
    Boss &s = place(b, "test_sparrer", {6, 5});
    b.player(28, 6).run(60);
    Vec2 from = s.pos;
    s.hurry = .5 * quick, s.velocity = {200, -400}, high[quick] = 0;
    // One step comes before landed() is asked, since he starts from the ground and could count as
    // landed at once. Up is negative y, so from.y - s.pos.y is his height.
    do {
      b.run(1);
      high[quick] = max(high[quick], from.y - s.pos.y);
    } while (!s.landed());
    far[quick] = s.pos.x - from.x;
  }
  CHECK(far[1] == doctest::Approx(far[0]).epsilon(.06));
  CHECK(high[1] == doctest::Approx(high[0]).epsilon(.06));
}

TEST_CASE("A boss that its room strikes down hurts nobody it falls upon") {
  for (auto [key, what] : {std::pair{"bull_seal", "horn"}, {"black_cob", "withy"}, {"mire_hag", "gas"}}) {
    CAPTURE(key);
    Bench b(ARENA);
    Boss &s = place(b, key, {16, 5});
    b.player(22, 6).run(60);
    int before = b.explorer->health;
    // His health is noted first and then he is put under the boss, so that it comes down on him.
    // happened() must return true, or the boss wouldn't have been struck down at all.
    b.player(int(s.pos.x / TILE), 6);
    CHECK(s.happened(what, s.pos, 100, 0));
    b.run(45);
    CHECK(b.explorer->health == before);
  }
}

TEST_CASE("Whom a boss strikes against a wall is out from under it before it can strike again") {
  // Columns 1 and 30 are the cells beside the walls, so there is one side alone to get out on. He
  // starts in the boss's own column, and exactly one health less shows that he was hurt once in
  // all that time.
  for (int column : {1, 30})
    for (bool runs : {false, true}) { // from it, into the corner
      CAPTURE(runs);
      Bench b(ARENA);
      Boss &s = place(b, "test_sparrer", {column, 5});
      if (runs) b.hold(column == 1 ? "move_left" : "move_right");
      b.player(column, 6).run(runs ? 60 : 90);
      CHECK(b.explorer->health == b.explorer->max_health - 1);
      CHECK(abs(b.explorer->pos.x - s.pos.x) > s.size.x / 2);
    }
}

TEST_CASE("Who stomps on a boss is thrown up before the next one, however fast he taps") {
  Bench b(ARENA);
  Boss &s = place(b, "test_sparrer", {16, 5});
  GameState::abilities.set("stomp", true);
  b.player(20, 6).run(20);
  // With a million health the boss outlives the test, and what is gone from it is the damage of
  // the stomps.
  s.max_hp = s.hp = 1e6;
  b.explorer->jump_to(s.pos - Vec2{0, 80});
  b.hold("move_down");
  // The second is measured in game time, not in steps, because blows hold the game up and 60 steps
  // may come to less.
  for (double from = now.game; now.game < from + 1;) b.press("jump").run(1);
  CHECK(1e6 - s.hp > 7); // twice in that second
  CHECK(1e6 - s.hp < 14);
}

TEST_CASE("A thorned crown counts, whatever the fight says that a touch costs") {
  Bench b(ARENA);
  place(b, "test_sparrer", {1, 5}).crown({"thorned"});
  b.player(1, 6).run(90);
  // Two, although Sparrer's fight() sets contact_damage back to 1 whenever it runs: the thorns
  // have to be counted apart from that field.
  CHECK(b.explorer->health == b.explorer->max_health - 2);
}

TEST_CASE("A boss hurts beside it, not in the air over its shoulder") {
  Bench b(ARENA);
  Boss &s = place(b, "test_sparrer", {16, 5});
  b.player(20, 6).run(20);
  auto touched_at = [&](Vec2 off) {
    b.run(30); // a blow holds everything up for a moment
    // A touch leaves him invulnerable for a while. Cleared beforehand, this is above zero after
    // one step just when the new place has hurt him.
    b.explorer->_invulnerable = 0;
    b.explorer->stand_at(s.pos + off);
    b.run(1);
    return b.explorer->_invulnerable > 0;
  };
  // The boss reaches 20 from its centre each way. {26, -31} is 6 past its side and 11 above its
  // top; {2, -31} is as high, but over its head; {22, -2} is 2 past its side at half its height.
  CHECK(!touched_at({26, -31}));
  CHECK(touched_at({2, -31}));
  CHECK(touched_at({22, -2}));
}

TEST_CASE("Enough blows stagger a boss, and the next strong one is a finisher") {
  Bench b(ARENA);
  Boss &s = place(b, "test_sparrer", {16, 5});
  b.player(20, 6).run(20);
  Impact shot{.at = s.pos, .damage = 1, .charged = true};
  // Six shots make 90 and the seventh 105, so the boss must give way somewhere between the two.
  for (int i = 0; i < 6; i++) s.take_hit(shot);
  CHECK(!s.dazed());
  s.take_hit(shot); // 7 x 15
  // Only his own blow finishes.
  s.take_hit({.at = s.pos, .effect = "slash", .weapon_id = "familiar_blade"});
  // The familiar's slash has left the daze standing; the charged shot after it uses it up.
  CHECK(s.suffers("daze") > 2);
  double before = s.hp;
  s.take_hit(shot);
  double finisher = before - s.hp;
  CHECK(s.suffers("daze") <= .25);
  before = s.hp;
  s.take_hit(shot);
  // The same shot again, now without the daze, is the measure: if it costs 1, the finisher must
  // have cost 2.5.
  CHECK(finisher == doctest::Approx(2.5 * (before - s.hp)));
}

TEST_CASE("Ice holds a boss for a moment, but never for good, and nobody inside it") {
  Bench b(ARENA);
  Boss &s = place(b, "test_sparrer", {16, 5});
  b.player(20, 6).run(20);
  s.max_hp = s.hp = 1e6;
  int held = 0;
  for (int i = 0; i < 20 * 60; i++) {
    // Twenty blasts, one a second, may hold the boss for about 8 seconds in all, so much of the
    // ice has to be shrugged off. The epsilon of .02 allows some .18 either way.
    if (i % 60 == 0) s.take_hit({.at = s.pos, .effect = "freeze"});
    held += s.is_frozen();
    CHECK(s.layer == 4);
    b.run(1);
  }
  CHECK(held / 60. == doctest::Approx(8).epsilon(.02)); // twice in twenty seconds
}

TEST_CASE("Thornmaw shows all its attacks, stays in its room and falls once") {
  Bench b(ARENA);
  Boss &t = place(b, "thornmaw", {20, 5});
  int fell = 0;
  t.defeated.on(*b.level, [&](Vec2) { fell++; });
  std::set<std::string> states;
  for (int i = 0; i < 60 * 60; i++) {
    // He changes ends after four seconds, column 27 at step 0 and column 4 at step 240, so the
    // boss has to deal with him from both sides.
    if (i % 240 == 0) b.player(i % 480 ? 4 : 27, 6).explorer->health = b.explorer->max_health = 50;
    if (i == 60 * 25) t.hp = t.max_hp * .45;
    b.run(1);
    states.insert(t._state.name);
    REQUIRE(Rect{{0, 0}, b.level->level_size}.has(t.pos));
  }
  // The sets must be equal, so a state that fails to come up and one that is new to the fight are
  // both noticed here.
  CHECK(states == std::set<std::string>{"wake", "rest", "tell", "charge", "leap", "spit"});
  // The second blow strikes a boss that is already falling, and must not make it fall twice.
  t._damage(1000);
  t._damage(1000);
  b.run(150);
  CHECK(fell == 0);     // it takes its time
  CHECK(t._flash <= 0); // and is seen falling, not as white as the last blow left it
  b.run(60);
  CHECK(fell == 1);
  CHECK(GameState::flags.has("boss_thornmaw"));
  CHECK(!bosses.first());
}

TEST_CASE("Who left the game in the middle of a fight doesn't wake inside the boss") {
  for (const char *key : {"cave_bear", "warden"}) { // two come at once
    CAPTURE(std::string(key));
    Bench b(ARENA);
    RoomFile room = ring(*row<BossRow>(key)->sheet);
    room.meta["boss"] = key;
    // The boss's mark and the saved position are the same cell, so without some care he would wake
    // right inside it.
    room.grid.set(ring_mark(room).x, ring_mark(room).y, 'Z');
    set_room(room);
    GameState::savestate_pos = ring_mark(room).centre();
    GameState::enter_room(room.id, "savestate");
    b.run(60);
    // Without a boss the loop below would check nothing, and the test would pass for no reason.
    REQUIRE(bosses.first());
    for (Boss *each : bosses) CHECK(abs(player()->pos.x - each->pos.x) > each->size.x / 2 + 60);
  }
}

TEST_CASE("the Warden and the Headsman fight together, whichever way one comes in") {
  for (const char *way : {"door:bastion_post", "door:bastion_intake"}) {
    CAPTURE(std::string(way));
    Started s;
    GameState::enter_room("bastion_cells", way);
    s.app.run(6); // he stays where he came in
    int fight = 0;
    // Who is still in "wake" doesn't count, so both must have begun to fight six steps after he
    // came in.
    for (Boss *each : bosses) fight += !each->in("wake");
    CHECK(fight == 2);
  }
}

TEST_CASE("The Warden's room is won once both jailers have fallen, whichever goes first") {
  for (const char *first : {"The Warden", "The Headsman"}) {
    CAPTURE(first);
    // The first round ends with this flag set, so it is cleared for the second, which checks that
    // one fallen jailer doesn't set it.
    GameState::flags.set("boss_warden", false);
    Bench b(ARENA);
    int won = 0;
    place(b, "warden", {16, 5}).beaten.on(*b.level, [&] { won++; });
    b.player(24, 6).run(10);
    // Strikes down one jailer who isn't dying yet: with true the one named first, with false the
    // other. It returns after the blow, so a call takes one of them. The Headsman isn't placed
    // here; he comes with the Warden.
    auto fell = [&](bool first_one) {
      for (Boss *each : bosses)
        if (!each->dying() && (each->boss_name == first) == first_one) return each->_damage(1e6);
    };
    fell(true);
    b.run(60 * 4);
    CHECK(won == 0);
    CHECK(!GameState::flags.has("boss_warden"));
    fell(false);
    b.run(60 * 4);
    CHECK(won == 1);
    CHECK(GameState::flags.has("boss_warden"));
  }
}

TEST_CASE("Firedamp that bursts beside the Mother Lode splits its crust, which turns every shot before") {
  Bench b(ARENA);
  Boss &m = place(b, "mother_lode", {16, 5});
  b.player(24, 6).run(60);
  // Fires the same shot of 2 and returns what it cost: 0 if the crust turned it, 2 if it went
  // through whole.
  auto struck = [&] {
    double before = m.hp;
    m.take_hit({.at = m.pos + Vec2{-m.direction * 90., 0}, .damage = 2});
    return before - m.hp;
  };
  CHECK(struck() == 0);
  tell_creatures("firedamp", m.pos + Vec2{0, 400}, 60, 2); // too far away
  CHECK(struck() == 0);
  tell_creatures("firedamp", m.pos + Vec2{130, 0}, 60, 2);
  CHECK(struck() == 2);
  b.run(60 * 3);
  tell_creatures("firedamp", m.pos + Vec2{130, 0}, 60, 2); // more of it doesn't hold it for ever
  b.run(60 * 2);
  // Five seconds after the first burst that told, the crust must turn shots again, in spite of the
  // second burst two seconds ago.
  CHECK(struck() == 0);
}
