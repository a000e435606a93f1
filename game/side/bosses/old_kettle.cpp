// Old Kettle: a turtle crusted with sinter. It snaps, boils over, and spins from wall to wall in its shell until the
// last one throws it on its back.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color SINTER = "#e8e0c8", SHELL = "#5a5a3a", SKIN = "#6a7a4a", BELLY = "#c8b870", STEAM = "#c8f4f0";
constexpr double FEET = 29, UNDER_ROOF = 50; // it hangs lower in places
const ShotSpec SCALD{.lifetime = 3.2, .color = STEAM, .radius = 7, .fall = 600};

void lies(Pen &p);
// The wind of each move is the same time as its tell: .8 for tuck, 1.8 for boil, .6 for draw.
// Change them in pairs.
const Sheet SHEET{.key = "old_kettle",
  .boss_name = "Old Kettle",
  .max_hp = 230,
  .size = {120, 58},
  .color = SHELL,
  .burst_color = STEAM,
  .death_line = "Old Kettle lets out a long breath of steam and draws its head in. Sinter is already growing over the "
                "opening.",
  .start = {"wake", 1.6},
  .head = {62, 8},
  .tells = {{"draw", .6}, {"tuck", .8}, {"boil", 1.8}},
  .opens = {{"flipped"}},
  .open_spark = BELLY,
  .moves = {{.to = "tuck", .wind = .8, .first = 6, .again = 8.5, .hurt = 6.5, .n_hurt = 1, .cry = {"hiss", 0, .5}},
    {.to = "boil", .wind = 1.8, .first = 9, .again = 10, .hurt = 7, .cry = {"hiss", 2, .7}},
    {.to = "draw", .wind = .6, .first = 2.5, .again = 3, .hurt = 2.2, .near = 260}},
  .blast = {12, {20, 60}, {10, 22}, STEAM, SINTER},
  .remains = lies};

