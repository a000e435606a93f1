// Creatures of molten rock and soot. They glow before they strike, throw embers and leave the floor burning.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
// Seven creatures of molten rock are built from behaviour functions, pixel painters and shots,
// joined in the rows at the end. Behaviour keeps its timers in small per-creature structs. The
// draw functions round those timers and the clock into a few integers, and the painters see
// nothing else of the creature. ember() makes shot specs, and puddles are laid by their key when a
// tick drips or a drop lands. Specs are built at start-up from top to bottom, so one must stand
// above the volley that copies it.
constexpr Color MOLTEN = "#ff8a3a", FLAME = "#ff9b3a", GOLD = "#ffd166", WHITE = "#fff6d0", SOOT = "#2a1208";
// Foot offsets over a stride. Legs add their index, so neighbours are a quarter cycle apart: at
// step 1 the three read 1, 0, -1.
constexpr int STEPS[] = {0, 1, 0, -1};
const Ramp &lava() { return PIX::ramp_colors("lava"); }
const Ramp &basalt() { return PIX::ramp_colors("basalt"); }
void dots(Canvas &c, std::initializer_list<Vec2> at, Color color) {
  for (Vec2 p : at) c.dot(p, color);
}

// A burning puddle.

Canvas paint_puddle(const int *k) { // width, heat: 3 to 1, frame
  const Ramp &l = lava();
  int w = k[0], heat = k[1];
  Canvas c(w + 2, 14, {1, 12});
  for (int x = 0; x < w; x++) {
    // The ends taper: a width of 6 gives depths 1, 2, 3, 3, 2, 1.
    int deep = min(3, 1 + min(x, w - 1 - x));
    for (int y = 0; y < deep; y++) {
      bool crust = heat == 1 && PIX::noise(x, -y, 5) < .3;
      // y counts upwards from the floor, and the top row is one shade brighter than the middle.
      // Heat 3 reaches index 5, so the ramp needs six colours.
      c.set_px(x, -y,
        crust ? basalt()[2 + (x + y) % 2]
              : l[size_t(y == 0     ? max(1, heat)
                    : y == deep - 1 ? 2 + heat
                                    : 1 + heat)]);
    }
  }
  // Flames stand near the quarters of the width, at 5, 10 and 14 for width 18, and a puddle at
  // heat 1 has none. The frame number shifts each lean among -1, 0 and 1.
  for (int i = 0; heat > 1 && i < 3; i++) {
    int x = w * (i + 1) / 4 + 1, lean = (k[2] + i) % 3 - 1;
    if (heat == 3) c.dot({x + lean, -6}, l[3]).rect(x + lean - 1, -5, 3, 1, l[3]).dot({x + lean, -5}, l[4]);
    c.rect(x - 1, -4, 3, 1, l[3])
      .dot({x, -4}, l[4])
      .rect(x - 2, -3, 5, 1, l[3])
      .rect(x - 1, -3, 3, 1, l[4])
      .dot({x, -3}, l[5]);
  }
  return c.outline(l[0]);
}
void draw_puddle(Pen &p, double t, double k, Vec2 half) {
  // It spreads over the first .2 s: with half.x 9 the width is 5, 9 and 18 at 0, .1 and .2 s.
  int w = max(4, int(std::lround(2 * half.x * clamp(t / .2, .3, 1)))),
      heat = t < .2 ? 3 : clamp(int(std::ceil(3 * k)), 1, 3);
  p.blit("fire_puddle", {w, heat, int(10 * t) % 3}, paint_puddle, {0, -6}, 0, {1, 1, 1, t < .2 ? 1 : min(1, 3 * k)});
}
const Rows<Patch> puddles{{.key = "fire_puddle",
  .life = 2.4,
  .wakes = .2,
  .sleeps = .4,
  .half = {9, 4},
  .up = 12,
  .down = 24,
  .draw = draw_puddle}};

// Embers, which all of them throw.

