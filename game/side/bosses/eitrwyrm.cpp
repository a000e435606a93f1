// The Eitrwyrm: a pale serpent that swims in its own venom. It rears up to spit, and throws itself at him; after its
// last leap it lies on dry stone.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color SKIN = "#e8e4d8", DARK = "#a8a090", VENOM = "#6aff8a", DEEP = "#2a8a4a";
// FEET is half the sheet's height of 44, so pos.y + FEET is the underside of its box. AIR is how
// long a leap lasts.
constexpr double FEET = 22, AIR = 1.1, POOL = 18;
constexpr int SEGMENTS = 13;
const ShotSpec GLOB{.lifetime = 2, .color = VENOM, .radius = 6, .fall = 900},
  DRIP{.lifetime = 3.5, .color = VENOM, .radius = 7, .fall = 300}, SPLASH{.lifetime = 2.2, .color = VENOM, .radius = 5};

const Sheet SHEET{.key = "eitrwyrm",
  .boss_name = "The Eitrwyrm",
  .max_hp = 300,
  .size = {120, 44},
  .color = SKIN,
  .burst_color = VENOM,
  .death_line = "The Eitrwyrm slides back into its spring, coil after coil. The green closes over it.",
  .start = {"swim", 1.6},
  .head = {20, 66},
  .tells = {{"rear", .8}, {"coil", .7}},
  .opens = {{"swim", .2}, {"dive", .2}, {"beached", 1.7}},
  .open_spark = VENOM,
  .moves = {{.to = "coil", .wind = .7, .first = 6, .again = 8, .hurt = 6.5, .n_hurt = 2, .cry = {"hiss", 0, .5}},
    {.to = "rear", .wind = .8, .first = 2, .again = 3.2, .hurt = 2.4, .cry = {"hiss", -2, .8}}},
  .blast = {12, {20, 60}, {10, 20}, VENOM, SKIN}};

// It looks to the left.
Canvas paint_segment(const int *k) { // half its height; whether it is a spotted one
  int r = k[0], w = 2 * r + 10;
  Clay c(w, w, {w / 2, w / 2});
  c.ball({0, 0}, {r + 1., r * 1.}, darken(SKIN, .12), .9 * r);
  for (int x = -r; x <= r; x++) // the belly's plates
    for (int y = int(.45 * r); y < r; y++)
      if (c.filled(x, y) && c.filled(x, y + 1)) c.set_px(x, y, Color(x % 4 ? lighten(DARK, .15) : darken(DARK, .2)));
  if (k[1]) c.disc(0, -r / 3, r * .34, DEEP).disc(0, -r / 3, r * .22, VENOM).set_px(-1, -r / 3 - 1, Color("#e8fff0"));
  return c.outline(INK);
}
Canvas paint_hood(const int *) {
  Clay c(72, 84, {40, 38});
  c.part({{-8, -26}, {14, -30}, {26, -8}, {22, 16}, {8, 38}, {-8, 40}, {-20, 18}, {-24, -6}}, darken(SKIN, .2), 9);
  for (int i = 0; i < 5; i++) // ribs, with venom between them
    c.line({-2, -14. + 2 * i}, {18. - i * 2, -14. + 11 * i}, DARK, 2)
      .line({-4, -12. + 2 * i}, {-20. + i, -10. + 10 * i}, DARK, 2);
  for (Vec2 at : {Vec2{10, -16}, {14, 0}, {10, 15}})
    c.disc(int(at.x), int(at.y), 4, DEEP).disc(int(at.x), int(at.y), 2.4, VENOM);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how wide its jaws are open, 0 to 2
  // Points near the hinge take little or none of g, so the jaws swing instead of sliding apart. At
  // 2, g is 14: the snout's tip rises by 14 and the chin drops by 14.
  double g = 7 * k[0];
  Clay c(76, 70, {42, 34});
  if (k[0])
    c.poly({{-28, -g * .5}, {6, -4}, {8, 8}, {-22, 6 + g}}, "#123a20")
      .poly({{-14, 1}, {4, 0}, {5, 6}, {-12, 4 + g * .6}}, DEEP);
  c.part({{-26, 4 + g}, {-10, 4 + g * .7}, {10, 2}, {14, 9}, {-6, 12 + g * .8}, {-24, 10 + g}}, DARK, 5);
  c.part({{-34, 2 - g}, {-32, -6 - g}, {-14, -13 - g * .3}, {6, -16}, {20, -8}, {20, 6}, {8, 7}, {-10, 4 - g * .4}},
    darken(SKIN, .12), 9);
  for (int i = 0; i < 3; i++)
    c.line({2. + 6 * i, -16. + 2 * i}, {10. + 6 * i, -22. + 3 * i}, INK, 4)
      .line({2. + 6 * i, -16. + 2 * i}, {9. + 6 * i, -21. + 3 * i}, DARK, 2);
  for (int i = 0; i < 2; i++) { // fangs, always wet
    // The fangs rise with the upper jaw, the front one by .9 of g and the back one by .55.
    double x = -26 + 11 * i, y = 3 - g * (.9 - .35 * i);
    c.poly({{x - 2, y}, {x + 3, y}, {x - 1, y + 9}}, "#fffdf0").rect(int(x) - 1, int(y) + 7, 2, 3, VENOM);
  }
  c.disc(-7, -7 - k[0], 4, INK).disc(-7, -7 - k[0], 2.8, VENOM).rect(-8, -10 - k[0], 1, 5, "#0a2a12");
  return c.line({-14, -12 - g * .2}, {0, -11}, DARK, 2).outline(INK);
}

