// AG-7: a stone that drinks what strikes it. Full, it sinks into its cradle, hums, and lets all of it go in one flash,
// from which only rock hides; then it is spent, and cracks easily.
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color GLOW = "#7fffd4", HOT = "#e8ff9a", STONE = "#6a6858";
constexpr double HOVER = 195, SWAY = 14; // over who jumps, and still in the picture of who stands on the floor
// It sinks once it has soaked up HOLD damage, or after HOLD_TIME in the open if nobody strikes it.
// SOAKS and SPENT scale what a hit costs it: 5 takes 3 health normally and 8 while it is spent.
constexpr double RANGE = 420, HOLD = 14, HOLD_TIME = 16, SOAKS = .6, SPENT = 1.6;
const ShotSpec FAN{.lifetime = 2.4, .color = GLOW, .radius = 6}, RING{.lifetime = 2.6, .color = HOT, .radius = 6},
  STREAM{.lifetime = 2, .color = HOT, .radius = 5}, BURST{.lifetime = 2.6, .color = GLOW, .radius = 5};

// Declared ahead because SHEET below needs its address.
void lies(Pen &p);
const Sheet SHEET{.key = "ag7",
  .boss_name = "AG-7",
  .max_hp = 80,
  .size = {66, 104},
  .color = STONE,
  .burst_color = HOT,
  .death_line =
    "AG-7 cracks along its seams and goes dark. For the first time in three years, the dosimeters on the vault wall "
    "stop clicking.",
  .flies = true,
  .room = {30, 16},
  .start = {"wake", 2},
  .tells = {{"hum", .8}, {"sight", 1}},
  .blast = {8, {20, 60}, {14, 26}, GLOW, HOT},
  .wilt = {.5, .5, .46},
  .slides = false,
  .remains = lies};

Canvas paint_cradle(const int *) { // of lead
  Ramp lead = material_ramp("#5a5c66");
  Canvas c(132, 52, {66, 20}), mask(132, 52, {66, 20});
  mask.poly({{-52, -14}, {-26, -14}, {-20, 4}, {20, 4}, {26, -14}, {52, -14}, {44, 22}, {-44, 22}}, INK);
  plate(c, mask, lead, {.grain = .35, .seed = 4});
  // Warning stripes on the upper five rows, in slanting bands of 4. The filled test keeps them on
  // the lead, and the noise leaves worn gaps.
  for (int x = -52; x <= 52; x++)
    for (int y = -14; y < -9; y++)
      if (c.filled(x, y) && PIX::noise(x, y, 4) > .2)
        c.set_px(x, y, mod(x + y, 8) < 4 ? Color("#1a1408") : Color("#c8a020"));
  for (int x : {-42, 0, 34})
    c.rect(x, 8, 10, 8, lead[4])
      .rect(x, 15, 10, 1, lead[1])
      .rect(x + 1, 11, 2, 2, lead[1])
      .rect(x + 7, 11, 2, 2, lead[1]);
  c.rect(-40, 22, 14, 6, lead[1]).rect(26, 22, 14, 6, lead[1]);
  return c.outline(INK);
}
Canvas paint_shard(const int *k) { // how its seams glow: 0 spent, 1 at rest, 2, 3 about to burst
  struct Seam {
    Color under, line, bright;
  };
  constexpr Seam SEAMS[] = {{"#2a3a34", "#3a4a44", "#4a5a50"}, {"#2a8a78", GLOW, "#d8fff0"},
    {"#a8c860", HOT, "#ffffe0"}, {HOT, "#ffffe0", "#ffffff"}};
  // The index comes from heat() unchecked, so heat() and this table must keep the same four
  // levels, 0 to 3.
  const Seam &seam = SEAMS[k[0]];
  Ramp stone = material_ramp(STONE);
  Canvas c(96, 140, {48, 70}), mask(96, 140, {48, 70});
  mask.poly({{-4, -62}, {12, -50}, {20, -28}, {32, -10}, {28, 14}, {20, 34}, {8, 52}, {0, 62}, {-12, 48}, {-22, 30},
              {-32, 6}, {-25, -18}, {-18, -42}},
    INK);
  dome(c, mask, stone, 18, {.grain = .45, .seed = 9});
  // Lightens or darkens the stone inside a polygon; testing c as well keeps it from spilling over
  // the outline. The cracks come later so that their glow isn't shifted with it.
  auto facet = [&](std::vector<Vec2> p, double by) {
    Canvas cut(96, 140, {48, 70});
    cut.poly(p, INK);
    for (int y = -70; y < 70; y++)
      for (int x = -48; x < 48; x++)
        if (cut.filled(x, y) && c.filled(x, y)) c.set_px(x, y, PIX::shift(Color(c.get_px(x, y)), by));
  };
  facet({{-4, -62}, {-18, -42}, {-25, -18}, {-12, -10}}, .3),
    facet({{12, -50}, {20, -28}, {32, -10}, {28, 14}, {10, 0}}, -.25);
  facet({{-12, 48}, {0, 62}, {8, 52}, {2, 22}}, -.3), facet({{-32, 6}, {-22, 30}, {-8, 18}, {-12, -10}}, .12);
  const std::vector<Vec2> cracks[] = {{{-3, -58}, {2, -36}, {-5, -18}, {4, 0}, {-2, 22}, {3, 44}, {0, 58}},
    {{2, -36}, {12, -28}, {18, -14}}, {{-5, -18}, {-16, -8}, {-27, 2}}, {{4, 0}, {15, 8}, {24, 18}},
    {{-2, 22}, {-12, 30}, {-14, 42}}};
  // All wide lines first, then the narrow, then the bright ones. Side cracks start on points of
  // the main one, and drawn crack by crack their wide glow would cover its line there. Level 0
  // gets only the middle pass, level 1 the first two.
  for (int pass = 0; pass < 3; pass++)
    for (auto &crack : cracks)
      for (size_t i = 0; i + 1 < crack.size(); i++)
        if (pass == 0 && k[0])
          c.line(crack[i], crack[i + 1], seam.under, 5);
        else if (pass == 1)
          c.line(crack[i], crack[i + 1], seam.line, 2);
        else if (pass == 2 && k[0] > 1)
          c.line(crack[i], crack[i + 1], seam.bright);
  Canvas rune(Runes::rune_image("w", 18, k[0] ? seam.bright : Color(stone[1]), 2));
  c.put(rune, -rune.width / 2, -rune.height / 2 - 4);
  return c.outline(INK);
}
Canvas paint_chip(const int *k) {
  Canvas c(18, 18, {9, 9}), mask(18, 18, {9, 9});
  mask.poly(k[0] == 0 ? std::vector<Vec2>{{0, -7}, {5, 0}, {0, 6}, {-5, 0}}
      : k[0] == 1     ? std::vector<Vec2>{{-5, 4}, {1, -6}, {6, 5}}
                      : std::vector<Vec2>{{-6, -2}, {2, -6}, {6, 2}, {-2, 6}},
    INK);
  dome(c, mask, material_ramp(STONE), 4, {.grain = .3, .seed = k[0]});
  return c.rect(-1, -1, 2, 2, GLOW).outline(INK);
}

