// Hraesvelg: an eagle as large as a house, which makes the wind. It stoops at the explorer and sits stunned where it
// struck, beats him away from its perch, and rains quills; once it is hurt, lightning comes with it.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/feathers.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color STORM = "#d8e8ff", BOLT = "#fff8c0", FEATHER = "#c8b8a0", PLUMAGE = "#6a5a4a", WHITE = "#e8e4dc",
                GOLD = "#e8b030";
constexpr double SOARS = 260, FROM_WALL = 220; // about the middle of what he sees, which keeps off the walls
constexpr double STORM_EVERY = 7, WIND = 170;
constexpr double STANDS = 38; // its middle over the ground, on its talons

// The quill lies towards +x, so flies can turn the picture by the angle of the velocity and the
// feather goes quill first. The outline comes last so that it also follows the notches cut into
// the vane.
Canvas paint_feather(const int *) { // quill first
  Ramp vane = lit(material_ramp(FEATHER));
  Canvas c(32, 14, {16, 7});
  feather(c, {7, 0}, {-1, 0}, 22, 9, vane, -.1);
  // Only pixels that the feather already fills are recoloured, so the tip darkens without growing.
  // The row of the shaft, y == 0, becomes darkest.
  for (int x = -16; x < -6; x++) // a dark tip
    for (int y = -6; y < 7; y++)
      if (c.filled(x, y)) c.set_px(x, y, darken(PLUMAGE, y == 0 ? .3 : 0));
  c.rect(0, -5, 2, 2, Rgba{}).rect(-4, 3, 2, 2, Rgba{}); // where the vane has split
  return c.line({5, 0}, {14, 0}, WHITE).outline(INK);
}
void flies(Shot &s, Pen &p) { p.blit("hraesvelg_feather", {}, paint_feather, {}, angle(s.velocity)); }
// PLUME sets no fall, while QUILL and SPRAY do. STRIKE has no picture of its own; its lightning is
// drawn by the zap calls in falls.
const ShotSpec PLUME{.lifetime = 2, .color = FEATHER, .radius = 4, .look = "none", .picture = flies},
  QUILL{.lifetime = 2.8, .color = FEATHER, .radius = 4, .look = "none", .fall = 520, .picture = flies},
  SPRAY{.lifetime = 1.4, .color = FEATHER, .radius = 4, .look = "none", .fall = 300, .picture = flies},
  STRIKE{.lifetime = .7, .color = BOLT, .radius = 6, .look = "none"};

// The times under tells, .75 for fold and 1 for perch, are the same that next_attack gives to
// _set_state, so change both places together.
const Sheet SHEET{.key = "hraesvelg",
  .boss_name = "Hraesvelg",
  .max_hp = 120,
  .size = {90, 56},
  .color = PLUMAGE,
  .burst_color = STORM,
  .death_line =
    "Hraesvelg comes down on the nest with its wings spread and lies still. Vazozoze's wind drops to nothing.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .room = {28, 20},
  .start = {"wake", 2},
  .head = {40, 10},
  .tells = {{"fold", .75}, {"perch", 1}},
  .opens = {{"grounded"}},
  .open_spark = BOLT,
  .blast = {10, {20, 70}, {10, 22}, STORM, FEATHER},
  .lies = {"grounded"}};

// A Pose is used as the index into POSES, so the two lists must keep the same order and length.
enum Pose { UP, LEVEL, DOWN, FOLDED, LOW };
constexpr Spread POSES[] = {{-1, 112, .17}, {-.25, 118, .2}, {.42, 108, .15}, {-1.3, 62, .08}, {.12, 118, .2}};

