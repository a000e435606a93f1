/*
 * Sends each toast through `after_fade` to the `news` signal; delayed ones and hints, which a flag
 * limits to one showing, join that path.
 */
#include "game/services/news.hpp"
#include "game/services/flow.hpp"

void toast(const std::string &text, bool title, Color tint) {
  GameState::after_fade([=] { news(text, title, tint); });
}

void toast_later(const std::string &text, double secs) {
  after(tree.root, secs, [=] { toast(text); }, {.always = true});
}

void hint(const char *flag, const std::string &text) {
  if (GameState::flags.has(flag)) return;
  GameState::flags.set(flag, true);
  toast(text);
}
