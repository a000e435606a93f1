// The Drumgut: eats waste drums, which fall from a chute, and spits the steel back. A drum that bursts in its mouth or
// beside it makes it retch, and then it is soft.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"

namespace {
constexpr Color HIDE = "#4c5630", SLOP = "#9af020", STEEL = "#b4b4aa", DRUM = "#c8a020", DIRT = "#6a5a3a";
// GRIP is how hard it brakes. FEET is half its height of 70, so pos.y + FEET is the ground line.
constexpr double GRIP = 1400, FEET = 35, CHUTE = 540;
// The timer drops no more while this many lie there; crash() may add one over it.
constexpr size_t DRUMS = 3;
const ShotSpec SHARD{.lifetime = 2.4, .color = STEEL, .radius = 6, .look = "seed", .fall = 380},
  LOB{.lifetime = 3, .color = SLOP, .radius = 8, .fall = 640}, WAVE{.lifetime = 1.6, .color = SLOP, .radius = 9},
  ARC{.lifetime = 1.6, .color = SLOP, .radius = 6, .fall = 500},
  SPRAY{.lifetime = 1.4, .color = SLOP, .radius = 5, .from_player = false, .fall = 700};

void lies(Pen &p);
// brace, crouch, slop and steel have the same times in `tells` as in the _set_state calls that
// start them.
const Sheet SHEET{.key = "drumgut",
  .boss_name = "The Drumgut",
  .max_hp = 90,
  .size = {150, 70},
  .color = HIDE,
  .burst_color = SLOP,
  .death_line =
    "The Drumgut rolls onto its side in the slop. Drum hoops and lids spill out of its gut: years of Rustfang waste, "
    "and the steel it couldn't keep down.",
  .death_sound = "thornmaw_death",
  .gravity = 1500,
  .room = {28, 18},
  .start = {"wake", 1.4},
  .head = {96, 10},
  .tells = {{"brace", .6}, {"crouch", .45}, {"slop", .9}, {"steel", .6}},
  .blast = {8, {36, 70}, 24, SLOP},
  .wilt = {.55, .52, .44},
  .remains = lies};

// They look to the left.
Canvas paint_body(const int *k) { // whether a drum glows in its belly
  Ramp hide = material_ramp(HIDE), sac = hue_ramp(k[0] ? Color("#a8d040") : Color("#7c9450"), 7),
       glow = PIX::ramp_colors("glow"), rust = PIX::ramp_colors("rust");
  Canvas c(196, 112, {98, 62}), hump(196, 112, {98, 62}), belly(196, 112, {98, 62});
  hump.oval({6, -14}, {80, 40}, INK).oval({-56, -6}, {32, 30}, INK).oval({66, -2}, {26, 26}, INK);
  dome(c, hump, hide, 26, {.grain = .55, .seed = 4});
  belly.oval({0, 16}, {64, k[0] ? 29. : 26}, INK);
  for (int y = -12; y < 48; y++)
    for (int x = -66; x < 66; x++) {
      if (!belly.filled(x, y)) continue;
      // `r` is the distance from the middle of the belly, near 1 at its rim, which is painted
      // dark. `line` is where the glowing slop begins: at about y = 18 when empty and y = 6 with a
      // drum inside.
      double dx = x / 64., dy = (y - 16) / 28., r = dx * dx + dy * dy, line = (k[0] ? 6 : 18) + 2 * std::sin(.2 * x);
      // The glow darkens by one step every 6 px: 12 px under the surface it is 5 - 2 = 3. The
      // clamp keeps the index inside the ramp.
      Rgba p = y > line ? glow[size_t(clamp(5 - int((y - line) / 6), 1, 5))] : pick(sac, .8 - .3 * dy - .25 * dx, x, y);
      c.set_px(x, y, r > .86 ? sac[1] : p);
    }
  for (auto [x, y] : {std::array{-28, 26}, {10, 30}, {34, 22}})
    c.rect(x, y, 9, 4, rust[2]).rect(x, y, 9, 1, rust[4]); // what it can't digest
  for (int i = 0; i < 6; i++)
    c.line({-46 + 18 * i, -8 + abs(i - 2) * 3}, {-52 + 20 * i, 36 - abs(i - 2) * 5}, darken(Color(sac[2]), .2), 2)
      .line({-45 + 18 * i, -8 + abs(i - 2) * 3}, {-51 + 20 * i, 36 - abs(i - 2) * 5}, sac[5]);
  for (int i = 0; i < 60; i++) { // warts
    int x = int(-80 + 166 * PIX::noise(i, 1, 8)), y = int(-52 + 46 * PIX::noise(i, 2, 8));
    // Warts sit on the hide and keep clear of the belly, which is why the point 4 px lower is
    // tested too.
    if (c.filled(x, y) && !belly.filled(x, y + 4))
      c.disc(x, y, 2.5, hide[1]).disc(x, y - 1, 1.6, i % 6 ? hide[5] : Rgba(to8(SLOP)));
  }
  for (auto [x, y, r] : {std::array{-22, -44, 17}, {16, -50, 20}, {50, -38, 14}}) // hoops, grown in
    for (double a = PI + .3; a < TAU - .3; a += .03) {
      Vec2 at = Vec2{x, y + 12} + polar(a) * Vec2{r, r * .9};
      c.rect(int(at.x), int(at.y), 2, 4, rust[a < 4.7 ? 4 : 2]);
    }
  c.rect(-60, -22, 20, 14, "#7a8088").rect(-60, -22, 20, 1, "#b8c0c8").rect(-60, -9, 20, 1, "#3a4048");
  for (int x : {-58, -44}) c.rect(x, -20, 2, 2, "#d8e0e8").rect(x, -12, 2, 2, "#d8e0e8");
  for (int i = 0; i < 7; i++) c.rect(-44 + 15 * i, 40 - abs(i - 3) * 4, 2, 5 + i * 3 % 7, SLOP);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how wide its mouth is, 0 to 3; whether it retches
  double gape = std::array{2, 9, 17, 25}[size_t(k[0])];
  Ramp hide = material_ramp(lighten(HIDE, .04)), bone = hue_ramp("#d8c890", 6);
  Canvas c(128, 108, {70, 52});
  // Each half of the head is shaded and outlined on a canvas of its own, so that the line also
  // runs where one lies over the other.
  auto solid = [&](const std::vector<Vec2> &points, Color base, int seed) {
    Canvas mask(128, 108, {70, 52}), part(128, 108);
    mask.poly(points, INK);
    dome(part, mask, material_ramp(base), 12, {.grain = .5, .seed = seed});
    c.put(part.outline(INK), -70, -52);
  };
  // The inside of the mouth comes first; the lower jaw, the upper jaw and the teeth are laid over
  // it.
  fill_poly(
    c, {{30, -6}, {-50, -gape}, {-48, gape + 3}, {30, 10}}, {"#1a0a10", "#341424", "#56203a", "#7a2e48"}, -.15, 0);
  if (k[0] > 1) fill_ball(c, {6, 3}, {14, gape * .55}, PIX::ramp_colors("glow"), .1);
  solid(
    {{36, 4}, {0, 4 + gape * .4}, {-48, gape + 1}, {-54, gape + 7}, {-40, gape + 15}, {0, gape * .6 + 20}, {30, 22}},
    lighten(HIDE, .08), 3);
  solid({{36, -28}, {10, -34}, {-14, -28 - gape * .3}, {-44, -14 - gape * .8}, {-58, -6 - gape}, {-54, 1 - gape},
          {0, -2 - gape * .3}, {36, 6}},
    HIDE, 5);
  for (int i = 0; i < 10; i++) {
    double t = i / 10., x = -50 + 58 * t;
    // The teeth follow the edges of the jaws: at the snout the full gape, farther back toward 30%
    // of it.
    int up = int(mix(-gape, -gape * .3, t)), down = int(mix(gape + 2, 6 + gape * .3, t)),
        tall = std::array{7, 4, 5, 3, 7, 4, 5, 4, 6, 3}[size_t(i)];
    c.poly({{x, up}, {x + 5, up}, {x + 2, up + tall}}, bone[5]);
    // Every third tooth of the lower jaw is missing.
    if (i % 3 != 1) c.poly({{x + 2, down + 2}, {x + 7, down + 2}, {x + 4, down + 2 - tall}}, bone[4]);
  }
  c.poly({{-30, -gape * .7}, {-26, -gape * .7}, {-31, 10 - gape * .6}}, STEEL)
    .rect(-30, int(-gape * .7), 2, 3, DRUM); // stuck between them
  int ey = int(-20 - gape * .3);
  for (int x : {4, 19}) {
    c.disc(x, ey, 7, hide[0]);
    if (k[1])
      c.line({x - 5, ey - 2}, {x + 4, ey + 2}, "#d8f050", 2);
    else
      c.disc(x, ey, 5.4, "#b0c020").disc(x, ey, 3.5, "#f0ff70").rect(x - 1, ey - 4, 2, 8, "#1a1a08");
  }
  c.line({-4, ey - 8}, {26, ey - 6}, hide[5], 3).line({-4, ey - 5}, {26, ey - 3}, hide[0], 2);
  for (auto [x, y] : {std::array{-50, -8}, {-44, -12}}) c.rect(x, int(y - gape * .85), 3, 2, INK);
  for (int i = 0; i < (k[0] > 1 || k[1] ? 4 : 0); i++)
    c.rect(-46 + 14 * i, int(gape * (1 - .15 * i)) + 13, 3, 8 + i * 5 % 9 + 5 * k[1], SLOP);
  return c.outline(INK);
}
Canvas paint_tail(const int *k) { // its radius
  int r = k[0];
  // The canvas grows with the radius, with 5 px to spare around the ball for the spike and the
  // outline.
  Canvas c(2 * r + 10, 2 * r + 10, {r + 5, r + 6});
  fill_poly(c, {{-4, -r + 3}, {1, -r - 3}, {5, -r + 3}}, lit(material_ramp(lighten(HIDE, .2))));
  fill_ball(c, {0, 0}, {r, .85 * r}, lit(material_ramp(darken(HIDE, .08))), 0, .1);
  return c.outline(INK);
}
Canvas paint_drum(const int *k) { // whether it is dented
  Ramp paint = material_ramp(DRUM), steel = material_ramp("#8a8a80");
  Canvas c(34, 46, {17, 23});
  for (int y = -18; y < 19; y++)
    for (int x = -13; x < 13; x++)
      c.set_px(x, y, pick(paint, .5 + .35 * std::cos((x / 13. + .35) * PI / 2) - .2 * max(x / 13., 0), x, y));
  for (int y : {-16, 0, 15})
    c.rect(-13, y, 26, 3, steel[3]).rect(-13, y + 2, 26, 1, steel[1]).rect(-9, y, 5, 1, steel[5]);
  c.rect(-11, -20, 22, 3, steel[2]).rect(-11, -20, 22, 1, steel[4]);
  for (int i = 0; i < 3; i++)
    c.line(Vec2{-2, 8} + polar(PI / 2 + i * TAU / 3, 2), Vec2{-2, 8} + polar(PI / 2 + i * TAU / 3, 5), "#1a1408", 3);
  for (int x : {-10, -9, 0, 5})
    c.rect(x, -18, 2, 6 + abs(3 * x) % 8, "#5ac010").rect(x, -18, 1, 4 + abs(3 * x) % 8, SLOP);
  if (k[0]) c.line({4, 1}, {8, 9}, paint[0], 2).line({5, 1}, {9, 9}, paint[5]).rect(5, 5, 2, 5, SLOP);
  return c.outline(INK);
}

// Drums fall, lie there, and burst.
void roll(Creature &c) {
  if (c.on_floor) c.brake(500);
  // The side comes from its id and not from chance, so a drum keeps to one way while it shares its
  // spot.
  if (c.on_floor && shares_spot(c)) c.velocity.x = c.id % 2 ? 60 : -60; // off another one
  c.slide();
}
// Runs when a drum dies. The blast and the shots are its own; the boss hears of it through
// tell_creatures and answers in happened().
void burst(Creature &c) {
  explosion(c.pos, 34, SLOP);
  play({.debris = {8, 220, 0, DRUM}, .kick = .12}, c.pos);
  for (int i = 0; i < 6; i++)
    fire(*c.parent(), c.pos - Vec2{0, 10}, polar(-PI * (.15 + .14 * i), rnd.real(200, 300)), SPRAY);
  tell_creatures("drum", c.pos, 155);
}
void draw_drum(Creature &c, Pen &p) {
  p.blit("waste_drum", {c.hp < c.max_hp}, paint_drum, {}, c.on_floor ? 0 : .3 * std::sin(5 * c._t));
}
// A drum at 0 hp no longer counts: not as a meal, and not toward DRUMS.
bool is_drum(const Creature &c) { return c.creature_id() == "waste_drum" && c.hp > 0; }

void lies(Pen &p) { // what spilled out of its gut
  p.dome({0, 3}, 96, 9, darken(SLOP, .6)).dome({-8, 3}, 70, 7, darken(SLOP, .35));
  p.blit("waste_drum", {1}, paint_drum, {-58, -12}, PI / 2).blit("waste_drum", {1}, paint_drum, {44, -14}, 1.2);
  for (auto [x, y, r] : {std::array{-22., -12., 13.}, {8., -9., 10.}, {70., -8., 9.}}) // hoops
    p.ring({x, y}, r, INK, 5).ring({x, y}, r, STEEL, 2);
  for (double x : {-4., 24., -84.}) // lids
    p.blob({x, -2}, {13, 4}, INK).blob({x, -2}, {11, 2}, STEEL);
}

// A meal goes from next_attack through forage and gulp to steel. A drum that bursts close by
// breaks off whatever it is doing and leads to retch. The drums live in boss_minions, which is
// where the boss counts and picks them.
struct Drumgut : Boss {
  // _next is the time to the next shot and _drop the time to the next drum. _up and _jaw go from 0
  // to 1. _steps is the phase of its walk, and _dirt paces the pawing.
  double _next = 0, _drop = 2.5, _up = 0, _jaw = 0, _dirt = 0, _steps = 0;
  double _tucked = 0; // so far its head is drawn in, by a wall: it is longer than its box
  // Shots or volleys still to come. Whoever starts "steel" or "slop" must set it together with
  // _next.
  int _more = 0;
  // Zero means not yet set; the first frame of the fight fixes it.
  Vec2 _chute;
  double _over = 0;                 // onto its side, as it dies
  bool _full = false, _fed = false; // a drum is in its belly; its last choice was one
  // A drum can burst on the way to it, so read it through meal(), which gives null for one that is
  // gone or dead.
  Ref<Creature> _meal;
  HitPart *_head = nullptr, *_back = nullptr, *_tail = nullptr; // outside its box

