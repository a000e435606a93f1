// The Waxwork: a giant of candle wax. Near a flame it is soft, so it hunts the candles and pinches them out. It slams
// hot wax along the floor, throws it, and in the end melts, runs under him and wells up.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color WAX = "#f0e4c8", SOFT = "#fff4dc", SHADE = "#b8a07a", DARK = "#7a6448", HOT = "#ffd860",
                FLAME = "#ff8a20";
// FEET is half the height of 112 in SHEET, so pos.y + FEET is the floor line; a new size needs a
// new FEET.
constexpr double FEET = 56, WARMS = 190, SEES = 340, HIGHEST = 120;
const ShotSpec WAVE{.lifetime = 2, .color = HOT, .radius = 9},
  BLOB{.lifetime = 2.4, .color = HOT, .radius = 6, .fall = 900},
  THROWN{.lifetime = 2.6, .color = HOT, .radius = 8, .fall = 1000};

const Sheet SHEET{.key = "waxwork",
  .boss_name = "The Waxwork",
  .max_hp = 300,
  .size = {72, 112},
  .color = WAX,
  .burst_color = HOT,
  .death_line =
    "The Waxwork runs down into a pool, and the last wish in it goes out. Somebody will find a wick for the rest.",
  .machine = "candles",
  .start = {"wake", 1.4},
  .head = {8, 62},
  .tells = {{"slump", .8}, {"raise", .8}, {"reach", .7}, {"swell", .9}, {"scoop", .6}},
  .moves =
    {{.to = "slump", .wind = .8, .first = 10, .again = 9, .cry = {"hiss", -2, .5}, .only_hurt = true, .on_floor = true},
      {.to = "raise", .wind = .8, .first = 3.5, .again = 5, .hurt = 4, .near = 260, .cry = {"growl", -4, .6}},
      {.to = "scoop", .wind = .6, .first = 6, .again = 6.5, .hurt = 5}},
  .blast = {10, {}, {10, 20}, HOT, WAX, {72, 100}},
  .lies = {"pour"}};

Canvas paint_body(const int *k) { // how soft, 0 to 2
  Color wax = mix(WAX, SOFT, .5 * k[0]);
  Clay c(120, 132, {60, 66});
  c.grain = .1;
  c.part(
    {{-26, -42}, {-12, -52}, {14, -52}, {30, -40}, {37, -14}, {33, 14}, {36, 32}, {-34, 32}, {-31, 10}, {-36, -14}},
    wax, 20);
  for (int i = 0; i < 13; i++) { // it has run down, again and again
    double x = -33 + 5.4 * i, y = -44 + .03 * x * x + 4 * PIX::noise(i, 1),
           long_ = 14 + 26 * PIX::noise(i, 2) + 7 * k[0], w = 3 + 3 * PIX::noise(i, 3);
    c.limb({{x, y}, {x + 1, y + long_ * .6}, {x, y + long_}}, {w, w, w + 3}, mix(wax, SHADE, .34));
    c.limb(
      {{x - 1, y}, {x, y + long_ * .6}, {x - 1, y + long_}}, {w - 1, w - 1, w + 1}, i % 3 ? wax : lighten(wax, .5));
  }
  for (int i = 0; i < 9; i++) { // and hangs over its feet, never into the floor
    // The cap shrinks with softness because a soft body is drawn lower. At k[0] = 2 a drip is at
    // most 21 long and ends at 51; a full sag of 7 moves the body by -4 + .8 * 7 = 1.6, so the tip
    // comes to 52.6, still over the floor at 56.
    double x = -32 + 8 * i, l = min(8 + 16 * PIX::noise(i, 8) + 3 * k[0], 24 - 1.5 * k[0]);
    c.limb({{x, 26}, {x, 30 + l}}, {7, 3}, mix(wax, SHADE, .3)).limb({{x - 1, 26}, {x - 1, 28 + l}}, {4, 1}, wax);
  }
  for (auto [x, y] : {std::array{-14, -2}, {10, -12}, {2, 14}, {20, 10}}) // stubs of the candles that it is made of
    c.rect(x - 4, y, 9, 13, SHADE)
      .rect(x - 3, y, 6, 12, lighten(wax, .2))
      .rect(x - 4, y - 2, 9, 3, wax)
      .line({x + 0., y - 2.}, {x + 1., y - 6.}, "#1a1410", 2);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how soft; whether its mouth is open
  Color wax = mix(WAX, SOFT, .5 * k[0]);
  Clay c(64, 76, {32, 38});
  c.grain = .1;
  c.part({{-18, -8}, {-10, -22}, {8, -22}, {18, -8}, {17, 8}, {8, 20 + 2. * k[0]}, {-10, 19 + 2. * k[0]}, {-18, 6}},
    wax, 12);
  for (int i = 0; i < 6; i++)
    c.limb({{-15. + 6 * i, -16}, {-15. + 6 * i, -6. + 9 * PIX::noise(i, 5)}}, {4, 6},
      i % 2 ? lighten(wax, .5) : mix(wax, SHADE, .3));
  for (int x : {-10, 3}) c.oval({x * 1., -1}, {5.5, 6}, DARK).oval({x + .5, 0}, {4, 4.6}, "#2a1a10").disc(x, 0, 2, HOT);
  if (k[1])
    c.oval({-4, 13}, {7, 6}, DARK).oval({-4, 14}, {5, 4}, "#5a2410");
  else
    c.line({-11, 11}, {-4, 13}, DARK, 2).line({-4, 13}, {4, 11}, DARK, 2);
  return c.outline(INK);
}
Canvas paint_foot(const int *k) { // how soft
  Clay c(48, 72, {24, 36});
  c.grain = .1;
  Color wax = mix(WAX, SOFT, .5 * k[0]);
  c.part(
    {{-11, -30}, {11, -30}, {12, 10}, {18, 26}, {16, 31}, {-20, 31}, {-20, 22}, {-12, 10}}, mix(wax, SHADE, .2), 10);
  for (int i = 0; i < 4; i++)
    c.limb({{-8. + 5 * i, -20}, {-8. + 5 * i, 4. + 14 * PIX::noise(i, 7)}}, {3, 5}, i % 2 ? wax : mix(wax, SHADE, .4));
  return c.outline(INK);
}

