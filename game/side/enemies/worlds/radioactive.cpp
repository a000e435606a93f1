// Creatures of the hot zones. What shines green is about to hurt.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/patch.hpp"

namespace {
constexpr Color RAD = "#c8ff3a";
// Callers index this ramp by mood from 2 up to 5, so it must hold at least six colours.
const Ramp &hot() { return PIX::ramp_colors("glow"); }

// A pulse of radiation hurts while it grows.

Canvas paint_ring(const int *k) { // radius, how much is left of 3
  // k[1] must stay within 0 to 2. A pixel goes when its dither grain reaches the share picked
  // here, which thins the ring as the stage falls.
  constexpr double KEEPS[] = {.3, .6, 1};
  Ramp r = hue_ramp(RAD);
  int far = k[0];
  Canvas c(2 * far + 5, 2 * far + 5, {far + 2, far + 2});
  for (int y = -far; y <= far; y++)
    for (int x = -far; x <= far; x++) {
      double d = std::hypot(x, y), grain = PIX::dither(x & 3, y & 3);
      if (d > far + .5 || grain >= KEEPS[k[1]]) continue;
      // The rim darkens inwards through ramp colours 4, 3 and 1. Inside it lie a checkered ring at
      // .7 of the radius and a sparse haze.
      if (d > far - 2.5)
        c.set_px(x, y, r[d > far - .5 ? 4 : d > far - 1.5 ? 3 : 1]);
      else if (abs(d - .7 * far) < .5 && (x + y) % 2 == 0)
        c.set_px(x, y, fade(Color(r[4]), .7));
      else if (grain < .1)
        c.set_px(x, y, fade(RAD, .5));
    }
  return c;
}
// The radius is rounded down to an even number, so a growing pulse asks for fewer different
// pictures: 33.7 becomes 32. With k at 1, 2.99 gives stage 2, while 3 would run past the end of
// KEEPS.
void draw_pulse(Pen &p, double t, double k, Vec2 half) {
  p.blit("rad_pulse", {max(2, int(half.x / 2) * 2), t < .45 ? 2 : int(2.99 * k)}, paint_ring);
}
// In both rows life less sleeps equals grows (.7 - .25 = .45, .75 - .25 = .5), which ties the end
// of the harm to the end of the growth, so change the three together.
const Rows<Patch> pulses{{.key = "rad_pulse",
                           .life = .7,
                           .wakes = 0,
                           .sleeps = .25,
                           .half = {34, 0},
                           .grows = .45,
                           .once = true,
                           .snd = {"impact", -8, .6},
                           .draw = draw_pulse},
  {.key = "rad_burst",
    .life = .75,
    .wakes = 0,
    .sleeps = .25,
    .half = {46, 0},
    .grows = .5,
    .once = true,
    .snd = {"impact", -8, .6},
    .draw = draw_pulse}};

// The glowroach hisses, lights up and dashes.

const Rush DASH{.sees = {220, 40},
  .windup = .4,
  .run = .6,
  .speed = 170,
  .rest = 1,
  .every = 2.5,
  .blind = true,
  .snd = {"hiss", -14, 1.8},
  .runs = {"dash", -10, 1.4}};
bool glows(const Creature &c) { return c._brace > 0 || c._rush > 0; }
int roach_mood(Creature &c) { return glows(c) ? 2 : std::sin(4 * c._t) > 0; }
Canvas roach(const Glimpse &m) {
  Color stripe = hot()[size_t(std::array{2, 3, 5}[size_t(m.mood)])];
  Sketch s(60, 16, 18);
  s.legs({-7, 0, 7}, 3, m, darken(m.color, .2), 2, 5);
  for (int i : {1, 0}) { // two heads, one over the other
    Vec2 at{-13. + i, 2. - 6 * i};
    s.line({at, at + Vec2{-7, -4. + m.wave(2 * i)}, at + Vec2{-12, -4. - 2 * i + m.wave(2 * i)}}, darken(m.color, .3));
    s.ball(at, Vec2{1, 1} * (3.6 - .6 * i), lighten(m.color, .05))
      .eye(at - Vec2{1, 0}, m.mood == 2 ? Color("#f4ffc0") : stripe);
  }
  s.dome({1, 5}, {13, 12}, m.color, .62).line({{1, -6}, {3, 0}, {2, 4}}, darken(m.color, .4));
  for (double x : {-6., 8.})
    s.line({{x * .8 + 1, -4}, {x + 1, 3}}, darken(stripe, .45), 3).line({{x * .8 + 1, -4}, {x + 1, 3}}, stripe);
  return s;
}
void draw_roach(Creature &c, Pen &p) {
  // The halo comes before the body so that it lies behind it; its radius jumps between 19 and 20.
  if (glows(c)) p.halo({}, 19 + int(15 * c._t) % 2, fade(RAD, .4));
  painted<roach, roach_mood>(c, p);
}

// The lead scorpion is shielded in front, and stings over its back.

constexpr double RISES = .5; // s before it strikes whoever is over it or behind it
// Seconds until the next sting. Starting at 1.5 stops a new scorpion from striking at once.
struct Sting {
  double wait = 1.5;
};
// The shot leaves from here and the tell shows here, so this point has to move with the tail drawn
// in scorpion.
Vec2 sting_tip(const Creature &c) { return c.at(-1.6, -23); }
void sting(Creature &c) {
  crawl(c);
  double &wait = c.own<Sting>().wait;
  wait -= c.dt;
  Vec2 d = c.to_foe();
  // A foe out of reach, or in front and no more than 40 above, holds the wait at RISES or more.
  // Without this it would run out early, and the tail would strike with no warning the moment the
  // foe got behind.
  if (!c.near(260) || (sign(d.x) == c.direction && d.y >= -40)) return void(wait = max(wait, RISES));
  if (wait > 0) return;
  wait = 2.4;
  c.fire(sting_tip(c), aim(sting_tip(c), c.foe()->pos) * 230, {.lifetime = 1.6, .color = RAD});
}
// A wait of .5 or more gives 0, .25 gives .5 and 0 gives 1. The tell and sting_mood both read
// this, so sign and picture agree.
double sting_rises(Creature &c) { return clamp(1 - c.own<Sting>().wait / RISES, 0, 1); }
int sting_mood(Creature &c) { return sting_rises(c) > 0 ? 2 : std::sin(5 * c._t) > 0; }
Canvas scorpion(const Glimpse &m) {
  Color chitin = mix(m.color, Color("#a8703c"), .5), lead = "#6c7484", bulb = hot()[size_t(2 + m.mood)];
  Sketch s(76, 22, 24);
  s.legs({-4, 2, 8, 13}, 3, m, chitin, 2, 4);
  std::vector<Vec2> tail{{12, 2}, {20, -3}, {22, -12}, {17, -20}, {8, -24}, {2, -23}};
  s.limb(tail, {7, 6.5, 6, 5, 4.5, 4}, chitin);
  for (size_t i = 1; i < 5; i++) s.line({tail[i] - Vec2{2.5, 0}, tail[i] + Vec2{2, 1}}, darken(chitin, .45));
  s.ball({1, -22}, {3.6, 3.4}, bulb, .75).line({{-1, -21}, {-4, -18}}, bulb);
  if (m.mood == 2) s.mark({-4, -18}, "#f8ffd8").mark({0, -23}, "#f8ffd8");
  s.ball({5, 3}, {13, 6}, chitin, .6);
  double snap = m.step % 2 ? 2 : 0;
  s.limb({{-12, 6}, {-19, 7}}, {3.5, 3.5}, chitin).ball({-21, 5}, {4, 3.5}, lighten(chitin, .1));
  s.line({{-23, 4}, {-27, 2 - snap}, {-30, 3 - snap}}, lighten(chitin, .15), 2)
    .line({{-23, 7}, {-28, 7 + snap}}, chitin, 2);
  s.slab({{-19, 4}, {-7, -14}, {7, -9}, {8, 8}}, lead, .68).line({{-18, 3}, {-7, -13}, {6, -9}}, lighten(lead, .35));
  for (Vec2 rivet : {Vec2{-5, -10}, {1, -8}, {5, -6}})
    s.mark(rivet, lighten(lead, .45)).mark(rivet + Vec2{1, 1}, darken(lead, .5));
  s.c.stamp({".a.a.", "aa.aa", "..a..", ".aaa."}, {{'a', "#d8b83a"}}, -6, -4);
  return s.eye({-12, 5}, RAD);
}

// The geiger tick clicks faster and faster, then it sprays.

constexpr double CHARGES = .6;
// charge is the seconds left before the spray, 0 when idle; click is the timer handed to due.
// Assigning {CHARGES} also sets click back to 0.
struct Geiger {
  double charge = 0, click = 0;
};
const Volley SPRAY{.reload = 1.8,
  .n = 3,
  .way =
    [](Creature &, Vec2, int k) {
      // k is 0, 1 or 2, so the drops leave at -70, 0 and 70 sideways; the spread is centred
      // because n is 3.
      return Vec2{70. * (k - 1), 40};
    },
  .shot = {.lifetime = 1.6, .color = RAD, .fall = 700},
  .at = {0, 11}};
// Idle, it waits for a foe below and a spent cooldown. After that the charge runs down whether or
// not the foe stays, so two sprays are at least 1.8 + .6 = 2.4 s apart.
void click(Creature &c) {
  Geiger &g = c.own<Geiger>();
  bool below = foe_below(c);
  c._cooldown -= c.dt;
  if (g.charge > 0) {
    g.charge -= c.dt;
    // The gap between ticks shrinks with the charge: .16 s at the full .6, .105 at .3 and close to
    // .05 at the end.
    if (g.charge <= 0)
      c._cooldown = SPRAY.reload, c.shoot(SPRAY);
    else if (due(g.click, c.dt, mix(.05, .16, g.charge / CHARGES)))
      Audio::play("ui_tick", -10, rnd.real(1.9, 2.2));
  } else if (below && c._cooldown <= 0)
    g = {CHARGES};
  lurk(c, below, g.charge > 0);
}
// Packs size and blink into one number, which geiger_tick splits with / 2 and % 2. With .3 s left
// the size is int(1 + 1.495) = 2, so the mood is 4 or 5. Idle, the size is 0.
int geiger_mood(Creature &c) {
  double left = c.own<Geiger>().charge;
  return left > 0 ? 2 * int(1 + 2.99 * (1 - left / CHARGES)) + int(10 * c._t) % 2 : std::sin(6 * c._t) > 0;
}
Canvas geiger_tick(const Glimpse &m) { // mood: twice how far its sac has swollen, and whether it shines
  int swollen = m.mood / 2, shines = m.mood % 2;
  Sketch s(48, 0, 20);
  for (int i = 0; i < 4; i++) {
    double x = -9 + 6 * i, step = swollen ? 0 : m.wave(i);
    s.line({{x * .7, -1}, {x * 1.3, -3}, {x * 1.4 + step, -7}}, darken(m.color, .3), 2);
  }
  s.ball({1, 2. + .6 * swollen}, Vec2{8, 6} + Vec2{1, 1} * (1.1 * swollen), hot()[size_t(shines ? 4 : 2)], .7);
  s.spot({0, 3. + .6 * swollen}, 2 + .8 * swollen, hot()[size_t(shines ? 5 : 3)]);
  s.dome({1, 1}, {12, 7}, m.color, .68);
  for (int x : {-4, 5}) s.line({{x, -5}, {x + 1, 0}}, darken(m.color, .4));
  for (int x : {-7, 1, 9}) s.mark({x, -1}, lighten(m.color, .5));
  return s.ball({-12, 0}, {3.8, 3.5}, darken(m.color, .1))
    .line({{-14, 2}, {-16, 5}}, m.color)
    .line({{-12, 3}, {-13, 6}}, m.color)
    .eye({-13, 0}, "#ff4a3a");
}

// The two-headed hare shakes the ground where its pounce ends.

constexpr Anatomy HARE = "leaper color #a89878 belly #d8c8a0 glow #c8ff3a w 40 h 34 len 8 tall 6.5 leg stout head maw "
                         "back nodes tail whip mottle .5 seed 95";
// With the hare's height of 22 the shots start 22 / 2 - 7 = 4 below its centre. Their radius of 5
// takes them down to 9, just above its feet at 11.
void stamp(Creature &c) {
  play({.snd = {{"impact", -6, .6}}, .kick = .05, .near = 500}, c.pos);
  for (int side : {-1, 1}) // from within its body, or they would begin in a wall beside it
    c.fire(c.pos + Vec2{6. * side, c.size.y / 2 - 7}, {230. * side, 0},
      {.lifetime = .7, .color = RAD, .radius = 5, .hug = true});
}
void draw_hare(Creature &c, Pen &p) {
  auto painter = [](const int *k) { // step, whether its second head nods
    Canvas c = HARE.paint(k[0]);
    Anatomy second = HARE;
    second.eyes = 1;
    Vec2 neck{14, k[0] < 4 ? 17. + k[0] : 12}, head = neck - Vec2{1. + k[1], 8. - k[1]};
    Ramp r = hide_ramp(HARE.color);
    c.limb({neck + Vec2{4, 3}, head + Vec2{2, 1}}, {5, 4}, tone(r, .5, .2, .3));
    second.paint_head(c, head, .3 * k[1]);
    // Outlined last, so that one line runs round the body and both heads.
    return c.outline(INK);
  };
  p.blit("twinhead_hare", {HARE.pose(c).step, int(c._t * 5 / PI) % 2}, painter, HARE.stand(c));
}

// The flicker moth is a ghost by turns.

Canvas moth(const Glimpse &m) {
  double beat = 7 * m.wave();
  Sketch s(56, 0, 22);
  for (int side : {1, -1}) {
    s.slab({{side * 2., 0}, {side * 13., 2 + .4 * beat}, {side * 12., 9 + .2 * beat}, {side * 4., 8}},
      darken(m.color, .25), .55);
    s.slab({{side * 2., -3}, {side * 17., -11 - beat}, {side * 20., -3 - .6 * beat}, {side * 7., 3}},
      lighten(m.color, .1), .62);
    Vec2 spot{side * 13., -5 - .7 * beat};
    s.line({{side * 3., -3}, {side * 17., -10 - beat}}, darken(m.color, .35))
      .spot(spot, 2.6, darken(m.color, .6))
      .spot(spot, 1.4, RAD);
  }
  s.line({{-1, -7}, {-7, -13}}, m.color)
    .line({{1, -7}, {4, -14}}, m.color)
    .limb({{0, -6}, {0, 8}}, {6.5, 3}, "#5e4a36");
  return s.eye({-2, -6}, "#f4ffa0");
}
void draw_moth(Creature &c, Pen &p) {
  // While flicker warns, the ghost look flips 16 times a second; otherwise it shows exactly when
  // the moth is untouchable.
  bool gone = c.own<Flicker>().warns() ? int(16 * c._t) % 2 : c.untouchable();
  if (gone) p.wash = {.8, 1, .4, .35};
  painted<moth>(c, p);
  for (int i = 0; gone && i < 16; i++) p.dot(polar(i * TAU / 16 + c._t, 15 + 2 * std::sin(8 * c._t)), fade(RAD, .5));
}

// The rad jelly bursts into a pulse.

const Volley BLOBS{.reload = 2.2, .speed = 200, .shot = {.lifetime = 2.5, .color = RAD, .radius = 5}, .at = {0, 6}};
Canvas jelly(const Glimpse &m) {
  double squeeze = m.wave();
  Sketch s(48, 0, 26);
  for (int i = 0; i < 4; i++) {
    std::vector<Vec2> arm;
    for (int k = 0; k < 5; k++) arm.push_back({-7. + 4.6 * i + 1.6 * std::sin(m.step * PI / 2 + i + k), 2. + 4 * k});
    s.line(arm, i % 2 ? hot()[3] : hot()[2]);
  }
  s.dome({0, 4}, {12 + squeeze, 14 - squeeze}, m.color, .6);
  // The beads follow the rim as the bell moves: the first sits at -10 - squeeze, the fifth at 10 +
  // squeeze.
  for (int i = 0; i < 5; i++)
    s.ball({-10 - squeeze + (5 + squeeze / 2) * i, 4}, {2.4, 2}, lighten(m.color, .15 + .1 * (i % 2)), .7);
  s.spot({0, -2}, 4.5, darken(RAD, .45)).spot({0, -2}, 2.5 + m.near(), hot()[4]).spot({0, -2}, 1 + m.near(), "#fbffe8");
  for (int i = 0; i < 3; i++) s.spot(Vec2{0, -2} + polar(TAU * i / 3 + PI / 2, 5), 1.3, RAD);
  return s;
}

// The range mortar turns its barrel to where the shell has to go.

constexpr double SHELL_FALL = 600, BARREL = 16;
Canvas paint_shell(const int *k) { // which of 16 ways it points, blink
  Vec2 on = polar(k[0] * TAU / 16), side = on.turned(PI / 2);
  Ramp glow = hue_ramp(RAD), rust = PIX::ramp_colors("rust");
  Canvas c(25, 25, {12, 12});
  c.poly({on * -9 + side * 5, on * -4 + side * 2, on * -4 - side * 2, on * -9 - side * 5}, rust[2]);
  c.limb({on * -6, on * 5}, {7, 7}, [&](double, double, int x, int y) {
    // a is the distance along the shell's axis: above 1 is the glowing nose, then a blinking band
    // down to -2, then the rusty casing. The light stays at the upper left whichever way the shell
    // points.
    double a = dot({x, y}, on), lit = .55 - (x + y) / 16.;
    return a > 1 ? pick(glow, lit + .2, x, y, SOFT)
      : a > -2   ? to8(k[1] ? Color{} : Color("#3a3a30"))
                 : pick(rust, lit, x, y, SOFT);
  });
  return c.outline(INK);
}
// A shell that ends without meeting a body leaves no pulse.
const ShotSpec SHELL{.lifetime = 3,
  .color = RAD,
  .radius = 5,
  .fall = SHELL_FALL,
  .always_flies = true,
  .on_end =
    [](Shot &s, Body *met) {
      if (met) lay(*s.parent(), "rad_pulse", s.pos);
    },
  .picture =
    [](Shot &s, Pen &p) {
      p.blit("rad_shell", {s.heading(), int(16 * s._shot_age) % 2}, paint_shell);
    }};

// A unit vector that isn't mirrored by facing: bombard multiplies its x by the direction for mark,
// and draw_mortar paints with the pen unflipped.
struct Barrel {
  Vec2 aim = unit({.4, -1});
};
// The figure clamped here grows with sideways distance: 1 at 120, and 1.4 from 360 on. SHELL_FALL
// is also the shell's own fall; the two must match, or the arc worked out isn't the arc flown.
Vec2 launch(Vec2 to) { return lob_speed(to, clamp(.8 + abs(to.x) / 600, .8, 1.4), SHELL_FALL); }
void bombard(Creature &c) {
  Vec2 &aim = c.own<Barrel>().aim, pivot{0, -14};
  // The barrel turns 4 * dt of the remaining way each frame. Mixing two directions shortens the
  // vector, hence the outer unit. With no foe it keeps its last aim.
  if (c.foe()) aim = unit(mix(aim, unit(launch(c.to_foe() - pivot)), 4 * c.dt));
  // Built anew each frame because mark and at follow the barrel. The shell's speed comes from
  // launch, not from aim, so a barrel still swinging doesn't bend the throw.
  Volley v{.range = 440,
    .reload = 2.6,
    .way = [](Creature &, Vec2 to, int) { return launch(to); },
    .shot = SHELL,
    .snd = {"impact", -4, .5},
    .blind = true};
  // With aim straight up at {0, -1}, mark is {0, -16} and at is {0, -30}.
  v.mark = Vec2{aim.x * c.direction, aim.y} * BARREL, v.at = v.mark + pivot; // from its muzzle, as if from the pivot
  c.volley(v);
}
Canvas paint_barrel(const int *k) { // colour, which of 16 ways
  Ramp r = material_ramp(unpack(k[0]));
  // up is the side of the barrel that faces up and left, so the highlight stays on the lit side as
  // it turns.
  Vec2 on = polar(k[1] * TAU / 16), side = on.turned(PI / 2), up = side * (side.x + side.y > 0 ? -1 : 1);
  Canvas c(49, 49, {24, 24});
  c.line({}, on * BARREL, r[1], 7).line({}, on * BARREL, r[3], 5).line(up, on * 15 + up, r[4]);
  c.line(on * 15 - side * 4, on * 15 + side * 4, r[2], 3).disc(int(on.x * 18), int(on.y * 18), 1.6, INK);
  return c.outline(INK);
}
Canvas paint_base(const int *k) { // colour, lamp
  Ramp r = material_ramp(unpack(k[0])), metal = lit(r), rust = PIX::ramp_colors("rust");
  Canvas c(36, 32, {18, 16});
  c.poly({{-14, 13}, {-9, -7}, {9, -7}, {14, 13}}, [&](double dx, double dy, int x, int y) {
    // Adding 40 keeps the sum positive at the left edge, where x is -14. A negative remainder
    // would count as below 3 and break the stripes.
    if (y > 7) return to8((x + y + 40) % 6 < 3 ? Color("#d8b82a") : Color("#2a2a22"));
    bool run = PIX::noise(x, 0, 11) > .72 && PIX::noise(x, y, 12) > .3;
    return run ? rust[3] : pick(metal, .55 - .25 * dx - .2 * dy, x, y, SOFT);
  });
  c.line({-8, -7}, {8, -7}, r[5]).line({-12, 4}, {12, 4}, r[1]);
  for (int x = -8; x <= 8; x += 4) c.dot({x, 5}, r[5]);
  c.stamp({"aa...aa", ".aa.aa.", "...b...", "..aaa..", "..aaa.."}, {{'a', "#e0c040"}, {'b', "#e0c040"}}, -3, -2);
  c.disc(0, -9, 4.5, r[2]).disc(-1, -10, 2.5, r[3]).dot({-2, -12}, r[5]);
  c.disc(-8, -9, 2, k[1] ? Color("#ff4a3a") : Color("#5a1a14"))
    .dot({-9, -10}, k[1] ? Color("#ffd0a0") : Color("#8a2a1e"));
  return c.outline(INK);
}
void draw_mortar(Creature &c, Pen &body) {
  // A copy, so that fixing the direction doesn't reach the caller's pen.
  Pen p = body;
  p.dir = p.faces = 1;
  // mod brings negative angles into 0 to 15: straight up is -4 sixteenths of a turn and becomes
  // 12.
  int way = mod(int(std::lround(angle(c.own<Barrel>().aim) / TAU * 16)), 16);
  bool lit = std::sin((c._cooldown > .8 ? 4 : 16) * c._t) > 0;
  auto whole = [](const int *k) { // it bursts as one
    Canvas c(49, 67, {24, 33});
    const int base[] = {k[0], k[2]};
    // The barrel's centre lands at y = -33 + 24 = -9, on the cap that paint_base draws there.
    return c.put(paint_barrel(k), -24, -33).put(paint_base(base), -18, -16);
  };
  p.blit("range_mortar", {pack(c.color), way, lit}, whole);
}

// sting_tip gives a point in the world while tell_at wants an offset, so the scorpion's position
// is taken off. The jelly's burst is laid in its parent, not in the dying jelly itself.
const Rows<Kind> kinds{{"flicker_moth", &FLYER, 1, {22, 14}, "#8a8a6a",
                         {.behave = [](Creature &c) { flicker(c, 2.4, 1.3, 1.6), fly(c); }, .draw = draw_moth}},
  {"geiger_tick", &LEECH, 2, {24, 14}, "#5e6468", {.behave = click, .draw = painted<geiger_tick, geiger_mood>}},
  {"glowroach", &CRAWLER, 2, {26, 16}, "#6a5230",
    {.speed = 55, .shines = fade(RAD, .2), .rush = &DASH, .draw = draw_roach}},
  {"lead_scorpion", &SHELLBACK, 4, {32, 22}, "#7a7a6e",
    {.contact_damage = 1,
      .tall = 30,
      .behave = sting,
      .draw = painted<scorpion, sting_mood>,
      .tell = sting_rises,
      .tell_at = [](Creature &c) { return sting_tip(c) - c.pos; }}},
  {"rad_jelly", &WISP, 2, {20, 18}, "#7ae0c8",
    {.shines = Color{"#7ae0c8", .3},
      .volley = &BLOBS,
      .draw = painted<jelly>,
      .death = [](Creature &c) { lay(*c.parent(), "rad_burst", c.pos); }}},
  {"range_mortar", &SPITTER, 3, {28, 26}, "#6a6a52",
    {.tall = 40, .cooldown = 2, .behave = bombard, .draw = draw_mortar}},
  {"twinhead_hare", &HOPPER, 2, {22, 22}, "#b8a888", {.draw = draw_hare, .land = stamp}}};
// Each name has to match the key of a row in kinds.
const Rows<CreatureSet> set{{"radioactive",
  {{'E', "glowroach"}, {'F', "flicker_moth"}, {'G', "range_mortar"}, {'H', "twinhead_hare"}, {'I', "geiger_tick"},
    {'J', "rad_jelly"}, {'M', "lead_scorpion"}}}};
} // namespace
