// Glasir: an orchard on the inside of a shell. Where others have a sky it has the fields of the far side.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Lists the outdoor view from the sky down to the nearest hedges. Each gen names a picture, and
// the keys are the names its build() asks for with color() and colors(), so a key renamed here
// must be renamed there too.
Layers orchards(const Outlook &o) {
  // The light follows o.v but stops at .8: .4 gives .74, while .6 would give 1.04 and is held
  // back.
  Color low = o.tone("#e8f0c0", .4, min(1.5 * o.v + .14, .8), .7), mist = mix(low, o.sky, .35);
  auto field = [&](Color c, double k) { return o.tone(c, .55, k * o.v * .95 + .04, .65); };
  return {
    {.gen = "shell_sky",
      .w = 1024,
      .h = 380,
      .scroll = SKY,
      .lift = 20,
      .keys = {{"top", PIX::shift(o.sky, -.25)}, {"mid", o.sky}, {"low", low},
        {"fields", Ramp{field("#6a9a4a", .95), field("#a8a050", 1), field("#4a7a5a", .85), field("#5a8ab0", .9)}}},
      .screen = true,
      .fill_up = PIX::shift(o.sky, -.25)},
    {.gen = "sun",
      .w = 140,
      .h = 140,
      .scroll = {.02, .04},
      .lift = -176,
      .keys = {{"sun", mix(Color("#fff6d0"), low, .2)}, {"glare", low}},
      .screen = true,
      .fill = false,
      .single = 330},
    {.gen = "shell_ribs",
      .w = 1280,
      .h = 400,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#4a7a4a", AT_FAR, .45, .7, .6)}, {"shell", o.dye("#d8cfb4", AT_FAR, .45, .5, .7)},
        {"mist", mist}}},
    {.gen = "orchard",
      .w = 1152,
      .h = 230,
      .scroll = MID,
      .lift = -58,
      .keys = {{"pal", o.dye("#2e6a2e", AT_MID, .55, .85, .8)}, {"bark", o.dye("#5a4030", AT_MID, .6, .7, .8)},
        {"fruit", Color("#d89a30")}, {"shell", o.dye("#cfc6a8", AT_MID, .45, .5, .7)}, {"mist", mist}}},
    {.gen = "hedges",
      .w = 1280,
      .h = 190,
      .scroll = NEAR,
      .lift = -66,
      .keys = {{"pal", o.dye("#1e4a24", AT_NEAR, .6, .9, .9)},
        {"flowers", Ramp{darken("#e8c050", .3), darken("#e0d8c8", .35), darken("#e07a9a", .35)}}}},
  };
}

// Its halls are of glass: one sees the orchards through them.
Layers glasir(const Outlook &o) {
  if (o.place == Place::OUT) return orchards(o);
  if (o.place == Place::CAVE) return cave(o);
  if (o.home) return hall(o);
  // o is const, so the view through the glass gets its own copy, with a golden sky and a fixed
  // brightness. The glasshouse itself still takes its tones from o.
  Outlook out = o;
  out.sky = "#a08a58", out.v = .6;
  Layers all = orchards(out);
  // Added last, after the orchards, since its panes are half transparent and are meant to have
  // them behind.
  all.push_back({.gen = "glasshouse",
    .w = 1152,
    .h = 576,
    .scroll = WALL,
    .keys = {{"pal", shades(o.tone("#cfc6a8", .8, .34, .6), .9)}, {"leaf", shades(o.tone("#2a6a2a", .8, .26), .9)},
      {"gold", darken("#c8a040", .3)}, {"bloom", darken("#e07a9a", .25)}},
    .wall = true});
  return all;
}

struct ShellSky : Scenery {
  void build() override {
    Color top = color("top"), mid = color("mid"), low = color("low");
    Ramp fields = colors("fields"), bands;
    // Ten bands: the first five go from top towards mid, the others start at mid exactly and end
    // at low exactly, as (9 - 5) / 4 is 1.
    for (int i = 0; i < 10; i++)
      bands.colors.push_back(to8(i < 5 ? mix(top, mid, i / 5.) : mix(mid, low, (i - 5) / 4.)));
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        // t reaches .8 at about .37 of the height, where land falls to 0; with 380 rows that is
        // row 139, and below it there is only sky.
        double t = y / (.46 * h), land = 1 - t * 1.25; // the land overhead is nearest at the top, and ends in haze
        Color c = pick(bands, t, x, y, {.5, .75});
        if (land > 0) {
          // bow never goes under -.09, so the root is taken of at least .03. Its two whole waves,
          // and the 26 fields wrapped by mod, let the left and right edges meet.
          double bow = .09 * std::sin(TAU * 2 * x / w), v = std::sqrt(t + .12 + bow) * 12,
                 u = double(x) / w * 26 + 2 * std::floor(v);
          int row = int(v), column = mod(int(u), 26);
          double n = noise(column, row, seed), in = u - std::floor(u), down = v - row;
          Color ground = fields[size_t(n * 3.99)];
          // Hedges take the borders of each field. Whether a field has furrows depends on its
          // noise alone, so the whole field has them or none of it.
          bool hedge = in < .05 || down < .09, furrow = int(n * 97) % 3 == 0 && (x + row * y) % 4 == 0;
          if (hedge)
            ground = darken(ground, .16);
          else if (furrow)
            ground = darken(ground, .06);
          // Rivers follow the line where the cloud passes through .5. They come after the hedges
          // and so cut through them.
          double river = abs(cloud(x, y, 6, 3, seed + 5) - .5);
          if (river < .012) ground = mix(fields[3], low, .3);
          // Fields are solid while land is above about two thirds, then break up into dither. They
          // pale as well: at land = .5 the colour is already .62 sky.
          if (land * 1.5 > dither(x, y)) c = mix(ground, c, clamp(1.12 - land, .2, .9));
        }
        set_px(x, y, c);
      }
  }
};