Canvas paint_ember(const int *k) { // colour, radius, frame
  Color color = unpack(k[0]);
  int r = k[1];
  Canvas c(2 * r + 7, 2 * r + 7, {r + 3, r + 3});
  c.disc(0, 0, r + 1.5, fade(mix(color, Color("#ff5a1a"), .5), .4)).disc(0, 0, r, mix(color, Color("#901c08"), .7));
  c.disc(0, 0, r - 1, color).disc(-1, -1, max(.5, r / 2.), mix(color, Color("#ffdc50"), .7)).dot({-1, -1}, WHITE);
  for (double turn : {0., PI}) { // a crust that rolls
    Vec2 at = round(polar(k[2] * TAU / 3 + turn + .6, r - .8));
    c.dot(at, basalt()[2]);
    if (r >= 4) c.dot(at + Vec2{1, 0}, basalt()[2]);
  }
  return c;
}
// The picture captures nothing and takes colour and radius from the shot itself, so one lambda
// serves embers of differing looks.
ShotSpec ember(Color color, double radius, double secs, double fall = 0) {
  return {.lifetime = secs,
    .color = color,
    .radius = radius,
    .effect = "burn",
    .fall = fall,
    .always_flies = true,
    .picture = [](Shot &s, Pen &p) {
      Vec2 back = round(s.back() * 1.6 * s.radius);
      p.rect({back - Vec2{1, 0}, {3, 1}}, fade(Color(lava()[4]), .7))
        .rect({back - Vec2{0, 1}, {1, 3}}, fade(Color(lava()[4]), .7));
      p.dot(back, GOLD)
        .blit("ember", {pack(s.color), int(std::lround(s.radius)), int(12 * s._shot_age) % 3}, paint_ember);
    }};
}
// True for a shot that met something other than the player; null, when it met nothing, gives
// false.
bool landed(Body *met) { return met && !as<Player>(met); }

// The slag tick leaves puddles behind it.

struct Drip {
  double left = .6;
};
void trail(Creature &c) {
  double &left = c.own<Drip>().left;
  crawl(c);
  // The countdown runs on in the air, so an overdue drip falls on the first frame back on the
  // floor.
  if ((left -= c.dt) > 0 || !c.on_floor) return;
  left = 1.1;
  lay(*c.parent(), "fire_puddle", c.at(-c.size.x / 2 - 2, c.size.y / 2), 16 / 18., 2.2);
}
Canvas paint_tick(const int *k) { // colour, step, glow
  Ramp r = material_ramp(unpack(k[0])), rock = lit(r);
  const Ramp &l = lava();
  int bright = 2 + k[2];
  Canvas c(36, 24, {1, 1});
  for (int i = 0; i < 3; i++) c.line({11 + 7 * i, 16}, {9 + 7 * i + STEPS[(k[1] + i) % 4], 20}, r[1], 2);
  c.oval({5, 14}, {4.5, 4.5}, tone(rock, .4, .25, .3, SOFT));
  c.oval(
    {17, 17}, {13, 12.5},
    [&](double dx, double dy, int x, int y) {
      // Whole-number division gives blocks of 3 by 3 pixels one noise value, which makes flat
      // facets.
      double facet = PIX::noise(x / 3, y / 3, 2) - .5;
      return pick(rock, y > 15 ? .08 : .22 - .2 * dx - .38 * dy + .15 * facet, x, y, SOFT);
    },
    -1, .05);
  c.line({10, 6}, {17, 5}, r[4]);
  dots(c,
    {{15, 6}, {14, 7}, {13, 8}, {12, 9}, {12, 10}, {13, 11}, {14, 12}, {21, 6}, {22, 7}, {22, 8}, {23, 9}, {24, 10}},
    l[4]);
  for (Vec2 hot : {Vec2{12, 10}, {22, 8}, {13, 8}}) c.dot(hot, l[5]).dot(hot + Vec2{1, 0}, l[size_t(bright)]);
  c.line({5, 16}, {29, 16}, l[2]).rect(2, 12, 2, 2, GOLD).dot({3, 13}, WHITE);
  c.dot({30, 15}, l[3]).dot({29, 16}, l[3]).dot({30, 16}, l[5]);
  if (k[2]) c.rect(29, 17, 2, 1, l[3]);
  return c.outline(INK);
}

// The anvilback throws a spark when its iron is struck.

