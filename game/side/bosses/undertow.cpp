// The Undertow: a shore crab with a ship's lamp on its back. Its shell turns plain shots; with the lamp it draws the
// explorer in, and three blows on the glass daze it. It digs in and bursts up under him.
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
// Paints, moves and draws a ground boss run as a state machine: next_attack() picks from rest and
// fight() plays the attack step by step. Three eased numbers, _claw, _lit and _sunk, trail the
// state and shape the drawing; _sunk also decides whether it can be touched. Blows go through
// _blocks() and _hit_mult(), which share on_shell() and on_lamp(), and enough of them on the lamp
// change the state from outside fight(). begin() must come before fight(), since it makes the
// lantern part.
constexpr Color SPRAY = "#bfe8ea", LAMP = "#ffe08a", BRONZE = "#5e8a72", SHELL = "#a8482c", SAND = "#8a8070",
                LIME = "#d8d4c4";
constexpr double GRIP = 1200, FEET = 35, LURED = 62, CRABS_EVERY = 9;
constexpr int LAMP_HITS = 3;
const ShotSpec BUBBLE{.lifetime = 2.6, .color = SPRAY, .radius = 7, .look = "bubble", .fall = -30},
  RING{.lifetime = 2.6, .color = SPRAY, .radius = 6, .look = "bubble"};

// Declared ahead because SHEET points to it, while its body needs paint_lamp(), which comes
// further down.
void lies(Pen &p);
const Sheet SHEET{.key = "undertow",
  .boss_name = "The Undertow",
  .max_hp = 96,
  .size = {130, 70},
  .color = SHELL,
  .burst_color = LAMP,
  .death_line = "The Undertow sinks back into the sand. The lamp rolls out of its grip and stops, still burning.",
  .death_sound = "thornmaw_death",
  .gravity = 1500,
  .start = {"wake", 1.6},
  .head = {79, -8},
  .tells = {{"brace", .55}, {"dig", .7}, {"burst"}},
  .opens = {{"dazed", 1.5}},
  .blast = {10, {20, 60}, {10, 22}, SPRAY},
  .remains = lies};

