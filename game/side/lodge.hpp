// The people of the hunters' lodge. What the explorer has done since is the first thing that two of them mention.
#pragma once
#include "game/side/level.hpp"

// Who is there just now. They are placed as shopkeepers are, with or without wares: "lodge,jobs | Name: line | Name:
// line".
std::vector<Spot> lodge_people(const Level &l);
