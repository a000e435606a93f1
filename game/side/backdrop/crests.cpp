// Small things on the crests of hills: a word at the end of a layer's line in "open".
#include "game/side/backdrop/scenery.hpp"

namespace {
void pine(Scenery &s, int x, int foot, double size) {
  int high = int(24 * size);
  s.rect(x, foot - 3, 1, 4, s.pal[0]);
  for (int i = 0; i < high - 2; i++) {
    // The branches come in tiers of six rows: i % 6 widens a tier row by row, then drops back to
    // nothing while i goes on growing. Row 11 gets a half width of about 2.9, row 12 only 1.7, and
    // that step makes the jagged edge.
    double half = (.18 + .26 * (i % 6) / 6) * i * .55 + .5;
    for (int dx = -int(half); dx <= half; dx++)
      s.set_px(x + dx, foot - high + i, s.pal[dx < -half * .2 ? 2 : dx > 0 ? 0 : 1]);
  }
}
void bare_tree(Scenery &s, int x, int foot, double size) {
  Vec2 at{x, foot};
  double lean = s.real(-.3, .3), high = 26 * size;
  // The stem climbs a quarter of its height per turn, and next becomes the foot of the following
  // piece, so the pieces join however much they wander sideways.
  for (int i = 0; i < 4; i++) { // each bough leaves the last stretch of the stem
    Vec2 next = at + Vec2{lean * high / 4 + s.real(-2, 2) * size, -high / 4};
    s.stroke(at, next, s.pal[i < 2 ? 0 : 1], i < 2 && size > .8 ? 2 : 1);
    for (int side : {-1, 1})
      if (i) s.stroke(next, next + Vec2{side * s.real(4, 9) * size, -s.real(3, 8) * size}, s.pal[1]);
    at = next;
  }
}
void round_tree(Scenery &s, int x, int foot, double size) {
  // The trunk reaches 9 * size up, while the crown is centred at 14 with a radius of 9 and so
  // comes down to 5. That overlap hides the trunk's upper end.
  s.rect(x, foot - int(9 * size), max(int(2 * size), 1), int(9 * size) + 1, s.pal[0]);
  s.crown({x, foot - 14 * size}, {11 * size, 9 * size}, s.pal, -.08);
}
void cairn(Scenery &s, int x, int foot, double size) {
  // Centres lie 4 * size apart and the stones are 5.2 * size thick, so they touch. The half width
  // shrinks from 7 to 2.2 at the fifth.
  for (int i = 0; i < 5; i++)
    s.blob({x + s.real(-1, 1) * size, foot - 4. * i * size}, {(7 - 1.2 * i) * size, 2.6 * size}, s.pal);
}
void reeds(Scenery &s, int x, int foot, double size) {
  for (int i = 0; i < 9; i++) {
    double at = x + s.real(-8, 8) * size, high = s.real(10, 24) * size, lean = s.real(-.2, .2) * high;
    s.stroke({at, foot}, {at + lean, foot - high}, s.pal[size_t(s.dice(1, 3))]);
    if (i % 3 == 0) s.rect(int(at + lean), int(foot - high), max(1, int(1.5 * size)), int(4 * size) + 1, s.pal[0]);
  }
}
void crystals(Scenery &s, int x, int foot, double size) {
  for (int i = 0; i < 3; i++) {
    // Only the middle one gets its full height. It also stands upright, because i - 1 is 0 there,
    // while its neighbours lean outward.
    double high = s.real(10, 30) * size * (i == 1 ? 1 : .6);
    s.crystal(
      {x + (i - 1) * 5 * size, foot}, {x + (i - 1) * (5 + high * .2) * size, foot - high}, 2 + high * .1, s.pal);
  }
}
void rocks(Scenery &s, int x, int foot, double size) {
  // Counting down rolls the number once; a roll in the condition would be taken anew on each turn.
  for (int i = s.dice(1, 3); i > 0; i--)
    s.boulder({x + s.real(-9, 9) * size, foot - 2. * size}, s.real(3, 9) * size, s.pal);
}
void posts(Scenery &s, int x, int foot, double size) { // of a fence that keeps nobody out
  // The rail hangs 6 * size above the foot, below even the shortest post at 7, and runs back from
  // each post to the one before.
  int apart = int(11 * size);
  for (int i = 0; i < 6; i++) {
    int high = int(s.real(7, 10) * size);
    s.rect(x + i * apart, foot - high, max(1, int(size)), high, s.pal[0]);
    if (i) s.stroke({x + (i - 1) * apart, foot - 6 * size}, {x + i * apart, foot - 6 * size}, s.pal[0], 1, 1);
  }
}
void huts(Scenery &s, int x, int foot, double size) {
  int wide = int(16 * size), high = int(7 * size), roof = int(7 * size);
  s.slab(x, foot - high, wide, high, s.pal);
  // Each row moves in by half of what it loses in width, which keeps the roof centred. At size 1
  // it goes from 18 wide at x - 1 to 5 wide at x + 5.
  for (int i = 0; i < roof; i++)
    s.rect(x - 1 + i * wide / (2 * roof), foot - high - i, wide + 2 - i * wide / roof, 1, s.pal[i % 3 ? 1 : 0]);
  s.rect(x + wide / 3, foot - high + 2, max(2, int(2 * size)), max(2, int(3 * size)), "#ffd080");
}
void spikes(Scenery &s, int x, int foot, double size) {
  double high = s.real(12, 40) * size, lean = s.real(-.12, .12) * high;
  // t is 0 at the tip and 1 at the foot, so the lean is gone where it meets the ground. Squaring t
  // keeps it thin for long: .4 at the tip, 1.25 halfway, 3.8 below.
  s.body(int(foot - high), foot, s.pal, .1, [&](double t) {
    return Vec2{x + lean * (1 - t), (.4 + 3.4 * t * t) * size};
  });
}
void light(Scenery &s, Vec2 at, double size, Color c) {
  // The halo goes first, or it would wash over the bright core.
  s.halo(at, 13 * size, c, .5);
  s.rect(int(at.x) - 1, int(at.y) - 1, 3, 3, lighten(c, .5));
}
void lanterns(Scenery &s, int x, int foot, double size) { // from each one just sees the next
  int high = int(26 * size);
  s.rect(x, foot - high, max(1, int(1.4 * size)), high, s.pal[0]).rect(x, foot - high, int(6 * size), 1, s.pal[0]);
  light(s, {x + 6 * size, foot - high + 4.}, size, "#ffe8a0");
}
void fires(Scenery &s, int x, int foot, double size) { // low ones, in what grows there
  for (int i = 0, n = s.dice(3, 9); i < n; i++) {
    double at = x + i * 5 * size, high = s.real(4, 11) * size;
    s.poly({{at - 2 * size, foot}, {at + 2 * size, foot}, {at + s.real(-2, 2), foot - high}},
      i % 2 ? Color("#ff9a30") : Color("#ffd070"));
  }
  // The middle of a row of six flames, which spans 0 to 25 * size; the glow stays there for
  // shorter and longer rows too.
  s.halo({x + 12 * size, foot - 3.}, 26 * size, "#ff8a20", .4);
}
void beacons(Scenery &s, int x, int foot, double size) { // one answers another, from hill to hill
  int high = int(30 * size);
  for (int side : {-1, 1}) s.stroke({x + side * 5 * size, foot}, {x + side, foot - high}, s.pal[0]);
  light(s, {x + .5, foot - high - 3.}, size * 1.4, "#ffa040");
}

// Nothing above calls these functions directly; they are reached by the names here, which need not
// match (trees is round_tree). Each must keep the same four parameters to fit the table.
const Rows<Crest> here{{"lanterns", 70, 190, lanterns}, {"fires", 60, 260, fires}, {"beacons", 420, 900, beacons},
  {"pines", 4, 34, pine}, {"bare_trees", 60, 220, bare_tree}, {"trees", 20, 120, round_tree},
  {"cairns", 120, 360, cairn}, {"reeds", 14, 90, reeds}, {"crystals", 40, 160, crystals}, {"rocks", 24, 130, rocks},
  {"posts", 160, 420, posts}, {"huts", 200, 520, huts}, {"spikes", 10, 70, spikes}};
} // namespace
