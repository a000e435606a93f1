// The Lampmoth: flutters high over the fog, drops scales, dives with folded wings and spreads them for a ring of dust.
// It can't pass by a burning lamp: it circles it, dazzled, until that goes out.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color FOG = "#b8b098", GOLD = "#e8c870", DARK = "#4a4434", EYE = "#2a3a6a", RIM = "#f0e8c0", DUST = "#fff0b0";
constexpr double DAZZLED = 8; // seconds at most, however often he shoots the lamp
const ShotSpec SCALE{.lifetime = 4, .color = DUST, .radius = 6, .fall = 60},
  RING{.lifetime = 2.6, .color = GOLD, .radius = 7},
  SLOW{.lifetime = 3, .color = lighten(FOG, .3), .accent = DARK, .radius = 9};

// The state names must be spelled as in fight(), whose switch sends an unknown one to lost(). The
// tell times appear again where flutter sets fold and spread, so change both together.
const Sheet SHEET{.key = "lampmoth",
  .boss_name = "The Lampmoth",
  .max_hp = 260,
  .size = {110, 60},
  .color = FOG,
  .burst_color = GOLD,
  .death_line =
    "The Lampmoth comes down like a curtain. Its dust drifts out into the fog, and shines there for a while.",
  .flies = true,
  .machine = "glim",
  .start = {"flutter", 2.5},
  .head = {0, 18},
  .tells = {{"fold", .75}, {"spread", .9}},
  .opens = {{"dazzled", 2, true}},
  .open_spark = DUST,
  .blast = {10, {}, {10, 16}, FOG, GOLD, {100, 48}}};

