// The Glutton: a six-legged beast with quills. It bites in short leaps and digs up snow; then it runs for a tree,
// climbs it and dives at him, and is out of breath for a while.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
// Runs one boss as a set of named states. Loping leads to a bite, a dig or a dash, and the dash
// leads on through climb, cling, pounce and winded before it lopes again. begin() measures the
// heights that the climb and the tree are reckoned from; pick_tree() then sets the side and place
// that the dash, the climb and the dive share. Drawing reads the same state and eased values, so
// the picture, the tilt and the hit parts must be changed together.
constexpr Color FUR = "#2e2a34", BAND = "#c8b06a", SNOW = "#e8eef8", MUSK = "#a8b048", BARK = "#6a4a30",
                CLAW = "#d8d0c0", EYE = "#e8c060";
// FEET is how far the ground lies below its centre, TREE_OFF how far from him a tree stands, HANGS
// how high it climbs and HOLDS the gap between its centre and the trunk.
constexpr double FEET = 22, TREE_OFF = 330, HANGS = 115, HOLDS = 18;
const ShotSpec CLOD{.lifetime = 2.2, .color = SNOW, .radius = 6, .look = "stone", .fall = 900},
  SPRAY{.lifetime = 1.4, .color = SNOW, .radius = 5, .fall = 900},
  CHIP{.lifetime = .8, .color = BARK, .radius = 3, .fall = 600},
  CLOUD{.lifetime = 4.5, .color = fade(MUSK, .55), .radius = 16, .look = "cloud"};

