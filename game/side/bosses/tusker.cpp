// The Tusker: slides on its belly into the wall, shakes icicles down and lies stunned; slams the ice, and bellows until
// the roof comes down.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color HIDE = "#5a6a78", DARK = "#38424e", TUSK = "#f0e8d0", ICE = "#d8f0ff";
constexpr double FEET = 35, SLIDES = 420; // px/s, at least
const ShotSpec BALL{.lifetime = 2.2, .color = ICE, .radius = 7}, SLOW{.lifetime = 2.6, .color = ICE, .radius = 6},
  ICICLE{.lifetime = 3, .color = ICE, .radius = 6, .look = "seed", .fall = 900};

const Sheet SHEET{.key = "tusker",
  .boss_name = "The Tusker",
  .max_hp = 210,
  .size = {150, 70},
  .color = HIDE,
  .burst_color = ICE,
  .death_line = "The Tusker lays its head on the ice and stops breathing. Far out, something answers.",
  .start = {"wake", 1.6},
  .head = {62, 14},
  .tells = {{"rear", .9}, {"lift", .8}, {"bellow", 1.4}},
  .opens = {{"stunned"}},
  .open_spark = ICE,
  .moves = {{.to = "rear", .wind = .9, .first = 4, .again = 8, .hurt = 6, .n_hurt = 2, .cry = {"growl", -2, .5}},
    {.to = "bellow", .wind = 1.4, .first = 7, .again = 12, .hurt = 9, .cry = {"growl", 0, .4}},
    {.to = "lift", .wind = .8, .first = 3, .again = 5.5, .hurt = 4, .near = 420}},
  .blast = {12, {20, 70}, {10, 22}, ICE, lighten(HIDE, .3)},
  .lies = {"wake", 10}};

// It looks to the left.
Canvas paint_body(const int *) {
  Ramp hide = material_ramp(HIDE), ice = PIX::ramp_colors("ice"), dark = material_ramp(DARK);
  // part has its origin in the corner, unlike c, so body points are moved by 92, 66 when tested or
  // painted there, and put() moves them back. Each layer is outlined before the next one covers
  // it.
  Canvas c(196, 108, {92, 66}), mask(196, 108, {92, 66}), part(196, 108), tail(196, 108, {92, 66});
  tail.poly({{66, 14}, {92, 2}, {98, 8}, {86, 16}, {100, 28}, {88, 32}, {64, 26}}, INK);
  dome(c, tail, dark, 7, {.grain = .3, .seed = 2});
  c.outline(INK);
  for (int i = 0; i < 7; i++) { // spikes of ice along its back
    double u = .08 + .13 * i, x = -56 + 124 * u, y = -30 + 26 * u * u, tall = i % 2 ? 20 : 14;
    c.poly({{x - 6, y + 8}, {x + 5 + 3 * u, y - tall}, {x + 9, y + 9}}, ice[2])
      .poly({{x - 6, y + 8}, {x + 5 + 3 * u, y - tall}, {x, y + 8}}, ice[5]);
  }
  c.outline(INK);
  std::vector<Vec2> edge;
  for (int i = 0; i <= 20; i++) {
    double u = i / 20.;
    // The back is highest near x = 8, at y = 33 - 64 = -31, and the power of .6 makes it blunt.
    // The sine's angle must stay between 0 and PI, since pow() of a negative number with .6 gives
    // NaN.
    edge.push_back({-66 + 140 * u, 33 - 64 * std::pow(std::sin(PI * clamp(.12 + .88 * (1 - u), 0, 1) * .93), .6)});
  }
  for (Vec2 at : {Vec2{76, 22}, {64, 32}, {30, 34}, {-40, 34}, {-62, 29}}) edge.push_back(at);
  mask.poly(edge, INK);
  dome(part, mask, hide, 24, {.grain = .3, .seed = 5});
  for (int i = 0; i < 6; i++) // folds of blubber
    for (int y = -30; y < 24; y++)
      if (int x = int(-44 + 20 * i + 5 * std::sin(y * .09) + y * .12);
          part.filled(x + 92, y + 66) && part.filled(x + 92, y + 60))
        part.rect(x + 92, y + 66, 2, 1, hide[1]).set_px(x + 94, y + 66, hide[5]);
  for (int i = 0; i < 40; i++) // frost and scars
    if (int x = int(130 * PIX::noise(i, 1, 4)) - 60, y = int(60 * PIX::noise(i, 2, 4)) - 32;
        part.filled(x + 92, y + 66) && part.filled(x + 96, y + 67))
      part.rect(x + 92, y + 66, 2 + i % 3, 1, y < -6 ? Color("#d8f0ff") : Color(hide[1]));
  c.put(part.outline(INK), -92, -66);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its mouth is open, and its eyes are shut
  Ramp hide = material_ramp(lighten(HIDE, .05)), dark = material_ramp(DARK), ivory = hue_ramp(TUSK, 6);
  Canvas c(84, 96, {50, 38}), mask(84, 96, {50, 38}), part(84, 96), brow(84, 96, {50, 38}), plate_(84, 96);
  // The points are moved 1.5 px to the left after the tusk is drawn, so the highlight lies along
  // its front edge and not down the middle.
  auto tusk = [&](Vec2 root, double tall, double w, double bias) {
    std::vector<Vec2> way{root, root + Vec2{-5, tall * .4}, root + Vec2{-3, tall * .8}, root + Vec2{3, tall}};
    c.limb(way, {w + 3, w + 2, w, 3}, INK).limb(way, {w, w - 1, w - 2, 1}, darken(TUSK, bias));
    for (Vec2 &at : way) at += {-1.5, 0};
    c.limb({way[0], way[1], way[2]}, {2, 2, 1}, lighten(TUSK, .4 - bias));
  };
  // The far tusk is shorter and darker and goes under the head. The near one is drawn last, over
  // the muzzle and whiskers.
  tusk({-8, 10}, 40, 7, .25);
  if (k[0]) c.oval({-20, 15}, {13, 11}, INK).oval({-20, 15}, {11, 9}, "#5a1a24").oval({-18, 18}, {7, 4}, "#a85060");
  // Both ovals go into one mask, so skull and muzzle are shaded as a single lump without a seam.
  mask.oval({0, 0}, {25, 23}, INK).oval({-20, 6}, {18, 13}, INK);
  dome(part, mask, hide, 13, {.grain = .25, .seed = 7});
  c.put(part.outline(INK), -50, -38);
  brow.poly({{-22, -10}, {-12, -22}, {12, -25}, {22, -12}, {8, -10}, {-10, -5}}, INK);
  dome(plate_, brow, dark, 6, {.grain = .3, .seed = 8});
  c.put(plate_.outline(INK), -50, -38);
  for (auto [x, y] : {std::array{-14, -3}, {-5, -5}, {-11, 3}, {-2, 1}})
    if (k[1])
      c.line({x - 2, y}, {x + 2, y + 1}, INK, 2);
    else
      c.disc(x, y, 2.6, INK).disc(x, y, 1.5, "#9ad8ff").rect(x, y - 1, 1, 1, Color{});
  for (int i = 0; i < 10; i++)
    c.line({-34. + 3 * i, 9. + i % 2}, {-38. + 3.4 * i, 21. + i % 3 * 2}, ivory[size_t(2 + i % 3)]); // whiskers
  tusk({-22, 12}, 44, 9, 0);
  return c.outline(INK);
}

