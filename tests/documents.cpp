#include "engine/core/files.hpp"
#include "engine/core/text.hpp"
#include "game/services/hunter.hpp"
#include "game/services/people.hpp"
#include "game/space/ships/capital.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"
#include <algorithm>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <unistd.h>

namespace {
// What a key names, in which document ("" for all). Its value is a name, a list of them, or a dictionary with them as
// keys.
struct Rule {
  const char *document, *key, *kind;
};
constexpr Rule RULES[] = {{"", "effects", "effect"}, {"", "tuned", "effect"}, {"", "loyal", "effect"},
  {"", "buff", "effect"}, {"", "music", "track"}, {"", "faction", "faction"}, {"", "requires", "requirement"},
  {"", "through", "target"}, {"", "next", "target"}, {"shop", "materials", "material"}, {"shop", "brew", "item"},
  {"shop", "sold_at", "place"}, {"shop", "shape", "hull"}, {"mods", "needs", "gun"}, {"mods", "mods", "mod"},
  {"mods", "vow", "vow"}, {"mods", "region", "home"}, {"vows", "oath", "mod"}, {"attunements", "needs", "boon"},
  {"jobs", "boards", "place"}, {"jobs", "system", "system"}, {"jobs", "enemy", "enemy"},
  {"jobs", "creature", "creature"}, {"jobs", "creatures", "creature"}, {"jobs", "item", "item"},
  {"jobs", "destination", "place"}, {"jobs", "level", "room"}, {"jobs", "crew", "crew"}, {"jobs", "after", "job"},
  {"jobs", "reward_mod", "mod"}, {"leads", "where", "place"}, {"leads", "when", "condition"},
  {"leads", "done", "condition"}, {"story", "grant_ship", "part"}, {"story", "grant_ground_weapon", "gun"},
  {"story", "grant_items", "item"}, {"galaxy", "start_system", "system"}, {"galaxy", "start_location", "place"},
  {"galaxy", "a", "system"}, {"galaxy", "b", "system"}, {"galaxy", "weapon", "part"}, {"galaxy", "shape", "hull"},
  {"galaxy", "capital", "great ship"}, {"systems/", "design", "great ship"}, {"galaxy", "launches", "ship"},
  {"galaxy", "trophy", "item"}, {"galaxy", "arena", "space boss"}, {"galaxy", "ending", "cutscene"},
  {"systems/", "level", "room"}, {"systems/", "types", "enemy"}, {"systems/", "type", "ship"},
  {"systems/", "lane_stops", "place"}, {"systems/", "sky", "sky"}, {"anomalies", "level", "room"},
  {"anomalies", "boss", "creature"}, {"bestiary", "loot", "loot"}, {"bestiary", "weak", "element"},
  {"bestiary", "resist", "element"}, {"ground_weapons", "element", "element"}};

// What mods, charms, tonics and friends can do.
constexpr const char *EFFECTS =
  "art_chain art_cost_mult art_homing art_power_mult bait bloom_mult boss_damage_mult champion_mult "
  "charge_time_mult chime clean_bonus clean_window clutch_mend clutch_time companion companion_burn "
  "companion_freeze companion_rate_mult credit_drops crit_chain crit_chance damage_add damage_mult damage_reduce "
  "damage_taken_mult dash_cooldown_mult dash_fire dash_strike death_burst drip echo_full elite_damage execute "
  "familiar_blade familiar_fetch familiar_mend familiar_ward fervor_max fervor_time_mult fish_luck fleet flutter "
  "fury_mult glimmer_mult gore hare headlong ice_grip ignite infuse_blast infuse_fire infuse_ice infuse_shock "
  "invulnerable_mult jump_mult keen_time kill_heal knockback_mult lamp_reach landing_quake lantern_rate_mult "
  "lantern_time last_stand lava_ward loft loot_mult magnet max_health nose orb_chance orb_heal pogo pogo_keen "
  "poise_mult pounce price_mult quake_daze reaction reaction_orb rend_faster rend_mult rhythm riposte rockfall "
  "run_speed_mult scald second_wind shatter ship_damage_mult ship_hull ship_shield_mult ship_shield_regen_mult "
  "ship_speed_mult ship_turn_mult shot_bounces shot_chain shot_echo shot_homing special_cooldown_mult spoor_mult "
  "standfast starfall_bounce starfall_reach_mult steady study_kills_mult surge_practice surge_time swarm thorns "
  "undertow_pull_mult undertow_reach_mult wade wager_long wager_mult ward weave_bonus weave_window_mult "
  "wisp_time_mult wound xp_mult";

struct Documents {
  std::map<std::string, Value> all; // by name, as in "systems/threshold"
  std::map<std::string, std::set<std::string, std::less<>>> ids;
  std::vector<std::string> faults;

