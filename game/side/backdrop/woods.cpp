// Woods of two kinds: one of mushrooms, one in which it never gets dark, nor light.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Giant mushrooms over a skyline. The land is painted last and buries the feet of the stalks, so
// it has to stay behind the march.
struct Towers : Scenery {
  void build() override {
    Ramp stalk = colors("stalk");
    Color light = color("light");
    bool near = num("size", 1) >= 1;
    Tops tops = skyline(h - 26, {{3, 10}, {7, 4}});
    march(near ? 70 : 16, near ? 210 : 90, [&] {
      double half = near ? real(44, 84) : real(19, 46), high = real(.3, near ? .52 : .66) * (h - 40),
             bend = real(-.14, .14) * high;
      // The column is wrapped by w, so a stalk whose middle lies past the right edge takes its
      // ground from the left one instead of reading outside tops. The 4 sinks its foot into the
      // land.
      int foot = tops[size_t(mod(int(x + half), w))] + 4, top = foot - int(high);
      double cx = x + half;
      // The bend counts in full at the top and fades to nothing at the foot. The seventh power
      // keeps the flare to the very end: for half 60 the stalk is 7.8 to each side at the top, 9.4
      // halfway and 22.8 at the foot.
      body(top, foot, stalk, .16, [&](double t) {
        return Vec2{cx + bend * (1 - t) * (1 - t), half * (.13 + .05 * t + .2 * std::pow(t, 7))};
      });
      // Divided by high so that the ring hangs .55 to .7 of half under the top, however tall the
      // stalk is. The next line uses the stalk's own bend formula, which keeps the ring on it.
      double t = half * real(.55, .7) / high; // a ring, from when the cap was closed
      Vec2 ring{cx + bend * (1 - t) * (1 - t), top + t * high}, edge{half * .27, half * .13};
      poly({ring - Vec2{half * .13, 0}, ring + Vec2{half * .13, 0}, ring + edge, ring + Vec2{-edge.x, edge.y}},
        tone(stalk, .6, .1, .3, SEAM));
      stroke(ring + Vec2{-edge.x, edge.y}, ring + edge, stalk[1], 1, half * .02);
      // The same cx + bend that the stalk reaches at t = 0, so the cap sits on its end. The gills
      // are painted first and the cap then covers their upper part.
      Vec2 c{cx + bend, top + half * .1};
      oval(c + Vec2{0, half * .1}, {half * .96, half * .17}, [&](double dx, double dy, int px, int) { // gills
        return stalk[size_t(int(abs(dx) * 40) % 3 == 0 ? 0 : dy < 0 ? 1 : 2) + size_t(px & 0)];
      });
      int spots = dice(0, 9999);
      oval(
        c, {half, half * .62},
        [&](double dx, double dy, int px, int py) {
          // Brightness falls to the right and downwards: .66 in the middle, .995 at dx = dy = -.5.
          // The spots add .3 where the noise is high, and their scale goes by half, so a larger
          // cap has larger spots, not more.
          double round = .66 - .3 * dx - .42 * dy - .1 * dx * dx;
          if (snoise(px / (half * .14), py / (half * .1), spots) > .74) round += .3;
          return pick(pal, round, px, py, SEAM);
        },
        -1, .12);
      for (int i = 0; i < half / 5; i++) { // what drips from its rim, shines
        double u = real(-.96, .96);
        Vec2 at = c + Vec2{u * half, half * .12 + real(1, 12)};
        dot(at, light);
        if (near) stroke(c + Vec2{u * half, half * .12}, at - Vec2{0, 1}, stalk[1]), halo(at, 7, light, .4);
      }
      return int(1.7 * half);
    });
    land(tops, colors("rock"), hazy(22));
  }
};
struct Puffballs : Scenery {
  void build() override {
    Ramp stalk = colors("stalk"), cap = colors("cap");
    Color light = color("light");
    Tops tops = skyline(h - 58, {{3, 14}, {7, 6}});
    march(6, 90, [&] {
      double r = real(10, 36);
      // The middle lies only .4 r over the ground and the ball reaches .92 r down, so for r = 20
      // about 10 pixels are under the surface, where the ground painted at the end hides them.
      Vec2 at{x + r, tops[size_t(mod(int(x + r), w))] - r * .4};
      blob(at, {r, r * .92}, {cap[0], cap[1], stalk[1], stalk[2], stalk[3]}, -.1);
      // The root spreads the dots evenly over the disc; without it they would crowd in the middle.
      // With at most .7 under it they stay within .84 r, inside the blob's .92 r.
      for (int i = 0; i < r; i++) dot(at + polar(real(0, TAU), r * std::sqrt(real(0, .7))), stalk[size_t(dice(1, 4))]);
      if (chance(.5)) {
        Vec2 small = at + Vec2{r + 7, r * .7};
        rect(int(small.x), int(small.y) - 12, 2, 14, stalk[3]),
          oval(small - Vec2{0, 11}, {7, 5}, tone(cap, .55, .2, .3, SEAM), -1, 0), dot(small - Vec2{0, 9}, light);
      }
      return int(2 * r);
    });
    ground(tops, pal);
  }
};

