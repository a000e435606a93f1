// The light of a room: its world's colours, sunbeams, and on far worlds the sky's shine along the ground.
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/game_state.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/on_ground.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
// The sky's light along all ground that lies open to it, until that is broken away.
struct RimLight : Node {
  Color color;
  int on = -1; // the false rock that it lies on, and fades with
  size_t gone = 0;
  void enter() override {
    blend = ADD;
    redraw = ONCE;
  }
  void frame(double) override {
    if (size_t n = GameState::collected.size(); std::exchange(gone, n) != n) dirty();
  }
  void draw(Draw &d) override {
    const Level &l = *level();
    const Grid &g = l.grid;
    auto stands = [&](int x, int y) { // a run goes by its top cell
      char is = g.at(x, y);
      while (std::string_view("DRB{}").find(is) != std::string_view::npos && g.at(x, y - 1) == is) y--;
      return !GameState::collected.has(l.cell_key({x, y}));
    };
    auto rock = [&](int x, int y) {
      bool there = g.is(x, y, SOLID) || l.hidden({x, y});
      return there && (g.is(x, y, ROCK) || stands(x, y));
    };
    const std::vector<Rect> carved = carved_boxes(l.file);
    auto is_carved = [&](int x, int y) {
      return std::any_of(carved.begin(), carved.end(), [&](Rect r) { return r.has(Vec2{x, y}); });
    };
    auto line = [&](double x, double y, double w, double h, double strength) {
      d.rect({x, y, w, h}, fade(color, strength));
    };
    for (int y = 0; y < g.h; y++)
      for (int x = 0; x < g.w; x++) {
        if (!rock(x, y) || rock(x, y - 1) || g.at(x, y - 1) == '~' || g.at(x, y - 1) == 'L') continue;
        if ((g.at(x, y) == 'h' ? -1 : l.covers.at(x, y)) != on) continue;
        if (is_carved(x, y) || g.at(x, y) == '%') continue; // they have an edge of their own, and may fall with it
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

// Sunlight that falls slantwise through leaves and dust, brighter and dimmer in held steps.
constexpr double SLANT = .32; // to the right for each pixel down
Canvas paint_beam(const int *k) {
  int h = k[0], wide = 14 + 10 * k[1];
  return Canvas(paint(wide + int(SLANT * h) + 2, h, [=](int x, int y) {
    double down = double(y) / h, half = wide / 2. + 6 * down, off = abs(x - SLANT * y - half) / half;
    if (off > 1) return Color{1, 1, 1, 0};
    double steps = (.2 - .1 * off) * std::sqrt(1 - down) / .03;
    if (steps - std::floor(steps) > .35) steps += PIX::dither(x, y) * .999;
    return Color{1, 1, 1, .03 * std::floor(steps)};
  }));
}

struct Sunbeams : Node {
  struct Beam {
    double x, hold, begins; // how long a step lasts, and where in them it starts
    int wide;
  };
  std::vector<Beam> all;
  Color color;
  int height = 0;
  void enter() override { blend = ADD; }
  void draw(Draw &d) override {
    constexpr double STEPS[] = {1, .75, .5, .35, .5, .75};
    for (const Beam &b : all)
      d.pic(sprite("sunbeam", {height, b.wide}, paint_beam), Vec2{b.x, 0},
        color * Color{1, 1, 1, STEPS[size_t((now.live + b.begins) / b.hold) % 6]});
  }
};

void let_sun_in(Level &l) {
  const RoomLook &look = l.look;
  std::string beams = look.word("sunbeams");
  bool cracked = look.place == Place::HALL && holds(beams, "halls"); // its roof lets the day in
  if (beams.empty() || (look.place != Place::OUT && !cracked) || !PFX::enabled()) return;
  double day = cracked ? 1 : smoothstep(.3, .7, max(look.sky.r, max(look.sky.g, look.sky.b)));
  double strength = mix(.5, .9, day);
  Color sun = color("#" + beams.substr(0, 6));
  sun = mix(mix(sun, Color{"#a8c8ff"}, .6), sun, day); // at night it is a moon's
  int z = cracked ? -1 : -2;                           // outdoors behind the walls of houses
  Sunbeams &s = l.add<Sunbeams>([&](Sunbeams &s) {
    s.z = z;
    s.color = fade(sun, strength);
    s.height = int(clamp(l.level_size.y, 320, 1400));
  });
  Rng rng(hash(l.id() + "|sun"));
  for (double x = rng.real(80, 260); x < l.level_size.x - 60; x += rng.real(220, 460)) {
    int wide = int(rng.whole(0, 2));
    s.all.push_back({x, rng.real(.9, 1.8), rng.real(0, 9), wide});
    std::vector<Vec2> along;
    for (int i = 0; i < 24; i++) {
      double y = rng.real(20, .9 * s.height);
      along.push_back({x + 10 + 6 * wide + SLANT * y + rng.real(-8, 8), y});
    }
    PFX::emitter(l, {},
      {.amount = (5 + 2 * wide) * max(1, s.height / 400),
        .lifetime = 5,
        .preprocess = 5,
        .points = along,
        .dir = {1, 0},
        .spread = 180,
        .speed = {2, 6},
        .colors = PFX::fade_in_out(sun, .75 * strength),
        .add = true,
        .z = z});
  }
}

void light_up(Level &l) {
  SCREEN_FX::grade(l, l.look.planet, l.look.place != Place::OUT);
  if (!SCREEN_FX::enabled()) return;
  if (Ramp rim = l.look.colors("rim"); l.look.place == Place::OUT && rim.size()) {
    lay_on_ground(l, l.add<RimLight>([&](RimLight &r) { r.color = rim[0]; })); // under all feet
    for (FalseRock *rock : false_rocks) rock->add<RimLight>([&](RimLight &r) { r.color = rim[0], r.on = rock->n; });
  }
}

const Rows<RoomStep> steps{{"sunbeams", RoomStage::AIR, let_sun_in, "lamps"}, {"light", RoomStage::LIGHT, light_up}};
} // namespace
