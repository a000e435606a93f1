// Hot springs that have built their own stairs, and quarries where people did.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
struct SteamHills : Scenery {
  void build() override {
    Ramp sinter = colors("sinter");
    Tops tops = skyline(h - 64, {{2, h * .26}, {5, h * .12}, {13, 5}});
    march(90, 280, [&] {
      // Steam starts 9 below the skyline and before the land is drawn, so the hill hides where it
      // begins. The mod is there because x may lie outside the width.
      plume({x, tops[size_t(mod(x, w))] + 9.}, real(7, 15), in_haze({pal[3], pal[4], pal[5]}, color("mist"), .6), .4);
      return 20;
    });
    land(tops, pal, {.smooth = true});
    march(24, 110, [&] { // white and rust where the water ran
      double at = x;
      for (int y = tops[size_t(mod(x, w))]; y < h - 20; y++) {
        // Drifts by at most .7 a row, and since the noise changes slowly with y the run bends and
        // does not jitter.
        at += 1.4 * (along(at, 9, y / 8., seed) - .5);
        // The rust at its right edge changes between two tones every five rows, as y / 5 & 1 gives
        // 0 or 1.
        rect(int(at), y, 3, 1, sinter[4]), set_px(int(at) + 3, y, sinter[size_t(1 + (y / 5 & 1))]);
      }
      return 5;
    });
    mist(44, color("mist"));
  }
};
struct SinterTerraces : Scenery { // each basin fills the next
  void build() override {
    Ramp pool = colors("pool");
    Tops back = skyline(h - 60, {{2, 26}, {5, 9}});
    land(back, colors("rock"), {.smooth = true});
    march(10, 150, [&] {
      int wide = dice(150, 260), steps = dice(5, 8), from = x;
      for (int i = 0; i < steps; i++) { // the upper ones lie behind
        // t runs from 1 / steps to 1, so basins get wider and lower as i grows, and each is
        // painted over the foot of the one behind it.
        double t = (i + 1.) / steps, half = wide / 2. * (.3 + .7 * t), cx = from + wide / 2. + 20 * std::sin(i * 1.9);
        // The 12 is overlap. With h at 200 and 5 steps the basins lie about 22 apart and high is
        // 34, so no gap opens between one front and the next pool.
        int y = int(mix(h * .24, h - 40, t)), high = int(.76 * h - 40) / steps + 12; // down to the next

        for (int dx = -int(half); dx <= half; dx++) {
          // The lip hangs 7 lower in the middle than at the ends, which makes the front look
          // rounded; the fall is longest there too, 1.1 of high against .6.
          double u = dx / half, lip = y + 7 * (1 - u * u) + 2.4 * std::sin(dx * .2 + i),
                 drop = high * (1.1 - .5 * u * u);
          for (int k = 0; k < drop; k++)
            set_px(int(cx) + dx, int(lip) + k,
              pick(pal, .95 - .5 * k / drop - .12 * u + .24 * (snoise(dx / 2.6, k / 9., seed + i) - .5), dx, k, SEAM));
          // Fills from the lip up to y - 2. The two rows above y are the far edge, and the row
          // right behind the lip gets a tone of its own.
          for (int k = int(lip) - 1; k > y - 3; k--) // its water lies level, whatever the lip does
            set_px(int(cx) + dx, k, pool[size_t(k < y ? 2 : k < int(lip) - 1 ? 1 : 3)]);
        }
      }
      // 1 / steps is the t of the topmost basin, so the steam rises from there.
      plume({from + wide / 2., mix(h * .24, h - 40, 1. / steps) + 4}, 9,
        in_haze({pal[3], pal[4], pal[5]}, color("mist"), .7), .3);
      return wide;
    });
    mist(22, color("mist"));
  }
};
struct Vents : Scenery {
  void build() override {
    Ramp sulphur = colors("sulphur");
    Tops tops = skyline(h - 56, {{2, 16}, {7, 7}});
    march(110, 300, [&] {
      int half = dice(12, 24), y = tops[size_t(mod(x + half, w))] + 3;
      // Drawn before the cone, whose top lies higher at .8 of half, so the steam seems to come out
      // of it.
      plume({x + half, y - half * .6}, half * .3, in_haze({pal[2], pal[3], pal[4]}, color("mist"), .6), .5);
      body(y - int(half * .8), y + 3, pal, .2, [&](double t) { return Vec2{x + half, half * (.3 + .8 * t)}; });
      for (int i = 0; i < half * 4; i++)
        dot({x + half + real(-1, 1) * half * .8, y - real(0, .7) * half}, sulphur[size_t(dice(0, 2))]);
      return 2 * half;
    });
    ground(tops, pal);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++)
        if (double crack = abs(along(x, 30., y / 11., seed + 2) - .5); crack < .02)
          set_px(x, y, pal[0]);
        else if (crack < .04 && noise(x, y, seed) > .6)
          set_px(x, y, sulphur[size_t(x & 1)]);
  }
};

