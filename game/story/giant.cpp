// The fire giant: his fingers at a burning tear, his eyes in it, himself, and his end.
#include "game/story/tableau.hpp"

namespace {
constexpr Color MAGMA = "#ff5a1a", HOT = "#ffd27a", ROCK = "#1a0e0c", EDGE = "#3a1a12";

// The burning tear, `open` pixels to each side at its middle.
double half_width(double open, double y) { return max(1, open * std::pow(max(1 - abs(y - 5) / 94, 0), .6)); }
void tear(const View &v, double open) {
  double throb = .5 + .5 * std::sin(3 * v.t);
  v.light({0, 5}, {200, 150}, fade(MAGMA, .34 + .12 * throb)).light({0, 5}, {open + 60, 130}, fade(FIRE, .25));
  for (double y = -88; y <= 97; y++) {
    double edge = 1 - abs(y - 5) / 94;
    double x = std::round(6 * edge * (PIX::snoise(y, int(6 * v.t), 351, 3) - .5));
    double d = std::round(half_width(open, y) + 3 * edge * PIX::snoise(y, 7, 352, 9));
    double heat = PIX::snoise(y, int(10 * v.t), 360, 4);
    auto row = [&](double half, Color c) { v.rect({x - half, y, 2 * half + 1, 1}, c); };
    row(d + 8, fade(MAGMA, .1 * edge));
    row(d, mix(Color("#3a0804"), MAGMA, .35 + .4 * heat));
    if (d > 6) row(std::round(.55 * d), mix(MAGMA, HOT, .3 + .5 * heat));
    if (d > 20) row(std::round(.22 * d), mix(HOT, {}, .2 + .5 * heat));
    v.dot({x - d - 1, y}, fade(HOT, .9)).dot({x + d + 1, y}, fade(HOT, .8));
  }
}

// Of black stone, bent over the rim, its claw aglow.
void finger(const View &v, Vec2 root, Vec2 tip, double thick) {
  Vec2 knuckle = mix(root, tip, .55) - Vec2{0, 3};
  v.limb({root, knuckle, tip}, thick + 2, thick, EDGE).limb({root, knuckle, tip}, thick, thick - 2, ROCK);
  v.rect({floor(knuckle - Vec2{1, 0}), Vec2{3, 1}}, MAGMA)
    .rect({floor(mix(root, knuckle, .5)), Vec2{2, 1}}, fade(MAGMA, .7));
  v.rect({floor(tip - Vec2{1, 1}), Vec2{2, 2}}, fade(HOT, .6));
}
void hands(const View &v, double open, double reach) {
  for (int s : {-1, 1}) {
    if (open > 20) {
      Vec2 heel{.7 * open * s, -10};
      v.disc(heel, 17, EDGE).disc(heel, 16, ROCK);
      for (int i = 0; i < 5; i++) v.rect({floor(heel + polar(TAU * i / 5 + v.t, 9)), Vec2{2, 1}}, fade(MAGMA, .8));
    }
    for (int f = 0; f < 4; f++) {
      double y = -40 + 16 * f + (s > 0 ? 6 : 0), rim = half_width(open, y) + 2;
      double length = (10 + 14 * reach) * (f == 1 || f == 2 ? 1 : .8),
             flex = 2 * reach * std::sin(2.2 * v.t + .9 * f + s);
      Vec2 root{s * (rim - 6), y};
      finger(v, root, root + Vec2{s * (length - abs(flex)), 4 + 6 * reach + flex}, 6 - .4 * f);
    }
  }
}
void ship(const View &v) { v.pic(skid_flight(v, 40), {-200 + 6 * min(v.t, 6), 104}); }

void surtr_hands(const View &v) {
  double reach = clamp(v.t / 2.5, 0, 1), open = 3 + 12 * reach;
  tear(v, open);
  hands(v, open, reach);
  ship(v);
}

void surtr_tear(const View &v) {
  double open = 3 + 14 * min(v.t, 5);
  tear(v, open);
  if (open > 30) { // he looks round, finds the ship, and stops blinking
    double lid = v.t > 3 ? 2 : blink(v.t, 2.9, 2.75) ? 1 : 3, glance = 3 * clamp(v.t - 3, 0, 1);
    for (int s : {-1, 1}) {
      double x = 14 * s - glance;
      v.light({x, -28}, {16, 10}, fade({}, .6));
      v.rect({floor({x - 6, -31}), Vec2{12, lid + 2}}, fade(HOT, .5))
        .rect({floor({x - 4, -30 + (3 - lid) / 2}), Vec2{8, lid}}, {});
    }
  }
  hands(v, open, 1);
  ship(v);
}

const std::vector<Vec2> SHOULDERS{{-90, 70}, {-60, 34}, {-20, 24}, {20, 24}, {60, 34}, {90, 70}};

void body(const View &v) {
  double t = v.t, heave = std::round(t < 4 ? 2 * std::sin(4 * t) : std::sin(1.6 * t)),
         turn = clamp((t - 2.5) / 1.5, 0, 1);
  Pen p = v.here({0, -20 - 6 * min(t, 4) + heave});
  Vec2 head = round(Vec2{-4, 2} * turn);

  p.poly(SHOULDERS, ROCK);
  Vec2 hand{-78, 52}; // it grips the rim
  p.line({-62, 40}, hand, ROCK, 14);
  for (int f = 0; f < 4; f++) {
    Vec2 root = hand + Vec2{-4 + 3 * f, -4};
    p.line(root, root + Vec2{-8 - f, 10 + 1.5 * std::sin(3 * t + f)}, ROCK, 4);
  }
  for (int i = 0; i < 9; i++) { // the crown
    Vec2 base = head + Vec2{-20 + 5 * i, -16};
    double h = 8 + 10 * (.5 + .5 * std::sin(9 * t + 1.3 * i)) * (1 - abs(i - 4) / 8.);
    p.poly({base - Vec2{4, 0}, base - Vec2{0, h}, base + Vec2{4, 0}}, MAGMA);
    p.poly({base - Vec2{2, 0}, base - Vec2{0, .6 * h}, base + Vec2{2, 0}}, HOT);
  }
  p.disc(head, 22, ROCK).rect({head + Vec2{-16, 4}, Vec2{32, 18}}, ROCK);
  p.arc(head, 22, .9 * PI, 2.1 * PI, fade(MAGMA, .8)).line({-60, 34}, {-90, 70}, fade(MAGMA, .7));
  for (int i = 0; i < 10; i++) {
    auto n = [i](int k) { return PIX::noise(i, k, 381); };
    Vec2 a{150 * (n(1) - .5), 30 + 36 * n(2)};
    p.line(a, a + Vec2{18 * (n(3) - .5), 6}, fade(MAGMA, .6 + .4 * std::sin(4 * t + i)));
  }

  double lid = mod(t, 3.1) > 2.95 ? 1 : t < 3 ? 3 : 2, roar = clamp(1 - abs(t - 2.2) / .9, 0, 1);
  for (int s : {-1, 1}) {
    p.rect({floor(head + Vec2{9 * s - 3 - turn, -1 - lid}), Vec2{6, lid}}, {});
    p.line(head + Vec2{4 * s, -7 + turn}, head + Vec2{14 * s, -9 + 2 * turn}, ROCK, 2);
  }
  Vec2 mouth = head + Vec2{-6 - 2 * turn, 10};
  p.rect({mouth, Vec2{12, 1 + std::round(5 * roar)}}, roar > 0 ? HOT : fade(MAGMA, .7));
  if (roar > .4) p.rect({mouth + Vec2{2, 1}, Vec2{8, std::round(4 * roar)}}, {});

  Vec2 hilt{110, 40 - 8 * min(t, 5)}; // the sword goes up
  Vec2 tip = hilt + Vec2{30, -170}.turned(.05 * std::sin(1.3 * t) * clamp(t - 4, 0, 1));
  p.line({60, 40}, hilt + Vec2{-4, 6}, ROCK, 16).line(hilt, tip, fade(MAGMA, .5), 7).line(hilt, tip, HOT, 3);
  p.line(hilt + Vec2{-8, 2}, hilt + Vec2{8, -2}, ROCK, 4)
    .disc(hilt, 10, ROCK)
    .rect({floor(hilt - Vec2{3, 2}), Vec2{4, 1}}, MAGMA);
}

void surtr_emerges(const View &v) {
  tear(v, 90);
  body(v);
  for (int i = 0; i < 26; i++) { // cinders fly
    double k = mod(PIX::noise(i, 5, 377) + .12 * v.t, 1.), a = TAU * PIX::noise(i, 6, 377);
    Vec2 at = polar(a) * Vec2{1.6, .8} * (40 + 220 * k), u = unit(polar(a) * Vec2{1, .5});
    v.line(at, at - u * 4, ROCK, 3).dot(at - u * 5, MAGMA);
  }
  ship(v);
}

// He breaks into blocks, the outer ones first, and the tear draws them in.
void crumbling(const View &v) {
  constexpr Vec2 BODY{0, -44};
  static const std::vector<Vec2> blocks = [] {
    Canvas c(200, 110, {100, 30});
    c.disc(0, 0, 22, ROCK).rect(-16, 4, 32, 18, ROCK).poly(SHOULDERS, ROCK);
    std::vector<Vec2> all;
    for (int i = 0; i < 64 * 32; i++)
      if (int x = -96 + 3 * (i % 64), y = -24 + 3 * (i / 64); c.filled(x, y)) all.push_back({x, y});
    return all;
  }();
  for (int i = 0; i < int(blocks.size()); i++) {
    Vec2 p = blocks[size_t(i)];
    double start = .3 + 2.2 * clamp(1 - abs(p.x) / 95, 0, 1) + .8 * PIX::noise(i, 3, 391),
           k = clamp((v.t - start) / 2.4, 0, 1);
    if (k == 1) continue;
    if (k == 0) {
      bool glows = v.t > start - .6 && mod(5 * v.t + .7 * i, 6.) < .4;
      v.rect({BODY + p, Vec2{3, 3}}, glows ? MAGMA : ROCK);
      continue;
    }
    Vec2 goal{8 * (PIX::noise(i, 4, 391) - .5), -60 - 40 * PIX::noise(i, 5, 391)};
    Vec2 at = mix(BODY + p, goal, std::pow(k, 1.8)) + Vec2{3 * k * std::sin(3 * v.t + i), 0};
    double size = max(1, 3 - std::floor(2.5 * k));
    Color c = mix(mix(ROCK, MAGMA, min(1, 3 * k)), HOT, max(0, 2 * k - .8));
    v.rect({floor(at), Vec2{size, size}}, fade(c, 1 - max(0, k - .6) / .4));
  }
  if (double e = 1 - clamp(v.t - .8, 0, 1); e > 0)
    for (int s : {-1, 1}) v.rect({BODY + Vec2{9 * s - 3, -3}, Vec2{6, 2}}, fade(mix(MAGMA, {}, e), e));
}

void surtr_falls(const View &v) {
  tear(v, max(2, 90 - 15 * min(v.t, 6)));
  if (v.before != "surtr_falls") crumbling(v);
  for (int i = 0; i < 60; i++) {
    double k = mod(PIX::noise(i, 3, 371) + .2 * v.t, 1.);
    v.dot({260 * (PIX::noise(i, 4, 371) - .5), -80 + 200 * k}, fade(i % 3 ? HOT : MAGMA, 1 - k));
  }
}

const std::vector<Emit> EMBERS{{.tex = "ember",
  .amount = 60,
  .lifetime = 3,
  .radius = 60,
  .spread = 180,
  .speed = {20, 90},
  .colors = {{}, HOT, MAGMA, {.42, .1, .03, 0}}}};
const Rows<Tableau> here{{"surtr_hands", surtr_hands, EMBERS}, {"surtr_tear", surtr_tear, EMBERS},
  {"surtr_emerges", surtr_emerges, EMBERS}, {"surtr_falls", surtr_falls, EMBERS}};
} // namespace
