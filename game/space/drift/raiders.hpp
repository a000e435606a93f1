// Raiders round the ship: they tear it out of its split cruise, or just come. `how` as in a system's "interdiction":
//   {"types": ["raider_skiff"], "count": [2, 3], "message": "Interdicted! ..."}
#pragma once
#include "engine/core/core.hpp"

void interdict(const Value &how);
