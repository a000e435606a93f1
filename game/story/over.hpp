// A cutscene over a room, which waits meanwhile.
#pragma once
#include <string>

struct Cutscene;
Cutscene &play_over(const std::string &id, const std::string &end_toast = "");
