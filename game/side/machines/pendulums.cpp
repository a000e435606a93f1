/*
 * Hangs a blade on a rod from a fixed point and swings it as a pure function of time. step()
 * advances t, angle() and bob() turn it into a place, and way() gives the direction. The blow, the
 * tick and the drawing all go by these, so they agree on where the blade is. Creatures and the
 * player are tested in the same step, the player with a pause kept per id.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double SWING = 1.05, BOB = 22;
const Ramp BRASS{"#2a1a0a", "#5a3a14", "#8a5a1e", "#c08a34", "#e8b860", "#fff0b0"};

Canvas paint_blade(const int *) {
  Canvas c(68, 44, {34, 18});
  std::vector<Vec2> edge;
  for (int i = 0; i <= 12; i++) edge.push_back({30 * std::cos(PI * i / 12), 19 * std::sin(PI * i / 12) - 4});
  for (int i = 12; i >= 0; i--) edge.push_back({22 * std::cos(PI * i / 12), 6 * std::sin(PI * i / 12) - 4});
  c.poly(edge, [](double dx, double dy, int x, int y) { return pick(BRASS, .6 - .25 * dx - .2 * dy, x, y); });
  for (int i = 1; i < 12; i++)
    c.dot({29 * std::cos(PI * i / 12), 18 * std::sin(PI * i / 12) - 4}, BRASS[5]); // its edge is honed
  fill_ball(c, {0, -3}, {9, 9}, BRASS);
  return c.disc(0, -3, 3, BRASS[1]).outline(INK);
}

// A blade on a rod. It never stops, and ticks at both ends of its way.
struct Pendulum : Machine {
  double length = 160, period = 3, t = 0;
  Struck hurt, cut;

  static Site site(const Rec &r) {
    // The rod leans at most 1.05 rad, whose sine is .87, so .9 of the length covers the bob's way
    // to each side. The cosine is about .5, so the upper half of the height is left out. A length
    // of 5 gives 11 columns, from 2 to 5 rows below the pivot.
    double l = std::ceil(r.r(2)), half = std::ceil(.9 * r.r(2));
    return {{{r.i(0) - half, r.i(1) + std::floor(l / 2), 2 * half + 1, std::ceil(l / 2) + 1}}, {}, {}};
  }
  void read(const Rec &r) {
    pos = r.mid(), z = 2, length = TILE * max(r.r(2, 5), 1), period = max(r.r(3, 3), 1.2), t = r.r(4) * period;
  }
  double angle() const { return SWING * std::sin(TAU * t / period); }
  double way() const { return std::cos(TAU * t / period); } // above 0 it swings to the right
  Vec2 bob() const { return Vec2{std::sin(angle()), std::cos(angle())} * length; }
  Vec2 heart(Vec2) const override { return pos + bob(); }
  bool works() const override { return true; }
  void step(double dt) override {
    double before = way();
    t += dt;
    // The cosine changes sign where the sine is at its peak, so a negative product means the blade
    // turned round within this step.
    if (before * way() < 0) play({.snd = {{"impact", -14, 1.8}}, .near = 520}, heart({}));
    auto touches = [&](Vec2 at, double margin) {
      // Turns the offset into the blade's own frame, undoing the -angle() it is drawn with. With
      // the player's margin of 18 the box reaches 40 px along the blade and 28 px across it.
      Vec2 off = (at - heart({})).turned(angle());
      return abs(off.x) <= BOB + margin && abs(off.y) <= 10 + margin;
    };
    for (Creature *c : enemy)
      if (!c->boss() && touches(c->pos, 12)) c->hazard_hurt(1);
    Player *p = player();
    if (!p || now.game < hurt[p->id] || !touches(p->pos, 18)) return;
    hurt[p->id] = now.game + .6;
    int side = way() < 0 ? -1 : 1;
    p->hurt(1, p->pos - Vec2{50. * side, 0}, false, true);
    p->velocity += Vec2{420. * side, -260};
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.grid = 2;
    std::vector<Vec2> arc; // where it passes
    for (int i = -8; i <= 8; i++) arc.push_back(Vec2{std::sin(SWING * i / 8), std::cos(SWING * i / 8)} * (length + 16));
    for (size_t i = 0; i + 1 < arc.size(); i += 2) p.line(arc[i], arc[i + 1], {.95, .9, .7, .16}, 2);
    for (int i = 3; i > 0; i--) { // and has just passed
      double a = SWING * std::sin(TAU * (t - .03 * i) / period);
      p.disc(Vec2{std::sin(a), std::cos(a)} * (length + 6), 14, fade(BRASS[5], .1 * abs(way()) / i));
    }
    p.line({}, bob(), INK, 8).line({}, bob(), BRASS[2], 5).line({-1, 0}, bob() - Vec2{1, 0}, BRASS[4], 2);
    p.disc({}, 12, INK).disc({}, 10, BRASS[2]).disc({-1, -1}, 6, BRASS[4]).disc({}, 2, BRASS[0]);
    p.blit("pendulum", {}, paint_blade, bob(), -angle());
  }
};
const Rows<RoomSetting> here{
  each<Pendulum>("pendulums", "x y length>=1<=40 seconds>=1.2<=600 phase>=0<=1?: blades that swing from there")};
} // namespace
