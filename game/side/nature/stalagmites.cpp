// Cones of rock on the floors of caves, half behind the ground.
#include "game/side/nature/nature.hpp"

namespace {
// Paints small groups of rock cones and scatters them over the floor. place picks the spots and a
// kind for each, and draw asks for the picture of that kind in the room's colours.
constexpr int WIDE = 64, HIGH = 44, KINDS = 8;

// k: dark, middle, light, tip, which of the kinds.
Canvas paint_group(const int *k) {
  Color dark = unpack(k[0]), mid = unpack(k[1]), light = unpack(k[2]), tip = unpack(k[3]);
  // The seed comes from the kind alone, so a kind has the same shape whenever it is painted.
  Rng rng(uint64_t(k[4]) + 90);
  Canvas c(WIDE, HIGH);
  for (int i = 0, n = int(rng.whole(1, 4)); i < n; i++) {
    // The first cone may reach 28 px; the ones after it stay at 16 or less, as its companions.
    int at = WIDE / 2 + int(rng.whole(-18, 18)), high = int(i ? rng.whole(5, 16) : rng.whole(8, 28));
    double half = max(2, int(high * rng.real(.2, .32))), lean = rng.real(-.12, .12);
    for (int t = 0; t < high; t++) {
      double u = double(t) / high;
      // The power below 1 keeps the flanks slightly bulging: a half width of 6 is still 3 at mid
      // height.
      int w = int(std::lround(half * std::pow(1 - u, .8))), x = at + int(std::lround(lean * t));
      for (int dx = -w; dx <= w; dx++) {
        // The tests run in order: the tip colour wins, then light on the left edge, then dark on
        // the right edge if the cone is wide enough there.
        Color shade = u > .85 ? tip : dx <= 1 - w ? light : w > 1 && dx >= w - 1 ? dark : mid;
        bool ring = t % 5 == 2 && abs(dx) < w && u <= .85;
        c.set_px(x + dx, HIGH - 1 - t, ring ? darken(shade, .12) : shade);
      }
    }
  }
  return c;
}

struct Stalagmites : Living {
  std::vector<std::pair<Vec2, int>> all;
  void draw(Draw &d) override {
    // The lowest row of the picture lies 2 px below the floor point, so the cones are rooted in
    // the ground.
    for (auto [at, kind] : all)
      if (seen.has(at))
        d.pic(sprite(
                "stalagmites", {pack(colors[0]), pack(colors[1]), pack(colors[2]), pack(colors[3]), kind}, paint_group),
          at - Vec2{WIDE / 2, HIGH - 3});
  }
};

void place(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("stalagmites");
  auto places = on_floor(r, rng, {.chance = .05, .apart = {48, 120}, .rise = 6, .over = 16});
  if (colors.size() < 4 || places.empty()) return;
  r.add<Stalagmites>([&](Stalagmites &n) {
    n.z = -1, n.colors = colors;
    for (Vec2 at : places) n.all.emplace_back(at, int(rng.whole(0, KINDS - 1)));
  });
}
const Rows<Decor> here{{"stalagmites", 93, IN_CAVES | NO_MARK, place}};
} // namespace
