// Jobs: taken from a board, counted by what happens on foot and in space, handed in where they were posted.
#include "game/services/goods.hpp"
#include "game/services/hunter.hpp"
#include "game/services/people.hpp"
#include "game/services/words.hpp"
#include "game/ui/hud.hpp"

namespace GameState {
static int count(const Value &def) { return def("count", 1); }
static bool here(const Value &def) { return !def.has("system") || def("system", "") == current_system; }
// The first job held for which this is true, as its place in the list; -1 for none.
template <class F> static int find_job(F fits) {
  for (size_t i = 0; i < active_jobs.size(); i++)
    if (fits(active_jobs.at(i), job_def(active_jobs.at(i)("id", "")))) return int(i);
  return -1;
}
static int find_job(const std::string &id) {
  return find_job([&](const Value &job, const Value &) { return job("id", "") == id; });
}

const Value &job_def(const std::string &id) { return data("jobs")["jobs"][id]; }
bool job_active(const std::string &id) { return find_job(id) >= 0; }

std::vector<std::string> jobs_offered(const std::string &board_id) {
  auto all = data("jobs")["boards"][board_id].texts();
  std::erase_if(all, [](const std::string &id) {
    const Value &def = job_def(id);
    std::string crew = def("crew", ""), before = def("after", "");
    return job_active(id) || (finished_jobs.has(id) && !def("repeatable", false)) ||
      (!crew.empty() && !crew_aboard.has(crew)) || def("hunter_level", 0) > hunter_level ||
      (!before.empty() && !finished_jobs.has(before));
  });
  return all;
}
bool accept_job(const std::string &id, const std::string &board_id) {
  if (int(active_jobs.size()) >= data("jobs")("max_active", 3) || job_active(id)) return false;
  active_jobs.add(Value::dict({{"id", id}, {"board", board_id}, {"progress", 0}}));
  changed();
  return true;
}
void abandon_job(const std::string &id) {
  if (int i = find_job(id); i >= 0) active_jobs.erase(size_t(i));
  changed();
}

bool job_ready(const Value &job) {
  const Value &def = job_def(job("id", ""));
  std::string type = def("type", "");
  int progress = job("progress", 0);
  if (type == "bounty" || type == "mining" || type == "hunt") return progress >= count(def);
  if (type == "wanted" || type == "wanted_ship" || type == "trial") return progress >= 1;
  if (type == "salvage") return scrap >= count(def);
  return type == "gather" && items(def("item", ""), 0) >= count(def);
}

std::string job_progress_text(const Value &job) {
  const Value &def = job_def(job("id", ""));
  std::string type = def("type", "");
  int progress = job("progress", 0);
  auto of = [&](int64_t have, const std::string &what) {
    return format("%d / %d %s", {min(have, count(def)), count(def), what});
  };
  if (type == "bounty") return of(progress, "destroyed");
  if (type == "mining") return of(progress, "ore");
  if (type == "hunt") return of(progress, "culled");
  if (type == "salvage") return of(scrap, "salvage");
  if (type == "gather") {
    std::string item = def("item", "");
    return of(items(item, int64_t(0)), shop_entry("items", item)("name", "?"));
  }
  if (type == "delivery") return "Deliver to " + location(def("destination", ""))("name", "?");
  if (type == "trial")
    return progress >= 1 ? "Done" : format("%d creatures in %d seconds", {count(def), def("time", 45)});
  if (type == "wanted") return progress >= 1 ? "Down" : "Still out there: " + level_name(def("level", ""));
  if (type == "wanted_ship") return progress >= 1 ? "Down" : "Still flying: " + system_name(def("system", ""));
  return "";
}

static std::string board_name(const Value &job, const char *otherwise) {
  return location(job("board", ""))("name", otherwise);
}

void job_event(const std::string &kind, const Value &info) {
  bool any = false;
  for (size_t i = 0; i < active_jobs.size(); i++) {
    Value job = active_jobs.at(i);
    const Value &def = job_def(job("id", ""));
    std::string type = def("type", ""), enemy = def("enemy", "");
    bool counts = type == "bounty"
      ? kind == "kill" && info("faction", "") == def("faction", "") && (enemy.empty() || info("enemy", "") == enemy)
      : type == "mining" ? kind == "ore"
                         : type == "hunt" && kind == "hunt" && def["creatures"].has(info("creature", ""));
    int progress = job("progress", 0);
    if (!here(def) || !counts || progress >= count(def)) continue;
    active_jobs.edit(i).set("progress", progress + 1);
    any = true;
    if (progress + 1 == count(def))
      toast(format("Job done: %s. Hand it in at %s.", {def("title", ""), board_name(job, "the station")}));
  }
  if (any) changed();
}
bool wants_ore() {
  return find_job([](const Value &job, const Value &def) {
    return def("type", "") == "mining" && here(def) && !job_ready(job);
  }) >= 0;
}

// Beasts and ships with a price on them.

template <class F> static std::string wanted(const char *type, F is_here) {
  int i = find_job([&](const Value &job, const Value &def) {
    return def("type", "") == type && job("progress", 0) < 1 && is_here(def);
  });
  return i < 0 ? "" : active_jobs.at(size_t(i))("id", "");
}
std::string wanted_here(const std::string &creature_id) {
  return wanted("wanted",
    [&](const Value &def) { return def("creature", "") == creature_id && def("level", "") == current_level; });
}
std::string wanted_ship_here() {
  return wanted("wanted_ship", [](const Value &def) { return def("system", "") == current_system; });
}
void wanted_down(const std::string &job_id) {
  int i = find_job(job_id);
  if (i < 0) return;
  active_jobs.edit(size_t(i)).set("progress", 1);
  const Value &def = job_def(job_id);
  hud.call(&Hud::announce, format("%s IS DOWN", {upper(def("elite_name", ""))}));
  toast(
    format("Wanted: %s. Hand it in at %s.", {def("title", ""), board_name(active_jobs.at(size_t(i)), "the board")}));
  changed();
  autosave();
}

// Standing.

static const Value &ranks() { return data("jobs")["standing"]; }

int standing_jobs(const std::string &board_id) {
  int done = 0;
  for (const std::string &job : data("jobs")["boards"][board_id].texts()) done += finished_jobs(job, 0);
  return done;
}
int standing_rank(const std::string &board_id) { return reached(standing_jobs(board_id), ranks(), "jobs") - 1; }
std::string standing_name(const std::string &board_id) {
  int rank = standing_rank(board_id);
  return rank < 0 ? "Stranger" : ranks().at(size_t(rank))("name", "");
}
int standing_next(const std::string &board_id) {
  const Value &next = ranks().at(size_t(standing_rank(board_id) + 1));
  return next ? next("jobs", 0) - standing_jobs(board_id) : 0;
}
double standing_discount() {
  int rank = standing_rank(space_location);
  return rank < 0 ? 0 : ranks().at(size_t(rank))("discount", 0.);
}
static void tell_standing(const std::string &board_id) {
  const Value &rank = ranks().at(size_t(standing_rank(board_id)));
  std::string said = format("%s now counts you %s: %d%% off in town",
    {location(board_id)("name", board_id), rank("name", ""), std::lround(rank("discount", 0.) * 100)});
  int gift = rank("relics", 0);
  std::string given = "standing_gift_" + board_id;
  if (gift > 0 && !flags.has(given)) {
    flags.set(given, true);
    relics += gift;
    said += format(", and a gift of %d relic%s", {gift, plural(gift)});
  }
  toast(said);
}

int64_t complete_job(const std::string &id) {
  int i = find_job(id);
  if (i < 0) return 0;
  Value job = active_jobs.at(size_t(i));
  const Value &def = job_def(id);
  std::string type = def("type", ""), board = job("board", ""), crew = def("crew", ""), mod = def("reward_mod", "");
  if (type != "delivery" && !job_ready(job)) return 0;
  if (type == "salvage") pay({{"scrap", count(def)}});
  if (type == "gather") pay({{def("item", ""), count(def)}});
  active_jobs.erase(size_t(i));
  int rank = standing_rank(board);
  finished_jobs.set(id, finished_jobs(id, 0) + 1);
  if (standing_rank(board) > rank) tell_standing(board);
  int64_t reward = def("reward", int64_t(0));
  credits += reward;
  if (!crew.empty() && !crew_loyal.has(crew)) {
    crew_loyal.set(crew, true);
    toast(format("%s is loyal now: %s", {crew_def(crew)("name", ""), crew_good(crew)}));
    mods_changed();
  }
  if (!mod.empty() && !mods_owned.has(mod)) {
    give_mod(mod);
    toast("Relic mod: " + mod_name(mod));
  }
  discover("job");
  changed();
  return reward;
}
} // namespace GameState
