// The Runaway Rig rams from wall to wall, and each crash shakes rocks loose. Between that it throws ore, and charges
// with fuses.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color PAINT = "#e0b050", BODY = "#a08a6a", ORE = "#b08a5a", ROCK = "#8a7458", GRIT = "#c8b088";
// HALF and FEET are half of the sheet's size, 112 by 58, and have to follow it. FLIGHT and FUSE
// together are the wait of a charge's mark, 2.4 s.
constexpr double HALF = 56, FEET = 29, FLIGHT = .9, FUSE = 1.5;
// Marks of kind 10, 11 and 12 are charges; less 10, the kind is the place in `_from`.
constexpr int CHARGE = 10; // and the number of its throw
const ShotSpec LUMP{.lifetime = 3, .color = ORE, .radius = 7, .look = "stone", .fall = 750},
  BLAST{.lifetime = .8, .color = PAINT, .radius = 5};

const Sheet SHEET{.key = "runaway_rig",
  .boss_name = "Rig 4",
  .max_hp = 60,
  .size = {112, 58},
  .color = PAINT,
  .burst_color = "#ffc860",
  .death_line = "The engine seizes and the drill grinds to a stop. The mine is quiet for the first time in years.",
  .gravity = 1500,
  .start = {"wake", 1.6},
  .head = {40, 30},
  .tells = {{"rev", .6}, {"ore", .45}, {"charges", .45}},
  .blast = {6, {}, {14, 26}, "#3a302a", PAINT, {120, 50}},
  .wilt = {.7, .62, .55},
  .lies = {"idle"}};

