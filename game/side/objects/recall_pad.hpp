// The way back to the ship by a beam of light.
#pragma once
#include "game/side/room/level.hpp"

// Stands on the first floor near this cell, toward the room's middle. `beam_down`: it arrives before the player's eyes.
// None without a ship, or where there is no floor.
void place_recall_pad(Level &level, Cell near, bool beam_down);
void beam_away(Player *p); // from anywhere
