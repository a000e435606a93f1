// Thornmaw: charges, leaps, spits acid and, once it is hurt, throws its tail's quills. It lives wherever a room has a
// boss's mark and names nobody.
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color HIDE = "#5a7a3a", ACID = "#b6ff5a", DIRT = "#5a4a30", QUILL = "#e0c060", THORN = "#c8b060";
constexpr double GRIP = 1200, CHARGE = 350, VOLLEY_GAP = .16;
// draw_tail() divides by 9, one less than this, so that k ends at 1. Change both together.
constexpr int TAIL_SEGMENTS = 10;

const Sheet SHEET{.key = "thornmaw",
  .boss_name = "Thornmaw",
  .max_hp = 52,
  .size = {88, 52},
  .color = HIDE,
  .burst_color = ACID,
  .death_line = "Thornmaw slumps into the roots and stops moving. The tunnel behind it is clear.",
  .death_sound = "thornmaw_death",
  .gravity = 1500,
  .head = {46, 10},
  .tells = {{"tell"}},
  .blast = {8, 50, 22, "#d8ff8a", "#d8ff8a"},
  .wilt = {.62, .5, .36},
  .lies = {"rest", 10}};

// Its parts, which look to the left.

Canvas paint_head(const int *k) { // colour, how wide its mouth is, drool, whether its eye is shut
  // g is half the gap at the jaws' tips: 10 when it spits and 4 otherwise. Above 6 the acid in the
  // throat and the drool show.
  int g = k[1], drool = k[2];
  Ramp hide = lit(material_ramp(darken(unpack(k[0]), .06))), bone = hue_ramp("#e8dcb8", 6), brow = material_ramp(THORN),
       acid = hue_ramp(ACID, 4);
  Canvas c(48, 50);
  fill_poly(c, {{42, 22}, {3, 25 - g}, {3, 25 + g}, {42, 28}}, {"#1c0614", "#3a0a1e", "#5e1428", "#8a2438"}, -.25, 0);
  if (g > 6) {
    fill_ball(c, {30, 25}, {10, 5}, acid, .1);
    c.disc(32, 25, 2, "#f4ffc0");
  }
  // The lower jaw goes first, so the upper one lies over it. Each runs along its inner edge from
  // hinge to tip and then back along the outer one, which closes the shape.
  for (bool upper : {false, true}) {
    Vec2 hinge{42, upper ? 23 : 27}, tip{upper ? 3 : 5, 25 + (upper ? -g : g)};
    std::vector<Vec2> jaw;
    for (int i = 0; i < 9; i++) jaw.push_back(mix(hinge, tip, i / 8.));
    for (int i = 8; i >= 0; i--) {
      double t = i / 8., back = 3 * (1 - t) * (1 - t);
      jaw.push_back(upper ? Vec2{46 - 45 * t - back, 6 + (15 - g) * t - 4 * std::sin(PI * t)}
                          : Vec2{45 - 42 * t - back, 40 + (g - 11) * t + 2 * std::sin(PI * t)});
    }
    fill_poly(c, jaw, hide, upper ? .08 : -.1, upper ? .3 : .25);
    for (int i = 0; i < 7; i++) {
      // Whole pixels suit the teeth, which are set pixel by pixel. They stand from .15 to .87 of
      // the jaw and grow into the gap, down from the upper jaw and up from the lower.
      Vec2 root = floor(mix(hinge, tip, .15 + .12 * i));
      int x = int(root.x), y = int(root.y), tall = i % 2 ? 3 : 4, down = upper ? 1 : -1;
      for (int j = 0; j < tall; j++) {
        c.set_px(x, y + j * down, bone[j == tall - 1 ? 4 : 5]);
        if (j < tall - 1) c.set_px(x + 1, y + j * down, bone[upper ? 4 : 3]);
      }
    }
  }
  for (int i = 0; i < 4; i++) {
    double x = 12 + 8 * i;
    c.line({x, 25 - .4 * g - 8 - 1.5 * i}, {x + 3, 25 - .3 * g - 4 - i}, hide[1]);
  }
  int ex = 25, ey = int(13 - .2 * g);
  if (k[3])
    c.line({ex - 4, ey + 1}, {ex + 3, ey + 2}, hide[0], 2);
  else
    c.disc(ex, ey, 3.6, "#c07a10")
      .disc(ex, ey, 2.6, "#ffdf5a")
      .set_px(ex - 1, ey - 1, Color("#fff8d0"))
      .rect(ex, ey - 2, 1, 5, "#2a0a04");
  c.line({ex - 5, ey - 5}, {ex + 5, ey - 4}, brow[2], 2).line({ex - 5, ey - 6}, {ex + 4, ey - 6}, brow[4]);
  if (g > 6) {
    int x = 8 + 5 * drool;
    c.rect(x, 24 + g, 2, 8 + 3 * drool, acid[2]).set_px(x, 27 + g, acid[3]);
  }
  return c.outline(INK);
}

