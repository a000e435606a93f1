// What gives the flight depth: the dust of asteroid fields, specks that pass before everything, and other ships that
// jump far away.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/planes.hpp"
#include "game/space/sector.hpp"
#include "game/space/sky/sky.hpp"

namespace {
constexpr double A_JUMP = 6000; // px/s: the view was moved, it didn't fly

// Fields.

enum Matter { STONE, ICE, SCRAP };
// Rows are indexed by Matter, so both tables must keep its order. Columns run from dark to light;
// the last one is the lit side.
constexpr Color BITS[][3] = {
  {"#4a4038", "#7a6a5a", "#a8968a"}, {"#4a6a8a", "#8ab8d8", "#d8f0ff"}, {"#4a4448", "#7a7276", "#a89a8e"}};
constexpr Color ROCKS[][3] = {
  {"#2e2620", "#5a4c40", "#8a7868"}, {"#2a4058", "#4a7090", "#8ab8d0"}, {"#2e2a2e", "#565054", "#857a72"}};

Canvas paint_far_rock(const int *k) { // matter, radius, variant, lit from the right, from below, quarters of depth
  int r = k[1], side = 2 * r + 3;
  // The share of near-black mixed in. Depths come as 2 or 3 quarters: 2 gives .45 * 1.3 = .585, 3
  // gives .25 * 1.3 = .325, so the farther rocks are dimmer.
  double dim = clamp(1 - k[5] / 4., .15, .45) * 1.3;
  // Turns the flags 0 and 1 into -1 and 1, so the light falls along one of four diagonals.
  Vec2 light = unit(Vec2{2 * k[3] - 1, 2 * k[4] - 1});
  return Canvas(paint(side, side, [&](int x, int y) -> Rgba {
    Vec2 v = Vec2{x + .5, y + .5} - Vec2{side, side} / 2;
    double a = angle(v),
           far = v.length() / (r * (1 + .18 * std::sin(3 * a + 1.7 * k[2]) + .1 * std::sin(5 * a + 2.9 * k[2])));
    if (far > 1) return {};
    double lum = .9 * dot(v / r, light) + .3 * (1 - far);
    int shade = lum > .35 ? 2 : lum < -.15 || (lum < 0 && PIX::dither(x, y) < .25) ? 0 : 1;
    return to8(mix(ROCKS[k[0]][shade], "#05060c", dim));
  }));
}

struct FieldDust : Node {
  double radius = 1000, t = 0;
  Matter matter = STONE;
  int right = 0, below = 0; // where the light comes from
  struct Bit {
    double angle, far, speed;
    int size, shade;
  };
  struct Far {
    Vec2 off;
    double depth;
    int r, variant;
  };
  std::vector<Bit> bits;
  std::vector<Far> rocks;

  // The dice are seeded by the place, so a field looks the same on each visit. pos and radius must
  // be set before this runs.
  void enter() override {
    Rng dice(hash(int64_t(pos.x), int64_t(pos.y)));
    // The count follows the area within limits: radius 800 would give 71 and is raised to 120,
    // radius 1500 gives 250.
    for (int i = clamp(int(radius * radius / 9000), 120, 2400); i > 0; i--) {
      Bit b{.angle = dice.real(0, TAU),
        .far = std::sqrt(dice.real()) * radius * 1.1,
        .speed = 0,
        .size = int(dice.whole(1, 3)),
        .shade = int(dice.u32() % 3)};
      b.speed = dice.real(.004, .012) * (dice.chance(.8) ? 1 : -1);
      bits.push_back(b);
    }
    for (int i = clamp(int(radius * radius / 60000), 40, 420); i > 0; i--) {
      double depth = dice.real(.55, .85), a = dice.real(0, TAU);
      Vec2 off = polar(a, std::sqrt(dice.real()) * radius * 1.25);
      int r = int(dice.whole(3, 12));
      rocks.push_back({off, depth, r, int(dice.u32() % 4)});
    }
    // Low depth is far away, so the far rocks are drawn first and the nearer ones cover them.
    std::stable_sort(rocks.begin(), rocks.end(), [](const Far &a, const Far &b) { return a.depth < b.depth; });
    if (const Value &sun = sector()->system["stars"]["center"]) {
      Vec2 v = sun(Vec2()) - pos;
      // A star at (1000, 300) from here sets right, as 1000 > 120, but not below, as 300 < 400.
      // Near a diagonal both may be set. Without a star both stay 0, which means light from the
      // upper left.
      right = v.x > .4 * abs(v.y), below = v.y > .4 * abs(v.x);
    }
    // The rocks get a drawing of their own, below the bits and apart from draw(), which stops as
    // soon as the field is out of view.
    fx(*this, {}, {.z = -3}, [this](Pen &p, double) { draw_far_rocks(*p.d); });
    z = -1;
  }
  void frame(double dt) override { t += dt; }
  // The margin of 1.2 radii must stay above the 1.1 at which the outermost bits circle.
  bool in_view() const { return camera() && camera()->seen().grow(1.2 * radius).has(pos); }

