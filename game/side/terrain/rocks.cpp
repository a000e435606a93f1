// What fire, frost, wind and water have made of the rock: shards, crystals, cinders, flowstone.
#include "game/side/terrain/pattern.hpp"
using PIX::noise;

// Bundles of crystals, each grown its own way. A face is flat, and the brighter the more it looks to the light.
void crystals(Pattern &p, int seed) {
  constexpr Cell LEAN[] = {{1, 0}, {0, 1}, {0, -1}, {-1, 0}};
  p.fill([&](int x, int y) {
    Grain bundle = p.voronoi(x, y, 85, seed, 1, .4);
    Grain g = p.shards(x, y, 34, seed + 3, LEAN[size_t(3.99 * bundle.tone(seed + 1))], .45);
    if (min(bundle.edge, g.edge) < .8) return p.r[2];
    if (g.edge < 1.6 && g.out.x + g.out.y < -.3) return p.r[4];
    return p.rock(.45 - .28 * (g.out.x + g.out.y) + .35 * (g.tone(seed) - .5) - .3 * max(0, 1 - bundle.edge / 9), x, y);
  });
  p.scatter(5, seed + 4, [&](int i, int x, int y) {
    p.set(x, y, p.r[5]);
    if (i % 3 == 0)
      for (int d : {-1, 1}) p.set(x + d, y, p.r[4]), p.set(x, y + d, p.r[4]);
  });
}

// Old ice: deep and clear, with the sheets of light that its cracks are, and strings of air.
void glacier(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 5 * p.vnoise(x, y, 16, seed + 7), wy = y + 5 * p.vnoise(x, y, 16, seed + 8);
    Grain g = p.shards(wx, wy, 70, seed, {1, 0}), fine = p.shards(wx, wy, 40, seed + 20, {0, -1});
    double shade = .45 + .7 * (p.vnoise(x, y, 64, seed + 1) - .5) + .3 * (g.tone(seed) - .5);
    shade += .2 * p.strokes(x, y, seed + 2);
    if (g.joint(seed) < .8) {
      if (g.edge < .7) return p.r[g.joint(seed) < .3 ? 5 : 4];
      if (g.out.y > 0) shade += .45 * max(0, 1 - g.edge / 12);
    }
    if (fine.joint(seed) < .3) shade += fine.edge < .6 ? .35 : fine.out.x > 0 ? .2 * max(0, 1 - fine.edge / 7) : 0;
    return p.rock(shade, x, y);
  });
  p.scatter(4, seed + 4, [&](int i, int x, int y) {
    for (int k = 0; k < 3 + i % 4; k++) {
      int px = x + int(3 * noise(i, k, seed + 5)), py = y - 5 * k;
      p.set(px, py, p.r[5]), p.set(px + 1, py + 1, p.r[2]);
    }
  });
}

// Split into plates that lean one way, each of thinner ones.
void slate(Pattern &p, Cell lean, Rgba joint, int seed) {
  const Vec2 across = lean.x ? Vec2{.53 * lean.x, .85} : Vec2{.85, .53 * lean.y}; // the plates
  p.fill([&](int x, int y) {
    Grain g = p.shards(x + 4 * p.vnoise(x, y, 16, seed + 7), y + 4 * p.vnoise(x, y, 16, seed + 8), 46, seed, lean, .45);
    if (g.edge < .8) return g.joint(seed) < .35 ? joint : p.r[2];
    int leaf = int(std::floor(dot(g.off, across) / 3.5));
    double shade = .48 + .4 * (g.tone(seed) - .5) + .3 * (noise(leaf, g.id, seed + 1) - .5);
    return p.rock(shade + .25 * p.strokes(x, y, seed + 2) + .5 * g.rim(3), x, y);
  });
}

// Stones that frost broke off and that came to rest on each other, with smaller ones between them.
void scree(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.shards(x + 3 * p.vnoise(x, y, 8, seed + 7), y, 36, seed, {-1, 0}, .45);
    double gap = 7 * p.vnoise(x, y, 16, seed + 3) - 1;
    bool small = g.edge < gap || g.tone(seed + 1) < .3;
    if (small) g = p.voronoi(x, y, 11, seed + 20, 1.3, .45), gap = 0;
    if (g.edge < max(gap, 0) + .8) return p.r[small ? 2 : 1];
    double shade = (small ? .36 : .5) + .45 * (g.tone(seed) - .5) + .25 * p.strokes(x, y, seed + 4);
    if (g.edge < gap + 2 + 3 * g.joint(seed)) shade -= .28 * (g.out.x + g.out.y);
    return p.rock(shade, x, y);
  });
}

// Ground that was blown up, fell back and melted together: each piece still has the grain of where it lay.
void breccia(Pattern &p, int seed) {
  const Ramp &light = PIX::ramp_colors("glow");
  p.fill([&](int x, int y) {
    double wx = x + 6 * p.vnoise(x, y, 8, seed + 7), wy = y + 6 * p.vnoise(x, y, 8, seed + 8);
    Grain g = p.voronoi(wx, wy, 38, seed, 1.3, .45);
    double gap = .5 + 5 * p.vnoise(x, y, 16, seed + 3);
    if (g.edge < .8 && g.joint(seed + 4) < .06) {
      p.shine(x, y, light[5]);
      return light[3];
    }
    bool cinders = g.edge < gap || g.tone(seed + 5) < .4;
    if (cinders) g = p.voronoi(wx, wy, 9, seed + 20, 1.2, .4);
    double layer = dot(g.off, polar(PI * g.tone(seed + 1))) / 4, shade = cinders ? .3 : .52;
    shade += .4 * (g.tone(seed) - .5) + .25 * p.strokes(x, y, seed + 6) + .3 * g.rim(3);
    if (!cinders)
      shade += .3 * (noise(int(std::floor(layer)), g.id, seed + 2) - .5) + (g.edge < gap + 1.2 ? .3 * g.rim(99) : 0);
    return p.rock(shade, x, y);
  });
}

