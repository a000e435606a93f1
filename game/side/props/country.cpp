// What country people put up out of doors, and leave standing.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
constexpr Color STRAW = "#d8b860", STRAW_LIT = "#f4dc90", STRAW_DARK = "#8a6a2c";

// Stalks spread up to .65 radians to either side of way and are 5 to 9 times its length. Of nine
// stalks, 0 and 6 are dark, 3 is lit and the others plain.
void straw(Canvas &c, Vec2 from, Vec2 way, int n, int seed) { // a tuft of it
  for (int i = 0; i < n; i++) {
    Vec2 tip = from + way.turned(1.3 * (noise(i, 1, seed) - .5)) * (5 + 4 * noise(i, 2, seed));
    c.line(from, tip, i % 3 ? STRAW : i % 2 ? STRAW_LIT : STRAW_DARK);
  }
}

PropArt scarecrow(const PropLook &how) { // the last form is a pole that nobody hangs on
  int v = how.v;
  // One coat for each of the four forms, so v must stay below 4. The last entry is never seen, but
  // it keeps the index in range.
  Mat coat = std::array{BLANKET, OLIVE, CLOTH_BLUE, BLANKET}[size_t(v)];
  Sculpt s = how.sculpt(68, 84);
  s.post(34, 18, 84, 1.8, .5, WOOD).barrel(6, 62, 34, 1.6, .5, WOOD, v);
  if (v == 3) return {s.render(v + 211)};
  for (int y = 30; y < 66; y++) { // the coat, and its ragged hem
    // Widens by .16 a row, with a wave in the sides that v shifts.
    double half = 8 + .16 * (y - 30) + 1.5 * std::sin(.5 * y + v);
    for (int x = int(34 - half); x <= int(34 + half); x++)
      if (y < 58 + 6 * noise(x, 3, v)) s.px(x, y, .62 - .02 * (x - 34) - .004 * (y - 30), coat);
  }
  for (int x = 12; x < 57; x++) // its sleeves
    for (int y = 31; y < 38 + int(2 * std::sin(.6 * x)); y++)
      if (abs(x - 34) > 6) s.px(x, y, .6 - .03 * (y - 31), coat);
  for (int y = 36; y < 56; y += 7) s.cut(34, y, 2, 2);
  s.blob({34, 22}, {7, 8}, .62, CLOTH, .1, v).rect(24, 14, 20, 3, .5, WICKER).rect(28, 7, 12, 7, .55, WICKER);
  Canvas c = s.render(v + 211);
  // The straw is drawn on the rendered canvas, over cuffs and collar, and so takes no shading from
  // the sculpt.
  straw(c, {11, 34}, {-1, .3}, 9, v), straw(c, {57, 34}, {1, .3}, 9, v + 3), straw(c, {34, 30}, {0, 1}, 7, v + 5);
  c.rect(30, 21, 2, 2, "#1a1410").rect(36, 21, 2, 2, "#1a1410").line({30, 26}, {37, 25 + v % 2}, "#3a2418");
  return {c};
}

PropArt easel(const PropLook &how) { // the white horse on its hill: lying, sitting, from behind, gone
  int v = how.v;
  Sculpt s = how.sculpt(48, 66);
  s.line({24, 4}, {8, 65}, .5, WOOD).line({25, 4}, {9, 65}, .42, WOOD).line({24, 4}, {41, 65}, .44, WOOD);
  s.line({25, 4}, {42, 65}, .38, WOOD).rect(6, 43, 36, 3, .6, WOOD).rect(8, 14, 32, 29, .7, PAPER);
  Canvas c = s.render(v + 221);
  for (int x = 10; x < 38; x++)
    for (int y = 16; y < 41; y++) {
      // The crest is at y 27 near the left edge of the paper and rises to 22 at x 24, the middle.
      double hill = 27 - 5 * std::sin(PI * (x - 6) / 36);
      c.set_px(x, y,
        y < hill            ? (y < 21 ? Color("#8ab8d8") : Color("#c0dcec"))
          : (x + 2 * y) % 7 ? Color("#6a9a4a")
                            : Color("#86b45c"));
    }
  constexpr Color CHALK = "#fffdf4";
  // Form 3 matches none of these tests, and the hill stays empty.
  if (v == 0) c.line({17, 31}, {29, 29}, CHALK, 2).line({29, 29}, {32, 26}, CHALK, 2);
  if (v == 1) c.line({18, 33}, {27, 27}, CHALK, 3).line({27, 27}, {30, 23}, CHALK, 2).line({26, 29}, {28, 34}, CHALK);
  if (v == 2) c.rect(31, 27, 4, 5, CHALK).rect(31, 32, 1, 4, CHALK).rect(34, 32, 1, 4, CHALK);
  return {c};
}

