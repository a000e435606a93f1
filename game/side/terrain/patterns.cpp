// The rock of every kind of ground: which painters make it, and those of masonry.
#include "game/side/terrain/pattern.hpp"
using PIX::noise;

// Paints the square of rock that a terrain style asks for. The constructor sets up the canvas and
// a finer scale of face colours, recipe() picks a painter by the style, and paint_pattern runs it
// and hands back the picture. Most recipes are short chains on one shared Pattern: the painter
// that fills the ground goes first, since moss, stains and cracks are laid over its pixels and
// some of them read the colours found there. Cell patterns come from voronoi and shards, which
// wrap around the side so that copies of the picture join.
Pattern::Pattern(const TerrainStyle &s) : style(s), r(s.r), side(s.size), area(side / 128 * (side / 128)) {
  color = Image(side, side);
  if (s.glow) glow = Image(side, side);
  // Each number is a place on the ramp: 2.3 is three tenths of the way from r[2] to r[3]. The last
  // one, 3.9, reads r[4], so the ramp needs at least five colours.
  for (double t : {1.9, 2.3, 2.65, 3., 3.25, 3.55, 3.9}) {
    size_t i = size_t(t);
    face.colors.push_back(to8(mix(Color(r[i]), r[i + 1], t - double(i))));
  }
}

Grain Pattern::voronoi(double x, double y, double cell, int seed, double squat, double uneven) const {
  // A whole number of cells must fit the side, or the pattern would not close. With side 256 and
  // cell 52 there are 5 cells of 51.2 pixels.
  int n = max(1, int(std::lround(side / cell)));
  double size = double(side) / n, near = 1e9, next = 1e9;
  const int reach = uneven > 0 ? 4 : 3; // large cells count from further off
  // With a reach of 3 this is the cell before the point's own. With 4 the window leans to the
  // nearer side: a point at 2.3 cells searches 0 to 3, one at 2.7 searches 1 to 4.
  auto first = [&](double t) { return int(std::floor(t / size - .5 * (reach - 3))) - 1; };
  int left = first(x), top = first(y);
  Grain g{};
  Vec2 behind;
  for (int j = top; j < top + reach; j++)
    for (int i = left; i < left + reach; i++) {
      // Cells beyond the border take the number, and so the noise, of those on the opposite side;
      // this makes the edges meet.
      int u = mod(i, n), v = mod(j, n), id = v * n + u;
      // Offset from the seed to the point. The margin of .05 keeps seeds off the cell walls, and a
      // squat above 1 makes heights count for more, so cells come out flatter.
      Vec2 off{
        x - (i + .05 + .9 * noise(u, v, seed)) * size, (y - (j + .05 + .9 * noise(u, v, seed + 1)) * size) * squat};
      double d = dot(off, off);
      // Taking a weight off the squared distance lets some cells grow at the cost of others while
      // their borders stay straight.
      if (uneven > 0) d -= uneven * size * size * noise(u, v, seed + 2);
      // The old nearest seed becomes the second one, so it has to be handed on before it is
      // overwritten.
      if (d < near) {
        next = near, near = d;
        g.next = g.id, g.id = id;
        behind = g.off, g.off = off;
      } else if (d < next)
        next = d, g.next = id, behind = off;
    }
  Vec2 way = g.off - behind; // from the own seed to the other one
  double length = max(way.length(), .01);
  // Distance to the border between the two seeds. With seeds 10 apart and the point 3 from its own
  // on the line between them, (49 - 9) / 20 = 2, and the border is indeed at 5. The floor on
  // length avoids a division by zero.
  g.edge = (next - near) / (2 * length);
  g.out = way / length;
  return g;
}

// Sheared by whole numbers, so that the edges still meet.
Grain Pattern::shards(double x, double y, double cell, int seed, Cell lean, double uneven) const {
  // Going down one full side moves x by lean.x whole sides, which voronoi wraps away.
  Grain g = voronoi(x + lean.x * y, y + lean.y * x, cell, seed, 1, uneven);
  // Edge and direction were measured in the sheared plane and are brought back to picture pixels.
  // With lean {1, 0} a border facing {1, 0} turns to {1, 1}, and a distance of 10 shrinks to 7.07.
  Vec2 out{g.out.x + lean.y * g.out.y, lean.x * g.out.x + g.out.y};
  double steep = out.length();
  g.edge /= steep, g.out = out / steep;
  // Undoes the shear exactly as long as one of the two leans is zero.
  g.off = {g.off.x - lean.x * g.off.y, g.off.y - lean.y * g.off.x};
  return g;
}

