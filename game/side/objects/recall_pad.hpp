// The way back to the ship by a beam of light.
#pragma once
#include "game/services/rooms/grid.hpp"

struct Level;
struct Player;

// The first floor toward the room's middle that `fits`.
std::optional<Cell> recall_spot(const Grid &grid, Cell near, const std::function<bool(Cell)> &fits = {});
std::optional<Cell> recall_spot(const Level &level, Cell near); // where the pad stands: dry and level, if that can be
// `beam_down`: it arrives before the player's eyes. None without a ship, or where there is no floor.
void place_recall_pad(Level &level, Cell near, bool beam_down);
void beam_away(Player *p); // from anywhere
