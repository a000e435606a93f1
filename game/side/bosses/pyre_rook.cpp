// The Pyre Pall: a great rook with embers for feathertips. It wheels over the beacons and stoops at him; whoever has
// lit one in time sees it fly through, catch fire and fall.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/feathers.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color BLACK = "#16141a", SHEEN = "#3a3a5a", BEAK = "#9a9a9a", EMBER = "#ff8a30", HOT = "#fff0a0",
                EYE = "#ffd040", PLUMAGE = "#0c0b12";
// OVER is how far above its spawn point the wheeling is centred. SMOKES and SPARED are timers that
// fight() runs down: how long it burns, and how long no bale can set it alight again after a
// flounder. SEEN is the sideways reach within which it begins a stoop, NEAR the farthest its
// target may lie from him.
constexpr double OVER = 130, SLACK = 24, SHY = 120, SMOKES = 3.4, SPARED = 4, SEEN = 480, NEAR = 400, BEHIND = 200;
const ShotSpec COAL{.lifetime = 3, .color = EMBER, .radius = 7, .fall = 700};

const Sheet SHEET{.key = "pyre_rook",
  .boss_name = "The Pyre Pall",
  .max_hp = 240,
  .size = {96, 54},
  .color = BLACK,
  .burst_color = EMBER,
  .death_line =
    "The Pall comes down on the beacon hill with its wings spread. One by one its fires go out, the smallest last. "
    "From the next hill somebody signals: all well.",
  .flies = true,
  .machine = "bale",
  .start = {"wheel", 2},
  .head = {36, 18},
  .tells = {{"rear", .8}},
  .opens = {{"tumble"}, {"flounder"}},
  .open_spark = HOT,
  .blast = {10, {}, {10, 18}, lighten(BLACK, .3), EMBER, {80, 48}},
  .lies = {"flounder"}};

// These values index POSES, in fight() as well as in paint_wings(), so the rows there must keep
// this order. Each row is a lift, a span and a fan.
enum Pose { UP, LEVEL, DOWN, FOLDED, LOW };
constexpr Spread POSES[] = {{-1.05, 84, .14}, {-.3, 92, .17}, {.4, 82, .13}, {-1.25, 52, .07}, {.16, 90, .16}};
const Ramp FEATHERS{"#08070c", "#100e16", "#1a1822", "#282638", "#3e3c58", "#6a6a90"};

