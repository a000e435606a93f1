/*
 * Checks that what the sheets ask for behind a room can be painted, and that the right layers hang
 * there. A room's text becomes a RoomLook, that gives the list of LayerSpecs, and each names the
 * Art whose painter makes its picture. The first tests go this way without a level, over a list of
 * places and over the worlds of the sheets; the later ones build a room and look at its
 * BackdropLayer nodes. The last one asks the store of painted pictures directly.
 */
#include "game/side/backdrop/backdrop.hpp"
#include "engine/core/work.hpp"
#include "game/services/worlds.hpp"
#include "game/side/backdrop/landmarks.hpp"
#include "game/side/backdrop/walls.hpp"
#include "tests/bench.hpp"
#include "tests/each.hpp"
#include <doctest/doctest.h>

namespace {
struct Where {
  const char *id, *meta;
};
constexpr Where PLACES[] = {{"verdant_hill", "sky: #1b2838"}, {"jungle_gate", "sky: #6ab0c8"},
  {"haven_street", "sky: #5a4a66"}, {"cinder_field", "sky: #2a1410"}, {"dustmere_flat", "sky: #d8a878"},
  {"mirefen_bank", "sky: #2a3a2c"}, {"ashgrave_range", "sky: #4a4c38"}, {"ossuary_steps", "sky: #1e1430"},
  {"vantage_roofs", "sky: #2a2438"}, {"calder_steps", "theme: city\nsky: #8a9ac0"},
  {"glasir_glasshouse", "inside: hall"}, {"glasir_orchard", "sky: #c8a860"}, {"ommu_fields", "sky: #d89a70"},
  {"underhew_seam", ""}, {"spate_mill", ""}, {"ossuary_cave", "inside: cave"}, {"myr_plain", "sky: #14223e"},
  {"verdant_cave", "inside: cave"}, {"mirefen_cave", "inside: cave"}, {"ashgrave_cave", "inside: cave"},
  {"tock_cave", "inside: cave"}, {"temple_altar", "theme: ruins"}, {"haven_aqueduct", "inside: hall"},
  {"haven_lodge", "inside: hall"}, {"myr_hut", "inside: hall"}, {"sedge_hut", "inside: hall"},
  {"ommu_house", "inside: hall"}, {"scree_house", "inside: hall"}, {"meridian_dock", "theme: station"},
  {"halcyon_containment", "theme: station"}, {"rustfang_table", "theme: station"}, {"bastion_cells", "theme: station"},
  {"blind_hall", "theme: station"}, {"cinder_furnace", "inside: works"}};

// One row of rock is enough of a room here. What follows the "@@" is its meta, where sky, theme
// and inside are read.
RoomLook look_of(const Where &p) { return RoomLook(parse_room(p.id, std::string("####\n@@\n") + p.meta), {}); }
int pixels(const Image &i) {
  return int(std::count_if(i.px.begin(), i.px.end(), [](Rgba c) { return c.a > 0; }));
}
} // namespace

namespace {
// Every layer has a painter, who leaves it neither empty nor, a wall or sky, with holes, and always does the same. What
// stands in open country ends below the picture's upper edge, or one sees from a height that it was sawn off.
void check_painted(const RoomLook &look) {
  // One painter to try and what came of it. The flags begin as a failure for empty and same, so an
  // entry that was never painted can't pass.
  struct Asked {
    std::string gen;
    LayerSpec spec;
    bool empty = true, same = false, holes = false, sawn = false;
  };
  std::vector<Asked> all;
  for (LayerSpec s : layers_of(Outlook(look))) {
    s.seed = 7;
    s.w = min(s.w, 384); // a smaller picture shows the same faults
    all.push_back({s.gen, s});
    // A layer with a second picture above it is tried once with each painter. As its up isn't
    // empty, neither of the two is held to the rule about the upper edge.
    if (!s.up.empty()) all.push_back({s.up, s});
  }
  // This has to stop the test before the painting starts, since there the row is used without
  // asking whether it is there.
  for (const Asked &a : all) REQUIRE_MESSAGE(row<Art>(a.gen), look.id, " asks for ", a.gen);
  each(int(all.size()), [&](int i) {
    // Each call writes to its own entry alone and the list no longer grows, so it doesn't matter
    // in which order or beside which others they run. The checks come afterwards.
    Asked &a = all[size_t(i)];
    const Art *art = row<Art>(a.gen);
    Image one = art->paint(a.spec, art->palette).image;
    // Empty means fewer than 200 painted pixels, or than a twentieth of a small picture: for 64 by
    // 32 that is 102. From 4000 pixels on, the 200 hold.
    a.empty = pixels(one) < min(200, a.spec.w * a.spec.h / 20), a.holes = pixels(one) < a.spec.w * a.spec.h;
    // Painted a second time from the same spec and seed, and compared pixel by pixel: a painter
    // that draws on chance or on something left from the first time shows here.
    a.same = one == art->paint(a.spec, art->palette).image;
    int top = 0;
    for (int x = 0; x < one.w; x++) top += one.get(x, 0).a > 0;
    // More than 8 painted pixels in the top row mean that a shape was cut off there. Walls,
    // screens, tall pictures and layers with another one above them may reach the edge.
    a.sawn = top > 8 && a.spec.h < 300 && a.spec.fill && !a.spec.wall && !a.spec.screen && a.spec.up.empty() &&
      !among(a.gen, "vault_far aurora_far"); // which come from above
  });
  for (const Asked &a : all) {
    CHECK_MESSAGE(!a.empty, look.id, " ", a.gen);
    CHECK_MESSAGE(a.same, look.id, " ", a.gen);
    CHECK_MESSAGE(!a.sawn, look.id, " ", a.gen);
    if (among(a.gen, "sky space cavern masonry")) CHECK_MESSAGE(!a.holes, look.id, " ", a.gen);
  }
}
// One check for each world whose sheet has the key "open", so a new world is tried without a
// change here.
const Rows<Each> here{{"country, caves and halls are painted of", [] { return worlds::with("open"); },
  [](const std::string &world) {
    // The world's name serves as the room's id. The three metas make it open country, a cave and a
    // hall.
    for (const char *where : {"", "inside: cave", "inside: hall"}) check_painted(look_of({world.c_str(), where}));
  }}};
} // namespace

