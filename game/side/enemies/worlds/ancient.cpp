// Old beasts of the wild moons, each with one move of its own.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
constexpr Color DARK = "#1a1018";
// One stride in four phases. Painters index it with the step plus the leg's number, modulo 4, so
// neighbouring legs are a quarter of a cycle apart.
constexpr int STEPS[] = {0, 1, 0, -1};
// The integer divisions give a whole block of w by h pixels the same noise value, which makes
// blotches instead of single specks.
double patches(int x, int y, int w, int h, int seed) { return PIX::noise(x / w, y / h, seed) - .5; }

// The mud snapper lunges with an open claw, over ledges too.
const Rush LUNGE{
  .sees = {170, 30}, .windup = 0, .run = .35, .speed = 300, .every = 1.4, .blind = true, .edge = Rush::FALLS};

// The painter gets nothing of the creature but these integers, so whatever changes the picture has
// to go into the key that draw_snapper passes.
Canvas paint_snapper(const int *k) { // colour, step, its claw: 0 open, 1 half, 2 out and shut
  constexpr double GAPE[] = {.55, .3, .05};
  Ramp r = hue_ramp(unpack(k[0])), claw = hue_ramp("#a0603a");
  int snap = k[2];
  Canvas c(46, 26, {1, 1});
  for (int i = 0; i < 4; i++) c.line({18 + 5 * i, 16}, {21 + 5 * i + STEPS[(k[1] + i) % 4], 22}, r[1]);
  c.oval({28, 13.5}, {13.5, 6}, [&](double dx, double dy, int x, int y) {
    return pick(r, .5 - .2 * dx - .45 * dy + .12 * patches(x, y, 4, 3, 4), x, y);
  });
  for (int x : {18, 22}) c.line({x, 9}, {x - 1, 5}, r[2]).rect(x - 2, 3, 2, 2, "#1a1420").dot({x - 2, 3}, "#f0e8c0");
  // The arm and both jaws hang on this point, so moving it from x 11 to 7 thrusts the whole claw
  // forward.
  Vec2 palm{snap == 2 ? 7. : 11, 13};
  c.line({17, 14}, palm, claw[2], 3).disc(int(palm.x), 13, 3.5, claw[3]);
  for (int side : {1, -1}) { // the lower jaw, the upper one
    int length = side > 0 ? 10 : 8;
    for (int i = 0; i <= length; i++) {
      double t = double(i) / length;
      Vec2 at = round(palm + polar(PI - side * GAPE[snap], i) + Vec2{0, side * 2.5 * t * t});
      // The jaw tapers: at the palm 2.5 rounds to 3, so four pixels are stacked, and at the tip,
      // where t is 1, one is left.
      for (int j = 0; j <= int(std::lround(2.5 * (1 - t))); j++)
        c.dot(at + Vec2{0, j}, claw[size_t((side > 0 ? 3 : 2) + (i && !j))]);
    }
  }
  return c.outline(INK);
}
void draw_snapper(Creature &c, Pen &p) {
  // A _rush of .3 gives 2 and .1 gives 1; at zero or below the comparison itself yields 0. The
  // result indexes GAPE, so it must stay within 0 to 2.
  int snap = c._rush > .15 ? 2 : c._rush > 0;
  p.blit("mud_snapper", {pack(c.color), int(8 * c._t) % 4, snap}, paint_snapper, {0, -2});
}

// The wild drudge lowers its horns and runs until something stops it.
const Rush CHARGE{.sees = {260, 40},
  .windup = .15,
  .run = .75,
  .speed = 230,
  .every = 2.5,
  .blind = true,
  .edge = Rush::ENDS,
  .snd = {"hiss", -9, .5}};