struct Anvil {
  // heat fades from 1 to 0 for the glow; wait holds back the next spark until it is 0 or less.
  double heat = 0, wait = 0;
};
// Returns whether the hit is blocked. The wait limits sparks, not blocking: a guarded hit during
// it still heats the iron and returns true.
bool ring(Creature &c, const Impact &hit) {
  if (!c.guards(hit, .8)) return false;
  Anvil &a = c.own<Anvil>();
  a.heat = 1;
  if (a.wait > 0 || !aimed(hit)) return true; // he can't hold back his familiars
  a.wait = .7;
  Audio::play("impact", -8, 1.9);
  // With a fall of 800 the spark climbs about 42 px, since 260 * 260 / 1600 is 42.
  c.fire(c.at(c.size.x / 2 + 6, -c.size.y / 2), {170. * c.direction, -260}, ember(GOLD, 4, 1.2, 800));
  return true;
}
void cool(Creature &c) {
  Anvil &a = c.own<Anvil>();
  a.heat = max(a.heat - 1.5 * c.dt, 0), a.wait -= c.dt;
  crawl(c);
}
Canvas paint_anvil(const int *k) { // colour, step, heat of 3
  const Ramp &l = lava(), &b = basalt(), rock = lit(b);
  int heat = k[2];
  Ramp r = material_ramp(mix(unpack(k[0]), MOLTEN, .7 * heat / 3)), iron = lit(r);
  Canvas c(46, 32, {1, 1});
  for (int i = 0; i < 3; i++) {
    int x = 14 + 8 * i, s = STEPS[(k[1] + i) % 4];
    c.line({x, 22}, {x - 2 + s, 26}, b[1], 2).rect(x - 3 + s, 27, 2, 1, b[1]);
  }
  c.oval(
    {23, 24}, {15, 10},
    [&](double dx, double, int x, int y) { return pick(rock, .62 - .25 * dx - .05 * (y - 14), x, y, SOFT); }, -1, .05);
  c.oval({8, 20.5}, {5, 4.5}, tone(rock, .7, .3, .3, SOFT)).line({9, 24}, {37, 24}, b[0]);
  dots(c, {{20, 18}, {21, 19}, {21, 20}, {30, 18}, {31, 19}, {30, 20}, {31, 21}}, l[4]);
  c.dot({21, 21}, l[3]).rect(5, 20, 2, 2, l[4]).dot({6, 21}, l[5]);
  for (int y = 3; y <= 15; y++) { // its face, and the waist under it
    int in = max(y - 7, 0), from = y <= 10 ? 15 + 2 * in : 17, to = y <= 10 ? 37 - in : 27;
    for (int x = from; x <= to; x++) {
      double shade = y < 5 ? .92 : y <= 10 ? .6 - .06 * (y - 3) - .006 * (x - 15) : .45 - .02 * (x - 17);
      c.set_px(x, y, pick(iron, shade, x, y, SOFT));
    }
  }
  c.poly({{0, 4}, {16, 3}, {16, 10}, {9, 8}, {4, 6}},
    [&](double, double, int x, int y) { return pick(iron, y <= 4 ? .92 : .55 - .06 * (y - 4), x, y, SOFT); });
  c.line({2, 4}, {36, 3}, r[5]).line({15, 9}, {17, 10}, r[1]);
  if (heat) c.line({5, 4}, {36, 4}, l[size_t(2 + heat)]);
  if (heat > 1) c.line({16, 7}, {35, 7}, l[size_t(1 + heat)]);
  return c.outline(INK);
}

// The cinder moth flares up, then darts.

