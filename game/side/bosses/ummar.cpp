// Ummar the Sun-Eater: a locust that leaps to the roof and plunges, hovers and spits, and twice eats the light, to dive
// out of the dark. Two gongs stand in its hall: whoever rings one near it brings it down, and the light back.
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
// Paints, places and runs a boss fight built as a state machine. next_attack() picks a state from
// idle, fight() plays it step by step by setting velocity, and the lines after its switch bring
// light and gravity in step. The gongs share one group and reach the boss through the word "gong",
// which happened() turns into a stun. Darkness rests on two numbers: the attacks and the stun set
// _want, eclipse() eases _eclipse after it, and lights, screen and picture follow _eclipse.
constexpr Color EYE = "#ff6a2a", BARB = "#f0d070", DUST = "#d8a868", HIDE = "#7a5a2a", GOLD = "#d8a83a",
                WING = "#d8c890", BRONZE = "#d8a040";
// FEET is half the height of 74, so pos + {0, FEET} is the ground beneath it. GONG_READY is both
// how long a gong rings and how long it takes no new ring.
constexpr double HANGS = 70, DARKEST = .8, FEET = 37, DIVE = 640, GONG_REACH = 360, GONG_READY = 4;
const ShotSpec SPIT{.lifetime = 2.6, .color = BARB, .radius = 5}, WAVE{.lifetime = 2.6, .color = DUST, .radius = 11},
  LATE{.lifetime = 3.2, .color = DUST, .radius = 9, .hang = .25};

const Sheet SHEET{.key = "ummar",
  .boss_name = "Ummar the Sun-Eater",
  .max_hp = 74,
  .size = {138, 74},
  .color = HIDE,
  .burst_color = "#ffb040",
  .death_line =
    "Ummar burns up into the light like a dry husk. Down in Zeduzi, people are out in the streets banging pots.",
  .death_sound = "locust_death",
  .gravity = 1500,
  .start = {"drop", 0},
  .head = {72, 17},
  .tells = {{"crouch", .6}, {"hang", .5}, {"dark_tell", .8}},
  .opens = {{"stunned", 1.5}},
  .open_spark = BARB,
  .blast = {10, {20, 80}, {12, 28}, "#ffb040", "#f0e0b0"},
  .probe = {.up = 1200},
  .stays = 2};

