/*
 * Paints a long warship, an explosion and a falling capsule pixel by pixel from position, frame
 * number and noise with fixed seeds. The painters share no state that changes; the warship's
 * plating, trim, fins and hangar all take their rows from the same two edge curves. Layers go on
 * from back to front, so the order of the calls is part of the picture. Glow and flame get no
 * outline, because they are added after it or kept on another canvas. The explosion and the
 * capsule read the frame through their pointer, which therefore must not be null; the warship
 * ignores its argument.
 */
#include "game/story/hulls.hpp"

namespace {
constexpr int ENGINES[] = {56, 78, 100}; // rows

// The hull's edge lines: it rises to the bridge and falls to the bow.
double roof(double x) { return x < 380 ? mix(44, 16, x / 380) : mix(16, 74, std::pow((x - 380) / 236, 1.3)); }
// Both curves change formula at a peak, and the test on x also keeps pow from getting a negative
// base. At x = 616 they end on rows 74 and 76, which makes the tip of the bow.
double keel(double x) { return x < 360 ? mix(112, 126, x / 360) : mix(126, 76, std::pow((x - 360) / 256, .9)); }
} // namespace

Canvas paint_flagship(const int *) {
  constexpr int W = 620, H = 150;
  const Ramp white = material_ramp("#d8dde6"), cool = material_ramp("#8a94a8");
  // Without its darkest colour, so that low shades on the upper plating still look white.
  const Ramp plates(std::vector<Rgba>(white.colors.begin() + 1, white.colors.end()));
  const Ramp belly{cool[1], cool[2], cool[3], white[2], white[3]},
    dark(std::vector<Rgba>(cool.colors.begin(), cool.colors.begin() + 4));
  Canvas c(W, H);

  int plate = 0, seam = 26;
  for (int x = 22; x < 618; x++) {
    bool on_seam = x == seam, after_seam = false;
    // The noise is keyed by the old seam, so plates of uneven width fall in the same places at
    // each painting. The first seam darkens column 26, and column 27 is lightened as the edge of
    // the next plate.
    if (x > seam) plate++, after_seam = true, seam += 26 + int(44 * PIX::noise(seam, 1, 301));
    double top = roof(x), low = keel(x), shoulder = mix(top, low, .22), water = mix(top, low, .62);
    // Besides ending the bow, this keeps the divisor (low - top) / 7 below from reaching zero.
    if (low - top < 2) continue;
    for (int y = int(top); y <= int(low); y++) {
      // Each plate is cut into seven strakes with a slight tone of their own, and the whole
      // brightens from about -.3 at the stern to +.06 at the bow.
      double tone = .16 * (PIX::noise(plate, int((y - top) / ((low - top) / 7)), 302) - .5) - .3 + .36 * x / W;
      Color p;
      if (y < shoulder)
        p = pick(plates, .9 - .12 * (y - top) / max(1, shoulder - top) + tone, x, y);
      else if (y < water)
        p = pick(plates, .6 - .2 * (y - shoulder) / max(1, water - shoulder) + tone, x, y);
      else
        p = pick(belly, .5 - .4 * (y - water) / max(1, low - water) + tone / 2, x, y);
      if (y >= shoulder && on_seam) p = darken(p, .22);
      if (y >= shoulder && after_seam) p = lighten(p, .08);
      if (y > shoulder + 2 && y < water && int(y - shoulder) % 9 == 0) p = darken(p, .1);
      // The two edge lines come after the seams so that they run on unbroken.
      if (abs(y - shoulder) <= .6) p = white[5];
      if (abs(y - water) <= .6) p = cool[2];
      c.set_px(x, y, p);
    }
    if (x <= 40 || x >= 550) continue;
    int trim = int(mix(shoulder, water, .55));
    c.set_px(x, trim, white[1]).set_px(x, trim + 1, cool[1]).set_px(x, trim + 2, white[4]);
    // Windows sit in groups of six columns with every seventh group left out, so the columns 60 to
    // 65 stay dark (60 / 6 % 7 is 3). The noise then puts out whole blocks of 18 columns.
    if (x % 3 == 0 && x / 6 % 7 != 3 && PIX::noise(x / 18, 1, 303) > .3)
      c.set_px(x, trim - 5, "#d8f4ff").set_px(x, trim - 4, "#5a8ab0");
    if (x % 4 == 1 && x / 5 % 9 != 2 && PIX::noise(x / 22, 2, 303) > .45)
      c.set_px(x, trim + 8, "#bfe6ff").set_px(x, trim + 9, "#4a6a90");
  }

  // roof(270) is about 24, so the decks begin on rows 15, 7 and 0. They use up all the height
  // there is above the hull.
  int deck = int(roof(270)); // the bridge, three decks high
  for (auto [x, w, h] : {std::array{250, 70, 9}, {262, 50, 8}, {272, 34, 7}}) {
    deck -= h;
    c.rect(x, deck, w, h, [&](double, double, int px, int py) {
      return pick(plates, px == x + w - 1 ? .4 : py == deck ? .85 : .6 - .03 * (py - deck), px, py);
    });
  }
  for (int x = 266; x < 314; x += 3)
    c.set_px(x, int(roof(270)) - 12, "#d8f4ff").set_px(x + 1, int(roof(270)) - 12, "#6aa8d0");

  for (int i = 0; i < 20; i++) { // fins on the stern
    // Half of the fin's length goes aft but only a third of that forward, 18 and 6 columns at the
    // root, which makes it lean back.
    int half = int(.9 * (20 - i));
    for (int x = 60 - half; x < 60 + half / 3; x++)
      c.set_px(x, int(roof(x)) - i, pick(Ramp{white[2], white[3], white[4], white[5]}, .75 - .01 * i, x, i));
  }
  for (int i = 0; i < 14; i++)
    for (int x = 44 + i; x < 66; x++) c.set_px(x, int(keel(x)) + i, pick(dark, .5 - .02 * i, x, i));
  for (int x = 214; x < 296; x++) { // the hangar
    c.rect(x, int(keel(x)) - 7, 1, 8, "#0a0d16");
    if (x % 6 < 4) c.set_px(x, int(keel(x)) - 5, "#ffd89a");
  }
  // The hull starts at column 22, so the nozzles, centred on column 15, stick out behind it.
  for (int y : ENGINES) {
    c.oval({15, y}, {9, 8.5}, [&](double, double dy, int x, int y) { return pick(dark, .7 - .25 * dy, x, y); });
    c.disc(10, y, 5, "#0a1830").disc(9, y, 3.5, "#5ab8ff").disc(8, y, 2, "#e8f8ff");
  }
  for (int x = 560; x < 600; x++) c.set_px(x, int(mix(roof(x), keel(x), .45)), x % 5 ? Color("#102030") : "#ff6a5a");
  c.outline(INK);
  // This follows the outline, or the glow would get a dark rim. It widens from 7 pixels at column
  // 3 to 13 at column 0 while it gets thinner and paler.
  for (int y : ENGINES) // the glow behind them
    for (int r = 3; r <= 6; r++)
      for (int j = -r; j <= r; j++)
        if (PIX::dither(6 - r, y + j) < .6 - .06 * r) c.set_px(6 - r, y + j, Color{.55, .8, 1, .7 - .06 * r});
  return c;
}

