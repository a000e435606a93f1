/*
 * Follows light through the room's grid, cell by cell, from gems over mirrors to locks. trace()
 * does it for all beams at once: it darkens the mirrors, lets each Beam walk its way in shine_on,
 * and then tells each SunLock whether a beam ended in it. It runs when a beam settles and when a
 * mirror turns, not at each step. In between, the stored path serves for drawing and for hurting
 * whoever stands in the light.
 */
#include "game/side/doors/switches.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color GOLD = "#fff0a0", BRASS = "#c08a34";
// Right, down, left, up. The arithmetic in Mirror::reflect depends on this order.
constexpr Cell WAYS[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
constexpr int FARTHEST = 400;
constexpr double AGAIN = .25;
void trace(); // all beams anew: only after a mirror has turned

Canvas paint_glass(const int *k) { // k: light falls on it. It lies along x
  Canvas c(40, 14, {20, 7});
  c.rect(-16, -4, 32, 8, tone(material_ramp(BRASS), .55, .2, .3));
  c.rect(-14, -2, 28, 4, [&](double dx, double, int x, int) {
    return mod(x, 9) == 0 ? Color("#ffffff") : k[0] ? Color("#fffbe0") : mix(Color("#e8f4ff"), "#88a8c0", .5 + .5 * dx);
  });
  return c.outline(INK);
}
struct Mirror : Machine {
  Cell cell;
  int lean = 0; // 0 as "/", 1 as "\"
  // How far the picture has swung, 0 to 1. The light itself changes at once.
  double turned = 1;
  Toggle glass;
  bool lit = false;

  static Site site(const Rec &r) { return {{{r.i(0), r.i(1), 1, 1}}, {}, {}}; }
  void read(const Rec &r) { cell = {r.i(0), r.i(1)}, pos = r.mid(), z = 1, lean = mod(r.i(2), 2); }
  void enter() override {
    body = &target(*this, {-12, -12, 24, 24}, [this](const Impact &hit) {
      if (glass.turns(hit, AGAIN)) use();
    });
  }
  bool works() const override { return lit; }
  void use() override {
    // The lean has to change before trace, which reads it through reflect.
    turned = 0, lean = !lean;
    Audio::play("switch", -6, 1.4);
    trace();
  }
  // Leaning as "\", way ^ 1 swaps 0 with 1 and 2 with 3, so light going right turns down. Leaning
  // as "/", 3 - way swaps 0 with 3 and 1 with 2, so light going right turns up.
  int reflect(int way) const { return lean ? way ^ 1 : 3 - way; }
  void step(double dt) override {
    turned = min(turned + 6 * dt, 1);
    show_above(pos);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Starts at the angle of the other lean and swings 90 degrees to its own: for "/" from 45 to
    // -45.
    double bob = 2 * std::sin(3 * now.live + cell.x), at = (lean ? 45 : -45) + (lean ? -90 : 90) * (1 - turned);
    for (double r : {9., 5.}) p.ring({0, 20 + bob}, r, {1, .92, .6, .5}, 1.5); // what keeps it in the air
    if (lit) shine(p, {}, 22, {1, 1, .8, .6});
    p.blit("mirror", {lit}, paint_glass, {}, deg(at));
    p.disc({0, 0}, 2.5, KNOB);
  }
};

struct SunLock : Switch {
  Cell cell;
  double glow = 0;

  static Site site(const Rec &r) { return Mirror::site(r); }
  void read(const Rec &r) { cell = {r.i(0), r.i(1)}, pos = r.mid(), z = 1; }
  void enter() override { switches.join(*this); }
  void light(bool on) {
    // trace reports to each lock every time, so an unchanged state must do nothing here. Once the
    // gates are solved, losing the light no longer switches the lock off.
    if (on == lit || (!on && gates_solved())) return;
    lit = on;
    if (on) play({.snd = {{"switch", -2, .8}}, .sparks = {12, 160, 180, GOLD}}, pos);
    switch_changed(on ? this : nullptr);
  }
  void step(double) override { show_above(pos); }
  void frame(double dt) override { glow = toward(glow, lit || gates_solved(), 3 * dt); }
  void draw(Draw &d) override {
    Pen p(d, *this);
    if (glow > 0) shine(p, {}, 30, {1, .95, .6, .7 * glow});
    p.disc({}, 15.5, INK).disc({}, 14, "#3a3020").ring({}, 13, BRASS, 2).ring({}, 9, darken(BRASS, .3));
    for (int i = 0; i < 8; i++)
      p.line(polar(TAU * i / 8, 9), polar(TAU * i / 8, 13), i % 2 ? Color(BRASS) : Color("#e8b860"), 2);
    p.disc({}, 7, mix(Color("#4a4a5a"), "#fff8c0", glow)).disc({-2, -2}, 2.5, mix(Color("#7a7a8a"), "#ffffff", glow));
  }
};

Canvas paint_gem(const int *) {
  const Ramp gold = material_ramp("#f0c040");
  Canvas c(32, 32, {16, 16});
  fill_poly(c, {{0, -12}, {-10, 0}, {0, 12}}, gold, .25);
  fill_poly(c, {{0, -12}, {10, 0}, {0, 12}}, gold, -.05);
  return c.line({0, -11}, {0, 11}, gold[5]).line({-9, 0}, {9, 0}, gold[4]).outline(INK);
}
// A gem that sends out light. It goes straight on, turns at mirrors, and ends in a lock or at a wall.
struct Beam : Machine {
  Cell cell;
  int way = 0;
  // The corners of the light in room coordinates: the gem, each mirror met, and the end.
  std::vector<Vec2> path;
  double rest = 0;

  static Site site(const Rec &r) { return Mirror::site(r); }
  void read(const Rec &r) { cell = {r.i(0), r.i(1)}, pos = r.mid(), z = 1, way = mod(r.i(2), 4); }
  void settle() override { trace(); }
  bool works() const override { return path.size() > 1; }
  Vec2 heart(Vec2 near) const override { // the light nearest to there
    Vec2 best = pos;
    for (size_t i = 1; i < path.size(); i++) {
      Vec2 a = path[i - 1], along = path[i] - a;
      // The share of this piece at which it comes closest, held within its ends. A piece without
      // length takes its start, which avoids dividing by zero.
      double k = along.length() > 0 ? clamp(dot(near - a, along) / dot(along, along), 0, 1) : 0;
      if (distance(a + along * k, near) < distance(best, near)) best = a + along * k;
    }
    return best;
  }
  // Rebuilds path and lights the mirrors on the way. Returns the lock in which the light ends, or
  // null. It only ever sets Mirror::lit, so trace has to clear that first.
  SunLock *shine_on(const std::vector<Mirror *> &mirrors, const std::vector<SunLock *> &locks) {
    path = {pos};
    int at = way;
    Cell c = cell;
    for (int i = 0; i < FARTHEST; i++) {
      Cell next{c.x + WAYS[at].x, c.y + WAYS[at].y};
      if (closed(level()->grid, next.x, next.y)) {
        // The light stops at the face of the wall, half a tile past the centre of the last open
        // cell.
        path.push_back(c.centre() + Vec2{WAYS[at].x, WAYS[at].y} * (TILE / 2));
        return nullptr;
      }
      c = next;
      // Locks are looked at before mirrors, so a lock ends the light even if a mirror shares its
      // cell.
      for (SunLock *l : locks)
        if (l->cell == c) return path.push_back(c.centre()), l;
      for (Mirror *m : mirrors)
        if (m->cell == c) {
          path.push_back(c.centre());
          m->lit = true, at = m->reflect(at);
          break;
        }
      // Mirrors set in a ring can lead the light back through the gem in its first direction; from
      // there it would only repeat itself.
      if (c == cell && at == way) break; // it has come round
    }
    path.push_back(c.centre());
    return nullptr;
  }
  void step(double dt) override {
    show_above(pos);
    // Hurts him at most once in .9 seconds, however long he stays in the light.
    rest -= dt;
    if (Player *p = player(); p && rest <= 0 && distance(heart(p->pos), p->pos) < 18) {
      rest = .9;
      p->hurt(1, p->pos - Vec2{0, 10}, false, true);
      play({.sparks = {8, 140, 60, GOLD}}, p->pos);
    }
    // One roll for all creatures, about six times a second at any frame rate. At .5 a time,
    // whoever stays in the light takes about 3 a second; bosses are spared.
    if (rnd.chance(6 * dt))
      for (Creature *c : enemy)
        if (!c->boss() && distance(heart(c->pos), c->pos) < 14) c->hazard_hurt(.5);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live, flick = .85 + .15 * std::sin(20 * t + .1 * pos.x);
    for (size_t i = 1; i < path.size(); i++) {
      // Side is the direction across the light, along which the motes waver. The floor of 1
      // prevents a division by zero on an empty piece.
      Vec2 a = path[i - 1] - pos, b = path[i] - pos, side = Vec2{a.y - b.y, b.x - a.x} / max(distance(a, b), 1);
      p.line(a, b, fade(GOLD, .16 * flick), 18).line(a, b, fade(GOLD, .45 * flick), 8).line(a, b, {1, 1, .95, .9}, 3);
      // One mote for each 40 pixels. A shorter piece gets none, so the division by n below is
      // never reached with zero.
      int n = int(distance(a, b) / 40);
      for (int k = 0; k < n; k++) {
        Vec2 at = mix(a, b, mod(double(k) / n + .05 * t * (1 + k % 3), 1.)) + side * (7 * std::sin(2 * t + k));
        p.rect({std::round(at.x) - 1, std::round(at.y) - 1, 2, 2}, {1, 1, .9, .8});
      }
      if (i + 1 == path.size()) p.halo(b, 12, fade(GOLD, .7 * flick));
    }
    shine(p, {}, 24, fade(GOLD, .5 + .1 * std::sin(3 * t)));
    p.blit("beam|gem", {}, paint_gem);
  }
};

// Looks at the direct children of the level only.
template <class T> std::vector<T *> all() {
  std::vector<T *> found;
  for (Node *n : level()->children())
    if (T *t = as<T>(n)) found.push_back(t);
  return found;
}
void trace() {
  auto mirrors = all<Mirror>();
  auto locks = all<SunLock>();
  for (Mirror *m : mirrors) m->lit = false;
  std::vector<SunLock *> hit;
  // A beam that ends at a wall adds a null here, which matches no lock. Two beams may share a
  // lock.
  for (Beam *b : all<Beam>()) hit.push_back(b->shine_on(mirrors, locks));
  for (SunLock *l : locks) l->light(std::find(hit.begin(), hit.end(), l) != hit.end());
}
const Rows<RoomSetting> here{
  each<Beam>("beam", "x y way>=0<=3: a gem whose light goes right, down, left or up, as 0 to 3"),
  each<Mirror>(
    "mirrors", "x y lean>=0<=1?: turn light by a right angle, and are turned by shots; 0 leans as /, 1 as \\"),
  each<SunLock>("sunlocks", "x y: switches that light turns on")};
} // namespace
