// The frozen giant: a skull as large as a moon, asleep; then awake, with all of him behind it. Whoever comes is small,
// and looks up.
#include "game/story/tableau.hpp"

namespace {
constexpr Color COLD = "#bffff0", WARM = "#ffe6b0";
constexpr int W = 420, H = 340; // of the skull at its full size
constexpr Vec2 MIDDLE{210, 162};
constexpr double TOOTH = 12.5;
constexpr Vec2 EYE{59, -37};

// His bones stand out from the picture's plane as domes that flow into one another. Only his left half is written down.
struct Dome {
  Vec2 at, half;
  double high;
  // Goes below 0 outside the ellipse and keeps falling, which lets merged() slope a dome on past
  // its edge.
  double within(Vec2 p) const { // 1 in its middle, 0 at its edge
    Vec2 q = (p - at) / half;
    return 1 - q.x * q.x - q.y * q.y;
  }
};
const std::vector<Dome> FACE{{{0, -128}, {132, 118}, 104}, {{50, -80}, {72, 20}, 122}, {{0, -72}, {34, 20}, 112},
  {{106, -22}, {40, 20}, 98}, {{136, -40}, {26, 18}, 78}, {{0, 14}, {78, 56}, 112}, {{64, 0}, {40, 34}, 96},
  {{0, -44}, {15, 38}, 126}, {{50, -40}, {70, 70}, 60}, {{92, -84}, {40, 50}, 84}},
  HOLLOWS{{{63, -45}, {43, 29}, 120}, {{88, 34}, {30, 28}, 26}, {{112, -74}, {30, 40}, 20}},
  JAW{{{122, 14}, {20, 60}, 62}, {{106, 70}, {36, 40}, 84}, {{60, 98}, {56, 32}, 104}, {{0, 102}, {62, 36}, 118}};

// A smooth maximum: the logarithm of summed exponentials follows the highest dome and rounds the
// seam where two meet. Two of equal height 100 give 100 + ln 2 / .055, about 112.6, so a new dome
// also lifts its neighbours a little. The 1e-9 keeps the logarithm off zero for an empty list.
double merged(const std::vector<Dome> &domes, Vec2 p) {
  constexpr double SHARP = .055;
  double sum = 1e-9;
  for (const Dome &d : domes) sum += std::exp(SHARP * max(d.high * (.2 + .8 * d.within(p)), -200));
  return std::log(sum) / SHARP;
}

// From below what is higher is further away, and level lines bend down at their ends.
Vec2 from_below(Vec2 p) {
  // abs folds both halves onto the one that is written down. The point (84, -100) is looked up at
  // x = 84 / .84 = 100 and y = -100 - .00144 * 10000 = -114.4, so the top of the skull looks
  // narrower.
  Vec2 q{abs(p.x) / (1 + .0016 * p.y), p.y};
  return {q.x, q.y - (.0011 + .0000085 * max(p.y + 140, 0)) * q.x * q.x};
}

struct Bone {
  enum { NONE, ROUGH, WHITE, GAP } is = NONE;
  double high = 0;
};
Bone bone(Vec2 at, bool jaw) {
  Vec2 p = from_below(at);
  // n is the tooth's number counted from the middle. side feeds only the noise, so wear and
  // missing teeth differ between the halves of a mirrored shape.
  int n = int(p.x / TOOTH), side = at.x < 0;
  // u runs from -1 to 1 across one tooth: p.x = 30 lies 2.4 teeth out, so n = 2, u = -.2, root =
  // .96 and edge is nearly 0.
  double u = 2 * (p.x / TOOTH - n) - 1, root = p.x < 78 ? 1 - u * u : 0, edge = std::pow(u, 4);
  double high = merged(jaw ? JAW : FACE, p), worn = PIX::noise(n, side, 315);
  bool inside = !jaw && HOLLOWS[0].within(p) > 0; // his head, where no sky shows
  if (jaw) {
    high += 5 * root * smoothstep(112, 90, p.y) * (p.y > 88);
    high -= 140 * smoothstep(0, .3, Dome{{0, 60}, {88, 34}, 0}.within(p));
  } else {
    high += 6 * root * smoothstep(20, 50, p.y) * (p.y < 52);
    for (const Dome &d : HOLLOWS) high -= d.high * smoothstep(0, .8, d.within(p));
    if (double v = (p.y + 30) / 54; v > 0 && v < 1) { // his nose
      // The half width is 0 at v = 0 and v = 1, which the strict bounds above keep out of the
      // division, and reaches its widest, 20, low down where v is about .63.
      double deep = smoothstep(0, .5, 1 - p.x / (20 * std::sqrt(std::sin(PI * std::pow(v, 1.5)))));
      high -= 130 * deep, inside |= deep > 0;
    }
  }
  double top = jaw ? 72 + 2.5 * worn + 2 * edge : 50 - 2.5 * root,
         low = jaw ? 92 + 2.5 * root : 70 - 3 * worn - 2.5 * edge;
  if (p.x < 74 && p.y > (jaw ? 71 : top) && p.y < (jaw ? low : 71)) {
    double gum = jaw ? smoothstep(80, 92, p.y) : smoothstep(62, 50, p.y);
    // Teeth narrow toward the gum, from .93 to .81 of their half width. The upper row draws its
    // noise from 7 and 8, the lower from 9 and 10, so their missing teeth are chosen separately.
    bool stands = p.y > top && p.y < low && abs(u) < .93 - .12 * gum && PIX::noise(n, side + 7 + 2 * jaw, 316) > .1;
    if (stands) return {Bone::WHITE, 112 - 20 * edge - 9 * u * u - .011 * p.x * p.x};
    return {Bone::GAP, 50};
  }
  // What stands no higher than 9 is sky, unless it lies in an eye socket or the nose, where
  // darkness must hide what is behind him.
  return high > 9 ? Bone{Bone::ROUGH, high} : Bone{inside ? Bone::GAP : Bone::NONE};
}

// What lies deeper than all round it is dark.
std::vector<double> blurred(std::vector<double> v, int w, int h) {
  // Each pass is a running mean over 19 samples: along rows, columns, rows, columns. The second
  // round turns the box into something nearer a bell.
  constexpr int REACH = 9;
  for (int pass = 0; pass < 4; pass++) {
    int step = pass % 2 ? w : 1, length = pass % 2 ? h : w, lines = pass % 2 ? w : h, next = pass % 2 ? 1 : w;
    std::vector<double> from = v;
    for (int l = 0; l < lines; l++) {
      auto at = [&](int i) { return from[size_t(l * next + int(clamp(i, 0, length - 1)) * step)]; };
      double sum = 0;
      // Starts one sample short: the loop adds the leading one before it writes and drops the
      // trailing one after, so the cost hardly grows with REACH.
      for (int i = -REACH; i < REACH; i++) sum += at(i);
      for (int i = 0; i < length; i++) {
        sum += at(i + REACH);
        v[size_t(l * next + i * step)] = sum / (2 * REACH + 1);
        sum -= at(i - REACH);
      }
    }
  }
  return v;
}

Canvas paint_skull(const int *k) { // per cent of its size, awake, only the jaw
  double size = k[0] / 100.;
  bool awake = k[1];
  int w = int(W * size), h = int(H * size);
  static const Ramp ice{"#070c18", "#101d30", "#1f3a56", "#3c6384", "#6a97b4", "#a4cbdc", "#def4fa"},
    ice_teeth{"#0a1422", "#1c3248", "#3e6078", "#7298ac", "#aecad4", "#e4f2f2"},
    warm{"#0e0a0e", "#241a1e", "#4a3632", "#7e6450", "#b09674", "#dcc8a0", "#fff2d4"},
    warm_teeth{"#1a1014", "#3a2824", "#6e5646", "#a88e70", "#dcc8a4", "#fff6e0"};

  std::vector<Bone> bones;
  std::vector<double> high;
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      // Goes back from the pixel's centre to full-size coordinates, so that each size samples the
      // same skull: at 125 per cent pixel 262 gives 262.5 / 1.25 - 210 = 0, his middle line.
      bones.push_back(bone((Vec2{x + .5, y + .5}) / size - MIDDLE, k[2]));
      // Heights scale with the picture, which keeps the slopes the same at each size.
      high.push_back(size * max(bones.back().high, 0));
    }
  std::vector<double> round = blurred(high, w, h);
  Canvas c(w, h);
  // The outermost pixels are left out because the slopes read a neighbour on each side.
  for (int y = 1; y < h - 1; y++)
    for (int x = 1; x < w - 1; x++) {
      size_t i = size_t(y * w + x);
      if (bones[i].is == Bone::NONE) continue;
      double dx = (high[i + 1] - high[i - 1]) / 2, dy = (high[i + size_t(w)] - high[i - size_t(w)]) / 2;
      // Asleep he has the light of the stars from above; awake his own, from below.
      double lit = (.55 * dx + (awake ? -.5 : .5) * dy + .66) / std::hypot(dx, dy, 1);
      // round - high tells how deep a pixel lies below its surroundings; 20 deep costs .24 of
      // brightness, while bumps gain nothing. Level bone starts at .06 + .74 * .66, about .55.
      double shade = .06 + .74 * max(lit, 0) - .012 * max(round[i] - high[i], 0) +
        .12 * (PIX::snoise(x, y, 313, 5) - .5) + .2 * (PIX::snoise(x, y, 314, 30) - .5);
      double crack = abs(PIX::snoise(x + 12 * PIX::snoise(x, y, 317, 9), y, 318, 34) - .5);
      if (bones[i].is == Bone::ROUGH && crack < .008 && PIX::snoise(x, y, 319, 40) > .5) shade -= .3;
      c.set_px(x, y,
        bones[i].is == Bone::GAP       ? to8("#04060c")
          : bones[i].is == Bone::WHITE ? pick(awake ? warm_teeth : ice_teeth, shade + .02, x, y, SOFT)
                                       : pick(awake ? warm : ice, shade, x, y, SOFT));
    }
  return c;
}

