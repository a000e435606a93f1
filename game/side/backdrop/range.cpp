// Ashgrave: a firing range that won. The last gun still points at the sky.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Builds the ruined firing range: ashgrave() lists the layers from the sky forward, and each
// Scenery type paints one of them. The tables at the end join layer names to painters and the
// recipe name to ashgrave(). Most painters set things on a skyline first and lay land over their
// feet, with mist last where there is some. Sizes and colour keys given in the list are what
// build() reads as w, h, pal and color().
constexpr Color SICK = "#d0e050";

Layers ashgrave(const Outlook &o) {
  // The brightness begins at .18 when o.v is 0 and stops rising at .68, which it reaches when o.v
  // is about .21.
  Color low = o.tone(SICK, .5, min(2.4 * o.v + .18, .68), .9), mist = mix(low, o.sky, .4);
  double between = (o.bright(AT_FAR) + o.bright(AT_MID)) / 2;
  Layers all{o.sky_layer(low, {{"clouds", .7}})};
  // Just this one room id gets the cloud. It enters the list after the sky and before the city.
  if (o.id == "ashgrave_range")
    all.push_back({.gen = "blast_cloud",
      .w = 190,
      .h = 230,
      .scroll = {0, .1}, // it stands in a gap between the boards for whoever comes in, from either side
      .lift = -150,
      .keys = {{"pal", shades(o.tone("#c0a870", .5, min(1.6 * o.v + .14, .5), .5), .7)}},
      .screen = true,
      .fill = false,
      .single = 113});
  all.insert(all.end(),
    {
      {.gen = "dead_city",
        .w = 1152,
        .h = 200,
        .scroll = FAR,
        .lift = -2,
        .keys = {{"pal", o.dye("#5a5a48", AT_FAR, .4, .6, .6)}, {"mist", mist}}},
      {.gen = "great_gun",
        .w = 1536,
        .h = 260,
        .scroll = {.2, .26},
        .lift = -2,
        .keys = {{"pal", shades(o.tone("#6a6450", .5, between, .55), .75)}, {"lamp", SICK}, {"mist", mist}},
        .fill = false},
      {.gen = "craters",
        .w = 1280,
        .h = 180,
        .scroll = MID,
        .lift = -56,
        .keys = {{"pal", o.dye("#5a5040", AT_MID, .5, .65, .8)}, {"glow", SICK}, {"mist", mix(mist, o.sky, .4)}}},
      {.gen = "fence",
        .w = 1280,
        .h = 170,
        .scroll = NEAR,
        .lift = -66,
        .keys = {{"pal", o.dye("#3a3a2c", AT_NEAR, .5, .65, .9)}, {"sign", darken(SICK, .4)}}},
    });
  return all;
}

struct BlastCloud : Scenery { // always the same one: it never went away
  void build() override {
    // Puffs near the edge must not come in again on the other side, since this picture is shown
    // once.
    repeats_x = false;
    // Has to come before the first random draw; it makes the shape independent of the layer's
    // seed.
    rng.seed(7);
    double cx = w / 2.;
    body(70, h - 8, pal, .2, [&](double t) {
      // The cube keeps the stem slim for long: the half width is 13 at the top, 15.5 halfway and
      // 33 at the foot, give or take the sine's 3.
      return Vec2{cx + 3 * std::sin(t * 9), 13 + 20 * t * t * t + 3 * std::sin(t * 23)};
    });
    for (int i = 0; i < 12; i++) blob({cx + real(-58, 58), h - 12 - real(0, 8)}, {real(12, 22), 9}, pal);
    blob({cx, 122}, {34, 7}, pal, -.1);
    blob({cx, 66}, {66, 24}, pal, -.15);
    for (int k = 0; k <= 16; k++) {
      double a = PI * k / 16, r = real(13, 20);
      // Seventeen puffs follow the upper half of an ellipse from left to right and give the cap
      // its lumpy outline.
      blob({cx - 54 * std::cos(a), 60 - 32 * std::sin(a)}, {r, r * .85}, pal);
    }
    for (int k = 0; k < 9; k++) blob({cx + real(-32, 32), 46 + real(-14, 12)}, {real(12, 20), 13}, pal, .05);
  }
};

