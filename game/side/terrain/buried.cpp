// What lies deep in the rock, where nobody will ever dig: fossils, pots, pockets of magma.
#include "game/side/terrain/terrain.hpp"
using PIX::noise, PIX::dither;

namespace {
// Draws the finds that lie deep in the rock and decides where they go. plan_buried takes the
// pieces listed for the style's kind, walks the cells row by row and lets noise choose a cell, a
// painter and a variant. The painter returns a colour picture and a glow that may be blank, and
// the find is kept only if all the cells under it count as deep. Painters that shine draw through
// Art, whose two layers have one size; uneven shapes get their outline from lump.
struct Art {
  Canvas color, glow;
  Art(int w, int h) : color(w, h), glow(w, h) {}
  // A pixel set here goes into both layers at one place; what is set on color alone stays unlit.
  void lit(int x, int y, Color c, double shine = 1) {
    color.set_px(x, y, c);
    glow.set_px(x, y, fade(c, shine));
  }
  // It can be used only on an Art that is given up, as a local is when it is returned, because the
  // pictures are moved out. An empty glow becomes a plain Image{}, which is also what the unlit
  // pieces hand back.
  operator Painted() && { return {std::move(color), glow.image.empty() ? Image{} : std::move(glow.image)}; }
};
using Piece = Painted (*)(const Ramp &rock, int variant);

// A lump with an uneven outline: f(x, y, dx, dy, d) with d from 0 in the middle to 1 at the rim.
template <class F> void lump(const Canvas &c, double rough, int corners, int seed, F f) {
  // Only the size of c is read; f does the painting.
  Vec2 half{c.width / 2., c.height / 2.};
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      // The unit is half the canvas less one pixel, so a smooth lump stops just short of the edge,
      // and bumps that push the rim further out are cut off by the loop.
      Vec2 q = (Vec2{x + .5, y + .5} - half) / (half - Vec2{1, 1});
      // The circle is cut into as many sectors as there are corners, each with a random bump that
      // is blended into the next. The index wraps, so the seam closes: with 9 corners a turn of
      // .99 gives k = 8.91, which blends bump 8 into bump 9 % 9 = 0, the one that the first sector
      // starts from. A rough of .5 moves the rim by up to .25 either way.
      double turn = angle(q) / TAU + .5, k = turn * corners, u = k - std::floor(k);
      auto bump = [&](double n) { return noise(int(n) % corners, seed, 91); };
      double d = q.length() + rough * (mix(bump(std::floor(k)), bump(std::floor(k) + 1), u * u * (3 - 2 * u)) - .5);
      if (d <= 1) f(x, y, q.x, q.y, d);
    }
}

Painted magma(const Ramp &rock, int v) {
  const Ramp &lava = PIX::ramp_colors("lava"), molten{lava[5], lava[4], lava[4], lava[3], lava[2]};
  Art a(60 + 6 * v, 40);
  int top = 19 - v;
  lump(a.color, .5, 9, v, [&](int x, int y, double dx, double dy, double d) {
    if (d > .84)
      a.color.set_px(x, y, rock[dx + dy < 0 ? 0 : 2]);
    else if (d > .74)
      a.color.set_px(x, y, dy > .1 ? lava[1] : rock[1]);
    else if (y < top)
      a.color.set_px(x, y, y > top - 5 && dither(x, y) < .25 * (y - top + 5) ? lava[1] : lava[0]);
    else {
      // The ramp runs from bright to dark, so the melt is brightest at its surface and cools
      // downwards. For v = 0 the surface is at 19, and at y = 34 the first term has reached .9;
      // the noise shifts that by up to .175.
      double deep = .9 * (y - top) / (34. - top) + .35 * (PIX::snoise(x, y, 90, 5) - .5);
      a.lit(x, y, y == top ? lava[5] : pick(molten, deep, x, y, SOFT), .8);
    }
  });
  return a;
}

