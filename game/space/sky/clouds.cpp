// Skies of light and gas: a curtain by the rift, a river of stars, mist, an old galaxy, two that collide, a wall of
// fire.
#include "game/space/sky/sky.hpp"

using PIX::noise, PIX::snoise, PIX::dither;

namespace {
// What a cloud's density means: at 1 it has the first of its shades.
Rgba shade(const Ramp &gas, double level, int x, int y, double rough = .9) {
  // An index of 0 or less gives an empty pixel. A level of .4 still shows where the dither passes
  // two thirds, so gas frays at its edge instead of stopping at a line.
  int i = int(level + rough * dither(x, y));
  return i > 0 ? gas[size_t(i)] : Rgba{};
}

Canvas riftlight(const int *k) { // a hem of teal, and violet above it
  const int w = 1000, h = 300, seed = k[0];
  return Canvas(paint(w, h, [=](int x, int y) -> Rgba {
    // 0 at the hem and positive above it, as y runs down. The steeper factor below makes the hem
    // sharp: .1 above it exp gives .84, .1 below it .11.
    double up = .72 + .18 * (snoise(x, 0, seed, 160) - .5) - double(y) / h;
    double dense = std::exp(-(up > 0 ? 18 : 220) * up * up) * (.55 + .45 * snoise(x / 90., y / 70., seed + 3));
    double alpha = .075 * dense * std::pow(std::sin(PI * x / w), 1.4);
    // An alpha under .004 is about one step of 255, so it is dropped. The colour is fully violet
    // from up = 1/3.
    return alpha < .004 ? Rgba{} : to8(fade(mix(Color("#3a9a8a"), "#6a4aa0", clamp(3 * up, 0, 1)), alpha));
  }));
}

Canvas mist(const int *k) {
  const int w = 2400, h = 1100, seed = k[0];
  const Ramp ramp = gas({"#8a98b8", "#aab8d4", "#cdd8ec", "#eef4ff"}, .09, .06);
  // Painted at half size to compute a quarter of the pixels. x and y are scaled back so that noise
  // and edges fit the full size, while the dither uses bx and by and so has a grain of two pixels.
  Image half = paint(w / 2, h / 2, [&](int bx, int by) -> Rgba {
    double x = 2 * bx, y = 2 * by, u = x / w, v = y / h;
    // The share of the width that the mist covers from the left: .375 at the top and .725 at the
    // bottom, before noise.
    double edge =
      .55 + .35 * (v - .5) + .22 * (snoise(x, y, seed, 260) - .5) + .08 * (snoise(x / 70, y / 90, seed + 3) - .5);
    double deep = edge - u;
    if (deep < -.12) return {};
    double billow = .6 * snoise(x / 150, y / 120, seed + 11) + .4 * snoise(x / 45, y / 40, seed + 13);
    // The first factor is 0 at deep = -.12, just where the early return cuts off, and full from
    // about .21.
    double dense = clamp(3 * deep + .36, 0, 1) * (.45 + .55 * billow);
    if (deep < .1) // wisps at its edge
      dense = max(dense, 1.6 * (snoise(x / 420, y / 38, seed + 7) - .55) * clamp(1 - 6 * abs(deep), 0, 1));
    // Fades the top, the bottom and the left side. The right needs no factor of its own, because
    // the density already falls with deep.
    dense *= clamp(6 * v, 0, 1) * clamp(6 * (1 - v), 0, 1) * clamp(8 * u, 0, 1);
    return shade(ramp, 4 * dense - .45, bx, by);
  });
  return Canvas(half.enlarge(2));
}

Canvas river(const int *k) {
  const int w = 2200, h = 460, seed = k[0];
  const Ramp ramp = gas({"#141e2c", "#23364a", "#3a5a78", "#6a92b4", "#b8d8f0"}, .14, .09);
  return Canvas(paint(w, h, [&](int x, int y) -> Rgba {
    double u = double(x) / w, bend = std::sin(11 * u + .6), ends = std::sin(PI * u);
    // Widest where it bends: 26 in the straights and 48 at a full bend, narrowing to nothing at
    // the ends. The max below keeps d finite there.
    double mid = h / 2. + .2 * h * bend + .05 * h * std::sin(17 * u + 2),
           half = (26 + 22 * abs(bend)) * std::pow(ends, .45);
    double d = (y - mid) / max(half, .5), a = abs(d);
    if (a > 1.5) return {};
    double flow = .6 * snoise(x / 26., y / 3., seed) + .4 * snoise(x / 70., y / 7., seed + 1);
    // A rounded profile inside the banks, and a thin fringe from 1 to 1.5 half-widths.
    double v = a > 1 ? .4 * (1.5 - a) * flow : (1 - a * a) * (.55 + .7 * flow);
    if (a < .5 && snoise(x / 6., y / 2., seed + 2) > .78) v += .22;
    // A positive bend lies low in the picture and asks for a negative d, so the dust keeps to the
    // inner side of each curve. It returns at once and so replaces the stars there.
    if (abs(bend) > .6 && -d * sign(bend) > .55 && a < 1.2 && snoise(x / 12., y / 6., seed + 3) > .45)
      return to8(Color("#0a0d14", .55)); // dust, where it bends
    return shade(ramp, 4.2 * v * std::pow(ends, .8) - .45, x, y);
  }));
}

Canvas old_light(const int *k) {
  const int w = 720, h = 440, seed = k[0];
  const Vec2 mid{w / 2., h / 2.};
  const Ramp shades{"#2a1418", "#4a2420", "#7a4028", "#b07040", "#e8c890"}, ramp = gas(shades, .18, .12);
  Canvas c(paint(w, h, [&](int x, int y) -> Rgba {
    // Doubling y after the turn makes r constant along tilted ellipses half as high as they are
    // wide.
    Vec2 q = (Vec2{x, y} - mid).turned(-.32) * Vec2{1, 2};
    double r = q.length(), fall = std::exp(-r / 160);
    if (r > 340) return {};
    auto arms = [&](double behind, double sharp) { // how near the next of three arms is
      double best = 0;
      for (int i = 0; i < 3; i++)
        best = max(best, std::cos(angle(q) - 2.3 * std::log(max(r, 8)) + TAU * i / 3 + behind));
      return std::pow(best, sharp);
    };
    double lumpy = .6 * snoise(x, y, seed, 9) + .4 * snoise(x, y, seed + 1, 3);
    double v = arms(0, 6) * (.35 + .65 * lumpy) * (.25 + 1.4 * fall) + 1.3 * std::exp(-r / 34);
    // Takes away a narrower copy of the arms, shifted by .45, as dust lanes beside them. The last
    // factor makes them fade out towards the core.
    return shade(ramp, 4.2 * (v - .25 * arms(.45, 16) * (1 - fall)) - .35, x, y, .8);
  }));
  Rng dice{uint64_t(seed)};
  for (int i = 0; i < 14; i++) { // others, far behind it
    Vec2 at{std::floor(dice.real(0, w)), std::floor(dice.real(0, h))};
    if (distance(at, mid) < 220) continue;
    double size = dice.real(2, 5), turn = dice.real(-1, 1);
    for (int y = -6; y <= 6; y++)
      for (int x = -9; x <= 9; x++) {
        double d = (Vec2{x, y}.turned(turn) / Vec2{size, .45 * size}).length();
        // The 40 keeps the dither's coordinates positive, as x and y go down to -9 and -6.
        if (d < 1 && dither(x + 40, y + 40) < 1 - d) c.dot(at + Vec2{x, y}, fade(Color(shades[d > .4 ? 2 : 3]), .3));
      }
  }
  return c;
}

Canvas tides(const int *k) { // two galaxies that pull each other apart
  const int w = 760, h = 440, seed = k[0];
  const Vec2 cores[] = {{.43 * w, .47 * h}, {.57 * w, .53 * h}};
  const Ramp ramp = gas({"#1c2030", "#34405a", "#5a7090", "#a8c0d8", "#f0f0e0"}, .2, .13);
  Rng dice{uint64_t(seed)};
  // Light is first summed here star by star, then turned into shades in one pass, so crowded
  // places grow brighter whatever the order of the stars.
  std::vector<double> field(size_t(w * h));
  auto add = [&](Vec2 at, double v) {
    // floor sends -.5 to -1, which is dropped; a plain int would pull it to 0 and pile up light
    // along the edge.
    int x = int(std::floor(at.x)), y = int(std::floor(at.y));
    if (x >= 0 && y >= 0 && x < w && y < h) field[size_t(y * w + x)] += v;
  };
  auto on_tail = [&](int g, double t) {
    // Each tail sweeps 1.05 PI while its radius grows from 18 to 318. The second is the mirror
    // image of the first: they start at 27 and 153 degrees.
    double a = (g ? -1 : 1) * (.15 * PI + 1.05 * PI * t) + g * PI;
    return cores[g] + (polar(a, 18 + 300 * t) * Vec2{1, .42}).turned(.18);
  };
  for (int g : {0, 1}) {
    for (int i = 0; i < 9000; i++) {
      double t = std::pow(dice.real(), .8), wide = 5 + 22 * t, x = dice.normal() * wide;
      add(on_tail(g, t) + Vec2{x, .6 * wide * dice.normal()}, .42 * (1 - .55 * t));
    }
    for (int i = 0; i < 800; i++) { // a bridge between them
      double t = dice.real(), x = 3 * dice.normal();
      add(mix(cores[0], cores[1], t) + Vec2{x, 2 * dice.normal() - 14 * std::sin(PI * t)}, .1);
    }
  }
  Canvas c(paint(w, h, [&](int x, int y) -> Rgba {
    double v = field[size_t(y * w + x)];
    for (int g : {0, 1}) {
      Vec2 d = (Vec2{x, y} - cores[g]).turned(g ? .32 : -.58) * Vec2{1, 2};
      double r = d.length(), spiral = std::pow(max(0, std::cos(2 * angle(d) - 3 * std::log(max(r, 4)))), 4);
      v += 2.4 * std::exp(-r / 10) + std::exp(-r / 34) * (.35 + .35 * spiral);
    }
    // Scaled by the light already there, so that empty sky gets no grain.
    v += .12 * snoise(x, y, seed, 14) * min(v, 1);
    return shade(ramp, 3.6 * v - .3, x, y);
  }));
  for (int g : {0, 1})
    for (int i = 0; i < 12; i++) { // where new stars are born
      Vec2 at = on_tail(g, dice.real(.25, .9));
      c.dot(at, Color("#9ad0ff", .75));
      if (dice.chance(.5)) c.dot(at + Vec2{1, 0}, Color("#6aa0e0", .5));
    }
  return c;
}

// A wall of fire round the whole sky: four pictures that join at their sides.
constexpr int FIRE_W = 640, FIRE_H = 300;

// Noise along x that closes on itself when cell divides FIRE_W. With a cell of 20 the period is
// 32, so column 639 blends cell 31 into cell 0, with which column 0 begins.
double looped(int x, double cell, int seed) {
  int period = int(FIRE_W / cell), i = int(x / cell);
  double f = smoothstep(0, 1, x / cell - i);
  return mix(noise(i % period, 0, seed), noise((i + 1) % period, 0, seed), f);
}
Canvas fire(const int *k) {
  const int frame = k[0];
  const Ramp flame{"#3a0a0c", "#6a160e", "#a8320e", "#e06a18", "#ffb040"};
  Canvas c(FIRE_W, FIRE_H);
  for (int x = 0; x < FIRE_W; x++) {
    double a = TAU * x / FIRE_W, lick = looped(x, 3, 91 + 3 * frame);
    // The sines take whole multiples of a, so they too meet at the sides.
    double tongue = .46 + .14 * std::sin(3 * a + .5 * frame) + .1 * std::sin(5 * a - .9 * frame) +
      .44 * (looped(x, 12, 31 + frame) - .5) + .28 * (looped(x, 4, 57 + 7 * frame) - .5);
    // A larger tongue means a higher flame: its top is at row 24 for a tongue of 1 and at row 150
    // for 0.
    double top = FIRE_H * (.08 + .42 * (1 - clamp(tongue, 0, 1)));
    double base = FIRE_H *
      (.64 + .04 * std::sin(2 * a + .7) + .06 * (looped(x, 20, 13) - .5) + .03 * (looped(x, 6, 17 + frame) - .5));
    for (int y = int(std::ceil(top)); y < FIRE_H; y++) {
      double deep = clamp((y - top) / max(1, base - top), 0, 1), below = clamp((y - base) / (FIRE_H - base), 0, 1),
             d = dither(x, y);
      // Frays the tip and the foot: at deep = .1 pixels with a dither above .5 are left out, and
      // below the base ever more go until the last row.
      if ((deep < .15 && d > 5 * deep) || (below > 0 && d < below)) continue;
      double heat = 3.6 * deep + .8 * d - 2 * below + 1.4 * (lick - .5) * (1 - deep);
      c.set_px(x, y, fade(Color(flame[size_t(clamp(int(heat), 0, 4))]), .1 + .18 * deep * (1 - below)));
    }
  }
  return c;
}
void draw_fire(Draw &d, const Sky &sky, Vec2) {
  static Slot shown;
  // Steps through the four pictures at five per unit of sky.t.
  const Texture &t = shown.show("fire wall", {int(5 * sky.t) % 4}, fire);
  constexpr double WIDE = 2 * FIRE_W;
  double y = .3 * VIEW.y - .5 * FAR_AWAY * sky.cam.y;
  // Starts left of the view, between -WIDE and 0, and lays copies side by side up to the right
  // edge. WIDE is twice FIRE_W because the picture is drawn at double size. Without a texture
  // nothing is drawn.
  for (double x = mod(-FAR_AWAY * sky.cam.x, WIDE) - WIDE; t && x < VIEW.x; x += WIDE)
    d.pic(t, Rect{round(Vec2{x, y}), t.size() * 2});
}

const Rows<FarSky> here{{"riftlight", riftlight, 3, 2, {0, -60}}, {"ymir", mist, .8},
  {"river", river, .55, 1, {0, 150}}, {"oldlight", old_light}, {"tides", tides, .8, 1, {-290, -60}},
  {.key = "fire", .draw = draw_fire}};
} // namespace
