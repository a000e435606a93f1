// Other hunters: how they fight, and what is won from them. Nobody pays twice, and nobody is lost who stepped aside.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/trades.hpp"
#include "game/activities/vey.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/mods.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/services_menu.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
const std::vector<std::string> HALL{"#                                      #",
  "#                                      #", "#                                      #",
  "#                                      #", "#                                      #",
  "#                                      #", "#                                      #",
  "########################################"};

struct Hall : Bench {
  explicit Hall(const std::vector<std::string> &rows = HALL) : Bench(rows) {
    // They go before anything is counted, as several tests compare the number of pickups or the
    // credits.
    for (Body *b : bodies(Shape::box(3000, 600), {600, 120}, 4)) b->free(); // troves
    god_mode = true;
    player(6, 6).run(60);
    said.clear();
  }
  Duellist &fighter(const char *kind, int x = 16) {
    // The cast is unchecked, so kind must name a duellist. It starts two pixels clear of the
    // floor, whatever its height.
    return static_cast<Duellist &>(*spawn(*level, kind, Cell{x, 6}.foot() - Vec2{0, kind_of(kind)->size.y / 2 + 2}));
  }
  Npc &person(const std::string &name) { return add_person(*level, Cell{8, 6}.centre(), name + ": Yes?"); }
  // Counts the messages that contain the part, so one that repeats it still counts once.
  int heard(const std::string &part) const {
    return int(std::count_if(said.begin(), said.end(), [&](auto &s) { return holds(s, part); }));
  }
  // Returns the first duellist among the enemies, or null. Other creatures in the room are passed
  // over.
  Duellist *there() {
    for (Creature *c : enemy)
      if (auto *d = dynamic_cast<Duellist *>(c)) return d;
    return nullptr;
  }
  // Fells all duellists at once and then waits five steps, in which the win is settled and paid.
  Hall &beat() { // whoever fights
    for (Creature *c : enemy)
      if (dynamic_cast<Duellist *>(c)) c->_damage(1e9);
    return run(5), *this;
  }
};
// Does what a landing does for these tests, without a flight: fields that last for one landing are
// reset first, and then the activities hear of it.
void land() {
  for (const Field &f : fields())
    if (f.flags & LANDING) f.reset();
  tell(&Activity::landed, std::string("verdant"));
}
} // namespace

TEST_CASE("every duellist finds the explorer, stays in the room, shoots, and yields once") {
  for (const char *kind : {"rival", "rival_ashe", "vey_duel", "garrow_spar", "first_warden", "moot_shield",
         "moot_trapper", "moot_blade", "pip_proving"}) {
    CAPTURE(kind);
    Hall h;
    int wins = 0, ends = 0, shots = 0;
    // The test counts for itself how often the win is reported, so a duellist that yields twice
    // would show.
    auto won = [&](bool) { return wins++, std::string("Done."); };
    Ref<Creature> c = bout(
      nullptr, kind, Cell{20, 6}.centre() - Vec2{0, 20}, won, {.greets = "Good morning.", .over = [&] { ends++; }});
    REQUIRE(c);
    for (int i = 0; i < 60 * 25; i++) {
      // After twelve seconds the health is set to .4, so that the rest of the fight shows how it
      // behaves when wounded.
      if (i == 60 * 12) c.get()->hp = .4 * c.get()->max_hp;
      if (i % 200 == 0) fire(*h.level, h.explorer->pos, {400, 0}, {.damage = .01}); // Pip has to see some
      h.run(1);
      // This adds up the shots in the air at each step, so one shot counts many times. It only
      // tells whether there were any.
      shots += int(enemy_shots.size());
      REQUIRE(c);
      // Checked on each step, as a duellist may leave the room and be back by the end.
      REQUIRE(Rect{{}, h.level->level_size}.has(c.get()->pos));
    }
    CHECK(shots > 0);
    CHECK(h.heard("Good morning.") == 1);
    c.get()->_damage(1e9);
    h.run(5);
    CHECK(wins == 1);
    CHECK(ends == 1);
    CHECK(!c);
    CHECK(!enemy_shots.size()); // the winner isn't felled by a late one
  }
}

