// Coasts. Their horizon is level, as it is nowhere else.
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// A stack of rock in the water: steep, ledged, with birds' white and weed where the tide reaches.
void stack(Scenery &s, double x, int foot, double high, double half, const Ramp &rock, const Ramp &kelp, Color foam) {
  // A seed of its own gives each rock another outline, even when two stand side by side in one
  // group.
  int seed = s.dice(0, 9999);
  double lean = s.real(-.12, .12) * high;
  for (int y = int(foot - high); y < foot; y++) {
    // t is 0 at the top and 1 at the foot. A rock with half = 30 goes from about 15 to 31 on
    // either side before the noise, which adds up to 3.
    double t = (y - foot + high) / high,
           wide = half * (.5 + .34 * std::sqrt(t) + .2 * t * t) + 3 * snoise(y / 6., 0, seed) - 1;
    // The lean is gone at the foot, so the rock stands close to x while its head is shifted.
    double middle = x + lean * (1 - t) + 4 * (snoise(y / 17., 2, seed) - .5);
    for (int px = int(middle - wide); px <= middle + wide; px++) {
      double u = (px - middle) / wide, face = snoise((px + y * .2) / 7., y / 26., seed + 1),
             ledge = s.along(px, 40., y / 3.4, seed + 2);
      // Left faces are lighter. The ledge noise is stretched sideways, so its light and dark steps
      // read as layers in the rock.
      double shade = .56 - .3 * u + .36 * (face - .5) + (ledge > .74 ? .16 : ledge < .2 ? -.14 : 0);
      // The tide mark lies 9 to 14 rows above the foot and follows the face noise, so it isn't a
      // straight line.
      bool wet = y > foot - 9 - 5 * face;
      s.set_px(px, y, wet ? pick(kelp, shade, px, y, SEAM) : pick(rock, shade + (t < .04 ? .3 : 0), px, y, SEAM));
    }
  }
  // Foam reaches a quarter further out than half, and the noise tears holes in it.
  for (int dx = -int(half * 1.25); dx <= half * 1.25; dx++)
    if (noise(int(x) + dx, 5, seed) > .25) s.rect(int(x) + dx, foot - (s.chance(.3) ? 2 : 1), 1, 2, foam);
}

struct Sea : Scenery {
  void build() override {
    Ramp water = colors("sea");
    int line = h / 3;
    // The rocks are centred near the waterline; the sea is painted at the very end and covers
    // their lower halves.
    march(60, 330, [&] { // rocks on the horizon
      int half = dice(6, 24);
      blob({x + half, line + 1}, {half, half * real(.25, .7)}, pal);
      return 2 * half;
    });
    // The lantern is optional, and without its colour the whole lighthouse is left out.
    if (colors("lantern").size()) { // one light for all of them
      // Taking 8 off the horizon's height puts the top of the shaft at row 8 for any h, which
      // leaves room for the lamp and its roof.
      int at = w / 3, high = line - 8;
      blob({at, line + 2}, {26, 11}, pal);
      body(at, line - high, line - 6, 2.4, 4.6, pal, 0);
      for (int y = line - high + 9; y < line - 10; y += 10) rect(at - 4, y, 8, 4, mix(pal[1], "#a03028", .25));
      rect(at - 3, line - high - 4, 7, 4, color("lantern")), rect(at - 4, line - high - 6, 9, 2, pal[1]);
      blinks(at, line - high - 2, color("lantern"));
    }
    sea(line, water, color("foam"));
  }
};

