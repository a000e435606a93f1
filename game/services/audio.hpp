// Sound effects by their ids.
#pragma once
#include <string>

namespace Audio {
void play(const std::string &id, double db = 0, double pitch = 1);
}
