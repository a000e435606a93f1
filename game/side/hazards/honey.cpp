/*
 * Coats the floors and walls of chosen columns with honey, and flags the player while he touches
 * it. settle() goes over the grid and turns the rock's outline into coloured strips, which go to a
 * Coat child that is drawn once, and into drips, which Honey draws itself as they move. step()
 * doesn't look at the strips: it goes by the columns and by whether he is on a floor or wall.
 */
#include "game/side/machines/columns.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
constexpr double SOLE = 14;             // px to each side of his middle
constexpr double IN_ROCK = 5, OUT = 24; // px: walls aren't even
constexpr double RUNS_OUT = 14;         // px before its end, where it grows thin
constexpr Color HONEY{.9, .56, .1, .82}, DEEP{.62, .32, .06, .85}, LIGHT{1, .84, .4, .9};

// What lies there for good.
struct Coat : Node {
  struct Lump {
    Rect at;
    Color color;
  };
  std::vector<Lump> lumps;
  Coat() { redraw = ONCE; }
  void draw(Draw &d) override {
    for (const Lump &l : lumps) d.rect(l.at, l.color);
  }
};

// Honey on the floors and walls of some columns. It slows him down, and holds him to any wall.
struct Honey : Machine {
  Columns sticky;
  struct Drip {
    Vec2 at;
    double phase;
  };
  std::vector<Drip> drips;

  bool works() const override { return true; }
  Vec2 heart(Vec2 near) const override { return sticky.has(near.x) ? near : NOWHERE; }
  void settle() override {
    const Level &l = *level();
    auto rock = [&](int x, int y) { return closed(l.grid, x, y); };
    Coat &coat = add<Coat>([](Coat &) {});
    auto put = [&](Rect at, Color c) { coat.lumps.push_back({at, c}); };
    // Makes a round edge: 0 at the end, .5 at 3.5 px from it, 1 from 14 px on.
    auto rounded = [](double left) { return std::sqrt(min(left / RUNS_OUT, 1)); };
    // Px to the nearest column without honey, looked for in steps of 2 and no further than
    // RUNS_OUT.
    auto end_of = [&](double x) {
      double left = 0;
      while (left < RUNS_OUT && sticky.has(x - left) && sticky.has(x + left)) left += 2;
      return left;
    };
    for (int y = 1; y < l.grid.h; y++)
      for (int x = 0; x < l.grid.w; x++) {
        if (!rock(x, y) || !sticky.has(Cell{x, y}.centre().x) || l.hidden({x, y})) continue;
        for (double px = x * TILE; px < (x + 1) * TILE && !rock(x, y - 1); px += 2) {
          // Noise of .8 gives 3 + 2.4 + 1.2 = 6.6, so 7 px; 2 px from the end only .38 of that is
          // left, so 2 px.
          double top = std::round(l.ground_line.y(px + 1, y)) - 1, run = PIX::snoise(px, y, 61, 9),
                 thick = std::round((3 + 3 * run + 6 * max(run - .6, 0)) * rounded(end_of(px + 1)));
          if (thick < 1) continue;
          put({px, top, 2, thick}, HONEY);
          put({px, top + thick, 2, 1}, DEEP);
          if (PIX::snoise(px, y, 62, 14) > .55) put({px, top, 2, 1}, LIGHT);
        }
        for (int side : {-1, 1}) {
          if (x + side < 0 || x + side >= l.grid.w || rock(x + side, y)) continue;
          // With rock above, the wall begins at the cell's top; otherwise at the ground line just
          // inside the edge, to meet the floor's honey.
          double face = (x + (side > 0)) * TILE, top = rock(x, y - 1) ? y * TILE : l.ground_line.y(face - side, y);
          for (double py = std::round(top); py < (y + 1) * TILE; py += 2) { // it runs down in lobes
            double run = PIX::snoise(face, py, 63, 22),
                   thick = IN_ROCK + 2 + std::round(6 * run * run + 2 * PIX::snoise(face, py, 64, 7));
            if (!rock(x, y + 1)) thick = std::round(thick * rounded((y + 1) * TILE - py)); // it hangs there
            auto wall = ray({face + side * OUT, py + 1}, {face - side * OUT, py + 1}); // natural rock is rounded there
            if (!wall) continue;
            double edge = std::round(wall->at.x);
            // in counts outward from 5 px inside the rock, on either side. With the edge at 100, a
            // 9 px strip covers 95 to 104 on a right face and 96 to 105 on a left one.
            auto from = [&](double in, double w) { return side > 0 ? edge - IN_ROCK + in : edge + IN_ROCK - in - w; };
            double in = std::round(IN_ROCK * PIX::snoise(face, py, 65, 12)); // nor does it soak in evenly
            put({from(in, max(thick - in, 0)), py, max(thick - in, 0), 2}, HONEY);
            put({from(thick, 1), py, 1, 2}, DEEP);
            if (run > .5) put({from(thick - 3, 1), py, 1, 2}, LIGHT);
          }
          Vec2 below{face - 2. * side, (y + 1.5) * TILE};
          // Drips need an open cell beneath. Taking only even x + y thins them out, and a phase by
          // row sets them out of step.
          if (auto roof = ray(below, below - Vec2{0, TILE}); roof && !rock(x, y + 1) && (x + y) % 2 == 0)
            drips.push_back({roof->at, .37 * y});
        }
      }
  }
  void step(double) override {
    Player *p = player();
    if (!p) return;
    bool touches = (p->on_floor || p->on_wall) && (sticky.has(p->pos.x - SOLE) || sticky.has(p->pos.x + SOLE));
    // Stands before the line that writes honey, so the sound comes only as he gets into it.
    if (touches && p->honey <= 0) play({.snd = {{"step_soft", -10, .6}}}, p->pos);
    p->honey = touches;
    if (touches && abs(p->velocity.x) > 60 && rnd.chance(5 * STEP))
      play({.burst = {{.tex = "px2",
              .amount = 2,
              .lifetime = .4,
              .speed = {20, 50},
              .gravity = {0, 260},
              .colors = {LIGHT, HONEY, DEEP},
              .z = 3}}},
        p->feet());
  }
  // step() sets the flag and won't be there to clear it once this is gone.
  void leave() override {
    if (Player *p = player()) p->honey = 0;
  }
  void draw(Draw &d) override {
    for (const Drip &drip : drips) {
      double k = mod(.35 * now.live + drip.phase, 1.), long_ = std::round(4 + 20 * k), r = 2 + 1.5 * k;
      d.rect({drip.at.x - 1, drip.at.y, 2, long_}, HONEY).disc(drip.at + Vec2{0, long_}, r, HONEY);
      d.rect({drip.at.x - 1, drip.at.y + long_ - 1, 1, 1}, LIGHT);
    }
  }
};
const Rows<RoomSetting> here{
  {"honey", "$: on the floors and walls of these columns, as 3-9, or \"all\"; one climbs in it",
    [](Level &l, const Recs &all) {
      // One Honey takes all the records: it writes p->honey on every step, so a second one would
      // wipe out what the first had set.
      l.add<Honey>([&](Honey &h) {
        h.key = "honey", h.z = 1;
        h.sticky.read(all);
      });
    },
    [](const Rec &r) -> Site { // up both sides of the rock that it covers
      // 3-9 gives columns 2 and 10, just outside the honey. Without a finite start there are no
      // such sides to climb.
      auto c = Columns::cells(r.w(0));
      if (!c || std::isinf(c->from)) return {};
      return {.carries = {{c->from - 1, 0, 1, 1000}, {c->to + 1, 0, 1, 1000}}};
    },
    Columns::wrong}};
} // namespace
