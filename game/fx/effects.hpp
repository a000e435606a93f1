// The short effects that everything in the game shares. They stand where they are put and end by themselves.
#pragma once
#include "game/fx/fx.hpp"

// The one blast of the game, on foot and in space: 5 for a shot on rock, 30 for a creature, 120 for a ship. From 20 on
// it shakes a camera that is near. Goes into the scene.
void explosion(Vec2 at, double size = 30, Color tint = "#ffb347");
