// News for the player: rules and things tell them, and every HUD listens.
#pragma once
#include "engine/core/core.hpp"

constexpr Color TOAST_GOLD = "#f0d48a";
inline Signal<std::string, bool, Color> news; // by way of these:

// Held back while scenes change, so that the next one shows it.
void toast(const std::string &text, bool title = false, Color tint = TOAST_GOLD);
void toast_later(const std::string &text, double secs = 1.4);
void hint(const char *flag, const std::string &text); // once in a game
