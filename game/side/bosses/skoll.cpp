// Sköll, the Sun-Chaser: a wolf with the sun on its back. It circles at a distance, bites who comes close, lunges from
// wall to wall and pounces; its howl darkens the air and brings embers down, later its whelps, too.
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/kind.hpp"

namespace {
constexpr Color COAT = "#3a3848", RIM = "#ffd27a", EMBER = "#ff9a3a", EYE = "#fff0a0", STONE = "#8a8890";
// FEET is half of the 62 in SHEET.size. GRIP is the braking used in rest and reel, FLIGHT the
// seconds a pounce is in the air, and PAST how far a whelp runs beyond him before it turns.
constexpr double GRIP = 1800, REBOUND = 380, FEET = 31, FLIGHT = .85, WHELP_LIFE = 14, PAST = 90;
constexpr double SINKS = 60; // px/s with which an ember begins to fall
// Declared ahead because SPARK names it, while its body needs FALLING, which comes after SPARK.
void flare(Shot &s, Body *met);
const ShotSpec WAVE{.lifetime = 2.6, .color = RIM, .radius = 7},
  ROCK{.lifetime = 2.6, .color = STONE, .radius = 6, .look = "stone", .fall = 900},
  SPARK{.lifetime = .6, .color = EMBER, .radius = 4, .fall = 900, .on_end = flare},
  FALLING{.lifetime = 3, .color = EMBER, .radius = 6, .from_player = false, .fall = 700};

void lies(Pen &p);
const Sheet SHEET{.key = "skoll",
  .boss_name = "Sköll, the Sun-Chaser",
  .max_hp = 100,
  .size = {120, 62},
  .color = COAT,
  .burst_color = RIM,
  .death_line =
    "Sköll lies down under the empty cradle with its muzzle on its paws. The gold goes out of its coat. The collar "
    "comes loose, and the fellstone rolls to your feet.",
  .death_sound = "thornmaw_death",
  .gravity = 1700,
  .room = {24, 16},
  .start = {"wake", 1.6},
  .head = {66, 24},
  .tells = {{"crouch", .65}, {"pounce_tell", .6}, {"howl_tell", .8}, {"snap_tell", .45}},
  .opens = {{"reel", 1.5}},
  .blast = {10, {20, 60}, {10, 22}, lighten(COAT, .3), RIM},
  .remains = lies};

// Tufts of fur along a line, lying the way of `lie`.
void fur(Canvas &c, Vec2 from, Vec2 to, int n, Vec2 lie, const Ramp &ramp, int seed) {
  // Tufts are spaced evenly and then shifted by noise. The noise takes a fixed seed, so the same
  // call gives the same coat each time it is painted.
  for (int i = 0; i < n; i++) {
    Vec2 at = mix(from, to, (i + .5) / n) + Vec2{2 * PIX::noise(i, 1, seed), 3 * PIX::noise(i, 2, seed)};
    c.line(at, at + lie * (.7 + .6 * PIX::noise(i, 3, seed)), ramp[i % 3 + 1], 2);
  }
}
// The uppermost pixels burn like the rim of the sun.
void sunlit(Canvas &c, int from, int to) {
  // Each column is searched from the top, and the first filled pixel found is gilded along with
  // one or two below it. So it must run after the fur and before outline(), or it would gild the
  // ink.
  for (int x = from; x < to; x++)
    for (int y = -c.oy; y < c.height - c.oy; y++)
      if (c.filled(x, y)) {
        c.set_px(x, y, x % 7 ? RIM : lighten(RIM, .5)).set_px(x, y + 1, darken(RIM, x % 3 ? .2 : .45));
        if (x % 3 == 0) c.set_px(x, y + 2, darken(RIM, .55));
        break;
      }
}

// They look to the left.
Canvas paint_body(const int *k) { // whether the sun still shines on it
  Ramp coat = material_ramp(lighten(COAT, .06));
  // mask and tail are plain shapes in ink; dome() shades them into c. What is shaded later covers
  // what came before, so the tail goes first and the trunk lies over its root.
  Canvas c(176, 96, {88, 48}), mask(176, 96, {88, 48}), tail(176, 96, {88, 48});
  tail.limb({{50, -12}, {66, -18}, {78, -8}, {84, 6}}, {12, 17, 15, 4}, INK);
  dome(c, tail, coat, 8, {.grain = .5, .seed = 3});
  fur(c, {58, -18}, {82, -2}, 9, {8, 7}, coat, 5);
  mask.poly({{-52, -16}, {-40, -27}, {-14, -24}, {14, -22}, {40, -24}, {56, -14}, {54, 2}, {44, 10}, {22, 2}, {-6, 8},
              {-30, 17}, {-48, 10}, {-56, -4}},
    INK);
  dome(c, mask, coat, 20, {.grain = .45, .seed = 9});
  fur(c, {-40, 4}, {-12, 10}, 9, {5, 9}, coat, 11);
  fur(c, {30, 2}, {50, 4}, 6, {5, 8}, coat, 12);
  fur(c, {-30, -14}, {44, -14}, 16, {8, 4}, coat, 13);
  for (int r = 0; r < 3; r++) fur(c, {-54 + 7 * r, -18}, {-46 + 7 * r, 12}, 7, {9, 5}, lit(coat), 15 + r); // its ruff
  if (k[0]) sunlit(c, -50, 80);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its jaws are open; whether it howls; whether it lives
  Ramp coat = material_ramp(lighten(COAT, .12));
  Canvas c(112, 96, {56, 48}), mask(112, 96, {56, 48}), ear(112, 96, {56, 48}), neck(112, 96, {56, 48});
  // How far the lower jaw drops. The throat, the jaw and the lower teeth all take it into account,
  // so they move together.
  int gape = k[0] ? 9 : 0;
  neck.limb({{4, 2}, {18, 7}, {34, 12}}, {24, 29, 24}, INK);
  dome(c, neck, coat, 15, {.grain = .5, .seed = 2});
  fur(c, {12, -8}, {36, 4}, 9, {8, 6}, coat, 21);
  fur(c, {8, 10}, {30, 26}, 9, {7, 8}, coat, 22);
  // The dead head is painted without the collar, as the death line says it comes loose.
  if (k[2]) { // a collar, and the fellstone on it
    c.line({14, -9}, {0, 17}, "#4a4650", 5).line({13, -9}, {-1, 17}, "#8a8690");
    fill_ball(c, {-1, 23}, {6, 6}, {"#2a2830", "#3e3a46", "#5a5660", "#8a8690"}, .1);
    c.disc(-1, 23, 1.6, RIM);
  }
  if (gape) {
    fill_poly(c, {{0, 2}, {-34, 3}, {-33, 8 + gape}, {0, 10}},
      {darken(EMBER, .7), darken(EMBER, .4), k[1] ? EMBER : darken(EMBER, .2)}, .1, 0);
    if (k[1]) c.disc(-8, 6, 4, EYE);
  }
  Canvas jaw(112, 96, {56, 48});
  jaw.poly({{4, 6}, {-12, 7 + gape * .7}, {-32, 8 + gape}, {-30, 12 + gape}, {-10, 13 + gape * .6}, {6, 12}}, INK);
  dome(c, jaw, coat, 4, {.grain = .3});
  ear.poly({{10, -14}, {20, -33}, {23, -8}}, INK);
  dome(c, ear, material_ramp(darken(COAT, .15)), 5, {});
  mask.poly(
    {{16, -12}, {4, -19}, {-10, -14}, {-20, -7}, {-37, -3}, {-39, 3}, {-34, 7}, {-10, 6}, {8, 9}, {18, 2}}, INK);
  dome(c, mask, coat, 12, {.grain = .35, .seed = 6});
  ear.poly({{-2, -14}, {2, -36}, {11, -13}}, INK);
  Canvas front(112, 96, {56, 48});
  front.poly({{-2, -14}, {2, -36}, {11, -13}}, INK);
  dome(c, front, coat, 5, {});
  c.line({3, -28}, {5, -16}, coat[0], 2);
  // The second tooth is longer, as a fang. The lower row is drawn when the mouth is open and
  // follows the slope of the jaw.
  for (int i = 0; i < 6; i++) {
    int x = -33 + 5 * i, tall = i == 1 ? 5 : 3;
    c.rect(x, 6, 2, tall, "#f4ecd8");
    if (gape) c.rect(x + 2, 6 + gape - i / 2, 2, 3, "#e0d8c0");
  }
  c.rect(-40, -4, 6, 5, "#101018").rect(-39, -4, 2, 1, "#5a5a68");
  c.line({-16, -11}, {-4, -9}, coat[0], 3);
  // In death the eye is a closed line, and the early return skips sunlit(), so the gold is gone
  // from the head as well.
  if (!k[2]) return c.rect(-13, -6, 7, 1, INK).outline(INK);
  c.rect(-13, -8, 6, 3, EYE).rect(-11, -8, 2, 3, "#3a1a08").set_px(-13, -8, Color{});
  sunlit(c, -20, 46);
  return c.outline(INK);
}
void lies(Pen &p) { // its muzzle on its paws
  auto leg = [&](Vec2 from, Vec2 to, double thick, Color c) {
    p.limb({from, to}, thick + 3, 8, INK).limb({from, to}, thick, 5, c);
  };
  // The far foreleg goes behind the body, the near legs over it, and the head last, so that it
  // rests on the paws. Both pictures get false for life or sun.
  leg({46, -9}, {98, -5}, 8, darken(COAT, .4));
  p.blit("skoll_body", {false}, paint_body, {-16, -18});
  leg({-60, -14}, {-34, -5}, 17, lighten(COAT, .05)), leg({38, -8}, {90, -4}, 8, lighten(COAT, .05));
  p.blit("skoll_head", {false, false, false}, paint_head, {48, -23});
}

// Prowl leads to a bite when he is near, or else to next_attack(): crouch and lunge, pounce, or
// howl. All of them come back through rest, a lunge into the wall sometimes by way of reel. The
// eased fields hold the pose, which both the drawing and the place of the head depend on.
struct Skoll : Boss {
  // _steps is the phase of the legs; _crouch, _up, _jaw and _dim are eased between 0 and 1; _bite
  // is the wait until the next snap, and _goal the x where a pounce is to land.
  double _steps = 0, _crouch = 0, _up = 0, _jaw = 0, _dim = 0, _bite = 0, _goal = 0;
  bool _back = false; // on the second half of a lunge
  State _last;        // attack
  HitPart *_head = nullptr;

