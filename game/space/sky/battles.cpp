// Skies with something going on in them: lightning in the clouds, the glow of two suns, a battle, a firing range. They
// keep no state: the clock and a hash say what happens.
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"

using PIX::noise;

// Two flashes and a fade in each cloud, every few seconds, at times with a bolt.
void draw_lightning(Draw &d, const Sky &sky, Vec2 place, Vec2 at, const Texture &cloud) {
  constexpr double LASTS = .32;
  constexpr Color BRIGHT{1.9, 1.95, 2.2};
  // Made from the cloud's place, so each cloud keeps its own rhythm from frame to frame. k below
  // counts its flashes and gives each a new spot and bolt.
  int key = int(7 * place.x + 3 * place.y);
  double period = 2.2 + 3.5 * noise(key, 1, 551), since = sky.t + noise(key, 2, 551) * period,
         into = mod(since, period);
  int k = int(since / period);
  if (into > LASTS || !Rect{{}, VIEW}.grow(cloud.w()).has(at)) return;
  // Full until .06 seconds, a dip to .25, a second flash of .85 until .17, then a fade from .5 to
  // nothing at .32; at .245 it is .25.
  double lit = into < .06 ? 1 : into < .11 ? .25 : into < .17 ? .85 : .5 * (1 - (into - .17) / .15);
  Vec2 corner = at - cloud.size() / 2;
  Vec2 spot = round(at + Vec2{noise(key, k, 552) - .5, noise(key, k, 553) - .5} * cloud.size() * .45);
  for (double half : {84, 64, 44, 24}) { // it lights up from within
    // The cloud's own pixels are drawn again, brighter, over themselves. The four squares overlap
    // around the spot, so it is brightest there, and the cut at the cloud's bounds keeps them
    // inside the picture.
    Rect part = common(Rect{spot - corner, {}}.grow(half), {{}, cloud.size()});
    d.part(cloud, part, part.moved(corner), fade(BRIGHT, .22 * lit));
  }
  // A bolt shows only during the two flashes, not in the fade.
  if (into >= .17 || noise(key, k, 554) >= .55) return;
  Vec2 from = spot + Vec2{-10, -40}, way = unit(Vec2{noise(key, k, 555) - .5, 1});
  for (int i = 0; i < 7; i++) {
    // Each piece bends from the first direction and not from the piece before, so the kinks don't
    // add up and the bolt keeps going down.
    Vec2 step = way.turned((noise(3 * key + i, k, 556) - .5) * 1.4) * (9 + 8 * noise(i, k, 557)), to = from + step;
    d.line(round(from), round(to), {1, 1, 1, .85 * lit});
    if (noise(i, k, 558) < .3)
      d.line(round(to), round(to + step.turned(i % 2 ? -.8 : .8) * .8), {.85, .9, 1, .5 * lit});
    from = to;
  }
}

