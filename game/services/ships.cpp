// The ship: its hull, the parts in its slots, what they add up to.
#include "game/services/goods.hpp"
#include "game/services/words.hpp"

namespace GameState {
int utility_slots() { return shop_entry("ships", ship_id)("utility", 2); }

bool fitted(const std::string &id) {
  if (id.empty()) return false;
  if (id == ship_id) return true;
  for (const char *slot : {"engine", "jump", "weapon", "shield"})
    if (equipped(slot, "") == id) return true;
  return equipped["utility"].has(id);
}

bool surtr_stirring() { return flags.has("game_finished") && hunter_level >= 99 && !flags.has("surtr_risen"); }
bool surtr_due(const std::string &location_id) { return location_id == "the_rift" && surtr_stirring(); }
} // namespace GameState
