// Skies with something built or broken in them: a forge on an iron moon, a yard that takes ships apart, a shattered
// moon, the hoops of the orrery, a belt of rocks, and the bones of something that was larger than any of these.
#include "game/space/sky/sky.hpp"

using PIX::noise, PIX::snoise, PIX::dither;

namespace {
// Truncating v plus its dithered share of rough lets neighbouring pixels fall on either of two
// shades, so bands blend. The clamp sends a v below 0 to the first shade and one past the end to
// the last; the ramp must not be empty.
Rgba level(const Ramp &ramp, double v, int x, int y, double rough) {
  return ramp[size_t(clamp(int(v + rough * dither(x, y)), 0, int(ramp.size()) - 1))];
}
// k is a point on the unit disc, and the root gives the height of the ball above it. The max keeps
// the root real for a k just outside the disc. At the middle the result is light[2]; on the side
// turned away it goes negative, so callers add an offset.
double lit(Vec2 k, const double (&light)[3]) { // on a ball
  return k.x * light[0] + k.y * light[1] + std::sqrt(max(0, 1 - dot(k, k))) * light[2];
}
template <class F> void each(const Canvas &c, F f) {
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) f(x, y);
}
// Leaves empty pixels empty, so a glow laid over a body cannot widen its silhouette.
void tint(Canvas &c, int x, int y, Color to, double by) {
  if (c.filled(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), to, by));
}
void in_the_void(Canvas &c, Vec2 at, Color k) { // never over a body
  if (!c.filled(int(at.x), int(at.y))) c.set_px(int(at.x), int(at.y), k);
}

// The forge.

const Ramp IRON{"#0c0d12", "#17161b", "#232128", "#322e35", "#47414a"}, HOT{"#5a1a0a", "#a03a10", "#e07a20", "#ffc860"};

// Paints from back to front: hall, fire, anvil, arch, jambs, step. Only the first pass asks
// whether a pixel is filled; the others write regardless, so (mx, my) must lie well inside the
// moon.
void forge_door(Canvas &c, int mx, int my, int seed) {
  for (int y = -52; y < 40; y++) // a hall, lit by what burns in it
    for (int x = -46; x <= 46; x++) {
      int px = mx + x, py = my + y;
      if (!c.filled(px, py)) continue;
      // The hall widens downwards: half is 26 at y = -52 and about 40.6 at y = 39, before the
      // noise. f runs from 0 in the middle to 1 at the wall.
      double half = 26 + .16 * (y + 52) + 8 * (snoise(px, py, seed + 41, 5) - .5), f = abs(x) / half;
      if (f < 1 && y < 26 && y > -44 + 8 * (snoise(px / 6., 3, seed + 43) - .5)) {
        int shade = y > 21 ? ((x + y / 2) % 9 ? 2 : 1) : x > 0 && f > .6 ? 1 : f > .75 ? 2 : 0;
        c.set_px(px, py, IRON[size_t(shade)]);
      }
      // Squared fall-off from a point 8 below the middle: 1 there, and at y = 28 the length is 22
      // of 44, so (1 - .5) squared = .25. It reaches past the hall and warms the rock around it.
      double warm = std::pow(clamp(1 - Vec2{.8 * x, 1.1 * (y - 8)}.length() / 44, 0, 1), 2), d = dither(px, py);
      if (warm > 0 && d < 1.6 * warm) tint(c, px, py, HOT[0], .35 + .4 * warm);
      if (warm > .45 && d < 2.5 * (warm - .45)) tint(c, px, py, HOT[1], .5);
    }
  for (int y = -30; y < 22; y++) // the fire itself
    for (int x = -13; x <= 13; x++) {
      // Rounds the top of the fire to fit under the arch: it starts at y = -30 for x = 0 and at y
      // = -18 for x = 13 or -13.
      if (y < -18 - 12 * std::sqrt(max(0, 1 - x * x / 169.))) continue;
      // 0 is hottest, at the bottom in the middle. It grows to 1 at the sides but only to .55 at
      // the top, so the flame stands upright; the noise is stretched in y to give tall streaks.
      double deep =
        max(abs(x) / 13., .55 * (21 - y) / 51) + .3 * (snoise((mx + x) / 2., (my + y) / 9., seed + 47) - .5);
      c.set_px(mx + x, my + y, level(HOT, 3.4 * (1 - deep), mx + x, my + y, .7));
    }
  c.rect(mx - 5, my + 12, 11, 1, IRON[0]).rect(mx - 2, my + 13, 5, 1, IRON[0]).rect(mx - 1, my + 14, 2, 7, IRON[0]);
  c.set_px(mx - 6, my + 11, IRON[0]); // an anvil before it
  for (int i = 0; i <= 10; i++)       // an arch of eleven stones
    for (int r = 15; r <= 19; r++)
      for (int s = -3; s <= 3; s++) {
        // Angles from PI to 2 PI pass over the top, since y runs down. Stones sit PI / 10 = .31
        // apart and reach .09 to each side, which leaves gaps of about .13 between them.
        Vec2 at = polar(PI + i * PI / 10 + s * .03, r) * Vec2{1, .92};
        c.dot(Vec2{mx, my - 18} + at, IRON[abs(s) == 3 || r == 15 ? 1 : r == 19 || s < -1 ? 4 : 3]);
      }
  for (int y = -18; y < 24; y++) // and its jambs
    for (int t = 0; t < 4; t++)
      for (int side : {-1, 1}) {
        // Adding 30 keeps the remainder from going negative, as y starts at -18. The right jamb's
        // joints come two rows earlier than the left's, and a rivet's remainder of 3 meets the
        // joints of neither.
        bool joint = (y + 30 + (side > 0 ? 2 : 0)) % 7 == 0, rivet = t == 2 && (y + 30) % 7 == 3;
        c.set_px(mx + side * (14 + t), my + y, rivet ? HOT[1] : IRON[joint ? 1 : side > 0 ? 2 : t ? 3 : 4]);
      }
  c.rect(mx - 20, my + 22, 41, 1, IRON[3]).rect(mx - 20, my + 22, 26, 1, IRON[4]);
  c.rect(mx - 20, my + 23, 41, 1, HOT[0]).rect(mx - 20, my + 24, 41, 1, IRON[1]);
}

