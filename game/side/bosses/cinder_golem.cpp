// The Cinder Golem: a heap of crust round a molten core. It lobs boulders that burst, wakes vents that spread out from
// where he stands, and throws fans of fire; later its footprints burn.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/hazards/patch.hpp"

namespace {
constexpr Color MAGMA = "#e06a2a", CORE = "#ffd060", CRUST = "#503028", WHITE = "#fff4c0";
constexpr double SPOUT = 170, PRINT = 10. / 9, BURNS = 1.6; // of its footprints: how large, how long
void burst(Shot &s, Body *met);
// The boulder hurts as one shot, then on_end hands over to burst(), which throws the SHARDs. SHARD
// sets from_player itself because burst() fires it straight into the room, not through the boss's
// own fire().
const ShotSpec BOULDER{.lifetime = 3, .color = MAGMA, .accent = CORE, .radius = 11, .fall = 700, .on_end = burst},
  SHARD{.lifetime = 1.6, .color = CORE, .radius = 5, .effect = "burn", .from_player = false, .fall = 800},
  FLAME{.lifetime = 1.15, .color = mix(MAGMA, CORE, .4), .radius = 6, .effect = "burn"};

void lies(Pen &p);
// The names in .start and .tells are the states that fight() switches on and _draw_body() poses
// for, so a state has to be renamed in all three places.
const Sheet SHEET{.key = "cinder_golem",
  .boss_name = "Cinder Golem",
  .max_hp = 64,
  .size = {58, 80},
  .color = MAGMA,
  .burst_color = "#ffb040",
  .death_line = "The golem's core burns out, and it cools into an ordinary heap of rock.",
  .gravity = 1500,
  .start = {"wake", 1.5},
  .head = {9, 40},
  .tells = {{"lob_wind", .6}, {"slam_wind", .85}, {"flare_wind", .65}},
  .blast = {8, {}, {14, 26}, "#7a6a64", UNSET, {80, 80}},
  .wilt = {.55, .52, .52},
  .remains = lies};

// It looks to the left.
Canvas paint_torso(const int *k) { // whether it's mad; how hot its core is, 0 to 2
  Ramp crust = material_ramp(CRUST), lava = PIX::ramp_colors("lava");
  Canvas c(92, 76, {46, 38});
  // Each plate is shaded and outlined on a canvas of its own, so its ink edge stays visible where
  // plates overlap. The part has no origin of its own, hence the shift by -46, -38 to line it up
  // with the mask.
  auto solid = [&](const std::vector<Vec2> &points, int seed) {
    Canvas mask(92, 76, {46, 38}), part(92, 76);
    mask.poly(points, INK);
    dome(part, mask, crust, 9, {.grain = .6, .seed = seed});
    c.put(part.outline(INK), -46, -38);
  };
  solid({{-16, 16}, {14, 16}, {18, 26}, {6, 32}, {-10, 31}, {-19, 25}}, 2);
  solid({{-26, -20}, {-8, -29}, {12, -28}, {28, -17}, {27, 4}, {17, 20}, {-14, 21}, {-27, 6}}, 3);
  solid({{-36, -22}, {-26, -33}, {-13, -28}, {-13, -13}, {-28, -8}}, 4);
  solid({{14, -28}, {28, -34}, {38, -22}, {33, -8}, {16, -13}}, 5);
  // Starting at its own first point makes the first stroke a mere dot, so the loop needs no
  // special case. The wide dark line goes under the thin bright one.
  auto seam = [&](std::initializer_list<Vec2> way) { // glows through
    Vec2 last = *way.begin();
    for (Vec2 at : way) c.line(last, at, lava[2], 3), c.line(last, at, lava[size_t(k[0] ? 5 : 4)]), last = at;
  };
  seam({{-10, -4}, {-19, -8}, {-24, -17}}), seam({{8, -6}, {18, -13}, {23, -22}});
  seam({{-6, 8}, {-13, 15}, {-10, 24}}), seam({{8, 7}, {16, 12}, {17, 19}});
  if (k[0])
    seam({{0, -12}, {2, -20}, {-3, -27}}), seam({{-14, 2}, {-24, 3}}), seam({{13, 0}, {25, -2}}),
      seam({{2, 12}, {4, 22}, {0, 29}});
  double r = 10 + 2 * k[0];
  c.disc(0, 0, r + 2, crust[0]);
  // Eight cracks round the core, in turn 4 and 7 px beyond its rim.
  for (int i = 0; i < 8; i++)
    c.line(polar(i * TAU / 8 + .2, r - 2), polar(i * TAU / 8 + .2, r + 4 + i % 2 * 3), lava[size_t(3 + (k[1] > 0))], 2);
  fill_ball(c, {0, 0}, {r, r}, {lava[2], lava[3], lava[4], lava[5]}, .1 + .15 * k[1]);
  return c.disc(-1, -1, 3 + 1.6 * k[1], WHITE).outline(INK);
}
Canvas paint_head(const int *k) { // whether it stares; whether it's mad
  Canvas c(40, 34, {20, 17}), mask(40, 34, {20, 17});
  mask.poly({{-14, -4}, {-9, -12}, {5, -13}, {14, -6}, {14, 6}, {6, 12}, {-8, 12}, {-15, 6}}, INK);
  dome(c, mask, material_ramp(lighten(CRUST, .05)), 7, {.grain = .5, .seed = 8});
  c.line({-15, -4}, {8, -6}, lighten(CRUST, .3)).line({-15, -3}, {8, -5}, darken(CRUST, .6), 2);
  for (int x : {-12, -2}) c.rect(x - 1, -1, 7, 2 + k[0], MAGMA).rect(x, -1, 5, 1 + k[0], k[0] ? WHITE : CORE);
  c.line({-13, 7}, {2, 7}, k[1] ? MAGMA : darken(CRUST, .6), 1 + k[1]);
  for (int i = 0; i < 3 && k[1]; i++) c.rect(-11 + 5 * i, 6, 2, 3, darken(CRUST, .3));
  return c.outline(INK);
}
// The canvas leaves 3 px on each side for the uneven edge and a later outline. Shape and grain are
// seeded from the width, so a stone of a given size comes out the same each time.
Canvas stone(int w, int h, const Ramp &crust) {
  Canvas c(w + 6, h + 6, {w / 2 + 3, h / 2 + 3}), mask(w + 6, h + 6, {w / 2 + 3, h / 2 + 3});
  std::vector<Vec2> edge;
  for (int i = 0; i < 9; i++) edge.push_back(polar(i * TAU / 9, .85 + .3 * PIX::noise(i, w, 5)) * Vec2{w / 2., h / 2.});
  mask.poly(edge, INK);
  dome(c, mask, crust, h * .35, {.grain = .6, .seed = w});
  return c;
}
Canvas paint_chunk(const int *k) { // width, height; whether it's in the shade
  int w = k[0], h = k[1];
  Ramp lava = PIX::ramp_colors("lava");
  Canvas c = stone(w, h, material_ramp(k[2] ? darken(CRUST, .3) : lighten(CRUST, .04)));
  // Dividing x by 3 holds the height of the glowing crack for a few columns, so it runs in steps
  // rather than as noise. Columns where it would leave the stone are skipped.
  for (int x = -w / 2; x < w / 2; x++)
    if (int y = int(3 * PIX::noise(x / 3, 1, w)) + h / 10; c.filled(x, y))
      c.set_px(x, y, lava[size_t(4 - k[2])]).set_px(x, y + 1, lava[2]);
  return c.outline(INK);
}

Canvas paint_heap(const int *) {
  constexpr int STONES[][4] = {{-30, -16, 30, 24}, {24, -18, 34, 28}, {-4, -26, 46, 38}, {10, -44, 27, 20},
    {-44, -7, 26, 17}, {42, -7, 28, 16}, {-18, -8, 31, 20}, {14, -8, 33, 19}}; // where; width and height
  Ramp cold = material_ramp(darken(mix(CRUST, "#6a6260", .5), .2));
  Canvas c(126, 66, {63, 62});
  // Taking off half the size and the 3 px margin of stone() puts the stone's middle at x, y: the
  // first, 30 by 24 at -30, -16, starts at -48, -31. Later stones cover earlier ones.
  for (auto [x, y, w, h] : STONES) c.put(stone(w, h, cold).outline(INK), x - w / 2 - 3, y - h / 2 - 3);
  return c;
}

void lies(Pen &p) { // what it cools into
  p.blit("golem_heap", {}, paint_heap, {0, -29});
}

// He goes from "walk" to a "_wind" state that warns, then to the attack of the same name, and back
// to "walk". next_attack() picks the wind, and the attack itself is released as the wind ends.
struct CinderGolem : Boss {
  // _walk is the phase of his stride in radians, which drives both limbs and footfalls; _glow is
  // the heat of his core, 0 to 1.
  double _walk = 0, _glow = 0;
  // _more counts the throws left in this attack, the current one included; _tread is the last
  // half-stride counted, and its parity tells which foot came down.
  int _more = 0, _tread = 0;

