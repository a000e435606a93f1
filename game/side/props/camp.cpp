// Of camps and defences, and of those who didn't come back.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
PropArt bedroll(const PropLook &how) {
  int v = how.v;
  Mat cloth = std::array{BLANKET, CLOTH_BLUE, CLOTH, OLIVE}[size_t(v)];
  Sculpt s = how.sculpt(56, 18);
  // The upper edge waves between rows 8 and 11, shifted by v, while the underside stays flat at
  // row 15.
  for (int x = 4; x < 50; x++)
    for (int y = int(10 - 1.6 * std::sin(.3 * x + v)); y < 16; y++) s.px(x, y, .5 - .03 * (y - 10), cloth);
  s.barrel(44, 54, 12, 4, .4, cloth, v).blob({8, 11}, {5, 3}, .7, PLASTER);
  if (v % 2) s.post(52, 6, 16, 2, .5, METAL);
  return {s.render(v + 61)};
}

// Where somebody has hidden for some time: bedding, a stove, peels.
PropArt nest(const PropLook &how) {
  int v = how.v;
  Mat cloth = std::array{BLANKET, CLOTH_BLUE, OLIVE, BLANKET}[size_t(v)];
  Sculpt s = how.sculpt(64, 26);
  for (int x = 2; x < 44; x++) {
    // The bedding is heaped at the left, and that extra height is gone by x = 30. With both waves
    // at their lowest 2.4 is still left, so no column is without cloth. The light below uses the
    // slower wave moved by 1.2, which puts it on one flank of each fold.
    double hump = 6 + 5 * max(0., 1 - x / 30.) + 2.4 * std::sin(.42 * x + v) + 1.2 * std::sin(1.3 * x);
    for (int y = int(25 - hump); y < 25; y++)
      s.px(x, y, .5 - .02 * (y - 14) + .12 * std::sin(.42 * x + v + 1.2), cloth);
    if (int(.42 * x + v) % 3 == 0) s.cut(x, int(25 - hump) + 3);
  }
  s.blob({14, 15}, {7, 3}, .7, cloth).barrel(4, 16, 19, 3, .35, HAZARD);
  s.rect(46, 15, 13, 10, .55, STEEL).rect(44, 13, 17, 3, .7, METAL).rect(49, 18, 6, 4, .1, IRON).cut(45, 15, 1, 10);
  // The third peel goes 18 farther left, to the edge of the bedding; the other two lie beyond the
  // stove.
  for (int k = 0; k < 3; k++) // peels
    s.blob({62 - int(3 * noise(k, 2, v)) - 18 * (k == 2), 24}, {2.6, 1.6}, .55 + .3 * noise(k, 9, v), PEEL);
  return {s.render(v + 91)};
}

PropArt laundry(const PropLook &how) {
  constexpr Color DRY[][5] = {
    {"#b8707a", "#6e98aa", "#d8d0b0", "#8b8652", "#e8e4d8"}, {"#6b6a48", "#8a8a7a", "#5a5c40", "#a8a490", "#9a5a50"}};
  auto &colors = DRY[how.make->is("war")];
  Sculpt s = how.sculpt(96, 60);
  Canvas c = s.post(4, 8, 60, 2, .45, WOOD).post(92, 8, 60, 2, .4, WOOD).render(how.v + 141);
  // A parabola that is 0 at both posts: row 10 at x = 4 and x = 92, and 8 lower, row 18, at x =
  // 48.
  auto line = [](int x) { return int(10 + 32 * (x - 4) / 88. * (1 - (x - 4) / 88.)); }; // it sags
  for (int x = 4; x <= 92; x++) c.set_px(x, line(x), Color("#8c7c50"));
  // The step is taken before k++, so it uses the same k as the width w, and the gap is always 4 +
  // 3 * k % 5. For k = 1 the cloth is 13 wide and the step 20, which leaves 7.
  for (int x = 12, k = how.v; x < 84; x += 12 + 5 * k % 9 + 3 * k % 5, k++) {
    int w = 8 + 5 * k % 9, h = 10 + 7 * k % 12;
    for (int i = x; i < min(x + w, 88); i++)
      for (int j = 1; j <= h; j++) {
        Color cloth = darken(colors[k % 5], i == x + w - 1 || j == h - 1 ? .15 : 0);
        // Each column hangs from the line at its own x, so the cloth follows the sag. Its last row
        // is outline, which is why the darker hem sits at h - 1.
        c.set_px(i, line(i) + j, j == h ? OUTLINE : (i + line(i) + j) % 7 ? cloth : lighten(cloth, .08));
      }
    // The canvas is returned without a call to outline(), so the sides are drawn here, each
    // starting from the line's height in its own column.
    c.rect(x - 1, line(x - 1) + 1, 1, h - 1, OUTLINE).rect(min(x + w, 88), line(min(x + w, 88)) + 1, 1, h - 1, OUTLINE);
  }
  return {c};
}

