/*
 * Times paint_ground() on a made-up cave, with the style and both contours built anew in each run.
 */
#include "game/side/terrain/terrain.hpp"
#include "tools/bench/bench.hpp"

namespace {
// A cave of 80 x 30 cells: hills, ledges, a hanging roof.
Grid cave() {
  Grid g(std::vector<std::string>(30, std::string(80, ' ')));
  Rng rng(7);
  int floor = 22, roof = 5;
  for (int x = 0; x < g.w; x++) {
    if (x % 4 == 0)
      floor = int(clamp(floor + rng.whole(-1, 1), 17, 26)), roof = int(clamp(roof + rng.whole(-1, 1), 2, 9));
    // Floor and roof stay at least 8 rows apart (17 - 9), so the ledges in rows 12 to 14 hang free
    // of both. They fill columns 6 to 11, 24 to 29 and so on.
    for (int y = 0; y < g.h; y++)
      if (y < roof || y >= floor || x < 2 || x > 77 || (y / 3 == 4 && x / 6 % 3 == 1)) g.set(x, y, '#');
  }
  return g;
}

double ground(const char *name, bool fresh) {
  Grid cells = cave();
  static int shade = 0;
  return median([&] {
    // When fresh, each run gets a red not used before, .301, then .302; otherwise it stays at .3.
    Color color{.3 + .001 * (fresh ? ++shade : 0), .34, .22};
    TerrainStyle style = style_for("verdant_bench", "jungle", color, "", false, false);
    Contour floor(cells, style.kind, {}, 1), roof(cells, style.kind, {}, 2, true);
    paint_ground({.cells = cells, .style = style, .floor = floor, .roof = roof, .name = name});
  });
}

const Rows<Measure> here{
  {"ground", 130, "the ground of a room of 80 x 30 cells, in a new material", 300, 'N',
    [] { return ground("", true); }},
  {"ground_again", 131, "the same on the next visit", 1, 'N', [] { return ground("verdant_bench", false); }},
};
} // namespace