Canvas paint_gong(const int *k) { // 0: its frame; 1: the disc; 2: still ringing
  if (!k[0]) {
    Ramp wood = material_ramp("#7a4a2a");
    Canvas c(60, 84, {30, 42});
    for (int x : {-23, 18}) {
      c.rect(x, -32, 6, 68, wood[3])
        .rect(x, -32, 1, 68, wood[5])
        .rect(x + 5, -32, 1, 68, wood[1])
        .rect(x - 3, 32, 12, 5, wood[2]);
      fill_ball(c, {x + 3, -35}, {4, 4}, hue_ramp("#c89030", 5), .15);
    }
    c.rect(-22, -28, 44, 5, wood[4])
      .rect(-22, -24, 44, 1, wood[1])
      .line({-12, -23}, {-7, -15}, "#d8c890")
      .line({12, -23}, {7, -15}, "#d8c890");
    return c.outline(INK);
  }
  Ramp bronze = material_ramp(k[0] > 1 ? lighten(BRONZE, .3) : BRONZE);
  Canvas c(44, 44, {22, 22});
  // r is the distance from the middle in pixels: past 16 lies a dark rim, around 7 and 11.5 two
  // raised rings, under 4.5 the knob. shade drops as dx and dy grow, so light comes from the upper
  // left.
  c.disc(0, 0, 18.5, [&](double dx, double dy, int x, int y) {
    double r = std::hypot(x, y), shade = .62 - .3 * dx - .38 * dy;
    if (r > 16) shade -= .25;
    if (abs(r - 11.5) < 1 || abs(r - 7) < 1) shade += .18;
    if (r < 4.5) shade += .12 - .04 * (x + y);
    return pick(bronze, shade, x, y);
  });
  for (int i = 0; i < 12; i++) c.line(polar(i * PI / 6, 8), polar(i * PI / 6, 10), bronze[5]);
  return c.rect(-7, -9, 3, 2, "#fff8d0").outline(INK);
}
// It can't be hurt, only rung.
struct Gong;
Group<Gong> gongs{"sun_gong"};
// _swing is the heart of a gong: a blow sets it to 4 and it runs down to 0 in seconds. Meanwhile
// it bars a new ring, lets shots through and drives glow and sway.
struct Gong : Body, Hittable {
  double _swing = 0, _t = 0;
  bool _past = false; // what a companion shoots flies on
  PFX::Light *_glow = nullptr;
  Gong() {
    shapes = {Shape::box(44, 72)};
    layer = 4;
  }
  void enter() override {
    gongs.join(*this);
    _glow = &PFX::light(*this, 40, BRONZE, 1);
  }
  // The glow follows the square of k: .9 at the blow, .9 * .25 = .225 two seconds later. At rest
  // it breathes between .07 and .21. enter() has to make _glow first.
  void step(double dt) override {
    _t += dt, _swing = max(_swing - dt, 0);
    double k = _swing / GONG_READY, shine = .9 * k * k + (_swing > 0 ? 0 : .14 + .07 * std::sin(3 * _t));
    _glow->tint = {shine, shine, shine};
  }
  bool lets_through() const override { return _past; }
  // _past is settled before _swing is set, so the shot that rings the gong stops there. Blows
  // during the ring get a plink and don't renew _swing, so they can't put off the next ring.
  void take_hit(const Impact &hit) override {
    _past = !aimed(hit) || _swing > 0; // while it rings they fly on, to whom it brought down behind it
    if (!aimed(hit)) return;
    if (_swing > 0) return play({.snd = {{"plink", -8, .7}}, .sparks = {3, 80, 60, lighten(BRONZE, .3)}}, hit.at);
    _swing = GONG_READY;
    Vec2 at = pos - Vec2{0, 6};
    play({.snd = {{"gong", 0, {.97, 1.03}}},
           .sparkle = {14, 22, 0, "#ffe8a0"},
           .burst = {{.tex = "mote",
             .amount = 40,
             .lifetime = .7,
             .radius = 20,
             .ring = true,
             .speed = 0,
             .radial = {520, 600},
             .colors = {{}, "#ffe8a0", BRONZE, fade(BRONZE, 0)},
             .add = true}},
           .kick = .25,
           .flash = {.45, "#ffe0a0"}},
      at);
    tell_creatures("gong", at, GONG_REACH);
  }
  // The lighter disc shows for the first two seconds, while k > .5. The ring grows from radius 20
  // and has faded out at k = .6, when it has reached 20 + 160 * .4 = 84.
  void draw(Draw &d) override {
    Pen p(d, *this);
    double k = _swing / GONG_READY;
    p.blit("sun_gong", {0}, paint_gong).blit("sun_gong", {k > .5 ? 2 : 1}, paint_gong, {3 * k * std::sin(9 * _t), 0});
    if (k > 0) p.ring({}, 20 + 160 * (1 - k), fade("#ffe8a0", max(k - .6, 0)), 2);
  }
};

