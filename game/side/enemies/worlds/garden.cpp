// Pests and plants of an overgrown garden.
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color LEAF = "#4e8a3a", POLLEN = "#f4e070";

// The pruner beetle snaps its shears and runs, until it meets a wall.

const Rush PRUNES{.sees = {260, 40},
  .windup = 0,
  .run = .9,
  .speed = 230,
  .every = 2.2,
  .blind = true,
  .edge = Rush::WALLS,
  .runs = {"slash", -8, 1.6}};
// 1 means shut. _rush counts down from .9, so the blades stay shut while it is above .65, then
// snap open and shut every tenth until the run is over. At rest they are open.
int shears(Creature &c) { return c._rush > PRUNES.run - .25 || (c._rush > 0 && int(10 * c._t) % 2 == 0); }
Canvas beetle(const Glimpse &m) {
  Color brass = "#d8a83a";
  double open = m.mood ? 0 : 4;
  Sketch s(68, 18, 20);
  // Legs and feelers come first, so that the shell and head cover their roots.
  s.legs({-6, 1, 8}, 3, m, darken(m.color, .45), 2, 4);
  s.line({{-10, -3}, {-13, -10 + m.wave()}}, darken(m.color, .4))
    .line({{-8, -4}, {-7, -11 - m.wave()}}, darken(m.color, .4));
  for (int side : {1, -1}) // two blades about one screw
    s.slab({{-13, 2. + side}, {-19, 1 + side * (1.5 + open)}, {-27, 2 + side * (.5 + open)},
             {-20, 2 + side * (4 + 1.2 * open)}, {-14, 2. + 3 * side}},
      side > 0 ? darken(brass, .2) : brass, .65);
  s.dome({3, 6}, {14, 14}, m.color, .62).line({{4, -7}, {7, -1}, {7, 5}}, darken(m.color, .5));
  s.line({{-5, -3}, {-2, -5}}, "#e8f0a0")
    .spot({10, -1}, 1.5, lighten(m.color, .3))
    .spot({0, 1}, 1.5, lighten(m.color, .3));
  return s.ball({-11, 2}, {4.5, 4.5}, darken(m.color, .25)).mark({-14, 2}, "#fff0b0").eye({-12, 0}, "#ffe07a");
}

// The pollen moth sheds what nobody wants to breathe.

struct Puff {
  double wait = 1.5;
};
// Takes the place of the flyer's own behaviour, so it has to call fly itself or the moth would
// hang still.
void shed(Creature &c) {
  fly(c);
  double &wait = c.own<Puff>().wait;
  // The wait runs down even with nobody near, so a moth that has been alone for a while sheds as
  // soon as someone comes within 360.
  if ((wait -= c.dt) > 0 || !c.near(360)) return;
  // A fresh random wait each time keeps moths that started together from shedding in step.
  wait = rnd.real(1.6, 2.4);
  c.fire(c.pos + Vec2{0, 10}, {rnd.real(-30, 30), 20}, {.lifetime = 2.6, .color = POLLEN, .radius = 5, .fall = 60});
}
Canvas moth(const Glimpse &m) {
  Color wing = "#c8a0d8";
  double lift = 8 * m.wave();
  Sketch s(56, 0, 24);
  for (int i : {1, 0}) { // the far wing first
    Vec2 root{1. + 3 * i, -2}, tip{6. + 5 * i, -13 + lift - 2 * i};
    // Both wings hang on root and tip, and only the tip takes the lift, so the wing hinges at the
    // body. The eye spot is placed along the same line to move with it, and only the near wing has
    // one.
    s.slab({root, mix(root, tip, .6) - Vec2{3, 1}, tip, tip + Vec2{5, 3}, root + Vec2{12, -2}, root + Vec2{9, 3}},
      i ? darken(wing, .3) : wing, .62);
    Vec2 eye = mix(root, tip, .62) + Vec2{1, 1};
    if (!i) s.spot(eye, 2.6, "#5a2a4a").spot(eye, 1, POLLEN);
  }
  s.line({{-1, 5}, {-3, 10}}, darken(m.color, .5)).line({{4, 5}, {4, 10}}, darken(m.color, .5));
  s.limb({{-6, 0}, {2, 1}, {12, 4}}, {9, 11, 5}, m.color);
  for (int x : {2, 6, 10}) s.line({{x, -4. + x / 4.}, {x + 1, 5}}, "#a86a3a");
  s.ball({-9, -1}, {4.5, 4.2}, lighten(m.color, .2));
  for (int i : {0, 1}) // feathered
    for (int k = 0; k < 4; k++)
      s.line({{-10. + 2 * i - k, -4. - 2 * k}, {-8. + 2 * i - k, -6. - 2 * k}},
        i ? darken(m.color, .3) : darken(m.color, .1));
  return s.eye({-11, -1}, "#5a2a4a");
}