  Documents() {
    for (const char *folder : {"", "systems/"})
      for (const std::string &file : files::list("data/" + std::string(folder), ".json")) {
        std::string name = folder + file.substr(0, file.size() - 5);
        all[name] = GameState::read_document(name, faults);
      }
    auto add = [&](const char *kind, const Value &from) {
      for (auto &[id, v] : from.items()) ids[kind].insert(id);
    };
    for (const std::string &key : split(EFFECTS, " ")) ids["effect"].insert(key);
    for (auto &element : GameState::ELEMENT_NAMES) ids["element"].insert(element.id);
    for (const HullShape &h : rows<HullShape>()) ids["hull"].insert(h.key);
    for (const CapitalDesign &d : rows<CapitalDesign>()) ids["great ship"].insert(d.key);
    for (const FarSky &s : rows<FarSky>()) ids["sky"].insert(s.key);
    for (const StarLayer &l : rows<StarLayer>()) ids["sky"].insert(l.key);
    ids["drop"] = {"relic", "salvage", "keelstone"};
    const Value &shop = all["shop"], &galaxy = all["galaxy"], &paths = all["attunements"];
    add("item", shop["items"]), add("material", shop["items"]), ids["material"].insert("scrap");
    for (const char *section : {"ships", "engines", "jump_cores", "weapons", "shields", "utilities"})
      add("part", shop[section]);
    add("gun", all["ground_weapons"]), add("mod", all["mods"]["mods"]), add("vow", all["vows"]["vows"]),
      add("track", all["music"]);
    add("boon", paths["boons"]), add("boon", paths["bonds"]), add("job", all["jobs"]["jobs"]),
      add("crew", all["crew"]["crew"]);
    add("cutscene", all["story"]["cutscenes"]), add("system", galaxy["systems"]), add("faction", galaxy["factions"]);
    add("enemy", galaxy["enemy_types"]), add("ship", galaxy["friendly_types"]),
      add("space boss", galaxy["space_bosses"]);
    ids["ship"].insert("black_hole"); // the "type" of a hazard
    add("requirement", galaxy["requirement_names"]), add("creature", all["bestiary"]["creatures"]);
    for (auto &[id, creature] : all["bestiary"]["creatures"].items()) ids["home"].insert(creature("home", ""));
    for (auto &[name, system] : all)
      for (auto &[none, place] : system["locations"].items()) ids["place"].insert(place("id", ""));
    for (const std::string &file : files::list("data/levels", ".txt")) {
      ids["room"].insert(file.substr(0, file.size() - 4));
      ids["world"].insert(file.substr(0, file.find_first_of("_.")));
    }
  }

  bool known(const std::string &kind, const std::string &name) {
    size_t colon = name.find(':');
    std::string word = name.substr(0, colon), rest = colon == name.npos ? "" : name.substr(colon + 1);
    if (kind == "target") return known(word == "level" ? "room" : word == "space" ? "place" : word, rest);
    if (kind == "condition") {
      if (word == "room") return known("room", rest);
      return word == "gear" ? known("requirement", rest) : word == "flag" || word == "jump" || word == "level";
    }
    if (kind == "loot")
      return colon == name.npos ? ids["drop"].count(name) : known(word == "reagent" ? "item" : word, rest);
    if (kind == "room" && !ids["world"].count(name.substr(0, name.find('_'))))
      return true; // a world comes with all its rooms
    return ids[kind].count(name);
  }

  void look(const std::string &document, const std::string &path, const std::string &key, const Value &v) {
    for (const Rule &rule : RULES) {
      if (key != rule.key || !begins(document, rule.document)) continue;
      std::vector<std::string> names = v.texts();
      if (v.kind() == Value::TEXT) names = {v("")};
      if (v.kind() == Value::DICT)
        for (auto &[name, value] : v.items()) names.push_back(name);
      for (const std::string &name : names)
        if (!name.empty() && !known(rule.kind, name))
          faults.push_back("data/" + document + ".json: " + path + ": no " + rule.kind + " \"" + name + "\"");
    }
    int n = 0;
    for (auto &[name, value] : v.items()) {
      std::string at = v.kind() == Value::LIST ? value("id", std::to_string(n++)) : name;
      look(document, path.empty() ? at : path + "." + at, name, value);
    }
  }
};
} // namespace

TEST_CASE("documents name only what exists") {
  Documents d;
  for (auto &[name, v] : d.all) d.look(name, "", "", v);
  for (auto &[board, jobs] : d.all["jobs"]["boards"].items())
    for (const std::string &job : jobs.texts())
      if (!d.known("job", job)) d.faults.push_back("data/jobs.json: boards." + board + ": no job \"" + job + "\"");
  for (auto &[id, system] : d.all["galaxy"]["systems"].items())
    if (!system.has("after") && !d.all.count("systems/" + id))
      d.faults.push_back(
        "data/galaxy.json: systems." + id + ": can be reached, but has no data/systems/" + id + ".json");
  for (auto &[name, system] : d.all)
    for (auto &[none, place] : system["locations"].items()) {
      std::vector<std::string> services = place["services"].texts();
      if (std::count(services.begin(), services.end(), "land") && !place.has("level") && !place.has("through"))
        d.faults.push_back(
          "data/" + name + ".json: locations." + place("id", "") + ": offers \"land\", but leads nowhere");
    }
  CHECK(d.all.size() > 10);
  for (const std::string &fault : d.faults) FAIL_CHECK(fault);
}

