// The hunter's own progress: levels, surge and arts, honours, boons, vows, titles.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
void _seed_rooms_seen(); // for saves that lack it
} // namespace GameState