// The way of a crack: down, and now and then aside.
static Vec2 stagger(int step, int seed) {
  double way = noise(step, seed, 9);
  return {way < .35 ? -1 : way > .65 ? 1 : 0, 1};
}
void crack(Pattern &p, int x, int y, int steps, int seed) {
  walk(
    x, y, steps, [&](int i) { return stagger(i, seed); },
    [&](int, int x, int y) {
      // Dark line with a lit pixel at its lower right. Where the crack itself goes that way, the
      // next dark pixel covers the light one.
      p.set(x, y, p.r[1]);
      p.set(x + 1, y + 1, p.face[5]);
    });
}

namespace {
// Water has run down here, and left the joints clean.
void stains(Pattern &p, int seed) {
  p.scatter(8, seed + 40, [&](int i, int x, int y) {
    // Streaks are 2 to 4 pixels wide and fade out: the threshold falls from .9 towards .1 at the
    // lower end. Dividing the row by 3 holds the noise for three rows, which draws it out into
    // runs.
    int length = 10 + int(30 * noise(i, 3, seed + 40)), wide = 2 + i % 3;
    for (int j = 0; j < length; j++)
      for (int dx = 0; dx < wide; dx++)
        if (noise(x + dx, (y + j) / 3, seed) < .9 - .8 * j / length && p.get(x + dx, y + j) != p.r[1])
          p.lean(x + dx, y + j, p.r[2], .5);
  });
}

// Moss fills the joints first, then creeps over the faces.
void moss_patches(Pattern &p, int seed) {
  const Ramp &moss = PIX::ramp_colors("moss");
  for (int y = 0; y < p.side; y++)
    for (int x = 0; x < p.side; x++) {
      double m = .6 * p.vnoise(x, y, 32, seed) + .25 * p.vnoise(x, y, 8, seed + 1) + .15 * p.vnoise(x, y, 4, seed + 2);
      Rgba c = p.get(x, y);
      // Joints are known by their exact colour. Where hew has worn a joint its colour is mixed,
      // and it counts as face.
      bool joint = c == p.r[0] || c == p.r[1];
      // Joints need less moss noise than faces: at .60, leaving the small jitter aside, a joint is
      // .04 inside the patch while a face is still .05 outside.
      double in = m + .05 * (noise(x, y, seed + 3) - .5) - (joint ? .56 : .65); // thin at its rim
      if (in > 0) p.lean(x, y, moss[joint || in < .08 ? 2 : 3], in < .03 ? .25 : joint ? .6 : .45);
    }
}

void straw(Pattern &p, int seed) {
  Color stalk = mix("#d8c080", p.r[4], .5);
  p.scatter(30, seed + 9, [&](int i, int x, int y) {
    int way = noise(i, 3, seed + 9) > .5 ? 1 : -1;
    p.set(x, y, to8(stalk));
    p.set(x + way, y + (noise(i, 4, seed + 9) > .6), to8(darken(stalk, .2)));
  });
}

// Clay that somebody has smeared over the bricks, and that has partly come off again.
void plaster(Pattern &p, int seed) {
  // The three noises are worth up to 1.7 together, so a threshold of .9 covers somewhat under half
  // of the wall.
  auto thick = [&](int x, int y) {
    return p.vnoise(x, y, 64, seed + 11) + .5 * p.vnoise(x, y, 16, seed + 12) + .2 * p.vnoise(x, y, 4, seed + 13) > .9;
  };
  // Comparing with the neighbour up and to the left gives the clay thickness: its rim on that side
  // is lit, and the bare brick just past the opposite rim lies in shadow.
  p.fill([&](int x, int y) {
    if (!thick(x, y)) return thick(x - 1, y - 1) ? p.r[2] : p.get(x, y);
    return thick(x - 1, y - 1) ? p.rock(.5 + .4 * p.strokes(x, y, seed + 14), x, y) : p.r[4];
  });
}

// Lit above and on the left. Where the wall is worn, its relief is nearly gone: the eye rests there.
void hew(Pattern &p, const Block &b, int round, int seed) {
  for (int y = 0; y < b.h; y++)
    for (int x = 0; x < b.w; x++) {
      int px = b.x + x, py = b.y + y, right = b.w - 1 - x, low = b.h - 1 - y;
      // Noise up to .5 leaves the stone sharp, .75 and more wears it fully. Even then cut() keeps
      // three tenths of the edge colour.
      double worn = clamp(4 * (p.vnoise(px, py, 64, seed + 4) * .7 + p.vnoise(px, py, 16, seed + 5) * .3 - .5), 0, 1);
      double shade = .5 + .5 * (b.tone - .5) + .5 * p.strokes(px, py, seed + 2);
      Rgba c = p.rock(shade, px, py);
      auto cut = [&](Rgba to) { c = to8(mix(Color(c), to, 1 - .7 * worn)); };
      // The last column and row of a block are its joint. With round at 1 the four corner pixels
      // of the face join it; with 0 the sum is never below it. Shadow is tested before light, so
      // it wins where both meet.
      if (!right || !low || min(x, right - 1) + min(y, low - 1) < round)
        cut(p.r[1]);
      else if (right == 1 || low == 1)
        cut(p.r[2]);
      else if (!x || !y)
        cut(p.r[4]);
      p.set(px, py, c);
    }
}
} // namespace

