// The Frost Wyrm swims under the floor. It leaps over him, rears up to lob ice, or skims along under the ground; only
// what is above it can be struck, and only that hurts.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
// Moves a burrowing boss along a path and draws its head with a body that follows. plan() picks a
// move and a place, "travel" brings the head there under the floor, "rumble" warns, and launch()
// starts the move, which ends in "rest" and a new plan. Each frame the head's position goes into
// _trail, and segment() reads the body's places back from it for hits, drawing and death. Places
// are measured from the floor by under(), positive being deeper.
constexpr Color ICE = "#a8d8ec", FIN = "#5fa8d8", SNOW = "#a8dcf4", BELLY = "#5a7a9a";
constexpr int SEGMENTS = 14;
constexpr double SWEEPS_FROM = 390; // from him: there he still sees where it comes up
constexpr double WALL = 30;         // so near it comes to one: nobody is safe in a corner
// A leap starts 74 down and rises 250, so it peaks 176 above the floor.
constexpr double GAP = 18, DEEP = 74, SKIM = 2, RISE = 250, PULL = 1400, REARS = 116;
const ShotSpec LUMP{.lifetime = 3, .color = SNOW, .radius = 7, .look = "stone", .fall = 600},
  CHIP{.lifetime = 2.4, .color = SNOW, .radius = 6, .look = "stone", .fall = 900};

const Sheet SHEET{.key = "frost_wyrm",
  .boss_name = "Frost Wyrm",
  .max_hp = 56,
  .size = {38, 34},
  .color = ICE,
  .burst_color = "#d8f4ff",
  .death_line = "The wyrm cracks apart and sinks into the floor. Its tunnels are only ice now.",
  .flies = true,
  .room = {42, 14},
  .start = {"rumble", 1.3},
  .tells = {{"rumble", .8}},
  .wilt = {.85, .97, 1},
  .probe = {.side = 2400},
  .slides = false};

// Runs from 14 behind the head to 7 at the tail. Rounding keeps the sizes whole, as they also pick
// the picture, so 14 segments share 8 pictures.
double girth(int i) { return std::lround(mix(14, 7, i / double(SEGMENTS - 1))); }

