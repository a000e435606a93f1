// What a boss guards: listed in his room's file, and remembered there as it is taken.
#pragma once
#include "game/services/rooms/room_file.hpp"

namespace GameState {
struct Spoil {
  std::string kind, key; // of pickup; what the room remembers it by
  double place = 0;      // in their row, from its middle
};
std::vector<Spoil> spoils_left(const RoomFile &room); // that nobody has taken yet
} // namespace GameState
