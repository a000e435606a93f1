// The Windskate: a ray that rides the gale and hails salt. In a lull it comes down and lies flat, lashing its tail; the
// next gust lifts it again.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color SKIN = "#d8d0e0", DARK = "#9a90a8", SALT = "#f4f4f0";
constexpr double HIGH = 190, CALM = .8, LASHES = 152;
const ShotSpec HAIL{.lifetime = 2.6, .color = SALT, .radius = 5, .look = "stone", .fall = 700},
  GRAIN{.lifetime = 2.6, .color = SALT, .radius = 5, .look = "stone"};

void lies(Pen &p);
const Sheet SHEET{.key = "windskate",
  .boss_name = "The Windskate",
  .max_hp = 290,
  .size = {150, 40},
  .color = SKIN,
  .burst_color = SALT,
  .death_line =
    "The Windskate stops riding and slides down the air. It turns over once, lands with its pale side up, and the "
    "wind begins to cover it with salt.",
  .flies = true,
  .room = {32, 14},
  .machine = "wind",
  .start = {"ride", 1.5},
  .head = {48, 8},
  .tells = {{"roll", .7}, {"whip", .45}},
  .opens = {{"grounded", 1.7}, {"whip", 1.7}, {"stoop", .5}},
  .open_spark = SALT,
  .blast = {12, {20, 60}, {10, 20}, SALT, DARK},
  .remains = lies};

// It looks to the left, seen a little from above.
Canvas paint_body(const int *k) { // its wings, 0 to 5 through a beat; 6: it lies flat; 7: rolled up for a stoop
  Clay c(200, 124, {100, 62});
  c.grain = .14;
  double beat = k[0] < 6 ? std::sin(TAU * k[0] / 6) : 0, fold = k[0] == 7 ? .55 : 1, lie = k[0] == 6;
  // near and far take the beat with opposite signs, yet both wings move the same way on the
  // screen, where y grows downward. At k[0] = 1 near is 9 instead of 22 and far is 30 instead of
  // 17, so both wings are up.
  double near = k[0] == 7 ? 26 : lie ? 3 : 22 - 15 * beat, far = k[0] == 7 ? 16 : 17 + 15 * beat;
  // The far wing, the body, the near wing.
  c.part({{-34, -4}, {-6 * fold, -far - 8}, {24 * fold, -far - 18 + 8 * lie}, {30, -far - 8}, {40, -6}, {10, 4}},
    darken(SKIN, .28), 10);
  c.part({{-74, 0}, {-58, -9}, {-30, -13}, {16, -11}, {58, -2}, {70, 2}, {44, 9}, {-10, 13}, {-52, 9}},
    darken(SKIN, .08), 12);
  c.part({{-46, 3}, {-10, 0}, {40, 1}, {46, 6 + near * .4}, {40 * fold, near + 14}, {22 * fold, near + 22 - 12 * lie},
           {-2, near + 4}, {-30, 12}},
    darken(SKIN, .03), 12);
  for (int i = 0; i < 7; i++) // the wings' ribs
    c.line({-24. + 9 * i, 5}, {-8. + 7 * i * fold, near * .8 + 6 - abs(i - 3)}, darken(SKIN, .22));
  c.spots(22, 2.6, DARK, {-40, -12, 84, 16});
  for (int i = 0; i < 5; i++) c.line({-46. + 6 * i, 4}, {-44. + 6 * i, 10}, DARK, 2); // gills
  for (Vec2 horn : {Vec2{-84, -4}, {-82, 9}})
    c.tube({{-66, horn.y * .4 + 1}, horn}, {9, 4}, material_ramp(darken(SKIN, .1)), 3); // horns at its mouth
  c.disc(-56, -6, 4, INK).disc(-57, -7, 1.4, Color{}).disc(-47, -9, 3.2, INK).disc(-48, -10, 1.1, Color{});
  c.line({-72, 4}, {-58, 6}, darken(DARK, .3), 2);
  return c.outline(INK);
}

void lies(Pen &p) { // pale side up, under the salt
  p.limb({{-56, -8}, {-96, -5}, {-140, -2}}, 9, 2, DARK);
  p.blit("windskate", {6}, paint_body, {0, -12}, 0, {1.2, 1.2, 1.2});
  p.dome({-44, 3}, 46, 15, SALT).dome({30, 3}, 34, 9, SALT).dome({-12, 3}, 60, 8, lighten(SALT, .3));
}

struct Windskate : Boss {
  double _home = 0, _lull = 0, _whip = 0, _hail = 1.5, _stoop = 4, _lowest = 0, _dives = 0;
  int _stoops = 0;

