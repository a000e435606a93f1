// Plants and trees in the green of their world, and one large skeleton.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
constexpr Color EDGE = "#10140e";
const Ramp ROOT{"#22160e", "#3c2818", "#5a3c22", "#7a5430", "#9c7044"};

// y grows downwards, so negative angles point up: -PI / 2 is straight up. The plants below use
// angles between -PI and 0.
Vec2 way(double angle) { return {std::cos(angle), std::sin(angle)}; }
PropArt done(Canvas &c) { return {c.outline(EDGE)}; }

PropArt fern(const PropLook &how) {
  // 4, 5 and 6 fronds, then 4 again for the last variant, whose odd number also turns it a little.
  int v = how.v, fronds = 4 + v % 3;
  const Ramp &leaf = how.leaf;
  Canvas c(30, 28);
  for (int i = 0; i < fronds; i++) {
    // The half step keeps the fronds off both ends of the fan, and the sine makes the middle ones
    // longest.
    double t = (i + .5) / fronds, a = std::lerp(-2.5, -.64, t) + .08 * (v % 2), length = 14 + 8 * std::sin(PI * t);
    // The knee lies 3 pixels above the straight line, which makes the frond arch instead of
    // sticking out like a spoke.
    Vec2 base{15, 27}, tip = base + way(a) * length, knee = mix(base, tip, .55) - Vec2{0, 3};
    c.line(base, knee, leaf[2], 2).line(knee, tip, leaf[3]);
    // Steps of 3 switch k between even and odd, so light and darker leaflets alternate without a
    // counter.
    for (int k = 2; k < int(length); k += 3) {
      Vec2 p = mix(base, tip, k / length);
      c.set_px(int(p.x), int(p.y) - 1, leaf[k % 2 ? 3 : 4]).set_px(int(p.x) + 1, int(p.y), leaf[2]);
    }
  }
  return done(c);
}

PropArt grass(const PropLook &how) {
  int v = how.v;
  Canvas c(22, 18);
  for (int i = 0; i < 7 + v; i++) {
    // 7 and 18 have no common divisor, so no two of the up to 10 blades share a root column. With
    // the lean they reach from column 0 to 21, exactly the width of the canvas.
    int x = 2 + (7 * i + 3 * v) % 18, h = 8 + (5 * i + v) % 9, lean = (3 * i + v) % 5 - 2;
    c.line({x, 17}, {x + lean, 17 - h}, how.leaf[size_t(2 + i % 3)]);
  }
  return done(c);
}

PropArt flowers(const PropLook &how) {
  constexpr Color PETALS[][2] = {
    {"#e0505a", "#ff8a8a"}, {"#e8b030", "#ffe07a"}, {"#9a5ad8", "#d0a0ff"}, {"#e070b0", "#ffb0dc"}};
  int v = how.v;
  Canvas c(24, 20);
  for (int i = 0; i < 4; i++) {
    int x = 3 + 5 * i + (v + i) % 2, h = 8 + (3 * i + v) % 7;
    c.line({x, 19}, {x, 19 - h}, how.leaf[2]).set_px(x + 1, 19 - h / 2, how.leaf[3]);
    // v indexes the petals without wrapping, so this table needs as many entries as the row
    // "flowers" has variants.
    c.disc(x, 19 - h, 1.6, PETALS[v][0]).set_px(x, 19 - h, PETALS[v][1]);
  }
  return done(c);
}

PropArt mushrooms(const PropLook &how) {
  constexpr Color CAPS[][2] = {{"#8a3a2a", "#c0603e"}, {"#c8b48a", "#efe0b8"}, {"#5a6ab0", "#9aa8ff"}};
  int v = how.v;
  Canvas c(24, 18);
  // Two or three of them. The last variant repeats the first one's colours but has three, so it
  // still looks different.
  for (int i = 0; i < 2 + v % 2; i++) {
    int x = 5 + 7 * i, h = 6 + (4 * i + v) % 6;
    double r = 3.5 + (i + v) % 2;
    c.rect(x - 1, 17 - h, 2, h, "#d8d0b8");
    // Only rows from the stem's top upwards are drawn, which leaves half an ellipse. Weighing dy
    // more than dx flattens it, and the comparison picks the lighter colour for rows above the
    // second.
    for (int dy = -int(r); dy <= 0; dy++)
      for (int dx = -int(r) - 1; dx <= int(r) + 1; dx++)
        if (dx * dx + 2.2 * dy * dy <= 1.6 * r * r) c.set_px(x + dx, 17 - h + dy, CAPS[v % 3][dy < -1]);
    c.set_px(x - 1, 15 - h, Color("#f4ecd0"));
  }
  return done(c);
}
void puff(const PropSite &s) { // spores, now and then
  auto from = s.spots();
  // Without spots the spores rise from the middle, at 40 percent of the height.
  if (from.empty()) from = {{s.image.w / 2., .4 * s.image.h}};
  // A glow is the sign for hanging here: pods paint one and mushrooms do not. It turns the spores
  // downwards and makes them greenish, so a standing plant that glows would need another sign.
  bool hangs = s.glow.w;
  s.emit({},
    {.amount = 2,
      .lifetime = 4,
      .preprocess = 4,
      .points = from,
      .dir = {0, hangs ? 1 : -1},
      .spread = 40,
      .speed = {3, 9},
      .tangent = {-3, 3},
      .colors = PFX::fade_in_out(hangs ? Color("#c8ff8a") : Color("#e8d8b0"), .7),
      .z = 1});
}