// It looks to the left.
Canvas paint_body(const int *k) { // whether its wings are folded; whether it is dark
  auto shade = [&](Color c, double by) { return material_ramp(k[1] ? darken(c, by) : c); };
  Ramp hide = shade(HIDE, .3), gold = shade(GOLD, .3), wing = shade(WING, .35);
  Canvas c(204, 92, {102, 46});
  // Shades a part on its own canvas, outlines it, then stamps it on. part is given no origin, so
  // the -102, -46 must match the centre of c. Later parts cover earlier ones, which fixes the
  // order of the calls.
  auto solid = [&](auto shape, const Ramp &ramp, double round, int seed) {
    Canvas mask(204, 92, {102, 46}), part(204, 92);
    shape(mask);
    dome(part, mask, ramp, round, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -102, -46);
  };
  solid([](Canvas &m) { m.limb({{-6, 0}, {34, 2}, {70, 8}, {92, 14}}, {34, 36, 25, 6}, INK); }, hide, 14, 3);
  // Whole-number division bows the rings: the first lies at x = 2 for y = 4, but at 2 + 784 / 60 =
  // 15 for y = -24. Testing x and x + 3 keeps their pixels on the painted abdomen.
  for (int i = 0; i < 8; i++) // rings of the abdomen
    for (int y = -24; y < 30; y++)
      if (int x = 2 + 11 * i + (y - 4) * (y - 4) / 60; c.filled(x, y) && c.filled(x + 3, y))
        c.set_px(x, y, hide[0]).set_px(x + 1, y, y > 2 ? gold[4] : hide[5]).set_px(x + 2, y, y > 2 ? gold[3] : hide[4]);
  solid([](Canvas &m) { m.oval({-28, -4}, {26, 24}, INK); }, hide, 16, 4);
  // Folded wings are part of the picture; beating ones are drawn live by _draw_body().
  if (k[0]) {
    solid([](Canvas &m) { m.poly({{-14, -22}, {20, -21}, {88, -6}, {96, 2}, {60, 4}, {-10, -8}}, INK); }, wing, 6, 5);
    for (int i = 0; i < 5; i++) c.line({-8 + 3 * i, -19 + 2 * i}, {90 - 6 * i, -3 + i}, wing[1]);
  }
  solid(
    [](Canvas &m) {
      m.poly({{-54, -24}, {-26, -31}, {-4, -25}, {0, -8}, {-22, -2}, {-50, -6}}, INK);
    },
    gold, 10, 6);
  for (int i = 0; i < 8; i++)
    c.line(Vec2{-28, -17} + polar(i * PI / 4, 6), Vec2{-28, -17} + polar(i * PI / 4, 11),
      k[1] ? Color(gold[4]) : Color("#fff0b0"), 2); // the sun it ate
  c.disc(-28, -17, 4.5, "#fff0b0").disc(-28, -17, 3, "#c83a1a");
  solid(
    [](Canvas &m) {
      m.oval({-66, -2}, {21, 20}, INK).poly({{-84, 4}, {-76, 22}, {-56, 20}, {-54, 6}}, INK);
    },
    hide, 14, 7);
  c.line({-84, 12}, {-62, 16}, hide[0], 2).poly({{-88, 10}, {-76, 12}, {-80, 22}}, hide[1]);
  for (int i = 0; i < 4; i++) c.line({-82 + 6 * i, 19}, {-84 + 6 * i, 27}, gold[4], 2);
  fill_ball(c, {-69, -8}, {11, 9}, {"#1a0606", "#3a0c08", "#5c1a10", "#8a2c18"}, .1);
  for (int i = 0; i < 12; i++) c.set_px(-76 + i % 4 * 4, -13 + i / 4 * 4, Color("#a84022"));
  return c.outline(INK);
}

// Both begin() and the temple row call this, so the first line prevents a second pair. 36 is half
// of Gong's box height, which sets it on the floor.
void stand_gongs(Node &room, const Arena &a) {
  if (gongs.first()) return; // an echo finds them there
  for (double x : {a.left + 144, a.right - 144}) room.add<Gong>([&](Gong &g) { g.pos = {x, a.floor - 36}; });
}

// _want is the darkness aimed at, 0 or 1, and _eclipse the darkness reached. _next and _swarm
// count down in seconds. Three attacks share _more, and a stun can leave it half used, so each of
// them sets it anew.
struct Ummar : Boss {
  double _eclipse = 0, _want = 0, _next = 0, _swarm = 0;
  int _more = 0, _eclipses = 0, _dives = 0, _side = 1; // hops, volleys or locusts to come; the next dive's corner
  // A landing noise still owed: set by a hop or a gong's blow, and paid once through std::exchange
  // on the floor.
  bool _thud = false;
  Vec2 _prey;
  Ref<SCREEN_FX::Darkness> _dark;
  PFX::Light *_eye = nullptr, *_glow = nullptr;

