// Ground that was laid down in beds, and earth with what lies in it.
#include "game/side/terrain/pattern.hpp"
using PIX::noise;

namespace {
// Beds from top to bottom, each with waves of its own, that fill the square and go on below.
struct Bed {
  // In pixels of the square, but for the phase, in radians, and the shade, 0 to 1. `top` is the
  // row before any bending.
  double top, swing, phase, shade;
  // 1 to 3 whole waves across the square, so that the bed meets itself at the right edge.
  int waves;
  double mark; // 0 to 1: some are hard, or hold ice
};
struct Beds {
  std::vector<Bed> list;
  // Column after column, all beds of one together: bed i of column x is at x * list.size() + i.
  std::vector<double> tops; // of each column
  struct Place {
    size_t n;
    // These refer into `list`: a Place must not outlive its Beds.
    const Bed &bed, &below;
    double off, left; // from its top, and to the next
    double flat;      // the row it would have if the beds lay flat
  };
  // Beds are `least` to `least + more` thick, added until no more than `least` is left, then
  // scaled to fill the square exactly. With a side of 256 and a least of 5, a bed at 250 is still
  // added; if it ends at 260, all tops shrink by 256 / 260 and it starts at about 246.
  Beds(const Pattern &p, double least, double more, double swing, double lift, int seed) {
    double y = 0;
    for (int i = 0; y < p.side - least; i++) {
      list.push_back({y, swing * (.4 + .6 * noise(i, 8, seed)), TAU * noise(i, 10, seed), noise(i, 11, seed),
        1 + int(2.99 * noise(i, 9, seed)), noise(i, 12, seed)});
      y += least + more * noise(i, 7, seed);
    }
    for (Bed &b : list) b.top *= p.side / y;
    // `swing` bends each bed by itself; `lift` moves all beds of a column together, which folds
    // them.
    for (int x = 0; x < p.side; x++)
      for (const Bed &b : list)
        tops.push_back(b.top + b.swing * p.wave(b.waves, 0, b.phase, x, 0) +
          lift * (p.wave(1, 0, .7, x, 0) + .3 * p.wave(2, 0, 2.1, x, 0)));
  }
  // The bed is the one whose top lies the shortest way above y, counted round the edge. With a
  // side of 256, tops at 20 and 250 and y = 3, the ways are 239 and 9, so the bed from 250 goes on
  // here.
  Place at(const Pattern &p, int x, int y) const {
    size_t n = list.size(), best = 0, column = size_t(x) * n;
    double off = 1e9;
    for (size_t i = 0; i < n; i++)
      if (double d = mod(y - tops[column + i], double(p.side)); d < off) off = d, best = i;
    size_t next = (best + 1) % n;
    // `flat` is counted from the unbent top, so strokes drawn along it bend with the bed.
    return {best, list[best], list[next], off, mod(tops[column + next] - y, double(p.side)), list[best].top + off};
  }
};
} // namespace

void strata(Pattern &p, int seed) {
  Beds beds(p, 5, 14, 3, 3, seed);
  p.fill([&](int x, int y) {
    auto [n, bed, below, off, left, flat] = beds.at(p, x, y);
    // The last row above a hard bed is dark and the hard bed's own first row is lightened, so it
    // stands out as a ledge.
    if (below.mark > .45 && left <= 1) return p.r[2];
    double shade = .2 + .6 * bed.shade + .35 * p.strokes(x, flat, seed + 1) - .01 * off;
    if (off < 1 && bed.mark > .45) shade += .4;
    return p.rock(shade, x, y);
  });
  p.scatter(5, seed + 5, [&](int, int x, int y) { // pits
    p.set(x, y, p.r[1]), p.set(x + 1, y, p.r[2]);
    p.set(x, y + 1, p.r[4]), p.set(x + 1, y + 1, p.r[4]);
  });
  p.scatter(4, seed + 6, [&](int i, int x, int y) { // flat pebbles
    int half = 2 + int(3 * noise(i, 5, seed + 6));
    for (int dx = -half; dx <= half; dx++) {
      p.set(x + dx, y, p.r[dx >= half - 1 ? 2 : 3]);
      if (abs(dx) < half) p.set(x + dx, y - 1, p.r[dx < 0 ? 4 : 3]), p.set(x + dx, y + 1, p.r[1]);
    }
  });
}

