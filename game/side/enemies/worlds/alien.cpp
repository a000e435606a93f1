// Creatures of the Rift: pale bones lit from inside. They step out of the world and back, and tear its floor open.
#include "game/fx/effects.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color VOID = "#a35cff", BLACK = "#12061e", HOT = "#f6eaff";

// The two darkest tones are fixed, so shadows look alike on all of them. The creature's own colour
// is tone 4, and tone 5 is its highlight.
Ramp bone(Color c) {
  return {
    "#2a1638", "#594064", mix(c, Color("#6e5878"), .6), mix(c, Color("#8a7a8a"), .3), c, mix(c, Color("#fffaec"), .6)};
}
// Four steps make a full swing of 1.5 px to either side; a different lag for each leg keeps them
// from moving together.
double swing(int step, double lag) { return 1.5 * std::sin(step * PI / 2 + lag); }
// What is half out of the world keeps its outline, and a share of its body.
Canvas see_through(Canvas c, double cover) {
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      Rgba &px = c.image.px[size_t(y * c.width + x)];
      if (!px.a) continue;
      // The outline is known by its exact colour, so this has to run after outline(INK). Before
      // it, the body would be full of holes and each hole would get an outline of its own.
      if (px == to8(INK))
        px = to8(VOID);
      else
        px = PIX::dither(x & 3, y & 3) < cover ? to8(mix(Color(px), VOID, .4)) : Rgba{};
    }
  return c;
}
// Dots thin out with the distance: with most = .73 and falls = .055 the share is .4 at 6 px and
// .07 at 12. Call it after any outline, or the loose dots would be outlined too.
void glow(Canvas &c, double from, double to, double alpha, double most, double falls) { // into what is still empty
  for (int y = -c.oy; y < c.height - c.oy; y++)
    for (int x = -c.ox; x < c.width - c.ox; x++)
      if (double d = std::hypot(x, y);
          d >= from && d <= to && !c.filled(x, y) && PIX::dither(x & 3, y & 3) < most - falls * d)
        c.set_px(x, y, fade(VOID, alpha));
}

// A rift opens in the floor where a seed has burst.

Canvas paint_rift(const int *k) { // half its width, how far open of 4, frame
  // Even when shut it has 30% of its width: a half width of 16 starts at 4.8, is 10.4 at two of
  // four and 16 when open.
  double open = k[1] / 4., w = k[0] * (.3 + .7 * open);
  Canvas c(2 * k[0] + 9, 14, {k[0] + 4, 13});
  // The profile is half an ellipse, roughened for each column. Inside the width it is at least one
  // pixel high, so the rift has no gaps; outside it is 0, by which the rim test below finds the
  // two ends.
  auto height = [&](int x) {
    double dx = x / max(w, 1);
    if (abs(dx) > 1) return 0;
    double jag = .7 + .6 * PIX::noise(x, k[2], 11);
    return max(1, int(std::lround(1.7 * (5 * open + 1) * std::sqrt(1 - dx * dx) * jag)));
  };
  for (int s : {-1, 1})
    for (int i = 0; i < 4; i++)
      c.set_px(s * (int(w) + i + 1), (i + s) % 3 ? 0 : -1, fade(darken(VOID, .3), .5 + .5 * open));
  for (int x = int(-w); x <= w; x++)
    for (int h = height(x), y = 0; y < h; y++) {
      // A pixel is rim where a column beside it doesn't reach as high, so the bright edge follows
      // the jags.
      bool rim = height(x - 1) <= y || height(x + 1) <= y, speck = PIX::noise(x, y, 3 + k[2]) > .9;
      c.set_px(x, -y,
        y == h - 1 ? lighten(VOID, .5 * open)
          : rim    ? darken(VOID, .45 * (1 - open))
          : speck  ? lighten(VOID, .3)
                   : BLACK);
    }
  return c;
}
void draw_rift(Pen &p, double t, double k, Vec2 half) {
  int w = int(half.x);
  shine(p, {0, -4}, 40, fade(VOID, .7 * k)); // or it would pass for one of the violet tufts there
  // Openness is rounded to quarters and time to two frames, so that few different pictures are
  // needed. The shine and the sparks use the exact k and stay smooth.
  p.blit("void_rift", {w, int(std::lround(4 * k)), int(8 * t) % 2}, paint_rift, {0, -6});
  drift(4, 1.4, t, [&](int i, double f) {
    // A spark is 3 px wide in the first third of its life, then 2, then 1, while it rises up to 22
    // px.
    double size = 3 - std::floor(3 * f);
    Vec2 at{std::sin(2.3 * i + 3 * t) * .7 * w * k, -2 - 22 * f * k};
    p.rect({round(at), {size, size}}, fade(f < .3 ? lighten(VOID, .5) : VOID, (1 - .6 * f) * k));
  });
}
const Rows<Patch> rifts{{.key = "void_rift",
  .life = 3,
  .wakes = .45,
  .half = {16, 7},
  .up = 8,
  .down = 48,
  .snd = {"teleport_in", -12, .5},
  .draw = draw_rift}};

