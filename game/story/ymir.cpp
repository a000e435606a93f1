// The frozen giant: a skull as large as a moon, asleep; then awake, with all of him behind it.
#include "game/story/tableau.hpp"

namespace {
constexpr int W = 250, H = 234; // of the skull
constexpr Color COLD = "#bffff0", WARM = "#ffe6b0";

// What is painted becomes rounded at its outline, and is lit from the upper left: a value for each pixel.
std::vector<double> relief(const Canvas &shape, double round) {
  int w = shape.width, h = shape.height;
  std::vector<double> far(size_t(w * h));
  auto at = [&](int x, int y) -> double { return x < 0 || y < 0 || x >= w || y >= h ? 0 : far[size_t(y * w + x)]; };
  for (int y = 0; y < h; y++) // how far each pixel is from the outline
    for (int x = 0; x < w; x++)
      far[size_t(y * w + x)] = !shape.filled(x, y)
        ? 0
        : min(min(at(x - 1, y), at(x, y - 1)) + 1, min(at(x - 1, y - 1), at(x + 1, y - 1)) + 1.414);
  for (int y = h - 1; y >= 0; y--)
    for (int x = w - 1; x >= 0; x--) {
      double &d = far[size_t(y * w + x)];
      d = min(d, min(min(at(x + 1, y), at(x, y + 1)) + 1, min(at(x + 1, y + 1), at(x - 1, y + 1)) + 1.414));
    }
  for (double &d : far) d = round * std::sqrt(max(1 - std::pow(1 - min(d, round) / round, 2), 0));
  for (int pass = 0; pass < 3; pass++) { // its steps are polished off
    std::vector<double> rough = far;
    for (int y = 1; y < h - 1; y++)
      for (int x = 1; x < w - 1; x++) {
        double sum = 0;
        for (int i = 0; i < 9; i++) sum += rough[size_t((y + i / 3 - 1) * w + x + i % 3 - 1)];
        far[size_t(y * w + x)] = sum / 9;
      }
  }
  std::vector<double> light(far.size());
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      Vec2 slope{at(x - 1, y) - at(x + 1, y), at(x, y - 1) - at(x, y + 1)};
      light[size_t(y * w + x)] =
        clamp((slope.x * -.55 + slope.y * -.65 + 2 * .52) / std::hypot(slope.length(), 2), 0, 1);
    }
  return light;
}

