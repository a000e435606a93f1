// The Brood Queen: lays eggs, which can be shot before they hatch, sprays grain, and bursts out of the ground where he
// stands.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/enemies/spacing.hpp"

namespace {
constexpr Color SHELL = "#8f98a6", AMBER = "#d8a040", GRAIN = "#c8a458", YOUNG = "#e6d4a0", LEGS = "#5c5866";
// FEET is half the box height in SHEET (46 / 2), so pos.y + FEET is the ground she stands on.
// Change both together, or her legs, the mound and the floor mark part from the floor.
constexpr double GRIP = 900, FEET = 23;
constexpr size_t BROOD = 4;
// spray() works out its arc from CORN.fall, so the aim follows if that number is changed.
const ShotSpec CORN{.lifetime = 2.6, .color = GRAIN, .radius = 5, .fall = 900},
  BURST{.lifetime = 2.6, .color = GRAIN, .radius = 5, .fall = 700};

const Sheet SHEET{.key = "brood_queen",
  .boss_name = "The Brood Queen",
  .max_hp = 58,
  .size = {100, 46},
  .color = SHELL,
  .burst_color = AMBER,
  .death_line = "She curls up in the spilled grain and stops moving. With nothing left to lay eggs, the holds will "
                "clear out within weeks.",
  .gravity = 1500,
  .start = {"wake", 1.4},
  .head = {32, 20},
  .tells = {{"rear", .45}, {"brace", .6}},
  .blast = {10, {}, {14, 24}, AMBER, GRAIN, {120, 50}},
  .wilt = {.6, .55, .5},
  .lies = {"rest", 10}};

// One creature plays both stages, so an egg and the grub it becomes take a single place in
// boss_minions. While hatch is above zero it is an egg with 1 health that hurts nobody by touch.
struct Grub : Creature { // an egg at first
  double hatch = 1.4;
  void _setup() override {
    max_hp = 1, size = {18, 12}, color = YOUNG, contact_damage = 0, no_champion = true, notices = false;
  }
  void _behave() override {
    if (hatch > 0) {
      if (on_floor) brake(500);
      // The crossing to zero happens in a single frame, since the outer test fails from then on.
      // That gives the grub its 2 health once, whole, and the power to hurt by touch.
      if ((hatch -= dt) <= 0) max_hp = hp = 2, contact_damage = 1, explosion(pos, 10, "#f0e0b0");
    } else
      face(), velocity.x = right_before(*this, 14) ? 0 : direction * 80.;
    // Both stages move here. An egg in the air isn't braked, so it keeps the sideways speed it was
    // thrown with until it lands.
    slide();
  }
  static Canvas paint_egg(const int *k) { // whether it cracks
    Canvas c(18, 20, {9, 10});
    fill_ball(c, {0, 0}, {5.5, 7}, hue_ramp("#e8c070", 6), .1, .2);
    c.rect(-3, -4, 2, 3, "#fff4d0");
    if (k[0]) c.line({-5, 0}, {-2, 2}, INK).line({-2, 2}, {1, -1}, INK).line({1, -1}, {5, 1}, INK);
    return c.outline(INK);
  }
  static Canvas paint_grub(const int *k) { // where its hump is, 0 to 3
    Ramp ramp = hue_ramp(YOUNG, 6);
    Canvas c(28, 20, {14, 11});
    // Painted from the tail forward, so that each ring overlaps the one behind it. The ring whose
    // index is k[0] sits 2 pixels higher, and stepping k[0] makes the hump travel.
    for (int i = 4; i >= 0; i--) {
      double r = 4.6 - .35 * abs(i - 1.5);
      c.rect(int(-6 + 3.6 * i), 4, 1, 3, "#7a4a24");
      fill_ball(c, {-6 + 3.6 * i, 1. - 2 * (i == k[0])}, {r, r}, ramp, .05, .1);
    }
    return c.disc(-9, 2, 3.4, "#7a4a24").rect(-10, 0, 2, 1, "#c08a4a").rect(-13, 4, 2, 1, "#3a2010").outline(INK);
  }
  void _draw_body(Pen &p) override {
    // In its last half second the egg flickers between whole and cracked and trembles by a pixel:
    // the warning that it is about to hatch.
    if (hatch > 0)
      p.blit("brood_egg", {hatch < .5 && int(20 * _t) % 2}, paint_egg, {hatch < .5 ? std::sin(60 * _t) : 0, -1});
    else
      p.blit("brood_grub", {int(10 * _t) % 4}, paint_grub, {0, -1});
  }
};

// She looks to the left.
Canvas paint_sac(const int *k) { // how swollen, 0 to 2
  Ramp amber = hue_ramp(mix(AMBER, "#f0d8a0", .3), 7), glow = hue_ramp(AMBER, 5);
  // The most swollen sac is 37 by 25. With the ball at its end it reaches 36 + 6 = 42 to the
  // right, just inside the canvas's 46, so there is little room to grow.
  double w = 33 + 2 * k[0], h = 22 + 1.5 * k[0];
  Canvas c(92, 68, {46, 34}), mask(92, 68, {46, 34});
  mask.oval({0, 0}, {w, h}, INK);
  dome(c, mask, amber, 18, {.grain = .15, .seed = 4});
  for (int i = 0; i < 12; i++) { // eggs show through
    // A spiral: 2.4 radians from egg to egg, and the square root spreads them evenly over the area
    // instead of crowding the middle. The .72 keeps them off the rim.
    Vec2 at = polar(2.4 * i, std::sqrt(i / 12.) * .72) * Vec2{w, h};
    c.oval(at, {4, 5}, k[0] ? glow[4] : amber[4]).set_px(int(at.x) - 1, int(at.y) - 2, Color("#fff4d0"));
  }
  // Five bands, each bulging 5 pixels to the right at mid height and not at all at top and bottom.
  // Testing x + 2 as well keeps both strokes inside the sac.
  for (int i = -2; i < 3; i++)
    for (int y = int(-h); y <= h; y++)
      if (int x = int(13 * i + 5 * (1 - y * y / (h * h))); c.filled(x, y) && c.filled(x + 2, y))
        c.set_px(x, y, darken(AMBER, .5)).set_px(x + 1, y, amber[5]);
  fill_ball(c, {w - 1, 3}, {4. + k[0], 4. + k[0]}, {"#5a2a10", "#8a4a1a", "#c87a2a"}, .1);
  if (k[0]) c.disc(int(w), 3, k[0], "#fff4d0");
  return c.outline(INK);
}
Canvas paint_fore(const int *k) { // thorax and helmet; whether she is dead
  Ramp shell = material_ramp(SHELL), helm = material_ramp("#6c7480");
  Canvas c(88, 60, {50, 32});
  // Each part gets its own canvas, shading and ink line before it is laid on, so the helmet stands
  // out against the thorax. The offset -50, -32 is the canvas's corner as seen from its origin.
  auto solid = [&](auto shape, const Ramp &ramp, int seed) {
    Canvas mask(88, 60, {50, 32}), part(88, 60);
    shape(mask);
    dome(part, mask, ramp, 10, {.grain = .25, .seed = seed});
    c.put(part.outline(INK), -50, -32);
  };
  solid([](Canvas &m) { m.oval({6, 0}, {26, 16}, INK); }, shell, 2);
  for (int i = 0; i < 3; i++) // plates
    for (int y = -15; y < 15; y++)
      if (int x = int(-8 + 12 * i + .03 * y * y); c.filled(x, y)) c.set_px(x, y, shell[0]).set_px(x + 1, y, shell[5]);
  for (int i = 0; i < 5; i++)
    c.line({-12. + 9 * i, -13. - i % 2}, {-9. + 9 * i, -18. - i % 2}, shell[2], 2); // bristles
  solid(
    [](Canvas &m) {
      m.poly({{-36, -2}, {-34, -13}, {-25, -19}, {-13, -17}, {-7, -6}, {-12, 5}, {-28, 8}}, INK);
    },
    helm, 5);
  c.line({-32, -12}, {-12, -14}, helm[5]).line({-32, -11}, {-12, -13}, helm[1]);
  for (int x : {-28, -21, -14}) c.rect(x, -9, 2, 2, helm[1]).set_px(x, -9, helm[5]);
  c.disc(-28, -2, 4, "#3a2010");
  if (!k[0]) c.disc(-28, -2, 3, AMBER).rect(-30, -4, 2, 2, "#fff4d0");
  return c.outline(INK);
}
Canvas paint_mound(const int *k) { // its height, 1 to 4
  Ramp ramp = hue_ramp(GRAIN, 6);
  Canvas c(108, 40, {54, 30}), mask(108, 40, {54, 30});
  // The base goes from right to left and the loop then adds the top from left to right, so the
  // outline runs round once without crossing itself.
  std::vector<Vec2> top{{50, 6}, {-50, 6}};
  for (int i = 0; i <= 12; i++) {
    double x = -50 + 100. * i / 12;
    // A parabola, highest in the middle: with k[0] = 3 the top is at 4 - 18 = -14 there and at 4
    // at both ends, before the noise roughens it.
    top.push_back({x, 4 - 6 * k[0] * (1 - x * x / 2500) + 3 * PIX::noise(i, 1, 7)});
  }
  mask.poly(top, INK);
  dome(c, mask, ramp, 8, {.grain = .8, .seed = 3});
  for (int i = 0; i < 60; i++)
    if (int x = int(96 * PIX::noise(i, 2, 7)) - 48, y = 4 - int(24 * PIX::noise(i, 3, 7)); c.filled(x, y))
      c.rect(x, y, 2, 1, i % 3 ? ramp[5] : ramp[1]);
  return c.outline(INK);
}

// A state machine, run once a frame by fight(). From "wake" or "rest" next_attack() picks "walk",
// "lay", "rear" or "dig". Laying and spraying lead straight back to "rest", while digging goes on
// through "tunnel", "brace" and "erupt" first. _sink and _rise are how deep she has sunk and how
// far she has reared; fight() moves them and _draw_body() turns them into pixels.
struct BroodQueen : Boss {
  double _sink = 0, _steps = 0, _rise = 0;
  int _volleys = 0;

