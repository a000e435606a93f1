// A wall clock whose glass shows its works: wheels that mesh, a balance that swings. Its one hand stands at LATE.
#include "game/fx/cue.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/side/props/mural.hpp"
using PIX::noise;

namespace {
constexpr int HEAD = 50, BODY = 18; // where the glass's frame and the case below the hood begin
const Ramp BRASS{"#1a1006", "#36220a", "#5a3c10", "#86601a", "#b48a2c", "#e0bc5a", "#fff0a8"};
const Ramp WALNUT{"#0e0806", "#1e120c", "#2e1c12", "#44291a", "#5e3a22", "#7a4e2e"};
// The opening leaves 12 pixels of case at the left, the right and the bottom: it starts at row 54,
// is h - 66 high and so ends at h - 12. Wheels, case and back plate all measure from it, so a
// change here moves them together.
Rect glass(int w, int h) { return {12, HEAD + 4, w - 24, h - 66}; }
// The light's direction has length 1, so the result runs from -1, turned away, to 1, turned to the
// light.
double facing(Vec2 p) { return dot(unit(p), {-.6, -.8}); } // how much of the light from the upper left it gets

// Numbers: radius, teeth, spokes, whether it is one of the dim ones behind, the frame, and how many there are.
Canvas paint_gear(const int *k) {
  // The wheel's middle lies r + 2 pixels from the picture's corner. Works::draw subtracts the same
  // amount, so change both together.
  int r = k[0], teeth = k[1], spokes = k[2], side = 2 * r + 5;
  // Only the shape turns. The shading below takes the unturned point, so the light stays at the
  // upper left while the wheel goes round.
  double turn = TAU / max(spokes, 1) * k[4] / k[5];
  double root = teeth ? r - 2 : r - .5, hub = max(1.5, .22 * r), rim = root - max(2, .16 * r);
  auto solid = [&](int x, int y) {
    Vec2 p{x - r - 1.5, y - r - 1.5};
    double d = p.length(), a = angle(p) - turn;
    if (d <= 1 || (d > root && !(teeth && d <= r + .3 && std::cos(teeth * a) > -.05))) return false;
    if (!spokes || d < hub + 1 || d > rim) return true;
    // The remainder is the signed angle to the nearest spoke. Times the distance it becomes a
    // length, which keeps a spoke about 2.6 pixels wide from hub to rim.
    double off = std::remainder(a, TAU / spokes);
    return abs(off) * d < 1.3;
  };
  return Canvas(paint(side, side, [&](int x, int y) -> Rgba {
    if (!solid(x, y)) return {};
    Vec2 p{x - r - 1.5, y - r - 1.5};
    double d = p.length(), f = facing(p);
    int i = d > rim - .5 ? f > .4 && d > root - 1.2 && d <= root ? 5
        : f > .2                                                 ? 4
        : f > -.3                                                ? 3
                                                                 : 2
      : d < hub + 1      ? p.x + p.y < -1 ? 5 : 4
                         : 3;
    if (!solid(x - 1, y) || !solid(x + 1, y) || !solid(x, y - 1) || !solid(x, y + 1))
      i = f > .55 && d > rim ? 6 : f < -.2 ? 1 : 2;
    // A dim wheel is two steps darker. Its edge shade 1 would become -1, hence the floor at 0.
    return BRASS[size_t(max(i - 2 * k[3], 0))];
  }));
}

struct Works : Node {
  struct Gear {
    Vec2 at;
    int r, teeth, spokes;
    double speed;
    bool dim = false, balance = false;
    double phase = 0;
  };
  std::vector<Gear> gears;
  int w = 0, h = 0, seed = 0;
  std::string key;
  double t = 0, tick = 0;

