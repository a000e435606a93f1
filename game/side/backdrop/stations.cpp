// Stations and wrecks: a wall, and beyond its windows a planet in the dark.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Draws what a station's windows look out on: nebula and stars, one great planet before them, and
// then the wall that works() supplies. station() picks the colours and lists the layers from back
// to front, and the .gen names there match the rows of art_here that lead to Space and Planet.
// Planet draws its rings in two passes, one before the ball and one after, so the order in its
// build() matters.
Layers station(const Outlook &o) {
  Color planet = o.color("planet", "#6080c0"), deep = PIX::shift(o.sky, -.6);
  Layers all{{.gen = "space",
               .w = 1024,
               .h = 512,
               .scroll = SPACE,
               .keys = {{"deep", mix(deep, "#05060c", .5)}, {"nebula", mix(o.sky, planet, .45)}},
               .wall = true},
    {.gen = "planet",
      .w = 500,
      .h = 500,
      .scroll = SPACE,
      .lift = -90,
      .keys = {{"color", darken(planet, .38)}, {"deep", deep}, {"rings", o.word("rings") == "yes"}},
      .fill = false,
      .single = 60}};
  for (LayerSpec &wall : works(o)) all.push_back(std::move(wall));
  return all;
}

struct Space : Scenery {
  void build() override {
    Color deep = color("deep"), nebula = color("nebula");
    Ramp gas{deep, mix(deep, nebula, .12), mix(deep, nebula, .26), mix(deep, nebula, .42), mix(deep, nebula, .6)};
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        // The wave makes one whole turn across w and one down h, so its phase agrees at opposite
        // edges; the cloud term bends it.
        double wide = .5 + .5 * std::sin(TAU * (double(x) / w + double(y) / h) + 3 * cloud(x, y, 4, 2, seed + 2));
        double n = .5 * wide + .34 * cloud(x, y, 8, 4, seed) + .16 * cloud(x, y, 30, 15, seed + 1);
        set_px(x, y, pick(gas, (n - .42) * 1.9, x, y, {.7, .65}));
      }
    for (int i = 0; i < w * h / 900; i++) {
      int x = dice(0, w - 1), y = dice(0, h - 1);
      // One roll settles both strength and shape: .5 gives a faint star, .8 a bright one, and from
      // .965 up a bright one with a cross of arms that fade from .5 to .25.
      double b = rng.real();
      Color star = rng.pick({Color("#e0e8ff"), Color("#fff0d8"), Color("#c8d8ff")});
      set_px(x, y, mix(get_px(x, y), star, b < .75 ? .3 : .85));
      if (b < .965) continue;
      for (int k = 1; k < 3; k++)
        for (Vec2 o : {Vec2{k, 0}, {-k, 0}, {0, k}, {0, -k}}) {
          int sx = x + int(o.x), sy = y + int(o.y);
          set_px(sx, sy, mix(get_px(sx, sy), star, .5 / k));
        }
    }
  }
};

// Seen once, huge, half in its own shadow.
struct Planet : Scenery {
  void build() override {
    repeats_x = false;
    Color base = color("color"), deep = color("deep");
    Ramp ramp{mix(PIX::shift(base, -1), deep, .6), PIX::shift(base, -.8), PIX::shift(base, -.45), base,
      PIX::shift(base, .3), PIX::shift(base, .6)};
    bool rings = num("rings"), city = num("city");
    // At w = 500 this is 145 pixels, so the outer rim of the rings, 1.68 radii out, ends 244 from
    // the middle and still fits in 250.
    double r = w * .29; // wider, a window would show no edge of it
    Vec2 middle{w / 2., h / 2.};
    if (rings) ring(middle, r, base, false);
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        Vec2 p = (Vec2{x, y} - middle) / r;
        double d = p.length();
        if (d > 1) {
          double air = 1 - (d - 1) * r / 7; // lit air round it
          if (air > 0 && (p.x + p.y) < .1 && air * .8 > dither(x, y)) set_px(x, y, fade(lighten(base, .4), .35));
          continue;
        }
        double z = std::sqrt(1 - d * d), light = -.62 * p.x - .5 * p.y + .45 * z;
        // Weather lies in bands that wind round the ball.
        double u = std::atan2(p.x, z) * 4, v = std::asin(clamp(p.y + .25 * p.x, -1, 1)) * 5;
        double band = snoise(u * .5 + 9, v * 2.2 + 1.5 * snoise(u, v, seed), seed) - .5;
        double fine = snoise(u * 3, v * 7, seed + 1) - .5;
        double shade = .16 + .72 * light + .36 * band * (.4 + .6 * z) + .12 * fine;
        if (d > .965 && light > .25) shade = .95;
        set_px(x, y, pick(ramp, shade, x, y, {.7, .65}));
        if (city && y % 4 == 0 && x % 3 == 0 && light < .45 && d < .95) set_px(x, y, "#ffe0a0"); // its streets
      }
    if (rings) ring(middle, r, base, true);
  }
  // before picks the half: false draws p.y <= 0, which the ball then covers where they meet, and
  // true draws the near half across the ball. The noise depends on d alone and has the same seed
  // in both passes, so bands and gaps run on from one half to the other.
  void ring(Vec2 middle, double r, Color base, bool before) {
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        Vec2 p = (Vec2{x, y} - middle) / r;
        p = {p.x * .96 + p.y * .28, (p.y * .96 - p.x * .28) * 4.6}; // they lean toward us
        double d = p.length(), band = snoise(d * 16, 0, seed + 3);
        if (d < 1.22 || d > 1.68 || band < .3 || (p.y > 0) != before) continue;
        bool shaded = !before && p.x > 0 && p.x < .9;
        set_px(x, y, mix(lighten(base, .35), color("deep"), (shaded ? .6 : .1) + .4 * (.9 - band)));
      }
  }
};

const Rows<Art> art_here{{"space", "", art<Space>}, {"planet", "", art<Planet>}};
const Rows<Recipe> here{{"station", station, true}, {"rustfang", station, true}};
} // namespace