  double _rage() const override { return Boss::_rage() * (hurt ? 1.15 : 1); }
  void fight() override {
    announce();
    // Braking comes before the states, so walking overrides it, while a state that sets no speed
    // lets him come to rest.
    brake(900);
    ease(_glow, in("flare") ? 1 : in("wake", "lob_wind", "slam_wind", "flare_wind") ? max(_tell_k(), .5) : 0, 2);
    switch (_state) {
    case "wake"_s:
      face();
      then("walk", 1.2);
      break;
    case "walk"_s:
      face();
      if (abs(dx) > 70) {
        double pace = in_sight(40) ? 1 : 2.2;
        velocity.x = direction * (hurt ? 95 : 70) * pace * rage;
        _walk += 5.5 * pace * rage * dt;
        // The step number rises once per half turn of _walk, about every .57 s at plain pace (PI /
        // 5.5). exchange() stores it before footfall() runs, which reads the new _tread to choose
        // the foot.
        if (int step = int(_walk / PI); step != std::exchange(_tread, step)) footfall();
      }
      // He normally waits until he is in sight, but a wall that stops him also lets him attack, or
      // he could push against it without end.
      if (up() && (in_sight(40) || on_wall)) next_attack();
      break;
    case "lob_wind"_s:
      // hurl() aims at foe.pos, so without a foe he keeps the boulder raised.
      if (up() && foe) hurl(), _set_state("lob", .45);
      break;
    case "slam_wind"_s:
      if (up()) slam(), _set_state("slam", 1.6);
      break;
    case "flare_wind"_s:
      if (up()) flare(), _set_state("flare", .5);
      break;
    case "lob"_s:
    case "flare"_s:
      if (!up()) break;
      face();
      // With _more at 2 the first pass leaves 1 and winds up again, for a shorter .4 s; the second
      // leaves 0 and he walks on.
      if (--_more > 0)
        _set_state(in("lob") ? "lob_wind" : "flare_wind", .4);
      else
        _set_state("walk", 1.3);
      break;
    // The outermost spout of a hurt golem waits 1.16 s and stands .6, which is longer than the 1.6
    // s of this state, so he also waits for the marks to go.
    case "slam"_s:
      if (marks.empty()) then("walk", 1);
      break;
    default: lost();
    }
  }
  void next_attack() {
    face();
    _more = hurt ? 2 : 1;
    // Flare has weight 0 from 300 px on, as its flames fly about 270 * 1.15 = 310 px before they
    // die.
    switch (State(any({{"lob"}, {"slam"}, {"flare", double(abs(dx) < 300)}}))) {
    case "lob"_s: return _set_state("lob_wind", .75, {"growl", -8, .5});
    case "slam"_s: return _set_state("slam_wind", .85, {"charge_up", -4, .4});
    default: _set_state("flare_wind", .65, {"charge_up", -4, .7});
    }
  }
  void footfall() {
    Vec2 foot{pos.x + (_tread % 2 ? 14 : -14), arena.floor};
    play({.snd = {{"impact", -14, .5}}, .dust = {5, 60, 0, "#6a4a40"}}, foot);
    // Once he is hurt, the foot at -14 leaves fire, so every second step burns.
    if (hurt && _tread % 2 == 0) lay(*parent(), "fire_puddle", foot, PRINT, BURNS);
  }
  void hurl() {
    Vec2 hand = at(-22, -52), to = foe.pos + Vec2{rnd.real(-20, 20), 0};
    // The flight takes a second per 320 px, held between .65 s (nearer than 208 px) and 1.3 s
    // (beyond 416 px), well within the boulder's lifetime of 3.
    lob(hand, to, clamp(abs(to.x - hand.x) / 320, .65, 1.3), BOULDER);
    play({.snd = {{"impact", -6, .7}}}, hand);
  }
  void slam() {
    play({.snd = {{"impact", 4, .4}}, .dust = {16, 150, 0, "#8a5a40"}, .kick = .35}, {pos.x, arena.floor});
    // Three spouts, or five when hurt, centred on where the foe is at this moment; they don't
    // follow him afterwards.
    int n = hurt ? 2 : 1;
    for (int i = -n; i <= n; i++) {
      double off = i * (hurt ? 95 : 110);
      // The wait grows with the distance from the middle, so the spouts run outward: .8 s at the
      // centre and about 1.01 at 110 px. It uses the offset before the walls limit the place.
      marks.push_back({.at = {arena.in(foe.pos.x + off, 24), arena.floor},
        .wait = .8 + abs(off) / 95 * .18,
        .live = .6,
        .half = 15,
        .high = SPOUT});
    }
  }
  void falls(const Mark &m) override { play({.snd = {{"impact", -4, .9}}, .kick = .05}, m.at); }
  void flare() {
    Vec2 from = at(26, -12);
    int n = hurt ? 7 : 5;
    // Angles run from -.33, slightly upward, to .45, downward, in even steps; the factor with
    // direction mirrors the fan to the side he faces.
    for (int i = 0; i < n; i++) fire(from, polar(-.33 + .78 * i / (n - 1), 270) * Vec2{direction, 1}, FLAME);
    play({.snd = {{"impact", 0, .8}, {"ignite", -4, .8}}}, from);
  }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _glow = 1 - k; }