struct Benches : Scenery { // a hill, less what was sold
  void build() override {
    Tops tops = skyline(h - 70, {{2, h * .32}, {5, 12}});
    crests(tops);
    land(tops, pal, {.smooth = true});
    for (int i = 0; i < 4; i++) {
      int from = int((i + real(0, .4)) * w / 4), wide = dice(150, 260), top = h;
      // The smallest y is the highest point of the hill in this stretch, and the benches are
      // counted down from there.
      for (int k = 0; k < wide; k++) top = min(top, tops[size_t(mod(from + k, w))]);
      for (int step = 0; step < 7; step++) {
        // Upper benches are cut in further. At a wide of 200, step 0 starts 63 in and step 6 only
        // 9, before the small random part.
        int y = top + 13 * step, inset = int((7 - step) * wide * .045 + dice(0, 5));
        for (int k = inset; k < wide - inset; k++) {
          // Where the hill is lower than this bench there is nothing to cut, and painting would
          // put rock in the sky.
          if (y < tops[size_t(mod(from + k, w))]) continue;
          for (int d = 0; d < 13; d++)
            set_px(from + k, y + d,
              d < 2 ? pal[5] : pick(pal, .7 - .024 * d + .16 * (noise((from + k) / 11, step, seed) - .5), k, d, SEAM));
        }
        // The oval is centred on the lower edge of its bench. The next bench is painted over its
        // lower half, and an arched mouth remains.
        if (step % 3 == 2) oval({from + wide * real(.3, .7), y + 13}, {5, 8}, pal[0], -1, 0); // in there it goes on
      }
    }
    mist(44, color("mist"));
  }
};
struct Spoil : Scenery {
  void build() override {
    Ramp timber = colors("timber");
    Tops tops = skyline(h - 50, {{3, 10}});
    // Heaps are raised in the outline, one in each seventh of the width; the land is filled in
    // only after the machines, whose feet it hides.
    for (int i = 0; i < 7; i++) peak(tops, int((i + real(.1, .9)) * w / 7), real(70, 130), real(70, 120), 3);
    march(200, 380, [&] {
      // The range needs h to be at least 180, or its upper end falls below 110.
      int foot = h - 46, high = dice(110, h - 70), top = foot - high;
      if (chance(.5)) { // a crane: its arm falls toward the hook
        int way = chance(.5) ? 1 : -1, reach = dice(60, 100);
        // The tip is lower than the head by .3 of the reach, so an arm of 100 drops 30. way turns
        // it left or right.
        Vec2 mast{x + 50, top + 20}, head = mast + Vec2{0, 8}, tip = head + Vec2{way * reach, .3 * reach};
        stroke({mast.x, foot + 4}, mast, timber[0], 3);
        stroke(head, tip, timber[2], 2), stroke(head + Vec2{0, 7}, tip + Vec2{0, 4}, timber[0]);
        for (double t = .08; t < 1; t += .12)
          stroke(mix(head, tip, t), mix(head, tip, t + .06) + Vec2{0, 6}, timber[0]);
        stroke(mast, mix(head, tip, .8), timber[0]);
        stroke(tip, tip + Vec2{0, 34}, timber[0]);
        slab(int(tip.x) - 8, int(tip.y) + 34, 17, 11, pal);
        return 110;
      }
      for (int side : {0, 34}) stroke({x + side * 1.5 - 8, foot}, {x + 12 + side * .3, top}, timber[1], 4);
      for (int k = 1; k < 6; k++) {
        // left and right follow the two legs drawn above, with t counted from the top, so each
        // beam ends on them. At t = .5 they are x + 2 and x + 32.5.
        double t = k / 6., left = mix(x - 8., x + 12., 1 - t), right = mix(x + 43., x + 22., 1 - t);
        stroke({left, top + t * high}, {right, top + t * high}, timber[2], 2),
          stroke({left, top + t * high}, {right, top + t * high - high / 6.}, timber[0]);
      }
      // The smaller disc makes a rim of the larger one, and the spokes have to come after both.
      disc(x + 17, top - 2, 12, timber[1]), disc(x + 17, top - 2, 9, Color(pal[4])); // the wheel that lifts
      for (int k = 0; k < 6; k++) stroke({x + 17, top - 2}, Vec2{x + 17, top - 2} + polar(k * PI / 3, 10), timber[0]);
      stroke({x + 28, top}, {x + 92, foot}, timber[0]);
      slab(x + 74, foot - 26, 34, 28, timber);
      return 110;
    });
    land(tops, pal, {.mist = color("mist"), .deep = 22, .smooth = true});
    patches(tops, {pal[1], pal[2], pal[3]}, .3, 16);
  }
};
struct CutBlocks : Scenery {
  void build() override {
    Tops tops = skyline(h - 48, {{2, 9}});
    march(6, 110, [&] {
      int n = dice(1, 3), wide = dice(32, 58), high = dice(18, 26);
      for (int i = 0; i < n; i++) {
        // Counts upward from 10 below the skyline, so the lowest block is sunk into the ground.
        // With high at 20 the first has its top 10 above the skyline and the second 30 above.
        int at = x + dice(-5, 5), y = tops[size_t(mod(x + wide / 2, w))] + 10 - high * (i + 1);
        rect(at, y, wide, high, tone(pal, .5, .1, .16, SEAM)), rect(at, y, wide, 3, pal[4]),
          rect(at + wide - 4, y + 3, 4, high - 3, pal[1]);
        for (int k = at + 5; k < at + wide - 6; k += 5) rect(k, y + high - 6, 1, 5, pal[1]); // where the wedges went in
      }
      return wide;
    });
    ground(tops, pal, .1);
  }
};
// The second word lists the colours a drawing needs. The first of them is what it uses as pal, and
// the others are fetched by name with colors(), so both places must agree.
const Rows<Art> here{{"hills_far", "rock sinter", art<SteamHills>},
  {"terraces_mid", "sinter rock pool", art<SinterTerraces>}, {"vents_near", "rock sulphur", art<Vents>},
  {"benches_far", "chalk", art<Benches>}, {"spoil_mid", "chalk timber", art<Spoil>},
  {"blocks_near", "chalk", art<CutBlocks>}};
} // namespace
