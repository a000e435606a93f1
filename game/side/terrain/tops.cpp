// What lies and grows on the ground: the lines that players run along.
#include "game/side/terrain/dresser.hpp"

namespace {
using PIX::dither;
using PIX::noise;
// The ramps go from dark to light. BASALT is indexed up to 4, HAY and OBSIDIAN up to 3, so none of
// them may lose a colour.
const Ramp BASALT{"#120a0a", "#211412", "#33201b", "#5a3c30", "#a08068"},
  HAY{"#5a4a1a", "#8a7a2a", "#b8a040", "#e0c868"}, ASH = material_ramp("#6e6c60"),
                                                   OBSIDIAN{"#0b0912", "#1c1630", "#3a2f5c", "#a898e0"};
constexpr Color STRAW = "#c8a860", FLOWERS[] = {"#ffd35a", "#f4f0e0", "#ff8ab0", "#b8a0ff"}, STRIPE = "#e0b030",
                STRIPE_DARK = "#b08420", CRYSTAL = "#3a9ad8", CRYSTAL_LIGHT = "#8ae0ff";

struct Crust { // what covers bare ground on a world of its own
  const char *kind;
  // lichen_top() reads `top` up to index 5 and `grit` up to index 3, so a row needs six colours
  // and four.
  Ramp top, grit;
};
// The last row doubles as the fallback: the search in lichen_top() stops there whether or not the
// name fits. New rows go before it, or an unknown crust would change its look.
const Crust CRUSTS[] = {
  {"frost", {"#3a4a5a", "#5a6e82", "#8aa0b8", "#b0c8dc", "#d8e8f4", "#ffffff"},
    {"#3e3c40", "#5e5a60", "#86808a", "#a8a2ac"}},
  {"blacksand", {"#14181c", "#262c32", "#323a40", "#465058", "#5a666e", "#e8e4d8"},
    {"#0e1012", "#1c2024", "#2c3236", "#6e7a80"}},
  {"quartz", {"#3a2e5a", "#6a5a9a", "#9a8ac8", "#c8bce8", "#ece4ff", "#ffffff"},
    {"#2a2440", "#5a5078", "#8a80a8", "#b0a8cc"}},
  {"sinter", {"#5a4a10", "#8a7a18", "#c0a020", "#d8c030", "#f0e060", "#fff8a0"},
    {"#8a4a20", "#c8b8a0", "#e8e0d0", "#fbf8f0"}},
  {"mud", {"#2a3424", "#3e4a30", "#56603e", "#6a7a40", "#8a9a50", "#a888c8"},
    {"#2a2a28", "#45443f", "#66645c", "#c0c6cc"}},
  {"wrack", {"#1a0806", "#3a120c", "#5a2014", "#7a321c", "#a04a28", "#e0b8a0"},
    {"#0c0808", "#1c1414", "#2e2424", "#c8b0a8"}},
  {"lichen", {"#2a3626", "#3e5236", "#5a7444", "#7a9458", "#a0b870", "#d0dca0"},
    {"#3a3e42", "#565c62", "#7a8086", "#9aa0a6"}},
};
} // namespace

// Picks one covering, and the order decides: a crust beats hall, dressed stone and cave, and only
// what is left asks the ground's own painter. A hall whose kind isn't soft goes on to the later
// tests, so it may still be paved.
void Maker::top() {
  bool soft = among(style.kind, "jungle garden travertine");
  if (!style.crust.empty()) return lichen_top();
  if (style.hall && soft) return trodden();
  if (style.dressed) return paving();
  if (style.cave) return rim(), moss_top();
  ground.top ? ground.top(*this) : rim();
}

// Bare stone, worn by feet and weather.
void Maker::rim() {
  for (int x = 0; x < TILE; x++) {
    // X counts on across tiles, so noise and dither don't start anew at each border. Dividing by 3
    // gives three neighbouring columns the same wear.
    int X = left + x;
    double wear = noise(X / 3, high, 21);
    px(x, 0, r[wear > .8 ? 4 : 5]);
    px(x, 1, r[wear > .6 ? 3 : 4]);
    if (dither(X, 2) < .6) lean(x, 2, r[4], .6);
    if (dither(X, 3) < .3) lean(x, 3, r[4], .5);
  }
}

