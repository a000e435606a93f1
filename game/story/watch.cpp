// The bridge of the old ship: three stone records, the chart in them, and the way to the Rift.
#include "game/fx/runes.hpp"
#include "game/story/crystal.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr Vec2 MIDDLE{0, -5}, WINDOW{218, 112}; // of the window; half of it
constexpr int DECK = 78;                        // the row on which the records lie
constexpr double RECORDS[] = {-110, 0, 110};

// Works in view coordinates, so the constants above also place what the other functions draw over
// it. The table is tested first, because the window's ellipse reaches down to y = 107 while the
// table begins at y = 52.
Canvas paint_bridge(const int *) {
  const Ramp stone{"#05070a", "#0b1013", "#141b1f", "#212c31", "#34444a", "#52676c"};
  Canvas c(paint(640, 360, [&](int px, int py) -> Color {
    double x = px + View::ALL.x, y = py + View::ALL.y;
    double edge = ((Vec2{x, y} - MIDDLE) / WINDOW).length(), desk = (y - DECK + 26) / 30, half = 190 + 76 * desk;
    if (desk >= 0 && abs(x) < half) { // a table of stone, worn where hands have lain
      if (y < DECK + 22)
        return abs(x) > half - 3 || desk < .06
          ? stone[5]
          : pick(stone, .4 + .16 * desk - .3 * abs(x) / half + .14 * (PIX::snoise(x, y * 2, 3, 9) - .5), px, py, SOFT);
      if (y < DECK + 27) return stone[size_t(y < DECK + 23 ? 4 : 1)];
      return pick(stone, .3 - (y - DECK - 27) / 160 + (mod(x, 60.) < 2 ? -.14 : 0), px, py, SOFT);
    }
    // Left transparent: window() paints first and shows through this hole.
    if (edge < 1) return {0, 0, 0, 0};
    double a = angle(Vec2{x, y} - MIDDLE);
    if (edge < 1.17) { // the frame, of wedges
      bool joint = mod(a, PI / 15) < .012;
      return pick(
        stone, (edge < 1.025 ? .95 : .66 - 2.2 * (edge - 1)) - .14 * std::sin(a) - (joint ? .3 : 0), px, py, SOFT);
    }
    // Rings of blocks outside the frame. Course 0 has 9 blocks to the half turn, course 1 has 10,
    // and odd courses are shifted by half a block so that the joints don't line up.
    double ring = (edge - 1.17) / .13, course = std::floor(ring), wedge = a * (9 + course) / PI + .5 * mod(course, 2.);
    double shade =
      .3 - .035 * course + .12 * (PIX::noise(int(std::floor(wedge)), int(course), 361) - .5) - .05 * std::sin(a);
    if (mod(ring, 1.) < .09 || mod(wedge, 1.) < .03) shade -= .16;
    return pick(stone, shade, px, py, SOFT);
  }));
  for (int s : {-1, 1}) // two seats, empty
    c.limb({{320 + s * 270, 360}, {320 + s * 262, 268}, {320 + s * 250, 226}}, {74, 60, 42},
      tone(stone, .3, .12 * s, .2, SOFT));
  return c;
}

Canvas paint_rune(const int *k) { return Canvas(Runes::rune_image(Runes::FUTHARK[k[0]], 13, TEAL)); }
// k[0] picks the stone and seeds its grain, so it must stay within 0 to 2, as the loop in
// records() keeps it.
Canvas paint_record(const int *k) {
  constexpr Color STONES[] = {"#8c8476", "#7f7a70", "#918878"};
  const Ramp stone = material_ramp(STONES[*k]);
  Canvas c(74, 30);
  c.poly({{8, 1}, {66, 1}, {72, 19}, {2, 19}}, [&](double, double, int x, int y) {
    return pick(stone, .74 - .012 * y + .2 * (PIX::snoise(x, y * 2, *k, 7) - .5), x, y, SOFT);
  });
  c.rect(2, 19, 71, 9, tone(stone, .3, .1, .1)).line({8, 1}, {66, 1}, stone[5]).line({2, 19}, {72, 19}, stone[5]);
  return c.outline(INK);
}

