// Specimen Seven: leaps to the wall away from him, or to his own if he wouldn't see it there, clings and spits, then
// pounces straight at where he stood. On the floor it stalks him and lashes its tongue.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color SKIN = "#ddd2e0", PINK = "#e05a8a", SLIME = "#f070a8", STEEL = "#6a7080";
constexpr Vec2 FLAT{60, 34}, UPRIGHT{34, 60};
constexpr double GRIP = 1400, TONGUE = 150;
const ShotSpec SPIT{.lifetime = 2.6, .color = SLIME, .radius = 6};

const Sheet SHEET{.key = "specimen_seven",
  .boss_name = "Specimen Seven",
  .max_hp = 54,
  .size = FLAT,
  .color = "#c8d0dc",
  .burst_color = PINK,
  .death_line =
    "The specimen slumps against the tank racks and stops breathing. Its wing's containment fault can at last "
    "be closed.",
  .gravity = 1500,
  .start = {"wake", 1.3},
  .head = {28, 14},
  .tells = {{"crouch", .4}, {"cling", .5}, {"aim", .65}, {"rear", .5}},
  .blast = {10, {}, {12, 22}, SKIN, SLIME, {80, 36}},
  .wilt = {.7, .68, .72},
  .lies = {"rest"}};

// It looks to the left.
Canvas paint_body(const int *k) { // whether it leaps
  // mask holds the silhouette, part the shaded skin. part is made without an origin, so whatever
  // is drawn on it is shifted by 44 and 28, while c takes the plain coordinates.
  Ramp skin = hue_ramp(SKIN, 6), pink = hue_ramp(PINK, 5);
  Canvas c(108, 52, {44, 28}), mask(108, 52, {44, 28}), part(108, 52);
  double up = k[0] ? 6 : 0;
  mask.limb({{-26, 0}, {-8, -3}, {10, -1}, {26, 1}, {40, 1 - up}, {54, -8 - up}}, {15, 20, 18, 12, 6, 2}, INK);
  dome(part, mask, skin, 9, {.grain = .15, .seed = 4});
  for (int i = 0; i < 14; i++) { // pale stripes and spots
    int x = -22 + 5 * i, y = -9 + int(3 * PIX::noise(i, 1, 2)) + abs(i - 5) / 2;
    if (part.filled(x + 44, y + 28)) part.rect(x + 44, y + 28, 2 + i % 2, 2, pink[2]);
  }
  for (int x = -20; x < 22; x += 6)
    if (part.filled(x + 44, 33)) part.line({x + 44., 31}, {x + 42., 35}, skin[1]); // ribs
  c.put(part.outline(INK), -44, -28);
  for (int x = 30; x < 54; x += 5) // a fin along its tail
    if (int y = int(-2 - (x - 28) * (x - 28) * .012 - up * (x - 28) / 26); !c.filled(x, y - 4))
      c.line({x * 1., y * 1.}, {x + 3., y - 6.}, pink[3], 2);
  return c.outline(INK);
}
// Its mouth, 0 to 2; how its gills sway, 0 or 1; whether its eyes glow, or, at 2, are shut.
Canvas paint_head(const int *k) {
  Ramp skin = hue_ramp(SKIN, 6), pink = hue_ramp(PINK, 5);
  double gape = std::array{0, 5, 9}[size_t(k[0])];
  Canvas c(68, 60, {38, 32}), mask(68, 60, {38, 32});
  for (int g = 0; g < 4; g++) { // gills
    Vec2 root{8., -7. + 4 * g},
      tip =
        root + Vec2{std::array{4., 12., 16., 14.}[size_t(g)] + k[1], std::array{-17., -13., -4., 5.}[size_t(g)] + k[1]};
    c.line(root, tip, pink[1], 4).line(root, tip, pink[3], 2);
    for (int i = 2; i < 7; i++) {
      Vec2 at = mix(root, tip, i / 7.), n = unit(tip - root).turned(PI / 2) * 4;
      c.line(at - n, at + n, pink[size_t(i % 2 + 2)]);
    }
    c.dot(tip, pink[4]);
  }
  if (gape > 0) {
    c.poly({{-16, 1}, {6, -1}, {6, 5}, {-13, 3 + gape}}, "#3a0a1e")
      .poly({{-12, 2}, {2, 1}, {0, 4}, {-10, 2 + gape * .7}}, "#8a2448");
    Canvas jaw(68, 60, {38, 32}), part(68, 60);
    jaw.poly({{-16, 3 + gape}, {-12, 2 + gape}, {6, 4}, {8, 9}, {-8, 8 + gape}}, INK);
    dome(part, jaw, skin, 5, {.grain = .1, .seed = 2});
    c.put(part.outline(INK), -38, -32);
  }
  // Painted after the lower jaw, so the skull overlaps it. Its lower edge is drawn up when the
  // mouth gapes, from 9 and 7 to 4 and 1, or it would cover the throat.
  mask.poly({{-19, -2}, {-15, -9}, {-5, -13}, {7, -11}, {13, -3}, {12, 6}, {4, gape > 0 ? 4. : 9.},
              {-10, gape > 0 ? 1. : 7.}, {-19, 2}},
    INK);
  dome(c, mask, skin, 8, {.grain = .12, .seed = 6});
  if (gape > 0)
    for (int i = 0; i < 5; i++) c.rect(-16 + 4 * i, 1, 1, 3, "#ffffff");
  else
    c.line({-18, 3}, {-4, 4}, skin[0]).line({-4, 4}, {3, 1}, skin[0]);
  for (int x : {-10, 2})
    if (k[2] == 2)
      c.line({x - 3., -5}, {x + 3., -4}, skin[0], 2);
    else
      c.disc(x, -5, x < 0 ? 3.4 : 2.4, k[2] ? PINK : Color("#140810"))
        .rect(x - 1, -7, 2, 2, k[2] ? Color("#fff0f8") : Color{});
  c.rect(-17, -3, 1, 1, skin[0]);
  for (int y = -12; y < 12; y++)
    for (int x = 10; x < 14; x++)
      if (c.filled(x, y)) c.set_px(x, y, x == 10 ? lighten(STEEL, .4) : STEEL);
  return c.rect(9, 8, 6, 7, "#f0c840")
    .rect(10, 10, 4, 1, "#3a2a10")
    .rect(12, 11, 1, 3, "#3a2a10")
    .outline(INK); // tag 7
}

