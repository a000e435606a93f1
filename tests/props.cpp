// Furniture: who builds how, where things find room, and what nature may cover.
#include "game/side/props/layers.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// "barrel 5 7" for each thing there, by the cell of its foot or, of what hangs, of its top.
std::vector<std::string> standing(const std::vector<std::string> &rows, const std::string &settings) {
  // The bench is not named again, yet it has to outlive the loop, because level() below finds the
  // room that it built.
  Bench b(rows, "theme: town\n" + settings, "haven_test");
  std::vector<std::string> all;
  for (const PlacedProp &p : furniture(*level())) {
    // Four pixels inward keep the point off the edge shared with the next cell. A barrel whose box
    // ends at 288, on tiles of 32 pixels, gives 284 and so row 8, not the floor's row 9.
    Cell c = cell_of({p.box.centre().x, p.bits & HANGS ? p.box.y + 4 : p.box.bottom() - 4});
    all.push_back(format("%s %d %d", {p.kind, c.x, c.y}));
  }
  return all;
}
} // namespace

TEST_CASE("props: people build as those of their world do, or as the place asks for") {
  // Room and theme weigh differently in the two answers: lava alone gives timber and lava, but in
  // haven_port the colony is town, and in myr_vent the make is snow.
  struct {
    const char *room, *theme, *make, *colony;
  } const CASES[] = {{"cinder_forge", "station", "forge", "lava"}, {"cinder_pit", "ice", "forge", "lava"},
    {"bastion_yard", "jungle", "steel", "country"}, {"dustmere_hall", "ancient", "adobe", "desert"},
    {"nowhere", "radioactive", "steel", "alien"}, {"nowhere", "lava", "timber", "lava"},
    {"haven_port", "lava", "timber", "town"}, {"myr", "", "snow", "ice"}, {"myr_vent", "lava", "snow", "lava"}};
  for (auto &c : CASES) {
    CAPTURE(c.room);
    // The view makes == compare letters, which two bare char pointers would not.
    CHECK(make_for(c.room, c.theme).key == std::string_view(c.make));
    CHECK(colony_for(c.room, c.theme) == c.colony);
  }
}

TEST_CASE("props: things stand on the nearest floor that is wide enough, or hang from the nearest roof") {
  // Counted from 0, the ledge is in row 5, columns 20 to 22. The block fills columns 7 to 9 of row
  // 8 and goes one cell higher in column 9. The floor is row 9.
  const std::vector<std::string> ROOM{"##############################", "#                            #",
    "#                            #", "#                            #", "#                            #",
    "#                   ===      #", "#                            #", "#  P     #                   #",
    "#      ###                 %%#", "##############################"};
  struct {
    // A line break in asked starts a further setting for the same room. An empty got means that
    // nothing was placed, as for an unknown kind.
    const char *asked, *got;
  } const CASES[] = {{"barrel 15 3", "barrel 15 8"},              // falls
    {"barrel 8 8", "barrel 8 7"},                                 // rises out of rock
    {"barrel 21 4", "barrel 21 4"},                               // on a ledge, if asked for there
    {"barrel 21 2", "barrel 21 8"},                               // else it falls past it
    {"table 10 8", "table 11 8"},                                 // makes room beside a wall
    {"barrel 15 8\nstairs: 13 9 16 7", "barrel 16 8"},            // not behind stairs
    {"table 10 8\nprop: barrel 12 8", "table 14 8, barrel 12 8"}, // nor where somebody else stands already
    {"chain 15 4 0", "chain 15 1"}, {"house 15 3 0", "house 15 8"}, {"boulder@mud 15 8 0", "boulder@ 15 8"},
    {"boulder@mus 15 8 0", ""}, {"mystery 15 8", ""}};
  for (auto &c : CASES) {
    CAPTURE(c.asked);
    CHECK(join(standing(ROOM, "prop: " + std::string(c.asked)), ", ") == c.got);
  }
}

TEST_CASE("props: nothing rests on what breaks, a house needs no floor, and a roof may be too high") {
  const std::vector<std::string> ROOM{"#                     #", "#                     #", "#                     #",
    "#                     #", "#                     #", "#                     #", "#                     #",
    "#                     #", "#                     #", "#                     #", "#                     #",
    "#                     #", "#                     #", "# P                   #", "####%%%%%%%%%%%%%%%####"};
  std::vector<std::string> jagged = ROOM; // no floor is two cells wide
  // Row 14 turns to rock, and every other cell of row 13 is filled, so each step of the surface is
  // a single cell wide.
  for (size_t x = 4; x < 19; x++) jagged[14][x] = '#', jagged[13][x] = x % 2 ? '#' : ' ';
  // The rock at both ends goes too, since its four level cells would offer a proper floor.
  for (std::string &row : jagged) row = row.substr(4, 15);
  std::string house = join(standing(jagged, "prop: cottage 6 9 0"), ", ");
  CAPTURE(house);
  CHECK(house == "cottage 6 13");
  CHECK(standing(ROOM, "prop: vine 11 13 0").empty());
  // What breaks lies in columns 4 to 18, so from column 11 the nearest rock is eight cells away.
  std::string urn = join(standing(ROOM, "prop: urn 11 13 0"), ", ");
  CAPTURE(urn);
  CHECK(urn == "urn 19 13"); // on the rock beside it
}

TEST_CASE("props: wild things keep clear of ways, of named furniture and of bare places") {
  std::vector<std::string> rows(12, "#" + std::string(98, ' ') + "#");
  rows.push_back("#  P" + std::string(60, ' ') + "N" + std::string(34, ' ') + "#");
  rows.push_back(std::string(100, '#'));
  Bench b(rows, "theme: jungle\nprop: crates 30 12 0\nbare: 40 0 50 12\ndoor: verdant_away");
  std::vector<int> at;
  for (const PlacedProp &p : furniture(*level()))
    if (p.kind != "crates") at.push_back(cell_of(p.box.centre()).x);
  // Without this, an empty list would pass all the checks in the loop below.
  CHECK(at.size() > 12);
  for (int x : at) {
    CAPTURE(x);
    // The crates stand in column 30, and five cells on either side stay free.
    CHECK((x < 25 || x > 35));
    CHECK((x < 40 || x > 50));
    // N is in column 64, with two free cells on either side.
    CHECK((x < 62 || x > 66));
  }
}