Canvas paint_seed(const int *k) { // radius, which of 8 steps it has turned
  double r = k[0];
  // The glow reaches out to twice the radius, and the canvas has to hold it: radius 5 gives 23 by
  // 23 with the origin at 11.
  Canvas c(4 * k[0] + 3, 4 * k[0] + 3, {2 * k[0] + 1, 2 * k[0] + 1});
  c.disc(0, 0, r + .4, [&](double, double, int x, int y) {
    if (std::hypot(x, y) <= r - 1.2) return x + y < -.6 * r ? Color("#3a1a5a") : Color("#1a0a2a");
    // The angle is measured from a start that moves an eighth of a turn with each step. From there
    // 3.3 radians are violet, the next .7 bright and the rest dark, so the seed is seen to spin.
    double a = mod(std::atan2(y, x) - k[1] * PI / 4, TAU);
    return a < 3.3 ? VOID : a < 4 ? lighten(VOID, .45) : INK;
  });
  glow(c, r, 2 * r, .45, .95, .5 / r);
  return c.dot({-1, -1}, darken(VOID, .2));
}
const ShotSpec SEED{.lifetime = 2.5,
  .color = VOID,
  .radius = 5,
  .fall = 260,
  .always_flies = true,
  .on_end =
    [](Shot &s, Body *met) {
      // A seed that ends without having met a body leaves no rift.
      if (met) lay(*s.parent(), "void_rift", s.pos);
    },
  .picture =
    [](Shot &s, Pen &p) {
      p.blit("rift_seed", {int(s.radius), int(7.6 * s._shot_age) % 8}, paint_seed);
    }};

Canvas paint_mote(const int *k) { // radius, frame, pulse
  double r = k[0];
  Ramp ramp{darken(VOID, .55), darken(VOID, .25), VOID, lighten(VOID, .4), lighten(VOID, .75)};
  Canvas c(4 * k[0] + 5, 4 * k[0] + 5, {2 * k[0] + 2, 2 * k[0] + 2});
  c.disc(0, 0, r + .4, [&](double, double, int x, int y) {
    // Lit from the upper left, and a quarter brighter in the outermost pixel. The shade may leave
    // 0 to 1, so the index into the five tones is clamped.
    double d = std::hypot(x, y), shade = .55 - (x + y) / (3 * r) + (d > r - 1 ? .25 : 0);
    return d < .45 * r + .3 ? to8(Color("#1a0a2a")) : ramp[size_t(clamp(5 * shade, 0, 4))];
  });
  glow(c, r, r * (1.9 + .3 * k[2]), .4, .73 + .15 * k[2], .33 / r);
  for (double a : {0., PI}) c.dot(polar(k[1] * PI / 2 + a, .72 * r), lighten(VOID, .8));
  return c.dot({}, darken(VOID, .3));
}
const ShotSpec MOTE{.lifetime = 2.8,
  .color = VOID,
  .radius = 6,
  .homing = 1.8,
  .homes = 1.1,
  .always_flies = true,
  .picture = [](Shot &s, Pen &p) {
    // A faint copy trails 1.6 radii behind, 9.6 px for a radius of 6. Every second pixel is left
    // out, so it looks thinner than the mote itself.
    Vec2 back = round(s.back() * 1.6 * s.radius);
    for (int i = -3; i <= 3; i++)
      for (int j = -3; j <= 3; j++)
        if ((i + j) % 2 == 0 && std::hypot(i, j) <= 3)
          p.dot(back + Vec2{i, j}, fade(VOID, std::hypot(i, j) < 2 ? .6 : .35));
    p.blit("void_mote", {int(s.radius), int(12 * s._shot_age) % 4, std::sin(14 * s._shot_age) > 0}, paint_mote);
  }};

// The phase skitter is out of the world by turns.