struct Waxwork : Boss {
  Ref<Machine> _candle;
  double _soft = 0, _arm = 0, _sag = 0, _to = 0, _walk = 0;
  HitPart *_head = nullptr; // over its box

  bool begin() override { return _head = &part(21), _head->touch = 0, true; }
  // Softness gives up to 7 and the slump up to 26. The head sinks by 1.2 of the sum, the arms by 1
  // and the body by .8, so the figure folds together as it goes down.
  double sag() const { return 7 * _soft + 26 * _sag; }
  Vec2 head() const { return {6, -62 + 1.2 * sag()}; }
  // most starts at SEES and shrinks to the best distance so far, so one strict comparison keeps
  // the range and picks the nearest. As y grows downward, a flame 56 + 120 = 176 or more above pos
  // is left out, while there is no limit below. Gives null when none fits.
  Machine *flame() const { // that it could put out: the nearest across, none high above it
    Machine *best = nullptr;
    double most = SEES;
    for (Machine *m : machines_of("candles", pos))
      if (Vec2 way = m->heart(pos) - pos; m->works() && abs(way.x) < most && way.y > -size.y / 2 - HIGHEST)
        most = abs(way.x), best = m;
    return best;
  }
  // The pool begins within the slump, for the part where _state_time is under .4 of its .8. The
  // head's part, the contact and the drawing all ask here, so they change over together.
  bool poured() const { return in("pour", "swell") || (in("slump") && _state_time < .4); }

