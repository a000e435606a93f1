/*
 * Follows a room from its text to play. The first cases call plain functions on tables of ids,
 * themes and settings and compare the answers. The later ones build a Bench from rows of
 * characters, run it frame by frame, and read what happened from the level and from GameState.
 * GameState is shared by the whole program, so a case that depends on the way in sets those fields
 * itself before it looks.
 */
#include "game/side/room/look.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("a room file: its cells, its settings, and the lines of its things in order") {
  RoomFile r =
    parse_room("x", "###\r\n# \n#\n  \n@@\nname: A - B: c\nlog: one\nlog: two\n: no\nno colon\ntheme:\ntheme: ice\n");
  CHECK(r.grid.h == 3);
  CHECK(r.grid.w == 3);
  CHECK(r.grid.at(2, 1) == ' ');
  // Only the first colon divides key from value, so the later one stays in the text.
  CHECK(r.text("name") == "A - B: c");
  CHECK(r.text("theme") == "ice");
  CHECK(r.line("log", 1) == "two");
  // Two log lines fill places 0 and 1; place 2 has none and gives the fallback.
  CHECK(r.line("log", 2, "The screen is blank.") == "The screen is blank.");
  CHECK(!r.meta.contains("log"));
}

TEST_CASE("what kind of place a room is") {
  struct Case {
    const char *id, *theme, *inside, *planet;
    Place place;
  };
  // The planet is not simply the first word of the id: temple_altar belongs to verdant and
  // calder_gate to vantage. The haven_cellar pair differs only in its inside setting, where "out"
  // turns a CAVE into OUT.
  for (Case c :
    {Case{"dustmere_mags_cellar", "", "", "dustmere", Place::HALL},
      {"ashgrave_deep_vault", "", "", "ashgrave", Place::WORKS}, {"haven_cellar", "town", "", "haven", Place::CAVE},
      {"haven_cellar", "town", "out", "haven", Place::OUT}, {"verdant_ruins", "ruins", "", "verdant", Place::OUT},
      {"temple_altar", "", "", "verdant", Place::HALL}, {"calder_gate", "city", "", "vantage", Place::OUT},
      {"moss_mire", "lava", "", "moss", Place::OUT}, {"haven_bakehouse", "town", "home", "haven", Place::HALL},
      {"glasir_glasshouse", "garden", "", "glasir", Place::HALL}, {"verdant_housing", "", "", "verdant", Place::OUT}}) {
    CAPTURE(c.id);
    CHECK(planet_of(c.id, c.theme) == c.planet);
    CHECK(place_of(c.id, c.theme, c.inside) == c.place);
  }
}

TEST_CASE("the material of a room's rock") {
  struct Case {
    const char *id, *theme, *ground, *tiles, *kind;
    bool hall, cave, grassy;
    const char *rest; // of the key, after kind and colour
  };
  // The rows come in near pairs to isolate one input. Ground #4a5a3a is grassy for sedge_pool but
  // not once the hall or cave flag is set, and the two haven_street rows differ only in ground
  // colour. Tiles, where given, win over the theme: travertine over jungle.
  for (Case c : {Case{"lightkeep", "lava", "#4a5a3a", "", "desert", false, false, false, "|lightkeep|wild"},
         {"seethe_terrace", "jungle", "#808080", "travertine", "travertine", false, false, false, "|seethe"},
         {"sedge_pool", "jungle", "#4a5a3a", "", "jungle", false, false, true, "|wild|fen"},
         {"verdant_deep", "jungle", "#4a5a3a", "", "jungle", false, true, false, "|wild|cave"},
         {"verdant_hall", "jungle", "#4a5a3a", "", "jungle", true, false, false, "|hall"},
         {"cirrus_dock", "station", "#4a5a3a", "", "station", false, false, false, "|wild|ttor"},
         {"haven_street", "town", "#4a7a3a", "", "town", false, false, true, ""},
         {"haven_street", "town", "#6a5a4a", "", "town", false, false, false, ""}}) {
    CAPTURE(c.id);
    TerrainStyle s = style_for(c.id, c.theme, color(c.ground), c.tiles, c.hall, c.cave);
    CHECK(s.kind == c.kind);
    CHECK(s.grassy == c.grassy);
    // Skips the kind and the seven characters after it. For "town" that is 4 + 7 = 11, so an
    // expected rest of "" means the key ends right there.
    CHECK(s.key.substr(s.kind.size() + 7) == c.rest);
  }
}

TEST_CASE("a room stands, is walked through, and leads on at its edge") {
  Bench b({"#            ", "#            ", "#     E    ] ", "#     =      ", "# P          ", "#############"},
    "exit_right: verdant_next");
  CHECK(GameState::flags.has("room_verdant_test"));
  CHECK(b.level->grid.at(6, 2) == ' '); // too near the edge that one comes in by
  CHECK(distance(b.explorer->pos, Cell{2, 4}.centre()) < 2);
  // The first 20 frames let the explorer come to rest before the key is held; the key then stays
  // down through both runs, up to the exit.
  b.run(20).hold("move_right").run(60);
  CHECK(b.explorer->on_floor);
  b.run(120);
  CHECK(GameState::current_level == "verdant_next");
  // Leaving by the right edge means coming in at the left of the next room.
  CHECK(GameState::room_entry == "left");
}

TEST_CASE("nobody is harmed at once where a saved game goes on, or where the dead come back") {
  Bench b({"#                                      #", "# P                 E                  #",
    "########################################"});
  // The room is entered again under its own id. Level and player are looked up anew after each
  // entry, not through the bench's pointers.
  const std::string here = b.level->id();
  for (const char *entry : {"savestate", "checkpoint", ""}) {
    CAPTURE(entry);
    // Both saved places are two cells from the E at column 20, near enough for it to be taken out.
    GameState::savestate_pos = Cell{22, 1}.centre();
    GameState::checkpoint = Value::dict({{"pos", Cell{22, 1}.centre()}});
    GameState::enter_room(here, entry);
    b.run(30);
    // !*entry holds only for the empty string, the ordinary way in: there E stays and the blow
    // counts.
    CHECK((side_level.first()->grid.at(20, 1) == 'E') == !*entry);
    int health = ::player()->health;
    ::player()->hurt(1, {});
    CHECK((::player()->health < health) == !*entry);
  }
}

TEST_CASE("where the explorer begins depends on the way in") {
  struct Case {
    const char *entry;
    Cell at, saved = {5, 1};
  };
  // The marks stand at columns 1, 3 and 8. A door that the room lacks, or a saved place outside
  // it, falls back to P at column 3.
  for (Case c : {Case{"", {3, 1}}, {"left", {1, 1}}, {"right", {8, 1}}, {"door:x", {3, 1}}, {"checkpoint", {5, 1}},
         {"savestate", {5, 1}}, {"savestate", {3, 1}, {5, -3000}}}) { // far above: the room was another one then
    Bench b({"          ", " [ P    ] ", "##########"});
    // Set after the bench is built, since spawn() reads them when it is called.
    GameState::checkpoint = Value::dict({{"pos", Cell{5, 1}.centre()}});
    GameState::savestate_pos = c.saved.centre();
    GameState::room_entry = c.entry;
    CAPTURE(c.entry);
    CHECK(b.level->spawn() == c.at.centre());
  }
}
