// The Glasswing: a moth of clear glass. Nothing meets it until light falls on it; then it is there, dazzled. It is
// drawn to the beam all the same, and when it has been hurt it turns the mirrors away.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color GLASS = "#e8f4ff", EDGE = "#a8c8e8", LEAD = "#4a6a90", BODY = "#c8d8f0", SHINE = "#fff8e0",
                RAINBOW[] = {"#ff8a8a", "#ffd080", "#fff0a0", "#a8f0a0", "#8ad8ff", "#c8a0ff"};
constexpr double IN_LIGHT = 40, RESTS = 5, REARS = 190, BESIDE = 150;
constexpr double FAINTEST = .34; // its body in the dark: whom nobody sees at all hurts nobody
const ShotSpec SHARD{.lifetime = 2.6, .color = GLASS, .radius = 5, .look = "splinter"};

const Sheet SHEET{.key = "glasswing",
  .boss_name = "The Glasswing",
  .max_hp = 160,
  .size = {110, 50},
  .color = GLASS,
  .burst_color = SHINE,
  .death_line = "The Glasswing breaks into colours. For a moment every wall of the hall has a window in it.",
  .flies = true,
  .machine = "beam",
  .start = {"drift", 3},
  .tells = {{"rear", .7}}};

struct Beat { // of its wings, at one of eight steps; 1: it rears, 2: it dives
  double across, lift;
  Beat(int step, int held) {
    double s = std::sin(TAU * step / 8);
    across = held == 2 ? .55 : 1 - .12 * abs(s), lift = std::array{.1, .5, -.25}[size_t(held)] + .3 * s;
  }
};
Canvas paint_wing(const int *k) { // its step, how it is held; the left one
  Canvas c(112, 190, {104, 95});
  auto pane = [&](const std::vector<Vec2> &through, int seed) {
    std::vector<Vec2> edge = curve(through);
    Canvas mask(112, 190, {104, 95});
    mask.poly(edge, INK);
    for (int y = -94; y < 94; y++)
      for (int x = -103; x < 7; x++) {
        if (!mask.filled(x, y)) continue;
        double a = std::atan2(y + 4, -x + 6), r = std::hypot(x, y) / 100, cell = mod(a * 3.2 + seed, 1.),
               row = mod(r * 4.5 + .2 * std::floor(a * 3.2 + seed), 1.);
        if (cell < .08 || row < .07)
          c.set_px(x, y, LEAD);
        else { // each pane has a colour of its own, and light in its upper corner
          size_t hue = size_t(int(std::floor(a * 3.2 + seed) + std::floor(r * 4.5) + 24)) % 6;
          c.set_px(x, y, mix(mix(GLASS, RAINBOW[hue], .38), Color{}, row < .3 && cell < .5 ? .6 : .25 * (1 - r)));
        }
      }
    for (size_t i = 0; i < edge.size(); i++) c.line(edge[i], edge[(i + 1) % edge.size()], EDGE, 2);
  };
  pane({{-6, 4}, {-40, 10}, {-70, 22}, {-74, 40}, {-56, 54}, {-34, 44}, {-12, 22}}, 2);
  pane({{-5, -8}, {-34, -34}, {-72, -50}, {-96, -44}, {-92, -18}, {-80, 2}, {-44, 10}, {-8, 4}}, 5);
  c.outline(INK);
  Beat beat(k[0], k[1]);
  return beaten(c, beat.across, beat.lift);
}
Canvas paint_body(const int *) {
  Clay c(40, 84, {20, 42});
  c.grain = .1;
  c.part({{-5, -6}, {5, -6}, {7, 12}, {3, 34}, {0, 38}, {-3, 34}, {-7, 12}}, BODY, 6);
  for (int i = 0; i < 5; i++) c.line({-6. + i, 6. + 6 * i}, {6. - i, 6. + 6 * i}, LEAD);
  c.ball({0, -10}, {8, 10}, lighten(BODY, .1), 7).ball({0, -23}, {6, 6}, BODY, 5);
  for (int side : {-1, 1})
    c.disc(5 * side, -24, 3.4, INK).disc(5 * side, -24, 2.4, RAINBOW[4]).dot({5. * side - 1, -25}, Color{});
  return c.outline(INK);
}

struct Glasswing : Boss {
  Vec2 _home;
  double _lit = 0, _rested = 0, _ring = 3, _tip = 7, _phase = 0;
  Ref<Machine> _mirror;
  HitPart *_wings[2] = {};

