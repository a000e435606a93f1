// Somebody who lies on his back under the snow, so large that one takes him for hills. He breathes out every now and
// then. Whoever stands still beside his eye for a while is looked at.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Paints three places of one body that lies under snow and ice, and lets two of them live. `tops`
// turns the profile into a row of skin for each column, and `sleeper` paints downwards from there,
// first snow, then skin. The nodes add what changes over time: `frame` counts and plays the
// sounds, `draw` turns the same counters into an open eye or a glow. Profile, eye and nostril are
// shares of the box, which is how a node finds what was painted.
const Ramp SKIN{"#142a48", "#1f4268", "#305e8a", "#4a80aa", "#74a8c8", "#a8d0e2"},
  SNOW_LIES{"#6a94b8", "#94b8d4", "#bcd6e8", "#dcecf6", "#f4faff", "#ffffff"};

// His profile from the crown to the chest, in shares of the box.
constexpr Vec2 PROFILE[] = {{0, .98}, {.012, .76}, {.045, .54}, {.1, .39}, {.165, .33}, {.225, .33}, {.262, .37},
  {.28, .45}, {.3, .48}, {.325, .44}, {.36, .28}, {.395, .1}, {.42, .025}, {.448, .04}, {.464, .13}, {.474, .25},
  {.49, .33}, {.505, .33}, {.522, .28}, {.54, .28}, {.553, .34}, {.558, .37}, {.565, .34}, {.582, .31}, {.6, .34},
  {.615, .4}, {.632, .4}, {.655, .32}, {.685, .28}, {.72, .34}, {.742, .48}, {.77, .64}, {.82, .74}, {.87, .68},
  {.925, .6}, {.965, .68}, {1, .99}};
constexpr Vec2 NOSTRIL{.447, .24}, EYE{.292, .6};

std::vector<double> tops(int w, int h) { // the row of his skin in each column, smooth through all points
  // A column that the curve doesn't reach keeps h, so nothing is painted in it. Where several
  // points fall into one column, the highest wins.
  std::vector<double> top(size_t(w), h);
  int last = int(std::size(PROFILE)) - 1;
  auto at = [&](int i) { return PROFILE[clamp(i, 0, last)]; };
  // Steps this fine leave no column out: at a width of 1216 the longest stretch covers about 79
  // columns with 500 steps.
  for (int i = 0; i < last; i++)
    for (double t = 0; t <= 1; t += .002) {
      Vec2 a = at(i - 1), b = at(i), c = at(i + 1), e = at(i + 2);
      Vec2 p = (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - e) * t * t + (b * 3 - a - c * 3 + e) * t * t * t) * .5;
      if (int x = int(p.x * w); x >= 0 && x < w) top[size_t(x)] = min(top[size_t(x)], p.y * h);
    }
  return top;
}