  // The return stands inside the loop, so the first wind machine alone decides. In a room without
  // one it blows for 6 of every 9 seconds.
  bool blows() const { // the room's gale; without one it has a weather of its own
    for (Machine *m : machines_of("wind", pos)) return m->works();
    return mod(_t, 9.) < 6;
  }
  HitPart *_head = nullptr, *_wings[2] = {}; // the near one, the far one

  bool begin() override {
    _head = &part(20), _head->touch = 0;
    for (HitPart *&wing : _wings) wing = &part(24), wing->touch = 0;
    _home = arena.floor - 24; // where it can lie
    return true;
  }
  void fight() override {
    announce();
    _lull = blows() ? 0 : _lull + dt;
    ease(_whip, 0, 3);
    switch (_state) {
    case "ride"_s: ride(); break;
    case "roll"_s:
      velocity = toward(velocity, {}, 500 * dt);
      if (!up() || !foe) break;
      // Aimed once, at the end of the roll, and not corrected after, so he can step out of its
      // way. _lowest is 10 above his pos at that moment, and there the stoop turns up again.
      velocity = aim(pos, foe.pos) * (hurt ? 620 : 540), _dives = velocity.x, _lowest = foe.pos.y - 10;
      direction = velocity.x > 0 ? 1 : -1;
      _set_state("stoop", 1.6, {"dash", 2, .6});
      break;
    case "stoop"_s:
      if (velocity.y > 0) velocity.x = _dives; // on under the rock that it slid down along
      if (pos.y > _lowest || on_floor) velocity = {.6 * velocity.x, -420};
      if (!up() && !(velocity.y < 0 && pos.y < _home - HIGH + 30)) break;
      // ride() sets _stoops to 2 when it is hurt: the first stoop leaves 1 and leads to a shorter
      // roll, the second leaves 0 and it rides on. Starting from 1, it rides on at once.
      if (--_stoops > 0 && foe)
        _set_state("roll", .45);
      else
        _set_state("ride", .8);
      break;
    case "descend"_s:
      velocity = toward(velocity, {0, 160}, 400 * dt);
      if (!on_floor && pos.y < _home - 4) break;
      velocity = {};
      play({.dust = {16, 140, 0, SALT, {0, 18}}, .kick = .25}, pos);
      _say_next();
      _set_state("grounded", 1.2, {"impact", -2, .6});
      break;
    case "grounded"_s:
      velocity = {};
      // The gust is asked first, so while it blows no new lash starts, and it lifts when its time
      // in this state is over. In a lull it stays down, and lashes again only after _whip has run
      // back to 0.
      if (blows()) // nobody beside it keeps it down
        then("lift", .6);
      else if (foe && abs(dx) < 150 && abs(foe.pos.y - pos.y) < 90 && _whip <= 0)
        _set_state("whip", .45);
      break;
    case "whip"_s:
      velocity = {};
      if (then("grounded", .8, {"slash", 0, .9})) lash();
      break;
    case "lift"_s:
      velocity = {0, -260};
      // then() has to stand first because it makes the change of state; with hurt asked first, an
      // unhurt one would never leave the lift.
      if (!then("ride", 1) || !hurt) break;
      fire_ring(12, 230, GRAIN, _t);
      play({.snd = {{"shot_ice", 0, .8}}}, pos);
      break;
    default: lost();
    }
    spare(in("descend", "grounded", "whip"));                       // down there it strikes only with its tail
    if (pos.y < _home - HIGH - 26) velocity.y = max(velocity.y, 0); // no higher than one sees
    // The offsets are turned by the same tilt() as the picture, so the parts stay on the body when
    // it dives.
    auto put = [&](HitPart &part, Vec2 to, bool out) {
      to = to.turned(tilt());
      part.put(at(to.x, to.y), out);
    };
    // The same sine of beat() as in paint_body, so the wings' parts rise and fall with the painted
    // wings.
    double up = in("stoop") ? 0 : 9 * std::sin(TAU * beat() / 6);
    put(*_head, {62, 0}, true);
    put(*_wings[0], {-18, 22 - up}, !in("grounded", "whip")), put(*_wings[1], {-12, -20 - up}, !in("grounded", "whip"));
  }
  // One and a half beats a second, in six pictures. The result stays within 0 to 5 and cannot run
  // into 6 and 7, the poses for lying and stooping.
  int beat() const { return int(mod(1.5 * _t, 1.) * 6); }
  double tilt() {
    return in("stoop") ? clamp(angle({abs(velocity.x), velocity.y}), -.8, .8)
      : in("roll")     ? -.3 * _tell_k()
      : in("ride")     ? .0012 * velocity.x * direction
                       : 0;
  }
  void ride() {
    if (foe) face();
    // Both speeds follow the gap: it slows as it comes over him, and when 10 too low it asks for
    // 20 upward. The height sways by 26 around HIGH above _home.
    Vec2 want{clamp(dx, -220, 220), 2 * (_home - HIGH + 26 * std::sin(1.3 * _t) - pos.y)};
    if (on_ceiling) want.x = pos.x < arena.middle() ? 220 : -220; // out from under a ledge
    velocity = toward(velocity, want, 300 * dt);
    _stoop -= dt * rage;
    if (due(_hail, dt * rage, hurt ? .9 : 1.4)) {
      for (int i = 0; i < (hurt ? 3 : 2); i++) fire(pos + Vec2{rnd.real(-60, 60), 14}, {rnd.real(-60, 60), 60}, HAIL);
      play({.snd = {{"shot_ice", -8, 1.2}}}, pos);
    }
    // Landing goes before stooping, and the return keeps both from starting on one frame. _stoop
    // is refilled only if then() made the change, so a stoop that is due waits for the state's
    // time and is not lost.
    if (_lull > CALM && then("descend", 1.4, {"hiss", -2, .4})) return;
    if (_stoop <= 0 && foe && then("roll", .7, {"growl", -6, 1.5})) _stoop = hurt ? 4.5 : 6, _stoops = hurt ? 2 : 1;
  }
  void lash() {
    _whip = 1;
    play({.dust = {6, 120, 0, SALT}}, at(-110, 0));
    if (!foe) return;
    face();
    // An ellipse around the drawn tail: its centre is 46 ahead, with 120 to each side and 100 up
    // and down. It covers from 74 behind to 166 ahead, 14 beyond the tail's ends at -60 and 152.
    // face() comes first, so that ahead is towards him.
    Vec2 to = foe.pos - at((LASHES - 60) / 2, 0); // under the bow of its tail, as it is drawn
    if ((to / Vec2{(LASHES + 60) / 2 + 14, 100}).length() > 1) return;
    harm(true, pos);
    foe.body->velocity += Vec2{sign(dx) * 420, -260};
  }

