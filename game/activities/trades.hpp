// Favours that people do each other, and the explorer carries.
#pragma once
#include <string>

namespace GameState {
bool trade_done(const std::string &id); // to its last hand
}
