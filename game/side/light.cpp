// The light of a room: its world's colours, a shadow under everybody who stands, a shine along the edges of far worlds'
// ground.
#include "game/fx/screen_fx.hpp"
#include "game/side/level.hpp"

namespace {
// Who walks, falls or flies throws a small shadow on the ground below, the smaller the higher he is.
struct Shadows : Node {
  static constexpr double REACH = 72;
  static constexpr int MOST = 26;
  void draw(Draw &d) override {
    if (!camera()) return;
    Rect seen = camera()->seen().grow(64);
    int n = 0;
    for (Body *b : bodies(Shape::box(seen.w, seen.h), seen.centre(), 2 | 4)) {
      Mover *m = as<Mover>(b);
      if (!m || m->shapes.empty() || !m->shown()) continue;
      if (n++ == MOST) break;
      Rect box = m->shapes[0].bounds();
      Vec2 from = m->world_pos() + Vec2{0, box.bottom() - 2};
      auto floor = ray(from, from + Vec2{0, REACH}, 1, {.skip = m});
      if (!floor || floor->normal.y > -.5) continue;
      double near = 1 - (floor->at.y - from.y) / REACH;
      if (near <= .05) continue;
      double half = max(2, std::round(.7 * box.w * (.5 + .5 * near) / 2));
      Vec2 at = round(floor->at);
      Color shade{.02, .02, .05, near > .6 ? .32 : .18};
      d.rect({at.x - half, at.y - 1, 2 * half, 1}, shade).rect({at.x - half + 2, at.y, 2 * half - 4, 1}, shade);
    }
  }
};

// The sky's light along all ground that lies open to it. It is worked out once: ground that changes later keeps it.
struct RimLight : Node {
  Color color;
  void enter() override {
    z = 1;
    blend = ADD;
    redraw = ONCE;
  }
  void draw(Draw &d) override {
    const Level &l = *level();
    const Grid &g = l.grid;
    auto rock = [&](int x, int y) { return g.is(x, y, SOLID) || l.hidden({x, y}); };
    auto line = [&](double x, double y, double w, double h, double strength) {
      d.rect({x, y, w, h}, fade(color, strength));
    };
    for (int y = 0; y < g.h; y++)
      for (int x = 0; x < g.w; x++) {
        if (!rock(x, y) || rock(x, y - 1) || g.at(x, y - 1) == '~' || g.at(x, y - 1) == 'L') continue;
        int left = x * TILE, top = y * TILE;
        bool natural = l.ground_line.has({x, y});
        for (int i = 0, from = 0; y > 0 && i <= TILE; i++) { // a step for each height that the edge has
          double at = std::round(l.ground_line.y(left + from + .5, y));
          if (i < TILE && (!natural || std::round(l.ground_line.y(left + i + .5, y)) == at)) continue;
          int w = i - from;
          line(left + from, at, w, 1, .55), line(left + from, at + 1, w, 1, .22);
          for (int k = 0; k < 5; k++) line(left + from, at - 1 - k, w, 1, .1 - .018 * k);
          from = i;
        }
        if (x > 0 && !natural && !rock(x - 1, y)) // and fading down the corner
          for (int k = 0; k < 6; k++) line(left, top + 4 * k, 1, 4, .3 - .05 * k);
      }
  }
};

void light_up(Level &l) {
  SCREEN_FX::grade(l, l.look.planet, l.look.place != OUT);
  if (!SCREEN_FX::enabled()) return;
  l.add<Shadows>([](Shadows &s) { s.z = 1; });
  if (l.look.place == OUT && (deep_world(l.look.planet) || far_world(l.look.planet)))
    l.add<RimLight>([&](RimLight &r) { r.color = "#ffe6b8"; });
}

const Rows<RoomStep> steps{{"light", 22, light_up}};
} // namespace
