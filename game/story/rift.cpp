// The Rift, a tear between a world of ice and a world of fire: as it stands, as it shuts, as it opens.
#include "game/fx/ship_art.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr Color VIOLET = "#a070ff", VOID = "#05030c", HULL = "#d8dce4";
// REACH is a little more than the longer half, 87 rows, so the openness at either tip stays just
// above zero.
constexpr double TOP = -82, BOTTOM = 91, MIDDLE = 5, REACH = 88; // of the tear

// The world of ice from nearby: old cracks that have healed, craters, and the day's edge.
constexpr double R = 262;
constexpr Vec2 CORNER{-292, 196}; // the world's middle
Canvas paint_ice(const int *) {
  static const Ramp ice{"#05080f", "#0b1626", "#14304a", "#255676", "#4a86a6", "#86bcd2", "#c6e8f2", "#f4feff"};
  auto n = [](Vec2 p, int seed, double cell) { return PIX::snoise(p.x, p.y, seed, cell); };
  return Canvas(paint(320, 360, [=](int x, int y) -> Color {
    Vec2 d = (Vec2{x, y} + View::ALL.at() - CORNER) / R, sun{.62, -.62};
    // Measured in radii from the world's middle, k is 1 at the rim. The root is the height of the
    // ball toward the eye and gives a little light to its face; max keeps it from a negative
    // number outside the rim.
    double k = d.length(), beyond = R * (k - 1), day = dot(d, sun) + .12 * std::sqrt(max(1 - k * k, 0));
    if (beyond > 0) { // its air
      double thin = clamp(1 - beyond / 13, 0, 1);
      return fade("#86d2f4", std::floor(6 * thin * thin * max(day + .2, 0) + PIX::dither(x, y)) / 9);
    }
    // A bright rim on the day side only: 1.4 pixels wide where day is .2, the full 3.5 from .35
    // on, and none below .1, where the limit turns negative.
    if (-beyond < min(3.5, 14 * (day - .1))) return ice[7];
    // Unrolls the ball, so that its markings crowd together toward the rim: there 262 pixels hold
    // about 347 of pattern. The .97 keeps the slope of asin finite at the rim, and max keeps the
    // middle from a division by zero.
    Vec2 on = d * (R * std::asin(.97 * k) / max(k, .01));
    Vec2 p = on + Vec2{n(on, 21, 60) - .5, n(on, 23, 60) - .5} * 26 + Vec2{n(on, 22, 17) - .5, n(on, 24, 17) - .5} * 7;
    double land = .55 * n(p, 25, 74) + .3 * n(p, 26, 29) + .15 * n(p, 27, 10), light = max(day, 0);
    double shade = .02 + .86 * std::pow(light, 1.35) + .34 * (land - .5) * (.4 + light);
    double wide = .006 + .03 * n(p, 36, 50);
    // A crack runs where a noise field crosses .5, which is a thin winding line. With wide at .02,
    // a noise of .505 is off by .01 and darkens, .515 is off by .03 and gets the lit edge, and .53
    // is left alone.
    auto crack = [&](double at, double wide, double dark) { // with a lit edge
      double off = abs(at - .5) * 2;
      shade += off < wide ? -dark : off < wide + .022 ? .4 * dark : 0;
    };
    // Squeezing one axis before the lookup stretches the cracks along it: these run mostly up and
    // down, the next, with the axes swapped, mostly across.
    crack(n({p.x, .6 * p.y}, 31, 96), 1.5 * wide, .24);
    crack(n({p.y, .55 * p.x}, 33, 64), wide, .2);
    if (land > .52) crack(n(p, 35, 31), .03, .12);
    constexpr double CELL = 58;
    // Craters sit one to a cell at most. The neighbours are searched too, since a crater can be 18
    // pixels in radius while its middle may lie less than 12 from the border of its cell.
    for (int i = 0; i < 9 && day > .05; i++) {
      Vec2 c = floor(on / CELL) + Vec2{i % 3 - 1, i / 3 - 1};
      auto r = [&](int s) { return PIX::noise(int(c.x), int(c.y), s); };
      Vec2 q = (on - (c + Vec2{.2 + .6 * r(42), .2 + .6 * r(43)}) * CELL) / (3 + 15 * std::pow(r(44), 3));
      // The raised rim is bright on its sunward side, while inside the sign turns and the wall
      // next to the sun lies in shade.
      if (double far = q.length(); r(41) > .55 && far < 1) shade += .2 * dot(q, sun) * (far > .72 ? 1 : -1) - .04;
    }
    return pick(ice, shade, x, y, SOFT);
  }));
}
Canvas paint_vessel(const int *k) { return Canvas(huginn(40, *k)); }

