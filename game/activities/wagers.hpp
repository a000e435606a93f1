// Garrow's wager on this landing.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
constexpr int WAGER_LEVEL = 6;
FIELD(Value, _wager, Value::dict(), PLAIN); // {"id", "need", "got", "won", "hits", "long"}, or empty
std::string wager_text();                   // "4 kills in the air", or ""
} // namespace GameState
