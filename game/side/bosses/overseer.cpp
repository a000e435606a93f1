// The Overseer: a quarantine machine with one eye and one curved plate, which circles it and turns shots aside. It
// fires bursts and rings, dives at the explorer, and calls flyers as it weakens.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
// A hovering boss that moves in a round: it drifts above him while shoot() fires bursts, then
// either throws a ring and drifts on, or aims, dives and rises back to its height. fight() also
// turns the plate, a hit part of its own whose handler throws shots back, and calls flyers twice
// as its health falls. The picture of the plate and its hit shapes are built from the same radii,
// arc and _spin, and have to stay that way for what is seen to be what shields.
constexpr Color STEEL = "#8a93a8", RED = "#ff4a4a", ALARM = "#ffd166", JET = "#7fd0ff";
// IN and OUT are the radii of the plate and ARC its width in radians. SPIN in radians a second
// makes a full turn in about 5.5 s while rage is 1, and CLIMB is how far it rises in wake.
constexpr double IN = 46, OUT = 61, ARC = 1, SPIN = 1.15, CLIMB = 150;
const ShotSpec BOLT{.lifetime = 2.2, .color = "#ff5a5a", .radius = 5},
  RING{.lifetime = 2.6, .color = "#ff5a5a", .radius = 6};

const Sheet SHEET{.key = "overseer",
  .boss_name = "The Overseer",
  .max_hp = 60,
  .size = {66, 54},
  .color = STEEL,
  .burst_color = "#ff7a5a",
  .death_line = "Quarantine enforcement offline. Releasing all locks. Have a safe shift.",
  .death_speech = true,
  .flies = true,
  .start = {"wake", 1.4},
  .tells = {{"ring", .7}, {"aim", .6}},
  .blast = {10, {}, 16, JET, UNSET, {120, 80}},
  .wilt = {.55, .55, .6}};

Canvas paint_shell(const int *) {
  Ramp steel = material_ramp(STEEL);
  Canvas c(84, 72, {42, 36}), hull(84, 72, {42, 36}), top(84, 72, {42, 36});
  hull.poly({{-35, 0}, {-23, -28}, {23, -28}, {35, 0}, {23, 28}, {-23, 28}}, INK);
  plate(c, hull, material_ramp(darken(STEEL, .16)), {.grain = .22, .seed = 3});
  for (int i = 0; i < 6; i++) { // ribs, from the corners to the eye
    Vec2 way = polar(i * PI / 3) * Vec2{1, .95};
    c.line(way * 32, way * 20, steel[1], 3).line(way * 32 + Vec2{1, 1}, way * 20 + Vec2{1, 1}, steel[4]);
  }
  top.poly({{-21, -29}, {21, -29}, {16, -22}, {-16, -22}}, INK);
  plate(c, top, steel, {.grain = .2, .seed = 5});
  for (int x = -14; x <= 14; x++)
    for (int y = 21; y < 26; y++) c.set_px(x, y, mod(x + y, 6) < 3 ? Color("#e0a020") : Color("#2a2228"));
  for (auto [x, y] : {std::array{-27, -7}, {27, -7}, {-27, 7}, {27, 7}, {-13, -24}, {13, -24}})
    c.rect(x - 1, y - 1, 3, 3, steel[1]).set_px(x - 1, y - 1, steel[5]);
  fill_ball(c, {0, 0}, {20, 20}, lit(steel), .05, .25);
  c.disc(0, 0, 17, "#0c0d14").disc(0, 0, 15, "#1a1d26");
  for (int i = 0; i < 16; i++) c.dot(polar(i * TAU / 16) * 16, "#3a4052");
  return c.outline(INK);
}
Canvas paint_vane(const int *k) { // how high its outer corner is, -3 to 3. It looks to the left
  Ramp steel = material_ramp(darken(STEEL, .2));
  Canvas c(28, 52, {14, 26}), mask(28, 52, {14, 26});
  mask.poly({{10, -11}, {-8, -20 + k[0]}, {-11, 13}, {-5, 19}, {10, 9}}, INK);
  plate(c, mask, steel, {.grain = .2, .seed = 2});
  c.line({8, -7}, {-6, -12 + k[0]}, steel[1]).line({8, 1}, {-7, 1 + k[0] / 2}, steel[1]);
  c.rect(-9, 9, 3, 4, RED).set_px(-9, 9, Color("#ffc8c0"));
  return c.outline(INK);
}
Canvas paint_eye(const int *k) { // whether it glows
  Color base = k[0] ? ALARM : RED;
  Ramp iris = hue_ramp(base, 6);
  Canvas c(27, 27, {13, 13});
  fill_ball(c, {0, 0}, {11, 11}, iris, .12);
  for (int i = 0; i < 14; i++) c.line(polar(i * TAU / 14) * 5, polar(i * TAU / 14) * 9, iris[i % 2 ? 2 : 4]);
  c.disc(0, 0, 5, iris[5]).rect(-1, -7, 3, 15, "#2a0608").rect(0, -8, 1, 17, "#2a0608").disc(-5, -5, 2, Color{});
  return c;
}
Canvas paint_plate(const int *) { // to the right of its middle
  Ramp steel = material_ramp(darken(STEEL, .05));
  Canvas c(132, 132, {66, 66}), mask(132, 132, {66, 66});
  std::vector<Vec2> arc;
  // Out along the outer edge and back along the inner one, so that the points form one ring.
  for (int i = 0; i <= 12; i++) arc.push_back(polar(ARC * (i / 12. - .5)) * OUT);
  for (int i = 12; i >= 0; i--) arc.push_back(polar(ARC * (i / 12. - .5)) * IN);
  mask.poly(arc, INK);
  plate(c, mask, steel, {.grain = .25, .seed = 7});
  // A stripe is 1/14 rad long, about 4 px at radius 54, and steps of .008 rad leave no gaps in it.
  // For negative angles the remainder is -1, which counts as true as well.
  for (double a = -.42; a <= .42; a += .008)
    if (int(std::floor(a * 14)) % 2)
      c.dot(polar(a, 54), "#ff6a4a").dot(polar(a, 53), "#ff6a4a").dot(polar(a, 55), "#b83a2a");
  for (double a : {-.44, .44}) c.disc(int(polar(a, 54).x), int(polar(a, 54).y), 1.5, steel[5]);
  return c.outline(INK);
}

