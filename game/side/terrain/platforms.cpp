// One-way platforms: what one jumps up through and stands on. The pieces 0 to 3 make a run of 128 pixels, through which
// seams, grain and bends go on.
#include "game/side/terrain/dresser.hpp"

namespace {
using PIX::noise;
// Draws one piece of a platform, mostly column by column. Maker::platform calls the painter that
// the ground names, or wild_shelf if it names none, then outlines the shape and wipes what sticks
// out at a joined end. Painters add left to the column to get the place in the run, so that noise
// and bends carry over from piece to piece; motifs that repeat within a piece use the bare column.
// Free ends are shaped by taper or by cutting pixels, which has to happen before the outline is
// drawn.
const Ramp IVORY = material_ramp("#d8cfb4"), CAP = material_ramp("#7a4a6a"),
           BRACKET{"#3a1a34", "#6a3a5a", "#a05a88", "#c890b0", "#e8c8dc", "#fff0f8"};
constexpr Color GOLD = "#ffd35a", GOLD_DARK = "#c09a3a", GILL = "#4a3448", GILL_DARK = "#2a1a28", SPOT = "#a8ffe0",
                BOLT = "#4a4c58";
// Columns of the whole run, not of a piece: the plank seam at 41 falls in piece 1, at its column
// 9.
constexpr int PLANK_SEAMS[] = {19, 41, 70, 88, 113}, SLAB_SEAMS[] = {12, 31, 47, 66, 79, 97, 114, 127};
template <size_t N> bool in(const int (&seams)[N], int at) { return std::find(seams, seams + N, at) != seams + N; }
} // namespace

void Maker::platform() {
  ground.platform ? ground.platform(*this) : wild_shelf();
  // The outline comes before the wiping: at a joined end it would otherwise leave a dark line
  // between two pieces.
  c.outline(r[0]);
  if (!open(LEFT)) c.rect(-6, -8, 6, TILE_H, Rgba{});
  if (!open(RIGHT)) c.rect(TILE, -8, 6, TILE_H, Rgba{});
}

// How far into a free end a column lies, which begins so many columns before it.
int Maker::taper(int x, int over) const {
  // With over at 3 the left columns 0, 1, 2 give 3, 2, 1, and the right ones mirror them. Joined
  // ends and the middle give 0.
  return open(LEFT) && x < over ? over - x : open(RIGHT) && x > TILE - 1 - over ? x - (TILE - 1 - over) : 0;
}

void Maker::slab(const Ramp &s) {
  for (int x = 0; x < TILE; x++) {
    layers(x, 0, {s[5], s[4], s[3], s[3], s[3], s[3], s[3], s[2], s[1]});
    for (int y = 2; y < 7; y++)
      if (noise(left + x, y, 93) > .85) px(x, y, s[2]);
    // Starts one row down, so the lit top edge runs on unbroken over the seams.
    if (in(SLAB_SEAMS, left + x)) down(x, 1, 8, s[1]);
  }
  // Clearing the corners of a free end lets the outline go round them.
  for (int side : {LEFT, RIGHT})
    if (open(side))
      for (int y : {0, 8}) px(side == LEFT ? 0 : TILE - 1, y, Rgba{});
}

void Maker::planks() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    layers(x, 0, {BARK[5], BARK[4], BARK[3], BARK[3], BARK[3], BARK[3], BARK[1], BARK[1]});
    // The sine moves each grain line by a row at most, and dividing X by 5 breaks it into dashes.
    for (int y = 2; y < 6; y++)
      if (y == 3 + int(1.2 * std::sin(.09 * X + y)) && noise(X / 5, y, 134) > .35) px(x, y, BARK[2]);
    // A seam takes the whole column; going on at once keeps knots and nails out of it.
    if (in(PLANK_SEAMS, X)) {
      down(x, 0, 8, BARK[0]);
      continue;
    }
    if (noise(X, 0, 135) > .94) { // a knot
      layers(x, 3, {BARK[1], BARK[2]});
      px(x - 1, 3, BARK[4]);
    }
    // Seam 41 has its nails at 37 and 44.
    if (in(PLANK_SEAMS, X - 3) || in(PLANK_SEAMS, X + 4)) px(x, 4, BARK[5]); // nails
  }
  // The rope begins a row above the planks and ends below them. In row -1 the remainder is -1,
  // which still counts as odd.
  for (int side : {LEFT, RIGHT}) // rope lashings
    for (int y = -1, x = side == LEFT ? 2 : 28; open(side) && y < 9; y++) {
      px(x, y, SAND[y % 2 ? 3 : 4]);
      px(x + 1, y, SAND[y % 2 ? 2 : 3]);
    }
}

