// The Hobman: a scarecrow that hops after him and reaps. At each quarter of its health it loses it unravels, and stands
// up again right before him, its scythe already drawn.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color SACK = "#c8b888", COAT = "#4a4a60", STRAW = "#e8d070", HAT = "#3a3028", GLOW = "#ffb040",
                WOOD = "#7a5c3c";
constexpr double FEET = 46, SHORT = 150;
constexpr double NEAR = 80, FLIES = .47; // it hops after him so near, never upon him; seconds of a hop
// may() compares this with the birds already there, before a pair is added: two of them still let
// it open, and then there are four.
constexpr int MAGPIES = 3;
const ShotSpec CHAFF{.lifetime = 1.6, .color = STRAW, .radius = 6, .look = "seed", .fall = 120},
  SEED{.lifetime = 1.6, .color = SACK, .radius = 6, .look = "seed", .fall = 120};

// Declared ahead because SHEET holds its address, while its body needs paint_coat, which comes
// further down.
void lies(Pen &p);
const Sheet SHEET{.key = "hobman",
  .boss_name = "The Hobman",
  .max_hp = 150,
  .size = {44, 92},
  .color = COAT,
  .burst_color = STRAW,
  .death_line =
    "The Hobman comes undone, and is a hat, a coat and a heap of straw. The crows come to look, one by one.",
  .start = {"wake", 1.4},
  .head = {6, 40},
  .tells = {{"draw", .6}, {"open", .8}},
  .blocks = {"unravel"},
  .moves =
    {{.to = "open", .wind = .8, .first = 7, .again = 11, .hurt = 9, .cry = {"hawk_cry", -6, 1.6}, .on_floor = true},
      {.to = "draw",
        .wind = .6,
        .first = 2.5,
        .again = 3.2,
        .n = 1,
        .hurt = 2.4,
        .n_hurt = 2,
        .near = 420,
        .on_floor = true}},
  .blast = {12, {20, 60}, {10, 22}, STRAW, GLOW},
  .remains = lies};

