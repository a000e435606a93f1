// The Heartclot: beats, hops and bleeds. Twice it shrinks, sheds its young and grows faster; then it also climbs to the
// roof, to drop on him.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
constexpr Color CLOT = "#5a101c", VEIN = "#c8303a", SHINE = "#f0a0a0", BLOOD = "#c8303a";
// The size before any shedding. shed() scales it, and the painter takes its proportions from it.
constexpr Vec2 WHOLE{150, 110};
const ShotSpec WAVE{.lifetime = 2.6, .color = BLOOD, .radius = 9},
  DROP{.lifetime = 3, .color = BLOOD, .radius = 6, .fall = 420};

const Sheet SHEET{.key = "heartclot",
  .boss_name = "The Heartclot",
  .max_hp = 300,
  .size = WHOLE,
  .color = CLOT,
  .burst_color = BLOOD,
  .death_line = "The beats come further and further apart. Everybody in the chamber waits for the next one.",
  .start = {"wake", 1.4},
  .head = {0, 10},
  .tells = {{"crouch", .55}, {"clench", .9}, {"hang", 1.4}},
  .moves = {{.to = "climb", .wind = 3, .first = 6, .again = 9},
    {.to = "clench", .wind = .9, .first = 4, .again = 6, .hurt = 4.5, .cry = {"heartbeat", 2, .8}},
    {.to = "crouch", .wind = .55, .first = 1, .again = 1.2, .on_floor = true}},
  .blast = {14, {20, 70}, {12, 26}, BLOOD, lighten(CLOT, .3)}};

Canvas paint_clot(const int *k) { // its width; whether it beats
  // A width of 150 gives a height of 110 and a canvas of 184 by 144; the 34 extra leave room for
  // lobes and outline. A smaller clot is painted anew rather than scaled, so its pixels stay the
  // same size.
  double w = k[0] / 2., h = w * WHOLE.y / WHOLE.x;
  int wide = k[0] + 34, high = int(2 * h) + 34;
  Ramp flesh = material_ramp(CLOT);
  Canvas c(wide, high, {wide / 2, high / 2}), mask(wide, high, {wide / 2, high / 2});
  for (int i = 0; i < 13; i++) { // lobes
    Vec2 at = polar(TAU * i / 13, .62 + .1 * PIX::noise(i, 1, 6)) * Vec2{w, h};
    mask.oval(at, {w * (.34 + .1 * PIX::noise(i, 2, 6)), h * .42}, INK);
  }
  mask.oval({0, 0}, {w * .8, h * .8}, INK);
  dome(c, mask, flesh, .4 * h, {.grain = .3, .seed = 3});
  for (int i = 0; i < 9; i++) { // veins that fork
    double a = TAU * i / 9 + .3;
    Vec2 at{}, way = polar(a);
    // A vein takes up to seven steps outwards, bending a little at each, and stops where the flesh
    // ends. Halving j thins it in pairs: 3, 3, 2, 2, and then 1 to the end.
    for (int j = 0; j < 7; j++) {
      Vec2 next = at + way * (w / 8.5) * Vec2{1, .75};
      if (!c.filled(int(next.x), int(next.y))) break;
      c.line(at + Vec2{1, 1}, next + Vec2{1, 1}, flesh[0], 4 - j / 2)
        .line(at, next, k[1] ? Color("#ff6a58") : VEIN, max(3 - j / 2, 1));
      if (j == 3) c.line(next, next + way.turned(.9) * (w / 6), k[1] ? Color("#ff5a4a") : darken(VEIN, .2));
      way = way.turned((PIX::noise(i, j, 9) - .5) * 1.2), at = next;
    }
  }
  for (int i = 0; i < 7; i++) // wet
    if (Vec2 at{(PIX::noise(i, 5, 2) - .85) * w, (PIX::noise(i, 6, 2) - 1.) * h * .8};
        c.filled(int(at.x) - 4, int(at.y)) && c.filled(int(at.x) + 6, int(at.y)))
      c.oval(at, {5, 2}, SHINE).rect(int(at.x) - 2, int(at.y) - 1, 3, 1, Color{});
  return c.outline(INK);
}

struct Heartclot : Boss {
  double _scale = 1, _squash = 0, _beat = 0;
  int _shed = 0;