  // The seed fixes the layout, so one draw from rng more or less changes all that follows it. The
  // order of pushing is the order of drawing: dim wheels, both trains, then the balance on top.
  void enter() override {
    Rng rng(uint64_t(31 * seed + 7));
    Rect in = glass(w, h).grow(-2);
    for (double x = in.x + 22; x < in.right() - 10;) { // large dim wheels behind all others
      int r = int(rng.whole(17, 23));
      // The inner max keeps the range from turning over in a low pane. A wheel may hang over the
      // pane's edge, because the case is drawn on top.
      Vec2 at{x, in.y + rng.real(.6 * r, max(in.h - .4 * r, .6 * r))};
      gears.push_back({at, r, r == 17 ? 8 : 12, 4, rng.real(.12, .2) * (gears.size() % 2 ? -1 : 1), true});
      x += 2 * r + rng.real(8, 22);
    }
    for (int train : {0, 1}) add_train(rng, in, train);
    gears.push_back({{in.centre().x, in.y + 9}, 7, 0, 3, 0, false, true});
    for (Gear &g : gears) g.phase = rng.real(0, TAU);
  }
  void add_train(Rng &rng, Rect in, int train) { // each wheel drives the next
    int r = int(rng.whole(9, 13));
    Gear g{{in.x + r + 2 + 14 * train, train ? in.bottom() - r - 3 : in.y + r + 2}, r, 0, 0, (train ? -9. : 11.) / r};
    for (int tries = 0; tries < 60;) {
      g.teeth = 8, g.spokes = g.r >= 8 ? 4 : 0;
      gears.push_back(g);
      bool found = false;
      for (int k = 0; k < 12 && !found; k++, tries++) {
        int next = int(rng.whole(5, 13));
        // The centres stand 2 pixels closer than the radii add up to, so the teeth reach into each
        // other. The angle stays within 1.15 radians of due right, so the train keeps moving
        // right, the first one tending down and the second up.
        Vec2 at = g.at + polar(rng.real(-.9, .9) + (train ? -.25 : .25), g.r + next - 2);
        found = at.x + next <= in.right() && at.y - next >= in.y && at.y + next <= in.bottom();
        // The last gear is the driver, which the new wheel has to overlap, so the test leaves it
        // out.
        for (size_t i = 0; i + 1 < gears.size(); i++)
          found &= gears[i].dim || distance(gears[i].at, at) >= gears[i].r + next - 1;
        // Both rims move equally fast and in opposite senses: radius 12 at 0.9 radians a second
        // drives radius 6 at -1.8.
        if (found) g = {at, next, 0, 0, -g.speed * g.r / next};
      }
      if (!found) return;
    }
  }
  // The countdown starts at zero, so the first frame ticks at once. Half a second is also what the
  // balance takes from one pass through its middle to the next.
  void frame(double dt) override {
    t += dt, tick -= dt;
    if (tick > 0) return;
    tick = .5;
    play({.snd = {{"ui_tick", -26, 1.6}}, .near = 260}, to_world({w / 2., h / 2.}));
  }
  void draw(Draw &d) override {
    for (const Gear &g : gears) {
      double a = g.balance ? 1.6 * std::sin(TAU * t) : g.phase + t * g.speed,
             period = TAU / max(g.spokes, g.teeth && !g.spokes ? g.teeth : 1);
      // A toothed wheel steps by a quarter of a tooth and repeats after one spoke gap, or after
      // one tooth if it has no spokes. With 12 teeth and 4 spokes that is 12 frames of 7.5
      // degrees.
      int frames = g.balance ? 24 : g.spokes ? 4 * g.teeth / g.spokes : 4, part = g.spokes ? 1 : g.teeth;
      // The mod brings the negative angles of backward wheels into range, and the last remainder
      // catches a quotient that rounds up to a whole period.
      int f = int(mod(a, period) / period * frames) % frames;
      d.pic(sprite("clock_gear", {g.r, g.teeth, g.spokes, g.dim, f, frames * part}, paint_gear),
        round(g.at) - Vec2{g.r + 2, g.r + 2});
    }
    d.pic(sprite("clock_case", {w, h, seed}, paint_case), Vec2{});
  }

