// A plain closed room to try a boss in, as large as it asks for, with a pool for those who swim.
#pragma once
#include "game/services/rooms/room_file.hpp"
#include "game/side/bosses/boss.hpp"

RoomFile ring(const Sheet &sheet);
Cell ring_mark(const RoomFile &ring); // where the boss stands