PropArt sprout(const PropLook &how) {
  Canvas c(16, 16);
  c.line({8, 15}, {8, 7}, how.leaf[2]).disc(5, 7, 2.5, how.leaf[3]).disc(11, 6 + how.v % 2, 2.5, how.leaf[3]);
  c.set_px(5, 6, how.leaf[4]).set_px(11, 5, how.leaf[4]);
  return done(c);
}

PropArt bush(const PropLook &how) {
  int n = 6 + how.v;
  Canvas c(60, 40);
  for (int i = 0; i < n; i++) {
    double a = std::lerp(-2.9, -.25, (i + .5) / n);
    // Each branch ends on an ellipse 30 wide and 26, 30 or 34 high, in turn, so the outline of the
    // bush is uneven.
    Vec2 base{30, 39}, tip = base + Vec2{30, 26 + 4 * (i % 3)} * way(a);
    for (int k = 0; k < 12; k++) {
      Vec2 p = mix(base, tip, k / 11.);
      // The sine swells each branch in its middle and thins it to half a pixel at both ends.
      // Neighbours differ in shade, or the bush would be one blot.
      c.disc(int(p.x), int(p.y), 4.5 * std::sin(PI * k / 11) + .5, how.leaf[size_t(1 + i % 2)]);
    }
    c.line(base, tip, how.leaf[3]);
    Vec2 p = mix(base, tip, .7);
    c.set_px(int(p.x), int(p.y) - 2, how.leaf[4]);
  }
  return done(c);
}

PropArt vine(const PropLook &how) {
  // Lengths of 50, 72, 94 and 116. The 4 rows more on the canvas leave room below the end.
  int v = how.v, length = 50 + 22 * v;
  const Ramp &leaf = how.leaf;
  Canvas c(16, length + 4);
  for (int y = 0; y < length; y++) {
    int x = 8 + int(2.5 * std::sin(.18 * y + v));
    c.set_px(x, y, leaf[1]).set_px(x + 1, y, leaf[2]);
    // One leaf in every seven rows, on alternating sides.
    if (int side = y / 7 % 2 ? -1 : 1; y % 7 == 3)
      c.disc(x + 3 * side, y, 2, leaf[size_t(2 + y % 2)]).set_px(x + 3 * side, y - 1, leaf[4]);
  }
  return done(c);
}

PropArt roots(const PropLook &how) {
  int v = how.v, length = 30 + 14 * v;
  Canvas c(30, length + 2);
  for (int k = 0; k < 3; k++) {
    double x = 8 + 7 * k;
    for (int y = 0; y < length - 8 * k; y++) {
      // x is carried from row to row, so the strand wanders instead of swinging about a fixed
      // line. It must stay a double: the steps are less than a pixel and would be lost if rounded.
      x += .3 * std::sin(.12 * y + 2 * k + v) + .35 * std::sin(.31 * y + 5 * k + 2 * v);
      c.set_px(int(x), y, ROOT[2]).set_px(int(x) + 1, y, ROOT[y < length / 2 ? 3 : 1]);
      if (int side = (y + k) % 2 ? -1 : 1; (y + 5 * k + v) % 11 == 6) // rootlets
        c.line({x + side, y}, {x + 4 * side, y + 5}, ROOT[1]);
    }
  }
  return done(c);
}

PropArt pods(const PropLook &how) {
  int v = how.v, length = 26 + 10 * v;
  Color pod = std::array<Color, 3>{"#9cf0a0", "#f0e08a", "#8ad8f0"}[size_t(v % 3)];
  Canvas c(20, length + 10), glow(20, length + 10);
  c.line({10, 0}, {9 + v, length}, how.leaf[1]);
  for (int i = 0; i < 3; i++) {
    int x = 8 + v + 3 * (i % 2), y = length - 9 * i;
    // Three pods, 9 rows apart from the tip upwards, smaller each time and set to alternating
    // sides.
    c.disc(x, y, 2.6 - .4 * i, darken(pod, .2)).set_px(x, y - 1, lighten(pod, .4));
    // The glow repeats each pod a little larger, on a canvas of the same size as the picture, so
    // that the halo lies around it.
    glow.disc(x, y, 3.5 - .4 * i, fade(pod, .55));
  }
  return {c.outline(EDGE), glow};
}

