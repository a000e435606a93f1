// Number Nine: a harvester without a driver. It reaps, unloads grain on him, and charges from end to end of its field,
// after which the engine stalls. Late in the fight its reel tears loose.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/rides.hpp"

namespace {
constexpr Color PAINT = "#c84a3a", SHADE = "#8a2a22", STEEL = "#9aa0a8", TYRE = "#2a2a2a", GRAIN = "#e8c860",
                YELLOW = "#d8c040", FIRE = "#ff8a30", SMOKE{.15, .13, .12, .7};
// FEET is half the box height of 100, so y = FEET is the ground. MARGIN is how near the arena's
// edge at_end() looks for the end of the field.
constexpr double FEET = 50, LONG = 200, MARGIN = 110, WALL = 140;
const ShotSpec CORN{.lifetime = 2, .color = GRAIN, .radius = 5, .look = "seed", .fall = 900},
  CHAFF{.lifetime = 2, .color = FIRE, .radius = 6, .effect = "burn", .fall = 700};

void lies(Pen &p);
// The seconds under .tells repeat the state lengths that next_attack() sets, 1 for rev and 1.8 for
// unload. Change them together.
const Sheet SHEET{.key = "thresher",
  .boss_name = "Number Nine",
  .max_hp = 280,
  .size = {LONG, 100},
  .color = PAINT,
  .burst_color = GRAIN,
  .death_line =
    "Number Nine coughs twice and stops. The dust settles. No engine runs anywhere on Tilth now, and the wind "
    "goes through the wheat that is left.",
  .death_sound = "machine_death",
  .room = {42, 13},
  .start = {"drive", 1.5},
  .head = {60, 64},
  .tells = {{"rev", 1}, {"unload", 1.8}},
  .opens = {{"stalled", 1.6}},
  .open_spark = GRAIN,
  .blast = {14, {30, 90}, {12, 26}, GRAIN, PAINT},
  .remains = lies};

// It looks to the left. Wheels stand on the ground at 50.
Canvas paint_wheel(const int *k) { // its radius; how far it has turned, 0 to 3
  int r = k[0];
  Clay c(2 * r + 12, 2 * r + 12, {r + 6, r + 6});
  // There are r lugs, and a frame turns by a quarter of the gap between two. With r = 18 the gap
  // is 20 degrees and a frame 5, so a fifth frame would look like the first.
  for (int i = 0; i < r; i++)
    c.line(polar(TAU * (i + k[1] * .25) / r, r - 4), polar(TAU * (i + k[1] * .25) / r + .1, r + 2), TYRE, 4);
  c.ball({0, 0}, {r * 1., r * 1.}, lighten(TYRE, .1), 5);
  c.disc(0, 0, .62 * r, INK).disc(0, 0, .56 * r, darken(YELLOW, .35));
  c.ball({0, 0}, {.5 * r, .5 * r}, YELLOW, 4);
  for (int i = 0; i < 5; i++)
    c.disc(int(.34 * r * std::cos(TAU * (i + k[1] * .25) / 5)), int(.34 * r * std::sin(TAU * (i + k[1] * .25) / 5)),
      .1 * r, SHADE);
  return c.disc(0, 0, .12 * r, STEEL).outline(INK);
}
// Pictures face left, while at() and the pen count x forwards: the cab painted round x = -58 is
// hit at 58 in fight(). If the picture will be flipped, the number has to be painted backwards for
// the 9 to read rightly.
Canvas paint_body(const int *k) { // whether the engine's door is open, and the picture will be mirrored
  Clay c(248, 168, {124, 108});
  c.grain = .3;
  c.slab({{58, -84}, {62, -104}, {70, -104}, {70, -84}}, "#4a4648", 3);
  c.slab({{56, -108}, {76, -110}, {74, -102}, {57, -102}}, "#3a3638", 2);                    // its stack
  c.slab({{-36, -82}, {88, -82}, {98, -66}, {98, -40}, {-30, -40}}, lighten(PAINT, .06), 6); // the hopper
  for (int i = 0; i < 9; i++) fill_ball(c, {-22. + 12 * i, -84}, {9, 5}, hue_ramp(GRAIN, 6), .05);
  c.slab({{-34, -84}, {92, -84}, {92, -78}, {-34, -78}}, SHADE, 2);
  c.slab({{-88, -40}, {104, -40}, {108, -8}, {100, 20}, {-80, 20}, {-92, -2}}, PAINT, 7);
  c.slab({{-84, 6}, {104, 6}, {100, 20}, {-80, 20}}, SHADE, 3);
  for (int i = 0; i < 6; i++) { // panels, dents and rust
    int x = -64 + 28 * i;
    c.line({x * 1., -37}, {x * 1., 4}, darken(PAINT, .35)).line({x + 1., -37}, {x + 1., 4}, lighten(PAINT, .2));
    for (int y : {-34, 1}) c.set_px(x + 4, y, Color(GRAIN)).set_px(x + 24, y, Color(GRAIN));
    for (int n = 0; n < 14; n++)
      if (int rx = x + int(24 * PIX::noise(n, i, 2)), ry = 4 - int(11 * PIX::noise(n, i, 3)); c.filled(rx, ry))
        c.rect(rx, ry, 2, 1, "#7a3a20");
  }
  c.disc(10, -16, 16, INK).disc(10, -16, 14.5, "#f0e8d0"); // its number
  c.stamp({".xxxx.", "xx..xx", "xx..xx", ".xxxxx", "....xx", "...xx.", "xxxx.."}, {{'x', SHADE}}, 7, -20, k[1])
    .rect(4, -8, 12, 1, SHADE);
  if (k[0]) {
    c.rect(74, -34, 24, 30, "#1a1414");
    c.slab({{100, -36}, {118, -50}, {120, -46}, {102, -8}}, STEEL, 2);
    for (int i = 0; i < 4; i++)
      c.rect(76, -30 + 7 * i, 20, 4, i % 2 ? Color(STEEL) : darken(STEEL, .4)).disc(82 + 4 * i, -12, 4, FIRE);
  } else
    for (int i = 0; i < 5; i++) c.rect(76, -32 + 6 * i, 22, 3, SHADE).rect(76, -32 + 6 * i, 22, 1, darken(SHADE, .4));
  c.slab({{-80, -92}, {-36, -92}, {-30, -40}, {-86, -40}}, SHADE, 4); // the cab, with nobody in it
  c.slab({{-77, -86}, {-42, -86}, {-38, -56}, {-82, -56}}, "#5a7a8a", 3);
  c.poly({{-74, -84}, {-62, -84}, {-72, -58}, {-80, -58}}, "#a8c8d4")
    .poly({{-56, -84}, {-52, -84}, {-60, -58}, {-66, -58}}, "#88a8b8");
  c.slab({{-58, -68}, {-46, -68}, {-44, -56}, {-60, -56}}, "#3a2a22", 2)
    .line({-66, -60}, {-62, -68}, INK, 2)
    .disc(-67, -68, 3, INK);
  c.slab({{-84, -97}, {-32, -97}, {-32, -91}, {-84, -91}}, lighten(PAINT, .1), 2);
  for (int y : {-46, -30})
    c.disc(-88, y, 6, INK).disc(-88, y, 4.4, "#fff0b0").disc(-89, y - 1, 2, Color{}); // lamps, like eyes
  for (int i = 0; i < 5; i++) c.rect(-92 + i, -18 + 5 * i, 16, 2, darken(SHADE, .4)); // and a grille
  return c.outline(INK);
}
Canvas paint_reel(const int *k) { // how far it has turned, 0 to 5, of a fifth; whether it is loose
  Clay c(104, 104, {52, 52});
  for (int i = 0; i < 5; i++) {
    // The bars are 72 degrees apart and a frame adds 12. Slats and tines are set off from the
    // bar's end along fixed axes, so they hang upright at any turn.
    Vec2 way = polar(TAU * (i + k[0] / 6.) / 5), end = way * 37;
    c.line({}, end, INK, 6).line({}, end, YELLOW, 3);
    c.slab({end + Vec2{-4, -10}, end + Vec2{4, -10}, end + Vec2{4, 8}, end + Vec2{-4, 8}},
      k[1] && i == 2 ? Color(STEEL) : Color(PAINT), 2);
    for (int t = 0; t < 3; t++) c.line(end + Vec2{-3. + 3 * t, 8}, end + Vec2{-5. + 3 * t, 15}, "#d8d8d8");
  }
  for (int i = 0; i < 5; i++)
    c.line(polar(TAU * (i + k[0] / 6.) / 5, 24), polar(TAU * (i + 1 + k[0] / 6.) / 5, 24), YELLOW, 2);
  return c.ball({0, 0}, {8, 8}, STEEL, 5).outline(INK);
}
Canvas paint_header(const int *) { // the knives, and the plate beside them
  Clay c(96, 44, {48, 22});
  for (int i = 0; i < 11; i++)
    c.poly({{-46. + 6 * i, 12}, {-40. + 6 * i, 12}, {-47. + 6 * i, 18}}, i % 2 ? Color("#f0f0f0") : Color("#b8bcc4"));
  c.slab({{-44, 6}, {30, -2}, {44, -14}, {46, 10}, {20, 14}, {-44, 13}}, STEEL, 4);
  return c.slab({{8, -6}, {40, -18}, {44, 4}, {10, 6}}, PAINT, 4).outline(INK);
}

// The pieces of _draw_body() measured from the ground, so FEET - 20 there is -20 here. The reel
// has sunk by 14, to -34 instead of 2 - 50 = -48.
void lies(Pen &p) { // it stands where it stopped
  auto wheel = [&](Vec2 at, int r) { p.blit("nine_wheel", {r, 0}, paint_wheel, at); };
  wheel({-72, -20}, 18), wheel({30, -26}, 24);
  p.blit("thresher", {0, 1}, paint_body, {0, -24 - FEET});
  p.limb({{74, -76}, {96, -80}, {112, -34}}, 9, 7, INK).limb({{74, -76}, {96, -80}, {112, -34}}, 6, 4, SHADE);
  p.blit("nine_reel", {0, 0}, paint_reel, {112, -34}).blit("nine_header", {}, paint_header, {104, -20});
  wheel({40, -30}, 30);
}

// drive is the hub: next_attack() leaves it for unload, which comes straight back, or for rev.
// That leads to charge, crash() to stalled, and stalled through turn to drive again. fight()
// changes the direction at the end of turn, nowhere else.
struct Thresher : Boss {
  // Both count down in next_attack(), which runs in drive alone, so time spent in other states
  // doesn't shorten them.
  double _charge = 6, _unload = 4; // until it may again
  // _reel is an angle in radians and _roll a distance along its facing. _auger goes from 0,
  // folded, to 1, swung out; _jolt is the strength of the shaking.
  double _reel = 0, _auger = 0, _jolt = 0, _roll = 0, _thrown = 0;
  bool _loose = false;
  HitPart *_cab = nullptr, *_hopper = nullptr;

