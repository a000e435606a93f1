// Garrow's tales, the old watch's log, and the door under the lodge.
#pragma once
#include <string>

namespace GameState {
int watch_pages(); // of the log, found
bool cellar_open();
std::string door_shut(const std::string &target); // why a room's door won't open, or ""
} // namespace GameState
