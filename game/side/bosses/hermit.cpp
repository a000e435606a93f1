// The Amethyst Hermit: a crab in a geode. Struck too hard it hides, and shards fly from its door. At half its health it
// leaves its house and runs, bare behind, for the larger one at the far end of the room.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hero.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color SHELL = "#6a6470", CRYSTAL = "#b070e8", LIGHT = "#e0c0ff", CRAB = "#d86a4a", SOFT = "#f0b0a0";
// The drawing is laid out for the first house, where half the height of 70 is 35. In the second
// house feet() is 42, and the 7 between them have to be added wherever drawn points meet the
// floor.
constexpr double FEET = 35;
constexpr Vec2 LARGE{140, 84}; // in its second house
const ShotSpec SHARD{.lifetime = 1.6, .color = LIGHT, .accent = CRYSTAL, .radius = 4};

// The sheet needs this name before the painter it uses has been written.
void lies(Pen &p);
const Sheet SHEET{.key = "hermit",
  .boss_name = "The Amethyst Hermit",
  .max_hp = 250,
  .size = {110, 70},
  .color = SHELL,
  .burst_color = CRYSTAL,
  .death_line =
    "The Amethyst Hermit pulls its door shut behind it. The light in there goes out, and it's alone at last.",
  .start = {"scuttle", 1.2},
  .head = {50, 12},
  .tells = {{"raise", .5}, {"heave", .8}},
  .opens = {{"run"}, {"climb_in"}},
  .open_spark = SOFT,
  .blast = {12, {20, 60}, {10, 20}, CRYSTAL, CRAB},
  .remains = lies};