// It looks to the right.
Canvas paint_segment(const int *k) { // half its height
  double r = k[0];
  int w = int(2 * r) + 12;
  Ramp ice = material_ramp(darken(ICE, .08)), fin = material_ramp(FIN), belly = material_ramp(BELLY);
  Canvas c(w, w + 30, {w / 2, w / 2 + 15}), mask(w, w + 30, {w / 2, w / 2 + 15});
  fill_poly(c, {{-4, -r + 4}, {-r - 1, -r - 7 - .5 * r}, {r * .5, -r + 2}}, fin, .1);
  c.line({0, -r}, {-r, -r - 5 - .5 * r}, fin[5]);
  mask.oval({0, 0}, {r + 1, .95 * r}, INK);
  dome(c, mask, ice, .7 * r, {.grain = .15, .seed = k[0]});
  for (int x = int(-r); x <= r; x++)
    for (int y = int(.4 * r); y <= r; y++)
      if (c.filled(x, y)) c.set_px(x, y, belly[size_t((x + 60) % 4 < 2 ? 2 : 3)]);
  for (int y = int(-r); y < .4 * r; y++)
    if (int x = int(-.5 * r + .02 * y * y); c.filled(x, y)) c.set_px(x, y, ice[1]).set_px(x + 1, y, ice[5]);
  return c.rect(1, int(-.6 * r), 2, 2, Color{}).outline(INK);
}
Canvas paint_head(const int *k) { // its jaws, 0 to 2; whether it blinks
  // g is how far the jaws part. The lower one drops by g and the upper lifts by .6 of it at most
  // of its edge, so fangs and mouth are reckoned from g as well.
  double g = std::array{0, 5, 11}[size_t(k[0])];
  Ramp ice = material_ramp(darken(ICE, .04)), fin = material_ramp(FIN), belly = material_ramp(BELLY);
  Canvas c(88, 84, {40, 44});
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(88, 84, {40, 44}), part(88, 84);
    mask.poly(points, INK);
    dome(part, mask, ramp, 8, {.grain = .15, .seed = seed});
    c.put(part.outline(INK), -40, -44);
  };
  for (int i = 0; i < 4; i++) { // a crown of fins, swept back
    double x = 6 - 8 * i, tall = 19 - 3 * i;
    fill_poly(c, {{x, -12}, {x - 13, -12 - tall}, {x - 9, -9}}, fin, .1);
    c.line({x - 2, -13}, {x - 12, -11 - tall}, fin[5]);
  }
  if (g > 0) {
    c.poly({{2, -2}, {28, -4 - g * .6}, {28, 6 + g}, {2, 8}}, "#0a1426")
      .poly({{6, 0}, {20, 0}, {20, 4 + g * .5}, {6, 6}}, "#1e3a6a");
    c.line({8, 3}, {20, 3 + g * .4}, "#5a8ac8", 3);
  }
  solid({{-8, 6}, {10, 5}, {30, 5 + g}, {33, 9 + g}, {24, 14 + g}, {2, 16}, {-10, 14}}, belly, 3);
  solid({{-24, 2}, {-20, -12}, {-6, -18}, {8, -14}, {22, -9 - g * .6}, {35, -4 - g}, {36, 2 - g}, {24, 4 - g * .7},
          {8, 4}, {-4, 14}, {-20, 12}},
    ice, 4);
  for (int i = 0; i < 5; i++) { // teeth
    double x = 12 + 5 * i, up = 3 - g * .14 * i, down = 7 + g * .22 * i;
    c.poly({{x, up}, {x + 4, up - .3}, {x + 2, up + 5}}, "#f4fcff");
    if (g > 0) c.poly({{x + 2, down}, {x + 6, down + 1}, {x + 4, down - 5}}, "#d8f0fa");
  }
  c.line({33, -g}, {38, 7 - g}, "#f4fcff", 2);
  for (int y = -12; y < 12; y++)
    if (int x = int(-14 + .03 * y * y); c.filled(x, y)) c.set_px(x, y, ice[1]).set_px(x + 1, y, ice[5]);
  c.line({0, -12}, {15, -7}, ice[1], 2).line({0, -13}, {15, -8}, ice[5]);
  if (k[1])
    c.rect(5, -6, 6, 1, fin[1]);
  else
    c.disc(8, -5, 3.6, "#0e2652").disc(8, -5, 2.2, "#8ae0ff").rect(8, -7, 2, 2, Color{});
  return c.outline(INK);
}
Canvas paint_crack(const int *k) { // how far it has opened, 0 to 2
  double reach = 18 + 13 * k[0];
  Ramp ice = PIX::ramp_colors("ice");
  Canvas c(104, 30, {52, 22});
  for (int side : {-1, 1})
    for (int i = 0, y = 0; i < 7; i++) {
      // Each piece starts where the last one ended, through y = to, so the crack is unbroken. Both
      // sides start at height 0 and meet in the middle.
      int to = int(3 - 8 * PIX::noise(i, side + 3, k[0]));
      c.line({side * reach * i / 7, y * 1.}, {side * reach * (i + 1) / 7, to * 1.}, ice[size_t(3 + (k[0] > 1))], 2),
        y = to;
    }
  for (int i = 0; i < 4 + 3 * k[0]; i++) {
    int x = int((PIX::noise(i, 1, k[0]) - .5) * reach * 1.8), y = -4 - int(PIX::noise(i, 2, k[0]) * (6 + 5 * k[0]));
    c.poly({{x - 3., 2.}, {x + 1., y * 1.}, {x + 4., 2.}}, ice[i % 2 ? 4 : 5]);
  }
  return c.outline(INK);
}