void lies(Pen &p) { // splinters in its cradle
  for (int i = 0; i < 5; i++) p.blit("ag7_chip", {i % 3}, paint_chip, {-16. + 8 * i, -26. - 4 * (i % 2)}, i);
  // After the splinters, so that the cradle hides their lower ends.
  p.blit("ag7_cradle", {}, paint_cradle, {0, -26});
}

// After waking it goes from one to the next of drift, ring and sight, picked by next_attack, until
// it is full. Then follow sink, hum, discharge, spent and rise, and the attacks begin again.
// _state_time runs down from the length that a state was given, which is why the eases use 1 -
// _state_time / secs.
struct Ag7 : Boss {
  // _from is where a glide began. Set it before entering any state that calls ease_to, or the boss
  // jumps to an old place.
  Vec2 _anchor, _from, _aim_at;
  // _charge is damage soaked up, _lit the time spent in the open, _next the countdown to the next
  // shot, and _flash_k fades from 1 after a flash.
  double _way = 0, _charge = 0, _lit = 0, _next = 0, _flash_k = 0; // _way: along its figure of eight
  double _turn = 0;                                                // of the chips round it
  int _more = 0;                                                   // rings or shots that the attack has left

  Vec2 home() const {
    // The height swings at twice the rate of the sideways sine, which gives the eight. The result
    // is then kept 50 from the sides and at least 60 under the roof.
    Vec2 at = into_sight(_anchor + Vec2{RANGE * std::sin(.55 * _way), SWAY * std::sin(1.1 * _way) - HOVER});
    return {arena.in(at.x, 50), max(at.y, arena.roof + 60)};
  }
  Vec2 cradle() const { return _anchor - Vec2{0, 58}; }
  double hold() const { return hurt ? .7 * HOLD : HOLD; }
  // Whichever is nearer its limit counts: 7 of 14 damage with 4 of 16 seconds gives .5. Once hurt
  // it fills at 9.8.
  double full() const { return clamp(max(_charge / hold(), _lit / HOLD_TIME), 0, 1); }
  // The 2.4 has to match the length that "sink" gives to "hum" below, or it won't climb evenly
  // from 0 to 1.
  double hum() const { return in("hum") ? clamp(1 - _state_time / 2.4, 0, 1) : 0; }
  int heat() const { return in("spent") ? 0 : !in("hum") ? 1 : hum() < .6 ? 2 : 3; }

