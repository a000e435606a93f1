// The Rimecaller: a robe without a body, which never walks. It calls icicles down, throws fans of ice, and blinks to
// the far side of its hall; once it is hurt, two pale copies of it stand in the ice and cast, too.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/kind.hpp"

namespace {
constexpr Color ICE = "#bfe8ff", CLOTH = "#6a8cb0";
constexpr double LIFT = -31; // of its hands and eyes
// An icicle keeps its x and drops, so it is given by a column alone in `let_fall`, while SHARD and
// RING have no `fall` and fly on in the direction they were thrown.
const ShotSpec ICICLE{.lifetime = 3, .color = ICE, .radius = 6, .effect = "freeze", .fall = 700, .hang = .35},
  SHARD{.lifetime = 2.4, .color = ICE, .radius = 5, .look = "seed"},
  RING{.lifetime = 2.6, .color = ICE, .radius = 6, .look = "seed"};

// The 1.6 told for "icicles" is also the length `next_attack` gives that state and the figure
// `_tell_k` counts from; change the three together.
const Sheet SHEET{.key = "rimecaller",
  .boss_name = "The Rimecaller",
  .max_hp = 68,
  .size = {46, 128},
  .color = CLOTH,
  .burst_color = ICE,
  .death_line = "The Rimecaller sinks back into the ice. For the first time in weeks, the caverns are quiet.",
  .flies = true,
  .start = {"wake", 1.6},
  .head = {6, 48},
  .tells = {{"icicles", 1.6}},
  .blast = {12, {20, 70}, {10, 20}, ICE},
  .wilt = {.85, .97, 1}};

// All look to the left.
Canvas paint_robe(const int *k) { // how its hem blows, 0 to 3
  Ramp cloth = material_ramp(CLOTH), hood = material_ramp(darken(CLOTH, .2)), ice = PIX::ramp_colors("ice");
  Canvas c(76, 152, {38, 76}), mask(76, 152, {38, 76}), cowl(76, 152, {38, 76});
  // The outline runs from the shoulders down the right side, along the hem from right to left, and
  // up the left side. The points must stay in this order or the polygon crosses itself.
  std::vector<Vec2> robe{{-12, -54}, {12, -54}, {17, -20}};
  // Eleven hem points go from x 29 to -29, with each odd one 6 px lower for the tatters. A frame
  // shifts the wave by a quarter turn, so frame 3 leads back into frame 0 without a jump.
  for (int i = 0; i < 11; i++)
    robe.push_back({29 - 5.8 * i, 62 + 3 * std::sin(k[0] * PI / 2 + 1.3 * i) + (i % 2 ? 6 : 0)});
  robe.push_back({-17, -20});
  mask.poly(robe, INK);
  dome(c, mask, cloth, 17, {.grain = .2, .seed = 2});
  // A step of .008 over a fold 110 px high is .88 px, less than a pixel, so the line has no gaps.
  for (int i = 0; i < 5; i++) // folds
    for (double t = .06; t < 1; t += .008) {
      Vec2 at = mix(Vec2{-8 + 4. * i, -48}, Vec2{-24 + 12. * i + 2 * std::sin(k[0] * PI / 2 + i), 62}, t);
      int x = int(at.x + 2 * std::sin(5 * t + i)), y = int(at.y);
      if (c.filled(x, y) && c.filled(x + 2, y))
        c.set_px(x, y, cloth[1]).set_px(x + 1, y, cloth[t < .3 ? 2 : 1]).set_px(x - 1, y, cloth[i < 3 ? 5 : 4]);
    }
  // The threshold grows from 0 at y 34 to .5 at y 51 and 1 at y 68, so the frost thickens towards
  // the hem. Adding the frame to y makes its grain shift as the cloth blows.
  for (int y = 30; y < 74; y++) // frost climbs from the hem
    for (int x = -34; x < 34; x++)
      if (c.filled(x, y) && PIX::dither(x, y + k[0]) < (y - 34) / 34.)
        c.set_px(x, y, ice[!c.filled(x, y + 2) ? 5 : y > 56 ? 4 : 3]);
  cowl.poly({{0, -72}, {9, -68}, {16, -57}, {17, -45}, {11, -36}, {-11, -36}, {-17, -45}, {-15, -57}, {-8, -68}}, INK);
  dome(c, cowl, hood, 12, {.grain = .2, .seed = 5});
  // The hood is left dark inside, since the eyes are drawn live over it: `_draw_body` blinks them,
  // `draw_mirror` has its own.
  c.oval({-2, -51}, {10, 12}, hood[0]).oval({-2, -50}, {8, 10}, "#04060e").oval({-1, -46}, {6, 6}, "#0a0e1e");
  c.line({-13, -60}, {-5, -69}, hood[5], 2).line({-12, -38}, {10, -38}, hood[5]);
  c.poly({{0, -37}, {5, -31}, {0, -25}, {-5, -31}}, ice[3]).poly({{0, -34}, {3, -31}, {0, -28}, {-3, -31}}, ice[5]);
  return c.outline(INK);
}
Canvas paint_crown(const int *) {
  Ramp ice = PIX::ramp_colors("ice");
  Canvas c(60, 52, {30, 46});
  // From the outside in, so that the tallest spike lies over its neighbours. Spike 2 stands at x
  // 13, is 18 px tall and leans out to 17.8; spike 0 is 38 px tall and upright.
  for (int i : {-2, 2, -1, 1, 0}) {
    double x = 6.5 * i, tall = 38 - 10 * abs(i), lean = 2.4 * i;
    fill_poly(c, {{x - 4, 0}, {x + lean, -tall}, {x + 4, 0}}, {ice[2], ice[3], ice[4], ice[5]}, .1);
    c.line({x - 1, -2}, {x + lean, 4 - tall}, "#ffffff");
  }
  return c.outline(INK);
}
// The value picks the row in TIPS and in SLEEVE and is also part of the sprite's key, so a new
// pose needs a row in both tables, in the same order.
enum Hand { HANGS, RAISED, THRUST };
Canvas paint_hand(const int *k) {
  Ramp ice = PIX::ramp_colors("ice"), cloth = material_ramp(CLOTH);
  constexpr Vec2 TIPS[3][4] = {{{-5, 9}, {-1, 11}, {3, 10}, {6, 6}}, {{-6, -9}, {-1, -12}, {4, -10}, {7, -5}},
    {{-12, -4}, {-13, 0}, {-10, 5}, {-4, -8}}};
  constexpr Vec2 SLEEVE[] = {{1, -9}, {1, 10}, {10, 1}};
  Canvas c(32, 32, {16, 16});
  c.line(SLEEVE[k[0]], {1, 0}, cloth[2], 8).line(SLEEVE[k[0]] - Vec2{1, 1}, {0, -1}, cloth[4], 2);
  for (Vec2 tip : TIPS[k[0]]) c.line({}, tip, ice[3], 3).line({}, tip, ice[5]);
  fill_ball(c, {0, 0}, {4, 4}, {ice[2], ice[3], ice[4], ice[5]});
  return c.outline(INK);
}
Canvas paint_shard(const int *k) { // before it, or behind
  Ramp ice = PIX::ramp_colors("ice");
  size_t s = k[0] ? 3 : 2;
  Canvas c(15, 25, {7, 12});
  c.poly({{0, -10}, {4, -1}, {0, 10}, {-4, -1}}, ice[s])
    .poly({{0, -10}, {0, 10}, {-4, -1}}, ice[s + 2])
    .line({0, -9}, {0, 9}, ice[s + 1]);
  return c.outline(INK);
}
// What it and its mirrors share.
void draw_caster(Pen &p, double t, Hand front, Hand back, Vec2 front_at, Vec2 back_at) {
  // The far hand goes first and is tinted darker, so that the robe covers its sleeve; the near
  // hand goes last, over everything.
  p.blit("rime_hand", {back}, paint_hand, back_at, 0, {.8, .85, .95});
  p.blit("rime_robe", {int(8 * t) % 4}, paint_robe, {0, 0});
  p.blit("rime_crown", {}, paint_crown, {0, -88});
  p.blit("rime_hand", {front}, paint_hand, front_at);
}

// From "hover" it goes to one attack and back again. "icicles" and "shards" last until their casts
// are spent; a blink passes through "blink_out" and "blink_in", and `arrive` does its harm at the
// end.
struct Rimecaller : Boss {
  // The middle of its hover, 60 px above where it was placed. Blinks and mirrors are measured from
  // here and not from `pos`, so it doesn't drift away over a long fight.
  Vec2 _anchor;
  // The casts left in this attack and the time to the next one; `_tell_k` reads that time, too.
  Repeat _casts;
  double _fade = 1;
  int _blinks = 0; // since it last called its mirrors

