// A small place at dusk that shows the platform at work, until the game itself begins.
#include "engine/app.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/particles.hpp"
#include "engine/ui/ui.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/game_state.hpp"

namespace {
constexpr int CELL = 16;
// # rock, / and \ slopes, - planks to jump through, ~ water, f a fire, s where one starts
const std::vector<std::string> ROOM = split(R"(







                                         -----

                                  ----             ----


                       /####\
                  f   /######\
              /#########################             /##\
     s       /##########################~~~~~~~~~~~~/####\     f
########################################~~~~~~~~~~~~################
########################################~~~~~~~~~~~~################
####################################################################
####################################################################
####################################################################
####################################################################)",
  "\n");
// Anything outside the room reads as blank, so rows may differ in length and callers may ask for
// neighbours past the edge.
char cell(int x, int y) {
  return y >= 0 && y < int(ROOM.size()) && x >= 0 && x < int(ROOM[size_t(y)].size()) ? ROOM[size_t(y)][size_t(x)] : ' ';
}

constexpr double BAYER[] = {0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
// An ordered 4 by 4 pattern of thresholds from 0 to 15/16, repeated over the picture. Neither x
// nor y may be negative, or the index would be too.
double dither(int x, int y) { return BAYER[y % 4 * 4 + x % 4] / 16; }

// Painted from back to front, each later layer replacing the colour before it: sky, stars, sun,
// far hills, near hills. That is how the hills come to hide what lies behind them.
Image paint_sky() {
  constexpr Color DUSK[] = {"#141230", "#231a45", "#452a5c", "#7a3d68", "#b85563", "#e88a5a", "#ffc878"};
  Image sky(640, 360);
  for (int y = 0; y < sky.h; y++)
    for (int x = 0; x < sky.w; x++) {
      double far = 212 + 14 * std::sin(x * .021) + 7 * std::sin(x * .057 + 1), near = 246 + 12 * std::sin(x * .034 + 2);
      // Bands of 38 rows that blend by dithering. At y = 30 the quotient is .79, so the four
      // lowest thresholds of the pattern keep band 0 and the other twelve give band 1. The clamp
      // holds the rows further down in the last colour.
      Color c = DUSK[clamp(int(y / 38. + dither(x, y)), 0, 6)];
      // About one pixel in 700 is a star, fainter the lower it stands: .8 of its colour at the
      // top, .3 at row 100.
      if (y < 130 && hash(x, y) % 700 == 0) c = mix(c, "#fff4d8", .8 - y / 200.);
      if (distance({x, y}, {452, 196}) < 26) c = "#ffe9b0";
      if (y > far) c = mix("#5d3560", "#8a4a66", (y - far) / 60 + dither(x, y) * .3);
      if (y > near) c = "#33224a";
      sky.set(x, y, c);
    }
  return sky;
}

// A cell of rock whose surface runs at `top(x)`, with grass on it.
template <class F> Texture paint_rock(F top) {
  constexpr Color ROCK[] = {"#2a1f38", "#3a2b49", "#4b3a58"}, GRASS[] = {"#8fc45a", "#5b9a4e", "#376a48"};
  Image tile(CELL, CELL);
  for (int y = 0; y < CELL; y++)
    for (int x = 0; x < CELL; x++) {
      // Rows below the surface; negative above it, where the tile stays clear. The upright joints
      // move by 5 with every course of 8 rows, from x = 0 in the first to x = 11 in the second.
      int deep = y - top(x), brick = (x + y / 8 * 5) % 16;
      Color c = y % 8 == 7 || brick == 0 ? ROCK[0] : y % 8 == 0 || hash(x, y) % 9 == 0 ? ROCK[2] : ROCK[1];
      // Grass hangs 3 to 5 rows deep, varying by column, with its lightest colour on top.
      if (deep < 3 + int(hash(x, 7) % 3)) c = GRASS[clamp(deep, 0, 2)];
      if (deep >= 0) tile.set(x, y, c);
    }
  return tile;
}

struct Ground : Body {
  void enter() override {
    terrain = true;
    // Once is enough, as the drawing depends on nothing but ROOM.
    redraw = ONCE;
    for (int y = 0; y < int(ROOM.size()); y++)
      for (int x = 0, end; x < int(ROOM[size_t(y)].size()); x = end) {
        char c = cell(x, y);
        // A run of rock in one row becomes a single box, which saves many shapes. Slopes end after
        // one cell, since each needs its own triangle.
        for (end = x + 1; c == '#' && cell(end, y) == c;) end++;
        double l = x * CELL, t = y * CELL, r = end * CELL, b = t + CELL;
        if (c == '#') shapes.push_back(Shape::box(r - l, CELL, {(l + r) / 2, t + CELL / 2}));
        if (c == '/') shapes.push_back(Shape::poly({{l, b}, {r, t}, {r, b}}));
        if (c == '\\') shapes.push_back(Shape::poly({{l, t}, {r, b}, {l, b}}));
      }
    reshape();
  }
  void draw(Draw &d) override {
    // A surface at -99 lies so far above the tile that no grass reaches it. For the slope that
    // rises to the right, the surface runs from row 15 at x = 0 to row 0 at x = 15.
    static const Texture deep = paint_rock([](int) { return -99; }), flat = paint_rock([](int) { return 0; }),
                         up = paint_rock([](int x) { return 15 - x; }), down = paint_rock([](int x) { return x; });
    for (int y = 0; y < int(ROOM.size()); y++)
      for (int x = 0; x < int(ROOM[size_t(y)].size()); x++) {
        char c = cell(x, y);
        // Grass grows where the cell above is air or holds something that stands in air. Rock
        // under water, under a slope or under more rock stays bare.
        bool open = holds(" -fs", std::string(1, cell(x, y - 1)));
        const Texture *t = c == '#' ? open ? &flat : &deep : c == '/' ? &up : c == '\\' ? &down : nullptr;
        if (t) d.pic(*t, Vec2{x, y} * CELL);
      }
  }
};

struct Plank : Body {
  void enter() override {
    one_way = terrain = true;
    resize(CELL, 4, {CELL / 2, 2});
  }
  void draw(Draw &d) override {
    d.rect({0, 0, CELL, 4}, "#6b4636").rect({0, 0, CELL, 1}, "#c08a58").rect({3, 2, 1, 1}, "#2a1f38");
  }
};

// Shows what stands above it upside down, and through it what stands in it, both moved by its waves.
const char *const WATER = R"(
vec4 paint() {
  float row = floor(at.y), wave = floor(sin(row * 1.3 + time * 2.5) * (1. + row * .06) + .5) * px;
  if (at.x < 4. || uv.x > .98) wave = 0.; // or the banks would show
  vec3 above = screen(frag + vec2(wave, -2. * row * px)).rgb, below = screen(frag + vec2(wave, 0.)).rgb;
  vec3 c = mix(mix(below, above, .5), vec3(.09, .16, .3), .25 + row * .012);
  return vec4(row < 1. ? vec3(.98, .8, .62) : c, 1.);
})";
struct Water : Node {
  double w = 0, h = 0;
  // Drawn above the runner, whose z is 1, so that the screen it reads already has the runner in
  // it.
  Water() { reads_screen = true, z = 2; }
  void draw(Draw &d) override { d.shaded({0, 0, w, h}, Material(shader("demo_water", WATER))); }
};

// One white pixel, which leaves the colour to the emitter that uses it.
const Texture &spark() {
  static const Texture t = Image(1, 1, {255, 255, 255, 255});
  return t;
}
struct Fire : Node {
  void enter() override {
    // A small square with its four corners cleared, so that it looks round. It is painted once and
    // shared by all fires.
    static const Texture puff = [] {
      Image i(4, 4, {255, 255, 255, 255});
      for (int x : {0, 3})
        for (int y : {0, 3}) i.set(x, y, Rgba{});
      return i;
    }();
    add<Emitter>([](Emitter &e) {
      e.row = {.amount = 40,
        .lifetime = .9,
        .preprocess = 1,
        .rect = {4, 1},
        .spread = 12,
        .speed = {20, 44},
        .scale = {.7, 1.2},
        .grow = {1, .25},
        .colors = {"#fff3b0", "#ffc25a", "#ff8f3f", "#d94f3d", "#6a2a45"},
        .pic = puff};
    });
    add<Emitter>([](Emitter &e) {
      e.row = {.amount = 9,
        .lifetime = 2.4,
        .preprocess = 3,
        .rect = {4, 1},
        .spread = 25,
        .speed = {25, 50},
        .tangent = {-30, 30},
        .colors = {"#ffd27a", "#ff8a4a", {"#c0405a", .6}},
        .add = true,
        .pic = spark()};
    });
  }
  void draw(Draw &d) override { d.rect({-8, 0, 16, 3}, "#4a2f2c").rect({-6, -2, 11, 2}, "#7a4a34"); }
};

struct Runner : Mover {
  Color coat = "#e85d75";
  int facing = 1, jumps = 0;
  double squash = 0; // more than 0: flat; less: tall

