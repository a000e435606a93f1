// What stands in the way says what it takes: once on each landing, since whoever comes back may have forgotten.
#pragma once
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"

namespace GameState {
FIELD(Value, _reminded, Value::dict(), LANDING | UNSAVED); // text to true
}
inline void remind(const std::string &text) {
  if (GameState::_reminded.has(text)) return;
  GameState::_reminded.set(text, true);
  toast_now(text);
}