Image sleeper(const Mural &m) {
  int w = m.w(), h = m.h();
  std::vector<double> top = tops(w, h);
  Canvas c(w, h);
  auto at = [&](Vec2 p) { return p * Vec2{w, h}; };
  // 1 in the middle and about .37 at a distance of rx or ry. Added to the shade it makes a bulge,
  // subtracted a dip.
  auto hollow = [&](int x, int y, Vec2 mid, double rx, double ry) { // from 0 to 1
    return std::exp(-std::pow((x - mid.x * w) / (rx * w), 2) - std::pow((y - mid.y * h) / (ry * h), 2));
  };
  for (int x = 0; x < w; x++) {
    int wide = 7;
    double rise = top[size_t(min(x + wide, w - 1))] - top[size_t(max(x - wide, 0))]; // above 0 it faces away
    // Snow lies thin on what is steep: before the noise it is 17 deep on level skin, 8 deep for a
    // rise of 20, and from a rise of about 31 on it stays at 3.
    double lies = clamp(17 - .45 * abs(rise), 3, 17) * (.7 + .6 * snoise(x / 23., 0, 3));
    for (int y = int(top[size_t(x)]); y < h; y++) {
      double deep = y - top[size_t(x)];
      if (deep < lies) {
        c.set_px(x, y, pick(SNOW_LIES, .85 - .5 * deep / lies - .006 * rise, x, y, SOFT));
        continue;
      }
      double edge = std::exp(-deep / 46), shade = .4 + edge * clamp(-.022 * rise, -.3, .3);
      shade += .22 * hollow(x, y, {.3, .66}, .022, .13) - .2 * hollow(x, y, {.262, .56}, .014, .16); // lid and socket
      shade +=
        .16 * hollow(x, y, {.64, .72}, .06, .16) - .16 * hollow(x, y, {.56, .74}, .012, .14);    // jaw, mouth's corner
      shade += .12 * hollow(x, y, {.43, .5}, .05, .1) - .18 * hollow(x, y, {.77, .95}, .05, .2); // cheek, throat
      shade += .16 * (snoise(x / 60., y / 18., 5) - .5) + .06 * (snoise(x / 7., y / 5., 6) - .5) - .16 * y / h;
      if (abs(snoise(x / 80., y / 44., 9) - .5) < .004) shade += .1; // cracks in the ice
      c.set_px(x, y, pick(SKIN, shade, x, y, SOFT));
    }
  }
  // Takes its points by value because it turns the shares into pixels in place. Both ends are
  // thinned to 1, so that a crease runs out and doesn't stop bluntly.
  auto crease = [&](std::vector<Vec2> points, double thick) {
    std::vector<double> widths(points.size(), thick);
    for (Vec2 &p : points) p = at(p);
    widths.front() = widths.back() = 1;
    c.limb(points, widths, SKIN[0]);
  };
  crease({{.286, .5}, {.3, .56}, {.303, .64}, {.298, .73}}, 3.5); // the lid, shut
  for (double k : {.0, .25, .5, .75, 1.}) {                       // with frost on its lashes
    Vec2 from = at({.297 + .006 * std::sin(PI * k), .54 + .17 * k});
    c.line(from, from + Vec2{20 + 6 * std::sin(PI * k), -9 + 16 * k}, SNOW_LIES[3], 3);
  }
  crease({{.558, .38}, {.552, .5}, {.553, .64}, {.562, .71}}, 4); // his mouth
  crease({{.455, .2}, {.444, .25}, {.437, .33}}, 7);              // a nostril
  crease({{.418, .3}, {.42, .42}, {.436, .46}, {.452, .4}}, 2.5);
  for (int k = 0; k < 3; k++) // what he thinks about makes his forehead wrinkle
    crease({{.16 + .025 * k, .45}, {.168 + .025 * k, .56}, {.163 + .025 * k, .68}}, 2);
  Vec2 ear = at({.13, .92}); // half an ear, the rest lies under the snow
  for (int k = 0; k < 3; k++)
    c.oval(ear + Vec2{4. * k, 7. * k}, {(.034 - .008 * k) * w, (.2 - .045 * k) * h},
      tone(SKIN, k % 2 ? .3 : .54, .16, .16, SOFT));
  for (int k = 0; k < 34; k++) { // his brow is a wood, or was
    double x = (.236 + .03 * k / 33) * w, y = top[size_t(x)] + 3, high = 9 + 13 * noise(k, 1, 4);
    c.line({x, y}, {x + 7 + 5 * noise(k, 2, 4), y - high}, SNOW_LIES[size_t(k % 4)], 2);
  }
  return c;
}

