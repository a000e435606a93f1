/*
 * Runs the room checks over a set of texts and gathers the faults they find. Each room is parsed
 * and its letters checked before anything else, as this also fills the lines that the settings'
 * check reads. Checks of single rooms follow, then those across rooms. Faults are sorted before
 * repeats are dropped, since std::unique sees only neighbours.
 */
#include "tools/rooms/rooms.hpp"
#include "engine/core/files.hpp"

std::map<std::string, std::string> RoomCheck::game() {
  std::map<std::string, std::string> texts;
  for (const std::string &id : all_rooms()) texts[id] = files::read("data/levels/" + id + ".txt").value_or("");
  return texts;
}

RoomCheck::RoomCheck(const std::map<std::string, std::string> &texts, const std::string &only) {
  for (auto &[id, text] : texts) {
    Room &room = rooms[id] = {text, parse_room(id, text), {}};
    check_letters(*this, room);
  }
  for (auto &[id, room] : rooms)
    if (begins(id, only)) {
      check_settings(*this, room);
      check_cells(*this, room);
      check_lie(*this, room);
      if (!only.empty()) check_alone(*this, room);
    }
  check_neighbours(*this);
  if (only.empty()) check_journey(*this);
  std::erase_if(faults, [&](const Fault &f) { return !begins(f.room, only); });
  std::sort(faults.begin(), faults.end()); // by room and line
  faults.erase(std::unique(faults.begin(), faults.end()), faults.end());
}

std::string RoomCheck::list(bool grave) const {
  std::string all;
  for (const Fault &f : faults)
    if (f.grave == grave)
      all += "data/levels/" + f.room + ".txt:" + (f.line ? std::to_string(f.line) + ":" : "") + " " + f.text + "\n";
  return all;
}

std::string at(Cell c) { return format("column %d, row %d", {c.x, c.y}); }

int RoomCheck::Room::line_of(std::string_view key, size_t n) const {
  // `n` counts down only on lines with this key, so 1 finds the second of them.
  for (const Line &l : lines)
    if (l.key == key && !n--) return l.n;
  return 0;
}
