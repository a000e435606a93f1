#include "game/services/words.hpp"

std::string roman(int n) {
  constexpr std::pair<int, const char *> SIGNS[] = {{10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
  std::string out;
  for (auto [value, sign] : SIGNS)
    for (; n >= value; n -= value) out += sign;
  return out;
}

std::string with_article(const std::string &noun) {
  return (noun.find_first_of("aeiouAEIOU") == 0 ? "an " : "a ") + noun;
}

std::string in_words(const std::vector<std::string> &parts) {
  std::string out;
  for (size_t i = 0; i < parts.size(); i++) out += (!i ? "" : i + 1 < parts.size() ? ", " : " and ") + parts[i];
  return out;
}
