// Vows: handicaps that pay when a boss falls under them.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, vows, Value::list(), CARRY); // sworn, by id

const Value &vow_def(const std::string &id);
bool vows_open();
void toggle_vow(const std::string &id);
int vow_count(const std::string &id), vow_oath_at();           // different bosses; how many of them give the oath's mod
void note_vows(const std::string &boss_id, const Value &held); // held: `vows` at the boss's first wound
} // namespace GameState
