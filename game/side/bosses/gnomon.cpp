// The Gnomon: a sundial that walks. It stamps, burns a line across the floor through its lens, and tolls the hours:
// then stones fall one after another. Its shadow is real.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/room/level.hpp"

namespace {
// Runs a walking boss through a round of walk, warning, strike and rest. fight() acts on _state
// each frame: "walk" ends in next_attack(), which may pick a stamp, a beam or falling stones, and
// each of these leads through "rest" back to stroll(). The beam's ends are fixed when it is
// chosen, and harm and drawing both read spot(). The boss throws a shadow that counts: shades()
// works it out and _draw_body() paints it, both from _sun, and Shadow is the one that stays after
// its death.
constexpr Color STONE = "#5c5870", BRONZE = "#a8844a", LIGHT = "#fff0c0", LENS = "#ffd070";
constexpr Color SHADE{.03, .03, .09, .7};
// FEET is half of the sheet's height of 120, from the centre to the floor; BLADE is how far the
// blade stands above that box. Change them along with the size.
constexpr double FEET = 60, BLADE = 30;
const ShotSpec SHOCK{.lifetime = 1.6, .color = LIGHT, .radius = 7};

const Sheet SHEET{.key = "gnomon",
  .boss_name = "The Gnomon",
  .max_hp = 130,
  .size = {70, 120},
  .color = STONE,
  .burst_color = LIGHT,
  .death_line =
    "The Gnomon stops mid-stride with its blade pointing at nothing, stands a moment, and falls. Its shadow "
    "lies still across the dial floor.",
  .death_sound = "thornmaw_death",
  .machine = "glare",
  .start = {"wake", 1.8},
  .head = {16, 51},
  .tells = {{"lift", .7}, {"gather", 1.1}, {"toll", .7}},
  .blast = {10, {20, 70}, {10, 24}, lighten(STONE, .3), LIGHT},
  .probe = {.up = 2400}};

// It looks to the left.
Canvas paint_dial(const int *k) { // how its lens burns, 0 to 2
  Ramp stone = material_ramp(STONE), bronze = material_ramp(BRONZE);
  Canvas c(132, 156, {62, 92});
  // Each piece is shaded and outlined on a canvas of its own and then laid over the ones before
  // it, so the order of the calls decides what covers what.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(132, 156, {62, 92}), part(132, 156);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .4, .seed = seed});
    c.put(part.outline(INK), -62, -92);
  };
  solid({{4, -86}, {12, -84}, {52, 6}, {8, 10}}, bronze, 1); // the blade
  c.line({6, -84}, {10, 6}, bronze[5], 2);
  for (int i = 1; i < 6; i++)
    c.line({8., -70. + 13 * i}, {14. + 5.4 * i, -68. + 13 * i}, bronze[1])
      .line({8., -69. + 13 * i}, {14. + 5.4 * i, -67. + 13 * i}, bronze[4]);
  solid({{-30, -28}, {30, -28}, {34, 34}, {24, 42}, {-24, 42}, {-34, 34}}, stone, 3); // the dial
  solid({{-34, -33}, {34, -33}, {31, -24}, {-31, -24}}, stone, 4);
  Canvas face(132, 156, {62, 92}), disc(132, 156);
  face.oval({0, 8}, {26, 26}, INK);
  plate(disc, face, bronze, {.grain = .3, .seed = 5});
  c.put(disc.outline(INK), -62, -92).disc(0, 8, 21, stone[1]).disc(0, 8, 20, [&](double dx, double dy, int x, int y) {
    return pick(stone, .55 - .3 * dx - .3 * dy, x, y);
  });
  for (int i = 0; i < 12; i++) {
    Vec2 way = polar(i * TAU / 12);
    c.line(
      Vec2{0, 8} + way * (i % 3 ? 16. : 13), Vec2{0, 8} + way * 19, i % 3 ? Color(bronze[4]) : LENS, i % 3 ? 1 : 2);
  }
  c.disc(0, 8, 3, bronze[3]).disc(0, 7, 1.5, bronze[5]);
  solid({{-30, -60}, {8, -62}, {10, -34}, {-26, -34}}, stone, 6); // its head
  solid({{-33, -65}, {10, -67}, {12, -58}, {-33, -56}}, stone, 7);
  // Noise fed with the index gives the same scratches at each painting. They start only on painted
  // pixels and more than 28 from the dial's centre, which keeps its face clear.
  for (int i = 0; i < 14; i++) // worn
    if (int x = int(60 * PIX::noise(i, 1, 3)) - 30, y = int(96 * PIX::noise(i, 2, 3)) - 60;
        c.filled(x, y) && std::hypot(x, y - 8) > 28)
      c.line({x * 1., y * 1.}, {x + 3., y + 4.}, stone[1]);
  Color glass = k[0] ? k[0] > 1 ? Color("#fffbe8") : LENS : darken(LENS, .5);
  c.disc(-17, -46, 12, bronze[1]).disc(-17, -46, 11, bronze[3]).disc(-17, -46, 9, INK).disc(-17, -46, 8, glass);
  for (int i = 0; i < 8; i++) c.dot(Vec2{-17, -46} + polar(i * TAU / 8, 10), bronze[5]);
  return c.rect(-21, -50, 3, 2, Color{}).outline(INK);
}
Canvas paint_foot(const int *k) { // whether it is the far one
  Canvas c(50, 26, {25, 12}), mask(50, 26, {25, 12});
  mask.poly({{-18, -6}, {12, -7}, {16, 8}, {-21, 8}}, INK);
  plate(c, mask, material_ramp(k[0] ? darken(STONE, .35) : STONE), {.grain = .4, .seed = 2});
  return c.rect(-18, 4, 32, 2, k[0] ? darken(BRONZE, .35) : BRONZE).outline(INK);
}

