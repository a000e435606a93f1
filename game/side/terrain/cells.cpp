// Rock that has grown, cracked or been cast in pieces: cobbles, basalt, plates, crystals, hulls.
#include "game/side/terrain/pattern.hpp"
using PIX::noise;

// Paints the surface of rock and walls into a square Pattern, one function for each look. The
// natural ones mostly shift a point by noise, ask voronoi which grain it lies in and how far the
// edge is, and let rock turn a shade into a colour; folds and clot work from a height field
// instead. The built ones divide the square into blocks with courses and furnish each by a random
// roll. What scatter, set or lean add has to come after the ground is painted. Offsets to seed
// keep the noises of one look apart.
void stones(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.voronoi(x + 3 * p.strokes(x, y, seed + 7), y + 3 * p.strokes(y, x, seed + 8), 16, seed, 1.2);
    if (g.edge < 1) return p.r[1];
    return p.rock(.48 + .5 * (g.tone(seed) - .5) + .55 * g.rim(4) + .3 * p.strokes(x, y, seed + 3), x, y);
  });
}

void basalt(Pattern &p, int seed) {
  const Ramp &lava = PIX::ramp_colors("lava");
  p.fill([&](int x, int y) {
    double wx = 14 * p.vnoise(x, y, 16, seed + 7), wy = 14 * p.vnoise(x, y, 16, seed + 8);
    Grain g = p.voronoi(x + wx, y + wy, 36, seed, 1, .45);
    double joint = g.joint(seed + 9), hot = .7 * p.vnoise(x, y, 16, seed + 21) + .3 * p.vnoise(x, y, 8, seed + 22);
    // Stretches the middle of the noise: up to .5 is cold, and from .83 on it is fully hot.
    hot = clamp((hot - .5) * 3, 0, 1);
    // Only some joints may glow, and heat sets the width: at 1 the glow reaches 2.4 px from the
    // joint, at .1 only .42, so the lava thins out and breaks off. Where it is cold the joint
    // falls through and becomes a dark crack below.
    if (joint < .22 && hot > 0 && g.edge < 2.2 * hot + .2) {
      if (g.edge < .9) {
        p.shine(x, y, lava[5]);
        return lava[noise(x / 3, y / 3, seed) > .5 ? 5 : 4];
      }
      if (g.edge >= 1.7) return lava[1];
      p.shine(x, y, fade(lava[3], .6));
      return lava[3];
    }
    double shade = .5 + .35 * (g.tone(seed) - .5) + .4 * p.strokes(x, y, seed + 4);
    // Joints of .6 and more get no line, so those neighbours look grown together.
    if (joint < .6) {
      if (g.edge < 1) return p.r[joint < .45 ? 0 : 1];
      shade += .5 * g.rim(4);
    }
    return p.rock(shade, x, y);
  });
  // A dark pixel with a light one under it reads as a small hollow.
  p.scatter(30, seed + 2, [&](int, int x, int y) { // bubbles that froze
    p.set(x, y, p.r[1]);
    p.set(x, y + 1, p.face[5]);
  });
}

// Polished, ribbed from top to bottom, with hair cracks.
void enamel(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.voronoi(x + 10 * p.vnoise(x, y, 16, seed + 7), y + 10 * p.vnoise(x, y, 16, seed + 8), 42, seed, .7);
    // Sixteen ribs across the square; the slow noise in the phase keeps them from being quite
    // straight.
    double joint = g.joint(seed + 3), rib = p.wave(16, 0, 3 * p.vnoise(x, y, 64, seed + 1), x, y);
    double shade = .55 + .07 * rib + .4 * (p.vnoise(x, y, {32, 64}, seed + 2) - .5);
    if (joint < .5) {
      if (g.edge < .6) return joint < .12 ? p.r[1] : p.r[2];
      shade += .3 * g.rim(3) - .15 * max(0, 1 - g.edge / 5); // the stain of years beside the crack
    }
    return p.rock(shade, x, y);
  });
}