constexpr double FLARES = .5, DARTS = .45;
// Timers in seconds, one phase at a time: a windup, then a dart, otherwise flight while wait runs
// down.
struct Flare {
  double wait = 1.5, windup = 0, dart = 0;
};
void flare(Creature &c) {
  Flare &f = c.own<Flare>();
  if (f.windup > 0) {
    c.steer({}, 8);
    c.slide();
    // Should the foe be gone when the windup ends, no dart starts and wait stays spent, so it
    // flares again as soon as one is near.
    if ((f.windup -= c.dt) > 0 || !c.foe()) return;
    f.dart = DARTS;
    // The heading is fixed here and not corrected during the dart: .45 s at 320 px/s is 144 px.
    c.velocity = aim(c.pos, c.foe()->pos) * 320;
    return Audio::play("dash", -12, 1.6);
  }
  if (f.dart > 0) {
    f.dart -= c.dt;
    c.direction = c.velocity.x >= 0 ? 1 : -1;
    c.slide();
    if (c.on_wall || c.on_floor || c.on_ceiling) f.dart = 0;
    // Placed after the collision test, so a dart cut short and one run out both get a fresh wait.
    if (f.dart <= 0) f.wait = rnd.real(2.2, 3);
    return;
  }
  fly(c);
  // near comes first, so wait counts down just while the foe is within 330 px.
  if (!c.near(330) || (f.wait -= c.dt) > 0) return;
  f.windup = FLARES;
  Audio::play("ignite", -10, 1.5);
}
Canvas paint_moth(const int *k) { // colour, flap, heat of 3
  constexpr int FLAP[] = {-7, -2, 6, -2};
  double heat = k[2] / 3., flap = FLAP[k[1]];
  Color color = unpack(k[0]), edge = mix(MOLTEN, Color{}, heat), spot = mix(Color("#ffb347"), Color{}, heat);
  Ramp w = hue_ramp(mix(color, Color("#fff2c0"), heat));
  Canvas c(48, 36, {24, 18});
  for (int s : {-1, 1}) {
    auto vane = [&](std::vector<Vec2> points, Color fill, Color light, Color rim) {
      // Each vane gets its own canvas, so the edge tests below see its shape and not what was
      // painted before.
      Canvas part(48, 36, {24, 18});
      for (Vec2 &p : points) p.x *= s;
      part.poly(points, fill);
      for (int y = -17; y < 17; y++)
        for (int x = -23; x < 23; x++)
          if (part.filled(x, y)) c.set_px(x, y, !part.filled(x, y - 2) ? light : !part.filled(x, y + 2) ? rim : fill);
    };
    vane({{2, 1}, {14, 3 + flap / 2}, {12, 8 + .3 * flap}, {7, 9}}, w[1], w[1], darken(edge, .25));
    vane({{2, -2}, {19, -10 + flap}, {20, -6 + flap}, {16, 1}}, w[2], w[3], edge);
    c.line({3 * s, -1}, {15 * s, -6 + .7 * flap}, w[1]);
    Vec2 eye = round({12. * s, -3 + flap / 2});
    c.disc(int(eye.x), int(eye.y), 1.5, spot).dot(eye, w[0]);
    c.line({s, -6}, {5 * s, -12}, edge).dot({6 * s, -12}, spot);
  }
  constexpr int WIDE[] = {0, 1, 1, 2, 2, 1, 1, 0, 0};
  for (int y = 0; y < 9; y++)
    for (int x = -WIDE[y]; x <= WIDE[y]; x++)
      c.set_px(x, y - 6, abs(x) == WIDE[y] ? Color(w[0]) : PIX::shift(color, -.2));
  return c.dot({-2, -4}, GOLD).dot({-1, -4}, WHITE).outline(INK);
}
void draw_moth(Creature &c, Pen &p) {
  const Flare &f = c.own<Flare>();
  // Windup maps to 1 at its start, 2 halfway and 3 at the end; the dart holds 3.
  int heat = f.dart > 0 ? 3 : f.windup > 0 ? int(std::lround(2 * (1 - f.windup / FLARES))) + 1 : 0;
  Vec2 behind = unit(c.velocity * Vec2{-double(c.direction), -1});
  for (int i = 0; i < 3 && behind != Vec2{}; i++) {
    // Sparks sit 6 px apart and slide 0 to 5 px before starting over, so the stream looks
    // unbroken.
    Vec2 at = round(behind * (8 + 6 * i + std::floor(mod(30 * c._t, 6.))) + Vec2{0, 2 * std::sin(9 * c._t + i)});
    p.rect({at, {3. - i, 3. - i}}, lava()[3]).dot(at, lava()[size_t(5 - i)]);
  }
  p.blit("cinder_moth", {pack(c.color), int(c._t * (f.dart > 0 ? 19 : 10)) % 4, heat}, paint_moth);
}

// The ember toad splashes where its pounce ends.

constexpr Anatomy TOAD =
  "leaper color #3a2a24 belly #ff6a10 glow #ffc040 w 36 h 28 len 9 tall 6 leg stout head maw eyes 2 "
  "back vents mottle .4 hump 2 seed 146";
void splash(Creature &c) {
  Audio::play("ignite", -6, .8);
  for (int s : {-1, 1}) c.fire(c.pos + Vec2{8. * s, -6}, {130. * s, -280}, ember(MOLTEN, 4, 1.2, 900));
}
void draw_toad(Creature &c, Pen &p) {
  auto painter = [](const int *k) {
    Anatomy a = TOAD;
    // Changed on a copy, since TOAD is constant; the sine in the key below switches the brighter
    // belly on and off.
    if (k[1]) a.belly = "#ffa030", a.glow = "#ffe080";
    return a.paint(k[0]);
  };
  p.blit("ember_toad", {TOAD.pose(c).step, std::sin(5 * c._t) > 0}, painter, TOAD.stand(c));
}

