// Moors: heather and bracken, and granite that stood there before anybody came.
#include "game/side/backdrop/landmarks.hpp"

namespace {
// Paints moorland in three depths, a far skyline, hazy folds and a near bank, and adds the stones
// and mounds that stand on it. stone() is the shared piece: stone_row() and ring() both build on
// it. The small painters are reached through the tables, and Moor and Heath call crests() before
// land(), so that the ground covers the feet of whatever stands on the skyline.
void stone(Scenery &s, double x, int foot, int high, const Ramp &rock) {
  double lean = s.real(-.16, .16) * high, half = 2 + high / 9.;
  s.body(foot - high, foot, rock, .12, [&](double t) {
    // t runs from 0 at the top to 1 at the foot, so the lean vanishes at the ground and the stone
    // stays on x. The width starts at .55 of half, is at .85 or so by t = .1 and full at the foot,
    // which gives a blunt tip.
    return Vec2{x + lean * (1 - t), half * (t < .1 ? .55 + 3 * t : .85 + .15 * t)};
  });
}

void tor(Scenery &s, int x, int, double size) { // granite that the wind left: slabs, the smaller on the larger
  Ramp rock = s.colors("rock", s.pal);
  int n = s.dice(5, 8);
  size *= 1.6;
  // The middle stack comes last and overlaps its neighbours. It has n slabs, the others n - 3, so
  // with n = 5 they still have two.
  for (int side : {-1, 1, 0}) {
    double at = x + side * 19 * size;
    int foot = s.foot(at, 12 * size), high = n - 3 * abs(side);
    for (int i = 0; i < high; i++)
      s.blob({at + s.real(-2, 2) * size, foot - 5 * i * size}, Vec2{(14 - i) * s.real(.8, 1.1), 3.4} * size, rock);
  }
}
void stone_row(Scenery &s, int x, int, double size) {
  for (int k = 0; k < 10; k++) {
    double at = x + 34 * k * size;
    // The foot is looked up for each stone, so the row follows the ground. At size 1 the heights
    // fall from 34 to 18.
    stone(s, at, s.foot(at, 5 * size), int((34 - 1.7 * k) * size), s.colors("rock", s.pal));
  }
}
void barrow(Scenery &s, int x, int, double size) { // its door has always been open
  Ramp rock = s.colors("rock", s.pal);
  double half = 44 * size;
  int foot = s.foot(x, half), door = x - int(half * .55);
  // Centred on the ground line, so just the upper half of the mound shows once the land is
  // painted.
  s.blob({x, foot}, {half, 19 * size}, s.colors("moor", s.pal), .06);
  s.rect(door - int(5 * size), foot - int(13 * size), int(12 * size), int(14 * size), rock[3]);
  // The dark opening lies inside the lighter block and leaves 3 pixels at size 1 on the left, the
  // right and above, as jambs and lintel.
  s.rect(door - int(2 * size), foot - int(10 * size), int(6 * size), int(11 * size), rock[0]);
}
const Rows<Crest> crests_here{
  {"tors", 500, 1000, tor}, {"stones", 1200, 2000, stone_row}, {"barrows", 900, 1500, barrow}};

struct Moor : Scenery {
  void build() override {
    Tops tops = skyline(h * .62, {{2, h * .3}, {5, h * .12}, {13, 4}});
    crests(tops);
    land(tops, pal, {.mist = color("mist"), .deep = h / 2, .smooth = true});
  }
};

struct Heath : Scenery {
  void build() override {
    for (int fold = 0; fold < 4; fold++) { // the air lies between them
      // Haze falls from .45 on the farthest fold to 0 on the nearest, in steps of .15.
      auto here = [&](const char *key) { return in_haze(colors(key), color("mist"), .45 - .15 * fold); };
      Tops tops = skyline(h * (.56 + .13 * fold), {{2. + fold, 20}, {5. + fold, 8}, {17, 2}});
      // Crests stand on the second fold, so the two folds painted after it can hide their lower
      // parts.
      if (fold == 1) crests(tops);
      land(tops, here("moor"), {.smooth = true});
      patches(tops, here("bracken"), .4, 26);
    }
    mist(h / 5, color("mist"));
  }
};

struct Bank : Scenery {
  void build() override {
    Ramp bracken = colors("bracken");
    Tops tops = skyline(h - 62, {{3, 16}, {8, 8}, {23, 3}});
    march(120, 420, [&] {
      int half = dice(12, 30);
      // The middle of a rock may lie past the right edge, hence the wrapped index into tops. Rocks
      // go before thicket and tufts, which grow over them.
      blob({x + half, tops[size_t(mod(x + half, w))] + 2}, {half, half * .7}, colors("rock"), -.1);
      return 2 * half;
    });
    thicket(tops, pal, -.15);
    patches(tops, bracken, .42, 50);
    tufts(tops, bracken, .5, 3, 10);
  }
};

void ring(Landmarks &l, int x, int wide) { // of stones, its far side first
  for (int i = 0; i < 14; i++) {
    // The first seven angles lie in the upper half of the circle, where near is negative. For i =
    // 3 it is -1: foot 13 rows higher, stone 48 tall. For i = 10 it is 1: foot 13 lower, stone 80
    // tall.
    double a = PI * (i < 7 ? 1 + (i + .5) / 7 : (i - 6.5) / 7), near = std::sin(a);
    stone(l, x + wide * (.5 + .5 * std::cos(a)), l.foot + int(13 * near), 64 + int(16 * near), l.pal);
  }
}
const Rows<Landmark> marks{{"ring", 200, 240, ring}};
// open_country() sends one key for each word in the second column. heath_mid lists no rock, so its
// crests depend on the s.pal that their painters pass as second choice.
const Rows<Art> here{{"moor_far", "moor rock", art<Moor>}, {"heath_mid", "moor bracken", art<Heath>},
  {"bank_near", "moor bracken rock", art<Bank>}};
} // namespace
