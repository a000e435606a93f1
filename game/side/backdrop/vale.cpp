// Valleys of limestone and of wine.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
struct Scars : Scenery { // white steps along the moor, as if somebody had underlined it
  // Three ridges from back to front, each 30 rows lower. The land of the next one covers the foot
  // of the last, so walls and barns can simply run on downwards.
  void build() override {
    Ramp lime = colors("lime");
    for (int row = 0; row < 3; row++) {
      Tops tops = skyline(h - 104 + 30 * row, {{2. + row, 26}, {5, 9}});
      // The haze is .3, .15 and 0, so the nearest ridge shows its own colours.
      Ramp here = in_haze(pal, color("mist"), .3 - .15 * row);
      if (row == 0) crests(tops);
      land(tops, here, {.smooth = true});
      for (int x = 0; x < w; x++) {
        // Below .36 there is no cliff, above .6 it is 15 rows high, and at .48 it is half that. So
        // the white bands swell, thin out and break off along the slope.
        double high = 15 * smoothstep(.36, .6, along(x, 60., row, seed + 1));
        int from = tops[size_t(x)] + 9 + int(5 * along(x, 30., row, seed + 2));
        for (int i = 0; i < high; i++)
          set_px(x, from + i,
            i == 0 ? lime[5] : pick(lime, .8 - .03 * i + .5 * (along(x, 2.4, i / 8., seed) - .6), x, i, SEAM));
      }
      for (int i = 0; row && i < w / 140; i++) { // walls run down to the next step, some with a barn
        // In the last row at can pass w by up to 30, hence the % w before it is used as an index.
        int at = 70 + 140 * i + 50 * row, from = tops[size_t(at % w)] + 25;
        for (int y = from; y < h; y++) {
          int x = at + int((y - from) / 3. + 1.5 * std::sin(.1 * y));
          set_px(x, y, lime[3]), set_px(x + 1, y, lime[1]);
        }
        // Row 1 gets barns at walls 1, 4, 7 and row 2 at walls 2, 5, 8, so they do not line up
        // from step to step.
        if (i % 3 != row) continue;
        rect(at + 9, from + 3, 12, 7, lime[2])
          .rect(at + 9, from + 3, 3, 7, lime[3])
          .rect(at + 15, from + 6, 3, 4, lime[0]);
        for (int k = 0; k < 4; k++) rect(at + 8 + k, from + 2 - k, 14 - 2 * k, 1, lime[1]);
      }
    }
    mist(30, color("mist"));
  }
};
struct Pavement : Scenery { // blocks, and between them the dark where ferns live
  void build() override {
    Ramp fern = colors("fern");
    int line = h - 104;
    for (int x = 0; x < w; x++)
      for (int y = line + int(5 * std::sin(TAU * 2 * x / w)); y < h; y++) {
        // near stands for closeness: .14 at the line and about 1.13 at the bottom, so blocks grow
        // from some 4 px to 34 px wide. The wavy edge starts at most 5 rows above the line, where
        // near is still about .09; at 0 the division and the logarithm would fail.
        double near = (y - line) / 104. + .14, u = x / (30. * near),
               v = std::log(near) * 6 + .2 * std::sin(TAU * 3 * x / w);
        // u does not come round to the same value at x = w, so the noise goes through seamless,
        // which asks for it at places of its own; that is why u is worked out again inside. The
        // smaller of the two distances from .5 wins, which lays two sets of cracks over each
        // other.
        double cut = seamless(x, [&](double at) {
          double u = at / (30 * near);
          return min(abs(snoise(u, v * .4, seed) - .5) * 1.4, abs(snoise(u * .35 + 9, v * 1.1, seed + 1) - .5));
        });
        // Below .045 lies the crack, with fern or darkness in it; from there to .07 runs the
        // bright rim of the stone, and beyond that its top.
        if (cut < .045)
          set_px(x, y, noise(x / 2, y / 2, seed) > .55 ? fern[size_t(2 + (y & 1))] : pal[0]);
        else
          set_px(
            x, y, cut < .07 ? pal[5] : pick(pal, .66 + .24 * (noise(int(u * 2), int(v * 2), seed) - .5), x, y, SEAM));
      }
    // Trunk and leaves both trail to the right: the last bunch hangs 78 px from the foot.
    int at = w / 3, foot = line + 26; // one tree; it shows where the wind comes from
    limb({{at, foot}, {at + 7, foot - 20}, {at + 24, foot - 36}, {at + 50, foot - 42}}, {4, 3.4, 2.4, 1}, pal[0]);
    for (int i = 0; i < 7; i++) leaves({at + 24. + 9 * i, foot - 42. - 2 * (i % 3)}, {14, 6}, fern, -.1);
    crests(skyline(line + 8, {{2, 4}}));
    mist(12, color("mist"));
  }
};
struct Grikes : Scenery { // blocks that rain has fluted, and ferns in the cracks between them
  void build() override {
    Ramp fern = colors("fern");
    Tops tops = skyline(h - 56, {{2, 10}, {5, 5}});
    for (int from = 0, wide; from < w; from += wide) {
      wide = dice(22, 96);
      // A rest under 22 px goes to this block: with 100 left and 85 drawn, it takes all 100. So
      // the blocks end exactly at w, none is a sliver, and x stays inside tops.
      if (w - from - wide < 22) wide = w - from;
      int rise = dice(-7, 5), face = dice(6, 11), deep = dice(12, 30);
      for (int x = from; x < from + wide; x++) {
        // The last three columns of a block give -1, -2 and -3 and form the crack. The middle one
        // goes down the full depth, the outer two half as far.
        int edge = min(x - from, from + wide - 4 - x); // below 0: the crack, which narrows
        // Rounds the shoulders: the outermost column of stone sinks by 3 rows, the next by 2, then
        // 1.
        int top = tops[size_t(x)] + rise + max(0, 3 - edge);
        for (int y = top; y < h; y++) {
          // Below 0 is the top of the block seen at a slant, its first two rows brightest; from 0
          // on it is the fluted front.
          int down = y - top - face;
          // even falls to 0 over the last 24 rows, so the flutes fade and the bottom row is one
          // shade all along.
          double even = min((h - 1 - y) / 24., 1), flute = along(x, 3.2, down / 22., seed + 1) - .5;
          double front = .2 + even * (.36 * std::exp(-max(down, 0) / 26.) + .34 * flute);
          bool crack = edge < 0 && down < deep / (edge == -2 ? 1 : 2);
          bool hollow = along(x, 9., y / 3., seed) > .66;
          set_px(x, y,
            crack               ? pal[0]
              : down >= 0       ? pick(pal, front, x, y, SEAM)
              : down < 2 - face ? pal[5]
                                : pal[hollow ? 3 : 4]);
        }
      }
      // The middle column of the crack, so the fern grows out of its deepest part.
      int at = from + wide - 2;
      Vec2 root{at, tops[size_t(at)] + 8};
      for (int i = chance(.75) ? dice(6, 12) : 0; i > 0; i--) { // fronds bend under their own weight
        Vec2 way{real(-1, 1), real(-1.3, -.7)}, knee = root + way * real(7, 13);
        Color leaf = fern[size_t(dice(1, 4))];
        stroke(root, knee, leaf), stroke(knee, knee + Vec2{way.x * 9, real(-2, 4)}, leaf);
      }
    }
  }
};