// It looks to the left.
Canvas paint_wings(const int *k) {
  auto [a, span, spread] = POSES[k[0]];
  Canvas c(264, 220, {132, 110});
  // The far wing sits .16 further round and is darker, which keeps the two apart where they
  // overlap.
  for (int s : {1, -1}) // the far one first
    paint_wing(c,
      {.side = s,
        .root = {s * 9, 0},
        .lift = a + (s > 0 ? .16 : 0),
        .span = span,
        .fan = spread,
        .arm = lighten(PLUMAGE, s > 0 ? 0 : .12),
        .vane = darken(PLUMAGE, s > 0 ? .3 : .08)});
  return c.outline(INK);
}
Canvas paint_body(const int *k) { // whether its head hangs
  Ramp brown = material_ramp(PLUMAGE), pale = lit(material_ramp("#a8b0b8")), white = material_ramp(WHITE),
       gold = hue_ramp(GOLD, 5);
  // The body's shape goes onto the mask first; dome then shades that shape onto c, over the tail
  // feathers and legs painted before it.
  Canvas c(124, 92, {62, 46}), mask(124, 92, {62, 46});
  for (int i = 0; i < 6; i++)
    feather(
      c, {18, 2 + i}, polar(-.25 + .14 * i), 40, 9, i % 2 ? lit(brown) : lit(material_ramp(darken(PLUMAGE, .15))), 0);
  for (int x : {-6, 8}) { // talons
    c.line({x, 12}, {x - 4, 24}, gold[1], 5).line({x - 1, 12}, {x - 5, 24}, gold[3], 2);
    for (int t = -1; t < 2; t++)
      c.line({x - 4, 24}, {x - 6 + 6 * t, 30}, gold[2], 2).line({x - 6 + 6 * t, 30}, {x - 8 + 6 * t, 34}, "#141418", 2);
  }
  mask.limb({{-22, -2}, {-4, 0}, {24, 2}}, {26, 36, 18}, INK);
  dome(c, mask, brown, 17, {.grain = .4, .seed = 2});
  // The edge of the breast is a parabola with its top at x = -14. There the pale part begins below
  // y = 4, but at x = 6 only below 4 + 400 / 70, about 9.7.
  for (int x = -36; x < 12; x++) // a barred breast
    for (int y = 2; y < 20; y++)
      if (mask.filled(x, y) && y > 4 + (x + 14) * (x + 14) / 70.)
        c.set_px(x, y, pale[(y + x / 5) % 5 < 2 ? 1 : PIX::dither(x, y) < .5 ? 3 : 2]);
  Vec2 head = k[0] ? Vec2{-38, 8} : Vec2{-32, -18};
  Canvas neck(124, 92, {62, 46});
  neck.limb({{-14, -4}, mix(Vec2{-14, -4}, head, .6), head}, {24, 19, 18}, INK);
  dome(c, neck, white, 9, {.grain = .3, .seed = 6});
  for (int i = 0; i < 7; i++) { // a ragged ruff
    Vec2 at = mix(Vec2{-14, -14}, {-16, 8}, i / 6.);
    feather(c, at, polar(k[0] ? .2 : .5), 9 + i % 3 * 2, 6, lit(white), .05);
  }
  // Beak, eye and brow are placed from head, so they move with it when it hangs; a new detail of
  // the face should use it too.
  auto on = [&](double x, double y) { return head + Vec2{x, y}; };
  fill_poly(c, {on(-6, -4), on(-16, -1), on(-21, 5), on(-19, 10), on(-15, 5), on(-6, 6)}, gold, .1);
  c.line(on(-7, 2), on(-15, 3), gold[0]).dot(on(-19, 9), "#3a2a10");
  c.rect(int(head.x) - 5, int(head.y) - 4, 4, 3, "#141014").rect(int(head.x) - 5, int(head.y) - 4, 2, 2, gold[4]);
  c.line(on(-9, -6), on(1, -5), white[1], 2);
  return c.outline(INK);
}

// A state machine: from soar, next_attack starts a stoop (fold, stoop, grounded, rise), the wing
// beats (perch, beat) or a sweep, and each of these ends in soar again. The storm runs beside it,
// and its marks come back through falls. beat and sweep share the timer _next, so whoever enters
// one of them sets it first.
struct Hraesvelg : Boss {
  Vec2 _home, _prey;
  double _flap = 0, _next = 0, _storm = 6, _gust = 0;
  WingParts _wings;

  double near_wall(int side) const { return side < 0 ? arena.left + 80 : arena.right - 80; }
  // The wished speed is the distance times pull, so it slows as it comes near: 100 away with a
  // pull of 2 asks for 200.
  void ease_to(Vec2 to, double pull, double rate) { steer((to - pos) * pull, rate); }

