/*
 * Runs two sorts of helpers against foes. An Ally has a body of its own: in a step it counts down
 * its wait, places itself by the explorer, strikes as its Manner says and slides, until no living
 * foe of its plan is left and it fades away upward. The strike functions find victims through
 * targets, harm them through bite and report success, which sets the next wait. A Rifle is a child
 * node of an Npc: it asks the caller's strike for a hit, shows the shot, and holds its owner's
 * idle so that Npc::step leaves him at his post.
 */
#include "game/side/people/ally.hpp"
#include "engine/scene/near.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/arms.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double GRAVITY = 1400, REACH = 420, AGAIN = .4, LOST = 600, WALKS = 200, RUNS = 400;
constexpr double BESIDE = 48, BEHIND = 260, WAITS = 3; // px and seconds, where a wall or a ledge keeps him
constexpr Vec2 BOX{16, 38};

struct Ally;
struct Manner { // how each of them strikes
  const char *who;
  Color tint;
  double rest, bite; // seconds after a strike; what it takes of a foe's whole health
  bool (*strike)(Ally &a);
};
bool slam(Ally &a), snare(Ally &a), cut(Ally &a), dart(Ally &a);
const Manner MANNERS[] = {{"oskar", "#c8d8e8", 4, .25, slam}, {"sefa", "#c8f0a0", 2.6, .22, snare},
  {"hakon", "#c8e0ff", 2.4, .35, cut}, {"pip", "#ffe0a0", 1.4, .04, dart}};

struct Ally : Mover {
  AllyPlan plan;
  // A name that MANNERS lacks keeps this first row.
  const Manner *how = &MANNERS[0];
  double _t = 0, _wait = 1.6, _trace = 0, hangs = 0, _block = 0, _behind = 0;
  double _by = 0; // px from the explorer, where he would stand
  Vec2 _to;       // where the trace ends
  int _facing = 1;
  bool _leaves = false;

  void enter() override {
    for (const Manner &m : MANNERS)
      if (plan.who == std::string_view(m.who)) how = &m;
    layer = 0, mask = 1, z = 1; // behind the explorer, where one of them has to be
    shapes = {Shape::box(BOX.x, BOX.y)};
    reshape();
    PFX::light(*this, 50, how->tint, .2);
    play({.snd = {{"land", -4, .8}}, .sparkle = {10, 12, 0, how->tint}}, pos);
    toast_now(plan.meets, true, how->tint);
  }
  bool is(const char *who) const { return who == std::string_view(how->who); }
  // A ray that ends at the foe itself counts as clear.
  bool sees(const Creature &c) const {
    auto wall = ray(pos - Vec2{0, 8}, c.pos);
    return !wall || wall->body == &c;
  }
  std::vector<Creature *> targets(double reach = REACH) const {
    // While they let the explorer look round, so do they.
    if (player() && player()->idles()) return {};
    return within(enemy, pos, reach, [this](Creature &c) { return c.reachable() && plan.foe(c) && c.near(INFINITY); });
  }
  Creature *in_sight() const {
    for (Creature *c : targets())
      if (sees(*c)) return c;
    return nullptr;
  }
  void look_at(Vec2 at) {
    if (int side = sign(at.x - pos.x)) _facing = side;
  }
  // Takes at least 1: pip's .04 of 20 would be .8.
  void bite(Creature &c) {
    c.hurt_later(max(1, c.max_hp * how->bite));
    PFX::sparkle(*parent(), c.pos, how->tint, 6, 8);
  }
  void trace(Vec2 to, double secs = .3) { _trace = secs, _to = to; }

