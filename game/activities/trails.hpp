// Trails and races lead over ways that he has walked: never through a boss's den, a pit, a flood or a falling tunnel.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
// Rooms so many ways off, of which one is drawn among the furthest; "" for none.
std::string far_room(const std::string &from, int least, int most, bool unpeopled = false);
// The rooms on the shortest way there, without the first; empty for none.
std::vector<std::string> way_to(const std::string &from, const std::string &to);
} // namespace GameState
