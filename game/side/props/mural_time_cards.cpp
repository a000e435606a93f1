// The wall beside a foundry's gate: a clock to stamp cards with, and a card for each of its 212 people. One of them has
// come to work.
#include "game/side/props/mural.hpp"

namespace {
constexpr int CARDS = 212, WIDE = 11, HIGH = 17, TALL = 4 * HIGH; // the clock is four rows high

Image time_cards(const Mural &m) {
  const Ramp iron = material_ramp("#4c4a50"), paper = material_ramp("#b8a888");
  int columns = (m.w() - 12) / WIDE, mid = columns / 2, left = (m.w() - columns * WIDE) / 2;
  Canvas c(m.w(), m.h());
  c.rect(0, 0, m.w(), m.h(), tone(iron, .34, .08, .1)).rect(0, 0, m.w(), 2, iron[4]);
  int n = 0;
  for (int i = 0; n < CARDS && 8 + (i / columns + 1) * HIGH < m.h(); i++) {
    int x = left + i % columns * WIDE, y = 8 + i / columns * HIGH;
    if (abs(i % columns - mid) <= 2 && i / columns < TALL / HIGH) continue; // there hangs the clock
    bool came = ++n == 137;
    int low = int(3 * PIX::noise(i, 1, m.seed));
    c.rect(x + 1, y + low, WIDE - 3, HIGH - 6, came ? tone(paper, .85) : tone(paper, .5 - .04 * low, .1, .2));
    for (int k = 0; k < 3; k++)
      c.rect(x + 3, y + low + 3 + 3 * k, WIDE - 7, 1, came ? Color("#2a8a4a") : Color("#9a2a22"));
    c.rect(x, y + HIGH - 8, WIDE - 1, 6, tone(iron, .6, .2, .3)); // its pocket
  }
  int cx = left + mid * WIDE + WIDE / 2, cy = 8 + 26;
  c.rect(cx - 28, 8, 56, TALL - 6, tone(material_ramp("#5a3a26"), .55, .2, .2)).disc(cx, cy, 21, iron[5]);
  c.disc(cx, cy, 18, "#e0d4b4");
  for (int k = 0; k < 12; k++) c.dot(Vec2{cx, cy} + polar(TAU * k / 12, 15), "#2a2018");
  c.line({cx, cy}, {cx + 8, cy - 8}, "#1a1410", 2).line({cx, cy}, {cx, cy - 14}, "#1a1410", 2);
  return c.rect(cx - 14, TALL - 20, 28, 5, "#140e0a").outline(INK);
}
const Rows<MuralKind> here{{"time_cards", time_cards}};
} // namespace
