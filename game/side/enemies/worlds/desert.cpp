// Creatures of the dunes: they dive under the sand, roll, whirl and pour, and throw what the desert has left over.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
constexpr Color SAND = "#e3c27e", DUST = "#c89a5e", NEEDLE = "#f4ead0", EYE = "#1e1408", GLOW = "#ff5a3a";
// Looked up when called, not while the constants here are being set up.
const Ramp &sand() { return PIX::ramp_colors("sand"); }
// Four steps make a full swing of up to 1.5 px either way, so callers pass a step modulo 4. Lag
// puts legs or segments out of phase.
double swing(int step, double lag) { return 1.5 * std::sin(step * PI / 2 + lag); }

// The dune burrower dives, and bursts out beside the explorer. A mound tells where it is.

constexpr double UNDER = 1.3, RESTS = 2.6;
constexpr double LETS_GO = .5; // s: whoever stands where it comes up has a moment to get away
constexpr double OVER_IT = 40; // px
struct Burrow {
  // Under is the time left below ground, with 0 or less meaning it is up. Rest is the wait until
  // the next dive, and puff the timer between dust clouds.
  double under = 0, rest = .8, puff = 0;
  int touch = 0; // its contact damage, until it hurts again
};
// Under picks the phase: while it runs the grub follows the foe unseen, and when it ends stones
// fly and a rest begins. On the surface rest keeps falling even if the foe is out of reach, so a
// rested grub dives as soon as he is within 190 px sideways and 60 px up or down. Crawl moves it
// in both phases, at 85 below and 60 above.
void dig(Creature &c) {
  Burrow &b = c.own<Burrow>();
  Vec2 feet = c.pos + Vec2{0, c.size.y / 2};
  if (b.under > 0) {
    c.face();
    if (due(b.puff, c.dt, .12)) PFX::dust(*c.parent(), feet, SAND, 2, 35);
    if ((b.under -= c.dt) <= 0) {
      b.rest = RESTS, c.speed = 60;
      c.untouchable(false);
      // Its contact damage is parked in touch, leaving the grub harmless as it surfaces.
      b.touch = std::exchange(c.contact_damage, 0);
      explosion(feet, 16, SAND);
      Audio::play("stone_break", -9, 1.4);
      for (int s : {-1, 1}) {
        Shot &stone = c.fire(c.pos + Vec2{8. * s, -c.size.y / 2}, {110. * s, -300},
          {.lifetime = 1.4, .color = SAND, .look = "stone", .fall = 700});
        // Adding his id to those already hit makes the stone pass him by.
        if (c.foe() && c.near(OVER_IT)) stone._hit.push_back(c.foe()->id); // nor do they strike who stands on it
      }
    }
  } else if (Vec2 d = c.to_foe(); (b.rest -= c.dt) <= 0 && c.foe() && c.on_floor && abs(d.x) < 190 && abs(d.y) < 60) {
    b.under = UNDER, b.puff = 0, c.speed = 85;
    c.face();
    c.untouchable(true);
    explosion(feet, 12, SAND);
    Audio::play("hiss", -10, .7);
  }
  // Rest falls from 2.6, so the damage returns once it is below 2.1, half a second after
  // surfacing. The exchange clears touch, so this happens once per dive.
  if (b.touch && b.rest < RESTS - LETS_GO) c.contact_damage = std::exchange(b.touch, 0);
  crawl(c);
}
Canvas paint_grub(const int *k) { // colour, step
  Ramp r = material_ramp(lighten(unpack(k[0]), .12)), shell{"#2a140c", "#4a2818", "#6a3c22", "#8a5430"};
  constexpr Color HORN[] = {"#8a7450", "#c8b088", "#f0e0b8", "#fff8e0"}, BELLY = "#d8b888";
  Canvas c(42, 32, {21, 16});
  for (int i = 0; i < 4; i++) {
    // The two middle segments are larger. Since y0 is 7.5 - size, a segment that swells grows
    // upward and its underside stays on the ground.
    double size = (i == 1 || i == 2 ? 7.5 : 6) + .4 * swing(k[1], i), x0 = 10 - 6.5 * i, y0 = 7.5 - size;
    for (int y = int(y0 - size); y <= 7; y++)
      for (int x = int(x0 - size); x <= x0 + size; x++) {
        // Offsets as fractions of the radius: d > 1 lies outside the segment, whatever its size.
        double dx = (x + .5 - x0) / size, dy = (y + .5 - y0) / size, d = dx * dx + dy * dy;
        if (d > 1) continue;
        // The first match wins: a dark seam at the rear rim, then the belly, then bristles along
        // the back, then plain shading. The seam keeps overlapping segments apart.
        c.set_px(x, y,
          d > .6 && dx > .3                           ? r[1]
            : dy > .55                                ? to8(dy > .85 ? darken(BELLY, .25) : BELLY)
            : dy < -.55 && abs(dx) < .4 && x % 2 == 0 ? r[5]
                                                      : pick(r, .62 - .2 * dx - .35 * dy, x, y, CHECK));
      }
  }
  Vec2 h{-12, 1};
  c.disc(
    -12, 1, 4.8, [&](double, double, int x, int y) { return pick(shell, .6 - (x + 12 + y - 1) / 12., x, y, CHECK); });
  c.line(h + Vec2{-1, -3}, h + Vec2{-3, -8}, HORN[1], 3).line(h + Vec2{-3, -8}, h + Vec2{-3, -11}, HORN[1], 2);
  c.line(h + Vec2{-3, -11}, h + Vec2{-1, -13}, HORN[2]).line(h + Vec2{-3, -4}, h + Vec2{-4, -9}, HORN[3]);
  c.line(h + Vec2{0, -4}, h + Vec2{-1, -8}, HORN[0]).dot(h + Vec2{-5, 3}, HORN[1]).dot(h + Vec2{-6, 4}, HORN[2]);
  return c.disc(-14, 1, 1.6, GLOW).dot({-15, 0}, "#ffe08a").outline(INK);
}
Canvas paint_mound(const int *k) { // how far it shakes
  Ramp r = lit(sand());
  double s = k[0];
  Canvas c(38, 16, {1, 1});
  // Only the upper points shift with s, which may be negative; both ends stay put, so the mound
  // shakes without sliding.
  c.poly({{2, 14}, {10 + s, 8}, {18 + s / 2, 6}, {26 + s, 9}, {34, 14}}, [&](double, double, int x, int y) {
    return y > 5 && (x + 3 * y) % 7 == 0 ? r[1] : pick(r, .7 - (x - 18 - s) / 50 - .045 * (y - 6), x, y, CHECK);
  });
  return c.dot({14, 10}, "#6a5a4a").dot({24, 12}, "#6a5a4a").outline("#3a2410");
}
void draw_burrower(Creature &c, Pen &p) {
  double under = c.own<Burrow>().under;
  if (under <= 0) return void(p.blit("dune_burrower", {pack(c.color), int(10 * c._t) % 4}, paint_grub));
  // Jitters by 1 px, and by 2 in the last .35 s, as a warning that it is about to come up.
  int shake = (under < .35 ? 2 : 1) * (int(30 * c._t) % 2 ? -1 : 1);
  p.blit("dune_mound", {shake}, paint_mound, {0, 1});
  drift(3, 2.5, c._t, [&](int, double k) {
    double size = 3 - std::floor(3 * k);
    p.rect({round({-6 - 14 * k, c.size.y / 2 - 4 - 8 * k}), {size, size}}, sand()[4]);
  });
}

