// Fells under much rain, and woods that turn before the first frost.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Each later call paints over the earlier ones: crests and land lay down the rock, the falls run
// over it, and the mist veils their feet.
struct Fells : Scenery {
  void build() override {
    Ramp stream = colors("stream");
    // A size under .8 counts as far: five peaks instead of three, falls 3 wide instead of 4, and
    // mist of 60 instead of 44.
    bool far = num("size", 1) < .8;
    Tops tops = skyline(h - 60, {{2, h * .24}, {5, h * .18}, {13, 8}}, true);
    for (int i = 0; i < (far ? 5 : 3); i++) {
      // Each peak is thrown into its own fifth of the width, between a tenth and nine tenths of
      // the way across it, so no two have the same centre.
      double high = real(.55, .95) * h;
      peak(tops, int((i + real(.1, .9)) * w / 5), high, high * 1.1, 3);
    }
    crests(tops);
    land(tops, pal, {});
    patches(tops, colors("alder"), .28, 30);
    march(30, 120, [&] { // it comes down wherever it can
      double at = x;
      int y = tops[size_t(mod(x, w))] + dice(8, 30);
      for (; y < h - 16; y++) {
        // In a drop the water keeps its column and falls straight, wider and flickering between
        // tones 2 and 3 on even and odd rows; elsewhere it slides sideways, right where the noise
        // is above .42 and left where it is below.
        bool drop = snoise(x, y / 16., seed + 2) > .45;
        at += drop ? 0 : 1.6 * (along(at, 8, y / 5., seed + 3) - .42);
        rect(int(at), y, drop ? (far ? 3 : 4) : 2, 1, stream[drop ? size_t(2 + (y & 1)) : 2]);
      }
      // Uses what the loop left behind: y has come to h - 16 and at to the column where the water
      // ended, so the spray sits at the foot of this very fall.
      halo({at, y}, 13, stream[3], .35);
      return 10;
    });
    mist(far ? 60 : 44, color("mist"));
  }
};

struct Alders : Scenery { // with their feet in the river
  void build() override {
    Ramp bark = colors("bark"), stream = colors("stream");
    Tops tops = skyline(h - 46, {{3, 8}, {8, 4}});
    // The hazy row has to come first. The second has no haze, stands 6 rows lower and up to 14
    // taller, and paints over it.
    for (int row = 0; row < 2; row++) {
      Ramp leaf = in_haze(pal, color("mist"), .3 - .3 * row);
      march(6, 62, [&] {
        int foot = tops[size_t(mod(x, w))] + 4 + 6 * row;
        double high = real(70, 128) + 14 * row, lean = real(-7, 7);
        // One root, three stems: with no lean the feet are at x, x + 5 and x + 10, and the tops at
        // x - 7, x + 5 and x + 17.
        for (int i = 0; i < 3; i++)
          limb({{x + 5. * i, foot}, {x + 5 * i + lean + (i - 1) * 7., foot - high * .8}}, {2.4, 1.2},
            tone(bark, .5, .2, .1, SEAM));
        // The shortest tree is 70 high and gets 6 crowns, the tallest 142 and gets 12. So n - 1
        // below is never zero, and up runs evenly from 0 to 1.
        for (int n = int(high / 11), i = 0; i < n; i++) { // so many that no part of a tall one hangs in the air
          double up = double(i) / (n - 1), wide = 1.15 - .55 * up;
          crown({x + 5 + lean + real(-13, 13) * wide, foot - high * mix(.4, 1, up)},
            {real(13, 20) * wide, real(10, 15) * wide}, leaf, -.06);
        }
        return 24;
      });
    }
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        // bank is the depth below the skyline. The first six rows are earth, darkening from .5 to
        // .2; from there on it is the river, lit by noise that is slanted by 24 columns for each
        // row.
        double bank = y - tops[size_t(x)], run = along(x - 24. * y, 24, y / 2.2, seed);
        set_px(x, y,
          bank < 6 ? pick(pal, .5 - .06 * bank, x, y, SEAM) : pick(stream, .2 + .6 * run - .006 * bank, x, y, SEAM));
      }
  }
};

struct FernBank : Scenery {
  void build() override {
    Tops tops = skyline(h - 60, {{2, 20}, {7, 9}});
    // The boulders go in before the ground does. Each is centred 5 rows under the skyline, so its
    // lower half is where the ground is painted afterwards.
    march(50, 200, [&] {
      double r = real(12, 30);
      int y = tops[size_t(mod(int(x + r), w))] + 5;
      boulder({x + r, y}, r, colors("bark"));
      blob({x + r * .9, y - r * .62}, {r * .74, r * .24}, pal, .06); // moss
      return int(2 * r);
    });
    ground(tops, pal);
    march(7, 40, [&] { // each frond bends under its own drop of water
      int foot = tops[size_t(mod(x, w))] + dice(1, 20);
      double size = real(11, 27);
      for (int i = -3; i <= 3; i++) {
        double a = i * .34;
        for (int k = 0; k < size; k++) {
          double t = k / size;
          // k steps along the frond. Towards the tip the reach grows to 1.4 times and the rise
          // shrinks to .65 times, which is what makes it bow over.
          Vec2 at{x + std::sin(a) * k * (1 + .4 * t), foot - std::cos(a) * k * (1 - .35 * t * t)};
          dot(at, pal[size_t(t > .7 ? 4 : 3 - (i > 1))]);
          if (k % 3 == 1)
            for (int side : {-1, 1})
              dot(at + Vec2{std::cos(a) * side * 2 * (1 - t) + side, 1}, pal[size_t(i > 0 ? 2 : 3)]);
        }
      }
      return 8;
    });
  }
};