Canvas paint_skull(const int *k) {
  int burn = k[0];
  bool waking = k[1];
  Canvas c(W, H);
  c.poly({{12, 98}, {16, 66}, {32, 38}, {58, 18}, {92, 8}, {130, 8}, {164, 18}, {190, 38}, {204, 62}, {217, 80},
           {217, 90}, {207, 98}, {212, 108}, {226, 122}, {212, 126}, {206, 140}, {214, 150}, {218, 168}, {150, 169},
           {140, 158}, {118, 166}, {92, 158}, {60, 160}, {32, 146}, {17, 124}},
    INK);
  c.poly({{100, 146}, {121, 146}, {130, 172}, {152, 183}, {210, 181}, {217, 186}, {219, 199}, {206, 212}, {172, 211},
           {130, 204}, {110, 188}},
    INK);
  std::vector<double> light = relief(c, 26);

  Ramp bone = waking ? Ramp{"#1e1a1c", "#4a4038", "#7e705c", "#b0a084", "#d8caa8", "#f6ecd0"}
                     : Ramp{"#0c1626", "#243c58", "#4a6c8c", "#7ca0ba", "#b4d0de", "#eef8ff"};
  auto hollow = [](int x, int y, Vec2 at, Vec2 half) { return max(1 - ((Vec2{x, y} - at) / half).length(), 0); };
  Canvas out = c;
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) {
      if (!c.filled(x, y)) continue;
      double lit = light[size_t(y * W + x)];
      double shade = .1 + .8 * lit + .16 * (PIX::snoise(x, y, 313, 5) - .5) + .22 * (PIX::snoise(x, y, 314, 30) - .5);
      shade -= .5 * hollow(x, y, {146, 104}, {34, 40}) + .5 * hollow(x, y, {150, 158}, {34, 16}); // temple, cheek
      shade += .3 * hollow(x, y, {196, 78}, {26, 9});                                             // brow
      if (PIX::snoise(x, y, 319, 9) > .82) shade -= .12;
      out.set_px(x, y, pick(bone, shade, x, y, SOFT));
      if (!waking && lit > .62 && y < 90 && PIX::snoise(x, y, 318, 6) > .55) out.set_px(x, y, "#f2fbff"); // frost
    }
  out.limb({{108, 150}, {126, 138}, {160, 134}, {196, 128}}, {6, 8, 7, 10}, bone[0]); // the cheekbone
  out.limb({{108, 147}, {126, 135}, {160, 131}, {196, 125}}, {5, 7, 6, 9}, tone(bone, .6, .1, .3, SOFT));

  out.oval({184, 104}, {21, 19}, [&](double dx, double dy, int x, int y) -> Rgba {
    double e = std::hypot(dx, dy);
    if (e > .86) return bone[dx * .6 + dy * .7 > .2 ? 4 : 0];
    return pick(Ramp{"#020308", "#05070f", "#0a0f1a", bone[0]}, 1.3 * (e - .3), x, y);
  });
  out.limb({{158, 92}, {184, 82}, {214, 88}}, {7, 10, 8}, tone(bone, .72, .1, .5, SOFT)); // it frowns
  Color eye = waking ? WARM : COLD, halo = waking ? Color(1, .6, .25) : Color(.3, .9, .8);
  double fire = std::array{.6, .8, 1., .8}[size_t(burn)] * (waking ? 1.5 : 1);
  out.oval({186, 107}, {13, 11}, [&](double dx, double dy, int x, int y) -> Rgba {
    double near = 1 - std::hypot(dx, dy);
    bool core = near > .74 - .1 * fire;
    return to8(mix(Color(out.get_px(x, y)), core ? eye : halo, core ? 1 : stepped(near * fire, 6)));
  });
  out.poly({{205, 126}, {219, 123}, {210, 134}, {207, 145}, {200, 140}}, "#05070c")
    .line({204, 126}, {200, 139}, bone[4]); // the nose
  for (int i = 0; i < 9; i++) {             // teeth, worn by waiting
    int x = 152 + 7 * i, high = 11 + int(4 * PIX::noise(i, 6, 315));
    bool gone = PIX::noise(i, 5, 315) < .14;
    out.rect(x, 160, 7, 1, bone[1]);
    if (!gone) out.rect(x, 161, 6, high, tone(bone, .82, .25, .3)).rect(x, 161 + high, 6, 1, INK);
    out.rect(x, 177, 6, 9, tone(bone, .66, .25, .3)).rect(x + 6, 161, 1, 25, "#05070c");
  }
  Vec2 p{30, 60};
  for (int i = 0; i < 26; i++) { // where its halves have grown together
    Vec2 next = p + Vec2{4.6, -1 + (i % 2 ? 3 : -3) + 2 * std::sin(.4 * i) + .09 * i};
    out.line(p, next, bone[1]);
    p = next;
  }
  for (int i = 0; i < 10; i++) { // cracks, with ice in them while he sleeps
    auto n = [i](int k) { return PIX::noise(i, k, 316); };
    Vec2 at{30 + 140 * n(1), 24 + 100 * n(2)}, way = unit({n(3) - .5, 1});
    for (int j = 0; j < 7; j++) {
      way = way.turned(.7 * std::sin(3 * i + j));
      Vec2 next = at + way * (3 + 5 * n(j + 4));
      if (!c.filled(int(next.x), int(next.y)) || distance(next, {184, 104}) < 30) break;
      out.line(at, next, bone[0]).line(at + Vec2{1, 0}, next + Vec2{1, 0}, waking ? bone[2] : to8("#e8f8ff"));
      at = next;
    }
  }
  out.outline(INK);
  for (int i = 0; i < 16; i++) { // a beard of ice
    int x = 118 + 6 * i, length = 5 + int(16 * PIX::noise(i, 2, 320));
    for (int y = 0; !waking && y < length; y++)
      out.rect(x - (length - y) / 6, 209 - abs(i - 9) / 2 + y, (length - y) / 3 + 1, 1, y < 2 ? bone[5] : bone[4]);
  }
  return out;
}

Canvas paint_body(const int *) { // spine and ribs of ice, from the right to the left
  const Ramp ice = material_ramp("#8ccbe8");
  Canvas c(330, 200);
  auto spine = [](double t) { return Vec2{324 - 320 * t, 26 + 10 * std::sin(3.2 * t) + 24 * t}; };
  for (int near : {0, 1})
    for (int i = 0; i < 8; i++) {
      Vec2 root = spine(.08 + .1 * i) + Vec2{near ? 4 : -4, 0};
      std::vector<Vec2> rib;
      std::vector<double> wide;
      for (int j = 0; j <= 14; j++) {
        double u = j / 14.;
        rib.push_back(root + Vec2{-30 * std::sin(.6 * PI * u) + 10 * u, (100 - 8 * abs(i - 2.5)) * u});
        wide.push_back(near ? 7 - 4 * u : 5 - 3 * u);
      }
      c.limb(rib, wide, near ? tone(ice, .62, .12, .2, SOFT) : tone(ice, .26, .1, .1, SOFT));
    }
  for (int i = 45; i >= 0; i--) {
    Vec2 at = spine(i / 45.);
    double r = 8.5 - 3.5 * i / 45;
    if (i % 2 == 0) c.limb({at, at + Vec2{-4, -r - 8}}, {5, 2}, ice[4]);
    c.oval(at, {r, r * 1.1}, tone(ice, .62, .3, .35, SOFT));
  }
  return c.outline(INK);
}