  bool begin() override {
    _anchor = pos - Vec2{0, 60};
    return true;
  }
  void fight() override {
    announce();
    // Set anew each frame, with no sideways part. The bob swings 12.5 px (20 / 1.6) either way;
    // while it wakes, 40 px/s for 1.6 s lift it by about 64 px, close to the anchor.
    velocity = {0, 20 * std::sin(1.6 * _t) + (in("wake") ? -40 : 0)};
    face();
    switch (_state) {
    case "wake"_s:
    case "hover"_s:
      if (up()) next_attack();
      break;
    case "icicles"_s:
      // Without a foe the casts don't run down, so the attack waits. Ten casts need about .3 + 9 *
      // .19 = 2 s, longer than the state's 1.6, which is why `then` is asked only once none are
      // left.
      if (foe && _casts.due(dt, .19)) {
        let_fall(foe.pos.x + rnd.real(-140, 140), ICICLE);
        play({.snd = {{"ice_crack", -14, {1.3, 1.6}}}}, pos);
      }
      if (!_casts.left) then("hover", .85);
      break;
    case "shards"_s:
      if (foe && _casts.due(dt, .38)) fan(at(20, LIFT - 10), aim(pos, foe.pos), 5, .2, 305, SHARD);
      if (!_casts.left) then("hover", .75);
      break;
    case "blink_out"_s: // to the far side
      // The .4 here and in "blink_in" has to equal the length of the state, or the fade would
      // begin or end with a jump.
      _fade = clamp(_state_time / .4, 0, 1);
      // It moves in the frame in which the states change, when it has faded out, so the jump
      // itself isn't seen.
      if (then("blink_in", .4, {"teleport_in", -6, .8})) {
        // With the anchor at 640 and the foe at 700, x falls between 340 and 460. Without a foe it
        // goes to the right.
        double x = _anchor.x + (foe && foe.pos.x > _anchor.x ? -1 : 1) * rnd.real(180, 300);
        Vec2 to{arena.in(into_sight({x, pos.y}, 24).x, 40), _anchor.y + rnd.real(-30, 20)};
        while (!fits({}, to) && abs(to.x - x) > 24) to.x += sign(x - to.x) * 24; // he is where the roof is low
        // If no place fits, it stays where it was, but still fades in and throws its ring.
        if (fits({}, to)) pos = to;
      }
      break;
    case "blink_in"_s:
      _fade = 1 - clamp(_state_time / .4, 0, 1);
      if (then("hover", .85, {"ice_crack", -4, .8})) arrive();
      break;
    default: lost();
    }
    // After the switch and in every state: a blink begun in this frame counts at once, and the
    // protection ends by itself with "blink_in".
    untouchable(in("blink_out", "blink_in"));
  }