// The dune roller curls up, and then only a charged shot hurts it.

const Rush ROLL{.sees = {230, 40},
  .windup = .4,
  .run = 1.3,
  .speed = 165,
  .rest = 1.5,
  .every = 4.2,
  .blind = true,
  .snd = {"step", -6, .6},
  .runs = {"dash", -12, .8}};
// Used by both the drawing and the blocks hook, so the roller looks curled exactly while it is
// armoured.
bool balled(const Creature &c) { return c._brace > 0 || c._rush > 0; }
Canvas paint_roller(const int *k) { // colour, step
  Ramp r = material_ramp(unpack(k[0])), skin = material_ramp("#c49a72");
  Canvas c(54, 36, {27, 18});
  for (int i = 0; i < 3; i++) {
    double x = -9 + 9 * i, s = swing(k[1], i);
    c.line({x, 6}, {x + 2 + s, 10}, skin[2], 3).dot({x + 1 + s, 10}, skin[1]);
  }
  c.line({13, 4}, {18, 7}, r[2], 3).line({18, 7}, {22, 9}, r[2], 2);
  for (int i = 0; i < 3; i++) c.dot({14 + 2 * i, 4 + i}, r[1]);
  for (int x = -16; x <= 15; x++)
    for (int y = -9; y <= 7; y++) {
      // Measured from a centre at y = 6.5, near the lowest row, so the circle of radius 15.5 gives
      // a dome with a flat base.
      double dx = x + .5, dy = y - 6.5, shade = .66 - (.6 * dx + dy) / 32;
      if (std::hypot(dx, dy) > 15.5) continue;
      // Plates are six columns wide: column 0 is the groove, column 1 the lit edge beside it.
      int band = (x + 15) % 6;
      c.set_px(x, y,
        y > 4                  ? r[(x + 40) % 3 ? 2 : 1]
          : !band              ? r[1]
          : band == 1 && y < 4 ? r[shade > .6 ? 5 : 4]
                               : pick(r, shade, x, y, CHECK));
    }
  // Head, snout and ear share this shading, which depends on the position alone, so no seams show
  // where they meet.
  auto hide = [&](double, double, int x, int y) { return pick(skin, .6 - (x + 15 + y - 5) / 16., x, y, CHECK); };
  c.disc(-15, 5, 4.6, hide)
    .poly({{-18, 3}, {-25, 6}, {-25, 8}, {-18, 8}}, hide)
    .poly({{-14, 2}, {-14, -6}, {-11, 2}}, hide);
  c.dot({-25, 6}, "#e07a7a").dot({-25, 7}, "#b05a5a").rect(-13, -1, 1, 2, "#a06a5a");
  return c.dot({-17, 4}, EYE).dot({-17, 3}, "#fff4d0").outline(INK);
}
Canvas paint_ball(const int *k) { // colour, how far it has turned, whether it still curls
  Ramp r = material_ramp(unpack(k[0])), skin = material_ramp("#c49a72");
  // Grooves lie PI / 4 apart and a step is PI / 16, so four steps carry a groove to where the next
  // one was.
  double base = k[1] * PI / 16;
  Canvas c(28, 28, {14, 14});
  c.disc(0, 0, 11, [&](double, double, int x, int y) {
    double d = std::hypot(x, y), a = mod(std::atan2(y, x) - base, TAU);
    if (d > 3 && mod(a, PI / 4) < .2) return r[1];
    if (d > 9.8) return r[2];
    return pick(r, .68 - (x + y) / 26. - d / 50 - (int(a / (PI / 4)) % 2 ? .1 : 0), x, y, CHECK);
  });
  c.disc(0, 0, 2.2, r[2]).dot({-1, -1}, r[4]);
  if (k[2]) c.disc(-8, 2, 3, skin[3]).dot({-11, 4}, "#e07a7a").dot({-8, 1}, EYE).dot({-8, 0}, "#fff4d0");
  return c.outline(INK);
}
void draw_roller(Creature &c, Pen &p) {
  if (!balled(c)) return void(p.blit("dune_roller", {pack(c.color), int(10 * c._t) % 4}, paint_roller));
  // Spins at 15 rad per unit of _rush and keeps the part within one groove spacing, in quarters:
  // _rush = .02 gives -.3, which wraps to .485, or .62 of a spacing, hence step 2. The last modulo
  // guards against rounding up to 4.
  int turn = int(mod(-15 * c._rush, PI / 4) / (PI / 4) * 4) % 4;
  p.blit("dune_ball", {pack(c.color), turn, c._brace > 0}, paint_ball);
}

