// What time left lying about: stones and fallen trees, and what builders carved.
#include "game/side/props/prop.hpp"
#include "game/side/room/level.hpp"
using PIX::noise;

namespace {
// Paints weathered stones, fallen wood and carved figures for the shared prop table. A painter
// builds its shape in a Sculpt from shades and materials, where later parts lie over earlier ones
// and mossy() switches growth on or off for the parts after it. It then renders the shape to a
// Canvas and adds what has a colour of its own, such as leaves, paint and lamplight. Only the
// frieze and the statue fill a glow picture. The statue and the arch also have a function that
// acts on the room, and its places must match the painted ones.
constexpr Color LAMP = "#f3d88a"; // old ones still have some light

Color leaf(int i) { return ramp_of(LEAF)[size_t(clamp(i, 0, 5))]; }
// What the Sculpt is given here is what mossy() lets grow, so ice gets snow and other materials
// than stone, mud and ice stay bare.
Mat grows_on(Mat m) { return m == STONE || m == MUD ? MOSS : m == ICE ? SNOW : BARE; }

PropArt fallen_log(const PropLook &how) {
  int v = how.v;
  Sculpt s(100, 34, MOSS);
  s.mossy().barrel(10, 86, 22, 9.5, .42, WOOD, 11 * v).mossy(false);
  for (int y = 12; y < 33; y++) { // torn off
    // Teeth are 0 to 7 pixels deep, and every third row is two deeper. The check below keeps
    // bright heartwood off rows where the round trunk has nothing left.
    int tooth = int(6 * abs(std::sin(1.7 * y + v))) + (y % 3 ? 0 : 2);
    s.clear(10, y, tooth);
    if (s.filled(10 + tooth, y)) s.px(10 + tooth, y, .7, HEART).px(11 + tooth, y, .6, HEART);
  }
  for (int k = 0; k < 7; k++) // bark
    for (int x = 12, run; x < 84; x += run + 2 + int(4 * noise(x, k + 9, v))) {
      run = 4 + int(9 * noise(x, k, v + 3));
      // The noise is part of the loop's condition, so a groove ends at the first high value
      // instead of going on behind it.
      for (int i = x; i < x + run && noise(x / 3, k, v + 4) < .6; i++)
        s.cut(i, int(15 + 2.4 * k + 1.2 * std::sin(.21 * i + k)));
    }
  for (int y = 12; y < 33; y++)
    for (int x = 80; x < 93; x++) { // and sawn off, with its rings
      // Distances are scaled to the oval end of the trunk, so d is 1 at its rim. Up to .86 is
      // heartwood, with light rings near .14 and .71 where the sine peaks, and beyond that a dark
      // edge of bark.
      double dx = (x + .5 - 85) / 5.5, dy = (y + .5 - 22) / 9.5, d = std::hypot(dx, dy);
      if (d <= .86)
        s.px(x, y, .55 + .22 * std::sin(11 * d) - .1 * dx, HEART);
      else if (d <= 1)
        s.px(x, y, .3, WOOD);
    }
  s.mossy().post(42, 7, 14, 2.5, .45, WOOD);
  Canvas c = s.render(13 * v + 5);
  for (int i = 0; i < 3; i++) { // fungus
    int x = 28 + 5 * i + 7 * v, y = 24 + i;
    c.rect(x - 3, y, 4, 1, "#c8a46a").rect(x + 1, y, 3, 1, "#9a7448").set_px(x - 2, y - 1, Color("#e8cc90"));
    c.set_px(x + 2, y + 1, Color("#5a3e26"));
  }
  int x = 60 + 5 * v;
  for (int k = 0; k < 7; k++) c.set_px(x + k % 2, 12 - k, leaf(3 + k % 2));
  c.set_px(x - 1, 7, leaf(4)).set_px(x + 2, 6, leaf(5));
  return {c};
}

PropArt boulder(const PropLook &how) {
  int v = how.v;
  Sculpt s(58, 36, grows_on(how.of));
  // Higher variants are narrower and taller: radii of 25 by 16 at 0, 19 by 19 at 3. The shape runs
  // on below the picture, and clearing the last two rows gives it a flat foot.
  s.mossy().blob({29, 30}, {25 - 2 * v, 16 + v}, .5, how.of, .12, v + 2);
  s.blob({14 + 3 * v, 32}, {9, 6}, .45, how.of, .2, v + 5).clear(0, 34, 58, 2);
  // The crack goes down a row at a time and at times a step to the right, never back.
  for (int x = 24 + 4 * v, y = 18; y<30; x += noise(y, 1, v)> .6, y++) s.cut(x, y);
  return {s.render(7 * v + 1)};
}

PropArt blocks(const PropLook &how) {
  // The first four all end at 25, so they share one ground. The fifth, for odd variants, ends at 9
  // and so lies on the second, whose top is 8.
  constexpr int BLOCKS[][4] = {{2, 13, 15, 12}, {16, 8, 17, 17}, {35, 14, 13, 11}, {47, 18, 11, 7}, {26, 3, 11, 6}};
  int v = how.v;
  Sculpt s(62, 26, grows_on(how.of));
  s.mossy();
  for (int i = 0; i < 4 + v % 2; i++) {
    auto [x, y, w, h] = BLOCKS[i];
    s.rect(x, y, w, h, .42 + .14 * noise(i, v, 3), how.of).clear(x, y).clear(x + w - 1, y);
    if (noise(i, 2, v) > .5) s.clear(x + w - 2, y).clear(x + w - 1, y + 1);
  }
  return {s.render(5 * v + 2)};
}

PropArt urn(const PropLook &how) {
  int v = how.v;
  Sculpt s(24, 32);
  // The radius is 4.5 at the rim and 3 at the neck, swells to 10 near t = .58 and shrinks to about
  // 4.5 at t = 1. The sine stops at .95 of its half turn, or the foot would be narrower still.
  s.lathe(12, 2, 32, .3, CLAY, [](double t) {
    return t < .05 ? 4.5 : t < .11 ? 3 : 3.5 + 6.5 * std::sin(clamp((t - .12) / .88, 0, 1) * .95 * PI);
  });
  for (int y = 13; y < 18; y++)
    for (int x = 0; x < 24; x++)
      if (double u = (x + .5 - 12) / 9.8; abs(u) < 1) s.px(x, y, .32 + .3 * std::cos((u + .4) * PI / 2), GLAZE);
  for (int x = 4; x < 21; x++) s.cut(x, x / 2 % 2 ? 14 : 16);
  if (v % 2) { // cracked
    for (int y = 5; y < 20; y++) s.cut(14 - y / 5, y);
    s.clear(13, 2, 4, 5);
  }
  return {s.render(3 * v + 9)};
}

PropArt column(const PropLook &how) {
  int v = how.v, h = 38 + 14 * v;
  Sculpt s(30, h + 2, grows_on(how.of));
  s.mossy().rect(2, h - 6, 26, 7, .45, how.of).rect(4, h - 9, 22, 3, .5, how.of).post(15, 4, h - 9, 8.5, .42, how.of);
  for (int x : {8, 12, 16, 20}) s.cut(x, 6, 1, h - 16);
  // Breaks the top off unevenly, 3 to 11 pixels deep, and the variant shifts the sine so that each
  // break differs. This follows the flutes, which start in row 6 and have to end at the break too.
  for (int x = 5; x < 25; x++) s.clear(x, 0, 1, 3 + int(7 * abs(std::sin(1.3 * x + 2 * v))) + x % 3);
  s.cut(2, h - 7, 26);
  return {s.render(9 * v + 4)};
}

PropArt slab(const PropLook &how) {
  Sculpt s(94, 34, MOSS);
  s.mossy().rect(4, 20, 22, 13, .42, STONE);
  // Each column sinks by .24 of a pixel, so the slab leans down to the right from its block: its
  // top is in row 7 at i = 0 and in row 19 at i = 50.
  for (int i = 0; i < 72; i++)
    for (int y = 0; y < 11; y++) s.px(16 + i, 7 + int(.24 * i) + y, .5 - .025 * y, STONE);
  for (int g = 8; g < 70; g += 13) { // writing, of a kind
    // The signs use the slab's own slope and so stay three rows below its edge. At g = 8 the edge
    // is in row 8 and the sign starts in row 11. Change both slopes together.
    int x = 16 + g, y = 10 + int(.24 * g);
    s.cut(x, y, 6).cut(x, y + 4, 6).cut(x, y + 1, 1, 3).cut(x + 3, y + 2);
  }
  s.cut(26, 23, 1, 10);
  return {s.render(4 * how.v + 6)};
}

// Small figures hand a lamp from one to the next; the last one holds it out to nobody. Or a tree that everything hangs
// on.
PropArt frieze(const PropLook &how) {
  // Eight variants come from three choices: 4 and up are wood, the first two of each four show
  // figures and the other two a tree, and odd ones move the figures by 3.
  int v = how.v, shift = 3 * (v % 2);
  Mat m = v > 3 ? WOOD : STONE;
  Sculpt s(96, 44, MOSS);
  for (int x = 0; x < 96; x++) {
    int top = 3 + int(3 * noise(x / 7, 1, v + 5));
    for (int y = top; y < 44; y++) {
      s.mossy(y < top + 2 && noise(x, 3, v) > .6);
      s.px(x, y, y < top + 2 ? .62 : x < 2 ? .56 : x > 93 ? .32 : .46 - .08 * x / 96, m);
    }
  }
  // The field is darkened before anything is put on it, to about .3 at its left, so figures at .6
  // and more stand out.
  s.mossy(false).cut(5, 8, 86).cut(5, 38, 86).cut(5, 8, 1, 31).cut(90, 8, 1, 31).add(6, 9, -.16, 84, 29);
  std::vector<Vec2> lamps;
  if (v % 4 < 2)
    for (int k = 0; k < 6; k++) {
      int x = 12 + 13 * k + shift;
      s.blob({x, 15.5}, {2.4, 2.6}, .66, m).rect(x - 2, 19, 4, 9, .6, m); // a head, a robe
      for (int y = 28; y < 37; y++) s.px(x - 2 + (y - 28) / 4, y, .56, m).px(x + 1 + (37 - y) / 5, y, .62, m);
      s.rect(x + 2, 20, 5, 2, .66, m).rect(x + 6, 16, 3, 4, .74, m); // holds it out
      s.rect(x - 3, 22, 1, 12, .12, m);
      // The middle of the lamp just drawn, kept for colouring after the render. Even the last one,
      // shifted, is at 87 and so inside the border at 90.
      lamps.push_back({x + 7, 17});
    }
  else {
    s.rect(45, 18, 6, 20, .6, m).blob({48, 15}, {26, 6}, .6, m);
    for (int b = 0; b < 6; b++) s.blob({18 + 12 * b, 13 + 3 * (b % 2)}, {6, 4}, .62, m);
    for (int d = 3; d < 39; d++) s.px(48 - d, 36 - d / 10, .6, m).px(48 + d, 36 - d / 10, .6, m);
    for (int x = 9; x < 87; x += 5)
      if (abs(x - 48) > 6) s.cut(x, 31, 1, 2);
  }
  Canvas c = s.render(7 * v + 31), glow(96, 44);
  for (size_t i = 0; i < lamps.size(); i++) {
    int x = int(lamps[i].x), y = int(lamps[i].y);
    bool last = i + 1 == lamps.size();
    c.set_px(x, y, last ? LAMP : darken(LAMP, .45)).set_px(x, y + 1, last ? LAMP : darken(LAMP, .5));
    // With a tree there are no lamps, and the glow stays an empty picture of the same size.
    if (last) glow.disc(x, y, 4, soft(fade(LAMP, .3)));
  }
  return {c, glow};
}

// Somebody in a robe, who holds out a lamp.
PropArt statue(const PropLook &how) {
  int v = how.v;
  Sculpt s(100, 154, MOSS);
  s.mossy().rect(6, 138, 88, 16, .4, STONE).rect(12, 126, 76, 12, .46, STONE).cut(6, 138, 88).mossy(false);
  // Moss is switched on for the surfaces that face up, such as lap, shoulders and head, and off
  // again for the arms and what they hold.
  s.mossy().blob({50, 112}, {34, 16}, .5, STONE).mossy(false);
  s.rect(20, 84, 60, 42, .46, STONE).blob({50, 74}, {22, 26}, .5, STONE);
  s.mossy().blob({50, 52}, {26, 10}, .55, STONE).mossy(false);
  s.blob({30, 82}, {7, 20}, .5, STONE).blob({70, 82}, {7, 20}, .42, STONE);
  s.blob({50, 30}, {13, 15}, .56, STONE).mossy();
  bool second = v % 2; // of two that stand side by side
  if (second)          // a veil, and a ring about its head
    s.blob({34, 34}, {5, 18}, .5, STONE).blob({66, 34}, {5, 18}, .42, STONE).blob({50, 14}, {19, 7}, .55, STONE);
  else
    s.rect(37, 4, 26, 12, .5, STONE).blob({50, 6}, {15, 5}, .55, STONE);
  s.mossy(false);
  for (int k = 0; k < 5; k++) // folds
    for (int y = 100; y < 126; y++) s.cut(30 + 10 * k + (y - 100) / 8, y);
  s.cut(43, 28, 5).cut(53, 28, 5).cut(50, 30, 1, 7).cut(45, 39, 11).cut(36, second ? 19 : 16, 28);
  s.rect(42, 80, 16, 3, .62, STONE).rect(41, 82, 18, 12, .2, STONE).rect(40, 94, 20, 3, .62, STONE); // the lamp
  s.rect(47, 77, 6, 3, .55, STONE);
  if (second) // it shields the light with one hand
    s.blob({50, 99}, {13, 4}, .58, STONE).blob({64, 86}, {4, 9}, .52, STONE);
  else
    s.blob({39, 96}, {7, 5}, .58, STONE).blob({61, 96}, {7, 5}, .5, STONE);
  // Only variants 2 and 3 are cracked, as v is tested in the loop's condition. The crack moves
  // left after every fourth row, from 58 in row 8 to 48 in row 45.
  for (int x = 58, y = 8; v > 1 && y < 46; x -= y % 4 == 0, y++) s.cut(x, y);
  Canvas c = s.render(6 * v + 3), glow(100, 154);
  // Three lit panes inside the dark box sculpted above, painted late because the render knows only
  // materials. The wide soft disc and the small even one share the centre 50, 88.
  for (int x : {42, 47, 52}) c.rect(x, 84, 4, 9, darken(LAMP, .35)).rect(x + 1, 86, 2, 6, LAMP);
  glow.disc(50, 88, 13, soft(fade(LAMP, .16))).disc(50, 88, 7, fade(LAMP, .3));
  return {c, glow};
}
// The same centre as the painted glow. If the lamp moves in the picture, this has to move with it.
void lamp_kept(const PropSite &s) { lights_up(s, {50, 88}, 40, LAMP, .22); }

PropArt head(const PropLook &how) {
  Sculpt s(86, 66, MOSS);
  s.mossy().blob({43, 44}, {36, 34}, .5, STONE, .04, how.v).mossy(false);
  s.blob({43, 44}, {11, 6}, .62, STONE).blob({43, 47}, {5, 10}, .62, STONE).blob({43, 60}, {14, 4}, .5, STONE);
  // The second cut of each eye lies one pixel nearer the nose, so the lids slant inward. The head
  // would reach down to 78, and clearing from 64 on makes it look sunk in the ground.
  s.cut(28, 41, 10).cut(29, 42, 10).cut(49, 41, 10).cut(48, 42, 10).cut(32, 60, 23).clear(0, 64, 86, 2);
  Canvas c = s.render(8 * how.v + 2);
  for (int k = 0; k < 14; k++) c.set_px(66 + k / 3, 20 - k, leaf(2 + k % 3));
  return {c};
}

PropArt arch(const PropLook &how) {
  int v = how.v;
  Sculpt s(152, 142, MOSS);
  s.mossy();
  for (int x : {10, 116})
    for (int y = x == 10 ? 30 : 48; y < 142; y += 14)
      s.rect(x, y, 26, 14, (x == 10 ? .44 : .4) + .1 * noise(x == 10 ? 1 : 2, y, v), STONE).cut(x, y, 26);
  s.rect(4, 16, 94, 15, .5, STONE);
  // Each column starts a row lower but all end at 31, so the lintel breaks off in a slope. It
  // stops at 108, short of the right post at 116, which carries nothing.
  for (int x = 94; x < 108; x++) s.rect(x, 16 + x - 94, 1, 15 - x + 94, .42, STONE);
  s.cut(4, 30, 94);
  for (int k = 0; k < 4; k++) s.cut(50 + k - k / 3, 17 + k);
  Canvas c = s.render(2 * v + 8);
  for (int k = 0; k < 40 + 6 * v; k++) {
    c.set_px(60 + k % 2, 31 + k, leaf(2 + k % 3));
    if (k % 6 == 3) c.rect(k % 4 ? 62 : 58, 31 + k, 2, 1, leaf(5));
  }
  return {c};
}

void lintel(const PropSite &site) { // it looks like any ledge on posts, so it carries
  // Starts at the painted lintel's corner, 4, 16, and reaches to 102, a little way onto the broken
  // end. It has to follow if the painting changes.
  site.level.add_platform({site.at + Vec2{4, 16}, {98, 10}});
}

PropArt totem(const PropLook &how) {
  Sculpt s(34, 114);
  s.post(17, 0, 114, 11, .42, WOOD);
  // Four faces, 26 rows apart. The loop after the render takes the same steps, so its red band
  // lands just above each mouth.
  for (int y = 6; y < 90; y += 26) {
    s.blob({17, y + 6}, {9, 4}, .55, WOOD)
      .cut(9, y + 9, 6, 2)
      .cut(20, y + 9, 6, 2)
      .blob({17, y + 14}, {3, 4}, .6, WOOD);
    s.cut(10, y + 21, 15).cut(7, y + 24, 21);
  }
  Canvas c = s.render(5 * how.v + 2);
  for (int y = 6; y < 90; y += 26) c.rect(12, y + 19, 11, 1, "#a83a2a").rect(12, y + 20, 11, 1, "#7a2618");
  return {c};
}

// The two boulder rows share a painter: the plain key keeps the default stone, while "boulder@mud"
// sets `how.of`. Several painters reckon sizes from the variant, so check them before raising a
// count: the column grows by 14 with each.
const Rows<Prop> here{{"log", fallen_log, 4, SETTLES}, {"boulder", boulder, 4, SETTLES},
  {"boulder@", boulder, 3, SETTLES}, {"rubble@", blocks, 3, SETTLES}, {"urn", urn}, {"column", column, 4, HEWN},
  {"slab", slab, 4, HEWN}, {"frieze", frieze, 8, HEWN}, {"statue", statue, 4, HEWN, lamp_kept}, {"head", head, 4, HEWN},
  {"arch", arch, 4, HEWN, lintel}, {"totem", totem}};
} // namespace
