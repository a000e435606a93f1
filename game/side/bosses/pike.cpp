// The Mere Lurker: a great pike under a lake that freezes and opens again. It leaps at him out of open water, bursts up
// through ice, and lies stranded on it when the lake has frozen under its leap.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/swimmer.hpp"

namespace {
constexpr Color SCALE = "#3a5a6a", BAR = "#1e2e3a", BELLY = "#b8d0c8", ICE = "#e8f8ff", WATER = "#a8d8f0",
                EYE = "#9af0d0";
// Half the height of the lying box: at line() - HALF its lower edge is on the ice.
constexpr double HALF = 17;
const ShotSpec SHARD{.lifetime = 2.4, .color = ICE, .radius = 6, .look = "seed", .fall = 900},
  DROP{.lifetime = 2, .color = WATER, .radius = 5, .fall = 900};

const Sheet SHEET{.key = "pike",
  .boss_name = "The Mere Lurker",
  .max_hp = 170,
  .size = {70, 34},
  .color = SCALE,
  .burst_color = ICE,
  .death_line = "The Mere Lurker turns over, white side up. By morning the lake will have closed above it.",
  .flies = true,
  .machine = "frostlake",
  .start = {"hunt", 2},
  .tells = {{"shadow", 1}, {"rise", .5}},
  .blast = {10, {20, 70}, {10, 24}, ICE, SCALE}};

Canvas paint_body(const int *k) { // how wide it gapes, 0 to 2; whether its tail beats up
  // g drops the lower jaw by 6 px for each step of the gape, t swings the tail 5 px up or down.
  double g = 6. * k[0], t = k[1] ? -5 : 5;
  Clay c(176, 92, {88, 46});
  c.part({{50, 0}, {62, -12 + t}, {80, -24 + t}, {73, -4 + t}, {80, 18 + t}, {62, 12 + t}}, BAR, 5); // its tail
  c.part({{14, -14}, {24, -32}, {42, -28}, {46, -10}}, BAR, 4).part({{18, 10}, {30, 26}, {42, 22}, {44, 8}}, BAR, 4);
  for (int i = 0; i < 5; i++) c.line({22. + 5 * i, -12}, {26. + 4 * i, -28. + i}, lighten(BAR, .3));
  if (k[0]) c.poly({{-34, 2}, {-70, -4}, {-68, 6 + g}, {-34, 12}}, "#4a1a1a");
  c.part(
    {{-26, 6}, {-50, 4 + .7 * g}, {-72, 3 + g}, {-74, 8 + g}, {-50, 13 + .7 * g}, {-26, 16}}, darken(BELLY, .25), 5);
  c.part({{58, -4}, {36, -12}, {6, -19}, {-24, -16}, {-44, -8}, {-70, -5}, {-76, 0}, {-68, 3}, {-40, 4}, {-28, 12},
           {4, 17}, {36, 11}, {58, 5}},
    SCALE, 12);
  for (int x = -30; x < 56; x++) // a pale belly, and dark bars over its flank
    for (int y = -20; y < 18; y++)
      if (c.filled(x, y) && c.get_px(x, y) != to8(INK)) {
        // The outline's pixels are left out above, so it stays dark. Where the belly does not
        // reach, the bars take 4 of every 12 px, bent by the sine.
        if (y > 8 - abs(x - 4) * .1 + 2 * PIX::noise(x / 3, 1))
          c.set_px(x, y, mix(Color(c.get_px(x, y)), BELLY, .75));
        else if (mod(x + y / 2 + 3 * std::sin(.3 * y), 12.) < 4)
          c.set_px(x, y, mix(Color(c.get_px(x, y)), BAR, .7));
      }
  // The lower teeth ride on the jaw and open less toward its hinge: the front one by all of g, the
  // last by .3 of it.
  for (int i = 0; i < 8; i++) { // teeth
    double x = -68 + 4.6 * i;
    c.line({x, 3}, {x + 1, 7. + i % 2 * 2}, BELLY)
      .line({x + 2, 4 + g * (1 - i / 10.)}, {x + 2, 1 + g * (1 - i / 10.)}, BELLY);
  }
  for (int i = 0; i < 6; i++) // ice has grown on its back
    c.slab({{-12. + 11 * i, -15. + i}, {-5. + 11 * i, -27. - 5 * (i % 2)}, {-2. + 11 * i, -15. + i}}, ICE, 3);
  for (int i = 0; i < 3; i++) c.eye({-42. + 8 * i, -5. - 2 * i}, 2.6, EYE);
  c.line({-20, -12}, {-16, 0}, BAR, 2).line({-16, 0}, {-22, 10}, BAR, 2).line({-18, -12}, {-14, 0}, lighten(SCALE, .3));
  return c.outline(INK);
}

// Under ice it goes from hunt through shadow to out; in open water from hunt through rise to leap.
// A leap ends in another rise, in hunt, or in stranded if the lake has frozen meanwhile.
struct Pike : Swimmer {
  double _target = 0, _over = 0;
  int _leaps = 0;
  HitPart *_ends[2] = {}; // its tail, its jaws

