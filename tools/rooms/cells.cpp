// What stands in a room and round it.
#include "engine/core/files.hpp"
#include "game/services/documents.hpp"
#include "game/services/worlds.hpp"
#include "game/side/room/look.hpp"
#include "tools/rooms/rooms.hpp"

namespace {
using Room = RoomCheck::Room;

// Rock all round, except where a way leads out; under the sky it may end above the sides.
void check_edges(RoomCheck &check, const Room &room, bool sky) {
  const Grid &grid = room.file.grid;
  for (std::string side : {"left", "right"}) {
    int x = side == "left" ? 0 : grid.w - 1, inward = x ? -1 : 1, y = 0;
    // A side with an exit needn't be closed. It needs an open cell with support in its outermost
    // column, and an arrival mark within six columns: in a grid 40 wide, [ in columns 0 to 5 or ]
    // in columns 39 down to 34.
    if (int exit = room.line_of("exit_" + side)) {
      int floors = 0, marks = 0;
      for (y = 0; y < grid.h; y++) {
        floors += !closed(grid, x, y) && held_up(grid, x, y);
        for (int d = 0; d < 6; d++) marks += grid.at(x + d * inward, y) == (x ? ']' : '[');
      }
      if (!floors) check.add(room, exit, "the " + side + " column has no open cell over rock to leave by");
      if (!marks) check.add(room, exit, format("put %s near that edge, where people arrive", {x ? "]" : "["}));
      continue;
    }
    while (sky && y < grid.h && !closed(grid, x, y)) y++;
    while (y < grid.h && (closed(grid, x, y) || grid.at(x, y) == 'N')) y++;
    if (y < grid.h)
      check.add(room, y + 1,
        format("the %s side is open; close it with rock, or say where it leads with \"exit_%s\"", {side, side}));
  }
  // Gives the first open column, or -1 for a closed row. Column 0 is a real answer, so the result
  // is compared with 0, not tested for truth.
  auto gap = [&](int y) {
    for (int x = 0; x < grid.w; x++)
      if (!closed(grid, x, y)) return x;
    return -1;
  };
  if (int x = gap(grid.h - 1); x >= 0) check.add(room, grid.h, format("the floor is open in column %d", {x}));
  if (int x = gap(0); !sky && x >= 0)
    check.add(room, 1, format("the roof is open in column %d; close it, or say \"inside: out\"", {x}));
  if (sky && gap(0) < 0) check.warn(room, 1, "a room under the sky has a roof; open its first row, or say \"inside\"");
}

// Each letter where it belongs, and as many lines as there are things that have one.
void check_things(RoomCheck &check, const Room &room) {
  const Grid &grid = room.file.grid;
  std::map<std::string, std::string> lists; // the letters of each
  for (const Legend &l : rows<Legend>())
    if (*l.list) lists[l.list] += l.key;
  for (auto &[key, letters] : lists) {
    // Letters that share a list are counted together. With 2 letters and 3 lines the fault points
    // at the third line; with no lines the index stays 0, since 0 - 1 would wrap round in size_t.
    size_t cells = things(grid, letters).size(), lines = room.file.list(key).size();
    if (cells != lines)
      check.add(room, room.line_of(key, lines ? lines - 1 : 0),
        format("there are %d of \"%s\" and %d lines \"%s\"; each has its own, in reading order",
          {cells, letters, lines, key}));
  }
  const Recs river = recs(room.file.text("river"), 1);
  // -1 matches no row, so without logs or a river nothing is excused from needing support.
  int afloat = room.file.has("logs") && !river.empty() ? river[0].i(0) : -1; // who stands in this row rides on a log
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++) {
      char what = grid.at(x, y);
      const Legend *l = legend(what);
      if (!l) continue;
      auto wrong = [&](const std::string &text) {
        if (!text.empty()) check.add(room, y + 1, format("%s in column %d %s", {l->key, x, text}));
      };
      // A run needs support only under its lowest cell: with the same letter in rows 5 to 7, rows
      // 5 and 6 pass because it goes on below, and row 7 is tested.
      bool goes_on = l->bits & RUN && grid.at(x, y + 1) == what;
      if (l->bits & (GROUNDED | STANDING) && !held_up(grid, x, y) && !goes_on && y != afloat)
        wrong("has nothing to stand on");
      bool met = false;
      // The window reaches 3 rows and 8 columns each way, hence the 9 and 4 in the message. It
      // also runs past the grid's edges, so grid.at must accept such cells.
      for (int dy = -3; l->bits & CREATURE && dy <= 3; dy++)
        for (int dx = -8; dx <= 8; dx++)
          if (const Legend *there = legend(grid.at(x + dx, y + dy))) met |= bool(there->bits & WAY_IN);
      if (met) wrong("would meet whoever comes in; keep creatures 9 columns or 4 rows from doors, or they are moved");
      Rec cell{{std::to_string(x), std::to_string(y)}};
      if (l->site) wrong(misplaced(grid, l->site(cell)));
      if (l->wrong && (!(l->bits & RUN) || grid.run(x, y))) wrong(l->wrong(room.file, cell));
    }
}

// A world's own name, under which its rooms stand together.
std::string world_of(const std::string &id) {
  // Rooms of the station, or of no known world, are grouped by what stands before the first
  // underscore; an id without one is a group of its own.
  std::string world = worlds::of(id);
  return world.empty() || world == "station" ? id.substr(0, id.find('_')) : world;
}