// Tufts whose blades lean out from the middle over a body of shorter ones.
void Maker::blades(int x, double tall, Color body, Color blade, Color tip) {
  // Tufts stand one to a stretch of 8 pixels. A column looks at the stretches on either side too,
  // for a tuft near the edge reaches across, and keeps the tallest.
  int X = left + x;
  double best = 0, off = 0;
  for (int i = X / 8 - 1; i <= X / 8 + 1; i++) {
    // Wraps the tuft's number at the width of the pattern, so that the last tuft of one repeat
    // meets the first of the next without a break.
    int k = mod(i, style.size / 8);
    // A tuft loses 1.1 pixels of height with each pixel from its root. With tall = 7 and a noise
    // of .5 it is 7 * .85 = 5.95 high at the root and 1.55 four pixels off.
    double from = X - (8 * i + 1 + 6 * noise(k, high, 32)), h = tall * (.6 + .5 * noise(k, high, 33)) - 1.1 * abs(from);
    if (h > best) best = h, off = from;
  }
  // Some columns drop to the short body, which makes gaps between the blades. From best = 5.95
  // come 6 pixels or, in a gap, 2; where no tuft reaches, best stays 0 and nothing is drawn.
  int low = int(.45 * best), h = noise(X, high, 34) > .4 ? int(best + .5) : low;
  for (int i = 1; i <= h; i++) px(x + (i > 3 ? sign(off) : 0), -i, i == h && off < 1 ? tip : i <= low ? body : blade);
}

void Maker::grass(int depth, bool tall) {
  for (int x = 0; x < TILE; x++) {
    double lush = .5 + .35 * wave(left + x, 128, .9) + .15 * wave(left + x, 32, 2);
    int d = depth + int(2 * n(x, 0, 31) + 1.5 * lush);
    down(x, 0, d, moss[3]);
    px(x, 0, moss[4]);
    if (n(x, 1, 3) > .7) px(x, 1, moss[5]);
    px(x, d - 1, moss[2]);
    if (n(x, 0, 33) > .5) px(x, d, moss[1]);
    blades(x, (tall ? 7 : 4.5) * (.5 + .6 * lush), moss[3], moss[4], moss[5]);
  }
  // On an open side the turf hangs down over the corner. This comes after the loop, so that it
  // covers what the loop has put into the outermost column.
  for (int dir : {-1, 1}) {
    if (!open(dir < 0 ? LEFT : RIGHT)) continue;
    int x = dir < 0 ? 0 : TILE - 1, droop = pick(3, 6, n(dir, 1, 34));
    down(x, 0, droop, moss[3]);
    px(x, droop - 1, moss[2]);
  }
}

void Maker::dry_grass() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, d = pick(2, 2, noise(X / 3, high, 52));
    down(x, 0, d, SAND[3]);
    px(x, 0, SAND[4]);
    px(x, d, SAND[1]);
    double tall = 4.5 + 3 * wave(X, 128, 2) + wave(X, 32);
    if (noise(X / 4, high, 54) > .8)
      blades(x, tall, moss[2], moss[3], moss[4]);
    else
      blades(x, tall, HAY[1], HAY[2], HAY[3]);
  }
}

void Maker::flowers() {
  const Sward *own = sward(style.sward.empty() ? style.turf : style.sward); // a world of its own has one kind
  if (own && !*own->bloom) return;
  for (int i = 0; i < 4; i++) {
    if (n(i, 0, 120) < .4) continue;
    int x = pick(2, 27, n(i, 1, 120)), h = pick(2, 4, n(i, 2, 120));
    Color head = own ? color(own->bloom) : FLOWERS[pick(0, 4, n(i, 3, 120)) % 4];
    // With h = 3 the stem fills rows -3 to -1, the head sits at -4, the darker petals flank the
    // stem's top at -3 and the light is at -5.
    down(x, -h, h, moss[3]);
    px(x, -1 - h, head);
    px(x - 1, -h, darken(head, .2));
    px(x + 1, -h, darken(head, .2));
    px(x, -2 - h, lighten(head, .3));
  }
}

void Maker::moss_top() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    // On a wave's crest the second term alone is .4, so moss grows whatever the noise says; in a
    // trough the noise has to pass .63.
    if (.6 * noise(X / 5, 0, 35) + .4 * (.5 + .5 * wave(X, 128)) < .38) continue; // it grows in patches
    int d = 1 + int(2.5 * n(x, 0, 36));
    down(x, 0, d, moss[3]);
    px(x, 0, moss[4]);
    if (n(x, 0, 37) > .8) {
      int drip = pick(2, 4, n(x, 1, 37));
      down(x, d, drip, moss[2]);
      px(x, d + drip - 1, moss[1]);
    }
    if (n(x, 0, 38) <= .72) continue;
    px(x, -1, moss[4]);
    if (n(x, 1, 38) > .6) px(x, -2, moss[5]);
  }
}

