/*
 * Paints terrain patterns and plans what is buried in the rock, then measures the results instead
 * of comparing them with stored pictures. Each test gets a TerrainStyle from style_for and hands
 * it to paint_pattern or plan_buried. The helper step turns the border between two columns or rows
 * into one number, so the edge of a pattern can be held against its inside.
 */
#include "game/side/terrain/terrain.hpp"
#include <doctest/doctest.h>

namespace {
// How much two neighbouring columns or rows of a pattern that repeats differ.
double step(const Image &p, int n, bool row) {
  double sum = 0;
  for (int i = 0; i < p.w; i++) {
    // Wraps at the edge: with a width of 64, column 63 is compared with column 0. Rows wrap by the
    // width too, so the picture must be square.
    int next = (n + 1) % p.w;
    Rgba a = row ? p.get(i, n) : p.get(n, i), b = row ? p.get(i, next) : p.get(next, i);
    sum += abs(a.r - b.r) + abs(a.g - b.g) + abs(a.b - b.b);
  }
  return sum / p.w;
}
} // namespace

TEST_CASE("the rock of every kind covers its square and goes on at the opposite edge") {
  struct Case {
    const char *id, *theme, *tiles;
  };
  for (const Case &c : {Case{"jungle_a", "jungle", ""}, {"temple_a", "ruins", ""}, {"ommu_temple", "ancient", ""},
         {"haven_a", "town", ""}, {"mirefen_a", "toxic", ""}, {"cinder_a", "lava", ""}, {"blodmere_a", "", "clot"},
         {"cloudhame_a", "", "cerebral"}, {"tannfell_a", "", "enamel"}, {"hairwood_a", "", "scalp"},
         {"browgard_a", "", "brow"}, {"myr_a", "ice", ""}, {"facet_a", "ice", ""}, {"ossuary_a", "alien", ""},
         {"dustmere_a", "desert", ""}, {"ashgrave_range", "radioactive", ""}, {"vantage_a", "city", ""},
         {"glasir_a", "garden", ""}, {"underhew_a", "mine", ""}, {"rustfang_a", "station", ""},
         {"moss_a", "garden", ""}, {"bourne_a", "garden", ""}, {"graupel_a", "garden", ""}, {"swell_a", "garden", ""},
         {"tilth_a", "garden", ""}, {"swale_a", "garden", ""}, {"ringmoor_a", "garden", ""}, {"mycel_a", "garden", ""},
         {"ommu_a", "ancient", ""}, {"ashgrave_a", "radioactive", ""}, {"scree_a", "desert", ""},
         {"twain_a", "desert", ""}, {"brinefall_a", "desert", ""}, {"slake_a", "desert", ""},
         {"hvergel_a", "", "travertine"}, {"seethe_a", "", "travertine"}, {"bergelmir_a", "", "travertine"},
         {"calder_a", "", "travertine"}, {"nowhere", "", "unheard of"}}) {
    TerrainStyle style = style_for(c.id, c.theme, "#6a6458", c.tiles, false, false);
    Painted p = paint_pattern(style);
    CAPTURE(style.key);
    REQUIRE(p.color.w == style.size);
    CHECK(std::all_of(p.color.px.begin(), p.color.px.end(), [](Rgba c) { return c.a == 255; }));
    for (bool row : {false, true}) {
      double most = 0;
      // The last index is left out because it is the seam itself; most is the roughest step within
      // the picture.
      for (int n = 0; n < style.size - 1; n++) most = max(most, step(p.color, n, row));
      // The seam must be less than a tenth rougher than the roughest inner step. A picture of one
      // flat colour would fail with 0 < 0.
      CHECK(step(p.color, style.size - 1, row) < 1.1 * most);
    }
  }
}

TEST_CASE("a pattern is the same on every visit") {
  for (const char *theme : {"lava", "city"}) {
    TerrainStyle style = style_for("somewhere", theme, "#6a6458", "", false, false);
    Painted a = paint_pattern(style), b = paint_pattern(style);
    CHECK(a.color == b.color);
    CHECK(a.glow == b.glow);
    // Two empty glows would be equal as well, so there must be one.
    CHECK(!a.glow.empty());
  }
}

TEST_CASE("what is buried lies whole in deep rock, apart, and only where its ground may hold it") {
  // Takes cells, not pixels. Besides the outer cells, every third diagonal band of 8 by 8 blocks
  // is shallow: cell (8, 16) gives 1 + 2 = 3 and is not deep, (8, 8) gives 2 and is.
  auto deep = [](int x, int y) { return x > 0 && y > 0 && x < 99 && y < 99 && (x / 8 + y / 8) % 3; };
  for (const char *theme : {"lava", "ice", "desert", "ancient", "jungle", "mine", "alien", "station"}) {
    TerrainStyle style = style_for("somewhere", theme, "#6a6458", "", false, false);
    std::vector<Buried> all = plan_buried(100, 100, deep, style, 7);
    CAPTURE(theme);
    CHECK(all.empty() == (std::string_view(theme) == "station"));
    bool whole = true, apart = true;
    for (const Buried &b : all) {
      Rect place(b.x, b.y, b.art->color.w, b.art->color.h);
      // Places are in pixels and a cell is 32 wide, hence the division before asking deep.
      for (int y = b.y; y < int(place.bottom()); y++)
        for (int x = b.x; x < int(place.right()); x++) whole = whole && deep(x / 32, y / 32);
      for (const Buried &o : all)
        apart = apart && (&o == &b || !place.meets({o.x, o.y, o.art->color.w, o.art->color.h}));
    }
    CHECK(whole);
    CHECK(apart);
  }
}
