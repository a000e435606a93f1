// Old Teeter: a small body on four stilts, high over his head. Its feet walk by themselves, and each that comes down
// beside him hurts. It stabs with one, sprays brine, and has to sit down from time to time: then it can be reached.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
// Runs a boss whose body is carried at a set height above the floor while four feet, kept as
// places in the world, step after it. fight() first moves the walking feet, then runs the state,
// and last steers the height. In stride it follows him, lets lagging feet catch up and chooses an
// attack; a stab takes one foot out of the walk, and a sag brings the body down to squat. Walking
// and stabbing feet both land through plant(), which does the harm.
constexpr Color BODY = "#6a3a3a", LIGHT = "#b0706a", LEG = "#3a2224", EYE = "#ffd060", BRINE = "#ff9ab0",
                SALT = "#f4ece8";
// SPREAD times REACH gives the feet's places: 169 and 58.5 to either side. A foot more than LAGS,
// 45.5, from its place may step. At FAST a step takes about .53 seconds if rage is 1.
constexpr double HIGH = 140, LOW = 46, LIES = 28, REACH = 130, SPREAD[] = {-1.3, -.45, .45, 1.3}, LAGS = .35 * REACH,
                 FAST = 1.9, ARC = 90, SAGS = .6; // seconds of its sign that are left when it begins to come down
const ShotSpec DROP{.lifetime = 1.6, .color = BRINE, .radius = 4, .fall = 700},
  SPRAY{.lifetime = 2.6, .color = BRINE, .radius = 5, .fall = 260};

const Sheet SHEET{.key = "old_teeter",
  .boss_name = "Old Teeter",
  .max_hp = 190,
  .size = {78, 44},
  .color = BODY,
  .burst_color = BRINE,
  .death_line = "Old Teeter's legs fold up, one after another, and the salt begins to grow over them.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .start = {"wake", 1.4},
  .head = {6, 20},
  .tells = {{"lift", .85}, {"sag", .8}, {"spit", 1.4}},
  .opens = {{"squat"}},
  .open_spark = EYE,
  .moves = {{.to = "sag", .wind = .8, .first = 11, .again = 13, .cry = {"growl", -2, .5}},
    {.to = "lift", .wind = .85, .first = 4, .again = 4.5, .hurt = 7, .n_hurt = 5, .cry = {"charge_up", -4, .6}},
    {.to = "spit", .wind = 1.4, .first = 6.5, .again = 8, .hurt = 6, .cry = {"hiss", 0, .7}}},
  .lies = {"squat"}};

Canvas paint_body(const int *k) { // whether it sits; whether its eyes are shut
  // Sitting, the body grows wider by what w multiplies and flatter by what it divides.
  double w = k[0] ? 1.12 : 1;
  Clay c(120, 100, {60, 50});
  c.part(
    {{-44 * w, 2}, {-36 * w, -14 / w}, {-8, -24 / w}, {24, -20 / w}, {44 * w, -4}, {38 * w, 14}, {10, 24}, {-26, 20}},
    BODY, 15);
  for (int i = 0; i < 11; i++) { // salt has settled on it
    // The term in x squared lets the crust follow the round back; spots that miss the body are
    // left out.
    double x = -36 + 7 * i, y = -18 + 10 * PIX::noise(i, 1) + .012 * x * x;
    if (c.filled(int(x), int(y))) c.oval({x, y}, {5., 3.}, SALT).oval({x + 1, y + 1}, {3., 1.4}, BRINE);
  }
  c.hair(60, {6, 2}, darken(BODY, .3), LIGHT, {-40, -4, 80, 26});
  for (int i = 0; i < 6; i++) c.ball({-26. + 11 * i, 12. + 4 * (i % 2)}, {4, 3.4}, LIGHT, 3); // warts
  c.slab({{-40, 4}, {-54, 10}, {-38, 12}}, darken(LIGHT, .1), 3);                             // a small beak
  c.part({{-26, -14}, {-22, -34}, {-8, -36}, {-4, -16}}, darken(BODY, .1), 6);
  for (int i : {0, 1})
    if (Vec2 eye{-21. + 11 * i, -32}; k[1])
      c.line(eye - Vec2{4, 0}, eye + Vec2{4, 1}, INK, 2);
    else
      c.eye(eye, 5, EYE);
  return c.outline(INK);
}

struct OldTeeter : Boss {
  struct Foot {
    // Places in the world, not relative to the body, so a standing foot stays put while the body
    // moves on.
    Vec2 at, from, to;
    double t = 0; // 0: it stands; up to 1: on its way
  };
  std::array<Foot, 4> _feet;
  // _ground is the smoothed floor under it, _ride its height above that. At a _folds of 4 the last
  // leg too is fully folded, as 4 - 3 = 1.
  double _ground = 0, _ride = HIGH, _step = 0, _folds = 4; // so many legs have, as it falls
  int _stab = -1;                                          // the foot that strikes

