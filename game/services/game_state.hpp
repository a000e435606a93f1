// The game's one store: its record, its documents, the way between scenes, saves; and the sum of all effects.
// The rules on it stand in their own headers beside this one.
#pragma once
#include "game/services/data_keys.hpp"
#include "game/services/record.hpp"

struct Scene { // const Rows<Scene> here{{"side_level", [] { return std::unique_ptr<Node>(make<Level>()); }}};
  const char *key;
  std::unique_ptr<Node> (*make)();
};

namespace GameState {
inline Signal<> changed;      // after any change of progress
inline Signal<> mods_changed; // an effect total may have changed: the player applies its own anew
inline Signal<std::string> ability_unlocked;

constexpr const char *SPLASH_SCENE = "splash", *TITLE_SCENE = "title", *CUTSCENE_SCENE = "cutscene",
                     *SPACE_SCENE = "sector", *SIDE_SCENE = "side_level";
extern std::string current_scene; // the key of the one that runs
inline bool on_foot() { return current_scene == SIDE_SCENE; }
inline bool in_space() { return current_scene == SPACE_SCENE; }

struct Difficulty {
  const char *id, *name;
  double knockback, stun; // factor on the push of a blow, seconds of lost control
  int damage;
  const char *about;
};
constexpr Difficulty DIFFICULTIES[] = {
  {"easy", "Easy", .25, .05, 1, "Light knockback from hits: you keep your feet."},
  {"normal", "Normal", 1, .2, 1, "Hits knock you back hard."},
  {"hard", "Hard", 1.2, .25, 2, "Hard knockback, and enemies hit twice as hard."},
};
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

void start(); // the store joins the tree, before the first scene
void reset(); // every field as in a new game
const Difficulty &difficulty_info();
void cycle_difficulty();

// Documents: data/<name>.json with all that the files in a folder data/<name> add, read once. In there lists go on, and
// an id may stand only once. A missing or broken one is empty, and everybody has defaults.
const Value &data(const std::string &name);
Value read_document(const std::string &name, std::vector<std::string> &faults); // anew, and what is wrong with it
const Value &system(std::string id = "");      // a star system's own document; "" is the current one
const Value &system_info(std::string id = ""); // its entry in the galaxy
std::string system_name(const std::string &id);
Value location(const std::string &id); // with the key "system" added
const Value &faction(const std::string &id);
bool system_shown(const std::string &id);
const Value &lane(const std::string &a, const std::string &b);
std::string drive_name(int rating);
const Value &shop_entry(const std::string &category, const std::string &id);
int fuel_capacity();
int jump_cost(const Value &lane);
int add_fuel(int amount); // answers what went in
int jump_rating();

// The way between scenes. While one change fades the next is refused, and nothing else of it happens either.
void go_to(const std::string &target); // "level:id" "space:id" "cutscene:id" "system:id"; anything else is the title
void enter_level(const std::string &level_id);
void enter_room(const std::string &level_id, const std::string &entry);
void land_on(const std::string &location_id);
FIELD(bool, _fresh_landing, false, PLAIN);   // until its first room is built
void note_room(const std::string &level_id); // for every room built
void enter_space(const std::string &location_id = "");
void jump_to(const std::string &system_id);
void quick_start_space();
void play_cutscene(const std::string &cutscene_id);
void finish_cutscene(const std::string &cutscene_id);
void set_checkpoint(Vec2 pos);
bool checkpoint_is(Vec2 pos);
void return_to_checkpoint();
void recall_to_ship();
constexpr const char *RECALL_FLARE = "recall_flare"; // an item that does so from the field
bool use_recall_flare();
bool _change_scene(const std::string &scene);
void after_fade(std::function<void()> action); // at once, or when changes are accepted again

// An anomaly site may lie in the system: a location that comes and goes.
constexpr const char *ANOMALY_SITE = "anomaly_site";
const Value &anomaly_def(const std::string &type);
bool anomaly_cleared(const std::string &type);
std::vector<std::string> anomalies_left();
void roll_anomaly(const std::string &system_id, bool force = false, const std::string &kind = "");
Value anomaly_location();

// Saves: three slots, each with the file before it as a backup, and any number of developer's save states.
constexpr int SAVE_SLOTS = 3, SAVE_VERSION = 2;
struct Slot {
  bool used = false;
  std::string name, place, saved;
  double time = 0;
  bool finished = false;
  int64_t ng = 0, level = 1;
  Value look; // "hair", "skin", "style"
};
bool save_game();
FIELD(bool, _autosave_due, false, KEEP);
void autosave(); // at the next chance
bool load_game(int slot);
std::array<Slot, SAVE_SLOTS + 1> game_slots(); // by number; 0 stays empty
int latest_slot(), free_slot();
void delete_game(int slot);
std::string play_time_text(double seconds);
std::string save_state(const std::string &name = "quick"), load_state(const std::string &name = "quick");
struct StateFile {
  std::string name, place, saved;
};
std::vector<StateFile> save_states(); // newest first
bool delete_save_state(const std::string &name);
void migrate_ship();

void start_new_game(const std::string &name, const Value &look = {}, int slot = 0);
bool start_new_game_plus(int slot);
double ng_hp_mult();

// Effects: named numbers that mods, crew, tonics, meals and the rest grant. "_mult" keys begin at 1 and multiply, all
// others begin at 0 and add. Every source is a row in the file of its rule:
//   const Rows<Source> here{{"crew", 3, true, [](Sum &sum) { ... sum.add(member["effects"]); }}};
struct Effect {
  const char *key;
  double value;
};
using Effects = std::vector<Effect>; // for tables in code: {{"crit_chance", .05}}
struct Sum {
  const std::string &key;
  bool factor;
  double total;
  void add(double v) { total = factor ? total * v : total + v; }
  void add(const Value &effects) { // only if it has the key
    if (const Value &v = effects[key]) add(v(factor ? 1. : 0.));
  }
  void add(const Effects &effects) {
    for (const Effect &e : effects)
      if (key == e.key) add(e.value);
  }
  void times(double k) { total *= k; } // whatever the key's kind
};
struct Source {
  const char *key;
  double order;
  bool ship; // also asked for the ship's keys, "ship_..."
  void (*fold)(Sum &sum);
};
double mod_value(const std::string &key);

// Tables in code are arrays of rows with an id, in the order in which they are shown. by_id(TITLES, "angler")
using When = bool (*)(); // a row's condition
template <class T, size_t N> const T *by_id(const T (&table)[N], std::string_view id) {
  for (const T &row : table)
    if (row.id == id) return &row;
  return nullptr;
}

// Rules refuse with a sentence and answer "" when all is well. The first that applies:
//   return first_of({{owned, "Owned"}, {relics < 3, "Needs 3 relics"}});
// All rows are worked out, so none may rest on an earlier one.
struct Refusal {
  bool applies;
  std::string text;
  Refusal(bool applies, std::string text) : applies(applies), text(std::move(text)) {}
  Refusal(std::string other) : Refusal(!other.empty(), other) {} // what another rule answers: {short_of(cost)}
};
std::string first_of(std::initializer_list<Refusal> all);

// How many steps a value has reached: of plain numbers, or of a document's list, whose items are numbers or hold them
// under a key.
template <class T, size_t N> int reached(double value, const T (&steps)[N]) {
  return int(std::count_if(steps, steps + N, [=](T step) { return value >= step; }));
}
int reached(double value, const Value &steps, const char *key = nullptr);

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
} // namespace GameState
