/*
 * Paints small particle pictures in code and turns requests for effects into emitter nodes. A
 * picture is looked up by name through tex, which keeps it in a cache. The ready-made effects fill
 * in an Emit and hand it to burst, which gives up if the parent or the player's setting rules it
 * out, and otherwise lets emitter scale the amount and add the node. The impact star takes another
 * way and is drawn with a pen. Glows are nodes of their own, and join a shared group even when
 * particles are off.
 */
#include "game/fx/particles.hpp"
#include "game/fx/fx.hpp"
#include "game/services/options.hpp"

namespace PFX {
namespace {
constexpr Color W{}, LIGHT{.78, .78, .78}, MID{.55, .55, .55}, DARK{.36, .36, .36};

// A soft cloud of three lumps, in so many steps of see-through.
Image blob(int w, int h, int steps, double strength) {
  // Each lump is a centre and radius in a square from -1 to 1, and a is the deepest cover by one
  // of them. Dither decides between two steps: with steps 4, a cover of .6 after smoothstep gives
  // 2.4, so some cells get alpha .5 and others .75. The .999 keeps empty cells empty.
  return paint(w, h, [=](int x, int y) {
    double u = (x + .5) / w * 2 - 1, v = (y + .5) / h * 2 - 1, a = 0;
    for (auto [cu, cv, r] : {std::array{-.4, .15, .6}, {.05, -.1, .85}, {.5, .2, .5}})
      a = max(a, 1 - std::hypot(u - cu, v - cv) / r);
    return fade(W, std::floor(smoothstep(0, .8, a) * steps + PIX::dither(x, y) * .999) / steps * strength);
  });
}
// A puff of smoke in three tones, lit from above.
Image cloud() {
  Canvas c(16, 16);
  auto lumps = [&](int dy, double less, double alpha) {
    for (auto [x, y, r] : {std::array{5., 9., 4.2}, {10., 9.5, 4.}, {7.5, 6., 4.}, {12., 7., 2.4}})
      c.disc(int(x), int(y) + dy, r - less, fade(W, alpha));
  };
  // Each pass is higher, smaller and denser than the one before, which leaves the fainter rim
  // showing mostly below.
  lumps(0, 0, .55);
  lumps(-1, .9, .75);
  lumps(-2, 2, .9);
  return c;
}
// Greys on black: it only shows where it is added. Brighter steps inside, each melting into the next.
Image glow(int r) {
  constexpr double STEPS[] = {0, .12, .25, .5, .75, 1};
  return paint(2 * r, 2 * r, [=](int x, int y) -> Color {
    // The brightness wanted is f / 4, and the index undoes the uneven STEPS: halfway out d is .5,
    // f is 1, the index 2 and the step .25; at the centre f nears 4 and the index 5.
    double d = min(std::hypot(x + .5 - r, y + .5 - r) / r, 1), f = 4 * (1 - d) * (1 - d);
    double step = STEPS[min(int((f > 1 ? f + 1 : 2 * f) + PIX::dither(x, y) * .999), 5)];
    return {step, step, step, step > 0};
  });
}

// Rows must be equally long, since picture takes the width from the first.
struct Stamp {
  const char *name;
  std::vector<const char *> rows;
};
const Canvas::Palette GREYS{{'w', W}, {'l', LIGHT}, {'m', MID}, {'d', DARK}, {'8', fade(W, .85)}, {'7', fade(W, .7)},
  {'5', fade(W, .5)}, {'4', fade(W, .45)}, {'3', fade(W, .35)}, {'2', fade(W, .25)}, {'M', fade(MID, .6)},
  {'D', fade(DARK, .5)}, {'L', fade(LIGHT, .7)}};
const Stamp STAMPS[] = {
  {"px1", {"w"}},
  {"px2", {"ww", "ww"}},
  {"px3", {"www", "www", "www"}},
  {"mote", {".4.", "4w4", ".4."}},
  {"star", {"..3..", "..7..", "37w73", "..7..", "..3.."}},
  {"spark", {"M", "l", "w"}},
  {"spark_long", {"D", "D", "l", "l", "w", "w"}},
  {"drop", {"2", "2", "5", "5", "8", "8", "8"}},
  {"flake", {".L.", "LwL", ".L."}},
  {"leaf", {"..wm", ".www", "mw.."}},
  {"leaf2", {"mw.", "www", ".wm"}},
  {"ring", {".88w.", "8...8", "8...8", "8...8", ".888."}},
  {"chunk", {"wl.", "lmm", ".md"}},
  {"chunk_big", {".wwl.", "wllmm", "lmmmd", ".mdd."}},
  {"ember", {"wl", "lm"}},
};

Image picture(const std::string &name) {
  for (auto &[known, rows] : STAMPS)
    if (name == known) return Canvas(int(std::string_view(rows[0]).size()), int(rows.size())).stamp(rows, GREYS);
  if (name == "puff") return blob(64, 32, 4, 1);
  if (name == "smoke") return cloud();
  if (name == "wisp") return blob(48, 12, 3, .7);
  // The radii that light picks from must all be listed here, or the name falls through to the
  // single-cell image below.
  for (int r : {8, 16, 32, 64})
    if (name == "glow" + std::to_string(r)) return glow(r);
  return Image(1, 1);
}

// Runs once at program start and hands tex to the engine, through which the names in Emit::tex can
// be found. The value itself has no use.
const bool known = [] {
  particle_picture = tex;
  return true;
}();
} // namespace

// Asked anew at each call, so a changed setting counts from the next effect on. Anything but "off"
// and "low" means full.
double density() {
  std::string level = Options::get_value("particles")("");
  return level == "off" ? 0 : level == "low" ? .45 : 1;
}
Texture tex(const std::string &name) {
  return PIX::cached("pfx|" + name, [&] { return picture(name); });
}

Emitter &emitter(Node &parent, Vec2 at, Emit row) {
  double k = density();
  // At "low" 18 becomes 8. The floor of 1 also holds at density 0, where the node is hidden and
  // not emitting.
  row.amount = max(1, int(std::lround(row.amount * k)));
  return parent.add<Emitter>([&](Emitter &e) {
    e.pos = at;
    e.visible = e.emitting = k > 0;
    e.row = std::move(row);
  });
}

// Returns null when nothing was made, so a caller that keeps the result must check it.
Emitter *burst(Node &parent, Vec2 at, Emit row) {
  if (parent.freed() || !parent.in_tree() || !enabled()) return nullptr;
  row.one_shot = row.emitting = true;
  return &emitter(parent, at, std::move(row));
}

// Ends at half strength, not at zero: a peak of .8 gives 0, .4, four times .8, then .4.
std::vector<Color> fade_in_out(Color c, double peak) {
  Color none = fade(c, 0), half = fade(c, peak / 2), full = fade(c, peak);
  return {none, half, full, full, full, full, half};
}

Emit pixels(int n, std::vector<Color> colors, Range speed, double lifetime) {
  return {.tex = "px2",
    .amount = n,
    .lifetime = lifetime,
    .spread = 180,
    .speed = speed,
    .damping = {200, 300},
    .colors = std::move(colors),
    .add = true,
    .z = 11};
}

Emit rising(int n, Color pale, Color deep) {
  return {.tex = "mote",
    .amount = n,
    .lifetime = .8,
    .rect = {8, 13},
    .spread = 12,
    .speed = {25, 70},
    .colors = {{}, pale, deep, fade(deep, .3)},
    .add = true,
    .z = 4};
}

void sparks(Node &parent, Vec2 at, Color c, Vec2 dir, int n, double speed, double spread) {
  burst(parent, at,
    {.tex = "spark",
      .amount = n,
      .lifetime = .35,
      .life_random = .5,
      .dir = dir,
      .spread = spread,
      .speed = {.4 * speed, speed},
      .gravity = {0, 260},
      .damping = {60, 140},
      .align = true,
      .colors = {{}, lighten(c, .3), c, darken(c, .4)},
      .z = 11});
}
void dust(Node &parent, Vec2 at, Color c, int n, double speed, bool up) {
  burst(parent, at,
    {.tex = n > 3 ? "px2" : "px1",
      .amount = n,
      .lifetime = .45,
      .life_random = .4,
      .rect = {5, 1},
      .spread = up ? 80. : 180.,
      .speed = {.3 * speed, speed},
      .gravity = {0, 40},
      .damping = {40, 80},
      .colors = {fade(c, .85), fade(c, .6), fade(c, .3)},
      .z = 3});
}
void debris(Node &parent, Vec2 at, Color c, int n, double speed, double gravity, bool big) {
  burst(parent, at,
    {.tex = big ? "chunk_big" : "chunk",
      .amount = n,
      .lifetime = .8,
      .life_random = .4,
      .radius = 4,
      .spread = 180,
      .speed = {.35 * speed, speed},
      .gravity = {0, gravity},
      .spin = {-540, 540},
      .angle = {0, 360},
      .colors = {c, c, darken(c, .25), fade(darken(c, .4), .6)},
      .z = 9});
}
void sparkle(Node &parent, Vec2 at, Color c, int n, double radius) {
  burst(parent, at,
    {.tex = "mote",
      .amount = n,
      .lifetime = .9,
      .life_random = .4,
      .radius = radius,
      .ring = true,
      .spread = 30,
      .speed = {20, 55},
      .damping = {20, 50},
      .radial = {30, 60},
      .colors = {{}, lighten(c, .4), c, fade(c, .5)},
      .z = 12});
}
void smoke(Node &parent, Vec2 at, Color c, int n, double speed) {
  burst(parent, at,
    {.tex = "smoke",
      .amount = n,
      .lifetime = 1,
      .life_random = .4,
      .radius = 6,
      .spread = 60,
      .speed = {.4 * speed, speed},
      .gravity = {0, -12},
      .damping = {10, 20},
      .grow = {.6, 1.4},
      .colors = {fade(c, .7), fade(c, .5), fade(c, .3), fade(c, .15)},
      .z = 8});
}

void impact(Node &parent, Vec2 at, Color c, double size) {
  if (parent.freed() || !parent.in_tree() || !enabled()) return;
  // Chosen once, outside the drawing function, so the star doesn't turn between frames.
  double turn = fx_rnd.chance(.5) ? 0 : PI / 4;
  int big = int(std::lround(2 + size));
  fx(parent, at, {.life = .14, .z = 12, .add = true}, [=](Pen &p, double t) {
    int stage = t < .05 ? 0 : t < .1 ? 1 : 2;
    std::vector<Vec2> star;
    // Long and short points alternate, which makes four arms. For size 1 big is 3, and the arms
    // shrink from 10.8 to 7.2 to 3.6; max keeps a small star from collapsing.
    for (int i = 0; i < 8; i++) star.push_back(polar(turn + i * PI / 4, max(1, big - stage) * (i % 2 ? 1.1 : 3.6)));
    p.poly(star, stage == 0 ? Color{} : stage == 1 ? lighten(c, .3) : fade(c, .6));
  });
}

void Light::enter() { lights.join(*this); }
void Light::draw(Draw &d) {
  if (enabled()) d.pic(tex, tex.size() * -.5); // a lamp lights a dark room also for who wants no glows
}

Light &light(Node &on, int radius, Color c, double strength) {
  // The next fitting picture is enlarged by whole factors alone, to keep its pixels even, so the
  // size is approximate: 24 takes glow16 doubled, 44 takes glow32 as it is.
  int r = radius <= 10 ? 8 : radius <= 24 ? 16 : radius <= 44 ? 32 : 64;
  return on.add<Light>([&](Light &l) {
    l.tex = tex("glow" + std::to_string(r));
    l.scale = Vec2{1, 1} * max(1, int(std::lround(double(radius) / r)));
    // Strength scales the colour and not the alpha, because the picture is added to what lies
    // below.
    l.tint = {c.r * strength, c.g * strength, c.b * strength};
    l.blend = ADD;
  });
}
} // namespace PFX
