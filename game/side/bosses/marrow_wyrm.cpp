// The Marrow Wyrm bores through a giant's bone. Its mound follows him; it breaks out under him and throws splinters, or
// leaps from one wall to the other. Only what is above the ground can be struck.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/player/rides.hpp"

namespace {
// Runs a boss that lives below the floor line and comes up to attack. fight() steps through its
// states: wake leads to under, where the mound chases the player, and from there either tell,
// rise, reared and sink, or arc alone, lead back to under. What breaks out of the ground is
// anchored to _mound, while leap() gives the path of an arc. y grows downward, so under() lies
// below the floor for a positive number and above it for a negative one. The paint functions
// supply the pieces that _draw_body() stacks into one body, cut off at the floor.
constexpr Color HIDE = "#e8e4d8", DARK = "#a8a090", THROAT = "#5a1a2a", RIME = "#d8f4ff", TOOTH = "#fff8ec";
// DEEP is measured down from the floor, REARS, PEAK and LIES up from it. GAP parts the rings of
// the body; MARGIN and ENDS keep the mound and the ends of a leap off the walls.
constexpr double DEEP = 78, REARS = 190, PEAK = 290, GAP = 26, MARGIN = 66, ENDS = 120, WAKES = 260, LIES = 26,
                 FALLS = 420;
constexpr double ALL_IN = 1.16; // of its leap: by then its tail is in the ground, too
const ShotSpec CHIP{.lifetime = 2.2, .color = HIDE, .radius = 5, .look = "bone", .fall = 900},
  SPRAY{.lifetime = 2.4, .color = HIDE, .radius = 4, .look = "bone", .fall = 700},
  SPLINTER{.lifetime = 2.6, .color = HIDE, .radius = 4.5, .look = "bone", .fall = 720},
  FROST{.lifetime = 3, .color = RIME, .radius = 6, .fall = 600};

const Sheet SHEET{.key = "marrow_wyrm",
  .boss_name = "The Marrow Wyrm",
  .max_hp = 240,
  .size = {64, 64},
  .color = HIDE,
  .burst_color = RIME,
  .death_line = "The wyrm falls across the hollow it has eaten. By evening the rime has buried it in the bone.",
  .flies = true,
  .death_sound = "grub_death",
  .room = {24, 18},
  .start = {"wake", 1.8},
  .tells = {{"tell", .8}},
  .blast = {14, {20, 70}, {10, 24}, RIME, HIDE},
  .slides = false};

Canvas paint_ring(const int *k) { // half its size
  int r = k[0], w = 2 * r + 12;
  Ramp hide = hue_ramp(HIDE, 6);
  Clay c(w, w, {w / 2, w / 2});
  c.ball({0, 0}, {r + 2., r * .92}, darken(HIDE, .12), .8 * r);
  for (int i = 0; i < 3; i++) // wrinkles
    for (int a = 0; a < 40; a++) {
      // filled() keeps the wrinkles on the ball, or they would add to the shape that is outlined
      // last.
      Vec2 at = polar(.3 + a * .063, r * (.9 - .22 * i)) * Vec2{1, .9};
      if (c.filled(int(at.x), int(at.y))) c.dot(at, hide[size_t(i ? 1 : 0)]).dot(at - Vec2{0, 1}, hide[5]);
    }
  for (int s : {-1, 1}) // bristles of bone
    c.line({s * r * .6, -r * .8}, {s * (r * .6 + 5), -r * .8 - 6}, INK, 4)
      .line({s * r * .6, -r * .8}, {s * (r * .6 + 5), -r * .8 - 6}, DARK, 2);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how wide its mouth is, 0 to 4
  double r = 13 + 2.5 * k[0];
  Ramp hide = hue_ramp(HIDE, 6), gum = material_ramp(THROAT);
  Clay c(104, 104, {52, 52});
  for (int i = 0; i < 9; i++) { // a ruff of spurs
    double a = PI * (1.02 + .12 * i);
    Vec2 root = polar(a, 30), tip = polar(a + .1, 45 - 3 * (i % 2));
    c.line(root, tip, INK, 9).line(root, tip, hide[2], 6).line(root - Vec2{1, 1}, tip, hide[5], 2);
  }
  c.ball({0, 0}, {37, 35}, darken(HIDE, .12), 26);
  for (int i = 0; i < 4; i++)
    for (int a = 0; a < 60; a++) {
      Vec2 at = polar(PI * 1.1 + a * .026, 33. - 6 * i) + Vec2{0, 4};
      c.dot(at, hide[1]).dot(at + Vec2{0, 1}, hide[5]);
    }
  c.disc(0, 7, r + 5, INK)
    .disc(0, 7, r + 4, gum[4])
    .disc(0, 7, r + 1, gum[2])
    .disc(0, 8, r - 2, gum[0])
    .disc(1, 10, r - 7, "#16060c");
  // The inner row is turned by half a step. With r = 13 the outer teeth reach from 15 in to 7 and
  // the inner ones from 9 in to 3, measured from the mouth's centre.
  for (int ring : {0, 1})
    for (int i = 0, n = ring ? 9 : 14; i < n; i++) {
      double a = TAU * (i + .5 * ring) / n, out = r + 2 - 6 * ring;
      Vec2 root = Vec2{0, 7} + polar(a, out), side = polar(a + PI / 2, 2.4);
      c.poly({root + side, root - side, Vec2{0, 7} + polar(a, out - 8 + ring * 2)},
        ring ? darken(TOOTH, .25) : Color(TOOTH));
    }
  for (int s : {-1, 1}) // blind, but for these
    for (int i : {0, 1}) c.disc(s * (20 + 5 * i), -16 + 7 * i, 3, INK).disc(s * (20 + 5 * i), -16 + 7 * i, 1.8, RIME);
  for (int i = 0; i < 16; i++) // rime where the light falls
    if (int x = -30 + int(34 * PIX::noise(i, 1, 3)), y = -28 + int(14 * PIX::noise(i, 2, 3)); c.filled(x, y))
      c.rect(x, y, 2, 1, RIME);
  return c.outline(INK);
}
Canvas paint_mound(const int *k) { // how it heaves, 0 to 3
  double h = 12 + 5 * k[0];
  Ramp bone = hue_ramp(darken(HIDE, .15), 6);
  Clay c(132, 48, {66, 40});
  c.slab({{-56, 6}, {-40, -.25 * h}, {-26, -.5 * h}, {-10, -h}, {8, -.92 * h}, {24, -.6 * h}, {38, -.3 * h}, {56, 6}},
    darken(HIDE, .25), 14);
  for (int i = 0; i < 5 + k[0]; i++) {
    double x = -34 + 14 * i;
    c.line({x, -.4 * h}, {x + 4 - i % 3 * 5, 2}, INK, 2).line({x + 2, -.4 * h}, {x + 6 - i % 3 * 5, 1}, bone[5]);
  }
  // Clears the rows from 1 down, which gives the slab a flat base although its ends reach down to
  // 6.
  return c.rect(-66, 1, 132, 20, Rgba{});
}

struct MarrowWyrm : Boss {
  // The head's recent path, which the rings follow in a leap. It is emptied before a breach and a
  // leap, or the body would string back to the place it left.
  Trail _trail;
  // _next and _rime count down the seconds to the next volley and the next fall of ice. _k is the
  // progress from _from to _to, and _drops is how far a dead body's rings have fallen.
  double _mound = 0, _next = 0, _rime = 0, _from = 0, _to = 0, _k = 0, _puff = 0, _drops = 0;
  int _volleys = 0, _breaches = 0;

