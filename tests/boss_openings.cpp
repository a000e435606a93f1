// What opens bosses, and what doesn't.
#include "game/fx/float_text.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/surge.hpp"
#include "game/side/bosses/ring.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/shots/kinds.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>
#include <ranges>

namespace {
// The boss is a node of this level, held by reference. A test mustn't call come_back here, which
// makes the level anew and would leave the reference behind.
struct Duel : Bench { // awake, in a plain room with the machine that it asks for
  Boss &boss;
  explicit Duel(const char *key) : Duel(key, ring(*row<BossRow>(key)->sheet)) {}
  Duel(const char *key, const RoomFile &room)
    : Bench(room), boss(static_cast<Boss &>(level->add(make_boss(key, ring_mark(room).centre())))) {
    // Five cells to the left of where the boss begins. His 500 health let him outlast a long fight
    // that he doesn't fight back in.
    player(ring_mark(room).x - 5, ring_mark(room).y).run(10);
    explorer->health = explorer->max_health = 500;
  }
  // Goes straight to take_hit at the middle of the body, with no shot that could miss or meet a
  // head first. So 1 is a plain blow, 2 one on a boss that lies open, and 0 one that was turned.
  double struck(Impact hit = {}) { // what a blow of one costs it
    double before = boss.hp;
    hit.at = boss.pos, hit.damage = 1;
    boss.take_hit(hit);
    return before - boss.hp;
  }
  // Stops at the very step on which the state begins, so a test can go on from its start. If secs
  // run out first the answer is false; 20 of them are 1200 steps.
  bool comes_to(const char *state, double secs) {
    for (int i = 0; i < 60 * secs && !boss.in(state); i++) run(1);
    return boss.in(state);
  }
};
} // namespace

TEST_CASE("What a blow takes from a great one rises as a number and feeds his fury, whoever decides what it takes") {
  for (const char *key : {"slagjaw", "sunmaw", "mother_lode", "first_director", "keystone_engine", "tun"}) {
    Duel d(key);
    INFO(key);
    GameState::hunter_level = GameState::SURGE_LEVEL, GameState::_fury = 0;
    double took = 0;
    // One blow a second, at most twenty, until one costs it something.
    for (int i = 0; i < 20 && took <= 0; i++) d.run(60), took = d.struck({.charged = true}); // not all lie open at once
    REQUIRE(took > 0);
    CHECK(GameState::_fury > 0);
    // The number is seen in the next picture, so one step has to be drawn before it is looked for.
    d.run(1);
    bool told = false;
    // Written by the game's own function, so the test needn't know how it rounds.
    for (const Drawn &one : d.app.drawn()) told |= one.text == damage_text(took);
    CHECK(told);
  }
}

TEST_CASE("The machine of its room lays a boss open, wherever it is in its fight") {
  const struct {
    const char *boss, *machine, *state;
  } all[] = {{"lampmoth", "glim", "dazzled"}, {"black_cob", "withy", "flat"}, {"anvil_toad", "hammers", "stunned"},
    {"bull_seal", "horns", "deaf"}, {"old_snout", "grain", "buried"}, {"lantern_fish", "buoys", "stunned"},
    {"pyre_rook", "bale", "tumble"}};
  for (auto &[key, machine, state] : all) {
    Duel d(key);
    INFO(key);
    // Measured before the machine is used, as what a blow takes from it while it is closed.
    double plain = d.struck();
    Machine *m = machines_of(machine, d.boss.pos)[0];
    for (int i = 0; i < 60 * 8 && !d.boss.in(state); i++) {
      // Put back in the machine's reach before each step, because it walks on with its fight. The
      // machine is used once, after a second, and has the other seven to take effect.
      d.boss.pos.x = m->heart(d.boss.pos).x;
      if (i == 60) m->use();
      d.run(1);
    }
    CHECK(d.boss.in(state));
    CHECK(d.struck() == doctest::Approx(2 * plain));
  }
}

