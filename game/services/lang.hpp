// Alien speech. Without a translator the player hears sounds in the shape of the words, the same for each word.
//
// A line may begin with its language in brackets, "[qeru] Tahm: Welcome.", which counts before `fallback`, that of the
// room or the speaker. A tag that names no language makes the line plain.
#pragma once
#include <string>

namespace LANG {
std::string tag_of(const std::string &line);                                        // "qeru", or ""
std::string strip(const std::string &line);                                         // without its tag
std::string language_of(const std::string &line, const std::string &fallback = ""); // "" for plain speech
bool understood(const std::string &language);
std::string sounds(const std::string &text, const std::string &language);

struct Parts {
  std::string who, text, note; // the speaker, or the language's name; what is heard; "(You don't speak Qeru.)"
};
Parts parts(const std::string &line, const std::string &fallback = "");
std::string show(const std::string &line, const std::string &fallback = "");    // all of it, as it is displayed
std::string speaker(const std::string &line, const std::string &fallback = ""); // "Tahm", "a Qeru" or ""
} // namespace LANG
