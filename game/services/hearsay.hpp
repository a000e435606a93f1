// Hearsay: where mods are to be had, and what people tell of the explorer.
#pragma once
#include "engine/core/core.hpp"

namespace GameState {
std::string mod_rumour(const std::string &id);
std::vector<std::string> mod_rumours(); // the mods not owned that somebody talks about
std::vector<std::string> renown_lines();
} // namespace GameState
