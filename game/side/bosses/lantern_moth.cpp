// The Lantern Moth: flutters in a figure of eight, sheds dust and dives. It drinks the beam that crosses its room, open
// meanwhile, and burns faster afterwards.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color WING = "#e8e0f0", DUST = "#d8d0e8", LAMP = "#fff4c8", BEAM = "#c8a8ff", VEIN = "#a898b8",
                DARK = "#5a4a7a", FUR = "#c8b8d8";
// SHINES is in seconds, the others are distances. BOUNCES is the height above the floor where a
// dive turns back, SEEN the furthest its flight leads sideways from the foe, BESIDE how near he
// must be for it to hold its fire.
constexpr double SHINES = 7, BOUNCES = 70, HIGHEST = 280, TOP = 40, SEEN = 260, BESIDE = 110;
const ShotSpec SCALE{.lifetime = 3, .color = DUST, .radius = 5, .fall = 90},
  SPARK{.lifetime = 2.6, .color = LAMP, .radius = 6};

const Sheet SHEET{.key = "lantern_moth",
  .boss_name = "The Lantern Moth",
  .max_hp = 135,
  .size = {96, 60},
  .color = WING,
  .burst_color = LAMP,
  .death_line = "The Lantern Moth folds its wings and drifts down. The light in it goes on for a while without it.",
  .flies = true,
  .room = {28, 16},
  .machine = "sweep",
  .start = {"wake", 2},
  .head = {0, 20},
  .tells = {{"tell", .8}},
  .opens = {{"drink"}},
  .open_spark = LAMP,
  .blast = {10, {20, 70}, {8, 22}, LAMP, DUST},
  .probe = {.up = 500}};

// paint_wing(), the hit parts and the glow on the wings all take their shape from this, so they
// agree at every step. held picks from the arrays of three and must be 0, 1 or 2.
struct Beat {     // of its wings, at one of eight steps
  int step, held; // 0 flies, 1 dives, 2 hangs in the light
  double across, lift;
  Beat(int step, int held) : step(step), held(held) {
    // Flying at step 2, s is 1: the wing is .82 as wide and lifted by .54. At step 6 it is as wide
    // but hangs by .3. In a dive the step changes nothing.
    double s = std::sin(TAU * step / 8);
    across = std::array{.98 - .16 * abs(s), .42, 1.04}[size_t(held)];
    lift = std::array{.12 + .42 * s, -.5, .3 + .06 * s}[size_t(held)];
  }
  // The further out a point lies, the more it rises. SPOT {72, -22} at step 2 in flight comes to x
  // 59 and y about -54.
  Vec2 at(Vec2 on_wing) const { return {on_wing.x * across, on_wing.y - lift * abs(on_wing.x * across)}; }
};
constexpr Vec2 SPOT{72, -22}, LOW_SPOT{56, 24};

