// A hive under an overhang. Shot down, it bursts, and its bees fall upon the nearest creature.
#include "game/fx/cue.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SWARM = 7, STING = .6, EVERY = .35, REACH = 420; // seconds, damage, seconds, px
constexpr double STEM = 8;
constexpr int WHOLE = 4, SWARMING = 14; // bees

Canvas paint_hive(const int *) {
  constexpr Color COMB = "#c8963c", BAND = "#6a4a20";
  Canvas c(17, 18, {8, 0});
  for (int y = 0; y < 18; y++) {
    // The half width follows a sine that starts and ends just above zero: row 0 gives .8, cut to
    // 0, and row 8 gives 6.97, cut to 6, so 13 pixels.
    int w = int(7 * std::sin(PI * y / 17. * .92 + .12));
    for (int x = -w; x <= w; x++) {
      Color k = (y + int(abs(x) * .3)) % 4 ? COMB : BAND;
      if (x > 1 && x < w - 1 && y > 3 && y < 10) k = lighten(k, .15);
      c.set_px(x, y, x < 2 - w ? darken(k, .25) : k);
    }
  }
  return c.rect(-1, 14, 3, 2, "#1a1008");
}

// doing runs one way, from HANGS once it is scared through FALLS to SWARMS. pos changes its
// meaning with it: the top of the comb at first, the middle of the swarm after burst.
struct WildHive : Node {
  enum State { HANGS, FALLS, SWARMS };
  State doing = HANGS;
  struct Bee {
    Vec2 off;
    double phase;
  };
  std::vector<Bee> bees;
  double speed = 0, left = SWARM, sting = 0;
  Ref<Creature> target;

  void settle() override {
    if (bosses.first()) return free();
    for (int i = 0; i < WHOLE; i++) bees.push_back({{}, fx_rnd.real(0, TAU)});
  }
  void burst() {
    // The picture is 18 px high and hangs from pos, so 8 px down is about its middle. The bees
    // that circled it stay, and new ones fill up the number from 4 to 14.
    doing = SWARMS, pos.y += 8;
    while (bees.size() < SWARMING) bees.push_back({{fx_rnd.real(-6, 6), fx_rnd.real(-6, 6)}, fx_rnd.real(0, TAU)});
    play({.snd = {{"stone_break", -6, 1.5}, {"hiss", -4, 2.2}},
           .sparks = {12, 60, 180, "#e0a030"},
           .debris = {8, 60, 0, "#5a3a14"},
           .kick = .08},
      pos);
  }
  Creature *nearest() const {
    Creature *found = nullptr;
    double near = REACH;
    for (Creature *c : enemy) {
      if (!c->reachable() || as<Boss>(c) || in_liquid(c->pos)) continue;
      double far = distance(c->pos, pos);
      // The ray is cast just for one that would win so far. With rock between, the distance counts
      // threefold, so it must be within 140 px: one 100 px away behind a wall counts as 300 and
      // loses to one in sight at 250.
      if (far < near && ray(pos, c->pos, 1, {.one_way = false})) far *= 3; // over a hump, but not into the next cave
      if (far < near) near = far, found = c;
    }
    return found;
  }
  void swarm(double dt) {
    if ((left -= dt) <= 0) return free();
    // It sticks to its target until that is gone or out of reach, even if another comes nearer.
    // Without one it looks again in each step.
    if (!target || !target.get()->reachable()) target = nearest();
    Creature *c = target.get();
    if (!c) {
      pos += Vec2{std::sin(1.3 * now.game), std::cos(1.7 * now.game)} * (30 * dt);
      return;
    }
    pos = toward(pos, c->pos, 130 * dt);
    // The timer runs down on the way too, so the first sting lands on arrival. After that there is
    // one each .35 s, at most about 12 damage in the 7 s.
    if ((sting -= dt) > 0 || distance(pos, c->pos) > 18) return;
    sting = EVERY;
    c->hurt_later(STING);
    c->_take_shove({sign(c->pos.x - pos.x), -.3}, false);
  }
  void step(double dt) override {
    switch (doing) {
    case HANGS:
      if (!scare(pos + Vec2{0, 9}, {.shot = 11})) break;
      doing = FALLS;
      play({.snd = {{"hiss", -10, 1.6}}, .sparks = {5, 40, 100, "#c89030"}}, pos);
      break;
    case FALLS:
      speed += 600 * dt;
      // The ray looks ahead by this step's fall and 2 px more, so a fast hive cannot slip through
      // a thin floor. The depth limit ends a fall that meets nothing.
      if (ray(pos + Vec2{0, 14}, pos + Vec2{0, 16 + speed * dt}) || in_liquid(pos + Vec2{0, 14}) || pos.y > 40000)
        burst();
      else
        pos.y += speed * dt;
      break;
    case SWARMS: swarm(dt);
    }
  }
  void draw(Draw &d) override {
    if (doing == HANGS) d.rect({-1, -STEM, 2, STEM + 1}, "#4a3418");
    if (doing != SWARMS) d.pic(sprite("wild_hive", {}, paint_hive), Vec2{-8, 0});
    double t = now.live, wide = doing == HANGS ? 12 : 9;
    for (const Bee &b : bees) {
      Vec2 at = round(b.off + Vec2{std::sin(5 * t + b.phase), .6 * std::cos(7 * t + 1.3 * b.phase)} * wide +
        Vec2{0, doing == HANGS ? 10 : 0});
      d.rect({at, {1, 1}}, "#f0c030").rect({at + Vec2{1, 0}, {1, 1}}, "#1a1408");
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  const Level &l = r.level;
  const Grid &g = l.grid;
  bool wild = r.look.place == Place::OUT || r.look.place == Place::CAVE; // not over somebody's table
  if (r.look.word("hive") != "yes" || !wild || rng.chance(.5)) return;
  std::vector<Vec2> spots;
  for (int y = 2; y < g.h - 4; y++)
    for (int x = 3; x < g.w - 3; x++) {
      double mid = x * TILE + TILE / 2;
      bool free = g.at(x, y - 1) == '#' && !l.hidden({x, y}) && !(r.lie.at(x, y) & HOUSED);
      for (int down = 0; down < 4; down++) free &= g.at(x, y + down) == ' ';
      for (int side = -2; side <= 2; side++) free &= g.at(x + side, y) == '#' || g.at(x + side, y) == ' ';
      // It hangs 7 px under the ceiling line and draws its stem from 8 px above pos, so the stem
      // reaches 1 px into the rock and shows no gap.
      if (free)
        spots.push_back({mid, (l.ceiling_line.has({x, y - 1}) ? l.ceiling_line.y(mid, y - 1) : y * TILE) + STEM - 1});
    }
  if (!spots.empty()) r.add<WildHive>([&](WildHive &h) { h.z = 2, h.pos = rng.pick(spots); });
}
const Rows<Decor> here{{"hive", 72, 0, place}};
} // namespace
