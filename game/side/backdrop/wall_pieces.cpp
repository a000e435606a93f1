// What stands and hangs along the walls of stations, works and halls.
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/walls.hpp"
using PIX::dither, PIX::noise;

namespace {
constexpr Color WHITE = "#ffffff", RED = "#d04a3a", GREEN = "#50c070";

// Frame and outside view come first, then the posts, then the shine of the glass across both.
void viewport(Wall &w, int x, int wide) {
  int high = 84, y = w.top + 20;
  w.frame(x, y, wide, high);
  w.view(x, y, wide, high);
  // One post for each full 80 px beyond the first: a window 190 wide has one in the middle, one
  // 290 wide has two.
  for (int n = wide / 80, k = 1; k < n; k++) {
    int at = x + k * wide / n;
    w.rect(at - 2, y, 5, high, w.pal[1]).rect(at - 2, y, 1, high, w.pal[3]).rect(at + 2, y, 1, high, w.pal[0]);
  }
  // Two slanting streaks of nearly clear white, one px to the right for every two up.
  for (int k = 0; k < 2; k++) // the glass
    for (int i = 0; i < 40; i++) w.set_px(x + 12 + 9 * k + i / 2, y + 48 - i, Color{1, 1, 1, .09});
  w.panel(x - 6, y + high + 5, wide + 12, 6, w.pal);
  for (int k = x + 4; k < x + wide - 4; k += 12) w.rect(k, y + high + 7, 4, 1, mix(w.lamp, w.pal[2], .4));
}

void racks(Wall &w, int x, int wide) {
  int y = w.foot - 92;
  w.rect(x, y, wide, 92, w.pal[0]);
  for (int at = x + 2; at < x + wide - 12; at += 26) {
    // The last cabinet takes what is left. The loop stops 12 px before the end, so it is at least
    // 11 px wide and its drawers keep a width above 0.
    int cell = min(24, x + wide - 2 - at);
    w.panel(at, y + 2, cell - 1, 88, w.pal);
    for (int row = y + 6; row < w.foot - 10; row += 7) {
      // Rows are 7 apart, so row % 3 is 0 at every third drawer, which gets the darker shade.
      w.rect(at + 3, row, cell - 7, 5, w.pal[row % 3 ? 1 : 0]);
      // The accent is in the list twice, so about half of the lights take it.
      for (int k = 0; k < 3; k++)
        if (w.chance(.35)) w.set_px(at + 5 + 3 * k, row + 2, w.rng.pick({w.accent, GREEN, Color("#d09040"), w.accent}));
    }
  }
}

void screens(Wall &w, int x, int wide) {
  // 90 px hold two screens of 45 in a row, 160 px hold four of 40.
  int y = w.top + 30, high = 54, n = max(2, wide / 38), each = wide / n;
  Color glow = mix(w.accent, w.dark, .35);
  w.rect(x - 3, y - 3, wide + 5, high + 6, w.pal[0]);
  for (int r = 0; r < 2; r++)
    for (int c = 0; c < n; c++) {
      int sx = x + c * each, sy = y + r * 28, sw = each - 3, sh = 25;
      w.rect(sx, sy, sw, sh, mix(w.dark, glow, .28));
      for (int k = 1; k < sh; k += 2) w.rect(sx, sy + k, sw, 1, mix(w.dark, glow, .36));
      // 0 is lines of text, 1 a trace, 2 a disc; 3 leaves the screen empty but for its scan lines.
      switch (w.dice(0, 3)) {
      case 0:
        for (int k = 0; k < 4; k++) w.rect(sx + 4, sy + 4 + 5 * k, w.dice(5, sw - 8), 1, glow);
        break;
      case 1: { // a trace
        int last = 12;
        // Each column is a stroke from the last height to the next, so the trace has no holes even
        // where it jumps by 3. The clamp keeps it four rows inside the screen.
        for (int k = 3; k < sw - 3; k++) {
          int next = int(clamp(last + w.dice(-3, 3), 4, sh - 4));
          w.stroke({sx + k, sy + last}, {sx + k, sy + next}, glow);
          last = next;
        }
        break;
      }
      case 2:
        w.disc(sx + sw / 2, sy + sh / 2, 8, mix(w.dark, glow, .6)).disc(sx + sw / 2 - 2, sy + sh / 2 - 2, 5, glow);
        break;
      default:;
      }
    }
  w.halo({x + wide / 2, y + high / 2}, wide * .7, glow, .1);
}

// Splits walls into two kinds. lamp and crack ask it: plated walls get a tube light and hanging
// cables, the others a flame and fallen stones.
bool of_plates(const Wall &w) { return among(w.word("of"), "plate scrap concrete"); }

void lamp(Wall &w, int x, int wide) {
  int cx = x + wide / 2, y = w.top + 20;
  if (!of_plates(w)) { // a flame on a bracket
    w.halo({cx, y + 4}, 34, w.lamp, .4);
    w.rect(cx - 5, y + 8, 11, 3, w.pal[2]).rect(cx - 5, y + 8, 11, 1, w.pal[3]).rect(cx - 1, y + 11, 3, 6, w.pal[1]);
    w.oval({cx, y + 3.}, {3, 5}, w.lamp), w.oval({cx, y + 4.}, {1.6, 3}, lighten(w.lamp, .5));
    return;
  }
  // The cone widens from 8 px on either side to 39 and fades both downwards and outwards. Straight
  // under the lamp, a pixel takes light where dither is below .5. It mixes the lamp into what is
  // already there, so the wall has to be painted first.
  for (int k = 0; k < 96; k++) // its cone down the wall
    for (int i = -8 - k / 3; i <= 8 + k / 3; i++)
      if (.3 * (1 - k / 96.) * (1 - abs(i) / (9. + k / 3)) > dither(cx + i, y + k) * .6)
        w.set_px(cx + i, y + 8 + k, mix(w.get_px(cx + i, y + 8 + k), w.lamp, .2));
  w.rect(cx - 1, y - 8, 3, 8, w.pal[0]);
  w.panel(cx - 9, y, 18, 6, w.pal);
  w.rect(cx - 7, y + 6, 15, 2, lighten(w.lamp, .3));
  w.halo({cx, y + 8}, 16, w.lamp, .35);
}

void pipes(Wall &w, int x, int wide) {
  for (int at = x; at < x + wide - 8;) {
    int thick = w.dice(5, 12);
    w.rect(at + thick, w.top, 2, Wall::STOREY, w.pal[0]);
    w.body(at + thick / 2., w.top, w.top + Wall::STOREY, thick / 2., thick / 2., w.pal, 0);
    // The two joints are drawn from ranges that lie apart, 12 to 56 and 72 to 120, so they never
    // touch.
    for (int y : {w.dice(12, 56), w.dice(72, 120)}) {
      w.rect(at - 2, w.top + y, thick + 4, 5, w.pal[2]).rect(at - 2, w.top + y, thick + 4, 1, w.pal[3]);
      w.rect(at - 2, w.top + y + 5, thick + 4, 1, w.pal[0]);
    }
    at += thick + w.dice(3, 8);
  }
}

void wheel(Wall &w, Vec2 at, int r) {
  // The smaller disc on top leaves a rim of 3 px.
  w.disc(int(at.x), int(at.y), r, darken(w.accent, .55)).disc(int(at.x), int(at.y), r - 3, w.pal[0]);
  for (int k = 0; k < 4; k++) w.stroke(at, at + polar(TAU * k / 8 + .3, r - 1), darken(w.accent, .5), 2);
  w.blob(at, {3, 3}, w.pal);
}

void fan(Wall &w, int x, int wide) {
  // r follows from the width, 20 to 28 px, so the panel stays between rows 27 and 90 under w.top,
  // as the table says.
  int r = wide / 2, cx = x + r, cy = w.top + 58;
  w.panel(x - 3, cy - r - 3, wide + 6, wide + 6, w.pal);
  w.disc(cx, cy, r, w.pal[0]).disc(cx, cy, r - 2, w.dark);
  double turn = w.real(0, TAU);
  // Five blades, 72 degrees apart and about 32 wide, so the dark shows between them. One is
  // lighter than the rest, and turn sets the whole wheel at a random angle.
  for (int k = 0; k < 5; k++) {
    double a = turn + TAU * k / 5;
    w.poly({{cx, cy}, Vec2{cx, cy} + polar(a, r - 4), Vec2{cx, cy} + polar(a + .55, r - 5)}, w.pal[k == 2 ? 2 : 1]);
  }
  for (int k = 1; k < 4; k++) w.rect(x + k * wide / 4, cy - r + 3, 1, 2 * r - 6, w.pal[0]);
  w.blob({cx, cy}, {4, 4}, w.pal);
}

void tank(Wall &w, int x, int wide) {
  int high = w.dice(84, 104), y = w.foot - high, cx = x + wide / 2;
  Color liquid = mix(w.accent, w.dark, .45);
  w.rect(x + 4, y + 14, wide - 8, high - 28, mix(w.dark, liquid, .35));
  // The liquid starts at row 26 and the lid ends at row 14, which leaves a band of air. It is
  // brightest in the middle near the top and falls off towards the glass and the bottom, so the
  // tank looks round.
  for (int j = 26; j < high - 14; j++)
    for (int i = 5; i < wide - 5; i++) {
      double side = abs(2. * i / wide - 1);
      w.set_px(x + i, y + j,
        pick(
          {mix(liquid, w.dark, .5), mix(liquid, w.dark, .25), liquid}, .8 - .7 * side - .3 * j / high, x + i, y + j));
    }
  w.rect(x + 5, y + 26, wide - 10, 1, lighten(liquid, .4));
  for (int k = 0; k < 12; k++) w.set_px(x + w.dice(8, wide - 9), y + w.dice(30, high - 18), lighten(liquid, .3));
  if (w.chance(.5)) { // something floats in it
    double sway = w.real(0, 3);
    // The body is 12 px wide at the top and thins to 2 px from row 20 on, while the sine makes it
    // sway.
    for (int k = 0; k < 30; k++)
      w.rect(cx + int(4 * std::sin(k * .25 + sway)) - max(1, 6 - k / 4), y + 40 + k, 2 * max(1, 6 - k / 4), 1,
        mix(liquid, w.dark, .65));
  }
  w.rect(x + 8, y + 16, 2, high - 32, lighten(liquid, .25));
  // Lid and base go over the ends of the glass and its highlight.
  w.panel(x, y, wide, 14, w.pal), w.panel(x, w.foot - 14, wide, 14, w.pal);
  w.rect(cx - 6, y + 5, 12, 3, w.pal[0]).rect(cx - 4, y + 6, 3, 1, GREEN);
  w.stroke({cx, y}, {cx, w.top}, w.pal[0], 4);
  w.halo({cx, y + high / 2}, wide, liquid, .12);
}

void shutter(Wall &w, int x, int wide) {
  int high = 88, y = w.foot - high;
  w.frame(x, y, wide, high);
  // A slat is one lit row and four of its body; the sixth row keeps what lay beneath and reads as
  // the groove.
  for (int j = 0; j < high; j += 6) w.rect(x, y + j, wide, 5, w.pal[1]).rect(x, y + j, wide, 1, w.pal[2]);
  w.rect(x, w.foot - 10, wide, 6, w.pal[0]);
  for (int k = 0; k < wide; k += 12)
    w.poly({{x + k, w.foot - 5}, {x + k + 5, w.foot - 10}, {x + k + 9, w.foot - 10}, {x + k + 4, w.foot - 5}},
      darken(w.accent, .35));
  w.rect(x + wide / 2 - 8, y + high / 2, 16, 4, w.pal[0]);
}

void blast_door(Wall &w, int x, int wide) {
  int high = 100, y = w.foot - high, cx = x + wide / 2;
  w.frame(x, y, wide, high);
  // With a door 72 wide the left half ends at column 34 and the right one starts at 37, so two
  // columns stay open as the slit. The lock is drawn later and sits across it.
  for (int side : {0, 1}) {
    int from = side ? cx + 1 : x, half = wide / 2 - 1;
    w.panel(from, y, half, high, w.pal);
    for (int k = y + 12; k < w.foot - 20; k += 24) w.panel(from + 5, k, half - 11, 16, w.pal);
  }
  w.disc(cx, y + high / 2, 11, w.pal[0]).disc(cx, y + high / 2, 9, w.pal[2]).disc(cx, y + high / 2, 5, w.pal[0]);
  w.rect(cx - 1, y + high / 2 - 1, 3, 3, RED);
  // k + j is the same along a slanting line, so the stripes lean at 45 degrees, 7 px of each
  // colour.
  for (int k = x; k < x + wide; k++)
    for (int j = 0; j < 8; j++) w.set_px(k, w.foot - 9 + j, (k + j) % 14 < 7 ? darken(w.accent, .35) : Color(w.pal[0]));
}

void grate(Wall &w, int x, int wide) {
  int high = 44, y = w.top + 46;
  w.frame(x, y, wide, high);
  w.rect(x, y, wide, high, w.dark);
  for (int j = 2; j < high; j += 6) w.rect(x, y + j, wide, 3, w.pal[1]).rect(x, y + j, wide, 1, w.pal[2]);
}

void sign(Wall &w, int x, int wide) {
  int y = w.top + 34;
  Ramp plate = shades(mix(w.accent, w.pal[1], .35), .7);
  w.panel(x, y, wide, 24, plate);
  w.rect(x + 3, y + 3, 10, 18, plate[0]).rect(x + 5, y + 8, 6, 8, plate[3]);
  // The longest line ends 4 px before the edge of the plate. max keeps the range in order should
  // the sign ever be narrower than 25 px.
  for (int k = 0; k < 3; k++) w.rect(x + 16, y + 5 + 6 * k, w.dice(4, max(5, wide - 20)), 2, plate[k ? 1 : 0]);
}

void poster(Wall &w, int x, int wide) {
  int high = w.dice(38, 50), y = w.top + w.dice(40, 56);
  // Each choice already has wall colour in it, and the next line adds more, so no poster stands
  // out from the wall too much.
  Color paper = w.rng.pick({mix(w.accent, w.pal[1], .5), mix("#d8d0b8", w.pal[2], .55), mix("#a04a3a", w.pal[1], .4),
    mix("#3a6a9a", w.pal[1], .4)});
  paper = mix(paper, w.pal[1], .25);
  w.rect(x + 1, y + 1, wide, high, w.pal[0]).rect(x, y, wide, high, paper);
  Color ink = darken(paper, .45), light = lighten(paper, .25);
  // Either a disc behind a hill or a tower with a pointed roof.
  if (w.chance(.5))
    w.disc(x + wide / 2, y + 14, 8, light)
      .poly({{x + 3, y + 28}, {x + wide / 2 - 2, y + 14}, {x + wide - 4, y + 28}}, ink);
  else
    w.rect(x + wide / 2 - 2, y + 6, 5, 18, ink)
      .poly({{x + wide / 2 - 8, y + 24}, {x + wide / 2, y + 2}, {x + wide / 2 + 9, y + 24}}, ink);
  for (int k = y + 32; k < y + high - 3; k += 4) w.rect(x + 4, k, w.dice(6, wide - 8), 1, ink);
  // Rows of 6 px down to 1 px in the colour of the wall cover the lower right corner.
  for (int k = 0; k < 6; k++) w.rect(x + wide - 6 + k, y + high - 1 - k, 6 - k, 1, w.pal[1]); // a corner is gone
}

void flag(Wall &w, int x, int wide) {
  int high = w.dice(78, 96), y = w.top + 12;
  Ramp cloth = shades(mix(w.color("banner"), w.pal[1], .25), .7);
  w.rect(x - 4, y, wide + 8, 3, w.pal[0]).rect(x - 4, y, wide + 8, 1, w.pal[3]);
  for (int j = 3; j < high; j++)
    for (int i = 0; i < wide; i++) {
      // Cuts the swallowtail: over the last 11 rows the notch grows from one column to 21. Skipped
      // pixels leave the wall as it was.
      if (j > high - 12 && abs(i - wide / 2) < j - high + 12) continue;
      // fold runs from 0 to 1, so the cloth moves between .3 and .7 of its ramp. The share of j
      // makes the folds lean a little.
      double fold = std::sin(i * .45 + j * .03) * .5 + .5;
      Color c = pick(cloth, .3 + .4 * fold, x + i, y + j, SEAM);
      if (i < 3 || i >= wide - 3) c = mix(c, w.accent, .45);
      w.set_px(x + i, y + j, c);
    }
  int cx = x + wide / 2;
  w.disc(cx, y + 34, 9, mix(cloth[2], w.accent, .6))
    .disc(cx, y + 34, 6, cloth[1])
    .disc(cx, y + 34, 3, mix(cloth[3], w.accent, .6));
}

void gauge(Wall &w, int x, int wide) {
  int y = w.top + 50, cx = x + wide / 2;
  w.panel(x, y, wide, 38, w.pal);
  for (int k : {0, 1}) {
    int cy = y + 10 + 17 * k;
    w.disc(cx, cy, 7, w.pal[0]).disc(cx, cy, 5.5, mix(w.pal[3], "#e0dcc8", .35));
    // y grows downward, so angles from -2.6 to -.5 point to the upper half of the dial, from left
    // to right.
    w.stroke({cx, cy}, Vec2{cx, cy} + polar(w.real(-2.6, -.5), 4), RED);
  }
}

void valve(Wall &w, int x, int wide) {
  int cx = x + wide / 2;
  // The pipe runs the whole height, and the wheel is drawn last to stand in front of it.
  w.body(cx, w.top, w.foot, 4, 4, w.pal, 0);
  w.rect(cx - 6, w.top + 54, 12, 8, w.pal[1]);
  wheel(w, {cx, w.top + 76}, 12);
}

void hazard(Wall &w, int x, int wide) {
  int y = w.top + 44, cx = x + wide / 2;
  Ramp plate = shades(mix(w.accent, w.pal[1], .5), .7);
  w.panel(x, y, wide, 46, plate);
  // The plate colour covers all but the border of the dark triangle, and the mark is set inside
  // it.
  w.poly({{cx, y + 5}, {cx + 18, y + 35}, {cx - 18, y + 35}}, w.dark);
  w.poly({{cx, y + 10}, {cx + 13, y + 32}, {cx - 13, y + 32}}, plate[2]);
  w.rect(cx - 1, y + 17, 3, 9, w.dark).rect(cx - 1, y + 28, 3, 2, w.dark);
  for (int k = 0; k < wide; k++)
    for (int j = 0; j < 6; j++) w.set_px(x + k, y + 38 + j, (k + j) % 12 < 6 ? w.dark : Color(plate[2]));
}

// A hole torn into the wall.
void crack(Wall &w, int x, int wide) {
  double cx = x + wide / 2., cy = w.top + 66;
  int s = w.dice(0, 999);
  for (int y = w.top + 12; y < w.foot; y++)
    for (int at = x - 8; at < x + wide + 8; at++) {
      // Distances are measured in half widths across and in 46 rows down, so the hole is an oval.
      // edge makes its outline ragged, and d is 1 exactly on that outline whatever the direction.
      Vec2 off{(at - cx) / (wide * .5), (y - cy) / 46};
      double edge = .62 + .38 * round_about(off, 2.6, s), d = off.length() / edge;
      if (d < 1 && d > .86 && off.y > .25) // how thick the wall is
        w.set_px(at, y, w.pal[d > .93 ? 3 : 2]);
      else if (d < 1) {
        // The hole grows darker inwards and is fully dark once d is two thirds or less.
        double deep = clamp((1 - d) * 3, 0, 1);
        w.set_px(at, y, pick({w.dark, mix(w.dark, w.pal[0], .5), w.pal[0]}, 1 - deep, at, y));
      } else if (d < 1.08)
        w.set_px(at, y, w.pal[off.x + off.y > 0 ? 2 : 0]);
      else if (d < 1.35 && (1.35 - d) * 1.6 > dither(at, y))
        w.set_px(at, y, darken(w.get_px(at, y), .3));
    }
  if (!of_plates(w)) { // its stones lie below
    // Each stone is as high as its own radius asks, so that it rests on the floor whatever its
    // size.
    for (int k = 0; k < 7; k++) {
      double r = w.real(3, 7);
      w.blob({cx + w.real(-.5, .5) * wide, w.foot - r + 1}, {r + 1, r}, w.pal);
    }
    return;
  }
  for (int k = 0; k < 5; k++) { // what was in the wall hangs out of it
    Vec2 from{cx + w.real(-.3, .3) * wide, cy - 20};
    w.stroke(from, from + Vec2{w.real(-14, 14), w.real(30, 52)}, w.pal[0], 1 + k % 2, 3);
  }
  if (w.chance(.5))
    w.halo({cx - 8, cy + 10}, 9, w.accent, .5), w.set_px(int(cx) - 8, int(cy) + 10, lighten(w.accent, .5));
}

void scorch(Wall &w, int x, int wide) {
  Vec2 at{x + wide / 2, w.top + w.dice(50, 90)};
  int s = w.dice(0, 999);
  for (int y = int(at.y) - wide; y < at.y + wide; y++)
    for (int i = int(at.x) - wide; i < at.x + wide; i++) {
      Vec2 off = Vec2{i, y} - at;
      // The rays reach from .3 to .9 of wide, so the loops over wide on either side hold all of
      // them.
      double ray = round_about(off, 4, s), d = off.length() / (wide * (.3 + .6 * ray));
      // Up to about .4 nearly every pixel passes the dither and the soot is thick; beyond that it
      // is weaker and breaks up into grains.
      if (d < 1 && (1 - d) * 1.7 > dither(i, y)) w.set_px(i, y, mix(w.get_px(i, y), w.dark, d < .4 ? .7 : .4));
    }
}

void shopfront(Wall &w, int x, int wide) {
  int high = 84, y = w.foot - high;
  Ramp board = shades(mix(w.accent, w.pal[1], .4), .7);
  w.frame(x, y, wide, high);
  // The light comes from above: the pick falls from .85 at the top to about .25 at the bottom.
  for (int j = 0; j < high; j++)
    for (int i = 0; i < wide; i++)
      w.set_px(x + i, y + j,
        pick({w.dark, mix(w.dark, w.lamp, .12), mix(w.dark, w.lamp, .25), mix(w.dark, w.lamp, .4)}, .85 - .6 * j / high,
          x + i, y + j));
  // Goods are dark shapes, each with a narrower top of two rows. They stand on their shelf because
  // their height is taken off its row.
  for (int shelf : {26, 46}) { // goods against the light
    w.rect(x + 4, y + shelf, wide - 8, 2, w.pal[0]);
    for (int at = x + 7; at < x + wide - 10; at += w.dice(8, 14)) {
      int tall = w.dice(5, 13), broad = w.dice(4, 7);
      w.rect(at, y + shelf - tall, broad, tall, mix(w.pal[0], w.dark, .4))
        .rect(at + 1, y + shelf - tall - 2, broad - 2, 2, mix(w.pal[0], w.dark, .4));
    }
  }
  // The counter hides the lower 24 rows, then come the board with its writing and the awning,
  // which hangs over the top of the window.
  w.panel(x - 2, w.foot - 24, wide + 4, 24, w.pal);
  w.panel(x - 6, y - 18, wide + 12, 15, board);
  w.runes(x + 4, y - 14, wide - 10, 8, lighten(w.accent, .25));
  // k goes up in tens, so k % 20 is 0 for every second strip, and the two colours take turns.
  for (int k = 0; k < wide + 8; k += 10) // an awning
    w.poly(
      {{x - 4 + k, y - 3}, {x + 6 + k, y - 3}, {x + 5 + k, y + 7}, {x - 3 + k, y + 7}}, k % 20 ? board[1] : w.pal[3]);
  w.halo({x + wide / 2, y + 30}, wide * .8, w.lamp, .12);
}

void bars(Wall &w, int x, int wide) {
  int high = 82, y = w.foot - high;
  w.frame(x, y, wide, high);
  // Darkest at the top and a little lighter towards the floor, which gives the cell some depth.
  for (int j = 0; j < high; j++)
    for (int i = 0; i < wide; i++)
      w.set_px(x + i, y + j, pick({w.dark, mix(w.dark, w.pal[0], .7), w.pal[0]}, .7 * j / high, x + i, y + j));
  w.rect(x + 6, w.foot - 20, wide / 2, 4, w.pal[1]); // a bunk
  // Drawn after the bunk, so the bars pass in front of it.
  for (int k = x + 5; k < x + wide - 2; k += 9) w.rect(k, y, 3, high, w.pal[1]).rect(k, y, 1, high, w.pal[3]);
  w.rect(x, y + 34, wide, 3, w.pal[2]);
  w.rect(x + wide / 2 - 4, y - 9, 8, 4, w.pal[0]).rect(x + wide / 2 - 2, y - 8, 4, 2, w.chance(.7) ? RED : GREEN);
}

// Of halls.

void arch(Wall &w, int x, int wide) { // steps lead up into the dark
  w.opening(x, w.foot - 98, wide, 98);
  // Each step is 3 px narrower on either side and 4 rows higher than the one before, and the share
  // of stone in its colour falls from .7 to .5 to .3, so the stairs sink into the dark.
  for (int k = 0; k < 3; k++)
    w.panel(x + 6 + 3 * k, w.foot - 4 - 4 * k, wide - 12 - 6 * k, 4, shades(mix(w.dark, w.pal[2], .7 - .2 * k), .7));
}

void channel(Wall &w, int x, int wide) { // sunk into the wall: its lower edge is lit, so nobody takes it for a ledge
  int y = w.top + 78;
  Color water = mix(w.color("water"), w.dark, .45);
  // Of the 14 rows inside, the upper 8 stay dark and the lower 6 are water.
  w.rect(x - 1, y - 1, wide + 2, 16, w.pal[0]).rect(x, y, wide, 14, w.dark).rect(x, y + 14, wide, 1, w.pal[3]);
  w.rect(x, y + 8, wide, 6, water);
  for (int k = x + 3; k < x + wide - 8; k += w.dice(9, 22)) w.rect(k, y + 9, w.dice(2, 5), 1, lighten(water, .15));
  // edge is 0 in the middle of the fall and .8 at its sides, so the middle is nearly solid and the
  // sides are torn. j / 6 keeps the noise the same for six rows, which draws the gaps out into
  // streaks.
  for (int j = y + 12; j < w.foot; j++) // it runs over at one place
    for (int i = 0; i < 9; i++)
      if (double edge = abs(i - 4) / 5.; noise(i, j / 6, 3) > edge * .8)
        w.set_px(x + wide - 26 + i, j, i % 4 == 1 ? lighten(water, .3) : i % 4 == 3 ? darken(water, .2) : water);
  for (int k = x; k < x + wide; k += 9)
    if (w.chance(.35)) w.leaves({k, y + 16}, {w.real(2, 4), w.real(2, 5)}, w.colors("moss"), -.3);
}

void aqueduct(Wall &w, int x, int wide) {
  // The openings start right below the channel and end at the floor. A wall piece of 180 px holds
  // three, one of 260 holds four. The channel comes afterwards, so that its water falls in front
  // of them.
  for (int at = x + 6; at + 48 < x + wide; at += 58) w.opening(at, w.top + 94, 46, 37);
  channel(w, x, wide);
}

void tiles(Wall &w, int x, int wide) {
  int high = 48, y = w.top + 38;
  Ramp cols = w.colors("tiles", {mix(w.accent, w.pal[1], .3), w.pal[3], mix("#3a7a8a", w.pal[1], .4)});
  w.frame(x, y, wide, high);
  for (int j = 0; j < high; j += 6)
    for (int i = 0; i + 6 <= wide; i += 6) {
      // u and v are the distances from the middle of a field of eight by eight tiles, so equal
      // sums form diamonds around it. Should there be fewer colours than sums, the remainder
      // starts them over.
      int u = abs(i / 6 % 8 - 4), v = abs(j / 6 - 4);
      Color c = mix(cols[size_t(u + v) % cols.size()], w.pal[1], .55);
      // About 6 tiles in 100 have fallen off and show the wall.
      w.rect(x + i, y + j, 5, 5, w.chance(.94) ? c : Color(w.pal[1]));
    }
}

void urns(Wall &w, int x, int wide) {
  Ramp clay = shades(mix("#804a30", w.pal[2], .45), .7);
  // The largest urn, with r at 9, reaches 27 rows up to its lip, which is the 104 in the table.
  for (int at = x + 8; at < x + wide - 4; at += w.dice(13, 18)) {
    int r = w.dice(6, 9);
    w.blob({at, w.foot - r - 1}, {r, r + 2}, clay);
    w.rect(at - 3, w.foot - 2 * r - 8, 6, 5, clay[1]).rect(at - 5, w.foot - 2 * r - 9, 10, 2, clay[3]);
  }
}

void ladder(Wall &w, int x, int wide) {
  w.rect(x + 4, w.top + 4, 3, 127, w.pal[2]).rect(x + wide - 7, w.top + 4, 3, 127, w.pal[1]);
  // Rungs are drawn over the rails, each with a row of shadow beneath it.
  for (int y = w.top + 10; y < w.foot; y += 9)
    w.rect(x + 4, y, wide - 8, 2, w.pal[3]).rect(x + 4, y + 2, wide - 8, 1, w.pal[0]);
}

void stele(Wall &w, int x, int wide) {
  int high = w.dice(78, 100), y = w.foot - high;
  Ramp stone = shades(mix(w.pal[3], w.pal[2], .4), .8);
  // Above row wide / 2 the distance to a centre counts, which rounds the top; below it only the
  // distance sideways does, which keeps the sides straight. A stone 40 wide has a radius of 18.
  for (int j = 0; j < high; j++)
    for (int i = 3; i < wide - 3; i++)
      if (Vec2{i - wide / 2., min(j - wide / 2., 0)}.length() < wide / 2. - 2)
        w.set_px(x + i, y + j, pick(stone, i < 5 ? .9 : i > wide - 7 ? .3 : .6, x + i, y + j, SEAM));
  w.panel(x, w.foot - 7, wide, 7, w.pal);
  w.runes(x + 8, y + 18, wide - 14, high - 32, w.chance(.4) ? mix(w.lamp, stone[1], .3) : Color(stone[0]));
}
void roster(Wall &w, int x, int wide) {
  w.frame(x, w.top + 26, wide, 78);
  w.rect(x, w.top + 26, wide, 78, w.pal[2]);
  w.runes(x + 6, w.top + 32, wide - 10, 68, w.pal[0]);
}
void relief(Wall &w, int x, int wide) { // a ship among the stars, as it was remembered
  int y = w.top + 30, high = 66, cx = x + wide / 2, cy = y + 36;
  w.frame(x, y, wide, high);
  w.rect(x, y, wide, high, w.pal[1]);
  // Stars come before the ship, so it covers those behind it. 110 px get 15 of them.
  for (int k = 0; k < wide / 7; k++) w.rect(x + w.dice(4, wide - 6), y + w.dice(4, 24), 2, 2, w.pal[3]);
  w.poly({{cx - wide / 3, cy}, {cx + wide / 6, cy - 9}, {cx + wide / 3, cy}, {cx + wide / 6, cy + 9}},
    tone(w.pal, .6, 0, .35, SEAM));
  for (int side : {-1, 1})
    w.stroke({cx - 4, cy + 4 * side}, {cx - wide / 4, cy + 18 * side}, w.pal[side < 0 ? 3 : 0], 3);
  w.runes(x + 6, y + high - 11, wide - 10, 7, w.pal[0]);
}
void jars(Wall &w, int x, int wide) {
  for (int at = x + 10; at < x + wide - 6; at += w.dice(18, 25)) {
    Ramp clay = shades(mix("#7a5434", w.pal[2], w.real(.3, .55)), .7);
    int r = w.dice(8, 12), high = w.dice(26, 40);
    // The neck is drawn down to the floor and the belly over it, so no gap can open between the
    // two.
    w.body(at, w.foot - high, w.foot, r * .7, r * .6, clay, .1);
    w.blob({at, w.foot - high * .6}, {r, high * .42}, clay);
    w.rect(at - r / 2 - 1, w.foot - high - 3, r + 2, 4, clay[3]).rect(at - r / 2, w.foot - high + 1, r, 2, clay[0]);
  }
}
void seam(Wall &w, int x, int wide) {
  Color ore = w.accent;
  Vec2 p{x, w.top + w.dice(40, 100)};
  // Each step goes at least 6 px to the right, so the loop ends; the last one may run past the
  // width by some px. The clamp holds the vein between rows 14 and 118.
  while (p.x < x + wide) {
    Vec2 next{p.x + w.dice(6, 16), clamp(p.y + w.dice(-9, 9), w.top + 14, w.top + 118)};
    // A wide dark stroke under a narrow brighter one gives the vein its edges.
    w.stroke(p, next, mix(ore, w.pal[0], .7), 6), w.stroke(p, next, mix(ore, w.pal[1], .45), 3);
    if (w.chance(.5)) w.rect(int(next.x), int(next.y) - 1, 2, 2, lighten(ore, .3)), w.halo(next, 8, ore, .3);
    p = next;
  }
}
void cart(Wall &w, int x, int wide) {
  int y = w.foot - 34;
  w.rect(x - 14, w.foot - 3, wide + 28, 3, w.pal[0]).rect(x - 14, w.foot - 3, wide + 28, 1, w.pal[3]);
  // The load goes in before the side of the cart, which hides its lower half.
  for (int k = x + 8; k < x + wide - 6; k += 9) w.blob({k, y + 2}, {7, 6}, shades(mix(w.accent, w.pal[1], .5), .7));
  w.poly({{x, y}, {x + wide, y}, {x + wide - 8, y + 22}, {x + 8, y + 22}}, w.pal[1]);
  w.rect(x - 1, y, wide + 2, 3, w.pal[3]).rect(x + 6, y + 12, wide - 12, 1, w.pal[0]);
  for (int k : {x + 14, x + wide - 14}) w.disc(k, w.foot - 8, 6, w.pal[0]).disc(k, w.foot - 8, 4, w.pal[2]);
}
void shells(Wall &w, int x, int wide) { // for guns that nobody aims any more
  // Shelves are 34 rows apart and a shell reaches 27 above the floor of its own, so its tip stays
  // clear of the shelf above.
  for (int shelf = 0; shelf < 3; shelf++) {
    int y = w.foot - 34 * shelf;
    w.panel(x, y - 4, wide, 4, w.pal);
    for (int at = x + 4; at < x + wide - 8; at += 10) {
      if (w.chance(.15)) continue;
      Ramp brass = shades(mix(w.accent, w.pal[1], .5), .8);
      w.body(at + 3.5, y - 20, y - 4, 3.5, 3.5, brass, 0), w.oval({at + 3, y - 20}, {3, 7}, brass[1], -1, 0);
    }
  }
}

// mats and painted share these colours; the four here stand in where the wall names no paint.
Ramp paints(Wall &w) { return w.colors("paint", {"#a04a2a", "#d8b860", "#3a6a8a", "#2a2a2a"}); }

// Boats, beasts and people, in the order in which they came.
void painted(Wall &w, int x, int y, int wide, int high) {
  // mural and frieze differ only in place and height. The figures keep their size, at most 15
  // rows, so they also fit the 24 rows of a frieze.
  Ramp paint = paints(w);
  w.rect(x, y, wide, high, mix(w.pal[2], w.pal[3], .4));
  for (int edge : {y, y + high - 2}) w.rect(x, edge, wide, 2, mix(paint[0], w.pal[2], .3));
  int foot = y + high - 3;
  // Stops 18 px before the end, so that the widest figure, the boat of 14 px, stays inside.
  for (int at = x + 8; at < x + wide - 18; at += w.dice(13, 22)) {
    Color c = mix(paint[size_t(w.dice(0, int(paint.size()) - 1))], w.pal[2], .3);
    switch (w.dice(0, 3)) {
    case 0: // somebody with a staff
      w.body(at + 2, foot - 11, foot, 1.5, 3, {c}, 0);
      w.disc(at + 2, foot - 13, 2, c).rect(at + 6, foot - 15, 1, 15, c);
      break;
    case 1: // a beast
      w.rect(at, foot - 8, 11, 5, c).rect(at, foot - 4, 2, 4, c).rect(at + 8, foot - 4, 2, 4, c);
      w.rect(at + 10, foot - 12, 3, 5, c).rect(at + 12, foot - 14, 1, 3, c);
      break;
    case 2: // a boat under sail
      w.poly({{at, foot - 4}, {at + 14, foot - 4}, {at + 11, foot}, {at + 3, foot}}, c);
      w.poly({{at + 7, foot - 15}, {at + 13, foot - 6}, {at + 7, foot - 6}}, c);
      break;
    // The sun is placed from the top edge; the other figures stand on foot.
    default: w.disc(at + 5, y + 8, 4, c);
    }
  }
}
void mural(Wall &w, int x, int wide) { painted(w, x, w.top + 34, wide, 58); }
void frieze(Wall &w, int x, int wide) { painted(w, x, w.top + 16, wide, 24); }

void mats(Wall &w, int x, int wide) { // woven, in bands of their own pattern
  Ramp paint = paints(w);
  int y = w.top + 32, high = 62;
  for (int from = 0, band = 0, tall; from < high; from += tall, band++) {
    // The last band takes only the rows that are left, so the bands add up to exactly 62.
    tall = min(w.dice(6, 11), high - from);
    Color one = mix(paint[size_t(band) % paint.size()], lighten(w.pal[3], .1), .4), // or a dark band would look cut out
      other = mix(paint[size_t(band + 1) % paint.size()], w.pal[2], .3);
    for (int j = 0; j < tall; j++)
      for (int i = 0; i < wide; i++) {
        // A wave that goes from tall down to 0 and up again: with tall 8 it is 8 at i = 0, 0 at 8
        // and 7 at 15. One band in three is plain, one draws the wave as a line, and one fills
        // diamonds around its low points.
        int zigzag = abs(i % (2 * tall) - tall);
        bool on = band % 3 == 1 ? zigzag == j : band % 3 == 2 && zigzag + abs(j - tall / 2) < tall / 2;
        // Every second pixel is a little darker, like threads that cross.
        w.set_px(x + i, y + from + j, darken(on ? other : one, (i + j) % 2 ? 0 : .08));
      }
  }
  for (int i = 1; i < wide; i += 2) w.rect(x + i, y + high, 1, w.dice(2, 5), mix(paint[0], w.pal[2], .4));
  w.rect(x - 4, y - 4, wide + 8, 1, w.pal[3]).rect(x - 4, y - 3, wide + 8, 3, w.pal[0]); // the rod that it hangs from
}

// Of homes.

void pane(Wall &w, int x, int wide) { // a window with shutters and a sill
  Ramp wood = w.colors("wood");
  int high = 46, y = w.top + 44;
  Color view = w.color("view");
  for (int side : {0, 1}) {
    // The shutters stand outside the given width, 15 px on either side.
    int at = side ? x + wide + 2 : x - 15;
    w.rect(at, y - 2, 13, high + 4, wood[1])
      .rect(at, y - 2, 1, high + 4, wood[3])
      .rect(at + 12, y - 2, 1, high + 4, wood[0]);
    for (int k = y + 3; k < y + high - 2; k += 5) w.rect(at + 2, k, 9, 3, wood[0]).rect(at + 2, k, 9, 1, wood[2]);
  }
  w.rect(x - 2, y - 2, wide + 4, high + 4, wood[0]);
  for (int j = 0; j < high; j++) // sky, then whatever grows out there
    for (int i = 0; i < wide; i++) {
      // The land begins at about row 28 of 46, three rows up or down. x is part of the wave, so
      // two windows do not show the same hill.
      bool hill = j > high * .62 + 3 * std::sin(i * .3 + x);
      w.set_px(x + i, y + j, hill ? w.color("land", mix(view, "#2a4a3a", .5)) : lighten(view, .3 * j / high));
    }
  // The bars go in after the view, or the view would cover them.
  w.rect(x + wide / 2 - 1, y, 2, high, wood[1]).rect(x, y + high / 2, wide, 2, wood[1]);
  w.panel(x - 6, y + high + 2, wide + 12, 4, wood);
  w.halo({x + wide / 2, y + high / 2}, wide * 1.3, lighten(view, .3), .12);
}

void crockery(Wall &w, int x, int wide) {
  Ramp wood = w.colors("wood");
  // A pot with its rim is at most 18 rows high, which fits between the lower shelf and the
  // underside of the upper one.
  for (int y : {w.top + 56, w.top + 84}) {
    w.rect(x, y, wide, 3, wood[2]).rect(x, y, wide, 1, wood[3]).rect(x, y + 3, wide, 2, wood[0]);
    for (int k : {x + 6, x + wide - 10}) w.poly({{k, y + 3}, {k + 4, y + 3}, {k, y + 10}}, wood[1]);
    for (int at = x + 4; at < x + wide - 8; at += w.dice(10, 17)) {
      Ramp clay = shades(
        mix(w.rng.pick({Color("#a0603a"), Color("#6a7a8a"), Color("#c8b890"), Color("#7a8a5a")}), w.pal[1], .25), .7);
      int r = w.dice(3, 5), tall = w.dice(4, 8);
      // The centre is tall rows above the shelf and the radius is tall as well, so each pot stands
      // on the board.
      w.blob({at + r, y - tall}, {r, tall}, clay);
      if (w.chance(.6)) w.rect(at + r - 2, y - 2 * tall - 2, 5, 3, clay[3]);
    }
  }
}

void herbs(Wall &w, int x, int wide) {
  int y = w.top + 24;
  w.stroke({x, y}, {x + wide, y}, w.pal[0], 1, 3);
  for (int at = x + 5; at < x + wide - 4; at += w.dice(9, 15)) {
    Color c = mix(w.rng.pick({Color("#7a8a4a"), Color("#9a8a5a"), Color("#8a6a9a"), Color("#b0783a")}), w.pal[1], .3);
    int length = w.dice(14, 24);
    for (int t = 0; t < length; t++) {
      // A bunch of 20 rows starts 3 px wide, swells to 13 at the middle and ends at 5.
      int half = min(t / 2 + 1, (length - t) / 2 + 2);
      // The hash leaves out about a quarter of the pixels, so the wall shows through between the
      // stalks.
      for (int k = -half; k <= half; k++)
        if (hash(at + k, t) % 4) w.set_px(at + k, y + 4 + t, k < 0 ? lighten(c, .12) : darken(c, .2));
    }
    w.rect(at - 1, y + 3, 3, 2, "#c8a870");
  }
}

void hoop(Wall &w, int x, int wide) { // straw, for luck
  int cx = x + wide / 2, cy = w.top + 50;
  for (int k = 0; k < 90; k++) {
    Vec2 p = polar(TAU * k / 90, 1);
    // Three rings side by side make the thickness of the straw, and .85 makes the hoop a little
    // narrower than it is high. k % 3 changes the shade along the ring, so it looks twisted.
    for (double r : {11., 12.5, 14.})
      w.dot({cx + p.x * r * .85, cy + p.y * r},
        mix(p.y < 0 ? Color("#c0a86a") : Color("#7a6840"), w.pal[1], .2 + .2 * (k % 3)));
  }
  w.rect(cx - 1, cy - 18, 2, 5, w.pal[0]).rect(cx - 4, cy + 13, 8, 3, "#8a4a3a");
}

void lantern(Wall &w, int x, int wide) {
  int cx = x + wide / 2, y = w.top + 44;
  // A wide faint glow and a narrow stronger one. Both come before the ironwork, which therefore
  // stays dark.
  w.halo({cx, y + 8}, 52, w.lamp, .16), w.halo({cx, y + 8}, 26, w.lamp, .25);
  w.stroke({cx - 9, y - 8}, {cx, y - 8}, w.pal[0], 2);
  w.rect(cx - 9, y - 14, 2, 14, w.pal[0]).rect(cx, y - 8, 1, 6, w.pal[0]);
  w.rect(cx - 4, y - 3, 9, 3, w.pal[0]).rect(cx - 3, y, 7, 12, w.pal[0]).rect(cx - 2, y + 1, 5, 10, w.lamp);
  w.rect(cx - 1, y + 4, 3, 6, lighten(w.lamp, .6)).rect(cx - 4, y + 12, 9, 2, w.pal[0]);
}

void coats(Wall &w, int x, int wide) {
  Ramp wood = w.colors("wood");
  int y = w.top + 58;
  w.rect(x, y, wide, 4, wood[1]).rect(x, y, wide, 1, wood[3]);
  for (int at = x + 6; at < x + wide - 10; at += 21) {
    w.rect(at + 3, y + 2, 2, 4, wood[3]);
    // The peg is already drawn, so one without a coat stays visible.
    if (w.chance(.25)) continue;
    Ramp cloth = shades(
      mix(w.rng.pick({Color("#5a6a4a"), Color("#7a4a3a"), Color("#4a5a7a"), Color("#8a7a5a")}), w.pal[1], .25), .7);
    int length = w.dice(26, 46);
    // The longest coat ends at row 110 under w.top, the lower number in the table, and its sleeves
    // hang to about .6 of its length.
    w.body(at + 4, y + 6, y + 6 + length, 5, 6, cloth, .2);
    for (int side : {-1, 1}) // its sleeves
      w.stroke({at + 4 + 5 * side, y + 9}, {at + 4 + 8 * side, y + 9 + .6 * length}, cloth[side < 0 ? 3 : 1], 4);
    w.rect(at + 4, y + 8, 1, length - 3, cloth[0]);
  }
}

// The two numbers after a name are the least and greatest width, and the piece relies on them for
// its random ranges and loops. The pair after the function gives rows counted from w.top: 34 and
// 92 for mural are its upper edge and 34 + 58. A change to the height of a piece belongs here too.
const Rows<WallPiece> here{{"stele", 36, 50, stele, 36, 132, false, true}, {"roster", 70, 120, roster, 22, 108},
  {"relief", 110, 160, relief, 26, 100}, {"jars", 80, 130, jars, 88, 131, false, true}, {"seam", 120, 200, seam, 0, 0},
  {"cart", 60, 76, cart, 93, 131, false, true}, {"shells", 60, 100, shells, 44, 132},
  {"mural", 150, 230, mural, 34, 92}, {"frieze", 90, 160, frieze, 16, 40}, {"mats", 70, 110, mats, 32, 94},
  {"pane", 34, 44, pane, 42, 97, true}, {"crockery", 70, 120, crockery, 38, 94}, {"herbs", 50, 90, herbs, 24, 52},
  {"hoop", 30, 34, hoop, 32, 66}, {"lantern", 24, 30, lantern, 30, 59}, {"coats", 60, 90, coats, 58, 110},
  {"viewport", 190, 290, viewport, 16, 116, true}, {"racks", 80, 150, racks, 39, 131, false, true},
  {"screens", 90, 160, screens, 27, 87}, {"lamp", 24, 34, lamp, 12, 38}, {"pipes", 40, 70, pipes, 0, 0},
  {"fan", 40, 56, fan, 27, 90}, {"tank", 52, 70, tank, 27, 131, false, true}, {"shutter", 64, 92, shutter, 39, 135},
  {"blastdoor", 72, 96, blast_door, 27, 135, false, true}, {"grate", 52, 86, grate, 42, 94},
  {"sign", 40, 64, sign, 34, 59}, {"poster", 28, 36, poster, 40, 107}, {"flag", 36, 50, flag, 12, 108},
  {"gauge", 24, 30, gauge, 50, 89}, {"valve", 26, 32, valve, 54, 89}, {"hazard", 48, 60, hazard, 44, 91},
  {"crack", 60, 96, crack, 0, 0}, {"scorch", 44, 72, scorch, 0, 0},
  {"shopfront", 100, 150, shopfront, 29, 135, false, true}, {"bars", 70, 110, bars, 40, 135},
  {"arch", 60, 80, arch, 29, 131}, {"channel", 140, 220, channel, 77, 131},
  {"aqueduct", 180, 260, aqueduct, 77, 131, false, true}, {"tiles", 90, 150, tiles, 34, 90},
  {"urns", 40, 70, urns, 104, 133, false, true}, {"ladder", 26, 34, ladder, 0, 0}};
} // namespace