  // "dig" is left out, as she is still drawn whole while she sinks.
  bool buried() const { return in("tunnel", "brace"); }
  void fight() override {
    announce();
    ease(_rise, in("rear"), 4);
    // Leg phase grows with the ground covered, not with time, so the feet keep pace at any speed.
    // One full stride takes about 70 pixels.
    _steps += abs(velocity.x) * dt * .09;
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (rested(GRIP)) next_attack();
      break;
    case "walk"_s:
      face();
      velocity.x = direction * (in_sight(40) ? 95 : 220) * rage;
      // While he is out of sight the timer alone doesn't end the walk. Coming within 150 pixels or
      // meeting a wall ends it at once.
      if ((up() && in_sight(40)) || abs(dx) < 150 || on_wall) next_attack();
      break;
    case "lay"_s:
      brake(GRIP);
      if (up()) lay(), _set_state("rest", .7);
      break;
    case "rear"_s:
      brake(GRIP);
      if (!up()) break;
      spray();
      // Hurt, she has two volleys: the first after .6 seconds, the second after another .45, then
      // the rest.
      if (--_volleys > 0)
        _set_state("rear", .45, {"hiss", -6, .7});
      else
        _set_state("rest", .95);
      break;
    case "dig"_s:
      stop();
      ease(_sink, 1, 2.2);
      puffs(12);
      // then() is true in the frame the state changes, so she becomes untouchable once, on going
      // under. erupt() and _death_started() must both undo it.
      if (then("tunnel", 1.7, {"dash", -8, .4})) untouchable(true);
      break;
    case "tunnel"_s: {
      // Within 12 pixels of him she counts as beneath him and stops, which keeps her from
      // jittering left and right.
      int way = abs(dx) > 12 ? int(sign(dx)) : 0;
      velocity.x = way * 210 * rage;
      puffs(8);
      if (up() || !way || on_wall) stop(), _set_state("brace", .6, {"stone_break", -4, .5});
      break;
    }
    case "brace"_s:
      // She no longer follows him here, so the marked spot is where she will come up and he has .6
      // seconds to leave it.
      stop();
      puffs(20);
      if (up()) erupt();
      break;
    case "erupt"_s:
      // The time test skips the first quarter second, when the floor she is leaving could pass for
      // a landing. At 540 up against a gravity of 1500 the leap lasts about .72 seconds and rises
      // some 97 pixels.
      if (landed() && _state_time < .75) stop(), _set_state("rest", .8);
      break;
    default: lost();
    }
    spare(in("erupt") && velocity.y >= 0); // up it strikes, not as it falls back
  }
  void next_attack() {
    face();
    // Without the wall test she could get stuck: "walk" ends at a wall by calling this method,
    // which would send her walking into it again. So at a wall she picks an attack though she
    // can't see him.
    if (foe && !in_sight(40) && !on_wall) return _set_state("walk", .4);
    bool full = boss_minions.size() >= BROOD + hurt;
    // 2 digs, 1 sprays, 3 walks if he is far. 0, and 3 when he is near, lay eggs, or spray if the
    // brood is full. With four young she sprays on a 0 unhurt, but lays when hurt, as the limit is
    // then five.
    int roll = rnd.whole(0, 3);
    if (roll == 3 && abs(dx) > 260) return _set_state("walk", 1.3);
    if (roll == 2) return _set_state("dig", .5, {"impact", -6, .5});
    if (roll != 1 && !full) return _set_state("lay", .85, {"splash", -6, .6});
    _volleys = hurt ? 2 : 1;
    _set_state("rear", .6, {"hiss", -6, .7});
  }
  void lay() { // tossed out behind her
    // Room up to five young: with three there, two eggs fit; with four, one. The casts matter, as
    // an unsigned size above five would wrap to a huge number instead of giving a negative room
    // and no eggs.
    int room = int(BROOD) + 1 - int(boss_minions.size());
    for (int i = 0; i < min(hurt ? 3 : 2, room); i++)
      boss_minions.join(parent()->add<Grub>([&](Grub &g) {
        g.pos = {arena.in(pos.x - direction * 62, 12), pos.y + 4};
        // Each egg flies further and higher than the last, at 90, 160 and 230 sideways, so they
        // don't land in a heap.
        g.velocity = {-direction * (90. + 70 * i), -220. - 40 * i};
      }));
    play({.snd = {{"enemy_hit", 0, .6}}}, pos);
  }
  void spray() {
    Vec2 mouth = at(56, -30);
    // Positive when he is higher, since y grows downwards. The grain must rise 30 pixels past him,
    // at no less than 420: for a height of 200 that is sqrt(1800 * 230), about 643. secs is the
    // time until it falls back to his height, and the distance divided by it is the sideways
    // speed. Level with him and 300 pixels off: 840 / 900 = .93 seconds, so about 321.
    double above = mouth.y - foe.pos.y,
           up = max(420, std::sqrt(2 * CORN.fall * max(above + 30, 0))), // to the roof, too
      secs = (up + std::sqrt(max(up * up - 2 * CORN.fall * above, 0))) / CORN.fall,
           far = foe ? clamp((foe.pos.x - mouth.x) / secs, -520, 520) : 220 * direction;
    // Five grains at .55, .8, 1.05, 1.3 and 1.55 of that speed: the middle one comes down near
    // him, the others short of him and beyond.
    for (int i = 0; i < 5; i++) fire(mouth, {far * (.55 + .25 * i) + rnd.real(-15, 15), -up + rnd.real(-30, 30)}, CORN);
    play({.snd = {{"blaster", -8, .55}}}, pos);
  }
  void erupt() {
    untouchable(false), _sink = 0;
    velocity = {0, -540};
    // The step is the whole spread divided by the gaps between shots, so six or eight cover the
    // same 126 degrees, 25 or 18 apart.
    fan(pos - Vec2{0, 10}, {0, -1}, hurt ? 8 : 6, .7 * PI / (hurt ? 7 : 5), 330, BURST);
    play({.boom = {40, GRAIN}, .kick = .2}, pos + Vec2{0, 18});
    _set_state("erupt", 1, {"impact", 2, .5});
  }
  void puffs(double per_second) {
    if (chance(per_second))
      explosion(pos + Vec2{rnd.real(-40, 40), 19}, rnd.real(8, 15), darken(GRAIN, rnd.real(0, .3)));
  }
  // She may die half sunk in "dig"; without this her body would stay in the ground.
  void _death_started() override { untouchable(false), _sink = 0; }
  Vec2 _tell_at() override { return buried() ? Vec2{0, FEET - 16} : Boss::_tell_at(); }

