// The Escapement: a pendulum that reaches for him, and shoots at each end of its swing. From time to time its wheel
// catches it there: it wakes, rains bolts and can be hurt, and then it drops.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color BRASS = "#c08a34", DARK = "#5a3a14", SHINE = "#fff0b0", FACE = "#e8d8b0", GLOW = "#ff9a3a";
// The pivot is 466 above the floor, so the bob's middle passes 46 above it at the lowest point. At
// .9 radians the bob is 329 to the side of the pivot and 261 below it.
constexpr double ARM = 420, LOW = 46, CAUGHT = .9; // where the wheel holds it, still in the picture
const ShotSpec BOLT{.lifetime = 3, .color = SHINE, .radius = 7, .look = "splinter"},
  RAIN{.lifetime = 3, .color = SHINE, .radius = 6, .look = "splinter", .fall = 500};

void lies(Pen &p);
const Sheet SHEET{.key = "escapement",
  .boss_name = "The Escapement",
  .max_hp = 170,
  .size = {70, 70},
  .color = BRASS,
  .burst_color = SHINE,
  .death_line = "The pendulum swings, and swings less, and hangs. All over Tock the clocks go on, and are on time.",
  .flies = true,
  .room = {30, 20},
  .start = {"wake", 2},
  .tells = {{"lock", 2.4}},
  .opens = {{"lock"}},
  .open_spark = GLOW,
  .blast = {10, {20, 70}, {10, 24}, BRASS, SHINE},
  .probe = {.up = 1200},
  .slides = false,
  .remains = lies};

Canvas paint_wheel(const int *k) { // how far it has turned, 0 to 5, of a tooth
  Ramp brass = material_ramp(BRASS), dark = material_ramp(DARK);
  // TAU / 108 is a sixth of the gap between two of the 18 teeth, so six pictures bring a tooth to
  // the next one's place. draw_works wraps the angle to these six.
  double turn = k[0] * TAU / 108;
  Canvas c(200, 200, {100, 100}), mask(200, 200, {100, 100});
  for (int i = 0; i < 18; i++) { // teeth that lean the way it turns
    double a = turn + TAU * i / 18;
    mask.poly({polar(a, 66), polar(a + .13, 92), polar(a + .2, 90), polar(a + .24, 66)}, INK);
  }
  mask.disc(0, 0, 74, INK).disc(0, 0, 56, Color(0, 0, 0, 0));
  Canvas rim(200, 200, {100, 100});
  for (int y = -99; y < 99; y++)
    for (int x = -99; x < 99; x++)
      if (mask.filled(x, y) && std::hypot(x, y) > 55) rim.set_px(x, y, INK);
  for (int i = 0; i < 5; i++) rim.line(polar(turn + TAU * i / 5, 12), polar(turn + TAU * i / 5, 60), INK, 9);
  rim.disc(0, 0, 20, INK);
  plate(c, rim, brass, {.grain = .25, .seed = 2});
  for (int i = 0; i < 36; i++)
    c.dot(polar(turn + TAU * i / 36, 65), dark[1]).dot(polar(turn + TAU * i / 36, 65) + Vec2{0, 1}, brass[5]);
  return c.disc(0, 0, 9, dark[3]).disc(-2, -2, 4, SHINE).outline(INK);
}
Canvas paint_bob(const int *k) { // whether its face is awake
  Ramp brass = material_ramp(BRASS), dial = hue_ramp(FACE, 6);
  Canvas c(96, 104, {48, 50}), mask(96, 104, {48, 50});
  mask.oval({0, 0}, {41, 41}, INK).poly({{-9, 38}, {9, 38}, {0, 51}}, INK).rect(-9, -48, 18, 12, INK);
  dome(c, mask, brass, 14, {.grain = .2, .seed = 4});
  c.disc(0, 0, 32, DARK).disc(0, 0, 30, [&](double dx, double dy, int x, int y) {
    return pick(dial, .75 - .22 * dx - .22 * dy, x, y);
  });
  for (int i = 0; i < 12; i++) {
    Vec2 way = polar(i * TAU / 12);
    c.line(way * (i % 3 ? 26. : 23), way * 28, DARK, i % 3 ? 1 : 3);
    c.dot(way * 36, SHINE).dot(way * 36 + Vec2{0, 1}, DARK);
  }
  for (int x : {-10, 10}) {
    if (k[0])
      c.disc(x, -5, 7, INK).disc(x, -5, 4.5, GLOW).disc(x, -5, 2, "#fff0c0");
    else
      c.line({x - 5., -5.}, {x - 2., -3.}, DARK, 2)
        .line({x - 2., -3.}, {x + 2., -3.}, DARK, 2)
        .line({x + 2., -3.}, {x + 5., -5.}, DARK, 2);
    c.line({x - 6., k[0] ? -14. : -10.}, {x + 6., k[0] ? (x < 0 ? -11. : -14.) : -10.}, DARK, 2); // brows
  }
  if (k[0]) {
    c.oval({0, 13}, {9, 7}, INK).oval({0, 15}, {6, 4}, "#8a2a10");
    for (int x = -6; x < 7; x += 4) c.rect(x, 8, 2, 3, FACE);
  } else
    c.line({-7, 12}, {7, 12}, DARK, 2);
  return c.poly({{-2, 4}, {2, 4}, {0, -1}}, DARK).outline(INK);
}

