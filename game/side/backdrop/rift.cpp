// Beyond the Rift: what is left of worlds.
#include "game/side/backdrop/scenery.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Paints the far, middle and near layers of broken worlds: crystal, comet, ice, rubble, venom,
// bone and salt. A typical build() makes a skyline, sets its pieces along it with march() and then
// paints land or ground over their feet, so those calls can't be swapped freely. Heaps are backed
// by fill_heap() first. Pile and Venom serve several names in the table and choose their form by
// the "size" key, which open_country() sets from the scroll rate.
struct Rind : Scenery { // the inside of a stone as large as a valley: its far rim, set with points
  void build() override {
    Ramp gem = colors("gem");
    Tops tops = skyline(h - 92, {{2, 34}, {5, 16}, {17, 5}}, true);
    // Crystals start 5 rows below the edge, and the land painted afterwards hides their feet.
    march(4, 44, [&] {
      double high = real(8, 34);
      Vec2 foot{x, tops[size_t(mod(x, w))] + 5.};
      crystal(foot, foot + Vec2{real(-.2, .2) * high, -high}, 2 + high * .12, gem);
      return 6;
    });
    land(tops, pal, {.mist = color("mist"), .deep = 40});
    for (int x = 0; x < w; x++) // bands of agate under the crust
      for (int y = tops[size_t(x)] + 6; y < h; y++) {
        double at = y - tops[size_t(x)] + 7 * along(x, 60., 0, seed);
        // Bands change every 4 pixels of depth. The dither limit falls from about .95 at 9 to .15
        // at 30, so they dissolve downward. The test at > 9 also keeps the cast away from negative
        // values.
        if (at > 9 && at < 30 && dither(x, y) < 1.3 - at / 26) set_px(x, y, gem[size_t(at) / 4 % 2 ? 2 : 3]);
      }
  }
};
struct Amethyst : Scenery {
  void build() override {
    Tops tops = skyline(h - 56, {{3, 18}, {8, 9}, {19, 4}});
    march(30, 190, [&] {
      int n = dice(4, 8);
      for (int i = 0; i < n; i++) { // a fan of them, the tallest in the middle
        // out runs from -1 to 1 across the fan; n must be at least 2 here and dice gives 4 or
        // more. The outermost crystals get 45 percent of the middle height.
        double out = 2. * i / (n - 1) - 1, high = real(.75, 1.1) * (h - 90) * (1 - .55 * abs(out));
        Vec2 foot{x + 44 + out * 34, tops[size_t(mod(x + 44, w))] + 12.}, tip = foot + Vec2{out * high * .42, -high};
        crystal(foot, tip, 5 + high * .07, pal);
        halo(tip, 11, color("light"), .5), dot(tip + Vec2{0, 2}, color("light"));
      }
      return 90;
    });
    land(tops, colors("stone"), {.mist = color("mist"), .deep = 26});
  }
};
void fill_heap(Scenery &s, const Tops &tops) { // one doesn't see the sky between its stones
  // The heap's dark backing, from 5 rows below the edge down. It has to be there before the
  // boulders, so that gaps between them show pal[0].
  for (int x = 0; x < s.w; x++) s.rect(x, tops[size_t(x)] + 5, 1, s.h, s.pal[0]);
}
struct Rubble : Scenery { // small, large, and something that glints between them
  void build() override {
    Ramp gem = colors("gem");
    Tops tops = skyline(h - 54, {{3, 18}, {9, 7}});
    fill_heap(*this, tops);
    // Rows go from back to front, each 17 lower and with a smaller largest radius: 26, 22, 18.
    for (int row = 0; row < 3; row++)
      march(2, 46, [&] {
        double r = real(8, 26 - 4 * row);
        boulder({x + r, tops[size_t(mod(int(x + r), w))] + 4. + 17 * row}, r, pal);
        if (gem.size() && chance(.4)) {
          Vec2 at{x + r * real(.4, 1.8), tops[size_t(mod(int(x + r), w))] - r * .3 + 17 * row};
          crystal(at + Vec2{0, 7}, at - Vec2{real(-3, 3), real(5, 14)}, 3, gem);
        }
        // Less than the full width of 2 * r, so neighbours overlap.
        return int(1.7 * r);
      });
    // The edge is lowered before ground() uses it; otherwise the ground would bury the heap.
    for (int &t : tops) t += 34;
    ground(tops, pal);
    // Points that fall on empty pixels are dropped, so nothing glints in the open sky.
    for (int i = 0; i < 120; i++)
      if (Vec2 at{real(0, w), real(0, h)}; filled(int(at.x), int(at.y))) dot(at, color("light"));
  }
};