Canvas paint_body(const int *k) {
  Color tone = unpack(k[0]);
  Ramp m = material_ramp(tone), hide = lit(m), belly = hue_ramp(mix(tone, Color("#c8c060"), .45)),
       t = material_ramp(THORN);
  const Ramp &moss = PIX::ramp_colors("moss"), leaf = lit(PIX::ramp_colors("leaf"));
  Canvas c(96, 66);
  // The height of an arched back at x, shared by spines, plates and moss so that they follow the
  // same kind of curve. In the middle, x = 54, a high of 22 gives 17. Beyond half, max() keeps the
  // root from a negative number and the result is 39.
  auto back = [](double x, double high, double half) {
    double k = (x - 54) / half;
    return 39 - high * std::sqrt(max(0, 1 - k * k));
  };
  // The spines come before the body, whose fill then hides their feet.
  for (int i = 0; i < 6; i++) {
    double x = 22 + 12.5 * i, top = back(x, 22, 40), tall = i % 2 ? 21 : 15;
    fill_poly(c, {{x - 6, top + 6}, {x + 5 + tall / 4, top - tall}, {x + 6, top + 6}}, lit(t));
    c.dot({x + 4 + tall / 4, top - tall + 1}, t[0]);
  }
  fill_ball(c, {54, 39}, {41, 23}, hide, -.06);
  fill_ball(c, {23, 45}, {16, 15}, hide, -.1);
  // Clearing the rows from 59 down gives it a flat belly, and the loop below shades just what
  // filled() still finds.
  c.rect(0, 59, 96, 7, Rgba{});
  for (int x = 10; x < 90; x++) {
    int bottom = x <= 16 ? 58 - (16 - x) / 2 : 58, deep = 4 + int(3 * (1 - abs(x - 54) / 40.));
    for (int y = bottom - deep + 1; y <= bottom; y++)
      if (c.filled(x, y)) c.set_px(x, y, pick(belly, x % 9 ? .75 - .6 * (y - bottom + deep - 1) / deep : .1, x, y));
  }
  for (int r = 0; r < 3; r++)
    for (int x = 14; x < 94; x++) {
      int y = int(back(x, std::array{16, 9, 2}[r], 41)) + 2 * r;
      if (!c.filled(x, y - 1) || !c.filled(x, y + 2)) continue;
      c.set_px(x, y, hide[1]).set_px(x, y + 1, PIX::shift(c.get_px(x, y + 1), .35));
      // Adding 5 * r shifts the seams from row to row, so that they don't line up.
      if ((x + 5 * r) % 11 == 0)
        for (int j = 2; j < 7; j++)
          if (c.filled(x, y + j)) c.set_px(x, y + j, hide[j < 6 ? 1 : 2]);
    }
  // The moss thins out with depth: the limit for the noise falls from .55 to .4 and .25.
  for (int x = 30; x < 80; x++)
    for (int j = 0, top = int(std::ceil(back(x, 23, 41))); j < 3; j++)
      if (c.filled(x, top + j) && PIX::noise(x, j, 7) < .55 - .15 * j)
        c.set_px(x, top + j, moss[PIX::noise(x, j, 3) > .3 ? size_t(5 - j) : 3]);
  for (int i = 0; i < 4; i++) {
    int x = 40 + 13 * i, y = 50 - 3 * (i % 2);
    c.disc(x, y, 2.6, hide[0]).disc(x, y, 1.6, ACID).set_px(x - 1, y - 1, Color("#f4ffc0"));
  }
  for (int i = 0; i < 5; i++) {
    double x = 26 + 14 * i + 3 * (i % 2), y = 52 + 2 * (i % 2);
    fill_poly(c, {{x - 3, y}, {x + 4, y}, {x, y + 7 + i % 3}}, leaf, .1);
  }
  for (int y = 34; y < 56; y++)
    if (int x = 36 + int(.35 * abs(y - 46)); c.filled(x - 1, y) && c.filled(x + 1, y)) c.set_px(x, y, hide[1]);
  return c.outline(INK);
}