void Maker::ivory() {
  slab(IVORY);
  for (int x = 1; x < TILE - 1; x++) glow(x, 4, x % 4 == 3 ? GOLD_DARK : GOLD);
  // Moss comes in clumps three columns wide and stands on top of the slab, where stone() lays it
  // into the upper rows.
  for (int x = 0; x < TILE; x++)
    if (n(x / 3, 0, 121) > .5) {
      px(x, -1, moss[4]);
      if (n(x, 1, 121) > .6) px(x, -2, moss[3]);
    }
  // Only a free right end can carry a vine, so a run has one at most.
  if (open(RIGHT) && n(0, 2, 121) > .3) hang_vine_platform(26);
}

void Maker::stone() {
  slab(r);
  for (int x = 0; x < TILE; x++)
    if (!style.dressed && n(x / 4, 0, 91) > .45) {
      px(x, 0, moss[4]);
      if (n(x, 1, 91) > .7) px(x, 1, moss[3]);
    }
  if (open(RIGHT) && n(0, 2, 91) > .3) hang_vine_platform(26);
}

void Maker::hang_vine_platform(int x) {
  // Row 9 is the first below the slab.
  down(x, 9, 7, leaf[3]);
  px(x + 1, 10, moss[3]);
  px(x + 1, 13, moss[3]);
  curl({x - 1, 18}, 1.8, 1, leaf[3]);
}

void Maker::magma() {
  slab(r);
  for (int x = 1; x < TILE - 1; x++) {
    int X = left + x;
    double heat = std::sin(.07 * X + 1);
    // The crack opens only where the two slow waves add up to enough, and it wanders between rows
    // 3 and 5. The slower wave alone decides how bright it is.
    if (heat + .4 * std::sin(.19 * X) >= .1)
      glow(x, 4 + int(std::lround(.8 * std::sin(.3 * X) + .7 * std::sin(.11 * X))), LAVA[heat > .6 ? 4 : 3]);
  }
}

void Maker::frozen() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, k = 7 + int(std::lround(wave(X, 64)));
    int end = taper(x, 3);
    // Icicles are two columns wide, and the odd column is one pixel shorter, which gives them a
    // point. Tapered ends get none.
    if (noise(X / 2, 0, 94) > .7 && !end) k += pick(1, 5, noise(X / 2, 1, 94)) - X % 2;
    for (int y = 0; y < k - end; y++) {
      int shade = y < 3 ? 4 : y < 6 ? 3 : 2;
      px(x, y, mix(r[shade], ICE[shade], .5));
      if (mod(X + y, 21) < 2 && y < 7) px(x, y, ICE[4]); // a glint
    }
    // Where snow is heaped it begins one row above the ice; elsewhere it covers the ice's own top
    // rows.
    int heap = !end && wave(X, 32, 1) + wave(X, 128) > -.3;
    layers(x, -heap, {ICE[5], ICE[5]});
    if (noise(X, 2, 94) > .5) px(x, 2 - heap, ICE[5]);
  }
}

void Maker::cap() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, end = taper(x, 6);
    // Squaring rounds the shoulder: from the rim inwards, ends of 6, 5, 4 and 3 start at rows 3,
    // 2, 1 and 0.
    int top = end * end / 12, k = 8 - (end > 3) + int(std::lround(.8 * wave(X, 64)));
    for (int y = top; y < k; y++) px(x, y, CAP[y == top ? 5 : y < k / 2 ? 4 - (y > top + 1) : X % 3 ? 2 : 1]);
  }
  // Every other piece has its spots three columns further on, so that the repeat shows less.
  for (int x = 3; x < TILE - 3; x += 9) // spots
    c.stamp({".a.", "aab", ".b."}, {{'a', CAP[5]}, {'b', CAP[4]}}, x + int(tile.quad) % 2 * 3, 1);
}

// A spine: round joints, narrow between them, with a thorn on some.
void Maker::bones() {
  for (int x = 0; x < TILE; x++) {
    // Distance from the middle of a 16-pixel bone: the joints at its ends are 9 rows high, the
    // shaft 6.
    int from = abs(x % 16 - 8), top = from > 5 ? 0 : 1, bottom = from > 5 ? 9 : from > 3 ? 8 : 7;
    for (int y = top; y < bottom; y++) {
      int shade = y == top ? 5 : y < top + 3 ? 4 : y < bottom - 2 ? 3 : 2;
      px(x, y, mix(r[shade], BONE[shade], .55));
    }
    if (from == 7) down(x, 1, 7, r[2]);
  }
  // The thorn fills rows -2 to 0 and so stands right on the shaft, which begins at row 1.
  for (int x : {0, 16})
    if (noise(left + x, 0, 95) > .4) c.stamp({"a..", "ab.", "abb"}, {{'a', BONE[5]}, {'b', BONE[3]}}, x + 6, -2);
}

