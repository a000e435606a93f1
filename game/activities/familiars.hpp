// Familiars grow with every creature that falls while one of them is out.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
constexpr const char *FAMILIAR_KEYS[] = {
  "companion", "familiar_blade", "familiar_mend", "familiar_fetch", "familiar_ward"}; // the effects that grant them
bool familiar_out();
int familiar_level(); // 1 to 5
int familiar_next();  // kills until the next one, 0 at the top
} // namespace GameState
