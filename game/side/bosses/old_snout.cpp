// Old Snout: a weevil as large as a barn door. It rushes along the floor, digs in and bursts up under him, and throws
// husks. Where a granary is let out on it, it lies buried, and open.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// Drives a ground boss that rushes, tunnels or throws husks, with a rest in stand after each
// attack. Tunnelling runs through digging, under, heave and rise, and he cannot be touched from
// the end of digging until erupt() brings him up. The event "grain" can break into the fight
// through happened() and pins him in buried for a while. _sink ties it together: it lowers the
// drawing, moves the warning sign, blocks hits while he digs and decides when his touch hurts as
// he rises.
constexpr Color SHELL = "#1e1612", BROWN = "#3e2c20", LIGHT = "#4a3a2e", SHEEN = "#8a7a9a", HUSK = "#d8b060",
                CLOD = "#7a5a3a", EYE = "#c86a2a";
// FEET is half his height, so it is the floor as seen from his middle. DEEP is how far the drawing
// goes down at a _sink of 1, HEAP how far above and below him erupt() looks for a floor, RESTS the
// seconds after a burial in which grain does not catch him again.
constexpr double FEET = 26, DEEP = 46, HEAP = 100, RESTS = 2;
constexpr double OUT = .3; // of him is still in the ground when he hurts whom he touches
const ShotSpec EARTH{.lifetime = 2, .color = lighten(CLOD, .2), .radius = 7, .look = "stone", .fall = 900},
  CHAFF{.lifetime = 2.6, .color = HUSK, .radius = 6, .fall = 520};

// Declared here because SHEET names it before its body comes.
void grain(Pen &p);
const Sheet SHEET{.key = "old_snout",
  .boss_name = "Old Snout",
  .max_hp = 300,
  .size = {112, 52},
  .color = SHELL,
  .burst_color = HUSK,
  .death_line =
    "Old Snout rolls over and kicks, and out of him runs grain, and goes on running. They'll have to count again.",
  .gravity = 1500,
  .machine = "grain",
  .start = {"stand", 2},
  .head = {52, 12},
  .tells = {{"dip", .75}, {"digging", .8}, {"heave", .6}, {"husk", .7}},
  .opens = {{"buried", 2, true}, {"heave", 1, true}}, // hurt, it warns as long
  .open_spark = HUSK,
  .blast = {8, {}, {10, 16}, LIGHT, HUSK, {100, 40}},
  .remains = grain};

Canvas paint_shell(const int *k) { // whether its wing cases are lifted
  Clay c(140, 84, {70, 42});
  c.part(
    {{-36, -10}, {-20, -22}, {14, -27}, {42, -17}, {56, 4}, {44, 18}, {4, 21}, {-30, 16}}, k[0] ? LIGHT : BROWN, 17);
  for (int i = 0; i < 7; i++) // furrows, with rows of dots
    for (int x = -34; x < 54; x++) {
      // The rows bend with the shell: the upper three sag toward the ends like the back, the
      // fourth is straight, and the lower ones curve up like the belly.
      int y = int(-17 + 5.4 * i + .006 * (x - 10) * (x - 10) * (i < 3 ? 1.2 - .3 * i : -.2 * (i - 3)));
      if (!c.filled(x, y) || !c.filled(x, y + 2) || c.get_px(x, y) == to8(INK)) continue;
      c.set_px(x, y, darken(SHELL, .2));
      // Two pixels of every seven, shifted by 3 from row to row so that the dots do not stand in
      // columns.
      if (mod(x + 3 * i, 7) < 2) c.set_px(x, y - 1, mix(BROWN, HUSK, .5));
    }
  for (int x = -18; x < 34; x++) // a sheen along its back
    for (int j = 0; j < 3; j++)
      if (int y = int(-19 + .011 * (x - 10) * (x - 10)) + j; c.filled(x, y - 3) && PIX::noise(x / 5, j, 3) > .25)
        c.set_px(x, y, mix(Color(c.get_px(x, y)), SHEEN, .75 - .2 * j));
  c.line({-34, 13}, {46, 16}, SHELL, 2);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how far its jaws are open
  double g = 3. * k[0];
  Clay c(116, 70, {58, 35});
  c.part({{20, -14}, {38, -8}, {40, 12}, {18, 16}, {8, 4}}, SHELL, 8); // its neck shield
  c.part({{16, -12}, {2, -14}, {-18, -6}, {-38, 6}, {-52, 20}, {-50, 26}, {-42, 25}, {-26, 14}, {-4, 10}, {14, 12}},
    lighten(BROWN, .05), 8);
  for (int i = 0; i < 7; i++)
    c.line({4. - 7 * i, -10. + 4.4 * i}, {7. - 7 * i, 6. + 3 * i}, darken(SHELL, .1))
      .line({5. - 7 * i, -10. + 4.4 * i}, {8. - 7 * i, 0. + 3 * i}, LIGHT);
  // The jaws part by g each, one up and one down: 3 pixels for each step of k[0].
  c.slab({{-50, 22}, {-58, 24 - g}, {-52, 30 - g}}, EYE, 2).slab({{-46, 25}, {-52, 31 + g}, {-43, 30 + g}}, EYE, 2);
  return c.eye({4, -5}, 4, EYE).outline(INK);
}

