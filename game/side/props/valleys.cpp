// What people of Three Rivers and the Vale are proud of, or down as.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
PropArt tuba(const PropLook &) { // stands on its bell, until it's wanted
  Sculpt s(62, 74);
  // Two rings of 70 beads each make the coiled tube, 1.35 times as tall as wide; the inner ring is
  // a little lighter.
  for (double r : {17., 12.})
    for (int i = 0; i < 70; i++)
      s.blob(Vec2{31, 33} + polar(TAU * i / 70) * Vec2{r, 1.35 * r}, {3, 3}, .5 + .12 * (r < 15), BRASS);
  // The cube keeps the tube narrow for long and then flares it: radius 4 at the top, 6.6 halfway,
  // 25 at the bottom. That is the 50 pixels of the bright rim below it.
  s.lathe(31, 46, 73, .55, BRASS, [](double t) { return 4 + 21 * t * t * t; }).rect(6, 71, 50, 2, .8, BRASS);
  for (int x : {24, 30, 36}) s.rect(x, 22, 4, 20, .45, BRASS).rect(x, 18, 4, 3, .85, PLASTER);
  s.line({46, 14}, {55, 8}, .6, BRASS).rect(53, 5, 5, 4, .8, METAL);
  return {s.render(311)};
}

PropArt signpost(const PropLook &how) { // eleven boards, and room for a twelfth
  Sculpt s = how.sculpt(104, 170);
  s.post(52, 4, 169, 2.6, .45, WOOD).blob({52, 5}, {4, 3}, .6, WOOD);
  // i goes up before y is moved, so the gaps run 11, 12, 10 and over again: boards at 14, 25, 37,
  // 47 and so on to 124.
  for (int i = 0, y = 14; i < 11; i++, y += 10 + i % 3) {
    // Boards point right and left by turns. Each begins 8 pixels beyond the post's middle on the
    // far side, so that it crosses the post.
    int way = i % 2 ? 1 : -1, from = 52 - 8 * way, long_ = 30 + int(12 * noise(i, 1, 5));
    double slope = .3 * (noise(i, 2, 5) - .5);
    for (int k = 0; k < long_; k++) {
      // The last three columns form the point: tip is 1, 2, 3 and the height 6, 4, 2. Adding tip
      // to the top keeps the point in the middle of the board.
      double tip = max(0., 4. - (long_ - k)), x = from + way * k, top = y + slope * k + tip;
      s.rect(int(x), int(top), 1, int(max(8 - 2 * tip, 1.)), .55 + .1 * (i % 3), i % 4 ? WOOD : PLASTER);
    }
    for (int k = 5; k < long_ - 8; k += 4) s.cut(from + way * k, int(y + slope * k) + 3, 2, 2);
  }
  return {s.render(317)};
}

PropArt wheat_bale(const PropLook &how) { // all of it is wheat, by its label; then come handlebars, boots, a spout
  constexpr int W = 76, TOP = 16, H = 56;
  const Ramp straw{"#5a4418", "#7e6226", "#a8843a", "#c8a450", "#e4c874", "#f8e8a8"};
  // v picks what sticks out: nothing for 0, handlebars for 1, boots for 2, a spout for 3. Bars and
  // spout are drawn before the straw, which covers their lower ends; the boots are drawn over it.
  int v = how.v;
  Canvas c(W, H);
  if (v == 1)
    c.line({14, TOP + 2}, {10, 5}, "#5a5a66", 3)
      .line({10, 5}, {3, 8}, "#5a5a66", 3)
      .line({10, 5}, {18, 3}, "#2a2a30", 3);
  if (v == 3) c.line({60, TOP + 5}, {70, 5}, "#c8d0d8", 5).line({70, 5}, {74, 7}, "#e8f0f4", 3);
  for (int x = 6; x < W - 8; x++)
    for (int y = TOP + int(2 * noise(x / 3, 1, v)); y < H; y++) {
      // Dividing x by 5 gives short lying stalks, and 3 * y shifts them in each row so they don't
      // line up into columns.
      double stalk = noise(x / 5 + 3 * y, y, v + 3);
      c.set_px(x, y, pick(straw, clamp(.78 - .011 * (y - TOP) - .003 * x + .34 * (stalk - .5), 0, 1), x, y));
    }
  for (int x : {22, 50}) c.rect(x, TOP, 2, H - TOP, "#8a4a2a").rect(x, TOP, 1, H - TOP, "#b8683a");
  if (v == 2)
    for (int x : {54, 62}) c.rect(x, H - 9, 5, 9, "#2a2018").rect(x, H - 3, 9, 3, "#3e3026");
  c.rect(29, 28, 16, 10, "#f4ecd8").rect(31, 31, 11, 1, "#5a4838").rect(31, 34, 7, 1, "#5a4838");
  return {c.outline(OUTLINE)};
}

