// The Leat King: swift in deep water, where it dives and bursts up under him; on dry ground it can only roll. So he
// drains its pool, and it gnaws the wheel until the water is back.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// A boss ruled by the water level: wet() sets its middle against the surface of its pool, and that
// decides how it moves, what it attacks with and how much a blow hurts. step() settles whether
// gravity pulls it; fight() floats or drops it, runs the states and puts the two hit parts last.
// The countdowns that next_attack() spends run only in about, the state to which the attacks
// return. While the pool is dry _dry grows, until a hurt boss goes to the wheel and works the
// sluice itself.
constexpr Color FUR = "#3a524a", LIGHT = "#6a9080", BELLY = "#a8b890", WEED = "#c05a4a", STONE = "#8a8478",
                WATER = "#8ad0e0", FOAM = "#e0f0e8", FIN = "#3a8a70", RAY = "#a8e0c0";
// FEET is half of the height of 36 in SHEET. THIRST is in seconds without water, GNAWS the
// distance in px at which it reaches the wheel, FLOATS how deep its middle lies under the surface.
constexpr double FEET = 18, THIRST = 7, GNAWS = 60, FLOATS = 10, BALL = 30;
constexpr double KEEPS_OFF = 150; // from whom it swims after, until it attacks
constexpr double NOSE = 84;       // so far it reaches before its middle
constexpr double THICK = 30;      // where it bursts up it strikes whom its body meets, with a little spray
constexpr double WARNS = .6;      // seconds that its bubbles stand still before it bursts up
const ShotSpec PEBBLE{.lifetime = 2.6, .color = STONE, .radius = 8, .look = "stone", .fall = 900};

const Sheet SHEET{.key = "otter_king",
  .boss_name = "The Leat King",
  .max_hp = 260,
  .size = {96, 36},
  .color = FUR,
  .burst_color = WATER,
  .death_line = "The Leat King turns over and goes down, belly up. By evening nobody has eaten a gate.",
  .flies = true,
  .machine = "sluice",
  .start = {"wake", 1.4},
  .head = {50, 18},
  .tells = {{"arch", .7}, {"under", WARNS}, {"curl", .6}, {"juggle", .9}, {"gnaw", .9}},
  .opens = {{"under", 1, true}}, // hurt, it warns as long
  .blocks = {"dive", "under"},
  .blast = {10, {}, {10, 18}, LIGHT, WATER, {88, 36}}};