// _x is where it will come up and _end where a sweep stops. _way is where the head points, and
// _leap its velocity in the air. _move starts as "breach", so the opening rumble leads to a leap
// from where it lies.
struct FrostWyrm : Boss {
  Trail _trail;
  std::vector<HitPart *> _segs;
  const char *_move = "breach";
  Vec2 _goal, _way{0, -1}, _leap;
  double _gape = 0, _next = 0, _end = 0, _x = 0;
  int _leaps = 1, _volleys = 0;

  double under(double deep) const { return arena.floor + deep; }
  bool begin() override {
    mask = 0;
    pos = {pos.x, under(DEEP)}, _x = pos.x;
    // Lays a path of 472 straight down beforehand, deepest point first and the head last. The last
    // segment sits 260 behind the head and needs that much path from the first frame.
    for (int i = 60; i-- > 0;) _trail.push(pos + Vec2{0, 8. * i});
    for (int i = 0; i < SEGMENTS; i++) _segs.push_back(&part(girth(i) - 1)), _segs.back()->bare = true;
    face();
    return true;
  }
  void fight() override {
    announce();
    ease(_gape, 0, 3);
    Vec2 was = pos;
    switch (_state) {
    case "rumble"_s:
      if (chance(11)) puff(_x + rnd.real(-26, 26), rnd.real(8, 15));
      if (up()) launch();
      break;
    case "travel"_s:
      pos = toward(pos, _goal, 480 * rage * dt);
      // Skipped on arrival, when there is no distance left to take a direction from.
      if (distance(pos, _goal) > 1) _way = aim(pos, _goal);
      if (chance(6)) puff(pos.x + rnd.real(-10, 10), 9);
      if (distance(pos, _goal) > 1) break;
      _x = pos.x;
      play({.kick = .06}, pos);
      _set_state("rumble", State(_move) == "sweep"_s ? .95 : .8, {"ice_crack", -2, .5});
      break;
    case "breach"_s:
      _leap.y += PULL * dt;
      pos += _leap * dt;
      _way = unit(_leap);
      if (_leap.y < 120) _gape = 1;
      // The leap begins 74 down, already below the landing line at 44.4, so without the test for
      // falling it would land at once.
      if (_leap.y > 0 && pos.y > under(.6 * DEEP)) land();
      break;
    case "rear_up"_s:
      face();
      pos = {sway(), toward(pos.y, under(-REARS), 420 * dt)};
      _way = unit({.55 * direction, -1});
      // The count of volleys ends "spit", not its time. The first comes after .5 and later ones
      // .85 apart, sooner as rage grows.
      if (pos.y <= under(-REARS) + .5) _volleys = hurt ? 4 : 3, _next = .5, _set_state("spit", 3);
      break;
    case "spit"_s:
      face();
      pos = {sway(), under(-REARS) + 4 * std::sin(3.1 * _t)};
      _way = unit({direction * 1., -.35});
      _next -= dt * rage;
      if (_next < .28) _gape = 1;
      if (_next > 0 || !foe) break;
      spit();
      if (--_volleys <= 0) _set_state("rear_down", .9, {"splash", -6, .6});
      break;
    case "rear_down"_s:
      // _state_time runs down, so of the .9 seconds it stays up for .4, a chance to strike it, and
      // then sinks.
      if (_state_time > .5) break;
      pos.y = toward(pos.y, under(DEEP), 360 * dt);
      _way = unit({.3 * direction, 1});
      if (pos.y >= under(DEEP) - .5) _set_state("rest", .4);
      break;
    case "sweep_rise"_s:
      pos.y = toward(pos.y, under(SKIM), 260 * dt);
      _way = unit({direction * 1., -.6});
      if (pos.y <= under(SKIM) + .5) _set_state("sweep", 4);
      break;
    case "sweep"_s:
      pos.x += direction * (hurt ? 360 : 285) * rage * dt;
      _way = {direction * 1., 0};
      if (chance(20)) puff(pos.x + 12 * direction, rnd.real(8, 13));
      if (chance(6)) play({.snd = {{"ice_crack", -14, {1.1, 1.4}}}}, pos);
      if ((_end - pos.x) * direction > 0) break;
      // When hurt it turns the end of a sweep into one leap back the way it came instead of
      // diving.
      if (hurt)
        _leaps = 1, plan_leap(pos.x);
      else
        _set_state("sweep_dive", 1);
      break;
    case "sweep_dive"_s:
      pos += Vec2{140. * direction, 300} * dt;
      _way = unit({direction * 1., 1.2});
      if (pos.y >= under(DEEP)) _set_state("rest", .5);
      break;
    case "rest"_s:
      pos = {pos.x + direction * 200 * dt, toward(pos.y, under(DEEP), 240 * dt)};
      _way = toward(_way, {direction * 1., 0}, 3 * dt);
      if (up() && foe.pos.y > arena.roof) plan(); // it doesn't show itself to who shoots down a shaft
      break;
    default: lost();
    }
    // Must come before the trail is fed, or the body would follow a path through the wall.
    pos.x = arena.in(pos.x, WALL);
    if (pos != was) _trail.push(pos, 2);
    untouchable(pos.y - 10 > arena.floor);
    for (int i = 0; i < SEGMENTS; i++) {
      Vec2 at = segment(i);
      // A segment can be struck once its top is more than 4 above the floor. In a sweep, 2 deep,
      // even the tail with girth 7 stands 5 out and counts.
      _segs[size_t(i)]->put(at, at.y - girth(i) < under(-4));
    }
  }
  double sway() const { return toward(pos.x, _x + 18 * std::sin(2.4 * _t), 90 * dt); }
  // Measured back along the path the head took, so the body goes through the same bends.
  Vec2 segment(int i) const { return _trail.place(26 + GAP * i); }

