// Slots, backups and save states. Both kinds hold the same snapshot: the scene, the place in it, every saved field.
#include "game/services/saves.hpp"
#include "engine/core/files.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/boons.hpp"
#include "game/services/console.hpp"
#include "game/services/crew.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/message_log.hpp"
#include "game/services/past.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/ships.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
FIELD(std::string, save_dir, "saves", KEEP | UNSAVED); // in the folder of the user's data
FIELD(std::string, begun, "", PLAIN);                  // when: many an explorer is called Explorer

static const std::string STATES = "savestates/";
static std::string slot_path(int slot) { return format("%s/slot_%d.save", {save_dir, slot}); }
static std::string state_path(const std::string &name) { return STATES + safe_name(name) + ".state"; }

// Games are numbered as they are begun or gone on with: a clock may be set back, and the last one is still the last.
static int64_t turn = 0;

// While a scene fades the new place is known, but nobody stands in it yet.
static bool can_save() { return !_fading && (on_foot() || in_space()); }

static Value snapshot(int without) {
  if (!can_save()) return {};
  tell(&Activity::saving);
  Value vars = Value::dict();
  for (const Field &f : fields())
    if (f.saved() && !(f.flags & without)) vars.set(f.name, f.get());
  Player *p = player();
  Vec2 pos = p ? p->world_pos() : Vec2();
  if (p && p->health <= 0) { // whoever quits while he falls wakes where he would have woken
    vars.set("current_level", checkpoint("level", current_level));
    pos = checkpoint("pos", Vec2());
  }
  return Value::dict({{"scene", current_scene}, {"pos", pos}, {"vars", vars}, {"slot", save_slot},
    {"saved", machine::date("%Y-%m-%d %H:%M:%S")}, {"version", SAVE_VERSION}, {"turn", turn}});
}

// The last line is the sum of all others: a damaged number would read well. Older files have none.
static std::string with_sum(const std::string &text) { return text + format("sum %x\n", {int64_t(hash(text))}); }
static Value unpacked(const std::string &text) {
  size_t at = text.rfind("\nsum ") + 1;
  if (at && text != with_sum(text.substr(0, at))) return {};
  Value v = parse(at ? text.substr(0, at) : text);
  if (v["vars"].kind() != Value::DICT) return {};
  Value &vars = v.edit("vars");
  for (const Past &p : rows<Past>()) {
    if (!(p.in ? vars[p.in] : vars).has(p.key)) continue;
    Value &in = p.in ? vars.edit(p.in) : vars, was = in[p.key];
    in.erase(p.key);
    if (!in.has(p.now)) in.set(p.now, was);
  }
  return v;
}

static Value read_slot(int slot) {
  for (const char *ending : {"", ".bak"})
    if (auto text = user::read(slot_path(slot) + ending))
      if (Value v = unpacked(*text)) return v;
  return {};
}

static std::string here_name() {
  if (in_space()) return "Space, " + system_name(current_system);
  Hud *h = hud.first();
  return h && !h->level_name.empty() ? h->level_name : title_case(current_level);
}

static std::string slot_text() { // "" where nothing can be saved
  if (save_slot <= 0) return "";
  Value v = snapshot(PLAIN);
  return v ? with_sum(write(v.set("name", player_name).set("place", here_name()).set("time", play_time))) : "";
}
static bool write_slot(const std::string &text) {
  if (text.empty()) return false;
  std::string fault = user::write(slot_path(int(save_slot)), text);
  if (fault.empty()) return true;
  std::string said = format("Couldn't save the game (%s).", {fault});
  warn(said);
  toast_now(said); // a checkpoint saves unasked: whoever trusts it has to hear that it didn't
  return false;
}

static std::string held;
static uint64_t held_in = 0; // one move may call another: only the first has changed nothing yet
void hold_save() {
  if (std::exchange(held_in, now.steps) == now.steps) return;
  tell(&Activity::leaving);
  if (save_slot <= 0) tell(&Activity::saving); // whoever leaves while a boss falls has won, saved or not
  if (std::string text = slot_text(); !text.empty()) held = text; // a cutscene keeps what it began with
}
void drop_held_save() { held = "", held_in = now.steps; }

bool save_game() {
  _autosave_due = false;
  if (!write_slot(slot_text())) return false;
  held = ""; // it is older
  return true;
}
void save_at_end() {
  if (!_fading) tell(&Activity::leaving);
  if (!save_game()) write_slot(held);
}

void autosave() {
  if (save_slot > 0) _autosave_due = true;
}

