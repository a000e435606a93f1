/*
 * Times frames of an app that holds nothing but fifty emitters of 100 particles each, and gives
 * the mean of twenty frames.
 */
#include "engine/app.hpp"
#include "engine/render/particles.hpp"
#include "tools/bench/bench.hpp"

namespace {
double particles() {
  screen::close(); // which an earlier row may have left open
  App app;
  for (int i = 0; i < 50; i++)
    tree.root.add<Emitter>([&](Emitter &e) {
      e.pos = {i * 20, 300};
      // Four seconds run ahead are two whole lifetimes, so the emitters are full from the first
      // frame.
      e.row = {.amount = 100,
        .lifetime = 2,
        .life_random = 0,
        .preprocess = 4,
        .speed = {40, 90},
        .gravity = {0, 60},
        .damping = 20,
        .spin = 90,
        .colors = {"#ffffff", "#ffd27a", "#c8741a"}};
    });
  app.steps(1);
  return median([&] { app.steps(20); }) / 20;
}
const Rows<Measure> here{{"particles", 100, "5,000 particles, one frame", 1, 'N', particles}};
} // namespace
