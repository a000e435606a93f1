// Haven: a colony that became a town. Teal roofs, lamps in the windows, hills behind.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise;

namespace {
// The red of the lamps that blink on the masts in Colony::garden and Colony::tower.
constexpr Color BEACON = "#ff4a3a";

// The layers run from the sky forward. A gen string picks the painter, so clouds, hills, colony
// and colony_roofs have to match the keys in art_here, and their keys lists have to hold the names
// that each build asks for. ColonyRoofs asks for no mist, so its layer carries none.
Layers haven(const Outlook &o) {
  Color low = mix(o.sky, "#f0dcb0", .45), mist = mix(low, o.sky, .5);
  // With o.v at .5 this is .32; it stays at .5 from .2 down and at .12 above about .83. Both
  // colony layers get the same value, and ColonyRoofs::garland dims its lamps once it is .3 or
  // less.
  double lit = clamp(.62 - .6 * o.v, .12, .5); // of the windows
  return {
    o.sky_layer(low, {{"top", PIX::shift(o.sky, -.35)}, {"clouds", .2}}),
    {.gen = "clouds",
      .w = 1152,
      .h = 130,
      .scroll = {.06, .15},
      .lift = -214,
      .keys = {{"pal", shades(mix(o.sky, "#e8ecf4", .3 + .25 * o.v), .6)}, {"glow", mix(low, "#fff0d8", .3)}},
      .screen = true,
      .fill = false,
      .drift = 3},
    {.gen = "hills",
      .w = 1024,
      .h = 170,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#4a7a5a", AT_FAR, .4, .8, .6)}, {"mist", mist}, {"lamp", Color("#ffd890")}}},
    {.gen = "landmarks",
      .w = 1536,
      .h = 300,
      .scroll = {.22, .28},
      .lift = 10,
      .keys = {{"pal", shades(o.tone("#6a6a80", .35, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2, .6), .7)},
        {"ground", o.dye("#4a7a5a", AT_FAR, .45, .8, .6)},
        {"kinds", "habdome comtower watertower crane habdome mast silo"}, {"lamp", Color("#f0c070")}, {"mist", mist}},
      .fill = false},
    {.gen = "colony",
      .w = 1280,
      .h = 220,
      .scroll = MID,
      .lift = 14,
      .keys = {{"pal", o.dye("#6a6470", AT_MID, .45, .6, .7)}, {"roof", o.dye("#2a8a8a", AT_MID, .6, .8, .7)},
        {"leaf", o.dye("#2a6a3a", AT_MID, .6)}, {"lamp", Color("#f0b860")}, {"lit", lit}, {"mist", mist}}},
    {.gen = "colony_roofs",
      .w = 1280,
      .h = 230,
      .scroll = NEAR,
      .lift = -100,
      .keys = {{"pal", o.dye("#3e3a4a", AT_NEAR, .5, .6, .7)}, {"roof", o.dye("#1e6a6a", AT_NEAR, .65, .8, .7)},
        {"leaf", o.dye("#1e4a2a", AT_NEAR, .6)}, {"lamp", Color("#ffc060")}, {"lit", lit}}},
  };
}

// Heaped up from a flat base, lit at the top and from the horizon.
struct Clouds : Scenery {
  // Puffs come first, then a cut along the base, then a glow on the cut edge. The cut has to lie
  // between, since the glow looks for the lowest rows that are still filled.
  void build() override {
    march(60, 260, [&] {
      double size = real(.7, 1.9);
      int half = int(46 * size), base = h - dice(6, h / 2);
      // Size .7 gives 8 puffs over a half width of 32 px, size 1.9 gives 14 over 87. Those near
      // the middle are larger and may rise higher, which heaps the cloud up.
      for (int i = 0; i < 5 + int(5 * size); i++) {
        double along = real(-1, 1), r = size * real(8, 17) * (1.15 - .6 * abs(along));
        blob({x + half + along * half, base - r * .4 - real(0, 14) * size * (1 - abs(along))}, {r * 1.3, r}, pal, .12);
      }
      // Puffs hang below base by .6 of their radius, about 22 rows at most, so clearing 30 leaves
      // a flat underside. The 40 px on either side reach past the outermost puffs, which stick out
      // by about 23.
      for (int at = x - 40; at < x + 2 * half + 40; at++)
        for (int y = base; y < h && y < base + 30; y++) set_px(at, y, Rgba{});
      // The limit for dither falls from .9 to .6 to .3 over the three rows, so the glow thins out
      // upwards.
      for (int at = x - 40; at < x + 2 * half + 40; at++)
        for (int k = 1; k < 4; k++)
          if (filled(at, base - k) && dither(at, base - k) < 1.2 - .3 * k)
            set_px(at, base - k, mix(pal[1], color("glow"), .3));
      return 2 * half;
    });
  }
};

// Pastures and hedges; on one of the hills a keep that nobody needs any more.
struct Hills : Scenery {
  void build() override {
    Ramp back = shades(mix(pal[2], color("mist"), .45), .5);
    Tops far = skyline(h - 78, {{3, 34}, {7, 12}}), near = skyline(h - 34, {{4, 44}, {9, 14}});
    slopes(far, back, seed);
    // y grows downward, so the highest place has the smallest value. Among equals the leftmost
    // wins.
    int at = 0; // the highest place
    for (int x = 0; x < w; x++)
      if (near[size_t(x)] < near[size_t(at)]) at = x;
    // The walls reach ten rows below the hilltop. The near slopes are painted afterwards and bury
    // them, so the keep seems to grow out of the hill.
    keep(at, near[size_t(at)]);
    slopes(near, pal, seed + 1);
    mist(46, color("mist"));
  }
  void slopes(const Tops &tops, const Ramp &ramp, int s) {
    land(tops, ramp);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)] + 2; y < h; y++) { // fields, each with its own green
        // Rows of fields get taller further down, as they would nearer the eye: row 2 covers
        // depths 2 and 3, row 8 depths 25 to 31, row 16 depths 100 to 112. Fields are 34, 43 or 52
        // px wide depending on the row, and deep / 2 slants their sides.
        int deep = y - tops[size_t(x)], row = int(std::sqrt(deep) * 1.6),
            field = (x + row * 37 + deep / 2) / (34 + 9 * (row % 3));
        double tone = noise(field, row, s);
        // A hedge fills the first column of a field and the last line of a row. That line shows
        // when depth + 1 falls into another row: depth 31 is in row 8, depth 32 in row 9.
        bool hedge = (x + row * 37 + deep / 2) % (34 + 9 * (row % 3)) == 0 || int(std::sqrt(deep + 1) * 1.6) != row;
        set_px(x, y, pick(ramp, hedge ? .3 : .45 + .34 * tone, x, y, SEAM));
      }
    for (int i = 0; i < w / 9; i++) {
      int x = dice(0, w - 1), r = dice(2, 6);
      leaves({x, tops[size_t(x)] + dice(0, 40) - r / 2}, {r, r * .8}, ramp, -.1);
    }
  }
  // x and y are the middle and the top of the hill. The side towers overlap the hall by two or
  // three px, so no gap opens between them.
  void keep(int x, int y) {
    Ramp stone = shades(mix(pal[2], "#8a8a90", .4), .7);
    slab(x - 14, y - 34, 28, 44, stone);
    for (int side : {-1, 1}) {
      int at = x + side * 17 - 5;
      slab(at, y - 46, 11, 56, stone);
      for (int k = 0; k < 9; k++) rect(at - 1 + k * 13 / 18, y - 47 - k, 13 - k * 13 / 9, 1, stone[1]);
    }
    for (int k = 0; k < 4; k++) rect(x - 13 + 7 * k, y - 38, 4, 4, stone[2]);
    rect(x - 2, y - 24, 3, 5, color("lamp"));
  }
};

