// The Mire Hag: throws lantern light, sends roots along the ground, and creeps under it after him. Marsh gas that
// bursts beside her burns her out of the mire.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// Runs a boss that stands and attacks, or sinks into the ground and comes up elsewhere. From
// stand, next_attack() picks lantern or roots, which return to stand, or sinking, which goes on
// through under, heave and rise. _sink, from 0 for standing to 1 for as deep as she goes, ties the
// parts together: fight() moves it, while _blocks(), _tell_at() and the drawing read it. Bursting
// gas comes in through happened(), outside that round, and puts her in scorched.
constexpr Color PEAT = "#3a3222", MOSS = "#5a7a2a", SPROUT = "#8aaa3a", HAIR = "#3a4a22", SKIN = "#8a8a6a",
                LIGHT = "#d8ff80", ROOT = "#6a5632";
// FEET is half her height of 84, the way from pos down to the floor. DEEP is how far her picture
// is moved down at _sink = 1.
constexpr double FEET = 42, DEEP = 92, OUT = .3; // of her is still in the ground when she hurts whom she touches
constexpr double BURNS = 3.2, WET = 2.5; // then no gas lights her for so long, or she would never get to anything
const ShotSpec GLOW{.lifetime = 4, .color = LIGHT, .accent = MOSS, .radius = 9},
  CLOD{.lifetime = 2, .color = lighten(PEAT, .2), .radius = 7, .look = "stone", .fall = 900},
  RUNNER{.lifetime = 2.4, .color = lighten(ROOT, .3), .radius = 10, .look = "stone"},
  SLOW{.lifetime = 3, .color = lighten(ROOT, .3), .radius = 10, .look = "stone"};

// The lengths under tells match the times that next_attack() and fight() pass to _set_state(),
// such as .8 for lantern and .6 for heave; keep them in step.
const Sheet SHEET{.key = "mire_hag",
  .boss_name = "The Mire Hag",
  .max_hp = 280,
  .size = {44, 84},
  .color = PEAT,
  .burst_color = LIGHT,
  .death_line = "The Mire Hag sinks into the moss up to her eyes, and her lantern goes out. The eyes stay a while.",
  .gravity = 1500,
  .machine = "gas",
  .start = {"stand", 2},
  .head = {10, 30},
  .tells = {{"lantern", .8}, {"roots", .7}, {"sinking", .7}, {"heave", .6}},
  .opens = {{"scorched", 2, true}, {"heave", 1, true}}, // hurt, it warns as long
  .open_spark = LIGHT,
  .blast = {8, {}, {10, 16}, MOSS, LIGHT, {48, 80}}};