// Dunes that turned to stone: each keeps the slopes down which its sand ran.
void dunes(Pattern &p, int seed) {
  Beds beds(p, 24, 34, 5, 7, seed);
  // Stripes are 8 pixels wide; counted round by this number, the one cut by the right edge keeps
  // its shade at the left.
  const int SLOPES = p.side / 8;
  p.fill([&](int x, int y) {
    auto [n, bed, below, off, left, flat] = beds.at(p, x, y);
    if (left <= 1) return p.r[2];
    // `u` goes from 0 at the top of the bed to 1 at its foot, and `run` is how far the slope has
    // moved sideways by then. In a bed 40 thick that is about 27 pixels halfway and 120 at the
    // foot, so slopes flatten as they go down.
    double thick = off + left, u = off / thick, run = thick * (1.1 * u + 1.9 * u * u * u * u);
    double slope = (x + (bed.mark < .7 ? -run : run) + 5 * p.vnoise(x, y, 32, seed + 3)) / 8;
    // floor and not a bare cast: below zero a cast would round up towards it and make one stripe
    // twice as wide.
    int at = int(std::floor(slope));
    double shade = .5 + .3 * (bed.shade - .5) + .45 * (noise(mod(at, SLOPES), int(n), seed) - .5);
    return p.rock(shade + .2 * p.strokes(x, y, seed + 1) + (off < 1 ? .3 : slope - at < .16 ? .2 : 0), x, y);
  });
  p.scatter(5, seed + 5, [&](int, int x, int y) { // pits
    p.set(x, y, p.r[1]), p.set(x + 1, y, p.r[2]);
    p.set(x, y + 1, p.r[4]), p.set(x + 1, y + 1, p.r[4]);
  });
}

void chalk(Pattern &p, int seed) {
  // 23 beds fit the square exactly, so the joints meet at its top and bottom.
  const double BED = p.side / 23.;
  auto bend = [&](int x) { return 26 * p.vnoise(x, 0, 64, seed + 3); };
  p.fill([&](int x, int y) {
    double bed = mod(y + bend(x) + 3 * p.vnoise(x, y, 8, seed + 4), BED);
    double shade = .45 + .4 * (p.vnoise(x, y, 64, seed) - .5) + .3 * p.strokes(x, y, seed + 1);
    bool open = p.vnoise(x, y, {32, 16}, seed + 2) > .55; // elsewhere the beds have grown together
    return p.rock(shade - (open && bed < 1 ? .4 : 0) + (open && bed >= 1 && bed < 2 ? .2 : 0), x, y);
  });
  // Flints lie in rows, a few together, along some of the beds.
  p.scatter(4, seed + 5, [&](int i, int x, int y) {
    // Rounded down to each third bed: a point in bed 7 goes to bed 6. Taking bend() away again
    // undoes what the fill added, so the row of flints follows its bed.
    int bed = int(y / BED) / 3 * 3;
    for (int k = 0; k < 4; k++) {
      int fx = x + k * 13 + int(8 * noise(i, k, seed + 6)), fy = int((bed + .6) * BED - bend(mod(fx, p.side)));
      double big = noise(i, k, seed + 7), w = 2 + 6 * big * big, h = 1.5 + 2 * big;
      for (int dy = -5; dy <= 5; dy++)
        for (int dx = -10; dx <= 10; dx++) {
          double d = std::hypot(dx / w, dy / h) + .3 * (p.vnoise(fx + dx, fy + dy, 4, seed + 8) - .5);
          if (d < 1)
            p.set(fx + dx, fy + dy, dx + dy < -.5 * w ? p.r[2] : p.r[1]);
          else if (d < 1.4)
            p.set(fx + dx, fy + dy, p.r[4]);
        }
    }
  });
}

