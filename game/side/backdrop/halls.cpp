// Walls that people built: courses of stone behind temples and halls, the rooms that they live in.
#include "game/services/records.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/walls.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

// Where people live: warm, and full of their things.
static Layers home(const Outlook &o) {
  Color stuff = o.color("cave", "#8a7a62"), view = o.tone(o.sky, 0, clamp(1.4 * o.v + .15, .3, .8), .7);
  // The place's own sward comes first, then the one of the place it borrows from. The result can
  // be null, so it is tested before use.
  const Sward *grass = sward(o.word("sward", o.word("borrows")));
  Ramp rock = o.colors("rock");
  // What the window shows of the land: the third shade of turf if there is any, else the third of
  // the rock, which needs a ramp of at least three, else a fixed green.
  Color land = grass ? Color(grass->turf[2]) : rock.size() > 2 ? Color(rock[2]) : Color("#2a4a3a");
  return {{.gen = "long_wall",
    .w = 1536,
    .h = 4 * 144,
    .scroll = WALL,
    .keys = {{"pal", shades(o.tone(mix(stuff, "#a87a4a", .7), .94, .26, .85), .8)}, {"of", o.word("home", "timber")},
      {"band", "beam"}, {"has", "pane crockery herbs hoop lantern coats pane lantern blank"},
      {"wood", shades(o.tone("#6a4424", .85, .27, .8), .8)}, {"void", Color("#0c0806")}, {"view", view},
      {"land", mix(view, land, .5)}, {"lamp", Color("#ffc070")}, {"accent", Color("#c0a060")},
      {"mended", o.id == "haven_lodge" && GameState::lodge_stage >= GameState::LODGE_TOP}},
    .wall = true}};
}

// The first match wins: a home, then a hall with a word of its own, and bare masonry for all
// others.
Layers hall(const Outlook &o) {
  if (o.home) return home(o);
  if (!o.word("hall").empty()) return works(o);
  Ramp glow = o.colors("glow");
  Layers all{{.gen = "masonry",
    .w = 1024,
    .h = 576,
    .scroll = WALL,
    .keys = {{"pal",
               o.dye(o.planet == "verdant" ? Color("#4a5a5e") : o.color("cave", "#8a7a62"), AT_WALL, .45, .8, .8)},
      {"moss", o.dye(glow.size() > 1 ? Color(glow[min(glow.size() - 1, size_t(2))]) : "#2a4a2a", AT_WALL, .7)},
      {"glyph", o.planet == "verdant"}},
    .wall = true,
    .stains = true}};
  // Only this planet has columns. They are a second layer with a scroll of their own, so they move
  // against the wall behind.
  if (o.planet == "verdant")
    all.push_back({.gen = "pillars",
      .w = 640,
      .h = 288,
      .scroll = PILLARS,
      .keys = {{"pal", o.dye("#3e4c4c", AT_PILLARS, .35, .8, .8)}, {"vine", o.dye("#163e20", AT_NEAR, .65)}},
      .wall = true});
  return all;
}

