// What hangs over the wild worlds until the next jump: an omen, and the Hunter's Moon.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(std::string, omen, "", PLAIN);
FIELD(std::string, omen_world, "", PLAIN);
FIELD(std::string, hunters_moon, "", PLAIN);       // the place under it
FIELD(bool, moonbeast_out, false, KEEP | UNSAVED); // one is alive in this room
bool omen_here(), moon_here();                     // over the explorer, who is on foot
} // namespace GameState
