// Everything here has fire in it.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
constexpr Color EMBER = "#ff6a1a", FLAME = "#ffd060";

constexpr Anatomy BELLOWS_TOAD = "pod color #5a3a28 belly #a06040 glow #ff6a1a w 44 h 38 len 15 tall 11 back vents "
                                 "back plates mottle .5 seed 142";

// The toad has no volley of its own: burst keeps the count in the creature's Repeat and calls back
// for each glob with how many are left.
void pump(Creature &c) {
  burst(c, 540, 2.8, .2, [](Creature &c, int left) {
    Vec2 from = c.at(14, -6); // as far as he is, or all would pass over whoever stands near
    // The speed drops as the burst runs out, 220 with two left and 180 with one, so the globs
    // don't all fly the same arc. The shot's fall of 300 has to agree with the 300 given to
    // thrown, or the arc would miss what it was worked out for.
    c.fire(from, thrown(c.foe()->pos - from, 140 + 40 * left, 300, 300),
      {.lifetime = 2.2, .color = "#ff8a2a", .radius = 6, .fall = 300});
    play({.snd = {{"enemy_shot", -8, .6}}}, c.pos);
  });
}
void draw_bellows(Creature &c, Pen &p) {
  Glimpse m = Glimpse::of(c);
  // Holds the mouth at its widest for as long as shots remain, whatever the glimpse says between
  // two of them.
  if (c.own<Repeat>().left > 0) m.ready = 4;
  // The painter captures nothing and sees only these two ints, so whatever else is to change the
  // picture must join the key.
  p.blit(
    "bellows_toad", {m.step, m.ready}, [](const int *k) { return BELLOWS_TOAD.paint(k[0], k[1]); },
    BELLOWS_TOAD.stand(c));
}

Canvas coal_grub(const Glimpse &m) {
  Sketch s(60, 20);
  // Runs from tail to head, so that each ring overlaps the one behind it.
  for (int i = 4; i >= 0; i--) {
    // Taking r from y rests rings of different sizes on one line: with no wave the middle one (r
    // 8.5) and the end ones (r 7.7) both have their lowest point at 9. The wave only ever lifts
    // them from there, because of the abs.
    double r = 8.5 - .4 * abs(i - 2), x = 7. * i - 13, y = 9 - r - 1.5 * abs(m.wave(.9 * i));
    // Even rings have the bright seam on even steps and odd rings on odd ones, so the glow seems
    // to run along the body.
    s.ball({x, y}, {r, r}, m.color)
      .line({{x + 2, y - r + 2}, {x, y - 2}, {x + 2, y + 2}, {x + 1, y + r - 2}}, m.step % 2 == i % 2 ? FLAME : EMBER);
  }
  return s.limb({{-19, 5}, {-23, 8 - m.near() * 2}}, {3, 1.5}, "#8a7a70").eye({-16, -1}, FLAME);
}
Canvas slag_imp(const Glimpse &m) {
  // Readiness pushes horns, shoulders and face down while the feet stay at 12, which makes the
  // crouch; in the air the feet spread by 3 instead.
  double wide = m.air ? 3 : 0, low = m.ready;
  Sketch s(44, 26);
  for (int side : {-1, 1})
    s.limb({{side * 5., 6}, {side * (7 + wide), 12}}, {6, 5}, m.color)
      .leaf({side * 5., -7 + low}, {side * 9., -16 + low}, 5, "#a89a8a");
  s.slab({{-11, -4 + low}, {-6, -10 + low}, {6, -10 + low}, {12, -4 + low}, {9, 8}, {-8, 8}}, m.color, .6);
  s.line({{-8, 0 + low}, {-3, 5}, {0, 2 + low}, {4, 6}, {9, 0 + low}}, EMBER).line({{-3, 5}, {0, 2 + low}}, FLAME);
  return s.eye({-6, -4 + low}, FLAME).eye({2, -4 + low}, FLAME).line({{-4, -1 + low}, {1, -1 + low}}, EMBER);
}
Canvas sparkhawk(const Glimpse &m) {
  double beat = 10 * m.wave();
  Sketch s(76, 0, 24);
  // Sparks trail behind the tail, shrinking from 2 to .8, and drift a pixel further back with each
  // step.
  for (int i = 0; i < 4; i++) s.spot({13. + 5 * i + m.step, 3 + 1.5 * i}, 2 - .4 * i, i % 2 ? FLAME : EMBER);
  // The far wing goes under the body, darker and with four fifths of the beat; the near one is
  // laid on last with the whole of it.
  s.leaf({1, -2}, {13, -8 - beat * .8}, 8, darken(m.color, .3)).leaf({5, 1}, {17, 1}, 7, EMBER);
  s.ball({0, 0}, {8, 6.5}, m.color, .62)
    .ball({-8, -2}, {5, 4.5}, lighten(m.color, .25))
    .leaf({-11, -1}, {-18, 1 + 2 * m.near()}, 4, "#fff0c0");
  return s.leaf({1, -2}, {10, -4 - beat}, 9, lighten(m.color, .15), .7).eye({-9, -3}, "#fff0c0");
}

const Rows<Kind> kinds{{"bellows_toad", &SPITTER, 16, {34, 28}, "#5a3020", {.behave = pump, .draw = draw_bellows}},
  {"coal_grub", &CRAWLER, 16, {40, 20}, "#1e1614", {.speed = 75, .draw = painted<coal_grub>}},
  {"slag_imp", &HOPPER, 14, {24, 26}, "#3a302a", {.draw = painted<slag_imp>}},
  {"sparkhawk", &FLYER, 11, {32, 22}, "#ff8a2a", {.swoops = true, .draw = painted<sparkhawk>}}};
const Rows<CreatureSet> set{
  {"forge", {{'E', "coal_grub"}, {'F', "sparkhawk"}, {'G', "bellows_toad"}, {'H', "slag_imp"}}}};
} // namespace
