// The folk of the old woods, as the tales have them.
#include "game/fx/pen.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
// Paints three woodland enemies for the shared crawler, flyer and spitter. The painters lay parts
// from back to front, so the order of the calls decides what covers what, and a pose comes from
// the Glimpse alone. At full readiness the hob's stick, arm and hand change together, while its
// bob moves head and shoulders and leaves hem and feet still.
Canvas hob(const Glimpse &m) {
  Color skin = "#c8a080", cap = "#c83a2a";
  bool strikes = m.ready == 4; // his stick is up before he runs
  double bob = m.step % 2;
  Sketch s(56, 24, 18);
  s.legs({-3, 3}, 5, m, "#3a3028", 3);
  if (strikes)
    s.line({{-7, -1}, {-9, -9}, {-7, -19}}, "#6a4a2a", 2);
  else
    s.line({{-6, 1}, {-13, -1}, {-20, -2}}, "#6a4a2a", 2);
  s.slab({{-3, -6 + bob}, {4, -6 + bob}, {9, 8}, {3, 7}, {-2, 9}, {-8, 7}}, m.color, .62);
  s.line({{-1, -3}, {-3, 7}}, darken(m.color, .35)).line({{3, -3}, {4, 6}}, darken(m.color, .35));
  s.limb({{1, -2 + bob}, strikes ? Vec2{-7, -5} : Vec2{-7, 1}}, {4, 3}, darken(m.color, .15))
    .ball(strikes ? Vec2{-8, -6} : Vec2{-8, 1}, {2, 2}, skin);
  s.ball({-1, -8 + bob}, {5, 4.6}, skin, .65)
    .ball({-6, -7 + bob}, {3, 2}, lighten(skin, .1), .6); // a nose to reckon with
  s.leaf({3, -8 + bob}, {10, -11 + bob}, 4, skin, .6);
  s.slab({{-7, -10 + bob}, {-2, -17 + bob}, {7, -20 + bob}, {12, -15 + bob}, {6, -15 + bob}, {6, -10 + bob}}, cap, .65);
  return s.line({{-7, -10 + bob}, {6, -10 + bob}}, "#f0e0c8").eye({-3, -9 + bob}, "#f0e040");
}

Canvas wren(const Glimpse &m) {
  Color wing = "#4a4a5a", shine = "#60ff90";
  // One beat drives both wings: the far one is laid before the body and the near one after it, so
  // the body comes between them.
  double beat = m.wave();
  Sketch s(40, 0, 18);
  s.leaf({0, -2}, {7, -9 * beat - 2}, 6, darken(wing, .3), .5);
  for (int i : {0, 1, 2}) s.leaf({5, 0}, {10. + i, -9. + 3 * i}, 3, i % 2 ? m.color : wing, .65); // its tail is cocked
  s.ball({1, 1}, {6.5, 5.5}, m.color, .62)
    .ball({-5, -3}, {4.4, 4}, lighten(m.color, .08), .65)
    .ball({-1, 3}, {3.5, 2.5}, "#8a8478", .7);
  s.shape({{-9, -3}, {-13, -2}, {-9, -1}}, "#d8b060").leaf({-1, 0}, {8, -10 * beat}, 6, wing, .75);
  for (Vec2 at : {Vec2{1, -3}, {4, -1}, {2, 5}}) s.mark(at, shine);
  return s.spot({-6, -4}, 2, darken(shine, .4)).spot({-6, -4}, 1, shine).mark({-7, -5}, Color{});
}
void draw_wren(Creature &c, Pen &p) {
  // The halo goes down first, so that the glow lies behind the bird.
  p.halo(Vec2{6, -4}, 7, fade("#60ff90", .3));
  painted<wren>(c, p);
}

const Volley SPORES{.range = 360,
  .reload = 2.8,
  .n = 4,
  .fan = .2,
  .speed = 200,
  .shot = {.lifetime = 1.8, .color = "#d8f0a0", .radius = 3},
  .at = {0, -8},
  .mark = {0, -10},
  .snd = {"hiss", -10, 1.2}};
Canvas toadstool(const Glimpse &m) {
  // At a readiness of 4 this is 1.2 and the half width grows from 13 to 15.6. The rim's height of
  // -4 is left unscaled, so the cap swells upward and stays on its stem.
  double k = 1 + .05 * m.ready;
  Sketch s(48, 22, 22);
  s.limb({{0, 11}, {1, 4}, {0, -5}}, {10, 7, 6}, "#f0e8d8");
  s.slab({{-5, 0}, {5, 0}, {7, 3}, {2, 2}, {-3, 4}, {-7, 2}}, "#e0d4bc", .7); // its skirt
  // Each third column is dark, which makes the gills. The cap is laid over the upper half
  // afterwards, so only the lower edge shows.
  s.c.oval(
    {0, -4}, {12 * k, 2.4}, [](double, double, int x, int) { return x % 3 ? Color("#e8dcc4") : Color("#a89a84"); });
  s.slab({{-13 * k, -4}, {-11 * k, -9}, {-4 * k, -16 * k}, {2 * k, -17 * k}, {9 * k, -11}, {13 * k, -4}}, m.color, .62);
  // The spots are scaled by the same k, or they would slip out of place as the cap swells.
  for (Vec2 at : {Vec2{-8, -8}, {-2, -13}, {4, -9}, {9, -6}, {-3, -6}})
    s.ball(at * Vec2{k, k}, {1.9, 1.6}, "#f8f4ec", .8);
  return s.eye({-3, 5}, "#c8322a").eye({2, 5}, "#c8322a");
}

const Rows<Kind> kinds{
  {"fairy_cap", &SPITTER, 4, {24, 22}, "#c8322a", {.tall = 30, .volley = &SPORES, .draw = painted<toadstool>}},
  {"glow_wren", &FLYER, 2, {16, 12}, "#6a5a3a", {.draw = draw_wren}},
  {"hob", &CRAWLER, 4, {18, 24}, "#6a4a2a", {.speed = 76, .tall = 30, .draw = painted<hob>}}};
const Rows<CreatureSet> set{{"thurse",
  {{'E', "hob"}, {'F', "glow_wren"}, {'G', "fairy_cap"}, {'H', "stick_stalker"}, {'J', "burr_hopper"},
    {'M', "shellback"}}}};
} // namespace