  double home(int i) const { return pos.x + SPREAD[i] * REACH; }
  double ground(double x) const { return floor_y({arena.in(x, 6), _ground - 80}, 900, _ground); }
  bool begin() override {
    _ground = floor_y(pos - Vec2{0, 20}, 900, pos.y + 20);
    // The height it already has, so the steering at the end of fight() starts without a jerk.
    // _ground has to be set first, for ground() searches from it.
    _ride = _ground - pos.y; // it lay there, and gets up
    for (int i = 0; i < 4; i++) _feet[size_t(i)].at = {home(i), ground(home(i))};
    return true;
  }
  bool strikes(int i) const { return i == _stab && in("lift", "stab"); }

  void fight() override {
    announce();
    _ground = mix(_ground, ground(pos.x), min(4 * dt, 1));
    // The foot that strikes is left out: lift and stab move it themselves.
    for (int i = 0; i < 4; i++)
      if (Foot &f = _feet[size_t(i)]; f.t > 0 && !strikes(i)) {
        f.t = min(f.t + FAST * dt * rage, 1);
        // The sine lifts the foot by 90 halfway and by nothing at either end.
        f.at = mix(f.from, f.to, f.t) - Vec2{0, ARC * std::sin(PI * f.t)};
        if (f.t >= 1) plant(f, 1, false);
      }
    // _stab is -1 until the first attack; max() keeps the index valid, and only lift and stab use
    // this foot.
    Foot &foot = _feet[size_t(max(_stab, 0))];
    switch (_state) {
    case "wake"_s:
      stop();
      then("stride", 2);
      break;
    case "stride"_s:
      if (!comes(180)) {
        if (foe) face();
        drive(abs(dx) < 30 ? 0 : sign(dx) * (hurt ? 95 : 70) * rage, 160);
      }
      if (due(_step, dt * rage, hurt ? .32 : .42)) step_on();
      choose("stride", .4);
      // In the same frame, so that a foot and its goal are chosen before lift moves anything.
      if (in("lift")) raise();
      break;
    case "lift"_s:
      brake(300);
      // The goal is fixed for the last .25 seconds, which leaves him time to get away from the
      // mark.
      if (foe && _state_time > .25) aim_foot(foot);
      foot.at = mix(foot.at, {foot.to.x, pos.y - 70}, min(6 * dt, 1));
      then("stab", .18);
      break;
    case "stab"_s:
      foot.at = mix(foot.at, foot.to, min(30 * dt, 1));
      if (!up()) break;
      // mix() only comes near the goal, so the foot is set on it before the harm is measured
      // there.
      foot.at = foot.to;
      plant(foot, hurt ? 2 : 1, true);
      if (foe && again("lift", .42, {"charge_up", -4, .6}))
        raise();
      else
        _set_state("stride", 1.4);
      break;
    case "spit"_s:
      brake(300);
      // Nothing in the first .3 seconds of the 1.4, while _state_time is still above 1.1.
      if (_state_time < 1.1 && every(.35)) spray();
      then("stride", 1);
      break;
    case "sag"_s:
      brake(400);
      if (!then("squat", hurt ? 2.6 : 3.2, {"impact", 0, .5})) break;
      play({.dust = {16, 160, 0, SALT}, .kick = .25}, {pos.x, _ground});
      break;
    case "squat"_s:
      stop();
      then("rise", .9);
      break;
    case "rise"_s: then("stride", 1.2); break;
    default: lost();
    }
    spare(in("wake", "squat"));
    // Sag lasts .8 seconds and the body drops once .6 are left. The 94 from HIGH to LOW take about
    // .36 at 260, so it is down before squat begins; at 120 it needs about .78 to rise.
    double ride = in("squat") || (in("sag") && _state_time < SAGS) ? LOW : HIGH;
    ease(_ride, ride, ride < _ride ? 260 : 120);
    velocity.y = (_ground - _ride - pos.y) * 6;
  }
  void step_on() { // the foot that lags most
    int last = -1;
    double most = LAGS;
    for (int i = 0; i < 4; i++)
      if (double far = abs(_feet[size_t(i)].at.x - arena.in(home(i), 6)); !_feet[size_t(i)].t && far > most)
        most = far, last = i;
    if (last < 0) return;
    Foot &f = _feet[size_t(last)];
    // It lands ahead of its place, since the body goes on during the step: at a speed of 70, by
    // 42. t starts at .001 because 0 means standing.
    double x = arena.in(home(last) + .6 * velocity.x, 6);
    f.from = f.at, f.to = {x, ground(x)}, f.t = .001;
  }
  void raise() { // the nearest one that stands
    // Foot 0 serves if all four are on their way.
    _stab = 0;
    double best = INFINITY;
    for (int i = 0; i < 4; i++)
      if (double far = abs(_feet[size_t(i)].at.x - foe.pos.x); !_feet[size_t(i)].t && far < best) best = far, _stab = i;
    aim_foot(_feet[size_t(_stab)]);
  }
  void aim_foot(Foot &f) {
    // At most 208 from the body, so a leg is not stretched across the arena.
    double x = arena.in(clamp(foe.pos.x, pos.x - 1.6 * REACH, pos.x + 1.6 * REACH), 6);
    f.to = {x, ground(x)};
  }
  // A stab reaches 34 to each side and throws up two drops; a common step reaches 24 and ends at
  // the early return.
  void plant(Foot &f, int points, bool big) {
    f.t = 0;
    harm(abs(foe.pos.x - f.at.x) < (big ? 34 : 24) && abs(foe.pos.y - f.at.y) < 60, f.at + Vec2{0, 10}, points);
    if (!big) return play({.snd = {{"step_soft", -6, .5}}, .dust = {4, 70, 0, SALT}}, f.at);
    play({.snd = {{"impact", -2, .7}}, .dust = {8, 120, 0, SALT}, .kick = .18}, f.at);
    for (int side : {-1, 1}) fire(f.at + Vec2{8 * side, -8}, {160. * side, -240}, DROP);
  }
  void spray() {
    Vec2 way = aim(pos, foe.pos, {0, 1});
    // The shot with i at 2 goes straight at him, but for the small scatter; its neighbours are .22
    // apart.
    for (int i = 0; i < (hurt ? 5 : 4); i++)
      fire(pos + Vec2{0, 18}, way.turned(.22 * (i - 2) + rnd.real(-.05, .05)) * 200, SPRAY);
  }
  void _death_started() override { _folds = 0; }
  void _death_shudder(double k) override {
    // Leg i begins to fold when _folds passes i, so they go one after another, the last done at a
    // k of .8.
    Boss::_death_shudder(k), _folds = 5 * k;
    // Sinks at 90 a second until its underside meets the floor; where none is found it stays.
    ease(_death_origin.y, floor_y(_death_origin, 400, _death_origin.y + size.y / 2) - size.y / 2, 90);
  }
  void _death_blast() override {
    for (int i = 0; i < 12; i++)
      explosion(pos + polar(TAU * i / 12, rnd.real(20, 60)), rnd.real(10, 22), i % 3 ? LIGHT : BRINE);
  }

