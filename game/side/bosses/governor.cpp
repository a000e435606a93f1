// The Governor: a flyball governor on wheels. Its balls fly wider the faster it turns; then it stalls, with its valve
// open.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
// Runs a boss whose looks and reach follow one value, _speed: each state eases it toward a pace of
// its own, and the end of fight() turns it into how wide the arms open and how far the balls have
// gone round. The round is "trundle" with sparks, "tell", "overspin" with leaps, then "stall",
// when hits low on it count double. ball() and front() give the places that the hit parts, the
// harm, the sparks and the drawing share. draw_arm() and draw_frame() serve both the living boss
// and what remains of it.
constexpr Color BRASS = "#c08a34", DARK = "#5a3a14", SHINE = "#fff0b0", STEEL = "#8a8a8a", GLOW = "#ff9a3a";
// FOOT is half of the sheet's height of 180, from the centre to the floor, so it has to change
// along with the size.
constexpr double ARM = 124, BALL = 22, FOOT = 90, BESIDE = 100;
constexpr Vec2 COLLAR{0, -10};
const ShotSpec SPARK{.lifetime = 2.4, .color = GLOW, .radius = 6, .fall = 300}, RIVET{.color = SHINE, .radius = 6};

// Declared ahead because the sheet takes it, while its body needs the painters further down.
void lies(Pen &p);
const Sheet SHEET{.key = "governor",
  .boss_name = "The Governor",
  .max_hp = 180,
  .size = {56, 180},
  .color = BRASS,
  .burst_color = SHINE,
  .death_line =
    "The Governor spins down and stops. Beyond the wall the clockwork begins to hurry, and thinks better of it.",
  .room = {28, 16},
  .start = {"wake", 1.6},
  .head = {0, 60},
  .tells = {{"tell", 1.1}},
  .opens = {{"stall", 1}},
  .blast = {10, {20, 70}, {10, 24}, BRASS, SHINE},
  .remains = lies};

Canvas paint_ball(const int *k) { // whether it is behind
  Canvas c(52, 52, {26, 26}), mask(52, 52, {26, 26});
  mask.oval({0, 0}, {BALL, BALL}, INK);
  dome(c, mask, material_ramp(k[0] ? darken(BRASS, .35) : BRASS), 17, {.grain = .2, .seed = 3});
  // The band sags by 4 in the middle and by nothing at the rim, which makes the ball look round.
  for (int x = -21; x < 22; x++)
    if (int y = int(4 * std::cos(x * .08)); c.filled(x, y))
      c.rect(x, y, 1, 3, DARK).set_px(x, y + 3, k[0] ? BRASS : SHINE);
  for (int x : {-13, 0, 13}) c.rect(x - 1, 4, 3, 3, DARK).set_px(x - 1, 4, SHINE);
  return c.oval({-8, -10}, {5, 3}, k[0] ? lighten(BRASS, .1) : SHINE).outline(INK);
}
Canvas paint_frame(const int *k) { // how hot its shaft is, 0 to 4; whether its valve is open
  // The 4. matters: divided as whole numbers, each step below 4 would give 0 and the shaft would
  // heat up in one jump.
  Ramp brass = material_ramp(mix(BRASS, GLOW, k[0] / 4.)), dark = material_ramp(DARK);
  Canvas c(104, 204, {52, 108});
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(104, 204, {52, 108}), part(104, 204);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .25, .seed = seed});
    c.put(part.outline(INK), -52, -108);
  };
  solid({{-9, -80}, {9, -80}, {10, 66}, {-10, 66}}, brass, 1);
  c.rect(-6, -78, 3, 142, k[0] > 2 ? Color("#fff8d8") : Color(brass[5]));
  for (int y = -62; y < 60; y += 18) { // bands
    c.rect(-11, y, 23, 5, dark[3]).rect(-11, y, 23, 1, dark[5]).rect(-11, y + 4, 23, 1, dark[0]);
    for (int x : {-8, 0, 8}) c.set_px(x, y + 2, Color(SHINE));
  }
  solid({{-14, -80}, {0, -98}, {14, -80}}, brass, 2);
  fill_ball(c, {0, -100}, {5, 5}, brass, .1, .2);
  solid({{-18, -18}, {18, -18}, {22, -3}, {-22, -3}}, dark, 3);
  c.rect(-17, -14, 35, 2, BRASS);
  solid({{-34, 58}, {34, 58}, {44, 66}, {44, 84}, {-44, 84}, {-44, 66}}, dark, 4);
  c.rect(-41, 68, 83, 4, BRASS).rect(-41, 68, 83, 1, SHINE);
  for (int x = -38; x < 42; x += 10) c.rect(x, 77, 3, 3, BRASS).set_px(x, 77, SHINE);
  c.disc(0, 73, 13, BRASS).disc(0, 73, 11, INK).disc(0, 73, 9.5, k[1] ? GLOW : Color(dark[2]));
  if (k[1])
    c.disc(0, 73, 5, "#fff0c0");
  else
    for (int i = 0; i < 4; i++)
      c.line(polar(i * PI / 4, 8) + Vec2{0, 73}, Vec2{0, 73} - polar(i * PI / 4, 8), dark[4], 2);
  return c.outline(INK);
}
Canvas paint_wheel(const int *) {
  Ramp steel = material_ramp(darken(STEEL, .3));
  Canvas c(30, 30, {15, 15});
  for (int i = 0; i < 10; i++) c.line(polar(i * TAU / 10, 8), polar(i * TAU / 10, 12), steel[4], 3);
  c.disc(0, 0, 10, steel[3]).disc(0, 0, 7.5, steel[1]);
  for (int i = 0; i < 4; i++) c.line({}, polar(i * TAU / 4, 8), BRASS, 2);
  return c.disc(0, 0, 3, BRASS).outline(INK);
}

