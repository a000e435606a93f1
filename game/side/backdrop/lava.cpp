// Cinder: fire under smoke, and a foundry that nobody switched off.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::snoise;

namespace {
// Lists the layers from the back to the front. Each gen name must match a row in art_here, whose
// painter then reads its colours by the names in keys, so a renamed key has to change in both
// places.
Layers cinder(const Outlook &o) {
  const Ramp &lava = PIX::ramp_colors("lava");
  // The brightness rises with o.v but stops at .7, from o.v of about .23 on. The mist is the same
  // glow drawn towards the sky, so the feet of the far layers melt into the horizon.
  Color low = o.tone("#ff7020", .55, min(2.2 * o.v + .2, .7), .95), mist = mix(low, o.sky, .4);
  return {
    o.sky_layer(low, {{"smoke", mix(o.sky, "#1a1214", .6)}}),
    {.gen = "cinder_far",
      .w = 1280,
      .h = 240,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", o.dye("#5a3a3a", AT_FAR, .35, .7, .6)}, {"mist", mist}, {"glow", lava},
        {"smoke", shades(mix(o.sky, "#3a2a2c", .6), .5)}}},
    {.gen = "foundry",
      .w = 1536,
      .h = 270,
      .scroll = {.21, .28},
      .lift = 2,
      .keys = {{"pal", shades(o.tone("#3a2826", .5, (o.bright(AT_FAR) + o.bright(AT_MID)) / 2 * .8, .6), .7)},
        {"mist", mist}, {"glow", lava}, {"smoke", shades(mix(o.sky, "#2a1c1e", .7), .5)}},
      .fill = false},
    {.gen = "cinder_mid",
      .w = 1152,
      .h = 190,
      .scroll = MID,
      .lift = -8,
      .keys = {{"pal", o.dye("#2e1a18", AT_MID, .55, .8, .7)}, {"foot", mix(lava[2], o.sky, .35)}, {"glow", lava}}},
    {.gen = "cinder_near",
      .w = 1280,
      .h = 200,
      .scroll = NEAR,
      .lift = -16,
      .keys = {{"pal", o.dye("#1e1010", AT_NEAR, .55, .8, .8)}, {"glow", lava}}},
  };
}

// Volcanoes at work.
struct CinderFar : Scenery {
  // The order matters: the cones go into tops first, then land paints them, and crater comes last
  // because it draws on the finished slopes and looks at what is already there.
  void build() override {
    Ramp glow = colors("glow");
    Tops tops = skyline(h - 58, {{4, 22}, {11, 14}, {23, 7}, {41, 4}}, true);
    struct Cone {
      int x, high;
    };
    std::vector<Cone> cones;
    // One cone to each fifth of the width, kept to the middle half of its share: with w at 1280
    // the first stands between 64 and 192. The second is always the giant.
    for (int i = 0; i < 5; i++) cones.push_back({int((i + real(.25, .75)) * w / 5), i == 1 ? 158 : dice(74, 118)});
    for (auto [x, high] : cones) {
      peak(tops, x, high, high * .8, 5);
      int lip = high / 10;
      // Cuts the tip off flat, with a dip of two pixels in the middle. A cone of 158 has a lip of
      // 15 to either side at row 89 and a floor at 91. The mod carries a lip over the edge to the
      // other side, as the picture repeats.
      for (int k = -lip; k <= lip; k++) tops[size_t(mod(x + k, w))] = h - high + 7 + (abs(k) < lip / 2 ? 2 : 0);
      plume({x, h - high + 4}, lip * 1.6, colors("smoke"), .45);
    }
    land(tops, pal, {.mist = color("mist"), .deep = 52});
    for (auto [x, high] : cones) crater(x, h - high + 7, high, glow);
  }
  void crater(int x, int y, int high, const Ramp &glow) {
    for (int side : {-1, 1, 1}) { // what runs down finds its way
      // Every stream gets its own lane of the noise through way, otherwise the two on the right
      // would wind alike.
      double at = x + side * dice(0, high / 14), slope = side * .8, way = 20 * dice(0, 99);
      for (int row = y; row < h - 40; row++) {
        at += slope * (1.5 * snoise(way, row, seed, 8) - .2);
        // Heat falls with the way down. Under a cone of 158 the stream is brightest for 31 rows
        // after the first, then one step darker up to row 78, then darker again.
        double heat = 1 - double(row - y) / high;
        if (heat < .15) break;
        set_px(int(at), row, glow[heat > .8 ? 4 : heat > .5 ? 3 : 2]);
        // A second column beside the first, which the dither thins out as the heat goes, so the
        // stream narrows without a hard end.
        if (dither(int(at), row) < heat) set_px(int(at) + 1, row, glow[heat > .7 ? 3 : 1]);
      }
    }
    rect(x - high / 14, y, high / 7, 2, glow[4]);
    for (int dy = -26; dy < 4; dy++)
      for (int dx = -22; dx <= 22; dx++)
        if (double d = Vec2{dx / 22., dy / 26.}.length(); d < 1 && .75 * (1 - d) > dither(x + dx, y + dy)) {
          // Over the cone the glow is mixed into the rock. Over empty pixels it stays translucent,
          // so that the sky behind still shows through.
          Rgba was = get_px(x + dx, y + dy);
          set_px(x + dx, y + dy, was.a ? mix(was, glow[3], .4) : fade(glow[3], .35));
        }
    for (int i = 0; i < 6; i++) set_px(x + dice(-16, 16), y - dice(6, 30), glow[4]);
  }
};

