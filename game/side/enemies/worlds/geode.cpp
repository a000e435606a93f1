// Inside the great stone.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Six splinters cover the upper half circle, 36 degrees apart, from flat on one side to flat on
// the other. The 5 in the way is one less than n, so the two change together. It aims at nobody,
// hence it needn't face anyone either.
const Volley QUARTZ_URCHIN_SHOTS{.range = 300,
  .reload = 2.8,
  .n = 6,
  .way = [](Creature &, Vec2, int k) { return polar(-PI + PI * k / 5, 260); },
  .shot = {.lifetime = 1, .color = "#e8e0ff", .radius = 3, .look = "splinter"},
  .at = {0, -6},
  .snd = {"plink", -6, 1.6},
  .faces = Volley::NOBODY};

Canvas quartz_urchin(const Glimpse &m) {
  Sketch s(56, 20, 20);
  // Each unit of readiness lengthens the nine spines by 1. The body is laid over them afterwards
  // and hides where they meet.
  for (int i = 0; i < 9; i++)
    s.leaf({0, 3}, Vec2{0, 3} + polar(-PI + PI * (i + .5) / 9, 15 + m.ready), 4,
      i % 2 ? Color("#e0d8f8") : Color("#b8a8e0"), .7);
  return s.ball({0, 2}, {10, 8}, m.color)
    .line({{-6, -2}, {-2, -5}, {3, -5}}, lighten(m.color, .4))
    .eye({-3, 2}, "#c8a8ff")
    .eye({3, 2}, "#c8a8ff");
}
int rock_louse_mood(Creature &c) { return c._flash > 0; } // struck, it rolls up
Canvas rock_louse(const Glimpse &m) {
  Sketch s(52, 16);
  // The rolled louse is a picture of its own, a ball with five creases, and returns before legs,
  // plates or eye are drawn.
  if (m.mood) {
    s.ball({0, -3}, {11, 11}, m.color);
    for (int i = 0; i < 5; i++) s.line({{0, -3}, Vec2{0, -3} + polar(TAU * i / 5, 10)}, darken(m.color, .4));
    return s;
  }
  s.legs({-11, -7, -3, 1, 5, 9, 13}, 3, m, m.color, 1.5).line({{-15, 0}, {-21, -5}}, m.color);
  // From back to front, so each plate overlaps the next one behind. The middle plate has a radius
  // of 8 and the end ones 6.2, but all rest on 5, because r is taken from the centre's height.
  for (int i = 6; i >= 0; i--) {
    double r = 8 - .6 * abs(i - 3);
    s.ball({4.4 * i - 13, 5 - r}, {r * .75, r}, i % 2 ? m.color : darken(m.color, .14), .6);
  }
  return s.eye({-14, 1}, "#c8a8ff");
}
Canvas silverfish(const Glimpse &m) {
  std::vector<Vec2> spine;
  // Each joint is one phase on from the last, so the body ripples; a leap makes the ripple three
  // times as strong.
  for (int i = 0; i < 7; i++) spine.push_back({4. * i - 12, 1 + (m.air ? 3 : 1) * m.wave(i)});
  Sketch s(68, 10);
  // Bristles, feelers, stripes and eye all hang on the spine's own points, or they would come
  // loose as it bends. The limb below wants one width for each of the seven joints.
  for (int k : {-1, 0, 1}) s.line({spine[6], spine[6] + Vec2{10, 4. * k - 1}}, "#a8acc0");
  for (int k : {-1, 1}) s.line({spine[0], spine[0] + Vec2{-10, 3. * k - 4}}, "#a8acc0");
  s.legs({-6, 0, 6}, 2, m, "#8a8ea0", 1.5).limb(spine, {6, 8, 8, 7, 6, 4, 2}, m.color);
  for (int i = 1; i < 6; i++) s.line({spine[size_t(i)] - Vec2{0, 3}, spine[size_t(i)] + Vec2{1, 2}}, "#8a90a8");
  return s.eye(spine[0] + Vec2{-1, 0}, "#ffffff");
}
Canvas static_moth(const Glimpse &m) {
  double beat = 6 * m.wave();
  Color spark = "#88e0ff";
  Sketch s(52, 0, 24);
  for (int side : {1, -1}) {
    s.leaf({side * 1., 1}, {side * 11., 7 - beat / 3}, 7, darken(m.color, .2))
      .leaf({side * 1., -1}, {side * 17., -5 - beat}, 11, m.color, .62);
    // Placed at .65 of the beat because it lies about that far out along the wing, so it keeps its
    // place as the wing moves.
    Vec2 spot{side * 11., -3 - beat * .65};
    s.spot(spot, 2.3, "#4a4a60").mark(spot, spark);
    // At rest the spark flashes only on step 0; as soon as there is any readiness it stays lit,
    // which serves as the warning.
    if (m.step == 0 || m.ready)
      s.line(
        {{side * 18., -6 - beat}, {side * 21., -9 - beat}, {side * 20., -11 - beat}, {side * 24., -14 - beat}}, spark);
  }
  s.line({{-1, -4}, {-6, -11}}, m.color)
    .line({{1, -4}, {5, -11}}, m.color)
    .ball({0, 0}, {3.5, 7}, darken(m.color, .15));
  return s.mark({-1, -4}, spark).mark({1, -4}, spark);
}

// The louse's second painter argument supplies the mood that picks between its two pictures. The
// others go by step, wave and readiness alone.
const Rows<Kind> kinds{
  {"quartz_urchin", &SPITTER, 6, {24, 20}, "#6a6878", {.volley = &QUARTZ_URCHIN_SHOTS, .draw = painted<quartz_urchin>}},
  {"rock_louse", &CRAWLER, 6, {32, 16}, "#7a7880", {.speed = 70, .draw = painted<rock_louse, rock_louse_mood>}},
  {"silverfish", &HOPPER, 3, {28, 10}, "#c8ccd8", {.draw = painted<silverfish>}},
  {"static_moth", &FLYER, 3, {26, 14}, "#8a8aa0", {.swoops = true, .draw = painted<static_moth>}}};
const Rows<CreatureSet> set{
  {"geode", {{'E', "rock_louse"}, {'F', "static_moth"}, {'G', "quartz_urchin"}, {'H', "silverfish"}}}};
} // namespace