// `size` in per cent; `open` pixels of his mouth.
void skull_at(const View &v, Vec2 at, int size, double awake, double open, Color tint = {}) {
  double s = size / 100.;
  Vec2 corner = round(at - MIDDLE * s);
  // The jaw goes first so that the upper skull covers it where they overlap. Cold bones keep their
  // full strength under the warm ones until awake reaches 1; fading both would let the sky
  // through.
  for (bool jaw : {true, false})
    for (bool warm : {false, true}) // the cold goes out of his bones slowly
      if (warm ? awake > 0 : awake < 1)
        v.d->pic(sprite("ymir", {size, warm, jaw}, paint_skull), corner + Vec2{0, jaw ? std::round(open) : 0},
          fade(tint, warm ? awake : 1));
  for (int side : {-1, 1}) {
    Vec2 eye = at + EYE * Vec2{side, 1} * s;
    double burn = .8 + .2 * std::sin(9 * v.t + side) * std::sin(5.3 * v.t);
    if (awake < 1) v.light(eye, Vec2{30, 20} * s, {.3, .9, .8, (1 - awake) * (.3 + .1 * std::sin(1.1 * v.t))});
    if (awake > 0)
      v.light(eye, Vec2{90, 64} * s * awake, {1, .5, .2, .6 * burn})
        .light(eye, Vec2{34, 24} * s * awake, fade(FIRE, min(4 * awake, 1)))
        .light(eye, Vec2{18, 13} * s * awake, fade(WARM, burn * awake));
  }
}