  bool begin() override { return _head = &part(20), _head->touch = 0, true; }
  // An offset from pos with the front at +x, whichever way it faces. Both the hit part and the
  // picture use it, so they stay together: crouched it is (58, -6), howling (52, -36).
  Vec2 head() const { return {58 - 6 * _up, -22 + 16 * _crouch - 14 * _up}; }
  Vec2 muzzle() const { return at(66, -25 - 26 * _up + 10 * _crouch); }

  void fight() override {
    announce();
    _bite -= dt;
    ease(_crouch, in("crouch", "pounce_tell"), 5);
    ease(_up, in("howl_tell", "howl"), 4);
    // The .4 before a howl stays under the .5 at which _draw_body opens the mouth, so the jaws
    // part when the howl itself begins.
    ease(_jaw, in("howl", "snap_tell", "snap") ? 1 : in("howl_tell") ? .4 : 0, 8);
    // The air darkens faster than it clears.
    ease(_dim, in("howl"), in("howl") ? 2 : .8);
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      brake(GRIP);
      if (on_floor) face();
      if (on_floor) then("prowl", rnd.real(.7, 1.3));
      break;
    case "prowl"_s:
      face();
      keep_range(220, 380, abs(dx) < 220 ? 150 : 170, 900);
      _steps += dt * abs(velocity.x) / 18;
      // The bite is tested before the other attacks, so it goes first when he is within 120 px.
      // Its wait of 3 s starts with the tell.
      if (foe && _bite <= 0 && abs(dx) < 120 && abs(foe.pos.y - pos.y) < 80)
        _bite = 3, _set_state("snap_tell", .45, {"slash", -6, .6});
      else if (up())
        next_attack();
      break;
    case "crouch"_s:
      stop();
      // On the way back crash() has already turned it round; facing him here could undo that.
      if (!_back) face();
      if (rnd.chance(.3)) PFX::dust(*parent(), at(-40, FEET), lighten(COAT, .4), 1, 30);
      then("lunge", 2.4, {"dash", -2, .55});
      break;
    case "lunge"_s:
      drive(direction * 640 * rage, 2600);
      _steps += 22 * dt;
      if (rnd.chance(.5)) PFX::dust(*parent(), at(-50, FEET), lighten(COAT, .4), 2, 50);
      // It has to move first, as blocked() asks what that move ran into.
      slide();
      if (blocked())
        crash();
      else if (up())
        _back = false, stop(), _set_state("rest", .5);
      break;
    case "pounce_tell"_s:
      stop();
      // The goal follows him until the tell is over, 70 px or more from the walls, and the mark on
      // the floor moves with it. After the leap neither changes.
      _goal = arena.in(foe.pos.x, 70);
      if (!marks.empty()) marks.back().at.x = _goal;
      // Straight above the goal sign() would give 0, and a direction of 0 would break all that is
      // multiplied by it, so the old one is kept.
      if (_goal != pos.x) direction = sign(_goal - pos.x);
      if (!up()) break;
      // Throw that comes back to its starting height after FLIGHT seconds. With a goal 340 px away
      // it is 340 / .85 = 400 px/s across and 1700 * .85 / 2 = 722 px/s up, which peaks at about
      // 153 px.
      velocity = {(_goal - pos.x) / FLIGHT, -gravity * FLIGHT / 2};
      _set_state("pounce", 2, {"jump", -2, .45});
      break;
    case "pounce"_s:
      _steps += 4 * dt;
      // The first tenth of a second does not count as landing, since it may still be touching the
      // floor it leaps from.
      if (!landed() || _state_time > 1.9) break;
      stop();
      play({.snd = {{"impact", 0, .5}}, .dust = {10, 120, 0, STONE}, .kick = .35, .punch = {0, 6}}, pos + Vec2{0, 23});
      waves(pos + Vec2{0, 23}, 56, hurt ? 340 : 280, WAVE);
      _set_state("rest", .7);
      break;
    case "howl_tell"_s:
      stop();
      if (then("howl", 1.4)) howl();
      break;
    case "howl"_s:
      stop();
      if (rnd.chance(.5)) PFX::sparks(*parent(), muzzle(), EMBER, {0, -1}, 1, 80, 60);
      then("rest", .6);
      break;
    case "snap_tell"_s:
      stop();
      then("snap", .25);
      break;
    case "snap"_s:
      // In .25 s this covers about 105 px, close to the 120 px at which the bite is chosen.
      velocity.x = direction * 420;
      if (then("rest", .5)) stop();
      break;
    case "reel"_s:
      brake(GRIP);
      then("rest", .4);
      break;
    default: lost();
    }
    spare(in("reel"));
    _head->put(at(head().x, head().y));
  }

