// Sinmara keeps the forge before the fire. Her blade goes through the whole room at the height of his knees or of his
// head; where she strikes the ground, crucibles pour about him. She rises to rain embers, and comes down on one knee.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color SKIN = "#4a2a24", ROBE = "#2a1418", FLAME = "#ff8a2a", WHITE = "#fff0c0", HAIR = "#ff5a1a",
                GUARD = "#c8a060";
// FEET is half of the 150 in SHEET.size, so pos.y + FEET is where her soles are. RAISES is also
// the divisor for the warning in draw_band, so the raise set in next_attack and the brightening of
// the band stay in step.
constexpr double FEET = 75, HAND = 46, RAISES = .8, SWEEPS = .4;
constexpr double RISES = 85; // her face stays in the picture
const ShotSpec EMBER{.lifetime = 3, .color = FLAME, .radius = 6, .fall = 420};

// The state names here ("wake", "raise", "strike", "kneel") are the same strings that fight()
// switches on, so rename them in both places.
const Sheet SHEET{.key = "sinmara",
  .boss_name = "Sinmara",
  .max_hp = 560,
  .size = {80, 150},
  .color = SKIN,
  .burst_color = FLAME,
  .death_line =
    "She goes down on one knee by the anvil and laughs, and her sword goes dark. 'This was only the forge,' she "
    "says. 'The fire is somebody else. And he is coming.'",
  .death_sound = "thunder",
  .room = {34, 18},
  .start = {"wake", 1.6},
  .head = {4, 82},
  .tells = {{"raise", .45}, {"strike", .45}},
  .opens = {{"kneel", 1.6}},
  .open_spark = WHITE,
  .blast = {14, {20, 80}, {14, 28}, FLAME, WHITE},
  .probe = {.up = 1200},
  .stays = 8};

