// The Sporemother: a fungus as high as a house that never walks. Rings of spores from under her cap, puffs that burst
// where they land, and roots that run to the walls.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/roots.hpp"

namespace {
constexpr Color GREEN = "#6f8a4a", LIME = "#c8e070", SPORE = "#d8f080", STALK = "#d0c6a4", ROOT = "#b0a480";
constexpr double FOOT = 58, FLIGHT = 1.05;
// Declared ahead because PUFF holds a pointer to it, while its body needs DUST, which is defined
// after PUFF.
void burst(Shot &s, Body *met);
const ShotSpec DRIFTER{.lifetime = 4, .color = SPORE, .radius = 6},
  PUFF{.lifetime = 3, .color = LIME, .accent = GREEN, .radius = 9, .fall = 760, .on_end = burst},
  DUST{.lifetime = .8, .color = SPORE, .radius = 4, .from_player = false, .fall = 300};

void lies(Pen &p);
const Sheet SHEET{.key = "sporemother",
  .boss_name = "The Sporemother",
  .max_hp = 64,
  .size = {104, 116},
  .color = GREEN,
  .burst_color = LIME,
  .death_line = "Her cap splits and sags to the floor. Cut off from her, the growth on the other decks will dry out.",
  .gravity = 1500,
  .start = {"wake", 1.6},
  .head = {0, 20},
  .tells = {{"swell", .75}, {"grip", .6}, {"gills", .55}},
  .blast = {12, {}, {14, 26}, GREEN, SPORE, {140, 80}},
  .wilt = {.62, .52, .4},
  .remains = lies};

Canvas paint_stalk(const int *k) { // whether she grips the ground; whether her mouth glows
  Ramp stalk = hue_ramp(STALK, 6), moss = hue_ramp(GREEN, 5), lime = hue_ramp(LIME, 5);
  Canvas c(168, 124, {84, 64});
  auto solid = [&](auto shape, const Ramp &ramp, double round, int seed) {
    Canvas mask(168, 124, {84, 64}), part(168, 124);
    shape(mask);
    dome(part, mask, ramp, round, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -84, -64);
  };
  // Longest first, so the shorter roots lie over the longer ones. Odd ones go right, even ones
  // left; number 6 reaches 62, or 70 when she grips, within the canvas's 84.
  for (int i : {6, 5, 4, 3, 2, 1, 0}) { // root feet
    double s = i % 2 ? 1 : -1, reach = 20 + 7 * i + 8 * k[0], knee = k[0] ? 15 : 9;
    solid(
      [&](Canvas &m) {
        m.limb({{9 * s, 40}, {.55 * reach * s, 56 - knee}, {reach * s, 57}}, {15, 10, 4}, INK);
      },
      hue_ramp(darken(STALK, .18), 6), 4, i);
  }
  auto ring = [&](bool front) { // a striped skirt, like those of toadstools
    for (int y = front ? 0 : -11; y < (front ? 12 : 0); y++)
      for (int x = -34; x <= 34; x++) {
        double d = std::hypot(x / 33., y / 11.);
        if (d > 1 || d < .55) continue;
        // Eight sectors, red and pale by turns. atan2 over PI / 4 runs from -4 to 4, and the + 8
        // keeps it positive, so that % 2 gives 0 or 1. Three times y undoes the flattening of the
        // ring.
        bool red = int(std::floor(std::atan2(y * 3., x) / (PI / 4) + 8)) % 2;
        Color now = red ? Color("#d8582a") : Color("#f0ece0");
        c.set_px(x, 24 + y, darken(now, clamp((d - .7) * .9 + (front ? 0 : .35), 0, .6)));
      }
  };
  ring(false);
  solid(
    [](Canvas &m) {
      std::vector<Vec2> edge;
      for (int s : {-1, 1})
        for (int i = 0; i <= 10; i++) {
          // One closed outline: down the left side with t from 0 to 1, then up the right side with
          // t from 1 to 0. The fourth power widens little but the foot: at t = .5 it adds .6, at 1
          // it adds 10.
          double t = (s < 0 ? i : 10 - i) / 10.;
          edge.push_back({s * (17 + 6 * std::sin(.9 * PI * t) + 10 * t * t * t * t) - 3 * (1 - t), -50 + 106 * t});
        }
      m.poly(edge, INK);
    },
    stalk, 14, 9);
  for (int x = -26; x < 26; x += 5)
    for (int y = -44; y < 54; y++)
      if (int at = x + int(2 * std::sin(.2 * y + x)); c.filled(at, y) && y % 9) c.set_px(at, y, stalk[2]);
  for (int i = 0; i < 20; i++) { // moss
    int x = int(44 * PIX::noise(i, 1, 6)) - 22, y = int(60 * PIX::noise(i, 2, 6)) - 6,
        r = 2 + int(4 * PIX::noise(i, 3, 6));
    for (int dy = -r; dy <= r; dy++)
      for (int dx = -r - 1; dx <= r + 1; dx++)
        if (std::hypot(dx, 1.3 * dy) < r && c.filled(x + dx, y + dy)) c.set_px(x + dx, y + dy, moss[dy < 0 ? 3 : 2]);
  }
  for (auto [x, y] : {std::array{-24, -2}, {20, 10}}) { // brackets on her sides
    double s = x < 0 ? -1 : 1;
    solid(
      [&](Canvas &m) {
        m.poly(
          {{x - 2 * s, y - 5.}, {x + 10 * s, y - 6.}, {x + 17 * s, y - 1.}, {x + 9 * s, y + 4.}, {x - 2 * s, y + 5.}},
          INK);
      },
      material_ramp("#b0a070"), 4, x);
    c.line({x + 0., y + 4.}, {x + 14. * s, y + 1.}, lime[2]);
  }
  double open = k[1] ? 8 : 5; // a tall mouth of slits
  fill_ball(c, {-1, -14}, {open, 17}, {"#0c0a08", "#1c1610", "#2c2418"}, -.2);
  for (int i = -3; i <= 3; i++) {
    double w = open * std::sqrt(1 - i * i / 14.) - 1;
    c.line({-1 - w, -14 + 4.5 * i}, {w - 1, -14 + 4.5 * i}, k[1] ? Color("#f0ffb0") : Color(lime[1]), 1 + k[1]);
  }
  ring(true);
  return c.outline(INK);
}
Canvas paint_cap(const int *k) { // how far it swells, 0 to 2; whether it glows from below
  Ramp cap = material_ramp(GREEN), gill = hue_ramp("#4a3a3a", 5), lime = hue_ramp(LIME, 5);
  double w = 64 + 3 * k[0], h = 36 + 3 * k[0];
  Canvas c(160, 84, {80, 56}), mask(160, 84, {80, 56}), part(160, 84);
  fill_ball(c, {0, 6}, {w - 5, 11}, gill, k[1] ? .25 : 0);
  for (int i = -7; i <= 7; i++)
    c.line({i * (w - 12) / 7, 2}, {i * (w - 12) / 12, 15}, k[1] ? Color(lime[4]) : Color(gill[1]), 1 + k[1]);
  std::vector<Vec2> edge;
  for (int i = 0; i <= 24; i++) {
    double x = -1 + i / 12.;
    // max() guards pow(), which gives no number for a base below 0 with a broken power. At .42
    // instead of .5 the cap is fuller than half an ellipse.
    edge.push_back({x * w, 4 - h * std::pow(max(1 - x * x, 0), .42)});
  }
  for (int i = 12; i >= 0; i--) edge.push_back({(-1 + i / 6.) * w, 5 + 4 * PIX::noise(i, 1, 4) - (i % 12 ? 0 : 3)});
  mask.poly(edge, INK);
  dome(part, mask, cap, 20, {.grain = .35, .seed = 5});
  for (int i = 0; i < 17; i++) { // spots
    double x = (PIX::noise(i, 2, 8) - .5) * 1.7 * w, r = 2.5 + 4 * PIX::noise(i, 3, 8),
           top = 4 - h * std::pow(max(1 - x * x / (w * w), 0), .42),
           y = top + 6 + PIX::noise(i, 4, 8) * max(-top - 6, 0);
    Vec2 at{x + 80, y + 56};
    // A spot is left out unless there is skin at its upper and its lower edge, so none hangs over
    // the rim.
    if (!part.filled(int(at.x), int(at.y + r)) || !part.filled(int(at.x), int(at.y - r))) continue;
    part.oval(at, {r + 1, .75 * r + 1}, cap[1])
      .oval(at, {r, .75 * r}, k[1] ? lime[4] : lime[2])
      .rect(int(at.x - r / 2), int(at.y - r / 2), 2, 1, "#fbffe0");
  }
  c.put(part.outline(INK), -80, -56);
  return c.outline(INK);
}

void lies(Pen &p) { // her cap
  p.wash = SHEET.wilt;
  p.blit("spore_cap", {0, 0}, paint_cap, {-10, -14}, -.16);
}

struct Sporemother : Boss {
  int _rings = 0;