Painted obsidian(const Ramp &, int v) {
  Canvas c(36 + 3 * v, 20 + v);
  lump(c, .5, 7, v, [&](int x, int y, double dx, double dy, double d) {
    // Rings round a point up and left of the middle: one comes every 1.6 / 7 = .23 of the radius,
    // and its light part takes .35 / 1.6, about a fifth of that.
    bool ripple = std::fmod(7 * std::hypot(dx + .35, dy + .4), 1.6) < .35;
    c.set_px(x, y, d > .88 ? Color("#0b0912") : ripple ? Color("#3a2f5c") : Color("#1c1630"));
  });
  c.line({c.width / 2 - 7, c.height / 2 - 3}, {c.width / 2 - 2, c.height / 2 - 5}, "#a898e0");
  return {c, {}};
}

const Ramp &bone() {
  // Made at the first call and then shared by skull and ribs, so it does not depend on the order
  // in which globals of different files are set up.
  static const Ramp ramp = material_ramp("#c4b496");
  return ramp;
}

Painted skull(const Ramp &rock, int v) {
  const Ramp &b = bone();
  Canvas c(26, 16);
  c.stamp({"......bbbbbb", "....bbeeeeeebb", "...beeffeeeeeebbb", "..beeffeeeeeeeeeebbb", "..beeeeeeebbbeeeeeeebb",
            "..beeeeeebaaabdeeeeeeeb", "..bdeeeeebaaaabdeeeeaaeb", "...bdeeeedbaabddeeeeaddb",
            "...bddddddddddeeeedddddb", "....bbddddbbdddddddbbbb.", "......bddb..bfbfbfbf....",
            ".......bdbb..b.b.b.b....", "........bdddddddddb.....", ".........bbbbbbbbb......"},
    {{'a', rock[0]}, {'b', b[1]}, {'d', b[3]}, {'e', b[4]}, {'f', b[5]}}, 1, 1);
  for (int y = 3; y < 8; y++) c.set_px(7 + y % 2 + v % 2, y, b[2]);
  // The flip comes last and so takes the crack with it. Only v % 2 counts here: variants 0 and 2
  // look the same, and so do 1 and 3.
  return {v % 2 ? c.image.flip() : c.image, {}};
}

Painted ribs(const Ramp &, int v) {
  const Ramp &b = bone();
  Canvas c(42, 22);
  // The spine tilts with the variant, down to the right for 2 and 3 and up for 0 and 1. It strays
  // a pixel at most from row 4, so the knobs above it stay on the canvas.
  auto spine = [&](int x) { return 4 + int((x - 21) * .06 * (v - 1.5)); };
  for (int i = 0; i < 6; i++) {
    // The third rib is the longest: the lengths are 10, 12, 14, 12, 10 and 8.
    int x0 = 6 + 6 * i, length = 14 - 2 * abs(i - 2);
    for (int k = 0; k < length; k++) {
      int x = x0 + int(5 * std::sin(.7 * PI * k / length)), y = spine(x0) + 1 + k;
      c.set_px(x, y, b[4]).set_px(x + 1, y, b[3]).set_px(x + 2, y, b[1]);
    }
  }
  for (int x = 2; x < 40; x++) {
    c.set_px(x, spine(x), b[4]).set_px(x, spine(x) + 1, b[2]);
    if (x % 4 == 0) c.set_px(x, spine(x) - 1, b[3]);
  }
  return {c, {}};
}

