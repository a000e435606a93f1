// What the letters and settings of a room's file mean. Each has its row in the file of whoever reads it, and the room
// check knows no more than these rows say: `./rooms keys` prints them.
#pragma once
#include "game/services/data_keys.hpp"
#include "game/services/rooms/room_file.hpp"

struct Level;
struct Node;
Node &node_of(Level &level); // for those who only add to it

// A record of fields, "5,12,4,2.5": those left out take the default.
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

// Where a machine fits, in cells. Over its top row a room goes on as it begins.
struct Site {
  std::vector<Rect> open = {};    // no rock in there
  std::vector<Rect> rock = {};    // in each of its columns there is some, or a ledge
  std::vector<Rect> carries = {}; // the explorer's feet get anywhere in there with it

  // Where it throws or blows him up he has only his jump in mid-air; some air bears nobody without wings.
  enum How { STANDS, FLIES, GLIDES } how = STANDS;
};
std::vector<Rect> along(Cell from, Cell to, int high = 1); // a straight way, so many rows over it

// For what a site can't say: is it wrong in this room, and why? "" if it isn't.
using KeyRule = std::string (*)(const RoomFile &room, const Rec &r);
bool closed(const Grid &grid, int x, int y);  // rock, or a thing as solid; also whatever lies outside
bool held_up(const Grid &grid, int x, int y); // something is to stand on below
std::vector<Cell> things(const Grid &grid, std::string_view chars); // in reading order; a run counts once, by its top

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
  Site (*site)(const Rec &r) = nullptr; // of a record "x,y"; it carries no further than rock lets it
  KeyRule wrong = nullptr;              // of the same: "has no switch"
};
enum LegendFlags {
  SAVED = 1,     // not placed once its key is in `collected`; whoever takes or breaks it writes the key
  RUN = 2,       // one thing for a whole column of the character
  STANDING = 4,  // on the floor below
  GROUNDED = 8,  // has something to stand on right below
  CREATURE = 16, // kept from the ways in
  WAY_IN = 32
};
const Legend *legend(char c); // or nothing

// The lines of a list belong to its things in reading order, but for those that say where theirs stands: "14,7 ...", or
// "left jungle_gate" of a door. Puts them in the order of the things, with a blank one where a thing has none, and
// answers which each was.
std::vector<size_t> match_lines(const Grid &grid, std::string_view list, std::vector<std::string> &lines);

// A setting of a room's file: {"hammers", "x y rise>=1 seconds>=2.5 phase?: pound the ground in turns", build}.
//
// Its form has a word for each field, then what it does, for whoever writes rooms. "x" and "y" are a column and a row,
// "#" a colour, "hall/cave" one of these words, "$prop" one that a row of `WordList` has, "$" any word, "$way" a room
// that leads back here, anything else a number, at least the one after ">=" and at most the one after "<=".
// "?" marks what may be left out, "y..." any number of them, "..." any further words. "|" is free text, "|speech" what
// people say. "@boss" means that it does nothing without the setting "boss". A last "+" means a line for each thing.
struct RoomSetting {
  const char *key, *form;
  void (*build)(Level &level, const Recs &recs) = nullptr; // unset: others read it, {"theme", "$theme"}
  Site (*site)(const Rec &r) = nullptr;
  KeyRule wrong = nullptr;
  bool many() const; // a line for each thing
};

struct KeyForm { // of a setting, read
  struct Field {
    std::string name;
    bool may_miss = false, more = false;
    double least = -INFINITY, most = INFINITY;
  };
  std::vector<Field> fields;
  std::string text, with, help; // what kind of text follows the fields; the setting that it needs
  size_t needed = 0;            // fields
  explicit KeyForm(std::string_view form);
};
