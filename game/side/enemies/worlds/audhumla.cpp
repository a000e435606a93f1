// The salt flats: slugs in their brine, balls that burst into salt.
#include "game/side/enemies/anatomy.hpp"

namespace {
// The eight shots fan out from straight left over the top to straight right, about 26 degrees
// apart. The 7 is n - 1: change one and the other must follow, or the fan no longer ends level.
const Volley SALT_PUFFBALL_SHOTS{.range = 300,
  .reload = 3,
  .n = 8,
  .way = [](Creature &, Vec2, int k) { return polar(-PI + PI * k / 7, 240); },
  .shot = {.lifetime = 1.1, .color = "#f0f0f0", .radius = 3},
  .at = {0, -6},
  .snd = {"hiss", -6, 1.6},
  .faces = Volley::NOBODY};

// The two literals are joined without a gap, so the space that ends the first one keeps its last
// word apart from the next.
constexpr Anatomy SALT_JERBOA = "leaper color #d8ccbc belly #f8f0e0 glow #ff7060 w 32 h 28 len 6 tall 5 leg stilt "
                                "tail whip back nodes seed 53";
constexpr Anatomy SALT_SWIFT = "glider color #e0e0e8 belly #ffffff glow #ff4060 wing_color #c8c8d8 h 26 len 6 "
                               "tall 2.5 span 15 wings fin head snout eyes 1 tail barb dangle 0 seed 54";

Canvas brine_slug(const Glimpse &m) {
  // The same stretch goes into the body's half width and the front end, so the slug lengthens as a
  // whole.
  double creep = 1.5 * m.wave();
  Sketch s(60, 14);
  s.line({{10, 6}, {25, 6}}, "#e8e8f0").dome({2, 7}, {16 + creep, 11}, m.color);
  s.limb({{-12, 4}, {-15 - creep, 0}}, {7, 6}, m.color);
  s.limb({{-13, -1}, {-12, -8}}, {2, 1.5}, m.color).limb({{-15, -1}, {-18, -9}}, {2, 1.5}, m.color);
  for (double x : {-6., 1., 8., 14.}) s.spot({x, 2 - (x - 2) * (x - 2) / 60}, 1.4, "#8a7a92");
  return s.eye({-12, -8}).eye({-18, -9});
}
Canvas salt_puffball(const Glimpse &m) {
  double r = 9.5 + 2.5 * m.near();
  Sketch s(40, 20);
  // The centre rises by as much as the radius grows, which keeps the underside at 9.5 while the
  // ball swells.
  s.ball({0, 9.5 - r}, {r, r}, m.color, .62).line({{-6, 9 - 1.6 * r}, {-2, 9 - 1.8 * r}}, "#ffffff");
  // Turning 2.4 radians per spot while moving outwards from 2 to 8 scatters the spots in a spiral
  // without visible rows.
  for (int k = 0; k < 7; k++) s.spot(Vec2{0, 9.5 - r} + polar(2.4 * k, 2. + k), 1, "#b8b0a8");
  return s.spot({0, 10 - 2 * r}, 1 + m.near(), "#6a5a4e");
}

const Rows<Kind> kinds{{"brine_slug", &CRAWLER, 7, {36, 14}, "#c8b8c8", {.speed = 50, .draw = painted<brine_slug>}},
  {"salt_jerboa", &HOPPER, 3, {20, 16}, "#d8c8a8", {.draw = shown<SALT_JERBOA>}},
  {"salt_puffball", &SPITTER, 6, {24, 20}, "#e0dcd4", {.volley = &SALT_PUFFBALL_SHOTS, .draw = painted<salt_puffball>}},
  {"salt_swift", &FLYER, 3, {26, 10}, "#e8e4e0", {.swoops = true, .draw = shown<SALT_SWIFT>}}};
const Rows<CreatureSet> set{
  {"audhumla", {{'E', "brine_slug"}, {'F', "salt_swift"}, {'G', "salt_puffball"}, {'H', "salt_jerboa"}}}};
} // namespace
