// The Old Kite: stoops, rakes and shakes hail out of its feathers. It cannot leave a rising balloon alone, and tangles
// in the rigging.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// Flies a boss through timed states. From its rounds it picks a dive, a level pass or a fall of
// hail; dive and pass lead back through a climb, the hail directly. A working balloon machine can
// draw it away from the rounds or the hail and into the ropes. fight() runs the state first and
// then places the wings' hit boxes, from the same tilt() and lift() that the drawing uses, so the
// two agree. State names in SHEET have to match the cases in fight().
constexpr Color RUFOUS = "#8a3a3a", PALE = "#c86a4a", DARK = "#2a1a14", HEAD = "#a8a8b8", HAIL = "#e8f0ff",
                TALON = "#e8c830";
constexpr double FREE = 4; // seconds after a balloon in which it minds none
const ShotSpec ICE{.lifetime = 2.6, .color = HAIL, .radius = 6, .look = "seed", .fall = 420};

const Sheet SHEET{.key = "old_kite",
  .boss_name = "The Old Kite",
  .max_hp = 290,
  .size = {96, 40},
  .color = RUFOUS,
  .burst_color = PALE,
  .death_line = "The Old Kite falls to the turf and lays its head down. The balloons tug at their ropes.",
  .flies = true,
  .machine = "balloons",
  .start = {"wheel", 2.5},
  .head = {48, 8},
  .tells = {{"hang", .45}, {"swing", .9}, {"shake", .7}},
  .opens = {{"tangled", 2, true}},
  .open_spark = PALE,
  .blast = {8, {}, {10, 16}, HEAD, PALE, {100, 40}},
  .lies = {"stoop"}};

// It looks to the left.
Canvas paint_body(const int *k) { // whether its beak is open
  Ramp fur = material_ramp(RUFOUS), grey = hue_ramp(HEAD, 6);
  Canvas c(124, 60, {62, 30});
  // Each part is shaded and outlined by itself before it goes onto c, so a later part covers an
  // earlier one with its own edge. part has no origin, hence the shift by -62, -30.
  auto solid = [&](auto shape, const Ramp &ramp, double round, int seed) {
    Canvas mask(124, 60, {62, 30}), part(124, 60);
    shape(mask);
    dome(part, mask, ramp, round, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -62, -30);
  };
  solid(
    [](Canvas &m) {
      m.poly({{20, -4}, {58, -12}, {50, -2}, {60, 10}, {22, 8}}, INK);
    },
    material_ramp(PALE), 5, 2); // a forked tail
  for (int i = 0; i < 5; i++) c.line({26. + 2 * i, -2. + 2 * i}, {54., -9. + 4.5 * i}, darken(PALE, .4));
  solid([](Canvas &m) { m.limb({{-28, -2}, {-6, 2}, {28, 2}}, {20, 27, 12}, INK); }, fur, 9, 3);
  // Places come from noise on i, so each painting gives the same feathers; a mark needs body under
  // both its ends.
  for (int i = 0; i < 26; i++)
    if (int x = int(54 * PIX::noise(i, 1, 5)) - 24, y = int(20 * PIX::noise(i, 2, 5)) - 7;
        c.filled(x, y) && c.filled(x + 5, y + 2))
      c.line({x * 1., y * 1.}, {x + 4., y + 2.}, i % 3 ? DARK : PALE);
  solid([](Canvas &m) { m.oval({-38, -5}, {13, 10}, INK); }, grey, 7, 4);
  for (int i = 0; i < 7; i++)
    c.line({-44. + 3 * i, -9. + i % 3 * 4}, {-40. + 3 * i, -8. + i % 3 * 4}, darken(HEAD, .35));
  c.poly({{-50, -8}, {-60, -5}, {-62, 2}, {-56, 0}, {-48, -1}}, INK)
    .poly({{-50, -7}, {-59, -4}, {-60, 0}, {-55, -2}, {-48, -2}}, "#c8a830");
  if (k[0]) c.poly({{-49, 0}, {-57, 4}, {-48, 4}}, "#a88a20").line({-54, 1}, {-48, 1}, "#7a2030", 2);
  return c.disc(-41, -7, 3.4, INK)
    .disc(-41, -7, 2.2, TALON)
    .rect(-42, -8, 1, 2, INK)
    .line({-47, -11}, {-37, -10}, DARK, 2)
    .outline(INK);
}
Canvas paint_wing(const int *k) { // whether it is the far one. Its root is in the middle of the left edge
  Ramp fur = material_ramp(k[0] ? darken(RUFOUS, .35) : RUFOUS);
  Canvas c(128, 60, {64, 30}), mask(128, 60, {64, 30});
  mask.poly({{-62, -8}, {-20, -18}, {20, -12}, {52, -4}, {30, 2}, {10, 10}, {-20, 16}, {-60, 12}}, INK);
  for (int i = 0; i < 6; i++) { // fingers
    double y = -10 + 5 * i;
    mask.limb({{10. - 4 * i, y}, {62. - 8 * i, -12. + 7 * i}}, {9, 3}, INK);
  }
  dome(c, mask, fur, 5, {.grain = .3, .seed = 2});
  for (int i = 0; i < 6; i++)
    c.line({24. - 4 * i, -10 + 5.4 * i}, {60. - 8 * i, -12. + 7 * i}, DARK, 3)
      .line({-20. - 4 * i, -8. + 4 * i}, {16. - 5 * i, -8. + 5.4 * i}, darken(RUFOUS, .5));
  c.poly({{-4, -4}, {16, -3}, {10, 4}, {-8, 4}}, k[0] ? darken(HEAD, .35) : HEAD); // its pale window
  return c.line({-60, -8}, {-20, -17}, fur[5], 2).outline(INK);
}

