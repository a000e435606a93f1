// Ommu: two suns, reed boats, and a tower of clay for whoever can read it.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// The list runs from the sky forward to the palms. The painters look their keys up by name and
// quietly fall back to a default when one is missing, so a key renamed here must be renamed in
// build() too.
Layers ommu(const Outlook &o) {
  // One tone of light feeds the sky, both suns and the mist, so they change together. Its third
  // argument stops rising at .92, once o.v passes about .53.
  Color low = o.tone("#ffd8a0", .55, min(1.4 * o.v + .18, .92), .75), mist = mix(low, o.sky, .35);
  bool town = holds(o.id, "zeduzi") || holds(o.id, "temple");
  auto sun = [&](int size, double x, double down, Color c) {
    return LayerSpec{.gen = "sun",
      .w = size,
      .h = size,
      .scroll = {.02, .04},
      .lift = down,
      .keys = {{"sun", mix(c, low, .15)}, {"glare", mix(low, c, .3)}},
      .screen = true,
      .fill = false,
      .single = x};
  };
  return {
    o.sky_layer(low, {{"top", mix(o.sky, "#8a5a6a", .25)}, {"clouds", .2}}),
    sun(132, 150, -196, "#fff2c0"),
    sun(60, 290, -236, "#ff6a4a"),
    {.gen = "mesas",
      .w = 1280,
      .h = 150,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#b08a5a", AT_FAR, .5, .6, .5)}, {"mist", mist}, {"least", 14}, {"most", 50}, {"n", 6}}},
    {.gen = "ziggurat",
      .w = 1536,
      .h = 250,
      .scroll = {.18, .24},
      .lift = -2,
      .keys = {{"pal", shades(o.tone("#b8845a", .55, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2, .7), .7)},
        {"leaf", shades(o.tone("#5a7a3a", .55, o.bright(AT_MID) * 1.1, .7), .7)}, {"lamp", Color("#ffb860")},
        {"mist", mist}},
      .fill = false},
    {.gen = "clay_town",
      .w = 1280,
      .h = 240,
      .scroll = MID,
      .lift = -66,
      .keys = {{"pal", o.dye("#b07848", AT_MID, .6, .8, .8)}, {"lamp", Color("#ffb860")},
        {"water", o.tone("#5a9ab0", .5, o.bright(AT_MID) + .12, .6)}, {"leaf", o.dye("#4a6a2a", AT_MID, .6)},
        {"rows", town ? 4 : 2}}},
    {.gen = "palms",
      .w = 1280,
      .h = 250,
      .scroll = NEAR,
      .lift = -66,
      .keys = {{"pal", o.dye("#3a5a28", AT_NEAR, .65, .85, .9)}, {"trunk", o.dye("#5a4028", AT_NEAR, .6, .8, .9)},
        {"grain", holds(o.id, "fields")}}},
  };
}

struct Ziggurat : Scenery {
  // Storeys go up from the foot, each one row taller than rise so that it overlaps the one below
  // and no gap shows. With wide 300 and 6 steps, half shrinks from 150 to 35. steps and rise must
  // not be 0, since the stair divides by their product.
  void tower(int x, int foot, int steps, int wide, int rise) {
    Ramp leaf = colors("leaf");
    for (int i = 0; i < steps; i++) {
      int half = wide / 2 - i * wide / (2 * steps + 1), y = foot - rise * (i + 1);
      slab(x - half, y, 2 * half, rise + 1, pal);
      for (int k = x - half + 6; k < x + half - 6; k += 12) rect(k, y + 3, 4, rise - 3, pal[1]); // buttresses
      rect(x - half - 1, y - 1, 2 * half + 2, 3, pal[3]);
      for (int k = x - half + 4; k < x + half - 4; k += dice(8, 26)) // terraces are gardens
        if (chance(.5)) leaves({k, y - 3}, {dice(3, 9), dice(2, 5)}, leaf);
    }
    // The stair comes after the storeys because it runs over all of them, 12 wide at the head and
    // 40 at the foot.
    poly({{x - 6, foot - rise * steps}, {x + 6, foot - rise * steps}, {x + 20, foot}, {x - 20, foot}}, pal[3]);
    // Treads follow the same taper as the stair: halfway down they begin 13 left of the middle and
    // are 26 wide. Change one and the other must follow.
    for (int y = foot - rise * steps; y < foot; y += 3)
      rect(x - 6 - (y - foot + rise * steps) * 14 / (rise * steps), y,
        12 + (y - foot + rise * steps) * 28 / (rise * steps), 1, pal[1]);
  }
  void build() override {
    // top repeats the 6 storeys of 24 that are handed to tower() below; if they differ, the shrine
    // floats or sinks.
    int cx = w * 2 / 5, foot = h - 20, top = foot - 6 * 24;
    Color lamp = color("lamp");
    tower(cx, foot, 6, 300, 24);
    slab(cx - 20, top - 26, 40, 27, pal), rect(cx - 24, top - 29, 48, 4, pal[3]);
    rect(cx - 6, top - 18, 12, 19, mix(lamp, pal[0], .2));
    // Smoke first, then the fire over its root, then the halo, which tints only pixels that are
    // already filled.
    plume({cx, top - 34}, 6, shades(mix(pal[3], color("mist"), .6), .3), .3);
    rect(cx - 5, top - 34, 10, 5, lamp), halo({cx, top - 20}, 44, lamp, .3);
    for (int k : {-1, 1}) tower(cx + k * 250 + dice(-20, 20), foot, 3, 120, 18);
    for (int i = 0; i < 5; i++) { // letters stand along the road to it
      int at = cx + 330 + i * 90, high = dice(50, 90);
      if (i % 2)
        tower(at, foot, dice(2, 3), dice(70, 110), 15);
      else
        poly({{at - 6, foot}, {at - 4, foot - high}, {at, foot - high - 8}, {at + 4, foot - high}, {at + 6, foot}},
          tone(pal, .55, .4));
    }
    // Painted after the towers, so that its swells rise in front of their feet.
    land(skyline(h - 18, {{4, 5}, {11, 3}}), pal, {.smooth = true});
    mist(50, color("mist"));
  }
};

// Houses on each other's shoulders, ladders between the roofs, the river in front.
struct ClayTown : Scenery {
  void build() override {
    Color lamp = color("lamp"), water = color("water");
    Ramp leaf = colors("leaf");
    int quay = h - 82;
    // The back row comes first and row 0 last, so that nearer houses cover the walls of those
    // behind.
    for (int row = int(num("rows")) - 1; row >= 0; row--)
      march(-6, 10 + 26 * row, [&] {
        // Each row stands 26 higher than the one before it, yet its walls reach down to the quay,
        // so no hole opens between the roofs. For row 2 and high 30 the top lies 82 above the
        // quay, give or take 5.
        int wide = dice(34, 64), high = dice(24, 36), top = quay - high - row * 26 + dice(-5, 5);
        Ramp wall = shades(mix(pal[2], pal[row % 2 ? 3 : 1], real(0, .3) + row * .04), .7);
        slab(x, top, wide, quay - top, wall);
        for (int k = x + 1; k < x + wide - 4; k += 8) rect(k, top - 3, 5, 3, wall[2]); // a parapet
        for (int k = x + 4; k < x + wide - 3; k += 9) rect(k, top + 5, 2, 2, wall[0]); // ends of its beams
        bool lit = chance(.4);
        int door = x + dice(5, wide - 14);
        rect(door, top + 12, 7, 12, lit ? mix(lamp, wall[1], .25) : Color(wall[0]));
        // This must follow the painting of the door, whose colour it reads from the picture.
        // Ladders and nearer houses may cover the door later: find_panes() leaves those pixels
        // out.
        if (lit) goes_dark(door, top + 12, 7, 12, wall[0]);
        if (chance(.35))
          stroke({x + wide - 8, top + 24}, {x + wide - 5, top - 8}, wall[0], 1),
            stroke({x + wide - 4, top + 24}, {x + wide - 1, top - 8}, wall[0], 1);
        // Leaves are tried only where no awning hangs, so about one house in five gets them: .7 *
        // .3 = .21.
        if (chance(.3)) { // an awning
          for (int k = 0; k < 16; k++)
            rect(door - 5 + k, top + 8 + k / 6, 1, 3, k % 6 < 3 ? mix("#b04a2a", wall[2], .4) : Color(wall[3]));
        } else if (chance(.3))
          leaves({x + wide / 2, top - 4}, {8, 4}, leaf);
        return wide;
      });
    rect(0, quay, w, 6, pal[1]).rect(0, quay, w, 1, pal[3]);
    for (int y = quay + 6; y < h; y++)
      for (int x = 0; x < w; x++) {
        // Water darkens with depth while its glints fade. 38 rows below the quay deep is .5, so
        // the water is darkened by .27 and a glint lightened by .125.
        double ripple = snoise(x / 9., y * .8, seed, 1), deep = double(y - quay) / 76;
        set_px(
          x, y, ripple > .8 ? lighten(water, .25 * (1 - deep)) : darken(water, .12 + .3 * deep + .1 * (ripple < .25)));
      }
    march(50, 200, [&] { // boats of reed
      int y = quay + 18, wide = dice(44, 70);
      for (int k = 0; k <= wide; k++) {
        // t runs from -1 at one end to 1 at the other. Its fourth power keeps the hull flat and
        // lifts just the ends: 1 pixel at t = .5, 16 at the tips, while the hull thins from 7 to
        // 4.
        double t = 2. * k / wide - 1;
        rect(x + k, y - int(16 * t * t * t * t), 1, 7 - int(3 * t * t), pal[k % 7 == 0 ? 1 : 3]);
      }
      rect(x + wide / 2, y - 34, 2, 36, pal[0]);
      poly({{x + wide / 2 + 3, y - 33}, {x + wide / 2 + 22, y - 14}, {x + wide / 2 + 3, y - 8}},
        mix("#d8c8a0", pal[2], .4));
      return wide;
    });
  }
};

struct Palms : Scenery {
  void build() override {
    Ramp trunk = colors("trunk");
    int ground = h - 60;
    march(90, 330, [&] {
      for (int n = dice(1, 3); n > 0; n--) palm({x + n * 22, ground + 6}, dice(80, 165), real(-40, 40), trunk);
      return 50;
    });
    bool grain = num("grain");
    // Fields get a stalk for every 2 columns of width, of nearly even height; elsewhere it is one
    // for every 5, and ragged.
    for (int i = 0; i < w / (grain ? 2 : 5); i++) {
      int at = dice(0, w - 1), high = grain ? dice(22, 36) : dice(14, 56), lean = dice(-7, 7);
      stroke({at, ground + 3}, {at + lean, ground - high}, pal[i % 3]);
      rect(at + lean - 1, ground - high - 3, 2, grain ? 6 : 4, grain ? mix("#d8b050", pal[3], .45) : Color(pal[3]));
    }
    // The thicket comes last and buries the feet of palms and stalks, which reach 6 and 3 rows
    // below ground.
    thicket(skyline(ground, {{5, 8}, {13, 4}}), pal, -.06);
  }
  void palm(Vec2 foot, double high, double lean, const Ramp &trunk) {
    // The fronds hang on top, so it must equal what the trunk's curve gives at t = 0. The square
    // keeps the bend near the head: with lean 40, the trunk is just 10 aside at half its height.
    // Every seventh row is a pixel wider on both sides, as a ring.
    Vec2 top = foot + Vec2{lean, -high};
    body(int(top.y), int(foot.y), trunk, .1, [&](double t) {
      return Vec2{foot.x + lean * (1 - t) * (1 - t), 2.6 + 2.6 * t * t + (int(t * high) % 7 == 0)};
    });
    for (int k = 0; k < 12; k++) {
      // Twelve fronds 27 degrees apart span 297, and the gap of 63 that is left points straight
      // down, where the trunk is.
      double a = -PI * (.5 + (k - 5.5) * .15), length = real(30, 46);
      Vec2 at = top, way = polar(a, 1);
      for (int i = 0; i < length; i++) {
        at += way;
        // A small pull downward at each step makes the frond droop; unit() keeps the steps one
        // pixel long, or they would stretch and leave holes.
        way = unit(way + Vec2{0, .055});
        double t = i / length;
        Color c = pal[k % 3 ? 2 : 3];
        dot(at, pal[1]);
        // Leaflets hang about 3 long at the root, 9 near the middle and next to nothing at the
        // tip. Skipping every third one slantwise lets the light through.
        for (int j = 1; j < 9 * std::sin(PI * (.12 + .86 * t)); j++)
          if ((i + j) % 3) dot(at + Vec2{-.35 * j * sign(way.x), j}, j < 3 ? c : Color(pal[1]));
      }
    }
    blob(top + Vec2{0, 4}, {5, 4}, trunk);
  }
};

// The first word must match a .gen above; the second names the key that fills pal before build()
// runs.
const Rows<Art> art_here{
  {"ziggurat", "pal", art<Ziggurat>}, {"clay_town", "pal", art<ClayTown>}, {"palms", "pal", art<Palms>}};
const Rows<Recipe> here{{"ommu", ommu}};
} // namespace
