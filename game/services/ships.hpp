// The ship: a hull, a part in each slot, utilities in a row; its fuel and its pilot.
#pragma once
#include "game/services/items.hpp"

namespace GameState {
FIELD(std::string, ship_id, "wayfinder", PLAIN); // the hull in use
// Hulls and parts, id to true; and which are fitted, by PART_SLOTS.
FIELD(Value, owned,
  Value::dict({{"wayfinder", true}, {"pulse_blaster", true}, {"basic_deflector", true}, {"ion_drive", true}}), PLAIN);
FIELD(Value, equipped,
  Value::dict({{"weapon", "pulse_blaster"}, {"shield", "basic_deflector"}, {"engine", "ion_drive"}, {"jump", ""},
    {"utility", Value::list()}}),
  PLAIN);
FIELD(double, ship_hull, -1.0, PLAIN); // points between scenes; -1: full
FIELD(int64_t, fuel, 4, PLAIN);        // cells in the ship
FIELD(int64_t, pilot_kills, 0, CARRY); // ships destroyed

// The ship: a hull, a part in each slot, utilities in a row. Parts are built into the hangar and fitted from there.
struct PartSlot {
  const char *section, *slot;
};
constexpr PartSlot PART_SLOTS[] = {{"ships", ""}, {"engines", "engine"}, {"jump_cores", "jump"}, {"weapons", "weapon"},
  {"shields", "shield"}, {"utilities", "utility"}};
constexpr const char *OLD_GEAR[] = {
  "lodestar_rack", "lodestar_magazine", "gimbal_mount", "reserve_tank", "keelstone_plating"};
struct ShipStats {
  std::string name, shape;
  Color color;
  double size, hull;
  int mounts, utility;
  std::string trait; // the engine's
  bool magnet;
  double reflect;
  double thrust, max_speed, split, turn;
  double shield, shield_regen, shield_delay;
  Value weapon; // its shop entry, with the crew's hand in the damage
};
ShipStats ship_stats();
double hull_left(double most);                    // of so many points: a hull may hold fewer than it once did
std::string part_category(const std::string &id); // "" for no part
const Value &part(const std::string &id);
int utility_slots();
bool fitted(const std::string &id);
Cost recipe(const std::string &id); // credits first
bool yard_builds(const std::string &id, const std::string &yard);
std::string build_blocked(const std::string &id), build_part(const std::string &id);
std::string fit(const std::string &id), break_down(const std::string &id);
void unfit(const std::string &id); // utilities only
void _trim_to_fit();               // fuel and seekers to what there is room for

// Ships destroyed make a pilot, whose ranks the ship feels.
int pilot_rank(), pilot_next(); // from 0; kills until the next, 0 at the top
std::string pilot_rank_name();
void record_space_kill();

bool space_boss_beaten(const std::string &boss_id);
bool win_space_boss(const std::string &boss_id); // true the first time
bool surtr_stirring(), surtr_due(const std::string &location_id);

int fuel_capacity();
int jump_cost(const Value &lane);
int add_fuel(int amount); // answers what went in
int jump_rating();
int seeker_capacity();
bool has_launcher(), has_turret();
} // namespace GameState
