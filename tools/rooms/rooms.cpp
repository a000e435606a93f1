#include "tools/rooms/rooms.hpp"
#include "engine/core/files.hpp"

namespace {
std::map<std::string, std::string> packaged() {
  std::map<std::string, std::string> texts;
  for (const std::string &id : all_rooms()) texts[id] = files::read("data/levels/" + id + ".txt").value_or("");
  return texts;
}
} // namespace

RoomCheck::RoomCheck() : RoomCheck(packaged()) {}

RoomCheck::RoomCheck(const std::map<std::string, std::string> &texts) {
  for (auto &[id, text] : texts) rooms[id] = {text, parse_room(id, text), {}};
  for (auto &[id, room] : rooms) {
    check_letters(*this, room);
    check_settings(*this, room);
    check_cells(*this, room);
  }
  check_neighbours(*this);
  check_ways(*this);
  std::sort(faults.begin(), faults.end()); // by room and line
  faults.erase(std::unique(faults.begin(), faults.end()), faults.end());
}

std::string RoomCheck::list(bool grave, const std::string &prefix) const {
  std::string all;
  for (const Fault &f : faults)
    if (f.grave == grave && begins(f.room, prefix))
      all += "data/levels/" + f.room + ".txt:" + (f.line ? std::to_string(f.line) + ":" : "") + " " + f.text + "\n";
  return all;
}

bool closed(const Grid &grid, int x, int y) {
  return x < 0 || y < 0 || x >= grid.w || y >= grid.h || grid.is(x, y, SOLID);
}
bool held_up(const Grid &grid, int x, int y) { return closed(grid, x, y + 1) || grid.at(x, y + 1) == '='; }

std::string at(Cell c) { return format("column %d, row %d", {c.x, c.y}); }

std::vector<Cell> things(const Grid &grid, std::string_view chars) {
  std::vector<Cell> all;
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++)
      if (char c = grid.at(x, y); chars.find(c) != chars.npos)
        if (std::string_view("N|DRB{}").find(c) == std::string_view::npos || grid.run(x, y)) all.push_back({x, y});
  return all;
}

int RoomCheck::Room::line_of(std::string_view key, size_t n) const {
  for (const Line &l : lines)
    if (l.key == key && !n--) return l.n;
  return 0;
}
