// The Wrackmaw: a crab in a wrecked prow. Its claw sticks in bare sand; when the tide is in it swims over him, and
// blows drive it into its shell.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/waters.hpp"

namespace {
// Runs a boss that scuttles, lifts its claw and slams it, then either pulls free at once or stays
// stuck for a while. The tide decides much of this: fight() reads it afresh on each call and
// switches between walking under gravity and swimming without it, and slam() asks it whether the
// sand holds. Damage taken in a short time breaks the round and sends it into its shell. _reach
// and _claw place the great claw for the blow, the hit part and the picture alike.
constexpr Color CRAB = "#d8603a", WOOD = "#7a5c46", BELLY = "#f0d0b0", SAND = "#d8c8a0", FOAM = "#e0f8f4";
// Damage has to pass ENOUGH, not just reach it, before it hides.
constexpr double FEET = 42, ENOUGH = 14;
const ShotSpec GRIT{.lifetime = 1.6, .color = SAND, .radius = 6, .look = "stone", .fall = 600},
  SPRAY{.lifetime = 1.4, .color = SAND, .radius = 7, .fall = 300},
  BUBBLE{.lifetime = 2.4, .color = FOAM, .radius = 6, .look = "bubble"},
  RING{.color = FOAM, .radius = 6, .look = "bubble"};

void lies(Pen &p);
const Sheet SHEET{.key = "wrackmaw",
  .boss_name = "The Wrackmaw",
  .max_hp = 150,
  .size = {120, 84},
  .color = CRAB,
  .burst_color = CRAB,
  .death_line = "The Wrackmaw goes still in its borrowed hull, and the tide covers it.",
  .machine = "tide",
  .start = {"wake", 1.6},
  .head = {66, 46},
  .tells = {{"tell", .8}},
  .opens = {{"stuck", 2, true}},
  .open_spark = BELLY,
  .blast = {10, {20, 70}, {10, 24}, CRAB, FOAM},
  .remains = lies};

// It looks to the left, out of the broken end.
Canvas paint_hull(const int *) {
  Ramp wood = material_ramp(WOOD), dark = material_ramp(darken(WOOD, .25));
  Canvas c(152, 140, {72, 92});
  // Each piece is shaded and outlined on its own canvas before it is laid on, so pieces that
  // overlap keep a dark edge between them. The shift by -72, -92 undoes the origin that the mask
  // was drawn with.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(152, 140, {72, 92}), part(152, 140);
    mask.poly(points, INK);
    dome(part, mask, ramp, 10, {.grain = .35, .seed = seed});
    c.put(part.outline(INK), -72, -92);
  };
  solid({{46, -24}, {52, -26}, {66, -80}, {61, -82}}, dark, 1); // what is left of its mast
  c.line({64, -78}, {40, -30}, "#8a7a5a").line({56, -52}, {72, -48}, "#8a7a5a");
  c.poly({{62, -70}, {48, -62}, {52, -46}, {58, -50}}, "#b8ac90")
    .line({50, -60}, {56, -49}, "#8a7e66"); // a rag of sail
  solid({{-20, 34}, {-30, 2}, {-24, -14}, {-12, -34}, {8, -44}, {46, -40}, {64, -20}, {70, 8}, {62, 34}}, wood, 3);
  // The factor 3 - i bends the seams: 50 from the middle the top one lies about 19 lower, the
  // fourth runs almost straight and the last lies about 19 higher, which rounds the hull. The test
  // two pixels down keeps a seam off the lower edge.
  for (int i = 0; i < 7; i++) // planks
    for (int x = -30; x < 70; x++)
      if (int y = int(-32 + 10 * i + .0026 * (x - 20) * (x - 20) * (3 - i) + 2 * std::sin(x * .05));
          c.filled(x, y) && c.filled(x, y + 2))
        c.set_px(x, y, wood[0]).set_px(x, y + 1, wood[x % 17 < 12 ? 5 : 2]);
  for (int x : {-8, 18, 44}) // ribs and nails
    for (int y = -30; y < 32; y += 10)
      if (c.filled(x, y)) c.rect(x, y, 2, 2, "#2a1e18").set_px(x + 3, y, Color("#c87a4a"));
  c.poly({{-30, 2}, {-18, -2}, {-12, 14}, {-20, 30}, {-26, 30}}, "#1a1210"); // the hole it sits in
  c.poly({{26, -18}, {40, -20}, {42, -4}, {28, -2}}, "#2a1e18").line({30, -16}, {40, -6}, wood[4], 2); // a breach
  for (int i = 0; i < 16; i++) { // barnacles and weed
    int x = int(86 * PIX::noise(i, 1, 6)) - 20, y = int(56 * PIX::noise(i, 2, 6)) - 26;
    // The places come from noise, so some miss the hull; those are dropped, not moved.
    if (!c.filled(x - 4, y) || !c.filled(x + 4, y + 3)) continue;
    if (i % 3)
      c.disc(x, y, 3.4, "#8a8274").disc(x, y, 2.6, "#d8d0c0").disc(x, y, 1.1, "#4a4038");
    else
      for (int j = 0; j < 4; j++)
        c.line({x + 2. * j, y * 1.}, {x + 2. * j + j % 2, y + 8. + 3 * (j % 2)},
          j % 2 ? Color("#3a6a4a") : Color("#5a8a5a"), 2);
  }
  return c.outline(INK);
}
Canvas paint_claw(const int *k) { // whether it gapes; whether it's the small one
  Ramp shell = material_ramp(k[1] ? darken(CRAB, .15) : lighten(CRAB, .04));
  double s = k[1] ? .55 : 1, gape = k[0] ? 11 : 3;
  Canvas c(76, 64, {36, 34});
  auto solid = [&](std::vector<Vec2> points, int seed) {
    // The points come in as a copy, so the small claw is scaled here without a second set of
    // shapes.
    for (Vec2 &at : points) at *= s;
    Canvas mask(76, 64, {36, 34}), part(76, 64);
    mask.poly(points, INK);
    dome(part, mask, shell, 8 * s, {.grain = .25, .seed = seed});
    c.put(part.outline(INK), -36, -34);
  };
  solid(
    {{14, 4}, {0, 6 + gape * .4}, {-16, 4 + gape}, {-28, gape + 1}, {-18, 13 + gape}, {0, 16 + gape * .5}, {14, 14}},
    2);
  solid({{22, -10}, {6, -20}, {-14, -18}, {-30, -8 - gape * .6}, {-31, 2 - gape * .4}, {-16, -2 - gape * .3}, {0, 3},
          {16, 12}, {24, 4}},
    3);
  for (int i = 0; i < 5; i++) c.rect(int((-22 + 6 * i) * s), int((1 - gape * .35 * (1 - i / 5.)) * s), 2, 3, BELLY);
  for (int i = 0; i < 7; i++) c.rect(int((-12 + 5 * i) * s), int((-14 + i % 3 * 3) * s), 2, 2, shell[i % 2 ? 5 : 1]);
  return c.outline(INK);
}