// Where most of a world's finds and hunts happen: nobody lives there, and there is room for them.
bool wild(const Room &room) {
  for (const char *key : {"inside", "shop", "talk", "boss", "pit"})
    if (room.file.has(key)) return false;
  int creatures = 0;
  for (const std::string &row : room.file.grid.rows)
    for (char c : row)
      if (const Legend *l = legend(c)) creatures += bool(l->bits & CREATURE);
  return room.file.text("theme") != "town" && creatures >= 4;
}
} // namespace

void check_cells(RoomCheck &check, const Room &room) {
  const RoomFile &file = room.file;
  const Grid &grid = file.grid;
  bool sky = place_of(room.id(), file.text("theme"), trim(file.text("inside"))) == Place::OUT;
  if (grid.w < 20 || grid.h < 12)
    check.add(room, 1, "a room has at least 20 x 12 cells, or the view has nothing to show");
  if (things(grid, "PSONn[]").empty()) check.add(room, 1, "nobody can come in: it needs P, S, O, a door, [ or ]");
  check_edges(check, room, sky);
  check_things(check, room);
}

bool is_way(const std::string &key) {
  const RoomSetting *m = row<RoomSetting>(key);
  return m && begins(m->form, "$way");
}

// The first pass over the rooms tests ways and bosses and counts names and wild rooms. Those
// counts must be complete before the second pass judges the names and before the places in
// data/systems are tested, or the verdict would depend on the order of the rooms.
void check_neighbours(RoomCheck &check) {
  std::map<std::string, std::string> bosses;
  std::map<std::string, std::map<std::string, int>> names; // of each world: what its rooms call it, and how many do
  std::map<std::string, int> wilds;
  std::vector<std::string> ids;
  for (auto &[id, room] : check.rooms) ids.push_back(id);
  // Suggests the nearest id only if it is fewer than three typos away, and not if the wanted id
  // belongs to another known world.
  auto meant = [&](const std::string &id) {
    std::string known = nearest(id, ids);
    bool elsewhere = !worlds::of(id).empty() && worlds::of(id) != worlds::of(known);
    return typos(id, known) < 3 && !elsewhere ? format("; is \"%s\" meant?", {known}) : "";
  };
  for (auto &[id, room] : check.rooms) {
    for (const RoomCheck::Line &l : room.lines) {
      if (!is_way(l.key) || l.value == "none") continue;
      auto other = check.rooms.find(l.value);
      // A missing room only warns, while a way with no return is a fault. Any way in the other
      // room that names this one will do, whatever its side.
      if (other == check.rooms.end())
        check.warn(room, l.n, format("there is no room \"%s\" yet", {l.value}) + meant(l.value));
      else if (auto &back = other->second.lines; std::none_of(
                 back.begin(), back.end(), [&](const RoomCheck::Line &b) { return is_way(b.key) && b.value == id; }))
        check.add(room, l.n, format("nothing in \"%s\" leads back here", {l.value}));
    }
    if (std::string boss = room.file.text("boss"); !boss.empty())
      if (auto [same, fresh] = bosses.try_emplace(boss, id); !fresh)
        check.add(room, room.line_of("boss"), format("%s lives in \"%s\" already", {boss, same->second}));
    std::string name = room.file.text("name");
    // Of "Moss - Cave" this counts "Moss"; a name without " - " counts whole.
    names[world_of(id)][name.substr(0, name.find(" - "))]++;
    wilds[world_of(id)] += wild(room);
  }
  for (auto &[id, room] : check.rooms) {
    if (worlds::of(id) == "station") continue; // Port Meridian and the Meridian Gate begin alike
    auto &used = names[world_of(id)];
    std::string name = room.file.text("name"), world = name.substr(0, name.find(" - "));
    // A tie counts against both: with two rooms named one way and two another, all four are
    // reported, but with three against one only the odd one is. The first pass has counted this
    // room's own name, so used[world] adds no entry during the loop.
    for (auto &[other, n] : used)
      if (other != world && n >= used[world])
        check.add(room, room.line_of("name"), format("this world is called \"%s\" in its other rooms", {other}));
  }
  for (const std::string &file : files::list("data/systems", ".json"))
    for (auto &[none, place] : GameState::data("systems/" + file.substr(0, file.size() - 5))["locations"].items()) {
      std::string id = place("level", "");
      auto room = check.rooms.find(id);
      // A room that isn't in check.rooms may still exist, so room_exists decides whether this is a
      // fault; a place without a level is passed over.
      if (room == check.rooms.end()) {
        if (!id.empty() && !room_exists(id))
          check.faults.push_back(
            {id, 0, true, format("one lands here from %s, but there is no such room", {place("name", "")})});
        continue;
      }
      if (things(room->second.file.grid, "S").empty())
        check.add(room->second, 1, format("one lands here from %s, so it needs the ship S", {place("name", "")}));
      if (std::string kind = place("kind", ""), world = world_of(room->first);
          (kind == "planet" || kind == "moon") && world != "haven" && wilds[world] < 2)
        check.warn(room->second, 0,
          format("%s has %d wild rooms; hunts and finds need two, with 4 creatures each and nobody living there",
            {place("name", ""), wilds[world]}));
    }
}
