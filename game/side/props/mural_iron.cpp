// What was left of a ship: a torn plate of its bulkhead, on which somebody wrote with chalk, and a rusty hook on a
// nail.
#include "game/fx/pixel_font.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// The plate is coloured pixel by pixel from its torn top down to foot, then rivets, number, feet
// and chalk go over it in that order. The rivets' rust mixes with pixels already there, so the
// plate has to come first.
Image bulkhead(const Mural &m) {
  const Ramp &steel = STEEL_PLATE;
  constexpr int LEFT = 6, SEAM = 48;
  int w = m.w(), h = m.h(), seed = m.seed, right = w - 7, foot = h - 5, mid = h / 2;
  Canvas c(w, h);
  // The first row of plate in column x: a wide wave, a finer jag on it, and a slant that lowers
  // the right end by up to 5 pixels.
  auto torn = [&](int x) {
    return 4 + int(7 * (snoise(x / 9., 77, seed) - .5) + 3 * (snoise(x / 3., 77, seed + 1) - .5)) + 6 * x / w;
  };
  for (int x = LEFT; x < right; x++)
    for (int y = torn(x); y < foot; y++) {
      // Later lines overrule earlier ones: seams replace the grain, rust tints both, and the edges
      // cover the rust. With LEFT 6, seams begin at columns 6, 54 and 102, one bright column and
      // then two dark.
      size_t i = snoise(.05 * x, .11 * y, seed + 21) < .15 + .2 * PIX::dither(x, y) ? 2 : 3;
      if (int s = (x - LEFT) % SEAM; s < 3) i = s ? 2 : 5;
      if (y >= mid - 1 && y <= mid + 1) i = y < mid ? 5 : 1;
      double rust = snoise(.045 * x, .02 * y, seed + 22) + .14 * (PIX::dither(x, y) - .5);
      Color k = mix(steel[i], RUST_STAINS[rust > .74 ? 2 : 1], rust > .66 ? .5 : rust > .62 ? .3 : 0);
      int down = y - torn(x);
      if (down < 2) k = steel[down || x % 7 == 0 ? 5 : 6];
      if (x < LEFT + 2) k = steel[x == LEFT ? 6 : 5];
      if (x >= right - 2 || y >= foot - 2) k = steel[x == right - 1 || y == foot - 1 ? 1 : 2];
      bool striped = y >= foot - 9 && y < foot - 3 && x >= 8 && x < right - 2 && (x + y) % 10 < 5;
      if (striped && noise(x >> 1, y, seed + 25) > .35) k = mix("#b8902a", steel[3], .35);
      c.set_px(x, y, k);
    }
  auto rivet = [&](int x, int y) {
    if (y <= torn(x) + 1) return;
    c.set_px(x, y, steel[6]).set_px(x + 1, y, steel[2]).set_px(x + 1, y + 1, steel[0]);
    if (noise(x, y, seed + 23) <= .55) return;
    // The streak fades from .55 towards nothing; with a run of 10 its sixth pixel gets .275. It
    // stops short of the two dark rows at the foot.
    for (int k = 0, run = 3 + int(12 * noise(x, 0, seed + 24)); k < run && y + 2 + k < foot - 2; k++)
      c.set_px(x, y + 2 + k, mix(c.get_px(x, y + 2 + k), RUST_STAINS[3], .55 * (1 - double(k) / run)));
  };
  for (int x = 11; x < right - 4; x += 8) rivet(x, mid - 4), rivet(x, mid + 4);
  for (int x = LEFT + 1; x < right; x += SEAM)
    for (int y = torn(x) + 8; y < foot - 4; y += 9) rivet(x, y);

  PixelFont::Mask number = PixelFont::mask("4-0412");
  // The number's height is taken from column 12 alone, so the digits stay level under an uneven
  // edge.
  for (int y = 0; y < number.h; y++)
    for (int x = 0; x < number.w; x++)
      if (number.at(x, y) && noise(x, y, seed + 26) > .25)
        c.set_px(12 + x, torn(12) + 6 + y, mix("#c8c0a8", steel[3], .3));
  for (int at : {16, right - 14}) { // what it stands on
    // Each row is a pixel wider on both sides, so over five rows the foot spreads from 5 to 13
    // pixels.
    for (int y = foot, out = 0; y < h; y++, out++)
      c.rect(at - out, y, 5 + 2 * out, 1, steel[2]).set_px(at - out, y, steel[5]).set_px(at + 5 + out, y, steel[1]);
    c.rect(at + 1, foot - 4, 3, 1, steel[6]);
  }
  // The image is moved out of the canvas, so nothing may be drawn on c after this.
  Image all = std::move(c.image);
  all.blend(write(m, "chalk", 30), {0, 0, w, h}, {0, 16}); // clear of the torn edge and of the seam
  return all;
}

Image hook(const Mural &m) {
  const Ramp &wood = ramp_of(WOOD);
  Canvas c(m.w(), m.h());
  int x = m.w() - 30, seed = m.seed + 31;
  for (int y = 10; y < 36; y++) // rust has run down the wall
    for (int i = -1; i <= 1; i++)
      if (noise(x + i, y >> 1, seed) > .3) c.set_px(x + i, y, fade(RUST_STAINS[2], .35 * (1 - (y - 10) / 26.)));
  for (int y = 13; y < 40; y++) {
    // Whole-number division makes the cord lean one pixel to the left at rows 20 and 30.
    int at = x - 1 - (y - 10) / 10;
    c.set_px(at - 1, y, wood[3]).set_px(at, y, wood[y % 6 ? 4 : 2]).set_px(at + 1, y, wood[2]);
  }
  for (Vec2 p : {Vec2{x, 11}, {x + 1, 12}, {x - 1, 12}}) c.dot(p, "#6a5a3a");
  c.rect(x - 6, 40, 3, 1, RUST_STAINS[4]).rect(x - 6, 41, 3, 1, RUST_STAINS[3]);
  for (int t = 0; t < 36; t++) { // down, then to the left and up again
    // The angle runs from 0 to 3.5, a little over half a turn, so the tip ends above the row where
    // the curve began. The stroke thins from 3 pixels to 1 on the way.
    Vec2 at = polar(3.5 * t / 35) * Vec2{6, 9};
    int hx = int(x - 11 + at.x), hy = int(42 + at.y);
    for (int k = 0; k < (t < 24 ? 3 : t < 32 ? 2 : 1); k++)
      c.set_px(hx + k, hy, RUST_STAINS[noise(hx + k, hy, seed + 1) > .8 ? 4 : size_t(3 - k)]);
  }
  c.dot({x, 10}, "#2a1a10")
    .set_px(x + 1, 10, RUST_STAINS[3])
    .set_px(x, 9, RUST_STAINS[2])
    .set_px(x - 1, 10, RUST_STAINS[1]);
  return c;
}

const Rows<MuralKind> here{{"bulkhead", bulkhead}, {"hook", hook}};
} // namespace
