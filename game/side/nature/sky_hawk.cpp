// A bird of prey wheels high over the explorer. Now and then it stoops on birds that graze; it never gets one.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/birds.hpp"

namespace {
// Flies one bird of prey around the explorer and draws it from simple polygons. It wheels on a
// flat ellipse, stoops when a search finds a fitting flock, climbs back once the flock flees, and
// leaves for a while when shots scare it. step moves me.pos and me.vel in each of these states,
// and draw turns the velocity, the state and the flaps timer into a pose. The flock is held
// through a Ref and looked up anew on each step of a stoop.
constexpr double HIGH = 125, OVER_ROOFS = 420; // px over him, and while there is rock above him
constexpr double OVER_WATER = 60;              // over the sea that he dives in
struct Look {
  const char *key;
  Color back, under, tip;
};
const Rows<Look> looks{{"hawk", "#3a2414", "#b88a5a", "#1a100a"}, {"skua", "#2a2420", "#6a5a4a", "#d8d0c0"},
  {"falcon", "#8a94a0", "#f4f6f8", "#2a3038"}, {"kite", "#5a1e10", "#c0602a", "#101010"}};

void draw_hawk(Draw &d, const Look &l, Vec2 c, Vec2 vel, bool stoops, double beat) {
  if (stoops) { // its wings folded
    // f points along the flight and s across it. A bird that hardly moves gets straight down,
    // since a tiny velocity gives no usable direction.
    Vec2 f = vel.length() > 1 ? unit(vel) : Vec2{0, 1}, s{-f.y, f.x};
    for (int k : {-1, 1}) d.poly({c + f * 4, c + s * (4 * k) - f * 3, c - f * 13 + s * (3 * k), c - f * 4}, l.back);
    d.poly({c + f * 8, c + s * 2, c - f * 11, c - s * 2}, l.under).rect({round(c + f * 7), {2, 2}}, l.tip);
    return;
  }
  int way = vel.x < -4 ? -1 : 1;
  auto at = [&](double x, double y) { return c + Vec2{x * way, y}; };
  d.poly({at(-4, -1), at(-12, -2), at(-13, 1), at(-11, 3), at(-4, 2)}, l.back).line(at(-12, -1), at(-12, 3), l.tip);
  for (int k : {1, -1}) { // the far wing first
    Color back = k > 0 ? darken(l.back, .25) : l.back;
    // A positive beat lifts the wing, the tip by the full amount and the elbow by .4 of it: a beat
    // of 5 raises them by 5 and 2 px.
    Vec2 elbow{8 * k, -4 - .4 * beat}, tip{19 * k, -1 - beat};
    d.poly(
      {c + Vec2{0, -2}, c + elbow, c + tip, c + tip + Vec2{-3 * k, 2.5}, c + elbow + Vec2{0, 6}, c + Vec2{0, 3}}, back);
    d.poly({c + Vec2{k, 1}, c + elbow + Vec2{0, 3}, c + tip + Vec2{-4 * k, 2}, c + elbow + Vec2{0, 6}, c + Vec2{k, 3}},
      l.under);
    for (int f = 0; f < 3; f++) // fingers
      d.line(c + tip + Vec2{-3 * k, f}, c + tip + Vec2{(2 - f) * k, 1.5 * f - 1}, l.tip);
  }
  d.poly({at(8, -1), at(6, -3), at(-1, -3), at(-6, 0), at(-1, 4), at(5, 2)}, l.back);
  d.rect({at(0, 1) - Vec2{2, 0}, {5, 2}}, l.under).rect({round(at(8, -1)) - Vec2{1, 0}, {2, 2}}, "#e0b040");
  d.rect({round(at(6, -2)), {1, 1}}, INK);
}

struct SkyHawk : Living {
  enum State { WHEEL, STOOP, CLIMB, GONE };
  const Look *look = nullptr;
  PerCell<char> lie;
  Flier me;
  Vec2 centre;
  double turn = 0, radius = 100, left = 15, flaps = 0, quiet = 4;
  State doing = WHEEL;
  Ref<Flock> prey;