PropArt sandbags(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(72, 34);
  // Rows of 6, 5 and 4 bags, 11 apart; a shift of 5 per row sets each bag over a joint. Odd looks
  // lose the last bag of the top row, and it lies at the foot instead. As k stays below 7, 7 * r +
  // k gives each stacked bag its own seed.
  for (int r = 0; r < 3; r++)
    for (int k = 0; k < 6 - r - (v % 2 && r == 2); k++) {
      int x = 8 + 5 * r + 11 * k, y = 28 - 9 * r;
      s.blob({x, y}, {6, 4.5}, .5, CLOTH, .12, 7 * r + k + v).cut(x, y - 4);
    }
  if (v % 2) s.blob({64, 30}, {6, 3.5}, .45, CLOTH, .2, v);
  return {s.render(v + 101)};
}

PropArt remains(const PropLook &how) {
  int v = how.v;
  Mat suit = how.make->suit;
  Sculpt s = how.sculpt(46, 30);
  // Looks 0 and 1 sit in the whole suit; 2 and 3 are bones with a scrap of it, and differ from
  // each other only by their seeds.
  if (v < 2) { // sat down and never got up
    s.blob({12, 15}, {6, 9}, .36, suit, .15, v).blob({13, 6}, {5, 5}, .55, METAL).rect(11, 5, 6, 3, .05, STEEL);
    s.barrel(14, 40, 25, 3, .2, suit).rect(38, 22, 6, 6, .35, METAL).blob({20, 16}, {6, 2}, .32, suit);
    if (v) s.rect(26, 25, 8, 3, .3, STEEL);
  } else {
    s.blob({10, 24}, {5, 4}, .75, CHALK).rect(15, 26, 22, 2, .65, CHALK).barrel(18, 40, 27, 1.5, .5, CHALK);
    for (int k = 0; k < 5; k++) s.rect(16 + 4 * k, 22, 2, 6, .7, CHALK);
    s.blob({28, 25}, {6, 2.5}, .4, suit, .3, v);
  }
  return {s.render(v + 71)};
}

PropArt cairn(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(34, 40);
  bool helmet = v % 2;
  if (helmet)
    s.rect(16, 12, 3, 16, .45, WOOD).blob({17, 8}, {8, 7}, .55, how.make->is("dig") ? WOOD : METAL).cut(11, 14, 13);
  else
    s.rect(16, 4, 3, 24, .5, WOOD).rect(10, 9, 15, 3, .55, WOOD);
  // Rows of 5, 4 and 3 stones, each centred on x = 17: the lowest runs from 5 to 29, the top one
  // from 11 to 23. They come after the post so that they lie over its foot.
  for (int row = 0; row < 3; row++)
    for (int k = 0; k < 5 - row; k++)
      s.blob({17 - 3 * (4 - row) + 6 * k, 36 - 5 * row}, {3.6, 2.8}, .5, how.make->cairn, .25, 3 * k + v);
  Canvas c = s.render(v + 81);
  if (helmet) c.rect(17, 5, 8, 6, INK).rect(18, 6, 6, 4, "#3a5a6a").rect(19, 6, 3, 1, "#a8d8e4"); // or it is a lever
  return {c};
}

