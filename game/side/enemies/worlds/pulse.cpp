// Under the pulsar, whose beam sweeps over them: one drinks it, one curls up.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color MOONDUST = "#a8a0b0", LAMP = "#fff4c8";

constexpr Anatomy MOON_HARE = "leaper color #8a8c94 belly #c0c2c8 glow #80f0ff w 40 h 34 len 9 tall 6.5 leg stilt "
                              "head stalks eyes 3 back nodes tail whip seed 93";

// Both the lens and the dust tick take their cue from here. With no sweep machine about, the
// result is a default State.
State sweep(const Creature &c) {
  auto all = machines_of("sweep", c.pos);
  return all.empty() ? State() : all[0]->phase();
}

// For a while after the beam the lens sends three lights in place of one.
struct Light {
  // Seconds of light the lens still holds.
  double left = 0;
};
void drink(Creature &c) {
  // A reference, so that the changes below are kept until the next step. The cooldown is noted
  // before spit can change it.
  double &left = c.own<Light>().left, before = c._cooldown;
  // Stays full at 3 as long as the beam crosses, then runs down.
  left = sweep(c) == "cross"_s ? 3 : left - c.dt;
  spit(c);
  // A cooldown that jumped by more than 1 means that spit has just fired. Only then is there a foe
  // to aim at and light to spend.
  if (left <= 0 || c._cooldown <= before + 1) return;
  // One volley uses up all the light, unless the beam is still crossing and fills it again in the
  // next step.
  left = 0;
  Vec2 way = aim(c.pos, c.foe()->pos) * 240;
  // These go .25 to either side of the shot that spit sent, which makes three.
  for (int side : {-1, 1})
    c.fire(c.at(10, -12), way.turned(.25 * side), {.lifetime = 2, .color = "#e8e0ff", .radius = 5});
}
int full(Creature &c) { return c.own<Light>().left > 0; }

// It curls up at the warning already, not just under the beam. Movement, picture and blocking all
// ask this, so they cannot disagree.
int curled(Creature &c) {
  State now = sweep(c);
  return now == "tell"_s || now == "cross"_s;
}
void hide(Creature &c) {
  if (!curled(c)) return crawl(c);
  c._riled = 1.5;
  // crawl does not run while it is curled, so gravity is added by hand; otherwise a tick caught in
  // mid air would not fall any faster.
  c.velocity = {0, c.velocity.y + c.gravity * c.dt};
  c.slide();
}

void stir_dust(Creature &c) {
  // A puff thrown at full width is level again after 2 * 160 / 500 = .64 seconds and has gone 128,
  // just within its lifetime of .7.
  constexpr double FAR = 200, UP = 160, FALL = 500;
  for (int side : {-1, 1}) {
    // The way to the foe is measured from where the puff starts, 12 to the side and 6 up, not from
    // the middle of the hare.
    Vec2 from = c.pos + Vec2{12. * side, -6}, way{FAR * side, -UP}, to = c.to_foe() + c.pos - from;
    // Only the puff on the foe's side is aimed; the other keeps its full width.
    if (to.x * side > 0) way = thrown(to, UP, FALL, FAR); // or it would fly over whoever is near
    c.fire(from, way, {.lifetime = .7, .color = "#c8c0d0", .radius = 3, .fall = FALL});
  }
  play({.dust = {6, 70, 0, MOONDUST}}, c.pos + Vec2{0, 10});
}

Canvas beam_lens(const Glimpse &m) {
  Sketch s(44, 28, 20);
  s.slab({{-9, 14}, {-12, -3}, {0, -17}, {12, -3}, {9, 14}}, m.color, .6)
    .shape({{0, -15}, {10, -3}, {7, 12}, {1, 12}}, darken(m.color, .2));
  s.line({{-11, -3}, {0, 2}, {11, -3}}, "#5a4a8a")
    .line({{0, 2}, {0, 13}}, "#5a4a8a")
    .line({{-8, -3}, {-1, -12}}, "#ffffff");
  // The halo of stored light lies under the ball, which is drawn next.
  if (m.mood) s.spot({0, -3}, 8, "#f4ecff");
  return s.ball({0, -3}, Vec2{5, 5} + Vec2{.4, .4} * m.ready, mix(Color("#d8c8ff"), "#ffffff", m.near()), .8)
    .eye({-1, -3}, "#8a5aff");
}
Canvas dust_tick(const Glimpse &m) {
  Sketch s(48, 18);
  // Curled up it shows neither legs nor eye, only a ball whose seams run together at one point, so
  // this picture ends early.
  if (m.mood) {
    s.ball({0, 0}, {10, 9}, m.color, .6);
    for (int i = 0; i < 4; i++) s.line({polar(.9 * i - .6, 9) * Vec2{1, .9}, {-3, 2}}, darken(m.color, .3));
    return s;
  }
  s.legs({-7, -2, 4, 9}, 3, m, m.color, 2, 5)
    .dome({2, 6}, {13, 13}, m.color, .6)
    .ball({-12, 2}, {4.5, 4}, lighten(m.color, .1));
  for (int i = 0; i < 3; i++) s.line({{-4 + 6. * i, -4. - (i == 1) * 2}, {-3 + 6. * i, 4}}, darken(m.color, .25));
  return s.eye({-13, 1}, "#ff6a8a");
}
Canvas lamp_moth(const Glimpse &m) {
  double beat = 6 * m.wave();
  // The lamp and both eyes turn white as soon as ready leaves 0.
  Color lamp = m.ready ? Color("#ffffff") : LAMP, vein = "#8a7a9a";
  Sketch s(52, 0, 24);
  for (int side : {1, -1})
    s.slab({{side * 2., -3}, {side * 14., -10 - beat}, {side * 18., -2 - beat / 2}, {side * 8., 7}}, m.color, .62)
      .line({{side * 2., -3}, {side * 14., -10 - beat}}, vein)
      .line({{side * 3., 0}, {side * 15., -4 - beat / 2}}, vein);
  s.line({{-1, -6}, {-6, -13}}, vein).line({{1, -6}, {6, -13}}, vein).ball({0, 1}, {4.5, 7}, lamp, .8);
  return s.line({{-3, 4}, {2, 4}}, "#c8a860").line({{-2, 6}, {1, 6}}, "#c8a860").eye({-2, -2}, lamp).eye({2, -2}, lamp);
}

// A curled dust tick blocks every hit that is not charged; uncurled it blocks none.
const Rows<Kind> kinds{
  {"beam_lens", &SPITTER, 4, {24, 28}, "#c8b8ff", {.behave = drink, .draw = painted<beam_lens, full>}},
  {"dust_tick", &CRAWLER, 4, {28, 18}, "#8a8494",
    {.speed = 55,
      .behave = hide,
      .draw = painted<dust_tick, curled>,
      .blocks = [](Creature &c, const Impact &hit) { return curled(c) && !hit.charged; }}},
  {"lamp_moth", &FLYER, 2, {24, 18}, "#e8e0f8", {.swoops = true, .draw = painted<lamp_moth>}},
  {"moon_hare", &HOPPER, 4, {26, 26}, "#a8a0b0",
    {.draw = shown<MOON_HARE>,
      .leap =
        [](Creature &c) {
          // A flight 1.25 times as long at 1.6 times the speed doubles the length of the leap on
          // level ground.
          c.velocity = c.velocity * Vec2{1.6, 1.25};
        },
      .land = stir_dust}}};
const Rows<CreatureSet> set{
  {"pulse", {{'E', "dust_tick"}, {'F', "lamp_moth"}, {'G', "beam_lens"}, {'H', "moon_hare"}}}};
} // namespace
