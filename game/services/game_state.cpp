// The store as an object: its start, the new game's values, what it does each frame, the sum of effects.
#include "game/services/game_state.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/pix.hpp"
#include "game/services/actions.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/jobs.hpp"
#include "game/services/leads.hpp"
#include "game/services/mods.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"
#include "game/services/titles.hpp"

namespace GameState {
// Holds the rules' common ground: a new game's values, the difficulty, the totals of effects and
// the Store node that keeps it all running. start() adds the Store to the tree; on entering, it
// adds the fader and calls reset(). After that it answers each change with its checks, and each
// frame it saves if due and counts play time.
void reset() {
  drop_held_save();
  forget_moves();
  end_escape();
  for (const Field &f : fields())
    if (!(f.flags & KEEP)) f.reset();
  mod_sockets = data("mods")("start_sockets", int64_t(1));
  // Asked after the fields are reset, so that it can't see the last game's values.
  fuel = fuel_capacity();
  current_system = data("galaxy")("start_system", "");
  space_location = last_station = data("galaxy")("start_location", "");
}

const Difficulty &difficulty_info() {
  const Difficulty *d = by_id(DIFFICULTIES, difficulty);
  return d ? *d : DIFFICULTIES[0];
}

void cycle_difficulty() {
  // Stays 0 for an unknown id, which leads to the first row. From the last of three, (2 + 1) % 3
  // leads there too.
  size_t next = 0;
  for (size_t i = 0; i < std::size(DIFFICULTIES); i++)
    if (DIFFICULTIES[i].id == difficulty) next = (i + 1) % std::size(DIFFICULTIES);
  difficulty = DIFFICULTIES[next].id;
  changed();
}

double mod_value(const std::string &key) {
  bool factor = ends(key, "_mult"), ship = begins(key, "ship_");
  Sum sum{key, factor, factor ? 1. : 0.};
  // A source without the ship mark is passed over for "ship_" keys, but every source is asked for
  // the others.
  for (const Source &s : rows<Source>())
    if (s.ship || !ship) s.fold(sum);
  return sum.total;
}

std::string first_of(std::initializer_list<Refusal> all) {
  for (const Refusal &r : all)
    if (r.applies) return r.text;
  return "";
}

int reached(double value, const Value &steps, const char *key) {
  int n = 0;
  // Counts all steps reached: 25 against 10, 20 and 30 gives 2.
  for (auto &[_, step] : steps.items()) n += value >= (key ? step[key] : step)(0.);
  return n;
}

namespace {
struct Store : Node {
  void enter() override {
    pausing = ALWAYS;
    _setup_input();
    add(make_fader());
    reset();
    changed.on(*this, [this] { // when all of a change has happened
      later(*this, check_lead);
      later(*this, check_goods);
      later(*this, _title_watch);
    });
  }
  void frame(double) override {
    // During a fade the save stays due and is made once the fade is over.
    if (_autosave_due && !_fading) save_game();
    if (save_slot > 0 && !tree.paused && !_fading && (on_foot() || in_space())) play_time += now.real - _was;
    // Moved on in frames that don't count too, or a pause would be added in one lump afterwards.
    _was = now.real;
  }
  bool input(const Event &e) override { return developer_key(e); }
  void leave() override { PIX::finish_jobs(); }
  double _was = now.real;
};
} // namespace

void start() { tree.root.add<Store>(); }
const Rows<WordList> words{{"effect", keys_of<EffectKey>}};
} // namespace GameState
