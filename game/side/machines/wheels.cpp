/*
 * Turns a wheel about its centre and keeps level decks spaced evenly round its rim. read takes
 * size, period and direction from the room's row and sets the number of trays, which enter then
 * fills with decks. step advances one shared angle and moves the decks to match it. place turns
 * that angle into a position for both step and draw, so what is seen and what is stood on agree.
 */
#include "game/side/machines/machine.hpp"

namespace {
constexpr double TRAY = 80;
const Ramp BRASS{"#2a1a0a", "#5a3a14", "#8a5a1e", "#c08a34", "#e8b860", "#fff0b0"};

// k: its radius, the number of its spokes. It is turned as it is drawn, so its light is even.
Canvas paint_wheel(const int *k) {
  int r = k[0], side = 2 * r + 24;
  double rim = r - 14;
  Canvas c(side, side, {side / 2, side / 2});
  // The integer division comes first, so the count is even: a radius of 100 gives 7, hence 14
  // teeth.
  int teeth = 2 * (r / 14);
  for (int i = 0; i < teeth; i++) {
    Vec2 out = polar(TAU * i / teeth);
    c.limb({out * (rim - 1), out * (rim + 10)}, {9, 6}, BRASS[2]);
  }
  for (int i = 0; i < k[1]; i++) {
    Vec2 out = polar(TAU * i / k[1]), side{-out.y, out.x};
    c.limb({out * 8, out * rim}, {8, 5}, BRASS[2]);
    c.line(out * 12, out * rim, BRASS[4]).line(out * 12 + side * 2, out * rim + side * 2, BRASS[1]);
  }
  for (int y = -side / 2; y < side / 2; y++)
    for (int x = -side / 2; x < side / 2; x++)
      if (double far = std::hypot(x + .5, y + .5); far < rim + 3 && far > rim - 7)
        c.set_px(x, y, BRASS[far > rim + 1 ? 4 : far > rim - 3 ? 3 : far > rim - 5 ? 2 : 1]);
  c.disc(0, 0, 18, BRASS[2]).disc(0, 0, 16, BRASS[3]).disc(0, 0, 8, BRASS[1]).disc(0, 0, 5, BRASS[4]);
  for (int i = 0; i < 6; i++) c.disc(int(12 * std::cos(i * TAU / 6)), int(12 * std::sin(i * TAU / 6)), 1, BRASS[0]);
  return c.outline(INK);
}
Canvas paint_tray(const int *) {
  Canvas c(86, 20, {43, 10});
  c.rect(-40, 0, 80, 9, BRASS[3]).rect(-40, 0, 80, 2, BRASS[5]).rect(-40, 7, 80, 2, BRASS[1]);
  for (int i = 0; i < 4; i++) c.rect(-31 + 20 * i, 4, 2, 2, BRASS[0]);
  return c.outline(INK);
}

// A great wheel. The trays along its rim stay level and carry up whoever stands on them.
struct Wheel : Machine {
  double radius = 0, period = 10, turned = 0, tick = 0;
  int way = 1;
  std::vector<Body *> trays;
  Body *under = nullptr; // him, or last was
  Hop hop;

  static Site site(const Rec &r) {
    // In cells, rounded up: a radius of 2.5 gives up = 3 and h = 4, so 9 by 10 cells must be open,
    // with the spare row at the top.
    double up = std::ceil(r.r(2)), h = up + 1, x = r.i(0), y = r.i(1);
    return {.open = {{x - h, y - h - 1, 2 * h + 1, 2 * h + 2}}, .carries = {{x - h, y - up, 2 * h + 1, 2 * up + 1}}};
  }
  void read(const Rec &r) {
    pos = r.mid(), z = -1, radius = TILE * r.r(2), period = max(r.r(4), 3), way = r.r(5, 1) < 0 ? -1 : 1;
    // place and the ticking in step divide by this count, so it must not be 0.
    trays.resize(size_t(max(r.i(3), 1)));
  }
  void enter() override {
    // A step of no time puts the new decks in their places before the wheel has turned.
    for (Body *&b : trays) b = &deck(*this, {-TRAY / 2, 0, TRAY, 10});
    step(0);
  }
  Vec2 place(size_t i) const { return polar(turned + TAU * double(i) / double(trays.size()), radius); }
  bool works() const override { return true; }
  void step(double dt) override {
    turned = mod(turned + way * TAU / period * dt, TAU);
    for (size_t i = 0; i < trays.size(); i++) trays[i]->move_to(place(i) + Vec2{0, 5});
    for (Body *b : trays)
      if (rides(*b)) under = b;
    // The sideways speed of his tray: the turning rate times its height above the hub. With a
    // radius of 100 and a period of 10 that is about 63 px/s at the top and nothing level with the
    // hub. under outlasts the ride, so hop also hears that he has left.
    if (under) hop.step(rides(*under), -way * TAU / period * under->pos.y);
    // Two ticks for each gap between trays: 4 trays and a period of 10 tick every 1.25 s.
    if (due(tick, dt, period / (2. * double(trays.size()))))
      play({.snd = {{"ui_tick", -18, .7}}, .near = radius + 400}, pos);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    int spokes = max(int(trays.size()), 4);
    p.blit("wheel", {int(radius), spokes}, paint_wheel, {}, turned);
    for (size_t i = 0; i < trays.size(); i++) {
      Vec2 at = round(place(i)), rim = unit(at) * (radius - 15);
      for (int side : {-24, 24}) p.line(rim, at + Vec2{side, 0}, INK, 3).line(rim, at + Vec2{side, 0}, BRASS[2]);
      p.blit("wheel|tray", {}, paint_tray, at);
    }
  }
};
const Rows<RoomSetting> here{each<Wheel>(
  "wheels", "x y radius>=1<=30 trays>=1<=24 seconds>=3<=600 dir>=-1<=1?: a great wheel with trays to ride on")};
} // namespace
