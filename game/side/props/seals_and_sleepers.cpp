// What the people of cold and of wet worlds have about them: a choir's stands, what sleepers need, what eels are kept
// in.
#include "game/side/props/prop.hpp"

namespace {
// The last form has been leant on by the bass.
PropArt music_stand(const PropLook &how) {
  bool bent = how.v == 3;
  Sculpt s(36, 50);
  // The bend is 0 at both ends and greatest half way: at y = 34 it is 12 * 12 / 24 = 6 pixels, so
  // the pole still meets the tray and the feet.
  for (int y = 22; y < 46; y++) s.rect(17 + (bent ? (y - 22) * (46 - y) / 24 : 0), y, 2, 1, .5, METAL);
  for (int x : {8, 18, 28}) s.line({18, 40}, {double(x), 49}, .4, METAL);
  int left = bent ? 2 : 6;
  for (int i = 0; i < 24; i++) s.rect(left + i, 20 + (bent ? i / 4 : 0), 1, 5, .45, METAL);
  // The left page falls towards the middle and the right one rises from it, which makes an open
  // book. When bent, both follow the slope of the tray.
  for (int page : {0, 1})
    for (int i = 0; i < 10; i++)
      s.rect(left + 2 + 10 * page + i, 7 + (page == 0 ? i / 5 : -i / 5) + (bent ? i / 4 + 2 * page : 0), 1, 14,
        page ? .82 : .9, PAPER);
  Canvas c = s.render(how.v + 91);
  // Drawn after render so that grain and edge light don't blur them. Their heights step through 0,
  // 1 and 2, and each variant starts at another one.
  for (int row = 0; row < 3; row++)
    for (int k = 0; k < 4; k++) c.rect(left + 4 + 5 * k, 11 + 4 * row + (7 * k + 3 * row + how.v) % 3, 2, 1, "#3a3440");
  return {c};
}

PropArt alarm_clock(const PropLook &) { // set for spring
  Sculpt s(72, 96);
  // Foot, bell and hanger for each side, mirrored about x = 36.
  for (int side : {-1, 1}) {
    s.post(36 + 24 * side, 78, 95, 3, .4, IRON);
    s.blob({36. + 17 * side, 20}, {13, 9}, .6, BRASS).rect(35 + 17 * side, 26, 3, 10, .4, IRON);
  }
  s.rect(34, 6, 4, 22, .4, IRON).blob({36, 8}, {6, 4}, .5, IRON);
  // The plaster covers all but a rim of brass about six pixels wide. Both have to come after the
  // feet and hangers, which they partly hide.
  s.blob({36, 58}, {31, 31}, .5, BRASS).blob({36, 58}, {25, 25}, .86, PLASTER);
  Canvas c = s.render(97);
  // Every third mark is larger. The radius of 21 keeps them on the face, which ends at 25.
  for (int i = 0; i < 12; i++) {
    Vec2 at = Vec2{36, 58} + polar(TAU * i / 12, 21);
    c.rect(int(at.x) - 1, int(at.y) - 1, i % 3 ? 2 : 3, i % 3 ? 2 : 3, "#3a3440");
  }
  c.line({36, 58}, {36, 43}, "#2a2430").line({36, 58}, {48, 63}, "#2a2430").line({36, 58}, {25, 50}, "#c04838");
  return {c.disc(23, 48, 2, "#e87898").rect(22, 51, 2, 4, "#5a9a4a")}; // the hour that it waits for
}

PropArt doormat(const PropLook &how) { // well used; at one end somebody has tried it
  Sculpt s(56, 9);
  s.rect(4, 4, 48, 4, .5, ROPE).rect(4, 4, 48, 1, .75, ROPE);
  for (int x = 1; x < 56; x += 2) s.px(x, 5 + x % 3, .6, ROPE);
  for (int x = 12; x < 44; x += 4) s.rect(x, 5, 2, 2, .3, REDPAINT);
  // The holes come last, as a later shape would fill them again.
  if (how.v % 2) s.clear(40, 3, 4, 4).clear(46, 3, 10, 6);
  return {s.render(how.v + 101)};
}

PropArt telescope(const PropLook &) {
  Sculpt s(66, 60);
  // Each leg is two lines side by side, the right one lighter, so that it looks round.
  for (double x : {16., 30., 46.}) s.line({32, 26}, {x, 59}, .42, WOOD).line({33, 26}, {x + 1, 59}, .55, WOOD);
  // The tube is built column by column and climbs .45 a pixel. It widens at 14 and at 32, right
  // where the brass rings begin; the first column of each ring is the bright one.
  for (int i = 0; i < 52; i++) {
    double half = i < 14 ? 2.4 : i < 32 ? 3.6 : 5;
    s.rect(6 + i, int(34 - .45 * i - half), 1, int(2 * half), i % 18 == 14 ? .85 : .55, i % 18 > 13 ? BRASS : COPPER);
  }
  s.blob({32, 26}, {4, 4}, .6, BRASS);
  return {s.render(103)};
}

PropArt slippers(const PropLook &how) { // nine pairs, or the last half of one
  constexpr Mat FELT[] = {BLANKET, CLOTH_BLUE, REDPAINT, OLIVE, CLOTH};
  // Variants 0, 1 and 2 have 5, 4 and 3 pairs. The last has a single slipper, and the canvas
  // shrinks along with them.
  int pairs = how.v == 3 ? 1 : 5 - how.v;
  Sculpt s(14 * pairs + 6, 12);
  for (int k = 0; k < pairs; k++)
    for (int foot = 0; foot < (how.v == 3 ? 1 : 2); foot++) {
      double x = 7 + 14 * k + 5 * foot;
      s.blob({x, 9}, {4, 2.4}, .5 + .1 * foot, FELT[(k + how.v) % 5])
        .blob({x - 2, 6.5}, {2, 2.4}, .6, FELT[(k + how.v) % 5]);
    }
  return {s.render(how.v + 107)};
}

PropArt basket(const PropLook &how) {
  int v = how.v, high = v == 2 ? 40 : 26;
  Sculpt s(48, 52);
  // Widest a little above half height, at 20; about 16 at the mouth and 15 at the bottom.
  s.lathe(24, 51 - high, 51, .5, WICKER, [](double t) { return 13 + 7 * std::sin(PI * (.15 + .75 * t)); });
  s.blob({24, 52. - high}, {15, 3.4}, .7, WICKER).blob({24, 52. - high}, {12, 2}, .12, HEART);
  // Every other row is shifted by four, as in brickwork. The test leaves out patches that would
  // start beside the basket.
  for (int y = 55 - high; y < 50; y += 4)
    for (int x = 4 + y % 8 / 4 * 4; x < 44; x += 8)
      if (s.filled(x, y)) s.add(x, y, -.16, 4, 2);
  // Half an ellipse over the mouth, from one side to the other: 13 wide to each side and 17 high.
  if (v == 0 || v == 3)
    for (int i = 0; i <= 40; i++) {
      Vec2 at = Vec2{24, 52. - high} + polar(-PI * i / 40) * Vec2{13, 17};
      s.rect(int(at.x), int(at.y), 2, 2, .6, WICKER);
    }
  Canvas c = s.render(v + 109);
  if (v == 1) // somebody is at home
    c.limb({{20, 24}, {22, 15}, {29, 13}, {31, 18}}, {3, 3, 2, 2}, "#2a3a34").rect(31, 17, 1, 1, "#f0e8a0");
  return {c};
}

PropArt golf_bag(const PropLook &how) {
  Sculpt s(34, 58);
  // The clubs come first so that the bag covers their lower ends. Their tops vary between 6, 9 and
  // 12, in another order for each variant.
  for (int k = 0; k < 4; k++) {
    double x = 11 + 4 * k, top = 6 + 3 * ((k + how.v) % 3);
    s.line({x, 26}, {x + k - 1, top}, .6, METAL)
      .rect(int(x) + k - 4, int(top) - 3, 6, 4, k % 2 ? .5 : .7, k % 2 ? HEART : STEEL);
  }
  s.lathe(17, 24, 57, .48, how.v % 2 ? HEART : CLOTH_BLUE, [](double t) { return 8 + t; });
  s.rect(8, 27, 18, 3, .7, BRASS).rect(8, 50, 19, 3, .4, IRON).rect(12, 36, 9, 10, .58, HEART);
  return {s.render(how.v + 113)};
}

const Rows<Prop> here{{"music_stand", music_stand}, {"alarm_clock", alarm_clock, 1}, {"doormat", doormat, 2},
  {"telescope", telescope, 1}, {"slippers", slippers}, {"basket", basket}, {"golf_bag", golf_bag, 2}};
} // namespace
