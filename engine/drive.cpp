// Playing from a script, line by line.
#include "engine/app.hpp"
#include "engine/core/files.hpp"
#include "engine/ui/ui.hpp"
#include <SDL.h>
#include <cxxabi.h>
#include <fstream>
#include <iostream>

namespace {
App *app;
// Set by "run" and read by the "fps" fact; it stays 0 until a run has been made.
double frame_rate = 0;

// Answers the fault in words, or an empty text when all went well, as every row of the table below
// does. Asking for the action's codes first makes a misspelt name stop the script.
std::string with_action(const std::string &name, void (App::*does)(const std::string &)) {
  if (input::codes(name).empty()) return "there is no action \"" + name + "\"";
  (app->*does)(name);
  return "";
}

// drive() finds a row by the first word of a line and hands the trimmed rest to its function. A
// text that comes back non-empty is a fault and ends the script.
const Rows<Word> words{
  {"run", "STEPS", "so many of 1/60 s, with a frame each",
    [](const std::string &rest) -> std::string {
      int64_t n = whole(rest, -1);
      if (n < 0) return "run takes a number of steps";
      double from = machine::seconds();
      app->steps(int(n));
      // 600 steps in 2 seconds give 300. The lower bound on the time avoids dividing by zero when
      // the clock has not moved.
      frame_rate = n / max(machine::seconds() - from, 1e-6);
      return "";
    }},
  {"hold", "ACTION", "presses it, until it is released",
    [](const std::string &rest) { return with_action(rest, &App::hold); }},
  {"release", "ACTION", "lets go of it", [](const std::string &rest) { return with_action(rest, &App::release); }},
  {"tap", "ACTION", "held for two steps", [](const std::string &rest) { return with_action(rest, &App::press); }},
  {"key", "NAME", "a key of the keyboard, Escape or F1",
    [](const std::string &rest) -> std::string {
      // SDL knows the main Enter key as "Return", and answers 0 for a name it does not know.
      int code = SDL_GetScancodeFromName(rest == "Enter" ? "Return" : rest.c_str());
      if (!code) return "there is no key \"" + rest + "\"";
      app->key(code);
      return "";
    }},
  {"pad", "BUTTON [down|up]", "of a controller: A, Start, LB, Left; down holds it until up",
    [](const std::string &rest) -> std::string {
      auto said = split(rest, " ");
      if (said.size() > 1 && said[1] != "down" && said[1] != "up") return "pad takes a button, and down or up";
      // The order is the meaning: code starts at PAD_BOTTOM for "A" and rises by one for each
      // name, so "LB" is PAD_BOTTOM + 9. Moving a name here changes which button it sends.
      constexpr std::string_view BUTTONS[] = {"A", "B", "X", "Y", "Back", "Guide", "Start", "L3", "R3", "LB", "RB",
        "Up", "Down", "Left", "Right", "LT", "RT"};
      int code = PAD_BOTTOM;
      for (std::string_view b : BUTTONS) {
        // Alone, a button goes through app->key(); with down or up just that one event is sent, so
        // a script must pair them itself.
        if (b == said[0] && said.size() == 1) return app->key(code), "";
        if (b == said[0]) return input::send({.kind = Event::BUTTON, .code = code, .down = said[1] == "down"}), "";
        code++;
      }
      return "there is no button \"" + rest + "\"";
    }},
  {"stick", "left|right X Y", "of a controller, from -1 to 1, down is 1; it stays there until moved",
    [](const std::string &rest) -> std::string {
      auto said = split(rest, " ");
      if (said.size() != 3 || (said[0] != "left" && said[0] != "right"))
        return "stick takes left or right and two numbers";
      // The left stick has axes 0 and 1, the right one 2 and 3: "stick right 0 1" sends 0 on axis
      // 2 and 1 on axis 3.
      int first = said[0] == "left" ? 0 : 2;
      for (int i : {0, 1}) input::send({.kind = Event::AXIS, .code = first + i, .value = real(said[1 + i])});
      return "";
    }},
  {"point", "X Y", "moves the mouse there",
    [](const std::string &rest) -> std::string {
      auto at = split(rest, " ");
      input::send({.kind = Event::MOVE, .at = {real(at[0]), real(at.back())}});
      app->steps(1);
      return "";
    }},
  {"text", "WORDS", "typed, for menus",
    [](const std::string &rest) -> std::string {
      app->type(rest);
      return "";
    }},
  {"click", "X Y", "the mouse, in a view of 1280 x 720",
    [](const std::string &rest) -> std::string {
      auto at = split(rest, " ");
      // NAN as the default marks a word that is no number, and one NAN is enough to make the sum x
      // + y NAN as well.
      double x = real(at[0], NAN), y = real(at.back(), NAN);
      if (at.size() != 2 || std::isnan(x + y)) return "click takes two numbers";
      app->tap(x, y);
      return "";
    }},
  {"wheel", "NOTCHES", "of the mouse, where it is: up, or down with a minus",
    [](const std::string &rest) -> std::string {
      input::send({.kind = Event::WHEEL, .value = real(rest), .at = input::mouse()});
      app->steps(1);
      return "";
    }},
  {"picture", "FILE", "the frame as the player sees it, a PNG",
    [](const std::string &rest) -> std::string {
      Image image = app->picture();
      if (!image.w) return "there is no picture: " + screen::open(game.name, true);
      std::ofstream file(rest, std::ios::binary);
      file << write_png(image);
      // Flushing before the test brings out errors of writing too; a file that failed to open
      // fails here as well.
      return file.flush() ? "" : "\"" + rest + "\" cannot be written";
    }},
  {"reel", "FILE N STEPS", "so many moments, so many steps apart, in one picture",
    [](const std::string &rest) -> std::string {
      constexpr int ACROSS = 3, W = int(VIEW.x) / 2, H = int(VIEW.y) / 2;
      auto w = split(rest, " ");
      // With other than three words the count becomes 0, so w[1] is not touched and the test below
      // refuses the line.
      int n = int(whole(w.size() == 3 ? w[1] : "", 0)), apart = int(whole(w.back(), 0));
      if (n < 1 || apart < 1) return "say where, how many and how far apart: reel out.png 12 10";
      // Rows are rounded up: 12 pictures take 4 rows of three, 13 take 5.
      Image all(ACROSS * W, (n + ACROSS - 1) / ACROSS * H);
      for (int i = 0; i < n; i++) {
        app->steps(apart);
        // Filled left to right, then down: i = 4 lands in the second column of the second row. The
        // steps come first, so the first picture already shows a later moment.
        all.copy(app->picture().resize(W, H), {0, 0, W, H}, {i % ACROSS * W, i / ACROSS * H});
      }
      std::ofstream file(w[0], std::ios::binary);
      file << write_png(all);
      return file.flush() ? "" : "\"" + w[0] + "\" cannot be written";
    }},
  {"print", "NAME", "a field of the player's record, or a fact",
    [](const std::string &rest) -> std::string {
      // Facts come before the game's own answer, so a field of the record with the same name as a
      // fact cannot be printed.
      const Fact *fact = row<Fact>(rest);
      auto value = fact ? fact->tell() : game.tell ? game.tell(rest) : std::nullopt;
      if (!value) return "nothing is known of \"" + rest + "\"";
      say(rest + " = " + *value);
      return "";
    }},
  {"help", "", "all words and facts",
    [](const std::string &) -> std::string {
      // Trimming drops the blank that an empty usage leaves behind the key.
      for (auto &w : rows<Word>()) say(format("  %-22s %s", {trim(format("%s %s", {w.key, w.usage})), w.help}));
      say("\nprint shows a field of the player's record, or one of these:");
      for (auto &f : rows<Fact>()) say(format("  %-22s %s", {f.key, f.help}));
      return "";
    }},
  {"quit", "", "ends here",
    [](const std::string &) -> std::string {
      quit();
      return "";
    }},
};

// Counts the node itself and everything below it, so a leaf gives 1.
int count(const Node &n) {
  int all = 1;
  for (const Node *c : n.children()) all += count(*c);
  return all;
}
const Rows<Fact> facts{
  {"scene", "what kind of node it is",
    []() -> std::string {
      if (!tree.scene) return "none";
      // The demangled name is allocated with malloc, hence the free() below, and is null on
      // failure.
      char *name = abi::__cxa_demangle(typeid(*tree.scene).name(), nullptr, nullptr, nullptr);
      std::string s = name ? name : "";
      std::free(name);
      // Keeps what follows the last colon. Without one, rfind gives npos, and npos + 1 wraps to 0,
      // which keeps the whole name.
      return s.substr(s.rfind(':') + 1);
    }},
  {"focus", "the control that has the keys",
    []() -> std::string {
      UiRoot *ui = ui_under_keys();
      Control *c = ui ? ui->focus() : nullptr;
      return !c ? "none" : !c->text.empty() ? c->text : c->tag;
    }},
  {"fps", "frames a second that this machine managed in the last run", [] { return number(std::round(frame_rate)); }},
  {"nodes", "how many there are", [] { return number(count(tree.root)); }},
};
} // namespace