void lies(Pen &p);
// The state names here are matched as text against the cases in fight(), so a renamed state has to
// change in both. The winds of head_down and dig, .45 and .7, also repeat their times in tells.
const Sheet SHEET{.key = "wolverine",
  .boss_name = "The Glutton",
  .max_hp = 250,
  .size = {96, 44},
  .color = FUR,
  .burst_color = BAND,
  .death_line =
    "The Glutton backs up against the stump with its quills raised and growls, lower and lower, until it has "
    "stopped. In the den under the roots lie half a ham, a snowshoe and a trapper's best hat.",
  .room = {32, 13},
  .start = {"lope", 1.2},
  .head = {48, 14},
  .tells = {{"head_down", .45}, {"cling", .85}, {"dig", .7}},
  .opens = {{"winded", 1.6}},
  .open_spark = BAND,
  .moves = {{.to = "dash", .wind = 3, .first = 6, .again = 9, .hurt = 7, .n_hurt = 2},
    {.to = "head_down", .wind = .45, .first = 0, .again = 0, .n = 2, .n_hurt = 3, .near = 130},
    {.to = "dig", .wind = .7, .first = 3, .again = 5.5, .hurt = 4, .far = 210}},
  .blast = {12, {20, 50}, {10, 20}, BAND, FUR},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *k) { // how its quills stand, 0 to 2
  Clay c(136, 92, {68, 52});
  // The back row goes first, so the front row covers it. A front quill grows from 13 to 25 as k[0]
  // goes from 0 to 2 and swings from .75 to .25 radians off upright; the back row is 4 shorter.
  for (int row : {1, 0})
    for (int i = 0; i < 11; i++) {
      double x = -30 + 7. * i + 3 * row, up = -13 - 5 * std::sin(PI * i / 10) + 4 * row, tall = 13 + 6 * k[0] - 4 * row;
      Vec2 root{x, up + 5}, tip = root + polar(-PI / 2 + .75 - .25 * k[0], tall);
      c.line(root, tip, INK, 5)
        .line(root, tip, mix(FUR, CLAW, .25 + .2 * row), 3)
        .line(mix(root, tip, .6), tip, CLAW, 2);
    }
  // Painted after the quills, so that the hide covers their roots.
  c.part({{-46, -2}, {-34, -15}, {-6, -18}, {24, -17}, {44, -8}, {48, 4}, {38, 13}, {4, 15}, {-30, 12}},
    lighten(FUR, .02), 13);
  c.hair(170, {6, 3}, darken(FUR, .25), lighten(FUR, .22));
  for (int x = -40; x < 40; x++) // the pale band along its side
    for (int y = 0; y < 7; y++)
      if (int at = int(-3 + y + .004 * x * x); c.filled(x, at) && PIX::noise(x, y, 2) > (y == 0 || y == 6 ? .6 : .12))
        c.set_px(x, at, darken(BAND, .09 * y + .2 * PIX::noise(x, y, 5)));
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether it bites; whether it is out of breath
  double g = k[0] ? 7 : 2;
  Clay c(76, 60, {44, 30});
  // The inside of the mouth goes down first; jaw and skull then cover its rim.
  if (k[0] || k[1]) c.poly({{-26, 0}, {4, -2}, {4, 8}, {-20, 6 + g}}, "#5a1420");
  c.part({{-26, 5 + g}, {-8, 5 + g * .6}, {8, 4}, {8, 12}, {-10, 13 + g * .6}, {-24, 10 + g}}, FUR, 4);
  c.part({{-31, -1 - g * .5}, {-28, -7 - g * .4}, {-12, -13}, {4, -18}, {20, -12}, {22, 6}, {8, 10}, {-10, 4},
           {-26, 4 - g * .5}},
    lighten(FUR, .03), 9);
  c.hair(60, {5, 2}, darken(FUR, .25), lighten(FUR, .22));
  for (int i = 0; i < 4; i++) { // fangs
    double x = -26 + 6 * i;
    c.poly({{x - 2, 3 - g * .5 + i}, {x + 2, 3 - g * .5 + i}, {x, 9 - g * .4 + i}}, "#fff8e8");
    if (k[0]) c.poly({{x + 1, 6 + g - i}, {x + 5, 6 + g - i}, {x + 3, g - i}}, "#e8e0d0");
  }
  for (int i = 0; i < 2; i++)
    c.part({{4. + 9 * i, -16. + 3 * i}, {8. + 9 * i, -25. + 4 * i}, {15. + 9 * i, -13. + 3 * i}}, lighten(FUR, .1),
      3); // ears
  c.line({-14, -12}, {6, -14}, BAND, 3).line({-12, -10}, {4, -11}, darken(BAND, .3));
  for (Vec2 e : {Vec2{-13, -5}, {-6, -7}, {-2, -2}}) {
    c.disc(int(e.x), int(e.y), 2.8, INK);
    if (k[1])
      c.line(e - Vec2{2, 0}, e + Vec2{2, 0}, EYE);
    else
      c.disc(int(e.x), int(e.y), 1.8, EYE).set_px(int(e.x) - 1, int(e.y), INK);
  }
  return c.disc(-30, -4 - int(g * .4), 2.5, INK).outline(INK);
}
Canvas paint_tree(const int *k) { // its height
  int h = k[0];
  Ramp bark = material_ramp("#8a7a68"), pine = hue_ramp("#2a4a3a", 6);
  Clay c(180, h + 30, {90, h + 10});
  for (int i = 0; i < 5; i++) // boughs, under snow
    for (int s : {-1, 1}) {
      // Boughs climb from .42 to .9 of the height while their reach shrinks from 62 to 26. Those
      // on the right sit 14 higher, so that pairs don't mirror each other.
      double y = -h * (.42 + .12 * i) - (s > 0 ? 14 : 0), out = (62 - 9 * i);
      c.line({0, y + 10}, {s * out * .8, y + 16}, bark[1], 3);
      for (int n = 0; n < 7; n++) {
        double x = s * out * (.25 + .12 * n), drop = 12 - n;
        fill_poly(c, {{x - 8, y + 8}, {x + 8, y + 8}, {x + s * 4, y + 8 + drop + 6}}, pine, -.05 * i, .2);
      }
      fill_ball(c, {s * out * .55, y + 7}, {out * .42, 3.5}, hue_ramp(SNOW, 5), .1);
    }
  c.slab({{-13, 4}, {-9, -h * .5}, {-6, -h * 1.}, {6, -h * 1.}, {9, -h * .5}, {14, 4}}, "#8a7a68", 9);
  // Dividing y by 9 as a whole number gives neighbouring rows the same noise, which draws the
  // grain out into upright streaks.
  for (int y = -h; y < 0; y++)
    for (int x = -10; x < 11; x++)
      if (c.filled(x, y) && PIX::noise(x, y / 9, 3) > .78) c.set_px(x, y, bark[1]);
  for (int i = 0; i < 4; i++)
    c.line({-4, -40. - 37 * i}, {5, -46. - 37 * i}, bark[0], 2)
      .line({-4, -38. - 37 * i}, {5, -44. - 37 * i}, CLAW); // its claws have been here
  return c.outline(INK);
}

