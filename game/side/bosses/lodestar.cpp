// The Lodestar: a floating magnet with four iron plates about it. They are its shield and its weapon: thrown at the
// explorer, they leave the stone bare until they have grown again.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color STONE = "#3a3e4c", IRON = "#6a6e80", FIELD = "#8affc8";
constexpr int PLATES = 4;
// In "draw" the stone hangs 100 px above the floor and the plates circle up to 59 below it, so the
// lowest is 41 above the floor. WHOLE is how far a plate must have grown before it stops shots.
constexpr double ORBIT = 74, WHOLE = .95, SWEEPS = 100, ABOVE = 170, REGROW = .33; // a second
const ShotSpec THROWN{.lifetime = 1.8, .color = IRON, .radius = 13, .look = "none"};

void lies(Pen &p);
const Sheet SHEET{.key = "lodestar",
  .boss_name = "The Lodestar",
  .max_hp = 140,
  .size = {70, 64},
  .color = STONE,
  .burst_color = FIELD,
  .death_line = "The Lodestar's field cuts out. The plates drop, then the stone, and every iron filing on Zevezud lies "
                "flat for a moment before standing up again, pointing somewhere new.",
  .flies = true,
  .death_sound = "machine_death",
  .start = {"wake", 2},
  .tells = {{"gather", .9}, {"aim", .6}, {"flip", .8}},
  .blast = {10, {20, 80}, {10, 26}, FIELD, IRON},
  .remains = lies};

// The field runs through it: it glows in cracks, and filings stand up at its poles.
Canvas paint_stone(const int *k) { // how bright the field is, 0 to 3; whether it is bare
  Ramp iron = material_ramp(darken(IRON, .2));
  Color vein = mix(Color("#2f7a60"), FIELD, k[0] / 3.);
  if (k[1]) vein = lighten(vein, .3);
  Canvas c(92, 88, {46, 44}), mask(92, 88, {46, 44});
  // Drawn before the stone, which then covers their roots. Without the noise they are 3 px long at
  // the sides and 10 at top and bottom.
  for (int i = 0; i < 34; i++) { // filings, longest at the poles
    double a = TAU * i / 34, pole = abs(std::sin(a));
    Vec2 way = polar(a), root = way * Vec2{34, 31};
    c.line(root, root + way * (3 + 7 * pole * pole + 2 * PIX::noise(i, k[0], 5)), iron[i % 2 ? 2 : 3]);
  }
  std::vector<Vec2> rim;
  for (int i = 0; i < 15; i++) rim.push_back(polar(TAU * i / 15 + .1, 1 + .1 * PIX::noise(i, 3, 77)) * Vec2{35, 32});
  mask.poly(rim, INK);
  dome(c, mask, material_ramp(STONE), 30, {.grain = .3, .seed = 7});
  for (auto [x, y, r] : {std::array{-20, 9, 5}, {14, -18, 4}, {21, 12, 4}, {-8, 23, 3}, {-15, -19, 3}}) // pits
    fill_ball(c, {x, y}, {r, r - 1}, {"#14161e", "#1e212c", "#2c303e", "#3e4456"}, .05, -.2);
  for (int i = 0; i < 5; i++) { // cracks, from the middle outward
    Vec2 at{};
    double way = 1.25 * i + .3;
    for (int s = 0; s < 6; s++) {
      Vec2 to = at + polar(way, 5.5);
      // The test looks 12 percent further out than the crack goes, so it ends before the rim and
      // the glow doesn't touch the edge.
      if (!mask.filled(int(to.x * 1.12), int(to.y * 1.12))) break;
      c.line(at + Vec2{0, 1}, to + Vec2{0, 1}, "#12141c", 2).line(at, to, s < 4 ? vein : darken(vein, .3));
      at = to, way += s % 2 ? -.4 : .5;
    }
  }
  c.disc(0, 0, 9.5, "#12141c")
    .disc(0, 0, 7.5, darken(vein, .45))
    .disc(0, 0, 5.5, vein)
    .disc(-1, -1, 3, lighten(vein, .6));
  return c.outline(INK);
}
// Bent round the stone, its hollow side to the right.
Canvas paint_plate(const int *) {
  Ramp iron = material_ramp(IRON);
  Canvas c(34, 38, {17, 19}), mask(34, 38, {17, 19});
  mask.poly({{-3, -16}, {6, -13}, {3, -6}, {2, 0}, {3, 6}, {6, 13}, {-3, 16}, {-9, 9}, {-11, 0}, {-9, -9}}, INK);
  plate(c, mask, iron, {.grain = .3, .seed = 3});
  c.line({-5, -12}, {-7, 0}, iron[1]).line({-7, 0}, {-5, 12}, iron[1]);
  for (int y : {-11, -4, 4, 11}) c.rect(-1, y, 2, 2, iron[1]).set_px(-1, y, iron[5]);
  return c.outline(INK);
}