// The needle cactus bristles before it shoots.

const Volley NEEDLES{.range = 440,
  .reload = 2.6,
  .n = 3,
  .fan = .26,
  .speed = 240,
  .shot = {.lifetime = 1.7, .color = NEEDLE, .radius = 3, .look = "splinter"},
  .at = {8, -6}};
Canvas paint_cactus(const int *k) { // colour, sway, how far it bristles of 3
  Ramp g = material_ramp(unpack(k[0]));
  int sway = k[1], spine = 2 + k[2];
  Canvas c(42, 46, {21, 29});
  // Grooves and crests repeat every four columns, but only on parts wider than 8, so the trunk is
  // ribbed and the arms are plain. Column 0 is left out because a groove there would merge with
  // the outline.
  auto rib = [&](int column, int wide, int x, int y) {
    bool groove = wide > 8 && column && column % 4 == 0, crest = wide > 8 && column % 4 == 1;
    return groove ? g[1] : pick(g, .78 - .5 * (column + .5) / wide + (crest ? .12 : 0), x, y, CHECK);
  };
  // The outer columns start one pixel lower, which rounds the two top corners.
  auto limb = [&](int x, int y, int w, int h) {
    for (int i = 0; i < w; i++)
      for (int j = i && i < w - 1 ? 0 : 1; j < h; j++) c.set_px(x + i, y + j, rib(i, w, x + i, y + j));
  };
  // Sway enters the two upright arm pieces with opposite signs, while the level pieces stay fixed
  // to the trunk.
  limb(-13, -2, 6, 5), limb(-13, -10 + sway, 5, 10), limb(7, 2, 6, 5), limb(8, -5 - sway, 5, 10);
  for (int y = -17; y <= 14; y++)
    for (int x = -8; x <= 7; x++)
      if (y > -10 || std::hypot(x + .5, y + 9.5) <= 8) c.set_px(x, y, rib(x + 8, 16, x, y));
  for (int x : {-4, 0, 4})
    for (int y = -12; y <= 12; y += 4) c.dot({x - 1, y + (x ? 2 : 0)}, NEEDLE);
  c.stamp(
    {".a.a.", "abbba", ".bcb.", "abbba", ".a.a."}, {{'a', "#c8486e"}, {'b', "#ff7aa8"}, {'c', "#ffe08a"}}, -2, -20);
  // Done before the long needles, which would otherwise turn into thick inked bars.
  c.outline(INK);
  for (int i = 0; i < 6; i++) {
    int y = 5 * i - 12;
    c.line({-9, y}, {-9 - spine, y - 1 - k[2] / 2}, NEEDLE).line({8, y + 2}, {8 + spine, y + 1 - k[2] / 2}, NEEDLE);
  }
  for (int x : {-4, 4}) c.line({x, -18}, {1.5 * x, -18 - .7 * spine}, NEEDLE);
  for (int x : {-3, 3}) c.rect(x - 3, -9, 2, 2, EYE).dot({x - 3, -9}, {});
  return c;
}
void draw_cactus(Creature &c, Pen &p) {
  // Rises during the last second of the cooldown: .5 left gives 2, and .2 gives 3. At 0 the sum is
  // 4, so the clamp is needed to stay within the painter's range.
  int bristle = clamp(int(4 * clamp(1 - c._cooldown, 0, 1)), 0, 3);
  p.blit("needle_cactus", {pack(c.color), int(std::lround(std::sin(1.5 * c._t))), bristle}, paint_cactus, {0, -6});
}