// A conifer under snow.
void pine(Canvas &c, int v, const Ramp &leaf) {
  const Ramp &bark = PIX::ramp_colors("bark");
  const int MID = 60, top = 8 + 6 * (v % 3), tiers = 7 + v % 2;
  // The trunk comes first and starts 20 rows below the top, where the tiers painted afterwards
  // hide its upper end.
  for (int y = top + 20; y < 176; y++) {
    double half = 2.5 + 3. * (y - top) / (175 - top);
    for (int x = int(MID - half); x <= int(MID + half); x++)
      c.set_px(x, y, pick(bark, .8 - .6 * (x - MID + half) / (2 * half), x, y, SOFT));
  }
  for (int t = 0; t < tiers; t++) {
    // u runs from 0 for the top tier to 1 for the lowest. Widths go from 7 to 46 pixels to a side,
    // gaining quickly at first.
    double u = double(t) / (tiers - 1), wide = std::lerp(7, 46, std::pow(u, .8));
    int from = int(std::lerp(top, 139, u)), high = int(std::lerp(12, 22, u));
    for (int dy = 0; dy < high; dy++) {
      // A tier begins at a quarter of its width and spreads to all of it. The sine bites up to 2
      // pixels off the edge, so the needles look ragged.
      double f = double(dy) / high, half = wide * (.25 + .75 * f) - 2 * abs(std::sin(1.7 * dy + 3 * t + v));
      int y = from + dy + int(3 * f * f);
      for (int x = int(MID - half); x <= int(MID + half); x++) {
        double shade = .55 - .3 * (x - MID) / max(half, 1.) - .25 * f - (hash(x, y + 31 * v) % 7 ? 0 : .2);
        c.set_px(x, y, pick(leaf, clamp(shade, 0, 1), x, y, SOFT));
      }
      bool snow = dy < 3 || (dy < 5 && hash(dy, t + v) % 3 == 0);
      // Snow covers the first three rows and some of the next two. From the third row on it stops
      // at 60 percent of the right side, which leaves that side in shade; one pixel in five or so
      // stays green.
      for (int x = int(MID - half); snow && x <= int(MID + half * (dy > 1 ? .6 : 1)); x++)
        if (hash(x, y) % 5) c.set_px(x, y, x < MID ? Color("#ffffff") : dy < 2 ? Color("#e8f0f8") : Color("#c8d8e8"));
    }
  }
}