struct Shadow : Node { // it stays when there is nobody left to throw it
  void enter() override { z = 2; }
  // It is put where the boss's centre was, 60 above the floor, so it has to look for the ground
  // below before it is drawn.
  void settle() override { pos.y = floor_y(pos - Vec2{0, 20}, 400, pos.y); }
  void draw(Draw &d) override { // over the ground's edge
    Pen(d, *this).poly({{-70, 1}, {-56, -3}, {34, -3}, {40, -7}, {150, 2}, {40, 9}, {34, 6}, {-56, 6}}, SHADE);
  }
};

struct Gnomon : Boss {
  double _goal = 0, _steps = 0, _lens = .2, _from = 0, _to = 0;
  // This stands when settle() finds no glare machine. y grows downwards, so the sun is high and a
  // little to the right.
  Vec2 _sun = unit({.34, -.94}); // where it stands

  void settle() override {
    if (!machines_of("glare", pos).empty()) _sun = sunward();
  }
  Vec2 lens() const { return at(16, -51); }
  // Goes from _from to _to as the time left falls from 1.3 to 0, so 1.3 must stay the length of
  // "beam". Between 300 and 900, with .65 s left, it is at 600.
  Vec2 spot() const { return {mix(_from, _to, clamp(1 - _state_time / 1.3, 0, 1)), arena.floor - 4}; }
  void fight() override {
    announce();
    ease(_lens, in("gather", "beam") ? 1 : .2, 2.5);
    if (!in("walk")) stop();
    switch (_state) {
    case "wake"_s:
      if (up()) stroll(2);
      break;
    case "walk"_s: {
      double far = _goal - pos.x;
      // Within 6 of the goal it stands, or it would overshoot and turn to and fro. Out of sight it
      // hurries.
      velocity.x = abs(far) > 6 ? sign(far) * (in_sight() ? 60 : 170) * rage : 0;
      if (abs(far) > 6) direction = int(sign(far));
      _steps += abs(velocity.x) * dt * .09;
      if (up() || abs(far) <= 6) next_attack();
      break;
    }
    case "lift"_s:
      if (up()) stamp(), _set_state("rest", .9);
      break;
    case "gather"_s: then("beam", 1.3, {"shot_seam", -2, .5}); break;
    case "beam"_s:
      harm_along(lens(), spot(), 14);
      if (chance(30)) explosion(spot(), rnd.real(10, 18), LIGHT);
      then("rest", .8);
      break;
    case "toll"_s:
      if (up()) toll(), _set_state("rest", 1);
      break;
    case "rest"_s:
      if (up()) stroll(2.4);
      break;
    default: lost();
    }
  }
  void stroll(double secs) {
    // In sight it makes for a place between the foe and halfway to the middle: a foe at 200, the
    // middle at 600 and a draw of .25 give 300. Out of sight it goes straight for the foe, and
    // without one for the middle. The 60 keeps it off the walls.
    _goal = arena.in(mix(foe ? foe.pos.x : arena.middle(), arena.middle(), in_sight() ? rnd.real(0, .5) : 0), 60);
    _set_state("walk", secs);
  }
  void next_attack() {
    if (foe && !in_sight()) return stroll(2);
    bool close = foe && abs(dx) < 160;
    // A weight of 0 takes an attack out: the stamp needs a foe within 160, the hours a boss that
    // is hurt. Unhurt and far off, the beam has 1.5 parts of 2.5.
    switch (State(any({{"noon", 1.5}, {"stamp", 2. * close}, {"hours", double(hurt)}, {"walk", 1}}))) {
    case "stamp"_s: return _set_state("lift", .7, {"door", -6, .5});
    case "noon"_s: {
      direction = dx < 0 ? -1 : 1;
      _from = pos.x + 50 * direction,
      _to = direction > 0 ? arena.right - 8 : arena.left + 8; // also whom the wall is behind
      return _set_state("gather", 1.1, {"charge_up", -2, .5});
    }
    case "hours"_s: return _set_state("toll", .7, {"thunder", -6, .8});
    default: stroll(2);
    }
  }
  void stamp() {
    play({.snd = {{"impact", 0, .35}, {"thunder", -10, 2}}, .dust = {12, 130, 0, STONE}, .punch = {0, 10}},
      pos + Vec2{0, FEET});
    waves(pos + Vec2{0, FEET - 8}, 40, 300, SHOCK);
  }
  void toll() { // across the room, from a side that one can't foresee
    bool back = rnd.chance(.5);
    // Ten even lanes, with hang growing by .2 from .4 to 2.2. Between walls at 0 and 1000 the
    // first stone falls at 86 and the last at 914; back turns the order round.
    for (int i = 0; i < 10; i++)
      let_fall(mix(arena.left + 40, arena.right - 40, (back ? 9.5 - i : i + .5) / 10),
        {.lifetime = 5, .color = lighten(STONE, .3), .radius = 9, .look = "stone", .fall = 1400, .hang = .4 + .2 * i});
    play({.snd = {{"gong", -4, .5}}}, pos);
  }