PropArt rain_gauge(const PropLook &how) { // full to the brim
  Sculpt s = how.sculpt(30, 58);
  // The funnel narrows from a radius of 11 to 5, which meets the glass below it: 15 - 5 to 15 + 5
  // are the columns 10 to 20.
  s.post(15, 30, 58, 2, .5, WOOD).rect(7, 28, 17, 3, .55, BRASS).lathe(15, 2, 9, .6, BRASS, [](double t) {
    return 11 - 6 * t;
  });
  Canvas c = s.render(how.v + 231);
  for (int x = 10; x < 21; x++)
    for (int y = 9; y < 28; y++)
      c.set_px(x, y, x == 10 || x == 20 ? Color("#d8ecf4") : x == 12 ? Color("#c0e4f0") : Color("#5a94b0"));
  for (int y = 11; y < 28; y += 3) c.rect(17, y, 3, 1, "#e8f4f8");
  return {c.rect(4, 4, 1, 9, "#a8d8e8").rect(25, 4, 1, 14, "#a8d8e8")};
}

PropArt toy_balloon(const PropLook &how) { // a label hangs on its string
  constexpr Color SKINS[] = {"#e05848", "#f0b840", "#5a9ad0", "#7ab060"};
  int v = how.v;
  Canvas c(34, 72);
  Color skin = SKINS[v];
  // The string goes in first, so that balloon and label lie over it.
  for (int y = 30; y < 70; y++) c.set_px(int(17 + 2 * std::sin(.13 * y + v)), y, Color("#8a8478"));
  c.oval({17, 15}, {10, 13}, darken(skin, .25))
    .oval({16, 14}, {9, 12}, skin)
    .oval({13, 9}, {3, 4}, lighten(skin, .45))
    .poly({{17, 26}, {14, 31}, {20, 31}}, darken(skin, .2));
  c.rect(18, 44, 9, 6, "#f4ecd8").rect(20, 46, 5, 1, "#6a5a48").rect(20, 48, 3, 1, "#6a5a48");
  // The outline comes last, once the whole shape is there to be traced.
  return {c.outline(OUTLINE)};
}