  void _draw_body(Pen &p) override {
    // The vents are drawn first and in room coordinates, so they stay where they are and he stands
    // in front of them.
    draw_fire(p.room());
    double swing = std::sin(_walk), bob = in("walk") ? 2 * abs(std::cos(_walk)) : 0, crouch = 0;
    Vec2 front{32, 16 + 3 * swing}, back{-30, 14 - 3 * swing};
    if (in("lob_wind"))
      back = {-30, -58 + 3 * std::sin(30 * _t)};
    else if (in("lob"))
      back = {30, -30}, front = {26, 14};
    else if (in("slam_wind")) {
      // _state_time counts down from .85, so both arms rise during the first .35 s and stay up for
      // the last .5.
      double up = clamp((.85 - _state_time) / .35, 0, 1);
      front = mix(front, {12, -66}, up), back = mix(back, {-10, -64}, up);
    } else if (in("slam"))
      front = {36, 30}, back = {-30, 30}, crouch = 6;
    else if (in("flare_wind", "flare"))
      front = {38, -4}, back = {-40, -2}, crouch = 4;
    double y = -6 + crouch - bob, heat = clamp(.55 + .45 * _glow + .1 * hurt, 0, 1);
    // The middle joint is pushed off the straight line, back and down for an arm, forward and up
    // for a leg. Limbs on the far side are darkened.
    auto limb = [&](Vec2 from, Vec2 to, bool near, bool fist) { // molten, with crust on joints and ends
      Vec2 mid = mix(from, to, .5) + Vec2{fist ? -4. : 3, fist ? 2. : -2};
      Color outer = mix("#7a1c08", MAGMA, .5 * heat), inner = mix(MAGMA, CORE, .6 * heat);
      if (!near) outer = darken(outer, .3), inner = darken(inner, .25);
      p.limb({from, mid, to}, 15, 12, INK).limb({from, mid, to}, 12, 9, outer).limb({from, mid, to}, 5, 4, inner);
      p.blit("golem_chunk", {16, 14, !near}, paint_chunk, mid);
      p.blit("golem_chunk", {fist ? 28 : 27, fist ? 25 : 15, !near}, paint_chunk, to);
    };
    double step = in("walk") ? swing : 0;
    limb({-22, y - 16}, back, false, true);
    // The foot that swings forward is the one lifted: this one while step is negative, the near
    // one while it is positive.
    limb({-10, 14 + crouch}, {-12 - 8 * step, 33 - 5 * max(0, -step)}, false, false);
    // The glow is rounded to 0, 1 or 2, the three core sizes that paint_torso() knows, while the
    // halo follows it smoothly.
    p.blit("golem_torso", {hurt, int(2 * _glow + .5)}, paint_torso, {0, y});
    p.halo({0, y}, 26 + 18 * _glow + 3 * std::sin(4 * _t), fade(CORE, .2 + .3 * _glow));
    p.blit("golem_head", {in("lob_wind", "slam_wind", "flare_wind"), hurt}, paint_head, {11, y - 31});
    limb({10, 14 + crouch}, {14 + 8 * step, 33 - 5 * max(0, step)}, true, false);
    limb({24, y - 14}, front, true, true);
    if (in("lob_wind")) {
      double r = 4 + 8 * _tell_k();
      p.halo(back - Vec2{0, 18}, 2.4 * r, fade(MAGMA, .5))
        .disc(back - Vec2{0, 18}, r + 1, INK)
        .disc(back - Vec2{0, 18}, r, MAGMA)
        .disc(back - Vec2{1, 19}, .5 * r, CORE);
    }
  }
  void draw_fire(const Pen &room) {
    for (const Mark &m : marks) {
      double k = m.stands(), w = m.half;
      if (m.t < m.wait) { // it glows and spits before it spouts
        room.blob(m.at, {w * m.warns() + 4, 3}, mix("#7a1c08", CORE, m.warns()));
        drift(4, 2, _t, [&](int i, double f) {
          room.rect({m.at.x + (i - 1.5) * 6, m.at.y - 50 * f * m.warns(), 2, 3}, fade(CORE, 1 - f));
        });
      }
      if (k <= 0) continue;
      double tall = SPOUT * k;
      // Three nested flames, widest and darkest first. Each outline climbs the left side, passes
      // the tip and comes down the right; the two points on the floor don't flicker.
      for (auto [part, c] : {std::pair{1., fade("#c83a10", .7)}, {.7, fade(MAGMA, .85)}, {.35, CORE}}) {
        std::vector<Vec2> flame{m.at + Vec2{-w * part, 0}};
        for (int i = 1; i < 8; i++) {
          double up = i / 8., lick = 3 * std::sin(26 * _t + 2 * i + m.at.x);
          flame.push_back(m.at + Vec2{-w * part * (1 - .6 * up) + lick * part, -tall * up * (.6 + .4 * part)});
        }
        flame.push_back(m.at - Vec2{0, tall * (.7 + .3 * part)});
        for (int i = 7; i > 0; i--) {
          double up = i / 8., lick = 3 * std::sin(23 * _t + 2 * i);
          flame.push_back(m.at + Vec2{w * part * (1 - .6 * up) + lick * part, -tall * up * (.6 + .4 * part)});
        }
        flame.push_back(m.at + Vec2{w * part, 0});
        room.poly(flame, c);
      }
    }
  }
};
void burst(Shot &s, Body *) {
  // No shards once the boss is gone or dying, so a late boulder just vanishes.
  if (!bosses.first() || bosses.first()->dying()) return;
  Vec2 at = s.pos - Vec2{0, 6};
  explosion(at, 24, MAGMA);
  // Upward is negative: under a fall of 800 the middle shard climbs about 56 px, the outer two
  // about 39.
  for (int i : {-1, 0, 1}) fire(*s.parent(), at, {170. * i, i ? -250. : -300}, SHARD);
}
const Rows<BossRow> here{boss<CinderGolem>(SHEET)};
} // namespace