  double _hit_mult(const Impact &hit) override {
    // The factor from Boss is doubled and not replaced, so its own rules still count. The lens
    // pays only during "gather", before the beam.
    double k = Boss::_hit_mult(hit);
    if (!in("gather") || !meets(hit, lens(), 26)) return k;
    PFX::sparkle(*parent(), hit.at, LENS, 6, 6);
    return 2 * k;
  }
  // On the way to the sun its body, or its blade, is in between.
  bool shades(Vec2 at) const override {
    double top = pos.y - FEET - BLADE, low = pos.y + FEET;
    // A point above the blade has nothing of the boss between it and the sky, and with a sun level
    // or below the divisions further down would fail or point the wrong way.
    if (_dying || at.y < top || _sun.y >= 0) return false;
    // a is where the line to the sun comes into the boss's height, or the point itself if it is
    // there already; b is where it leaves at the blade's tip. With the boss at 500, 540 and the
    // first _sun, a point on the floor at 450 gives 450 and 504, which meets the body's 465 to
    // 535: shaded. At 400 it gives 400 and 454: lit.
    double a = at.x + _sun.x * max((low - at.y) / _sun.y, 0), b = at.x + _sun.x * (top - at.y) / _sun.y;
    return max(a, b) >= pos.x - size.x / 2 && min(a, b) <= pos.x + size.x / 2;
  }

