// Tonics work for a time, on foot.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, _tonics, Value::dict(), UNSAVED); // item id to seconds left

bool is_tonic(const std::string &id), is_oil(const std::string &id);
double tonic_left(const std::string &id);
std::string tonic_does(const std::string &id); // and for how long: "Shots hit 30% harder  (1 min)"
std::vector<std::string> active_tonics();
bool drink_tonic(const std::string &id);
bool can_brew(const std::string &id), brew_tonic(const std::string &id);
bool is_brewed(const std::string &material); // into some tonic
std::string random_tonic(), next_tonic();    // "" for none
void tick_tonics(double delta);
} // namespace GameState
