// The lie of the land: what a cell is like, for whatever chooses its own place in a room, be it treasure, a trial, a
// plant, a flock or the rain.
//   PerCell<char> lie = lie_of(l.file); // once, then of as many cells as it takes
//   if (!lie.at(c)) ...                 // dry, under the open sky, and in no machine's way
//   if (!(lie.at(c) & (MACHINE | WET))) ...
#pragma once
#include "game/services/rooms/room_file.hpp"

enum Lie : char {
  MACHINE = 1, // something strikes, carries or closes there
  WET = 2,     // in a liquid, always
  FLOODS = 4,  // in one at times, by the tide or a sluice
  ROOFED = 8,  // rock lies above it
  HOUSED = 16, // in a house or a cellar, where somebody sweeps
  ROLLS = 32   // boulders or trees come down there, fire runs over it, or a burning light
};
PerCell<char> lie_of(const RoomFile &room);

// Runs of "=", in cells, that nothing in the room's file holds: no rock, door or column, nothing on the wall there. Ropes
// and stakes do, if a roof or a floor is so near.
std::vector<Rect> loose_boards(const RoomFile &room);
constexpr int ROPES = 20, STAKES = 14;

// The cells that machines need, by the sites of their settings; or only those of some: "gates rockers".
PerCell<char> machine_cells(const RoomFile &room, std::string_view keys = "");