// She looks to the left. Her waist is at 0.
Canvas paint_robe(const int *k) { // standing, walking (two steps), or kneeling
  Ramp cloth = material_ramp(lighten(ROBE, .06));
  Clay c(136, 104, {68, 12});
  // The step shifts the lower points of the robe by 5 px to one side or the other, while the waist
  // points stay put.
  double s = k[0] == 1 ? 5 : k[0] == 2 ? -5 : 0;
  if (k[0] == 3) {
    c.part({{-16, -2}, {14, -4}, {30, 22}, {46, 50}, {50, 60}, {-6, 62}, {-18, 40}}, lighten(ROBE, .06), 14);
    c.part(
      {{-10, 6}, {-34, 12}, {-44, 24}, {-40, 61}, {-18, 62}, {-16, 34}, {6, 24}}, lighten(ROBE, .1), 10); // the knee
  } else
    c.part({{-15, -4}, {14, -4}, {24, 26}, {36 + s, 64}, {42 + s, 81}, {14, 83}, {-8, 81}, {-38 + s, 83}, {-32 + s, 58},
             {-20, 24}},
      lighten(ROBE, .06), 16);
  // Each fold starts near the belt and spreads as it goes down: fold 0 leaves from x = -9 and at y
  // = 50 lies near -9 * 2.4 = -21.6, give or take the wave. A fold pixel needs cloth two pixels to
  // either side, which keeps folds off the edge.
  for (int i = 0; i < 7; i++) // folds
    for (int y = 4; y < 84; y++)
      if (int x = int((-9 + 3.4 * i) * (1 + y * .028) + 2 * std::sin(.11 * y + i) + s * y / 84);
          c.filled(x - 2, y) && c.filled(x + 2, y))
        c.set_px(x, y, cloth[0]).set_px(x + 1, y, cloth[size_t(i < 3 ? 5 : 4)]);
  // Each column is climbed from below, and n counts the cloth pixels met so far. The first two can
  // turn white, the next three flame, the rest dark red. The bar for the noise rises from .11 to
  // .99, so the fire thins out upwards.
  for (int x = -60; x < 60; x++) // the hem is always burning
    for (int y = 90, n = 0; y > 20 && n < 9; y--) {
      n += c.filled(x, y);
      if (c.filled(x, y) && PIX::noise(x, n, 4) > .11 * n)
        c.set_px(x, y, n < 3 ? WHITE : n < 6 ? FLAME : darken(HAIR, .3));
    }
  for (int x = -15; x < 15; x++) c.rect(x, -3, 1, 5, x % 5 ? darken(GUARD, .3) : Color(GUARD)); // her belt
  return c.disc(-12, 0, 4, INK).disc(-12, 0, 3, GUARD).outline(INK);
}
Canvas paint_torso(const int *k) { // whether she is lit
  Ramp skin = material_ramp(lighten(SKIN, .05));
  Clay c(92, 100, {46, 84});
  c.part(
    {{-13, 4}, {-15, -14}, {-22, -32}, {-14, -42}, {6, -44}, {22, -36}, {17, -14}, {14, 4}}, lighten(SKIN, .05), 12);
  c.slab({{-15, 3}, {-17, -16}, {-8, -22}, {8, -22}, {18, -16}, {14, 3}}, lighten(ROBE, .12), 7); // a smith's apron
  c.line({-10, -20}, {-7, -42}, darken(GUARD, .3), 3).line({8, -20}, {4, -42}, darken(GUARD, .3), 3);
  c.tube({{0, -40}, {-2, -52}}, {12, 11}, material_ramp(SKIN), 5);
  c.part(
    {{-14, -62}, {-9, -74}, {3, -77}, {13, -69}, {12, -56}, {2, -48}, {-9, -49}, {-14, -55}}, lighten(SKIN, .08), 10);
  c.line({-15, -60}, {-17, -56}, skin[4], 2).line({-12, -52}, {-7, -52}, INK);
  c.oval({-9, -62}, {3.6, 2.6}, INK).oval({-9, -62}, {2.6, 1.6}, WHITE).line({-14, -66}, {-4, -67}, skin[0], 2);
  // Each crack is three points: a to b in the outer colour, b to d in the hotter one. Lit, the
  // first stretch is also drawn thicker.
  for (auto [a, b, d] : {std::tuple<Vec2, Vec2, Vec2>{{-16, -34}, {-6, -30}, {-2, -24}},
         {{12, -36}, {8, -28}, {12, -24}}, {{6, -70}, {8, -62}, {4, -56}}})
    c.line(a, b, k[0] ? FLAME : darken(HAIR, .25), k[0] ? 2 : 1)
      .line(b, d, k[0] ? WHITE : darken(HAIR, .35)); // it shows through
  return c.outline(INK);
}
// The hand is at x = HAND and the point at -66, so the blade reaches 112 px from her grip.
// _draw_body therefore sets the picture HAND px out from the hand along the sword's angle.
Canvas paint_sword(const int *k) { // whether it is lit. From her hand to the left
  Clay c(144, 44, {72, 22});
  Color steel = k[0] ? FLAME : Color("#2a2428");
  c.slab({{HAND - 10, -7}, {-46, -8}, {-66, 0}, {-46, 6}, {HAND - 10, 5}}, steel, 4);
  c.line({34, -1}, {-50, -1}, k[0] ? Color(WHITE) : Color("#8a4a28"), k[0] ? 5 : 2);
  for (int i = 0; i < 6; i++)
    c.line({26. - 13 * i, -4}, {22. - 13 * i, 3}, k[0] ? Color{} : Color("#c86a30"), 2); // runes
  c.slab({{HAND - 13, -15}, {HAND - 8, -15}, {HAND - 6, 14}, {HAND - 12, 14}}, GUARD, 3);
  c.tube({{HAND - 6, 0}, {HAND + 12, 0}}, {6, 6}, material_ramp("#5a3a28"), 3);
  return c.ball({HAND + 16, 0}, {5, 5}, GUARD, 4).outline(INK);
}

// From idle, next_attack() picks raise, strike or rise. Raise leads to sweep, which may go back to
// raise once; rise goes through embers and fall to kneel. Each way ends in idle again.
struct Sinmara : Boss {
  // _swing and _wings run from 0 to 1: how far the sweep has come, and how far the wings are
  // spread. _home is her height before she rises, and _walk drives the two walking pictures.
  double _swing = 0, _wings = 0, _home = 0, _walk = 0;
  // _low is the height of the next or current sweep, and _second means that another sweep at the
  // other height is still owed. _lit comes on once she is hurt and goes out at her death.
  bool _low = true, _second = false, _lit = false;
  int _turn = 0;
  HitPart *_head = nullptr; // over her box