// Halls and stacks as high as hills, one ladle for ever pouring.
struct Foundry : Scenery {
  // Painted from back to front: stacks, halls, ladle, pour, and last the ground, which covers the
  // feet of them all.
  void build() override {
    Ramp glow = colors("glow"), smoke = colors("smoke");
    int x0 = w / 4, foot = h - 14;
    for (int i = 0; i < 6; i++) { // the stacks
      // The extra 90 after the third stack leaves a gap for the ladle: with x0 at 384 the stacks
      // stand at 394, 428 and 462, then at 586, 620 and 654, and the ladle hangs at 540.
      int at = x0 + 10 + i * 34 + (i > 2) * 90, high = dice(130, 200) - abs(i - 2) * 8;
      plume({at, foot - high}, 12, smoke, .5);
      body(at, foot - high, foot, 7, 12, pal, .06);
      rect(at - 8, foot - high, 17, 4, pal[3]);
      for (int y = foot - high + 20; y < foot; y += 26) rect(at - 9, y, 18, 2, pal[0]);
      rect(at - 5, foot - high - 2, 10, 2, glow[3]);
    }
    for (int i = 0; i < 5; i++) { // the halls, with saw-tooth roofs
      int at = x0 - 50 + i * 74, high = dice(52, 84);
      slab(at, foot - high, 74, high, pal);
      // A tooth is 25 columns wide. Its top sinks from 14 above the wall to 1 above, while the
      // height shrinks by as much, so each column ends one row inside the wall and leaves no gap.
      for (int k = 0; k < 74; k++)
        rect(at + k, foot - high - 14 + k % 25 * 14 / 25, 1, 15 - k % 25 * 14 / 25, pal[k % 25 < 2 ? 3 : 1]);
      for (int k = at + 6; k < at + 66; k += 12)
        for (int y : {foot - high + 10, foot - high + 26})
          if (chance(.8)) {
            rect(k, y, 7, 9, glow[chance(.3) ? 3 : 2]), rect(k + 3, y, 1, 9, pal[0]);
            // The same rectangle as the window just painted, so that the dark pane covers it
            // exactly.
            if (chance(.3)) goes_dark(k, y, 7, 9, glow[1]);
          }
    }
    int ladle = x0 + 156, y = foot - 138; // it hangs between two towers
    for (int side : {-36, 30}) {
      // 172 is the 138 from y down to the foot plus the 34 above y. Whoever moves y or the top
      // must change it too, or the towers float or sink.
      rect(ladle + side, y - 34, 7, 172, pal[1]), rect(ladle + side, y - 34, 1, 172, pal[3]);
      for (int k = y - 30; k < foot; k += 12) stroke({ladle + side, k}, {ladle + side + 6, k + 12}, pal[0]);
    }
    rect(ladle - 42, y - 40, 86, 8, pal[2]), rect(ladle - 42, y - 40, 86, 1, pal[3]);
    stroke({ladle - 12, y - 32}, {ladle - 14, y}, pal[0], 2), stroke({ladle + 12, y - 32}, {ladle + 12, y}, pal[0], 2);
    halo({ladle - 10, y + 6}, 70, glow[3], .25);
    poly({{ladle - 22, y - 1}, {ladle + 20, y - 5}, {ladle + 15, y + 28}, {ladle - 14, y + 32}}, pal[0]);
    poly({{ladle - 18, y + 3}, {ladle + 8, y}, {ladle + 4, y + 26}, {ladle - 12, y + 28}}, pal[1]);
    stroke({ladle - 20, y + 10}, {ladle + 18, y + 6}, pal[2], 2);
    stroke({ladle - 20, y - 1}, {ladle + 18, y - 5}, glow[4], 3);
    for (int k = 0; k < foot - y; k++) { // the pour
      // The stream is 3 wide, and 4 in the last three of every nine rows, which gives it a ripple.
      int wide = 3 + k % 9 / 6;
      rect(ladle - 22 - (k < 10 ? 0 : 1), y + k, wide, 1, glow[k < 90 ? 5 : 4]),
        rect(ladle - 22 + wide, y + k, 1, 1, glow[3]);
    }
    halo({ladle - 20, foot - 8}, 90, glow[3], .3);
    land(skyline(h - 12, {{5, 10}, {13, 5}, {29, 3}}, true), pal);
    mist(44, color("mist"));
  }
};

