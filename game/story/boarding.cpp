// The laboratory under alarm: the elder stands, the soldiers come.
#include "game/fx/trooper_art.hpp"
#include "game/story/cast.hpp"

namespace {
constexpr int FLOOR = 62, W = int(View::ALL.w), TOP = int(View::ALL.y);

Canvas paint_lab(const int *) {
  constexpr int H = FLOOR + 8 - TOP;
  const Ramp steel = material_ramp("#2a3040");
  Canvas c(paint(W, int(View::ALL.h), [&](int x, int y) -> Rgba {
    if (y >= H) return to8(mix(Color("#181c28"), "#07080c", clamp((y - H) / 60., 0, 1)));
    if (x % 60 == 0 || y % 44 == 0) return steel[0];
    if (x % 60 == 1 || y % 44 == 1) return steel[3];
    return steel[PIX::dither(x, y) >= .15 + .5 * y / H];
  }));
  c.rect(0, 6, W, 2, "#8aa0b8").rect(0, H - 40, W, 2, steel[3]).rect(0, H - 38, W, 1, steel[0]);
  c.rect(0, H - 2, W, 2, "#5a6270");
  return c;
}

void boarding(const View &v) {
  v.backdrop("story_lab", paint_lab);
  bool beat = v.turn(3, 2) == 0;
  v.rect(View::ALL, {1, .1, .08, beat ? .1 : .03});
  for (int x : {-170, 130}) {
    Pen lamp = v.here({x, TOP + 10});
    lamp.rect({-4, 0, 9, 4}, "#3a3a44").rect({-3, 4, 7, 3}, beat ? Color("#ff4a3a") : "#6a1a14");
    if (beat) v.light({x, TOP + 18}, {110, 90}, {1, .25, .18, .55});
  }

  Pen bench = v.here({-150, FLOOR - 14});
  bench.rect({0, 0, 44, 3}, "#5a6270").rect({2, 3, 2, 11}, "#3a404c").rect({40, 3, 2, 11}, "#3a404c");
  bench.rect({12, -6, 20, 6}, "#2a2420").rect({12, -12, 20, 2}, "#3a3028");
  bench.rect({19, -5, 6, 4}, int(4 * v.t) % 4 < 2 ? Color("#5fe0c4") : "#2aa08e");

  person(v, PERSON::look("brenn"), {-92, FLOOR}, {.arm_back = {-.2, .3}, .arm_front = {.25, .4}, .head_tilt = -.1});
  double march = 5 * min(v.t, 8);
  for (int i = 0; i < 3; i++)
    v.d->pic(sprite("trooper", {pack(TROOPER_WHITE), (v.turn(6, 4) + 2 * i) % 4}, paint_trooper),
      floor({30 + 46 * i - march, FLOOR - 34}));
}

const Rows<Tableau> here{{"boarding", boarding}};
} // namespace