  bool begin() override {
    _head = &part(32), _back = &part(0), _tail = &part(18);
    _back->shapes = {Shape::box(136, 36)};
    for (HitPart *p : {_head, _back, _tail}) p->touch = 0;
    return true;
  }
  // Moves with the raised head and with the tucked neck, so shots and swallowed drums meet the
  // mouth as it is drawn.
  Vec2 mouth() const { return at(104 - _tucked, -4 - 26 * _up); }
  Creature *meal() const {
    Creature *c = _meal.get();
    return c && c->hp > 0 ? c : nullptr;
  }
  size_t drums() const {
    size_t n = 0;
    for (Creature *c : boss_minions) n += is_drum(*c);
    return n;
  }

  void fight() override {
    announce();
    // y grows downward, so max takes the lower of two places: 540 px over the boss or 24 px under
    // the roof. With the boss at 600 and the roof at 100 that is max(60, 124) = 124.
    if (_chute == Vec2{}) _chute = {pos.x, max(pos.y - CHUTE, arena.roof + 24)};
    _next -= dt;
    ease(_jaw, in("gulp", "slop", "steel", "retch"), 5);
    ease(_up, in("gulp"), 3);
    // The timer runs even when enough drums lie there. That drop is then lost, and the next comes
    // a full period later.
    if (due(_drop, dt, left > .5 ? 6.5 : 4.2) && drums() < DRUMS) drop_drum();
    Creature *drum = meal();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (rested(GRIP)) next_attack();
      break;
    case "dazed"_s:
      brake(GRIP);
      if (up()) next_attack();
      break;
    case "prowl"_s:
      face();
      drive(direction * 110 * rage, 600);
      if (up() || abs(dx) < 120) next_attack();
      break;
    case "brace"_s: // it backs off a little
      // Backward but still facing him, so that the charge goes the way it looks.
      drive(-direction * 40, 900);
      paw();
      if (then("charge", 2.2, {"thunder", -8, 1.6})) play({.kick = .15}, pos);
      break;
    case "crouch"_s:
      brake(900);
      paw();
      if (!then("leap", 2)) break;
      // Set once, at the jump. At 660 px/s against a gravity of 1500 it is in the air for .88 s,
      // so a speed of dx px/s brings it 88% of the way, and 352 px at most.
      velocity = {clamp(foe ? dx : 200, -400, 400), -660};
      mark_landing(66);
      play({.dust = {8, 70, 0, darken(SLOP, .3)}}, pos + Vec2{0, FEET});
      break;
    case "charge"_s:
      velocity.x = direction * 410 * rage;
      slide();
      // A wall ends the charge in a crash; without one it ends by itself after 2.2 s.
      if (blocked())
        crash();
      else
        then("rest", .6);
      break;
    case "leap"_s:
      // The leap has 2 s and _state_time counts down, so the first .2 s don't count as a landing.
      // It may still be touching the floor then.
      if (landed() && _state_time < 1.8) flop(), _set_state("rest", .75);
      break;
    case "forage"_s:
      if (!drum) return _set_state("rest", .3);
      direction = drum->pos.x < pos.x ? -1 : 1;
      drive(direction * 170 * rage, 900);
      // Before its mouth or anywhere under its body: a drum between its feet can't be reached by
      // walking on.
      if (abs(drum->pos.x - mouth().x) < 26 || abs(drum->pos.x - pos.x) < size.x / 2)
        stop(), _set_state("gulp", .9, {"growl", -6, .7});
      else
        then("rest", .4);
      break;
    case "gulp"_s:
      brake(GRIP);
      // Holds the drum against its own fall and moves it by 8 * dt of what is left, about 13% a
      // frame at 60 frames a second. min keeps a long frame from overshooting.
      if (drum) drum->velocity = {}, drum->pos = mix(drum->pos, mouth() + Vec2{0, 6}, min(8 * dt, 1));
      if (!up()) break;
      _meal = nullptr;
      // The drum may have been shot while it was being swallowed. Then there is no steel to spit.
      if (!drum) return _set_state("rest", .4);
      drum->free(), _full = true;
      _more = left > .4 ? 3 : 4, _next = .35;
      _set_state("steel", .6, {"splash", -2, .6});
      break;
    case "steel"_s:
      if (comes()) {
        // Puts the pause back in each frame, so the first volley comes at least .35 s after
        // comes() has let go.
        _next = .35;
        break;
      }
      brake(GRIP);
      face();
      if (_more && _next <= 0 && foe) spit();
      // `then` isn't asked while volleys are left, so the state can't run out before them. The
      // belly goes dark as it ends.
      if (!_more && then("rest", .7)) _full = false;
      break;
    case "slop"_s:
      if (comes()) {
        _next = .35;
        break;
      }
      brake(GRIP);
      if (_more && _next <= 0 && foe) {
        _more--, _next = .22;
        // Lobs land up to 110 px to either side of him, so standing still doesn't mean being hit.
        lob(mouth(), foe.pos + Vec2{rnd.real(-110, 110), 0}, .95, LOB);
      }
      if (!_more) then("rest", .6);
      break;
    case "retch"_s:
      brake(GRIP);
      if (chance(5)) PFX::dust(*parent(), mouth() + Vec2{0, 10}, SLOP, 2, 30);
      then("rest", .4);
      break;
    default: lost();
    }
    spare(in("retch", "dazed"));
    // The phase follows the way it has gone and not the time, so the feet keep pace at any speed:
    // one full step cycle in about 100 px.
    _steps += abs(velocity.x) * dt / 16;
    // The snout is 138 px ahead, far outside the box of 150 that stops at walls. As much as it
    // would stick out of the arena is taken off the neck: 20 px too far puts the head at 70 and
    // not at 90.
    double snout = at(138, 0).x;
    _tucked = abs(snout - arena.in(snout));
    // The three parts don't follow by themselves and must be placed after _tucked and _up are
    // known.
    _head->put(at(90 - _tucked, -18 - 24 * _up)), _back->put(at(-4, -42)), _tail->put(at(-94, -10));
  }

