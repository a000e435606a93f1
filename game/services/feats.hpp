// The thirty challenges that old Garrow pays for.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, feats, Value::dict(), CARRY); // id to true

struct Feat {
  const char *id, *name, *say;
  int credits, relics;
};
extern const Feat FEATS[30];
void feat(const std::string &id); // one of them is met
} // namespace GameState
