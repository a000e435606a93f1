// The sides and undersides of rock, and all that hangs, drips and climbs there.
#include "game/side/terrain/dresser.hpp"

namespace {
using PIX::dither;
using PIX::noise;
// Paints the sides and underside of a rock tile and what grows or hangs there. side and bottom
// first shade the edge, then call the function that the kind of ground brings, often another
// method from here. Places are counted from the tile's corner, so rows from TILE on are the air
// below it. Patterns that must run on from tile to tile are worked out from left and high, the
// tile's own place, and not from x and y alone.
const Ramp COOLED{"#211412", "#33201b", "#4a2f26"};
constexpr Color WATER = "#5a8aa8", WATER_LIGHT = "#a8d8f0", BLUE_LAMP = "#7fe0ff", AMBER_LAMP = "#ffb040";
} // namespace

void Maker::side(int dir) {
  int edge = dir < 0 ? 0 : TILE - 1;
  for (int y = 0; y < TILE; y++) {
    // The right side falls into shadow, the left catches light: d = 1 needs noise below 1, d = 2
    // below .5, and from d = 3 on it would have to be negative.
    for (int d = 1; d < 6; d++)
      if (dir > 0)
        shadow(edge - d, y, d);
      else if (d + 2 * noise(high + y, 0, 20) < 3)
        lean(d, y, r[5], .3);
    // Looks at what is there before painting over it: where the left edge was r[0], it is lit
    // less.
    px(edge, y, dir > 0 ? r[1] : r[c.get_px(0, y) == r[0] ? 3 : 4]);
  }
  if (ground.side) ground.side(*this, dir);
}

void Maker::cooled_runs(int dir) {
  for (int i = 0; i < 2; i++) {
    // Nothing here depends on high, so a run keeps its place and phase all the way down a wall.
    int inset = pick(2, 5, noise(left, 2 * i + (dir > 0), 81)), x = dir < 0 ? inset : TILE - 1 - inset;
    double phase = TAU * noise(left, i, 82);
    bool wide = noise(left, i, 83) > .5;
    for (int y = 0; y < TILE; y++) {
      int Y = high + y;
      double strength = wave(Y, 128, phase) + .35 * wave(Y, 32, 2 * phase);
      // Leaves gaps, so that a run breaks off and starts again further down.
      if (strength < .25) continue;
      int at = wave(Y, 64, phase) > .6 ? x - dir : x;
      px(at, y, COOLED[0]);
      if (dither(at, Y) < .5) px(at + dir, y, COOLED[1]);
      if (wide && strength > .7) px(at - dir, y, COOLED[1]);
      if (noise(left + at, Y, 85) > .9) px(at, y, COOLED[2]);
      // Last of the layers, so an ember shows on top of the crust.
      if (noise(left + at, Y, 84) > .985) glow(at, y, LAVA[4]);
    }
  }
}

void Maker::bottom() {
  for (int x = 0; x < TILE; x++) {
    for (int d = 1; d < 6; d++) shadow(x, TILE - 1 - d, d);
    px(x, TILE - 1, r[1]);
  }
  // After the shading, which would otherwise darken what is painted here.
  if (ground.below) ground.below(*this);
}

void Maker::roots_below() {
  for (int i = 0; i < 3; i++) {
    if (n(i, 0, 72) < .3) continue;
    int x = pick(3, 26, n(i, 1, 72)), length = pick(5, 14, n(i, 2, 72));
    for (int j = 0; j < length; j++) {
      // Adding i to the angle keeps the roots from swaying in step.
      int at = x + int(std::lround(std::sin(.5 * j + i)));
      px(at, TILE + j, BARK[j % 4 == 3 ? 2 : 3]);
      // The upper third is two px thick: 3 rows of a root 9 long.
      if (j < length / 3) px(at + 1, TILE + j, BARK[1]);
    }
  }
  for (int i = 0; i < 2; i++)
    for (int j = 0, x = pick(2, 28, n(i, 3, 72)), length = pick(3, 7, n(i, 4, 72)); j < length; j++)
      px(x, TILE + j, leaf[j % 2 ? 3 : 4]);
}

