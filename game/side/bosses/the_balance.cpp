// The Balance: a balance wheel that swings through its bowl. At each end it hangs for a moment, and its jewel opens.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/hero.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color BRASS = "#c89a40", PALE = "#f0d080", DARK = "#6a4a1a", JEWEL = "#ff3a4a";
// The wheel's radius for painting, rolling and hitting alike. The canvases and spokes have fixed
// sizes that fit 54, so they have to change with it.
constexpr double R = 54;
const ShotSpec SPOKE{.lifetime = 2.6, .color = PALE, .accent = DARK, .radius = 6, .fall = 380};

void lies(Pen &p);
const Sheet SHEET{.key = "the_balance",
  .boss_name = "The Balance",
  .max_hp = 200,
  .size = {1.7 * R, 1.7 * R},
  .color = BRASS,
  .burst_color = JEWEL,
  .death_line = "The wheel wobbles, topples and rings in its bowl for a long time.",
  .flies = true,
  .death_sound = "stone_break",
  .room = {25, 14},
  .start = {"wake", 1.6},
  .blast = {12, {.6 * R, R}, {10, 20}, PALE, JEWEL},
  .slides = false,
  .remains = lies};

Canvas paint_wheel(const int *k) { // how far it has turned, 0 to 23
  double turn = k[0] * TAU / 24;
  Ramp brass = material_ramp(BRASS);
  Canvas c(132, 132, {66, 66}), rim(132, 132, {66, 66});
  for (int y = -60; y < 60; y++)
    for (int x = -60; x < 60; x++)
      if (double r = std::hypot(x, y); r < R && r > R - 14) rim.set_px(x, y, INK);
  for (int i = 0; i < 3; i++)
    rim.poly({polar(turn + TAU * i / 3 - .5, 8), polar(turn + TAU * i / 3 - .1, 43), polar(turn + TAU * i / 3 + .1, 43),
               polar(turn + TAU * i / 3 + .5, 8)},
      INK);
  plate(c, rim, brass, {.grain = .25, .seed = 3});
  for (int i = 0; i < 48; i++) c.dot(polar(turn + TAU * i / 48, R - 7), i % 4 ? Color(brass[1]) : PALE);
  for (int i = 0; i < 8; i++) { // studs that trim it
    Vec2 at = polar(turn + TAU * i / 8, R + 1);
    fill_ball(c, at, {5.5, 5.5}, i % 2 ? brass : hue_ramp(PALE, 6), .1, .2);
  }
  Vec2 last = polar(-.5 * turn, 6);
  for (int i = 1; i < 90; i++) { // the spring winds the other way
    Vec2 at = polar(-.5 * turn + 3 * TAU * i / 89, 8 + 24. * i / 89);
    c.line(last, at, i % 3 ? PALE : BRASS), last = at;
  }
  return c.disc(0, 0, 13, DARK).disc(0, 0, 11, brass[3]).disc(0, 0, 8, "#2a0a10").outline(INK);
}

Canvas paint_toppled(const int *k) { // how far, 0 to 8
  int up = 0, thick = k[0];
  double flat = 1 - .085 * k[0];
  Canvas wheel = paint_wheel(&up), c(132, 140, {66, 66});
  // The darkened layers go down first and the face last, over them. Dividing y by flat looks up
  // the source row, so squashing leaves no holes: at k[0] = 8, y = 19 reads row 59.
  for (int under = thick; under >= 0; under--)
    for (int y = int(-62 * flat); y <= 62 * flat; y++)
      for (int x = -62; x < 62; x++)
        if (Rgba px = wheel.get_px(x, int(std::lround(y / flat))); px.a)
          c.set_px(x, y + under, under ? to8(darken(Color(px), .5)) : px);
  return c;
}
void lies(Pen &p) { // against the side of its bowl, if it fell there
  auto ground = [&](double x) { return floor_y(p.home + Vec2{x, -80}, 160, p.home.y) - p.home.y; };
  Pen still = p;
  still.dir = still.faces = 1;
  // The floor is probed 44 px to either side, hence the 88 below. With l = 0 and r = -22 the wheel
  // lies 11 px higher and tilts by about -14 degrees.
  double l = ground(-44), r = ground(44);
  still.blit("balance_toppled", {8}, paint_toppled, {0, min(l + r, 0) / 2 - 20}, std::atan2(r - l, 88));
}

struct Balance : Boss {
  // The sine of _phase times _amp is the way from _middle. _hang counts down the pause at an end,
  // _hop is the height above the bowl and _rise its speed, and _open and _falls run from 0 to 1.
  double _phase = -PI / 2, _amp = 230, _middle = 0, _turn = 0, _hang = .6, _next = 3, _hop = 0, _rise = 0, _open = 0,
         _falls = 0;

