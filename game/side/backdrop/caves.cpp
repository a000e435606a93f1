// Under the ground of any world: the sheet of under_ground.txt says what it is made of and what shines there.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

// Two layers come out: the far wall, painted by Cavern, and what stands before it, painted by
// RockPillars, by Hang or by the cave pieces. Colours come from the world's sheet, with fallbacks
// so that rock[0], rock[1] and the middle of glow can be read whatever the sheet leaves out.
Layers cave(const Outlook &o) {
  Ramp rock = o.colors("cave"), glow = o.colors("glow");
  if (rock.size() < 2) rock = {"#3a3a40", "#26262c"};
  if (!glow.size()) glow = {"#08090a", "#3a4a5a", "#a8c0d0"};
  Color far = rock[0], near = rock[1], light = glow[glow.size() / 2];
  std::string hang = o.word("hang");
  Layers all{{.gen = "cavern",
    .w = 1024,
    .h = 576,
    .scroll = WALL,
    .keys = {{"rock", o.tone(far, .75, o.bright(AT_WALL), .75)}, {"void", o.tone("#08090a", .6, .05, .5)},
      {"haze", o.tone(light, .7, o.bright(AT_WALL) * 1.2 + .05, .65)}, {"glow", glow},
      {"beds", o.word("beds") == "yes"}},
    .wall = true,
    .stains = true}};
  Color hung = o.color("leaf", near);
  Ramp dark = o.dye(near, AT_PILLARS, .6, .8, .8);
  // These are the words Hang::build knows; any other goes to the cave pieces, and an empty one to
  // plain pillars. A kind added to Hang must be added here too, or it never gets there.
  bool old = among(hang, "roots fungus rebar vertebrae props broken_props");
  Ramp gem; // of what shines there, but for its brightest
  // Four colours whatever the sheet gives, since the pieces read up to gem[3]. Five glows give
  // numbers 0, 1, 2 and 3 and leave out the last; three give 0, 0, 0 and 1.
  for (size_t i = 4; i > 0; i--)
    gem.colors.push_back(to8(mix(Color(glow[glow.size() - min(i + 1, glow.size())]), near, .3)));
  all.push_back({.gen = hang.empty() ? "pillars_of_rock"
      : old                          ? "hang"
                                     : "cave_pieces",
    .w = 1024,
    .h = 576,
    .scroll = PILLARS,
    .keys = {{"pal", dark}, {"kind", hang}, {"leaf", o.dye(hung, AT_NEAR, .7)}, {"glow", hung}, {"gem", gem},
      {"lamp", Color("#ffd890")}},
    .wall = true});
  return all;
}

namespace {
// Halls behind halls: three sheets of rock worn through, the furthest lost in the haze.
struct Cavern : Scenery {
  // How thick the rock is at each pixel of the sheet in hand; below `worn` it is a hole. sheet()
  // overwrites it, so shine() must run before the next sheet. at() wraps both ways, so looking
  // past an edge reads the opposite side.
  std::vector<float> field;
  float &at(int x, int y) { return field[size_t(mod(y, h)) * size_t(w) + size_t(mod(x, w))]; }

