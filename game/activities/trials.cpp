// Timed trials: jobs that ask for so many creatures in one room, within so many seconds of the first.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/hud.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/saves.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"

namespace GameState {
// The attempt under way. Whoever leaves the room gives it up, and a game that was loaded begins without one.
FIELD(std::string, _trial, "", UNSAVED); // the job
FIELD(std::string, trial_room, "", UNSAVED);
FIELD(int64_t, trial_kills, 0, UNSAVED);
FIELD(double, trial_left, 0, UNSAVED);   // seconds
FIELD(bool, trial_runs, false, UNSAVED); // since the first of them fell
FIELD(bool, trial_over, false, UNSAVED);

namespace {
std::string name_of(const Value &def) { return def("title", "Trial"); }
double time_for(const Value &def) { return def("time", 45.); }
// Of several for one room, the one that leaves most time: a quick run does for the others, too.
std::string trial_here() {
  std::string most;
  auto longer = [&](const Value &def) {
    return def("level", "") == current_level && (most.empty() || time_for(def) > time_for(job_def(most)));
  };
  for (std::string job; !(job = open_job("trial", longer)).empty();) most = job;
  return most;
}

void end() {
  if (trial_runs && !trial_over) hud.call(&Hud::set_boss, "", 0, 1);
  trial_over = true;
}

void watch(Player &, double dt) {
  if (_fading) return; // he is still in the room before it
  std::string job = trial_here();
  if (trial_room != current_level || (!trial_over && _trial != job)) { // he left, or has given up the job
    end();
    _trial = "", trial_room = current_level;
    trial_over = false;
  }
  if (job.empty() || trial_over) return;
  const Value &def = job_def(job);
  if (_trial.empty()) {
    _trial = job, trial_kills = 0, trial_runs = false;
    return toast_now(
      format("%s: down %d creatures within %d seconds of the first.", {name_of(def), job_count(def), time_for(def)}));
  }
  if (!trial_runs) return;
  trial_left -= dt;
  hud.call(&Hud::set_boss, format("Trial  %d / %d", {trial_kills, job_count(def)}), max(trial_left, 0), time_for(def));
  if (trial_left > 0) return;
  end();
  toast(format("Too slow: %d of %d.", {trial_kills, job_count(def)}));
  toast_later("Come back in from another room, and it begins anew.", 1.5);
}

void won(const std::string &job, double took, Vec2 at) {
  const Value &def = job_def(job);
  int spare = int(time_for(def) - took);
  job_done(job);
  grant({.relics = relics_due(job)});
  play({.snd = {{"powerup", -4}}}, at);
  toast(format("%s done with %d second%s to spare. Hand it in at %s.",
          {name_of(def), spare, plural(spare), amid(location(held_job(job)("board", ""))("name", "the board"))}),
    true);
}

void count(Player &, Creature &c) {
  if (_trial.empty() || trial_over || trial_here() != _trial) return;
  if (trial_room != current_level || !creature(c.creature_id())) return;
  const Value &def = job_def(_trial);
  if (!std::exchange(trial_runs, true)) trial_left = time_for(def);
  if (++trial_kills < job_count(def)) return;
  double took = time_for(def) - trial_left;
  end();
  won(_trial, took, c.pos);
  auto also = [&](const Value &other) {
    return other("level", "") == current_level && job_count(other) <= trial_kills && time_for(other) >= took;
  };
  for (std::string job; !(job = open_job("trial", also)).empty();) won(job, took, c.pos);
  autosave();
}
const Rows<Activity> anew{{.key = "trials", .arrived = [](const std::string &, bool) { // as its creatures are
                             end();
                             trial_room = "";
                           }}};
const Rows<PlayerExtra> here{{.key = "trials", .walked = watch, .felled = count}};
const Rows<JobKind> kind{{.key = "trial",
  .asks =
    [](const Value &def) {
      return format("%d asked: whatever lives there, within %d seconds of the first. It can be tried again.",
        {job_count(def), time_for(def)});
    },
  .told =
    [](const Value &def, int64_t have) {
      return have >= 1 ? "Done" : format("%d creatures in %d seconds", {job_count(def), time_for(def)});
    },
  .terms =
    [](const Value &def) {
      int relics = def("relics", 0);
      return format("In %s%s. Pays %d Razer relic%s too.",
        {level_name(def("level", "")), in_its_system(first_part(level_name(def("level", "")))), relics,
          plural(relics)});
    },
  .once = true,
  .there = [](const Value &def) { return int(living_in(def("level", "")).size()); }}};
const Rows<DataKey> keys{{"job.time", "seconds>=1: for the trial"}};
} // namespace
} // namespace GameState
