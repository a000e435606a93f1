// Requirements, items, money, abilities, prices: the plainest of what the explorer owns. What can be refused answers
// the reason, "" when it is done.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, abilities, Value::dict(), PLAIN); // ids of ABILITY_NAMES, to true
FIELD(int64_t, energy_tanks, 0, PLAIN);        // each is one more point of health on foot
FIELD(int64_t, tank_pieces, 0, PLAIN);         // toward the next tank
FIELD(Value, keycards, Value::dict(), PLAIN);  // "location:colour" to true

struct Ability {
  const char *id, *text; // its name is what stands before the colon
};
constexpr Ability ABILITY_NAMES[] = {
  {"double_jump", "Grav Boots: jump again in mid-air"},
  {"dash", "Phase Dash: press {dash} to dash, passing through shots and blows"},
  {"wall_grip", "Sandclaws: push into a wall in mid-air to cling to it, and jump to kick off"},
  {"lamp",
    "Keeper's Lamp: the watch-keepers' lamp lights the dark around you nearly twice as far, and shows up the "
    "cracks in hollow walls"},
  {"grapple", "Mag Line: press {grapple} to throw a clamp up ahead and swing from it. Up and Down reel, Jump lets go"},
  {"glide",
    "Wingseed: hold {jump} while you fall to open the seed's wings and drift down slowly. Gales and rising warm "
    "air carry you"},
  {"stomp",
    "Fellstone: press Down and {jump} in mid-air to drop like a stone. You smash cracked rock under you, shake "
    "the ground where you land, and bounce off whatever you land on"},
  {"kickoff",
    "Boarding Spurs: in mid-air, press {dash} next to a creature or a shot to kick off it. You spring the way "
    "you're holding, with your double jump and dash back; a shot flies back hard, a creature reels"},
};

// A price in goods: {{"credits", 300}, {"keelstone", 5}}, or a document's dictionary.
struct Cost : std::vector<std::pair<std::string, int64_t>> {
  using vector::vector;
  Cost(const Value &dictionary);
};
int64_t material_count(const std::string &material); // "credits", "scrap", "relics" or an item
std::string material_name(const std::string &material);
std::string short_of(const Cost &cost); // "Not enough keelstone", or ""
void pay(const Cost &cost);
std::string pay_text(const Cost &pay); // "600 credits, 1 relic"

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

// Prices: all that is for sale, built or hired asks `price` of its base.
constexpr double PRICE_SCALE = 5;
int64_t price(double base, double scale = PRICE_SCALE);
int64_t entry_price(const Value &shop_entry);
int64_t found_credits(int64_t amount); // what is left of money that lay about
} // namespace GameState