void peat(Pattern &p, int seed) {
  auto bend = [&](int x, int y) { return y + 3 * p.wave(2, 0, 1, x, 0) + 2 * p.wave(5, 1, 0, x, y); };
  p.fill([&](int x, int y) {
    double flat = bend(x, y), bed = p.vnoise(x, flat, {64, 16}, seed + 6);
    int row = mod(int(std::floor(flat)), p.side), dash = 5 + int(5 * noise(row, 11, seed));
    // Whole division gives all pixels of a dash one number, hence one fibre. The shift by row
    // keeps the ends from lining up. With dashes of 6 in row 2, x from 2 to 7 all give 2.
    double fibre = noise(mod(x + row * 5, p.side) / dash, row, seed + 1);
    double shade = .15 + .5 * smoothstep(.25, .75, bed) + .35 * p.strokes(x, flat, seed);
    return p.rock(shade + .3 * (fibre > .93) - .3 * (fibre < .07), x, y);
  });
  p.scatter(3, seed + 3, [&](int i, int x, int y) { // the rootlets of what grew here
    // The part that leads down is fixed and only the sideways part varies, so a rootlet cannot
    // turn up.
    auto turn = [&](int k) { return Vec2{1.4 * (noise(i, k, seed + 4) - .5), 1}; };
    walk(x, y, 9 + int(16 * noise(i, 3, seed + 3)), turn,
      [&](int k, int x, int y) { p.set(x, y, k % 5 ? p.face[6] : p.face[4]); });
  });
}

// Folded measures with coal between them, and a blue ore that shines.
void seams(Pattern &p, int seed) {
  const Ramp VEIN{"#0e2a4a", "#1e5a8a", "#3a9ad8", "#8ae0ff", "#e0faff"}, coal = material_ramp("#22222c");
  Beds beds(p, 8, 18, 3, 26, seed);
  p.fill([&](int x, int y) {
    auto [n, bed, below, off, left, flat] = beds.at(p, x, y);
    if (bed.mark > .86) {
      double shine = p.strokes(x, flat, seed + 3);
      return left <= 1 || shine < -.1 ? coal[1] : shine > .3 ? coal[4] : coal[2];
    }
    if (left <= 1) return p.r[1];
    return p.rock(.25 + .5 * bed.shade + .4 * p.strokes(x, flat, seed + 1) + (off < 1 ? .35 : 0), x, y);
  });
  p.scatter(3, seed + 5, [&](int i, int x, int y) { crack(p, x, y, 4 + int(7 * noise(i, 3, seed + 5)), seed + i); });
  p.scatter(1, seed + 6, [&](int i, int x, int y) {
    // The vein keeps to the bed it was dropped in: it looks up that bed's top in each column and
    // runs 3 pixels below it, through all the folds.
    size_t n = beds.at(p, x, y).n;
    int length = 8 + int(50 * std::pow(noise(i, 8, seed), 1.6));
    for (int j = 0; j < length; j++) {
      int px = x + j, py = int(beds.tops[size_t(mod(px, p.side)) * beds.list.size() + n]) + 3;
      // 0 at the start and highest in the middle, times .5 to 1.5. It sets how many rows are
      // painted, two to four; below .15 every other pixel is left out, so the vein frays into
      // dots.
      double swell = (1 - abs(2. * j / length - 1)) * (.5 + p.vnoise(px, 0, 8, seed + 11));
      if (swell < .15 && j % 2) continue;
      p.set(px, py, VEIN[2]), p.set(px, py + 1, VEIN[1]);
      p.shine(px, py, VEIN[j % 3 ? 3 : 2]);
      if (swell > .45) p.set(px, py - 1, VEIN[1]);
      if (swell > .7) p.set(px, py + 2, VEIN[0]);
      if (swell > .4 && noise(j, i, seed + 9) > .8) { // a crystal
        p.set(px, py - 1, VEIN[3]), p.set(px + 1, py - 2, VEIN[4]), p.set(px, py - 2, VEIN[2]);
        p.shine(px, py - 1, VEIN[4]), p.shine(px + 1, py - 2, VEIN[4]);
      }
    }
  });
}