// Spitting runs swim, rear, sink, swim; leaping runs coil, leap and, after the last landing,
// beached, dive, swim. fight() sets _up and places the hit parts by it, and _draw_body() bends the
// body by the same value, so a pose has to be changed in both.
struct Eitrwyrm : Boss {
  double _up = 0; // out of the venom
  HitPart *_head = nullptr, *_neck = nullptr, *_hood = nullptr;

  bool begin() override { return _head = &part(22), _neck = &part(18), _hood = &part(24), _hood->touch = 0, true; }
  // The 200 added to the sideways speed keeps the tilt shallow in a steep leap. At 300 sideways
  // and 500 down it is the angle of (500, 500), about .785, just inside the limit of .8.
  double pitch() const { return in("leap") ? clamp(angle({abs(velocity.x) + 200, velocity.y}), -.8, .8) : 0; }
  void fight() override {
    announce();
    // With these numbers he is over it once foe.pos.y is more than 11 above pos.y.
    bool over = foe.pos.y + 15 < pos.y + FEET - POOL;               // he jumps over its pool
    // Mirroring by direction puts its front at positive x, and turning back by the pitch lays the
    // body level, so the leap's test below is a plain band across it, from 54 above to 34 below.
    Vec2 beside = (to_foe() * Vec2{direction, 1}).turned(-pitch()); // as seen along its body
    contact_damage = in("leap") ? abs(beside.y + 10) < 44 : !in("beached", "dive") && !over;
    switch (_state) {
    case "swim"_s:
      ease(_up, 0, 3);
      if (foe) face();
      // It closes in until he is within 200 and then coasts to a halt. face() has to come first,
      // as the speed takes its sign from direction.
      drive(foe && abs(dx) > 200 ? (hurt ? 240 : 190) * direction : 0, 500);
      if (chance(7)) play({.dust = {2, 60, 0, VENOM}}, pos + Vec2{0, 18});
      choose("swim", .05);
      break;
    case "rear"_s:
      brake(800);
      ease(_up, 1, 3);
      if (up() && foe) spit();
      break;
    case "sink"_s:
      brake(800);
      ease(_up, 0, 2);
      then("swim", .6);
      break;
    case "coil"_s:
      brake(800);
      ease(_up, .5, 2);
      if (up() && foe) leap();
      break;
    case "leap"_s:
      _up = 1;
      if (hurt && every(.12)) fire(pos + Vec2{0, 10}, {0, 60}, DRIP);
      // The leap is set to 2 and its time runs down, so the floor is ignored for the first .2;
      // otherwise it could land on the spot it is just leaving.
      if (_state_time < 1.8 && on_floor) land();
      break;
    case "beached"_s:
      stop();
      then("dive", .6, {"splash", 0, .6});
      break;
    case "dive"_s:
      stop();
      ease(_up, 0, 2.5);
      then("swim", 1);
      break;
    default: lost();
    }
    // Below .3 the head and neck are still too low to be hit as parts of their own.
    bool reared = in("rear", "sink", "coil") && _up > .3;
    _head->put(at(36, -72 * _up - 6), reared), _neck->put(at(-6, -44 * _up), reared);
    // The hood's part stands in for the head here, as the other two are off in a leap. 38 is where
    // the drawing has it: the spine ends at 26 and the head sits 12 further on.
    Vec2 ahead = Vec2{38, 4}.turned(pitch()); // in its leap that is its head
    _hood->put(in("leap") ? at(ahead.x, ahead.y) : at(-18, -72 * _up), reared || in("leap"));
  }
  void spit() {
    Vec2 mouth = at(30, -70);
    // An odd count centres the spread on him: five globs land 46 apart from -92 to 92, seven from
    // -138 to 138. Each flies .06 longer than the one before, so they come down in a row from left
    // to right.
    for (int n = hurt ? 7 : 5, k = 0; k < n; k++) lob(mouth, foe.pos + Vec2{(k - n / 2) * 46, 0}, .75 + .06 * k, GLOB);
    _set_state("sink", .6, {"splash", 0, .8});
  }
  void leap() { // to come down where he stands
    face();
    // Rising at half of gravity times AIR brings it back to its starting height after AIR. A dx of
    // 550 gives a speed of 500; beyond 682 the limit of 620 makes it fall short.
    velocity = {clamp(dx / AIR, -620, 620), -.5 * gravity * AIR};
    mark_landing(52);
    play({.dust = {14, 200, 0, VENOM}}, pos);
    _set_state("leap", 2, {"splash", 3, .5});
  }
  void land() {
    stop();
    play({.snd = {{"impact", 2, .5}}, .dust = {12, 160, 0, VENOM, {0, FEET}}, .kick = .5}, pos);
    fire_ring(8, 200, SPLASH, _t);
    // Another leap skips the rest, so it lies open to blows after the last landing alone.
    if (again("coil", .5)) return;
    _set_state("beached", hurt ? 1.8 : 2.2);
    _say_next();
  }

