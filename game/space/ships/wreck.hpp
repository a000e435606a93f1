// What is left of ships.
#pragma once
#include "game/space/ships/hulls.hpp"

struct SpaceBody;

// It breaks in two where it is, in a shell of fire, and its halves drift on and burn out.
void leave_wreck(const SpaceBody &ship, const HullLook &look);
// A ring of fire that grows and breaks up; size 1 is a small ship's.
void blast_shell(Node &space, Vec2 at, double size, Vec2 drift = {}, Color tint = "#ffb060");
// One that broke long ago, and stays.
void add_hulk(Node &space, Vec2 at, double turn, const HullLook &look);
