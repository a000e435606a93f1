// Frozen worlds.
#include "game/side/backdrop/scenery.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
struct SnowPeaks : Scenery { // between them the ice comes down, slower than anybody lives
  void build() override {
    Ramp crag = colors("crag"), ice = colors("serac");
    Tops tops = skyline(h - 66, {{4, 18}, {9, 8}});
    for (int i = 0; i < 7; i++) {
      double high = real(.5, .97) * (h - 8);
      peak(tops, int((i + real(.15, .85)) * w / 7), high, high * real(.7, .95), 6);
    }
    // A ramp put together from three crag tones and two of snow, so the lightest rock already
    // passes into the snow that is laid over it next.
    land(tops, {crag[1], crag[2], crag[3], pal[2], pal[3]}, {.snow = pal[5], .snow_line = 40});
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        // The second term is 0 at row 80 and .3 at row 130, so snow covers more the further down
        // it lies, and the steep tops keep bare streaks.
        double snow = along(x + y * .4, 7, y * .05, seed + 8) + .006 * (y - 80);
        if (snow > .52) set_px(x, y, pick(pal, .5 + snow * .45 - .1 * (x % 3 == 0), x, y, SEAM));
      }
    // The largest row number is the lowest point of the skyline, hence max_element. The sway below
    // is zero at t = 0, so the ice starts exactly in this gap, 24 wide, and is about 180 wide at
    // the bottom.
    auto saddle = std::max_element(tops.begin(), tops.end()); // it comes over the lowest
    for (int y = *saddle; y < h; y++) {
      double t = double(y - *saddle) / (h - *saddle), half = 12 + 78 * t,
             c = saddle - tops.begin() + 20 * std::sin(3 * t);
      for (int x = int(c - half); x <= c + half; x++) {
        // u is 0 in the middle and 1 at the edge. The square bends the dark bands, one every 8
        // rows, so that they hang 16 rows further down in the middle than at the sides, as ice
        // flows faster there. Beyond .93 comes a rim of rubble.
        double u = abs(x - c) / half, band = mod((y + 16 * u * u) / 8., 1.);
        set_px(x, y, u > .93 ? Color(crag[2]) : Color(pick(ice, .86 - .4 * u + (band < .2 ? -.24 : 0), x, y, SEAM)));
      }
    }
    mist(46, color("mist"));
  }
};
struct Seracs : Scenery { // towers that lean a little further each day
  void build() override {
    Ramp snow = colors("snow");
    Tops tops = skyline(h - 58, {{3, 20}, {7, 8}});
    march(0, 70, [&] {
      double wide = real(20, 48), high = real(.25, .9) * (h - 80), lean = real(-.2, .28) * high;
      int foot = tops[size_t(mod(int(x + wide / 2), w))] + 16;
      // a and b are the feet, d and c the tops above them. edge stands 36 hundredths of the way
      // from a to b and parts the bright narrow face from the dark wide one.
      Vec2 a{x, foot}, b{x + wide, foot}, c = b + Vec2{lean, -high * real(.8, 1)}, d = a + Vec2{lean, -high},
                                          edge = mix(a, b, .36);
      poly({a, edge, edge + d - a, d}, tone(pal, .78, 0, .16, SEAM)),
        poly({edge, b, c, edge + d - a}, tone(pal, .42, .06, .2, SEAM));
      // Each layer starts on the near edge and ends a little higher on the far side. The step is
      // at least .1, so the loop always gets to its end.
      for (double t = .16; t < 1; t += real(.1, .24)) stroke(mix(edge, edge + d - a, t), mix(b, c, t + .04), pal[1]);
      poly({d - Vec2{2, 0}, d + Vec2{wide * .3, -5}, c + Vec2{3, -1}, c + Vec2{0, 5}, d + Vec2{0, 6}}, snow[5]);
      return int(wide);
    });
    // Comes after the towers, whose feet were set 16 rows below the skyline, so that the snow
    // closes over them.
    land(tops, snow, {.mist = color("mist"), .deep = 24, .smooth = true});
  }
};
struct Crevasses : Scenery {
  void build() override {
    Ramp ice = colors("serac");
    Tops tops = skyline(h - 56, {{2, 18}, {5, 8}});
    ground(tops, pal, .07);
    march(40, 170, [&] {
      int y = tops[size_t(mod(x, w))] + dice(6, 30), wide = dice(40, 120);
      for (int k = 0; k < wide; k++) {
        // The sine opens the crack from nothing to 7 rows in the middle and shuts it again; the
        // noise roughens the lower edge by up to about 2 more.
        double t = double(k) / wide, open = std::sin(PI * t) * 7 + noise((x + k) / 3, 1, seed) * 2;
        int top = y + int(t * dice(9, 10) + 3 * std::sin(t * 7));
        // The first two rows are the lit wall, the next two fall into shade, and the rest is black
        // depth. The row above gets a bright lip.
        for (int i = 0; i < open; i++) set_px(x + k, top + i, ice[size_t(i < 2 ? 3 : i < 4 ? 1 : 0)]);
        set_px(x + k, top - 1, pal[5]);
      }
      return wide;
    });
  }
};