  Pike() { _open_at = {1, 90}; }
  void settle() override { Swimmer::settle(), mask = 0; }
  bool begin() override {
    // fight() moves both ends without testing them, so it relies on this having made them.
    if (!Swimmer::begin()) return false;
    for (HitPart *&end : _ends) end = &part(18), end->touch = 0;
    return true;
  }
  bool iced() const { return sea->works(); }               // the lake bears
  bool closes() const { return sea->phase() == "skin"_s; } // one last leap, which ends on ice
  // y grows downward. A rise ends at line() + 14, above this limit of 18, so it can be hit just
  // before it leaps; the shadow waits at 30 and stays covered.
  bool submerged() const { return in("hunt", "shadow", "rise") && pos.y > line() + 18; }

  void fight() override {
    announce();
    if (foe) _target = in_sea(foe.pos.x, 40);
    switch (_state) {
    case "hunt"_s:
      glide({_target, line() + 60}, 240 * rage);
      // The skin of ice cuts the hunt short, so that the last leap starts before the lake bears.
      // Without a foe it goes on swimming toward the last known target.
      if (!foe || !(up() || closes())) break;
      if (iced()) return _set_state("shadow", 1, {"impact", -10, 1.8});
      _leaps = hurt ? 2 : 1;
      _set_state("rise", closes() ? .7 * rage : .5, {"splash", -8, .8});
      break;
    case "shadow"_s:
      velocity = {};
      pos = {toward(pos.x, _target, 260 * dt), toward(pos.y, line() + 30, 200 * dt)};
      if (chance(20)) PFX::sparks(*parent(), {pos.x + rnd.real(-30, 30), line()}, ICE, {0, -1}, 2, 60, 30);
      if (!up()) break;
      burst();
      velocity = {0, -620};
      _set_state("out", 1.1, {"impact", 0, .9});
      break;
    case "out"_s:
      // The height ends this state, not its 1.1 s. It leaves at 620 px/s from about 30 px under
      // the line, and with a gravity of 1400 it is back at that depth after some .89 s.
      if (velocity.y < 0 || pos.y < line() + 30) break;
      velocity = {0, 80};
      _set_state("hunt", hurt ? 2.4 : 3.2);
      break;
    case "rise"_s:
      velocity = {60. * direction, 0};
      pos.y = toward(pos.y, line() + 14, 300 * dt);
      if (!foe || !then("leap", 3, {"splash", 0, .6})) break;
      if (dx) direction = sign(dx);
      // At 700 px/s upward against a gravity of 1250 it meets the test for landing after about
      // 1.07 s, so dx / 1.1 brings it down near where he stood. Beyond 462 px the cap of 420 makes
      // it fall short.
      velocity = {clamp(dx / 1.1, -420, 420), -700};
      throw_water(6);
      break;
    case "leap"_s:
      if (velocity.y > 0 && pos.y > line() - 20) land();
      break;
    case "stranded"_s:
      velocity = {};
      pos.y = line() - HALF;
      // It gets away when its time is up or as soon as the ice no longer bears, whichever comes
      // first.
      if (iced() && !up()) break;
      play({.dust = {16, 140, 0, WATER}}, {pos.x, line()}); // whoever struck it may still stand there
      _set_state("hunt", 2, {"splash", -2, .6});
      break;
    default: lost();
    }
    spare(in("stranded"));
    if (in("rise")) contact_damage = 0; // he may swim, or stand on thin ice, where it comes up to leap
    // A leap is not held inside the lake, as it may end ashore, where land() deals with it.
    if (in("hunt", "rise")) pos.x = in_sea(pos.x, 30);
    // It stands upright in the air where it rises and falls.
    if (Vec2 box = in("out", "leap") && abs(velocity.y) > abs(velocity.x) ? Vec2{34, 70} : Vec2{70, 34};
        box.x != size.x)
      size = box, resize(box.x, box.y);
    uses_gravity = in("out", "leap"), gravity = in("leap") ? 1250 : 1400;
    for (int i : {0, 1}) {
      Vec2 end = Vec2{i ? 50. : -48, 0}.turned(heading());
      _ends[i]->put(at(end.x, end.y));
    }
  }
  void land() {
    if (iced() && over_sea(pos.x)) {
      pos.y = line() - HALF, velocity = {};
      play({.kick = .3}, pos);
      hint_now("pike_stranded_seen", "It's stranded on the ice!");
      return _set_state("stranded", 4, {"impact", 0, .7});
    }
    if (!over_sea(pos.x)) { // ashore it throws itself back
      // .64 s is how long a jump at 400 px/s takes to return to its height under a gravity of 1250
      // (2 * 400 / 1250), so it comes down 60 px inside the lake. It is still in leap, and land()
      // will be called again.
      velocity = {(in_sea(pos.x, 60) - pos.x) / .64, -400};
      return play({.snd = {{"impact", -4, .8}}, .dust = {8, 120, 0, ICE}}, {pos.x, line()});
    }
    throw_water(hurt ? 8 : 5);
    velocity = {.3 * velocity.x, 160};
    // A hurt pike starts with two leaps: the first landing leaves 1 and it rises again, the second
    // leaves 0 and it hunts.
    if (--_leaps > 0)
      _set_state("rise", .4, {"splash", -2, .5});
    else
      _set_state("hunt", hurt ? 2.4 : 3, {"splash", -2, .5});
  }
  void throw_water(int n) { spray(pos.x, n, {100, 260}, {260, 440}, DROP); }
  void burst() {
    // To either side the shards leave at 120, 200 and 280 px/s, the wider ones also higher, which
    // spreads them into a fan; a hurt pike adds a fourth.
    for (int side : {-1, 1})
      for (int i = 0; i < (hurt ? 4 : 3); i++)
        fire({pos.x, line() - 4}, {side * (120. + 80 * i), -380. - 50 * i}, SHARD);
    play({.dust = {16, 140, 0, ICE}, .debris = {10, 200, 0, WATER}, .kick = .35}, {pos.x, line()});
  }
  // submerged() needs the line of the sea, so sea is tested first.
  bool _blocks(const Impact &hit) override { return (sea && submerged()) || Boss::_blocks(hit); }
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    // Damage is doubled while it bursts out, lies stranded, or is in a leap over a lake that
    // already bears; a leap over open water counts as usual.
    if (!in("out", "stranded") && !(in("leap") && iced())) return k;
    PFX::sparkle(*parent(), hit.at, ICE, 8, 8);
    return 2 * k;
  }
  // Moves the warning from the body up to the surface: 60 px down, the offset is -60.
  Vec2 _tell_at() override { return sea ? Vec2{0, line() - pos.y} : Vec2{}; }

