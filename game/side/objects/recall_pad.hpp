// The way back to the ship by a beam of light.
#pragma once
#include "game/side/room/level.hpp"

std::optional<Cell> recall_spot(const Grid &grid, Cell near); // the first floor toward the room's middle
// `beam_down`: it arrives before the player's eyes. None without a ship, or where there is no floor.
void place_recall_pad(Level &level, Cell near, bool beam_down);
void beam_away(Player *p); // from anywhere