void draw_works(Pen &p, Vec2 top, double theta, double wheel, bool locked) { // all but its bob
  p.blit("escape_wheel", {int(mod(wheel * 108 / TAU, 6))}, paint_wheel, top);
  // The pallet rocks with the rod, and bites.
  double rock = .4 * theta;
  auto arm = [&](Vec2 at) { return top + at.turned(rock); };
  for (int s : {-1, 1}) {
    Vec2 peak = arm({0, -104}), side = arm({74. * s, -74}), jaw = arm({70. * s, -46});
    p.line(peak, side, INK, 11).line(peak, side, SHINE, 7).line(peak - Vec2{0, 1}, side - Vec2{0, 1}, Color{}, 2);
    p.line(side, jaw, INK, 10).line(side, jaw, locked ? GLOW : BRASS, 6);
  }
  p.disc(arm({0, -104}), 9, INK).disc(arm({0, -104}), 7, BRASS).disc(arm({-1, -106}), 3, SHINE);
  Vec2 way = unit(top);
  p.line(top, way * 44, INK, 14)
    .line(top, way * 44, DARK, 11)
    .line(top, way * 44, BRASS, 7)
    .line(mix(top, {}, .05), mix(top, {}, .88), SHINE, 2);
  for (int i = 1; i < 6; i++) p.disc(mix(top, {}, i / 6.5), 8, DARK).disc(mix(top, {}, i / 6.5), 6, BRASS);
}
void lies(Pen &p) { // it hangs there, and is on time
  p.dir = p.faces = 1, p.at.y -= LOW;
  draw_works(p, {0, -ARM}, 0, 0, false);
  p.blit("escapement", {0}, paint_bob, {0, 1});
}

// It goes round from swing to lock to drop and back to swing. _phase and _amp drive the swing and
// give _theta, the angle of the rod from straight down; lock moves _theta by itself. The place of
// the bob follows from _theta at the end of a step, so nothing else may move it.
struct Escapement : Boss {
  Vec2 _pivot;
  double _phase = 0, _amp = .75, _theta = 0, _side = 1, _next = 0, _wheel = 0, _beetles = 6;

