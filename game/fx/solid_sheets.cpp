// A hull of plates with a domed back, in eight headings: the light stays where it is.
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"
#include "game/fx/solid.hpp"

namespace {
Canvas paint_hull(const int *k) { // heading, of how many
  double turn = TAU * k[0] / k[1];
  Canvas c(120, 80);
  Ramp hull = material_ramp("#8a6a4a"), back = material_ramp("#4a7a8a");
  plate(c, Canvas(120, 80).poly({{6, 12}, {80, 6}, {114, 40}, {80, 74}, {6, 68}, {20, 40}}, INK), hull, {.turn = turn});
  dome(c, Canvas(120, 80).oval({56, 40}, {34, 20}, INK), back, 12, {.turn = turn});
  return turned(c, turn).outline(INK);
}
Image sheet() {
  return contact::drawing({600, 300}, 2, [](Draw &d) {
    Pen p(d);
    for (int i = 0; i < 8; i++) p.blit("solid", {i, 8}, paint_hull, {75 + 150 * (i % 4), 75 + 150 * (i / 4)});
  });
}
const Rows<Contact> here{{"solid", sheet}};
} // namespace
