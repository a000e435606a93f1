// The Hornbeam: a stag beetle as long as a cart. It ruts into walls until it reels, acorns falling, snaps at who comes
// close, and flies up to drop on him.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
constexpr Color SHELL = "#5a3220", SHINE = "#a8684a", JAW = "#3a1e12", WING = "#d8c8a0", ACORN = "#9a7a3a",
                MOULD = "#6a4a2a";
constexpr double FEET = 24;
// NUT rains down after a crash and CLOD is tossed by the jaws; WAVE and SLOW run out from where it
// lands, SLOW when it is hurt.
const ShotSpec NUT{.lifetime = 3.2, .color = ACORN, .radius = 7, .look = "seed", .fall = 700},
  CLOD{.lifetime = 2.6, .color = MOULD, .radius = 6, .look = "stone", .fall = 900},
  WAVE{.lifetime = 1.6, .color = MOULD, .radius = 9}, SLOW{.lifetime = 2, .color = MOULD, .radius = 7};

void lies(Pen &p);
const Sheet SHEET{.key = "hornbeam",
  .boss_name = "The Hornbeam",
  .max_hp = 120,
  .size = {104, 48},
  .color = SHELL,
  .burst_color = SHINE,
  .death_line =
    "The Hornbeam's legs fold under it, pair after pair, and it settles in the red dust with its jaws open on "
    "the ground.",
  .start = {"wake", 1.4},
  .head = {56, 6},
  .tells = {{"scrape", .45}, {"gape", .55}, {"hover", .5}},
  .opens = {{"reel"}},
  .open_spark = SHINE,
  .moves = {{.to = "gape", .wind = .55, .first = 2, .again = 3.4, .hurt = 2.6, .near = 150, .cry = {"hiss", -2, 1.3}},
    {.to = "lift", .wind = .7, .first = 8, .again = 10, .hurt = 7, .cry = {"dash", -4, .4}},
    {.to = "scrape", .wind = .9, .first = 3, .again = 6, .hurt = 4.5, .n_hurt = 2, .cry = {"growl", -8, .9}}},
  .blast = {12, {20, 60}, {10, 22}, SHINE, ACORN},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *k) { // whether its wing cases are up
  Ramp shell = material_ramp(SHELL), dark = material_ramp(JAW);
  Canvas c(140, 76, {70, 38});
  // Each piece is shaded and outlined by itself before it is put on, so a dark line parts it from
  // the one beneath; they go on from belly to head. The shift of -70, -38 undoes the middle that c
  // counts from.
  auto solid = [&](auto shape, const Ramp &ramp, double round, int seed) {
    Canvas mask(140, 76, {70, 38}), part(140, 76);
    shape(mask);
    dome(part, mask, ramp, round, {.grain = .2, .seed = seed});
    c.put(part.outline(INK), -70, -38);
  };
  solid([](Canvas &m) { m.limb({{-20, 6}, {16, 4}, {46, 8}}, {30, 34, 18}, INK); }, dark, 10, 2); // the belly
  for (int x = -12; x < 46; x += 8) c.line({x * 1., 12}, {x + 2., 20}, "#7a4a30", 2);
  // Raised wing cases are left out here, as _draw_body() draws them at their own angle.
  if (!k[0]) {
    solid(
      [](Canvas &m) {
        m.poly({{-22, 2}, {-16, -18}, {6, -26}, {34, -20}, {54, -2}, {60, 10}, {40, 12}, {-16, 12}}, INK);
      },
      shell, 16, 3);
    // Each groove is a shallow bow, highest at x = 12. The test at y + 3 ends it before it runs
    // over the lower edge.
    for (int i = 0; i < 4; i++) // grooves
      for (int x = -14 + 2 * i; x < 52; x++)
        if (int y = int(-17 + 7 * i + .008 * (x - 12) * (x - 12)); c.filled(x, y) && c.filled(x, y + 3))
          c.set_px(x, y, shell[0]).set_px(x, y + 1, shell[5]);
    c.line({-8, -17}, {24, -19}, lighten(SHINE, .3), 2).line({-2, -14}, {10, -15}, SHINE);
  }
  solid(
    [](Canvas &m) {
      m.poly({{-44, -2}, {-38, -16}, {-22, -20}, {-14, -12}, {-14, 12}, {-36, 12}}, INK);
    },
    shell, 9, 5); // the collar
  c.line({-36, -12}, {-24, -16}, SHINE, 2).line({-19, -14}, {-18, 10}, shell[0], 2);
  solid(
    [](Canvas &m) {
      m.poly({{-58, -2}, {-52, -12}, {-42, -12}, {-38, 8}, {-52, 10}}, INK);
    },
    dark, 6, 6); // the head
  return c.disc(-50, -4, 4, INK).disc(-50, -4, 2.8, "#e8c040").rect(-52, -6, 2, 1, "#fff4c0").outline(INK);
}
Canvas paint_jaw(const int *k) { // whether it is the far one
  Ramp horn = material_ramp(k[0] ? darken(JAW, .2) : lighten(JAW, .12));
  Canvas c(76, 52, {14, 26}), mask(76, 52, {14, 26});
  // The jaw is hinged at 0, which lies 14 from the left of a picture 76 wide; _draw_body() relies
  // on this.
  mask.limb({{-4, 0}, {14, -12}, {34, -13}, {50, -3}}, {11, 10, 8, 3}, INK);
  mask.poly({{16, -9}, {24, -8}, {24, 3}}, INK)
    .poly({{34, -9}, {40, -7}, {40, 2}}, INK)
    .poly({{8, -6}, {13, -6}, {12, 2}}, INK);
  dome(c, mask, horn, 5, {.grain = .2, .seed = 2});
  return c.line({10, -13}, {32, -16}, SHINE).outline(INK);
}