  void next_attack() {
    bool weak = left <= .4;
    switch (State(any({{"icicles", 2}, {"shards", 2}, {"blink_out", 2}}))) {
    case "icicles"_s: _casts = {weak ? 10 : 7, .3}; return _set_state("icicles", 1.6, {"charge_up", -8, 1.3});
    case "shards"_s: _casts = {weak ? 4 : 3, .35}; return _set_state("shards", 1.2, {"ice_crack", -10, 1.8});
    default: _set_state("blink_out", .4, {"hiss", -8, 1.4});
    }
  }
  void arrive() {
    // The random turn puts the gaps of the ring somewhere else at each arrival.
    fire_ring(left > .4 ? 10 : 14, 185, RING, rnd.real(0, TAU));
    // The blink is counted even before it is hurt, so the first arrival after that may already
    // call the mirrors.
    if (++_blinks < 2 || !hurt) return;
    // A single mirror still standing holds back new ones. `_blinks` isn't reset then, so the next
    // arrival tries again.
    for (Creature *c : boss_minions)
      if (c->creature_id() == "rime_mirror") return;
    _blinks = 0;
    std::vector<double> spots{-260, -130, 130, 260};
    // With it 200 px left of the anchor, -260 and -130 are both within 90 px and go. It can rule
    // out two spots at most and the foe one, so at least one of the four is left.
    std::erase_if(spots, [&](double x) { // nor where he may be jumping
      return abs(_anchor.x + x - pos.x) <= 90 || abs(_anchor.x + x - foe.pos.x) <= 60;
    });
    rnd.shuffle(spots);
    for (size_t i = 0; i < min(spots.size(), 2); i++) {
      Vec2 at{arena.in(_anchor.x + spots[i], 40), _anchor.y + rnd.real(-30, 20)};
      if (summon("rime_mirror", at)) PFX::sparkle(*parent(), at, ICE, 16, 30);
    }
    play({.snd = {{"ice_crack", -2, .6}}}, pos);
    hint_now("rime_mirror_told", "Three of it now, in the ice.");
  }
  // For the shards it climbs to 1 as the next cast comes near. For the icicles it climbs over the
  // first .3 s, the wait before the first one falls, and is 0 after that.
  double _tell_k() override {
    if (in("shards") && _casts.left && !_dying) return clamp(1 - _casts.t / .35, 0, 1);
    return in("icicles") && _state_time > 1.3 ? clamp((1.6 - _state_time) / .3, 0, 1) : 0;
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    _fade = rnd.chance(.25 + .3 * k) ? .35 : 1;
    // Both belong to the `if`: from .15 on it is drawn further back and sinks at 150 px/s.
    if (k > .15) z = -1, _death_origin.y += 150 * dt; // back into the ice
    if (k < 1) return;
    _last_sprite = {};
    if (arena.floor > 0) _death_origin.y = arena.floor; // the ice bursts, not the rock far below
  }

