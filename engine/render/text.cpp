/*
 * Breaks text into lines, places its characters and hands them out as pieces of the font's atlas.
 * Lines does the measuring in font pixels, and text_size(), wrap() and lay_out() share it, so they
 * agree on where lines break. The font is one static, and set_font() must drop the cached atlas
 * texture with it.
 */
#include "engine/render/text.hpp"
#include "engine/render/layout.hpp"

static Font boxes() {
  Font f;
  f.glyphs[U' '] = {3, {}};
  f.glyphs[U'?'] = {5, {0, 0, 5, 9}};
  f.atlas = Image(5, 9);
  f.atlas.fill({0, 0, 5, 7}, "#ffffff");
  f.atlas.fill({1, 1, 3, 5}, "#00000000");
  return f;
}
static Font &the_font() {
  static Font f = boxes();
  return f;
}
static Texture picture; // of its atlas
void set_font(Font f) {
  the_font() = std::move(f);
  picture = {};
}
const Texture &font_texture() {
  if (!picture) picture = Texture(font().atlas);
  return picture;
}
const Font &font() { return the_font(); }
// 18 gives 22 / 10 = 2, 14 gives 18 / 10 = 1, and sizes below 6 are raised to 1.
int text_scale(int size) { return max((size + 4) / 10, 1); }

static const Font::Glyph &glyph(char32_t c) {
  static const Font::Glyph none;
  auto g = find_glyph(font().glyphs, c);
  return g == font().glyphs.end() ? none : g->second;
}

namespace {
struct Line {
  size_t from, to; // characters
  int width;       // font pixels
};
struct Lines {
  std::u32string text;
  std::vector<Line> all;
  int scale, cell; // of a monospaced text: how wide each character is
  Lines(std::string_view s, const Ink &ink)
    : text(chars(s)), scale(text_scale(ink.size)), cell(ink.mono ? glyph(U'W').width : 0) {
    constexpr size_t NONE = size_t(-1);
    int most = ink.wrap ? int(ink.width) / scale : 1 << 30;
    size_t from = 0, blank = NONE;
    int width = 0, to_blank = 0;
    auto end = [&](size_t to, size_t next, int w) {
      // w also counts the one-pixel gap after the last character, which isn't part of the line.
      all.push_back({from, to, max(w - 1, 0)});
      from = next, blank = NONE, width = 0;
    };
    for (size_t i = 0; i < text.size(); i++) {
      if (text[i] == '\n') {
        end(i, i + 1, width);
        continue;
      }
      // Only the first blank of a run counts, so the line ends before all of them; leading blanks
      // are no place to break.
      if (text[i] == ' ' && i > from && text[i - 1] != ' ') blank = i, to_blank = width;
      width += advance(text[i]);
      // If every character advances by 6 and most is 20, "aa bb" overflows at the first b: 24 - 1
      // > 20. The line closes at the blank, 12 - 1 = 11 wide, and i goes back so that the next is
      // measured from its start.
      if (width - 1 > most && text[i] != ' ' && blank != NONE) {
        size_t next = text.find_first_not_of(U' ', blank);
        end(blank, next, to_blank);
        i = next - 1;
      }
    }
    end(text.size(), 0, width);
  }
  int advance(char32_t c) const { return (cell ? cell : glyph(c).width) + 1; }
  Vec2 size(const Ink &ink) const {
    int widest = 0;
    for (const Line &l : all) widest = max(widest, l.width);
    return {widest * scale, double(all.size()) * font().height * scale + double(all.size() - 1) * ink.gap};
  }
};
} // namespace

void lay_out(std::string_view text, const Ink &ink, std::vector<PlacedGlyph> &out, Vec2 *size) {
  Lines lines(text, ink);
  if (size) *size = lines.size(ink);
  int s = lines.scale;
  std::vector<PlacedGlyph> faces;
  faces.reserve(lines.text.size());
  double y = ink.baseline ? -font().ascent * s : 0;
  for (const Line &l : lines.all) {
    double room = ink.width - l.width * s;
    double x = ink.align == Ink::LEFT ? 0 : ink.align == Ink::RIGHT ? room : std::floor(room / 2);
    // Lines are broken for the whole text before shown cuts it, so words don't change lines as
    // more appears.
    for (size_t i = l.from; i < min(l.to, size_t(ink.shown)); i++) { // -1 is more than any text has
      const Font::Glyph &g = glyph(lines.text[i]);
      double in = lines.cell ? std::floor((lines.cell - g.width) / 2.) * s : 0;
      // Pictures stand on the bottom of their line, however high they are.
      Rect to{x + in, y + (font().height - g.part.h) * s, g.part.w * s, g.part.h * s};
      if (g.part.w > 0) faces.push_back({g.part, to, ink.color});
      x += lines.advance(lines.text[i]) * s;
    }
    y += font().height * s + ink.gap;
  }

  auto stamp = [&](Vec2 by, Color c) {
    for (const PlacedGlyph &g : faces) out.push_back({g.from, g.to.moved(by), c});
  };
  if (ink.shadow.a > 0) stamp(ink.shadow_at, ink.shadow);
  // Copies all round, no further apart than a font pixel, without the corners.
  double r = ink.outline / 2;
  // Outline 4 at scale 2 makes r = 2 and n = 1: four copies, each 2 pixels off. Without an outline
  // n is 0 and the loops stamp nothing, so r / n is never reached.
  int n = int(std::ceil(r / s));
  for (int j = -n; j <= n; j++)
    for (int i = -n; i <= n; i++)
      if ((i || j) && abs(i) + abs(j) < 2 * n) stamp(round(Vec2{i, j} * (r / n)), ink.outline_color);
  stamp({}, ink.color);
}

Vec2 text_size(std::string_view text, const Ink &ink) { return Lines(text, ink).size(ink); }
double text_width(std::string_view text, int size) { return text_size(text, {.size = size}).x; }
double line_height(int size) { return font().height * text_scale(size); }

std::vector<std::string> wrap(std::string_view text, double width, int size) {
  Lines lines(text, {.size = size, .width = width, .wrap = true});
  std::vector<std::string> out;
  for (const Line &l : lines.all) {
    out.emplace_back();
    for (size_t i = l.from; i < l.to; i++) out.back() += utf8(lines.text[i]);
  }
  return out;
}

std::string shorten(std::string_view text, double width, int size) {
  std::string s(text);
  // Each try cuts the original again, one character shorter. If only blanks are left, npos + 1 = 0
  // empties the string. At the end "..." remains, even where that is too wide.
  for (size_t n = length(text); n > 0 && text_width(s, size) > width; n--) {
    s = first_chars(text, n - 1);
    s.resize(s.find_last_not_of(' ') + 1);
    s += "...";
  }
  return s;
}
