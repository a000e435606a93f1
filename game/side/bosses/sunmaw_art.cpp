/*
 * Turns small integer keys into finished canvases, drawn from back to front so that later shapes
 * cover earlier ones. Petals go through petal(), which builds an edge, and solid(), which shades
 * it on a canvas of its own. No state is kept between calls, and seeds and random numbers are
 * fixed, so one key gives one picture. Keys index tables unchecked and must stay in the ranges
 * that the header gives.
 */
#include "game/side/bosses/sunmaw.hpp"

namespace garden {
namespace {
struct Colours {
  Color outer, inner, green, glow;
};
// The order is that of Hour, because head() and heart() index with k[0]: NIGHT is 1 and takes the
// second set.
constexpr Colours HOURS[] = {{"#b02a4e", "#ffb43a", "#3a7a2e", "#fff0a0"}, {"#4a2a6a", "#2aa88a", "#1e4a40", GLOW},
  {"#e8506a", "#ffe070", "#5aa83a", "#ffffff"}};
const Ramp BONE{"#a89870", "#d8ccaa", "#f4ecd4"};

// A lit shape of its own, outlined, over what is there.
void solid(Canvas &c, const std::vector<Vec2> &points, const Ramp &ramp, double round, Lit how) {
  Vec2 lo = points[0], hi = lo;
  for (Vec2 p : points) lo = {min(lo.x, p.x), min(lo.y, p.y)}, hi = {max(hi.x, p.x), max(hi.y, p.y)};
  // Whole numbers keep the shape on c's pixel grid, and the margin leaves room for the outline.
  // Points from x 10.4 to 20 give lo.x 7 and a width of 18, so columns 7 to 24. The list of points
  // must not be empty, as points[0] is read above.
  lo = {std::floor(lo.x) - 3, std::floor(lo.y) - 3};
  int w = int(hi.x - lo.x) + 5, h = int(hi.y - lo.y) + 5;
  Canvas mask(w, h, -lo), part(w, h);
  mask.poly(points, INK);
  dome(part, mask, ramp, round, how);
  c.put(part.outline(darken(ramp[0], .4)), int(lo.x), int(lo.y));
}
struct Petal {
  double from, length, half, round = 14;
};
void petal(Canvas &c, double angle, const Petal &p, const Ramp &ramp, Color vein, int seed) {
  Vec2 along = polar(angle), across{-along.y, along.x};
  std::vector<Vec2> edge;
  // One side runs from root to tip and the other back again, so the 22 points go once round the
  // petal.
  for (int side : {1, -1})
    for (int i = 0; i <= 10; i++) {
      // The root is about .37 of half wide, the belly is widest near t = .4, and the cap of 1
      // closes the tip at sin(PI), a width of nothing.
      double t = (side > 0 ? i : 10 - i) / 10., w = p.half * std::sin(PI * min(1, .9 * t + .12)) * (1 - .15 * t);
      edge.push_back(along * (p.from + p.length * t) + across * (side * w));
    }
  solid(c, edge, ramp, p.round, {.grain = .22, .seed = seed});
  for (int i = 6; i < p.length * .8; i++) {
    Vec2 at = along * (p.from + i);
    if (i % 5 < 4) c.dot(at, vein).dot(at + Vec2{0, 1}, ramp[1]);
    if (i % 11 == 0 && i < p.length * .6)
      for (int side : {1, -1})
        c.line(at + along * 2., at + along * 9. + across * (side * p.half * .45), mix(ramp[2], vein, .35));
  }
}
} // namespace

Canvas head(const int *k) {
  const Colours &hour = HOURS[k[0]];
  double open = k[1] / 5.;
  Ramp outer = material_ramp(mix(hour.outer, hour.inner, .25 * open)), inner = material_ramp(hour.inner),
       sepal = material_ramp(hour.green);
  Color vein = lighten(mix(hour.outer, hour.inner, .6), .2);
  Canvas c(352, 352, {176, 176});
  for (int i = 0; i < 5; i++)
    petal(c, -PI / 2 + PI / 5 + i * TAU / 5, {mix(44, 60, open), mix(80, 106, open), mix(26, 20, open), 10}, sepal,
      sepal[4], i);
  // Even petals go first in a darker tone, and the odd ones, turned by .12, lie over them. Fully
  // open they reach 52 + 108 = 160 px, inside the canvas's half of 176.
  for (int pass : {0, 1})
    for (int i = pass; i < 8; i += 2)
      petal(c, -PI / 2 + i * TAU / 8 + .12 * pass, {mix(6, 52, open), mix(80, 108, open), mix(48, 32, open), 18},
        pass ? outer : material_ramp(darken(mix(hour.outer, hour.inner, .25 * open), .22)), vein, 10 + i);
  if (!k[1]) { // a bud: the last petals lie across it
    // A start of -62 puts the root on the far side of the centre, so these three run across the
    // bud to 60 px beyond it. Returning below leaves out throat and teeth.
    for (double a : {-2.5, -.7, -1.6}) petal(c, a + PI, {-62, 122, 40, 18}, outer, vein, 30 + int(a * 3));
    for (int i = 0; i < 5; i++) petal(c, PI / 2 + (i - 2) * .5, {18, 62, 17, 8}, sepal, sepal[4], 40 + i);
    return c.outline(INK);
  }
  for (int i = 0; i < 8; i++)
    petal(c, -PI / 2 + (i + .5) * TAU / 8, {20, mix(20, 78, open), mix(13, 22, open), 9}, inner, inner[5], 20 + i);
  double throat = mix(14, 50, open);
  fill_ball(c, {0, 0}, {throat + 3, throat + 3}, {"#14060a", "#2a0a12", "#4a1420", "#6a2028"}, -.1);
  for (int i = 0; i < 16; i++) {
    double a = i * TAU / 16 + .1, tip = throat - mix(6, 17, open);
    // Dividing 5 by the radius keeps each tooth's foot about 10 px wide, however far the throat
    // opens.
    fill_poly(c, {polar(a - 5 / throat, throat + 2), polar(a + 5 / throat, throat + 2), polar(a, tip)}, BONE, .1);
  }
  return c.outline(INK);
}
Canvas heart(const int *k) {
  const Colours &hour = HOURS[k[0]];
  double r = mix(8, 37, k[1] / 5.) + 2 * k[2];
  Color seed = mix("#5a3010", hour.glow, .15);
  Canvas c(90, 90, {45, 45});
  c.disc(0, 0, r, darken(seed, .45));
  // Steps of the golden angle, with a radius that grows as the root of i, spread the seeds evenly.
  // Even the largest heart, r = 39, breaks off at i = 251, before the loop's own limit.
  for (int i = 0; i < 330; i++) { // as sunflowers lay their seeds
    double far = 2.4 * std::sqrt(i);
    if (far > r - 1) break;
    Color now = far < .35 * r ? hour.glow : i % 2 ? lighten(seed, .3) : seed;
    Vec2 at = round(polar(2.39996 * i, far));
    c.rect(at.x, at.y, 2, 2, darken(now, .25)).set_px(int(at.x), int(at.y), now);
  }
  return c.disc(0, 0, .3 * r, hour.glow).disc(-1, -1, .16 * r, "#ffffff");
}

Canvas leaf(const int *k) {
  double length = LEAF[k[0]], half = length * .2;
  Ramp ramp = material_ramp(k[1] ? Color("#163c40") : Color("#2e6e2c"));
  Color rib = k[1] ? darken(GLOW, .3) : Color(ramp[5]);
  int w = int(length) + 6, h = int(2 * half) + 12;
  Canvas c(w, h, {0, h / 2}), mask(w, h, {0, h / 2});
  std::vector<Vec2> edge;
  for (int side : {-1, 1})
    for (int i = 0; i <= 24; i++) {
      // The power of .7 moves the widest place towards the root, to about t = .37.
      double t = (side < 0 ? i : 24 - i) / 24., wide = half * std::sin(PI * std::pow(t, .7)) * (1 - .1 * t);
      edge.push_back({2 + length * t, side * (wide + (i % 2 ? 3 : 0) * (t > .05 && t < .95))});
    }
  mask.poly(edge, INK);
  dome(c, mask, ramp, 16, {.grain = .3, .seed = 5 + k[0]});
  for (double x = 14; x < length - 20; x += 17)
    for (int side : {-1, 1}) {
      double wide = half * std::sin(PI * std::pow(x / length, .7)) * .8;
      Vec2 to{x + wide * .8, side * wide};
      if (to.x < length) c.line({x, side * 1.}, to, ramp[4]).line({x + 1, side * 1. + 1}, to + Vec2{1, 1}, ramp[1]);
    }
  c.line({2, 1}, {length - 6, 1}, ramp[1], 2).line({2, 0}, {length - 6, 0}, rib, 2);
  return c.outline(INK);
}
Canvas roots(const int *) {
  Ramp bark = material_ramp("#5a4026"), moss = PIX::ramp_colors("moss");
  Canvas c(760, 170, {380, 140});
  Rng r(7);
  for (int i = 0; i < 12; i++) {
    // The farther a root reaches, the flatter and thinner it is: at 90 px it keeps 82% of its
    // lift, at 360 px 28%.
    double side = i % 2 ? 1 : -1, reach = r.real(90, 360), lift = r.real(50, 120) * (1 - reach / 500),
           w = 2 * (r.real(8, 16) * (1 - reach / 520) + 4);
    Canvas mask(760, 170, {380, 140}), part(760, 170);
    std::vector<Vec2> way;
    std::vector<double> widths;
    for (int j = 0; j <= 10; j++) {
      double t = j / 10.;
      Vec2 bend{side * .45 * reach, -lift}, end{side * reach, 26};
      way.push_back(mix(mix(Vec2{}, bend, t), mix(bend, end, t), t)), widths.push_back(mix(w, .4 * w, t));
    }
    mask.limb(way, widths, INK);
    dome(part, mask, bark, 8, {.grain = .5, .seed = i});
    c.put(part.outline(INK), -380, -140);
  }
  // y stops at 27 so that the third pixel of moss, y + 2, still lands on the last row, 29.
  for (int x = -379; x < 379; x++)
    for (int y = -138; y < 28; y++)
      if (c.filled(x, y) && !c.filled(x, y - 1) && PIX::snoise(x / 5., y / 5., 11) > .42)
        c.set_px(x, y, moss[3]).set_px(x, y + 1, moss[3]).set_px(x, y + 2, PIX::dither(x, y) < .5 ? moss[2] : moss[1]);
  return c;
}

Canvas bud(const int *k) {
  Canvas c(62, 62, {31, 31});
  // The thorns' feet, 12 px out, vanish under the ball of 16 px that follows.
  for (int i = 0; i < 8; i++) {
    double a = i * TAU / 8 + .2;
    fill_poly(c, {polar(a - .4, 12), polar(a + .4, 12), polar(a, 27)}, BONE, .1);
  }
  fill_ball(
    c, {0, 0}, {16, 16}, material_ramp(mix(k[0] ? Color("#3a2a5a") : Color("#7a2a3a"), "#ffe0a0", .3 * k[1])), 0, .2);
  for (int i = 0; i < 5; i++) c.line(polar(i * TAU / 5, 6), polar(i * TAU / 5 + .3, 14), darken("#7a2a3a", .45));
  if (k[1]) c.disc(0, 0, 3 + 2 * k[1], k[0] ? GLOW : SUN).disc(-1, -1, 1. + k[1], Color{});
  return c.outline(INK);
}
Canvas fruit(const int *k) {
  double grow = .78 + .2 * k[0];
  Ramp skin = hue_ramp(mix("#5a9a3a", "#ffc23a", k[0] / 3.), 6), moss = PIX::ramp_colors("moss");
  Canvas c(44, 52, {22, 28}), mask(44, 52, {22, 28});
  mask.poly({{-3 * grow, -12 * grow}, {3 * grow, -12 * grow}, {9 * grow, -2 * grow}, {10 * grow, 5 * grow},
              {6 * grow, 12 * grow}, {-6 * grow, 12 * grow}, {-10 * grow, 5 * grow}, {-9 * grow, -2 * grow}},
    INK);
  dome(c, mask, skin, 9, {.grain = .2, .seed = 3});
  if (k[0] == 3) c.disc(-3, 0, 4, SUN).rect(-4, -2, 2, 2, Color{});
  for (int s : {-1, 1})
    c.poly(
      {{0, -13 * grow}, {9. * s, -12 * grow - 4}, {11. * s, -8 * grow}, {3. * s, -10 * grow}}, moss[s < 0 ? 4 : 3]);
  return c.rect(-1, int(-13 * grow) - 4, 2, 6, "#3a5a22").outline(INK);
}
Canvas bramble(const int *k) {
  double tall = 6 + 5 * k[0];
  Ramp cane = k[1] ? material_ramp("#6a5232") : PIX::ramp_colors("moss");
  Canvas c(52, 34, {26, 30});
  for (int i = 0; i < 5; i++) {
    double x0 = 8 * i - 16;
    Vec2 last{x0, 0};
    for (int j = 1; j <= 10; j++) {
      double t = j / 10.;
      // A cane is highest at t = .625 and droops to 59% of that at its tip. Even canes reach .7 of
      // tall, odd ones all of it.
      Vec2 at{x0 + (i - 2) * 3 * t + 2 * std::sin(3 * t + i), -tall * std::sin(.8 * PI * t) * (.7 + .3 * (i % 2))};
      c.line(last, at, cane[size_t(2 + j % 2)], 2);
      int s = i % 2 ? -1 : 1;
      if (j % 3 == 0) c.dot(at + Vec2{s, -1}, "#e8d8a0").dot(at + Vec2{2. * s, -2}, "#f8f0d0");
      last = at;
    }
  }
  return c.outline(INK);
}
} // namespace garden
