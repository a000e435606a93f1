// The ground of every kind, for eyes: the same few cells in each material.
#include "game/fx/contact.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
// One room of 30 by 17 cells serves each sample, so that the pictures differ by style, colours and
// seed alone. The rows must stay equally long.
const std::vector<std::string> CELLS{
  "##############################",
  "###############  #############",
  "######     ####    ######  ###",
  "####         ##      ###    ##",
  "###                  ##     ##",
  "##                           #",
  "##                           #",
  "##     ====                  #",
  "####                 #####   #",
  "####          ##     ####    #",
  "##                   ##      #",
  "##                 ####      #",
  "##   ##     ############    ##",
  "########~~~###################",
  "########~~~###################",
  "##############################",
  "##############################",
};
// What style_for() is asked with, and the sky painted behind; the id also seeds the contours.
struct Sample {
  const char *id, *theme, *tiles;
  Color ground, sky;
};
constexpr Sample SAMPLES[] = {{"jungle_crash", "jungle", "", "#4a5a3a", "#1b2838"},
  {"temple_court", "jungle", "temple", "#5a6048", "#1b2838"}, {"dustmere_ruin", "ruins", "", "#a8814e", "#5a4030"},
  {"haven_aqueduct", "ruins", "", "#7a7468", "#2a3448"}, {"haven_port", "town", "", "#6a5a4a", "#2a3448"},
  {"cinder_slope", "lava", "", "#4a3430", "#2a1410"}, {"myr_plain", "ice", "", "#6a8aa8", "#0e1a30"},
  {"dustmere_dunes", "desert", "", "#b08a58", "#5a4030"}, {"mirefen_bank", "toxic", "", "#4a5a34", "#1a2a1c"},
  {"ashgrave_slabs", "radioactive", "", "#6a6a58", "#2a2c20"}, {"ossuary_steps", "alien", "", "#5a4a6a", "#140e20"},
  {"vantage_block", "city", "", "#5a6068", "#141a2a"}, {"glasir_orchard", "garden", "", "#6a5a3a", "#3a3020"},
  {"underhew_seam", "mine", "", "#4a4a52", "#0c0e14"}, {"ommu_fields", "ancient", "", "#8a6a44", "#4a3a30"},
  {"ommu_temple", "ancient", "", "#a87a4c", "#4a3a30"}, {"hvergel_pools", "jungle", "travertine", "#c8b8a0", "#2a3a40"},
  {"meridian_dock", "station", "", "#5a6470", "#0a0e18"}, {"rustfang_hold", "station", "", "#6a5040", "#100c0c"},
  {"derelict_deck", "station", "", "#4a545c", "#06080e"}, {"blodmere_shore", "jungle", "clot", "#6a2a2a", "#200a10"},
  {"cloudhame_folds", "garden", "cerebral", "#a890a0", "#3a3040"},
  {"tannfell_cliff", "desert", "enamel", "#c8b898", "#40302c"},
  {"hairwood_floor", "jungle", "scalp", "#a07a60", "#302018"}, {"browgard_wall", "ice", "brow", "#6a6860", "#1a2430"},
  {"bourne_scarp", "garden", "", "#8a8a70", "#4a6080"}, {"moss_mire", "garden", "", "#4a4030", "#2a3034"},
  {"graupel_table", "garden", "", "#6a6c70", "#3a4450"}, {"mycel_ward", "garden", "", "#5a4a6a", "#1a1028"},
  {"verdant_cave", "jungle", "", "#4a5a3a", "#0a0e10"}};

// Goes from cells to style, contours and painted pieces, then lays the pieces on a picture filled
// with the sky.
Image sample(const Sample &s) {
  Grid cells(CELLS);
  // Compared as a string_view, since `==` on two `const char *` would compare addresses.
  bool cave = s.id == std::string_view("verdant_cave");
  TerrainStyle style = style_for(s.id, s.theme, s.ground, s.tiles, false, cave);
  // The seeds come from the id, so a sample keeps its outline when the table is reordered. The
  // roof takes the next seed, so as not to share the floor's.
  Contour floor(cells, style.kind, {}, hash(s.id)), roof(cells, style.kind, {}, hash(s.id) + 1, true);
  Image all(cells.w * TILE, cells.h * TILE, to8(s.sky));
  // The plan holds references, so cells, style and contours must outlive the call. No covers or
  // layers are given, so the open room at index 0 is all that is wanted.
  GroundPicture painted = paint_ground({cells, style, floor, roof});
  // Colour first, then the glow over it. The glow has no size where nothing shines and is then
  // skipped; `whole` is measured once for both.
  for (const GroundPiece &p : painted[0]) {
    Rect whole{{}, p.color.size()};
    all.blend(p.color.image(), whole, p.at);
    if (p.glow) all.blend(p.glow.image(), whole, p.at);
  }
  return all;
}

// One picture for each sample, in the table's order.
Image ground() {
  std::vector<Image> rows;
  for (const Sample &s : SAMPLES) rows.push_back(sample(s));
  return contact::column(rows);
}
const Rows<Contact> sheets{{"ground", ground}};
} // namespace
