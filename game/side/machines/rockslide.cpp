/*
 * Lets stones or snowballs come loose at a set place at regular times and roll downhill. Rockslide
 * keeps the clock, gives a second of warning and adds a Boulder, which from then on moves by
 * itself with rays against the ground. A Boulder ends in burst(), or quietly in free() once it has
 * fallen out of the level. Since both release it, the code returns at once after either.
 */
#include "game/fx/effects.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/machines/stones.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double GRAVITY = 1200, SLOPE = 1500, DRAG = .12, FASTEST = 620, SMASHES = 380, OLDEST = 14, NEAR = 1400;
constexpr double CLEAR = 80; // px between him and a stone that comes loose
constexpr Color GRIT = "#a8a49a", CHIP = "#8a867c", POWDER = "#f4faff";
const Ramp ROCK{"#3a3e46", "#6a6e76", "#a0a4a8", "#8a9a4a"}, SNOW{"#8ab0d0", "#c8dcf0", "#ffffff", "#e8f4ff"};

// Rolls downhill under a simple physics of its own, until it meets a wall too fast, water, or its rest.
struct Boulder : Machine {
  double r = 18, spin = 0, still = 0, age = 0, dust = 0;
  int hits = 3;
  bool snow = false, grounded = false;
  Vec2 speed;
  bool struck = false; // him, once: it rolls on over who lies there, and rocks to and fro in a hollow

  Boulder() { key = "boulders", z = 2; }
  bool works() const override { return true; }
  void use() override { burst(); }
  void step(double dt) override {
    age += dt, dust -= dt, speed.y += GRAVITY * dt;
    Vec2 move = speed * dt;
    if (double way = sign(speed.x); abs(speed.x) > 1) {
      // Looks from a little above the middle, so low steps do not count as walls, and as far as
      // this step's move, so a fast stone does not slip through.
      Vec2 from = pos - Vec2{0, .35 * r};
      if (auto wall = ray(from, from + Vec2{way * (r + abs(move.x) + 1), 0}); wall && abs(wall->normal.x) > .75) {
        if (abs(speed.x) > SMASHES) return burst();
        // A slower stone bounces back with about a third of its speed, 300 px a second becoming
        // -105, and stays where it is sideways for this step.
        speed.x *= -.35, move.x = 0;
        play({.snd = {{"impact", -12, .7}}}, pos);
      }
    }
    pos += move;
    land(dt);
    // Turns by the distance rolled over the radius, so the stone seems to roll without slipping.
    speed.x = clamp(speed.x, -FASTEST, FASTEST), spin += speed.x * dt / max(r, 1);
    if (grounded && abs(speed.x) > 180 && due(dust, 0, .12))
      play({.dust = {2, 40, 0, GRIT}}, pos + Vec2{-.6 * r * sign(speed.x), r});
    still = grounded && abs(speed.x) < 18 ? still + dt : 0;
    if (still > 1.4 || age > OLDEST || wet()) return burst();
    if (pos.y > level()->level_size.y + 200) return free();
    meet();
  }
  void land(double dt) {
    // Reaches 6 px below the stone, which keeps it on the ground where a slope falls away under
    // it.
    auto floor = ray(pos - Vec2{0, .5 * r}, pos + Vec2{0, r + 6});
    // A stone that rises faster than 40 px a second is left in the air, or it would be pulled back
    // to the ground. Floors too steep, with a normal.y of -.3 or more, do not carry it either.
    bool was = std::exchange(grounded, floor && speed.y >= -40 && floor->normal.y < -.3);
    if (!grounded) return;
    pos.y = floor->at.y - r;
    if (!was && speed.y > 420) play({.snd = {{"impact", -6, .6}}, .dust = {6, 70, 0, GRIT}, .kick = .12}, floor->at);
    Vec2 n = floor->normal, along{-n.y, n.x};
    // Keeps only the speed along the ground, then adds the slope's pull. On ground that falls to
    // the right at 30 degrees, n.x is .5 and the gain is 750 px per second squared. The thud above
    // needs the falling speed, so it comes before this.
    speed = along * ((dot(speed, along) + SLOPE * n.x * dt * sign(along.x)) * (1 - DRAG * dt));
  }
  bool wet() const {
    if (const Pools *p = pools.first(); p && p->at(pos + Vec2{0, .5 * r})) return true;
    for (const Waters *w : waters) // it rolls over ice, and through rivers
      if (w->y < pos.y - .3 * r && State(w->key) != "river"_s && !(State(w->key) == "frostlake"_s && w->works()))
        return true;
    return false;
  }
  void meet() {
    for (Creature *c : enemy)
      if (!c->boss() && abs(speed.x) > 120 && distance(c->pos, pos) < r + 14) c->hazard_hurt(2);
    for (Shot *s : player_shots)
      if (s->passed(pos) < r + 6) {
        // A charged shot takes all three hits at once.
        hits -= s->charged ? 3 : 1;
        s->pop();
        play({.snd = {{"stone_break", -10, 1.2}}, .debris = {3, 100, 0, CHIP}}, pos);
        if (hits <= 0) return burst();
      }
    Player *p = player();
    if (!p || struck || abs(speed.x) + abs(speed.y) <= 60) return;
    Vec2 off = p->pos - pos;
    if (abs(off.x) > r + 10 || abs(off.y) > r + 18) return;
    // Where at_rest() holds for his place, the stone breaks up and does him no harm.
    if (at_rest(p->pos)) return burst();
    struck = true;
    p->hurt(1, pos, false, true);
    // Throws him away from the middle of the stone, or along its way if he is exactly above or
    // below it.
    p->velocity += Vec2{360 * (off.x ? sign(off.x) : sign(speed.x)), -280};
  }
  void burst() {
    if (snow) {
      play({.snd = {{"land", -4, .6}}, .dust = {16, 140, 0, POWDER}, .debris = {10, 160, 0, "#e8f4ff"}}, pos);
    } else {
      explosion(pos, 1.6 * r, "#9a968c");
      PFX::debris(*parent(), pos, CHIP, 12, 180, 600, true);
      play({.snd = {{"stone_break", -4, .7}}, .dust = {8, 80, 0, GRIT, {0, r}}}, pos);
    }
    free();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    if (grounded) p.rect({-.8 * r, r - 2, 1.6 * r, 3}, {0, 0, 0, .25});
    round_stone(p, {}, r, spin, snow ? SNOW : ROCK);
  }
};