  void enter() override {
    Boss::enter();
    _eye = &PFX::light(*this, 30, EYE, .6), _glow = &PFX::light(*this, 64, "#ffb060", 1);
    _glow->tint = {0, 0, 0};
  }
  bool begin() override { // it comes down from the roof, between its gongs
    stand_gongs(*parent(), arena);
    // With these ledges ignored a plunge ends on the floor itself, where slam() puts its dust and
    // waves.
    for (Body *ledge : drop_through) ignore(*ledge);
    pos = {arena.in(pos.x + 140, 80), arena.roof + HANGS}, velocity = {0, 200};
    return true;
  }
  // fight() turns gravity off for these states, since they steer by velocity alone. A new hovering
  // state must be listed here or it sinks; "plunge" and "fall" stay out because gravity moves
  // them.
  bool flying() const {
    return in("rise", "hang", "lift", "buzz", "eclipse_rise", "dark_move", "dark_tell", "dark_dive");
  }
  void step(double delta) override { // who stops it in flight brings it down; in the dark it only waits
    if (held() && in("rise", "hang", "lift", "buzz")) uses_gravity = true, _set_state("fall", 2);
    Boss::step(delta);
  }
  bool weak() const { return left <= .4; }
  // Speed shrinks with the distance left, so it glides in. With pull 4 and most 360 it is flat out
  // beyond 90 pixels and does 120 at 30. It needs a call in every step of the flight.
  void fly_to(Vec2 to, double pull, double most) { velocity = aim(pos, to) * min(pull * distance(pos, to), most); }

  // then() is true on the step that changes the state, so one-off dust and launch speeds hang on
  // it. A case that breaks gets light and gravity updated below for the state it has just entered.
  void fight() override {
    if (_announced) announce();
    _next -= dt, _swarm -= dt;
    switch (_state) {
    case "drop"_s:
      if (!landed()) break;
      slam(false);
      announce();
      _set_state("idle", 1.1);
      break;
    case "idle"_s:
      if (rested(900)) next_attack();
      break;
    // Landing, pause and take-off are one state. From _more = 3 the take-offs leave 2, 1 and 0,
    // and the next landing leads to idle. A leap at 560 against gravity 1500 lasts about .75 s on
    // level ground, longer than the state's .32 s, so hops follow without a pause.
    case "hop"_s:
      if (!on_floor) break;
      brake(1400);
      if (std::exchange(_thud, false))
        play({.snd = {{"land", -2, .55}}, .dust = {6, 70, 0, DUST}, .kick = .1}, pos + Vec2{0, FEET});
      if (!up()) break;
      if (!_more) return _set_state("idle", .55);
      _more--, _thud = true;
      face();
      velocity = {direction * rnd.real(230, 300), -560};
      mark_landing(60);
      _set_state("hop", .32, {"dash", -8, .6});
      break;
    case "crouch"_s:
      face();
      stop();
      if (then("rise", 1.2, {"dash", -2, .45})) play({.dust = {10, 110, 0, DUST}}, pos + Vec2{0, FEET});
      break;
    case "rise"_s:
      velocity = {0, -980};
      if (up() || pos.y <= arena.roof + HANGS) velocity = {}, _set_state("hang", 1.05);
      break;
    // The wanted speed is six times the distance, capped at 420 from 70 pixels on. It changes by
    // 2400 a second, so turning from 420 to -420 takes .35 s, and he can gain ground by doubling
    // back.
    case "hang"_s: { // over him, along the roof
      double far = arena.in(foe.pos.x, .6 * size.x) - pos.x;
      velocity = {toward(velocity.x, sign(far) * min(6 * abs(far), 420), 2400 * dt), 25 * std::sin(9 * _t)};
      if (then("plunge", 2, {"hiss", -4, .5})) velocity = {0, 260};
      break;
    }
    case "plunge"_s:
      stop();
      if (landed()) slam(true), _set_state("recover", .85);
      break;
    case "recover"_s:
      brake(900);
      then("idle", .25);
      break;
    case "lift"_s:
      if (foe) fly_to({arena.in(foe.pos.x - 160 * direction, 80), arena.floor - 200}, 4, 360);
      face();
      if (then("buzz", 3)) _more = weak() ? 4 : 3, _next = .5;
      break;
    // The volleys end this state, not its 3 s. The last one starts a wait of .6 / rage like the
    // others, and it hovers .2 s beyond that before it falls.
    case "buzz"_s:
      velocity = {40 * std::sin(1.7 * _t), 30 * std::sin(6 * _t)};
      face();
      if (_more && _next <= 0 && foe) {
        _more--, _next = .6 / rage;
        fan(at(80, 2), aim(at(80, 2), foe.pos), weak() ? 7 : 5, weak() ? .15 : .18, 290, SPIT);
        play({.snd = {{"plink", -4, .6}}}, pos);
      }
      if (!_more && _next <= -.2) _set_state("fall", 2);
      break;
    case "fall"_s:
      if (landed()) play({.dust = {8, 90, 0, DUST}}, pos + Vec2{0, FEET}), _set_state("idle", .5, {"land", -1, .5});
      break;
    // _state_time also sets the pace: it starts at 1 and the first locust goes below .7, after .3
    // s. Putting it back to .95 brings the next .25 s later, and after the last one it runs out as
    // a pause.
    case "swarm"_s:
      face();
      brake(900);
      if (_more && _state_time < .7) {
        _more--, _state_time = .95;
        shake_out();
      }
      if (!_more) then("idle", .4);
      break;
    case "eclipse_rise"_s:
      fly_to({arena.middle(), arena.roof + 90}, 3, 420);
      if (up()) next_dive();
      break;
    case "dark_move"_s: {
      Vec2 corner{_side < 0 ? arena.left + 90 : arena.right - 90, arena.roof + HANGS + 5};
      corner.x = into_sight(corner, 80).x; // out of the dark, but not from beyond the picture
      fly_to(corner, 4, DIVE);
      face();
      if (up() || distance(pos, corner) < 12) velocity = {}, _set_state("dark_tell", .8, {"hiss", -2, .42});
      break;
    }
    // _prey follows him up to the leap and then stays put. "dark_dive" keeps to the line chosen
    // here, so a late step aside can dodge it.
    case "dark_tell"_s:
      velocity = {0, 20 * std::sin(14 * _t)};
      face();
      _prey = foe ? foe.pos : Vec2{arena.middle(), arena.floor};
      if (then("dark_dive", 1.5, {"dash", -4, .5})) velocity = aim(pos, _prey) * DIVE;
      break;
    // Gravity is off, so the dive must find its own end: floor, wall, time, or feet within 4
    // pixels of the floor, as 41 is FEET + 4.
    case "dark_dive"_s:
      slide();
      if (!on_floor && !on_wall && !up() && pos.y < arena.floor - 41) break;
      play({.snd = {{"land", -3, .5}}, .dust = {6, 80, 0, DUST}}, pos + Vec2{0, FEET});
      if (--_dives > 0)
        next_dive();
      else
        _want = 0, velocity = {0, 100}, _set_state("fall", 2.5);
      break;
    // then() is asked on the floor alone, so it can't go back to idle in mid-air, however long the
    // fall.
    case "stunned"_s:
      brake(600);
      if (on_floor && std::exchange(_thud, false))
        play({.snd = {{"impact", -1, .45}}, .dust = {12, 120, 0, DUST}, .kick = .3}, pos + Vec2{0, FEET});
      if (on_floor) then("idle", .35, {"dash", -4, .55});
      break;
    default: lost();
    }
    eclipse(); // its eye shines where it looks now
    uses_gravity = !flying();
    spare(in("drop", "fall", "stunned")); // it only comes down
  }