struct CinderMid : Scenery {
  void build() override {
    Ramp glow = colors("glow");
    Tops tops = skyline(h - 34, {{5, 36}, {13, 26}, {29, 14}, {53, 7}}, true);
    land(tops, pal, {.mist = color("foot"), .deep = 44});
    for (int i = 0; i < 9; i++) {
      // Shares the width among nine streams. The last one can land on w itself, and the final
      // modulo turns that into 0, a valid place in tops.
      int at = (i * w + dice(0, w)) / 9 % w, way = dice(-4, 4);
      Vec2 p{at, tops[size_t(at)] + 10};
      // Each step goes down by at least 5, so the loop ends. The lean in way stays the same for a
      // whole stream, and the dice only make it jagged.
      while (p.y < h - 14) {
        Vec2 next = p + Vec2{way + dice(-3, 3), dice(5, 12)};
        stroke(p, next, glow[p.y > h - 60 ? 3 : 2], p.y > h - 50 ? 2 : 1);
        p = next;
      }
      halo(p, 18, glow[3], .35);
    }
    // The bottom row matters beyond the picture: LayerPicture::foot takes its colour from there
    // for what lies below the layer.
    rect(0, h - 3, w, 3, darken(glow[2], .35));
  }
};

// Glassy needles; sparks among them.
struct CinderNear : Scenery {
  void build() override {
    Ramp glow = colors("glow");
    march(50, 230, [&] {
      int n = dice(1, 4);
      for (int i = 0; i < n; i++) {
        // The first needle of a group has its full height, the others half. A height of 170 gives
        // a foot of 21 to either side, one of 85 gives 12.
        int high = dice(50, 170) >> (i ? 1 : 0), half = high / 9 + 3, lean = dice(-14, 14);
        Vec2 foot{x + i * 16, h}, tip{x + i * 16 + lean, h - high},
          knee = mix(foot, tip, real(.35, .6)) + Vec2{dice(-6, 6), 0};
        double wide = half * .62;
        poly({tip, knee + Vec2{wide, 6}, foot + Vec2{half, 0}, foot - Vec2{half, 0}, knee - Vec2{wide, 0}}, pal[1]);
        // The lit face shares its left edge with the dark body beneath and stops short of the
        // right one, which leaves a ridge.
        poly({tip, knee + Vec2{wide * .1, 12}, foot + Vec2{-half * .3, 0}, foot - Vec2{half, 0}, knee - Vec2{wide, 0}},
          pal[2]);
        stroke(tip, knee - Vec2{wide, 0}, pal[3]), stroke(knee - Vec2{wide, 0}, foot - Vec2{half, 0}, pal[3]);
      }
      return n * 16;
    });
    land(skyline(h - 20, {{5, 12}, {12, 7}, {27, 4}}), pal);
    for (int i = 0; i < 50; i++) set_px(dice(0, w - 1), dice(10, h - 36), glow[i % 3 ? 3 : 4]);
    // After land, or the ground would cover them. The line may shift by a pixel at every fifth
    // step, and three pixels at both ends are darker.
    march(30, 160, [&] { // cracks that still glow
      int y = h - dice(6, 14), n = dice(10, 30);
      for (int k = 0; k < n; k++) set_px(x + k, y += k % 5 == 0 ? dice(-1, 1) : 0, glow[k > 2 && k < n - 3 ? 3 : 2]);
      return n;
    });
  }
};

const Rows<Art> art_here{{"cinder_far", "pal", art<CinderFar>}, {"foundry", "pal", art<Foundry>},
  {"cinder_mid", "pal", art<CinderMid>}, {"cinder_near", "pal", art<CinderNear>}};
const Rows<Recipe> here{{"cinder", cinder}};
} // namespace
