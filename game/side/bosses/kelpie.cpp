// The Kelpie: a water horse in a river. It gallops the length of its pool into the bank and stands there dazed; its
// stamps send waves that shove the logs under, and it sinks, to surge up beneath him.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/swimmer.hpp"

namespace {
// Runs a boss that lives at the surface of a pool as a chain of timed states. wade() is the hub:
// it counts down four cooldowns and, once its own time is up, picks a spout, a gallop, a dive or a
// stamp, which lead back to wade. A stamp, and the landing after a leap, push entries into _waves,
// which roll_waves() moves and lets strike apart from the body. _rear, _sunk and _gait carry the
// pose from the states to the hit parts and the drawing. Without a sea begin() refuses the fight.
constexpr Color WATER = "#2a6a7a", DEEP = "#0e2e38", LIGHT = "#8ad8e0", WEED = "#3a5a2a", EYE = "#c8ffb0",
                FOAM = "#f0fcff";
constexpr double RIDES = 36, HALF = 56, SPEED = 380, CREST = 26, RUN_UP = 200;
constexpr double BED = 60; // px below the line: a wave also carries off who stands down there
const ShotSpec SPOUT{.lifetime = 2.6, .color = LIGHT, .radius = 7, .fall = 980};

void mane(Pen &p);
// The .8 for rear and paw is also the time wade() gives those two states, so change them together.
// A lurk lasts longer than its .9: 2 s, or 1.6 when hurt.
const Sheet SHEET{.key = "kelpie",
  .boss_name = "The Kelpie",
  .max_hp = 190,
  .size = {110, 80},
  .color = WATER,
  .burst_color = LIGHT,
  .death_line = "The Kelpie falls back into the river as one last wave. There's nothing left of it but the mane.",
  .flies = true,
  .gravity = 1500,
  .machine = "river",
  .start = {"wake", 1.6},
  .tells = {{"rear", .8}, {"paw", .8}, {"lurk", .9}},
  .opens = {{"dazed"}},
  .open_spark = LIGHT,
  .blast = {12, {20, 60}, {10, 22}, LIGHT, WATER},
  .remains = mane};

Canvas paint_horse(const int *k) { // whether its teeth show
  Color skin = mix(WATER, DEEP, .2);
  Clay c(204, 176, {102, 88});
  c.grain = .12;
  c.part({{-44, -12}, {-28, -22}, {-4, -15}, {22, -22}, {42, -16}, {50, 0}, {42, 15}, {22, 9}, {0, 15}, {-24, 19},
           {-44, 10}},
    skin, 15);
  c.part(
    {{-14, -19}, {-24, -38}, {-38, -58}, {-52, -64}, {-60, -54}, {-60, -38}, {-58, -18}, {-54, 2}, {-42, 12}, {-24, 4}},
    skin, 13);
  c.slab({{-42, -60}, {-36, -75}, {-48, -65}}, darken(skin, .2), 3);
  if (k[0]) c.part({{-56, -34}, {-72, -20}, {-78, -10}, {-70, -8}, {-58, -20}}, darken(skin, .1), 4);
  c.part({{-42, -58}, {-50, -68}, {-62, -62}, {-76, -42}, {-86, -26}, {-85, -17}, {-76, -16}, {-66, -24}, {-56, -36},
           {-46, -42}},
    lighten(skin, .05), 8);
  c.slab({{-48, -62}, {-45, -79}, {-56, -66}}, skin, 3); // its ears
  if (k[0])
    for (int i = 0; i < 4; i++) c.line({-80. + 5 * i, -16. - 4 * i}, {-79. + 5 * i, -12. - 4 * i}, FOAM, 2);
  // Leaving out every seventh piece of the curve breaks the line up, so it reads as running water.
  // The five rows below fade from .75 to .27 toward the belly.
  auto flow = [&](const std::vector<Vec2> &through, double light) { // water runs down its flanks
    std::vector<Vec2> way = curve(through, false);
    for (size_t i = 1; i < way.size(); i++)
      if (i % 7) c.line(way[i - 1], way[i], mix(skin, LIGHT, light));
  };
  for (int i = 0; i < 5; i++)
    flow({{-54. + 3 * i, -52. + 8 * i}, {-38. + 3 * i, -14. + 4 * i}, {-6, -9. + 4 * i}, {24, -14. + 5 * i},
           {44. - 2 * i, -8. + 5 * i}},
      .75 - .12 * i);
  flow({{-58, -60}, {-72, -42}, {-82, -26}}, .9);
  c.disc(-81, -23, 1.6, DEEP).line({-68, -54}, {-58, -50}, INK, 5).line({-67, -53}, {-60, -50}, EYE, 2);
  return c.outline(INK);
}

void mane(Pen &p) { // of weed, washed up in a heap
  for (int i = 0; i < 17; i++) {
    // Strands lean right and left by turns, and the heap gets lower toward its ends: at i = 7, x
    // is -7 and the height 5 + 9 - .7 = 13.3, while at i = 0, x is -42 and only .8 is left.
    double x = 5. * i - 42, far = i % 2 ? 34 : -34, high = 5. + 3 * (i * 5 % 4) - .1 * abs(x);
    p.path({{x - .3 * far, 1}, {x, -high - 4}, {x + .6 * far, -high}, {x + far, 1. - i % 3}},
      i % 3 == 0 ? lighten(WEED, .2)
        : i % 2  ? Color(WEED)
                 : darken(WEED, .4),
      4);
  }
}

struct Kelpie : Swimmer {
  struct Wave {
    double x;
    int side;
    double life;
  };
  std::vector<Wave> _waves;
  // The first four are cooldowns in seconds, which run only in wade(). _sunk goes from 0, afloat,
  // to 1, under; _rear is how far the body tips up about its hip, negative for a hanging head;
  // _lurk is the x at which it waits below and leaps out.
  double _stamp = 3, _gallop = 6, _dive = 9, _spout = 3, _sunk = 0, _lurk = 0, _rear = 0, _gait = 0;
  int _legs = 0;
  Struck _washed;
  HitPart *_head = nullptr, *_neck = nullptr;

