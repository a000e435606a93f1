// The Bloomheart: rooted to its place, it breathes. Breathing in it draws the explorer near and lifts its cap, under
// which the heart lies bare; breathing out it fills the air with spores.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/roots.hpp"
#include "game/side/player/player.hpp"

namespace {
// Runs a boss that keeps to her spot: from idling she picks a breath, a throw of pods, a summoned
// creature or, once hurt, roots, and then idles again. In the fight _open and _swell rise only
// while she inhales; together they choose the painted picture, and _open also switches on the
// cap's hit part and decides whether a blow can find the heart. The roots are left to timed marks,
// which draw_roots() shows and falls() turns into shots.
constexpr Color RIND = "#c8a0b0", GILL = "#6a3a5a", HEART = "#c8a8ff", SPORE = "#a8ffe0", ROOT = "#f0e8f0",
                POD = "#e8a0c8";
constexpr Vec2 HEART_AT{0, -38};
constexpr double BREATH = 760; // reaches as far as the hall's walls
constexpr double FLOOR = 48, BROOD_EVERY = 8, LOB = 1.1, ROOT_SPEED = 520;
const ShotSpec MOTE{.lifetime = 2.6, .color = SPORE, .radius = 6},
  CLOUD{.lifetime = 2.6, .color = SPORE, .radius = 10, .fall = 30},
  SEED{.lifetime = 2.4, .color = POD, .radius = 9, .fall = 900},
  TIP{.lifetime = .45, .color = ROOT, .radius = 9, .look = "none"}; // of a root, which is drawn with it

// The breath lasts 2.2 s but its window is .6, so its sign shows only near the end: with .3 left
// on the clock _tell_k() is .5. The window of the pods equals their whole state.
const Sheet SHEET{.key = "bloomheart",
  .boss_name = "The Bloomheart",
  .max_hp = 130,
  .size = {120, 96},
  .color = RIND,
  .burst_color = SPORE,
  .death_line =
    "The Bloomheart lets out the last of her breath and sags. The light inside her turns from violet to white: "
    "the ward, lying in a hollow of grey flesh, its runes clean.",
  .death_sound = "thornmaw_death",
  .start = {"wake", 2},
  .head = {0, 60},
  .tells = {{"pods", .7}, {"inhale", .6}},
  .blast = {12, {20, 90}, {10, 26}, SPORE, RIND},
  .lies = {"idle", 12}};

enum Pose { CALM, PODS, ROOTS };

// A bowl with a cap on it, which lifts off the gills and the heart between them.
Canvas paint_body(const int *k) { // how open, how swollen, 0 to 3 each; a pose
  int open = k[0], swell = k[1], wide = 58 + 3 * swell, lift = 5 * open + swell, rim = -10;
  Ramp rind = material_ramp(RIND), gill = hue_ramp(GILL, 5), moss = hue_ramp(mix(RIND, GILL, .55), 6);
  Canvas c(184, 140, {92, 90});
  // Each piece is shaped on a mask of its own and outlined before it is laid on the picture, so it
  // keeps its ink edge over what is already there, and the order of calls decides what is in
  // front.
  auto solid = [&](auto shape, const Ramp &ramp, double radius, int seed) {
    Canvas mask(c.width, c.height, {c.ox, c.oy});
    shape(mask);
    Canvas part(c.width, c.height);
    dome(part, mask, ramp, radius, {.grain = .34, .seed = seed});
    c.put(part.outline(INK), -c.ox, -c.oy);
  };
  // Roots, digging in before they strike.
  Ramp root = material_ramp(k[2] == ROOTS ? mix(RIND, SPORE, .5) : darken(mix(RIND, GILL, .75), .2));
  for (int i : {0, 8, 1, 7, 2, 6, 3, 5, 4}) { // the middle ones in front
    double x = (i - 4) * wide * .2, sway = i % 2 ? 3 : 0;
    solid(
      [&](Canvas &m) {
        m.limb({{x, 26}, {1.3 * x, 37 + sway}, {1.75 * x, 43 + sway}, {2.1 * x, 52}}, {20, 17, 12, 6}, INK);
      },
      root, 7, i);
  }
  // Between bowl and cap.
  c.oval({0, rim - lift / 2.}, {wide - 5, 9 + lift * .8}, [&](double dx, double dy, int x, int y) {
    double rib = abs(std::sin((x + 400) * .42 + dx * dx * 2)), deep = 1 - dx * dx - dy * dy;
    return pick(gill, .72 * rib + .25 - .5 * deep, x, y);
  });
  if (open) {
    double r = 6 + 4 * open;
    Vec2 at{0, rim - lift / 2.};
    c.oval(at, {r + 13, r + 5}, darken(HEART, .62)).oval(at, {r + 7, r + 2}, darken(HEART, .4));
    fill_ball(c, at, {r + 2, r}, {darken(HEART, .3), HEART, lighten(HEART, .3), lighten(HEART, .7), "#ffffff"}, .18);
    for (int s : {-1, 1}) // what holds it
      for (int i = 0; i < 3; i++)
        c.line(at + Vec2{s * (r + 1), (i - 1) * 4}, at + Vec2{s * (wide - 12), (i - 1) * 6 * open / 3.}, HEART);
  }
  // The bowl, ribbed, with a thick lip.
  solid(
    [&](Canvas &m) {
      std::vector<Vec2> p;
      for (int i = 0; i <= 24; i++) {
        double a = PI * i / 24, bump = 1 + .03 * std::sin(9 * a);
        p.push_back(Vec2{std::cos(a) * wide * bump, rim + 4 + std::sin(a) * 40});
      }
      p.push_back({-wide + 12, rim + 9}), p.push_back({0, rim + 13}), p.push_back({wide - 12, rim + 9});
      m.poly(p, INK);
    },
    rind, 34, 31);
  for (int i = -4; i <= 4; i++)
    for (int y = rim + 16; y < 38; y++) {
      double down = (y - rim) / 52., x = i * wide * .21 * std::sqrt(max(0, 1.1 - down * down));
      if (int at = int(x); c.filled(at, y) && PIX::noise(i, y / 3, 5) > .25)
        c.set_px(at, y, rind[1]).set_px(at - 1, y, rind[4]);
    }
  for (int x = -wide + 3; x < wide - 3; x++) {
    // The lip sags by 7 in the middle and not at its ends. Without double this would divide whole
    // numbers and give 0 all along, and the line would be flat.
    int y = rim + 6 + int(7 * (1 - double(x * x) / (wide * wide)));
    if (x % 7) c.set_px(x, y, rind[5]).set_px(x, y + 1, rind[4]);
  }
  // The cap.
  double high = 38 + 3 * swell, base = rim - lift;
  solid(
    [&](Canvas &m) {
      std::vector<Vec2> p;
      for (int i = 0; i <= 30; i++) {
        double a = PI + PI * i / 30, lobe = 1 + .045 * abs(std::sin(3.5 * (a - PI)));
        p.push_back({std::cos(a) * (wide + 5) * lobe, base + std::sin(a) * high * lobe});
      }
      for (int i = 0; i <= 8; i++) { // a wavy hem
        double x = (wide + 3) * (1 - i / 4.);
        p.push_back({x, base + 6 + (i % 2 ? 4 : 0) + 3 * (1 - abs(x) / wide)});
      }
      m.poly(p, INK);
    },
    moss, 30, 57);
  for (int x = -wide; x <= wide; x++) // its hem catches the light
    for (int y = int(base) + 14; y > base - 8; y--)
      if (c.filled(x, y) && !c.filled(x, y + 1)) {
        c.set_px(x, y, rind[3]).set_px(x, y - 1, rind[4]);
        break;
      }
  for (int i = 0; i < 13; i++) { // pale scales
    double a = PI + PI * (i + .5) / 13, r = .45 + .42 * PIX::noise(i, 2, 9);
    Vec2 at = Vec2{0, base} + polar(a) * Vec2{wide, high} * r;
    fill_ball(c, at, {5.5 - 2 * r, 3.6 - r}, rind, .15);
  }
  for (auto [x, y] : {std::array{-34, -12}, {20, -26}, {-8, -30}, {40, -12}, {4, -12}}) { // spores, ripe
    int px = x, py = int(base) + y + 2;
    fill_ball(c, {px, py}, {4.5, 4.5}, {darken(SPORE, .7), darken(SPORE, .5), darken(SPORE, .25), SPORE}, .1);
    c.set_px(px - 1, py - 2, Color{});
  }
  if (k[2] == PODS)
    for (int i = -2; i <= 2; i++)
      fill_ball(c, {i * 17, base - high * (1 - .045 * i * i) - 3}, {9, 10}, material_ramp(POD), .12);
  // The roots reach down to 52; what lies below the floor line at 48 is wiped off.
  return c.rect(-92, int(FLOOR) + 1, 184, 20, Rgba{});
}

struct Bloomheart : Boss {
  // _open and _swell go from 0 to 1. _brood_cd counts down in seconds and starts at 0, so the
  // first brood need not wait.
  double _open = 0, _swell = 0, _brood_cd = 0;
  HitPart *_cap = nullptr; // lifted, it is above her box