Canvas paint_body(const int *k) { // how far its back is arched, in quarters
  Ramp fur = material_ramp(FUR), belly = hue_ramp(BELLY, 6), fin = hue_ramp(FIN, 6);
  Clay c(136, 84);
  double a = 4. * k[0];
  // The height of the back over x: -9 at x = -52 and 48, and in the middle -21 at rest or -37 with
  // k = 4. Fin, edge and spots all ask it, so they rise together.
  auto back = [&](double x) { return -9 - (12 + a) * std::sin(PI * clamp((x + 52) / 100, 0, 1)); };
  for (int i = 0; i < 15; i++) { // its fin stands up like a comb
    double x = -36 + 5.4 * i, y = back(x) + 5, tall = 15 + 4 * std::sin(.9 * i);
    c.poly({{x, y}, {x + 4, y - tall}, {x + 9, y - tall * .75}, {x + 8, y}}, fin[size_t(2 + i % 3)]);
    c.line({x, y}, {x + 4, y - tall - 2}, RAY);
  }
  // The fin gets its ink before the body is laid over it. Its spikes begin 5 px below the back,
  // which hides their feet.
  c.outline(INK);
  std::vector<Vec2> edge;
  for (int i = 0; i <= 14; i++) edge.push_back({-52 + 100 * i / 14., back(-52 + 100 * i / 14.)});
  edge.push_back({64, -2}), edge.push_back({64, 5}); // where its tail begins
  // Back along the belly from right to left, so that the points form one ring. The belly lifts by
  // .6 of what the back does.
  for (int i = 14; i >= 0; i--) edge.push_back({-52 + 100 * i / 14., 12 - .6 * a * std::sin(PI * i / 14.)});
  c.slab(edge, fur, 13, .6);
  for (int x = -42; x < 40; x++)
    for (int y = 5; y < 12; y++)
      if (double under = y + .6 * a * std::sin(PI * clamp((x + 52) / 100., 0, 1));
          under > 7 + 2 * PIX::noise(x / 2, 1, 3))
        c.mark({x * 1., y * 1.}, {1, 1}, pick(belly, .85 - .09 * (under - 6), x, y));
  for (int i = 0; i < 30; i++) { // wet fur, and spots
    double x = -44 + 88 * PIX::noise(i, 1, 2), y = back(x) + 5 + 15 * PIX::noise(i, 2, 2);
    c.mark({x, y}, {i % 3 + 3., 1}, i % 2 ? fur[1] : fur[4]);
    if (i % 4 == 0) c.mark({x, y}, {4, 3}, LIGHT).mark({x, y}, {3, 1}, lighten(LIGHT, .25));
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its mouth gapes
  Ramp fur = material_ramp(lighten(FUR, .05)), weed = hue_ramp(WEED, 5), lip = hue_ramp(BELLY, 6);
  Clay c(84, 68);
  for (int i = 0; i < 5; i++) // gills like weed
    c.tube({{8, -8. + 5 * i}, {20, -14. + 6 * i}, {30. - i % 2 * 4, -15. + 8 * i}}, {6, 5, 2}, weed, 3, .1);
  c.lump({{16, -16}, {-4, -18}, {-22, -10}, {-30, 2}, {-22, 14}, {-2, 16}, {16, 14}}, fur, 11, .5);
  double r = k[0] ? 11 : 8;
  c.disc(-21, 3, r + 1, INK).disc(-21, 3, r, tone(lip, .6, .2, .3)).disc(-22, 3, r - 3, "#2a0e14");
  for (int i = 0; i < 9; i++) { // teeth all round
    Vec2 way = polar(TAU * i / 9), at = Vec2{-22, 3} + way * (r - 3);
    c.line(at, at - way * 3, "#f0e8d8", 2);
  }
  // The comparison counts as 1, which sets the two middle eyes a pixel higher.
  for (int i = 0; i < 4; i++)
    c.disc(-13 + 7 * i, -9 - (i > 0 && i < 3), 3, INK).disc(-13 + 7 * i, -9 - (i > 0 && i < 3), 2, "#f0d040");
  for (int i = 0; i < 4; i++) c.line({-14, 9. + i}, {-4. - 2 * i, 15. + 2 * i}, lip[4]); // whiskers
  return c.outline(INK);
}
Canvas paint_ball(const int *) { // rolled up, its tail over its nose
  Ramp fur = material_ramp(FUR), belly = hue_ramp(BELLY, 6), fin = hue_ramp(FIN, 6);
  Clay c(72, 72);
  for (int i = 0; i < 16; i++) {
    Vec2 way = polar(TAU * i / 16), side{-way.y, way.x};
    c.poly({way * 20 - side * 5, way * 33 + side * 3, way * 20 + side * 5}, fin[size_t(2 + i % 3)])
      .line(way * 20, way * 33 + side * 3, RAY);
  }
  c.outline(INK);
  c.ball({0, 0}, {25, 25}, fur, 16, .6);
  // The tail is a spiral of 34 discs, .15 rad apart, that winds in from radius 19 to about 7.
  for (int i = 0; i < 34; i++) {
    double a = i * .15;
    Vec2 at = polar(a, 19 - .36 * i);
    c.disc(int(at.x), int(at.y), 3, pick(belly, .8 - .3 * std::sin(a + .8), int(at.x), int(at.y)));
  }
  return c.disc(14, 12, 4, WEED).outline(INK);
}

struct OtterKing : Boss {
  // _dive, _throw and _roll are seconds until that attack is ready again, _dry the seconds its
  // sluice has not worked, _swim the phase of its strokes, and _over goes from 0 to 1 as the dead
  // body turns.
  double _arch = 0, _dive = 3, _throw = 4, _roll = 3, _dry = 0, _swim = 0, _over = 0;
  Ref<Machine> _wheel;
  HitPart *_head = nullptr, *_tail = nullptr;

  bool begin() override {
    _head = &part(22), _tail = &part(18), _head->touch = _tail->touch = 0;
    return true;
  }
  Machine *pool() const {
    auto all = machines_of("sluice", pos);
    return all.empty() ? nullptr : all[0];
  }
  // y grows downwards, so against INFINITY wet() is false for whatever place it has.
  double surface() const { // without a pool there is none
    Machine *of = pool();
    return of ? of->heart(pos).y : INFINITY;
  }
  // With 4 px of grace above the surface and a resting depth of 10 below it, small bobbing doesn't
  // switch it between swimming and falling.
  bool wet() const { return pos.y > surface() - 4; }
  // The ray goes 104 px ahead. A wall at 94 px gives 10, one at 70 gives -14, and none gives 20.
  double bank() const { // how far its nose is from one; less than 0: inside
    auto wall = ray(pos, at(NOSE + 20, 0), 1, {.one_way = false});
    return wall ? abs(wall->at.x - pos.x) - NOSE : 20;
  }

  void step(double delta) override { // who stops it in a leap, or drains its pool meanwhile, brings it down
    // fight() makes its own fall, so gravity is for the times when it is held, has not noticed him
    // or is dying, and then only out of the water. It has to be set before Boss::step().
    uses_gravity = (held() || !_noticed || _dying) && !wet();
    if (held() && in("burst")) _set_state("about", 1);
    // While held it is still borne up by the water, or the speed of a dive would carry it on down.
    if (held() && wet()) velocity.y = toward(velocity.y, 4 * (surface() + FLOATS - pos.y), 2100 * delta);
    Boss::step(delta);
    if (!_dying) return;
    // The turn takes one second; in water the wreck also sinks by 24 px in each.
    _over = toward(_over, 1, delta);
    if (wet()) _death_origin.y += 24 * delta;
  }
  void fight() override {
    announce();
    Machine *of = pool();
    bool swims = wet();
    double top = surface();
    ease(_arch, in("arch", "curl"), 4);
    // One frame with a working sluice sets the count to 0, so the thirst starts anew.
    _dry = of && !of->works() ? _dry + dt : 0;
    _swim += abs(velocity.x) * dt * .08;
    // A spring toward FLOATS: 25 px too deep asks for 100 px/s upwards, and the speed changes by
    // at most 1200 px/s in a second. The diving states are left out, as it would lift them off
    // their course.
    if (swims && !in("dive", "under", "burst"))
      velocity.y = toward(velocity.y, 4 * (top + FLOATS - pos.y), 1200 * dt);
    else if (!swims && !in("burst"))
      velocity.y = min(velocity.y + 1400 * dt, FALL_MOST);
    // This stands before the switch, so under never runs without water, where top may be INFINITY
    // and would spoil its velocity.
    if (!swims && in("dive", "under")) _set_state("about", 1, {"growl", -2, 1.6}); // its pool ran dry over it
    switch (_state) {
    case "wake"_s:
      stop();
      then("about", 1);
      break;
    case "about"_s:
      if (comes(240)) break;
      // They count down in this state alone, so an attack doesn't eat into the wait for the next
      // one.
      for (double *t : {&_dive, &_throw, &_roll}) *t -= dt * rage;
      if (abs(dx) > 30) face();
      // The smaller factor wins. Swimming within KEEPS_OFF it is 0, so it holds its distance; a
      // bank 6 px before its nose gives half speed, and a nose inside the bank a negative one, so
      // it backs out. Within NOSE of him the bank is not heeded.
      drive(direction * min(swims && abs(dx) < KEEPS_OFF ? 0 : 1, abs(dx) < NOSE ? 1 : bank() / 12) *
          (swims ? 240 : 90) * rage,
        swims ? 900 : 400);
      if (up() && foe) next_attack(swims);
      break;
    case "arch"_s:
      brake(600);
      if (!then("dive", .4, {"hiss", -6, 1.6})) break;
      // then() is true only in the frame that changes the state, so the push is given once.
      // Nothing here slows it during dive: .4 s at 380 px/s is 152 px down.
      velocity = {direction * 120., 380};
      play({.dust = {10, 90, 0, FOAM}}, {pos.x, top});
      break;
    case "dive"_s: then("under", 1.4); break;
    case "under"_s: // only bubbles tell where it is
      // _state_time is what is left of the state: it follows him until WARNS remains, then stands
      // still so that the bubbles show the place. The cap of 360 is reached from 120 px on.
      velocity = {_state_time > WARNS ? clamp(dx * 3, -360, 360) : 0,
        toward(velocity.y, (max(top + 90, foe.pos.y) - pos.y) * 3, 900 * dt)}; // never above who dives, too
      if (chance(14)) PFX::sparks(*parent(), {pos.x + rnd.real(-20, 20), top}, FOAM, {0, -1}, 1, 60, 20);
      if (!then("burst", .6, {"impact", -2, 1.3})) break;
      // Against the 1600 px/s² in burst, 760 px/s carries it up about 180 px in just under half a
      // second.
      velocity = {0, -760};
      play({.snd = {{"splash", 0, .6}}, .dust = {18, 200, 0, FOAM}, .kick = .15}, {pos.x, top});
      break;
    case "burst"_s:
      velocity.y = min(velocity.y + 1600 * dt, FALL_MOST);
      harm_along(at(nose().x, nose().y), at(fluke().x, fluke().y), THICK);
      then("about", 1.2);
      break;
    case "curl"_s:
      stop();
      then("roll", 1.6, {"dash", -2, .6});
      break;
    case "roll"_s:
      drive(direction * 420 * rage, 1800);
      if (on_floor && chance(20)) play({.dust = {2, 70, 0, darken(BELLY, .3)}}, at(-20, FEET));
      // Water ends the roll as well as a wall or the time does, but only a wall gives the blow and
      // the shake.
      if (!blocked() && !up() && !swims) break;
      if (blocked()) play({.snd = {{"impact", -4, .8}}, .kick = .15}, pos);
      velocity.x = -direction * 120;
      _set_state("about", 1.4);
      break;
    case "juggle"_s:
      brake(600);
      if (up()) throw_stones();
      break;
    case "to_wheel"_s: {
      Machine *wheel = _wheel.get();
      // The reason to go can vanish on the way: the wheel or the pool may be gone, or the sluice
      // may work again.
      if (up() || !wheel || !of || of->works()) {
        _set_state("about", 1);
        break;
      }
      double way = wheel->pos.x - pos.x;
      direction = way < 0 ? -1 : 1;
      drive(direction * (swims ? 240 : 130), 700);
      if (abs(way) < GNAWS || blocked() || bank() < 2)
        stop(), _set_state("gnaw", .9, {"bone_rattle", 0, .7}); // a bank it can't climb
      break;
    }
    case "gnaw"_s:
      stop();
      // Asked again after the gnawing, so that a sluice which has come back to work meanwhile is
      // not used a second time.
      if (then("about", 1.6) && of && !of->works()) of->use();
      break;
    default: lost();
    }
    bool sunk = in("dive", "under"), ball = in("curl", "roll");
    spare(sunk || in("burst")); // it may come to light where he stands
    // Its box is 96 px wide and reaches 48 to either side, more than the ball that is seen, so the
    // touch is taken away from 40 px on.
    if (ball && abs(dx) >= BALL + 10) contact_damage = 0;
    // After the switch, so that the parts follow the state chosen in this frame. Rolled up it has
    // only the head part, near its middle; under water neither.
    _head->put(ball ? at(0, -14) : at(nose().x, nose().y), !in("under"));
    _tail->put(at(fluke().x, fluke().y), !in("under") && !ball);
  }
  // Its nose goes first where it leaps and dives.
  double tilt() const { return in("burst", "dive") ? clamp(velocity.y / 620, -1.1, .8) : 0; }
  // Hit parts and the strike of the leap take their ends from here and the drawing turns by the
  // same tilt(), so they agree. At -760 px/s the tilt would be -1.23 rad and is held at -1.1.
  Vec2 nose() const { return Vec2{54, -12}.turned(tilt()); }
  Vec2 fluke() const { return Vec2{-66, 2 - 20 * _arch}.turned(tilt()); }
  void next_attack(bool swims) {
    // A countdown is set anew only when it has run out and is asked. The callers ask about water
    // and floor first, so a dive is not spent on dry ground.
    auto ready = [](double &t, double next) { return t <= 0 && (t = next, true); };
    // The order is the rank: wheel, then dive or roll, and stones when these are not ready. If
    // nothing is, it stays in about and is asked again in the next frame.
    if (auto wheels = machines_of("sluice_wheel", pos); hurt && _dry > THIRST && !wheels.empty()) {
      _wheel = *wheels[0];
      _set_state("to_wheel", 4, {"growl", -2, 1.1});
    } else if (swims && ready(_dive, hurt ? 4 : 5.5))
      _set_state("arch", .7, {"growl", -4, 1.4});
    else if (!swims && on_floor && ready(_roll, hurt ? 4 : 5))
      _set_state("curl", .6, {"growl", -4, .9});
    else if (ready(_throw, hurt ? 3.5 : 5))
      _set_state("juggle", .9, {"plink", -6, .7});
  }
  void throw_stones() {
    Vec2 from = pos - Vec2{0, 30}, way{foe ? clamp(dx, -460, 460) : direction * 200, foe.pos.y - from.y};
    // A foe 150 px higher gives .95 + .5 = 1.45 s; one below leaves it at .95.
    double secs = .95 + max(-way.y, 0) / 300; // higher, so that they clear the bank he stands on
    lob(from, from + way, secs, PEBBLE);
    // The second stone goes three quarters of the way and flies .1 s longer, so it comes down
    // short of him and later.
    if (hurt) lob(from, from + way * Vec2{.75, 1}, secs + .1, PEBBLE);
    _set_state("about", 1, {"slash", -2, .7});
  }
  double _hit_mult(const Impact &hit) override { // out of the water it is soft
    double k = Boss::_hit_mult(hit);
    if (wet()) return k;
    PFX::sparkle(*parent(), hit.at, BELLY, 4, 6);
    // Doubled on top of what the base gives, so draining the pool pays even while it is dry only
    // for a while.
    return 2 * k;
  }

  // Under water the warning is shown at the surface above it, since the body itself is not drawn.
  Vec2 _tell_at() override {
    return in("under") && pool() ? Vec2{0, surface() - pos.y} : in("curl") ? Vec2{0, -8} : Boss::_tell_at();
  }
  void _draw_body(Pen &p) override {
    if (in("under") && !_dying) { // a shadow, and two lights in it
      p.blob({0, 4}, {56, 12}, fade("#0c1a18", .5)).blob({6, 2}, {36, 7}, fade("#0c1a18", .5));
      for (int i = 0; i < 4; i++) p.disc({30. + 6 * i, 0}, 2, fade("#f0d040", .7));
      return;
    }
    if (in("curl", "roll") && !_dying) {
      double turn = in("roll") ? 14 * _t : 3 * _t;
      p.blit("otter_ball", {}, paint_ball, {0, FEET - 27}, turn);
      if (in("roll"))
        for (int i = 0; i < 3; i++)
          p.line({-34. - 8 * i, -20. + 14 * i}, {-52. - 8 * i, -20. + 14 * i}, fade(FOAM, .4), 2);
      return;
    }
    double over = PI * smoothstep(0, 1, _over); // at last it lies belly up
    // Out of the water the body is lifted while it turns, by up to 50 px halfway, and is back down
    // when it lies belly up.
    if (!wet()) p.at.y -= std::round(50 * std::sin(over));
    Pen q = over > 0 ? p.turned({0, -8}, over) : p.turned({}, tilt());
    double wave = std::sin(_swim + 2 * _t), a = 14 * _arch;
    Vec2 root{-44, -2}, tip{-84, 4 - 40 * _arch + 7 * wave};
    q.limb({root, mix(root, tip, .5) + Vec2{0, 4 * wave}, tip}, 17, 7, INK)
      .limb({root, mix(root, tip, .5) + Vec2{0, 4 * wave}, tip}, 14, 4, FUR);
    for (int s : {-1, 1}) // its fluke
      q.poly({tip + Vec2{8, 0}, tip + Vec2{-8, 15. * s}, tip + Vec2{-20, 13. * s}, tip + Vec2{-10, 0}}, INK)
        .poly({tip + Vec2{6, 0}, tip + Vec2{-8, 13. * s}, tip + Vec2{-17, 11. * s}, tip + Vec2{-9, 0}},
          s < 0 ? FIN : darken(FIN, .25))
        .line(tip, tip + Vec2{-12, 11. * s}, RAY);
    auto leg = [&](double x, bool far) {
      // wet() counts as 0 or 1: in water the legs paddle even when it keeps still, on land they
      // move only with the way it makes.
      double step = (wet() ? 7 : 5) * std::sin(4 * _swim + x + 3 * _t * wet());
      Vec2 hip{x, 6}, foot{x + 6 + step, FEET - 3};
      Color c = darken(FUR, far ? .35 : 0);
      q.limb({hip, foot}, 13, 9, INK)
        .limb({hip, foot}, 10, 6, c)
        .blob(foot + Vec2{4, 1}, {7, 3}, far ? darken(LIGHT, .4) : LIGHT);
    };
    leg(-34, true), leg(22, true);
    // _arch goes up to 1, so this picks one of the frames 0 to 4.
    q.blit("otter_body", {int(std::lround(4 * _arch * .9))}, paint_body, {0, 0});
    leg(-22, false), leg(10, false);
    bool gapes = in("burst", "gnaw", "juggle");
    q.blit("otter_head", {gapes}, paint_head, {50, -10 - .4 * a + wave + (in("gnaw") ? 3 * std::sin(30 * _t) : 0)},
      in("gnaw")      ? -.5
        : in("burst") ? -.4
                      : 0);
    if (in("juggle"))
      for (int i : {0, 1}) {
        // The two stones are half a round apart, and k * (1 - k) makes the bow, 17.5 px high at k
        // = .5.
        double k = mod(2.4 * _t + .5 * i, 1);
        q.disc({14 + 22 * k, -34 - 70 * k * (1 - k)}, 8, INK)
          .disc({14 + 22 * k, -34 - 70 * k * (1 - k)}, 6.5, STONE)
          .disc({12 + 22 * k, -36 - 70 * k * (1 - k)}, 2.5, lighten(STONE, .35));
      }
  }
};
const Rows<BossRow> here{boss<OtterKing>(SHEET)};
} // namespace