struct OldKite : Boss {
  // _to is a point to reach in swing and for_balloon, but in stoop it is the heading from which
  // velocity is made.
  Vec2 _home, _to;
  Ref<Machine> _balloon;
  // _fold goes from 0, spread, to 1, laid back; _feet from 0, tucked, to 1, stretched. _flap is
  // the phase of the beat in radians. _free starts at 0, so the first balloon draws it at once.
  double _fold = 0, _flap = 0, _feet = 0, _free = 0;
  int _stoops = 0;
  HitPart *_wings[2] = {}; // the near one, the far one

  OldKite() { z = 2; }
  void settle() override { parent()->place_child(*this, 0); } // in front of the balloons' silk, behind the explorer
  bool begin() override {
    // y grows downward, so max() takes the lower place: 150 above its start, but at least 80 under
    // the roof. With a roof at 0 and a start at 200 that is 80, not 50.
    _home = {pos.x, max(pos.y - 150, arena.roof + 80)};
    for (HitPart *&wing : _wings) wing = &part(0), wing->shapes = {Shape::box(116, 36)}, wing->touch = 0;
    return true;
  }
  // The cap at 1 keeps a long frame from carrying the speed past v.
  void ease_to(Vec2 v, double rate) { velocity = mix(velocity, v, min(rate * dt, 1)); }
  void look_ahead() {
    if (abs(velocity.x) > 20) direction = velocity.x > 0 ? 1 : -1;
  }
  void fight() override {
    announce();
    _free -= dt;
    _flap += (in("shake") ? 30 : in("tangled") ? 14 : in("climb") ? 8 : in("swing") ? 6 : 3) * dt;
    spare(in("tangled"));
    // Only from these two states, so a dive or pass that has begun is not broken off for a
    // balloon.
    if (in("wheel", "shake") && _free <= 0)
      if (Machine *m = working("balloons", pos)) _balloon = m, _set_state("for_balloon", 2, {"hawk_cry", -2, 1.1});
    switch (_state) {
    case "wheel"_s: {
      ease(_fold, 0, 3), ease(_feet, 0, 3);
      double x = foe ? (_home.x + foe.pos.x) / 2 : _home.x;
      // The height swings twice for each swing to the side, which draws a lying figure of eight,
      // one round in about 9 seconds.
      Vec2 to{arena.in(x + 300 * std::cos(.7 * _t), 60), _home.y + 50 * std::sin(1.4 * _t)};
      ease_to((to - pos) * 1.6, 2);
      look_ahead();
      if (up() && foe) next_attack();
      break;
    }
    case "hang"_s:
      _fold = _tell_k();
      ease_to({0, -20}, 4);
      if (foe) face();
      // The heading is taken once, here; stoop does not correct it, so he can still step aside.
      if (then("stoop", .9, {"dash", -2, 1.2}))
        _to = dive_at(foe ? foe.pos - Vec2{0, 10} : at(200, 300)), velocity = _to * 640 * rage;
      break;
    case "stoop"_s:
      _fold = 1;
      ease_to(_to * 700, 1);
      // _state_time counts down from .9, so floor and wall end the dive only after its first .2
      // seconds.
      if (!up() && !(_state_time < .7 && (on_floor || on_wall))) break;
      velocity = {.6 * velocity.x, -520};
      // Hurt, _stoops starts at 2: the first dive leaves 1, for a short climb and another hang,
      // the second leaves 0, for a longer climb and the wheel.
      _set_state("climb", --_stoops > 0 ? .5 : .9);
      break;
    case "climb"_s:
      ease(_fold, 0, 3), ease(_feet, 0, 2);
      ease_to({.5 * velocity.x, pos.y > _home.y ? -260. : 120}, 3);
      if (!up()) break;
      if (_stoops > 0 && foe)
        _set_state("hang", .45, {"hawk_cry", -4, 1.3});
      else
        _set_state("wheel", hurt ? 1.8 : 2.6);
      break;
    case "swing"_s: // level with him, to one side
      _feet = _tell_k();
      ease_to((_to - pos) * 2.5, 4);
      face();
      if (then("rake", 1.3, {"hawk_cry", -4, .9})) velocity = {direction * 560 * rage, 0};
      break;
    case "rake"_s:
      _feet = 1;
      velocity.y = toward(velocity.y, 0, 600 * dt);
      if (!up() && !on_wall) break;
      // Without clearing _stoops this climb could end in a hang.
      velocity = {.4 * velocity.x, -380}, _stoops = 0;
      _set_state("climb", .8);
      break;
    case "shake"_s: // over him, or its hail would come down where nobody is
      ease_to({clamp(3 * dx, -380, 380), 0}, 4);
      if (!up()) break;
      for (int n = hurt ? 10 : 7, i = 0; i < n; i++) {
        // Positive angles point down: the fan goes from 27 to 153 degrees, in steps of 21 with
        // seven seeds or 14 with ten.
        Vec2 out = polar(PI * (.15 + .7 * i / (n - 1)), rnd.real(160, 240));
        Shot &s = fire(pos + Vec2{0, 10}, out + Vec2{.6 * velocity.x, 0}, ICE); // also if it is still on its way there
        if (i % 2 == 0) s.color = PALE;
      }
      _set_state("wheel", hurt ? 1.6 : 2.2, {"ice_crack", -4, 1.2});
      break;
    case "for_balloon"_s:
      _fold = 1;
      // The goal follows the balloon while there is one. After that the last goal stays, but
      // tangle() is out of reach and the state runs out into the wheel.
      if (Machine *m = _balloon.get()) _to = m->heart(pos) + Vec2{0, 70};
      ease_to(aim(pos, _to) * 700, 5);
      look_ahead();
      if (distance(pos, _to) < 60 && _balloon)
        tangle();
      else
        then("wheel", 1.2);
      break;
    case "tangled"_s:
      _fold = 0, velocity = {};
      if (Machine *m = _balloon.get()) pos = mix(pos, m->heart(pos) + Vec2{6 * std::sin(9 * _t), 70}, min(6 * dt, 1));
      if (then("climb", .8)) _free = FREE, _stoops = 0;
      break;
    default: lost();
    }
    // After the switch, so that the boxes follow this frame's fold. The angles are reckoned as if
    // it faced right; direction turns them over.
    for (int far : {0, 1}) {
      Vec2 middle = wing(far).turned(tilt());
      _wings[far]->turn = direction * (lift(far) + tilt());
      _wings[far]->put(at(middle.x, middle.y));
    }
  }
  void next_attack() {
    // Hang and shake strike from above and need a free line to him; swing has no condition, so one
    // choice is always left. The caller has checked that there is a foe.
    double sees = !ray(foe.pos - Vec2{0, 120}, foe.pos, 1, {.one_way = false}); // not under the rock of a doorway
    switch (State(any({{"hang", sees}, {"swing"}, {"shake", sees}}))) {
    case "hang"_s: _stoops = hurt ? 2 : 1; return _set_state("hang", .8, {"hawk_cry", -4, 1.3});
    case "swing"_s:
      // This lies on its own side of him: with it at 100 and him at 600, at 180. The rake then
      // sweeps through him.
      _to = {arena.in(foe.pos.x - 420 * sign(dx), 60), foe.pos.y - 10};
      return _set_state("swing", .9, {"dash", -8, .8});
    default: _set_state("shake", .7, {"buzz", -6, 1.6});
    }
  }
  void tangle() {
    play({.snd = {{"web_tear", 0, .7}, {"hawk_cry", 0, .8}}, .debris = {10, 120, 0, PALE}, .kick = .2}, pos);
    caught("tangled", 3.4);
  }

