// The ship: its hull, the parts in its slots, what they add up to; and the great things beaten with it.
#include "game/services/ships.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/news.hpp"
#include "game/services/saves.hpp"
#include "game/services/words.hpp"

namespace GameState {
static const Value &utilities() { return equipped["utility"]; }
// Looks through the shop sections in PART_SLOTS order. A hull has an empty slot too, so only an
// empty section tells that nothing was found.
static PartSlot place_of(const std::string &id) {
  for (const PartSlot &p : PART_SLOTS)
    if (shop_entry(p.section, id)) return p;
  return {"", ""};
}

std::string part_category(const std::string &id) { return place_of(id).section; }
const Value &part(const std::string &id) { return shop_entry(part_category(id), id); }
int utility_slots() { return shop_entry("ships", ship_id)("utility", 2); }
bool fitted(const std::string &id) {
  // An empty slot reads as "", which an empty id would match further down.
  if (id.empty()) return false;
  if (id == ship_id || utilities().has(id)) return true;
  for (const PartSlot &p : PART_SLOTS)
    if (equipped(p.slot, "") == id) return true;
  return false;
}

// Any negative ship_hull means full. Otherwise the stored points are capped: 120 left on a hull
// that now holds 100 counts as 100.
double hull_left(double most) { return ship_hull < 0 ? most : min(ship_hull, most); }
// Works the figures out afresh from hull, fitted parts and mods at each call, and stores nothing.
// An empty slot falls back on the defaults given here, so a ship without an engine still has
// thrust 500, while one without a shield has capacity 0.
ShipStats ship_stats() {
  const Value &hull = shop_entry("ships", ship_id), &engine = shop_entry("engines", equipped("engine", "")),
              &shield = shop_entry("shields", equipped("shield", ""));
  // One factor for both thrust and top speed, so hull and mods change them in step.
  double speed = hull("speed_mult", 1.) * mod_value("ship_speed_mult");
  ShipStats s{
    .name = hull("name", "Ship"),
    .shape = hull("shape", "wayfinder"),
    .color = hull("color", Color("#ffffff")),
    .size = hull("size", 1.),
    .hull = hull("hull", 100.) + mod_value("ship_hull"),
    .mounts = hull("mounts", 1),
    .utility = utility_slots(),
    .trait = engine("trait", ""),
    .magnet = fitted("salvage_magnet"),
    .reflect = shield("reflect", 0.),
    .thrust = engine("thrust", 500.) * speed,
    .max_speed = engine("max_speed", 400.) * speed,
    .split = engine("split", 1600.),
    .turn = engine("turn", 3.5) * hull("turn_mult", 1.) * mod_value("ship_turn_mult"),
    .shield = shield("capacity", 0.) * mod_value("ship_shield_mult"),
    .shield_regen = shield("regen", 0.) * mod_value("ship_shield_regen_mult"),
    .shield_delay = shield("delay", 2.),
    .weapon = shop_entry("weapons", equipped("weapon", "")),
  };
  // Plating is added after the mods' points, and each fitted utility counts: 100 for the hull, 20
  // from mods and 30 from a utility make 150.
  for (const std::string &id : utilities().texts()) s.hull += shop_entry("utilities", id)("hull", 0.);
  // Only figures that the weapon already has are scaled, so one without a charged shot doesn't
  // gain a charged_damage of 0.
  if (double mult = mod_value("ship_damage_mult"); mult != 1)
    for (const char *key : {"damage", "charged_damage"})
      if (s.weapon.has(key)) s.weapon.set(key, s.weapon(key, 0.) * mult);
  return s;
}

// The first reserve tank settles it; a second would add nothing.
int fuel_capacity() {
  for (auto &[_, part] : equipped["utility"].items())
    if (part("") == "reserve_tank") return 8;
  return 4;
}
// A lane's own fuel figure comes first, then its drive rating, then 1. A lane with drive 2 and no
// fuel figure takes 2 cells.
int jump_cost(const Value &lane) { return lane("fuel", lane("drive", 1)); }
int add_fuel(int amount) {
  // With 3 of 4 cells filled, adding 5 puts in 1. The inner max keeps the upper bound from going
  // below 0 should the ship hold more than its capacity, and a negative amount adds nothing.
  int64_t added = clamp(amount, 0, max(fuel_capacity() - fuel, 0));
  fuel += added;
  changed();
  return int(added);
}
int jump_rating() {
  int rating = shop_entry("jump_cores", equipped("jump", ""))("jump", 0);
  // The open rift lifts the rating to at least 3, even with no jump core; a better core keeps its
  // own rating.
  return flags.has("rift_open") ? max(rating, 3) : rating;
}
// The largest holder counts, not the sum: holders for 2 and 4 give room for 4.
int seeker_capacity() {
  int most = 0;
  for (auto &[_, part] : equipped["utility"].items()) most = max(most, shop_entry("utilities", part(""))("seekers", 0));
  return most;
}
bool has_launcher() { return seeker_capacity() > 0; }
bool has_turret() { return fitted("gimbal_mount"); }

// The hangar.

Cost recipe(const std::string &id) {
  Cost cost = part(id)["materials"];
  cost.insert(cost.begin(), {"credits", entry_price(part(id))});
  return cost;
}
// A part with neither price nor materials is built nowhere. One that can be built is built at
// every yard, unless sold_at names some.
bool yard_builds(const std::string &id, const std::string &yard) {
  const Value &p = part(id);
  bool for_sale = p("price", 0.) > 0 || p["materials"].size();
  return for_sale && (!p.has("sold_at") || p["sold_at"].has(yard));
}
std::string build_blocked(const std::string &id) {
  std::string needs = part(id)("requires", "");
  // The first reason that holds is the one told, so missing plans are named before missing
  // materials.
  return first_of({{owned.has(id), "Already in your hangar"},
    {!needs.empty() && !has_requirement(needs), "Needs " + amid(requirement_name(needs))}, short_of(recipe(id))});
}
// The part only goes into the hangar; fit() has to be called to put it in the ship.
std::string build_part(const std::string &id) {
  if (std::string why = build_blocked(id); !why.empty()) return why;
  pay(recipe(id));
  owned.set(id, true);
  changed();
  return "";
}

std::string fit(const std::string &id) {
  if (!owned.has(id)) return "Not in your hangar";
  PartSlot to = place_of(id);
  std::string slot = to.slot;
  // An empty section means place_of found nothing. Past this line an empty slot can only be a
  // hull.
  if (!*to.section) return "Not a ship part";
  if (slot.empty()) {
    // The new hull is set first because utility_slots() reads it. Utilities beyond its slots then
    // come off from the end of the row: with three fitted and room for two, the third goes. They
    // stay in owned, so they are spare and not lost.
    ship_id = id;
    ship_hull = -1;
    while (int(utilities().size()) > utility_slots()) equipped.edit("utility").erase(utilities().size() - 1);
    mods_changed(); // it may have other berths, and a crew helps from its berths
  } else if (slot == "utility") {
    // Already fitted counts as success, and stops one utility from taking two slots.
    if (utilities().has(id)) return "";
    if (int(utilities().size()) >= utility_slots()) return "No free utility slot";
    equipped.edit("utility").add(id);
  } else {
    // What was in the slot is replaced but stays in owned, so it can be fitted again.
    equipped.set(slot, id);
  }
  // A change of hull can cost the ship a tank or a seeker holder, so stores are cut after every
  // fitting.
  _trim_to_fit();
  changed();
  return "";
}
void unfit(const std::string &id) {
  equipped.edit("utility").erase(id);
  _trim_to_fit();
  changed();
}
void _trim_to_fit() {
  // What no longer fits is gone for good: taking out the reserve tank with 7 cells aboard leaves
  // 4. Likewise 6 lodestars with room for 4 lose 2, and with no holder at all they all go.
  fuel = min(fuel, fuel_capacity());
  if (int64_t over = items("lodestar", 0) - seeker_capacity(); over > 0) pay({{"lodestar", over}});
}
std::string break_down(const std::string &id) {
  const Value &materials = part(id)["materials"];
  // Fitted parts are refused because owned is where the hangar keeps them: erasing one in use
  // would leave the ship flying with a part it doesn't own.
  std::string why = first_of({{!owned.has(id) || fitted(id), "Only spare parts can be broken down"},
    {!materials.size(), "There's nothing in it worth saving"}});
  if (!why.empty()) return why;
  owned.erase(id);
  // Half of each material comes back, rounded down: 5 gives 2, and 1 gives nothing. Credits are
  // not returned, since this reads the materials and not recipe(). Scrap has its own counter
  // outside items.
  for (auto &[material, amount] : materials.items())
    if (int half = amount(0) / 2; material == "scrap")
      scrap += half;
    else if (half)
      items.set(material, items(material, 0) + half);
  changed();
  return "";
}

// The pilot.

static const Value &ranks() { return data("shop")["pilot_ranks"]; }
// reached() counts the ranks attained, so one less is the index into the list; the max keeps a
// pilot below the first threshold at rank 0.
int pilot_rank() { return max(0, reached(double(pilot_kills), ranks(), "kills") - 1); }
std::string pilot_rank_name() { return ranks().at(size_t(pilot_rank()))("name", ""); }
// At the top there is no next rank, so its kills read as 0 and the max turns the negative
// difference into 0.
int pilot_next() { return max(0, ranks().at(size_t(pilot_rank() + 1))("kills", 0) - int(pilot_kills)); }
void record_space_kill() {
  // Taken before the count goes up, as the rank is worked out from pilot_kills and not stored.
  int was = pilot_rank();
  pilot_kills++;
  if (pilot_rank() == was) return;
  toast(format("Pilot rank: %s. %s", {pilot_rank_name(), ranks().at(size_t(pilot_rank()))("good", "")}));
  Audio::play("powerup", -6, 1.2);
  changed(); // the ship feels it
}
// Ranks add up: a pilot of rank 2 has the effects of ranks 0, 1 and 2. Only keys beginning with
// "ship_" are answered, so a rank can't change anything on foot.
const Rows<Source> here{{"pilot ranks", 4, true, [](Sum &sum) {
                           if (!begins(sum.key, "ship_")) return;
                           for (int i = 0; i <= pilot_rank(); i++) sum.add(ranks().at(size_t(i))["effects"]);
                         }}};

// Great things in space.

bool space_boss_beaten(const std::string &boss_id) { return flags.has("space_boss_" + boss_id); }
bool win_space_boss(const std::string &boss_id) {
  // Must be read before the flag is set below, or no win would count as the first and no trophy
  // would be given.
  bool first = !space_boss_beaten(boss_id);
  flags.set("space_boss_" + boss_id, true);
  if (std::string trophy = data("galaxy")["space_bosses"][boss_id]("trophy", ""); first && !trophy.empty())
    items.set(trophy, 1);
  changed();
  // Asked for on every win, not just the first.
  autosave();
  return first;
}
// Holds from the time the game is finished and the hunter level is high enough, until surtr_risen
// is set. surtr_due adds the place to these terms.
bool surtr_stirring() { return flags.has("game_finished") && hunter_level >= SURTR_LEVEL && !flags.has("surtr_risen"); }
bool surtr_due(const std::string &location_id) { return location_id == "the_rift" && surtr_stirring(); }
const Rows<DataKey> keys{
  {"shop.ships", "$=<part+hull>: what one may fly"},
  {"shop.engines", "$=<part+engine>"},
  {"shop.jump_cores", "$=<part+core>"},
  {"shop.weapons", "$=<part+cannon>"},
  {"shop.shields", "$=<part+deflector>"},
  {"shop.utilities", "$=<part+utility>"},
  {"part.name", "|!"},
  {"part.description", "|!"},
  {"part.price", "credits: without it, and without materials, nobody builds it"},
  {"part.materials", "$material=count"},
  {"part.sold_at", "$place...: only there"},
  {"part.requires", "$requirement: whose plans it takes"},
  {"part.stat", "|: what it does, in words"},
  {"hull.shape", "$hull!: its drawing"},
  {"hull.color", "#!"},
  {"hull.size", "factor"},
  {"hull.hull", "points!"},
  {"hull.mounts", "count>=1!: guns"},
  {"hull.utility", "count!: other places"},
  {"hull.berths", "count: for crew"},
  {"hull.speed_mult", "factor"},
  {"hull.turn_mult", "factor"},
  {"engine.thrust", "pixels!"},
  {"engine.max_speed", "pixels!"},
  {"engine.turn", "radians!: a second"},
  {"engine.split", "pixels!: a second under split"},
  {"engine.trait", "blink/burner/drift/quick_boost/ram/strafe/torch: what it does besides"},
  {"core.jump", "rating>=1!: of lanes that it can take"},
  {"deflector.capacity", "points!"},
  {"deflector.regen", "points!: a second"},
  {"deflector.delay", "seconds!: until it fills again"},
  {"deflector.reflect", "part: of a hit, thrown back"},
  {"utility.seekers", "count: it holds"},
  {"utility.hull", "points: more"},
  {"shop.pilot_ranks", "<pilot>...: what one's kills in space make of a pilot"},
  {"pilot.name", "|!"},
  {"pilot.kills", "kills!"},
  {"pilot.good", "|: its effects, in words"},
  {"pilot.effects", "$effect=value"},
};
const Rows<WordList> words{
  {"part", [] {
     std::vector<std::string> all;
     // These are the sections of PART_SLOTS; a new one has to be added in both places, or its
     // parts are missing here or can't be fitted.
     for (const char *shelf : {"ships", "engines", "jump_cores", "weapons", "shields", "utilities"})
       for (const std::string &id : keys_of(data("shop")[shelf])) all.push_back(id);
     return all;
   }}};
// Each of these is read through mod_value in ship_stats.
const Rows<EffectKey> effects{{"ship_damage_mult"}, {"ship_hull"}, {"ship_shield_mult"}, {"ship_shield_regen_mult"},
  {"ship_speed_mult"}, {"ship_turn_mult"}};
} // namespace GameState