  bool begin() override {
    if (!on_floor) return false;
    _cab = &part(28), _hopper = &part(0);
    _cab->touch = _hopper->touch = 0;
    _hopper->shapes = {Shape::box(134, 50)};
    return true;
  }
  void fight() override {
    announce();
    if (left < .25 && once("loose")) {
      _loose = true;
      toast_now("Something has come loose. It reaps further now.");
      play({.snd = {{"stone_break", 0, .5}}, .debris = {12, 260, 0, STEEL}, .kick = .5}, at(110, 0));
    }
    _reel += (in("stalled") ? .5 : in("charge") ? 14 : 6) * dt, _roll += velocity.x * direction * dt;
    ease(_jolt, in("rev"), in("rev") ? 9 : 2);
    if (!in("unload")) ease(_auger, 0, 1);
    switch (_state) {
    case "drive"_s:
      // dx * direction is negative when he is behind. With him 100 behind it drives on, as that is
      // less than 140, until at_end() is true; there any distance behind makes it turn.
      if (foe && dx * direction < (at_end() ? 0 : -140)) { // or who keeps close behind it there would stand safe
        _set_state("turn", 1.1);
        break;
      }
      drive((hurt ? 95 : 75) * rage * (shows() ? 1 : 1.8) * direction, 200);
      if (up()) reap(); // not as soon as it has turned round: there he may stand
      next_attack();
      break;
    case "turn"_s:
      brake(300);
      // Until the turn is over it faces the old way, so its back stays open to the extra damage in
      // _hit_mult().
      if (then("drive", .6)) direction = -direction;
      break;
    case "unload"_s:
      brake(300);
      ease(_auger, 1, 2);
      // Nothing is thrown before the auger is right out. Testing for exactly 1 relies on ease()
      // landing on its target and not merely nearing it.
      if (_auger == 1 && foe && due(_thrown, dt * rage, .12))
        lob(at(112, -92), foe.pos + Vec2{rnd.real(-80, 80), 0}, 1, CORN);
      then("drive", .8);
      break;
    case "rev"_s:
      stop();
      if (chance(14)) play({.smoke = {2, 60, 0, SMOKE}}, at(-66, -108));
      then("charge", 4, {"dash", 2, .4});
      break;
    case "charge"_s:
      velocity.x = 460 * rage * direction;
      if (chance(24)) play({.dust = {3, 110, 0, GRAIN}}, at(-90, FEET));
      reap();
      if (at_end() || up()) crash();
      break;
    case "stalled"_s:
      stop();
      if (chance(10)) play({.smoke = {1, 70, 0, {1, 1, 1, .4}}}, at(-80, -40));
      then("turn", .9);
      break;
    default: lost();
    }
    spare(in("stalled"));
    if (hurt && chance(1.2)) fire(at(-66, -106), {rnd.real(-120, 120), -300}, CHAFF);
    _cab->put(at(58, -70)), _hopper->put(at(-38, -64));
  }
  // arena.in() clamps x to MARGIN inside the arena, so the difference is 0 until it passes that
  // line. 30 px past it on the right, facing right, gives -30 and true; facing left it gives 30,
  // so it can drive away again.
  bool at_end() const { return blocked() || (arena.in(pos.x, MARGIN) - pos.x) * direction < 0; } // of its field
  // At least its nose is in the picture.
  bool shows() const { return in_sight(-100); }

