// The limestone pavement and its clefts.
#include "game/fx/pix.hpp"
#include "game/side/enemies/anatomy.hpp"

namespace {
const Volley SPITTING_SPIDER_SHOTS{.range = 360,
  .reload = 2.5,
  .n = 5,
  .fan = .07,
  .speed = 320,
  .more = 10,
  .shot = {.lifetime = 1.3, .color = "#e8e0c8", .radius = 3},
  .at = {8, -4},
  .mark = {0, -8},
  .snd = {"hiss", -10, 1.8}};

constexpr Anatomy HORSESHOE_BAT = "glider color #7a4030 belly #b07050 glow #ffb060 wing_color #6a3a2a w 44 h 32 len 6 "
                                  "tall 4 span 17 head sucker eyes 1 seed 76";
constexpr Anatomy PAVEMENT_ADDER = "serpent color #7a7a80 belly #b8b4ac glow #ff3030 w 48 h 26 tall 5 legs 8 "
                                   "head mandibles eyes 4 pattern zigzag seed 121";

Canvas camel_cricket(const Glimpse &m) {
  // Height runs downwards, so on the ground the knee sinks by m.ready, from -9 to -7 at 2, and the
  // leg folds before the leap. In the air knee and foot swing out behind, to x 16 and 26.
  Vec2 knee = m.air ? Vec2{16, 2} : Vec2{12, -9. + m.ready}, foot = m.air ? Vec2{26, 7} : Vec2{17, 8};
  Sketch s(80, 18);
  for (int i : {0, 1})
    s.line(
      {{-10, 1}, {-20, -8. - 4 * i + m.wave(i)}, {-32 + 5. * i, -8. - 6 * i + 2 * m.wave(i)}}, lighten(m.color, .2));
  // Only the two front legs are drawn here; the big hind leg is the limb added after the body,
  // from the knee and foot chosen above.
  s.legs({-7, -3}, 4, m, m.color, 2).limb({{10, 6}, {5, -1}, {-3, -2}, {-8, 3}}, {6, 12, 11, 7}, m.color);
  for (int x : {-3, 2, 7}) s.line({{x, -7}, {x + 2, -1}, {x + 1, 5}}, darken(m.color, .3));
  return s.ball({-10, 3}, {4.5, 4}, lighten(m.color, .1))
    .limb({{5, 2}, knee, foot}, {6, 3.5, 2}, m.color)
    .eye({-11, 2});
}
Canvas spitting_spider(const Glimpse &m) {
  Sketch s(64, 18);
  for (int i = 0; i < 4; i++)
    for (int side : {-1, 1}) {
      // The feet stand 10, 15, 20 and 25 pixels out, with each knee at .7 of that. One pair lifts
      // its feet by a pixel at each step, both sides together, since (m.step + i) % 4 is 0 for
      // just one of the four values of i.
      double out = side * (10. + 5 * i);
      s.line({{side * 2., 0}, {out * .7, -11 + 1.5 * i}, {out, 8. - ((m.step + i) % 4 == 0)}},
        darken(m.color, i % 2 ? .5 : .35));
    }
  // The spots below rise by the same half of m.ready, so they stay in place on the belly.
  s.ball({5, -3. - .5 * m.ready}, {9, 7.5}, m.color, .6);
  for (int i = 0; i < 3; i++) s.spot({2 + 4. * i, -5. - .5 * m.ready + i % 2 * 3}, 1.5, "#6a5442");
  return s.ball({-6, 0}, {5, 4.5}, lighten(m.color, .1))
    .eye({-8, 0}, "#ff8a5a")
    .eye({-4, -2}, "#ff8a5a")
    .line({{-10, 3}, {-11, 5}}, INK);
}

const Rows<Kind> kinds{{"camel_cricket", &HOPPER, 4, {28, 18}, "#8a6a48", {.draw = painted<camel_cricket>}},
  {"horseshoe_bat", &FLYER, 3, {30, 14}, "#7a5a44", {.swoops = true, .draw = shown<HORSESHOE_BAT>}},
  {"pavement_adder", &CRAWLER, 4, {36, 12}, "#8a8478", {.speed = 95, .draw = shown<PAVEMENT_ADDER>}},
  {"spitting_spider", &SPITTER, 4, {28, 18}, "#c8b898",
    {.volley = &SPITTING_SPIDER_SHOTS, .draw = painted<spitting_spider>}}};
const Rows<CreatureSet> set{
  {"grike", {{'E', "pavement_adder"}, {'F', "horseshoe_bat"}, {'G', "spitting_spider"}, {'H', "camel_cricket"}}}};
} // namespace
