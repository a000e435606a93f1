/*
 * Runs a spring through a cycle of rest, warning and spout, and hurls up what its water touches.
 * Entering a phase sets off its sounds and, for the spout, empties the list of those already
 * thrown; while it spouts, each step tests creatures and then the player against a growing column.
 * The drawing takes its height from the same growth, so that water and reach rise together.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
enum { QUIET, TELL, SPOUT };
constexpr double WIDE = 17.6, GROWS = .18, SINKS = .35, OVER = .6 * TILE, PULL = 1500;
constexpr Color WATER = "#dff4f0", DEEP = "#7cc8c0", FOAM = "#ffffff";

Canvas paint_mouth(const int *) {
  const Ramp stone = material_ramp("#a89a80");
  Canvas c(48, 16, {24, 10});
  fill_poly(c, {{-20, 3}, {-13, -4}, {13, -4}, {20, 3}}, stone);
  c.oval({0, -3}, {11, 2.5}, "#2a5a58").rect(-8, -4, 16, 1, DEEP);
  for (int side : {-1, 1}) c.rect(side * 15 - 2, -1, 4, 1, stone[5]);
  return c.outline(INK);
}

// A spring that bubbles, and then throws up whoever stands over it.
struct Geyser : Machine {
  // Lengths of the three phases, in the order of the enum. They stand before round because members
  // are initialised in the order they are declared, and round is built from them.
  double high = 0, wisp = 0, secs[3] = {1, .9, 1.3};
  Cycle round{secs};
  Struck thrown;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), h = max(r.i(2, 9), 1);
    return {{{x, y - h, 1, h + 1}}, {{x, y + 1, 1, 1}}, {{x - 1, y - h + 1, 3, h}}, Site::FLIES};
  }
  // Behind the explorer, or its water would hide him on his way up.
  void read(const Rec &r, int n) { pos = r.foot(), z = 1, high = TILE * max(r.r(2, 9), 1), round.left = 1 + .9 * n; }
  bool works() const override { return round.at == SPOUT; }
  // It only cuts the rest short, so the warning still comes before the water.
  void use() override {
    if (round.at == QUIET) round.left = 0;
  }
  // Seconds since the spout began, over GROWS: after .09 seconds the column has half its height.
  // It means something only during SPOUT.
  double grown() const { return clamp(round.part() * secs[SPOUT] / GROWS, 0, 1); }
  Vec2 heart(Vec2 near) const override { return {pos.x, clamp(near.y, pos.y - high, pos.y)}; }
  void step(double dt) override {
    if (round.step(dt * pace)) switch (round.at) {
      case QUIET: round.left = 2.6 * rnd.real(.8, 1.25); break;
      case TELL: play({.snd = {{"hiss", -10, .7}}, .near = 900}, pos); break;
      case SPOUT:
        thrown.clear();
        play({.snd = {{"splash", -2, .6}, {"hiss", -6, 1.3}}, .kick = .12, .near = 900}, pos);
        play({.sparks = {18, 380, 30, FOAM}}, pos - Vec2{0, 6});
      }
    if (due(wisp, dt, .35) && round.at == QUIET && rnd.chance(.6))
      play({.smoke = {2, 20, 0, fade(WATER, .5)}}, pos + Vec2{fx_rnd.real(-6, 6), -4});
    if (round.at == TELL && rnd.chance(30 * dt))
      play({.sparks = {2, 160, 25, WATER}}, pos + Vec2{fx_rnd.real(-8, 8), -2});
    if (!works()) return;
    Rect column = Rect(pos.x - WIDE - 4, pos.y - high * grown(), 2 * WIDE + 8, high * grown());
    // Tests and marks in one go: the assignment at the end yields true, so each is caught once per
    // spout. Whatever should spare somebody has to be asked before this, or he counts as thrown.
    auto caught = [&](Node &n, Vec2 at) { return column.has(at) && !thrown.contains(n.id) && (thrown[n.id] = 1); };
    for (Creature *c : enemy)
      if (!c->boss() && caught(*c, c->pos)) {
        c->hazard_hurt(2);
        // Height goes with the square of speed, so .6 of the speed gives .36 of the height.
        if (c->uses_gravity) c->velocity.y = -.6 * std::sqrt(2 * PULL * (high + OVER));
      }
    Player *p = player();
    if (!p || p->is_dashing() || p->is_stomping()) return; // it throws him once that is over
    // How far he is below the column's full height. In its last tile he is neither thrown nor
    // marked.
    double left = p->pos.y - pos.y + high;
    if (left < TILE || !(caught(*p, p->pos) || caught(*p, p->pos + Vec2{0, 14}))) return;
    // The squared speed that would lift him, under his own gravity, to one tile below the room's
    // top. Higher up than that it is 0.
    double top = 2 * p->gravity * max(p->pos.y - TILE, 0); // where he weighs little he would fly out of the view
    // Up is negative, so min keeps a faster rise he already has. The speed is the root of 2 * PULL
    // * distance: 300 px give about 949 px/s.
    p->toss(min(p->velocity.y, -std::sqrt(min(2 * PULL * (left + OVER), top))));
    play({.snd = {{"jump", -8, .8}}, .sparks = {10, 260, 50, FOAM}}, p->pos + Vec2{0, 12});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live + pos.x, k = round.part();
    if (!works()) way_mark(p, {0, -14}, {0, -high});
    p.blit("geyser", {}, paint_mouth);
    if (round.at == TELL) {
      p.rect({-10, -8 - 12 * k, 20, 8 + 12 * k}, fade(WATER, .4 * k));
      for (int i = 0; i < 6; i++)
        p.disc({10 * std::sin(13 * t + 1.7 * i), -5 - 12 * k * abs(std::sin(9 * t + i))}, 2 + 2 * k, fade(FOAM, .7));
    }
    if (!works()) return;
    // Over the last .35 seconds the picture fades and sinks to .4 of its height; the column that
    // catches stays as high as before.
    double falls = clamp((1 - k) * secs[SPOUT] / SINKS, 0, 1), top = -high * grown() * (.4 + .6 * falls);
    for (auto [share, c] : {std::pair{1., fade(DEEP, .35 + .25 * falls)}, {.72, fade(WATER, .35 + .35 * falls)},
           {.3, fade(FOAM, .7 * falls + .1)}}) {
      std::vector<Vec2> skin;
      // Down the left edge and back up the right one, for a closed outline that widens from .8 of
      // its share at the top to 1.3 at the mouth.
      for (int i = 0; i <= 10; i++)
        skin.push_back({-share * WIDE * (.8 + .05 * i) - 3 * share * std::sin(20 * t + 1.3 * i), top * (1 - i / 10.)});
      for (int i = 10; i >= 0; i--)
        skin.push_back({share * WIDE * (.8 + .05 * i) + 3 * share * std::sin(17 * t + 2.1 * i), top * (1 - i / 10.)});
      p.poly(skin, c);
    }
    for (int i = 0; i < 8; i++) { // streaks that rise, and a crown of foam
      // At the first moment top is 0, and max keeps the divisor from being zero.
      double y = mod(900 * t + 71 * i, max(-top, 1));
      p.rect({-12 + 3. * i, -y, 2, min(18, y)}, fade(FOAM, .6 * falls));
      double a = 7 * t + TAU * i / 8;
      p.disc(
        {14 * std::cos(a), top + 4 * std::sin(1.3 * a)}, 6 + 2 * std::sin(a), fade(i % 2 ? FOAM : WATER, .85 * falls));
    }
  }
};
const Rows<RoomSetting> here{
  each<Geyser>("geyser", "x y high>=1<=60?: hot springs that throw up whoever stands over them")};
} // namespace
