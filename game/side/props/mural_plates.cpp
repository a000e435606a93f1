// A photographer's glass plates, hung up to dry in the order in which they were taken. Something comes nearer.
#include "game/fx/solid.hpp"
#include "game/side/props/mural.hpp"

namespace {
// Paints one picture of glass plates pegged to a sagging cord, from left to right in the order of
// the table, so the table tells the story: a hare alone, then a moth that grows beside it, then
// the moth without the hare. The loop lays glass, hare, moth, number and pegs over one another,
// and the row at the end ties the name to the painter.
struct Plate {
  const char *number;
  bool hare;
  double moth; // how large it is
};
constexpr Plate PLATES[] = {{"37", true, 0}, {"38", true, 0}, {"39", true, .12}, {"40", true, .5}, {"41", false, 1}};
constexpr int WIDE = 40, HIGH = 46, TOP = 10;
constexpr Color GLASS = "#1c2230", LIGHT = "#cfd8e4", CORD = "#8a7a60", PEG = "#c09a60";

Image plates(const Mural &m) {
  Canvas c(m.w(), m.h());
  int n = int(std::size(PLATES)), pitch = m.w() / n;
  c.line({0, 5}, {m.w() / 2., 9}, CORD).line({m.w() / 2., 9}, {m.w() - 1., 5}, CORD);
  for (int i = 0; i < n; i++) {
    const Plate &plate = PLATES[i];
    int x = i * pitch + (pitch - WIDE) / 2, mid = x + WIDE / 2;
    c.rect(x, TOP, WIDE, HIGH, "#5a6a80").rect(x + 2, TOP + 2, WIDE - 4, HIGH - 4, GLASS);
    if (plate.hare)
      c.disc(mid - 4, TOP + 28, 6, LIGHT)
        .disc(mid + 3, TOP + 20, 4, LIGHT)
        .line({mid + 2., TOP + 17.}, {mid - 1., TOP + 8.}, LIGHT, 2)
        .line({mid + 4., TOP + 17.}, {mid + 5., TOP + 8.}, LIGHT, 2);
    // How far a wing reaches sideways, in pixels: .12 gives 1.68, .5 gives 7 and 1 gives 14. At 0
    // the whole moth is left out.
    if (double k = 14 * plate.moth; k > 0) {
      Vec2 at = plate.hare ? Vec2{mid + 10., TOP + 11.} : Vec2{double(mid), TOP + 19.};
      for (int side : {-1, 1})
        c.poly(
          {at, at + Vec2{side * k, -.7 * k}, at + Vec2{side * k, .3 * k}, at + Vec2{side * .5 * k, .8 * k}}, LIGHT);
      c.line(at + Vec2{0, -.4 * k}, at + Vec2{0, .6 * k}, "#7a8698", 2);
    }
    print(c, plate.number, {double(mid), TOP + HIGH - 7.}, LIGHT, 1);
    for (int peg : {x + 6, x + WIDE - 9}) c.rect(peg, TOP - 5, 3, 8, PEG);
  }
  return c.outline(INK);
}
const Rows<MuralKind> here{{"plates", plates}};
} // namespace
