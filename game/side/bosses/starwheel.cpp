// The Starwheel: a starfish as high as a door. Its arms are its armour: each can be cut off, and grows again. It rolls
// on them from wall to wall and throws its thorns.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr Color RED = "#b83a3a", THORN = "#f0c070", FLESH = "#e89a7a", MOUTH = "#5a1a24", SAND = "#e8e0d0";
constexpr double RADIUS = 62, BALL = 36, ARM = 14; // of its arms, of its bare middle; the health of each arm
constexpr double MIDDLE = 32, BESIDE = 26;         // of what hurts him, like its arms; so near he may be spared
constexpr Vec2 HIM{20, 30};                        // the explorer
// Pictures are made for 40 headings, 9 degrees apart. 40 is a multiple of 5, so the arms stand
// exactly 8 headings apart and change picture together.
constexpr int ARMS = 5, HEADINGS = 40;
const ShotSpec SPINE{.lifetime = 2.2, .color = THORN, .radius = 6, .look = "seed"},
  SECOND{.lifetime = 2, .color = THORN, .radius = 5, .look = "seed"};

void lies(Pen &p);
const Sheet SHEET{.key = "starwheel",
  .boss_name = "The Starwheel",
  .max_hp = 200,
  .size = {2 * RADIUS, 2 * RADIUS},
  .color = RED,
  .burst_color = THORN,
  .death_line =
    "It tips onto its back, and its arms curl up one after the other into a red fist on the white rock. A gull "
    "lands beside it: the first on the skerry in years.",
  .start = {"creep", 1.5},
  .tells = {{"wind", .9}, {"set", .7}},
  .moves = {{.to = "wind", .wind = .9, .first = 7, .again = 10, .hurt = 8, .cry = {"growl", -2, .8}},
    {.to = "crouch", .wind = .25, .first = 5, .again = 5, .only_hurt = true, .on_floor = true},
    {.to = "set", .wind = .7, .first = 3, .again = 4, .hurt = 3, .cry = {"charge_up", -4, .7}}},
  .blast = {12, {20, 60}, {10, 22}, RED, THORN},
  .remains = lies};

Canvas paint_arm(const int *k) { // which way it points; how far it has grown, 0 to 4; how its thorns bristle, 0 to 2
  // _draw_body() puts this canvas 31 out from the middle, so a tip at 31 is at the full RADIUS of
  // 62, and -31 is the middle itself. Ungrown, the tip is at -9.3, about 22 out.
  double way = k[0] * TAU / HEADINGS, grown = k[1] / 4., lift = 7 + 3 * k[2], tip = -31 + RADIUS * (.35 + .65 * grown);
  Ramp red = material_ramp(mix(Color(FLESH), Color(RED), .4 + .6 * grown)), thorn = material_ramp(THORN);
  Canvas c(100, 60, {50, 30}), mask(100, 60, {50, 30});
  double wide = .55 + .45 * grown;
  for (int s : {-1, 1})
    for (int i = 0; i < 5; i++) {
      double x = mix(-22., tip - 8, i / 4.), y = s * (13 - 2 * i) * wide;
      c.poly({{x - 4, y}, {x + 4, y}, {x + 4, y + s * lift}}, INK)
        .line({x, y}, {x + 3, y + s * (lift - 1)}, thorn[s < 0 ? 5 : 3], 3);
    }
  mask.limb({{-34, 0}, {-14, 0}, {mix(-14., tip, .6), 0}, {tip, 0}}, {30 * wide, 29 * wide, 21 * wide, 9 * wide}, INK);
  Canvas part(100, 60, {50, 30});
  // The arm is painted pointing right and turned at the end; dome() is given the angle it will
  // have then.
  dome(part, mask, red, 13 * wide, {.grain = .35, .seed = 3, .turn = way});
  c.put(part.outline(INK), -50, -30);
  for (int i = 0; i < 7; i++) // a row of knobs along its ridge
    if (int x = -28 + 9 * i; x < tip - 4)
      c.disc(x, 0, 3.4 - .25 * i, red[1]).disc(x, 0, 2.2 - .2 * i, thorn[4]).set_px(x, -1, thorn[5]);
  c.disc(int(tip) - 3, 0, 4, INK)
    .disc(int(tip) - 3, 0, 2.6, "#fff4c8")
    .disc(int(tip) - 3, 0, 1.2, MOUTH); // an eye at its end
  return turned(c, way).outline(INK);
}
Canvas paint_middle(const int *k) { // whether it is bare; whether its mouth is open
  Ramp red = material_ramp(darken(RED, .06));
  Clay c(84, 84, {42, 42});
  c.ball({0, 0}, {29, 29}, darken(RED, .06), 16).spots(40, 2.4, THORN);
  double r = k[1] ? 14 : 10;
  c.disc(0, 0, r + 5, INK)
    .disc(0, 0, r + 3.4, k[0] ? Color(FLESH) : Color(red[1]))
    .disc(0, 0, r, MOUTH)
    .disc(1, 1, r - 5, "#24060c");
  for (int i = 0; i < 10; i++) {
    double a = TAU * i / 10;
    c.poly({polar(a - .2, r + 1), polar(a + .2, r + 1), polar(a, r - 7)}, i % 2 ? Color(SAND) : darken(SAND, .2));
  }
  return c.outline(INK);
}
Canvas paint_stump(const int *k) {
  double way = k[0] * TAU / HEADINGS;
  Canvas c(48, 44, {24, 22}), mask(48, 44, {24, 22}), part(48, 44);
  mask.limb({{-16, 0}, {6, 0}}, {27, 20}, INK);
  dome(part, mask, material_ramp(darken(RED, .2)), 8, {.grain = .4, .turn = way});
  c.put(part.outline(INK), -24, -22).oval({9, 0}, {6, 9}, FLESH).oval({9, 0}, {3, 5}, MOUTH);
  return turned(c, way).outline(INK);
}

