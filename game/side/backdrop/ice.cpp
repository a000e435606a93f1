// Myr: blue dark under northern lights, and a great ring in the ice that hums.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Layers are listed from the farthest to the nearest, with colours taken at AT_FAR, AT_MID and
// AT_NEAR in turn. The mist is mixed from low and the sky and handed to several layers, so that
// they fade into one horizon. The .75 cap on low takes hold once o.v passes about .32.
Layers myr(const Outlook &o) {
  Color low = o.tone("#70c0d8", .45, min(1.9 * o.v + .14, .75)), mist = mix(low, o.sky, .35);
  Ramp far = o.dye("#7aa0c8", AT_FAR, .4, .8, .8);
  return {
    o.sky_layer(low, {{"stars", o.v < .45 ? 120 : 0}, {"clouds", .1}}),
    {.gen = "aurora", .w = 768, .h = 300, .scroll = {.04, 0}, .lift = -90, .screen = true, .fill = false, .frames = 4},
    {.gen = "peaks",
      .w = 1280,
      .h = 220,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", far}, {"mist", mist}, {"snow", mix(PIX::shift(far[3], .35), "#e8f6ff", .35)}}},
    {.gen = "ring",
      .w = 1536,
      .h = 260,
      .scroll = {.2, .26},
      .lift = -4,
      .keys = {{"pal", o.dye("#3a5a80", AT_MID, .45, .7, .7)}, {"ice", o.dye("#6a98c0", AT_FAR, .4, .7, .6)},
        {"mist", mist}, {"light", mix(low, "#a0f0ff", .7)}},
      .fill = false},
    {.gen = "glacier",
      .w = 1152,
      .h = 160,
      .scroll = MID,
      .lift = -8,
      .keys = {{"pal", o.dye("#4a80b0", AT_MID, .5)}, {"mist", mist}}},
    {.gen = "shards",
      .w = 1280,
      .h = 140,
      .scroll = NEAR,
      .lift = -16,
      .keys = {{"pal", o.dye("#2a4a78", AT_NEAR, .55)}}},
  };
}

// Two curtains that sway and shimmer.
struct Aurora : Scenery {
  void build() override {
    // The second curtain hangs higher and fainter. Its p shifts all its waves, while the frame
    // moves them at different speeds, which makes the shimmer.
    for (int k = 0; k < 2; k++) {
      double base = h * (.82 - .22 * k), p = real(0, TAU), alpha = k ? .4 : .6, f = spec.frame;
      Color hem = k ? Color("#70d8ff") : Color("#5affa8"), top = "#9068d0";
      for (int x = 0; x < w; x++) {
        // One full turn over w. The factors on u are whole numbers, so each wave ends where it
        // began and the left and right edges meet without a seam.
        double u = TAU * x / w;
        int foot = int(base + 20 * std::sin(3 * u + p + .3 * f) + 6 * std::sin(7 * u + 2 * p - .4 * f));
        int high = 70 + int(90 * (.5 + .5 * std::sin(5 * u + p + .2 * f)));
        double rays = .6 + .4 * std::sin(61 * u + p + .9 * f) * std::sin(23 * u - .6 * f),
               bright = .6 + .4 * std::sin(4 * u - p + .2 * f);
        for (int d = 0; d < high; d++) {
          // The hem fades in over five rows, .2 to 1, and above it the light dies away towards the
          // top.
          double t = double(d) / high, much = (d < 5 ? (d + 1) / 5. : 1 - t) * rays * bright;
          // Brightness is cut into fifths, with dither to break up the bands: much = .5 gives 2.5,
          // which becomes 2 or 3 depending on the pixel.
          double step = std::floor(5 * much + dither(x, foot - d)) / 5 * alpha;
          // Where the curtains cross, the stronger light stays. Without this test the faint second
          // one would cut holes in the first.
          if (step > get_px(x, foot - d).a / 255.)
            set_px(x, foot - d, fade(mix(hem, top, clamp(1.5 * t - .3, 0, 1)), step));
        }
      }
    }
  }
};

struct Peaks : Scenery {
  void build() override {
    Ramp back = shades(mix(pal[2], color("mist"), .5), .6);
    // Builds and paints one whole range with its own skyline. Calls must go from far to near,
    // since a later range covers the earlier one.
    auto range = [&](int n, int least, int most, const Ramp &ramp, Color snow) {
      Tops tops = skyline(h - 46, {{4, 18}, {11, 8}});
      for (int i = 0; i < n; i++) {
        int high = dice(least, most);
        peak(tops, int((i + real(.1, .9)) * w / n), high, high * real(.62, .95), 6);
      }
      land(tops, ramp, {.snow = snow, .snow_line = 70});
      // Each column may carry snow for up to n rows below its top. The threshold rises from .56 at
      // h - 130 to .86 at h - 66, so the gullies thin out on the way down, and none goes past h -
      // 60.
      for (int x = 0; x < w; x++) // gullies of snow down the lit faces
        for (int y = tops[size_t(x)], n = int(80 * snoise(x * .16, 0, seed + 9)); n > 0 && y < h - 60; n--, y++)
          if (snoise(x * .22 + y * .1, y * .05, seed + 8) > .56 + .3 * smoothstep(h - 130, h - 66, y))
            set_px(x, y, snow);
    };
    Color snow = color("snow");
    range(9, 130, 200, back, mix(snow, color("mist"), .45));
    range(7, 80, 150, pal, snow);
    mist(56, color("mist"));
  }
};

// Older than the ice that holds it. Nobody has found out what it is for.
struct Ring : Scenery {
  void build() override {
    Ramp ice = colors("ice");
    Color light = color("light");
    // The centre is 52 rows above the bottom and r is far more, so the lower part of the ring
    // falls outside the picture. For h = 260 the centre is row 208 and the ring would end near
    // 349.
    Vec2 at{w * .35, h - 52};
    double r = 128;
    for (int y = 0; y < h; y++)
      for (int x = int(at.x - r - 20); x < at.x + r + 20; x++) {
        Vec2 p = Vec2{x, y} - at;
        // The pixel is squeezed and sheared first, so that a plain circle test draws a narrower,
        // leaning ring. The lambda on further below undoes exactly this; change them together.
        p = Vec2{p.x * 1.1 + p.y * .12, p.y};
        // Across the band, in goes from -1 at the inner edge, 115 from the centre, to 1 at the
        // outer edge, 141 from it.
        double d = p.length(), a = angle(p), in = (d - r) / 13;
        if (abs(in) > 1) continue;
        // A full turn is 48 segments, and part is the place within one, from 0 to 1.
        double part = mod(a * 24 / PI, 1.);
        // The sign flips the light at in = -.2, so the inner slope is lit from the opposite side
        // to the outer one. The first .06 of a segment is a dark joint, and both rims are
        // brightened.
        double shade = .5 - .3 * std::cos(a + 2.4) * sign(in + .2) + (part < .06 ? -.4 : 0) + (abs(in) > .82 ? .2 : 0);
        Color c = pick(pal, shade, x, y, SEAM);
        // Marks fill the middle of the band and .2 to .8 of a segment. The noise takes a whole
        // number made from the angle, so a mark is bright or dim as one piece.
        if (abs(in) < .16 && part > .2 && part < .8)
          c = noise(int(a * 24 / PI) + 99, 3) > .35 ? light : mix(light, pal[1], .6);
        set_px(x, y, c);
      }
    // The angles run from -PI towards 0, which is the upper half, as y grows downward.
    for (int i = 0; i < 44; i++) { // icicles and snow on it
      double a = -PI + PI * i / 44 + real(-.03, .03);
      // Reverses the shear used for the pixels: (110, 0) becomes (100, 0), and 100 * 1.1 is 110
      // again. Without it the icicles would hang beside the ring.
      auto on = [&](double out) { // the ring leans a little
        Vec2 p = polar(a, out);
        return at + Vec2{(p.x - .12 * p.y) / 1.1, p.y};
      };
      Vec2 p = on(r - 13), top = on(r + 12);
      for (int k = 0, n = dice(3, 18); k < n; k++) rect(int(p.x), int(p.y) + k, k < n / 2 ? 2 : 1, 1, ice[3]);
      // Snow lies where the ring is nearly level, from 30 to 150 degrees, and not on its steep
      // sides.
      if (std::sin(a) < -.5) rect(int(top.x) - 4, int(top.y) - 1, 9, 3, ice[3]);
    }
    halo(at + Vec2{0, -r}, 50, light, .3), halo(at - Vec2{r * .9, 30}, 40, light, .3);
    Tops tops = skyline(h - 22, {{4, 18}, {9, 10}, {21, 5}});
    for (int i = 0; i < 9; i++) peak(tops, dice(0, w - 1), dice(40, 80), dice(20, 46), 4);
    // The ice is laid over the finished ring, which therefore looks sunk into it.
    land(tops, ice, {.snow = PIX::shift(ice[3], .3), .smooth = true});
    mist(44, color("mist"));
  }
};

// Shelves of ice with their broken edge toward us.
struct Glacier : Scenery {
  // Shapes the surface fully before painting: level shelves, slopes and towers between them, then
  // notches for the cracks. Painting reads slopes and depths from the final tops, so a change of
  // shape after that loop would not show.
  void build() override {
    Tops flat(size_t(w), 0), ends;
    for (int x = 0, wide; x < w; x += wide) {
      wide = min(dice(40, 110), w - x);
      // A remainder under 40 is joined to this shelf instead of making a sliver: with w = 1152, x
      // = 1000 and wide = 120, 32 would be left, so wide becomes 152.
      if (w - x - wide < 40) wide = w - x;
      double level = h - dice(56, 108), tilt = real(-.18, .18);
      for (int i = 0; i < wide; i++) flat[size_t(x + i)] = int(level + i * tilt + 2 * noise((x + i) / 3, 7, seed));
      ends.push_back(x + wide);
    }
    // The shelves stay untouched in flat, so that each slope starts from true shelf heights and
    // not from a neighbour's slope or tower.
    Tops tops = flat;
    // Wraps around and returns a reference. The last end equals w, so its slope runs on into the
    // first columns and joins both edges of the picture.
    auto top = [&](int x) -> int & { return tops[size_t(mod(x, w))]; };
    for (int end : ends) { // one shelf slides down to the next, with towers of ice left standing
      int span = dice(10, 22), from = flat[size_t(mod(end - span, w))], to = flat[size_t(mod(end + span, w))];
      for (int k = -span; k <= span; k++) {
        // The sine is zero at both ends of the slope, so the added roughness does not break the
        // join with the shelves.
        double s = smoothstep(-span, span, k);
        top(end + k) = int(mix(from, to, s) + std::sin(PI * s) * dice(2, 5));
      }
      for (int n = dice(0, 3); n > 0; n--) {
        // The foot is read before the tower is raised. Smaller y is higher, so min never lowers
        // the ground. The peak is left of the middle: with half = 6 and high = 18 it stands at k =
        // -2, dropping 12 to the left edge and 24 to the right.
        int at = end + dice(-span, span), high = dice(8, 24), half = dice(3, 7), foot = top(at);
        for (int k = -half; k <= half; k++)
          top(at + k) = min(top(at + k), foot - high + abs(k + half / 3) * high / half);
      }
    }
    Tops cracks;
    for (int n = w / 60; n > 0; n--) {
      cracks.push_back(dice(0, w - 1));
      // A notch of depth 12 lowers the seven columns by 3, 6, 9, 12, 9, 6 and 3.
      for (int k = -3, deep = dice(5, 12); k <= 3; k++) top(cracks.back() + k) += max(0, deep - 3 * abs(k));
    }
    for (int x = 0; x < w; x++) {
      // A positive slope means that the ice rises to the right and so faces left, to the light.
      // The snow cap is duller where it falls steeply to the right.
      int slope = top(x - 3) - top(x + 3), cap = 3 + int(4 * noise(x / 3, 1, seed));
      for (int y = top(x); y < h; y++) {
        int deep = y - top(x);
        // Ice darkens by .005 a row, and the slope counts less and less until it is gone 30 rows
        // down.
        double shade = .62 - .005 * deep + face(x, y) + .015 * clamp(slope, -8, 8) * max(0, 1 - deep / 30.);
        set_px(
          x, y, deep < cap ? Color(PIX::shift(pal[3], slope < -4 ? .1 : .45)) : Color(pick(pal, shade, x, y, SEAM)));
      }
    }
    for (int x : cracks) {
      int y = top(x) + 1, length = dice(20, 60);
      for (int i = 0, lean = dice(-1, 1); i < length; i++) {
        // The crack narrows by thirds, half being 2, 1 and 0, which gives widths of 4, 2 and 1.
        int half = 2 - 3 * i / length;
        if (i % 7 == 6) x += lean;
        rect(x - half, y + i, max(2 * half, 1), 1, pal[0]);
        if (i < length * 2 / 3) set_px(x + max(half, 1), y + i, pal[3]);
      }
    }
    mist(34, color("mist"));
  }
  // It broke along planes: slanting facets, each with its own light, a bright edge to the left and a dark one to the
  // right.
  double face(int x, int y) const {
    // A cell pattern: one scattered point per cell, and a pixel belongs to the nearest. The number
    // of cells across is whole, 67 for w = 1152, so that the pattern can close at the edges.
    constexpr double WIDE = 17, HIGH = 46;
    int across = int(w / WIDE);
    double u = double(x) * across / w, v = y / HIGH, nearest = 9, next = 9, tone = 0, side = 0;
    for (int row = int(v) - 1; row <= int(v) + 1; row++)
      for (int column = int(u) - 1; column <= int(u) + 1; column++) {
        // Columns beyond either edge reuse the points of the other side, which hides the seam.
        int c = mod(column, across);
        double dx = column + noise(c, row, seed + 1) - u, dy = row + noise(c, row, seed + 2) - v;
        // A skewed sum of two distances instead of a round one: this makes the borders straight
        // and slanting.
        double d = abs(dx + .35 * dy) + abs(dy - .2 * dx);
        // The old nearest must move to next before it is overwritten, as the edge test needs both.
        if (d < nearest)
          next = nearest, nearest = d, tone = noise(c, row, seed + 3), side = dx;
        else
          next = min(next, d);
      }
    // Nearly equal distances mean a border between two facets. A point to the right puts this
    // pixel on the left side of its facet, the bright one.
    double edge = next - nearest < .09 ? (side > 0 ? .2 : -.2) : 0;
    return .4 * (tone - .5) + edge;
  }
};

struct Shards : Scenery {
  void build() override {
    march(20, 170, [&] {
      int n = dice(2, 5);
      for (int i = 0; i < n; i++) {
        // The first shard of a group is the tall one; the rest are cut to .6.
        double high = real(26, 110) * (i ? .6 : 1), half = high * real(.09, .15) + 2, lean = real(-.35, .35) * high;
        Vec2 foot{x + dice(-16, 16), h}, tip = foot + Vec2{lean, -high}, shoulder = mix(foot, tip, .8);
        poly({tip, shoulder + Vec2{half, 0}, foot + Vec2{half, 0}, foot - Vec2{half, 0}, shoulder - Vec2{half, 0}},
          tone(pal, .38, 0, .3, SEAM));
        // Painted over the dark outline above, this covers the left part as far as the ridge,
        // which leaves a lit face and a shaded one.
        poly({tip, shoulder + Vec2{-half * .2, 0}, foot, foot - Vec2{half, 0}, shoulder - Vec2{half, 0}},
          tone(pal, .62, 0, .3, SEAM));
        stroke(tip, shoulder - Vec2{half, 0}, pal[3]), stroke(shoulder - Vec2{half, 0}, foot - Vec2{half, 0}, pal[3]);
      }
      return 36;
    });
    land(skyline(h - 18, {{4, 12}, {9, 6}, {23, 3}}), pal, {.snow = PIX::shift(pal[3], .25), .smooth = true});
  }
};

// The names match the .gen strings in myr, so rename them in both places.
const Rows<Art> art_here{{"aurora", "", art<Aurora>}, {"peaks", "pal", art<Peaks>}, {"ring", "pal", art<Ring>},
  {"glacier", "pal", art<Glacier>}, {"shards", "pal", art<Shards>}};
const Rows<Recipe> here{{"myr", myr}};
} // namespace
