// A world above its clouds, and one of iron under a green sky.
#include "game/side/backdrop/scenery.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Four banks of cloud are laid from the back to the front, each one lower and with less haze: they
// start at .5, .63, .76 and .89 of the height.
struct CloudSea : Scenery {
  void build() override {
    double size = num("size", 1);
    for (int row = 0; row < 4; row++) {
      Ramp here = in_haze({pal[0], pal[1], pal[2], pal[3], pal[4]}, color("mist"), .26 - .08 * row);
      double line = h * (.5 + .13 * row);
      march(0, int(26 * size), [&] {
        // A slow wave lifts whole groups of billows together: where along gives .5, up is .75 and
        // the lift is 12 pixels at size 1.
        double r = real(12, 34) * size * (.8 + .15 * row), up = .5 + .5 * along(x, 90., row, seed);
        blob({x, line + r * .5 - 16 * up * size}, {r * 1.25, r * .8}, here, .02);
        // The step is shorter than the billow, which is 2.5 r wide, so neighbours can overlap into
        // one bank.
        return int(r * .9);
      });
      for (int x = 0; x < w; x++)
        for (int y = int(line - 2 * size); y < h; y++) {
          // Down to 12 * size below the line whatever is already painted stays, so the billows
          // keep their round edges; further down the bank is laid over everything.
          if (y < line + 12 * size && filled(x, y)) continue; // no sky under small ones
          double lump = along(x, 26 * size, y / (9 * size), seed + row);
          set_px(x, y, pick(here, .46 + .36 * (lump - .5) - .05 * row, x, y, SEAM));
        }
    }
  }
};
struct Isles : Scenery { // nobody has seen what they hang from
  void build() override {
    Ramp grass = colors("grass");
    bool near = num("size", 1) >= 1;
    for (int i = 0; i < (near ? 4 : 7); i++) {
      double half = near ? real(46, 84) : real(22, 52), deep = half * real(.9, 1.5);
      // Each isle gets its own strip of the width, which keeps them spread out. Near ones stay in
      // the upper part, because their roots of rock hang deeper.
      Vec2 at{(i + real(.15, .85)) * w / (near ? 4 : 7), h * real(.2, near ? .36 : .6)};
      for (int dx = -int(half); dx <= half; dx++) {
        // The rim closes by itself: at u = 1 and with both noises at .5, top and low both come to
        // at.y + 8, while the middle is thickest.
        double u = dx / half, top = at.y + 4 * snoise((at.x + dx) / 15, i, seed) + 6 * u * u;
        double low = at.y + 8 + deep * std::pow(1 - abs(u), 1.15) * (.6 + .6 * snoise((at.x + dx) / 9, i + 9, seed));
        for (int y = int(top); y < low; y++) {
          // Near the rim the column can shrink to nothing, so the divisor is held at 1 or more.
          double t = (y - top) / max(low - top, 1);
          double face = snoise((at.x + dx) / 7, y / 24., seed + i);
          set_px(int(at.x) + dx, y,
            y - top < 3 + 5 * snoise((at.x + dx) / 4, 3, seed)
              ? pick(grass, .8 - .1 * (y - top), dx, y, SEAM)
              : pick(pal, .7 - .3 * u - .32 * t + .4 * (face - .5), dx, y, SEAM));
        }
        if (chance(.09)) // roots look for ground
          for (int k = 0, n = dice(4, int(deep * .4) + 5); k < n; k++)
            set_px(int(at.x + dx + 1.5 * std::sin(.3 * k)), int(low) + k, pal[1]);
      }
      // Broad isles carry more trees: half = 60 gives four, 22 gives one.
      for (int k = int(half / 15); k > 0; k--) {
        double out = real(-.7, .7);
        Vec2 foot = at + Vec2{out * half, 3};
        rect(int(foot.x), int(foot.y) - 9, 2, 11, pal[0]), crown(foot - Vec2{0, 13}, {real(8, 14), real(7, 10)}, grass);
      }
      Vec2 lip = at + Vec2{half * real(-.6, .6), 4}; // its spring falls into nothing
      for (int k = 0; k < deep * 1.6; k++) {
        double a = 1 - k / (deep * 1.6);
        // The fall is 3 pixels wide, and 5 from k = 40 on. It thins out by dropping pixels as a
        // goes to 0, not by fading the colour.
        for (int dx = -1 - k / 40; dx <= 1 + k / 40; dx++)
          if (a > dither(int(lip.x) + dx, int(lip.y) + k))
            set_px(int(lip.x) + dx, int(lip.y) + k, mix(color("mist"), "#ffffff", .6));
      }
    }
  }
};