// She looks to the left.
Canvas paint_skirt(const int *) { // peat, cut and dripping
  Ramp peat = material_ramp(PEAT);
  Canvas c(84, 84, {42, 42}), mask(84, 84, {42, 42});
  mask.poly({{-12, -38}, {10, -38}, {20, -8}, {32, 30}, {24, 36}, {16, 30}, {8, 38}, {-2, 31}, {-12, 38}, {-20, 30},
              {-30, 35}, {-22, -4}},
    INK);
  dome(c, mask, peat, 10, {.grain = .7, .seed = 3});
  // The folds fan out with the skirt: the leftmost starts at x = -12 and has reached -23 at the
  // hem.
  for (int i = 0; i < 6; i++) // folds
    for (int y = -20; y < 32; y++)
      if (int x = int((-12 + 5 * i) * (1 + (y + 20) * .018)); c.filled(x, y))
        c.set_px(x, y, peat[1]).set_px(x + 1, y, peat[4]);
  for (int i = 0; i < 22; i++) { // moss and sundew
    int x = int(46 * PIX::noise(i, 1, 4)) - 23, y = int(60 * PIX::noise(i, 2, 4)) - 28;
    if (!c.filled(x, y)) continue;
    c.rect(x, y, 3 + i % 3, 2, i % 2 ? MOSS : SPROUT);
    if (i % 5 == 0) c.line({x * 1., y * 1.}, {x - 2., y - 5.}, "#c8504a").dot({x - 2., y - 6.}, "#ffb0a0");
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether she shrieks
  Ramp skin = material_ramp(SKIN), moss = hue_ramp(SPROUT, 6), hair = material_ramp(HAIR);
  Canvas c(76, 84, {38, 40});
  // Shades and outlines a shape on a canvas of its own, so that the outline runs round this shape
  // and not round what c already holds. Putting it at -38, -40 lines it up with c, whose origin is
  // {38, 40}.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, double round, int seed) {
    Canvas mask(76, 84, {38, 40}), part(76, 84);
    mask.poly(points, INK);
    dome(part, mask, ramp, round, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -38, -40);
  };
  for (int i = 0; i < 9; i++) // hair that hangs to her hips
    c.limb(
      {{-8. + 3 * i, -14}, {0. + 3.4 * i, 8}, {-2. + 3.6 * i, 30. - i % 3 * 5}}, {6, 5, 2}, i % 2 ? hair[3] : hair[1]);
  c.outline(INK);
  solid({{-16, -10}, {-10, -21}, {6, -22}, {14, -12}, {12, 4}, {0, 12}, {-12, 10}, {-17, 2}}, skin, 8, 2);
  c.poly({{-15, -7}, {-29, 1}, {-15, 2}}, INK)
    .poly({{-15, -6}, {-27, 1}, {-15, 1}}, skin[3])
    .dot({-20, -2}, "#c8504a"); // her nose
  if (k[0])
    c.poly({{-15, 4}, {-4, 4}, {-5, 13}, {-13, 12}}, "#1a1208")
      .rect(-13, 5, 2, 3, "#d8d0a0")
      .rect(-8, 9, 2, 3, "#d8d0a0");
  else
    c.line({-14, 6}, {-4, 5}, "#2a2a1a", 2);
  c.disc(-8, -7, 4, "#14120a")
    .disc(-8, -7, 2.4, LIGHT)
    .rect(-9, -8, 1, 1, Color{})
    .line({-14, -13}, {-3, -11}, hair[0], 3);
  for (int i = 0; i < 8; i++)
    c.limb({{-14. + 3.6 * i, -18}, {-16. + 4.4 * i, -24. - i % 3 * 4}}, {5, 2}, i % 2 ? hair[4] : hair[2]);
  for (int i = 0; i < 11; i++)
    fill_ball(c, {-18 + 3.8 * i, 14. + 3 * std::sin(i * 1.3)}, {5, 4.5}, moss, i % 2 * .1, .2); // a collar of moss
  return c.outline(INK);
}
Canvas paint_lantern(const int *) {
  Canvas c(30, 38, {15, 16});
  c.rect(-6, -4, 12, 14, "#d8ff80")
    .rect(-4, -1, 8, 9, "#fbffe0")
    .rect(-7, -6, 14, 3, "#3a3422")
    .rect(-7, 9, 14, 3, "#3a3422");
  for (int x : {-7, -1, 6}) c.rect(x, -4, 1, 14, "#3a3422");
  return c.line({-5, -7}, {0, -12}, "#4a4430", 2).line({5, -7}, {0, -12}, "#4a4430", 2).outline(INK);
}

struct MireHag : Boss {
  // _home is the x she began at and drifts back to when standing. _wet counts down in seconds, and
  // gas can't light her while it is above 0.
  double _sink = 0, _home = 0, _wet = 0;
  State _last; // attack

