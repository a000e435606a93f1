// Pale stalks of fungi as large as trees, from under a cap down to the ground.
#include "game/side/nature/stalks.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

// Its flesh is of fibres, and the earth has got into its foot.
Canvas paint_stalk(const int *k) {
  int w = k[0], h = k[1], bend = k[2];
  const Ramp flesh = material_ramp("#c8b4a0");
  Canvas c(4 * w + 24, h + 4, {2 * w + 12, 2});
  c.limb(
    {{0, 0}, {double(bend), h / 2.}, {0, double(h)}}, {2. * w, 1.8 * w, 3. * w}, [&](double, double, int x, int y) {
      double off = x - bend * (1 - abs(2. * y / h - 1)), fibre = PIX::snoise(off / 2.5, y / 50., 5) - .5;
      return pick(flesh, .62 - .24 * off / w + .34 * fibre - .3 * smoothstep(h - 70, h, y), x, y);
    });
  for (int x = -w - 5; x <= w + 5 && h > 64; x++) { // the veil that its cap has torn off
    double u = x / (w + 5.), top = 20 + 6 * std::sqrt(1 - u * u), hangs = 6 + 6 * PIX::snoise(x / 3., 0, w);
    for (int y = int(top); y < top + hangs; y++)
      c.set_px(
        x + bend * y / h, y, y > top + hangs - 2 ? flesh[1] : pick(flesh, .85 - .24 * u - .03 * (y - top), x, y));
  }
  return c.outline(INK);
}

namespace {
struct Stalks : Node {
  struct One {
    Vec2 top;
    double wide, foot = 0;
  };
  std::vector<One> all;
  void settle() override {                     // what they stand on is there
    constexpr double ROUNDED = 96, FOOT = .85; // px that caps and ground rise and fall; of its width, to both sides
    for (One &s : all) {
      Vec2 under = s.top + Vec2{0, 8};
      auto floor = ray(under, under + Vec2{0, 3000});
      double mid = floor ? floor->at.y : s.top.y + 400, top = s.top.y;
      s.foot = mid;
      for (double k : {-1., -.5, 0., .5, 1.}) {
        Vec2 from = under + Vec2{k * s.wide / 2, 0}, beside{under.x + k * FOOT * s.wide, mid - ROUNDED / 3};
        if (auto cap = ray(from, from - Vec2{0, ROUNDED})) top = min(top, cap->at.y);
        if (auto low = ray(beside, beside + Vec2{0, 4 * ROUNDED / 3})) s.foot = max(s.foot, low->at.y);
      }
      s.top.y = top, s.foot += 6;
    }
  }
  void draw(Draw &d) override {
    for (size_t i = 0; i < all.size(); i++) {
      const auto &[top, wide, foot] = all[i];
      int half = int(wide / 2), high = int(foot - top.y) + 8, bend = int(10 * std::sin(1.9 * double(i)));
      Texture stalk = sprite("cap|stalk", {half, high, bend}, paint_stalk);
      d.pic(stalk, Vec2{std::floor(top.x) - stalk.w() / 2, top.y - 10});
    }
  }
};

void build(Level &l, const Recs &recs) {
  l.add<Stalks>([&](Stalks &n) {
    n.z = -2, n.redraw = ONCE;
    for (const Rec &r : recs) n.all.push_back({{r.i(0) * TILE + TILE / 2, (r.i(1) + 2) * TILE}, r.r(2) * TILE});
  });
}
const Rows<RoomSetting> here{
  {"stalks", "x y cells>=.1<=20: the stalk of a great fungus, from its cap down to the ground", build}};
} // namespace
