// Stations and wrecks as pictures, for whoever only shows them.
#pragma once
#include "engine/render/image.hpp"

// `light` is a sixteenth of a turn, toward the sun; -1: from the upper left.
Texture structure_picture(const Value &info, double radius, int light = -1, int frame = 0);