// Plates that have knitted together like those of a skull.
void bone(Pattern &p, int seed) {
  constexpr Color MARROW = "#b05cff";
  bool dry = p.style.planet == "marrowfall";
  p.fill([&](int x, int y) {
    double wx = 8 * p.vnoise(x, y, 8, seed + 7) + 3 * p.wave(0, 2, .6, x, y),
           wy = 8 * p.vnoise(x, y, 8, seed + 8) + 3 * p.wave(2, 0, 1.9, x, y);
    Grain g = p.voronoi(x + wx, y + wy, 46, seed, 1.5, .4);
    double joint = g.joint(3), shade = .5 + .3 * (g.tone(seed) - .5) + .3 * p.strokes(x, y, seed + 4);
    if (joint < .6) {
      if (g.edge < 1) {
        // Glowing marrow needs a wet world, a rare joint and a patch of high noise, so it shows in
        // pieces and not along a whole seam.
        if (!dry && joint < .05 && p.vnoise(x, y, 16, seed + 6) > .45) {
          p.shine(x, y, lighten(MARROW, .3));
          return to8(MARROW);
        }
        return p.r[joint < .3 ? 1 : 2];
      }
      shade += .6 * g.rim(9);
    }
    return p.rock(shade, x, y);
  });
  p.scatter(4, seed + 6, [&](int i, int x, int y) { // pores
    // Four to nine pores. Each group takes its numbers from 13 * i on, so more than 13 pores would
    // repeat offsets of the next group.
    for (int k = 0; k < 4 + int(6 * noise(i, 8, seed)); k++) {
      int px = x + int(12 * (noise(13 * i + k, 9, seed) - .5)), py = y + int(8 * (noise(13 * i + k, 10, seed) - .5));
      p.set(px, py, p.r[1]);
      p.set(px + 1, py + 1, p.r[4]);
    }
  });
}

void clot(Pattern &p, int seed) {
  auto height = [&](int x, int y) {
    return .55 * p.vnoise(x, y, 32, seed) + .3 * p.vnoise(x, y, 16, seed + 1) + .15 * p.vnoise(x, y, 8, seed + 2);
  };
  p.fill([&](int x, int y) {
    // The slope, measured over four pixels each way, and positive where the height falls to the
    // right and downwards. A drop of .05 in both directions gives .32.
    double h = height(x, y), lit = -3.2 * (height(x + 2, y) - height(x - 2, y) + height(x, y + 2) - height(x, y - 2));
    // The order matters: pits are settled first, then wet highlights, and only what is left above
    // .4 can carry a vein.
    if (h < .3) return h < .26 ? p.r[1] : p.face[0];
    if (lit > .42 && h > .56) return p.r[4]; // wet
    if (h > .4 && abs(p.wave(4, 0, 9 * p.vnoise(x, y, 16, seed + 5), x, y)) < .08) return p.r[2];
    return p.rock(.05 + .75 * h + .45 * lit, x, y);
  });
}

// The folds of a brain. Each round sharpens what is as wide as a fold and blurs the rest, until they fill the square.
void folds(Pattern &p, int seed) {
  // Has to be a power of two, because place wraps with & (n - 1). That also handles the negative
  // indices at the start of a line, so the blur runs across the edges without a seam.
  const int n = p.side;
  using Field = std::vector<float>;
  auto blur = [&](const Field &f, int reach) {
    Field rows(f.size()), out(f.size());
    // line and step choose the direction: n, 1 goes along the rows and 1, n down the columns.
    auto pass = [&](const Field &from, Field &to, int line, int step) {
      for (int at = 0; at < n; at++) {
        auto place = [&](int i) { return size_t(at * line + (i & (n - 1)) * step); };
        // A running sum: the window is added up once, then each step adds the value that enters
        // and takes off the one that leaves. The cost does not grow with reach.
        float sum = 0;
        for (int i = -reach; i <= reach; i++) sum += from[place(i)];
        for (int i = 0; i < n; i++) {
          to[place(i)] = sum / float(2 * reach + 1);
          sum += from[place(i + reach + 1)] - from[place(i - reach)];
        }
      }
    };
    pass(f, rows, n, 1);
    pass(rows, out, 1, n);
    return out;
  };
  Field fold(size_t(n) * size_t(n));
  for (int i = 0; i < n * n; i++) fold[size_t(i)] = float(noise(i % n, i / n, seed));
  for (int round = 0; round < 10; round++) {
    // The difference of a narrow and a broad blur keeps what is about as wide as a fold. It is
    // amplified six times round .5: a lead of .05 gives .8, and beyond .083 it is clamped to 1.
    Field fine = blur(blur(fold, 2), 2), broad = blur(blur(fold, 5), 5);
    for (size_t i = 0; i < fold.size(); i++) fold[i] = float(clamp(.5 + 6 * (fine[i] - broad[i]), 0, 1));
  }
  // The rounds leave nearly flat tops and floors; this blur turns their edges into slopes, from
  // which the light below is worked out.
  Field height = blur(blur(fold, 2), 1);
  p.fill([&](int x, int y) {
    // p.at is asked for -1 and for n at the borders and has to give a place inside the field,
    // which is stored row by row.
    double h = height[p.at(x, y)], lit = height[p.at(x - 1, y - 1)] - height[p.at(x + 1, y + 1)];
    if (h < .2) return p.r[2];
    return p.rock(.3 + .3 * h - .8 * lit + .2 * (p.vnoise(x, y, 32, seed + 1) - .5), x, y);
  });
}

