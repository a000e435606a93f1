// A case for each of many things, so that many processes share them and a fault names its thing:
//   const Rows<Each> here{{"nobody gets stuck in", all_rooms, [](const std::string &room) { ... }}};
// By the day only some of them run: those that the change at hand touches, and a few others. `./test --all` runs all.
#pragma once
#include "game/services/rooms/keys.hpp" // keys_of

// Built with memory checks: all is much slower, and the same played again finds nothing new.
#ifdef __SANITIZE_ADDRESS__
constexpr bool CHECKS = true;
#else
constexpr bool CHECKS = false;
#endif

struct Each {
  const char *key; // what is tested; the thing's name follows
  std::vector<std::string> (*things)();
  void (*test)(const std::string &thing);
  bool again = false; // others play there, too: with memory checks they are enough
};
