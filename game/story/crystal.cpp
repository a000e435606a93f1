/*
 * Paints a diamond-shaped crystal pixel by pixel and shows it beating inside a circling comet and
 * a ring of runes. The picture takes a pulse step from the clock and uses it both for the glow and
 * in the sprite's key, so each step has an image of its own.
 */
#include "game/story/crystal.hpp"
#include "game/fx/runes.hpp"
#include "game/story/tableau.hpp"

const Ramp CRYSTAL{"#0a3a34", "#14625a", "#2aa08e", "#5fe0c4", "#b8fff0", "#ffffff"};

Canvas paint_crystal(const int *k) {
  // A half width of 30 gives a half height of 50, so the canvas is 61 by 101, with one column and
  // one row exactly in the middle.
  int X = k[0], Y = X * 5 / 3, pulse = k[1];
  double w = X - 1, h = Y - 1;
  Canvas c(paint(2 * X + 1, 2 * Y + 1, [&](int px, int py) -> Rgba {
    int x = px - X, y = py - Y;
    auto within = [&](double part) { return abs(x) / w + abs(y) / h <= part; };
    if (!within(1)) return {};
    int facet = y < 0 ? (x < 0 ? 3 : 4) : x < 0 ? 2 : 1;
    // The inner cut swaps the left and right shades of the outer one, which makes its edge
    // visible.
    if (within(.55)) facet = y < 0 ? (x < 0 ? 4 : 3) : x < 0 ? 1 : 2; // a smaller cut within it
    double heart = max(1 - std::hypot(x, y * .7) / (.8 * X), 0) * (1.2 + .7 * pulse);
    return CRYSTAL[size_t(clamp(int(facet + heart + PIX::dither(px, py) * .6), 0, 5))];
  }));
  c.line({X, 1}, {X, 2 * Y - 1}, CRYSTAL[5]).line({2, Y}, {2 * X - 2, Y}, CRYSTAL[4]);
  for (int s : {-1, 1})
    c.line({X, Y - .55 * h}, {X + s * .55 * w, Y}, CRYSTAL[5]).line({X, Y + .55 * h}, {X + s * .55 * w, Y}, CRYSTAL[2]);
  return c.outline(INK);
}

namespace {
Canvas paint_rune(const int *k) { return Canvas(Runes::rune_image(Runes::FUTHARK[k[0]], 19, GOLD, 2)); }

void artifact(const View &v) {
  int pulse = v.turn(4, PULSES);
  // Holds one glow for each of the PULSES steps, so the two have to grow together.
  double glow = std::array{.5, .6, .7, .6}[size_t(pulse)];
  v.light({}, {240, 150}, fade(TEAL, .4 * glow)).light({}, {90, 110}, fade(TEAL, glow));
  v.pic(sprite("crystal", {30, pulse}, paint_crystal), {});

  double turn = .1 * std::floor(10 * v.t); // a comet circles it
  for (int i = 0; i < 14; i++) {
    double size = i > 10 ? 2 : 1;
    v.rect({floor(polar(turn + .08 * i, 62)), Vec2{size, size}}, {1, 1, 1, .3 + .05 * i});
  }
  for (int i = 0; i < 8; i++) {
    double shown = stepped(.5 + .4 * std::sin(2 * v.t + i), 8);
    Vec2 at = polar(TAU * i / 8 - .05 * std::floor(6 * v.t), 94);
    v.light(at, {20, 20}, fade(GOLD, .35 * shown))
      .pic(sprite("gold_rune", {3 * i}, paint_rune), at, 0, {1, 1, 1, shown});
  }
}

const Rows<Tableau> here{{"artifact", artifact, {GOLDEN_MOTES}}};
} // namespace
