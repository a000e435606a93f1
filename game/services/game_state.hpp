// What all rules share: news of changes, the scene that runs, difficulty, the sum of all effects, refusals and tables.
// The record stands in record.hpp, and each rule has a header of its own beside its .cpp.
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

void start(); // the store joins the tree, before the first scene
void reset(); // every field as in a new game
const Difficulty &difficulty_info();
void cycle_difficulty();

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
} // namespace GameState
