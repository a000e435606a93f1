// The rules of hunts, events and side activities, which everybody asks. Those that are not open yet answer that nothing
// is due.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
void _roll_quarry(const std::string &location_id);
void roll_hunters_moon(const std::string &system_id), roll_omen(const std::string &system_id),
  roll_peddler(const std::string &system_id);
bool moon_here(), omen_here(), omen_here_on(const std::string &location_id);
std::string omen_name(), omen_good(); // of the present one
void note_link(const std::string &from, const std::string &to);
void note_count(const std::string &key); // one more in the records
void pip_tick(), garden_tick(), retell_fables(), refresh_trophies();
std::string landing_debrief();
} // namespace GameState
