// What a material is painted on, and the noises that repeat with it.
#pragma once
#include "engine/core/work.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/terrain.hpp"

// Where a point lies among cells grown round scattered seeds: cobbles, plates, crystals.
struct Grain {
  int id, next; // its own cell, and the one behind the nearest joint
  double edge;  // from that joint, in pixels
  Vec2 off;     // from the cell's seed
  Vec2 out;     // the way to the joint
  // The same all along a joint, 0 to 1: a painter draws some and leaves others open.
  double joint(int seed) const { return PIX::noise(min(id, next), max(id, next), seed); }
  double tone(int seed) const { return PIX::noise(id, 5, seed); }
  // Rounded off toward the joint: above 0 where it faces the light from the upper left, below where it turns away.
  double rim(double wide) const { return edge < wide ? -(out.x + out.y) * (1 - edge / wide) : 0; }
};

// A square that goes on at its opposite edge: every stamp wraps, every noise repeats. The ramp's shades have their
// work: 0 and 1 joints and cracks, 2 shadow, 3 the face, 4 lit edges, 5 sparkles.
struct Pattern : Painted {
  const TerrainStyle &style;
  const Ramp &r;
  Ramp face;      // finer steps round shade 3, for surfaces that stay calm behind who walks before them
  int side, area; // area in squares of 128 pixels: numbers of things are told for one of them

  explicit Pattern(const TerrainStyle &style);
  size_t at(int x, int y) const { return size_t(mod(y, side)) * size_t(side) + size_t(mod(x, side)); }
  Rgba get(int x, int y) const { return color.px[at(x, y)]; }
  void set(int x, int y, Rgba c) { color.px[at(x, y)] = c; }
  void shine(int x, int y, Color c) { // also in the dark
    if (style.glow) glow.px[at(x, y)] = to8(c);
  }
  void lean(int x, int y, Color c, double by) { set(x, y, to8(mix(Color(get(x, y)), c, by))); }

  Rgba rock(double shade, int x, int y) const { return pick(face, shade, x, y, {.25}); } // .5 is the material itself

  // f(x, y) gives the colour of every pixel, on all cores: it may look at constant things only, and shine.
  template <class F> void fill(F f) {
    each(side / 16, [&](int part) {
      for (int y = part * 16; y < part * 16 + 16; y++)
        for (int x = 0; x < side; x++) set(x, y, px(f(x, y)));
    });
  }
  // f(i, x, y) at `n` places of each 128 pixels square.
  template <class F> void scatter(int n, int seed, F f) {
    specks(n * area, seed, [&](int i, double x, double y) { f(i, int(x * side), int(y * side)); });
  }

  double vnoise(double x, double y, Vec2 cell, int seed) const { return soft_noise(x, y, cell, side, side, seed); }
  double vnoise(double x, double y, double cell, int seed) const { return vnoise(x, y, {cell, cell}, seed); }
  // Strokes of a flat brush, around 0.
  double strokes(double x, double y, int seed) const {
    return .6 * vnoise(x, y, {16, 4}, seed) + .4 * vnoise(x, y, {4, 4}, seed + 1) - .5;
  }
  // `uneven`, up to .45: how much some cells take from their neighbours.
  Grain voronoi(double x, double y, double cell, int seed, double squat = 1, double uneven = 0) const;
  // Long cells that lean: {1, 0} and {-1, 0} rise a little to the right or fall, {0, 1} and {0, -1} do so steeply.
  Grain shards(double x, double y, double cell, int seed, Cell lean, double uneven = .4) const;
  double wave(double turns_x, double turns_y, double phase, int x, int y) const { // whole turns over the square
    return std::sin(TAU * (turns_x * x + turns_y * y) / side + phase);
  }
};

// One block of a wall, or one panel of a hull.
struct Block {
  int x, y, w, h;
  double tone;
  int id;
};
// f(block) for courses of blocks of uneven length, which meet round the square's edge.
template <class F> void courses(const Pattern &p, const std::vector<int> &heights, double length, int seed, F f) {
  int count = int(std::lround(p.side / length));
  double step = double(p.side) / count;
  for (int y = 0, row = 0; y < p.side; row++) {
    int h = heights[size_t(row) % heights.size()];
    double shift = (row % 2 * .5 + .3 * PIX::noise(row, 7, seed)) * step;
    auto cut = [&](int i) { return int(shift + (i + .5 * (PIX::noise(i % count, row, seed + 1) - .5)) * step); };
    for (int i = 0; i < count; i++) {
      int end = i + 1 < count ? cut(i + 1) : cut(0) + p.side;
      f(Block{cut(i), y, end - cut(i), h, PIX::noise(i, row, seed), row * count + i});
    }
    y += h;
  }
}

// Overlays that several materials share.
void crack(Pattern &p, int x, int y, int steps, int seed);

// The materials. Masonry, hulls and what else has courses is for what somebody built: hills never show any.
void bricks(Pattern &p, double length, const std::vector<int> &heights, int seed), granite(Pattern &p, int seed);
void stones(Pattern &p, int seed), basalt(Pattern &p, int seed), enamel(Pattern &p, int seed),
  bone(Pattern &p, int seed), clot(Pattern &p, int seed), folds(Pattern &p, int seed), skin(Pattern &p, int seed),
  ferrocrete(Pattern &p, int seed), panels(Pattern &p, int seed);
void strata(Pattern &p, int seed), dunes(Pattern &p, int seed), chalk(Pattern &p, int seed), peat(Pattern &p, int seed),
  seams(Pattern &p, int seed), dirt(Pattern &p, int seed), beach(Pattern &p, int seed), tilth(Pattern &p, int seed),
  mud(Pattern &p, int seed), cracked(Pattern &p, int seed), wrack(Pattern &p, int seed);
void crystals(Pattern &p, int seed), glacier(Pattern &p, int seed), slate(Pattern &p, Cell lean, Rgba joint, int seed),
  scree(Pattern &p, int seed), breccia(Pattern &p, int seed), travertine(Pattern &p, int seed),
  sinter(Pattern &p, int seed), eaten(Pattern &p, int seed), charred(Pattern &p, int seed),
  marble(Pattern &p, int seed);
// What lies in the dirt.
void roots(Pattern &p, int seed), spores(Pattern &p, int seed), rubble(Pattern &p, int seed),
  shell_plates(Pattern &p, int seed), boulders(Pattern &p, int seed), hyphae(Pattern &p, int seed),
  hairs(Pattern &p, int seed);
