// Where a creature is drawn: its wings, claws and tail reach beyond the box that it walks in.
#pragma once
#include "engine/core/core.hpp"

struct Creature;
bool drawn_at(Creature &c, Vec2 at, double r); // so near there, in its last picture; bosses have parts for that
