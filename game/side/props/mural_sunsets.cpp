// A long plaster wall of painted evenings over buttes and a creek. Somebody left them unfinished: the charcoal lines
// still show, and the paint ran down, and up over the edge of the ceiling.
#include "game/side/props/mural.hpp"
using PIX::noise, PIX::snoise;

namespace {
constexpr int LIP = 9;
constexpr Color CHARCOAL = "#3a302c", SUN = "#fff4cc", SUN_RIM = "#fcd890";
const Ramp SKIES[] = {
  {"#1a1234", "#2e1848", "#4c1e5a", "#76265e", "#a8345e", "#d44e52", "#ee7444", "#f8a04a", "#fcd07a"},
  {"#20163c", "#381c54", "#5e2462", "#8e2e62", "#c2405a", "#e6604a", "#f48c42", "#fab65a", "#fde0a0"},
  {"#141030", "#261646", "#3e1a56", "#64225c", "#963058", "#c8444a", "#e86a3a", "#f49a3c", "#f8c870"},
  {"#241838", "#3e2056", "#682a68", "#9c366a", "#cc4c64", "#ec7058", "#f89a54", "#fcc470", "#fee6b0"}};
const Ramp PLASTER{"#a69676", "#b8a886", "#c9b994", "#d8c8a4", "#e4d6b4"};
const Ramp FAR_ROCK{"#4a2448", "#5e2c52", "#74365a", "#8c4460", "#a85866", "#c87468"};
const Ramp TALL_ROCK{"#24101c", "#3a1620", "#561e22", "#742a24", "#984028", "#c4602e", "#ec8c3a"};
const Ramp PLAIN{"#1c0a0c", "#2e1210", "#441a14", "#5c2618", "#76341e", "#924428"};
const Ramp CLIFF{"#100608", "#1c0a0c", "#2c1010", "#401814", "#d06a2c", "#f49a44"};

double wander(double x, double scale, int seed) { return snoise(x / scale, 77, seed) - .5; }

struct Butte {
  double x, half, high;
  // The parts meet without a jump: the cliff falls within 4 pixels to .38 of the height, and the
  // slope starts there. For a high of 40 that is 15.2, and the slope runs out over 24 more pixels,
  // with 5.7 left halfway.
  double at(double lx) const { // flat above, then a cliff, then what fell off it
    double d = abs(lx - x) - half;
    if (d < 0) return high;
    if (d < 4) return mix(high, .38 * high, d / 4);
    double t = (d - 4) / min(.6 * high, 28);
    return t < 1 ? .38 * high * (1 - t) * (1 - t / 2) : 0;
  }
};

// One of the pictures.
struct Evening {
  Image &wall;
  int x0, w, h, n, seed;
  // The members below draw from it in the order they are declared, then plan() goes on. Moving one
  // of them, or adding a draw, changes all that follows in the picture.
  Rng rng{uint64_t(31 * seed + n)};
  int left_bare = (n + seed) % 4; // which part nobody finished; 3: all is painted, but for the sun
  // The same remainder sets left_bare, so each sky is tied to one way of being unfinished, and
  // neighbours differ in both.
  const Ramp &sky = SKIES[(n + seed) % 4];
  int horizon = int(h * rng.real(.8, .86));
  Vec2 sun{rng.real(.25, .75) * w, horizon - rng.real(-6, 26)};
  double radius = rng.real(13, 22);
  std::vector<Butte> far = {};
  Butte tall{};
  double foot = 0; // of the tall one
  int cliff = 0;   // on its left or right edge
  double creek = 0, bend = 0;
  struct Cloud {
    double x, y, half, thick;
  };
  std::vector<Cloud> clouds = {};

  // Has to run before at() and sketched(), which read what it sets. The cliff, if there is one,
  // takes the side away from the tall butte. On walls lower than 190 that butte shrinks in
  // proportion: an h of 95 halves it.
  void plan() {
    for (int64_t k = rng.whole(3, 5); k > 0; k--)
      far.push_back({rng.real(-.1, 1.1) * w, rng.real(8, 26), rng.real(14, 44)});
    int side = rng.chance(.5) ? -1 : 1;
    tall = {(.5 + side * rng.real(.18, .32)) * w, rng.real(.06, .12) * w, rng.real(80, 150) * min(1, h / 190.)};
    foot = horizon + rng.real(10, 22);
    cliff = rng.chance(.4) ? -side : 0;
    creek = rng.real(.35, .65) * w, bend = rng.real(.1, .22) * w;
    for (int64_t k = rng.whole(3, 5); k > 0; k--)
      clouds.push_back({rng.real(-.1, 1.1) * w, rng.real(.2, .8) * horizon, rng.real(40, 130), rng.real(3, 7)});
  }