  bool begin() override {
    _anchor = {pos.x, arena.floor - 20};
    Arena above = measure(_anchor - Vec2{0, HOVER}); // over the pillars
    arena.left = above.left, arena.right = above.right;
    _from = pos;
    return true;
  }
  // secs must equal the length of the state: 2 for wake, as in SHEET, 1 for rise and 1.1 for sink.
  void ease_to(Vec2 to, double secs) { pos = mix(_from, to, smoothstep(0, 1, 1 - _state_time / secs)); }
  void wander(double pace, double rate) {
    _way += dt * rage * pace;
    // Capped at 1 so that a long frame can't carry it past home.
    pos = mix(pos, home(), min(rate * dt, 1));
  }

  void fight() override {
    announce();
    ease(_flash_k, 0, 1.2);
    _turn += dt * (heat() ? 1.6 + .8 * heat() + 1.6 * full() : .4);
    if (in("drift", "ring", "sight")) _lit += dt * rage;
    switch (_state) {
    case "wake"_s:
    case "rise"_s:
      ease_to(home(), in("wake") ? 2 : 1);
      if (up()) next_attack();
      break;
    case "drift"_s:
      wander(1, 2.5);
      if (due(_next, dt * rage, 1.1) && foe) fan(pos, aim(pos, foe.pos), 3, .22, 290, FAN);
      if (up()) next_attack();
      break;
    case "ring"_s:
      wander(.3, 2);
      // _more is tested first, so the countdown rests once the last ring is out.
      if (_more && due(_next, dt * rage, .55)) {
        _more--;
        fire_ring(12, 175, RING, _t);
        play({.snd = {{"enemy_shot", -4, .7}}}, pos);
      }
      if (!_more && up()) next_attack();
      break;
    case "sight"_s: // it looks, then fires along its look
      // The first second of 1.6 it follows its foe; at .6 the aim freezes. Nine shots .06 apart
      // then take about half a second along that line, so stepping aside late enough avoids them.
      if (_state_time > .6) {
        if (foe) _aim_at = foe.pos;
      } else if (_more && due(_next, dt, .06)) {
        _more--;
        fire(pos, aim(pos, _aim_at, {0, 1}) * 520, STREAM);
      }
      if (!_more && up()) next_attack();
      break;
    case "sink"_s:
      ease_to(cradle(), 1.1);
      then("hum", 2.4, {"charge_up", 0, .5});
      break;
    case "hum"_s:
      // Set afresh from the cradle each frame, so the shaking, up to 3 pixels each way at the end,
      // never adds up to a drift.
      pos = cradle() + Vec2{rnd.real(-3, 3), rnd.real(-3, 3)} * hum();
      screen_grade.call(&ScreenGrade::set_edge, Color(1, 1, .85), .1 + .3 * hum(), "ag7");
      if (up()) discharge();
      break;
    case "spent"_s:
      pos = cradle();
      // The rise has to start from the cradle, so _from is set at the very change of state.
      if (then("rise", 1)) _from = pos;
      break;
    default: lost();
    }
    spare(!in("drift", "ring", "sight")); // down in its cradle only its flash is a blow
  }
  // Takes the bright edge of the hum off the screen again. Every way out of the hum needs it: the
  // flash, death, and leaving the room.
  void dim() { screen_grade.call(&ScreenGrade::set_edge, Color("#000000"), 0, "ag7"); }

  void next_attack() {
    // Looked at only between attacks, so one that has begun is finished even when the charge is
    // already over the limit.
    if (_charge >= hold() || _lit >= HOLD_TIME) {
      _from = pos;
      return _set_state("sink", 1.1, {"powerup", -6, .5});
    }
    switch (State(any({"drift", "ring", "sight"}))) {
    case "drift"_s: _next = .5; return _set_state("drift", 3.2);
    // At a rage of 1 the third ring comes due at .35 + .55 + .55 = 1.45, after the 1.4 of the
    // state. That is why "ring" ends only when _more is 0 as well.
    case "ring"_s: _more = left > .5 ? 2 : 3, _next = .35; return _set_state("ring", 1.4);
    default: _more = 9, _next = 0, _set_state("sight", 1.6, {"charge_up", -8, 1.4});
    }
  }
  void discharge() {
    _charge = _lit = 0, _flash_k = 1;
    dim();
    Vec2 eye = pos - Vec2{0, 16};
    // Rock between its eye and the foe makes this false: then the flash is weaker and harm is told
    // that nobody was seen. The ring it adds when hurt doesn't depend on it.
    bool seen = foe && !ray(eye, foe.pos, 1, {.skip = this});
    play({.snd = {{"explosion", 2, .6}, {"thunder", 0, 1.3}},
           .boom = {150, HOT},
           .kick = .45,
           .flash = {seen ? 1.1 : .35, {1, 1, .9}}},
      pos);
    explosion(pos, 90, "#ffffff");
    harm(seen, pos, 2);
    if (hurt) fire_ring(16, 220, BURST, _t);
    _set_state("spent", 3.2);
  }

