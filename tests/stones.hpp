#pragma once
#include "game/side/machines/machine.hpp"

// The round stones that lie on crests, out of the way of who only tries the ground.
inline void roll_away() {
  for (Machine *stone : machines_of("boulders", {})) stone->free();
}
