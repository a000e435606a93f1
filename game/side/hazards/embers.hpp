// A burning patch on the floor, left by what runs hot. It dies out by itself.
#pragma once
#include "engine/scene/node.hpp"

void ember_puddle(Node &room, Vec2 floor);