// All look to the left.
Canvas paint_body(const int *) {
  Ramp red = material_ramp(SHELL);
  Canvas c(140, 72, {70, 36}), mask(140, 72, {70, 36}), head(140, 72, {70, 36});
  mask.poly({{-42, -8}, {-20, -19}, {20, -20}, {46, -10}, {52, 4}, {40, 15}, {-30, 17}, {-46, 6}}, INK);
  dome(c, mask, red, 18, {.grain = .35, .seed = 3});
  for (int i = 0; i < 5; i++)
    c.line({-26 + 16 * i, -15}, {-31 + 17 * i, 13}, red[1]).line({-25 + 16 * i, -15}, {-30 + 17 * i, 13}, red[4]);
  // The square term lifts the ends of the rim: y is 14 at i = 6 but about 9.7 at i = 0.
  for (int i = 0; i < 12; i++)
    fill_ball(c, {-38 + 7.4 * i, 14 - .02 * (i - 6) * (i - 6) * 6}, {4.5, 3.5}, lit(red), .1, .2); // a knobbly rim
  for (auto [x, y, r] : {std::array{-8, -10, 4}, {26, -6, 3}, {12, 6, 4}, {38, 2, 3}, {-22, 2, 3}})
    c.disc(x, y, r + 1, "#5a5650").disc(x, y, r, LIME).disc(x, y, r - 2, "#5a5650");
  head.oval({-46, -2}, {17, 13}, INK);
  Canvas part(140, 72);
  dome(part, head, red, 11, {.grain = .3, .seed = 6});
  c.put(part.outline(INK), -70, -36);
  for (int e : {0, 1}) {
    Vec2 root{-50 + 10 * e, -11}, eye{-55 + 13 * e, -26 - 3 * e};
    c.line(root, eye, red[1], 5).line(root, eye, red[4], 2);
    fill_ball(c, eye, {5, 5}, {"#101018", "#1e2030", "#3a3e52"}, 0);
    c.rect(int(eye.x) - 2, int(eye.y) - 3, 2, 2, "#f8f0d0");
  }
  for (int m = 0; m < 5; m++) c.line({-60 + 4 * m, 6}, {-64 + 4 * m, 14 + 3 * (m % 2)}, red[4], 2);
  return c.outline(INK);
}
Canvas paint_lamp(const int *k) { // how bright, 0 to 3; whether it lures
  Ramp bronze = material_ramp(BRONZE), brass = material_ramp("#b08a3a");
  // k[0] indexes four colours, so it must stay within 0 to 3; _draw_body() clamps it.
  Color pane = std::array<Color, 4>{"#4a5a44", "#b8a050", "#ffd870", "#fff4c8"}[size_t(k[0])];
  Canvas c(112, 100, {56, 60}), hull(112, 100, {56, 60}), top(112, 100, {56, 60});
  hull.poly({{-34, -20}, {34, -20}, {41, 28}, {-41, 28}}, INK);
  plate(c, hull, bronze, {.grain = .35, .seed = 4});
  for (int i = 0; i < 4; i++) {
    int x = -30 + 16 * i;
    c.rect(x, -15, 13, 36, INK);
    c.rect(x + 1, -14, 11, 34, [&](double dx, double dy, int, int) {
      return lighten(darken(pane, .34 * abs(dx) + .16 * max(dy, 0)), k[0] > 1 ? .2 * (1 - abs(dx)) : 0);
    });
    if (k[1] && (i == 1 || i == 2)) fill_ball(c, {x + 6.5, 4}, {5.5, 15}, {"#ffb040", LAMP, "#fff8e0", "#ffffff"}, .2);
    c.line({x + 3, -12}, {x + 3, 2}, fade({}, 1));
  }
  top.oval({0, -20}, {33, 20}, INK, -1, 0);
  dome(c, top, bronze, 15, {.grain = .35, .seed = 7});
  for (int i = -2; i <= 2; i++) c.line({0, -39}, {14 * i, -21}, bronze[1]).line({1, -39}, {14 * i + 1, -21}, bronze[4]);
  c.rect(-39, -22, 78, 5, brass[3])
    .rect(-39, -22, 78, 1, brass[5])
    .rect(-39, -18, 78, 1, brass[1])
    .rect(-42, 22, 84, 7, brass[2])
    .rect(-42, 22, 84, 1, brass[4]);
  c.rect(-4, -48, 8, 10, brass[3]).disc(0, -50, 6, brass[2]).disc(0, -50, 3, "#1a1610").rect(-3, -47, 2, 8, brass[5]);
  // The remainders scatter the specks without chance, so the picture comes out the same each time:
  // i = 3 gives x = -38 + 111 % 76 = -3 and y = 5. filled() drops those that miss the lamp.
  for (int i = 0; i < 26; i++) // verdigris, limpets, weed
    if (int x = -38 + 37 * i % 76, y = -34 + 13 * i % 60; c.filled(x, y)) c.rect(x, y, 1 + i % 2, 1, "#8ad0b0");
  for (auto [x, y] : {std::array{-34, 20}, {-25, 24}, {22, 23}, {32, 18}, {-6, 26}})
    c.disc(x, y, 4, "#4a4640").disc(x, y, 3, LIME).set_px(x, y, Color("#4a4640"));
  for (int w = 0; w < 7; w++)
    c.line({-36 + 12 * w, 27}, {-39 + 12 * w + w % 3, 36}, w % 2 ? Color("#2e4220") : Color("#466a2e"), 3);
  return c.outline(INK);
}
Canvas paint_claw(const int *k) { // how open, 0 to 2
  Ramp red = material_ramp(lighten(SHELL, .06));
  double open = std::array{.1, .36, .72}[size_t(k[0])];
  Canvas c(92, 76, {56, 38});
  // side mirrors one jaw into two. Fully open, the lower tip lies 42 from the hinge at PI - .72,
  // near {-40, 31}, and the upper one as far above. The palm is stamped on last to cover both
  // roots.
  auto jaw = [&](double side, int seed) {
    Canvas mask(92, 76, {56, 38}), part(92, 76);
    Vec2 tip = Vec2{-8, side * 3} + polar(PI + side * -open, 42);
    mask.limb({{4, side * 8}, mix(Vec2{-4, side * 11}, tip, .5) + Vec2{0, side * 5}, tip}, {15, 14, 3}, INK);
    dome(part, mask, red, 7, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -56, -38);
    for (int i = 1; i < 5; i++) {
      Vec2 at = mix(Vec2{-4, side * 5}, tip, i / 5.2);
      c.disc(int(at.x), int(at.y), 2, "#f0e8d0");
    }
  };
  jaw(1, 2), jaw(-1, 3);
  Canvas palm(92, 76, {56, 38}), part(92, 76);
  palm.oval({10, 0}, {20, 17}, INK);
  dome(part, palm, red, 14, {.grain = .35, .seed = 4});
  c.put(part.outline(INK), -56, -38);
  for (auto [x, y] : {std::array{12, -7}, {19, 4}, {4, 6}}) c.disc(x, y, 3, "#5a5650").disc(x, y, 2, LIME);
  return c.outline(INK);
}

