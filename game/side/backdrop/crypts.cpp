// What stands in the halls of the dead, and those who guard the halls of others.
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/walls.hpp"

namespace {
// Serves for wrappings and for bones alike, so both keep near the colour of the wall.
Ramp cloth_of(Wall &w) { return shades(mix(w.pal[3], "#d8ccb0", .3), .8); }

// The jaw ends in row cy + r - 1. To stand a skull on a floor, put cy at the floor less r: the
// niches use y + 17 with r = 5 for a floor at y + 22.
void skull(Wall &w, int cx, int cy, int r, const Ramp &bone) {
  w.blob({cx, cy}, {r, r - .5}, bone);
  w.rect(cx - r / 2, cy + r - 2, r, 2, bone[1]);
  for (int side : {-1, 1}) w.rect(cx + side * (r / 2) - 1, cy, 2, 2, w.dark);
}

void sleeper(Wall &w, int left, int foot, int wide) { // wrapped, and bound
  Ramp cloth = cloth_of(w);
  // Shroud and head overlap by about two pixels, so no gap shows at the neck. The half width is
  // wide / 2 - 5, hence wide has to be more than 10.
  w.blob({left + wide / 2 + 3, foot - 5}, {wide / 2. - 5, 5}, cloth, -.1);
  w.blob({left + 6, foot - 6}, {4, 4}, cloth);
  for (int k = left + 12; k < left + wide - 5; k += 6) w.rect(k, foot - 9, 1, 9, cloth[0]);
}

void loculi(Wall &w, int x, int wide) { // three rows of niches, one sleeper in each
  // Gaps of 4 stand between the columns but not outside them. A wide of 160 gives 4 columns and
  // (160 - 12) / 4 = 37 for a cell, and the last one ends exactly at x + 160.
  int columns = max(2, wide / 34), cell = (wide - 4 * (columns - 1)) / columns;
  for (int i = 0; i < 3 * columns; i++) {
    int left = x + i % columns * (cell + 4), y = w.top + 22 + i / columns * 35, cx = left + cell / 2;
    // The frame is 27 high: 2 above the opening, the 22 of the opening itself, and 3 for the sill.
    // Rows are 35 apart, which leaves 8 of wall between them.
    w.rect(left - 2, y - 2, cell + 4, 27, w.pal[2]).rect(left - 2, y - 2, cell + 4, 1, w.pal[3]);
    w.rect(left, y, cell, 22, w.dark)
      .rect(left, y, cell, 3, mix(w.dark, "#000000", .4))
      .rect(left - 2, y + 22, cell + 4, 3, w.pal[1]);
    // One roll, held against rising limits: 55 in 100 hold a sleeper, 25 are closed with a carved
    // slab, 10 hold a skull, and the last 10 stay empty.
    double roll = w.real(0, 1);
    if (roll < .55)
      sleeper(w, left, y + 22, cell);
    else if (roll < .8) {
      w.panel(left, y, cell, 22, w.pal);
      w.runes(left + 4, y + 7, cell - 8, 9, w.pal[0]);
    } else if (roll < .9)
      skull(w, cx, y + 17, 5, cloth_of(w));
  }
}

void niche(Wall &w, int x, int wide) { // for whatever is dear to them
  int high = 50, y = w.top + 46, foot = y + high, cx = x + wide / 2;
  w.opening(x, y, wide, high);
  w.panel(x - 4, foot, wide + 8, 6, w.pal);
  // Any word other than bundle or idol ends in the last branch and gets the clay jar.
  std::string holds = w.word("niche");
  if (holds == "bundle")
    sleeper(w, x, foot, wide);
  else if (holds == "idol") {
    Ramp stone = shades(mix(w.pal[3], w.accent, .3), .8);
    w.body(cx, foot - 22, foot, 4, 7, stone, .1), w.blob({cx, foot - 25}, {5, 5.5}, stone);
    w.rect(cx - 8, foot - 3, 17, 3, stone[1]).rect(cx - 4, foot - 14, 9, 1, stone[0]);
    for (int side : {-2, 2}) w.set_px(cx + side, foot - 25, w.lamp);
  } else {
    Ramp clay = shades(mix("#804a30", w.pal[2], .45), .7);
    w.blob({cx, foot - 10}, {9, 10}, clay);
    w.rect(cx - 4, foot - 25, 8, 6, clay[1]).rect(cx - 6, foot - 26, 12, 2, clay[3]);
  }
}

void skulls(Wall &w, int x, int wide) { // stacked up from the floor
  Ramp bone = cloth_of(w);
  int rows = w.dice(4, 7);
  // From the top row down, so that each lower row is painted over the chins of the one above; rows
  // are 10 apart but skulls 12 tall. Odd rows shift by half a skull, and each row starts and ends
  // one pixel further in, which narrows the heap.
  for (int row = rows - 1; row >= 0; row--)
    for (int at = x + 6 + row % 2 * 6 + row; at < x + wide - 5 - row; at += 12)
      skull(w, at, w.foot - 6 - 10 * row, 6, bone);
}

void great_rib(Wall &w, int x, int wide) { // it was here before the hall
  Ramp bone = shades(mix(w.pal[3], "#d8ccb0", .35), .8);
  // The three points of a quadratic curve. It starts at a, below the floor, and ends at c; b only
  // pulls it upward and is not touched.
  Vec2 a{x, w.foot + 4}, b{x + .35 * wide, w.top - 6}, c{x + wide, w.top + 40};
  std::vector<Vec2> points;
  std::vector<double> thick, round;
  for (int k = 0; k <= 9; k++) {
    double u = k / 9.;
    // Mixing the two mixes by the same u gives the point on the curve, for u from 0 to 1 in
    // ninths.
    points.push_back(mix(mix(a, b, u), mix(b, c, u), u));
    thick.push_back(11 - 6 * u), round.push_back(14 - 6 * u);
  }
  // The dark limb is 3 thicker all along and has to come first, to be left as an outline around
  // the bone.
  w.limb(points, round, w.pal[0]).limb(points, thick, tone(bone, .5, .35, .35));
}

// One of three who keep watch: hooded with a sword, helmed with spear and shield, or old, with a staff.
void statue(Wall &w, int x, int wide) {
  // The figure stands on base, 13 above the floor, which is the height of the plinth drawn near
  // the end. The other heights are counted down from top, so a taller roll mostly lengthens the
  // robe and trunk.
  int who = w.dice(0, 2), high = w.dice(84, 108), cx = x + wide / 2, top = w.foot - high, base = w.foot - 13;
  int head = top + 9, shoulder = head + 9, waist = top + int(.48 * high);
  double half = max(9, .22 * wide);
  Ramp stone = shades(mix(w.pal[3], w.pal[2], .3), .95), metal = shades(mix(stone[2], "#b0c0d0", .45), .8);
  Color rim = mix(w.pal[0], stone[0], .4);
  for (bool carved : {false, true}) { // first all of it a little larger, as its own shadow
    // Radii grow by out and full widths by twice that. Rectangles use int(out), which is 1. In the
    // first pass all four tones are rim, so the shading calls below give a flat silhouette.
    double out = carved ? 0 : 1.6;
    Ramp of = carved ? stone : Ramp{rim, rim, rim, rim}, iron = carved ? metal : of;
    auto arm = [&](Vec2 from, Vec2 elbow, Vec2 hand) {
      w.limb({from, elbow, hand}, {5 + 2 * out, 4 + 2 * out, 3.5 + 2 * out}, tone(of, .55, .3, .2));
    };
    auto pole = [&](int at, int from, int thick) {
      w.rect(at - int(out), from, thick + 2 * int(out), base - from, iron[2])
        .rect(at - int(out), from, 1, base - from, iron[3]);
    };
    // Spear and staff come before the body, so that robe, arm and hand are painted over them.
    if (who == 1) pole(cx + int(half) + 4, top + 4, 2);
    if (who == 2) pole(cx - int(half) - 5, top + 10, 2);
    w.body(waist, base, of, .1, [&](double t) { return Vec2{cx, half * (.62 + .5 * t) + out}; });
    // Shoulders spread quickly from .6 to about 1 of half within the first 12 hundredths, then
    // taper to .63, which meets the .62 where the robe begins.
    w.body(shoulder - 2, waist + 1, of, .1, [&](double t) {
      return Vec2{cx, half * (t < .12 ? .6 + 3.3 * t : 1.03 - .4 * t) + out};
    });
    w.blob({cx, head}, Vec2{5.5 + out, 6.5 + out}, of);
    double l = cx - half + 1, r = cx + half - 1;
    if (who == 0) {
      w.body(head - 8, shoulder + 2, of, 0, [&](double t) { return Vec2{cx, 2 + 7 * std::sqrt(t) + out}; });
      arm({l, shoulder + 3.}, {l - 1, waist - 12.}, {cx - 1., waist - 4.}),
        arm({r, shoulder + 3.}, {r + 1, waist - 12.}, {cx + 1., waist - 4.});
      // Guard and blade come after the arms. The blade starts 7 above the guard, as the grip, and
      // ends 2 above the plinth.
      w.rect(cx - 7, waist, 15, 2 + int(out), iron[2])
        .rect(cx - 1 - int(out), waist - 7, 3 + 2 * int(out), base - waist + 5, iron[2]);
      if (carved) w.rect(cx - 1, waist + 2, 1, base - waist - 4, iron[3]).rect(cx - 7, waist, 15, 1, iron[3]);
    } else if (who == 1) {
      w.poly({{cx + half + 5., top - 4. - out}, {cx + half + 9. + out, top + 7.}, {cx + half + 1. - out, top + 7.}},
        iron[3]);
      w.rect(cx - 1, head - 10 - int(out), 3, 6, of[3]);
      arm({r, shoulder + 3.}, {r + 4, shoulder + 14.}, {cx + half + 4., waist - 8.});
      w.blob({cx - .4 * half, waist}, Vec2{10 + out, 10 + out}, of, -.08);
      // The commas keep the rings and the boss under this one condition. They belong to the carved
      // pass alone, as the silhouette needs just the outer disc.
      if (carved)
        w.oval({cx - .4 * half, waist}, {7, 7}, stone[1])
          .oval({cx - .4 * half, waist}, {6, 6}, tone(stone, .5, .3, .3)),
          w.blob({cx - .4 * half, waist}, {2.5, 2.5}, metal);
    } else {
      w.body(head + 3, head + 18, of, .1, [&](double t) { return Vec2{cx, 5.5 * (1 - t) + 1 + out}; });
      arm({l, shoulder + 3.}, {l - 5, shoulder + 12.}, {cx - half - 4., shoulder + 4.}),
        arm({r, shoulder + 3.}, {r + 3, shoulder + 14.}, {r + 1, waist - 1.});
      w.oval({cx - half - 4, top + 6.}, {5.5 + out, 5.5 + out}, iron[2]);
      if (carved) w.oval({cx - half - 4, top + 6.}, {3, 3}, w.pal[1]), w.set_px(cx - int(half) - 4, top + 6, w.lamp);
    }
  }
  // The hooded one's sword hangs down the middle, so folds within 3 pixels of it are left out.
  // With half at 11 the one at -.15 falls at -1.65 and is skipped, while .3 gives 3.3 and stays.
  for (double f : {-.55, -.15, .3, .7}) // folds
    if (who || f * half > 3 || f * half < -3)
      w.stroke({cx + .6 * f * half, waist + 4}, {cx + 1.05 * f * half, base - 2}, stone[1]);
  // Starts within half a half width of the middle. Each row then moves it by -1, 0 or 1, as int(3
  // * noise) - 1 yields for noise from 0 up to 1.
  int crack = cx + int(half * (PIX::noise(cx, high, 5) - .5));
  for (int y = shoulder + 9; y < shoulder + 23; y++) // it has stood there for long
    w.set_px(crack, y, stone[0]), crack += int(3 * PIX::noise(cx, y, 6)) - 1;
  // The hollow of the hood and the slit of the helm must be there before the eyes, which would
  // otherwise be covered.
  if (who == 0) w.oval({cx, head + 1.}, {3.5, 4}, stone[0]);
  if (who == 1) w.rect(cx - 4, head, 9, 2, stone[0]);
  for (int side : {-2, 2}) w.set_px(cx + side, head + (who == 2 ? -1 : 1), w.lamp);
  w.panel(x + 2, base, wide - 4, 13, shades(stone[2], .8));
  // Dividing by 3 gives neighbouring pixels the same noise, so it grows in patches and not as
  // single dots.
  for (int at = x + 2; at < x + wide - 2; at++) // lichen
    if (PIX::noise(at / 3, high, 7) > .5) w.set_px(at, base, mix(stone[3], "#a8c890", .4));
  w.runes(x + 7, base + 4, wide - 14, 5, stone[0]);
}

// cloth_of, skull and sleeper are helpers and have no row here. A wall piece takes the wall, a
// left edge and a width, and finds floor and ceiling in the wall itself.
const Rows<WallPiece> here{{"loculi", 90, 160, loculi, 20, 115}, {"skulls", 60, 90, skulls, 60, 131},
  {"niche", 34, 44, niche, 42, 103}, {"rib", 70, 110, great_rib, 25, 143},
  {"statue", 38, 50, statue, 22, 131, false, true}};
} // namespace
