// Skies with one thing in them that one tells a friend about: a signpost planted on a moon, a moon for target practice,
// a spindle that winds up light, a rock cut open for its seam, a bough over everything, a snowflake, a ship in a
// bottle.
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"

using PIX::noise, PIX::snoise, PIX::dither;

namespace {
// Towards the light: up, left and out of the picture. Its length is about 1, which keeps lit()
// within its range.
constexpr double LIGHT[] = {-.6, -.55, .58};
double lit(Vec2 k) { // on a ball, from -1 to 1 over it
  // The third part is the height of the ball at k. The max keeps the root real for a k beyond the
  // rim.
  return k.x * LIGHT[0] + k.y * LIGHT[1] + std::sqrt(max(0, 1 - dot(k, k))) * LIGHT[2];
}
Rgba shade(const Ramp &ramp, double v, int x, int y) {
  // The dither moves v by up to half a colour either way. With five colours, v .5 always gives 2,
  // while v .6 gives 2 or 3 depending on the pixel. Anything below or above ends at the first or
  // last colour, so callers needn't keep v within 0 to 1.
  return ramp[size_t(clamp(int(v * double(ramp.size()) + .9 * dither(x, y) - .45), 0, int(ramp.size()) - 1))];
}

// --- Lanemeet: it tells the way, to whoever keeps left

struct Board {
  const char *text;
  int y, way; // on the post; where it points
};
constexpr Board BOARDS[] = {
  {"WHITEFLEET", 16, 1}, {"THE THRESHOLD", 44, -1}, {"THE PROOF LINE", 72, 1}, {"YOUR OTHER LEFT", 100, -1}};
// Both signpost and read_signpost use these, so the words stay on their boards when a size
// changes.
constexpr int POST = 150, BOARD_HIGH = 20, BOARD_LONG = 112, BOARD_BACK = 14; // pixels of the picture

Canvas signpost(const int *k) {
  const Ramp rock{"#14161c", "#22252c", "#363a40", "#52544f", "#78745f"},
    wood{"#1c1a1e", "#37302e", "#5c4c3e", "#8a7252"}, paint{"#12281f", "#1c3c2e", "#28523e", "#3c7054"};
  const int w = 300, h = 236, seed = k[0];
  Canvas c(w, h);
  c.disc(POST, 192, 42, [&](double dx, double dy, int x, int y) {
    double v = .12 + .8 * lit({dx, dy}) + .5 * (snoise(x, y, seed, 9) - .5);
    return shade(rock, v, x, y);
  });
  // The post is lit from the left: v falls from about 1.07 at x -5 to .17 at x 5. The boards come
  // later and cover it.
  for (int y = 4; y < 156; y++)
    for (int x = -5; x <= 5; x++)
      c.set_px(POST + x, y, shade(wood, .62 - .09 * x + .3 * (snoise(x, y / 9., seed + 2) - .5), x, y));
  for (const Board &b : BOARDS)
    for (int y = 0; y < BOARD_HIGH; y++) {
      // The middle row is the longest with 122 px, the top row has 112.
      int tip = BOARD_LONG + BOARD_HIGH / 2 - abs(y - BOARD_HIGH / 2); // it ends in a point
      for (int x = -BOARD_BACK; x < tip; x++) {
        bool edge = y == 1 || y == BOARD_HIGH - 2 || x == -BOARD_BACK + 1 || x >= tip - 2;
        // Noise stretched along the board looks like grain, and b.y in the seed gives each board
        // its own.
        double v = .7 - .35 * y / BOARD_HIGH + .35 * (snoise(x / 14., y / 2., seed + b.y) - .5);
        // way mirrors x, so a board that points left is the same drawing turned round.
        c.set_px(POST + b.way * x, b.y + y, edge ? wood[3] : shade(paint, v, x, y));
      }
    }
  c.outline("#07080e");
  sink(c.image, .3, .95);
  return c;
}
void read_signpost(Draw &d, const Sky &sky, Vec2 at) {
  for (const Board &b : BOARDS) {
    // The first board's middle is 150 + 98 / 2 = 199 in the picture. The picture is shown at twice
    // its size, so the words, 220 wide, start at 398 - 110 = 288.
    double middle = POST + b.way * (BOARD_LONG - BOARD_BACK) / 2.;
    d.text(b.text, at + Vec2{2 * middle - 110, 2. * b.y + 10},
      {.color = {.72, .7, .56, .85}, .align = Ink::CENTRE, .width = 220});
  }
  for (int i = 0; i < 26; i++) { // ships, as small as dust beside it
    double turn = .1 * (1 + noise(i, 1, 7)) * sky.t + TAU * noise(i, 2, 7), r = 40 + 260 * noise(i, 3, 7);
    Vec2 p = at + Vec2{2. * POST, 60 + 300 * noise(i, 4, 7)} + Vec2{r * std::cos(turn), 14 * std::sin(turn)};
    // In the upper half of its round a ship is behind the post and isn't drawn, unless it circles
    // so wide that it passes clear of it.
    if (std::sin(turn) > 0 || r > 250) dot(d, round(p), 2, fade(i % 3 ? Color("#ffe0a0") : "#ff7a5a", .8));
  }
}

// --- The Proof Line: everybody has had a go, and nobody has hit the middle

Canvas target(const int *k) {
  const Ramp white{"#1c1e1c", "#3a3e34", "#6e705a", "#a8a688", "#d8d4b4"},
    red{"#1c1012", "#401a1a", "#7c2c22", "#b84a30", "#e0785a"};
  const int side = 300, seed = k[0];
  const double R = 132;
  // bull is in radii of the ball. It lies off the middle, so the rings look painted on a ball that
  // is turned a little.
  const Vec2 mid{150, 150}, bull{-.16, -.08};
  struct Hit {
    Vec2 at;
    double r;
  };
  std::vector<Hit> hits;
  Rng dice{uint64_t(seed)};
  // Throws again until 46 hits lie outside the innermost ring, which is .24 wide. Most holes are
  // small; about one in seven may grow to .15.
  while (hits.size() < 46)
    if (Vec2 at = polar(dice.real(0, TAU), std::sqrt(dice.real())); distance(at, bull) > .24)
      hits.push_back({at, dice.real(.02, dice.chance(.15) ? .15 : .06)});
  Canvas c(paint(side, side, [&](int x, int y) -> Rgba {
    Vec2 q = (Vec2{x + .5, y + .5} - mid) / R;
    if (q.length() > 1 || distance(q, Vec2{.86, .62}) < .34 + .06 * snoise(x, y, seed, 7)) return {}; // a bite is gone
    // The ring's number and the way across it: distance .3 from the bull gives 1.25, so ring 1,
    // which is white, a quarter of the way out.
    double ring = distance(q, bull) / .24, light = .1 + .85 * lit(q) + .25 * (snoise(x, y, seed + 1, 5) - .5);
    const Ramp &own = int(ring) % 2 ? white : red;
    // The first hit in the list that covers the pixel decides, its raised edge included, so
    // earlier holes lie over later ones.
    for (const Hit &h : hits) {
      double far = distance(q, h.at) / h.r;
      if (far > 1.25) continue;
      if (far > 1) return shade(own, light + .25, x, y);
      // Inside a hole the light is the other way round: the wall at the lower right faces the
      // light, the one at the upper left is in shadow.
      return shade(white, (dot(q - h.at, {-.6, -.6}) < 0 ? .35 : .05) * max(light, .2), x, y);
    }
    return shade(own, light - (mod(ring, 1) < .05 ? .3 : 0), x, y);
  }));
  // Goes on with the same dice as the hits, so a change in their number moves these pieces too.
  for (int i = 0; i < 40; i++) { // what was shot off it
    Vec2 at = mid + Vec2{.86, .62} * R + polar(dice.real(0, TAU), dice.real(4, 52));
    c.disc(int(at.x), int(at.y), dice.real(.5, 4),
      [&](double dx, double dy, int x, int y) { return shade(white, .3 - .3 * (dx + dy), x, y); });
  }
  c.outline("#07080e");
  sink(c.image, .68, .95);
  return c;
}

// --- Spindle: the lamp-post's light is wound up here, a turn with each flash

constexpr Vec2 SPUN{210, 150}, UP{.42, -.907}; // the middle of its yarn; where its shaft points

Canvas spindle(const int *k) {
  const Ramp wood{"#16101e", "#2c2034", "#4c3848", "#7a5c5c", "#a88a78"},
    yarn{"#221a44", "#3c2e78", "#6450b8", "#9a86e8", "#dcd0ff"};
  const int seed = k[0];
  // Together with UP this gives the spindle's own axes, so all shapes below are measured along the
  // shaft and across it.
  const Vec2 side{-UP.y, UP.x};
  Canvas c(paint(420, 320, [&](int x, int y) -> Rgba {
    Vec2 q = Vec2{x + .5, y + .5} - SPUN;
    double up = dot(q, UP), off = dot(q, side);
    // Half the width of the yarn, over 126 px of shaft. The inner power moves the thickest place,
    // 46 px, down to about up -5, where the plain sine would have it at 11.
    double wound = up > -52 && up < 74 ? 46 * std::pow(std::sin(PI * std::pow((up + 52) / 126, .7)), .7) : 0;
    // The tests go from front to back: the whorl covers the yarn, and the yarn covers the shaft.
    if (Vec2 disc{off / 62, (up + 60) / 15}; disc.length() < 1) // its whorl, seen from a little above
      return shade(
        wood, .42 - .35 * disc.x + (disc.length() > .88 ? .3 : 0) + .2 * (snoise(off, up, seed, 8) - .5), x, y);
    // Where there is no yarn, wound is 0 and this can't hold, so the divisions below are never by
    // zero.
    if (abs(off) < wound) {
      // Each thread is 5 px high and curves, as the middle is 9 px ahead of the edges. Its first
      // three tenths are dark, which parts it from the next.
      double turn = up + 9 * std::sqrt(1 - off * off / (wound * wound)), thread = mod(turn, 5) / 5;
      return shade(
        yarn, .62 - .5 * off / wound * .8 - (thread < .3 ? .3 : 0) + .12 * (noise(int(turn / 5), 1, seed) - .5), x, y);
    }
    // The shaft is 5 px to each side at the middle and thins towards both ends, to about 2.3 at
    // the top.
    double wide = 5 - abs(up) / 50;
    if (up > -146 && up < 134 && abs(off) < wide) return shade(wood, .55 - .4 * off / wide, x, y);
    return {};
  }));
  c.outline("#07060e");
  sink(c.image, .35, .95);
  return c;
}
void draw_thread(Draw &d, const Sky &sky, Vec2 at) { // it comes in from far away, and shines while the beam passes
  const Star *s = stars.first();
  // The beam has two ends, so it passes every half turn, and off is the angle since or until then.
  // The flash comes fast and goes slowly: .5 before it is nearly 0, .5 after it is still .33.
  // Without a star it stays at about .11.
  double off = s ? std::remainder(s->beam() - .6, PI) : 1, flash = off > 0 ? std::exp(-2.2 * off) : std::exp(12 * off);
  Vec2 from = at + (SPUN + UP * 68) * 2, last = from;
  for (int i = 1; i <= 90; i++) {
    double k = i / 90.;
    // All the swaying is multiplied by k, so the thread stays fixed to the yarn and moves most at
    // its far end.
    Vec2 p = from + Vec2{-1250 * k, 40 * std::sin(3 * k) + 260 * k * k + 10 * std::sin(9 * k - .7 * sky.t) * k};
    d.line(round(last), round(p), fade("#b8a4ff", (.22 + .6 * flash) * (1 - .6 * k)), 2);
    // Sparks run towards the spindle, a fifth of the thread apart; one would need 4 s for its
    // whole length.
    if (mod(k + .25 * sky.t, .2) < .02) dot(d, round(p) - Vec2{1, 1}, 4, fade("#f0e8ff", .8 * (1 - .6 * k)));
    last = p;
  }
  Vec2 yarn = at + SPUN * 2;
  for (double r : {150., 100., 60.}) d.disc(yarn, r, fade("#a890ff", .07 * flash));
}

// --- Seamfield: the seam went on, so they did

Canvas quarry(const int *k) {
  const Ramp rock{"#12141c", "#1e222e", "#323848", "#4e5668", "#7a8294"},
    blue{"#123a5e", "#1f6a9c", "#4ab0e0", "#b8ecff"};
  const int w = 340, h = 290, seed = k[0];
  const double R = 122;
  const Vec2 mid{170, 160};
  Canvas c(paint(w, h, [&](int x, int y) -> Rgba {
    Vec2 q = (Vec2{x + .5, y + .5} - mid) / R;
    // The outline is 1 give or take .07, by the angle. Dividing by it makes r 1 exactly at the
    // edge.
    double lump = 1 + .14 * (snoise(4 * angle(q) + 30, 2, seed) - .5), r = q.length() / lump;
    if (r > 1) return {};
    double rough = .35 * (snoise(x, y, seed + 1, 12) - .5) + .2 * (snoise(x, y, seed + 2, 4) - .5);
    Vec2 in = q - Vec2{.2, -.05}; // the pit, in steps, seen from above
    // 0 in the middle of the pit and 1 at its rim, an ellipse of .62 by .41 radii with a rough
    // edge.
    double pit = Vec2{in.x, 1.5 * in.y}.length() / .62 + .1 * (snoise(x, y, seed + 3, 26) - .5);
    double seam = abs(q.y - .1 - .35 * q.x - .12 * std::sin(5 * q.x + seed));
    // Outside the pit the same seam shows as a thin line, so it visibly runs on through the rock.
    if (pit > 1) return seam < .014 ? blue[1] : shade(rock, .12 + .8 * lit(q / lump) + rough, x, y);
    // Six steps down. pit .5 is 3.0, the floor of step 3; pit .65 is 3.9, so past .78 and on a
    // wall. Floors grow darker towards the middle.
    double step = std::floor(pit * 6), in_step = mod(pit * 6, 1);
    // Comes before the walls, so the seam cuts through them. It is widest at the deepest point, .1
    // against .05 at the rim.
    if (seam < .05 + .05 * (1 - pit)) return shade(blue, .95 - 9 * seam + .4 * (snoise(x, y, seed + 4, 3) - .5), x, y);
    if (in_step > .78) return shade(rock, in.y > 0 ? .75 : .1, x, y); // walls: the far ones lie in shadow
    return shade(rock, .18 + .07 * step + .5 * rough, x, y);
  }));
  auto tower = [&](Vec2 foot, double high) { // with its winding wheel
    Vec2 top = foot - Vec2{0, high};
    for (int side : {-1, 1}) c.line(foot + Vec2{side * high / 4, 0}, top, "#5a6274");
    for (double y = 4; y < high; y += 6) {
      // The rungs shrink just as the legs close in: each reaches (high - y) / 4 to the side.
      Vec2 rung = mix(foot, top, y / high), out{(high - y) / 4, 0};
      c.line(rung - out, rung + out, "#3a4254");
    }
    // On the largest wheel, with radius 8, a step is .64 px, so the dots leave no holes.
    for (double a = 0; a < TAU; a += .08) c.dot(top + polar(a, high / 5), "#8a92a4");
    for (int i = 0; i < 3; i++) c.line(top + polar(i * PI / 3, high / 5), top - polar(i * PI / 3, high / 5), "#6a7284");
  };
  tower({104, 66}, 40), tower({228, 58}, 26), tower({60, 112}, 18);
  c.outline("#07080e");
  sink(c.image, .3, .95, true);
  return c;
}
void draw_lifts(Draw &d, const Sky &sky, Vec2 at) { // lamps that go round the pit, a shift at a time
  for (int i = 0; i < 40; i++) {
    double ring = .25 + .15 * (i % 5), turn = (i % 2 ? .05 : -.05) * sky.t + TAU * noise(i, 1, 31);
    // (194, 154) is the pit's middle: 170 + .2 * 122 and 160 - .05 * 122. 75 px is its half width
    // and .66 its flatness, so a change to the pit in quarry must be made here too.
    Vec2 p = Vec2{194, 154} + polar(turn, ring * 75) * Vec2{1, .66};
    dot(d, round(at + p * 2), 2, fade(i % 4 ? Color("#ffd890") : "#9ae0ff", .55 + .4 * std::sin(2 * sky.t + i)));
  }
}

// --- Underbough: what everything here is under

Canvas bough(const int *k) {
  const Ramp bark{"#100f0e", "#1e1a16", "#362c20", "#56462e", "#7c6a42"},
    leaf{"#0c1c12", "#16321c", "#28522a", "#4a7c38", "#8cb850"};
  const int w = 700, h = 250, seed = k[0];
  Canvas c(w, h);
  Rng dice{uint64_t(seed)};
  auto puff = [&](Vec2 at, double r, double light) {
    c.disc(int(at.x), int(at.y), r, [&](double dx, double dy, int x, int y) -> Rgba {
      double edge = dx * dx + dy * dy + .7 * (snoise(x, y, seed + 5, 4) - .3);
      // Pixels beyond the ragged edge get back what they had; an empty one would cut a hole into
      // whatever lies behind the leaves.
      if (edge > 1) return c.get_px(x, y);
      return shade(leaf, light - .25 * dx - .4 * dy + .6 * (snoise(x, y, seed + 6, 3) - .5), x, y);
    });
  };
  // The middle of the bough. Leaves, twigs and bark all measure from it, so they move along when
  // its shape changes.
  auto line = [](double x) { return Vec2{x, 74 + .11 * x * (1 - x / 900) + 14 * std::sin(x / 74)}; };
  for (int i = 0; i < 150; i++) // behind it
    puff(line(dice.real(0, w)) + Vec2{0, dice.real(-66, 24)}, dice.real(8, 24), .2);
  std::vector<Vec2> way;
  std::vector<double> wide;
  // Starts left of the picture, so the bough comes in from outside it, and thins from 30 to 4 on
  // the way to the right.
  for (int x = -10; x <= w; x += 20) way.push_back(line(x)), wide.push_back(mix(30, 4, clamp(x / 690., 0, 1)));
  auto wood = [&](double, double dy, int x, int y) {
    // How far the pixel is from the bough's middle, in half widths, with the same thinning as
    // above. Twigs use this too: they hang below the line, so they turn darker the farther down
    // they go.
    double over = (y - line(x).y) / mix(30, 4, clamp(x / 690., 0, 1));
    return shade(bark, .42 - .3 * over + .05 * dy + .6 * (snoise(x / 16., y / 2.5, seed + 1) - .5), x, y);
  };
  c.limb(way, wide, wood);
  for (int i = 0; i < 9; i++) { // twigs hang from it, with a lamp or a fruit at their ends
    Vec2 from = line(60 + 68 * i + dice.real(-20, 20)), to = from + Vec2{dice.real(-12, 30), dice.real(50, 112)};
    c.limb({from, mix(from, to, .5) + Vec2{8, 0}, to}, {5, 3, 1}, wood);
    for (int j = 0; j < 5; j++) puff(mix(from, to, dice.real(.35, 1)) + Vec2{dice.real(-9, 9), 0}, dice.real(4, 9), .5);
  }
  // These come last and sit before the wood, above its middle line, so that the bark below stays
  // visible.
  for (int i = 0; i < 120; i++) {
    double x = dice.real(0, w);
    puff(line(x) + Vec2{0, dice.real(-58, -14)}, dice.real(6, 19), .5);
  }
  // The last 90 px fade out, at x 655 to one half, since the leaves would otherwise end in a
  // straight cut at the picture's edge.
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++)
      if (Rgba p = c.get_px(x, y); p.a) c.set_px(x, y, fade(Color(p), clamp((w - x) / 90., 0, 1)));
  sink(c.image, .42, .95);
  return c;
}
void draw_glowworms(Draw &d, const Sky &sky, Vec2 at) {
  for (int i = 0; i < 46; i++) {
    Vec2 p = at + Vec2{1380 * noise(i, 1, 41), 70 + 330 * noise(i, 2, 41)} + polar(.25 * sky.t + i, 9);
    double on = std::sin(.6 * sky.t + 2.3 * i);
    // Below 0 the worm is dark, so each one is out for half of its time.
    if (on > 0)
      dot(d, round(p) - Vec2{1, 1}, 4, fade("#c8ff80", .18 * on)), dot(d, round(p), 2, fade("#f4ffb8", .85 * on));
  }
}

