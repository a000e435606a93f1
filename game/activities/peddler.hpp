// Old Wen, who sets up her mat at one port of a system until the next jump.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, peddler, Value::dict(),
  PLAIN); // {"at", "stock": entries of {"kind", "id", "count", "price", "relics", "sold"}}
bool peddler_here(const std::string &port);
} // namespace GameState