  void build() override {
    Color haze = color("haze"), rock = color("rock"), none = color("void");
    Ramp glow = colors("glow");
    field.resize(size_t(w) * size_t(h));
    each_row([&](int y) {
      for (int x = 0; x < w; x++) {
        double n = .7 * cloud(x, y, 6, 3, seed) + .3 * cloud(x, y, 20, 10, seed + 1);
        set_px(x, y, pick({mix(haze, none, .35), mix(haze, none, .2), haze}, n * 1.1 - .05, x, y, {.6, .7}));
      }
    });
    // From far to near: near is 1/3, 2/3 and 1, worn is .47, .505 and .54, so nearer sheets have
    // more holes and show those behind.
    for (int k = 0; k < 3; k++) {
      double near = (k + 1) / 3., worn = .47 + .035 * k;
      Color body = mix(mix(haze, rock, .35 + .65 * near), none, .5 * near);
      sheet(k, shades(body, .55 + .2 * near), worn);
      shine(glow, near, worn);
    }
  }
  // Rows go out in bands of 16, the last one cut at h. The passes in sheet() build on one another,
  // so a call must have gone through the whole field before the next one reads it.
  template <class F> void each_row(F f) {
    each((h + 15) / 16, [&](int band) {
      for (int y = band * 16; y < min(band * 16 + 16, h); y++) f(y);
    });
  }
  // Rock that hangs on nothing would float there like smoke: only what goes through from above to below stays.
  void drop_islands(double worn) {
    constexpr int STEP = 4;
    const int across = w / STEP, high = h / STEP;
    std::vector<bool> seen(size_t(across) * size_t(high));
    // Finds rock not yet visited and marks it at once. The mark comes last in the condition, so
    // holes stay unmarked and a cell is answered with yes a single time.
    auto fresh = [&](Cell c) {
      size_t i = size_t(mod(c.y, high)) * size_t(across) + size_t(mod(c.x, across));
      return !seen[i] && at(c.x * STEP, c.y * STEP) >= worn && (seen[i] = true);
    };
    for (int y = 0; y < high; y++)
      for (int x = 0; x < across; x++) {
        if (!fresh({x, y})) continue;
        std::vector<Cell> part{{x, y}};
        int top = y, low = y; // counted on past the edge, where the picture repeats
        // part is list and queue in one: it grows while the loop walks it. c is a copy because
        // push_back may move the elements.
        for (size_t i = 0; i < part.size(); i++) {
          Cell c = part[i];
          top = min(top, c.y), low = max(low, c.y);
          for (Cell o : {Cell{c.x - 1, c.y}, {c.x + 1, c.y}, {c.x, c.y - 1}, {c.x, c.y + 1}})
            if (fresh(o)) part.push_back(o);
        }
        // With 144 rows in the grid, a part from 0 to 143 stays, while one from 140 to 150, across
        // the edge, spans too little and goes.
        if (low - top >= high - 1) continue;
        // Wipes the cell's 4 by 4 pixels and 4 more all round, since the grid looked at one pixel
        // in 16. A value just under worn is enough for a hole, and min leaves thinner places as
        // they are.
        for (Cell c : part)
          for (int dy = -STEP; dy < 2 * STEP; dy++)
            for (int dx = -STEP; dx < 2 * STEP; dx++) {
              float &here = at(c.x * STEP + dx, c.y * STEP + dy);
              here = min(here, float(worn) - .001f);
            }
      }
  }
  void sheet(int k, const Ramp &ramp, double worn) {
    int s = seed + 31 * (k + 1), across = 7 + 2 * k;
    bool beds = num("beds");
    each_row([&](int y) { // these shapes are large: every other pixel tells enough
      for (int x = 0; x < w && y % 2 == 0; x += 2)
        at(x, y) = float(.56 * cloud(x, y, across, 2 + k % 2, s) + .3 * cloud(x, y, across * 2 + 1, 6, s + 1) +
          .13 * cloud(x, y, across * 5, 22, s + 2) + .014 * noise(x / 3, y / 2, s));
    });
    // The pixels in between take the mean of two even neighbours: (3, 2) from (2, 2) and (4, 2),
    // (3, 3) from (2, 2) and (4, 4). This reads even pixels and writes the others, so the order of
    // rows doesn't matter.
    each_row([&](int y) {
      for (int x = 0; x < w; x++)
        if (x % 2 || y % 2) at(x, y) = (at(x & ~1, y & ~1) + at((x + 1) & ~1, (y + 1) & ~1)) / 2;
    });
    // Must come before the shading, which takes rims and slopes from the field.
    drop_islands(worn);
    std::vector<double> bed; // strata, from above to below
    for (int y = 0; beds && y < h; y++) bed.push_back(cloud(0, y, 1, 36, s + 7));
    each_row([&](int y) {
      for (int x = 0; x < w; x++) {
        double thick = at(x, y) - worn;
        if (thick < 0) continue;
        double slope = at(x - 3, y - 4) - at(x + 3, y + 4); // rises toward the lower right: turned to the light
        double shade = .42 - 4.2 * slope + .1 * (snoise(x, y * 1.5, s, 5) - .5);
        if (beds) {
          // Whole waves across w let the strata meet at the sides; 40 * at() bends them round the
          // swellings of the rock.
          double t = TAU * x / w, fold = 17 * std::sin(2 * t + k) + 7 * std::sin(5 * t + 2 * k) + 40 * at(x, y),
                 here = bed[size_t(mod(y + int(fold), h))];
          shade += here > .62 ? .12 : here < .35 ? -.12 : 0;
        }
        double edge = at(x - 1, y - 2) - worn; // the rim that the light behind it catches
        if (edge < 0) shade = max(shade, .8);
        set_px(x, y, pick(ramp, shade, x, y, {.5, .7}));
      }
    });
  }
  // Something lives on the ledges and gives light.
  void shine(const Ramp &glow, double near, double worn) {
    size_t n = glow.size();
    for (int i = 0; i < 46; i++) {
      // From a random point down to the first rock, as far as twice the height, so that the column
      // is searched right round. A point that began deep in rock still has rock 3 pixels above it
      // and is dropped.
      int gx = dice(0, w - 1), gy = dice(0, h - 1);
      while (at(gx, gy) < worn && gy < 2 * h) gy++;
      if (at(gx, gy) < worn || at(gx, gy - 3) >= worn) continue; // no ledge there
      // With more than four glows the brightest is passed over. The furthest sheet gets an even
      // mix with the middle colour, the nearest just a tenth of it.
      Color bright = mix(glow[n - 1 - (n > 4)], glow[n / 2], .7 - .6 * near);
      for (int k = dice(1, 4); k > 0; k--) {
        int lx = gx + dice(-9, 9), ly = gy + dice(-1, 2);
        halo({lx, ly}, 7, glow[n / 2]);
        rect(lx, ly - 1, near > .6 ? 2 : 1, 2, bright);
      }
    }
  }
};

// Pillars that have nearly met, or have.
struct RockPillars : Scenery {
  void build() override {
    for (double at = real(0, 60); at < w - 40; at += chance(.6) ? real(120, 380) : real(50, 90)) {
      double wide = real(16, 44), phase = real(0, TAU), waist = real(0, h), gap = real(10, 60);
      int k = dice(1, 3);
      bool open = chance(.65);
      for (int y = 0; y < h; y++) {
        double t = TAU * y / h,
               half = wide / 2 * (1 + .28 * std::sin(k * t + phase) + .12 * std::sin((k + 2) * t + 1.7 * phase));
        double middle = at + 6 * std::sin(t + phase) + 3 * std::sin(3 * t + .5 * phase), d = abs(y - waist);
        // The distance to the waist also counts round the edge: with h = 576, a waist at 10 and y
        // = 570, it is 16 and not 560.
        d = min(d, h - d);
        if (open && d < gap / 2) continue;
        // The ends narrow to nothing at the gap and have their full width again 2.8 times `wide`
        // away from it.
        if (open) half *= std::pow(clamp((d - gap / 2) / (2.8 * wide), 0, 1), .7);
        int from = int(std::lround(middle - half)), to = int(std::lround(middle + half));
        for (int x = from; x <= to; x++) {
          // A row one pixel wide takes .5, as there is no width to divide by.
          double u = to > from ? double(x - from) / (to - from) : .5;
          double shade = .58 - .52 * u + .3 * (snoise(x, y * .3, seed, 5) - .5);
          set_px(x, y, pick(pal, x == from && to > from ? .8 : x == to ? .02 : clamp(shade, 0, .9), x, y, SEAM));
        }
      }
    }
  }
};

// What hangs down instead.
struct Hang : Scenery {
  void build() override {
    std::string kind = word("kind");
    if (kind == "roots")
      march(30, 190, [&] { return root(); });
    else if (kind == "fungus")
      for (int i = 0; i < w / 80; i++) strand();
    else if (kind == "rebar")
      march(120, 300, [&] { return broken_column(); });
    else if (kind == "vertebrae")
      march(90, 260, [&] { return spine(); });
    else if (kind == "props" || kind == "broken_props")
      march(120, 260, [&] { return timbering(kind == "broken_props"); });
  }
  // From the forest above to the water below; thin ones let go of it on the way and hang.
  int root() {
    int strands = dice(1, 3), from = x;
    Ramp leaf = colors("leaf");
    for (int i = 0; i < strands; i++) {
      double thick = real(3, i ? 7 : 13), phase = real(0, TAU), sway = real(4, 10);
      int k = dice(1, 2);
      // The strand and what grows from it both ask here, so leaves and rootlets sit on it however
      // it sways. k is whole, so the strand meets itself where the picture repeats.
      auto middle = [&](int y) {
        double t = TAU * y / h;
        return from + sway * std::sin(k * t + phase) + 3 * std::sin((k + 3) * t + 2 * phase);
      };
      body(0, h, pal, .12, [&](double t) {
        return Vec2{middle(int(t * h)), thick / 2 * (1 + .2 * std::sin(TAU * 3 * t + phase))};
      });
      for (int y = dice(0, 60); y < h; y += dice(30, 110)) {
        int side = chance(.5) ? 1 : -1;
        if (chance(.5))
          leaves({middle(y), y}, {thick * real(.6, 1.2), real(3, 7)}, leaf, -.05);
        else
          rootlet({middle(y) + side * thick / 2, y}, side, dice(20, 90), leaf);
      }
    }
    return 20;
  }
  void rootlet(Vec2 at, int side, int length, const Ramp &leaf) {
    double out = real(.5, 1.1), curl = real(.05, .12);
    for (int i = 0; i < length; i++) {
      // The sideways push dies away: out = 1 carries the rootlet about 9.5 pixels in all, after
      // which it hangs and sways. A step goes one row down, so length is also its height.
      at += {side * out * std::exp(-i / 9.) + .25 * std::sin(i * curl), 1};
      set_px(int(at.x), int(at.y), pal[i < length / 2 ? 2 : 1]);
      if (i < length / 3) set_px(int(at.x) + 1, int(at.y), pal[1]);
      if (i > 8 && i % 17 == 0) leaves(at + Vec2{side * 2, 0}, {3, 2}, leaf);
    }
  }
  int spine() { // of something that was longer than the cave is high
    int wide = dice(16, 26);
    for (int y = 0; y < h; y += 24) {
      rect(x + wide / 2 - 2, y, 4, 24, pal[0]);
      blob({x + wide / 2, y + 10}, {wide / 2., 8}, pal);
      for (int side : {-1, 1})
        stroke({x + wide / 2 + side * wide / 2, y + 8}, {x + wide / 2 + side * (wide / 2 + 9), y + 2},
          pal[side < 0 ? 2 : 1], 3);
    }
    return wide;
  }
  // Two posts and a cap hold the roof of a seam, a lamp between them; where nobody works any more some have given way.
  int timbering(bool broken) {
    int wide = dice(90, 130), storey = h / 3;
    for (int y = 0; y < h; y += storey) {
      for (int post : {0, wide - 12}) {
        // Each post gives way by itself: a broken one starts 50 to 100 below the storey's top
        // instead of 10, with splinters 0, 5 and 10 high in turn.
        bool gone = broken && chance(.45);
        int from = gone ? y + dice(50, 100) : y + 10;
        body(x + post + 6, from, y + storey, 6, 6, pal, .3);
        if (gone)
          for (int k = 0; k < 12; k++) rect(x + post + k, from - 5 * (k % 3), 1, 5 * (k % 3), pal[2]);
      }
      rect(x - 8, y, wide + 16, 11, pal[2])
        .rect(x - 8, y, wide + 16, 1, pal[3])
        .rect(x - 8, y + 9, wide + 16, 2, pal[0]);
      for (int k = x - 4; k < x + wide; k += 9) rect(k, y + 3 + k % 4, 6, 1, pal[1]);
      stroke({x + 12, y + 44}, {x + 44, y + 11}, pal[1], 4);
      if (broken) continue;
      Vec2 lamp{x + wide / 2, y + 34};
      stroke({x + 8, y + 12}, {x + wide - 8, y + 12}, pal[0], 1, 14);
      rect(int(lamp.x) - 3, int(lamp.y) - 8, 7, 3, pal[0]).rect(int(lamp.x) - 2, int(lamp.y) - 5, 5, 7, color("lamp"));
      // Specks of light fall where nothing is painted yet, so the posts and the lamp keep their
      // colours.
      for (int k = 0; k < 60; k++)
        if (Vec2 p = lamp + polar(real(0, TAU), real(5, 24)); !filled(int(p.x), int(p.y)))
          dot(p, fade(color("lamp"), .3));
    }
    return wide;
  }
  void strand() {
    int at = dice(0, w - 1);
    double phase = real(0, TAU), sway = real(1, 3);
    Color glow = color("glow");
    // Five whole turns over the height, so the thread closes on itself. The caps below ask it for
    // their place and thus stay near it.
    auto thread = [&](int y) { return at + int(std::lround(std::sin(5 * TAU * y / h + phase) * sway)); };
    for (int y = 0; y < h; y++) set_px(thread(y), y, pal[1]); // it comes from far above
    for (int y = dice(0, 120); y < h; y += dice(90, 260))
      for (int n = dice(1, 3); n > 0; n--) {
        int r = dice(2, 5), cx = thread(y) + dice(-4, 4), cy = y + dice(-4, 1);
        blob({cx, cy}, {r + 1, r}, pal);
        rect(cx - r, cy + r - 1, 2 * r + 1, 1, glow);
        set_px(cx - r, cy + r - 1, darken(glow, .3)), set_px(cx + r, cy + r - 1, darken(glow, .3));
      }
  }
  int broken_column() {
    int wide = dice(18, 30);
    body(x + wide / 2., 0, h, wide / 2., wide / 2., pal, .25);
    for (int k = 0; k < 4; k++) {
      int y = dice(0, h - 1), out = dice(5, 14);
      stroke({x, y}, {x + wide, y + dice(-5, 5)}, pal[0]);
      stroke({x + wide - 1, y}, {x + wide + out, y - dice(3, 12)}, color("leaf"));
    }
    return wide;
  }
};

const Rows<Art> here{
  {"cavern", "", art<Cavern>}, {"pillars_of_rock", "pal", art<RockPillars>}, {"hang", "pal", art<Hang>}};
} // namespace
