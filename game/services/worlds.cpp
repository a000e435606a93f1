/*
 * Reads the world files into sheets of key and value, and answers lookups by sheet, by room or by
 * the first word of a room id. Everything goes through one table that is filled on the first call
 * and never changes afterwards, so the references and pointers handed out stay good while the
 * program runs.
 */
#include "game/services/worlds.hpp"
#include "engine/core/files.hpp"

namespace worlds {
namespace {
struct Known {
  std::map<std::string, Sheet, std::less<>> sheets;
  std::vector<std::string> worlds;
  std::map<std::string, std::string, std::less<>> of_word; // "jungle" is of verdant

  Known() {
    for (const std::string &file : files::list("data/worlds", ".txt")) {
      std::string own = file.substr(0, file.find('.')), kind = own == "grounds" ? "ground " : "";
      std::vector<Sheet *> open;
      // The grounds file is no world: it opens no sheet of its own, and its lines count only after
      // a "=" line has named some.
      if (kind.empty()) {
        open = {&sheets[own]};
        worlds.push_back(own);
        of_word[own] = own;
      }
      for (const std::string &line : split(files::read("data/worlds/" + file).value_or(""), "\n")) {
        size_t gap = line.find(' ');
        if (line.empty() || line[0] == '#' || gap == std::string::npos) continue;
        std::string key = line.substr(0, gap), rest = trim(line.substr(gap));
        if (key == "=") {
          // A "=" line replaces the open sheets, so what follows no longer goes to the world
          // itself. With several names, each following line is written to all of them.
          open.clear();
          for (const std::string &name : split(rest, " ")) open.push_back(&sheets[kind + name]);
          continue;
        }
        for (Sheet *s : open) (*s)[key] = rest;
        if (key == "rooms")
          for (const std::string &word : split(rest, " ")) of_word[word] = own;
      }
    }
  }
};
const Known &known() {
  static const Known all;
  return all;
}
} // namespace

const std::map<std::string, Sheet, std::less<>> &sheets() { return known().sheets; }
const std::vector<std::string> &all() { return known().worlds; }
std::vector<std::string> with(std::string_view key) {
  std::vector<std::string> some;
  for (const std::string &world : all())
    if (line(world, key)) some.push_back(world);
  return some;
}

const std::string *line(std::string_view name, std::string_view key) {
  auto sheet = sheets().find(name);
  if (sheet == sheets().end()) return nullptr;
  auto found = sheet->second.find(key);
  return found == sheet->second.end() ? nullptr : &found->second;
}
const std::string *said(std::string_view id, std::string_view key) {
  // Cuts the id at its last underscore each round: "a_b_c", "a_b", "a". Without an underscore,
  // rfind gives npos, which wraps to 0 when 1 is added; the length becomes 0 and the loop ends.
  for (std::string_view name = id; !name.empty(); name = name.substr(0, max(name.rfind('_') + 1, size_t(1)) - 1))
    if (auto *own = line(name, key)) return own;
  return line(of(id), key);
}
std::string of(std::string_view id) {
  auto found = known().of_word.find(id.substr(0, id.find('_')));
  return found == known().of_word.end() ? "" : found->second;
}
} // namespace worlds
