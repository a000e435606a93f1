// Ossuary: a world of the dead, each with a name.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Back to front: sky, spires, giant bones, shelves, tusks. The gen of the last four finds its
// painter in art_here below, and the keys are what that painter asks for with color() or colors(),
// so a key renamed here must be renamed there too.
Layers ossuary(const Outlook &o) {
  // The brightness of the lower sky rises with v but stops at .58: v = .1 gives .38, while v = .2
  // would give .6 and is held.
  Color low = o.tone("#a050c8", .5, min(2.2 * o.v + .16, .58)), mist = mix(low, o.sky, .4);
  // The giant bones scroll at .2, between FAR's .14 and MID's .3, so they take the mean of both
  // depths.
  double between = (o.bright(AT_FAR) + o.bright(AT_MID)) / 2;
  return {
    o.sky_layer(low, {{"stars", 160}, {"nebula", Color("#b050c0")}, {"clouds", 0}}),
    {.gen = "spires",
      .w = 1152,
      .h = 230,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#8a7a9a", AT_FAR, .35, .6, .6)}, {"mist", mist}}},
    {.gen = "giant_bones",
      .w = 1792,
      .h = 300,
      .scroll = {.2, .26},
      .lift = -4,
      .keys = {{"pal", shades(o.tone("#b0a0b0", .5, between + .08, .45), .7)},
        {"ground", shades(o.tone("#5a4a6a", .5, between, .6), .6)}, {"mist", mist}, {"lamp", Color("#d0b0ff")}},
      .fill = false},
    {.gen = "shelves",
      .w = 1280,
      .h = 220,
      .scroll = MID,
      .lift = -48,
      .keys = {{"pal", o.dye("#6a5a78", AT_MID, .45, .6, .8)},
        {"bone", shades(o.tone("#c8b8b8", .5, o.bright(AT_MID) + .12, .35), .7)}, {"lamp", Color("#c8a0ff")},
        {"mist", mix(low, o.sky, .6)}}},
    {.gen = "tusks",
      .w = 1280,
      .h = 210,
      .scroll = NEAR,
      .lift = -56,
      .keys = {{"pal", o.dye("#5a4a5a", AT_NEAR, .5, .6, .9)}}},
  };
}

struct Spires : Scenery {
  void build() override {
    Ramp back = shades(mix(pal[2], color("mist"), .45), .5);
    // The hazy row goes first, so that the nearer one is painted over it. The loop holds
    // addresses, not copies, because `ramp == &back` tells the passes apart: back spires rise to
    // 200, front ones to 140.
    for (const Ramp *ramp : {&back, &pal}) {
      march(16, 110, [&] {
        int high = dice(50, ramp == &back ? 200 : 140);
        double half = high / 15. + 2, lean = real(-14, 14), phase = real(0, TAU);
        // t runs from 0 at the tip to 1 at the foot. The lean fades with (1 - t) squared, so the
        // foot stays at x while the tip is up to 14 pixels off.
        body(h - high, h, *ramp, .1, [&](double t) {
          return Vec2{x + lean * (1 - t) * (1 - t), half * std::pow(t, .8) + .8 * std::sin(t * high * .25 + phase)};
        });
        return int(half);
      });
      land(skyline(h - 24, {{4, 12}, {9, 6}}), *ramp);
    }
    mist(56, color("mist"));
  }
};

// Something lay down here to die, and was too large to be buried.
struct GiantBones : Scenery {
  void bone(const std::vector<Vec2> &points, const std::vector<double> &widths, double shade = .5) {
    limb(points, widths, tone(pal, shade, .34, .3, SEAM));
  }
  void build() override {
    int x0 = w / 5, foot = h - 22;
    for (int i = 0; i < 11; i++) { // the spine, and a rib on this side and one behind it
      // The back is highest in the middle: size is .37 at the first vertebra, about 1 at the sixth
      // and .25 at the last, some 105, 166 and 94 pixels above foot.
      double t = i / 10., size = std::sin(PI * (.12 + .8 * t));
      Vec2 back{x0 + 130 + i * 44, foot - 70 - 96 * size};
      // The far rib goes first, so that the near one covers it; it bulges the other way at half
      // the strength.
      for (int far : {1, 0}) {
        std::vector<Vec2> rib;
        for (int k = 0; k <= 8; k++) {
          double a = k / 8.;
          rib.push_back({back.x + (far ? 14 : -8) - 34 * std::sin(PI * a) * size * (far ? -.5 : 1) + 18 * a,
            mix(back.y, foot + 6, a)});
        }
        bone(rib, {9, 8, 7, 6, 6, 5, 5, 4, 3}, far ? .26 : .56);
      }
      bone({back - Vec2{18, 0}, back + Vec2{18, -2}}, {17, 17}, .5);
      bone({back, back + Vec2{-10, -24 - 10 * size}}, {9, 3}, .6);
    }
    skull({x0 + 40, foot - 76});
    for (int i = 0; i < 6; i++)
      bone({{x0 + 640 + i * 40, foot - 40 + i * 5}, {x0 + 668 + i * 40, foot - 36 + i * 5}}, {15. - i * 2, 13. - i * 2},
        .5);
    Ramp ground = colors("ground");
    for (int i = 0; i < 12; i++) { // those who keep watch have lamps
      int at = dice(0, w - 1);
      rect(at, foot - 14, 1, 14, ground[0]), rect(at - 1, foot - 17, 3, 4, color("lamp"));
      halo({at, foot - 15}, 16, color("lamp"), .4);
    }
    land(skyline(h - 18, {{4, 9}, {11, 5}, {27, 2}}), ground);
    mist(48, color("mist"));
  }
  void skull(Vec2 at) {
    bone({at + Vec2{-62, 44}, at + Vec2{-10, 58}, at + Vec2{38, 34}}, {10, 15, 18}, .42); // the jaw
    bone({at + Vec2{30, -8}, at + Vec2{-20, 2}, at + Vec2{-74, 24}}, {78, 58, 24}, .58);
    oval(at + Vec2{-8, 2}, {15, 12}, pal[0]), oval(at + Vec2{-10, 4}, {11, 8}, mix(pal[0], "#000000", .5));
    oval(at + Vec2{-62, 18}, {6, 4}, pal[0]);
    stroke(at + Vec2{28, 10}, at + Vec2{12, 30}, pal[1], 2);
    // Nine teeth, 9 pixels apart, climb a pixel at a time with the jaw; k % 3 makes them 16, 13
    // and 10 long in turn.
    for (int k = 0; k < 9; k++)
      poly({at + Vec2{-74 + k * 9, 30 - k}, at + Vec2{-67 + k * 9, 30 - k}, at + Vec2{-71 + k * 9, 46 - k - k % 3 * 3}},
        pal[3]);
    for (int side : {0, 1})
      bone({at + Vec2{34 + 8 * side, -38}, at + Vec2{58 + 12 * side, -74}, at + Vec2{34 + 14 * side, -106}},
        {16, 10, 2}, .6 - .25 * side);
  }
};

// Terraces cut for the dead, with a light for whoever is visited.
struct Shelves : Scenery {
  void build() override {
    Ramp bone = colors("bone");
    Color lamp = color("lamp");
    int foot = h - 40;
    march(-4, 60, [&] {
      int wide = dice(110, 230), steps = dice(2, 4);
      for (int i = 0; i < steps; i++) {
        // Steps are built from the top down, each wider one covering the lower part of the one
        // before. Of three, the first starts 102 above foot and is 48 narrower than the last. At
        // the least width of 110 with four steps, the top one keeps 38 pixels, room for one niche.
        int top = foot - 34 * (steps - i), from = x + 12 * (steps - 1 - i), long_ = wide - 24 * (steps - 1 - i);
        slab(from, top, long_, foot - top, pal);
        for (int at = from + 6; at < from + long_ - 16; at += 18) {
          rect(at, top + 8, 13, 18, pal[0]);
          if (chance(.65)) { // somebody
            blob({at + 6, top + 22}, {5, 4}, bone);
            rect(at + 4, top + 21, 2, 2, pal[0]).rect(at + 8, top + 21, 2, 2, pal[0]);
          } else if (chance(.4)) {
            // goes_dark gets the lamp's own rectangle and the niche's colour, so the two must be
            // moved together.
            rect(at + 5, top + 18, 3, 6, lamp), goes_dark(at + 5, top + 18, 3, 6, pal[0]);
            halo({at + 6, top + 18}, 15, lamp, .35);
          }
        }
        rect(from - 2, top, long_ + 4, 3, pal[3]);
      }
      return wide;
    });
    land(skyline(foot + 4, {{5, 8}, {12, 4}}), pal);
    mist(50, color("mist"));
  }
};

struct Tusks : Scenery {
  void build() override {
    int foot = h - 50;
    march(60, 250, [&] {
      int side = chance(.5) ? 1 : -1, high = dice(70, 140);
      // The dice are thrown again at each check: the first tusk always passes, a second when they
      // show 2, a third never.
      for (int k = 0; k < dice(1, 2); k++) {
        double size = k ? .6 : 1;
        std::vector<Vec2> curve;
        // Toward the tip sin(t * 1.9) is past its peak, so the tusk curls back a little, while
        // sin(t * 1.5) nearly reaches 1 and brings it to its full height. The root starts 10
        // pixels under foot, where the land is painted afterwards.
        for (int i = 0; i <= 10; i++) {
          double t = i / 10.;
          curve.push_back(
            {x + k * 26 + side * 46 * size * std::sin(t * 1.9), foot + 10 - high * size * std::sin(t * 1.5)});
        }
        limb(curve, {26 * size, 24 * size, 22 * size, 20 * size, 17 * size, 14 * size, 11 * size, 8 * size, 5, 3, 1},
          tone(pal, .5, .4, .2, SEAM));
      }
      return 40;
    });
    land(skyline(foot, {{4, 10}, {9, 6}, {23, 3}}), pal);
  }
};

const Rows<Art> art_here{{"spires", "pal", art<Spires>}, {"giant_bones", "pal", art<GiantBones>},
  {"shelves", "pal", art<Shelves>}, {"tusks", "pal", art<Tusks>}};
const Rows<Recipe> here{{"ossuary", ossuary}};
} // namespace
