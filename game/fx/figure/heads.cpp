// Heads: 13 x 13 pixels, from the side and from the front.
#include "game/fx/figure/joints.hpp"

namespace PIXEL {
// Two tables of letter pictures, one of profiles and one of faces, and a lookup into each by hair
// style. The painters ask for a style, or for "helmet" when one is worn, and get a reference to a
// table entry that lasts as long as the program. Letters are coloured through a palette, so one
// picture serves many colours of hair and skin. Eyes keep their spot from head to head: in the
// profiles without a visor the lids EE fill columns 9 and 10 of row 8, counted from 0, with e and
// i below them.
static const Piece SIDE[] = {
  {"short", 0, 0,
    {
      "....HHHHHH...", //
      "..HHHXXXXXHH.", //
      ".hHHXXXXXXXXH", //
      ".HHXXYYYXXXXH", //
      "hHHXYYXXXXHXH", //
      "hHHHXXXXHXHHX", //
      "hhHHHXXHHXhkH", //
      "hhHHHHhkhkkk.", //
      ".hhhjkjkkEEk.", //
      "..hhjjkkkeikk", //
      ".hhhjkkkkkkk.", //
      "..h.jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"long", 0, 0,
    {
      "....HHHHH....", //
      "..HHHXXXXHH..", //
      ".hHXXXXXXXXH.", //
      "hHHXXYYYXXXXH", //
      "hHXXYYXXXXXXH", //
      "hHXXXXXXXHHXX", //
      "hHHXXXXHHhkHX", //
      "hHHXXHHhkkkk.", //
      "hHHXXHjkkEEk.", //
      "hHHXXHjkkeikk", //
      "hHHXHHjkkkkk.", //
      "hHHHHhjkkkak.", //
      "hHHHh.jjkkk..", //
    }},
  {"ponytail", 0, 0,
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HHXXXXXXXXH.", //
      "hHXXYYYYXXXXH", //
      "HXXHHXXXYXXXH", //
      "HHHHHHHXXXHHX", //
      "hhhHHHHHXHkkH", //
      ".hhhhhHhkkkk.", //
      "..hhkjhkkEEk.", //
      "...hjjkkkeikk", //
      "....jkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"curly", 0, 0,
    {
      "..HHX.HXXH...", //
      ".HXXYHXYYXHX.", //
      "HXYXHXXXXHXXH", //
      "HXXHHXXHXHXYX", //
      "hHHXXHHHHXHXH", //
      "HXHXYXHXXHhHH", //
      "HXXHXHhXHhkhk", //
      "hHHHHXHhkkkk.", //
      "hHXHhHjkkEEk.", //
      ".HXXHhjkkeikk", //
      ".hHHhjkkkkkk.", //
      "..hh.jjkkkak.", //
      ".....jjkkkk..", //
    }},
  {"helmet", 0, 0,
    {
      "....SLLLL....", //
      "..SSLLWWWLL..", //
      ".sSSLLLWWLLL.", //
      "sSSSSLLLLLLLL", //
      "sSSSSSssssssL", //
      "sSSSSsVVVVVVs", //
      "sSMSSsVvvVVVV", //
      "sMwMSsVvVVVVV", //
      "sSMSSsVVVVVVV", //
      ".sSSSSsVVVVVs", //
      ".qsSSSSssssS.", //
      "..qssSSSSSs..", //
      "..qqqqqqqqq..", //
    }},
  {"bald", 0, 0,
    {
      ".............", //
      "....kkkkkk...", //
      "..jkkkknnkkk.", //
      ".jkkkkknnkkk.", //
      ".jkkkkkkkkkkk", //
      "jjkkkkkkkkkkk", //
      "hhjkkkkkkkkkk", //
      "hHhhjkkkkkkk.", //
      "hHhkjkjkkEEk.", //
      ".hhjjkkkkeikk", //
      ".hhhjkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
  {"crop", 0, 0,
    {
      ".............", //
      "....HHHHHH...", //
      "..HHXXXXXHHH.", //
      ".hHXXXXXXXXH.", //
      ".hHHXHXHXHXHH", //
      "hhHHHHHHHkHkk", //
      "hhHHhkhkkkkkk", //
      "hhHhjkkkkkkk.", //
      ".hhkjkjkkEEk.", //
      "..hjjkkkkeikk", //
      "....jkkkkkkk.", //
      "....jjkkkkak.", //
      ".....jjkkkk..", //
    }},
};
// The second eye is written 1 and 2 where the first has e and i, so the palette can colour the two
// apart. Lids sit in row 8 again, at columns 3, 4, 8 and 9. There is no bald or crop here: seen
// from the front, those styles take the first entry. The helmet has a visor and no letters for
// eyes.
static const Piece FRONT[] = {
  {"short", 0, 0,
    {
      "....HHHHHH...", //
      "..HHXXXXXHH..", //
      ".HHXXYYXXXHH.", //
      "hHXXYYXXXXXHh", //
      "hHXXXXXXXXXHh", //
      "hHXXHXXHXXHHh", //
      "hHHXhHHkHXhHh", //
      "hHhhkkhkkhkhh", //
      "hkkEEkkkEEkkh", //
      ".jkeikkk12kj.", //
      "..kkkkkkkkk..", //
      "..jkkkaakkj..", //
      "....jkkkj....", //
    }},
  {"long", 0, 0,
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HXXXYYXXXXH.", //
      "hHXXYYXXXXXHh", //
      "hHXXXXHXXXXHh", //
      "hHXXXHhHXXXHh", //
      "hHXXHkkkHXXHh", //
      "hHXHkkkkkHXHh", //
      "hHXEEkkkEEXHh", //
      "hHHeikkk12HHh", //
      "hHHkkkkkkkHHh", //
      "hHHjkkaakjHHh", //
      "hHh.jkkkj.hHh", //
    }},
  {"ponytail", 0, 0,
    {
      "....HHHHH....", //
      "..HHXXXXXHH..", //
      ".HXXXYYXXXXH.", //
      "hHXXYYXXXXXHh", //
      "hHXHXXXXHXXHh", //
      "hHHXXHXXXHXHh", //
      "hHHHHkHHHkHHh", //
      "hHhkkkkkkkkhh", //
      ".kkEEkkkEEkk.", //
      ".jkeikkk12kj.", //
      "..kkkkkkkkk..", //
      "..jkkkaakkj..", //
      "....jkkkj....", //
    }},
  {"curly", 0, 0,
    {
      "..HXX.HXXH...", //
      ".HXYXHXYYXHH.", //
      "HXXXHXXXXHXXH", //
      "HXHHXXHXXXHXH", //
      "hHXXHXXHHXXHH", //
      "HXXHXHHXXHHXH", //
      "HXHHhkHHkhXXH", //
      "hHHhkkkkkkhHh", //
      "HXhEEkkkEEhXH", //
      "hHheikkk12hHh", //
      ".Hhkkkkkkkhh.", //
      "..hjkkaakjh..", //
      "....jkkkj....", //
    }},
  {"helmet", 0, 0,
    {
      "....SLLLS....", //
      "..SLLWWWLLS..", //
      ".sSLLWWLLLSs.", //
      "sSSLLLLLLLSSs", //
      "sSsssssssssSs", //
      "MsVVVVVVVVVsM", //
      "wsVvvVVVVVVsw", //
      "MsVvVVVVVVVsM", //
      "MsVVVVVVVVVsM", //
      "sSsVVVVVVVsSs", //
      ".sSsssssssSs.", //
      "..qsSSSSSsq..", //
      "..qqqqqqqqq..", //
    }},
};

// The array itself is passed as the fallback and decays to a pointer to its first entry, so the
// result is never null and an unknown style is drawn as "short". Asking for "bun" walks the names,
// finds none and returns SIDE[0].
const Piece &side_head(std::string_view style) { return *named(SIDE, style, SIDE); }
// Same fallback with fewer entries: "crop" has a profile but no front, so it comes back as "short"
// here. Whatever stands first in a table is its default.
const Piece &front_head(std::string_view style) { return *named(FRONT, style, FRONT); }
} // namespace PIXEL
