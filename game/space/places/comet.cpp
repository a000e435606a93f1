// A comet: a bright head, and two tails that point away from the sun. Dust falls behind, what is charged doesn't.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/places/location.hpp"

namespace {
constexpr Color ION = "#7ab8f0";

struct Strip {
  double length, from, to, bend; // its width at the head and at the end; how far it turns
  Color color;
};
void draw_strip(Draw &d, Vec2 away, const Strip &s) { // bright along its spine
  constexpr int PARTS = 20;
  struct Rib {
    Vec2 at, half;
    Color color;
  };
  // A cross-section at f of the length. The turn grows with the square of f, so the strip leaves
  // the head straight: a bend of .75 has turned by .19 halfway. Alpha is zero at both ends, rising
  // over the first .08.
  auto rib = [&](int i) -> Rib {
    double f = double(i) / PARTS;
    Vec2 dir = away.turned(s.bend * f * f);
    return {dir * (s.length * f), Vec2{dir.y, -dir.x} * (mix(s.from, s.to, f) / 2),
      fade(s.color, s.color.a * std::pow(1 - f, 1.4) * smoothstep(0, .08, f))};
  };
  // Neighbouring pieces share a rib, so they join without a seam. Alpha runs from the spine's
  // value to zero at the outer corners, which gives soft sides without a texture.
  for (int i = 0; i < PARTS; i++) {
    Rib a = rib(i), b = rib(i + 1);
    for (int side : {-1, 1})
      d.poly({a.at, b.at, b.at + b.half * side, a.at + a.half * side},
        {a.color, b.color, fade(b.color, 0), fade(a.color, 0)});
  }
}

void add_comet(Location &to, const Value &) {
  if (!PFX::enabled()) return;
  double r = to.radius;
  Vec2 sun = GameState::system()["stars"]("center", to.pos);
  // With no centre of the stars known, the sun falls on the comet itself and there is no direction
  // to take; a fixed one stands in.
  Vec2 away = distance(sun, to.pos) > 1 ? unit(to.pos - sun) : unit(Vec2{1, .4});
  Color dust = mix(to.color(), "#f4ecdc", .7);
  fx(to, {}, {.z = -2, .add = true, .rate = 15}, [=](Pen &p, double t) {
    // Fourteen faint discs add up to a glow: where all of them overlap, their alphas sum to about
    // .34. The later, smaller ones are shifted up to .3 r down the tail.
    for (int k = 0; k < 14; k++) {
      double f = k / 13.;
      p.disc(away * (.3 * r * f), r * mix(2., 1.05, std::sqrt(f)), fade(mix(dust, ION, .25), .018 + .012 * f));
    }
    draw_strip(*p.d, away, {11 * r, 1.8 * r, 7 * r, .75, fade(dust, .42)});
    // Streamers within the dust: the outer ones are shorter, 7 r against 9 r, and bend by .53 to
    // .97, so that they fan out.
    for (double o : {-1., -.5, 0., .5, 1.})
      draw_strip(*p.d, away, {r * (9 - 2 * abs(o)), .25 * r, .9 * r, .75 + .22 * o, fade(lighten(dust, .2), .16)});
    // Runs between .7 and 1 and goes into the two straight strips of the charged tail; the dust
    // stays steady.
    double flicker = .85 + .15 * std::sin(1.7 * t);
    draw_strip(*p.d, away, {16 * r, .6 * r, 1.4 * r, 0, fade(ION, .34 * flicker)});
    draw_strip(*p.d, away, {12 * r, .16 * r, .3 * r, 0, fade(lighten(ION, .5), .3 * flicker)});
  });
  // Speed times lifetime gives 6 r to 12 r, about the length of the dust strip. The direction is
  // turned by .3, part of the way into that strip's bend, as the grains themselves fly straight.
  PFX::emitter(to, {},
    {.tex = "glow8",
      .amount = 90,
      .lifetime = 10,
      .preprocess = 10,
      .local = true,
      .radius = .7 * r,
      .dir = away.turned(.3),
      .spread = 14,
      .speed = {.6 * r, 1.2 * r},
      .colors = {{"#f4ecdc", 0}, {"#f4ecdc", .35}, {"#e0d0b0", .2}, {"#c0a888", 0}},
      .add = true,
      .z = -1});
  PFX::emitter(to, {},
    {.tex = "px2",
      .amount = 240,
      .lifetime = 5,
      .preprocess = 5,
      .local = true,
      .radius = .3 * r,
      .dir = away,
      .spread = 1.2,
      .speed = {1.8 * r, 2.6 * r},
      .colors = {{"#dff6ff", .7}, {"#bfeeff", .9}, {"#5aa0e0", .45}, {"#3a70c0", 0}},
      .add = true,
      .z = -1});
}
const Rows<Dressing> here{{"tail", "planet moon", add_comet, 9}};
const Rows<DataKey> keys{
  {"place.tail", "yes: a comet's"},
};
} // namespace
