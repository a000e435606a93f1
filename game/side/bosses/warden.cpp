// The Warden and the Headsman. They come together, share one bar, and the fight is over when both have fallen. He hides
// behind a shield and sweeps a beam; the other one leaps and throws an axe that comes back.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hero.hpp"
#include "game/services/hud.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
// Runs two bosses as one fight. Jailer holds what they share: each keeps a reference to the other,
// they show one joint bar, and the first to fall leaves the room's rewards to the one still
// standing. The Warden creates his partner in settle() and links the two both ways; after that
// each runs his own fight() and picks moves with next_attack(). The Headsman's axe has a flight of
// its own beside his state, and he can't attack again until it is back. Both are drawn by
// draw_figure(), which tells them apart by livery.
constexpr Color BEAM = "#9fb0ff", GOLD = "#ffd060", SHIELD = "#8090ff";
constexpr double GRIP = 1400, FEET = 38, THROW = 460, REACH = 380;
constexpr double BALANCE = 45;              // of the axe, above its grip
constexpr double BESIDE = 150, CLEAR = 130; // from one to the other, and from the explorer
const ShotSpec RAY{.lifetime = 1.6, .color = BEAM, .radius = 4}, SHOCK{.lifetime = 2.2, .color = BEAM, .radius = 9},
  CLEFT{.lifetime = 1.8, .color = GOLD, .radius = 9}, QUAKE{.lifetime = 2, .color = GOLD, .radius = 9};

const Sheet WARDEN{.key = "warden",
  .boss_name = "The Warden",
  .max_hp = 78,
  .size = {46, 76},
  .color = "#d8dcf0",
  .burst_color = BEAM,
  .death_line = "Twenty years, and not one prisoner walked out. Put that in my report.",
  .death_speech = true,
  .gravity = 1600,
  .start = {"wake", 1.4},
  .head = {26, 20},
  .tells = {{"slam", .7}},
  .blast = {8, 60, 18, BEAM},
  .wilt = {.55, .58, .7}},
  HEADSMAN{.key = "headsman",
    .boss_name = "The Headsman",
    .max_hp = 62,
    .size = {46, 76},
    .color = "#f0d070",
    .burst_color = GOLD,
    .death_line = "Warden... I kept the block clean. Every day of it.",
    .death_speech = true,
    .gravity = 1600,
    .start = {"wake", 1.4},
    .head = {0, 44},
    .tells = {{"windup", .4}, {"throw_windup", .45}},
    .blast = {8, 60, 18, GOLD},
    .wilt = {.62, .55, .4}};

// All look to the left. The figure's parts, for either of them.
struct Livery {
  Color plate, suit, cloth, trim;
};
// The order matters: draw_figure() gets 0 from the Warden and 1 from the Headsman, and
// paint_torso() uses the same number to choose between helmet and hood.
constexpr Livery LIVERIES[] = {
  {"#b8bcd4", "#2e3458", "#5a3a8a", "#e0b040"}, {"#e0b048", "#3a2a2a", "#8a2a2a", "#fff0b0"}};

