// What stands in people's rooms.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
constexpr const char *MODERN = "steel scrap war";

PropArt table(const PropLook &how) {
  const Make &m = *how.make;
  // The frame decides the build as well as the colour: wood gives a top of planks on trestles and
  // a clay jug, anything else plain legs with a rail and a jug of steel.
  Mat f = m.frame, jug = f == WOOD ? CLAY : STEEL;
  int v = how.v;
  Sculpt s = how.sculpt(72, 48);
  s.rect(6, 20, 60, 5, .6, f).rect(6, 25, 60, 2, .35, f);
  if (f == WOOD) {
    for (int x = 14; x < 66; x += 12) s.cut(x, 20, 1, 5);
    for (int side : {14, 56}) {
      for (int y = 27; y < 48; y++) { // trestles
        // The legs spread by .3 pixels a row. At row 38 they are 3 out, in columns side - 3 to
        // side + 4, and the crosspiece of 9 from side - 4 spans both.
        int out = int(.3 * (y - 27));
        s.px(side - out, y, .45, f).px(side - out + 1, y, .4, f).px(side + out, y, .4, f).px(side + out + 1, y, .35, f);
      }
      s.rect(side - 4, 38, 9, 2, .4, f);
    }
  } else
    s.rect(10, 27, 4, 21, .45, f).rect(58, 27, 4, 21, .38, f).rect(10, 40, 52, 2, .35, f);
  // Variants 0 to 2 lay the same things on the table in every make. Only after them does the make
  // count, so the last variant is the one that shows the work of the place.
  if (v == 0) {
    s.post(18, 13, 20, 3, .5, jug).rect(21, 15, 2, 3, .4, jug);
    s.rect(30, 18, 14, 2, .6, PLASTER).blob({36, 17}, {3, 1.5}, .5, HEART);
  } else if (v == 1) {
    s.rect(40, 18, 18, 2, .75, PLASTER).rect(16, 8, 8, 12, .4, BRASS).rect(18, 10, 4, 7, .95, ROPE);
  } else if (v == 2) {
    for (int x : {14, 19, 25}) s.post(x, 10, 20, 1.6, .5, GLAZE).rect(x - 1, 7, 2, 3, .4, GLAZE);
    s.post(48, 12, 20, 4.5, .5, CLAY);
  } else if (m.is("mine"))
    s.rect(16, 16, 26, 2, .5, WOOD).rect(14, 12, 3, 10, .55, METAL);
  else if (m.is("dig"))
    s.rect(14, 17, 12, 2, .5, WOOD).blob({46, 16}, {6, 3.5}, .75, CHALK).rect(30, 17, 8, 2, .6, METAL);
  else if (m.is(MODERN))
    s.rect(16, 17, 12, 3, .3, STEEL).rect(40, 12, 16, 8, .5, REDPAINT).rect(46, 10, 4, 2, .4, METAL);
  else
    s.blob({22, 17}, {6, 3}, .5, CLAY).blob({44, 17}, {7, 3.5}, .62, HEART);
  Canvas c = s.render(7 * v + 29);
  // Writing and lamplight go on after rendering, where colours are exact and no longer shaded.
  // Their places repeat those of the paper and the lamp above and have to move with them.
  if (v == 1) {
    for (int x = 42; x < 56; x += 2) c.set_px(x, 18, Color("#7a5a3a"));
    c.rect(19, 11, 2, 6, "#ffd27a");
  } else if (v > 1 && m.is(MODERN))
    c.rect(17, 18, 10, 1, "#3ab0a0");
  return {c};
}