void pulse(const View &v, double strength) { // light runs along the table
  for (double x = -250; x < 250; x++) {
    // The phase depends on the distance from the middle, so crests run outward to both ends at 5 /
    // .035, about 143 pixels a second. Brightness starts from zero at .2, so dashes don't pop in.
    double wave = std::sin(5 * v.t - .035 * abs(x));
    if (mod(x, 6.) < 3 && wave > .2) v.d->rect({x, DECK + 24, 1, 2}, fade(TEAL, strength * min(1, 1.5 * (wave - .2))));
  }
}

// lit counts records from the left: 1.5 gives full, half and dark, and 3 or more lights them all.
void records(const View &v, double lit) {
  for (int i = 0; i < 3; i++) {
    Vec2 at{RECORDS[i], DECK + 2 * (i % 2)};
    double k = clamp(lit - i, 0, 1),
           voice = k * (.7 + .3 * std::sin(9 * v.t + 2 * i) * std::sin(3.1 * v.t)); // one voice, in all of them
    v.pic(sprite("record", {i}, paint_record), at);
    v.light(at - Vec2{0, 6}, {50, 24}, fade(TEAL, .3 * voice));
    // The steps 3 and 7 give twelve different runes: 0, 3, 6, 9, then 7, 10, 13, 16, then 14, 17,
    // 20, 23. An unlit one keeps .15 so that it can still be made out.
    for (int r = 0; r < 4; r++)
      v.pic(sprite("watch_rune", {mod(3 * r + 7 * i, 24)}, paint_rune), at + Vec2{-21 + 14 * r, -5}, 0,
        {1, 1, 1, .15 + .85 * voice});
    Vec2 lamp = at - Vec2{0, 34}; // and a lamp over each
    v.light(lamp, {34, 34}, fade(GLEAM, .75 * voice))
      .rect({lamp - Vec2{2, 3}, Vec2{4, 6}}, mix(Color("#2a3a3e"), GLEAM, k))
      .rect({lamp.x - 1, lamp.y + 3, 2, 20}, "#212c31");
  }
}

void window(const View &v) { row<Tableau>("rift")->paint(v); }
// Must follow window(), because the backdrop covers what lies outside the ellipse. lit is no
// fraction: the runes at the two ends are full at 1 and the one at the top at 8, so 99 means all.
void frame(const View &v, double lit) {
  v.backdrop("watch_bridge", paint_bridge);
  v.light({0, DECK + 6}, {230, 22}, fade("#a070ff", .12));
  for (int i = 0; i < 15; i++) { // runes round the window, from its ends to its top
    double a = PI + PI * (i + .5) / 15, order = abs(i - 7), on = clamp(lit - (7 - order), 0, 1);
    Vec2 at = MIDDLE + polar(a) * WINDOW * 1.085;
    if (on > 0) v.light(at, {16, 16}, fade(TEAL, .35 * on));
    v.pic(sprite("watch_rune", {5 * i % 24}, paint_rune), at, 0, {1, 1, 1, .16 + .84 * on});
  }
}

void watch_records(const View &v) {
  window(v);
  frame(v, 5 * v.t);
  records(v, 1.6 * v.t);
}

