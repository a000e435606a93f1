// The developer console: a panel that drops over the game, shows its log and takes commands. Whatever log() is told
// stands in it, log(LogKind::GAME, ...) for what happens in the game.
#pragma once
#include "engine/core/core.hpp"

namespace Console {
extern const std::vector<LogLine> &entries; // one line of text each, oldest first
constexpr size_t MAX_LINES = 3000;          // are kept
extern bool is_open;
extern bool only_problems; // the panel leaves out what merely happened
extern bool show_fps;

void start(); // the service joins the tree
void open();
void close(); // before a command leaves the scene
void toggle();
std::string run(const std::string &line); // answers the reply, which is in the log, too

using Words = std::vector<std::string>;
// A command stands in the file of what it acts on:
//   const Rows<Console::Command> here{{"kill", 9, "kill", "Destroy every enemy in the room.", kill_all}};
struct Command {
  const char *key;
  int order; // in `help` and when Tab lists them
  const char *usage, *help;
  std::string (*run)(const Words &args);      // answers the reply, or ""
  Words (*next)(const Words &args) = nullptr; // what Tab offers behind these words
};
} // namespace Console
