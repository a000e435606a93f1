/*
 * Checks the game's JSON documents: each by itself, against one another, and against the tables
 * and rooms that refer to them. document_faults() goes over the documents at hand when called
 * bare, or judges a single text given with its path, which lets slips be tried without touching a
 * file. The case about folders points the files' root at a temporary place and must put it back,
 * because the other cases read the real data through the same root. The bestiary case gathers
 * names, homes and drops first and then holds planets, rooms, recipes and jobs against them.
 */
#include "game/services/documents.hpp"
#include "engine/core/files.hpp"
#include "engine/core/text.hpp"
#include "game/activities/activity.hpp"
#include "game/services/arts.hpp"
#include "game/services/attunements.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/space/ships/capital.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"
#include "tools/rooms/rooms.hpp"
#include <algorithm>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

TEST_CASE("documents say only what somebody reads, and name only what exists") {
  // FAIL_CHECK notes a fault and goes on, so a single run tells all of them.
  for (const std::string &fault : document_faults()) FAIL_CHECK(fault);
  for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
    CHECK_MESSAGE((info.has("after") || files::exists("data/systems/" + id + ".json")), id, " is an empty system");
    for (auto &[_, place] : GameState::system(id)["locations"].items())
      if (place["services"].has("land"))
        CHECK_MESSAGE((place.has("level") || place.has("through")), "one can't land on ", place("id", ""));
  }
}

TEST_CASE("a slip in a document is told with its line") {
  // Lines are counted from the start of the text: in the first case "repeatible" stands in the
  // third line, hence "3:". A file in a folder, data/jobs/haven.json, is held to the same rules as
  // data/jobs.json.
  struct {
    const char *path, *text, *fault;
  } cases[] = {
    {"data/jobs/haven.json", R"({"jobs": {
      "cull": {"type": "hunt", "title": "A", "giver": "B", "text": "C", "reward": 5,
        "repeatible": true}}})",
      "3: nobody reads \"repeatible\"; the nearest is \"repeatable\""},
    {"data/jobs.json", R"({"jobs": {"cull": {
      "type": "hunts", "title": "A", "giver": "B", "text": "C", "reward": 5}}})",
      "2: \"hunts\" is no job_kind; the nearest is \"hunt\""},
    {"data/jobs.json", R"({"jobs": {"cull": {
      "type": "hunt", "title": "A", "giver": "B", "text": "C", "reward": 5, "creatures": ["well_cricket"],
      "count": 99}}})",
      "3: asks for 99, but there are"},
    {"data/jobs.json", "{\"boards\": {\n\"haven\": [\n\"cul\"]}}", "3: \"cul\" is no job"},
    {"data/music.json", "{\"title\": {\"bpm\": 72,\n\"loop_end_bar\": 9}}", "1: \"loop_start_bar\" is missing"},
    {"data/crew.json", "{\"berths\": 2,\n\n\"berths\": 3}", "3: \"berths\" stands here twice"},
    {"data/crew.json", "{\"berths\": \"2\"}", "1: \"2\" is no number"},
    {"data/systems/vale.json", "{\n\"stars\": {\"center\": [1]}}", "2: here stands a list, [x,y]"},
    {"data/systems/vale.json", R"({"locations": [{"id": "myr", "terrases": true}]})",
      "1: nobody reads \"terrases\"; the nearest is \"terraces\""},
  };
  for (auto &c : cases) {
    std::string told = join(document_faults(c.path, c.text), "\n");
    // Only a part of what is told has to match, so a text may have further faults, and a message
    // can be cut off before a number that depends on the data, as after "but there are".
    CHECK_MESSAGE(holds(told, format("%s:%s", {c.path, c.fault})), std::string(c.fault), "\n", told);
  }
}

TEST_CASE("the files of a document's folder add to it, and no id stands twice") {
  std::string was = files::root(), folder = std::filesystem::temp_directory_path() / "documents";
  auto write = [&](const std::string &name, const char *text) {
    std::string path = folder + "/data/" + name + ".json";
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    // The stream is a temporary and closes at the end of this statement, so the text is on disk
    // before anything reads it.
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
  // Root and folder are put right before the first check, so a REQUIRE that fails can't leave
  // later cases reading from a folder that is gone.
  files::set_root(was);
  std::filesystem::remove_all(folder);
  // Lists are joined and dictionaries merged, but what stands first wins: "most" stays 3 and not
  // 9, "cake" keeps haven's pay of 7, and the second lane "a" is dropped. The torn file adds
  // nothing but its fault and doesn't spoil the others.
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
      // try_emplace leaves an earlier entry alone and hands it back, so same->second is the gun
      // that had the colour first. The two keys are judged apart: sharing either one is enough to
      // fail.
      auto [same, fresh] = owner.try_emplace(gun(key, ""), id);
      CHECK_MESSAGE(fresh, id, " and ", same->second, " have the same ", key);
    }
  }
}