// Several storeys of people: blocks, domes and slim towers, joined by bridges.
struct Colony : Scenery {
  // The methods below and ColonyRoofs read roof, leaf, lamp and lit, so either build has to fill
  // all four before it draws.
  Ramp roof, leaf;
  Color lamp;
  double lit = .4;

  // Only a lit window is handed to goes_dark, with the dark colour of its own wall. Up to .35 of
  // that colour is mixed into the lamp, so the windows differ in strength.
  void window(int x, int y, int wide, int high, Color dark) {
    bool on = chance(lit);
    rect(x, y, wide, high, on ? mix(lamp, dark, real(0, .35)) : dark);
    if (on) goes_dark(x, y, wide, high, dark);
  }
  void build() override {
    roof = colors("roof"), leaf = colors("leaf"), lamp = color("lamp"), lit = num("lit");
    Ramp far = shades(mix(pal[2], color("mist"), .35), .6);
    // block reads pal, so the hazy ramp is swapped in for the far houses and out again behind
    // them. Without the second swap the near town would be hazy too.
    std::swap(pal, far);
    march(-6, 10, [&] { return block(dice(30, 56), dice(70, 112), false); });
    std::swap(pal, far);
    march(-3, 14, [&] {
      // One draw decides: of a hundred buildings about 70 are blocks, 18 domes and 12 towers.
      double r = rng.real();
      return r < .7 ? block(dice(40, 74), dice(34, 84), true)
        : r < .88   ? dome(dice(52, 80))
                    : tower(dice(14, 20), dice(110, 165));
    });
    march(40, 120, [&] { // trees in the streets
      int r = dice(9, 16);
      crown({x, h - 12 - r}, {r, r * .8}, leaf);
      rect(x - 1, h - 14, 3, 14, pal[0]);
      return r;
    });
    rect(0, h - 4, w, 4, pal[0]);
  }
  int block(int wide, int high, bool rich) {
    double tone = real(-.1, .1);
    Ramp wall = shades(tone > 0 ? lighten(pal[2], tone) : darken(pal[2], -tone), .7);
    int top = h - high, storey = dice(11, 13);
    slab(x, top, wide, high, wall);
    bool pitched = rich && chance(.55);
    if (pitched) { // a tiled roof, its left side in the light
      int rise = wide / 3;
      for (int i = -3; i < wide + 3; i++) {
        // With wide 60 and rise 20 the roof is 20 rows high in the middle and 1 at the walls.
        int up = int((1 - abs(2. * i / wide - 1) * .94) * rise);
        for (int y = top - up; y < top + 2; y++)
          set_px(x + i, y, roof[(y - top + 60) % 3 == 0 ? (i < wide / 2 ? 1 : 0) : i < wide / 2 ? 2 : 1]);
        set_px(x + i, top - up, roof[i < wide / 2 ? 3 : 2]);
      }
      if (chance(.6)) slab(x + wide / 4, top - rise - 4, 6, rise, wall);
      window(x + wide / 2 - 2, top - rise / 2, 4, 5, wall[0]);
    } else {
      rect(x - 1, top - 2, wide + 2, 3, roof[2]).rect(x - 1, top - 2, wide + 2, 1, roof[3]);
      if (rich) garden(x + 3, top - 2, wide - 6);
    }
    for (int y = top + 6; y < h - 8; y += storey) {
      for (int at = x + 4; at < x + wide - 6; at += 7) window(at, y, 4, 5, wall[0]);
      if (rich && chance(.4)) { // a balcony, green if somebody cares for it
        // Start and length are each at most half the width, so a balcony ends at the right wall at
        // the latest. Rich houses are at least 40 wide, which keeps 12 below wide / 2.
        int from = x + dice(2, wide / 2), long_ = dice(12, wide / 2);
        rect(from, y + 7, long_, 2, wall[3]).rect(from, y + 9, long_, 1, wall[0]);
        for (int k = from; k < from + long_; k += 3) rect(k, y + 4, 1, 3, wall[1]);
        if (chance(.6)) leaves({from + long_ / 2, y + 5}, {long_ * .4, 2.5}, leaf);
      }
    }
    return wide;
  }
  void garden(int from, int y, int wide) {
    if (chance(.5)) leaves({from + wide / 2, y - 2}, {wide * .35, 4}, leaf);
    if (chance(.4)) slab(from + wide * 2 / 3, y - 10, 9, 10, pal);
    if (chance(.35)) {
      int at = from + 4;
      rect(at, y - 26, 1, 26, pal[1]).rect(at - 3, y - 20, 7, 1, pal[1]);
      // The light sits 27 rows above y, so this test keeps it inside the picture. The mast is
      // drawn either way.
      if (y > 30) blinks(at, y - 27, BEACON);
    }
  }
  int dome(int wide) {
    int r = wide / 2, base = h - 16;
    oval({x + r, base}, {r, r * .8}, tone(pal, .56, .3, .3, SEAM), -1, 0);
    for (int k : {-2, -1, 1, 2}) // its ribs
      for (int i = 0; i < 40; i++) {
        // All ribs start at the top of the dome and spread on the way down: with r at 40 they end
        // about 19 and 34 px from the middle.
        double a = PI / 2 * i / 40;
        dot({x + r + std::sin(k * .5) * std::sin(a) * r, base - std::cos(a) * r * .8}, pal[3]);
      }
    for (int k = -r + 8; k < r - 8; k += 7) window(x + r + k, base - r / 3, 4, 4, pal[0]);
    slab(x, base, wide, 16, pal);
    return wide;
  }
  int tower(int wide, int high) {
    int top = h - high;
    slab(x + 3, top + 14, wide - 6, high - 14, pal);
    slab(x - 2, top, wide + 4, 15, pal);
    rect(x - 4, top - 2, wide + 8, 3, roof[2]).rect(x - 4, top - 2, wide + 8, 1, roof[3]);
    for (int k = x; k < x + wide; k += 4) window(k, top + 5, 3, 5, pal[0]);
    rect(x + wide / 2, top - 22, 1, 20, pal[1]);
    blinks(x + wide / 2, top - 23, BEACON);
    return wide;
  }
};

