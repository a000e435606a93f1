// The key to a room's picture: its cells with their numbers, where its ways lead, and what can be reached by whoever
// jumps twice, or only with what is found later.
#include "game/fx/contact.hpp"
#include "tools/rooms/rooms.hpp"

// Draws the room as a grid of small squares, coloured by what reach says of each open cell: 2 is
// green, any other number but 0 blue, and 0 red. A closed cell is drawn as rock whatever its
// reach. Wide rooms are cut into strips, which part draws one by one with the room's own column
// numbers, and contact::column joins them.
Image plan_of(const RoomFile &room, const PerCell<int> &reach) {
  constexpr double CELL = 12, RIM = 26, FOOT = 18;
  constexpr Color ROCK = "#2a2e38", NOW = "#3c5a48", LATER = "#3a4a78", NEVER = "#5a3038", INK_ = "#e8ecf4";
  const Grid &grid = room.grid;
  auto part = [&](int from, int to) { // a picture is no wider than the view
    Vec2 size{RIM + CELL * (to - from), RIM + CELL * grid.h + FOOT};
    return contact::drawing(size, 1, [&](Draw &d) {
      d.rect({{}, size}, "#14161e");
      for (int y = 0; y < grid.h; y++) {
        if (y % 5 == 0) d.text(std::to_string(y), {2, RIM + CELL * y}, {.size = 10, .color = INK_});
        for (int x = from; x < to; x++) {
          Rect cell{RIM + CELL * (x - from), RIM + CELL * y, CELL - 1, CELL - 1};
          char c = grid.at(x, y);
          d.rect(cell, closed(grid, x, y) ? ROCK : reach.at(x, y) == 2 ? NOW : reach.at(x, y) ? LATER : NEVER);
          if (c != ' ' && c != '#') d.text(std::string(1, c), cell.at() + Vec2{3, 0}, {.size = 10, .color = INK_});
        }
      }
      for (int x = from; x < to; x++)
        if (x % 5 == 0) d.text(std::to_string(x), {RIM + CELL * (x - from), RIM - 13}, {.size = 10, .color = INK_});
      auto name = [&](const char *list, std::string_view letters) {
        size_t n = 0;
        // The count n goes on for letters outside this strip too, or a later strip would give its
        // doors the names of earlier ones.
        for (Cell c : things(grid, letters))
          if (std::string to_room = room.line(list, n++); c.x >= from && c.x < to) {
            // About 7 pixels a letter keep the name inside the right edge: in a strip 266 wide,
            // ten letters begin at 196 at the latest. A name too long for that begins at RIM.
            double x = min(RIM + CELL * (c.x - from + 1.5), size.x - 7 * double(to_room.size()));
            d.text(to_room, {max(x, RIM), RIM + CELL * (c.y - 1)}, {.size = 10, .color = "#ffe08a"});
          }
      };
      name("door", "N"), name("entrance", "n");
      d.text("green: with a double jump   blue: only with what is found later   red: never", {RIM, size.y - 14},
        {.size = 10, .color = INK_});
    });
  };
  constexpr int WIDE = 100;
  std::vector<Image> parts;
  for (int x = 0; x < grid.w; x += WIDE) parts.push_back(part(x, int(min(x + WIDE, grid.w))));
  return contact::column(parts);
}