PropArt bunk(const PropLook &how) {
  const Make &m = *how.make;
  Mat f = m.frame;
  int v = how.v;
  bool army = m.is("steel war");
  // The variant is the index into four covers, so it must lie within 0 to 3. An army bunk differs
  // only in the second, olive in war and steel otherwise.
  Mat cover = army ? std::array{CLOTH_BLUE, m.is("war") ? OLIVE : STEEL, CLOTH, CLOTH_BLUE}[size_t(v)]
                   : std::array{BLANKET, CLOTH_BLUE, CLOTH, BLANKET}[size_t(v)];
  Sculpt s = how.sculpt(72, 48);
  s.rect(4, 30, 64, 6, .5, f).rect(4, 8, 6, 40, .45, f).rect(62, 20, 6, 28, .38, f).rect(10, 24, 52, 6, .65, PLASTER);
  // Someone may lie under it: the cover's top waves with a sine, and even variants rise 2 more
  // between x = 41 and 51. Each column is filled from there down to row 30, with its top three
  // rows or so lighter, so the fold follows the wave.
  for (int x = 20; x < 62; x++) {
    double lump = 3 + 2 * std::sin(.21 * x + v) + (v % 2 == 0 && x > 40 && x < 52 ? 2 : 0);
    for (int y = int(26 - lump); y <= 30; y++) s.px(x, y, .5 + .04 * (y - 26 + lump) + (y < 29 - lump ? .1 : 0), cover);
  }
  for (int x = 20; x < 60; x += 9)
    for (int y = 24; y < 30; y++)
      if (noise(x, y, v) < .4) s.cut(x + y % 2, y);
  s.blob({16, 22}, {6, 3.5}, .72, PLASTER);
  return {s.render(7 * v + 31)};
}

PropArt shelf(const PropLook &how) {
  Mat f = how.make->frame;
  Sculpt s = how.sculpt(72, 48);
  s.rect(4, 18, 64, 4, .5, f).rect(4, 38, 64, 4, .5, f).rect(4, 0, 4, 48, .42, f).rect(64, 0, 4, 48, .38, f);
  // Fills both boards from left to right; base is the top edge of a board, 18 or 38. The loop has
  // no step of its own, so each case has to move x on or it would not end: break leaves only the
  // switch. The default case draws nothing and makes a gap.
  for (int row = 0; row < 2; row++)
    for (int x = 10, base = 18 + 20 * row; x < 60;) switch (int(5 * noise(x, row + 3 * how.v, 17))) {
      case 0:
        s.post(x + 4, base - 9, base, 4, .5, how.make->is("steel") ? TEAL : CLAY);
        x += 10;
        break;
      case 1:
        for (int b = 0; b < 4; b++) {
          // The variant shifts the start in the list of bindings, so the four books in a group
          // always differ in material, but begin with another one.
          Mat binding = std::array{BLANKET, CLOTH_BLUE, CLOTH, WOOD}[size_t(b + how.v) % 4];
          // Every second book is a pixel shorter; top and height change together, so all of them
          // still stand on the board.
          s.rect(x + 3 * b, base - 12 + b % 2, 3, 12 - b % 2, .45 + .05 * b, binding);
        }
        x += 14;
        break;
      case 2:
        for (int b = 0; b < 3; b++) s.post(x + 2 + 4 * b, base - 10, base, 1.6, .5, GLAZE);
        x += 13;
        break;
      case 3:
        s.rect(x, base - 9, 12, 9, .5, f == WOOD ? WOOD : STEEL);
        x += 15;
        break;
      default: x += 6;
      }
  return {s.render(7 * how.v + 33)};
}

PropArt bench(const PropLook &how) {
  const Make &m = *how.make;
  Mat f = m.frame;
  Sculpt s = how.sculpt(72, 48);
  s.rect(6, 30, 60, 5, .58, f).rect(10, 35, 5, 13, .42, f).rect(57, 35, 5, 13, .38, f);
  // Wood shows the joints of its planks, while other frames get a back on two posts instead.
  if (f == WOOD)
    s.cut(24, 30, 1, 5).cut(44, 30, 1, 5);
  else
    s.rect(6, 18, 60, 3, .45, f).rect(10, 21, 3, 9, .4, f).rect(59, 21, 3, 9, .35, f);
  // Remainder 1 leaves a cloth on the seat and 2 a cup; variants 0 and 3 are empty.
  if (how.v % 3 == 1) s.blob({22, 27}, {8, 3.5}, .55, m.is("steel scrap") ? CLOTH_BLUE : CLOTH, .15, how.v);
  if (how.v % 3 == 2) s.post(52, 22, 30, 3, .5, f == WOOD ? CLAY : STEEL);
  return {s.render(7 * how.v + 35)};
}

