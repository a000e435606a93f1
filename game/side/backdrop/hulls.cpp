// Walls of prisons and of ships welded together from wrecks.
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/walls.hpp"
using PIX::dither, PIX::noise;

namespace {
// Furnishes walls of metal with cell doors, a lamp with its beam, paper notices, a torn hole and a
// painted sign, and adds a layer of pipes and girders. Each piece is a plain function that gets
// the wall, a left edge and a width, and paints straight onto it with the wall's colours and its
// random numbers. Pieces hang from the wall's top or stand on its foot, and some read back the
// pixels already there, so the wall itself must be painted first. The two tables at the end and
// after `Pipes` give the pieces and the layer their names.
constexpr Color RED = "#d04040", GREEN = "#40c060";

void cells(Wall &w, int x, int wide) { // a row of doors; a red lamp says that somebody is in
  // At least two doors, with 6 pixels between them. A width of 140 gives 3 doors of 42, and 210
  // gives 4 of 48.
  int n = max(2, wide / 46), door = (wide - 6 * (n - 1)) / n, y = w.foot - 92, high = 92;
  w.rect(x - 4, y - 4, wide + 8, high + 4, w.pal[0]).rect(x - 4, y - 4, wide + 8, 1, w.pal[2]);
  for (int i = 0; i < n; i++) {
    int left = x + i * (door + 6), cx = left + door / 2;
    w.panel(left, y + 12, door, high - 12, w.pal);
    w.rect(left + 3, y + 15, door - 6, high - 18, w.pal[1]).rect(left + 3, y + 15, door - 6, 1, w.pal[0]);
    w.rect(cx - 8, y + 26, 16, 5, w.dark).rect(cx - 8, y + 31, 16, 1, w.pal[3]); // where one looks in
    if (w.chance(.4)) w.rect(cx - 4 + w.dice(0, 5), y + 28, 2, 1, mix(w.accent, w.dark, .3));
    w.rect(cx - 6, y + high - 24, 12, 3, w.dark); // where food goes in
    for (int hinge : {24, high - 14}) w.rect(left + 1, y + hinge, 3, 5, w.pal[3]);
    w.runes(cx - 4, y + 40, 8, 5, lighten(w.color("banner", w.accent), .15));
    // Four in five are taken.
    Color lamp = w.chance(.8) ? RED : GREEN;
    w.rect(cx - 3, y + 3, 7, 6, w.pal[1]).rect(cx - 2, y + 4, 5, 3, mix(lamp, w.pal[2], .2));
    w.halo({cx, y + 6}, 9, lamp, .25);
  }
}

void searchlight(Wall &w, int x, int wide) {
  int cx = x + wide / 2, y = w.top + 6;
  // The beam widens by .3 pixels to each side per row and thins out: at row 100 it is 61 wide and
  // the threshold has dropped from .38 to .06. It tints what is on the wall already, and the lamp
  // is painted afterwards over its upper end.
  for (int row = 10; row < 110; row++)
    for (int i = int(-.3 * row), half = -i; i <= half; i++)
      if (dither(cx + i, y + row) < .42 - .0036 * row)
        w.set_px(cx + i, y + row, mix(w.get_px(cx + i, y + row), "#d8e4ff", .2));
  w.rect(cx - 1, y, 3, 6, w.pal[0]);
  w.panel(cx - 7, y + 4, 15, 7, w.pal);
  w.rect(cx - 5, y + 10, 11, 2, "#eaf2ff");
}

void notices(Wall &w, int x, int wide) {
  int y = w.top + 44, high = 46;
  w.frame(x, y, wide, high);
  w.rect(x, y, wide, high, mix(w.pal[1], "#3a3040", .4));
  Color paper = mix(w.pal[3], "#d8d0b8", .4);
  for (int at = x + 4; at < x + wide - 12;) {
    // The tallest sheet is 22 high and can start at most 21 below the board's top, so 3 pixels
    // stay free beneath it.
    int pw = w.dice(10, 15), ph = w.dice(14, 22), py = y + 3 + w.dice(0, high - ph - 6);
    w.rect(at + 1, py + 1, pw, ph, w.pal[0]).rect(at, py, pw, ph, paper);
    for (int k = py + 4; k < py + ph - 2; k += 3) w.rect(at + 2, k, w.dice(4, pw - 4), 1, darken(paper, .4));
    w.set_px(at + pw / 2, py + 1, RED);
    if (w.chance(.3)) w.rect(at + pw - 5, py + ph - 5, 3, 3, "#6a4a9a");
    at += pw + w.dice(2, 5);
  }
}

// A hole that something tore: behind it lies space.
void breach(Wall &w, int x, int wide) {
  int s = w.dice(0, 999);
  // `reach` goes beyond the given width by a fifth of it on each side: a hole 100 wide leaves soot
  // up to 20 pixels outside.
  Vec2 middle{x + wide / 2., w.top + 57.}, half{wide / 2., 39}, reach = half * 1.4; // with what it blackened
  for (int y = int(middle.y - reach.y); y < middle.y + reach.y; y++)
    for (int at = int(middle.x - reach.x); at < middle.x + reach.x; at++) {
      Vec2 off = (Vec2{at, y} - middle) / half;
      // The radius of the tear varies with the direction, and `past` is how far a pixel lies
      // outside it. With an edge of .8 the hole ends at .8, the dark rim at .89, the bare metal at
      // .95 and the soot at 1.2.
      double edge = .62 + .36 * round_about(off, 3, s), past = off.length() - edge;
      // Clears the pixel altogether, so that what lies behind the wall shows.
      if (past < 0)
        w.set_px(at, y, Rgba{});
      else if (past < .09)
        w.set_px(at, y, w.pal[0]);
      else if (past < .15)
        w.set_px(at, y, w.pal[off.x + off.y > 0 ? 3 : 1]);
      else if (past < .4 && (.4 - past) * 2 > dither(at, y))
        w.set_px(at, y, darken(w.get_px(at, y), .3));
    }
  for (int k = 0; k < 4; k++) { // plates bent outward
    double a = w.real(0, TAU);
    Vec2 from = middle + polar(a) * half * .92;
    w.stroke(from, from - polar(a + w.real(-.4, .4), w.real(8, 18)), w.pal[2], 3);
  }
}

void jaw(Wall &w, int x, int wide) { // the sign of those who live here, through a worn stencil
  constexpr const char *JAW[] = {"....XXXXXXX....", "..XXXXXXXXXXX..", ".XXX..XXX..XXX.", ".XX....X....XX.",
    ".XXX..XXX..XXX.", "..XXXXXXXXXXX..", "...XXXXXXXXX...", "...X.X.X.X.X...", "...X.X.X.X.X...", "...X...X...X..."};
  // The stencil has 15 by 10 cells of 4 pixels, so it is 60 wide, and half of that centres it.
  int s = w.dice(0, 999), left = x + wide / 2 - 30, y = w.top + 40;
  Color paint = mix("#b03a24", w.pal[2], .3);
  // Wear is decided in blocks of 2 by 2 pixels, finer than the cells, so letting the wall through
  // breaks up their edges.
  for (int j = 0; j < 40; j++)
    for (int i = 0; i < 60; i++)
      if (JAW[j / 4][i / 4] == 'X' && noise((left + i) / 2, (y + j) / 2, s) > .24) w.set_px(left + i, y + j, paint);
}

const Rows<WallPiece> here{{"cells", 140, 210, cells, 35, 132}, {"searchlight", 60, 70, searchlight, 6, 18},
  {"notices", 50, 70, notices, 40, 94}, {"breach", 80, 130, breach, 10, 104, true}, {"emblem", 64, 70, jaw, 40, 80}};

// Pipes, cables and a girder before the wall.
struct Pipes : Scenery {
  void build() override {
    Color lamp = color("lamp");
    for (int from = dice(0, 200); from < w - 180; from += dice(300, 520)) {
      // The tested strip holds both pipes and the girder, which ends at most 168 from `from`. A
      // taken strip is left out whole, and the search goes on 300 to 520 pixels further.
      if (covered({from + 18, 0, 160, h})) continue;
      for (Vec2 p : {Vec2{30, 12}, {48, 6}}) {
        int cx = from + int(p.x), half = int(p.y) / 2;
        body(cx, 0, h, half, half, pal, .06);
        for (int y = 10; y < h; y += 72) {
          rect(cx - half - 2, y, 2 * half + 5, 6, pal[1])
            .rect(cx - half - 2, y, 2 * half + 5, 1, pal[3])
            .rect(cx - half - 2, y + 5, 2 * half + 5, 1, pal[0]);
          // Only the thicker pipe leaks, at about three in ten of its collars.
          if (p.y > 6 && chance(.3)) plume({cx + half + 3., y + 4.}, 4, {fade(pal[3], .4), fade(pal[3], .25)}, .2);
        }
      }
      int girder = from + dice(110, 150);
      rect(girder, 0, 18, h, pal[1])
        .rect(girder, 0, 3, h, pal[2])
        .rect(girder, 0, 1, h, pal[3])
        .rect(girder + 15, 0, 3, h, pal[0]);
      // A dark disc with a smaller cleared one inside: a hole right through the girder with a rim
      // of about a pixel.
      for (int y = 16; y < h; y += 32) disc(girder + 9, y, 4.5, pal[0]).disc(girder + 9, y, 3.4, Rgba{});
      rect(girder + 5, 62, 8, 3, mix(lamp, pal[1], .2));
      // Cables run from the second pipe to the girder. They come last, so that they lie over both.
      for (int k = 0; k < 3; k++)
        stroke({from + 52., 24. + 8 * k}, {girder + 1., 30. + 5 * k}, pal[k % 2], k ? 1 : 2, 16 + 9 * k);
    }
  }
};
const Rows<Art> art_here{{"hull_pipes", "pal", art<Pipes>}};
} // namespace