  void step(double dt) override {
    _t += dt, _trace = max(_trace - dt, 0), _block -= dt;
    Player *p = player();
    // He moves pos himself here instead of sliding, so walls don't hold him. From full alpha it
    // takes about .83 s until he is freed.
    if (_leaves) {
      velocity = mix(velocity, {0, -360}, min(4 * dt, 1));
      pos += velocity * dt;
      if ((tint.a -= float(1.2 * dt)) <= 0) free();
      return;
    }
    if (!p) return;
    // This asks for alive, not reachable, and sets no limit of distance: a foe that targets passes
    // over still keeps him here.
    if (!nearest(enemy, pos, INFINITY, [this](Creature &c) { return c.alive() && plan.foe(c); })) {
      _leaves = true;
      toast_now(plan.parts, true, how->tint);
      return play({.snd = {{"dash", -6, .9}}}, pos);
    }
    _wait -= dt;
    // After a cut he hangs where he came out, without gravity, following or striking, though _wait
    // runs on.
    if (hangs > 0) {
      hangs -= dt;
      return slide(dt);
    }
    // Comes before stand_by, whose leap has to replace this speed.
    velocity.y = min(velocity.y + GRAVITY * dt, 700);
    stand_by(*p, dt);
    // A strike that found nobody is tried again after .4 s; hakon rests 2.4 s after one that did.
    if (_wait <= 0) _wait = how->strike(*this) ? how->rest : AGAIN;
    slide(dt);
  }
  static bool wet(Vec2 feet) { return in_liquid(feet - Vec2{0, 4}); }
  // So far beside him there is dry ground, and no wall before it. A lift would take one of them away.
  static bool holds(const Player &p, double by) {
    // With the explorer at (200, 100) and by -48, level is (152, 100). If something blocks the way
    // there, the look down starts at (152, 52) instead; it ends at (152, 148) either way.
    Vec2 level = p.pos + Vec2{by, 0}, above = level - Vec2{0, BESIDE}, from = ray(p.pos, level) ? above : level;
    if (from == above && ray(p.pos, above)) return false; // no mere slope
    auto ground = ray(from, level + Vec2{0, BESIDE});
    Body *under = ground ? ground->body.get() : nullptr;
    // A floor that isn't terrain will do if the explorer stands on it himself, and wet ground if
    // his own feet are wet.
    return under && (under->terrain || under == p.floor()) && (!wet(ground->at) || wet(p.feet()));
  }
  void stand_by(Player &p, double dt) {
    std::vector<Creature *> near = targets();
    double by = -BESIDE * p.facing;
    if (is("oskar") && !near.empty()) { // between him and them
      look_at(near[0]->pos);
      by = near[0]->pos.x >= p.pos.x ? BESIDE : -BESIDE;
      block();
    }
    // While the explorer is in the air, the last _by stays. Each try overwrites it, so when no
    // place holds, it ends at 0, the explorer's own spot.
    if (p.on_floor)
      for (double there : {by, -by, by / 2, -by / 2, 0.})
        if (_by = there; holds(p, there)) break;
    double x = p.pos.x + _by, far = distance(p.pos, pos);
    bool leaps_in_vain = on_wall && (far > BESIDE || !on_floor), storey_off = abs(p.pos.y - pos.y) > 2 * BESIDE;
    // Touching a wall while close neither adds to the count nor clears it, so it isn't lost
    // between two leaps at the same wall.
    if (far > BEHIND || leaps_in_vain || storey_off)
      _behind += dt;
    else if (!on_wall)
      _behind = 0;
    bool wades = wet(pos + Vec2{0, BOX.y / 2}) && !wet(p.feet()); // nobody waits in lava
    Vec2 beside_him = p.pos - Vec2{0, 6};
    // Where the explorer hangs or flies there may be nothing to stand on: he'd only fall again.
    bool behind = far > LOST || wades || _behind > WAITS, holds_him = p.on_floor || (far > LOST && wet(p.feet()));
    // Beyond LOST or in liquid he jumps at once, otherwise after WAITS. Where his box doesn't fit,
    // the count is kept and the next step tries again.
    if (behind && holds_him && fits({}, beside_him)) { // he is the taller one
      play({.sparkle = {10, 12, 0, how->tint}}, pos);
      jump_to(beside_him), velocity = {};
    }
    // An explorer at 300 px/s lets him run at up to 345.
    double way = x - pos.x, most = clamp(1.15 * abs(p.velocity.x), WALKS, RUNS); // whoever runs isn't left alone
    // He brakes as he comes near: 20 px away he wants 80 px/s, and within 8 px he wants to stand.
    velocity.x = toward(velocity.x, abs(way) < 8 ? 0 : clamp(4 * way, -most, most), 1200 * dt);
    // Under GRAVITY this leap rises about 75 px.
    if (on_floor && on_wall && abs(way) > 20 && far > BESIDE) velocity.y = -460;
    // For oskar look_at alone decides, so his shield stays toward the foe while he backs off.
    if (!is("oskar") && abs(velocity.x) > 10) _facing = sign(velocity.x);
  }
  // Stops one shot within 30 px of a point before his chest, then none for .15 s, which step
  // counts down.
  void block() {
    if (_block > 0) return;
    Vec2 front = pos + Vec2{10. * _facing, -6};
    for (Shot *s : enemy_shots) {
      if (distance(s->pos, front) > 30) continue;
      _block = .15;
      play({.snd = {{"plink", -6, .9}}, .sparkle = {4, 5, 0, how->tint}}, s->pos);
      return s->free();
    }
  }

  void draw(Draw &d) override {
    Pose pose = PERSON::pose(velocity, _t, on_floor || _leaves, {}, _facing);
    if (is("oskar")) pose.arm_front = {1.2, .4};
    if (is("pip")) pose.aim = _trace > 0 ? aim({}, {abs(_to.x), _to.y}) : Vec2{1, 0};
    if (is("sefa") && _trace > 0) pose.arm_front = {1.7, .2};
    if (is("hakon")) pose.arm_front = hangs > 0 ? std::array{1.6, .1} : std::array{.6, .3};
    Pen p(d);
    p.dir = _facing;
    p.pic(PIXEL::frame(pose, PERSON::look(how->who)), {0, BOX.y / 2 - 27});
    p.at = {0, BOX.y / 2 - 15};
    if (is("oskar")) arms::shield(p);
    if (is("sefa")) arms::coil(p);
    if (is("hakon") && hangs <= 0) arms::blade(p);
    if (_trace <= 0) return;
    // Runs from 1 to 0 in .3 s; the shorter trace of a cut starts at .83.
    double a = _trace / .3;
    if (is("hakon")) {
      d.line({}, _to, {.78, .88, 1, .7 * a}, 3).line({}, _to, {1, 1, 1, a});
    } else {
      // The line bends up to 14 px above its middle and straightens as it fades.
      Vec2 from{8. * _facing, -6}, top = mix(from, _to, .5) - Vec2{0, 14 * a};
      d.line(from, top, {.8, .95, .6, a}).line(top, _to, {.8, .95, .6, a});
    }
  }
};