// Hangs one tool from a hook at row 9, x being the left column of its shaft. The shaft ends at row
// 40 for long tools and 28 for the others; heads are then added at the top or at that end. A name
// that no line knows yields just a wooden shaft, so the lists in toolrack() have to use these
// words.
void hang_tool(Sculpt &s, const std::string &tool, int x) {
  int end = 10 + (among(tool, "shovel rake pick axe bar") ? 30 : 18);
  s.rect(x, 9, 2, 2, .65, METAL);
  s.rect(x, 10, 2, end - 10, .62, among(tool, "wrench bar cutter tongs") ? METAL : WOOD);
  if (tool == "pick") s.rect(x - 5, 10, 12, 3, .7, METAL);
  if (tool == "shovel") s.blob({x + 1, end + 3}, {3.5, 4.5}, .6, METAL);
  if (tool == "rake") {
    s.rect(x - 4, end, 10, 2, .6, METAL);
    for (int j = 0; j < 5; j++) s.rect(x - 4 + 2 * j, end + 2, 1, 3, .55, METAL);
  }
  if (tool == "axe") s.rect(x - 5, 11, 6, 7, .7, METAL);
  if (tool == "saw") s.rect(x - 1, end, 5, 10, .6, METAL);
  if (tool == "hammer") s.rect(x - 3, 10, 8, 5, .6, IRON);
  if (tool == "bar") s.rect(x - 1, end - 2, 4, 2, .6, METAL);
  if (tool == "wrench") s.blob({x + 1, 11}, {3.5, 3}, .66, METAL);
  if (tool == "tongs") s.rect(x - 2, end, 2, 6, .55, IRON).rect(x + 2, end, 2, 6, .5, IRON);
  if (tool == "brush") s.rect(x - 2, end, 6, 5, .6, WICKER);
  if (tool == "sieve") s.blob({x + 1, end + 4}, {6, 5}, .55, WICKER);
  if (tool == "cutter") s.rect(x - 2, end, 6, 7, .6, REDPAINT);
  if (tool == "lamp") s.blob({x + 1, end + 3}, {3, 4}, .6, BRASS);
}
PropArt toolrack(const PropLook &how) {
  const Make &m = *how.make;
  Mat f = m.frame;
  // The first make that fits wins. Each list needs at least four words, as the index below runs
  // from 0 to 3; a word may come twice to hang two of a kind.
  std::vector<std::string> tools = split(m.is("mine") ? "pick shovel lamp bar"
      : m.is("dig")                                   ? "shovel sieve brush pick"
      : m.is("forge")                                 ? "tongs hammer tongs bar"
      : m.is(MODERN)                                  ? "wrench bar wrench cutter"
                                                      : "shovel rake axe saw",
    " ");
  Sculpt s = how.sculpt(44, 50);
  s.rect(3, 6, 38, 34, .22, f).rect(1, 4, 42, 3, .55, f).rect(4, 40, 3, 10, .42, f).rect(37, 40, 3, 10, .38, f);
  for (int y = 12; y < 40; y += 6) s.rect(3, y, 38, 1, .12, f);
  // Hooks are 8 pixels apart, from x = 8 to 32. The variant shifts the list: with v = 1 the first
  // hook holds the second tool and the last hook the first.
  for (int k = 0; k < 4; k++) {
    int x = 8 + 8 * k;
    if (noise(k, how.v, 122) < .18) // somebody has it
      s.rect(x, 9, 2, 2, .6, METAL);
    else
      hang_tool(s, tools[size_t(k + how.v) % 4], x);
  }
  return {s.render(how.v + 121)};
}

