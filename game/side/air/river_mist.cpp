// Over rivers mist drifts along, and fast ones throw up spray. Over lava the air trembles.
#include "game/fx/particles.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double FAST = 150; // px/s
constexpr size_t MOST = 120;
constexpr Color PALE = "#f0f8ff", HEAT = "#ffb060", DROP = "#ffd060";

struct RiverMist : Living {
  struct Run { // open water
    double left, right, y, speed;
    bool lava;
  };
  struct Wisp {
    Vec2 at, speed;
    double left, life, wide;
    bool lava;
  };
  std::vector<Run> runs;
  // Both hold Wisps, but drops fall, and they do not count toward MOST. Their life and wide are
  // set to 1 and not read.
  std::vector<Wisp> wisps, drops;
  Color mist;

  void frame(double dt) override {
    Living::frame(dt);
    for (const Run &r : runs) rise(r, dt);
    for (std::vector<Wisp> *all : {&wisps, &drops}) {
      for (Wisp &w : *all) w.at += w.speed * dt, w.left -= dt;
      std::erase_if(*all, [](const Wisp &w) { return w.left <= 0; });
    }
    for (Wisp &d : drops) d.speed += Vec2{-d.speed.x * dt, 260 * dt};
    // New wisps join at the back, so cutting from the front removes the oldest.
    if (wisps.size() > MOST) wisps.erase(wisps.begin(), wisps.end() - MOST);
  }
  void rise(const Run &r, double dt) {
    // Only the stretch in view gives birth, and the chance grows with its cells, so density does
    // not depend on the length of the river.
    double from = max(r.left, seen.x), to = min(r.right, seen.right()), cells = (to - from) / TILE;
    if (to <= from || r.y < seen.y || r.y > seen.bottom()) return;
    double fast = clamp(abs(r.speed) / FAST, 0, 1.5);
    Rng &dice = fx_rnd;
    // At 150 px/s fast is 1 and a visible cell yields about .75 wisps a second; in still water it
    // yields .25.
    if (dice.chance(dt * cells * (.25 + .5 * fast))) {
      double life = dice.real(2.5, 5);
      Vec2 speed{r.speed * (r.lava ? .1 : .35) + dice.real(-6, 6), r.lava ? dice.real(-14, -6) : dice.real(-5, -1.5)};
      Vec2 at{dice.real(from, to), r.y - dice.real(0, 6)};
      // A wisp 30 px from the bank it drifts toward at 10 px/s gets at most 3 seconds. The lower
      // bound of 1 keeps the division from zero.
      life = min(life, (speed.x < 0 ? at.x - r.left : r.right - at.x) / max(abs(speed.x), 1)); // it fades by the bank
      wisps.push_back({at, speed, life, life, double(dice.whole(12, 30)), r.lava});
    }
    // Spray needs more than half of FAST, 75 px/s in either direction.
    if (fast <= .5 || !dice.chance(dt * cells * .4 * fast)) return;
    Vec2 at{dice.real(from, to), r.y};
    for (int64_t i = dice.whole(3, 7); i > 0; i--)
      drops.push_back({at + Vec2{dice.real(-3, 3), 0}, {sign(r.speed) * dice.real(10, 50), -fast * dice.real(40, 90)},
        dice.real(.5, .9), 1, 1, r.lava});
  }
  void draw(Draw &d) override {
    Texture wisp = PFX::tex("wisp");
    for (const Wisp &w : wisps) {
      double a = .2 * std::sin(PI * clamp(w.left / w.life, 0, 1));
      Vec2 at = round(w.at);
      // Three slices of 4 px stand on each other, .6, .4 and .2 strong at mid-life, each swayed by
      // up to a pixel.
      if (w.lava) // it trembles upward
        for (int i = 0; i < 3; i++)
          d.rect({at.x + std::round(std::sin(9 * now.live + .6 * (at.y - 4 * i))), at.y - 4 * i, 1, 4},
            fade(HEAT, (3 - i) * a));
      else
        d.pic(wisp, Rect(at.x - w.wide, at.y - 6, 2 * w.wide, 12), fade(mist, 3 * a));
    }
    for (const Wisp &w : drops)
      d.rect({round(w.at), {1, 1}}, fade(w.lava ? DROP : mist, .8 * clamp(w.left / .4, 0, 1)));
  }
};

void place(DecorRoom &r, Rng &) {
  std::vector<RiverMist::Run> runs;
  const Grid &g = r.level.grid;
  auto open = [&](int x, int y) { // what runs under a roof has no air over it
    return (g.at(x, y) == ' ' || g.at(x, y) == '.') && !g.is(x, y - 1, SOLID);
  };
  // x runs one past the last column, so a stretch touching the edge is closed too. Open cells 3 to
  // 7 give a run from 3 to 8 tiles; a single open cell is dropped.
  for (const DecorRoom::River &river : r.rivers)
    for (int x = 0, from = 0, y = river.row + 1; x <= g.w && y < g.h; x++) {
      if (x < g.w && open(x, y)) continue;
      if (x - from > 1) runs.push_back({double(from * TILE), double(x * TILE), y * TILE + 4., river.speed, river.lava});
      from = x + 1;
    }
  if (runs.empty()) return;
  r.add<RiverMist>([&](RiverMist &m) { m.z = 5, m.runs = runs, m.mist = mix(PALE, r.look.sky, .25); });
}
const Rows<Decor> here{{"river_mist", 65, FOR_LOOKS, place}};
} // namespace
