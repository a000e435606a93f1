/*
 * Sets the shared values in GameState by hand, calls one service and reads back the numbers and
 * the lines spoken, for the rules on levels, fury, arts, honours, boons, vows, finds and titles.
 * Each case begins with a Started, whose `said` gathers those lines, and counts on a fresh game
 * such as level 1. Some news is spoken only after the app has run, so `run` or `steps` must come
 * before such a check.
 */
#include "game/activities/garrow.hpp"
#include "game/services/arts.hpp"
#include "game/services/attunements.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/boons.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/services/vows.hpp"
#include "game/side/player/explorer.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

namespace {
// Joins `players` without needing a scene, so that services have somebody to reward, and counts
// the calls to level_up.
struct Hero : Explorer {
  int levels = 0;
  Hero() { players.join(*this); }
  void level_up() override { levels++; }
};
// Matches a part of any line so far, whatever the order; a case that must tell old news from new
// has to clear `said` first.
bool heard(Started &s, const std::string &part) {
  return std::any_of(s.said.begin(), s.said.end(), [&](auto &text) { return holds(text, part); });
}
} // namespace

namespace GameState {
TEST_CASE("one award may bring many levels, and all that they bring") {
  Started s;
  Hero hero;
  int64_t all = 0;
  // xp_to_next takes no level, so the level itself is walked from 1 to 8 for the sum and then set
  // back. The 3 added below must be left over at level 9.
  for (; hunter_level < 9; hunter_level++) all += xp_to_next();
  hunter_level = 1;
  gain_xp(all + 3);
  CHECK(hunter_level == 9);
  CHECK(hunter_xp == 3);
  CHECK(relics == 0);
  // Eight levels in one award call level_up once, not eight times.
  CHECK(hero.levels == 1);
  CHECK(boon_offer.size() == 3);
  for (const char *news : {"A new surge art: Stormcall", "A hunter's art: Crescent. Down, Forward, then fire",
         "Bronze rank", "A boon to choose: three on offer", "Hunter level 9: fully mended, and a point to attune"}) {
    CAPTURE(news);
    CHECK(heard(s, news));
  }

  // Level 1 gives no point, so one level above the total has earned every attunement point, and
  // the next level pays a relic and an honour instead.
  hunter_level = attune_total() + 1; // all that could be learnt is
  gain_xp(xp_to_next());
  CHECK(relics == 1);
  CHECK(heard(s, "a Razer relic and an honour"));
}

TEST_CASE("a night's rest doubles what is learnt until it is used up") {
  Started s;
  struct Case {
    int rested, award, gained, left;
    bool told;
  };
  // Rest is used point for point: 5 rested and 8 awarded give 8 + 5 = 13, while 20 rested give 16
  // and keep 12. An award of 0 uses no rest and tells nothing.
  for (Case c : {Case{0, 8, 8, 0, false}, {5, 8, 13, 0, true}, {20, 8, 16, 12, false}, {5, 0, 0, 5, false}}) {
    CAPTURE(c.rested);
    // Otherwise the line from an earlier row would still be heard in a later one.
    s.said.clear();
    hunter_xp = 0;
    rested = c.rested;
    gain_xp(c.award);
    CHECK(hunter_xp == c.gained);
    CHECK(rested == c.left);
    CHECK(heard(s, "night's rest") == c.told);
  }
}

TEST_CASE("a kind killed often teaches less, down to a floor") {
  Started s;
  space_location = "";
  int wear = data("attunements")("xp_wear", 0);
  // With a wear of 0 the third row would ask for half at one kill, against the row before it.
  REQUIRE(wear > 0);
  for (auto [kills, factor] :
    {std::pair{0, 1.}, {1, 1.}, {wear + 1, .5}, {99999, data("attunements")("xp_wear_floor", 0.)}}) {
    bestiary.set("nobody", kills);
    CHECK(kill_xp_mult("nobody") == doctest::Approx(factor));
  }
}

TEST_CASE("fury gathers, burns and pays for arts") {
  Started s;
  // At level 2 fury doesn't gather at all; at level 8 it does.
  hunter_level = 2;
  add_fury(1);
  CHECK(fury_frac() == 0);
  hunter_level = 8;
  add_fury(.5);
  CHECK(!start_surge());
  // Spending has a little slack for rounding: with .5 gathered, .502 is refused but .5005 goes
  // through, and leaves 0 rather than a debt.
  CHECK(!spend_fury(.502));
  CHECK(spend_fury(.5005));
  CHECK(fury_frac() == 0);

  // Eleven uses already, so the surge begun below tips it into rank II. That rank lengthens the
  // next surge, to 6 * 1.15 = 6.9, and not the one that earned it.
  surge_uses.set("burst", 11);
  add_fury(5);
  double calm = mod_value("damage_mult");
  CHECK(start_surge());
  CHECK(surge_left() == 6); // still as long as before this one
  CHECK(mod_value("damage_mult") == doctest::Approx(calm * 1.35 * 1.05));
  // The art can't be changed in the middle of a surge; the same pick succeeds further down, once
  // it has burnt out.
  CHECK(!pick_surge_art("storm"));
  // While surging, fury doesn't gather and arts cost none, so spending a full measure succeeds
  // with nothing there.
  add_fury(1);
  CHECK(fury_frac() == 0);
  CHECK(spend_fury(1));
  for (int i = 0; i < 20; i++) surge_kill();
  CHECK(surge_left() == 10);
  // Kills lengthen a surge to 10 at most, but mustn't cut one that is already longer back to 10.
  field("_surge_left")->set(12.); // as tonics and boons may make it
  surge_kill();
  CHECK(surge_left() == 12);
  tick_surge(13);
  CHECK(!surging());
  s.app.run(1.3);
  CHECK(heard(s, "Razer Burst rises to rank II"));

  add_fury(1);
  start_surge();
  CHECK(surge_left() == doctest::Approx(6 * 1.15));
  tick_surge(9);
  CHECK(pick_surge_art("storm"));
  CHECK(!pick_surge_art("aegis"));
}

TEST_CASE("arts grow with use, and grand with their challenge") {
  Started s;
  double cost = art_cost("riposte"), power = art_power("riposte");
  for (int i = 0; i < 40; i++) note_art("riposte");
  CHECK(heard(s, "Riposte, rank II: a quarter harder, and cheaper on the gem."));
  CHECK(heard(s, "rank III: a quarter harder, and cheaper on the gem. Mastered: the ring holds longer"));
  // The ranks take .1 off the cost, and the challenge below another .05.
  CHECK(art_cost("riposte") == doctest::Approx(cost - .1));
  feat("riposte_three");
  CHECK(art_cost("riposte") == doctest::Approx(cost - .15));
  CHECK(art_power("riposte") == doctest::Approx(power + .7));
  s.app.run(2.5);
  CHECK(heard(
    s, "Turnabout! One Old Hunter Garrow, of the Lodge in Haven, pays for seeing that done: 600 credits, 1 relic."));
  CHECK(heard(s, "Riposte is grand"));
  // A feat done again and an unknown one both pay nothing: the credits stay at 600 and one feat is
  // kept.
  feat("riposte_three");
  feat("no such thing");
  CHECK(credits == 600);
  CHECK(feats.size() == 1);
}

TEST_CASE("a cast counts each creature that it strikes once") {
  Started s;
  int64_t cast = new_cast(), other = new_cast();
  // Creature 2 is struck twice but counts once, which makes three. The strikes of the other cast
  // mustn't add to them, nor make the first cast forget its three.
  for (uint64_t creature : {1, 2, 2, 3}) art_struck("crescent", cast, creature);
  art_struck("crescent", other, 4);
  art_struck("riposte", other, 5);
  CHECK(!feats.has("crescent_four"));
  art_struck("crescent", cast, 4);
  CHECK(feats.has("crescent_four"));
}

TEST_CASE("weaves give fury, three in a row meet a challenge, and a named one pays once") {
  Started s;
  hunter_level = 5;
  // These weaves fall at 0, 4 and 8, too far apart to be a row. The fourth comes at once, so the
  // last three span only 4 and count.
  for (double wait : {0., 4., 4.}) {
    s.app.run(wait);
    weave_art();
  }
  CHECK(!feats.has("weave_three"));
  weave_art();
  CHECK(feats.has("weave_three"));
  CHECK(fury_frac() == doctest::Approx(.4));
  CHECK(std::count_if(s.said.begin(), s.said.end(), [](auto &t) { return begins(t, "Weave!"); }) == 1);

  // Clears what the challenge may have paid, so that only the named weaves are measured.
  credits = relics = 0;
  // The order of the arts matters: there are two different weaves here, and the repeated one pays
  // nothing.
  for (const char *id : {"crescent>wildfan", "crescent>wildfan", "wildfan>crescent"}) named_weave(id);
  CHECK(credits == 400);
  CHECK(relics == 1);
  CHECK(records("named_weaves", 0) == 2);
}

TEST_CASE("levels buy attunements first, honours after") {
  Started s;
  std::string path = data("attunements")["paths"].items().at(0).first;
  CHECK(attune("nowhere") == "That path is walked to its end");
  CHECK(attune(path) == "No points: level up by beating creatures");
  hunter_level = 4;
  // Read before attuning, because attune_step moves on to the next step as soon as this one is
  // bought.
  std::string effect = attune_step(path)["effects"].items().at(0).first;
  double before = mod_value(effect);
  CHECK(attune(path) == "");
  CHECK(mod_value(effect) != before);
  CHECK(attune(path) == "");
  // Two of the three points are spent by now, and the third step is barred by level. A refusal
  // costs nothing, so one point is left.
  CHECK(attune(path) == format("That technique needs hunter level %d", {attune_step(path)("level", 0)}));
  CHECK(attune_points() == 1);
  unattune();
  CHECK(attune_points() == 3);

  CHECK(take_honour("fame") == "No such honour");
  CHECK(take_honour("edge") == "No honours to spend: they come with levels past every attunement");
  // Gives 42 honours to spend. One is left after slayer, so the shallow ones must take 40 between
  // them.
  hunter_level = 1 + attune_total() + 42;
  double loot = mod_value("loot_mult");
  for (const Honour &h : HONOURS)
    for (int i = 0; i < h.cap && !h.deep; i++) {
      CHECK(!honour_open("slayer"));
      CHECK(take_honour(h.id) == "");
    }
  CHECK(mod_value("loot_mult") == doctest::Approx(loot * 1.15));
  CHECK(take_honour("edge") == "That one's full");
  CHECK(take_honour("slayer") == "");
  CHECK(honour_points() == 1);
  // At 9 insight is no longer full, which shuts the deep honours again even though slayer has been
  // bought.
  honours.set("insight", 9);
  CHECK(take_honour("bulwark") == "The deep honours open once the first four are full");
}

TEST_CASE("boons owed are offered until they are taken, a bond before the others") {
  Started s;
  // Two boons are owed. Rolling again mustn't change a standing offer, and taking one brings the
  // next three at once, without the one taken.
  hunter_level = 2 * boon_every();
  _roll_boons();
  Value offer = boon_offer;
  CHECK(offer.size() == 3);
  _roll_boons();
  CHECK(boon_offer == offer);
  CHECK(take_boon("nothing") == "Not on offer");
  CHECK(take_boon(offer.at(1)("")) == "");
  CHECK(boons.size() == 1);
  CHECK(boon_offer.size() == 3);
  CHECK(!boon_offer.has(offer.at(1)("")));

  auto &[bond, def] = data("attunements")["bonds"].items().at(0);
  // Holds just what the bond needs, at a level that owes one boon more. The old offer has to be
  // cleared, since a roll would leave it standing.
  boons = def["needs"];
  boon_offer.clear();
  hunter_level = boon_every() * int64_t(boons.size() + 1);
  _roll_boons();
  CHECK(boon_offer.at(0)("") == bond);
  CHECK(take_boon(bond) == "");
  CHECK(heard(s, "A bond: " + def("name", "")));
  CHECK(boon_offer.size() == 0);
}

TEST_CASE("a vow pays for each boss that falls under it, and its oath for enough of them") {
  Started s;
  auto &[vow, def] = data("vows")["vows"].items().at(0);
  toggle_vow("nothing");
  CHECK(vows.size() == 0);
  // A vow pays only if it was sworn when the fight began and still is when the boss falls; this
  // call and the one after the toggle each miss one half.
  note_vows("early", Value::list({vow})); // broken since
  toggle_vow(vow);
  note_vows("late", Value::list()); // sworn in the middle of the fight
  CHECK(relics == 0);
  for (int i = 1; i <= vow_oath_at(); i++) {
    CHECK(!mods_owned.has(def("oath", "")));
    // The same boss noted twice pays one relic, so after boss i there are i relics.
    for (int twice = 0; twice < 2; twice++) note_vows("boss" + std::to_string(i), vows);
    CHECK(relics == i);
  }
  CHECK(mods_owned.has(def("oath", "")));
  // With fewer than two lines the index `size() - 2` below would wrap round.
  REQUIRE(s.said.size() > 1); // the deed first, then what it brings
  CHECK(s.said[s.said.size() - 2] == format("Kept the %s: a Razer relic", {def("name", "")}));
  CHECK(holds(s.said.back(), "you're given the"));
}

TEST_CASE("a room is discovered once, and the first of a landing is a world") {
  Started s;
  struct Case {
    const char *room;
    bool landed;
    const char *find;
  };
  // A known room pays nothing even on a landing, yet every row uses up the landing flag.
  for (Case c : {Case{"jungle_crash", true, "world"}, {"jungle_roots", false, "room"}, {"jungle_crash", false, ""},
         {"jungle_roots", true, ""}, {"", false, ""}}) {
    CAPTURE(c.room);
    _fresh_landing = c.landed;
    hunter_xp = 0;
    note_room(c.room);
    CHECK(hunter_xp == discover_xp(c.find));
    CHECK(!_fresh_landing);
  }
  CHECK(discover_xp("world") == 15);
}

TEST_CASE("what is found floats over the finder, a new room once its name has been read") {
  Started s;
  tree.change([] { return make<Node>(); });
  s.app.steps(1);
  Hero &hero = tree.scene->add<Hero>();
  auto shown = [&] {
    s.app.steps(2);
    return std::count_if(s.app.drawn().begin(), s.app.drawn().end(), [](auto &d) { return holds(d.text, " xp"); });
  };
  hero._dying = true;
  discover("secret");
  CHECK(shown() == 0);
  hero._dying = false;
  discover("room");
  CHECK(shown() == 0);
  discover("secret");
  CHECK(shown() == 1);
  // A secret floats at once but a room waits. By now the secret's text has gone and the one shown
  // is the room's.
  s.app.run(3.2);
  CHECK(shown() == 1);
}

TEST_CASE("troves lie in wild rooms, always as many, and are never empty") {
  Started s;
  CHECK(troves_for("jungle_crash", Value::dict()) >= 2);
  CHECK(troves_for("jungle_crash", Value::dict()) == troves_for("jungle_crash", Value::dict()));
  CHECK(troves_for("temple_altar", Value::dict()) == 0);
  CHECK(troves_for("jungle_crash", Value::dict({{"people", ""}})) == 0);
  CHECK(troves_for("jungle_crash", Value::dict({{"theme", "town"}})) == 0);

  Hero hero;
  hunter_level = 3;
  int mended = 0;
  for (int i = 0; i < 400; i++) {
    // Whole for the first 200 troves, nearly dead for the rest: health may turn up only in the
    // second half.
    hero.health = i < 200 ? hero.max_health : 1;
    auto loot = trove_loot();
    REQUIRE(!loot.empty());
    bool health = std::count(loot.begin(), loot.end(), "health");
    mended += health;
    // The inner brackets are needed, as doctest can't take an `||` apart.
    CHECK((!health || i >= 200));
  }
  CHECK(mended > 0);
  CHECK(trove_loot(true)[0] == "credits:76");
}

TEST_CASE("the tally tells the hunt's best in one sentence") {
  Started s;
  player_name = "Mara";
  // 3725 seconds are 1:02:05, told without the seconds.
  play_time = 3725;
  const char *start = "Mara: 1:02 on the hunt, hunter level 1. 7 creatures beaten and 0 bosses brought down.";
  bestiary = Value::dict({{"moth", 3}, {"crab", 4}});
  CHECK(hunt_tally() == start);
  records.set("hit", 7.6);
  CHECK(hunt_tally() == start + std::string(" Best of all: a hardest hit of 8."));
  records.set("run", 1).set("wisps", 1).set("crowned", 1);
  fish_caught = 2;
  lodge_stage = 1;
  CHECK(hunt_tally() ==
    start +
      std::string(" Best of all: a hardest hit of 8, 1 runwisp caught, 2 fish landed and 1 crown knocked off. The "
                  "Hunters' Lodge has its fire back."));
  // With these further deeds to tell, the crown has to give way.
  spoor_hunts = long_night_wins = 2;
  fables_slain = Value::list({"a"});
  garden_bloomed = Value::dict({{"verdant", 1}});
  CHECK(holds(hunt_tally(), "2 Long Nights kept"));
  CHECK(!holds(hunt_tally(), "crown"));
}

TEST_CASE("a title is told once, worn for its effects, and stays earned") {
  Started s;
  wear_title("pit_champion");
  CHECK(title == "");
  pit_best = 10;
  for (int i = 0; i < 2; i++) {
    changed();
    s.app.steps(1);
  }
  CHECK(s.said == std::vector<std::string>{"They're calling you Pit Champion now (+1 health)."});
  // An earned title is remembered, not worked out anew from the pit's best.
  pit_best = 0;
  wear_title("pit_champion");
  CHECK(title_name() == "Pit Champion");
  CHECK(mod_value("max_health") == 1);
  wear_title("");
  CHECK(mod_value("max_health") == 0);
}

TEST_CASE("dyes are told when they are earned, but for those that come with the suit") {
  Started s;
  // The dyes that come with the suit are noted here without a word.
  check_dyes();
  wisps_caught = 5;
  check_dyes();
  check_dyes();
  s.app.run(.6);
  CHECK(s.said == std::vector<std::string>{"New scarf dye: Wisplight."});
  wear_dye("midnight");
  CHECK(scarf().a == 0);
  wear_dye("wisplight");
  CHECK(scarf() == Color("#5affc0"));
  // Wearing the same dye again takes it off; an alpha of 0 means no dye.
  wear_dye("wisplight");
  CHECK(scarf().a == 0);
}

TEST_CASE("Garrow spars once a landing and pays five times well") {
  Started s;
  CHECK(spar_blocked() == "Garrow isn't at the lodge yet");
  lodge_stage = 1;
  int total = 0;
  // The purse grows by 250 a win up to 1250; from the sixth win it is a flat 200 with nothing
  // added.
  const std::pair<int, const char *> paid[] = {{250, ""}, {500, " and a Razer relic"}, {750, ""},
    {1000, " and a Razer relic"}, {1250, " and Garrow's Button, a relic mod"}, {200, ""}};
  for (auto [purse, more] : paid) {
    CHECK(spar_blocked() == "");
    // The line is fetched before the win is counted; declarators run from left to right.
    std::string line = spar_line("beaten"), said = spar_won();
    CHECK(said == line + format(" (%d credits%s)", {purse, more}));
    CHECK(credits == (total += purse));
    CHECK(spar_blocked() != "");
    // Stands in for a new landing, without which he stays blocked.
    spar_landing = false;
  }
  CHECK(relics == 2);
  CHECK(mods_owned.has("garrows_button"));
}
} // namespace GameState