  // It flies until now, so gravity is switched on to bring it down; grounded gives it the flat
  // pose and no tilt.
  void _death_started() override { uses_gravity = true, _state = "grounded"; }
  void _draw_body(Pen &p) override {
    bool flat = in("grounded", "whip"), stoops = in("stoop");
    double roll = in("roll") ? _tell_k() : 0;
    if (!flat && !_dying) p.room().blob({pos.x, arena.floor - 1}, {60, 3}, {0, 0, 0, .25});
    Pen q = p.turned({}, tilt());
    int pose = flat ? 6 : stoops || roll > .6 ? 7 : beat();
    double drop = flat ? 6 : 0, curl = in("whip") ? 1.2 * _tell_k() : 0;
    std::vector<Vec2> tail;
    for (int i = 0; i < 12; i++) {
      // Two tails are worked out and mixed: one trails behind and curls up during the tell, the
      // other arches over the body to LASHES ahead. The factor 1.5 holds the full arch until _whip
      // falls under 2/3, and then the tail swings back. The power of .8 puts the top of the arch
      // at u = .42, about 29 ahead.
      double u = i / 11.;
      Vec2 behind{-60 - 92 * u * (1 - .35 * curl), drop + 7 * u * std::sin(5 * u - 6 * _t) - 64 * curl * u * u},
        over{mix(-60., LASHES, u), drop - 96 * std::sin(PI * std::pow(u, .8)) + 8 * u}; // it comes down before its head
      tail.push_back(mix(behind, over, min(1.5 * _whip, 1)));
    }
    q.limb(tail, 11, 3, INK).limb(tail, 8, 1.5, DARK);
    Vec2 end = tail.back();
    for (int s : {-1, 1})
      q.poly({end + Vec2{4, 0}, end + Vec2{-2, 7. * s}, end + Vec2{-13, 1. * s}}, INK)
        .poly({end + Vec2{3, 0}, end + Vec2{-2, 5. * s}, end + Vec2{-10, 1. * s}}, SALT);
    q.blit("windskate", {pose}, paint_body, {0, drop});
    if (flat && !_dying) {
      drift(6, 1.5, _t, [&](int i, double k) {
        p.disc({-60. + 24 * i, 16 - 10 * k}, 2 * (1 - k) + 1, fade(SALT, 1 - k));
      });
      draw_daze(p, {50, -26});
    }
  }
};
const Rows<BossRow> here{boss<Windskate>(SHEET)};
} // namespace
