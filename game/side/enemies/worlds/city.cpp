// Machines and strays of the city: scuffed plates, hazard stripes, small lamps. Each winds up, and is heard, before it
// strikes.
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/player/player.hpp"

namespace {
// Builds seven street creatures from three parts: a behaviour, a draw function and a painter.
// Behaviours keep their timers and states in a struct reached through c.own, and the draw
// functions read the same struct, so picture and action follow one state. Each draw function
// reduces that to a few ints for its painter, which sees nothing else of the creature. Sparks and
// cable, which vary too freely for that, go straight onto the pen. The sweeper and compactor have
// no behaviour function here, just a Rush, and their pictures follow _brace and _rush. The table
// at the end ties the parts together.
constexpr Color PAINT = "#c89a3a", LAMP = "#ffb040", HOT = "#fff0b0", RED = "#ff4a3a", ARC = "#9fd8ff",
                BLACK = "#1a1a20";

// Plates are lit from the top left: the first row and column are light, the last ones dark, and
// light wins where the two meet. The scuffs come from noise at the pixel's place, so a plate keeps
// the same marks however often it is painted.
void panel(Canvas &c, int x, int y, int w, int h, const Ramp &r, bool rivets = true) {
  for (int j = 0; j < h; j++)
    for (int i = 0; i < w; i++) {
      bool lit = !i || !j, dark = i == w - 1 || j == h - 1;
      c.set_px(x + i, y + j, r[lit ? 4 : dark ? 1 : PIX::noise(x + i, y + j, 61) > .9 ? 2 : 3]);
    }
  // Rivets sit 1 px in from the corners, and small plates go without, since there they would crowd
  // together.
  if (rivets && w > 5 && h > 4)
    for (int i : {1, w - 2})
      for (int j : {1, h - 2}) c.set_px(x + i, y + j, r[5]);
}
// Bands are 3 px wide and slanted, counted from the rectangle's own corner so that they don't
// depend on where it stands. At i 4, j 0 the sum 4 / 3 gives 1, which is odd and so dark; flip
// slants them the other way.
void stripes(Canvas &c, int x, int y, int w, int h, bool flip = false) {
  c.rect(x, y, w, h, [&](double, double, int px, int py) {
    int i = px - x, j = py - y;
    return (i + (flip ? h - j : j)) / 3 % 2 ? Color("#2a2420") : PAINT;
  });
}
void rust(Canvas &c, int x, int y, int w, int depth, int seed) { // runs down what is there
  const Ramp &r = PIX::ramp_colors("rust");
  // The first noise test sits in the loop condition, so a column below .6 gets no rust. Otherwise
  // a streak has 1 + int(noise * depth) rows: with depth 4 and noise .5, three. Pixels not yet
  // filled are skipped, so paint the body first.
  for (int i = 0; i < w; i++)
    for (int j = 0; PIX::noise(i, seed, 63) >= .6 && j < 1 + int(PIX::noise(i, seed, 64) * depth); j++)
      if (c.filled(x + i, y + j)) c.set_px(x + i, y + j, r[j ? 2 : 3]);
}
void lamp(Canvas &c, int x, int y, Color color = LAMP) {
  c.rect(x - 1, y, 3, 1, color).rect(x, y - 1, 1, 3, color).set_px(x, y, color == LAMP ? HOT : lighten(color, .5));
}

// The street sweeper revs up and charges.

const Rush CHARGE{.sees = {260, 36},
  .windup = .45,
  .run = 1.1,
  .speed = 210,
  .rest = 1,
  .every = 3.55,
  .blind = true,
  .edge = Rush::WALLS,
  .snd = {"ignite", -10, 1.4}};
Canvas paint_sweeper(const int *k) { // colour, turn of its brushes, alert
  Ramp r = material_ramp(unpack(k[0])), top = material_ramp(darken(PAINT, .15));
  bool alert = k[2];
  Canvas c(40, 31);
  for (int x : {11, 28}) {
    // Ten bristles stand TAU / 10 apart and k[1] moves them by TAU / 40, so four steps bring a
    // bristle to where its neighbour was.
    for (int i = 0; i < 10; i++)
      c.line(
        {x, 24}, Vec2{x, 24} + polar(i * TAU / 10 + k[1] * TAU / 40, 5), i % 2 ? Color("#5a4428") : Color("#8a6a3a"));
    c.disc(x, 24, 2, r[1]).dot({x, 24}, r[4]);
  }
  // The fourth powers make a rounded box instead of an ellipse. At x 32, y 14, cx is .75 and the
  // sum about .32, well inside.
  for (int y = 6; y <= 21; y++)
    for (int x = 4; x <= 35; x++)
      if (double cx = (x - 20) / 16., cy = (y - 14) / 8.5; std::pow(cx, 4) + std::pow(cy, 4) <= 1)
        c.set_px(x, y, pick(y < 14 ? top : r, .75 - .15 * cx - .45 * cy, x, y, CHECK));
  stripes(c, 6, 18, 28, 3, true);
  rust(c, 8, 15, 24, 4, 3);
  panel(c, 15, 4, 12, 4, r, false);
  c.rect(19, 1, 4, 3, alert ? RED : LAMP).dot({20, 1}, HOT);
  c.disc(7, 11, 2.6, "#1a1c22").dot({6, 11}, alert ? RED : Color("#7fe0ff")).dot({6, 10}, {});
  return c.rect(26, 9, 1, 3, r[1]).rect(28, 9, 2, 1, r[1]).rect(29, 10, 1, 2, r[1]).outline(INK);
}
// The brushes turn three times as fast in a rush. While it braces, the whole picture shakes by one
// pixel, the offset switching between 0 and 1.
void draw_sweeper(Creature &c, Pen &p) {
  bool alert = c._brace > 0 || c._rush > 0;
  p.blit("street_sweeper", {pack(c.color), int(c._t * (c._rush > 0 ? 24 : 8)) % 4, alert}, paint_sweeper,
    {c._brace > 0 ? double(int(40 * c._t) % 2) : 0, -5});
}

// The compactor opens its jaws, and is then open to every shot.

const Rush LUNGE{.sees = {170, 40},
  .windup = .6,
  .run = .5,
  .speed = 230,
  .rest = 1.5,
  .every = 3.3,
  .blind = true,
  .snd = {"door", -8, .7}};
Canvas paint_compactor(const int *k) { // colour, how far its jaws are open of 2, tread
  Ramp r = material_ramp(unpack(k[0])), plate = material_ramp("#7a7e86");
  const Ramp &steel = PIX::ramp_colors("metal");
  // The gap is 0, 4 or 8 px. Up to 2 px of it comes off the height of both jaws, and the lower jaw
  // slides down by the rest of the way: wide open it starts at y 24 instead of 16.
  int open = 4 * k[1], thin = min(open, 2);
  Canvas c(52, 38);
  c.rect(10, 28, 34, 7, "#1e1e22");
  for (int x = 10; x <= 43; x++)
    if ((x + k[2]) % 3 == 0) c.set_px(x, 28, steel[3]).set_px(x, 34, steel[2]);
  for (int x : {13, 21, 29, 37, 41}) c.disc(x, 31, 2, steel[2]).dot({x, 31}, steel[4]);
  panel(c, 14, 9, 30, 19, r);
  stripes(c, 15, 21, 28, 3);
  rust(c, 16, 12, 26, 6, 9);
  c.rect(36, 3, 4, 6, r[1]).rect(36, 3, 4, 1, r[4]).rect(30, 12, 8, 5, "#1a2228").rect(31, 13, 3, 1, darken(LAMP, .3));
  if (open) {
    c.rect(5, 14, 11, open + 2, "#140a0a").rect(10, 15, 4, open, "#7a1a10");
    for (int x : {5, 8, 11, 14}) c.dot({x, 14}, "#d8d0c0").dot({x + 1, 15 + open}, "#d8d0c0");
  }
  panel(c, 3, 6, 12, 8 - thin, plate);
  stripes(c, 4, 8, 10, 2);
  panel(c, 3, 16 + open, 12, 10 - thin, plate);
  return c.outline(INK);
}
void draw_compactor(Creature &c, Pen &p) {
  // A brace above .3 shows the jaws half open; a shorter one, or the rush itself, shows them wide.
  // The blocks entry in the table tests the same two fields, so the jaws are seen open just when
  // it cannot guard.
  int jaw = c._brace > .3 ? 1 : c._brace > 0 || c._rush > 0 ? 2 : 0;
  p.blit("compactor", {pack(c.color), jaw, int(c._t * (c._rush > 0 ? 20 : 7)) % 3}, paint_compactor, {0, -3});
}

// The alley hound lunges when it lands near somebody.

struct Bite {
  // Seconds left of the lunge; above 0 it overrides hopping.
  double left = 0;
  // Whether it was in the air at the end of its last hopping frame.
  bool flew = false;
};
// Runs either the lunge or an ordinary hop in a frame. A lunge holds 260 px a second for .22 s,
// about 57 px, in the direction faced at its start, and a wall cuts it short.
void hunt(Creature &c) {
  Bite &b = c.own<Bite>();
  if (b.left > 0) {
    b.left -= c.dt;
    c.velocity.x = c.direction * 260;
    c.slide();
    if (c.blocked()) b.left = 0;
    return;
  }
  hop(c);
  // On the floor now but in the air last frame means it has just landed, so a hound that merely
  // stands near somebody does not lunge.
  if (Vec2 d = c.to_foe(); c.foe() && c.on_floor && b.flew && abs(d.y) < 40 && abs(d.x) < 150) {
    c.face();
    b.left = .22;
    Audio::play("dash", -10, .8);
  }
  // Must come after the test above, which needs the value of the frame before. As a lunge starts
  // on the floor, this becomes false and the next lunge needs another flight.
  b.flew = !c.on_floor;
}
Canvas paint_hound(const int *k) { // colour, pose: standing, rising, falling, lunging, crouching; step
  constexpr Vec2 FEET[][4] = {{{-8, 9}, {-5, 9}, {7, 9}, {10, 9}}, {{-14, 2}, {-12, 4}, {14, 4}, {16, 2}},
    {{-13, 7}, {-11, 8}, {9, 5}, {12, 4}}, {{-14, 3}, {-11, 3}, {13, 3}, {15, 2}}, {{-8, 5}, {-5, 5}, {6, 5}, {9, 5}}};
  constexpr Vec2 HIPS[] = {{-6, 2}, {-4, 2}, {6, 2}, {8, 2}};
  Ramp fur = material_ramp(unpack(k[0]));
  int pose = k[1], jaw = pose == 3 ? 3 : 0;
  // The origin moves down with the body, and the feet in FEET move up to match. Crouching, 15 + 4
  // + 5 gives 24, the same ground as 15 + 9 when standing.
  Canvas c(46, 34, {23, 15 + (pose == 4 ? 4 : pose == 3 ? 3 : 0)});
  for (int i = 0; i < 4; i++) {
    // Legs step in turn, 1 px forward or back, and just in the standing pose on odd steps.
    Vec2 stride{pose == 0 && k[2] ? (i % 2 ? 1. : -1) : 0, 0};
    c.line(HIPS[i], FEET[pose][i] + stride, fur[i % 2 ? 2 : 1], 2);
  }
  c.line({10, -2}, {17, -6 + 2 * k[2]}, fur[2], 2);
  c.oval({0, -1}, {11.5, 5.5}, [&](double dx, double dy, int x, int y) {
    if (dy > .55) return to8(Color("#9a8a74"));
    return PIX::noise(x / 3, y / 2, 7) > .78 ? fur[1] : pick(fur, .62 - .1 * dx - .35 * dy, x, y, CHECK);
  });
  for (int i = 0; i < 3; i++) c.line({3 * i - 2, -2}, {3 * i - 3, 2}, fur[1]);
  Vec2 h{-12, pose == 3 ? -3. : -5};
  auto box = [&](double x, double y, int w, int tall, Color color) {
    c.rect(int(h.x + x), int(h.y + y), w, tall, color);
  };
  c.disc(int(h.x), int(h.y), 4, fur[3]);
  box(-9, -1, 7, 3, fur[3]), box(-9, 2 + jaw, 6, 1, fur[2]);
  if (jaw) box(-8, 2, 5, jaw, "#5a1a1a"), box(-8, 2, 1, 1, "#f0e8d8"), box(-5, 1 + jaw, 1, 1, "#f0e8d8");
  box(-10, -1, 1, 1, "#141010"), box(-2, -1, 1, 1, "#e0c050");
  c.line(h + Vec2{0, -3}, h + Vec2{2, -9}, fur[2], 2).line(h + Vec2{3, -3}, h + Vec2{6, -5}, fur[1], 2);
  c.line(h + Vec2{2, -2}, h + Vec2{3, 4}, "#a02a24", 2).dot(h + Vec2{3, 5}, lighten(PAINT, .3));
  return c.outline(INK);
}
void draw_hound(Creature &c, Pen &p) {
  // The order decides: a lunge wins over being airborne, and that over the crouch. Negative y is
  // upward, so it picks rising from falling.
  int pose = c.own<Bite>().left > 0 ? 3 : !c.on_floor ? (c.velocity.y < 0 ? 1 : 2) : c._wait < .3 ? 4 : 0;
  p.blit("alley_hound", {pack(c.color), pose, int(6 * c._t) % 2}, paint_hound, {0, 2});
}

// The junction box builds a charge, and then it fires, whoever may still be there.

constexpr double BUILDS = .5, SEES = 420;
struct Charge {
  double left = 0;
};
const Volley BOLTS{.n = 2, .fan = .32, .speed = 300, .shot = {.lifetime = 1.4, .color = ARC}, .at = {8, -8}};
// Waits out _cooldown, then charges for BUILDS seconds and fires. Once begun, a charge asks no
// more about sight or distance. With somebody in view throughout, volleys come about 2.4 + .5 =
// 2.9 s apart, since the cooldown stands still during a charge.
void build(Creature &c) {
  double &left = c.own<Charge>().left;
  c.stop();
  c.slide();
  if (c.foe()) c.face();
  if (left > 0) {
    if ((left -= c.dt) <= 0) c._cooldown = 2.4, c.shoot(BOLTS);
    return;
  }
  c._cooldown -= c.dt;
  // With nobody in sight the cooldown is held at .5 or more, so whoever steps into view has at
  // least that long before a charge begins. near() is asked first, so foe() is not dereferenced
  // until it has held.
  if (!c.near(SEES) || !c.line_of_sight(*c.foe())) c._cooldown = max(c._cooldown, .5);
  if (c._cooldown <= 0) left = BUILDS;
}
Canvas paint_box(const int *k) { // colour, lit: 0 to 2
  Ramp r = material_ramp(unpack(k[0]));
  const Ramp &stone = PIX::ramp_colors("stone");
  // The index is not checked, so k[1] must stay within 0 to 2; draw_box passes 0 at rest and
  // flickers between 1 and 2 while charging.
  Color coil = std::array{Color("#c07838"), ARC, Color("#e8f6ff")}[size_t(k[1])];
  Canvas c(36, 40);
  c.rect(7, 33, 22, 5, stone[3]).rect(7, 33, 22, 1, stone[4]).rect(7, 37, 22, 1, stone[2]);
  panel(c, 9, 8, 18, 25, r);
  c.rect(11, 11, 9, 19, "#14161a").rect(11, 29, 9, 1, "#8a8e94");
  for (int y : {14, 22})
    for (int i = 0; i < 5; i++) c.rect(12, y + i, 7, 1, i % 2 ? darken(coil, .45) : coil);
  for (int y = 12; y <= 30; y++) c.line({3, y + .12 * (y - 12)}, {9, y}, r[y % 6 ? 2 : 1]); // its door stands open
  c.line({10, 11}, {3, 14}, r[4]).line({10, 29}, {3, 31}, r[2]);
  c.stamp({"..a..", ".aba.", "aabaa", "aaaaa"}, {{'a', PAINT}, {'b', "#1a1a1a"}}, 20, 13);
  rust(c, 20, 20, 7, 8, 5);
  c.rect(16, 5, 4, 3, r[1]);
  lamp(c, 18, 4, k[1] ? RED : Color("#803030"));
  return c.outline(INK);
}
void draw_box(Creature &c, Pen &p) {
  bool builds = c.own<Charge>().left > 0;
  p.blit("junction_box", {pack(c.color), builds ? 1 + int(30 * c._t) % 2 : 0}, paint_box, {0, -4});
  // The sparks take fresh random ends each time they are drawn, so they cannot be part of the
  // painted box.
  for (double x : {-6., 4.})
    if (builds) p.line({x, -6}, round(Vec2{x, -6} + Vec2{p.d->rnd.real(-6, 6), p.d->rnd.real(-8, -2)}), ARC);
}

// The courier drone drops its parcel on whoever is below.

struct Parcel {
  bool carried = true;
  // Seconds it has been above somebody without a break.
  double hold = 0;
  int side = 1; // of him, to which it backs off
  // The parcel last dropped, kept so that the drone's death can still reach it.
  Ref<Shot> falls = {};
};
// Throws three embers up from 6 px above the spot, going left, straight and right at -140, 0 and
// 140. They are fired through the shot's parent, which must therefore exist.
void burst(Shot &s, Body *) {
  if (player() && distance(player()->pos, s.pos) < 400) Audio::play("explosion", -14, 1.6);
  for (int k = -1; k <= 1; k++)
    fire(*s.parent(), s.pos - Vec2{0, 6}, {140. * k, -220},
      {.lifetime = .45, .color = LAMP, .radius = 3, .from_player = false, .fall = 600});
}
void wrap(Canvas &c, int x, int y) {
  panel(c, x, y, 11, 8, material_ramp("#a07848"), false);
  c.rect(x + 5, y, 1, 8, "#d8c8a0").rect(x, y + 3, 11, 1, "#d8c8a0").rect(x + 2, y + 5, 2, 1, "#2a1c10");
}
Canvas paint_parcel(const int *) {
  Canvas c(13, 10);
  wrap(c, 1, 1);
  return c.outline(INK);
}
const ShotSpec PARCEL{
  .lifetime = 1.4, .color = "#b08a5a", .radius = 5, .fall = 650, .on_end = burst, .picture = [](Shot &, Pen &p) {
    p.blit("parcel", {}, paint_parcel);
  }};
void deliver(Creature &c) {
  Parcel &p = c.own<Parcel>();
  // A zero home counts as not yet set, so the first frame's position becomes the point it sways
  // about.
  if (c._home == Vec2{}) c._home = c.pos;
  // The cooldown runs just while the drone is empty, because the test on carried stops the rest
  // from being evaluated.
  if (!p.carried && (c._cooldown -= c.dt) <= 0) p.carried = true;
  Vec2 to = c._home + Vec2{30 * std::sin(1.6 * c._t), 8 * std::sin(2 * c._t)}, d = c.to_foe();
  bool near = c.near(380), over = near && p.carried && abs(d.x) < 26 && d.y > 60;
  // Loaded, it hovers 150 px above its foe; empty, it keeps 140 px to one side and 220 up until
  // the next parcel is ready.
  if (near) to = c.foe()->pos + (p.carried ? Vec2{0, -150} : Vec2{140. * p.side, -220});
  if (near && p.carried) // under a low roof, as by a door, it comes in to him
    if (auto roof = ray(c.foe()->pos, to, 1, {.skip = &c})) to.y = roof->at.y + c.size.y / 2 + 4;
  // Any frame out of place sets the count back to 0, so it takes more than .35 s on end above
  // somebody to drop the parcel.
  p.hold = over ? p.hold + c.dt : 0;
  if (p.hold > .35) {
    // This replaces the whole struct, clearing hold and falls as well, so falls has to be set
    // after it.
    p = {.carried = false, .side = -c.direction};
    c._cooldown = 3;
    Audio::play("switch", -10, 1.2);
    p.falls = c.fire(c.pos + Vec2{0, 12}, c.velocity * .3 + Vec2{0, 30}, PARCEL);
  }
  Vec2 way = to - c.pos;
  // Farther than 160 px off it asks for 160 px a second; nearer, the distance is itself the speed,
  // so at 40 px it asks for 40 and eases in.
  c.steer(way.length() > 160 ? unit(way) * 160 : way, 2.6);
  // Below 8 px a second it keeps its direction, so that hovering does not flip it back and forth.
  if (abs(c.velocity.x) > 8) c.direction = sign(c.velocity.x);
  c.slide();
}
void disarm(Creature &c) { // whoever shoots it in time has only a box to fear
  // The shot may be gone already, hence the test. Clearing on_end takes away the burst, while the
  // box itself goes on falling.
  if (Shot *s = c.own<Parcel>().falls.get()) s->on_end = nullptr;
}
Canvas paint_courier(const int *k) { // colour, rotor, whether it carries
  Ramp r = material_ramp(unpack(k[0])), body = material_ramp(darken(PAINT, .1));
  Canvas c(40, 28);
  for (int s : {-1, 1}) c.line({20 + 4 * s, 9}, {20 + 13 * s, 6}, r[2], 2).rect(19 + 13 * s, 5, 2, 3, r[1]);
  c.oval({20, 10.5}, {8.5, 3.6}, tone(body, .7, .1, .45, CHECK)).rect(14, 12, 13, 1, r[1]);
  lamp(c, 15, 9, k[2] ? Color("#7fff8a") : RED);
  c.line({17, 14}, {17, 17}, r[1]).line({23, 14}, {23, 17}, r[1]);
  if (k[2]) wrap(c, 15, 17);
  c.outline(INK);
  // The rotors come after the outline, so their translucent blur gets no dark edge. The span
  // changes between 7 and 5, and the two outer pixels at either end are fainter.
  int span = k[1] ? 5 : 7;
  for (int s : {-1, 1})
    for (int x = -span; x <= span; x++) c.set_px(20 + 13 * s + x, 4, Color{.85, .9, .95, abs(x) > span - 2 ? .3 : .55});
  return c;
}
// Changes a copy of the pen, so the caller's dir and faces stay as they were. The tilt grows with
// sideways speed and stops at .25, reached at 100 px a second.
void draw_courier(Creature &c, Pen &body) {
  Pen p = body;
  p.dir = p.faces = 1;
  p.blit("courier_drone", {pack(c.color), int(20 * c._t) % 2, c.own<Parcel>().carried}, paint_courier,
    {0, std::round(std::sin(5 * c._t))}, clamp(c.velocity.x / 400, -.25, .25));
}

// The advert drone's screen goes white as it fires.

const Volley SPARKS{.reload = 2.6,
  .n = 3,
  .fan = .3,
  .speed = 210,
  .shot = {.lifetime = 1.8, .color = "#ffe0a0", .radius = 3.5},
  .at = {0, 8}};
Canvas paint_screen(const int *k) { // colour, advert, scan line, bright
  constexpr Color AMBER = "#ffc860";
  Ramp r = material_ramp(unpack(k[0]));
  Canvas c(36, 28);
  panel(c, 3, 3, 30, 18, r);
  for (int y = 0; y < 14; y++)
    c.rect(5, 5 + y, 26, 1, k[3] ? Color("#f8f8ff") : y % 2 ? Color("#1e3a4a") : lighten("#1e3a4a", .08));
  if (!k[3]) {
    switch (k[1]) {
    case 0: // the sun over towers
      c.disc(18, 11, 3, AMBER);
      for (int i = 0; i < 8; i++) c.dot(Vec2{18, 11} + polar(i * PI / 4, 5), darken(AMBER, .2));
      for (int x : {3, 7, 18, 22}) c.rect(5 + x, 14, 3, 5, "#4a7a9a");
      break;
    case 1: // an open ring
      for (int i = 0; i < 20; i++) {
        // Dividing by 19 lets the last of 20 dots land exactly on the far end, leaving a gap of
        // 1.6 radians around angle 0.
        Vec2 way = polar(mix(.8, TAU - .8, i / 19.));
        c.dot(Vec2{18, 12} + way * 4, darken(AMBER, .3)).dot(Vec2{18, 12} + way * 5, AMBER);
      }
      break;
    default: // a slogan
      for (int i = 0; i < 6; i++) c.rect(7 + 4 * i, 8, 2, 2, "#7fe0a0").rect(6 + 4 * i, 13, 3, 1, AMBER);
      c.rect(6, 16, 24, 1, darken(AMBER, .3));
    }
    c.rect(5, 5 + 4 * k[2], 26, 1, "#8ab8c8");
  }
  c.rect(25, 7, 2, 1, "#000000");
  for (int x : {6, 27}) c.rect(x, 21, 4, 3, r[2]).rect(x + 1, 24, 2, 1, LAMP);
  return c.outline(INK);
}
void draw_advert(Creature &c, Pen &body) {
  Pen p = body;
  p.dir = p.faces = 1;
  // The cooldown is compared with the volley's own reload: above 2.6 - .25 = 2.35 the screen is
  // white, and a new reload moves this along with it.
  bool bright = c._cooldown > SPARKS.reload - .25;
  p.blit("ad_drone", {pack(c.color), int(c._t / 1.6) % 3, int(8 * c._t) % 4, bright}, paint_screen,
    {0, std::round(1.5 * std::sin(3 * c._t))});
}

// The cable spider locks, drops, hangs and reels itself in.

struct Cable {
  State state = "crawl";
  double out = 0, left = 0; // px of cable; seconds of the state
};
// Goes round crawl, lock, drop, hang and reel, the last being the default case. lock and hang end
// by time, drop by length or floor, and reel when the cable is in.
void let_down(Creature &c) {
  Cable &w = c.own<Cable>();
  Vec2 d = c.to_foe();
  bool below = d.y > 20 && foe_below(c, 320, 30);
  // State and time are set together, so no state starts with time left from the one before. drop
  // and reel take 0, as they don't read it.
  auto turn_to = [&](State s, double secs) { w.state = s, w.left = secs; };
  c._cooldown -= c.dt, w.left -= c.dt;
  switch (w.state) {
  case "crawl"_s:
    if (!below || c._cooldown > 0) break;
    turn_to("lock", .3);
    Audio::play("switch", -10, 1.5);
    break;
  case "lock"_s:
    if (w.left > 0) break;
    turn_to("drop", 0);
    Audio::play("dash", -14, 1.4);
    break;
  case "drop"_s: {
    double falls = 520 * c.dt, half = c.size.y / 2 * c.scale.y;
    // The ray looks at least 6 px beyond the feet, so a very short frame still finds a floor: at a
    // dt of .01 the fall is just 5.2 px.
    auto floor = ray(c.pos, c.pos + Vec2{0, half + max(falls, 6)}, 1, {.skip = &c});
    if (floor) falls = clamp(floor->at.y - c.pos.y - half, 0, falls); // onto it, not into it
    w.out += falls;
    // pos already includes the cable, so adding out back measures the foe from the top of it. The
    // spider stops level with him, but between 30 and 150 px down.
    double most = c.foe() ? clamp(d.y + w.out, 30, 150) : 150;
    if (w.out >= most || floor) turn_to("hang", .5);
    break;
  }
  case "hang"_s:
    if (w.left <= 0) turn_to("reel", 0);
    break;
  default:
    // Reeling 150 px at 160 a second takes a little under a second; the 1.6 s pause starts when
    // the cable is fully in.
    if ((w.out = max(w.out - 160 * c.dt, 0)) <= 0) turn_to("crawl", 0), c._cooldown = 1.6;
  }
  lurk(c, below, w.state != "crawl"_s);
  // The cable is added after lurk() has run, so this order has to stay.
  c.pos.y += w.out;
}
Canvas paint_spider(const int *k) { // colour, step, or 4 and 5 as it hangs
  Ramp r = material_ramp(unpack(k[0]));
  int step = k[1], open = step == 4 ? 2 : 1;
  Canvas c(44, 30, {22, 14});
  for (int i = 0; i < 3; i++)
    for (int s : {-1, 1}) {
      // Legs in a pair swing half a turn apart, and 2.1 more per pair keeps the three pairs from
      // moving together. Hanging legs, at step 4 and 5, ignore the swing.
      double swing = 1.5 * std::sin(step * PI / 2 + 2.1 * i + (s > 0 ? PI : 0));
      Vec2 hip{s * (2 + 2 * i), 0}, knee{s * (8 + 3 * i), step > 3 ? -3 + 2 * i : 2};
      Vec2 foot = step > 3 ? Vec2{s * (11. + 4 * i), 3. + 3 * i} : Vec2{s * (11 + 3.5 * i) + swing, -9};
      c.line(hip, knee, r[1]).line(knee, foot, r[2]).dot(knee, r[4]);
    }
  c.oval({0, 0}, {8.5, 6}, tone(r, .7, .15, .4, CHECK));
  c.rect(-7, -1, 15, 2, darken(PAINT, .2)).rect(-1, -4, 3, 2, r[1]).disc(3, -6, 2, r[2]).dot({3, -6}, r[5]);
  c.disc(-5, 3, 1.6, BLACK).dot({-5, 3}, RED);
  for (int s : {-1, 1}) c.line({2 * s, 5}, {s * (2 + open), 9}, r[4]);
  return c.outline(INK);
}
void draw_spider(Creature &c, Pen &p) {
  const Cable &w = c.own<Cable>();
  // out is in world px while size is unscaled, so out is divided by the scale. The cable ends 2 px
  // inside the body, which is drawn over it afterwards.
  double top = std::round(-w.out / c.scale.y - c.size.y / 2), end = -c.size.y / 2 + 2;
  if (w.out > 0) p.rect({-1, top, 2, end - top}, BLACK).rect({1, top, 1, end - top}, "#6a6a70");
  bool crawls = w.state == "crawl"_s;
  p.blit("cable_spider", {pack(c.color), crawls ? int(8 * c._t) % 4 : 4 + int(14 * c._t) % 2}, paint_spider);
}

const Rows<Kind> kinds{{"street_sweeper", &CRAWLER, 3, {28, 18}, "#6a6a70",
                         {.speed = 55, .tall = 30, .rush = &CHARGE, .draw = draw_sweeper}},
  {"compactor", &SHELLBACK, 5, {36, 26}, "#5a5e5a",
    {.speed = 40,
      .rush = &LUNGE,
      .draw = draw_compactor,
      .blocks = [](Creature &c, const Impact &hit) { return c._brace <= 0 && c._rush <= 0 && c.guards(hit, .8); }}},
  {"alley_hound", &HOPPER, 2, {26, 18}, "#5a4a40", {.behave = hunt, .draw = draw_hound}},
  {"junction_box", &SPITTER, 4, {24, 30}, "#4a5a50",
    {.notices = false,
      .behave = build,
      .draw = draw_box,
      .tell = [](Creature &c) { return c._tell_from(c._cooldown, SEES); }}},
  {"courier_drone", &FLYER, 2, {26, 16}, "#5a6470",
    {.cooldown = 0, .behave = deliver, .draw = draw_courier, .death = disarm}},
  {"ad_drone", &WISP, 2, {26, 18}, "#3a3a48", {.speed = 130, .volley = &SPARKS, .draw = draw_advert}},
  {"cable_spider", &LEECH, 3, {24, 16}, "#5a5a66",
    {.speed = 50,
      .behave = let_down,
      .draw = draw_spider,
      .tell =
        [](Creature &c) {
          const Cable &w = c.own<Cable>();
          // Rises from 0 to 1 during the lock; with .15 s left it is .5. The .3 must match the
          // time let_down() gives that state.
          return w.state == "lock"_s ? clamp(1 - w.left / .3, 0, 1) : 0;
        },
      .tell_at =
        [](Creature &c) {
          return Vec2{0, c.size.y / 2 - 2};
        }}}};
const Rows<CreatureSet> set{{"city",
  {{'E', "street_sweeper"}, {'F', "courier_drone"}, {'G', "junction_box"}, {'H', "alley_hound"}, {'I', "cable_spider"},
    {'J', "ad_drone"}, {'M', "compactor"}}}};
} // namespace
