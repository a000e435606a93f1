// What he has set off may lie beyond the picture: then he is told which way. Of several places one in view will do.
#pragma once
#include "engine/core/core.hpp"

void point_out(const std::vector<Rect> &places, const char *words = "It's further %s.");
