// The program: what a game hands to the platform, the loop, playing from a script, and the same for tests.
#pragma once
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"

struct Game { // the game fills one in, in its main.cpp
  const char *name = "";    // of the window and the player's folder
  const char *version = "";
  void (*start)() = nullptr;  // services, then the first scene
  void (*finish)() = nullptr; // before the program ends, however it ends
};
extern Game game;

int run_program(int argc, char **argv); // the whole of main
void quit(int code = 0);                // at the end of the frame

// A word that `--drive` understands: const Rows<Word> here{{"warp", [](const std::string &rest) { ...; return ""; }}};
// It answers "" or what is wrong, which ends the run. Printing goes through say().
struct Word {
  const char *key;
  std::string (*run)(const std::string &rest);
};
// Something that `print` knows: {"credits", [] { return format("%d", {GameState::credits}); }}
struct Fact {
  const char *key;
  std::string (*tell)();
};
void say(const std::string &line);

// The game without a player, for tests and scripts: one step and one frame for each 1/60 s, always the same.
struct App {
  struct How {
    bool display = false; // draws into a hidden picture
    bool game = false;    // starts the game's services and first scene
    uint64_t seed = 1;
  };
  App() : App(How{}) {}
  explicit App(How how);
  ~App(); // everything is cleared, so that the next test starts anew
  void run(double secs);
  void steps(int n);
  void press(const std::string &action); // held for two steps, as a finger does
  void hold(const std::string &action), release(const std::string &action);
  void key(int code);
  void type(const std::string &text);
  void tap(double x, double y); // the mouse
  const std::vector<Drawn> &drawn();
  Image picture();
};
