// Garrow's tales, the old watch's log, and the door under the lodge.
#pragma once
#include "engine/core/core.hpp"

namespace GameState {
struct Fable {
  const char *id, *name;
  int level;             // from which on he tells it
  const char *traits[2]; // of the beast
  const char *retold;    // its second one, once the tales were told anew
  Color color;
  const char *tale; // with the world in it
};
std::vector<const Fable *> fables();     // all whose skulls are kept
const Fable *fable_hunted();             // told, and not ended
std::string fable_slain(const Fable &f); // pays, and answers what is said
int watch_pages();                       // of the log, found
bool cellar_open();
std::string door_shut(const std::string &target); // why a room's door won't open, or ""
} // namespace GameState