void Maker::trodden() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, d = pick(3, 2, noise(X / 5, 0, 91));
    down(x, 0, d, r[3]);
    px(x, 0, r[noise(X / 4, high, 92) > .7 ? 4 : 5]);
    px(x, 1, r[4]);
    px(x, d - 1, r[2]);
    if (noise(X, 1, 93) > .94)
      px(x, -1, r[2]);
    else if (noise(X, 2, 94) > .97)
      px(x, -1, STRAW);
  }
}

void Maker::paving() {
  // Slabs of 16 pixels. The joint is cut only below the top row, so the line underfoot stays
  // whole.
  for (int x = 0; x < TILE; x++)
    if (x % 16 == 15)
      layers(x, 0, {r[5], r[1], r[1]});
    else
      layers(x, 0, {r[5], r[4], r[2]});
}

void Maker::snow() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    // Drifts are rounded to 0 to 4 pixels. The clamp stops the troughs from turning negative,
    // which would sink the surface into the ground; the crests add up to 3.6 at most.
    int heap = clamp(int(std::lround(1.2 + 1.5 * wave(X, 128, .5) + .6 * wave(X, 32, 2) + .3 * wave(X, 16))), 0, 4);
    int d = 4 + int(1.5 + 1.5 * wave(X, 64, 1.1) + 1.5 * noise(X / 3, 0, 40));
    down(x, -heap, heap + d, ICE[5]);
    if (wave(X, 128, .5) < -.2) px(x, -heap, ICE[4]); // the shaded side of a drift
    if (noise(X, 1, 41) > .5) px(x, d - 2, ICE[4]);
    px(x, d - 1, ICE[noise(X, 0, 41) > .3 ? 4 : 3]);
    if (noise(X, 5, 42) > .93) px(x, 1 - heap, Color());
    if (noise(X, 2, 41) > .82) layers(x, d, {ICE[5], ICE[4]});
  }
}

void Maker::sand() {
  auto grain = [&](size_t i) { return mix(SAND[i], r[i], .5); }; // it was that rock once
  for (int x = 0; x < TILE; x++) {
    int X = left + x, heap = wave(X, 64, .7) > .55;
    int d = 3 + max(int(1.2 + 1.3 * wave(X, 128, 2.3) + 1.5 * noise(X / 4, 0, 42)), 0);
    for (int y = -heap; y < d; y++) {
      bool ripple = mod(X + 3 * y + int(2 * wave(X, 256 / 6.)), 9) == 0;
      px(x, y, grain(y == -heap ? 5 : ripple ? 3 : 4));
    }
    px(x, d, grain(2));
    if (noise(X, 0, 43) > .85) px(x, -1 - heap, grain(4));
  }
}

void Maker::lichen_top() {
  const Crust *k = std::begin(CRUSTS);
  while (k + 1 != std::end(CRUSTS) && style.crust != k->kind) k++;
  for (int x = 0; x < TILE; x++) {
    int X = left + x, d = 2 + int(.8 + .9 * wave(X, 256 / 3., 1.1) + 1.4 * noise(X / 3, 0, 52));
    // Two waves multiplied give uneven patches from 0 to 1. Up to .3 only grit shows; above that
    // the cover takes the pixels whose noise lies below patch + .1, so at .5 those under .6.
    double patch = .5 + .5 * wave(X, 256 / 3., .4) * wave(X, 256 / 7., PI / 2), bump = noise(X, 0, 54);
    for (int y = 0; y < d; y++) {
      double z = noise(X / 3, y, 53);
      if (patch > .3 && z < patch + .1)
        px(x, y, k->top[!y ? 4 : z < .4 ? 3 : 2]);
      else
        px(x, y, k->grit[!y ? 3 : y < d - 1 ? 2 : 1]);
    }
    px(x, d, k->grit[0]);
    if (patch > .4 && bump > .5)
      px(x, -1, k->top[bump > .9 ? 5 : 3]);
    else if (bump > .93)
      px(x, -1, k->grit[2]);
  }
}