Painted pot(const Ramp &, int v) {
  const Ramp clay = material_ramp("#a8583a");
  constexpr Color BAND = "#e0c890";
  Canvas c(28, 26);
  for (int y = 2; y < 24; y++) {
    // A straight neck, then a belly that is widest at y = 13 with 3 + 7 = 10. At y = 6 it is
    // already 6.8 against the neck's 3.5, and that jump makes the shoulder.
    double half = y <= 5 ? 3.5 : 3 + 7 * std::sin(PI * (y - 2) / 22);
    for (int x = int(12 - half); x <= int(12 + half); x++) {
      double across = (x - 12) / half;
      bool end = x == int(12 - half) || x == int(12 + half);
      if (y == 11 || y == 12)
        c.set_px(x, y, darken(BAND, across < .55 ? 0 : .3));
      else
        c.set_px(x, y, clay[end ? 1 : across < -.5 ? 4 : across > .5 ? 2 : 3]);
    }
  }
  // These eight columns are exactly the neck's width, int(12 - 3.5) to int(12 + 3.5). About half
  // of the top row is broken away.
  for (int x = 8; x < 16; x++) {
    if (noise(x, v, 96) > .5) c.set_px(x, 2, Rgba{});
    c.set_px(x, 3, clay[1]);
  }
  for (int y = 5, x = 14; y < 16; y++) {
    c.set_px(x, y, clay[1]);
    if (y % 3 == 0) x += v % 2 ? -1 : 1;
  }
  for (auto [x, y] : {std::pair(21, 18), {24, 21}})
    c.set_px(x, y, clay[4]).set_px(x + 1, y, clay[3]).set_px(x, y + 1, clay[3]).set_px(x + 1, y + 1, clay[1]);
  return {c, {}};
}

// A shell wound three times round, in the rock's own colours.
Painted ammonite(const Ramp &rock, int v) {
  int side = 26 + 2 * v;
  double half = side / 2. - 1;
  Canvas c(side, side);
  for (int y = 0; y < side; y++)
    for (int x = 0; x < side; x++) {
      Vec2 q = Vec2{x + .5, y + .5} - Vec2{side, side} / 2;
      // Along a ray, wound grows by one when the radius grows by e to the .75, about 2.1 times:
      // with half = 12 the coils end at 12, 5.7 and 2.7. Subtracting the angle joins each coil to
      // the next after a full turn. The max keeps the log away from the middle, where r would be
      // below 1.
      double r = q.length(), a = angle(q), wound = std::log(max(r, 1) / half) / .75 - a / TAU,
             f = wound - std::floor(wound); // from the inner edge of its coil to the outer one
      if (r > half) continue;
      // Thirty stripes to a round, light and dark in turn; the number has to be even, or two alike
      // would meet at the seam. The + 1 keeps the value positive, since int() rounds towards zero
      // and would make one stripe too wide.
      bool rib = int(30 * (a / TAU + 1) + 1.5 * f) % 2;
      double lit = .8 - .8 * abs(f - .5) - .3 * (q.x + q.y) / half - .4 * rib;
      c.set_px(
        x, y, (f < .16 && r > 3) || r > half - 1 ? Color(rock[1]) : Color(pick(rock, .35 + .65 * lit, x, y, {0})));
    }
  return {c, {}};
}

Painted boulder(const Ramp &rock, int v) {
  const Ramp stone = material_ramp("#8a8898"), face{stone[1], stone[2], stone[3], stone[4]};
  Canvas c(28 + 3 * v, 22);
  lump(c, .5, 8, v, [&](int x, int y, double dx, double dy, double d) {
    double shade = .6 - .35 * (dx + dy) + .2 * (noise(x / 2, y / 2, 98) - .5);
    c.set_px(x, y,
      d > .84     ? rock[dither(x, y) < .7 ? 5 : 4] // it has melted itself a skin of clear ice
        : d > .76 ? stone[0]
                  : pick(face, shade, x, y, SOFT));
  });
  return {c, {}};
}

Painted bubbles(const Ramp &rock, int v) {
  Canvas c(20, 44);
  double x = 10, y = 40;
  // y falls by at least 3 a round, as r is at least 1, so the loop ends. x is held between 4 and
  // 16 because a bubble may be 3.5 in radius and the canvas is 20 wide.
  for (int i = 0; y > 3; i++) {
    double r = 1 + 2.5 * noise(i, v, 99);
    int cx = int(x), cy = int(y);
    c.disc(cx, cy, r, rock[5]).disc(cx, cy, r - 1, rock[2]).set_px(cx - 1, cy - 1, Color{});
    y -= 2 * r + 1 + 3 * noise(i, v, 100);
    x = clamp(x + 4 * (noise(i, v, 101) - .5), 4, 16);
  }
  return {c, {}};
}