// The scrap jackal throws a piece of its load at the top of each pounce.

constexpr Anatomy JACKAL =
  "leaper color #a87848 belly #e0c090 glow #ff3020 w 42 h 34 len 10 tall 6.5 leg stout head maw eyes 3 "
  "back crest tail whip mottle .35 hump 2 seed 64";
struct Leap {
  // Whether it was rising in a pounce at the last frame; throw_scrap compares this with the
  // present.
  bool rises = false;
};
void throw_scrap(Creature &c) {
  // Only rises is a reference. Rose is a copy, and must be taken before hop changes the motion.
  bool &rises = c.own<Leap>().rises, rose = rises;
  hop(c);
  rises = c._pounce && c.velocity.y < 0;
  // The top is the one frame where it was rising, no longer is, and is still in the air. Landing
  // or a missing foe cancels the throw.
  if (!rose || rises || c.on_floor || !c.foe()) return;
  Vec2 from = c.at(10, -8);
  // The extra 60 upward makes up for part of the fall on the way.
  c.fire(from, aim(from, c.foe()->pos) * 220 + Vec2{0, -60},
    {.lifetime = 1.6, .color = "#c8c8c0", .look = "stone", .fall = 500});
}
Canvas paint_jackal(const int *k) { // pose
  const Ramp &rust = PIX::ramp_colors("rust");
  Canvas c = JACKAL.paint(k[0]), plate(16, 12, {6, 4});
  // Looks down one column for the first painted pixel and lays the plate there. The search has no
  // lower limit, so a change to the anatomy must leave something painted in this column.
  int x0 = c.width / 2 - c.ox + 4, back = 0; // behind its crest
  while (!c.filled(x0, back)) back++;
  for (int i = -5; i <= 6; i++) {
    // Drops the plate's ends by a pixel, so it arches over the back.
    int y = int(.3 * abs(i - 1));
    plate.rect(i, y, 1, 4, rust[i < 3 ? 3 : 2]).set_px(i, y, rust[4]);
  }
  plate.dot({-3, 2}, "#e0d0b0").dot({4, 2}, "#e0d0b0").outline(INK);
  return c.put(plate, x0 - 6, back - 5);
}