PropArt noticeboard(const PropLook &how) {
  Mat f = how.make->frame, board = f == WOOD ? WOOD : STEEL;
  Sculpt s = how.sculpt(44, 54);
  s.rect(4, 20, 3, 34, .42, f).rect(37, 20, 3, 34, .38, f).rect(2, 2, 40, 28, .45, board).rect(2, 2, 40, 3, .6, f);
  Canvas c = s.render(how.v + 131);
  constexpr int NOTES[][4] = {{6, 7, 10, 12}, {18, 6, 9, 9}, {29, 8, 10, 14}, {8, 20, 12, 7}, {22, 17, 7, 9}};
  // Sheets are pinned on the finished picture. Each is decided by its own noise, so a missing one
  // does not move the others.
  for (int k = 0; k < 5; k++) {
    auto [x, y, w, h] = NOTES[k];
    if (noise(k, how.v, 132) < .25) continue;
    Color paper = k % 3 ? Color("#e8e0c8") : Color("#d8c890");
    // The paper is one pixel smaller than the darker sheet beneath it, which leaves a thin shadow
    // on the right and at the bottom.
    c.rect(x, y, w, h, darken(paper, .12)).rect(x, y, w - 1, h - 1, paper);
    // Lines of writing on every other row, with gaps from the noise as spaces. A note 12 high has
    // five, from y + 2 to y + 10.
    for (int j = y + 2; j < y + h - 1; j += 2)
      for (int i = x + 1; i < x + w - 2; i++)
        if (noise(i, j + k, 133) < .7) c.set_px(i, j, Color("#5a5040"));
    c.set_px(x + w / 2, y, Color("#c03020"));
  }
  return {c};
}

PropArt locker(const PropLook &how) {
  const Make &m = *how.make;
  // Two things follow from the variant: its parity picks one of the make's two paints, and 1 and 2
  // have the right door open. So each paint is seen both open and shut.
  Mat f = m.locker[how.v % 2];
  bool open = how.v == 1 || how.v == 2;
  Sculpt s = how.sculpt(32, 64); // so that a row of them fits, one to a cell
  s.rect(1, 2, 30, 62, .45, f).cut(16, 3, 1, 61);
  for (int y = 10; y < 18; y += 3) s.cut(4, y, 9).cut(19, y, 9);
  s.rect(12, 30, 2, 5, .7, METAL).rect(18, 30, 2, 5, .7, METAL);
  // The dark inside has to come before what lies or hangs in it, which is drawn over it.
  if (open) s.rect(17, 4, 12, 58, .04, STEEL).rect(17, 24, 12, 1, .4, METAL);
  if (how.v == 1) s.blob({21, 22}, {3, 2}, .5, METAL);
  if (how.v == 2) { // somebody's coat
    Mat coat = m.is("war") ? OLIVE : m.is("mine swamp") ? HAZARD : CLOTH_BLUE;
    s.rect(22, 26, 2, 3, .6, METAL).blob({23, 38}, {4.5, 10}, .4, coat);
  }
  if (how.v == 3) s.blob({24, 44}, {4, 4}, .3, f).rect(4, 22, 9, 3, .75, PLASTER);
  Canvas c = s.render(3 * how.v + 37);
  // Only variant 3 has a label. The ink keeps to its middle row, 23, and one pixel off either end
  // of the plate.
  for (int x = 5; how.v == 3 && x < 12; x++)
    if (noise(x, how.v, 39) > .35) c.set_px(x, 23, Color("#2a2a30"));
  return {c};
}

const Rows<Prop> here{{"table", table, 4, MADE}, {"bunk", bunk, 4, MADE}, {"shelf", shelf, 4, MADE},
  {"bench", bench, 4, MADE}, {"toolrack", toolrack, 4, MADE}, {"noticeboard", noticeboard, 4, MADE},
  {"locker", locker, 4, MADE}};
} // namespace
