/*
 * Draws a blast, with light, particles and a camera kick added as r grows. explosion picks the
 * random parts once, and the callback it gives to fx replays them from the progress k: a blink,
 * then ring, puffs, main ball and sparks. Balls and sparks are pictures made by paint_ball and
 * paint_spark for a key of tint, size or direction, and frame; sizes go through bucket first,
 * which keeps the number of different pictures small.
 */
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/game_state.hpp"
#include "game/services/hero.hpp"
#include "game/services/options.hpp"

namespace {
constexpr Color WHITE = "#fffbe8", SMOKE[] = {"#2a2438", "#463c58", "#6a5c78"};
constexpr int FRAMES = 7, SIZES[] = {3, 5, 8, 12, 16, 22, 30}; // the fireballs that are painted

// The nearest of SIZES. On a tie the smaller stays, since only a strictly closer one replaces it:
// 10 gives 8, not 12.
int bucket(double r) {
  int best = SIZES[0];
  for (int s : SIZES)
    if (abs(s - r) < abs(best - r)) best = s;
  return best;
}

Canvas paint_starburst(Color tint, int frame) {
  constexpr int LENGTH[] = {2, 4, 5, 6, 6, 5, 4};
  Ramp ramp = hue_ramp(tint);
  int half = 8, length = LENGTH[frame];
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  // From frame 3 on the rays also burn away from the middle: in frame 4 a straight one runs from 3
  // to 6. In frame 6 it would start at 5 and end at 4, so nothing is drawn.
  for (int ray = 0; ray < 8; ray++)
    for (int d = frame < 3 ? 0 : frame - 1, reach = ray % 2 ? length * 2 / 3 : length; d <= reach; d++) {
      Color shade = frame > 4 ? ramp[2] : d < 2 && frame < 3 ? WHITE : d < reach - 1 ? Color(ramp[4]) : tint;
      c.dot(polar(ray * PI / 4, d), shade);
    }
  return c;
}

// A ragged ball, lit from the upper left, that burns out from its middle and crumbles.
Canvas paint_ball(const int *key) {
  Color tint = unpack(key[0]);
  int size = key[1], frame = key[2], half = size * 2 + 2;
  if (size <= 3) return paint_starburst(tint, frame);
  Ramp ramp = hue_ramp(tint);
  Color hot = lighten(mix(tint, "#ffe880", .5), .2);
  // The radius goes from .55 of size in frame 0 to 1.15 in frame 6. The hole opens once k passes
  // .4, which is from frame 3 on.
  double k = frame / 6., r = size * (.55 + .6 * k), hole = size * max(0, k - .4) * 1.6;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  for (int y = -half; y <= half; y++)
    for (int x = -half; x <= half; x++) {
      double a = std::atan2(y, x), d = std::hypot(x, y);
      double edge = r * (.86 + .09 * std::sin(3 * a + size) + .07 * std::sin(7 * a - .8 * frame + 1.3));
      int bx = (x + half) >> 1, by = (y + half) >> 1; // it breaks in blocks of 2 x 2
      if (d > edge || d < hole * (.7 + .6 * PIX::noise(bx, by, size + 7))) continue;
      if (k > .5 && PIX::noise(bx, by, size) < (k - .5) * 1.6) continue;
      // Heat falls outward, with age, and toward the lower right, where x + y grows. In frame 1
      // the centre has 1.7 - .22 = 1.48 and is white, while the rim has about .48 and takes the
      // tint.
      double heat = 1.7 - d / max(edge, 1) - 1.3 * k - (x + y) / (6 * edge);
      Color smoke = heat > 0 ? SMOKE[2] : SMOKE[PIX::dither(x + half, y + half) > .3];
      c.set_px(x, y,
        frame == 0     ? d < .7 * edge ? WHITE : hot
          : heat > .9  ? WHITE
          : heat > .65 ? hot
          : heat > .4  ? tint
          : heat > .2  ? Color(ramp[1])
                       : smoke);
    }
  return c;
}

// A streak with a bright head, a dash, an ember.
Canvas paint_spark(const int *key) {
  Color tint = unpack(key[0]);
  Vec2 dir = polar(key[1] * PI / 4);
  Canvas c(7, 7, {3, 3});
  if (key[2] == 0) c.line(dir * -2, {}, tint).dot(dir, WHITE);
  if (key[2] == 1) c.line(-dir, dir, lighten(tint, .2));
  if (key[2] == 2) c.dot({}, darken(tint, .3));
  return c;
}

struct Part {
  Vec2 at; // of a spark: where it flies, in blast sizes
  double delay = 0;
  int size = 0;
};
} // namespace