  bool begin() override { return _home = pos.x, true; }
  Vec2 lamp() const { return in("lantern") ? at(26, -50) : at(27, 2); }
  void fight() override {
    announce();
    if (hurt && once("hurry")) {
      for (Machine *m : machines_of("gas", pos)) m->pace = 1.6;
      play({.snd = {{"growl", 0, .6}}}, pos);
    }
    _wet -= dt;
    if (in("stand", "lantern", "roots") && foe) face();
    // stand and under set their own speed, and scorched has to keep the throw that happened() gave
    // her, which stop() would end.
    if (!in("stand", "under", "scorched")) stop();
    switch (_state) {
    case "stand"_s:
      ease(_sink, 0, 3);
      drive(clamp((_home - pos.x) * .5, -40, 40), 200);
      if (up() && foe) next_attack();
      break;
    case "lantern"_s:
      if (!up()) break;
      fan(lamp(), aim(lamp(), foe.pos - Vec2{0, 20}), hurt ? 5 : 3, .22, 170, GLOW);
      _set_state("stand", hurt ? 1.6 : 2.2, {"enemy_shot", -2, .6});
      break;
    case "sinking"_s:
      _sink = _tell_k();
      if (then("under", hurt ? 1.5 : 1.9)) untouchable(true);
      break;
    case "under"_s:
      // The speed is 230 until he is less than 1 px away; there the clamp lowers it, so she
      // doesn't jitter from side to side beneath him.
      drive(clamp((foe ? foe.pos.x : _home) - pos.x, -1, 1) * 230, 900);
      if (chance(16)) play({.dust = {1, 40, 0, darken(MOSS, .2)}}, pos + Vec2{rnd.real(-18, 18), 38});
      // _state_time runs down from 1.9 s, or 1.5 once hurt, so she can't come up under him before
      // about .7 or .3 s have passed. When the time is up she still travels on until he is in
      // sight, unless she is blocked or has no foe.
      if ((up() && (!foe || in_sight() || blocked())) || (foe && abs(dx) < 12 && _state_time < 1.2))
        _set_state("heave", .6, {"rumble", -4, 1.3});
      break;
    case "heave"_s: // the ground lifts before it breaks
      if (chance(30)) play({.dust = {1, 90, 0, darken(MOSS, .2)}}, pos + Vec2{rnd.real(-24, 24), 38});
      if (up()) erupt();
      break;
    case "rise"_s:
      _sink = clamp(_state_time / .5, 0, 1);
      // At _sink = .25 she is out by .75 * 84 = 63, so her top is at pos.y - 21. He is hurt if his
      // pos.y + 15 is lower than that, and not if he is above it.
      contact_damage = _sink < OUT && foe.pos.y + 15 > pos.y + FEET - (1 - _sink) * size.y; // as far as it is out
      then("stand", 1.2);
      break;
    case "roots"_s: {
      if (!up()) break;
      Vec2 foot = pos + Vec2{0, 34};
      waves(foot, 0, 300, RUNNER);
      // Over 300 px the first wave takes 1 s and this one 1.5, so the two draw apart and reach him
      // one after the other.
      if (hurt) waves(foot, 10, 200, SLOW);
      play({.dust = {10, 120, 0, PEAT}, .kick = .12}, foot);
      _set_state("stand", hurt ? 1.4 : 2, {"root_burst", -4, 1});
      break;
    }
    case "scorched"_s:
      brake(400);
      ease(_sink, 0, 4);
      if (chance(12)) PFX::sparkle(*parent(), pos + Vec2{rnd.real(-16, 16), -33}, LIGHT, 2, 6);
      then("stand", .8);
      break;
    default: lost();
    }
    // rise works out contact_damage for itself, from how far she is out, so spare() is left out
    // there.
    if (!in("rise")) spare(in("scorched"));
  }
  void next_attack() {
    bool sank = _last == "sinking"_s;
    // Sinking gets a weight of 0 when it was the last attack, so that she doesn't spend the fight
    // underground.
    const char *next = any({{"lantern"}, {"roots"}, {"sinking", double(!sank)}});
    // Beyond 360 she goes under to close in, and may do so twice running if he is out of sight.
    if (abs(dx) > 360 && (!sank || !in_sight())) next = "sinking";
    _last = next;
    stop();
    if (State(next) == "lantern"_s) return _set_state("lantern", .8, {"charge_up", -4, .7});
    _set_state(next, .7, {State(next) == "roots"_s ? "growl" : "splash", -4, .7});
  }
  void erupt() {
    stop();
    untouchable(false);
    contact_damage = 0; // who sees her come may still jump aside
    for (int i = 0; i < 6; i++) fire(pos + Vec2{0, 25}, {rnd.real(-160, 160), rnd.real(-420, -300)}, CLOD);
    play({.dust = {16, 180, 0, PEAT}, .kick = .2}, pos + Vec2{0, 34});
    _set_state("rise", .5, {"root_burst", -2, .7});
  }
  // Late in sinking she already turns hits away, as untouchable() is not set until under begins.
  bool _blocks(const Impact &hit) override { return (in("sinking") && _sink > .6) || Boss::_blocks(hit); }
  Vec2 _tell_at() override { // it goes down with her head
    Vec2 head = Boss::_tell_at();
    // The warning goes down with her, 46 px at _sink = .5, but no lower than 30 below pos, which
    // keeps it 12 above the floor.
    return in("heave") ? Vec2{0, FEET - 12} : round(Vec2{head.x, min(head.y + DEEP * _sink, FEET - 12)});
  }
  bool happened(State what, Vec2 at, double reach, double) override {
    // Returning false leaves her as she was: the gas was something else or too far off, she burnt
    // too lately, she is dying, or the fight has not been announced.
    if (what != "gas"_s || distance(at, pos) > reach || _wet > 0 || _dying || !_announced) return false;
    // 3.2 s of burning and then 2.5 s in which gas has no hold on her, 5.7 in all.
    _wet = BURNS + WET;
    // Gas can reach her underground, where she is untouchable, and she has to be open to blows
    // while she burns.
    untouchable(false);
    contact_damage = 0;
    velocity = {(pos.x < at.x ? -1. : 1) * 120, -360};
    play({.snd = {{"ignite"}, {"growl", 0, 1.4}}, .kick = .2}, pos);
    return caught("scorched", BURNS);
  }

