#include "game/side/terrain/terrain.hpp"
#include "engine/app.hpp"
#include "game/services/game_state.hpp"
#include "game/side/level.hpp"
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
    for (int y = 0; y < g.h; y++)
      if (y < roof || y >= floor || x < 2 || x > 77 || (y / 3 == 4 && x / 6 % 3 == 1)) g.set(x, y, '#');
  }
  return g;
}

double ground(const char *name, bool fresh) {
  Grid cells = cave();
  static int shade = 0;
  return median([&] {
    Color color{.3 + .001 * (fresh ? ++shade : 0), .34, .22};
    TerrainStyle style = style_for("verdant_bench", "jungle", color, "", false, false);
    Contour floor(cells, style.kind, {}, 1), roof(cells, style.kind, {}, 2, true);
    paint_ground({.cells = cells, .style = style, .floor = floor, .roof = roof, .name = name});
  });
}

// From the request to the first frame.
double open_room(bool fresh) {
  App app{{.display = true, .game = true}};
  std::string rows;
  Grid cells = cave();
  cells.set(20, 15, 'P');
  for (const std::string &row : cells.rows) rows += row + "\n";
  int shade = 0;
  return median([&] {
    std::string ground = to_hex({.4 + .004 * (fresh ? ++shade : 0), .34, .22});
    set_room(parse_room("verdant_bench", rows + "@@\ntheme: jungle\nsky: #1b2838\nground: " + ground));
    GameState::current_level = "verdant_bench";
    tree.change([] { return make<Level>(); });
    app.steps(1);
  });
}

const Rows<Measure> here{
  {"ground", 130, "the ground of a room of 80 x 30 cells, in a new material", 100, 'N',
    [] { return ground("", true); }},
  {"ground_again", 131, "the same on the next visit", 1, 'N', [] { return ground("verdant_bench", false); }},
  {"room", 132, "such a room opened, to its first frame", 300, 'N', [] { return open_room(true); }},
  {"room_again", 133, "the same on the next visit", 30, 'N', [] { return open_room(false); }},
};
} // namespace