Canvas paint_torso(const int *k) { // whose; the colour of what glows in the visor
  const Livery &l = LIVERIES[k[0]];
  Ramp steel = material_ramp(l.plate), cloth = material_ramp(l.cloth), gold = hue_ramp(l.trim, 5);
  // The painter receives plain ints, so the colour arrives packed into one; draw_figure() packs
  // it.
  Color glow = unpack(k[1]);
  Canvas c(72, 100, {36, 58});
  // Shades and outlines one piece on a canvas of its own before laying it over the rest, so each
  // piece keeps its own edge. part has no origin, hence the shift by -36, -58.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, double round, int seed) {
    Canvas mask(72, 100, {36, 58}), part(72, 100);
    mask.poly(points, INK);
    dome(part, mask, ramp, round, {.grain = .2, .seed = seed});
    c.put(part.outline(INK), -36, -58);
  };
  solid({{-13, 8}, {13, 8}, {17, 26}, {6, 34}, {0, 29}, {-7, 35}, {-16, 26}}, cloth, 6, 2); // a tabard, torn
  for (int i = -2; i < 3; i++) c.line({5 * i, 12}, {6.4 * i, 27}, cloth[i % 2 ? 1 : 4]);
  solid({{-17, -19}, {16, -19}, {13, 10}, {-13, 10}}, steel, 10, 3);
  c.line({-13, -8}, {10, -8}, steel[1])
    .line({-13, -7}, {10, -7}, steel[5])
    .line({-3, -18}, {-3, 8}, steel[1])
    .line({-2, -18}, {-2, 8}, steel[5]);
  c.rect(-14, 6, 28, 4, "#2a1c18")
    .rect(-14, 6, 28, 1, "#5a4438")
    .rect(-5, 4, 8, 8, gold[2])
    .rect(-4, 5, 6, 1, gold[4])
    .rect(-2, 7, 3, 3, "#fff6c0");
  for (int x : {18, -18}) { // shoulders
    fill_ball(c, {x, -17}, {9, 8}, lit(steel), .05, .25);
    c.line({x - 7, -13}, {x + 7, -13}, gold[3]).line({x - 7, -12}, {x + 7, -12}, gold[1]);
  }
  c.outline(INK);
  if (k[0] == 0) { // a helmet with a crest; a hood
    solid({{-10, -39}, {-6, -44}, {8, -44}, {12, -37}, {12, -21}, {-11, -21}}, steel, 7, 5);
    Canvas plume(72, 100, {36, 58}), crest(72, 100);
    plume.limb({{0, -45}, {3, -53}, {13, -53}, {19, -40}}, {4, 7, 9, 3}, INK);
    dome(crest, plume, cloth, 4, {.grain = .5, .seed = 9});
    c.put(crest.outline(INK), -36, -58);
    c.line({-10, -29}, {11, -29}, steel[1]).line({1, -28}, {1, -22}, steel[1]);
  } else {
    solid({{-11, -34}, {-9, -46}, {1, -52}, {11, -46}, {15, -33}, {17, -18}, {-12, -20}},
      material_ramp(darken(l.cloth, .25)), 8, 5);
    c.line({-9, -44}, {1, -50}, cloth[4])
      .line({13, -38}, {15, -22}, cloth[1], 2)
      .poly({{-11, -30}, {2, -30}, {0, -22}, {-10, -23}}, "#14100e");
  }
  c.rect(-11, -37, 15, 6, "#0c0d18").rect(-10, -35, 12, 2, glow).rect(-9, -35, 4, 1, lighten(glow, .6));
  return c.outline(INK);
}
Canvas paint_shield(const int *) { // upright
  Ramp steel = material_ramp(SHIELD), gold = hue_ramp("#e0b040", 5);
  Canvas c(28, 84, {14, 42}), mask(28, 84, {14, 42}), rim(28, 84, {14, 42});
  // The darker rim goes down first and the smaller face over it, which leaves a border of about 3
  // all round.
  rim.poly({{-8, -34}, {0, -39}, {8, -34}, {8, 30}, {0, 38}, {-8, 30}}, INK);
  plate(c, rim, material_ramp(darken(SHIELD, .25)), {.grain = .2, .seed = 2});
  mask.poly({{-5, -31}, {0, -35}, {5, -31}, {5, 27}, {0, 34}, {-5, 27}}, INK);
  dome(c, mask, steel, 5, {.grain = .25, .seed = 4});
  for (int y : {-26, 22}) c.rect(-1, y, 3, 3, gold[3]).set_px(-1, y, gold[4]);
  fill_ball(c, {0, -2}, {6, 7}, gold, .15);
  c.disc(0, -2, 2.4, "#3a1a10").line({0, 8}, {0, 20}, gold[2], 2).line({0, -24}, {0, -12}, gold[2], 2);
  return c.outline(INK);
}
Canvas paint_axe(const int *) { // by its grip, head up
  Ramp steel = material_ramp("#c0c8dc"), gold = hue_ramp("#e0b040", 5);
  // The origin is the grip, not the middle of the picture, so a turned axe swings around the hand.
  Canvas c(60, 128, {30, 84}), mask(60, 128, {30, 84});
  c.line({0, -62}, {0, 30}, "#4a2e22", 5).line({-1, -62}, {-1, 30}, "#8a5a40");
  for (int y : {-8, 0, 8, 22}) c.rect(-3, y, 6, 3, gold[2]).rect(-3, y, 6, 1, gold[4]);
  fill_ball(c, {0, 33}, {4, 4}, gold, .1);
  // The same blade twice, mirrored by the sign of s.
  for (int s : {-1, 1})
    mask.poly(
      {{3 * s, -66}, {14 * s, -76}, {25 * s, -80}, {28 * s, -62}, {25 * s, -42}, {14 * s, -48}, {3 * s, -54}}, INK);
  mask.poly({{-3, -68}, {0, -82}, {3, -68}}, INK);
  dome(c, mask, steel, 8, {.grain = .25, .seed = 6});
  for (int s : {-1, 1}) c.line({25 * s, -79}, {28 * s, -62}, "#ffffff").line({28 * s, -62}, {25 * s, -43}, "#ffffff");
  c.rect(-4, -72, 8, 22, gold[2])
    .rect(-4, -72, 2, 22, gold[4])
    .rect(-2, -64, 4, 5, "#c03030")
    .set_px(-2, -64, Color("#ffb0a0"));
  return c.outline(INK);
}