PropArt wishes(const PropLook &how) { // candles, each with its card
  int v = how.v;
  Canvas c(58, 40), glow(58, 40);
  const Ramp wax{"#6a5438", "#8a7454", "#c8b48c", "#dccca4", "#f0e4c8", "#fffaf0"};
  for (int i = 0; i < 6; i++) {
    // The same i and v give the same candle again, so a form doesn't change between paintings.
    int x = 5 + 9 * i, h = 8 + int(17 * noise(i, 4, v)), w = 4 + int(hash(i, v)) % 3;
    c.rect(x, 39 - h, w, h, [&](double dx, double, int px, int y) { return pick(wax, .7 - .35 * dx, px, y); });
    c.rect(x - 1, 37, w + 2, 2, wax[2]);
    // Two of the six are out, three places apart: 1 and 4 for v = 1. They skip the flame and the
    // glow below.
    if (i % 3 == v % 3) { // gone out
      c.rect(x + w / 2, 36 - h, 1, 3, "#2a2018");
      continue;
    }
    c.rect(x + w / 2, 35 - h, 2, 4, "#ffb040").rect(x + w / 2, 36 - h, 1, 2, "#fff4c0");
    glow.disc(x + w / 2, 35 - h, 7, soft(Color(1, .7, .3, .5)));
  }
  // Drawn after the candles, so the cards lean in front of them.
  for (int i = 0; i < 3; i++) {
    int x = 8 + 17 * i + int(4 * noise(i, 8, v));
    c.rect(x, 33, 8, 6, "#f4ecd8").rect(x + 1, 35, 5, 1, "#7a6a58").rect(x + 1, 37, 3, 1, "#7a6a58");
  }
  return {c.outline(OUTLINE), glow};
}
void wicks(const PropSite &s) { lights_up(s, {29, 14}, 56, "#ffb860", .35); }

PropArt signal_arm(const PropLook &how) { // up or down
  bool down = how.v % 2;
  Sculpt s = how.sculpt(62, 150);
  s.post(20, 6, 150, 2.2, .5, WOOD).blob({20, 5}, {3, 3}, .6, IRON).rect(13, 144, 15, 6, .45, IRON);
  for (int y = 40; y < 144; y += 9) s.rect(23, y, 6, 1, .5, IRON);
  // The arm is 36 long and turns about its left end; level, it runs from x 20 to 56.
  Vec2 from{20, 18}, to = from + Vec2{36, 0}.turned(down ? .7 : 0);
  // Nine lines one pixel apart make up the blade, from .72 on top to .48 at the bottom edge.
  for (int k = -4; k <= 4; k++) s.line(from + Vec2{0, k * 1.}, to + Vec2{0, k * 1.}, .6 - .03 * k, REDPAINT);
  Canvas c = s.render(how.v + 241), glow(62, 150);
  // Three quarters along the arm, worked out from its ends, so the pale band follows when the arm
  // is down: level, it is at x 47.
  Vec2 band = mix(from, to, .75);
  c.rect(int(band.x), int(band.y) - 4, 4, 9, "#f4ecd8").disc(12, 20, 4, INK);
  Color lamp = down ? Color("#60e080") : Color("#ff5040");
  c.disc(12, 20, 3, lamp), glow.disc(12, 20, 11, soft(fade(lamp, .5)));
  return {c, glow};
}

PropArt buckets(const PropLook &how) { // in case of fire
  int v = how.v;
  Sculpt s = how.sculpt(70, 30);
  for (int i = 0; i < 3; i++) {
    int x = 13 + 21 * i + int(3 * noise(i, 1, v));
    // One bucket in three is red, chosen by v.
    s.lathe(x, 12, 30, .55, i == v % 3 ? REDPAINT : STEEL, [](double t) { return 9 - 2.5 * t; });
    s.rect(x - 9, 11, 18, 1, .75, METAL).rect(x - 7, 12, 14, 2, .1, METAL);
  }
  Canvas c = s.render(v + 251);
  for (int i = 0; i < 3; i++)
    if (int x = 13 + 21 * i + int(3 * noise(i, 1, v)); i != v % 3)
      for (int k = 0; k < 18; k++) c.set_px(x - 9 + k, int(11 - 7 * std::sin(PI * k / 17)), Color("#8a8a90"));
  return {c};
}

