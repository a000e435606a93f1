// Inside the bones.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// The way function gives each splinter its own velocity, so neither fan nor speed is set. The fall
// of 720 passed to thrown must equal the one in shot, or the arc would miss its aim.
const Volley SPLINTER_MAW_SHOTS{.range = 460,
  .reload = 2,
  .n = 4,
  .way =
    [](Creature &, Vec2 to, int k) {
      double side = k - 1.5, sways = rnd.real(-30, 30); // or he would stand safe between them
      // For k from 0 to 3 side is -1.5, -.5, .5 and 1.5. The outer pair goes up at 397.5 and
      // drifts 90 a second, the inner pair at 372.5 and 30. On level ground they land after about
      // 1.1 and 1.03 seconds, some 99 and 31 to either side, before the sway.
      return thrown(to, 360 + 25 * abs(side), 720, 340) + Vec2{60 * side + sways, 0};
    },
  .shot = {.lifetime = 2.5, .color = "#f0ece0", .radius = 3.5, .look = "bone", .fall = 720},
  .at = {0, -8},
  .snd = {"stone_break", -12, 1.8}};

Canvas bone_flea(const Glimpse &m) {
  // In the air the hind leg trails down and back; on the ground the knee sinks with ready, as if
  // to crouch. The head is at negative x, as in the other pictures here.
  Vec2 knee = m.air ? Vec2{14, 5} : Vec2{15, -5. + m.ready}, foot = m.air ? Vec2{17, 14} : Vec2{12, 12};
  Sketch s(56, 26);
  s.limb({{-6, 6}, {-8, 12}}, {3.5, 2.5}, m.color).ball({1, -1}, {12.5, 10.5}, m.color);
  for (int i = 0; i < 6; i++)
    s.line({Vec2{1, -1} + polar(-2.6 + .4 * i) * Vec2{12, 10}, Vec2{1, -1} + polar(-2.5 + .4 * i) * Vec2{17, 14}},
      "#c8bca0");
  s.line({{-5, -8}, {1, -10}}, lighten(m.color, .4))
    .ball({-11, 1}, {5, 5}, lighten(m.color, .1))
    .limb({{-13, 4}, {-16, 8}}, {2.5, 1}, "#e8dcc0");
  // The near hind leg comes after the body, so that the thigh lies over it.
  return s.limb({{5, 4}, knee, foot}, {7, 4.5, 2.5}, m.color).eye({-12, 0}, "#ff8a6a");
}
Canvas marrow_moth(const Glimpse &m) {
  // One beat moves the whole wing: its tip takes all of it, the marks further in only .6 and .2,
  // so they ride on the wing instead of sliding over it.
  double beat = 8 * m.wave();
  Sketch s(64, 0, 24);
  for (int side : {1, -1}) {
    s.slab({{side * 2., -3}, {side * 22., -6 - beat}, {side * 14., 9 - beat * .4}, {side * 2., 5}}, m.color, .6)
      .line({{side * 3., -3}, {side * 22., -6 - beat}}, "#f0f0ec");
    s.spot({side * 14., -1 - beat * .6}, 2.7, darken(m.color, .45))
      .mark({side * 14. - 1, -2 - beat * .6}, "#ffffff")
      .spot({side * 8., 2 - beat * .2}, 1.6, darken(m.color, .35));
  }
  // Feelers and body follow the wings and cover their roots.
  s.line({{-1, -7}, {-6, -13}}, m.color)
    .line({{1, -7}, {6, -13}}, m.color)
    .limb({{0, -6}, {0, 9}}, {5.5, 3.5}, darken(m.color, .3));
  return s.eye({-2, -6}, "#ffb0a0").eye({2, -6}, "#ffb0a0");
}
Canvas rime_tick(const Glimpse &m) {
  Sketch s(60, 20);
  s.legs({-8, -3, 3, 9}, 2, m, darken(m.color, .35), 2.5, 7).ball({3, -1}, {14, 8}, m.color, .6);
  for (int i = 0; i < 3; i++) s.line({{-3 + 6. * i, -7}, {-1 + 6. * i, 0}}, darken(m.color, .2));
  s.limb({{-14, 3}, {-18, 6 - m.near() * 3}}, {2.5, 1}, "#6a645a").ball({-12, 1}, {5, 4.5}, darken(m.color, .35));
  return s.line({{-5, -5}, {1, -7}}, "#ffffff").eye({-13, 0}, "#7fffd4");
}
Canvas splinter_maw(const Glimpse &m) {
  // The teeth below are placed from this radius too, so mouth and teeth widen together.
  double r = 6.5 + .8 * m.ready;
  Sketch s(52, 24);
  s.slab({{-17, 12}, {-12, 0}, {0, -9 - m.near() * 3}, {12, 0}, {17, 12}}, m.color, .6);
  for (int x : {-13, 12}) s.ball({x, 8}, {3.5, 3}, darken(m.color, .15));
  s.spot({0, 3}, r, "#3a1a1a");
  // Eight teeth, 45 degrees apart, point inwards from just outside the rim. At rest they run from
  // 7.5 to 2.5 from the centre, which leaves a small gap in the middle.
  for (int i = 0; i < 8; i++)
    s.leaf(Vec2{0, 3} + polar(i * PI / 4, r + 1), Vec2{0, 3} + polar(i * PI / 4, r - 4), 3, "#f8f4e8", .8);
  return s.eye({-7, -3}, "#ffb0a0").eye({6, -3}, "#ffb0a0");
}

const Rows<Kind> kinds{{"bone_flea", &HOPPER, 6, {28, 26}, "#4a3a30", {.draw = painted<bone_flea>}},
  {"marrow_moth", &FLYER, 4, {30, 22}, "#a8a49c", {.swoops = true, .draw = painted<marrow_moth>}},
  {"rime_tick", &CRAWLER, 5, {34, 20}, "#d8d4c8", {.speed = 95, .draw = painted<rime_tick>}},
  {"splinter_maw", &SPITTER, 7, {32, 24}, "#c8bca4", {.volley = &SPLINTER_MAW_SHOTS, .draw = painted<splinter_maw>}}};
const Rows<CreatureSet> set{
  {"marrow", {{'E', "rime_tick"}, {'F', "marrow_moth"}, {'G', "splinter_maw"}, {'H', "bone_flea"}}}};
} // namespace