  void fight() override {
    announce();
    // Softness eases to 1 while a candle works within WARMS and back to 0 without one. It sets the
    // walking speed, the damage taken and the picture, so putting out candles hardens it.
    ease(_soft, bool(working("candles", pos - Vec2{0, 30}, WARMS)), 2);
    ease(_arm, in("raise", "reach", "scoop"), 5);
    ease(_sag, in("slump"), 3);
    _walk += abs(velocity.x) * dt * .06;
    if (_soft > .5 && chance(8))
      PFX::dust(*parent(), pos + Vec2{rnd.real(-30, 30), rnd.real(-40, 40)}, fade(SOFT, .8), 1, 20, false);
    // Looked up anew each frame, so a candle that has gone out in the meantime reads as null, and
    // to_flame and reach give it up.
    Machine *candle = _candle && _candle.get()->works() ? _candle.get() : nullptr;
    switch (_state) {
    case "wake"_s:
      stop();
      then("walk", 1);
      break;
    case "walk"_s:
      if (comes(180)) break;
      if (abs(dx) > 24) face();
      drive(direction * (60 + 40 * _soft) * rage, 300);
      // Asked only when the walk's time is up, and before choose(), so on that frame a flame in
      // sight wins over an attack.
      if (Machine *m = up() ? flame() : nullptr) {
        _candle = *m;
        return _set_state("to_flame", 3);
      }
      choose("walk", 0);
      break;
    case "to_flame"_s: {
      if (!candle) return _set_state("walk", .8);
      double way = candle->heart(pos).x - pos.x;
      if (way) direction = sign(way);
      drive(direction * 90 * rage, 400);
      // An obstacle counts as arrival: when blocked, it reaches from where it stands, as the reach
      // asks for no distance. If neither happens within the 3 seconds, it goes back to walking.
      if (abs(way) < 70 || blocked())
        stop(), _set_state("reach", .7);
      else
        then("walk", 1);
      break;
    }
    case "reach"_s:
      stop();
      if (then("walk", 1.6) && candle) candle->use();
      break;
    case "raise"_s:
      stop();
      // then() is true on the frame where it changes the state, so the blow falls once, at the end
      // of the tell. The other attacks hang on it in the same way.
      if (then("settle", .9, {"impact", 0, .6})) slam();
      break;
    case "scoop"_s:
      stop();
      if (then("settle", .7, {"slash", -2, .6})) throw_wax();
      break;
    case "settle"_s:
      brake(600);
      then("walk", .8);
      break;
    case "slump"_s:
      stop();
      if (then("pour", 2.2)) _to = foe.pos.x;
      break;
    case "pour"_s:
      // _to follows him only while _state_time is above 1; otherwise the last place stands, and he
      // can get away from it.
      if (foe && _state_time > 1) _to = foe.pos.x;
      // The speed is 4 times the gap, so it slows as it arrives: 80 at 20 away, and the limit of
      // 360 from 90 on.
      velocity.x = clamp(4 * (_to - pos.x), -360, 360);
      if (abs(_to - pos.x) >= 14 && !up()) break;
      stop();
      _set_state("swell", .9, {"hiss", -2, .8});
      break;
    case "swell"_s:
      stop();
      if (chance(20)) PFX::dust(*parent(), pos + Vec2{rnd.real(-30, 30), FEET - 4}, fade(HOT, .8), 1, 40);
      if (then("settle", 1, {"impact", 0, .7})) well_up();
      break;
    default: lost();
    }
    // With the floor 56 below pos, the running pool spares him while his pos is 36 or more above
    // the floor, and touches him when it is lower.
    spare(in("swell") || (poured() && foe.pos.y <= pos.y + 20)); // one jumps over a pool, and it may rise round him
    _head->put(at(head().x, head().y), !poured());
  }
  void slam() {
    Vec2 foot = at(0, FEET - 8);
    play({.dust = {14, 140, 0, WAX}, .kick = .4}, foot);
    waves(foot - Vec2{0, 6}, 40, 300, WAVE);
    harm(distance(foe.pos, foot) < 66, foot);
  }
  // With dx = 200 the sideways speeds are 132, 198 and 264, and the later ones also start upward
  // faster, so the three spread out along his line. The clamp limits the speed for a distant foe;
  // without a foe it aims 200 ahead.
  void throw_wax() {
    double reach = clamp(foe ? dx : 200. * direction, -420, 420);
    for (int i = 0; i < 3; i++) fire(at(30, -50), {1.1 * reach * (.6 + .3 * i), -480. - 40 * i}, THROWN);
  }
  void well_up() {
    harm(abs(dx) < 60 && foe.pos.y > pos.y - 90, pos + Vec2{0, 40});
    for (int i = 0; i < 5; i++) fire(pos + Vec2{0, 20}, {rnd.real(-220, 220), rnd.real(-520, -380)}, BLOB);
    play({.kick = .35}, pos);
  }
  // Hard wax takes half the damage, half-soft 1.25 times and fully soft double, while the running
  // pool takes a quarter whatever its softness.
  double _hit_mult(const Impact &hit) override {
    if (_soft < .5 && !in("pour")) PFX::sparkle(*parent(), hit.at, WAX, 4, 6); // it is hard
    return Boss::_hit_mult(hit) * (in("pour") ? .25 : .5 + 1.5 * _soft);
  }

