// The Brandback: a hare of plates with embers in the seams. Each hop leaves one, each run a burning line; it boxes, and
// then has to catch its breath.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/hazards/patch.hpp"

namespace {
constexpr Color FUR = "#5a3428", PALE = "#8a4a30", CHAR = "#2a1a14", EMBER = "#ff9030", HOT = "#fff0a0";
// FEET is half of the sheet's height of 70, so pos.y + FEET is the ground under a standing hare.
constexpr double FEET = 35, SITS = .75, BURSTS = 50;
// Measured from its middle, with x toward where it looks. HAUNCH is the point about which both the
// drawing and head() turn when it sits up.
constexpr Vec2 HAUNCH{-14, FEET}, HEAD{40, -28}, FIST{70, -24};
const ShotSpec SPARK{.lifetime = 2.4, .color = EMBER, .radius = 5, .fall = 700};

void lies(Pen &p);
// The names of states here must be those of the cases in fight(), or the switch ends in lost().
// The wind of each move is the same as its time under tells.
const Sheet SHEET{.key = "brand_hare",
  .boss_name = "The Brandback",
  .max_hp = 240,
  .size = {80, 70},
  .color = FUR,
  .burst_color = EMBER,
  .death_line = "The hare sits down in the middle of the burnt ground and burns out to ash. The ash keeps its ears up.",
  .start = {"wake", 1.6},
  .head = {34, 34},
  .tells = {{"rear", .6}, {"crouch", 1}},
  .opens = {{"pant"}},
  .open_spark = HOT,
  .moves = {{.to = "crouch", .wind = 1, .first = 8, .again = 11, .hurt = 9, .on_floor = true},
    {.to = "rear", .wind = .6, .first = 4, .again = 5, .hurt = 4, .near = 170, .on_floor = true}},
  .blast = {12, {}, {10, 20}, EMBER, HOT, {72, 62}},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *k) { // how its seams glow, 0 to 2
  Ramp fur = material_ramp(FUR);
  Color seam = k[0] ? k[0] > 1 ? HOT : EMBER : darken(EMBER, .35);
  // The silhouette is kept apart in mask: it is filled with the glow first, and the plates are
  // laid over it, so the seams are simply what they leave open.
  Canvas c(108, 84, {54, 42}), mask(108, 84, {54, 42});
  mask.oval({12, 4}, {32, 27}, INK).oval({-18, -2}, {24, 21}, INK);
  for (int y = -40; y < 41; y++)
    for (int x = -53; x < 53; x++)
      if (mask.filled(x, y)) c.set_px(x, y, seam);
  // Three rows of five. The middle row is shifted by 6 px, and the last term bends each row: 0 at
  // the middle column, about 4 px lower at either end.
  for (int i = 0; i < 15; i++) { // plates over the fire
    double row = i / 5, col = i % 5;
    Vec2 at{-30. + 16 * col + 6 * std::fmod(row, 2), -16. + 15 * row + .018 * (col - 2) * (col - 2) * 60};
    std::vector<Vec2> plate_;
    for (int j = 0; j < 7; j++)
      plate_.push_back(at + polar(TAU * j / 7 + i, .85 + .3 * PIX::noise(i, j, 4)) * Vec2{9.5, 8.5});
    // Each plate has a canvas of its own, cut to the body's silhouette before it is shaded, so
    // that none sticks out past the edge.
    Canvas part(108, 84), shape(108, 84, {54, 42});
    shape.poly(plate_, INK);
    for (int y = -40; y < 41; y++)
      for (int x = -53; x < 53; x++)
        if (shape.filled(x, y) && !mask.filled(x, y)) shape.set_px(x, y, Color(0, 0, 0, 0));
    dome(part, shape, fur, 5, {.grain = .4, .seed = i});
    // part has its origin in the corner and c in the middle, hence the shift by c's own origin.
    c.put(part, -54, -42);
  }
  // The term in x * x lets the tufts follow the round back: at x = -26 they sit some 13 px lower
  // than at the top.
  for (int i = 0; i < 8; i++) // tufts along its back
    if (double x = -26. + 9 * i; true)
      c.poly({{x, -18 + .02 * x * x}, {x + 11, -30 + .02 * x * x}, {x + 7, -15 + .02 * x * x}}, i % 2 ? PALE : FUR);
  fill_ball(c, {44, 0}, {8, 8}, hue_ramp("#d8c0a0", 5), .05, .2);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether it pants; how its ears lie, 0 up, 1 back, 2 hanging
  Ramp fur = material_ramp(lighten(FUR, .05));
  Canvas c(92, 100, {40, 66}), mask(92, 100, {40, 66}), part(92, 100);
  // The same three points are drawn with shrinking widths, outline, fur and glow, so each leaves a
  // rim of the one before. Only the tip and the bend depend on k[1].
  for (int i : {0, 1}) { // ears, lit from inside
    Vec2 root{4. + 9 * i, -12},
      tip = k[1] == 0 ? Vec2{6. + 14 * i, -60. + 4 * i}
      : k[1] == 1     ? Vec2{46, -28. + 9 * i}
                      : Vec2{34. + 6 * i, 2. + 8 * i},
      mid = mix(root, tip, .55) + Vec2{-4, -5};
    c.limb({root, mid, tip}, {11, 15, 4}, INK)
      .limb({root, mid, tip}, {8, 12, 2}, i ? PALE : FUR)
      .limb({mix(root, mid, .4), mid, mix(mid, tip, .7)}, {3, 5, 2}, EMBER);
    c.dot(tip, HOT).dot(tip + Vec2{0, 1}, HOT);
  }
  mask.poly({{-27, 0}, {-22, -9}, {-8, -17}, {10, -17}, {20, -6}, {18, 9}, {2, 14}, {-18, 11}, {-27, 6}}, INK);
  dome(part, mask, fur, 9, {.grain = .35, .seed = 3});
  c.put(part.outline(INK), -40, -66);
  c.disc(-9, -6, 4.4, CHAR).disc(-9, -6, 3, HOT).rect(-10, -8, 2, 5, CHAR).disc(-26, 1, 2.6, CHAR);
  // The open mouth goes on before the teeth, which are shorter while it pants.
  if (k[0])
    c.poly({{-24, 6}, {-10, 6}, {-13, 17}, {-21, 16}}, "#3a0c08")
      .poly({{-21, 10}, {-15, 10}, {-17, 19}, {-21, 18}}, EMBER);
  c.rect(-23, 6, 3, k[0] ? 4 : 6, "#f4ecd4").rect(-19, 6, 3, k[0] ? 4 : 6, "#f4ecd4");
  for (int i = 0; i < 3; i++) c.line({-20., 2. + 2 * i}, {-36., 0. + 5 * i}, "#b89a80");
  return c.line({4, -8}, {14, 4}, EMBER, 2).outline(INK);
}

// Here y = 0 is the ground, where Remains settles, and not the middle of the body as in the living
// hare.
void lies(Pen &p) { // ash, with its ears up
  constexpr Color ASH = "#8a827c";
  // Two passes, the first in ink and 2 px wider, so that the overlapping shapes share one outline.
  for (auto [more, c] : {std::pair{2., Color(INK)}, {0., ASH}}) {
    for (double x : {14., 24.}) p.limb({{x, -18}, {x + 1, -40}, {x + 7, -58}}, 10 + 2 * more, 4 + 2 * more, c);
    p.dome({-8, 3}, 42 + more, 32 + more, c).dome({20, 3}, 24 + more, 30 + more, c);
  }
  p.blob({-16, -19}, {22, 8}, lighten(ASH, .12), .1).blob({16, -20}, {12, 6}, lighten(ASH, .12), .1);
  // The places come from hash(i), so the flecks lie still from frame to frame. Every eighth is an
  // ember, ten of the 80.
  for (int i = 0; i < 80; i++) // it crumbles, and glows in there
    p.rect({-44. + hash(i, 7) % 84, -double(hash(i, 4) % 20), 2, 1}, i % 8 ? darken(ASH, i % 2 ? .35 : .2) : EMBER);
}

struct BrandHare : Boss {
  double _punch = 0, _trail = 0, _run = 0;
  HitPart *_head = nullptr;

