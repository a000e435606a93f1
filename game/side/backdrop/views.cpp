// Views over rooms, for eyes: each kind of place as the player sees it.
#include "engine/render/draw.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pix.hpp"
#include "game/services/record.hpp"
#include "game/services/worlds.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/room/level.hpp"

namespace {
// Builds a room from text, lets it run for 60 steps and returns the picture on the screen. along
// moves the camera from the left end of the room at 0 to the right end at 1.
Image view(const char *id, const std::string &settings, double along = .5) {
  constexpr int W = 40, H = 22, FLOOR = 16;
  bool roofed = holds(settings, "inside");
  std::string cells;
  // The extra column at x = W holds the line break.
  for (int y = 0; y < H; y++)
    for (int x = 0; x <= W; x++) {
      // Columns 9 to 12 are one cell higher and 28 to 33 one lower, so each view shows a step up
      // and a hollow.
      int floor = FLOOR - (x > 8 && x < 13) + (x > 27 && x < 34);
      // A roofed room also gets a ceiling of four rows and walls two cells thick.
      cells += x == W ? '\n' : y >= floor || (roofed && (y < 4 || x < 2 || x > W - 3)) ? '#' : ' ';
    }
  set_room(parse_room(id, cells + "@@\n" + settings));
  // Level is made without arguments, so the room and its id have to be in place first.
  GameState::current_level = id;
  tree.change([] { return make<Level>(); });
  tree.advance(0);
  // The backdrop is painted in jobs; a picture taken before they finish could lack layers.
  PIX::wait_for_jobs();
  level()->add<Camera>([&](Camera &c) {
    // The camera keeps 320 px from either end and looks at a point 60 px above the floor.
    c.pos = {mix(320, W * TILE - 320, along), FLOOR * TILE - 60};
    c.zoom = 2;
  });
  for (int i = 0; i < 60; i++) tree.advance(STEP);
  screen::draw();
  return screen::picture();
}

// One theme appears under several skies, since the colours of the layers are mixed from the sky.
// Where an id comes twice, it is the same room seen from both ends.
Image outdoors() {
  return contact::column({
    view("verdant_ridge", "theme: jungle\nground: #4a5a3a\nsky: #1b2838", 0),
    view("verdant_ridge", "theme: jungle\nground: #4a5a3a\nsky: #1b2838", 1),
    view("verdant_noon", "theme: jungle\nground: #4a5a3a\nsky: #6ab0c8"),
    view("jungle_gate", "theme: jungle\nground: #4a5a3a\nsky: #c88a6a"),
    view("haven_evening", "theme: town\nground: #6a5a4a\nsky: #5a4a66", 0),
    view("haven_noon", "theme: town\nground: #6a5a4a\nsky: #7ab0d0", 1),
    view("cinder_slope", "theme: lava\nground: #4a3430\nsky: #2a1410"),
    view("myr_plain", "theme: ice\nground: #6a8aa8\nsky: #14223e"),
    view("dustmere_flat", "theme: desert\nground: #b08a58\nsky: #d8a878"),
    view("mirefen_bank", "theme: toxic\nground: #4a5a34\nsky: #2a3a2c"),
    view("ashgrave_slabs", "theme: radioactive\nground: #6a6a58\nsky: #4a4c38"),
    view("ossuary_steps", "theme: alien\nground: #5a4a6a\nsky: #1e1430"),
    view("vantage_block", "theme: city\nground: #5a6068\nsky: #2a2438"),
    view("calder_steps", "theme: city\nground: #a8acbc\nsky: #8a9ac0"),
    view("glasir_orchard", "theme: garden\nground: #6a5a3a\nsky: #c8a860"),
    view("ommu_fields", "theme: ancient\nground: #8a6a44\nsky: #d89a70"),
  });
}
// Each of these settings has an inside line, which makes view close the room with walls and a
// ceiling.
Image indoors() {
  return contact::column({
    view("verdant_hollow", "theme: jungle\nground: #4a5a3a\nsky: #1b2838\ninside: cave"),
    view("cinder_vent", "theme: lava\nground: #4a3430\nsky: #2a1410\ninside: cave"),
    view("myr_crevasse", "theme: ice\nground: #6a8aa8\nsky: #14223e\ninside: cave"),
    view("sallow_deep", "theme: desert\nground: #8a6a4a\nsky: #3a2a18\ninside: cave"),
    view("temple_court", "theme: ruins\nground: #5a6258\nsky: #1d3b4a\ninside: hall"),
    view("haven_cistern", "theme: town\nground: #6a5a4a\nsky: #1d2430\ninside: hall"),
    view("haven_cottage", "theme: town\nground: #6a5a4a\nsky: #4a6a8a\ninside: hall"),
    view("myr_hut", "theme: ice\nground: #6a8aa8\nsky: #4a6a8a\ninside: hall"),
    view("spate_mill", "theme: jungle\nground: #4a5a3a\nsky: #1d3b4a\ninside: hall", .7),
    view("meridian_dock", "theme: station\nground: #5a6a7a\nsky: #10182a\ninside: works", 0),
    view("halcyon_deck", "theme: station\nground: #4a545c\nsky: #0c121e\ninside: works", 1),
    view("bastion_cells", "theme: station\nground: #4a545c\nsky: #10182a\ninside: works", 0),
    view("bastion_cells", "theme: station\nground: #4a545c\nsky: #10182a\ninside: works", 1),
    view("rustfang_table", "theme: station\nground: #6a5040\nsky: #100c0c\ninside: works", 0),
    view("rustfang_table", "theme: station\nground: #6a5040\nsky: #100c0c\ninside: works", 1),
    view("ossuary_steps", "theme: alien\nground: #5a4a6a\nsky: #140e20\ninside: hall", 0),
    view("ossuary_steps", "theme: alien\nground: #5a4a6a\nsky: #140e20\ninside: hall", 1),
    view("glasir_glasshouse", "theme: garden\nground: #6a5a3a\nsky: #3a3020\ninside: hall"),
  });
}

// What the ground of most of their rooms is like.
std::string ground_of(const std::string &world) {
  // Each row pairs settings with the worlds that use them, as words in one string. The first row
  // that holds the world wins, and a world in none of them gets the garden below. The settings
  // have no line break at the end, so whatever is added has to begin with one.
  constexpr const char *GROUNDS[][2] = {{"theme: jungle", "duskhollow verge spate linn smirr"},
    {"theme: jungle\ntiles: travertine", "hvergel seethe geode bergelmir"},
    {"theme: desert",
      "brinefall vazozoze twain sallow tidewrack tock scree logan veldt umber lightkeep melah tallow ushar"},
    {"theme: ice", "chime thole facet skerry coma firn audhumla fusee"}, {"theme: lava", "scoria eldmark clinker"},
    {"theme: ice\ntiles: alien", "cadence marrowfall"}, {"theme: desert\ntiles: mine", "ferrule grist"},
    {"theme: desert\ntiles: alien", "wane"}, {"theme: toxic", "eitr"}, {"theme: jungle\ntiles: clot", "blodmere"},
    {"theme: garden\ntiles: cerebral", "cloudhame"}, {"theme: desert\ntiles: enamel", "tannfell"},
    {"theme: jungle\ntiles: scalp", "hairwood"}, {"theme: ice\ntiles: brow", "browgard"},
    {"theme: desert\ntiles: silt", "slake"}};
  for (auto [settings, worlds] : GROUNDS)
    if (among(world, worlds)) return settings;
  return "theme: garden";
}

// One view of each of the worlds whose files describe their open country. No two neighbours may look alike.
Image of_worlds(const char *room, const std::string &settings) {
  constexpr int ACROSS = 4, GAP = 2;
  std::vector<std::string> ids = worlds::with("open");
  Vec2 each = VIEW / 2;
  // Rounds up, so that a last row that is not full still gets its place: 8 worlds need 2 rows, 9
  // need 3.
  int down = (int(ids.size()) + ACROSS - 1) / ACROSS;
  Image all(ACROSS * (int(each.x) + GAP), down * (int(each.y) + GAP));
  for (int i = 0; i < int(ids.size()); i++) {
    Image one = view((ids[size_t(i)] + room).c_str(), ground_of(ids[size_t(i)]) + settings);
    // Halves the picture by taking every second pixel both ways. Nothing is averaged, so pixels
    // stay crisp but thin lines may drop out.
    for (int y = 0; y < each.y; y++)
      for (int x = 0; x < each.x; x++)
        all.set(i % ACROSS * (int(each.x) + GAP) + x, i / ACROSS * (int(each.y) + GAP) + y, one.get(2 * x, 2 * y));
  }
  return all;
}

Image far_worlds() { return of_worlds("_hill", ""); }
// The suffix turns each world into a room id, and the leading line break keeps inside apart from
// the last line of ground_of.
Image below_ground() { return of_worlds("_cave", "\ninside: cave"); }
Image in_halls() { return of_worlds("_chapel", "\ninside: hall"); }

// The layers of each open world, back to front, their ends beside their beginnings: no seam may show.
Image seams() {
  constexpr int HALF = 160, H = 300;
  std::vector<Image> all;
  std::vector<std::string> ids = worlds::with("open");
  // Recipes are worlds drawn by hand, such as haven, and are checked along with the rest.
  for (const Recipe &r : rows<Recipe>()) ids.push_back(r.key);
  for (const std::string &world : ids) {
    // A single cell is enough here, as only the look counts. All worlds get the same sky, so their
    // sheets can be compared.
    Layers layers = layers_of(Outlook(RoomLook(parse_room(world + "_x", "#\n@@\nsky: #2a3248"), {})));
    // Each layer takes 324 px: two halves of 160 and a gap of 4. The six layers of haven make a
    // strip of 1944.
    Image row(int(layers.size()) * (2 * HALF + 4), H, to8("#404858"));
    double x = 0;
    for (LayerSpec &s : layers) {
      // A fixed seed gives the same sheet on each run.
      s.seed = 7;
      // The image named row hides the function of that name, hence the leading colons.
      const Art *art = ::row<Art>(s.gen);
      Image one = art->paint(s, art->palette).image;
      // The last 160 columns go to the left and the first 160 beside them, so the seam lies in the
      // middle. Layers stand on the bottom edge: one 170 high starts at row 130, and one 430 high
      // loses its top 130 rows.
      row.blend(one, {one.w - HALF, max(one.h - H, 0), HALF, H}, {x, max(H - one.h, 0)});
      row.blend(one, {0, max(one.h - H, 0), HALF, H}, {x + HALF, max(H - one.h, 0)});
      x += 2 * HALF + 4;
    }
    all.push_back(row);
  }
  return contact::column(all);
}
const Rows<Contact> sheets{{"views_outdoors", outdoors}, {"views_far", far_worlds}, {"views_caves", below_ground},
  {"views_halls", in_halls}, {"views_indoors", indoors}, {"seams", seams}};
} // namespace
