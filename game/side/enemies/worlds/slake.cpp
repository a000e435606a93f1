// Mud flats between the tides.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
const Volley JACKKNIFE_CLAM_SHOTS{.range = 380,
  .reload = 2.6,
  .n = 4,
  .fan = .08,
  .speed = 330,
  .shot = {.lifetime = 1.4, .color = "#7a6a50", .radius = 3},
  .at = {0, -16},
  .mark = {0, -10},
  .snd = {"splash", -10, 1.4}};

constexpr Anatomy GULL = "glider color #6a7280 belly #f0f0f0 glow #ffd020 wing_color #5a6270 w 56 h 36 len 9 span 20 "
                         "head beak tail fan dangle 0 seed 85";
constexpr Anatomy MUD_BLENNY = "leaper color #6a6050 belly #b0a890 glow #40e0ff h 24 len 11 tall 4 head stalks "
                               "tail fan gills seed 136";

// With a reload of 2.6 it stays shut for 1.6 s after a volley and takes .4 of a blow, then lies
// open for the last second. Charged hits count in full either way.
double shut(Creature &c, const Impact &hit) { return c._cooldown > 1 && !hit.charged ? .4 : 1; }
// The limit of 1 is the same as in shut; keep them equal, or the clam will look and measure open
// while it still resists.
void lurk(Creature &c) {
  spit(c);
  reach_up(c, c._cooldown > 1 ? 18 : c.size.y); // shut it is half as high
}
// Halves hits that land more than 6 above its centre and come down steeply enough: {200, 80} is
// halved, while {200, 50} counts in full because 50 is below .3 * 200 = 60.
double hard_back(Creature &c, const Impact &hit) { // what comes level meets its face
  if (hit.charged || hit.at.y >= c.pos.y - 6 || hit.velocity.y < .3 * abs(hit.velocity.x)) return 1;
  play({.dust = {3, 30, 0, "#8aa070"}}, hit.at);
  return .5;
}

Canvas jackknife_clam(const Glimpse &m) {
  double top = 2 - 3.5 * m.ready;
  Sketch s(36, 30);
  // The neck is painted before the two shells, so they hide its lower end; at ready 0 it is not
  // drawn.
  if (m.ready) s.limb({{0, top + 4}, {-1, top - 4}}, {6, 5}, "#e8d8c0").eye({-2, top - 4}, "#ffb080");
  s.slab({{-6, 15}, {-7, top}, {-2, top - 2}, {-1, 15}}, m.color, .65)
    .slab({{1, 15}, {0, top - 2}, {6, top}, {6, 15}}, darken(m.color, .15), .55);
  // Ridges that would reach the foot are skipped: with top at 2 they fall at 4, 8 and 12, and the
  // fourth, at 16, is left out.
  for (int i = 0; i < 4; i++)
    if (double y = top + 2 + 4 * i; y < 13)
      s.line({{-6, y + 1}, {-2, y}}, darken(m.color, .3)).line({{1, y}, {5, y + 1}}, darken(m.color, .4));
  return s.line({{-8, 14}, {8, 14}}, "#5a4a3a", 2);
}
Canvas shore_crab(const Glimpse &m) {
  Sketch s(60, 16, 18);
  s.legs({-10, -6, 6, 10}, 2, m, m.color, 2.5, 6);
  for (int side : {-1, 1}) {
    // Both claws rise by 3 * near, while wave takes the side and so can move each one differently.
    Vec2 claw{side * 15., -10 + m.wave(side) - m.near() * 3};
    s.limb({{side * 11., -1}, {side * 18., -4}, claw}, {3.5, 3.5, 3}, darken(m.color, .1))
      .ball(claw, {5, 4.5}, lighten(m.color, .12))
      .line({claw + Vec2{-side * 1., 0}, claw + Vec2{-side * 4., -3}}, INK, 2);
  }
  s.slab({{-14, -2}, {-9, -7}, {9, -7}, {14, -2}, {7, 5}, {-7, 5}}, m.color, .6)
    .line({{-8, -6}, {7, -6}}, lighten(m.color, .4));
  for (int x : {-6, 0, 6}) s.spot({x, -1}, 1.2, darken(m.color, .35));
  return s.eye({-4, -9}, "#ffe070").eye({3, -9}, "#ffe070");
}

const Rows<Kind> kinds{{"gull", &FLYER, 4, {36, 14}, "#2e3238", {.swoops = true, .draw = shown<GULL>}},
  {"jackknife_clam", &SPITTER, 4, {16, 30}, "#a08050",
    {.volley = &JACKKNIFE_CLAM_SHOTS, .behave = lurk, .draw = painted<jackknife_clam>, .hit_factor = shut}},
  {"mud_blenny", &HOPPER, 4, {30, 16}, "#6a6a48", {.draw = shown<MUD_BLENNY>}},
  {"shore_crab", &CRAWLER, 5, {32, 16}, "#4a6a3a",
    {.speed = 70, .draw = painted<shore_crab>, .hit_factor = hard_back}}};
// Each name has to be a key in kinds, or its letter would stand for no creature there.
const Rows<CreatureSet> set{
  {"slake", {{'E', "shore_crab"}, {'F', "gull"}, {'G', "jackknife_clam"}, {'H', "mud_blenny"}}}};
} // namespace