struct Stacks : Scenery {
  void build() override {
    Ramp water = colors("sea"), kelp = colors("kelp");
    Color foam = color("foam");
    bool near = num("size", 1) >= 1;
    int line = h - (near ? 70 : 52);
    // Here the water comes first, because the stacks stand in front of the horizon and bring their
    // own foam.
    sea(line, water, foam);
    march(near ? 90 : 50, near ? 330 : 220, [&] {
      double half = near ? real(22, 46) : real(10, 28), high = near ? real(.3, .92) * line : real(.2, .8) * line;
      int foot = line + dice(4, near ? 34 : 18);
      // Two stacks and a lintel make the arch. The lintel starts at the middle of the first and
      // runs 2.2 half on, just past the middle of the second at 2.1.
      if (near && half > 36) { // the sea has found a way through
        stack(*this, x + half, foot, high, half * .62, pal, kelp, foam);
        stack(*this, x + half * 3.1, foot + 3, high * .86, half * .5, pal, kelp, foam);
        for (int k = 0; k < half * 2.2; k++) {
          // The cube keeps the span thin and thickens it sharply at both ends: with high = 100 it
          // is 13 pixels in the middle and 37 where it meets the rock, which rounds the opening.
          double t = k / (half * 2.2), up = high * (.8 + .05 * std::sin(PI * t)),
                 thick = high * (.13 + .24 * std::pow(abs(2 * t - 1), 3));
          for (int y = 0; y < thick; y++)
            set_px(int(x + half + k), int(foot - up + y),
              pick(pal, .62 - .5 * y / thick + .2 * (noise(k / 3, y / 2, seed) - .5), k, y, SEAM));
        }
        return int(4 * half);
      }
      stack(*this, x + half, foot, high, half, pal, kelp, foam);
      if (chance(.5)) stack(*this, x + half * 2.3, foot + 4, high * real(.2, .5), half * .5, pal, kelp, foam);
      return int(2.6 * half);
    });
    // A clear colour means no mist was asked for.
    if (color("mist").a > 0) mist(near ? 14 : 24, color("mist"));
  }
};

struct Shore : Scenery {
  void build() override {
    Ramp kelp = colors("kelp");
    // Boulders are set by these heights before the ground is painted, so the ground buries their
    // lower parts.
    Tops tops = skyline(h - 66, {{3, 22}, {8, 10}, {21, 4}});
    march(8, 90, [&] {
      double r = real(12, 40);
      boulder({x + r, tops[size_t(mod(int(x + r), w))] + r * .3}, r, pal);
      return int(1.6 * r);
    });
    ground(tops, pal);
    patches(tops, kelp, .42, 34);
    for (int x = 0; x < w; x++) // weed hangs where the tide left it
      if (along(x, 13., 1, seed) > .5)
        for (int i = 0, n = dice(3, 15); i < n; i++)
          set_px(x, tops[size_t(x)] + i - 2, pick(kelp, .7 - .6 * i / n, x, i, SEAM));
  }
};

struct Headlands : Scenery { // turf to the very edge
  void build() override {
    Ramp turf = colors("turf"), water = colors("sea");
    int line = h - 40;
    // Layers without a foam colour fall back on one from the water's own ramp.
    sea(line, water, color("foam", water[5]));
    for (int i = 0; i < 4; i++) {
      int from = int((i + real(0, .35)) * w / 4), wide = dice(130, 260), high = dice(36, h - 60);
      for (int k = 0; k < wide; k++) {
        // The land jumps up within the first 7 percent and slopes away from 55 percent on. At 200
        // wide that is a cliff over 14 pixels and a fall from 110 to the end.
        double t = double(k) / wide, edge = smoothstep(0, .07, t) * (1 - smoothstep(.55, 1, t));
        int top = line - int(high * edge * (.82 + .18 * std::sin(5 * t + i)));
        for (int y = top; y < line + 2; y++) {
          // Turf lies thickest near the cliff's edge, and past .62 the whole column is grass, so
          // bare rock shows on the steep side.
          bool grass = y < top + 4 + 9 * (1 - t) * along(k, 8., 3, seed + i) || t > .62;
          double shade = .66 - .4 * t + .3 * (snoise((k + y * .3) / 5., y / 19., seed + i) - .5);
          set_px(from + k, y, pick(grass ? turf : pal, y == top ? .9 : shade, k, y, SEAM));
        }
      }
    }
    mist(16, color("mist"));
  }
};