void lies(Pen &p) { // what lay in its den: half a ham, a snowshoe and a hat
  p.line({-54, -12}, {-38, -13}, INK, 6).line({-54, -12}, {-38, -13}, "#f0e8d8", 3);
  p.blob({-28, -12}, {17, 13}, INK).blob({-28, -12}, {15, 11}, "#9a4a3a").blob({-19, -12}, {5, 9}, "#e0a088");
  p.blob({8, -11}, {24, 10}, INK).blob({8, -11}, {22, 8}, BARK).blob({8, -11}, {18, 5}, SNOW);
  for (int i = 0; i < 7; i++) p.line({-8. + 5 * i, -16}, {-4. + 5 * i, -6}, BARK);
  p.blob({48, -9}, {19, 5}, INK).dome({48, -9}, 12, 17, INK);
  p.blob({48, -9}, {17, 3}, BARK).dome({48, -10}, 10, 14, BARK).rect({38, -14, 20, 3}, BAND);
}

struct Wolverine : Boss {
  // _shown fades the tree in and out, and _walk is the phase of its stride. _tree is an x; _high,
  // _top and _floor are heights, where a smaller y is further up.
  double _crouch = 0, _walk = 0, _tree = 0, _shown = 0, _high = 0, _top = 0, _floor = 0;
  // The way to the tree, 1 or -1. Zero means that no tree is chosen yet, which is what makes the
  // dash call pick_tree() just once.
  int _side = 0;
  HitPart *_ends[2] = {}; // its rump, its head

