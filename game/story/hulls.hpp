// Large pictures of the blockade's scenes.
#pragma once
#include "game/fx/pix.hpp"

Canvas paint_flagship(const int *); // 620 x 150, its bow to the right
constexpr int BLAST_FRAMES = 16;
Canvas paint_blast(const int *frame); // 221 x 221: a flash, a fireball, its smoke
Canvas paint_pod(const int *frame);   // 90 x 60, falling to the lower right; 3 frames of its flame
