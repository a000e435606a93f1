// What the player can do, by name, and the developer's keys.
#pragma once
#include "engine/input/input.hpp"

namespace GameState {
void _setup_input();                // actions that somebody made before keep their own keys
bool developer_key(const Event &e); // true if it was one
void dev_unlock_all();
void _state_toast(const std::string &text); // a message that may come where nothing shows it: the log has it then
} // namespace GameState
