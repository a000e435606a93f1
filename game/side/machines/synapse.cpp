/*
 * Lets lightning jump between two knots at intervals, hurting the player and enemies other than
 * bosses near the line between them. The cycle rests, warns and arcs; step() advances it and
 * reshapes bolt, which draw() shows faintly as a warning and brightly as the real thing. use()
 * breaks the cycle off and puts in a longer rest, marked by spent until the next change of phase.
 * Rows of the room and add_synapse() both place one through put().
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/player/player.hpp"

namespace {
enum { RESTS, TELLS, ARCS };
constexpr double SECS[] = {2.6, .9, .55}, SPENT = 4.5, REACH = 18, HEARD = 640;
constexpr Color BOLT = "#f4ecff", GLOW = "#c890ff", FLESH = "#d8b4c8";

Canvas paint_knot(const int *k) { // k: how it swells, 0 to 3; spent
  Ramp flesh = material_ramp(k[1] ? darken(FLESH, .45) : Color(FLESH));
  Canvas c(40, 40, {20, 20});
  for (int i = 0; i < 7; i++) {
    Vec2 way = polar(TAU * i / 7 + .3), side{-way.y, way.x};
    c.limb({way * 5, way * 10 + side * 2, way * (14. + 3 * (i % 2)) - side * 2}, {4, 3, 1}, flesh[i % 2 ? 2 : 3]);
  }
  fill_ball(c, {0, 0}, {8. + k[0] / 2., 8. + k[0] / 2.}, flesh);
  return c.disc(0, 0, 3 + k[0] / 2., k[1] ? Color(flesh[1]) : k[0] ? Color(BOLT) : Color(GLOW)).outline(INK);
}

// Two knots that lightning jumps between. A shot at either makes it misfire, and rest longer.
struct Synapse : Machine {
  Vec2 to; // from the first knot to the second
  Cycle round{SECS};
  bool spent = false;
  std::vector<Vec2> bolt;

  static Site site(const Rec &r) { return {::along({r.i(0), r.i(1)}, {r.i(2), r.i(3)}), {}, {}}; }
  Synapse() { key = "synapse", z = 1; }
  void read(const Rec &r) { put(r.mid(0), r.mid(2), r.r(4)); }
  // phase is added to half a rest: .5 makes the first one 1.8 s, so several can be set to go off
  // in turn.
  void put(Vec2 a, Vec2 b, double phase) { pos = a, to = b - a, round.left = .5 * SECS[RESTS] + phase; }
  void enter() override {
    for (Vec2 knot : {Vec2{}, to}) this->knob(Rect(knot - Vec2{10, 10}, {20, 20}));
  }
  bool works() const override { return round.at == ARCS; }
  // The nearest point on the line between the knots. Dividing by at least 1 keeps two knots at one
  // spot from giving 0 / 0.
  Vec2 heart(Vec2 near) const override { return pos + to * clamp(dot(near - pos, to) / max(dot(to, to), 1), 0, 1); }
  void use() override {
    if (spent) return;
    spent = true, round.at = RESTS, round.left = SPENT;
    // Leaves a bolt for draw() to show through the first quarter second of the rest.
    jag(12);
    play({.snd = {{"switch", -4, .6}}, .sparks = {10, 160, 120, GLOW}}, pos + to / 2);
  }
  void jag(double amount) {
    // One piece per 26 px, at least three: 130 px make 5, with four bends between fixed ends.
    int n = max(3, int(to.length() / 26));
    Vec2 side = unit(Vec2{-to.y, to.x});
    bolt = {{}};
    for (int i = 1; i < n; i++) bolt.push_back(to * (double(i) / n) + side * fx_rnd.real(-amount, amount));
    bolt.push_back(to);
  }
  void step(double dt) override {
    if (round.step(dt)) {
      spent = false;
      if (round.at == TELLS) play({.snd = {{"charge_up", -16, 2}}, .near = HEARD}, pos + to / 2);
      if (works()) jag(12), play({.snd = {{"buzz", -2, {1.3, 1.6}}}, .kick = .08, .near = HEARD}, pos + to / 2);
    }
    // Scaled by dt, this gives about 30 new shapes a second in the arc and 20 in the warning.
    if (rnd.chance((works() ? 30 : round.at == TELLS ? 20 : 0) * dt)) jag(works() ? 12 : 6);
    if (!works()) return;
    for (Creature *c : enemy)
      if (!c->boss() && distance(heart(c->pos), c->pos) < REACH) c->hazard_hurt(2);
    Player *p = player();
    if (p && distance(heart(p->pos), p->pos) < REACH + 8)
      p->hurt(1, p->pos + unit(Vec2{-to.y, to.x}) * 20, false, true);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double k = works() ? 1 : round.at == TELLS ? round.part() : 0;
    const std::vector<Vec2> nerve{{}, to}; // thin, but one reads by it what several of them write
    p.path(nerve, INK, 5).path(nerve, darken(FLESH, spent ? .6 : .35), 3);
    if (round.at == RESTS && !spent)
      for (double s = 14; s < to.length() - 10; s += 16) p.dot(unit(to) * s, fade(GLOW, .45)); // where it will jump
    if (round.at == TELLS && !bolt.empty()) p.path(bolt, fade(GLOW, .3 + .5 * k), 1 + k);
    if (works()) p.path(bolt, fade(GLOW, .45), 9).path(bolt, GLOW, 5).path(bolt, BOLT, 2.5);
    if (spent && round.left > SPENT - .25) p.path(bolt, fade(GLOW, .5), 1.5);
    for (Vec2 knot : {Vec2{}, to}) {
      shine(p, knot, 24, fade(GLOW, spent ? .1 : .3 + .5 * k));
      // The key holds all that paint_knot() reads, the swelling from 0 to 3 and spent, so each
      // look has its own picture.
      p.blit("synapse", {int(3 * k), spent}, paint_knot, knot);
    }
  }
};
const Rows<RoomSetting> here{
  each<Synapse>("synapse", "x y x y phase>=0<=1?: lightning jumps between two knots, until a shot makes it misfire")};
} // namespace

Machine &add_synapse(Node &room, Vec2 a, Vec2 b, double phase) {
  return room.add<Synapse>([&](Synapse &s) { s.put(a, b, phase); });
}