// Keeps two times at once: `breath` runs down to the next breath, `still` runs up while the hero
// waits beside the eye. `draw` needs only the second.
struct Sleeper : Node {
  static constexpr double BREATH = 5.2, PATIENCE = 5, LOOK = 2.4;
  int w = 0, h = 0;
  double breath = BREATH, still = 0;
  Vec2 stood;
  void frame(double dt) override {
    if ((breath -= dt) < 0) {
      breath = BREATH;
      play(
        {.snd = {{"growl", -24, .35}}, .dust = {16, 90, 20, "#e8f4ff"}, .near = 700}, to_world(NOSTRIL * Vec2{w, h}));
    }
    Node *p = hero();
    if (!p) return;
    // To wait is to be less than 2 from where he was in the last frame, and within 300 of the eye.
    // A single larger step sets the time back to 0. `stood` is renewed either way, so the next
    // frame compares with this one.
    bool waits = distance(p->pos, stood) < 2 && distance(p->pos, to_world(EYE * Vec2{w, h})) < 300;
    still = waits ? still + dt : 0, stood = p->pos;
  }
  void draw(Draw &d) override {
    // 0 until he has waited for 5, fully open at 6.2 and back to about 0 at 7.4. After that he has
    // to move and wait again before there is another look.
    double open = std::sin(PI * clamp((still - PATIENCE) / LOOK, 0, 1));
    if (open <= 0) return;
    Vec2 at = round(EYE * Vec2{w, h}) + Vec2{8, 2};
    double wide = 13 * open;
    d.poly(
      {at + Vec2{-2, -28}, at + Vec2{wide, -12}, at + Vec2{wide, 12}, at + Vec2{-2, 28}, at + Vec2{-6, 0}}, "#f0f4e0");
    d.disc(at + Vec2{.35 * wide, 0}, .6 * wide, "#3a8a70").disc(at + Vec2{.4 * wide, 0}, .3 * wide, "#08140f");
  }
};
void sleep(Node &on, const Mural &m) {
  on.add<Sleeper>([&](Sleeper &s) { s.w = m.w(), s.h = m.h(); });
}

// His toes look out at the far end of the glacier. The big one is on the left.
Image toes(const Mural &m) {
  struct Toe {
    double x, wide, high; // shares of the box
  };
  // The order matters: each toe overlaps the one before it, as .9 - .075 is less than .745 + .085,
  // so the big toe is painted last and lies in front.
  constexpr Toe ALL[] = {{.9, .075, .5}, {.745, .085, .62}, {.575, .092, .72}, {.4, .1, .8}, {.17, .155, .97}};
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  for (const Toe &t : ALL) {
    double r = t.wide * w, top = (1 - t.high) * h, mid = t.x * w, nail = .62 * r;
    for (int x = int(mid - r); x <= mid + r; x++) {
      // `round` is 0 in the middle of the toe and 1 at its sides, which bends the top into an
      // arch. The max is for the first column, which may lie just outside the radius and would ask
      // for the root of a negative number.
      double dx = (x - mid) / r, round = 1 - std::sqrt(max(0, 1 - dx * dx)), from = top + .9 * r * round;
      double lies = 15 * (1 - .8 * dx * dx) * (.7 + .6 * snoise(x / 19., 0, 4));
      for (int y = int(from); y < h; y++) {
        double deep = y - from, knuckle = .12 * std::sin(clamp((y - top - 2.1 * r) / 14, 0, 3) * PI);
        double nx = (x - mid) / nail, ny = (y - top - 1.05 * r) / (.72 * r);
        bool on_nail = std::pow(abs(nx), 3) + std::pow(abs(ny), 3) < 1;
        double shade = .52 - .3 * dx * abs(dx) - .25 * pow(abs(dx), 6) + knuckle - .12 * y / h +
          .08 * (snoise(x / 9., y / 7., 6) - .5);
        c.set_px(x, y,
          deep < lies ? pick(SNOW_LIES, .85 - .5 * deep / lies - .2 * dx, x, y, SOFT)
            : on_nail ? pick(SKIN, .86 - .2 * nx - .16 * ny, x, y, SOFT)
                      : pick(SKIN, shade, x, y, SOFT));
      }
    }
  }
  return c;
}

