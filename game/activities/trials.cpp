// Timed trials: jobs that ask for so many creatures in one room, within so many seconds of the first.
#include "game/activities/activity.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/ui/hud.hpp"

namespace GameState {
// The attempt under way. Whoever leaves the room gives it up, and a game that was loaded begins without one.
FIELD(std::string, _trial, "", PLAIN); // the job
FIELD(std::string, _trial_room, "", PLAIN);
FIELD(int64_t, _trial_kills, 0, PLAIN);
FIELD(double, _trial_left, 0, PLAIN);   // seconds
FIELD(bool, _trial_runs, false, PLAIN); // since the first of them fell
FIELD(bool, _trial_over, false, PLAIN);

namespace {
size_t trial_here() { // its place among the jobs held, or their number
  for (size_t i = 0; i < active_jobs.size(); i++) {
    const Value &job = active_jobs.at(i), &def = job_def(job("id", ""));
    if (def("type", "") == "trial" && job("progress", 0) < 1 && def("level", "") == current_level) return i;
  }
  return active_jobs.size();
}
std::string name_of(const Value &def) { return def("title", "Trial"); }
int need(const Value &def) { return def("count", 1); }
double time_for(const Value &def) { return def("time", 45.); }

void end() {
  if (_trial_runs && !_trial_over) hud.call(&Hud::set_boss, "", 0, 1);
  _trial_over = true;
}

void watch(Player &, double dt) {
  size_t i = trial_here();
  std::string job = i < active_jobs.size() ? active_jobs.at(i)("id", "") : "";
  if (_trial_room != current_level || (!_trial_over && _trial != job)) { // he left, or has given up the job
    end();
    _trial = "", _trial_room = current_level;
    _trial_over = false;
  }
  if (job.empty() || _trial_over) return;
  const Value &def = job_def(job);
  if (_trial.empty()) {
    _trial = job, _trial_kills = 0, _trial_runs = false;
    return toast(
      format("%s: down %d creatures within %d seconds of the first.", {name_of(def), need(def), time_for(def)}));
  }
  if (!_trial_runs) return;
  _trial_left -= dt;
  hud.call(&Hud::set_boss, format("Trial  %d / %d", {_trial_kills, need(def)}), max(_trial_left, 0), time_for(def));
  if (_trial_left > 0) return;
  end();
  toast(format("Too slow: %d of %d.", {_trial_kills, need(def)}));
}

void count(Player &, Creature &c) {
  size_t i = trial_here();
  if (_trial.empty() || _trial_over || i == active_jobs.size() || active_jobs.at(i)("id", "") != _trial) return;
  if (_trial_room != current_level || !creature(c.creature_id())) return;
  const Value &def = job_def(_trial);
  if (!std::exchange(_trial_runs, true)) _trial_left = time_for(def);
  if (++_trial_kills < need(def)) return;
  active_jobs.edit(i).set("progress", 1);
  end();
  grant({.relics = def("relics", 0)});
  play({.snd = {{"powerup", -4}}}, c.pos);
  toast(format("%s done with %d seconds to spare. Hand it in at %s.",
          {name_of(def), int(_trial_left), location(active_jobs.at(i)("board", ""))("name", "the board")}),
    true);
  autosave();
}
const Rows<PlayerExtra> here{{.key = "trials", .walked = watch, .felled = count}};
} // namespace
} // namespace GameState
