// Whatever puts the explorer down remembers it.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, grudge, Value::dict(), PLAIN); // {"kind", "world", "name", "rank", "purse"}, or empty
void note_grudge(const std::string &kind);  // one of these felled him
} // namespace GameState