struct Clifftop : Scenery {
  void build() override {
    Ramp thrift = colors("thrift");
    Tops tops = skyline(h - 62, {{2, 20}, {7, 10}, {19, 4}});
    // These go in before the ground, so they look half sunk; the cushions further down come after
    // it and lie on top.
    march(90, 280, [&] {
      double r = real(9, 24);
      boulder({x + r, tops[size_t(mod(int(x + r), w))] + 3.}, r, colors("rock"));
      return int(2 * r);
    });
    ground(tops, pal);
    tufts(tops, pal, .5, 3, 9);
    march(20, 110, [&] { // cushions in flower
      int half = dice(7, 17), y = tops[size_t(mod(x + half, w))] + dice(0, 22);
      blob({x + half, y}, {half, half * .5}, pal, .05);
      for (int i = 0; i < half * 2; i++) {
        Vec2 at{x + half + real(-1, 1) * half, y - half * real(.1, .6)};
        // Flowers keep to the upper side of the cushion. The second dot rolls from a range one
        // step lower, which often gives the blossom a shaded side.
        dot(at, thrift[size_t(dice(1, 3))]), dot(at + Vec2{1, 0}, thrift[size_t(dice(0, 2))]);
      }
      return 2 * half;
    });
  }
};

struct SeaWall : Scenery { // flats that shine, and a wall that keeps them out
  void build() override {
    Ramp water = colors("stream"), wall = colors("wall");
    int line = h - 104;
    for (int x = 0; x < w; x++) {
      // The wall goes down to the line itself, and the flats, starting there, paint over its last
      // row.
      rect(x, line - 9, 1, 10, pick(wall, .6 - .3 * noise(x / 9, 1, seed), x, 0, SEAM)), set_px(x, line - 10, wall[3]);
      for (int y = line; y < h; y++) {
        // Fine and broad noise are mixed 6 to 4, and above .56 it is water: a pool of .66 halfway
        // down gets a shade of .8.
        double near = double(y - line) / (h - line),
               pool = .6 * cloud(x, y, int(9 - 5 * near), 12, seed) + .4 * cloud(x, y, 31, 30, seed + 1);
        set_px(x, y,
          pool > .56 ? pick(water, .5 + 2 * (pool - .56) + .2 * near, x, y, SEAM)
                     : pick(pal, .62 - .3 * near + .5 * (pool - .4), x, y, SEAM));
      }
    }
    march(180, 420, [&] { // a sluice house, a boat that waits for water
      rect(x, line - 24, 15, 16, wall[1]), rect(x, line - 24, 4, 16, wall[2]);
      for (int i = 0; i < 7; i++) rect(x - 2 + i, line - 25 - i, 19 - 2 * i, 1, wall[0]);
      int at = x + dice(60, 130), y = line + dice(12, 30);
      // The hull narrows from 30 pixels to 18 over its seven rows, with the light on the top one.
      for (int k = 0; k < 7; k++) rect(at + k, y + k, 30 - 2 * k, 1, wall[size_t(k == 0 ? 3 : 1)]);
      stroke({at + 12, y}, {at + 16, y - 20}, wall[1]);
      return 30;
    });
    march(8, 30, [&] { // what stood there before the wall
      stroke({x, line + 7}, {x + dice(-2, 2), line - dice(0, 4)}, wall[0]);
      return 1;
    });
    int pole = dice(0, w - 1); // so far out one may walk
    rect(pole, line - 34, 1, 36, wall[0]);
    for (int k = 0; k < 5; k++)
      rect(pole + 1, line - 33 + 2 * k, 5, 2, mix(k % 2 ? Color("#e8e0c8") : Color("#a83020"), color("mist"), .3));
    // The dice in the loop's head are rolled once per bird, so its five pixels stay together. The
    // wing tips are 2 above the body.
    for (int i = 0; i < 5; i++)
      for (int at = dice(0, w - 1), y = dice(5, line - 14), dx = -2; dx <= 2; dx++)
        set_px(at + dx, y - abs(dx), water[3]);
    mist(14, color("mist"));
  }
};

