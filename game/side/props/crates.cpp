// Goods: boxes, baskets, chests and cases, as people of each place pack them, and what is written on them.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// Left, top, width and height in the pixels of the 80 by 62 picture. In STACKS a box ends either
// on the floor, as 22 + 40 = 62, or on the top of one below, as 6 + 26 = 32.
struct Box {
  int x, y, w, h;
};
// One above the other; the lower ones first.
const std::vector<Box> STACKS[] = {{{4, 22, 38, 40}, {44, 38, 26, 24}},
  {{2, 32, 32, 30}, {34, 36, 28, 26}, {8, 6, 28, 26}}, {{18, 20, 40, 42}},
  {{2, 34, 34, 28}, {38, 34, 34, 28}, {18, 8, 34, 26}}};

// On scrap the seed chooses the paint: a remainder of 1 by 3 stays steel, the others are red. As
// crates() raises the seed by one per box, stack 0 gets seeds 0 and 1, thus one red case and one
// of steel.
void metal_case(Sculpt &s, const Make &m, Box b, double shade, int seed) {
  auto [x, y, w, h] = b;
  Mat f = m.is("war") ? OLIVE : m.is("scrap") && seed % 3 != 1 ? REDPAINT : STEEL;
  s.rect(x, y, w, h, shade, f).rect(x, y, w, 4, shade + .12, f).cut(x + 2, y + 4, w - 4);
  for (int i = x + 6; i < x + w - 4; i += 8)
    s.rect(i, y + 7, 1, h - 10, shade + .14, f).rect(i + 1, y + 7, 1, h - 10, shade - .1, f);
  s.rect(x + 3, y + h / 2 - 1, 3, 4, .3, METAL).rect(x + w - 6, y + h / 2 - 1, 3, 4, .3, METAL);
  s.rect(x + w / 2 - 2, y + 2, 4, 5, .65, METAL);
  if (m.is("scrap")) { // welded over
    // The offset stays below w - 16, so the patch of 10 ends within the case: with w = 26 and seed
    // 7 it covers x + 11 to x + 20. max() keeps the divisor above zero for narrow boxes.
    int at = x + 4 + seed % max(1, w - 16);
    s.rect(at, y + h - 13, 10, 8, .5, f == STEEL ? REDPAINT : STEEL).cut(at, y + h - 14, 10);
  }
}
void chest(Sculpt &s, Box b, double shade, int seed) {
  auto [x, y, w, h] = b;
  for (int j = y; j < y + h; j++)
    for (int i = x; i < x + w; i++) {
      // u and t run from -1 to 1 across the box, measured at pixel centres. The corner test drops
      // a pixel only where both are near the edge. At w = 38 the first column has u = -.974 and
      // loses its ends; at w = 26 it has -.962, so the corners stay square.
      double u = 2 * (i + .5 - x) / w - 1, t = 2 * (j + .5 - y) / h - 1;
      if (abs(u) <= .97 || abs(t) <= .8) s.px(i, j, shade + .06 - .16 * u - .16 * t + .1 * (1 - u * u), PLASTER);
      if ((j - y) % 7 == 5 && i > x + 2 && i < x + w - 3 && noise(i / 4, j, seed) < .5) s.add(i, j, -.18);
    }
  for (int k : {1, 2}) s.rect(x + k * w / 3, y, 1, h, .55, WOOD).rect(x + k * w / 3 + 1, y, 1, h, .3, WOOD);
  s.rect(x, y + h / 2, w, 1, .5, WOOD).rect(x, y + h / 2 + 1, w, 1, .28, WOOD);
}
void basket(Sculpt &s, const Make &m, Box b, double shade) {
  auto [x, y, w, h] = b;
  double wet = m.is("swamp") ? .12 : 0;
  // The integer division gives 0 in the upper half and 1 in the lower, so the basket narrows by
  // one pixel on each side halfway down.
  for (int j = y; j < y + h; j++)
    for (int i = x + 2 * (j - y) / h; i < x + w - 2 * (j - y) / h; i++) {
      double weave = ((i - x) / 3 + (j - y) / 3) % 2 ? -.06 : .08;
      // In a swamp the whole basket is darker by .12, and its lowest six rows by .12 once more, as
      // if soaked from the ground.
      s.px(i, j, shade + weave - .12 * (2 * (i + .5 - x) / w - 1) - wet - (j >= y + h - 6 ? wet : 0), WICKER);
      if (j - y > 5 && (j - y) % 3 == 0 && (i + j) % 5 == 0) s.cut(i, j);
    }
  s.rect(x - 1, y, w + 2, 4, shade + .12, WICKER).rect(x + w / 2 - 3, y - 3, 6, 3, shade + .2, WICKER);
}
void trays(Sculpt &s, Box b, double shade, int seed) { // of finds
  auto [x, y, w, h] = b;
  // Trays repeat every 8 pixels. A box 26 high leaves 2 over, so the first tray moves down by 2
  // and the third ends at y + 26, right on what carries it.
  int gap = h % 8 < 3 ? h % 8 : 0; // above them: they stand on what is below
  for (int t = y + gap; t < y + h - 2; t += 8) {
    s.rect(x, t + 2, w, 6, shade, WOOD).cut(x + 2, t + 2, w - 4);
    for (int k = x + 3; k < x + w - 4; k += 6)
      if (noise(k, t, seed) < .6) s.blob({k + 2, t + 1}, {2.5, 1.6}, .7, k / 6 % 2 ? CLAY : CHALK);
  }
}
void crate(Sculpt &s, const Make &m, Box b, double shade, int seed) {
  auto [x, y, w, h] = b;
  bool forge = m.is("forge");
  s.rect(x, y, w, h, shade, WOOD);
  for (int j = y + 6; j < y + h; j += 6) s.cut(x + 3, j, w - 6);
  s.rect(x + 1, y, 2, h, shade + .1, WOOD).rect(x + w - 3, y, 2, h, shade - .05, WOOD);
  s.cut(x + 3, y, 1, h).cut(x + w - 4, y, 1, h);
  // Only even seeds and boxes at least 30 wide get one. The slope is stretched to the box: at 38
  // by 40 it falls from y + 3 at k = 4 to y + 34 at k = 33.
  for (int k = 4; seed % 2 == 0 && w >= 30 && k < w - 4; k++) { // a brace
    int j = y + 3 + (k - 4) * (h - 7) / (w - 8);
    s.px(x + k, j, shade + .16, WOOD).px(x + k, j + 1, shade - .08, WOOD);
  }
  int n = forge ? 5 : 4;
  for (int i : {x, x + w - n})
    for (int j : {y, y + h - n}) s.rect(i, j, n, n, .55, forge ? IRON : METAL);
  if (forge) s.rect(x, y + h / 2, w, 1, .5, IRON).rect(x, y + h / 2 + 1, w, 1, .35, IRON);
}

