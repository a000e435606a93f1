// Jobs for whoever flies: ships to destroy, one with a price on it, and rocks to crack.
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/words.hpp"

namespace GameState {
bool wants_ore() { return !open_job("mining").empty(); }
// Only a job whose `system` is the current one counts; elsewhere the result is empty.
std::string wanted_ship_here() {
  return open_job("wanted_ship", [](const Value &def) { return def("system", "") == current_system; });
}

// As one tells somebody the way: "in the Threshold, south of Port Meridian".
static std::string way_to(const Value &def, Vec2 at) {
  // In the order of the angle from east, in eighths of a turn; y grows downwards, so a quarter
  // turn is south.
  constexpr const char *SIDES[] = {
    "east", "south-east", "south", "south-west", "west", "north-west", "north", "north-east"};
  Value near;
  // Places with `hidden_until` are passed over, so that the directions don't give them away. If
  // none is left, `near` stays empty, and the way is told from the origin, as "the sun".
  for (auto &[_, place] : system(def("system", ""))["locations"].items())
    if (!place.has("hidden_until") && (!near || distance(place("pos", Vec2()), at) < distance(near("pos", Vec2()), at)))
      near = place;
  // Rounds to the nearest eighth, and `& 7` brings negative ones into the table: straight up is
  // -2, which becomes 6, "north". Due west gives 4 or -4, and both end at 4.
  int side = int(std::lround(angle(at - near("pos", Vec2())) / TAU * 8)) & 7;
  return format("in %s, %s of %s", {amid(system_name(def("system", ""))), SIDES[side], amid(near("name", "the sun"))});
}
// The zones in which a bounty's ships are sure to fly.
static std::vector<Value> hunting_grounds(const Value &def) {
  std::vector<Value> all;
  // The zone's list must be exactly this one enemy. A zone that mixes it with others doesn't
  // count, since other ships might fly there instead.
  for (auto &[_, zone] : system(def("system", ""))["spawn_zones"].items())
    if (zone["types"].texts() == std::vector{def("enemy", "")}) all.push_back(zone);
  return all;
}
static const Value &ship(const Value &def) { return data("galaxy")["enemy_types"][def("enemy", "")]; }

// Each row serves one kind of job: `asks` and `told` word the task and its progress, `counts` says
// which events advance it, and `there` tells how much of the thing the system holds.
static const Rows<JobKind> here{
  {.key = "bounty",
    .asks =
      [](const Value &def) {
        auto grounds = hunting_grounds(def);
        // Only the first ground is described; without one the sentence ends after the ship's name.
        std::string where = grounds.empty() ? "" : ", " + way_to(def, grounds[0]("center", Vec2()));
        return format("%d asked: %s%s.", {job_count(def), ship(def)("name", "any ship"), where});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "destroyed"); },
    .counts =
      [](const Value &def, const std::string &event, const Value &info) {
        // The faction must match in any case, the enemy only if the job names one: without it,
        // every ship of that faction counts.
        return event == "kill" && info("faction", "") == def("faction", "") &&
          (!def.has("enemy") || info("enemy", "") == def("enemy", ""));
      },
    .there =
      [](const Value &def) {
        int all = 0;
        // A zone that gives no count stands for one ship.
        for (const Value &zone : hunting_grounds(def)) all += zone("count", 1);
        return all;
      }},
  {.key = "wanted_ship",
    .asks =
      [](const Value &def) {
        // The first spawn zone is taken for the ship's place, so the system needs at least one;
        // `there` gives 0 where it has none.
        Vec2 at = system(def("system", ""))["spawn_zones"].at(0)("center", Vec2());
        return format(
          "1 asked: the %s they call %s, %s.", {ship(def)("name", "?"), amid(def("elite_name", "")), way_to(def, at)});
      },
    .told = [](const Value &def,
              int64_t have) { return have >= 1 ? "Down" : "Still flying: " + system_name(def("system", "")); },
    .terms =
      [](const Value &def) {
        return format("Flies in %s. Carries %d Razer relic%s.",
          {amid(system(def("system", ""))("name", "?")), def("relics", 1), plural(def("relics", 1))});
      },
    .once = true,
    .there = [](const Value &def) { return int(system(def("system", ""))["spawn_zones"].size() > 0); }},
  {.key = "mining",
    .icon = "mining",
    .asks =
      [](const Value &def) {
        Vec2 at;
        // (0, 0) stands for "none found yet", so the first plain field with another centre is kept
        // and later ones are ignored.
        for (auto &[_, field] : system(def("system", ""))["asteroid_fields"].items())
          if (at == Vec2{} && !field.has("kind")) at = field("center", Vec2()); // plain rock, not ice or wrecks
        return format("%d asked: ore, out of shot asteroids %s.", {job_count(def), way_to(def, at)});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "ore"); },
    .counts = [](const Value &, const std::string &event, const Value &) { return event == "ore"; },
    .there =
      [](const Value &def) {
        int all = 0;
        // Here a field without a count adds nothing, unlike a bounty's zone.
        for (auto &[_, field] : system(def("system", ""))["asteroid_fields"].items()) all += field("count", 0);
        return all;
      }},
};
// Describes the fields that these jobs read from their data, under "job." and the field's name.
static const Rows<DataKey> keys{
  {"job.faction", "$faction: whose ships, of a bounty"},
  {"job.enemy", "$enemy: just these ships; the one that is wanted"},
  {"job.hp_mult", "factor>=1: how much more a wanted ship takes"},
};
} // namespace GameState
