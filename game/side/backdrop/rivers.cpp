// River worlds: one that falls, one that cannot decide, and one whose water went into the wheat.
#include "game/side/backdrop/landmarks.hpp"
using PIX::noise, PIX::snoise;

namespace {
struct Gorge : Scenery {
  void build() override {
    Ramp fern = colors("fernleaf");
    // Ridged waves make sharp crests, up to 50 rows above the base line.
    Tops tops = skyline(h * .3, {{2, 24}, {5, 18}, {13, 8}}, true);
    crests(tops);
    land(tops, pal, {.beds = true});
    // The first 8 rows under the edge get .2 on top, so there a noise of .46 is enough for green,
    // where deeper down it takes .66.
    for (int x = 0; x < w; x++) // green hangs from every ledge
      for (int y = tops[size_t(x)]; y < h; y++)
        if (double green = along(x, 13., y / 24., seed + 3) + .2 * (y - tops[size_t(x)] < 8); green > .66)
          set_px(x, y, pick(fern, .35 + 1.2 * (green - .66) + .3 * noise(x / 2, y / 2, seed), x, y, SEAM));
    // The falls come after rock and green, or these would cover them. Each starts 4 rows below the
    // edge and runs to the picture's foot.
    march(90, 260, [&] {
      int y = tops[size_t(mod(x, w))] + 4;
      fall({x, y}, real(3, 7), h - y, colors("falls"));
      return 10;
    });
    mist(70, color("mist"));
  }
};

// One hears it everywhere on this world.
struct BigFall : Scenery {
  void build() override {
    Ramp water = colors("falls"), fern = colors("fernleaf");
    int lip = 34, foot = h - 44, at = int(w * .34), half = 64;
    Tops tops(size_t(w), 0);
    for (int x = 0; x < w; x++) {
      // out is the distance from the fall, measured the short way round the seam. Up to 56 columns
      // away side is 0 and the rock lies at lip + 16; from 94 on it is 1 and the shoulders stand
      // 26 higher. Beyond 250 the land sinks away.
      double out = abs(mod(x - at + w / 2, w) - w / 2), side = smoothstep(half - 8, half + 30, out);
      tops[size_t(x)] = int(lip + 16 - 26 * side + smoothstep(250, 620, out) * (h - 130) + 9 * along(x, 18., 0, seed));
    }
    crests(tops);
    land(tops, pal, {});
    patches(tops, fern, .36, 22);
    // Starting at lip + 12, the water begins a little above the rock of the notch, and it ends 12
    // rows below foot, where the pool will cover it.
    fall({at, lip + 12}, 2. * half - 14, foot - lip, water);
    fall({at + 200, tops[size_t(mod(at + 200, w))] + 2}, 9, foot - lip, water); // and one that nobody talks about
    for (int y = 0; y < 52; y++)                                                // what comes down goes up again
      for (int x = -130; x <= 130; x++) {
        // Spray is densest at the foot of the fall and thins to nothing about 130 columns aside
        // and 52 rows up; the noise of up to .4 either way tears its edge.
        double spray = 1 - std::hypot(x / 130., y / 52.) + .8 * (snoise(x * .5, y * .6, seed) - .5);
        if (spray > .3 * noise(x, y, seed)) set_px(at + x, foot - y, pick(water, .3 + .7 * spray, x, y, SEAM));
      }
    Tops pool(size_t(w), foot);
    // The pool goes on last, over the end of the fall and the lowest row of spray. Its ripples dim
    // with depth.
    for (int x = 0; x < w; x++)
      for (int y = foot; y < h; y++)
        set_px(x, y, pick(water, .1 + .5 * along(x, 26., y / 2.4, seed) * (1 - double(y - foot) / 60), x, y, SEAM));
  }
};
struct WetRocks : Scenery {
  void build() override {
    Ramp fern = colors("fernleaf");
    Tops tops = skyline(h - 54, {{2, 16}, {7, 8}});
    march(6, 80, [&] {
      double r = real(13, 36);
      // The middle of the stone lies .3 r below the skyline, so ground(), called afterwards,
      // buries its lower part and it does not seem to hover.
      Vec2 at{x + r, tops[size_t(mod(int(x + r), w))] + r * .3};
      boulder(at, r, pal);
      stroke(at + Vec2{-r * .6, -r * .55}, at + Vec2{-r * .1, -r * .74}, mix(pal[5], "#ffffff", .4)); // it shines
      if (chance(.6)) blob(at - Vec2{r * .1, r * .66}, {r * .6, r * .2}, fern, .05);
      // Less than the stone's full breadth of about 2 r, so that neighbours can crowd together.
      return int(1.7 * r);
    });
    ground(tops, pal);
    tufts(tops, fern, .2, 4, 15);
  }
};

struct Glaciers : Scenery {
  void build() override {
    Tops tops = skyline(h - 56, {{4, 16}, {11, 8}});
    for (int i = 0; i < 8; i++) {
      double high = real(.4, .95) * (h - 10);
      // One peak falls in each eighth of the width, at a random place inside it, so they neither
      // bunch up nor stand in even ranks.
      peak(tops, int((i + real(.1, .9)) * w / 8), high, high * real(.7, 1), 5);
    }
    land(tops, pal, {.snow = pal[5], .snow_line = 60});
    // Starting 14 rows down leaves the snow caps alone, as land() makes them 12 rows deep at most.
    for (int x = 0; x < w; x++) // ice lies in the hollows between them
      for (int y = tops[size_t(x)] + 14; y < h - 30; y++) {
        // Adding y / 3 to x slants the tongues of ice.
        double tongue = along(x + y / 3., 44, y / 90., seed + 2);
        if (tongue > .64)
          set_px(x, y, pick(pal, .7 + 1.2 * (tongue - .64) - .2 * (along(x, 30., y / 2.6, seed) > .7), x, y, SEAM));
      }
    mist(52, color("mist"));
  }
};
struct Shingle : Scenery { // each year the water takes another way
  void build() override {
    Ramp water = colors("channel"), willow = colors("willow");
    Tops tops = skyline(h - 92, {{2, 8}});
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) {
        double near = double(y - tops[size_t(x)]) / 92, u = TAU * x / w, run = 1;
        // run is the distance to the nearest of five channels, measured in half widths, so below 1
        // is water. Halfway down a half width is .0375: at .03 from the middle run is .8, plain
        // water, and at .033 it is .88, the bright rim. The sines take whole turns across the
        // picture, so the channels meet at the seam.
        for (int k = 0; k < 5; k++) {
          double way = .12 + .2 * k + .09 * std::sin((2 + k % 3) * u + 2 * k) + .05 * std::sin((5 + k) * u + k);
          run = min(run, abs(near - way) / (.02 + .035 * near));
        }
        set_px(x, y,
          run < 1 ? pick(water, run > .82 ? 1 : .35 + .5 * along(x, 22., y / 2., seed), x, y, SEAM)
                  : pick(pal, .66 - .2 * near + .34 * (noise(x / 2, y, seed) - .5), x, y, SEAM));
      }
    march(60, 260, [&] {
      double foot = h - real(16, 64);
      for (int i = 0; i < 4; i++) {
        Vec2 at{x + i * 9., foot - real(9, 17)};
        stroke({x + 14., foot + 4}, at, willow[0]), leaves(at, {real(8, 15), real(5, 9)}, willow);
      }
      return 40;
    });
    mist(12, color("mist"));
  }
};
struct WillowBank : Scenery {
  void build() override {
    Ramp stone = colors("shingle");
    Tops tops = skyline(h - 46, {{2, 14}, {7, 6}});
    march(50, 220, [&] {
      // The stool sits 8 rows deep, and ground() then hides where the rods spring from.
      int foot = tops[size_t(mod(x + 14, w))] + 8;
      for (int i = 0; i < 17; i++) { // rods, all from one stool
        double a = -PI / 2 + real(-.7, .7), length = real(24, 62);
        Vec2 at{x + 14., foot}, tip = at + polar(a, length);
        stroke(at, tip, pal[size_t(dice(1, 3))]);
        for (double t = .4; t < 1; t += .12) dot(mix(at, tip, t) + Vec2{real(-2, 2), 0}, pal[size_t(dice(3, 4))]);
      }
      return 30;
    });
    ground(tops, stone);
    for (int i = 0; i < 260; i++) {
      int at = dice(0, w - 1);
      blob({at, tops[size_t(at)] + dice(2, 44)}, {real(2, 6), real(1.5, 3)}, stone, real(-.1, .1));
    }
  }
};