  void _draw_body(Pen &p) override {
    if (buried()) {
      double shake = in("brace") ? int(30 * _t) % 3 - 1 : 0;
      if (in("brace")) floor_mark(*this, {pos.x, pos.y + FEET}, 50, _tell_k(), AMBER);
      for (int s : {0, 1}) // her feelers stay out
        p.line({8. + 9 * s, 4}, {14. + 9 * s, -10 + 3 * std::sin(6 * _t + s)}, INK, 3)
          .line({8. + 9 * s, 4}, {14. + 9 * s, -10 + 3 * std::sin(6 * _t + s)}, AMBER);
      return void(p.blit("brood_mound", {in("brace") ? 3 : 2}, paint_mound, {shake, FEET - 13.}));
    }
    double sunk = 26 * _sink, lift = 13 * _rise, breath = std::sin(2.5 * _t);
    int swell = in("lay") ? 1 + int(10 * _t) % 2 : 0;
    bool walks = abs(velocity.x) > 20 && on_floor;
    // Cuts off what is below the ground line, so that her body vanishes into the floor as it
    // sinks. It has to be lifted again before the mound is drawn.
    p.clip({-120, -120, 240, 120. + FEET});
    auto legs = [&](bool near) {
      for (int i = 0; i < 3; i++) {
        // The near and far legs are half a stride apart. The cosine lifts a foot just while the
        // sine carries it forward, so it is on the ground on the way back.
        double a = _steps + i * 2.1 + (near ? 0 : PI), step = walks ? 7 * std::sin(a) : 0,
               up = walks ? max(std::cos(a), 0) * 5 : 0;
        // The front hip takes the whole lift, the next .55 of it and the last .1, so she tilts up
        // about her hind legs. Feet are set from FEET, not from the hip, and stay on the floor.
        Vec2 hip{24. - 15 * i, 4 + sunk - lift * (1 - .45 * i)},
          foot{hip.x + std::array{20, 3, -20}[size_t(i)] + step, FEET - up},
          knee = mix(hip, foot, .5) + Vec2{std::array{7., 4., -6.}[size_t(i)], -13};
        if (i == 0 && _rise > .2) foot = hip + Vec2{22, 4 - 10 * std::sin(12 * _t)}, knee = hip + Vec2{14, -13};
        if (in("dig")) foot.x += 5 * std::sin(26 * _t + i);
        Color c = near ? LEGS : darken(LEGS, .35);
        p.limb({hip, knee}, 8, 6, INK)
          .limb({knee, foot}, 6, 3, INK)
          .limb({hip, knee}, 5, 4, c)
          .limb({knee, foot}, 4, 2, c);
        p.disc(knee, 2, lighten(c, .25));
      }
    };
    // Far legs, sac, near legs, in this order, so that the sac hangs between them.
    legs(false);
    p.blit("brood_sac", {swell}, paint_sac, {-30, -8 + sunk + .6 * breath + .2 * lift});
    legs(true);
    Vec2 head{10, -8 + sunk - lift};
    // The snout: it droops, rises to spray, and reaches down to dig.
    Vec2 root = head + Vec2{30, 4}, bend = root + (in("dig") ? Vec2{12, 4} : mix(Vec2{15, -3}, {12, -9}, _rise)),
         tip = root + (in("dig") ? Vec2{12, 22} : mix(Vec2{22, 16. + breath}, {24, -14}, _rise));
    p.limb({root, bend, tip}, 10, 6, INK).limb({root, bend, tip}, 7, 3, "#5a5e6a");
    // Five rings at even steps along the bent snout: two before the bend, one on it, two after.
    for (int i = 1; i < 6; i++)
      p.disc(i < 3 ? mix(root, bend, i / 3.) : mix(bend, tip, (i - 3) / 3.), 2.4,
        i % 2 ? Color("#3e424c") : Color("#787e8c"));
    // The jaws open wide in the last quarter second before the spray.
    double gape = in("rear") && _state_time < .25 ? 5 : 2;
    for (int s : {-1, 1}) p.line(tip, tip + Vec2{6, s * gape}, INK, 3).line(tip, tip + Vec2{6, s * gape}, AMBER);
    for (int i : {0, 1}) {
      Vec2 end = bend + Vec2{10. + 6 * i, _dying ? 9 : -16 + 2 * std::sin(3 * _t + 1.3 * i)};
      p.path({bend, bend + Vec2{3, _dying ? -3. : -10}, end}, INK, 2).disc(end, 2, i ? darken(AMBER, .3) : AMBER);
    }
    p.blit("brood_queen", {_dying}, paint_fore, head + Vec2{0, .4 * breath}, -.25 * _rise);
    p.clip({});
    if (_sink > .1) p.blit("brood_mound", {int(clamp(3 * _sink, 1, 3))}, paint_mound, {0, FEET - 13.});
  }
};
const Rows<BossRow> here{boss<BroodQueen>(SHEET)};
} // namespace