Canvas paint_leg(const int *k) { // colour, whether it is a far one
  Ramp hide = lit(material_ramp(darken(unpack(k[0]), k[1] ? .32 : .12))), claw = hue_ramp("#d8c89a", 4);
  Canvas c(20, 18);
  fill_ball(c, {11, 6}, {7, 6}, hide);
  fill_poly(c, {{5, 7}, {15, 7}, {14, 15}, {4, 15}}, hide, -.1, .25);
  for (int x : {3, 7, 11})
    c.set_px(x + 1, 15, claw[1]).set_px(x, 16, claw[2]).set_px(x - 1, 16, claw[3]).set_px(x - 1, 17, claw[1]);
  return c.outline(INK);
}
Canvas paint_tail(const int *k) { // colour, radius, thorny
  // The canvas leaves 4 px round the ball, and the thorn's tip, at m - r - 4, uses them up at row
  // 0.
  int r = k[1], m = r + 4;
  Ramp hide = material_ramp(darken(unpack(k[0]), .08));
  Canvas c(2 * r + 8, 2 * r + 8);
  if (k[2]) fill_poly(c, {{m - 3, m - r + 2}, {m + 2, m - r - 4}, {m + 3, m - r + 2}}, lit(material_ramp(THORN)));
  fill_ball(c, {m, m}, {r, r}, lit(hide), -.05);
  return c.outline(hide[0]);
}
Canvas paint_barb(const int *) {
  Ramp t = material_ramp(THORN);
  Canvas c(16, 10);
  fill_poly(c, {{1, 2}, {15, 5}, {1, 8}}, lit(t));
  return c.outline(t[0]);
}

struct Thornmaw : Boss {
  // next_attack() sets this, and the tell, go() and the painting read it.
  State _after; // the attack that it is about to begin
  int _shots_left = 0;
  double _shot_cd = 0;
  HitPart *_head = nullptr; // before its box

