// The Delver: a giant mole. It flings clods, stops to sniff with its star of feelers open, where hits count double, and
// tunnels after him as a moving molehill.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"

namespace {
// Paints and drives a digging boss. From its prowl, choose() leads to a rake that ends in a fling,
// to a sniff, or to a dive, which goes on through tunnel and rumble to a breach; out of that comes
// another dive or a daze. _dug, 0 above ground and 1 below, ties the parts together: fight() eases
// it by state, and contact, blocking and the drawing go by it. _ground keeps the floor level
// through the leap, and _steps carries the gait.
constexpr Color VELVET = "#443c52", SHEEN = "#6a6278", NOSE = "#f08aa8", CLAW = "#e8dcc0", EARTH = "#8a7a62",
                PALM = "#e0a8a0";
constexpr double FEET = 33, DUST_AT = 30;
const ShotSpec CLOD{.lifetime = 3, .color = EARTH, .radius = 7, .look = "stone", .fall = 900},
  SPRAY{.lifetime = 2.5, .color = EARTH, .radius = 6, .look = "stone", .fall = 900};

const Sheet SHEET{.key = "delver",
  .boss_name = "The Delver",
  .max_hp = 220,
  .size = {130, 66},
  .color = VELVET,
  .burst_color = NOSE,
  .death_line = "The Delver stops digging and lies still. Earth trickles down into its last tunnel.",
  .start = {"wake", 1.6},
  .head = {62, 6},
  .tells = {{"rake", .6}, {"rumble", .75}},
  .opens = {{"rumble", 1, true}}, // hurt, it warns as long
  .moves = {{.to = "dive", .wind = .7, .first = 3, .again = 8, .hurt = 6, .n_hurt = 2, .cry = {"stone_break", -2, .6}},
    {.to = "sniff", .wind = 1.6, .first = 2.5, .again = 6, .cry = {"hiss", -10, 1.6}},
    {.to = "rake", .wind = .6, .first = 2, .again = 5, .hurt = 3.5, .near = 520, .cry = {"growl", -8, .8}}},
  .blast = {12, {20, 70}, {10, 22}, EARTH, NOSE},
  .lies = {"wake", 6}};

// It looks to the left.
Canvas paint_body(const int *) {
  Ramp fur = material_ramp(VELVET), pale = material_ramp(SHEEN);
  Canvas c(150, 84, {80, 46}), mask(150, 84, {80, 46}), part(150, 84);
  mask.limb({{-44, 4}, {-14, -2}, {22, 0}, {50, 8}}, {44, 62, 58, 34}, INK)
    .poly({{-64, 8}, {-42, -18}, {-34, 22}}, INK);
  dome(part, mask, fur, 20, {.grain = .25, .seed = 3});
  // Each stroke is tested at its start and a little past its end, so that none sticks out of the
  // fur.
  for (int i = 0; i < 130; i++) { // velvet: short strokes that lie the way of the fur
    int x = int(118 * PIX::noise(i, 1, 5)) - 56, y = int(56 * PIX::noise(i, 2, 5)) - 30;
    if (part.filled(x + 80, y + 46) && part.filled(x + 86, y + 48))
      part.line({x + 80., y + 46.}, {x + 84., y + 47.}, y < -10 ? Color(pale[4]) : Color(fur[y < 6 ? 4 : 1]));
  }
  c.put(part.outline(INK), -80, -46);
  c.limb({{60, 10}, {70, 6}}, {6, 3}, PALM); // a stub of a tail
  return c.outline(INK);
}
Canvas paint_hand(const int *k) { // a spade; whether it is the far one
  Ramp palm = hue_ramp(k[0] ? darken(PALM, .3) : PALM, 6);
  Color claw = k[0] ? darken(CLAW, .3) : CLAW;
  Canvas c(56, 48, {28, 24}), mask(56, 48, {28, 24});
  for (int i = 0; i < 5; i++) {
    Vec2 root = polar(PI - .9 + .45 * i, 11), tip = polar(PI - .95 + .47 * i, 23);
    c.limb({root, mix(root, tip, .5) + Vec2{0, 1}, tip}, {5, 4, 1}, claw)
      .line(root, mix(root, tip, .7), lighten(claw, .4));
  }
  mask.oval({0, 0}, {14, 12}, INK);
  dome(c, mask, palm, 7, {.grain = .2, .seed = 2});
  for (int i = 0; i < 4; i++) c.line(polar(PI - .7 + .45 * i, 5), polar(PI - .7 + .45 * i, 11), palm[1]);
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Ramp fur = material_ramp(lighten(VELVET, .05));
  Canvas c(64, 60, {36, 30}), mask(64, 60, {36, 30});
  mask.poly({{-25, -2}, {-16, -11}, {0, -19}, {16, -20}, {20, 14}, {4, 18}, {-14, 11}, {-25, 5}}, INK);
  dome(c, mask, fur, 11, {.grain = .3, .seed = 5});
  for (int i = 0; i < 16; i++)
    if (int x = int(30 * PIX::noise(i, 1, 7)) - 10, y = int(26 * PIX::noise(i, 2, 7)) - 15; c.filled(x, y))
      c.line({x * 1., y * 1.}, {x + 4., y + 1.}, y < 0 ? Color("#7a7288") : Color(fur[1]));
  c.rect(-9, -6, 2, 2, "#0c0810").set_px(-9, -6, Color("#c8c0d8")); // hardly an eye
  for (int i = 0; i < 4; i++) c.line({-16., 1. + 2 * i}, {-6. - i, 4. + 4 * i}, "#a8a0b8");
  return c.outline(INK);
}

struct Delver : Boss {
  double _dug = 0, _steps = 0, _ground = 0; // what it leaps out of stays below