  // Eclipses come below .66 and .33 of left, with 3 dives and then 4 through _eclipses++. If left
  // is already .3 at the first check, one comes now and the other at the next pick, so a big drop
  // skips neither.
  void next_attack() {
    if (_eclipses < 2 && left < (_eclipses ? .33 : .66)) {
      _dives = 3 + _eclipses++, _want = 1;
      toast_now("THE SHADOWING", true, "#ff7a4a");
      return _set_state("eclipse_rise", 1.7, {"thunder", -4, .55});
    }
    // Weight 0 rules the swarm out while _swarm runs or three minions are out. Beyond 320 pixels
    // the crouch, which ends above him, weighs double.
    bool far = foe && abs(dx) > 320, swarms = _swarm <= 0 && boss_minions.size() < 3;
    switch (State(any({{"crouch", far ? 2. : 1}, "lift", "hop", {"swarm", double(swarms)}}))) {
    case "crouch"_s: return _set_state("crouch", .6, {"dash", -10, .35});
    case "lift"_s: velocity.y = -200; return _set_state("lift", .7, {"dash", -4, .5});
    case "swarm"_s: _more = weak() ? 3 : 2, _swarm = 9; return _set_state("swarm", 1, {"hiss", -6, .8});
    default: _more = weak() ? 4 : 3, _set_state("hop", .05);
    }
  }
  void slam(bool hard) {
    Vec2 foot{pos.x, arena.floor};
    play({.snd = {{"impact", 0, .4}, {"explosion", -8, .6}},
           .dust = {16, 160, 0, DUST},
           .debris = {8, 220, 0, "#a07a4c"},
           .kick = hard ? .45 : .3},
      foot);
    // Below .4 a second call sends waves at 200 after those at 330, so they lag behind and have to
    // be jumped separately.
    if (hard) waves(foot - Vec2{0, 12}, 50, 330, WAVE);
    if (hard && weak()) waves(foot - Vec2{0, 12}, 50, 200, LATE);
  }
  // A swarm may begin with two minions out and ask for three more, so the cap is checked here too.
  // The caller has already lowered _more, so a refused locust isn't tried again and the state
  // still ends.
  void shake_out() {
    if (boss_minions.size() >= 4) return;
    if (Creature *young = summon("sedge_locust", at(-30, -37)))
      young->velocity = {-direction * rnd.real(80, 200), -320};
    play({.snd = {{"dash", -6, 1.6}}}, pos);
  }
  void next_dive() { // from the side away from him, mostly
    _side = foe && foe.pos.x > arena.middle() ? -1 : 1;
    if (rnd.chance(.25)) _side = -_side;
    _set_state("dark_move", 1.3);
  }