Canvas paint_skitter(const int *k) { // colour, step, whether it is out
  Ramp b = bone(unpack(k[0]));
  Canvas c(36, 24, {18, 12});
  for (int i = 0; i < 4; i++) {
    // The hips are at -10, -4, 2 and 8. The sign sends the left two legs outward to the left and
    // the other two to the right.
    int x = -10 + 6 * i, out = sign(x);
    double s = swing(k[1], 1.7 * i);
    Vec2 knee{x + 2 * out + s / 2, 4}, foot{x + 4 * out + s, 7};
    c.line({x, 1}, knee, "#5a4064", 2).line(knee, foot, "#5a4064").dot(knee - Vec2{0, 1}, "#8a7488");
  }
  c.poly({{14, 4}, {11, -6}, {2, -10}, {-9, -7}, {-14, 4}}, [&](double, double, int x, int y) {
    // The order matters: the lower edge and the two glowing rows are settled first, so the plates'
    // seams don't run through them.
    if (y == 3) return b[1];
    if (y == -2 && abs(x) < 12) return to8(x % 3 ? lighten(VOID, .3) : VOID);
    if (y == -1 && abs(x) < 12) return to8(darken(VOID, .35));
    bool seam = x == 8 || x == 2 || x == -4, edge = x == 7 || x == 1 || x == -5;
    return seam ? b[1] : edge ? b[y < -4 ? 5 : 4] : pick(b, .66 - .013 * x - .045 * (y + 3), x, y, CHECK);
  });
  c.line({-8, -7}, {1, -10}, b[5]).disc(-8, -4, 2.6, BLACK).disc(-8, -4, 1.5, VOID);
  c.dot({-9, -5}, {}).dot({-8, -5}, lighten(VOID, .5)).outline(INK);
  return k[2] ? see_through(c, .3) : c;
}
void draw_skitter(Creature &c, Pen &p) {
  // While it warns, the two pictures alternate 24 times a second. Otherwise the picture follows
  // whether it can be touched, so a player sees when a blow counts.
  bool out = c.own<Flicker>().warns() ? int(24 * c._t) % 2 == 0 : c.untouchable();
  p.blit("phase_skitter", {pack(c.color), int(10 * c._t) % 4, out}, paint_skitter);
}

// The skullback's shell is solid, or it is a ghost.

constexpr double SOLID = 3.6, GHOST = 1.3;
// The first turn comes after a random time, so that several of them don't change in step. `blocks`
// reads the same `ghost` as the picture: only a solid shell stops blows.
struct Shell {
  double left = rnd.real(1.5, SOLID);
  bool ghost = false;
};
void turn_ghost(Creature &c) {
  Shell &s = c.own<Shell>();
  // The time runs down first and is set anew at each turn, 1.3 s as a ghost and 3.6 s solid. The
  // turn is heard only within 400 px, but it happens at any distance.
  if ((s.left -= c.dt) <= 0) {
    s.ghost = !s.ghost, s.left = s.ghost ? GHOST : SOLID;
    Cue::Snd snd = s.ghost ? Cue::Snd{"teleport_out", -12, 1.1} : Cue::Snd{"plink", -10, .9};
    if (c.near(400)) play({.snd = {snd}}, c.pos);
  }
  crawl(c);
}
Canvas paint_skull(const int *k) { // colour, step, whether its shell is a ghost
  Ramp b = bone(unpack(k[0])), flesh{"#1c0c2c", "#2a1440", "#3a1f5a", "#523078", "#6e4a96"};
  // Body and shell are painted apart, so that the shell alone can be made see-through. Both have
  // the same size and origin, so laying one on the other at -23, -18 fits exactly.
  Canvas c(46, 36, {23, 18}), shell(46, 36, {23, 18});
  for (int i = 0; i < 3; i++) c.line({9 * i - 9, 7}, {9 * i - 7 + swing(k[1], i), 10}, flesh[1], 2);
  c.oval({0, 2}, {16, 8}, [&](double dx, double dy, int x, int y) {
    return pick(flesh, .55 - .15 * dx - .4 * dy - (y > 2 && (x + 40) % 6 == 0 ? .2 : 0), x, y, CHECK);
  });
  c.outline(INK);
  // A ring of 20 dots, 18 degrees apart. It goes onto the body's canvas before the shell is laid
  // over it, so it shows only where the shell leaves room.
  if (k[2])
    for (int i = 0; i < 40; i += 2) c.dot(Vec2{-4, -2} + polar(TAU * i / 40, 17), fade(VOID, .6));
  shell.poly({{-20, 2}, {-14, -12}, {-2, -15}, {6, -16}, {12, -13}, {16, -8}, {16, 5}, {-6, 9}},
    [&](double, double, int x, int y) { return pick(b, .66 - .009 * x - .03 * (y + 4), x, y, CHECK); });
  for (int i = 0; i < 3; i++) {
    Vec2 root{8. + 3 * i, -15. + 2 * i};
    shell.line(root, root + Vec2{2, -2}, b[4]).dot(root + Vec2{1, 0}, b[2]);
  }
  shell.line({4, -15}, {6, -6}, b[2]).line({-17, 1}, {-5, 7}, b[2]);
  shell.line({-14, -11}, {-2, -14}, b[5]).line({-13, -9}, {-6, -9}, b[5]);
  shell.disc(-9, -4, 3.6, BLACK).disc(-1, -5, 2.6, BLACK).disc(-9, -4, 1.4, VOID).dot({-10, -5}, lighten(VOID, .6));
  shell.rect(-17, -2, 2, 1, BLACK).line({6, -15}, {3, -6}, VOID).line({3, -6}, {8, 1}, VOID);
  shell.dot({4, -9}, lighten(VOID, .5));
  for (int i = 0; i < 5; i++) {
    Vec2 f = round({-18. + 3 * i, 3 + 1.2 * i});
    shell.dot(f + Vec2{0, 1}, b[5]).dot(f + Vec2{0, 2}, b[4]);
  }
  shell.outline(INK);
  return c.put(k[2] ? see_through(shell, .3) : shell, -23, -18);
}
void draw_skull(Creature &c, Pen &p) {
  const Shell &s = c.own<Shell>();
  // In the last .4 s before it turns into a ghost the shell flickers. The way back has no such
  // sign, since `ghost` alone already decides.
  bool ghost = s.ghost || (s.left < .4 && int(24 * c._t) % 2 == 0);
  p.blit("skullback", {pack(c.color), int(10 * c._t) % 4, ghost}, paint_skull);
}

