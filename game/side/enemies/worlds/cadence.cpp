// Everything here keeps the beat of its ledges.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/calls.hpp"

namespace {
// Gives four creatures their looks and behaviour, and the letters by which a set names them. The
// geode is the one with logic of its own here: open() reads the shared beat, and its movement,
// picture and shot blocking all go through that function, so they cannot disagree. The others are
// drawn by painters that turn a Glimpse into a Canvas, or from an anatomy string.
const Volley GEODE_SHOTS{.n = 3,
  .fan = .3,
  .speed = 220,
  .shot = {.lifetime = 1.8, .color = "#c8a8ff"},
  .at = {0, -8},
  .mark = {0, -8},
  .snd = {"plink", -10, 1.3}};
constexpr double SEES = 420;

constexpr Anatomy CHIME_WREN = "glider color #9ad0e0 belly #e0f8ff glow #ffffff wing_color #c0f0ff w 30 h 24 len 4 "
                               "tall 3.5 span 10 wings vanes head beak eyes 1 back spines dangle 0 seed 114";

bool open(const Creature &) { return beat() < .5; }
struct Half {
  bool open = false;
};
void keep_time(Creature &c) {
  c.stop();
  c.slide();
  // exchange stores the new state and hands back the old, so began holds for the one frame in
  // which a shut geode opens, and an opening gives one volley at most. It runs before the foe
  // check so that Half stays current with nobody about.
  bool was = std::exchange(c.own<Half>().open, open(c)), began = open(c) && !was;
  if (!c.foe()) return;
  c.face();
  if (began && c.near(SEES) && c.line_of_sight(*c.foe())) c.shoot(GEODE_SHOTS);
}

Canvas geode(const Glimpse &m) {
  double k = m.mood ? 1 : .25;
  Sketch s(44, 24);
  s.ball({0, 0}, {14, 11}, m.color);
  // Open, k is 1 and the hollow has radii 12 by 8; shut, k is .25 and they shrink to 4.5 by 2.75,
  // with the crystals set on the same rim.
  s.c.oval({0, 0}, {10 * k + 2, 7 * k + 1}, Color("#3a2a5a"));
  for (int i = 0; i < 7; i++) {
    Vec2 d = polar(TAU * i / 7 + .3) * Vec2{10 * k + 2, 7 * k + 1};
    s.leaf(d, d * .35, 3 * k + 1, "#c8a8ff", .7);
  }
  return s.spot({0, 0}, 2 * k, "#fff0ff");
}
int geode_mood(Creature &c) { return open(c); }

Canvas glass_mite(const Glimpse &m) {
  Sketch s(44, 16);
  s.legs({-7, -2, 3, 8}, 2, m, m.color, 1.5, 5).ball({0, 0}, {12, 7}, m.color, .7).ball({2, 1}, {5, 3.5}, "#3a2a5a");
  return s.line({{-6, -4}, {-1, -5}}, "#ffffff").ball({-11, 2}, {3.5, 3}, m.color).eye({-11, 2});
}
Canvas quartz_cricket(const Glimpse &m) {
  Sketch s(60, 20);
  Vec2 knee = m.air ? Vec2{14, 2} : Vec2{9, -11 + m.ready}, foot = m.air ? Vec2{24, 6} : Vec2{14, 9};
  s.limb({{-6, 3}, {-9, 9}}, {2.5, 1.5}, "#9a8ab0").line({{-14, -4}, {-22, -9}, {-28, -7}}, "#c8b8e0");
  s.ball({0, 1}, {14, 6}, m.color, .62).line({{-9, 1}, {11, 2}}, "#b890ff", 2).ball({-13, -1}, {5, 4.5}, m.color);
  return s.limb({{5, 2}, knee, foot}, {5, 3, 2}, "#d8c8f0").eye({-14, -2}, "#b890ff");
}

const Rows<Kind> kinds{{"chime_wren", &FLYER, 2, {18, 14}, "#d0b8ff", {.swoops = true, .draw = shown<CHIME_WREN>}},
  {"geode", &SPITTER, 6, {30, 24}, "#8a8090",
    {.volley = &GEODE_SHOTS,
      .behave = keep_time,
      .draw = painted<geode, geode_mood>,
      .blocks = [](Creature &c, const Impact &hit) { return !open(c) && !hit.charged; },
      .tell = [](Creature &) { return 0.; }}},
  {"glass_mite", &CRAWLER, 4, {26, 16}, "#9a70e0", {.speed = 80, .draw = painted<glass_mite>}},
  {"quartz_cricket", &HOPPER, 5, {32, 20}, "#e0d8f0", {.draw = painted<quartz_cricket>}}};
const Rows<CreatureSet> set{
  {"cadence", {{'E', "glass_mite"}, {'F', "chime_wren"}, {'G', "geode"}, {'H', "quartz_cricket"}}}};
} // namespace
