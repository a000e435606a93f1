// Old Wisdom wears a tooth for a house. What strikes it wears out the tooth; without one it is soft, and runs for the
// nearest spare: those stand about, and can be smashed before.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/player/player.hpp"

namespace {
// A boss with two conditions, housed and bare, told apart by one number, _shell. Blows come in
// through _damage(), which wears out _shell and calls split() once it is spent; from there fight()
// leads it through flounder and scuttle to a whole Tooth, where move_in() frees that tooth and
// fills _shell again. next_attack() picks the moves and the states of fight() carry them out, but
// the teeth out of the ground come by way of marks and falls(). The painters draw from their int
// keys alone, so a new look has to go through a key.
constexpr Color IVORY = "#e8dcc0", FLESH = "#d8a8a0", DARK = "#3a2018", ROOT = "#c8a878";
// FEET is half of the height of 70 in SHEET, from its middle to the ground, and must change with
// it. SHELL is a share: .16 of 360 health makes a house that bears 57.6 damage.
constexpr double FEET = 35, SHELL = .16, SPARE = 7; // of its health; blows that a spare one bears
const ShotSpec SPIT{.lifetime = 2.2, .color = IVORY, .radius = 5, .look = "seed"},
  SHARD{.lifetime = .6, .color = IVORY, .radius = 5, .look = "seed", .fall = 600},
  FANG{.lifetime = .5, .color = IVORY, .radius = 8, .look = "seed"},
  SIDE_FANG{.lifetime = .5, .color = IVORY, .radius = 6, .look = "seed"};

const Sheet SHEET{.key = "old_wisdom",
  .boss_name = "Old Wisdom",
  .max_hp = 360,
  .size = {110, 70},
  .color = IVORY,
  .burst_color = IVORY,
  .death_line = "Old Wisdom draws in its legs under the last of its houses and is still.",
  .death_sound = "stone_break",
  .room = {32, 14},
  .start = {"wake", 1.4},
  .head = {50, 12},
  .tells = {{"rear"}, {"gape"}, {"grind"}},
  .opens = {{"flounder", 1.6}},
  .open_spark = FLESH,
  .blast = {12, {20, 60}, {12, 24}, IVORY, FLESH},
  .stays = 2,
  .lies = {"wake", 8}};

// Its foot is at 0; it looks to the left.
Canvas paint_tooth(const int *k) { // its cracks, 0 to 6; 7: it has split. Whether somebody lives in it
  Ramp ivory = material_ramp(darken(IVORY, .1));
  Clay c(140, 112, {70, 92});
  // The halves are drawn and returned before the crack count is used; further down, 7 would mean
  // seven cracks in a whole tooth.
  if (k[0] == 7) {
    for (int s : {-1, 1}) {
      c.slab({{s * 20. - 20, 2}, {s * 26. - 22, -20}, {s * 30., -34}, {s * 30. + 10, -18}, {s * 36. + 12, 2}},
        darken(IVORY, .35), 9);
      c.slab({{s * 44. - 8, 3}, {s * 44., -12}, {s * 44. + 10, 3}}, darken(IVORY, .42), 4);
    }
    return c.outline(INK);
  }
  for (double x : {-34., -11., 12., 34.}) c.ball({x, -4}, {11, 10}, ROOT, 7); // roots
  c.part({{-50, -6}, {-55, -34}, {-46, -58}, {-30, -78}, {-16, -68}, {0, -82}, {16, -68}, {32, -78}, {48, -56},
           {55, -32}, {50, -6}, {0, -2}},
    darken(IVORY, .1), 24);
  // Both lines are heights over x: a wave of 8 px about -62, and a bow from -16 in the middle to
  // about -4 at x = 44. The second test, 4 px higher, keeps them off the upper edge.
  for (int x = -44; x < 46; x++) // the grooves between its cusps, and its neck
    for (auto [y, shade] : {std::pair{int(-62 + 8 * std::cos(x * .195)), 1}, {int(-16 + .006 * x * x), 1}})
      if (c.filled(x, y) && c.filled(x, y - 4)) c.set_px(x, y, ivory[size_t(shade)]).set_px(x, y + 1, ivory[5]);
  for (int i = 0; i < 5; i++) c.line({-34. + 7 * i, -64. + i}, {-37. + 7 * i, -48. + 2 * i}, ivory[i % 2 ? 5 : 1]);
  if (k[1]) c.slab({{-46, -2}, {-42, -30}, {-26, -36}, {-12, -28}, {-10, -2}}, DARK, 5);
  // The places follow from i, so old cracks stay where they are when the count grows: they begin
  // at (-30, -66), (7, -53), (-22, -62) and so on.
  for (int i = 0; i < k[0]; i++) {
    Vec2 a{-30. + (37 * i) % 66, -66. + (13 * i) % 22}, b = a + Vec2{6 - 5 * (i % 3), 13},
                                                        d = b + Vec2{-5 + 10 * (i % 2), 12};
    c.line(a, b, DARK, 2)
      .line(b, d, DARK, 2)
      .line(b, b + Vec2{9 - 18 * (i % 2), 3}, DARK)
      .line(a + Vec2{2, 0}, b + Vec2{2, 0}, ivory[5]);
  }
  // The roots reach down to y = 6 and are cut flat at 4. The cut has to come before outline(), so
  // that the ink closes it too.
  return c.rect(-70, 4, 140, 20, Rgba{}).outline(INK);
}
Canvas paint_body(const int *k) { // without its house; how it wobbles, 0 to 2
  Ramp flesh = material_ramp(FLESH);
  Clay c(124, 84, {62, 42});
  double w = 3 * k[0];
  c.part(
    {{-34 - w, 4}, {-22, -14 - w}, {8, -22 + w}, {40, -12}, {52 + w, 6}, {34, 20}, {-8, 22}, {-32, 16}}, FLESH, 16);
  for (int i = 0; i < 5; i++) // folds
    for (int y = -24; y < 20; y++)
      if (int x = int(-18 + 14 * i + .02 * y * y + w * .4); c.filled(x, y) && c.filled(x + 3, y))
        c.set_px(x, y, flesh[1]).set_px(x + 1, y, flesh[5]);
  return c.spots(16, 2, lighten(FLESH, .2)).outline(INK);
}
Canvas paint_head(const int *k) { // how far it gapes, 0 to 3
  // At step 3 the black disc has grown from radius 5 to 14.6. The small teeth use the same g,
  // which keeps their roots at its rim.
  double g = 4 * k[0];
  Clay c(72, 64, {40, 34});
  c.part({{-14, -12}, {2, -18}, {22, -10}, {24, 10}, {4, 16}, {-14, 12}}, FLESH, 10);
  c.disc(-12, 2, 5 + g * .8, INK).disc(-12, 2, 4 + g * .8, "#5a1420").disc(-11, 3, 2 + g * .6, "#2a060c");
  for (int i = 0; i < 8; i++) // a ring of small ones: it has kept those
    c.poly({Vec2{-12, 2} + polar(i * TAU / 8 - .25, 4.5 + g * .8),
             Vec2{-12, 2} + polar(i * TAU / 8 + .25, 4.5 + g * .8), Vec2{-12, 2} + polar(i * TAU / 8, 1.5 + g * .4)},
      IVORY);
  return c.outline(INK);
}

struct Tooth : Body, Hittable { // a spare one
  double left = SPARE;
  bool broken() const { return left <= 0; }
  Tooth() {
    // The middle of the box lies 32 px above pos and it is 64 high, so pos is the foot and begin()
    // can set it straight on the floor.
    shapes = {Shape::box(96, 64, {0, -32})};
    layer = 4, z = 1;
  }
  void take_hit(const Impact &hit) override {
    if (broken() || !hit.from_player) return;
    // Four heavy blows do it, 7 to 5, 3, 1 and -1, or seven plain ones. broken() already sees the
    // new value below, which gives the last blow its deeper sound and thicker dust.
    left -= hit.charged || hit.blade() ? 2 : 1;
    play({.snd = {{"stone_break", -8, broken() ? .8 : 1.3}}, .dust = {broken() ? 18 : 6, 140, 0, IVORY}},
      pos - Vec2{0, 30});
    // It leaves its layer but is not freed: the halves stay in sight, and whoever goes through
    // _spares must ask broken() as well.
    if (broken()) layer = 0;
  }
  void draw(Draw &d) override {
    // With 5 of 7 left, 6 * (1 - 5 / 7) = 1.7 shows one crack; with 1 left it shows five. The
    // offset of -36 is 112 / 2 - 92, the middle of the canvas as seen from the foot.
    Pen(d, *this).blit("molar", {broken() ? 7 : int(6 * (1 - left / SPARE)), false}, paint_tooth, {0, -36});
  }
};

struct OldWisdom : Boss {
  // _shell is 0 until begin() fills it. _rear and _gape ease between 0 and 1 for the drawing, and
  // _walk is the phase of the legs.
  double _shell = 0, _full = 1, _rear = 0, _gape = 0, _walk = 0;
  // Held as Refs because move_in() frees a tooth and leaves its entry here; get() is then null and
  // the loops pass over it.
  std::vector<Ref<Tooth>> _spares;
  Ref<Tooth> _goal;
  int _turn = 0;

