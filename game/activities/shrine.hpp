// The blessing of a shrine, until he leaves this world.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(std::string, blessing, "", PLAIN);
Color blessing_color();
} // namespace GameState