  // Nose down is positive whichever way it faces, since only the size of the sideways speed
  // counts: {-300, 300} gives about .79.
  double tilt() const {
    return in("tangled") ? .3 * std::sin(5 * _t)
      : in("hang")       ? _fold * clamp(angle(Vec2{abs(dx), foe.pos.y - pos.y}), 0., 1.1) // it looks at him
      : _fold > .5       ? clamp(angle(Vec2{abs(velocity.x), velocity.y}), -1., 1.2)
                         : clamp(velocity.y / 900, -.4, .4);
  }
  // The angle from root to tip, where -PI / 2 is up and -PI straight back. Spread, it beats .55 to
  // either side of -1.92; folded, the beat no longer counts.
  double lift(bool far) const { // of a wing
    double beat = std::sin(_flap + (far ? .2 : 0));
    if (_dying) return -PI - (far ? .05 : .2); // they lie on the turf
    return mix(-PI / 2 - .35 - .55 * beat, -PI + .12, _fold) + (far ? .25 : 0);
  }
  Vec2 wing(bool far) const { return Vec2{far ? 2. : -4, -6} + polar(lift(far), 56); } // its middle

  Vec2 _tell_at() override { return Boss::_tell_at().turned(direction * tilt()); }
  // It flew until now, so it needs gravity to come down. As a stoop it leaves the special cases in
  // tilt() and falls nose first along its speed.
  void _death_started() override { // past the baskets, to the turf
    uses_gravity = true, _fold = 1, _state = "stoop";
    for (Machine *m : machines_of("balloons", pos)) ignore(*m->body);
  }