Canvas paint_fist(const int *) { // on its back, its arms curled up over its mouth
  Ramp red = material_ramp(darken(RED, .1)), thorn = material_ramp(THORN);
  Clay c(96, 76, {48, 68});
  c.ball({0, -14}, {30, 20}, "#3a0e14", 10);
  for (double s : {-.5, .5, -1., 1., 0.}) {
    std::vector<Vec2> way{{26 * s, 0}, {34 * s, -18}, {31 * s, -38}, {14 * s, -54 + 6 * abs(s)}, {2 * s, -46}};
    if (s == 0) way = {{0, 0}, {0, -16}, {1, -30}, {0, -42}};
    c.tube(way, {20, 20, 17, 12, 6}, red, 8);
    for (size_t i = 0; i < 3; i++) // the row of knobs along each
      c.disc(int(way[i].x), int(way[i].y) - 6, 2.4, red[1]).disc(int(way[i].x), int(way[i].y) - 6, 1.4, thorn[4]);
  }
  return c.outline(INK);
}
void lies(Pen &p) { // the gulls are back
  p.blit("star_fist", {}, paint_fist, {0, -30});
  auto gull = poses("fist_gull", {"#4a5260", "#d8dce4", "#ffffff", "#f0c030"},
    {{".....ba.", "a....bbd", "abccbb..", ".bbbbb..", ".eeeee..", "..a.a..."}});
  stand(*p.d, gull[0], {8, -56}, mod(now.live, 7.) < 5 ? -1 : 1);
}

struct Starwheel : Boss {
  // An arm is there while its number is above 0. A growing one stays at 0 until regrow() has
  // finished it, so until then it doesn't count in alive(), throws no thorns and can't be struck.
  double _arms[ARMS] = {ARM, ARM, ARM, ARM, ARM}, _spin = 0, _grown = 0, _regrow = 8;
  int _growing = -1, _bounces = 0;

  int alive() const {
    return int(std::count_if(_arms, _arms + ARMS, [](double hp) { return hp > 0; }));
  }
  Vec2 way(int arm) const { return polar(_spin - PI / 2 + TAU * arm / ARMS); }
  Vec2 middle() const { // it rests on its lowest arm, or on its ball
    // Shifts the middle so that the lowest tip touches the bottom of the box. With _spin 0 the
    // lowest arms reach .81 * 62 = 50 down, so the middle sits 12 below pos. With the box shrunk
    // to the ball, the shift is 0.
    double low = BALL;
    for (int i = 0; i < ARMS; i++)
      if (_arms[i] > 0) low = max(low, way(i).y * RADIUS);
    return {0, size.y / 2 - low};
  }

  bool spares() const { // him who is beside it: between its arms is only air
    if (abs(dx) > RADIUS + BESIDE) return false;
    Vec2 mid = pos + middle();
    // His box, grown by a radius, is tested against points on the wheel: 32 for the middle, and
    // 10.2, 8.6 and 7 at .6, .8 and 1 of the length of each living arm. He is spared if none of
    // them lies in it.
    auto meets = [&](Vec2 at, double r) { return Rect(foe.pos - HIM / 2, HIM).grow(r).has(at); };
    bool yes = meets(mid, MIDDLE);
    for (int i = 0; i < ARMS; i++)
      for (double k : {.6, .8, 1.}) yes |= _arms[i] > 0 && meets(mid + way(i) * (k * RADIUS), 15 - 8 * k);
    return !yes;
  }