// What the two share.
struct Jailer : Boss {
  // Set on both sides by Warden::settle().
  Ref<Jailer> partner;
  double _steps = 0, _tread = 0;

  // Gives null for a partner who is gone or already dying, so the callers treat a falling one as
  // absent.
  Jailer *other() const {
    Jailer *p = partner.get();
    return p && !p->dying() ? p : nullptr;
  }
  virtual bool leads() const = 0;    // his name comes first
  void step(double delta) override { // whoever meets one of them meets both: the other one walks into the picture
    Boss::step(delta);
    Jailer *p = other();
    // Acts only for the one who hasn't been noticed yet while his partner has. Once he is noticed
    // himself, this returns at once and his own fight() does the walking.
    if (_noticed || !p || !p->_noticed || !hero()) return;
    dx = hero()->pos.x - pos.x;
    walk(130, .4);
    slide();
  }
  void show_bar() override {
    Jailer *p = other();
    if (!p) return Boss::show_bar();
    Jailer &first = leads() ? *this : *p, &second = leads() ? *p : *this;
    // Each one's health is cut off at 0 before adding. Otherwise a last blow that leaves one at -5
    // would take 5 from the other's share: 40 would show as 35.
    hud.call(&Hud::set_boss, format("%s and %s", {first.boss_name, second.boss_name}), max(hp, 0) + max(p->hp, 0),
      max_hp + p->max_hp);
  }
  void _die() override { // what the room has promised comes when both have fallen: whoever is left fights on for it
    Jailer *p = other();
    // The swap is needed only when the leader falls first, since the Headsman is made by settle()
    // and given none of this there. If the Headsman falls first, the Warden still holds it all. It
    // has to happen before Boss::_die(), which would otherwise act with the leader's own values.
    if (p && leads()) {
      std::swap(defeat_flag, p->defeat_flag);
      std::swap(music_track, p->music_track), std::swap(_stage_music, p->_stage_music);
      std::swap(beaten, p->beaten), std::swap(defeated, p->defeated);
    }
    Boss::_die();
    // Drawn again after the death, so that the bar of the survivor no longer counts the fallen
    // one.
    if (p) p->show_bar();
  }
  void walk(double v, double pace) {
    face();
    velocity.x = direction * v * rage;
    // Leg phase follows the ground covered: 130 a second gives about 14 radians a second.
    _steps += abs(velocity.x) * dt / 9;
    if (due(_tread, dt * rage, pace)) play({.snd = {{"step", -6, .45}}}, pos);
  }

  // The comma expression moves the legs while comes() is driving him and then yields true, so the
  // result is that of comes() alone.
  bool hurries() { return comes(200) && (_steps += abs(velocity.x) * dt / 9, true); }

  // `front` and `back` are where the hands are, from the body's middle.
  void draw_figure(Pen &p, int whose, Color glow, double lean, Vec2 front, Vec2 back) {
    const Livery &l = LIVERIES[whose];
    bool walks = on_floor && abs(velocity.x) > 10;
    double bob = walks ? -abs(std::sin(_steps)) * 2 : std::round(.6 * std::sin(2.4 * _t));
    auto leg = [&](int side) {
      // The two legs are half a turn apart. A foot lifts only as it swings forward, and in the air
      // both hang 5 higher.
      double a = _steps + (side > 0 ? PI : 0), step = walks ? 11 * std::sin(a) : 0,
             lift = walks ? max(std::cos(a), 0) * 5
        : on_floor        ? 0
                          : 5;
      Vec2 top{5 * side, 8 + bob}, foot{8 * side + step, FEET - 3 - lift}, knee = mix(top, foot, .5) + Vec2{4, 0};
      double dim = side < 0 ? 0 : .35;
      p.limb(top, knee, foot, 14, 11, INK)
        .limb(top, knee, foot, 11, 8, darken(l.suit, dim))
        .limb({mix(knee, foot, .25), foot}, 10, 9, darken(l.plate, dim + .1));
      p.disc(knee, 5, INK)
        .disc(knee, 4, darken(l.plate, dim))
        .rect({foot.x - 6, foot.y - 3, 15, 6}, INK)
        .rect({foot.x - 5, foot.y - 2, 13, 4}, darken(l.plate, dim));
    };
    auto arm = [&](Vec2 hand, int side) {
      Vec2 shoulder{-16 * side, -16 + bob}, elbow = mix(shoulder, hand, .5) + Vec2{-4, 4};
      double dim = side > 0 ? .3 : 0;
      p.limb(shoulder, elbow, hand, 12, 9, INK)
        .limb(shoulder, elbow, hand, 9, 6, darken(l.suit, dim))
        .disc(hand, 5.5, INK)
        .disc(hand, 4, darken(l.plate, dim));
    };
    // Painted from back to front: far leg, back arm, near leg, torso, front arm. The far limbs are
    // darkened to match.
    leg(1), arm(back, 1), leg(-1);
    p.blit("jailer", {whose, pack(glow)}, paint_torso, {0, -8 + bob}, lean);
    arm(front, -1);
  }
};

