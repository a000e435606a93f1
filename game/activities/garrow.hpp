// Old Garrow spars on each landing.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
std::string spar_line(const std::string &kind); // "meet" or "beaten"
std::string spar_blocked(), spar_won();
} // namespace GameState