// Hot water left it, skin upon skin. Pores stay where weeds have rotted away.
void travertine(Pattern &p, int seed) {
  const int SKINS = p.side / 4;
  auto flow = [&](double x, double y) {
    return (y + 76 * p.vnoise(x, y, 64, seed) + 20 * p.vnoise(x, y, 32, seed + 1)) / 4;
  };
  p.fill([&](int x, int y) {
    double at = flow(x, y) + .5 * p.vnoise(x, y, 4, seed + 2);
    int skin = int(std::floor(at));
    auto tone = [&](int n) { return noise(mod(n, SKINS), 0, seed + 3) + .7 * noise(mod(n, SKINS) / 4, 1, seed + 3); };
    double shade = .5 + .42 * (mix(tone(skin), tone(skin + 1), at - skin) - .85);
    return p.rock(shade + .25 * p.strokes(x, y, seed + 4), x, y);
  });
  p.scatter(12, seed + 5, [&](int i, int x, int y) {
    double skin = flow(x, y);
    for (int dx = 0, wide = 2 + int(5 * noise(i, 3, seed + 5)); dx <= wide; dx++) {
      p.set(x + dx, y, p.r[1]), p.set(x + dx, y + 1, p.r[dx < wide ? 2 : 4]);
      if (flow(x + dx, y) > skin + .25) y--;
      if (flow(x + dx, y) < skin - .25) y++;
    }
  });
}

// The same from a spring that spits: it has grown in knobs.
void sinter(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 4 * p.vnoise(x, y, 8, seed + 7), wy = y + 4 * p.vnoise(x, y, 8, seed + 8);
    Grain g = p.voronoi(wx, wy, 23, seed, 1, .3);
    double reach = g.off.length() + max(0, g.edge), out = g.off.length() / max(reach, 1);
    double ring = noise(int(5 * out), g.id, seed + 1) - .5, side = (g.off.x + g.off.y) / max(reach, 1);
    return p.rock(.72 + .2 * (g.tone(seed) - .5) + .2 * ring - .5 * out * out * out - .3 * side, x, y);
  });
}

// Eaten by what seeps through it: holes of all sizes, the lower edge of each still wet.
void eaten(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 6 * p.vnoise(x, y, 8, seed + 7), wy = y + 6 * p.vnoise(x, y, 8, seed + 8);
    Grain g = p.voronoi(wx, wy, 18, seed, 1.3);
    double shade = .5 + .6 * (p.vnoise(x, y, 64, seed + 5) - .5) + .4 * p.strokes(x, y, seed + 1);
    double hole = 11 * (p.vnoise(x, y, 32, seed + 3) + .6 * g.tone(seed) - .55), in = hole - g.off.length();
    if (hole < 1.5 || in < -1.5) return p.rock(shade, x, y);
    bool low = g.off.x + g.off.y > 0;
    if (in < 0) return low ? p.r[4] : p.r[2];
    return p.r[in < 2.5 && !low ? 1 : 2];
  });
}

// Burnt through: it has shrunk into small blocks, white where ash still clings.
void charred(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 12 * p.vnoise(x, y, 32, seed + 7), wy = y + 12 * p.vnoise(x, y, 32, seed + 8);
    Grain log = p.shards(wx, wy, 60, seed, {1, 0}), g = p.voronoi(wx, wy, 12, seed + 20, .8, .3);
    if (log.edge < 1) return p.r[log.joint(seed) < .5 ? 0 : 1];
    double ash = p.vnoise(x, y, 32, seed + 3), shade = .4 + .4 * (log.tone(seed) - .5) + .3 * (g.tone(seed) - .5);
    if (g.edge < .7) return p.r[1];
    return p.rock(shade + .8 * max(0, ash - .6) + .25 * g.rim(3) + .5 * log.rim(6), x, y);
  });
}

// Clouded, with veins that cross each other, and polished.
void marble(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    double wx = x + 24 * p.vnoise(x, y, 32, seed + 7) + 7 * p.vnoise(x, y, 8, seed + 9),
           wy = y + 24 * p.vnoise(x, y, 32, seed + 8);
    Grain g = p.shards(wx, wy, 100, seed, {1, 0}), fine = p.shards(wx, wy, 60, seed + 20, {0, -1});
    double strong = p.vnoise(x, y, 32, seed + 4);
    if (g.edge < 2.4 * strong - .3) return p.r[2];
    double shade = .62 + .5 * (p.vnoise(x, y, 64, seed + 5) - .5) - .5 * strong * max(0, 1 - g.edge / 12);
    return p.rock(shade - (fine.joint(seed) < .5 && fine.edge < .7 ? .35 : 0), x, y);
  });
}