  bool may(State s) const override { return s != "set"_s || alive(); } // what it throws are the thorns of its arms
  void turn_to_him() {                                                 // so that one of its arms points at him
    // The turn that would bring arm 0 onto him, cut down to the nearest of the five places: 100
    // degrees becomes 28, and more than 36 is never left. At 2 radians a second even that takes
    // only about .3 s.
    double off = angle(foe.pos - pos - middle()) + PI / 2 - _spin, apart = TAU / ARMS;
    off -= apart * std::round(off / apart);
    _spin += clamp(off, -2 * dt, 2 * dt);
  }
  void step(double delta) override { // stopped in its leap, it only falls
    if (held() && in("leap")) _set_state("creep", 1);
    Boss::step(delta);
  }
  void fight() override {
    announce();
    regrow(dt * rage);
    contact_damage = spares() ? 0 : in("roll") ? 2 : 1;
    // A growing arm already counts here, so the box has its full size before the arm has. Then
    // pos.x is moved in from the wall, as 62 needs more room than 36.
    if (double half = alive() || _growing >= 0 ? RADIUS : BALL; size.y != 2 * half) {
      grow({2 * half, 2 * half});
      pos.x = arena.in(pos.x, half + 2);
    }
    switch (_state) {
    case "creep"_s:
      if (comes()) break;
      if (foe) face();
      drive(foe && abs(dx) > 80 ? (hurt ? 80 : 60) * rage * direction : 0, 300);
      choose("creep", .05);
      break;
    case "set"_s:
      brake(600);
      if (foe) turn_to_him();
      if (then("creep", 1)) volley(hurt);
      break;
    case "wind"_s:
      stop();
      // _state_time counts down from .9, so the factor climbs from .1 to 1 and the spin from 1.4
      // to 14 radians a second. A wind of more than 1 s would begin by turning backwards.
      _spin += direction * 14 * dt * (1 - _state_time);
      if (chance(30)) play({.dust = {2, 120, 0, SAND}}, at(-37, RADIUS));
      if (then("roll", 4.5, {"impact", -2, .6})) _bounces = hurt ? 2 : 1;
      break;
    case "roll"_s:
      velocity.x = (hurt ? 520 : 440) * rage * direction;
      if (chance(20)) play({.dust = {2, 120, 0, SAND}}, at(-20, RADIUS));
      if (blocked())
        bounce();
      else
        then("dizzy", 1.6);
      break;
    case "dizzy"_s:
      brake(900);
      _spin += .6 * std::sin(10 * _t) * dt;
      then("creep", 1.2);
      break;
    case "crouch"_s:
      brake(900);
      if (then("leap", 2, {"jump", -2, .5})) velocity = {clamp(1.2 * dx, -360, 360), -720}, mark_landing(50);
      break;
    case "leap"_s:
      // The first .2 of the 2 s don't count, since it may still be touching the floor it jumps
      // from.
      if (_state_time < 1.8 && landed()) {
        play({.snd = {{"impact", 0, .7}}, .dust = {14, 180, 0, SAND, {0, RADIUS}}, .kick = .35}, pos);
        volley(true);
        _set_state("creep", 1.4);
      } else
        then("creep", 1);
      break;
    default: lost();
    }
    // It rolls without slipping: 440 / 62 is about 7 radians a second. Winding up and taking aim
    // turn it in their own way and are left out.
    if (in("creep", "roll", "leap", "dizzy")) _spin += velocity.x / RADIUS * dt;
  }
  void bounce() {
    direction = -direction;
    play({.snd = {{"impact", 0, .5}}, .dust = {16, 200, 0, SAND}, .kick = .4}, at(-RADIUS, 0));
    volley(hurt);
    // The wind sets 1, or 2 when it is hurt: then the first wall only turns it round, and the
    // second makes it dizzy.
    if (--_bounces <= 0) _set_state("dizzy", 1.6);
  }
  void volley(bool twice) {
    if (!alive()) return;
    for (int i = 0; i < ARMS; i++) {
      if (_arms[i] <= 0) continue;
      Vec2 tip = pos + middle() + way(i) * RADIUS;
      fire(tip, way(i) * (hurt ? 340 : 280), SPINE);
      if (twice) fire(tip, way(i).turned(.25) * 260, SECOND);
    }
    play({.snd = {{"shot_seed", -4, .7}}}, pos);
  }

