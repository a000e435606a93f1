/*
 * Balances a long slab on a foot and tips it under the hero's weight. step() works out the angle
 * it wants, drives lean there as a damped spring, stops it at the tilt limit and then moves the
 * solid body to match. The picture is drawn with the same lean, so what he sees is what he stands
 * on. Angles are in radians, and a positive one lowers the right end.
 */
#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// STIFF and DRAG leave the spring underdamped, at about .53 of critical, so the slab overshoots
// and rocks before it settles.
constexpr double THICK = 12, STIFF = 9, DRAG = 3.2, FASTEST = 2.4;
constexpr Color STONE = "#c8925a", LICHEN = "#a8b860";

// k: half its length.
Canvas paint_slab(const int *k) {
  int half = k[0];
  Canvas c(2 * half + 8, 40, {half + 4, 20}), mask(2 * half + 8, 40, {half + 4, 20});
  std::vector<Vec2> edge{{-half, 0}, {-half + 3, -12}};
  plate(c,
    mask.poly({{-half, 0}, {-half + 2, -11}, {-half + 6, -12}, {half - 6, -12}, {half - 2, -11}, {half, 0}}, INK),
    material_ramp(STONE), {.grain = .3, .seed = half});
  for (int i = 0; i < half / 8; i++) {
    // Keeps the specks at least 6 px from either end. The remainder needs 2 * half above 12, which
    // holds because half is at least one TILE.
    int x = int(hash(half, i) % unsigned(2 * half - 12)) - half + 6, y = -2 - int(hash(i, half) % 8);
    c.disc(x, y, 1 + i % 2, i % 3 ? darken(STONE, .4) : LICHEN);
  }
  return c.outline(INK);
}
Canvas paint_foot(const int *k) { // k: its height
  int h = k[0];
  Canvas c(64, 2 * h + 16, {32, h + 8});
  fill_poly(c, {{-26, h + 3}, {-13, 7}, {-2, -1}, {2, -1}, {13, 7}, {26, h + 3}}, material_ramp("#8a5a38"));
  c.line({-6, 9}, {-11, h}, "#4a2e1a").disc(9, int(.6 * h), 3, LICHEN).disc(11, int(.6 * h) + 3, 2, darken(LICHEN, .2));
  return c.outline(INK);
}

// A long stone on a short one. It leans toward whoever stands on it, and stays as he leaves it.
struct Rocker : Machine {
  double half = 0, tilt = 0, lean = 0, spin = 0, rest = 0, knock = 0;

  static Site site(const Rec &r) {
    double h = std::ceil(r.r(2));
    Rect sweep{r.i(0) - h, r.i(1) - h / 2 - 1, 2 * h + 1, h / 2 + 2};
    return {{sweep}, {{r.i(0), r.i(1) + 1, 1, 1}}, {sweep}};
  }
  void read(const Rec &r) {
    half = TILE * max(r.r(2), 1), tilt = deg(clamp(r.r(3, 24), 5, 40)), lean = tilt, z = 1;
    // Raises the pivot so that the low end just meets the floor at full tilt: half a length of 4
    // cells at 24 degrees puts it 1.63 cells up.
    pos = r.foot() - Vec2{0, half * std::sin(tilt)};
  }
  void enter() override {
    body = &deck(*this, {-half, -THICK, 2 * half, THICK}, false);
    // The box lies wholly above the origin, so the slab turns about the middle of its underside,
    // where the foot carries it.
    body->shapes = {Shape::box(2 * half, THICK, {0, -THICK / 2})};
    body->pos = {}, body->turn = lean;
    body->reshape();
  }
  bool works() const override { return abs(spin) > .05; }
  void step(double dt) override {
    bool ridden = rides(*body);
    // Full tilt is wanted from 62.5% of the half length outward; halfway out he gets .8 of it.
    // hero() is used unchecked, so rides() may be true only when there is one.
    double want = ridden ? clamp(1.6 * (hero()->pos.x - pos.x) / half, -1, 1) * tilt : rest;
    spin = clamp(spin + ((want - lean) * STIFF - spin * DRAG) * dt, -FASTEST, FASTEST);
    lean = clamp(lean + spin * dt, -tilt, tilt);
    // Stops it only while it still pushes outward, so a slab at the limit can swing back freely.
    // Once spin is 0 the product is too, and the thud does not repeat while it lies there.
    if (abs(lean) >= tilt && spin * lean > 0) {
      if (abs(spin) > .8) thud();
      spin = 0;
    }
    if (!ridden && !works()) rest = lean;
    body->move_to({}, lean);
  }
  void thud() {
    knock = .15;
    Vec2 end = pos + Vec2{half * sign(lean), 0}.turned(lean);
    play({.snd = {{"impact", -10, .8}}, .dust = {6, 80, 0, "#f0c890"}, .near = 900}, end);
  }
  void frame(double dt) override { knock -= dt; }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.blit("rocker|foot", {int(half * std::sin(tilt))}, paint_foot);
    Vec2 shake{0, knock > 0 ? std::round(d.rnd.real(-1, 1)) : 0};
    p.blit("rocker|slab", {int(half)}, paint_slab, shake, lean);
  }
};
const Rows<RoomSetting> here{
  each<Rocker>("rockers", "x y half>=1<=30 tilt>=5<=40?: a long stone that leans toward whoever stands on it")};
} // namespace
