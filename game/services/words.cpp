#include "game/services/words.hpp"

std::string title_case(std::string_view id) {
  std::string out;
  for (const std::string &word : split(id, "_ ")) {
    if (word.empty()) continue;
    if (!out.empty()) out += ' ';
    out += capitalize(word);
  }
  return out;
}

std::string roman(int n) {
  constexpr std::pair<int, const char *> SIGNS[] = {{10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
  std::string out;
  for (auto [value, sign] : SIGNS)
    for (; n >= value; n -= value) out += sign;
  return out;
}