PropArt croft(const PropLook &how) { // low walls of stone under a great roof of straw
  constexpr int W = 168, FOOT = 120, EAVES = 70;
  // The door is 22 wide, so 73 puts its middle at 84, half of W. The windows further down are
  // placed to miss it, and a change here has to be matched there.
  int v = how.v, door = v == 2 ? 73 : v % 2 ? 52 : 96; // in its middle where one can go in
  Sculpt s = how.sculpt(W, FOOT);
  s.rect(126, 12, 14, 40, .5, STONE).rect(123, 10, 20, 5, .6, STONE); // the chimney
  for (int x = 18; x < W - 18; x++)
    for (int y = EAVES - 8; y < FOOT; y++) {
      // Odd courses are shifted by 7, so the upright joints of neighbouring courses don't meet.
      int course = y / 9, stone = (x + 7 * (course % 2)) / 16;
      double shade = .56 + .18 * (noise(stone, course, v) - .5) - .001 * x;
      s.px(x, y, shade, STONE);
      if (y % 9 == 0 || (x + 7 * (course % 2)) % 16 == 0) s.cut(x, y);
    }
  Canvas c = s.render(v + 261), glow(W, FOOT);
  const Ramp thatch{"#3a2a14", "#5a4420", "#7e6230", "#a08244", "#c4a460", "#e0c888"};
  for (int x = 4; x < W - 4; x++) {
    // u is 0 in the middle and 1 at the ends. The ridge stays near 22 up to u = .62, then falls by
    // as much as 62 * .38, about 24, while the eaves lift by 5 towards the ends.
    double u = abs(x - W / 2.) / (W / 2. - 4),
           ridge = 22 + (u > .62 ? 62 * (u - .62) : 0) + 1.5 * std::sin(.08 * x + v),
           eaves = EAVES + 4 - 5 * u * u + 3 * noise(x, 2, v);
    for (int y = int(ridge); y < eaves; y++) {
      // x + y / 9 slants the stalks a little, and y / 5 stretches each of them over five rows. max
      // keeps the division sound if roof and eaves should meet.
      double t = (y - ridge) / max(eaves - ridge, 1), stalk = noise(x + y / 9, y / 5, v + 2);
      bool seam = y == int(ridge) + 12 || y == int(ridge) + 13;
      c.set_px(
        x, y, seam ? thatch[1] : pick(thatch, clamp(.74 - .4 * t + .3 * (stalk - .5) - .12 * (x > W / 2), 0, 1), x, y));
    }
    for (int y = int(eaves); y < int(eaves) + 5; y++)
      if (c.filled(x, y)) c.set_px(x, y, darken(Color(c.get_px(x, y)), .45)); // its shadow
  }
  c.rect(door, 84, 22, 36, "#2a1a0e").rect(door + 2, 86, 18, 34, "#5a3a1e");
  for (int x = door + 6; x < door + 20; x += 5) c.rect(x, 86, 1, 34, "#3a2412");
  c.rect(door + 16, 103, 2, 2, "#d8b860");
  // Form 0 has windows at 36 and 64 with the door at 96; form 2 has them at 36 and 114 around 73;
  // odd forms at 92 and 118, right of the door at 52.
  for (int x : {v % 2 ? 92 : 36, v == 2 ? 114 : v % 2 ? 118 : 64}) { // somebody is in
    c.rect(x, 86, 18, 15, "#3a2412").rect(x + 2, 88, 14, 11, "#ffd27a").rect(x + 8, 88, 2, 11, "#3a2412");
    c.rect(x + 2, 93, 14, 1, "#3a2412").rect(x - 1, 101, 20, 2, "#7a6a58");
    glow.rect(x + 2, 88, 14, 11, Color("#ffb040", .5));
  }
  return {c.outline(OUTLINE), glow};
}

// The number after the painter must not exceed what it can index: scarecrow and toy_balloon have
// four entries each in their tables.
const Rows<Prop> here{{"scarecrow", scarecrow, 4, SETTLES}, {"easel", easel, 4, SETTLES},
  {"rain_gauge", rain_gauge, 1, SETTLES}, {"toy_balloon", toy_balloon, 4, SWAYS | SETTLES},
  {"wishes", wishes, 3, 0, wicks}, {"signal_arm", signal_arm, 2, SETTLES}, {"buckets", buckets, 3},
  {"croft", croft, 3, ALOFT | HEWN, smokes}};
} // namespace
