/*
 * Counts go up by one and bests give way only to better ones, so every result can be reported
 * without comparing first.
 */
#include "game/services/records.hpp"

namespace GameState {
void note_count(const std::string &key) { records.set(key, records(key, int64_t(0)) + 1); }
void note_hit(double dealt) {
  if (dealt > records("hit", 0.)) records.set("hit", dealt);
}
void note_run(int run) {
  if (run > records("run", 0)) records.set("run", run);
}
void note_boss_time(const std::string &boss, double secs) {
  if (secs >= 0 && secs < records["boss"](boss, double(INFINITY))) records.edit("boss").set(boss, secs);
}
int deep_echo_total() {
  int n = 0;
  for (auto &[_, times] : deep_echoes.items()) n += times(0);
  return n;
}
// Whole division: 2 trips give rank 1, 3 give rank 2, and from 12 on it stays at 5.
int pip_rank() { return int(min(PIP_TOP, 1 + pip_trips / PIP_HAULS)); }
} // namespace GameState