  void next_attack() {
    face();
    Creature *best = nullptr;
    for (Creature *c : boss_minions)
      if (is_drum(*c) && c->on_floor && (!best || abs(c->pos.x - pos.x) < abs(best->pos.x - pos.x))) best = c;
    // Never twice running.
    _fed = best && !_fed && rnd.chance(.55);
    if (!_fed) return attack();
    _meal = best;
    // Time enough to get there: 600 px gives 4.8 s, while at 170 px/s it needs about 3.5.
    _set_state("forage", clamp(abs(best->pos.x - pos.x) / 150 + .8, 1.5, 7));
  }
  void attack() {
    switch (State(any({"brace", "crouch", "slop", "prowl"}))) {
    case "brace"_s: return _set_state("brace", .6, {"enemy_hit", -4, .35});
    case "crouch"_s: return _set_state("crouch", .45, {"growl", -8, .6});
    case "slop"_s: _more = left > .4 ? 4 : 6, _next = .3; return _set_state("slop", .9, {"splash", -8, .5});
    default: _set_state("prowl", rnd.real(1, 1.6));
    }
  }
  void paw() {
    if (!due(_dirt, dt, .14)) return;
    PFX::burst(*parent(), at(-.35 * size.x, FEET - 4),
      {.tex = "px2",
        .amount = 4,
        .lifetime = .4,
        .dir = {-direction, -1.2},
        .spread = 30,
        .speed = {70, 140},
        .gravity = {0, 500},
        .colors = {darken(SLOP, .2), DIRT, "#4a4028"},
        .z = 3});
  }
  void crash() {
    play({.snd = {{"impact", 0, .5}}, .dust = {10, 90, 0, DIRT}, .kick = .3}, at(size.x / 2, 0));
    velocity = {-direction * 140, -240};
    // <= here but < in the timer: running into a wall may bring a fourth drum.
    if (drums() <= DRUMS) drop_drum();
    _set_state("dazed", 1);
  }
  void flop() {
    Vec2 foot = pos + Vec2{0, FEET - 8};
    stop();
    play({.snd = {{"splash", 0, .5}}, .dust = {10, 80, 0, darken(SLOP, .3)}, .kick = .25}, foot);
    waves(foot, .45 * size.x, 330, WAVE);
    // The two arcs join the waves below 40% of its health.
    for (int side : {-1, 1})
      if (left < .4) fire(foot + Vec2{side * .45 * size.x, -6}, {230 * side, -120}, ARC);
  }
  void spit() {
    _more--, _next = .45;
    // Aims 30 px over him, because the shards fall on their way.
    Vec2 way = aim(mouth(), foe.pos - Vec2{0, 30});
    // Five shards from -.4 to .4 rad around the aim, each a little off and with a speed of its
    // own.
    for (int i = -2; i <= 2; i++) fire(mouth(), way.turned(.2 * i + rnd.real(-.05, .05)) * rnd.real(330, 400), SHARD);
    play({.snd = {{"plink", -2, .55}}}, pos);
  }
  void drop_drum() {
    Creature *c = spawn(*parent(), "waste_drum", _chute + Vec2{rnd.real(-10, 10), 0});
    // There may be no drum to give a push to.
    if (!c) return;
    // From here on drums() counts it and next_attack can choose it.
    boss_minions.join(*c);
    c->velocity = {rnd.real(-160, 160), 0};
    play({.snd = {{"impact", -8, .7}}}, c->pos);
  }

