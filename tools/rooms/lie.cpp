// What stands in a machine's way, chains that break, what hangs in the air, and hollows without a way in. Furniture is
// asked about where it finds its place (game/side/props/place.cpp).
#include "game/services/rooms/lie.hpp"
#include "game/side/room/look.hpp"
#include "tools/rooms/rooms.hpp"

namespace {
using Room = RoomCheck::Room;

struct Meant { // what looks like a fault, and isn't one
  const char *room, *what, *why;
};
constexpr Meant MEANT[] = {{"tannfell_vault", "remains", "they were too slow"},
  {"thurse_well", "lump", "it parts two mouths of the well"}, {"anomaly_comet", "lump", "a comet's crumbs fly along"},
  {"cirrus_", "lump", "all land there is an island"}, {"chime_stave", "lump", "notes hang on the lines of a stave"},
  {"verdant_canopy", "lump", "these are the crowns of trees"},
  {"sallow_long_drift", "no way in", "these are the eyes and the mouth of a face"}};

void check_machines(RoomCheck &check, const Room &room) {
  const PerCell<char> moving = machine_cells(room.file, "hammers crushers pendulums pour lift rockers grain fell");
  for (Cell c : things(room.file.grid, "CTSOn"))
    if (moving.at(c))
      check.add(room, c.y + 1,
        format("%s in column %d stands in a machine's way", {std::string(1, room.file.grid.at(c.x, c.y)), c.x}));
}

// A row of kegs is a fuse: each has to light the next.
void check_fuse(RoomCheck &check, const Room &room) {
  constexpr double REACH = 4.05; // cells from one to the next
  constexpr size_t FUSE = 9;     // fewer only stand about
  const Recs kegs = recs(room.file.text("kegs"), 2);
  if (kegs.size() < FUSE) return;
  std::vector<size_t> lit{0};
  std::vector<bool> went(kegs.size());
  went[0] = true;
  for (size_t k = 0; k < lit.size(); k++)
    for (size_t i = 0; i < kegs.size(); i++)
      if (!went[i] && distance(kegs[lit[k]].mid(), kegs[i].mid()) <= REACH * TILE) went[i] = true, lit.push_back(i);
  if (auto left = std::find(went.begin(), went.end(), false); left != went.end()) {
    const Rec &r = kegs[size_t(left - went.begin())];
    check.add(room, room.line_of("kegs"), format("the fuse never reaches the keg in %s", {at({r.i(0), r.i(1)})}));
  }
}

void check_air(RoomCheck &check, const Room &room) {
  const Grid &g = room.file.grid;
  Place place = place_of(room.id(), room.file.text("theme"), trim(room.file.text("inside")));
  if (place == Place::HALL || place == Place::WORKS) return; // the wall behind holds it
  for (Rect board : loose_boards(room.file)) {
    int y = int(board.y);
    bool held = false;
    for (int x : {int(board.x), int(board.right()) - 1}) {
      for (int up = 1; up <= min(ROPES, y); up++) held |= closed(g, x, y - up);
      for (int low = 1; low <= STAKES; low++) held |= held_up(g, x, y + low - 1);
    }
    if (!held) check.add(room, y + 1, format("the board in %s hangs in the air", {at({int(board.x), y})}));
  }

  constexpr int LUMP = 30; // cells; more is an island
  const PerCell<char> lie = lie_of(room.file);
  PerCell<char> seen(g), backed(g); // the cells round what stands behind them: walls, murals, the stalks of fungi
  auto back = [&](const Rec &r, size_t n) {
    for (int y = max(r.i(n + 1) - 1, 0); y <= min(r.i(n + 3) + 1, g.h - 1); y++)
      for (int x = max(r.i(n) - 1, 0); x <= min(r.i(n + 2) + 1, g.w - 1); x++) backed(x, y) = true;
  };
  for (const std::string &line : room.file.list("mural"))
    for (const Rec &r : recs(split(line, "|")[0], 5)) back(r, 1);
  for (const std::string &line : room.file.list("hollow"))
    for (const Rec &r : recs(line, 4)) back(r, 0);
  for (const Rec &r : recs(room.file.text("stalks"), 3)) back({{r.w(0), r.w(1), r.w(0), r.w(1)}}, 0);
  for (int y = 1; y < g.h - 1; y++)
    for (int x = 1; x < g.w - 1; x++) {
      if (!g.is(x, y, ROCK) || seen.at(x, y)) continue;
      bool held = false;
      int n = g.flood(
        {x, y}, [&](int i, int j) { return closed(g, i, j); },
        [&](Cell c) {
          if (seen.in(c.x, c.y)) held |= seen.at(c) || backed.at(c), seen(c.x, c.y) = true;
          for (Cell o : {Cell{c.x - 1, c.y}, {c.x + 1, c.y}, {c.x, c.y - 1}, {c.x, c.y + 1}})
            held |= lie.at(o) & WET || std::string_view("=:?").find(g.at(o.x, o.y)) != std::string_view::npos;
        },
        LUMP + 1);
      if (n <= LUMP && !held) check.add(room, y + 1, format("a lump of rock hangs in the air in %s", {at({x, y})}));
    }
}

// Whoever sees a room in the rock looks for its door.
void check_ways_in(RoomCheck &check, const Room &room) {
  const Grid &g = room.file.grid;
  PerCell<char> seen(g);
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      if (g.is(x, y, ROCK) || seen.at(x, y)) continue;
      bool shut = true;
      g.flood(
        {x, y}, [&](int i, int j) { return !g.is(i, j, ROCK); },
        [&](Cell c) {
          shut = shut && seen.in(c.x, c.y) && g.at(c.x, c.y) == ' ';
          if (seen.in(c.x, c.y)) seen(c.x, c.y) = true;
        });
      if (shut) check.add(room, y + 1, format("the hollow in %s has no way in", {at({x, y})}));
    }
}
} // namespace

void check_lie(RoomCheck &check, const Room &room) {
  check_machines(check, room), check_fuse(check, room), check_air(check, room), check_ways_in(check, room);
  std::erase_if(check.faults, [](const RoomCheck::Fault &f) {
    return std::any_of(std::begin(MEANT), std::end(MEANT),
      [&](const Meant &m) { return begins(f.room, m.room) && holds(f.text, m.what); });
  });
}