Canvas paint_drudge(const int *k) { // colour, step, whether its head is down
  Ramp r = hue_ramp(unpack(k[0])), bone = hue_ramp("#d8c8a0");
  // Skull, jaw and horns are all placed from hy, so lowering the head is one shift of five pixels,
  // from 18 to 23.
  int low = k[2], hy = 18 + 5 * low;
  Canvas c(62, 42, {1, 1});
  for (int side : {1, 0})
    for (int i = 0; i < 3; i++) {
      // The two sides are half a cycle apart. With step 1 and i 0, side 0 takes STEPS[1] and
      // swings by 2, while side 1 takes STEPS[3] and swings by -2.
      int x = 18 + 12 * i + 3 * side, s = 2 * STEPS[(k[1] + i + 2 * side) % 4];
      c.line({x, 26}, {x + s, 37}, r[side ? 2 : 1], 3).rect(x + s - 1, 37, 4, 2, r[0]);
    }
  c.oval({34, 19}, {21, 10.5}, [&](double dx, double dy, int x, int y) {
    return pick(r, .55 - .15 * dx - .45 * dy + .2 * patches(x, y, 2, 3, 9), x, y);
  });
  for (int x = 20; x <= 48; x += 2) { // a ridge along its back
    // The search down for the back has no lower limit. It ends because the body is already painted
    // and spans x 13 to 55, wider than the ridge; keep that order and that range.
    int top = 8;
    while (!c.filled(x, top)) top++;
    c.dot({x, top}, r[0]).dot({x + 1, top - 1}, r[1]);
  }
  c.line({55, 16}, {59, 22}, r[1], 2);
  c.disc(11, hy, 6, r[3]).rect(4, hy + 1, 6, 4, r[2]).dot({5, hy + 3}, r[0]);
  c.rect(6, hy - 7, 11, 2, bone[4]).rect(6, hy - 5, 11, 5, bone[3]).rect(6, hy, 11, 1, bone[1]);
  // The horns tip over as well as sink: the first one's point is 3 above its root with the head
  // up, and 1 below it with the head down.
  c.line({7, hy - 5}, {0, hy - 8 + 4 * low}, bone[3], 2).line({9, hy - 2}, {1, hy - 1 + 3 * low}, bone[2], 2);
  return c.dot({12, hy + 2}, DARK).outline(INK);
}
void draw_drudge(Creature &c, Pen &p) {
  // Bracing lowers the head too, but the legs go from 7 to 16 steps per unit of time only when
  // _rush is above zero.
  bool low = c._rush > 0 || c._brace > 0;
  p.blit("wild_drudge", {pack(c.color), int(c._t * (c._rush > 0 ? 16 : 7)) % 4, low}, paint_drudge, {0, -6});
}

// The sedge locust opens its wings at the top of each hop.
struct Buzz {
  // Time for which the wings still count as open. glide refills it and runs it down, draw_locust
  // reads it.
  double left = 0;
};
void glide(Creature &c) {
  double &buzz = c.own<Buzz>().left;
  // Upward speed is negative, so this window opens shortly before the top of the hop and closes
  // once the fall reaches 200. Inside it, 55 percent of a frame's gravity is taken back.
  if (!c.on_floor && c.velocity.y > -60 && c.velocity.y < 200) {
    c.velocity.y -= .55 * c.gravity * c.dt;
    // This test has to come before the refill below: on later frames of the same glide buzz is
    // still above zero, so the sound isn't started again.
    if (buzz <= 0 && c.near(500)) Audio::play("dash", -12, 2);
    buzz = .2;
  }
  buzz -= c.dt;
  hop(c);
}
Canvas paint_locust(const int *k) { // colour, pose: 0 sitting, 1 in the air, 2 gliding; flap
  Ramp r = hue_ramp(unpack(k[0])), wing = hue_ramp("#c8b878", 4);
  int air = k[1] > 0;
  Canvas c(46, 32, {1, 1});
  c.line({28, 17}, {36, 8 + 4 * air}, r[2], 3).line({36, 8 + 4 * air}, {33 + 6 * air, 27}, r[1], 2);
  for (int x : {12, 17}) c.line({x, 20}, {x - 2, 27 - 3 * air}, r[1]);
  c.oval({23, 17.5}, {15, 5},
    [&](double, double dy, int x, int y) { return pick(r, .55 - .5 * dy - (x % 5 ? 0 : .15), x, y); });
  c.disc(9, 15, 4.5, r[3]).disc(8, 14, 2, "#3a1a1a").dot({7, 13}, "#f0e0c0");
  c.line({7, 11}, {1, 3}, r[1]).line({9, 11}, {5, 2}, r[1]);
  // Sitting and plain flight share the folded wings and leave here, so the flap in k[2] matters to
  // the gliding pose alone.
  if (k[1] < 2) return c.line({14, 12}, {38, 14}, wing[2], 2).line({14, 11}, {34, 12}, wing[3]).outline(INK);
  int tip = k[2] ? 8 : 2;
  // The outline is drawn before the open wings, so that these thin, faded lines get no dark edge.
  c.outline(INK);
  for (int i = 0; i < 3; i++) c.line({20, 12}, {34 + 2 * i, tip + i}, fade(Color(wing[3]), .75));
  return c.line({20, 12}, {38, tip + 3}, wing[2]);
}
void draw_locust(Creature &c, Pen &p) {
  // The floor is tested first, so a locust that lands with time left in Buzz folds its wings at
  // once.
  int pose = c.on_floor ? 0 : c.own<Buzz>().left > 0 ? 2 : 1;
  p.blit("sedge_locust", {pack(c.color), pose, pose == 2 && int(24 * c._t) % 2}, paint_locust, {0, -3});
}