void lies(Pen &p) { // its plates, and then the stone
  p.dir = p.faces = 1;
  // Turned by about a quarter, so that they lie flat, each a little differently by its place.
  for (double x : {-84., -50., 58., 96.}) p.blit("lodestar_plate", {}, paint_plate, {x, -6}, PI / 2 + .002 * x);
  p.blit("lodestar", {0, false}, paint_stone, {0, -28}, .4);
}

// fight() turns the plates, moves the stone by its state, and at the end puts the plates' hit
// parts where the plates are. Every attack begins in "drift" and returns there. _there links it
// all: it decides whether a plate stops shots, whether "aim" can be picked, and whether the stone
// takes double damage.
struct Lodestar : Boss {
  // The plates' angle and turning speed, the field's strength from 0 to 1, the scale of the orbit,
  // and the timer between two throws.
  double _spin = 0, _spin_speed = 1.2, _field = 0, _reach = 1, _gap = 0;
  // How far each plate has grown: 0 when just thrown, 1 when whole.
  double _there[PLATES] = {1, 1, 1, 1};
  // Plates still to go in this volley. As long as it isn't 0, none grows back.
  int _to_throw = 0;
  HitPart *_plates[PLATES] = {};

  // A flattened circle, relative to pos. With no spin and a reach of 1, plate 0 is at 74, 0 and
  // plate 1 at 0, 59.2.
  Vec2 orbit(int i) const { return polar(_spin + i * TAU / PLATES) * Vec2{1, .8} * (ORBIT * _reach); }
  bool all(bool (*is)(double)) const { return std::all_of(_there, _there + PLATES, is); }
  // All four must be less than half grown. Between .5 and WHOLE a plate neither stops a shot nor
  // leaves the stone bare.
  bool bare() const {
    return all([](double k) { return k < .5; });
  }

  bool begin() override {
    // By reference, so that each slot keeps its part for fight() to move later.
    for (HitPart *&p : _plates)
      p = &part(20, [this](const Impact &hit) {
        Shot *s = hit.shot.get();
        // A charged or piercing hit goes through the plate. Any other is stopped here, and its
        // shot is freed so that it can't fly on into the stone. A hit need not come from a shot,
        // so s may be null.
        if (hit.charged || (s && s->pierce)) return true;
        play({.snd = {{"plink", -2, .8}}, .sparks = {4, 140, 50, {}, {}, -unit(hit.velocity)}}, hit.at);
        if (s) s->free();
        return false;
      });
    return true;
  }

  void fight() override {
    announce();
    double high = arena.roof + 130, quick = in("gather", "draw") ? 4 : in("aim", "throw") ? .5 : 1.2;
    _spin += dt * _spin_speed;
    // The plates race while it pulls and nearly stand still while it aims. It speeds up faster
    // than it settles down.
    ease(_spin_speed, quick, quick > 1.2 ? 4 : 1);
    ease(_field, in("gather", "draw"), 2);
    ease(_reach, in("flip") ? .66 : in("aim") ? 1.2 : 1, 1.2);
    if (!_to_throw)
      for (double &k : _there) ease(k, 1, REGROW);

    switch (_state) {
    case "wake"_s:
      glide({pos.x, high + 40}, 50);
      then("drift", 2);
      break;
    case "drift"_s: {
      Vec2 over = foe ? foe.pos - Vec2{0, ABOVE} : Vec2{arena.middle(), high};
      // It keeps 170 px above him, but at least 90 below the roof and 200 above the floor. Out of
      // sight it comes more than twice as fast, and it attacks only once it is in sight.
      glide({arena.in(over.x, 120), clamp(over.y, high - 40, arena.floor - 200)}, (in_sight() ? 90 : 220) * rage);
      if (up() && in_sight()) next_attack();
      break;
    }
    case "gather"_s:
      // sinks() only ever lowers it: 250 px above him it goes down at 240, and at 170 or less it
      // stays level.
      steer(sinks(), 4);
      then("draw", hurt ? 2.6 : 2, {"charge_up", -4, .4});
      break;
    case "draw"_s:
      glide({pos.x, arena.floor - SWEEPS}, 220); // so low that its plates meet whom it draws near
      draw_near();
      then("drift", 1.6);
      break;
    case "aim"_s:
      steer(sinks(), 3);
      // A volley is always all four plates, which holds because "aim" is picked only when all are
      // nearly whole.
      if (then("throw", .6)) _to_throw = PLATES, _gap = 0;
      break;
    case "throw"_s:
      steer(sinks(), 3);
      if (_to_throw && due(_gap, dt, .45)) fling();
      // The count ends the volley, not the clock: it can't drift off with plates still to throw.
      if (!_to_throw) then("drift", 2.2);
      break;
    case "flip"_s:
      steer(sinks(), 5);
      if (then("drift", 1.8)) repel();
      break;
    default: lost();
    }

    // Last, because pos, the spin and the reach have all changed by now. A plate thrown in this
    // step stops shielding in this step.
    for (int i = 0; i < PLATES; i++) _plates[i]->put(pos + orbit(i), _there[i] >= WHOLE);
  }