  bool begin() override {
    _cap = &part(0), _cap->shapes = {Shape::box(104, 40)}, _cap->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    stop();
    face();
    _brood_cd -= dt;
    // The truth of in() serves as the goal, 1 or 0, so whatever ends the breath also lets the cap
    // sink again.
    ease(_open, in("inhale"), 2.5);
    ease(_swell, in("inhale"), 1.5);
    _cap->put(pos - Vec2{0, 62}, _open > .5);
    switch (_state) {
    case "wake"_s: then("idle", 1.5); break;
    case "idle"_s:
      if (up()) next_attack();
      break;
    case "inhale"_s:
      draw_near();
      if (then("idle", 1.4)) exhale();
      break;
    case "pods"_s:
      if (then("idle", 1.6)) throw_pods(hurt ? 5 : 3);
      break;
    case "roots"_s: then("idle", 1.2); break;
    default: lost();
    }
  }

  void next_attack() {
    bool hidden = foe && !in_sight(); // then she draws him near first
    bool alone = _brood_cd <= 0 && enemy.size() <= 4;
    // Boss::any() takes 1 off the weight of what it drew last: a breath may follow a breath, at 1
    // or 3, but brood and roots fall to 0 and cannot repeat at once.
    switch (State(any({{"inhale", hidden ? 4. : 2}, "pods", {"brood", alone ? 1. : 0}, {"roots", hurt ? 1. : 0}}))) {
    case "inhale"_s: return _set_state("inhale", 2.2, {"hiss", -2, .4});
    case "pods"_s: return _set_state("pods", .7, {"charge_up", -8, .6});
    case "brood"_s: return brood();
    default:
      for (int k = 0; k < 3; k++) {
        // With him at 500 the roots are set at 410, 500 and 590 and wait 1, 1.2 and 1.4 s, a sweep
        // from left to right. Without him foe.pos is her own place, so no test is needed.
        double x = arena.in(foe.pos.x + (k - 1) * 90, 28);
        marks.push_back({.at = {x, floor_y({x, pos.y - 200}, 800, pos.y + FLOOR)},
          .wait = 1 + .2 * k,
          .live = .6,
          .half = 28,
          .high = 80});
      }
      _set_state("roots", 1.6, {"charge_up", -6, .4});
    }
  }

