// The game as the platform knows it: its services, in the order in which they need each other, and the first scene.
#include "engine/app.hpp"
#include "engine/input/input.hpp"
#include "game/fx/pix.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/audio.hpp"
#include "game/services/console.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/options.hpp"
#include "game/ui/pause_menu.hpp"

static void start() {
  set_font(PixelFont::font());
  Audio::start();
  GameState::start();
  Console::start();
  Options::start();
  input::left_alone = [] { // nobody can defend himself
    if (PauseMenu &menu = pause_menu(); menu.page.empty() && menu.can_open()) menu.open("main");
  };
  pause_menu();
  GameState::_change_scene(GameState::SPLASH_SCENE);
}

// Closing the window in the midst of a game loses nothing. Where nothing can be saved, nothing is.
static void finish() { GameState::save_at_end(); }

static std::optional<std::string> tell(const std::string &name) {
  const GameState::Field *f = GameState::field(name);
  return f ? std::optional(trim(write(f->get()))) : std::nullopt;
}

Game game{.name = "Skarnveldur", .start = start, .finish = finish, .settled = PIX::wait_for_jobs, .tell = tell};