  double rides() const { return line() - RIDES + 3 * std::sin(2.2 * _t); }
  // Steers by speed, not by place: each second's speed is six times the gap to the bobbing water
  // line, so it settles softly from wherever a state left it. It has to be called every step, or
  // the last speed stays.
  void ride(double sag = 0) { velocity.y = 6 * (rides() + sag - pos.y); }
  Kelpie() { _deep = -RIDES; }
  bool begin() override {
    if (!sea) return false;
    // From here on lo and hi bound the middle of the body, so half its length still fits between
    // it and the bank.
    lo += HALF, hi -= HALF;
    _head = &part(24), _neck = &part(20), _head->touch = _neck->touch = 0;
    return true;
  }
  bool wades() const { return foe && over_sea(foe.pos.x, HALF + 16); } // he is over the water

  void step(double delta) override { // its waves run on while it is staggered
    Swimmer::step(delta);
    if (held() && !_dying) roll_waves();
  }
  void fight() override {
    announce();
    roll_waves();
    // At this rate it is under in .6 s, just as long as the sink state lasts. wade() brings _sunk
    // back at a pace of its own, hence the exception.
    if (!in("gallop", "wade")) ease(_sunk, in("sink", "lurk"), 1 / .6);
    switch (_state) {
    case "wake"_s:
      velocity = {};
      then("wade", 2);
      break;
    case "wade"_s: wade(); break;
    case "rear"_s:
      brake(600);
      ride();
      ease(_rear, 1, 3);
      if (then("stamp", .4)) stamp(hurt);
      break;
    case "stamp"_s:
      velocity = {};
      ease(_rear, 0, 8);
      then("wade", 1.2);
      break;
    case "paw"_s:
      stop();
      ride();
      if (foe) face();
      _rear = .15 + .1 * std::sin(14 * _t);
      if (chance(14)) PFX::sparks(*parent(), at(40, 36), FOAM, unit({direction, -1}), 2, 120, 40);
      if (!then("gallop", 3, {"dash", -2, .6})) break;
      // With less than 200 px ahead the charge would be over at once, so it starts the other way.
      // Two legs make bank() turn it round at the far end, and it still comes past him before it
      // is dazed.
      if ((direction > 0 ? hi - pos.x : pos.x - lo) < RUN_UP)
        direction = -direction, _legs = 2; // away, and back to him
      velocity.x = 300. * direction;
      break;
    case "gallop"_s:
      _rear = 0;
      drive(580. * direction, 1400);
      ride();
      _gait += abs(velocity.x) * dt * .06;
      if (chance(30)) PFX::sparks(*parent(), at(-30, 36), FOAM, unit({-direction, -1}), 2, 160, 40);
      // Running out of the 3 s counts as reaching the bank, so a gallop that gets stuck still
      // ends.
      if (up() || (direction > 0 ? pos.x >= hi : pos.x <= lo)) bank();
      break;
    case "dazed"_s:
      velocity = {};
      ride(8);
      ease(_rear, -.25, 3);
      then("wade", 1.4);
      break;
    case "sink"_s:
      brake(400);
      // The height aimed for slides down with _sunk, to 90 px below where it floats, so the dive
      // follows the same clock as the fading of its hit parts.
      velocity.y = 8 * (rides() + 90 * _sunk - pos.y);
      if (then("lurk", hurt ? 1.6 : 2)) _lurk = pos.x;
      break;
    case "lurk"_s:
      // It holds still for .5 s, then creeps after him at 260 px/s until the leap: at most 390 px
      // in a lurk of 2 s, or 286 in one of 1.6 s. Whoever keeps moving can get out from above it.
      if (foe && _state_time > .5) _lurk = toward(_lurk, clamp(foe.pos.x, lo, hi), 260 * dt);
      pos = {_lurk, line() + 60}, velocity = {};
      if (chance(10)) PFX::sparks(*parent(), {_lurk + rnd.real(-30, 30), line()}, FOAM, {0, -1}, 1, 60, 20);
      if (!then("surge", .9, {"splash", 2, .6})) break;
      // Under the sheet's gravity of 1500 this carries it some 224 px up, about 164 above the
      // water. _sunk drops to 0 at once, so that it can be seen and hit from the first moment of
      // the leap.
      velocity = {0, -820};
      _sunk = 0;
      harm(abs(foe.pos.x - _lurk) < HALF + 16 && foe.pos.y > line(), pos); // also whom the river has carried to its end
      play({.sparks = {16, 320, 70, FOAM}, .kick = .2}, {_lurk, line()});
      break;
    case "surge"_s:
      _rear = .6;
      // It starts below the line, so height alone would end the leap in its first step; it must be
      // falling as well. The landing sends out one pair of waves.
      if (velocity.y < 0 || pos.y < rides()) break;
      stamp(false);
      _set_state("wade", 1);
      break;
    default: lost();
    }
    if (!in("lurk")) pos.x = clamp(pos.x, lo, hi);
    // Gravity works only during the leap. In the other states ride() and its like set the vertical
    // speed, and the two would pull against each other.
    uses_gravity = in("surge");
    bool seen = !in("lurk") && _sunk <= .6;
    spare(in("dazed"));
    // This comes after spare(), so that being out of sight has the last word on contact damage.
    if (!seen) contact_damage = 0; // nobody is hurt by what he cannot see
    _head->put(pos + risen({64, -58}), seen), _neck->put(pos + risen({36, -46}), seen);
  }
  void wade() {
    ease(_rear, 0, 3), ease(_sunk, 0, 2);
    if (foe) face();
    drive(abs(dx) < 120 ? 0 : direction * (hurt ? 110 : 85) * rage, 300);
    ride();
    _gait += abs(velocity.x) * dt * .06;
    // These stand still during an attack, so the pauses are counted in time spent wading, and
    // shrink as rage grows.
    for (double *cd : {&_stamp, &_gallop, &_dive, &_spout}) *cd -= dt * rage;
    if (!foe || !up()) return;
    // A cooldown starts again only when it is asked for and found ready. In the tests below the
    // condition on his place therefore comes first: an attack that doesn't suit is kept, not
    // spent. Their order is also their rank when several are ready.
    auto ready = [](double &cd, double again) { return cd <= 0 && (cd = again, true); };
    if (!wades() && ready(_spout, hurt ? 2.2 : 3)) return spout(hurt ? 5 : 3);
    if ((abs(dx) > 260 || !wades()) && ready(_gallop, hurt ? 7 : 9)) {
      _legs = hurt ? 2 : 1;
      return _set_state("paw", .8, {"charge_up", -4, .5});
    }
    if (wades() && ready(_dive, hurt ? 8 : 11)) return _set_state("sink", .6, {"splash", -2, .5});
    if (ready(_stamp, hurt ? 4 : 5.5)) return _set_state("rear", .8, {"growl", -4, 1.3});
    _set_state("wade", .6);
  }
  void bank() {
    // One leg ends dazed at the first bank; with two, 2 - 1 = 1 sends it back and the next bank
    // dazes it. The direction must flip before the new gallop, or the same end would be met again
    // in the next step.
    if (--_legs > 0) {
      direction = -direction, velocity.x = 200. * direction;
      return _set_state("gallop", 3);
    }
    stop();
    play({.dust = {12, 160, 0, FOAM}, .kick = .3}, at(60, 20));
    hint_now("kelpie_dazed_seen", "It ran into the bank!");
    _set_state("dazed", 1.8, {"impact", 0, .6});
  }
  void stamp(bool twice) {
    play({.snd = {{"splash", 0, .7}}, .sparks = {14, 260, 60, FOAM}, .kick = .25}, at(30, 36));
    for (int side : {-1, 1}) {
      _waves.push_back({pos.x + 50 * side, side, 4});
      // The second pair starts on the far side of the body and has to pass beneath it, which puts
      // it 110 px behind the first, or about .29 s at 380 px/s: two jumps in quick succession.
      if (twice) _waves.push_back({pos.x - 60 * side, side, 4.6});
    }
  }
  void roll_waves() {
    for (Wave &w : _waves) {
      Vec2 was{w.x, line()};
      w.x += w.side * SPEED * dt, w.life -= dt;
      if (!over_sea(w.x, HALF + 16)) w.life = 0; // on the banks
      for (Machine *log : machines_of("logs", {w.x, line()}, 60))
        if (abs(log->heart({}).x - w.x) < 40) log->use();
      // The box is 26 + 15 + 60 = 101 px high with its middle 9.5 below the line, so it spans from
      // 41 above to 60 below. The waves share _washed, so they keep one common record of whom they
      // struck.
      if (w.life > .3) // until it has all but faded; whose feet are over its crest has jumped it
        strike(Shape::box(56, CREST + 15 + BED), {w.x, line() + (BED - CREST - 15) / 2},
          {.player = 1, .rest = .8, .from = was, .fling = {260, 0}}, &_washed);
      if (chance(20)) PFX::sparks(*parent(), {w.x, line() - 10}, FOAM, unit({w.side, -1}), 1, 120, 20);
    }
    // Dead waves are swept out after the loop, since erasing within it would upset the iteration.
    std::erase_if(_waves, [](const Wave &w) { return w.life <= 0; });
  }
  void spout(int n) {
    _rear = .5;
    Vec2 from = at(50, -40);
    for (int i = 0; i < n; i++) { // they come down about him, on whichever bank he stands
      double off = i - (n - 1) / 2., up = 560 + 25 * abs(off);
      // Time until a shot thrown up at this speed comes down to his height; dividing the distance
      // by it gives the sideways speed. Level with him, 560 up takes 2 * 560 / 980 = 1.14 s. If he
      // stands higher than the shot can climb, the root is held at 0 and the time to the peak is
      // used.
      double secs = (up + std::sqrt(max(up * up + 2 * SPOUT.fall * (foe.pos.y - from.y), 0))) / SPOUT.fall;
      fire(from, {clamp((foe.pos.x + 60 * off - from.x) / secs, -520, 520), -up}, SPOUT);
    }
    _set_state("wade", 1, {"enemy_shot", -2, .6});
  }
  Vec2 _tell_at() override { // its head, as it rears; or where it will leap out
    if (in("lurk")) return {0, line() - pos.y};
    return risen({64, -58});
  }
  Vec2 risen(Vec2 at) const { // a place on its body, as it rears
    // The same pivot and angle as the pen in _draw_body(), so that head and neck can be hit where
    // they are drawn. Change both together.
    Vec2 hip{-34, 24}, now = hip + (at - hip).turned(-.55 * _rear);
    return {direction * now.x, now.y};
  }
  // The same limit of .6 as for being seen in fight(): what can't be seen can't be hurt.
  bool _blocks(const Impact &hit) override { return in("lurk") || _sunk > .6 || Boss::_blocks(hit); }

