// Within the great body.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
constexpr Color VEIN = "#d8404a";
const Volley SCAB_MORTAR_SHOTS{.range = 520,
  .reload = 2.2,
  .n = 2,
  .larger = -2,
  .way =
    [](Creature &, Vec2 to, int k) {
      // The 640 matches the shot's own .fall, so the arc is worked out for the pull the scab
      // really feels; change the two together. The second scab (k = 1) gets 380 in place of 350
      // and keeps .92 of its sideways speed, so the pair part in flight.
      return thrown(to, 350 + 30 * k, 640, 420) * Vec2{1 - .08 * k, 1};
    },
  .shot = {.lifetime = 3, .color = "#c8303a", .radius = 6, .fall = 640},
  .at = {0, -12},
  .snd = {"grub_death", -10, .7}};

constexpr Anatomy GORE_TOAD = "leaper color #8a2028 belly #d06060 glow #ffe0a0 w 42 h 32 len 11 tall 8 leg stout "
                              "head sucker eyes 3 back nodes mottle .4 seed 135";

Canvas blood_fluke(const Glimpse &m) {
  std::vector<Vec2> spine;
  // The bend grows towards both ends: its factor is 0 at the middle point (i = 3) and 3.6 at
  // points 0 and 6, so the body whips about a still centre. The limb below is given one width for
  // each of the seven points.
  for (int i = 0; i < 7; i++) spine.push_back({6. * i - 18, m.wave(i * .8) * abs(i - 3) * 1.2});
  Sketch s(60, 0, 24);
  s.limb(spine, {5, 9, 12, 13, 12, 9, 4}, m.color).line(spine, darken(m.color, .4));
  for (int i : {1, 2, 4, 5}) s.spot(spine[size_t(i)] - Vec2{0, 3}, 1.2, "#ff8a80");
  return s.ball(spine[0], Vec2{4, 4} + Vec2{.5, .5} * m.ready, darken(m.color, .3))
    .spot(spine[0] - Vec2{1, 0}, 1.5 + .4 * m.ready, "#ffb0a0");
}
Canvas clotling(const Glimpse &m) {
  double beat = m.step == 1 ? 1.5 : 0;
  Sketch s(52, 22);
  s.legs({-8, 1, 10}, 5, m, m.color, 4.5)
    .ball({1, -1}, {15 + beat, 9 + beat}, m.color)
    .ball({-9, 0}, {7, 6.5}, m.color, .62);
  s.line({{-4, -7}, {2, -9}, {8, -7}, {13, -2}}, VEIN).line({{2, -9}, {4, -4}, {9, 1}}, VEIN).mark({-2, -8}, "#ffc0b8");
  return s.eye({-12, -1}, "#ff8a5a").eye({-6, -2}, "#ff8a5a").line({{-13, 4}, {-6, 4 + 2 * m.near()}}, "#1a0408");
}
Canvas scab_mortar(const Glimpse &m) {
  // The dome draws in as much as it rises: at m.ready 2 it goes from 15 by 16 to 13.5 by 17.5, and
  // the ball lifts 3 pixels. The ball is drawn before the dome, which then covers its lower part.
  double squeeze = .75 * m.ready;
  Sketch s(48, 28);
  s.ball({0, -3 - 2 * squeeze}, Vec2{5, 5} + Vec2{.5, .5} * m.ready, "#ff5a4a", .75)
    .spot({0, -5 - 2 * squeeze}, 2.5, "#3a0408");
  s.dome({0, 13}, {15 - squeeze, 16 + squeeze}, m.color, .6);
  for (int i = 0; i < 4; i++) {
    Vec2 at{-8 + 5. * i, 5. - 5 * (i % 3 > 0)};
    s.slab({at + Vec2{-3, 0}, at + Vec2{0, -3}, at + Vec2{3, 0}, at + Vec2{0, 3}}, darken(m.color, .35), .7);
  }
  return s.line({{-12, 9}, {-6, 10}, {2, 9}, {11, 11}}, VEIN);
}

const Rows<Kind> kinds{{"blood_fluke", &FLYER, 6, {34, 18}, "#a8202a", {.swoops = true, .draw = painted<blood_fluke>}},
  {"clotling", &CRAWLER, 7, {34, 22}, "#3a0c12", {.speed = 85, .draw = painted<clotling>}},
  {"gore_toad", &HOPPER, 8, {32, 24}, "#7a2a2a", {.draw = shown<GORE_TOAD>}},
  {"scab_mortar", &SPITTER, 9, {30, 28}, "#5a1a1e", {.volley = &SCAB_MORTAR_SHOTS, .draw = painted<scab_mortar>}}};
const Rows<CreatureSet> set{
  {"gore", {{'E', "clotling"}, {'F', "blood_fluke"}, {'G', "scab_mortar"}, {'H', "gore_toad"}}}};
} // namespace