void Maker::crust() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    int d = clamp(int(4.5 + 1.6 * wave(X, 128, 1.3) + wave(X, 32, .4) + 1.6 * noise(X / 2, high, 44)), 3, 7);
    for (int y = 0; y < d; y++) px(x, y, BASALT[noise(X / 2, y, 45) > .7 ? 1 : 2]);
    px(x, 0, BASALT[noise(X / 3, high, 50) > .2 ? 4 : 3]);
    px(x, 1, BASALT[noise(X / 2, high, 48) > .4 ? 3 : 2]);
    for (int i = 0; i < 3; i++) lean(x, d + i, BASALT[1], .5 - .16 * i); // it fades into the rock
    // A crack: the dark column is drawn first, and the glow then covers its foot at d - 1 and the
    // row below. It keeps two columns away from either edge of the tile.
    if (noise(X / 2, 3, 49) > .965 && x > 1 && x < TILE - 2) {
      down(x, 1, d - 1, BASALT[0]);
      glow(x, d, LAVA[4]);
      glow(x, d - 1, LAVA[3]);
    }
    double pebble = noise(X, 1, 46);
    if (pebble > .82) px(x, -1, BASALT[pebble > .9 ? 4 : 3]);
    if (pebble > .95) px(x, -2, BASALT[4]);
  }
  // Three of sixteen quads get a vent whatever their detail. That is asked first, so there a
  // detail of 2 brings no obsidian.
  int q = int(tile.quad) % 16;
  if (tile.detail == 1 || q == 3 || q == 9 || q == 14)
    vent();
  else if (tile.detail == 2)
    obsidian();
}

void Maker::vent() {
  int x = pick(8, 16, n(0, 0, 46)), mouth = x;
  for (int y = 0; y <= 10; y++) {
    glow(x, y, LAVA[y < 4 ? 5 : 4]);
    px(x - 1, y, LAVA[2]);
    px(x + 1, y, LAVA[2]);
    if (y % 3 == 2) x += n(y, 0, 47) > .5 ? 1 : -1;
  }
  c.stamp({"ab.ba"}, {{'a', BASALT[3]}, {'b', BASALT[2]}}, mouth - 2, -1);
  glow(mouth, -1, LAVA[4]);
  glow(mouth, -3, fade(LAVA[4], .7));
  glow(mouth + 1, -5, fade(LAVA[3], .5));
}

void Maker::obsidian() {
  int x = pick(6, 18, n(1, 0, 80));
  for (int i = 0; i < 3; i++) {
    int h = pick(i == 1 ? 5 : 3, 3, n(i, 1, 80)), foot = x + 4 * (i - 1) + pick(0, 2, n(i, 2, 80));
    int lean = n(i, 3, 80) < .5 ? -1 : 1;
    for (int y = 0; y < h; y++) {
      // A shard narrows to its tip and leans by a pixel for every three rows. With h = 6 the foot
      // has wide = 4, which is seven pixels across, and the tip at y = 5 has one.
      int wide = max(1, (h - y + 2) / 2), mid = foot + lean * y / 3;
      for (int dx = 1 - wide; dx < wide; dx++) px(mid + dx, -y, OBSIDIAN[dx == 1 - wide ? 2 : dx == wide - 1 ? 0 : 1]);
    }
    px(foot + lean * (h - 1) / 3, 1 - h, OBSIDIAN[3]);
    px(foot + lean * (h - 2) / 3 - 1, 2 - h, mix(OBSIDIAN[2], OBSIDIAN[3], .5));
    px(foot - 1, 0, OBSIDIAN[0]);
    px(foot + 1, 0, OBSIDIAN[0]);
  }
}

void Maker::slime() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, d = 3 + int(1.2 + 1.2 * wave(X, 64, 1) + 1.5 * noise(X / 3, high, 48));
    // Noise by pairs of columns makes a run two pixels wide. It only lengthens d, so the body, the
    // glow and the dark edge below follow it down without further cases.
    bool run = noise(X / 2, high, 50) > .84;
    if (run) d += pick(2, 5, noise(X / 2, high, 51));
    down(x, 0, d, TOXIC[3]);
    px(x, 0, TOXIC[4]);
    if (noise(X / 3, high, 49) > .6) glow(x, 0, TOXIC[5]);
    if (run) glow(x, d - 1, TOXIC[4]);
    px(x, d, TOXIC[1]);
    if (wave(X, 32, 2) > .8) px(x, -1, TOXIC[4]); // a bubble
  }
}

void Maker::ash() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x, heap = wave(X, 128, 1) + .4 * wave(X, 32) > .5;
    int d = 3 + int(.9 + .9 * wave(X, 64) + 1.5 * noise(X / 3, high, 52));
    down(x, -heap, heap + d, ASH[3]);
    px(x, -heap, ASH[5]);
    px(x, 1 - heap, ASH[4]);
    if (noise(X, high, 53) > .5) px(x, d - 1, ASH[2]);
    if (noise(X, high, 54) > .9) px(x, -1 - heap, ASH[3]);
  }
}

