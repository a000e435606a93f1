// Jobs for whoever hunts: so many of a kind, or the one that has a name.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include <algorithm>

namespace GameState {
// Matches the room he is in as well as the creature, so the same kind elsewhere isn't taken for
// the wanted one.
std::string wanted_here(const std::string &creature_id) {
  return open_job("wanted",
    [&](const Value &def) { return def("creature", "") == creature_id && def("level", "") == current_level; });
}

// Gives one entry for each creature cell in the grid, repeats included, so that the result can
// serve for a head count.
std::vector<std::string> living_in(const std::string &room) {
  for (const char *left : {"jungle_", "temple_"}) // nobody gets back to where he found his ship
    if (begins(room, left)) return {};
  const RoomFile &file = room_file(room);
  std::vector<std::string> all;
  // legend may give null for a character. "enemy_set" decides which creature a letter stands for,
  // and the room's theme steps in where that key is missing.
  for (const std::string &row : file.grid.rows)
    for (char c : row)
      if (const Legend *thing = legend(c); thing && thing->bits & CREATURE)
        all.push_back(creature_at(c, file.text("enemy_set", file.text("theme"))));
  return all;
}
// Counts the heads whose kind is among those asked for. With moss, moss and rain in a room and
// only moss asked, that makes 2.
static int living_in(const std::string &room, const std::vector<std::string> &kinds) {
  auto all = living_in(room);
  return int(
    std::count_if(all.begin(), all.end(), [&](auto &id) { return std::count(kinds.begin(), kinds.end(), id) > 0; }));
}
// The worlds that a cull names: where its creatures are at home, if it doesn't say "where".
static std::vector<std::string> worlds(const Value &def) {
  // "where" gives just one name, and the creatures' homes aren't looked at then.
  if (def.has("where")) return {location(def("where", ""))("name", "?")};
  std::vector<std::string> all;
  // Creatures that share a home add it once, in the order they are listed.
  for (const std::string &id : def["creatures"].texts())
    if (std::string home = creature(id)("home", ""); !std::count(all.begin(), all.end(), home)) all.push_back(home);
  return all;
}
// Takes a copy, since it changes the names and removes the last. One name comes back alone, and an
// empty list gives "?".
static std::string one_of(std::vector<std::string> all) { // "moss, rain or one boot"
  if (all.empty()) return "?";
  for (std::string &name : all) name = amid(name);
  std::string last = all.back();
  all.pop_back();
  return all.empty() ? last : join(all, ", ") + " or " + last;
}

static const Rows<JobKind> here{
  {.key = "hunt",
    .asks =
      [](const Value &def) {
        std::vector<std::string> names;
        for (const std::string &id : def["creatures"].texts()) names.push_back(creature(id)("name", id));
        auto where = worlds(def);
        // The system is told for the first world alone, even if several are named.
        return format("%d asked: %s, on %s%s.",
          {job_count(def), one_of(names), one_of(where), where.empty() ? "" : in_its_system(where[0])});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "culled"); },
    .counts = [](const Value &def, const std::string &event,
                const Value &info) { return event == "hunt" && def["creatures"].has(info("creature", "")); },
    .there =
      [](const Value &def) {
        // worlds gives names, not ids, so a room belongs if the first part of its level name is
        // one of them. Every room is looked at, and each match adds its heads.
        int all = 0;
        auto named = worlds(def);
        for (const std::string &room : all_rooms())
          if (std::count(named.begin(), named.end(), first_part(level_name(room))))
            all += living_in(room, def["creatures"].texts());
        return all;
      }},
  {.key = "wanted",
    .asks =
      [](const Value &def) {
        return format(
          "1 asked: the %s they call %s.", {creature(def("creature", ""))("name", "?"), amid(def("elite_name", ""))});
      },
    .told = [](const Value &def,
              int64_t have) { return have >= 1 ? "Down" : "Still out there: " + level_name(def("level", "")); },
    .terms =
      [](const Value &def) {
        std::string room = level_name(def("level", ""));
        return format("Last seen: %s%s. Carries %d Razer relic%s.",
          {room, in_its_system(first_part(room)), def("relics", 1), plural(def("relics", 1))});
      },
    .once = true,
    .there = [](const Value &def) { return living_in(def("level", ""), {def("creature", "")}); }},
};
static const Rows<DataKey> keys{
  {"job.creatures", "$creature...: of a hunt"},
  {"job.where", "$place: where those live, if it isn't their home"},
  {"job.creature", "$creature: that is wanted"},
  {"job.level", "$room: where it is, or the trial"},
};
} // namespace GameState