void draw_arm(Pen &p, Vec2 at, bool front) {
  Color c = front ? BRASS : darken(BRASS, .4);
  p.line(COLLAR, at, INK, 8).line(COLLAR, at, c, 5).line(COLLAR + Vec2{-1, 0}, at + Vec2{-1, 0}, lighten(c, .3));
  p.blit("governor_ball", {!front}, paint_ball, at);
}
void draw_frame(Pen &p, int glows, bool open, double shake, double rolled) {
  p.blit("governor", {glows, open}, paint_frame, {shake, -6});
  for (double x : {-28., 28.}) p.blit("governor_wheel", {}, paint_wheel, {x, FOOT - 12}, rolled);
}
// The shared painters draw around the boss's centre, FOOT above the ground, so the pen is raised
// by that much first.
void lies(Pen &p) { // it stands where it spun down
  p.dir = p.faces = 1, p.at.y -= FOOT;
  draw_arm(p, {-46, FOOT - BALL}, false);
  draw_frame(p, 0, false, 0, 0);
  draw_arm(p, {46, FOOT - BALL}, true);
}

struct Governor : Boss {
  double _spin = 0, _speed = 2, _open = .6, _next = 2, _struck = 0, _hop = 0, _rolled = 0;
  HitPart *_balls[2] = {};