  double under(double deep) const { return arena.floor + deep; }
  // A parabola from DEEP below the floor back to DEEP below it. At k = .5 the lift is 290 + 78 =
  // 368, so the head is 290 above the floor. Past 1 the curve goes on down.
  Vec2 leap(double k) const { return {mix(_from, _to, k), under(DEEP) - (PEAK + DEEP) * 4 * k * (1 - k)}; }
  bool begin() override {
    mask = 0;
    _mound = pos.x, pos.y = under(DEEP);
    untouchable(true);
    return true;
  }
  void fight() override {
    _next -= dt, _rime -= dt;
    double top = under(-REARS);
    switch (_state) {
    case "wake"_s:
      if (!up() && !(foe && abs(dx) < WAKES)) break;
      announce();
      play({.snd = {{"thornmaw_death", -2, .6}}, .kick = .35}, pos);
      dive();
      break;
    case "under"_s:
      // The mound moves in this state and no other. Once tell begins it stays put, which leaves
      // the player the length of the warning to step off it.
      if (foe) ease(_mound, arena.in(foe.pos.x, MARGIN), hurt ? 260 : 200);
      pos = {_mound, under(DEEP)};
      rumble(false);
      if (up() && in_sight()) next_attack();
      break;
    case "tell"_s:
      pos = {_mound, under(DEEP)};
      rumble(true);
      if (up()) breach();
      break;
    case "rise"_s:
      pos = {_mound, toward(pos.y, top, 1400 * dt)};
      if (pos.y <= top + 1) _volleys = hurt ? 4 : 3, _next = .5, _set_state("reared", 3);
      break;
    case "reared"_s:
      pos = {_mound + 18 * std::sin(2.2 * _t), top + 8 * std::sin(3.1 * _t)};
      if (foe && _volleys > 0 && _next <= 0) splinters();
      // With him out of sight the remaining breaches are dropped and the state ends at once, so
      // sink leads to dive() and the mound can follow him again.
      if (!in_sight(-size.x / 2)) _breaches = 0, _state_time = 0; // after him
      then("sink", 1);
      break;
    case "sink"_s:
      pos.y = toward(pos.y, under(DEEP), 700 * dt);
      if (pos.y < under(DEEP) - 1) break;
      // With 2 breaches the first sink leaves 1 and warns again at the same mound; the second
      // leaves 0 and dives.
      if (--_breaches > 0)
        _set_state("tell", .55, {"hiss", -4, .5});
      else
        dive();
      break;
    case "arc"_s: {
      bool over = pos.y < arena.floor;
      _k += .62 * rage * dt;
      // The head stops at k = 1 while _k runs on to ALL_IN, and the trail below gets the unclamped
      // point, so the rings are pulled into the ground after it.
      pos = leap(min(_k, 1));
      if (pos.y < under(-40) && chance(hurt ? 5 : 3)) fire(pos, {rnd.real(-160, 160), rnd.real(-120, 40)}, SPRAY);
      if (over && pos.y >= arena.floor) play({.snd = {{"impact", 0, .5}}, .kick = .3}, pos);
      if (_k < ALL_IN) break;
      _mound = _to;
      dive();
      break;
    }
    default: lost();
    }
    if (hurt && foe && _rime <= 0 && in("reared", "arc")) frost();
    _trail.push(in("arc") ? leap(_k) : pos, 6, 90);
    untouchable(pos.y - 12 > arena.floor);
    spare(in("sink")); // it draws back, and strikes nobody by that
  }