namespace {
// Twin suns, whose light reaches in from where they stand.

Canvas paint_glow(const int *) {
  constexpr int R = 280; // in cells of 2 x 2 pixels
  return Canvas(paint(2 * R, 2 * R, [](int x, int y) -> Rgba {
    double r = Vec2{x + .5 - R, y + .5 - R}.length() / R;
    // Dithering blurs the edges between the levels: halfway out the sum is 2.15 less the dither,
    // so most cells get level 1 and a few level 2.
    int level = r < 1 ? int(4 * std::pow(1 - r, 1.8) + 1 - PIX::dither(x, y)) : 0;
    return to8(Color(1, 1, 1, min(level, 4) / 4.));
  }));
}
void draw_dyad(Draw &d, const Sky &sky, Vec2) {
  static Slot shown;
  const Texture &glow = shown.show("twin glow", {}, paint_glow);
  for (Star *s : stars) {
    Vec2 to = s->pos - sky.cam;
    // A sun right at the camera has no direction to shine from.
    if (!glow || to.length() < 1) continue;
    double near = clamp(1 - to.length() / 12000, .15, 1);
    // A near sun's glow sits .32 of the view's diagonal from the middle, a far one's .49, about
    // the distance of a corner. At 6000 away near is .5 and it sits at .42.
    Vec2 at = VIEW / 2 + unit(to) * VIEW.length() * mix(.52, .32, near);
    d.pic(glow, Rect{round(at - glow.size()), glow.size() * 2}, fade(s->color, .07 + .1 * near));
  }
}

// Six ships, three on each side. Each flies an ellipse, and is lost and replaced in the end.

struct Fighter {
  Vec2 at, heading;
  double age;
};
constexpr double LIFE = 19, DOOMED = 17.5;

void draw_fight(Draw &d, double t, Vec2 middle) {
  constexpr Color SHIPS[] = {"#e0805a", "#b8c0d0"}, SHOTS[] = {"#ffb060", "#9ad8ff"};
  std::array<Fighter, 6> all;
  for (int i = 0; i < 6; i++) {
    // Ships start 3.7 seconds apart in their lives, so they are not all lost together. g counts
    // the lives, and a new one rolls a new ellipse and speed.
    double since = t + 3.7 * i;
    int g = int(since / LIFE);
    auto dice = [&](int n) { return noise(i, g, n); };
    double speed = (.35 + .4 * dice(613)) * (i % 2 ? -1 : 1), a = t * speed + TAU * dice(614);
    auto on = [&](double a) {
      return middle + (polar(a) * Vec2{60 + 90 * dice(611), 30 + 50 * dice(612)}).turned(PI * dice(615));
    };
    // The heading looks .05 radians ahead in the sense of flight, as odd ships go round the other
    // way. All six are placed before any is drawn, since the shots need their targets.
    all[size_t(i)] = {round(on(a)), aim(on(a), on(a + .05 * sign(speed))), mod(since, LIFE)};
  }
  for (int i = 0; i < 6; i++) {
    const Fighter &f = all[size_t(i)];
    // Below 0 the ship still flies; from 0 to 1 it is the last 1.5 seconds, in which it bursts.
    double k = (f.age - DOOMED) / (LIFE - DOOMED);
    if (k < 0) {
      dot(d, f.at - Vec2{1, 1}, 2, fade(SHIPS[i % 2], .85));
      dot(d, round(f.at - f.heading * 3), 1, {1, .7, .4, .5});
      continue;
    }
    if (k < .25) dot(d, f.at - Vec2{3, 3}, 6, {1, .9, .6, .8 * (1 - 4 * k)});
    for (int j = 0; j < 6; j++)
      dot(d, round(f.at + polar(j * TAU / 6 + .4, 2 + 14 * k)), 1, {1, .55, .2, .8 * (1 - k)});
  }
  for (int i = 0; i < 6; i++) {
    const Fighter &f = all[size_t(i)], *target = nullptr;
    // The phase runs at 1.3 a second, so a ship fires every 2 seconds, for about .35 of one.
    double phase = mod(1.3 * t + .77 * i, 2.6);
    if (f.age >= DOOMED || phase > .45) continue;
    // Starting at the other parity visits only the other side; the nearest ship not yet bursting
    // is the target, and there may be none.
    for (int j = 1 - i % 2; j < 6; j += 2)
      if (const Fighter &o = all[size_t(j)];
          o.age < DOOMED && (!target || distance(o.at, f.at) < distance(target->at, f.at)))
        target = &o;
    for (int k = 0; target && k < 3; k++) {
      Vec2 q = mix(f.at, target->at, mod(3 * phase + .33 * k, 1));
      d.line(round(q), round(q + aim(f.at, target->at) * 4), fade(SHOTS[i % 2], .8));
    }
  }
}
void draw_skirmish(Draw &d, const Sky &sky, Vec2) {
  constexpr Vec2 PERIOD{1400, 900};
  Vec2 base = round(sky.at(VIEW * Vec2{.7, .62}, .03, PERIOD));
  // The battle repeats every PERIOD, so up to four copies are tried. An ellipse reaches 150 at
  // most, and the margin of 200 lets it slide in whole.
  for (double x : {0., PERIOD.x})
    for (double y : {0., PERIOD.y})
      if (Vec2 at = base - Vec2{x, y}; Rect{{}, VIEW}.grow(200).has(at)) draw_fight(d, sky.t, at);
}

// A firing range: a grid of lamps, nearer than all else in the sky, with a wave of light and guns at practice.

constexpr double STEP_PX = 240, GRID = .35;

void draw_lamp(Draw &d, Vec2 p, int gx, int gy, double t) {
  bool red = mod(gx + gy, 3) == 0;
  Color c = red ? Color("#ff5a4a") : "#dfe6ff";
  // The wave runs from -2 to 12 in 5 seconds, past lamps placed from 0 to 11, so it comes in and
  // leaves fully. A lamp at 4, 6 stands at 5 and is hit after 2.5 seconds.
  double sweep = mod(t / 5, 1) * 14 - 2, hit = 1 - clamp(abs((mod(gx, 12) + mod(gy, 12)) / 2. - sweep) / .7, 0, 1);
  double beat = .5 + .5 * std::sin(1.6 * t + mod(7 * gx + 13 * gy, 29));
  d.rect({p - Vec2{3, 1}, Vec2{7, 4}}, {.24, .27, .34, .85}).rect({p + Vec2{-3, 2}, Vec2{7, 1}}, {.1, .11, .15, .85});
  dot(d, p - Vec2{1, red ? 2 : 1}, red ? 3 : 2, fade(c, .6 + .25 * beat + .15 * hit));
  dot(d, p - Vec2{3, 3}, 6, fade(c, .1 + .08 * beat + .25 * hit));
  for (int k = 4; hit > .3 && k < 7; k++)
    for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      dot(d, p + way * k, 1, fade(c, .5 * hit * (1 - (k - 4) / 3.)));
}

void draw_gun(Draw &d, Vec2 gun, Vec2 target, double ph) {
  // The first shot flies for .4 seconds, then the burst takes .15. k is negative until then, so
  // the return below must come before the ring.
  double fly = ph / .4, k = (ph - .4) / .15;
  Vec2 way = aim(gun, target);
  d.rect({gun - Vec2{4, 1}, Vec2{8, 3}}, {.2, .22, .3, .9});
  if (fly < .6) dot(d, round(gun + way * 5) - Vec2{1, 1}, 3, {1, .85, .5, .8});
  for (int b = 0; b < 4; b++)
    if (double at = fly - .08 * b; at > 0 && at < 1)
      d.line(round(mix(gun, target, at) - way * 6), round(mix(gun, target, at)), {1, .82, .48, .95});
  if (fly < 1) return;
  d.ring(target, 3 + 7 * k, {1, .7, .4, .6 * (1 - k)}, 1, 12);
  dot(d, target - Vec2{1, 1}, 3, {1, .95, .8, .9 * (1 - k)});
}

void draw_range(Draw &d, const Sky &sky, Vec2) {
  // off is only the shift within one cell. base counts the cells gone by, and i + base gives a
  // lamp a number that stays with it as the sky moves.
  Vec2 off = sky.at({}, GRID, {STEP_PX, STEP_PX}), dash = sky.at({}, GRID, {6, 6}),
       base = floor(sky.cam * GRID / STEP_PX);
  int nx = int(VIEW.x / STEP_PX) + 2, ny = int(VIEW.y / STEP_PX) + 2;
  auto crossing = [&](int i, int j) { return round(off + Vec2{i - .5, j - .5} * STEP_PX); };
  constexpr Color LINE{.55, .62, .8, .13};
  for (int j = 0; j < ny; j++)
    for (double x = std::floor(dash.x); x < VIEW.x; x += 6) d.rect({x, crossing(0, j).y, 2, 1}, LINE);
  for (int i = 0; i < nx; i++)
    for (double y = std::floor(dash.y); y < VIEW.y; y += 6) d.rect({crossing(i, 0).x, y, 1, 2}, LINE);
  for (int i = 0; i < nx; i++)
    for (int j = 0; j < ny; j++) draw_lamp(d, crossing(i, j), int(base.x) + i, int(base.y) + j, sky.t);
  for (int g = 0; g < 3; g++) {
    double period = 3.4 + 1.1 * g, since = sky.t + 1.7 * g, ph = mod(since, period);
    if (ph > .55) continue;
    // The hash changes with the count of periods and not with the time, so gun and target hold
    // still through one volley.
    int h = int(hash(int64_t(since / period), g)); // it stays by its lamp as the grid goes by
    // Taking base away ties the gun to its cell, and mod brings it back among the nx by ny cells
    // being drawn.
    int i = int(mod(h % nx - base.x, nx)), j = int(mod((h >> 5) % ny - base.y, ny));
    draw_gun(d, crossing(i, j) + Vec2{72, 96}, crossing(i + 1 + (h >> 9) % 2, j + (h >> 11) % 3 - 1), ph);
  }
}

const Rows<FarSky> here{{.key = "dyad", .draw = draw_dyad}, {.key = "skirmish", .draw = draw_skirmish},
  {.key = "range", .draw = draw_range}, {.key = "squall"}}; // that one has its lightning in its nebulae
} // namespace