  void draw_near() {
    // The pull ends 70 px from her, so he is not tugged to and fro across her middle. It must
    // stand before the chance() below, which may return early and is meant for the sparks alone.
    if (foe && abs(dx) > 70 && abs(dx) < BREATH) player()->magnet_pull -= sign(dx) * (hurt ? 110 : 80);
    if (!chance(20)) return;
    Vec2 way = polar(rnd.real(0, TAU));
    PFX::sparks(*parent(), pos - Vec2{0, 40} + way * Vec2{260, 130}, SPORE, -way, 1, 240, 10);
  }
  void exhale() {
    fire_ring(hurt ? 12 : 9, 150, MOTE, rnd.real(0, TAU));
    for (int side : {-1, 1})
      for (int k = 0; k < (hurt ? 3 : 2); k++) fire(pos + Vec2{side * 70, 20}, {side * (120 + 60 * k), -20}, CLOUD);
    play({.snd = {{"hiss", 0, .7}}, .smoke = {10, 60, 0, fade(SPORE, .6)}, .kick = .12}, pos - Vec2{0, 20});
  }
  void throw_pods(int n) {
    Vec2 target = foe ? foe.pos : pos + Vec2{200, 0};
    for (int k = 0; k < n; k++) lob(pos - Vec2{0, 60}, target + Vec2{(k - (n - 1) / 2.) * 80, 0}, LOB, SEED);
    play({.snd = {{"enemy_shot", -2, .5}}}, pos);
  }
  void brood() {
    // Set before summon(), which may give nothing: a failed brood has to wait as well. What she
    // calls dies with her, in Boss::clear_the_field().
    _brood_cd = BROOD_EVERY;
    if (Creature *young = summon(rnd.chance(.5) ? "cap_walker" : "puffhop", at(70, -40)))
      young->velocity = {direction * 200, -300};
    play({.snd = {{"splash", -4, .5}}, .dust = {8, 90, 0, SPORE}}, at(60, -30));
    _set_state("idle", 1.2);
  }
  void falls(const Mark &root) override {
    // At 520 px/s for .45 s the unseen shot climbs 234 px, about the 230 that draw_roots() is
    // given, so harm and picture reach equally high. Change them together.
    fire(root.at - Vec2{0, 6}, {0, -ROOT_SPEED}, TIP);
    play({.snd = {{"root_burst", -4}}, .debris = {8, 160, 0, "#d8c8d0"}}, root.at);
  }

