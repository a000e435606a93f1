// Thoughts that walk about.
#include "game/fx/pix.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color THOUGHT = "#c890ff", PALE = "#f4ecff";
// At 330 for 2 seconds a shot covers 660, well past the range of 560.
const Volley BROODING_EYE_SHOTS{.range = 560,
  .reload = 2.4,
  .n = 3,
  .fan = .12,
  .speed = 330,
  .shot = {.lifetime = 2, .color = THOUGHT},
  .at = {0, -10},
  .snd = {"enemy_shot", -6, .7}};

Canvas brooding_eye(const Glimpse &m) {
  Vec2 mid{1.5 * m.wave(), -7};
  // The eye narrows as it takes aim: at ready 3 it is open to .61. White, iris, pupil and
  // highlight all use this, so the lid seems to close over them together.
  double open = 1 - .13 * m.ready;
  Sketch s(44, 34);
  s.limb({{2, 17}, {-1, 8}, mid}, {9, 6, 7}, darken(m.color, .1)).ball(mid, {12, 11.5}, m.color, .6);
  // Each oval sits further to the left than the one before, by 2, 4 and 5, so the eye looks the
  // way the creature faces.
  s.c.oval(mid - Vec2{2, 0}, {8, 8 * open}, PALE)
    .oval(mid - Vec2{4, 0}, {4.6, 4.8 * open}, Color("#8a4ac0"))
    .oval(mid - Vec2{5, 0}, {2.2, 2.8 * open}, Color("#140a20"));
  s.mark(mid - Vec2{7, 3 * open}, "#ffffff")
    .line({mid + Vec2{3, -6}, mid + Vec2{5, -3}}, "#d8707a")
    .line({mid + Vec2{4, 5}, mid + Vec2{2, 3}}, "#d8707a");
  return s;
}
Canvas driftslug(const Glimpse &m) {
  double creep = 1.5 * m.wave();
  Sketch s(68, 20);
  // The stalks come before the body, which then covers their roots.
  s.limb({{-13, 1}, {-17, -9}}, {3, 2}, m.color)
    .ball({-17, -10}, {2.5, 2.5}, THOUGHT, .7)
    .limb({{-11, 0}, {-11, -11}}, {3, 2}, m.color)
    .ball({-11, -12}, {2.5, 2.5}, THOUGHT, .7);
  // Only the tail end moves with creep; the other points stay, so the slug stretches and gathers
  // behind a steady head.
  s.limb({{19 + creep, 8}, {10, 3}, {0, 1}, {-14, 3}}, {4, 13, 17, 13}, m.color);
  for (int i = 0; i < 4; i++)
    s.line({{-7 + 6. * i, -4. + i % 2}, {-4 + 6. * i, -6. + i}, {-2 + 6. * i, -2. + i}, {-4 + 6. * i, 1. + i}},
      darken(m.color, .25));
  return s.line({{-19, 5}, {-14, 6 + 2 * m.near()}}, darken(m.color, .5));
}
Canvas jolt(const Glimpse &m) {
  // The middle drops by squash and the ball loses as much from its half height, so its lowest
  // point stays at 12 and it does not sink into the floor. In the air it is round again.
  double squash = m.air ? 0 : .5 * m.ready;
  Vec2 mid{0, 1 + squash};
  Sketch s(60, 26);
  for (int i = 0; i < 6; i++) {
    // Sparks start inside the ball, which is drawn over them. Each step turns the ring by .5, so
    // two steps make nearly the 1.05 between neighbours, but with the two colours swapped.
    double a = TAU * i / 6 + .5 * m.step;
    s.line({mid + polar(a, 10), mid + polar(a + .2, 14), mid + polar(a - .1, 16), mid + polar(a + .15, 19)},
      i % 2 ? PALE : THOUGHT);
  }
  return s.ball(mid, {11 + squash, 11 - squash}, m.color, .62)
    .line({mid + Vec2{-6, -5}, mid + Vec2{-3, -7}}, "#ffffff", 2)
    .eye(mid + Vec2{-5, -1}, PALE)
    .eye(mid + Vec2{1, -1}, PALE);
}
Canvas neuron_kite(const Glimpse &m) {
  Sketch s(64, 0, 30);
  for (int i = 0; i < 5; i++) {
    double a = TAU * i / 5 + .15 * m.step;
    // Passing i gives each arm its own place in the wave, so they do not all stretch at once.
    Vec2 tip = polar(a, 16 + 2 * m.wave(i));
    s.limb({{0, 0}, tip * .6, tip}, {6, 3.5, 2.5}, m.color).line({tip, tip + polar(a + .5, 6)}, darken(m.color, .2));
    // The tips light in turn: at step 0 arms 0 and 3, at step 1 arm 2, at step 2 arms 1 and 4.
    // Above ready 2 all five light together, as a warning.
    if ((m.step + i) % 3 == 0 || m.ready > 2) s.ball(tip, {2.7, 2.7}, PALE, .8);
  }
  return s.ball({0, 0}, {8, 7.5}, m.color, .6).ball({0, 0}, {4, 4}, darken(m.color, .35)).eye({0, 0}, THOUGHT);
}

const Rows<Kind> kinds{
  {"brooding_eye", &SPITTER, 10, {30, 34}, "#b89aa8", {.volley = &BROODING_EYE_SHOTS, .draw = painted<brooding_eye>}},
  {"driftslug", &CRAWLER, 9, {38, 20}, "#b89aa8", {.speed = 70, .draw = painted<driftslug>}},
  {"jolt", &HOPPER, 8, {26, 26}, "#8a78c8", {.draw = painted<jolt>}},
  {"neuron_kite", &FLYER, 7, {28, 28}, "#d8b4c8", {.swoops = true, .draw = painted<neuron_kite>}}};
const Rows<CreatureSet> set{{"mind", {{'E', "driftslug"}, {'F', "neuron_kite"}, {'G', "brooding_eye"}, {'H', "jolt"}}}};
} // namespace