TEST_CASE("A boss that lies open out of the picture is pointed out at that edge of it") {
  Duel d("tusker");
  double wide = d.level->level_size.x;
  for (bool left : {true, false}) {
    // He stands at one end of the room and the boss at the other, so that it is out of the
    // picture, which is checked before anything is counted.
    d.explorer->jump_to({left ? wide - 60 : 60, d.explorer->pos.y});
    d.run(120);
    d.boss.pos.x = left ? 80 : wide - 80;
    auto points = [&](const char *state) {
      d.boss._set_state(state, 2);
      d.run(1);
      REQUIRE_FALSE(camera()->seen().has(d.boss.pos));
      // Counts what is drawn in the mark's colour within 160 pixels of the edge on the boss's
      // side. In "hump" it isn't open and there may be none; in "stunned" there must be.
      return std::ranges::count_if(d.app.drawn(), [&](const Drawn &one) {
        return one.color == Color("#fff4a0") && (left ? one.bounds.right() < 160 : one.bounds.x > VIEW.x - 160);
      });
    };
    CHECK(points("hump") == 0);
    CHECK(points("stunned") > 0);
  }
}

TEST_CASE("Who was staggered in a leap sends out no waves when it wakes") {
  for (auto [key, state] : {std::pair{"anvil_toad", "leap"}, {"heartclot", "hop"}, {"ummar", "plunge"}}) {
    Duel d(key);
    INFO(key);
    REQUIRE(d.comes_to(state, 60));
    // The state can begin while it is still on the ground. This waits up to a second for it to
    // take off, so that the daze catches it in the air.
    for (int i = 0; i < 60 && d.boss.on_floor; i++) d.run(1);
    d.boss.daze(1.5);
    while (d.boss.held()) d.run(1);
    // Counted at the step on which it is free again. A landing that was only put off would send
    // its waves in the next two, while older shots may well end in them.
    size_t before = enemy_shots.size();
    d.run(2);
    CHECK(d.boss.on_floor);
    CHECK(enemy_shots.size() <= before);
  }
}

TEST_CASE("Who stays close beside a boss isn't only bitten: it does all that it can") {
  const struct {
    const char *boss, *state;
    // How many seconds it has to come to this state. A boss that did nothing but bite at close
    // range would let them pass.
    double within;
  } all[] = {{"wolverine", "cling", 20}, {"cave_bear", "roaring", 14}, {"tun", "gulp", 9}, {"caddis", "pull", 9},
    {"emperor", "dart", 12}, {"beadback", "bask", 16}, {"windskate", "lift", 30}};
  for (auto &[key, state, within] : all) {
    Duel d(key);
    INFO(key);
    for (int i = 0; i < 60 * within && !d.boss.in(state); i++) {
      // He goes to the side with more of the arena, so that the wall doesn't take the place 125
      // pixels from its middle.
      double side = d.boss.pos.x < d.boss.arena.middle() ? 1 : -1;
      if (i % 30 == 0) d.explorer->jump_to({d.boss.pos.x + 125 * side, d.explorer->pos.y});
      // He is never to die or be sent back, however often he is bitten.
      d.explorer->health = 500;
      d.run(1);
    }
    CHECK(d.boss.in(state));
  }
}

TEST_CASE("A boss attacks now and then, however often its room lays it open") {
  for (const char *key : {"lampmoth", "black_cob", "bull_seal", "old_snout", "lantern_fish", "pyre_rook", "old_kite"}) {
    Duel d(key);
    INFO(key);
    int attacks = 0;
    bool told = false;
    for (int i = 0; i < 60 * 30; i++) {
      // Three times a second each machine that rests is set going again, which is more than a
      // player could do.
      if (i % 20 == 0)
        for (Machine *m : machines)
          if (!m->works()) m->use();
      // Kept at full health, so what its machines take can't end the fight or bring on a later
      // part of it.
      d.boss.hp = d.boss.max_hp;
      d.run(1);
      bool tells = d.boss._tell_k() > 0;
      // Counts beginnings and not steps: a tell that lasts for 40 steps is one attack. Three in
      // half a minute are the least.
      attacks += tells && !told, told = tells;
    }
    CHECK(attacks >= 3);
  }
}