Canvas paint_kite(const int *k) { // colour, step
  constexpr int FLAP[] = {-14, -5, 6, -5};
  Ramp r = hue_ramp(unpack(k[0])), neck = hue_ramp("#c04a3a", 4);
  // The origin lies in the middle of the canvas, which is why head and wings can use negative
  // coordinates.
  Canvas c(54, 38, {27, 19});
  for (int pair : {1, 0}) { // the far wing first
    // The far wing runs one step ahead of the near one: at step 0 the near tip is at -14 and the
    // far tip at -5.
    int tip = FLAP[(k[1] + pair) % 4];
    Vec2 elbow{1 + 3 * pair, -2 + .55 * tip}, end{13 + 5 * pair, tip}, drop{3, 6 - .15 * tip};
    c.poly({{-3. + 3 * pair, -1}, elbow, end, end + Vec2{1, 3}, mix(elbow, end, .5) + drop, {9. + 2 * pair, 1}},
      r[pair ? 1 : 2]);
    c.line({-3 + 3 * pair, -1}, elbow, r[pair ? 2 : 3]).line(elbow, end, r[pair ? 2 : 3]);
    for (int f = 0; f < 4; f++) { // feathers
      // The roots sit at .2, .45, .7 and .95 of the way from elbow to wing tip, and each feather
      // ends one pixel higher relative to its root than the one before.
      Vec2 root = mix(elbow, end, .25 * f + .2);
      c.line(root + Vec2{1, 2}, root + drop + Vec2{1, -f}, r[pair ? 0 : 1]);
    }
  }
  c.oval({4, 0}, {10, 3.5}, tone(r, .6, 0, .4)).line({13, 0}, {20, 3}, r[1], 2);
  c.line({-5, -1}, {-12, -5}, neck[2], 2).disc(-13, -6, 2.5, neck[3]);
  c.line({-15, -6}, {-19, -4}, "#e8dcb8").dot({-19, -3}, "#e8dcb8").dot({-13, -7}, DARK);
  return c.outline(INK);
}

// The reed bat hangs where a leech would.
constexpr Anatomy BAT =
  "walker color #6a4a3a belly #b08868 glow #ffd040 w 36 h 24 len 8 tall 4.5 lift 4 legs 2 leg jointed "
  "head snout eyes 2 back sail seed 116";
// The aim is ignored: the mud leaves straight down at 40 and gathers speed on the way, so it
// threatens what is below the bat.
const Volley MUD{.reload = 1.4,
  .way =
    [](Creature &, Vec2, int) {
      return Vec2{0, 40};
    },
  .shot = {.lifetime = 1.6, .color = "#8a5a2a", .fall = 700},
  .at = {0, 13}};
void draw_bat(Creature &c, Pen &p) {
  int step = int(6 * c._t) % 4;
  auto painter = [](const int *k) {
    Anatomy a = BAT;
    // BAT is constant, so the closed eyes are made on a copy by darkening its glow.
    if (k[1]) a.glow = "#3a2a20";
    return Canvas(a.paint(k[0]).image.flip_down());
  };
  // The second number closes the eyes for a sixth of a time unit, during every third unit: at _t
  // 3.0, 18 % 4 is 2 and 3 % 3 is 0. The creature's colour isn't in the key, since the picture
  // uses BAT's own colours.
  p.blit("reed_bat", {step, step == 2 && int(c._t) % 3 == 0}, painter, {0, 2});
}

// The rows keep the addresses of LUNGE, CHARGE and MUD, so these must live as long as the table
// does.
const Rows<Kind> kinds{
  {"mud_snapper", &CRAWLER, 3, {30, 18}, "#5a6a4a", {.speed = 50, .rush = &LUNGE, .draw = draw_snapper}},
  {"wild_drudge", &SHELLBACK, 6, {44, 28}, "#8a6a5a", {.speed = 35, .rush = &CHARGE, .draw = draw_drudge}},
  {"sedge_locust", &HOPPER, 2, {30, 18}, "#8a9a3a", {.behave = glide, .draw = draw_locust}},
  {"carrion_kite", &FLYER, 2, {26, 16}, "#5a4a5a",
    {.swoops = true,
      .draw =
        [](Creature &c, Pen &p) {
          p.blit("carrion_kite", {pack(c.color), int(8 * c._t) % 4}, paint_kite);
        }}},
  {"reed_bat", &LEECH, 2, {22, 18}, "#6a4a3a", {.volley = &MUD, .draw = draw_bat}}};
// Kinds are named by plain strings, so the compiler won't notice a name that matches no row.
const Rows<CreatureSet> set{{"ancient",
  {{'E', "mud_snapper"}, {'F', "carrion_kite"}, {'H', "sedge_locust"}, {'I', "reed_bat"}, {'M', "wild_drudge"}}}};
} // namespace