void bricks(Pattern &p, double length, const std::vector<int> &heights, int seed) {
  // Blocks taller than 8 pixels pass 1 as round and lose their corners.
  courses(p, heights, length, seed, [&](const Block &b) { hew(p, b, b.h > 8, seed); });
  p.scatter(4, seed + 3, [&](int i, int x, int y) { crack(p, x, y, 4 + int(6 * noise(i, 4, seed)), seed + i); });
}

void granite(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.voronoi(x + 6 * p.wave(0, 2, 1, x, y), y + 5 * p.wave(3, 0, 0, x, y), 52, seed, 1.6, .45);
    // Borders that fail this test get neither crack nor rim, so neighbouring blocks run together
    // into larger ones.
    bool split = g.joint(seed) < .6;
    if (split && g.edge < 1) return p.r[1];
    double clump = p.vnoise(x, y, 4, seed + 3);
    double shade = .5 + .4 * (p.vnoise(x, y, 64, seed + 2) - .5) + .4 * (p.vnoise(x, y, 16, seed + 1) - .5) +
      (split ? .5 * g.rim(4) : 0);
    // Fine noise beyond either limit makes a light or dark speck; in between the broad shade
    // stands alone.
    return p.rock(shade + (clump > .8 ? .35 : clump < .17 ? -.35 : 0), x, y);
  });
}