static void restore(const Value &v, int without) {
  const Value &vars = v["vars"];
  for (auto &[name, value] : vars.items())
    if (const Field *f = field(name); f && f->saved() && !(f->flags & without)) f->set(value);
  migrate_ship();
  end_escape();
  if (!vars.has("rooms_seen")) _seed_rooms_seen();
  _roll_boons();
  savestate_pos = v("pos", Vec2());
  room_entry = "savestate";
  std::string scene = v("scene", SIDE_SCENE);
  if (scene == SPACE_SCENE && v("version", 1) < SAVE_VERSION) savestate_pos = {};
  if (scene != SPACE_SCENE && !room_exists(current_level)) { // a later release has other rooms
    savestate_pos = {};
    if (flags.has("has_ship"))
      scene = SPACE_SCENE;
    else
      current_level = "jungle_crash", room_entry = "";
  }
  // Beacons once stood behind doors that wait for a boss: whoever can't beat him wakes at his ship instead.
  std::string wakes = checkpoint("level", "");
  if (checkpoint.has("pos") && room_exists(wakes) && room_file(wakes).has("lock_hatches_until"))
    checkpoint = Value::dict({{"level", location(space_location)("level", "")}});
  changed();
  _change_scene(scene == SPACE_SCENE ? SPACE_SCENE : SIDE_SCENE);
}

static void play_slot(int64_t slot) {
  save_slot = slot;
  for (int i = 1; i <= SAVE_SLOTS; i++) turn = max(turn, read_slot(i)("turn", int64_t(0)));
  turn++;
}

bool load_game(int slot) {
  Value v = read_slot(slot);
  if (!v) return false;
  after_fade([=] { // a change that still fades would swallow the loaded game's own
    reset();
    _autosave_due = false;
    MessageLog::clear();
    restore(v, PLAIN);
    play_slot(slot);
  });
  return true;
}

// Saves from older releases and damaged ones: the ship always has its slots.
void migrate_ship() {
  if (equipped.kind() != Value::DICT) equipped = Value::dict();
  for (auto [slot, part] :
    {std::pair{"weapon", "pulse_blaster"}, {"shield", "basic_deflector"}, {"engine", "ion_drive"}, {"jump", ""}})
    if (equipped[slot].kind() != Value::TEXT) equipped.set(slot, part);
  if (equipped["utility"].kind() != Value::LIST) equipped.set("utility", Value::list());
  if (std::string core = equipped("engine", ""); shop_entry("jump_cores", core))
    equipped.set("jump", core).set("engine", "ion_drive");
  owned.set("ion_drive", true);
  for (const char *id : OLD_GEAR) {
    bool both = std::string(id) == "lodestar_rack" && gear.has("lodestar_magazine");
    if (!gear.erase(id)) continue;
    owned.set(id, true);
    if (!both && int(equipped["utility"].size()) < utility_slots()) equipped.edit("utility").add(id);
  }
}

std::array<Slot, SAVE_SLOTS + 1> game_slots() {
  std::array<Slot, SAVE_SLOTS + 1> all;
  for (int i = 1; i <= SAVE_SLOTS; i++) {
    Value v = read_slot(i);
    all[i].damaged = !v && (user::exists(slot_path(i)) || user::exists(slot_path(i) + ".bak"));
    if (!v) continue;
    const Value &vars = v["vars"];
    all[i] = {true, false, v("name", "Explorer"), v("place", ""), v("saved", ""), v("turn", int64_t(0)), v("time", 0.),
      vars["flags"]("game_finished", false), vars("ng_plus", int64_t(0)), vars("hunter_level", int64_t(1)),
      Value::dict({{"hair", vars("hair_color", Color("#5a3a22"))}, {"skin", vars("skin_color", Color("#e8b890"))},
        {"style", vars("hair_style", "short")}})};
  }
  return all;
}
int latest_slot() {
  auto all = game_slots();
  int best = 0;
  for (int i = 1; i <= SAVE_SLOTS; i++)
    if (all[i].used && (!best || std::tie(all[i].turn, all[i].saved) > std::tie(all[best].turn, all[best].saved)))
      best = i;
  return best;
}
int free_slot() {
  auto all = game_slots();
  for (int i = 1; i <= SAVE_SLOTS; i++)
    if (!all[i].used && !all[i].damaged) return i;
  return 0;
}
void delete_game(int slot) {
  for (const char *ending : {"", ".bak", ".tmp"}) user::remove(slot_path(slot) + ending);
  if (slot == save_slot) save_slot = 0, drop_held_save();
}
std::string play_time_text(double seconds) {
  int64_t minutes = int64_t(seconds / 60);
  return minutes < 60 ? format("%dm", {minutes}) : format("%dh %02dm", {minutes / 60, minutes % 60});
}

static std::string state_place(const Value &v) {
  if (v("scene", "") == SPACE_SCENE) return "space, " + v["vars"]("current_system", "?");
  return v["vars"]("current_level", "?");
}