  void _damage(double amount) override {
    // The full amount counts, before SOAKS: the 14 that fill it have cost it only 8.4 health. Hits
    // while it hums or is spent add nothing.
    if (!in("hum", "spent")) _charge += amount;
    Boss::_damage(amount * (in("spent") ? SPENT : SOAKS));
  }
  void take_hit(const Impact &hit) override {
    Boss::take_hit(hit);
    if (hp <= 0 || in("hum")) return;
    if (in("spent")) return PFX::debris(*parent(), hit.at, lighten(STONE, .2), 5, 160);
    // The motes fly from the point of the hit towards its middle, as if drunk, and turn from GLOW
    // to HOT as it fills.
    PFX::burst(*parent(), hit.at,
      {.tex = "mote",
        .amount = 5,
        .lifetime = .3,
        .radius = 6,
        .dir = aim(hit.at, pos),
        .spread = 25,
        .speed = {80, 160},
        .colors = {{}, mix(GLOW, HOT, full()), fade(GLOW, .3)},
        .add = true});
  }
  void _death_started() override { dim(); }
  void _death_blast() override {
    // First the blast, where it hung; only then is it moved down to the cradle.
    Boss::_death_blast();
    pos = _anchor; // what is left of it lies there
  }
  void leave() override {
    dim();
    Boss::leave();
  }

  void _draw_body(Pen &p) override {
    // The cradle is fixed in the room and needs a pen in room coordinates. The other pen moves
    // with the boss, but with both directions set to 1 it never mirrors.
    Pen room = p.room(), still = p;
    still.dir = still.faces = 1;
    // Until begin has run the anchor is zero, and the cradle would appear at the room's origin.
    if (_anchor != Vec2{}) room.blit("ag7_cradle", {}, paint_cradle, _anchor + Vec2{0, -6});
    int level = heat();
    Color light = level > 1 ? HOT : mix(GLOW, HOT, full());
    if (in("hum")) // all light runs into it
      drift(3, .9, _t, [&](int, double k) { still.ring({}, mix(150, 30, k), fade(HOT, .5 * k * (.4 + hum())), 2); });
    if (_flash_k > 0) still.ring({}, mix(600, 40, _flash_k), fade("#ffffe6", .6 * _flash_k), 3);
    if (level) still.halo({}, 60 + 14 * level + 16 * full(), fade(light, .06 + .04 * level));
    // Called before and after the body: chips in the upper half of their ellipse pass behind it,
    // those in the lower half in front.
    auto chips = [&](bool near) {
      for (int i = 0; i < 3; i++)
        if (double a = _turn + i * TAU / 3; (std::sin(a) > 0) == near)
          still.blit("ag7_chip", {i}, paint_chip, {56 * std::cos(a), 18 * std::sin(a) - 10}, a);
    };
    chips(false);
    double bob = level ? 2 * std::sin(2 * _t) : 0;
    still.blit("ag7", {level}, paint_shard, {0, bob}, level ? 0 : .06);
    chips(true);
    // A warning in the last .3 before each ring: it closes from 70 to 18 and grows stronger.
    if (in("ring") && _more && _next < .3) still.ring({}, mix(18, 70, _next / .3), fade(HOT, .8 - .5 * _next / .3), 2);
    // The same aim and fallback as the shots use, and the same .6, so the line shows exactly where
    // they will go: thin and flickering while it looks, thick when it fires.
    if (in("sight") && _aim_at != Vec2{} && !_dying) {
      bool fires = _state_time <= .6;
      still.line(
        {}, aim(pos, _aim_at, {0, 1}) * 900, fade(HOT, fires ? .7 : .3 + .25 * std::sin(30 * _t)), fires ? 3 : 1);
    }
  }
};
const Rows<BossRow> here{boss<Ag7>(SHEET)};
} // namespace
