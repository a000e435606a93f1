// What is known of the galaxy: its systems, the places in them, the lanes between, and what their rooms are like.
#pragma once
#include "game/services/game_state.hpp"

#ifndef __clang__ // which takes this only where the name is declared first
// Outside the namespace that name is C's, which would run a shell command.
extern "C" int system(const char *) noexcept(false) __attribute__((error("write GameState::system()")));
#endif

namespace GameState {
const Value &system(std::string id = "");      // a star system's own document; "" is the current one
const Value &system_info(std::string id = ""); // its entry in the galaxy
std::string system_name(const std::string &id);
std::string description_of(const Value &place);           // as it is by now
std::string in_its_system(const std::string &place_name); // ", in Dustreach", or "" if that is here
std::string system_told(const std::string &words);        // of the last place named there, or "" if that is here
std::string where_found(const std::string &requirement);  // "Ossuary's Gatewatch leans on it. That's in Oldlight."
bool within_reach(const std::string &place_name);         // he has been to its system, and may land there now
struct Lacking {
  std::string what, where; // "Void Ward", and where that is to be had; empty for whoever may land
};
Lacking lacking(const Value &place);
Value location(const std::string &id); // with the key "system" added
const Value &faction(const std::string &id);
bool system_shown(const std::string &id);
bool place_shown(const Value &place); // some come or go with the story
const Value &lane(const std::string &a, const std::string &b);
std::string drive_name(int rating);

// An anomaly site may lie in the system: a location that comes and goes.
constexpr const char *ANOMALY_SITE = "anomaly_site";
const Value &anomaly_def(const std::string &type);
bool anomaly_cleared(const std::string &type);
std::vector<std::string> anomalies_left();
void roll_anomaly(const std::string &system_id, bool force = false, const std::string &kind = "");
Value anomaly_location();

bool has_air(const std::string &room_id, const Value &room_meta = {});
bool wild_world(const Value &place);
bool wild_room(const Value &room_meta);
std::string level_name(const std::string &room_id);
} // namespace GameState