// Green fire, and nobody to ask what burns.
struct GreatAurora : Scenery {
  void build() override {
    Ramp light = colors("aurora");
    for (int band = 0; band < 3; band++) {
      double base = h * (.52 + .15 * band), phase = real(0, TAU);
      for (int x = 0; x < w; x++) {
        // 2 and 5 whole turns over the width, so that the curtain closes on itself where the
        // picture repeats.
        double u = TAU * x / w, foot = base + 34 * std::sin(2 * u + phase) + 15 * std::sin(5 * u + 2 * phase);
        double ray = .4 + .6 * along(x, 5., band, seed) * along(x, 37., band + 9, seed) * 2,
               high = min(h * (.3 + .26 * ray), foot - 1); // it fades out below the picture's edge
        for (int d = 0; d < high; d++) {
          // The light comes up within the lowest twentieth of the ray, then dies away: at half
          // height (1 - .5) to the power 1.5 leaves about .35 of it.
          double t = d / high, much = (t < .05 ? t / .05 : std::pow(1 - t, 1.5)) * clamp(ray, .15, 1);
          int y = int(foot) - d;
          // Brightness goes in dithered fifths. A pixel is replaced only if it is fainter than the
          // new one: a step of .4 gives an alpha of about 61, so a pixel at 92 from an earlier
          // band stays.
          if (double step = std::floor(5 * much + dither(x, y)) / 5; step > 0 && get_px(x, y).a < 255 * step * .6)
            set_px(x, y, fade(Color(pick(light, t < .16 ? .66 : t < .4 ? .4 : .95, x, y, SEAM)), .6 * step));
        }
      }
    }
    // Without needles there is just the light. The great_aurora_far row in the table names no such
    // ramp, while aurora_far does and goes on to the wood.
    if (!colors("needle").size()) return;
    Tops tops = skyline(h - 50, {{2, 20}, {5, 9}});
    pal = colors("needle");
    for (int x = 0; x < w; x++) tops[size_t(x)] -= int(10 * std::pow(noise(x / 2, 2, seed), 2)); // a wood, far off
    land(tops, pal, hazy(26));
  }
};
// Its boughs droop under their snow; a dead one keeps half of them, and no snow.
void larch(Scenery &s, int x, int foot, double high, bool dead, const Ramp &wood, Color snow) {
  double phase = s.real(0, 9);
  s.limb({{x, foot}, {x + s.real(-4, 4), foot - high}}, {2.6, .8}, wood[1]);
  // Steps of 5 / high put the boughs 5 rows apart on any tree. high must be positive: with a
  // negative one t would shrink and the loop would never end.
  for (double t = .16; t < 1; t += 5 / high) {
    // Boughs shorten towards the tip, where the added 2 keeps them from vanishing. Their ends hang
    // lower than their roots by .34 of the reach.
    double reach = (1 - t) * high * .24 * (.7 + .5 * snoise(t * 14, phase, s.seed)) + 2;
    for (int side : {-1, 1}) {
      Vec2 from{x, foot - t * high}, to = from + Vec2{side * reach, reach * .34};
      if (dead && s.chance(.5)) continue;
      s.stroke(from, to, wood[size_t(dead ? 2 : side < 0 ? 2 : 1)], dead ? 1 : 2);
      if (!dead && s.chance(.4)) s.stroke(from + Vec2{side * 2., -1}, to - Vec2{0, 1}, snow);
    }
  }
}
struct Larches : Scenery {
  void build() override {
    Ramp snow = colors("gravel");
    Tops tops = skyline(h - 46, {{3, 14}, {7, 6}});
    for (int row = 0; row < 2; row++) {
      Ramp here = in_haze(pal, color("mist"), .26 - .26 * row);
      march(8, 74, [&] {
        larch(*this, x, tops[size_t(mod(x, w))] + 5, real(.35, .9) * (h - 60), chance(.2), here, snow[4]);
        return 14;
      });
    }
    land(tops, snow, {.mist = color("mist"), .deep = 14, .smooth = true});
  }
};
struct Esker : Scenery {
  void build() override {
    Tops tops = skyline(h - 56, {{2, 22}, {7, 7}});
    Ramp stone = colors("gravel");
    ground(tops, stone, .1);
    for (int x = 0; x < w; x++) {
      // The snow cap is at least 4 rows thick and follows the crest; its last two rows take the
      // darker tone, as a shadow under its edge.
      int cap = 4 + int(9 * along(x, 16., 0, seed));
      for (int i = 0; i < cap; i++) set_px(x, tops[size_t(x)] + i, stone[size_t(i < cap - 2 ? 5 : 4)]);
    }
    for (int i = 0; i < 180; i++) {
      int at = dice(0, w - 1);
      blob({at, tops[size_t(at)] + dice(14, 50)}, {real(2, 6), real(1.5, 4)}, stone, -.1);
    }
    march(60, 190, [&] {
      int foot = tops[size_t(mod(x, w))] + dice(8, 24);
      // The height is held to foot - 4, so the tip stays inside the picture: with the foot at row
      // 100 no tree is over 96 high.
      larch(*this, x, foot, min(real(70, 120), foot - 4.), false, colors("needle"), stone[4]);
      return 20;
    });
  }
};