// They look to the left.
Canvas paint_geode(const int *k) { // whether it is the large one; which of its crystals shine, 0 to 2
  double s = k[0] ? 1.3 : 1;
  Ramp rock = material_ramp(SHELL);
  Clay c(160, 128);
  std::vector<Vec2> edge;
  // Thirteen points run over the top from left to right, then the two floor corners follow from
  // right to left, so the edge closes without crossing itself. The bumps come from a sine, so a
  // geode looks the same each time it is painted.
  for (int i = 0; i <= 12; i++)
    edge.push_back(Vec2{0, 24 * s} + polar(PI + PI * i / 12, 1 + .09 * std::sin(2.7 * i)) * Vec2{52, 62} * s);
  edge.push_back({50 * s, 36 * s}), edge.push_back({-44 * s, 36 * s});
  c.lump(edge, rock, 22 * s, 1);
  for (int i = 0; i < 40; i++) // lichen, pits
    c.mark({(-44 + 92 * PIX::noise(i, 1, 3)) * s, (-34 + 66 * PIX::noise(i, 2, 3)) * s}, {i % 4 + 2., i % 3 + 1.},
      i % 4 ? rock[size_t(1 + i % 2)] : rock[5]);
  // Broken open in front: a hollow full of crystals.
  std::vector<Vec2> door;
  // Every other corner lies further out, at 1.08 instead of .9, which makes the break jagged.
  for (int i = 0; i < 14; i++)
    door.push_back(Vec2{-23, 8} * s + polar(TAU * i / 14, .9 + .18 * (i % 2)) * Vec2{22, 27} * s);
  c.poly(door, lighten(SHELL, .35));
  // The same corners, drawn in by 14 percent and filled again, leave the pale first shape as a rim
  // round the hollow.
  for (Vec2 &v : door) v = mix(v, Vec2{-24, 9} * s, .14);
  c.poly(door,
    [&](double dx, double dy, int x, int y) { return pick(hue_ramp("#5a2a8a", 7), .4 - .2 * dx - .25 * dy, x, y); });
  for (int i = 0; i < 13; i++) {
    double a = TAU * i / 13;
    Vec2 root = Vec2{-24, 9} * s + polar(a) * Vec2{19, 24} * s,
         tip = root - polar(a + .25 * std::sin(5 * i)) * (12 + 5 * (i % 3)) * s,
         side = Vec2{-std::sin(a), std::cos(a)} * 4.5 * s;
    // At 0 no crystal shines, at 1 the even ones do, at 2 the odd ones. Changing between 1 and 2
    // makes them twinkle.
    Color tone = k[1] && i % 2 == k[1] - 1 ? Color(LIGHT) : Color(CRYSTAL);
    c.poly({root - side, tip, root}, lighten(tone, .3))
      .poly({root, tip, root + side}, darken(tone, .25))
      .line(root, tip, lighten(tone, .6));
  }
  for (int i = 0; i < 4; i++) { // a few have grown out on top
    Vec2 root = Vec2{-8. + 15 * i, -32. + 5 * i * i * .6} * s, tip = root + Vec2{-2. + 5 * i, -15. - 4 * (i % 2)} * s;
    c.poly({root - Vec2{6, 0} * s, tip, root + Vec2{0, 4}}, lighten(CRYSTAL, .25))
      .poly({root + Vec2{0, 4}, tip, root + Vec2{6, 2} * s}, darken(CRYSTAL, .3));
  }
  return c.outline(INK);
}
Canvas paint_claw(const int *k) { // how far it is open, 0 to 2
  Ramp crab = hue_ramp(CRAB, 7);
  Clay c(84, 68);
  // The lower finger goes down and the upper one up by g, so the tips are 6 pixels apart when shut
  // and 34 at the widest, where g is 14.
  double g = 7. * k[0];
  c.lump(
    {{4, 6}, {-18, 8 + g * .4}, {-34, 4 + g}, {-24, 16 + g}, {0, 20}, {12, 14}}, hue_ramp(darken(CRAB, .15), 7), 6, .4);
  c.lump({{26, -6}, {12, -20}, {-8, -20 - .4 * g}, {-36, -2 - g}, {-22, 0 - .6 * g}, {-4, 4}, {10, 16}, {24, 12}}, crab,
    11, .5);
  for (int i = 0; i < 5; i++) c.disc(-22 + 6 * i, int(1 - .6 * g * (1 - i / 5.)), 2, "#f8e0c8");
  for (int i = 0; i < 12; i++)
    c.mark({-14 + 34 * PIX::noise(i, 1, 2), -16 + 24 * PIX::noise(i, 2, 2)}, {2, 2}, i % 2 ? crab[6] : crab[1]);
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Ramp crab = hue_ramp(CRAB, 7);
  Clay c(68, 76);
  for (int i : {0, 1}) {
    double x = -12 + 13 * i;
    c.tube({{x + 4, -4}, {x, -24}}, {7, 6}, crab, 3, .3);
    c.disc(int(x), -26, 6.4, INK)
      .disc(int(x), -26, 5, "#fff4e0")
      .disc(int(x) - 1, -26, 2.6, INK)
      .dot({x - 2, -28}, Color{});
  }
  c.lump({{-18, -2}, {-8, -11}, {14, -11}, {24, 2}, {16, 16}, {-10, 16}, {-19, 8}}, crab, 10, .5);
  for (int i = 0; i < 4; i++)
    c.line({-15. + 4 * i, 9}, {-17. + 4 * i, 19. + i % 2 * 2}, crab[size_t(1 + 2 * (i % 2))], 3);
  c.line({-14, 2}, {-30, -12}, crab[2]).line({-12, 0}, {-24, -20}, crab[2]);
  return c.outline(INK);
}
Canvas paint_soft(const int *) { // what it never shows
  Ramp soft = hue_ramp(SOFT, 7);
  Clay c(96, 60);
  // The hindmost ball is drawn first, so each larger one in front overlaps the one behind.
  for (int i = 4; i >= 0; i--) c.ball({-18 + 13. * i, -4 + 3. * i}, {15 - 1.6 * i, 19 - 2.8 * i}, soft, 10, .2);
  for (int i = 0; i < 4; i++) c.mark({-20 + 13. * i, -14 + 3. * i}, {6, 3}, Color{});
  return c.tube({{34, 8}, {44, 4}, {42, -4}}, {7, 5, 3}, soft, 3, .1).outline(INK);
}

void lies(Pen &p) { p.blit("hermit_geode", {0, 0}, paint_geode, {0, -34}); } // its door is shut

struct Hermit : Boss {
  bool _big = false;
  // _slam is the time to the next heave and _heat the damage it took lately. _claw, _snap and
  // _lift run from 0 to 1 for the raised claw, the thrust and the tilted house; _walk is the phase
  // of the legs.
  double _slam = 5, _heat = 0, _claw = 0, _snap = 0, _lift = 0, _walk = 0;
  Vec2 _old, _new; // houses, on the floor
  HitPart *_pincer = nullptr;

