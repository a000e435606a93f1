// Wastes of old craters, dunes and flats; over some of them stands what was meant to tell the time.
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Where something struck: a rim, higher on one side, and the bowl behind it.
struct Rims : Scenery {
  void build() override {
    bool near = num("size", 1) >= 1;
    Tops tops = skyline(h * (near ? .52 : .6), {{2, h * .1}, {5, h * .05}, {13, h * .02}});
    for (int i = 0; i < (near ? 6 : 9); i++) {
      double at = real(0, w), r = real(50, 140), high = r * real(.16, .36), broad = real(.26, .5), skew = real(-.5, .5);
      for (int x = 0; x < w; x++) {
        double dx = (mod(x - int(at) + w / 2, w) - w / 2) / r, out = abs(dx) - 1;
        double rim = std::exp(-std::pow(out / (broad * (out < 0 ? .5 : 1.5)), 2)) * (1 + skew * sign(dx));
        tops[size_t(x)] -= int(high * rim * (.8 + .4 * along(x, 11., i, seed)) - .3 * high * max(0, 1 - dx * dx));
      }
    }
    double roof = h * .3; // the higher, the harder it gets: no summit is sawn off by the picture's edge
    for (int &top : tops)
      if (top < roof) top = int(roof * std::exp((top - roof) / roof));
    crests(tops);
    LandLook how = hazy(int(h * .3));
    how.smooth = false;
    land(tops, pal, how);
    for (int i = 0; i < w / 60; i++) { // small ones lie on the slopes
      int at = dice(0, w - 1), y = tops[size_t(at)] + dice(10, int(h * .3)), r = dice(3, near ? 11 : 7);
      if (y > h - 20) continue;
      oval({at, y}, {r, r * .36}, pal[0]), oval({at + 1, y + 1}, {r - 1., r * .25}, pal[1]);
      for (int k = -r; k <= r; k++)
        set_px(at + k, y + int(r * .4 * std::sqrt(1 - std::pow(double(k) / (r + 1), 2))), pal[k < 0 ? 4 : 3]);
    }
  }
};

// Long waves of sand or snow, their lee sides in shade down to a sharp edge.
struct Dunes : Scenery {
  void build() override {
    Rgba glint = to8(color("light", pal[5]));
    for (int row = 0; row < 4; row++) {
      Tops tops(size_t(w), h);
      double base = h * (.5 + .15 * row), phase = real(0, TAU);
      int n = 6 - row;
      auto ridge = [&](double x) { // slow up, steep down
        double u = mod(x * n / w + phase + .18 * std::sin(TAU * 2 * x / w + row), 1.);
        return u < .72 ? std::pow(u / .72, 1.4) : std::pow((1 - u) / .28, .8);
      };
      double high = h * (.3 - .03 * row);
      Ramp here = in_haze(pal, color("mist"), .36 - .12 * row);
      for (int x = 0; x < w; x++) tops[size_t(x)] = int(base - high * ridge(x) - 3 * std::sin(TAU * 5 * x / w));
      if (row == 1) crests(tops);
      for (int x = 0; x < w; x++) {
        int top = tops[size_t(x)], slope = tops[size_t(mod(x + 4, w))] - tops[size_t(mod(x - 4, w))];
        bool lee = slope > 3, glints = along(x, 60., row, seed + 7) > .5;
        for (int y = max(top, 0); y < h; y++) {
          double deep = double(y - top) / h, ripple = std::sin((y * 1.1 + 5 * along(x, 22., y / 30., seed + row)) * .9);
          double shade = lee ? .3 + .5 * deep : .72 - .7 * deep + (ripple > .75 ? .08 : 0);
          set_px(x, y, y > top ? Rgba(pick(here, shade, x, y, SEAM)) : glints && !lee ? glint : here[lee ? 3 : 5]);
        }
      }
    }
    mist(h / 4, color("mist"));
  }
};