// The ember wisp bursts into a ring.

const Volley EMBERS{.reload = 2.2, .speed = 200, .shot = ember("#ffb347", 5, 2.5)};
void scatter(Creature &c) {
  Audio::play("ignite", -4, .9);
  c.fire_ring(6, 110, ember(GOLD, 4, 1.1), .3);
}
Canvas paint_flame(const int *k) { // frame
  constexpr double FLICK[] = {0, 3, -1, 4}, LEAN[] = {0, 1.5, -1, -2};
  const Ramp &l = lava();
  double flick = FLICK[k[0]], lean = LEAN[k[0]];
  Canvas c(38, 46, {19, 25}), solid(38, 46, {19, 25});
  // The arc runs 252 degrees round the bottom and leaves a gap at the top, which the tip closes
  // into a point.
  auto drop = [&](Vec2 base, double r, Vec2 tip, Color color) {
    std::vector<Vec2> points{tip};
    for (int i = 0; i <= 10; i++) points.push_back(base + polar(-PI / 5 + 1.4 * PI * i / 10, r));
    solid.poly(points, color);
  };
  drop({0, 2}, 9, {lean, -16 - flick}, l[3]);
  drop({0, 2}, 9, {-6 + .6 * lean, -7 - .4 * flick}, l[3]);
  drop({0, 2}, 9, {6 + .6 * lean, -9 + .3 * flick}, l[3]);
  for (int y = -25; y < 20; y++)
    for (int x = -19; x < 18; x++)
      if (solid.filled(x, y) && (!solid.filled(x + 1, y) || !solid.filled(x, y + 1))) solid.set_px(x, y, l[2]);
  drop({0, 3}, 6, {.6 * lean, -9 - .6 * flick}, l[4]);
  solid.disc(0, 4, 3.5, l[5]).disc(-1, 4, 2, WHITE).rect(-5, -1, 2, 2, SOOT).rect(-1, -1, 2, 2, SOOT);
  solid.dot({int(lean) + 3, -16 - 2 * k[0]}, l[5]).dot({-5, -11 - 2 * k[0]}, l[4]).outline(l[1]);
  // A dithered halo, its threshold falling from .45 at radius 10 to .12 at 15.5. x & 3 stays
  // within 0 to 3 for negative x, where x % 4 would not.
  for (int y = -19; y < 15; y++)
    for (int x = -16; x <= 16; x++)
      if (double d = std::hypot(x, y + 2); d >= 10 && d <= 15.5 && PIX::dither(x & 3, y & 3) < .45 - .06 * (d - 10))
        c.set_px(x, y, fade(Color(l[3]), .4));
  return c.put(solid, -19, -25);
}

// The slag dripper's drops leave puddles.

const Volley SLAG{.reload = 1.6,
  .way =
    [](Creature &, Vec2, int) {
      return Vec2{0, 40};
    },
  .shot =
    [] {
      ShotSpec s = ember(MOLTEN, 4, 1.8, 700);
      s.on_end = [](Shot &s, Body *met) {
        // No puddle comes from a drop that meets the player, ends in the air or is moving upwards.
        // Adding the radius brings the spot down to the drop's underside.
        if (landed(met) && s.velocity.y > 0) lay(*s.parent(), "fire_puddle", s.pos + Vec2{0, s.radius});
      };
      return s;
    }(),
  .at = {0, 11},
  .snd = {"ignite", -12, 1.6}};
