// Where rock meets air: what grows, lies, hangs and is bolted there. The ground is lit from the upper left.
//
// One Maker paints one tile. Places count from the cell's top left corner: the cell is 0 to 31, above it is room for 8
// pixels, below for 20, beside it for 6. What only varies from tile to tile takes its chance from n(); what has to go
// on in the next tile is worked out from where the pixel lies in the pattern, `left + x` and `high + y`.
#pragma once
#include "engine/core/timing.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/terrain.hpp"

// Between -1 and 1, once in so many pixels. Periods that divide 256 run through without a seam.
inline double wave(double t, double period, double phase = 0) { return std::sin(TAU * t / period + phase); }

inline const Ramp &BARK = PIX::ramp_colors("bark"), &BONE = PIX::ramp_colors("bone"), &ICE = PIX::ramp_colors("ice"),
                  &LAVA = PIX::ramp_colors("lava"), &RUST = PIX::ramp_colors("rust"), &SAND = PIX::ramp_colors("sand"),
                  &TOXIC = PIX::ramp_colors("toxic");

struct Maker;
struct Ground {    // a kind of rock: what it wears. Unset ones wear nothing, or a plain rim
  const char *key; // TerrainStyle::kind
  void (*top)(Maker &m) = nullptr, (*side)(Maker &m, int dir) = nullptr, (*below)(Maker &m) = nullptr;
  void (*platform)(Maker &m) = nullptr;
  void (*find)(Maker &m, int x, int y, bool first) = nullptr; // on its face, one of two things
};

struct Maker {
  const TerrainStyle &style;
  Tile tile;
  Canvas &c, &g;
  const Ground &ground;
  bool steel;     // plates: straight edges, no weather in them
  int left, high; // where the tile begins in the pattern
  int seed;
  const Ramp &r, &moss, &leaf; // rock, what grows on it, vines; dark to light

  Maker(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow);
  void dress();
  void platform();

  void px(int x, int y, Color color) { // hides what shines below it
    c.set_px(x, y, color);
    g.set_px(x, y, Rgba{});
  }
  void px(Vec2 at, Color color) { px(int(std::lround(at.x)), int(std::lround(at.y)), color); }
  void glow(int x, int y, Color color); // shines in the dark
  void down(int x, int y, int n, Color color) {
    for (int i = 0; i < n; i++) px(x, y + i, color);
  }
  void layers(int x, int y, std::initializer_list<Rgba> colors) {
    for (Rgba k : colors) px(x, y++, k);
  }
  void lean(int x, int y, Color to, double by) { c.set_px(x, y, mix(Color(c.get_px(x, y)), to, by)); }
  void shadow(int x, int y, int depth); // an uneven band along an edge
  bool open(int side) const { return tile.sides & side; }
  double n(int a, int b, int k = 0) const { return PIX::noise(a, b, seed + k); }
  int pick(int from, int count, double chance) const { return from + int(count * chance); }
  void curl(Vec2 centre, double radius, int turn, Color color);
  void leaf_at(int x, int y, int dir);

  void details();
  void round_corners();
  void cut_corner(int dx, int dy, int radius);
  void clear_closed_margins();

  // tops.cpp
  void top();
  void rim();
  void bed();
  void blades(int x, double tall, Color body, Color blade, Color tip);
  void grass(int depth, bool tall);
  void dry_grass();
  void flowers();
  void moss_top();
  void trodden();
  void paving();
  void snow();
  void sand();
  void lichen_top();
  void crust();
  void vent();
  void obsidian();
  void slime();
  void ash();
  void ridge();
  void rubble_top();
  void gravel();
  void lip();

  // hanging.cpp; dir is -1 on the left and 1 on the right
  void side(int dir);
  void cooled_runs(int dir);
  void bottom();
  void roots_below();
  void hang_vine(int x, int length);
  void icicles();
  void drips(const Ramp &ramp);
  void seep();
  void rebar();
  void fangs();
  void underside();
  bool pipe(int X) const;
  void climb(int dir);
  void tendrils(int dir);
  void runner();

  // platforms.cpp
  int taper(int x, int over) const;
  void slab(const Ramp &ramp);
  void planks();
  void mine_planks();
  void ivory();
  void stone();
  void magma();
  void frozen();
  void cap();
  void bones();
  void truss();
  void beam();
  void wild_bough();
  void wild_bracket();
  void wild_shelf();
  void hang_vine_platform(int x);
};