  void _death_shudder(double k) override { // it runs down
    Boss::_death_shudder(k);
    // _sag serves twice here. First it eases up to 1 and folds the figure; once there is a pool it
    // eases down to 0, and _draw_body takes the pool's height from it, sinking from 50 to nothing.
    if (k > .5 && !poured()) _state = "pour", _sag = 1;
    ease(_sag, !poured(), 1);
  }
  Vec2 _tell_at() override { return poured() ? Vec2{0, FEET - 24} : Boss::_tell_at(); }
  void _draw_body(Pen &p) override {
    // 2.9 and not 3, so that a full 1 still gives 2, the softest of the three pictures.
    int soft = int(2.9 * _soft);
    Color wax = mix(WAX, SOFT, .5 * soft);
    if (_soft > .2) p.halo({0, -20}, 90, fade(HOT, .3 * _soft));
    auto burn = [&](Vec2 wick, double s) {
      double high = 17 + 4 * std::sin(14 * _t + s), sway = 2 * std::sin(9 * _t + s);
      p.halo(wick - Vec2{0, 8}, 22, fade(HOT, .4))
        .poly({wick + Vec2{-6, 0}, wick + Vec2{-5, -.4 * high}, wick + Vec2{sway, -high}, wick + Vec2{5, -.4 * high},
                wick + Vec2{6, 0}},
          FLAME)
        .poly({wick + Vec2{-3, 0}, wick + Vec2{.6 * sway, -.6 * high}, wick + Vec2{3, 0}}, HOT);
    };
    if (poured()) {
      double up = _dying ? 50 * _sag : 34 * in("swell") * _tell_k(), shiver = up > 0 ? 2 * std::sin(30 * _t) : 0,
             half = in("pour") ? 58 : 52;
      p.dome({0, FEET}, half + 2, 14 + up, INK)
        .dome({0, FEET}, half, 12 + up, mix(wax, SHADE, .35))
        .dome({-4, FEET - 2}, half - 12, 9 + .9 * up, wax)
        .dome({-14, FEET - 5 - .3 * up}, 16, 4 + .4 * up, Color{});
      if (_dying) return void(p.line({-10, FEET - 10 - up}, {-7, FEET - 19 - up}, "#1a1410", 2)); // it has gone out
      for (int i : {-1, 1})
        p.disc({10. + 8 * i + shiver, FEET - 7 - .5 * up}, 3, DARK)
          .disc({10. + 8 * i + shiver, FEET - 7 - .5 * up}, 1.5, HOT);
      p.line({-10, FEET - 10 - up}, {-9, FEET - 17 - up}, "#1a1410", 2);
      return burn({-9, FEET - 16 - up}, 0);
    }
    // _walk grows with the distance covered, about 105 units to a full cycle, so the steps fit the
    // ground at any speed. In other states the feet stand together.
    double sag = this->sag(), step = in("walk", "to_flame") ? std::sin(_walk) : 0;
    auto arm = [&](double side, bool far) {
      Vec2 from{28 * side, -34 + sag}, hand = from + mix(Vec2{14 * side, 40}, Vec2{10 * side + 16, -48}, _arm),
                                       elbow = mix(from, hand, .5) + Vec2{9 * side, 4};
      Color c = far ? mix(wax, SHADE, .6) : wax;
      sinew(p, {from, elbow, hand}, 17, 12, c);
      p.disc(hand, 11, INK).disc(hand, 9.4, c).disc(hand - Vec2{3. * p.dir, 3}, 4, lighten(c, .3));
      for (int i : {-1, 0, 1}) p.line(hand + Vec2{4. * i, 6}, hand + Vec2{4. * i, 12. + 3 * _soft}, c, 3);
    };
    // The order of drawing is the depth: far arm, feet, body, candles, head, and the near arm
    // last.
    arm(-1, true);
    p.blit("wax_foot", {soft}, paint_foot, {-16 - 5 * step, FEET - 32 - max(step, 0) * 3}, 0, {.8, .78, .76});
    p.blit("wax_foot", {soft}, paint_foot, {15 + 5 * step, FEET - 32 - max(-step, 0) * 3});
    p.blit("waxwork", {soft}, paint_body, {0, -4 + .8 * sag}, .03 * step);
    for (int side : {-1, 1}) { // the two that still burn
      Vec2 foot{28. * side, -42 + sag};
      p.rect({foot - Vec2{6, 22}, {12, 24}}, INK)
        .rect({foot - Vec2{5, 21}, {10, 22}}, SOFT)
        .rect({foot + Vec2{side * p.dir > 0 ? 1. : 2., -21}, {3, 22}}, mix(SOFT, SHADE, .4));
      burn(foot - Vec2{0, 22}, side);
    }
    p.blit("wax_head", {soft, _tell_k() > .2}, paint_head, head(), .04 * std::sin(1.7 * _t));
    arm(1, false);
  }
};
const Rows<BossRow> here{boss<Waxwork>(SHEET)};
} // namespace
