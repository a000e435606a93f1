// How the doors set into a room's rock look: its hatches, inner doors, blast and keycard doors. They all share one
// look.
#pragma once
#include "engine/render/draw.hpp"
#include "game/side/doors/door_look.hpp"
#include "game/side/room/look.hpp"

namespace HATCH_ART {
constexpr Color SEALED = "#7a7f8a"; // the lamp of a hatch that won't open yet
enum Mark : uint8_t { PLAIN, BARRED, BLAST, LOCK };

DoorLook look_for(const RoomLook &room, const std::string &family = ""); // the file may ask for a family
// A door so many cells high, its middle at 0, 0. `open` runs from 0 to 1, `t` is its running time.
void draw_hatch(Draw &d, int tiles_high, const DoorLook &look, Color light, double open, double t, Mark mark = PLAIN);
Image lock_badge(Color c); // a padlock
} // namespace HATCH_ART
