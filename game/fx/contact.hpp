// Contact sheets: the game's pictures side by side, for eyes. `sheets FOLDER` in a script writes a PNG for each row:
//   const Rows<Contact> here{{"ships", [] { return contact::drawing({300, 120}, 2, [](Draw &d) { ... }); }}};
#pragma once
#include "engine/render/draw.hpp"

struct Contact {
  const char *key;
  Image (*picture)();
};

// These take over the display: whatever scene was there is gone. A sheet is at most 1280 x 720; column() joins several.
namespace contact {
constexpr Color GROUND = "#4a5560";
Image drawing(Vec2 size, double zoom, const std::function<void(Draw &)> &draw, Color ground = GROUND);
// An effect at several ages, side by side. It begins at 0, 0 of the scene, the middle of each picture.
Image ages(
  Vec2 size, double zoom, const std::vector<double> &secs, const std::function<void()> &begin, Color ground = GROUND);
Image column(const std::vector<Image> &images, int gap = 2);
} // namespace contact