// Creased, with pores and the stubs of hairs.
void skin(Pattern &p, int seed) {
  p.fill([&](int x, int y) {
    Grain g = p.voronoi(x + 3 * p.wave(0, 3, 0, x, y), y + 3 * p.wave(2, 0, 1, x, y), 12, seed, .8, .15);
    return p.rock(.5 + .35 * (p.vnoise(x, y, 32, seed + 1) - .5) + .2 * g.rim(4) - (g.edge < .7 ? .15 : 0), x, y);
  });
  p.scatter(7, seed + 2, [&](int i, int x, int y) {
    int length = 3 + int(7 * noise(i, 3, seed));
    // The stub leans over as it rises: the shift of j * j / 14 is 0 up to j = 3 and 4 at j = 8.
    for (int j = 0; j < length; j++) p.set(x + j * j / 14, y - j, p.r[j < length / 2 ? 1 : 2]);
    p.set(x - 1, y + 1, p.r[4]), p.set(x, y + 1, p.r[2]), p.set(x + 1, y + 1, p.r[4]);
  });
}

// All combed one way, each with its light.
void hairs(Pattern &p, int seed) {
  p.scatter(75, seed + 5, [&](int i, int x, int y) {
    double heading = -.75 + .5 * noise(i, 3, seed + 5);
    // heading is changed at each call, so the hair curls steadily. It starts between -.75 and
    // -.25, which is up and to the right since y points down.
    auto turn = [&](int) { return polar(heading += .03); };
    walk(x, y, 16 + int(22 * noise(i, 4, seed + 5)), turn, [&](int k, int x, int y) {
      p.set(x, y, p.r[k < 22 ? 1 : 2]);
      if (k > 3 && k < 14) p.set(x, y - 1, p.r[4]);
    });
  });
}

namespace {
void plate(Pattern &p, const Block &b, double grime) {
  for (int y = 0; y < b.h; y++)
    for (int x = 0; x < b.w; x++) {
      int px = b.x + x, py = b.y + y, right = b.w - 1 - x, low = b.h - 1 - y;
      double shade = .5 + .35 * (b.tone - .5) - grime * y / b.h + .2 * grime * p.strokes(px, py, b.id);
      // The dark right and lower edges are tested first, so they also take the two corners that
      // they share with the light ones.
      p.set(px, py,
        !right || !low           ? p.r[1]
          : !x || !y             ? p.r[4]
          : right < 2 || low < 2 ? p.r[2]
                                 : p.rock(shade, px, py));
    }
}
// A box sunk into the wall: dark above and on the left, its lower edges catch the light.
template <class F> void sunk(Pattern &p, int x, int y, int w, int h, F fill) {
  // fill is called for the inside alone, so a fill that also shines never lights the frame.
  for (int j = 0; j < h; j++)
    for (int i = 0; i < w; i++)
      p.set(x + i, y + j, !i || !j ? p.r[1] : i == w - 1 || j == h - 1 ? p.r[4] : fill(x + i, y + j));
}
} // namespace

