// The laboratory under alarm: the elder stands, the soldiers come.
#include "game/fx/trooper_art.hpp"
#include "game/story/cast.hpp"

namespace {
constexpr int FLOOR = 44, W = 320, H = 180, TOP = -68;
constexpr int DOOR = 96, WINDOW = -34; // columns

Canvas paint_lab(const int *) {
  const Ramp steel{"#0b0e18", "#161c2c", "#222b40", "#323e58", "#4a5876", "#7486a4"};
  // Puts 0, 0 in the middle column, 68 rows below the top, so that the picture is painted in the
  // same coordinates as the figures in boarding().
  Canvas c(W, H, {W / 2, -TOP});
  c.rect(-W / 2, TOP, W, H, [&](double, double, int x, int y) { // panels with rivets, darker toward the floor
    if (y >= FLOOR) return pick(steel, .42 - (y - FLOOR) / 90., x, y, SOFT);
    // Panels of 40 by 32. Remainder 0 is the dark seam and 1 the lit edge beside it; the rivets
    // sit near the four corners.
    int px = mod(x, 40), py = mod(y + 8, 32);
    double shade = .42 - .16 * (y - TOP) / (FLOOR - TOP) + .05 * PIX::noise(x / 40, y / 32, 5);
    if (!px || !py) return steel[0];
    if (px == 1 || py == 1) shade += .16;
    if ((px == 4 || px == 37) && (py == 4 || py == 29)) shade += .3;
    return pick(steel, shade, x, y, SOFT);
  });
  for (int y : {TOP + 12, TOP + 17}) // pipes under the ceiling
    c.rect(-W / 2, y, W, 3, steel[2]).rect(-W / 2, y, W, 1, steel[4]);
  for (int x = -W / 2 + 20; x < W / 2; x += 64) c.rect(x, TOP + 10, 4, 12, steel[3]).rect(x, TOP + 10, 1, 12, steel[5]);
  c.rect(-W / 2, TOP, W, 7, steel[0]).rect(-W / 2, FLOOR, W, 1, steel[5]).rect(-W / 2, FLOOR - 4, W, 3, steel[1]);
  // Each seam ends twice as far from the middle as it began, which makes the floor come toward the
  // viewer.
  for (int x = -W / 2; x < W / 2; x += 26) c.line({x, FLOOR + 1}, {x * 2, H + TOP}, steel[0]); // the floor's seams

  // A window, and what fills it: the hull of the white ship.
  c.rect(WINDOW - 26, -38, 52, 34, steel[4]).rect(WINDOW - 25, -37, 50, 32, steel[1]);
  c.rect(WINDOW - 23, -35, 46, 28, [](double, double dy, int x, int y) -> Color {
    // The hull's lower edge slants, rising by one pixel in five to the right. Below it is space,
    // with a star where the noise is at its very highest.
    if (y > -15 - (x - WINDOW) * .2) return PIX::noise(x, y, 3) > .985 ? Color("#a8b8d8") : "#04050b";
    if (mod(x + y / 6, 14) == 0 || mod(y, 7) == 0) return "#a4acba";
    return mix(Color("#e4e8ee"), Color("#9aa4b6"), (dy + 1) / 2);
  });
  c.rect(WINDOW, -35, 1, 28, steel[4]);

  // The hole that they came through.
  for (int y = -30; y <= FLOOR + 6; y++)
    for (int x = DOOR - 40; x < DOOR + 50; x++) {
      // Measures in the hole's own half axes, 27 and 34, so that r is 1 on a plain ellipse. Noise
      // taken by the angle then tears the rim.
      Vec2 p = (Vec2{x, y} - Vec2{DOOR + 5, 14}) / Vec2{27, 34};
      double r = p.length() + .22 * PIX::snoise(angle(p) * 6 + 40, 0, 8);
      // On the floor just the bright inside is painted; glow and soot would lie wrong there, over
      // the boards in front of the wall.
      if (y >= FLOOR && r > .95) continue;
      // Outward from the middle: the light of their ship, a thin glowing rim up to 1.09, then soot
      // that thins out pixel by pixel.
      if (r < 1)
        c.set_px(x, y, pick(Ramp{"#f4f8ff", "#d0dcec", "#98a8c4", "#5a6884"}, r * r * .9, x, y));
      else if (r < 1.09)
        c.set_px(x, y, r < 1.04 ? Color("#ffb050") : "#a83a18");
      else if (PIX::dither(x, y) > (r - 1.09) * 4)
        c.set_px(x, y, "#07080c");
    }
  return c;
}

void bench(const View &v) {
  // The origin is the table top, 15 above the floor, so the legs, 12 long from 3 down, just reach
  // it.
  Pen p = v.here({-96, FLOOR - 15});
  p.rect({-24, 0, 50, 3}, "#74849c")
    .rect({-24, 0, 50, 1}, "#a8b4c8")
    .rect({-21, 3, 3, 12}, "#3a4458")
    .rect({20, 3, 3, 12}, "#3a4458");
  p.rect({-8, -9, 20, 9}, "#1a1e2a").rect({-8, -9, 20, 1}, "#3a4458"); // what hums with the crystal
  // Half a second bright, half a second dim; the light at the end takes the same colour, so the
  // glow on the bench keeps time.
  Color screen = int(4 * v.t) % 4 < 2 ? Color("#5fe0c4") : "#2aa08e";
  for (int i = 0; i < 16; i++) p.dot({-6 + i, -5 + std::round(2.4 * std::sin(.9 * i + 7 * v.t))}, screen);
  p.rect({-20, -5, 4, 5}, "#c8ccd4").rect({-16, -4, 1, 2}, "#c8ccd4"); // somebody's cup
  v.light({-94, FLOOR - 20}, {26, 18}, fade(screen, .35));
}

void boarding(const View &v) {
  v.backdrop("story_lab", paint_lab);
  bool beat = v.turn(3, 2) == 0;
  bench(v);
  v.light({DOOR + 4, 20}, {90, 60}, {.85, .92, 1, .3}); // light from their ship

  // Five pixels a second for 8 s. Exactly 40 is reached at the end, and the choice of pose below
  // relies on that to halt them.
  double march = 5 * min(v.t, 8);
  person(v, PERSON::look("brenn"), {-58, FLOOR + 3}, {.arm_back = {-.2, .3}, .arm_front = {.25, .4}, .head_tilt = -.1});
  v.light({-50, FLOOR - 13}, {14, 14}, fade(TEAL, .5 + .2 * std::sin(4 * v.t)));
  v.rect({-52, FLOOR - 15, 3, 5}, "#5fe0c4").rect({-51, FLOOR - 16, 1, 7}, "#b8fff0"); // he has the crystal
  // Counts down so that the foremost soldier is painted last, over those behind him.
  for (int i = 2; i >= 0; i--) {
    // Whole pixels keep the art sharp. The middle one stands a pixel lower, and his shadow with
    // him.
    Vec2 at = floor({50 + 38 * i - march, FLOOR - 31 + i % 2});
    v.rect({at.x + 8, FLOOR + 3 + i % 2, 24, 2}, {0, 0, 0, .4});
    // Four poses of walking, with neighbours half a cycle apart so that they do not step as one;
    // pose 4 is for standing.
    int pose = march < 40 ? (v.turn(6, 4) + 2 * i) % 4 : 4;
    v.d->pic(sprite("trooper", {pack(TROOPER_WHITE), pose}, paint_trooper), at);
  }

  // The alarm turns all of it red, three times in two seconds.
  v.rect(View::ALL, {.9, .06, .05, beat ? .16 : .05});
  // Drawn after the red wash, so the lamps and their light keep their own colours.
  for (int x : {-120, 30}) {
    v.here({x, TOP + 7}).rect({-5, 0, 11, 3}, "#3a3a44").rect({-4, 3, 9, 4}, beat ? Color("#ff5a4a") : "#6a1a14");
    if (beat) v.light({x, TOP + 12}, {100, 70}, {1, .22, .15, .7}).light({x, FLOOR + 8}, {90, 14}, {1, .2, .15, .4});
  }
  drift(9, .16, v.t, [&](int i, double k) { // smoke along the ceiling
    // Drifts from the hole to the left and upward. The sine is 0 at both ends of the way, so no
    // puff pops in or out.
    v.light({DOOR + 30 - 120 * k, -24 - 22 * k + 6 * std::sin(i * 2.)}, {26, 12}, {.6, .62, .7, .2 * std::sin(PI * k)});
  });
}

const Rows<Tableau> here{{"boarding", boarding, {}, 2}};
} // namespace
