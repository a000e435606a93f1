// Skies that look like country: stones in a ring, an evening with starlings in it, ploughed gold, downs under balloons,
// a heath on fire, mist over water, banks of cloud. All are painted at half their size.
#include "game/space/sky/sky.hpp"

using PIX::noise, PIX::snoise, PIX::dither;

namespace {
constexpr int W = 760; // as wide as the view, and as far as that moves before them

// Of a ramp, from nothing at 0 to its last shade at 1; `alpha` by how much of it one sees.
Rgba shade(const Ramp &ramp, double v, double alpha, int x, int y) {
  if (v <= 0 || alpha <= .01) return {};
  size_t i = size_t(clamp(int(v * double(ramp.size()) + .9 * dither(x, y) - .45), 0, int(ramp.size()) - 1));
  return to8(fade(Color(ramp[i]), alpha));
}
double sides(int x, int w = W) { return clamp(6 * std::sin(PI * x / w), 0, 1); } // it never ends in a straight line

Canvas stones(const int *k) {
  const int w = 400, h = 130, seed = k[0], COUNT = 13;
  const Ramp rock{"#0d1416", "#182224", "#26332f", "#3d4d42", "#64745c"};
  Canvas c(w, h);
  for (int n = 0; n < COUNT; n++) { // the farthest first
    double a = -PI / 2 + (n % 2 ? 1 : -1) * ((n + 1) / 2) * TAU / COUNT, near = 1 + .4 * std::sin(a);
    Vec2 foot = Vec2{w / 2., 82} + polar(a) * Vec2{165, 26};
    double high = near * (34 + 16 * noise(n, 1, seed)), half = near * (6 + 3 * noise(n, 2, seed)),
           lean = noise(n, 3, seed) - .5;
    for (int y = 0; y < high; y++)
      for (int x = int(-half) - 1; x <= half + 1; x++) {
        double up = y / high, wide = half * (1 - .35 * up * up) + 1.4 * (snoise(n * 40, y, seed, 26) - .5),
               side = x / max(wide, 1);
        if (abs(side) > 1) continue;
        int px = int(foot.x + x + 8 * lean * up), py = int(foot.y - y);
        double v = .48 - .42 * side + (y > high - 2 ? .3 : 0) + .4 * (snoise(px, py, seed, 5) - .5);
        c.set_px(px, py, rock[size_t(clamp(int(5 * v + .8 * dither(px, py) - .3), 0, 4))]);
      }
  }
  for (int y = 60; y < h; y++) // mist at their feet
    for (int x = 0; x < w; x++) {
      double thick = std::exp(-std::pow((y - 96) / 15., 2)) * cloud(x, 3 * y, seed + 7, 70, 4) * sides(x, w);
      if (thick > .12 + .1 * dither(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), Color("#5a7068", .42), .55));
    }
  sink(c.image, .12, .8);
  return c;
}

Canvas evening(const int *k) {
  const int h = 250, seed = k[0];
  const Ramp glow{"#2c2048", "#5a2c54", "#983e50", "#d06c48", "#f0b468"};
  return Canvas(paint(W, h, [&](int x, int y) -> Rgba {
    double low = double(y) / h, streak = .6 * snoise(x / 150., y / 5., seed) + .4 * snoise(x / 60., y / 3., seed + 1);
    double under = clamp(14 * (.93 - low - .05 * snoise(x, 0, seed + 2, 90)), 0, 1);
    return shade(glow, low + .35 * (streak - .5), .62 * sides(x) * low * under * (.35 + .65 * streak), x, y);
  }));
}
void starlings(Draw &d, const Sky &sky, Vec2 at) { // one cloud of them, that folds and turns
  constexpr int BIRDS = 420;
  Vec2 mid = at + Vec2{760, 300} + Vec2{260 * std::sin(.11 * sky.t), 60 * std::sin(.17 * sky.t + 1)};
  for (int i = 0; i < BIRDS; i++) {
    double u = noise(i, 1, 5), v = noise(i, 2, 5) - .5, turn = .5 * sky.t + 5 * u;
    Vec2 p{150 * std::sin(.6 * turn + 2 * u) + 60 * v * std::cos(turn), 38 * std::sin(turn + 3 * v) + 50 * v};
    dot(d, round(mid + p), i % 3 ? 1 : 2, {.05, .02, .06, 1});
  }
}