// Fixing the direction keeps the lamp leaning the same way whichever way the crab faced. The clip
// ends just under the ground line and cuts the sunken edge; the halo is drawn before it and stays
// whole.
void lies(Pen &p) { // its lamp burns on, sunk in a little
  p.dir = p.faces = 1;
  p.halo({0, -36}, 60 + 3 * std::sin(2.3 * now.live), fade(LAMP, .18)).clip({-80, -120, 160, 121});
  p.blit("undertow_lamp", {2, 0}, paint_lamp, {0, -35}, .2).clip({});
}

struct Undertow : Boss {
  Repeat _bubbles;
  // _claw, _lit and _sunk run from 0 to 1. _steps is the phase of the legs and moves on only in
  // "scuttle" and "snap". _crabs is the wait in seconds for the next pair.
  double _claw = .3, _lit = .25, _sunk = 0, _steps = 0, _crabs = 6;
  int _lamp_hits = 0;
  HitPart *_lantern = nullptr; // it stands out above its shell

  // The lure's sparks, the lantern part and on_lamp() take the lamp's place from here; the drawing
  // repeats the numbers, so move both together.
  Vec2 lamp() const { return at(-12, -39); }
  Vec2 _tell_at() override { return in("dig", "burst") ? Vec2{0, FEET - 14} : Boss::_tell_at(); }