void Maker::hang_vine(int x, int length) {
  int at = x;
  for (int j = 0; j < length; j++) {
    at = x + int(std::lround(std::sin(.45 * j)));
    px(at, TILE + j, leaf[3]);
    // Leaves sit at j = 1, 5, 9 and so on, right and left in turn.
    if (j % 4 != 1) continue;
    int s = j % 8 == 1 ? 1 : -1;
    px(at + s, TILE + j, moss[3]);
    px(at + 2 * s, TILE - 1 + j, moss[4]);
  }
  // at still holds the last place of the stem, so the curl joins its tip.
  if (length > 9) curl({at, TILE + 1 + length}, 2, 1, leaf[3]);
}

void Maker::icicles() {
  for (int i = 0; i < 5; i++) {
    // The wave runs along the room, so long and short icicles come in stretches and not tile by
    // tile.
    double long_ones = .6 + .4 * wave(left + 6 * i, 128, 2);
    if (n(i, 0, 73) < .3) continue;
    // Between 3 and 18 if both factors stay within 0 and 1: 1 and .5 make 10.5, cut to 10, which
    // is one of the thick ones.
    int x = 2 + 6 * i + pick(0, 3, n(i, 1, 73)), length = int(3 + 15 * long_ones * n(i, 2, 73));
    if (length > 9)
      spike(c, x - 1, TILE, length, {ICE[4], ICE[5], ICE[4], ICE[3], ICE[2]});
    else
      spike(c, x, TILE, length, {ICE[5], ICE[4], ICE[3]});
  }
}

void Maker::seep() {
  for (int i = 0; i < 4; i++) {
    if (n(i, 0, 131) < .4) continue;
    int x = 2 + 8 * i + pick(0, 4, n(i, 1, 131)), length = pick(2, 6, n(i, 2, 131));
    spike(c, x, TILE, length, {r[3], r[2], r[1]});
    // Some stay dry; the drop hangs right under the tip.
    if (n(i, 3, 131) <= .45) continue;
    glow(x, TILE + length, WATER);
    px(x, TILE + 1 + length, WATER_LIGHT);
  }
}

void Maker::fangs() {
  for (int i = 0; i < 4; i++) {
    if (n(i, 0, 76) < .35) continue;
    int x = 2 + 8 * i + pick(0, 3, n(i, 1, 76)), length = pick(3, 5, n(i, 2, 76));
    spike(c, x, TILE, length, {r[4], r[3], r[2]});
    px(x, TILE + length, r[5]);
  }
}

void Maker::drips(const Ramp &ramp) {
  for (int i = 0; i < 2; i++) {
    if (n(i, 0, 74) < .35) continue;
    int x = pick(4, 24, n(i, 1, 74)), length = pick(1, 6, n(i, 2, 74));
    for (int j = 0; j < length; j++) glow(x, TILE + j, ramp[3]);
    // The drop is 2 by 2 px, brightest at its lower left, where j is 2.
    for (int j = 0; j < 4; j++) glow(x + j % 2, TILE + length + j / 2, ramp[j == 2 ? 5 : 4]);
  }
}

void Maker::rebar() {
  for (int i = 0; i < 2; i++) {
    if (n(i, 0, 75) < .4) continue;
    int x = pick(4, 24, n(i, 1, 75)), length = pick(3, 5, n(i, 2, 75)), bend = n(i, 3, 75) > .5 ? 1 : -1;
    down(x, TILE, length, RUST[3]);
    px(x + bend, TILE + length, RUST[2]);
    px(x + 2 * bend, TILE + length, RUST[2]);
  }
}

// Decides for stretches of 64 px, so neighbouring tiles agree. The mod lets a look past either end
// of the pattern come round to the other.
bool Maker::pipe(int X) const { return noise(mod(X, style.size) / 64, high, 78) > .5; }