struct Overseer : Boss {
  double _line = 0, _burst = 1, _spin = 0, _sunk = 0; // where it hovers; until the next burst; the plate's angle
  // The bolts still owed. Only shoot() spends them, and it runs only in drift, so a burst cut
  // short by an attack goes on in the next drift.
  Repeat _bolts;
  Vec2 _eye, _goal;
  HitPart *_plate = nullptr;

  bool begin() override {
    // Measured from where it was placed, so that place has to lie 150 px below the height at which
    // it fights.
    _line = pos.y - CLIMB;
    _plate = &part(1, [this](const Impact &hit) {
      play(
        {.snd = {{"plink"}}, .sparks = {6, 140, 60, "#ffe0a0", {}, aim(pos, hit.at)}, .boom = {6, "#ffffff"}}, hit.at);
      // Not every hit brings a ricochet, and calling an empty one would fail.
      if (hit.ricochet) hit.ricochet();
      return false;
    });
    _plate->touch = 0;
    _plate->shapes.clear();
    // A curved piece is not convex, so it is made of three four-cornered ones of 1/3 rad. Their
    // straight outer edges miss the arc by less than 1 px.
    for (int i = 0; i < 3; i++) {
      double a = ARC * (i / 3. - .5), b = a + ARC / 3;
      _plate->shapes.push_back(Shape::poly({polar(a, IN), polar(a, OUT), polar(b, OUT), polar(b, IN)}));
    }
    _plate->reshape();
    return true;
  }

