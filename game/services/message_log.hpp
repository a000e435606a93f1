// The game's messages: a panel at the lower edge shows the newest, on foot and in space, and scrolls back through the
// rest. It keeps them through rooms and scenes, until another game begins or is loaded.
#pragma once
#include "engine/core/core.hpp"

namespace MessageLog {
void add(const std::string &text, Color tint = {}); // white is plain
inline bool urgent = false;                         // what is added meanwhile is read before all that waits
std::vector<std::string> messages();                // oldest first
void clear();
void pass();                             // what waits is old by now: only who scrolls back reads it
void forget(const std::string &opening); // what begins so: it is of no more use
void hush(double secs);                  // in real time: black bars would cut through its lines
Rect panel_rect();                       // in the view; empty while it is hidden
} // namespace MessageLog