// The gloam moth blinks to a place beside the explorer, if there is room.

constexpr double SETTLES = .45;
struct Blink {
  double wait = .5, settle = 0;
};
// Needs a foe. With him at 500, 300 the spot is 610, 230 or 390, 230. A wall in between or a body
// within 14 px of the spot makes it give up before anything is shown or moved.
bool blink_beside(Creature &c) {
  Mover &p = *c.foe();
  Vec2 spot = p.pos + Vec2{rnd.chance(.5) ? 110. : -110, -70};
  if (ray(p.pos, spot, 1, {.skip = &c}) || !bodies(Shape::circle(14), spot, 1).empty()) return false;
  explosion(c.pos, 14, VOID);
  explosion(spot, 14, VOID);
  Audio::play("teleport_in", -10, 1.5);
  c.jump_to(spot);
  // Its old speed would carry it off the spot it has just checked. It turns to face him only after
  // the jump, because the side he is on may have changed.
  c.velocity = {};
  c.face();
  return true;
}
void flit(Creature &c) {
  Blink &b = c.own<Blink>();
  // The wait also runs while it settles, so the 3.2 s after a blink include the .45 s of standing
  // still.
  b.wait -= c.dt;
  if (b.settle > 0) {
    b.settle -= c.dt;
    c.velocity = {};
    return c.slide();
  }
  // Only between 100 and 330 px does it try. Outside that ring the wait stays used up, so it
  // blinks as soon as it is in range. A failed try costs .6 s.
  if (b.wait <= 0 && c.near(330) && !c.near(100)) b = blink_beside(c) ? Blink{3.2, SETTLES} : Blink{.6};
  fly(c);
}
Canvas paint_moth(const int *k) { // colour, flap, how far it is in the world of 3
  constexpr int FLAP[] = {-7, -1, 6, -1};
  Ramp wing = material_ramp(unpack(k[0])), dusk = material_ramp(darken(unpack(k[0]), .42)),
       fur{"#1e1030", "#3a2450", "#5a3c74", "#7a5a94"};
  int f = FLAP[k[1]];
  Canvas c(50, 42, {25, 21});
  for (int s : {-1, 1}) {
    auto vane = [&](std::vector<Vec2> points, const Ramp &r, double beat) {
      // The points are given for the right wing and mirrored by s. They come by value, so this
      // changes no one else's list.
      for (Vec2 &v : points) v.x *= s;
      c.poly(points, [&](double, double, int x, int y) {
        double ax = abs(x + .5);
        bool vein = ax > 5 && abs(y + 2 - (beat - 2) * ax / 22) < .6;
        return vein ? r[2] : pick(r, .45 + .02 * ax - .03 * (y - .3 * beat) - (s > 0 ? .1 : 0), x, y, CHECK);
      });
      c.line(points[0], points[1], r[5]);
    };
    vane({{3, 0}, {15, 3 + .4 * f}, {13, 7 + .25 * f}, {7, 9}, {2, 5}}, dusk, 0);
    vane({{3, -3}, {22, -12. + f}, {21, -6 + .7 * f}, {18, .3 * f}, {4, 2}}, wing, f);
    // The body covers columns -2 to 1, so its middle is at -.5. The eyes at -14 and 13 are equally
    // far from it, hence the one pixel less on the right. They move with .6 of the flap.
    int x = 14 * s - (s > 0), y = int(std::lround(-5 + .6 * f)); // an eye on each wing
    c.disc(x, y, 2.9, "#1a0a2a").disc(x, y, 1.6, VOID).dot({x - 1, y - 1}, lighten(VOID, .6));
    c.line({s, -9}, {5 * s, -14}, dusk[3]).dot({5 * s, -12}, dusk[2]);
  }
  for (int y = -7; y <= 7; y++)
    for (int x = -2; x <= 1; x++)
      if (y <= 4 || (x > -2 && x < 1)) c.set_px(x, y, fur[size_t((x < 0 ? 2 : 1) - ((y + 7) % 3 == 2))]);
  c.rect(-2, -9, 4, 2, fur[2])
    .rect(-2, -9, 1, 2, fur[3])
    .outline(INK)
    .dot({-2, -8}, lighten(VOID, .5))
    .dot({-1, -8}, VOID);
  // While it arrives, a quarter, a half, then three quarters of its pixels are there.
  return k[2] < 3 ? see_through(c, .25 * (k[2] + 1)) : c;
}
void draw_moth(Creature &c, Pen &p) {
  double settle = c.own<Blink>().settle;
  // The settling time is cut in three: .45 s left gives 0, .3 gives 1 and .15 gives 2. Once it is
  // over the moth is whole.
  int in = settle > 0 ? clamp(int(3 * (1 - settle / SETTLES)), 0, 2) : 3;
  p.blit("gloam_moth", {pack(c.color), int(10 * c._t) % 4, in}, paint_moth);
}