  bool bare() const { return _shell <= 0; }
  // Only the way along the floor counts, and of two equally far the earlier in the list wins. Null
  // means that no whole one is left, which callers must expect.
  Tooth *nearest_spare() {
    Tooth *best = nullptr;
    for (auto &s : _spares)
      if (Tooth *t = s.get(); t && !t->broken() && (!best || abs(t->pos.x - pos.x) < abs(best->pos.x - pos.x)))
        best = t;
    return best;
  }
  bool begin() override {
    _shell = _full = SHELL * max_hp;
    // One toward either end: in an arena 1000 px wide they stand at 160 and 840. A tooth is used
    // up when it moves in, so these two are its only chances of a new house.
    for (double k : {.16, .84}) {
      double x = mix(arena.left, arena.right, k);
      _spares.push_back(parent()->add<Tooth>([&](Tooth &t) {
        t.pos = {x, floor_y({x, arena.floor - 200}, 600, arena.floor)};
      }));
    }
    return true;
  }
  // A single whole spare keeps the plain rate, so smashing both before the shell splits makes the
  // bare boss a quarter faster.
  double _rage() const override { // without a house to run for it hurries
    bool lost = !in("wake") && bare();
    for (auto &s : _spares)
      if (s && !s.get()->broken()) lost = false;
    return Boss::_rage() * (lost ? 1.25 : 1);
  }
  void fight() override {
    announce();
    ease(_rear, in("rear"), 4), ease(_gape, in("gape"), 4);
    // The legs turn by 2 * _walk, so one stride takes TAU / .18, about 35 px of way, at whatever
    // speed.
    _walk += abs(velocity.x) * dt * .09;
    double speed = bare() ? 520 : 420;
    switch (_state) {
    case "wake"_s:
      stop();
      then("idle", .6);
      break;
    case "idle"_s:
      if (comes()) break;
      brake(900);
      face();
      if (bare() && in_sight(80)) velocity.x = -90. * direction; // never so far that it must come back first
      if (up() && foe) next_attack();
      break;
    case "rear"_s:
      stop();
      then("charge", 1.6, {"dash", 0, .5});
      break;
    case "charge"_s:
      velocity.x = speed * direction;
      if (chance(14)) play({.dust = {2, 90, 0, IVORY}}, at(-50, 32));
      // arena.in() gives x back unchanged only inside the arena, so it runs on until the point 66
      // px ahead would leave it, something blocks it, or the time is up.
      if (!blocked() && !up() && arena.in(at(66, 0).x) == at(66, 0).x) break;
      play({.snd = {{"impact", 0, .6}}, .dust = {12, 160, 0, IVORY}, .kick = .3}, at(55, 21));
      // The push uses the old direction and so leads away from the wall; after the turn on the
      // next line it already faces that way.
      velocity.x = -120. * direction;
      direction = -direction;
      _set_state("idle", .9);
      break;
    case "gape"_s:
      stop();
      if (!up()) break;
      fan(at(33, -7), foe ? aim(at(33, -7), foe.pos) : unit({direction * 1., -.35}), hurt ? 7 : 5, .16, 360, SPIT);
      _set_state("idle", .8, {"stone_break", -2, 1.4});
      break;
    case "grind"_s:
      stop();
      // This state only holds it still. The teeth were ordered in next_attack() as marks, and
      // their wait runs beside it.
      if (then("idle", .9, {"stone_break", 2, .6})) play({.kick = .35}, pos);
      break;
    case "flounder"_s:
      brake(600);
      if (!up()) break;
      _goal = nearest_spare();
      _set_state(_goal ? "scuttle" : "idle", _goal ? 4 : .5);
      break;
    case "scuttle"_s:
      // The tooth it runs for can be smashed on the way, so the goal is checked each frame and
      // changed for the nearest whole one.
      if (!_goal || _goal.get()->broken()) _goal = nearest_spare();
      if (!_goal) {
        _set_state("idle", .4);
        break;
      }
      direction = _goal.get()->pos.x < pos.x ? -1 : 1;
      velocity.x = 320. * direction;
      // At 320 px/s it makes about 5 px a frame at 60 frames a second, so it can't step over a
      // reach of 14. When the 4 s run out it moves in from wherever it is, so an obstacle can't
      // keep it bare.
      if (abs(_goal.get()->pos.x - pos.x) < 14 || up()) move_in(*_goal.get());
      break;
    case "don"_s:
      stop();
      then("idle", .6);
      break;
    default: lost();
    }
    spare(in("flounder", "scuttle", "don")); // soft as it is, it runs past him
  }
  void next_attack() {
    _turn++;
    // Against a foe more than 120 px higher the charge is left out: odd turns give 1, gape, and
    // even ones 2, grind. Otherwise the round is gape, grind, rear, since _turn is already 1 at
    // the first choice.
    int move = foe.pos.y < pos.y - 120 ? 2 - _turn % 2 : _turn % 3;
    face();
    if (move == 0) return _set_state("rear", .75, {"switch", -2, .5});
    if (move == 1) return _set_state("gape", .6, {"hiss", -6, .7});
    // The mark under him is set in any case, the two at 130 px to the sides only when it is hurt.
    // They are held 20 px inside the arena, so near a wall two of them can move together.
    for (int i : {0, -1, 1})
      if (!i || hurt)
        marks.push_back({.at = {arena.in(foe.pos.x + 130 * i, 20), arena.floor}, .wait = .85 / rage, .half = 24});
    _set_state("grind", .85, {"charge_up", -6, .4});
  }
  void falls(const Mark &m) override { // teeth
    play({.dust = {10, 200, 0, IVORY}}, m.at - Vec2{0, 4});
    // The middle one goes straight up at 640, the outer two at 520 and 30 px/s sideways.
    for (int k : {0, -1, 1}) fire(m.at + Vec2{10 * k, -16}, {30 * k, -640 + 120 * abs(k)}, k ? SIDE_FANG : FANG);
  }
  // While housed, a blow of 20 takes 20 from _shell and 5 from its health. The blow that breaks
  // the tooth counts a quarter too, with nothing carried over. Boss::_damage() may begin its
  // death, so _dying is asked again before split().
  void _damage(double amount) override {
    if (bare() || _dying) return Boss::_damage(amount);
    _shell -= amount;
    play({.snd = {{"stone_break", -10, 1.5}}, .dust = {4, 120, 0, IVORY}}, pos + Vec2{rnd.real(-30, 30), -21});
    Boss::_damage(.25 * amount);
    if (bare() && !_dying) split();
  }
  void split() {
    _shell = 0;
    // max() lets a longer protection that he already has run on.
    if (foe) player()->_invulnerable = max(player()->_invulnerable, .6); // shards fly past who broke it
    play({.snd = {{"stone_break", 2, .5}, {"grub_death", -2, .8}}, .dust = {24, 240, 0, IVORY}, .kick = .45}, pos);
    fan(pos - Vec2{0, 20}, {0, -1}, 8, PI / 8, 220, SHARD);
    // Marks left from a grind would otherwise still send up teeth while it lies dazed.
    marks.clear();
    _set_state("flounder", 3);
    _say_next();
    toast_now("Old Wisdom's shell splits!");
  }
  // The place is read before free(), and t must not be used after it. _shell gets all of _full,
  // however cracked the spare was.
  void move_in(Tooth &t) {
    pos.x = t.pos.x;
    t.free();
    _shell = _full;
    play({.snd = {{"impact", -4, .7}}, .dust = {10, 120, 0, IVORY, {0, 30}}}, pos);
    _set_state("don", .7, {"stone_break", -4, .9});
  }

