// The rooms of the game: that their files hold what the room check asks, and that an explorer gets through them.
#include "game/side/player/explorer.hpp"
#include "game/side/room/level.hpp"
#include "tests/each.hpp"
#include "tests/started.hpp"
#include "tools/rooms/rooms.hpp"
#include "tools/rooms/walk.hpp"
#include <doctest/doctest.h>

TEST_CASE("no room has a fault") {
  RoomCheck check;
  CHECK(check.rooms.size() >= 10);
  CHECK(check.list(true) == "");
}

TEST_CASE("the room check says what is wrong, and in which line") {
  const std::map<std::string, std::string> good{{"temple_camp", R"(######################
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
strands: 4,1,3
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
  RoomCheck fine(good);
  CHECK(fine.list(true) == "");
  std::string open = fine.list(false);
  CHECK(begins(open, "data/levels/temple_altar.txt:21: there is no room \"verdant_later\" yet\n"));
  CHECK(holds(open, "camp.txt:21: nothing in the game builds \"strands\" yet") == !row<Mech>("strands"));

  struct Change {
    std::string from, to, told; // of the first room; or of the second
  };
  for (Change c : {Change{"#         ===", "#        ===", "camp.txt:10: the row is 21 cells long"},
         {"#  P   T", "#  P   ;", "camp.txt:11: \";\" in column 7 means nothing"},
         {"theme: ruins\ninside", "theme:ruins\ninside", "camp.txt:15: this is no \"key: value\""},
         {"theme: ruins\ninside", "theme: ruin\ninside", "camp.txt:15: ruin: \"ruin\" is no theme"},
         {"inside: hall\n", "", "camp.txt: a word in its id makes it a home"},
         {"log: It", "lag: It", "camp.txt:19: \"lag\" is no setting"},
         {"log: It hums.\n", "", "there are 1 of \"T\" and 0 lines \"log\""},
         {"Brenn: Do.", "Do.", "camp.txt:20: \"Do.\" has no speaker"},
         {"strands: 4,1,3", "strands: 4,1", "camp.txt:21: 4,1: a field is missing; it is written \"x,y,length\""},
         {"strands: 4,1,3", "strands: 4,1,3; 4,44,3", "44 lies outside the room"},
         {"strands: 4,1,3", "strands: 4,2,3", "it doesn't hang"}, {"strands: 4,1,3", "kegs: 4,9", "it doesn't stand"},
         {"door: temple_altar", "door: temple_camp", "altar.txt:20: nothing in \"temple_camp\" leads back here"},
         {"#         ===        N", "#                    N", "camp.txt:5: $ in column 11 is out of reach"},
         {"#         ===        N\n#  P   T     U       N\n####",
           "#         ===        N\n#  P   T     U  ~  ##N\n####", "camp.txt:11: ~ in column 16 runs out"},
         {"U       N", "U  |    N", "camp.txt:11: the gate | has no switch"},
         {"          E  ", "  E          ", "altar.txt:11: E in column 4 would meet whoever comes in"},
         {"Verdant - Altar", "Vardant - Altar", "this world is called"},
         {"########################\n########################\n@@",
           "######## ###############\n######## ###############\n@@", "altar.txt:14: the floor is open in column 8"},
         {"N           E          N\n###", "N           E          N\n   ", "the left side is open"}}) {
    auto texts = good;
    for (auto &[id, text] : texts) text = replace(text, c.from, c.to);
    CAPTURE(c.told);
    CHECK(texts != good);
    std::string told = RoomCheck(texts).list(true);
    CHECK_MESSAGE(holds(told, c.told), told);
  }
}

TEST_CASE("a pit that nobody gets out of is found, unless what helps lies in it") {
  std::string room = "########################\n";
  for (const char *row :
    {"#                      #", "#                      #", "#                      #", "#                      N",
      "#                      N", "#  P                   N", "######     #############", "######     #############",
      "######     #############", "######     #############", "######   x #############", "########################"})
    room += std::string(row) + "\n";
  std::string settings =
    "@@\nname: Verdant - Pit\ntheme: ruins\ninside: hall\nground: #7a7458\nsky: #3f6468\ndoor: verdant_later\n";
  CHECK(holds(RoomCheck({{"temple_camp", room + settings}}).list(true), "never gets out again"));
  CHECK(RoomCheck({{"temple_camp", room + settings + "find: ability:double_jump\n"}}).list(true) == "");
}

namespace {
// Runs and jumps as the explorer does, where he is told to.
struct Scout : Explorer {
  int way = 0;
  bool jumps = false, holds = false, twice = false;
  void step(double dt) override {
    if (on_floor) twice = true;
    velocity.x = toward(velocity.x, way * 260, (on_floor ? 2600 : 1800) * dt);
    if (!on_floor) velocity.y = min(velocity.y + 1500 * (holds && abs(velocity.y) < 55 ? .6 : 1) * dt, 760);
    if (jumps && (on_floor || std::exchange(twice, false))) velocity.y = on_floor ? -590 : -520;
    if (!holds && velocity.y < 0) velocity.y *= .4;
    jumps = false;
    slide(dt);
  }
};

struct Trial : Started {
  Level *level = nullptr;
  Scout *scout = nullptr;
  Grid cells;
  RoomFile was;
  ~Trial() { set_room(was); }

  // The room with its gates open, floors that hold, and nobody at home.
  explicit Trial(const std::string &id) : was(room_file(id)) {
    RoomFile room = was;
    for (std::string &row : room.grid.rows)
      for (char &c : row) c = holds("EHMFGXJIWQZ|{}DRBkthw", std::string(1, c)) ? ' ' : c == '%' ? '#' : c;
    cells = room.grid;
    for (std::string &row : cells.rows) row = replace(row, "~", "L"); // he stays dry
    set_room(room);
    GameState::current_level = id;
    tree.change([] { return make<Level>(); });
    app.steps(1);
    level = side_level.first();
    Player &p = *level->explorer.get();
    scout = &level->add<Scout>([&](Scout &s) { s.shapes = p.shapes, s.snap = p.snap, s.steepest = p.steepest; });
    level->explorer = {};
    p.free();
  }
  void put(Cell c) {
    scout->jump_to(level->floor_at(c) - Vec2{0, 16});
    scout->velocity = {};
    scout->way = 0;
    app.steps(10);
  }

  // Follows the way that the search found, as somebody with thumbs would: a little late, and again if it went wrong.
  bool goes(Cell from, Cell to) {
    put(from);
    for (int tries = 0; tries < 4; tries++) {
      Walk walk(cells, {.double_jump = true});
      walk.go(cell_of(scout->pos));
      auto way = walk.way_to(to);
      if (way.empty()) return false;
      size_t at = 0;
      for (int late = 0; at + 1 < way.size() && late < 90;) {
        const Walk::Moment &now = way[at], &next = way[at + 1];
        double off = next.feet().x - scout->pos.x;
        scout->way = abs(off) > 4 ? int(sign(off)) : 0;
        bool rises = next.phase && next.phase < now.phase + (now.phase ? 0 : 3);
        if (!now.phase && !next.phase) { // on his feet: as fast as he gets there
          abs(off) < 9 ? at++, late = 0 : late++;
          if (abs(off) < 9) continue;
        } else if (!now.phase) { // off the floor, once he is there
          if (!scout->on_floor && late < 30) {
            late++;
            app.steps(1);
            continue;
          }
          scout->holds = scout->jumps = rises && next.feet().y < now.feet().y;
          at++, late = 0;
        } else if (next.phase) {
          if (rises) scout->holds = scout->jumps = true;
          at++, late = 0;
        } else if (scout->on_floor)
          at++, late = 0;
        else
          late++;
        app.steps(next.phase ? 2 : 1); // a moment is two steps long
      }
      if (distance(cell_of(scout->pos).centre(), to.centre()) <= TILE * 1.5) return true;
    }
    return false;
  }
};
void every_way(const std::string &id) {
  Trial t(id);
  std::vector<Cell> ways;
  for (Cell c : things(t.cells, "NnSAOP[]")) {
    if (t.cells.at(c.x, c.y) == 'N') {
      c.y += t.cells.run(c.x, c.y) - 1;
      c.x += c.x ? -1 : 1;
    }
    ways.push_back(c);
  }
  for (Cell from : ways)
    for (Cell to : ways)
      if (from != to) CHECK_MESSAGE(t.goes(from, to), at(from), " to ", at(to));
}

void without_a_stumble(const std::string &id) {
  Trial t(id);
  for (const Contour::Run &run : t.level->ground_line.runs)
    for (bool right : {true, false}) {
      Cell from = right ? run.cells.front() : run.cells.back(), to = right ? run.cells.back() : run.cells.front();
      if (abs(to.x - from.x) < 4) continue;
      t.put({from.x, from.y - 1});
      t.scout->way = right ? 1 : -1;
      t.app.steps(12);
      double slowest = 260;
      int flown = 0;
      while (abs(t.scout->pos.x - to.centre().x) > 12 && slowest > 200 && flown < 3) {
        t.app.steps(1);
        slowest = min(slowest, abs(t.scout->velocity.x));
        flown = t.scout->on_floor ? 0 : flown + 1;
      }
      CHECK_MESSAGE((slowest > 200 && flown < 3), at(from), " to ", at(to), ", at ", at(cell_of(t.scout->pos)), ": ",
        slowest, " px/s, ", flown);
    }
}
const Rows<Each> here{{"an explorer gets from every way in to every way out of", all_rooms, every_way},
  {"natural ground is run over without a stumble in", all_rooms, without_a_stumble}};
} // namespace
