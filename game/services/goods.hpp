// What the explorer owns, buys, fits and uses up. What can be refused answers the reason, "" when it is done.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, abilities, Value::dict(), PLAIN); // ids of ABILITY_NAMES, to true
FIELD(int64_t, energy_tanks, 0, PLAIN);        // each is one more point of health on foot
FIELD(int64_t, tank_pieces, 0, PLAIN);         // toward the next tank
FIELD(Value, keycards, Value::dict(), PLAIN);  // "location:colour" to true

FIELD(int64_t, ground_weapon_index, 0, PLAIN);    // of the chosen special
FIELD(Value, weapon_kills, Value::dict(), CARRY); // weapon id to kills made with it
FIELD(Value, ascended, Value::dict(), CARRY);     // weapon id to true
FIELD(Value, perk_alt, Value::dict(), CARRY);     // weapon id to true: the other of its two perks

FIELD(Value, mods_owned, Value::dict(), CARRY);  // id to true, shards too
FIELD(Value, mods_fitted, Value::list(), CARRY); // in the order of the sockets; only as many count as there are
FIELD(Value, mods_tuned, Value::dict(), CARRY);  // id to true
FIELD(int64_t, mod_sockets, 1, CARRY);
FIELD(Value, pairs_found, Value::dict(), CARRY); // pair id to true
FIELD(Value, mod_sets, Value::list({Value::list(), Value::list()}),
  CARRY);                                    // the two kept by save_mod_set
FIELD(Value, shards, Value::dict(), CARRY);  // mod id to what was drawn for it
FIELD(Value, _tonics, Value::dict(), PLAIN); // item id to seconds left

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

// Requirements: one space of ids for gear, abilities, flags, suit weapons and items.
bool has_requirement(const std::string &id);
std::string requirement_name(const std::string &id);
std::string keycard_id(const std::string &colour); // of the current location
constexpr const char *WATCH_RECORDS[] = {"watch_record_verdant", "watch_record_cinder", "watch_record_myr"};
int watch_records_found(); // the third opens the charts

bool has_ability(const std::string &id);
void unlock_ability(const std::string &id);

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

// Prices: all that is for sale, built or hired asks `price` of its base.
constexpr double PRICE_SCALE = 5;
int64_t price(double base, double scale = PRICE_SCALE);
int64_t entry_price(const Value &shop_entry);
int64_t found_credits(int64_t amount); // what is left of money that lay about

// Suit weapons: two main guns, and the specials, of which one is chosen.
constexpr const char *MAIN_WEAPONS[] = {"blaster", "charge"};
void give_ground_weapon(const std::string &id, bool select = true);
std::vector<std::string> special_weapons();
std::string current_special_weapon(), current_ground_weapon(); // "" for none
void cycle_ground_weapon(int step = 1);
Color suit_color();

// They are bored for more damage, mastered by kills, ascended once.
int weapon_level(const std::string &id);
double weapon_mult(const std::string &id);
Cost weapon_upgrade_cost(const std::string &id); // empty at the top
std::string weapon_upgrade_blocked(const std::string &id), upgrade_weapon(const std::string &id);
int mastery(const std::string &id), perk_mastery(), master_mastery();
double mastery_mult(const std::string &id);
bool has_perk(const std::string &id), has_master(const std::string &id);
const Value &perk_of(const std::string &id); // the trick chosen of its two
std::string perk_text_of(const std::string &id);
void switch_perk(const std::string &id);
void _weapon_kill(); // a kill for the gun in hand
Cost ascend_cost();
std::string ascend_blocked(const std::string &id), ascend_weapon(const std::string &id);

constexpr int SKARNMAKER_BOSSES = 8;
constexpr double SKARNMAKER_PER_BOSS = .02, ASCEND_BONUS = .2; // harder shots
int bosses_beaten();                                           // kinds
Cost skarnmaker_cost();
std::string skarnmaker_blocked(), forge_skarnmaker();

// Relic mods, fitted into the suit's sockets. Shards are mods too.
const Value &mod_def(const std::string &id), &mod_pair(const std::string &id);
std::vector<std::string> active_pairs();
bool mod_fitted(const std::string &id);
std::string mod_name(const std::string &id);
std::string mod_good(const std::string &id), mod_bad(const std::string &id); // as it is now
bool mod_awake(const std::string &id);
int mod_awake_left(const std::string &id); // kills until it wakes
void _mod_kill();                          // a kill for the mods that sleep
int whole_mods();                          // without the shards
std::vector<Value> resonance_steps();
const Value &resonance_next();
int max_sockets();
const Value &next_socket_cost();
std::string mod_blocked(const std::string &id), buy_mod(const std::string &id); // "socket" is for sale too
const Value &tune_cost(const std::string &id);
std::string tune_blocked(const std::string &id), tune_mod(const std::string &id);
void give_mod(const std::string &id, bool announce = true);
std::string toggle_mod(const std::string &id);
void save_mod_set(int i), wear_mod_set(int i);

// Relic shards: mods with drawn effects, of four grades.
constexpr int SHARD_MAX = 12;
struct ShardTier {
  const char *name;
  Color color;
  int affixes;
  double power;
  int relics; // when it is broken down
};
constexpr ShardTier SHARD_TIERS[] = {
  {"Worn", "#b8b0a0", 1, 0, 1},
  {"Fine", "#7cf29a", 2, .25, 1},
  {"Exquisite", "#7ab8ff", 3, .55, 2},
  {"Razer-wrought", "#ffd070", 4, .85, 3},
};
constexpr int SHARD_COMMISSION[] = {0, 20, 40, 75}; // relics a tinker asks, by grade; nobody makes a worn one
std::string roll_shard(int tier);                   // its id, or "" when the bag is full
std::string commission_blocked(int tier), commission_shard(int tier);        // the id, or ""
int reforge_cost(const std::string &id), refine_cost(const std::string &id); // in relics
std::string rework_shard(const std::string &id, bool up = false);            // up: a grade finer
int break_shard(const std::string &id);                                      // answers the relics
std::string shard_said(const std::string &id);

// Tonics work for a time, on foot.
bool is_tonic(const std::string &id), is_oil(const std::string &id);
double tonic_left(const std::string &id);
std::vector<std::string> active_tonics();
bool drink_tonic(const std::string &id);
bool can_brew(const std::string &id), brew_tonic(const std::string &id);
std::string random_tonic(), next_tonic(); // "" for none
void tick_tonics(double delta);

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
} // namespace GameState