  bool under() const { return _dug > .5; }
  void fight() override {
    announce();
    // At a rate of 3 it takes a third of a second to go down or come up, and under() holds from
    // halfway. Leaving the rumble is what starts it on its way up.
    bool digs = in("tunnel", "rumble") || (in("dive") && _state_time < .3);
    ease(_dug, digs, 3);
    // Counted by the ground it covers, so the legs keep pace with it and stop when it stops: 100
    // px a second adds 6 a second.
    _steps += abs(velocity.x) * dt * .06;
    spare(in("sniff", "dazed"), in("breach") ? 2 : 1);
    // Comes after spare(), so that being underground has the last word.
    if (under()) contact_damage = 0;
    // Held still during the leap, when pos.y no longer tells where the floor is.
    if (!in("breach")) _ground = pos.y + FEET;
    if (!in("prowl", "tunnel")) stop();
    switch (_state) {
    case "wake"_s: then("prowl", 2); break;
    case "prowl"_s:
      if (comes(200)) break;
      face();
      drive(abs(dx) < 90 ? 0 : direction * (hurt ? 120 : 95) * rage, 400);
      choose("prowl", .6);
      break;
    case "sniff"_s: then("prowl", 1); break;
    case "rake"_s:
      if (up()) fling(), _set_state("fling", .6, {"stone_break", 0, .8});
      break;
    case "fling"_s: then("prowl", 1); break;
    case "dive"_s:
      puffs(30, 50);
      if (then("tunnel", 3.5)) play({.kick = .15}, pos);
      break;
    case "tunnel"_s:
      drive(abs(dx) > 12 ? sign(dx) * (hurt ? 300 : 250) * rage : 0, 900);
      puffs(24, 30);
      // Close enough or out of time, it gets ready to come up. It doesn't move in the rumble, so
      // the spot it warns of is the spot it breaks out of.
      if (abs(dx) < 16 || up()) _set_state("rumble", .75, {"stone_break", -4, .5});
      break;
    case "rumble"_s:
      puffs(30, 40);
      if (up()) breach();
      break;
    case "breach"_s:
      // Both tests are needed: time alone could end the leap in mid-air, and on_floor alone could
      // end it before it has left the ground.
      if (up() && on_floor && !again("dive", .5, {"stone_break", -2, .6})) _set_state("dazed", 1.4);
      break;
    case "dazed"_s: then("prowl", 1.2); break;
    default: lost();
    }
  }
  void fling() { // in high arcs, from behind it
    double way = dx < 0 ? -1 : 1, far = foe ? abs(dx) : 300;
    // His distance times .7 to 1.25 is used as the sideways speed, so clods land short of him as
    // well as past him. With him 300 px away the first goes up at 520, is back at its own height
    // after 1.16 s, and by then is 243 to 433 px off. The clamp keeps clods from dropping right
    // beside it when he is near.
    for (int i = 0; i < (hurt ? 6 : 4); i++)
      fire(at(-40, 20), {way * clamp(far * rnd.real(.7, 1.25), 120, 560), -520. - 35 * i}, CLOD);
    earth(at(-50, DUST_AT), 14, 160);
  }
  void breach() {
    velocity.y = -720;
    fan(pos + Vec2{0, 13}, {0, -1}, 6, .7 * PI / 5, 380, SPRAY);
    earth(pos + Vec2{0, DUST_AT}, 20, 220);
    play({.kick = hurt ? .35 : .25}, pos);
    if (hurt) rain(5, 280, CLOD);
    _set_state("breach", .9, {"impact", 2, .5});
  }
  void earth(Vec2 from, int n, double speed) {
    // The division drops the remainder: puffs() asks for 2 and so gets dust but no debris.
    play({.dust = {n, speed, 0, EARTH}, .debris = {n / 4, speed * 1.2, 0, EARTH}}, from);
  }
  void puffs(double per_second, double wide) {
    if (chance(per_second)) earth(pos + Vec2{rnd.real(-wide, wide), DUST_AT}, 2, 110);
  }

  Vec2 _tell_at() override { return under() ? Vec2{0, 4} : Boss::_tell_at(); }
  bool _blocks(const Impact &hit) override { return under() || Boss::_blocks(hit); }
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    // Positive on the side it faces: facing left (-1) from 500, a hit at 440 gives 60.
    bool ahead = (hit.at.x - pos.x) * direction > 0;
    // The point 76, -2 is where the star is drawn while it sniffs, to within a pixel: 52 + 25
    // across and 2 + 1 - 5 down. If one moves, the other has to follow, or hits on the star won't
    // count double.
    if (!in("sniff") || !ahead || !meets(hit, at(76, -2), 40)) return k;
    PFX::sparkle(*parent(), hit.at, NOSE, 8, 8);
    return 2 * k;
  }

