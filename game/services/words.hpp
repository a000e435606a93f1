// How ids, ranks and numbers are written.
#pragma once
#include "engine/core/text.hpp"

std::string roman(int n);                                          // I to XX
inline const char *plural(int64_t n) { return n == 1 ? "" : "s"; } // "%d relic%s"
