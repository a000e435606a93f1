// What the game's start and end need of the way between scenes.
#pragma once
#include "engine/scene/node.hpp"

namespace GameState {
std::unique_ptr<Node> make_fader();
void forget_moves(); // that wait for a fade: another game begins
// A fade and a cutscene can't be saved. So before a move changes anything the slot's next file is kept at hand, and
// written if the program ends on the way.
void hold_save(), drop_held_save(), save_at_end();
} // namespace GameState