void grain(Pen &p) { // that ran out of him
  for (auto [x, half, high] : {std::array{-46., 34., 12.}, {40., 40., 14.}, {-4., 58., 26.}})
    p.dome({x, 3}, half + 2, high + 5, darken(HUSK, .55))
      .dome({x, 3}, half, high + 3, darken(HUSK, .12))
      .dome({x - 8, 3 - .4 * high}, half * .5, .55 * high, lighten(HUSK, .15));
  // Two noises multiplied give small heights more often than large ones, so most grains lie near
  // the floor.
  for (int i = 0; i < 60; i++)
    p.rect({-70 + 150 * PIX::noise(i, 1, 4), 1 - 20 * PIX::noise(i, 2, 4) * PIX::noise(i, 3, 4), 3, 2},
      i % 3 ? lighten(HUSK, .35) : darken(HUSK, .35));
}

struct OldSnout : Boss {
  // _sink, _lift and _dip run from 0 to 1: how deep he is in the ground, how far his wing cases
  // are raised and his head lowered. _walk is the phase of his legs.
  double _home = 0, _sink = 0, _lift = 0, _dip = 0, _walk = 0, _cool = 0;
  int _rushes = 0, _rises = 0;

  OldSnout() { z = 1; } // in front of the towers, behind the explorer
  // He passes through the granaries; their bodies would otherwise stand in the way of a rush.
  void settle() override {
    for (Machine *m : machines_of("grain", pos)) ignore(*m->body);
  }
  bool begin() override { return _home = pos.x, true; }
  void clods(double per_second, Vec2 off, double speed) {
    if (chance(per_second)) play({.dust = {1, speed, 0, CLOD}}, off + pos + Vec2{0, FEET - 4});
  }

