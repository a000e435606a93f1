// Boons, one every few levels out of three, and the bonds that open to who holds the right ones.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, boons, Value::list(), CARRY);      // taken, by id
FIELD(Value, boon_offer, Value::list(), CARRY); // ids to choose from

constexpr Color BOND_TINT = "#7fe0d0";
const Value &boon_def(const std::string &id);
bool is_bond(const std::string &id);
std::vector<std::string> bonds_open();
int64_t boon_every(), boons_due();
void _roll_boons();
std::string take_boon(const std::string &id);
} // namespace GameState