struct IronRidge : Scenery { // combed by what turns under the ground
  void build() override {
    Tops tops = skyline(h - 74, {{2, 36}, {5, 20}, {13, 6}}, true);
    ground(tops, pal);
    // The grooves take 1.6 of every 7 pixels along a slant, bent by four whole waves across the
    // width. They are brightest in the first 26 rows under the ridge.
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++)
        if (mod(x + .6 * y + 9 * std::sin(TAU * 4 * x / w), 7.) < 1.6)
          set_px(x, y, pal[y - tops[size_t(x)] < 26 ? 4 : 3]);
    mist(46, color("mist"));
  }
};
struct Needles : Scenery {
  void build() override {
    Color light = color("light");
    double size = num("size", 1);
    Tops tops = skyline(h - 46, {{3, 14}, {8, 6}});
    march(int(30 * size), int(180 * size), [&] {
      int n = dice(5, 13);
      // Two whole waves fit the width, so the lean agrees on both sides of the seam.
      double lean = .24 * std::sin(TAU * 2 * x / w); // they all point to the pole
      for (int i = 0; i < n; i++) {
        // n is at least 5, so the division holds. Needles at the rim of a cluster reach about a
        // third of what the same roll gives in the middle.
        double out = 2. * i / (n - 1) - 1, high = real(.4, 1) * (h - 70) * (1 - .66 * abs(out)),
               at = x + out * 36 * size;
        // Needles near the edges stand outside the picture's width, so the lookup wraps. The extra
        // 9 sinks the foot, and land, painted later, covers it.
        int foot = tops[size_t(mod(int(at), w))] + 9;
        // t runs from 0 at the tip to 1 at the foot: the lean vanishes at the ground and the width
        // grows from .4 to 5.4 times size. The light below repeats the tip's formula and must
        // change with it.
        body(int(foot - high), foot, pal, .1, [&](double t) {
          return Vec2{at + (lean + out * .16) * high * (1 - t), (.4 + 5 * t) * size};
        });
        if (high > h * .5) dot({at + (lean + out * .16) * high, foot - high}, light);
      }
      return int(60 * size);
    });
    land(tops, colors("rock"), hazy(30));
  }
};
struct Filings : Scenery { // they stand up when one walks by
  void build() override {
    Tops tops = skyline(h - 60, {{2, 16}, {6, 8}});
    ground(tops, colors("rock"));
    for (int row = 0; row < 3; row++)
      for (int x = 0; x < w; x += 2) {
        // The power keeps most tufts short and lets a few stand up: a field of .5 gives about 8
        // pixels, 1 gives 32.
        double field = along(x, 46., row, seed), high = 30 * std::pow(field, 2.2) + 2,
               lean = 11 * (along(x, 80., row + 5, seed) - .5);
        int foot = tops[size_t(x)] + 14 * row + 3;
        for (int i = 0; i < high; i++)
          set_px(int(x + lean * i / high), foot - i, pal[size_t(i > high - 3 ? 5 : 2 + (x / 2 & 1))]);
      }
  }
};
// Classes are listed more than once and tell near from far by keys such as size. The first colour
// in an entry is the one they read as pal.
const Rows<Art> here{{"cloudsea_far", "cloud", art<CloudSea>}, {"cloudsea_mid", "cloud", art<CloudSea>},
  {"cloudsea_near", "cloud", art<CloudSea>}, {"isles_far", "rock grass", art<Isles>},
  {"isles_mid", "rock grass", art<Isles>}, {"ridges_far", "iron", art<IronRidge>},
  {"needles_far", "iron rock *light", art<Needles>}, {"needles_mid", "iron rock *light", art<Needles>},
  {"filings_near", "iron rock", art<Filings>}};
} // namespace