// `up` must have length 1, because both the height and the sideways steps are measured along it.
// The tip is returned so that smithy can keep the haze off it.
Vec2 chimney(Canvas &c, Rng &dice, Vec2 base, Vec2 up, double height) {
  Vec2 side{up.y, -up.x}, tip = base + up * height;
  for (int t = 0; t < height; t++) {
    // Rounds to 4 for the first third of the height and to 3 above it, so the shaft is 9 wide
    // below and 7 wide above.
    int h = int(std::lround(4 - 1.5 * t / height));
    for (int o = -h; o <= h; o++) c.dot(base + up * t + side * o, IRON[o < -1 ? 3 : o < 1 ? 2 : 1]);
    if (t > 4 && t % 5 < 2) c.dot(base + up * t, HOT[t > height / 2 ? 1 : 0]);
  }
  // A hot core out to 3.6, then a halo that thins from 4 to 12. The halo goes through in_the_void,
  // so it does not veil the shaft or the moon.
  for (int y = -12; y <= 12; y++)
    for (int x = -12; x <= 12; x++) {
      double d = Vec2{x, y}.length();
      Vec2 at = round(tip + Vec2{x, y});
      if (d < 3.6)
        c.dot(at, HOT[d < 1.5 ? 3 : d < 2.6 ? 2 : 1]);
      else if (d > 4 && d < 12 && dither(int(at.x), int(at.y)) < .8 * (1 - d / 12))
        in_the_void(c, at, fade(Color(HOT[1]), .35));
    }
  for (int i = 0; i < 220; i++) { // smoke that leans with the wind
    double s = dice.real(), x = dice.real(-1, 1);
    // The rise is linear in s but the drift is squared, so the plume bends over: at s = .5 it is
    // 45 up and 25 across, at s = 1 it is 90 up and 100 across. The scatter widens from 4 to 24.
    Vec2 at = tip + up * (90 * s) + Vec2{100 * s * s, 0} + Vec2{x, dice.real(-1, 1)} * (4 + 20 * s);
    in_the_void(c, at, s < .18 ? Color(.55, .28, .14, .6) : Color(.32, .3, .32, .5 * (1 - s)));
  }
  for (int i = 0; i < 14; i++) {
    double s = dice.real();
    in_the_void(c, tip + up * (6 + 50 * s) + side * (dice.real(-8, 8) * (.5 + s)), HOT[s < .5 ? 2 : 1]);
  }
  return tip;
}

