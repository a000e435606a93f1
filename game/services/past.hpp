// What older saves call otherwise: a field, or a key in one. The row stands where the new name does, and holds for
// whatever reads a save:
//   const Rows<GameState::Past> past{{"fish", "fish_caught"}, {"met_smith", "met_garrow", "flags"}};
#pragma once
#include "engine/core/rows.hpp"

namespace GameState {
struct Past {
  const char *key, *now;
  const char *in = nullptr; // the field whose key it is
};
} // namespace GameState