TEST_CASE("Kestrel Vane waits until they have met, and follows him into no pond") {
  std::vector<std::string> pond = HALL;
  // Two rows go below the old floor, and columns 16 to 23 of it turn to water, between her and the
  // far side.
  pond.push_back("################~~~~~~~~################");
  pond.push_back("########################################");
  pond[7] = "################~~~~~~~~################";
  Hall h(pond);
  Duellist &she = h.fighter("rival", 8);
  REQUIRE(in_liquid(Cell{20, 7}.centre()));
  h.player(38, 6).run(200);
  CHECK(!she.begun);
  // 30 cells apart, she not only holds her fire but stays where she was put.
  CHECK(abs(she.pos.x - Cell{8, 6}.centre().x) < 4);
  h.player(12, 6).run(30);
  CHECK(she.begun);
  Duellist &struck = h.fighter("rival", 2);
  // No step runs between the hit and the check, so it is the hit that starts her and not his
  // coming near.
  struck.take_hit({.at = struck.pos});
  CHECK(struck.begun);
  // The loop below is about the first one alone.
  struck.free();
  for (int i = 0; i < 400; i++) { // she wants to get to him
    // He is put back on each step, so she has a reason to cross for the whole time.
    h.player(38, 6).run(1);
    REQUIRE(!in_liquid(she.feet()));
  }
}

TEST_CASE("Kestrel Vane comes down from over the explorer's head") {
  std::vector<std::string> storeys = HALL;
  // The shelf covers columns 10 to 24, with a wall on its left end, so the way down leads over the
  // right one.
  storeys[4] = "#         ###############              #";
  storeys[3] = storeys[2] = "#         #                            #";
  Hall h(storeys);
  h.player(14, 3);
  Creature &she = *spawn(*h.level, "rival", Cell{18, 3}.centre());
  h.run(60);
  h.player(16, 6).run(600);
  // The shelf is row 4, so 5 * TILE is its underside. Together with the line of sight this means
  // that she is down with him.
  CHECK(she.pos.y > 5 * TILE);
  CHECK(she.line_of_sight(*h.explorer));
}

TEST_CASE("spikes win no bout") {
  std::vector<std::string> pit = HALL;
  pit.back() = "#########^^^^^^^^^^^^^^^^^^^^^^^^^^^^^^#";
  pit.push_back(HALL.back());
  Hall h(pit);
  Duellist &kestrel = h.fighter("rival");
  // In fifteen seconds over the spikes she has to lose health, but never the last of it.
  h.run(900);
  REQUIRE(h.there() == &kestrel);
  CHECK(kestrel.hp < kestrel.max_hp);
}

TEST_CASE("who steps aside is back, however his bout ends") {
  Hall h;
  Npc &garrow = h.person("Old Hunter Garrow");
  int wins = 0;
  Creature *c = bout(&garrow, "garrow_spar", Cell{16, 6}.centre(), [&](bool) { return wins++, std::string(); });
  // The person leaves the scene as soon as the bout starts, so there are never two of him.
  CHECK(!garrow.visible);
  // The fighter vanishes without having been beaten. The person must come back, but the win must
  // not be reported.
  c->free();
  h.run(2);
  CHECK(garrow.visible);
  CHECK(wins == 0);
}

TEST_CASE("a shield and a guard have a way round them") {
  Hall h;
  Duellist &oskar = h.fighter("moot_shield");
  oskar.direction = -1;
  // He faces left, so a shot flying right meets the shield and one flying left strikes his back.
  // The charged one comes from the front as well.
  Impact front{.at = oskar.pos, .velocity = {300, 0}}, back{.at = oskar.pos, .velocity = {-300, 0}}, charged = front;
  charged.charged = true;
  CHECK(oskar._blocks(front));
  CHECK(!oskar._blocks(back));
  CHECK(!oskar._blocks(charged));
  // In this state even a plain shot from the front gets through.
  oskar._state = "open";
  CHECK(!oskar._blocks(front));
  oskar.free();

  Duellist &hakon = h.fighter("moot_blade");
  // The state is set by hand with a second left on it, so the test needn't wait for him to raise
  // his guard.
  hakon._state = "guard", hakon._left = 1;
  double hp = hakon.hp;
  hakon.take_hit({.at = hakon.pos, .velocity = {300, 0}, .damage = 5});
  CHECK(hakon.hp == hp);
  CHECK(enemy_shots.size() == 1); // it comes back
  // The same blow, only charged: it goes through the guard and throws him into his rest.
  hakon.take_hit({.at = hakon.pos, .velocity = {300, 0}, .damage = 5, .charged = true});
  CHECK(hakon.hp < hp);
  CHECK(hakon.in("rest"));
}