// It looks to the left.
Canvas paint_tracks(const int *k) { // how far they have run, 0 to 3
  Ramp metal = PIX::ramp_colors("metal");
  Canvas c(126, 32, {63, 16}), mask(126, 32, {63, 16});
  mask.poly({{-49, -12}, {49, -12}, {59, -1}, {49, 11}, {-49, 11}, {-59, -1}}, INK);
  plate(c, mask, {metal[1], metal[1], metal[2], metal[3]}, {.grain = .2, .seed = 1});
  for (int i = 0; i < 5; i++) {
    int x = -41 + 20 * i + i / 2;
    c.disc(x, 0, 8, metal[0]).disc(x, 0, 7, metal[2]).disc(x, 0, 4.5, metal[3]).disc(x, 0, 2, metal[1]);
    // Four bolts, turned by an eighth of PI each frame: after four frames they have made a quarter
    // turn and look as they did at first.
    for (int s = 0; s < 4; s++) c.dot(polar(k[0] * PI / 8 + s * PI / 2, 5.4) + Vec2{x * 1., 0}, metal[0]);
    c.rect(x - 3, -5, 2, 1, metal[5]);
  }
  // Only the rim, 3 px deep, gets the links. They run one way above and the other way below, as on
  // a real belt; the 200 keeps the remainder positive for negative x.
  for (int x = -60; x < 60; x++)
    for (int y = -13; y < 12; y++) {
      if (!c.filled(x, y) || (c.filled(x, y - 3) && c.filled(x, y + 3))) continue;
      bool top = !c.filled(x, y - 3);
      c.set_px(x, y, (x + 200 + (top ? k[0] : -k[0])) % 5 < 2 ? metal[0] : metal[3]);
    }
  return c.outline(INK);
}
Canvas paint_body(const int *k) { // whether it's torn
  Ramp paint = material_ramp(PAINT), steel = material_ramp(BODY);
  Canvas c(128, 84, {64, 46});
  // Each plate is shaded and outlined on a canvas of its own before it is put down, so dark seams
  // remain between them. The order of the calls is the order of depth: the exhaust at the back,
  // the window last.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(128, 84, {64, 46}), part(128, 84);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .35, .seed = seed});
    c.put(part.outline(INK), -64, -46);
  };
  solid({{34, -42}, {41, -42}, {42, -8}, {33, -8}}, steel, 1); // its exhaust
  c.rect(32, -43, 12, 3, steel[1]);
  solid({{-52, 4}, {52, 4}, {52, 27}, {-46, 27}}, steel, 2);
  solid({{-50, -11}, {14, -13}, {18, -20}, {52, -20}, {54, 8}, {-52, 8}}, paint, 3);
  solid({{-42, -13}, {-36, -31}, {-14, -31}, {-8, -12}}, paint, 4); // the cab
  solid({{-38, -15}, {-33, -27}, {-18, -27}, {-16, -15}}, {"#0c1018", "#16202c", "#22303e", "#3a5060"}, 5);
  c.line({-33, -25}, {-27, -20}, "#8aa0b0")
    .line({-27, -20}, {-30, -16}, "#8aa0b0")
    .line({-27, -20}, {-20, -19}, "#8aa0b0");
  for (int x = -50; x < -39; x++)
    for (int y = -9; y < 7; y++)
      if (c.filled(x, y)) c.set_px(x, y, (x + y + 100) % 8 < 4 ? Color("#1e1a16") : Color(paint[4]));
  // Stamped twice, a pixel apart, for thicker strokes.
  c.stamp({"X..X", "X..X", "XXXX", "...X", "...X"}, {{'X', "#2a2018"}}, -3, -7)
    .stamp({"X..X", "X..X", "XXXX", "...X", "...X"}, {{'X', "#2a2018"}}, -2, -7);
  for (int x : {-22, 14}) c.line({x * 1., -11}, {x * 1., 7}, paint[1]).line({x + 1., -11}, {x + 1., 7}, paint[5]);
  for (int x = -48; x < 52; x += 8) c.rect(x, 5, 2, 2, paint[1]).set_px(x, 5, paint[5]).rect(x, 21, 2, 2, steel[0]);
  for (int i = 0; i < 22; i++) // rust and scratches
    if (int x = int(100 * PIX::noise(i, 1, 3)) - 50, y = int(36 * PIX::noise(i, 2, 3)) - 12; c.filled(x, y))
      c.rect(x, y, 2 + i % 3, 1, i % 2 ? Color("#8a5a28") : Color(paint[1]));
  // The tear and the scorch marks go over the finished hull; `_draw_body` asks for this version
  // once it is hurt.
  if (k[0]) {
    c.poly({{-14, -9}, {10, -10}, {12, 4}, {-2, 7}, {-12, 5}}, "#1a1410")
      .poly({{-10, -6}, {6, -7}, {8, 2}, {-8, 3}}, "#2a2018");
    c.line({-12, -3}, {0, 3}, "#d84030").line({0, 3}, {9, -4}, "#d84030").line({-9, 3}, {7, -7}, "#40a0d8");
    for (int i = 0; i < 24; i++)
      if (int x = int(96 * PIX::noise(i, 3, 5)) - 48, y = int(30 * PIX::noise(i, 4, 5)) - 16; c.filled(x, y))
        c.rect(x, y, 3, 2, "#3a2c20");
  }
  return c.outline(INK);
}
Canvas paint_hopper(const int *k) { // how far it is tipped, 0 to 2
  double lift = 5 * k[0];
  Canvas c(64, 44, {32, 24}), mask(64, 44, {32, 24});
  // The heap leans with the hopper: the lump at the left rises by the whole lift, the last one by
  // a ninth of it. The box is drawn afterwards and hides their lower halves.
  for (int i = 0; i < 9; i++)
    fill_ball(c, {-17. + 4.5 * i, -8 - lift * (1 - i / 9.) - i % 3}, {5, 4.5}, material_ramp(ORE), i % 2 * .1, .2);
  mask.poly({{-21, -6 - lift}, {21, -6 + .3 * lift}, {17, 14}, {-16, 14}}, INK);
  plate(c, mask, material_ramp(darken(BODY, .1)), {.grain = .3, .seed = 6});
  for (int x : {-10, 0, 10})
    c.line({x * 1., -4}, {x * .8, 13}, darken(BODY, .45), 2).line({x + 2., -4}, {x * .8 + 2, 13}, lighten(BODY, .2));
  return c.outline(INK);
}
Canvas paint_drill(const int *k) { // how far it has turned, 0 to 3
  Ramp steel = material_ramp("#c8c0b0"), metal = PIX::ramp_colors("metal");
  Canvas c(60, 50, {30, 25});
  for (int x = -25; x < 12; x++) {
    // The cone is half a pixel high at the tip, x -25, and 17 px at x 11, where the collar begins.
    double half = 17. * (x + 26) / 37;
    for (int y = int(-half); y <= half; y++) {
      // The grooves repeat every 4 and each frame moves them by 1, so four frames close the turn.
      // The 100 keeps the sum above zero, as x and y are negative over much of the cone.
      int flute = int(std::floor(x / 2. + .9 * y) + 100 + k[0]) % 4;
      c.set_px(x, y, flute ? flute == 1 ? steel[y < 0 ? 5 : 4] : pick(steel, .65 - y / 30., x, y) : Color(steel[1]));
    }
  }
  fill_poly(c, {{11, -18}, {23, -15}, {23, 15}, {11, 18}}, metal);
  return c.line({17, -16}, {17, 16}, metal[1]).outline(INK);
}
Canvas paint_charge(const int *k) { // whether its lamp is lit
  Canvas c(18, 24, {9, 12});
  c.rect(-5, -4, 10, 14, "#b02818")
    .rect(-5, -4, 3, 14, "#e0553a")
    .rect(3, -4, 2, 14, "#701408")
    .rect(-5, 1, 10, 3, "#e8d070")
    .rect(-2, -7, 4, 3, "#5a4a3a");
  return c.rect(-2, -10, 4, 3, k[0] ? Color{} : Color("#802010")).outline(INK);
}