namespace {
// Works from back to front: all courses and niches of every storey, then the seeping, then the
// moss. Moss looks for the darkest colour of the finished stone, so it cannot come earlier.
struct Masonry : Wall {
  void build() override {
    Ramp moss = colors("moss");
    // Great blocks below, smaller courses above, a ledge between them: it repeats every storey of 288 pixels.
    constexpr int STOREY = 288;
    for (int base = 0; base < h; base += STOREY) {
      int y = base;
      // These heights add up to 288, one storey. Change one and another has to make up for it, or
      // the courses run into the next storey and the pattern no longer repeats.
      for (int high : {14, 24, 20, 20, 18, 20, 18, 20, 22, 12, 28, 24, 24, 24}) {
        course(y, high);
        y += high;
      }
      niches(base);
    }
    seep(w / 16);
    growth(moss);
  }
  // Between the ledges: carved panels, dark niches, the round sign of the builders.
  void niches(int base) {
    march(40, 190, [&] {
      int wide = dice(34, 52), high = dice(64, 92), top = base + 160 - high;
      // The 5 pixels are those of the frame. If the place is taken, only 12 pixels are given up,
      // and the next try comes soon after.
      if (Rect box = Rect{x, top, wide, high}.grow(5); covered(box) || behind(box)) return 12;
      rect(x - 5, top - 5, wide + 10, high + 10, pal[1]);
      rect(x - 5, top - 5, wide + 10, 1, pal[3]);
      if (num("glyph") && chance(.5)) {
        rect(x, top, wide, high, pal[2]);
        rect(x, top, wide, 2, pal[0]), rect(x, top, 2, high, pal[0]);
        sign(x + wide / 2, top + high / 2, wide / 2 - 6);
      } else
        for (int j = 0; j < high; j++)
          for (int i = 0; i < wide; i++) {
            // Distance from the centre of the round top. Below that centre the vertical part is 0,
            // so only the sides count. With a width of 40 the upper 20 rows form a half circle and
            // the rest is straight.
            double arch = Vec2{i - wide / 2. + .5, min(j - wide / 2., 0)}.length();
            if (arch > wide / 2.) continue;
            // Dark at the top, a little lighter on the right side further down, and brightest on
            // the sill, its last four rows.
            double lit = (i < wide * .7 ? 0 : .3) * double(j) / high + (j > high - 5 ? .45 : 0);
            set_px(x + i, top + j, pick({mix(pal[0], "#000000", .45), pal[0], pal[1]}, lit, x + i, top + j));
          }
      return wide + 10;
    });
  }
  void sign(int cx, int cy, int r) { // rings round an eye, with the four ways out
    for (int dy = -r; dy <= r; dy++)
      for (int dx = -r; dx <= r; dx++) {
        double d = Vec2{dx, dy}.length();
        // With r = 14: one ring at 13, one at about 8, and a filled eye of 3.
        bool ring = abs(d - r + 1) < 1.2 || abs(d - r * .58) < 1 || d < r * .22;
        bool way = d > r * .58 && d < r && min(abs(dx), abs(dy)) < 1;
        if (!ring && !way) continue;
        set_px(cx + dx, cy + dy, pal[0]);
        // A light edge under each cut, as if carved. Rows go downwards, so a cut in the next row
        // paints over the edge where both fall together.
        if (get_px(cx + dx, cy + dy + 1) != pal[0]) set_px(cx + dx, cy + dy + 1, pal[3]);
      }
  }
  void growth(const Ramp &moss) {
    // One patch for every 9000 pixels: 65 on a wall of 1024 by 576.
    for (int i = 0; i < w * h / 9000; i++) {
      int x = dice(0, w - 1), y = dice(0, h - 1);
      while (y % 2 || get_px(x, y) != pal[0]) y++; // a joint holds earth
      int wide = dice(6, 30);
      leaves({x, y}, {wide, real(2, 4)}, moss, -.05);
      for (int k = -wide; k < wide; k += 3)
        for (int t = 0, n = dice(0, 14); t < n; t++) set_px(x + k, y + t, moss[t < n / 2 ? 2 : 1]);
    }
  }
};

// A row of columns before a hall's wall, with what climbs them.
struct Pillars : Scenery {
  void build() override {
    // With a width of 640 this gives two columns, near 77 and 371.
    for (int at = 77; at < w - 60; at += 294) {
      int x = at + dice(-20, 20), half = dice(17, 22);
      while (x < w - 30 && covered(Rect{x - half, 0, 2 * half, h}.grow(4))) x += 12; // beside windows, not behind them
      body(x, 0, h, half, half, pal, .1);
      // Each flute is a dark line with a lit one to its right, and the lit one fades from left to
      // right with the roundness of the shaft.
      for (int k = -half + 6; k < half - 3; k += 7)
        for (int y = 0; y < h; y++)
          set_px(x + k, y, pal[k < 0 ? 1 : 0]), set_px(x + k + 1, y, pick(pal, .66 - .4 * k / half, x, y, SEAM));
      for (int ring : {0, 96}) drum(x, ring, half);
      if (!has("vine")) continue;
      // This name hides the method `vine`, which is why the call below goes through `this`.
      Ramp vine = colors("vine");
      for (int k = 0; k < 3; k++)
        this->vine({x - half + 6 + k * half * .8, 0}, h, half * .4, real(0, TAU), vine[1], vine[2 + k % 2]);
      for (int k = 0; k < 6; k++) leaves({x + real(-1, .7) * half, dice(0, h)}, {real(6, 14), real(4, 8)}, vine, -.05);
    }
  }
  // A band 4 pixels wider than the shaft on each side, lit above and shaded below. It must come
  // after the shaft, which would cover it.
  void drum(int x, int y, int half) {
    body(y, y + 14, pal, 0, [&](double) { return Vec2{x, half + 4.}; });
    rect(x - half - 4, y, 2 * half + 8, 1, pal[3]);
    rect(x - half - 4, y + 13, 2 * half + 8, 2, pal[0]);
    for (int k = -half; k < half; k += 8) rect(x + k, y + 5, 4, 4, pal[1]);
  }
};

const Rows<Art> here{{"masonry", "pal", art<Masonry>}, {"pillars", "pal", art<Pillars>}};
} // namespace