void lies(Pen &p) { // only its hull, and the front half of a name
  p.blit("wrackmaw", {}, paint_hull, {-10, -8 - FEET}, -.06);
  p.text("GOOD", {-15 - 23. * p.dir, -12 - FEET}, {.size = 16, .color = "#e8e0d0"});
}

struct Wrackmaw : Boss {
  // _hurt is recent damage, which drains away. _timber and _bubbles are the clocks of the two
  // throws, and _claw runs from 0, down, to 1, fully raised.
  double _hurt = 0, _timber = 3, _bubbles = 1, _claw = 0, _walk = 0,
         _reach = 78; // of its claw, less before a wall
  bool _swims = false, _perched = false;
  HitPart *_great = nullptr; // its great claw

  // A room without a tide is dry. Rising and high water both count as in, and only the first tide
  // found is asked. The deep test decides whether it swims; the plain one whether the sand is wet.
  bool wet(bool deep) const { // the tide is in; and it is below the line
    auto all = machines_of("tide", pos);
    return !all.empty() && (all[0]->phase() == "rise"_s || all[0]->phase() == "high"_s) &&
      (!deep || pos.y > all[0]->heart(pos).y);
  }
  Vec2 claw() const { return at(_reach, 30); }

  bool begin() override {
    _great = &part(24), _great->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    _hurt = max(_hurt - 4 * dt, 0);
    // Settled before the states run, since walking, stopping at walls and the slam all depend on
    // it.
    _swims = wet(true), uses_gravity = !_swims;
    if (hurt && !in("shell") && foe && due(_timber, dt * rage, 2.6)) throw_timbers();
    auto wall = ray(pos, at(106, 0), 1, {.one_way = false});
    // The claw stops 28 short of a wall. One 90 away leaves a reach of 62, one 40 away gives the
    // least, 30. At 106, the end of the ray, the sum is 78, so the reach doesn't jump when a wall
    // comes into range.
    _reach = wall ? max(abs(wall->at.x - pos.x) - 28, 30) : 78;
    if (_swims && !in("scuttle")) ease(velocity.y, 0, 400); // its shell doesn't drift away with it
    switch (_state) {
    case "wake"_s:
      stop();
      then("scuttle", 2.4);
      break;
    case "scuttle"_s:
      ease(_claw, 0, 3);
      // The order matters: get_down() may overrule the direction that face() has just set, and
      // drive() then uses the result.
      if (foe) face(), get_down(), _swims ? swim() : drive(110 * rage * direction, 400);
      if (on_wall && !_swims) stop();
      _walk += dt * abs(velocity.x) * .08;
      if (then("tell", .8, {"charge_up", -4, .7})) stop();
      break;
    case "tell"_s:
      brake(800);
      ease(_claw, 1, 2.5);
      if (up()) slam();
      break;
    case "stuck"_s:
      stop();
      _claw = 0;
      // Once hurt it raises the claw again after 2 seconds instead of 2.8.
      if (then("scuttle", hurt ? 2 : 2.8, {"impact", -6, .8})) play({.dust = {10, 90, 0, SAND}}, claw());
      break;
    case "shell"_s:
      stop();
      if (!then("scuttle", 2.2, {"impact", -2, 1.2})) break;
      play({.kick = .25}, pos);
      for (int side : {-1, 1}) fire(pos + Vec2{40. * side, 20}, {300. * side, -40}, SPRAY);
      break;
    default: lost();
    }
    spare(in("tell", "stuck")); // its claw is the blow
    // These numbers follow the hand in _draw_body(): lowered, the part sits 32 below the centre,
    // and raised, 52 above it and 18 nearer. Change one and the other must follow. In the shell
    // the part is switched off.
    _great->put(at(_reach + 6 - 18 * _claw, 32 - 84 * _claw), !in("shell"));
  }
  void get_down() { // or who is at the foot of the ledge where the tide left it would be safe
    // Perched means standing on something with him more than FEET lower and almost underneath. It
    // then makes for the middle of the arena, and drops through the boards if they are the one-way
    // kind.
    _perched = on_floor && foe.pos.y > pos.y + FEET && abs(dx) < size.x;
    if (!_perched) return;
    direction = sign(arena.middle() - pos.x);
    if (Body *boards = floor(); boards && boards->one_way) ignore(*boards);
  }
  void swim() {
    // While perched it swims straight ahead, off the ledge; otherwise it aims for a point 60 above
    // him.
    Vec2 to = _perched ? at(100, 0) : foe.pos - Vec2{0, 60};
    // The share is capped at 1, so a long frame can't carry the speed past the one wanted.
    velocity = mix(velocity, aim(pos, to) * 170 * rage, min(2 * dt, 1));
    // The foam shows in the last .4 before a fan of bubbles, as a warning.
    if (_bubbles < .4 && chance(40)) PFX::sparkle(*parent(), at(30, -10), FOAM, 2, 12); // it foams at the mouth
    if (!due(_bubbles, dt * rage, 1.4)) return;
    fan(at(30, -10), aim(pos, foe.pos), 5, .22, 190, BUBBLE);
    play({.snd = {{"splash", -6, 1.3}}}, pos);
  }
  // Swimming, it sends out a ring and goes on. On the ground, stones fly both ways, the further
  // ones faster and higher: 240, 330 and, once hurt, 420. Only then does the sand matter, and the
  // claw sticks if the tide is out.
  void slam() {
    play({.snd = {{"impact", 0, .6}}, .kick = .35}, claw());
    if (_swims) {
      fire_ring(hurt ? 12 : 9, 200, RING, rnd.real(0, TAU));
      return _set_state("scuttle", 2);
    }
    for (int side : {-1, 1})
      for (int i = 0; i < (hurt ? 3 : 2); i++)
        fire(claw() + Vec2{10. * side, -4}, {side * (240. + 90 * i), -120. - 60 * i}, GRIT);
    play({.dust = {18, 140, 0, SAND}}, claw());
    if (wet(false)) return _set_state("scuttle", 2.2); // wet sand lets go
    hint_now("wrackmaw_stuck_seen", "Its claw's stuck in the sand!");
    _set_state("stuck", 1.6);
  }
  void throw_timbers() {
    for (int i : {0, 1}) {
      // The fall is divided by the flight time so that both timbers come true. Thrown up at 380
      // against 760 / air, each is back at its starting height after exactly air seconds, 1 or
      // 1.25, and has by then covered dx, give or take the scatter.
      double air = 1 + .25 * i;
      fire(pos - Vec2{0, 50}, {dx / air + rnd.real(-40, 40), -380},
        {.lifetime = 3, .color = lighten(WOOD, .2), .radius = 8, .fall = 760 / air});
    }
    play({.snd = {{"dash", -6, .6}}}, pos);
  }