  bool begin() override {
    _home = pos - Vec2{0, 120};
    _wings.grow(*this, POSES[LEVEL].span);
    return true;
  }
  void fight() override {
    announce();
    // pose turns the whole part of _flap into one of four wing pictures, so 6 a second gives a
    // full beat in about .67 s and 14 in about .29 s. Folded or stunned, the wings stop.
    _flap += dt * (in("beat") ? 14 : in("fold", "stoop", "grounded") ? 0 : 6);
    // The countdown runs only once it is hurt, because of the order of the tests. It may pass zero
    // during another attack; the storm then breaks as soon as it soars or sweeps.
    if (hurt && (_storm -= dt) <= 0 && in("soar", "sweep")) call_storm();
    if (foe) player()->wind += _gust;
    // After the beating the wind dies down by degrees, and the line above goes on pushing him
    // until it is gone.
    if (!in("beat")) ease(_gust, 0, 200);

    Vec2 to;
    switch (_state) {
    case "wake"_s:
      ease_to(_home, 2, 2);
      then("soar", 1.6);
      break;
    case "soar"_s:
      // It swings across .4 of the way between the near walls to either side of its home, but no
      // further than SOARS from him, so that it stays in his view.
      to = _home + Vec2{std::sin(.9 * _t) * .4 * (near_wall(1) - near_wall(-1)), 20 * std::sin(1.7 * _t)};
      if (foe) to.x = clamp(to.x, arena.in(foe.pos.x, FROM_WALL) - SOARS, arena.in(foe.pos.x, FROM_WALL) + SOARS);
      ease_to(to, 2.2, 3);
      face();
      if (up()) next_attack();
      break;
    case "fold"_s:
      steer({0, -40}, 6);
      // Without a foe then is not even called, so it stays folded. The target is taken once, at
      // the moment the stoop starts; he escapes by leaving that spot.
      if (!foe || !then("stoop", 1.2, {"dash", 0, .5})) break;
      _prey = {foe.pos.x, arena.floor - size.y / 2};
      break;
    case "stoop"_s:
      velocity = aim(pos, _prey) * (620 * rage);
      if (velocity.x != 0) direction = sign(velocity.x);
      // Time is one of the ends, so it strikes down even if it never gets there: at a rage of 1 it
      // covers at most 620 * 1.2 = 744.
      if (up() || distance(pos, _prey) < 24 || on_floor || on_wall) strike_down();
      break;
    case "grounded"_s:
      // It is drawn to STANDS above the floor below it. With the floor at 500 and itself at 400,
      // it sinks at 3 * (500 - 38 - 400) = 186.
      steer({0, 3 * (floor_y(pos, 300, arena.floor) - STANDS - pos.y)}, 8); // it may have struck a wall
      then("rise", .8, {"jump", -4, .4});
      break;
    case "rise"_s:
      ease_to(_home, 2.5, 3);
      then("soar", 1.4);
      break;
    case "perch"_s: {
      // The wall on the other side of the middle from him, so the wind has the length of the room
      // to blow along.
      double wall = near_wall(foe.pos.x > arena.middle() ? -1 : 1);
      ease_to({into_sight({wall, pos.y}).x, arena.floor - 150}, 3, 4);
      face();
      if (then("beat", 2.6, {"hiss", -2, .4})) _next = .3;
      break;
    }
    case "beat"_s:
      steer({in_sight(50) ? 0 : 200. * direction, 40 * std::sin(9 * _t)}, 5); // after whom it blows out of view
      // direction was last set by face in perch and is left alone here, so the wind does not turn
      // round when he gets behind it.
      _gust = direction * WIND;
      if (due(_next, dt, left <= .5 ? .22 : .32) && foe) {
        fire(at(30, 0), aim(at(30, 0), foe.pos).turned(rnd.real(-.35, .35)) * 300, PLUME);
        play({.snd = {{"slash", -12, 1.6}}}, pos);
      }
      blow();
      then("soar", 1);
      break;
    case "sweep"_s:
      ease_to({near_wall(direction), _home.y - 40}, 2, 3);
      if (due(_next, dt, left <= .5 ? .1 : .14)) fire(pos + Vec2{0, 20}, {rnd.real(-20, 20), 60}, QUILL);
      // Its speed falls with the distance, so the last stretch would drag; it counts as arrived
      // from 30 away.
      if (up() || abs(near_wall(direction) - pos.x) < 30) _set_state("soar", 1.2);
      break;
    default: lost();
    }
    spare(in("grounded", "rise")); // the blow is over
    _wings.put(*this, POSES[pose()], tilt());
  }