  void _draw_body(Pen &p) override {
    // In the leap the hole stays behind: 100 px up, the ground lies 133 px below its middle
    // instead of 33.
    double ground = in("breach") ? _ground - pos.y : FEET;
    auto hill = [&](double high, double wide) { // heaves as it digs
      for (int i = -4; i <= 4; i++) {
        double up = high * (1 - i * i / 24.) + 4 * abs(std::sin(9 * _t + .8 * i)), x = i * wide;
        p.dome({x, ground}, 12, up + 2, INK)
          .dome({x, ground}, 11, up, darken(EARTH, .1 + .05 * (i % 2)))
          .dome({x - 3, ground - up * .4}, 5, up * .35, lighten(EARTH, .2));
      }
    };
    if (_dug >= .99) {
      if (in("rumble")) floor_mark(*this, {pos.x, pos.y + FEET}, 65, _tell_k(), NOSE);
      return hill(in("rumble") ? 20 + 6 * _tell_k() : 13, 13);
    }
    // The body is pushed down by up to 66 px and cut off at the ground, so it seems to sink into
    // it.
    p.clip({-150, -200, 300, 200 + ground});
    double sink = _dug * 66, wind = in("rake") ? _tell_k() : 0, sniffs = in("sniff"), walk = abs(velocity.x) > 10;
    Vec2 body{0, 2 + sink}, head{52 + 3 * sniffs * std::sin(7 * _t), 2 + sink - 4 * wind};
    auto hand = [&](bool far) {
      // The far hand is half a cycle away from the near one. The cosine is positive while the sine
      // rises, so a hand is lifted on its way forward and stays down on its way back.
      double swing = 10 * walk * std::sin(_steps * 2 + (far ? PI : 0)),
             lift = walk * 6 * max(std::cos(_steps * 2 + (far ? PI : 0)), 0);
      Vec2 root = body + Vec2{far ? 38. : 26, 10},
           palm{(far ? 62. : 46) + swing - 34 * wind, FEET - 9 + sink - lift - 6 * wind};
      Color c = far ? darken(VELVET, .3) : lighten(VELVET, .06);
      p.limb({root, palm}, 20, 15, INK)
        .limb({root, palm}, 17, 12, c)
        .blit("delver_hand", {far}, paint_hand, palm, -.5 * wind + (far ? .1 : .25));
    };
    hand(true);
    for (double x : {-46., -30.}) { // hind feet
      // x serves as the phase too: the feet are 16 apart, which is two full turns and 3.43
      // radians, close to half a cycle, so they take turns.
      Vec2 foot{x + 5 * walk * std::sin(_steps * 2 + x), FEET - 3 + sink};
      p.limb({{x - 2, 14 + sink}, foot}, 14, 9, INK)
        .limb({{x - 2, 14 + sink}, foot}, 11, 6, darken(VELVET, .2))
        .line(foot, foot + Vec2{10, 2}, PALM, 5);
      for (int i = 0; i < 3; i++) p.line(foot + Vec2{8, -2. + 2 * i}, foot + Vec2{14, -1. + 2 * i}, CLAW, 2);
    }
    p.blit("delver", {}, paint_body, body + Vec2{0, std::sin(2 * _t)});
    p.blit("delver_head", {}, paint_head, head, -.15 * sniffs);
    // The star.
    Vec2 star = head + Vec2{25, 1 - 5 * sniffs};
    double open = sniffs ? 1 : .55, glow = sniffs ? .5 + .5 * std::sin(10 * _t) : 0;
    if (sniffs) p.halo(star, 30 + 6 * glow, fade(NOSE, .45));
    for (int i = 0; i < 11; i++) {
      double a = TAU * i / 11 + .1 * std::sin((sniffs ? 14 : 4) * _t + i);
      Vec2 tip = star + Vec2{17, 15} * polar(a) * open;
      p.line(star, tip, INK, 5);
    }
    // A loop of its own, so that no ray's dark rim lies over its neighbour. The angle has to match
    // the one above.
    for (int i = 0; i < 11; i++) {
      double a = TAU * i / 11 + .1 * std::sin((sniffs ? 14 : 4) * _t + i);
      Vec2 tip = star + Vec2{16, 14} * polar(a) * open;
      p.line(star, tip, mix(NOSE, "#fff0f4", .5 * glow), 3).dot(tip, "#fff0f4");
    }
    p.disc(star, 5, darken(NOSE, .25)).disc(star + Vec2{-1, -1}, 2.5, NOSE);
    hand(false);
    p.clip({});
    // Drawn over the body and after the clip is lifted, so the hill grows in front of it as it
    // sinks.
    if (_dug > 0) hill(12 * _dug, 14);
    if (in("dazed")) draw_daze(p, {44, -34});
  }
};
const Rows<BossRow> here{boss<Delver>(SHEET)};
} // namespace