struct Nucleus : Scenery { // black as soot, and it smokes
  void build() override {
    Ramp ice = colors("ice");
    Tops tops = skyline(h - 88, {{2, 30}, {5, 18}, {13, 7}}, true);
    march(120, 330, [&] { // where the sun finds ice under the tar, it leaves
      Vec2 at{x, tops[size_t(mod(x, w))] + 4.};
      double lean = real(.2, .7), spread = real(.1, .2);
      for (int y = int(at.y); y > 0; y--) {
        // The jet leans and widens as it climbs: with a spread of .2 it is 21.5 to each side after
        // 100 rows.
        double up = at.y - y, half = 1.5 + up * spread, middle = at.x + lean * up;
        for (int px = int(middle - half); px <= middle + half; px++) {
          // Strongest on the middle line, and 0 at both sides and at the top of the picture, so
          // the jet has no hard end.
          double a = (1 - abs(px - middle) / half) * (1 - up / at.y) * (.55 + .7 * (along(px, 7., y / 16., seed) - .3));
          // Pixels already painted are left alone, so where two jets cross the first one stays.
          if (a > dither(px, y) * .7 && !filled(px, y)) set_px(px, y, fade(ice[4], a > .45 ? .55 : .3));
        }
      }
      return 20;
    });
    land(tops, pal, {.mist = color("mist"), .deep = 34});
  }
};
struct TarCrust : Scenery {
  void build() override {
    Ramp ice = colors("ice");
    Tops tops = skyline(h - 70, {{3, 40}, {7, 18}, {19, 6}}, true);
    crests(tops);
    land(tops, pal, {.mist = color("mist"), .deep = 26});
    for (int x = 0; x < w; x++) // old ice shows where the crust has slipped
      for (int y = tops[size_t(x)] + 3; y < h - 12; y++) {
        // The distance from the noise value .5 draws thin winding lines. Adding y * .7 to x slants
        // them.
        double seam = abs(along(x + y * .7, 34, y / 15., seed + 3) - .5);
        // Under .012 is the bright core; the next two steps are its paler and darker margins.
        if (seam < .035) set_px(x, y, ice[seam < .012 ? 4 : seam < .022 ? 2 : 1]);
      }
  }
};
struct Blocks : Scenery { // of ice, flat on top
  void build() override {
    Ramp stone = colors("stone");
    Tops tops = skyline(h - 52, {{3, 16}, {9, 6}});
    march(14, 130, [&] {
      // The front face ends 16 rows below the skyline, where the ground painted later covers it.
      int wide = dice(26, 76), high = dice(16, 50), y = tops[size_t(mod(x + wide / 2, w))] - high + 16,
          lean = dice(-7, 7);
      Vec2 a{x, y}, b{x + wide, y + lean};
      poly({a, b, b + Vec2{0, high}, a + Vec2{0, high}}, tone(pal, .42, .12, .24, SEAM));
      // The top face: its back edge is 7 higher and drawn in at both ends, which reads as a flat
      // surface seen from above.
      poly({a, b, b + Vec2{-wide * .16, -7}, a + Vec2{wide * .2, -7}}, pal[4]);
      stroke(a, b, pal[5]), stroke(a + Vec2{wide * .4, 2}, a + Vec2{wide * .52, high}, pal[1]);
      return wide;
    });
    ground(tops, stone);
  }
};

struct Pile : Scenery { // a moon, in pieces
  void build() override {
    // With the sizes that open_country() sends, .6 is far, 1.7 near and 1 neither, which gives the
    // middle form. Without the key it is 1 as well.
    bool near = num("size", 1) > 1.5, far = num("size", 1) < .8;
    Tops tops = skyline(h - (near ? 56 : 74), {{2, near ? 16. : far ? h * .3 : h * .24}, {5, 14}});
    fill_heap(*this, tops);
    for (int row = 0; row < (near ? 3 : 7); row++)
      march(0, far ? 26 : 40, [&] {
        // Each row is 6 percent of the first row's size smaller, so the seventh has 64 percent of
        // it.
        double r = (near ? real(6, 22) : far ? real(9, 30) : real(12, 46)) * (1 - .06 * row);
        boulder({x + r, tops[size_t(mod(int(x + r), w))] + row * (near ? 14. : 19.)}, r, pal);
        return int(1.5 * r);
      });
    if (far) // some have not come down yet
      for (int i = 0; i < 13; i++) boulder({real(0, w), real(8, h * .42)}, real(2, 9), pal);
    // The edge drops below the heap but stays at least 12 rows above the bottom, so some ground is
    // always left.
    for (int &t : tops) t = min(t + (near ? 34 : 120), h - 12);
    ground(tops, pal);
    if (!near) mist(34, color("mist"));
  }
};

