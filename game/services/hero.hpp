// Whom one steers, the explorer on foot or his ship: for all who only want to know where he is.
#pragma once
#include "engine/scene/node.hpp"

inline Group<Node> steered{"steered"};
inline Node *hero() { return steered.first(); }