void panels(Pattern &p, int seed) {
  bool rusty = p.style.kind == "rusty", derelict = p.style.kind == "derelict";
  const Ramp &rust = PIX::ramp_colors("rust");
  const Color lamp = p.style.kind == "station" ? Color("#7fe0ff") : Color("#ffb040");
  courses(p, {32, 24, 40, 32}, 43, seed, [&](const Block &b) {
    plate(p, b, rusty || derelict ? .3 : .1);
    for (int x : {3, b.w - 5})
      for (int y : {3, b.h - 5}) p.set(b.x + x, b.y + y, p.r[4]), p.set(b.x + x + 1, b.y + y + 1, p.r[1]);
    // One roll decides what the plate carries. From the top: .1 light, .12 grille, .12 pipe, .1
    // hatch, .08 marks; the rest stays plain. On rusty walls the light's share falls to the
    // grille, and derelict ones lose the plate below .12.
    double roll = noise(b.id, 1, seed + 2);
    int w = 14, x = b.x + (b.w - w) / 2, y = b.y + b.h / 2;
    // Too narrow for the fittings; the plate and its rivets are already drawn.
    if (b.w < 28) return;
    if (derelict && roll < .12) { // the plate is gone: ribs and a loose cable
      sunk(p, b.x + 4, b.y + 4, b.w - 8, b.h - 8, [&](int px, int py) {
        return p.r[(px - b.x) % 10 < 2 ? 2 : py - b.y < 7 ? 0 : 1];
      });
      for (int i = 6; i < b.w - 6; i++) {
        // The sine is 0 at both ends, so the cable starts and ends 8 px down. In a plate 32 high
        // it hangs up to 14 px lower in the middle.
        int sag = b.y + 8 + int((b.h - 18) * std::sin(PI * (i - 6) / (b.w - 12)));
        p.set(b.x + i, sag, p.r[3]), p.set(b.x + i, sag + 1, p.r[0]);
      }
      return;
    }
    if (roll > .9 && !rusty) { // a strip of light
      sunk(p, x - 1, y - 2, w + 2, 4, [&](int px, int py) {
        // Dead stretches, three pixels wide, return before shine and so give no light.
        if (derelict && noise(px / 3, py / 8, seed) < .4) return p.r[1];
        p.shine(px, py, lighten(lamp, .4));
        return to8(lamp);
      });
    } else if (roll > .78) { // a grille
      for (int j = -5; j <= 4; j += 3)
        for (int i = 0; i < w; i++) p.set(x + i, y + j, p.r[1]), p.set(x + i, y + j + 1, p.r[4]);
    } else if (roll > .66) { // a pipe
      constexpr size_t ROUND[] = {2, 4, 3, 1};
      for (int i = 5; i < b.w - 6; i++)
        for (int j = 0; j < 4; j++) p.set(b.x + i, y - 2 + j, p.r[ROUND[j]]);
      for (int i : {9, b.w - 11})
        for (int j = -3; j < 3; j++) p.set(b.x + i, y + j, p.r[1]), p.set(b.x + i + 1, y + j, p.r[3]);
    } else if (roll > .56) { // a hatch
      sunk(p, x, y - 7, w, 14, [&](int px, int py) { return p.rock(.3, px, py); });
      for (int i = 4; i < 10; i++) p.set(x + i, y - 1, p.r[4]), p.set(x + i, y, p.r[1]);
    } else if (roll > .48) { // worn marks
      Color paint = derelict ? Color(p.r[4]) : Color("#c8a040");
      for (int j = 0; j < 5; j++)
        for (int i = 0; i < 12; i++)
          if ((i + j) % 5 < 2 && noise(x + i, y + j, 62) > .25) p.lean(b.x + 7 + i, b.y + 7 + j, paint, .5);
    }
  });
  // Rust goes over the finished plates and is only blended in, so rivets and edges show through.
  if (!rusty) return;
  for (int y = 0; y < p.side; y++)
    for (int x = 0; x < p.side; x++) {
      double m = .7 * p.vnoise(x, y, {8, 32}, seed + 5) + .3 * p.vnoise(x, y, 4, seed + 6);
      if (m > .58) p.lean(x, y, rust[m > .66 ? 4 : 3], m > .66 ? .5 : .35);
    }
}

void ferrocrete(Pattern &p, int seed) {
  constexpr Color GLASS = "#1a2030", GLINT = "#34425a", LAMP = "#ffb040";
  courses(p, {32}, 43, seed, [&](const Block &b) {
    plate(p, b, .25);
    for (int x : {4, b.w - 6})
      for (int y : {4, b.h - 6}) p.set(b.x + x, b.y + y, p.r[1]), p.set(b.x + x + 1, b.y + y, p.r[2]);
    double roll = noise(b.id, 1, seed + 2);
    // Windows come every 7 px, 5 of glass and 2 of frame. The + 2 leaves out the gap after the
    // last one: a block 43 wide takes 4, which fill 26 px and start at 8.
    int n = (b.w - 10) / 7, x = b.x + (b.w - 7 * n + 2) / 2;
    if (roll < .35) { // a row of windows over a ledge
      for (int i = 0; i < n; i++) {
        bool lit = noise(b.id, i, seed + 5) > .9;
        sunk(p, x + 7 * i - 1, b.y + 9, 7, 12, [&](int px, int py) {
          if (!lit) return to8((px + py) % 9 < 2 ? GLINT : GLASS);
          Color c = py > b.y + 17 ? darken(LAMP, .3) : LAMP;
          p.shine(px, py, lighten(LAMP, .2));
          return to8(c);
        });
      }
      for (int i = 3; i < b.w - 3; i++) p.set(b.x + i, b.y + 22, p.r[4]), p.set(b.x + i, b.y + 23, p.r[1]);
    } else if (roll < .5)
      for (int j = 12; j < 21; j += 3)
        for (int i = 0; i < 14; i++) p.set(x + i, b.y + j, p.r[1]), p.set(x + i, b.y + j + 1, p.r[4]);
  });
  // Cracks come last and run across blocks and windows alike.
  p.scatter(4, seed + 3, [&](int i, int x, int y) { crack(p, x, y, 5 + int(8 * noise(i, 4, seed)), seed + i); });
}
