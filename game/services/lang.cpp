/*
 * Turns a line of speech into what the player gets to read: its own words, or made-up sounds while
 * its language is a barrier. `language_of` settles which language counts and `understood` whether
 * it bars the way; `parts`, `show` and `speaker` build on both. No sounds are stored: a generator
 * seeded with language and word makes them again on each call.
 */
#include "game/services/lang.hpp"
#include "game/services/game_state.hpp"

namespace LANG {
namespace {
// A syllable is an onset, a vowel and perhaps a coda. Onsets and codas may be empty, vowels may
// not: `sound_of` reads the first and last letter of its result unchecked.
struct Language {
  const char *id, *name;
  std::vector<const char *> onsets, vowels, codas;
  const char *join; // before the last syllable of a long word
};
const Language LANGUAGES[] = {
  {"qeru", "Qeru", {"", "k", "q", "t", "r", "d", "g", "z", "kr", "tr", "dr", "qh", "zh", "sk"},
    {"a", "e", "i", "o", "u", "a", "aa", "y"}, {"", "", "", "k", "r", "sh", "t", "qr", "m", "'"}, ""},
  {"nahl", "Nahl", {"", "n", "l", "m", "h", "w", "v", "s", "y", "f", "l", "hl"},
    {"a", "e", "i", "o", "oo", "ee", "ai", "ua", "io"}, {"", "", "", "", "n", "l", "m"}, "-"}};

const Language *find(std::string_view id) { return GameState::by_id(LANGUAGES, id); }
bool letter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

std::string sound_of(const std::string &word, const std::string &id, const Language &l) {
  std::string plain = replace(lower(word), "'", ""), out;
  Rng dice(hash(id + "|" + plain));
  // One syllable per three letters, rounded up, four at most: "Tahm" gets 2, "Welcome" 3 and so
  // the join before its last.
  int n = clamp((int(plain.size()) + 2) / 3, 1, 4);
  for (int i = 0; i < n; i++) {
    bool last = i == n - 1;
    if (last && n > 2) out += l.join;
    out += dice.pick(l.onsets);
    out += dice.pick(l.vowels);
    if (last || dice.chance(.3)) out += dice.pick(l.codas);
  }
  if (out.back() == '\'') out.pop_back();
  if (word[0] >= 'A' && word[0] <= 'Z') out[0] = char(std::toupper(out[0]));
  return out;
}
// Where the tag's bracket closes, or 0 for no tag. One to eleven characters may stand inside; a
// longer bracket is part of the text.
size_t tag_end(const std::string &trimmed) {
  size_t end = trimmed.find(']');
  return trimmed[0] == '[' && end >= 2 && end <= 12 ? end : 0;
}
std::string note(const Language &l) { return format("(You don't speak %s.)", {l.name}); }
} // namespace

std::string tag_of(const std::string &line) {
  std::string t = trim(line);
  size_t end = tag_end(t);
  return end ? lower(t.substr(1, end - 1)) : "";
}
std::string strip(const std::string &line) {
  std::string t = trim(line);
  size_t end = tag_end(t);
  return end ? trim(t.substr(end + 1)) : t;
}
std::string language_of(const std::string &line, const std::string &fallback) {
  std::string tag = tag_of(line), id = tag.empty() ? fallback : tag;
  return find(id) ? id : "";
}
// False only for a listed language, so callers may use `find(id)` unchecked after it.
bool understood(const std::string &language) { return !find(language) || GameState::gear.has("translator"); }

std::string sounds(const std::string &text, const std::string &language) {
  const Language *l = find(language);
  if (!l) l = &LANGUAGES[0];
  std::string out, word;
  // The added space ends the last word, which would otherwise never be put out.
  for (char c : text + " ") {
    if (letter(c) || (c == '\'' && !word.empty())) {
      word += c;
      continue;
    }
    if (!word.empty()) {
      bool quoted = word.back() == '\''; // it closes a quotation rather than belongs to the word
      if (quoted) word.pop_back();
      out += sound_of(word, language, *l) + (quoted ? "'" : "");
      word.clear();
    }
    out += c;
  }
  return trim(out);
}

Parts parts(const std::string &line, const std::string &fallback) {
  std::string id = language_of(line, fallback), words = strip(line), who;
  // "Tahm: Welcome." has its colon at 4, so six characters go. A colon at 32 or beyond belongs to
  // the sentence.
  if (size_t colon = words.find(": "); colon >= 1 && colon < 32) {
    who = words.substr(0, colon);
    words.erase(0, colon + 2);
  }
  if (understood(id)) return {who, words, ""};
  return {find(id)->name, sounds(words, id), note(*find(id))};
}
std::string show(const std::string &line, const std::string &fallback) {
  if (understood(language_of(line, fallback))) return strip(line);
  Parts p = parts(line, fallback);
  return p.who + ": " + p.text + "\n" + p.note;
}
std::string speaker(const std::string &line, const std::string &fallback) {
  std::string id = language_of(line, fallback), words = strip(line);
  if (!understood(id)) return "a " + std::string(find(id)->name);
  size_t colon = words.find(':');
  return colon >= 1 && colon < 30 ? words.substr(0, colon) : "";
}
} // namespace LANG
