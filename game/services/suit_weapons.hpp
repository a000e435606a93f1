// The weapons of the suit: which he has and holds, how they are bored, mastered, ascended.
#pragma once
#include "game/services/items.hpp"

namespace GameState {
FIELD(int64_t, ground_weapon_index, 0, PLAIN);     // of the chosen special
FIELD(Value, weapon_kills, Value::dict(), CARRY);  // weapon id to kills made with it
FIELD(std::string, _last_gun, "", KEEP | UNSAVED); // whose shot struck a creature last
FIELD(Value, ascended, Value::dict(), CARRY);      // weapon id to true
FIELD(Value, perk_alt, Value::dict(), CARRY);      // weapon id to true: the other of its two perks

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
void _weapon_kill(); // a kill for the special in hand, and for a main gun that made it
Cost ascend_cost();
std::string ascend_blocked(const std::string &id), ascend_weapon(const std::string &id);

constexpr int SKARNMAKER_BOSSES = 8;
constexpr double SKARNMAKER_PER_BOSS = .02, ASCEND_BONUS = .2; // harder shots
int bosses_beaten();                                           // kinds
Cost skarnmaker_cost();
std::string skarnmaker_blocked(), forge_skarnmaker();
} // namespace GameState