// It looks to the left.
Canvas paint_wings(const int *k) { // its pose; how its tips glow, 0 to 2, or -1: they are out
  auto [lift, span, fan] = POSES[k[0]];
  // The widest pose spans 92 from a root 8 out, which makes 100 of the 108 columns on each side. A
  // longer span needs a wider canvas and wider loops below.
  Canvas c(216, 190, {108, 95});
  // The far wing goes first so that the near one covers its root. It is darker and set .14 off in
  // lift, which keeps the two from looking like mirror images.
  for (int s : {1, -1})
    paint_wing(c,
      {.side = s,
        .root = {s * 8., 0},
        .lift = lift + (s > 0 ? .14 : 0),
        .span = span,
        .fan = fan,
        .arm = s > 0 ? Color("#08070c") : Color("#12111a"),
        .vane = s > 0 ? Color("#040406") : Color("#0a090e")});
  // The distance from the wing's root is divided by the span, so the glowing edge follows the wing
  // in every pose. At LEVEL a pixel at x = 100 gives (100 - 8) / 92 = 1 before the noise, well
  // past the .88 where the singeing starts.
  for (int y = -95; y < 95; y++) // the tips smoulder
    for (int x = -108; x < 108; x++)
      if (double far = std::hypot(abs(x) - 8., y) / span + .1 * PIX::noise(x / 3, y / 3, 5);
          far > .88 && c.filled(x, y))
        c.set_px(x, y,
          Color(k[1] < 0                            ? Color("#3a1c14")
              : far > 1.02 - .02 * k[1]             ? (PIX::dither(x, y) < .2 + .25 * k[1] ? HOT : EMBER)
              : PIX::dither(x, y) < (far - .88) * 7 ? darken(EMBER, .35)
                                                    : Color("#3a1c14")));
  return c.outline(INK);
}
Canvas paint_body(const int *k) { // whether its beak is open; whether it is dead
  Ramp beak = material_ramp(BEAK);
  Clay c(132, 84, {62, 42});
  // The middle feather, i = 3, is the longest at 44; the outer two come to 33.5.
  for (int i = 0; i < 7; i++) // a tail like a wedge
    feather(c, {20, 0. + i}, polar(-.2 + .1 * i), 44 - 3.5 * abs(i - 3), 9, lit(FEATHERS), -.08 + .04 * (i % 2));
  for (int x : {-4, 8}) { // legs, tucked up
    c.line({x, 12}, {x + 5, 20}, beak[1], 4).line({x, 12}, {x + 5, 20}, beak[3], 2);
    for (int t = 0; t < 3; t++) c.line({x + 5, 20}, {x + 1 + 4 * t, 26}, beak[2], 2);
  }
  c.part({{-34, -8}, {-18, -17}, {10, -15}, {34, -2}, {26, 9}, {2, 16}, {-22, 13}, {-36, 4}}, PLUMAGE, 14);
  for (int i = 0; i < 9; i++) // a shaggy breast
    feather(c, {-28. + 5 * i, 6. + i % 3 * 2}, polar(1.1 - .05 * i), 11, 6, lit(FEATHERS), .1);
  // A dead bird's head hangs 14 lower. Beak, eyes and neck are all placed from this point, so they
  // follow it.
  Vec2 head{-36, k[1] ? 0. : -14};
  auto on = [&](double x, double y) { return head + Vec2{x, y}; };
  // Only the two front points of the lower beak drop by this much. Its rear corners stay put, so
  // the beak hinges open over the red mouth painted before it.
  double g = k[0] ? 5 : 0;
  if (k[0]) c.poly({on(-10, 1), on(-30, 3), on(-12, 7)}, "#6a1a10");
  fill_poly(c, {on(-8, 3), on(-30, 6 + g), on(-24, 8 + g), on(-6, 8)}, beak, -.15);
  fill_poly(c, {on(-8, -6), on(-22, -5), on(-33, 2), on(-36, 8), on(-28, 4), on(-8, 4)}, beak, .05);
  c.part({on(-13, -2), on(-8, -10), on(4, -13), on(16, -6), on(16, 8), on(2, 11), on(-10, 7)}, PLUMAGE, 8);
  for (int i = 0; i < 4; i++) feather(c, on(3 + 4 * i, -10 + i), polar(-.75 + .1 * i), 15 - i, 5, lit(FEATHERS), .15);
  for (Vec2 at : {Vec2{-6, -4}, {-1, -6}, {-5, 1}, {1, 0}})
    c.disc(int(head.x + at.x), int(head.y + at.y), 2.4, INK)
      .disc(int(head.x + at.x), int(head.y + at.y), 1.5, k[1] ? darken(EYE, .75) : EYE);
  if (!k[1]) c.disc(int(head.x) - 26, int(head.y) + 3, 2.6, EMBER).set_px(int(head.x) - 27, int(head.y) + 2, HOT);
  return c.outline(INK);
}

// Its round is wheel, rear, stoop, then either another rear or a climb back to the wheel. A
// working bale breaks into wheel, stoop or climb and sends it through tumble and flounder, which
// are its openings, before it climbs again.
struct PyreRook : Boss {
  Vec2 _home;
  double _phase = 0, _next = 2, _flap = 0, _burning = 0, _safe = 0;
  int _stoops = 0;
  WingParts _wings;

