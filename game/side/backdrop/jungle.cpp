// The jungle: green over a drowned city of stone.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise;

namespace {
// Builds the layers from far to near. Both trunk layers use the same generator and differ in their
// keys: the near one has fewer but thicker stems. In the ruins trees are fewer still, 4 and 2
// instead of 7 and 3, and jungle_far is told to add its stone buildings.
Layers jungle(const Outlook &o) {
  Color low = o.tone("#9ac080", .3, min(1.7 * o.v + .1, .72)), mist = mix(low, o.sky, .4);
  bool ruins = o.id == "verdant_ruins" || o.id == "jungle_gate"; // they stand in the old city
  Ramp far = o.dye("#2a5a3a", AT_FAR, .5, .9);
  return {
    o.sky_layer(low),
    {.gen = "old_city",
      .w = 1536,
      .h = 260,
      .scroll = {.07, .12},
      .lift = 8,
      .keys = {{"stone", shades(mix(far[2], mist, .5), .7)}, {"leaf", shades(mix(far[2], mist, .4), .7)},
        {"mist", mist}, {"lamp", mix(mist, "#ffd890", .75)}},
      .fill = false},
    {.gen = "jungle_far",
      .w = 1024,
      .h = 300,
      .scroll = FAR,
      .lift = -102,
      .keys = {{"pal", far}, {"mist", mist}, {"ruins", ruins},
        {"stone", shades(o.tone("#6a7a8a", .3, o.bright(AT_FAR) + .03))}}},
    {.gen = "trunks",
      .w = 768,
      .h = 230,
      .scroll = MID,
      .lift = -68,
      .keys = {{"bark", o.dye("#4a4232", AT_MID, .65, .8, .7)}, {"leaf", o.dye("#1e5a2a", AT_MID, .65, .9)},
        {"n", ruins ? 4 : 7}, {"least", 8}, {"most", 18}, {"vines", 8}},
      .up = "trunks_up",
      .up_h = 192},
    {.gen = "trunks",
      .w = 1024,
      .h = 210,
      .scroll = NEAR,
      .lift = -76,
      .keys = {{"bark", o.dye("#3a3222", AT_NEAR, .7, .8, .6)}, {"leaf", o.dye("#163e20", AT_NEAR, .65, .9)},
        {"n", ruins ? 2 : 3}, {"least", 28}, {"most", 46}, {"vines", 9}},
      .up = "trunks_up",
      .up_h = 288},
  };
}

// Far off, where the mist begins: the temples of the old city among the treetops. On the greatest a tree has grown that
// holds it together, and somebody still keeps a light in its door.
struct OldCity : Scenery {
  // Set at the start of build; steps and tree read them, so neither may be called earlier.
  Ramp stone, leaf;
  void steps(int x, int foot, int n, int wide, int rise) {
    for (int i = 0; i < n; i++) {
      // Dividing by 2 * n + 2 leaves a platform on top instead of a point: for wide = 220 and n =
      // 6 half goes from 110 down to 32. The slab is one row taller than the rise, so no gap opens
      // between tiers.
      int half = wide / 2 - i * wide / (2 * n + 2), y = foot - rise * (i + 1);
      slab(x - half, y, 2 * half, rise + 1, stone);
      // Dark openings along the tier. Their height is rise - 6, so rise has to stay well above 6.
      for (int k = x - half + 5; k < x + half - 6; k += 9) rect(k, y + 4, 3, rise - 6, stone[1]);
    }
    rect(x - 4, foot - rise * n, 8, rise * n, stone[3]);
    rect(x + 4, foot - rise * n, 2, rise * n, stone[1]);
  }
  void tree(int x, int y, int size) {
    for (int i = -5; i <= 5; i++) { // roots over the steps, as a hand holds a ball
      Vec2 at{x + i * 2.2, y - 10};
      for (int k = 0, n = 60 + dice(0, 50); k < n; k++) {
        // Roots spread fast, then turn down: the outermost, i = 5, goes 1.5 aside per row for 16
        // rows and .7 after that, with a small wriggle.
        at += Vec2{i * (k < 16 ? .3 : .14) + .4 * std::sin(k * .17 + i), 1};
        rect(int(at.x), int(at.y), k < n / 2 ? 3 : 2, 1, leaf[i > 1 ? 0 : i < -2 ? 2 : 1]);
      }
    }
    // The trunk leans: its top is 10 to the left of its foot, with a half width of 5 against 12
    // below. Branches and crowns are set to the left to match.
    body(y - size, y, leaf, .1, [&](double t) { return Vec2{x - 10 * (1 - t) * (1 - t), 5 + 7 * t * t * t}; });
    for (int i = -2; i <= 2; i++) stroke({x - 8, y - size * .7}, {x - 10 + i * size * .45, y - size - 6}, leaf[1], 3);
    crown({x - 12, y - size - 12}, {size * 1.5, size * .4}, leaf, .02);
    crown({x - 18, y - size - 24}, {size, size * .34}, leaf, .1);
  }
  void build() override {
    stone = colors("stone"), leaf = colors("leaf");
    // Six tiers of 18 put the platform at foot - 108. The shrine spans foot - 128 to foot - 106,
    // so it sinks two rows into it; change lamp_y along with the tiers.
    int great = w * 3 / 10, foot = h - 20, lamp_y = foot - 122;
    steps(great, foot, 6, 220, 18);
    slab(great - 15, lamp_y - 6, 30, 22, stone);
    rect(great - 18, lamp_y - 9, 36, 4, stone[3]);
    tree(great + 3, lamp_y - 8, 40);
    // The door comes after the tree, or the roots would grow across the light.
    rect(great - 4, lamp_y, 8, 15, stone[0]);
    rect(great - 2, lamp_y + 3, 4, 12, color("lamp"));
    for (int i = 0; i < 7; i++) {
      int x = great + w / 9 * (i + 1) + 40 + dice(-20, 20);
      // Of the seven others, i = 1 and 4 are stepped temples and the rest plain towers with a
      // column of windows.
      if (i % 3 == 1)
        steps(x, foot, dice(3, 5), dice(70, 110), dice(12, 15));
      else {
        int high = dice(70, 130), wide = dice(13, 20);
        slab(x, h - high, wide, high, stone);
        rect(x - 2, h - high, wide + 4, 4, stone[3]);
        for (int y = h - high + 12; y < h - 30; y += 15) rect(x + wide / 2 - 1, y, 3, 7, stone[0]);
      }
    }
    // A spot counts if something is already painted there, so no leaves float in the open sky and
    // usually fewer than 60 tufts appear.
    for (int i = 0; i < 60; i++) // what has taken hold on them
      if (int x = dice(0, w - 1), y = dice(h - 170, h - 50); filled(x, y)) leaves({x, y}, {dice(4, 10), 3}, leaf);
    thicket(skyline(h - 24, {{9, 10}, {23, 7}, {61, 5}}), leaf);
    mist(70, color("mist"));
  }
};

struct JungleFar : Scenery {
  // Takes no position: it uses the current x, so it belongs inside a march.
  void giant(int high, const Ramp &ramp) { // its crown is over all others
    int top = h - high, half = dice(18, 30);
    body(x, top, h, 2, 4, ramp, .1, dice(-6, 6));
    for (int side : {-1, 1}) stroke({x, top + 18}, {x + side * half * .6, top + 4}, ramp[1], 2);
    crown({x, top}, {half, half * .38}, ramp);
  }
  // The thicket fills everything below the crowns first, so no hole shows between them. The step
  // returned is r, about half a crown, and the gap may be negative, so crowns overlap.
  void canopy(const Ramp &ramp, int least, int most, int size) {
    thicket(skyline(h - least - 4, {{7, 8}, {19, 6}}), ramp);
    march(-4, 14, [&] {
      int r = dice(size * 2 / 3, size * 3 / 2);
      crown({x, h - dice(least, most)}, {r, r * .72}, ramp);
      return r;
    });
  }
  void build() override {
    Color haze = color("mist");
    Ramp back = shades(mix(pal[2], haze, .35));
    // Ruins go first. Their feet are at h - 140, and the canopies, which start as high as h - 188,
    // grow over them.
    if (num("ruins")) ruins(colors("stone"));
    march(90, 230, [&] {
      giant(dice(212, 260), back);
      return 40;
    });
    canopy(back, 162, 188, 20);
    canopy(pal, 134, 158, 16);
    canopy(shades(mix(pal[2], haze, .3), .7), 96, 118, 18); // lower ones lie in the mist: only seen from above
    canopy(shades(mix(pal[2], haze, .6), .5), 50, 76, 20);
    mist(110, haze);
  }
  void ruins(const Ramp &st) {
    int foot = h - 140, at = w * 3 / 10;
    // Six tiers narrow from 150 to 30 and rise 17 each, 102 in all, which is also the length of
    // the stairs. The shrine of 20 rows stands exactly on top.
    for (int i = 0; i < 6; i++) slab(at - 75 + 12 * i, foot - 17 * (i + 1), 150 - 24 * i, 18, st);
    slab(at - 13, foot - 122, 26, 20, st);
    rect(at - 3, foot - 115, 6, 13, st[0]);
    for (int y = 0; y < 102; y++) rect(at - 4, foot - 102 + y, 8, 1, st[y % 3 ? 1 : 2]);
    int tower = w * 3 / 4;
    slab(tower, foot - 140, 26, 180, st);
    // Four merlons 7 apart and 5 wide span exactly the 26 of the tower; the same loop cuts its
    // four windows.
    for (int k = 0; k < 4; k++) {
      rect(tower + 7 * k, foot - 145, 5, 5, st[2]);
      rect(tower + 11, foot - 124 + 28 * k, 4, 10, st[0]);
    }
  }
};

// Trunks whose crowns are out of sight. The second picture goes on above the first, so both begin with the same dice.
template <bool UP> struct Trunks : Scenery {
  // Vines borrow this type: for them wide holds an angle from 0 to TAU, not a width, and sway is
  // the swing of 1 to 3.
  struct Stem {
    double x, wide, sway;
  };
  void build() override {
    Ramp bark = colors("bark"), leaf = colors("leaf");
    int n = int(num("n")), room = w / n;
    std::vector<Stem> trunks, vines;
    // A trunk strays at most a quarter of its room from the middle, so two neighbours stay about
    // half a room apart: for w = 768 and n = 7, room is 109 and they are at least 55 apart.
    for (int i = 0; i < n; i++)
      trunks.push_back({(i + .5) * room + dice(-room / 4, room / 4), real(num("least"), num("most")), 0});
    for (int i = 0; i < num("vines"); i++) vines.push_back({real(0, w), real(0, TAU), real(1, 3)});

    // Up to here both pictures roll the same dice in the same order. Whatever rolls in one of them
    // alone must come later, or trunks and vines would no longer meet at the join.
    if (UP)
      for (int i = 0; i < n; i++) { // lianas from tree to tree
        // The last liana goes to the first trunk moved on by w, across the edge of the picture.
        Vec2 a{trunks[i].x, dice(20, h - 60)}, b{i + 1 < n ? trunks[i + 1].x : trunks[0].x + w, a.y + dice(-20, 20)};
        stroke(a, b, leaf[0], 2, dice(18, 40));
      }
    for (auto &t : trunks) trunk(t, bark, leaf);
    for (auto &v : vines) vine({v.x, 0}, UP ? h : dice(20, 110), v.sway, v.wide, leaf[1], leaf[2]);
    if (!UP) undergrowth(leaf);
  }
  static constexpr int SOIL = 60; // rows below the foot of the trunks, seen where the ground falls away
  void trunk(const Stem &t, const Ramp &bark, const Ramp &leaf) {
    int foot = UP ? h : h - SOIL + 4;
    body(0, foot, bark, .16, [&](double k) {
      // The trunk keeps its width down to the middle, then flares from .5 to 1.3 of wide on each
      // side. The upper picture has no flare, so both have half of wide where they meet. The max
      // keeps a negative number out of pow.
      double flare = UP ? 0 : std::pow(max(0, k - .5) / .5, 2.6) * t.wide * .8;
      return Vec2{t.x, t.wide / 2 + flare};
    });
    // Thicker trunks get more moss: wide = 30 gives six tufts.
    for (int i = 0; i < t.wide / 5; i++) { // moss and ferns on the side of the light
      double y = real(0, foot - 20), side = real(-.5, .1);
      leaves({t.x + side * t.wide, y}, {real(.12, .3) * t.wide, real(3, 8)}, leaf, -.06);
    }
  }
  void undergrowth(const Ramp &leaf) {
    int ground = h - SOIL;
    thicket(skyline(ground, {{11, 5}, {31, 3}}), leaf, -.08);
    march(2, 26, [&] {
      int r = dice(8, 20);
      leaves({x, ground - dice(0, 7)}, {r, r * .6}, leaf, -.05);
      return r;
    });
    march(30, 110, [&] {
      fern({x, ground + 2}, leaf);
      return 20;
    });
  }
  void fern(Vec2 foot, const Ramp &leaf) {
    // The outermost fronds come first, so the upright ones lie over them.
    for (double lean : {-1.1, 1., -.65, .7, -.2, .25}) {
      double length = real(18, 30);
      Vec2 at = foot, way{std::sin(lean * .8), -std::cos(lean * .8)};
      for (int i = 0; i < length; i++) {
        at += way;
        // A steady pull downward bends the frond over. Making way a unit again keeps each step one
        // pixel long, so length stays the true length.
        way = unit(way + Vec2{lean * .03, .05});
        dot(at, leaf[2]);
        // Leaflets start at the fourth step and sit on every second one, in pairs at right angles
        // to the stem, tilted a little forward.
        if (i % 2 || i < 4) continue;
        for (double side : {-1., 1.}) // leaflets, the longest in the middle
          stroke(
            at, at + Vec2{-way.y, way.x} * side * 4.5 * std::sin(PI * i / length) + way * 1.5, leaf[side < 0 ? 3 : 2]);
      }
    }
  }
};

// The two trunk names answer to .gen and .up in the recipe above; the template flag is the whole
// difference between them.
const Rows<Art> art_here{{"old_city", "", art<OldCity>}, {"jungle_far", "pal", art<JungleFar>},
  {"trunks", "", art<Trunks<false>>}, {"trunks_up", "", art<Trunks<true>>}};
const Rows<Recipe> here{{"verdant", jungle}};
} // namespace