  // touch = 0 makes touch_parts() pass over the head: it can be struck, but doesn't hurt whoever
  // touches it.
  bool begin() override { return _head = &part(20), _head->touch = 0, true; }
  // Must turn by the same angle about the same point as the pen in _draw_body(), or the part that
  // is struck leaves the head that is seen.
  Vec2 head() const { // it sits up to box
    Vec2 face = HEAD + Vec2{14, 2};
    return in("rear", "box") ? HAUNCH + (face - HAUNCH).turned(-SITS) : face;
  }
  Vec2 _tell_at() override { return head() * Vec2{direction, 1}; }
  void fight() override {
    announce();
    // The legs' phase grows with the way covered, not with time, so they stand still when it does.
    // They use 2 * _run, which makes a stride about 52 px long.
    _run += abs(velocity.x) * dt * .06;
    switch (_state) {
    case "wake"_s:
      stop();
      then("sit", .6);
      break;
    case "sit"_s:
      brake(1400);
      face();
      // Without a foe, or in the air, the sitting is held open so that its time can't run out.
      if (!foe || !on_floor) _state_time = max(_state_time, dt);
      // up() is asked before choose(), which may change the state and its time. It hops only when
      // no move was chosen and the time is over.
      if (bool due = up(); !choose("sit", _state_time) && due) bound();
      break;
    case "bound"_s:
      // Sparks fly only on the way up, and not while spare() has set contact_damage to 0.
      if (hurt && velocity.y < 0 && contact_damage && chance(6))
        fire(pos + Vec2{rnd.real(-20, 20), -20}, {rnd.real(-160, 160), -220}, SPARK);
      // The state's time counts down from 3, so above 2.9 it has hardly left the ground, and
      // touching it doesn't count as a landing yet.
      if (!landed() || _state_time > 2.9) break;
      stop();
      play({.snd = {{"land", -4, .7}}, .dust = {8, 100, 0, "#4d4033"}}, pos + Vec2{0, FEET});
      smoulder(0);
      _set_state("sit", hurt ? .45 : .7);
      break;
    case "rear"_s:
      stop();
      if (foe) face();
      if (then("box", .9)) _punch = 0;
      break;
    case "box"_s: {
      drive(60 * direction, 400);
      double before = _punch;
      _punch += 4 * dt;
      // Strikes when _punch passes 1 and 2, a quarter and half a second in. Within the .9 s it
      // also passes 3, which the last test leaves out: two punches in all.
      if (int(before) != int(_punch) && _punch < 3) punch();
      then("pant", hurt ? 1.8 : 2.2);
      break;
    }
    case "pant"_s:
      stop();
      then("sit", .4);
      break;
    case "crouch"_s:
      stop();
      if (foe) face();
      if (chance(16)) PFX::smoke(*parent(), pos + Vec2{rnd.real(-30, 30), -30}, "#4d4742", 1, 50);
      // The 6 s are an upper limit; a wall ends the run sooner.
      then("fire_run", 6, {"dash", 0, .5});
      break;
    case "fire_run"_s:
      drive(600 * rage * direction, 2400);
      // Every .05 s and 30 px behind its middle; at 600 px/s that puts the fires about 30 px
      // apart, which makes a line.
      if (due(_trail, dt, .05)) smoulder(-30, "ember_line");
      if (!blocked() && abs(arena.in(pos.x + 60 * direction) - pos.x) >= 60 && !up()) break;
      play({.snd = {{"impact", 0, .7}}, .kick = .3}, pos);
      // It bounces back off the way it ran. The velocity must be set before mark_landing(), which
      // reads it, and before direction turns round, which gives it its sign.
      velocity = {-160. * direction, -300}, mark_landing(40);
      direction = -direction;
      _set_state("bound", 3);
      break;
    default: lost();
    }
    // After the switch, so that contact damage fits the state just entered. Panting makes its
    // touch harmless, and for a moment longer if he is still within its body.
    spare(in("pant"));
    _head->put(at(head().x, head().y));
  }
  void bound() {
    // At dx = 200 it leaps with 340 px/s across and 520 up, at dx = 100 with 170 and 420. Beyond
    // 260 px the leap grows no wider.
    velocity = {1.7 * clamp(dx, -260, 260), abs(dx) > 120 ? -520. : -420};
    mark_landing(40);
    _set_state("bound", 3, {"jump", -2, .6});
  }
  void smoulder(double x, const char *fire = "ember_puddle") { lay(*parent(), fire, at(x, FEET)); }
  void punch() {
    Vec2 fist = at(FIST.x, FIST.y);
    play({.snd = {{"slash", 0, .8}}, .sparkle = {6, 14, 0, EMBER}}, fist);
    // Reaches 10 px past the drawn burst, since the distance is taken to the foe's middle. The
    // blow itself comes from the hare's body, not from the fist.
    harm(distance(foe.pos, fist) < BURSTS + 10, pos);
  }