  bool begin() override {
    _pincer = &part(26), _pincer->touch = 0;
    return true;
  }
  void step(double delta) override {
    // As long as _new is zero the houses have not been looked for, so this is done once, on the
    // first step.
    if (_new == Vec2{}) find_houses(); // before anybody sees it
    Boss::step(delta);
  }
  void find_houses() { // the empty one far from his door: the crab will be with him, and has to run
    double y = floor_y(pos, 300, pos.y + FEET);
    Arena room = measure(pos, {});
    _old = {pos.x, y};
    double door = hero() ? hero()->pos.x : pos.x;
    // If he stands left of the middle the house goes 140 from the right wall, otherwise 140 from
    // the left. In a room from 0 to 1000 with him at 100, it stands at 860.
    _new = {door > room.middle() ? room.left + 140 : room.right - 140, y};
  }
  double feet() const { return size.y / 2; }
  void fight() override {
    announce();
    // The heat cools by 6 a second. Three blows of 10, half a second apart, bring it to 10, 17 and
    // 24, so the third one sends it into hiding in its first house, where the limit is 18.
    _heat = max(_heat - 6 * dt, 0);
    ease(_snap, 0, 3);
    _walk += abs(velocity.x) * dt * .1;
    // A heave is not broken off; the run waits until it is over. Because this comes before the
    // test for hiding, the run wins when both are due. _big keeps it from ever moving house twice.
    if (!_big && hurt && in("scuttle", "raise", "hide")) {
      _say_next();
      _set_state("run", 6, {"stone_break", -2, .8});
    }
    if (_heat > (_big ? 24 : 18) && in("scuttle", "raise")) _heat = 0, _set_state("hide", 2.2, {"bone_rattle", 0, .7});
    // scuttle and run set their own speed. With the claw raised it still slides a little, in the
    // other states it stops almost at once.
    if (!in("scuttle", "run")) brake(in("raise") ? 800 : 3000);
    switch (_state) {
    case "scuttle"_s:
      ease(_claw, 0, 3), ease(_lift, 0, 3);
      if (foe) face();
      drive(abs(dx) > 110 ? direction * (_big ? 110 : 85) * rage : 0, 500);
      // The time to the next heave passes only while it scuttles, and faster in a rage. Once due,
      // the heave goes before a pinch, wherever he is.
      _slam -= dt * rage;
      if (!up() || !foe) break;
      if (_slam <= 0)
        heave();
      else if (abs(dx) < 160)
        _set_state("raise", .5, {"bone_rattle", -8, 1.4});
      break;
    case "raise"_s:
      ease(_claw, 1, 3);
      if (then("scuttle", .8, {"slash", 0, .6})) pinch();
      break;
    case "heave"_s:
      ease(_lift, 1, 2);
      if (then("scuttle", 1, {"impact", 0, .6})) slam();
      break;
    case "hide"_s:
      // In 2.2 s of hiding this leaves time for about four volleys, each aimed anew from the door.
      if (every(.55) && foe) {
        Vec2 from = at(30, -10);
        fan(from, aim(from, foe.pos), _big ? 7 : 5, .16, 300, SHARD);
        play({.snd = {{"plink", -4, 1.4}}}, from);
      }
      then("scuttle", .6);
      break;
    case "run"_s:
      _claw = _lift = 0;
      direction = _new.x < pos.x ? -1 : 1;
      velocity.x = direction * 220;
      if (chance(14)) play({.dust = {2, 60, 0, SHELL}}, at(-30, feet()));
      // After 6 s it climbs in wherever it has got to, so something in its way cannot keep it
      // running for good.
      if (abs(_new.x - pos.x) < 30 || up()) stop(), _set_state("climb_in", 1.4, {"stone_slide", -4, .9});
      break;
    case "climb_in"_s:
      if (!then("scuttle", .6, {"impact", -2, .8})) break;
      // The new size moves feet(), and _big changes its speed, reach and number of crystals. From
      // here on fight() can't start another run.
      _big = true, grow(LARGE);
      _say_next();
      play({.sparkle = {20, 50, 0, LIGHT}, .kick = .25}, pos);
      break;
    default: lost();
    }
    spare(in("run", "climb_in")); // it flees, and only wants to be indoors
    // claw() is given in drawn coordinates, so the pincer is lowered by the same amount as the pen
    // in _draw_body(). Inside its house it has no claw to be struck.
    _pincer->put(at(claw().x + 12, claw().y + feet() - FEET), !in("hide"));
  }
  Vec2 shoulder() const { return {(_big ? 52. : 40) + 6, 12}; }
  // In the first house the claw rests at 76, 16, is raised to 86, -36 and thrusts to 120, 16. Both
  // the drawing and the part that can be hit ask here, so they stay together.
  Vec2 claw() const { return shoulder() + Vec2{30 + 10 * _claw + 44 * _snap, 4 - 52 * _claw}; }
  void pinch() {
    Vec2 tip = at(100, 0);
    _claw = 0, _snap = 1;
    // This reaches from 25 to 175 pixels ahead, a little more than the 160 at which the claw is
    // raised. In the second house it hurts twice as much.
    harm(distance(foe.pos, tip) < 75, tip, _big ? 2 : 1);
    play({.dust = {10, 130, 0, LIGHT}, .kick = .15}, tip + Vec2{0, 24});
  }
  void heave() {
    _slam = _big ? 5.5 : 7;
    for (int i = 0; i < (_big ? 6 : 4); i++)
      for (int s : {-1, 1})
        if (double x = pos.x + s * (70 + 50 * i); x == arena.in(x)) // not within its walls
          marks.push_back({.at = {x, pos.y + feet()}, .wait = .8 / rage, .half = 11, .high = 40, .kind = -1});
    _set_state("heave", .8, {"stone_slide", -2, .6});
  }
  void slam() { // crystals leap up in a row on both sides
    _lift = 0;
    for (int i = 0; i < (_big ? 6 : 4); i++)
      for (int s : {-1, 1})
        fire(pos + Vec2{s * (70. + 50 * i), feet() - 5}, {0, -260. - 10 * i},
          {.lifetime = .5 + .08 * i, .color = CRYSTAL, .radius = 7, .look = "seed", .fall = 1100});
    play({.dust = {16, 160, 0, SHELL}, .kick = .45}, pos + Vec2{0, feet()});
  }
  double _hit_mult(const Impact &hit) override {
    // The heat takes the damage as dealt, before any factor. Blows while it hides, runs or climbs
    // in don't count, so they can't send it straight back into hiding.
    if (!in("hide", "run", "climb_in")) _heat += hit.damage;
    return (in("hide") ? .2 : 1) * Boss::_hit_mult(hit);
  }