struct Wheatland : Scenery {
  void build() override {
    // From far to near: each row lies 18 lower than the last and has less haze, .3, .15 and none.
    for (int row = 0; row < 3; row++) {
      Tops tops = skyline(h - 70 + 18 * row, {{2. + row, 18}, {5, 5}});
      Ramp here = in_haze(pal, color("mist"), .3 - .15 * row);
      // They stand on the middle row's line and must come before its field is painted, which then
      // covers their feet.
      if (row == 1) crests(tops);
      for (int x = 0; x < w; x++)
        for (int y = tops[size_t(x)]; y < h; y++) {
          // The spacing is rounded so that a whole number of strips fits: a width of 1280 gives 43
          // of them, 29.8 wide, and no half strip at the seam.
          double deep = y - tops[size_t(x)], wide = w / std::round(w / 30.), // between tracks, the last and first, too
            track = mod((x + deep * 1.5 * std::sin(TAU * x / w + row)) / wide, 1.);
          set_px(x, y,
            pick(here,
              deep < 1        ? .95
                : track < .07 ? .3
                              : .72 - .006 * deep + .1 * (along(x, 50., y / 5., seed) - .5),
              x, y, SEAM));
        }
    }
    Ramp concrete = colors("concrete"); // the road, and what it has for company
    rect(0, h - 62, w, 2, concrete[3]);
    for (int i = 0; i < 9; i++)
      rect(i * w / 9, h - 88, 1, 27, concrete[1]), rect(i * w / 9 - 4, h - 87, 9, 1, concrete[1]);
    mist(26, color("mist"));
  }
};
struct Granaries : Scenery {
  void build() override {
    Ramp wheat = colors("wheat");
    int foot = h - 36;
    march(130, 300, [&] {
      if (chance(.35)) { // bins, each under its hat
        for (int i = 0; i < 4; i++) {
          int cx = x + 14 + 29 * i, top = foot - dice(56, 78);
          body(cx, top, foot, 13, 13, pal, .03);
          for (int y = top + 9; y < foot; y += 12) rect(cx - 13, y, 26, 1, pal[1]);
          poly({{cx - 15, top}, {cx, top - 13}, {cx + 4, top}}, pal[4]),
            poly({{cx + 4, top}, {cx, top - 13}, {cx + 15, top}}, pal[2]);
        }
        return 120;
      }
      // The tallest silo leaves room for the lift house, mast and lamp, whose top is then 37 rows
      // below the picture's edge. h must be at least 218 for this range to hold anything.
      int n = dice(3, 6), wide = 30, high = dice(96, h - 122);
      for (int i = 0; i < n; i++) {
        body(x + i * wide + wide / 2, foot - high, foot, wide / 2., wide / 2., pal, .03);
        rect(x + i * wide, foot - high, wide, 2, pal[5]);
      }
      rect(x - 3, foot - high - 14, n * wide + 6, 14, tone(pal, .5, .2, .1, SEAM)),
        rect(x - 3, foot - high - 14, n * wide + 6, 1, pal[4]);
      rect(x + 4, foot - high - 44, 20, 30, tone(pal, .5, .24, .1, SEAM)); // the house with the lift
      for (int k = 0; k < 3; k++) rect(x + 8 + 5 * k, foot - high - 38, 3, 5, pal[0]);
      rect(x + 14, foot - high - 48, 1, 4, pal[0]);
      // Nothing painted later may touch this pixel, or find_panes() drops the light.
      blinks(x + 14, foot - high - 49, "#ff4030"); // for whoever flies in late
      int shed = x + n * wide + 8;
      // Drawn before the shed, whose roof then meets its lower end.
      stroke({x + 20, foot - high - 20}, {shed + 40, foot - 34}, pal[1], 2);
      // The roof is half an ellipse, 20 high in the middle. Its columns are all 36 long, so the
      // outer ones hang up to 22 rows below foot until land() covers them.
      for (int k = 0; k < 64; k++)
        rect(shed + k, foot - 14 - int(20 * std::sqrt(1 - std::pow(k / 32. - 1, 2))), 1, 36,
          pal[k % 8 == 0 ? 1
              : k < 24   ? 3
                         : 2]);
      return n * wide + 80;
    });
    Tops tops = skyline(h - 36, {{3, 5}, {7, 3}});
    land(tops, wheat, {.smooth = true});
    mist(18, color("mist"));
  }
};
struct Wheat : Scenery {
  void build() override {
    Tops tops = skyline(h - 66, {{2, 10}, {7, 4}});
    ground(tops, pal);
    // Each row stands 14 lower than the one before and is painted over it.
    for (int row = 0; row < 4; row++) {
      int s = dice(0, 9999);
      for (int x = 0; x < w; x += 2) {
        // Wind changes slowly along x, so neighbours bend together. The square bends the tip most:
        // halfway up, a stalk has moved a quarter of lean.
        double wind = along(x, 90., row, s), lean = 7 * wind, high = 17 + 7 * noise(x, row, s);
        int foot = tops[size_t(x)] + 14 * row + 10;
        for (int i = 0; i < high; i++)
          set_px(int(x + lean * std::pow(i / high, 2)), foot - i, pal[size_t(row < 2 ? 2 : 1)]);
        // Ears are two pixels wide and zigzag by one; the two rows nearest the viewer are a tone
        // darker.
        for (int i = 0; i < 5; i++)
          rect(int(x + lean) - (i & 1), foot - int(high) + i, 2, 1, pal[size_t(i < 2 ? 5 : 4) - size_t(row > 1)]);
      }
    }
  }
};
// The first word of the palette becomes pal, and build() asks for the others by name. So
// WillowBank has willow as pal where Shingle has gravel.
const Rows<Art> here{{"gorge_far", "gorge fernleaf falls", art<Gorge>},
  {"bigfall_mid", "gorge fernleaf falls", art<BigFall>}, {"wetrocks_near", "gorge fernleaf", art<WetRocks>},
  {"glaciers_far", "peak", art<Glaciers>}, {"shingle_mid", "shingle channel willow", art<Shingle>},
  {"willowbank_near", "willow shingle", art<WillowBank>}, {"wheatland_far", "wheat concrete", art<Wheatland>},
  {"granaries_mid", "concrete wheat", art<Granaries>}, {"wheat_near", "wheat", art<Wheat>}};
} // namespace
