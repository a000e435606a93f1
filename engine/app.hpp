// The program: what a game hands to the platform, the loop, playing from a script, and the same for tests.
#pragma once
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include <optional>

struct Game {
  const char *name = "";       // of the window
  void (*start)() = nullptr;   // services, then the first scene
  void (*finish)() = nullptr;  // before the program ends, however it ends
  void (*settled)() = nullptr; // waits until nothing is being painted: the same script always gives the same pictures
  // What `print` shows where no Fact has the name.
  std::optional<std::string> (*tell)(const std::string &name) = nullptr;
};
extern Game game; // the game's own files define it

int run_program(int argc, char **argv); // the whole of main
void quit(int code = 0);                // at the end of the frame
std::optional<int> quitting();          // the exit code, once somebody asked for the end
int drive(const std::string &file);     // plays from a script; "-" is the standard input

// A word that `--drive` understands:
//   const Rows<Word> here{{"warp", "ROOM", "goes there", [](const std::string &rest) { ...; return ""; }}};
// It answers "" or what is wrong, which ends the run with exit code 2. Printing goes through say().
struct Word {
  const char *key, *usage, *help; // as `help` shows them
  std::string (*run)(const std::string &rest);
};
// Something that `print` knows: {"credits", "what the player owns", [] { return format("%d", {GameState::credits}); }}
struct Fact {
  const char *key, *help;
  std::string (*tell)();
};
void say(const std::string &line);
void play_on(int steps); // for words that have to wait for something

// The game without a player, for tests and scripts: one step and one frame for each 1/60 s, always the same. There is
// one at a time.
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
  void steps(int n, bool seen = true); // the last frame is drawn if it is to be seen; of the others, each sixth
  void hold(const std::string &action), release(const std::string &action); // by the first key that it has
  // These take two steps, as a finger does, and what follows sees what they did.
  void press(const std::string &action);
  void key(int code);
  void type(const std::string &text);
  void tap(double x, double y); // the mouse
  const std::vector<Drawn> &drawn();
  Image picture();

private:
  bool _game;
};
