// Hvergel, where all the rivers begin: pale basins, pink moss, and a warmth that rises.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
struct SpringMesas : Scenery {
  void build() override {
    Ramp water = colors("stream");
    // Each mesa gets its own seventh of w, so the seven never bunch up at one spot: with w = 700,
    // mesa 2 lands between 210 and 290. The mesas change tops, so land and the springs below must
    // come after them.
    Tops tops = skyline(h - 56, {{3, 14}, {8, 6}});
    for (int i = 0; i < 7; i++) mesa(tops, int((i + real(.1, .9)) * w / 7), dice(16, 64), dice(h / 2, h - 12));
    land(tops, pal, {.beds = true});
    march(40, 190, [&] { // one spring on each
      // Tops is indexed from 0 to w - 1, and mod keeps a position past either end inside that
      // range.
      int y = tops[size_t(mod(x, w))];
      // Low ground gets no spring. The test also keeps h - 40 - y above 40, so a fall is never a
      // mere drip.
      if (y < h - 80) fall({x, y + 2}, real(3, 6), h - 40 - y, water);
      return 8;
    });
    mist(50, color("mist"));
  }
};
struct Basins : Scenery { // round lips, each full to the brim
  void build() override {
    Ramp water = colors("stream"), moss = colors("moss"), buds = colors("buds");
    // One generator serves two distances. With size below .8 the basins are small, scattered and
    // thin of stem; otherwise they are broad and stand in three set rows.
    bool far = num("size", 1) < .8;
    // Rows go from back to front, and the haze falls from .34 to .17 to 0, so the last row has the
    // clear stone colour and covers the others.
    for (int row = 0; row < 3; row++) {
      Ramp stone = in_haze(pal, color("mist"), .34 - .17 * row);
      march(far ? 30 : 0, far ? 150 : 90, [&] {
        double half = far ? real(18, 40) : real(40, 92), stem = far ? .34 : .8;
        // Near rows sit at .2, .46 and .72 of h, give or take 8. Far basins ignore the row and
        // fall between .1 and .5.
        int y = int(h * (far ? real(.1, .5) : .2 + .26 * row)) + dice(-8, 8);
        double cx = x + half;
        // The half width starts at .92 of half, draws in fast and flares again by t squared. A far
        // stem runs from .92 through about .43 at t = .5 to .64 at t = 1.
        body(y + 4, h, stone, .16, [&](double t) {
          return Vec2{cx, half * (stem + (.92 - stem) * std::pow(1 - t, 5) + .3 * t * t)};
        });
        // The stone lip must come before the water: the smaller oval, two rows higher, leaves a
        // rim showing around it.
        oval({cx, y + 4}, {half, half * .2 + 3}, tone(stone, .6, .2, .3, SEAM));
        oval({cx, y + 2}, {half * .8, half * .1 + 1}, tone(water, .34, .3, .3, SEAM));
        for (int i = dice(1, 3); i > 0; i--)
          fall({cx + real(-.7, .7) * half, y + half * .17}, real(2, 5) + !far, int(real(26, 90)), water);
        for (int dx = -int(half); dx < half; dx += dice(2, 6)) { // moss hangs over the lip
          // This follows the lower edge of the lip oval above, so both must keep the same half *
          // .2 + 3. With half = 50 moss starts at y + 17 in the middle and about y + 14 at dx =
          // 30. The max keeps the root from going below zero.
          double lip = y + 4 + (half * .2 + 3) * std::sqrt(max(1 - std::pow(dx / half, 2), 0));
          int length = dice(2, far ? 9 : 22);
          for (int k = 0; k < length; k++)
            set_px(int(cx) + dx, int(lip) + k, moss[size_t(clamp(4 - k * 4 / length, 1, 4))]);
          if (!far && chance(.2))
            dot({cx + dx, lip + length}, buds[size_t(dice(0, 2))]), halo({cx + dx, lip + length}, 7, buds[0], .45);
        }
        // Less than the rim's full 2 * half, so neighbouring lips may overlap where the gap is
        // small.
        return int(1.6 * half);
      });
    }
    if (far) { land(skyline(h - 40, {{3, 14}, {7, 6}}), pal, {.smooth = true}); }
    mist(30, color("mist"));
  }
};
struct Columns : Scenery {
  void build() override {
    Ramp moss = colors("moss"), buds = colors("buds");
    Tops tops = skyline(h - 50, {{3, 12}});
    march(150, 330, [&] {
      double half = real(20, 34), high = real(.5, .9) * (h - 60), cx = x + half;
      // At most .9 of h - 60 is used, so the top stays at or below .1 * h + 10. The foot goes ten
      // rows deeper than that sum needs, for the ground to cover.
      int top = h - 44 - int(high), foot = h - 34;
      plume({cx, top}, half * .7, in_haze(pal, "#f8f2ea", .7), .3);
      body(top, foot, pal, .2, [&](double t) {
        return Vec2{cx + 3 * std::sin(9 * t), half * (.5 + .5 * std::pow(t, 2.2))};
      });
      for (int y = top; y < foot - 20; y += dice(32, 62)) { // ledges, each a garden
        // Nearly the curve of the column itself, but wider, so that a ledge juts out at any
        // height: with half = 30 the top of the column is 15 to a side and its ledge 25.
        double wide = half * (.6 + .5 * std::pow(double(y - top) / high, 2.2)) + 7;
        oval({cx, y + 2}, {wide, 5}, tone(pal, .7, .2, .3, SEAM));
        for (int dx = -int(wide); dx <= wide; dx++) {
          rect(int(cx) + dx, y - 2, 1, 4, moss[dx < 0 ? 4 : 3]);
          if (!chance(.4)) continue;
          int length = dice(4, 34);
          for (int k = 0; k < length; k++) set_px(int(cx) + dx, y + 2 + k, moss[k > length / 2 ? 1 : 2]);
          // Buds hang from the longest strands alone, those over 22.
          if (length > 22)
            dot({cx + dx, y + 2 + length}, buds[size_t(dice(0, 2))]), halo({cx + dx, y + 2 + length}, 8, buds[2], .4);
        }
      }
      return int(2 * half);
    });
    // Painted last, to bury the feet of the columns.
    land(tops, pal, {.mist = color("mist"), .deep = 20, .smooth = true});
  }
};
struct SpringReeds : Scenery {
  void build() override {
    Ramp moss = colors("moss"), buds = colors("buds");
    Tops tops = skyline(h - 62, {{3, 14}, {7, 7}, {17, 3}});
    march(30, 130, [&] {
      int foot = tops[size_t(mod(x + 20, w))];
      for (int i = 0; i < 4; i++)
        leaves({x + 20 + real(-18, 18), foot - real(0, 17)}, {real(9, 17), real(7, 12)}, moss, -.12);
      if (chance(.6)) {
        Vec2 at{x + 20 + real(-12, 12), foot - real(12, 24)};
        disc(int(at.x), int(at.y), 2, buds[size_t(dice(0, 1))]), halo(at, 14, buds[0], .35);
      }
      return 40;
    });
    march(14, 80, [&] {
      int foot = tops[size_t(mod(x, w))] + 2, high = dice(40, 110);
      // The lean grows with the square of k: for high = 100 and lean = .3 the blade is 7.5 aside
      // at half height and 30 at the tip. Above .7 of its height it loses one pixel of width.
      auto blade = [&](double high, double lean, int wide) { // it bends, the more the higher up
        for (int k = 0; k < high; k++)
          for (int i = 0; i < wide - (k > .7 * high); i++)
            set_px(int(x + lean * k * k / high) + i, foot - k, moss[size_t(1 + i + (k > .6 * high))]);
      };
      double lean = real(-.3, .3);
      for (int i = dice(2, 4); i > 0; i--) blade(high * real(.3, .7), lean + real(-.6, .6), 2);
      blade(high, lean, 2);
      // Same lean * high as the tip of the tall blade drawn just before, so the head sits on its
      // end.
      Vec2 head{x + lean * high, foot - high - 3};
      oval(head, {2, 6}, tone(chance(.35) ? Ramp{buds[1]} : Ramp{pal[1], pal[2]}, .5, .3));
      return 4;
    });
    // Ground follows the reeds, which start two rows below its edge and so seem to grow out of it.
    ground(tops, pal);
    thicket(tops, {moss[0], moss[0], moss[1], moss[2]}, -.05);
  }
};
// Basins stands here under two names; build tells them apart by size, not by name.
const Rows<Art> here{{"great_mesas_far", "rock stream", art<SpringMesas>},
  {"great_spires_far", "rock stream moss *buds", art<Basins>},
  {"great_terraces_mid", "rock stream moss *buds", art<Basins>}, {"great_columns_mid", "rock moss *buds", art<Columns>},
  {"great_reeds_near", "rock moss *buds", art<SpringReeds>}};
} // namespace
