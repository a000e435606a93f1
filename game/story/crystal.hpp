// The key that all of this is about: a tall crystal whose heart beats.
#pragma once
#include "game/fx/pix.hpp"

constexpr int PULSES = 4;
extern const Ramp CRYSTAL;
Canvas paint_crystal(const int *k); // half its width, the pulse: 18 wide it is 61 high