  void settle() override { mask = 0; }
  bool begin() override {
    _pivot = {pos.x, arena.floor - LOW - ARM};
    return true;
  }
  bool at_end() const { return abs(std::cos(_phase)) < .08; }
  void fight() override {
    announce();
    double omega = (hurt ? 1.55 : 1.25) * rage;
    switch (_state) {
    case "wake"_s:
      // The swing grows from .2 to .75 radians over the 2 seconds of wake, and .75 is also the
      // width it tends to without a foe.
      _amp = .2 + .55 * (1 - clamp(_state_time / 2, 0, 1));
      swing(omega);
      then("swing", 6);
      break;
    case "swing"_s: { // so wide that it passes over him
      // With him 210 to the side, asin(.5) is .52 and the swing becomes .77, a quarter of a radian
      // past him. The inner clamp keeps asin defined when he is farther off than ARM.
      double to = foe ? clamp(std::asin(clamp(abs(foe.pos.x - _pivot.x) / ARM, 0, 1)) + .25, .6, 1.3) : .75;
      ease(_amp, to, .25);
      swing(omega);
      _beetles -= dt;
      // The clock also runs before it is hurt, so the first pair may come as soon as it is. They
      // come by twos, and with three alive there can then be five.
      if (hurt && _beetles <= 0 && boss_minions.size() < 4) {
        _beetles = 9;
        for (int side : {-1, 1}) summon("tick_beetle", _pivot + Vec2{200. * side, ARM - 10});
        play({.snd = {{"ui_tick", -2, .6}}}, pos);
      }
      if (!up() || !at_end() || (foe.pos.x - _pivot.x) * std::sin(_phase) < 0) break; // on his side, where he sees it
      _side = sign(std::sin(_phase)), _next = .6;
      play({.kick = .2}, pos);
      _set_state("lock", 2.4, {"charge_up", -2, .6});
      break;
    }
    case "lock"_s:
      // It is held at no more than .9: from a swing of 1.2 it is drawn in at one radian a second,
      // which takes .3 seconds.
      _theta = toward(_theta, min(_amp, CAUGHT) * _side, dt);
      _wheel += 6 * dt;
      // The rain starts after .6 seconds, sooner with rage, falls over the whole breadth of the
      // swing, and stops .3 seconds before the drop.
      if (_state_time > .3 && due(_next, dt * rage, hurt ? .28 : .38))
        fire({arena.in(_pivot.x + rnd.real(-1, 1) * ARM * std::sin(_amp), 12), max(_pivot.y + 20, arena.roof + 12)},
          {rnd.real(-30, 30), 120}, RAIN);
      // _phase at the end of the swing and _amp at the held angle give swing() the very _theta it
      // has now; otherwise the bob would jump.
      if (then("drop", 1, {"dash", 0, .5})) _phase = PI / 2 * _side, _amp = min(_amp, CAUGHT);
      break;
    case "drop"_s:
      swing(1.6 * omega);
      // The drop ends near the bottom and not by time. With an omega of 1.25 it goes at 2 radians
      // a second and takes about .75 seconds.
      if (abs(std::sin(_phase)) < .08) _set_state("swing", hurt ? 5 : 7);
      break;
    default: lost();
    }
    spare(in("lock"));
    pos = _pivot + Vec2{std::sin(_theta), std::cos(_theta)} * ARM;
    velocity = {};
  }
  void swing(double omega) {
    // cos(_phase) changes sign when the bob turns round at either end, so comparing it before and
    // after the step gives one tick to a half swing.
    bool right = std::cos(_phase) > 0;
    _phase += omega * dt;
    _theta = _amp * std::sin(_phase);
    _wheel += .5 * omega * dt;
    if (right != (std::cos(_phase) > 0)) tick();
  }
  void tick() {
    play({.snd = {{"impact", -6, 1.6}}, .kick = .08}, pos);
    if (!foe || in("wake")) return;
    Vec2 from{_pivot.x, max(_pivot.y + 30, arena.roof + 14)};
    // The fan of two is .25 wide, so moving its middle by .125 sends one bolt straight at him and
    // the other closer to the vertical.
    Vec2 way = aim(from, foe.pos); // of two, the second falls short of him, or they'd pass him on both sides
    fan(from, hurt ? way.turned(foe.pos.x < from.x ? -.125 : .125) : way, hurt ? 2 : 1, .25, 330, BOLT);
  }

  void _death_started() override { _amp = _theta; }
  // As k goes from 0 to 1 the rod starts at the angle it died at, hangs straight at a third, is a
  // third as far out on the other side at two thirds, and hangs straight at the end.
  void _death_shudder(double k) override { // it swings less, and hangs
    _theta = _amp * (1 - k) * std::cos(1.5 * PI * k);
    _death_origin = _pivot + Vec2{std::sin(_theta), std::cos(_theta)} * ARM;
    if (level()) level()->look_toward(_death_origin, .5);
  }
  void _draw_body(Pen &p) override {
    if (!_announced) return;
    Pen still = p;
    still.dir = still.faces = 1;
    Vec2 top = _pivot - pos;
    bool locked = in("lock") && !_dying;
    if (locked) still.halo(top, 120, fade(GLOW, .2));
    draw_works(still, top, _theta, _wheel, locked);
    if (locked) still.halo({}, 60 + 6 * std::sin(12 * _t), fade(GLOW, .4));
    if (in("drop") && !_dying)
      for (int i = 1; i < 4; i++) {
        // The ghosts lie towards _side, where it has come from, and get smaller and fainter the
        // farther back they are.
        double a = _theta + .07 * i * _side;
        still.disc(_pivot + Vec2{std::sin(a), std::cos(a)} * ARM - pos, 38 - 3 * i, fade(BRASS, .3 - .07 * i));
      }
    still.blit("escapement", {locked}, paint_bob, {0, 1}, -_theta * .6);
  }
};
const Rows<BossRow> here{boss<Escapement>(SHEET)};
} // namespace