struct Trunks : Scenery {
  void build() override {
    Ramp leaf = colors("leaves");
    Color light = color("light");
    bool near = num("size", 1) >= 1;
    Tops tops = skyline(h - 40, {{3, 10}, {7, 5}});
    march(near ? 90 : 20, near ? 260 : 110, [&] {
      double half = near ? real(34, 62) : real(11, 28), lean = real(-.04, .04) * h, phase = real(0, 9);
      int foot = tops[size_t(mod(int(x + half), w))] + 10;
      double cx = x + half;
      // From the upper edge of the picture down, so no crown is ever needed. The eleventh power
      // makes the roots: .77 of half at t = .5, about 1.06 at .9 and 1.62 at the foot.
      body(0, foot, pal, .3, [&](double t) {
        return Vec2{cx + lean * (1 - t) + 3 * std::sin(5 * t + phase), half * (.72 + .1 * t + .8 * std::pow(t, 11))};
      });
      for (int i = dice(1, 3); i > 0; i--) {
        int side = chance(.5) ? 1 : -1;
        // It starts at half * .5, well inside the trunk, so that no gap shows at the joint. The
        // middle point is lowered by 6, which makes the branch sag before it climbs to its leaves.
        Vec2 from{cx + side * half * .5, h * real(.12, .6)},
          to = from + Vec2{side * half * real(1.3, 2.4), -real(14, 46)};
        limb({from, mix(from, to, .6) + Vec2{0, 6}, to}, {half * .17, half * .1, 1.6}, tone(pal, .42, .1, .3, SEAM));
        for (int k = 0; k < 4; k++)
          leaves(to + Vec2{real(-22, 22), real(-9, 9)}, {real(14, 28), real(7, 12)}, leaf, real(-.2, .05));
      }
      if (near) { // somebody lives there
        Vec2 hole{cx + real(-.2, .2) * half, h * real(.3, .7)};
        oval(hole, {half * .2, half * .32}, pal[0]),
          oval(hole + Vec2{1, half * .1}, {half * .11, half * .15}, mix(light, pal[1], .35));
        halo(hole, half * .7, light, .3), dot(hole, light);
      }
      return int(2 * half);
    });
    land(tops, colors("rock"), hazy(34));
  }
};
struct Litter : Scenery {
  void build() override {
    Ramp leaf = colors("leaves"), fern = colors("fern");
    Tops tops = skyline(h - 70, {{2, 18}, {6, 9}, {15, 3}});
    march(260, 520, [&] { // a fallen one, hollow by now; it lies as the ground does
      int long_ = dice(110, 210);
      double r = real(11, 18);
      // A straight line between the ground 12 pixels in from either end, not the ground under each
      // column, so the trunk doesn't bend with every bump. The columns and the cut both use it and
      // so meet.
      auto middle = [&](int dx) { // of its cut, over that column
        int from = tops[size_t(mod(x + 12, w))], to = tops[size_t(mod(x + long_ - 12, w))];
        return mix(from, to, double(dx) / long_) - .4 * r;
      };
      for (int dx = 0; dx < long_; dx++) {
        // Zero until the last .4 r columns, then up to 1 at the end, which makes half follow a
        // circle. With r = 15 that is the last 6 columns; 3 from the end over is .5 and half is
        // 13.
        double over = max(0, 1 - (long_ - dx) / (.4 * r)),
               half = r * std::sqrt(1 - over * over); // its far end is round
        rect(x + dx, int(middle(dx) - half), 1, int(2 * half), [&](double, double dy, int px, int py) {
          return pick(pal, .54 - .4 * dy + .2 * (along(px, 26., py / 2., seed) - .5), px, py, SEAM);
        });
        // The fringe sits at the full radius, so it must stop before the rounding. The thickest
        // trunk, r = 18, starts to round 7.2 from its end, and the last column here is 8 from it.
        if (dx > 8 && dx < long_ - 7) rect(x + dx, int(middle(dx) - r) - 1, 1, 2, fern[3]);
      }
      Vec2 cut{x, middle(0)};
      oval(cut, {r * .42, r}, pal[4]), oval(cut, {r * .26, r * .7}, pal[0]);
      return long_;
    });
    // After the trunk, whose underside it covers, and before the ferns and leaves, which lie on
    // it.
    ground(tops, pal);
    march(9, 60, [&] {
      int foot = tops[size_t(mod(x, w))] + dice(0, 16);
      for (int i = -3; i <= 3; i++)
        for (int k = 0, n = dice(12, 26); k < n; k++)
          dot({x + i * .5 * k, foot - k * (1 - .1 * abs(i)) + .026 * k * k * abs(i)}, fern[size_t(min(1 + k / 6, 4))]);
      return 8;
    });
    for (int i = 0; i < w; i++) {
      // The square gathers the leaves near the surface: a roll of .5 lies 10 deep, not 20. Deeper
      // ones are darker, and the clamp keeps the roll of -1 to 1 inside the ramp: at 39 deep it
      // could reach -1.
      int at = dice(0, w - 1), deep = int(40 * std::pow(rng.real(), 2));
      rect(at, tops[size_t(at)] + deep - 1, 2, 1, leaf[size_t(clamp(4 - deep / 9 + dice(-1, 1), 0, 5))]);
    }
  }
};
// Far and mid share one type; what makes the difference is the number "size", which build compares
// with 1.
const Rows<Art> here{{"towers_far", "cap stalk rock *light", art<Towers>},
  {"towers_mid", "cap stalk rock *light", art<Towers>}, {"puffballs_near", "rock stalk cap *light", art<Puffballs>},
  {"trunks_far", "bark leaves rock *light", art<Trunks>}, {"trunks_mid", "bark leaves rock *light", art<Trunks>},
  {"litter_near", "bark leaves fern", art<Litter>}};
} // namespace