struct Pack : Scenery { // ice to the horizon; black where it has parted
  void build() override {
    Ramp lead = colors("stream");
    int line = h / 3;
    for (int y = line; y < h; y++)
      for (int x = 0; x < w; x++) {
        // near goes from .05 at the horizon to about 1.05 at the bottom. Without the .05 the first
        // row would divide by zero and take the logarithm of zero. Floes grow with it, from 2.5
        // columns wide far off to about 52 close by.
        double near = double(y - line) / (h - line) + .05, u = x * .02 / near, v = std::log(near) * 4;
        double crack = abs(seamless(x, [&](double at) { return snoise(at * .01 / near, v * 1.2, seed); }) - .5);
        bool open = along(x, 130., v * .9, seed + 2) > .72;
        // Open water wins over a crack, and a crack over the floe's own shade.
        set_px(x, y,
          open             ? lead[size_t(1 + (noise(x / 5, y, seed) > .6))]
            : crack < .035 ? pal[1]
                           : pick(pal, .72 + .12 * near + .14 * (noise(int(u), int(v * 2), seed) - .5), x, y, SEAM));
      }
    march(40, 200, [&] {
      int high = dice(4, 18), wide = dice(14, 50);
      poly({{x, line + 2}, {x + wide * .2, line - high}, {x + wide * .8, line - high * .8}, {x + wide, line + 2}},
        tone(pal, .74, .16, .1, SEAM));
      return wide;
    });
    mist(12, color("mist"));
  }
};
struct Bergs : Scenery {
  void build() override {
    Ramp lead = colors("stream"), snow = colors("rock");
    int line = h - 50;
    for (int y = line; y < h; y++)
      for (int x = 0; x < w; x++)
        set_px(x, y,
          along(x, 34., y / 5., seed) > .5 ? Color(pick(pal, .7 - .004 * (y - line), x, y, SEAM)) : Color(lead[2]));
    march(120, 330, [&] {
      bool flat = chance(.5);
      double wide = real(90, 190), high = real(.4, .92) * (h - 80);
      // Unlike the skylines elsewhere this holds heights, not rows. The extra entry is for k =
      // int(wide), which the loop includes.
      Tops top(size_t(wide) + 1, 0);
      for (int k = 0; k <= int(wide); k++) {
        // Rises from 0 to 1 over the first twentieth and falls again over the last .08, so both
        // ends of the berg come down to the water.
        double t = k / wide, edge = min(t / .05, (1 - t) / .08);
        // The peaked kind is highest at t = .4. The max is needed: at t = 1 the bracket would be
        // -.14, and a fractional power of that is not a number.
        double up =
          flat ? .62 + .06 * t : .25 + .75 * std::pow(max(1 - abs(t - .4) * 1.9, 0), 1.1) + .1 * along(k, 15., 2, seed);
        top[size_t(k)] = int(high * up * min(edge, 1));
        for (int i = 0; i < top[size_t(k)]; i++) {
          // i counts up from the foot, which is 7 rows below the horizon line; those rows take one
          // dark tone. deep counts down from the top, and its first rows are snow.
          int y = line + 7 - i, deep = top[size_t(k)] - i;
          double face = snoise((k + i * .3) / 13., i / 50., seed + 1), lit = t < .4 ? .16 : -.08;
          set_px(x + k, y,
            deep < 5  ? snow[5]
              : i < 7 ? pal[2]
                      : pick(pal, .62 + lit + .5 * (face - .5) - .002 * deep, x + k, y, SEAM));
        }
      }
      return int(wide);
    });
    mist(14, color("mist"));
  }
};
struct PressureRidge : Scenery {
  void build() override {
    Ramp floe = colors("floe");
    Tops tops = skyline(h - 58, {{2, 16}, {6, 8}});
    march(2, 56, [&] {
      double wide = real(24, 66), thick = real(6, 13), a = real(-1, .5);
      // This along is a vector and hides the noise function of that name inside the lambda. The
      // slab's thickness goes downwards, and the second poly adds the bright upper face on the
      // other side.
      Vec2 from{x, tops[size_t(mod(x, w))] + 13.}, along = polar(a, wide), side = polar(a + PI / 2, thick);
      poly({from, from + along, from + along + side, from + side}, tone(floe, .45, .1, .2, SEAM));
      poly({from, from + along, from + along - side * .4, from - side * .4}, floe[5]);
      // Moves on by less than the slab's length, so the floes are heaped over one another.
      return int(wide * .7);
    });
    ground(tops, pal, .1);
  }
};
const Rows<Art> here{{"glacier_far", "snow crag serac", art<SnowPeaks>}, {"seracs_mid", "serac snow", art<Seracs>},
  {"crevasse_near", "snow serac", art<Crevasses>}, {"aurora_far", "*aurora needle", art<GreatAurora>},
  {"great_aurora_far", "*aurora", art<GreatAurora>}, {"larches_mid", "needle gravel", art<Larches>},
  {"esker_near", "gravel needle", art<Esker>}, {"pack_far", "floe stream", art<Pack>},
  {"bergs_mid", "floe stream rock", art<Bergs>}, {"ridge_near", "rock floe", art<PressureRidge>}};
} // namespace