TEST_CASE("The Slagbelly is knocked from under a hammer also while it is dazed or frozen") {
  for (bool frozen : {false, true}) {
    Duel d("anvil_toad");
    Machine *hammer = machines_of("hammers", d.boss.pos)[0];
    // Ten pixels beside the middle of the hammer, which falls by itself here. The daze or frost is
    // as long as the wait, so the blow has to find it still held.
    d.boss.pos.x = hammer->heart({}).x + 10;
    frozen ? d.boss.freeze(8) : d.boss.daze(8);
    for (int i = 0; i < 60 * 8 && !d.boss.in("stunned"); i++) d.run(1);
    CHECK(d.boss.in("stunned"));
    d.run(120);
    // Two seconds later its middle must be above the floor, and not pressed into it.
    CHECK(d.boss.pos.y < d.boss.arena.floor);
  }
}

TEST_CASE("Nobody sits out the Slagbelly's fight on the frame of a hammer") {
  Started s;
  for (const char *room : {"clinker_landing", "clinker_forge"}) {
    s.enter(room);
    bool carries = false;
    // Boards to stand on belong to a machine when that is their parent. The landing has such ones,
    // which shows that the search works; the forge must have none.
    for (Body *boards : drop_through) carries |= bool(as<Machine>(boards->parent()));
    // A std::string on one side, so that letters are compared and not addresses.
    CHECK(carries == (room == std::string("clinker_landing")));
  }
}

TEST_CASE(
  "A shot from the ground strikes where it was aimed: lamps, heads and wings outside the body, hearts inside it") {
  const struct {
    const char *boss, *state;
    Vec2 at; // forward and down from its middle
    // How many times a blow of one counts there: once for a lamp or head, twice for a heart or a
    // boss that lies open.
    double counts;
  } all[] = {{"shuck", "wake", {68, -34}, 1}, {"thresher", "turn", {58, -70}, 1},
    {"razer_sentinel", "wake", {0, -71}, 1}, {"otter_king", "wake", {54, -12}, 2}, {"undertow", "lure", {-12, -39}, 2},
    {"the_mantle", "feed", {0, 6}, 2}, {"hraesvelg", "grounded", {-88, -8}, 2}, {"bull_seal", "sit", {76, -14}, 1},
    {"captain_vask", "crew", {82, -28}, 1}, {"hornbeam", "lift", {84, -6}, 1}, {"kelpie", "dazed", {78, -46}, 2}};
  for (auto &[key, state, place, counts] : all) {
    Duel d(key);
    INFO(key);
    d.run(60);
    d.boss._set_state(state, 9);
    d.run(60);
    for (const char *effect : {"", "slash"}) { // a cut strikes head and body at once, and counts once
      Vec2 from = d.explorer->pos, to = d.boss.at(place.x, place.y), way = unit(to - from);
      // The plain shot starts 14 pixels from him and flies the whole way, as a player's would. The
      // cut starts 10 pixels short of the mark.
      double before = d.boss.hp, gap = *effect ? distance(from, to) - 10 : 14;
      // The cut lives .15 seconds at 60 a second, so it moves 9 pixels and stays about at the
      // mark, where its radius of 24 reaches the body too.
      ShotSpec s{.weapon_id = "blaster", .damage = 1, .lifetime = *effect ? .15 : 1, .effect = effect};
      if (*effect) s.radius = 24, s.swing = 0;
      fire(*d.level, from + way * gap, way * (*effect ? 60. : 900), s);
      d.run(40);
      // Some take more or less from a blade than from a plain shot, so that factor is counted in
      // before the two are compared.
      CHECK(before - d.boss.hp == doctest::Approx(counts * GameState::element_mult(key, *effect ? "blade" : "")));
    }
  }
}