Canvas paint_blast(const int *frame) {
  const Ramp heat{"#5a1a10", "#a83a18", "#f07a28", "#ffb050", "#ffe8b0", "#ffffff"};
  const Ramp cooling{"#241c24", "#3a2830", "#5a2822", "#a83a18", "#f07a28", "#ffb050"};
  constexpr int M = 110;
  // k stays below 1: at the last frame, 15, the ring's radius is about 104 and its half width
  // under 4, which still fits within the 110 pixels from the centre.
  double k = *frame / double(BLAST_FRAMES), ring = 20 + 90 * k, ball = 18 + 40 * k;
  Canvas c(paint(2 * M + 1, 2 * M + 1, [&](int x, int y) -> Color {
    Vec2 p{x - M, y - M};
    double d = p.length();
    double edge = ball * (.8 + .4 * PIX::snoise(12 * angle(p) + 40, *frame, 23, 2));
    if (d <= edge) {
      double hot = (1 - d / edge) * (1.2 - k) + .3 * PIX::snoise(x, y + 3 * *frame, 29, 11) +
        .3 * PIX::snoise(x, y + 4 * *frame, 30, 5) - .08;
      // The clamp is needed for the index: at the centre of frame 0 hot can pass 1, and 5 * 1.2
      // would already be 6, past the last of six colours.
      int i = clamp(int(5 * hot + .8 * PIX::dither(x, y)), 0, 5);
      // The change to the smoky colours comes at frame 9, since 9 / 16 is the first step above
      // .55.
      return (k > .55 ? cooling : heat)[size_t(i)];
    }
    double off = abs(d - ring);
    if (off < 2 + 2 * k && PIX::dither(x, y) > .8 * k) return fade(heat[off < 1 ? 4 : 3], .9 - .5 * k);
    return {0, 0, 0, 0};
  }));
  for (int i = 0; i < 12; i++) {
    Vec2 u = polar(.53 * i + PIX::noise(i, 0, 5)), p = Vec2{M, M} + u * (24 + k * (60 + 50 * PIX::noise(i, 1, 5)));
    c.rect(int(p.x), int(p.y), 3, 2, "#c8ccd4").set_px(int(p.x), int(p.y) + 2, "#6a7080");
    if (k < .6) c.dot(p - u * 2, heat[3]);
  }
  if (*frame < 2) c.disc(M, M, *frame ? 20 : 30, fade({}, .9));
  return c;
}

Canvas paint_pod(const int *frame) {
  const Ramp hull = material_ramp("#9aa0aa"), flame{"#a83a18", "#f07a28", "#ffb050", "#fff0c0"};
  const Vec2 ahead = unit({2, 1}), side{-ahead.y, ahead.x}, heart{64, 40};
  Canvas c(90, 60);
  for (int y = 0; y < 60; y++)
    for (int x = 0; x < 90; x++) {
      Vec2 p = Vec2{x, y} - heart;
      double back = -dot(p, ahead) - 8, off = abs(dot(p, side)) / 11, length = 46 + 6 * *frame;
      // With the noise at its middle, the flame on the axis ends where back equals length, so its
      // three frames reach 46, 52 and 58 pixels.
      double hot = 1.25 - back / length - off + .5 * (PIX::snoise(back + 9 * *frame, dot(p, side), 5, 5) - .5);
      if (back > 0 && hot > .25) c.set_px(x, y, pick(flame, hot - .2, x, y));
    }
  // The body gets its own canvas so that the outline goes round it alone and not round the flame.
  Canvas body(90, 60);
  body.oval(heart, {14, 12.5}, tone(hull, .62, .3, .3));
  for (int i = -11; i <= 11; i++)
    body.line(heart + side * i + ahead * 7, heart + side * i + ahead * (13 - i * i / 24.), hull[1], 2);
  body.disc(66, 36, 4, hull[1]).disc(66, 36, 3, "#3fc1ff").rect(64, 34, 2, 1, "#d8f8ff"); // somebody looks out
  body.line(heart - ahead * 4 - side * 12, heart - ahead * 4 + side * 12, "#c8742c").outline(INK);
  return c.put(body, 0, 0);
}
