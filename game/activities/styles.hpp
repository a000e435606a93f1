// Styles of killing, which one may master.
#pragma once
#include <string>
#include <vector>

namespace GameState {
std::vector<std::string> styles_mastered();
double style_fury(const std::vector<std::string> &styles); // how much faster such a kill fills the gem
} // namespace GameState