struct VineSlopes : Scenery {
  void build() override {
    Ramp vine = colors("vine");
    Tops tops = skyline(h - 74, {{2, h * .26}, {5, 13}});
    crests(tops);
    for (int x = 0; x < w; x++)
      for (int y = tops[size_t(x)]; y < h; y++) { // a wall, a path, two rows of vines, and the next wall
        // One terrace is 15 rows: steps 0 to 3 are wall, 4 to 14 vines that darken downwards. The
        // sine bends the terraces by up to 7 rows and fits w three times, so it closes at the
        // edges.
        int deep = y - tops[size_t(x)], step = (deep + int(7 * std::sin(TAU * 3 * x / w))) % 15;
        set_px(x, y,
          deep < 2     ? pal[5]
            : step < 4 ? pick(pal, .75 - .12 * step + .2 * (noise(x / 4, y, seed) - .5), x, y, SEAM)
                       : pick(vine, .16 + .5 * noise(x / 2, y / 2, seed) - .02 * step, x, y, SEAM));
      }
    int summit = int(std::min_element(tops.begin(), tops.end()) - tops.begin());
    for (int i = -2; i <= 2; i++) { // they drink where they see the most
      // Near an edge summit + 11 * i can leave the picture, so the index is wrapped.
      int at = summit + 11 * i, y = tops[size_t(mod(at, w))] - 6;
      rect(at, y, 1, 7, pal[0]), rect(at - 1, y - 1, 3, 2, color("lantern"));
      halo({at, y}, 11, color("lantern"), .5);
    }
    mist(48, color("mist"));
  }
};
void umbrella(Scenery &s, int x, int foot, double size) { // a pine of warm countries
  double high = s.real(26, 44) * size, lean = s.real(-6, 6) * size;
  Vec2 top{x + lean, foot - high};
  // The middle of the trunk leans against the top, which gives it a bend.
  s.limb({{x, foot + 2}, {x - lean * .4, foot - high * .5}, top}, {2.4 * size, 1.6 * size, 1.2 * size}, s.pal[0]);
  for (int side : {-1, 1}) s.stroke(top + Vec2{0, 6 * size}, top + Vec2{side * 11 * size, 0}, s.pal[0]);
  s.leaves(top - Vec2{0, 2 * size}, {19 * size, 6 * size}, s.colors("vine", s.pal), -.05);
}
const Rows<Crest> trees{{"umbrellas", 60, 150, umbrella}};