  void _death_blast() override { // nor does the empty house outlast it
    Boss::_death_blast();
    // Once it has moved, the house it left bursts; before that, the one it never reached.
    Vec2 house = (_big ? _old : _new) - Vec2{0, 30};
    explosion(house, 40, CRYSTAL);
    play({.debris = {16, 200, 0, SHELL}}, house);
  }

  void _draw_body(Pen &p) override {
    p.at.y += feet() - FEET;
    bool runs = in("run", "climb_in"), hides = in("hide"), walks = abs(velocity.x) > 5;
    double s = _big ? 1.3 : 1;
    auto house = [&](Vec2 foot, bool large) {
      // The houses belong to the room and are drawn at their own places, however the crab moves or
      // turns.
      p.room(foot).blit("hermit_geode", {large, 0}, paint_geode, {0, large ? -44. : -34});
    };
    if (_big || runs) house(_old, false);
    if (!_big && _new != Vec2{}) house(_new, true);
    auto leg = [&](int i, bool far) {
      // Neighbouring legs are 1.9 apart in phase, and the far row is half a turn behind the near
      // one. Below a speed of 5 walks is 0 and all feet stay on the floor.
      double a = 2 * _walk + 1.9 * i + far * PI;
      Vec2 hip{(4 + 10. * i) * s, 12},
        foot{hip.x + 20 + 8 * walks * std::sin(a), FEET - 2 - 6 * walks * max(std::cos(a), 0)};
      if (hides) foot.x -= 14, foot.y -= 4;
      Vec2 knee{hip.x + 17, 2. - 4 * (i % 2)};
      Color c = darken(CRAB, far ? .42 : .08);
      p.limb({hip, knee, foot}, 12, 6, INK).limb({hip, knee, foot}, 9, 3, c);
      if (!far) p.line(hip - Vec2{0, 2}, knee - Vec2{0, 3}, lighten(CRAB, .3), 2);
    };
    for (int i = 0; i < 4; i++) leg(i, true);
    if (runs) p.blit("hermit_soft", {}, paint_soft, {-26, 8 + 2 * std::sin(12 * _t)});
    auto shell = [&] {
      p.blit("hermit_geode", {_big, hides ? 1 + int(4 * _t) % 2 : 0}, paint_geode,
        {-16 * s, FEET - 10 - 34 * s - 24 * _lift + 8 * hides}, -.12 * _lift);
      if (hides) p.halo({10, 8}, 34, fade(LIGHT, .4));
    };
    if (!runs) shell();
    // With the door shut only the far legs and the house are seen. Otherwise near legs, head and
    // claw follow now, so that they lie in front of the shell.
    if (hides) return;
    for (int i = 0; i < 4; i++) leg(i, false);
    Vec2 head{40 * s, 2}, shoulder = this->shoulder(), claw = this->claw();
    p.blit("hermit_head", {}, paint_head, head + Vec2{0, std::sin(3 * _t)});
    Vec2 elbow = mix(shoulder, claw, .5) + Vec2{6 - 14 * _claw, 8};
    p.limb({shoulder, elbow, claw}, 16, 14, INK).limb({shoulder, elbow, claw}, 13, 11, darken(CRAB, .1));
    p.blit("hermit_claw", {int(std::lround(2 * _claw))}, paint_claw, claw + Vec2{12, -2}, -.7 * _claw);
    if (runs) draw_daze(p, {-20, -34});
  }
};
const Rows<BossRow> here{boss<Hermit>(SHEET)};
} // namespace
