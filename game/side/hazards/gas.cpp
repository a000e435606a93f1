/*
 * Blows up one bubble after another at a spot in the mud and lets each rise until it is burst or
 * gets to the top. way holds the phase and up the height risen; size(), works() and heart() are
 * worked out from these, and body follows them in step(). use() bursts the bubble and calls
 * rest(), which leads to the next round.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
// The rise has no time limit: step() ends it by height, through rest().
constexpr double SECS[] = {1.6, INFINITY, .8}; // swells, rises, rests
constexpr double SPEED = 70, FULL = 20, REACH = 96, HARM = 120;
constexpr Color SKIN = "#b8e070", GLOW = "#e8ff90", MUD = "#2a2a18";

// Marsh gas: bubbles that grow in the mud and rise. Bursting, they throw him high, and hurt others.
struct Seep : Machine {
  Cycle way{SECS};
  double high = 0, up = 0;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), h = r.i(2, 8);
    return {{{x, y - h + 1, 1, h}}, {{x, y + 1, 1, 1}}, {{x - 1, y - h, 3, h + 1}}, Site::FLIES};
  }
  void read(const Rec &r, int n) {
    pos = r.foot(), z = 2, high = TILE * r.r(2, 8);
    // Sets neighbours out of step: seeps 0 to 3 start at 0, .7, 1.4 and .5 s. mod() keeps them all
    // within the swelling phase.
    way.skip(mod(.7 * n, SECS[0]));
  }
  void enter() override {
    body = &knob({-24, -48, 48, 48});
    body->moves = true;
    step(0);
  }
  double size() const { return way.at == 0 ? 6 + 14 * way.part() : way.at == 1 ? FULL : 0; }
  bool works() const override { return size() > 4; }
  // Swelling, it sits on the mud. At full size its middle is FULL above pos, just where the rise
  // takes over.
  Vec2 heart(Vec2) const override { return pos - Vec2{0, way.at == 0 ? size() : FULL + up}; }
  void rest() { way.at = 2, way.left = SECS[2], up = 0; }
  void use() override {
    if (!works()) return;
    // Place and size are taken before rest(), which brings both size() and up to 0.
    Vec2 at = heart({});
    double r = size();
    rest();
    play({.snd = {{"explosion", -6, 1.3}, {"hiss", -6, .6}},
           .smoke = {6, 40, 0, {.6, .7, .4, .5}},
           .burst = {{.tex = "wisp",
             .amount = 18,
             .lifetime = .6,
             .spread = 180,
             .speed = {60, 200},
             .colors = {GLOW, SKIN, fade(SKIN, 0)},
             .z = 3}},
           .kick = .12},
      at);
    if (Player *p = player(); p && distance(p->pos, at) < REACH + r) {
      // The height still to go, so that he ends up about as high wherever it catches him: with
      // high at 320 and him 100 px up, 320 + 40 - 100 = 260. The square root gives the speed that
      // carries him that far against gravity.
      double climb = max(high + 40 - max(pos.y - p->pos.y, 0), 120);
      p->velocity.x += 4 * clamp(p->pos.x - at.x, -40, 40);
      p->toss(-std::sqrt(2 * p->gravity * climb));
    }
    tell_creatures("gas", at, HARM + r);
    strike(Shape::circle(HARM + r), at, {.creature = 14, .bosses = false, .anew = true});
  }
  void step(double dt) override {
    if (way.step(dt * pace) && way.at == 1 && rnd.chance(.5)) play({.snd = {{"plink", -16, .5}}}, pos);
    // The middle is FULL + up above pos, so it gives out at about high.
    if (way.at == 1 && (up += SPEED * dt * pace) >= high - FULL) {
      play({.smoke = {3, 20, 0, {.6, .7, .4, .35}}}, heart({}));
      rest();
    }
    // The shapes are new on every step, so on has to be set again each time.
    body->shapes = {Shape::circle(max(8, size() + 4))};
    body->shapes[0].on = works();
    body->reshape();
    body->pos = heart({}) - pos;
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live, r = size();
    p.blob({0, -1}, {22, 4}, MUD).rect({-16, -5, 32, 2}, "#4a5a2a");
    for (int i : {-1, 0, 1}) p.ring({10 * i, -5 - 3 * abs(std::sin(3 * t + 2.1 * i))}, 2, fade(SKIN, .6));
    if (way.at != 1) // how far it will rise
      way_mark(p, {0, -26}, {0, -high});
    if (!works()) return;
    Vec2 at = heart({}) - pos;
    double wobble = 1.5 * std::sin(5 * t + pos.x);
    std::vector<Vec2> rim;
    for (int i = 0; i < 20; i++) {
      double a = TAU * i / 20;
      rim.push_back(
        at + Vec2{std::cos(a) * (r + wobble * std::sin(2 * a)), std::sin(a) * (r - wobble * std::sin(2 * a))});
    }
    shine(p, at, 2 * r, fade(GLOW, .5));
    p.poly(rim, fade(SKIN, .3)).path(rim, fade(SKIN, .9), 1.5, true);
    p.disc(at + Vec2{0, 2}, .45 * r, fade(GLOW, .35 + .15 * std::sin(7 * t)));
    p.arc(at - Vec2{.25, .25} * r, .5 * r, 1.05 * PI, 1.5 * PI, {1, 1, 1, .8}, 2);
  }
};
const Rows<RoomSetting> here{
  each<Seep>("gas", "x y height>=1<=60?: bubbles of marsh gas; a shot bursts them, which throws him high")};
} // namespace