void Maker::mine_planks() {
  for (int x = 0; x < TILE; x++) {
    for (int y = 2; y < 5; y++) px(x, y, BARK[(5 * x + 3 * y) % 13 ? 3 : 2]);
    layers(x, 0, {BARK[n(x / 2, 0, 133) > .3 ? 5 : 4], BARK[4]});
    layers(x, 5, {BARK[1], BARK[1]});
    // Seams and bolts come after the layers, which would paint over them.
    if (x % 11 == 10) down(x, 0, 7, BARK[0]);
    if (x % 11 == 5) px(x, 3, BOLT);
  }
  // Short posts hold up the free ends, lit on the left and dark on the right.
  for (int side : {LEFT, RIGHT})
    for (int y = 7, x = side == LEFT ? 2 : 27; open(side) && y < 13; y++) {
      px(x, y, BARK[3]);
      px(x + 1, y, BARK[y % 5 ? 3 : 2]);
      px(x + 2, y, BARK[1]);
    }
}

void Maker::truss() {
  for (int x = 0; x < TILE; x++) {
    layers(x, 0, {RUST[5], RUST[4]});
    layers(x, 8, {RUST[3], RUST[1]});
    // Makes the zigzag between the two rails: row 7 at column 0, 4 at column 4, 2 at column 8, and
    // down again.
    int strut = 2 + abs(x % 16 - 8) * 5 / 8;
    layers(x, strut, {RUST[x % 16 < 8 ? 4 : 3], RUST[2]});
    // Rivets sit where the struts meet a rail, and go on last.
    if (x % 16 == 0 || x % 16 == 8) px(x, x % 16 ? 1 : 8, RUST[5]); // rivets
  }
}

void Maker::beam() {
  for (int x = 0; x < TILE; x++) {
    // Two dark columns out of four, two rows high, make a line of square holes.
    Rgba web = r[x % 4 == 1 || x % 4 == 2 ? 0 : 3]; // with holes
    layers(x, 0, {r[5], r[4], r[3], web, web, r[3], r[3], r[2], r[1]});
  }
  for (int side : {LEFT, RIGHT})
    if (int x = side == LEFT ? 1 : 29; open(side)) {
      px(x, 1, r[5]);
      px(x + 1, 2, r[1]);
    }
}

void Maker::wild_bough() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, k = 8 + int(std::lround(std::sin(.05 * X)));
    // The end is rounded from above and below alike, by one row at the two outermost columns.
    int end = taper(x, 3), top = end / 2;
    for (int y = top; y < k - top; y++) {
      double t = double(y) / k;
      int shade = t < .2 ? 4 : t < .55 ? 3 : t < .8 ? 2 : 1;
      // The comparison serves as the shade: 1 in the upper part, 0 below. These are cracks in the
      // bark, kept off its outer rows.
      if (y > 1 && y < k - 1 && noise(X / 3, y, 141) > .72) shade = t < .6;
      px(x, y, BARK[shade]);
    }
    if (noise(X / 2, 0, 142) > .35) {
      px(x, top, moss[3]);
      if (noise(X, 1, 142) > .55) px(x, top - 1, moss[4]);
    }
    if (noise(X / 3, 2, 143) > .8 && !end)
      for (int j = 0, length = pick(2, 4, noise(X, 3, 143)); j < length; j++) px(x, k + j, moss[j % 2 ? 3 : 2]);
  }
  int piece = int(tile.quad);
  // The noise hangs on the piece number, so a given piece either has its twig or does not,
  // wherever it is used.
  if (noise(piece, 4, 144) <= .55) return;
  int x = pick(8, 16, noise(piece, 5, 144)); // a twig
  for (int i = 0; i < 5; i++) px(x + i / 2, -1 - i, BARK[3]);
  px(x + 3, -6, leaf[3]);
  px(x + 4, -6, leaf[4]);
  px(x + 2, -5, leaf[3]);
}

void Maker::wild_bracket() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, end = taper(x, 4);
    // At least three rows remain at the tips, however far they taper.
    int k = max(7 + int(std::lround(std::sin(.12 * X))) - end, 3);
    for (int y = 0; y < k; y++) px(x, y, BRACKET[y >= 2 && (X + y) % 9 == 0 ? 2 : !y ? 5 : y == 1 ? 4 : y < 4 ? 3 : 2]);
    // Gills hang below whatever depth the cap has here, so they follow its bend.
    down(x, k, 2, x % 2 ? GILL_DARK : GILL);
    if (X % 23 == 0) glow(x, 1, SPOT);
  }
}

void Maker::wild_shelf() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, end = taper(x, 3);
    int top = (noise(X / 2, 0, 151) > .75) + end / 2;
    // The floor of three rows keeps the division below from meeting zero.
    int bottom = max(pick(7, 4, noise(X / 3, 1, 152)) - 2 * end, top + 3);
    for (int y = top; y < bottom; y++) {
      double t = double(y - top) / (bottom - top);
      px(x, y, r[y == top ? 5 : t < .3 ? 4 : t < .65 ? 3 : 2]);
    }
    if (noise(X / 4, 2, 153) > .4) px(x, top + 3, r[2]); // a stratum
    // Drawn after the stratum, which falls on this same row where the shelf is thinnest.
    px(x, bottom, r[1]);
    if (!style.crust.empty() && noise(X / 2, 3, 154) > .55) px(x, top, moss[3]);
  }
}