Canvas smithy(const int *k) {
  const double LIGHT[] = {-.55, -.62, .56}, R = 118;
  const int seed = k[0];
  const Vec2 mid{210, 248}, door = round(mid + Vec2{.22, .05} * R);
  Canvas c(420, 400);
  each(c, [&](int x, int y) {
    Vec2 v = (Vec2{x, y} - mid) / R;
    // The ragged radius is divided out of v below, so the light and the edge tests still see a
    // round ball of radius 1.
    double rim = 1 + .08 * (snoise(4 * angle(v) + 40, .5, seed) - .5);
    if (v.length() > rim) return;
    v = v / rim;
    double bump = .6 * (snoise(x, y, seed + 3, 22) - .5) + .2 * (snoise(x, y, seed + 5, 6) - .5);
    // LIGHT has a length of about 1, so ground that faces it gets 4 * .93 = 3.72 and ground at
    // right angles to it 4 * .38 = 1.52, before bumps and dither.
    c.set_px(x, y, level(IRON, 4 * (.55 * (lit(v, LIGHT) + .5 * bump) + .38), x, y, .6));
    double edge = v.length();
    if (edge > .86 && v.y > .25 && dither(x, y) < 6 * (edge - .86) * v.y) tint(c, x, y, HOT[0], .6);
    // Leaves before the cracks are drawn, so that none of them cuts through the rim.
    if (edge > .968) return;
    // Distance of the noise from its middle value. Points near 0 form thin winding contour lines,
    // which serve as cracks: brightest below .008, solid to .018, faint to .03.
    double crack = abs(.75 * snoise(x, y, seed + 11, 30) + .25 * snoise(x, y, seed + 13, 9) - .5);
    if (crack < .03) tint(c, x, y, HOT[crack < .008 ? 1 : 0], crack < .018 ? 1 : .4);
  });
  forge_door(c, int(door.x), int(door.y), seed);
  Rng dice{uint64_t(seed)};
  // Places that shine and how far each reaches, read by the last pass. The chimneys add their tips
  // as they are built.
  std::vector<std::pair<Vec2, double>> glows{{door, 34}};
  for (int i = 0; i < 3; i++) {
    Vec2 up = polar(-PI / 2 + .42 * (i - 1) + dice.real(-.05, .05));
    // The foot sits 6 pixels inside R, because the rim is uneven and a foot on R itself could
    // stand clear of the rock. The three share one set of dice, so a change in the draws of one
    // alters those after it.
    glows.push_back({chimney(c, dice, mid + up * (R - 6), up, dice.real(38, 58) * (i == 1 ? 1.15 : 1)), 8});
  }
  c.outline("#05060a");
  each(c, [&](int x, int y) { // into the distance, but for what glows
    double near = 0;
    // Doubled and clamped below, this gives full strength in the inner half of the reach: up to 17
    // pixels from the door it is 1, at 25.5 it is .5, at 34 it is 0.
    for (auto &[at, reach] : glows) near = max(near, 1 - distance(at, {x, y}) / reach);
    near = clamp(2 * near, 0, 1);
    if (Color p = c.get_px(x, y); p.a > 0)
      c.set_px(x, y, fade(mix(p, fade(SPACE, p.a), .45 - .25 * near), p.a * (.9 + .1 * near)));
  });
  return c;
}

// The breakers' yard.

const Ramp HULL{"#1a1d28", "#2b303e", "#414756", "#5f6672", "#868a90"};
constexpr Color RUST = "#3a2620", LAMP = "#e8a048";
// x and y are the middle of the hull in the picture. The first one spans 50 to 350; .55 of 300 is
// 165, so its plates begin at 350 - 165 = 185 and ribs fill the part left of that.
struct Hulk {
  int x, y, length, depth;
  double plated; // from its bow back; the rest is ribs
  int left() const { return x - length / 2; }
  int cut() const { return x + length / 2 - int(std::lround(plated * length)); }
};
constexpr Hulk HULKS[] = {{200, 170, 300, 54, .55}, {470, 120, 210, 36, .7}, {520, 225, 140, 24, .35}};
// Pixels of the yard's picture, written out by hand. The cuts of the three hulks are at 185, 428
// and 541, and the first three torches stand one pixel right of them, so they must be moved along
// with HULKS.
constexpr Vec2 TORCHES[] = {{186, 168}, {429, 116}, {542, 224}, {300, 180}}; // at the cuts, and one on the plating

