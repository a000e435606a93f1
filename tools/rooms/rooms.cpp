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
  std::stable_sort(faults.begin(), faults.end(),
    [](const Fault &a, const Fault &b) { return a.room != b.room ? a.room < b.room : a.line < b.line; });
}

std::string RoomCheck::list(bool grave, const std::string &prefix) const {
  std::string all;
  for (const Fault &f : faults)
    if (f.grave == grave && begins(f.room, prefix))
      all += "data/levels/" + f.room + ".txt:" + (f.line ? std::to_string(f.line) + ":" : "") + " " + f.text + "\n";
  return all;
}
