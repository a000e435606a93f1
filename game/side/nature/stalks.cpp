// Pale stalks of fungi as large as trees, from under a cap down to the ground.
#include "game/services/rooms/keys.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color STALK = "#d8c8c0", SHADE = "#9a8090", GILL = "#6a4a68";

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
      constexpr int PARTS = 12;
      double half = wide / 2, bend = 10 * std::sin(1.9 * double(i)), high = foot - top.y + 8;
      std::vector<Vec2> left, right;
      for (int k = 0; k <= PARTS; k++) {
        double t = double(k) / PARTS, w = half * (1 + .7 * std::pow(t, 4)), x = top.x + bend * std::sin(PI * t);
        left.push_back({x - w, top.y - 8 + t * high}), right.push_back({x + w, top.y - 8 + t * high});
      }
      std::vector<Vec2> outline = left, shade;
      outline.insert(outline.end(), right.rbegin(), right.rend());
      for (size_t k = 0; k <= PARTS; k++) shade.push_back(mix(left[k], right[k], .68)); // its dark side
      shade.insert(shade.end(), right.rbegin(), right.rend());
      d.poly(outline, STALK).poly(shade, fade(SHADE, .3));
      for (int k = 0; k < 4; k++) {
        double x = top.x + half * (.4 * k - .6);
        d.line({x, top.y}, {x + bend / 2, foot - 6}, fade(SHADE, .35), 2);
      }
      d.line(top + Vec2{-1.25 * half, 14}, top + Vec2{1.25 * half, 14}, fade(GILL, .6), 4);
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
