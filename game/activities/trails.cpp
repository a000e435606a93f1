/*
 * Remembers which rooms he has gone between and finds shortest paths over those links alone. Each
 * move adds a link in that direction only. far_room and way_to both search afresh with paths_from,
 * so a room picked by the one can be reached by the other.
 */
#include "game/activities/trails.hpp"
#include "game/activities/activity.hpp"
#include "game/services/rooms/room_file.hpp"

namespace GameState {
FIELD(Value, links_walked, Value::dict(), PLAIN); // "from>to" to true

namespace {
const Rows<Activity> here{{.key = "trails", .moved = [](const std::string &from, const std::string &to) {
                             if (!from.empty() && !to.empty() && from != to) links_walked.set(from + ">" + to, true);
                           }}};

bool fit(const std::string &room) {
  if (begins(room, "anomaly_") || !room_exists(room)) return false; // a later release may have other rooms
  const RoomFile &file = room_file(room);
  return !file.has("boss") && !file.has("pit") && !file.has("flood") && !file.has("collapse");
}

bool lived_in(const RoomFile &room) { return room.has("shop") || room.has("talk") || room.text("inside") == "home"; }

using Paths = std::map<std::string, std::vector<std::string>>;
Paths paths_from(const std::string &from) {
  std::map<std::string, std::vector<std::string>, std::less<>> ways;
  for (auto &[link, _] : links_walked.items()) {
    size_t at = link.find('>');
    if (at != link.npos) ways[link.substr(0, at)].push_back(link.substr(at + 1));
  }
  Paths paths{{from, {}}};
  std::vector<std::string> next{from};
  // Breadth first, so the first path to a room is a shortest one. By index, since next grows on
  // the way.
  for (size_t i = 0; i < next.size(); i++)
    for (const std::string &to : ways[next[i]])
      if (!paths.contains(to) && fit(to)) {
        paths[to] = paths[next[i]];
        paths[to].push_back(to);
        next.push_back(to);
      }
  return paths;
}
} // namespace

std::string far_room(const std::string &from, int least, int most, bool unpeopled) {
  std::vector<std::string> rooms;
  int furthest = least;
  for (auto &[room, path] : paths_from(from)) {
    int far = int(path.size());
    // The bar rises with each further room: with 2 to 4 allowed and rooms at 2, 3 and 3, the pick
    // is between the last two.
    if (far < furthest || far > most || (unpeopled && lived_in(room_file(room)))) continue;
    if (far > furthest) rooms.clear();
    furthest = far;
    rooms.push_back(room);
  }
  return rooms.empty() ? "" : rnd.pick(rooms);
}
std::vector<std::string> way_to(const std::string &from, const std::string &to) {
  Paths paths = paths_from(from);
  // The path leaves out the start, so its first entry is the next room to enter. From a room to
  // itself it's empty, as it is without a way.
  return to.empty() || !paths.contains(to) ? std::vector<std::string>{} : paths[to];
}
} // namespace GameState