// --- Hoar: one flake, and no two alike

Canvas snowflake(const int *k) {
  const Ramp ice{"#16263c", "#284668", "#4a7aa4", "#86b8d8", "#e4f6ff"};
  const int side = 300, seed = k[0];
  Canvas c(paint(side, side, [&](int x, int y) -> Rgba {
    Vec2 q = (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(.16);
    // Folds the plane into one wedge: an angle of 70 degrees becomes 10, and -10 does too. One arm
    // drawn here appears six times, each the same on both sides.
    double a = abs(std::remainder(angle(q), TAU / 6)), along = q.length() * std::cos(a), off = q.length() * std::sin(a);
    double best = -1; // how far within an arm, by its half width
    auto arm = [&](double u, double v, double length, double half) {
      // 1 on the arm's middle line, 0 at its edge and below 0 outside. The arm narrows to half its
      // width at the tip, and where arms cross, the greater value wins.
      if (u > -1 && u < length) best = max(best, 1 - abs(v) / (half * (1 - .5 * u / length)));
    };
    arm(along, off, 142, 5.5);
    for (int i = 0; i < 7; i++) { // branches stand off at a sixth of the turn, as long as its luck was
      double root = 22 + 17 * i, length = (i == 6 ? 14 : 16 + 34 * noise(i, 1, seed)) * (1 - .05 * i);
      // Turned back by a sixth, the branch lies along x and the same arm() can measure it.
      Vec2 b = (Vec2{along - root, off}).turned(-TAU / 6);
      arm(b.x, b.y, length, 3.6);
    }
    // Within the wedge a fixed `along` is a straight edge, so the plate is a hexagon. Two of its
    // bands are bright.
    if (along < 26) best = max(best, along > 22 || (along > 11 && along < 14) ? .8 : .25); // a plate in its middle
    if (best < 0) return {};
    double light = .35 + .45 * best - .25 * (q.x + q.y) / 150 + .25 * (snoise(x, y, seed + 2, 5) - .5);
    return shade(ice, light, x, y);
  }));
  c.outline("#0a1020");
  sink(c.image, .4, .85);
  return c;
}
void draw_glints(Draw &d, const Sky &sky, Vec2 at) {
  for (int i = 0; i < 22; i++) {
    // Lit for the first quarter of a round only, brightest an eighth in. A round takes about 2.9
    // s, so a glint lasts some .7 s.
    double on = 1 - abs(mod(.35 * sky.t + noise(i, 1, 51), 1) * 8 - 1);
    if (on <= 0) continue;
    // The picture was sampled with a turn of .16, so its arms lie at -.16, and the glints must use
    // that angle. At most 276 px out, they stay within the arm's 284.
    Vec2 p = round(at + Vec2{300, 300} + polar(-.16 + TAU / 6 * (i % 6), 40 + 236 * noise(i, 2, 51)));
    double r = std::floor(2 + 5 * on);
    d.rect({p - Vec2{r, 0}, Vec2{2 * r + 1, 1}}, fade({}, .8 * on))
      .rect({p - Vec2{0, r}, Vec2{1, 2 * r + 1}}, fade({}, .8 * on));
  }
}

// --- The Ebb: it turned up here, like everything else

constexpr double LIES = -.2; // the bottle

Canvas bottle(const int *k) {
  const Ramp glass{"#10241f", "#1c4038", "#2f6a5c", "#62a890", "#c8f4e0"},
    sea{"#0e2434", "#1a4258", "#2f6c84", "#7ab8c4"}, hull{"#1c1410", "#40291c", "#6e4a2c", "#a07a48"},
    sail{"#4a463c", "#8a8270", "#c8bea0", "#f0e8cc"}, cork{"#2a1c14", "#5a4028", "#8a6a44", "#b89a68"};
  const int w = 420, h = 220, seed = k[0];
  Canvas c(paint(w, h, [&](int x, int y) -> Rgba {
    // From here on x runs along the bottle and y across it, however it lies.
    Vec2 q = (Vec2{x + .5, y + .5} - Vec2{w, h} / 2).turned(-LIES);
    // Half the bottle's width: 62 in the body, 17 in the neck, and 4 more at the lip. The next
    // line rounds the bottom, down to 0 at x -176.
    double neck = smoothstep(74, 118, q.x), half = mix(62, 17, neck) + (q.x > 158 && q.x < 168 ? 4 : 0);
    if (q.x < -150) half *= std::sqrt(max(0, 1 - std::pow((-150 - q.x) / 26, 2)));
    // Has to come before the test for outside, as the cork sticks out of the neck, from 168 to
    // 190.
    if (q.x > 150 && q.x < 190 && abs(q.y) < 13)
      return shade(cork, .6 - .03 * q.y + .4 * (snoise(x, y, seed, 3) - .5), x, y);
    if (q.x < -176 || q.x > 168 || abs(q.y) > half) return {};
    // Pixels to the nearest glass, from the side or the bottom; the outer 3.5 are drawn as the
    // wall.
    double rim = 1 - abs(q.y) / half, edge = min(rim * half, q.x + 178);
    if (edge < 3.5) return shade(glass, q.y < 0 ? .95 : .45, x, y);
    if (abs(q.y + .66 * half) < 2.5 && q.x > -130 && mod(q.x, 90) > 12) return glass[4]; // it shines along its back
    // Inside, on a sea of its own, a ship that is still going somewhere.
    Vec2 s = q + Vec2{34, 0};
    double waves = 20 + 3 * std::sin(q.x / 9) + 2 * std::sin(q.x / 4 + 1);
    double keel = 26 - .0045 * s.x * s.x;
    // Deck and keel both curve up towards the ends. At the middle the hull goes from 8 to 26, and
    // the sea hides all that is more than 5 below the waves.
    if (abs(s.x) < 52 && s.y > 8 - .0035 * s.x * s.x && s.y < keel && s.y < waves + 5)
      return shade(hull, .7 - .04 * (s.y - 4) - (mod(s.y, 4) < 1 ? .25 : 0), x, y);
    for (auto [mast, high] : {std::pair{-28., 38.}, {4., 48.}, {32., 34.}}) {
      double up = 8 - s.y, off = s.x - mast;
      if (up < 0 || up > high) continue;
      if (abs(off) < 1) return hull[1];
      // Each mast carries three sails, one per third of its height, with a gap below each. They
      // narrow towards the top and bulge to the right.
      double part = mod(up, high / 3) / (high / 3), wide = 15 * (1 - .45 * up / high);
      if (up > 5 && part > .14 && off > -wide && off < wide + 4 * std::sin(PI * part))
        return shade(sail, .55 + .35 * part - .02 * off, x, y);
    }
    if (q.y > waves)
      return shade(
        sea, q.y < waves + 2 ? .95 : .6 - .012 * (q.y - waves) + .3 * (snoise(x, y / 2., seed, 7) - .5), x, y);
    // What is left is empty glass, a little see-through so that the sky shows behind the ship.
    return to8(fade(Color(shade(glass, .1 + .25 * (1 - rim), x, y)), .55));
  }));
  c.outline("#060c10");
  sink(c.image, .55, .95);
  return c;
}

// The 2 is the scale at which draw_far shows the picture. read_signpost, draw_thread, draw_lifts
// and draw_glints multiply by the same 2, so changing it here alone would move their lights off
// the picture.
const Rows<FarSky> here{{"lanes", signpost, 1, 2, {260, 30}, read_signpost, -1},
  {"range", target, 1, 2, {270, 0}, nullptr, -1}, {"pulsar", spindle, 1, 2, {270, 20}, draw_thread},
  {"belt", quarry, 1, 2, {230, 0}, draw_lifts, 1}, {"rays", bough, 1, 2, {0, -60}, draw_glowworms},
  {"comets", snowflake, .9, 2, {230, 20}, draw_glints, -1}, {"tides", bottle, 1, 2, {330, 70}}};
} // namespace