// Knuckles of bone, no two alike, with bare stretches between.
void Maker::ridge() {
  for (int x = 0; x < TILE; x++) {
    int X = left + x;
    double h = 0, off = 0;
    for (int i = X / 8 - 1; i <= X / 8 + 1; i++) {
      int k = mod(i, style.size / 8);
      double size = 2 + 2.6 * noise(k, high, 24), from = X - (8 * i + 2 + 4 * noise(k, high, 25));
      // A knuckle is the upper half of an ellipse: with size 4 it is 3.2 high in the middle and
      // 2.1 three pixels off. The test against size has to come before the root, which would else
      // be taken of a negative number. Where the noise is .2 or less the knuckle is left out.
      if (noise(k, high, 26) > .2 && abs(from) < size && .8 * std::sqrt(size * size - from * from) > h)
        h = .8 * std::sqrt(size * size - from * from), off = from;
    }
    int top = -int(h);
    layers(x, top, {r[off < .5 ? 5 : 4], r[4]});
    for (int y = top + 2; y < 3; y++) px(x, y, r[off > 1.5 || !h ? 2 : 3]);
    if (h && noise(X, high, 27) > .5) px(x, 3, r[2]);
  }
}

void Maker::rubble_top() {
  paving();
  for (int x = 0; x < TILE; x++) {
    if (n(x, 0, 96) > .8) {
      px(x, -1, r[n(x, 1, 96) > .5 ? 3 : 2]);
      if (n(x, 2, 96) > .7) px(x, -2, r[4]);
    }
    if (n(x / 3, 3, 96) > .85) px(x, 1, r[1]);
  }
  if (n(0, 4, 96) > .6) // a weed
    c.stamp({".a.", "b.a", ".b."}, {{'a', moss[4]}, {'b', moss[3]}}, pick(4, 22, n(0, 5, 96)) - 1, -3);
}

void Maker::gravel() {
  for (int x = 0; x < TILE; x++) {
    px(x, 0, r[n(x / 3, 0, 129) > .3 ? 5 : 4]);
    px(x, 1, r[n(x, 0, 130) > .3 ? 3 : 4]);
    if (n(x / 2, 1, 130) > .55) px(x, 2, r[2]);
    // Without a pebble here there is no second one on top either, so nothing floats above the
    // ground.
    if (n(x, 2, 130) <= .62) continue;
    px(x, -1, r[n(x, 3, 130) > .5 ? 3 : 2]);
    if (n(x, 4, 130) > .72) px(x, -2, r[4]);
  }
  for (int i = 0; i < 2; i++)
    if (n(i, 5, 130) > .55)
      c.stamp({".ab", "cbd"}, {{'a', r[5]}, {'b', r[4]}, {'c', r[2]}, {'d', r[3]}}, pick(3, 26, n(i, 6, 130)) - 1, -2);
  if (n(0, 7, 130) > .82) {
    int x = pick(4, 24, n(0, 8, 130));
    glow(x, -1, CRYSTAL);
    glow(x + 1, -2, CRYSTAL_LIGHT);
  }
}

// Under a liquid nothing grows.
void Maker::bed() {
  for (int x = 0; x < TILE; x++) {
    int d = pick(2, 2, n(x, 0, 140));
    for (int y = 0; y < d; y++) px(x, y, r[dither(left + x, y) < .6 ? 2 : 3]);
    px(x, d, r[1]);
  }
  for (int i = 0; i < 3; i++)
    if (n(i, 1, 141) > .4) c.stamp({"ab", "b."}, {{'a', r[4]}, {'b', r[3]}}, pick(2, 27, n(i, 2, 141)), 0);
}

void Maker::lip() {
  bool striped = tile.detail == 2 && style.kind != "derelict";
  for (int x = 0; x < TILE; x++) {
    layers(x, 0, {r[5], r[4], r[x % 8 == 4 ? 1 : 3], r[1]});
    if (!striped) continue;
    // Bars of four pixels with gaps of four: columns 6 to 9 are bright, 10 to 13 dark. The shift
    // by 2 lets a tile begin with the second half of a bar.
    bool bar = (x + 2) % 8 < 4;
    px(x, 1, bar ? STRIPE : r[0]);
    px(x, 2, bar ? STRIPE_DARK : r[0]);
  }
}
