// What stands and hangs in the caves of far worlds, before their far wall: the word "hang" in a world's file.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Pictures repeat downward: a piece begins at any height, and what it is part of goes on for ever.
struct Deep : Scenery {
  Ramp gem; // what shines there
  void build() override;
};
struct CavePiece { // paints at x, and answers how wide it was
  const char *key;
  int least, most; // how far apart
  int (*paint)(Deep &d, int x);
};
// The word under "kind" picks a row of `pieces`, and march calls its paint for one place after
// another, with x where the piece begins. gem must be filled before that, since the pieces read
// it. A word without a row paints nothing.
void Deep::build() {
  gem = colors("gem");
  if (const CavePiece *p = row<CavePiece>(word("kind"))) march(p->least, p->most, [&] { return p->paint(*this, x); });
}

// Both sines make whole turns over the height, so the upper and lower ends agree where the picture
// repeats; a multiplier that is not whole would leave a step there. A half of 15 swings between 12
// and 18.
void shaft(Deep &d, double x, double half, const Ramp &ramp, double grain = .2) { // from above down to below
  double phase = d.real(0, TAU);
  d.body(0, d.h, ramp, grain, [&](double t) {
    return Vec2{x + 4 * std::sin(TAU * t + phase), half * (1 + .2 * std::sin(2 * TAU * t + phase))};
  });
}

