// Calder: a white city where everything is filed. Its halls are cabinets as high as towers, and tubes carry the papers.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise;

namespace {
// A half ellipse .9 as high as it is wide to each side, standing on foot, with four ribs, a finial
// block and a spike over it. For half 40 the crown lies 36 above foot, and the spike begins 20
// above that.
void dome(Scenery &s, int cx, int foot, int half, const Ramp &ramp) {
  s.oval({cx, foot}, {half, half * .9}, tone(ramp, .62, .34, .26, SEAM), -1, 0);
  // Each rib is 50 dots along a quarter arc. At i = 0 all four start at the crown; near i = 50 a
  // rib ends at foot, k * half from the middle, so k = -.6 with half 40 comes down 24 to the left.
  for (double k : {-.6, -.2, .25, .65})
    for (int i = 0; i < 50; i++) {
      double a = PI / 2 * i / 50;
      s.dot({cx + k * std::sin(a) * half, foot - std::cos(a) * half * .9}, ramp[k < 0 ? 3 : 1]);
    }
  s.rect(cx - 3, int(foot - half * .9) - 9, 7, 10, ramp[2]).rect(cx - 3, int(foot - half * .9) - 9, 2, 10, ramp[3]);
  s.rect(cx, int(foot - half * .9) - 20, 1, 12, ramp[1]);
}

struct Archives : Scenery {
  void build() override {
    Color lamp = color("lamp");
    int foot = h - 14;
    march(30, 120, [&] {
      // The size follows from the drawer grid of 22 by 15. Three columns give a width of 78:
      // drawers start at 7, 29 and 51 and the last ends at 71, which leaves a margin of 7 on both
      // sides. Change the pitch here and in the loop together.
      int columns = dice(3, 7), wide = columns * 22 + 12, rows = dice(7, 14), top = foot - rows * 15 - 16;
      slab(x, top, wide, h - top, pal);
      rect(x - 4, top - 5, wide + 8, 6, pal[3]).rect(x - 4, top + 1, wide + 8, 2, pal[0]);
      for (int j = 0; j < rows; j++)
        for (int i = 0; i < columns; i++) { // drawers, of which one or another stands open
          int at = x + 7 + i * 22, y = top + 9 + j * 15;
          bool open = chance(.07), lit = chance(num("lit"));
          rect(at, y, 20, 13, pal[1])
            .rect(at, y, 19, 12, lit ? mix(lamp, pal[2], .45) : Color(pal[2]))
            .rect(at, y, 19, 1, pal[3]);
          if (open)
            rect(at - 3, y + 3, 24, 12, pal[3])
              .rect(at - 3, y + 14, 24, 2, pal[0])
              .rect(at + 1, y - 1, 16, 4, "#f4f0e4");
          rect(at + 6, y + 7 + 2 * open, 7, 2, pal[0]).rect(at + 5, y + 3 + 2 * open, 9, 2, mix(pal[3], "#ffffff", .4));
          if (lit) goes_dark(at, y + 1, 19, 11, pal[1]);
        }
      // Only cabinets of five columns or more get a dome, since a third of a narrow one would be
      // too small to carry its ribs and finial.
      if (columns > 4) dome(*this, x + wide / 2, top - 4, wide / 3, pal);
      return wide;
    });
    // Drawn after the cabinets, so the tubes run across their fronts; the .75 lets a little of the
    // drawers show through.
    for (int row = 0; row < 2; row++) { // tubes between them
      int y = foot - 70 - 46 * row;
      rect(0, y, w, 5, fade(pal[3], .75)).rect(0, y + 5, w, 1, pal[0]).rect(0, y, w, 1, "#ffffff");
      for (int at = dice(0, 90); at < w; at += dice(70, 210)) rect(at, y + 1, 12, 3, "#c89a40");
      for (int at = 40; at < w; at += 128) rect(at, y - 2, 5, 10, pal[1]);
    }
    mist(70, color("mist"));
  }
};

struct Colonnade : Scenery { // a terrace for whoever waits to be called
  void build() override {
    Ramp leaf = colors("leaf");
    int deck = h - 96;
    rect(0, deck, w, 96, pal[1]).rect(0, deck, w, 2, pal[3]).rect(0, deck + 8, w, 2, pal[0]);
    march(40, 150, [&] {
      // n counts the gaps, so the loop below runs to i <= n and sets n + 1 columns. With n = 4 the
      // hall is 114 wide and its columns stand at x + 5 to x + 109.
      int n = dice(4, 8), wide = n * 26 + 10, top = deck - dice(76, 100);
      rect(x + 6, top + 12, wide - 12, deck - top - 12, mix(pal[0], pal[1], .5));
      for (int i = 0; i <= n; i++)
        body(x + 5 + i * 26, top + 12, deck, 4.4, 5, pal, .02), rect(x - 2 + i * 26, top + 12, 14, 4, pal[3]);
      rect(x - 6, top, wide + 12, 13, pal[2])
        .rect(x - 6, top, wide + 12, 2, pal[3])
        .rect(x - 6, top + 11, wide + 12, 2, pal[0]);
      for (int k = x; k < x + wide - 4; k += 9) rect(k, top + 5, 5, 3, pal[1]);
      // Each step moves 2.5 pixels in and gets 5 narrower, so the gable stays centred. As i / 2 is
      // whole, two steps share a row and the second paints over the middle of the first.
      for (int i = 0; i < wide / 5; i++)
        rect(x - 6 + i * 5 / 2, top - i / 2 - 1, wide + 12 - i * 5, 1, pal[i % 3 ? 2 : 3]); // a gable
      return wide;
    });
    march(60, 220, [&] { // clipped trees in tubs
      // The shape gives the middle and the half width at t, which is 1 at the tip and 10 at the
      // tub.
      body(deck - 62, deck - 10, leaf, .3, [&](double t) { return Vec2{x, 1 + 9 * std::sqrt(t)}; });
      slab(x - 8, deck - 11, 17, 11, pal);
      return 20;
    });
    for (int at = 0; at < w; at += 8) body(at + 4, deck - 16, deck, 2, 2.6, pal, 0);
    rect(0, deck - 18, w, 4, pal[2]).rect(0, deck - 18, w, 1, pal[3]);
  }
};
const Rows<Art> here{{"archives", "pal", art<Archives>}, {"colonnade", "pal", art<Colonnade>}};
} // namespace
