/*
 * Turns numbers, item names and lists into English by plain spelling rules and short word lists.
 * The functions work on their arguments alone and keep no state, so they can be called in any
 * order.
 */
#include "game/services/words.hpp"

std::string roman(int n) {
  // Pairs such as IX and IV stand in falling order among the single signs, so taking the largest
  // that fits is enough: 14 gives X, then IV. Zero or less gives an empty string.
  constexpr std::pair<int, const char *> SIGNS[] = {{10, "X"}, {9, "IX"}, {5, "V"}, {4, "IV"}, {1, "I"}};
  std::string out;
  for (auto [value, sign] : SIGNS)
    for (; n >= value; n -= value) out += sign;
  return out;
}

std::string with_article(const std::string &noun) {
  for (const char *stuff : {"dust", "marrow", "oil", "powder", "quicksilver", "musk", "gutbait"})
    if (ends(lower(noun), stuff)) return "some " + noun;
  // This goes by the first letter, not by the sound.
  return (noun.find_first_of("aeiouAEIOU") == 0 ? "an " : "a ") + noun;
}

std::string amid(const std::string &name) {
  if (begins(name, "Wreck of ")) return "the " + small_letter(name);
  return among(name.substr(0, name.find(' ')), "The An A") ? small_letter(name) : name;
}

std::string with_the(const std::string &thing) {
  constexpr std::string_view PEOPLE = "Corvin Garrow Hesper Kemble Kit Marit Orla Pell Pip Ragna Senna Tove Vey";
  // Only the text before the first "'s " is checked, so a possessive whose owner isn't listed
  // still gets its article.
  if (size_t of = thing.find("'s "); of != thing.npos && among(thing.substr(0, of), PEOPLE)) return thing;
  return "the " + thing.substr(begins(thing, "The ") ? 4 : begins(thing, "A ") ? 2 : 0);
}

std::string several(const std::string &noun) {
  if (ends(noun, "f")) return noun.substr(0, noun.size() - 1) + "ves"; // calves and thieves
  return noun + (ends(noun, "s") ? "es" : "s");
}

std::string small_letter(std::string text) {
  if (!text.empty()) text[0] = lower(text.substr(0, 1))[0];
  return text;
}

std::string in_words(const std::vector<std::string> &parts) {
  std::string out;
  for (size_t i = 0; i < parts.size(); i++) out += (!i ? "" : i + 1 < parts.size() ? ", " : " and ") + parts[i];
  return out;
}
