// Skies with one great thing in them: scales that never come to rest, a storm with an eye, ships in ranks, embers as
// large as towns.
#include "game/services/record.hpp"
#include "game/space/sky/sky.hpp"

using PIX::noise, PIX::snoise, PIX::dither;

namespace {
// Great single sights for four skies, tied to their keys by the table at the end. scales and ranks
// draw at a place they are handed; cyclone and embers return a picture painted from a seed, with
// shared noise for its shapes and of() to turn brightness into dithered color. ranks shows a
// picture from paint_ranks whose key holds a story flag, so the fleet thins out once that is set.
// scales moves by the sky's clock.
Rgba of(const Ramp &ramp, double v, double alpha, int x, int y) {
  // The dither shifts v by less than half a color, so mixing happens near borders: of five colors,
  // .5 gives index 2 throughout, .58 gives 2 or 3. The clamp takes care of v outside 0 to 1.
  return to8(
    fade(Color(ramp[size_t(clamp(int(v * double(ramp.size()) + .9 * dither(x, y) - .45), 0, int(ramp.size()) - 1))]),
      alpha));
}

void scales(Draw &d, const Sky &sky, Vec2 at) {
  constexpr Color DARK = "#1c1826", BRASS = "#5c5064", SHINE = "#9a8ca0";
  constexpr double ARM = 300;
  double tilt = .11 * std::sin(.13 * sky.t) + .02 * std::sin(.9 * sky.t);
  Vec2 top = at - Vec2{0, 130}, way = polar(tilt);
  auto bar = [&](Vec2 a, Vec2 b, double wide) {
    d.line(a, b, DARK, wide + 4).line(a, b, BRASS, wide).line(a - Vec2{0, wide / 2}, b - Vec2{0, wide / 2}, SHINE, 1);
  };
  bar(top, top + Vec2{0, 330}, 8);
  bar(top + Vec2{-70, 334}, top + Vec2{70, 334}, 8);
  for (int side : {-1, 1}) {
    // The beam tilts by at most .13 rad, some 39 pixels at its ends, while each pan hangs straight
    // down from its end.
    Vec2 end = round(top + way * (ARM * side)), pan = end + Vec2{0, 190};
    bar(top, end, 6);
    for (int x : {-64, 0, 64}) d.line(end, pan + Vec2{double(x), 0}, fade(SHINE, .5));
    for (int y = 0; y < 16; y += 2) { // round below
      double half = std::floor(74 * std::sqrt(1 - y * y / 256.));
      d.rect({pan + Vec2{-half, double(y)}, {2 * half, 2}}, y < 2 ? SHINE : mix(BRASS, DARK, y / 16.));
    }
    Color world = side < 0 ? Color("#6a4a7c") : Color("#3c6a58"); // a world in each
    d.disc(pan - Vec2{0, 25}, 26, DARK)
      .disc(pan - Vec2{0, 25}, 24, darken(world, .4))
      .disc(pan - Vec2{5, 30}, 18, world);
  }
  d.disc(top, 13, DARK).disc(top, 11, BRASS).disc(top - Vec2{3, 3}, 5, SHINE);
}

Canvas cyclone(const int *k) { // from above, leaning away
  const int w = 620, h = 300, seed = k[0];
  const Ramp gale{"#0c161e", "#162a36", "#28485a", "#4a7488", "#98bcc8"};
  return Canvas(paint(w, h, [&](int x, int y) -> Rgba {
    Vec2 q = (Vec2{x, y} - Vec2{w / 2., h / 2.}) * Vec2{1, 2.1};
    // A logarithmic spiral: no twist at r = 30, about 6 rad at 300, and 3 * a below makes three
    // arms. max() keeps the logarithm from 0, as the eye is cut out only on the next line.
    double r = q.length(), a = angle(q) + 2.6 * std::log(max(r, 10) / 30), edge = 1 - r / 300;
    if (edge <= 0 || r < 15) return {};
    double arm = .5 + .5 * std::cos(3 * a), lump = cloud(r * 1.4, 60 * mod(a / TAU, 1.) + 3 * r, seed, 34, 3);
    double v = .25 + .5 * arm * lump + .7 * std::exp(-abs(r - 26) / 16) + .25 * (lump - .5);
    return of(gale, v, .5 * clamp(2.2 * edge, 0, 1) * clamp(.3 + arm, 0, 1) * clamp(2 * lump, 0, 1), x, y);
  }));
}

// Twelve to a row, and every one of them has been ironed. Once the Rift is open they have gone in, but for stragglers.
Canvas paint_ranks(const int *k) {
  const int w = 660, h = 240;
  constexpr Color LIT = "#e8ecf4", DARK = "#8a92a8";
  Canvas c(w, h);
  for (int row = 0; row < 6; row++) {
    double size = 4 + 2.6 * row, gap = 2.9 * size;
    for (int i = 0; i < 12; i++) {
      // With k[0] set one ship per row stays, since 5 * i + 7 * row is a multiple of 13 once in
      // each: at i = 0, 9, 5, 1, 10, 6.
      if (k[0] && (5 * i + 7 * row) % 13) continue;
      Vec2 at = round(Vec2{w / 2. + (i - 5.5) * gap, 24 + 3.2 * row * (row + 5)});
      double far = .22 + .05 * row;
      for (int y = 0; y < size; y++) { // bow up: a slender hull, wings from its middle on
        double part = y / size, wing = part > .45 && part < .85 ? 1.1 * (part - .45) : 0;
        int half = int(std::round(size * (.15 * std::sqrt(min(part / .4, 1)) + wing)));
        for (int x = -half; x <= half; x++)
          c.set_px(int(at.x) + x, int(at.y) + y, mix(SPACE, x < 0 ? LIT : DARK, !x && row > 1 ? .4 * far : far));
      }
      // At least 1, or the two lights of the smallest ships would fall on one pixel.
      int apart = max(int(.15 * size), 1);
      for (int x : {-apart, apart}) c.set_px(int(at.x) + x, int(at.y + size), mix(SPACE, "#ff9ab0", .5));
    }
  }
  return c;
}

void ranks(Draw &d, const Sky &, Vec2 at) {
  if (Texture t = sprite("ranks", {GameState::flags.has("rift_open")}, paint_ranks))
    d.pic(t, Rect{at - t.size(), 2 * t.size()});
}

Canvas embers(const int *k) {
  const int w = 460, h = 260, seed = k[0];
  const Ramp coal{"#120a0a", "#1e100e", "#301814", "#48241a"}, hot{"#8a2410", "#d85a1a", "#ffa848", "#ffe8a8"};
  constexpr double LUMPS[][3] = {{130, 120, 74}, {300, 80, 44}, {345, 190, 30}, {225, 215, 18}, {40, 40, 16}};
  return Canvas(paint(w, h, [&](int x, int y) -> Rgba {
    // The first lump whose r is within 1.25 settles the pixel, so earlier ones in the list cover
    // later ones, glow included.
    for (auto [cx, cy, size] : LUMPS) {
      Vec2 q = (Vec2{double(x), double(y)} - Vec2{cx, cy}) / size;
      double edge = .82 + .3 * (snoise(x, y, seed, size * .6) - .5), r = q.length() / edge;
      if (r > 1.25) continue;
      if (r > 1) return dither(x, y) > .3 ? to8(fade("#c8481a", 1.25 - r)) : Rgba{}; // it warms what is near
      // At a sharpness of 40, crack passes .25 only where the cloud is within .017 of .5, which
      // keeps the glowing lines thin. light grows toward the upper left.
      double crack = ridge(cloud(x, y, seed + 3, size * .7, 3), 40), light = .5 - .35 * (q.x + q.y);
      return crack > .25 ? of(hot, crack, .75, x, y)
                         : of(coal, light + .3 * (snoise(x, y, seed + 5, 6) - .5), .95, x, y);
    }
    return {};
  }));
}

const Rows<FarSky> here{{.key = "balance", .draw = scales}, {"squall", cyclone, .8, 2, {60, 60}},
  {.key = "skirmish", .lift = {0, 40}, .draw = ranks, .order = -1}, {"embers", embers, .7, 2, {-40, 0}, nullptr, -1}};
} // namespace