  void settle() override { // at an end of its swing, never beside who comes in
    mask = 0, arena = measure(pos), _middle = pos.x;
    if (hero() && hero()->world_pos().x < _middle) _phase = PI / 2;
    roll();
  }
  void fight() override {
    announce();
    ease(_open, _hang > 0, 4);
    switch (_state) {
    // The swing has no way on from here: fight() doesn't ask whether its 99 seconds are up.
    case "wake"_s: then("swing", 99); break;
    case "swing"_s:
      ease(_amp, hurt ? 300 : 230, 20);
      if (_hang > 0)
        _hang -= dt;
      else
        swing();
      // The timer stands still while the wheel hangs or has no foe, because && then skips due().
      if (foe && _hang <= 0 && due(_next, dt * rage, hurt ? 2.6 : 3.6)) {
        Vec2 rim = polar(_turn, R), from = pos + Vec2{rim.x, -abs(rim.y)}; // its lower half stands in the bowl
        lob(from, foe.pos, max(distance(from, foe.pos) / 340, .6), SPOKE);
        play({.snd = {{"slash", -2, .6}}}, from);
      }
      break;
    default: lost();
    }
    spare(_hang > 0); // its jewel is open
    roll();
  }
  void step(double delta) override {
    Boss::step(delta);
    // A hop cut short by a hold or by death is brought to its end here, and _death_origin follows
    // it down.
    if (_hop <= 0 || !(held() || _dying)) return;
    roll(); // it still comes down
    if (_dying) _death_origin = pos;
  }
  void roll() {
    // _rise is tested as well, since a hop starts with _hop at 0. From 520 it climbs about 104 px
    // and is down again after .8 seconds.
    if (_rise || _hop > 0) {
      _rise -= 1300 * dt, _hop = max(_hop + _rise * dt, 0);
      if (_hop <= 0 && _rise < 0) {
        _rise = 0;
        play({.snd = {{"impact", 0, .5}}, .dust = {14, 160, 0, DARK}, .kick = .35}, pos + Vec2{0, R});
      }
    }
    double x = arena.in(_middle + std::sin(_phase) * _amp, R), was = pos.x;
    pos = {x, rests(x) - _hop};
    // Distance over radius is the angle of rolling without slipping: 54 px turn it by 1 radian.
    _turn += (x - was) / R;
    if (abs(x - was) > .5) direction = x > was ? 1 : -1;
    velocity = {};
  }
  double rests(double x) const { // on whatever its rim meets first: it rolls up a ledge
    double y = floor_y({x, pos.y - 120}, 720, pos.y + R) - R;
    // The rim lies below the centre by the root of R * R - by * by, 24.7 px at by = 48. A ledge
    // there, 40 px above the floor, therefore asks for 64.7 px instead of 54, and the smallest y,
    // the highest place, wins.
    for (double by = -48; by <= 48; by += 3)
      y = min(y, floor_y({arena.in(x + by), pos.y - 120}, 720, INFINITY) - std::sqrt(R * R - by * by));
    return y;
  }
  void swing() {
    double before = std::sin(_phase);
    _phase += (hurt ? 1.25 : 1) * rage * dt;
    double now = std::sin(_phase);
    // The sine passes .995 about .1 radian before the end. Asking for the step across it starts
    // one pause per end, not one per frame.
    if (abs(now) > .995 && abs(before) <= .995) {
      _hang = hurt ? .5 : .7;
      play({.snd = {{"charge_up", -6, .4}}}, pos);
    }
    if (hurt && (now > 0) != (before > 0) && _hop <= 0 && rnd.chance(.45)) {
      _rise = 520;
      play({.snd = {{"jump", 0, .4}}}, pos);
    }
  }
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    if (_open <= .5 || !meets(hit, pos, .6 * R)) return k;
    PFX::sparkle(*parent(), hit.at, JEWEL, 8, 8);
    return 2 * k;
  }

  void _death_shudder(double k) override { // down into its bowl, where it wobbles and topples
    ease(_death_origin.x, _middle, 260);
    _death_origin.y = rests(_death_origin.x) - _hop;
    _falls = clamp(2 * k - 1, 0, 1);
    if (k >= 1) _last_sprite = {}; // it stays whole
  }
  void _death_blast() override {
    Boss::_death_blast();
    // The callback copies i and nothing of the boss, so it doesn't need the boss to be there
    // still.
    for (int i = 0; i < 9; i++) // it rings for a long time
      after(*parent(), .2 + .32 * i, [i] { Audio::play("gong", -8 - 2 * i, 1.6 + .05 * i); });
  }
  void _draw_body(Pen &p) override {
    Pen still = p;
    still.dir = still.faces = 1;
    if (_falls > 0) {
      // The wobble fades as _falls nears 1 and ends on picture 8, the one that lies() paints.
      int far = int(clamp(8 * _falls + 2 * std::sin(26 * _t) * (1 - _falls), 0, 8));
      return void(
        still.blit("balance_toppled", {far}, paint_toppled, {0, 4. * far}, .12 * std::sin(19 * _t) * (1 - _falls)));
    }
    // mod() brings turns to the left back into range: _turn = -.1 gives 23.6 and so picture 23.
    still.blit("balance_wheel", {int(mod(_turn * 24 / TAU, 24))}, paint_wheel);
    if (_open > .05) {
      still.halo({}, 20 + 26 * _open, fade(JEWEL, .6 * _open))
        .disc({}, 8 * _open + 1, JEWEL)
        .disc({-2, -2}, 3 * _open, "#ffd0d0");
      for (int i = 0; i < 6; i++)
        still.line(polar(i * TAU / 6 + _t, 12), polar(i * TAU / 6 + _t, 12 + 10 * _open), fade(JEWEL, .8), 2);
    } else
      still.line({-7, 0}, {7, 0}, JEWEL, 2);
    if (_open > .5 && in("swing")) draw_daze(p, {0, -R - 16});
  }
};
const Rows<BossRow> here{boss<Balance>(SHEET)};
} // namespace
