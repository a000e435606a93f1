// What the explorer owns, buys, fits and uses up.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
// Requirements: one space of ids for gear, abilities, flags, suit weapons and items.
bool has_requirement(const std::string &id);
std::string requirement_name(const std::string &id);
std::string keycard_id(const std::string &colour); // of the current location
constexpr const char *WATCH_RECORDS[] = {"watch_record_verdant", "watch_record_cinder", "watch_record_myr"};
int watch_records_found(); // the third opens the charts

bool has_ability(const std::string &id);
void unlock_ability(const std::string &id);

// Suit weapons: two main guns, and the specials, of which one is chosen.
constexpr const char *MAIN_WEAPONS[] = {"blaster", "charge"};
void give_ground_weapon(const std::string &id, bool select = true);
std::vector<std::string> special_weapons();
std::string current_special_weapon(), current_ground_weapon(); // "" for none
void cycle_ground_weapon(int step = 1);
Color suit_color();

void add_item(const std::string &id, int64_t count = 1);
bool use_item(const std::string &id);
void add_credits(int64_t amount), add_scrap(int64_t amount), add_relic();
constexpr int TANK_PIECES = 5;
bool add_tank_piece(); // true when it made a whole tank
int ground_max_health();

int seeker_capacity();
bool has_launcher(), has_turret();

bool has_air(const std::string &room_id, const Value &room_meta = {});
bool wild_world(const Value &place);
bool wild_room(const Value &room_meta);
std::string level_name(const std::string &room_id);

// The ship and its parts.
constexpr const char *OLD_GEAR[] = {
  "lodestar_rack", "lodestar_magazine", "gimbal_mount", "reserve_tank", "keelstone_plating"};
int utility_slots();
bool fitted(const std::string &id);
bool surtr_stirring(), surtr_due(const std::string &location_id);
} // namespace GameState