Painted stone(const Ramp &rock, int v) {
  const Ramp s = material_ramp(mix("#7a7468", rock[3], .45)), face{s[1], s[2], s[3], s[4]};
  Canvas c(20 + 3 * v, 13 + 2 * (v % 2));
  lump(c, .5, 7, v, [&](int x, int y, double dx, double dy, double d) {
    double shade = .6 - .25 * dx - .4 * dy + .25 * (noise(x / 2, y / 2, 104 + v) - .5);
    c.set_px(x, y, d > .86 ? s[dx + dy < 0 ? 1 : 0] : pick(face, shade, x, y, SOFT));
  });
  return {c, {}};
}

Painted crystals(const Ramp &rock, int v) {
  constexpr Color K[] = {"#16304a", "#2a6a9a", "#4ab0e0", "#a8e8ff"};
  Art a(30, 26);
  const Vec2 MID{15, 13}, HALF{14, 12};
  // The waves add .13 at most, so the wall stays below .99 and inside the canvas. Whole multiples
  // of turn make the outline close on itself.
  auto wall = [&](double turn) { return .86 + .08 * std::sin(3 * turn + v) + .05 * std::sin(5 * turn + 2 * v); };
  for (int y = 0; y < 26; y++)
    for (int x = 0; x < 30; x++) {
      Vec2 q = (Vec2{x + .5, y + .5} - MID) / HALF;
      double edge = wall(angle(q)) - q.length();
      if (edge > 0) a.color.set_px(x, y, edge < .14 ? Color(rock[q.x + q.y < 0 ? 0 : 1]) : Color("#0c0c14"));
    }
  for (int j = 0; j < 48; j++) { // the lining
    double turn = TAU * j / 48;
    // One to three layers, starting just inside the wall's band of .14. y points down, so a sine
    // above .35 means the floor, which gets one layer more.
    for (int t = 0; t < 1 + (std::sin(turn) > .35) + int(1.6 * noise(j, v, 106)); t++) {
      Vec2 at = MID + polar(turn) * HALF * (wall(turn) - .16 - .07 * t);
      a.lit(int(at.x), int(at.y), K[!t ? 0 : noise(j, t, v + 107) < .6 ? 1 : 2], .25 + .1 * t);
    }
  }
  int n = 5 + v % 2;
  for (int i = 0; i < n; i++) {
    // Angles from 0 to PI are the lower half, so the crystals stand on the floor, spread evenly
    // and then shaken a little.
    double turn = .15 + (PI - .3) * (i + .5) / n + .35 * (noise(i, v, 108) - .5);
    if (v % 2 == 0 && i == n - 1) turn = noise(i, v, 109) - .5 - PI / 2; // one hangs from the roof
    Vec2 from = MID + polar(turn) * HALF * (wall(turn) - .2), up = aim(from, {15 + 8 * (noise(i, v, 110) - .5), 10});
    double length = 5 + 6 * noise(i, v, 111) + 3 * (std::sin(turn) > .6);
    for (double s = 0; s < length; s += .5) {
      double half = 1.7 * (1 - s / length) + .3;
      for (int k = -int(half); k <= int(half); k++) {
        Vec2 at = from + up * s + Vec2{-up.y, up.x} * k;
        // Light on one flank, dark on the other. Near the tip half drops below 1 and only k = 0 is
        // left; without the test on half that last line would count as the dark flank.
        a.lit(int(at.x), int(at.y), K[k < 0 ? 2 : half >= 1 && k == int(half) ? 0 : 1], .55);
      }
    }
    Vec2 tip = from + up * length;
    a.lit(int(tip.x), int(tip.y), K[3]);
  }
  return a;
}

