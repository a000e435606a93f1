// What hunts and activities are told, and what they have to tell. Nobody knows one by name: it is a file in
// game/activities that ends with its rows.
#pragma once
#include "engine/core/rows.hpp"
#include <cstdint>
#include <string>

struct Activity {
  const char *key;
  double order = 0; // of those who hear the same news
  void (*jumped)(const std::string &system) = nullptr;
  void (*landed)(const std::string &place) = nullptr; // what held for the last landing is forgotten by then
  void (*moved)(const std::string &from, const std::string &to) = nullptr; // he takes a way to another room
  void (*arrived)(const std::string &room, bool first) = nullptr;          // each room built; first: of this landing
  void (*lifted)() = nullptr;                                              // he leaves for space
  void (*grown)(int64_t from) = nullptr;                                   // hunter levels gained
  void (*renewed)() = nullptr;                                             // New Game+ begins
  void (*saving)() = nullptr;                                              // into a slot
  void (*leaving)() = nullptr; // he is about to go, whichever way: on foot, by a beam, with the whole game
};
template <class... A, class... B> void tell(void (*Activity::*what)(A...), const B &...news) {
  for (const Activity &a : rows<Activity>())
    if (a.*what) (a.*what)(news...);
}

struct Telling {
  const char *key;
  double order;
  std::string (*say)(); // "": nothing
};
struct HuntNote : Telling {};  // a sentence of the journal about what is under way
struct HavenNews : Telling {}; // a part of what one hears on landing at Haven: "Pip is back with a haul"
