// Every material with its seams in the middle, and what may lie buried in it.
#include "game/fx/contact.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
// Two contact sheets are made from one table of sample grounds. Each sample becomes a terrain
// style and goes through paint_pattern, so both sheets show the rock as the recipes paint it. The
// first sheet repeats each rock, shifted so that its edges cross the middle; the second lays the
// things plan_buried finds on a strip of the same rock.
struct Sample {
  const char *id, *theme, *tiles;
  Color ground;
};
// Both sheets walk this whole table, so a new row shows up in each of them without further change.
constexpr Sample SAMPLES[] = {{"temple_court", "ruins", "", "#5a6a4a"}, {"dustmere_ruin", "ruins", "", "#b08850"},
  {"ommu_temple", "ancient", "", "#a8805a"}, {"ommu_fields", "ancient", "", "#8a6a44"},
  {"haven_aqueduct", "ruins", "", "#7a7468"}, {"haven_port", "town", "", "#6a5a4a"},
  {"jungle_crash", "jungle", "", "#6a4a34"}, {"mirefen_bank", "toxic", "", "#4a5230"},
  {"cinder_slope", "lava", "", "#4a2e2a"}, {"blodmere_shore", "jungle", "clot", "#6a2a2a"},
  {"cloudhame_eye", "garden", "cerebral", "#b090a0"}, {"tannfell_cliff", "desert", "enamel", "#d0c4a0"},
  {"hairwood_floor", "jungle", "scalp", "#a8785a"}, {"browgard_wall", "ice", "brow", "#7a7468"},
  {"myr_plain", "ice", "", "#7aa0c0"}, {"facet_hall", "ice", "", "#8a90c8"}, {"ossuary_steps", "alien", "", "#8a8070"},
  {"dustmere_dunes", "desert", "", "#c09050"}, {"hvergel_pools", "jungle", "travertine", "#b8a890"},
  {"calder_steps", "jungle", "travertine", "#b0a898"}, {"ashgrave_slabs", "radioactive", "", "#5a5c50"},
  {"ashgrave_range", "radioactive", "", "#5a5c50"}, {"vantage_block", "city", "", "#5a5e6a"},
  {"glasir_orchard", "garden", "", "#5a5a34"}, {"underhew_seam", "mine", "", "#3e4048"},
  {"meridian_dock", "station", "", "#5a6478"}, {"derelict_deck", "station", "", "#4a4e58"},
  {"rustfang_hold", "station", "", "#6a5444"}, {"sedge_pool", "garden", "", "#4a5a3a"},
  {"tilth_field", "garden", "", "#8a7040"}, {"bourne_scarp", "garden", "", "#8a9a70"},
  {"graupel_table", "garden", "", "#5a6458"}};

// The ground colour goes in before the tiles here, the other way round than in Sample.
TerrainStyle style(const Sample &s) { return style_for(s.id, s.theme, s.ground, s.tiles, false, false); }

Image patterns() {
  constexpr int ACROSS = 6, SHOWN = 256, GAP = 4;
  int n = int(std::size(SAMPLES)), side = 2 * SHOWN + GAP;
  // Rows are rounded up: 32 samples at 6 across give 37 / 6 = 6 rows, the last one partly empty.
  Image all(ACROSS * side, (n + ACROSS - 1) / ACROSS * side);
  for (int i = 0; i < n; i++) {
    Image rock = paint_pattern(style(SAMPLES[i])).color;
    // Rock pixels are drawn double. At x = 0 the source column is -128, which mod wraps to 128 in
    // a rock 256 wide, so the seam lands at x = 256.
    for (int y = 0; y < 2 * SHOWN; y++)
      for (int x = 0; x < 2 * SHOWN; x++)
        all.set(i % ACROSS * side + x, i / ACROSS * side + y,
          rock.get(mod((x - SHOWN) / 2, rock.w), mod((y - SHOWN) / 2, rock.h)));
  }
  return all;
}

Image buried() {
  std::vector<Image> rows;
  for (const Sample &s : SAMPLES) {
    Image row(420, 48);
    Image rock = paint_pattern(style(s)).color;
    for (int x = 0; x < row.w; x += rock.w) row.copy(rock, {0, 0, rock.w, row.h}, {x, 0});
    // Holds copies, compared by their pixels.
    std::vector<Image> seen; // each thing once
    double x = 4;
    for (int seed = 0; seed < 60; seed++)
      for (const Buried &b : plan_buried(
             20, 20, [](int, int) { return true; }, style(s), seed)) {
        const Image &a = b.art->color;
        // What is too wide for the rest of the row is passed over without being marked as seen,
        // and a narrower thing may still fit.
        if (x + a.w > row.w || std::find(seen.begin(), seen.end(), a) != seen.end()) continue;
        seen.push_back(a);
        row.blend(a, {0, 0, a.w, a.h}, {x, 2});
        x += a.w + 6;
      }
    // A ground that yielded nothing gets no row.
    if (!seen.empty()) rows.push_back(row.enlarge(2));
  }
  return contact::column(rows);
}
const Rows<Contact> sheets{{"patterns", patterns}, {"buried", buried}};
} // namespace