Canvas paint_shell(const int *k) { // how far it has spun, 0 to 3; 4: it stands still
  Ramp shell = material_ramp(SHELL), sinter = hue_ramp(SINTER, 6);
  Canvas c(152, 84, {76, 56}), mask(152, 84, {76, 56}), part(152, 84);
  std::vector<Vec2> edge;
  for (int i = 0; i <= 20; i++) edge.push_back(Vec2{0, 10} + polar(PI + PI * i / 20) * Vec2{64, 46});
  for (Vec2 at : {Vec2{66, 14}, {54, 20}, {-54, 20}, {-66, 14}}) edge.push_back(at);
  mask.poly(edge, INK);
  dome(part, mask, shell, 18, {.grain = .35, .seed = 3});
  double turn = k[0] == 4 ? 0 : k[0] * 8.;
  for (int i = -3; i <= 3; i++) { // scutes
    // This falls to 0 near x = 65, where the shell curves out of sight. Seams past about 63 px are
    // left out, so a turned shell loses some on one side.
    double x = i * 21 + turn - 8, squeeze = std::sqrt(max(1 - x * x / 4200, 0));
    // Seams draw together toward the top: x is taken at about .57 of its width at y = -34 and
    // nearly whole at y = 9.
    for (int y = -34; y < 10; y++)
      if (int at = int(x * (.55 + .45 * (y + 36) / 46.)) + 76; part.filled(at, y + 56) && squeeze > .2)
        part.rect(at, y + 56, 2, 1, shell[0]).set_px(at + 2, y + 56, shell[5]);
  }
  for (int y : {-18, -2})
    for (int x = -62; x < 62; x++)
      if (int at = int(y + 5. * x * x / 4200 * 3); part.filled(x + 76, at + 56))
        part.set_px(x + 76, at + 56, shell[0]).set_px(x + 76, at + 57, shell[4]);
  c.put(part.outline(INK), -76, -56);
  c.rect(-64, 12, 129, 4, darken(SHELL, .35)).rect(-64, 12, 129, 1, lighten(SHELL, .2));
  for (int i = 0; i < 9; i++) { // sinter in cups, with a lip that drips
    // The cups sit on an arc over the top, from 1.08 to 1.92 PI. The mod brings one that spins off
    // the end back in at the start.
    double u = mod(i / 9. + (k[0] == 4 ? 0 : k[0] * .07), 1), a = PI * (1.08 + .84 * u),
           r = 6 + 5 * PIX::noise(i, 1, 5);
    Vec2 at = Vec2{0, 8} + polar(a) * Vec2{55, 41};
    fill_ball(c, at, {r, r * .8}, sinter, .05, .25);
    c.oval(at - Vec2{0, r * .45}, {r * .55, r * .25}, i % 2 ? Color("#8ad8d0") : Color("#5a9a98"));
    for (int j = 0; j < 3; j++)
      c.line(at + Vec2{-r * .5 + j * r * .5, r * .4}, at + Vec2{-r * .5 + j * r * .5, r * .8 + 3 + j % 2 * 4},
        sinter[size_t(4 - j % 2)], 2);
  }
  return c.outline(INK);
}
Canvas paint_under(const int *) {
  Ramp belly = hue_ramp(BELLY, 6);
  Canvas c(140, 52, {70, 26}), mask(140, 52, {70, 26});
  mask.oval({0, 0}, {60, 19}, INK);
  dome(c, mask, belly, 10, {.grain = .25, .seed = 4});
  for (int x = -40; x <= 40; x += 20)
    c.line({x * 1., -16}, {x * .9, 16}, belly[1], 2).line({x + 2., -15}, {x * .9 + 2, 15}, belly[5]);
  return c.line({-56, 0}, {56, 0}, belly[1], 2).outline(INK);
}
Canvas paint_head(const int *k) { // whether its beak gapes
  double g = k[0] ? 9 : 1;
  Ramp skin = material_ramp(SKIN), beak = hue_ramp(BELLY, 6);
  Canvas c(60, 56, {32, 30}), mask(60, 56, {32, 30}), part(60, 56);
  if (k[0]) c.poly({{-16, 0}, {6, -2}, {6, 8}, {-14, 8}}, "#5a1a1a");
  c.poly({{-20, 4 + g}, {-8, 3 + g * .5}, {10, 4}, {8, 12}, {-10, 10 + g}}, beak[2]);
  mask.poly({{-20, 2}, {-22, -5}, {-12, -14}, {4, -16}, {18, -10}, {20, 8}, {6, 8}, {-8, 4}}, INK);
  dome(part, mask, skin, 8, {.grain = .3, .seed = 6});
  c.put(part.outline(INK), -32, -30);
  c.poly({{-22, -5}, {-12, -7}, {-10, 2}, {-21, 4}}, beak[4]).line({-21, -5}, {-13, -7}, beak[5]);
  for (int i = 0; i < 3; i++) { // eyes on stalks
    Vec2 root{-4. + 6 * i, -13}, eye{-7. + 7 * i, i == 1 ? -25. : -21.};
    c.line(root, eye, INK, 5)
      .line(root, eye, skin[3], 3)
      .disc(int(eye.x), int(eye.y), 4, INK)
      .disc(int(eye.x), int(eye.y), 2.8, "#e8c040")
      .rect(int(eye.x) - 1, int(eye.y) - 1, 1, 3, INK);
  }
  return c.outline(INK);
}

void lies(Pen &p) { // with its head drawn in, and sinter over the opening
  p.blit("kettle_shell", {4}, paint_shell, {0, -32});
  p.blob({46, -12}, {16, 13}, INK, .2).blob({46, -12}, {14, 11}, SINTER, .2).blob({43, -16}, {8, 4}, {}, .2);
}

// plod is the hub: choose() picks a move there, and each one finds its way back. draw leads to
// snap and tuck to spin, which ends on its back in flipped if it meets enough walls. fight() sets
// the neck and the pull, and both the parts that can be hit and the drawing follow them.
struct OldKettle : Boss {
  // _neck is -1 drawn back, 0 at ease and 1 thrust out. _pull goes from 0 to 1 as head and legs go
  // into the shell. _walk is the phase of the legs and grows with the way it covers.
  double _neck = 0, _pull = 0, _walk = 0;
  int _bounces = 0;
  HitPart *_head = nullptr, *_dome = nullptr; // the shell is higher than the body