  double far_at(int lx) const {
    double most = 0;
    for (const Butte &b : far) most = max(most, b.at(lx));
    return most;
  }
  // Even and odd pictures leave different places bare: for 0 the lower right or a small upper
  // right corner, for 2 the right or the left 12 percent; 1 stops above the lowest 16 percent. The
  // noise frays the border in steps 4 wide and 2 high.
  bool painted(int lx, int y) const {
    double u = double(lx) / w, v = double(y) / h, ragged = .04 * (noise((x0 + lx) >> 2, y >> 1, seed + n) - .5);
    bool even = n % 2 == 0;
    switch (left_bare) {
    case 0: return even ? .7 * u + v < .86 + ragged : .7 * (1 - u) + v > .14 + ragged || v > .3;
    case 1: return v < .84 + ragged;
    case 2: return even ? u < .88 + ragged : u > .12 + ragged;
    default: return true;
    }
  }
  Rgba tint(const Ramp &r, double t, int lx, int y) const { return pick(r, clamp(t, 0, .999), x0 + lx, y); }

  std::optional<Color> sketched(int lx, int y) const {
    for (int line : {horizon, int(horizon - far_at(lx)), int(foot - tall.at(lx))})
      if (y == line) return noise(lx >> 2, line, seed) > .15 ? std::optional(CHARCOAL) : std::nullopt;
    if (!left_bare && (y + lx / 3) % 37 == 0 && noise(lx >> 3, y >> 3, seed) > .5) return fade(CHARCOAL, .7);
    return {};
  }

  Color sky_at(int lx, int y, double brush) const {
    double d = distance({lx, y}, sun);
    if (d < radius) {
      if (left_bare == 3) return d > radius - 1.3 ? CHARCOAL : Color(tint(PLASTER, .75, lx, y));
      return d < radius - 2.5 ? SUN : SUN_RIM;
    }
    for (const Cloud &c : clouds) {
      double dx = (lx - c.x) / c.half;
      if (abs(dx) >= 1) continue;
      double thick = c.thick * (1 - dx * dx) + 1.5 * noise(lx >> 2, int(c.y), seed);
      if (abs(y - c.y) >= thick) continue;
      double near = clamp(1 - abs(lx - sun.x) / 220, 0, 1), down = double(y) / horizon;
      // The ramps run from dark to light, so the underside goes up the ramp and the top goes down.
      // With down at .5 and the sun 110 pixels away, near is .5 and they get .945 and .34.
      return tint(sky, y - c.y > .1 * thick ? min(.99, down + .32 + .25 * near) : max(0, down - .16), lx, y);
    }
    double t = double(y) / horizon + .09 * brush;
    // Falls from 1 at the disc's rim to 0 at five radii; for a radius of 16 it is .5 at 48 pixels
    // from the middle, which pulls t a quarter of the way to 1.
    double near = 1 - (d - radius) / (4 * radius); // its glow has no rim, or it would be a second sun
    if (near > 0) t = mix(t, 1, near * near);
    return tint(sky, t, lx, y);
  }

  Color plain_at(int lx, int y, double brush) const {
    double t = double(y - horizon) / max(1, h - horizon);
    double off = abs(lx - creek - std::sin(5 * t + n) * bend * t), half = .6 + 9 * std::pow(t, 1.8);
    if (off < half) { // the creek mirrors the sky
      bool ripple = y % 5 == 0 && t > .2 && noise(lx >> 2, y, seed) > .35;
      return tint(sky, .9 - .3 * t + .12 * brush - (ripple ? .3 : 0), lx, y);
    }
    if (off < half + 1.5 && t > .15) return PLAIN[0];
    double shade = .9 - .7 * t + .2 * brush;
    // Because of the square root the pale bands lie close together at the horizon and spread
    // towards the viewer: without the wander they start at a t of 1/196, 4/196, 9/196 and so on.
    if (mod(std::sqrt(t) * 14 + .8 * wander(lx, 60, seed + n), 1.) < .1) shade += .1;
    if (noise(lx >> 1, y >> 1, seed + 30) > .988 - .012 * t) shade -= .45;
    return tint(PLAIN, shade, lx, y);
  }