// It chooses its moves in hump. lift leads to slam, rear to slide, and crash() to another slide or
// to stunned; slam, stunned and bellow lead back to hump. _rear is the tilt that drawing and head
// share: above 0 the head rises, below 0 the tail does.
struct Tusker : Boss {
  double _rear = 0, _heave = 0;
  HitPart *_head = nullptr; // it rises far above its box

  bool begin() override { return _head = &part(30), _head->touch = 0, true; }
  void fight() override {
    announce();
    // hump and slide set their own speed, which the brake would fight. rear brakes more gently
    // than the rest, so it may still glide a little.
    if (!in("hump", "slide")) brake(in("rear") ? 800 : 3000);
    switch (_state) {
    case "wake"_s: then("hump", 2); break;
    case "hump"_s:
      ease(_rear, 0, 3);
      _heave += abs(velocity.x) * dt * .05;
      if (comes(300)) break;
      face();
      // The negative half of the sine becomes 0, so it pushes for about .8 seconds and then rests
      // as long.
      drive(abs(dx) < 140 ? 0 : direction * (hurt ? 130 : 100) * max(std::sin(4 * _t), 0) * rage, 500);
      choose("hump", .8);
      break;
    case "rear"_s:
      ease(_rear, 1, 2.5);
      // It follows him until the rear is over. The slide keeps the direction it had then, so he
      // can get out of its way.
      face();
      if (!then("slide", 4, {"dash", 0, .4})) break;
      velocity.x = 640 * direction;
      play({.kick = .2}, pos);
      break;
    case "slide"_s:
      ease(_rear, -.15, 4);
      // Multiplying by direction on both sides makes the lower limit work either way: facing left
      // at -300, max(300, 420) gives 420 and so -420.
      if (!blocked()) velocity.x = direction * max(velocity.x * direction, SLIDES); // also after it was stopped
      drive(560 * direction, 120);
      if (chance(30)) PFX::sparks(*parent(), at(-60, 31), ICE, unit({-direction * 1., -.6}), 2, 160, 40);
      if (blocked() || up()) crash();
      break;
    case "stunned"_s:
      ease(_rear, -.3, 4);
      then("hump", 1.4);
      break;
    case "lift"_s:
      ease(_rear, .8, 3);
      if (up()) slam();
      break;
    case "slam"_s: then("hump", 1.2); break;
    case "bellow"_s:
      // _rear is set outright here, to tremble between .45 and .55. The icicles come during the
      // warning itself, since the state goes straight on to hump.
      _rear = .5 + .05 * std::sin(30 * _t);
      if (every(.35)) rain(hurt ? 2 : 1, 260, ICICLE);
      then("hump", 1);
      break;
    default: lost();
    }
    spare(in("stunned"));
    // This comes after the switch, so the head part follows the _rear of this frame.
    _head->put(pos + _tell_at(), _rear > 0);
  }
  void crash() {
    play({.snd = {{"impact", 0, .5}}, .dust = {14, 180, 0, ICE}, .kick = .35}, at(75, 0));
    rain(4, 260, ICICLE);
    // When again() agrees it turns and stays in slide, with a new push of SLIDES; otherwise it is
    // stunned for 2 seconds. The four icicles come with either outcome.
    if (again("slide", 4)) { // back the other way
      direction = -direction, velocity.x = SLIDES * direction;
      return;
    }
    stop();
    _set_state("stunned", 2);
  }
  void slam() {
    _rear = -.2;
    Vec2 foot = at(70, 27);
    waves(foot, 10, 340, BALL);
    // The second set is slower, 220 against 340, so the two draw apart as they go.
    if (hurt) waves(foot, 0, 220, SLOW);
    play({.dust = {12, 160, 0, ICE}, .kick = .3}, foot);
    _set_state("slam", .5, {"impact", 2, .6});
  }

