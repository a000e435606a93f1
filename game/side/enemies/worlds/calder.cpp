// Machines that tend a world of pale stone, and the birds of its towers.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Draws two machines by hand and a rook from an anatomy string, then lists who belongs to the set.
// The draw functions boil the running clock _t down to a few small ints, and the painters see
// nothing but those ints and the colour, so whatever changes a painted picture has to be passed
// through them. Movement that should be smooth, such as the drone's rotor and glow, is drawn
// straight onto the pen after the blit.
constexpr Color TRIM = "#9fa8ff", LENS = "#3a4aa8", BRASS = "#8a7a40";

constexpr Anatomy ROOK =
  "leaper color #1e1e28 belly #4a4858 glow #e0e0ff w 34 h 28 len 7 tall 6 leg stilt head beak eyes 3 "
  "back crest tail fan seed 51";

Canvas paint_topiarist(const int *k) { // colour, how far its shears are open of 3, which way its wheels have turned
  Ramp r = material_ramp(unpack(k[0])), brass = material_ramp(BRASS), leaf = PIX::ramp_colors("leaf");
  Canvas c(54, 34, {32, 17});
  c.oval({2, -9}, {7, 5}, [&](double dx, double dy, int x, int y) { // what it has cut
    return pick(leaf, .6 - .2 * dx - .3 * dy + .5 * (PIX::noise(x, y, 4) - .5), x, y);
  });
  c.rect(-10, -8, 20, 14, tone(lit(r), .72, .14, .24, SOFT))
    .rect(-10, -8, 20, 3, TRIM)
    .rect(-10, -8, 20, 1, lighten(TRIM, .4));
  c.rect(-10, 5, 20, 1, r[1]).line({3, -4}, {3, 4}, r[2]).rect(5, -2, 3, 1, r[2]).rect(5, 0, 3, 1, r[2]);
  for (int x : {-6, 6}) {
    c.disc(x, 8, 3.5, tone(brass, .5, .2, .3)).disc(x, 8, 1.2, "#2a2420");
    c.dot(Vec2{x, 8} + polar(k[2] * PI / 2, 2.4), brass[5]);
  }
  c.disc(-4, -2, 2.8, darken(LENS, .4)).disc(-4, -2, 2, LENS).dot({-5, -3}, "#cfe8ff");
  for (int up : {-1, 1}) { // the blades are bright along their edge
    // Shut, the tips lie 3 px either side of y -3, at -6 and 0; fully open, at 3, they reach -10.5
    // and 4.5.
    Vec2 tip{-26, -3 + up * (3. + 1.5 * k[1])};
    c.line({-10, -2}, tip, "#8a8e98", 2).line({-10, -2}, tip, "#e8ecf4");
  }
  return c.disc(-10, -2, 2, brass[3]).dot({-11, -3}, brass[5]).outline(INK);
}
void draw_topiarist(Creature &c, Pen &p) {
  // snip runs from 0 to 3 and back with the sine: at .4 it is 1.2, rounded to 1. turn counts
  // quarter turns, twice as fast when it hurries.
  int snip = int(std::lround(3 * abs(std::sin(8 * c._t)))), turn = int(c._t * (c.hurries() ? 18 : 9)) % 4;
  p.blit("topiarist", {pack(c.color), snip, turn}, paint_topiarist, {5, -1});
}

Canvas paint_tally(const int *k) { // colour
  Ramp r = material_ramp(unpack(k[0]));
  Canvas c(28, 18, {14, 8});
  c.disc(0, 5, 3, LENS).poly({{-12, 0}, {-8, -5}, {8, -5}, {12, 0}, {8, 4}, {-8, 4}}, tone(lit(r), .7, .12, .32, SOFT));
  c.rect(-12, 0, 24, 1, TRIM).line({-7, -5}, {2, -5}, r[5]);
  for (int x : {-8, -4, 4, 8}) c.dot({x, 2}, r[1]); // its count
  return c.rect(-1, -7, 2, 2, r[2]).outline(INK);
}
void draw_tally(Creature &c, Pen &p) {
  p.blit("tally_drone", {pack(c.color)}, paint_tally);
  for (int k = 0; k < 3; k++) {
    // Three blades a third of a turn apart; 11 px sideways but 1.5 up and down flattens their
    // circle, as if seen from the side.
    double a = 6 * c._t + k * TAU / 3;
    p.line({0, -7}, {11 * std::cos(a), -8 + 1.5 * std::sin(a)}, "#c8ccdc");
  }
  p.disc({0, 5}, 1.6, fade("#9fd0ff", .6 + .4 * std::sin(9 * c._t)));
}

const Rows<Kind> kinds{{"topiarist", &CRAWLER, 7, {26, 22}, "#e4e6ee", {.speed = 62, .draw = draw_topiarist}},
  {"tally_drone", &FLYER, 4, {24, 12}, "#eef0f8", {.swoops = true, .draw = draw_tally}},
  {"tower_rook", &HOPPER, 4, {22, 18}, "#1c1c28", {.draw = shown<ROOK>}}};
// junction_box, cable_spider, ad_drone and compactor are kinds from city.cpp, so a change of name
// there must be made here too.
const Rows<CreatureSet> set{{"calder",
  {{'E', "topiarist"}, {'F', "tally_drone"}, {'G', "junction_box"}, {'H', "tower_rook"}, {'I', "cable_spider"},
    {'J', "ad_drone"}, {'M', "compactor"}}}};
} // namespace
