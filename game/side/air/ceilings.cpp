// What hangs and drips from ceilings: lamps with their cones of light, single drops in caves.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
// A place under a roof, high enough over a floor.
struct Ceiling {
  Vec2 at; // on its underside
  double floor;
};
std::vector<Ceiling> ceilings(const Level &l, int highest) {
  std::vector<Ceiling> all;
  for (int x = 0; x < l.grid.w; x++)
    for (int y = 1; y < l.grid.h; y++) {
      if (!l.grid.is(x, y, ROCK) || l.grid.is(x, y + 1, SOLID)) continue;
      int floor = l.grid.floor_below(x, y + 1, highest);
      if (floor < y + 3) continue;
      Vec2 foot = l.floor_at({x, floor - 1});
      all.push_back({{foot.x, l.ceiling_line.y(foot.x, y)}, foot.y});
    }
  return all;
}

// Light in held steps, widening downward, its rim dithered.
Canvas paint_cone(const int *k) {
  int h = k[0];
  return Canvas(paint(72, h, [=](int x, int y) {
    double down = double(y) / h, half = 4 + 30 * down, off = abs(x - 35.5);
    bool odd = (x + y) % 2;
    if (off > half || (off > half - 2 && !odd)) return Color{1, 1, 1, 0};
    double steps = max(.13 - .09 * down - .04 * off / half, 0) / .025;
    return Color{1, 1, 1, .025 * (std::floor(steps) + (!odd && steps - std::floor(steps) > .5))};
  }));
}

struct Lamp : Node {
  Color color;
  int length = 0;
  bool failing = false;
  void enter() override {
    z = -1;
    blend = ADD;
    PFX::light(*this, 8, color, .8).pos = {0, 2};
  }
  void draw(Draw &d) override {
    double t = mod(now.live, 2.78);
    bool out = failing && (t < .1 || (t > .18 && t < .24));
    d.pic(sprite("lamp_cone", {length}, paint_cone), Vec2{-36, 0}, fade(color, out ? .1 : 1));
  }
};

void hang_lamps(Level &l) {
  constexpr int APART = 6, MOST = 16;
  const RoomLook &look = l.look;
  std::string kind = look.word("ceiling_lamp", "ffd8a0");
  bool built =
    look.place == Place::HALL || look.place == Place::WORKS || (look.place == Place::CAVE && holds(kind, "everywhere"));
  if (!built || kind == "none" || l.meta("dark") == "true" || !PFX::enabled())
    return; // a dark house has nobody's lamps
  int n = 0;
  double last = -1000;
  std::vector<Ceiling> all = ceilings(l, 11);
  for (size_t i = 0; i < all.size() && n < MOST; i++) {
    if (i + 1 < all.size() && all[i + 1].at.x == all[i].at.x) continue; // the lowest of a column
    if (all[i].at.x < last + APART * TILE) continue;
    last = all[i].at.x;
    bool derelict = begins(look.id, "derelict");
    Lamp &lamp = l.add<Lamp>([&](Lamp &m) {
      m.pos = all[i].at;
      m.color = color("#" + kind.substr(0, 6));
      m.length = int(min(all[i].floor - all[i].at.y, 280));
      m.failing = derelict && n % 3 == 0;
    });
    if (n++ % 2 == 0 && !derelict) // moths
      PFX::emitter(lamp, {0, 8},
        {.amount = 3,
          .lifetime = 2,
          .preprocess = 2,
          .radius = 6,
          .speed = {0, 4},
          .orbit = {160, 320},
          .radial = {-12, 6},
          .tangent = {-30, 30},
          .colors = {"#e8e0c8", "#c8c0a8", "#e8e0c8"},
          .z = 2});
  }
}

struct Drips : Node {
  struct Spot {
    Ceiling from;
    double wait;
  };
  std::vector<Spot> spots;
  Color color;
  void frame(double dt) override {
    for (Spot &s : spots)
      if (due(s.wait, dt, fx_rnd.real(2.5, 6))) fall(s.from);
  }
  void fall(const Ceiling &from) {
    constexpr double GRAVITY = 420;
    double secs = std::sqrt(2 * (from.floor - from.at.y) / GRAVITY);
    PFX::burst(*this, from.at,
      {.tex = "drop",
        .amount = 1,
        .lifetime = secs,
        .life_random = 0,
        .spread = 0,
        .speed = 0,
        .gravity = {0, GRAVITY},
        .align = true,
        .colors = {fade(color, .85)},
        .z = 1});
    after(*this, secs, [this, at = Vec2{from.at.x, from.floor - 1}] {
      PFX::burst(*this, at,
        {.amount = 4,
          .lifetime = .3,
          .spread = 60,
          .speed = {20, 45},
          .gravity = {0, 300},
          .colors = {fade(color, .9), fade(color, .5)},
          .z = 1});
    });
  }
};

void let_drip(Level &l) {
  const RoomLook &look = l.look;
  if (look.place != Place::CAVE || look.word("drips") == "no" || !PFX::enabled()) return;
  std::vector<Ceiling> all = ceilings(l, 12);
  if (all.empty()) return;
  l.add<Drips>([&](Drips &d) {
    Rng rng(hash(l.id() + "|drips"));
    d.color = mix(look.sky, Color{"#a8d0e8"}, .65);
    for (size_t i = 0; i < clamp(all.size() / 12, 3u, 14u); i++) {
      Ceiling c = rng.pick(all);
      c.at.x += rng.real(-10, 10);
      d.spots.push_back({c, rng.real(0, 5)});
    }
  });
}
const Rows<RoomStep> steps{{"lamps", 19.1, hang_lamps}, {"drips", 19.2, let_drip}};
} // namespace