  void enter() override {
    resize(12, 16);
    layer = 2, mask = 1, snap = 6, z = 1;
  }
  void step(double dt) override {
    // Speed and footing are noted before slide changes them, because the landing below is judged
    // by how it was in the air.
    double way = input::axis("move_left", "move_right"), fall = velocity.y;
    bool flew = !on_floor;
    if (way) facing = sign(way);
    // Full speed takes an eighth of a second from rest, and turning round at full speed a quarter.
    velocity.x = toward(velocity.x, way * 150, 1200 * dt);
    velocity.y = min(velocity.y + 950 * dt, 420);
    if (on_floor && input::pressed("jump")) {
      // Set after gravity, so each jump starts at the full 350. Against a pull of 950 that carries
      // about 64 pixels up, or four cells.
      velocity.y = -350;
      Audio::play("step", -4, 1.3);
      jumps++;
      squash = -.3;
      dust(6);
    }
    slide(dt);
    // Small drops make no sound and no dust: a speed of 120 takes a fall of some 8 pixels.
    if (flew && on_floor && fall > 120) {
      squash = .35;
      Audio::play("land", -4);
      dust(12);
    }
  }
  void frame(double dt) override { squash = toward(squash, 0, 2 * dt); }
  void dust(int n) {
    // Belongs to the parent, not to the runner, so the dust stays where it was kicked up.
    parent()->add<Emitter>([&](Emitter &e) {
      e.pos = pos + Vec2{0, 8};
      e.row = {.amount = n,
        .lifetime = .45,
        .one_shot = true,
        .spread = 85,
        .speed = {15, 60},
        .damping = 90,
        .scale = {1, 3},
        .colors = {"#f5dfc0", "#b08a86", {"#6b4a66", .7}},
        .pic = spark()};
    });
  }
  void draw(Draw &d) override {
    // Moves the drawing to the nearest whole pixel, while the body itself keeps its fraction.
    Vec2 whole{std::round(pos.x) - pos.x, std::round(pos.y) - pos.y};
    // The legs change places every 7 pixels walked, so their pace follows the speed.
    int leg = on_floor && abs(velocity.x) > 10 ? int(pos.x / 7) & 1 : 0;
    // The origin is put at the feet, so they stay on the ground while the body changes shape. A
    // landing at .35 draws it 1.21 times as wide and .79 times as tall.
    d.place(whole + Vec2{0, 8}, 0, {1 + squash * .6, 1 - squash * .6});
    d.rect({-5, -3 - leg, 3, 3}, "#1b1430").rect({2, -4 + leg, 3, 4 - leg}, "#1b1430");
    d.rect({-6, -16, 12, 13}, "#1b1430").rect({-5, -15, 10, 11}, coat).rect({-5, -15, 10, 2}, lighten(coat, .4));
    d.rect({facing * 2 - 3, -12, 2, 3}, "#fff4e0").rect({facing * 2 + 1, -12, 2, 3}, "#fff4e0");
  }
};

struct Demo : Node {
  Runner *runner = nullptr;
  Control *count = nullptr;