  bool begin() override { // crucibles under the roof, which only pour when she strikes
    // The roof is rounded to the tile grid so that the pots hang in line with the tiles, one in
    // every sixth column, from the fourth until 96 px before the right wall.
    for (int column = int(arena.left / TILE) + 4; column * TILE < arena.right - 96; column += 6)
      crucible(*parent(), {column * TILE + 16, std::floor(arena.roof / TILE) * TILE + 28});
    _head = &part(15), _head->touch = 0;
    return true;
  }
  // Rise switches gravity off and fall does not switch it on by itself, so whoever sends her into
  // fall must do that first, or she would hang in the air. It comes before Boss::step, which then
  // already works with the new state.
  void step(double delta) override { // who stops her in the air brings her down, on one knee
    if (held() && in("rise", "embers")) uses_gravity = true, _set_state("fall", 2);
    Boss::step(delta);
  }
  // Far more than the drawn sword, and it counts to both sides of her, whichever way she faces.
  double reach() const { return _lit ? 900 : 640; }
  // Low covers the floor up to 44 px; high covers from 66 to 150 px above it. fight() harms by
  // this rectangle and draw_band() paints the same one, so what is shown and what burns cannot
  // drift apart.
  Rect band() const { // that her blade goes through
    double left = max(pos.x - reach(), arena.left), right = min(pos.x + reach(), arena.right);
    return {left, arena.floor - (_low ? 44 : 150), right - left, _low ? 44. : 84};
  }
  void fight() override {
    announce();
    if (hurt && once("lit")) {
      _lit = true;
      _say_next();
      play({.snd = {{"charge_up", 0, .5}}, .sparkle = {24, 60, 0, WHITE}, .kick = .4}, pos);
    }
    // Ten pixels of walking add .5, which is one change of picture, as _draw_body takes int(2 *
    // _walk) % 2.
    _walk += abs(velocity.x) * dt * .05;
    switch (_state) {
    case "wake"_s:
      velocity = {};
      then("idle", .8);
      break;
    case "idle"_s:
      uses_gravity = true;
      if (comes(200)) break;
      if (foe) face();
      drive(foe && abs(dx) > 160 ? 70 * direction : 0, 400);
      // She waits for a foe here because next_attack() reads his position.
      if (up() && foe) next_attack();
      break;
    case "raise"_s:
      stop();
      // _swing still holds 1 from the last sweep; without the reset the sword could be drawn for a
      // moment at the end of its arc.
      if (then("sweep", SWEEPS, {"dash", 2, .5})) _swing = 0, play({.kick = .2}, pos);
      break;
    case "sweep"_s:
      stop();
      // _state_time counts down, so with .1 s left this gives 1 - .1 / .4 = .75.
      _swing = clamp(1 - _state_time / SWEEPS, 0, 1);
      // The whole band burns for the whole sweep; the angle of the sword is for show.
      harm(band().has(foe.pos), pos);
      if (!up()) break;
      // The debt is read and cleared in one go, so the second sweep ends in idle and not in a
      // third. The second raise is shorter, .55 against .8.
      if (std::exchange(_second, false))
        _low = !_low, _set_state("raise", .55);
      else
        _set_state("idle", .9);
      break;
    case "strike"_s:
      stop();
      if (then("idle", 1.3, {"impact", 2, .6})) strike_ground();
      break;
    case "rise"_s:
      uses_gravity = false;
      velocity = {0, -220};
      ease(_wings, 1, 2);
      // y grows downwards, so rising makes it smaller. At 220 px/s the 85 px take about .4 s; the
      // time limit ends the climb if something keeps her from getting that high.
      if (pos.y < _home - RISES || up()) velocity = {}, _set_state("embers", _lit ? 3 : 2.2);
      break;
    case "embers"_s:
      velocity = {};
      if (foe) ease(pos.x, arena.in(foe.pos.x, 80), 120);
      // Three embers at a time, some seven volleys in 2.2 s, or ten in the 3 s she stays up when
      // lit.
      if (every(.28)) {
        for (int i = 0; i < 3; i++)
          fire(pos + Vec2{rnd.real(-30, 30), 30}, {rnd.real(-160, 160), rnd.real(60, 160)}, EMBER);
        play({.snd = {{"enemy_shot", -10, .6}}}, pos);
      }
      if (then("fall", 2)) uses_gravity = true, velocity = {0, 300};
      break;
    case "fall"_s:
      ease(_wings, 0, 3);
      // Normally the floor ends the fall, but when the time runs out she goes on to kneel anyway,
      // so she cannot get stuck in this state.
      if (!on_floor && !up()) break;
      play({.dust = {16, 170, 0, "#8a5a48", {0, FEET}}, .kick = .3}, pos);
      _set_state("kneel", 1.8, {"impact", 0, .5});
      break;
    case "kneel"_s:
      stop();
      ease(_wings, 0, 3);
      then("idle", .6);
      break;
    default: lost();
    }
    spare(in("rise", "fall", "kneel")); // she strikes with her blade, not with her weight
    // Kneeling lowers the head by 20 px, the same 20 that _draw_body uses for `low`; change both
    // together. It stands after the switch so that it follows a state set in this very step.
    _head->put(at(4, in("kneel") ? -62 : -82));
    for (Body *slag : bodies(Shape::box(size.x + 20, 60), pos + Vec2{0, FEET - 15}))
      if (slag->moves) ignore(*slag); // she wades through it
  }
  void next_attack() { // strike, over him, rise, at him: always so
    // Strike on 1, raise on 2, rise on 3 and raise again on 4.
    switch (++_turn % 4) {
    case 1: return _set_state("strike", .7, {"switch", -4, .5});
    case 3: _home = pos.y; return _set_state("rise", 1.2, {"thunder", -6, .8});
    default:
      // On the second turn the blade takes the height where he is not, on the fourth the one where
      // he is. With him 30 px above the floor that means high, then low. Lit, she adds the other
      // height, so the second turn reaches his too.
      _low = (foe.pos.y > arena.floor - 90) != (_turn % 4 == 2);
      _second = _lit;
      _set_state("raise", RAISES, {"charge_up", -6, .6});
    }
  }
  // Called once, as strike runs out. The dust comes with or without a foe, but the pots need his
  // position: the search starts from the roof above him, and the first three found, or five when
  // she is lit, are used.
  void strike_ground() {
    play({.dust = {14, 180, 0, FLAME}, .kick = .35}, at(90, FEET));
    if (!foe) return;
    int most = _lit ? 5 : 3;
    for (Machine *pot : machines_of("pour", {foe.pos.x, arena.roof}))
      if (most-- > 0) pot->use();
  }