  bool begin() override {
    _home = pos - Vec2{0, OVER};
    _wings.grow(*this, POSES[LEVEL].span);
    return true;
  }
  // In tumble and flounder fight() adds the fall to the velocity itself, so gravity is on there
  // only while it is held. Once it is dying gravity is on in any state. The flag is set before the
  // base step so that the same frame uses it.
  void step(double delta) override { // who stops it on its way down doesn't keep it up there
    uses_gravity = _dying || (held() && in("tumble", "flounder"));
    Boss::step(delta);
  }
  void fight() override {
    announce();
    _phase += dt, _burning = max(_burning - dt, 0), _safe = max(_safe - dt, 0);
    _flap += dt * (in("wheel", "climb", "rear", "flounder") ? 14 : 4);
    // This comes before the switch, so a bird that catches fire is handled as tumbling in the same
    // frame and cannot start a stoop first. Rearing is left out: a bale does nothing to it then.
    if (_safe <= 0 && in("stoop", "wheel", "climb") && working("bale", pos, SLACK)) catch_fire();
    switch (_state) {
    case "wheel"_s:
      wheel();
      // The timer alone doesn't start an attack. With nobody in reach it goes on wheeling and
      // tries again each frame. _stoops is the number of dives in this attack, two once it is
      // hurt.
      if (up() && foe && abs(dx) < SEEN) _stoops = hurt ? 2 : 1, _set_state("rear", .8, {"growl", -2, 1.8});
      break;
    case "rear"_s:
      // It backs away from him and rises until it is 20 above its home height, then sinks a
      // little, so it hovers about that line.
      steer({-60. * direction, pos.y > _home.y - 20 ? -90. : 30}, 4);
      if (up()) {
        // The dive is aimed once, here. The stoop only pulls the speed along the present heading,
        // so he can step out of its way. Without a foe it dives at a point ahead and below.
        velocity = dive_at(foe ? foe.pos : at(200, 300)) * (560 * rage);
        direction = velocity.x < 0 ? -1 : 1;
        _set_state("stoop", 1.3, {"dash", -2, .8});
      }
      break;
    case "stoop"_s:
      steer(unit(velocity) * 600, 2);
      if (!up() && !on_floor && !on_wall) break;
      // The count drops before the test: with two stoops the first leaves 1 and it rears again,
      // the second leaves 0 and it climbs.
      if (--_stoops > 0 && foe)
        _set_state("rear", .5);
      else
        _set_state("climb", 1.6);
      break;
    case "climb"_s:
      steer(aim(pos, _home) * 320, 3);
      // The time limit also ends the climb, so something in its way can't keep it from wheeling
      // again.
      if (up() || distance(pos, _home) < 60) _set_state("wheel", hurt ? 3 : 4.2);
      break;
    case "tumble"_s:
      velocity = {toward(velocity.x, 0, 200 * dt), min(velocity.y + 1100 * dt, FALL_MOST)};
      if (chance(20)) play({.smoke = {1, 40, 0, {.3, .28, .28, .7}}}, pos);
      if (!on_floor && !up()) break;
      play({.dust = {14, 140, 0, "#5a5050", {0, 24}}, .kick = .3}, pos);
      velocity = {};
      _set_state("flounder", 3, {"impact", 0, .8});
      break;
    case "flounder"_s:
      velocity = {40 * std::sin(3 * _phase), min(velocity.y + 1500 * dt, FALL_MOST)};
      if (chance(10)) play({.sparkle = {2, 6, 0, EMBER}}, pos + Vec2{rnd.real(-40, 40), -10});
      // The spared time starts as it leaves the ground, since it may well have come down beside
      // the bale that lit it.
      if (then("climb", 2)) _safe = SPARED, velocity = {0, -300};
      break;
    default: lost();
    }
    spare(in("rear", "tumble", "flounder", "climb")); // only its stoop is a blow
    // The wings are placed after the switch, with the same pose() and tilt() that _draw_body()
    // uses, so what can be hit matches what is seen.
    _wings.put(*this, POSES[pose()], tilt());
  }
  void wheel() { // round its hill, over him, and never over a fire that it sees
    Vec2 to = _home + Vec2{360 * std::sin(.5 * _phase), 60 * std::sin(1.1 * _phase)};
    if (foe) to.x = mix(to.x, foe.pos.x, working("bale", pos) ? .8 : .4), face();
    if (foe) to.x = clamp(to.x, foe.pos.x - NEAR, foe.pos.x + NEAR); // where he sees it
    // With him at 500 and a working bale at 560, his open side is -1. A bird at 600 gives (600 -
    // 560) * -1 = -40, under 60, so its target becomes 420, beyond him. Once it is 60 or more past
    // the bale on his side, the target is left alone.
    for (Machine *fire : machines_of("bale", foe.pos, BEHIND)) // whoever hides behind one is met from the other side
      if (int side = foe.pos.x < fire->pos.x ? -1 : 1; fire->works() && (pos.x - fire->pos.x) * side < SHY / 2)
        to.x = arena.in(foe.pos.x + 80 * side, 60);
    // This runs last so that it bends whatever target was chosen above: a working bale within 120
    // pushes it 140 away.
    for (Machine *fire : machines_of("bale", pos))
      if (double off = pos.x - fire->pos.x; fire->works() && abs(off) < SHY) to.x += off < 0 ? -140 : 140;
    steer((to - pos) * 1.5, 2);
    if (due(_next, dt * rage, hurt ? 1.4 : 2.2))
      fire(pos + Vec2{0, 20}, {.5 * velocity.x + rnd.real(-40, 40), 60}, COAL);
  }
  void catch_fire() {
    _burning = SMOKES;
    velocity = {.3 * velocity.x, 60};
    play({.sparkle = {20, 30, 0, HOT}, .boom = {50, EMBER}}, pos);
    _set_state("tumble", 2, {"growl", 0, 1.5});
  }

