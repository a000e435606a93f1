/*
 * Plays through the rules of progress: study of creatures, crew, leads, rumours and renown. The
 * tests stand inside GameState, so they set its counters, flags and lists directly, call a few
 * functions and read back the state or the messages in said. Many thresholds are asked from the
 * game's own functions and data, so that the tests keep to the rule and not to a number.
 */
#include "game/services/bestiary.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hearsay.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/jobs.hpp"
#include "game/services/leads.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/tonics.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>
#include <set>

namespace GameState {
TEST_CASE("enough kills study a kind, more of them master it, and both are told") {
  Started s;
  std::string id = "crawler", name = lower(creature(id)("name", ""));
  _tally.set("kills", 0);
  for (int n = 1; n <= master_kills(); n++) {
    s.said.clear();
    record_kill(id);
    CAPTURE(n);
    CHECK(studied(id) == (n >= study_kills()));
    CHECK(mastered(id) == (n >= master_kills()));
    // An empty text means that this kill says nothing; the size check below then asks for no
    // message, and otherwise for exactly one.
    std::string told = n == 1 ? "Bestiary: "
      : n == study_kills()    ? "Studied the "
      : n == master_kills()   ? "Mastered the "
                              : "";
    CHECK(s.said.size() == !told.empty());
    if (!s.said.empty()) CHECK(begins(lower(s.said[0]), lower(told) + name));
  }
  CHECK(study_mult(id) == 1 + data("bestiary")("study_bonus", 0.) + data("bestiary")("master_bonus", 0.));
  // An unknown id must neither raise the total nor leave an entry.
  record_kill("nobody");
  CHECK(_tally("kills", 0) == master_kills());
  CHECK(bestiary.size() == 1);
}

TEST_CASE("what was studied quickly stays studied when the quickness is gone") {
  Started s;
  mods_owned.set("field_notebook", true);
  mods_fitted = Value::list({"field_notebook"});
  // Read while the notebook is fitted, since taking it out raises the threshold; the kills stop
  // between the two values.
  int quick = study_kills();
  while (bestiary("crawler", 0) < quick) record_kill("crawler");
  mods_fitted = Value::list();
  REQUIRE(study_kills() > quick);
  CHECK(studied("crawler"));
  s.said.clear();
  while (bestiary("crawler", 0) < study_kills()) record_kill("crawler");
  CHECK(s.said.empty()); // once is enough
}

TEST_CASE("great beasts are never studied, and eight of them make a gun") {
  Started s;
  std::vector<std::string> bosses;
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    if (kind("boss", false)) bosses.push_back(id);
  CHECK(!knows_element(bosses[0], "weak"));
  learn_element(bosses[1], "weak"); // by whoever fell to it: it helps the next time
  CHECK(knows_element(bosses[1], "weak"));
  // Twice what masters a common kind, yet the multiplier stays 1 and a single message comes.
  for (int n = 0; n < 2 * master_kills(); n++) record_kill(bosses[0]);
  CHECK(knows_element(bosses[0], "weak"));
  CHECK(study_mult(bosses[0]) == 1);
  CHECK(s.said.size() == 1);
  int hints = 0;
  // Starts at 1 because bosses[0] is dead already: after bosses[n] there are n + 1 different ones.
  // With a limit of 8 the hint is due at n = 7.
  for (int n = 1; n < SKARNMAKER_BOSSES + 2; n++) {
    s.said.clear();
    record_kill(bosses[size_t(n)]);
    // The second kill of the same beast must not count as another, or the hint would come too
    // early.
    record_kill(bosses[size_t(n)]);
    bool hint = holds(s.said[0], "Skarnmaker");
    CHECK(hint == (n == SKARNMAKER_BOSSES - 1));
    hints += hint;
  }
  CHECK(hints == 1);
}

TEST_CASE("what a shot is made of") {
  Started s;
  auto oil = [](const char *element) {
    for (auto &[id, item] : data("shop")["items"].items())
      if (item["buff"].has(std::string("infuse_") + element)) _tonics.set(id, 60);
  };
  oil("shock");
  oil("ice");
  struct Case {
    const char *effect, *gun;
    bool mine;
    const char *element;
  };
  // The effect of the shot goes before the gun: burn from an ice gun is fire. Then comes the gun's
  // own element, as with arc. Oil reaches one's own blaster, but not another's, nor a shot without
  // a gun.
  for (Case c : {Case{"burn", "ice", true, "fire"}, {"slash", "", false, "blade"}, {"", "", true, ""},
         {"", "arc", false, "shock"}, {"", "blaster", true, "ice"}, {"", "blaster", false, ""}}) {
    CAPTURE(c.element);
    CHECK(shot_element(c.effect, c.gun, c.mine) == c.element);
  }
  std::string id = "floeback", weak = creature(id)("weak", ""), resist = creature(id)("resist", "");
  CHECK(element_mult(id, weak) > 1);
  CHECK(element_mult(id, resist) < 1);
  CHECK(element_mult(id, "") == 1);
  CHECK(!knows_element(id, "weak"));
  CHECK(learn_element(id, "weak"));
  CHECK(!learn_element(id, "weak"));
  CHECK(knows_element(id, "weak"));
  CHECK(!knows_element(id, "resist"));
}

TEST_CASE("who has studied a whole region wears its mark, and sells the notes once") {
  Started s;
  std::string home = "Verdant", mark = region_mark(home), last;
  REQUIRE(mark != "");
  int kinds = 0;
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    if (kind("home", "") == home && !kind("boss", false)) {
      bestiary.set(id, study_kills());
      last = id;
      kinds++;
    }
  // One kill short in a single kind: this holds back the mark and leaves one set of notes fewer
  // for sale.
  bestiary.set(last, study_kills() - 1);
  _check_region_mark(home);
  CHECK(!mods_owned.has(mark));
  CHECK(int(notes_for_sale().size()) == kinds - 1);
  record_kill(last);
  CHECK(mods_owned.has(mark));
  // One price is multiplied by the count, so this relies on the kinds of the region having notes
  // of equal value.
  CHECK(sell_notes() == kinds * note_value(last));
  CHECK(credits == kinds * note_value(last));
  record_kill(last);
  CHECK(sell_notes() == 0);
}

TEST_CASE("crew are hired, and as many as there are berths do their work") {
  Started s;
  std::vector<std::string> all; // those who help with something that can be read off
  for (auto &[id, member] : data("crew")["crew"].items())
    if (member.has("credits")) all.push_back(id);
  // Counted from 0, so last is the first one to find no berth: with 3 berths it is the fourth
  // hired. The call of at() throws if the data has too few.
  const std::string &first = all.at(0), &last = all.at(size_t(crew_berths()));
  const Value &def = crew_def(first);
  CHECK(hire_crew(first) == "Not enough credits");
  credits = 1000000;
  for (const std::string &id : all) CHECK(hire_crew(id) == "");
  CHECK(hire_blocked(first) == "Already on your books");
  CHECK(int(crew_aboard.size()) == crew_berths());
  CHECK(toggle_crew(last) == "Every berth is full");
  CHECK(toggle_crew("nobody") == "Not hired");
  // Goes round toggle_crew, which refused above, and so puts one more aboard than there are
  // berths.
  crew_aboard.add(last);

  auto [key, value] = def["effects"].items().at(0);
  // Effects multiply. Dividing by the first member's own factor leaves what everything else gives,
  // to be compared again once that member is loyal and once ashore.
  double rest = mod_value(key) / value(0.);
  crew_loyal.set(first, true);
  CHECK(mod_value(key) == doctest::Approx(rest * def["loyal"](key, 0.)));
  CHECK(toggle_crew(first) == "");
  CHECK(mod_value(key) == doctest::Approx(rest));
  CHECK(!crew_aboard.has(first));
  CHECK(crew_for("Quartermaster " + def("name", "") + ", resting") == first);
}

TEST_CASE("everybody aboard has something to say, and speaks of deeds first") {
  Started s;
  credits = 1000; // neither rich nor poor
  for (auto &[id, _] : data("crew")["crew"].items()) {
    CAPTURE(id);
    std::string plain = crew_say(id);
    CHECK(plain != "");
    hunter_level++;
    CHECK(crew_say(id) == plain);
  }
  std::string plain = crew_say("jory_brand");
  credits = 6000;
  CHECK(crew_say("jory_brand") != plain);
  CHECK(crew_say("nobody") == "");
  CHECK(!crew_cond("unheard of"));
}

TEST_CASE("the crew's comm needs a ship, a crew and time") {
  Started s;
  _crew_call_cd = 0;
  CHECK(!crew_call_ready());
  flags.set("has_ship", true);
  crew_aboard.add("pip");
  CHECK(crew_call_ready());
  crew_called();
  // The wait comes to 75 if it runs evenly: 30 / 75 = .4. The 50 that follow go past its end, and
  // the fraction stops at 1.
  tick_crew_call(30);
  CHECK(crew_call_frac() == .4);
  CHECK(!crew_call_ready());
  tick_crew_call(50);
  CHECK(crew_call_frac() == 1);
}

TEST_CASE("the next lead is told once the last is done, unless it's done too by then") {
  Started s;
  // Fulfils a lead by setting its flags. Both prefixes, flag: and room:, are five characters long,
  // and a room becomes a flag that begins with room_. Other kinds of condition are not handled, so
  // the leads finished here must have none.
  auto finish = [](const Value &lead) {
    for (const std::string &condition : lead["done"].texts())
      flags.set(begins(condition, "flag:") ? condition.substr(5) : "room_" + condition.substr(5), true);
    changed();
  };
  auto told = [&] {
    return std::count_if(s.said.begin(), s.said.end(), [](auto &t) { return begins(t, "New lead"); });
  };
  changed();
  s.app.run(4);
  CHECK(told() == 0); // a game begins with one, and that is no news
  finish(current_lead());
  s.app.run(4);
  CHECK(told() == 1);
  finish(current_lead());
  s.app.run(.5); // too short a time to tell of the next
  Value third = current_lead();
  CHECK(third("where_name", "") == location(third("where", ""))("name", "?"));
  // Done before it was announced, so it is not spoken of: the count goes from 1 to 2, not 3, and
  // the last message names the lead after it.
  finish(third);
  s.app.run(4);
  REQUIRE(told() == 2);
  CHECK(s.said.back() == "New lead: " + current_lead()("short", ""));
}

TEST_CASE("whoever ends a lead by flying somewhere is told the next one there") {
  InSpace s;
  flags.set("artifact", true); // a jump also sets a flag, and nothing else changes
  s.fly("{}");
  s.app.run(4);
  CHECK(std::count(s.said.begin(), s.said.end(), "New lead: " + current_lead()("short", "")) == 1);
}

TEST_CASE("whoever is called to the Rift is led there, whatever else he has left") {
  Started s;
  auto is_led = [] { return current_lead()("id", ""); };
  // Ends the leads without a when, apart from wake. What remains is wake as the last resort and
  // those that wait for their when.
  for (auto &[_, lead] : data("leads")["leads"].items())
    if (!lead.has("when") && lead("id", "") != "wake")
      for (const std::string &condition : lead["done"].texts())
        flags.set(begins(condition, "room:") ? "room_" + condition.substr(5) : condition.substr(5), true);
  CHECK(is_led() == "wake");
  hunter_level = 99;
  CHECK(is_led() == "rift");
  flags.set("surtr_risen", true);
  CHECK(is_led() == "surtr");
  land_on("the_rift"); // who lost to him and was towed home
  CHECK(current_system == "redgate");
  flags.set("space_boss_surtr", true);
  CHECK(is_led() == "wake");
}

TEST_CASE("what conditions of leads ask for") {
  Started s;
  hunter_level = 5;
  // Replaces all flags at once. A room is stored under room_, which is why flag:haven_lodge fails
  // below while room:haven_lodge holds.
  flags = Value::dict({{"rift_open", true}, {"room_haven_lodge", true}});
  gear.set("sun_veil", true);
  lodge_stage = 2, pit_best = 10;
  garden_bloomed.set("verdant", 1);
  finished_jobs.set("pip_first", 1);
  struct Case {
    const char *condition;
    bool holds;
  };
  // Numbers are lower bounds: at level 5, level:5 holds and level:6 does not, and a best of 10
  // falls short of pit:11. An unknown kind or an empty text counts as unmet.
  for (Case c : {Case{"flag:rift_open", true}, {"flag:haven_lodge", false}, {"room:haven_lodge", true},
         {"gear:sun_veil", true}, {"gear:rift_open", false}, {"mod:barnacle", false}, {"planted:1", true},
         {"planted:2", false}, {"jump:3", true}, {"jump:4", false}, {"level:5", true}, {"level:6", false},
         {"lodge:2", true}, {"lodge:3", false}, {"pit:11", false}, {"blooms:1", true}, {"job:pip_first", true},
         {"job:blue_stone", false}, {"mood:good", false}, {"", false}}) {
    CAPTURE(c.condition);
    CHECK(_lead_conds(Value::list({c.condition})) == c.holds);
    // One unmet condition spoils the list, here the last one, whatever stands in the middle.
    CHECK(!_lead_conds(Value::list({"flag:rift_open", c.condition, "flag:never"})));
  }
  // No conditions at all count as unmet, not as fulfilled.
  CHECK(!_lead_conds(Value::list()));
}

TEST_CASE("a log teaches something once") {
  Started s;
  play_time = 7;
  journal_add("haven_lodge", "log", 1);
  CHECK(hunter_xp > 0);
  int64_t xp = hunter_xp;
  // Neither the same log again nor the core entry may give experience, and the stored time must
  // stay that of the first entry, 7 and not 9.
  play_time = 9;
  journal_add("haven_lodge", "log", 1);
  journal_add("haven_lodge", "core", 1);
  CHECK(hunter_xp == xp);
  CHECK(flags("journal|haven_lodge|log|1", 0.) == 7);
}

TEST_CASE("every mod that is found or earned has its rumour, until it is owned") {
  Started s;
  std::set<std::string> earned;
  for (auto &[_, job] : data("jobs")["jobs"].items()) earned.insert(job("reward_mod", ""));
  for (auto &[id, mod] : data("mods")["mods"].items()) {
    CAPTURE(id);
    std::string said = mod_rumour(id);
    // The != means one or the other but not both: a mod has a rumour exactly when it can be found
    // or earned.
    CHECK(said.empty() != (mod("found", false) || earned.contains(id)));
    CHECK(!holds(said, "{"));
  }
  auto all = mod_rumours();
  auto speaks_of = [](const char *mod) { return among(mod, join(mod_rumours(), " ")); };
  CHECK(!speaks_of("cinder_mark")); // he has never hunted there
  bestiary.set("slag_tick", 10);
  CHECK(speaks_of("cinder_mark"));
  // Taken back so that the list is as it was when all was made; otherwise the count below would be
  // one too high.
  bestiary.erase("slag_tick");
  // Owning the mod removes it from the list, but asking for it by id still gives the text.
  mods_owned.set(all[0], true);
  CHECK(mod_rumours().size() == all.size() - 1);
  CHECK(mod_rumour(all[0]) != "");
}

TEST_CASE("a notice changes with what it asks for") {
  Started s;
  const RoomFile &port = room_file("haven_port");
  CHECK(rewritten(port, 0, "Wanted.") == "Wanted.");
  lodge_stage = 1;
  CHECK(rewritten(port, 0, "Wanted.") != "Wanted.");
  CHECK(rewritten(port, 1, "Another.") == "Another.");
}

TEST_CASE("people only tell what was done, and the greater deed instead of the lesser") {
  Started s;
  CHECK(renown_lines().empty());
  pit_best = 2;
  CHECK(renown_lines().empty());
  pit_best = 12;
  REQUIRE(renown_lines().size() == 1);
  CHECK(begins(renown_lines()[0], "12 waves"));
  rival_wins = 1;
  std::string one = renown_lines()[1];
  // Three wins replace the line for one win, so the count stays at 2.
  rival_wins = 3;
  CHECK(renown_lines().size() == 2);
  CHECK(renown_lines()[1] != one);
}
} // namespace GameState
