// What the store needs of the way between scenes.
#pragma once
#include "engine/scene/node.hpp"

namespace GameState {
std::unique_ptr<Node> make_fader();
}