  void take_hit(const Impact &hit) override {
    Impact left = hit;
    Vec2 off = hit.at - pos - middle();
    int struck = -1, n = alive();
    double best = .8;
    // More than 26 from the middle, a hit goes to the living arm nearest to it in direction. .8 is
    // the cosine of 37 degrees and the arms are 72 apart, so five arms leave no way between them,
    // and each one lost makes an opening.
    for (int i = 0; i < ARMS && off.length() > .42 * RADIUS; i++)
      if (double near = dot(way(i), unit(off)); _arms[i] > 0 && near > best) struck = i, best = near;
    // This has to come before the arm is charged, or a hit that is turned would still wear it
    // down.
    if (hp <= 0 || _dying || turned(hit)) return;
    if (struck >= 0) {
      left.damage *= .5;
      if ((_arms[struck] -= hit.damage * (hit.charged ? 2 : 1)) <= 0) sever(struck);
    } else {
      // A hit of 10 on the middle passes on 3 with three arms or more, 10 with one or two, 20 with
      // none. On an arm it passes on 5, and the arm itself loses 10, or 20 if the shot was
      // charged.
      left.damage *= n >= 3 ? .3 : n ? 1 : 2;
      if (!n) PFX::sparkle(*parent(), hit.at, FLESH, 6, 8);
      if (n >= 3) play({.snd = {{"plink", -10, .7}}}, hit.at);
    }
    Boss::take_hit(left);
  }
  void sever(int arm) {
    _arms[arm] = 0;
    _regrow = max(_regrow, 4);
    play({.snd = {{"stone_break", -2, 1.2}},
           .burst = {{.tex = "px2",
             .amount = 16,
             .lifetime = .6,
             .spread = 180,
             .speed = {80, 200},
             .gravity = {0, 500},
             .colors = {THORN, RED, fade(RED, 0)}}},
           .kick = .2},
      pos + middle() + way(arm) * (.8 * RADIUS));
    if (!alive()) toast_now("The Starwheel has no arms left, and its middle is soft and bare.");
  }
  void regrow(double secs) { // one at a time
    if (_growing >= 0) {
      // Growing takes 2.2 s, or 1.6 when it is hurt. The clock below stands still meanwhile, so
      // from one arm to the next it is 9 + 2.2 = 11.2 s of the time passed in, which fight()
      // stretches by rage.
      if ((_grown += secs / (hurt ? 1.6 : 2.2)) < 1) return;
      _arms[std::exchange(_growing, -1)] = ARM;
      _say_next();
      play({.snd = {{"splash", -4, .7}}}, pos);
    } else if (alive() < ARMS && (_regrow -= secs) <= 0) {
      _regrow = hurt ? 7 : 9, _grown = 0;
      _growing = int(std::find_if(_arms, _arms + ARMS, [](double hp) { return hp <= 0; }) - _arms);
    }
  }

  Vec2 _tell_at() override { return middle(); }
  void _draw_body(Pen &p) override {
    Pen still = p;
    // way() gives directions in the room, so the pen mustn't mirror them.
    still.dir = still.faces = 1;
    still.at += middle();
    double set = in("set") ? _tell_k() : 0;
    for (int i = 0; i < ARMS; i++) {
      bool grows = i == _growing;
      // mod() brings negative headings round: -9 degrees is -1 and becomes 39.
      int heading = mod(int(std::lround(angle(way(i)) / TAU * HEADINGS)), HEADINGS);
      if (_arms[i] <= 0 && !grows) {
        still.blit("star_stump", {heading}, paint_stump, way(i) * 22);
        continue;
      }
      // Picture 4 is the whole arm; a growing one shows 0 to 3, as _grown is below 1 until it is
      // done.
      still.blit("star_arm", {heading, grows ? int(4 * _grown) : 4, int(2.4 * set)}, paint_arm,
        way(i) * (31 + (in("creep") ? 1.5 * std::sin(4 * _t + 2 * i) : 0)));
      if (set > 0) still.halo(way(i) * RADIUS, 10 + 14 * set, fade(THORN, .3 + .4 * set));
    }
    bool gapes = in("wind", "roll", "set") || mod(_t, 2.) < .4;
    // It looks bare from two arms down, the same bound at which take_hit() stops weakening hits on
    // the middle.
    still.blit("starwheel", {alive() <= 2, gapes}, paint_middle);
    if (in("dizzy")) draw_daze(p, {0, -RADIUS - 8});
  }
};
const Rows<BossRow> here{boss<Starwheel>(SHEET)};
} // namespace
