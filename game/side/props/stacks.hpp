#pragma once
#include "game/side/room/level.hpp"

// In a room of "columns: rock" what carries a table of rock is a stack of the same rock, worn thin by the weather. Says
// whether this column belongs to one; its first cell paints it.
bool stack_of_rock(Level &l, Cell column);