// Two blobs, a wide belly and a smaller top, with a rope across the place where they meet. All
// sizes are shares of the box, so any box gives the same form.
void sack(Sculpt &s, const Make &m, Box b, int seed) {
  auto [x, y, w, h] = b;
  Mat of = m.is("swamp") ? MUD : CLOTH;
  s.blob({x + w / 2., y + .62 * h}, {w / 2., .4 * h}, .5, of, .12, seed);
  s.blob({x + w / 2., y + .28 * h}, {.28 * w, .2 * h}, .52, of, .2, seed + 1);
  s.rect(int(x + .3 * w), int(y + .38 * h), int(x + .7 * w) - int(x + .3 * w), 1, .6, ROPE);
}

// Works on the rendered picture, so its colours come out flat and exact, without the sculpt's
// shading. Makes that match no branch stay unmarked.
void mark(Canvas &c, const Make &m, Box b, int seed) {
  auto [x, y, w, h] = b;
  int mid = x + w / 2, low = y + h / 2;
  if (m.is("steel scrap war")) {
    Color ink = m.is("war") ? Color("#d8d4c0") : m.is("scrap") ? Color("#e8c040") : Color("#3ab0a0");
    if (m.is("steel")) c.rect(x + 3, y + h - 7, w - 6, 1, "#d07a22").rect(x + 3, y + h - 6, w - 6, 1, "#a05418");
    std::string number;
    // The digits depend on the box's place alone, not on the seed, so a box keeps its number on
    // each drawing. The last % 10 keeps a single digit even if the noise reaches 1.
    for (int k = 0; k < 3; k++) number += char('0' + int(10 * noise(3 * x + k, y, 91)) % 10);
    stencil(number, x + 6, y + 9, 5, [&](int i, int j) { c.set_px(i, j, ink); });
  } else if (m.is("dig")) {
    c.rect(mid - 4, low - 2, 8, 5, "#e8e0c8")
      .rect(mid - 4, low - 2, 8, 1, "#b8b098")
      .rect(mid - 2, low, 5, 1, "#4a4030");
  } else if (m.is("mine") && seed % 2) { // powder
    c.rect(x + 4, y + 9, w - 8, 1, "#b02a1a").rect(x + 4, y + 10, w - 8, 1, "#7a1a10");
    // Two rows close in on each other: k = 0 sets the tips at low - 1 and low + 7, k = 4 meets at
    // low + 3 with 9 pixels, which makes a filled diamond.
    for (int k = 0; k < 5; k++)
      for (int j : {low - 1 + k, low + 7 - k}) c.rect(mid - k, j, 2 * k + 1, 1, "#e8c040");
    c.rect(mid, low + 2, 1, 2, "#2a1a0a").set_px(mid, low + 5, Color("#2a1a0a"));
  }
}

// how.v picks the stack and has to lie within 0 to 3. The first branch that matches the make
// decides what is packed, and crate() serves the rest.
PropArt crates(const PropLook &how) {
  const Make &m = *how.make;
  Sculpt s = how.sculpt(80, 62);
  int seed = 7 * how.v;
  for (Box b : STACKS[how.v]) {
    double shade = .44 + .1 * noise(b.x, b.y, seed);
    if (m.is("steel scrap war"))
      metal_case(s, m, b, shade, seed);
    else if (m.is("adobe"))
      chest(s, b, shade, seed);
    else if (m.is("reed swamp"))
      basket(s, m, b, shade);
    else if (m.is("dig"))
      trays(s, b, shade, seed);
    else
      crate(s, m, b, shade, seed);
    seed++;
  }
  // The sacks stand on the floor, right against a box: 44 + 26 = 70 in stack 0, 18 + 40 = 58 in
  // stack 2.
  if (how.v == 0 && m.is("timber snow mine dig adobe")) sack(s, m, {70, 44, 10, 18}, 3);
  if (how.v == 2) sack(s, m, {58, 38, 18, 24}, 2);
  Canvas c = s.render(4 * how.v + 3);
  // Starts again from the same seed, so that mark() sees for each box the number its builder saw.
  // In a mine this keeps the powder sign, on odd seeds, off the crates with a brace, on even ones.
  seed = 7 * how.v;
  for (Box b : STACKS[how.v]) mark(c, m, b, seed++);
  return {c};
}

const Rows<Prop> here{{"crates", crates, 4, MADE}};
} // namespace
