// What becomes of suit weapons: bored, mastered, given a trick, ascended; and the one forged from great beasts.
#include "game/services/suit_weapons.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/news.hpp"
#include "game/services/words.hpp"

namespace GameState {
FIELD(Value, weapon_levels, Value::dict(), CARRY); // weapon id to its bore; 1 when missing

constexpr const char *SKARNMAKER = "skarnmaker";
static const Cost SKARNMAKER_COST{{"credits", 4000}, {"scrap", 30}, {"keelstone", 8}};
static const Cost ASCEND_COST{{"credits", 2500}, {"relics", 15}, {"keelstone", 4}};

static const Value &rules() { return data("shop")["weapon_upgrades"]; }
static const Value &gun(const std::string &id) { return data("ground_weapons")[id]; }
// Works on its own copy, so the cost constants keep their base figures. Only credits go through
// price(); materials stay as listed.
static Cost priced(Cost cost) {
  for (auto &[material, amount] : cost)
    if (material == "credits") amount = price(double(amount));
  return cost;
}

static bool is_main(const std::string &weapon) { return weapon == MAIN_WEAPONS[0] || weapon == MAIN_WEAPONS[1]; }
// Keeps the order of ground_weapons without the two main weapons. ground_weapon_index counts in
// this shorter list, so it must not be used on ground_weapons itself.
std::vector<std::string> special_weapons() {
  auto all = ground_weapons.texts();
  std::erase_if(all, is_main);
  return all;
}
void give_ground_weapon(const std::string &id, bool select) {
  if (!ground_weapons.has(id)) ground_weapons.add(id);
  // A main weapon can't be selected, as the index has no place for it.
  if (select && !is_main(id)) {
    auto all = special_weapons();
    ground_weapon_index = std::find(all.begin(), all.end(), id) - all.begin();
  }
  changed();
}
std::string current_special_weapon() {
  auto all = special_weapons();
  if (all.empty()) return "";
  // The clamped index is written back, so one past the end settles on the last weapon. The empty
  // list has to be dealt with first, as it has no valid index.
  ground_weapon_index = clamp(ground_weapon_index, 0, int64_t(all.size()) - 1);
  return all[size_t(ground_weapon_index)];
}
// A special weapon goes before the main ones, which are tried in the order of MAIN_WEAPONS. With
// no weapon at all the answer is "".
std::string current_ground_weapon() {
  if (std::string special = current_special_weapon(); !special.empty()) return special;
  for (const char *id : MAIN_WEAPONS)
    if (ground_weapons.has(id)) return id;
  return "";
}
void cycle_ground_weapon(int step) {
  int64_t count = int64_t(special_weapons().size());
  // With one weapon there is nothing to change, and with none the mod below would divide by zero.
  if (count < 2) return;
  // Wraps both ways: a step of -1 from the first of three goes to index 2.
  ground_weapon_index = mod(ground_weapon_index + step, count);
  changed();
}
Color suit_color() { return data("ground_weapons")[current_ground_weapon()]("suit", Color("#cfcabd")); }

int weapon_level(const std::string &id) { return weapon_levels(id, 1); }
// Bonuses are added to one another, not multiplied: at .25 a level, level 3 gives 1.5, and
// ascending adds ASCEND_BONUS to that. The skarnmaker's share follows bosses_beaten(), so it keeps
// growing after it is forged.
double weapon_mult(const std::string &id) {
  double mult = 1 + rules()("damage_per_level", .25) * (weapon_level(id) - 1);
  if (id == SKARNMAKER) mult += SKARNMAKER_PER_BOSS * bosses_beaten();
  if (ascended.has(id)) mult += ASCEND_BONUS;
  return mult;
}
// Level 1 reads entry 0, the price of going to level 2. Past the last entry the cost is empty,
// which weapon_upgrade_blocked takes as fully bored.
Cost weapon_upgrade_cost(const std::string &id) { return priced(rules()["levels"].at(size_t(weapon_level(id) - 1))); }
std::string weapon_upgrade_blocked(const std::string &id) {
  Cost cost = weapon_upgrade_cost(id);
  return first_of({{!ground_weapons.has(id), "Not found yet"}, {cost.empty(), "Fully bored"}, short_of(cost)});
}
std::string upgrade_weapon(const std::string &id) {
  if (std::string why = weapon_upgrade_blocked(id); !why.empty()) return why;
  // Paid before the level goes up, because the cost depends on the level.
  pay(weapon_upgrade_cost(id));
  weapon_levels.set(id, weapon_level(id) + 1);
  changed();
  return "";
}

// The number of kill thresholds passed, from 0. With a bonus of .05, rank 3 makes the multiplier
// below 1.15.
int mastery(const std::string &id) { return reached(weapon_kills(id, 0), rules()["mastery_kills"]); }
double mastery_mult(const std::string &id) { return 1 + rules()("mastery_bonus", .05) * mastery(id); }
int perk_mastery() { return rules()("perk_mastery", 2); }
// The highest rank there is: as many as there are thresholds, or 3 when the data has no list.
int master_mastery() { return rules().has("mastery_kills") ? int(rules()["mastery_kills"].size()) : 3; }
bool has_perk(const std::string &id) { return mastery(id) >= perk_mastery(); }
bool has_master(const std::string &id) { return mastery(id) >= master_mastery(); }

// The choice counts only if the gun has a second trick, so a perk_alt entry for a gun without one
// still gives the first.
static bool other_trick(const std::string &id) { return perk_alt.has(id) && gun(id).has("perk_alt"); }
const Value &perk_of(const std::string &id) { return gun(id)[other_trick(id) ? "perk_alt" : "perk"]; }
std::string perk_text_of(const std::string &id) { return gun(id)(other_trick(id) ? "perk_alt_text" : "perk_text", ""); }
void switch_perk(const std::string &id) {
  // erase answers whether there was an entry, so this one line switches back and forth.
  if (!perk_alt.erase(id)) perk_alt.set(id, true);
  changed();
}

static void count_kill(const std::string &id) {
  if (id.empty()) return;
  int was = mastery(id);
  weapon_kills.set(id, weapon_kills(id, 0) + 1);
  int now = mastery(id);
  // Most kills end here. The rank is worked out before and after the count, so a message comes
  // only with a new rank, and what that rank unlocks is added to it.
  if (now <= was) return;
  std::string text = format("%s mastery %s: its shots hit %d%% harder",
    {gun(id)("name", id), roman(min(now, 5)), std::lround((mastery_mult(id) - 1) * 100)});
  if (now == perk_mastery()) text += ". " + perk_text_of(id);
  if (now == perk_mastery() && gun(id).has("perk_alt")) text += " (a shipwright can switch it to another trick)";
  if (now == master_mastery() && gun(id).has("master_text")) text += ". Mastered: " + lower(gun(id)("master_text", ""));
  toast(text);
}
void _weapon_kill() {
  std::string id = current_ground_weapon();
  count_kill(id);
  // A main weapon that was fired last earns the kill as well, though a special one is current. The
  // first test stops a single gun from counting one kill twice.
  if (_last_gun != id && is_main(_last_gun) && ground_weapons.has(_last_gun)) count_kill(_last_gun);
}

Cost ascend_cost() { return priced(ASCEND_COST); }
std::string ascend_blocked(const std::string &id) {
  // Already ascended is told first, then what is missing in the order a player gets it: the gun,
  // its mastery, the cost.
  return first_of({{ascended.has(id), "Ascended"}, {!ground_weapons.has(id), "Not found yet"},
    {!has_master(id), format("Master it first (mastery %d)", {master_mastery()})}, short_of(ascend_cost())});
}
std::string ascend_weapon(const std::string &id) {
  if (std::string why = ascend_blocked(id); !why.empty()) return why;
  pay(ascend_cost());
  ascended.set(id, true);
  changed();
  return "";
}

// Counts kinds of boss, not kills: three wins over the same one still make 1. Creatures that the
// bestiary doesn't mark as a boss add 0.
int bosses_beaten() {
  int n = 0;
  for (auto &[id, kills] : bestiary.items()) n += kills(0) > 0 && data("bestiary")["creatures"][id]("boss", false);
  return n;
}
Cost skarnmaker_cost() { return priced(SKARNMAKER_COST); }
std::string skarnmaker_blocked() {
  // Goes below zero once more have been beaten than needed, hence the test for above 0.
  int left = SKARNMAKER_BOSSES - bosses_beaten();
  return first_of({{ground_weapons.has(SKARNMAKER), "Forged"},
    {left > 0, format("Bring down %d more great beast%s", {left, plural(left)})}, short_of(skarnmaker_cost())});
}
std::string forge_skarnmaker() {
  if (std::string why = skarnmaker_blocked(); !why.empty()) return why;
  pay(skarnmaker_cost());
  // This also calls changed(), so forging doesn't call it again.
  give_ground_weapon(SKARNMAKER);
  return "";
}
const Rows<DataKey> keys{
  {"shop.weapon_upgrades", "<upgrades>: of all suit guns"},
  {"upgrades.damage_per_level", "part"},
  {"upgrades.levels", "<upgrade>...: what each level costs"},
  {"upgrade.credits", "credits"},
  {"upgrade.scrap", "count"},
  {"upgrade.keelstone", "count"},
  {"upgrades.mastery_kills", "kills...: for each rank of mastery"},
  {"upgrades.mastery_bonus", "part: more damage for each"},
  {"upgrades.perk_mastery", "rank: from which on one picks a perk"},
  {"gun.name", "|!"},
  {"gun.about", "|: how it is used, for who has just found it"},
  {"gun.suit", "#!: of the suit that wears it"},
  {"gun.perk", "<perk>!: one of two to pick"},
  {"gun.perk_text", "|!"},
  {"gun.perk_alt", "<perk>!: the other"},
  {"gun.perk_alt_text", "|!"},
  {"gun.master", "<perk>!: for who has mastered it"},
  {"gun.master_text", "|!"},
  {"gun.charged", "<charged>: what its great shot is called"},
  {"charged.name", "|!"},
  {"charged.text", "|!"},
};
const Rows<WordList> words{{"gun", [] { return keys_of(data("ground_weapons")); }}};
} // namespace GameState
