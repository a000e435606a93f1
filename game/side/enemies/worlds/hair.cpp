// On the giant's skin.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
const Volley NEEDLE{.speed = 420,
  .shot = {.lifetime = 1.8, .color = "#d8a860", .radius = 3, .look = "splinter"},
  .at = {0, -12},
  .snd = {"enemy_shot", -10, 1.6}};
// Three needles one after another, each at where he is by then.
void needles(Creature &c) {
  // NEEDLE itself has no range or reload, because the timing is in the numbers given to burst; the
  // callback only lets one needle go.
  burst(c, 560, 2.6, .16, [](Creature &c, int) { c.shoot(NEEDLE); });
}

Canvas dander_kite(const Glimpse &m) {
  // Neighbouring corners move by w or v with differing signs, so the flake ripples instead of
  // sliding as a whole. The white line below follows the top edge with the same terms, one pixel
  // inside it; change both together.
  double w = 3 * m.wave(), v = 3 * m.wave(1);
  Sketch s(60, 0, 22);
  s.slab(
    {{-18, -2 + w}, {-10, -8 - v}, {2, -6 + w}, {12, -9 - w}, {19, -1 + v}, {11, 7 + w}, {-1, 5 - v}, {-12, 8 + v}},
    m.color, .6);
  s.line({{-17, -2 + w}, {-10, -7 - v}, {2, -5 + w}, {12, -8 - w}}, "#ffffff")
    .line({{-9, 3}, {-2, 0}}, darken(m.color, .35))
    .line({{4, 2}, {13, -2}}, darken(m.color, .35));
  return s.ball({0, 0}, {4.5, 4.5}, "#8a5a3a").eye({-1, 0}, "#ffe8a0");
}
Canvas gnashflea(const Glimpse &m) {
  // On the ground the knee sinks from -5 by m.ready, which folds the leg; in the air it drops to
  // 10 and the foot to 17, so the leg is stretched.
  Vec2 knee = m.air ? Vec2{13, 10} : Vec2{13, -5. + m.ready}, foot = m.air ? Vec2{17, 17} : Vec2{11, 12};
  Sketch s(52, 26, 18);
  s.limb({{-6, 6}, {-8, 12}}, {4, 3}, m.color).ball({0, -1}, {11, 11.5}, m.color);
  for (int i : {0, 1, 2}) s.line({{-3 + 4. * i, -11. + i}, {1 + 4. * i, -2}, {-1 + 4. * i, 9}}, darken(m.color, .35));
  s.line({{-6, -8}, {-2, -11}}, "#ffc8a8").limb({{4, 4}, knee, foot}, {7, 4.5, 3}, m.color);
  return s.line({{-11, 2}, {-14, 7}, {-11, 6}}, "#f0e8d0").eye({-7, -4}, "#ffd060");
}
Canvas louse(const Glimpse &m) {
  Sketch s(68, 24);
  s.legs({-10, -1, 9}, 4, m, m.color, 3.5, 4).ball({3, -1}, {17, 10}, m.color, .6);
  // abs(i - 1.5) starts the outer two stripes at -7.5 and the inner two at -8.5, following the
  // round of the back.
  for (int i = 0; i < 4; i++)
    s.line({{-7 + 6. * i, -9. + abs(i - 1.5)}, {-5 + 6. * i, 0}, {-7 + 6. * i, 7}}, darken(m.color, .3));
  s.line({{-7, -7}, {0, -9}}, "#ffffff")
    .line({{-20, -5}, {-26, -9 + m.wave()}}, m.color)
    .line({{-20, -3}, {-27, -3 + m.wave(1)}}, m.color);
  return s.ball({-17, 0}, {6, 6}, lighten(m.color, .1))
    .eye({-18, -1}, "#ffb060")
    .line({{-21, 4}, {-17, 4 + m.near() * 2}}, INK);
}
Canvas needle_follicle(const Glimpse &m) {
  double tight = .5 * m.ready;
  Sketch s(48, 24, 22);
  // The needle is drawn twice: here in full, behind the dome, and at the end again from its root,
  // over the dark pore, so that it seems to come out of the hole.
  s.limb({{0, 2}, {-1, -8 - 2 * tight}, {-4, -13 - 3 * tight}}, {3, 2.5, 1}, "#a06a34");
  s.dome({0, 12}, {16 - tight, 14 + tight}, m.color, .62);
  for (int i = 0; i < 5; i++) {
    Vec2 d = polar(-PI + PI * (i + .5) / 5);
    s.line({Vec2{0, 9} + d * Vec2{8, 6}, Vec2{0, 11} + d * Vec2{14, 11}}, darken(m.color, .3));
  }
  s.c.oval({0, 2 - tight}, {5 - tight, 3}, Color("#3a1e14"));
  return s.limb({{0, 2}, {-1, -5 - 2 * tight}}, {3, 2.5}, "#a06a34");
}

const Rows<Kind> kinds{{"dander_kite", &FLYER, 9, {34, 22}, "#e8dcc8", {.swoops = true, .draw = painted<dander_kite>}},
  {"gnashflea", &HOPPER, 11, {24, 26}, "#8a3a20", {.draw = painted<gnashflea>}},
  {"louse", &CRAWLER, 14, {38, 24}, "#d8c8b0", {.speed = 70, .draw = painted<louse>}},
  {"needle_follicle", &SPITTER, 12, {30, 24}, "#b88a70", {.behave = needles, .draw = painted<needle_follicle>}}};
const Rows<CreatureSet> set{
  {"hair", {{'E', "louse"}, {'F', "dander_kite"}, {'G', "needle_follicle"}, {'H', "gnashflea"}}}};
} // namespace
