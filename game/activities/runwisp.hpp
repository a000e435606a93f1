// Runwisps race the explorer to a room that he knows.
#pragma once

namespace GameState {
bool wisp_running(); // nothing else begins meanwhile
}
