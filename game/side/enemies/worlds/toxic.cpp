// Creatures of the acid swamp. What they spill burns, and what they breathe out chokes.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/room/strike.hpp"

namespace {
constexpr Color ACID = "#b6ff5a", GAS = "#a6c43a";

// Acid lies in puddles, gas rises; the right gear keeps both off.

Canvas paint_pool(const int *k) { // width, how it rocks
  constexpr int ROCKS[] = {0, 1, 0, -1};
  int w = k[0], bob = ROCKS[k[1]];
  Color light = lighten(ACID, .45);
  Canvas c(w + 4, 12, {w / 2 + 2, 10});
  c.poly({{-w / 2., 0}, {-.3 * w, -4. + bob}, {.3 * w, -4. - bob}, {w / 2., 0}}, [&](double, double, int x, int y) {
    return y > -2 ? fade(darken(ACID, .35), .8) : mod(x + 2 * k[1], 7) ? fade(ACID, .75) : fade(light, .8);
  });
  // Goes down a column to its topmost filled pixel, lightens that and stops, which gives a surface
  // line along the tilt. The start at -6 lies above the highest corner, at -5.
  for (int x = -w / 2; x <= w / 2; x++)
    for (int y = -6; y <= 0; y++)
      if (c.filled(x, y)) {
        c.set_px(x, y, light);
        break;
      }
  return c.outline(fade(darken(ACID, .7), .9));
}
void draw_pool(Pen &p, double t, double k, Vec2 half) {
  int w = int(2 * half.x);
  p.blit("acid_pool", {w, int(3.8 * t) % 4}, paint_pool, {0, -4}, 0, fade({}, stepped(k, 4)));
  // The two run half a cycle apart. As rise goes from 0 to 1, a bubble is a dot below .34, then a
  // ring of radius 1, and of radius 2 from .5 on. They stop once k has fallen to .5.
  for (int i : {0, 1}) // it bubbles
    if (double rise = mod(2 * t + .5 * i, 1.); k > .5) {
      Vec2 at{std::round(w * (.4 * i - .2)), -5 - std::floor(3 * rise)};
      rise < .34 ? p.dot(at, lighten(ACID, .45)) : p.ring(at, 1 + int(2 * rise), lighten(ACID, .45));
    }
}
Canvas paint_gas(const int *k) { // radius, how it has turned, whether it only warns
  double r = k[0];
  Ramp tones = hue_ramp(GAS, 4);
  int side = int(2.3 * r) + 5;
  Canvas c(side, side, {side / 2, side / 2});
  // Five puffs stand a fifth of a turn apart and a frame turns them by a twentieth. Four frames
  // make one fifth, so frame 0 can follow frame 3 without a jump. The sixth puff fills the middle.
  for (int i = 0; i < 6; i++) {
    Vec2 at = i < 5 ? polar(TAU * i / 5 + k[1] * TAU / 20, .45 * r) : Vec2{-.12, -.15} * r;
    double size = (i < 5 ? .6 : .45) * r;
    c.oval(at, {size, size}, [&](double dx, double dy, int x, int y) {
      // Handing back the pixel already there leaves it unpainted. The rim does this in a dither to
      // fray the edge, and the warning picture does it on a checkerboard to look thin.
      bool fringe = dx * dx + dy * dy > .78 && PIX::dither(x & 3, y & 3) > .5;
      if (fringe || (k[2] && (x + y) % 2)) return c.get_px(x, y);
      return to8(fade(Color(pick(tones, .6 - .3 * dx - .35 * dy, x, y, SOFT)), .55));
    });
  }
  return c;
}
void draw_gas(Pen &p, double t, double k, Vec2 half) {
  // Rounding the radius down to a multiple of 4 limits how many sizes get painted while the cloud
  // grows: 22 gives 20. The .5 equals .wakes of gas_cloud below, so the thin picture ends as the
  // patch wakes; change them together.
  p.blit(
    "gas_cloud", {max(5, int(half.x / 4) * 4), int(4.8 * t) % 4, t < .5}, paint_gas, {}, 0, fade({}, t < .5 ? 1 : k));
}
const Rows<Patch> patches{{.key = "acid_pool",
                            .life = 2.5,
                            .wakes = .3,
                            .half = {11, 4},
                            .up = 10,
                            .down = 40,
                            .spares = {"hazard_suit"},
                            .snd = {"hiss", -14, 1.3},
                            .draw = draw_pool},
  {.key = "gas_cloud",
    .life = 1.8,
    .wakes = .5,
    .half = {22, 0},
    .rises = 18,
    .grows = .4,
    .spares = {"toxin_filter", "hazard_suit"},
    .draw = draw_gas}};

Canvas paint_glob(const int *k) { // radius, how it is squashed
  constexpr Vec2 SQUASH[] = {{1.15, .85}, {1, 1}, {.88, 1.12}};
  Ramp r{darken(ACID, .55), darken(ACID, .25), ACID, lighten(ACID, .45)};
  int side = 2 * k[0] + 9;
  Canvas c(side, side, {side / 2, side / 2});
  c.oval({0, 0}, SQUASH[k[1]] * k[0], tone(r, .6, .25, .4, SOFT)).dot({-k[0] / 2, -k[0] / 2}, {});
  return c.outline(darken(ACID, .8)).outline(fade(ACID, .3));
}
// Width and time are template arguments because glob takes a plain function pointer, which can
// carry no data. 22 is twice the half width of acid_pool, so WIDTH 18 scales it to about .82, and
// TENTHS 20 becomes 2. If met is null, no pool is laid.
template <int WIDTH, int TENTHS> void spill(Shot &s, Body *met) { // a pool so wide, for so long
  if (met) lay(*s.parent(), "acid_pool", s.pos, WIDTH / 22., TENTHS / 10.);
}
ShotSpec glob(double radius, double secs, double fall, void (*ends)(Shot &s, Body *met)) {
  return {.lifetime = secs,
    .color = ACID,
    .radius = radius,
    .fall = fall,
    .always_flies = true,
    .on_end = ends,
    .picture = [](Shot &s, Pen &p) {
      for (int i : {0, 1}) p.disc(round(s.back() * (s.radius + 2 + 3 * i)), 1.5 - .6 * i, i ? darken(ACID, .2) : ACID);
      p.blit("acid_glob", {int(std::lround(s.radius)), int(12 * s._shot_age) % 3}, paint_glob);
    }};
}

// The mire ooze is two, once it is dead.

struct Ooze {
  bool small = false;
};
int small(Creature &c) { return c.own<Ooze>().small; }
// A small ooze returns at once, or the halves would split without end. The spawning is put off
// with later(), and the position is copied into the lambda because the dead creature need not
// exist any more when it runs.
void split(Creature &c) {
  if (small(c)) return;
  for (int side : {-1, 1})
    later(*c.parent(), [&room = *c.parent(), at = c.pos + Vec2{8. * side, 3}, side] {
      spawn(room, "mire_ooze", at, [&](Creature &half) {
        // Has to be set before .made runs for this half, since .made reads it to choose the lower
        // hp, size and speed.
        half.own<Ooze>().small = true;
        half.direction = side, half.velocity = {0, -220};
      });
    });
}
Canvas ooze(const Glimpse &m) {
  // mood carries small(). Half width and height agree with the sizes in kinds: 13 and 18 for the
  // 26 by 18 body, 8 and 12 for the 16 by 12 halves.
  double w = m.mood ? 8 : 13, h = m.mood ? 12 : 18, wob = 1.2 * m.wave();
  Sketch s(48, h, 16);
  double floor = h / 2, top = floor - h + wob;
  for (int i : {0, 1}) {
    Vec2 root{-.4 * w - 2 * i, top + 5}, tip = root + Vec2{-2. - 3 * i, -8. - 2 * i + m.wave(i)};
    s.line({root, tip}, darken(m.color, .25), 2).ball(tip, {2.4, 2.4}, "#f4ffb0", .85).mark(tip - Vec2{1, 0}, INK);
  }
  s.dome({0, floor}, {w + wob / 2, h - wob}, m.color, .68);
  for (int i = 0; i < 3; i++) { // bubbles on their way up
    double k = mod(m.step / 4. + .33 * i, 1);
    s.spot({(i - 1) * .45 * w, floor - 3 - .6 * k * h}, i ? 1.3 : .8, lighten(m.color, k < .7 ? .4 : .15));
  }
  return s.line({{-.5 * w - 1, top + .45 * h}, {-.4 * w + 1, top + .3 * h}}, "#f0ffd0");
}

// The blister toad splashes where its pounce ends.

constexpr Anatomy TOAD = "leaper color #5a6a30 belly #a0b060 glow #c8ff40 w 38 h 28 len 10 tall 6.5 leg stout head maw "
                         "eyes 3 back nodes mottle .5 hump 2 seed 147";
void splash(Creature &c) {
  Audio::play("splash", -6, 1.2);
  for (int side : {-1, 1}) c.fire(c.pos + Vec2{12. * side, -6}, {90. * side, -200}, glob(4, 1.5, 650, spill<18, 20>));
}
void draw_toad(Creature &c, Pen &p) { // its blisters shine, its throat pumps
  auto painter = [](const int *k) {
    Anatomy a = TOAD;
    a.glow = k[1] ? Color("#e8ff80") : Color("#a8e030"), a.tall += .5 * k[2];
    return a.paint(k[0]);
  };
  // The throat takes the sizes 0 to 2. With 1.49 instead of 1.5 the sum peaks at 2.99, so the cut
  // to int cannot give a fourth size.
  p.blit("blister_toad", {TOAD.pose(c).step, std::sin(5 * c._t) > 0, int(1.5 + 1.49 * std::sin(7 * c._t))}, painter,
    TOAD.stand(c));
}

// The gristle crab spits at whoever is in front of it.

struct Spit {
  double wait = 2;
};
// It crawls on whether or not it can spit. wait goes on falling below 0 while no target qualifies,
// so the first foe to enter the window ahead, less than 220 across and 80 up or down, is spat at
// without delay.
void spit_ahead(Creature &c) {
  crawl(c);
  double &wait = c.own<Spit>().wait;
  wait -= c.dt;
  Vec2 d = c.to_foe();
  if (!c.near(INFINITY) || wait > 0 || sign(d.x) != c.direction || abs(d.x) >= 220 || abs(d.y) >= 80) return;
  wait = 2.6;
  c.fire(c.at(c.size.x / 2 + 6, -4), {170. * c.direction, -220}, glob(4, 1.6, 600, spill<22, 20>));
}
// Becomes mood in crab: the drool warns for the last .6 seconds of the wait, and stays while a
// ready crab has no target.
int drools(Creature &c) { return c.own<Spit>().wait < .6; }
Canvas crab(const Glimpse &m) {
  Color flesh = "#b88a70", claw = "#b0603c";
  Sketch s(76, 22, 20);
  s.legs({-6, 3, 11}, 4, m, "#5a4634", 2.5, 5).dome({2, 8}, {15, 9}, "#5e4a36", .5);
  s.slab({{-18, 5}, {-12, -7}, {-4, -14}, {8, -12}, {17, -6}, {18, 6}, {2, 8}}, m.color, .64);
  s.line({{-12, -4}, {2, -1}, {16, 2}}, darken(m.color, .45)).line({{2, -12}, {4, -2}, {7, 6}}, darken(m.color, .45));
  for (int i = 0; i < 4; i++)
    s.ball({-5 + 6. * i, -13.5 + 1.8 * i}, Vec2{1, 1} * (i % 2 ? 3.4 : 2.4), flesh, .7); // gristle
  s.line({{-11, -5}, {-13, -13}}, "#6a5440", 2).eye({-13, -14}, "#ffe08a");
  double snap = m.step % 2 ? 3 : 1;
  s.limb({{-12, 6}, {-20, 5}}, {4, 4}, darken(claw, .3));
  s.slab({{-18, 5}, {-22, -2. - snap}, {-30, -1. - snap}, {-24, 3}}, claw, .7)
    .slab({{-18, 6}, {-23, 4. + snap}, {-30, 4. + snap}, {-23, 9}}, darken(claw, .2), .6);
  if (m.mood) s.line({{-21, 4}, {-21, 8 + m.wave()}}, ACID, 2).mark({-21, 5}, "#f0ffd0");
  return s;
}

// The puffcap swells, and lobs over walls.

const Volley LOB{.range = 440,
  .reload = 2.4,
  .way = [](Creature &, Vec2 to, int) { return lob_speed(to, clamp(to.length() / 300, .5, 1.2), 500); },
  .shot = glob(5, 3, 500, spill<22, 25>),
  .at = {0, -16},
  .snd = {"hiss", -12, .7},
  .blind = true};
Canvas mushroom(const Glimpse &m) {
  double k = 1 + .07 * m.ready;
  Sketch s(56, 30, 20);
  for (int x : {-7, 7, -4}) s.limb({{x * .4, 11}, {x, 14}}, {4, 2}, "#a89a74");
  s.limb({{0, 14}, {0, 4}, {0, -6}}, {11, 9, 8}, "#d9cfa8");
  s.c.oval(
    {0, -5}, {14 * k, 3}, [](double, double, int x, int) { return x % 2 ? Color("#6a4434") : Color("#2a1810"); });
  s.dome({0, -5}, {15 * k, 13 * k}, m.color, .64);
  for (int i = 0; i < 4; i++) {
    Vec2 at{(-8.5 + 5.5 * i) * k, -5 - k * (5 + 3 * (i % 2))};
    s.spot(at, 2 * k, "#6a8a2a").spot(at - Vec2{.5, .5}, 1.3 * k, m.step % 2 ? Color("#e8ff8a") : Color("#bcd860"));
  }
  return s.eye({-3, 1}, "#ffb040").eye({2, 1}, "#ffb040");
}
void draw_puffcap(Creature &c, Pen &p) {
  painted<mushroom>(c, p);
  drift(3, 1.7, c._t, [&](int i, double k) {
    p.dot({8 * std::sin(c._t + 2 * i), -20 - 18 * k}, k < .5 ? Color("#f4ffc0") : Color("#a8d04a"));
  });
}

// The bloatfly is full of gas.

void pop(Creature &c) {
  lay(*c.parent(), "gas_cloud", c.pos);
  Audio::play("hiss", -6, .8);
}
Canvas bloatfly(const Glimpse &m) {
  Sketch s(52, 0, 22);
  for (int i : {0, 1}) s.line({{1. + 5 * i, 8}, {2. + 5 * i + m.wave(2 * i), 13}}, darken(m.color, .3));
  // One wing is drawn before the body and the other after it, so the body sits between them. Both
  // tips drop 7 pixels on odd steps.
  double beat = m.step % 2 ? 7 : 0;
  s.leaf({-2, -5}, {12, -13 + beat}, 6, "#c4d4b8", .45).ball({4, 2}, Vec2{9, 8.5} + Vec2{.5, .5} * m.wave(), GAS, .66);
  for (int i = 0; i < 3; i++) s.line({{2. + 4 * i, -5. + i}, {4. + 4 * i, 2}, {2. + 4 * i, 8. - i}}, darken(GAS, .3));
  s.leaf({-4, -5}, {7, -15 + beat}, 6, "#dce8d0", .8)
    .ball({-8, -1}, {5.5, 5}, m.color, .65)
    .ball({-10, -2}, {3.4, 3.4}, "#c0392b", .6);
  return s.mark({-12, -3}, "#ffd0c0").line({{-12, 3}, {-13, 5}}, darken(m.color, .3));
}

// The gas bladder bursts upward, and its drops come down again.

const Volley BLOBS{
  .reload = 2.2, .speed = 170, .shot = {.lifetime = 2.5, .color = ACID, .radius = 5, .fall = 160}, .at = {0, 8}};
void burst(Creature &c) {
  Audio::play("splash", -6, 1.3);
  c.fan(c.pos, {0, -1}, 6, .45, 150, {.lifetime = 1.4, .color = ACID, .fall = 260});
}
Canvas bladder(const Glimpse &m) {
  double r = 9 + .6 * m.ready;
  Sketch s(48, 0, 28);
  for (int i = 0; i < 4; i++) {
    std::vector<Vec2> arm;
    // A quarter turn of phase per step closes the wave after four steps. i sets the tentacles out
    // of step with one another, and k bends them along their length.
    for (int k = 0; k < 5; k++)
      arm.push_back({-6 + 4. * i + 1.8 * std::sin(m.step * PI / 2 + i + .9 * k), r - 5 + 4 * k});
    s.line(arm, i % 2 ? Color("#a878b4") : Color("#7a5a8a"), i % 2 ? 1 : 2);
  }
  s.ball({0, -3}, {r, r}, m.color, .66);
  for (double k : {-.55, .1, .65}) {
    std::vector<Vec2> vein;
    for (int i = 0; i <= 6; i++)
      vein.push_back({k * r * std::sin(PI * (i + 1) / 8.) + .8 * (i % 2), -3 - r + 1 + i * (2 * r - 2) / 6});
    s.line(vein, darken(m.color, .35));
  }
  return s.spot({-r * .45, -3 - r * .5}, 1.8, "#f8ffe0").ball({-4, 0}, {3, 3}, "#e0f07a", .8).eye({-4, 0}, "#d8e86a");
}

// The snare polyp shivers, then its tongue comes down.

struct Tongue {
  State state = "creep";
  double left = 0, out = 0, far = 150; // px
};
// Runs creep, quiver, lash, retract and back to creep. A foe below is needed just to leave creep,
// so once the quiver has begun the tongue comes down even if the foe steps aside. The cooldown of
// 1.6 starts when the tongue is fully in.
void lash(Creature &c) {
  Tongue &g = c.own<Tongue>();
  double half = c.size.y / 2 * c.scale.y;
  bool below = foe_below(c, 320, 40);
  c._cooldown -= c.dt, g.left -= c.dt;
  switch (g.state) {
  case "creep"_s:
    if (c._cooldown > 0 || !below) break;
    g.state = "quiver", g.left = .45;
    Audio::play("hiss", -14, .6);
    break;
  case "quiver"_s:
    if (g.left > 0) break;
    g.state = "lash", g.left = .55;
    // Measures from the underside to the floor. The last argument of floor_y comes to a length of
    // 150, and the bound of 8 keeps some tongue when the floor is close.
    g.far = max(floor_y(c.pos + Vec2{0, half}, 150, c.pos.y + half + 150) - c.pos.y - half, 8);
    Audio::play("slash", -10, .7);
    break;
  case "lash"_s:
    // At 900 a second, 150 pixels take about .17 seconds, so the tongue hangs at full length for
    // the rest of its .55.
    g.out = toward(g.out, g.far, 900 * c.dt);
    if (g.left <= 0) g.state = "retract";
    break;
  default:
    if ((g.out = toward(g.out, 0, 400 * c.dt)) <= 0) g.state = "creep", c._cooldown = 1.6;
  }
  lurk(c, below, g.state != "creep"_s);
  // Strikes on each update while the tongue is longer than 4, so also while it hangs or draws
  // back. The centre lies half its length under the body, which makes the box reach from the
  // underside to the tip.
  if (g.out > 4) strike(Shape::box(6, g.out), c.pos + Vec2{0, half + g.out / 2}, {.player = 1, .touch = true});
}
int shivers(Creature &c) { return c.own<Tongue>().state == "quiver"_s; }
Canvas polyp(const Glimpse &m) {
  Sketch s(48, 0, 18);
  for (int i = 0; i < 6; i++) {
    Vec2 root{-9 + 3.6 * i, 4}, tip = root + Vec2{(i - 2.5) * (m.mood ? 1.6 : .5) + m.wave(i), m.mood ? 4. : 6.};
    s.limb({root, tip}, {3, 2}, "#c87aa0").mark(tip, "#f8c8dc");
  }
  s.c.oval({0, -7}, {14, 14}, tone(hide_ramp(m.color), .62, .2, .4, SOFT), 0, 1);
  for (int x = -13; x <= 13; x++) s.line({{x, -7}, {x, -6. + int(2.4 * PIX::noise(x, 0, 2))}}, darken(m.color, .45));
  for (int i = 0; i < 3; i++)
    s.spot({-7. + 7 * i, -1. + i % 2 * 2}, 1.8, darken(ACID, .35))
      .spot({-7. + 7 * i, -1. + i % 2 * 2}, 1, m.mood ? Color("#f4ffc0") : ACID);
  s.c.oval({0, 5}, {m.mood ? 4. : 3, m.mood ? 2.5 : 1.5}, Color("#2a0c1c"));
  return s;
}
Canvas paint_tongue(const int *k) { // length
  Ramp r = hue_ramp("#d86a9a");
  Canvas c(15, k[0] + 14, {7, 2});
  c.rect(-2, 0, 5, k[0], [&](double, double, int x, int y) {
    return x < -1 ? r[4] : y % 4 < 2 || x > 1 ? r[1] : r[2];
  });
  return c.oval({0, k[0] + 3.}, {4.5, 5}, tone(r, .65, .3, .3, SOFT)).dot({-2, k[0] + 1}, "#ffe0ec").outline(INK);
}
void draw_polyp(Creature &c, Pen &p) {
  int out = int(c.own<Tongue>().out / c.scale.y); // elites are drawn larger, their floor is no lower
  p.at.x += shivers(c) ? sign(std::sin(40 * c._t)) : 0;
  // A copy, so that clearing largest does not touch p, with which the body is drawn. The tongue
  // goes first and the body covers its root. Half of out in the offset keeps that root in place as
  // the picture grows downwards.
  Pen tongue = p;
  tongue.largest = nullptr; // it is no part of what bursts
  if (out) tongue.blit("polyp_tongue", {out}, paint_tongue, {0, c.size.y / 2 + (out + 10) / 2 - 6});
  painted<polyp, shivers>(c, p);
}

const Rows<Kind> kinds{{"blister_toad", &HOPPER, 2, {24, 20}, "#8a9a3a", {.draw = draw_toad, .land = splash}},
  {"bloatfly", &FLYER, 1, {22, 16}, "#5a6a2a", {.draw = painted<bloatfly>, .death = pop}},
  {"gas_bladder", &WISP, 2, {18, 18}, "#9ccc4a", {.volley = &BLOBS, .draw = painted<bladder>, .death = burst}},
  {"gristle_crab", &SHELLBACK, 4, {32, 22}, "#7a6a4a",
    {.contact_damage = 1, .behave = spit_ahead, .draw = painted<crab, drools>}},
  {"mire_ooze", &CRAWLER, 2, {26, 18}, "#7fb33a",
    {.speed = 50,
      .made =
        [](Creature &c) {
          if (small(c)) c.max_hp = 1, c.size = {16, 12}, c.speed = 85;
        },
      .draw = painted<ooze, small>,
      .death = split}},
  {"puffcap", &SPITTER, 3, {26, 30}, "#b0603a", {.volley = &LOB, .draw = draw_puffcap}},
  {"snare_polyp", &LEECH, 2, {26, 14}, "#6a4a7a", {.speed = 40, .behave = lash, .draw = draw_polyp}}};
const Rows<CreatureSet> set{{"toxic",
  {{'E', "mire_ooze"}, {'F', "bloatfly"}, {'G', "puffcap"}, {'H', "blister_toad"}, {'I', "snare_polyp"},
    {'J', "gas_bladder"}, {'M', "gristle_crab"}}}};
} // namespace