// The ground before one's feet: cracked, strewn with stones, with a glint of glass in it.
struct Flats : Scenery {
  void build() override {
    Ramp glass = colors("glass");
    Tops tops = skyline(h - 74, {{2, 22}, {7, 10}, {17, 4}});
    march(70, 260, [&] {
      int half = dice(14, 40);
      for (int i = 0; i < 3; i++)
        boulder({x + half + (i - 1) * half * .7, tops[size_t(mod(x + half, w))] + 2.}, half * real(.3, .62), pal);
      return 2 * half;
    });
    crests(tops);
    ground(tops, pal);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        double crack = abs(along(x, 26., y / 9., seed + 3) - .5);
        if (crack < .014) set_px(x, y, pal[0]);
        if (crack < .03 && noise(x, y / 2, seed) > .93) set_px(x, y, glass[size_t(3 + (x & 1))]);
        if (y < tops[size_t(x)] + 2 && along(x, 9., 0, seed + 4) > .5) set_px(x, y, mix(pal[4], glass[3], .5));
      }
  }
};

// The pointers of a sundial that nobody reads any more; all lean alike.
struct Gnomons : Scenery {
  void build() override {
    double lean = .28;
    march(190, 380, [&] {
      int high = dice(120, h - 24), half = dice(9, 17), top = h - high, at = x;
      for (int dx = 0; dx < high * 1.3; dx++) // its shadow lies far over the ground
        for (int dy = 0; dy < 5 - dx * 4 / high; dy++) set_px(at + dx, h - 24 + dy + dx / 24, pal[1]);
      body(top, h - 16, pal, .1, [&](double t) { return Vec2{at + lean * high * (1 - t), half * (.12 + .88 * t)}; });
      for (int i = 1; i < 5; i++) { // bands with the hours
        double t = .2 * i, c = at + lean * high * (1 - t), wide = half * (.12 + .88 * t);
        rect(int(c - wide), top + int(t * high), int(2 * wide), 2, pal[4]);
      }
      dot({at + lean * high, top}, color("light")), halo({at + lean * high, top + 4}, 12, color("light"), .5);
      return 60;
    });
    land(skyline(h - 26, {{3, 10}, {8, 5}}), pal, {.mist = color("mist"), .deep = 18, .smooth = true});
  }
};

struct IceShards : Scenery {
  void build() override {
    pal.colors.back() = to8(color("light", pal[5])); // on their edges
    Tops tops = skyline(h - 60, {{3, 24}, {7, 12}, {19, 4}});
    march(6, 110, [&] {
      int n = dice(2, 6), lean = dice(-1, 1);
      for (int i = 0; i < n; i++) {
        double high = real(30, h * .55) * (i == n / 2 ? 1 : .55);
        Vec2 foot{x + i * 12., tops[size_t(mod(x + i * 12, w))] + 14.};
        crystal(foot, foot + Vec2{high * (.14 * lean + real(-.16, .16)), -high}, 3 + high * .09, pal);
      }
      return n * 12;
    });
    land(tops, pal, {.mist = color("mist"), .deep = 40, .smooth = true});
  }
};

// What melted, and ran, and broke.
struct GlassLip : Scenery {
  void build() override {
    Ramp glass = colors("glass");
    Tops tops = skyline(h - 66, {{3, 20}, {7, 10}, {17, 3}});
    crests(tops);
    ground(tops, pal);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        int deep = y - tops[size_t(x)];
        double vein =
          .66 * along(x + y / 2., 30, y / 8., seed + 5) + .34 * along(x, 7., y / 4., seed + 6) - .006 * deep;
        if (vein > .56) set_px(x, y, glass[vein > .7 ? 3 : vein > .62 ? 2 : 1]);
        if (deep < 2 && along(x, 14., 0, seed + 7) > .42) set_px(x, y, glass[size_t(4 - deep)]);
      }
  }
};

const Rows<Art> here{{"rims_far", "rock", art<Rims>}, {"rims_mid", "rock", art<Rims>},
  {"dunes_far", "glass *light", art<Dunes>}, {"flats_near", "rock glass", art<Flats>},
  {"gnomons_far", "rock *light", art<Gnomons>}, {"shards_mid", "ice *light", art<IceShards>},
  {"lip_glass_near", "rock *glass", art<GlassLip>}};
} // namespace
