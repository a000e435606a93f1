// The room check: what is wrong in data/levels, in which line, and how to mend it.
#pragma once
#include "engine/core/core.hpp"
#include "game/side/room/look.hpp"
#include <set>

struct RoomCheck {
  struct Line {
    int n; // in the file, from 1
    std::string key, value;
  };
  struct Room {
    std::string text; // the file as it is
    RoomFile file;
    std::vector<Line> lines;                               // its settings
    int line_of(std::string_view key, size_t n = 0) const; // where the n-th line of this key stands, 0 for nowhere
    const std::string &id() const { return file.id; }
  };
  struct Fault {
    std::string room;
    int line;   // 0 for the file as a whole
    bool grave; // the others may wait, say until a neighbour is built
    std::string text;
    auto operator<=>(const Fault &) const = default;
  };
  std::map<std::string, Room> rooms;
  std::vector<Fault> faults;

  explicit RoomCheck(const std::map<std::string, std::string> &texts); // id to the file's text
  RoomCheck();                                                         // all rooms of the game
  std::string list(bool grave, const std::string &prefix = "") const;  // a line each; of rooms whose ids begin so

  void add(const Room &r, int line, const std::string &text, bool grave = true) {
    faults.push_back({r.id(), line, grave, text});
  }
  void warn(const Room &r, int line, const std::string &text) { add(r, line, text, false); }
};

// Cells of these characters in reading order; a door's or gate's column counts once, by its top cell.
std::vector<Cell> things(const Grid &grid, std::string_view chars);
bool closed(const Grid &grid, int x, int y);  // rock, or a thing as solid; also whatever lies outside
bool held_up(const Grid &grid, int x, int y); // something is to stand on below
std::string at(Cell c);                       // "column 12, row 7"

void check_letters(RoomCheck &check, RoomCheck::Room &room); // settings.cpp
void check_settings(RoomCheck &check, const RoomCheck::Room &room);
void check_cells(RoomCheck &check, const RoomCheck::Room &room); // cells.cpp
void check_neighbours(RoomCheck &check);
void check_ways(RoomCheck &check); // ways.cpp: who gets where, and with what
