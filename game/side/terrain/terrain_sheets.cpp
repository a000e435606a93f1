// The ground of every kind, for eyes: a small landscape in each material, at the size the player sees; all materials
// with their seams in the middle; and what may lie buried in them.
#include "game/fx/contact.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
// Floors and steps, a wall, a roof that one bumps against, an overhang, a lone block, a pillar, platforms and a pool.
const std::vector<std::string> CELLS{
  "####################",
  "###  ####     ######",
  "#      #        ####",
  "#               =  #",
  "#   ==    #        #",
  "#         #  ===  ##",
  "#=    #   #       ##",
  "#           ##    ##",
  "###       #####  ~~#",
  "####   ##########~~#",
  "####################",
};
// One world to paint. `tiles` and `place` come last and have defaults, so a plain outdoor material
// needs only the first five values in its row. `id` also seeds the contours in landscape(), so a
// changed id changes the shapes and not just the style.
struct Sample {
  const char *key, *id, *theme;
  Color ground, sky;
  const char *tiles = "";
  Place place = Place::OUT;
};
// landscape(), patterns() and buried() all work from this table: a row added here brings a
// landscape of its own, a square among the patterns and a try at a strip of buried things.
constexpr Sample SAMPLES[] = {
  {"ground_jungle", "jungle_crash", "jungle", "#4a5a3a", "#2a3a52"},
  {"ground_jungle_cave", "verdant_deep", "jungle", "#4a5a3a", "#141c28", "", Place::CAVE},
  {"ground_jungle_hall", "verdant_hall", "jungle", "#4a5a3a", "#141c28", "", Place::HALL},
  {"ground_temple", "temple_court", "ruins", "#5a6048", "#2a3a52"},
  {"ground_sandstone", "dustmere_ruin", "ruins", "#a8814e", "#5a4030"},
  {"ground_aqueduct", "haven_aqueduct", "ruins", "#7a7468", "#2a3448"},
  {"ground_town", "haven_port", "town", "#6a5a4a", "#2a3448"},
  {"ground_town_green", "haven_green", "town", "#4a7a3a", "#4a6a8a"},
  {"ground_lava", "cinder_slope", "lava", "#4a3430", "#2a1410"},
  {"ground_ice", "myr_plain", "ice", "#6a8aa8", "#0e1a30"},
  {"ground_desert", "dustmere_dunes", "desert", "#b08a58", "#5a4030"},
  {"ground_toxic", "mirefen_bank", "toxic", "#4a5a34", "#1a2a1c"},
  {"ground_toxic_works", "mirefen_pump", "toxic", "#4a5a34", "#1a2a1c"},
  {"ground_radioactive", "ashgrave_slabs", "radioactive", "#6a6a58", "#2a2c20"},
  {"ground_waste", "ashgrave_range", "radioactive", "#6a6a58", "#2a2c20"},
  {"ground_alien", "ossuary_steps", "alien", "#5a4a6a", "#140e20"},
  {"ground_city", "vantage_block", "city", "#5a6068", "#141a2a"},
  {"ground_garden", "glasir_orchard", "garden", "#6a5a3a", "#3a3020"},
  {"ground_garden_built", "glasir_court", "garden", "#6a5a3a", "#3a3020"},
  {"ground_mine", "underhew_seam", "mine", "#4a4a52", "#0c0e14"},
  {"ground_silt", "ommu_fields", "ancient", "#8a6a44", "#4a3a30"},
  {"ground_mudbrick", "ommu_temple", "ancient", "#a87a4c", "#4a3a30"},
  {"ground_station", "meridian_dock", "station", "#5a6470", "#0a0e18"},
  {"ground_rusty", "rustfang_hold", "station", "#6a5040", "#100c0c"},
  {"ground_derelict", "derelict_deck", "station", "#4a545c", "#06080e"},
  {"ground_travertine", "hvergel_pools", "jungle", "#c8b8a0", "#2a3a40", "travertine"},
  {"ground_dressed", "calder_gate", "city", "#c8b8a0", "#2a3a40", "travertine"},
  {"ground_clot", "blodmere_shore", "jungle", "#6a2a2a", "#200a10", "clot"},
  {"ground_cerebral", "cloudhame_folds", "garden", "#a890a0", "#3a3040", "cerebral"},
  {"ground_enamel", "tannfell_cliff", "desert", "#c8b898", "#40302c", "enamel"},
  {"ground_scalp", "hairwood_floor", "jungle", "#a07a60", "#302018", "scalp"},
  {"ground_brow", "browgard_wall", "ice", "#6a6860", "#1a2430", "brow"},
  // Worlds with a cover of their own.
  {"ground_fungal", "mycel_ward", "garden", "#5a4a6a", "#1a1028"},
  {"ground_heather", "ringmoor_top", "garden", "#5a5a4a", "#4a5468"},
  {"ground_bracken", "holt_edge", "garden", "#6a5a3a", "#4a5468"},
  {"ground_fen", "moss_mire", "garden", "#4a4030", "#2a3034"},
  {"ground_coast", "swell_head", "garden", "#5a6a6a", "#4a6a80"},
  {"ground_chalk", "bourne_scarp", "garden", "#8a8a70", "#4a6080"},
  {"ground_tor", "graupel_table", "garden", "#6a6c70", "#3a4450"},
  {"ground_fey", "thurse_ring", "garden", "#3a3a5a", "#1a1830"},
  {"ground_burnt", "swale_edge", "garden", "#4a3a2a", "#402820"},
  {"ground_stubble", "tilth_rows", "garden", "#7a6a3a", "#6a7a8a"},
  {"ground_lichen", "scree_slope", "desert", "#6a6a6a", "#3a4450"},
  {"ground_frost", "twain_night", "desert", "#8a8a90", "#1a2030"},
  {"ground_blacksand", "brinefall_beach", "desert", "#3a4044", "#5a6a74"},
  {"ground_quartz", "facet_hall", "ice", "#7a6aa0", "#1a1430"},
  {"ground_sinter", "seethe_terrace", "jungle", "#c0a880", "#4a5a60", "travertine"},
  {"ground_mud", "slake_flat", "ancient", "#6a6050", "#8a9aa4"},
  {"ground_wrack", "bergelmir_shore", "jungle", "#5a4040", "#2a1418", "travertine"},
};