// The burr hopper scatters burrs where its pounce ends.

void scatter(Creature &c) {
  for (int side : {-1, 1})
    c.fire(c.pos + Vec2{14. * side, 2}, {210. * side, -90},
      {.lifetime = .9, .color = "#d8b050", .radius = 3, .look = "seed", .fall = 300});
}
Canvas burr(const Glimpse &m) {
  // Readiness sinks the body while the feet stay at 10 and the knees move out, so it squats before
  // the jump; in the air the body rides 3 higher.
  double low = m.air ? -3 : m.ready;
  Vec2 mid{0, -4 + low};
  Sketch s(48, 22, 18);
  for (int side : {1, -1}) {
    Vec2 knee = mid + Vec2{side * (9 + .8 * m.ready), m.air ? 6. : 7.},
         foot{side * (m.air ? 6. : 5.), m.air ? 10. : 10.};
    s.limb({mid + Vec2{side * 3., 5}, knee, foot}, {3, 2.5, 2}, side > 0 ? darken(LEAF, .25) : LEAF);
  }
  // Each of the 14 spines ends in a small hook, made by a last point set 2 to the side. They share
  // one wave, so the coat rocks as a whole.
  for (int i = 0; i < 14; i++) {
    Vec2 way = polar(TAU * i / 14 + .08 * m.wave());
    s.line({mid + way * 7, mid + way * 12.5, mid + way * 12 + way.turned(PI / 2) * 2},
      i % 2 ? lighten(m.color, .25) : m.color);
  }
  s.ball(mid, {8.5, 8.5}, m.color, .58);
  for (int i = 0; i < 5; i++) s.mark(mid + polar(1.3 * i, 5), darken(m.color, .4));
  return s.spot(mid + Vec2{-4, -1}, 2.8, "#fff0c0")
    .spot(mid + Vec2{-5, -1}, 1.4, "#c85a1a")
    .mark(mid + Vec2{-6, -2}, Color{});
}

// The pitcher vine creeps over whoever is below, and tips.

struct Pour {
  Repeat drops;
  double tips = 0;
};
void pour(Creature &c) {
  Pour &p = c.own<Pour>();
  // Both clocks run whether or not anyone is below, so a vine left alone is ready to pour.
  c._cooldown -= c.dt, p.tips -= c.dt;
  bool below = foe_below(c, 360, 60);
  if (below && c._cooldown <= 0) {
    // Loads three drops and starts the cooldown at once, so the next pour comes 2 after the start
    // of this one and not after its end.
    c._cooldown = 2, p.drops = {3};
    Audio::play("splash", -12, 1.4);
  }
  // Stands outside the test above on purpose: once begun, all three drops fall, .12 apart, even if
  // the foe has moved on.
  if (p.drops.due(c.dt, .12)) {
    // Longer than the gap between drops, so the tilt holds through the whole pour and for .4 after
    // the last.
    p.tips = .4;
    c.fire(c.at(0, c.size.y / 2 + 2), {rnd.real(-40, 40), 60}, {.lifetime = 1.6, .color = "#f0c040", .fall = 700});
  }
  lurk(c, below);
}
// Becomes the mood of the picture, 0 upright or 1 tipped.
int tipped(Creature &c) { return c.own<Pour>().tips > 0; }
Canvas pitcher(const Glimpse &m) {
  double sway = m.wave(), lean = 5 * m.mood;
  Sketch s(52, 0, 24);
  s.limb({{-16, -13}, {-6, -12}, {4, -13}, {16, -12}}, {2, 3, 3, 2}, darken(LEAF, .1));
  for (int side : {-1, 1}) s.leaf({side * 8., -12}, {side * 14., -5 + sway}, 5, LEAF, .6);
  s.line({{2, -12}, {5 + sway, -8}, {3 + sway, -3}}, LEAF, 2);
  // Tipping moves the lip 5 one way and the foot 2.5 the other, so the pitcher swings about a
  // point between them. What hangs on it is placed from the lip to follow.
  Vec2 lip{sway - lean, -4}, foot{sway + lean / 2, 14};
  s.limb({lip + Vec2{1, 0}, lip + Vec2{0, 6}, mix(lip, foot, .65), foot}, {9, 12, 15, 7}, m.color);
  // The lower a speck lies, the more of the lean it gets back, which keeps the specks on the
  // slanted body.
  for (Vec2 f : {Vec2{-2, 5}, {2, 8}, {-3, 10}, {3, 4}, {0, 13}}) s.mark(lip + f + Vec2{lean * f.y / 14, 0}, "#f4e0c0");
  s.c.oval(lip, {6.5, 2.5}, lighten(m.color, .35)).oval(lip, {4.5, 1.3}, m.mood ? Color("#f0c040") : Color("#4a1420"));
  s.leaf(lip + Vec2{5, 0}, lip + Vec2{7, -8. + 2 * m.mood}, 5, lighten(LEAF, .15), .7);
  if (m.mood) s.line({lip + Vec2{-6, 0}, lip + Vec2{-8, 4}, {-5, 12}, {-1, 16}}, "#f0c040", 2);
  return s;
}