// The chart stands in the air over the records: currents, the gate, and the way there.
void watch_route(const View &v) {
  window(v);
  frame(v, 99);
  records(v, 3);
  constexpr Rect BOX{-170, -58, 340, 92};
  constexpr Vec2 GATE{90, -14}, START{BOX.x + 20, BOX.y + BOX.h - 16};
  for (double from : RECORDS)
    for (double y = BOX.bottom(); y < DECK - 30; y++)
      if (mod(y + std::floor(20 * v.t), 5.) < 3)
        v.d->rect({std::floor(from + .3 * from * (y - DECK + 30) / 40), y, 1, 1}, fade(TEAL, .7));
  v.rect(BOX, {.03, .15, .14, .62}).box(BOX, fade(TEAL, .5));
  for (double x = BOX.x + 17; x < BOX.right(); x += 17) v.d->rect({x, BOX.y + 1, 1, BOX.h - 2}, fade(TEAL, .07));
  for (int d = 0; d < 6; d++) // they all run toward it
    for (double x = BOX.x + 2; x < BOX.right() - 2; x++) {
      // The gate stands at u = 260 / 340, about .76, where both smoothsteps below are near 1.
      // There a current has closed about nine tenths of its distance to GATE.y, and beyond it they
      // spread again.
      double u = (x - BOX.x) / BOX.w, y = BOX.y + 10 + 14 * d + 6 * std::sin(5 * u + .9 * d);
      // Dashes of five in nine, moving right at 14 pixels a second. The added 10000 keeps the sum
      // positive, since a negative remainder would pass the test and close the gaps.
      if (int(x + 400 - 14 * v.t + 7 * d + 10000) % 9 < 5)
        v.d->rect({x, std::floor(mix(y, GATE.y, smoothstep(.2, .76, u) * smoothstep(1.1, .74, u) * .9)), 1, 1},
          fade("#3fa898", .7));
    }
  v.light(GATE, {30, 40}, {.63, .44, 1, .7});
  for (int y = -18; y <= 18; y++)
    v.d->rect({GATE.x - (18 - abs(y)) / 5, GATE.y + y, 2 * ((18 - abs(y)) / 5) + 1, 1}, "#a070ff");
  v.rect({GATE - Vec2{1, 1}, Vec2{3, 3}}, GOLD);

  // The sway is zero at both ends, by the sine at u = 0 and by 1 - u at u = 1, so the line meets
  // START and GATE exactly.
  auto way = [&](double u) { return mix(START, GATE, u) + Vec2{0, 16 * std::sin(9 * u) * (1 - u)}; };
  double drawn = min(v.t / 2.4, 1);
  for (int i = 0; i < int(120 * drawn); i++) v.line(way(i / 120.), way((i + 1) / 120.), GOLD);
  v.light(way(drawn), {14, 14}, fade(GOLD, .8)).rect({floor(way(drawn)) - Vec2{1, 1}, Vec2{3, 3}}, {});
  v.ring(START, 5, GOLD).dot(START, GOLD);
}

// Three long, one short; then they go back to their post.
void old_ships(const View &v) {
  // The long flashes last .8 and start at beats 0, 1.1 and 2.2; the short one runs from 3.3 to
  // 3.6. After second 7 the ships speed away: 5 pixels by second 8, 20 by second 9.
  double beat = v.t - 1.5, leaves = max(v.t - 7, 0);
  bool lit = beat > 0 && (beat < 3.3 ? mod(beat, 1.1) < .8 : beat < 3.6);
  for (Vec2 from : {Vec2{52, -44}, {104, -16}}) {
    Vec2 at = floor(from + Vec2{5 * leaves * leaves, 2 * std::sin(1.1 * v.t + from.x)});
    v.pic(skid_flight(v, 40), at);
    if (lit) v.light(at, {34, 26}, GLEAM).rect({at - Vec2{1, 1}, Vec2{3, 3}}, {});
  }
}

void watch_drive(const View &v) {
  window(v);
  // The ships and the Rift's light go in before frame(), so that wall and table cover whatever
  // reaches past the window.
  if (v.cutscene == "ending") old_ships(v);
  double wide = 8 + 6 * min(v.t, 4), throb = .85 + .15 * std::sin(3 * v.t);
  if (v.before != "rift_close") // the Rift answers
    v.light({0, 3}, {5 * wide, 130}, fade(TEAL, .5 * throb)).light({0, 3}, {2.2 * wide, 110}, fade(GLEAM, .8 * throb));
  frame(v, 99);
  records(v, 3);
  v.light({0, DECK - 4}, {240, 40}, fade(TEAL, .25 * throb));
  pulse(v, 1);
  if (v.cutscene != "ending") return;
  Vec2 key{-55, DECK + 2 + std::round(std::sin(1.6 * v.t))}; // it lies on the table and hums
  v.light(key, {40, 34}, fade(TEAL, .6)).pic(sprite("crystal", {8, v.turn(4, PULSES)}, paint_crystal), key);
  // Four sparks a quarter turn apart circle the key on a flattened path, each blinking in its own
  // phase.
  for (int i = 0; i < 4; i++)
    if (std::sin(4 * v.t + 1.7 * i) > .3) v.dot(key + polar(2 * v.t + i * PI / 2) * Vec2{15, 11}, "#b8fff0");
}

const Rows<Tableau> here{{"watch_records", watch_records}, {"watch_route", watch_route}, {"watch_drive", watch_drive}};
} // namespace