// What holds the shell up, grown rather than built.
struct ShellRibs : Scenery {
  void build() override {
    Ramp shell = colors("shell");
    march(90, 330, [&] {
      int side = chance(.5) ? 1 : -1, lean = dice(50, 120);
      for (int y = 0; y < h - 30; y++) {
        // t is 1 at the top and about 0 at the foot, so the rib sweeps in by lean and then stands
        // upright, thickening from 9 to 18. Four rows in every 34 bulge by 3, with a shadow under
        // them.
        double t = 1 - double(y) / (h - 40), thick = 9 + 9 * (1 - t) * (1 - t) + (y % 34 < 4 ? 3 : 0);
        int from = x + side * int(lean * t * t) - int(thick / 2);
        for (int k = 0; k < thick; k++)
          set_px(from + k, y, pick(shell, .86 - .7 * k / thick - (y % 34 == 4) * .3, from + k, y, SEAM));
      }
      return 60;
    });
    Tops hills = skyline(h - 60, {{4, 42}, {9, 13}});
    land(hills, pal, {.smooth = true});
    // Counting starts from each column's own hilltop, so the terraces follow the slope, 9 rows
    // apart. The noise leaves gaps in them.
    for (int x = 0; x < w; x++) // terraces of vines
      for (int y = hills[size_t(x)] + 4; y < h - 10; y += 9) {
        if (snoise(x / 7., y / 9, seed, 1) < .3) continue;
        set_px(x, y, pal[3]), set_px(x, y + 1, pal[1]), set_px(x, y + 2, pal[1]);
      }
    for (int i = 0; i < 60; i++) {
      int at = dice(0, w - 1), r = dice(3, 8);
      leaves({at, hills[size_t(at)] + dice(-2, 50)}, {r, r * .8}, pal, -.1);
    }
    mist(56, color("mist"));
  }
};

struct Orchard : Scenery {
  void build() override {
    Ramp bark = colors("bark"), shell = colors("shell");
    Color fruit = color("fruit");
    int foot = h - 56;
    for (double at : {.2, .7}) { // gates of shell between the rows
      int cx = int(at * w);
      for (int k = 0; k < 300; k++) {
        // From PI to 2 PI is the upper half of the circle, as y counts downwards. The outermost
        // arc is some 163 pixels long, so 300 steps leave no holes.
        Vec2 p = polar(PI + PI * k / 300, 1);
        for (int t = 0; t < 9; t++)
          dot({cx + p.x * (44 + t), foot - 52 + p.y * (44 + t)}, shell[t < 2 ? 1 : t > 6 ? 3 : 2]);
      }
      // The posts cover 44 to 52 columns on either side of cx, the same as the arch's radii, and
      // begin at the row where it ends.
      for (int side : {-52, 44}) slab(cx + side, foot - 52, 9, 56, shell);
    }
    march(8, 40, [&] {
      // cy is the middle of the crown. With r = 30 and trunk = 25 it is 45 above the foot; the
      // trunk starts there and the crown, painted later, hides its upper end.
      int r = dice(22, 38), trunk = dice(20, 34), cy = foot - trunk - r * 2 / 3;
      body(cy, foot + 4, bark, .2, [&](double t) { return Vec2{x + r + 3 * std::sin(t * 5), 2.5 + 3 * t * t}; });
      for (int side : {-1, 1}) stroke({x + r, cy + r * .6}, {x + r + side * r * .5, cy}, bark[1], 3);
      crown({x + r, cy}, {r, r * .78}, pal);
      for (int k = 0; k < r / 3; k++) {
        Vec2 p = Vec2{x + r, cy} + Vec2{real(-.8, .8) * r, real(-.3, .6) * r};
        // The crown has gaps, and fruit thrown into one would hang in the air.
        if (!filled(int(p.x), int(p.y))) continue;
        rect(int(p.x), int(p.y), 2, 2, fruit), dot(p + Vec2{1, 2}, darken(fruit, .35));
      }
      return 2 * r;
    });
    thicket(skyline(foot, {{6, 6}, {17, 3}}), pal);
    mist(46, color("mist"));
  }
};