  void next_attack() { // never the same twice
    // The last attack gets weight 0. When hurt and after a lunge, the pounce has 4 parts against 2
    // for the howl. At first _last matches none of them, so all three are open.
    auto fresh = [&](const char *s, double weight) { return Choice(s, State(s) == _last ? 0 : weight); };
    _last = any({fresh("crouch", 2), fresh("pounce_tell", hurt ? 4 : 2), fresh("howl_tell", 2)});
    _back = false;
    switch (_last) {
    case "crouch"_s: return _set_state("crouch", .65, {"growl", -2});
    case "pounce_tell"_s: // where it will land shows from the first
      // The wait is the tell plus the flight, so the mark runs out as it lands: .6 + .85 = 1.45 s
      // at a rage of 1.
      marks.push_back({.at = {foe.pos.x, arena.floor}, .wait = .6 / rage + FLIGHT, .half = 50, .kind = -1});
      return _set_state("pounce_tell", .6, {"charge_up", -8, .8});
    default: _set_state("howl_tell", .8, {"charge_up", -6, .5});
    }
  }
  void crash() { // hurt, it turns and comes back; then the wall shakes stones loose
    stop();
    // _back lets this happen once per attack: the second wall goes on to the stones and the reel.
    // The turn gets a crouch of .3 s instead of .65.
    if (hurt && !_back) {
      _back = true, direction = -direction;
      return _set_state("crouch", .3, {"impact", -6, .9});
    }
    _back = false;
    play({.snd = {{"impact", 0, .6}}, .debris = {10, 160, 0, STONE}, .kick = .35, .punch = {6. * direction, 0}},
      at(60, -10));
    for (int i = 0; i < 3; i++) let_fall(pos.x + direction * (rnd.real(0, 90) - 20), ROCK);
    // Set after stop(), which would otherwise cancel it. Reel then brakes it with GRIP, so it
    // slides back some 380 * 380 / 3600 = 40 px.
    velocity.x = -direction * REBOUND; // or its head would lie in the doorway
    _set_state("reel", 2);
  }
  void howl() {
    // The number is checked once for the pair, so with two whelps left two more come and there can
    // be four. summon() may give nothing, and that side is then skipped.
    if (hurt && boss_minions.size() < 3)
      for (int side : {-1, 1})
        if (Creature *whelp = summon("skoll_whelp", pos + Vec2{side * 90, 19})) {
          whelp->direction = side;
          whelp->_rush_cd = .6; // before it leaps
          PFX::smoke(*parent(), whelp->pos, lighten(COAT, .3), 6, 30);
        }
    play({.snd = {{"thunder", -8, .7}, {"howl"}}, .kick = .25, .flash = {.35, "#1a1420"}}, pos);
    for (int i = 0, n = hurt ? 11 : 7; i < n; i++) { // embers, thrown up, each to its own place
      // The first ember is meant for where he stands now, the others for random places 40 px or
      // more from the walls.
      double to = !i && foe ? foe.pos.x : rnd.real(arena.left + 40, arena.right - 40);
      ShotSpec ember = SPARK;
      // Lifetimes are staggered, .55 s for the first and .05 more for each one after, so they do
      // not all come down at once. ember is a copy because SPARK is shared and constant.
      double rises = rnd.real(520, 640), secs = ember.lifetime = .55 + .05 * i;
      // Height above the floor when the spark ends. Rising at 600 for .6 s from 80 px up gives 80
      // + 360 - 162 = 278.
      double drop = arena.floor - muzzle().y + rises * secs - ember.fall * secs * secs / 2;
      // Adds the time of the fall, which starts at SINKS: for 278 px it is (627 - 60) / 700 = .81
      // s, so 1.41 s in all. flare() keeps the sideways speed, so one division by the total brings
      // the ember down at `to`. Change SPARK, SINKS or FALLING and this still fits, as it reads
      // them.
      secs += (std::sqrt(SINKS * SINKS + 2 * FALLING.fall * drop) - SINKS) / FALLING.fall;
      fire(muzzle(), {(to - muzzle().x) / secs, -rises}, ember).mask = 1; // it hurts once it falls
    }
  }

