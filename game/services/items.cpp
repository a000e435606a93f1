// Items, credits, requirements, abilities and suit weapons: the plainest rules.
#include "engine/core/files.hpp"
#include "game/services/goods.hpp"
#include "game/services/words.hpp"

namespace GameState {
constexpr const char *AIRLESS_PLACES[] = {
  "ashgrave", "cinder", "mirefen", "myr", "ossuary", "halcyon", "derelict", "skull"};

static bool is_main(const std::string &weapon) { return weapon == MAIN_WEAPONS[0] || weapon == MAIN_WEAPONS[1]; }
static bool owns_weapon(const std::string &id) {
  for (auto &[_, w] : ground_weapons.items())
    if (w("") == id) return true;
  return false;
}

bool has_requirement(const std::string &id) {
  return gear.has(id) || abilities.has(id) || flags.has(id) || owns_weapon(id) || items(id, 0) > 0;
}
std::string requirement_name(const std::string &id) { return data("galaxy")["requirement_names"](id, title_case(id)); }
std::string keycard_id(const std::string &colour) { return space_location + ":" + colour; }

int watch_records_found() {
  int found = 0;
  for (const char *record : WATCH_RECORDS) found += flags.has(record);
  if (found == int(std::size(WATCH_RECORDS))) flags.set("watch_charts", true);
  return found;
}

bool has_ability(const std::string &id) { return abilities(id, false); }
void unlock_ability(const std::string &id) {
  if (has_ability(id)) return;
  abilities.set(id, true);
  ability_unlocked(id);
  changed();
}

std::vector<std::string> special_weapons() {
  auto all = ground_weapons.texts();
  std::erase_if(all, is_main);
  return all;
}
void give_ground_weapon(const std::string &id, bool select) {
  if (!owns_weapon(id)) ground_weapons.add(id);
  if (select && !is_main(id)) {
    auto all = special_weapons();
    ground_weapon_index = std::find(all.begin(), all.end(), id) - all.begin();
  }
  changed();
}
std::string current_special_weapon() {
  auto all = special_weapons();
  if (all.empty()) return "";
  ground_weapon_index = clamp(ground_weapon_index, 0, all.size() - 1);
  return all[size_t(ground_weapon_index)];
}
std::string current_ground_weapon() {
  if (std::string special = current_special_weapon(); !special.empty()) return special;
  for (const char *id : MAIN_WEAPONS)
    if (owns_weapon(id)) return id;
  return "";
}
void cycle_ground_weapon(int step) {
  int64_t count = int64_t(special_weapons().size());
  if (count < 2) return;
  ground_weapon_index = mod(ground_weapon_index + step, count);
  changed();
}
Color suit_color() { return data("ground_weapons")[current_ground_weapon()]("suit", Color("#cfcabd")); }

void add_item(const std::string &id, int64_t count) {
  int64_t now = items(id, int64_t(0)) + count;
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
    tank_pieces -= TANK_PIECES;
    energy_tanks++;
  }
  changed();
  return whole;
}
int ground_max_health() { return int(max(1, 5 + energy_tanks + int64_t(mod_value("max_health")))); }

int seeker_capacity() {
  int most = 0;
  for (auto &[_, part] : equipped["utility"].items()) most = max(most, shop_entry("utilities", part(""))("seekers", 0));
  return most;
}
bool has_launcher() { return seeker_capacity() > 0; }
bool has_turret() { return fitted("gimbal_mount"); }

bool has_air(const std::string &room_id, const Value &room_meta) {
  if (room_meta.has("air")) {
    std::string air = lower(trim(room_meta("air", "")));
    return air != "no" && air != "false" && air != "0";
  }
  std::string place = room_id.substr(0, room_id.find('_'));
  return std::none_of(std::begin(AIRLESS_PLACES), std::end(AIRLESS_PLACES), [&](auto p) { return place == p; });
}
bool wild_world(const Value &place) {
  std::string kind = place("kind", "");
  return (kind == "planet" || kind == "moon") && place("id", "") != "haven";
}
bool wild_room(const Value &room_meta) { return room_meta("theme", "") != "town" && !room_meta.has("inside"); }

std::string level_name(const std::string &room_id) {
  auto text = files::read(id_path("data/levels/", room_id, ".txt"));
  for (const std::string &line : split(text.value_or(""), "\n"))
    if (begins(line, "name:")) return trim(line.substr(5));
  return room_id;
}
} // namespace GameState
