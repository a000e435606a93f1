/*
 * A thistle releases balls of down at a steady pace, and each one carries whoever stands on it
 * along a straight line to a set place. Thistle::step() keeps the time and hands the Puff its two
 * ends. The Puff then works out its place from the distance covered until it arrives or is used,
 * when it bursts, stops carrying and fades out. `gone` separates the two halves of its life:
 * negative while it drifts, and the seconds since the burst after that.
 */
#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double SPEED = 62, R = 30, NEAR = 1600, FADES = .5;
constexpr Color STEM = "#5a7a3a", PURPLE = "#a05ab8", FLUFF = "#f4f0ea", SHADE = "#c8c4d0";

// A ball of down that drifts to its end in a straight line. One can ride on it.
struct Puff : Machine {
  Vec2 from, to;
  double gone = -1, far = 0, sag = 0, bob = 0; // gone: seconds since it burst
  Hop hop;

  void enter() override {
    pos = from;
    // The deck is a thin strip near the top of the ball, as wide as the ball itself.
    body = &deck(*this, {-R, -20.5, 2 * R, 8});
  }
  bool works() const override { return gone < 0; }
  void step(double dt) override {
    if (gone >= 0) {
      if ((gone += dt) >= FADES) free();
      return;
    }
    bool ridden = rides(*body);
    // Under a rider it sinks 10 px within a third of a second, and comes back up as slowly.
    sag = toward(sag, ridden ? 10 : 0, 30 * dt), bob += dt, far += SPEED * dt;
    // The share of the way done: 620 px take 10 s. The lower limit of 1 avoids dividing by zero
    // when both ends are the same.
    double k = clamp(far / max(distance(from, to), 1), 0, 1);
    // Placed anew from the line on every step, so bobbing and sagging never add up to a drift away
    // from it.
    carry_to(*this, mix(from, to, k) + Vec2{0, 5 * std::sin(2 * bob) + sag}, 0);
    if (hop.step(ridden, SPEED * aim(from, to).x)) player()->wind = 0; // they drift with it
    if (ridden && rnd.chance(6 * dt)) play({.sparks = {1, 30, 40, FLUFF, {fx_rnd.real(-R, R), 8}, {0, 1}}}, pos);
    if (k >= 1) use();
  }
  void use() override {
    // A second call must not start the fading again.
    if (gone >= 0) return;
    // The deck goes at once, while the picture still has FADES seconds left.
    gone = 0, body->shapes[0].on = false;
    play({.snd = {{"hiss", -18, 1.4}}, .dust = {10, 50, 180, FLUFF}}, pos);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Grows to twice its size as it fades: 30 px at the burst, 60 px after half a second.
    double a = gone < 0 ? 1 : 1 - gone / FADES, r = R * (gone < 0 ? 1 : 1 + 2 * gone);
    p.disc({}, r, fade(FLUFF, .25 * a))
      .disc({0, 4}, .8 * r, fade(SHADE, .4 * a))
      .disc({0, -2}, .75 * r, fade(FLUFF, .65 * a));
    for (int i = 0; i < 18; i++) {
      Vec2 way = polar(TAU * i / 18 + .15 * bob), tip = way * (r * (.92 + .12 * std::sin(3.1 * i)));
      p.line(way * 4, tip, {1, 1, 1, .6 * a}).disc(tip, 1.6, {1, 1, 1, .9 * a});
    }
    p.disc({}, 3, fade("#6a5030", a)).line({-24, -17}, {24, -17}, {1, 1, 1, .6 * a}, 2);
  }
};

// A thistle that lets go of one again and again.
struct Thistle : Machine {
  Vec2 to;
  double every = 4, t = 0;

  static Site site(const Rec &r) {
    Site s{::along({r.i(0), r.i(1)}, {r.i(2), r.i(3)}), {{r.i(0), r.i(1) + 1, 1, 1}}, {}};
    s.carries = ::along({r.i(0), r.i(1) - 1}, {r.i(2), r.i(3) - 1}, 2);
    return s;
  }
  // Behind who waits beside it.
  void read(const Rec &r) { pos = r.mid(), to = r.mid(2), z = 1, every = max(r.r(4, 4), 2), t = .6 * every; }
  // Makes the next step() release one straight away.
  void use() override { t = every; }
  void step(double dt) override {
    if ((t += dt) < every) return;
    // Set back before the distance is tested, so a thistle with nobody near skips its turn and
    // keeps its rhythm.
    t = 0;
    if (hero() && distance(hero()->pos, pos) < NEAR)
      parent()->add<Puff>([&](Puff &b) {
        // Puff::enter() takes its place from `from`, and the random bob keeps several balls from
        // swaying together.
        b.key = "puff", b.z = 3, b.from = pos - Vec2{0, 20}, b.to = to, b.bob = rnd.real(0, TAU);
      });
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double sway = 3 * std::sin(1.2 * now.live + .01 * pos.x), ripe = t / every;
    Vec2 head{sway, -14};
    for (int k = 0; k < 3; k++)
      for (int side : {-1, 1}) {
        Vec2 at{.3 * sway, 8. - 7 * k}, tip{side * (16. - 3 * k) + .4 * sway, at.y - 7};
        p.poly({at + Vec2{0, 6}, tip + Vec2{2. * side, -2}, at - Vec2{0, 4}}, INK)
          .poly({at + Vec2{0, 4}, tip, at - Vec2{0, 2}}, k % 2 ? darken(STEM, .35) : Color(STEM))
          .line(tip, tip + Vec2{3. * side, -2}, "#c8d0a0");
      }
    p.line({0, 16}, head + Vec2{0, 10}, INK, 7).line({0, 16}, head + Vec2{0, 10}, STEM, 4);
    for (int i = 0; i <= 6; i++)
      p.line(head - Vec2{0, 2}, head - Vec2{0, 2} + polar(PI + PI * i / 6, 9),
        i % 2 ? Color(PURPLE) : lighten(PURPLE, .2), 2);
    p.disc(head + Vec2{0, 6}, 8, INK).disc(head + Vec2{0, 6}, 6.5, STEM).disc(head + Vec2{-2, 4}, 3, lighten(STEM, .2));
    // The down shows from 30 percent of the wait on, and grows towards a radius of 22 px as the
    // release comes near.
    if (ripe < .3) return;
    double r = 6 + 16 * ripe;
    p.disc(head - Vec2{0, r / 2}, r, fade(FLUFF, .35 + .4 * ripe));
    for (int i = 0; i < 12; i++)
      p.line(head - Vec2{0, r / 2}, head - Vec2{0, r / 2} + polar(TAU * i / 12 + .2 * now.live, r), fade(SHADE, .6));
  }
};
const Rows<RoomSetting> here{each<Thistle>(
  "down", "x y x y seconds>=2<=600?: a thistle whose down drifts to the second place, with whoever stands on it")};
} // namespace