PropArt tree(const PropLook &how) {
  constexpr struct { // so much lower, wider, and without which part of its crown
    int low;
    double wide;
    int without;
  } GROWN[] = {{0, 1, 8}, {16, 1.12, 5}, {7, .86, 7}, {26, 1, 6}};
  int v = how.v, lean = v % 2 ? -6 : 6;
  auto [low, wide, without] = GROWN[v % 4];
  const int top = 66 + low;
  bool autumn = how.trees == "autumn";
  const Ramp &bark = PIX::ramp_colors("bark");
  Ramp leaves = PIX::ramp_colors("leaf"), sunny = PIX::ramp_colors("moss");
  if (how.tinted) {
    leaves = sunny = how.leaf;
    // Gives the crown one shade lighter than the tint has. sunny was copied before this and keeps
    // the plain tint.
    leaves.colors.push_back(to8(lighten(Color(how.leaf[4]), .18)));
  }
  Canvas c(120, 176);
  // A pine shares only the canvas and the colours, and is finished here. All below is for trees
  // with a round crown.
  if (how.trees == "pine") {
    pine(c, v, how.tinted ? how.leaf : leaves);
    return {c.outline("#08100c")};
  }
  if (autumn) {
    leaves = {"#2a0e06", "#5a200a", "#8a3a10", "#c0601a", "#e09030", "#f4c860"};
    sunny = {"#3a1408", "#7a2e0e", "#b85818", "#f0b040", "#fff0a0"};
  }
  for (int y = top; y < 176; y++) {
    // The trunk leans at the top only: there its middle is 6 pixels off, and at the ground it is
    // back at column 60.
    double t = (y - top) / (176. - top), mid = std::lerp(60 + lean, 60, t) + 1.5 * std::sin(3 * t + v);
    // Below .82 of the height the roots flare, from nothing to 14 pixels more on each side. The
    // square makes the flare start gently.
    double half = std::lerp(3.5, 7.5, t) + (t > .82 ? 14 * std::pow((t - .82) / .18, 2) : 0);
    for (int x = int(mid - half); x <= int(mid + half); x++) {
      double shade = .85 - .7 * (x - mid + half) / (2 * half) - ((x + int(.15 * y)) % 5 ? 0 : .25);
      c.set_px(x, y, pick(bark, clamp(shade, .05, .95), x, y, SOFT));
    }
  }
  constexpr double LIMBS[][4] = {{.25, -1, 30, 22}, {.45, 1, 32, 18}, {.12, 1, 18, 26}};
  for (auto [at, side, reach, rise] : LIMBS) {
    // The first number is how far down the trunk the limb starts. With a lean of 6 and low at 0,
    // .25 starts at about (64, 93) and the limb ends 30 to the left and 22 higher.
    Vec2 from = mix(Vec2{60. + lean, double(top)}, Vec2{60, 175}, at), to = from + Vec2{side * reach, -rise};
    for (int k = 0; k < 24; k++) {
      Vec2 p = mix(from, to, k / 23.);
      c.disc(int(p.x), int(p.y), std::lerp(3, 1.2, k / 23.), bark[k % 3 ? 2 : 3]);
    }
  }
  constexpr double CLUMPS[][4] = {{60, 44, 30, 22}, {36, 56, 20, 15}, {86, 52, 20, 15}, {48, 26, 20, 14},
    {76, 28, 19, 14}, {62, 14, 14, 10}, {26, 40, 12, 10}, {96, 38, 12, 10}};
  // Later clumps cover earlier ones. The limbs are already drawn and show only where the crown
  // leaves gaps, such as the part left out.
  for (int i = 0; i < 8; i++) {
    if (i == without) continue;
    auto [x0, y0, rx, ry] = CLUMPS[i];
    // The crown is stretched about the trunk's column and follows the lean by less than half.
    // Clump 1 of variant 1 goes from column 36 to about 31, and 16 rows lower.
    double cx = 60 + wide * (x0 - 60) + .4 * lean, cy = y0 + low;
    for (int y = int(cy - ry - 3); y < int(cy + ry + 3); y++)
      for (int x = int(cx - rx - 3); x < int(cx + rx + 3); x++) {
        double dx = (x - cx) / rx, dy = (y - cy) / ry, d = dx * dx + dy * dy;
        // Noise moves the border of the ellipse in and out, so the clumps look like foliage and
        // not like discs.
        if (d > 1 + .55 * (noise(x, y, 41 + v) - .5)) continue;
        // Brightness falls to the right and downwards. The noise is read at a third of the scale,
        // which makes tufts of three pixels instead of single specks.
        double shade = .7 - .22 * dx - .32 * dy - .2 * d + .35 * (noise(x / 3, y / 3, 7 + i) - .5);
        c.set_px(x, y, pick(leaves, clamp(shade, .02, .98), x, y, SOFT));
      }
    for (int k = 0; k < 10; k++) { // where the sun gets
      // An arc along the upper side, just within the edge, gets the brightest pixels.
      Vec2 p = Vec2{cx, cy} + way(std::lerp(-2.6, -.6, k / 9.)) * Vec2{.85 * rx, .85 * ry};
      c.set_px(int(p.x), int(p.y), sunny[4]).set_px(int(p.x) + 1, int(p.y), sunny[3]);
    }
  }
  for (int k = 0; k < 3 && !autumn; k++)
    for (int y = 58 + low + 4 * k, x0 = 34 + 26 * k + 3 * v; y < 86 + low + 9 * k; y++) {
      int x = x0 + int(1.5 * std::sin(.25 * y + k));
      c.set_px(x, y, leaves[2]);
      if (y % 6 == 0) c.set_px(x + 1, y, sunny[3]);
    }
  return {c.outline(autumn ? Color("#1a0804") : Color("#081008"))};
}

// SETTLES on bush and tree lets them stand on uneven ground: the search for a place accepts bare
// earth for them, and level_under does not flatten any.
const Rows<Prop> here{{"fern", fern, 4, SWAYS | LEAFY}, {"grass", grass, 4, SWAYS | LEAFY},
  {"flowers", flowers, 4, SWAYS | LEAFY}, {"mushrooms", mushrooms, 4, 0, puff}, {"sprout", sprout, 4, SWAYS | LEAFY},
  {"bush", bush, 4, SWAYS | LEAFY | SETTLES}, {"vine", vine, 4, HANGS | SWAYS}, {"roots", roots, 4, HANGS | SWAYS},
  {"pods", pods, 4, HANGS, puff}, {"tree", tree, 4, LEAFY | SETTLES}};
} // namespace