TEST_CASE("who loses a bout at the Lodge gets up there, and not at the last checkpoint") {
  Hall h;
  // The hall makes him invulnerable, and then he couldn't lose.
  god_mode = false;
  // The checkpoint has to differ from the lodge, or waking in either would look the same.
  set_checkpoint({80, 80}); // elsewhere
  current_level = "haven_lodge";
  h.fighter("moot_shield");
  h.run(2);
  REQUIRE(player());
  player()->hurt(99, player()->pos - Vec2{20, 0}, false, true);
  CHECK(h.heard("You yield") == 1);
  h.run(240);
  CHECK(current_level == "haven_lodge");
}

TEST_CASE("the champions of the Moot come in their order, one a landing, and the three at once pay once") {
  Hall h;
  Npc &ragna = h.person("Moot-crier Ragna");
  guest_seed = 0;
  hunter_level = 11;
  ragna.talk();
  CHECK(!h.there());
  int64_t had = credits = 0;
  for (auto [level, name, pay] : {std::tuple{12, "Oskar Hale", 500}, {18, "Sefa Wren", 700}, {24, "Hakon Grey", 900}}) {
    CAPTURE(name);
    // One level short, the champion stays away.
    hunter_level = level - 1;
    ragna.talk();
    h.run(2);
    CHECK(!h.there());
    hunter_level = level;
    ragna.talk(); // the refusal has not used up the landing
    h.run(2);
    REQUIRE(h.there());
    CHECK(h.there()->called == name);
    feats.set("moot_clean", true);
    // Taken after the talk and just before the win, so the difference is the prize alone.
    had = credits;
    h.beat();
    CHECK(credits - had == pay);
    ragna.talk();
    h.run(2);
    CHECK(!h.there()); // that was today's
    land();
  }
  CHECK(moot_wins == 3);
  CHECK(mods_owned.has("greywater_edge"));

  hunter_level = 30, pip_proven = true;
  feats.set("grand_moot", true);
  had = credits;
  ragna.talk();
  h.run(2);
  CHECK(enemy.size() == 3);
  // Two of the three are down, and nothing is paid before the last one falls.
  for (int i = 0; i < 2; i++) h.there()->_damage(1e9), h.run(2);
  CHECK(credits == had);
  land(); // he walked out: nothing is won, and it can be called again
  // The last one falls only after the landing, so this win belongs to a bout that is over.
  h.beat();
  CHECK(!grand_moot_won);
  had = credits;
  // She has already been asked on this landing, so another has to come before she calls them
  // again.
  land();
  ragna.talk();
  h.run(2);
  h.beat();
  CHECK(grand_moot_won);
  CHECK(credits - had == 3000);
}

TEST_CASE("a race is won, lost or run from, and a game that was loaded knows nothing of it") {
  const std::vector<std::string> wilds{"                                        ",
    "                                        ", "                                        ",
    "                                        ", "                                        ",
    "   E    E     E     E    E    E   E     ", "########################################"};
  auto race = [&](Hall &h) {
    hunter_level = 10, _race_landing = true;
    // This sets the race up as due, so that the next room entered starts it.
    field("_race_out")->reset(), field("_race_rooms")->set(1);
    h.come_back();
    h.said.clear();
    h.run(60 * 2);
  };
  Hall h(wilds);
  race(h);
  REQUIRE(h.heard("Vey Sallow: ") == 1);
  int64_t had = credits;
  for (Creature *c : enemy) c->_damage(1e9);
  h.run(10);
  CHECK(race_wins == 1);
  // A lower bound, because more than the race may have paid by then.
  CHECK(credits - had >= 200);
  h.come_back();
  // Coming back into the room must not settle the same race a second time.
  CHECK(race_wins + race_losses == 1);

  race(h);
  // Leaving the room while the race is on counts as a loss, which is told and counted once.
  h.come_back(); // he runs
  h.run(120);
  CHECK(race_losses == 1);
  CHECK(h.heard("some way behind you") == 1);

  race(h);
  // With the record of the race gone, leaving must cost nothing: the losses stay at 1.
  field("_race_out")->reset(); // as loading does
  h.come_back();
  CHECK(race_losses == 1);
}

