// Worlds of fire: mountains that burn, and candles as tall as towers.
#include "game/side/backdrop/scenery.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Two passes. The first raises all cones and hollows their craters in the shared skyline; the
// second adds lava once the land is painted, or the rock would cover it.
struct Cones : Scenery {
  void build() override {
    Ramp lava = colors("lava");
    Tops tops = skyline(h - 66, {{4, 18}, {11, 10}, {23, 5}}, true);
    struct Cone {
      int x, high, rim, lip; // rim: the row at which its top is gone
    };
    std::vector<Cone> all;
    for (int i = 0; i < 6; i++) {
      // Cones 1 and 4 are the great ones and reach almost to the top of the picture; the other
      // four stay around a third to a half of it.
      Cone c{int((i + real(.2, .8)) * w / 6), i % 3 == 1 ? h - dice(34, 50) : dice(h / 3, h / 2 + 20), 0, 0};
      peak(tops, c.x, c.high, c.high * .9, 5);
      c.lip = c.high / 9;
      auto top = [&](int k) -> int & { return tops[size_t(mod(c.x + k, w))]; };
      // Rows count downwards, so max takes the lower of the two lips. The columns between are then
      // cut down to a bowl, 5 rows below the rim in the middle and 2 above it at the edges; a
      // column that is lower already stays as it is.
      c.rim = max(top(-c.lip), top(c.lip));
      for (int k = -c.lip; k <= c.lip; k++) { // a bowl
        double out = double(abs(k)) / c.lip;
        top(k) = max(top(k), c.rim + int(5 * (1 - out * out) - 2 * out));
      }
      if (i % 2) plume({c.x, c.rim}, c.high * .12, in_haze(pal, color("mist"), .35), .7);
      all.push_back(c);
    }
    land(tops, pal, {.mist = color("mist"), .deep = 46});
    for (auto [x, high, rim, lip] : all) {
      double at = x + lip * .6;
      for (int y = rim + 4; y < h - 40; y++) { // one flow down each flank
        at += .75 + 1.3 * (snoise(x, y / 9., seed) - .4);
        // cool is 0 at the summit's first height and nears 1 at the bottom of the picture. Halfway
        // down, 4.6 - 3.6 * .5 = 2.8 picks tone 2; the clamp stops the hot end at 4 and the cold
        // end at 1.
        double cool = double(y - h + high) / high;
        rect(int(at), y, high > h / 2 ? 3 : 2, 1, lava[size_t(clamp(4.6 - 3.6 * cool, 1, 4))]);
      }
      // The skyline is read again here because a later cone may have risen in front. A column now
      // more than 2 rows above this rim belongs to that one and gets no glow.
      for (int k = -lip * 4 / 5; k <= lip * 4 / 5; k++) // what stands in it, unless a greater one hides it
        if (int top = tops[size_t(mod(x + k, w))]; top >= rim - 2)
          rect(x + k, top + 1, 1, 2, lava[abs(k) < lip / 2 ? 4 : 3]);
      halo({x, rim}, high * .16, lava[3], .45);
    }
  }
};
struct LavaTerrace : Scenery { // cooled into columns, with what is still on its way
  void build() override {
    Ramp lava = colors("lava");
    Tops tops = skyline(h - 70, {{2, 24}, {5, 12}});
    // Whole-number division gives nine neighbouring columns the same lift, so the skyline breaks
    // into steps as wide as the basalt columns below.
    for (int x = 0; x < w; x++) tops[size_t(x)] -= int(9 * noise(x / 9, 2, seed));
    crests(tops);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        int in = x % 9, deep = y - tops[size_t(x)];
        // The noise shifts the joints of each column by its own amount, so that they don't line up
        // across the wall. Within one column they come every 22 rows.
        double joint = (y + 40 * noise(x / 9, 7, seed)) / 22;
        double shade = .6 - .07 * in - .003 * deep + .14 * (noise(x / 9, int(joint), seed) - .5);
        set_px(x, y, deep < 2 ? pal[4] : in == 8 || mod(joint, 1.) < .06 ? pal[0] : pick(pal, shade, x, y, SEAM));
      }
    for (int i = 0; i < 2; i++) { // threads, open here and there: a broad stream would look like one to fall into
      int base = h - 42 + 22 * i;
      for (int x = 0; x < w; x++) {
        // Every wave has a whole number of turns over the width, so the thread at the right edge
        // meets the one at the left. A fraction here would show as a break.
        double u = TAU * x / w, y = base + 9 * std::sin((2 + i) * u + i) + 4 * std::sin(7 * u),
               open = std::sin(8 * u + 3 * i) + .6 * std::sin(21 * u + i);
        // open decides all: below -.7 there is rock, up to -.3 a dull crust, above .4 the thread
        // is 3 thick, and above .8 it has a bright core.
        if (open < -.7) continue;
        rect(x, int(y), 1, open > .4 ? 3 : 2, lava[open < -.3 ? 1 : 2]);
        if (open > .8) set_px(x, int(y) + 1, lava[3]);
        if (x % 24 == 0) halo({x, y}, 12, lava[1], .3);
      }
    }
  }
};
struct Clinker : Scenery {
  void build() override {
    Ramp lava = colors("lava");
    Tops tops = skyline(h - 60, {{3, 18}, {9, 9}, {31, 5}}, true);
    // Squaring keeps most clinkers low and lets a few stand out: noise of .5 lifts three columns
    // by 2 rows, noise of .9 by 7.
    for (int x = 0; x < w; x++) tops[size_t(x)] -= int(9 * std::pow(noise(x / 3, 1, seed), 2));
    crests(tops);
    ground(tops, pal, .2);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)] + 6; y < h; y++) {
        // Cracks run where the noise passes through .5. The second term adds .03 in some
        // stretches, more than the .026 limit, and so closes every crack there.
        double crack = abs(along(x, 24., y / 14., seed + 4) - .5) + .03 * (along(x, 60., 0, seed) < .5);
        if (crack < .026) set_px(x, y, lava[crack < .008 ? 4 : crack < .016 ? 3 : 1]);
      }
  }
};

