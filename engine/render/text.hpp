// Text in the game's one bitmap font. Sizes are those of a ten-pixel font and scale by whole factors: 18 is doubled, 14
// is not.
#pragma once
#include "engine/render/image.hpp"
#include <unordered_map>

struct Font {
  int height = 10, ascent = 8; // of a line, and of what stands above the baseline
  struct Glyph {
    int width = 0; // the next character begins one pixel after it
    Rect part;     // in the atlas
  };
  std::unordered_map<char32_t, Glyph> glyphs; // a missing one shows as its capital or small form, then as "?"
  Image atlas;                                // white on nothing
};
void set_font(Font font); // the game gives it before anything is drawn; until then plain boxes stand for letters
const Font &font();
int text_scale(int size); // how many pixels a font pixel has

struct Ink {
  int size = 20;
  Color color = {};
  enum Align : uint8_t { LEFT, CENTRE, RIGHT } align = LEFT;
  double width = 0; // aligns within it; with `wrap`, breaks lines at it
  bool wrap = false;
  Color shadow{0, 0, 0, 0};
  Vec2 shadow_at{2, 2};
  int outline = 0; // n is n / 2 pixels on each side
  Color outline_color{0, 0, 0};
  int gap = 0;           // between lines, beside the font's own
  int shown = -1;        // only the first n characters of the finished layout
  bool mono = false;     // every character as wide as the widest letter: tables and the console
  bool baseline = false; // `at` is the first line's baseline, not the box's corner
};
Vec2 text_size(std::string_view text, const Ink &ink = {});
double text_width(std::string_view text, int size = 20);
double line_height(int size = 20);
// Breaks at blanks only; a no-break blank holds. "\n" always breaks. A word that is too long stands on its own line.
std::vector<std::string> wrap(std::string_view text, double width, int size = 20);
std::string shorten(std::string_view text, double width, int size = 20); // with "..." where it is cut