  void dive() {
    _breaches = 0;
    _set_state("under", hurt ? 1.1 : 1.6);
  }
  void next_attack() {
    if (State(any({"arc", {"tell", 2}})) == "tell"_s) {
      _breaches = hurt ? 2 : 1;
      return _set_state("tell", .8, {"hiss", -4, .5});
    }
    bool right = foe.pos.x > arena.middle(); // over him, from the far side
    _from = right ? arena.left + ENDS : arena.right - ENDS, _to = right ? arena.right - ENDS : arena.left + ENDS;
    _k = 0, _trail = {}, direction = right ? 1 : -1;
    burst(_from);
    // At rage 1 the wait is 1 / .62, about 1.6 s, which is when _k reaches 1 and the head is down
    // at _to.
    marks.push_back({.at = {_to, arena.floor}, .wait = 1 / (.62 * rage), .half = 50, .kind = -1});
    _set_state("arc", 2, {"thornmaw_death", -6, .7});
  }
  void breach() {
    _trail = {};
    pos.y = under(40);
    burst(_mound);
    play({.snd = {{"explosion", -4, .5}}, .kick = .45}, pos);
    // 70 is also the size given to the mark drawn during tell, so change both together. A player
    // 90 or more above the floor is spared.
    if (foe && abs(foe.pos.x - _mound) < 70 && foe.pos.y > under(-90)) {
      harm(true, {_mound, under(20)}, 2);
      fling(*player(), {foe.pos.x < _mound ? -360. : 360., -520});
    }
    _set_state("rise", 1);
  }
  void burst(double x) {
    play({.debris = {14, 320, 0, DARK},
           .burst = {{.tex = "px3",
             .amount = 40,
             .lifetime = 1,
             .radius = 28,
             .spread = 40,
             .speed = {220, 460},
             .gravity = {0, 800},
             .colors = {HIDE, DARK, RIME, fade(RIME, 0)}}}},
      {x, under(-4)});
    for (int side : {-1, 1}) fire({x + 24 * side, under(-12)}, {180. * side, -440}, CHIP);
  }
  void rumble(bool telling) {
    if (!due(_puff, dt, telling ? .05 : .12)) return;
    Vec2 at{_mound + rnd.real(-36, 36), under(-2)};
    play({.dust = {telling ? 5 : 2, telling ? 190. : 55, 0, telling ? HIDE : RIME}}, at);
    if (telling) play({.snd = {{"ice_crack", -10, {.5, .7}}}, .kick = .06}, at);
  }
  void splinters() {
    _volleys--, _next = .7 / rage;
    Vec2 from = pos + Vec2{0, 18};
    // With him 200 to the right the middle splinter flies at 180 and the others at 40, 110, 250
    // and 320. The clamp caps the aim, not the spread, so the outermost can reach 380 + 140 = 520.
    for (int k = -2; k < 3; k++)
      fire(from, {clamp(.9 * (foe.pos.x - from.x), -380, 380) + 70 * k, -380. - 30 * abs(k)}, SPLINTER);
    play({.snd = {{"stone_break", -6, 1.3}}}, from);
  }
  void frost() {
    _rime = 1.1;
    rain(2, 140, FROST);
    play({.snd = {{"ice_crack", -8, 1.2}}}, pos);
  }