  bool _blocks(const Impact &hit) override { return (in("shell") && !hit.charged) || Boss::_blocks(hit); }
  // Only damage taken while it scuttles or wakes adds up, and fight() drains 4 a second. Three
  // quick hits of 5 make 15 and shut it in; the same hits spread over several seconds don't. The
  // base goes first, so that a killing blow is known before the shell is considered.
  void take_hit(const Impact &hit) override {
    Boss::take_hit(hit);
    if (!in("scuttle", "wake") || _dying || (_hurt += hit.damage) <= ENOUGH) return;
    _hurt = 0;
    stop();
    _set_state("shell", 2.2, {"shield_up", -4, .6});
  }
  void _death_shudder(double k) override { _claw = .5 + .5 * std::sin(40 * k); }

  void _draw_body(Pen &p) override {
    // If it dies inside the shell it is drawn in full, so that the claw can be seen to shudder.
    bool hidden = in("shell") && !_dying, stuck = in("stuck");
    double bob = hidden ? 8 : 1.5 * std::sin(2 * _walk) + std::sin(2 * _t);
    auto leg = [&](int i, bool far) {
      double a = _walk * 2 + 1.7 * i + (far ? PI : 0), kick = _swims ? 6 * std::sin(5 * _t + i) : 0;
      Vec2 hip{-2. + 12 * i, 20 + bob},
        foot{
          hip.x + (i - .9) * 14 + 7 * std::sin(a), FEET - 2 - max(std::cos(a), 0) * (abs(velocity.x) > 10) * 7 + kick},
        knee = mix(hip, foot, .5) + Vec2{(i - .6) * 8, -16};
      Color c = darken(CRAB, far ? .4 : .12);
      p.limb({hip, knee}, 11, 9, INK)
        .limb({knee, foot}, 8, 3, INK)
        .limb({hip, knee}, 8, 6, c)
        .limb({knee, foot}, 5, 2, c)
        .line(mix(hip, knee, .2) - Vec2{0, 2}, knee - Vec2{0, 2}, lighten(c, .25));
    };
    if (!hidden)
      for (int i = 0; i < 4; i++) leg(i, true);
    if (!hidden) { // its small claw, behind
      Vec2 hand{56, 14 + bob + 3 * std::sin(3 * _t)};
      p.limb({{26, 12 + bob}, {42, 4 + bob}, hand}, 11, 9, INK)
        .limb({{26, 12 + bob}, {42, 4 + bob}, hand}, 8, 6, darken(CRAB, .3))
        .blit("wrack_claw", {int(3 * _t) % 3 == 0, 1}, paint_claw, hand + Vec2{8, 0});
      // Face and belly.
      p.blob({22, 18 + bob}, {21, 18}, INK)
        .blob({22, 18 + bob}, {19, 16}, CRAB)
        .blob({24, 25 + bob}, {13, 8}, BELLY)
        .line({16, 26 + bob}, {34, 26 + bob}, darken(BELLY, .3));
      for (int i : {0, 1}) {
        Vec2 root{26. + 9 * i, 6 + bob}, eye = root + Vec2{5, -17. - 4 * i + 2 * std::sin(2 * _t + i)};
        p.line(root, eye, INK, 6)
          .line(root, eye, CRAB, 3)
          .disc(eye, 6, INK)
          .disc(eye, 4.6, BELLY)
          .disc(eye + Vec2{1.5, 0}, 2.6, "#1a1a20")
          .dot(eye + Vec2{2, -1}, Color{});
      }
    }
    // The hull covers the far legs, the small claw and the back of the face; the near legs and the
    // great claw go over it.
    p.blit("wrackmaw", {}, paint_hull, {-10, bob - 16});
    if (hidden) { // only its eyes
      for (int i : {0, 1}) p.disc({16. + 7 * i, 14 + bob}, 2.4, "#ffe0a0").dot({16. + 7 * i, 14 + bob}, "#1a1a20");
      return;
    }
    for (int i = 0; i < 4; i++) leg(i, false);
    // The sand is looked up under the claw itself, since the ground there may lie higher or lower
    // than at its feet.
    double sand = stuck ? floor_y(claw() - Vec2{0, 60}, 160, pos.y + FEET) - pos.y : FEET; // under its claw
    Vec2 root{34, 10 + bob},
      hand = stuck ? Vec2{_reach, sand - 4} : Vec2{_reach - 2 - 18 * _claw, root.y + 22 - 84 * _claw},
      elbow = mix(root, hand, .5) + Vec2{12 - 10 * _claw, -12 + 4 * _claw};
    // The lower edge of this window is the sand line, so whatever has sunk in is cut away. It is
    // lifted again before the mound is drawn.
    if (stuck) p.clip({-200, sand - 300, 400, 300});
    p.limb({root, elbow}, 19, 16, INK)
      .limb({elbow, hand}, 16, 14, INK)
      .limb({root, elbow}, 16, 13, CRAB)
      .limb({elbow, hand}, 13, 11, CRAB)
      .disc(elbow, 5, lighten(CRAB, .2));
    p.blit("wrack_claw", {_claw > .3, 0}, paint_claw, hand + Vec2{stuck ? 0. : 10, 0}, stuck ? 1.2 : -.9 * _claw);
    if (stuck) p.clip({}).dome({_reach, sand}, 26, 13, darken(SAND, .3)).dome({_reach, sand}, 24, 11, SAND);
    if (stuck) draw_daze(p, {32, -40});
  }
};
const Rows<BossRow> here{boss<Wrackmaw>(SHEET)};
} // namespace