  bool begin() override {
    _lantern = &part(34), _lantern->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    // Read before the switch, so the step that leaps out of "burst" still counts as buried.
    bool buried = in("under", "burst");
    ease(_claw, in("brace") ? 1 : in("snap") ? .15 : .3, 5);
    ease(_lit, in("lure") ? 1 : in("dazed") ? .6 : .25, 2.5);
    ease(_sunk, in("dig", "under"), in("dig", "burst") ? 2.2 : 4);
    // The order of the tests matters: _crabs runs only below .4, so the first pair comes 6 s after
    // that at the earliest. It may pass 0 during an attack, and the call then waits for rest or
    // scuttle.
    if (left < .4 && (_crabs -= dt) <= 0 && in("rest", "scuttle")) call_crabs();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (rested(GRIP)) next_attack();
      break;
    case "scuttle"_s:
      face();
      drive(direction * 140 * rage, 700);
      _steps += 10 * dt;
      if (up() || (foe && abs(dx) < 150)) _set_state("brace", .55, {"plink", -6, .5});
      break;
    case "brace"_s:
      drive(-direction * 30, 900);
      if (then("snap", .42, {"slash", -2, .55})) velocity.x = direction * 380 * rage;
      break;
    // The speed was given once on leaving "brace" and carries the lunge until time is up or
    // something blocks it.
    case "snap"_s:
      _steps += 16 * dt;
      if (!up() && !blocked()) break;
      stop();
      play({.punch = {4. * direction, 0}}, pos);
      spray(at(79, 8), 5, 220);
      _set_state("rest", .6, {"impact", -3, .6});
      break;
    // It can't rest while bubbles are left, even if its 1.2 s are over.
    case "blow"_s:
      brake(GRIP);
      face();
      if (foe && _bubbles.due(dt, .16)) {
        fire(at(40, -2), aim(at(40, -2), foe.pos).turned(rnd.real(-.5, .5)) * rnd.real(120, 190) - Vec2{0, 40}, BUBBLE);
        play({.snd = {{"splash", -16, {1.6, 2}}}}, pos);
      }
      if (!_bubbles.left) then("rest", .6);
      break;
    case "dig"_s:
      stop();
      if (int(20 * _t) % 2) PFX::dust(*parent(), pos + Vec2{rnd.real(-50, 50), FEET}, SAND, 2, 90);
      then("under", 2.2, {"hiss", -6, .6});
      break;
    case "under"_s: // a mound follows him
      face();
      drive(sign(dx) * 230 * rage, 900);
      if (chance(30)) PFX::dust(*parent(), pos + Vec2{rnd.real(-30, 30), FEET}, SPRAY, 1, 60);
      if (!up() && !(foe && abs(dx) < 24)) break;
      play({.kick = .15}, pos);
      _set_state("burst", .5, {"thunder", -10, 1.3});
      break;
    // The leap comes after stop(), which would otherwise wipe it out. 520 against gravity 1500
    // means about .69 s in the air on level ground, inside the .9 s of rest. The random start
    // angle moves the gaps in the ring.
    case "burst"_s:
      stop();
      if (!then("rest", .9, {"splash", 0, .7})) break;
      velocity.y = -520;
      fire_ring(left <= .4 ? 14 : 10, 210, RING, rnd.real(0, TAU));
      spray(pos + Vec2{0, FEET}, 14, 260);
      break;
    // He is shifted by 62 pixels a second, at most about 161 in 2.6 s, and the pull ends 90 away.
    // Running out clears the blows on the lamp, so they must fall within one lure.
    case "lure"_s:
      brake(GRIP);
      face();
      if (foe && abs(dx) > 90) foe.body->shift({-sign(dx) * LURED * dt, 0});
      if (chance(12)) PFX::sparkle(*parent(), lamp(), LAMP, 2, 30);
      if (then("rest", .5)) _lamp_hits = 0;
      break;
    case "dazed"_s:
      brake(1400);
      then("rest", .4);
      break;
    default: lost();
    }
    untouchable(buried || _sunk > .6);
    // Its mound outruns him: only the leap out of it is a blow, not the fall back.
    spare(in("dazed") || (in("rest") && !on_floor && velocity.y >= 0));
    _lantern->put(lamp() - Vec2{0, 8}, _sunk < .1);
  }

  void next_attack() {
    switch (State(any({"scuttle", "blow", "dig", {"lure", left < .4 ? 2. : 1}}))) {
    case "scuttle"_s: return _set_state("scuttle", 1.8);
    case "blow"_s: _bubbles = {left <= .4 ? 10 : 7, .4}; return _set_state("blow", 1.2, {"splash", -8, .5});
    case "dig"_s: return _set_state("dig", .7, {"stone_break", -6, .6});
    default:
      _lamp_hits = 0;
      screen_grade.call(&ScreenGrade::flash_screen, LAMP, .35);
      _set_state("lure", 2.6, {"charge_up", -4, .5});
    }
  }
  void call_crabs() {
    _crabs = CRABS_EVERY;
    std::string crab = creature_at('E', "tidal");
    for (int side : {-1, 1}) summon(crab, pos + Vec2{110 * side, 23});
    play({.snd = {{"stone_break", -8, 1.4}}}, pos);
  }
  void spray(Vec2 at, int n, double speed) {
    PFX::burst(*parent(), at,
      {.tex = "px2",
        .amount = 2 * n,
        .lifetime = .7,
        .spread = 70,
        .speed = {speed / 2, speed},
        .gravity = {0, 600},
        .colors = {{}, SPRAY, "#6aa8b0"},
        .z = 4});
  }

  // Whatever strikes more than .12 * 70 = 8.4 pixels above the middle meets shell. A dazed crab
  // has no shell in this sense, so blows count in full.
  bool on_shell(const Impact &hit) const { return hit.at.y < pos.y - .12 * size.y && !in("dazed"); }
  bool on_lamp(const Impact &hit) const { return in("lure") && meets(hit, lamp(), 44); }
  bool _blocks(const Impact &hit) override { return on_shell(hit) && !on_lamp(hit) && !hit.charged; }
  // A charged shot gets through the shell at half, a blow below it counts in full, and one on the
  // glass double. It also counts the lamp's blows, so it must be called once per hit. on_lamp() is
  // asked before the state changes, so the blow that dazes is doubled too.
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    if (!on_lamp(hit)) return on_shell(hit) ? k / 2 : k;
    play({.snd = {{"ice_crack", -4, 1.4}}, .sparkle = {8, 8, 0, LAMP}}, hit.at);
    if (++_lamp_hits >= LAMP_HITS) {
      _lamp_hits = 0;
      play({.flash = {.3, "#ffffff"}}, pos);
      _set_state("dazed", 2.8, {"thunder", -6, 1.5});
    }
    return 2 * k;
  }
  // As k grows the lamp is lit more often, from half the time to nine tenths, so the flicker
  // steadies.
  void _death_shudder(double k) override { _lit = rnd.chance(.5 + .4 * k) ? 1 : .2; }

  void _draw_body(Pen &p) override {
    double sink = _sunk * 80;
    // The clip cuts off what has sunk below the ground, at FEET + 1. It has to be lifted again
    // before the mound is drawn.
    if (_sunk > .05) p.room().clip({pos.x - 200, pos.y - 300, 400, 300 + FEET + 1});
    // Neighbouring legs are 1.9 apart in phase and the two sides half a turn. A foot rises only
    // while the cosine is positive, the half in which it swings forward.
    auto leg = [&](int i, bool near) {
      double hip = -30 + 22 * i, a = _steps + 1.9 * i + (near ? 0 : PI), step = 4 * std::sin(a),
             lift = max(std::cos(a), 0) * 3;
      Vec2 top{hip, 4 + sink}, knee{hip + 8 + step, -6 + sink - lift},
        foot{hip + 16 + step + (near ? 0 : 5), FEET - 1 + sink - lift};
      Color c = darken(SHELL, near ? 0 : .35);
      p.limb(top, knee, foot, 10, 4, INK).limb(top, knee, foot, 7, 2, c).line(top, knee, lighten(c, .25));
    };
    for (int i = 0; i < 4; i++) leg(i, false);
    if (_lit > .3 && _sunk < .5) p.halo({-12, -39}, 50 + 34 * _lit, fade(LAMP, .2 * _lit));
    // At rest .25 gives int(.9975) = 0, the dark glass; dazed .6 gives 2 and a full lure 3. The
    // clamp covers the ends.
    p.blit("undertow_lamp", {clamp(int(3.99 * _lit), 0, 3), in("lure")}, paint_lamp,
      {-12, -28 + sink + (in("lure") ? std::round(std::sin(6 * _t)) : 0)});
    p.blit("undertow_body", {}, paint_body, {0, 8 + sink});
    for (int i = 0; i < 4; i++) leg(i, true);
    double reach = in("snap") ? 12 : in("brace") ? -8 : 0;
    p.limb({{34, 10 + sink}, {52 + reach / 2, 16 + sink}, {66 + reach, 10 + sink}}, 15, 12, INK)
      .limb({{34, 10 + sink}, {52 + reach / 2, 16 + sink}, {66 + reach, 10 + sink}}, 12, 9, SHELL);
    // The same cuts fit the targets in fight(): 1 in "brace" shows the wide claw, .3 the half-open
    // one, .15 in "snap" the shut one.
    p.blit("undertow_claw", {_claw > .75 ? 2 : _claw > .25}, paint_claw, {77 + reach, 8 + sink - (in("brace") ? 8 : 0)},
      in("brace") ? -.25 : 0);
    p.room().clip({});
    // The mound widens with _sunk, so it grows as the crab goes down, and the lamp's glint on top
    // shows where it is.
    if (in("under", "dig") && on_floor) { // what it pushes up
      double h = 5 + 8 * _sunk + std::sin(22 * _t);
      p.dome({0, FEET + 1}, 54 * _sunk, h, darken(SAND, .2)).dome({0, FEET + 1}, 44 * _sunk, .7 * h, SAND);
      p.disc({-8, FEET - h}, 3, fade(LAMP, .6 + .4 * std::sin(9 * _t)));
    }
    if (in("dazed")) draw_daze(p, {44, -34});
  }
};
const Rows<BossRow> here{boss<Undertow>(SHEET)};
} // namespace
