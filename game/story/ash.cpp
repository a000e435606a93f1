// Ashgrave burns, and somebody looks for something in it.
#include "game/services/record.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr int W = 320, H = 180;

struct Range : Scenery {
  void gun(int x, int foot, const Ramp &iron) { // they still point somewhere
    slab(x - 9, foot - 9, 18, 12, iron);
    // The light line lies 2 pixels above the barrel's axis, as an upper edge.
    limb({{x, foot - 10}, {x + 26, foot - 24}}, {5, 3}, iron[1]).line({x + 2, foot - 12}, {x + 26, foot - 26}, iron[3]);
    oval({x, foot - 10}, {9, 6}, tone(iron, .5, .2, .3));
  }
  void build() override {
    rect(0, 0, w, h, [](double, double, int x, int y) {
      // Stretching y by 2.4 flattens the noise into banks of smoke. Taking off .5 lets it both
      // brighten and darken.
      double smoke = PIX::snoise(x, y * 2.4, 3, 34) - .5;
      // Lighter toward the horizon: y 56 gives .5 before the smoke. A hundred pixels to either
      // side of x 220 cost .1, so the glow gathers there.
      return pick(Ramp{"#10120c", "#1e2214", "#363c1e", "#5c6628", "#8c9a3c", "#c4cc68"},
        y / 112. + .34 * smoke - .001 * abs(x - 220), x, y);
    });
    // Painted from far to near, as each ridge covers what lies behind it. Smoke and guns follow
    // the ridge they stand on and come before the next.
    const Ramp far = shades("#4a4c2e", .7), mid = shades("#32342a", .8), near = shades("#1a1c16", .8);
    land(skyline(78, {{3, 18}, {7, 9}, {17, 3}}), far, {.mist = "#7a8a3a", .deep = 90});
    for (int i = 0; i < 4; i++) plume({40 + 76 * i, 66 + dice(0, 8)}, 7, shades("#22241a", .7), .5);
    land(skyline(98, {{2, 14}, {5, 10}, {19, 3}}), mid);
    for (int x : {70, 188, 262}) gun(x, 92 + dice(0, 4), mid);
    land(skyline(126, {{3, 12}, {8, 6}, {23, 3}}), near);
    gun(140, 118, near);
  }
};
// The fixed seed gives the same hills whenever the picture is painted; the lights in ashgrave()
// are placed by hand to suit it.
Canvas paint_range(const int *) { return Canvas(Range().paint({.gen = "", .w = W, .h = H, .seed = 11}, "").image); }

void ashgrave(const View &v) {
  v.backdrop("ashgrave", paint_range);
  for (int i = 0; i < 16; i++) { // fires on the hills
    // Depends on the number of the fire and not on time, so each one keeps its place while its
    // light swells and sinks.
    auto n = [i](int k) { return PIX::noise(i, k, 364); };
    double s = .4 + .6 * abs(std::sin(.8 * v.lasting + 1.9 * i)), flicker = PIX::snoise(10 * v.lasting, i, 5);
    Vec2 at = round(Vec2{-156 + 312 * n(1), 14 + 36 * n(2)});
    v.light(at, {16 + 8 * s, 12 + 6 * s}, {1, .5, .15, .6 * s});
    // Top and height change by the same amount, so a flame grows upward from a fixed foot.
    v.rect({at.x - 1, at.y - 2 - std::round(3 * flicker), 3, 3 + std::round(3 * flicker)}, fade("#ff8a2a", s))
      .rect({at.x, at.y - 1, 1, 2}, fade("#fff0b0", s));
  }
  for (int i = 0; i < 3; i++) { // nobody has told the guns
    // A round of 5.7 s, shifted by a third for each gun, makes one of them fire every 1.9 s. The
    // .3 taken off delays the first shot.
    double t = mod(v.lasting + 1.9 * i, 5.7) - .3;
    Vec2 muzzle{std::array{-64., 54., 128.}[size_t(i)], 0};
    if (t < 0) continue;
    if (t < .12) v.light(muzzle, {26, 22}, {1, .8, .5, 1});
    // The shell is at its highest after 1 s, 26 pixels up, and is drawn until 1.6 s, still on its
    // way down.
    if (t < 1.6)
      v.line(
        muzzle + Vec2{90 * t, -52 * t + 26 * t * t}, muzzle + Vec2{90 * t + 5, -52 * t + 26 * t * t - 2}, "#ffe0a0");
  }
  // All below belongs to the searching ship, so anything meant to stay once the flag is set must
  // be drawn above this.
  if (GameState::flags.has("rift_open")) return;
  // Time stops counting at 20 s: the ship goes from -100 to 40 and then hovers, with only the
  // bobbing and the sway of its beam left.
  double k = min(v.lasting, 20); // a small white ship, that searches
  Pen p = v.here({-100 + 7 * k, -34 - k + std::round(1.5 * std::sin(1.3 * v.lasting))});
  double sway = 8 * std::sin(v.lasting);
  // The beam's tip follows the ship, while its foot swings 8 pixels to either side.
  v.poly({p.at + Vec2{4, 4}, p.at + Vec2{sway - 14, 60}, p.at + Vec2{sway + 14, 60}}, {.8, .92, 1, .13});
  p.rect({-7, -1, 14, 3}, "#e6e9ee")
    .rect({-7, -1, 14, 1}, {})
    .rect({-6, 2, 12, 1}, "#8a92a0")
    .rect({7, 0, 2, 1}, "#c8ccd4")
    .rect({-4, -3, 5, 2}, "#c8ccd4");
  v.light(p.at - Vec2{9, 0}, {12, 8}, fade("#7ab8ff", .9));
}

const Rows<Tableau> here{{"ashgrave", ashgrave,
  {{.tex = "ember",
    .amount = 40,
    .lifetime = 6,
    .dir = {1, -.6},
    .spread = 20,
    .speed = {20, 60},
    .colors = {{1, .8, .5, 0}, "#ffd27a", "#ff7a2a", {.6, .2, .1, .6}, {.3, .1, .1, 0}}}},
  2}};
} // namespace