// A great beast, half in the ground, its head to the right.
PropArt fossil() {
  const Ramp bone{"#4a4236", "#7a7060", "#a89c84", "#d4c8a8", "#efe6cc"};
  constexpr int GROUND = 76, NECK = 112;
  Canvas c(160, 80);
  // The arch starts at row 72, rises to about 30 near the middle and is back at about 69 by the
  // neck. The clamp keeps t within 0 to 1 outside that stretch.
  auto back = [](double x) {
    double t = clamp((x - 4) / 108, 0, 1);
    return GROUND - 4 - 46 * std::sin(.92 * PI * t) + 8 * t;
  };
  // Behind the neck this is back(). Past it the smooth step starts from back(NECK), so there is no
  // jump, and levels out after 16 columns at GROUND - 18, the height of the skull's centre.
  auto spine = [&](double x) {
    double u = clamp((x - NECK) / 16, 0, 1);
    return x <= NECK ? back(x) : std::lerp(back(NECK), GROUND - 18, u * u * (3 - 2 * u));
  };
  for (int i = 0; i < 7; i++) {
    double x0 = 30 + 12 * i, y0 = spine(x0) + 3, wide = 22 - 2.5 * abs(i - 3);
    for (int k = 0; k < 48; k++) {
      double t = k / 47., r = std::lerp(2.6, 1.5, t);
      int x = int(x0 + .6 * wide * std::sin(.6 * PI * t) + 3 * t),
          y = int(y0 + (1 - std::cos(.5 * PI * t)) * (GROUND - y0 + 4));
      // The curve aims 4 rows below the ground and y never turns back up, so the first point under
      // it ends the rib.
      if (y > GROUND) break;
      c.disc(x, y, r, bone[2]).set_px(x - 1, y, bone[3]).set_px(x + int(r), y, bone[1]);
    }
  }
  // Drawn after the ribs, to cover where they join. Past the neck the vertebrae are smaller and
  // closer, and carry no spines.
  for (double x = 4; x < 128; x += x < NECK ? 4.4 : 3.6) {
    int i = int(x), y = int(spine(x));
    c.disc(i, y, x < NECK ? 3 : 2.4, bone[2]).set_px(i - 1, y - 2, bone[4]).set_px(i + 2, y + 1, bone[1]);
    if (x < NECK) c.set_px(i, y - 4, bone[3]);
  }
  c.line({128, GROUND - 3}, {158, GROUND - 5}, bone[1], 4).line({128, GROUND - 4}, {158, GROUND - 6}, bone[2], 2);
  for (int k = 0; k < 5; k++) c.set_px(134 + 5 * k, GROUND - 8, bone[4]);
  for (int y = GROUND - 31; y <= GROUND; y++)
    for (int x = 124; x < 160; x++) {
      double dx = (x - 142) / 16., dy = (y - GROUND + 18) / 11.;
      // An ellipse around (142, 58); the corner right of 148 and below row 61 is left out to open
      // the mouth.
      if (dx * dx + dy * dy <= 1 && !(x > 148 && y > GROUND - 15))
        c.set_px(x, y, pick(bone, clamp(.8 - .2 * dx - .35 * dy, .1, .95), x, y, SOFT));
    }
  c.disc(140, GROUND - 20, 3.5, "#1a1612").rect(151, GROUND - 17, 3, 2, "#1a1612");
  for (int k = 0; k < 4; k++) c.set_px(146 + 3 * k, GROUND - 15, bone[4]);
  // Wipes everything below a ragged edge near row 74, which buries the ribs. It has to come before
  // outline(), so that the outline follows the new edge.
  for (int x = 0; x < 160; x++) c.rect(x, GROUND - 2 + int(3 * noise(x, 0, 9)), 1, 80, Rgba{});
  return {c.outline("#14120e")};
}