// Means that there is no earlier tower yet. Only x is tested.
constexpr Vec2 NO_TOWER{-1, -1};
struct Watchtowers : Scenery { // from each one sees the next, and its lamp
  // Towers, lamp posts and lines are drawn before the land, which then covers their feet.
  void build() override {
    Ramp tower = colors("tower"), vine = colors("vine");
    Color lamp = color("lantern");
    Tops tops = skyline(h - 72, {{2, 34}, {5, 12}});
    crests(tops);
    Vec2 last = NO_TOWER;
    march(150, 330, [&] {
      int wide = dice(20, 30), high = dice(56, 96), foot = tops[size_t(mod(x + wide / 2, w))] + 6;
      rect(x, foot - high, wide, high, tone(tower, .5, .34, .08, SEAM));
      for (int y = foot - high + 6; y < foot; y += 7) rect(x + dice(0, wide - 8), y, 6, 1, tower[1]);
      rect(x - 3, foot - high - 4, wide + 6, 5, tower[2]);
      // Thirteen rows of roof: for a tower 24 wide they shrink from 32 px to 3 and stay centred.
      for (int i = 0; i < 13; i++)
        rect(x - 4 + i * (wide + 8) / 26, foot - high - 5 - i, wide + 8 - i * (wide + 8) / 13, 1,
          tower[size_t(i % 3 ? 1 : 0)]);
      rect(x + wide / 2 - 3, foot - high + 9, 6, 9, lamp), halo({x + wide / 2, foot - high + 13}, 30, lamp, .35);
      goes_dark(x + wide / 2 - 3, foot - high + 9, 6, 9, tower[0]);
      for (int i = 1; i < 8; i++) { // the way up is lit as well
        Vec2 at{x + wide + i * 15., tops[size_t(mod(x + wide + i * 15, w))] - 4.};
        rect(int(at.x), int(at.y), 1, 5, tower[0]), rect(int(at.x) - 1, int(at.y) - 2, 3, 2, lamp);
      }
      Vec2 top{x + wide / 2, foot - high - 14};
      if (last.x >= 0) { // a line to the last one, and what is on its way along it
        // The line sags by .08 of its length, 20 px over 250. The load uses 4 * sag * t * (1 - t),
        // which is the full 20 at the middle and about 17 at .3, so it hangs on the line.
        double sag = .08 * distance(last, top), t = real(.3, .7);
        stroke(last, top, tower[0], 1, sag);
        Vec2 load = mix(last, top, t) + Vec2{0, 4 * sag * t * (1 - t)};
        rect(int(load.x), int(load.y), 1, 3, tower[0]).rect(int(load.x) - 3, int(load.y) + 3, 7, 4, tower[1]);
      }
      last = top;
      return wide;
    });
    land(tops, pal, {.smooth = true});
    patches(tops, vine, .5, 20);
    mist(26, color("mist"));
  }
};
struct VineRows : Scenery {
  void build() override {
    Tops tops = skyline(h - 62, {{2, 14}, {6, 5}});
    ground(tops, colors("terrace"));
    for (int row = 0; row < 2; row++)
      for (int i = 0; i < w / 32; i++) {
        int at = i * 32 + 13 * row, foot = tops[size_t(at % w)] + 9 + 24 * row;
        rect(at, foot - 28, 2, 30, pal[0]);
        // The far end uses the same sum as the next post, so the wires meet. The last one passes
        // w, hence the % w.
        stroke({at, foot - 21}, {at + 32, tops[size_t((at + 32) % w)] + 9 + 24 * row - 21.}, pal[1]);
        for (int k = 0; k < 4; k++)
          leaves({at + 8. * k, foot - real(15, 25)}, {real(6, 9), real(5, 8)}, {pal[0], pal[1], pal[2], pal[3]}, -.04);
        for (int k = 0; k < 2; k++) { // ripe
          int gx = at + dice(4, 28), gy = foot - dice(7, 14);
          for (int n = 0; n < 7; n++)
            rect(gx + n % 3 * 2 - (n > 4), gy + n / 3 * 2, 2, 2, pal[size_t(4 + (n % 3 == 0))]);
        }
      }
  }
};
// The first word of each list is the ramp that build knows as pal; the others are asked for by
// name through colors and color.
const Rows<Art> here{{"scars_far", "moor lime", art<Scars>}, {"pavement_mid", "lime fern", art<Pavement>},
  {"grikes_near", "lime fern", art<Grikes>}, {"vineslopes_far", "terrace vine *lantern", art<VineSlopes>},
  {"watchtowers_mid", "terrace tower vine *lantern", art<Watchtowers>},
  {"vinerows_near", "vine terrace", art<VineRows>}};
} // namespace
