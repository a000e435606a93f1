// The graphics card, through OpenGL 3.3.
#pragma once
#include "engine/render/batches.hpp"

namespace card {
std::string open(); // the window's context is current; "" or what is missing
void close();
void next_scene();                // pictures that the last one did not show leave the card until they are needed
void paint(const Batches &frame); // into the picture of the view
void show(int w, int h);          // the picture in a window of that size
Image read();
} // namespace card
Rect picture_in(double w, double h); // where the view lies in such a window: as large as it fits, black bars beside it
