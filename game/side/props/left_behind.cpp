// Things whose people have gone on without them.
#include "game/side/props/prop.hpp"

namespace {
// A row of boots. They stand as they were stood.
PropArt boots(const PropLook &how) {
  int v = how.v;
  constexpr Mat OF[] = {HEART, OLIVE, IRON, REDPAINT, CLOTH_BLUE, WOOD};
  Sculpt s = how.sculpt(86, 22);
  for (int k = 0; k < 6; k++) {
    // Variant 0 has all six; in variants 1, 2 and 3 the gap is at k = 4, 3 and 2.
    if (v && k == 5 - v) continue; // one is out
    // Between 12 and 18 high: at v = 0 the second boot gets 12 + 5, so 17.
    int x = 4 + 14 * k, high = 12 + (k * 5 + v * 3) % 7;
    Mat of = OF[(k + v) % 6];
    s.rect(x, 21 - high, 6, high, .5, of).blob({x + 7, 18}, {4.5, 3}, .55, of).rect(x, 20, 12, 2, .15, IRON);
    s.rect(x, 21 - high, 6, 2, .75, of).cut(x + 1, 21 - high, 4, 1);
  }
  return {s.render(v + 61)};
}

// A looking glass as tall as a door.
PropArt mirror(const PropLook &how) {
  constexpr Color SHEEN[] = {"#f4f8ff", "#c0d0f0", "#6a78b0", "#8a9cd0"};
  // The variant sets the size: odd ones are narrower, and 2 and 3 are shorter. Frame, glass, crack
  // and glow are all measured from w and h.
  int v = how.v, w = v % 2 ? 34 : 44, h = v < 2 ? 72 : 56;
  Sculpt s = how.sculpt(w, h);
  s.rect(2, 2, w - 4, h - 8, .5, BRASS).rect(4, h - 8, 5, 8, .4, BRASS).rect(w - 9, h - 8, 5, 8, .4, BRASS);
  s.blob({w / 2., 4}, {8, 4}, .7, BRASS);
  Canvas c = s.render(v + 71);
  for (int y = 8; y < h - 12; y++)
    for (int x = 7; x < w - 7; x++) {
      // A slanting reflection that repeats every 26 pixels: 5 of the brightest colour, 3 of the
      // next, then plain glass, whose colour depends on the upper or lower half.
      double band = std::fmod(x + y * .7 + 9 * v, 26.);
      c.set_px(x, y, SHEEN[band < 5 ? 0 : band < 8 ? 1 : y > h / 2 ? 2 : 3]);
    }
  if (v == 3) // somebody has hit it
    for (int k = 0; k < 5; k++) c.line({w / 2., h / 2.}, Vec2{w / 2., h / 2.} + polar(1.3 * k + .4, 11), "#2a2640");
  Canvas glow(w, h);
  glow.rect(8, 9, 2, h - 24, "#a0b0e0");
  return {c, glow};
}

// Whoever has lost one may look here.
PropArt doors(const PropLook &how) {
  int v = how.v;
  constexpr Mat OF[] = {WOOD, PAINT, REDPAINT, STEEL, TEAL, HEART};
  Sculpt s = how.sculpt(96, 62);
  for (int k = 0; k < 5; k++) {
    // Sideways pixels for each row upward. The middle door stands straight at v = 0, while the one
    // after it leans .16 and ends 7 pixels to the right at its top. Higher variants tilt the whole
    // row further right.
    double lean = .16 * (k - 2) + .05 * v;
    int x = 8 + 17 * k, high = 48 - 5 * ((k + v) % 3);
    Mat of = OF[(k + v) % 6];
    for (int y = 0; y < high; y++) {
      int left = int(x + lean * y);
      s.rect(left, 61 - y, 17, 1, .5 - .04 * (k % 2), of).px(left, 61 - y, .75, of).px(left + 16, 61 - y, .25, of);
      if (y == high / 2) s.px(left + 13, 61 - y, .9, BRASS).px(left + 13, 60 - y, .7, BRASS);
      // A dark line on the left and a light one on the right, broken every 20 rows, make sunken
      // panels.
      if (y % 20 > 4 && y % 20 < 16) s.px(left + 4, 61 - y, .3, of).px(left + 12, 61 - y, .65, of);
    }
  }
  return {s.render(v + 81)};
}

const Rows<Prop> here{{"boots", boots, 4, SETTLES}, {"mirror", mirror, 4, SETTLES}, {"doors", doors, 4, SETTLES}};
} // namespace