  void _draw_body(Pen &p) override {
    p.wash.a = float(_fade);
    // Four shards circle on a flat ellipse. Those in its lower half count as near; one call before
    // the body and one after it draw each shard once, on the right side of the robe.
    auto shards = [&](bool near) {
      for (int i = 0; i < 4; i++)
        if (double a = 1.5 * _t + i * PI / 2; (std::sin(a) > 0) == near)
          p.blit("rime_shard", {near}, paint_shard, {35 * std::cos(a), 18 * std::sin(a) + .6 * LIFT});
    };
    shards(false);
    if (in("icicles"))
      draw_caster(p, _t, RAISED, RAISED, {24, LIFT - 32}, {-24, LIFT - 32});
    else if (in("shards"))
      draw_caster(p, _t, THRUST, HANGS, {30, LIFT - 8}, {-20, LIFT + 6});
    else
      draw_caster(p, _t, HANGS, HANGS, {20, LIFT + 6}, {-20, LIFT + 6});
    // The early return draws the near shards as well, or they would vanish whenever the eyes are
    // shut.
    if (!blink(1.3 * _t, 6, .12) || _fade < .3) return shards(true);
    for (int x : {-1, 7}) p.halo({x, -50}, 5, fade(ICE, .5)).rect({x - 1, -51, 3, 3}, ICE).dot({x, -50}, {});
    shards(true);
  }
};
const Rows<BossRow> here{boss<Rimecaller>(SHEET)};

// Its mirrors break at the first blow. `_home` is where one stands, `_cooldown` runs to its next fan.
void mirror(Creature &c) {
  Boss *real = bosses.first();
  if (!real || real->dying()) {
    PFX::sparkle(*c.parent(), c.pos, ICE, 10, 20);
    return c.free();
  }
  // A zero `_home` means that this is its first frame. The random wait keeps two mirrors called
  // together from casting in step.
  if (c._home == Vec2{}) c._home = c.pos, c._cooldown = rnd.real(1, 1.8);
  c.pos = c._home + Vec2{0, 6 * std::sin(1.6 * c._t + 1)};
  c.face();
  // The time runs on without a foe, so a mirror that has waited long enough casts as soon as there
  // is one.
  if ((c._cooldown -= c.dt) > 0 || !c.foe()) return;
  c._cooldown = rnd.real(1.8, 2.6);
  c.fan(c.at(20, LIFT - 10), aim(c.pos, c.foe()->pos), 3, .25, 250,
    {.lifetime = 2.2, .color = ICE, .radius = 5, .look = "seed"});
  play({.snd = {{"ice_crack", -14, 1.7}}}, c.pos);
}
void draw_mirror(Creature &c, Pen &p) {
  // It fades in to .82 within .41 s; the shimmer below then moves its alpha between 70% and 100%
  // of that, so it stays paler than the real one.
  double k = min(2 * c._t, .82);
  p.wash = p.wash * Color{.85, .95, 1, k * (.85 + .15 * std::sin(9 * c._t))};
  draw_caster(p, c._t, HANGS, HANGS, {20, LIFT + 6}, {-20, LIFT + 6});
  for (int x : {-3, 6}) p.rect({x, -51, 4, 3}, fade("#0d1424", k));
  double y = mod(60 * c._t, 180) - 90; // a sheen runs down it
  p.line({-18, y}, {18, y - 14}, {1, 1, 1, .25 * k}, 2);
}
const Rows<Kind> mirrors{{"rime_mirror", nullptr, 1, {46, 128}, CLOTH,
  {.flies = true,
    .no_champion = true,
    .death_sound = "ice_crack",
    .behave = mirror,
    .draw = draw_mirror,
    .death = [](Creature &c) {
      play({.debris = {10, 200, 0, ICE}, .sparkle = {14, 24, 0, {}}}, c.pos);
    }}}};
} // namespace
