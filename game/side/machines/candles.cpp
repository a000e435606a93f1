/*
 * Makes pillars whose flat top can be stood on but burns whoever does. While out is not above 0
 * the flame takes hits and step() strikes the player; use() sets out to 5.5 seconds, and until
 * step() has counted it down the flame's shapes and the strike are off. Smoke, a flickering light
 * and a growing ember fill the last 1.3 seconds as a warning. hidden() checks a room's records for
 * a flame that another pillar would cover.
 */
#include "game/side/machines/machine.hpp"

namespace {
constexpr double OUT = 5.5, TELL = 1.3, DEEPEST = 40 * TILE, ELSE = 8 * TILE;
constexpr Color WAX = "#f0e4c8", SHADE = "#c8b48c", DARK = "#8a7454", FLAME[] = {"#fffbe0", "#ffd860", "#ff8a20"};

Canvas paint_wax(const int *k) { // its width and height, and a seed; its top is at 0
  int w = k[0], h = k[1], seed = k[2];
  const Ramp ramp{darken(DARK, .35), DARK, SHADE, mix(WAX, SHADE, .4), WAX, lighten(WAX, .4)};
  Canvas c(w + 28, h + 12, {w / 2 + 14, 6});
  c.rect(-w / 2 - 9, h - 3, w + 18, 3, ramp[2]).rect(-w / 2 - 5, h - 5, w + 10, 2, ramp[3]); // a pool at its foot
  c.rect(-w / 2, 0, w, h, [&](double dx, double, int x, int y) {
    return pick(ramp, .72 - .42 * dx - .25 * dx * dx + .1 * (PIX::noise(x / 3, y / 17, seed) - .5), x, y);
  });
  for (int x = -w / 2 + 2, i = 0; i < 12 && x < w / 2 - 2; i++, x += 5 + int(hash(seed, i)) % 9) { // drips
    int wide = 2 + int(hash(i, seed)) % 3, long_ = min(h - 2, 8 + int(hash(seed + i, 3)) % 52);
    Rgba skin = x < 0 ? ramp[5] : ramp[3];
    c.rect(x, 0, wide, long_, skin)
      .rect(x + wide, 2, 1, long_ - 2, ramp[1])
      .disc(x + wide / 2, long_, wide / 2. + 1, skin);
  }
  c.rect(-w / 2 - 2, -3, w + 4, 5, ramp[4])
    .rect(-w / 2 + 1, 0, w - 2, 2, ramp[2])
    .rect(-w / 2 - 2, -3, 6, 1, "#ffffff");
  return c.line({0, -3}, {0, -5}, "#1a1410", 2).outline(INK);
}

// A pillar of wax. Its top is a ledge, but the flame on it burns; a shot puts it out for a while.
struct Candle : Machine {
  double wide = TILE, high = ELSE, out = 0;
  Body *flame = nullptr;
  PFX::Light *glow = nullptr;
  inline static Struck burnt; // one pause for all of them