namespace {
void pebble(Pattern &p, int px, int py, double rad) {
  int reach = int(std::ceil(rad)) + 1;
  for (int dy = -reach; dy <= reach; dy++)
    for (int dx = -reach; dx <= reach; dx++) {
      // Rows count for more than columns, which flattens the stone: with a radius of 4 it reaches
      // 4 pixels sideways and 3 up. Light comes from the upper left, and the lower rim is darkest.
      double d = std::hypot(dx, 1.3 * dy), side = (dx + dy) / rad;
      if (d > rad + .6) continue;
      bool low = d > rad - .4 && dy >= 0;
      p.set(px + dx, py + dy, low ? p.r[1] : side < -.6 ? p.r[4] : side > .5 ? p.r[2] : p.r[3]);
    }
}
} // namespace

void dirt(Pattern &p, int seed) {
  p.fill([&](int x, int y) { // crumbs that stick together
    // The point looked up is pushed by up to 6 pixels each way, which crumbles the outlines. Only
    // joints below .4 get a rim, so the other crumbs look grown together.
    Grain g = p.voronoi(x + 6 * p.vnoise(x, y, 8, seed + 7), y + 6 * p.vnoise(x, y, 8, seed + 8), 16, seed, 1.3);
    double broad = .6 * p.vnoise(x, y, 64, seed + 5) + .4 * p.vnoise(x, y, 32, seed + 6);
    double shade = .45 + .8 * (broad - .5) + .2 * (g.tone(seed) - .5) + .3 * p.strokes(x, y, seed + 1);
    return p.rock(shade + (g.joint(seed) < .4 ? .25 * g.rim(5) : 0), x, y);
  });
  p.scatter(12, seed + 3, [&](int i, int x, int y) { pebble(p, x, y, 1 + 2 * noise(i, 3, seed + 3)); });
  p.scatter(2, seed + 12, [&](int i, int x, int y) { pebble(p, x, y, 4.5 + 3 * noise(i, 3, seed + 12)); });
}

// Sand in the streaks that the tides left, and banks of shingle in it.
void beach(Pattern &p, int seed) {
  // Shared by the streaks and the shingle, so that the banks run with the sand.
  auto bend = [&](int x, int y) { return y + 22 * p.vnoise(x, y, 64, seed + 7) + 5 * p.vnoise(x, y, 16, seed + 8); };
  p.fill([&](int x, int y) {
    double flat = bend(x, y), streak = p.vnoise(x, flat, {32, 4}, seed), speck = noise(x, y, seed + 2);
    double shade = .5 + .5 * (p.vnoise(x, flat, {64, 32}, seed + 1) - .5) + .3 * (streak - .5);
    return p.rock(shade + (speck > .96 ? .3 : speck < .04 ? -.3 : 0), x, y);
  });
  p.scatter(150, seed + 3, [&](int i, int x, int y) {
    double bank = p.vnoise(x, bend(x, y), {64, 16}, seed + 4);
    // Only tries that fall on a bank leave a stone, and stones grow towards its middle: a radius
    // of 1.2 at .62 and 2.8 at .8, with up to 1.5 more by chance.
    if (bank > .62) pebble(p, x, y, 1.2 + 9 * (bank - .62) + 1.5 * noise(i, 3, seed + 3));
  });
  p.scatter(5, seed + 5, [&](int, int x, int y) { // bits of shell
    p.set(x, y, p.r[5]), p.set(x + 1, y, p.r[5]), p.set(x + 1, y + 1, p.r[4]), p.set(x, y + 1, p.r[1]);
  });
}

// Ploughed earth: clods, and the straw that went under.
void tilth(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.voronoi(x + 7 * p.vnoise(x, y, 8, seed + 7), y + 7 * p.vnoise(x, y, 8, seed + 8), 12, seed, 1.3, .45);
    double broad = .6 * p.vnoise(x, y, 64, seed + 5) + .4 * p.vnoise(x, y, 16, seed + 6);
    double shade = .42 + .8 * (broad - .5) + .2 * (g.tone(seed) - .5) + .4 * p.strokes(x, y, seed + 1);
    return p.rock(shade + (g.joint(seed) < .45 ? .4 * g.rim(4) : 0), x, y);
  });
  const Color stalk = mix("#f0dca0", p.r[5], .4);
  p.scatter(22, seed + 9, [&](int i, int x, int y) {
    // Half a turn covers all ways a straw can lie. It also never leads up, so the shadow under one
    // pixel is set before a later pixel of the stalk may cover it.
    double heading = PI * noise(i, 3, seed + 9);
    auto straight = [&](int) { return polar(heading); };
    walk(x, y, 4 + int(7 * noise(i, 4, seed + 9)), straight, [&](int k, int x, int y) {
      p.set(x, y, to8(k ? darken(stalk, .15) : stalk));
      p.set(x, y + 1, p.r[2]);
    });
  });
}