// Both are wings of its right side, their roots at the left edge.
Canvas paint_fore(const int *k) { // how far its eyes are open, in quarters
  Ramp fog = hue_ramp(FOG, 7), gold = hue_ramp(GOLD, 6);
  Clay c(112, 96);
  std::vector<Vec2> edge{
    {-52, 8}, {-30, -16}, {10, -38}, {46, -44}, {50, -30}, {44, -8}, {36, 12}, {10, 22}, {-24, 20}};
  c.lump(edge, fog, 7, .5);
  for (int y = -46; y < 24; y++)
    for (int x = -50; x < 54; x++) {
      // Leaves out pixels whose diagonal neighbours fall outside the shape, so the pattern stops
      // short of the wing's edge.
      if (!c.filled(x, y) || !c.filled(x + 1, y + 1) || !c.filled(x - 1, y - 1)) continue;
      // The distance from a point just beyond the wing's root, with the height stretched a little;
      // the sine makes the bands waver. With wave at 0, a pixel at r 45 lies in the gold band
      // around 46 and one at r 51 in its dark rim.
      double r = std::hypot(x + 56, 1.15 * (y - 12)), wave = 3 * std::sin(.16 * y);
      // The bands are tested before the ribs, so no rib cuts through them.
      if (abs(r + wave - 46) < 3 || abs(r + wave - 96) < 4)
        c.set_px(x, y, pick(gold, .75 - .006 * (x + y), x, y));
      else if (abs(r + wave - 51) < 1.4 || abs(r + wave - 90) < 1.6)
        c.set_px(x, y, DARK);
      else if (int(std::atan2(y - 12, x + 56) * 22) % 3 == 0 && PIX::noise(x / 3, y / 3, 4) > .3)
        c.set_px(x, y, PIX::shift(c.get_px(x, y), -.14)); // its ribs
    }
  // _draw_body() passes int(4 * _spread), so the eye grows in steps and few pictures are needed.
  // At _spread .5, k[0] is 2 and f is 1.3, which makes the outer disc 14.3 in radius instead of
  // 11.
  double f = 1 + .15 * k[0];
  c.disc(14, -8, 11 * f, DARK).disc(14, -8, 10 * f, RIM).disc(14, -8, 7 * f, tone(hue_ramp(EYE, 6), .5, .3, .3));
  c.disc(14, -8, 3 * f, "#0c1024").disc(11, -11, 2 * f, Color{});
  for (int i = 0; i < 9; i++) // a frayed edge
    c.disc(int(47 - 1.2 * i), -38 + 6 * i, 2, i % 2 ? GOLD : DARK);
  return c.outline(INK);
}
Canvas paint_hind(const int *) {
  Ramp fog = hue_ramp(darken(FOG, .16), 7);
  Clay c(84, 76);
  c.lump({{-40, -20}, {-10, -24}, {26, -18}, {36, 2}, {26, 22}, {10, 34}, {-6, 26}, {-26, 10}}, fog, 6, .5);
  // All five creases start at the root and end further down and inward each time, like the ribs of
  // a fan.
  for (int i = 0; i < 5; i++) c.crease({-34, -16}, {24. - 10 * i, -8. + 9 * i}, fog);
  for (auto [x, y] : {std::array{14, 4}, {2, 16}}) c.disc(x, y, 5, DARK).disc(x, y, 3.6, GOLD).disc(x, y, 1.6, EYE);
  return c.outline(INK);
}
Canvas paint_body(const int *k) { // whether it is dazzled
  Ramp fur = material_ramp(DARK), ruff = hue_ramp(FOG, 6);
  Clay c(52, 88);
  c.tube({{0, -6}, {0, 14}, {0, 34}}, {18, 15, 5}, fur, 8, .5);
  // Each band sags towards the sides, by about 2.4 at x = 9, which makes the belly look round.
  for (int y = 4; y < 34; y += 6)
    for (int x = -9; x < 10; x++) c.mark({x * 1., y + x * x * .03}, {1, 2}, GOLD);
  c.ball({0, -20}, {10, 9}, fur, 7, .4);
  for (int i = 0; i < 9; i++) // a collar of down
    fill_ball(c, {-12 + 3 * i, -10. + 2.4 * std::sin(i * PI / 8)}, {4.5, 5.5}, ruff, i % 2 * .12, .2);
  for (int s : {-1, 1})
    if (k[0])
      c.disc(5 * s, -22, 4, INK).disc(5 * s, -22, 3, "#fff8d0").disc(5 * s, -22, 1, GOLD);
    else
      c.disc(5 * s, -22, 3.6, "#0c0c10").disc(5 * s - 1, -23, 1, "#e8ecff");
  return c.outline(INK);
}

// fight() runs the states: flutter leads to fold and dive, or to spread, and each comes back to
// flutter. A working lamp cuts in with dazzled. The same _flap, _fold, _spread and _turn then
// place the hit parts at the end of fight() and the pictures in _draw_body(), so what is struck
// stays where it is seen.
struct Lampmoth : Boss {
  Vec2 _home;
  // _fold and _spread are the poses of the wings, 0 at rest. _turn is the angle of the whole body,
  // 0 upright: a dive straight down has the angle PI / 2, so it turns by PI and the head points
  // down.
  double _phase = 0, _flap = 0, _scale = 1, _fold = 0, _spread = 0, _turn = 0;
  int _dives = 0;
  Ref<Machine> _lamp; // that it circles
  // Set to 2 by a lamp and lowered once for each finished attack, where a pair of dives counts as
  // one. It sinks below 0 if no lamp is lit, so test it with <= 0.
  int _wary = 0;      // after that it attacks before another can draw it
  HitPart *_wings[2] = {}, *_hind[2] = {};