Canvas paint_body(const int *) { // seen from below: his spine, his ribs and shoulders
  const Ramp bone{"#0e0a0e", "#241a1e", "#4a3632", "#7e6450", "#b09674", "#dcc8a0"};
  // The origin lies at column 400, so x = 0 is the spine; skull_liftoff shifts by -400 to bring it
  // under the skull.
  Canvas c(800, 290, {400, 0});
  auto far = tone(bone, .24, .1, -.1, SOFT), near = tone(bone, .52, .3, -.35, SOFT);
  for (int i = 6; i >= 0; i--)
    for (int side : {-1, 1}) {
      std::vector<Vec2> rib;
      std::vector<double> wide;
      for (int j = 0; j <= 16; j++) {
        double u = j / 16., reach = 118 + 13 * i;
        // The sine peaks near u = .81 and then falls to .93, which bends the rib's end back in:
        // the top one goes out to 118 and ends near 110.
        rib.push_back({side * reach * std::sin(.62 * PI * u), 66 + 30 * i + (70 + 6 * i) * u * u * 1.4});
        wide.push_back(13 - 6 * u);
      }
      c.limb(rib, wide, near);
    }
  for (int side : {-1, 1}) { // his shoulders, wider than the frame
    c.limb({{side * 190, 58}, {side * 252, 100}, {side * 330, 240}}, {26, 30, 24}, far);
    c.limb({{side * 8, 60}, {side * 96, 40}, {side * 214, 60}}, {10, 9, 19}, near);
  }
  for (int i = 0; i < 14; i++) {
    Vec2 at{0, 6. + 21 * i};
    c.oval(at, {17, 9}, near).limb({at - Vec2{25, -3}, at, at + Vec2{25, 3}}, {3, 6, 3}, near);
  }
  return c.outline(INK);
}

