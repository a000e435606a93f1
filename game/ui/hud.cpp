/*
 * News goes through toast(), which reaches the HUD group by GameState::after_fade; hint() sets its
 * flag first, so a second call returns early.
 */
#include "game/ui/hud.hpp"
#include "game/services/game_state.hpp"

void toast(const std::string &text, bool title, Color tint) {
  GameState::after_fade([=] { hud.call(&Hud::toast, text, title, tint); });
}

void toast_later(const std::string &text, double secs) {
  after(tree.root, secs, [=] { toast(text); });
}

void hint(const char *flag, const std::string &text) {
  if (GameState::flags.has(flag)) return;
  GameState::flags.set(flag, true);
  toast(text);
}