// Autumn.
struct AutumnFells : Scenery {
  void build() override {
    Ramp leaf = colors("leaves");
    Tops tops = skyline(h - 60, {{2, 44}, {5, 20}, {13, 5}});
    crests(tops);
    land(tops, pal, {.smooth = true});
    patches(tops, leaf, .46, 30);
    // One hut, and somebody is in: on the highest crest, or the wood would hide it.
    int at = int(std::min_element(tops.begin(), tops.end()) - tops.begin()), foot = tops[size_t(at)] + 3;
    rect(at - 5, foot - 5, 11, 5, pal[0]);
    // Four roof rows, 13, 11, 9 and 7 wide, each one row up and one column further in. They end at
    // foot - 9, and the smoke starts at foot - 10.
    for (int i = 0; i < 4; i++) rect(at - 6 + i, foot - 6 - i, 13 - 2 * i, 1, pal[1]);
    dot({at + 2, foot - 3}, "#ffd080");
    // Smoke thins in two ways: the chance of a puff falls from .9 to about .31, and its opacity
    // from .6 to about .06, while the sway widens with k.
    for (int k = 0; k < 50; k++)
      if (chance(.9 - .012 * k))
        dot({at - 3 + .2 * k * std::sin(.12 * k), foot - 10. - k}, {.88, .88, .88, .6 - .011 * k});
    mist(44, color("mist"));
  }
};
struct WoodEdge : Scenery {
  void build() override {
    Ramp rock = colors("rock"), bark = colors("bark");
    Tops crag = skyline(h - 60, {{2, 10}});
    for (int i = 0; i < 2; i++) peak(crag, int((i + real(.2, .7)) * w / 2), h - 30, 130, 8);
    land(crag, in_haze(rock, color("mist"), .35), {.mist = color("mist"), .deep = 70});
    // at is thrown once for the whole flock, so all seven keep within 40 columns of it. The wing
    // tips are 2 rows above the body, since y counts downwards.
    for (int i = 0, at = dice(0, w - 1); i < 7; i++) { // they know when to leave
      int x = at + dice(-40, 40), y = dice(8, 46);
      for (int dx : {-2, -1, 0, 1, 2}) set_px(x + dx, y - abs(dx), "#1a1a1e");
    }
    Tops tops = skyline(h - 48, {{3, 12}, {8, 5}});
    for (int row = 0; row < 3; row++) {
      Ramp leaf = in_haze(pal, color("mist"), .34 - .17 * row);
      march(2, 34, [&] {
        int foot = tops[size_t(mod(x, w))] + 6 * row;
        double high = real(34, 74);
        limb({{x, foot}, {x + real(-3, 3), foot - high}}, {2.6, 1.4}, bark[1]);
        crown({x, foot - high}, {real(13, 25), real(12, 20)}, leaf, real(-.16, .1));
        return 15;
      });
    }
    ground(tops, colors("fell"));
    mist(16, color("mist"));
  }
};
struct GreatTrunks : Scenery {
  void build() override {
    Ramp leaf = colors("leaves");
    Tops tops = skyline(h - 62, {{3, 12}, {8, 5}});
    march(190, 420, [&] {
      double half = real(15, 27), lean = real(-14, 14);
      int foot = tops[size_t(mod(int(x + half), w))] + 14;
      // The ninth power keeps the trunk slim and flares it just at the roots: .7 of half at t = 0,
      // about .89 at t = .8, 1.52 at t = 1. The lean is full at the top and gone at the foot, and
      // the boughs start from that same leaning top.
      body(24, foot, pal, .34, [&](double t) {
        return Vec2{x + half + lean * (1 - t), half * (.7 + .12 * t + .7 * std::pow(t, 9))};
      });
      for (int i = 0; i < 6; i++) {
        Vec2 at{x + half + lean + real(-70, 70), real(20, 44)};
        limb({{x + half + lean, at.y + 34}, at}, {6, 2.5}, pal[1]);
        leaves(at, {real(24, 44), real(10, 18)}, leaf, -.18);
      }
      return int(2 * half);
    });
    ground(tops, pal);
    for (int i = 0; i < w * 2; i++) { // they have been falling for weeks
      // The power crowds the leaves near the skyline: a throw of .5 gives a depth of 16, not 25.
      // Deeper leaves take lower tones, and the clamp keeps the index within the six that are
      // used.
      int at = dice(0, w - 1), deep = int(50 * std::pow(rng.real(), 1.6));
      rect(at, tops[size_t(at)] - 1 + deep, 2, 1, leaf[size_t(clamp(4 - deep / 12 + dice(-1, 1), 0, 5))]);
    }
  }
};
const Rows<Art> here{{"fells_far", "rock alder stream", art<Fells>}, {"fells_mid", "rock alder stream", art<Fells>},
  {"alders_mid", "alder bark stream", art<Alders>}, {"banks_near", "alder bark", art<FernBank>},
  {"autumn_far", "fell leaves", art<AutumnFells>}, {"woodedge_mid", "leaves rock bark fell", art<WoodEdge>},
  {"trunks_near", "bark leaves", art<GreatTrunks>}};
} // namespace