  void _death_shudder(double k) override { // up to her eyes
    // max() keeps a hag who dies deeper in the ground from rising again. At .74 her picture is 68
    // px down, with the eyes still above the moss.
    Boss::_death_shudder(k), _sink = max(_sink, .74 * smoothstep(.15, .8, k));
    if (k >= 1) _last_sprite = {}; // nothing of her flies up out of the moss
  }
  void _draw_body(Pen &p) override {
    if (in("heave")) floor_mark(*this, pos + Vec2{0, FEET}, 30, _tell_k(), LIGHT);
    if (_untouchable) { // a mound of moss that follows him
      for (int i = -3; i <= 3; i++) {
        // The domes shrink outwards. At i = 3 the height is 15 - 15.3 plus at most 3, so the
        // outermost can fall below 0 and are then skipped.
        double up = 15 - 1.7 * i * i + 3 * abs(std::sin(8 * _t + i));
        if (up > 0)
          p.dome({9. * i, FEET}, 11, up + 2, INK)
            .dome({9. * i, FEET}, 10, up, i % 2 ? MOSS : darken(MOSS, .2))
            .dome({9. * i - 2, FEET - up * .5}, 4, up * .3, SPROUT);
      }
      for (int i : {0, 1}) p.disc({10. + 7 * i, FEET - 9}, 2, LIGHT); // her eyes
      return;
    }
    bool burnt = in("scorched"), holds = in("lantern"), reaches = in("roots");
    double sway = 1.5 * std::sin(1.7 * _t), sink = DEEP * _sink;
    // The lower edge is at her feet, so what _sink has moved below the floor isn't drawn.
    p.clip({-120, -160, 240, 160 + FEET});
    auto arm = [&](Vec2 from, Vec2 hand, bool far) {
      Vec2 elbow = mix(from, hand, .5) + Vec2{-6, 7};
      Color c = far ? darken(SKIN, .35) : SKIN;
      p.limb({from, elbow, hand}, 9, 6, INK).limb({from, elbow, hand}, 6, 3, c);
      for (int i = -1; i < 3; i++)
        p.line(hand, hand + Vec2{7, 2.4 * i + 2}, INK, 3).line(hand, hand + Vec2{6, 2.4 * i + 1}, c);
    };
    Vec2 body{sway * .4, sink};
    // The order is back to front: far arm, skirt, head, near arm, lantern.
    arm(body + Vec2{-4, -20},
      reaches   ? Vec2{-22, FEET - 8 + sink}
        : burnt ? Vec2{-20, -46 + sink + 4 * std::sin(20 * _t)}
                : Vec2{-18, 8 + sink},
      true);
    p.blit("hag_skirt", {}, paint_skirt, body + Vec2{0, 5});
    p.blit("hag_head", {burnt || _tell_k() > .3}, paint_head, body + Vec2{5 + sway, -34 + (reaches ? 6 : 0)},
      burnt ? .15 * std::sin(22 * _t) : .03 * sway);
    Vec2 hand = holds ? Vec2{22, -56 + sink} : Vec2{24, -8 + sink + sway};
    arm(body + Vec2{6, -18}, hand, false);
    Vec2 light = hand + Vec2{5, 12};
    // As she dies the glow fades with _sink: .35 - .5 * .74 is below 0, so it is out by the time
    // she has sunk to her eyes.
    p.halo(light, 22 + 20 * (holds ? _tell_k() : 0) + 2 * std::sin(7 * _t),
       fade(LIGHT,
         _dying    ? max(.35 - .5 * _sink, 0)
           : holds ? .6
                   : .35))
      .blit("hag_lantern", {}, paint_lantern, light, .12 * std::sin(2.3 * _t));
    p.clip({});
    if (_sink > 0) p.raw().blob({0, FEET - 2}, {34, 5}, darken(PEAT, .3)).blob({0, FEET - 3}, {30, 3}, MOSS);
    if (burnt && !_dying) {
      // k carries a flame 90 px up and fades it on the way, so it is gone at the top.
      drift(8, 1.6, _t, [&](int i, double k) {
        p.rect(
          {-24. + 7 * i + 4 * std::sin(5 * _t + i), 30 - 90 * k, 3, 4}, fade(i % 2 ? LIGHT : Color("#ffb040"), 1 - k));
      });
      draw_daze(p, {6, -74});
    }
  }
};
const Rows<BossRow> here{boss<MireHag>(SHEET)};
} // namespace