  // Whoever was in the air as it rose over him still sees it.
  Vec2 sinks() const { return {0, clamp(3 * (foe.pos.y - ABOVE - pos.y), 0, 260)}; }
  void next_attack() {
    bool armed = all([](double k) { return k >= .9; });
    // "aim" has no weight until all four plates are at .9, so it can't throw what hasn't grown.
    // "flip" is the default case.
    switch (State(any({"gather", {"aim", armed ? 1. : 0}, "flip"}))) {
    case "gather"_s: return _set_state("gather", .9, {"charge_up", -6, .5});
    case "aim"_s: return _set_state("aim", .6, {"plink", -2, .4});
    default: _set_state("flip", .8, {"charge_up", -4, .9});
    }
  }
  void draw_near() {
    // No pull within 30 px of the middle, then 8 for each further pixel up to the limit: at 40 px
    // it is 80, at 60 it would be 240 and is held to 180, or 230 when hurt.
    if (!foe || abs(dx) <= 30) return;
    // Below it he comes to rest, and doesn't tremble.
    player()->magnet_pull -= sign(dx) * min(hurt ? 230 : 180, 8 * (abs(dx) - 30));
    if (chance(16)) PFX::sparks(*parent(), foe.pos - Vec2{0, 14}, FIELD, {-sign(dx), -.3}, 1, 220, 15);
  }
  // One after the other; once it is hurt, all that are left at once.
  void fling() {
    Vec2 target = foe ? foe.pos - Vec2{0, 12} : pos + Vec2{0, 200};
    // Plates go in order of their number, so the next one is the count already thrown. If it gets
    // hurt after two, first is 2 and the last two go together.
    int first = PLATES - _to_throw, n = hurt ? _to_throw : 1;
    for (int k = 0; k < n; k++) {
      // A single plate is aimed from where it is. In a volley all directions are measured from the
      // stone instead, and four of them are turned by -.42, -.14, .14 and .42.
      Vec2 from = pos + orbit(first + k), way = hurt ? aim(pos, target).turned((k - 1.5) * .28) : aim(from, target);
      // The shot has no look of its own; the plate's picture is drawn on it, spinning, so it seems
      // to be the same plate.
      fx(fire(from, way * 560, THROWN), {}, {},
        [](Pen &p, double t) { p.blit("lodestar_plate", {}, paint_plate, {}, 11 * t); });
      _there[first + k] = 0;
    }
    _to_throw -= n;
    play({.snd = {{"dash", -2, .45}}, .kick = .1}, pos);
  }
  void repel() {
    fire_ring(14, 300, {.lifetime = 2.6, .color = IRON, .radius = 6}, _spin);
    play({.snd = {{"impact", 0, .5}}, .boom = {90, fade(FIELD, .5)}, .kick = .3}, pos);
    // Within 420 px he is thrown away from it and upward. Directly below it he goes right.
    if (near(420)) foe.body->velocity = {dx < 0 ? -720 : 720, -360};
  }

  double _hit_mult(const Impact &hit) override {
    // The double damage needs no state, only missing plates, so it lasts from the fourth throw
    // until one is half grown.
    if (!bare()) return Boss::_hit_mult(hit);
    PFX::sparkle(*parent(), hit.at, FIELD, 8, 8);
    return 2 * Boss::_hit_mult(hit);
  }
  void _death_shudder(double k) override {
    // The spin runs down to nothing as k reaches 1.
    _spin_speed = 6 * (1 - k);
    _spin += dt * _spin_speed;
  }

  void _draw_body(Pen &p) override {
    Pen still = p;
    still.dir = still.faces = 1;
    for (int k = 0; k < 5; k++) { // the field's lines, which all meet in the stone
      // Each ring's middle is as far from the stone as its radius, so all of them pass through the
      // stone's middle. The outer ones are fainter.
      double r = 20 + 13 * k + 6 * _field * std::sin(5 * _t - k), a = (.1 + .4 * _field) * (1 - k / 5.);
      for (int side : {-1, 1}) still.ring({side * r, 0}, r, fade(FIELD, a));
    }
    auto plates = [&](bool front) {
      for (int i = 0; i < PLATES; i++) {
        double k = _there[i], a = _spin + i * TAU / PLATES;
        // With y growing downward, a positive sine is the lower half of the orbit, which counts as
        // the near side. Those plates are drawn after the stone and the others before it, in a
        // duller shade.
        if (k < .05 || (std::sin(a) > 0) != front) continue;
        // Half grown, a plate is halfway out on its orbit and 100 px lower, and it tumbles as it
        // rises. Once whole it is turned by PI from its own direction, which brings its hollow
        // side toward the stone.
        Vec2 at = k < WHOLE ? orbit(i) * k + Vec2{0, 200 * (1 - k)} : orbit(i); // they rise from below
        Color shade = front ? Color{} : Color{.72, .76, .86};
        still.blit(
          "lodestar_plate", {}, paint_plate, at, k < WHOLE ? 7 * k : PI + angle(orbit(i)), fade(shade, .4 + .6 * k));
      }
    };
    plates(false);
    still.blit("lodestar", {int(std::lround(3 * _field)), bare()}, paint_stone);
    plates(true);
  }
};
const Rows<BossRow> here{boss<Lodestar>(SHEET)};
} // namespace
