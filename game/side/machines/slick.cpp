/*
 * Makes the floor of chosen columns slippery and draws a glaze on it. settle() collects the strips
 * from the grid once, step() tells the player whether he stands on ice, and draw() paints the
 * strips that still have ground. The slipping itself is left to the player, who gets only a flag.
 */
#include "game/side/machines/columns.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
constexpr double STRIP = 8;

// Ice on the floor of some columns, or of all.
struct Slick : Machine {
  Columns icy;
  struct Strip {
    Vec2 at;
    bool loose; // on ground that falls away
  };
  std::vector<Strip> glaze;

  Vec2 heart(Vec2 near) const override { return icy.has(near.x) ? near : NOWHERE; }
  bool works() const override { return true; }
  void settle() override {
    const Grid &g = level()->grid;
    // Goes in strips of 8 px so the glaze follows a slope, and down the whole column, so ledges
    // one above the other each get theirs. Rows begin at 1 because the cell above is looked at.
    for (double x = STRIP / 2; x < g.w * TILE; x += STRIP)
      for (int column = int(x / TILE), y = 1; icy.has(x) && y < g.h; y++)
        if (closed(g, column, y) && !closed(g, column, y - 1))
          glaze.push_back({{x, std::round(level()->ground_line.y(x, y))}, g.at(column, y) == '%'});
  }
  void step(double dt) override {
    Player *p = player();
    if (!p) return;
    // Set in both directions at each step, so the flag falls as soon as he jumps or leaves the
    // ice.
    p->slick = p->on_floor && icy.has(p->pos.x);
    if (p->slick && abs(p->velocity.x) > 200 && rnd.chance(12 * dt))
      play({.sparkle = {2, 6, 0, "#e8f8ff"}}, p->pos + Vec2{0, 22});
  }
  void draw(Draw &d) override {
    for (auto [at, loose] : glaze) {
      // Loose ground that has gone leaves no body half a cell below the surface, and its ice is
      // not drawn.
      if (loose && bodies(Shape::circle(0), at + Vec2{0, TILE / 2}, 1).empty()) continue;
      // Taken from the place, so thickness and glints stay the same from frame to frame.
      uint32_t dice = hash(int64_t(at.x), int64_t(at.y));
      double thick = 4 + dice % 3;
      d.rect({at.x - 4, at.y - 2, STRIP, thick}, {.82, .94, 1, .6})
        .rect({at.x - 4, at.y - 2, STRIP, 1}, {1, 1, 1, .85});
      if (dice % 8 == 0) d.line({at.x - 4, at.y + 1}, {at.x + 2, at.y - 1}, {1, 1, 1, .9});
    }
  }
};
const Rows<RoomSetting> here{{"slick", "$: ice on the floor of these columns, as 3-9, or \"all\"",
  [](Level &l, const Recs &all) {
    l.add<Slick>([&](Slick &s) {
      s.key = "slick", s.z = 1;
      s.icy.read(all);
    });
  },
  nullptr, Columns::wrong}};
} // namespace
