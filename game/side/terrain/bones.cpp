// What giants left: ribs like towers, whose free ends one can stand on, and the head of somebody who worked nights.
#include "game/side/props/sculpt.hpp"
#include "game/side/terrain/carved.hpp"
using PIX::noise, PIX::snoise;

namespace {
// It stands two cells wide on its foot and bends over to the right, where it is one cell thick: its grid is open in the
// corner that the bend cuts off. Where the box is too narrow for the bend, it ends in a point.
void rib(Canvas &c, int w, int h, int v, const Ramp &bone) {
  constexpr double STEM = 30, BEND = 84, THICK = 16;
  Vec2 turn{STEM + BEND, THICK + 1 + BEND};
  for (int y = 0; y < h + 8; y++)
    for (int x = -11; x < w + 6; x++) {
      double along, across, thick; // from its tip; from its outer side, -1, to its inner one, 1
      if (w < turn.x) {
        double down = (y + 4.) / (h + 4);
        if (down < 0) continue;
        along = y, thick = 3 + 19 * std::pow(down, .7), across = x - mix(w - 8., STEM, std::pow(down, .6));
      } else if (y > turn.y) {
        double down = (y - turn.y) / (h - turn.y), foot = max(0, 1 - (h - y) / 90.);
        along = w + y, thick = 20 + 7 * std::sin(PI * down) + 14 * foot * foot;
        across = x - STEM + 7 * std::sin(PI * down);
      } else if (x > turn.x) {
        double left = (w + 4. - x) / (w + 4 - turn.x);
        along = w - x, thick = 5 + 11 * std::sqrt(max(left, 0)), across = y - 1 - thick - 9 * std::pow(1 - left, 4);
      } else {
        Vec2 off = Vec2{double(x), double(y)} - turn;
        double round = std::atan2(-off.x, -off.y) / (PI / 2); // 0 at the top, 1 at the stem
        along = w - turn.x + (BEND + turn.y) * round, thick = mix(THICK, 20, round), across = BEND - off.length();
      }
      if (across /= thick; abs(across) > 1) continue;
      double shade = .86 - .17 * (across + 1) - .3 * std::pow(max(across, 0), 3) - .25 * max(0, 1 - (h - y) / 60.);
      shade += .22 * (snoise(across * 5 + 9, along / 46, v) - .5) - .2 * (snoise(x / 5., y / 7., v + 3) > .88);
      bool crack = abs(across - .2 - .5 * snoise(along / 13, v, 4)) < .04 && snoise(along / 90, v, 8) > .62;
      c.set_px(x, y, crack ? bone[1] : pick(bone, shade, x, y, SOFT));
    }
  c.outline(OUTLINE);
}

// He sleeps, in his cap. Four fifths of the box are his head; what hangs from the cap has the rest.
void sleeper(Canvas &c, int w, int h, int v, const Ramp &bone) {
  double wide = .8 * w, mid = wide / 2, brim = .2 * h;
  auto half = [&](double y) { // of his head
    double down = y / h;
    return down < .45 ? mid * std::sqrt(max(0, 1 - std::pow(1 - down / .45, 2) * .9))
                      : mid * mix(1, .98, min(1, (down - .45) / .3));
  };
  for (int y = 0; y < h + 6; y++)
    for (int x = -8; x < wide + 8; x++) {
      double u = (x - mid) / half(y), down = double(y) / h;
      if (abs(u) > 1) continue;
      double shade = .84 - .2 * u - .32 * u * u - .26 * down + .14 * (snoise(x / 23., y / 17., v) - .5);
      Vec2 eye{(abs(x - mid) - .36 * mid) / (.25 * mid), (y - .46 * h) / (.125 * h)}; // both
      double socket = eye.length(), nose = std::hypot((x - mid) / (.1 * mid), (down - .63) / .055);
      if (socket < 1.25) shade -= .25 * (1.25 - socket) * 4;
      if (nose < 1) shade = .04;
      if (socket < 1 && eye.y > .1) shade += .5 - .2 * eye.y; // a lid of dust
      bool jaws = abs(u) < .8 && down > .72;
      if (jaws) {
        double tooth = mod(x - mid, 30) / 30;
        shade =
          down < .78 ? (tooth < .08 ? .1 : .95 - .3 * tooth - 3 * (down - .72)) : .05 + .06 * snoise(x / 9., y / 9., 5);
      }
      c.set_px(x, y, pick(bone, shade, x, y, SOFT));
    }
  const Ramp wool = material_ramp("#5a4a9a"), cream = material_ramp("#cfc2a4");
  auto striped = [&](double, double, int x, int y) {
    return pick((x + y / 2 + 400) / 26 % 2 ? wool : cream,
      .62 - .16 * (x - mid) / mid - .1 * y / brim + .12 * (noise(x / 2, y / 3, 2) - .5), x, y);
  };
  std::vector<Vec2> cap{{mid - half(brim) - 3, brim}, {.2 * wide, .02 * h}, {.4 * wide, -22}, {.66 * wide, -30},
    {.9 * wide, -14}, {w - 40., .2 * h}, {w - 22., .42 * h}, {w - 42., .44 * h}, {w - 70., .26 * h},
    {mid + half(brim) + 3, brim}};
  c.poly(cap, striped);
  c.disc(w - 30, int(.47 * h), 20, tone(cream, .66, .2, .25));
  for (int x = int(mid - half(brim)) - 8; x < mid + half(brim) + 8; x++) // the fold, of thick wool
    for (int y = -13; y < 13; y++)
      if (abs(y) < 11 + 2 * std::sin(x / 5.))
        c.set_px(x, int(brim) + y - int(8 * (1 - std::pow((x - mid) / mid, 2))),
          pick(cream, .74 - .025 * y - .12 * (x - mid) / mid - .16 * (mod(x, 9) < 2), x, y));
  c.outline(OUTLINE);
}

const Rows<Carved> here{
  {.key = "rib", .paint = rib, .bends = true}, {.key = "sleeper", .paint = sleeper, .stands = true, .over = 34}};
} // namespace
