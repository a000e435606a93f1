// Reeds where the ground meets water, on the banks of pools and where it dips into bogs and rivers.
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
// Plants reeds along the banks while a room is dressed, then draws them swaying. grow looks at the
// ends of the r.beds runs that border on water cells and at the places where a run crosses a
// shore's water level. Its stand helper sets a reed at both kinds of place and leaves a matching
// point in r.perches. The picture depends on the kind and the colours, while side and phase vary
// the mirroring and the sway at draw time.
constexpr int WIDE = 24, HIGH = 30, KINDS = 12;

// k: dark, light, head, which of the kinds: its height, and whether it has a head.
int height_of(int kind) { return 9 + kind; }
Canvas paint_reed(const int *k) {
  Color dark = unpack(k[0]), light = unpack(k[1]), head = unpack(k[2]);
  int high = height_of(k[3]);
  double lean = .5 + k[3] % 5 * .25;
  Canvas c(WIDE, HIGH, {WIDE / 2, HIGH - 1});
  // The stem bends as a parabola, so the foot stays at 0 and the tip is lean * 3 px aside: 1.5 px
  // for kind 0, 4.5 for kind 4, before rounding.
  auto x = [&](int y) { return int(std::lround(lean * 3 * y * y / (high * high))); };
  for (int y = 0; y < high; y++) c.set_px(x(y), -y, y > .45 * high && k[3] % 2 ? light : dark);
  int top = x(high);
  if (k[3] % 3)
    c.rect(top - 1, 1 - high, 2, 4, head).rect(top, -1 - high, 1, 2, dark);
  else
    c.set_px(top, -high, light);
  return c;
}

struct Reeds : Living {
  struct Reed {
    Vec2 at;
    int kind, side; // toward the water
    double phase;
  };
  std::vector<Reed> all;
  void draw(Draw &d) override {
    for (const Reed &r : all) {
      if (!seen.has(r.at)) continue;
      d.place(r.at, 0, {r.side, 1}, .06 * std::sin(now.live * 1.3 + r.phase));
      d.pic(sprite("reeds", {pack(colors[0]), pack(colors[1]), pack(colors[2]), r.kind}, paint_reed),
        Vec2{-WIDE / 2, 1 - HIGH});
    }
  }
};

void grow(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("reeds");
  if (colors.size() < 3) return;
  std::vector<Reeds::Reed> all;
  auto stand = [&](const Contour::Run &run, double x, double lowest, int side) {
    // y grows downward, so min keeps the foot from going below the water's surface. The clamp
    // holds x at least 2 px inside the run.
    double y = min(along(run, clamp(x - run.cells[0].x * TILE, 2, length(run) - 2)).y, lowest);
    int kind = int(rng.whole(0, KINDS - 1));
    all.push_back({floor(Vec2{x, y + 1}), kind, side, rng.real(0, TAU)});
    // The perch is the reed's tip: its height above the foot and 3 px toward the water, the way it
    // leans.
    r.perches.push_back(all.back().at - Vec2{-side * 3, height_of(kind)});
  };
  for (const Contour::Run &run : r.beds) {
    for (int side : {-1, 1}) {
      Cell end = side < 0 ? run.cells.front() : run.cells.back();
      if (r.level.grid.at(end.x + side, end.y) != '~') continue;
      double edge = (end.x + (side > 0)) * TILE;
      for (int i = 0; i < 7; i++) stand(run, edge - side * (2 + 3 * i + rng.real(0, 2)), INFINITY, side);
    }
    for (double water : r.shores)
      for (size_t k = 1; k < run.ys.size(); k++) {
        // A smaller y is higher ground, so before means that the previous sample is dry and the
        // bank lies to the left.
        bool before = run.ys[k - 1] < water;
        if (before == (run.ys[k] < water)) continue;
        int dry = before ? -1 : 1;
        // Offsets run from 10 px out in the water to 28 px up the bank, so the reeds straddle the
        // shore.
        for (int i = 0; i < 13; i++) stand(run, run.x(k) + dry * (3 * i - 10 + rng.real(0, 2)), water, -dry);
      }
  }
  if (!all.empty()) r.add<Reeds>([&](Reeds &n) { n.z = 3, n.colors = colors, n.all = std::move(all); });
}
const Rows<Decor> here{{"reeds", 60, FOR_LOOKS, grow}};
} // namespace
