// Items, money, requirements, abilities, prices: the plainest rules.
#include "game/services/items.hpp"
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/words.hpp"
#include "game/services/worlds.hpp"

namespace GameState {
// Keeps what the explorer owns and works out what things cost. Adding and using goods changes the
// shared counters and dictionaries, then calls changed(). A Cost lists materials by id: short_of()
// tests it, pay() takes it away, and material_count() hides whether a material is a plain counter
// or an entry in items. Shop prices go through price(), which brings in modifiers and the standing
// earned by jobs.
constexpr double FOUND_CREDIT_SCALE = .5;

// For gear, abilities, flags and weapons being listed is enough. Items need a count above zero,
// since use_item() leaves an entry of 0 behind.
bool has_requirement(const std::string &id) {
  return gear.has(id) || abilities.has(id) || flags.has(id) || ground_weapons.has(id) || items(id, 0) > 0;
}
std::string requirement_name(const std::string &id) { return data("galaxy")["requirement_names"](id, title_case(id)); }
// The place is part of the id, so a red card from one place opens nothing red elsewhere.
std::string keycard_id(const std::string &colour) { return space_location + ":" + colour; }

int watch_records_found() {
  int found = 0;
  for (const char *record : WATCH_RECORDS) found += flags.has(record);
  // Asking is what opens the charts: the flag is set by the call that finds the full set, and
  // setting it again on later calls changes nothing.
  if (found == int(std::size(WATCH_RECORDS))) flags.set("watch_charts", true);
  return found;
}

bool has_ability(const std::string &id) { return abilities(id, false); }
void unlock_ability(const std::string &id) {
  // Keeps ability_unlocked() to the first time, however often the same ability is granted.
  if (has_ability(id)) return;
  abilities.set(id, true);
  ability_unlocked(id);
  changed();
}

void add_item(const std::string &id, int64_t count) {
  int64_t now = items(id, int64_t(0)) + count;
  // Lodestars above the seeker capacity are lost, and at zero or below their entry is removed,
  // unlike other items, whose new count is stored as it is.
  if (id == "lodestar") now = min(now, seeker_capacity());
  if (id == "lodestar" && now <= 0)
    items.erase(id);
  else
    items.set(id, now);
  changed();
}
bool use_item(const std::string &id) {
  int64_t have = items(id, int64_t(0));
  if (have <= 0) return false;
  items.set(id, have - 1);
  changed();
  return true;
}

void add_credits(int64_t amount) {
  credits += amount;
  // Only gains are tallied, and only while a tally has been begun; a negative amount still lowers
  // credits.
  if (amount > 0 && _tally.size()) _tally.set("credits", _tally("credits", int64_t(0)) + amount);
  changed();
}
void add_scrap(int64_t amount) {
  scrap += amount;
  changed();
}
void add_relic() {
  relics++;
  changed();
}
bool add_tank_piece() {
  bool whole = ++tank_pieces >= TANK_PIECES;
  if (whole) {
    // Taking off five instead of setting zero keeps any pieces beyond a full tank.
    tank_pieces -= TANK_PIECES;
    energy_tanks++;
  }
  changed();
  return whole;
}
// Five points to start with, one for each tank, and the modifier cut to a whole number: 3 tanks
// and a modifier of 2.7 make 10.
int ground_max_health() { return int(clamp(5 + energy_tanks + int64_t(mod_value("max_health")), 1, 99)); }

// What things cost.

int64_t price(double base, double scale) {
  double exact = base * scale * mod_value("price_mult") * (1 - standing_discount());
  // Rounds up, so 55.2 costs 56. The small step down first keeps floating-point noise from adding
  // a credit.
  return int64_t(std::ceil(exact - 1e-6)); // 55.000000000000007 is no 56
}
int64_t entry_price(const Value &entry) { return price(entry("price", 0.), entry("price_scale", PRICE_SCALE)); }
int64_t found_credits(int64_t amount) {
  // Halves round up: 5 found leaves 3, and 1 still leaves 1. Zero and negative amounts pass
  // unchanged.
  return amount > 0 ? max(1, std::lround(double(amount) * FOUND_CREDIT_SCALE)) : amount;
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
// Checks nothing, so short_of() or job_ready() has to come first: the three counters would go
// below zero, while an item that runs out just loses its entry. It doesn't call changed() either;
// complete_job() does so after it.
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

Cost::Cost(const Value &dictionary) {
  for (auto &[material, amount] : dictionary.items()) push_back({material, amount(int64_t(0))});
}
std::string pay_text(const Cost &pay) {
  std::vector<std::string> parts;
  for (auto &[material, n] : pay)
    parts.push_back(material == "relics" && n == 1 ? "1 relic" : format("%d %s", {n, material_name(material)}));
  return join(parts, ", ");
}
// Names the first material that falls short, so the order of the cost decides which one the player
// reads about. Each row is tested alone against the whole stock.
std::string short_of(const Cost &cost) {
  for (auto &[material, amount] : cost)
    if (material_count(material) < amount) return "Not enough " + material_name(material);
  return "";
}
const Rows<DataKey> keys{
  {"shop.items", "$=<item>: each by its id"},
  {"shop.scrap_value", "credits: for which it is sold"},
  {"item.name", "|!"},
  {"item.kind", "ammo/consumable/fuel/gear/material/tonic/trophy/upgrade!: what sort of thing it is"},
  {"item.description", "|!"},
  {"item.price", "credits: without one nobody sells it"},
  {"item.value", "credits: for which it is sold"},
  {"item.sold_at", "$place...: only there"},
  {"item.materials", "$material=count: paid, too"},
  {"item.standing", "rank: at least that on the place's board"},
  {"item.needs", "launcher/: only sold to who has one"},
  {"item.once", "yes: nobody needs two"},
  {"item.reagent", "yes: creatures drop it"},
  {"item.fish", "yes: caught with a rod"},
  {"galaxy.requirement_names", "$=|: what one needs to get somewhere, in words"},
  {"galaxy.requirement_hints", "$requirement=|: where to get it"},
  {"galaxy.requirement_unlocks", "$requirement=|: what it is good for"},
};
const Rows<WordList> words{{"item", [] { return keys_of(data("shop")["items"]); }},
  {"requirement", [] { return keys_of(data("galaxy")["requirement_names"]); }},
  {"material", [] {
     auto all = keys_of(data("shop")["items"]);
     // These three are counters and not shop items, so they have to be added by hand, in step with
     // material_count().
     for (const char *more : {"credits", "relics", "scrap"}) all.push_back(more);
     return all;
   }}};
const Rows<EffectKey> effects{{"max_health", "guard"}, {"price_mult", "hunting", LESS}};
} // namespace GameState