// One of them is so near that it fills a corner; from there the other is a spark.
void worlds(const View &v) {
  constexpr double THROB[] = {.55, .7, .85, 1, .85, .7};
  constexpr Vec2 EMBER{236, -88};
  double throb = THROB[v.turn(5, 6)];
  v.d->pic(sprite("ice_near", {}, paint_ice), View::ALL.at());
  v.light(EMBER, {52, 52}, {1, .35, .1, .34 * throb}).pic(fire_disc(22), EMBER);
  v.pic(fire_glow(22), EMBER, 0, {1, 1, 1, throb});

  // Each sends its own kind of dust toward the tear.
  for (int i = 0; i < 36; i++) {
    // A grain needs ten seconds for its way, and k * k makes it slow at first and fast near the
    // tear. The ends are spread from -62 to 78, within the height of the tear.
    double k = mod(.29 * i + .1 * v.t, 1.), bright = std::sin(PI * k) > .5 ? .9 : .4, end = -62 + 4 * i;
    Vec2 from = CORNER + polar(-1.15 + 1.1 * PIX::noise(i, 3, 353)) * (R + 2);
    v.dot(mix(from, Vec2{-5, end}, k * k), fade(lighten(FROST, .4), bright));
    if (i % 3 == 0) v.dot(mix(EMBER - Vec2{24, -6}, Vec2{5, end}, k * k), fade(FIRE, bright));
  }
  if (v.cutscene == "intro") // and somebody listens
    v.pic(
      sprite("listener", {v.turn(8, 3)}, paint_vessel), round(Vec2{-196 + 2.2 * min(v.t, 20), 62 - .8 * min(v.t, 20)}));
}

// `shut` from 0 to 1 seals it from both ends toward the middle.
void tear(const View &v, double shut) {
  int pulse = v.turn(4, 4), flicker = int(v.t * 6);
  v.light({0, MIDDLE}, {80, 120}, fade(VIOLET, (.3 + .03 * pulse) * (1 - shut)));
  for (double y = TOP; y <= BOTTOM; y++) {
    double lid = abs(y - MIDDLE) / REACH, edge = 1 - lid;
    double jag = 6 * edge * (PIX::snoise(y, flicker, 351, 3) - .5) + 2 * std::sin(.05 * y + 1.5 * v.t),
           x = std::round(jag - .16 * (y - MIDDLE));
    double open = max(edge, 0) * (2 + 3 * PIX::snoise(y, 7, 352, 9));
    // Closes the tips first: at a shut of .5 the rows with a lid above .475 are sealed. The factor
    // 1.05 brings the limit below zero at 1, without which the row at MIDDLE, whose lid is 0,
    // would stay open.
    if (shut > 0 && lid > 1 - 1.05 * shut) {
      if (shut < 1) v.dot({x, y}, fade(GLEAM, .5 * (1 - shut)));
      continue;
    }
    open = std::round(open * (1 - shut));
    edge *= 1 - .6 * shut;
    // Drawn from the widest glow to the black core, so each row covers the middle of the last.
    // Even with open at 0 one pixel remains.
    auto row = [&](double beyond, Color c) { v.rect({x - open - beyond, y, 2 * (open + beyond) + 1, 1}, c); };
    row(7, fade(VIOLET, (.05 + .012 * pulse) * edge));
    row(3, fade(lighten(VIOLET, .3), .16 * edge));
    row(0, VOID);
    v.dot({x - open - 1, y}, fade(GLEAM, edge > .15 ? .95 : .4))
      .dot({x + open + 1, y}, fade(GLEAM, edge > .15 ? .7 : .3));
  }
  for (int i = 0; shut < .7 && i < 16; i++) { // light that is drawn in
    double k = mod(PIX::noise(i, 1, 353) + .25 * v.t, 1.), x = 90 * (1 - k) + 6, length = std::floor(2 + 10 * k);
    v.rect({i % 2 ? x - length : -x, -70 + 150 * PIX::noise(i, 2, 353), length, 1}, {1, 1, 1, .15 + .45 * k});
  }
}

void rift(const View &v) {
  worlds(v);
  // The comparison gives 0 or 1. At 1 the glow has no alpha, the rows are skipped and the streaks
  // do not run, so nothing but the worlds is seen.
  tear(v, v.before == "rift_close"); // it stays shut
}