  bool happened(State what, Vec2 at, double reach, double) override {
    // Within 60 px of the mouth it hurts for 10 even if the body is out of reach; else the body
    // must be within the reach of the burst, for 6.
    bool inside = distance(at, mouth()) < 60;
    if (what != "drum"_s || _dying || hp <= 0 || (!inside && distance(at, pos) >= reach)) return false;
    // Before the state changes, so that the first burst isn't raised by its own retching. One
    // during a retch counts 1.5 times: 15 or 9.
    _damage(inside ? 10 : 6);
    // A boss killed by the burst must not be put into "retch" afterwards.
    if (hp <= 0) return true;
    // Whatever it had eaten or was walking to is forgotten.
    _full = false, _meal = nullptr;
    return _set_state("retch", inside ? 1.8 : 1.4, {"splash", 0, .45}), true;
  }
  Vec2 _tell_at() override { return Boss::_tell_at() - Vec2{direction * _tucked, 0}; }
  void _damage(double amount) override { Boss::_damage(amount * (in("retch") ? 1.5 : 1)); }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _over = smoothstep(.1, .5, k); }
  void _death_blast() override {
    Boss::_death_blast();
    PFX::debris(*parent(), pos, STEEL, 16, 300, 420, true), PFX::debris(*parent(), pos, DRUM, 10, 260, 420, true);
  }

  void _draw_body(Pen &p) override {
    bool walks = on_floor && abs(velocity.x) > 30, squats = in("brace", "crouch");
    double heave = in("retch") ? 3 * std::sin(18 * _t)
      : squats                 ? 5 + int(30 * _t) % 2
                               : 0,
           bob = 12 * _over + heave + (walks || !on_floor ? 0 : int(1.6 * _t) % 2), neck = 80 - _tucked;
    double lash = in("charge") ? .14 * std::sin(9 * _t) : .07 * std::sin(2 * _t), a = .15;
    Vec2 at{-76, bob - 8};
    // Nine balls from radius 17 down to 5. Each turns a little further than the one before and
    // moves on by its own radius, so they overlap and the bend adds up toward the tip.
    for (int i = 0; i < 9; i++) {
      double k = i / 8.;
      int r = int(std::lround(mix(17, 5, k)));
      a += .05 + lash * (.5 + k) * std::sin(1.3 * _t + .5 * i);
      at += Vec2{-std::cos(a), -std::sin(a) * .6} * (r * 1.0);
      p.blit("drumgut_tail", {r}, paint_tail, at, a * .6);
    }
    auto leg = [&](double x, double phase, bool near) {
      // In the air the feet hang 3 px lower and don't step. As it dies, _over draws them forward
      // from under the body.
      double swing = _steps + phase, step = walks ? 13 * std::sin(swing) : 0,
             lift = walks ? max(std::cos(swing), 0) * 8
        : on_floor        ? 0
                          : -3;
      Vec2 hip{x, 4 + bob}, foot = mix({x + step, FEET - 4 - lift}, {x + 44 - _tucked, FEET - (near ? 8. : 24)}, _over),
                            knee = mix(hip, foot, .5) + Vec2{5, 0};
      Color c = darken(HIDE, near ? 0 : .32);
      p.limb(hip, knee, foot, 31, 17, INK)
        .limb(hip, knee, foot, 28, 14, c)
        .line(hip + Vec2{9, 2}, knee + Vec2{8, 2}, lighten(c, .25), 2);
      p.blob(foot + Vec2{3, 2}, {14, 5}, INK).blob(foot + Vec2{3, 1}, {12, 4}, lighten(c, .06));
      for (int i = 0; i < 4; i++) p.rect({foot.x + 4. + 4 * i, foot.y + 3, 3, 3}, "#141018");
    };
    // The far legs are drawn before the body and the near ones after the head. The different
    // phases keep them from stepping together.
    leg(46, 0, false), leg(-42, 2.4, false);
    for (auto [x, y, turn] :
      {std::array{26., -40., -1.9}, {-8., -44., -2.2}, {-38., -41., -2.5}}) { // harpoons, from better days
      Vec2 root{x, y + bob - 15}, way = polar(turn + (walks ? .05 : .015) * std::sin(3 * _t + x));
      p.line(root, root + way * 44, INK, 5)
        .line(root, root + way * 42, "#7a5a34", 3)
        .line(root, root + way * 12, STEEL, 3)
        .path({root + way * 40, root + way * 46 + Vec2{5, 9}, root + way * 40 + Vec2{2, 18 + 2 * std::sin(2 * _t)}},
          "#a89a6a", 2);
    }
    // The belly glows from the gulp on, before _full is set, and until the last of the steel is
    // out.
    p.blit("drumgut_body", {_full || in("gulp", "steel")}, paint_body, {-2, bob - 15});
    p.blit("drumgut_head", {int(std::lround(3 * _jaw)), in("retch")}, paint_head,
      {neck, -18 + bob - 24 * _up + 14 * _over}, .2 * _over - .3 * _up);
    leg(62, PI, true), leg(-58, 5.4, true);
    if (in("dazed", "retch")) draw_daze(p, {neck, -62 + bob});
  }
};
const Rows<BossRow> here{boss<Drumgut>(SHEET)};
// A drum does no harm by touch and doesn't notice him. All it does is in the three functions at
// the end: it rolls, is drawn, and bursts when its 3 hp are gone.
const Rows<Kind> drum{{"waste_drum", nullptr, 3, {26, 36}, DRUM,
  {.contact_damage = 0,
    .gravity = 1300,
    .notices = false,
    .can_shove = false,
    .no_champion = true,
    .death_sound = "explosion",
    .behave = roll,
    .draw = draw_drum,
    .death = burst}}};
} // namespace
