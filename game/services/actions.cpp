/*
 * Binds action names to keys, pad and mouse, and carries out the developer's keys. _setup_input
 * hands the table to input; developer_key then compares events with the same names, changes the
 * game state and answers whether the event was one of its own. Messages about saved states go
 * through _state_toast, which holds them back until after a fade.
 */
#include "game/services/actions.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/hud.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"

namespace GameState {
// A code may stand under several actions: KEY_SPACE both jumps and fires in space, and PAD_BACK is
// bound to repair and medkit alike.
constexpr struct {
  const char *action;
  std::initializer_list<int> codes;
} ACTIONS[] = {
  {"move_left", {KEY_A, KEY_LEFT, DPAD_LEFT, STICK_LEFT}},
  {"move_right", {KEY_D, KEY_RIGHT, DPAD_RIGHT, STICK_RIGHT}},
  {"move_up", {KEY_W, KEY_UP, DPAD_UP, STICK_UP}},
  {"move_down", {KEY_S, KEY_DOWN, DPAD_DOWN, STICK_DOWN}},
  {"jump", {KEY_SPACE, KEY_K, PAD_BOTTOM}},
  {"fire", {KEY_J, PAD_RIGHT_SHOULDER, PAD_RIGHT_TRIGGER, MOUSE_LEFT}},
  {"special", {KEY_U, PAD_LEFT_TRIGGER, MOUSE_RIGHT}},
  {"space_fire", {KEY_SPACE, PAD_RIGHT_SHOULDER, PAD_RIGHT_TRIGGER, MOUSE_LEFT}},
  {"space_secondary", {KEY_F, PAD_RIGHT, PAD_LEFT_TRIGGER, MOUSE_RIGHT}},
  {"dash", {KEY_LEFT_SHIFT, KEY_RIGHT_SHIFT, KEY_L, PAD_LEFT}},
  {"grapple", {KEY_F, PAD_LEFT_SHOULDER}},
  {"boost", {KEY_LEFT_SHIFT, KEY_RIGHT_SHIFT, PAD_LEFT_SHOULDER}},
  {"interact", {KEY_E, PAD_TOP}},
  {"switch_weapon", {KEY_Q, PAD_RIGHT}},
  {"use_repair", {KEY_R, PAD_BACK}},
  {"use_medkit", {KEY_H, PAD_BACK}},
  {"use_tonic", {KEY_T, PAD_LEFT_SHOULDER}},
  {"crew_call", {KEY_C, PAD_RIGHT_STICK}},
  {"surge", {KEY_V, PAD_LEFT_STICK}},
  {"menu_back", {KEY_ESCAPE, PAD_START}},
  {"system_map", {KEY_M, PAD_LEFT_STICK}},
  {"galaxy_map", {KEY_TAB}},
  {"split_drive", {KEY_C, PAD_LEFT}},
  {"inventory", {KEY_I}},
  {"dev_unlock", {KEY_F1}},
  {"cycle_difficulty", {KEY_F2}},
  {"god_mode", {KEY_F3}},
  {"save_state", {KEY_F5}},
  {"load_state", {KEY_F9}},
};

void _setup_input() {
  for (auto &[action, codes] : ACTIONS)
    if (!input::exists(action)) input::add(action, codes);
}

void _state_toast(const std::string &text) {
  // The text is captured by copy, since the caller's string may be gone by the time this runs.
  after_fade([=] { // a state that was loaded brings its own scene
    if (!hud.first()) log(LogKind::GAME, text);
    toast(text);
  });
}

bool developer_key(const Event &e) {
  if (e.is("dev_unlock")) {
    // Many look for help here. The game as it was is kept; a flag that comes after it goes again with loading that.
    bool kept = !flags.has("dev_unlocked") && begins(save_state("before_f1"), "Saved");
    // Set just when the save worked, so after a failed one the next press tries again. Once the
    // flag is there, the && above skips save_state, and a second press can't write the unlocked
    // game over the kept one.
    if (kept) flags.set("dev_unlocked", true);
    dev_unlock_all();
    toast("Dev: everything unlocked, +10000 credits");
    if (kept) toast_later("To go on without all that, load \"Before F1\" in the pause menu, under Save States.", 3);
  } else if (e.is("cycle_difficulty")) {
    cycle_difficulty();
    toast(format("Difficulty: %s. %s", {difficulty_info().name, difficulty_info().about}));
  } else if (e.is("god_mode")) {
    god_mode = !god_mode;
    changed();
    toast(god_mode ? "God mode ON: no damage, endless double jumps" : "God mode OFF");
  } else if (e.is("save_state")) {
    // Saving itself waits for the fade, while loading below starts at once and just its message
    // waits.
    after_fade([] { _state_toast(save_state()); });
  } else if (e.is("load_state")) {
    _state_toast(load_state());
  } else {
    return false;
  }
  return true;
}

void dev_unlock_all() {
  for (const Ability &a : ABILITY_NAMES) unlock_ability(a.id);
  for (auto &[id, _] : data("ground_weapons").items())
    if (!ground_weapons.has(id)) ground_weapons.add(id);
  for (const char *id :
    {"hazard_suit", "heat_shield", "cryo_lining", "toxin_filter", "rad_plating", "void_ward", "translator",
      "shard_screen", "storm_anchor", "sun_veil", "lightning_rod", "pulse_ward", "undertow_fins", "mainspring"})
    gear.set(id, true);
  for (const char *id :
    {"lodestar_magazine", "gimbal_mount", "reserve_tank", "lodestar_rack", "keelstone_plating", "salvage_magnet"}) {
    owned.set(id, true);
    // The slots are counted afresh for each part; once they are full, the rest of the list is
    // owned but not fitted.
    if (int(equipped["utility"].size()) < utility_slots()) fit(id);
  }
  for (const char *id : {"skipdrive", "longhaul_drive"}) owned.set(id, true);
  fit("longhaul_drive");
  // Read after the parts are fitted, so a capacity that depends on them is already the new one.
  items.set("lodestar", seeker_capacity());
  fuel = fuel_capacity();
  // Scrap, keelstone, credits and relics are added again at each press, while the unlocks come out
  // the same.
  scrap += 200;
  add_item("keelstone", 100);
  for (const char *flag : {"has_ship", "rustfang_codes"}) flags.set(flag, true);
  credits += 10000;
  relics += 30;
  changed();
}
} // namespace GameState
