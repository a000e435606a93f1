/*
 * Builds a map of flag bits over a room's cells from its grid and its settings, so that whoever
 * places something can test one cell. lie_of starts with the grid that machine_cells returns, then
 * hands it on to roll and shine and adds the rest itself. After that first step bits are only
 * added, so one cell can carry several. loose_boards stands apart and reads just the grid and two
 * lists.
 */
#include "game/services/rooms/lie.hpp"
#include "game/services/rooms/keys.hpp"

// Boxes may have fractions, and a cell that is partly covered counts: from 2.5 to 3.5 takes rows 2
// and 3.
PerCell<char> machine_cells(const RoomFile &room, std::string_view keys) {
  const Grid &g = room.grid;
  PerCell<char> all(g);
  for (const RoomSetting &m : rows<RoomSetting>()) {
    if (!m.site || !room.has(m.key) || !(keys.empty() || among(m.key, keys))) continue;
    // Repeated lines are joined so that one pass over the records serves both kinds of setting.
    std::string text = m.many() ? join(room.list(m.key), ";") : room.text(m.key);
    for (const Rec &r : recs(text, KeyForm(m.form).needed)) {
      Site s = m.site(r);
      for (Rect box : s.open)
        for (int y = int(max(box.y, 0)); y < min(box.bottom(), g.h); y++)
          for (int x = int(max(box.x, 0)); x < min(box.right(), g.w); x++) all(x, y) = MACHINE;
      for (Rect box : s.rock) // it stands on that, hangs from it or pours down to it, all the way there
        for (int x = int(max(box.x, 0)); x < min(box.right(), g.w); x++)
          for (int y = int(max(box.y, 0)); y < min(box.bottom(), g.h) && !closed(g, x, y); y++) all(x, y) = MACHINE;
    }
  }
  return all;
}

std::vector<Rect> loose_boards(const RoomFile &room) {
  const Grid &g = room.grid;
  std::vector<Rect> hung, all;
  // Only what stands before the first "|" holds the corners. Both corners are inclusive, hence the
  // + 1: from 3 to 6 is 4 cells wide.
  for (const char *list : {"mural", "window"})
    for (const std::string &line : room.list(list))
      for (const Rec &r : recs(split(line, "|")[0], 5))
        hung.push_back(Rect{r.r(1), r.r(2), r.r(3) - r.r(1) + 1, r.r(4) - r.r(2) + 1}.grow(.5));
  auto holds = [&](int x, int y) {
    return closed(g, x, y) || std::string_view("Nn:").find(g.at(x, y)) != std::string_view::npos;
  };
  // The first and last rows are left out, as the search for ":" looks one row up and down.
  for (int y = 1; y < g.h - 1; y++)
    for (int x = 0; x < g.w; x++) {
      // A run is taken at its left end only, so each is judged once and whole.
      if (g.at(x, y) != '=' || g.at(x - 1, y) == '=') continue;
      Rect run(x, y, 1, 1);
      while (g.at(int(run.right()), y) == '=') run.w++;
      bool held = holds(x - 1, y) || holds(int(run.right()), y);
      for (int i = x; i < run.right(); i++) held |= g.at(i, y - 1) == ':' || g.at(i, y + 1) == ':';
      for (Rect r : hung) held |= r.meets(run);
      if (!held) all.push_back(run);
    }
  return all;
}

// From where it comes loose a stone rolls downhill, and on until a wall stops it.
static void roll(const Grid &g, Cell from, PerCell<char> &all) {
  // The last open row above the ground, or g.h where the column has no ground.
  auto floor = [&](int x, int y) {
    while (y < g.h && !closed(g, x, y + 1)) y++;
    return y;
  };
  // Rows grow downwards, so the larger floor is the lower one. If both sides are level it goes
  // left.
  int way = floor(from.x + 4, from.y - 1) > floor(from.x - 4, from.y - 1) ? 1 : -1;
  for (int x = from.x, y = from.y; x >= 0 && x < g.w; x += way) {
    // The second test has already lifted y by one, so the stone goes on from the top of the step.
    // Two closed cells are a wall.
    if (closed(g, x, y) && closed(g, x, --y)) return; // over a low step it jumps
    y = floor(x, y);
    for (int up : {0, 1})
      if (all.in(x, y - up)) all(x, y - up) |= ROLLS;
  }
}

