// The mill: beetles roll balls of grit, gnats are grit themselves.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
const Volley PEBBLE_CRAB_SHOTS{.range = 340,
  .reload = 1.6,
  .speed = 380,
  .shot = {.lifetime = 1.4, .color = "#a89880", .look = "stone"},
  .at = {12, -6},
  .mark = {12, -6},
  .snd = {"plink", -4, .8},
  .faces = Volley::HIM_IN_SIGHT};

constexpr Anatomy RUBBLE_SKINK = "leaper color #7a7060 belly #c0a870 glow #ff4040 h 24 len 11 tall 4 leg stout "
                                 "back plates tail whip mottle .5 seed 128";

Canvas grit_beetle(const Glimpse &m) {
  Sketch s(68, 18);
  s.ball({17, 0}, {8.5, 8.5}, "#9a8a70", .6);
  // Three spots a third of a turn apart go round by an eighth of a turn with every step, so the
  // ball is seen to roll.
  for (int i = 0; i < 3; i++) s.spot(Vec2{17, 0} + polar(m.step * PI / 4 + TAU * i / 3, 5), 1.3, "#6a5a48");
  s.legs({-8, -1, 7}, 3, m, m.color, 2, 3)
    .ball({-2, 0}, {10, 8}, m.color)
    .line({{-3, -7}, {-1, 6}}, "#8aa07a")
    .line({{-8, -3}, {-5, -6}}, "#a8c09a");
  return s.ball({-12, 2}, {5, 4.5}, m.color).leaf({-14, -1}, {-18, -7}, 3, "#8a8a70").eye({-13, 1});
}
// Nothing but specks round a spark: they gather before it swoops.
void draw_gnat(Creature &c, Pen &p) {
  // One factor scales the haze and every orbit, so the whole swarm shrinks together: the widest
  // orbit is 11.8 * .8, about 9.4 pixels, and falls to 5.9 during rise.
  double tight = c._sw_state == "rise"_s ? .5 : .8;
  p.blob({}, {8 * tight, 6 * tight}, fade(darken(c.color, .4), .7), .3);
  for (int k = 0; k < 26; k++) {
    // Steps of 2.4 radians, near the golden angle, keep neighbouring specks apart, and k % 5 deals
    // them onto five orbits. Each speck turns at its own rate, from 2 to 4.5 times c._t, so the
    // pattern keeps changing.
    double a = 2.4 * k + c._t * (2 + .1 * k), r = (3 + 2.2 * (k % 5)) * tight;
    Vec2 at{1.2 * r * std::cos(a), r * std::sin(1.1 * a)};
    // Every third speck is wider and dark, which gives the pale swarm some depth.
    p.rect({at, {k % 3 ? 2. : 3., 2}}, k % 3 ? lighten(c.color, .1 * (k % 4)) : darken(c.color, .35));
  }
  p.disc({4, -1}, 2.5, "#fff0b0").dot({5, -1}, INK);
}
Canvas pebble_crab(const Glimpse &m) {
  // The arm, the claw and its pincers all hang on this one point, so they rise together, by 1.5
  // pixels for each unit of m.ready.
  Vec2 claw{-16, -1 - 1.5 * m.ready};
  Sketch s(60, 18);
  s.legs({-8, -5, -2, 2, 5, 8}, 3, m, m.color, 2, 5).limb({{-8, 3}, {-15, 4}, claw}, {4, 3.5, 4}, m.color);
  s.slab({{-13, 4}, {-8, -5}, {0, -9}, {8, -5}, {13, 4}}, m.color, .6).line({{-5, -3}, {-1, -5}}, lighten(m.color, .4));
  for (int i = 0; i < 4; i++) s.spot({-4 + 4. * i, 0. - 3 * (i % 2)}, 1.3, darken(m.color, .35));
  s.ball(claw, {5, 4.5}, lighten(m.color, .15)).line({claw, claw + Vec2{-5, -1 - m.near() * 2}}, INK);
  return s.line({{-4, -7}, {-5, -10}}, m.color).eye({-5, -11}).line({{2, -8}, {2, -11}}, m.color).eye({2, -12});
}

const Rows<Kind> kinds{{"grit_beetle", &CRAWLER, 6, {28, 18}, "#3a3a2a", {.speed = 80, .draw = painted<grit_beetle>}},
  {"grit_gnat", &FLYER, 3, {24, 20}, "#9a9080", {.swoops = true, .draw = draw_gnat}},
  {"pebble_crab", &SPITTER, 7, {28, 18}, "#6a6458", {.volley = &PEBBLE_CRAB_SHOTS, .draw = painted<pebble_crab>}},
  {"rubble_skink", &HOPPER, 4, {30, 12}, "#8a7a58", {.draw = shown<RUBBLE_SKINK>}}};
const Rows<CreatureSet> set{
  {"grist", {{'E', "grit_beetle"}, {'F', "grit_gnat"}, {'G', "pebble_crab"}, {'H', "rubble_skink"}}}};
} // namespace
