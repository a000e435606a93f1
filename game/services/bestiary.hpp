// The bestiary. Enough kills study a kind, and shots hit it harder; more master it. Bosses are never studied.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, bestiary, Value::dict(), CARRY);      // creature id to kills
FIELD(Value, bestiary_loot, Value::dict(), CARRY); // creature id to {kind of pickup: true}

const Value &creature(const std::string &id); // its entry; empty when unknown
int study_kills(), master_kills();
bool studied(const std::string &id), mastered(const std::string &id);
double study_mult(const std::string &id);
void record_kill(const std::string &id); // the one way in which a creature's death reaches the rules
void note_loot(const std::string &id, const std::string &kind);

// Elements: a kind may be weak to one and resist another.
struct Element {
  const char *id, *name;
};
constexpr Element ELEMENT_NAMES[] = {
  {"fire", "Fire"}, {"ice", "Cold"}, {"shock", "Shock"}, {"blade", "Blade"}, {"blast", "Blast"}};
std::string shot_element(const std::string &effect, const std::string &weapon_id, bool from_player); // "" for none
double element_mult(const std::string &id, const std::string &element);
bool learn_element(const std::string &id, const std::string &what); // "weak" or "resist"; false when it is known
bool knows_element(const std::string &id, const std::string &what);

// Who has studied all of a region wears its mark. Notes on what was studied sell once.
std::string region_mark(const std::string &home);
bool region_studied(const std::string &home);
void _check_region_mark(const std::string &home);
std::vector<std::string> notes_for_sale();
int note_value(const std::string &id);
int64_t sell_notes();
} // namespace GameState