// Where the light of its gems may run, however somebody turns the mirrors.
static void shine(const RoomFile &room, PerCell<char> &all) {
  // The order matters below: way ^ 1 swaps 0 with 1 and 2 with 3, 3 - way swaps 0 with 3 and 1
  // with 2. Those are the turns at the two slants of a mirror.
  constexpr Cell WAYS[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
  struct Ray {
    Cell at;
    int way;
  };
  PerCell<char> mirrors(room.grid), lit(room.grid); // lit: a bit for each way
  for (const Rec &r : recs(room.text("mirrors"), 2))
    if (mirrors.in(r.i(0), r.i(1))) mirrors(r.i(0), r.i(1)) = true;
  std::vector<Ray> rays;
  for (const Rec &r : recs(room.text("beam"), 3)) rays.push_back({{r.i(0), r.i(1)}, mod(r.i(2), 4)});
  while (!rays.empty()) {
    auto [c, way] = rays.back();
    rays.pop_back();
    // A cell already lit in this direction ends the ray. Without that, light going round between
    // mirrors would never stop.
    if (!lit.in(c.x, c.y) || closed(room.grid, c.x, c.y) || lit.at(c) & 1 << way) continue;
    lit(c.x, c.y) |= char(1 << way), all(c.x, c.y) |= ROLLS;
    // Without a mirror only the straight way passes the test, with one only the two turns do: way
    // 0 goes on as 1 and 3.
    for (int to : {way, way ^ 1, 3 - way})
      if ((to == way) != bool(mirrors.at(c))) rays.push_back({{c.x + WAYS[to].x, c.y + WAYS[to].y}, to});
  }
}

PerCell<char> lie_of(const RoomFile &room) {
  const Grid &g = room.grid;
  PerCell<char> all = machine_cells(room);
  for (const Rec &r : recs(room.text("rockslide"), 3)) roll(g, {r.i(0), r.i(1)}, all);
  for (const Rec &r : recs(room.text("swale"), 2)) // all that grows there burns
    for (int x = max(min(r.i(0), r.i(1)), 0); x <= min(max(r.i(0), r.i(1)), g.w - 1); x++)
      for (int y = 0; y < g.h && !closed(g, x, y); y++) all(x, y) |= ROLLS;
  shine(room, all);
  auto takes = [&](int x, int y, Lie how) {
    if (all.in(x, y)) all(x, y) |= how;
  };
  // The count is inclusive: 3 in the third field takes four columns, each two cells high.
  for (const Rec &r : recs(room.text("fell"), 4)) // it will lie there, or does
    for (int i = 0; i <= r.i(2); i++)
      for (int up : {0, 1}) takes(r.i(0) + i * r.sign(3), r.i(1) - up, ROLLS);
  for (bool wheel = false; const Rec &r : recs(room.text("sluice"), 2)) // the first is its water
    if (std::exchange(wheel, true))
      for (int side : {-1, 0, 1}) takes(r.i(0) + side, r.i(1), MACHINE);
  for (const std::string &line : room.list("hollow"))
    for (const Rec &r : recs(line, 4))
      for (int y = max(r.i(1), 0); r.w(4) != "rock" && y <= min(r.i(3), g.h - 1); y++)
        for (int x = max(r.i(0), 0); x <= min(r.i(2), g.w - 1); x++) all(x, y) |= HOUSED;
  // g.h stands for no liquid, since no row lies below it.
  int wet = g.h, floods = g.h; // the last rows above what fills the whole room up to a line
  for (const char *key : {"river", "dunesea", "bog", "frostlake", "tide", "sluice"})
    for (const Rec &r : recs(room.text(key), 1)) {
      bool moves = among(key, "tide sluice");
      // The larger row is the lowest level, below which it is always wet; the smaller is the
      // highest. "tide: 20 14" gives FLOODS from row 15 and WET as well from row 21.
      wet = min(wet, moves ? max(r.i(0), r.i(1)) : r.i(0));
      floods = min(floods, moves ? min(r.i(0), r.i(1)) : r.i(0));
      if (moves) break; // the wheels that turn it follow
    }
  for (int x = 0; x < g.w; x++)
    for (int y = 0, roof = 0; y < g.h; y++) {
      char &is = all(x, y);
      if (y > wet || g.at(x, y) == '~' || g.at(x, y) == 'L') is |= WET;
      if (y > floods) is |= FLOODS;
      if (roof) is |= ROOFED;
      // Set after the test above, so a closed cell roofs what is under it but not itself.
      roof |= closed(g, x, y);
    }
  return all;
}