  bool begin() override {
    _home = {pos.x, max(pos.y - 150, arena.roof + 120)};
    for (HitPart *&wing : _wings) wing = &part(32), wing->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    auto beams = machines_of("beam", pos);
    Vec2 light = beams.empty() ? NOWHERE : beams[0]->heart(pos);
    bool lit = distance(light, pos) < IN_LIGHT;
    _rested -= dt, _phase += dt;
    ease(_lit, lit || in("dazzled"), lit ? 6 : 1.5);
    if (lit && _rested <= 0 && !in("dazzled")) { // it breaks into whatever it was about
      _rested = RESTS;
      play({.sparkle = {20, 50, 0, SHINE}}, pos);
      _set_state("dazzled", 2.4, {"ice_crack", 0, 1.4});
    }
    switch (_state) {
    case "drift"_s: drift_on(light); break;
    case "rear"_s:
      steer({0, clamp(3 * (foe.pos.y - REARS - pos.y), -120, 260)}, 4); // where he sees it
      if (foe && then("dive", 1.4, {"dash", -2, 1.3})) // beside a wall its wings would meet that before him
        velocity = dive_at({arena.in(foe.pos.x, sheet->size.x / 2 + 6), foe.pos.y}) * 520;
      break;
    case "dive"_s:
      steer(unit(velocity) * 560, 2);
      if (up() || on_floor || on_wall) _set_state("drift", hurt ? 3 : 4);
      break;
    case "tip"_s:
      if (Machine *m = _mirror.get()) {
        Vec2 way = m->pos - Vec2{0, 30} - pos;
        steer(way * 3, 4);
        if (way.length() < 50) {
          m->use();
          return _set_state("drift", 2);
        }
      }
      then("drift", 2);
      break;
    case "dazzled"_s:
      steer({0, 30 * std::sin(8 * _phase)}, 6);
      if (!then("drift", 1.5)) break; // and dives before the light has it again
      velocity = unit({rnd.real(-1, 1), -1}) * 420;
      break;
    default: lost();
    }
    spare(in("dazzled", "tip")); // it has only the mirror in mind
    for (int i : {0, 1}) _wings[i]->put(pos + Vec2{i ? 60. : -60, -8}, _lit >= .5);
  }
  void drift_on(Vec2 light) {
    Vec2 to = _home + Vec2{380 * std::sin(.6 * _phase), 90 * std::sin(1.3 * _phase)};
    if (foe) to.x = mix(to.x, foe.pos.x, .35);
    if (light != NOWHERE && _rested <= 1.5) to = mix(to, light, .65);
    steer((to - pos) * 1.6, 2);
    if (near(BESIDE)) _ring = max(_ring, .2); // not into whom it has just dived past, nor who has struck it
    if (due(_ring, dt * rage, hurt ? 3.4 : 4.6)) {
      fire_ring(hurt ? 14 : 10, 170, SHARD, _phase);
      play({.snd = {{"plink", -2, .6}}}, pos);
    }
    _tip -= dt * rage;
    if (hurt && _tip <= 0) {
      _tip = 8;
      if (auto all = machines_of("mirrors", pos); !all.empty()) {
        _mirror = all[size_t(rnd.whole(0, int(all.size()) - 1))];
        return _set_state("tip", 1.2, {"plink", -6, 1.6});
      }
    }
    if (foe) then("rear", .7, {"charge_up", -10, 1.6});
  }
  void take_hit(const Impact &hit) override { // there is nothing to hit without light
    if (_lit >= .5) Boss::take_hit(hit);
  }
  bool _blocks(const Impact &hit) override { return _lit < .5 || Boss::_blocks(hit); } // the crew wait for it, too
  void _death_blast() override {
    for (int i = 0; i < 14; i++)
      explosion(pos + polar(TAU * i / 14, rnd.real(20, 70)), rnd.real(8, 20), RAINBOW[i % 6]);
  }

  void _draw_body(Pen &p) override {
    double seen = min(.09 + .08 * (.5 + .5 * std::sin(3 * _t)) + .85 * _lit, 1);
    if (in("dive")) seen = max(seen, FAINTEST); // beside a wall only its wings reach him
    int step = int(_t * (in("dazzled") ? 20 : 11)) % 8, held = in("rear") ? 1 : in("dive") ? 2 : 0;
    if (_lit <= .5) p.flash = false;
    p.halo({}, 90, fade(SHINE, .35 * _lit));
    for (int side : {-1, 1}) {
      Pen q = p;
      q.dir = side;
      q.blit("glasswing", {step, held}, paint_wing, {48, 0}, 0, {1, 1, 1, seen});
      Beat beat(step, held);
      for (int i = 0; i < 4 && _lit > .2; i++) { // colours run over it
        double x = (24 + 17 * i) * beat.across;
        q.line({x, -18 - 6. * i - beat.lift * x}, {x + 3, 4. - 3 * i - beat.lift * x},
          fade(RAINBOW[(i + int(6 * _t)) % 6], .6 * _lit), 3);
      }
    }
    p.feelers({2, -26}, {16, -46}, fade(EDGE, seen), 3);
    p.blit("glass_body", {}, paint_body, {}, 0, {1, 1, 1, clamp(seen + .15, FAINTEST, 1)});
    Vec2 spark{50 * std::sin(1.7 * _t), -10 + 10 * std::cos(2.3 * _t)}; // the one thing that always shows
    p.halo(spark, 9, fade("#ffffff", .5)).disc(spark, 2 + _lit, fade("#ffffff", .85));
    if (in("dazzled")) draw_daze(p, {0, -44});
  }
};
const Rows<BossRow> here{boss<Glasswing>(SHEET)};
} // namespace
