/*
 * Draws a rolling stone from pictures made for whole radii and 16 steps of turning. round_stone()
 * reduces radius, turn and colours to whole numbers that name the picture, and paint_stone()
 * unpacks them again.
 */
#include "game/side/machines/stones.hpp"

namespace {
constexpr int FRAMES = 16;
constexpr double LEAST = 8, MOST = 40;

Canvas paint_stone(const int *k) { // radius, how far it has turned, four colours
  int r = k[0];
  double turn = TAU * k[1] / FRAMES;
  Color dark = unpack(k[2]), mid = unpack(k[3]), light = unpack(k[4]), patch = unpack(k[5]);
  const Ramp ramp{darken(dark, .3), dark, mix(dark, mid, .55), mid, mix(mid, light, .5), light};
  Canvas c(2 * r + 5, 2 * r + 5, {r + 2, r + 2});
  for (int y = -r; y <= r; y++)
    for (int x = -r; x <= r; x++) {
      double far = std::hypot(x, y), a = std::atan2(y, x) - turn;
      if (far > .95 * r * (1 + .07 * std::sin(5 * a + .7) + .04 * std::sin(9 * a))) continue;
      Vec2 own = Vec2{double(x), double(y)}.turned(-turn);
      // The light goes by x and y as they are on the screen and stays at the upper left, while
      // grain, crack and patches go by own and turn with the stone.
      double shade = .62 - (x + y) / (2.6 * r) + .16 * (PIX::snoise(own.x + 99, own.y + 99, 3, max(r / 4., 2)) - .5);
      if (abs(own.y - .3 * own.x) < 1 && own.x > -.6 * r && own.x < .3 * r) shade -= .3;
      Rgba skin = pick(ramp, shade, x, y);
      bool spot = distance(own, Vec2{.35, -.3} * r) < .24 * r || distance(own, Vec2{-.45, .35} * r) < .14 * r;
      c.set_px(x, y, spot ? to8(mix(Color(skin), patch, .6)) : skin);
    }
  return c.outline(INK);
}
} // namespace

void round_stone(const Pen &p, Vec2 at, double radius, double turn, const Ramp &colors) {
  // mod() is needed because a stone that rolls to the left has a negative turn: -.1 gives step -1,
  // which becomes 15. The ramp must have four colours or more, as the first four are read.
  int frame = mod(int(std::floor(turn * FRAMES / TAU)), FRAMES), r = int(clamp(std::round(radius), LEAST, MOST));
  p.blit(
    "round_stone", {r, frame, pack(colors[0]), pack(colors[1]), pack(colors[2]), pack(colors[3])}, paint_stone, at);
}