  // Numbers: width, height, seed.
  static Canvas paint_case(const int *k) {
    int w = k[0], h = k[1], seed = k[2], cx = w / 2;
    Rect g = glass(w, h);
    int left = int(g.x), top = int(g.y), right = int(g.right()), bottom = int(g.bottom());
    Canvas c(w, h);
    for (int y = BODY; y < h; y++)
      for (int x = 0; x < w; x++) {
        double grain = .7 * noise(x >> 3, y, seed + 9) + .3 * noise(x, y >> 4, seed + 4);
        bool light = x < 2 || y == BODY, shade = x >= w - 2 || y >= h - 2;
        if (!g.has({x, y})) c.set_px(x, y, WALNUT[light ? 5 : shade ? 1 : grain > .25 && grain <= .62 ? 2 : 3]);
      }
    c.rect(0, BODY + 1, w, 1, WALNUT[4]).rect(0, BODY + 3, w, 1, WALNUT[1]);
    for (int y = 0; y < BODY; y++) { // the hood
      // In row 0 the square comes to 34.2 * 34.2, more than 34 * 34, and without the max the root
      // would be of a negative number. Row 9 gives a half width of 29.
      int half = int(std::sqrt(max(0, 34. * 34 - std::pow(1.9 * (BODY - y), 2))));
      for (int x = -half; x < half; x++) c.set_px(cx + x, y, WALNUT[x < 2 - half ? 5 : x >= half - 2 ? 1 : 3]);
    }
    for (int i = 3; i >= 1; i--) { // the frame, then its brass edge
      Rect r = g.grow(i);
      int x = int(r.x), y = int(r.y), rw = int(r.w), rh = int(r.h);
      Color up = i == 1 ? BRASS[4] : WALNUT[i == 3 ? 1 : 2], low = i == 1 ? BRASS[2] : WALNUT[i == 3 ? 5 : 2];
      c.rect(x, y, rw, 1, up).rect(x, y, 1, rh, up).rect(x, y + rh - 1, rw, 1, low).rect(x + rw - 1, y, 1, rh, low);
    }
    for (int i : {1, 2})
      c.rect(left + int(g.w) * i / 3, top, 1, int(g.h), WALNUT[2])
        .rect(left + int(g.w) * i / 3 + 1, top, 1, int(g.h), WALNUT[4]);
    for (int y = top; y < bottom; y++)
      for (int x = left; x < right; x++) {
        double s = x - left + 1.4 * (y - top);
        // The glazing bars are already painted and are skipped. The rest gets a thin tint with
        // slanting streaks that repeat after 150 pixels, and the wheels show through it.
        if (!c.filled(x, y))
          c.set_px(x, y, Color{.85, .9, 1, mod(s, 150.) < 9 ? .16 : mod(s + 14, 150.) < 3 ? .12 : .05});
      }
    c.rect(cx - 14, h - 9, 28, 6, BRASS[2]).rect(cx - 14, h - 9, 27, 5, BRASS[5]).rect(cx - 13, h - 8, 26, 4, BRASS[4]);
    for (int i = 0; i < 5; i++) c.set_px(cx - 9 + 4 * i, h - 6, BRASS[1]).set_px(cx - 8 + 4 * i, h - 7, BRASS[1]);
    dial(c, cx, 26, seed);
    return c;
  }
  static void dial(Canvas &c, int cx, int cy, int seed) {
    for (int y = -23; y <= 23; y++)
      for (int x = -23; x <= 23; x++) {
        double d = std::hypot(x, y), f = facing({x, y});
        if (d > 22.5) continue;
        Color face = mix("#e8dcbc", "#c8b890", d / 42 + .12 * noise(x, y, seed));
        c.set_px(cx + x, cy + y,
          d > 19.5     ? Color(BRASS[f > .6 ? 6
                             : f > 0        ? 5
                             : f > -.6      ? 3
                                            : 2])
            : d > 18.5 ? Color(BRASS[1])
                       : face);
      }
    for (int k = 0; k < 60; k++)
      for (int r = k % 5 ? 17 : 15; r <= 17; r++) c.dot(Vec2{cx, cy} + polar(TAU * k / 60 - PI / 2, r), "#2a2018");
    auto print = [&](const char *text, int x, int y, Color ink) {
      c.put(Canvas(PixelFont::text_image(text, ink)), x, y);
    };
    print("0", cx - 2, cy - 17, "#8a1a12");
    print("LATE", cx - PixelFont::width("LATE") / 2, cy + 4, "#2a2018");
    c.rect(cx, cy - 10, 1, 15, "#1a1410").rect(cx + 1, cy - 6, 1, 9, "#1a1410").rect(cx - 1, cy - 1, 3, 3, BRASS[3]);
    c.set_px(cx - 1, cy - 1, BRASS[5]).set_px(cx, cy - 1, BRASS[5]).set_px(cx - 1, cy, BRASS[5]);
    // The shine lightens what is already there, so it has to come after face, marks and hand.
    for (int t = 0; t < 6; t++)
      c.set_px(cx - 9 + t, cy - 13 + t / 2, lighten(c.get_px(cx - 9 + t, cy - 13 + t / 2), .45));
  }
};

Image back_plate(const Mural &m) {
  Canvas c(m.w(), m.h());
  Rect g = glass(m.w(), m.h());
  int left = int(g.x), top = int(g.y), high = int(g.h);
  c.rect(left, top, int(g.w), high, [&](double, double, int x, int y) {
    return mix("#140c06", "#22160a", .6 * noise(x >> 2, y >> 1, m.seed + 3) + .3 * (y - top) / high);
  });
  for (int x : {left + 6, int(g.right()) - 9}) // two pillars
    c.rect(x, top, 1, high, "#3a2610").rect(x + 1, top, 1, high, "#5a3c14").rect(x + 2, top, 1, high, "#2a1a0a");
  return c;
}
void add_works(Node &on, const Mural &m) {
  on.add<Works>([&](Works &w) { w.w = m.w(), w.h = m.h(), w.seed = m.seed; });
}
const Rows<MuralKind> here{{"regulator", back_plate, add_works}};
} // namespace
