// Tablelands: banded cliffs, pillars under their caps, and the rubble of both.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Draws dry stone country: mesas, capped pillars, a stepped plateau, fallen slabs, brushy ledges
// and a sand wash. Each build() makes tops, one row number for each column of the picture, and
// reads it to place things and to know where the ground begins. What stands on the ground is
// mostly set a few pixels below that line and drawn before land() or ground(), which then covers
// its foot. Late touches such as gullies, river sand and mist() are painted over that fill.
struct Tables : Scenery {
  void build() override {
    Ramp band = colors("band");
    bool near = num("size", 1) >= 1;
    Tops tops = skyline(h - 50, {{3, 14}, {8, 6}});
    int n = near ? 5 : 9;
    // One mesa to each of n equal slots keeps them from bunching: for w = 1000 and n = 5 the third
    // lands between 420 and 580.
    for (int i = 0; i < n; i++)
      mesa(tops, int((i + real(.1, .9)) * w / n), chance(.7) ? dice(24, near ? 120 : 74) : dice(5, 10),
        dice(h / 2, h - 12));
    crests(tops);
    land(tops, pal, {.beds = true});
    double phase = real(0, 9);
    for (int x = 0; x < w; x++) // the same beds run through all of them
      for (int y = tops[size_t(x)] + 4; y < h - 44; y++) {
        // Three whole waves fit in w, so the beds meet at the picture's edges. bed depends on at
        // alone, which is why one mesa's beds carry on in the next.
        double at = y + 2.5 * std::sin(TAU * 3 * x / w) + phase, bed = snoise(.3, at / 7, seed + 2);
        if (bed > .6) set_px(x, y, mix(get_px(x, y), Color(band[bed > .76 ? 3 : 1]), .5));
      }
    mist(near ? 40 : 56, color("mist"));
  }
};

// Each stands as long as its cap does.
struct Pillars : Scenery {
  void build() override {
    Ramp cap = colors("cap", pal), band = colors("band", pal);
    Tops tops = skyline(h - 50, {{3, 18}, {7, 8}, {19, 3}});
    march(50, 250, [&] {
      int n = dice(1, 5);
      for (int i = 0; i < n; i++) {
        double high = real(.34, .92) * (h - 74) * (i % 2 ? .62 : 1), half = 6 + high * real(.05, .09),
               phase = real(0, TAU);
        // A pillar may start past the right edge, hence mod before tops is read. Its foot goes 6
        // pixels under the ground line, which land() fills later.
        int at = x + int(i * (half * 2 + 8)), foot = tops[size_t(mod(at, w))] + 6, top = foot - int(high);
        auto middle = [&](double t) { return at + 3 * std::sin(3 * t + phase); };
        // top + t * high is a row of the picture, not a place on this pillar, so hard beds line up
        // from one pillar to the next. Before that wear, the half-width grows from .52 of half at
        // the top to 1.02 at the foot.
        auto wide = [&](double t) { // hard beds stand out, soft ones are worn
          return half * (.52 + .5 * t * t) * (1 + .26 * (snoise(.3, (top + t * high) / 9, seed) - .5));
        };
        body(top, foot, pal, .08, [&](double t) { return Vec2{middle(t), wide(t)}; });
        for (int y = top; y < foot; y++) {
          double t = (y - top) / high;
          if (snoise(.7, y / 6., seed + 1) > .58)
            for (int dx = -int(wide(t)); dx <= wide(t) * .4; dx++)
              set_px(int(middle(t)) + dx, y, mix(get_px(int(middle(t)) + dx, y), Color(band[1]), .45));
        }
        // r is rolled even when the else branch has no use for it, so moving it inside would shift
        // the rolls that follow.
        if (double r = half * real(1.1, 1.6); has("cap")) { // a dark slab, worn less than what it lies on
          if (chance(.8))
            blob({middle(0) + r * real(-.2, .2), top - r * .1}, {r, r * .4}, cap),
              blob({middle(0) - r * .2, top - r * .3}, {r * .7, r * .26}, cap, .16);
        } else
          blob({middle(0) + 2, top + 1}, {half * .98, half * .42}, cap),
            blob({middle(0) - 2, top - half * .3}, {half * .7, half * .34}, cap, .08);
      }
      return int(n * 24);
    });
    crests(tops);
    land(tops, pal, {.mist = color("mist"), .deep = 30, .beds = true});
  }
};

