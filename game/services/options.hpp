// The player's settings, kept in a small file of their own.
#pragma once
#include "engine/core/core.hpp"

namespace Options {
Value get_value(std::string_view key); // nothing for one that does not exist: get_value("screen_shake")(true)
void set_value(const std::string &key, Value value);
inline Signal<> changed; // after every set_value

extern bool using_joypad; // the player's last press was on a pad: prompts show its buttons

void start(); // after the services whose settings it applies
} // namespace Options
