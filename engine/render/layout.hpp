// Where each character of a text goes: what Draw::text turns into pictures from the font's atlas.
#pragma once
#include "engine/core/text.hpp"
#include "engine/render/text.hpp"

struct PlacedGlyph {
  Rect from, to; // in the font's atlas; in pixels from where the text is drawn
  Color color;
};
// In the order of drawing: shadow, outline, face. `size` is that of the whole text, also where only part of it is
// shown.
void lay_out(std::string_view text, const Ink &ink, std::vector<PlacedGlyph> &out, Vec2 *size = nullptr);
const Texture &font_texture(); // the atlas

// In a map of characters. A missing one is shown by its capital, a missing capital by its small form, the rest by "?".
template <class M> typename M::const_iterator find_glyph(const M &all, char32_t c) {
  auto g = all.find(c == 0xa0 ? U' ' : c);
  if (g == all.end()) g = all.find(chars(upper(utf8(c)))[0]);
  if (g == all.end()) g = all.find(chars(lower(utf8(c)))[0]);
  return g == all.end() ? all.find(U'?') : g;
}
