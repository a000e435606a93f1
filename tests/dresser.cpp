/*
 * Paints single tiles into a pair of canvases and checks the pixels, for each kind of terrain in a
 * table and four rooms. A case makes a Tile by hand, lets dress_tile or paint_platform draw colour
 * and glow, and asks Pair what lies in the margins and along the top. The last case runs a player
 * over stairs in a Bench level and watches height and floor contact.
 */
#include "game/side/terrain/terrain.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
struct Pair {
  Canvas color{TILE_W, TILE_H, TILE_AT}, glow = color;
  bool empty(Rect r) const { // in the cell's pixels
    for (int y = int(r.y); y < r.bottom(); y++)
      for (int x = int(r.x); x < r.right(); x++)
        if (color.filled(x, y) || glow.filled(x, y)) return false;
    return true;
  }
  bool floats() const { // light where there is nothing that could shine
    // One index serves both images, since glow begins as a copy of color and has its size.
    for (size_t i = 0; i < color.image.px.size(); i++)
      if (glow.image.px[i].a && !color.image.px[i].a) return true;
    return false;
  }
  bool holds(int from, int to, int depth) const { // something to stand on
    for (int x = from; x < to; x++)
      if (!color.filled(x, depth)) return false;
    return true;
  }
};
// Strips outside the 32 by 32 cell. They overlap at the corners, so a pixel there counts for two
// sides.
constexpr Rect OVER{-6, -8, 44, 8}, UNDER{-6, 32, 44, 20}, BEFORE{-6, -8, 6, 60}, BEHIND{32, -8, 6, 60};

template <class F> void each_style(F f) {
  for (const char *kind :
    {"temple", "sandstone", "aqueduct", "jungle", "rusty", "derelict", "station", "lava", "ice", "desert", "toxic",
      "radioactive", "alien", "town", "city", "garden", "mine", "mudbrick", "silt", "travertine", "clot"})
    for (const char *room : {"haven_dock", "mycel_deep", "slake_flat", "glasir_beds"}) {
      CAPTURE(kind);
      CAPTURE(room);
      f(style_for(room, "", "#6a6458", kind, false, false));
    }
}
} // namespace

TEST_CASE("dressed rock keeps to its open sides, holds who stands on it, and shines only where it is") {
  each_style([](const TerrainStyle &style) {
    for (unsigned sides = 0; sides < 16; sides++) {
      CAPTURE(sides);
      Tile t{.kind = TileKind::DRESSED};
      // Detail and quad vary with the sides but stay repeatable: sides 10 gives detail 1 and quad
      // 70 % 64 = 6.
      t.sides = sides, t.detail = sides % 3, t.quad = sides * 7 % 64;
      if (style.vines > 0 && sides & LEFT) t.vines |= VINE_LEFT;
      if (style.vines > 0 && sides & RIGHT) t.vines |= VINE_RIGHT;
      Pair p;
      p.color.rect(0, 0, 32, 32, style.r[3]);
      p.glow.rect(0, 0, 32, 32, "#ffffff"); // as if a bright vein ran through all of it
      dress_tile(style, t, p.color, p.glow);
      CHECK(!p.floats());
      for (auto [side, margin] : {std::pair{UP, OVER}, {DOWN, UNDER}, {LEFT, BEFORE}, {RIGHT, BEHIND}})
        if (!(sides & side)) CHECK(p.empty(margin));
      CHECK(p.holds(8, 24, 0));
    }
  });
}

TEST_CASE("platforms join without a seam and end where they are free") {
  each_style([](const TerrainStyle &style) {
    for (unsigned piece = 0; piece < 4; piece++)
      for (unsigned sides : {0u, unsigned(LEFT), unsigned(RIGHT), unsigned(LEFT | RIGHT)}) {
        Pair p;
        Tile t{.kind = TileKind::PLATFORM};
        t.sides = sides, t.quad = piece;
        paint_platform(style, t, p.color, p.glow);
        CHECK(!p.floats());
        CHECK(p.holds(6, 26, 1));
        // Stricter than for rock: a side without its bit leaves the margin bare, and one with it
        // must paint something there.
        CHECK(p.empty(BEFORE) == !(sides & LEFT));
        CHECK(p.empty(BEHIND) == !(sides & RIGHT));
      }
  });
}

TEST_CASE("stairs carry a runner up and down again") {
  Bench b({"#              #", "#              #", "#              #", "#              #", "# P            #",
            "################"},
    "theme: town\nstairs: 4 5 7 3\nstairs: 10 5 7 3\nstairs: 7 3 4 5\n");
  b.player(3, 4).hold("move_right").run(10);
  double top = 1e9;
  bool flew = false;
  for (int i = 0; i < 100; i++) {
    b.run(1);
    // y grows downwards, so the least y is the highest point of the run.
    top = min(top, b.explorer->pos.y);
    flew = flew || !b.explorer->on_floor;
  }
  CHECK(b.explorer->pos.x > 12 * TILE);
  CHECK(top == doctest::Approx(3 * TILE - 15).epsilon(.03));
  CHECK(!flew);
}
