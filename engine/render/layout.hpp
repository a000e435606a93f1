// Where each character of a text goes: what Draw::text turns into pictures from the font's atlas.
#pragma once
#include "engine/render/text.hpp"

struct PlacedGlyph {
  Rect from, to; // in the font's atlas; in pixels from where the text is drawn
  Color color;
};
// In the order of drawing: shadow, outline, face. `size` is that of the whole text, also where only part of it is
// shown.
void lay_out(std::string_view text, const Ink &ink, std::vector<PlacedGlyph> &out, Vec2 *size = nullptr);
