// For tools that play the game by themselves.
#pragma once
#include "game/services/attunements.hpp"
#include "game/services/documents.hpp"

// All that his level has earned him goes into the paths of attunement, a step of each by turns.
inline void spend_points() {
  for (int64_t left = -1; left != GameState::attune_points();) {
    left = GameState::attune_points();
    for (auto &[path, _] : GameState::data("attunements")["paths"].items()) GameState::attune(path);
  }
}