  bool begin() override {
    // y grows downward: home lies 110 above the start, but at least 90 below the roof. With the
    // roof at 0 and a start at 150, that gives 90 and not 40.
    _home = {pos.x, max(pos.y - 110, arena.roof + 90)};
    for (int i : {0, 1}) _wings[i] = &part(26), _hind[i] = &part(20), _wings[i]->touch = _hind[i]->touch = 0;
    for (Body *light : drop_through) ignore(*light); // or a lit bridge shelters whoever stands beside it
    return true;
  }
  // In radians, with x counted outward, so a negative angle raises the wing. At _fold 1 the beat
  // is cancelled and 1.45, about 83 degrees, lays the wings back along the body towards the tail.
  double lift() const { return -.5 * std::sin(_flap) * (1 - _fold) - .2 * _spread + 1.45 * _fold; } // of its wings
  void fight() override {
    announce();
    _phase += dt, _flap += dt * (in("dive") ? 4 : 22);
    // Tested before the switch and in whatever state it is, so a lamp also breaks off a fold, a
    // dive or a spread.
    if (!in("dazzled") && _wary <= 0)
      if (Machine *lamp = working("glim", pos)) {
        _lamp = *lamp, _wary = 2;
        _set_state("dazzled", DAZZLED, {"growl", -4, 1.6});
      }
    _fold = in("fold") ? _tell_k() : in("dive") ? 1 : toward(_fold, 0, 3 * dt);
    _spread = in("spread") ? _tell_k() : toward(_spread, 0, 3 * dt);
    // A dive ends with an upward speed of 260, or 200 before the next one, and the flag holds
    // until steering has brought that under 100. An ordinary fold rises towards 80 only and never
    // gets it by itself.
    spare(in("dazzled") || (in("flutter", "fold") && velocity.y < -100)); // back up from a dive it strikes nobody
    // It dives head first.
    ease(_turn, in("dive") ? std::remainder(angle(velocity) + PI / 2, TAU) : 0, 14);
    switch (_state) {
    case "flutter"_s: {
      // Sines of unrelated speeds, so the path doesn't visibly repeat. It strays up to 360 to
      // either side of home, before the pull towards the foe.
      Vec2 to = _home +
        Vec2{300 * std::sin(.7 * _phase) + 60 * std::sin(2.3 * _phase),
          -40 + 60 * std::sin(1.3 * _phase) + 24 * std::sin(3.7 * _phase)};
      if (foe) to.x = mix(to.x, foe.pos.x, .45), face();
      // The limits come after that pull, or a foe standing at the wall would draw it in there.
      to = {arena.in(to.x, 70), max(to.y, arena.roof + 50)};
      steer((to - pos) * 1.8, 2.5);
      if (due(_scale, dt * rage, hurt ? .7 : 1.1))
        fire(pos + Vec2{rnd.real(-40, 40), 16}, {rnd.real(-30, 30), 70}, SCALE);
      if (!up() || !foe) break;
      if (rnd.chance(.55))
        _dives = hurt ? 2 : 1, _set_state("fold", .75, {"dash", -6, 1.4});
      else
        _set_state("spread", .9, {"charge_up", -4, 1.2});
      break;
    }
    case "fold"_s:
      steer({0, -80}, 4);
      if (!then("dive", 1.6, {"dash", -2, .9})) break;
      // The course is set once, here. The dive itself doesn't steer, so whoever leaves the line in
      // time is missed.
      velocity = dive_at(foe.pos) * 520 * rage;
      if (velocity.x) direction = sign(velocity.x);
      break;
    case "dive"_s:
      if (chance(20)) PFX::sparkle(*parent(), pos, DUST, 2, 20);
      // The dive ends at its time limit or at the first floor or wall.
      if (!up() && !on_floor && !on_wall) break;
      // When hurt it starts with _dives at 2: the first dive leaves 1, so it rises and folds again
      // for only .45 s; the second leaves 0 and it goes back to flutter. Without a foe the second
      // one is dropped.
      if (--_dives > 0 && foe)
        velocity = {0, -200}, _set_state("fold", .45);
      else
        velocity = {0, -260}, _wary--, _set_state("flutter", hurt ? 2.2 : 3);
      break;
    case "spread"_s:
      steer({}, 4);
      if (!then("flutter", hurt ? 2 : 2.8)) break;
      _wary--;
      fire_ring(hurt ? 14 : 10, 180, RING, _phase);
      // These fly at 90, half the speed given to the ring, so they are still in the way once that
      // has passed.
      for (int i = 0; i < (hurt ? 4 : 0); i++) fire(pos, polar(rnd.real(0, TAU), 90), SLOW);
      play({.kick = .12}, pos);
      break;
    case "dazzled"_s: {
      Machine *lamp = _lamp.get();
      // It comes free if the lamp is gone, has stopped working, or the time is over. The null test
      // must stay first, since the others use the pointer.
      if (!lamp || !lamp->works() || up()) {
        _set_state("flutter", 1.6);
        break;
      }
      // The two rates differ, 5 across and 7 up and down, so it weaves around a point 20 above the
      // lamp's heart instead of running round an ellipse.
      Vec2 to = lamp->heart(pos) + Vec2{60 * std::cos(5 * _phase), 30 * std::sin(7 * _phase) - 20};
      steer((to - pos) * 4, 4);
      if (abs(velocity.x) > 8) direction = sign(velocity.x);
      if (chance(8)) PFX::sparkle(*parent(), pos, DUST, 2, 20);
      break;
    }
    default: lost();
    }
    // These repeat the shoulders in _draw_body() and must move with them. The painted eye lies at
    // {14, -8} in a picture centred at {48, -8} from the shoulder, hence {62, -16}.
    Vec2 eye = Vec2{3, -8} + Vec2{62, -16}.turned(lift()), hind = Vec2{3, 2} + Vec2{40, 21}.turned(.5 * lift());
    for (int i : {0, 1}) {
      // Mirrored first and turned afterwards, so that _turn swings both wings the same way around
      // the body.
      Vec2 side{i ? 1. : -1, 1};
      _wings[i]->put(pos + (eye * side).turned(_turn)), _hind[i]->put(pos + (hind * side).turned(_turn));
    }
  }