TEST_CASE("who comes to fight stands in the open, also under a low roof") {
  const std::string rock(40, '#');
  // Only rows 3 to 5 are open, so whoever is set down too high would end up in the rock.
  Hall h({rock, rock, rock, "                                        ", "                                        ",
    "   E    E     E     E    E    E   E     ", rock});
  // With five races won it is Vey himself who turns up, and not another race.
  hunter_level = 10, race_wins = 5, _race_landing = true;
  field("_race_out")->reset(), field("_race_rooms")->set(1);
  h.come_back();
  Duellist *vey = h.there();
  REQUIRE(vey);
  CHECK(!h.level->solid_at(vey->pos));
}

TEST_CASE("nobody comes for the explorer where somebody lives, where he runs for his life, or while another is there") {
  const struct {
    const char *room;
    bool comes;
  } ROOMS[] = {{"", true}, {"inside: cave", true}, {"inside: home", false}, {"talk: Brenn: Go on.", false},
    {"boss: thornmaw", false}, {"collapse: 1 1 2", false}, {"enter_cutscene: ice_sleeper", false}};
  for (auto &[room, comes] : ROOMS) {
    CAPTURE(room);
    Bench b(HALL, room);
    // The boss goes before the question, so that its room is refused even when nobody is left in
    // it.
    for (Boss *boss : bosses) boss->free();
    b.run(1);
    CHECK(may_come(*b.level) == comes);
    // The rest asks what stops somebody from coming, which only makes sense in a room that allows
    // it.
    if (!comes) continue;
    start_escape(60, "verdant_gate");
    CHECK(!may_come(*b.level));
    // The escape has to stop forbidding it once it is over, or the last check would pass for the
    // wrong reason.
    end_escape();
    b.run(1);
    CHECK(may_come(*b.level));
    spawn(*b.level, "revenant", b.explorer->pos - Vec2{0, 60});
    CHECK(!may_come(*b.level));
  }
}

TEST_CASE("in a second life nobody comes for the explorer before he has a ship again") {
  Bench b({"#          #", "#          #", "# P        #", "############"});
  // Relics and level are high enough to draw a hunter, so the missing ship is all that keeps them
  // away.
  ng_plus = 1, relics = 33, hunter_level = 12;
  auto hunted = [&b] {
    // They come by chance, so up to twenty rooms are tried. The room itself holds no enemies, and
    // any that is found has come for him.
    for (int room = 0; room < 20 && !enemy.size(); room++) b.come_back();
    return enemy.size() > 0;
  };
  CHECK(!hunted());
  flags.set("has_ship", true);
  CHECK(hunted());
}

TEST_CASE("Kestrel Vane comes once a landing, leaves her purse each time, and signs on after the third") {
  Hall h({"                                        ", "                                        ",
    "                                        ", "                                        ",
    "                                        ", "             E     E     H    E    E   E ",
    "########################################"});
  hunter_level = 4;
  for (int win = 1; win <= 3; win++) {
    // Without this reset she would have had her turn on this landing, and the search below would
    // find nobody.
    field("_rival_landing")->reset();
    for (int room = 0; room < 60 && !h.there(); room++) h.come_back();
    REQUIRE(h.there());
    CHECK(h.there()->called == "Kestrel Vane");
    // Pickups already lying in the room are counted first, so that only what she leaves is
    // measured.
    int lying = int(pickups.size());
    h.beat();
    CHECK(int(pickups.size()) == lying + 3); // two relics and the purse
    CHECK(rival_wins == win);
    // Twenty further rooms on the same landing must not bring her back.
    for (int room = 0; room < 20; room++) h.come_back();
    CHECK(!h.there());
  }
  CHECK(crew_hired.has("kestrel_vane"));
  field("_rival_landing")->reset();
  for (int room = 0; room < 40; room++) h.come_back();
  CHECK(!h.there()); // Corvin Ashe waits for level 10
}