  bool begin() override {
    _head = &part(16), _dome = &part(0);
    // The body ends 29 px above its middle. These two boxes, the upper one narrower, follow the
    // dome above that.
    _dome->shapes = {Shape::box(92, 14, {0, -32}), Shape::box(52, 8, {0, -40})};
    _head->touch = _dome->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    _walk += abs(velocity.x) * dt * .08;
    if (in("plod")) ease(_pull, 0, 3), ease(_neck, 0, 3);
    switch (_state) {
    case "wake"_s:
      stop();
      then("plod", 1.2);
      break;
    case "plod"_s:
      if (comes()) break;
      if (foe) face();
      drive(abs(dx) < 90 ? 0 : (hurt ? 95 : 75) * rage * direction, 400);
      choose("plod", .4);
      break;
    case "draw"_s:
      brake(800);
      ease(_neck, -1, 3);
      // The lunge is given once, as it enters snap, and the brake there wears it down.
      if (then("snap", .45, {"slash", 0, .6})) velocity.x = 420 * direction;
      break;
    case "snap"_s:
      // From -1 to 1 at this rate takes about .17 s, and the head part goes from 34 to 98 px ahead
      // with it.
      ease(_neck, 1, 12);
      brake(900);
      then("plod", .8);
      break;
    case "tuck"_s:
      brake(800);
      ease(_pull, 1, 2);
      if (foe) face();
      // It faces the foe right up to this moment, and only then does the direction of the spin
      // stand.
      if (then("spin", 14, {"dash", 0, .5})) _bounces = hurt ? 3 : 2, velocity.x = 620 * direction;
      break;
    case "spin"_s:
      velocity.x = 620 * rage * direction;
      if (chance(16)) play({.dust = {2, 90, 0, SINTER}}, at(-50, 26));
      // then() is asked only when there is no wall, because bounce() may already have gone to
      // flipped, and the two would get in each other's way.
      if (blocked())
        bounce();
      else
        then("plod", 1);
      break;
    case "flipped"_s:
      brake(300);
      _pull = 0, _hit_recoil = {rnd.real(-1.5, 1.5), 0};
      if (then("plod", 1, {"impact", -4, .9})) velocity.y = -200;
      break;
    case "boil"_s:
      stop();
      ease(_neck, .3, 2);
      if (every(.3)) {
        Vec2 from = pos + Vec2{rnd.real(-30, 30), -FEET};
        ShotSpec scald = SCALD;
        if (hurt) scald.radius = 8;
        // The speed is capped so that a drop turns back below the roof: with 200 px of room the
        // root gives 490, less than the 520 it would have. The floor of 40 keeps the root above
        // zero under a low roof.
        double high = max(from.y - arena.roof - UNDER_ROOF, 40),
               up = min(520 + rnd.real(0, 80), std::sqrt(2 * SCALD.fall * high));
        // Thrown up at 520, a drop is in the air for about 1.73 s until it is level again, so .6
        // of the gap per second brings it down near the aim. Gaps over 600 px fall short by the
        // clamp.
        fire(from, {clamp((foe.pos.x + rnd.real(-140, 140) - from.x) * .6, -360, 360), -up}, scald);
        play({.sparkle = {4, 12, 0, STEAM}}, from);
      }
      then("plod", 1);
      break;
    default: lost();
    }
    spare(in("flipped"));
    _dome->put(pos, !in("flipped"));
    // On its back the head lies at a fixed place. Otherwise it moves with the neck, and from a
    // _pull of .6 it is too far in to be hit.
    _head->put(in("flipped") ? at(70, 8) : at(66 + 32 * _neck, -4), _pull < .6);
  }
  void bounce() {
    play({.snd = {{"impact", 0, .7}}, .dust = {10, 140, 0, SINTER}, .kick = .25}, at(55, 0));
    // The 4 px take it off the wall, or it could still be blocked in the next tick and use up a
    // second bounce on the same one.
    direction = -direction, pos.x += 4 * direction;
    // With 2 bounces the first wall turns it and the second flips it. The direction is already
    // reversed, so it is thrown away from the wall.
    if (--_bounces > 0) return;
    velocity = {120. * direction, -260};
    _set_state("flipped", 1.9);
  }
  // Drawn into its shell it turns any hit that isn't charged; in other states the usual rule
  // decides.
  bool _blocks(const Impact &hit) override { return (in("tuck", "spin") && !hit.charged) || Boss::_blocks(hit); }

