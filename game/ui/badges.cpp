/*
 * Paints small pixel pictures in code and hands them out as textures. Each public function makes a
 * key from its arguments and passes it to PIX::cached with a lambda that paints the picture, so
 * whatever changes the look must also be in the key. Shapes are rows of letters that get their
 * colours only when stamped, which lets one shape serve many tints. Painting runs from back to
 * front, and finished() comes last with the outline and the scale. The sheet at the end draws the
 * pictures in their states side by side.
 */
#include "game/ui/badges.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/ui/theme.hpp"

namespace UI_ART {
namespace {
constexpr Color DISC = "#141826";
constexpr Color LOCKED = "#2c303c"; // the cloth of a scarf nobody has earned
using Letters = std::vector<const char *>;

// The rows name colours by letter: a is the shade, b the body, w the light. A dot has no colour in
// the palettes and leaves the ground as it is.
struct Glyph {
  const char *name;
  Color color;
  Letters rows;
};
// Seven by seven, stamped at 2, 2 on a canvas of 11, so the middle of a glyph falls on 5, 5, the
// centre of the disc.
const Glyph ELEMENT_GLYPHS[] = {
  {"fire", "#ff7b3a", {"...b...", "..bb...", "..bbb..", ".bbwbb.", ".bwwwb.", ".abwba.", "..aba.."}},
  {"ice", "#a8e8ff", {"a..b..a", ".b.b.b.", "..bbb..", "bbbwbbb", "..bbb..", ".b.b.b.", "a..b..a"}},
  {"shock", "#ffe070", {"...bbb.", "..bbb..", ".bbb...", ".bwwbb.", "...bba.", "..bba..", ".ba...."}},
  {"blade", "#e8ecf4", {".....bw", "....bwb", "...bwb.", "a.bwb..", "aawb...", ".aa....", "a.aa..."}},
  {"blast", "#e8a050", {"b..b..b", ".b.b.b.", "..www..", "bbwwwbb", "..www..", ".b.b.b.", "a..a..a"}},
};
// These carry no colour of their own, since path_icon() gets a tint. The order matters: the first
// entry also stands in for an unknown path.
const Glyph PATH_GLYPHS[] = {
  {"might", {},
    {"....bb....", ".a..bb..a.", "..bbbbbb..", "..bbwwbb..", "bbbwwwwbbb", "bbbwwwwbbb", "..bbwwbb..", "..bbbbbb..",
      ".a..bb..a.", "....bb...."}},
  {"vigor", {},
    {"..........", ".bbb..bbb.", "bwwbbbbbbb", "bwbbbbbbbb", "bbbbbbbbba", "bbbbbbbbba", ".bbbbbbba.", "..bbbbba..",
      "...bbba...", "....ba...."}},
  {"grace", {},
    {"......bbbb", "....bbbbwb", "...bbbbwbb", "..bbbbwbba", "..bbbwbbb.", ".bbbwbbba.", ".bbwbbba..", ".bwbbba...",
      ".wbba.....", "w........."}},
  {"cunning", {},
    {"..........", "...bbbb...", ".bbbbbbbb.", "bbwwaaawbb", "bwwawaaawb", "bwwaaaaawb", "bbwwaaawbb", ".bbbbbbbb.",
      "...bbbb...", ".........."}},
};
const Letters RIBBON{"ebbbbbbe", ".ebllbe.", "..ebbe..", "...ee..."};
const Letters MEDAL{"..eeee..", ".ebbbbe.", "eblglbbe", "ebgllbbe", "eblllbbe", "ebbbbbbe", ".ebbbbe.", "..eeee.."};
const Letters RING{"..ddd..", ".d...d.", "d..d..d", "d.ddd.d", "d..d..d", ".d...d.", "..ddd.."};
const Letters SCARF{"....bbbbb.....", "...bcbbbbb....", "....bbcbbbb...", ".....abbcbbb..", "......aabbbb..",
  ".....bbbbbba..", "...bbbcbbba...", "..bbbbbaa.....", ".bbcbba.......", ".bbbba........", "bbbba.........",
  "b.b.b.b.......", "a.a.a.a......."};

// Null for an unknown name, and the callers treat that differently: element_badge() leaves the
// disc bare, path_icon() takes the first glyph.
template <size_t N> const Glyph *find(const Glyph (&all)[N], std::string_view name) {
  for (const Glyph &g : all)
    if (g.name == name) return &g;
  return nullptr;
}
// The outline comes before the enlarging, so it is scaled with the art and its pixels are as large
// as the rest.
Image finished(Canvas &c) { return c.outline(INK).image.enlarge(UI_THEME::ART); }
} // namespace

Texture element_badge(const std::string &element) {
  return PIX::cached("ui|element|" + element, [&] {
    Canvas c(11, 11);
    c.disc(5, 5, 5.2, DISC);
    if (const Glyph *g = find(ELEMENT_GLYPHS, element))
      c.stamp(g->rows, {{'a', darken(g->color, .15)}, {'b', g->color}, {'w', "#ffffff"}}, 2, 2);
    return finished(c);
  });
}

// The default glyph keeps an unknown path_id from failing: the array name stands for its first
// element, "might".
Texture path_icon(const std::string &path_id, Color tint, bool technique) {
  return PIX::cached(format("ui|path|%s|%s|%d", {path_id, hex(tint), technique}), [&] {
    const Glyph *g = find(PATH_GLYPHS, path_id);
    Canvas c(16, 16);
    c.disc(7, 7, 7.2, DISC);
    c.stamp((g ? g : PATH_GLYPHS)->rows, {{'a', darken(tint, .45)}, {'b', tint}, {'w', lighten(tint, .55)}}, 3, 3);
    // A technique gets a small gold cross in the upper right corner, with its light pixel at 13, 1
    // where the two strokes meet.
    if (technique) c.rect(12, 1, 3, 1, "#c8902a").rect(13, 0, 1, 3, "#c8902a").set_px(13, 1, Color("#fff0a0"));
    return finished(c);
  });
}

// A blob of wax under a ring, in gold thread if its oath is held.
Texture vow_seal(bool sworn, bool oath_held) {
  return PIX::cached(format("ui|vow|%d|%d", {sworn, oath_held}), [&] {
    Ramp wax =
      sworn ? Ramp{"#5a1018", "#a82a2a", "#e0503e", "#ffb08a"} : Ramp{"#2e323e", "#5a6070", "#848a9a", "#c0c6d2"};
    Canvas c(16, 16);
    c.disc(7, 8, 6.4, wax[0]);
    // The drips sit near the rim and reach past it: the one at 2, 6 is about 5.4 from the centre
    // and 1.2 wide in radius, so it ends at 6.6 where the wax ends at 6.4.
    for (Vec2 drip : {Vec2{2, 6}, {10, 2}, {13, 10}, {5, 14}}) c.disc(int(drip.x), int(drip.y), 1.2, wax[0]);
    c.disc(7, 8, 5.4, wax[1]).disc(6, 7, 3.6, wax[2]).stamp(RING, {{'d', wax[0]}}, 4, 5);
    c.set_px(4, 5, wax[3]).set_px(5, 4, wax[3]);
    // The circle is about 41 pixels round, so 64 dots leave no gap. It is drawn after the wax to
    // lie on top of it.
    for (int i = 0; oath_held && i < 64; i++) c.dot(Vec2{7, 8} + polar(TAU * i / 64, 6.6), "#e8b040");
    return finished(c);
  });
}

Texture title_medal(bool worn) {
  return PIX::cached(format("ui|medal|%d", {worn}), [&] {
    Ramp metal =
      worn ? Ramp{"#8a5a1a", "#d8a030", "#ffe08a", "#fffbe0"} : Ramp{"#4a505e", "#8a92a4", "#c8d0dc", "#eef2f8"};
    Canvas c(16, 16);
    c.stamp(RIBBON, {{'e', "#7a2028"}, {'b', "#b83a3a"}, {'l', "#e05a4a"}}, 4, 0);
    c.stamp(MEDAL, {{'e', metal[0]}, {'b', metal[1]}, {'l', metal[2]}, {'g', metal[3]}}, 4, 5);
    return finished(c);
  });
}

// An unearned scarf has the same grey cloth whatever colour is asked for, weaker folds, and a
// padlock stamped last over its lower right.
Texture scarf_swatch(Color color, bool earned) {
  return PIX::cached(format("ui|scarf|%s|%d", {hex(color), earned}), [&] {
    Color cloth = earned ? color : LOCKED;
    Canvas c(14, 14);
    c.stamp(SCARF, {{'a', darken(cloth, .4)}, {'b', cloth}, {'c', lighten(cloth, earned ? .35 : .1)}});
    if (!earned)
      c.stamp(
        {".sss.", ".s.s.", "bbbbb", "bbkbb", "bbbbb"}, {{'s', "#8e96aa"}, {'b', "#6a7286"}, {'k', "#1a1d26"}}, 8, 8);
    return finished(c);
  });
}

static Image sheet() {
  return contact::drawing({420, 200}, 3, [](Draw &d) {
    Vec2 at{6, 6};
    // It moves the shared position on by 38: the widest picture takes 32, which leaves 6 between
    // them. A new row is begun by setting the position anew.
    auto show = [&](const Texture &t) { d.pic(t, at), at.x += 38; };
    for (const char *e : {"fire", "ice", "shock", "blade", "blast", ""}) show(element_badge(e));
    for (bool a : {false, true}) show(title_medal(a));
    at = {6, 46};
    for (bool technique : {false, true}) {
      show(path_icon("might", "#ff8a5a", technique)), show(path_icon("vigor", "#ff6a8a", technique));
      show(path_icon("grace", "#7ae0c8", technique)), show(path_icon("cunning", "#b898ff", technique));
    }
    show(path_icon("might", "#5a6070"));
    at = {6, 86};
    for (bool a : {false, true})
      for (bool b : {false, true}) show(vow_seal(a, b));
    for (Color c : {Color("#d83a4a"), Color("#3a8ae0"), Color("#e8c040")}) show(scarf_swatch(c, true));
    show(scarf_swatch("#d83a4a", false));
  });
}
static const Rows<Contact> here{{"badges", sheet}};
} // namespace UI_ART