  double _tell_k() override {
    // The volleys have no state of their own, so their warning is made from _next: it stays 0
    // until .35 s before a volley, is .5 at .175 s and 1 as it flies.
    if (in("reared") && !_dying && hp > 0) return _volleys > 0 && _next > 0 ? clamp(1 - _next / .35, 0, 1) : 0;
    return Boss::_tell_k();
  }
  // In tell the head is still deep in the ground, so the warning is moved up to the mound;
  // otherwise it sits at the centre of the mouth.
  Vec2 _tell_at() override { return in("tell") ? Vec2{_mound, under(-20)} - pos : Vec2{0, 7}; }

  void _death_started() override { // it falls across its hollow, also from a leap
    // A head that dies below the floor is lifted out, and any state but arc becomes reared, so
    // that _draw_body() has a neck to show. A leap keeps its state because its rings hang on the
    // trail.
    if (pos.y > arena.floor) pos = {_mound, under(-LIES)};
    untouchable(false);
    if (!in("arc")) _state = "reared";
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    _drops += FALLS * dt;
    if (!in("arc")) ease(_death_origin.x, _mound + 110 * direction, 150);
    ease(_death_origin.y, under(-LIES), FALLS);
  }
  void _draw_body(Pen &p) override {
    Pen room = p.room();
    bool neck = in("reared", "rise", "sink"), telling = in("tell");
    if (in("under", "tell") && !_dying) {
      if (telling) floor_mark(*this, {_mound, arena.floor}, 70, _tell_k(), RIME);
      int heave = telling ? 2 + int(24 * _t) % 2 : int(6 * _t) % 2;
      room.blit("marrow_mound", {heave}, paint_mound, {_mound + (telling ? int(30 * _t) % 3 - 1 : 0), under(-12)});
    }
    // Nothing of the body shows while it is buried, except in arc, rise and sink, where the rest
    // can be above ground though the head is not.
    if (!_announced || (_untouchable && !in("arc", "rise", "sink"))) return;
    // The lower edge is the floor itself, which hides what is still in the ground.
    room.clip({arena.left - 60, arena.floor - 900, arena.right - arena.left + 120, 900});
    room.wash = p.wash; // ice, fire and a mirror show on it
    std::vector<Vec2> rings;
    if (neck && _dying) {
      // The dead neck is a curve from the head to the hole, bent towards a point at least 40
      // higher than the head, so it arches over instead of lying straight.
      Vec2 hole{_mound, under(24)}, top{mix(pos.x, _mound, .5), min(pos.y, under(-LIES)) - 40};
      for (double u = .15; u < 1; u += .15) rings.push_back(mix(mix(pos, top, u), mix(top, hole, u), u));
    } else if (neck)
      for (double y = pos.y + 30; y < under(24); y += GAP)
        rings.push_back(
          {_mound + mix(pos.x - _mound, 0, clamp((y - pos.y) / 150, 0, 1)) + 8 * std::sin(2.2 * _t + .02 * (y - pos.y)),
            y});
    else
      for (int i = 1; i < 13; i++) {
        Vec2 at = _trail.place(GAP * i);
        // A ring 200 above the floor is at 100 once _drops is 100, and stops at LIES. One that was
        // already lower stays where it was.
        rings.push_back({at.x, min(at.y + _drops, max(at.y, under(-LIES)))}); // dead, all of it comes down
      }
    // Drawn from the tail forward, so that rings nearer the head lie on top.
    for (size_t i = rings.size(); i-- > 0;)
      if (rings[i].y < under(36)) room.blit("marrow_ring", {28 - int(.5 * min(i, 12))}, paint_ring, rings[i]);
    // The idle mouth swings between 0 and .8, which gives pictures 0 to 3; the widest, 4, is kept
    // for a warning.
    double open = _tell_k() > 0 ? 1 : .4 + .4 * std::sin(4 * _t);
    room.blit("marrow_wyrm", {int(4 * open)}, paint_head, pos,
      in("arc") ? .9 * direction * (_k - .3) : .06 * std::sin(2.2 * _t));
    room.clip({});
    room.wash = {};
    // Drawn last and without the clip, to cover the place where the neck enters the ground.
    if (neck) room.blit("marrow_mound", {1}, paint_mound, {_mound, under(-10)});
  }
};
const Rows<BossRow> here{boss<MarrowWyrm>(SHEET)};
} // namespace
