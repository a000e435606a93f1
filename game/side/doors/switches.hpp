// Switches and the gates they open: once all that hang in a room are lit, its gates stand open, for good or for a race
// against time.
#pragma once
#include "engine/scene/node.hpp"

struct Switch : Node { // a lamp to shoot, a lock that light opens
  bool lit = false;
  double _time_left = 0; // until it goes dark by itself; 0: it stays lit
};
inline Group<Switch> switches{"switch"};
void switch_changed(const Switch *lit = nullptr); // whoever lights one, this one, or puts one out says so
bool gates_solved();                              // in this room, now or on an earlier visit
