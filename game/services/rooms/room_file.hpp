// Room files, data/levels/<id>.txt: a grid of cells, a line "@@", then lines of "key: value".
#pragma once
#include "game/services/rooms/grid.hpp"
#include <map>

struct RoomFile {
  std::string id;
  Grid grid;
  // The room's own settings: the last line of a key wins. Keys that may repeat, one line for each thing of a kind in
  // reading order, stand in `lists`.
  std::map<std::string, std::string, std::less<>> meta;
  std::map<std::string, std::vector<std::string>, std::less<>> lists;

  bool has(std::string_view key) const { return meta.contains(key) || lists.contains(key); }
  std::string text(std::string_view key, std::string_view otherwise = "") const;
  double num(std::string_view key, double otherwise = 0) const;
  Color color(std::string_view key, Color otherwise) const;
  const std::vector<std::string> &list(std::string_view key) const;
  std::string line(std::string_view key, size_t n, std::string_view otherwise = "") const; // the n-th of a list
  Value as_value() const; // for the rules, which ask for "boss", "talk", "inside"
};

RoomFile parse_room(std::string id, std::string_view text);
// As it is packaged, each read once: names, rumours, charts and journeys look rooms up without entering them. An
// unknown id answers a small closed room, and says so in the log.
const RoomFile &room_file(const std::string &id);
void set_room(RoomFile room); // one that is in no file: trials
bool room_exists(const std::string &id);
std::vector<std::string> all_rooms();
// What the lodge's rebuilding adds and takes away, as things stand now.
void apply_lodge(RoomFile &room);