// Nobody knows who lights them.
struct Candles : Scenery {
  void build() override {
    Ramp flame = colors("flame");
    double size = num("size", 1);
    Tops tops = skyline(h - 52, {{3, 14}, {8, 6}});
    march(int(10 * size), int(90 * size), [&] {
      double half = real(8, 17) * size, high = real(.2, .86) * (h - 70), at = x + half;
      int foot = tops[size_t(mod(int(at), w))] + 8, top = foot - int(high);
      // The sixth power leaves the shaft almost even and spreads the wax at the foot, from .9 of
      // half to 1.2.
      body(top, foot, pal, .04, [&](double t) { return Vec2{at, half * (.9 + .3 * std::pow(t, 6))}; });
      oval({at, top}, {half * .92, 2.6 * size}, pal[5]), oval({at, top + 1}, {half * .6, 1.4 * size}, pal[3]);
      for (int i = 0; i < 6; i++) { // wax that ran, and how far it got
        double run = at + real(-1, .9) * half;
        // A run of wax covers from 6 to 50 hundredths of the candle and ends in a bead. The width
        // is at least 1, or small candles would have none.
        int from = top + 1, length = int(real(.06, .5) * high), wide = max(1, int(1.8 * size));
        rect(int(run), from, wide, length, pal[size_t(run < at ? 5 : 3)]),
          disc(int(run) + wide / 2, from + length, wide * .8, pal[4]);
      }
      if (chance(.75)) {
        Vec2 wick{at, top - 2 * size};
        rect(int(at), int(wick.y) - 1, max(1, int(size * .8)), int(3 * size) + 1, pal[0]);
        // Three ovals from the largest to the smallest, each painted over the last and reaching
        // less high, so the heart of the flame sits low. The halo is centred below the wick, to
        // fall on the wax.
        oval(wick - Vec2{0, 5 * size}, {2.4 * size, 5 * size}, flame[1]),
          oval(wick - Vec2{0, 4 * size}, {1.6 * size, 3.4 * size}, flame[2]);
        oval(wick - Vec2{0, 3 * size}, {.8 * size, 1.8 * size}, flame[3]);
        halo(wick + Vec2{0, 4 * size}, 22 * size, flame[2], .4);
      } else // just now it was lit
        for (int k = 0, n = int(real(18, 34) * size); k < n; k += 2)
          rect(int(at + 3 * size * std::sin(.16 * k / size) * k / n), top - 4 - k, max(1, int(size)), 1,
            fade(Color(pal[4]), .7 - .5 * k / n));
      return int(2 * half);
    });
    // Only the large candles stand on plain ground; smaller sizes are taken as further off and get
    // haze.
    if (size > 1.5)
      ground(tops, pal, .08);
    else
      land(tops, pal, hazy(30));
  }
};
const Rows<Art> here{{"cones_far", "rock *lava", art<Cones>}, {"braids_mid", "rock *lava", art<LavaTerrace>},
  {"clinker_near", "rock *lava", art<Clinker>}, {"candles_far", "wax *flame", art<Candles>},
  {"candles_mid", "wax *flame", art<Candles>}, {"candles_near", "wax *flame", art<Candles>}};
} // namespace