  void fight() override {
    announce();
    _cool = max(_cool - dt, 0);
    // Rush is left out, so it keeps the direction he had at the end of the dip and can be jumped.
    if (foe && in("stand", "dip", "husk")) face();
    // These three set their own speed; in the others he is held still each frame.
    if (!in("stand", "rush", "under")) stop();
    switch (_state) {
    case "stand"_s:
      ease(_sink, 0, 3), ease(_lift, 0, 3), ease(_dip, 0, 3);
      // While comes() moves him no attack is chosen, even if the time is up.
      if (comes(200)) {
        _walk += .1 * abs(velocity.x) * dt;
        break;
      }
      drive(clamp(.4 * (into_sight({_home, pos.y}).x - pos.x), -50, 50), 300);
      _walk += .1 * abs(velocity.x) * dt;
      if (up() && foe) next_attack();
      break;
    case "dip"_s:
      _dip = _tell_k();
      clods(10, {70. * direction, 0}, 60);
      then("rush", 1.3, {"dash", -2, .6});
      break;
    case "rush"_s:
      _dip = 1, _walk += 3 * dt;
      velocity.x = direction * 420 * rage;
      // A wall counts only after the first .15 seconds, so that a rush which starts against one is
      // not over at once.
      if (up() || (blocked() && _state_time < 1.15)) rushed();
      break;
    case "digging"_s:
      _dip = 1, _sink = _tell_k();
      clods(20, {rnd.real(-50, 50), 0}, 80);
      // Only when he is wholly down. erupt() takes it back, or happened() if grain comes first.
      if (then("under", hurt ? 1.6 : 2)) untouchable(true);
      break;
    case "under"_s: {
      double way = (foe ? foe.pos.x : _home) - pos.x;
      // Full speed until he is within 1 of the goal, then slower, so he does not jerk to and fro
      // under him.
      drive(clamp(way, -1, 1) * 260 * rage, 900);
      clods(16, {rnd.real(-30, 30), 0}, 50);
      // Right below him he still waits until 1.3 seconds are left: at least .7 seconds under the
      // ground, or .3 when hurt.
      if (up() || (foe && abs(way) < 14 && _state_time < 1.3)) _set_state("heave", .6, {"rumble", -4, 1.3});
      break;
    }
    case "heave"_s: // the ground lifts before it breaks
      clods(30, {rnd.real(-40, 40), 0}, 110);
      if (up()) erupt();
      break;
    case "rise"_s:
      _sink = clamp(_state_time / .5, 0, 1);
      // _sink falls from 1 to 0 in half a second, so his touch hurts only in the last .15.
      contact_damage = _sink < OUT;
      if (!up()) break;
      if (--_rises > 0 && foe)
        _set_state("digging", .5);
      else
        _set_state("stand", hurt ? 1.4 : 2);
      break;
    case "husk"_s:
      _lift = _tell_k();
      if (then("stand", hurt ? 1.4 : 2, {"enemy_shot", -2, .8})) husks();
      break;
    case "buried"_s: // he heaves in the grain
      _sink = .1 + .04 * std::sin(14 * _t), _dip = .3;
      if (chance(8)) play({.dust = {1, 60, 0, HUSK}}, pos + Vec2{rnd.real(-40, 40), -10});
      if (then("stand", 1)) _cool = RESTS, _sink = 0;
      break;
    default: lost();
    }
    // In rise contact_damage follows _sink, set above, so spare() is not called then.
    if (!in("rise")) spare(in("buried"));
  }
  void next_attack() {
    stop();
    // Both are set, though only the count of the chosen attack is used up.
    _rushes = _rises = hurt ? 2 : 1;
    switch (State(any({"dip", "digging", "husk"}))) {
    case "dip"_s: return _set_state("dip", .75, {"growl", -4, 1.3});
    case "digging"_s: return _set_state("digging", .8, {"rumble", -4, 1.2});
    default: _set_state("husk", .7, {"buzz", -4, .7});
    }
  }
  void rushed() {
    if (blocked()) play({.snd = {{"impact", -2, .7}}, .dust = {10, 120, 0, HUSK}, .kick = .2}, at(60, 0));
    stop();
    // Hurt, he dips a second time, for a shorter while, and turns to him again as he does.
    if (--_rushes > 0 && foe)
      _set_state("dip", .45);
    else
      _set_state("stand", hurt ? 1.6 : 2.2);
  }
  void erupt() {
    stop();
    untouchable(false);
    contact_damage = 0; // who sees him come may still jump aside
    Vec2 from = pos + Vec2{0, .3 * size.y};
    // The smaller y is the higher place. On bare floor, 26 below his middle, the clods start 15.6
    // below it; under 30 of grain the floor is found 4 above his middle, and they start 14 above
    // it.
    from.y = min(from.y, floor_y(pos - Vec2{0, HEAP}, 2 * HEAP, from.y) - 10); // out of the grain that lies on him
    // With a fall of 900 these speeds carry the clods about 57 to 118 high.
    for (int i = 0; i < (hurt ? 9 : 6); i++) fire(from, {rnd.real(-200, 200), rnd.real(-460, -320)}, EARTH);
    play({.dust = {16, 160, 0, CLOD}, .kick = .25}, at(0, FEET));
    _set_state("rise", .5, {"root_burst", -2, .6});
  }
  void husks() {
    int n = hurt ? 9 : 6;
    // A fan from .25 to 1.15 radians off the vertical, to the side he faces; six husks lie .18
    // apart.
    for (int i = 0; i < n; i++)
      fire(at(-10, -.4 * size.y), polar(-PI / 2 + direction * (.25 + .9 * i / (n - 1)), rnd.real(260, 340)), CHAFF);
  }
  // More than .6 into the ground he turns hits away, before he becomes untouchable.
  bool _blocks(const Impact &hit) override { return (in("digging") && _sink > .6) || Boss::_blocks(hit); }
  Vec2 _tell_at() override { // it goes down with his head
    Vec2 head = Boss::_tell_at();
    return in("heave") ? Vec2{0, FEET - 12} : round(Vec2{head.x, min(head.y + DEEP * _sink, FEET - 12)});
  }
  // True means that the event was his, even if it changes nothing because he rests, lies buried or
  // is dying. It may find him under the ground, so he is made touchable before he is caught.
  bool happened(State what, Vec2, double, double) override {
    if (what != "grain"_s) return false;
    if (_cool > 0 || in("buried") || _dying || hp <= 0) return true;
    untouchable(false);
    contact_damage = 0;
    play({.snd = {{"growl", 0, .5}}, .kick = .15}, pos);
    return caught("buried", 3.4);
  }