std::string save_state(const std::string &name) {
  Value v = snapshot(SLOT_ONLY);
  if (!v) return "Save states work on foot or in space, not here.";
  std::string fault = user::write(state_path(name), with_sum(write(v)));
  if (!fault.empty()) return format("Couldn't write save state '%s' (%s).", {name, fault});
  return format("Saved state '%s' (%s).", {name, state_place(v)});
}

// A state that is loaded goes on in a slot, over what is there. The last games that were left so are kept as states.
constexpr const char *LEFT[] = {"before_load", "before_load_2", "before_load_3"};
constexpr double LITTLE = 60; // seconds of play that nobody misses

static bool keep_left(int64_t slot, const Value &next) {
  if (slot <= 0) return false;
  Value left = slot == save_slot ? snapshot(SLOT_ONLY) : Value();
  if (!left && slot == save_slot) left = unpacked(held); // a cutscene plays, or a fade
  if (!left) left = read_slot(int(slot));
  const Value &was = left["vars"], &will = next["vars"];
  bool same = (next("slot", int64_t(0)) <= 0 || next("slot", slot) == slot) &&
    was("player_name", "") == will("player_name", "") && was("begun", "") == will("begun", "");
  if (!left || (same && was("play_time", 0.) <= will("play_time", 0.) + LITTLE)) return false;
  for (size_t i = std::size(LEFT) - 1; i > 0; i--)
    if (user::exists(state_path(LEFT[i - 1]))) user::rename(state_path(LEFT[i - 1]), state_path(LEFT[i]));
  return user::write(state_path(LEFT[0]), with_sum(write(left.set("slot", slot)))).empty();
}

std::string load_state(const std::string &name) {
  auto text = user::read(state_path(name));
  if (!text) return format("No save state '%s'. Press F5 or type 'state save %s' first.", {name, name});
  Value v = unpacked(*text);
  if (!v) return format("Save state '%s' is damaged.", {name});
  // From the title it goes on in its own slot, whichever was played last.
  int64_t own = v("slot", int64_t(0)),
          slot = own > 0 && (save_slot <= 0 || current_scene == TITLE_SCENE) ? own : save_slot;
  bool kept = keep_left(slot, v);
  Console::close(); // or it would hold the loaded game as it held this one
  after_fade([=] {
    for (const Field &f : fields()) // nothing of the game before goes on in this one, though an older file lacks it
      if (!(f.flags & KEEP)) f.reset();
    restore(v, SLOT_ONLY);
    if (slot != save_slot) play_slot(slot);
  });
  std::string said = format("Loaded state '%s' (%s).", {name, state_place(v)});
  return kept ? said + " The game you left is kept under Save States, as \"Before Load\"." : said;
}

std::vector<StateFile> save_states() {
  std::vector<StateFile> all;
  for (const std::string &file : user::list(STATES, ".state"))
    if (Value v = unpacked(user::read(STATES + file).value_or("")))
      all.push_back({file.substr(0, file.size() - 6), state_place(v), v("saved", ""), v["vars"]("player_name", "")});
  std::stable_sort(all.begin(), all.end(), [](auto &a, auto &b) { return a.saved > b.saved; });
  return all;
}
bool delete_save_state(const std::string &name) {
  user::remove(state_path(name) + ".bak");
  return user::exists(state_path(name)) && user::remove(state_path(name)).empty();
}

// New games.

// The file of the game before stays until the first save of the new one takes its place: whoever closes the window in
// the opening has lost nothing.
static void begin_game(const std::string &name, const Value &look, int slot) {
  reset();
  MessageLog::clear();
  play_slot(slot);
  begun = machine::date("%Y-%m-%d %H:%M:%S");
  player_name = trim(name).empty() ? "Explorer" : name;
  hair_color = look("hair", hair_color);
  skin_color = look("skin", skin_color);
  hair_style = look("style", hair_style);
  play_cutscene("intro");
}

void start_new_game(const std::string &name, const Value &look, int slot) {
  if (!_fading) begin_game(name, look, slot);
}

bool start_new_game_plus(int slot) {
  Value old = read_slot(slot)["vars"];
  if (_fading || !old["flags"]("game_finished", false)) return false;
  begin_game(old("player_name", "Explorer"),
    Value::dict({{"hair", old("hair_color", hair_color)}, {"skin", old("skin_color", skin_color)},
      {"style", old("hair_style", hair_style)}}),
    slot);
  for (const Field &f : fields())
    if (f.flags & CARRY)
      if (const Value &v = old[f.name]) f.set(v);
  for (auto &[flag, said] : old["flags"].items()) // how one moves, fires and flies needn't be told again
    if (ends(flag, "_told") || flag == "space_tutorial") flags.set(flag, said);
  ng_plus = old("ng_plus", int64_t(0)) + 1;
  difficulty = old("difficulty", difficulty);
  tell(&Activity::renewed);
  crew_aboard = Value::list();
  return true;
}

double ng_hp_mult() { return 1 + .5 * double(ng_plus); }
} // namespace GameState