Canvas paint_wing(const int *k) { // its step, how it is held; the left one
  Clay c(134, 250, {124, 125});
  c.grain = .12;
  auto pattern = [&](Vec2 spot, double radius, double far) {
    for (int y = -125; y < 125; y++)
      for (int x = -123; x < 9; x++) {
        // Keeps what is already painted in INK, such as the middle of a spot.
        if (!c.filled(x, y) || c.get_px(x, y) == to8(INK)) continue;
        // r is the distance from the root as a share of far, with a slight waver; the rings below
        // are cut from it. With far at 116, the dark rim starts at about 104. vein falls to 0
        // every PI / 7 around the root, which gives the thin rays.
        double a = std::atan2(y, -x), r = std::hypot(x, y) / far + .025 * std::sin(11 * a), vein = abs(std::sin(7 * a));
        double shade = (r > .9                  ? -.3
                           : r > .82            ? .1
                           : r > .76            ? -.34
                           : r > .42 && r < .47 ? -.26
                                                : 0) -
          (vein < .07 && r > .2 ? .2 : 0);
        if (shade != 0) c.set_px(x, y, PIX::shift(c.get_px(x, y), shade));
      }
    // Spots count x outward, but this wing reaches to the left, so x is negated.
    int x = int(-spot.x), y = int(spot.y);
    c.disc(x, y, radius + 3, VEIN)
      .disc(x, y, radius, DARK)
      .disc(x, y, .62 * radius, LAMP)
      .disc(x, y, .25 * radius, INK);
  };
  c.part({{-8, 0}, {-44, 2}, {-82, 12}, {-90, 28}, {-74, 40}, {-72, 62}, {-58, 44}, {-32, 34}, {-10, 20}},
    darken(WING, .12), 12);
  pattern(LOW_SPOT, 8, 86);
  // The upper wing comes after the finished lower one and covers its root.
  c.part(
    {{-6, -10}, {-36, -32}, {-78, -52}, {-108, -54}, {-114, -40}, {-102, -20}, {-98, 0}, {-68, 10}, {-34, 8}, {-8, 4}},
    WING, 14);
  pattern(SPOT, 12, 116);
  Beat beat(k[0], k[1]);
  // The wing is painted flat and only then squeezed and lifted, so its pattern bends with it.
  return beaten(c, beat.across, beat.lift);
}
Canvas paint_body(const int *) {
  Clay c(64, 104, {32, 44});
  c.ball({0, 24}, {11, 26}, "#e8c878", 9);
  // Whole-number division bends the bands: x * x / 22 is 0 up to 4 from the middle and 4 at x =
  // 10. The light line lies one pixel under each dark one.
  for (int i = 0; i < 6; i++) // its lamp is banded
    for (int x = -10; x <= 10; x++)
      if (int y = 8 + 7 * i + x * x / 22; c.filled(x, y)) c.set_px(x, y, darken("#e8c878", .4)).set_px(x, y + 1, LAMP);
  c.ball({0, -2}, {17, 15}, FUR, 10).hair(110, {0, 6}, darken(FUR, .25), lighten(FUR, .4), {-20, -20, 40, 34});
  c.ball({0, -20}, {10, 9}, darken(FUR, .12), 6);
  for (int side : {-1, 1})
    c.disc(7 * side, -22, 6, INK).disc(7 * side, -22, 4.6, DARK).disc(7 * side - 1, -23, 2, LAMP);
  return c.outline(INK);
}

// fight() runs the states: wake leads to flutter, whose flight is in flutter(), and from there to
// tell and dive and back. A working beam takes it from wake or flutter into drink, which fills
// _full. While that lasts, _rage() is higher and flutter() adds rings of sparks. beat() turns
// _flap and the state into the wings' pose, for the hit parts as well as for the pictures.
struct LanternMoth : Boss {
  // _loop is its place in the figure of eight, _full the seconds of glow left, _flap the phase of
  // the wingbeat. _top and _low are the heights its flight and its dives are measured by.
  double _loop = 0, _full = 0, _dust = .5, _flap = 0, _top = 0, _low = 0;
  int _dives = 0;
  HitPart *_wings[2] = {}, *_hind[2] = {};

  bool begin() override {
    for (int i : {0, 1}) _wings[i] = &part(28), _hind[i] = &part(18), _wings[i]->touch = _hind[i]->touch = 0;
    _top = max(arena.roof, pos.y - HIGHEST);
    // With the roof at 40 or lower down, this is 70 above the floor; with the roof at 0, it is 30.
    _low = arena.floor - BOUNCES + max(TOP - arena.roof, 0); // under the open sky its dives come down to the ground
    return true;
  }
  double _rage() const override { return Boss::_rage() * (_full > 0 ? 1.4 : 1); }