  void draw(Draw &d) override {
    if (!in_view()) return;
    const Rect seen = camera()->seen().grow(8).moved(-pos);
    for (const Bit &b : bits) {
      Vec2 at = round(polar(b.angle + t * b.speed, b.far));
      if (!seen.has(at)) continue;
      dot(d, at, b.size, fade(BITS[matter][b.shade ? 1 : 0], .85));
      if (b.size > 1) dot(d, at + Vec2{right, below} * (b.size - 1), 1, BITS[matter][2]);
    }
  }
  void draw_far_rocks(Draw &d) { // some are still in view when their field is not
    if (!camera()) return;
    const Rect seen = camera()->seen().grow(8).moved(-pos);
    for (const Far &f : rocks) { // the deeper one lies, the more it follows the view
      // When the view moves by 100, a rock of depth .6 moves by 40 in the world and so slides back
      // by only 60 on the screen. All of this is relative to pos.
      Vec2 cam = seen.centre(), at = round(cam + (f.off * f.depth - cam) * f.depth);
      int r = max(2, int(std::lround(f.r * f.depth)));
      if (!seen.grow(r + 2).has(at)) continue;
      // The key holds whole numbers only, with depth in quarters, so that rocks that look alike
      // can share one picture.
      d.pic(sprite("far rock", {matter, r, f.variant, right, below, int(std::lround(f.depth * 4))}, paint_far_rock),
        at - Vec2{r + 1, r + 1});
    }
  }
};

void add_field_dust(Sector &s) {
  for (auto &[_, f] : s.system["asteroid_fields"].items())
    if (PFX::enabled())
      s.add<FieldDust>([&](FieldDust &n) {
        std::string kind = f("kind", "");
        n.pos = f("center", Vec2());
        n.radius = f("radius", 800.);
        n.matter = kind == "fuel" ? ICE : kind == "debris" ? SCRAP : STONE;
      });
}

// Specks nearer than the ship: dark, and faster than all else.

struct Specks : Node {
  static constexpr Vec2 TILE{1900, 1150};
  struct Speck {
    Vec2 pos;
    int size;
    double depth;
    bool lit;
  };
  std::vector<Speck> all;
  // Empty until the first frame; until then there is neither a speed to measure nor anything to
  // draw.
  std::optional<Vec2> corner; // of the view, in the world
  Vec2 speed;

  void enter() override {
    z = 60;
    visible = PFX::enabled();
    Rng dice(hash(GameState::current_system + "|fore"));
    for (int i = 0; i < 11; i++) {
      Vec2 at{dice.real(0, TILE.x), dice.real(0, TILE.y)};
      int size = int(dice.whole(2, 4));
      double depth = dice.real(1.25, 1.45);
      all.push_back({at, size, depth, dice.chance(.4)});
    }
  }
  void frame(double dt) override {
    if (!camera()) return;
    Vec2 at = camera()->seen().at();
    if (corner && dt > 0) {
      Vec2 v = (at - *corner) / dt;
      // A jump of the view counts as standing still, or it would smear the specks across the
      // screen. The speed is eased: at 60 frames a second it goes a sixth of the way each frame.
      speed = mix(speed, v.length() < A_JUMP ? v : Vec2{}, clamp(10 * dt, 0, 1));
    }
    corner = at;
  }
  void draw(Draw &d) override {
    if (!corner) return;
    for (const Speck &s : all) {
      // Depth is above 1, so a view that moves by 100 shifts a speck of depth 1.3 by 130 the other
      // way. What leaves the tile on one side comes back on the other.
      Vec2 p{mod(s.pos.x - corner->x * s.depth, TILE.x), mod(s.pos.y - corner->y * s.depth, TILE.y)};
      if (p.x > VIEW.x + 40 || p.y > VIEW.y + 40) continue;
      // How far the speck slides over the world in .03 s: at 1000 px/s and depth 1.4 that is 12
      // px.
      Vec2 at = *corner + p, smear = speed * (-.03 * (s.depth - 1));
      int steps = clamp(int(smear.length()), 0, 24);
      // From the faint end to the speck itself, so the strongest dot lies on top. Past 24 px the
      // dots stand farther apart, but the smear keeps its length.
      for (int i = steps; i >= 0; i--)
        dot(d, round(at + smear * i / max(steps, 1)), s.size, {.015, .02, .035, .5 * (1 - i / (steps + 1.))});
      Color edge{.55, .6, .78, s.lit ? .22 : .1};
      d.rect({round(at), Vec2{s.size, 1}}, edge).rect({round(at) + Vec2{0, 1}, Vec2{1, s.size - 1}}, edge);
    }
  }
};

// Others travel, too. Nobody leaves from the last two systems.

struct FarJumps : Node {
  static constexpr double LASTS = .9;
  struct Jump {
    Vec2 at;
    double size, turn, k = 0;
  };
  double next = fx_rnd.real(2, 8);
  std::vector<Jump> jumps;

  void enter() override {
    plane = Plane::SKY;
    z = 1;
    blend = ADD;
    tint = {1, 1, 1, .55};
  }
  void frame(double dt) override {
    next -= dt;
    if (next <= 0) {
      next = fx_rnd.real(6, 16);
      Vec2 at = round(VIEW * Vec2{fx_rnd.real(.05, .95), fx_rnd.real(.08, .85)});
      double size = fx_rnd.real(.14, .26);
      jumps.push_back({at, size, fx_rnd.real(-.6, .6)});
    }
    for (Jump &j : jumps) j.k += dt / LASTS;
    // Comes after the clock has moved on, so draw_slit never gets a k of 1 or more.
    std::erase_if(jumps, [](const Jump &j) { return j.k >= 1; });
  }
  void draw(Draw &d) override {
    for (const Jump &j : jumps) draw_slit(d, j.k, j.at, j.turn, j.size);
  }
};

const Rows<SpaceBuild> here{{"far_jumps", SpaceStage::SKY,
                              [](Sector &s) {
                                if (!among(GameState::current_system, "the_beyond ymirs_wake")) s.add<FarJumps>();
                              },
                              "sky"},
  {"specks", SpaceStage::SKY, [](Sector &s) { s.add<Specks>(); }}, {"field_dust", SpaceStage::DRIFT, add_field_dust}};
} // namespace