// "idle" leads to "ore", "charges" or "rev". "rev" leads to "ram", which ends in `crash`;
// "crashed" then either turns it round for another run or lets it rest.
struct RunawayRig : Boss {
  // In order: the time to the next throw and to the next puff of smoke, how far the tracks have
  // run, the turn of the drill, and how far the hopper is tipped, 0 to 1.
  double _next = 0, _smoke = 0, _tread = 0, _spin = 0, _tilt = 0;
  // Rams still to come after the present one, and throws left in this attack.
  int _rams = 0, _throws = 0;
  // Where each charge left the hopper. It has three places, so "charges" must never be given more
  // than three throws.
  Vec2 _from[3];
  HitPart *_load = nullptr; // the cab's roof and the ore are above its box

  bool begin() override {
    _load = &part(0), _load->shapes = {Shape::box(100, 18)}, _load->touch = 0;
    return true;
  }

  double _rage() const override { return Boss::_rage() * (hurt ? 1.1 : 1); }
  bool runs() const { return in("rev", "ram"); }
  // The room between its side and the wall on that side: at x 300 with the wall at 100 it is 300 -
  // 100 - 56 = 144.
  double space(int side) const { return (side < 0 ? pos.x - arena.left : arena.right - pos.x) - HALF; }

  void fight() override {
    announce();
    // The extra part doesn't follow by itself, so it is set above the box again in each frame.
    _load->put(pos - Vec2{0, 37});
    _next -= dt * rage;
    // Negative while it backs away, so the tracks run backwards, too.
    _spin += (runs() ? 26 : 8) * dt, _tread += velocity.x * direction * dt;
    ease(_tilt, in("ore"), 4);
    if (due(_smoke, dt, hurt ? .12 : .3))
      PFX::smoke(*parent(), at(-38, -52), hurt ? Color("#2a2420") : Color("#8a8078"), 2, 30);
    switch (_state) {
    case "wake"_s:
      stop();
      then("idle", .6);
      break;
    case "idle"_s: { // never with its back to a wall
      if (comes(320)) break;
      face();
      int wall = space(-1) < space(1) ? -1 : 1;
      // Nearer than 120 px to a wall it drives off and holds its time at .2 or more, so no attack
      // begins before it is clear.
      if (space(wall) < 120)
        velocity.x = -110 * wall, _state_time = max(_state_time, .2);
      else if (abs(dx) > 150 && space(direction) > 150) // or it would back off again, for ever
        velocity.x = 60 * direction;
      else
        brake(600);
      if (up()) next_attack();
      break;
    }
    case "rev"_s:
      // It creeps back until half a second is left, then stands. That is half a second of warning
      // at the first run, but only .1 s of creeping after a crash, where "rev" lasts .6.
      velocity.x = _state_time > .5 ? -50 * direction : 0;
      if (chance(24)) PFX::sparks(*parent(), at(70, rnd.real(-6, 10)), PAINT, {-direction * 1., -.5}, 2, 160, 50);
      if (then("ram", 2, {"impact", -4, .5})) stop();
      break;
    case "ram"_s:
      // `Boss::_rage` and not its own, because 450 against 370 already makes it faster when hurt.
      // No time ends this state, only a wall.
      velocity.x = direction * (hurt ? 450 : 370) * Boss::_rage();
      if (chance(30)) PFX::smoke(*parent(), at(-50, FEET - 4), "#9a8460", 1, 40);
      if (blocked()) crash();
      break;
    case "crashed"_s:
      brake(900);
      if (!up()) break;
      // When hurt, `_rams` starts at 1: the first crash finds 1 and sends it back across, the
      // second finds 0 and it rests. It may then stand at -1, but `next_attack` sets it before the
      // next run.
      if (_rams-- > 0)
        direction = -direction, _set_state("rev", .6, {"charge_up", -4, .5});
      else
        _set_state("idle", .9);
      break;
    case "ore"_s:
    case "charges"_s:
      stop();
      // The last throw also sets `_next`, so it is over before the state may end.
      if (_next > 0) break;
      if (!_throws) {
        then("idle", in("ore") ? .8 : 1);
        break;
      }
      // The count goes down first, so `toss` finds 2, 1, 0 and can use it as an index. Without a
      // foe nothing is thrown and the throws are kept.
      if (foe) _throws--, in("ore") ? hurl() : toss();
      break;
    default: lost();
    }
  }
  void next_attack() {
    face();
    bool runs = space(direction) > 260;
    // `once` is asked only if there is room, or its one chance would be lost beside a wall.
    // Without room the weight is 0 and there is no ram.
    double ram = runs && once("ram") ? 50 : runs; // it lasts for a few seconds only: he shall have seen it run
    switch (State(any({{"ore"}, {"charges"}, {"ram", ram}}))) {
    case "ore"_s: _throws = hurt ? 4 : 3, _next = .45; return _set_state("ore", .45, {"switch", -4, .5});
    case "charges"_s: _throws = hurt ? 3 : 2, _next = .45; return _set_state("charges", .45, {"switch", -4, .9});
    default: _rams = hurt, _set_state("rev", 1, {"charge_up", -2, .4});
    }
  }
  void crash() {
    for (int i = 0; i < 5; i++) explosion(at(64, rnd.real(-24, 20)), rnd.real(14, 24), GRIT);
    play({.snd = {{"impact", 6, .4}}, .debris = {10, 240, 0, PAINT}, .kick = .4}, at(64, 0));
    // It bounces back at 160 px/s, and "crashed" brakes it.
    velocity.x = -160. * direction;
    // The first rock always goes to where the foe is, so standing still doesn't help.
    std::vector<double> places{foe ? foe.pos.x : arena.middle()};
    // The others, up to 4 rocks in all or 6 when hurt, keep 90 px apart, so there are gaps to
    // stand in. After 30 tries it makes do with fewer, which keeps a narrow arena from holding it
    // here for ever.
    for (int tries = 0; tries < 30 && int(places.size()) < (hurt ? 6 : 4); tries++) {
      double x = rnd.real(arena.left + 40, arena.right - 40);
      if (std::all_of(places.begin(), places.end(), [&](double other) { return abs(x - other) >= 90; }))
        places.push_back(x);
    }
    // They come down one after another: the first hangs for .75, the fourth for 1.11.
    for (size_t i = 0; i < places.size(); i++)
      let_fall(places[i],
        {.lifetime = 4, .color = ROCK, .radius = 9, .look = "stone", .fall = 900, .hang = .75 + .12 * double(i)});
    // Shorter if another ram follows. This reads `_rams` before "crashed" takes one off.
    _set_state("crashed", _rams ? .7 : 1.2);
  }
  void hurl() {
    _next = .28;
    Vec2 from = at(-6, -40), to = foe.pos + Vec2{rnd.real(-70, 70), 0};
    // The flight lasts as long as the way at 330 px/s, within limits: .6 s for 100 px, 1 s for
    // 330, 1.3 s for 660.
    lob(from, to, clamp(abs(to.x - from.x) / 330, .6, 1.3), LUMP);
    play({.snd = {{"impact", -10, 1.3}}}, from);
  }
  void toss() { // a mark that flies there first
    _next = .35;
    _from[_throws] = at(-30, -30);
    // The charges spread about the foe: throw 2 lands some 110 px to the right, 1 close by, 0 to
    // the left. With only two throws the right one is left out.
    double x = arena.in(foe.pos.x + (_throws - 1) * 110 + rnd.real(-20, 20), 20);
    marks.push_back({.at = {x, arena.floor}, .wait = FLIGHT + FUSE, .half = 46, .kind = CHARGE + _throws});
    play({.snd = {{"plink", -2, .7}}}, pos);
  }
  void falls(const Mark &m) override {
    // Marks of a lower kind are no charges and have no blast here.
    if (m.kind < CHARGE) return;
    Vec2 at = m.at - Vec2{0, 6};
    explosion(at, 40, "#ffb040");
    explosion(at, 22, Color{});
    play({.snd = {{"impact", 2, .6}, {"explosion", -4, 1}}, .kick = .2}, at);
    fan(at - Vec2{0, 8}, {0, -1}, 6, PI / 5, 240, BLAST);
    // The same 46 as the mark's `half`, so the blast reaches about as far as the warning shows.
    harm(distance(foe.pos, at) < 46, at);
  }
  // The drill runs down: the extra turn shrinks to nothing as k reaches 1.
  void _death_shudder(double k) override { Boss::_death_shudder(k), _spin += .4 * (1 - k); }

