// Lightning falls near the explorer in stormy rooms, and elsewhere where a creature calls it.
#pragma once
#include "engine/scene/node.hpp"

void call_down(Node &room, Vec2 at); // on the first ground below