  bool begin() override {
    if (!on_floor) return false;
    // _high must come before _top. From y 400 under a far roof it climbs to 285 and the tree ends
    // at 195; with the roof at 300 these become 360 and 308, so both stay below it.
    _floor = pos.y, _high = max(pos.y - HANGS, arena.roof + 60), _top = max(_high - 90, arena.roof + 8);
    Arena above = measure({pos.x, _top}); // a tree needs its whole height: none stands in a doorway
    arena.left = above.left, arena.right = above.right;
    for (HitPart *&end : _ends) end = &part(23), end->touch = 0;
    return true;
  }
  void step(double delta) override { // who stops it up there brings it down
    // Gravity was switched off when it took hold of the trunk, so it has to come back here. Going
    // straight to winded also skips land(), with its blow and its spray.
    if (held() && in("climb", "cling", "pounce")) uses_gravity = true, _set_state("winded", 1);
    Boss::step(delta);
  }
  void fight() override {
    announce();
    _walk += (abs(velocity.x) + abs(velocity.y) * in("climb")) * dt * .06;
    ease(_shown, in("dash", "climb", "cling", "pounce", "winded"), 1.8);
    if (in("dash") && !_side) pick_tree();
    switch (_state) {
    case "lope"_s:
      uses_gravity = true, _side = 0;
      ease(_crouch, 0, 3);
      if (foe) face();
      drive(foe && abs(dx) > 70 ? (hurt ? 190 : 150) * rage * direction : 0, 700);
      choose("lope", .05);
      break;
    case "head_down"_s:
      brake(900);
      ease(_crouch, .6, 3);
      // The leap is one push, given at the moment the state changes; from then on gravity bends
      // it.
      if (then("snap", .45, {"growl", -4, 1.3})) velocity = {360. * direction, -260};
      break;
    case "snap"_s:
      // Both the time and the ground are needed, so a long leap isn't cut off in the air.
      if (!up() || !on_floor) break;
      if (foe) face();
      if (!again("head_down", .3)) _set_state("lope", .9);
      break;
    case "dig"_s:
      stop();
      if (chance(14)) play({.dust = {3, 80, 0, SNOW}}, at(-40, 16));
      // With nobody to aim at it goes on digging.
      if (!up() || !foe) break;
      for (int k = 0; k < 5; k++) lob(at(30, -10), foe.pos + Vec2{rnd.real(-70, 70), 0}, .8 + .08 * k, CLOD);
      _set_state("lope", .8, {"slash", -6, .7});
      break;
    case "dash"_s:
      direction = _side;
      drive(320. * _side, 1200);
      // The product is its signed distance past the tree. With the tree at 600 on the right, 560
      // gives -40 and it runs on, while 585 gives -15 and it takes hold. A wall or the end of its
      // time also ends the run, and in each case the next line sets it beside the trunk, here at
      // 582.
      if ((pos.x - _tree) * _side <= -20 && !blocked() && !up()) break;
      pos.x = _tree - HOLDS * _side;
      uses_gravity = false, velocity = {};
      _set_state("climb", 2);
      break;
    case "climb"_s:
      velocity = {0, -320};
      // At 320 a second the usual 115 take about a third of a second; the time limit and the
      // ceiling are there for a climb that can't reach _high.
      if (pos.y > _high && !up() && !on_ceiling) break;
      velocity = {};
      _set_state("cling", hurt ? .65 : .85, {"growl", -2, .9});
      break;
    case "cling"_s:
      velocity = {};
      ease(_crouch, 1, 2);
      if (chance(10)) fire(pos + Vec2{30. * _side, rnd.real(-20, 20)}, {30. * _side, 60}, CHIP);
      if (up()) pounce();
      break;
    case "pounce"_s:
      // Floor or wall counts only once _state_time is below 1.5. Running out of time lands it too,
      // so a dive that meets nothing still ends.
      if ((_state_time < 1.5 && (on_floor || on_wall)) || up()) land();
      break;
    case "winded"_s:
      uses_gravity = true;
      brake(600);
      if (!up()) break;
      // Cleared before another dash can start, or that dash would run for the old tree.
      _side = 0;
      if (!again("dash", 3)) _set_state("lope", .8);
      break;
    default: lost();
    }
    spare(in("dash", "climb", "winded"));    // it has only its tree in mind
    if (in("head_down")) contact_damage = 0; // it bites as it leaps
    // The hit parts turn with the picture. Flat on the trunk, the head's {56, -6} becomes {-6,
    // -56}, straight above its centre.
    for (int i : {0, 1}) {
      Vec2 end = Vec2{i ? 56. : -40, -6}.turned(turned());
      _ends[i]->put(at(end.x, end.y));
    }
  }
  bool may(State to) const override { return to != "dig"_s || in_sight(40); }
  Vec2 _tell_at() override { // its head goes up the tree with it
    Vec2 head = in("head_down") ? Vec2{66, 4} : Vec2{sheet->head.x, -sheet->head.y}.turned(turned());
    return round(Vec2{direction * head.x, head.y});
  }
  // Up the trunk the tilt grows with height: an eighth of a turn at 25 above the floor, a quarter
  // from 50 on. The dive takes the size of its sideways speed, because mirroring is left to
  // direction.
  double turned() const { // up a tree, down at him
    return in("climb", "cling") ? -PI / 2 * clamp((_floor - pos.y) / 50, 0, 1)
      : in("pounce")            ? clamp(angle({abs(velocity.x), velocity.y}), -1.2, 1.2)
      : in("winded")            ? .08 * std::sin(9 * _t)
                                : 0;
  }
  // With him at 500 and the beast at 700 the tree goes to 830. If the arena can't hold that, 170
  // is tried and the beast runs past him instead. The last clamp covers an arena too narrow for
  // either, and _side never comes out as zero.
  void pick_tree() { // beyond him, on its own side
    int side = pos.x > foe.pos.x ? 1 : -1;
    double x = foe.pos.x + side * TREE_OFF;
    if (arena.in(x, 50) != x) x = foe.pos.x - side * TREE_OFF;
    _tree = arena.in(x, 50), _side = _tree > pos.x ? 1 : -1;
  }
  // Gravity is still off from the climb, so the dive keeps a straight line. Without a target it
  // heads down and away from the tree.
  void pounce() {
    Vec2 to = foe ? foe.pos : pos + Vec2{-300. * _side, 300};
    velocity = dive_at(to - Vec2{0, 10}) * (hurt ? 720 : 620);
    direction = velocity.x > 0 ? 1 : -1;
    _crouch = 0;
    _set_state("pounce", 1.6, {"slash", 0, .5});
  }
  void land() {
    uses_gravity = true;
    velocity = {80. * direction, -120};
    play({.dust = {16, 220, 0, SNOW, {0, 20}}, .kick = .35}, pos);
    harm(foe && distance(pos, foe.pos) < 90, pos, hurt ? 2 : 1);
    // Sideways speeds are -210, -70, 70 and 210, which leaves a gap straight above it. The clouds
    // below come only once it is hurt.
    for (int k = 0; k < 4; k++) fire(pos + Vec2{0, 10}, {(k - 1.5) * 140, -260}, SPRAY);
    for (int i = 0; i < 5 && hurt; i++)
      fire(pos + Vec2{rnd.real(-50, 50), rnd.real(-30, 0)}, {rnd.real(-20, 20), rnd.real(-18, -6)}, CLOUD);
    _say_next();
    _set_state("winded", hurt ? 1.1 : 1.4, {"impact", 0, .7});
  }