// Still wet: it has slumped in folds that shine, and breathes.
void mud(Pattern &p, int seed) {
  auto height = [&](double x, double y) {
    double flow = y + 26 * p.vnoise(x, y, 32, seed + 7);
    return .7 * p.vnoise(x, flow, {64, 16}, seed) + .3 * p.vnoise(x, flow, {32, 8}, seed + 1);
  };
  p.fill([&](int x, int y) {
    // The rise from upper left to lower right; where the mud rises that way it faces the light.
    // Height .5 and a rise of .1 give .3 + .175 + .24 = .715.
    double h = height(x, y), lit = height(x + 1, y + 2) - height(x - 1, y - 2);
    if (lit > .24) return p.r[4];
    return p.rock(.3 + .35 * h + 2.4 * lit, x, y);
  });
  p.scatter(7, seed + 3, [&](int i, int x, int y) { // where something lives
    int wide = 1 + int(2 * noise(i, 3, seed + 3));
    for (int dx = -wide; dx <= wide; dx++)
      p.set(x + dx, y - 1, p.r[2]), p.set(x + dx, y, p.r[1]), p.set(x + dx, y + 1, p.r[4]);
  });
}

// Dried out: wide cracks part it, and narrow ones part what they left.
void cracked(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 9 * p.vnoise(x, y, 16, seed + 7), wy = y + 9 * p.vnoise(x, y, 16, seed + 8);
    Grain g = p.voronoi(wx, wy, 58, seed, 1.2, .45), fine = p.voronoi(wx, wy, 23, seed + 20, 1, .4);
    double wide = .6 + 2.2 * p.vnoise(x, y, 32, seed + 3);
    // The limit wavers from .6 to 2.8, and the outermost pixel is softer. Joints of .8 and more
    // stay closed, and only ground that the wide cracks left is tried for narrow ones.
    if (g.edge < wide && g.joint(seed) < .8) return p.r[g.edge < wide - 1 ? 1 : 2];
    double shade = .5 + .3 * (g.tone(seed) - .5) + .3 * p.strokes(x, y, seed + 1) + .5 * g.rim(5);
    if (fine.joint(seed) < .4) {
      if (fine.edge < .7) return p.r[2];
      shade += .25 * fine.rim(3);
    }
    return p.rock(shade, x, y);
  });
}

// Fronds that the sea heaped up and pressed, layer upon layer.
void wrack(Pattern &p, int seed) {
  const int FRONDS = p.side / 8;
  p.fill([&](int x, int y) {
    // From the front: the first frond that covers the pixel wins, and each layer further back is
    // darker by .12. Where none does, the dark gap shows.
    for (int layer = 0; layer < 4; layer++) {
      int slope = layer % 3 - 1, own = seed + 10 * layer;
      double at = (y + slope * x + 50 * p.vnoise(x, y, 64, own) + 12 * p.vnoise(x, y, 16, own + 1)) / 8;
      int frond = mod(int(std::floor(at)), FRONDS);
      // With noise below .4 the half width is negative and the frond breaks off there; .5 gives a
      // strip of 4 pixels, .6 and more the full 8.
      double off = at - std::floor(at) - .5, half = 2.5 * (p.vnoise(x, 8 * frond, {32, 8}, own + 2) - .4);
      if (abs(off) > min(half, .5)) continue;
      if (off > min(half, .5) - .17) return p.r[1];
      double rib = abs(off) < .08 ? .15 : 0;
      return p.rock(.5 - .12 * layer + .4 * (noise(frond, layer, seed) - .5) - .4 * off + rib, x, y);
    }
    return p.r[1];
  });
  p.scatter(8, seed + 3, [&](int i, int x, int y) { pebble(p, x, y, 1.5 + noise(i, 3, seed)); }); // what held it up
}

