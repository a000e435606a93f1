// Mirefen: pumps that choke on their own fungus, under low green clouds.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Builds a fen from back to front: sky, cloud banks, a hazy far wood, a drowned pumping works,
// giant mushrooms, and reeds close by. mirefen() lists those layers and works out their colours,
// and its .gen names match the rows of art_here. dead_tree() and giant() draw into whatever
// Scenery they are given, so several layers share them at different sizes and ramps. Within a
// layer later strokes cover earlier ones, which is why ground cover follows the stems it roots and
// mist comes last where there is any.
constexpr Color GLOW = "#9ad040";

Layers mirefen(const Outlook &o) {
  // A brighter sky gives brighter low cloud up to a cap: o.v = .1 yields .36, and from .23 on it
  // stays at .62.
  Color low = o.tone("#b0c040", .45, min(2 * o.v + .16, .62)), mist = mix(low, o.sky, .35);
  return {
    o.sky_layer(low, {{"clouds", 0}}),
    {.gen = "stratus",
      .w = 1536,
      .h = 200,
      .scroll = {.05, .1},
      .lift = -150,
      .keys = {{"pal", Ramp{PIX::shift(o.sky, -.3), mix(o.sky, low, .2), mix(o.sky, low, .36), mix(o.sky, low, .5)}}},
      .screen = true,
      .fill = false,
      .drift = 3},
    {.gen = "fen_far",
      .w = 1152,
      .h = 190,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#3a4430", AT_FAR, .4, .8, .6)}, {"mist", mist}}},
    {.gen = "pump",
      .w = 1536,
      .h = 260,
      .scroll = {.2, .26},
      .lift = -4,
      .keys = {{"pal", shades(o.tone("#5a5a48", .45, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2, .6), .7)},
        {"cap", shades(o.tone("#7a3a5a", .5, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2, .7), .7)},
        {"water", mix(mist, GLOW, .35)}, {"glow", GLOW}, {"mist", mist}},
      .fill = false},
    {.gen = "mushrooms",
      .w = 1152,
      .h = 300,
      .scroll = MID,
      .lift = -48,
      .keys = {{"pal", o.dye("#6a3048", AT_MID, .6, .8, .8)}, {"stem", o.dye("#7a7458", AT_MID, .5, .7, .7)},
        {"glow", GLOW}, {"mist", mix(low, o.sky, .55)}}},
    {.gen = "reeds",
      .w = 1280,
      .h = 180,
      .scroll = NEAR,
      .lift = -66,
      .keys = {{"pal", o.dye("#2e3a20", AT_NEAR, .65, .9, .9)}, {"glow", GLOW}}},
  };
}

// Flat banks of cloud, frayed at their ends.
struct Stratus : Scenery {
  void build() override {
    for (int i = 0; i < 15; i++) {
      double cx = real(0, w), cy = real(10, h - 20), half = real(90, 260), thick = real(9, 26), phase = real(0, TAU);
      for (int dx = -int(half); dx <= half; dx++) {
        // Thickness is full at the middle and nothing at the ends, with swells that never take it
        // below .4 of that curve.
        double t = dx / half, body = (1 - t * t) * (.7 + .3 * std::sin(dx * .05 + phase)) * thick;
        double middle = cy + 5 * (snoise(dx, i, seed, 70) - .5),
               top = middle - body * (.3 + .6 * snoise(dx, i, seed, 26)), foot = middle + body * .5;
        for (int y = int(top); y < foot; y++) {
          double f = (y - top) / max(foot - top, 1.);
          // Where the bank is thinner than 5 pixels it frays: at body = 2 about two pixels in five
          // are kept.
          if (body < 5 && dither(int(cx) + dx, y) > body / 5) continue;
          set_px(int(cx) + dx, y, pick(pal, f < .1 ? .95 : .7 - .6 * f, int(cx) + dx, y, {.6, .7}));
        }
      }
    }
  }
};

void dead_tree(Scenery &s, int x, int foot, int high, const Ramp &ramp) {
  double lean = s.real(-.12, .12);
  // t runs from the tip at 0 to the foot at 1; a tree 100 high reaches 1 pixel to each side at the
  // tip and 4.5 at the foot.
  s.body(foot - high, foot, ramp, .1, [&](double t) { return Vec2{x + lean * high * (1 - t), 1 + high * .035 * t}; });
  for (int k = 0; k < 5; k++) {
    double up = s.real(.3, .95), side = k % 2 ? 1 : -1, out = s.real(.1, .24) * high;
    // up counts from the foot, the reverse of t in the trunk, so lean * high * up puts the
    // branch's root on the trunk's middle line.
    Vec2 from{x + lean * high * up, foot - high * up}, to = from + Vec2{side * out, -out * .6};
    s.stroke(from, to, ramp[1], high > 90 ? 2 : 1), s.stroke(to, to + Vec2{side * 4, -8}, ramp[1]);
    if (s.chance(.6)) // moss hangs from it
      for (int i = 0; i < 8; i++)
        s.rect(int(mix(from.x, to.x, i / 8.)), int(mix(from.y, to.y, i / 8.)), 1, s.dice(2, 14), ramp[2]);
  }
}

// A mushroom as tall as a tree: its gills give light.
void giant(
  Scenery &s, Vec2 foot, double high, double half, double lean, const Ramp &cap, const Ramp &stem, Color glow) {
  Vec2 top = foot + Vec2{lean, -high};
  // The squared term keeps the foot in place and bends the stem more toward the cap, whose middle
  // it meets at top.
  s.body(int(top.y), int(foot.y), stem, .1, [&](double t) {
    return Vec2{foot.x + lean * (1 - t) * (1 - t), half * (.13 + .12 * t * t)};
  });
  s.body(int(top.y + high * .18), int(top.y + high * .18) + 5, stem, 0, [&](double t) {
    return Vec2{top.x, half * (.2 + .2 * t)};
  });
  for (int dx = -int(half); dx <= half; dx++) {
    // dx never goes past half, so the root stays real. With half = 58 the dome rises 32 pixels in
    // the middle, and the gills hang 8 below it there and 3 at the rim.
    double u = dx / half, dome = std::sqrt(1 - u * u) * half * .55, under = 3 + (1 - u * u) * 5;
    int x = int(top.x) + dx;
    for (int y = int(top.y - dome); y < top.y + under; y++) {
      // At the rim dome can be 0, and max keeps the division finite.
      double v = (top.y - y) / max(dome, 1);
      bool gills = y > top.y;
      s.set_px(x, y,
        gills ? (x % 3 ? mix(stem[1], glow, .45 - .4 * abs(u)) : Color(cap[0]))
              : Color(pick(cap, .34 - .3 * u + .42 * v, x, y, SEAM)));
    }
  }
  for (int k = 0; k < half / 5; k++) {
    // The spots' centres rise at most .4 of half while the dome goes to .55, so they stay on the
    // cap. Reading index 3 means that both ramps need four colours or more.
    double u = s.real(-.8, .8), v = s.real(.2, .8), r = s.real(1, half * .09);
    s.blob(top + Vec2{u * half, -v * std::sqrt(1 - u * u) * half * .5}, {r * 1.4, r}, {mix(cap[3], stem[3], .5)});
  }
  s.halo(top + Vec2{0, 10}, half * .9, glow, .16);
}

struct FenFar : Scenery {
  void build() override {
    Ramp back = shades(mix(pal[2], color("mist"), .45), .5);
    // The callback returns the room it took. This hazy row must come before the wood that stands
    // in front of it.
    march(20, 90, [&] {
      if (chance(.5))
        dead_tree(*this, x, h, dice(70, 130), back);
      else
        giant(*this, {x, h}, dice(60, 110), dice(14, 26), dice(-8, 8), back, back, back[3]);
      return 16;
    });
    thicket(skyline(h - 40, {{5, 14}, {13, 7}, {41, 3}}), pal);
    march(20, 120, [&] {
      dead_tree(*this, x, h - 20, dice(50, 90), pal);
      return 10;
    });
    mist(66, color("mist"));
  }
};

// It was to dry the fen. The fen has kept it.
struct Pump : Scenery {
  void build() override {
    Ramp cap = colors("cap");
    Color water = color("water"), glow = color("glow");
    // With w = 1536 the tanks stand at 512, 600 and 688, each 64 wide, which leaves gaps of 24 for
    // the pipes.
    int x0 = w / 3, foot = h - 20;
    for (int i = 0; i < 3; i++) { // tanks, and the pipes between them
      int at = x0 + i * 88, high = 84 - 18 * (i % 2), half = 32;
      body(at, foot - high, foot, half, half, pal, .1);
      oval({at, foot - high}, {half, 9.}, tone(pal, .6, .3, .3, SEAM), -1, 0);
      for (int y = foot - high + 12; y < foot; y += 22) rect(at - half, y, 2 * half, 2, pal[1]);
      for (int k = 0; k < 5; k++) // rust and slime
        if (int from = at + dice(-half + 4, half - 6); true)
          for (int y = foot - high + dice(6, 30), n = dice(16, 50); n > 0; n--, y++)
            rect(from, y, 3, 1, n % 3 ? mix(pal[1], glow, .3) : Color(pal[1]));
      // The last tank has no neighbour to reach. The comma ties the bright upper line to the same
      // condition.
      if (i < 2)
        stroke({at + half, foot - 40}, {at + 88 - half, foot - 46}, pal[1], 9),
          stroke({at + half, foot - 43}, {at + 88 - half, foot - 49}, pal[3], 1);
    }
    int house = x0 - 110;
    slab(house, foot - 120, 66, 120, pal);
    rect(house - 5, foot - 124, 76, 6, pal[3]);
    slab(house + 12, foot - 176, 14, 56, pal), slab(house + 38, foot - 160, 11, 40, pal);
    for (int k = 0; k < 3; k++) opening(house + 8 + 19 * k, foot - 100, glow);
    // The pipe ends two pixels inside the first tank, whose left side is at x0 - 32, so no gap
    // shows.
    stroke({house + 66, foot - 60}, {x0 - 30, foot - 50}, pal[1], 12);
    for (int j = 0; j < 52; j++)
      rect(house - 9 - int(j < 10) * 2, foot - 52 + j, 6 + j % 5 / 3, 1,
        j % 4 ? water : lighten(water, .2)); // it still runs
    stroke({house, foot - 56}, {house - 14, foot - 56}, pal[1], 9);
    // These three stand on the house, the middle tank and the last one, with their feet 2 to 6
    // pixels below the roof lines so that no stem floats.
    giant(*this, {house + 40, foot - 118}, 66, 58, -10, cap, shades(pal[3], .7), glow);
    giant(*this, {x0 + 92, foot - 60}, 60, 34, 14, cap, shades(pal[3], .7), glow);
    giant(*this, {x0 + 168, foot - 80}, 36, 22, 6, cap, shades(pal[3], .7), glow);
    for (int k = 0; k < 5; k++)
      giant(*this, {w * (k + 3) / 8 + dice(-30, 30) + x0 / 2, foot}, dice(70, 150), dice(24, 46), dice(-16, 16), cap,
        pal, glow);
    thicket(skyline(h - 22, {{7, 8}, {19, 5}}), pal, -.1);
    mist(50, color("mist"));
  }
  void opening(int x, int y, Color glow) {
    rect(x - 1, y - 1, 13, 26, pal[0]).rect(x, y, 11, 24, chance(.6) ? mix(glow, pal[1], .5) : Color(pal[0]));
    rect(x + 5, y, 1, 24, pal[0]).rect(x, y + 11, 11, 1, pal[0]);
  }
};

struct Mushrooms : Scenery {
  void build() override {
    Ramp stem = colors("stem");
    int foot = h - 40;
    march(60, 210, [&] {
      int high = chance(.5) ? dice(110, 215) : dice(40, 90), half = high / 4 + dice(4, 14);
      giant(*this, {x + half, foot + 6}, high, half, dice(-16, 16), pal, stem, color("glow"));
      for (int k = 0; k < 3; k++) // its young
        giant(*this, {x + half + dice(-half, half), foot + 6}, dice(12, 34), dice(5, 11), dice(-4, 4), pal, stem,
          color("glow"));
      // Half the cap's width is returned, not all of it, so big neighbours can crowd each other.
      return half;
    });
    dead_tree(*this, dice(0, w), foot, 180, stem);
    Tops bank = skyline(foot, {{5, 9}, {13, 5}, {31, 2}});
    thicket(bank, shades(darken(stem[1], .2), .6), -.05);
    mist(60, color("mist"));
  }
};

struct Reeds : Scenery {
  void build() override {
    int ground = h - 58;
    for (int i = 0; i < w / 6; i++) {
      int at = dice(0, w - 1), high = dice(20, 84), lean = dice(-9, 9);
      // A reed bends once: with lean 9 and high 80 it is 3.6 across at 48 up, then 9 across at its
      // tip.
      stroke({at, ground + 4}, {at + lean * .4, ground - high * .6}, pal[i % 3]),
        stroke({at + lean * .4, ground - high * .6}, {at + lean, ground - high}, pal[i % 3]);
      if (i % 5 == 0)
        limb({{at + lean, ground - high - 3}, {at + lean, ground - high + 5}}, {4, 4},
          tone({pal[0], pal[1], pal[3]}, .5, .4));
      else
        stroke({at + 2, ground}, {at + 14 + lean, ground - high * .5}, pal[1 + i % 2]);
    }
    for (int i = 0; i < w / 90; i++)
      giant(*this, {dice(0, w), ground + 4}, dice(10, 26), dice(5, 10), dice(-3, 3), pal, shades(pal[3], .6),
        color("glow"));
    // Drawn last to bury the feet, some of which were set 4 pixels under the ground line.
    thicket(skyline(ground, {{6, 7}, {17, 4}}), pal, -.1);
  }
};

const Rows<Art> art_here{{"stratus", "pal", art<Stratus>}, {"fen_far", "pal", art<FenFar>}, {"pump", "pal", art<Pump>},
  {"mushrooms", "pal", art<Mushrooms>}, {"reeds", "pal", art<Reeds>}};
const Rows<Recipe> here{{"mirefen", mirefen}};
} // namespace
