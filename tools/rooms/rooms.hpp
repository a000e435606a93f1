// The room check: what is wrong in data/levels, in which line, and how to mend it. What letters and settings mean
// stands in their rows (game/services/rooms/keys.hpp); what follows from all rooms together is asked here.
#pragma once
#include "engine/render/image.hpp"
#include "game/services/rooms/keys.hpp"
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

  // Id to the file's text. All of them are checked, with the journey through them; or those whose ids begin with
  // `only`, each by itself, as by somebody who has all that can be found. That is quick.
  explicit RoomCheck(const std::map<std::string, std::string> &texts, const std::string &only = "");
  static std::map<std::string, std::string> game(); // the rooms of the game
  std::string list(bool grave) const;               // a line each

  void add(const Room &r, int line, const std::string &text, bool grave = true) {
    faults.push_back({r.id(), line, grave, text});
  }
  void warn(const Room &r, int line, const std::string &text) { add(r, line, text, false); }
};

size_t typos(const std::string &word, const std::string &other); // letters to change, add or leave out
std::string nearest(const std::string &word, const std::vector<std::string> &known);
bool is_color(const std::string &text);
std::string at(Cell c);                                    // "column 12, row 7"
bool is_way(const std::string &key);                       // a setting that says where one gets from here
std::string misplaced(const Grid &grid, const Site &site); // what is in its way, or missing
std::string shown(const KeyForm &form, bool records);      // "x,y,length[,phase]"

// What rooms and documents name, by the `WordList` that knows it. "mod:hornbeam" names the Hornbeam, too.
struct Mentioned : std::map<std::string, std::set<std::string>> {
  void add(const std::string &list, const std::string &name) {
    (*this)[list].insert(name);
    if (size_t colon = name.find(':'); colon != name.npos)
      (*this)[name.substr(0, colon)].insert(name.substr(colon + 1));
  }
};
// What is wrong in the documents, "data/jobs.json:12: ..." each.
std::vector<std::string> document_faults(Mentioned *named = nullptr);
std::vector<std::string> document_faults(const std::string &path, const std::string &text, Mentioned *named = nullptr);

int tell_unmet(); // what was built, and nothing brings to a player

void check_letters(RoomCheck &check, RoomCheck::Room &room); // settings.cpp
void check_settings(RoomCheck &check, const RoomCheck::Room &room);
void check_cells(RoomCheck &check, const RoomCheck::Room &room); // cells.cpp
void check_lie(RoomCheck &check, const RoomCheck::Room &room);   // lie.cpp: what stands where it shouldn't
void check_neighbours(RoomCheck &check);
void check_journey(RoomCheck &check); // ways.cpp: who gets where, and with what
void check_alone(RoomCheck &check, const RoomCheck::Room &room);
PerCell<int> reach_in(RoomCheck &check, const RoomCheck::Room &room); // 2 with a double jump, 1 with later finds

// For authors.
std::string begin_room(const std::string &id, Cell size, const std::vector<std::pair<std::string, std::string>> &said);
std::string lazy_run(const std::string &id); // what somebody meets who holds one key
struct WayIn {
  std::string entry; // as rooms know it: "left", "door:jungle_gate"; "" for the ship
  Cell at;           // beside it
};
std::vector<WayIn> ways_of(const RoomFile &room);
std::string play_room(const std::string &id);       // from each way in to each way out, with the keys
int stroll(const std::string &place, int landings); // many landings, with what comes on each
int follow_road();                                  // what one has at each landing
Image plan_of(const RoomFile &room, const PerCell<int> &reach);
