#include "game/services/activities.hpp"
#include "game/services/words.hpp"

namespace GameState {
bool moon_here() { return !hunters_moon.empty() && hunters_moon == space_location && on_foot(); }
bool omen_here_on(const std::string &location_id) { return !omen.empty() && omen_world == location_id; }
bool omen_here() { return omen_here_on(space_location) && on_foot(); }
void note_link(const std::string &from, const std::string &to) {
  if (!from.empty() && !to.empty() && from != to) links_walked.set(from + ">" + to, true);
}
void note_count(const std::string &key) { records.set(key, records(key, int64_t(0)) + 1); }

void _roll_quarry(const std::string &) { quarry = Value::dict(); }
void roll_hunters_moon(const std::string &) {
  hunters_moon = "";
  _moon_told = moonbeast_out = false;
}
void roll_omen(const std::string &) { omen = omen_world = ""; }
void roll_peddler(const std::string &) { peddler = Value::dict(); }
std::string omen_name() { return title_case(omen); }
std::string omen_good() { return ""; }
void pip_tick() {}
void garden_tick() {}
void retell_fables() {}
void refresh_trophies() {}
std::string landing_debrief() { return ""; }
} // namespace GameState