  // While it howls or is about to, a hit within reach of the muzzle counts half as much again, on
  // top of what Boss makes of it.
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    if (!in("howl_tell", "howl") || !meets(hit, muzzle(), 44)) return k;
    PFX::sparkle(*parent(), hit.at, RIM, 4, 6);
    return 1.5 * k;
  }
  // Dying reuses the crouch, so the body sinks as the shudder goes on.
  void _death_shudder(double k) override { _crouch = k; }

  Vec2 _tell_at() override { return _head->pos; }
  void _draw_body(Pen &p) override {
    if (_dim > .01)
      for (int i = 0; i < 4; i++) p.disc({0, -10}, 70 + 26 * i, fade("#0d0814", .09 * _dim));
    bool runs = (in("lunge", "prowl") && abs(velocity.x) > 20), flies = in("pounce");
    double sink = 10 * _crouch;
    auto leg = [&](int i, bool near) {
      // Legs 0 and 1 are the forelegs, 2 and 3 the hind ones. The two of a pair are .8 apart in
      // phase, and the hind pair is about half a turn behind the fore.
      double hip = std::array{34, 24, -40, -30}[size_t(i)], hind = i > 1,
             a = _steps * (in("lunge") ? .5 : 1) + std::array{0., .8, 3., 3.8}[size_t(i)];
      // Leaping up, the legs stretch out fore and aft; coming down, the factor -.3 draws them a
      // little under the body.
      double step = runs ? (in("lunge") ? 26 : 13) * std::sin(a)
        : flies          ? (hind ? -22 : 22) * (velocity.y < 0 ? 1 : -.3)
                         : _crouch * (hind ? 4 : 12);
      double lift = runs ? max(std::cos(a), 0) * 10 : flies ? 6 : 0;
      // The hip sinks with the body but the foot does not, so a crouch bends the knees instead of
      // pushing the paws into the floor.
      Vec2 top{hip, -2 + sink}, foot{hip + step, FEET - 2 - lift},
        knee = mix(top, foot, .52) + Vec2{hind ? -9 - sink / 2 : 6 + sink / 2, 0};
      Color c = near ? lighten(COAT, .05) : darken(COAT, .4);
      p.limb({top, knee}, hind ? 23 : 19, 10, INK)
        .limb({knee, foot}, 10, 8, INK)
        .limb({top, knee}, hind ? 20 : 16, 7, c)
        .limb({knee, foot}, 7, 5, c);
      p.rect({foot.x - 4, foot.y - 2, 11, 5}, INK)
        .rect({foot.x - 3, foot.y - 1, 9, 3}, lighten(c, .15))
        .line(top + Vec2{hind ? -9 : 7, 3}, knee + Vec2{hind ? -3 : 3, 0}, fade(RIM, near ? .5 : .2));
    };
    leg(0, false), leg(2, false);
    p.blit("skoll_body", {true}, paint_body, {0, -8 + sink}, .1 * _crouch);
    leg(1, true), leg(3, true);
    p.blit("skoll_head", {_jaw > .5, _jaw > .5 && _up > .5, true}, paint_head, head(), -.75 * _up + .1 * _crouch);
    // muzzle() is a point in the room, while this pen has the front at +x, so the offset is turned
    // back by the direction.
    p.halo((muzzle() - pos) * Vec2{direction, 1} - Vec2{16, 4}, 16, fade(RIM, .1 + .25 * max(_crouch, _jaw)));
    if (in("reel")) draw_daze(p, {54, -60});
  }
};
void flare(Shot &s, Body *met) { // at the top of its way an ember begins to fall
  // A spark that met somebody is spent. One that just ran out of time goes on as a FALLING ember,
  // with its sideways speed kept because howl() reckoned with it.
  if (!met) fire(*s.parent(), s.pos, {s.velocity.x, SINKS}, FALLING);
}
const Rows<BossRow> here{boss<Skoll>(SHEET)};