// The rift leaper splits the floor where its pounce ends.

void split_floor(Creature &c) {
  if (c.near(500)) Audio::play("teleport_out", -8, .6);
  // One shot goes each way, from 14 px beside its middle and 6 px above its feet. At 170 px/s for
  // .9 s each can get 153 px far.
  for (int s : {-1, 1})
    c.fire(c.pos + Vec2{14. * s, c.size.y / 2 - 6}, {170. * s, 0}, {.lifetime = .9, .color = VOID, .hug = true});
}
Canvas paint_leaper(const int *k) { // colour, pose, glow
  constexpr double SQUASH[] = {1, .875, .75, 1};
  Ramp b = bone(unpack(k[0]));
  bool air = k[1] == 3;
  // The lower it crouches, the wider it gets: .75 makes it 27.5 wide and 15 high instead of 22 and
  // 20. `top` is counted up from row 10, so the feet stay put.
  double squash = SQUASH[k[1]], sx = 22 * (2 - squash), sy = 20 * squash, top = 10 - sy, middle = top + .42 * sy;
  Canvas c(36, 28, {18, 14});
  for (int s : {-1, 1}) {
    Vec2 hip{5 * s, 5}, knee = air ? Vec2{5. * s + 3, 8} : Vec2{9. * s, 6},
                        foot = air ? Vec2{5. * s + 6, 10} : Vec2{8. * s + 2, 9};
    c.line(hip, knee, b[2], 2).line(knee, foot, b[2], 2).dot(foot - Vec2{1, 0}, b[3]).dot(foot - Vec2{2, 0}, b[1]);
  }
  for (int y = int(top) - 1; y <= 7; y++)
    for (int x = -17; x <= 16; x++) {
      double dx = (x + .5) / (sx / 2), dy = (y + .5 - middle) / (.45 * sy);
      // The skull is an ellipse, and below its middle a jaw is added whose half width shrinks from
      // .4 to .25 of the whole.
      double jowl = mix(.4, .25, clamp((y - middle) / (7 - middle), 0, 1)) * sx;
      if (dx * dx + dy * dy <= 1 || (y > middle && abs(x + .5) < jowl))
        c.set_px(x, y, pick(b, .68 - .2 * dx - .32 * dy, x, y, CHECK));
    }
  c.line({-.3 * sx, top + 2}, {.05 * sx, top + 1}, b[5]);
  int eye = int(std::lround(top + .4 * sy)), jaw = int(.25 * sx);
  c.disc(3, eye, 2.2, BLACK)
    .disc(-5, eye, 3.2, BLACK)
    .disc(-5, eye, k[2] ? 1.8 : 1.3, k[2] ? lighten(VOID, .2) : darken(VOID, .15));
  if (k[2]) c.dot({-6, eye - 1}, HOT);
  c.rect(-1, eye + 3, 1, 2, BLACK).dot({0, eye + 4}, BLACK);
  for (int x = 1 - jaw; x < jaw; x++) c.set_px(x, 5, x % 2 ? b[5] : to8(BLACK)).set_px(x, 6, b[x % 2 ? 2 : 4]);
  c.line({5, top + 1}, {3, top + 3}, VOID)
    .line({3, top + 3}, {5, top + 5}, VOID)
    .line({5, top + 5}, {4, top + 7}, VOID);
  return c.outline(INK);
}
Canvas paint_trace(const int *k) { // colour, how old
  // Takes the leaping pose without the glow and thins it out: half of its pixels stay in the newer
  // trace, a quarter in the older.
  int pose[] = {k[0], 3, 0};
  Canvas c = paint_leaper(pose);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++)
      if (Rgba &px = c.image.px[size_t(y * c.width + x)]; px.a)
        px = PIX::dither(x & 3, y & 3) < .5 - .25 * k[1] ? to8(fade(darken(VOID, .1), .7)) : Rgba{};
  return c;
}
void draw_leaper(Creature &c, Pen &p) {
  // It crouches in three stages over the last second of its wait: .5 s left gives pose 1, and the
  // deepest is held from a third of a second on.
  int pose = c.on_floor ? clamp(int(3 * clamp(1 - c._wait, 0, 1)), 0, 2) : 3;
  // The older trace is drawn first, so the newer lies over it and the leaper over both. They trail
  // by .05 and .025 s of flight: 10 and 5 px at 200 px/s. The speed is turned by its direction to
  // match the way it faces.
  for (int i = 1; pose == 3 && i >= 0; i--)
    p.blit("rift_trace", {pack(c.color), i}, paint_trace,
      round(c.velocity * Vec2{double(c.direction), 1} * (-.025 * (i + 1))));
  p.blit("rift_leaper", {pack(c.color), pose, std::sin(9 * c._t) > 0}, paint_leaper);
}