void paint_hulk(Canvas &c, const Hulk &h, int seed) {
  int x0 = h.left(), cut = h.cut();
  for (int x = x0; x <= x0 + h.length; x++) {
    // t runs from the stern at 0 to the bow at 1. With a depth of 54 the half is 27 amidships,
    // 20.25 at the stern and 6.75 at the bow; below h.y only .8 of it is used.
    double t = double(x - x0) / h.length,
           half = h.depth / 2. *
      (t > .78      ? 1 - .75 * (t - .78) / .22
          : t < .06 ? .75 + .25 * t / .06
                    : 1);
    int top = int(std::lround(h.y - half)), bottom = int(std::lround(h.y + .8 * half));
    for (int y = top; y <= bottom; y++) {
      double v = double(y - top) / max(1, bottom - top);
      // Depends on the row and the hull but not on x, so each column finds the tear of a given row
      // in the same place.
      int tear = cut + int(std::lround(26 * (snoise(3, y / 5., seed + 5 + x0) - .5)));
      if (x >= tear) { // plates, in courses
        // Courses are 7 rows high and plates 21 long. Shifting each course by 9 staggers the
        // seams: at 0, 21, 42 in the first and at 12, 33, 54 in the second.
        int row = (y - top) / 7, px = x - x0 + 9 * row;
        // Runs from about 3.5 at the top to just under 0 at the bottom, before dither. The
        // comparison at the end counts as 1 on a seam and takes off one shade.
        int shade =
          int(3.2 * (1 - v) + .4 - .6 * abs(v - .15) + .8 * dither(x, y)) - ((y - top) % 7 == 0 || px % 21 == 0);
        Color p = HULL[size_t(clamp(shade, 0, 4))];
        // The inputs change only at seams, so a whole plate gets one value and is darker or
        // lighter as a piece.
        double own = noise(px / 21, row, seed + x0);
        if (own < .2) p = darken(p, .15);
        if (own > .85) p = mix(p, Color(HULL[size_t(clamp(shade + 1, 0, 4))]), .4);
        if (snoise(x / 6., y / 2.5, seed) > .72) p = mix(p, RUST, .6);
        if (x < tear + 3 && noise(x, y, seed + 7) < .5) p = darken(RUST, .3);
        c.set_px(x, y, p);
        continue;
      }
      int rib = (x - x0) % 7, deck = int(std::lround(top + .4 * (bottom - top))),
          keel = int(std::lround(top + .72 * (bottom - top)));
      // The first match wins, so the order ranks the parts: bottom edge, top edge, ribs, their
      // shadows, then deck and keel. -1 leaves the pixel empty, and the gantry painted later shows
      // through there.
      int shade = y == bottom                                         ? 1
        : y == bottom - 1                                             ? 0
        : y == top && (x - x0) % 23 < 2                               ? 2
        : rib == 0                                                    ? (y < top + 3 ? 2 : 1)
        : rib == 1 && noise(x, 0, seed) < .8                          ? 0
        : (y == deck || y == keel) && noise(x / 9, y, seed + 3) < .75 ? 1
                                                                      : -1;
      if (shade >= 0) c.set_px(x, y, HULL[size_t(shade)]);
    }
  }
}