// The dust devil parts in two.

constexpr double SMALL_LIFE = 6;
struct Whirl {
  bool small = false;
  // Left counts down for halves only. A way of 0 marks a whole devil, which has no side to keep
  // to.
  double left = SMALL_LIFE, way = 0; // way: the side to which a half keeps
};
// The test of small comes first, so a whole devil doesn't age. Without a side, or with the foe
// beyond 330 px, it flies like other flyers; otherwise a half hovers 12 px to its own side of him.
void whirl(Creature &c) {
  Whirl &w = c.own<Whirl>();
  if (w.small && (w.left -= c.dt) <= 0) { // nobody's kill
    explosion(c.pos, 10, DUST);
    c.died();
    return c.free();
  }
  if (!w.way || !c.near(330)) return fly(c);
  c.hover(c.foe()->pos + Vec2{12 * w.way, 0}, 150, 3); // one on each side of him, or they would look like one
  c.direction = c.velocity.x >= 0 ? 1 : -1;
  c.slide();
}
// Halves leave at once, which ends the splitting after one generation. The spawn is put off, so
// place and side are copied into the lambda rather than read from a creature that may be gone by
// then. State is set in the spawn callback because the made hook reads small to shrink the body.
void part(Creature &c) {
  if (c.own<Whirl>().small) return;
  Audio::play("dash", -8, 1.2);
  for (int s : {-1, 1})
    later(*c.parent(), [&room = *c.parent(), at = c.pos + Vec2{10. * s, -4}, s] {
      spawn(room, "dust_devil", at, [&](Creature &half) {
        half.own<Whirl>() = {true, SMALL_LIFE, double(s)};
        half.velocity = {120. * s, -60};
      });
    });
}
Canvas paint_devil(const int *k) { // small, frame, how much of it is left of 3
  constexpr double LEFT[] = {.3, .55, .8};
  double size = k[0] ? .6 : 1, phase = k[1] * TAU / 6;
  Ramp r{"#4a2e16", "#7a5430", "#a87c48", DUST, "#e0bc84", "#f4dcaa"};
  Canvas c = k[0] ? Canvas(24, 22, {12, 11}) : Canvas(36, 34, {18, 17});
  for (int y = int(-13 * size); y <= 13 * size; y++) { // five rings, wide at the top
    // Maps the height onto 0 to 4; rows within .22 of a whole number form the five rings.
    double wy = y + .5, t = clamp((wy / size + 11) / 22, 0, 1) * 4;
    bool ring = abs(t - std::round(t)) < .22;
    // Half the width runs from 13 at the top to 3.4 at the foot, with 14 percent off between rings
    // and a ragged edge from the noise.
    double half = ((13 - 2.4 * t) * (ring ? 1 : .86) + 2 * (PIX::noise(y, k[1], 9) - .5)) * size;
    double middle = 2 * size * std::sin(phase + .9 * t);
    for (int x = -18; x < 18; x++) {
      double a = (x + .5 - middle) / half;
      if (abs(a) > 1 || (!ring && abs(a) > .7 && (x + y) % 2 == 0)) continue;
      // The arcsine turns the flat position into an angle round a column, so the streaks crowd
      // together at the sides and seem to go round.
      double round = std::asin(a) + phase / 2 + .3 * wy / size;
      c.set_px(x, y, pick(r, .5 - .25 * a + .16 * std::sin(3 * round) + (ring ? .18 : 0), x, y, CHECK));
    }
  }
  for (int i = 0; i < 6; i++)
    if (double a = phase + i * TAU / 6; std::sin(a) >= -.2)
      c.dot({std::cos(a) * (13 - 3 * (i % 3)) * size, (-8 + 7 * (i % 3) + 2 * std::sin(a)) * size}, r[1]);
  c.outline("#2e1a0c");
  for (double at : {-5., 1.}) {
    int x = int(std::lround(at * size)), y = int(std::lround(-6 * size));
    if (k[0])
      c.set_px(x, y, to8("#fff0b0")).set_px(x, y + 1, r[0]);
    else
      c.rect(x - 1, y - 1, 4, 4, "#2e1a0c").rect(x, y, 2, 2, "#fff0b0").dot({x, y}, {});
  }
  // Thins the picture by an ordered dither, keeping about .3, .55 or .8 of the pixels. The test
  // k[2] < 3 skips this for a full devil and also keeps the index inside LEFT.
  for (int y = 0; k[2] < 3 && y < c.height; y++)
    for (int x = 0; x < c.width; x++)
      if (PIX::dither(x & 3, y & 3) >= LEFT[k[2]]) c.image.px[size_t(y * c.width + x)] = {};
  return c;
}
void draw_devil(Creature &c, Pen &p) {
  const Whirl &w = c.own<Whirl>();
  // Fades a half in its last second: .9 left gives 2, .5 gives 1, .1 gives 0. The value 3 means
  // whole.
  int left = w.small && w.left < 1 ? clamp(int(3 * w.left), 0, 2) : 3;
  p.blit("dust_devil", {w.small, int(12 * c._t) % 6, left}, paint_devil);
}

