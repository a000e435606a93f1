// Rust, barnacles and those who rob on the wing.
#include "game/fx/pix.hpp"
#include "game/side/enemies/anatomy.hpp"

namespace {
const Volley GOOSENECK_CLUMP_SHOTS{.range = 320,
  .reload = 2.6,
  .n = 4,
  .way =
    [](Creature &, Vec2 to, int k) {
      // FALL must equal the shot's own .fall below, or the landing time worked out here won't
      // match the real flight.
      constexpr double FALL = 500, NEAR = 45;
      double sways = rnd.real(-.17, .17); // or there would be places where none ever comes down
      Vec2 v = polar(.35 * (k - 1.5) - PI / 2 + sways, 340) + Vec2{80 * sign(to.x), 0};
      // This is the later moment at which the shot passes the target's height, on its way down. If
      // the target is higher than the shot can climb, max turns the root into 0 and the time of
      // the peak is used.
      double secs = (std::sqrt(max(v.y * v.y + 2 * FALL * to.y, 0)) - v.y) / FALL;
      // With k 1, no sway and a level target at x 60, v is about (21, -335) and lands after 1.34
      // at x 28. That is within 45, so v.x becomes 60 / 1.34, about 45. The fan stays within .7
      // radians of straight up, so secs can't be zero.
      if (abs(v.x * secs - to.x) < NEAR) v.x = to.x / secs; // what would come down beside him comes down on him
      return v;
    },
  .shot = {.lifetime = 1.6, .color = "#e8e4d8", .radius = 3.5, .fall = 500},
  .at = {0, -10},
  .snd = {"plink", -4, 1.2},
  .faces = Volley::NOBODY};

constexpr Anatomy FRIGATEBIRD = "glider color #18161e belly #3a3040 glow #ff3040 wing_color #221e2a w 56 h 40 len 9 "
                                "tall 4 span 22 head beak tail barb dangle 1 seed 56";
constexpr Anatomy GOGGLE_GOBY = "leaper color #6a7a58 belly #c8c8a0 glow #ffe040 h 26 len 11 tall 5 leg stout eyes 1 "
                                "back sail tail fan gills mottle .4 seed 57";

Canvas gooseneck_clump(const Glimpse &m) {
  Sketch s(52, 22);
  // The outer necks are painted first and the middle one last, so that it lies on top.
  for (int k : {0, 4, 1, 3, 2}) {
    double lean = (k - 2) * 6 + m.wave(k);
    Vec2 neck{(k - 2) * 3., 10}, head{lean * 1.5, -4. - 3 * (k % 2) - 3 * m.near()};
    s.limb({neck, mix(neck, head, .6) + Vec2{lean / 4, 0}, head}, {5, 3.5, 4}, m.color);
    s.leaf(head + Vec2{0, 3}, head - Vec2{-lean / 5, 7}, 7, "#e8e4d8");
    if (m.ready > 2) s.line({head - Vec2{0, 7}, head - Vec2{2, 10}}, "#c8b8a0");
  }
  return s;
}
Canvas rust_crab(const Glimpse &m) {
  Sketch s(64, 16);
  s.legs({-13, -9, -5, 5, 9, 13}, 2, m, m.color, 2, 6);
  for (int side : {-1, 1}) {
    // The arm, the pincer and its slit all use this point and move together; passing side to wave
    // lets the two claws differ.
    Vec2 claw{side * 20., -5 + m.wave(side)};
    s.limb({{side * 12., 0}, {side * 18., 2}, claw}, {3, 3, 3}, m.color);
    s.ball(claw, {5, 4}, lighten(m.color, .15)).line({claw, claw - Vec2{-side * 2., 5}}, INK, 2);
  }
  s.slab({{-15, -3}, {-8, -7}, {8, -7}, {15, -3}, {8, 5}, {-8, 5}}, m.color);
  s.line({{-9, -5}, {8, -5}}, lighten(m.color, .4)).line({{-5, 2}, {5, 2}}, darken(m.color, .4));
  return s.eye({-4, -8}, "#ffd060").eye({5, -8}, "#ffd060");
}

const Rows<Kind> kinds{{"frigatebird", &FLYER, 4, {30, 14}, "#4a3a30", {.swoops = true, .draw = shown<FRIGATEBIRD>}},
  {"goggle_goby", &HOPPER, 4, {30, 14}, "#6a5a48", {.draw = shown<GOGGLE_GOBY>}},
  {"gooseneck_clump", &SPITTER, 7, {28, 22}, "#3a2a2a",
    {.volley = &GOOSENECK_CLUMP_SHOTS, .draw = painted<gooseneck_clump>}},
  {"rust_crab", &CRAWLER, 7, {34, 16}, "#8a3a28", {.speed = 90, .draw = painted<rust_crab>}}};
const Rows<CreatureSet> set{
  {"bergelmir", {{'E', "rust_crab"}, {'F', "frigatebird"}, {'G', "gooseneck_clump"}, {'H', "goggle_goby"}}}};
} // namespace