  // She may die in the air, so gravity comes back on. The state is set directly so that _draw_body
  // shows her kneeling, with a dark sword and no wings.
  void _death_started() override { uses_gravity = true, _lit = false, _wings = 0, _state = "kneel"; }

  // Three tongues share one foot, each a smaller copy inside the last: at a height of 40 they
  // reach 40, 28 and 16. Sway moves the tips most, the flanks less and the foot not at all.
  void flame(const Pen &p, Vec2 foot, double wide, double tall, double sway) const {
    for (auto [k, c] : {std::pair{1., Color(HAIR)}, {.7, Color(FLAME)}, {.4, Color(WHITE)}})
      p.poly({foot + Vec2{-wide * k, 0}, foot + Vec2{-.7 * wide * k + .3 * sway, -.5 * tall * k},
               foot + Vec2{sway * k, -tall * k}, foot + Vec2{.7 * wide * k + .3 * sway, -.45 * tall * k},
               foot + Vec2{wide * k, 0}},
        c);
  }
  void draw_band(const Pen &room) const { // all of it burns, and all of it shows before
    Rect b = band();
    bool held = this->held(); // it burns nobody until she goes on
    // The warning grows brighter as the raise runs down. A second raise of .55 s starts at 1 - .55
    // / .8, about .31, and so is never as faint as the first. While she is held it stays at full.
    double k = held ? 1 : clamp(1 - _state_time / RAISES, 0, 1);
    if (held || in("raise")) {
      room.rect(b, fade(FLAME, .08 + .14 * k));
      // Dashes of 22 px, one every 40, run left at 60 px/s. The last is cut so that it does not
      // stick out of the band.
      for (double x = b.x + mod(-60 * _t, 40.); x < b.right(); x += 40)
        for (double y : {b.y, b.bottom() - 2}) room.rect({x, y, min(22, b.right() - x), 2}, fade(FLAME, .4 + .6 * k));
      return;
    }
    room.rect(b, fade(HAIR, .5 * (1 - .4 * _swing))).rect({b.x, b.y + .3 * b.h, b.w, .4 * b.h}, fade(FLAME, .7));
    for (double x = b.x + 8; x < b.right() - 8; x += 17)
      flame(room, {x, b.bottom()}, 9, b.h * (.75 + .3 * std::sin(9 * x + 40 * _t)), 6 * std::sin(x + 30 * _t));
    room.rect({b.x, b.y + b.h / 2 - 2, b.w, 3}, WHITE);
  }
  void _draw_body(Pen &p) override {
    // The band is given in room coordinates, so it needs the room's pen and not the one that moves
    // with her.
    if (in("raise", "sweep") && !_dying) draw_band(p.room());
    bool kneels = in("kneel"), flies = in("rise", "embers", "fall");
    double low = kneels ? 20 : 0, breath = std::round(std::sin(2 * _t)),
           lean = in("strike") ? .25 * _tell_k()
      : in("raise")            ? -.12 * _tell_k()
                               : 0;
    Vec2 waist{0, -8 + low + (flies ? 0 : .5 * breath)};
    if (_wings > .05)
      for (int s : {1, -1}) // wings of flame, a plume at a time
        for (int i = 6; i >= 0; i--) {
          // Plumes fan out in steps of .27 and shrink from 92 to 50 px. The loop runs backwards so
          // that the longest lies on top.
          double a = -1.15 + .27 * i + .05 * std::sin(11 * _t + i), r = (92 - 7. * i) * _wings;
          Vec2 root = waist + Vec2{s * 8., -30}, way{s * std::cos(a), std::sin(a)}, side = Vec2{-way.y, way.x} * 8;
          for (auto [k, c] : {std::pair{1., Color(HAIR)}, {.82, Color(FLAME)}, {.55, Color(WHITE)}})
            p.poly(
              {root, root + way * (.6 * r * k) + side * k, root + way * (r * k), root + way * (.6 * r * k) - side * k},
              fade(c, s < 0 ? 1 : .7));
        }
    for (int i = 0; i < 9; i++) { // her hair, from her brow down her back
      // The roots follow a curve, from (7, -70) at the brow to about (-14, -32) on the back,
      // measured from the waist.
      Vec2 root = waist + Vec2{7. - 2.6 * i, -70. + .6 * i * i};
      flame(p.turned(root, -.2 * i), root, 7, 34 + 8 * std::sin(9 * _t + 2 * i) + (_lit ? 12 : 0),
        5 * std::sin(7 * _t + i));
    }
    // The sweep begins at the -1.2 where the raise held the sword, so it does not jump. In a
    // strike it stays up until 60% of the tell has passed, then comes down.
    double a = in("raise") ? -1.2
      : in("sweep")        ? mix(-1.2, 1.1, _swing)
      : in("strike")       ? mix(-1.6, .7, smoothstep(.6, 1, _tell_k()))
      : kneels             ? .86
      : flies              ? -.9
                           : .6;
    // Torso, arms and sword lean about the waist with q. The robe is drawn with p, so her feet
    // stay planted.
    Pen q = p.turned(waist, lean);
    Vec2 shoulder = waist + Vec2{12, -36},
         hand = waist +
      (in("raise") ? Vec2{24, -52}
          : kneels ? Vec2{30, -24}
                   : Vec2{28, -16});
    sinew(q,
      {waist + Vec2{-16, -35}, waist + Vec2{-24, -16},
        waist + (in("raise", "strike") ? hand - waist - Vec2{10, 0} : Vec2{-14, -2})},
      10, 8, darken(SKIN, .2));
    p.blit("sinmara_robe",
      {kneels                   ? 3
          : abs(velocity.x) > 8 ? 1 + int(2 * _walk) % 2
                                : 0},
      paint_robe, waist + Vec2{0, 40});
    q.blit("sinmara", {_lit}, paint_torso, waist + Vec2{0, -34});
    if (_lit) q.halo(hand + polar(a, 50), 62, fade(FLAME, .3));
    q.blit("muspel_sword", {_lit}, paint_sword, hand + polar(a, HAND), a);
    sinew(q, {shoulder, mix(shoulder, hand, .5) + Vec2{-4, 8}, hand}, 11, 8, lighten(SKIN, .05));
    drift(8, 1.1, _t, [&](int i, double k) {
      p.rect({-36. + 10 * i + 4 * std::sin(5 * k + i), waist.y + 78 - low - 46 * k, 2, 2},
        fade(i % 2 ? FLAME : WHITE, 1 - k));
    });
    if (kneels) draw_daze(p, {6, -68});
  }
};
const Rows<BossRow> here{boss<Sinmara>(SHEET)};
} // namespace
