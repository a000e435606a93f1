// What somebody waits for who has just started the game: all up to the first frame of the splash.
#include "engine/app.hpp"
#include "tools/bench/bench.hpp"

namespace {
double first_picture() {
  bool opens = false;
  double secs = median(
    [&] {
      opens = screen::open("bench", true).empty();
      game.start();
      tree.advance(STEP);
      screen::draw();
      screen::picture();
    },
    1);
  tree.clear();
  return opens ? secs : NAN;
}

// Before all others: only once nothing is there yet.
const Rows<Measure> here{{"start", .5, "from the start to the first picture", 700, 'N', first_picture}};
} // namespace