namespace {
// So many worlds have gardens that each has its own earth.
void garden(Pattern &p) {
  // The seed hangs on the planet's name, so one planet keeps one earth. The remainder also keeps
  // the hash within an int.
  int seed = 17 + int(hash(p.style.planet) % 1000);
  if (p.style.heath == "heather") return peat(p, seed), boulders(p, seed);
  if (p.style.heath == "bracken") return dirt(p, seed), roots(p, seed);
  if (p.style.fungal) return dirt(p, seed), hyphae(p, seed);
  // Reached only without heather, bracken or fungus. A hash ending in 003 gives seed 20, and so
  // case 0.
  switch (p.style.planet == "glasir" ? 0 : seed % 5) {
  case 0: return dirt(p, seed), shell_plates(p, seed);
  case 1: return tilth(p, seed), boulders(p, seed);
  case 2: return peat(p, seed), roots(p, seed);
  case 3: return beach(p, seed), roots(p, seed);
  default: return dirt(p, seed), boulders(p, seed), roots(p, seed);
  }
}

using Recipe = void (*)(Pattern &p);
// A key and its painter. The lambdas capture nothing, which lets them turn into plain function
// pointers.
struct Named {
  const char *key;
  Recipe paint;
};
const Named KINDS[] = {
  {"temple", [](Pattern &p) { bricks(p, 32, {16}, 3), moss_patches(p, 3); }},
  {"sandstone",
    [](Pattern &p) {
      // The heights add up to 64.
      bricks(p, 26, {12, 10, 14, 12, 16}, 5);
    }},
  {"mudbrick", [](Pattern &p) { bricks(p, 20, {8}, 19), plaster(p, 19), straw(p, 19); }},
  {"silt", [](Pattern &p) { cracked(p, 23), straw(p, 23); }},
  {"aqueduct", [](Pattern &p) { bricks(p, 16, {8}, 7), stains(p, 7); }},
  {"town", [](Pattern &p) { stones(p, 4); }},
  {"jungle", [](Pattern &p) { dirt(p, 11), p.style.fungal ? hyphae(p, 11) : roots(p, 11); }},
  {"toxic", [](Pattern &p) { eaten(p, 13), spores(p, 13); }},
  {"lava", [](Pattern &p) { basalt(p, 9); }},
  {"clot", [](Pattern &p) { clot(p, 31); }},
  {"cerebral", [](Pattern &p) { folds(p, 33); }},
  {"enamel", [](Pattern &p) { enamel(p, 35); }},
  {"scalp", [](Pattern &p) { skin(p, 37); }},
  {"brow", [](Pattern &p) { skin(p, 39), hairs(p, 39); }},
  {"ice", [](Pattern &p) { glacier(p, 6); }},
  {"alien", [](Pattern &p) { bone(p, 31); }},
  {"desert", [](Pattern &p) { dunes(p, 2); }},
  {"travertine", [](Pattern &p) { travertine(p, 29), moss_patches(p, 29); }},
  {"radioactive", [](Pattern &p) { p.style.waste ? (dirt(p, 12), rubble(p, 12)) : breccia(p, 12); }},
  {"city", [](Pattern &p) { ferrocrete(p, 15); }},
  {"garden", garden},
  {"mine", [](Pattern &p) { seams(p, 19); }},
};
const Named CRUST_GROUNDS[] = {
  // what lies on natural rock tells what it is
  {"lichen", [](Pattern &p) { scree(p, 2); }},
  {"frost",
    [](Pattern &p) {
      // Slate gives this light colour only to joints below .35; the others stay r[2].
      slate(p, {0, 1}, p.r[5], 2);
    }},
  {"blacksand", [](Pattern &p) { beach(p, 2); }},
  {"mud", [](Pattern &p) { mud(p, 2); }},
  {"quartz", [](Pattern &p) { crystals(p, 6); }},
  {"sinter", [](Pattern &p) { sinter(p, 29); }},
  {"wrack", [](Pattern &p) { wrack(p, 29); }},
};
const Named SWARD_GROUNDS[] = {
  // by the sward's own name, or else by its rock
  {"coast",
    [](Pattern &p) {
      // Here the marked joints are r[1], the colour that stains steps around, so the streaks do
      // not cross them.
      slate(p, {1, 0}, p.r[1], 23), stains(p, 23);
    }},
  {"stubble", [](Pattern &p) { tilth(p, 23); }},
  {"burnt", [](Pattern &p) { charred(p, 11); }},
  {"peat", [](Pattern &p) { peat(p, 11); }},
  {"strata", [](Pattern &p) { strata(p, 23), stains(p, 23); }},
  {"chalk", [](Pattern &p) { chalk(p, 29); }},
  {"granite", [](Pattern &p) { granite(p, 31); }},
  {"dirt", [](Pattern &p) { dirt(p, 47), roots(p, 47); }},
};

// The first match wins: dressed stone, then the sward, the crust, the kind. A sward that no entry
// answers to falls through to the later tables.
Recipe recipe(const TerrainStyle &style) {
  if (style.dressed) return [](Pattern &p) { marble(p, 41); };
  // The order of the table decides when both the sward's key and its pattern would match.
  if (const Sward *s = sward(style.sward))
    for (const Named &g : SWARD_GROUNDS)
      if (among(g.key, std::string(s->key) + " " + s->pattern)) return g.paint;
  for (const Named &c : CRUST_GROUNDS)
    if (c.key == style.crust && style.kind != "sandstone") return c.paint;
  for (const Named &k : KINDS)
    if (k.key == style.kind) return k.paint;
  return [](Pattern &p) { panels(p, 21); }; // hulls, and whatever a room file makes up
}
} // namespace

Painted paint_pattern(const TerrainStyle &style) {
  // The glow picture stays empty unless the style asks for one.
  Pattern p(style);
  recipe(style)(p);
  return p;
}