Canvas yard(const int *k) {
  const int seed = k[0];
  Canvas c(640, 300);
  Rng dice{uint64_t(seed)};
  std::vector<Vec2> lamps;
  for (const Hulk &h : HULKS) {
    int x0 = h.left(), x1 = x0 + h.length, cut = h.cut(), top = h.y - h.depth / 2;
    paint_hulk(c, h, seed);
    c.rect(x0, top, cut - x0, 1, HULL[2]);
    for (int i = 0; i < 4; i++) {
      // The max keeps the upper bound above the lower one, even for a hulk whose ribbed part is
      // very short.
      int x = int(dice.whole(x0 + 6, max(x0 + 7, cut - 10))), y = int(dice.whole(top + 3, int(h.y + .2 * h.depth)));
      int w = int(dice.whole(4, 8));
      c.rect(x, y, w, int(dice.whole(3, 6)), HULL[2]);
    }
    int bx = cut + int(.3 * (x1 - cut)), w = int(.13 * h.length), tall = int(.38 * h.depth), y = top;
    for (double part : {.55, .45}) { // a bridge of two decks
      int rows = max(2, int(part * tall));
      y -= rows;
      c.rect(bx, y, w, rows, HULL[2]).rect(bx + w - 2, y, 2, rows, HULL[1]).rect(bx, y, w, 1, HULL[3]);
      for (int x = bx + 1; x < bx + w - 2; x += 3)
        c.set_px(x, y + 2, dice.chance(.25) ? Color("#8a9aa8") : Color(HULL[0]));
      // Also runs after the second deck, so the mast is centred on where a third would stand. For
      // the first hulk w goes 39, 23, 13 and bx goes 234, 239, 242, which puts the mast at 248.
      bx += int(.15 * w), w = int(.6 * w);
    }
    c.rect(bx + w / 2, y - int(.3 * h.depth), 1, int(.3 * h.depth), HULL[2])
      .rect(bx + w / 2 - 2, y - int(.3 * h.depth) + 2, 4, 1, HULL[2]);
    for (int i = 0; i < 3; i++) c.rect(cut + int((.5 + .15 * i) * (x1 - cut)), top + 3, 4, 2, HULL[0]);
    lamps.push_back({cut + 3, h.y - .3 * h.depth});
    lamps.push_back({x1 - 12, h.y});

    // A gantry behind it, with a hook over the deck.
    int fx = int(h.x - h.length * (.5 - .6 * h.plated)), up = int(h.y - 1.4 * h.depth), down = int(h.y + 1.1 * h.depth);
    for (int y = up; y < down; y++) {
      // Painted after the hull yet only into empty pixels, which is what puts the gantry behind
      // it.
      auto post = [&](int x, int shade) { in_the_void(c, {x, y}, HULL[size_t(shade)]); };
      post(fx, 2), post(fx + 7, 1);
      // Lattice in cells of 7 rows: rung 0 fills a crossbar, and each of the other rungs sets the
      // one pixel where x equals it, which makes a diagonal.
      for (int x = 1; x < 7; x++)
        if (int rung = (y - up) % 7; rung == 0 || rung == x) post(fx + x, rung ? 0 : 1);
    }
    int jib = int(.3 * h.length), hook = int(.6 * h.depth);
    c.rect(fx, up, jib, 1, HULL[3]).rect(fx, up + 1, jib, 1, HULL[1]).rect(fx - 10, down, 28, 1, HULL[2]);
    c.rect(fx + jib - 6, up + 2, 1, hook, HULL[1]).rect(fx + jib - 8, up + 2 + hook, 5, 3, HULL[3]);
    for (Vec2 at : {Vec2{fx, up}, Vec2{fx + jib, up}, Vec2{fx, down}}) lamps.push_back(at);
  }
  Vec2 hole{HULKS[0].x - .3 * HULKS[0].length, HULKS[0].y}; // something came through here
  c.disc(int(hole.x), int(hole.y), 14, HULL[0]).disc(int(hole.x), int(hole.y), 10, Rgba{});
  for (int i = 0; i < 24; i++) c.dot(hole + polar(i * TAU / 24, 12), HULL[i < 8 ? 3 : 2]);
  c.outline("#07080e");
  // The lamps wait until the outline is done, so their light gets no dark edge. The faint halo
  // falls on empty pixels only, while a lamp and its four neighbours cover the hull too.
  for (Vec2 at : lamps) {
    for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
      in_the_void(c, round(at + way * 2), fade(LAMP, .3));
      in_the_void(c, round(at + way + Vec2{way.y, way.x}), fade(LAMP, .3));
      c.dot(at + way, darken(LAMP, .35));
    }
    c.dot(at, LAMP);
  }
  sink(c.image, .3, .85, true);
  return c;
}
// Keeps no state: everything follows from sky.t and fixed noise. corner must be where the
// picture's pixel (0, 0) lands, since TORCHES are counted from there.
void draw_torches(Draw &d, const Sky &sky, Vec2 corner) {
  for (int i = 0; i < 4; i++) {
    // Each torch burns for .62 of a cycle of 1 / .37, about 2.7 units of sky.t, and rests for the
    // remainder. The .29 staggers the four.
    if (mod(.37 * sky.t + .29 * i, 1) > .62) continue;
    Vec2 at = corner + TORCHES[i];
    // The product of the sines lies between -1 and 1, so this stays between .2 and 1 and a burning
    // torch never goes quite out.
    double flicker = .6 + .4 * std::sin(41 * sky.t + 3 * i) * std::sin(17 * sky.t + i);
    d.disc(at, 3, {.55, .75, 1, .12 * flicker});
    dot(d, at - Vec2{1, 1}, 2, {.85, .93, 1, .75 * flicker});
    for (int k = 0; k < 7; k++) {
      // Steps of .143 are about a seventh, which spreads the seven sparks evenly over one life.
      // Each keeps its own direction from one life to the next, because that comes from noise of k
      // and i.
      double life = mod(1.3 * sky.t + .143 * k + .5 * i, 1),
             way = .35 * PI + 1.6 * (noise(k, i, 77) - .5) + i % 2 * .3 * PI;
      dot(d, round(at + polar(way, life * (10 + 10 * noise(k, i, 78)))), 1, {1, .75, .4, .8 * (1 - life)});
    }
  }
}

// A moon in nine pieces that drift apart.