  Vec2 _tell_at() override { return mix(Boss::_tell_at(), Vec2{0, -16}, _pull); } // it draws in its head
  void _draw_body(Pen &p) override {
    Pen still = p;
    // This pen isn't mirrored with the body, so the streaks of a spin run the same way whichever
    // way it goes.
    still.dir = still.faces = 1;
    auto steam = [&](double k, double y) {
      // Five puffs, 15 px apart, each rise 44 px, grow from 4 to 12 and fade out on the way.
      drift(5, .8, _t, [&](int i, double u) {
        p.disc({-30. + 15 * i + 5 * std::sin(2 * _t + i), y - 44 * u}, 4 + 8 * u, fade("#f4fcfc", k * (1 - u)));
      });
    };
    if (in("flipped")) {
      // Half a turn puts the shell upside down, and the belly goes over it afterwards.
      Pen over = p.turned({}, PI);
      over.blit("kettle_shell", {4}, paint_shell, {0, -2});
      p.blit("kettle_under", {}, paint_under, {0, -8});
      for (int i = 0; i < 4; i++) {
        Vec2 root{-38. + 25 * i, -14}, foot = root + Vec2{9 * std::sin(18 * _t + i), -18};
        p.limb({root, foot}, 12, 9, INK).limb({root, foot}, 9, 6, SKIN).line(foot, foot + Vec2{3, -3}, SINTER, 2);
      }
      p.blit("kettle_head", {1}, paint_head, {66, 8 + 2 * std::sin(9 * _t)}, .6);
      return draw_daze(p, {40, -44});
    }
    double out = 1 - _pull, gait = in("plod") ? std::sin(_walk) : 0;
    auto leg = [&](int i, bool far) {
      // walks is 0 or 1, so the feet neither swing nor lift unless it plods. The far legs are half
      // a turn off.
      double a = 2 * _walk + i * 2.1 + (far ? PI : 0), walks = in("plod") && abs(velocity.x) > 8;
      Vec2 hip{-40. + 40 * i, 8},
        foot{hip.x + (4 + walks * 8 * std::sin(a)) * out, FEET - 3 - walks * 5 * max(std::cos(a), 0) - 14 * _pull};
      Color c = darken(SKIN, far ? .35 : 0);
      // The legs get thinner and shorter as out falls, and so seem to slip into the shell.
      p.limb({hip, foot}, 17 * out + 3, 13 * out + 2, INK).limb({hip, foot}, 14 * out + 1, 10 * out, c);
      for (int j = 0; j < 3 && out > .5; j++) p.line(foot + Vec2{2. * j, 1}, foot + Vec2{5. + 3 * j, 2}, SINTER, 2);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    if (out > .05) {
      Vec2 head{62 + 32 * _neck, -4 + 8 * _pull + 2 * gait};
      p.limb({{36, 4}, mix(Vec2{36, 4}, head, .5) + Vec2{0, 5}, head}, 20 * out, 17 * out, INK)
        .limb({{36, 4}, mix(Vec2{36, 4}, head, .5) + Vec2{0, 5}, head}, 17 * out, 14 * out, SKIN);
      if (out > .4) p.blit("kettle_head", {in("snap")}, paint_head, head + Vec2{4, 0});
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    bool spins = in("spin");
    // Frame 4 is the shell at rest. A spin runs through 0 to 3 five times a second, and boiling
    // shakes it by 1 px.
    p.blit("kettle_shell", {spins ? int(20 * _t) % 4 : 4}, paint_shell,
      {0, -17 + gait + (in("boil") ? int(40 * _t) % 2 : 0)});
    if (spins)
      for (int i = 0; i < 4; i++) {
        // Four streaks, 30 px apart, share a width of 120 and start again at its left edge, so one
        // round takes .3 s.
        double x = mod(400 * _t + 30 * i, 120) - 60;
        still.line({x, -26}, {x - 12, 8}, fade({}, .35), 2);
      }
    steam(in("boil") ? .6 : .22, -40);
  }
};
const Rows<BossRow> here{boss<OldKettle>(SHEET)};
} // namespace