  // The darkness is made when first needed and kept at 0 between eclipses for the next one. The
  // eye brightens from .45 to .95 with the dark; in "dark_tell" it flickers between .7 and 1.3 at
  // double size to announce the dive.
  void eclipse() {
    ease(_eclipse, _want, _want > 0 ? .7 : .9);
    if (_eclipse > 0 && !_dark) _dark = SCREEN_FX::darkness(*parent(), foe.body);
    if (_dark) _dark.get()->darkness = _eclipse * DARKEST;
    double g = in("dark_tell") ? 1 + .3 * std::sin(30 * _t) : .45 + .5 * _eclipse, b = .35 * _eclipse;
    _eye->pos = {72. * direction, -17}, _eye->tint = {g, g, g}, _eye->scale = Vec2{1, 1} * (in("dark_tell") ? 2 : 1);
    _glow->tint = {b, .7 * b, .4 * b};
  }
  // Returns true if the ring told on it. The full 360 of reach counts in the dark, 252 in the
  // light. dark is read before _want is cleared, as it also picks the length of the stun. A gong
  // rung during the stun tops it up to 1 s instead of restarting it.
  bool happened(State what, Vec2 at, double reach, double) override {
    bool dark = _want > .5;
    if (what != "gong"_s || _dying || !_announced || distance(pos, at) > reach * (dark ? 1 : .7)) return false;
    if (in("stunned")) return _state_time = max(_state_time, 1), true;
    _flash = .15, _thud = true, _want = 0, _dives = 0;
    velocity = {pos.x < at.x ? -160 : 160, -120};
    play({.stop = .08}, pos);
    return _set_state("stunned", dark ? 3.4 : 1.9, {"hiss", 0, .35}), true;
  }
  // In "buzz" the warning belongs to a volley, not to the state: it climbs from 0 to 1 over the
  // last .35 s of _next, so .175 s ahead it stands at .5.
  double _tell_k() override {
    return in("buzz") && !_dying ? (_more && _next > 0 ? clamp(1 - _next / .35, 0, 1) : 0) : Boss::_tell_k();
  }

  // min() means this can lighten but not darken. At k = .25 a full eclipse drops to .75, and the
  // screen to .75 * .8 = .6.
  void lift_dark(double most) {
    _eclipse = min(_eclipse, most);
    if (_dark) _dark.get()->darkness = _eclipse * DARKEST;
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    lift_dark(1 - k);
  }
  void _death_blast() override {
    Boss::_death_blast();
    PFX::burst(*parent(), pos,
      {.tex = "px2",
        .amount = 30,
        .lifetime = 2.2,
        .radius = 40,
        .spread = 120,
        .speed = {40, 140},
        .gravity = {0, 60},
        .damping = {20, 40},
        .colors = {"#f0e0b0", "#d8c890", {"#b8a070", .6}},
        .z = 3});
  }
  // The darkness hangs on the parent, so it has to be freed by hand or the hall would stay dim.
  void leave() override {
    if (_dark) _dark.get()->free();
    Boss::leave();
  }