struct DeadCity : Scenery {
  void build() override {
    Ramp back = shades(mix(pal[2], color("mist"), .45), .5);
    // The paler row is painted first. Buildings of the front row start 26 rows lower, so the row
    // behind looks over them.
    for (const Ramp *ramp : {&back, &pal})
      march(4, 60, [&] {
        int wide = dice(20, 46), top = h - dice(50, 165) + (ramp == &pal) * 26, s = dice(0, 999);
        for (int i = 0; i < wide; i++) { // its top is gone, and so are some of its floors
          // The left third keeps its height but for small notches three columns wide; the rest can
          // be broken down by up to 26 rows more.
          int from = top + int(26 * snoise(i, 0, s, 6) * (i > wide / 3)) + int(5 * noise(i / 3, 1, s));
          for (int y = from; y < h; y++) {
            // A floor is 11 rows and a bay 7 columns, with a window 6 high and 5 wide in it. The
            // other tests keep the outer walls and the broken top whole.
            bool hole = (y - top) % 11 > 4 && i % 7 > 1 && i > 1 && i < wide - 2 && y > from + 4;
            // Noise is asked per bay and floor, not per pixel, so a window is open or dark as a
            // whole.
            if (hole && noise(i / 7, (y - top) / 11, s) > .62)
              set_px(x + i, y, Rgba{}); // the sky shows
            else
              set_px(x + i, y, (*ramp)[hole ? 0 : i > wide * 2 / 3 ? 1 : y == from ? 3 : 2]);
          }
        }
        return wide;
      });
    land(skyline(h - 18, {{4, 8}, {11, 5}}), pal);
    mist(60, color("mist"));
  }
};

struct GreatGun : Scenery {
  void build() override {
    Color lamp = color("lamp");
    // Rows count downward, so the negative angle raises the barrel, by about 35 degrees. With w =
    // 1536 and h = 260 it runs from about (461, 194) to (679, 38). The vector up stands square to
    // it, toward the upper left.
    Vec2 breech{w * .3, h - 66}, muzzle = breech + polar(-.62, 268), along = unit(muzzle - breech),
                                 up{along.y, -along.x};
    for (int i = 0; i < 268; i++) { // rings shrunk on a barrel that a train could enter
      // The half width shrinks from 25 to 15. A ring 7 long and 4 higher comes every 46 steps, and
      // the last 17 steps flare by 5 for the muzzle.
      double t = i / 268., half = 25 - 10 * t + (i % 46 < 7 ? 4 : 0) + (i > 250 ? 5 : 0);
      // Half steps, because whole steps on a slanted line would leave holes between the dots.
      for (double k = -half; k <= half; k += .5) {
        double u = k / half;
        // Lighter toward the upper side, dark at both edges and dark just behind each ring, as its
        // shadow.
        dot(breech + along * i + up * k,
          pick(pal, .52 + .36 * u - (abs(u) > .94) * .3 - (i % 46 == 7) * .3, i, int(k) + 50, SEAM));
      }
    }
    for (double k = -13; k <= 13; k += .5) dot(muzzle + up * k, pal[0]), dot(muzzle + up * k - along, pal[0]);
    limb({breech - along * 34, breech + along * 20}, {70, 62}, tone(pal, .5, .3, .3, SEAM));
    // The carriage goes over the breech, and the trunnion's discs over both, so this order has to
    // stay.
    poly({breech + Vec2{-90, 66}, breech + Vec2{-34, -8}, breech + Vec2{40, -12}, breech + Vec2{110, 66}},
      tone(pal, .45, .25, .2, SEAM));
    disc(int(breech.x), int(breech.y) + 4, 21, pal[1]), disc(int(breech.x), int(breech.y) + 4, 15, pal[2]),
      disc(int(breech.x), int(breech.y) + 4, 6, pal[0]);
    for (int k = 0; k < 5; k++) stroke(breech + Vec2{-70 + k * 36, 64}, breech + Vec2{-30 + k * 18, 6}, pal[0], 2);
    for (int k = 0; k < 4; k++) { // somebody left the lights on
      Vec2 p = breech + along * (40 + k * 58) - up * 0;
      rect(int(p.x), int(p.y), 2, 3, lamp), halo(p, 10, lamp, .35);
    }
    march(80, 260, [&] { // bunkers, masts and what was aimed at
      // Nothing is built within 190 pixels of the breech; returning 60 just moves on, so the gun
      // stands free.
      if (abs(x - int(breech.x)) < 190) return 60;
      int wide = dice(70, 120), high = dice(24, 40), foot = h - 16;
      if (chance(.35)) {
        int tall = dice(110, 190);
        rect(x + 20, foot - tall, 3, tall, pal[1]), stroke({x + 21, foot - tall + 12}, {x - 20, foot}, pal[1]),
          stroke({x + 21, foot - tall + 12}, {x + 62, foot}, pal[1]);
        // The second disc erases most of the first and leaves a crescent, the dish of an aerial.
        disc(x + 21, foot - tall - 4, 9, pal[2]), disc(x + 24, foot - tall - 6, 8, Rgba{});
        blinks(x + 21, foot - tall, "#ff4a3a");
      } else {
        poly({{x, foot}, {x + 12, foot - high}, {x + wide - 12, foot - high}, {x + wide, foot}},
          tone(pal, .5, .3, .3, SEAM));
        rect(x + wide / 4, foot - high + 9, wide / 2, 5, pal[0]), rect(x + wide / 4 + 4, foot - high + 10, 5, 2, lamp);
      }
      return wide;
    });
    land(skyline(h - 14, {{5, 6}, {13, 4}}), pal);
    mist(48, color("mist"));
  }
};

