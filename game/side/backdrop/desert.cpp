// Dustmere: red tables under a wide sky, pumps that turn for nobody, and one great arch.
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
Layers dustmere(const Outlook &o) {
  // low is the colour at the horizon, halfway from sky to sand. The mist is mixed from it, so that
  // what is far off fades into the sky behind it.
  Color low = mix(o.sky, "#f8d8a0", .5), mist = mix(low, o.sky, .35), top = darken(mix(o.sky, "#7a6a90", .35), .2);
  Ramp far = o.dye("#b07a50", AT_FAR, .45, .8, .7);
  // Listed from the sky to what stands nearest. Each gen picks the drawing, and its keys must be
  // those that the drawing asks for: Mesas reads least, most, n and mist. The same drawing serves
  // twice, with eight in the haze and then five without it. The arch stands between far and middle
  // distance, so its brightness is the mean of the two.
  return {
    o.sky_layer(low, {{"top", top}, {"clouds", .1}}),
    {.gen = "sun",
      .w = 120,
      .h = 120,
      .scroll = {.02, .04},
      .lift = -232,
      .keys = {{"sun", mix(Color("#fff0c0"), low, .2)}, {"glare", low}},
      .screen = true,
      .fill = false,
      .single = 210},
    {.gen = "mesas",
      .w = 1280,
      .h = 190,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", far}, {"mist", mist}, {"least", 56}, {"most", 120}, {"n", 8}}},
    {.gen = "arch",
      .w = 1536,
      .h = 250,
      .scroll = {.2, .26},
      .lift = -4,
      .keys = {{"pal", shades(o.tone("#a8603a", .5, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2, .75), .75)},
        {"mist", mist}},
      .fill = false},
    {.gen = "landmarks",
      .w = 1536,
      .h = 220,
      .scroll = {.24, .3},
      .lift = 0,
      .keys = {{"pal", shades(o.tone("#7a5038", .5, o.bright(AT_MID) * 1.1, .6), .7)},
        {"ground", shades(o.tone("#a8603a", .5, o.bright(AT_MID) * 1.2, .7), .7)},
        {"kinds", "windmill watertower wreck windmill silo mast"}, {"lamp", Color("#ffb050")}, {"mist", mist}},
      .fill = false},
    {.gen = "mesas",
      .w = 1152,
      .h = 200,
      .scroll = MID,
      .lift = -48,
      .keys = {{"pal", o.dye("#9a4a2a", AT_MID, .55, .8, .8)}, {"mist", CLEAR}, {"least", 50}, {"most", 128},
        {"n", 5}}},
    {.gen = "hoodoos",
      .w = 1280,
      .h = 190,
      .scroll = NEAR,
      .lift = -56,
      .keys = {{"pal", o.dye("#6a3020", AT_NEAR, .6, .8, .8)}}},
  };
}

struct Sun : Scenery {
  void build() override {
    // There is one sun, so the picture must not be laid side by side.
    repeats_x = false;
    Color sun = color("sun"), glare = color("glare");
    double r = w / 8.;
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        // The disc has a radius of w / 8, and from its rim k falls from 1 to 0 at w / 2. With w at
        // 120 and d at 37.5, k is .5: the dither threshold is held against .225 and the dots that
        // pass get an opacity of .345. Corners beyond w / 2 stay blank.
        double d = distance({x, y}, {w / 2., h / 2.});
        if (d <= r)
          set_px(x, y, sun);
        else if (double k = 1 - (d - r) / (w / 2. - r); k > 0 && k * k * .9 > dither(x, y))
          set_px(x, y, fade(mix(glare, sun, k), .12 + .45 * k)); // its outer dots are hardly there
      }
  }
};

struct Mesas : Scenery {
  void build() override {
    // The mesas are raised in this outline first and the land is filled in once at the end, so
    // that they share one body of rock.
    Tops tops = skyline(h - 44, {{4, 14}, {9, 6}, {23, 3}});
    int n = int(num("n"));
    // Each has its own n-th of the width and a random place inside it, which spreads them without
    // a grid. With w at 1280 and n at 8, the first stands between 16 and 144. One in four is a
    // thin needle.
    for (int i = 0; i < n; i++)
      mesa(tops, int((i + real(.1, .9)) * w / n), chance(.75) ? dice(16, 66) : dice(4, 8),
        50 + dice(int(num("least")), int(num("most"))));
    land(tops, pal, {.mist = color("mist"), .deep = 60, .beds = true});
  }
};

// Wide enough for a town; whoever has seen it finds the way home.
struct Arch : Scenery {
  void build() override {
    int cx = w * 2 / 5;
    Tops tops = skyline(h - 40, {{3, 12}, {8, 6}});
    // Two piers, which the next loop joins with a lintel by raising the outline between them.
    // Smaller y is higher, hence the min: it leaves standing whatever is already above.
    mesa(tops, cx - 96, 26, 176), mesa(tops, cx + 104, 34, 168);
    for (int dx = -90; dx < 84; dx++)
      tops[size_t(cx + dx)] =
        min(tops[size_t(cx + dx)], h - 172 + int(9 * std::sin(dx * .05) + 4 * noise(dx / 5, 2, seed)));
    land(tops, pal, {.beds = true});
    for (int y = h - 148; y < h - 30; y++) // what wind and water took out of it
      for (int x = cx - 110; x < cx + 110; x++) {
        // Below h - 84 dy is 0, so the sides of the opening run straight down; above that it
        // closes as half an ellipse up to about h - 146. The lintel lies near h - 172, which
        // leaves some 26 pixels of rock over the hole.
        double dx = (x - cx - 4) / (72. + 5 * snoise(y, 0, seed, 9)), dy = min(y - h + 84., 0.) / 62.;
        double d = Vec2{dx, dy}.length() + .05 * (snoise(x, y, seed, 6) - .5);
        if (d < 1)
          set_px(x, y, Rgba{});
        else if (d < 1.07)
          set_px(x, y, pal[dx > 0 ? 3 : 0]); // the light reaches its right side
      }
    // The hole was cut through the ground as well, so the floor has to come after it.
    Tops floor = skyline(h - 34, {{5, 8}, {13, 4}});
    land(floor, pal, {.beds = true});
    mist(52, color("mist"));
  }
};