  void fight() override {
    announce();
    Machine *beam = working("sweep", pos); // it crosses the room
    _full = max(_full - dt, 0);
    _flap += dt * (in("dive") ? 14 : 8);
    // Only these states give way to the beam, so a tell or a dive is finished first.
    if (beam && in("flutter", "wake")) _set_state("drink", 3);
    switch (_state) {
    case "wake"_s:
      glide({arena.middle(), _top + 140}, 80);
      then("flutter", 3);
      break;
    case "flutter"_s: flutter(); break;
    case "tell"_s:
      steer({}, 5);
      if (!then("dive", .9, {"dash", -2, .6}) || !foe) break;
      velocity = dive_at(foe.pos - Vec2{0, 10}) * 620;
      break;
    case "dive"_s:
      // Turns it back with six tenths of its speed: 500 down becomes 300 up. The test for downward
      // speed keeps it from being turned again while it is still below _low.
      if (velocity.y > 0 && pos.y > _low) velocity.y *= -.6;
      if (!up()) break;
      if (--_dives > 0)
        _set_state("tell", .5);
      else
        _set_state("flutter", 2.6);
      break;
    case "drink"_s:
      // Follows the beam across the room, and stays where it is in the frame that finds the beam
      // gone.
      glide({beam ? beam->heart(pos).x : pos.x, _top + 150}, 520);
      level()->keep_in_view(Rect{pos - size / 2, size});
      if (chance(30)) PFX::sparkle(*parent(), pos + Vec2{rnd.real(-40, 40), rnd.real(-20, 20)}, BEAM, 1, 6);
      if (beam && !up()) break;
      // Reached when the beam ends or the time is up. A short drink gives the full seven seconds
      // too.
      _full = SHINES;
      _set_state("flutter", 3, {"powerup", -6, .7});
      break;
    default: lost();
    }
    spare(in("drink"));
    for (int i : {0, 1}) {
      Vec2 side{i ? 1. : -1, 1};
      _wings[i]->put(pos + beat().at(SPOT) * side), _hind[i]->put(pos + beat().at(LOW_SPOT) * side);
    }
  }
  // One turn of TAU in _flap is eight steps: TAU / 4 gives 2. mod() keeps the step within 0 to 7.
  Beat beat() const { return {int(mod(_flap * 8 / TAU, 8)), in("dive") ? 1 : in("drink") ? 2 : 0}; }
  void flutter() {
    _loop += .9 * rage * dt;
    double high = arena.floor - _top, wide = arena.right - arena.left;
    // The height swings twice for each swing across, which draws the eight, .36 of the room's
    // width to either side.
    Vec2 to = Vec2{arena.middle(), _top + .53 * high} + Vec2{.36 * wide * std::sin(_loop), 70 * std::sin(2 * _loop)};
    // Cuts the eight off sideways, so in a wide room it doesn't leave the foe's surroundings.
    if (foe) to.x = clamp(to.x, foe.pos.x - SEEN, foe.pos.x + SEEN);
    glide(to, 260 * rage);
    bool beside = near(BESIDE); // whom it has just dived past could dodge none of it
    // Beside him due() isn't called at all, so the wait for the next dust stands still meanwhile.
    if (!beside && due(_dust, dt * rage, hurt ? .35 : .6))
      for (int i = 0; i < (hurt ? 3 : 2); i++) fire(pos + Vec2{rnd.real(-40, 40), 16}, {rnd.real(-40, 40), 60}, SCALE);
    if (!beside && _full > 0 && chance(.8)) {
      fire_ring(10, 220, SPARK, _loop);
      play({.snd = {{"charge_shot", -8, 1.4}}}, pos);
    }
    if (!up()) return;
    if (State(any({{"dive", 2}, "flutter"})) == "flutter"_s) return _set_state("flutter", 3);
    _dives = hurt ? 2 : 1;
    _set_state("tell", .8, {"charge_up", -4, 1.2});
  }
  void _death_shudder(double k) override {
    // The beat slows as k rises and stops at 1, while the sinking below grows with k, as long as
    // there is room underneath.
    _flap += .3 * (1 - k);
    if (fits({0, 1.2 * k}, _death_origin)) _death_origin.y += 1.2 * k;
  }

  void _draw_body(Pen &p) override {
    // Steady and full while it glows, drinks or warns of a dive; otherwise it pulses between 0 and
    // 1 with the wingbeat.
    double lit = _full > 0 || in("drink", "tell") ? 1 : .5 + .5 * std::sin(.3 * _flap);
    Beat beat = this->beat();
    p.halo({0, 10}, 90, fade(LAMP, .12 + .2 * lit));
    for (int side : {-1, 1}) {
      Pen q = p;
      q.dir = side;
      // The wing's root is at x 124 in a picture 134 wide, 57 from its middle. Setting the middle
      // 57 outward therefore puts the root at the body's centre.
      q.blit("moth_wing", {beat.step, beat.held}, paint_wing, {57, 0});
      for (Vec2 spot : {SPOT, LOW_SPOT}) q.halo(beat.at(spot), 10 + 8 * lit, fade(LAMP, .2 + .4 * lit));
    }
    p.feelers({4, -26}, {24, -56 + 2 * std::sin(3 * _t)}, DARK, 5);
    p.blit("moth_body", {}, paint_body, {0, 8}).halo({0, 26}, 16 + 14 * lit, fade(LAMP, .3 + .5 * lit));
  }
};
const Rows<BossRow> here{boss<LanternMoth>(SHEET)};
} // namespace