  void _draw_body(Pen &p) override {
    // The feet are places in the world, so the legs are drawn without the mirroring that turns the
    // body.
    Pen still = p;
    still.dir = 1;
    auto leg = [&](int i) {
      Vec2 foot = _feet[size_t(i)].at - pos;
      // Before the fight the feet have no places yet, so they are drawn spread out beside the
      // lying body.
      if (!_announced) foot = {SPREAD[i] * REACH, LIES};
      Vec2 hip{-20. + 13 * i, -4},
        knee{(hip.x + foot.x) / 2 + .4 * hip.x, min(hip.y, foot.y) - 90 - .12 * abs(foot.x - hip.x)};
      if (double k = _dying ? smoothstep(0, 1, _folds - i) : 0, out = abs(SPREAD[i]); k > 0) {
        double x = sign(SPREAD[i]) * (45 + 70 * out);
        knee = mix(knee, {x, 30 * out - 34}, k), foot = mix(foot, {x / 2, size.y / 2}, k);
      }
      Color c = i % 2 ? lighten(LEG, .14) : lighten(LEG, .04);
      sinew(still, {hip, knee}, 8, 5, c), sinew(still, {knee, foot}, 6, 3, c);
      for (double k : {.3, .6}) still.disc(mix(knee, foot, k), 3.4, LIGHT); // rings, as on a bird's leg
      still.disc(knee, 7, INK).disc(knee, 5.4, LIGHT).disc(knee - Vec2{1, 2}, 2, SALT);
      still.line(foot - Vec2{0, 9}, foot, INK, 6).line(foot - Vec2{0, 9}, foot, SALT, 3);
    };
    // A mark shows where each moving foot will land, and fills as the foot comes down.
    for (int i = 0; i < 4 && !_dying; i++) // where a foot will come down
      if (const Foot &f = _feet[size_t(i)]; strikes(i))
        floor_mark(*this, f.to, 34, in("stab") ? 1 : _tell_k(), BRINE);
      else if (f.t > 0)
        floor_mark(*this, f.to, 24, f.t, BRINE);
    if (in("sag") && !_dying) floor_mark(*this, {pos.x, _ground}, size.x / 2, _tell_k(), BRINE);
    // Two legs behind the body and two in front of it.
    leg(0), leg(2);
    p.blit("old_teeter", {in("squat"), _dying}, paint_body, {0, 4 + 2 * std::sin(2 * _t)});
    leg(1), leg(3);
    if (!_dying && (_tell_k() > 0 || in("squat"))) p.halo({16, -28}, 20, fade(EYE, .4));
  }
  void draw_daze(Pen &p, Vec2 at) override { Boss::draw_daze(p, at - Vec2{0, 14}); }
};
const Rows<BossRow> here{boss<OldTeeter>(SHEET)};
} // namespace