  void _draw_body(Pen &p) override {
    if (in("heave")) floor_mark(*this, pos + Vec2{0, FEET}, 56, _tell_k(), HUSK);
    // Deep down there is nothing of him to draw, so the hump stands for him and the rest is
    // skipped.
    if (_untouchable || _sink > .9) { // a hump of earth runs along
      for (int i = -3; i <= 3; i++) {
        double up = 21 - 2.2 * i * i + 3 * std::sin(9 * _t + i);
        if (up > 0)
          p.dome({13. * i, FEET}, 15, up + 2, INK)
            .dome({13. * i, FEET}, 14, up, i % 2 ? CLOD : darken(CLOD, .15))
            .dome({13. * i - 3, FEET - .5 * up}, 5, .3 * up, lighten(CLOD, .2));
      }
      return;
    }
    double low = DEEP * _sink;
    bool stuck = in("buried");
    // Cuts off all below the floor, so the lowered body seems to go into it. The clip is lifted
    // again before the heaps are drawn.
    p.clip({-160, -160, 320, 160 + FEET});
    auto leg = [&](int i, bool far) {
      double step = std::sin(6 * _walk + 2.1 * i + (far ? PI : 0)), kick = stuck ? 8 * std::sin(22 * _t + i) : 0;
      // The foot leaves out low: it stays on the floor while hip and knee go down.
      Vec2 hip{-26. + 24 * i, 8 + low}, knee = hip + Vec2{(i - .8) * 13, -20 + kick},
                                        foot{hip.x + (i - .8) * 26 + 8 * step, FEET - 1 - max(step, 0) * 4 + kick};
      Color c = far ? darken(SHELL, .2) : BROWN;
      sinew(p, {hip, knee}, 9, 6, c), sinew(p, {knee, foot}, 6, 3, c);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    // From back to front: thin wings, shell, then the raised case over both.
    if (_lift > .05)
      for (int i : {0, 1}) { // wings under the cases, then the cases
        double a = .5 * _lift * (1.2 + .5 * i) + .06 * std::sin(40 * _t);
        Pen q = p.turned({18, -18 + low}, a);
        q.poly({{18, -18 + low}, {-66, -34 + low}, {-74, -16 + low}, {-50, -8 + low}}, fade(SHEEN, .55))
          .path({{18, -18 + low}, {-66, -34 + low}, {-74, -16 + low}}, LIGHT, 2);
      }
    p.blit("old_snout", {_lift > .05}, paint_shell, {-6, -3 + low});
    if (_lift > .05) {
      Pen q = p.turned({20, -18 + low}, .9 * _lift);
      q.poly({{22, -22 + low}, {-10, -34 + low}, {-52, -24 + low}, {-56, -12 + low}, {-16, -12 + low}}, INK)
        .poly({{18, -21 + low}, {-10, -31 + low}, {-50, -22 + low}, {-52, -15 + low}, {-16, -15 + low}}, BROWN)
        .path({{8, -23 + low}, {-14, -28 + low}, {-44, -22 + low}}, SHEEN, 2);
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    double champ = 1.5 + 1.5 * std::sin(12 * _t);
    p.blit("snout_head", {int(champ)}, paint_head, {54 + 2 * _dip, -6 + low + 10 * _dip}, .35 * _dip);
    for (int i : {0, 1}) {
      Vec2 root = Vec2{72, -4 + low + 14 * _dip},
           elbow = root + Vec2{4. + 5 * i, -22. + 3 * i + 2 * std::sin(3 * _t + i)}, tip = elbow + Vec2{18, 8. + 4 * i};
      p.path({root, elbow, tip}, INK, 5).path({root, elbow, tip}, LIGHT, 2).disc(tip, 4.5, INK).disc(tip, 3, HUSK);
    }
    p.clip({});
    if (stuck || in("digging", "rise"))
      for (int i = -4; i <= 4; i++) {
        // Highest in the middle and a fifth of that at the ends; while he digs it grows with
        // _sink.
        double high = (stuck ? 34 : 24 * _sink) * (1 - i * i / 20.) + (i & 1) * 2;
        Color c = stuck ? HUSK : CLOD;
        if (high > 3)
          p.dome({14. * i, FEET}, 17, high + 2, darken(c, .5))
            .dome({14. * i, FEET}, 16, high, i % 2 ? c : darken(c, .12))
            .dome({14. * i - 4, FEET - .6 * high}, 5, .25 * high, lighten(c, .3));
      }
    if (stuck) draw_daze(p, {44, -42});
  }
};
const Rows<BossRow> here{boss<OldSnout>(SHEET)};
} // namespace
