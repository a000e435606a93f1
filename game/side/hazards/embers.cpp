// A burning patch on the floor, left by what runs hot.
#include "game/side/hazards/patch.hpp"

namespace {
void draw(Pen &p, double t, double k, Vec2 half) {
  double flicker = k * (.85 + .15 * std::sin(18 * t)), w = std::round(half.x);
  p.rect({-w, -2, 2 * w, 2}, {.55, .12, .02, .85 * k})
    .rect({-w + 2, -3, 2 * w - 4, 1}, {1, .45, .1, .8 * flicker})
    .rect({-w + 5, -4, 2 * w - 10, 1}, {1, .85, .4, .7 * flicker});
  drift(3, 2, t, [&](int i, double f) { // sparks that rise from it
    Vec2 at{std::sin(40 * (i + std::floor(2 * t + i / 3.))) * (w - 2), -4 - 14 * f};
    p.dot(at, fade(mix(Color("#fff0a0"), Color("#e05010"), f), k * (1 - f)));
  });
}
const Rows<Patch> here{{.key = "ember_puddle", .life = 2.6, .draw = draw}};
} // namespace