// Hits all targets within 150 px to the side and 70 px up or down, and needs him on the floor.
// With nobody there it answers false and makes no noise.
bool slam(Ally &a) {
  if (!a.on_floor) return false;
  bool any = false;
  for (Creature *c : a.targets(170)) {
    Vec2 d = c->pos - a.pos;
    if (abs(d.x) > 150 || abs(d.y) > 70) continue;
    any = true;
    a.bite(*c);
  }
  if (any) play({.snd = {{"impact", -2, .7}}, .dust = {10, 40, 0, "#a8a49a"}, .kick = .15}, a.pos + Vec2{0, 19});
  return any;
}
// What snare and dart share: the first target in sight is bitten at once, and the trace is just
// for show.
bool fling(Ally &a, double pitch) {
  Creature *c = a.in_sight();
  if (!c) return false;
  a.look_at(c->pos);
  a.trace(c->pos - a.pos);
  play({.snd = {{"switch", -6, pitch}}}, a.pos);
  a.bite(*c);
  // A longer reel that the foe already has isn't cut short.
  if (a.is("sefa")) c->_reel = max(c->_reel, .8);
  return true;
}
bool snare(Ally &a) { return fling(a, 1.4); }
bool dart(Ally &a) { return fling(a, 1.6); }
// Tries the foe's far side first, then the near one. From x 200 against a foe at 300 that is 326,
// then 274; at 326 he faces left, back at the foe. If his box is blocked at both, the next foe in
// sight is tried.
bool cut(Ally &a) { // beside whom he can
  for (Creature *c : a.targets(320)) {
    if (!a.sees(*c)) continue;
    int side = c->pos.x < a.pos.x ? -1 : 1;
    for (int past : {side, -side}) {
      Vec2 to = c->pos + Vec2{26. * past, -4};
      if (!bodies(Shape::box(BOX.x, BOX.y), to).empty()) continue;
      // Kept before jump_to changes pos, for the trace leads back to where he came from.
      Vec2 from = a.pos;
      a._facing = -past;
      a.jump_to(to);
      a.velocity = {};
      a.trace(from - to, .25);
      a.hangs = .25;
      play({.snd = {{"slash", -3, .9}}}, to);
      a.bite(*c);
      return true;
    }
  }
  return false;
}
} // namespace

Node &add_ally(Node &room, Vec2 at, const AllyPlan &plan) {
  // The plan has to be in place before enter looks up its Manner.
  return room.add<Ally>([&](Ally &a) { a.pos = at, a.plan = plan; });
}

namespace {
// The parent must be an Npc, since step casts it without asking.
struct Rifle : Node { // on its owner
  static constexpr double TRACE = .15, LOOKS = .3;
  double every = 2, _wait = 2, _trace = 0;
  std::function<std::optional<Vec2>(Vec2 from)> strike;
  Vec2 _to;
  void step(double dt) override {
    _trace = max(_trace - dt, 0);
    Npc &he = static_cast<Npc &>(*parent());
    if (he._idle.id == "startle"_s) he._idle = {}; // shots and beasts are what he has come for
    // Npc::step picks a new idle once _idle_left has run out; topping it up here keeps it from
    // getting there.
    if (!he._idle.id) he._idle_left = 1;           // he keeps to his post: nobody tidies shelves in a fight
    if ((_wait -= dt) > 0) return;
    // The callback does the harm itself; what follows shows the shot. After a miss it is asked
    // again in LOOKS seconds, not after the whole interval.
    auto hit = strike(he.pos);
    _wait = hit ? every : LOOKS;
    if (!hit) return;
    // Relative to the owner, as draw needs it.
    _trace = TRACE, _to = *hit - he.pos;
    he._facing = _to.x < 0 ? -1 : 1;
    play({.snd = {{"blaster", -9, .7}}}, he.pos);
    PFX::sparkle(*he.parent(), *hit, "#ffc870", 6, 8);
  }
  void draw(Draw &d) override {
    if (_trace <= 0) return;
    double a = _trace / TRACE;
    Vec2 from{_to.x < 0 ? -10. : 10, -6};
    d.line(from, _to, {1, .8, .45, .8 * a}, 2).line(from, _to, {1, 1, .9, a}).disc(from, 3, {1, .9, .6, a});
  }
};
} // namespace
Node &give_rifle(Npc &he, double every, std::function<std::optional<Vec2>(Vec2 from)> strike) {
  return he.add<Rifle>([&](Rifle &r) { r.every = every, r.strike = std::move(strike); });
}