// The bone lamprey sights down from its ceiling before it drops its lance.

constexpr double SIGHTS = .55;
struct Sight {
  double left = 0, far = 120;
};
void take_aim(Creature &c) {
  Sight &s = c.own<Sight>();
  bool below = foe_below(c);
  // Kept while he is not below, so the line it has begun still has a length when he steps aside.
  if (below) s.far = c.to_foe().y + 20;
  c._cooldown -= c.dt;
  // True only in the step in which sighting ends. Once begun, the shot falls even if he has left.
  // With the 1.6 s of cooldown and .55 s of sighting, shots are at least 2.15 s apart.
  if (s.left > 0 && (s.left -= c.dt) <= 0) {
    c._cooldown = 1.6;
    c.fire(c.at(0, c.size.y / 2 + 4), {0, 430}, {.lifetime = 1, .color = VOID});
  } else if (s.left <= 0 && below && c._cooldown <= 0)
    s.left = SIGHTS;
  lurk(c, below, s.left > 0);
}
double sights(Creature &c) {
  if (c.own<Sight>().left > 0) return 1;
  return foe_below(c) ? c._tell_from(c._cooldown, 400) : 0;
}
Canvas paint_lamprey(const int *k) { // colour, step, mouth
  constexpr double HOLE[] = {2, 3, 4.2};
  Ramp b = bone(unpack(k[0]));
  double hole = HOLE[k[2]];
  Canvas c(36, 24, {1, 0});
  auto segment = [&](double x, double r) {
    // The centre lies lower the larger the radius, so all segments have their upper edge at 2.5.
    // Rows start at 4, which cuts them flat where they cling to the ceiling.
    Vec2 at{x, 2.5 + r};
    for (int y = 4; y <= at.y + r; y++)
      for (int i = int(x - r); i <= x + r; i++) {
        Vec2 d = (Vec2{i + .5, y + .5} - at) / r;
        if (dot(d, d) > 1) continue;
        c.set_px(i, y,
          dot(d, d) > .62 && d.x > .25 ? b[1]
            : d.y > .55                ? b[2]
                                       : pick(b, .62 - .25 * d.x - .38 * d.y, i, y, CHECK));
      }
  };
  // Painted from the thin tail toward the head, so that each thicker segment overlaps the one
  // behind it.
  constexpr double AT[][2] = {{31, 3.2}, {27, 4}, {22, 4.8}, {16, 5.6}};
  for (int i = 0; i < 4; i++) segment(AT[i][0], AT[i][1] + .7 * std::sin(k[1] * PI / 2 + 3 - i));
  for (int i = 0; i < 4; i++) c.dot({14 + 2 * i, 8 + i % 2}, b[1]);
  segment(10, 6.5);
  c.line({7, 5}, {11, 4}, b[5]).dot({14, 7}, lighten(VOID, .5)).dot({15, 7}, VOID).dot({14, 8}, b[1]);
  c.disc(10, 13, hole + 1.4, "#6a2e58").disc(10, 13, hole, BLACK);
  for (int i = 0; i < 8; i++) c.dot(Vec2{10, 13} + polar(i * PI / 4 + .4 * k[1], hole + .9), "#f4eedf");
  if (k[2] == 2)
    c.disc(10, 13, 1.6, VOID).dot({10, 13}, HOT).dot({9, 12}, lighten(VOID, .5));
  else
    c.dot({10, 13}, darken(VOID, k[2] ? .2 : .45));
  return c.outline(INK);
}
void draw_lamprey(Creature &c, Pen &p) {
  const Sight &s = c.own<Sight>();
  int tick = int(40 * c._t), top = int(c.size.y / 2);
  // Dashes of 3 px with a gap of 1 shift by a pixel 40 times a second. Those that begin inside the
  // body are cut at its lower edge.
  for (int y = top - tick % 4; s.left > 0 && y < s.far; y += 4) {
    p.rect({0, max(y, top) * 1., 1, y + 3. - max(y, top)}, tick % 2 ? VOID : lighten(VOID, .35));
    if (y >= top) p.dot({-1, y + 1}, fade(VOID, .45)).dot({1, y + 1}, fade(VOID, .45));
  }
  int mouth = s.left > 0 ? 2 : std::sin(5 * c._t) > 0;
  p.blit("bone_lamprey", {pack(c.color), int(8 * c._t) % 4, mouth}, paint_lamprey);
}

// The void eye looks at whom it means.