void explosion(Vec2 at, double r, Color color) {
  if (!tree.scene) return;
  Color tint = fade(color, 1);
  double secs = .35 + r / 120;
  bool particles = r >= 12 && PFX::enabled(), blinks = r >= 10 && Options::get_value("bright_flashes")(true);
  std::vector<Part> sparks, puffs;
  for (int i = 0; i < 14; i++) sparks.push_back({polar(fx_rnd.real(0, TAU), 1.4 * fx_rnd.real(.5, 1))});
  // Puffs need r over 40, and there is one for each 700 in r squared: 5 at r = 60, and the full 12
  // from about 92.
  for (int i = 0; r > 40 && i < min(int(r * r / 700), 12); i++)
    puffs.push_back({polar(fx_rnd.real(0, TAU), r * fx_rnd.real(.2, .7)), fx_rnd.real(0, .4),
      bucket(min(r * .25, 24) * fx_rnd.real(.5, 1))});
  int seed = int(r * 7) + int(fx_rnd.whole(0, 96));

  // With particles the node lives 1.4 seconds longer than the drawing, because they hang from it
  // and the smoke's lifetime is 1.3.
  Node &blast = fx(*tree.scene, at, {.life = secs + (particles ? 1.4 : 0), .z = 10}, [=](Pen &p, double t) {
    if (t >= secs) return;
    // Stopping short of 1 keeps the frame numbers in range: .999 * 7 gives 6 and .999 * 3 gives 2.
    double k = min(t / secs, .999);
    p.d->alpha(color.a);
    if (k < .07 && blinks) { // a blink that gives it its weight
      p.disc({}, r * .55, WHITE);
      return;
    }
    if (r >= 10) { // the shock ring breaks up as it grows
      double ring = r * (.3 + k), side = k < .4 ? 2 : 1;
      Color c = k < .3 ? lighten(tint, .4) : k < .7 ? tint : darken(tint, .35);
      for (int i = 0, n = max(12, int(TAU * ring / 3)); i < n; i++) {
        if (PIX::noise(i / 2, seed, 91) < k * .7 || (k > .6 && i % 2)) continue;
        double wobble = (PIX::noise(i / 3, seed, 92) - .5) * r * .12 * (.3 + k);
        p.rect({polar(TAU * i / n, ring + wobble), {side, side}}, c);
      }
    }
    auto ball = [&](int size, double k, Vec2 at) {
      p.blit("xball", {pack(tint), size, int(k * FRAMES)}, paint_ball, at);
    };
    // A puff starts at most .4 into the blast and takes .6 of it, so even the latest is over in
    // time.
    for (const Part &f : puffs)
      if (double pk = (k - f.delay) / .6; pk >= 0 && pk < 1) ball(f.size, pk, f.at);
    ball(bucket(r * .6), k, {});
    for (const Part &s : sparks)
      p.blit("xspark", {pack(tint), mod(int(std::lround(angle(s.at) / (PI / 4))), 8), int(k * 3)}, paint_spark,
        s.at * r * k);
  });

  if (particles) {
    double big = clamp(r / 30, .5, 3);
    PFX::Light &glow = PFX::light(blast, int(clamp(r * 1.6, 16, 96)), lighten(tint, .3), .7);
    glow.z = -1;
    anim(glow).to(secs * .6, glow.tint, fade(glow.tint, 0));
    PFX::burst(blast, {},
      {.tex = r >= 24 ? "ember" : "px2",
        .amount = int(std::lround(10 * big)),
        .lifetime = .7,
        .life_random = .5,
        .explosive = .9,
        .radius = r * .3,
        .spread = 180,
        .speed = {r * 2, r * 4.5},
        .damping = {r * 2, r * 4},
        .colors = {{}, "#ffe080", lighten(tint, .2), tint, darken(tint, .5)},
        .z = 1});
    PFX::burst(blast, {},
      {.tex = "smoke",
        .amount = int(std::lround(5 * big)),
        .lifetime = 1.3,
        .life_random = .4,
        .explosive = .6,
        .radius = r * .4,
        .spread = 180,
        .speed = {6, r * .8},
        .gravity = {0, GameState::on_foot() ? -10 : 0},
        .damping = {r * .5, r},
        .colors = {fade(SMOKE[2], .5), fade(SMOKE[1], .4), fade(SMOKE[0], .25), fade(SMOKE[0], .1)},
        .z = -1});
  }
  if (r < 20) return;
  Camera *view = camera();
  // Full strength within 250 pixels, none from 850 on: r = 80 at a distance of 550 kicks with .5 *
  // .5 = .25. With no camera the blast counts as near.
  double near = view ? clamp(1 - (distance(view->centre(), at) - 250) / 600, 0, 1) : 1;
  if (near > 0) SHAKE::kick(clamp(r / 160, .08, .7) * near);
}
