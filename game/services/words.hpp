// How ranks, numbers and lists are written.
#pragma once
#include "engine/core/text.hpp"

std::string roman(int n);                                          // I to XX
inline const char *plural(int64_t n) { return n == 1 ? "" : "s"; } // "%d relic%s"
std::string with_article(const std::string &noun);                 // "an otter", "some lantern oil"
std::string amid(const std::string &name);                         // as it stands in a sentence: "the Hornbeam"
std::string with_the(const std::string &thing);                    // "the Moon Antler", but "Vey's Spur"
std::string several(const std::string &noun);                      // "otters", "calves"
std::string small_letter(std::string text);                        // the first one
std::string in_words(const std::vector<std::string> &parts);       // "moss, rain and one boot"