  void next_attack() {
    _charge -= dt * rage, _unload -= dt * rage;
    if (!up() || !foe || !shows()) return;
    // A charge needs more than 200 px of run-up. With him nearer it stays ready and the unload
    // gets its chance; when both could go, the charge wins.
    if (_charge <= 0 && dx * direction > 200) {
      _charge = hurt ? 7 : 9;
      _set_state("rev", 1, {"charge_up", 0, .4});
    } else if (_unload <= 0) {
      _unload = hurt ? 4.5 : 6;
      _set_state("unload", 1.8, {"switch", -2, .6});
    }
  }
  void reap() { // what the reel catches, it throws
    // The reel catches 40 px either side of 130, so from 90 to 170 ahead; loose, 70 either side of
    // 170, so from 100 to 240.
    Vec2 reel = at(_loose ? 170 : 130, 10);
    if (!foe || player()->_invulnerable > 0) return; // or it would pin him to the wall
    if (abs(foe.pos.x - reel.x) > (_loose ? 70 : 40) || abs(foe.pos.y - reel.y) > 70) return;
    harm(true, reel);
    // If clamping moves the point 140 px past him, there is no room to throw him forwards. Facing
    // right with the edge at 1000, he goes back over the machine from 900, as 1040 becomes 1000,
    // but forwards from 800, as 940 stays.
    double ahead = foe.pos.x + WALL * direction;
    if (arena.in(ahead) != ahead) // at a wall it throws him over itself
      fling(*player(), {-480. * direction, -620});
    else
      foe.body->velocity = {420. * direction, -260};
  }
  void crash() {
    stop();
    play({.snd = {{"explosion", 0, .6}}, .dust = {18, 200, 0, GRAIN}, .kick = .6}, at(110, 20));
    for (int i = 0; i < 8; i++)
      fire(at(100, 0), {-direction * rnd.real(60, 260), rnd.real(-380, -160)}, CORN).lifetime = 1.6;
    _say_next();
    _set_state("stalled", hurt ? 1.4 : 1.8);
  }
  double _hit_mult(const Impact &hit) override { // its back is thin
    // More than 40 px behind the middle is its back. The bonus is left out while stalled, so that
    // it isn't stacked on what Boss gives there.
    bool behind = (hit.at.x - pos.x) * direction < -40;
    return Boss::_hit_mult(hit) * (behind && !in("stalled") ? 1.25 : 1);
  }
  double _tell_k() override { return in("unload") && !_dying && hp > 0 ? .6 * _auger : Boss::_tell_k(); }