  void enter() override {
    Audio::music("title", 3);
    struct Sky : Node {
      void draw(Draw &d) override {
        static const Texture sky = paint_sky();
        d.pic(sky, Rect{0, 0, VIEW.x, VIEW.y});
      }
    };
    add<Sky>([](Sky &s) { s.plane = Plane::SKY; });
    add<Ground>();
    for (int y = 0; y < int(ROOM.size()); y++)
      for (int x = 0; x < int(ROOM[size_t(y)].size()); x++) {
        Vec2 at = Vec2{x, y} * CELL;
        char c = cell(x, y);
        if (c == '-') add<Plank>([&](Plank &p) { p.pos = at; });
        if (c == 'f') add<Fire>([&](Fire &f) { f.pos = at + Vec2{CELL / 2, CELL - 3}; });
        // The room needs an s, since the camera and the count of jumps below use the runner
        // without asking.
        if (c == 's') runner = &add<Runner>([&](Runner &r) { r.pos = at + Vec2{CELL / 2, CELL / 2}; });
        // Only the upper left cell of a pool makes the water, which then measures itself along its
        // top row and its first column. Pools therefore have to be rectangles.
        if (c == '~' && cell(x - 1, y) != c && cell(x, y - 1) != c)
          add<Water>([&](Water &w) {
            w.pos = at + Vec2{0, 4};
            while (cell(x + int(w.w), y) == c) w.w++;
            while (cell(x, y + int(w.h)) == c) w.h++;
            // Until here w and h count cells. The surface lies 4 pixels below the edge and the
            // height gives up those 4, so a pool of 12 by 3 cells measures 192 by 44.
            w.w *= CELL, w.h = w.h * CELL - 4;
          });
      }
    runner->add<Camera>([](Camera &c) {
      c.zoom = 2, c.follow = 6;
      // The last row sets the width, so it has to span the whole room.
      c.limits = {0, 0, double(ROOM.back().size()) * CELL, 360};
    });
    UiRoot &ui = add<UiRoot>([](UiRoot &u) { u.plane = Plane::HUD; });
    Control &page = ui.root.add(Control::COLUMN);
    page.rect = {24, 20, 500, 90};
    page.gap = 10;
    count = &page.add(Control::LABEL);
    // The button holds the runner by a Ref and does nothing to the coat once the runner is gone.
    Control &button = page.add(Control::BUTTON, "Another coat", [&ui, r = Ref(runner)] {
      if (r) r.get()->coat = rnd.pick({Color("#e85d75"), Color("#5db7e8"), Color("#f2c14e"), Color("#7ed07a")});
      ui.grab(nullptr); // Space is for jumping
    });
    button.across = BEGIN;
  }
  void frame(double) override {
    // The names of the keys are filled in first and the number after. Asking anew every frame lets
    // the line follow a change of controls.
    std::string line = Controls::text("Run with {move}, jump with {jump}. Jumps so far: %d");
    count->text = format(line, {runner->jumps});
  }
  bool input(const Event &e) override {
    if (!e.is("menu_back")) return false;
    quit();
    return true;
  }
};

const Rows<Scene> here{{GameState::SPLASH_SCENE, []() -> std::unique_ptr<Node> { return make<Demo>(); }}};
} // namespace