  void plan() {
    _move = any({{"breach"}, {"rear"}, {"sweep"}});
    int open = arena.right - foe.pos.x > foe.pos.x - arena.left ? 1 : -1; // where he has more room
    if (State(_move) == "breach"_s) {
      _leaps = hurt ? 2 : 1;
      return plan_leap();
    }
    double x = arena.in(foe.pos.x + open * rnd.real(300, 380), 110);
    if (State(_move) == "sweep"_s) {
      // A sweep comes from his roomier side and runs at him: with him at 1000 and more room on the
      // right, it starts at 1390 and ends at 240, walls permitting.
      direction = -open;
      x = arena.in(foe.pos.x - SWEEPS_FROM * direction, 70), _end = arena.in(x + 1150 * direction, WALL);
    }
    _goal = {x, under(DEEP)};
    _set_state("travel", 3);
  }
  // NAN stands for no starting place; it doesn't equal itself, so isnan() has to ask. A leap
  // carries about 278 sideways, so starting 130 behind him it comes down some 148 past him, and
  // 360 kept free before the wall is enough. _move is set because launch() goes by it, and after a
  // sweep it would still say "sweep".
  void plan_leap(double from = NAN) { // over him toward the middle, or back the way it came
    bool back = !std::isnan(from);
    int way = back ? -direction : foe.pos.x < arena.middle() ? 1 : -1;
    double x = arena.in(back ? from : foe.pos.x - 130 * way, WALL);
    direction = way, _move = "breach";
    _goal = {way > 0 ? min(x, arena.right - 360) : max(x, arena.left + 360), back ? pos.y : under(DEEP)};
    _set_state("travel", 3);
  }
  void launch() {
    splash(pos.x);
    switch (State(_move)) {
    case "breach"_s:
      // The speed that climbs just RISE against PULL: the root of 2 * 1400 * 250, about 837 a
      // second.
      _leap = {240. * direction, -std::sqrt(2 * PULL * RISE)};
      return _set_state("breach", 1.2, {"impact", 0, .5});
    case "rear"_s: return _set_state("rear_up", .5, {"impact", -3, .6});
    default: _set_state("sweep_rise", .4, {"dash", -2, .5});
    }
  }
  void land() {
    splash(pos.x);
    play({.snd = {{"impact", -6, .6}}, .kick = .15}, pos);
    for (int side : {-1, 1})
      for (double speed : {140., 250.})
        if (hurt) fire({pos.x, under(-10)}, {side * speed, -430}, CHIP);
    if (--_leaps > 0) return plan_leap();
    _set_state("rest", .55);
  }
  void spit() {
    _next = .85;
    Vec2 mouth = pos + _way * 20;
    for (int n = hurt ? 5 : 3, i = 0; i < n; i++) {
      // Centres the lumps on him, 56 apart: three go to -56, 0 and 56, five reach out to 112 on
      // both sides.
      Vec2 to = foe.pos + Vec2{(i - (n - 1) / 2.) * 56, 0};
      lob(mouth, to, clamp(abs(to.x - mouth.x) / 300, .7, 1.4), LUMP);
    }
    play({.snd = {{"blaster", -4, .45}, {"hiss", -6, .9}}}, mouth);
  }
  void puff(double x, double r) { explosion({x, under(-3)}, r, fade(ICE, .8)); }
  void splash(double x) {
    for (int i = 0; i < 6; i++) explosion({x + rnd.real(-30, 30), under(-rnd.real(0, 10))}, rnd.real(10, 20), ICE);
    play({.debris = {10, 240, 0, ICE}}, {x, under(-8)});
  }