TEST_CASE("whatever a place asks for is painted, and always the same") {
  for (const Where &p : PLACES) check_painted(look_of(p));
}

TEST_CASE("what the sheet of walls names can be built") {
  // A key holds several names with blanks between them. Those under "has" must be rows of wall
  // pieces and those under "kinds" rows of landmarks; "blank" stands for a bare stretch and has no
  // row.
  for (const Where &p : PLACES)
    for (const LayerSpec &s : layers_of(Outlook(look_of(p))))
      for (const Named &k : s.keys)
        for (const std::string &piece : split(k.word, " "))
          if (k.name == "has" && piece != "blank")
            CHECK_MESSAGE(row<WallPiece>(piece), p.id, " has a ", piece);
          else if (k.name == "kinds")
            CHECK_MESSAGE(row<Landmark>(piece), p.id, " has a ", piece);
  // The same for what the world sheets say themselves, also in worlds of which no place is listed
  // above.
  for (const char *key : {"has", "works_has"})
    for (const std::string &world : worlds::with(key))
      for (const std::string &piece : split(*worlds::line(world, key), " "))
        CHECK_MESSAGE((piece == "blank" || row<WallPiece>(piece)), world, " has a ", piece);
}

TEST_CASE("the world sheets answer for a room, then for its place, then for its world") {
  // Each id is looked up with the theme station, so one that no sheet knows still gets the answer
  // for stations.
  auto word = [](const char *id, const char *key) { return look_of({id, "theme: station"}).word(key); };
  CHECK(begins(word("halcyon_containment", "has"), "tank hazard"));
  CHECK(begins(word("halcyon_containment_two", "has"), "tank hazard"));
  CHECK(begins(word("halcyon_deck", "has"), "viewport crack"));
  // Both ids begin with the same world, but the longer one also names a place in it, and the
  // place's colour goes before the world's.
  CHECK(word("meridian_gate_hall", "accent") == "e0c050");
  CHECK(word("meridian_hall", "accent") == "40d0a0");
  CHECK(word("somewhere", "accent") == "60c8ff"); // of stations in general
  CHECK(word("somewhere", "nonsense") == "");
  CHECK(look_of({"scoria_x", ""}).colors("cave").size() == 2);
}

namespace {
// A room of fifty cells with nothing in it but a floor. The level has run one step when the
// constructor is done, and its layers can be counted among its children.
struct Behind : Bench {
  Behind(const char *id, const char *meta)
    : Bench(
        std::vector<std::string>{"                                                  ",
          "                                                  ", "                                                  ",
          "##################################################"},
        meta, id) {}
  std::vector<BackdropLayer *> layers() {
    std::vector<BackdropLayer *> all;
    for (Node *n : level->children())
      if (auto *l = as<BackdropLayer>(n)) all.push_back(l);
    return all;
  }
  int count(const char *gen) {
    int n = 0;
    for (auto *l : layers()) n += l->spec.gen == gen;
    return n;
  }
};
} // namespace

TEST_CASE("stars and mist belong to the open air, and walls with windows stand still") {
  struct Case {
    const char *id, *meta;
    int stars, mists;
  };
  // A dark sky brings stars and a light one doesn't, yet dark alone isn't enough: the one over
  // cinder_a has none, and nor do the cave and the station.
  for (const Case &c :
    {Case{"verdant_a", "sky: #1b2838", 1, 2}, {"verdant_a", "sky: #a8d0e0", 0, 2}, {"cinder_a", "sky: #1b1010", 0, 2},
      {"verdant_a", "sky: #1b2838\ninside: cave", 0, 0}, {"meridian_a", "sky: #1b2838\ntheme: station", 0, 0}}) {
    Behind b(c.id, c.meta);
    CAPTURE(c.meta);
    CHECK(b.count("night_stars") == c.stars);
    CHECK(b.count("mist") == c.mists);
    for (auto *l : b.layers()) CHECK(l->z < 0);
  }
  for (bool windows : {false, true}) {
    Behind b("haven_hut", windows ? "inside: hall\nwindow: view 1 1 2 2" : "inside: hall");
    const LayerSpec &wall = b.layers()[0]->spec;
    // With a window in it the wall must move one to one with the room, or the hole would slide
    // away from where the room has its window. Without one it may lag behind at WALL.
    CHECK(wall.scroll == (windows ? Vec2{1, 1} : WALL));
    CHECK(wall.no_views == windows);
  }
}

TEST_CASE("going back to a room paints nothing again") {
  LayerSpec s{.gen = "mist", .w = 64, .h = 64, .keys = {{"air", Color("#ffffff")}}, .seed = 1};
  auto first = layer_picture(s, s.gen);
  // The picture is painted by a job, so ready() can be relied on only after the wait.
  first->job.wait();
  CHECK(first->ready());
  CHECK(layer_picture(s, s.gen) == first);
  // The smallest step in one colour must already give another picture; otherwise a room could get
  // one that was painted for different colours.
  s.keys[0].colors = {"#fffffe"};
  CHECK(layer_picture(s, s.gen) != first);
}
