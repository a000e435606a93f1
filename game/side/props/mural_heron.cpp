// Four grey reeds beside a spring, and what they belong to: the water shows it, looking down.
#include "game/side/props/mural.hpp"
using PIX::noise;

namespace {
constexpr Color SHIN = "#8a98a0", LIT = "#c0ccd0", FEATHER = "#5c6c78", DARK = "#35444e", BEAK = "#c09a40",
                EYE = "#ff4030";

// The box reaches as far over the water as below it.
Image heron(const Mural &m) {
  int w = m.w(), h = m.h(), water = h / 2;
  double mid = w * .5, wide = w * .2, body = water + h * .405;
  Canvas c(w, h);
  auto stone = [&](int x, int y, int wide, int high) {
    c.rect(x, y, wide, high, m.stone.size() > 3 ? m.stone[3] : Color(DARK)).rect(x, y, 3, high, FEATHER);
  };
  for (double x : {.13, .87})
    stone(int(w * x) - 9, water, 18, int(h * .28)); // the posts of the house, the wrong way up
  int leg = 0;
  for (double side : {-.9, -.62, .5, .8}) {
    double foot = mid + side * wide, knee = foot + (leg % 2 ? 7 : -7);
    leg++;
    for (int up : {-1, 1}) { // there, and in the water
      Vec2 a{foot, double(water)}, b{knee, water + up * h * .17}, hip{mid + side * wide * .6, up < 0 ? 0. : body};
      c.line(a, b, SHIN, 5)
        .line(b, hip, SHIN, 6)
        .line(a + Vec2{-1, 0}, b + Vec2{-1, 0}, LIT)
        .disc(int(b.x), int(b.y), 5, SHIN);
    }
  }
  for (int y = int(body) - 40; y < int(body) + 40; y++) // its body, back down
    for (int x = int(mid - 1.5 * wide); x < int(mid + 1.9 * wide); x++) {
      double dx = (x - mid - .2 * wide) / (1.6 * wide), dy = (y - body) / (38 * (1 - .45 * dx));
      if (dx * dx + dy * dy < 1)
        c.set_px(x, y, (x + 3 * y) % 19 < 2 ? DARK : noise(x / 5, y / 3, 4) > .6 - .3 * dy ? DARK : FEATHER);
    }
  Vec2 last{mid - 1.2 * wide, body};
  for (double t = 0; t <= 1; t += .02) { // its neck comes up again, toward whoever looks in
    Vec2 at{mid - wide * (1.2 + 1.1 * std::sin(PI * t)), body + 14 - (h * .32 + 14) * t};
    c.line(last, at, FEATHER, 12 - 4 * t), last = at;
  }
  c.disc(int(last.x), int(last.y), 13, LIT).disc(int(last.x) + 2, int(last.y) + 2, 10, SHIN);
  for (int k = 0; k < 20; k++)
    c.line(last + Vec2{-6. + .3 * k, -8}, last + Vec2{4, -46}, k < 10 ? BEAK : darken(BEAK, .25));
  for (int k = 0; k < 4; k++) c.disc(int(last.x) - 5 + 10 * (k % 2), int(last.y) - 3 + 7 * (k / 2), 2, EYE);
  for (int y = water; y < h; y++) // it trembles
    if (y % 9 < 2)
      for (int x = 0; x < w; x++)
        if (c.filled(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), "#a0e0d8", .35));
  return std::move(c.image);
}

// Two of them from near by. What stands on them is further up than one can see.
Image heron_legs(const Mural &m) {
  double w = m.w(), h = m.h(), knee = .64 * h;
  Canvas c(m.w(), m.h());
  auto skin = [&](double dx, double, int x, int y) {
    bool scale = mod(y + (x / 5 % 2 ? 4 : 0), 9) < 1;
    return mix(mix(SHIN, LIT, clamp(.3 - .7 * dx, 0, 1)), DARK, clamp(.75 * dx, 0, .6) + (scale ? .3 : 0));
  };
  for (double side : {0., 1.}) {
    double foot = mix(.2, .74, side) * w, bend = foot + (side ? 14 : -10);
    for (double toe : {-42., 46., 16.}) // they spread on the ground
      c.limb({{foot, h - 16}, {foot + .6 * toe, h - 9}, {foot + toe, h - 4}}, {9, 7, 3}, skin);
    c.limb({{foot, h - 12}, {mix(foot, bend, .9), knee + 24}, {bend, knee}}, {11, 9, 16}, skin)
      .limb({{bend, knee}, {bend + 5, knee - 26}, {bend + 10, 0}}, {16, 11, 14}, skin);
  }
  return behind(c);
}
const Rows<MuralKind> here{{"heron", heron}, {"heron_legs", heron_legs}};
} // namespace