  // While it spits, the sign follows the next volley and not the state's time: 0 until .4 before
  // it, .5 at .2, and 1 as it goes.
  double _tell_k() override { return in("spit") && !_dying ? clamp(1 - _next / .4, 0, 1) : Boss::_tell_k(); }
  // An offset from the head, so pos is taken off. While it rumbles the sign belongs over the
  // crack, not down where the head is.
  Vec2 _tell_at() override { return in("rumble") ? Vec2{_x, under(-24)} - pos : _way * 14; }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _gape = 1; }
  void _death_blast() override {
    for (int i = 0; i < SEGMENTS; i++)
      if (Vec2 at = segment(i); at.y < arena.floor) explosion(at, rnd.real(16, 26), ICE);
  }

  void _draw_body(Pen &p) override {
    Pen room = p.room(), q = p;
    if (in("rumble")) {
      // Opens as the time runs down: with .45 left, 3 * .5 gives frame 1. The .99 keeps the last
      // moment on frame 2 and off a fourth that isn't drawn.
      int open = int(3 * clamp(1 - _state_time / .9, 0, .99));
      floor_mark(*this, {_x, arena.floor}, 40, _tell_k(), ICE);
      room.blit("wyrm_crack", {open}, paint_crack, {_x + int(30 * _t) % 3 - 1, under(-6)});
    }
    // Cuts off what lies below the floor. It is set after the crack, which reaches under it, and
    // lifted again once the head is drawn.
    room.clip({pos.x - 700, arena.floor - 700, 1400, 700});
    q.faces = 1;
    // Flips x when it faces left, for places and angles alike; both must go through it, or body
    // and head would part.
    auto own = [&](Vec2 way) { return way * Vec2{direction, 1}; };
    // From tail to head, so that nearer segments cover those behind. Each turns toward the one
    // before it, the first toward the head.
    for (int i = SEGMENTS; i-- > 0;) {
      Vec2 at = segment(i), way = own((i ? segment(i - 1) : pos) - at);
      q.blit("wyrm_segment", {int(girth(i))}, paint_segment, own(at - pos), angle(way));
    }
    q.blit("frost_wyrm", {_gape > .6 ? 2 : _gape > .2, mod(_t, 3.7) < .12}, paint_head, {}, angle(own(_way)));
    room.clip({});
  }
};
const Rows<BossRow> here{boss<FrostWyrm>(SHEET)};
} // namespace