  bool begin() override { // her cap is wider than her body, and rises above it
    HitPart &cap = part(0);
    // The cap's box spans 84 to 44 above her middle and 62 to each side, while her body's ends at
    // 58 above and 52 to the side. It is put there once, which is enough because fight() keeps her
    // in place.
    cap.shapes = {Shape::box(124, 40)}, cap.touch = 0;
    cap.put(pos - Vec2{0, 64});
    return true;
  }
  void fight() override {
    announce();
    stop();
    // Nothing below runs while a state lasts: the blow falls at the end of its tell, and the same
    // frame sets the state that follows.
    if (!up()) return;
    switch (_state) {
    case "wake"_s:
    case "rest"_s: next_attack(); break;
    case "swell"_s: lob_puffs(), _set_state("rest", .9); break;
    case "grip"_s: send_roots(), _set_state("rest", 1.4); break;
    case "gills"_s:
      ring();
      // Hurt, _rings starts at 2: a ring, .55 s more with the gills lit, a second ring, then the
      // rest.
      if (--_rings > 0)
        _set_state("gills", .55);
      else
        _set_state("rest", 1);
      break;
    default: lost();
    }
  }
  void next_attack() {
    switch (State(any({{"swell", 2}, {"grip", 2}, {"gills", 2}}))) {
    case "swell"_s: return _set_state("swell", .75, {"hiss", -8, .6});
    case "grip"_s: return _set_state("grip", .6, {"stone_break", -10, .6});
    default: _rings = hurt ? 2 : 1, _set_state("gills", .7, {"charge_up", -8, .45});
    }
  }
  void ring() { // with a gap below
    Vec2 from = pos - Vec2{0, 14};
    double turned = rnd.real(0, TAU);
    // The 14 directions lie 25.7 degrees apart, and those within about 41 degrees of straight down
    // are left out, so 10 or 11 spores fly. The random turn changes where they go, but the gap
    // stays below.
    for (int i = 0; i < 14; i++)
      if (Vec2 way = polar(turned + TAU * i / 14); way.y < .75) fire(from + way * 30, way * 118, DRIFTER);
    play({.snd = {{"impact", -6, 1.4}}}, from);
  }
  void lob_puffs() {
    // Three puffs are aimed at -110, 0 and 110 from him, four at -150, -50, 50 and 150, so that
    // with four he stands between two. Each is off by up to 20 more.
    for (int n = hurt ? 4 : 3, i = 0; i < n; i++)
      lob(pos - Vec2{0, 62}, foe.pos + Vec2{(i - (n - 1) / 2.) * (hurt ? 100 : 110) + rnd.real(-20, 20), 10}, FLIGHT,
        PUFF);
    play({.snd = {{"enemy_hit", 0, .5}}, .smoke = {8, 50, 0, LIME}}, pos - Vec2{0, 62});
  }
  void send_roots() {
    // Unhurt she sends roots to one side, hurt to both. The first comes up 66 out, beyond her half
    // width of 52, after .55 s; each further one is 40 on and .12 s later, a run of 333 pixels a
    // second. Places within 20 of the arena's edge are left out.
    for (int side : {-1, 1})
      if (hurt || (dx > 0) == (side > 0))
        for (int i = 0; i < 16; i++)
          if (double x = pos.x + side * (66. + 40 * i); x > arena.left + 20 && x < arena.right - 20)
            marks.push_back({.at = {x, arena.floor}, .wait = .55 + .12 * i, .live = .4, .half = 16, .high = 44});
    play({.snd = {{"impact", -2, .4}}, .kick = .15}, pos);
  }
  bool _blocks(const Impact &hit) override { // her cap turns what comes down the shaft, where she reaches nobody
    return (foe && foe.pos.y < arena.roof) || Boss::_blocks(hit);
  }
  void falls(const Mark &m) override { play({.dust = {3, 60, 0, lighten(GREEN, .2)}}, m.at); }