TEST_CASE("A boss's head is the boss: who cuts it from above bounces off, and what lingers there strikes on") {
  Duel d("kelpie");
  GameState::ground_weapons = Value::list({"blaster", "sword"});
  d.run(60);
  d.boss._set_state("dazed", 9);
  d.run(60);
  Vec2 head = d.boss.at(78, -46);
  double before = d.boss.hp;
  // It doesn't move, goes on after a hit and may strike again after .3 seconds, so in its one
  // second it gets several blows in. If the head took one blow only, the loss would be too small.
  fire(*d.level, head, {}, {.lifetime = 1, .pierce = true, .rehit = .3});
  d.run(70);
  CHECK(before - d.boss.hp > 4);
  d.explorer->jump_to(head - Vec2{0, 45});
  // Down and special together, 45 pixels above the head, are a cut downwards. A speed below 0 is
  // upwards, so he was thrown back.
  d.hold("move_down").run(1).press("special").run(6);
  CHECK(d.explorer->velocity.y < 0);
}

TEST_CASE("Where the Hoodoo stood before it fell, a shot flies on") {
  Duel d("hoodoo");
  for (auto [state, struck] : {std::pair{"totter", true}, {"fallen", false}}) {
    INFO(state);
    REQUIRE(d.comes_to(state, 30));
    d.run(20);
    // Well above its middle, at a height that its body fills while it totters and leaves free once
    // it lies.
    Vec2 from = d.boss.pos - Vec2{120, .35 * d.boss.size.y};
    // Takes the function that fires, so that a plain shot and a charge go the same way with the
    // same spec.
    auto hurts = [&](auto fly) {
      double before = d.boss.hp;
      fly(*d.level, from, Vec2{900, 0}, ShotSpec{.weapon_id = "blaster", .lifetime = 1});
      d.run(20);
      return d.boss.hp < before;
    };
    CHECK(hurts(fire<Shot>) == struck);
    CHECK(hurts(fire<SeamCharge>) == struck);
  }
}

TEST_CASE("Level shots of cold choke the Gate Engine's vents one after the other; others fly over them") {
  Duel d("keystone_engine");
  Vec2 from = d.explorer->pos - Vec2{160, 0};
  // The rows build on each other in one fight. After the plain shot a blow still takes .12; the
  // first cold one brings it to 1, and the next two to 1.5 and 2.
  for (auto [effect, share] : {std::pair{"", .12}, {"freeze", 1.}, {"freeze", 1.5}, {"freeze", 2.}}) {
    fire(*d.level, from, {600, 0}, {.lifetime = 2, .effect = effect});
    d.run(80);
    CHECK(d.struck() == doctest::Approx(share));
  }
}

TEST_CASE("Who lies in wait below the ground turns plain shots, but no charged ones") {
  for (const char *key : {"doodlebug", "conger"}) {
    Duel d(key);
    INFO(key);
    CHECK(d.struck() == 0);
    CHECK(d.struck({.charged = true}) > 0);
  }
}

TEST_CASE("Who is stopped in the air comes down") {
  for (auto [key, state] : {std::pair{"otter_king", "burst"}, {"pyre_rook", "tumble"}, {"drinker", "airborne"}}) {
    Duel d(key);
    INFO(key);
    d.run(180);
    // Set in the air by hand, in a state with nine seconds left that would keep it up. The daze
    // lasts 144 steps and the check comes after 120, so it must have come down while it was dazed.
    d.boss.pos.y = d.boss.arena.floor - 200;
    d.boss._set_state(state, 9);
    d.boss.daze(2.4);
    d.run(120);
    CHECK(d.boss.pos.y > d.boss.arena.floor - 80);
  }
  Duel d("thornmaw"); // also for good
  d.run(60);
  d.boss.pos.y = d.boss.arena.floor - 200;
  d.run(2);
  // A boss that dies while its gravity is off has to get it back, or it would hang there.
  d.boss.uses_gravity = false; // on wings or at a wall
  d.boss._damage(1000);
  d.run(90);
  CHECK(d.boss.pos.y > d.boss.arena.floor - 50);
  Duel hops("the_balance");
  hops.struck(), hops.boss.hp = 90;
  // From its middle to the ground under it, so a boss that stands still has some height too; less
  // than 70 means that it lies on the ground.
  auto high = [&] { return floor_y(hops.boss.pos, 600, 0) - hops.boss.pos.y; };
  for (int i = 0; i < 6000 && high() < 110; i++) hops.run(1);
  REQUIRE(high() >= 110);
  hops.boss._damage(1000);
  hops.run(120);
  CHECK(high() < 70);
}