Canvas furrows(const int *k) {
  const int h = 230, seed = k[0];
  const Ramp gold{"#2a1e0c", "#4e3812", "#7c5a1a", "#b48a2c", "#e8c860"};
  return Canvas(paint(W, h, [&](int x, int y) -> Rgba {
    double down = y - 16 - 5 * snoise(x, 0, seed, 120);
    if (down < 0) return {};
    double far = 1 / (down + 7), row = mod((x - .55 * W) * far * 5 + .3 * snoise(x, y, seed + 1, 40), 1.);
    double ears = .25 * (snoise(x / 2., y / 5., seed + 2) - .5), v = (row < .5 ? .62 : .24) + 5 * far + ears;
    return shade(gold, v, .3 * sides(x) * clamp(3 * (1 - double(y) / h), 0, 1), x, y);
  }));
}

Canvas downs(const int *k) { // one behind the other; the nearer the lighter, and each with its light on top
  const int h = 200, seed = k[0];
  const Ramp grass{"#0e1a14", "#1a2c1e", "#2c4428", "#4a6638", "#86a060"};
  return Canvas(paint(W, h, [&](int x, int y) -> Rgba {
    for (int i = 2; i >= 0; i--) { // from the nearest
      double wave = 30 * (snoise(x, 0, seed + i, 170) - .5) + 10 * std::sin(x / (70. + 30 * i) + i);
      double deep = (y - wave) / h - .24 - .2 * i;
      if (deep < 0) continue;
      double rough = .3 * (cloud(x, 2 * y, seed + 5 * i, 46, 3) - .5), light = std::exp(-deep * 26);
      double v = max(.15 + .15 * i + .6 * light + rough, .05);
      return shade(grass, v, .55 * sides(x) * clamp(3. * (h - y) / h, 0, 1), x, y);
    }
    return {};
  }));
}
void balloons(Draw &d, const Sky &sky, Vec2) { // that somebody let go of
  const Color SKINS[] = {"#a85048", "#b08a3c", "#4a7a98", "#7a5a98", "#5a8a5a"};
  for (int i = 0; i < 26; i++) {
    double near = noise(i, 4, 11), size = std::floor(3 + 4 * near);
    Vec2 start{noise(i, 1, 11) * SKY_TILE.x, noise(i, 2, 11) * SKY_TILE.y - (3 + 5 * near) * sky.t};
    Vec2 p = round(sky.at(start + Vec2{6 * std::sin(.5 * sky.t + i), 0}, .02 + .06 * near));
    Color c = fade(SKINS[i % 5], .55 + .3 * near);
    for (int j = 0; j < 3 * size; j++)
      dot(d, p + round(Vec2{std::sin(.4 * j + sky.t + i), size + j}), 1, {.7, .7, .7, .25});
    d.disc(p, size, c).disc(p + Vec2{1, 1}, size - 1, darken(c, .25)).disc(p - Vec2{1, 1}, size - 2, c);
    dot(d, p - round(Vec2{.5, .5} * size), 1, {1, 1, 1, .6});
  }
}