  void _draw_body(Pen &p) override {
    bool flies = in("bound") && !on_floor, runs = in("fire_run"), boxes = in("rear", "box"), pants = in("pant");
    // low is how far the body sinks: 9 px in the crouch, up and down by 5 in the run, 2 to 8 while
    // it pants.
    double pulse = std::sin(6 * _t),
           low = in("crouch") ? 9
      : runs                  ? 5 * std::sin(2 * _run)
      : pants                 ? 5 + 3 * std::sin(9 * _t)
                              : 0;
    p.halo({0, 0}, 56 + 4 * pulse, fade(EMBER, in("crouch") || runs ? .35 : .16));
    if (in("box") && _punch >= 1 && _punch < 3) { // fire bursts from its fist, as far as a punch reaches
      // Fades from 1 to 0 after each punch: at _punch = 1.25 it is .75. Drawn with the unturned
      // pen p, as punch() measures from the unturned FIST.
      double k = 1 - mod(_punch, 1.);
      p.halo(FIST, BURSTS, fade(EMBER, .6 * k));
      for (int i = 0; i < 11; i++) {
        Vec2 way = polar(TAU * i / 11 + .2, 1), side = way.turned(PI / 2) * 7,
             tip = way * (i % 2 ? BURSTS : .75 * BURSTS);
        p.poly({FIST + side, FIST + tip, FIST - side}, fade(EMBER, k))
          .poly({FIST + side * .5, FIST + tip * .7, FIST - side * .5}, fade(HOT, k));
      }
    }
    // In a leap it tips with its speed: -420 px/s gives -.3, while -520 would give -.37 and is
    // held at -.35.
    Pen q = p.turned(HAUNCH, boxes ? -SITS : flies ? clamp(velocity.y / 1400, -.35, .35) : 0);
    auto hind = [&](bool far) { // long, for hops
      double a = 2 * _run + (far ? .6 : 0), kick = flies ? -30 : runs ? 26 * std::sin(a) : 0;
      Vec2 hip{-16. + (far ? 6 : 0), 10 + low},
        knee = hip + Vec2{16 + kick * .4, 6},
        heel = flies ? hip + Vec2{-18, 20}
                     : Vec2{-26 + kick + (far ? 6 : 0), FEET - 4 - (runs ? max(std::cos(a), 0) * 10 : 0)},
        toe = heel + Vec2{flies ? -16. : 24, flies ? 8. : 1};
      Color c = far ? darken(FUR, .35) : FUR;
      q.limb({hip, knee}, 24, 15, INK)
        .limb({knee, heel, toe}, 12, 8, INK)
        .limb({hip, knee}, 21, 12, c)
        .limb({knee, heel, toe}, 9, 5, c)
        .line(hip, knee, fade(EMBER, far ? .4 : .9), 2);
      for (int i : {-1, 1}) q.line(toe, toe + Vec2{5, 1. + i}, HOT);
    };
    auto fore = [&](bool far) {
      // The forelegs run about half a turn behind the hind ones. In the box the paws take turns by
      // the whole part of _punch: the far one from 1 to 2, the near one before and after that. The
      // sine sends each out and back.
      double a = 2 * _run + (far ? 3.6 : 3), swing = runs ? 24 * std::sin(a) : 0,
             hit = in("box") && (int(_punch) % 2 == 1) == far ? 30 * std::sin(PI * mod(_punch, 1)) : 0;
      Vec2 top{26, 4 + low},
        paw = boxes ? Vec2{44 + 1.4 * hit, -8 + 2 * hit + (far ? 6 : 0)}
        : flies     ? Vec2{48, 14}
                    : Vec2{32 + swing, FEET - 3 - (runs ? max(std::cos(a), 0) * 10 : 0)},
        elbow = mix(top, paw, .5) + Vec2{boxes ? 0. : -6, boxes ? 8. : 0};
      Color c = far ? darken(PALE, .4) : PALE;
      q.limb({top, elbow, paw}, 13, 9, INK)
        .limb({top, elbow, paw}, 10, 6, c)
        .disc(paw, 5.5, INK)
        .disc(paw, 4, boxes ? EMBER : c);
      for (int i = -1; i < 2; i++) q.line(paw, paw + Vec2{6., 2. * i}, boxes ? HOT : CHAR, 2);
    };
    // From back to front: the far legs, the body, the head, the near legs.
    hind(true), fore(true);
    // The numbers in braces arrive as k in the painters, so the pictures may depend on nothing
    // else. The body sinks by .7 of low and the head by all of it, which lets the head nod.
    q.blit("brandback", {in("crouch") || runs ? 2 : pulse > 0}, paint_body, {0, low * .7});
    q.blit("brand_head", {pants, runs || flies ? 1 : pants ? 2 : 0}, paint_head, HEAD + Vec2{0, low});
    hind(false), fore(false);
    if (pants)
      drift(4, 1.4, _t, [&](int i, double k) {
        p.disc({70 + 22 * k, -4. + 3 * i - 12 * k}, 3 + 5 * k, fade("#8a8078", .4 * (1 - k)));
      });
    if (pants) draw_daze(p, {34, -66});
  }
};
const Rows<BossRow> here{boss<BrandHare>(SHEET)};
} // namespace