struct Gaze {
  Vec2 look{1, 0};
};
const Volley MOTES{.range = 440, .reload = 2.6, .speed = 150, .shot = MOTE};
void stare(Creature &c) {
  Vec2 &look = c.own<Gaze>().look;
  // The gaze lags behind him: at 60 steps a second it closes a tenth of the gap in each. Without a
  // foe it keeps its last direction.
  if (c.foe()) look = mix(look, aim(c.pos, c.foe()->pos), 6 * c.dt);
  Volley v = MOTES;
  // The gaze is in the world's directions, so its x is turned by the way the creature faces. The 8
  // px up match the height at which draw_eye puts the eye.
  v.at = Vec2{look.x * c.direction, look.y} * 12 - Vec2{0, 8}; // from its pupil
  c.volley(v);
}
Canvas paint_stalk(const int *k) { // colour, sway
  Ramp b = bone(unpack(k[0]));
  Canvas c(30, 24, {15, 8});
  for (int s : {-1, 1}) {
    c.line({3 * s, 12}, {8 * s, 13}, b[3], 2).line({8 * s, 13}, {12 * s, 14}, b[2], 2);
    c.dot({6 * s - (s > 0), 12}, b[5]);
  }
  for (int i = 0; i < 4; i++) {
    // From the foot up the pieces are 8, 7, 7 and 6 wide. The sway grows with i, so the lowest
    // stands still.
    int w = int(std::lround(8 - .6 * i)), x = int(std::lround(.6 * i * std::sin(k[1] * PI / 4 + .8 * i))) - w / 2;
    int y = int(12 - 4.5 * i) - 2;
    c.rect(x, y, w, 1, b[4]).rect(x, y + 1, w, 2, b[3]).rect(x, y + 3, w, 1, b[2]);
    c.rect(x, y, 1, 2, b[5]).rect(x + w - 1, y, 1, 4, b[2]).dot({x - 1, y + 1}, b[3]).dot({x + w, y + 1}, b[2]);
  }
  return c.outline(INK);
}
Canvas paint_eye(const int *k) { // how soon it fires, of 3
  Ramp white{"#3e2658", "#7a6488", "#b4a6b0", "#d8cfc2", "#efe7d6", "#fffaf0"};
  Canvas c(34, 34, {17, 17});
  c.disc(0, 0, 10.6, [&](double, double, int x, int y) {
    double d = std::hypot(x, y);
    if (d > 6.5 && PIX::noise(x, y, 5) > .86) return to8(Color("#c86a9a"));
    return pick(white, .72 - (x + y) / 30. - .06 * max(d - 7, 0), x, y, CHECK);
  });
  c.dot({-6, -7}, white[5]).dot({-5, -8}, white[5]).outline(INK);
  glow(c, 11, 15.5, .6, .46 + .14 * k[0], .03);
  return c;
}
Canvas paint_iris(const int *k) { // how soon, where it looks
  Color c0 = mix(VOID, Color{}, .4 * k[0] / 3);
  Canvas c(13, 13, {6, 6});
  c.disc(0, 0, 5.5, darken(c0, .45)).disc(0, 0, 4.6, c0).disc(-1, -1, 2.4, lighten(c0, .25));
  return c.disc(k[1], k[2], 1.5 + .6 * k[0], BLACK).dot({-2, -2}, {});
}
Canvas paint_lid(const int *k) { // colour, how far it is shut of 4
  Ramp b = bone(unpack(k[0]));
  // The lid's edge is an arc whose middle is at -7.35 for one quarter and -2.4 for four, so even
  // at its lowest the centre of the eye stays uncovered.
  double drop = 9 - 1.65 * k[1];
  Canvas c(24, 24, {12, 12});
  c.disc(0, 0, 10.6, [&](double, double, int x, int y) {
    double edge = -drop * (1 - x * x / 121.);
    if (y > edge) return Rgba{};
    return y > edge - 1 ? to8(INK) : pick(b, .5 - (x + y) / 30. + (y < edge - 3 && y < -7 ? .18 : 0), x, y, CHECK);
  });
  return c;
}
void draw_eye(Creature &c, Pen &body) {
  Pen p = body;
  // Set on a copy, so the caller's pen keeps its own direction. Mirrored, the eye would look away
  // from him.
  p.dir = p.faces = 1; // it turns by its gaze alone
  Vec2 head{0, -8}, look = c.own<Gaze>().look, to = round(look);
  // In the last second `soon` climbs from 0 to 3, with 2 at .5 s left. The lid is at 4 right after
  // a shot, at 2 after 1.3 s, and gone below about .3 s.
  int soon = clamp(int(std::ceil(3 * clamp(1 - c._cooldown, 0, 1))), 0, 3);
  int shut = int(std::lround(4 * clamp(c._cooldown / MOTES.reload, 0, 1)));
  p.blit("void_stalk", {pack(c.color), int(2.55 * c._t) % 8}, paint_stalk, {0, 4});
  p.blit("void_eye", {soon}, paint_eye, head);
  // The iris slides up to 4.5 px with the gaze, and the pupil moves one pixel further within it.
  p.blit("void_iris", {soon, int(to.x), int(to.y)}, paint_iris, head + round(look * 4.5));
  if (shut) p.blit("void_lid", {pack(c.color), shut}, paint_lid, head);
}