Canvas heath(const int *k) { // fire goes over it in lines, and leaves it black
  const int h = 240, seed = k[0];
  const Ramp hot{"#3a0e0a", "#7a1c0c", "#c8441a", "#ff9a3a", "#ffe090"},
    heather{"#140c0e", "#221216", "#3a2028", "#4e2a38"};
  return Canvas(paint(W, h, [&](int x, int y) -> Rgba {
    double far = 1 + 2.2 * (1 - double(y) / h), land = cloud(x * far * .6, y * far * 2.2, seed, 110, 4);
    double line = ridge(land, 60), burnt = clamp(4 * (land - .5), 0, 1), fades = sides(x) * clamp(y / 50., 0, 1);
    if (line > .18) return shade(hot, .2 + .8 * line, .6 * fades * clamp(1.5 * line, 0, 1), x, y);
    return shade(heather, burnt > 0 ? .1 : .5 + cloud(x, 3 * y, seed + 3, 30, 2) - .5,
      .5 * fades * clamp(1.6 - 1.6 * y / h, 0, 1), x, y);
  }));
}

Canvas fen(const int *k) { // mist in layers, and water between them that shines
  const int h = 220, seed = k[0];
  const Ramp damp{"#16241e", "#26382e", "#3e5446", "#64786a", "#a8b8a0"};
  return Canvas(paint(W, h, [&](int x, int y) -> Rgba {
    double layer = snoise(x / 170., y / 9., seed), wisp = .5 * snoise(x / 50., y / 4., seed + 1) + .5 * layer;
    bool shines = layer < .3 && snoise(x / 22., y, seed + 2) > .82;
    double fades = sides(x) * std::sin(PI * y / h);
    return shines ? shade(damp, .8, .28 * fades, x, y) : shade(damp, 1.5 * wisp - .35, .4 * fades * wisp, x, y);
  }));
}
void wisps(Draw &d, const Sky &sky, Vec2 at) { // this way. No, a bit further
  for (int i = 0; i < 9; i++) {
    double on = std::sin(.35 * sky.t + 2.1 * i);
    Vec2 p =
      round(at + Vec2{1440 * noise(i, 1, 21), 120 + 260 * noise(i, 2, 21)} + polar(.3 * sky.t + i, 14) * Vec2{2, 1});
    if (on > 0)
      d.disc(p, 7, fade("#a8ffa0", .08 * on)).disc(p, 3, fade("#c8ffb0", .25 * on)),
        dot(d, p, 2, fade("#f0ffe0", .8 * on));
  }
}

Canvas banks(const int *k) { // heaps of cloud, of ever larger puffs
  const int h = 250, seed = k[0];
  const Ramp air{"#18222e", "#233040", "#344658", "#4e667e", "#7c94aa"};
  Canvas c(W, h);
  Rng dice{uint64_t(seed)};
  for (int row = 1; row < 5; row++)
    for (int i = 0; i < 170; i++) { // those that lie deeper cover the feet of those behind
      double x = dice.real(0, W), deep = i / 170., top = 92 + 34 * row - 70 * snoise(x, 0, seed + row, 90);
      double r = (5 + 2.5 * row) * dice.real(.6, 1.6) * (1 + deep);
      c.disc(int(x), int(top + 60 * deep), r, [&](double dx, double dy, int px, int py) {
        double v = .28 + .05 * row - .4 * deep - .12 * dx - .3 * dy + .5 * (cloud(px, py, seed + row, 14, 2) - .5);
        return shade(air, max(v, .02), 1, px, py);
      });
    }
  for (int y = 0; y < h; y++)
    for (int x = 0; x < W; x++)
      if (Rgba p = c.get_px(x, y); p.a) c.set_px(x, y, fade(Color(p), .6 * sides(x) * clamp(2.4 * (h - y) / h, 0, 1)));
  return c;
}

const Rows<FarSky> here{{"stones", stones, 1, 2, {0, 10}}, {"evening", evening, 1, 2, {0, 40}, starlings},
  {"furrows", furrows, 1, 2, {0, 190}}, {"downs", downs, 1, 2, {0, 210}, balloons}, {"ash", heath, 1, 2, {0, 200}},
  {"haze", fen, 1, 2, {0, 120}, wisps}, {"halo", banks, 1, 2, {0, 190}}};
} // namespace