TEST_CASE("creatures can be written about, and found") {
  using GameState::data;
  std::set<std::string> names, drops, homes;
  for (auto &[id, kind] : data("bestiary")["creatures"].items()) {
    homes.insert(kind("home", ""));
    std::string name = kind("name", "");
    CAPTURE(id);
    CHECK(names.insert(name).second);
    CHECK(kind("text", "") != "");
    // Bosses have given their home and name by now, but need no lore, may have a name with any
    // ending, and their loot doesn't count as a source for recipes.
    if (kind("boss", false)) continue;
    CHECK(kind("lore", "") != "");
    for (const char *end : {"ch", "sh", "x", "z", "man", "ouse", "fish"}) CHECK(!ends(name, end)); // many take an "s"
    // Only what follows a colon is kept. Without one, find gives npos, and npos + 1 wraps round to
    // 0, so the whole key is taken.
    for (auto &[drop, chance] : kind["loot"].items()) drops.insert(drop.substr(drop.find(':') + 1));
  }
  for (auto &[name, info] : data("galaxy")["systems"].items())
    for (auto &[none, place] : GameState::system(name)["locations"].items()) {
      std::string kind = place("kind", "");
      if (among(kind, "planet moon") &&
        !among(place("id", ""), "haven glasswater lightkeep skull_pillow")) // none that are wild
        CHECK_MESSAGE(homes.count(place("name", "")), "nothing lives on ", place("name", ""));
    }
  // Each at home, too, and in a place that stays: whoever studies all of a world is given its mark.
  std::set<std::string> met;
  int pieces = 0;
  for (const std::string &id : all_rooms()) {
    // This skips the tank pieces in those rooms, too, so the sum below counts only pieces in
    // places that stay.
    if (begins(id, "anomaly_") || begins(id, "jungle_") || begins(id, "temple_")) continue; // nobody can go back there
    for (const std::string &row : room_file(id).grid.rows) pieces += int(std::count(row.begin(), row.end(), '+'));
    // Living somewhere isn't enough: the creature counts only if the first part of the room's
    // level name is its home.
    for (const std::string &kind : GameState::living_in(id))
      if (GameState::creature(kind)("home", "") == GameState::first_part(GameState::level_name(id))) met.insert(kind);
  }
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    if (!kind("boss", false) && !GameState::region_mark(kind("home", "")).empty())
      CHECK_MESSAGE(met.count(id), "none at home: ", id);
  CHECK(pieces % GameState::TANK_PIECES == 0); // nobody looks for the rest of a last tank
  // What recipes and boards ask for.
  auto wanted = [&](const Value &materials) {
    // A material must be scrap, a drop of some creature that is no boss, or a fish in the shop.
    // This relies on drops being filled, so it can't run before the loop over the bestiary.
    for (auto &[id, n] : materials.items())
      CHECK_MESSAGE(
        (id == "scrap" || drops.count(id) || data("shop")["items"][id]("fish", false)), "nothing drops ", id);
  };
  for (auto &[section, entries] : data("shop").items())
    for (auto &[id, entry] : entries.items()) wanted(entry["brew"]), wanted(entry["materials"]);
  for (auto &[id, job] : data("jobs")["jobs"].items())
    if (job.has("item")) wanted(Value::dict({{job("item", ""), 1}}));
}

TEST_CASE("tables in the code name only what exists") {
  auto check = [&](const char *id, const GameState::Effects &effects) {
    for (auto &effect : effects)
      if (!row<EffectKey>(effect.key)) FAIL_CHECK(id << ": no effect \"" << effect.key << "\"");
  };
  for (auto &title : GameState::TITLES) check(title.id, title.effects);
  for (auto &art : GameState::SURGE_ARTS) check(art.id, art.effects);
  // An honour has a single key and no list of effects. The 0 only fills the place of a value, as
  // check looks at nothing but the key.
  for (auto &honour : GameState::HONOURS) check(honour.id, {{honour.key, 0}});
  for (auto &art : GameState::HUNTER_ARTS) CHECK(GameState::by_id(GameState::FEATS, art.feat));
}