  void _draw_body(Pen &p) override {
    bool tangled = in("tangled") && !_dying;
    Pen q = p.turned({}, tilt());
    // Painted from back to front. The ropes at the end use p and not q, so they do not tilt with
    // the body.
    q.blit("kite_wing", {1}, paint_wing, wing(true), lift(true));
    for (int i : {0, 1}) { // legs
      Vec2 hip{-4. + 8 * i, 10}, foot = hip + mix(Vec2{-14, 6}, {14. + 4 * i, 24}, _feet);
      q.limb({hip, foot}, 8, 5, INK).limb({hip, foot}, 5, 3, TALON);
      for (int j = -1; j < 2; j++)
        q.line(foot, foot + Vec2{5. + 3 * _feet, 3. * j + 3}, INK, 3)
          .line(foot, foot + Vec2{4. + 3 * _feet, 3. * j + 2}, TALON);
    }
    q.blit("old_kite", {_tell_k() > .3 || tangled}, paint_body, {0, 0});
    q.blit("kite_wing", {0}, paint_wing, wing(false), lift(false));
    if (tangled) {
      for (int i = 0; i < 5; i++)
        p.path({{-46. + 20 * i, -60}, {-30. + 16 * i, -8 + 5 * std::sin(6 * _t + i)}, {-44. + 22 * i, 26}}, INK, 3)
          .path(
            {{-46. + 20 * i, -60}, {-30. + 16 * i, -8 + 5 * std::sin(6 * _t + i)}, {-44. + 22 * i, 26}}, "#c8ba94", 1);
      draw_daze(p, {40, -34});
    }
  }
};
const Rows<BossRow> here{boss<OldKite>(SHEET)};
} // namespace
