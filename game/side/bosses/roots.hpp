// Roots that strike out of the ground where a mark has warned: the picture; the mark itself hurts.
#pragma once
#include "game/side/bosses/boss.hpp"

// They take so long to rise to their height, and wither at the end of each mark.
void draw_roots(const Pen &p, const std::vector<Mark> &marks, Color c, int high, double rise);