  void _death_started() override {
    // While lurking _draw_body() shows just rings and eyes and returns, so the death would have no
    // body to show.
    if (in("lurk")) _state = "wade"; // it is seen
  }
  void _death_shudder(double k) override { // back into the river
    Boss::_death_shudder(k);
    ease(_death_origin.y, rides() + 80, 70);
  }
  void _draw_body(Pen &p) override {
    if (!sea) return;
    Pen room = p.room();
    for (const Wave &w : _waves) {
      double k = clamp(w.life, 0, 1), lean = 9. * w.side;
      std::vector<Vec2> crest{{w.x - 34, line() + 6}, {w.x - 16 + lean * .3, line() - .55 * CREST * k},
        {w.x + lean, line() - CREST * k}, {w.x + 18 + lean * .3, line() - .5 * CREST * k}, {w.x + 34, line() + 6}};
      std::vector<Vec2> edge = curve(crest, false);
      room.poly(edge, fade(LIGHT, .75 * k)).path(edge, fade(FOAM, k), 3);
      for (int i = 0; i < 3; i++)
        room.disc({w.x + lean + 8. * (i - 1), line() - CREST * k + 2 * std::sin(9 * _t + i)}, 3, fade(FOAM, k));
    }
    // The water boils where it leaps out, down to the ground.
    double boils = in("lurk") ? _tell_k() : in("surge") && !_dying ? clamp(2.5 * _state_time - 1, 0, 1) : 0;
    // In a lurk the foam grows with the tell; in a leap it returns after .4 s and is full at .8,
    // shortly before it lands. It spreads 68 px to either side, close to the 72 within which the
    // leap hurts.
    for (int i = 0; i < 18 && boils > 0; i++) {
      double k = mod(1.7 * _t + .37 * i, 1.);
      room.disc({_lurk + (i - 8.5) * 8, line() + 70 * (1 - k)}, 2 + 3 * k, fade(FOAM, .8 * boils));
    }
    if (in("lurk")) { // rings on the water, and two eyes below
      for (int i : {0, 1}) {
        double k = mod(1.5 * _t + .5 * i, 1.);
        room.arc({_lurk, line() + 3}, 16 + 34 * k, PI, TAU, fade(FOAM, .9 * (1 - k)), 2);
      }
      for (int i : {-1, 1}) room.disc({_lurk + 8 * i, line() - 3}, 2.5, EYE);
      return;
    }
    Pen q = p.turned({-34, 24}, -.55 * _rear);
    auto leg = [&](int i) {
      bool fore = i > 1, runs = in("gallop");
      // _gait grows with the way covered, so the feet keep pace with the ground: one full step in
      // about 105 px, half that in a gallop. A foot is lifted only while it swings forward.
      double swing = std::sin(_gait * (runs ? 2 : 1) + 1.6 * i) * (runs ? 24 : 8);
      Vec2 hip{std::array{-36., -28., 26., 36.}[size_t(i)], -4}, foot{hip.x + swing, 40 - max(swing, 0) * .4},
        knee = mix(hip, foot, .5) + Vec2{fore ? 3. : -7., 0};
      if (fore && _rear > .3)
        foot = hip + Vec2{14. + 8 * (i - 2), 30 - 16 * _rear}, knee = hip + Vec2{20. + 4 * (i - 2), 4};
      Color c = mix(WATER, DEEP, i % 2 ? .25 : .6);
      sinew(q, {hip, knee}, fore ? 14 : 17, 8, c), sinew(q, {knee, foot}, 7, 5, c);
      q.disc(foot, 5, fade(FOAM, .8));
    };
    // Legs 0 and 2 are the darker, far pair and go behind the body; 1 and 3 are drawn after it.
    leg(0), leg(2);
    for (int i = 0; i < 7; i++) { // its tail
      double sway = 4 * std::sin(2.5 * _t + .7 * i);
      q.path({{-46, -22. + i}, {-62 - i, -14. + 3 * i + .5 * sway}, {-70 - i, 6. + 4 * i + sway},
               {-66, 26. + 3 * i + 2 * sway}},
        i % 2 ? Color(WEED) : darken(WEED, .4), 4);
    }
    q.blit("kelpie", {in("rear", "paw", "surge")}, paint_horse, {0, -14});
    leg(1), leg(3);
    for (int i = 0; i < 13; i++) { // and its mane of weed
      Vec2 root = mix(Vec2{52, -80}, Vec2{16, -32}, i / 12.) - Vec2{4 * std::sin(PI * i / 12.), 0};
      auto hangs = [&](double k) {
        return root + Vec2{-7 * k - 3 * (i % 3) * k, 9 * k + 3 * std::sin(3 * _t + i + k)};
      };
      q.path({root + Vec2{6, 0}, hangs(1), hangs(2), hangs(3 + i % 2)},
        i % 3 == 0 ? lighten(WEED, .2)
          : i % 2  ? Color(WEED)
                   : darken(WEED, .4),
        4);
    }
    q.halo({63, -66}, 12, fade(EYE, .5));
    drift(6, .7, _t, [&](int i, double k) { p.rect({-38. + 15 * i, 12 + 26 * k, 2, 4}, fade(LIGHT, .8 * (1 - k))); });
    if (in("dazed")) draw_daze(p, {62, -92});
  }
};
const Rows<BossRow> here{boss<Kelpie>(SHEET)};
} // namespace