namespace {
// A thick root sends out branches with `thick` off, and those send out none, which ends the
// recursion.
void root(Pattern &p, Vec2 at, double heading, int length, bool thick, int seed) {
  const Ramp &bark = PIX::ramp_colors("bark");
  auto turn = [&](int k) {
    // Changes the captured heading, so turns add up from step to step and a branch starts from the
    // way its root has at that moment.
    heading += .5 * (noise(k, 0, seed) - .5);
    return polar(heading += .04 * (PI / 2 - heading)); // in the end all roots go down
  };
  walk(at.x, at.y, length, turn, [&](int k, int x, int y) {
    bool fat = thick && k < .6 * length;
    if (fat) p.lean(x + 1, y, bark[3], .7), p.lean(x + 1, y + 1, bark[1], .6);
    p.lean(x, y + 1, bark[1], .5);
    p.lean(x, y, bark[4], .7);
    if (thick && k > 6 && noise(k, 1, seed) > .93)
      root(p, {x, y}, heading + (noise(k, 2, seed) > .5 ? .7 : -.7), int(.45 * length), false, seed + 7 * k);
  });
}
} // namespace

// Fills no ground of its own: the rock must be painted before, or its fill would cover the roots.
// The same holds for the painters below.
void roots(Pattern &p, int seed) {
  p.scatter(4, seed, [&](int i, int x, int y) {
    root(p, {x, y}, PI / 2 + 2.2 * (noise(i, 3, seed) - .5), 26 + int(40 * noise(i, 4, seed)), true, seed + 13 * i);
  });
}

void boulders(Pattern &p, int seed) {
  p.scatter(5, seed + 12, [&](int i, int x, int y) { pebble(p, x, y, 2 + 8 * std::pow(noise(i, 3, seed + 12), 2)); });
}

// Threads that part and part again, paler than all the rest.
void hyphae(Pattern &p, int seed) {
  const Color thread = mix(p.r[5], "#e8dcf0", .5);
  p.scatter(5, seed + 8, [&](int i, int cx, int cy) {
    for (int k = 0; k < 7; k++) {
      double heading = TAU * (k + noise(i, k, seed)) / 7;
      int length = 12 + int(34 * noise(i, k, seed + 1));
      auto turn = [&](int step) { return polar(heading += .9 * (noise(7 * i + k, step, seed + 2) - .5)); };
      // The thread thins out from .6 at its start to about .12 at its tip.
      walk(cx, cy, length, turn, [&](int step, int x, int y) { p.lean(x, y, thread, .6 * (1 - .8 * step / length)); });
    }
    pebble(p, cx, cy, 2);
  });
}

// Colonies of a fungus that shines where it fruits.
void spores(Pattern &p, int seed) {
  const Ramp &toxic = PIX::ramp_colors("toxic");
  p.scatter(3, seed + 8, [&](int i, int cx, int cy) {
    double rad = 6 + 8 * noise(i, 3, seed + 8);
    // The noise only adds to the distance, so it bites into the ellipse and cannot push the patch
    // past the box walked here.
    for (int y = int(-rad); y <= rad; y++)
      for (int x = int(-1.4 * rad); x <= 1.4 * rad; x++)
        if (std::hypot(x / 1.4, y) / rad + .8 * p.vnoise(cx + x, cy + y, 4, seed) < 1)
          p.lean(cx + x, cy + y, toxic[2], .5);
    for (int k = 0; k < 4 + i % 3; k++) {
      double heading = TAU * noise(i, k, seed + 9);
      auto turn = [&](int step) { return polar(heading += 1.1 * (noise(7 * i + k, step, seed + 10) - .5)); };
      walk(cx, cy, int(1.5 * rad), turn, [&](int, int x, int y) { p.set(x, y, toxic[2]); });
    }
    for (int k = 0; k < 4 + int(5 * noise(i, 4, seed + 8)); k++) {
      int x = cx + int(rad * 1.6 * (noise(i, k + 20, seed + 8) - .5)),
          y = cy + int(rad * (noise(i, k + 40, seed + 8) - .5));
      p.set(x, y, toxic[4]), p.set(x + 1, y, toxic[3]), p.set(x, y + 1, toxic[2]), p.set(x + 1, y + 1, toxic[1]);
      p.shine(x, y, toxic[5]);
    }
  });
}

