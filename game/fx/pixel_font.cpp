/*
 * Letters drawn as rows of '#' and '.' are read once into a table of glyphs, where marked letters
 * are also put together from a bare letter and a mark. Text is then walked character by character
 * over that table, which yields widths, the font's atlas, coloured images or a mask of ink. Title
 * lettering goes on from the mask: it is doubled, perhaps thickened, then given a shaded face,
 * sides and an outline. The table is built at the first call that needs it and only read
 * afterwards.
 */
#include "game/fx/pixel_font.hpp"
#include "engine/render/layout.hpp"
#include <map>

namespace PixelFont {
namespace {
// A line of characters, then their rows below them, each glyph as wide as it is drawn. Rows left out are blank.
constexpr const char *SHEETS[] = {
  R"(
A     B     C     D     E     F     G     H     I   J     K     L     M
.###. ####. .###. ###.. ##### ##### .###. #...# ### ....# #...# #.... #...#
#...# #...# #...# #..#. #.... #.... #...# #...# .#. ....# #..#. #.... ##.##
#...# #...# #.... #...# #.... #.... #.... #...# .#. ....# #.#.. #.... #.#.#
##### ####. #.... #...# ####. ####. #.### ##### .#. ....# ##... #.... #.#.#
#...# #...# #.... #...# #.... #.... #...# #...# .#. #...# #.#.. #.... #...#
#...# #...# #...# #..#. #.... #.... #...# #...# .#. #...# #..#. #.... #...#
#...# ####. .###. ###.. ##### #.... .###. #...# ### .###. #...# ##### #...#
)",
  R"(
N     O     P     Q     R     S     T     U     V     W     X     Y     Z
#...# .###. ####. .###. ####. .###. ##### #...# #...# #...# #...# #...# #####
#...# #...# #...# #...# #...# #...# ..#.. #...# #...# #...# #...# #...# ....#
##..# #...# #...# #...# #...# #.... ..#.. #...# #...# #...# .#.#. .#.#. ...#.
#.#.# #...# ####. #...# ####. .###. ..#.. #...# #...# #.#.# ..#.. ..#.. ..#..
#..## #...# #.... #.#.# #.#.. ....# ..#.. #...# .#.#. #.#.# .#.#. ..#.. .#...
#...# #...# #.... #..#. #..#. #...# ..#.. #...# .#.#. #.#.# #...# ..#.. #....
#...# .###. #.... .##.# #...# .###. ..#.. .###. ..#.. .#.#. #...# ..#.. #####
)",
  R"(
a     b     c    d     e     f    g     h     i j   k    l  m
..... #.... .... ....# ..... ..## ..... #.... # ..# #... #. .....
..... #.... .... ....# ..... .#.. ..... #.... . ... #... #. .....
.###. ####. .### .#### .###. #### .#### ####. # .## #..# #. ##.#.
....# #...# #... #...# #...# .#.. #...# #...# # ..# #.#. #. #.#.#
.#### #...# #... #...# ##### .#.. #...# #...# # ..# ##.. #. #.#.#
#...# #...# #... #...# #.... .#.. #...# #...# # ..# #.#. #. #.#.#
.#### ####. .### .#### .###. .#.. .#### #...# # ..# #..# .# #.#.#
..... ..... .... ..... ..... .... ....# ..... . ..# .... .. .....
..... ..... .... ..... ..... .... .###. ..... . ##. .... .. .....
)",
  R"(
n     o     p     q     r    s    t   u     v     w     x     y     z
..... ..... ..... ..... .... .... .#. ..... ..... ..... ..... ..... .....
..... ..... ..... ..... .... .... .#. ..... ..... ..... ..... ..... .....
####. .###. ####. .#### #.## .### ### #...# #...# #...# #...# #...# #####
#...# #...# #...# #...# ##.. #... .#. #...# #...# #.#.# .#.#. #...# ...#.
#...# #...# #...# #...# #... .##. .#. #...# #...# #.#.# ..#.. #...# ..#..
#...# #...# #...# #...# #... ...# .#. #...# .#.#. #.#.# .#.#. #...# .#...
#...# .###. ####. .#### #... ###. .## .#### ..#.. .#.#. #...# .#### #####
..... ..... #.... ....# .... .... ... ..... ..... ..... ..... ....# .....
..... ..... #.... ....# .... .... ... ..... ..... ..... ..... .###. .....
)",
  R"(