TEST_CASE("the files of a document's folder add to it, and no id stands twice") {
  std::string was = files::root(), folder = "/tmp/test_documents_" + std::to_string(getpid());
  auto write = [&](const std::string &name, const char *text) {
    std::string path = folder + "/data/" + name + ".json";
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path) << text;
  };
  write("jobs", R"({"most": 3, "boards": {"haven": ["cull"]}, "jobs": {"cull": {"pay": 5}}, "lanes": [{"id": "a"}]})");
  write("jobs/haven", R"({"boards": {"haven": ["cake"], "myr": ["ice"]}, "jobs": {"cake": {"pay": 7}}})");
  write(
    "jobs/myr", R"({"most": 9, "jobs": {"ice": {"pay": 2}, "cake": {"pay": 1}}, "lanes": [{"id": "b"}, {"id": "a"}]})");
  write("jobs/torn", R"({"most": )");
  files::set_root(folder);
  std::vector<std::string> faults;
  Value jobs = GameState::read_document("jobs", faults);
  files::set_root(was);
  std::filesystem::remove_all(folder);
  CHECK(to_json(jobs) == to_json(json(R"({"most": 3, "boards": {"haven": ["cull", "cake"], "myr": ["ice"]},
    "jobs": {"cull": {"pay": 5}, "cake": {"pay": 7}, "ice": {"pay": 2}}, "lanes": [{"id": "a"}, {"id": "b"}]})")));
  REQUIRE(faults.size() == 4);
  CHECK(faults[0] == "\"most\" stands both in data/jobs.json and in data/jobs/myr.json");
  CHECK(faults[1] == "\"jobs.cake\" stands both in data/jobs/haven.json and in data/jobs/myr.json");
  CHECK(faults[2] == "\"lanes.a\" stands both in data/jobs.json and in data/jobs/myr.json");
  CHECK(begins(faults[3], "data/jobs/torn.json is not valid JSON"));
}

TEST_CASE("every suit gun has colours of its own, or two of them would share a picture") {
  Value guns = json(files::read("data/ground_weapons.json").value_or(""));
  for (const char *key : {"color", "suit"}) {
    std::map<std::string, std::string> owner;
    for (auto &[id, gun] : guns.items()) {
      auto [same, fresh] = owner.try_emplace(gun(key, ""), id);
      CHECK_MESSAGE(fresh, id, " and ", same->second, " have the same ", key);
    }
  }
}

TEST_CASE("creatures can be written about, and found") {
  Documents d;
  std::set<std::string> names, drops;
  for (auto &[id, kind] : d.all["bestiary"]["creatures"].items()) {
    std::string name = kind("name", "");
    CAPTURE(id);
    CHECK(names.insert(name).second);
    CHECK(kind("text", "") != "");
    if (kind("boss", false)) continue;
    CHECK(kind("lore", "") != "");
    for (const char *end : {"ch", "sh", "x", "z", "man", "ouse", "fish"}) CHECK(!ends(name, end)); // many take an "s"
    for (auto &[drop, chance] : kind["loot"].items()) drops.insert(drop.substr(drop.find(':') + 1));
  }
  for (auto &[name, system] : d.all)
    for (auto &[none, place] : system["locations"].items()) {
      std::string kind = place("kind", "");
      if (among(kind, "planet moon") &&
        !among(place("id", ""), "haven glasswater lightkeep skull_pillow")) // none that are wild
        CHECK_MESSAGE(d.known("home", place("name", "")), "nothing lives on ", place("name", ""));
    }
  // What recipes and boards ask for.
  auto wanted = [&](const Value &materials) {
    for (auto &[id, n] : materials.items())
      CHECK_MESSAGE(
        (id == "scrap" || drops.count(id) || d.all["shop"]["items"][id]("fish", false)), "nothing drops ", id);
  };
  for (auto &[section, entries] : d.all["shop"].items())
    for (auto &[id, entry] : entries.items()) wanted(entry["brew"]), wanted(entry["materials"]);
  for (auto &[id, job] : d.all["jobs"]["jobs"].items())
    if (job.has("item")) wanted(Value::dict({{job("item", ""), 1}}));
}

TEST_CASE("tables in the code name only what exists") {
  Documents d;
  auto check = [&](const char *id, const GameState::Effects &effects) {
    for (auto &effect : effects)
      if (!d.known("effect", effect.key)) FAIL_CHECK(id << ": no effect \"" << effect.key << "\"");
  };
  for (auto &title : GameState::TITLES) check(title.id, title.effects);
  for (auto &art : GameState::SURGE_ARTS) check(art.id, art.effects);
  for (auto &honour : GameState::HONOURS) check(honour.id, {{honour.key, 0}});
  for (auto &art : GameState::HUNTER_ARTS) CHECK(GameState::by_id(GameState::FEATS, art.feat));
}
