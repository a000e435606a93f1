// A burning patch on the floor, left by what runs hot.
#include "game/side/hazards/patch.hpp"

namespace {
void draw(Pen &p, double t, double k, Vec2 half) {
  double flicker = k * (.85 + .15 * std::sin(18 * t)), w = std::round(half.x);
  p.rect({-w, -2, 2 * w, 2}, {.55, .12, .02, .85 * k})
    .rect({-w + 2, -3, 2 * w - 4, 1}, {1, .45, .1, .8 * flicker})
    .rect({-w + 5, -4, 2 * w - 10, 1}, {1, .85, .4, .7 * flicker})
    .halo({0, -5}, w + 8, {1, .5, .15, .35 * flicker});
  for (int i = -1; i < 2; i++) { // flames, taller than stubble
    double x = i * .6 * w, high = (i ? 8 : 12) * k * (.8 + .2 * std::sin(13 * t + 2 * i)),
           lean = 2 * std::sin(9 * t + i);
    p.poly({{x - 4, -2}, {x + lean, -2 - high}, {x + 4, -2}}, {.95, .35, .08, .9 * k})
      .poly({{x - 2, -2}, {x + .6 * lean, -2 - .6 * high}, {x + 2, -2}}, {1, .85, .4, k});
  }
  drift(3, 2, t, [&](int i, double f) { // sparks that rise from it
    Vec2 at{std::sin(40 * (i + std::floor(2 * t + i / 3.))) * (w - 2), -4 - 14 * f};
    p.dot(at, fade(mix(Color("#fff0a0"), Color("#e05010"), f), k * (1 - f)));
  });
}
const Rows<Patch> here{{.key = "ember_puddle", .life = 2.6, .up = 20, .down = 120, .draw = draw},
  // What a runner leaves is out before somebody who leapt twice over him comes down.
  {.key = "ember_line", .life = 1.1, .sleeps = .3, .up = 20, .down = 120, .draw = draw}};
} // namespace