struct Headsman : Jailer {
  double _axe = -.35, _spin = 0; // its angle, held and in flight
  // _out: the axe is in the air. _back: it has turned for home. _cleaved: the present swing has
  // already struck.
  bool _out = false, _back = false, _cleaved = false;
  Vec2 _at, _way;

  bool leads() const override { return false; }
  // The point the axe is measured from and returns to; it moves with him.
  Vec2 home() const { return pos - Vec2{0, 14}; }
  // Covers a share of the remaining angle: at rate 8 and a step of .05 s, 40% of it. The min()
  // keeps a long step from overshooting.
  void swing(double to, double rate) { _axe = mix(_axe, to, min(rate * dt, 1)); }

  void step(double delta) override {
    Jailer::step(delta);
    // Passing false moves the axe without letting it hurt anyone.
    if (_out && held() && !dying()) fly(false); // it comes home, whatever has become of him
  }
  void fight() override {
    if (Jailer *p = other()) p->announce(); // whose name comes first
    announce();
    if (_out) fly();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      swing(-.35, 8);
      if (hurries()) break;
      // An attack has to wait for the axe, as the other moves need it in his hand.
      if (rested(GRIP) && !_out) next_attack();
      break;
    case "advance"_s:
      walk(130, .36);
      _axe = -.35 + .12 * std::sin(9 * _t);
      if (foe && abs(dx) < 90)
        _set_state("windup", .4);
      else
        then("rest", .3);
      break;
    case "windup"_s:
      brake(GRIP);
      swing(.6, 12);
      // Cleared only on entering the cleave, so each swing strikes once.
      if (then("cleave", .32)) _cleaved = false;
      break;
    case "cleave"_s:
      // The clock runs down, so the axe swings from .6 to -1.9 over .32 s. It passes -.4 after 40%
      // of that, about .13 s in, and there the blow falls. The test stands before then(), so even
      // one long step that ends the swing still strikes.
      _axe = mix(-1.9, .6, clamp(_state_time / .32, 0, 1));
      velocity.x = direction * 60;
      if (_axe < -.4 && !std::exchange(_cleaved, true)) cleave();
      then("rest", .7);
      break;
    case "throw_windup"_s:
      brake(GRIP);
      swing(.8, 10);
      // With him standing still, a full throw takes about 1.4 s out and back, which fits inside
      // this rest of 1.6 s.
      if (then("rest", 1.6, {"blaster", .6, .3})) hurl();
      break;
    case "leap"_s:
      swing(.5, 6);
      // The state starts at 2 s, so the first .1 s is skipped: he may still count as standing on
      // the floor just as he jumps. If he hasn't landed when the time is up, the leap ends without
      // a quake.
      if (landed() && _state_time < 1.9) {
        stop();
        play({.snd = {{"impact", 2, .5}}, .dust = {10, 100, 0, "#c8b890"}, .kick = .12}, pos + Vec2{0, FEET});
        waves(pos + Vec2{0, FEET - 10}, 30, 300, QUAKE);
        _axe = -1.9;
        _set_state("rest", .9);
      } else
        then("rest", .4);
      break;
    default: lost();
    }
  }
  void next_attack() {
    // Beyond 260 the windup gets no weight, as the axe couldn't reach.
    bool far = abs(dx) > 260;
    switch (State(any({{"advance", 2}, {"throw_windup", 2}, {"leap", 2}, {"windup", far ? 0. : 2}}))) {
    case "advance"_s: return _set_state("advance", 1.6);
    case "throw_windup"_s: return _set_state("throw_windup", .45, {"charge_up", -8, .7});
    case "windup"_s: return _set_state("windup", .45, {"swing", -4, .6});
    default:
      // With gravity at 1600, a jump of 640 lasts about .8 s on level ground. At 1.1 times the gap
      // he covers nearly nine tenths of it, and never more than about 300.
      velocity = {clamp(1.1 * dx, -380, 380), -640};
      mark_landing(30);
      _set_state("leap", 2, {"jump", -4, .5});
    }
  }
  void cleave() {
    play({.snd = {{"impact", 1.6, .4}}, .kick = .08}, at(50, 20));
    fire(at(40, FEET - 10), {direction * 340, 0}, CLEFT);
    // The blade itself, besides the shock on the floor: it reaches 100 ahead of him, not behind,
    // and less than 80 up or down.
    harm(dx * direction > 0 && abs(dx) < 100 && abs(foe.pos.y - pos.y) < 80, pos);
  }
  void hurl() {
    Vec2 way = foe ? aim(at(30, -14), foe.pos) : Vec2{direction, 0};
    _out = true, _back = false;
    // Flattens the throw. An aim of (.6, -.8), about 53 degrees up, becomes (.6, -.35), about 30
    // degrees, and unit() then brings it back to full speed.
    _at = at(30, -14), _way = unit({way.x, clamp(way.y, -.35, .35)}) * THROW;
  }
  void fly(bool sharp = true) { // out and back to his hand
    _spin += 16 * dt * (_way.x < 0 ? -1 : 1);
    // It turns at 380 from where he is now, not from where he threw it, or as soon as it touches
    // something solid.
    if (!_back && (distance(_at, home()) > REACH || !bodies(Shape::circle(0), _at).empty())) _back = true;
    // Aimed afresh at each step, so it follows him as he moves, and a little faster than it went
    // out.
    if (_back) _way = aim(_at, home()) * (1.15 * THROW);
    _at += _way * dt;
    if (_back && distance(_at, home()) < 30) _out = false, _axe = -.35;
    harm(sharp && distance(_at, foe.pos) < 34, _at);
  }
  void _death_started() override { _out = false; }

  void _draw_body(Pen &p) override {
    bool raised = in("windup", "throw_windup") || (in("leap") && !on_floor);
    Vec2 grip = raised ? Vec2{6, -46} : in("cleave") ? Vec2{26, -16} : Vec2{22, -4};
    // At .6 this gives -.6, just where the windup left it, and at -.4 it reaches its limit of 1.9.
    // So the axe is seen all the way down at the very angle at which fight() lets the blow fall.
    double leans = in("cleave") ? min(2.5 * (.6 - _axe) - .6, 1.9) : -_axe; // it is down as the blow falls
    auto axe = [&] {
      if (!_out) p.blit("headsman_axe", {}, paint_axe, grip + Vec2{0, -20}.turned(leans), leans);
    };
    // Raised, the axe is behind the figure; otherwise it is drawn after it, in front.
    if (raised) axe();
    draw_figure(p, 1, GOLD,
      in("cleave") ? .12
        : raised   ? -.08
                   : 0,
      _out ? Vec2{16, 4} : grip, raised ? grip - Vec2{8, -4} : Vec2{-14, 4});
    if (!raised) axe();
    if (_out) // it turns about its balance, below the blades: they strike where they are seen
      p.room().blit("headsman_axe", {}, paint_axe, _at + Vec2{0, BALANCE}.turned(_spin), _spin);
  }
};

