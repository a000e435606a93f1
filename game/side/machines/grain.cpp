/*
 * A shot at the tower's bung starts a cycle: grain pours out, the heap holds, then it slumps.
 * step() turns the phase into full, the share of the heap that is there; top() makes a height of
 * it, heap() rebuilds the triangle one stands on, and draw() paints from the same numbers. Shapes
 * and drawing are relative to pos, the foot of the heap, with heights negative.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// The order matters: each value is also the index of its phase's length in secs.
enum { IDLE, POUR, HELD, SLUMP, WIND };
constexpr double SLOPE = 1.4, SUNK = 6;
constexpr Color GRAIN = "#d8b060", PALE = "#f0d890", DARK = "#8a6a30", WOOD = "#5a3a1e";

// 58 px at the floor shrinks to 58 * .7 = 40.6 at u = .7, where a quarter ellipse takes over at
// the same width and closes at u = 1. The max keeps a rounding error from putting a negative
// number under the root.
double half_at(double u) { // of the tower, from its floor to its top
  return u < .7 ? 58 * (1 - .3 * u * u / .49) : 40.6 * std::sqrt(max(1 - std::pow((u - .7) / .3, 2), 0));
}
Canvas paint_tower(const int *k) { // k: its height; its foot is at 0
  int h = k[0];
  const Ramp brick = material_ramp("#9a5a36");
  Canvas c(132, h + 12, {66, h + 6});
  for (int y = 0; y < h; y++) {
    int half = int(half_at(double(y) / h));
    c.rect(-half, -y - 1, 2 * half + 1, 1, [&](double dx, double, int x, int at) {
      // The 4096 keeps the dividend positive, because division rounds toward zero: rows -8 to -1
      // all give course 511, while without it rows -7 to 7 would all share course 0.
      int course = (at + 4096) / 8;
      bool joint = mod(at, 8) == 0 || mod(x + 7 * (course % 2), 14) == 0, band = course % 9 == 0;
      double shade = .58 - .34 * dx - .2 * dx * dx +
        .12 * (double(hash((x + 7 * (course % 2) + 4096) / 14, course) % 100) / 100 - .5);
      return pick(brick, shade - (joint ? .22 : 0) + (band ? .2 : 0), x, at);
    });
  }
  c.disc(0, -30, 11, brick[1])
    .rect(-11, -30, 23, 30, brick[1])
    .disc(0, -29, 8, "#1a0e08")
    .rect(-8, -29, 17, 29, "#1a0e08");
  c.rect(-8, -26, 17, 26, [&](double, double, int x, int) { return mod(x, 4) == 0 ? Color("#2e1c0e") : Color(WOOD); });
  return c.disc(0, -h + 26, 6, brick[0]).disc(0, -h + 26, 4, "#1a0e08").outline(INK);
}

// A tower full of grain. A shot at its bung lets out a heap that one can climb, for a while.
struct Granary : Machine {
  // IDLE has no end of its own, so the cycle leaves it through use(). The 8 for HELD gives way to
  // the room's number in read().
  double high = 0, full = 0, secs[5] = {INFINITY, 1.4, 8, 1.8, 1}; // the heap's height; how much of it there is
  int way = 1;
  Cycle round{secs};

  static Site site(const Rec &r) {
    double h = max(r.i(2), 1), half = std::ceil(SLOPE * h), x = r.i(0), y = r.i(1), tower = x - (r.r(3) < 0 ? -2 : 2);
    return {{{x - half, y - h - 3, 2 * half + 1, h + 4}, {tower - 1, y - h - 3, 3, h + 4}},
      {{x - half, y + 1, 2 * half + 1, 1}}, {{x - half, y - h, 2 * half + 1, h + 1}}};
  }
  void read(const Rec &r) {
    pos = r.foot(), z = -1, high = TILE * max(r.i(2), 1), way = r.r(3) < 0 ? -1 : 1, secs[HELD] = r.r(4, 8);
  }
  // Empty, the peak rests SUNK px under the floor; with high = 160 and full = .5 it is at 6 - 166
  // * .5 = -77.
  double top() const { return SUNK - (high + SUNK) * full; }
  Vec2 spout() const { return {-30. * way, -high - 70}; }
  void enter() override {
    body = &deck(*this, {0, SUNK, 1, 1}, false);
    body->pos = {0, top()};
    heap();
    knob(Rect(spout() - Vec2{15, 15}, {30, 30}));
  }
  void heap() { // only what lies above the floor: below there may be a cellar
    // At least 1, so that the triangle keeps an area while the peak is below the floor; the shape
    // is switched off then.
    double h = max(-top(), 1);
    // Its peak is the body's origin, which step() moves to top(), so the base comes to lie on the
    // floor.
    body->shapes = {Shape::poly({{0, 0}, {SLOPE * h, h}, {-SLOPE * h, h}})};
    body->shapes[0].on = top() < 0;
    body->reshape();
  }
  bool works() const override { return round.at == POUR; }
  Vec2 heart(Vec2) const override { return pos + Vec2{0, top()}; }
  void use() override {
    if (round.start())
      play({.snd = {{"rumble", -6, 1.3}, {"splash", -8, .6}}, .debris = {4, 160, 0, WOOD}}, pos + spout());
  }
  void step(double dt) override {
    if (round.step(dt) && round.at == SLUMP) Audio::play("rumble", -12, .8);
    double was = full;
    full = round.at == POUR ? round.part() : round.at == HELD ? 1 : round.at == SLUMP ? 1 - round.part() : 0;
    if (full != was) heap();
    body->move_to({0, top()});
    if (round.at == IDLE) show_above(pos + spout());
    if (!works()) return;
    if (rnd.chance(20 * dt)) play({.dust = {1, 90, 0, fade(GRAIN, .5)}}, pos + Vec2{fx_rnd.real(-40, 40), top()});
    for (Creature *c : enemy) {
      Vec2 off = c->pos - pos;
      // Measured by the full heap, not by what has poured so far: with high = 160 it reaches 168
      // px to each side.
      if (abs(off.x) < .75 * SLOPE * high && off.y > top() - 40 && off.y < 8) c->happened("grain", heart({}), high, 0);
    }
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.dir = way;
    double t = now.live, tower = high + 110, y = top();
    Vec2 from{-30, -high - 70}, wall{-64 + half_at((high + 80) / tower) - 6, from.y - 10};
    p.pic(sprite("granary", {int(tower)}, paint_tower), {-64, -tower / 2});
    p.line(wall, from, INK, 13)
      .line(wall, from, WOOD, 10)
      .line(wall - Vec2{0, 4}, from - Vec2{0, 4}, lighten(WOOD, .25), 2);
    // part() * secs[HELD] is the time since the heap was full, so the stream runs on for half a
    // second.
    if (round.at == POUR || (round.at == HELD && round.part() * secs[HELD] < .5))
      for (int s = 0; s < 5; s++) {
        double o = 3 * std::sin(30 * t + s);
        p.line(from + Vec2{o + 2 * s - 4, 4}, {2 * o + 4 * (s - 2), y + 3}, s % 2 ? GRAIN : PALE, 3);
      }
    else
      p.disc(from, 9, INK).disc(from, 7.5, "#8a6a40").disc(from, 4, KNOB);
    if (y >= -2) return;
    double half = -y * SLOPE, r = min(14, -.3 * y);
    std::vector<Vec2> heap{
      {-half - 6, 0}, {-1.4 * r, y + r}, {-.5 * r, y + .2 * r}, {.5 * r, y + .2 * r}, {1.4 * r, y + r}, {half + 6, 0}};
    p.path(heap, INK, 2).poly(heap, GRAIN);
    bool left = way > 0; // light falls from the upper left, whichever way it is built
    p.poly({{0, y + .2 * r}, {-.3 * half, 0}, {-half, 0}}, mix(left ? PALE : DARK, GRAIN, .45))
      .poly({{0, y + .2 * r}, {half, 0}, {.4 * half, 0}}, mix(left ? DARK : PALE, GRAIN, .5));
    Rng specks(uint64_t(pos.x));
    for (int i = 0; i < 50; i++) {
      // u is how far down from the peak a speck lies, and v stays within u, which keeps it inside
      // the triangle.
      double u = specks.real(.1, 1), v = specks.real(-u, u);
      p.rect({std::round(v * half), std::round(y * (1 - u)) - 2, 2, 2}, i % 3 ? DARK : PALE);
    }
    if (round.at == SLUMP)
      for (int i = 0; i < 8; i++) {
        double u = mod(1.6 * t + .17 * i, 1.);
        p.disc({(i % 2 ? 1 : -1) * half * u, y * (1 - u) - 2}, 2.5, i % 3 ? DARK : PALE);
      }
  }
};
const Rows<RoomSetting> here{each<Granary>(
  "grain", "x y high>=1<=40 way>=-1<=1? seconds>=1<=600?: a shot lets out a heap of grain that one can climb")};
} // namespace