0     1     2     3     4     5     6     7     8     9
.###. ..#.. .###. .###. ...#. ##### ..##. ##### .###. .###.
#...# .##.. #...# #...# ..##. #.... .#... ....# #...# #...#
#...# ..#.. ....# ....# .#.#. ####. #.... ....# #...# #...#
#...# ..#.. ...#. ..##. #..#. ....# ####. ...#. .###. .####
#...# ..#.. ..#.. ....# ##### ....# #...# ..#.. #...# ....#
#...# ..#.. .#... #...# ...#. #...# #...# ..#.. #...# ...#.
.###. .###. ##### .###. ...#. .###. .###. ..#.. .###. .##..
)",
  R"(
. ,  ! ?     ' : ;  -    +     =    (  )  [  ]  /     %     &     *     _     <    >    #     $     "
. .. # .###. # . .. .... ..... .... .# #. ## ## ....# ##..# .##.. ..... ..... ...# #... ..... ..#.. #.#
. .. # #...# # . .. .... ..... .... #. .# #. .# ....# ##..# #..#. ..#.. ..... ..#. .#.. .#.#. .#### #.#
. .. # ....# . # .# .... ..#.. .... #. .# #. .# ...#. ...#. #.#.. #.#.# ..... .#.. ..#. ##### #.#.. ...
. .. # ...#. . . .. .... ..#.. #### #. .# #. .# ..#.. ..#.. .#... .###. ..... #... ...# .#.#. .###. ...
. .. # ..#.. . . .. #### ##### .... #. .# #. .# .#... .#... #.#.# #.#.# ..... .#.. ..#. .#.#. ..#.# ...
. .. . ..... . . .. .... ..#.. #### #. .# #. .# #.... #..## #..#. ..#.. ..... ..#. .#.. ##### ####. ...
# .# # ..#.. . # .# .... ..#.. .... .# #. ## ## #.... #..## .##.# ..... ..... ...# #... .#.#. ..#.. ...
. #. . ..... . . #. .... ..... .... .. .. .. .. ..... ..... ..... ..... ##### .... .... ..... ..... ...
. .. . ..... . . .. .... ..... .... .. .. .. .. ..... ..... ..... ..... ..... .... .... ..... ..... ...
)",
  R"(
ö     ä     ü     ó     á     é     í  ú     æ       Ö     Ó     Á     ×   · —
.#.#. .#.#. .#.#. ...#. ...#. ...#. .# ...#. ....... #...# ...#. ...#. ... . ......
..... ..... ..... ..#.. ..#.. ..#.. .. ..#.. ....... .###. .###. ..#.. ... . ......
.###. .###. #...# .###. .###. .###. #. #...# .##.##. #...# #...# .#.#. #.# . ......
#...# ....# #...# #...# ....# #...# #. #...# ...#..# #...# #...# #...# .#. . ......
#...# .#### #...# #...# .#### ##### #. #...# .###### #...# #...# ##### #.# # ######
#...# #...# #...# #...# #...# #.... #. #...# #..#... #...# #...# #...# ... . ......
.###. .#### .#### .###. .#### .###. #. .#### .##.##. .###. .###. #...# ... . ......
)",
  R"(