struct SpecimenSeven : Boss {
  double _next = 0, _tongue = 0, _steps = 0;
  int _wall = 0, _volleys = 0;
  bool _chain = false, _clings = false, _hangs = false; // with its head down
  Vec2 _to, _from;

  // 18 in from the edge leaves 1 to spare beside the UPRIGHT body, which is 34 wide.
  double wall_x(int side) const { return side < 0 ? arena.left + 18 : arena.right - 18; }
  bool above() const { return foe.pos.y < arena.roof; } // in the shaft, from where he shoots and can't be reached
  Vec2 _tell_at() override { return _clings ? Vec2{0, _hangs ? 26. : -26} : Boss::_tell_at(); }
  // let_go() comes before the new state, because resting is done with the FLAT body and with
  // gravity, and clinging took both away.
  void step(double delta) override { // who stops it in mid-air brings it down
    if (held() && in("pounce", "leap", "cling", "spit", "aim")) let_go(), uses_gravity = true, _set_state("rest", .4);
    Boss::step(delta);
  }
  void fight() override {
    announce();
    // The gait goes by the way covered, not by time: a full stride of TAU takes TAU / .09, about
    // 70 pixels. _draw_body() swings the legs by it.
    _steps += abs(velocity.x) * dt * .09;
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      brake(GRIP);
      face();
      if (up() && on_floor) next_attack();
      break;
    case "crouch"_s:
      stop();
      if (up()) leap();
      break;
    case "leap"_s:
      velocity.x = _wall * max(abs(velocity.x), 60);
      // FLAT is 30 from middle to side, so a wall at the arena's edge would stop it 12 short of
      // wall_x(), where a limit of 6 is never met; hence 40 once it touches. The branch below
      // gives the wall up only when 1.7 of the 2.2 s are gone, later than the longest flight of
      // 1.3 s that leap() plans.
      if (velocity.y > 0 && abs(pos.x - wall_x(_wall)) < (on_wall ? 40 : 6))
        cling();
      else if (landed() && _state_time < .5)
        _wall = 0, _set_state("rest", .4);
      break;
    case "cling"_s: {
      double y = clamp((foe ? foe.pos.y : pos.y) - 60, arena.roof + 70, arena.floor - 150);
      velocity = {0, clamp(4 * (y - pos.y), -90, 90)};
      // Set back each frame, so the time can't run out while he is up in the shaft: it clings and
      // waits, and spits soon after he has come down.
      if (above()) _state_time = .5;
      if (then("spit", 2)) _volleys = hurt ? 4 : 3, _next = .35;
      break;
    }
    case "spit"_s:
      velocity = {};
      _next -= dt * rage;
      if (_volleys && _next <= 0 && foe) _volleys--, _next = .55, spit();
      // The last volley leaves _next at .55; until it is down to .15 the boss holds still, .4 s at
      // a rage of 1, and only then aims. The count ends this state, not the 2 s given to it.
      if (_volleys || _next > .15) break;
      _to = foe ? foe.pos : Vec2{arena.middle(), arena.floor - 20};
      _to = {arena.in(_to.x, 50), _to.y + 6};
      _set_state("aim", .65, {"hiss", -4, 1.3});
      break;
    case "aim"_s:
      velocity = {};
      if (up()) pounce();
      break;
    case "pounce"_s: {
      double far = distance(pos, _from);
      // It starts from a wall, so touching wall or ceiling counts only after 40 pixels. If it
      // meets nothing, it lands 30 beyond the spot or when its 1.2 s are over.
      if (on_floor || up() || (far > 40 && (on_wall || on_ceiling)) || far >= distance(_from, _to) + 30) land();
      break;
    }
    case "stalk"_s:
      face();
      velocity.x = direction * 175 * rage;
      if (foe && (abs(dx) < 120 || on_wall))
        stop(), _set_state("rear", .5, {"hiss", -6, 1});
      else
        then("rest", .3);
      break;
    case "rear"_s:
      brake(GRIP);
      then("lash", .45, {"slash", 0, 1.3});
      break;
    case "lash"_s: {
      // _state_time counts down, so t is the time since the lash began. The spans given to
      // envelope() add up to the same .45 s.
      double t = .45 - _state_time;
      _tongue = TONGUE * envelope(t, 0, .1, .15, .2);
      Vec2 mouth = at(38, -5);
      double ahead = (foe.pos.x - mouth.x) * direction;
      // With the tongue fully out at 150, it hits from 6 behind the mouth to 158 ahead of it, if
      // he is within 24 of its height. Under 10 it does no harm.
      harm(_tongue >= 10 && ahead > -6 && ahead < _tongue + 8 && abs(foe.pos.y - mouth.y) < 24, pos);
      if (up()) _tongue = 0, _set_state("rest", .6);
      break;
    }
    default: lost();
    }
  }
  void next_attack() {
    if (above() || abs(dx) > 220 || rnd.chance(1 / 3.)) return _set_state("crouch", .5, {"growl", -8, 1.6});
    _set_state("stalk", 1.2);
  }
  void leap() { // to the wall away from him
    _wall = foe.pos.x > arena.middle() ? -1 : 1;
    // If into_sight() leaves x as it is, the wall is in view. Out of view, or with the wall less
    // than 80 away, it takes the other one, unless he is in the shaft: then it keeps the first.
    bool seen = into_sight({wall_x(_wall), pos.y}, 0).x == wall_x(_wall);
    if (!above() && (!seen || abs(pos.x - wall_x(_wall)) < 80)) _wall = -_wall;
    Vec2 to{wall_x(_wall), arena.floor - 170};
    velocity = lob_speed(to - pos, clamp(abs(to.x - pos.x) / 620, .55, 1.3), gravity);
    direction = _wall;
    _set_state("leap", 2.2, {"slash", -4, .6});
  }
  void cling() {
    _clings = true, uses_gravity = false, velocity = {};
    _hangs = foe.pos.y > pos.y && abs(dx) < 160;
    grow(UPRIGHT);
    // Set after grow() and for the new height: half of UPRIGHT's 60 and 1 more keep its middle at
    // least 31 above the floor. It faces away from the wall.
    pos = {wall_x(_wall), clamp(pos.y, arena.roof + 50, arena.floor - UPRIGHT.y / 2 - 1)}, direction = -_wall;
    _set_state("cling", .5, {"splash", -8, 1.4});
  }
  // May be called when it doesn't cling: exchange() lets the body be resized just once for each
  // grip. Its middle sat 18 from the edge, too near for half of FLAT's 60, so it is moved out to
  // 32.
  void let_go() {
    if (std::exchange(_clings, false)) grow(FLAT), pos.x = arena.in(pos.x, 32);
    _wall = 0;
  }
  void spit() {
    Vec2 mouth = pos + Vec2{-10. * _wall, _hangs ? 22. : -22};
    fan(mouth, aim(mouth, foe.pos), hurt ? 5 : 3, hurt ? .2 : .22, 290, SPIT);
    play({.snd = {{"enemy_hit", -2, 1.5}}}, mouth);
  }
  void pounce() {
    // let_go() comes first because it may shift pos: the aim must start from the shifted place,
    // and fight() measures the length of the flight from _from.
    let_go();
    _from = pos, uses_gravity = false;
    velocity = aim(pos, _to) * 560;
    direction = velocity.x > 0 ? 1 : -1;
    _set_state("pounce", 1.2, {"slash", -2, .7});
  }
  void land() {
    uses_gravity = true, velocity = {.3 * velocity.x, 0};
    explosion(pos + Vec2{0, 17}, 22, SLIME);
    play({.snd = {{"impact", -2, .8}}, .kick = .12}, pos);
    bool again = hurt && _chain;
    // Once it is hurt, every second landing goes straight into a new crouch: one landing sets
    // _chain and rests for .7 s, the next clears it and doesn't rest. Unhurt, each landing leaves
    // _chain true, so the first one after it is hurt already skips the rest.
    _chain = !again;
    again ? _set_state("crouch", .4, {"growl", -8, 1.6}) : _set_state("rest", .7);
  }
  void _death_started() override { _tongue = 0, let_go(), _state = "rest"; }

  void _draw_body(Pen &p) override {
    if (in("aim") && !_dying) { // where it will pounce
      Pen room = p.room();
      for (int i = 2 + int(12 * _t) % 2; i < distance(pos, _to) / 12; i += 2) {
        Vec2 at = toward(pos, _to, 12. * i);
        room.rect({at.x - 2, at.y - 2, 4, 4}, fade(SLIME, .75));
      }
      room.ring(_to, 18 - 10 * _tell_k(), fade(SLIME, .9), 2)
        .rect({_to.x - 6, _to.y - 1, 12, 2}, SLIME)
        .rect({_to.x - 1, _to.y - 6, 2, 12}, SLIME);
    }
    bool flies = in("pounce") || (in("leap") && !on_floor), runs = on_floor && abs(velocity.x) > 30 && !flies;
    double turn = _clings ? (_hangs ? PI : -PI) / 2
      : flies             ? std::round(angle({abs(velocity.x), velocity.y}) * 8 / PI) * PI / 8
                          : 0;
    Pen q = p;
    if (_clings && !_hangs) q.dir = -q.dir; // its feet are on the wall
    q = q.turned({}, turn);
    double sink = _dying ? 9
      : in("crouch")     ? 4 + int(40 * _t) % 2
                         : 0,
           rise = in("rear", "lash") ? 9 : 0, ground = _clings ? 16 : 17;
    // 0 and 1 are the fore legs, 2 and 3 the hind ones. The offsets put 0 and 3 nearly together
    // and 1 and 2 about half a stride later, so the legs move in diagonal pairs.
    auto leg = [&](int i, bool near) {
      bool hind = i > 1;
      double a = _steps + std::array{0., 2.6, 3.4, .4}[size_t(i)], hip_x = std::array{20., 14., -16., -22.}[size_t(i)];
      Vec2 hip{hip_x, 2 + sink - (hind ? 0 : rise * .6)},
        foot{hip_x + (hind ? -5 : 7) + runs * 10 * std::sin(a), ground - runs * max(std::cos(a), 0) * 6};
      if (flies) foot = hip + (hind ? Vec2{-17, 7} : Vec2{15, 5});
      if (rise > 0 && !hind) foot = hip + Vec2{13, 3. + 4 * std::sin(14 * _t + i)};
      Vec2 knee = mix(hip, foot, .5) + Vec2{hind ? -6. : 5, -5};
      Color c = near ? darken(SKIN, .08) : darken(SKIN, .35);
      q.limb({hip, knee}, 10, 7, INK)
        .limb({knee, foot}, 7, 5, INK)
        .limb({hip, knee}, 7, 4, c)
        .limb({knee, foot}, 4, 3, c);
      for (int t = -1; t < 3; t++) q.line(foot, foot + Vec2{2. * t + 1, 2}, lighten(PINK, .2), 2);
    };
    leg(1, false), leg(3, false);
    q.blit("specimen_body", {flies}, paint_body, Vec2{-5, -4 + sink}, .12 * (rise > 0));
    leg(0, true), leg(2, true);
    Vec2 head{28 + (flies ? 4. : 0), -7 + sink - rise};
    // Drawn with p and not with the turned q, from the same {38, -5} at which fight() takes the
    // mouth to be, so picture and hit agree.
    if (_tongue > 0) {
      Vec2 tip{38 + _tongue, -5};
      p.limb({{34, -6}, tip}, 7, 7, INK)
        .limb({{34, -6}, tip}, 4, 4, PINK)
        .line({38, -7}, tip - Vec2{0, 2}, lighten(PINK, .35));
      p.disc(tip, 7, INK).disc(tip, 5.5, darken(PINK, .15)).disc(tip + Vec2{-1, -1}, 3, lighten(PINK, .25));
    }
    // While it spits, the mouth is open as long as _next is above .3: that is the first .25 s
    // after a volley has set it to .55, at a rage of 1.
    int mouth = in("lash", "aim") ? 2 : in("rear") || (in("spit") && _next > .3) || flies ? 1 : 0;
    q.blit(
      "specimen_head", {mouth, int(4 * _t) % 2, _dying ? 2 : in("aim", "crouch")}, paint_head, head, -.1 * (rise > 0));
  }
};
const Rows<BossRow> here{boss<SpecimenSeven>(SHEET)};
} // namespace