TerrainStyle style_of(const Sample &s) {
  return style_for(s.id, s.theme, s.ground, s.tiles, s.place == Place::HALL, s.place == Place::CAVE);
}

// The index is a template argument so that each sample gets a function of its own without
// parameters, to stand in a row of Contact. The sky fills the picture first and the ground is
// blended over it, so open cells keep the sky's colour.
template <size_t I> Image landscape() {
  const Sample &s = SAMPLES[I];
  Grid cells(CELLS);
  TerrainStyle style = style_of(s);
  // Floor and roof take neighbouring seeds, so that one outline doesn't copy the other. Both
  // depend on the id alone, not on the sample's place in the table.
  Contour floor(cells, style.kind, {}, hash(s.id)), roof(cells, style.kind, {}, hash(s.id) + 1, true);
  Image all(cells.w * TILE, cells.h * TILE, to8(s.sky));
  GroundPicture painted = paint_ground({cells, style, floor, roof});
  for (const GroundPiece &p : painted[0]) {
    Rect whole{{}, p.color.size()};
    all.blend(p.color.image(), whole, p.at);
    if (p.glow) all.blend(p.glow.image(), whole, p.at);
  }
  return all.enlarge(2);
}

Image patterns() {
  constexpr int ACROSS = 6, SHOWN = 256, GAP = 4;
  int n = int(std::size(SAMPLES)), side = 2 * SHOWN + GAP;
  // The count of rows is rounded up: 49 samples give (49 + 5) / 6 = 9 rows, the last with a single
  // square. Of each side of 516 pixels 512 are painted, and the rest is the gap.
  Image all(ACROSS * side, (n + ACROSS - 1) / ACROSS * side);
  for (int i = 0; i < n; i++) {
    Image rock = paint_pattern(style_of(SAMPLES[i])).color;
    // Halving enlarges the pattern twofold, and taking off SHOWN first puts its origin in the
    // middle of the square, where its opposite edges meet. The coordinates run from -128 to 127,
    // so mod() has to wrap the negative ones; a bare % would leave them negative.
    for (int y = 0; y < 2 * SHOWN; y++)
      for (int x = 0; x < 2 * SHOWN; x++)
        all.set(i % ACROSS * side + x, i / ACROSS * side + y,
          rock.get(mod((x - SHOWN) / 2, rock.w), mod((y - SHOWN) / 2, rock.h)));
  }
  return all;
}

// Plans what lies in 20 by 20 cells of solid ground with sixty seeds, and lines up the different
// things that turn up on a strip of their rock.
Image buried() {
  std::vector<Image> rows;
  for (const Sample &s : SAMPLES) {
    Image row(420, 48);
    Image rock = paint_pattern(style_of(s)).color;
    for (int x = 0; x < row.w; x += rock.w) row.copy(rock, {0, 0, rock.w, row.h}, {x, 0});
    std::vector<Image> seen; // each thing once
    double x = 4;
    for (int seed = 0; seed < 60; seed++)
      for (const Buried &b : plan_buried(
             20, 20, [](int, int) { return true; }, style_of(s), seed)) {
        const Image &a = b.art->color;
        // A thing too wide for what is left is passed over without ending the search, as a
        // narrower one may still fit: at x = 400 one of 30 pixels is skipped, while one of 20 just
        // fits into the 420.
        if (x + a.w > row.w || std::find(seen.begin(), seen.end(), a) != seen.end()) continue;
        seen.push_back(a);
        row.blend(a, {0, 0, a.w, a.h}, {x, 2});
        x += a.w + 6;
      }
    // A style that buries nothing gets no strip, so the strips can't be matched to SAMPLES by
    // counting.
    if (!seen.empty()) rows.push_back(row.enlarge(2));
  }
  return contact::column(rows);
}

// The pack expands to one row per index, so key and painter come from the same sample.
template <size_t... I> Rows<Contact> sheets(std::index_sequence<I...>) { return {{SAMPLES[I].key, landscape<I>}...}; }
const Rows<Contact> landscapes = sheets(std::make_index_sequence<std::size(SAMPLES)>());
const Rows<Contact> here{{"patterns", patterns}, {"buried", buried}};
} // namespace