  void _draw_body(Pen &p) override {
    Pen q = p;
    // q is shaken and p is not, so the daze drawn with p at the end stays steady.
    q.at += round(Vec2{2 * std::sin(61 * _t), std::sin(83 * _t)} * _jolt);
    double bob = abs(velocity.x) > 10 ? std::sin(.12 * _roll) : in("stalled") ? 0 : int(16 * _t) % 2 * .6;
    auto wheel = [&](Vec2 at, int r) { q.blit("nine_wheel", {r, int(mod(_roll / 6, 4.))}, paint_wheel, at); };
    wheel({-72, FEET - 20}, 18), wheel({30, FEET - 26}, 24);
    // It swings from lying backwards, up and over to the front. Fully out, the spout is near x =
    // -20 + 131 = 111 and y = -76 - 18 = -94, close to the point 112, -92 from which fight()
    // throws the grain.
    Vec2 pivot{-20, -76 + bob}, spout = pivot + polar(mix(-PI * 1.03, -.14, _auger), mix(70, 132, _auger));
    // For the first half of the swing the auger is drawn behind the body, for the second half in
    // front of it.
    if (_auger < .5) q.limb({pivot, spout}, 12, 12, INK).limb({pivot, spout}, 9, 9, YELLOW);
    q.blit("thresher", {in("stalled"), p.dir > 0}, paint_body, {0, -24 + bob});
    if (_auger >= .5) {
      q.limb({pivot, spout}, 13, 12, INK)
        .limb({pivot, spout}, 10, 9, YELLOW)
        .line(pivot - Vec2{0, 3}, spout - Vec2{0, 3}, lighten(YELLOW, .4), 2);
      q.limb({spout, spout + Vec2{8, 9}}, 13, 16, INK).limb({spout, spout + Vec2{8, 9}}, 9, 12, SHADE);
    }
    // Loose, the hub swings between 150 and 190, about the 170 that reap() measures from. Keep the
    // two in step.
    double swing = _loose ? 1 : 0, front = 112 + swing * (58 + 20 * std::sin(5 * _t));
    Vec2 hub{front, 2 - swing * 16 * std::sin(3 * _t)};
    q.limb({{74, -26}, {96, -30}, hub}, 9, 7, INK).limb({{74, -26}, {96, -30}, hub}, 6, 4, _loose ? STEEL : SHADE);
    q.blit("nine_reel", {int(mod(_reel * 6 / (TAU / 5), 6.)), _loose}, paint_reel, hub);
    q.blit("nine_header", {}, paint_header, {104, FEET - 20});
    wheel({40, FEET - 30}, 30);
    if (in("stalled") && !_dying) {
      q.halo({-84, -16}, 30, fade(FIRE, .5));
      draw_daze(p, {50, -104});
    }
  }
};
const Rows<BossRow> here{boss<Thresher>(SHEET)};
} // namespace
