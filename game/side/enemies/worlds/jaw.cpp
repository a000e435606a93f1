// Teeth and gums.
#include "game/fx/pix.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Paints four creatures from the few pose values in a Glimpse and ties each painter to a base
// kind. The painters keep no state: crouch, wingbeat and bite come straight from ready, air, wave,
// near and step. Behaviour is left to the base kinds, with the spitter handed a volley and two
// other rows a speed or a flag.
constexpr Color TOOTH = "#f0e8d0", DARK = "#3a0a12";
const Volley FANG_SPITTER_SHOTS{.range = 560,
  .reload = 2.6,
  .n = 4,
  .fan = .2,
  .speed = 340,
  .shot = {.lifetime = 1.8, .color = TOOTH, .look = "bone"},
  .at = {0, -12},
  .snd = {"stone_break", -10, 1.6}};

Canvas chipper(const Glimpse &m) {
  // low presses the crown down while its lower edge stays put, so the tooth looks squashed as
  // ready grows; in the air the feet spread 3 px.
  double wide = m.air ? 3 : 0, low = m.ready;
  Sketch s(44, 28);
  for (int side : {-1, 1}) s.limb({{side * 6., 2}, {side * (7 + wide), 13}}, {8, 5}, darken(m.color, .15));
  s.slab({{-12, 3}, {-13, -6 + low}, {-9, -12 + low}, {-5, -9 + low}, {0, -13 + low}, {5, -9 + low}, {9, -12 + low},
           {13, -6 + low}, {12, 3}, {0, 6}},
    m.color, .65);
  s.line({{5, -9 + low}, {3, -4}, {6, 0}}, darken(m.color, .4)).line({{-10, -7 + low}, {-8, -10 + low}}, "#ffffff");
  return s.eye({-6, -4 + low}, "#ff8a8a").eye({1, -4 + low}, "#ff8a8a").line({{-7, 1}, {0, 1 + m.near()}}, DARK);
}
Canvas fang_spitter(const Glimpse &m) {
  double up = .75 * m.ready;
  Sketch s(52, 30);
  for (int i = 0; i < 5; i++) {
    // The half step centres the five teeth: -162, -126, -90, -54 and -18 degrees, with the middle
    // one upright.
    Vec2 d = polar(-PI + PI * (i + .5) / 5);
    s.leaf(Vec2{0, 10} + d * Vec2{11, 14 + up}, Vec2{0, 10} + d * Vec2{20, 23 + 2 * up}, 6, TOOTH, .75);
  }
  s.dome({0, 14}, {16 - up / 2, 19 + up}, m.color, .62).line({{-16, 13}, {15, 13}}, darken(m.color, .4), 2);
  s.c.oval({-1, 0 - up}, {3 + 1. * m.ready, 2.5 + .8 * m.ready}, DARK);
  return s.spot({-1, 1 - up}, 1 + .4 * m.ready, "#d8606a");
}
Canvas gumworm(const Glimpse &m) {
  Sketch s(64, 20);
  std::vector<Vec2> spine;
  // Subtracting the absolute wave lets the back arch upwards from y 2 and never sink below it.
  for (int i = 0; i < 7; i++) spine.push_back({6. * i - 17, 2 - 1.5 * abs(m.wave(i * .7))});
  for (int i = 1; i < 6; i++) s.leaf(spine[size_t(i)] - Vec2{0, 5}, spine[size_t(i)] - Vec2{-2, 13}, 5, TOOTH, .7);
  // One width for each of the seven spine points, drawn after the teeth to cover their roots.
  s.limb(spine, {14, 15, 15, 15, 14, 12, 7}, m.color);
  for (int i = 2; i < 7; i++)
    s.line({spine[size_t(i)] + Vec2{-3, -6}, spine[size_t(i)] + Vec2{-2, 6}}, darken(m.color, .25));
  double gape = 2.5 + 2 * m.near() + m.step % 2;
  s.c.oval(spine[0] - Vec2{4, -1}, {4, gape + 1}, DARK);
  // These lines use the same gape as the mouth, so they follow its edges as it opens.
  for (int side : {-1, 1}) s.line({spine[0] + Vec2{-7, 1 + side * gape}, spine[0] + Vec2{-2, 1 + side * gape}}, TOOTH);
  return s; // it is blind
}
Canvas plaque_moth(const Glimpse &m) {
  double beat = 8 * m.wave();
  Sketch s(60, 0, 24);
  for (int side : {1, -1}) {
    // Outer corners take the whole beat and those by the body none, so the wing hinges there.
    s.slab({{side * 2., -3}, {side * 12., -11 - beat}, {side * 20., -8 - beat}, {side * 17., 1 - beat / 2},
             {side * 8., 8}, {side * 2., 5}},
      m.color, .6);
    s.spot({side * 12., -4 - beat * .6}, 2.8, darken(m.color, .4))
      .line({{side * 3., 0}, {side * 17., -7 - beat}}, darken(m.color, .2));
  }
  s.line({{-1, -6}, {-7, -13}}, m.color)
    .line({{1, -6}, {6, -13}}, m.color)
    .limb({{0, -5}, {0, 9}}, {6, 4}, darken(m.color, .4));
  return s.eye({-2, -5}, "#ff8a8a").eye({2, -5}, "#ff8a8a");
}

const Rows<Kind> kinds{{"chipper", &HOPPER, 10, {24, 28}, "#e8dcc0", {.draw = painted<chipper>}},
  {"fang_spitter", &SPITTER, 11, {30, 30}, "#b8606a", {.volley = &FANG_SPITTER_SHOTS, .draw = painted<fang_spitter>}},
  {"gumworm", &CRAWLER, 11, {40, 20}, "#c8707a", {.speed = 80, .draw = painted<gumworm>}},
  {"plaque_moth", &FLYER, 8, {30, 24}, "#d8c078", {.swoops = true, .draw = painted<plaque_moth>}}};
const Rows<CreatureSet> set{{"jaw", {{'E', "gumworm"}, {'F', "plaque_moth"}, {'G', "fang_spitter"}, {'H', "chipper"}}}};
} // namespace