void burst_stalk(Creature &c) { // the eye does so by itself
  shatter(*c.parent(), sprite("void_stalk", {pack(c.color), 0}, paint_stalk), c.pos + Vec2{0, 4});
}

// The rift wisp lobs seeds.

const Volley SEEDS{.reload = 2.6, .speed = 150, .shot = SEED};
Canvas paint_ring(const int *k) { // colour, how far it has turned, pulse
  Ramp b = bone(unpack(k[0]));
  Canvas c(36, 36, {18, 18});
  for (int i = 0; i < 4; i++) {
    // Four blades stand a quarter turn apart, so eight steps of a sixteenth of PI bring the ring
    // back to its first picture.
    Vec2 out = polar(k[1] * PI / 16 + i * PI / 2), side = out.turned(PI / 2) * 2.2, at = out * 12;
    // How far this side of the blade faces the light at the upper left. It turns with the blade,
    // so the bright edge changes over as the ring spins.
    double lit = dot(unit(side), {-1, -1});
    c.poly({at - out * 4 + side, at + out * 6, at - out * 4 - side}, [&](double, double, int x, int y) {
      double k = dot(Vec2{x, y} - at, unit(side)) * lit;
      return b[k > .4 ? 5 : k > -.6 ? 3 : 2];
    });
  }
  c.outline(INK);
  glow(c, 7, 15.5, .55, .264 + .14 * k[2], .012);
  return c;
}
Canvas paint_core(const int *k) { // how soon it throws, of 2
  double pupil = 1.2 + k[0];
  Canvas c(18, 18, {9, 9});
  c.disc(0, 0, 7, darken(VOID, .35)).disc(0, 0, 6, VOID).disc(0, 0, 5, BLACK);
  c.dot({-4, -4}, lighten(VOID, .5)).dot({-3, -5}, lighten(VOID, .5)).dot({-5, -3}, lighten(VOID, .3));
  c.disc(-1, 0, pupil + .6, VOID).disc(-1, 0, pupil - .2, lighten(VOID, .3 + .15 * k[0])).dot({-2, -1}, HOT);
  return c.outline(INK);
}
void draw_wisp(Creature &c, Pen &p) {
  // The minus makes it spin backward, a quarter turn in about a second. The last % 8 guards
  // against a quotient that rounds up to 1.
  int spin = int(8 * mod(-1.6 * c._t, PI / 2) / (PI / 2)) % 8,
      soon = clamp(int(3 * clamp(1 - c._cooldown, 0, 1)), 0, 2);
  // The ring reads the first three numbers of the key and the core the fourth, hence k + 3.
  auto whole = [](const int *k) { return paint_ring(k).put(paint_core(k + 3), -9, -9); }; // it bursts as one
  p.blit("rift_wisp", {pack(c.color), spin, std::sin(4 * c._t) > 0, soon}, whole);
}

constexpr Color BONE = "#d4c9b0";
const Rows<Kind> kinds{
  {"phase_skitter", &CRAWLER, 2, {28, 16}, BONE,
    {.speed = 64, .behave = [](Creature &c) { flicker(c, 3, 1.1, 1.8), crawl(c); }, .draw = draw_skitter}},
  {"skullback", &SHELLBACK, 4, {32, 22}, BONE,
    {.contact_damage = 1,
      .behave = turn_ghost,
      .draw = draw_skull,
      .blocks = [](Creature &c, const Impact &hit) { return !c.own<Shell>().ghost && c.guards(hit, .8); }}},
  {"gloam_moth", &FLYER, 1, {22, 14}, "#b9a3e0", {.behave = flit, .draw = draw_moth}},
  {"rift_leaper", &HOPPER, 2, {22, 20}, "#cbbfa6", {.draw = draw_leaper, .land = split_floor}},
  {"bone_lamprey", &LEECH, 2, {26, 14}, BONE,
    {.behave = take_aim, .draw = draw_lamprey, .tell = sights, .tell_at = [](Creature &) { return Vec2{}; }}},
  {"void_eye", &SPITTER, 3, {24, 30}, BONE, {.cooldown = 1.8, .behave = stare, .draw = draw_eye, .death = burst_stalk}},
  {"rift_wisp", &WISP, 2, {18, 18}, BONE, {.volley = &SEEDS, .draw = draw_wisp}}};
// Each letter stands for a kind by its key, so renaming one in the rows above means changing it
// here too.
const Rows<CreatureSet> set{{"alien",
  {{'E', "phase_skitter"}, {'F', "gloam_moth"}, {'G', "void_eye"}, {'H', "rift_leaper"}, {'I', "bone_lamprey"},
    {'J', "rift_wisp"}, {'M', "skullback"}}}};
} // namespace