struct Craters : Scenery {
  void build() override {
    Color glow = color("glow");
    Tops tops = skyline(h - 58, {{4, 18}, {9, 10}, {23, 4}});
    for (int i = 0; i < 7; i++) {
      // Each crater falls in its own seventh of the width, so they are spread out but not evenly.
      int at = (i * w + dice(0, w)) / 7, half = dice(30, 70), deep = half / 3;
      for (int dx = -half * 3 / 2; dx <= half * 3 / 2; dx++) {
        double t = abs(double(dx) / half);
        // A larger value is lower ground. For half = 60 and deep = 20 the middle sinks by 20 and
        // the rim at t = 1 rises by 5. Outside, the rise runs out to 0 at t = 1.5, and both
        // formulas meet at -5, so there is no step.
        tops[size_t(mod(at + dx, w))] += int(t < 1 ? deep * (1 - t * t) - 5 * t : -5 * (1.5 - t) * 2);
      }
    }
    land(tops, pal, {.mist = color("mist"), .deep = 40});
    for (int x = 0; x < w; x++) // what collected in them shines at night
      if (int y = tops[size_t(x)]; y > h - 58 && noise(x / 3, 4, seed) > .3) rect(x, y, 1, 2, mix(glow, pal[2], .4));
    for (int i = 0; i < 14; i++) {
      int at = dice(0, w - 1), y = tops[size_t(at)];
      stroke({at, y + 3}, {at + dice(-8, 8), y - dice(10, 34)}, pal[0], 2); // stakes, rails, legs of something
    }
  }
};

struct Fence : Scenery {
  void build() override {
    int ground = h - 62;
    // Post tops are kept because the wires, strung in a second pass, have to start and end on
    // them.
    std::vector<Vec2> tops;
    for (int at = 20; at < w; at += 64) {
      Vec2 top{at + dice(-5, 5), ground - 54 - dice(0, 9)};
      stroke({at, ground + 6}, top, pal[2], 4), stroke({at - 1, ground + 6}, top - Vec2{1, 0}, pal[3]),
        stroke(top, top + Vec2{8, -7}, pal[2], 2);
      tops.push_back(top);
    }
    for (size_t i = 0; i < tops.size(); i++) {
      // The last span runs to the first post moved on by w, so that the fence closes where the
      // picture repeats.
      Vec2 a = tops[i], b = i + 1 < tops.size() ? tops[i + 1] : tops[0] + Vec2{w, 0};
      bool down = chance(.18); // somebody got out, or in
      for (int k = 0; k < 4; k++) {
        double y = 3 + 13 * k;
        // In a broken span the top wire, k = 0, still holds; the three below hang from the left
        // post as short ends.
        if (down && k > 0)
          stroke(a + Vec2{0, y}, a + Vec2{dice(10, 20), y + 26}, pal[1]);
        else
          stroke(a + Vec2{0, y}, b + Vec2{0, y}, pal[1], 1, 2 + dice(0, 4));
      }
      for (int k = 1; k < 6; k++) dot(mix(a, b, k / 6.) + Vec2{0, 5}, pal[3]);
      // Spans 2, 7, 12 and so on carry a sign: a dark triangle, a smaller one in it that leaves a
      // border, then a bar and a dot.
      if (i % 5 == 2) {
        Vec2 p = round((a + b) / 2) + Vec2{0, 20};
        poly({p + Vec2{0, -11}, p + Vec2{13, 11}, p + Vec2{-13, 11}}, pal[0]),
          poly({p + Vec2{0, -7}, p + Vec2{9, 9}, p + Vec2{-9, 9}}, color("sign"));
        rect(int(p.x) - 1, int(p.y) - 2, 2, 6, pal[0]), rect(int(p.x) - 1, int(p.y) + 5, 2, 2, pal[0]);
      }
    }
    // Last, because posts are driven 6 rows below the ground line and the land has to cover those
    // ends.
    land(skyline(ground, {{5, 8}, {12, 4}, {29, 2}}), pal);
  }
};

const Rows<Art> art_here{{"blast_cloud", "pal", art<BlastCloud>}, {"dead_city", "pal", art<DeadCity>},
  {"great_gun", "pal", art<GreatGun>}, {"craters", "pal", art<Craters>}, {"fence", "pal", art<Fence>}};
const Rows<Recipe> here{{"ashgrave", ashgrave}};
} // namespace