// Broken walls with their iron, and dust that still glows.
void rubble(Pattern &p, int seed) {
  const Ramp &glow = PIX::ramp_colors("glow");
  constexpr Color ROD = "#7a4c32";
  p.scatter(7, seed + 21, [&](int i, int cx, int cy) {
    double w = 4 + 8 * noise(i, 3, seed + 21), h = 3 + 4 * noise(i, 4, seed + 21),
           a = 1.4 * (noise(i, 5, seed + 21) - .5);
    // The rod comes before the block, which is painted over its near end, so that it seems to
    // stick out of the stone.
    if (noise(i, 6, seed + 21) > .6) {
      auto turn = [&](int k) { return polar(a + .25 * k); };
      walk(cx + w * std::cos(a) - 1, cy + w * std::sin(a), 7, turn, [&](int, int x, int y) { p.set(x, y, to8(ROD)); });
    }
    // Wide enough for the largest block at any tilt: half sizes of 12 and 7 have a half diagonal
    // of 13.9.
    for (int y = -14; y <= 14; y++)
      for (int x = -14; x <= 14; x++) {
        Vec2 q = Vec2{x, y}.turned(-a);
        double bite = 2 * p.vnoise(cx + x, cy + y, 4, seed + 22);
        if (abs(q.x) > w - bite || abs(q.y) > h - .5 * bite) continue;
        p.set(cx + x, cy + y,
          q.y < 1.5 - h                    ? p.r[4]
            : q.y > h - 2 || q.x > w - 2.5 ? p.r[1]
                                           : p.rock(.55 + .4 * p.strokes(cx + x, cy + y, seed), x, y));
      }
  });
  p.scatter(5, seed + 23, [&](int, int x, int y) {
    p.set(x, y, glow[3]), p.set(x + 1, y, glow[2]);
    p.shine(x, y, glow[5]);
  });
}

// Shells in the earth. Those of one world are ribbed, and some have a vein of gold.
void shell_plates(Pattern &p, int seed) {
  constexpr Color GOLD = "#ffd35a";
  // Elsewhere ribs and veins are both off, and the shell is darker.
  bool alive = p.style.planet == "glasir";
  const Ramp shell = material_ramp(alive ? Color("#b0a68a") : Color("#867a68"));
  p.scatter(4, seed + 9, [&](int i, int cx, int cy) {
    double w = 4 + 7 * noise(i, 1, seed + 10), h = w * (.45 + .35 * noise(i, 4, seed + 9)),
           a = 1.6 * (noise(i, 5, seed + 9) - .5);
    bool ribbed = alive && noise(i, 6, seed + 9) > .45, veined = alive && noise(i, 7, seed + 9) > .72;
    for (int y = -13; y <= 13; y++)
      for (int x = -13; x <= 13; x++) {
        // Turned and scaled so that the shell becomes a circle of radius 1; `d` stays within 1
        // inside it, and the part above .8 is its rim.
        Vec2 q = Vec2{x, y}.turned(-a) / Vec2{w, h};
        double d = dot(q, q) + .2 * p.vnoise(cx + x, cy + y, 4, seed + 14);
        if (d > 1) continue;
        bool vein = veined && abs(q.y - .4 * q.x) < .14;
        // q.x from -1 to 1 makes eight bands, of which every second is darker on ribbed shells: .3
        // falls in band 5 and is, 0 falls in band 4 and is not.
        Color c = pick(shell, .5 - (x + y) / (3.4 * w) - (ribbed && int((q.x + 1) * 4) % 2 ? .15 : 0), x, y, {0});
        if (d > .8 && x + y > 0) c = shell[1];
        p.set(cx + x, cy + y, to8(vein ? darken(GOLD, .3) : c));
        if (vein && (x + y) % 2 == 0) p.shine(cx + x, cy + y, GOLD);
      }
  });
}