struct Plateau : Scenery { // red steps down from one great level
  void build() override {
    Tops tops(size_t(w), 0);
    for (int x = 0; x < w; x++) {
      // u stays within 0 to 1 and is cut into fifths. At u = .5 the ground is flat at step .4;
      // past .72 of a step it climbs the missing .2 and meets the next one without a jump.
      double u = .5 + .28 * std::sin(TAU * 2 * x / w + seed) + .22 * std::sin(TAU * 5 * x / w),
             step = std::floor(u * 5) / 5, in = mod(u * 5, 1.);
      tops[size_t(x)] = int(h - 34 - (h - 50) * (step + .2 * smoothstep(.72, 1, in)) - 2 * noise(x / 7, 1, seed));
    }
    land(tops, pal, {.beds = true});
    for (int x = 0; x < w; x++) // gullies, and the dark slab on top
      for (int y = tops[size_t(x)]; y < h; y++) {
        int deep = y - tops[size_t(x)];
        if (deep < 5) set_px(x, y, colors("cap")[deep ? 1 : 2]);
        if (deep > 8 && along(x + .25 * deep, 5, y / 60., seed + 5) > .76) set_px(x, y, pal[1]);
      }
    mist(52, color("mist"));
  }
};

struct Scree : Scenery { // slabs that came down, and what they broke into
  void build() override {
    Tops tops = skyline(h - 72, {{2, 30}, {5, 12}, {17, 4}});
    march(14, 120, [&] {
      // The ground is read under the slab's middle, and the 6 pixels more let the slab sit into
      // it.
      int wide = dice(26, 70), thick = dice(7, 15), lean = dice(-30, 8), y = tops[size_t(mod(x + wide / 2, w))] + 6;
      Vec2 a{x, y}, b{x + wide, y + lean};
      poly({a, b, b + Vec2{5, thick}, a + Vec2{5, thick}}, tone(pal, .34, .1, .2, SEAM)),
        poly({a, b, b - Vec2{6, 5}, a - Vec2{6, 5}}, pal[4]);
      for (int i = 0; i < 4; i++) boulder({x + wide + real(-30, 26), y + real(2, 14)}, real(3, 9), pal);
      return wide;
    });
    crests(tops);
    ground(tops, pal);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)] + 3; y < h; y++)
        if (noise(x / 3, y / 2, seed) > .86) set_px(x, y, pal[noise(x, y, seed) > .5 ? 3 : 1]);
  }
};

struct Ledges : Scenery {
  void build() override {
    Ramp brush = colors("brush");
    for (int row = 0; row < 3; row++) {
      Tops tops = skyline(h - 74 + 24 * row, {{3. + row, 16}, {9, 5}});
      // Whole-number division snaps the heights to steps of 8: 93 becomes 88.
      for (int x = 0; x < w; x++) tops[size_t(x)] = tops[size_t(x)] / 8 * 8; // they break at right angles
      march(40, 170, [&] {
        int y = tops[size_t(mod(x, w))];
        for (int i = 0; i < 16; i++)
          stroke({x, y + 1}, Vec2{x, y} + polar(real(-2.8, -.3), real(6, 15)), brush[size_t(dice(0, 2))]);
        return 10;
      });
      // Rows go from back to front, 24 pixels lower each time, with haze of .32, .16 and 0.
      ground(tops, in_haze(pal, pal[0], .16 * (2 - row)));
    }
  }
};

struct Wash : Scenery { // a river of sand; where its water went the trees know
  void build() override {
    Ramp leaf = colors("cotton"), sand = colors("wash");
    Tops tops = skyline(h - 62, {{2, 16}, {7, 7}});
    march(120, 330, [&] {
      int foot = tops[size_t(mod(x, w))] + 5, high = dice(24, 44);
      limb({{x, foot}, {x + 3, foot - high * .6}, {x - 5, foot - high}}, {4, 3, 2}, tone(pal, .3, .2, .1, SEAM));
      crown({x, foot - high - 9}, {dice(20, 32), dice(14, 19)}, leaf);
      return 50;
    });
    march(10, 130, [&] { // and what it carried while it still ran
      double r = real(5, 14);
      boulder({x + r, tops[size_t(mod(int(x + r), w))] + 1.}, r, pal);
      return int(2 * r);
    });
    ground(tops, pal);
    for (int x = 0; x < w; x++) {
      // This comes after ground(), so the sand lies over it; for h = 180 the bank swings between
      // rows 135 and 149.
      int bed = h - 38 + int(7 * std::sin(TAU * 3 * x / w));
      for (int y = bed; y < h; y++)
        set_px(x, y, pick(sand, .7 - .02 * (y - bed) + .3 * (along(x, 30., y / 3., seed) - .5), x, y, SEAM));
    }
  }
};

const Rows<Art> here{{"mesas_far", "rock band", art<Tables>}, {"mesas_mid", "rock band", art<Tables>},
  {"great_hoodoos_mid", "rock band", art<Pillars>}, {"hoodoos_mid", "hoodoo cap", art<Pillars>},
  {"plateau_far", "rock cap", art<Plateau>}, {"scree_near", "rock", art<Scree>},
  {"ledges_near", "rock brush", art<Ledges>}, {"wash_near", "rock wash cotton", art<Wash>}};
} // namespace