  void _draw_body(Pen &p) override {
    if (_shown > .02 && _floor > 0) {
      // The tree is drawn in the room's space, so it stays put while the beast moves. Its picture
      // is 30 taller than the tree, with the foot 20 above the lower edge; the offset brings that
      // foot to _floor + FEET.
      int tall = int(_floor + FEET - _top);
      p.room().blit(
        "glutton_tree", {tall}, paint_tree, {_tree, _floor + FEET - 10 - tall / 2. + 15}, 0, fade({}, _shown));
    }
    bool climbs = in("climb", "cling"), flies = in("pounce", "snap"), winded = in("winded");
    double low = 6 * _crouch;
    Pen q = p.turned({}, turned());
    bool runs = abs(velocity.x) > 10 || in("climb");
    // Far legs step half a cycle apart from near ones. Only the hip takes the crouch, so the feet
    // stay on the ground as the body sinks. In flight the offsets 16, -2 and -20 stretch the front
    // legs forward and the hind legs back.
    auto leg = [&](int i, bool far) {
      double a = 2 * _walk + 2.1 * i + (far ? PI : 0), x = 32 - 32 * i;
      Vec2 hip{x, 4 + low},
        foot{x + 6 + (runs ? 11 * std::sin(a) : 0) + (flies ? 16 - 18 * i : 0),
          FEET - 2 - (runs ? 6 * max(std::cos(a), 0) : 0)};
      Color c = lighten(FUR, far ? -.0 : .08);
      sinew(q, {hip, mix(hip, foot, .5) + Vec2{-7, 0}, foot}, 11, 7, far ? darken(FUR, .2) : c);
      for (int t = 0; t < 3; t++) q.line(foot + Vec2{2. + 3 * t, 0}, foot + Vec2{6. + 3 * t, 3}, CLAW, 2);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    double wag = 3 * std::sin(3 * _t);
    sinew(q, {{-42, -2 + low}, {-54, -8 + low + wag}, {-68, -10 + low + 2 * wag}}, 13, 10, lighten(FUR, .05));
    q.limb({{-62, -9 + low + 1.6 * wag}, {-72, -10 + low + 2 * wag}}, 11, 5, BAND);
    q.blit("glutton_body",
      {climbs || in("head_down", "dig") ? 2
          : winded                      ? 0
                                        : 1},
      paint_body, {0, -6 + low + (runs ? std::sin(4 * _walk) : 0)});
    double nod = in("dig") ? 6 * std::sin(22 * _t) + 6
      : winded             ? 7 + 2 * std::sin(9 * _t)
      : in("head_down")    ? 8 * _tell_k()
                           : 0;
    q.blit("wolverine", {in("snap", "pounce", "cling", "head_down"), winded}, paint_head, {50, -4 + 1.4 * low + nod},
      in("cling") ? .5 : 0);
    // The near legs come last, over body and head.
    for (int i = 0; i < 3; i++) leg(i, false);
    if (winded) draw_daze(p, {46, -38});
  }
};
const Rows<BossRow> here{boss<Wolverine>(SHEET)};
} // namespace