// Its whelps run at the explorer and leap. After a while they fade.
void run(Creature &c) {
  // Above 0 once its 14 s are over; it then fades for .8 s and is freed. Nothing may touch c after
  // free(), hence the return.
  double age = c._t - WHELP_LIFE;
  if (age > 0) c.tint.a = float(max(1 - age / .8, 0));
  if (age > .8) {
    PFX::smoke(*c.parent(), c.pos, lighten(COAT, .3), 4, 20);
    return c.free();
  }
  c._rush_cd -= c.dt;
  if (c._pounce) {
    c.slide();
    // In the step of take-off it can still be on the floor, but moving up, so the speed is checked
    // too. Otherwise the leap would end at once.
    if (c.on_floor && c.velocity.y >= 0) c._pounce = false, c.stop();
    return;
  }
  Vec2 to = c.to_foe();
  // Within 90 px it keeps its direction even when he is behind it; farther off, or at a wall, it
  // turns to him.
  if (abs(to.x) > PAST || c.on_wall) c.face(); // it runs on past him, and lets go of him so
  if (c.foe() && abs(to.x) < 130 && abs(to.y) < 120 && c.on_floor && c._rush_cd <= 0) {
    // The wait starts at the leap and is not counted down during the cooldown check alone but in
    // each living step, the leap included, so after a short leap part of the 1.4 s is still left
    // to run.
    c._rush_cd = 1.4, c._pounce = true;
    c.face();
    pounce(c, 460, {130, 300});
    play({.snd = {{"growl", -12, 1.8}}}, c.pos);
  } else
    c.velocity.x = c.direction * c.speed;
  c.slide();
}
Canvas paint_whelp(const int *k) { // step, or 4 in a leap
  Ramp coat = material_ramp(lighten("#2a2836", .12));
  Canvas c(44, 34, {22, 17}), mask(44, 34, {22, 17});
  // The legs swing in opposite pairs through 0, 4, 0 and -4 px. In a leap they are spread by 6.
  int s = k[0] == 4 ? 6 : std::array{0, 4, 0, -4}[size_t(k[0])];
  for (auto [x, way] : {std::array{-8, -1}, {-4, 1}, {7, 1}, {10, -1}}) c.line({x, 3}, {x + way * s, 9}, coat[1], 3);
  mask.limb({{-7, -1}, {2, -2}, {11, 0}}, {11, 11, 9}, INK)
    .disc(-11, -4, 6, INK)
    .poly({{-13, -2}, {-20, 0}, {-12, 3}}, INK);
  mask.poly({{-12, -8}, {-10, -15}, {-7, -8}}, INK).limb({{11, -2}, {17, -5 - s / 3}, {20, -3}}, {6, 5, 2}, INK);
  dome(c, mask, coat, 6, {.grain = .4, .seed = 2});
  c.rect(-15, -5, 3, 2, EYE);
  sunlit(c, -12, 20);
  return c.outline(INK);
}
void draw_whelp(Creature &c, Pen &p) {
  // Fourteen pictures a second, four to a stride; 4 is the leap, as paint_whelp expects.
  p.blit("skoll_whelp", {c._pounce ? 4 : int(14 * c._t) % 4}, paint_whelp, {0, -1});
}
// The name is the one howl() gives to summon(). Running and leaping are left to run(), with its
// own wait in _rush_cd.
const Rows<Kind> whelps{{"skoll_whelp", &CRAWLER, 3, {26, 18}, "#2a2836",
  {.speed = 120, .rushes = false, .turns_on_hit = true, .behave = run, .draw = draw_whelp}}};
} // namespace