void say(const std::string &line) { std::cout << line << std::endl; }
// Needs the App that drive() sets up, so it may be called only while a script is running.
void play_on(int steps) { app->steps(steps); }

// Answers the program's exit code: 2 for an unreadable script or a faulty line, otherwise the code
// given on quitting if it isn't 0, then 3 if checks failed, else 0. The name "-" reads the
// standard input.
int drive(const std::string &name) {
  std::ifstream file;
  if (name != "-") file.open(name);
  std::istream &script = name == "-" ? std::cin : file;
  if (!script) {
    std::cerr << name << " cannot be read\n";
    return 2;
  }
  App a({.display = true, .game = true});
  // The App lives on this function's stack, and the words reach it through this pointer, so it
  // must be set before the first line is run.
  app = &a;
  std::string line;
  // Blank lines and comments are counted too, so the number in a fault matches the file.
  for (int n = 1; !quitting() && std::getline(script, line); n++) {
    line = trim(line);
    if (line.empty() || line[0] == '#') continue;
    // A word without a rest has no blank; taking the size instead of npos makes the rest empty,
    // where substr(npos) would throw.
    size_t blank = min(line.find(' '), line.size());
    const Word *word = row<Word>(line.substr(0, blank));
    std::string fault =
      word ? word->run(trim(line.substr(blank))) : "there is no word \"" + line.substr(0, blank) + "\"";
    if (fault.empty()) continue;
    std::cerr << (name == "-" ? "line " : name + ":") << n << ": " << fault << "\n";
    return 2;
  }
  int code = quitting().value_or(0);
  return code ? code : failed_checks() ? 3 : 0;
}
