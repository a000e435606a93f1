// What shines by itself in old halls: windows of coloured glass, and runes in blocks of ice.
#include "game/side/props/prop.hpp"
using PIX::dither, PIX::noise;

namespace {
// Draws a tall coloured window and blocks of rune-carved ice, each as a picture plus a second one
// of the same size that holds only its light. The window is painted straight onto canvases, pixel
// by pixel. The ice is shaped as a Sculpt, rendered, and then coloured along the grooves
// remembered from the shaping. Whole and sawn blocks share one routine, and the table at the end
// binds the drawers to prop names.
const Ramp FRAME{"#3a3640", "#5a5662", "#7a7684", "#9a96a2"};
constexpr Color LEAD = "#1a1820",
                JEWELS[][2] = {
                  {"#2a4ab8", "#4a7ae8"}, {"#a02a3a", "#e04a5a"}, {"#c08a20", "#f0c050"}, {"#2a7a4a", "#4ac07a"}};

// A tree of light under a pointed arch; its colours lie on the floor.
PropArt stained_window(const PropLook &how) {
  constexpr int MID = 24, SPRING = 30, TOP = 8, FOOT = 150;
  Canvas c(48, 200), glow(48, 200);
  auto jewel = [&](int i) { return JEWELS[how.v % 2 && i < 3 ? (i + 1) % 3 : i]; };
  auto within = [](int x, int y, int inset) {
    // Above SPRING each side is an arc centred .7 * half beyond the middle, so at SPRING it meets
    // the straight wall at exactly half. A negative inset grows the shape: -4 bounds the frame, 0
    // the glass, and 1 leaves a rim for the lead.
    double half = 20 - inset, r = 1.7 * half, u = x + .5 - MID;
    if (y < TOP + inset || y > FOOT - inset) return false;
    return y >= SPRING ? abs(u) <= half : std::hypot(abs(u) - half + r, SPRING - y) <= r;
  };
  for (int y = 0; y < 157; y++)
    for (int x = 0; x < 48; x++) {
      if (!within(x, y, -4)) continue;
      if (!within(x, y, 0)) {
        int shade = !within(x + 1, y + 1, -4) ? 0 : !within(x - 1, y - 1, -4) ? 3 : x < MID ? 2 : 1;
        c.set_px(x, y, FRAME[size_t(shade)]);
        continue;
      }
      double u = abs(x + .5 - MID);
      bool tree = (u < 1.5 && y > 48 && y < 144) || abs(std::hypot(u, y - 32) - 6) < 1.2;
      for (int by : {60, 86, 112}) tree |= abs(.6 * u + y - by) < 1.2 && u < 14 && y < by && y > by - 10;
      if (tree)
        c.set_px(x, y, (x + y) % 5 ? Color("#f0d890") : Color("#fff4c8"));
      else if (mod(x + y, 10) == 0 || mod(x - y, 10) == 0 || !within(x, y, 1))
        c.set_px(x, y, LEAD);
      else {
        // x - y is often negative, so floor keeps the cells on both sides of zero apart, and mod
        // has to bring the index back to 0..3. At x = 20, y = 45 it is 6 - 9 = -3, thus pane 1. A
        // step over one diagonal adds 1, over the other 3, so panes on either side of a lead line
        // differ.
        int pane = mod((x + y) / 10 + 3 * int(std::floor((x - y) / 10.)), 4);
        Color k = darken(jewel(pane)[(3 * x + y) % 7 == 0], y > FOOT - 26 ? .15 : 0);
        c.set_px(x, y, k), glow.set_px(x, y, fade(lighten(k, .3), .32));
      }
    }
  c.rect(2, 154, 44, 1, FRAME[3]).rect(2, 155, 44, 1, FRAME[1]).rect(2, 156, 44, 1, FRAME[0]);
  // From the sill down k runs from .14 to .98: the patch widens while its pixels get sparser and
  // fainter.
  for (int y = 157; y < 200; y++)
    for (int x = 0; x < 48; x++)
      if (double k = (y - 150) / 50.; abs(x + .5 - MID) < 14 + 10 * k && dither(x, y) > .35 + .5 * k)
        glow.set_px(x, y, fade(jewel(x / 8 % 4)[1], .16 * (1 - k)));
  return {c, glow};
}

PropArt carved_ice(int v) { // from 2 on, a block was sawn out of it
  constexpr int GLYPHS[][12] = {{2, 0, 2, 7, 2, 0, 4, 2, 2, 3, 4, 5}, {1, 0, 1, 7, 1, 0, 4, 3, 4, 3, 1, 6},
    {2, 0, 2, 7, 0, 2, 4, 5, 2, 2, 2, 2}, {0, 0, 0, 7, 4, 0, 4, 7, 0, 1, 4, 4}, {2, 0, 2, 7, 2, 2, 0, 0, 2, 2, 4, 0},
    {0, 7, 2, 0, 2, 0, 4, 7, 2, 0, 2, 0}, {0, 0, 4, 7, 4, 0, 0, 7, 2, 3, 2, 3}, {2, 0, 2, 7, 0, 4, 2, 7, 4, 4, 2, 7},
    {2, 0, 0, 3, 0, 3, 2, 6, 2, 0, 4, 3}};
  const Rect sawn = v < 2 ? Rect{} : Rect{14 + 30. * (v % 2), 10, 36, 44};
  Sculpt s(92, 70, SNOW);
  for (int x = 0; x < 92; x++) {
    int top = int(2 + 4 * noise(x / 9, 0, v + 3)) + (x < 4 || x > 87 ? 3 : 0);
    for (int y = top; y < 70; y++) {
      int edge = min(min(x, 91 - x), min(y - top, 69 - y));
      double vein = mod(.7 * x + y + 14 * (noise(x / 6, y / 6, v + 9) - .5), 29.), tone = .6 - .16 * x / 92 - .0015 * y;
      if (edge < 4) tone = y - top < 4 || x < 4 ? .78 - .03 * edge : .34 + .03 * edge;
      s.mossy(y - top < 3).px(x, y, tone + (vein < 1.6 ? .16 : vein < 3 ? .06 : 0), ICE);
    }
  }
  Rng rng(uint32_t(977 * v + 13));
  for (int k = 0; k < 2; k++) {
    double x = double(rng.whole(8, 84));
    for (int y = 8, n = int(rng.whole(10, 22)); n--; y++, x += rng.real(-1, 1)) s.cut(int(x), y);
  }
  // Has to come before the grooves are gathered, since groove() keeps only cells that are still
  // filled.
  s.clear(int(sawn.x), int(sawn.y), int(sawn.w), int(sawn.h));
  std::vector<Cell> grooves;
  auto groove = [&](int x, int y) {
    if (s.filled(x, y)) grooves.push_back({x, y});
  };
  for (int row = 0; row < 2; row++)
    for (int col = 0; col < 8; col++) {
      int x = 9 + 10 * col, y = 16 + 22 * row;
      // A glyph is five pixels wide, so this leaves two free columns beside the hole. With the
      // hole at 14 to 50, columns 9 to 49 drop out and 59, 69 and 79 stay.
      if (sawn.w && x > sawn.x - 7 && x < sawn.right() + 2 && y < sawn.bottom() + 1) continue;
      const int *g = GLYPHS[int(9 * noise(col, row, v + 7)) % 9];
      for (int k = 0; k < 12; k += 4) {
        Vec2 a{x + g[k], y + g[k + 1]}, b{x + g[k + 2], y + g[k + 3]};
        int n = int(max(abs(b.x - a.x), abs(b.y - a.y)));
        for (int i = 0; i <= n; i++) {
          // A stroke may be a single dot, with n = 0; the max keeps that from dividing by zero.
          Vec2 p = round(mix(a, b, i / max(double(n), 1.)));
          groove(int(p.x), int(p.y));
        }
      }
    }
  for (int x = 6; x < 86; x++)
    if (!sawn.w || x < sawn.x - 2 || x > sawn.right() + 1) groove(x, 30), groove(x, 33);
  for (Cell g : grooves) s.cut(g.x, g.y);
  Canvas c = s.render(7 * v + 91, false), glow(92, 70);
  for (Cell g : grooves) {
    c.set_px(g.x, g.y, Color("#62d6d8"));
    glow.set_px(g.x, g.y, Color("#7af0e0", .75));
    if (s.filled(g.x, g.y + 1)) c.set_px(g.x, g.y + 1, mix(Color(c.get_px(g.x, g.y + 1)), "#cdf6f6", .45));
    // A groove's alpha is about 191 of 255 and a halo's about 56, so the bound of 76 keeps a halo
    // from dimming a groove lit earlier.
    for (Cell d : {Cell{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
      if (glow.get_px(g.x + d.x, g.y + d.y).a < 76) glow.set_px(g.x + d.x, g.y + d.y, Color("#7af0e0", .22));
  }
  if (int x = int(sawn.x), y = int(sawn.y), w = int(sawn.w), h = int(sawn.h); w)
    c.rect(x - 1, y - 1, w + 2, 1, "#e8fbff")
      .rect(x - 1, y + h, w + 2, 1, "#e8fbff")
      .rect(x - 1, y, 1, h, "#e8fbff")
      .rect(x + w, y, 1, h, "#e8fbff");
  return {c, glow};
}
PropArt runes(const PropLook &how) { return carved_ice(how.v); }
PropArt sawn(const PropLook &how) { return carved_ice(2 + how.v); }

const Rows<Prop> here{{"stained_window", stained_window, 2, AFLOAT}, {"runes", runes, 2, ALOFT, motes},
  {"runes_sawn", sawn, 2, ALOFT, motes}, {"runes_roof", runes, 2, HANGS, motes},
  {"runes_roof_sawn", sawn, 2, HANGS, motes}};
} // namespace
