// Creatures stay in their room: they stop at bodies of this layer, which nobody else meets. Whoever fled through an open
// hatch would take his loot along.
#pragma once
#include <cstdint>

constexpr uint32_t THRESHOLD = 8;