  void _draw_body(Pen &p) override {
    // It trembles by a pixel while it revs. The tracks are drawn without this and stay on the
    // ground.
    Vec2 shake = in("rev") ? Vec2{double(int(40 * _t) % 3 - 1), -double(int(31 * _t) % 2)} : Vec2{};
    // `mod` and not %, as a turn may be negative after backing away.
    auto frame = [](double turn) { return int(mod(turn, 4)); };
    p.blit("rig_hopper", {int(std::lround(2 * _tilt))}, paint_hopper, Vec2{-8, -32} + shake, .12 * _tilt);
    p.blit("rig_body", {hurt}, paint_body, Vec2{0, -8} + shake);
    p.blit("rig_tracks", {frame(_tread / 3)}, paint_tracks, Vec2{0, 18});
    p.blit("rig_drill", {frame(_spin)}, paint_drill, Vec2{72, 0} + shake);
    Color lamp = runs() ? Color("#ff5030") : Color("#ffb020");
    Vec2 beacon = Vec2{26, -43} + shake;
    double on = abs(std::sin((runs() ? 15 : 6) * _t));
    p.halo(beacon, 10 + 16 * on, fade(lamp, .2 + .5 * on))
      .rect({beacon.x - 5, beacon.y + 2, 10, 3}, INK)
      .dome(beacon + Vec2{0, 2}, 4, 7, mix(darken(lamp, .4), lighten(lamp, .4), on));
    // Charges lie in the room, not on the rig, so they need a pen that doesn't move or turn with
    // it.
    Pen room = p.room();
    for (const Mark &m : marks)
      if (m.kind >= CHARGE) {
        double k = min(m.t / FLIGHT, 1), left = m.wait - m.t;
        // From the hopper to 10 px above the mark; the arc is 90 px high halfway, as 4 * .5 * .5
        // is 1, and 0 at both ends.
        Vec2 at = mix(_from[m.kind - CHARGE], m.at - Vec2{0, 10}, k) - Vec2{0, 4 * k * (1 - k) * 90};
        // It spins only in flight. Once it lies there the lamp flashes for .09 s in every .5, and
        // in every .18 during the last .7 s.
        room.blit(
          "rig_charge", {k >= 1 && mod(left, left < .7 ? .18 : .5) < .09}, paint_charge, at, k < 1 ? 9 * m.t : 0);
      }
  }
};
const Rows<BossRow> here{boss<RunawayRig>(SHEET)};
} // namespace