// The nearest roofs: tiles, chimneys, washing, and lamps on a string.
struct ColonyRoofs : Colony {
  void build() override {
    roof = colors("roof"), leaf = colors("leaf"), lamp = color("lamp"), lit = num("lit");
    rect(0, h - 110, w, 110, pal[0]); // alleys
    std::vector<Vec2> ridges;
    march(-4, 8, [&] {
      int wide = dice(84, 150), top = h - 100 - dice(26, 48), rise = dice(26, 42);
      front(wide, top);
      tiled(wide, top, rise);
      ridges.push_back({x + wide / 2, top - rise});
      return wide;
    });
    // i + 1 < size() also holds up for an empty list, where size() - 1 would wrap round. Houses 0
    // and 1 are joined, then 2 and 3, so no house carries two garlands.
    for (size_t i = 0; i + 1 < ridges.size(); i++)
      if (i % 2 == 0) garland(ridges[i], ridges[i + 1]);
  }
  void front(int wide, int top) {
    Ramp wall = shades(mix(pal[2], pal[1], real(0, .6)), .7);
    slab(x + 4, top, wide - 8, h - top, wall);
    for (int y = top + 24; y < h - 16; y += 34) {
      for (int at = x + 14; at < x + wide - 22; at += 24) {
        window(at, y, 9, 13, wall[0]);
        rect(at + 4, y, 1, 13, wall[1]), rect(at - 2, y + 13, 13, 2, wall[3]);
        if (chance(.3)) leaves({at + 4, y + 12}, {7, 3}, leaf);
      }
      rect(x + 4, y + 22, wide - 8, 1, wall[1]);
    }
  }
  void tiled(int wide, int top, int rise) {
    for (int i = -4; i < wide + 4; i++) {
      double d = abs(2. * i / wide - 1);
      // The ridge is level over the middle and the slope runs out just beyond the walls. With wide
      // 100 and rise 30 the roof is 30 rows high at i = 50, 19 at 25 and 2 at 0.
      int up = int((1 - clamp((d - .18) / .88, 0, 1)) * rise);
      bool day = i < wide * .45;
      for (int y = top - up; y < top + 14; y++) {
        // Counting from the ridge keeps the number from going below 0. Every fourth row is a
        // joint, and the upright joints, 8 px apart, shift by 4 in odd rows.
        int row = (y - top + rise) / 4;
        bool joint = (y - top + rise) % 4 == 3 || (x + i + row % 2 * 4) % 8 == 0;
        set_px(x + i, y, roof[joint ? (day ? 1 : 0) : day ? 2 : 1]);
      }
      set_px(x + i, top - up, roof[day ? 3 : 2]);
      rect(x + i, top + 14, 1, 3, pal[0]); // the shade of the eaves
    }
    int at = x + dice(10, wide / 3);
    slab(at, top - rise - 8, 11, rise + 6, pal), rect(at - 1, top - rise - 10, 13, 3, pal[3]);
    if (chance(.7)) { // somebody is in
      int room = x + wide / 2 + dice(0, wide / 5);
      rect(room - 2, top - 8, 18, 18, pal[1]);
      for (int k = 0; k < 9; k++) rect(room - 4 + k, top - 9 - k, 22 - 2 * k, 1, roof[k % 3 ? 2 : 3]);
      // These two panes are lit whatever the value of lit.
      for (int k : {0, 7}) rect(room + 1 + k, top - 4, 5, 10, lamp), goes_dark(room + 1 + k, top - 4, 5, 10, pal[0]);
      halo({room + 7, top + 2}, 20, lamp, .2);
    }
  }
  void garland(Vec2 a, Vec2 b) {
    for (Vec2 p : {a, b}) rect(int(p.x), int(p.y) - 16, 2, 17, pal[1]);
    a.y -= 15, b.y -= 15;
    stroke(a, b, pal[0], 1, 9);
    int n = int(distance(a, b) / 13);
    for (int i = 1; i < n; i++) {
      double t = double(i) / n;
      // 36 * t * (1 - t) is 9 at the middle, the same 9 that stroke gets above, so the lamps hang
      // on the line. Change one and the other has to follow.
      Vec2 p = mix(a, b, t) + Vec2{0, 36 * t * (1 - t) + 1};
      rect(int(p.x), int(p.y), 2, 2, lit > .3 ? lamp : mix(lamp, pal[2], .5));
    }
  }
};

const Rows<Art> art_here{{"clouds", "pal", art<Clouds>}, {"hills", "pal", art<Hills>}, {"colony", "pal", art<Colony>},
  {"colony_roofs", "pal", art<ColonyRoofs>}};
const Rows<Recipe> here{{"haven", haven}};
} // namespace
