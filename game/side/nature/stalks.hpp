#pragma once
#include "game/fx/pix.hpp"

Canvas paint_stalk(const int *k); // of a great fungus: half its width, its height, how it bends
