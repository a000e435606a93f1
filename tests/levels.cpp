// The rooms of the game: that their files hold what the room check asks, and that an explorer gets through them.
#include "game/services/rooms/upheaval.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/contour.hpp"
#include "tests/each.hpp"
#include "tests/started.hpp"
#include "tests/stones.hpp"
#include "tools/rooms/rooms.hpp"
#include <doctest/doctest.h>
#include <set>

TEST_CASE("no room has a fault") {
  RoomCheck check(RoomCheck::game(), CHECKS ? "verdant" : ""); // the journey through all is long
  CHECK(check.rooms.size() >= 10);
  // list(true) gives the faults. list(false) gives the remarks, such as a door to a room that
  // doesn't exist yet, and these may stay.
  CHECK(check.list(true) == "");
}

namespace {
// Hangs from rock, open below and to both sides.
const Rows<RoomSetting> rope{{.key = "test_rope",
  .form = "x y length>=1 speed<=9?: for tests",
  .build = [](Level &, const Recs &) {},
  .site = [](const Rec &r) -> Site {
    // The cells that must be free, the cell that must be rock, and the cells it fills itself. For
    // 4,1,3 that is columns 3 to 5 in rows 1 to 3, then column 4 in row 0, then column 4 in rows 1
    // to 3.
    return {{{r.i(0) - 1, r.i(1), 3, r.i(2)}}, {{r.i(0), r.i(1) - 1, 1, 1}}, {{r.i(0), r.i(1), 1, r.i(2)}}};
  }}};

const std::map<std::string, std::string> GOOD{{"temple_camp", R"(######################
#                    #
#                    #
#                    #
#          $         #
#                    #
#                    #
#                    #
#                    N
#         ===        N
#  P   T     U       N
######################
@@
name: Verdant - Camp
theme: ruins
inside: hall
ground: #7a7458
sky: #3f6468
log: It hums.
talk: Brenn: Go on. | Brenn: Do.
test_rope: 4,1,3
door: temple_altar
)"},
  {"temple_altar", R"(########################
#                      #
#                      #
#                      #
#                      #
#                      #
#                      #
#                      #
N                      N
N                      N
N           E          N
########################
########################
########################
@@
name: Verdant - Altar
theme: ruins
ground: #7a7458
sky: #3f6468
door: temple_camp
door: verdant_later
)"}};
// Whole rows of the camp, so that AIR + COIN + AIR matches just the three rows around the coin.
// BLOCK above and below, and "#$#" between them, wall it in on all sides.
const std::string AIR = "#                    #\n", COIN = "#          $         #\n",
                  BLOCK = "#         ###        #\n";
} // namespace

TEST_CASE("every letter and setting of room files has one row, which says what it means") {
  // One set for letters and settings together, so a key may not stand in both tables either.
  std::set<std::string_view> met;
  for (const Legend &l : rows<Legend>()) {
    CAPTURE(std::string(l.key));
    CHECK(*l.help);
    CHECK(met.insert(l.key).second);
  }
  for (const RoomSetting &m : rows<RoomSetting>()) {
    CAPTURE(std::string(m.key));
    KeyForm form(m.form);
    CHECK(!form.help.empty());
    CHECK(met.insert(m.key).second);
    // A field whose name begins with $ is one of the three listed here or names a list of words,
    // which must exist.
    for (const KeyForm::Field &f : form.fields)
      if (f.name[0] == '$') CHECK((among(f.name, "$ $way $room") || row<WordList>(f.name.substr(1))));
  }
}

TEST_CASE("the room check says what is wrong, and in which line") {
  RoomCheck fine(GOOD);
  CHECK(fine.list(true) == "");
  CHECK(begins(fine.list(false), "data/levels/temple_altar.txt:21: there is no room \"verdant_later\" yet\n"));
  auto typo = GOOD;
  typo["temple_altar"] = replace(typo["temple_altar"], "door: temple_camp", "door: temple_canp");
  CHECK(holds(RoomCheck(typo).list(false), "there is no room \"temple_canp\" yet; is \"temple_camp\" meant?"));

  struct Change {
    std::string from, to, told; // of the first room; or of the second
  };
  // Each change breaks one thing, and what is told must contain the third text. The limits for the
  // rope come from its form above: a length of at least 1 and a speed of at most 9.
  for (Change c :
    {Change{"#         ===", "#        ===", "camp.txt:10: the row is 21 cells long"},
      {"#  P   T", "#  P   ;", "camp.txt:11: \";\" in column 7 means nothing"},
      {"theme: ruins\ninside", "theme:ruins\ninside", "camp.txt:15: this is no \"key: value\""},
      {"theme: ruins\ninside", "theme: ruin\ninside", "camp.txt:15: ruin: \"ruin\" is none of jungle, ruins, station"},
      {"inside: hall\n", "inside: hut\n", "camp.txt:16: hut: \"hut\" is none of home, hall, works, cave, out"},
      {"log: It", "lag: It", "camp.txt:19: \"lag\" is no setting; the nearest is \"log\""},
      {"log: It hums.\n", "", "there are 1 of \"T\" and 0 lines \"log\""},
      {"name: Verdant - Camp", "name: Camp", "camp.txt:14: a name is written \"World - Room\""},
      {"ground: #7a7458\nsky: #3f6468\nlog", "ground: brown\nsky: #3f6468\nlog", "\"brown\" is no colour"},
      {"log: It", "prop: stattue 5 10\nlog: It", "\"stattue\" is no prop; the nearest is \"statue\""},
      {"log: It", "prop: statue 5\nlog: It", "a field is missing; it is written \"prop x y[ variant]\""},
      {"log: It", "sky: #000000\nlog: It", "\"sky\" stands here twice"},
      {"log: It", "boss_lines: Ha!\nlog: It", "\"boss_lines\" does nothing without \"boss\""},
      {"log: It", "stairs: 9 4 5 8\nlog: It", "camp.txt:19: 9 4 5 8: it leads nowhere: give the foot first"},
      {"Brenn: Do.", "Do.", "camp.txt:20: \"Do.\" has no speaker"},
      {"rope: 4,1,3", "rope: 4,1", "camp.txt:21: 4,1: a field is missing; it is written \"x,y,length[,speed]\""},
      {"rope: 4,1,3", "rope: 4,1,3,2,5", "there is a field too many"},
      {"rope: 4,1,3", "rope: 4,1,0", "0 is less than 1"}, {"rope: 4,1,3", "rope: 4,1,3,10", "10 is more than 9"},
      {"rope: 4,1,3", "rope: 4,1,3000000", "camp.txt:21: 4,1,3000000: 3000000 is more than 10000"},
      {"U       N", "U       N" + std::string(100'000, '#'), "camp.txt:11: a room has at most 20000 cells"},
      {"rope: 4,1,3", "rope: 4,1,3; 4,44,3", "camp.txt:21: 4,44,3: 44 lies outside the room"},
      {"rope: 4,1,3", "rope: 4,2,3", "camp.txt:21: 4,2,3: it needs rock in column 4, row 1"},
      {"rope: 4,1,3", "rope: 4,1,11", "rock is in its way in column 3, row 11"},
      {"rope: 4,1,3", "rope: 4,1,3\nlift: 9 11 4 2", "nobody can call it"},
      {"log: It", "hammers: 6,10,4,3\nlog: It", "T in column 7 stands in a machine's way"},
      {"log: It", "candles: 9,9,2;10,6,1\nlog: It", "9,9,2: a taller one hides its flame"},
      {"log: It", "pendulums: 10,1,9,3\nprop: urn 10 10\nlog: It", "urn 10 10: it stands in a machine's way"},
      {"log: It", "kegs: 1,10;2,10;4,10;5,10;6,10;8,10;9,10;10,10;19,10\nlog: It",
        "the fuse never reaches the keg in column 19, row 10"},
      {"door: temple_altar", "door: temple_camp", "altar.txt:20: nothing in \"temple_camp\" leads back here"},
      {AIR + COIN + AIR, BLOCK + replace(COIN, " $ ", "#$#") + BLOCK, "camp.txt:5: $ in column 11 is out of reach\n"},
      {"#         ===        N\n#  P   T     U       N\n####", "#         ===        N\n#  P   T     U  ~  ##N\n####",
        "camp.txt:11: ~ in column 16 runs out"},
      {"U       N", "U  |    N", "camp.txt:11: | in column 16 has no switch"},
      {"          E  ", "  E          ", "altar.txt:11: E in column 4 would meet whoever comes in"},
      {"N                      N\nN           E          N", "N           E          N\nN                      N",
        "altar.txt:10: E in column 12 has nothing to stand on"},
      {"          E  ", "          Z  ", "altar.txt:11: Z in column 12 needs a line \"boss\""},
      {"Verdant - Altar", "Vardant - Altar", "this world is called"},
      {"########################\n########################\n@@",
        "######## ###############\n######## ###############\n@@", "altar.txt:14: the floor is open in column 8"},
      {"N           E          N\n###", "N           E          N\n   ", "the left side is open"}}) {
    auto texts = GOOD;
    for (auto &[id, text] : texts) text = replace(text, c.from, c.to);
    CAPTURE(c.told);
    // If the text to replace is no longer in GOOD, nothing changes and the case would test
    // nothing. This tells it apart from a check that misses a fault.
    CHECK(texts != GOOD);
    std::string told = RoomCheck(texts).list(true);
    CHECK_MESSAGE(holds(told, c.told), told);
  }
}

TEST_CASE("the room check names what hangs in the air") {
  auto rows = split(begin_room("verdant_test", {60, 60}, {{"inside", "cave"}}), "\n");
  rows[29].replace(30, 4, "===="), rows[20].replace(10, 2, "##");
  std::string told = RoomCheck({{"verdant_test", join(rows, "\n")}}, "verdant_test").list(true);
  CHECK_MESSAGE(holds(told, "txt:21: a lump of rock hangs in the air in column 10, row 20"), told);
  CHECK_MESSAGE(holds(told, "txt:30: the board in column 30, row 29 hangs in the air"), told);
  // The board now goes on through column 58 and meets the room's last column, 59. Held at one end,
  // it no longer hangs in the air.
  rows[29].replace(34, 25, std::string(25, '='));
  CHECK(!holds(RoomCheck({{"verdant_test", join(rows, "\n")}}, "verdant_test").list(true), "the board"));
}

TEST_CASE("a line may say where its thing stands") {
  // "3,1" is the T in column 3, row 1. The line without a place goes to the T that is left, in row
  // 0. The list follows the order of the grid, not that of the lines, and the place is cut off.
  RoomFile r = parse_room("x", "N   T   N\nN  T   N\nN        N\n#########\n@@\nlog: 3,1 low\nlog: high\n");
  CHECK(r.list("log") == std::vector<std::string>{"high", "low"});
  auto texts = GOOD;
  for (auto &[id, text] : texts) text = replace(text, "door: temple_camp\ndoor: ", "door: right ");
  texts["temple_altar"] += "door: left temple_camp\n";
  CHECK(RoomCheck(texts).list(true) == "");
  // Both lines now ask for the left side, and the one written first comes first.
  texts["temple_altar"] = replace(texts["temple_altar"], "right verdant", "left verdant");
  CHECK(parse_room("temple_altar", texts["temple_altar"]).list("door")[0] == "verdant_later");
}

TEST_CASE("a new room has no faults; one shut door is told once, with all that lies behind it") {
  for (auto &settings : std::initializer_list<std::vector<std::pair<std::string, std::string>>>{
         {{"left", "verdant_far"}, {"right", "verdant_further"}}, {{"left", "verdant_far"}, {"inside", "cave"}}}) {
    std::string told =
      RoomCheck({{"verdant_test", begin_room("verdant_test", {60, 20}, settings)}}, "verdant_test").list(true);
    CHECK_MESSAGE(told == "", told);
  }
  std::map<std::string, std::string> texts = GOOD;
  texts["temple_altar"] = replace(texts["temple_altar"], "door: verdant_later\n", "");
  // Three rooms joined to one another both ways, but to neither of the good ones. The message
  // stands at verdant_a and counts the other two, which get none of their own.
  texts["verdant_a"] = begin_room("verdant_a", {60, 20}, {{"right", "verdant_b"}});
  texts["verdant_b"] = begin_room("verdant_b", {60, 20}, {{"left", "verdant_a"}, {"right", "verdant_c"}});
  texts["verdant_c"] = begin_room("verdant_c", {60, 20}, {{"left", "verdant_b"}});
  std::string told = RoomCheck(texts).list(true);
  CHECK(holds(told, "verdant_a.txt: no way leads here from the opening scene, nor to 2 rooms behind it"));
  CHECK(!holds(told, "verdant_c.txt: no way"));
}

TEST_CASE("what only a later find can reach may wait, and a room can be looked at by itself") {
  auto texts = GOOD;
  // Without the board in columns 10 to 12 the coin is too high for him at first, but not for ever,
  // so it is a remark and no fault.
  texts["temple_camp"] = replace(texts["temple_camp"], "#         ===        N", "#                    N");
  RoomCheck journey(texts);
  CHECK(journey.list(true) == "");
  CHECK(holds(journey.list(false), "camp.txt:5: $ in column 11 is out of reach until something is found"));
  // A fault in the other room, which must stay untold when the camp is looked at alone. The coin
  // is walled in at the same time, and no find helps against that.
  texts["temple_altar"] = replace(texts["temple_altar"], "theme: ruins", "theme: mud");
  texts["temple_camp"] = replace(texts["temple_camp"], AIR + COIN + AIR, BLOCK + replace(COIN, " $ ", "#$#") + BLOCK);
  RoomCheck alone(texts, "temple_camp");
  CHECK(alone.list(false) == "");
  CHECK(alone.list(true) == "data/levels/temple_camp.txt:5: $ in column 11 is out of reach\n");
}

TEST_CASE("the room check refuses no room in which machines work") {
  for (const std::string &file : files::list("tests/rooms", ".txt")) {
    // Cuts off the four letters of ".txt". Each room is then checked by itself under a made-up id.
    std::string id = "verdant_" + file.substr(0, file.size() - 4);
    CHECK(RoomCheck({{id, files::read("tests/rooms/" + file).value_or("")}}, id).list(true) == "");
  }
}

static std::string drawn(const std::vector<std::string> &rows, const std::string &settings) {
  // The door leads to a room that doesn't exist, which is a remark and not a fault. So a test can
  // do with one room, and list(true) stays empty if the rest is right.
  return join(rows, "\n") + "\n@@\nname: Verdant - Test\nground: #7a7458\nsky: #3f6468\ndoor: verdant_later\n" +
    settings;
}

TEST_CASE("a pit that nobody gets out of is found, unless what helps lies in it") {
  std::string room = drawn(
    {"########################", "#                      #", "#                      #", "#                      #",
      "#                      N", "#                      N", "#  P                   N", "######     #############",
      "######     #############", "######     #############", "######     #############", "######   x #############",
      "########################"},
    "theme: ruins\ninside: hall\n");
  // The pit is columns 6 to 10 and five rows deep. The x at its bottom is in column 9; with a
  // double jump lying there, whoever falls in finds his way out.
  CHECK(holds(RoomCheck({{"temple_camp", room}}).list(true), "never gets out again"));
  CHECK(RoomCheck({{"temple_camp", room + "find: ability:double_jump\n"}}).list(true) == "");
}

// A lid that falls on whatever is below it, and stays.
namespace {
const Rows<RoomSetting> lid{
  {.key = "test_lid", .form = "x y wide>=1: for tests", .build = [](Level &, const Recs &) {}}};
// Has the key of the setting above, whose lines it gets as all. A Change holds the room before and
// after, here with rock set along the lid; the first line alone is read.
const Rows<Upheaval> falls{{"test_lid", [](const Grid &room, const Recs &all) -> std::vector<Change> {
                              Change c{room, room};
                              for (int i = 0; i < all[0].i(2); i++) c.after.set(all[0].i(0) + i, all[0].i(1), '#');
                              return {c};
                            }}};
} // namespace
TEST_CASE("nobody is shut in by what falls for good while he is there") {
  auto told = [](const char *settings) {
    const char *pit = "######     #############";
    std::string room = drawn({"########################", "#                      #", "#                      #",
                               "#                      #", "#                      N", "#                      N",
                               "#  P                   N", pit, pit, pit, pit, pit, "########################"},
      std::string("theme: ruins\ninside: hall\n") + settings);
    return RoomCheck({{"verdant_pit", room}}, "verdant_pit").list(false);
  };
  // Row 6 lies right above the pit's mouth. Five cells close columns 6 to 10 wholly; two close
  // columns 6 and 7 and leave three open.
  CHECK(holds(told("test_lid: 6 6 5\n"), "\"test_lid\" shuts in for good whoever is in column 6 just then"));
  CHECK(!holds(told("test_lid: 6 6 2\n"), "shuts in"));
}

// A find high up in a hall, `top` rows from its roof; `ground` is the row that he stands in.
static std::string told_of_ledge(size_t high, size_t top, const char *ground, const std::string &settings) {
  // The find is in column 15, on a board that reaches from column 14 to 18. Rows high - 4 and high
  // - 3 hold the exit at the right, and ground, the row below them, must bring the rest of it.
  std::vector<std::string> rows(high, "#                      #");
  rows[0] = rows[high - 1] = "########################";
  rows[top] = "#              *       #";
  rows[top + 1] = "#             =====    #";
  rows[high - 4] = rows[high - 3] = "#                      N";
  rows[high - 2] = ground;
  return RoomCheck({{"temple_camp", drawn(rows, "theme: ruins\ninside: hall\n" + settings)}}).list(false);
}

TEST_CASE("a spring throws him higher where he weighs less") {
  auto told = [](const std::string &settings) {
    // He stands in row 40 and the find lies in row 12, 28 rows higher. Thrown up at the same
    // speed, a body at 0.35 of the weight rises nearly three times as high.
    return told_of_ledge(42, 12, "#  P        ...        N", "geyser: 13,40,10\n" + settings);
  };
  CHECK(holds(told(""), "* in column 15 is out of reach"));
  CHECK(!holds(told("gravity: 0.35\n"), "out of reach"));
}

TEST_CASE("out of rising air he has one jump, and none of it bears him without wings") {
  auto told = [](const std::string &settings) {
    return told_of_ledge(30, 10, "#  P  x                N", "find: ability:double_jump\n" + settings);
  };
  // The find lies 18 rows above the ground, and the double jump lies in his way at column 6.
  // Neither that alone nor these two helpers bring him up; the bale with 16 in place of 11 does.
  for (const char *out : {"", "bale: 12 28 11\n", "updraft: 11 13 11\n"})
    CHECK(holds(told(out), "* in column 15 is out of reach"));
  CHECK(!holds(told("bale: 12 28 16\n"), "out of reach"));
}

TEST_CASE("whoever falls into a river swims out of it, and creatures ride on its logs") {
  // The gap is columns 6 to 16, from row 7 down to row 14. E stands in column 12 of row 6, over
  // the middle of it, so without the logs there is nothing below its feet.
  std::vector<std::string> rows(16, "######           #######");
  std::fill_n(rows.begin(), 4, "#                      #");
  rows[4] = rows[5] = "#                      N";
  rows[6] = "#  S        E          N";
  rows[15] = "########################";
  std::string room = drawn(rows, "theme: jungle\n");
  CHECK(RoomCheck({{"verdant_river", room + "river: 6\nlogs: 12\n"}}, "verdant_river").list(true) == "");
  RoomCheck dry({{"verdant_river", room}}, "verdant_river");
  CHECK(holds(dry.list(true), "E in column 12 has nothing to stand on"));
  CHECK(holds(dry.list(false), "gets out again only with more"));
}

namespace {
// Runs and jumps as the explorer does, where he is told to.
struct Scout : Explorer {
  int way = 0;
  // jumps and drops are wishes for one step, which step clears again. holds is the jump button
  // kept down and stays until changed. twice says that the jump in the air is still to be had.
  bool jumps = false, holds = false, twice = false, drops = false;
  // The order matters: gravity comes before the jump, so a jump leaves at its full speed, and the
  // cut comes after it, so holds must be set together with jumps or the jump is cut at once.
  void step(double dt) override {
    if (std::exchange(drops, false)) _drop_through();
    if (on_floor) twice = true;
    velocity.x = toward(velocity.x, way * RUN, (on_floor ? ground_accel : air_accel) * dt);
    // Near the top of a jump, below 55 px/s, gravity is down to .6 as long as he holds on, which
    // makes the jump longer.
    if (!on_floor) velocity.y = min(velocity.y + GRAVITY * (holds && abs(velocity.y) < 55 ? .6 : 1) * dt, MAX_FALL);
    // On the floor the second half isn't evaluated, so a jump from there doesn't use up the one in
    // the air.
    if (jumps && (on_floor || std::exchange(twice, false))) velocity.y = on_floor ? JUMP : JUMP_AGAIN;
    // Applies again in each step while he rises, so letting go ends the rise quickly.
    if (!holds && velocity.y < 0) velocity.y *= jump_cut;
    jumps = false;
    _update_drop(dt);
    slide(dt);
  }
};

struct Trial : Started {
  Level *level = nullptr;
  Scout *scout = nullptr;
  Grid cells;
  // The room as it was before the trial, which the destructor puts back so that later tests don't
  // get the emptied one.
  RoomFile was;
  ~Trial() { set_room(was); }

  // The room with its gates open, floors that hold, and nobody at home.
  explicit Trial(const std::string &id) : was(room_file(id)) {
    RoomFile room = was;
    // The listed letters become air, and % becomes plain rock.
    for (std::string &row : room.grid.rows)
      for (char &c : row) c = holds("EHMFGXJIWQZ|{}DRBkthwp", std::string(1, c)) ? ' ' : c == '%' ? '#' : c;
    room.meta.erase("enter_cutscene");
    // Settings with a build are taken out, but for the stairs. The key is erased from meta and
    // lists alike, since a setting may be kept in either.
    for (const RoomSetting &m : rows<RoomSetting>()) // nor anything that moves or hurts
      if (m.build && m.key != std::string_view("stairs"))
        room.meta.erase(std::string(m.key)), room.lists.erase(std::string(m.key));
    // Taken after the letters were cleared, so the search plans in the same room that the scout
    // runs in. Only ~ differs: it stays in the level and is L for the search.
    cells = room.grid;
    for (std::string &row : cells.rows) row = replace(row, "~", "L"); // he stays dry
    set_room(room);
    GameState::current_level = id;
    GameState::field("_cache_landing")->set(true); // it would lie in his way
    tree.change([] { return make<Level>(); });
    app.steps(1);
    level = side_level.first();
    Player &p = *level->explorer.get();
    // With the player's own shapes, snap and steepest slope he fits through the same gaps and
    // keeps to the same ground.
    scout = &level->add<Scout>([&](Scout &s) { s.shapes = p.shapes, s.snap = p.snap, s.steepest = p.steepest; });
    // Emptied before the player is freed, so that the level doesn't go on holding him. p must not
    // be used after this.
    level->explorer = {};
    p.free();
    roll_away();
  }
  // Sets him down 16 px above the floor and gives him ten steps to land and come to rest.
  void put(Cell c) {
    scout->jump_to(level->floor_at(c) - Vec2{0, 16});
    scout->velocity = {};
    scout->way = 0;
    app.steps(10);
  }

  // Follows the way that the search found, as somebody with thumbs would: a little late, and again if it went wrong, in
  // the end with more care.
  bool goes(Cell from, Cell to) {
    put(from);
    // The first ten tries count a spot as reached within 9 px, the last six within 6 px.
    for (int tries = 0; tries < 16; tries++) {
      double near = tries < 10 ? 9 : 6;
      std::vector<Walk::Moment> way;
      for (bool twice : {false, true}) { // in calm single jumps, if they do
        Walk walk(cells, {.double_jump = twice});
        // The search starts from where he is now, so after a slip the next try goes on from there
        // and not from the beginning.
        walk.go(cell_of(scout->pos));
        way = walk.way_to(to);
        if (!way.empty()) break;
      }
      // On the first try this gives true and leaves the pair out. On a later one it gives false:
      // he has strayed to a place from which no way leads on.
      if (way.empty()) return !tries; // it takes a machine, a swim or a find: the journey tells whether that is there
      size_t at = 0;
      // late counts the steps since he last got on by a moment. After 90 of them this try is given
      // up.
      for (int late = 0; at + 1 < way.size() && late < 90;) {
        const Walk::Moment &now = way[at], &next = way[at + 1];
        double off = next.feet().x - scout->pos.x;
        // Within 4 px he stands still, or he would run to and fro over the spot.
        scout->way = abs(off) > 4 ? int(sign(off)) : 0;
        // Phase 0 is on the floor, and it grows in the air. A lower phase than now means a new
        // jump in the air, as from 9 to 1. From the floor, 1 or 2 is a start, while 3 or more is a
        // fall over an edge.
        bool rises = next.phase && next.phase < now.phase + (now.phase ? 0 : 3);
        if (!now.phase && !next.phase) { // on his feet: as fast as he gets there
          abs(off) < near ? at++, late = 0 : late++;
          // Goes on without a step, so several moments along the floor can be passed in one frame
          // and he doesn't slow down at each.
          if (abs(off) < near) continue;
        } else if (!now.phase) { // off the floor, once he is there
          // The plan leaves from the floor, but he may still be a little above it. He gets up to
          // 30 steps to land.
          if (!scout->on_floor && late < 30) {
            late++;
            app.steps(1);
            continue;
          }
          // He jumps only if the next moment is also higher. This lets go of the button as well
          // when he merely walks off an edge.
          scout->holds = scout->jumps = rises && next.feet().y < now.feet().y;
          // The same column but a lower row: straight down, through the board that he stands on.
          scout->drops = next.x == now.x && next.y > now.y;
          at++, late = 0;
        } else if (next.phase) {
          if (rises) scout->holds = scout->jumps = true;
          at++, late = 0;
        } else if (scout->on_floor)
          at++, late = 0;
        else
          late++;
        app.steps(next.phase ? 2 : 1, false); // a moment is two steps long
      }
      // A cell and a half from the goal is near enough.
      if (distance(cell_of(scout->pos).centre(), to.centre()) <= TILE * 1.5) return true;
    }
    return false;
  }
};
void every_way(const std::string &id) {
  if (room_file(id).has("frostlake")) return; // ice comes and goes
  Trial t(id);
  // Taken from the room as it was, since the trial's own copy has had its letters cleared.
  auto ways = ways_of(t.was);
  for (const WayIn &from : ways)
    for (const WayIn &to : ways)
      if (from.at != to.at)
        CHECK_MESSAGE(t.goes(from.at, to.at), at(from.at), " to ", at(to.at), ", lost at ", at(cell_of(t.scout->pos)));
}

void without_a_stumble(const std::string &id) {
  Trial t(id);
  for (const Contour::Run &run : t.level->ground_line.runs)
    for (bool right : {true, false}) {
      // Both ways along the same stretch, since a slope that is smooth going up may throw him off
      // going down. Stretches whose ends lie less than four columns apart are too short to gather
      // speed on.
      Cell from = right ? run.cells.front() : run.cells.back(), to = right ? run.cells.back() : run.cells.front();
      if (abs(to.x - from.x) < 4) continue;
      t.put({from.x, from.y - 1});
      t.scout->way = right ? 1 : -1;
      // Twelve steps to reach his speed before it is measured.
      t.app.steps(12);
      double slowest = Player::RUN;
      int flown = 0;
      // Ends 12 px before the last cell's middle, or as soon as he stumbles: at 200 px/s or less,
      // or after three steps in a row off the floor. One or two steps in the air, as over a crest,
      // are let pass.
      while (abs(t.scout->pos.x - to.centre().x) > 12 && slowest > 200 && flown < 3) {
        t.app.steps(1, false);
        slowest = min(slowest, abs(t.scout->velocity.x));
        flown = t.scout->on_floor ? 0 : flown + 1;
      }
      CHECK_MESSAGE((slowest > 200 && flown < 3), at(from), " to ", at(to), ", at ", at(cell_of(t.scout->pos)), ": ",
        slowest, " px/s, ", flown);
    }
}
// He holds the key that brought him there, and has hardly seen the room yet.
void runs_in(const std::string &id) {
  constexpr double SEES = .55;
  for (const std::string &door : room_file(id).list("door"))
    for (const char *way : {"move_left", "move_right"}) {
      Started s;
      // The key is down before he enters, so he runs from the first step on.
      s.app.hold(way);
      // A door line may begin with a side or a place, as in "left temple_camp"; the room's id is
      // its last word.
      GameState::enter_room(id, "door:" + split(door, " ").back());
      // Waits until there is a player and he has been in the room for .55 s, but at most 120
      // steps, so that a room which never opens ends at the REQUIRE below.
      for (int i = 0; i < 120 && (!player() || player()->_room_t < SEES); i++) s.app.steps(1, false);
      REQUIRE(player());
      CHECK_MESSAGE(player()->health == player()->max_health, door, ", ", way);
    }
}
const Rows<Each> here{{"an explorer gets along where the room check finds a way, in", all_rooms, every_way, true},
  {"natural ground is run over without a stumble in", all_rooms, without_a_stumble, true},
  {"nobody who runs in through a door is hurt before he sees what awaits him, in", all_rooms, runs_in, true}};
} // namespace