// It looks to the left.
Canvas paint_coat(const int *k) { // how far it is open, and how its hem flutters
  // _draw_body() rounds the opening to 0 to 4 for k[0] and the time to 0 to 3 for k[1], so there
  // are 20 pictures of the coat.
  Ramp cloth = material_ramp(COAT), patch = material_ramp("#7a4a44");
  Clay c(100, 84);
  double open = k[0] / 4.;
  std::vector<Vec2> edge{{-17, -34}, {0, -38}, {17, -34}};
  for (int i = 0; i <= 8; i++) {
    // The collar runs from left to right, so the hem runs back from right to left to close the
    // shape. Shut, it goes from 21 to -21; wide open, its ends move out to 41 and -41, while the
    // middle point, i = 4, stays at 0.
    double x = 21 - 42 * i / 8. + open * (4 - i) * 5.;
    // Odd points hang 11 lower and make the tatters. k[1] shifts the wave by a quarter turn a
    // step, so the first picture follows the fourth without a jump.
    edge.push_back({x, 24. + (i % 2 ? 11 : 0) + 2 * std::sin(k[1] * PI / 2 + i)});
  }
  c.slab(edge, cloth, 8, .5);
  for (int i = 0; i < 6; i++) c.crease({-11. + 4.6 * i, -20}, {(-16. + 6.6 * i) * (1 + .4 * open), 22}, cloth);
  if (k[0]) { // it is dark in there, and somebody looks out
    double o = 13 * open;
    c.poly({{0, -32}, {o, 0}, {o * 1.1, 26}, {-o * 1.1, 26}, {-o, 0}}, "#0a070c");
    // i % 2 picks the column and i / 2 the row of four pairs of eyes. They need k[0] above 2,
    // which _open reaches at .625 by rounding.
    for (int i = 0; i < 4 && k[0] > 2; i++)
      c.disc(int(-5 + 9 * (i % 2)), -12 + 14 * (i / 2), 1.6, "#e8f0ff")
        .disc(int(-1 + 9 * (i % 2)), -12 + 14 * (i / 2), 1.6, "#e8f0ff");
  } else
    for (int i = 0; i < 3; i++) c.disc(-2, -22 + 13 * i, 2.4, INK).disc(-2, -22 + 13 * i, 1.4, GLOW);
  c.slab({{7, 2}, {16, 0}, {17, 11}, {8, 12}}, patch, 0, .5);
  for (int i = 0; i < 4; i++) c.dot({6., 3. + 3 * i}, SACK);
  for (int i = 0; i < 11; i++) { // straw at its collar
    // The angle goes from -2.9 to -.2, which is upward throughout since y grows downward, so the
    // straws fan out from left to right.
    double a = -2.9 + .27 * i;
    c.line(
      {-12. + 2.4 * i, -33}, Vec2{-12. + 2.4 * i, -33} + polar(a, 7 + i % 3 * 2), i % 2 ? STRAW : darken(STRAW, .3), 2);
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether it grins
  Ramp sack = hue_ramp(SACK, 7), hat = material_ramp(HAT);
  Clay c(76, 76);
  c.lump({{-14, -10}, {0, -16}, {14, -10}, {16, 8}, {8, 18}, {-6, 19}, {-15, 9}}, sack, 9, .8);
  for (int i = 0; i < 5; i++) c.crease({-8. + 4 * i, -4}, {-5. + 3 * i, 16}, sack);
  for (int x : {-9, 2}) {
    c.poly({{x - 4., -4.}, {x + 4., k[0] ? -5. : -3.}, {x + 3., 2.}, {x - 3., 2.}}, INK)
      .disc(x, -1, 2.4, GLOW)
      .dot({x - 1., -2.}, "#fff0c0");
  }
  if (k[0]) c.poly({{-13, 7}, {8, 6}, {4, 14}, {-9, 14}}, "#2a1408");
  c.line({-13, 8}, {8, 7}, "#33261a", 2);
  // When it grins the stitches reach down to 14, the lower edge of the open mouth, and still span
  // it.
  for (int i = 0; i < 6; i++) c.line({-12. + 4 * i, 5}, {-11. + 4 * i, k[0] ? 14. : 11}, "#33261a");
  c.slab({{-30, -8}, {-26, -13}, {26, -13}, {32, -7}, {20, -5}, {-20, -5}}, hat, 4, .5);
  c.slab({{-14, -12}, {-11, -24}, {0, -34}, {14, -33}, {9, -27}, {13, -12}}, hat, 7, .5);
  c.mark({-13, -16}, {27, 3}, "#7a4a44");
  c.line({12, -15}, {20, -30}, "#1a1a24", 3).line({13, -16}, {20, -29}, "#7a8ad0"); // a magpie's feather
  return c.outline(INK);
}
Canvas paint_scythe(const int *) { // its grip in the middle of the picture's lower edge
  Ramp steel = PIX::ramp_colors("metal"), wood = material_ramp(WOOD);
  Clay c(92, 108);
  c.tube({{2, 50}, {0, 10}, {4, -40}}, {6, 5, 5}, wood, 3, .5);
  c.tube({{1, 22}, {-8, 20}}, {4, 4}, wood, 2, .5);
  std::vector<Vec2> blade;
  // The outer edge first, from the shaft out to the tip at about (-40, -24).
  for (int i = 0; i <= 10; i++)
    blade.push_back(Vec2{2, -40} + Vec2{-42. * i / 10, -9 * std::sin(PI * .62 * i / 10) + 2.4 * i});
  // Then back along the inner edge, starting at i = 9: the tip is set already, and so the blade
  // ends in a single point.
  for (int i = 9; i >= 0; i--)
    blade.push_back(Vec2{2, -34} + Vec2{-42. * i / 10, -5 * std::sin(PI * .62 * i / 10) + 2.2 * i + 4 - .4 * i});
  c.slab(blade, steel, 3, .1);
  return c.outline(INK);
}

void lies(Pen &p) { // a hat, a coat and a heap of straw
  p.dome({0, 3}, 46, 24, darken(STRAW, .35)).dome({-6, 3}, 36, 20, darken(STRAW, .12));
  for (int i = 0; i < 30; i++) {
    // The root depends on i alone, so the heap looks the same in each frame.
    Vec2 root{-44 + 3. * i, -.5 * double(hash(i, 2) % 24)};
    p.line(root, root + polar(-2.6 + .08 * i, 9 + i % 4 * 2), i % 3 ? STRAW : darken(STRAW, .3), 2);
  }
  p.blit("hobman_coat", {0, 0}, paint_coat, {22, -12}, 1.35);
  // These shapes get no outline() as the pictures do, so the hat is painted in ink and again a
  // little smaller in its colour, which leaves a dark rim.
  p.poly({{-42, -18}, {-14, -24}, {-12, -20}, {-40, -13}}, INK)
    .poly({{-36, -19}, {-33, -36}, {-22, -39}, {-18, -24}}, INK);
  p.poly({{-40, -17}, {-15, -22}, {-14, -21}, {-39, -15}}, HAT)
    .poly({{-34, -20}, {-31, -34}, {-23, -37}, {-20, -24}}, HAT);
}

// Stalk is the state it comes back to; from there choose() leads to open, or to draw and then
// reap. A lost quarter of its health breaks into these and leads through unravel and gone to
// stand_up(), which enters draw directly. fight() moves _swing and _open, and _draw_body() turns
// them into arms, coat and scythe.
struct Hobman : Boss {
  // _swing is -1 with the scythe drawn back and 1 when it has gone through; _open runs from 0 to
  // 1. _hop is the wait until the next hop, _next the share of health below which it unravels, _to
  // the x where it will stand up.
  double _swing = 0, _open = 0, _hop = 0, _next = .75, _to = 0;

  bool may(State s) const override { return s != "open"_s || boss_minions.size() < MAGPIES; }
  HitPart *_head = nullptr; // outside its box

  bool begin() override { return _head = &part(24), _head->touch = 0, true; }
  void fight() override {
    announce();
    // One step of .25 is taken each time, so a blow from .8 down to .45 makes it unravel at .75
    // and, as soon as it has stood up, again at .5. After the third time _next is 0 and this no
    // longer happens.
    if (!in("unravel", "gone") && left < _next) {
      _next -= .25;
      _set_state("unravel", .5, {"hiss", 0, 1.4});
    }
    switch (_state) {
    case "wake"_s:
      stop();
      then("stalk", .8);
      break;
    case "stalk"_s:
      ease(_swing, 0, 3), ease(_open, 0, 3);
      if (foe) face();
      // The wait runs on in the air. Of .65 seconds the hop itself takes .47, which leaves a short
      // rest on the ground; hurt, it waits .45 and is off again as it lands.
      _hop -= dt * rage;
      if (on_floor) {
        brake(900);
        if (_hop <= 0 && abs(dx) > NEAR) {
          _hop = hurt ? .45 : .65;
          // The speed is cut so that the hop ends NEAR him. At a distance of 120 it is (120 - 80)
          // / .47, about 85, and it lands 80 away; from far off the limit of 170, 210 or 280 holds
          // instead.
          velocity = {direction * min(!in_sight(60) ? 280. : hurt ? 210 : 170, (abs(dx) - NEAR) / FLIES), -330};
          play({.snd = {{"land", -10, 1.3}}, .dust = {3, 50, 0, STRAW}}, pos + Vec2{0, FEET});
        }
      }
      if (in_sight(60)) choose("stalk", .25);
      break;
    case "draw"_s:
      brake(900);
      ease(_swing, -1, 3);
      // then() answers true as the state changes, so the seeds fly once, at the start of the
      // stroke.
      if (then("reap", .4, {"slash", 0, .7})) reap();
      break;
    case "reap"_s:
      ease(_swing, 1, 10);
      // Two ways lead on from here, so the time is asked for with up(). It turns to him first, and
      // a second stroke goes where he is now.
      if (!up()) break;
      if (foe) face();
      if (!again("draw", .35)) _set_state("stalk", .9);
      break;
    case "open"_s:
      brake(900);
      ease(_open, 1, 2);
      if (!then("stalk", 1)) break;
      for (int s : {-1, 1}) summon("magpie", pos + Vec2{30. * s, -30});
      play({.dust = {10, 100, 0, COAT}}, pos - Vec2{0, 10});
      break;
    case "unravel"_s:
      stop();
      if (chance(40)) play({.dust = {3, 160, 0, STRAW}}, pos + Vec2{rnd.real(-20, 20), rnd.real(-40, 40)});
      if (!then("gone", .9)) break;
      // SHORT of him on the side it faces from: looking right with him at 600, it picks 450. The
      // place stays 120 inside both walls, and the max() keeps the upper bound from dropping below
      // the lower one in an arena narrower than 240.
      _to =
        clamp(foe.pos.x - (foe ? direction * SHORT : 0), arena.left + 120, max(arena.right - 120, arena.left + 120));
      untouchable(true);
      play({.dust = {24, 220, 0, STRAW}}, pos);
      break;
    case "gone"_s: // straw blows together where it will stand
      velocity = {0, 0};
      if (chance(40))
        PFX::sparks(*parent(), room_for(_to) + Vec2{rnd.real(-40, 40), FEET - 4}, STRAW, {0, -1}, 1, 90, 40);
      if (up()) stand_up();
      break;
    default: lost();
    }
    spare(in("unravel", "gone")); // there is less and less of it, and it may stand up where he has gone
    // Its box ends 46 above its middle, so the head at 54 needs a part of its own. Set after the
    // switch, the part goes out in the same frame in which gone begins.
    _head->put(at(4, -54), !_untouchable);
  }
  void reap() {
    // Five seeds from 20 below its middle to 4 above it, turned from .35 to -.13. The factor
    // direction mirrors the fan, or it would tip the other way when it looks left.
    for (int i = 0; i < 5; i++)
      fire(at(34, 20 - 6 * i), Vec2{direction * 340., 0}.turned((.35 - .12 * i) * direction), i % 2 ? SEED : CHAFF);
    play({.dust = {10, 140, 0, STRAW}}, at(40, 30));
  }
  void stand_up() {
    pos = room_for(_to);
    untouchable(false);
    // dx still belongs to the old place, and he has moved meanwhile, so it is taken anew before
    // face().
    if (foe) dx = foe.pos.x - pos.x, face();
    play({.snd = {{"dash", -2, .6}}, .dust = {20, 160, 0, STRAW}, .kick = .12}, pos);
    // The scythe starts partly drawn, as this draw lasts .45 seconds and not the usual .6.
    _swing = -.3;
    _set_state("draw", .45);
  }

  void _draw_body(Pen &p) override {
    if (in("gone") && !_dying) return;
    double lean = .06 * std::sin(2 * _t), hop = on_floor ? 0 : clamp(velocity.y / 900, -.25, .25), arm = 32 + 8 * _open;
    // It turns about its foot, so the pole stays planted while the rest sways.
    Pen q = p.turned({0, FEET}, lean + hop + (in("draw") ? -.12 : in("reap") ? .16 : 0));
    // _state_time counts down, so this goes from 1 to 0 over the .5 seconds that fight() gives to
    // unravel; the two numbers belong together.
    auto part = in("unravel") ? fade({}, clamp(_state_time / .5, 0, 1)) : Color{};
    // Pole and sleeves are drawn without the fading tint, so they drop out at .3 instead.
    if (part.a > .3) {
      q.limb({{0, -20}, {0, FEET - 2}}, 9, 8, INK)
        .limb({{0, -20}, {0, FEET - 2}}, 6, 5, WOOD)
        .line({-1, 10}, {-1, FEET - 4}, lighten(WOOD, .25), 2);
      q.line({-arm, -25}, {arm, -25}, INK, 7).line({-arm, -25}, {arm, -25}, WOOD, 4);
    }
    auto sleeve = [&](double s) {
      Vec2 root{9 * s, -27}, cuff{s * (arm - 6), -25 + 3 * std::sin(3 * _t + s)};
      for (int i = 0; i < 6; i++)
        q.line(cuff, cuff + Vec2{s * (11 + i % 3 * 3), -9 + 4. * i + 2 * std::sin(5 * _t + i)},
          fade(i % 2 ? STRAW : darken(STRAW, .25), part.a), 2);
      if (part.a > .3)
        q.limb({root, mix(root, cuff, .5) + Vec2{0, 3}, cuff}, 17, 14, INK)
          .limb({root, mix(root, cuff, .5) + Vec2{0, 3}, cuff}, 14, 11, s < 0 ? darken(COAT, .3) : COAT);
    };
    sleeve(-1);
    q.blit("hobman_coat", {int(std::lround(4 * _open)), int(6 * _t) % 4}, paint_coat, {0, 2}, 0, part);
    q.blit("hobman_head", {in("draw", "reap", "open")}, paint_head, {4 + 20 * lean, -46}, 2 * lean, part);
    // From -1.1 drawn back, through .2 at rest, to 1.5 at the end of the stroke. The offset of 28
    // turns along with it, so the scythe swings about the hand and not about the middle of its
    // picture.
    double a = .2 + 1.3 * _swing;
    q.blit("hobman_scythe", {}, paint_scythe, Vec2{arm, -25} + Vec2{0, -28}.turned(a), a, part);
    // The near arm comes last, so that it lies over the coat and the shaft.
    sleeve(1);
    if (in("reap") && !_dying) // the way of its blade
      for (int i = 0; i < 4; i++) q.arc({arm, -25}, 62 - 5 * i, -1.1, .9, fade(Color{}, .5 - .1 * i), 3);
  }
};
const Rows<BossRow> here{boss<Hobman>(SHEET)};
} // namespace