  void _death_started() override {
    // Leaving dazzled here keeps _draw_body() from painting the dazzled eyes and the daze on a
    // dying moth.
    uses_gravity = true, _turn = 0, _state = "flutter";
    grow(size + Vec2{0, 28}); // its hind wings touch the ground first
  }
  void _draw_body(Pen &p) override {
    bool dazzled = in("dazzled");
    p.halo({}, 96 + 20 * _spread, fade(GOLD, .1 + .16 * _spread));
    auto side = [&](int s) { // the same for both: x counts outward
      Pen q = p;
      q.dir = s, q.faces = 1;
      // A mirrored pen also reverses the sense of a turn, so the angle is multiplied by s to tilt
      // both halves alike.
      return q.turned({}, _turn * s);
    };
    for (int s : {-1, 1}) {
      Pen q = side(s);
      double up = lift();
      // Hind wing first, then fore wing, then the body after the loop: each covers the root of the
      // one before.
      q.blit("lampmoth_hind", {}, paint_hind, Vec2{3, 2} + Vec2{36, 17}.turned(.5 * up), .5 * up);
      q.blit("lampmoth_fore", {int(4 * _spread)}, paint_fore, Vec2{3, -8} + Vec2{48, -8}.turned(up), up);
      Vec2 root{3, -24}, tip{20, -46 - 4 * std::sin(3 * _t)}; // a feeler like a feather
      q.line(root, tip, INK, 4).line(root, tip, DARK, 2);
      for (int i = 1; i < 7; i++) {
        Vec2 at = mix(root, tip, i / 6.);
        q.line(at, at + Vec2{6, 3}, FOG).line(at, at + Vec2{-3, -5}, FOG);
      }
    }
    side(1).blit("lampmoth_body", {dazzled}, paint_body, {0, 4});
    if (dazzled) draw_daze(p, {0, -56});
  }
};
// Nothing refers to this by name; its construction does the work. It has to stay below SHEET,
// since objects in one file are initialised from top to bottom.
const Rows<BossRow> here{boss<Lampmoth>(SHEET)};
} // namespace