void lies(Pen &p) { // in the dust, its jaws open on the ground
  p.blit("hornbeam_jaw", {1}, paint_jaw, {78, -24}, -.5).blit("hornbeam", {0}, paint_body, {0, -16});
  p.blit("hornbeam_jaw", {0}, paint_jaw, {78, -8}, .1);
}

// Trundle is the state it comes back to. Scrape leads to charge and crash(), then to another
// scrape or to reel; gape leads to snap with toss() between; lift, rise, hover and drop follow
// each other and end in slam(). Gravity is off from rise until drop, and each way out of the air
// has to turn it on again.
struct Hornbeam : Boss {
  // _jaw is 0 shut and 1 wide open, _wings 0 folded and 1 spread. _walk is the beat of its legs,
  // _x the place it will drop on, _from the height it took off at.
  double _jaw = 0, _wings = 0, _walk = 0, _x = 0, _from = 0;
  HitPart *_jaws = nullptr; // before its box

  bool begin() override { return _jaws = &part(20), _jaws->touch = 0, true; }
  bool flies() const { return _wings > .5 && !on_floor; }
  double tilt() const { return flies() ? -.25 : 0; }
  void step(double delta) override { // who strikes it out of the air has it reel
    // Rise and hover run without gravity, so it is given back here, or it would reel in mid-air.
    // This is done before Boss::step(), which then already finds it reeling, for 1 second and not
    // the 1.9 after a wall.
    if (held() && in("rise", "hover")) uses_gravity = true, _set_state("reel", 1);
    Boss::step(delta);
  }
  void fight() override {
    announce();
    _walk += abs(velocity.x) * dt * .1;
    switch (_state) {
    case "wake"_s:
      stop();
      then("trundle", .8);
      break;
    case "trundle"_s:
      // Set again here, so that it walks on the ground whichever state it came from.
      uses_gravity = true;
      ease(_jaw, .15 + .1 * std::sin(5 * _t), 2), ease(_wings, 0, 3);
      if (foe) face();
      drive(abs(dx) < 70 ? 0 : (hurt ? 90 : 65) * rage * direction, 300);
      choose("trundle", .3);
      break;
    case "scrape"_s:
      if (!in_sight(-40) && comes()) break; // whoever ran on after the first charge sees the second one begin
      brake(600);
      ease(_jaw, .6, 3);
      // It turns to him as long as it scrapes; charge no longer does, so he can let it run past.
      if (foe) face();
      if (chance(10)) play({.dust = {3, 70, 0, MOULD}}, at(50, 22));
      then("charge", 9, {"dash", 0, .6});
      break;
    case "charge"_s:
      velocity.x = 480 * rage * direction;
      if (chance(14)) play({.dust = {2, 90, 0, MOULD}}, at(-46, 22));
      // The middle term asks whether it has come within 56 of the wall it runs at. Past that line
      // by 6 on the right, it gives -6 running right and a crash, but 6 running left, so it may
      // still run away from a wall it stands close to.
      if (blocked() || (arena.in(pos.x, 56) - pos.x) * direction < 0 || runs_off())
        crash();
      else
        then("trundle", .8);
      break;
    case "reel"_s:
      brake(300);
      ease(_jaw, .9, 2);
      _hit_recoil = {rnd.real(-1.5, 1.5), 0};
      then("trundle", 1);
      break;
    case "gape"_s:
      brake(800);
      ease(_jaw, 1, 4);
      if (then("snap", .4, {"slash", 0, .5})) toss();
      break;
    case "snap"_s:
      ease(_jaw, 0, 14);
      brake(900);
      then("trundle", .7);
      break;
    case "lift"_s:
      brake(600);
      ease(_wings, 1, 2.5);
      if (then("rise", 1.2, {"buzz", -2, .5})) uses_gravity = false, _from = pos.y;
      break;
    case "rise"_s:
      velocity = {toward(velocity.x, 0, 400 * dt), -240};
      // At 240 a second the 170 are climbed in about .7 seconds, so the height mostly ends this;
      // the time and the ceiling are for when it can't get so far.
      if (up() || on_ceiling || pos.y < _from - 170) _x = foe.pos.x, _set_state("hover", hurt ? 1.3 : 1.6);
      break;
    case "hover"_s:
      if (foe && _state_time > .2) ease(_x, foe.pos.x, 260); // then the place is set
      // The speed is four times the distance, up to 320, so it flies at full speed from 80 away
      // and slows down as it gets there.
      velocity = {clamp((_x - pos.x) * 4, -320, 320), 30 * std::sin(9 * _t)};
      if (then("drop", 3)) uses_gravity = true, velocity = {0, 300};
      break;
    case "drop"_s:
      ease(_wings, 0, 4);
      // It keeps no speed sideways, so it comes down where the mark on the floor showed it.
      velocity = {0, velocity.y + 1800 * dt};
      if (on_floor)
        slam();
      else
        then("trundle", .5);
      break;
    default: lost();
    }
    spare(in("reel"));
    // The jaws reach past its box, which ends at 52. They are turned by the same tilt as the
    // picture, or in flight they would strike beside the ones that are seen.
    Vec2 jaws = Vec2{78, -4}.turned(tilt());
    _jaws->put(at(jaws.x, jaws.y));
  }
  bool runs_off() const { // past him and out of the picture: it reels where he can get at it
    return foe && dx * direction < -150 && !in_sight(70);
  }
  void crash() {
    play({.snd = {{"impact", 0, .6}}, .dust = {12, 140, 0, ACORN}, .kick = .35}, at(55, 0));
    rain(hurt ? 6 : 4, 220, NUT);
    // It turns first and then steps 6 the new way, which is off the wall; the other way round it
    // would be pushed in.
    direction = -direction, pos.x += 6 * direction;
    if (again("scrape", .45)) return;
    // No further charge: it bounces back off the wall and reels.
    velocity = {80. * direction, -160};
    _set_state("reel", 1.9);
  }
  void toss() {
    velocity.x = 260 * direction;
    // From 120 along and 420 up to 400 along and 500 up, so the clods come down one beyond the
    // other and not in a heap.
    for (int i = 0; i < 5; i++) fire(at(60, 4), {direction * (120. + 70 * i), -420. - 20 * i}, CLOD);
    play({.dust = {10, 120, 0, MOULD}}, at(60, 10));
  }
  void slam() {
    Vec2 foot = pos + Vec2{0, 17};
    play({.snd = {{"impact", 2, .5}}, .dust = {18, 180, 0, MOULD}, .kick = .45}, foot);
    waves(foot, 50, 300, WAVE);
    // Hurt, it sends a second, slower pair after the first, so he has to jump twice.
    if (hurt) waves(foot, 50, 190, SLOW);
    _set_state("trundle", 1.1);
  }