  // Her rind is tough; the heart is not.
  double _hit_mult(const Impact &hit) override {
    double k = Boss::_hit_mult(hit);
    // If k is 1, a plain blow on the rind counts .5 and a charged one 1, while either counts 2 on
    // the bare heart.
    if (_open <= .6 || !meets(hit, pos + HEART_AT, 46)) return hit.charged ? k : k / 2;
    PFX::sparkle(*parent(), hit.at, HEART, 8, 10);
    return 2 * k;
  }
  // fight() no longer runs by now, so nothing eases these back: the cap stays up while k goes from
  // 0 to 1 and the swelling sinks to 0.
  void _death_shudder(double k) override { _open = 1, _swell = 1 - k; }

  void _draw_body(Pen &p) override {
    draw_roots(p, marks, ROOT, 230, TIP.lifetime);
    // Whole steps keep it to 4 * 4 * 3 pictures at most. _dying is asked as well because
    // draw_lying() sets it without _death_shudder(), when _open may still be 0.
    int pose = in("pods") ? PODS : in("roots") ? ROOTS : CALM, open = _dying ? 3 : int(std::lround(3 * _open));
    double breath = std::round(1.2 * std::sin(1.8 * _t)), press = pose == ROOTS ? 2 : 0;
    Pen still = p;
    // face() still turns her direction, so that the brood is thrown his way, but her picture is
    // not to be mirrored with it.
    still.dir = still.faces = 1;
    if (open) still.halo({0, -24}, 34 + 14 * _open, fade(HEART, .3 * _open));
    still.blit("bloomheart", {open, clamp(int(std::lround(3 * _swell + .4 * breath)), 0, 3), pose}, paint_body,
      {0, -20 + press});
  }
};
const Rows<BossRow> here{boss<Bloomheart>(SHEET)};
} // namespace