void wreckage(const View &v) { // other worlds' leavings, that circle him
  for (int i = 0; i < 60; i++) {
    auto n = [i](int k) { return PIX::noise(i, k, 325); };
    // Noise of i alone fixes a piece's lane and speed, so nothing is stored between frames. n(2)
    // sets both speed and paleness, so quicker pieces look nearer.
    double x = mod(640 * n(1) + v.t * (2 + 5 * n(2)), 640.) - 320, y = -120 + 220 * n(3) + .12 * x;
    v.rect({x, y, 1 + 2 * n(4), 1 + n(4)}, mix(Color("#1a2a40"), Color("#6a90b0"), n(2)));
  }
}
void falling_ice(const View &v, Vec2 at, Vec2 over, int n) {
  for (int i = 0; i < n; i++) {
    auto r = [i](int k) { return PIX::noise(i, k, 361); };
    // d runs from 0 to 1 and starts again. The fall grows with its square, and the alpha 1 - d
    // fades out just as the piece jumps back up.
    double d = mod(r(1) + (.2 + .2 * r(5)) * v.t, 1.), size = 1 + std::floor(5 * r(4) * r(4));
    Vec2 p = floor(at + Vec2{(r(2) - .5) * over.x, (r(3) - .5) * over.y + 200 * d * d});
    v.rect({p, Vec2{size, size}}, fade("#9fc8dc", 1 - d)).rect({p, Vec2{size, 1}}, fade("#e8fbff", 1 - d));
  }
}

void skull(const View &v) {
  constexpr Vec2 AT{40, -8};
  wreckage(v);
  double seen = v.panel ? 1 : smoothstep(.4, 4, v.t); // at first it might be a moon
  v.light(AT, {300, 190}, fade(FROST, .16));
  skull_at(v, AT, 125, 0, 0, mix(Color(.3, .34, .45), Color(), seen));
  for (int i = 0; i < 3; i++) { // somebody is at home
    Vec2 lamp = AT + Vec2{-38 + 38 * i, -108 - 4 * (i == 1)};
    double l = (.85 + .15 * std::sin(5 * v.t + 1.7 * i)) * seen;
    v.light(lamp, {26, 20}, {1, .7, .3, .8 * l}).rect({lamp - Vec2{1, 1}, Vec2{2, 3}}, {1, .88, .6, l});
  }
  v.pic(own_ship(v, 40), round(Vec2{-270 + 9 * min(v.lasting, 9), 84 - 3 * min(v.lasting, 9)}));
}

void skull_wake(const View &v) {
  wreckage(v);
  double woken = max(smoothstep(1.2, 2.6, v.t), .001), // never 0: all of it is painted before he stirs
    shake = (1 - smoothstep(2.6, 4, v.t)) * smoothstep(0, .8, v.t);
  Vec2 at = round(Vec2{30 + 2.4 * std::sin(47 * v.t) * shake, -8 + 1.6 * std::cos(31 * v.t) * shake});
  v.light(at, {300, 190}, fade(FROST, .16 * (1 - woken))).light(at, {300, 190}, fade(FIRE, .22 * woken));
  skull_at(v, at, 125, woken, 16 * woken * (1 + .12 * std::sin(2.1 * v.t)));
  falling_ice(v, at - Vec2{0, 60}, {380, 200}, 70);
  v.pic(own_ship(v, 40), round(Vec2{-235 - 8 * max(v.t - 2, 0), 70 + 3 * max(v.t - 2, 0)}));
}

void skull_liftoff(const View &v) {
  wreckage(v);
  double up = 14 * (1 - smoothstep(0, 5, v.t));
  Vec2 at = round(Vec2{50 + 3 * std::sin(.7 * v.t), -78 + up});
  v.light(at + Vec2{0, 90}, {330, 200}, fade(FIRE, .14));
  // Goes in before the skull, which then hides the top of the spine.
  v.d->pic(sprite("ymir_body", {}, paint_body), at + Vec2{-400, 36});
  skull_at(v, at, 60, 1, 5 + 2 * std::sin(1.7 * v.t));
  falling_ice(v, at + Vec2{0, 60}, {520, 160}, 50);
  // After 7 seconds the ship stays at (-246, 83), 96 long. Its length grows in whole steps of 8
  // from 40, so only eight sizes are ever asked for.
  double k = min(v.t, 7);
  auto path = [](double k) { return Vec2{-120 - 18 * k, 20 + 9 * k}; };
  int length = 40 + 8 * int(k); // it comes toward us
  for (int i = 0; i < 16; i++)
    if (int(12 * v.t + i) % 3) v.dot(path(k) + Vec2{.5 * length + 5 * i, -2.5 * i}, fade(TEAL, .8 * (1 - i / 16.)));
  Texture ship = own_ship(v, length); // its bow to the left, where it flies
  v.d->place(round(path(k)), 0, {-1, 1}).pic(ship, -round(ship.size() / 2)).place();
}

const Rows<Tableau> here{
  {"skull", skull, {SNOWFALL}}, {"skull_wake", skull_wake, {SNOWFALL}}, {"skull_liftoff", skull_liftoff}};
} // namespace
