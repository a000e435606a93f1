// Jobs for whoever flies: ships to destroy, one with a price on it, and rocks to crack.
#include "game/services/job_kinds.hpp"

namespace GameState {
bool wants_ore() { return !open_job("mining").empty(); }
std::string wanted_ship_here() {
  return open_job("wanted_ship", [](const Value &def) { return def("system", "") == current_system; });
}

static std::string flies_in(const Value &def) {
  return def.has("system") ? "in " + system_name(def("system", "")) : "anywhere";
}
static const Value &ship(const Value &def) { return data("galaxy")["enemy_types"][def("enemy", "")]; }

static const Rows<JobKind> here{
  {.key = "bounty",
    .asks =
      [](const Value &def) {
        std::string whose = "any ship of the " + faction(def("faction", ""))("name", "?");
        return format("%d asked: %s, %s.", {job_count(def), ship(def)("name", whose), flies_in(def)});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "destroyed"); },
    .counts =
      [](const Value &def, const std::string &event, const Value &info) {
        return event == "kill" && info("faction", "") == def("faction", "") &&
          (!def.has("enemy") || info("enemy", "") == def("enemy", ""));
      },
    .there =
      [](const Value &def) { // those of which one can be sure
        int all = 0;
        for (auto &[_, zone] : system(def("system", ""))["spawn_zones"].items()) {
          auto types = zone["types"].texts();
          bool only = std::all_of(types.begin(), types.end(), [&](const std::string &type) {
            return def.has("enemy") ? type == def("enemy", "")
                                    : data("galaxy")["enemy_types"][type]("faction", "") == def("faction", "");
          });
          if (only) all += zone("count", 1);
        }
        return all;
      }},
  {.key = "wanted_ship",
    .asks =
      [](const Value &def) {
        return format("1 asked: the %s they call %s.", {ship(def)("name", "?"), def("elite_name", "")});
      },
    .told = [](const Value &def,
              int64_t have) { return have >= 1 ? "Down" : "Still flying: " + system_name(def("system", "")); },
    .terms =
      [](const Value &def) {
        return format(
          "Flies in %s. Carries %d Razer relics.", {system(def("system", ""))("name", "?"), def("relics", 1)});
      },
    .once = true,
    .there = [](const Value &def) { return int(system(def("system", ""))["spawn_zones"].size() > 0); }},
  {.key = "mining",
    .icon = "mining",
    .asks =
      [](const Value &def) {
        return format("%d asked: ore, out of shot asteroids %s.", {job_count(def), flies_in(def)});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "ore"); },
    .counts = [](const Value &, const std::string &event, const Value &) { return event == "ore"; },
    .there =
      [](const Value &def) {
        int all = 0;
        for (auto &[_, field] : system(def("system", ""))["asteroid_fields"].items()) all += field("count", 0);
        return all;
      }},
};
} // namespace GameState
