// The painted ground.
//
// A style's rock is one seamless pattern that lies over the whole room. Each cell of rock shows its square of it; where
// rock meets air the square is dressed: grass on top, roots below, light on the left. Cells that look the same share
// one picture, named by a `Tile`, and the pictures of a room are painted on all cores.
#pragma once
#include "engine/render/draw.hpp"
#include "game/side/room/look.hpp"
#include "game/side/terrain/contour.hpp"

struct Painted {
  Image color, glow; // what shines by itself; without size if nothing does
};

// The rock itself, style.size pixels square: its right edge goes on at its left one, its bottom at its top.
// Everything in it comes from PIX::noise with fixed seeds. Main thread; may spread its work with each().
Painted paint_pattern(const TerrainStyle &style);     // patterns.cpp
const Painted &pattern_of(const TerrainStyle &style); // the same, kept until two dozen others were asked for

// One picture of a cell, by all that tells it from others of its style. The cell's square lies at (6, 8) of 44 x 60
// pixels; what grows over its sides has the rest.
constexpr int TILE_W = 44, TILE_H = 60;
constexpr Vec2 TILE_AT{6, 8};
enum Side { UP = 1, DOWN = 2, LEFT = 4, RIGHT = 8 };                          // bits: rock ends here
enum Vines { VINE_LEFT = 1, VINE_RIGHT = 2, VINE_TOP = 4, UNDER_LIQUID = 8 }; // bits
enum class TileKind : uint8_t { DEEP, DRESSED, FILLET, PLATFORM };

struct Tile {
  TileKind kind = TileKind::DEEP;
  uint8_t sides = 0;  // of a platform: LEFT and RIGHT where it has a free end; of a fillet: its corner
  uint8_t detail = 0; // 1 and 2: something to see on its face
  uint8_t vines = 0;
  uint8_t quad = 0; // which square of the pattern, left to right and down; of a platform: piece 0 to 3 of a run
  auto operator<=>(const Tile &) const = default;
};

// Painters of one cell, on any thread: they read the style, the tile and constant tables, and nothing else. Canvases
// have their origin at the cell's top left corner. `glow` counts only where style.glow is set.
void dress_tile(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow);     // over the pattern's square
void paint_platform(const TerrainStyle &style, Tile tile, Canvas &color, Canvas &glow); // on empty canvases

// A thing buried in the rock. `deep` says whether a cell is rock with rock all round.
struct Buried {
  int x, y; // top left, in the room's pixels
  std::shared_ptr<const Painted> art;
};
std::vector<Buried> plan_buried(
  int w, int h, const std::function<bool(int x, int y)> &deep, const TerrainStyle &style, int seed); // buried.cpp

// The finished ground, in squares.
struct GroundPiece {
  Vec2 at;
  Texture color, glow;
};
// Secrets and hollow walls lie behind rock that is not there. `covers` holds for each hidden cell the number of the
// layer that covers it, -1 for all others.
struct GroundPlan {
  const Grid &cells; // with everything open
  const TerrainStyle &style;
  const Contour &floor, &roof;
  Color pool = {0, 0, 0, 0}; // the light of "~" cells, by its opacity; lava has its own
  PerCell<int> covers = {};
  int layers = 0;
  std::string name = {};          // of the room: its ground is kept for the next visit
  std::vector<Rect> written = {}; // cells whose rock somebody has written on: nothing else shows there
};
// The open room, then each layer: laid over the room it hides what is behind it without a trace.
using GroundPicture = std::vector<std::vector<GroundPiece>>;
GroundPicture paint_ground(const GroundPlan &plan);
Grid left_to_ground(const struct Level &room); // its cells but for those that plates and carvings are painted over

struct GroundLayer : Node {
  std::vector<GroundPiece> pieces;
  void draw(Draw &d) override;
  void draw_part(Draw &d, Rect area) const; // once more, over what stands before it
};
struct FalseRock : GroundLayer { // one sees through it from inside
  int n = 0;                     // of the cells it covers
};
inline Group<FalseRock> false_rocks{"false_rock"};

PerCell<int> under_ground(const struct Level &room); // not 0 where a back wall stands: hollows.cpp

// What hides the cells of this cover where they lie in a ship's hull; nothing elsewhere: hull_art.cpp.
std::vector<GroundPiece> plates_over(const struct Level &room, int n);
// Secrets and hollow walls: secrets.cpp.
void find_hidden(struct Level &room);                                     // numbers what covers its cells
void add_false_rock(Level &room, int n, std::vector<GroundPiece> pieces); // the cover of this number