// Pillars of soft stone, each under the hard one that keeps the rain off.
struct Hoodoos : Scenery {
  void build() override {
    march(30, 210, [&] {
      int n = dice(1, 3);
      for (int i = 0; i < n; i++) {
        // Every second one in a group gets just half of the roll on top of its 44, so neighbours
        // differ in height.
        int at = x + i * 34, high = 44 + dice(40, 120) / (1 + i % 2), top = h - high;
        double half = real(7, 12), phase = real(0, TAU);
        body(top, h, pal, .14, [&](double t) {
          double y = t * high;
          return Vec2{at + 2 * std::sin(y * .05 + phase),
            half * (.7 + .9 * t * t) + .9 * std::sin(y * .21 + phase) + 1.2 * noise(int(y) / 9, i, seed)};
        });
        // Only pixels already filled are darkened, or the beds would run on as bars through the
        // sky.
        for (int y = top + 9; y < h; y += dice(9, 24)) // harder beds stand out
          for (int k = -30; k < 30; k++)
            if (filled(at + k, y)) set_px(at + k, y, mix(get_px(at + k, y), pal[0], .5));
        blob({at + 2, top}, {half * 1.2, half * .5}, pal);
        blob({at - 2, top - half * .4}, {half * .85, half * .45}, pal, .06);
      }
      // The width that was used up, three pillars taking 102, so that the march goes on beyond the
      // group.
      return n * 34;
    });
    // Comes last, to bury the feet of the pillars.
    land(skyline(h - 50, {{4, 12}, {9, 6}, {27, 3}}), pal, {.beds = true});
  }
};

void windmill(Landmarks &l, int x, int wide) {
  int high = l.dice(100, 150), top = l.foot - high, cx = x + wide / 2;
  for (int side : {-1, 1}) l.stroke({cx + side * wide / 2, l.foot}, {cx + side * 2, top}, l.pal[1], 2);
  for (int y = top + 18; y < l.foot; y += 20) {
    // The legs narrow toward the top, and by similar triangles so do the bars: with wide 48 and
    // high 120, a bar 60 below the top reaches 12 to each side.
    double half = wide / 2. * (y - top) / high;
    l.stroke({cx - half, y}, {cx + half, y}, l.pal[1]), l.stroke({cx - half, y}, {cx + half + 2, y + 20}, l.pal[1]);
  }
  double turn = l.real(0, 1);
  for (int k = 0; k < 14; k++) {
    double a = turn + TAU * k / 14;
    Vec2 hub{cx, top};
    // Blades stand about .45 radians apart and cover .27 of that, so sky shows between them.
    l.poly({hub + polar(a, 5), hub + polar(a - .1, 22), hub + polar(a + .17, 22)}, l.pal[k % 14 < 8 ? 2 : 3]);
  }
  l.poly({{cx + 4, top}, {cx + 30, top - 7}, {cx + 30, top + 5}}, l.pal[1]);
}
void wreck(Landmarks &l, int x, int wide) { // it came down long ago, and lies as it stopped
  double lean = l.real(.12, .28);
  for (int i = 0; i < wide; i++) {
    double t = double(i) / wide, up = i * lean;
    // The power moves the thickest place forward: t to the .7 is one half at t = .37, where the
    // hull is 36 thick. At t = 0 it is 10.
    int thick = int(10 + 26 * std::sin(PI * std::pow(t, .7)));
    // Each column is filled down to the ground, so nothing shows under the end that is tilted up.
    // Every fourth stretch of 18 columns takes the other tone.
    l.rect(x + i, l.foot - int(up) - thick, 1, thick + int(up), l.pal[i / 18 % 4 == 3 ? 1 : 2]);
    l.set_px(x + i, l.foot - int(up) - thick, l.pal[3]);
    if (i % 22 == 10 && t > .15 && t < .8) l.rect(x + i, l.foot - int(up) - thick / 2 - 3, 7, 5, l.pal[0]);
  }
  l.poly({{x + wide * .8, l.foot - wide * lean}, {x + wide + 8, l.foot - wide * lean - 58},
           {x + wide - 2, l.foot - wide * lean}},
    l.pal[1]);
}

const Rows<Landmark> landmarks{{"windmill", 40, 56, windmill}, {"wreck", 150, 220, wreck}};
// The names must be those that dustmere gives as gen, or its layers find no drawing.
const Rows<Art> art_here{
  {"sun", "", art<Sun>}, {"mesas", "pal", art<Mesas>}, {"arch", "pal", art<Arch>}, {"hoodoos", "pal", art<Hoodoos>}};
const Rows<Recipe> here{{"dustmere", dustmere}};
} // namespace
