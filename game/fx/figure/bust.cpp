// Head and shoulders of a townsperson, as they are shown beside what they say.
#include "game/fx/figure/joints.hpp"

namespace {
using PIXEL::named, PIXEL::Piece, PIXEL::Stamp;
// The rows are 20 columns wide and get stamped at row 3, so the face fills rows 3 to 14 of the
// bust. The eyes land in columns 6 to 7 and 12 to 13 of rows 7 and 8, and the mouth (aa) in
// columns 9 and 10 of row 11. Glasses, patch and beards are placed by these numbers, so a feature
// moved here has to be moved there too.
const Stamp FACE = {
  "......kkkkkkkk......", //
  ".....nkkkkkkkkj.....", //
  ".....nkkkkkkkkj.....", //
  ".....nhhkkkkhhj.....", //
  "....jnEEkkkkEEjj....", //
  "....jneikkkkiejj....", //
  ".....nkkkkjkkkj.....", //
  ".....nkkkjjkkkj.....", //
  "......kkkaakkj......", //
  ".......kkkkkj.......", //
  "........jjjj........", //
  "........jjjj........", //
};
// Hair behind the head. The lookup in bust() names no fallback, so a style without an entry here
// adds nothing. The long one covers rows 4 to 14, and its last row goes under the shoulders, which
// are drawn later, so hair and clothes meet without a gap.
const Piece BACKS[] = {
  {"long", 0, 4,
    {
      "...hHHHHHHHHHHHHh...", //
      "...hHHHHHHHHHHHHh...", //
      "...hHHHHHHHHHHHHh...", //
      "...hHHHHHHHHHHHHh...", //
      "...hHHHHHHHHHHHHh...", //
      "...hHHHHHHHHHHHHh...", //
      "..hhHHHHHHHHHHHHhh..", //
      "..hHHHHHHHHHHHHHHh..", //
      "..hHHHHHHHHHHHHHHh..", //
      "..hhHHHHHHHHHHHHhh..", //
      "...hhHHHHHHHHHHhh...", //
    }},
  {"curly", 0, 3,
    {
      "..HH............HH..", //
      ".hHXH..........HXHh.", //
      ".HXHH..........HHXH.", //
      ".hHHXH........HXHHh.", //
      ".HXHH..........HHXH.", //
      ".hHXH..........HXHh.", //
      "..hHH..........HHh..", //
      "...hh..........hh...", //
    }},
};
// Hair in front, stamped over the face. The braid starts at row 1 and has 15 rows, so it ends on
// row 15 and hangs over the shoulders, which begin at row 14. Its CC takes the accent colour, not
// the colour of the hair.
const Piece HAIR[] = {
  {"short", 0, 1,
    {
      "......HHHHHHHH......", //
      "....HHXXXXXXXHHH....", //
      "...hHXXYYYXXXXXHh...", //
      "...hHXYYXXXXHXXHh...", //
      "...hHHXHXXHXhHXHh...", //
      "...hhhh.hh.h..hHh...", //
      "....h..........h....", //
    }},
  {"crop", 0, 2,
    {
      "......HHHHHHHH......", //
      "....HHXXXXXXXHHH....", //
      "....hHXHXHXHXHHh....", //
      "....hhh......hhh....", //
      "....h..........h....", //
    }},
  {"bald", 0, 3,
    {
      ".......nn...........", //
      "......n.............", //
      "",                     //
      "....h..........h....", //
      "....hH........Hh....", //
      "....h..........h....", //
    }},
  {"curly", 0, 0,
    {
      "....HHX.HXXH.HX.....", //
      "..hHXXYHXYYXHXXHH...", //
      "..HXYXHXXXHXXYXHXH..", //
      "..HXXHHXHXXHHXXHXH..", //
      "..hHHXXHHXHXXHHXHh..", //
      "...HXHhHXhHHhHXHXH..", //
      "...hHh.h..h..hHHh...", //
    }},
  {"long", 0, 1,
    {
      "......HHHHHHHH......", //
      "....HHXXXXXXXXHH....", //
      "...hHXXYYXXXXXXHh...", //
      "...hHXYYXXhXXXXHh...", //
      "...hHXXXh..hXXXHh...", //
      "...hHXXh....hXXHh...", //
      "...hHXh......hXHh...", //
      "...hHX........XHh...", //
      "...hHH........HHh...", //
      "...hHH........HHh...", //
      "....hH........Hh....", //
    }},
  {"ponytail", 0, 1,
    {
      "......HHHHHHHH.HH...", //
      "....HHXXXXXXXXHXXH..", //
      "...hHXXYYYYXXXHHXXh.", //
      "...hHXHXXXXXHXXhHXH.", //
      "...hHHhHHHHhHHHhhXH.", //
      "....hh........hh.HH.", //
      "....h..........h.Hh.", //
      "................hH..", //
    }},
  {"bun", 0, 0,
    {
      ".......hHXXHh.......", //
      "......HHHXXHHH......", //
      "....HHXXXXXXXXHH....", //
      "...hHXXYYYYXXXXHh...", //
      "...hHXHXXXXXHXXHh...", //
      "...hHHhHHHHhHHHHh...", //
      "....hh........hh....", //
      "....h..........h....", //
    }},
  {"braid", 0, 1,
    {
      "......HHHHHHHH......", //
      "....HHXXXXXXXXHH....", //
      "...hHXXYYXXXXXXHh...", //
      "...hHXYYXXXXXXXHh...", //
      "...hHXXXXHhHXXXHh...", //
      "...hHhhh....hHHHh...", //
      "....h..........HXh..", //
      "................HXh.", //
      "...............hXH..", //
      "................HXh.", //
      "...............hXH..", //
      "................HXh.", //
      "...............hXH..", //
      "................CC..", //
      "................hH..", //
    }},
};
// Here y does two jobs: it places the beard, and bust() reads a value under 10 as a beard that
// hangs out over a hood. The two that start at 8 cover the mouth and so draw it again: their
// fourth row is row 11, with aa in the same columns as in FACE. Stubble is made of j, the shade of
// the skin, so it does not follow the hair.
const Piece BEARDS[] = {
  {"mustache", 0, 10, {"......hHHHHHHh......", "......h......h......"}},
  {"full", 0, 8,
    {
      ".....h........h.....", //
      ".....Hh......hH.....", //
      ".....HHHHHHHHHH.....", //
      ".....hHXHaaHXHh.....", //
      "......hHXXXXHh......", //
      ".......hhHHhh.......", //
    }},
  {"long", 0, 8,
    {
      ".....h........h.....", //
      ".....Hh......hH.....", //
      ".....HHHHHHHHHH.....", //
      ".....hHXHaaHXHh.....", //
      ".....hHXXXXXXHh.....", //
      "......hHXXXXHh......", //
      "......hHXHXHHh......", //
      ".......hHXHHh.......", //
      "........hHHh........", //
      ".........hh.........", //
    }},
  {"stubble", 0, 10, {"......j.j..j.j......", ".......j....j.......", "........j.j........."}},
};
// A small hat lets hair show beside it: the top row of the cap begins at column 6, that of curly
// hair at column 4. Hood, headscarf and helm leave columns 6 to 13 open at the eyes. The hood uses
// the letters of the suit and the helm those of the metal.
const Piece HATS[] = {
  {"cap", 0, 0,
    {
      "......CCcccCCC......", //
      "....CCcZZcccccCC....", //
      "...ACcZZccccccCCC...", //
      "...ACCcccccccCCCA...", //
      "...AcccccccccccCA...", //
      "..AZZcccccccccccCA..", //
      "...AAAAAAAAAAAAAA...", //
    }},
  {"wide", 0, 0,
    {
      "......CCcccCCC......", //
      ".....CcZZcccccC.....", //
      ".....CcZccccccC.....", //
      ".....AAAAAAAAAA.....", //
      "..ccccccccccccccCC..", //
      "cZZccccccccccccCCCCA", //
      ".AAAAAAAAAAAAAAAAAA.", //
    }},
  {"beanie", 0, 0,
    {
      "......CCcccCCC......", //
      "....CCcZZcccccCC....", //
      "...ACcZZcccccccCA...", //
      "...ACcccccccccCCA...", //
      "...cACcACcACcACcA...", //
      "...cACcACcACcACcA...", //
    }},
  {"bandana", 0, 2,
    {
      "....CCccccccccCC....", //
      "...ACcZZcccccccCA...", //
      "...ACCCCCCCCCCCCAcC.", //
      "...AAAAAAAAAAAAAACA.", //
      "..................C.", //
    }},
  {"goggles", 0, 2,
    {
      "......gggg.gggg.....", //
      "...AAgGGGggGGGgAA...", //
      "...AAgGwGggGwGgAA...", //
      "......gggg.gggg.....", //
    }},
  {"hood", 0, 0,
    {
      "......SSLLLLSS......", //
      "....SSLLLLLLLLSS....", //
      "...sSLLLLLLLLLSSs...", //
      "..qsSLLsssssssSSsq..", //
      "..qsSsqqqqqqqqqSsq..", //
      "..qsSq........qSsq..", //
      "..qsSq........qSsq..", //
      "..qsSq........qSsq..", //
      "..qsSq........qSsq..", //
      "..qsSq........qSsq..", //
      "..qsSq........qSsq..", //
      "..qsSSq......qSSsq..", //
      "...qsSSq....qSSsq...", //
      "...qsSSSSSSSSSSsq...", //
      "....qqsSSSSSSsqq....", //
    }},
  {"headscarf", 0, 0,
    {
      "......CCccccCC......", //
      "....CCccZZccccCC....", //
      "...ACccZZcccccCCA...", //
      "..AACcccccccccCCAA..", //
      "..AACCAAAAAAAACCAA..", //
      "..AACA........ACAA..", //
      "..AACA........ACAA..", //
      "..AACA........ACAA..", //
      "..AACA........ACAA..", //
      "..AACA........ACAA..", //
      "..AACCA......ACCAA..", //
      "...AACCA....ACCAA...", //
      "...AACCCCCCCCCCAA...", //
      "....AACccccccCAA....", //
    }},
  {"helm", 0, 0,
    {
      "......mMMwwMMm......", //
      "....mMMMwwMMMMMm....", //
      "...mMMMwwMMMMMMMm...", //
      "...mMMMMMMMMMMMMm...", //
      "...mmmmmmmmmmmmmm...", //
      "...mMMwMMMMMMMMMm...", //
      "...mMm........mMm...", //
      "...mMm........mMm...", //
      "...mMm........mMm...", //
      "....mM........Mm....", //
    }},
  {"hardhat", 0, 0,
    {
      "......CCcccCCC......", //
      "....CCcZyywccCCC....", //
      "...ACcZcyyyccccCA...", //
      "...ACccccccccccCA...", //
      "..cZZcccccccccccCC..", //
      "..AAAAAAAAAAAAAAAA..", //
    }},
};
// Six rows from row 14 reach the foot of the 20-row canvas. L on the left and s on the right put
// the light on the left, as n and j do on the face. FRONTS start on the same row, so more than six
// rows there would run off the canvas.
const Stamp SHOULDERS = {
  "....LLSSSSSSSSSs....", //
  "..LLSSSSSSSSSSSSss..", //
  ".LLSSSSSSSSSSSSSSss.", //
  ".LSSSSSSSSSSSSSSSSs.", //
  ".LSSSSSSSSSSSSSSSSs.", //
  ".LSSSSSSSSSSSSSSSSs.", //
};
// The front of what is worn.
const Piece FRONTS[] = {
  {"tunic", 0, 14,
    {
      "......OOkkkkOO......", //
      ".......OOkjOO.......", //
      "........CCCC........", //
      ".........CC.........", //
    }},
  {"apron", 0, 14,
    {
      ".......A....A.......", //
      "......CcccccCC......", //
      "......ZccccccC......", //
      "......ZccccccC......", //
      "......ZccccccC......", //
      "......ZccccccC......", //
    }},
  {"vest", 0, 14,
    {
      "....OOLSOOOOSLoo....", //
      "..OOOLSSsOOsSSSLoo..", //
      ".OOOoLSSSsosSSSSooo.", //
      ".OOOoLSSSSsSSSSSooo.", //
      ".OOOoLSSSSySSSSSooo.", //
      ".OOOoLSSSSsSSSSSooo.", //
    }},
  {"coat", 0, 14,
    {
      "......LsOOOOsL......", //
      "......LLsOOosLL.....", //
      "......WLLsoqLLs.....", //
      "......SWLLqLLsS.....", //
      ".......SWLqLsS......", //
      "........SWqsS.......", //
    }},
  {"jacket", 0, 14,
    {
      "......WLOOOOLW......", //
      "......LLsOOsLL......", //
      "........LsqL........", //
      ".........Wq.........", //
      ".........yq.........", //
      ".........Wq.........", //
    }},
  {"labcoat", 0, 14,
    {
      "......LsUUUUsL......", //
      "......LLsUUusLL.....", //
      "......WLLsuqLLs.....", //
      "......SWLLqLLsS.....", //
      "....MM.SWLqLsS......", //
      "....MM..SWqsS.......", //
    }},
  {"overalls", 0, 14,
    {
      "....OOSLOOOOSLoo....", //
      "..OOOOSLOOOOSLoooo..", //
      ".OOOOOySLLLLSyooooo.", //
      ".OOOoOSSSSSSSSooooo.", //
      ".OOOoOSLLLLLLSooooo.", //
      ".OOOoOSLSSSSLSooooo.", //
    }},
  {"robe", 0, 14,
    {
      ".......CCCCCC.......", //
      "........cZcC........", //
      ".........cC.........", //
      ".........cC.........", //
      ".........cC.........", //
      ".........cC.........", //
    }},
  {"dress", 0, 14,
    {
      "......Ckkkkkkc......", //
      ".......CkkkjC.......", //
      "........CccC........", //
    }},
  {"armor", 0, 14,
    {
      "....MMmMMMMMMmMM....", //
      "..MwwMmMwMMMMmMMMm..", //
      ".MwMMMmMwMMMMmMMMMm.", //
      ".MMMMmmMMMMMMmmMMMm.", //
      ".mmmmMMMMMmMMMMmmmm.", //
      "....mMMMMMmMMMMm....", //
    }},
};
} // namespace