TEST_CASE("No mark is left where a boss that was stopped in its leap would have come down") {
  for (const char *key : {"thornmaw", "ummar", "headsman"}) {
    Duel d(key);
    INFO(key);
    // Waits for a mark while the boss is in the air, so it belongs to this leap and not to
    // something it does from the ground.
    for (int i = 0; i < 3000 && (d.boss.marks.empty() || d.boss.on_floor); i++) d.run(1);
    REQUIRE(!d.boss.marks.empty());
    d.boss.daze(1.4);
    d.run(70);
    CHECK(d.boss.dazed());
    // The 70 steps end before the 1.4 seconds of daze do. By then no mark may still be waiting for
    // its blow, and one whose t has reached wait is over.
    for (const Mark &m : d.boss.marks) CHECK(m.t >= m.wait);
  }
}

TEST_CASE("Who stands at a boss that lies open or is staggered isn't hurt by it, and can get away as it gets up") {
  // An empty state stands for a daze instead of an opening of its own.
  for (auto [key, state] : {std::pair{"auditor", "stuck"}, {"comb_queen", "stuck"}, {"pyre_rook", "flounder"},
         {"hraesvelg", "grounded"}, {"pangolith", "dizzy"}, {"beadback", "bask"}, {"mire_hag", "scorched"},
         {"old_snout", "buried"}, {"fusee_chain", "slack"}, {"sinmara", "kneel"}, {"wallbreaker", "stuck"},
         {"elflock", "dizzy"}, {"skoll", "reel"}, {"drumgut", "retch"}, {"captain_vask", "vent"}, {"tusker", "stunned"},
         {"wrackmaw", "stuck"}, {"rainmason", "stoop"}, {"hill_horse", "winded"}, {"erlstag", "stuck"},
         {"kelpie", "dazed"}, {"cave_bear", ""}, {"hornbeam", ""}}) {
    Duel d(key);
    INFO(key);
    d.run(60);
    *state ? d.boss._set_state(state, 1) : d.boss.daze(1);
    d.run(1);
    // Without this an earlier touch could still be guarding him, and the boss would seem harmless
    // when it isn't.
    d.explorer->health = 500, d.explorer->_invulnerable = 0;
    // Counts only the steps on which it neither lies open nor is dazed, so he stands in it for the
    // whole opening and 25 steps after it.
    for (int late = 0; late < 25; late += !d.boss.in(state) && !d.boss.dazed())
      d.explorer->stand_at(d.boss.pos), d.run(1);
    CHECK(d.explorer->health == 500);
    // The other half of the proof: within five seconds the same place must hurt, or the check
    // before would also pass for a boss that never hurts anyone.
    for (int i = 0; i < 60 * 5 && d.explorer->health == 500; i++) d.explorer->stand_at(d.boss.pos), d.run(1);
    CHECK(d.explorer->health < 500);
  }
}

TEST_CASE("Who stands before a boss that was staggered in the middle of a charge isn't run over as it wakes") {
  for (const char *key : {"thornmaw", "drumgut", "mother_lode"}) {
    Duel d(key);
    INFO(key);
    d.run(60);
    d.boss._set_state("charge", 2);
    d.run(5);
    d.boss.daze(1);
    // On the side it was charging to, 40 pixels before the edge of its body.
    Vec2 before{d.boss.direction * (d.boss.size.x / 2 + 40), 0};
    // He is set there again and again until the daze is nearly over, then left standing. Had the
    // charge gone on, it would run into him within the 40 steps.
    for (; d.boss.dazed(); d.run(1))
      if (d.boss.suffers("daze") > .1) d.explorer->stand_at(d.boss.pos + before), d.explorer->_invulnerable = 0;
    d.explorer->health = 500;
    d.run(40);
    CHECK(d.explorer->health == 500);
  }
}

