#pragma once
#include "engine/core/core.hpp"

double to_lane(Vec2 at); // how far the nearest lane is; with none, farther than anything