  static Site site(const Rec &r) {
    double w = max(r.i(2), 1);
    return {{{r.i(0), r.i(1) - 2, w, 3}}, {{r.i(0), r.i(1) + 1, w, 40}}, {{r.i(0), r.i(1) - 1, w, 1}}};
  }
  void read(const Rec &r) {
    wide = TILE * max(r.i(2), 1), z = -1;
    pos = {r.i(0) * TILE + wide / 2, r.i(1) * TILE};
  }
  void enter() override {
    body = &deck(*this, {-wide / 2, 0, wide, 10});
    double w = wide > TILE ? wide - 4 : 18; // a wide one burns from rim to rim
    flame = &knob({-w / 2, -25, w, 26});
    // Shapes count from the body's own middle, so its place is taken off. The box runs from 1 px
    // over the deck's top to 1 px under its underside.
    flame->shapes.push_back(Shape::box(wide + 2, 12, Vec2{0, 5} - flame->pos)); // from below one strikes the rim first
    flame->reshape();
    glow = &PFX::light(*this, 64, "#ffb860", .5);
    glow->pos = {0, -18};
  }
  void settle() override {
    // Starts below the deck, which is 10 px thick, so that the ray can't end on the candle itself.
    Vec2 below = pos + Vec2{0, 14};
    auto floor = ray(below, below + Vec2{0, DEEPEST}, 1, {.one_way = false});
    high = floor ? floor->at.y - pos.y : ELSE;
  }
  bool works() const override { return out <= 0; } // it burns
  Vec2 heart(Vec2) const override { return pos - Vec2{0, 12}; }
  void use() override {
    if (!works()) return;
    out = OUT;
    play({.snd = {{"hiss", -8, 1.5}}, .dust = {6, 50, 0, {.55, .52, .5, .7}}}, pos - Vec2{0, 10});
  }
  void step(double dt) override {
    Vec2 wick = pos - Vec2{0, 10};
    if (!works()) {
      if (out < TELL && rnd.chance(12 * dt)) play({.smoke = {1, 30, 0, {.5, .48, .46, .6}}}, wick);
      // Counts down in the test itself: the sound comes once, on the step that reaches 0, and the
      // lines below already see it burning.
      if ((out -= dt) <= 0) play({.snd = {{"charge_ready", -16, 1.8}}, .sparkle = {8, 8, 0, FLAME[1]}}, wick);
    }
    for (Shape &s : flame->shapes) s.on = works();
    // The whole part of 6 * out changes every sixth of a second: at .9 it is 5, lit; at 1.0 it is
    // 6, dark.
    glow->visible = works() || (out < TELL && int(6 * out) % 2); // who stands before the wick sees it flicker
    // Reaches from 50 px over the top to 2 below it, so it meets feet on the deck. burnt is
    // shared, so two neighbours can't both burn him within .8 seconds.
    if (works())
      strike(Shape::box(wide + 4, 52), pos - Vec2{0, 24}, {.player = 1, .rest = .8, .from = pos - Vec2{0, 20}}, &burnt);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // The picture is placed by its middle: the canvas is high + 12 tall with 6 px over the top, so
    // its middle lies high / 2 below.
    p.pic(sprite("candle", {int(wide), int(high), int(pos.x) % 97}, paint_wax), {0, high / 2});
    double t = now.live + pos.x, n = wide / TILE;
    if (!works()) {
      double k = 1 - clamp(out / TELL, 0, 1);
      p.disc({1, -10}, 2 + 1.5 * k, {1, .3 + .4 * k, .1, .4 + .6 * k});
      if (k > 0) p.halo({1, -10}, 6 + 8 * k, {1, .6, .2, .4 * k});
      return;
    }
    for (double x = 6 - wide / 2; n > 1 && x < wide / 2; x += 13) { // the wax burns, too
      double high = 15 + 4 * std::sin(11 * t + x), lean = 2 * std::sin(7 * t + x);
      p.poly({{x - 6, 0}, {x + lean, -high}, {x + 6, 0}}, FLAME[2]);
      p.poly({{x - 4, 0}, {x + .6 * lean, -.6 * high}, {x + 4, 0}}, FLAME[1]);
    }
    double sway = 2 * std::sin(9 * t), h = 26 + 4 * std::sin(13 * t) + 4 * n, half = 8 + 3 * n;
    shine(p, {0, -.4 * h}, 1.2 * h, {1, .7, .3, .45});
    p.poly({{-.6 * half, -5}, {-.75 * half, -.3 * h}, {sway, -h}, {.75 * half, -.3 * h}, {.6 * half, -5}}, FLAME[2])
      .poly({{-.4 * half, -5}, {-.5 * half, -.25 * h}, {.7 * sway, -.75 * h}, {.5 * half, -.25 * h}, {.4 * half, -5}},
        FLAME[1])
      .poly({{-.25 * half, -6}, {.4 * sway, -.45 * h}, {.25 * half, -6}}, FLAME[0]);
  }
};
std::string hidden(const RoomFile &room, const Rec &r) { // it would burn him unseen
  // Only a pillar that starts higher and shares a column counts: one over columns 4 to 6 meets a
  // candle that begins at 6, not one at 7.
  for (const Rec &o : recs(room.text("candles"), 3))
    if (o.i(1) < r.i(1) && o.i(0) < r.i(0) + r.i(2) && r.i(0) < o.i(0) + o.i(2)) {
      // Goes down the taller one's first column; a closed cell before this candle's row means that
      // the pillar ends there.
      int y = o.i(1);
      while (y < r.i(1) && !closed(room.grid, o.i(0), y)) y++; // or it stands on a ledge over this one
      if (y == r.i(1)) return "a taller one hides its flame";
    }
  return "";
}
const Rows<RoomSetting> here{[] {
  RoomSetting m =
    each<Candle>("candles", "x y wide>=1<=20: pillars of wax whose tops burn; a shot puts one out for a while");
  m.wrong = hidden;
  return m;
}()};
} // namespace