TEST_CASE("Whom a gong brought down can be shot past it while it rings") {
  Duel d("ummar");
  REQUIRE(d.comes_to("idle", 20));
  // Reckoned from the arena's corner. The boss is put 72 pixels further left, behind the gong as
  // seen from the shot.
  Vec2 gong{d.boss.arena.left + 144, d.boss.arena.floor - 36};
  auto shoot = [&] {
    d.boss.pos.x = d.boss.arena.left + 72;
    // It flies 15 pixels a step: four steps to the gong and about nine to the boss, within the 15
    // that are run. The first one ends at the gong and stuns the boss; the second must get past.
    fire(*d.level, gong + Vec2{60, 0}, {-900, 0}, {.weapon_id = "blaster", .damage = 1, .lifetime = 1});
    double before = d.boss.hp;
    d.run(15);
    return before - d.boss.hp;
  };
  CHECK(shoot() == 0);
  CHECK(d.boss.in("stunned"));
  CHECK(shoot() > 0);
}

TEST_CASE("Number Nine turns round at the end of its field, also for who keeps close behind it") {
  Duel d("thresher");
  for (int i = 0; i < 60 * 30 && !d.boss.in("turn"); i++) {
    // Kept 120 pixels behind its back on every step, so if it turned towards him alone it would
    // never find the end of the field.
    d.explorer->jump_to({d.boss.pos.x - 120 * d.boss.direction, d.explorer->pos.y});
    d.run(1);
  }
  CHECK(d.boss.in("turn"));
}

TEST_CASE("The Leat King is soft out of the water, so it lets the water back in") {
  Duel d("otter_king");
  Machine *pool = machines_of("sluice", {})[0];
  // Taken on dry ground at the start, as the measure for the blows in the water and after it.
  double dry = d.struck();
  // The loss of more than half its health is what empties the pool here, which the next line makes
  // sure of.
  d.boss._damage(.6 * d.boss.max_hp);
  REQUIRE(!pool->works());
  CHECK(d.comes_to("gnaw", 20));
  d.run(60 * 5);
  CHECK(pool->works());
  while (d.boss.in("dive", "under")) d.run(1);
  // Once the water is back and it has come up again, a blow takes half as much; in "under" it
  // takes nothing at all.
  CHECK(dry == doctest::Approx(2 * d.struck()));
  d.boss._set_state("under", 9);
  CHECK(d.struck() == 0);
  // Draining the pool from above brings it back to the full loss, even though it was down there.
  pool->use(); // from over its head
  d.run(60 * 3);
  CHECK(d.struck() == doctest::Approx(dry));
}

TEST_CASE("The Hobman comes undone once for each quarter that it has lost, also when one blow took two") {
  Duel d("hobman");
  // .55 goes past a quarter and a half in one blow, so two undoings are owed, and they have to
  // come one after the other.
  d.boss._damage(.55 * d.boss.max_hp);
  int times = 0;
  // The was before the range lives through the whole loop, so a stretch of "unravel" counts once,
  // at its first step.
  for (bool was = false; int i : std::views::iota(0, 60 * 10)) {
    bool undone = d.boss.in("unravel");
    times += undone && !was, was = undone;
    if (i % 30 == 0 && d.boss.in("gone")) CHECK(!d.boss.reachable());
    d.run(1);
  }
  CHECK(times == 2);
}

TEST_CASE("The Caddis' case takes most of each blow until it breaks, and the next one is weaker") {
  Duel d("caddis");
  auto blows = [&] { // until it is bare
    int n = 0;
    // The 99 end the loop if the case never breaks.
    while (!d.boss.in("frantic") && n < 99) {
      CHECK(d.struck() < .5);
      // Healed after each blow, so that the case wears out and not the Caddis.
      n++, d.boss.hp = d.boss.max_hp;
    }
    return n;
  };
  int first = blows();
  CHECK(d.struck() >= 1);
  // It has to make the new case before it can be tried. That one must break after fewer blows.
  CHECK(d.comes_to("build", 8));
  CHECK(d.comes_to("haul", 8));
  CHECK(blows() < first);
}

