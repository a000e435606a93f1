// Three worlds as seen from space, 2r + 1 pixels wide.
#pragma once
#include "game/fx/pix.hpp"

Image ice_world(int r);
Image fire_world(int r);
Image fire_cracks(int r); // what glows on it, to be laid over it
Image jungle_world(int r);