  // Shrinking makes it quicker: at .8 of its size the rage is 1.18 times what Boss says, at .6 it
  // is 1.36 times.
  double _rage() const override { return Boss::_rage() * (1 + .9 * (1 - _scale)); }
  bool may(State s) const override { return _shed || s != "climb"_s; } // whole, it is too heavy
  void step(double delta) override {
    // climb turns gravity off, and otherwise only the drop out of hang turns it on again. Whatever
    // else ends either state has to do it too, or the clot would stay up there.
    if (held() && in("climb", "hang")) uses_gravity = true, _set_state("sit", .8); // it lets go of the roof
    Boss::step(delta);
  }
  void fight() override {
    announce();
    ease(_beat, 0, 2), ease(_squash, 0, 3);
    // The remainder is below dt only in the step that passes a multiple of 1.1 s, so this beats
    // once each time. A stronger beat from squirt() is left to fade first.
    if (_beat <= 0 && mod(_t, 1.1) < dt) _beat = .6;
    if (on_floor && in("sit", "wake")) face();
    // With 300 health it sheds below 201 and below 102. A blow that takes it past both at once
    // goes straight to 2, with one brood instead of two.
    if (int want = left < .34 ? 2 : left<.67; want> _shed) shed(want);
    hurt = _shed; // shrunk, it clenches sooner
    switch (_state) {
    case "wake"_s:
      stop();
      then("sit", .8);
      break;
    case "sit"_s:
      brake(900);
      choose("sit", .2);
      break;
    case "crouch"_s:
      stop();
      ease(_squash, -1, 4);
      if (!then("hop", 3, {"jump", -2, .4})) break;
      // It aims to be over him after 1.05 s, but no faster than 520. The root makes small clots
      // jump lower: 613 upwards when whole, 560 after the first shedding, 501 after the second.
      // The landing is marked after this, once the speed is known.
      velocity = {clamp(dx / 1.05, -520, 520), -560 * std::sqrt(_scale + .2)}, _squash = 1;
      mark_landing(.4 * size.x);
      break;
    case "hop"_s:
      // _state_time counts down from 3, so the first tenth of a second is skipped, while it may
      // still be touching the floor it left.
      if (landed() && _state_time < 2.9) land();
      break;
    case "clench"_s:
      stop();
      ease(_squash, -.6, 5);
      if (up()) squirt();
      break;
    case "climb"_s: // along the roof, until it is over him
      uses_gravity = false;
      // The climb also ends when its 3 s are up, so a clot that never meets a roof still goes on
      // to hang.
      velocity = {clamp(3 * dx, -260, 260), -300};
      if (!on_ceiling && !up()) break;
      velocity = {};
      _set_state("hang", 1.4, {"heartbeat", 2, 1.2});
      break;
    case "hang"_s:
      // In the last half second the sideways speed is multiplied by 0. The drop then falls where
      // it was last announced, and he can step aside.
      velocity = {clamp(3 * dx, -120, 120) * (_state_time > .5), -200}; // keeps to the roof
      if (chance(9)) fire(pos + Vec2{rnd.real(-.3, .3) * size.x, size.y / 2}, {0, 60}, DROP);
      if (then("hop", 3)) uses_gravity = true, velocity = {0, 900}, _squash = 1;
      break;
    default: lost();
    }
    spare(in("climb")); // on its way up it strikes nobody
  }
  void land() {
    velocity = {}, _squash = -1;
    Vec2 foot = pos + Vec2{0, size.y / 2 - 10};
    play({.snd = {{"impact", 2, .45}}, .dust = {14, 160, 0, BLOOD}, .kick = .5 * _scale + .2}, foot);
    // The waves start near its edges and not at its middle. Rage speeds them up to 1.4 times at
    // most, which is 462.
    waves(foot, .45 * size.x, 330 * min(rage, 1.4), WAVE);
    _set_state("sit", _shed ? .7 : 1);
  }
  void squirt() { // over the upper half
    _beat = 1;
    int n = _shed ? 18 : 14;
    for (int i = 0; i < n; i++)
      fire(pos - Vec2{0, .2 * size.y}, polar(PI + PI * (i + .5) / n, i % 2 ? 360 : 300), DROP);
    play({.kick = .35}, pos);
    _set_state("sit", .9, {"impact", 0, .5});
  }
  void shed(int want) {
    // _shed is set first of all, since fight() compares against it and would shed again in the
    // next step.
    _shed = want, _scale = 1 - .2 * want;
    // The clot becomes 120 by 88, then 90 by 66. This comes before the young are placed, because
    // they are set .6 of the new width to either side: 72 pixels, then 54.
    grow(WHOLE * _scale);
    _say_next();
    play({.snd = {{"grub_death", 2, .6}}, .dust = {18, 200, 0, BLOOD}, .kick = .4}, pos);
    for (int side : {-1, 1})
      if (Creature *young = summon("clotling", pos + Vec2{.6 * size.x * side, .2 * size.y})) young->direction = side;
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    still.dir = still.faces = 1;
    if (in("hang") && !_dying) floor_mark(*this, {pos.x, arena.floor}, size.x / 2, _tell_k(), BLOOD);
    double pulse = 1 + .05 * _beat, half = size.y / 2;
    // Squeezed and stretched in steps, about its foot.
    Texture body = sprite("heartclot", {int(size.x), _beat > .3}, paint_clot);
    // The beat swells the picture about its middle, so it is lifted by as much as its foot would
    // sink: with a half height of 55 and a pulse of 1.05 that is 2.75. Clenching adds a shiver of
    // one pixel either way.
    Vec2 at{0, half * (1 - pulse) + (in("clench") ? int(30 * _t) % 3 - 1 : 0)};
    still.halo({}, size.x * .55, fade(VEIN, .1 + .2 * _beat));
    for (int i = 0; i < 7; i++) { // strings that hold it to what it sits on
      // On the roof, or on its way there, the strings reach up instead of down.
      double x = (i - 3) * size.x / 7.5, y = in("hang", "climb") ? -half - 6 : half + 1;
      still.limb({{x * .6, y * .5}, {x, y}}, 12, 7, INK).limb({{x * .6, y * .5}, {x, y}}, 9, 4, darken(CLOT, .2));
    }
    still.pic(body, at + Vec2{0, -6 * max(_squash, 0) + 7 * max(-_squash, 0)}, 0, {}, pulse);
  }
};
const Rows<BossRow> here{boss<Heartclot>(SHEET)};
} // namespace