Canvas shattered(const int *k) {
  const Ramp ROCK{"#2a272c", "#46413f", "#6a625c", "#928878", "#bab0a0"};
  const double LIGHT[] = {-.6, -.55, .58}, R = 84;
  const Vec2 mid{190, 160};
  const int seed = k[0];
  Rng dice{uint64_t(seed)};
  // Each piece is the part of the whole moon nearest to its seed, measured from the moon's middle.
  // It is turned about that seed and then moved by shift.
  struct Piece {
    Vec2 seed, shift;
    double turn;
  };
  std::vector<Piece> pieces;
  for (int i = 0; i < 9; i++) {
    double a = dice.real(0, TAU);
    // At least 12 from the middle, so that unit(at) has a direction. Pieces farther out drift
    // farther: one at 50 moves between 23 and 38.
    Vec2 at = polar(a, dice.real(12, .85 * R));
    double away = 8 + at.length() * dice.real(.3, .6);
    pieces.push_back({at, unit(at) * away, dice.real(-.35, .35)});
  }
  std::vector<std::pair<Vec2, double>> craters;
  for (int i = 0; i < 22; i++) {
    double a = dice.real(0, TAU);
    // The root spreads the craters evenly over the disc; without it they would crowd in the
    // middle.
    Vec2 at = polar(a, R * std::sqrt(dice.real()));
    craters.push_back({at, dice.real(2.5, 8)});
  }
  Canvas c(paint(380, 320, [&](int x, int y) -> Rgba {
    // Works backwards: for each piece it undoes the drift and asks whether that spot of the whole
    // moon belonged to it. Where moved pieces overlap, the earlier one in the list lies on top.
    for (const Piece &p : pieces) {
      Vec2 q = (Vec2{x, y} - mid - p.shift - p.seed).turned(-p.turn) + p.seed; // where it was when all was whole
      if (q.length() > R * (1 + .05 * (noise(int(20 * angle(q)) + 50, 0, seed) - .5))) continue;
      double near = 1e9, next = 1e9;
      const Piece *owner = nullptr, *beside = nullptr;
      for (const Piece &o : pieces) {
        double d = distance(q, o.seed);
        // One pass finds the nearest seed and the second nearest; the old owner becomes the
        // runner-up. From the second piece on `beside` is set, so it can be followed further down.
        if (d < near)
          next = near, near = d, beside = std::exchange(owner, &o);
        else if (d < next)
          next = d, beside = &o;
      }
      if (owner != &p) continue;
      // Lit by the place in the whole moon, not by where the piece lies now. Shades run from 1 to
      // 4, as 0 is kept for the break lines.
      int shade = 1 + int(clamp(3.6 * clamp(.8 * lit(q / R, LIGHT) + .12, 0, .999) + .5 * dither(x, y), 0, 3));
      for (auto &[at, r] : craters)
        if (double d = distance(q, at) / r; d < 1) {
          // A floor one shade darker inside .75 of the radius and a rim one shade lighter outside
          // it. The first crater in the list that covers the point decides.
          shade = d < .75 ? max(shade - 1, 1) : min(shade + 1, 4);
          break;
        }
      // On the line between two seeds this difference shrinks by 2 for each pixel towards the
      // border, so the broken face is about 3.5 pixels wide there.
      if (next - near < 7) { // where it broke: a face of its own
        // q lives in the unturned moon, so the direction to the neighbour has to be turned with
        // the piece before it is held against the light.
        Vec2 out = (beside->seed - p.seed).turned(p.turn);
        shade = next - near < 1.5 ? 0 : clamp(shade + (out.x * LIGHT[0] + out.y * LIGHT[1] > 0 ? 1 : -2), 0, 4);
      }
      return ROCK[size_t(shade)];
    }
    return {};
  }));
  c.outline("#0b0d16");
  for (int i = 0; i < 220; i++) {
    double a = dice.real(0, TAU);
    Vec2 at = floor(mid + polar(a, R * dice.real(.3, 1.6)));
    // Drawn before the test for a filled pixel, so a skipped crumb uses up as many dice as a
    // painted one.
    bool dark = dice.chance(.6), large = dice.chance(.15);
    if (c.filled(int(at.x), int(at.y))) continue;
    c.dot(at, ROCK[dark ? 2 : 3]);
    if (large) c.dot(at + Vec2{1, 0}, ROCK[1]).dot(at + Vec2{0, 1}, ROCK[1]);
  }
  sink(c.image, .35, .92); // pale rock would outshine ships
  return c;
}

// Hoops of brass.