Painted pod(const Ramp &rock, int v) {
  const Ramp violet{"#2a1440", "#5a2c8a", "#8a48c8", "#b05cff", "#e0b8ff"};
  Art a(18 + 2 * v, 26);
  lump(a.color, .1, 5, v, [&](int x, int y, double dx, double dy, double d) {
    if (d > .8) {
      a.color.set_px(x, y, rock[dx + dy < 0 ? 0 : 2]);
      return;
    }
    double vein = abs(std::sin(5 * dx + 2 * dy * dy)) < .25 ? -.2 : 0;
    a.lit(x, y, pick(violet, .75 - .7 * std::hypot(dx + .2, dy + .25) + vein, x, y, SOFT), .7 - .7 * d);
  });
  return a;
}

// What each kind of ground may hold; what stands twice is found twice as often.
const std::pair<const char *, std::vector<Piece>> PIECES[] = {{"lava", {magma, magma, obsidian}},
  {"ice", {boulder, bubbles, boulder}}, {"desert", {ammonite, ribs, skull}}, {"sandstone", {ammonite, skull}},
  {"silt", {pot, pot, skull}}, {"jungle", {skull, ribs, stone}}, {"garden", {ammonite, stone, pot, ribs, stone, skull}},
  {"toxic", {ribs, skull, stone}}, {"town", {stone, skull}}, {"mine", {crystals, crystals, stone}},
  {"alien", {pod, pod}}};
} // namespace

// A kind without a row in PIECES yields an empty plan. deep must also answer for cells beyond the
// grid: a magma 78 px wide that starts at the end of column w - 3 reaches into column w.
std::vector<Buried> plan_buried(
  int w, int h, const std::function<bool(int x, int y)> &deep, const TerrainStyle &style, int seed) {
  std::vector<Buried> all;
  struct Place {
    int x, y;
    Piece piece;
  };
  std::vector<Place> taken;
  for (auto &[kind, pieces] : PIECES) {
    if (kind != style.kind) continue;
    for (int y = 1; y < h - 2; y++)
      for (int x = 1; x < w - 2; x++) {
        if (noise(x, y, seed) > .022) continue;
        // Distances are in cells and look only at finds already kept, so a rejected one blocks
        // nobody. Without alike any piece counts.
        auto near = [&](int across, int down, Piece alike = nullptr) {
          return std::any_of(taken.begin(), taken.end(), [&](const Place &t) {
            return abs(t.x - x) < across && abs(t.y - y) < down && (!alike || t.piece == alike);
          });
        };
        if (near(6, 5)) continue;
        size_t which = size_t(noise(x, y, seed + 1) * double(pieces.size())) % pieces.size();
        // It steps on to the next piece while one of the same sort is near. If all are, it has
        // gone round once and is back at its first choice, which is then used all the same.
        for (size_t i = 0; i < pieces.size() && near(40, 22, pieces[which]); i++) // one view shows different things
          which = (which + 1) % pieces.size();
        // Painted before the test below, because the size of the picture is known only then.
        auto art = std::make_shared<Painted>(pieces[which](style.r, int(4 * noise(x, y, seed + 2))));
        Buried b{32 * x + int(32 * noise(x, y, seed + 3)), 32 * y + int(32 * noise(x, y, seed + 4)), art};
        bool fits = true; // all of it has to lie in rock that is nowhere near the air
        // The - 1 gives the last pixel covered: a piece at 40 that is 24 wide ends at 63, so only
        // column 1 is asked and not column 2.
        for (int v = b.y / 32; v <= (b.y + art->color.h - 1) / 32; v++)
          for (int u = b.x / 32; u <= (b.x + art->color.w - 1) / 32; u++) fits = fits && deep(u, v);
        if (!fits) continue;
        taken.push_back({x, y, pieces[which]});
        all.push_back(b);
      }
  }
  return all;
}