PropArt bones(const PropLook &how) {
  int v = how.v;
  // The great one has its own size of 160 by 80 and uses neither the make nor the swamp tint
  // below.
  if (!v) return fossil();
  Sculpt s = how.sculpt(48, 24);
  if (v == 1) {
    s.blob({10, 18}, {6, 5}, .72, CHALK).rect(8, 18, 2, 1, .02, CHALK).px(12, 21, .1, CHALK).px(14, 21, .1, CHALK);
    for (int k = 0; k < 3; k++) {
      int x = 18 + 9 * k, tilt = k % 2 ? 1 : -1;
      // tilt * i is divided as an integer, toward zero: the shaft is level for i = 0 to 4 and one
      // row off for 5 to 8, where it meets the knob at 20 + tilt.
      for (int i = 0; i < 9; i++) s.px(x + i, 20 + tilt * i / 5, .62, CHALK);
      s.blob({x, 20}, {1.6, 1.6}, .7, CHALK).blob({x + 8, 20 + tilt}, {1.6, 1.6}, .7, CHALK);
    }
  } else if (v == 2) {
    for (int k = 0; k < 6; k++)
      for (int y = 8 + abs(k - 2); y < 22; y++) {
        int x = 8 + 6 * k + int(3 * std::sin((y - 8) / 14. * PI));
        s.px(x, y, .6 - .03 * k, CHALK).px(x + 1, y, .5, CHALK);
      }
    for (int x = 4; x < 44; x++) s.px(x, 7 + abs(x - 20) / 8, .7, CHALK);
    s.blob({4, 8}, {2.5, 2}, .7, CHALK);
  } else {
    s.blob({30, 15}, {8, 6}, .7, CHALK)
      .blob({39, 18}, {5, 3}, .64, CHALK)
      .rect(28, 14, 2, 1, .02, CHALK)
      .px(28, 15, .02, CHALK);
    for (int k = 0; k < 9; k++)
      s.blob({24 - 1.6 * k, 10 - .9 * k + .06 * k * k}, {2.2 - .15 * k, 2 - .12 * k}, .66, CHALK);
    for (int k = 0; k < 4; k++) s.blob({18 - 5 * k, 20}, {2.4, 2}, .62, CHALK);
  }
  Canvas c = s.render(v + 151);
  // The make is tested in the loop's condition, so other makes skip it at once. Only filled pixels
  // are stained, or the empty ground around the bones would be coloured too.
  for (int y = 14; y < 24 && how.make->is("swamp"); y++)
    for (int x = 0; x < 48; x++)
      if (c.filled(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), "#3a3a14", .35));
  return {c};
}

PropArt rubble(const PropLook &how) {
  struct Block {
    int x, y, w, h;
  };
  // Blocks on the ground have y + h = 27; the others rest on one beneath. Each heap needs at least
  // three blocks, because the bent bars take the first three.
  static const std::vector<Block> HEAPS[] = {
    {{2, 15, 15, 12}, {16, 10, 17, 17}, {35, 16, 13, 11}, {47, 20, 11, 7}, {26, 5, 11, 6}},
    {{4, 18, 22, 9}, {22, 12, 12, 15}, {36, 19, 18, 8}, {8, 9, 10, 9}},
    {{1, 21, 9, 6}, {10, 17, 10, 10}, {20, 7, 24, 20}, {46, 20, 14, 7}},
    {{3, 22, 56, 5}, {9, 14, 14, 8}, {28, 16, 11, 6}, {42, 13, 12, 9}, {21, 9, 6, 5}}};
  int v = how.v;
  Mat stone = how.make->rubble;
  Sculpt s(62, 28, how.make->crust);
  s.mossy();
  auto &heap = HEAPS[v];
  for (int i = 0; i < int(heap.size()); i++) {
    auto [x, y, w, h] = heap[size_t(i)];
    s.rect(x, y, w, h, .42 + .14 * noise(i, v, 3), stone).clear(x, y).clear(x + w - 1, y);
    if (noise(i, 2, v) > .5) s.clear(x + w - 2, y).clear(x + w - 1, y + 1);
    // Only large blocks crack. The crack starts in the middle third and steps right on every third
    // row: in the block {2, 15, 15, 12} it starts between 7 and 12 and moves 3, so it stays
    // inside.
    if (w > 12 && h > 8)
      for (int j = 1, at = x + w / 3 + int(noise(i, v, 4) * (w / 3)); j < h - 2; j++)
        s.cut(at += (y + j) % 3 == 0, y + j);
  }
  s.mossy(false);
  for (int k = 0; k < 3 && stone == CONCRETE; k++) // bent bars
    for (int y = heap[size_t(k)].y, j = y - 6 + k; j <= y; j++)
      s.px(heap[size_t(k)].x + 2 + 3 * k + (y - j) / 3, j, .55, REBAR);
  return {s.render(5 * v + 2)};
}

// The 4 looks match the tables of four that bedroll, nest and rubble index with v; more looks need
// more entries there.
const Rows<Prop> here{{"bedroll", bedroll, 4, MADE}, {"nest", nest, 4, MADE}, {"laundry", laundry, 4, MADE},
  {"sandbags", sandbags, 4, MADE}, {"remains", remains, 4, MADE | SETTLES}, {"cairn", cairn, 4, MADE | SETTLES},
  {"bones", bones, 4, MADE | SETTLES}, {"rubble", rubble, 4, MADE | SETTLES}};
} // namespace