void rift_close(const View &v) {
  // Shutting starts at .6 seconds and ends at 3.6, which is the moment when the spark below
  // begins; both times have to move together.
  double shut = clamp((v.t - .6) / 3, 0, 1);
  worlds(v);
  v.light({0, 3}, {36, 98}, fade(GLEAM, .35 * (1 - shut)));
  tear(v, shut);
  if (double f = (v.t - 3.6) / 1.6; f > 0 && f < 1) { // its last spark
    double r = std::round(2 + 40 * f);
    v.light({0, 4}, {r + 8, r / 2 + 8}, fade(GLEAM, .7 * (1 - f)));
    v.rect({-r, 4, 2 * r, 1}, fade(GLEAM, 1 - f)).rect({-1, 4 - r / 4, 3, r / 2}, fade(GLEAM, .6 * (1 - f)));
  }
  v.pic(own_ship(v, 40), {-60, 80 + std::round(2 * std::sin(1.2 * v.t))});
}

// Ships that tumble toward the gate, end over end.
void drawn_in(const View &v) {
  for (int i = 0; i < 6; i++) {
    int side = i % 2 ? 1 : -1;
    // Follows lasting rather than t, so the ships do not jump back when the next panel keeps the
    // picture. The fastest stops after 63 steps of drift, still at least 11 pixels short of the
    // gate.
    double drift = min(v.lasting, 14) * (2 + .5 * i);
    // Tumbling is faked in three stages, one for each 5 pixels of drift: the hull gets shorter by
    // 3 and higher by 1, as if it turned toward the eye.
    int tilt = int(drift / 5 + i) % 3;
    Vec2 size{15 - i - 3 * tilt, 4 + tilt};
    Vec2 at = floor(Vec2{side * (112 + 14 * PIX::noise(i, 1, 362) - 1.6 * drift), -64 + 25 * i} - size / 2);
    for (int j = 0; j < 10; j++)
      v.rect({at.x + (side < 0 ? size.x - 1 - 2 * j : 2 * j), at.y + 1, 2, 1}, fade(GLEAM, .35 * (1 - j / 10.)));
    v.rect({at, size}, HULL).rect({at.x, at.y, size.x, 1}, {}).rect({at.x, at.y + size.y, size.x, 1}, "#6a7280");
    v.rect({side < 0 ? at.x + size.x : at.x - 2, at.y + 1, 2, size.y - 2}, "#b8c0cc"); // the bow
    v.rect({at.x + 2, at.y - 2, max(size.x / 3, 2), 2}, "#a8b0bc");
    if (int(6 * v.t + i) % 4 == 0) v.rect({at.x + std::floor(size.x / 2), at.y - 1, 2, 1}, "#ff6a5a");
  }
}

void rift_open(const View &v) {
  worlds(v);
  tear(v, 0);
  double wide = 6 + 10 * min(v.lasting, 4), throb = .9 + .1 * std::sin(5 * v.t);
  v.light({0, 3}, {4 * wide + 40, 150}, fade(TEAL, .6 * throb)).light({0, 3}, {1.5 * wide + 4, 108}, fade(TEAL, throb));
  v.light({0, 3}, {1.2 * wide, 100}, GLEAM).light({0, 3}, {.8 * wide, 92}, fade({}, throb));
  double k = min(v.lasting, 6) / 6;
  v.rect({floor({-140 + 140 * k, 60 - 60 * k}), Vec2{3, 2}}, k < .9 ? Color() : "#2aa08e");
  if (v.panel >= 2) drawn_in(v);
}

// The particles hardly move by themselves; the negative radial pull draws them in and the tangent
// bends their way. The radius also tells Picture::enter to centre them on the heart.
Emit swirl(int amount, double life, double radius, Range in, Range round, Color c) {
  return {.tex = "px2",
    .amount = amount,
    .lifetime = life,
    .local = true,
    .radius = radius,
    .ring = true,
    .spread = 180,
    .speed = {0, 4},
    .radial = in,
    .tangent = round,
    .colors = PFX::fade_in_out(c, .85)};
}
const Rows<Tableau> here{
  {"rift", rift, {swirl(90, 3, 260, {-70, -40}, {40, 70}, "#c08aff")}},
  {"rift_close", rift_close},
  {"rift_open", rift_open, {swirl(140, 2, 300, {-150, -90}, {20, 50}, TEAL)}},
};
} // namespace