// The hedgeback is a hedge with a face, and its face turns shots.

Canvas hedge(const Glimpse &m) {
  Ramp leaf = hue_ramp(m.color, 6);
  Sketch s(66, 28, 20);
  s.legs({-8, 2, 12}, 8, m, "#8a6a44", 5);
  // The high powers make a box with rounded corners, and the noise eats into its edge so that it
  // looks like leaves. Points beyond .9 stay empty; inside, the tone falls off to the right and
  // downward, with the same noise making the clumps.
  s.c.rect(-15, -15, 37, 25, [&](double dx, double dy, int x, int y) {
    double clump = PIX::snoise(x, y, 3, 3.5) - .5, edge = std::pow(abs(dx), 6) + std::pow(abs(dy), 5) + .4 * clump;
    return edge > .9 ? Rgba{} : pick(leaf, .56 - .2 * dx - .38 * dy + .6 * clump, x, y, SOFT);
  });
  for (Vec2 f : {Vec2{-5, -7}, {6, -10}, {14, -4}, {0, 0}, {10, 4}})
    s.mark(f, "#ffd0e0").mark(f + Vec2{1, 0}, "#f4a0c0").mark(f + Vec2{0, 1}, "#f4a0c0");
  s.slab(
    {{-20, -7}, {-15, -11}, {-11, -9}, {-10, 8}, {-14, 11}, {-20, 8}}, darken(m.color, .12), .72); // a clipped front
  s.line({{-19, -7}, {-15, -10}, {-12, -9}}, lighten(m.color, .3));
  return s.line({{-18, 4}, {-15, 5}, {-12, 4}}, INK).eye({-17, -2}, "#ffe07a").eye({-12, -2}, "#ffe07a");
}

// A behaviour given here replaces the one of the base kind, which is why shed calls fly and pour
// calls lurk. The burr hopper keeps its base movement and only adds what happens on landing.
const Rows<Kind> kinds{{"burr_hopper", &HOPPER, 2, {22, 22}, "#b08a3a", {.draw = painted<burr>, .land = scatter}},
  {"hedgeback", &SHELLBACK, 5, {38, 28}, "#3e7a32", {.speed = 38, .draw = painted<hedge>}},
  {"pitcher_vine", &LEECH, 3, {22, 26}, "#b84a5a",
    {.behave = pour,
      .draw = painted<pitcher, tipped>,
      .tell = [](Creature &c) { return c._tell_from(c._cooldown, 320); },
      .tell_at = [](Creature &) { return Vec2{}; }}},
  {"pollen_moth", &FLYER, 2, {26, 18}, "#e8c86a", {.behave = shed, .draw = painted<moth>}},
  {"pruner_beetle", &CRAWLER, 3, {30, 18}, "#3a8a4a", {.speed = 50, .rush = &PRUNES, .draw = painted<beetle, shears>}}};
const Rows<CreatureSet> set{{"garden",
  {{'E', "pruner_beetle"}, {'F', "pollen_moth"}, {'H', "burr_hopper"}, {'I', "pitcher_vine"}, {'M', "hedgeback"}}}};
} // namespace