  void _death_blast() override {
    Boss::_death_blast();
    lasting<Shadow>(*parent(), pos);
  }
  void _draw_body(Pen &p) override {
    Pen room = p.room();
    // The shadow falls away from the sun, as long as the height of 150 times the slant: about 54
    // to the left for the first _sun. Holding _sun.y at -.2 or below keeps a low sun from
    // stretching it without end.
    double reach = -sign(_sun.x) * (2 * FEET + BLADE) * abs(_sun.x / min(_sun.y, -.2)), floor = pos.y + FEET,
           top = floor - 2 * FEET - BLADE, near = 35 * sign(reach);
    if (on_floor) // the shade that it throws, and its shadow on the ground
      room
        .poly({{pos.x, top}, {pos.x + near, top + BLADE}, {pos.x + near + reach, floor}, {pos.x - near, floor}},
          {.03, .03, .09, .5})
        .rect({min(pos.x - near, pos.x + near + reach), floor - 7, abs(2 * near + reach), 5}, SHADE);
    for (const Mark &m : marks) // a light over each place where a stone will fall
      if (double up = mix(12, 56, m.warns()); m.t < m.wait)
        room.rect({m.at.x - 1, m.at.y - up, 3, up}, fade(LIGHT, .8));
    bool walks = in("walk") && abs(velocity.x) > 5;
    double sway = walks ? 2 * std::sin(2 * _steps) : 0, raise = in("lift") ? 16 * _tell_k() : 0;
    auto leg = [&](bool far) {
      // The far leg is half a turn off the near one. walks counts as 0 or 1, so both feet are down
      // when it stands; raise lifts the near one alone, for the stamp.
      double a = _steps + (far ? PI : 0), step = walks * 9 * std::sin(a),
             up = walks * max(std::cos(a), 0) * 8 + (far ? 0 : raise);
      Vec2 hip{far ? -14. : 14, 26 + sway}, foot{hip.x + step, FEET - 7 - up},
        knee = mix(hip, foot, .5) + Vec2{5 + up * .5, 0};
      Color c = darken(STONE, far ? .35 : .05);
      p.limb({hip, knee}, 18, 15, INK)
        .limb({knee, foot}, 15, 13, INK)
        .limb({hip, knee}, 15, 12, c)
        .limb({knee, foot}, 12, 10, c);
      p.disc(knee, 8, INK)
        .disc(knee, 6.5, far ? darken(BRONZE, .35) : BRONZE)
        .blit("gnomon_foot", {far}, paint_foot, foot);
    };
    leg(true), leg(false);
    // The lens at rest, .2, gives picture 0; from a third on it is 1, and from two thirds on 2.
    p.blit("gnomon", {int(clamp(3 * _lens, 0, 2))}, paint_dial, {0, -12 + sway - raise * .2},
      in("lift") ? -.03 * _tell_k() : 0);
    p.halo({17, -58 + sway}, 14 + 34 * _lens, fade(LENS, .15 + .45 * _lens));
    if (in("gather") && !_dying) // light runs together in it
      for (int i = 0; i < 6; i++) {
        // Each line closes in from 70 away as k goes from 0 to 1. They are a sixth apart, so they
        // arrive by turns.
        double k = mod(1.4 * _t + i / 6., 1);
        p.line(Vec2{17, -58} + polar(i * TAU / 6 + _t, 70 * (1 - k)),
          Vec2{17, -58} + polar(i * TAU / 6 + _t, 70 * (1 - k) + 12), fade(LIGHT, k), 2);
      }
    if (in("beam") && !_dying) {
      // The glass is painted at -46 - 12 = -58, and lens() is at -51, so the drawn beam starts 7
      // higher than the one that harms.
      Vec2 from = lens() + Vec2{0, -7};
      room.line(from, spot(), fade(LENS, .35), 14)
        .line(from, spot(), fade(LIGHT, .85), 7)
        .line(from, spot(), Color{}, 3)
        .halo(spot(), 34, fade(LIGHT, .6));
    }
  }
};
const Rows<BossRow> here{boss<Gnomon>(SHEET)};
const Rows<AfterBoss> shadow{{"still shadow", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                                if (m.id == SHEET.key) lasting<Shadow>(l, m.at);
                              }}};
} // namespace
