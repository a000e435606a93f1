// What stands in a room and round it.
#include "engine/core/files.hpp"
#include "game/services/game_state.hpp"
#include "game/services/worlds.hpp"
#include "game/side/room/level.hpp"
#include "tools/rooms/rooms.hpp"

namespace {
using Room = RoomCheck::Room;

constexpr std::pair<const char *, const char *> LINES[] = {
  {"N", "door"}, {"n", "entrance"}, {"T", "log"}, {"Y", "datacore"}, {"Uu", "talk"}, {"K", "shop"}};
constexpr std::string_view CREATURES = "EHMGWQFXJI", WALKERS = "EHMGWQ", WAYS_IN = "Nn[]", GROUNDED = "PSAOCTUuK[]N";

// What bosses need beside a flat floor in a room of 28 x 14: open cells above their mark and to both its sides, a
// larger room; and a machine to fight with.
struct Arena {
  const char *boss;
  int up = 0, side = 0, w = 28, h = 14;
};
const Arena ARENAS[] = {{"overseer", 7}, {"captain_vask", 10, 8}, {"first_director", 15, 13}, {"ag7", 12, 15},
  {"drumgut", 17}, {"lantern_moth", 10}, {"escapement", 16, 13}, {"fusee_chain", 8}, {"emperor", 7}, {"hornbeam", 19},
  {"sexton", 19}, {"skoll", 0, 0, 28, 16}, {"hraesvelg", 0, 0, 28, 20}, {"gaunt", 10}, {"hugr", 11},
  {"thresher", 0, 0, 33}, {"old_wisdom", 0, 0, 30}, {"rainmason", 0, 15, 32}, {"slagjaw", 0, 0, 27, 15},
  {"mother_lode", 0, 0, 32}, {"knotheart", 0, 0, 22, 17}, {"sunmaw", 0, 0, 27, 18}, {"gatewatch", 0, 0, 18},
  {"old_teeter", 6}, {"marrow_wyrm", 0, 0, 24, 20}, {"sinmara", 13, 0, 33}, {"gut_warden", 8, 0, 24, 18},
  {"frost_wyrm", 0, 0, 43}, {"glasswing", 0, 0, 26, 12}, {"pyre_rook", 0, 0, 30}};
const std::map<std::string, const char *> ARENA_MACHINES{{"lantern_moth", "sweep"}, {"wrackmaw", "tide"},
  {"sounder", "dunesea"}, {"pike", "frostlake"}, {"grey_stalker", "pads"}, {"glasswing", "beam"}, {"kelpie", "river"},
  {"salamander", "river"}, {"shuck", "gates"}, {"gnomon", "glare"}, {"unkept", "watch_lamp"}, {"erlstag", "hagstones"},
  {"waxwork", "candles"}, {"old_kite", "balloons"}, {"old_snout", "grain"}, {"bull_seal", "horns"},
  {"lantern_fish", "buoys"}, {"lampmoth", "glim"}, {"black_cob", "withy"}, {"mire_hag", "gas"},
  {"otter_king", "sluice"}, {"pyre_rook", "bale"}, {"anvil_toad", "hammers"}, {"cantor", "beats"},
  {"windskate", "wind"}};

bool is(const Grid &grid, int x, int y, std::string_view chars) { return chars.find(grid.at(x, y, '#')) != chars.npos; }

// Rock all round, except where a way leads out; under the sky it may end above the sides.
void check_edges(RoomCheck &check, const Room &room, bool sky) {
  const Grid &grid = room.file.grid;
  for (std::string side : {"left", "right"}) {
    int x = side == "left" ? 0 : grid.w - 1, inward = x ? -1 : 1, y = 0;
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

void check_things(RoomCheck &check, const Room &room) {
  const Grid &grid = room.file.grid;
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++) {
      char what = grid.at(x, y);
      auto wrong = [&](const std::string &text) {
        check.add(room, y + 1, format("%s in column %d %s", {std::string(1, what), x, text}));
      };
      bool stands = held_up(grid, x, y) || (what == 'N' && grid.at(x, y + 1) == 'N');
      if (!stands && (is(grid, x, y, WALKERS) || is(grid, x, y, GROUNDED) || (what == 'X' && !closed(grid, x, y - 1))))
        wrong("has nothing to stand on");
      if (is(grid, x, y, CREATURES)) {
        bool met = false;
        for (int dy = -3; dy <= 3; dy++)
          for (int dx = -8; dx <= 8; dx++) met |= is(grid, x + dx, y + dy, WAYS_IN);
        if (met) wrong("would meet whoever comes in; keep creatures 9 columns or 4 rows from doors, or they are moved");
      }
      auto dry = [&](
                   int x, int y) { return !closed(grid, x, y) && !is(grid, x, y, "~L") && !is(grid, x, y - 1, "~L"); };
      if (is(grid, x, y, "~L") && !is(grid, x, y - 1, "~L") && (dry(x - 1, y) || dry(x + 1, y) || dry(x, y + 1)))
        wrong("runs out; a pool has rock left, right and below");
    }
  if (auto gates = things(grid, "|"); !gates.empty() && things(grid, "&").empty() && !room.file.has("sunlocks"))
    check.add(room, gates[0].y + 1, "the gate | has no switch & to open it");
}

// A world's own name, under which its rooms stand together.
std::string world_of(const std::string &id) {
  std::string world = worlds::of(id);
  return world.empty() || world == "station" ? id.substr(0, id.find('_')) : world;
}

// Where most of a world's finds and hunts happen: nobody lives there, and there is room for them.
bool wild(const Room &room) {
  for (const char *key : {"inside", "shop", "talk", "boss", "pit"})
    if (room.file.has(key)) return false;
  return room.file.text("theme") != "town" && things(room.file.grid, CREATURES).size() >= 4;
}
void check_boss(RoomCheck &check, const Room &room) {
  const Grid &grid = room.file.grid;
  auto marks = things(grid, "Z");
  int line = room.line_of("boss");
  if (marks.size() != size_t(room.file.has("boss")))
    return check.add(room, line,
      format("there are %d marks Z and %d lines \"boss\"; a boss needs one of each", {marks.size(), line != 0}));
  if (!line) return;
  Cell z = marks[0];
  std::string boss = room.file.text("boss");
  for (const char *key : {"boss_music", "boss_reward"})
    if (!room.file.has(key)) check.add(room, line, format("the boss has no \"%s\"", {key}));
  for (const char *key : {"talk", "shop"})
    if (room.file.has(key)) check.add(room, room.line_of(key), "nobody lives with a boss");
  if (room.file.has("boss_cutscene") && room.file.has("boss_escape"))
    check.add(
      room, room.line_of("boss_escape"), "its clock would run while the cutscene plays; let the goal's room play it");

  Arena a{boss.c_str()};
  for (const Arena &row : ARENAS)
    if (boss == row.boss) a = row;
  if (grid.w < a.w || grid.h < a.h) check.add(room, line, format("%s needs a room of %d x %d cells", {boss, a.w, a.h}));
  if (auto m = ARENA_MACHINES.find(boss); m != ARENA_MACHINES.end() && !room.file.has(m->second))
    check.add(room, line, format("%s needs \"%s\"", {boss, m->second}));
  int floor = grid.floor_below(z.x, z.y, 3);
  if (floor < 0 || floor - z.y > 2) check.add(room, z.y + 1, "Z needs rock one or two rows below it");
  for (int d = 1; d <= max(a.up, a.side); d++)
    if ((d <= a.up && closed(grid, z.x, z.y - d)) ||
      (d <= a.side && (closed(grid, z.x - d, z.y) || closed(grid, z.x + d, z.y))))
      return check.add(
        room, z.y + 1, format("%s needs %d open cells above Z and %d to each side", {boss, a.up, a.side}));
  int toward = z.x < grid.w / 2 ? 1 : -1, pads = 0;
  for (int d = 2; d <= 6; d++) pads += grid.floor_below(z.x + d * toward, z.y, 3) >= 0;
  if (!pads) check.add(room, z.y + 1, "the recall pad finds no floor 2 to 6 columns from Z toward the middle");
}
} // namespace

void check_cells(RoomCheck &check, const Room &room) {
  const RoomFile &file = room.file;
  const Grid &grid = file.grid;
  bool sky = place_of(room.id(), file.text("theme"), trim(file.text("inside"))) == Place::OUT;
  if (grid.w < 20 || grid.h < 12)
    check.add(room, 1, "a room has at least 20 x 12 cells, or the view has nothing to show");
  if (things(grid, "PSONn[]").empty()) check.add(room, 1, "nobody can come in: it needs P, S, O, a door, [ or ]");
  for (auto [chars, key] : LINES) {
    size_t cells = things(grid, chars).size(), lines = file.list(key).size();
    if (cells != lines)
      check.add(room, room.line_of(key, lines ? lines - 1 : 0),
        format("there are %d of \"%s\" and %d lines \"%s\"; each has its own, in reading order",
          {cells, chars, lines, key}));
  }
  check_edges(check, room, sky);
  check_things(check, room);
  check_boss(check, room);

  for (size_t n = 0; sky && n < file.list("secret").size(); n++)
    for (const Rec &box : recs(file.line("secret", n), 4))
      for (int x = box.i(0); x <= box.i(2); x++)
        if (grid.floor_below(x, 0) > box.i(1)) {
          check.add(room, room.line_of("secret", n),
            format("the box reaches into the open in column %d, where its rock would hang in the air", {x}));
          break;
        }
  if (std::string flag = file.text("lock_hatches_until");
      !flag.empty() && !file.has("exit_left") && !file.has("exit_right") && flag != "boss_" + file.text("boss"))
    check.add(room, room.line_of("lock_hatches_until"),
      "it shuts the player in: all doors wait for this flag, and no edge leads out");
}

void check_neighbours(RoomCheck &check) {
  constexpr std::string_view WAYS = "door entrance exit_left exit_right";
  std::map<std::string, std::string> bosses;
  std::map<std::string, std::map<std::string, int>> names; // of each world: what its rooms call it, and how many do
  std::map<std::string, int> wilds;
  for (auto &[id, room] : check.rooms) {
    for (const RoomCheck::Line &l : room.lines) {
      if (!among(l.key, WAYS) || l.value == "none") continue;
      auto other = check.rooms.find(l.value);
      if (other == check.rooms.end())
        check.warn(room, l.n, format("there is no room \"%s\" yet", {l.value}));
      else if (auto &back = other->second.lines; std::none_of(back.begin(), back.end(),
                 [&](const RoomCheck::Line &b) { return among(b.key, WAYS) && b.value == id; }))
        check.add(room, l.n, format("nothing in \"%s\" leads back here", {l.value}));
    }
    if (std::string boss = room.file.text("boss"); !boss.empty())
      if (auto [same, fresh] = bosses.try_emplace(boss, id); !fresh)
        check.add(room, room.line_of("boss"), format("%s lives in \"%s\" already", {boss, same->second}));
    std::string name = room.file.text("name");
    names[world_of(id)][name.substr(0, name.find(" - "))]++;
    wilds[world_of(id)] += wild(room);
  }
  for (auto &[id, room] : check.rooms) {
    auto &used = names[world_of(id)];
    std::string name = room.file.text("name"), world = name.substr(0, name.find(" - "));
    for (auto &[other, n] : used)
      if (other != world && n >= used[world])
        check.add(room, room.line_of("name"), format("this world is called \"%s\" in its other rooms", {other}));
  }
  for (const std::string &file : files::list("data/systems", ".json"))
    for (auto &[none, place] : GameState::data("systems/" + file.substr(0, file.size() - 5))["locations"].items()) {
      auto room = check.rooms.find(place("level", ""));
      if (room == check.rooms.end()) continue;
      if (things(room->second.file.grid, "S").empty())
        check.add(room->second, 1, format("one lands here from %s, so it needs the ship S", {place("name", "")}));
      if (std::string kind = place("kind", ""), world = world_of(room->first);
          (kind == "planet" || kind == "moon") && world != "haven" && wilds[world] < 2)
        check.warn(room->second, 0,
          format("%s has %d wild rooms; hunts and finds need two, with 4 creatures each and nobody living there",
            {place("name", ""), wilds[world]}));
    }
}
