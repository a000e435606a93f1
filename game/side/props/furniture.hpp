// What stands and hangs in a room, for those who have to know: people work there, doors stand in buildings, bushes keep
// clear.
#pragma once
#include "game/services/rooms/grid.hpp"

enum PropBits {
  HANGS = 1,    // from rock
  SWAYS = 2,    // in a breath of wind
  MADE = 4,     // looks as people of the room's make build it
  COLONY = 8,   // a building; it stands also without a floor
  LEAFY = 16,   // in the green of its world
  ALOFT = 32,   // stands where it is put, floor or not
  SETTLES = 64, // on uneven ground, too
  MOVES = 128,  // draws itself, as flags do
  AFLOAT = 256, // touches no floor: casts no shadow there
  HEWN = 512    // from the rock of its world
};
struct PlacedProp {
  std::string_view kind;
  int bits;
  Rect box; // in the room's pixels
};
const std::vector<PlacedProp> &furniture(const struct Level &l); // from its step "props" on
// Cells that are one thing, no rock: terrain/carved.cpp. What only lines a shaft may be left out.
std::vector<Rect> carved_boxes(const struct RoomFile &room, bool linings = true);
std::vector<Rect> level_under(const struct RoomFile &room); // cells where the ground is even for what is to stand there