  // One beat is four frames for each 2 PI of _flap, about .45 seconds at the fast rate of 14 and
  // 1.6 at the slow rate of 4. _flap only grows from 0, so the index is never negative.
  Pose pose() const {
    constexpr Pose BEAT[] = {UP, LEVEL, DOWN, LEVEL};
    return in("stoop") ? FOLDED : in("rear") ? UP : in("flounder") ? LOW : BEAT[int(_flap / PI * 2) % 4];
  }
  // The stoop's angle ignores which way it flies sideways, because facing mirrors the picture
  // already.
  double tilt() {
    return in("stoop") ? clamp(angle({abs(velocity.x), velocity.y}), -.9, .9)
      : in("tumble")   ? 7 * _phase
      : in("rear")     ? -.35 * _tell_k()
      : in("flounder") ? .1 * std::sin(9 * _t)
                       : 0;
  }
  // The dying bird borrows the flounder's look: low wings, an open beak and a slight rocking.
  void _death_started() override { _state = "flounder"; }
  void _draw_body(Pen &p) override {
    p.blit("pyre_wings",
      {pose(),
        _burning > 0 ? 2
          : _dying   ? -1
                     : int(1 + std::sin(7 * _t))},
      paint_wings, {-4, -8}, tilt());
    p.blit("pyre_rook", {in("stoop", "tumble", "flounder", "rear"), _dying}, paint_body, {0, 2}, tilt());
    if (_burning > 0)
      for (int i = 0; i < 9; i++) {
        // Each flame runs from 0 to 1 and starts over, .29 out of step with its neighbour. On the
        // way it narrows from 11 to 2, shrinks from 36 to 6 and rises by 26.
        double k = mod(2.2 * _t + .29 * i, 1.), x = -48 + 12 * i;
        double wide = 9 * (1 - k) + 2, tall = 30 * (1 - k) + 6;
        Vec2 foot{x - 6 * k, 10 - 26 * k};
        for (auto [s, c] : {std::pair{1., EMBER}, {.55, HOT}})
          p.poly({foot - Vec2{wide * s, 0}, foot - Vec2{.7 * wide * s, .5 * tall * s}, foot - Vec2{4, tall * s},
                   foot + Vec2{.7 * wide * s, -.4 * tall * s}, foot + Vec2{wide * s, 0}},
            c);
      }
    if (in("flounder")) draw_daze(p, {30, -40});
  }
};
const Rows<BossRow> here{boss<PyreRook>(SHEET)};
} // namespace
