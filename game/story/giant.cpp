// The fire giant: his fingers at a burning tear, his eyes in it, himself, and his end.
#include "game/story/tableau.hpp"

namespace {
constexpr Color MAGMA = "#ff5a1a", HOT = "#ffd27a", ROCK = "#1a0e0c", EDGE = "#3a1a12";

constexpr int FLOW = 256; // rows after which the fire in the tear repeats

Canvas paint_fire(const int *) {
  const Ramp lava{"#3a0804", "#861a08", "#d23c0e", "#ff6a1e", "#ffa040", "#ffd27a", "#fff4d0"};
  auto boil = [](double x, double y) {
    Vec2 at{x + 26 * PIX::snoise(x, y, 1, 21), y + 34 * PIX::snoise(x, y, 2, 27)};
    return .7 * PIX::snoise(at.x, at.y * .5, 3, 17) + .3 * PIX::snoise(at.x, at.y, 4, 6);
  };
  return Canvas(paint(200, FLOW, [&](int x, int y) {
    // Blends the noise into a copy shifted by FLOW rows, so row 0 and the row after the last both
    // come to boil(x, 0) and the fire can scroll without a seam. core is 1 at column 100 and falls
    // toward the sides.
    double hot = mix(boil(x, y), boil(x, y - FLOW), double(y) / FLOW), core = 1 - abs(x - 100) / 100.;
    return pick(lava, 1.5 * (hot - .5) + .18 + .5 * core, x, y, SOFT);
  }));
}

// The burning tear, `open` pixels to each side at its middle.
double half_width(double open, double y) { return open * std::pow(max(1 - abs(y - 5) / 94, 0), .6); }
// Draws the opening row by row from y -88 to 97: two wider bands of glow, a strip of the scrolling
// fire, then a bright pixel at each rim. The fire is 200 columns wide and a strip takes d to each
// side of column 100, so open must not go much above 90.
void tear(const View &v, double open) {
  double throb = .5 + .5 * std::sin(3 * v.t);
  Texture fire = sprite("giant_fire", {}, paint_fire);
  v.light({0, 5}, {260, 170}, fade(MAGMA, .4 + .12 * throb)).light({0, 5}, {open + 70, 140}, fade(FIRE, .35));
  for (double y = -88; y <= 97; y++) {
    double edge = 1 - abs(y - 5) / 94;
    // The sideways jitter changes six times a second; the factor edge keeps the ends of the tear
    // nearly still.
    double x = std::round(6 * edge * (PIX::snoise(y, int(6 * v.t), 351, 3) - .5));
    double d = std::round((half_width(open, y) + 3 * edge * PIX::snoise(y, 7, 352, 9)) * min(9 * edge, 1));
    v.rect({x - d - 7, y, 2 * d + 15, 1}, fade(MAGMA, .18 * edge))
      .rect({x - d - 3, y, 2 * d + 7, 1}, fade(MAGMA, .4 * edge));
    if (d < 1) { // it ends in a point
      v.dot({x, y}, fade(HOT, min(12 * edge, 1)));
      continue;
    }
    v.d->part(fire, {100 - d, mod(std::floor(y + 22 * v.t), double(FLOW)), 2 * d + 1, 1}, {x - d, y, 2 * d + 1, 1});
    v.dot({x - d - 1, y}, fade(HOT, .9)).dot({x + d + 1, y}, fade(HOT, .8));
  }
  if (open > 12) v.light({0, 5}, {.8 * open, 84}, fade("#fff4d0", .5 + .15 * throb));
}

// Of black stone, bent over the rim, its claw aglow.
void finger(const View &v, Vec2 root, Vec2 tip, double thick) {
  Vec2 knuckle = mix(root, tip, .5) - Vec2{0, .4 * thick};
  v.limb({root, knuckle, tip}, thick + 2, .5 * thick + 2, EDGE).limb({root, knuckle, tip}, thick, .5 * thick, ROCK);
  v.line(knuckle + Vec2{-2, -.4 * thick}, knuckle + Vec2{2, -.4 * thick}, MAGMA);
  v.line(mix(root, knuckle, .4), mix(root, knuckle, .8) + Vec2{0, 2}, fade(MAGMA, .7));
  v.rect({floor(tip - Vec2{1, 1}), Vec2{3, 2}}, HOT);
}
// Each finger starts 6 pixels inside the rim and reaches outwards, further as reach goes from 0 to
// 1: a middle one grows from 12 to 34 before flex shortens it. Counting f down draws the upper
// fingers over the lower ones.
void hands(const View &v, double open, double reach) {
  for (int s : {-1, 1}) {
    // Only a wider tear shows them: surtr_hands stops at 15, while surtr_tear passes 20 after some
    // 1.2 seconds.
    if (open > 20) { // the backs of his hands
      Vec2 heel{s * (half_width(open, -12) - 16), -12};
      v.blob(heel, {21, 30}, EDGE).blob(heel, {20, 29}, ROCK);
      for (int i = 0; i < 7; i++) {
        Vec2 at = heel + polar(TAU * i / 7 + .5, 14) * Vec2{.8, 1.2};
        v.line(at, at + polar(i * 2.1, 5), fade(MAGMA, .5 + .4 * std::sin(3 * v.t + i)));
      }
    }
    for (int f = 3; f >= 0; f--) {
      double y = -42 + 15 * f + (s > 0 ? 6 : 0), rim = half_width(open, y) + 2, longest = f == 1 || f == 2 ? 1 : .8;
      double length = (12 + 22 * reach) * longest, flex = 2 * reach * std::sin(2.2 * v.t + .9 * f + s);
      Vec2 root{s * (rim - 8), y};
      finger(v, root, root + Vec2{s * (length - abs(flex)), 5 + 9 * reach + flex}, 6 + 7 * reach * longest);
    }
  }
}
void ship(const View &v) { v.pic(own_ship(v, 40), {-200 + 6 * min(v.t, 6), 104}); }

void surtr_hands(const View &v) {
  double reach = clamp(v.t / 2.5, 0, 1), open = 3 + 12 * reach;
  tear(v, open);
  hands(v, open, reach);
  ship(v);
}

// His black stone, cracked by what burns inside, its upper edges lit by the fire behind him.
Canvas carve(Canvas c, int seed) {
  const Ramp rock{"#0c0607", "#160b0b", "#22110f", "#341914"};
  Canvas out = c;
  for (int y = -c.oy; y < c.height - c.oy; y++)
    for (int x = -c.ox; x < c.width - c.ox; x++) {
      if (!c.filled(x, y)) continue;
      // Where smooth noise crosses .5 it leaves thin winding lines. Those are the cracks, kept to
      // regions where the second noise is above .45. The three noises use seed to seed + 2, so
      // callers that want different stone need seeds three apart.
      double crack = abs(PIX::snoise(x, y, seed, 13) - .5), hot = PIX::snoise(x, y, seed + 1, 24);
      Color p = pick(rock, .25 + .6 * PIX::snoise(x, y, seed + 2, 5), x, y);
      if (hot > .45 && crack < .05) p = crack < .02 ? MAGMA : Color("#8a2a10");
      // Empty pixels are sought above and to both sides above, so the upper edges get a warm band;
      // the topmost pixel is then overwritten with a brighter colour.
      if (!c.filled(x, y - 3) || !c.filled(x - 2, y - 1) || !c.filled(x + 2, y - 1)) p = mix(p, Color("#8a2a10"), .6);
      if (!c.filled(x, y - 1)) p = "#ff8a3a";
      out.set_px(x, y, p);
    }
  return out;
}
Canvas paint_torso(const int *) {
  Canvas c(210, 130, {105, 0});
  c.poly({{-86, 74}, {-92, 56}, {-70, 38}, {-40, 31}, {-16, 22}, {16, 22}, {40, 31}, {70, 38}, {92, 56}, {86, 74},
           {58, 94}, {0, 116}, {-58, 94}},
    ROCK);
  c = carve(std::move(c), 381);
  const Ramp embers{"#22110f", "#4a160c", "#862a0e", "#d23c0e"}; // further down he is still fire
  for (int y = 64; y < 130; y++)
    for (int x = -105; x < 105; x++) {
      // In the middle column k is 0 at row 64 and 1 at row 120. Embers start to replace rock at
      // once and have done so fully by about .45; holes open from .53 on and nothing is left
      // beyond .87, so the body ends in scattered fire.
      double k = (y - 64 + .1 * abs(x)) / 56;
      if (c.filled(x, y) && PIX::dither(x, y) < 2.2 * k)
        c.set_px(x, y, PIX::dither(x + 1, y) < 3 * k - 1.6 ? Rgba{} : pick(embers, k, x, y));
    }
  return c;
}
Canvas paint_head(const int *) {
  // The origin 32, 34 returns as the offset with which body and paint_whole place this image, so
  // they have to change together.
  Canvas c(64, 70, {32, 34});
  c.oval({0, -4}, {22, 24}, ROCK).poly({{-21, -4}, {21, -4}, {17, 20}, {9, 28}, {-9, 28}, {-17, 20}}, ROCK);
  c = carve(std::move(c), 391);
  for (int s : {-1, 1}) // eye sockets, cheeks
    c.poly({{s * 4, -5}, {s * 17, -10}, {s * 16, 2}, {s * 5, 2}}, "#050202").line({s * 14, 4}, {s * 10, 18}, "#341914");
  return c.line({0, 2}, {-2, 8}, "#341914");
}

void sword(const View &v, Vec2 hilt, Vec2 tip) {
  Vec2 along = unit(tip - hilt), side{-along.y, along.x};
  for (int i = 0; i < 9; i++) v.light(mix(hilt, tip, i / 8.), {26, 26}, fade(MAGMA, .3));
  // The flames alternate between the two sides and lean toward the tip. They come before the
  // blade, which covers their roots.
  for (int i = 0; i < 22; i++) { // it burns
    Vec2 root = mix(hilt, tip, (i + .5) / 22);
    double lick = 5 + 6 * PIX::snoise(i * 3, 9 * v.t, 7);
    int s = i % 2 ? 1 : -1;
    v.poly({root - along * 4, root + along * 4, root + side * (s * lick) + along * (4 + lick)}, i % 3 ? MAGMA : FIRE);
  }
  v.limb({hilt, tip}, 8, 2, FIRE).limb({hilt, tip}, 4, 1, "#fff4d0");
  v.line(hilt - side * 11 + along * 6, hilt + side * 11 + along * 6, EDGE, 6)
    .line(hilt - side * 10 + along * 6, hilt + side * 10 + along * 6, ROCK, 4);
}

// Draws from back to front: the crown behind the head, torso, head and face, then the arms, with
// the sword under the hand that holds it. The anchor at rises from y -20 to -44 in four seconds,
// and head, arms and sword are placed from it, so they climb along.
void body(const View &v) {
  double t = v.t, heave = std::round(t < 4 ? 2 * std::sin(4 * t) : std::sin(1.6 * t)),
         turn = clamp((t - 2.5) / 1.5, 0, 1);
  Vec2 at{0, -20 - 6 * min(t, 4) + heave}, head = at + round(Vec2{-4, 2} * turn);
  auto limb = [&](std::vector<Vec2> points, double from, double to) {
    v.limb(points, from + 2, to + 2, "#b8441a").limb(points, from, to, ROCK);
    // Reads points[i / 3 + 1] with i up to 5, so a limb thicker than 10 needs at least three
    // points; the thin fingers get no cracks.
    for (size_t i = 0; from > 10 && i < 6; i++) { // cracks
      Vec2 p = mix(points[i / 3], points[i / 3 + 1], (i % 3 + .5) / 3) + polar(i * 2.4, 5);
      v.path(
        {p, p + polar(i * 1.9, 5), p + polar(i * 1.9 + .9, 8)}, fade(MAGMA, .6 + .3 * std::sin(3 * t + double(i))));
    }
  };

  for (int i = 0; i < 9; i++) { // the crown
    Vec2 base = head + Vec2{-20 + 5 * i, -16 + .25 * (i - 4) * (i - 4)};
    double h = (14 + 12 * (.5 + .5 * std::sin(9 * t + 1.3 * i))) * (1 - abs(i - 4) / 9.);
    v.poly({base - Vec2{5, 0}, base - Vec2{2 * std::sin(5 * t + i), h}, base + Vec2{5, 0}}, HOT);
    v.poly({base - Vec2{3, 0}, base - Vec2{std::sin(5 * t + i), .7 * h}, base + Vec2{3, 0}}, {});
  }
  v.d->pic(sprite("giant_torso", {}, paint_torso), at - Vec2{105, 0});
  v.d->pic(sprite("giant_head", {}, paint_head), head - Vec2{32, 34});

  // The roar swells from 1.3 seconds to its height at 2.2 and is over at 3.1. The eyes narrow from
  // 3 to 2 at 3 seconds, and a blink goes before both.
  double lid = blink(t, 3.1, 2.95) ? 1 : t < 3 ? 3 : 2, roar = clamp(1 - abs(t - 2.2) / .9, 0, 1);
  for (int s : {-1, 1}) {
    Vec2 eye = head + Vec2{10 * s - turn, -3};
    v.light(eye, {16, 12}, fade(HOT, .7)).rect({floor(eye - Vec2{4, lid / 2}), Vec2{8, lid}}, {});
  }
  Vec2 mouth = head + Vec2{-8 - 2 * turn, 13};
  v.rect({mouth, Vec2{16, 2 + std::round(7 * roar)}}, roar > 0 ? FIRE : fade(MAGMA, .8));
  if (roar > .3)
    v.light(mouth + Vec2{8, 4}, {30, 22}, fade(HOT, .7 * roar))
      .rect({mouth + Vec2{2, 1}, Vec2{12, std::round(5 * roar)}}, {});

  Vec2 grip = at + Vec2{-104, 72}; // one hand holds on to the rim
  limb({at + Vec2{-84, 56}, at + Vec2{-104, 58}, grip}, 24, 18);
  for (int f = 0; f < 4; f++) {
    Vec2 root = grip + Vec2{-8 + 6 * f, 2};
    limb({root, root + Vec2{-3, 8}, root + Vec2{-1, 14 + 1.5 * std::sin(3 * t + f)}}, 6, 3);
  }
  Vec2 hilt = at + Vec2{118, 40 - 8 * min(t, 5)}; // the other lifts the sword
  // The sway is multiplied by a ramp from 4 to 5 seconds, so the sword begins to swing without a
  // jump while it reaches its full height.
  sword(v, hilt, hilt + Vec2{30, -170}.turned(.05 * std::sin(1.3 * t) * clamp(t - 4, 0, 1)));
  limb({at + Vec2{84, 56}, at + Vec2{108, 62}, hilt + Vec2{0, 4}}, 24, 15);
  v.disc(hilt, 10, "#b8441a").disc(hilt, 9, ROCK);
  for (int f = 0; f < 4; f++) v.rect({floor(hilt + Vec2{-8, -6 + 4 * f}), Vec2{11, 1}}, "#8a2a10");
}

void surtr_tear(const View &v) {
  double open = 3 + 14 * min(v.t, 5);
  tear(v, open);
  // open passes 30 after about 1.9 seconds, and the face is at its strongest from 60 on, at about
  // 4.1.
  if (open > 30) { // he looks round, finds the ship, and stops blinking
    double near = min((open - 30) / 30, 1);
    v.d->pic(
      sprite("giant_head", {}, paint_head), round(Vec2{-32 - 3 * clamp(v.t - 3, 0, 1), -62}), {1, 1, 1, .9 * near});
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

void surtr_emerges(const View &v) {
  tear(v, 90);
  body(v);
  for (int i = 0; i < 26; i++) { // cinders fly
    double k = mod(PIX::noise(i, 5, 377) + .12 * v.t, 1.), a = TAU * PIX::noise(i, 6, 377);
    // u flattens the angle in the same ratio as the path, 1.6 to .8, so each streak points along
    // its flight.
    Vec2 at = polar(a) * Vec2{1.6, .8} * (40 + 220 * k), u = unit(polar(a) * Vec2{1, .5});
    v.line(at, at - u * 4, ROCK, 3).dot(at - u * 5, MAGMA);
  }
  ship(v);
}

// He breaks into blocks, the outer ones first, and the tear draws them in.
Canvas paint_whole(const int *) {
  // Head and torso are laid into one image so that they can be cut into blocks together. Both
  // painters ignore their argument, so an empty one will do.
  Canvas c(paint_torso({})), all(210, 165, {105, 35});
  return all.put(c, -105, 0).put(paint_head({}), -32, -34);
}
void crumbling(const View &v) {
  // BODY is where body comes to rest, at y -44 after its four seconds, so the blocks take over in
  // the same place. CORNER is the negated origin of paint_whole's canvas.
  constexpr Vec2 BODY{0, -44}, CORNER{-105, -35};
  constexpr int SIZE = 3;
  Texture body = sprite("giant_whole", {}, paint_whole);
  int columns = body.w() / SIZE;
  for (int i = 0; i < columns * (body.h() / SIZE); i++) {
    Vec2 from{i % columns * SIZE, i / columns * SIZE}, p = CORNER + from;
    if (!body.image().get(int(from.x) + 1, int(from.y) + 1).a) continue;
    // A block at the outer edge leaves between .3 and 1.1 seconds, one in the middle between 2.5
    // and 3.3. With 2.4 seconds of flight the last is gone by 5.7, just before the tear has
    // narrowed to 2.
    double start = .3 + 2.2 * clamp(1 - abs(p.x) / 100, 0, 1) + .8 * PIX::noise(i, 3, 391),
           k = clamp((v.t - start) / 2.4, 0, 1);
    if (k == 1) continue;
    if (k == 0) {
      v.d->part(body, {from, {SIZE, SIZE}}, {BODY + p, {SIZE, SIZE}});
      if (v.t > start - .6 && mod(5 * v.t + .7 * i, 6.) < 1.4) v.d->rect({BODY + p, {SIZE, SIZE}}, MAGMA);
      continue;
    }
    Vec2 goal{8 * (PIX::noise(i, 4, 391) - .5), -60 - 40 * PIX::noise(i, 5, 391)};
    Vec2 at = mix(BODY + p, goal, std::pow(k, 1.8)) + Vec2{3 * k * std::sin(3 * v.t + i), 0};
    double size = max(1, SIZE - std::floor(2.5 * k));
    Color c = mix(mix(ROCK, MAGMA, min(1, 3 * k)), HOT, max(0, 2 * k - .8));
    v.d->rect({floor(at), {size, size}}, fade(c, 1 - max(0, k - .6) / .4));
  }
  // The sockets in the image are dark, so the eyes are drawn on top: full until .8 seconds, gone
  // at 1.8.
  if (double e = 1 - clamp(v.t - .8, 0, 1); e > 0)
    for (int s : {-1, 1}) v.rect({BODY + Vec2{10 * s - 4, -4}, Vec2{8, 2}}, fade(mix(MAGMA, {}, e), e));
}

void surtr_falls(const View &v) {
  tear(v, max(2, 90 - 15 * min(v.t, 6)));
  // A following panel with this same picture does not replay the collapse. The string is the key
  // from the table below, so renaming one means renaming the other.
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