  // Goes from the nearest thing to the farthest, and the first that covers the spot wins: cliff,
  // tall butte, plain, far buttes, sky. The tall butte's foot lies 10 to 22 below the horizon, so
  // it must come before the plain.
  Color at(int lx, int y) const {
    double brush = noise(lx >> 3, y >> 1, seed + n) - .5, down = double(y) / h;
    bool sun_left = sun.x < w / 2.;
    if (cliff && down > .18) {
      double ledge = mod(y / 37., 1.),
             edge = w * (.06 + .06 * down) + 22 * wander(y, 40, seed + n) + 5 * wander(y, 9, seed + n + 5);
      bool step = (y / 37 + n) % 4 == 0 && ledge > .86;
      double in = edge + 7 * step - (cliff < 0 ? lx : w - lx);
      bool lit = (cliff < 0) != sun_left;
      if (in > 0) {
        if ((in < 2.5 && lit) || (step && ledge < .89 && in < 8)) return tint(CLIFF, .86 + .2 * brush, lx, y);
        return tint(CLIFF, .18 + .05 * std::sin(.3 * y) + .18 * brush + (in < 6 ? .12 : 0), lx, y);
      }
    }
    if (double high = tall.at(lx); high > 0 && y > foot - high && y <= foot) {
      bool lit = (lx > tall.x) != sun_left, edge = abs(lx - tall.x) > tall.half - 2;
      double t = .32 + .08 * std::sin(.55 * y + n) + ((y / 7 + n) % 3 ? 0 : .06) + .16 * brush;
      if (y - (foot - high) < 2 && high > .95 * tall.high)
        t = .95;
      else if (lit)
        t = edge ? .78 + .2 * brush : t + .22;
      return tint(TALL_ROCK, t - .35 * max(0, y - (foot - .42 * high)) / high, lx, y);
    }
    if (y >= horizon) return plain_at(lx, y, brush);
    if (double high = far_at(lx), top = horizon - high; high > 0 && y >= top)
      return y < top + 1.5 ? Color(FAR_ROCK[4])
                           : Color(tint(FAR_ROCK, .62 - .3 * (y - top) / high + .12 * brush, lx, y));
    return sky_at(lx, y, brush);
  }

  void paint() {
    plan();
    for (int y = 0; y < h; y++)
      for (int lx = 0, ragged = 1 + int(4 * noise(y >> 1, n, seed + 9)); lx < w; lx++) {
        if (lx < ragged || w - lx < ragged) continue;
        if (painted(lx, y))
          wall.set(x0 + lx, y + LIP, at(lx, y));
        else if (auto line = sketched(lx, y))
          wall.blend(x0 + lx, y + LIP, *line);
      }
    // The runs wait until the whole picture is there, since they take their colour from it. They
    // keep 6 pixels from either side, beyond the frayed margin of 1 to 4.
    for (int k = 0; k < 9; k++)
      run_down(6 + int(noise(k, n, seed + 13) * (w - 12)), 4 + int(18 * noise(k, n, seed + 14)));
  }
  // Follows the column down to the first bare row. It gives up if that is among the first four, or
  // if the paint reaches the bottom. The colour comes from two rows above the border.
  void run_down(int lx, int run) { // from where the paint ends
    int y = 0;
    while (y < h - 1 && painted(lx, y)) y++;
    if (y >= h - 2 || y < 4) return;
    Color c = wall.get(x0 + lx, y - 2 + LIP);
    for (int t = 0; t < run && y + t < h; t++) {
      wall.set(x0 + lx, y + t + LIP, darken(c, .1 * t / run));
      if (t < run / 3) wall.set(x0 + lx + 1, y + t + LIP, darken(c, .2));
    }
    if (y + run < h) wall.set(x0 + lx, y + run + LIP, lighten(c, .4));
  }
};

Image sunsets(const Mural &m) {
  int w = m.w(), h = m.h(), s = m.seed;
  Image wall(w, h + LIP);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++)
      wall.set(x, y + LIP, pick(PLASTER, .25 + .3 * (noise(x >> 2, y >> 1, s) + noise(x >> 4, y >> 3, s + 3)), x, y));
  for (int x = 0, n = 0; x < w; n++) {
    int wide = 250 + int(170 * noise(n, 1, s));
    // A rest under 200 goes to this picture instead of becoming a narrow one: with a w of 500 and
    // a wide of 320, 180 would be left, so it takes all 500.
    if (w - x - wide < 200) wide = w - x;
    Evening{wall, x, wide, h, n, s}.paint();
    x += wide + 2 + int(5 * noise(n, 2, s));
  }
  for (int x = 0; x < w; x++) { // the brush went over the ceiling's edge
    Color c = wall.get(x, LIP + 2);
    if (c.r > .6 && c.g > .55 && c.b > .4) continue; // bare plaster
    for (int y = LIP - 3 - int(6 * noise(x >> 3, 0, s + 21)); y < LIP; y++)
      wall.set(x, max(y, 0), darken(c, (x + y) % 4 ? .25 * (LIP - y) / LIP : .1));
  }
  return wall;
}
// The wall is LIP rows higher than the box, and LIP is handed on here; the two must agree.
const Rows<MuralKind> here{{"sunsets", sunsets, nullptr, LIP}};
} // namespace
