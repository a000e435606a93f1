#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double WIDE = 3 * TILE, HIGH = 2 * TILE, DROP = .2, TELL = .55;
constexpr Color HOT = "#ff8a30", TIMBER = "#5a4028";

Canvas paint_head(const int *) {
  Canvas c(104, 72, {52, 36}), mask(104, 72, {52, 36});
  plate(c, mask.poly({{-48, -30}, {-46, -32}, {46, -32}, {48, -30}, {48, 32}, {-48, 32}}, INK),
    material_ramp("#44444c"), {.grain = .2});
  c.rect(-48, 22, 96, 10, "#1e1e24").rect(-48, 22, 96, 1, "#6a6a74");
  c.rect(-44, 28, 88, 4,
    [](double dx, double, int x, int y) { return mix(Color(HOT), "#8a3010", abs(dx) * .8 + .2 * ((x + y) % 2)); });
  for (int x : {-32, 0, 32}) c.disc(x, -8, 4, "#1a1a1e").disc(x, -8, 3, "#55555f").disc(x - 1, -9, 1, "#9a9aa6");
  return c.outline(INK);
}
Canvas paint_frame(const int *k) { // k: its height; its foot is at 0
  int h = k[0];
  Canvas c(160, 2 * h + 8, {80, h + 4});
  Ramp wood = material_ramp(TIMBER);
  auto grain = [&](double dx, double dy, int x, int y) {
    return pick(wood, .5 - .25 * dx - .1 * dy + .2 * (PIX::noise(x / 2, y / 9, 4) - .5), x, y);
  };
  for (int side : {-1, 1}) {
    c.rect(side * 58 - 7, -h + 14, 14, h - 14, grain);
    for (int y = -h + 30; y < -10; y += 48) c.disc(side * 58, y, 2, "#8a8a94");
  }
  c.rect(-72, -h, 144, 16, grain).rect(-72, -h + 13, 144, 3, wood[1]).rect(-72, -h, 144, 1, wood[5]);
  return c.rect(-42, -5, 84, 5, "#2a2a30").rect(-42, -5, 84, 1, "#6a6a74").outline(INK);
}

// A forge hammer. It is hauled up slowly, with whoever stands on it, hangs for a moment and drops.
struct Hammer : Machine {
  double rise = 0, high = 0, secs[4]; // lies, is hauled up, hangs, drops
  Cycle way{secs};
  double period = 2.5;
  inline static Struck hurt; // one pause for all of them

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), up = r.i(2);
    Rect way{x, y - up - 3, 3, up + 4}; // also of whoever rides on it, up to its frame
    return {{way}, {{x, y + 1, 3, 1}}, {way}};
  }
  void read(const Rec &r) {
    pos = Vec2{r.i(0) * TILE + WIDE / 2, (r.i(1) + 1) * TILE}, z = 1, rise = TILE * r.i(2), period = max(r.r(3), 2.5);
    double all[] = {.16 * period, .5 * period, .34 * period - DROP, DROP};
    std::copy(all, all + 4, secs);
    way = Cycle(secs);
    way.skip(mod(r.r(4), 1.) * period);
  }
  void enter() override {
    if (!level()->has(
          "boss")) // one stands on its frame as on any boards on posts, but nobody sits out a fight up there
      drop_through.join(deck(*this, {-72, beam(), 144, 10}));
    body = &deck(*this, {-WIDE / 2, -HIGH, WIDE, HIGH}, false);
    step(0);
  }
  double beam() const { return -rise - HIGH - 40; }   // the top of its frame
  bool works() const override { return way.at == 3; } // it comes down
  Vec2 heart(Vec2) const override { return pos - Vec2{0, high}; }
  void step(double dt) override {
    double was = high;
    if (way.step(dt) && way.at == 3) play({.snd = {{"dash", -10, .5}}}, pos);
    high = way.at == 3 ? rise * (1 - way.part() * way.part()) : way.between({0, 0, rise, rise});
    if (way.at == 2 && way.left < TELL && rnd.chance(14 * dt)) // grit tells of it
      PFX::dust(*parent(), heart({}) + Vec2{fx_rnd.real(-42, 42), 2}, {.4, .36, .34, .8}, 1, 30, false);
    if (high <= .5 && was > 8) {
      play({.snd = {{"impact", -4, .7}}, .sparks = {14, 160, 120, HOT}, .dust = {10, 120, 0, {.3, .28, .26, .8}}}, pos);
      play({.kick = .18, .near = 500}, pos);
    }
    if (works()) {
      Rect under(pos.x - WIDE / 2, pos.y - high - 6, WIDE, high + 6);
      if (Node *p = hero(); p && under.grow(6).has(p->pos) && p->pos.y > under.y) {
        strike(Shape::box(WIDE + 12, under.h), under.centre(), {.player = 2, .rest = 1}, &hurt);
        set_aside({under.x, under.y, under.w, under.h});
      }
    }
    body->move_to({0, -high - HIGH / 2});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double top = beam();
    p.blit("hammer|frame", {int(-top)}, paint_frame);
    for (double y = top + 16; y < -high - HIGH; y += 10) p.rect({-3, y, 6, 8}, INK).rect({-1, y + 2, 2, 4}, "#6a6a74");
    if (high > 6) p.rect({-44, -2, 88, 3}, {0, 0, 0, .25 + .25 * high / max(rise, 1)});
    if (way.at == 2 && way.left < TELL) p.floor_mark({}, 44, 1 - way.left / TELL, HOT); // its head may be out of sight
    p.blit("hammer|head", {}, paint_head, {0, -high - HIGH / 2});
  }
};
const Rows<RoomSetting> here{each<Hammer>(
  "hammers", "x y rise>=1<=40 seconds>=2.5<=600 phase>=0<=1?: pound the ground in turns; one can ride them up")};
} // namespace