// High on a slope something comes loose, again and again.
struct Rockslide : Machine {
  double period = 2, radius = 18, t = 0;
  bool snow = false, warned = false;

  static Site site(const Rec &r) { return {{{r.i(0), r.i(1), 1, 1}}, {}, {}}; }
  void read(const Rec &r) {
    pos = r.mid(), period = max(r.r(2), 2), radius = max(r.r(3, 18), 4), t = r.r(4, .5) * period,
    snow = r.w(5) == "snow";
  }
  bool works() const override { return warned; }
  // Skips ahead to the last second, so the warning still comes first; within that second it
  // changes nothing.
  void use() override { t = max(t, period - 1); }
  double downhill() const {
    double deep[2];
    for (int i : {0, 1}) {
      Vec2 from = pos + Vec2{i ? 128. : -128., -TILE}, to = from + Vec2{0, 12 * TILE};
      auto hit = ray(from, to);
      // A larger y is lower ground. A probe that starts in rock counts as high and one that finds
      // no floor as deepest, so with 100 on the left and 300 on the right the stone goes right.
      deep[i] = level()->solid_at(from) ? from.y : hit ? hit->at.y : to.y; // uphill it may begin in the rock
    }
    return sign(deep[1] - deep[0]);
  }
  void step(double dt) override {
    t += dt;
    double far = player() ? distance(player()->pos, pos) : INFINITY;
    bool near = far < NEAR;
    // warned is set even with nobody near, because the exchange comes before that test; works()
    // therefore shows the last second in any case.
    if (t >= period - 1 && !std::exchange(warned, true) && near)
      play({.snd = {{"impact", -16, .5}}, .debris = {5, 60, 0, CHIP}}, pos - Vec2{0, radius});
    if (warned && near && rnd.chance(12 * dt))
      play({.dust = {1, 30, 0, GRIT}}, pos + Vec2{fx_rnd.real(-radius, radius), radius});
    if (t < period) return;
    // The clock starts over before the test below, so a fall that is held back waits a whole
    // period.
    t = 0, warned = false;
    if (!near || far < radius + CLEAR) return; // it would appear on top of him
    level()->add<Boulder>([&](Boulder &b) {
      b.pos = pos, b.r = radius, b.snow = snow, b.speed = {160 * downhill(), 0};
    });
    play({.snd = {{"stone_break", -8, .6}}}, pos);
  }
};
const Rows<RoomSetting> here{each<Rockslide>(
  "rockslide", "x y seconds>=2<=600 radius>=6<=64? phase>=0<=1? rock/snow?: boulders come loose there, or snowballs")};
} // namespace

// For other machines that want a single stone with a first sideways push. The stone frees itself
// when it bursts, so the reference must not be kept.
Machine &drop_boulder(Node &room, Vec2 at, double radius, double push) {
  return room.add<Boulder>([&](Boulder &b) { b.pos = at, b.r = radius, b.speed = {push, 0}; });
}