  void _draw_body(Pen &p) override {
    draw_roots(p, marks, ROOT, 46, .08);
    Pen still = p;
    still.dir = still.faces = 1;
    bool swells = in("swell"), glows = in("gills");
    // The shaking stops for the last .1 s of a tell. lift is taken off the cap's y: before a ring
    // the cap rises by up to 7 and bares the gills, before the puffs it sinks by up to 5.
    double shake = in("swell", "grip") && _state_time > .1 ? int(30 * _t) % 3 - 1 : 0, breath = std::sin(2 * _t),
           lift = glows ? 7 * _tell_k()
      : in("swell")     ? -5 * _tell_k()
                        : 0;
    still.blit("spore_stalk", {in("grip"), swells || glows}, paint_stalk, {shake, -2});
    if (glows) still.halo({0, -34}, 40 + 30 * _tell_k(), fade(LIME, .35));
    still.blit("spore_cap", {swells ? 1 + (_tell_k() > .5) : 0, swells || glows}, paint_cap,
      {shake * 1.5, -52 - lift + breath}, .02 * std::sin(1.1 * _t));
    drift(7, .25, _t, [&](int i, double k) { // spores sift down
      still.rect({(i - 3) * 17 + 6 * std::sin(2 * _t + i), -30 + 84 * k, 2, 2}, fade(SPORE, .7 * (1 - k)));
    });
  }
};
void burst(Shot &s, Body *) {
  // Without a boss, or with one that is dying, the puff ends here with neither explosion nor dust.
  if (!bosses.first() || bosses.first()->dying()) return;
  Vec2 at = s.pos - Vec2{0, 6};
  explosion(at, 16, LIME);
  // With y downwards -90 is straight up, and the other two lie 54 degrees to either side. DUST has
  // no on_end, so its grains don't burst in turn.
  for (double a : {-144., -90., -36.}) fire(*s.parent(), at, polar(deg(a), 140), DUST);
}
const Rows<BossRow> here{boss<Sporemother>(SHEET)};
} // namespace