PropArt deckchair(const PropLook &how) { // each a little flatter
  // One cloth for each v from 0 to 3. v is used as the index directly, so another variant in the
  // table below needs another cloth here.
  constexpr Mat CANVAS[] = {REDPAINT, CLOTH_BLUE, OLIVE, BLANKET};
  int v = how.v;
  // The height is 40, 29, 18 or 7, and head, seat and foot are all worked out from it, so the
  // chair folds down as a whole.
  double high = 40 - 11 * v;
  Sculpt s = how.sculpt(62, 48);
  Vec2 head{54, 46 - high}, seat{20, 41 - .12 * high}, foot{4, 46 - .45 * high};
  s.line({8, 46}, head, .42, WOOD).line({9, 46}, head + Vec2{1, 0}, .36, WOOD);
  s.line({50, 46}, foot, .46, WOOD).line({51, 46}, foot + Vec2{1, 0}, .4, WOOD);
  for (int i = 0; i <= 70; i++) {
    double t = i / 70.;
    // Mixing twice gives a curve from foot to head that is drawn towards seat without touching it.
    // At t = .5 it is a quarter foot, half seat and a quarter head, which lets the cloth sag.
    Vec2 at = mix(mix(foot, seat, t), mix(seat, head, t), t);
    s.rect(int(at.x), int(at.y), 2, 4, .62, int(t * 9) % 2 ? CANVAS[v] : PLASTER);
  }
  return {s.render(v + 331)};
}

PropArt half_bath(const PropLook &) { // the harvester took the taps; the duck stayed
  Sculpt s(76, 44);
  for (int x = 4; x < 66; x++) {
    // The fourth power makes a steep round end and a nearly flat bottom: depth 0 at x = 4, 22 at x
    // = 35, 23 towards the cut at 66.
    int deep = int(23 * std::sqrt(max(0., 1 - std::pow((x - 66) / 62., 4))));
    s.rect(x, 12, 1, 3 + deep, .74 - .002 * x, PLASTER);
  }
  s.rect(2, 10, 64, 3, .9, PLASTER).blob({18, 39}, {4, 4}, .55, BRASS).blob({56, 41}, {4, 3}, .55, BRASS);
  Canvas c = s.render(347);
  c.rect(64, 13, 2, 24, "#8ac0d8").rect(66, 14, 1, 22, "#c0e4f0");
  c.oval({40, 7}, {7, 4}, "#f0c030")
    .oval({46, 3}, {4, 3}, "#f8d850")
    .rect(50, 3, 3, 2, "#e87830")
    .rect(47, 2, 1, 1, INK);
  return {c};
}

PropArt bottles(const PropLook &how) { // a wall of years; one has no label
  Sculpt s = how.sculpt(96, 78);
  for (int x : {3, 89}) s.rect(x, 2, 4, 75, .42, WOOD);
  for (int y : {2, 27, 52, 74}) s.rect(3, y, 90, 3, .5, WOOD);
  Canvas c = s.render(353), glow(96, 78);
  for (int row = 0; row < 3; row++)
    for (int k = 0; k < 9; k++) {
      // The noise depends only on shelf and place, so the same gaps are there each time.
      if (noise(k, row, 7) < .14) continue; // drunk
      // The feet come to 27, 52 and 74, the tops of the three lower boards; the last shelf is 3
      // pixels less deep than the step of 25.
      int x = 9 + 9 * k, foot = 27 + 25 * row - (row == 2 ? 3 : 0);
      Color glass = std::array{Color("#3a5a2a"), Color("#5a1a2e"), Color("#6a4a1e")}[hash(k, row) % 3];
      c.rect(x, foot - 13, 6, 13, glass).rect(x + 2, foot - 19, 2, 6, darken(glass, .15));
      c.rect(x + 1, foot - 12, 1, 11, lighten(glass, .35)).rect(x + 2, foot - 20, 2, 2, "#b89058");
      if (row != 1 || k != 5) c.rect(x + 2, foot - 8, 4, 5, "#f0e4c8");
      glow.rect(x + 1, foot - 12, 1, 11, Color(1, .6, .35, .3)); // the evening in it
    }
  return {c, glow};
}