  // fight() writes through _head each time it runs, so the part has to exist before.
  bool begin() override { return _head = &part(20), _head->touch = 0, true; }
  void fight() override {
    announce();
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      if (comes()) break;
      if (rested(GRIP)) next_attack();
      break;
    case "tell"_s:
      drive(_after == "charge"_s ? -direction * 30 : 0, GRIP); // it backs off before it runs
      if (_after == "charge"_s && int(_t * 12) % 2 == 0 && rnd.chance(.4))
        play({.dust = {2, 50, 0, DIRT}}, at(-.3 * size.x, size.y / 2));
      if (up()) go();
      break;
    case "charge"_s:
      // The speed is set anew each time, so the run doesn't slow down. A wall or the end of its
      // 2.2 seconds stops it, and either way it bounces back.
      velocity.x = direction * CHARGE * rage;
      if (!blocked() && !up()) break;
      if (blocked()) play({.snd = {{"impact", 0, .5}}, .kick = .1}, pos);
      velocity = {-direction * 120, -260};
      _set_state("rest", .75);
      break;
    case "leap"_s:
      // The time left starts at 1.2, so for the first .3 seconds the ground it leaves isn't taken
      // for a landing.
      if (!on_floor || _state_time >= .9) break;
      play({.snd = {{"land", 2, .5}}, .dust = {8, 90, 0, DIRT}, .kick = .08}, at(0, size.y / 2));
      _set_state("rest", .6);
      break;
    case "spit"_s:
      brake(GRIP);
      _shot_cd -= dt;
      if (_shots_left && _shot_cd <= 0 && foe) spit();
      if (!_shots_left) then("rest", .65);
      break;
    default: lost();
    }
    _head->put(at(58, -4));
  }

  void next_attack() {
    struct Plan {
      const char *attack;
      double tell;
      Cue::Snd snd = {nullptr};
    };
    static const Plan PLANS[] = {
      {"charge", .55, {"enemy_hit", -4, .4}}, {"leap", .4}, {"spit", .35}, {"quills", .6, {"charge_up", -6, .5}}};
    face();
    // The quills stand last in PLANS, so the upper limit of 2 leaves them out until it is hurt.
    const Plan &p = PLANS[rnd.whole(0, hurt ? 3 : 2)];
    _after = p.attack;
    _set_state("tell", p.tell, p.snd);
  }

  void go() {
    switch (_after) {
    case "charge"_s: play({.kick = .12}, pos); return _set_state("charge", 2.2, {"dash", -2, .5});
    case "leap"_s:
      // Under a gravity of 1500 it is up for .96 seconds on level ground, so 1.1 * dx covers about
      // 1.06 times the distance. The cap of 420 limits a leap to some 403 px.
      velocity = {clamp(1.1 * (foe ? dx : 200), -420, 420), -720};
      mark_landing(40);
      play({.dust = {6, 60, 0, DIRT}}, at(0, size.y / 2));
      return _set_state("leap", 1.2, {"jump", -2, .5});
    // Six volleys, .16 seconds apart, take about .8 seconds and fit into the state's 1.
    case "spit"_s: _shots_left = hp > .4 * max_hp ? 4 : 6; return _set_state("spit", 1, {"hiss", -6, .8});
    default: throw_quills();
    }
  }
  void spit() {
    _shots_left--;
    _shot_cd = VOLLEY_GAP;
    // A volley is a fan of three, about 20 degrees apart, each shot up to .08 radian astray.
    for (int i : {-1, 0, 1})
      fire(at(40, -18), ::aim(pos, foe.pos).turned(.35 * i + rnd.real(-.08, .08)) * 330,
        {.lifetime = 2.2, .color = ACID, .radius = 7});
  }
  void throw_quills() {
    Vec2 tail = at(-40, -40);
    double toward = clamp(.9 * (foe ? foe.pos.x - tail.x : 0), -260, 260);
    // The outer quills start faster upwards, -565 against -520, and spread by 70 px a second each
    // around the pull towards the foe.
    for (int i = -3; i <= 3; i++)
      fire(tail, {toward + 70 * i, -520 - 15 * abs(i)}, {.lifetime = 2.4, .color = QUILL, .radius = 5, .fall = 760});
    play({.kick = .1}, pos);
    _set_state("rest", .8, {"slash", -2, .6});
  }

  void _draw_body(Pen &p) override {
    bool charging = in("charge"), spitting = in("spit"), telling = in("tell");
    // The mouth opens during the tell already, so that one sees the spit coming.
    bool spits = spitting || (telling && _after == "spit"_s);
    int tone = pack(charging ? lighten(color, .15) : color);
    bool walks = on_floor && abs(velocity.x) > 30;
    int step = int(_t * (charging ? 14 : 8)) % 4, bob = 0;
    if (telling && !spits)
      bob = 3 + int(30 * _t) % 2;
    else if (!walks && on_floor)
      bob = int(2 * _t) % 2;

    draw_tail(p, tone, bob);
    auto leg = [&](int i) {
      static constexpr int X[] = {22, -18, 32, -30}, LIFT[] = {0, -4, -3, 0}, REACH[] = {-1, 0, 2, 1};
      // Legs 1 and 2 run two steps of four apart from 0 and 3, which gives a trot on the
      // diagonals.
      int phase = (step + (i == 1 || i == 2 ? 2 : 0)) % 4;
      Vec2 by = walks ? Vec2{REACH[phase], LIFT[phase]} : Vec2{0, on_floor ? 0 : 2};
      p.blit("thornmaw_leg", {tone, i < 2}, paint_leg, Vec2{X[i], 17} + by);
    };
    // Far legs and head go before the body, which covers where they join, and the near legs go
    // over it.
    leg(0), leg(1);
    p.blit("thornmaw_head", {tone, spits ? 10 : 4, spitting ? int(8 * _t) % 2 : 0, _dying}, paint_head, {48, -2 + bob});
    p.blit("thornmaw_body", {tone}, paint_body, {0, -8 + bob});
    leg(2), leg(3);
  }
  void draw_tail(Pen &p, int tone, int bob) {
    double curl = .26, lash = 0;
    if (in("charge")) curl = .1, lash = .22 * std::sin(16 * _t);
    if (in("spit")) curl = .4, lash = .05 * std::sin(30 * _t);
    if (in("leap")) curl = .18;
    if (in("tell") && _after == "quills"_s) curl = .42, lash = .08 * std::sin(40 * _t);
    double sway = .12 * std::sin(2.2 * _t), a = -.35;
    // A negative curl bends it downwards in death: a ends near .26 instead of -2.69, sway left
    // aside.
    if (_dying) curl = -.04, a = -.1;
    Vec2 at{-40, 2 + bob};
    for (int i = 0; i < TAIL_SEGMENTS; i++) {
      double k = i / 9.;
      int r = int(std::lround(9 - 5 * k));
      // a carries over from segment to segment, so small bends add up: a curl of .26 makes 2.34
      // radians over the ten, which lifts the tail and rolls it forward over the back. Adding k
      // bends the tip more than the root.
      a -= curl * (.4 + k) + (sway + lash) * (.5 + k) * std::sin(1.7 * _t + .6 * i + .5);
      // Steps of 1.45 radii are shorter than a ball is wide, so the balls overlap.
      at += Vec2{-std::cos(a), std::sin(a)} * (1.45 * r);
      p.blit("thornmaw_tail", {tone, r, i % 2 == 0}, paint_tail, at, -a);
    }
    p.blit("thornmaw_barb", {}, paint_barb, at + Vec2{-std::cos(a), std::sin(a)} * 6, -a);
  }
};
const Rows<BossRow> here{boss<Thornmaw>(SHEET)};
} // namespace
