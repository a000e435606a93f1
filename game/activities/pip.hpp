// Young Hunter Pip, who can be sent out hunting.
#pragma once
#include <string>

namespace GameState {
std::string pip_line(); // what Pip says of it all
} // namespace GameState
