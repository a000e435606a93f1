#include "game/side/machines/waters.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double HALF = 46, HOLDS = .45, TIRED = 1, SINKS = 70, DEEPEST = 44, RISES = 40;

Canvas paint_pad(const int *k) { // k: how far it is under, 0 to 3; whether it flowers
  const Ramp leaf = material_ramp(mix(Color("#4a8a3a"), "#1e3a1a", .23 * k[0]));
  Canvas c(100, 34, {50, 24});
  c.oval({0, 0}, {HALF, 7}, [&](double dx, double dy, int x, int y) {
    double a = std::atan2(dy, dx), vein = abs(std::sin(2.5 * a + .3));
    if (abs(a - .35) < .2) return Rgba{}; // its notch
    return pick(leaf, .6 - .2 * dx - .25 * dy - (vein < .12 ? .25 : 0), x, y);
  });
  c.line({-34, -3}, {18, -5}, leaf[5]);
  if (k[1] && k[0] < 2) {
    for (int i = 0; i <= 5; i++) {
      Vec2 way = polar(PI + PI * i / 5), side{-way.y * 3, way.x * 3}, at{-20, -6};
      c.poly(
        {at, at + way * 8 + side, at + way * 13, at + way * 8 - side}, i % 2 ? Color("#e8d8e0") : Color("#fffaf4"));
    }
    c.disc(-20, -8, 2.5, "#f8d840");
  }
  return c.outline(INK);
}

// A leaf on the bog. It gives way under whoever stands there for long.
struct Pad : Machine {
  double down = 0, weight = 0;
  bool flowers = false;
  Waters *bog = nullptr;

  void read(const std::string &field, int n) { // "12", or "12:9" on the still water of a row
    auto cell = split(field, ":");
    pos = {(real(cell[0]) + .5) * TILE, cell.size() > 1 ? real(cell[1]) * TILE + 8 : -1}, z = 3;
    flowers = n % 3 == 1;
  }
  void enter() override { body = &deck(*this, {-HALF, -4, 2 * HALF, 8}); }
  void settle() override {
    if (pos.y >= 0) return;
    for (Waters *w : waters)
      if (among(w->key, "bog sluice")) bog = w, pos.y = w->y;
    visible = body->shapes[0].on = bool(bog);
    body->reshape();
  }
  bool works() const override { return down < DEEPEST; } // above the water
  Vec2 heart(Vec2) const override { return pos + body->pos; }
  void use() override { down = DEEPEST; } // shoved under
  void step(double dt) override {
    bool ridden = rides(*body);
    weight = ridden ? min(weight + dt, TIRED) : max(weight - 2 * dt, 0); // once it is under, he weighs no more on it
    if (!ridden) {
      down = max(down - RISES * dt, 0);
    } else if (weight > HOLDS) {
      if (down <= 0) Audio::play("land", -14, .6);
      down = min(down + SINKS * (1 + 1.5 * (weight - HOLDS)) * dt, DEEPEST);
      if (rnd.chance(10 * dt)) play({.sparks = {1, 40, 40, "#a8b880"}}, heart({}) + Vec2{fx_rnd.real(-HALF, HALF), 0});
    }
    double line = bog ? bog->y - pos.y : 0; // where a sluice is turned, it goes up and down with the water
    body->move_to({0, line + down + (down > 0 ? 0 : 1.5 * std::sin(1.3 * now.game + 1.7 * pos.x))});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double u = down / DEEPEST;
    p.pic(sprite("pad", {int(3 * u), flowers}, paint_pad), body->pos - Vec2{0, 4}, 0, {1, 1, 1, 1 - .6 * u});
    if (weight > 0 && u < 1)
      p.ring(body->pos, HALF + 8 * mod(2 * now.live, 1.), {.8, .9, .7, .25 * (1 - mod(2 * now.live, 1.))});
  }
};
const Rows<RoomSetting> here{
  {"pads", "$...: lily pads on the bog, as 12, or 12:9 on the water of a row", [](Level &l, const Recs &all) {
     int n = 0;
     for (const Rec &r : all)
       for (const std::string &field : r.fields)
         l.add<Pad>([&](Pad &p) {
           p.key = "pads";
           p.read(field, n++);
         });
   }}};
} // namespace