TEST_CASE("Vey settles it once, and then gives a rematch on each landing") {
  Hall h;
  Npc &vey = h.person("Vey Sallow");
  // Until vey_beaten is set, talking leads to no duel.
  vey.talk();
  h.run(2);
  CHECK(!h.there());
  vey_beaten = true;
  for (int i = 1; i <= 3; i++) {
    int64_t had = credits;
    // The feat is set anew for each round, as the purse that is checked below is the one paid with
    // it.
    feats.set("thornwick_equal", true);
    vey.talk();
    h.run(2);
    REQUIRE(h.there());
    CHECK(!vey.visible);
    h.beat();
    CHECK(vey.visible);
    // The purse grows with each rematch: 360, then 420, then 480.
    CHECK(credits - had == 300 + 60 * i);
    vey.talk();
    h.run(2);
    CHECK(!h.there());
    land();
  }
  CHECK(crew_hired.has("vey_sallow"));
  CHECK(crew_loyal.has("vey_sallow"));
}

TEST_CASE("who falls in a bout wins nothing, and may try again on his next landing") {
  Hall h;
  vey_beaten = true;
  for (bool falls : {true, false}) {
    god_mode = false;
    h.person("Vey Sallow").talk();
    h.run(30);
    REQUIRE(h.there());
    int64_t had = credits;
    if (falls) {
      // God mode is off, he has one point left and no protection, so this one blow fells him.
      h.explorer->health = 1;
      h.explorer->_invulnerable = 0;
      h.explorer->hurt(1, h.explorer->pos + Vec2{20, 0});
      h.run(60 * 6);
      // By now he has been brought back in a new room, and what the bench remembers of the old one
      // must be replaced before it is used.
      h.level = level();
      h.explorer = ::player();
      REQUIRE(h.explorer);
      CHECK(h.explorer->health > 0);
      CHECK(!h.there());
      // More time passes, in case the lost bout still reports a win late.
      h.run(60 * 3);
      CHECK(vey_rematches == 0);
      CHECK(credits == had);
      h.person("Vey Sallow").talk();
      CHECK(!h.there()); // not on this one
      // Lets the second pass of the loop have its bout, which he wins.
      land();
    } else {
      h.beat();
      CHECK(vey_rematches == 1);
    }
  }
}

TEST_CASE("Pip is out for ten rooms, hands each haul over once, and gets better") {
  Hall h;
  lodge_stage = 3;
  std::string home;
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    for (auto &[loot, chance] : kind["loot"].items())
      if (home.empty() && begins(loot, "reagent:")) home = first_part(kind("home", "")), bestiary.set(id, 1);
  REQUIRE(!home.empty());
  ServicesMenu &menu = tree.scene->add<ServicesMenu>();
  menu.open(Value::dict({{"id", "haven"}, {"name", "Ines"}, {"services", Value::list({"lodge"})}}));
  auto press = [&](const std::string &text) {
    // A std::function, because a lambda can't call itself by an auto name.
    std::function<bool(Control &)> find = [&](Control &c) {
      // The search ends with the press, as a press may rebuild the very controls that are being
      // walked.
      if (c.text == text && c.press) return c.press(), true;
      for (size_t i = 0; i < c.children().size(); i++)
        if (find(*c.children()[i])) return true;
      return false;
    };
    bool found = find(menu.root);
    h.run(2);
    return found;
  };
  h.run(2);
  REQUIRE(press("Pip's hunts"));
  for (int trip = 1; trip <= 3; trip++) {
    REQUIRE(press("Send to " + home));
    // Nine rooms count. The two moves after them, into the same room and into haven_port, must
    // not, so one is still left.
    for (int i = 0; i < 9; i++) tell(&Activity::moved, std::string("a"), std::string("b"));
    tell(&Activity::moved, std::string("a"), std::string("a"));
    tell(&Activity::moved, std::string("a"), std::string("haven_port"));
    CHECK(pip_trip("left", 0) == 1);
    tell(&Activity::moved, std::string("a"), std::string("b"));
    REQUIRE(pip_spoils.size());
    // The haul is read before it is taken, since afterwards it is no longer there to compare with.
    int64_t had = credits, haul = pip_spoils("credits", 0);
    menu.show("lodge");
    REQUIRE(press("Take the haul"));
    CHECK(credits - had == haul);
    // press() returns false when there is no such button, so this shows that the haul can't be
    // taken twice.
    CHECK(!press("Take the haul"));
    CHECK(pip_trips == trip);
  }
  CHECK(h.heard("rank 2 of 5") == 1);
}