Canvas armillary(const int *k) {
  const Ramp BRASS{"#3a2e1e", "#6a5232", "#9a7a48", "#c8a868"};
  constexpr struct {
    double r, squash, turn;
  } HOOPS[] = {{420, .22, -.18}, {330, .34, .25}, {250, .5, -.5}, {180, .9, 0}, {120, .3, 1.1}};
  const Vec2 mid{450, 230};
  Canvas c(900, 460);
  Rng dice{uint64_t(k[0])};
  for (auto &h : HOOPS) {
    auto on = [&](double a) { return mid + (polar(a, h.r) * Vec2{1, h.squash}).turned(h.turn); };
    // A circle has 6.28 * r pixels round it, so 7 * r steps leave no gaps.
    int n = int(7 * h.r);
    for (int i = 0; i < n; i++) {
      double a = TAU * i / n;
      // y runs down, so a negative sine is the upper half. It is dashed, three dots of six; the
      // near half is solid, two pixels thick, and brightest from about 74 to 180 degrees, its
      // lower left.
      if (std::sin(a) <= 0) { // its far side
        if (i % 6 < 3) c.dot(on(a), BRASS[1]);
        continue;
      }
      c.dot(on(a) + Vec2{0, 1}, BRASS[0]).dot(on(a), BRASS[std::cos(a + .8) < -.5 ? 3 : 2]);
    }
    for (int i = 0; i < 2; i++) { // beads that run on it
      Vec2 at = round(on(dice.real(0, TAU)));
      double r = 3 + 3 * dice.real();
      int x = int(at.x), y = int(at.y), off = int(std::lround(.35 * r));
      c.disc(x, y, r + 1, "#0b0d16").disc(x, y, r, BRASS[1]).disc(x - off, y - off, r / 2, BRASS[3]);
    }
  }
  for (int i = 0; i < 4; i++) {
    // Repeats the radius, squash and turn of the first hoop, so that the spokes end on it; change
    // them together.
    Vec2 out = (polar(i * TAU / 4 + .4, 420) * Vec2{1, .22}).turned(-.18);
    for (double r = 14; r < out.length(); r += 3) c.dot(mid + unit(out) * r, BRASS[1]);
  }
  c.disc(450, 230, 9, Color(1, .85, .5, .12)).disc(450, 230, 5, Color(1, .9, .6, .35)).disc(450, 230, 2, "#fff4d0");
  sink(c.image, .2, .8);
  return c;
}

// A belt of rocks across the whole sky.

Canvas belt(const int *k) {
  const Ramp ROCK{"#1c1a22", "#2e2a34", "#46404a", "#6a6070", "#8a8090"};
  const int w = 2200, h = 420, seed = k[0];
  // The belt sinks from y = 94.5 at the left to 325.5 at the right and bows upwards to 170 in the
  // middle.
  auto middle = [](double t) { return .5 * h + .55 * h * (t - .5) - 40 * std::sin(PI * t); };
  auto spread = [](double t) { return 75 * std::pow(std::sin(PI * t), .6); };
  Canvas c(w, h);
  Rng dice{uint64_t(seed)};
  for (int i = 0; i < 20000; i++) {
    double t = dice.real();
    Vec2 at = floor(Vec2{t * w, middle(t) + dice.normal() * .45 * spread(t)});
    // Nearly half the grains get shade 1 and about one in twenty gets shade 4. The lower bound of
    // 1 keeps shade - 1 valid below.
    int shade = clamp(int(4.2 * dice.real()), 1, 4);
    double alpha = .7 * std::sqrt(std::sin(PI * t));
    c.dot(at, fade(dice.chance(.06) ? darken("#9ac8e0", .3) : Color(ROCK[size_t(shade)]), alpha));
    if (dice.chance(.12)) c.dot(at + Vec2{1, 0}, fade(Color(ROCK[size_t(shade - 1)]), .7 * alpha));
  }
  each(c, [&](int x, int y) {
    // The spread is 0 at the left end. The max avoids dividing by it, and the test below leaves
    // such columns without dust.
    double t = double(x) / w, wide = spread(t), d = abs(y - middle(t)) / max(wide, .5);
    if (wide >= .5 && d < 1 && dither(x, y) < .6 * (1 - d) * (.6 + .6 * snoise(x / 40., y / 20., seed)))
      in_the_void(c, {x, y}, fade(Color(ROCK[2]), .3));
  });
  for (int i = 0; i < 9; i++) {
    double t = dice.real(.2, .8);
    Vec2 at = round(Vec2{t * w, middle(t) + 18 * dice.normal()});
    c.disc(int(at.x), int(at.y), dice.real(2.5, 7),
      [&](double dx, double dy, int x, int y) { return level(ROCK, 2.2 - 1.1 * (dx + dy), x, y, .6); });
  }
  return c;
}

// The bones of the first of all beasts, behind the mist.