  void fight() override {
    announce();
    // Kept below TAU, so the angle doesn't grow through a long fight. It goes faster with rage, as
    // the bursts do.
    _spin = mod(_spin + SPIN * rage * dt, TAU);
    _plate->turn = _spin;
    // The eye moves toward a point 8 px out on his side. min() holds the share at 1, so a long
    // frame can't throw it past that.
    _eye = mix(_eye, foe ? aim(pos, foe.pos) * 8 : Vec2{}, min(6 * dt, 1));
    // The names keep the two calls apart. A blow that takes it from above .66 to below .33 sets
    // off both in one frame, four flyers.
    if (left < .66 && once("flyers")) call();
    if (left < .33 && once("more flyers")) call();
    switch (_state) {
    case "wake"_s:
      velocity = {0, (_line - pos.y) * 2};
      then("drift", 3);
      break;
    case "drift"_s: {
      // It aims at a point that sways 140 px to either side of him, so standing still doesn't keep
      // it straight overhead.
      double x = foe ? foe.pos.x + 140 * std::sin(.9 * _t) : pos.x;
      velocity = {clamp((x - pos.x) * 1.6, -220, 220) * rage, (_line + 14 * std::sin(2 * _t) - pos.y) * 3};
      shoot();
      if (up())
        rnd.chance(.5) ? _set_state("ring", .7, {"charge_up", -6, .8})
                       : _set_state("aim", .6, {"charge_ready", -8, .6});
      break;
    }
    case "ring"_s:
      velocity = toward(velocity, {}, 600 * dt);
      // 12 shots are 30 degrees apart and 16 are 22.5. The start is drawn by chance, so the gaps
      // are elsewhere each time.
      if (then("drift", 2.2, {"enemy_blaster", 0, .7})) fire_ring(left > .4 ? 12 : 16, 230, RING, rnd.real(0, TAU));
      break;
    case "aim"_s:
      velocity = toward(velocity, {}, 900 * dt);
      // Set afresh in each frame of aim and left alone in dive, so it strikes where he was when it
      // started and he can step aside.
      _goal = foe ? foe.pos : pos + Vec2{0, 200};
      _goal.x = arena.in(_goal.x, size.x / 2 + 6); // beside a wall it would meet that before him
      then("dive", 1, {"dash", -6, .6});
      break;
    case "dive"_s: {
      velocity = aim(pos, _goal) * (520 * rage);
      bool struck = on_floor || on_wall || on_ceiling;
      // Being within 20 px is enough: a frame at 520 px/s is nearly 9 px long, and it might
      // otherwise swing to and fro about the goal.
      if (!struck && !up() && distance(pos, _goal) >= 20) break;
      if (struck) play({.snd = {{"impact", 0, .6}}, .kick = .1}, pos);
      _set_state("rise", 1.2, {"ignite", -8, .9});
      break;
    }
    case "rise"_s:
      velocity = {0, (_line - pos.y) * 2.5};
      // The pull weakens as it comes near its line, so 8 px counts as there; the 1.2 s end the
      // rise if something holds it.
      if (up() || abs(pos.y - _line) < 8) _set_state("drift", 2);
      break;
    default: lost();
    }
    _plate->put(pos);
  }
  void shoot() {
    // due() stands first, so the count goes on without a foe; that burst is then lost.
    if (due(_burst, dt * rage, 1.15) && foe) _bolts = {left > .4 ? 3 : 4};
    // Each bolt is aimed anew, .16 s after the last, so a burst follows him as he runs. It leaves
    // 24 px out, on the side to which the eye looks.
    if (foe && _bolts.due(dt, .16)) fire(pos + _eye * 3, aim(pos, foe.pos) * 390, BOLT);
  }
  void call() {
    play({.snd = {{"teleport_in", -4, .7}}}, pos);
    for (int side : {-1, 1}) summon("flyer", pos + Vec2{70 * side, -10});
  }
  // In drift the warning follows the countdown to the next burst, not the time of the state, which
  // says nothing about shots.
  double _tell_k() override { return in("drift") && !_dying ? _tell_from(_burst, 2000) : Boss::_tell_k(); }

  // The plate is no longer drawn once it is dying, so its pieces fly from where it stood, 55 px
  // out at its last angle.
  void _death_started() override { PFX::debris(*parent(), pos + polar(_spin, 55), "#6a7080", 6, 220); }
  void _death_shudder(double k) override { // the wreck sinks, its eye rolls
    Boss::_death_shudder(k);
    // The wreck sinks only where it fits and stops once it has gone 90 px, so it doesn't go into
    // the floor.
    if (double by = .5 + k; _sunk < 90 && fits({0, by}, _death_origin)) _sunk += by, _death_origin.y += by;
    _eye = {rnd.real(-6, 6), rnd.real(-6, 6)};
  }

  void _draw_body(Pen &p) override {
    bool glows = in("aim", "ring");
    Pen q = p;
    // The eye, the goal and the plate's angle are directions in the room. The pen is copied and
    // set to 1 so that they are not mirrored with the way it faces.
    q.dir = q.faces = 1;
    if (in("aim")) { // its look rests where it will strike
      Vec2 to = _goal - pos;
      // The ring closes from 16 px to 8 as the warning runs from 0 to 1.
      q.line(_eye, to, fade(RED, .25 + .5 * _tell_k())).ring(to, 16 - 8 * _tell_k(), fade(RED, .8));
    }
    for (int i = 0; i < 3; i++) { // its jet
      double length = 20 + 5 * std::sin(40 * _t + i) - 5 * i, half = 7 - 2 * i;
      q.poly({{-half, 30}, {half, 30}, {0, 30 + length}},
        i == 0     ? fade("#3a7ac8", .8)
          : i == 1 ? JET
                   : Color("#eaffff"));
    }
    int flap = int(std::lround(3 * std::sin(6 * _t)));
    q.blit("overseer_vane", {flap}, paint_vane, {-40, 0});
    // The vane is painted for the left side; turning the faces makes the right one of it, and it
    // is set back before the shell is drawn.
    q.faces = -1;
    q.blit("overseer_vane", {flap}, paint_vane, {40, 0});
    q.faces = 1;
    q.blit("overseer", {}, paint_shell);
    if (glows) q.halo(_eye, 18 + 3 * (int(12 * _t) % 2), fade(ALARM, .6));
    q.blit("overseer_eye", {glows}, paint_eye, _eye);
    if (_plate && !_dying) q.blit("overseer_plate", {}, paint_plate, {}, _spin);
  }
};
const Rows<BossRow> here{boss<Overseer>(SHEET)};
} // namespace