// Paints from back to front, so the order of the stamps decides what hides what: hair behind,
// shoulders, clothes, face, beard, hair in front, glasses, patch, hat.
Image FOLK::bust(const Look &look, std::string_view eye) {
  Canvas c(20, 20);
  Canvas::Palette palette = PIXEL::palette(look);
  auto stamp = [&](const Piece *p) {
    // The tables are drawn to the width of the canvas, so x stays 0 and y alone places a piece. A
    // null piece, from a lookup without a match, is skipped.
    if (p) c.stamp(p->rows, palette, 0, p->y);
  };
  const std::string &hat = look.hat;
  // These three enclose the head, so hair is left out both behind and in front. Curly hair, for
  // one, reaches columns 1 and 18 and would stick out past the hood, which spans 2 to 17.
  bool covered = hat == "hood" || hat == "headscarf" || hat == "helm";
  if (!covered) stamp(named(BACKS, look.style));
  c.stamp(SHOULDERS, palette, 0, 14);
  // The table itself is passed as the fallback, which makes the tunic, its first entry, stand in
  // for an unknown outfit. The clothes must come before the face, whose last neck row also lies on
  // row 14 and shades columns 8 to 11 of the collar.
  stamp(named(FRONTS, look.outfit, FRONTS));
  // with_eyes() changes a copy, so the later pieces keep the ordinary colours. For closed eyes, E
  // in row 7 turns to skin while e and i in row 8 turn to ink, which leaves a thin line.
  c.stamp(FACE, PIXEL::with_eyes(palette, eye), 0, 3);
  const Piece *beard = named(BEARDS, look.beard);
  stamp(beard);
  // An unknown style falls back to short hair; a bald head has to be asked for by name.
  if (!covered) stamp(named(HAIR, look.style, HAIR));
  // The gaps in the frame match the eyes: rows 7 and 8 leave columns 6 to 7 and 12 to 13 open.
  if (look.glasses) c.stamp({"....mm..mmmm..mm....", ".....m..m..m..m.....", ".....wmmm..wmmm....."}, palette, 0, 7);
  // Covers columns 12 to 14 of rows 7 to 9, which is the right-hand eye with a margin, and one
  // pixel more at the edge of the face. Coming after the glasses, it lies over that lens when both
  // are worn.
  if (look.patch) c.rect(12, 7, 3, 3, INK).set_px(15, 7, INK);
  stamp(named(HATS, hat));
  // The cloth closes across the chin by row 13 and has just covered the beard. Its first two rows,
  // the whiskers beside the face, stay under the cloth, and the third lands on row 10 again, where
  // it was. The helm ends on row 9 and needs no second stamp.
  if ((hat == "hood" || hat == "headscarf") && beard && beard->y < 10) // it hangs out over the cloth round the chin
    c.stamp({beard->rows.begin() + 2, beard->rows.end()}, palette, 0, beard->y + 2);
  if (look.build == "child") { // the head lower, over narrow shoulders
    // The finished picture is set aside whole, because moving rows within one image could
    // overwrite some that are still to be read.
    Image all = std::exchange(c.image, Image(20, 20));
    // Rows 0 to 13 move to 3 to 16, which leaves the last three rows for the shoulders.
    c.image.copy(all, {0, 0, 20, 14}, {0, 3});
    // The first pass takes columns 2 to 6 to 5 to 9, the second 13 to 17 to 10 to 14. Columns 7 to
    // 12 drop out, so a width of 16 shrinks to 10.
    for (int x : {0, 10}) c.image.copy(all, {x ? 13. : 2., 14, 5, 3}, {x ? 10. : 5., 17});
  }
  // The outline waits until a child's parts have been moved; drawn sooner, it would be cut up
  // along with them.
  return c.outline(INK);
}
