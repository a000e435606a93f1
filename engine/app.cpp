/*
 * Runs the game in a window by the real clock, or in fixed steps for tests. run_program reads the
 * options and sets up the signals, then calls play_in_window or drive. quit() and signals only
 * leave a number; quitting() makes one exit code of them, which the loops look at between frames.
 * The window and App share end() for tearing down, and it also takes back what quit() asked.
 */
#include "engine/app.hpp"
#include "engine/audio/audio.hpp"
#include "engine/core/claim.hpp"
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include <SDL.h>
#include <csignal>
#include <dlfcn.h>
#include <thread>

namespace {
std::optional<int> asked;
volatile std::sig_atomic_t signalled = 0;

// finish goes first, while the scene tree, sound and window are still there. An App made without
// the game passes false, and finish is left out.
void end(bool whole_game) {
  if (whole_game && game.finish) game.finish();
  tree.ending = true;
  tree.clear();
  tree.ending = false;
  input::release_all();
  input::sees = nullptr;
  input::quit_asked = input::left_alone = nullptr;
  audio::close();
  screen::close();
  asked = {};
}

void wait(double secs) { std::this_thread::sleep_for(std::chrono::duration<double>(secs)); }

bool minimised() { return SDL_GetWindowFlags(static_cast<SDL_Window *>(screen::window())) & SDL_WINDOW_MINIMIZED; }

// An unknown display is -1, which max turns into the first one. Where SDL knows no rate, STEP has
// to do.
double frame_time() {
  SDL_DisplayMode mode;
  int display = SDL_GetWindowDisplayIndex(static_cast<SDL_Window *>(screen::window()));
  return SDL_GetCurrentDisplayMode(max(display, 0), &mode) == 0 && mode.refresh_rate > 0 ? 1. / mode.refresh_rate
                                                                                         : STEP;
}

// Events are read right before the steps and drawing follows them at once: a key is seen in the very next frame.
void play() {
  double last = machine::seconds();
  while (!quitting()) {
    input::pump();
    double t = machine::seconds();
    if (minimised()) { // the game stands still
      audio::rest(true);
      while (minimised() && !quitting()) wait(.05), input::pump();
      audio::rest(false);
      // Without this the next t - last would hold the whole time spent minimised.
      last = machine::seconds();
      continue;
    }
    tree.advance(t - last);
    audio::advance(t - last);
    last = t;
    screen::draw();
    // The screen holds the frame back until it is shown. Where it does not, the processor would run hot for nothing.
    double left = frame_time() - (machine::seconds() - t);
    // At 60 Hz a frame is 16.7 ms. If drawing is done after 3 ms, 13.7 are left and it sleeps;
    // after 16 ms only .7 are left, less than a tenth, and a sleep could miss the next frame.
    if (left > .1 * frame_time()) wait(left);
  }
}

// At a logout the X server may go first, and its library ends the program wherever that is.
void save_when_display_goes() {
  // RTLD_NOLOAD finds only a library that is loaded already, so this has to follow screen::open.
  void *x = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
  auto call = x ? reinterpret_cast<void *(*)(int (*)(void *))>(dlsym(x, "XSetIOErrorHandler")) : nullptr;
  if (!call) return;
  call([](void *) -> int {
    if (game.finish) game.finish();
    std::_Exit(1);
  });
}

int play_in_window() {
  if (!claim(user::folder())) {
    std::string told = format("%s is already running.", {game.name});
    std::fprintf(stderr, "%s\n", told.c_str());
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, game.name, told.c_str(), nullptr);
    return 1;
  }
  std::string fault = screen::open(game.name, false);
  if (!fault.empty()) {
    std::fprintf(stderr, "%s\n", fault.c_str());
    return 1;
  }
  audio::open();
  save_when_display_goes();
  input::quit_asked = [] { quit(); };
  if (game.start) game.start();
  play();
  // Read before end(), which empties asked. There is a value, since play() returns only once
  // quitting() has one.
  int code = *quitting();
  end(true);
  return code;
}
} // namespace

void quit(int code) { asked = code; }
// A signal wins over quit(). The code is the shell's: SIGTERM is 15 and gives 143.
std::optional<int> quitting() { return signalled ? 128 + signalled : asked; }

int run_program(int argc, char **argv) {
  std::string script;
  for (int i = 1; i < argc; i += 2) {
    std::string_view option = argv[i];
    if (i + 1 < argc && option == "--drive") {
      script = argv[i + 1];
    } else if (i + 1 < argc && option == "--user-dir") {
      user::set_folder(argv[i + 1]);
    } else {
      std::fprintf(stderr, "\"%s\" is not understood: there are --drive FILE and --user-dir FOLDER.\n", argv[i]);
      return 2;
    }
  }
  // The first signal ends the game as its own menu would, a second one at once. A terminal that is closed sends one, too.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  for (int s : {SIGINT, SIGTERM, SIGHUP}) {
    auto before = std::signal(s, [](int which) {
      signalled = which;
      std::signal(which, SIG_DFL);
    });
    if (s == SIGHUP && before == SIG_IGN) std::signal(s, SIG_IGN); // it was told to outlive the terminal
  }
  int code = script.empty() ? play_in_window() : drive(script);
  finish_work();
  return code;
}

namespace {
void touch(int code, bool down) {
  // Relies on the order of the codes: keys lowest, then pad buttons, then the mouse.
  Event e{.kind = code >= MOUSE_LEFT ? Event::MOUSE : code >= PAD_BOTTOM ? Event::BUTTON : Event::KEY, .code = code};
  e.down = down;
  e.at = input::mouse();
  input::send(e);
}
int key_of(const std::string &action) {
  const std::vector<int> &codes = input::codes(action);
  CHECK_THAT(!codes.empty());
  return codes.empty() ? KEY_NONE : codes[0];
}
} // namespace

App::App(How how) : _game(how.game) {
  machine::attended = false;
  // Seeded before game.start, so that what start draws from rnd repeats from run to run.
  rnd.seed(how.seed);
  screen::keeps_drawn = true;
  if (how.display) screen::open(game.name, true);
  if (_game && game.start) game.start();
}
App::~App() {
  end(_game);
  machine::attended = true;
}
// If now.steps reads 11, 12 and 13 after the steps of steps(3), the first only moves the camera,
// 12 is drawn as a multiple of 6, and 13 as the last.
void App::steps(int n, bool seen) {
  for (; n > 0 && !quitting(); n--) {
    if (game.settled) game.settled();
    tree.advance(STEP);
    audio::advance(STEP);
    if ((n == 1 && seen) || now.steps % 6 == 0)
      screen::draw(n == 1);
    else if (Camera *c = camera())
      c->follow_goal();
  }
}
void App::run(double secs) { steps(int(std::lround(secs * 60))); }
void App::hold(const std::string &action) { touch(key_of(action), true); }
void App::release(const std::string &action) { touch(key_of(action), false); }
void App::press(const std::string &action) { key(key_of(action)); }
void App::key(int code) {
  touch(code, true);
  steps(2);
  touch(code, false);
}
void App::type(const std::string &text) {
  for (char32_t c : chars(text)) input::send({.kind = Event::TEXT, .text = utf8(c)});
  steps(2);
}
void App::tap(double x, double y) {
  // The move goes first, since touch() stamps its events with input::mouse().
  input::send({.kind = Event::MOVE, .at = {x, y}});
  touch(MOUSE_LEFT, true);
  steps(1);
  touch(MOUSE_LEFT, false);
  steps(1);
}
const std::vector<Drawn> &App::drawn() { return screen::drawn(); }
Image App::picture() { return screen::picture(); }
