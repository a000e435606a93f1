// News that is of use only now: harm, a chance that passes, what a key has just done. One reads it before all that waits.
#pragma once
#include "game/services/flow.hpp"
#include "game/services/message_log.hpp"
#include "game/services/news.hpp"
#include "game/services/record.hpp"

inline void toast_now(const std::string &text, bool title = false, Color tint = TOAST_GOLD) {
  GameState::after_fade([=] {
    MessageLog::urgent = true;
    news(text, title, tint);
    MessageLog::urgent = false;
  });
}
inline void hint_now(const char *flag, const std::string &text) { // once in a game
  if (GameState::flags.has(flag)) return;
  GameState::flags.set(flag, true);
  toast_now(text);
}