  void _draw_body(Pen &p) override {
    if (_dying && in("wake"))
      return void(p.blit("molar", {6, true}, paint_tooth, {-8, -7})); // it has drawn in its legs
    // In wake it counts as housed even if _shell is still 0; else it would be drawn naked.
    bool moves = abs(velocity.x) > 10, housed = !bare() || in("wake");
    auto leg = [&](int i, bool far) {
      // The far legs go half a cycle apart from the near ones. A foot swings with the sine and
      // lifts with the cosine, so it is in the air just while it moves forward.
      double a = (moves ? 2 * _walk : .6 * std::sin(2 * _t + i)) + 1.9 * i + (far ? PI : 0), x = -34 + 22 * i;
      Vec2 hip{x, 10}, knee{x + (i - 1) * 12 + 5 * std::sin(a), 6 - 4 * abs(std::cos(a))},
        foot{x + (i - 1) * 15 + (moves ? 9 * std::sin(a) : 0), FEET - 1 - (moves ? 6 * max(std::cos(a), 0) : 0)};
      sinew(p, {hip, knee, foot}, 9, 4, darken(FLESH, far ? .35 : .12));
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    Vec2 head{housed ? 46. : 40, 6 - 16 * _rear};
    if (!housed) p.blit("wisdom_body", {in("flounder") ? int(9 * _t) % 3 : moves}, paint_body, {-10, 4});
    for (int s : {0, 1}) { // claws
      Vec2 root = head + Vec2{-4, 8 + 6 * s}, elbow = root + Vec2{14, 2 - 14 * _rear},
           hand = root + Vec2{28 - 4 * _rear, -2 - 6 * s - 26 * _rear};
      double snap = in("rear") ? .5 * abs(std::sin(18 * _t)) : .2;
      sinew(p, {root, elbow, hand}, 8, 7, darken(FLESH, s ? .05 : .25));
      for (int b : {-1, 1}) {
        Vec2 way = Vec2{15, 5. * b}.turned(b * snap), side = unit(Vec2{-way.y, way.x}) * 4;
        p.poly({hand - side * 1.4, hand + way * 1.15, hand + side * 1.4}, INK)
          .poly({hand - side, hand + way, hand + side}, darken(IVORY, b < 0 ? .02 : .2));
      }
    }
    // Half a shell shows three cracks and an empty one six; the split picture, 7, can't come up
    // here.
    if (housed)
      p.blit("molar", {int(6 * (1 - clamp(_shell / _full, 0, 1))), true}, paint_tooth,
        {-8, -7 + (moves ? std::sin(2 * _walk) : 0)});
    p.blit("wisdom_head", {int(3.2 * _gape)}, paint_head, head);
    for (int s : {-1, 1}) { // eyes on stalks
      Vec2 root = head + Vec2{-2 + 4 * s, -12}, e = root + Vec2{5 + 5 * s, -13 - 3 * abs(std::sin(2 * _t + s))};
      p.line(root, e, INK, 6)
        .line(root, e, FLESH, 3)
        .disc(e, 5.5, INK)
        .disc(e, 4.2, "#f0e8d8")
        .disc(e + Vec2{1.5, 0}, 2, "#1a1010");
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    if (in("flounder")) draw_daze(p, {20, -46});
  }
};
const Rows<BossRow> here{boss<OldWisdom>(SHEET)};
} // namespace