struct Hedges : Scenery {
  void build() override {
    Ramp flowers = colors("flowers");
    int ground = h - 62;
    Tops tops = skyline(ground, {{4, 12}, {11, 6}});
    thicket(tops, pal);
    march(0, 40, [&] { // clipped once, by somebody with a sense of humour
      int r = dice(14, 28), y = tops[size_t(mod(x + r, w))];
      // One in four is topiary: two balls on a stem, painted before the bush so that it covers
      // their base.
      if (chance(.25))
        leaves({x + r, y - 38}, {9, 9}, pal), leaves({x + r, y - 20}, {13, 11}, pal),
          rect(x + r - 1, y - 30, 3, 4, pal[0]);
      leaves({x + r, y}, {r, r * .55}, pal, .03);
      return 2 * r;
    });
    for (int i = 0; i < w / 4; i++) {
      int at = dice(0, w - 1), y = tops[size_t(at)] + dice(-6, 22);
      if (!filled(at, y)) continue;
      // Forty neighbouring columns share a colour, so flowers grow in drifts. The 3 has to match
      // the number of tones in the flowers ramp.
      Color c = flowers[size_t(hash(at / 40, seed) % 3)];
      rect(at, y, 2, 2, c), set_px(at + 1, y + 2, darken(c, .4));
    }
  }
};

// Panes between gilded bars, arches under each beam, and what climbs up them.
struct Glasshouse : Scenery {
  // One bay of the glass wall. The layer's 1152 by 576 holds exactly 18 by 6 of them, so the
  // pattern meets itself at the edges; change one size and the other must still divide.
  static constexpr int WIDE = 64, HIGH = 96;
  void build() override {
    Ramp leaf = colors("leaf");
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) { // old glass: dim, with a glint here and there
        // Slanting glints, 9 wide and 200 apart. The shift of 40 per pane breaks them at each bar,
        // as if every pane sat a little differently.
        bool glint = mod(x + 2 * y + 40 * (x / WIDE), 200) < 9;
        double dusty = cloud(x, y, w / 40, h / 40, seed);
        set_px(x, y, mix(Color{.05, .1, .09, .5 + .25 * dusty}, {.7, .85, .8, .5}, glint ? .35 : 0));
      }
    // Climbers come before bars and beams, which are then painted across them.
    for (int i = 0; i < w / 90; i++) climber(leaf);
    for (int x = 0; x < w; x += WIDE) {
      rect(x, 0, 6, h, pal[2])
        .rect(x, 0, 1, h, pal[3])
        .rect(x + 5, 0, 1, h, pal[0])
        .rect(x + 2, 0, 1, h, color("gold"));
      for (int y = 0; y < h; y += HIGH)
        for (int c = 0; c < WIDE - 6; c++) { // a pointed arch
          // The arch rises 18 in the middle of the bay and 0 beside the bars, so it runs from 24
          // rows below the beam up to 6.
          int rise = int(18 * (1 - std::pow(abs(c - (WIDE - 6) / 2.) / ((WIDE - 6) / 2.), 1.6)));
          rect(x + 6 + c, y + 24 - rise, 1, 3, pal[1]).set_px(x + 6 + c, y + 24 - rise, pal[2]);
        }
    }
    for (int y = 0; y < h; y += HIGH) rect(0, y, w, 5, pal[2]).rect(0, y, w, 1, pal[3]).rect(0, y + 4, w, 1, pal[0]);
  }
  void climber(const Ramp &leaf) {
    Vec2 at{dice(0, w), dice(0, h)};
    double way = -PI / 2;
    for (int t = 0, n = dice(h / 2, h); t < n; t++) {
      // Up is -PI / 2. The clamp keeps the shoot at least 27 degrees above the level, so it
      // wanders but never turns down.
      way = clamp(way + real(-.22, .22), -.85 * PI, -.15 * PI);
      at += polar(way, .9);
      int x = int(at.x), y = int(at.y);
      set_px(x, y, leaf[0]), set_px(x + 1, y, leaf[1]);
      // Leaves come at every sixth step at most, and get rarer from certain at the root to about
      // half at the tip.
      if (t % 6 || !chance(1 - .5 * t / n)) continue;
      for (int side : {-1, 1}) leaves(at + Vec2{5 * side, real(-2, 2)}, {real(3, 6), real(2, 4)}, leaf);
      if (chance(.12)) blob(at + Vec2{real(-6, 6), 0}, {2, 2}, shades(color("bloom"), .6));
    }
  }
};

// The first string of each row is what a layer's gen asks for, so the two must be spelled alike.
const Rows<Art> art_here{{"shell_sky", "", art<ShellSky>}, {"shell_ribs", "pal", art<ShellRibs>},
  {"orchard", "pal", art<Orchard>}, {"hedges", "pal", art<Hedges>}, {"glasshouse", "pal", art<Glasshouse>}};
const Rows<Recipe> here{{"glasir", glasir, true}};
} // namespace
