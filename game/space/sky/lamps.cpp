// Skies full of small lights: a lighthouse, comets, trade lanes, embers and ash. They keep no state: the clock and a
// hash say where each of them is.
#include "game/space/sector.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"

using PIX::noise;

namespace {
void draw_lamps(Draw &d, const Sky &sky, Vec2) {
  Vec2 lamp = round(VIEW * Vec2{.62, .22} - sky.cam * FAR_AWAY);
  // Longer than the view's diagonal, so a beam's end can't show while the lamp is in view.
  double reach = 1.1 * VIEW.length();
  auto beam = [&](double a, Color c) {
    Vec2 way = polar(a), side{way.y, -way.x};
    // Three wedges inside each other, the narrowest the strongest; together they make a beam with
    // soft edges.
    for (auto [wide, alpha] : {std::pair{.11, .015}, {.07, .02}, {.035, .03}}) {
      Vec2 end = lamp + way * reach, out = side * (wide * reach);
      d.poly({lamp + side * 2, end + out, end - out, lamp - side * 2}, fade(c, alpha));
    }
  };
  if (!sector() || !sector()->duels()) { // there are others to mind then, in the same colours
    beam(.09 * sky.t + .6, "#fff0b0");
    beam(-.07 * sky.t + 2.9, "#cfe4ff");
  }
  dot(d, lamp - Vec2{2, 2}, 4, {1, .97, .85, .9});
  // Three to five dots on each arm, changing three times a second: at t .4, int(1.2) is 1, so n is
  // 4.
  int n = 3 + int(3 * sky.t) % 3;
  for (int i = 3; i < n + 3; i++)
    for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      dot(d, lamp + way * i - Vec2{1, 1}, 2, {1, .95, .8, .5 * (1 - (i - 3.) / n)});
}

void draw_comets(Draw &d, const Sky &sky, Vec2) {
  Rng dice = sky.dice("comets");
  Star *sun = stars.first();
  // All tails share the direction from the star to the view. With no star, or with the view right
  // on it, there is no direction to take, so they point right.
  Vec2 away = sun && distance(sun->pos, sky.cam) > 1 ? aim(sun->pos, sky.cam) : Vec2{1, 0};
  for (int i = 0; i < 22; i++) {
    Vec2 pos{dice.real(0, SKY_TILE.x), dice.real(0, SKY_TILE.y)};
    double length = dice.real(24, 120), bend = dice.real(-.25, .25), speed = dice.real(1, 4);
    Color dust = dice.chance(.6) ? Color("#ffe8c0") : "#ffd6a0";
    Vec2 p = round(sky.at(pos + Vec2{speed, .3 * speed} * sky.t, .05));
    // Places wrap at the tile's end, so a head at 100 short of it goes to -100, and its tail
    // reaches into view from the left.
    if (p.x > SKY_TILE.x - 200) p.x -= SKY_TILE.x; // its tail may still be in view
    if (p.y > SKY_TILE.y - 200) p.y -= SKY_TILE.y;
    Vec2 way = away.turned(.6 * bend), side{way.y, -way.x};
    int n = int(1.3 * length);
    // The straight tail: a length of 100 gives 130 dots, one pixel apart, fading evenly.
    for (int k = 0; k < n; k++) dot(d, round(p + way * (2 + k)), 1, fade("#8ad8ff", .45 * (1 - double(k) / n)));
    n = int(length / 2);
    for (int k = 0; k < n; k++) { // its dust lags behind, ever wider
      double t = double(k) / n, wide = 1 + 3 * t;
      // The offset grows with the square of t: a tail of length 100 ends 35 px to the side. bend
      // decides which side.
      Vec2 q = p + way * (2 + 2 * k) + side * (t * t * length * .35 * (bend < -.01 ? -1 : 1));
      Vec2 size = Vec2{2, 2} + round(Vec2{abs(side.x), abs(side.y)} * wide);
      d.rect({round(q - side * (wide / 2)), size}, fade(dust, .4 * (1 - t) * (1 - t)));
    }
    dot(d, p - Vec2{2, 2}, 4, fade(dust, .18));
    dot(d, p - Vec2{1, 1}, 2, {1, 1, 1, .9});
  }
}

// Lanes of dotted light, with beacons, and ships both ways.
constexpr double LANE = .03, APART = 1100, BEACONS = 160;

// It starts anew with each beacon that the view has passed; `passed` keeps its ships where they are.
void draw_lane(Draw &d, const Sky &sky, Vec2 start, Vec2 way, double span, double passed, double bright, int lane) {
  const Rect seen = Rect{{}, VIEW}.grow(4);
  for (int i = 0; i < span; i += 5)
    if (Vec2 q = round(start + way * i); seen.has(q)) dot(d, q, 1, {.5, .8, .62, .22 * bright});
  for (double i = 0; i < span; i += BEACONS) {
    // Each beacon alternates between .35 and .95. The next one is 160 * .013 = 2.08 steps ahead, a
    // little more than a whole blink, so the light seems to run along the lane.
    double blink = .35 + .6 * (int(1.5 * sky.t + .013 * i) % 2);
    Vec2 q = round(start + way * i);
    if (!seen.has(q)) continue;
    dot(d, q - Vec2{2, 2}, 4, {.5, 1, .65, .15 * blink * bright});
    dot(d, q - Vec2{1, 1}, 2, {.6, 1, .7, blink * bright});
  }
  Vec2 side{way.y, -way.x};
  for (int stream : {0, 1})
    for (int k = 0; k < 9; k++) {
      double h = noise(lane * 31 + k, stream, 77), ahead = stream ? -1 : 1;
      // When the view's shift goes from 159 to 161, the lane's start falls back from 159 to 1
      // while `passed` goes from 0 to 160. The sum grows by 2, so the ships don't jump.
      double at = mod(k * span / 9 + 90 * h + sky.t * (14 + 10 * h) * ahead + passed, span);
      Vec2 q = round(start + way * at + side * (2 * ahead)), f = way * ahead;
      if (!seen.has(q)) continue;
      dot(d, q - Vec2{1, 1}, 2, {1, 1, .95, .9 * bright});
      dot(d, round(q - f * 2) - Vec2{1, 1}, 2, {.6, .62, .7, .5 * bright});
      dot(d, round(q - f * 4) - Vec2{1, 1}, 2, {1, .35, .3, .8 * bright});
    }
}
void draw_lanes(Draw &d, const Sky &sky, Vec2) {
  constexpr struct {
    Vec2 from;
    double angle, bright;
  } LANES[] = {{{0, .28}, -.18, 1}, {{0, .74}, .09, .7}, {{.62, 0}, 1.25, .5}};
  double span = 1.6 * VIEW.length();
  Vec2 shift = sky.cam * -LANE, mid = VIEW / 2;
  for (int i = 0; i < 3; i++) {
    Vec2 way = polar(LANES[i].angle), side{way.y, -way.x};
    // The lane's distance from the middle of the view, sideways, wrapped so that the same lane
    // comes again every 1100 px. Of the three copies, those that could touch the view are drawn.
    double across = mod(dot(LANES[i].from * VIEW + shift - mid, side), APART), gone = dot(shift, way),
           along = mod(gone, BEACONS);
    for (int copy : {-1, 0, 1})
      if (double off = across + copy * APART; abs(off) < .55 * VIEW.length())
        draw_lane(d, sky, mid + side * off - way * (span / 2 - along), way, span, gone - along, LANES[i].bright, i);
  }
}

// Embers rise on a wind, ash falls.
void drift(Draw &d, const Sky &sky, const Color (&colors)[4], Vec2 wind, bool ash) {
  constexpr Color HOT[] = {"#ff9a40", "#e05a20"};
  constexpr struct {
    double factor;
    int count, side;
    double alpha;
  } LAYERS[] = {{.04, 90, 1, .7}, {.09, 55, 2, .9}, {.16, 30, 2, 1}};
  // The field is larger than the view and is moved back by a fifth of it below, so that what wraps
  // round does so out of sight.
  const Vec2 field = VIEW * 1.4;
  for (int l = 0; l < 3; l++)
    for (int i = 0; i < LAYERS[l].count; i++) {
      double hs = noise(i, l, 403);
      // The nearer layers drift faster: the last one at twice the pace of the first.
      Vec2 way = wind * Vec2{1 + 1.6 * hs, 1 + 2 * hs} * (1 + .5 * l);
      Vec2 from = field * Vec2{noise(i, l, 401), noise(i, l, 402)} + way * sky.t;
      Vec2 p = round(sky.at(from, LAYERS[l].factor, field) - VIEW * .2);
      double flick = .5 + .5 * std::sin(sky.t * (3 + 5 * hs) * (ash ? .3 : 1) + 1.7 * i),
             alpha = (.45 + .55 * flick) * LAYERS[l].alpha;
      // 0 is the hottest colour. A bright flicker with a low hash gives 0, a dark one with a high
      // hash 3; the clamp catches the rest.
      int heat = clamp(int(2 * (1 - flick) + 2 * hs), 0, 3);
      if (!ash && l == 2) dot(d, p - Vec2{1, 1}, 4, fade(colors[2], alpha / 4));
      dot(d, p, LAYERS[l].side, fade(ash && i % 9 == 0 ? HOT[heat % 2] : colors[heat], alpha));
      // Only the fastest embers leave a trail: three dots against the wind, at .38, .26 and .14 of
      // their alpha.
      for (int k = 1; !ash && hs > .7 && k < 4; k++)
        dot(d, round(p - unit(way) * (1.5 * k)), 1, fade(colors[min(heat + 1, 3)], alpha * (.5 - .12 * k)));
    }
}
void draw_embers(Draw &d, const Sky &sky, Vec2) {
  drift(d, sky, {"#ffe0a0", "#ff9a40", "#e05a20", "#8a2a14"}, {6, -3}, false);
}
void draw_ash(Draw &d, const Sky &sky, Vec2) {
  drift(d, sky, {"#d8d4cc", "#a09a92", "#6e6a66", "#4a4644"}, {-2, 5}, true);
}

// These rows have no picture, but draw alone already makes the sky known to draw_far, so no giant
// hangs behind them.
const Rows<FarSky> here{{.key = "lamps", .draw = draw_lamps}, {.key = "comets", .draw = draw_comets},
  {.key = "lanes", .draw = draw_lanes}, {.key = "embers", .draw = draw_embers}, {.key = "ash", .draw = draw_ash}};
} // namespace