  bool begin() override {
    // touch is 0 because fight() deals the balls' harm itself, and only for one that is in front.
    for (HitPart *&b : _balls) b = &part(BALL), b->touch = 0;
    pos.y = arena.floor - FOOT; // half in the ground it would be thrown out beside its mark, before the door
    return true;
  }
  Vec2 ball(int k) const { // as it slows down they come to rest on the ground
    // At the narrowest opening, .4, a ball would hang 91 below the collar; the cap of 78 puts its
    // centre at 68 and its lower edge at 90, on the ground. At 1.5 it hangs only 7 below and
    // reaches 124 out.
    double hangs = min(.8 * ARM * std::cos(_open), FOOT - BALL - COLLAR.y);
    return COLLAR + Vec2{ARM * std::sin(_open) * std::cos(_spin + PI * k), hangs};
  }
  bool front(int k) const { return std::sin(_spin + PI * k) > 0; }
  void fight() override {
    announce();
    _struck -= dt;
    switch (_state) {
    case "wake"_s:
      stop();
      ease(_speed, 5, 4);
      then("trundle", 5);
      break;
    case "trundle"_s:
      ease(_speed, 6, 3);
      if (foe) face(), drive((hurt ? 95 : 70) * rage * direction, 300);
      if (on_wall) stop();
      // foe has to be tested first, since spark() aims at it.
      if (foe && due(_next, dt * rage, hurt ? 1.4 : 2)) spark();
      then("tell", 1.1, {"charge_up", -2, .7});
      break;
    case "tell"_s:
      brake(400);
      ease(_speed, 3, 8);
      if (!then("overspin", 3.2, {"dash", 0, .5})) break;
      _hop = .3;
      if (hurt) fire_ring(14, 240, RIVET, rnd.real(0, TAU));
      break;
    case "overspin"_s:
      ease(_speed, 14, 20);
      // This counts in the air too, so the .9 s between leaps run from the take-off. The end of
      // the state is looked at only after landed(), so it doesn't stall in mid-leap.
      _hop -= dt * rage;
      if (!landed()) break;
      brake(600);
      if (up())
        stall();
      else if (_hop <= 0 && foe) {
        face();
        _hop = .9, velocity = {260. * direction, -420};
        mark_landing(30);
        play({.snd = {{"jump", -4, .5}}}, pos);
      }
      break;
    case "stall"_s:
      stop();
      ease(_speed, 0, 6);
      then("trundle", hurt ? 4 : 5.5);
      break;
    default: lost();
    }
    spare(in("stall"));
    // A speed of 0 gives .4, 6 gives .87 and 14 gives 1.5. The arms follow at 1.5 radians a second
    // at most, so they lag behind a sudden change.
    _open = toward(_open, clamp(.4 + 1.1 * _speed / 14, .4, 1.5), 1.5 * dt);
    _spin += _speed * dt, _rolled += velocity.x * dt;
    for (int k : {0, 1}) _balls[k]->put(pos + ball(k), !in("stall")); // then they hang before what is open
    bool swings = !in("stall") && _speed > 2; // who struck it from near by sees them start again
    // _struck is shared by both balls: when one has hit, neither does so again for .8 s. The reach
    // is 38 from the ball's centre.
    for (int k : {0, 1})
      if (Vec2 at = pos + ball(k); foe && front(k) && _struck <= 0 && swings && distance(at, foe.pos) < BALL + 16) {
        _struck = .8;
        harm(true, at);
        foe.body->velocity += aim(pos, foe.pos) * 300 - Vec2{0, 200};
        play({.snd = {{"impact", -4, 1.2}}}, at);
      }
  }
  void spark() {
    Vec2 from = pos + ball(front(0) ? 0 : 1);
    // The short wait takes the place of the full period, so it tries again almost at once when he
    // steps away.
    if (distance(from, foe.pos) < BESIDE) return void(_next = .1); // there he is to mind the ball itself
    // Aimed 80 upwards of him, since SPARK has a fall of its own.
    fire(from, aim(from, foe.pos) * 300 - Vec2{0, 80}, SPARK);
    play({.snd = {{"blaster", -8, 1.4}}}, from);
  }
  void stall() {
    play({.dust = {14, 120, 0, DARK}, .kick = .3}, pos + Vec2{0, FOOT});
    hint_now("governor_stall_seen", "It's stalled!");
    _set_state("stall", 2.6, {"impact", 0, .6});
  }
  double _hit_mult(const Impact &hit) override { // only its lower part is open
    // The factor from Boss is kept and doubled. y grows downwards, so a hit less than 20 below the
    // centre gets the plain one.
    double k = Boss::_hit_mult(hit);
    if (!in("stall") || hit.at.y < pos.y + 20) return k;
    PFX::sparkle(*parent(), hit.at, GLOW, 8, 8);
    return 2 * k;
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    // Not mirrored, since _spin alone decides on which side a ball is, whichever way the boss
    // faces.
    still.dir = still.faces = 1;
    auto arm = [&](int k) {
      Vec2 at = ball(k);
      if (in("overspin"))
        for (int i = 1; i < 4; i++) { // a streak behind it
          // The discs trail by .16, .32 and .48 radians with radii of 19, 16 and 13, at the ball's
          // own height.
          double a = _spin + PI * k - .16 * i, reach = ARM * std::sin(_open);
          still.disc(COLLAR + Vec2{reach * std::cos(a), at.y - COLLAR.y}, BALL - 3 * i, fade(BRASS, .28 - .06 * i));
        }
      draw_arm(still, at, front(k));
    };
    // The arm behind goes first, then the frame, then the other arm; otherwise the balls would not
    // seem to pass round the shaft.
    int far = front(0) ? 1 : 0;
    arm(far);
    double shake = in("tell") ? int(40 * _t) % 2 : 0;
    // Dividing by 11 turns the way rolled into an angle, as for a wheel of that radius.
    draw_frame(still, int(4 * _tell_k()), in("stall"), shake, _rolled / 11);
    if (in("stall") && !_dying) {
      // The valve is painted at 73 and the frame is set 6 higher, hence 67 for the glow and the
      // puffs.
      still.halo({0, 67}, 34 + 4 * std::sin(9 * _t), fade(GLOW, .5));
      drift(5, 1.1, _t, [&](int i, double k) {
        still.disc({(i - 2) * 7 + 20 * k * (i % 2 ? 1 : -1), 67 - 44 * k}, 3 + 6 * k, fade("#f4f0e8", .45 * (1 - k)));
      });
      draw_daze(p, {0, -108});
    }
    arm(1 - far);
  }
};
const Rows<BossRow> here{boss<Governor>(SHEET)};
} // namespace