  Vec2 _tell_at() override { return _head->pos; }
  void _death_shudder(double k) override { // back into its spring, once it has come down
    Boss::_death_shudder(k);
    if (!on_floor) return;
    if (in("leap", "beached", "dive")) _up = min(_up, .45); // it lies flat
    // Setting the state to sink makes _draw_body() use the upright neck and the pool. _up can but
    // fall here and ends at .04, under the .05 at which the body gives way to a hump.
    _state = "sink", _up = min(_up, 1 - .96 * smoothstep(.2, 1, k));
    if (k >= 1) _last_sprite = {}; // the green has closed over it
  }
  void _draw_body(Pen &p) override {
    Pen still = p;
    // The pool must neither mirror when it turns nor flash when it is hit.
    still.dir = 1, still.flash = false;
    bool neck = in("rear", "sink", "coil"), flies = in("leap"), wet = !flies && !in("beached");
    if (wet) // a pool that goes with it
      still.blob({0, FEET}, {74 + 3 * std::sin(3 * _t), 7}, DEEP).blob({-6, FEET - 2}, {52, 3}, mix(DEEP, VENOM, .4));
    if (_up < .05) {
      double x = 6 * std::sin(4 * _t);
      p.dome({x, FEET}, 46, 13, INK)
        .dome({x, FEET}, 43, 11, DEEP)
        .dome({x - 8, FEET - 2}, 24, 7, mix(DEEP, VENOM, .35));
      for (int i = -2; i < 3; i++)
        p.poly({{x + 14. * i - 5, FEET - 10. + i * i}, {x + 14. * i - 9, FEET - 19. + i * i},
                 {x + 14. * i + 4, FEET - 10. + i * i}},
          DARK);
    } else {
      // The clip below ends exactly at ground, which hides whatever part of the body hangs under
      // the floor. When reared, the spine starts 12 below FEET.
      double ground = flies ? floor_y(pos, 600, pos.y + FEET) - pos.y : FEET; // in its leap the head points down
      still.clip({-160, FEET - 300, 320, 300 + ground - FEET});
      double sway = in("rear") ? 8 * std::sin(6 * _t) : 2.4 * std::sin(6 * _t);
      Pen q = flies ? p.turned({}, pitch()) : p;
      // s runs from 0 at the tail to 1 at the head. The sway grows with s, so a reared neck swings
      // at the top while its foot stays put.
      auto spine = [&](double s) { // from its tail
        if (neck) return Vec2{-20 + 40 * s * s + sway * s, mix(FEET + 12, -72 * _up, s * s * (3 - 2 * s))};
        double wave = flies ? 12 * std::sin(9 * s - 10 * _t) : 0;
        return Vec2{
          -74 + 100 * s, .2 * FEET - (in("beached") ? 12 : 30) * _up * std::sin(PI * s) + wave + 6 * (1 - _up)};
      };
      Vec2 head = spine(1) + Vec2{12, neck ? -4. : 0};
      // Times 2.4 and cut to a whole number this picks the jaws' picture: .2 gives 0, .5 gives 1
      // and 1 gives 2.
      double gape = in("rear") ? _tell_k() : flies ? 1 : in("beached") ? .5 + .5 * std::sin(5 * _t) : .2;
      if (neck) q.blit("eitr_hood", {}, paint_hood, spine(.86) + Vec2{-6, -4});
      // Drawn from the tail on, so each ball overlaps the one behind it and the head covers the
      // last.
      for (int i = 0; i < SEGMENTS; i++) {
        double s = i / double(SEGMENTS - 1), r = neck ? mix(17, 11, s) : 6 + 11 * std::sin(PI * min(.12 + .8 * s, 1));
        q.blit("eitr_segment", {int(r), i % 3 == 1}, paint_segment, spine(s));
      }
      q.blit("eitrwyrm", {int(2.4 * gape)}, paint_head, head, neck ? .12 : flies ? .1 : .15);
      still.clip({});
    }
    if (wet)
      drift(7, .9, _t, [&](int i, double k) {
        still.disc(
          {-54. + 18 * i + 3 * std::sin(3 * _t + i), FEET - 3 - 12 * k}, 3.4 * (1 - k) + .6, fade(VENOM, .9 * (1 - k)));
      });
    if (in("beached")) draw_daze(p, {30, -40});
  }
};
const Rows<BossRow> here{boss<Eitrwyrm>(SHEET)};
} // namespace