  void _draw_body(Pen &p) override {
    // 52 is half the length of its body, so the mark is as wide as what falls on it.
    if (in("hover") && !_dying) floor_mark(*this, {pos.x, arena.floor}, 52, _tell_k());
    bool flies = this->flies();
    Pen q = p.turned({}, tilt());
    double bob = std::sin(2 * _walk) * (abs(velocity.x) > 10);
    if (_wings > .05) {
      double beat = flies ? std::sin(70 * _t) : 0;
      for (int i : {0, 1}) {
        // The tip is scaled by _wings, so the wings grow out of their root as they open.
        Vec2 root{14. - 10 * i, -14}, tip = root + Vec2{-34. - 12 * i, -30 - 16 * beat + 12 * i} * _wings;
        q.poly({root, tip + Vec2{10, -8}, tip, tip + Vec2{4, 14}, root + Vec2{-8, 6}}, fade(WING, .55))
          .line(root, tip, fade(lighten(WING, .4), .8))
          .line(root, tip + Vec2{6, 10}, fade(lighten(WING, .4), .6));
      }
      // These are the raised wing cases. They are drawn before the body, whose picture still shows
      // them shut until _wings passes .3.
      q.limb({{-8, -8}, {-22, -30 * _wings}, {-44, -44 * _wings}}, 20, 8, INK)
        .limb({{-8, -8}, {-22, -30 * _wings}, {-44, -44 * _wings}}, 17, 5, SHELL)
        .line({-14, -14}, {-34, -40 * _wings}, SHINE, 2);
    }
    auto leg = [&](int i, bool far) {
      // 2.1 is about a third of a turn, so the three legs of a side step one after the other, and
      // the far side is half a turn off.
      double a = 2 * _walk + 2.1 * i + (far ? PI : 0), walks = abs(velocity.x) > 10 && on_floor;
      Vec2 hip{28. - 24 * i, 8 + bob},
        foot{hip.x + (1 - i) * 17 + walks * 8 * std::sin(a), flies ? 26. : FEET - 2 - walks * 6 * max(std::cos(a), 0)},
        knee = mix(hip, foot, .5) + Vec2{(1 - i) * 9., -13};
      Color c = far ? darken(JAW, .2) : lighten(JAW, .1);
      q.limb({hip, knee}, 8, 6, INK)
        .limb({knee, foot}, 6, 3, INK)
        .limb({hip, knee}, 5, 4, c)
        .limb({knee, foot}, 3, 2, c)
        .line(mix(hip, knee, .3) - Vec2{0, 1}, knee - Vec2{0, 1}, SHINE);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    double gape = .5 * _jaw;
    Vec2 root{55, -1 + bob};
    // The hinge is 24 left of the middle of the picture, so the middle is set 24 out from root
    // along the jaw's own angle, and it opens about its hinge. The far jaw goes up by as much as
    // the near one goes down.
    q.blit("hornbeam_jaw", {1}, paint_jaw, root + polar(-gape - .15, 24) + Vec2{0, -4}, -gape - .1);
    q.blit("hornbeam", {_wings > .3}, paint_body, {0, bob});
    for (int i : {0, 1})
      q.path({{52., -9 + bob}, {60. + 4 * i, -22 + 3 * std::sin(5 * _t + i)}, {70. + 4 * i, -20.}}, INK, 2);
    q.blit("hornbeam_jaw", {0}, paint_jaw, root + polar(gape, 24) + Vec2{0, 3}, gape);
    // The near legs come last, over body and jaws, as the far ones came first, behind them.
    for (int i = 0; i < 3; i++) leg(i, false);
    if (in("reel")) draw_daze(p, {50, -34});
  }
};
const Rows<BossRow> here{boss<Hornbeam>(SHEET)};
} // namespace
