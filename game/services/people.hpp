// What people think of the explorer, and what they ask of him.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
// Jobs done for a board make a name in its town.
int standing_jobs(const std::string &board_id), standing_rank(const std::string &board_id); // -1: a stranger
double standing_discount(); // off all prices where the ship is
} // namespace GameState