void skull_at(const View &v, Vec2 at, bool waking) {
  Color glow = waking ? Color(FIRE) : TEAL;
  v.light(at, {230, 170}, fade(FROST, .2)).pic(sprite("ymir", {v.turn(3, 4), waking}, paint_skull), at);
  v.light(at + Vec2{61, -10}, {64, 54}, fade(glow, .35 + .15 * std::sin(2 * v.t)));
}
void body_at(const View &v, Vec2 skull, double grown) { // it grows out of the neck
  Texture body = sprite("ymir_body", {}, paint_body);
  double shown = std::floor(body.w() * grown), from = body.w() - shown, h = body.h();
  Vec2 at = floor(skull + Vec2{-90 - body.w(), -20});
  v.d->part(body, {from, 0, shown, h}, {at.x + from, at.y, shown, h}, {1, 1, 1, .86 + .1 * std::sin(3 * v.t)});
  for (int i = 0; shown > 0 && grown < 1 && i < 24; i++) {
    double y = at.y + std::floor(PIX::noise(i, int(8 * v.t), 311) * h);
    v.rect({at.x + from + 8 * PIX::noise(i, int(8 * v.t), 312) - 2, y, 2, 1}, "#e8fbff");
  }
}
void wreckage(const View &v) { // other worlds' leavings, that circle him
  for (int i = 0; i < 60; i++) {
    auto n = [i](int k) { return PIX::noise(i, k, 325); };
    double x = mod(640 * n(1) + v.t * (2 + 5 * n(2)), 640.) - 320, y = -120 + 220 * n(3) + .12 * x;
    v.rect({x, y, 1 + 2 * n(4), 1 + n(4)}, mix(Color("#1a2a40"), Color("#6a90b0"), n(2)));
  }
}

void skull(const View &v) {
  wreckage(v);
  skull_at(v, {}, false);
  for (int i = 0; i < 3; i++) { // somebody is at home
    Vec2 lamp{-70 + 22 * i, -88 + 3 * abs(i - 1)};
    double l = .6 + .4 * std::sin(5 * v.t + 1.7 * i);
    v.light(lamp, {14, 12}, {1, .7, .3, .8 * l}).rect({lamp - Vec2{1, 1}, Vec2{2, 3}}, {1, .88, .6, l});
  }
  v.pic(skid_flight(v, 40), {-240 + 12 * min(v.t, 8), 96 - 2 * min(v.t, 8)});
}

void skull_wake(const View &v) {
  wreckage(v);
  double shake = max(1.6 - v.t, 0);
  Vec2 at = round(Vec2{60 + 2 * std::sin(47 * v.t) * shake, std::cos(31 * v.t) * shake});
  body_at(v, at, clamp(v.t / 5, 0, 1));
  skull_at(v, at, true);
  for (int i = 0; i < 40; i++) { // the ice that held him falls away
    auto n = [i](int k) { return PIX::noise(i, k, 361); };
    double d = mod(n(1) + .35 * v.t, 1.);
    v.rect({at.x - 110 + 210 * n(2), at.y - 84 + 190 * d * d + 60 * n(3), 1 + 2 * n(4), 1 + 2 * n(4)},
      fade("#e8fbff", 1 - d));
  }
}

void skull_liftoff(const View &v) {
  wreckage(v);
  Vec2 at{60 + std::round(3 * std::sin(.7 * v.t)), 0};
  body_at(v, at, 1);
  skull_at(v, at, true);
  double k = min(v.t, 7);
  auto path = [&](double k) { return at + Vec2{-46 + 30 * k, -100 - 4 * k - .15 * k * k}; };
  Texture ship = skid_flight(v, 60);
  for (int i = 0; i < 16; i++)
    if (int(12 * v.t + i) % 3)
      v.dot(path(max(k - i / 8., 0)) - Vec2{.45 * ship.w(), 0}, fade(TEAL, .8 * (1 - i / 16.)));
  v.pic(ship, path(k));
  for (int i = 0; i < 16; i++) { // frost from where it lay
    double d = mod(PIX::noise(i, 1, 361) + .4 * v.t, 1.);
    v.dot(at + Vec2{-70 + 50 * PIX::noise(i, 2, 361), -88 + 40 * d}, fade("#e8fbff", 1 - d));
  }
}

const Rows<Tableau> here{
  {"skull", skull, {SNOWFALL}}, {"skull_wake", skull_wake, {SNOWFALL}}, {"skull_liftoff", skull_liftoff}};
} // namespace
