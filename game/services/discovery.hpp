// Discovery: what exploring pays. Its kinds are "room" "world" "secret" "log" "relic" "tank" "job".
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, rooms_seen, Value::dict(), PLAIN); // id to true

// Discovery: "room" "world" "secret" "log" "relic" "tank" "job".
int64_t discover_xp(const std::string &kind);
void discover(const std::string &kind);
constexpr double GILDED_CHANCE = .03;
int troves_for(const std::string &room_id, const Value &room_meta);
std::vector<std::string> trove_loot(bool gilded = false); // kinds of pickup
double trove_relic_chance();
void _seed_rooms_seen(); // for saves that lack it
int64_t creatures_beaten();
int all_bosses_beaten(); // kinds, those of space too
std::string hunt_tally();
} // namespace GameState