Canvas paint_dripper(const int *k) { // colour, glow, how far its drop has swollen
  constexpr int DEEP[] = {
    6, 8, 9, 11, 12, 12, 11, 12, 13, 13, 12, 11, 12, 13, 12, 12, 11, 12, 13, 12, 11, 11, 10, 11, 10, 9, 8, 7};
  Ramp r = material_ramp(unpack(k[0])), rock = lit(r);
  const Ramp &l = lava();
  Canvas c(32, 26);
  for (int i = 0; i < 28; i++)
    for (int y = 0; y <= DEEP[i]; y++) {
      double facet = PIX::noise((i + 2) / 4, y / 3, 3) - .5;
      c.set_px(i + 2, y, pick(rock, y == DEEP[i] ? .1 : .78 - .045 * y - .008 * i + .3 * facet, i + 2, y, SOFT));
    }
  c.line({3, 0}, {25, 0}, r[4]);
  dots(
    c, {{9, 3}, {10, 4}, {10, 5}, {11, 6}, {12, 7}, {20, 2}, {20, 3}, {21, 4}, {21, 5}, {22, 6}}, l[size_t(3 + k[1])]);
  dots(c, {{11, 5}, {12, 8}}, l[size_t(2 + k[1])]);
  for (int x : {6, 9}) c.dot({x, 8}, GOLD).dot({x + 1, 8}, "#fff2b0").dot({x, 9}, SOOT).dot({x + 1, 9}, GOLD);
  const std::vector<std::vector<const char *>> drops{{"  a  "}, {"  a  ", " aba "},
    {"  a  ", " aba ", " aca ", "  a  "}, {"  a  ", "  a  ", " aba ", "abcba", "abcca", " aaa "}};
  return c.stamp(drops[size_t(k[2])], {{'a', l[3]}, {'b', l[4]}, {'c', l[5]}}, 14, 13).outline(INK);
}
void draw_dripper(Creature &c, Pen &p) {
  // The drop stays at stage 0 for at least the first fifth of the reload. A cooldown of .8 gives
  // (.5 - .2) / .8 * 3, rounded to 1, and 0 gives 3, the last of the four drops.
  int swell = int(std::lround((clamp(1 - c._cooldown / SLAG.reload, .2, 1) - .2) / .8 * 3));
  p.blit("slag_dripper", {pack(c.color), std::sin(4 * c._t) > 0, swell}, paint_dripper, {0, 6});
}

// The slag mortar needs no view of whom it means: it lobs over walls.

constexpr double LOB_FALL = 700, LOB_UP = -480;
const ShotSpec GLOB = [] {
  // LOB_FALL goes into this spec and into the aim in LOB, so the two can't drift apart.
  ShotSpec s = ember(MOLTEN, 6, 3, LOB_FALL);
  s.on_end = [](Shot &s, Body *met) {
    // landed sits in the loop condition, so a glob that hits the player or expires throws nothing.
    // Otherwise three bits leave with vertical speeds of -200, -260 and -200.
    for (int k = -1; landed(met) && k <= 1; k++)
      fire(*s.parent(), s.pos - Vec2{0, s.radius + 6}, {150. * k, -260. + 60 * abs(k)},
        {.lifetime = .9, .color = "#ffb347", .radius = 3, .effect = "burn", .from_player = false, .fall = 900});
  };
  return s;
}();
const Volley LOB{.range = 440,
  .reload = 2.6,
  .way =
    [](Creature &, Vec2 to, int) {
      // Solves LOB_UP * t + LOB_FALL * t * t / 2 = to.y for the later root, when the glob is
      // coming down. A level target takes 960 / 700, about 1.37 s. One more than about 165 px
      // higher is above the arc, d is negative, and 1.4 s stands in.
      double d = LOB_UP * LOB_UP + 2 * LOB_FALL * to.y, secs = d > 0 ? (-LOB_UP + std::sqrt(d)) / LOB_FALL : 1.4;
      return Vec2{clamp(to.x / secs, -300, 300), LOB_UP};
    },
  .shot = GLOB,
  .at = {0, -19},
  .blind = true};