  bool roofed(Vec2 at) const { return lie.at(cell_of(at)) & ROOFED; }
  // The height of the path is .35 of its width, so that the circle looks as if seen from the side.
  Vec2 on_circle() const { return centre + Vec2{std::cos(turn), .35 * std::sin(turn)} * radius; }
  void settle() override {
    Living::settle();
    centre = (hero() ? hero()->pos : Vec2{400, 200}) + Vec2{fx_rnd.real(-200, 200), -HIGH};
    turn = fx_rnd.real(0, TAU), radius = fx_rnd.real(80, 130), left = fx_rnd.real(12, 22);
    me.pos = on_circle();
  }
  // quiet holds back calls of the sound for 9 seconds after a cry, whichever state asks for one.
  void cry(double db) {
    if (quiet > 0) return;
    quiet = 9;
    play({.snd = {{"hawk_cry", db, {.92, 1.08}}}, .near = 700}, me.pos);
  }
  // Takes the first flock that is near the explorer, at least 50 px below the hawk, grazing and in
  // the open. If none fits, the state stays as it is.
  void find_prey(const Node &p) {
    for (Flock *f : flocks) {
      Vec2 at = f->middle(), d = at - p.pos;
      bool near = abs(d.x) <= 500 && abs(d.y) <= 300, below = at.y >= me.pos.y + 50;
      if (!near || !below || !f->grazing() || roofed(at - Vec2{0, 8})) continue;
      prey = f, doing = STOOP;
      return cry(-10);
    }
  }
  void step(double dt) override {
    quiet -= dt, flaps = max(flaps - dt, 0), left -= dt;
    Node *p = hero();
    if (!p) return;
    // This comes before the switch, so a shot breaks off wheeling, stooping and climbing alike. A
    // hawk that is already leaving is not scared again.
    if (doing != GONE && scare(me.pos, {.shot = 40})) {
      doing = GONE, left = fx_rnd.real(18, 30), flaps = 1.2;
      me.vel = {me.pos.x < p->pos.x ? -160 : 160, -140};
      cry(-8);
    }
    switch (doing) {
    case WHEEL:
      // The centre closes a quarter of the gap per second, so the circle trails behind him instead
      // of being fixed to him.
      centre = mix(centre, p->pos - Vec2{0, roofed(p->pos) ? OVER_ROOFS : HIGH}, .25 * dt);
      // The lowest point of the ellipse is .35 * radius below the centre. With radius 100 and
      // water at y 800 the centre may go down to 705, so the path bottoms out at 740.
      for (Waters *w : waters) centre.y = min(centre.y, w->y - OVER_WATER - .35 * radius);
      // Dividing by the radius gives wide and narrow circles the same pace: at radius 110 it turns
      // half a radian per second.
      turn += 55 / radius * dt;
      // It steers for the point on the circle at no more than 140 px/s and blends into that speed,
      // so a centre that moves away causes no jump.
      me.vel = mix(me.vel, toward({}, (on_circle() - me.pos) / dt, 140), 3 * dt);
      me.pos += me.vel * dt;
      if (fx_rnd.chance(.12 * dt)) flaps = fx_rnd.real(.6, 1.1);
      if (fx_rnd.chance(.05 * dt)) cry(-14);
      // The timer is set again before the search, so a search without result also waits 16 to 30
      // seconds for the next one.
      if (left <= 0) left = fx_rnd.real(16, 30), find_prey(*p);
      break;
    case STOOP: {
      Flock *f = prey.get();
      // The flock may be gone or have taken off for another reason; then there is nothing left to
      // dive at.
      if (!f || !f->grazing()) {
        doing = CLIMB;
        break;
      }
      Vec2 way = f->middle() - Vec2{0, 6} - me.pos;
      me.vel = mix(me.vel, unit(way) * 420, 4 * dt);
      me.pos += me.vel * dt;
      // At 34 px the flock is told to flee and the hawk turns upward, which ends the dive short of
      // the birds.
      if (way.length() < 34) f->flee(me.pos), flaps = .8, doing = CLIMB;
      break;
    }
    case CLIMB:
      me.vel = mix(me.vel, {me.vel.x < 0 ? -120 : 120, -150}, 2.5 * dt);
      me.pos += me.vel * dt;
      // The new centre is placed so that the present angle on the circle falls at the hawk's own
      // x, and it glides into the round without swerving sideways.
      if (me.pos.y < p->pos.y - HIGH + 10) doing = WHEEL, centre = me.pos - Vec2{std::cos(turn) * radius, 0};
      break;
    case GONE:
      me.pos += me.vel * dt;
      if (left > 0) break;
      doing = WHEEL, left = fx_rnd.real(16, 30), me.vel = {};
      // It returns from 700 px to one side of the new centre and a little above it, with no speed,
      // and the wheeling then draws it in.
      centre = p->pos + Vec2{fx_rnd.real(-300, 300), -HIGH};
      me.pos = centre + Vec2{fx_rnd.chance(.5) ? 700 : -700, -60};
    }
  }
  void draw(Draw &d) override {
    double beat = flaps > 0 ? 5 * std::sin(14 * now.live) : .8 * std::sin(1.3 * now.live);
    if (seen.has(me.pos)) draw_hawk(d, *look, round(me.pos), me.vel, doing == STOOP, beat);
  }
};

void place(DecorRoom &r, Rng &) {
  // The hawk is placed only where a flock exists by now, so flocks have to be set up before this
  // runs.
  if (!flocks.first()) return;
  const Look *look = row<Look>(r.look.word("hawk", "hawk"));
  if (look) r.add<SkyHawk>([&](SkyHawk &h) { h.look = look, h.lie = r.lie, h.z = -2; });
}
const Rows<Contact> sheet{{"hawks", [] {
                             return contact::drawing({200, 150}, 4, [](Draw &d) {
                               double y = 20;
                               for (const Look &l : looks) {
                                 // Three wing positions, with beats -5, 0 and 5. The middle bird
                                 // has a negative speed and so shows the mirrored side.
                                 for (int i = 0; i < 3; i++)
                                   draw_hawk(d, l, {30. + 50 * i, y}, {i == 1 ? -50. : 50., 0}, false, 5. * (i - 1));
                                 draw_hawk(d, l, {180, y}, {40, 60}, true, 0);
                                 y += 35;
                               }
                             });
                           }}};
const Rows<Decor> here{{"hawk", 89, FOR_LOOKS | OUTDOORS | NO_BOSS, place}};
} // namespace