// The carrion buzzard drops its rock where the explorer will be.

constexpr double ROCK_FALL = 600;
// Solves the fall time from height and ROCK_FALL, then picks the sideways speed that meets a foe
// who keeps moving. With to.y = 292 the drop is 300 and takes 1 s; at 60 px aside and moving away
// at 100, that needs 160. The floor of 30 keeps the root real and the divisor above zero, and the
// clamp limits long throws. Time and .fall must use the same constant.
const Volley ROCK{.reload = 2.4,
  .way =
    [](Creature &c, Vec2 to, int) {
      double secs = std::sqrt(2 * max(to.y + 8, 30) / ROCK_FALL);
      return Vec2{clamp((to.x + c.foe()->velocity.x * secs) / secs, -240, 240), 0};
    },
  .shot = {.lifetime = 2.5, .color = "#8a7a6a", .radius = 5, .look = "stone", .fall = ROCK_FALL},
  .at = {0, 8}};
constexpr Anatomy BUZZARD =
  "glider color #8a6a4a belly #d8c098 glow #ff9040 wing_color #a08060 w 60 h 40 len 8 tall 4.5 span 22 "
  "wings membrane head snout eyes 3 tail fan dangle 0 mottle .4 seed 63";
// The claws are empty for the first .4 s after a drop, as the caller passes k[1] once the cooldown
// is below 2 of 2.4.
Canvas paint_buzzard(const int *k) { // step, whether it carries a rock
  Canvas c = BUZZARD.paint(k[0]), rock(12, 10, {6, 5});
  for (int i : {0, 1}) c.line({30 + 4 * i, 25}, {31 + 4 * i, 29}, hue_ramp("#d8b060", 3)[0]);
  return k[1] ? c.put(rock.oval({0, 0}, {4, 3}, tone(hue_ramp("#8a7a6a", 4), .55, .24, .3)).outline(INK), 27, 27) : c;
}

// The well lurker shivers, then it pours.

