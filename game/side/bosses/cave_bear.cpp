// The Cirque Sleeper: a bear of frost and ice. It strikes with its claw, throws ice at who keeps away, and rears up to
// roar, until the roof comes down. Then it is out of breath.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color FUR = "#4a5468", LIGHT = "#6a788e", FROST = "#e8f4ff", ICE = "#c8e8ff", CLAW = "#f0ecf8",
                EYE = "#ffc860";
// FEET is half the height in SHEET. UNDER_IT is how far in front of its middle he must stand for
// the reared bear to tower over him.
constexpr double FEET = 35, UNDER_IT = 46;
constexpr Vec2 HIP{-34, 14}; // about which it rears up
const ShotSpec SNOW{.lifetime = 1.6, .color = FROST, .radius = 5, .look = "stone", .fall = 900},
  LUMP{.lifetime = 2.4, .color = ICE, .accent = FROST, .radius = 14, .look = "stone", .fall = 900},
  ICICLE{.lifetime = 3, .color = ICE, .radius = 7, .look = "seed", .fall = 700};

// Declared early because SHEET names it as what remains.
void lies(Pen &p);
// The winds in .moves and the lengths in .tells are the same numbers, .55, .8 and .9. Change them
// in pairs, or the warning and the move drift apart.
const Sheet SHEET{.key = "cave_bear",
  .boss_name = "The Cirque Sleeper",
  .max_hp = 240,
  .size = {120, 70},
  .color = FUR,
  .burst_color = FROST,
  .death_line = "The Cirque Sleeper turns round twice, lies down and lets the snow cover it. Nobody dares to cheer.",
  .start = {"prowl", 1.5},
  .head = {62, 20},
  .tells = {{"raise", .55}, {"scoop", .8}, {"rise", .9}},
  .opens = {{"pant", 1.5}},
  .open_spark = ICE,
  .moves = {{.to = "rise", .wind = .9, .first = 7, .again = 11, .hurt = 9, .cry = {"growl", 0, .5}},
    {.to = "raise", .wind = .55, .first = 0, .again = 0, .n = 1, .n_hurt = 2, .near = 150, .cry = {"growl", -8, .8}},
    {.to = "scoop", .wind = .8, .first = 4, .again = 6, .hurt = 4.5, .far = 210, .cry = {"ice_crack", -4, .6}}},
  .blast = {12, {20, 60}, {10, 22}, FROST, FUR},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *) {
  Ramp fur = material_ramp(FUR), ice = PIX::ramp_colors("ice"), plates = material_ramp(LIGHT);
  Clay c(156, 104);
  c.lump({{-58, 0}, {-54, -26}, {-32, -36}, {0, -28}, {34, -30}, {58, -16}, {62, 10}, {44, 28}, {0, 24}, {-40, 28},
           {-58, 18}},
    fur, 22, .9);
  for (int i = 0; i < 90; i++) { // shaggy, lighter toward the upper left
    double x = -56 + 114 * PIX::noise(i, 1, 6), y = -30 + 56 * PIX::noise(i, 2, 6);
    // Both ends are tested, so that no hair hangs out over the edge of the body.
    if (c.filled(int(x), int(y)) && c.filled(int(x) + 5, int(y) + 6))
      c.line({x, y}, {x + 3, y + 5. + i % 3}, fur[size_t(y > 4 ? 1 + i % 2 : 2 + i % 3)]);
  }
  for (int i = 0; i < 16; i++) // fringe under its belly
    c.poly({{-46. + 6 * i, 20}, {-39. + 6 * i, 20}, {-41. + 6 * i, 30. + i % 3 * 3}}, fur[size_t(1 + i % 2)]);
  for (int i = 0; i < 6; i++) { // plates along its back, each with a spike of ice
    // The plates follow an arch: the first sits at y = -25, the third near the top at -32.5. Their
    // spikes are by turns 19 and 27 tall, and the plate is laid over the foot of its spike.
    double x = 50 - 19 * i, y = -22 - 11 * std::sin(PI * (i + .6) / 6.4), tall = i % 2 ? 27 : 19;
    c.slab({{x - 7, y + 2}, {x + 5, y - tall}, {x + 9, y + 3}}, ice, 3, .1);
    c.lump({{x - 13, y + 8}, {x - 8, y - 5}, {x + 8, y - 5}, {x + 14, y + 8}, {x, y + 12}}, plates, 6, .5);
    c.mark({x - 7, y - 3}, {12, 2}, FROST);
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // its mouth: shut, open; whether it is worn out
  Ramp fur = material_ramp(lighten(FUR, .04)), brow = material_ramp(LIGHT), ivory = hue_ramp("#f0e8d8", 6);
  Clay c(100, 88);
  // How far the jaws part. All the shifts are multiples of it, so one set of points makes both
  // heads: open, the lower jaw drops by up to 9 and the snout lifts by 2.7.
  double g = 9. * k[0];
  for (int x : {12, 24})
    c.ball({x * 1., -22}, {8, 9}, fur, 5, .5).ball({x - 1., -21}, {4, 5}, hue_ramp("#8a6a78", 5), 3, .2);
  c.lump({{16, 8}, {-6, 8 + .4 * g}, {-34, 10 + g}, {-30, 20 + g}, {-4, 22 + .6 * g}, {18, 20}}, fur, 7, .6);
  if (k[0])
    c.poly({{6, 4}, {-32, 2 - .4 * g}, {-30, 12 + g}, {8, 14}}, "#3a1420")
      .poly({{0, 9}, {-22, 9 + .7 * g}, {-14, 11 + g}, {4, 13}}, "#b05060");
  c.lump({{36, 14}, {34, -14}, {18, -25}, {-4, -22}, {-20, -12}, {-42, -6 - .3 * g}, {-44, 4 - .3 * g}, {-20, 8},
           {4, 12}, {20, 24}},
    fur, 14, .8);
  for (int i = 0; i < 24; i++) {
    double x = 2 + 30 * PIX::noise(i, 1, 8), y = -18 + 32 * PIX::noise(i, 2, 8);
    if (c.filled(int(x), int(y)) && c.filled(int(x) + 4, int(y) + 5))
      c.line({x, y}, {x + 4, y + 4}, fur[size_t(1 + i % 4)]);
  }
  c.lump({{-20, -12}, {-12, -22}, {10, -25}, {18, -17}, {2, -13}, {-12, -8}}, brow, 5, .5)
    .mark({-8, -20}, {14, 2}, FROST);
  c.disc(-42, -3 - int(.3 * g), 4, INK).dot({-43, -5 - .3 * g}, "#9aa8c0");
  for (int i = 0; i < 4; i++) { // tusks, like a fan
    Vec2 root{-34. + 7 * i, 6 - .2 * g}, tip = root + Vec2{-7. + 3 * i - .4 * g, 13. + i % 2 * 4 + .4 * g};
    c.limb({root, mix(root, tip, .6) + Vec2{-3, 0}, tip}, {6, 5, 2}, INK)
      .limb({root, mix(root, tip, .6) + Vec2{-3, 0}, tip}, {4, 3, 1}, ivory[size_t(5 - i % 2)]);
  }
  for (int i = 0; i < 3; i++) {
    int x = -14 + 9 * i, y = -8 - i;
    c.disc(x, y, 3.6, INK).disc(x, y, 2.4, k[1] ? Color("#8a6a40") : Color(EYE));
    // The worn-out bear gets a lid over the upper half of each eye in place of the glint.
    if (k[1])
      c.rect(x - 3, y - 3, 7, 3, brow[2]);
    else
      c.dot({x - 1., y - 1.}, Color{});
  }
  return c.outline(INK);
}
Canvas paint_paw(const int *) {
  Ramp fur = material_ramp(lighten(FUR, .06));
  Clay c(64, 56);
  for (int i = 0; i < 4; i++) {
    std::vector<Vec2> way{{-10. + 3 * i, 2. + 4 * i}, {-22. + 2 * i, 6. + 4 * i}, {-29. + 4 * i, 17. + 2.4 * i}};
    c.limb(way, {8, 6, 2}, INK).limb(way, {6, 4, 1}, i % 2 ? CLAW : darken(CLAW, .14));
  }
  c.lump({{-18, -4}, {-6, -16}, {14, -14}, {22, 4}, {10, 18}, {-8, 18}}, fur, 9, .8);
  return c.mark({-8, -11}, {16, 2}, FROST).outline(INK);
}

void lies(Pen &p) { // under the snow
  p.blit("bear_body", {}, paint_body, {0, -12});
  p.dome({-30, 3}, 58, 38, FROST).dome({34, 3}, 52, 32, FROST).dome({2, 3}, 88, 22, lighten(FROST, .4));
}

// "prowl" walks up to him and lets choose() pick from the moves in SHEET. "raise" strikes and
// "scoop" throws, and both return to "prowl"; "rise" goes through "roaring" and "pant" first. The
// poses are eased in the states and read when it is drawn, but _rear is more than looks: it also
// moves the head's hit part and decides what fight() passes to spare().
struct CaveBear : Boss {
  // The first three run from 0 to 1: how far it has reared up, how high the claw is, how fresh the
  // last blow is. _walk is the phase of its legs and grows with the way it has gone.
  double _rear = 0, _paw = 0, _cut = 0, _walk = 0;
  HitPart *_head = nullptr; // before its box, or above it

  bool begin() override { return _head = &part(32), _head->touch = 0, true; }
  // Turned about HIP by the same angle as the pen in _draw_body(), so that the hit part stays on
  // the drawn head. Fully reared, (64, -18) comes to about (16, -76).
  Vec2 head() const { return HIP + (Vec2{64, -18} - HIP).turned(-.75 * _rear); }
  void fight() override {
    announce();
    _walk += abs(velocity.x) * dt * .07;
    // Outside the switch, so that the mark of a blow fades whatever state comes after it.
    ease(_cut, 0, 4);
    // The brake is weaker in "raise", so it slides on into its blow.
    if (!in("prowl")) brake(in("raise") ? 800 : 3000);
    switch (_state) {
    case "prowl"_s:
      ease(_rear, 0, 3), ease(_paw, 0, 3);
      // While comes() is moving it, it neither steers for itself nor picks a move.
      if (comes()) break;
      if (foe) face();
      // Within 90 of him it stops, so that it does not push on through him.
      drive(abs(dx) > 90 ? direction * (hurt ? 115 : 80) * rage : 0, 400);
      choose("prowl", 0);
      break;
    case "raise"_s:
      ease(_paw, 1, 3);
      if (!up()) break;
      swipe();
      // Turns only after the blow. He can get behind it while the claw is up, and a second blow
      // then goes to his new side.
      if (foe) face();
      if (!again("raise", .35)) _set_state("prowl", 1);
      break;
    case "scoop"_s:
      ease(_paw, .7, 2);
      // With no foe it keeps the lump in its claw until there is one.
      if (!up() || !foe) break;
      lob(at(50, -50), foe.pos, 1.1, LUMP);
      _paw = 0;
      _set_state("prowl", 1, {"slash", -2, .5});
      break;
    case "rise"_s:
      ease(_rear, 1, 1.4);
      // roar() runs once, in the frame in which the state changes.
      if (then("roaring", .8, {"growl", 2, .35})) roar();
      break;
    case "roaring"_s:
      // A new jolt each frame makes it shake. Nothing eases _rear here, so it stays up until
      // "pant" brings it down.
      _hit_recoil = {rnd.real(-2, 2), rnd.real(-1, 1)};
      then("pant", hurt ? 1.6 : 1.3);
      break;
    case "pant"_s:
      ease(_rear, 0, 4);
      if (chance(6)) play({.dust = {2, 40, 0, FROST}}, at(70, -10));
      then("prowl", .8);
      break;
    default: lost();
    }
    // In the second case he has to be in front: facing left with dx = -60 the product is 60 and
    // counts, with dx = -30 or with him behind it does not.
    spare(in("pant") || (_rear >= .5 && dx * direction >= UNDER_IT)); // it towers over who stands before it
    _head->put(at(head().x, head().y));
  }
  void swipe() {
    Vec2 reach = at(80, 0);
    _paw = 0, _cut = 1;
    // A circle of 84 about a point 80 ahead, so it reaches 164 forward. The slash in _draw_body()
    // is drawn out to 54 + 100 = 154; keep the two close.
    harm(distance(foe.pos, at(80, -10)) < 84, reach, hurt ? 2 : 1); // as far as its claws are seen to go
    // Three stones at (200, -200), (260, -250) and (320, -300), each flung farther and higher than
    // the last.
    for (int i = 0; i < 3; i++) fire(reach + Vec2{0, 20}, {direction * (200. + 60 * i), -200. - 50 * i}, SNOW);
    play({.snd = {{"slash", 0, .4}}, .dust = {10, 160, 0, FROST}, .kick = .2}, reach + Vec2{0, 30});
  }
  void roar() {
    play({.kick = .5, .flash = {.3, FROST}}, pos);
    // Added to the speed he has, not put in its place: within 260 he is thrown away from the bear
    // and upward.
    if (foe && abs(dx) < 260) foe.body->velocity += {sign(dx) * 520, -260};
    _say_next();
    for (int i = 0; i < (hurt ? 9 : 6); i++) { // the first one is always his
      ShotSpec icicle = ICICLE;
      // A hang of its own for each, so that they do not all drop at once. ICICLE is constant,
      // hence the copy.
      icicle.hang = rnd.real(0, .5);
      let_fall(!i && foe ? foe.pos.x : rnd.real(arena.left + 40, arena.right - 40), icicle);
    }
  }

  void _death_shudder(double k) override { Boss::_death_shudder(k), ease(_rear, 0, 1.5); }
  Vec2 _tell_at() override { return {direction * head().x, head().y - 10}; }
  void _draw_body(Pen &p) override {
    bool roars = in("roaring"), pants = in("pant"), walks = abs(velocity.x) > 5;
    double breath = (pants ? 2.5 : 1) * std::sin((pants ? 9 : 2) * _t);
    // This pen turns with the rearing body, while p stays level. The hind legs are drawn with p
    // and so keep to the ground.
    Pen q = p.turned(HIP, -.75 * _rear);
    auto paw = [&](const Pen &on, Vec2 top, Vec2 foot, double w, bool far) {
      Vec2 knee = mix(top, foot, .5) + Vec2{far ? -5. : 5, 0};
      Color c = darken(FUR, far ? .35 : .05);
      on.limb({top, knee, foot}, w + 3, w * .7 + 3, INK).limb({top, knee, foot}, w, w * .7, c);
      on.blob(foot + Vec2{5, 2}, {12, 6}, INK).blob(foot + Vec2{5, 2}, {10.5, 4.5}, c);
      for (int i = 0; i < 3; i++)
        on.line(foot + Vec2{9. + 3 * i, 3}, foot + Vec2{13. + 3 * i, 5}, far ? darken(CLAW, .4) : CLAW, 2);
      on.rect({foot.x - 3, foot.y - 6, 9, 2}, far ? darken(FROST, .45) : FROST);
    };
    auto leg = [&](double x, double w, bool far, double phase) {
      double a = 2 * _walk + phase;
      paw(p, {x, 8}, {x + 4 + 10 * walks * std::sin(a), FEET - 7 - 7 * walks * max(std::cos(a), 0)}, w, far);
    };
    // Far hind leg and near arm have the phase PI, far foreleg and near hind leg 0, so the feet go
    // in diagonal pairs.
    leg(-26, 26, true, PI);
    // Past .3 the foreleg leaves the ground, and is drawn with the turned pen, pawing the air.
    if (_rear < .3)
      leg(46, 20, true, 0);
    else
      paw(q, {46, 6}, {64, 22 + 3 * std::sin(8 * _t)}, 20, true);
    q.blit("bear_body", {}, paint_body, {0, -2 + .4 * breath});
    leg(-42, 28, false, 0);
    q.blit("bear_head", {roars || pants, pants}, paint_head, {62, -12 + breath + (pants ? 5 : 0)},
      (pants ? .1 : 0) - (roars ? .2 : 0));
    // The arm with the claw: on the ground, until it is raised.
    Vec2 root{34, 4}, down{44 + 9 * walks * std::sin(2 * _walk + PI), FEET - 19}, up{66, -46};
    if (_rear > .3) down = {62, 14};
    // _paw lifts the claw from down to up, then _cut draws it to (114, -4). A blow sets them to 0
    // and 1, so the claw is at full reach at once and goes back down as _cut fades.
    Vec2 claw = mix(mix(down, up, _paw), {114, -4}, _cut), elbow = mix(root, claw, .5) + Vec2{-9 * _paw, 6};
    q.limb({root, elbow, claw}, 27, 20, INK).limb({root, elbow, claw}, 24, 17, lighten(FUR, .03));
    q.blit("bear_paw", {}, paint_paw, claw + Vec2{4, 2}, -.9 * _paw);
    for (int i = 0; i < 4 && _cut > 0; i++) // how far its claws went
      q.arc({54, 0}, 100 - 9 * i, -1.15, .8, fade(FROST, _cut * (.9 - .15 * i)), 3);
    if (in("scoop") && !_dying)
      q.disc(claw + Vec2{8, -16}, 15, INK).disc(claw + Vec2{8, -16}, 13.5, ICE).disc(claw + Vec2{4, -20}, 5, FROST);
    if (roars && !_dying)
      for (int i = 0; i < 3; i++)
        q.arc({96, -14}, 14 + 50 * mod(2.5 * _t + i / 3., 1), -.7, .7, fade(FROST, 1 - mod(2.5 * _t + i / 3., 1)), 3);
    if (pants || mod(_t, 1.6) < .5) {
      // How far a puff of breath has drifted, from 0 to 1. Panting makes two a second without a
      // pause; otherwise one lasts .5 out of every 1.6 seconds.
      double k = pants ? mod(2 * _t, 1) : mod(_t, 1.6) / .5;
      p.disc({104 + 18 * k, (pants ? 8 : -6) - 8 * k}, 5 + 8 * k, fade({}, .3 * (1 - k)));
    }
    if (pants) draw_daze(p, {56, -52});
  }
};
const Rows<BossRow> here{boss<CaveBear>(SHEET)};
} // namespace