Canvas paint_mortar(const int *k) { // colour, heat, ooze
  Ramp r = material_ramp(unpack(k[0])), rock = lit(r);
  const Ramp &l = lava();
  const Color hot[] = {l[3], l[4], l[5], "#fff2c0"};
  int heat = k[1];
  Canvas c(42, 46, {21, 1});
  for (int y = 17; y <= 43; y++) {
    // Half the width grows from 6 at the rim to 14.5 at the foot, with noise for each row
    // roughening the sides.
    double down = (y - 17) / 26., half = 6 + 8.5 * down, rough = 1.6 * (PIX::noise(y, 0, 9) - .5);
    for (int x = int(std::lround(-half - rough)); x < std::lround(half + rough / 2); x++) {
      bool seam = (y - 17) % 6 == 5 && PIX::noise(x + 20, y, 4) > .3;
      c.set_px(x, y, pick(rock, .62 - .35 * x / half - .15 * down - (seam ? .25 : 0), x, y, SOFT));
    }
  }
  c.line({-7, 17}, {6, 17}, r[4]).line({-6, 16}, {-3, 16}, r[5]).line({2, 16}, {5, 16}, r[3]);
  c.line({-4, 16}, {3, 16}, hot[heat]).line({-5, 17}, {4, 17}, hot[max(0, heat - 1)]);
  if (heat) {
    // This r is the bubble's radius and hides the ramp until the block ends.
    double r = 1 + .9 * heat;
    c.line({0, 15 - 2 * heat}, {0, 16}, l[4]).disc(0, 15 - 2 * heat, r, l[4]);
    c.disc(-1, 14 - 2 * heat, max(.5, r - 1.5), heat == 3 ? hot[3] : Color(l[5]));
  }
  for (int s : {-1, 1}) {
    auto flank = [&](int i) { return round({s * (3 + .45 * i), 18. + i}); };
    for (int i = 0; i < 9; i++) c.dot(flank(i), l[heat > 1 ? 4 : 3]);
    // The bright bead sits at index 2, 5 or 8 of the nine flank pixels, so it seems to run down as
    // ooze advances.
    Vec2 drip = flank(2 + 3 * k[2]);
    c.dot(drip, l[5]).dot(drip + Vec2{0, 1}, l[4]);
  }
  for (int x : {-6, -1})
    c.line({x, 30}, {x + 2, 31}, GOLD).dot({x + 1, 30}, "#fff2b0").line({x - 1, 29}, {x + 3, 29}, r[1]);
  return c.outline(INK);
}
void draw_mortar(Creature &c, Pen &p) {
  // Heats up in the last second of the cooldown: .5 s left rounds to 2, and 0 gives 3.
  int heat = int(std::lround(3 * clamp(1 - c._cooldown, 0, 1)));
  p.blit("slag_mortar", {pack(c.color), heat, int(3 * c._t) % 3}, paint_mortar, {0, -6});
}

// The anvilback needs both its callbacks: ring sets the heat and the wait, and cool runs them
// down.
const Rows<Kind> kinds{
  {"slag_tick", &CRAWLER, 2, {26, 18}, "#3d2c28",
    {.speed = 55,
      .behave = trail,
      .draw =
        [](Creature &c, Pen &p) {
          p.blit("slag_tick", {pack(c.color), int(10 * c._t) % 4, std::sin(6 * c._t) > 0}, paint_tick, {0, -1});
        }}},
  {"anvilback", &SHELLBACK, 4, {32, 22}, "#3a3634",
    {.bar_lift = 8,
      .behave = cool,
      .draw =
        [](Creature &c, Pen &p) {
          int heat = int(std::lround(3 * c.own<Anvil>().heat));
          p.blit("anvilback", {pack(c.color), int(8 * c._t) % 4, heat}, paint_anvil, {0, -3});
        },
      .blocks = ring}},
  {"cinder_moth", &FLYER, 1, {22, 14}, "#6a5a55", {.behave = flare, .draw = draw_moth}},
  {"ember_toad", &HOPPER, 2, {22, 20}, "#5a3a2e", {.draw = draw_toad, .land = splash}},
  {"ember_wisp", &WISP, 2, {18, 18}, FLAME,
    {.volley = &EMBERS,
      .draw =
        [](Creature &c, Pen &p) {
          // paint_flame indexes its tables with this number directly, so % 4 must match their
          // length.
          p.blit("ember_wisp", {int(12 * c._t) % 4}, paint_flame, {0, -2});
        },
      .death = scatter}},
  {"slag_dripper", &LEECH, 2, {26, 14}, "#4a3530", {.speed = 40, .volley = &SLAG, .draw = draw_dripper}},
  {"slag_mortar", &SPITTER, 3, {28, 30}, "#40302b", {.cooldown = 1.8, .volley = &LOB, .draw = draw_mortar}}};
const Rows<CreatureSet> set{{"lava",
  {{'E', "slag_tick"}, {'F', "cinder_moth"}, {'G', "slag_mortar"}, {'H', "ember_toad"}, {'I', "slag_dripper"},
    {'J', "ember_wisp"}, {'M', "anvilback"}}}};
} // namespace
