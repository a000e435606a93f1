#include "game/story/crystal.hpp"
#include "game/fx/runes.hpp"
#include "game/story/tableau.hpp"

const Ramp CRYSTAL{"#0a3a34", "#14625a", "#2aa08e", "#5fe0c4", "#b8fff0", "#ffffff"};

Canvas paint_crystal(const int *pulse) {
  constexpr int X = 18, Y = 30;
  Canvas c(paint(2 * X + 1, 2 * Y + 1, [&](int px, int py) -> Rgba {
    int x = px - X, y = py - Y;
    if (abs(x) / 17. + abs(y) / 29. > 1) return {};
    int facet = y < 0 ? (x < 0 ? 3 : 4) : x < 0 ? 2 : 1;
    double heart = max(1 - std::hypot(x, y) / 14, 0) * (1 + *pulse);
    bool inner = abs(x) / 9. + abs(y) / 16. <= 1; // a smaller cut within the large one
    return CRYSTAL[size_t(clamp(facet + int(heart + PIX::dither(px, py) * .8) + (inner && y < 0), 0, 5))];
  }));
  c.line({X, 1}, {X, 2 * Y - 1}, CRYSTAL[5]).line({2, Y}, {2 * X - 2, Y}, CRYSTAL[1]);
  return c.outline(INK);
}

namespace {
Canvas paint_rune(const int *k) { return Canvas(Runes::rune_image(Runes::FUTHARK[k[0]], 13, GOLD)); }

void artifact(const View &v) {
  int pulse = v.turn(4, PULSES);
  double glow = std::array{.5, .6, .7, .6}[size_t(pulse)];
  v.light({}, {150, 120}, fade(TEAL, .25 * glow)).light({}, {60, 72}, fade(TEAL, glow));
  v.pic(sprite("crystal", {pulse}, paint_crystal), {});

  double turn = .1 * std::floor(10 * v.t); // a comet circles it
  for (int i = 0; i < 14; i++) {
    double size = i > 10 ? 2 : 1;
    v.rect({floor(polar(turn + .1 * i, 36)), Vec2{size, size}}, {1, 1, 1, .3 + .05 * i});
  }
  for (int i = 0; i < 8; i++) {
    double shown = stepped(.5 + .4 * std::sin(2 * v.t + i), 8);
    Vec2 at = polar(TAU * i / 8 - .05 * std::floor(6 * v.t), 62);
    v.light(at, {12, 12}, fade(GOLD, .35 * shown))
      .pic(sprite("gold_rune", {3 * i}, paint_rune), at, 0, {1, 1, 1, shown});
  }
}

const Rows<Tableau> here{{"artifact", artifact, {GOLDEN_MOTES}}};
} // namespace