@     \     ^   `  {   | }   ~
.###. #.... .#. #. ..# # #.. .....
#...# #.... #.# .# .#. # .#. .....
#.### .#... ... .. .#. # .#. .....
#.#.# ..#.. ... .. #.. # ..# .#..#
#.### ...#. ... .. .#. # .#. #.##.
#.... ....# ... .. .#. # .#. .....
.###. ....# ... .. ..# # #.. .....
)",
  R"(
ø     Ø     ß    ð     þ     Ð      Þ     Æ       ç   Ç     ł   Ł      ą     ę     ş    ì   î   ï   ı Ş     Ą     Ę
..... .###. .##. .##.# #.... .###.. #.... .###### ... .###. .#. .#.... ..... ..... .... #.. .#. #.# . .###. .###. #####
..... #..## #..# ..##. #.... .#..#. ####. #..#... ... #...# .#. .#.... ..... ..... .... .#. #.# ... . #...# #...# #....
.###. #..## #..# .#### ####. .#...# #...# #..#... .## #.... .## .#.#.. .###. .###. .### ... ... ... # #.... #...# #....
#..## #.#.# #.#. #...# #...# ###..# #...# ######. #.. #.... ##. .##... ....# #...# #... .#. .#. .#. # .###. ##### ####.
#.#.# ##..# #..# #...# #...# .#...# ####. #..#... #.. #.... .#. ##.... .#### ##### .##. .#. .#. .#. # ....# #...# #....
##..# ##..# #..# #...# #...# .#..#. #.... #..#... #.. #...# .#. .#.... #...# #.... ...# .#. .#. .#. # #...# #...# #....
.###. .###. #.#. .###. ####. .###.. #.... #..#### .## .###. ..# .##### .#### .###. ###. .#. .#. .#. # .###. #...# #####
..... ..... .... ..... #.... ...... ..... ....... .#. ..#.. ... ...... ...#. ...#. ..#. ... ... ... . ..#.. ...#. ...#.
..... ..... .... ..... #.... ...... ..... ....... #.. .#... ... ...... ....# ....# .#.. ... ... ... . .#... ....# ....#
)"};

// People have names of many countries: letters that are others with a mark over them.
constexpr struct {
  // The two strings run in step: the i-th character of `letters` is the i-th of `bare` with the
  // mark on it, so they must be equally long. `bare` is read byte by byte and has to stay ASCII.
  const char *letters, *bare, *mark[2]; // a capital has room for the mark's first row only
} MARKED[] = {{"àèòùÀÈÌÒÙ", "aeouAEIOU", {".#...", "..#.."}}, {"ýćńśźÉÍÚÝĆŃŚŹ", "ycnszEIUYCNSZ", {"...#.", "..#.."}},
  {"âêôûÂÊÎÔÛ", "aeouAEIOU", {"..#..", ".#.#."}}, {"ëÿÄËÏÜ", "eyAEIU", {".#.#.", "....."}},
  {"ãñõÃÑÕ", "anoANO", {".##.#", "#.##."}}, {"čěňřšžğČĚŇŘŠŽĞ", "cenrszgCENRSZG", {".#.#.", "..#.."}},
  {"åÅ", "aA", {".###.", ".#.#."}}, {"ůŮ", "uU", {".##..", ".##.."}}, {"żŻİ", "zZI", {"..#..", "....."}},
  {"őűŐŰ", "ouOU", {"..#.#", ".#.#."}}};

// The order matters: the sheets are read, then short glyphs are padded, and only then are marked
// letters made, because they copy finished rows and take their width from the first one.
std::map<char32_t, Glyph> read_sheets() {
  std::map<char32_t, Glyph> all;
  // Words are split at spaces, so a sheet cannot name the space itself. One row of three dots is
  // enough, as the padding below gives the other rows the same width.
  all[U' '][0] = "...";
  for (const char *sheet : SHEETS) {
    // Trimming takes off the line break behind the opening bracket, so that row 0 is the line of
    // characters.
    std::vector<std::string> lines = split(trim(sheet), "\n"), names;
    for (size_t row = 0; row < lines.size(); row++) {
      size_t i = 0;
      // A drawing belongs to its character by its count in the line, not by its column. Runs of
      // spaces give empty words, which are skipped; a blank row inside a sheet must therefore be
      // written as dots, or the drawings after it would shift to the wrong characters.
      for (const std::string &word : split(lines[row], " ")) {
        if (word.empty()) continue;
        if (!row)
          names.push_back(word);
        else
          all[chars(names[i++])[0]][row - 1] = word;
      }
    }
  }
  // A sheet of seven rows leaves the last two strings empty. They become dots as wide as the first
  // row, so that a glyph is a full rectangle.
  for (auto &[c, g] : all)
    for (std::string &row : g) row.resize(g[0].size(), '.');
  for (auto &[letters, bare, mark] : MARKED)
    for (size_t i = 0; bare[i]; i++) {
      Glyph g = all[char32_t(bare[i])];
      size_t w = g[0].size(), from = (5 - w) / 2;
      bool capital = bare[i] < 'a';
      // Rows 0 to 4 move down to 1 to 5, the old row 5 lands on top, where the mark replaces it,
      // and row 6, the foot of the letter, stays.
      if (capital) std::rotate(&g[0], &g[5], &g[6]); // its last row but one makes room
      // A capital gets one row of the mark, a small letter two. The small ones listed have nothing
      // in their upper two rows, so no ink of theirs is lost.
      for (int y = 0; y < 2 - capital; y++) g[y] = std::string(mark[y]).substr(from, w);
      all[chars(letters)[i]] = g;
    }
  return all;
}
const std::map<char32_t, Glyph> &glyphs() {
  // A local static is set up once even when several threads arrive together, and being const it
  // can be read by them without a lock.
  static const std::map<char32_t, Glyph> all = read_sheets();
  return all;
}

// f(x, y) for every pixel of ink.
template <class F> void each_pixel(std::string_view text, F f) {
  // `x` is the left column of the current character. The last one adds no ink behind itself, so
  // the pixels handed to `f` stay within width(text) and ROWS.
  int x = 0;
  for (char32_t c : chars(text)) {
    const Glyph &g = rows_of(c);
    for (int y = 0; y < ROWS; y++)
      for (size_t i = 0; i < g[y].size(); i++)
        if (g[y][i] == '#') f(x + int(i), y);
    x += advance(c);
  }
}
} // namespace

// The result refers into the lasting table, so callers may keep it without copying.
const Glyph &rows_of(char32_t c) { return find_glyph(glyphs(), c)->second; }
int advance(char32_t c) { return int(rows_of(c)[0].size()) + 1; }
int width(std::string_view text) {
  int w = 0;
  for (char32_t c : chars(text)) w += advance(c);
  // Each advance includes one column of gap, and the last is taken off again: "HI" is 6 + 4 - 1 =
  // 9. Empty text would give -1 and is held at 0.
  return max(w - 1, 0);
}

Font font() {
  Font f;
  f.height = SIZE, f.ascent = ASCENT;
  int x = 0;
  for (auto &[c, g] : glyphs()) x += advance(c) + 1;
  f.atlas = Image(x, ROWS);
  x = 0;
  for (auto &[c, g] : glyphs()) {
    int w = advance(c) - 1;
    f.glyphs[c] = {w, {x, 0, w, ROWS}};
    // Only ROWS rows are copied, as text_image adds a tenth one for the shadow.
    f.atlas.copy(text_image(utf8(c), {}), {0, 0, w, ROWS}, {x, 0});
    x += w + 2;
  }
  return f;
}

Image text_image(std::string_view text, Color color, Color shadow) {
  bool shaded = shadow.a > 0;
  // A shadow needs one more column; the extra row is there with or without it, so both kinds are
  // equally high. Empty text still gives an image one pixel wide.
  Image out(max(width(text) + shaded, 1), ROWS + 1);
  // The shadow goes first, so that letters cover it where the two overlap.
  if (shaded) each_pixel(text, [&](int x, int y) { out.set(x + 1, y + 1, shadow); });
  each_pixel(text, [&](int x, int y) { out.set(x, y, color); });
  return out;
}

Mask mask(std::string_view text) {
  Mask m(width(text), ROWS);
  each_pixel(text, [&](int x, int y) { m.set(x, y); });
  return m;
}

// Each pixel becomes a block of two by two. Neighbours are read from the untouched source, and
// those beyond its border count as empty.
Mask scale2x(const Mask &m) {
  Mask out(m.w * 2, m.h * 2);
  for (int y = 0; y < m.h; y++)
    for (int x = 0; x < m.w; x++) {
      bool p = m.at(x, y), up = m.at(x, y - 1), right = m.at(x + 1, y), left = m.at(x - 1, y), down = m.at(x, y + 1);
      // A corner takes the colour of its two sides where they agree and the other two do not.
      auto corner = [&](int dx, int dy, bool a, bool b, bool across_a, bool across_b) {
        // An empty pixel with ink above and to the left, but none below or to the right, gets its
        // upper left quarter filled, which smooths the step. A lone pixel has four equal
        // neighbours, so the test fails and its whole block is ink.
        if (a == b && a != across_a && b != across_b ? a : p) out.set(2 * x + dx, 2 * y + dy);
      };
      corner(0, 0, up, left, down, right);
      corner(1, 0, up, right, down, left);
      corner(0, 1, down, left, up, right);
      corner(1, 1, down, right, up, left);
    }
  return out;
}

Image big_text(std::string_view text, int doublings, const Shade &shade, Color ink, int drop, Color side, bool bold) {
  Mask m = mask(text);
  for (int i = 0; i < doublings; i++) {
    m = scale2x(m);
    // Thickening happens after the first doubling only: strokes of 2 become 3, and further
    // doublings enlarge that. With no doublings `bold` changes nothing.
    if (!bold || i) continue;
    // The copy keeps the spread to one column; reading from `m` itself would carry the ink on to
    // the right edge.
    Mask thin = m;
    for (int y = 0; y < m.h; y++)
      for (int x = 1; x < m.w; x++)
        if (thin.at(x - 1, y)) m.set(x, y);
  }
  // Empty rows at the foot are dropped, so that capitals lose the room for descenders: 18 rows
  // become 14 after one doubling. Lowering `h` is enough, because the ink is stored row by row
  // from the top. Empty text ends at no rows.
  auto bare = [&](int y) {
    for (int x = 0; x < m.w; x++)
      if (m.at(x, y)) return false;
    return true;
  };
  while (m.h && bare(m.h - 1)) m.h--;

  // One pixel of outline on each side, and the pushed back rows below.
  Image out(m.w + 2, m.h + 2 + drop);
  // Face and sides are noted apart from their colours, so that the outline follows the shape
  // whatever `shade` returns, and does not grow from its own pixels.
  Mask body(out.w, out.h);
  for (int y = 0; y < out.h; y++)
    for (int x = 0; x < out.w; x++) {
      // `k` counts the rows up to the nearest ink: 0 is the face, 1 to `drop` a side, more is
      // neither. The side seen in the hole of an O comes about in the same way.
      int mx = x - 1, my = y - 1, k = 0;
      while (k <= drop && !m.at(mx, my - k)) k++;
      if (k > drop) continue;
      body.set(x, y);
      if (k) {
        // The side starts in its full colour and darkens by .12 a row: with k = 2 by .12, with k =
        // 3 by .24.
        out.set(x, y, side.a > 0 ? darken(side, .12 * (k - 1)) : ink);
        continue;
      }
      // Where a stroke is so thin that both hold, the lit edge wins.
      bool lit = !m.at(mx, my - 1) || !m.at(mx - 1, my), dark = !m.at(mx, my + 1) || !m.at(mx + 1, my);
      out.set(x, y, shade(mx, my, m.w, m.h, lit ? 1 : dark ? -1 : 0));
    }
  // Only the four direct neighbours count, so the outline does not fill in at outer corners.
  for (int y = 0; y < out.h; y++)
    for (int x = 0; x < out.w; x++)
      if (!body.at(x, y) && (body.at(x - 1, y) || body.at(x + 1, y) || body.at(x, y - 1) || body.at(x, y + 1)))
        out.set(x, y, ink);
  return out;
}
} // namespace PixelFont
