// How ranks, numbers and lists are written.
#pragma once
#include "engine/core/text.hpp"

std::string roman(int n);                                          // I to XX
inline const char *plural(int64_t n) { return n == 1 ? "" : "s"; } // "%d relic%s"
std::string with_article(const std::string &noun);                 // "an otter"
std::string in_words(const std::vector<std::string> &parts);       // "moss, rain and one boot"
