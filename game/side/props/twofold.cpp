// Three worlds under two suns: what was written on Ommu, what was for sale in Duskhollow, and what is missing on Twain.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// Thirty years of clay letters, filed by insult.
PropArt letters(const PropLook &how) {
  int v = how.v;
  Sculpt s(92, 70);
  for (int pile = 0; pile < 6; pile++) {
    int high = 3 + int(9 * noise(pile, v, 1)), x = 4 + 14 * pile;
    for (int i = 0; i < high; i++) {
      int lean = int(3 * noise(i, pile, v)) - 1, y = 64 - 5 * i;
      s.rect(x + lean, y, 13, 4, .42 + .2 * noise(pile, i, v), i % 4 == 3 ? SANDSTONE : CLAY);
      for (int k = 2; k < 11; k += 2 + (i + k) % 2) s.add(x + lean + k, y + 1, -.2, 1, 2);
    }
  }
  return {s.render(7 * v + 3)};
}

// Four lamps, and one with a view of the others.
PropArt lamp_cart(const PropLook &) {
  Sculpt s(124, 92);
  for (int x : {14, 106}) s.post(x, 10, 70, 2, .45, WOOD);
  for (int y = 0; y < 11; y++)
    for (int x = 4 - y / 4; x < 120 + y / 4; x++) s.px(x, y + 2, .4 + .02 * y, x / 10 % 2 ? BLANKET : PLASTER);
  s.rect(8, 56, 104, 5, .56, WOOD).rect(12, 61, 96, 12, .4, WOOD);
  for (int x = 20; x < 108; x += 12) s.cut(x, 62, 1, 10);
  s.rect(108, 64, 15, 3, .45, WOOD);
  for (int x : {32, 88}) s.blob({double(x), 77}, {12, 12}, .4, WOOD).blob({double(x), 77}, {8, 8}, .26, HEART);
  for (int x : {32, 88}) s.rect(x - 8, 76, 17, 2, .5, WOOD).rect(x - 1, 69, 2, 17, .5, WOOD);
  constexpr int LAMPS[][2] = {{28, 26}, {46, 31}, {64, 24}, {82, 30}, {62, 45}};
  for (auto [x, y] : LAMPS) {
    if (y < 40) s.rect(x, 13, 1, y - 19, .5, ROPE);
    s.rect(x - 5, y - 6, 11, 2, .62, BRASS).rect(x - 3, y - 8, 7, 2, .5, BRASS).rect(x - 5, y + 6, 11, 3, .5, BRASS);
    s.rect(x - 5, y - 4, 1, 10, .5, BRASS).rect(x + 5, y - 4, 1, 10, .4, BRASS);
  }
  Canvas c = s.render(17), glow(124, 92);
  for (auto [x, y] : LAMPS) {
    c.rect(x - 4, y - 4, 9, 10, "#c8742c").rect(x - 3, y - 2, 7, 8, "#ffb84c").rect(x - 1, y, 3, 5, "#fff0b0");
    glow.disc(x, y + 1, 19, soft({1, .7, .3, .5}));
  }
  return {c, glow};
}

// The great dial, and in its middle a socket in which something stood for a very long time.
PropArt sundial(const PropLook &) {
  Sculpt s(156, 128, SNOW);
  s.blob({78, 78}, {74, 74}, .5, SANDSTONE, .015, 4).blob({78, 78}, {63, 63}, .36, SANDSTONE);
  s.blob({78, 78}, {58, 58}, .5, SANDSTONE, .02, 9)
    .blob({78, 78}, {14, 14}, .6, BRASS)
    .blob({78, 78}, {9, 9}, .12, IRON);
  for (int hour = 0; hour < 12; hour++) {
    double a = TAU * hour / 12;
    Vec2 out{std::sin(a), -std::cos(a)};
    for (int k = -1; k <= 1; k++) {
      Vec2 side{-out.y * k * (hour % 3 ? 1. : 2.), out.x * k * (hour % 3 ? 1. : 2.)};
      s.line(Vec2{78, 78} + out * (hour % 3 ? 49. : 42.) + side, Vec2{78, 78} + out * 57. + side, .8, BRASS);
    }
  }
  for (int i = 0, x = 78, y = 92; i < 34; i++, y++) // it didn't leave without a crack
    x += int(3 * noise(i, 2, 8)) - 1, s.cut(x, y, 2, 1);
  return {s.render(29)};
}

// It is square, and all of them are of the same foot: it hops.
PropArt footprint(const PropLook &how) {
  Sculpt s(74, 17);
  for (int x = 1; x < 73; x++) { // a heel and a sole, pressed into snow that gave way to all sides
    auto in = [&](double from, double to) { return clamp(min(x - from, to - x) / 3, 0, 1); };
    double deep = max(in(10, 26), in(32, 64)), rim = 11 * std::pow(clamp(min(x, 73 - x) / 8., 0, 1), .4);
    int high = int(std::lround(mix(rim + 2 * noise(x / 3, 1, how.v), 8, deep)));
    for (int y = 17 - high; y < 17; y++)
      s.px(x, y, deep > .5 ? .12 + .04 * (y - 17 + high) : .72 - .03 * (y - 17 + high), SNOW);
  }
  return {s.render(how.v + 5, false)};
}

const Rows<Prop> here{
  {"letters", letters, 3}, {"lamp_cart", lamp_cart, 1}, {"sundial", sundial, 1}, {"footprint", footprint, 2}};
} // namespace
