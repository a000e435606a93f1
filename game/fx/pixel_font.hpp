// The only typeface of the game: capitals seven pixels high, drawn by hand. The interface writes with it; painters set
// it straight into their images, and enlarge it to title lettering. Any thread may call these.
#pragma once
#include "engine/render/text.hpp"
#include <array>
#include <functional>

namespace PixelFont {
constexpr int SIZE = 10, ASCENT = 8; // of a line; what hangs below the baseline is the rest
constexpr int ROWS = 9;              // of every glyph; capitals fill the upper seven

using Glyph = std::array<std::string, ROWS>; // '#' is ink
const Glyph &rows_of(char32_t c);            // a missing one shows as its capital or small form, then as "?"
int advance(char32_t c);
int width(std::string_view text); // without the gap behind the last character
Font font();                      // for set_font

// One image pixel for each of the font's, ten rows high.
Image text_image(std::string_view text, Color color, Color shadow = {0, 0, 0, 0});

struct Mask {
  int w = 0, h = 0;
  std::vector<bool> ink;
  Mask(int w, int h) : w(w), h(h), ink(size_t(w) * size_t(h)) {}
  bool at(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h && ink[size_t(y) * w + x]; }
  void set(int x, int y) { ink[size_t(y) * w + x] = true; }
};
Mask mask(std::string_view text);
Mask scale2x(const Mask &m); // doubled; diagonals become smooth, corners and single pixels stay

// Title lettering: the mask doubled so many times, each pixel shaded, pushed back by `drop` rows and outlined in `ink`.
// `edge` is 1 on top and left edges, -1 on bottom and right ones. Without a side colour the sides are ink, too.
using Shade = std::function<Color(int x, int y, int w, int h, int edge)>;
Image big_text(std::string_view text, int doublings, const Shade &shade, Color ink, int drop = 2,
  Color side = {0, 0, 0, 0}, bool bold = false);
} // namespace PixelFont