PropArt shoes(const PropLook &how) { // those of one neighbour; he takes them off two at a time
  constexpr Mat LEATHER[] = {HEART, IRON, COPPER};
  Sculpt s(122, 22);
  // Eight shoes, then six, then four, for v from 0 to 2. The eighth ends at 121, just inside the
  // canvas.
  for (int i = 0; i < 8 - 2 * how.v; i++) {
    int x = 3 + 15 * i;
    s.rect(x, 7, 6, 11, .45, LEATHER[how.v % 3]).blob({x + 8, 15}, {5, 4}, .52, LEATHER[how.v % 3]);
    s.rect(x, 18, 13, 2, .25, HEART).rect(x + 1, 6, 4, 2, .08, IRON).line({x + 5., 10.}, {x + 8., 12.}, .8, ROPE);
  }
  return {s.render(how.v + 359)};
}

// What crawled out of it has grown. One arm is still held out.
PropArt husk(const PropLook &how) {
  // With v the body also grows to the left, past x = 0. At v = 3 the last segment is centred at -9
  // with radius 8, and the canvas moves its origin by tail, here 30, to hold it.
  int v = how.v, body = 26 + 9 * v, tail = 10 * v, wide = 88 + 12 * v + tail;
  Canvas c(wide, 60, {tail, 0}), glow(wide, 60, {tail, 0});
  const Ramp skin{"#3a2c14", "#6a5226", "#9a7c3e", "#c4a45c", "#e4cc8c", "#fff4cc"};
  auto piece = [&](Vec2 at, Vec2 r, double lit) {
    c.oval(at, r, [&](double dx, double dy, int x, int y) {
      return fade(Color(pick(skin, clamp(lit - .35 * dx - .4 * dy, 0, 1), x, y)), .86);
    });
  };
  for (int i = 0; i < 6; i++) { // its segments, each smaller than the last
    double t = i / 5.;
    piece({36 - body * t + 8, 42 + 3 * t}, {9 - 4 * t + v, 8 - 4 * t + v}, .62 - .05 * (i % 2));
  }
  for (int i = 0; i < 3; i++) {
    // The legs fan out, with feet at x = 29, 41 and 53, all at height 59 so they stand on one
    // line.
    Vec2 hip{40. + 5 * i, 46}, knee = hip + Vec2{4. * i - 6, 4}, toe{knee.x - 5 + 3 * i, 59};
    c.line(hip, knee, skin[2], 2).line(knee, toe, skin[1], 2);
  }
  // Drawn after segments and legs, so the front part covers where they join it.
  piece({52, 38}, {9. + v, 8. + v}, .66);
  c.rect(44, 30 - v, 12, 2, skin[0]); // where it came out
  Vec2 elbow{66, 48}, hand{78 + 12. * v, 36 - 3. * v};
  c.line({56, 42}, elbow, skin[2], 4).line(elbow, hand, skin[3], 3);
  c.line(hand, hand + Vec2{7, -4}, skin[4], 2).line(hand, hand + Vec2{7, 3}, skin[4], 2);
  for (int x : {55, 61}) c.disc(x, 34 - v / 2, 3, skin[5]).disc(x, 34 - v / 2, 1.5, skin[1]);
  glow.oval({44, 40}, {26, 14}, soft({1, .9, .6, .16}));
  return {c.outline(OUTLINE), glow};
}

const Rows<Prop> here{{"tuba", tuba, 1}, {"signpost", signpost, 1, SETTLES}, {"wheat_bale", wheat_bale, 4, SETTLES},
  {"deckchair", deckchair, 4, SETTLES}, {"half_bath", half_bath, 1}, {"bottles", bottles, 1}, {"shoes", shoes, 3},
  {"husk", husk, 4}};
} // namespace