struct Venom : Scenery { // black hills that sweat
  void build() override {
    Ramp green = colors("venom");
    double size = num("size", 1);
    bool near = size > 1.5;
    Tops tops = near ? skyline(h - 58, {{3, 18}, {8, 9}}) : skyline(h - 64, {{3, h * .3}, {7, h * .16}, {17, 8}}, true);
    if (near)
      march(20, 170, [&] {
        double r = real(12, 34);
        boulder({x + r, tops[size_t(mod(int(x + r), w))] + 2.}, r, pal);
        return int(2 * r);
      });
    ground(tops, pal, .12);
    for (int x = 0; x < w; x++) { // ribs run down from the crests, green where it gathers
      // Height difference over 8 columns, wrapped at the edges; it skews the ribs by the steepness
      // of the slope.
      int slope = tops[size_t(mod(x + 4, w))] - tops[size_t(mod(x - 4, w))];
      for (int y = tops[size_t(x)]; y < h; y++) {
        int deep = y - tops[size_t(x)];
        // The ribs' period grows with size: about 8 pixels far away, 13 in the middle and 22 near.
        double rib = mod((x + slope * deep * .16) / (13 * size) + .5 * along(x, 9., y / 14., seed), 1.);
        if (rib < .32 && deep < h * .5) set_px(x, y, pal[rib < .08 ? 5 : rib < .2 ? 4 : 3]);
        // The green fades with depth: its limit is .7 on the top row and .14 on the ninth.
        if (deep < 9 && rib < .3 && noise(x, y, seed) < .7 - .07 * deep) set_px(x, y, green[deep < 2 ? 2 : 0]);
      }
    }
    march(int(30 * size), int(150 * size), [&] {
      double at = x, y = tops[size_t(mod(x, w))] + dice(3, 20), end = min(y + real(24, 90) * size, h - 8.);
      // y outlives the loop, because the pool below is painted where the trickle stopped.
      for (; y < end; y++) {
        at += 1.4 * (along(at, 9, y / 12, seed + 2) - .5);
        rect(int(at), int(y), near ? 2 : 1, 1, green[int(y) % 5 ? 1 : 2]);
      }
      int half = int(real(7, 17) * size);
      oval({at, y}, {half, 2.4 * size}, green[1]), oval({at, y - 1}, {half * .7, 1.2 * size}, green[3]);
      halo({at, y}, half * 1.6, green[2], .4);
      return 8;
    });
    if (!near) mist(30, color("mist"));
  }
};

// In a red sea, cracked, and larger than the islands.
struct Skull : Scenery {
  void build() override {
    Ramp rock = colors("rock"), water = colors("sea");
    int line = h - 54, cx = w * 3 / 10;
    double r = line * .75;
    // Everything on the skull is measured in r from this point. It lies high enough that the jaw's
    // body reaches 6 rows past the water line, and the sea covers that end.
    Vec2 at{cx, line - r * .68};
    auto fill = [&](Vec2 c, Vec2 half, const Filler &how) { oval(c, half, how); };
    blob(at, {r * .78, r * .62}, pal);                               // the brain's house
    blob(at + Vec2{r * .42, r * .34}, {r * .42, r * .3}, pal, -.08); // the jaw's root
    body(int(at.y + r * .2), line + 6, pal, .1, [&](double t) {
      return Vec2{at.x + r * (.3 + .1 * t), r * (.42 - .1 * t)};
    });
    for (double side : {.12, .62}) {
      fill(at + Vec2{r * side, r * .16}, {r * .16, r * .15}, rock[0]);
      fill(at + Vec2{r * side + 3, r * .19}, {r * .12, r * .11}, rock[1]);
    }
    poly({at + Vec2{r * .4, r * .24}, at + Vec2{r * .47, r * .42}, at + Vec2{r * .33, r * .42}}, rock[0]);
    for (int i = 0; i < 7; i++) rect(int(at.x + r * (.1 + .085 * i)), int(at.y + r * .5), 2, int(r * .14), rock[1]);
    std::vector<Vec2> hole; // it broke open when it fell
    // Points go round by growing angle with uneven radii, so the outline is jagged but never
    // crosses itself.
    for (int i = 0; i < 13; i++)
      hole.push_back(at + Vec2{-r * .3, -r * .24} + polar(TAU * i / 13, r * real(.15, .27)) * Vec2{1.1, .8});
    std::vector<Vec2> lip = hole;
    // The copy is moved 3 right and 3 down and painted first; what the hole leaves of it is a
    // light broken edge.
    for (Vec2 &p : lip) p += Vec2{3, 3};
    poly(lip, pal[3]), poly(hole, rock[0]);
    for (int k : {0, 2, 4, 8, 10}) {
      // Points away from the hole's centre, which lies at (-.3, -.24) * r, so cracks run outward.
      Vec2 p = hole[size_t(k)], way = unit(p - at + Vec2{r * .3, r * .24});
      for (int i = 0; i < 9; i++) {
        Vec2 next = p + way * 7 + Vec2{real(-5, 5), real(-5, 5)};
        // A crack ends at the edge of the bone. The sea must not be painted yet, or its pixels
        // would count as filled too.
        if (!filled(int(next.x), int(next.y))) break;
        stroke(p, next, rock[0], i < 4 ? 2 : 1), p = next;
      }
    }
    sea(line, water, color("foam"));
    march(120, 400, [&] {
      blob({x, line + dice(3, 12)}, {real(8, 30), real(5, 16)}, rock);
      return 40;
    });
    mist(14, color("mist"));
  }
};