// His heart, far behind the ice. It beats twelve times a minute.
constexpr double PULSE = 5;
// Paints both the dark heart and its glow with the same shapes, so that one fits exactly over the
// other. The numbers come as an array because `sprite` is given them in that form.
Canvas paint_heart(const int *k) { // width, height, whether it is the glow of a beat
  const Ramp dim{"#16243a", "#1e2c46", "#2c3452", "#42385a", "#5a3c5c"},
    lit{"#5a2440", "#8a2c48", "#c04458", "#f07a70", "#ffc0a0"};
  double w = k[0], h = k[1];
  Canvas c(k[0], k[1]);
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  // Ignores the position within each shape and reckons from the whole picture, so that vessels and
  // chambers share one light and their joins don't show.
  auto flesh = [&](double, double, int x, int y) {
    double dx = 2.6 * (x / w - .5), dy = 2 * (y / h - .6), vein = abs(snoise(x / 46., y / 60., 8) - .5);
    double shade = .6 - .24 * dx - .22 * dy + (vein < .025 ? .26 : 0) + .12 * (snoise(x / 15., y / 15., 3) - .5);
    return pick(k[2] ? lit : dim, shade, x, y, SOFT);
  };
  const Vec2 ROUND[] = {at(.2, .55), at(.5, .4), at(.835, .55), at(.79, .68), at(.7, .82), at(.58, .93), at(.5, .96),
    at(.42, .92), at(.31, .8), at(.235, .67)};
  std::vector<Vec2> rim; // a curve through these
  // The curve is closed, so neighbours wrap round: for the first of the ten points, i + n - 1
  // gives 9. Adding n first matters, since 0 - 1 would be a huge number in an unsigned type.
  for (size_t i = 0, n = std::size(ROUND); i < n; i++)
    for (double t : {0., .25, .5, .75}) {
      Vec2 a = ROUND[(i + n - 1) % n], b = ROUND[i], d = ROUND[(i + 1) % n], e = ROUND[(i + 2) % n];
      rim.push_back(
        (b * 2 + (d - a) * t + (a * 2 - b * 5 + d * 4 - e) * (t * t) + (b * 3 - a - d * 3 + e) * (t * t * t)) * .5);
    }
  c.limb({at(.46, .45), at(.43, .25), at(.48, .13), at(.58, .09), at(.7, .12), at(.76, .05), at(.77, 0)},
     {34, 31, 29, 27, 25, 23, 22}, flesh)
    .limb({at(.34, .45), at(.31, .22), at(.25, .1), at(.23, 0)}, {26, 22, 20, 19}, flesh)
    .limb({at(.62, .42), at(.76, .32), at(.88, .3), at(1, .33)}, {26, 21, 17, 14}, flesh)
    .oval(at(.39, .5), {.2 * w, .2 * h}, flesh)
    .oval(at(.63, .5), {.21 * w, .21 * h}, flesh)
    .poly(rim, flesh);
  return c;
}
Image heart(const Mural &m) {
  int k[] = {m.w(), m.h(), 0};
  return paint_heart(k);
}
// `beat` is the time since the last beat. `frame` sets it to 0 together with the sound, and `draw`
// makes the glow from it, which keeps the two in step.
struct Heart : Node {
  int w = 0, h = 0;
  double beat = 0;
  void frame(double dt) override {
    if ((beat += dt) < PULSE) return;
    beat = 0;
    play({.snd = {{"heartbeat", -8, .5}}, .near = 600}, to_world({w / 2., h / 2.}));
  }
  void draw(Draw &d) override {
    // 1 at the beat, about .17 when .35 has passed, then up by .7 for the second stroke. It falls
    // below .02 at about 1.54, and from then on nothing is drawn until the next beat.
    double glow = std::exp(-5 * beat) + .7 * (beat > .35 ? std::exp(-3 * (beat - .35)) : 0); // it beats double
    if (glow > .02) d.pic(sprite("great_heart", {w, h, 1}, paint_heart), Vec2{}, {1, 1, 1, .7 * min(glow, 1)});
  }
};
void pump(Node &on, const Mural &m) {
  on.add<Heart>([&](Heart &b) { b.w = m.w(), b.h = m.h(); });
}

const Rows<Contact> sheets{{"murals_sleeper", [] {
                              return mural_sheet({{"sleeper", 38, 11}, {"toes", 17, 9}, {"heart", 13, 10}});
                            }}};
const Rows<MuralKind> here{{"sleeper", sleeper, sleep}, {"toes", toes}, {"heart", heart, pump}};
} // namespace