  // Goes from back to front: far wing, far legs, body, near leg, near wing. sink lowers body and
  // hips while standing feet keep their height, so a crouch bends the legs.
  void _draw_body(Pen &p) override {
    bool low = in("crouch", "recover", "swarm", "stunned"),
         flies = flying() || in("plunge", "drop", "fall") || (in("hop") && !on_floor);
    double sink = low ? 9 : 0, shiver = in("crouch") ? int(40 * _t) % 2 : 0;
    if (in("hang", "plunge")) { // its shadow grows where it will fall
      double high = arena.floor - pos.y, k = clamp(1 - high / 700, .3, 1);
      floor_mark(*this, {pos.x, arena.floor}, size.x * (.25 + .25 * k), in("plunge") ? 1 : _tell_k(), EYE);
    }
    auto wings = [&](bool near) { // a blur
      double beat = std::sin(80 * _t + (near ? 0 : 1)), up = -52 - 20 * beat;
      Color c = fade(near ? WING : darken(WING, .3), .55);
      p.poly({{26, -22}, {-10, up}, {-52, up + 10}, {-46, up + 34}, {-4, -16}}, c);
      for (int i = 0; i < 4; i++) p.line({20. - 6 * i, -20}, {-12. - 11 * i, up + 6 + 6 * i}, fade("#8a7040", .8));
    };
    auto hind = [&](bool near) { // long legs, for leaps
      Vec2 hip{near ? 0. : 8, 4 + sink},
        knee = hip +
        (flies    ? Vec2{-44, -12}
            : low ? Vec2{-26, -48}
                  : Vec2{-24, -40}),
        foot = flies ? hip + Vec2{-74, 20} : Vec2{near ? -42. : -32, FEET - 2};
      Color c = darken(HIDE, near ? 0 : .35);
      p.limb({hip, knee}, 17, 6, INK)
        .limb({hip, knee}, 14, 4, c)
        .line(hip + Vec2{0, -4}, knee + Vec2{1, 0}, lighten(c, .3), 2);
      p.limb({knee, foot}, 7, 5, INK).limb({knee, foot}, 4, 2, lighten(c, .1));
      for (int i = 1; i < 5; i++) p.line(mix(knee, foot, i / 5.), mix(knee, foot, i / 5.) + Vec2{-6, -3}, INK);
      p.rect({foot.x - 2, foot.y - 2, 10, 4}, INK);
    };
    if (flies) wings(false);
    hind(false);
    for (int i = 0; i < 3; i++) { // its other legs
      Vec2 hip{52. - 16 * i, 12 + sink}, foot = flies ? hip + Vec2{-8, 17} : Vec2{60. - 15 * i, FEET - 1},
                                         knee = mix(hip, foot, .5) + Vec2{9, -3};
      p.limb(hip, knee, foot, 7, 4, INK).limb(hip, knee, foot, 4, 2, darken(HIDE, .15));
    }
    // The picture looks left, its head near x = -66, but the live parts have their front at
    // positive x, like the feelers at 74.
    p.blit("ummar", {!flies, _eclipse > .3}, paint_body, {shiver, -4 + sink});
    hind(true);
    if (flies) wings(true);
    for (int i = 0; i < 2; i++) { // feelers
      Vec2 root{74. - 5 * i, -20 + sink}, bend{56. - 6 * i, -52 + sink + 3 * std::sin(3 * _t + i)};
      p.path({root, bend, {8. - 16 * i, -58 + sink + 5 * std::sin(2.4 * _t + i)}}, INK, 3)
        .path({root, bend, {8. - 16 * i, -58 + sink + 5 * std::sin(2.4 * _t + i)}}, darken(HIDE, .1));
    }
    p.halo({71, -12 + sink}, 10 + 12 * _eclipse, fade(EYE, .3 + .3 * _eclipse))
      .rect({69, -14 + sink, 5, 4}, in("dark_tell") ? Color{} : lighten(EYE, .3));
    if (in("stunned")) draw_daze(p, {34, -50});
  }
};
const Rows<BossRow> here{boss<Ummar>(SHEET)};
const Rows<AfterBoss> temple{{"sun gongs", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                                // at is copied because the inner lambda runs later, when m may be
                                // gone.
                                if (m.id == SHEET.key)
                                  later(l, [&l, at = m.at] { stand_gongs(l, measure(at, SHEET.probe)); });
                              }}};
} // namespace