struct Saltings : Scenery {
  void build() override {
    Ramp water = colors("stream"), bloom = colors("lavender");
    for (int row = 0; row < 3; row++) {
      Tops tops = skyline(h - 84 + 26 * row, {{3. + row, 6}, {11, 3}});
      for (int x = 0; x < w; x++) {
        // cut is 0 on the banks and 1 in mid-creek. It lowers the ground by up to 15 pixels, and
        // above .7 water may stand there.
        double cut = smoothstep(.56, .8, along(x, 46., row, seed + 4)); // creeks wind between the banks
        bool creek = cut > .7;
        for (int y = tops[size_t(x)] + int(15 * cut * cut); y < h; y++) {
          int deep = y - tops[size_t(x)];
          // Water is a band, not a fill: at cut = 1 the column starts at depth 15 and is wet to
          // 25, with marsh again below.
          bool wet = creek && deep > 12 && deep < 17 + 9 * cut;
          double shade = .66 - .012 * deep - .3 * cut * (deep < 13) + .24 * (noise(x / 2, y / 2, seed) - .5);
          set_px(x, y, wet ? pick(water, .3 + .4 * noise(x / 9, y, seed), x, y, SEAM) : pick(pal, shade, x, y, SEAM));
        }
        // Sprigs can be five pixels tall, so the index is held at 3 for the last one.
        if (!creek && along(x, 17., row, seed + 9) > .48)
          for (int i = 0, n = dice(1, 5); i < n; i++) set_px(x, tops[size_t(x)] - i, bloom[size_t(min(i, 3))]);
      }
    }
    crests(skyline(h - 40, {{3, 6}}));
  }
};

struct MudBank : Scenery {
  void build() override {
    Tops tops = skyline(h - 50, {{2, 18}, {6, 7}, {15, 2}});
    // Posts go in first and reach 4 below the surface, so the mud closes round them. Six of them
    // at 22 apart end within the 120 given back to march.
    march(40, 200, [&] { // posts of a pier that went
      for (int i = 0, n = dice(2, 6); i < n; i++) {
        int at = x + i * 22, top = tops[size_t(mod(at, w))] - dice(8, 46);
        body(at, top, tops[size_t(mod(at, w))] + 4, 3, 4, pal, .3, real(-5, 5));
      }
      return 120;
    });
    ground(tops, pal, .1);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)] + 5; y < h; y++)
        if (along(x, 40., y / 4., seed + 2) > .72) set_px(x, y, mix(pal[4], color("mist"), .3)); // wet
    Ramp marsh = colors("marsh"), bloom = colors("lavender");
    for (int i = 0; i < w / 30; i++)
      for (int at = dice(0, w - 1), k = dice(7, 16); k > 0; k--) {
        // A sprig can land left of 0 or past w, so the height is looked up with a wrapped x.
        int x = at + dice(-8, 8), y = tops[size_t(mod(x, w))] - dice(1, 8);
        rect(x, y, 1, 5, marsh[1]), rect(x, y, 2, 2, bloom[size_t(dice(1, 3))]);
      }
  }
};

// The star marks a colour that may be absent, which is why Sea looks for its lantern before it
// builds the tower.
const Rows<Art> here{{"sea_far", "rock sea foam *lantern", art<Sea>}, {"stacks_far", "rock sea kelp foam", art<Stacks>},
  {"stacks_mid", "rock sea kelp foam", art<Stacks>}, {"shore_near", "rock kelp", art<Shore>},
  {"headlands_far", "rock turf sea foam", art<Headlands>}, {"clifftop_near", "turf thrift rock", art<Clifftop>},
  {"seawall_far", "mud stream wall", art<SeaWall>}, {"saltings_mid", "marsh stream lavender", art<Saltings>},
  {"mudbank_near", "mud marsh lavender", art<MudBank>}};
} // namespace
