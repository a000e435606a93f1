// The beginning of a room: a closed frame with its doors, and the settings that its world's other rooms have.
#include "engine/core/files.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/worlds.hpp"
#include "tools/rooms/rooms.hpp"

// What said gives wins over what the world's other rooms have, except name, which is always made
// here. A repeated key keeps its last value.
std::string begin_room(const std::string &id, Cell size, const std::vector<std::pair<std::string, std::string>> &said) {
  constexpr int FLOOR = 3, SIDE = 4, DOOR = 3, HIGH = 2; // the sides end so far below the top, under the sky
  std::map<std::string, std::string> settings, doors;
  for (auto &[key, value] : said) (key == "left" || key == "right" ? doors : settings)[key] = value;
  // The contains test comes first because operator[] would add an empty inside, which would then
  // be written out below.
  bool sky = !settings.contains("inside") || settings["inside"] == "out";

  std::string world = worlds::of(id);
  settings["name"] = GameState::location(world)("name", title_case(world)) + " - " +
    title_case(id.size() > world.size() ? id.substr(world.size() + 1) : id);
  // try_emplace keeps what is there, so the first room that has a key settles it, and different
  // keys may come from different rooms. The fallback theme has to come after this loop, or it
  // would block a borrowed one.
  for (const std::string &other : all_rooms())
    if (worlds::of(other) == world)
      for (const char *key : {"theme", "ground", "sky", "music"})
        if (const RoomFile &r = room_file(other); r.has(key)) settings.try_emplace(key, r.text(key));
  settings.try_emplace("theme", "jungle");

  std::string text;
  for (int y = 0; y < size.y; y++) {
    bool floor = y >= size.y - FLOOR, roof = !sky && !y;
    std::string row(size_t(size.x), floor || roof ? '#' : ' ');
    for (auto [x, side, wide] : {std::tuple{0, "left", SIDE}, {size.x - SIDE, "right", SIDE}}) {
      if (floor || y < (sky ? HIGH : 0)) continue;
      // With 20 rows the floor takes rows 17 to 19 and a door opens rows 14 to 16.
      bool door = doors.contains(side) && y >= size.y - FLOOR - DOOR;
      for (int i = 0; i < wide; i++) row[size_t(x + i)] = door ? ' ' : '#';
      if (door) row[x ? size_t(size.x - 1) : 0] = 'N';
    }
    text += row + "\n";
  }
  text += "@@\n";
  // Erased once written, so that the next loop doesn't repeat them.
  for (const char *first : {"name", "theme", "ground", "sky"})
    if (settings.contains(first)) text += std::string(first) + ": " + settings[first] + "\n", settings.erase(first);
  for (auto &[key, value] : settings) text += key + ": " + value + "\n";
  for (auto &[side, room] : doors) text += "door: " + side + " " + room + "\n";
  return text;
}
