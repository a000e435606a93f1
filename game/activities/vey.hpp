// Vey Sallow of Thornwick Lodge, who races the explorer for a room, and settles it in the end.
#pragma once
#include "game/services/record.hpp"

struct Creature;
struct Level;

namespace GameState {
constexpr int RACE_MIN = 4;          // creatures that a room has at least, if hunters are to share it
bool fair_game(const Creature &c);   // nobody has sent it, and it is no hunt of its own
bool enough_for_two(const Level &l); // a wild room with so many
FIELD(bool, _race_landing, false, LANDING | UNSAVED);
FIELD(bool, vey_landing, false, LANDING); // a rematch was had
} // namespace GameState