Canvas bones(const int *k) {
  constexpr Color DARK = "#0b0d16", BONE = "#74808e", SHINE = "#9eacba", KNOB = "#cad6e0";
  const int w = 760, h = 400, seed = k[0];
  Canvas c(w, h);
  Rng dice{uint64_t(seed)};
  // Samples the line at most a pixel apart and goes over its whole length three times: edge, bone,
  // highlight. Done disc by disc, the dark edge of each would cover the bone before it. points
  // must not be empty.
  auto stroke = [&](const std::vector<Vec2> &points, double from, double to) {
    std::vector<Vec2> all;
    for (size_t i = 0; i + 1 < points.size(); i++) {
      int n = max(1, int(std::ceil(distance(points[i], points[i + 1]))));
      for (int j = 0; j < n; j++) all.push_back(mix(points[i], points[i + 1], double(j) / n));
    }
    all.push_back(points.back());
    for (int pass = 0; pass < 3; pass++)
      for (size_t i = 0; i < all.size(); i++) {
        // The max avoids 0 / 0 when the line is a single point.
        double r = mix(from, to, double(i) / max(size_t(1), all.size() - 1));
        Vec2 at = round(all[i] - (pass == 2 ? Vec2{.4, .4} * r : Vec2{}));
        c.disc(int(at.x), int(at.y),
          pass == 0     ? r + 1
            : pass == 1 ? r
                        : max(.45 * r, .6),
          pass == 0     ? DARK
            : pass == 1 ? BONE
                        : SHINE);
      }
  };
  std::vector<Vec2> spine;
  for (double x = 24; x < 730; x += 22 + 4 * dice.real())
    spine.push_back({x, 96 + 46 * std::sin(x / w * .9 * PI + .35) - .04 * x});
  int count = int(spine.size());
  // Leaves the first three and the last four vertebrae without ribs.
  for (int i = 3; i < count - 4; i++) {
    if (dice.chance(.12)) continue;
    // Ribs are longest, 260, at .45 of the spine and shorten to 110 towards both ends, before the
    // dice vary them.
    double mid = 1 - abs(double(i) / count - .45) * 1.8, length = (110 + 150 * clamp(mid, 0, 1)) * dice.real(.85, 1.1);
    double reach = dice.chance(.72) ? 1 : dice.real(.35, .7); // some are broken
    std::vector<Vec2> rib;
    for (int j = 0; j <= int(length * reach / 6); j++) {
      double t = j * 6 / length;
      rib.push_back(spine[size_t(i)] + Vec2{0, 5} + Vec2{-.32 * std::sin(.9 * PI * t) + .22 * t, .95 * t} * length);
    }
    // A broken rib ends blunt at 3, a whole one tapers to 1.6.
    stroke(rib, 4.2, reach < 1 ? 3 : 1.6);
  }
  stroke(spine, 5, 4);
  for (int i = 0; i < count; i++) {
    // The clamped indices let the first and last vertebra take their direction from the one
    // neighbour they have.
    Vec2 v = spine[size_t(i)], along = aim(spine[size_t(max(i - 1, 0))], spine[size_t(min(i + 1, count - 1))]),
         up{along.y, -along.x};
    double tilt = dice.real(-.25, .1);
    stroke({v + up * 4, v + up.turned(tilt) * 13, v + up.turned(1.6 * tilt) * 20}, 3.2, 1.2);
    stroke({v - along * 7, v + along * 7}, 6.5, 6.5);
    c.disc(int(v.x) - 3, int(v.y) - 3, 2.5, KNOB);
  }
  // The pass below writes to c, so it reads from this copy; otherwise haze would count as bone and
  // spread from itself.
  const Image was = c.image;
  auto bone = [&](int x, int y) { return was.get(x, y).a && was.get(x, y) != to8(DARK); };
  each(c, [&](int x, int y) { // frost on top of them, and a haze of ice round them
    // Bone here but none two rows up means the top two rows of a bone. The outline does not count
    // as bone.
    if (bone(x, y) && !bone(x, y - 2) && noise(x / 2, y, seed) > .3) c.set_px(x, y, Color("#e8f4fc"));
    if (was.get(x, y).a) return;
    int n = 0;
    for (Vec2 o : {Vec2{6, 0}, {-6, 0}, {0, 6}, {0, -6}, {12, 4}, {-12, -4}})
      n += was.get(x + int(o.x), y + int(o.y)).a > 0;
    // n is how many of the six probes hit something: one gives a threshold of .12 and an alpha of
    // .17, six give .72 and .42.
    if (n && noise(x, y, seed + 3) < .12 * n) c.set_px(x, y, Color(.75, .85, .95, .12 + .05 * n));
  });
  sink(c.image, .3, .85);
  return c;
}

// The key ymir appears again in clouds.cpp, for the mist, so keys are not unique across the files.
const Rows<FarSky> here{{"smithy", smithy}, {.key = "yard", .paint = yard, .draw = draw_torches},
  {"shattered", shattered, .75}, {"orrery", armillary, .6}, {"belt", belt},
  {.key = "ymir", .paint = bones, .order = 1}};
} // namespace