struct SaltFlat : Scenery {
  void build() override {
    int line = h / 2;
    march(60, 260, [&] { // pillars far out, no one tall
      int high = dice(8, 34);
      body(x, line - high, line + 3, 2, 5, pal, .1);
      return 10;
    });
    for (int y = line; y < h; y++)
      for (int x = 0; x < w; x++) { // plates, narrower toward the horizon
        // The .04 keeps the division and the logarithm away from 0 on the horizon row. A plate is
        // 62.5 * near wide, so 2.5 pixels there and about 65 at the bottom.
        double near = double(y - line) / (h - line) + .04, u = x * .016 / near, v = std::log(near) * 5;
        double joint = abs(seamless(x, [&](double at) { return snoise(at * .0128 / near, v, seed); }) - .5);
        set_px(x, y,
          joint < .03 ? pal[1] : pick(pal, .62 + .2 * near + .1 * (noise(int(u), int(v), seed) - .5), x, y, SEAM));
      }
    mist(12, color("mist"));
  }
};
struct Licks : Scenery { // something has licked them thin
  void build() override {
    Tops tops = skyline(h - 48, {{3, 12}, {8, 5}});
    march(24, 150, [&] {
      double high = real(60, h - 64), half = real(9, 22), phase = real(0, TAU), waist = real(.3, .6);
      int top = int(h - 40 - high);
      body(top, h - 30, pal, .06, [&](double t) {
        // A bell curve takes 62 percent of the width at the waist and about 23 percent at a
        // distance of .2 from it.
        double hollow = 1 - .62 * std::exp(-std::pow((t - waist) / .2, 2));
        return Vec2{x + half + 3 * std::sin(4 * t + phase), half * (.6 + .5 * t) * hollow};
      });
      // Uses the sine at t = 0, the same shift as the pillar's top, so the cap sits on it.
      blob({x + half + 3 * std::sin(phase), top + 2}, {half * .74, half * .4}, pal, .12);
      return int(2 * half);
    });
    land(tops, pal, {.mist = color("mist"), .deep = 20, .smooth = true});
  }
};
struct SaltCrust : Scenery {
  void build() override {
    Tops tops = skyline(h - 50, {{3, 12}, {7, 6}, {23, 2}});
    march(20, 90, [&] { // plates push each other up
      int wide = dice(24, 60), y = tops[size_t(mod(x, w))];
      // A thin wedge whose right end is pushed up by 6 to 16; the ground painted later covers its
      // lower edge.
      poly({{x, y + 4}, {x + wide, y - dice(6, 16)}, {x + wide + 5, y + 6}}, pal[4]),
        stroke({x, y + 3}, {x + wide, y - 8}, pal[5]);
      return wide;
    });
    ground(tops, pal, .08);
  }
};

// The ending _far, _mid or _near is read by scroll_of(), so it sets the speed as well as the name.
// Words in the second column are the keys sent to build(), and a star there keeps that colour out
// of the haze.
const Rows<Art> here{{"rind_far", "stone gem", art<Rind>}, {"amethyst_mid", "gem stone *light", art<Amethyst>},
  {"geoderubble_near", "stone gem *light", art<Rubble>}, {"nucleus_far", "stone ice", art<Nucleus>},
  {"tarcrust_mid", "stone ice", art<TarCrust>}, {"iceblocks_near", "ice stone", art<Blocks>},
  {"pile_far", "stone", art<Pile>}, {"boulders_mid", "stone", art<Pile>}, {"grit_near", "stone", art<Pile>},
  {"blackhills_far", "stone *venom", art<Venom>}, {"seeps_mid", "stone *venom", art<Venom>},
  {"venomrock_near", "stone *venom", art<Venom>}, {"skull_far", "bone rock sea foam", art<Skull>},
  {"saltflat_far", "salt", art<SaltFlat>}, {"licks_mid", "salt", art<Licks>},
  {"saltcrust_near", "salt", art<SaltCrust>}};
} // namespace