TEST_CASE("Shots pass through the Glasswing until light falls on it") {
  Duel d("glasswing");
  CHECK(d.struck() == 0);
  // Moved into the light itself instead of waiting for it to fly there.
  d.boss.pos = machines_of("beam", d.boss.pos)[0]->heart(d.boss.pos);
  d.run(20);
  CHECK(d.boss.in("dazzled"));
  CHECK(d.struck() == 1);
}

TEST_CASE("The Waxwork takes four times as much beside a flame, and puts it out") {
  Duel d("waxwork");
  machines_of("candles", d.boss.pos)[0]->use();
  d.run(60);
  // Measured before it reaches for a flame; beside one the same blow has to take four times this.
  double cold = d.struck();
  REQUIRE(d.comes_to("reach", 20));
  d.run(30);
  CHECK(d.struck() == doctest::Approx(4 * cold));
  d.run(20);
  // Fifty steps after the reach began, no candle within 100 pixels may still be burning.
  CHECK(!working("candles", d.boss.pos, 100));
}

TEST_CASE("The Sounder attacks whom it hears, and not who stands still on firm ground") {
  Duel d("sounder");
  // On the ring's ground but far over to the left, with half a second to come to rest, so no step
  // of his is heard at first.
  d.player(2, ring_mark(d.level->file).y).run(30);
  // Leaving "hunt" is what counts as an attack. It gives up after secs.
  auto attacks = [&](double secs) {
    for (int i = 0; i < 60 * secs && d.boss.in("hunt"); i++) d.run(1);
    return !d.boss.in("hunt");
  };
  CHECK(!attacks(5));
  // Ten steps on foot are the only thing that changes between the two checks.
  d.hold("move_right").run(10).release("move_right");
  CHECK(attacks(3));
}

TEST_CASE("The Mere Lurker's last leap before the frost ends on the ice, where it lies until the lake opens") {
  Duel d("pike");
  REQUIRE(d.comes_to("stranded", 20));
  CHECK(d.struck() == 2);
  machines_of("frostlake", {})[0]->use();
  d.run(3);
  CHECK(!d.boss.in("stranded"));
}

TEST_CASE("The view takes in a boss that keeps aside, and the explorer") {
  Duel d("rimecaller");
  for (double side : {-380., 380.}) {
    for (int i = 0; i < 120; i++) {
      // Held in place on each step, so the view has to open to a boss far aside and above, first
      // on the left and then on the right.
      d.boss.pos = d.explorer->pos + Vec2{side, -100};
      d.run(1);
    }
    // Goes to its aim at once, so the check is about where the view wants to be and not about how
    // fast it gets there.
    camera()->snap();
    CHECK(camera()->seen().grow(-20).has(d.boss.pos));
    CHECK(camera()->seen().grow(-60).has(d.explorer->pos));
  }
}

TEST_CASE("Whoever has a wall behind him runs off from it, and stops at one before him") {
  for (auto [key, runs] : {std::pair{"hill_horse", "gallop"}, {"hornbeam", "charge"}, {"picket_walker", "stride"}})
    for (int way : {-1, 1}) {
      CAPTURE(key);
      CAPTURE(way);
      Duel d(key);
      d.run(60);
      // Four pixels from the right wall. Running left it has the wall behind it and must still be
      // running after 20 steps; running right it must have stopped.
      d.boss.pos.x = d.boss.arena.right - d.boss.size.x / 2 - 4;
      d.boss.direction = way;
      d.boss._set_state(runs, 9);
      d.run(20);
      CHECK(d.boss.in(runs) == (way < 0));
    }
}

