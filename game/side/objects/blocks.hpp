// Rock with cracks in it, and seams of ore: what heavy blows and charges break.
#pragma once
#include "engine/core/values.hpp"

struct Body;
bool is_ore(const Body &b);   // falling rock passes it
bool stomp_blocks(Vec2 feet); // somebody came down there with all his weight; true if any gave way
// Who came down hard there strikes what he landed on, and practice posts as far as his blow reaches.
void land_on(Vec2 feet, double reach, double damage);
void blast_blocks(Vec2 at, double reach); // a charge went off: it breaks ore in all its reach, rock that is nearer
