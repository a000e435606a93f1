// Young Hunter Pip, who can be sent out hunting.
#pragma once
#include <string>

namespace GameState {
constexpr int PIP_TOP = 5;
int pip_rank();
std::string pip_line(); // what Pip says of it all
} // namespace GameState