TEST_CASE("a favour goes from hand to hand, and the last one pays") {
  Hall h;
  int64_t had = credits, owned = relics;
  // The order matters: each one wants what the one before has given.
  for (const char *who : {"Ice-Fisher Marit", "Sealer Brann", "Rockwarden Tibb", "Net-mender Pell"}) {
    Npc &n = h.person(who);
    n.talk();
    n.talk(); // has nothing more to give
    // The next person stands on the same spot.
    n.free();
    h.run(1);
  }
  CHECK(trade_done("knot"));
  CHECK(has_traded("Sealer Brann"));
  CHECK(!has_traded("Archivist Kemble"));
  CHECK(credits - had == 600);
  CHECK(relics - owned == 2);
  CHECK(mods_owned.has("pells_knot"));
  // Going back to the first must not start the round again for another prize.
  h.person("Ice-Fisher Marit").talk();
  CHECK(credits - had == 600);
}

TEST_CASE("the First Warden wakes for who has learned everything, once a landing") {
  Hall h;
  const RoomSetting &key = *row<RoomSetting>("warden");
  key.build(*h.level, recs("12 6", 2));
  // The setting has just added the statue, so it is the last child of the level. Anything built in
  // between would break this.
  Node &statue = *h.level->children().back();
  UseSpot *stone = nullptr;
  for (Node *n : statue.children())
    if (auto *s = dynamic_cast<UseSpot *>(n)) stone = s;
  REQUIRE(stone);
  // Used too early, the stone wakes nobody.
  stone->use();
  CHECK(!h.there());
  lodge_stage = LODGE_TOP, spar_wins = SPAR_TOP;
  int64_t had = credits, owned = relics;
  stone->use();
  // The second use finds him already awake and must not bring another.
  stone->use();
  CHECK(enemy.size() == 1);
  h.run(2).run(2);
  h.beat();
  CHECK(credits - had == 2500);
  CHECK(relics - owned == 3);
  CHECK(warden_clean);
  stone->use();
  CHECK(!h.there());
}

TEST_CASE("the Revenant stands clear of rock, and leaves what it counted") {
  std::vector<std::string> cave(10, "##                            ##");
  for (size_t y : {0, 1, 8, 9}) cave[y] = std::string(32, '#');
  Hall h(cave);
  relics = 12, hunter_level = 5;
  // Column 1 lies in the wall, which is two cells thick. From the first step on it has to be out
  // of the rock.
  Creature &c = *spawn(*h.level, "revenant", Cell{1, 5}.centre()); // in the wall
  for (int i = 0; i < 600; i++) {
    h.run(1);
    REQUIRE(!solid(c.pos));
  }
  // After ten seconds it must also have kept near him, not just clear of the walls.
  CHECK(distance(c.pos, h.explorer->pos) < 400);
}

TEST_CASE("the Revenant comes for a hoard, but never where somebody lives") {
  for (bool home : {false, true}) {
    CAPTURE(home);
    Bench b({"##############################", "#                            #", "#                            #",
              "#  P                         #", "##############################"},
      home ? "talk: Ann: Yes?" : "");
    space_location = "verdant", hunter_level = 5, relics = 12, god_mode = true;
    int came = 0;
    for (int visit = 0; visit < 30; visit++) {
      b.come_back();
      // Sightings are added up over thirty visits, so a second coming on the same landing would
      // make 2 and fail.
      for (Creature *c : enemy) came += c->creature_id() == "revenant";
    }
    CHECK(came == !home); // once a landing
  }
}

TEST_CASE("guests at the lodge are those he did a favour, and give once a landing") {
  Hall h;
  auto lodge = [&] {
    // Entering builds the room anew, so guests and gifts are decided again on each call.
    enter_room("haven_lodge", "");
    h.run(60);
    int n = 0;
    for (Npc *p : npcs)
      n += begins(p->own_line, "Sealer Brann") || begins(p->own_line, "Rockwarden Tibb") ||
        begins(p->own_line, "Ice-Fisher Marit");
    return n;
  };
  lodge_stage = 1;
  CHECK(lodge() == 0);
  // Four hands make the whole chain, so all three that are counted have had their favour, but only
  // two of them come at a time.
  trades.set("knot", 4);
  CHECK(lodge() == 2);
  size_t gifts = pickups.size();
  CHECK(gifts >= 2);
  CHECK(lodge() == 2);
  // On the second visit the guests are there again, but their two gifts are not.
  CHECK(pickups.size() == gifts - 2);
}
} // namespace GameState