  void next_attack() {
    switch (State(any({{"fold", hurt ? 2. : 1}, "perch", "sweep"}))) {
    case "fold"_s: return _set_state("fold", .75, {"charge_up", -2, 1.6});
    case "perch"_s: return _set_state("perch", 1, {"hawk_cry", -4, .7});
    default:
      // Towards the further wall, so a sweep crosses at least about half of the room.
      direction = pos.x < arena.middle() ? 1 : -1;
      _next = .3;
      _set_state("sweep", 3, {"hawk_cry", -6, 1.1});
    }
  }
  void strike_down() {
    velocity = {};
    play({.snd = {{"impact", 0, .45}}, .dust = {12, 110, 0, FEATHER, {0, 26}}, .punch = {0, 8}}, pos);
    fan(pos + Vec2{0, .3 * size.y}, {0, -1}, 10, PI / 9, 260, SPRAY);
    _set_state("grounded", 1.6);
  }
  void blow() { // streaks of air, away from its wings
    if (!chance(34)) return;
    PFX::burst(*parent(), at(rnd.real(40, 300), rnd.real(-70, 110)),
      {.tex = "spark_long",
        .amount = 1,
        .lifetime = .45,
        .dir = {direction, 0},
        .spread = 4,
        .speed = {320, 460},
        .align = true,
        .colors = {fade(STORM, 0), fade(STORM, .7), fade(STORM, 0)},
        .z = 4});
  }
  void call_storm() {
    _storm = STORM_EVERY;
    for (int i = 0; i < 3; i++) {
      // The first bolt is meant for him, the other two fall anywhere 40 clear of the walls. They
      // wait .9, 1.15 and 1.4 s, one after the other.
      double x = !i && foe ? foe.pos.x : rnd.real(arena.left + 40, arena.right - 40);
      marks.push_back({.at = {x, floor_y({x, arena.floor - 60}, 200, arena.floor)}, .wait = .9 + .25 * i, .half = 14});
    }
    play({.snd = {{"thunder", -10, .8}}}, pos);
  }
  void falls(const Mark &m) override {
    // Five shots stacked 40 apart make a column, so the strike lasts a moment at any height
    // instead of passing as a single point.
    for (int k = 0; k < 5; k++) fire({m.at.x + rnd.real(-4, 4), arena.roof + 12 + 40 * k}, {0, 900}, STRIKE);
    for (int i = 0; i < 3; i++) zap(*parent(), {m.at.x, arena.roof}, m.at, i ? BOLT : STORM);
    play({.snd = {{"thunder", -4, 1.4}}, .sparks = {10, 200, 70, BOLT}, .flash = {.15, BOLT}}, m.at);
  }

  Pose pose() const {
    constexpr Pose BEAT[] = {UP, LEVEL, DOWN, LEVEL};
    return in("fold", "stoop") ? FOLDED : in("grounded") ? LOW : BEAT[int(_flap) % 4];
  }
  double tilt() {
    // The sideways speed is taken without its sign, so both directions give the same tilt. A stoop
    // straight down would be 1.57 and is held to 1.2.
    return in("stoop") ? clamp(angle({abs(velocity.x), velocity.y}), -1.2, 1.2) : in("fold") ? .35 * _tell_k() : 0;
  }
  // The state is set directly, for the looks that hang on it: low wings, a hanging head and the
  // daze, while gravity brings it down.
  void _death_started() override { uses_gravity = true, _state = "grounded"; }
  void _draw_body(Pen &p) override {
    bool down = in("grounded");
    p.blit("hraesvelg_wings", {pose()}, paint_wings, {-4, -8}, tilt());
    p.blit("hraesvelg_body", {down}, paint_body, {0, 4}, tilt());
    if (down) draw_daze(p, {36, -24});
  }
};
const Rows<BossRow> here{boss<Hraesvelg>(SHEET)};
} // namespace