namespace {
// Waits up to half a minute, step by step, for a part with a layer, further from the middle than
// asked, while the boss can be reached and the explorer would fit 80 pixels above it. Gives null
// if none comes. The part belongs to the boss and moves on with it.
HitPart *far_part(Duel &d, double far) { // once it shows one so far from its middle, with room over it
  for (int i = 0; i < 60 * 30; i++) {
    d.run(1);
    for (Node *n : d.boss.children())
      if (auto *p = as<HitPart>(n); p && p->layer && d.boss.reachable() && distance(p->world_pos(), d.boss.pos) > far &&
          d.explorer->fits({}, p->world_pos() - Vec2{0, 80}))
        return p;
  }
  return nullptr;
}
} // namespace

TEST_CASE("The Liquidator goes to where its sweep begins above whoever it hangs over") {
  Duel d("liquidator");
  REQUIRE(d.comes_to("sweep_tell", 120));
  // Right under it at the start of its tell, without the guard of an earlier touch. The 20 steps
  // cover its way to the side, before the sweep itself.
  d.explorer->jump_to({d.boss.pos.x, d.explorer->pos.y});
  d.explorer->_invulnerable = 0;
  int before = d.explorer->health;
  d.run(20);
  CHECK(d.explorer->health == before);
}

TEST_CASE("A blast at a wyrm's tail costs it as much as one at its head, and one beside it nothing") {
  Duel d("frost_wyrm");
  HitPart *tail = far_part(d, 120);
  REQUIRE(tail);
  auto blast = [&](Vec2 at) {
    double before = d.boss.hp;
    // A blast of radius 20 that costs one. At the tail it must reach the boss through the part
    // there, and count once as it does at the middle.
    tell_creatures("seam", at, 20, 1);
    return before - d.boss.hp;
  };
  double head = blast(d.boss.pos);
  CHECK(head > 0);
  CHECK(blast(tail->world_pos()) == doctest::Approx(head));
  CHECK(blast(d.boss.pos + Vec2{900, 0}) == 0);
}

TEST_CASE("Who stomps on a boss's head or tail, or surges beside it, strikes the boss") {
  for (auto [key, far] : {std::pair{"frost_wyrm", 120}, {"caddis", 95}, {"hoodoo", 120}, {"governor", 90}})
    for (bool surges : {false, true}) {
      Duel d(key);
      INFO(key);
      HitPart *part = far_part(d, far);
      REQUIRE(part);
      Vec2 at = part->world_pos();
      double before = d.boss.hp;
      if (surges) {
        // Given as his own, the surge finds the part. The same circle without that finds nothing,
        // since the body itself is too far away.
        CHECK(strike(Shape::circle(20), at, {.creature = 1, .mine = true}) == 1);
        CHECK(strike(Shape::circle(20), at, {.creature = 1}) == 0); // a room's hazards need its body
      } else {
        // Standing so close would hurt him, and what is tried here is the stomp.
        GameState::god_mode = true;
        // Half the part's height and 20 pixels above its middle, so that he begins clear of it and
        // falls onto it.
        d.explorer->jump_to(at - Vec2{0, part->shapes[0].bounds().h / 2 + 20});
        static_cast<Explorer *>(d.explorer)->start_stomp();
      }
      d.run(15);
      CHECK(d.boss.hp < before);
    }
}

TEST_CASE("An undertow leaves a boss where it is rooted") {
  Duel d("keystone_engine");
  GameState::hunter_level = 40, GameState::_fury = 1, GameState::ground_weapons = Value::list({"blaster"});
  d.run(60);
  Vec2 hangs = d.boss.pos;
  // To the left of it and lower, facing it, so that the undertow would draw it towards him if it
  // could be moved.
  d.explorer->jump_to(hangs + Vec2{-160, 90});
  d.explorer->facing = 1;
  for (const char *key : {"move_left", "move_up", "move_right", "fire"}) d.press(key);
  REQUIRE(d.explorer->_cast_id == "undertow");
  d.run(90);
  // Compared exactly: not even a part of a pixel is allowed.
  CHECK(d.boss.pos == hangs);
}