struct Warden : Jailer {
  // _angle is the beam's tilt, upwards when positive; _next counts down to the next ray.
  double _angle = 0, _next = 0;
  // _sweep is the way the beam is turning, and _called is how many times he has sent for guards.
  int _sweep = 1, _called = 0;

  bool leads() const override { return true; }
  void settle() override { // his partner comes with him, an echo's as an echo
    later(*this, [this] {
      // Checked when the delayed call runs, not when it is set up: he may have died by then, or
      // have a partner already.
      if (dying() || partner) return;
      Vec2 at = pos - Vec2{BESIDE, 0}; // but not where the explorer stands, who may have left amid the fight
      if (Node *p = hero(); p && distance(p->pos, at) < CLEAR) at.x = pos.x + BESIDE;
      auto made = make_boss("headsman", at + Vec2{0, 12});
      // The reference is taken before made is moved into the room. The move passes on ownership
      // and leaves the object where it is, so second stays good below.
      auto &second = static_cast<Headsman &>(*made);
      second.partner = this, second.echo = echo, second.tint = tint;
      parent()->add(std::move(made));
      // Scaled by the same factor as the Warden: if his 78 has become 156, the 62 becomes 124.
      second.hp = second.max_hp = HEADSMAN.max_hp * max_hp / WARDEN.max_hp;
      partner = second;
    });
  }

