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
  auto extras = equipped["utility"].texts();
  return std::find(extras.begin(), extras.end(), id) != extras.end();
}

int64_t material_count(const std::string &material) {
  return material == "credits" ? credits
    : material == "scrap"      ? scrap
    : material == "relics"     ? relics
                               : items(material, int64_t(0));
}
std::string material_name(const std::string &material) {
  if (material == "credits" || material == "relics") return material;
  if (material == "scrap") return "salvage";
  return shop_entry("items", material)("name", title_case(material));
}
void pay(const Cost &cost) {
  for (auto &[material, amount] : cost)
    if (material == "credits")
      credits -= amount;
    else if (material == "scrap")
      scrap -= amount;
    else if (material == "relics")
      relics -= amount;
    else if (int64_t left = material_count(material) - amount; left > 0)
      items.set(material, left);
    else
      items.erase(material);
}

bool surtr_stirring() { return flags.has("game_finished") && hunter_level >= 99 && !flags.has("surtr_risen"); }
bool surtr_due(const std::string &location_id) { return location_id == "the_rift" && surtr_stirring(); }
} // namespace GameState