void Maker::underside() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    layers(x, 29, {r[2], r[1], r[0]});
    if (!pipe(X)) continue;
    // An end shows only where the next stretch has no pipe; otherwise it runs through.
    if (X % 64 < 4 && !pipe(X - 64)) // it comes out of the ceiling, and goes back
      layers(x, 32, {r[4 - X % 64], r[4 - X % 64], r[X % 64 ? 3 : 4], r[X % 64 ? 1 : 0]});
    else if (X % 64 > 59 && !pipe(X + 64))
      layers(x, 32, {r[64 - X % 64], r[64 - X % 64], r[3], r[1]});
    else if (X % 32 > 13 && X % 32 < 17) // a clamp
      layers(x, 32, {r[2], r[X % 32 == 15 ? 5 : 3], r[4], r[3], r[1], r[0]});
    else
      layers(x, 32, {r[0], r[4], r[3], r[1]});
  }
  // Lamp and cable would hang in the pipe's place.
  if (pipe(left)) return;
  int q = int(tile.quad) % 16;
  // q is 1, 5, 9 or 13 here, the cable's is 2, 7 or 12, so the two don't compete.
  if (tile.detail == 1 || q % 4 == 1) {
    for (int x = 11; x <= 20; x++) {
      px(x, 32, r[x == 11 || x == 20 ? 1 : 2]);
      if (x > 11 && x < 20) glow(x, 33, style.kind == "station" ? BLUE_LAMP : AMBER_LAMP);
    }
  } else if (style.kind == "derelict" && q % 5 == 2) { // a cable that has come loose
    int x = pick(3, 8, n(0, 0, 77)), sag = pick(5, 7, n(0, 1, 77));
    for (int i = 0; i <= 18; i++) layers(x + i, 32 + int(std::lround(sag * std::sin(PI * i / 18))), {r[0], r[1]});
  }
}

// A vine grows up the whole wall: where it winds and has its leaves is worked out from the pattern.
void Maker::climb(int dir) {
  int in = -dir, edge = dir < 0 ? 0 : TILE - 1;
  double phase = TAU * noise(left, dir, 94);
  // Two waves make it wind, and clamp keeps it within 4 px of the edge. Both fit 256 px, the short
  // one eleven times.
  auto stem = [&](int y) {
    int Y = mod(high + y, style.size);
    return edge + in * clamp(int(std::lround(1.4 + 1.3 * wave(Y, 64, phase) + .8 * wave(Y, 256 / 11., phase))), 0, 4);
  };
  for (int y = 0; y < TILE; y++) {
    px(stem(y), y, moss[2]);
    px(stem(y) - in, y, leaf[2]);
  }
  // Where the wall goes on, leaves rooted up to 3 px beyond the tile are painted too, so that they
  // aren't cut at the seam.
  for (int y = open(UP) ? 1 : -3; y < (open(DOWN) ? TILE - 2 : TILE + 3); y++) {
    int Y = mod(high + y, style.size);
    double bud = noise(left, Y, 95 + dir), thick = .5 + .3 * wave(Y, 128, phase);
    // With thick at .5, a bud of .1 turns inward, .3 outward, and .6 gives no leaf.
    if (Y % 3 == 0 && bud < thick)
      leaf_at(stem(y), y, bud < .4 * thick ? in : dir);
    else if (bud > .85)
      px(stem(y) + in, y, moss[bud > .92 ? 4 : 3]);
  }
  // At the upper end of the wall the vine creeps on over the top, away from the edge.
  if (!open(UP)) return;
  int length = pick(4, 9, n(dir, 5, 95));
  for (int i = 0, x = edge + in; i < length; i++, x += in) {
    px(x, i ? -1 : 0, moss[2]);
    px(x, 0, leaf[2]);
    if (n(dir, i, 96) > .6) leaf_at(x, -1, n(dir, i, 97) > .5 ? in : dir);
  }
}

// What feels its way into the air.
void Maker::tendrils(int dir) {
  int edge = dir < 0 ? 0 : TILE - 1;
  if (n(dir, 0, 98) > .5) curl({edge + 3 * dir, pick(9, 14, n(dir, 1, 98))}, 2.4, -dir, moss[3]);
}

void Maker::runner() {
  int from = pick(3, 6, n(0, 0, 90)), to = 28 - pick(0, 6, n(0, 1, 90));
  for (int x = from; x <= to; x++) {
    int y = std::sin(.7 * x) > -.3 ? -1 : 0;
    px(x, y, leaf[3]);
    if (x % 5 != 2) continue;
    px(x, y - 1, moss[4]);
    px(x + 1, y - 2, moss[3]);
  }
  // Both ends curl up, one px beyond the stem.
  curl({from - 1, -4}, 2, -1, leaf[3]);
  curl({to + 1, -4}, 2, 1, leaf[3]);
}