  double heading() const {
    if (in("stranded")) return .22 * std::sin(18 * _t);
    // The pen mirrors by direction, so the angle is taken from the size of velocity.x and stays
    // within a quarter turn. At 60 px/s or less it lies level.
    return velocity.length() > 60 ? std::atan2(velocity.y, abs(velocity.x)) : 0;
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k), _over = PI * smoothstep(.1, .6, k);
    if (k >= 1) _last_sprite = {}; // its pieces would fly off right side up
    if (!sea) return;
    // The dead body is brought down to the ice, or to 6 px under open water. One that died deeper
    // stays where it is.
    if (double rests = line() + (iced() ? -HALF : 6); _death_origin.y < rests) ease(_death_origin.y, rests, 300);
  }
  void _draw_body(Pen &p) override {
    bool lies = in("stranded");
    int gape = in("out", "leap") ? 2 : lies ? 1 + int(4 * _t) % 2 : 0;
    Pen q = p.turned({}, _over > 0 ? _over : heading()); // at last it lies white side up
    q.blit("pike", {gape, int(_t * (lies ? 12 : 6)) % 2}, paint_body);
    for (int i = 0; i < 7; i++)
      q.disc({28. - 9 * i, 2. + i % 2 * 3}, 1.6, fade(EYE, .4 + .6 * abs(std::sin(3 * _t + i)))); // light in its flank
    // In open water the fin on the surface shows where it swims. It is drawn in the room's
    // coordinates, so the lean of the body does not tilt it.
    if (sea && submerged() && !iced() && !_dying) // its fin cuts the water
      p.room()
        .poly({{pos.x - 8. * direction, line() + 3}, {pos.x - 20. * direction, line() - 17},
                {pos.x + 8. * direction, line() + 3}},
          INK)
        .poly({{pos.x - 7. * direction, line() + 3}, {pos.x - 17. * direction, line() - 13},
                {pos.x + 5. * direction, line() + 3}},
          SCALE);
    if (lies) draw_daze(p, {40, -34});
  }
};
const Rows<BossRow> here{boss<Pike>(SHEET)};
} // namespace
