// What the letters and settings of a room's file mean. Each has its row in the file of whoever reads it, and the room
// check knows no more than these rows say.
#pragma once
#include "game/side/room/grid.hpp"

struct Level;

// A thing that a character of the grid places:
//   const Rows<Legend> here{{"C", "saves the game and heals", STANDING, "", [](Level &l, const Spot &s) { ... }}};
struct Spot {
  char c;
  Cell cell;        // of a run, its top
  int height = 1;   // cells that a run reaches down
  Vec2 at;          // the cell's middle, the run's middle, or where somebody stands
  std::string line; // the thing's own line in the file, if it has one, and which one that is
  int n = 0;
  std::string key; // under which the room remembers that it was taken, opened or broken
};
struct Legend {
  const char *key;       // one character
  const char *help = ""; // what it is, for whoever writes rooms
  int bits = 0;
  const char *list = ""; // the n-th of these things has the n-th line of this list
  void (*make)(Level &level, const Spot &spot) = nullptr;
};
enum LegendFlags {
  SAVED = 1,   // not placed once its key is in `collected`; whoever takes or breaks it writes the key
  RUN = 2,     // one thing for a whole column of the character
  STANDING = 4 // on the floor below
};

// Fields of a record of a machine's line, "5,12,4,2.5;9,12,4": those left out take the default.
struct Rec {
  std::vector<std::string> fields;
  int i(size_t n, int otherwise = 0) const { return int(r(n, otherwise)); }
  double r(size_t n, double otherwise = 0) const { return n < fields.size() ? real(fields[n], otherwise) : otherwise; }
  std::string w(size_t n, const char *otherwise = "") const { return n < fields.size() ? fields[n] : otherwise; }
  int sign(size_t n) const { return i(n, 1) < 0 ? -1 : 1; }
  Vec2 mid(size_t n = 0) const { return Cell{i(n), i(n + 1)}.centre(); }
  Vec2 foot(size_t n = 0) const { return Cell{i(n), i(n + 1)}.foot(); }
};
struct Recs : std::vector<Rec> {
  std::string text; // as it stands in the file
};
Recs recs(const std::string &text, size_t least); // split at ";", then at "," and blanks; short ones are left out

// Where a machine fits, in cells.
struct Site {
  std::vector<Rect> open;    // no rock in there
  std::vector<Rect> rock;    // in each of its columns there is some
  std::vector<Rect> carries; // the explorer gets anywhere in there with it
};

// A setting of a room's file: {"hammers", "x y rise>=1 seconds>=2.5 phase?: pound the ground in turns", 126, build}.
//
// Its form has a word for each field, then what it does, for whoever writes rooms. "x" and "y" are a column and a row,
// "#" a colour, "$theme" one of the words for themes, anything else a number, at least the one after ">=". "?" marks
// what may be left out, "..." any number of further fields, "|" free text. A last "+" means a line for each such thing.
struct Mech {
  const char *key, *form;
  double order = 0;
  void (*build)(Level &level, const Recs &recs) = nullptr; // unset: others read it, {"theme", "$theme"}
  Site (*site)(const Rec &r) = nullptr;
};
size_t fields_needed(std::string_view form); // how many a record has at least
