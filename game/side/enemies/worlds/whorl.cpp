// Silk and paper.
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color DARK = "#2a2018";
const Volley SILK_SPINNER_SHOTS{.range = 340,
  .reload = 2.2,
  .n = 3,
  .fan = .18,
  .speed = 300,
  .shot = {.lifetime = 1.4, .color = "#f0f0f0", .radius = 4.5},
  .at = {0, -4},
  .mark = {0, -4},
  .snd = {"web_tear", -6, 1.3},
  .faces = Volley::NOBODY};

Canvas bush_cricket(const Glimpse &m) {
  // In the air the hind leg stretches back to x 25. On the ground the knee stands high and sinks a
  // pixel per ready, so the cricket crouches as it gets ready.
  Vec2 knee = m.air ? Vec2{14, 0} : Vec2{10, -12. + m.ready}, foot = m.air ? Vec2{25, 5} : Vec2{15, 6};
  Sketch s(80, 14);
  for (int i : {0, 1})
    s.line(
      {{-12, -3}, {-22, -11. - 2 * i + m.wave(i)}, {-35 + 4. * i, -10. - 4 * i + 2 * m.wave(i)}}, lighten(m.color, .2));
  s.legs({-7, -2}, 3, m, m.color, 2)
    .slab({{-11, -2}, {-6, -6}, {4, -5}, {17, 3}, {4, 5}, {-9, 4}}, m.color, .6)
    .line({{-5, -4}, {4, -3}, {15, 2}}, lighten(m.color, .4));
  return s.ball({-11, 0}, {5, 4.5}, lighten(m.color, .1), .6)
    .limb({{5, 0}, knee, foot}, {5.5, 3.5, 2}, m.color)
    .eye({-12, -1}, "#ffe070");
}
Canvas paper_hornet(const Glimpse &m) {
  Color wing = "#dcdcf8";
  Sketch s(56, 0, 24);
  // This wing goes in before the body, the other after it. They take wave() with opposite signs,
  // so one tip rises as the other falls.
  s.leaf({-2, -3}, {13, -12 + 5 * m.wave()}, 6, wing, .7).line({{15, 4}, {20, 6}}, DARK, 2);
  // Drawn from the tail forwards, so a segment overlaps the one behind it. The radii from i 0 to 3
  // are about 3.9, 4.8, 4.3 and 3.4, which tapers the tail.
  for (int i = 3; i >= 0; i--)
    s.ball({2.5 + 4. * i, 1 + .8 * i}, Vec2{1, 1} * (5. - abs(i - 1.2) * .9), i % 2 ? Color("#3a2c44") : m.color, .62);
  s.ball({-4, 0}, {4.5, 4}, "#3a2c44")
    .ball({-10, 0}, {4.5, 4}, "#4a3a54")
    .line({{-12, -3}, {-17, -8}}, "#5a4a64")
    .line({{-3, 4}, {-5, 9}}, "#5a4a64")
    .line({{0, 4}, {0, 9}}, "#5a4a64");
  return s.leaf({-3, -3}, {6, -15 - 5 * m.wave()}, 7, wing, .9)
    .eye({-11, -1}, "#e8c040")
    .line({{-14, 2}, {-16, 4 - m.near() * 2}}, "#e8c040");
}
Canvas silk_grub(const Glimpse &m) {
  Sketch s(64, 14);
  s.line({{17, 5}, {29, 6}}, "#ffffff");
  for (int k = 6; k >= 0; k--) {
    // Cutting off the negative half of the wave lets a segment lift from its rest at y 1 but not
    // sink below it. The phase of .9 * k makes the hump travel along the body.
    double x = 5. * k - 13, y = 1 - 3 * max(0, m.wave(.9 * k));
    s.line({{x, y - 5}, {x + 1, y - 8}}, darken(m.color, .3))
      .ball({x, y}, {6, 5.5}, k % 2 ? m.color : darken(m.color, .1), .64);
  }
  return s.ball({-18, 1}, {5, 5}, "#4a4038").eye({-19, 0}, "#e8d8a0");
}
Canvas silk_spinner(const Glimpse &m) {
  Sketch s(60, 22);
  // At a given step one i leaves remainder 0, so one pair of legs lifts its feet from y 10 to 9: i
  // 0 at step 0, i 3 at step 1.
  for (int i = 0; i < 4; i++)
    for (int side : {-1, 1})
      s.line(
        {{side * 4., 1}, {side * (10. + 3 * i), -11 + 3.5 * i}, {side * (13. + 4 * i), 10. - ((m.step + i) % 4 == 0)}},
        i % 2 ? DARK : Color("#5a4a38"), 2);
  s.ball({0, 2}, {10, 9.5}, m.color, .62);
  for (int y : {-2, 2, 6}) s.line({{-8, y}, {0, y + 1}, {8, y}}, DARK, 2);
  // The silk swells from radius 1.6 at ready 1 to 3.4 at 4, and is left out at 0.
  if (m.ready) s.ball({0, 9}, Vec2{1, 1} * (1 + .6 * m.ready), "#f0f0f0", .8);
  return s.ball({0, -8}, {5.5, 4.5}, "#4a3c2c").eye({-3, -8}, "#ff6a4a").eye({2, -8}, "#ff6a4a");
}

const Rows<Kind> kinds{{"bush_cricket", &HOPPER, 4, {28, 14}, "#5a9a3a", {.draw = painted<bush_cricket>}},
  {"paper_hornet", &FLYER, 3, {22, 14}, "#6a4a9a", {.swoops = true, .draw = painted<paper_hornet>}},
  {"silk_grub", &CRAWLER, 6, {34, 14}, "#e8e4d8", {.speed = 55, .draw = painted<silk_grub>}},
  {"silk_spinner", &SPITTER, 6, {26, 22}, "#d8a830", {.volley = &SILK_SPINNER_SHOTS, .draw = painted<silk_spinner>}}};
const Rows<CreatureSet> set{
  {"whorl", {{'E', "silk_grub"}, {'F', "paper_hornet"}, {'G', "silk_spinner"}, {'H', "bush_cricket"}}}};
} // namespace