struct Pour {
  // Seconds of warning left; when it runs out, pour sets grains to 4.
  double shiver = 0;
  Repeat grains;
};
// Once begun, a pour goes on even if the foe steps away, since grains fall whether or not he is
// below. The cooldown of 1.9 starts with the shiver, so it covers warning and pour as well.
void pour(Creature &c) {
  Pour &p = c.own<Pour>();
  bool below = foe_below(c);
  c._cooldown -= c.dt;
  if (p.shiver > 0 && (p.shiver -= c.dt) <= 0) p.grains = {4};
  if (p.grains.due(c.dt, .11))
    c.fire(c.pos + Vec2{rnd.real(-4, 4), c.size.y / 2 + 4}, {rnd.real(-35, 35), 40},
      {.lifetime = 1.6, .color = SAND, .radius = 3.5, .fall = 700});
  bool busy = p.shiver > 0 || p.grains.left;
  if (below && !busy && c._cooldown <= 0) {
    // Busy is set here too, so that lurk learns of the shiver in this same frame.
    c._cooldown = 1.9, p.shiver = .4, busy = true;
    Audio::play("hiss", -14, 1.6);
  }
  lurk(c, below, busy);
}
Canvas paint_lurker(const int *k) { // colour, step
  Ramp r = material_ramp(lighten(unpack(k[0]), .05));
  Canvas c(44, 28, {22, 13});
  for (int i = 0; i < 4; i++)
    for (int s : {-1, 1}) {
      double x = 3 + 3.6 * i, step = swing(k[1], 1.6 * i);
      // The feet reach up to y = -8, above the body, because it hangs from the ceiling. The factor
      // s mirrors each leg about x = -2.
      Vec2 knee{s * (x + 3) - 2, 1 - .5 * i + .5 * step};
      c.line({2 * s - 2, -1}, knee, r[1]).line(knee, {s * (x + 6) - 2 + step, -8}, r[1]).dot(knee, r[3]);
    }
  // The stripes leave out the five middle columns, where the sand coloured mark is stamped.
  c.disc(3, 1, 7.2, [&](double, double, int x, int y) {
    return (y + 6) % 4 == 0 && abs(x - 3) > 2 ? r[2] : pick(r, .55 - (x - 3 + y - 1) / 18., x, y, CHECK);
  });
  c.stamp({"aaa", ".b.", "aaa"}, {{'a', SAND}, {'b', darken(SAND, .15)}}, 2, 0).dot({-1, -4}, r[5]).dot({0, -5}, r[5]);
  c.disc(-6, 3, 4.5, [&](double, double, int x, int y) { return pick(r, .65 - (x + 6 + y - 3) / 14., x, y, CHECK); });
  for (Vec2 eye : {Vec2{-8, 5}, {-5, 5}, {-9, 3}, {-4, 3}}) c.dot(eye, GLOW);
  return c.dot({-9, 2}, "#ffb08a").dot({-8, 8}, "#e8dcc8").dot({-5, 8}, "#e8dcc8").outline(INK);
}
void draw_lurker(Creature &c, Pen &p) {
  const Pour &w = c.own<Pour>();
  // Shakes one pixel either way both while it shivers and while grains are left to fall.
  double shake = w.shiver > 0 || w.grains.left ? (int(30 * c._t) % 2 ? 1 : -1) : 0;
  p.blit("well_lurker", {pack(c.color), int(6.4 * c._t) % 4}, paint_lurker, {shake, 0});
}

// A curled roller stops whatever isn't charged, while an open one relies on guards. The made hook
// shrinks a half devil's body to 14 by 10, to go with the smaller canvas in paint_devil. The
// burrower has rushes off, as dig does its attacking.
const Rows<Kind> kinds{
  {"dune_burrower", &CRAWLER, 2, {28, 16}, "#7a4a2a", {.rushes = false, .behave = dig, .draw = draw_burrower}},
  {"dune_roller", &SHELLBACK, 4, {32, 22}, "#9a7450",
    {.contact_damage = 1,
      .rush = &ROLL,
      .draw = draw_roller,
      .blocks = [](Creature &c, const Impact &hit) { return balled(c) ? !hit.charged : c.guards(hit, .8); }}},
  {"needle_cactus", &SPITTER, 3, {24, 30}, "#5a8a3e", {.cooldown = 1.8, .volley = &NEEDLES, .draw = draw_cactus}},
  {"scrap_jackal", &HOPPER, 2, {24, 18}, "#8a5a32",
    {.behave = throw_scrap,
      .draw = [](Creature &c,
                Pen &p) { p.blit("scrap_jackal", {JACKAL.pose(c).step}, paint_jackal, JACKAL.stand(c)); }}},
  {"dust_devil", &FLYER, 1, {22, 14}, DUST,
    {.made =
        [](Creature &c) {
          if (c.own<Whirl>().small) c.size = {14, 10};
        },
      .behave = whirl,
      .draw = draw_devil,
      .death = part}},
  {"carrion_buzzard", &WISP, 2, {22, 14}, "#4e3626",
    {.volley = &ROCK,
      .draw =
        [](Creature &c, Pen &p) {
          p.blit("carrion_buzzard", {int(3.82 * c._t) % 4, c._cooldown < 2}, paint_buzzard);
        }}},
  {"well_lurker", &LEECH, 2, {26, 14}, "#4a3222", {.behave = pour, .draw = draw_lurker}}};
const Rows<CreatureSet> set{{"desert",
  {{'E', "dune_burrower"}, {'F', "dust_devil"}, {'G', "needle_cactus"}, {'H', "scrap_jackal"}, {'I', "well_lurker"},
    {'J', "carrion_buzzard"}, {'M', "dune_roller"}}}};
} // namespace