  Vec2 _tell_at() override { // its head rises as it rears
    // The resting point 68, -10 is turned about the hind foot. At _rear = 1 it comes to about 40,
    // -56, so 46 px up and 28 back. _draw_body() turns about the same foot unless _rear is
    // negative.
    Vec2 foot{-60, FEET}, head = foot + (Vec2{68, -10} - foot).turned(-.4 * _rear);
    return {direction * head.x, head.y};
  }
  void _draw_body(Pen &p) override {
    // It rises about its hind end. With its nose down it lifts its tail, or its tusks would sink into the ice.
    if (_dying) p.clip({-160, -160, 320, 160 + FEET}); // its head lies on the ice, its tusks in it
    Pen q = p.turned({_rear < 0 ? 56. : -60., FEET}, -.4 * _rear);
    double breath = 1.5 * std::sin(2 * _t), heave = 5 * std::sin(3 * _heave);
    auto flipper = [&](double x, bool far) {
      // Rearing draws the flippers back by up to 12 px. max() leaves them alone when the nose is
      // down.
      double swing = 7 * std::sin(3 * _heave + (far ? 2 : 0)) - 12 * max(_rear, 0);
      Vec2 root{x, 14}, tip{x + 22 + swing, FEET - 3};
      Color c = darken(DARK, far ? .3 : -.0);
      q.limb({root, mix(root, tip, .5) + Vec2{-3, 4}, tip}, 24, 9, INK)
        .limb({root, mix(root, tip, .5) + Vec2{-3, 4}, tip}, 21, 6, c);
      for (int i = 0; i < 3; i++) q.line(tip + Vec2{-4. + 3 * i, 0}, tip + Vec2{2. + 3 * i, 3}, TUSK, 2);
    };
    flipper(34, true);
    q.blit("tusker", {}, paint_body, {0, heave * .4 + breath * .4 - 11});
    q.blit("tusker_head", {in("bellow") || (in("rear") && _state_time < .5), _dying}, paint_head,
      {60 + heave * .4, -8 + heave * .5 + breath + 14 * _dying});
    flipper(18, false), flipper(-50, false);
    if (in("rear", "bellow") && !_dying)
      drift(4, 1.33, _t, [&](int i, double k) {
        q.disc({86 + 26 * k, -10. + 4 * i - 30 * k}, 4 + 7 * k, fade({}, .3 * (1 - k)));
      });
    // Ends the clip set on p for dying, so that it doesn't cut what is drawn with p afterwards.
    p.clip({});
    if (in("stunned")) draw_daze(p, {58, -46});
  }
};
const Rows<BossRow> here{boss<Tusker>(SHEET)};
} // namespace