  void fight() override {
    announce();
    // Asked on every call whatever he is doing, so guards can arrive in the middle of an attack.
    call_guards();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (hurries()) break;
      if (rested(GRIP)) next_attack();
      break;
    case "advance"_s:
      walk(100, .42);
      if (up() || (foe && abs(dx) < 70)) _set_state("rest", .3);
      break;
    case "beam"_s:
      stop();
      // The first ray waits .4 s, then one follows every .06 s. The tilt is negated because y
      // grows downwards.
      if (due(_next, dt, .06)) fire(at(26, -20), polar(-_angle, 420) * Vec2{direction, 1}, RAY);
      // The beam starts to turn after .34 s, just before the first ray. It runs between -.25 and
      // .9, and in 2 s it goes up, down again, and a little way up once more.
      if (_state_time < 1.66) _angle += 1.6 * rage * _sweep * dt;
      if (_angle > .9) _sweep = -1;
      if (_angle < -.25) _sweep = 1;
      then("rest", .75);
      break;
    case "slam"_s:
      brake(GRIP);
      if (!then("rest", .9, {"impact", 2, .45})) break;
      waves(pos + Vec2{0, FEET - 10}, 28, 300, SHOCK);
      play({.dust = {10, 100, 0, "#a8b0d0"}, .kick = .15}, pos + Vec2{0, FEET});
      break;
    default: lost();
    }
  }
  void next_attack() {
    switch (State(any({{"advance", 2}, {"beam", 2}, {"slam", 2}}))) {
    case "advance"_s: return _set_state("advance", 1.4);
    case "beam"_s: _angle = -.2, _sweep = 1, _next = .4; return _set_state("beam", 2, {"charge_up", -5, .7});
    default: _set_state("slam", .7, {"door", -4, .5});
    }
  }
  void call_guards() {
    // Below half of his health the first call brings one trooper, on the left. Below a quarter
    // both sides get one. _called only goes up, so a band is never paid out twice.
    int band = left < .25 ? 2 : left < .5 ? 1 : 0;
    if (_called >= band) return;
    _called++;
    for (int side = -1; side <= (band > 1 ? 1 : -1); side += 2)
      summon("trooper", {arena.in(pos.x + 160 * side, 30), pos.y - 20});
  }
  // From the front, and not steeply from above.
  bool _blocks(const Impact &hit) override { return !in("slam") && guards(hit, .9); }
  double _tell_k() override {
    // Rises from 0 to 1 over the first .34 s of the beam, as _next falls from .4 to .06, and drops
    // to 0 once the rays are flying.
    return in("beam") && !_dying ? (_state_time > 1.6 ? clamp(1 - (_next - .06) / .34, 0, 1) : 0) : Boss::_tell_k();
  }

  void _draw_body(Pen &p) override {
    bool slams = in("slam"), beams = in("beam");
    if (slams) {
      draw_figure(p, 0, "#ff5a5a", -.06, {10, -50}, {-8, -48});
      // In the slam he holds the shield flat over his head, which fits _blocks() letting
      // everything through in that state.
      p.blit("warden_shield", {}, paint_shield, {2, -60}, PI / 2);
    } else {
      draw_figure(p, 0, beams ? BEAM : Color("#ff5a5a"), 0, beams ? Vec2{10, -2} : Vec2{20, 2}, {-14, 6});
      p.blit("warden_shield", {}, paint_shield, {beams ? 14. : 27, 1}, beams ? -.12 : 0);
    }
    if (!beams) return;
    double r = 5 + (int(16 * _t) % 2);
    // The same point the rays leave from in fight(); move both together.
    p.halo({26, -20}, 2.5 * r, fade(BEAM, .6)).disc({26, -20}, r, BEAM).disc({26, -20}, r / 2, {});
  }
};
const Rows<BossRow> here{boss<Warden>(WARDEN), boss<Headsman>(HEADSMAN)};
} // namespace