int crystals(Deep &d, int x) {
  shaft(d, x + 30, 15, d.pal);
  for (int k = d.dice(2, 4); k > 0; k--) {
    Vec2 root{x + 30., d.real(0, d.h)};
    int n = d.dice(3, 6);
    double way = d.chance(.5) ? 0 : PI;
    for (int i = 0; i < n; i++) {
      // The fan opens round `way`, to the right or to the left: four crystals stand at -.63, -.21,
      // .21 and .63 before the jitter.
      double a = way + (i - (n - 1) / 2.) * .42 + d.real(-.1, .1), high = d.real(34, 92);
      d.crystal(root, root + polar(a, high), 4 + high * .07, d.gem);
    }
  }
  return 60;
}
int icicles(Deep &d, int x) { // under an arch of rock
  int wide = d.dice(90, 170), y = d.dice(0, d.h);
  // The lower edge of the arch: highest in the middle and, by the cube, 34 lower at either end; a
  // quarter of the way in, about 4 of that remain. The icicles start 4 above it and are painted
  // first, so that the rock covers their roots.
  auto under = [&](int i) { return y + 30 + int(34 * std::pow(abs(2. * i / wide - 1), 3) + 7 * snoise(i / 9., 1, x)); };
  for (int i = 5; i < wide; i += d.dice(7, 15)) {
    double high = d.real(24, 130), half = 2 + high * .045;
    d.body(under(i) - 4, under(i) + int(high), d.gem, .1, [&](double t) {
      return Vec2{x + i, half * std::pow(1 - t, .8) + .4};
    });
  }
  for (int i = 0; i < wide; i++)
    for (int k = y + int(9 * snoise(i / 13., 5, x)), top = k; k < under(i); k++)
      d.set_px(x + i, k,
        pick(d.pal, (k - top < 2 ? .95 : .62) - .01 * (k - top) + .2 * (noise(i / 4, k / 3, x) - .5), x + i, k, SEAM));
  shaft(d, x, 13, d.pal), shaft(d, x + wide, 11, d.pal);
  return wide;
}
int columns(Deep &d, int x) { // six-sided, as lava leaves them
  int n = d.dice(3, 8);
  for (int i = 0; i < n; i++) {
    // The column runs from `from + gap` to `from + h`, past the lower edge and in again at the
    // top, so the hole takes the gap rows that begin at `from`. With h = 576, from = 500 and gap =
    // 100 these are rows 500 to 575 and 0 to 23.
    int at = x + 13 * i, gap = d.chance(.6) ? d.dice(40, 190) : 0, from = d.dice(0, d.h);
    for (int k = gap; k < d.h; k++) {
      int y = from + k;
      d.rect(at, y, 4, 1, d.pal[3])
        .rect(at + 4, y, 5, 1, d.pal[2])
        .rect(at + 9, y, 3, 1, d.pal[1])
        .rect(at + 12, y, 1, 1, d.pal[0]);
      // Joints are 36 apart, which divides a height of 576, and sit 7 higher on each next column.
      if (mod(y + 7 * i, 36) == 0) d.rect(at, y, 13, 1, d.pal[0]);
    }
    if (gap) d.rect(at + 1, from + gap - 2, 11, 3, d.pal[3]), d.rect(at + 1, from, 11, 2, d.pal[0]);
  }
  return 13 * n;
}
int combs(Deep &d, int x) { // some cells are full
  double r = d.real(34, 62), stretch = d.real(1.3, 2.2);
  Vec2 o{x + r, d.real(0, d.h)};
  d.blob(o, {r + 6, r * stretch + 6}, d.pal);
  for (int j = -20; j <= 20; j++)
    for (int i = -8; i <= 8; i++) {
      // Odd rows shift by half a cell, as in a honeycomb. off is measured in radii of the oval, so
      // cells past .92 are left out and a rim stays. The noise below takes cell numbers, not
      // pixels, so that a cell is full or empty as a whole.
      Vec2 c = o + Vec2{i * 12. + (j & 1) * 6, j * 10.}, off = (c - o) / Vec2{r, r * stretch};
      if (off.length() > .92) continue;
      double full = noise(i, j, x);
      d.oval(c, {5, 4.6}, full > .72 ? d.gem[2 + (full > .9)] : mix(d.pal[0], "#000000", .3));
      if (full > .72) d.rect(int(c.x) - 2, int(c.y) - 3, 3, 1, d.gem[3]);
    }
  return int(2 * r);
}
int gears(Deep &d, int x) { // the cave is part of the works
  int cx = x + 50;
  d.body(cx, 0, d.h, 5, 5, d.pal, .02);
  for (int k = d.dice(2, 3); k > 0; k--) {
    Vec2 o{cx + d.real(-6, 6), d.real(0, d.h)};
    double r = d.real(24, 50);
    int teeth = int(r / 2.6);
    for (int y = -int(r) - 6; y <= r + 6; y++)
      for (int px = -int(r) - 6; px <= r + 6; px++) {
        double far = std::hypot(px, y), a = std::atan2(y, px);
        // Teeth are where the cosine is above 0; as their number is whole, the jump of atan2
        // between PI and -PI doesn't show. The sine is 0 at four angles, hence four spokes, and 4
        // / far keeps them about 4 pixels thick from hub to rim. k turns them a little differently
        // on each wheel.
        bool rim = far < r + (std::cos(a * teeth) > 0 ? 5 : 0) && far > r - 7,
             spoke = far < r && abs(std::sin(2 * a + k)) < 4 / max(far, 4.);
        if (rim || spoke || far < 7)
          d.set_px(int(o.x) + px, int(o.y) + y, pick(d.gem, .46 - .3 * (px + y) / r, px, y, SEAM));
      }
    d.disc(int(o.x), int(o.y), 3, d.pal[0]);
  }
  return 100;
}
int webs(Deep &d, int x) { // between two stems; somebody keeps them in order
  int wide = d.dice(90, 150);
  shaft(d, x, 8, d.pal), shaft(d, x + wide, 7, d.pal);
  for (int k = 0; k < 2; k++) {
    Vec2 o{x + wide * d.real(.35, .65), d.real(0, d.h)};
    for (int i = 0; i < 12; i++) {
      Vec2 out = polar(TAU * i / 12, 1), next = polar(TAU * (i + 1) / 12, 1);
      d.stroke(o, o + out * (wide * .48), fade(d.gem[2], .7));
      for (int ring = 1; ring < 6; ring++)
        d.stroke(o + out * (wide * .08 * ring), o + next * (wide * .08 * ring), fade(d.gem[2], .5), 1, -3);
    }
    for (int i = 0; i < 3; i++) {
      // y grows downward, so an angle of 0 to PI hangs the bundles below the middle of the web.
      Vec2 hung = o + polar(d.real(0, PI), wide * .3);
      d.blob(hung + Vec2{0, 12}, {5, 10}, d.gem, -.2), d.stroke(hung, hung + Vec2{0, 4}, d.gem[2]);
    }
  }
  return wide;
}
int wax(Deep &d, int x) { // candles on shelves of what has run down them
  for (int i = 0; i < 3; i++) {
    double cx = x + 16 + 26 * i, half = d.real(8, 13), high = d.real(130, 330);
    int top = d.dice(0, d.h);
    d.body(top, top + int(high), d.pal, .04, [&](double t) { return Vec2{cx, half * (1 + .24 * t)}; });
    for (int k = 0; k < 6; k++) d.body(cx + d.real(-1, 1) * half, top + 3, top + d.dice(16, 80), 2.4, 3, d.pal, .02);
    int foot = top + int(high);
    double wide = 2.1 * half;
    // Drips come before the shelf, which then hides where they begin.
    for (int k = -3; k <= 3; k++) d.body(cx + k * wide / 3.6, foot, foot + d.dice(10, 56), 3.6, .8, d.pal, .02);
    d.body(cx, foot - 2, foot + 5, wide, .8 * wide, d.pal, .04);
    d.oval({cx, top + 1.}, {half, 3}, d.pal[3]), d.rect(int(cx), top - 5, 1, 6, d.pal[0]);
    d.halo({cx, top - 9.}, 40, "#e08838", .5);
    d.oval({cx, top - 10.}, {3, 6}, Color("#d08030")), d.oval({cx, top - 9.}, {1.6, 3.4}, Color("#f0c878"));
  }
  return 80;
}
int bones(Deep &d, int x) { // a cage of ribs one walks through
  double wide = d.real(90, 150);
  // 576 / 48 makes 12 pairs, so after a random start the last runs past the edge and meets the
  // first at the same distance. The vertebrae come later and cover the roots of the ribs.
  for (int y = d.dice(0, 40), i = 0; i < d.h / 48; i++, y += 48)
    for (int side : {-1, 1}) {
      Vec2 o{x + wide / 2, double(y)};
      d.limb({o, o + Vec2{side * wide * .34, -16.}, o + Vec2{side * wide * .5, 16.}, o + Vec2{side * wide * .4, 44.}},
        {11, 10, 8, 3}, tone(d.pal, .66, .2, .35, SEAM));
    }
  for (int y = 0; y < d.h; y += 24) d.blob({x + wide / 2, y + 12}, {10, 9}, d.pal);
  return int(wide);
}
int hoodoos(Deep &d, int x) { // worn to waists, bed by bed
  double half = d.real(18, 34);
  int s = d.dice(0, 999);
  d.body(0, d.h, d.pal, .12, [&](double t) {
    // Column 0 is asked for at each row, so a bed goes straight across. A bed of .2 leaves 54% of
    // half, one of .8 gives 111%.
    double bed = d.cloud(0, int(t * d.h), 1, 12, s);
    return Vec2{x + half, half * (.35 + .95 * bed)};
  });
  return int(2 * half);
}
int falls(Deep &d, int x) { // water from somewhere above
  int wide = d.dice(14, 46);
  for (int y = 0; y < d.h; y++)
    for (int i = -3; i < wide + 3; i++) {
      // The noise has far more cells across than down, which draws it out into upright streaks.
      // Three columns on either side of the stream take just its strongest parts, faintly, as
      // spray.
      double n = .6 * d.cloud(x + i, y, d.w / 3, 7, 11) + .4 * d.cloud(x + i, y, d.w / 2, 3, 12);
      bool edge = i < 0 || i >= wide;
      if (n > (edge ? .62 : .3)) d.set_px(x + i, y, fade(d.gem[size_t(n > .7 ? 3 : n > .5 ? 2 : 1)], edge ? .35 : .8));
    }
  for (int side : {-1, 1}) shaft(d, x + (side < 0 ? -9 : wide + 9), d.real(8, 16), d.pal);
  return wide + 20;
}
int teeth(Deep &d, int x) { // they still fit together
  int wide = d.dice(34, 52), y = d.dice(0, d.h), gap = d.dice(24, 110);
  // The two halves end at y + h / 2 and y - h / 2, the same row once the picture repeats, so the
  // roots grow together there and the tips face each other over the gap.
  for (int up : {0, 1})
    d.body(y + (up ? -d.h / 2 : gap), y + (up ? 0 : d.h / 2), d.pal, .06, [&](double t) {
      double to = up ? 1 - t : t; // from the tip to the root
      return Vec2{x + wide / 2., wide / 2. * std::pow(min(1, to * 3 + .04), .6)};
    });
  return wide;
}
int folds(Deep &d, int x) { // one has the feeling of having been thought of
  double half = d.real(26, 44);
  d.body(0, d.h, d.pal, 0, [&](double t) { return Vec2{x + half, half * (.8 + .2 * std::sin(3 * TAU * t))}; });
  for (int y = 0; y < d.h; y++)
    for (int i = 2; i < 2 * half - 2; i++) {
      // Lines follow the places where n * 5 is halfway between whole numbers, like contours on a
      // map, darkest within .05 of it. filled() keeps them on the body.
      double n = d.cloud(x + i, y, d.w / 26, d.h / 22, 5), line = abs(mod(n * 5, 1.) - .5);
      if (line < .1 && d.filled(x + i, y)) d.set_px(x + i, y, d.pal[line < .05 ? 0 : 1]);
    }
  return int(2 * half);
}
int veins(Deep &d, int x) {
  for (int k = 0; k < 3; k++) {
    double half = k ? d.real(3, 6) : d.real(9, 15), phase = d.real(0, TAU), sway = k ? 22 : 8;
    d.body(0, d.h, k ? d.pal : d.gem, .06, [&](double t) {
      return Vec2{
        x + 30 + sway * std::sin(TAU * t + phase) + 5 * std::sin(3 * TAU * t), half * (1 + .2 * std::sin(4 * TAU * t))};
    });
  }
  return 60;
}
int buttresses(Deep &d, int x) { // of stones that no crane of ours would lift
  int wide = d.dice(40, 60);
  // Odd courses start a quarter of the width to the left and are cut at both sides: at 40 pixels
  // the stones are 20 and 20, then 10, 20 and 10. A height of 576 holds 12 courses, an even
  // number, so the bond goes on across the edge.
  for (int y = 0, row = 0; y < d.h; y += 48, row++)
    for (int i = row % 2 ? -wide / 4 : 0; i < wide; i += wide / 2) {
      int from = max(i, 0), to = min(i + wide / 2, wide);
      d.rect(x + from, y, to - from, 48, d.pal[2])
        .rect(x + from, y, to - from, 2, d.pal[3])
        .rect(x + from, y + 45, to - from, 3, d.pal[0]);
      d.rect(x + to - 3, y, 3, 48, d.pal[0]).rect(x + from, y, 1, 48, d.pal[3]);
    }
  return wide;
}
int chains(Deep &d, int x) { // what hung on them was needed elsewhere
  for (int i = 0, n = d.dice(1, 3); i < n; i++) {
    int cx = x + 12 + 30 * i, end = d.h; // links of 32 pixels, so that they go on
    // Links step by 18, which makes 32 in a height of 576: an even number, so open links and links
    // seen from the side take turns across the edge as well.
    for (int y = 0, k = 0; y < end; y += 18, k++)
      if (k % 2)
        d.rect(cx - 2, y - 3, 5, 24, d.pal[2]).rect(cx - 2, y - 3, 1, 24, d.pal[3]);
      else
        for (int a = 0; a < 40; a++) {
          Vec2 p{cx + 8 * std::cos(TAU * a / 40), y + 9 + 13 * std::sin(TAU * a / 40)};
          d.rect(int(p.x), int(p.y), 4, 4, d.pal[p.x < cx ? 3 : 1]);
        }
  }
  return 60;
}
int caps(Deep &d, int x) { // they give the only light
  for (int i = 0, n = d.dice(2, 4); i < n; i++) {
    double cx = x + 26 + 30 * i, sway = d.real(3, 8), half = d.real(16, 34);
    int top = d.dice(0, d.h);
    // The sine makes one whole turn, which brings the foot back under the hat; the hat must
    // therefore be painted after the stem.
    d.body(top, top + d.h, d.pal, .08, [&](double t) { // its own hat hides the foot
      return Vec2{cx + sway * std::sin(TAU * t + i), 3 + 5 * t * t};
    });
    d.oval({cx, top + 4.}, {half, half * .62}, tone(d.gem, .5, .3, .3, SEAM), -1, .1);
    for (int k = -int(half) + 3; k < half - 2; k += 4) d.rect(int(cx) + k, top + 5, 1, 5, d.gem[3]);
    d.halo({cx, top + 10.}, half * 1.3, d.gem[3], .25);
  }
  return 110;
}
int hairs(Deep &d, int x) {
  for (int i = 0, n = d.dice(6, 14); i < n; i++) {
    double phase = d.real(0, TAU), from = x + i * 5;
    d.body(0, d.h, d.pal, .1, [&](double t) {
      return Vec2{from + 12 * std::sin(TAU * t + phase), 1.4 + .5 * (i % 3)};
    });
  }
  return 60;
}

const Rows<CavePiece> pieces{{"crystals", 60, 260, crystals}, {"icicles", 20, 150, icicles},
  {"columns", 50, 240, columns}, {"combs", 60, 230, combs}, {"gears", 70, 260, gears}, {"webs", 60, 240, webs},
  {"wax", 60, 240, wax}, {"bones", 90, 300, bones}, {"hoodoos", 70, 260, hoodoos}, {"falls", 170, 420, falls},
  {"teeth", 14, 130, teeth}, {"folds", 90, 260, folds}, {"veins", 90, 290, veins}, {"buttresses", 140, 320, buttresses},
  {"chains", 90, 320, chains}, {"caps", 60, 230, caps}, {"hairs", 50, 200, hairs}};
const Rows<Art> here{{"cave_pieces", "pal", art<Deep>}};
} // namespace
