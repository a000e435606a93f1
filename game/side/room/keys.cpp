/*
 * Turns the text of room files into values: records with their fields, cells of the grid, and the
 * form that a setting's row declares. A form's count of needed fields can serve as the `least` of
 * `recs`, so that records too short for their builder drop out. The lookup by character also tells
 * the search of the grid which characters stand for a whole column.
 */
#include "game/side/room/keys.hpp"

Recs recs(const std::string &text, size_t least) {
  Recs all;
  all.text = text;
  for (const std::string &record : split(text, ";")) {
    Rec r;
    // Empty fields go, so "5, 12" gives two; but "5,,4" does too, and 4 moves up to field 1.
    for (std::string &field : split(record, ", "))
      if (!field.empty()) r.fields.push_back(std::move(field));
    if (!r.fields.empty() && r.fields.size() >= least) all.push_back(std::move(r));
  }
  return all;
}

std::vector<Rect> along(Cell from, Cell to, int high) {
  std::vector<Rect> all;
  int steps = int(max(abs(to.x - from.x), abs(to.y - from.y)));
  for (int i = 0; i <= steps; i++) {
    // With both ends in one cell there are no steps, and one column comes out. The path is the
    // lowest cell of each: at row 5, three high, the box begins at row 3.
    double k = steps ? double(i) / steps : 0;
    all.push_back({std::round(mix(from.x, to.x, k)), std::round(mix(from.y, to.y, k)) - high + 1, 1, double(high)});
  }
  return all;
}

// Beyond the grid all counts as rock, so its bottom row is held up.
bool closed(const Grid &grid, int x, int y) {
  return x < 0 || y < 0 || x >= grid.w || y >= grid.h || grid.is(x, y, SOLID);
}
bool held_up(const Grid &grid, int x, int y) { return closed(grid, x, y + 1) || grid.at(x, y + 1) == '='; }

const Legend *legend(char c) {
  static const auto all = [] {
    std::array<const Legend *, 256> table{};
    // Unsigned, since a char above 127 may be negative as an index.
    for (const Legend &l : rows<Legend>()) table[uint8_t(l.key[0])] = &l;
    return table;
  }();
  return all[uint8_t(c)];
}

std::vector<Cell> things(const Grid &grid, std::string_view chars) {
  std::vector<Cell> all;
  for (int y = 0; y < grid.h; y++)
    for (int x = 0; x < grid.w; x++)
      if (char c = grid.at(x, y); chars.find(c) != chars.npos)
        if (const Legend *l = legend(c); !l || !(l->bits & RUN) || grid.run(x, y)) all.push_back({x, y});
  return all;
}

std::vector<std::string> keys_of(const Value &dictionary) {
  std::vector<std::string> all;
  for (auto &[key, _] : dictionary.items()) all.push_back(key);
  return all;
}

static std::string_view words_of(std::string_view form) { return form.substr(0, form.find(": ")); }
bool Mech::many() const { return words_of(form).ends_with('+'); }

KeyForm::KeyForm(std::string_view form) {
  std::string_view words = words_of(form);
  if (words.size() < form.size()) help = form.substr(words.size() + 2);
  if (words.ends_with('+')) words.remove_suffix(1);
  for (std::string &word : split(words, " ")) {
    if (word[0] == '|') {
      text = word.size() > 1 ? word.substr(1) : "text";
    } else if (word[0] == '@') {
      with = word.substr(1);
    } else {
      Field f;
      auto cut = [&](const char *mark) {
        if (!ends(word, mark)) return false;
        word.resize(word.size() - std::string_view(mark).size());
        return true;
      };
      f.more = cut("...");
      f.may_miss = cut("?") || word.empty();
      // With both limits ">=" stands first: "n>=1<=5" loses "<=5", then ">=1", and "n" is left.
      for (auto [mark, limit] : {std::pair{"<=", &f.most}, {">=", &f.least}})
        if (size_t at = word.find(mark); at != word.npos) *limit = real(word.substr(at + 2)), word.resize(at);
      f.name = word.empty() ? "$" : word;
      needed += !f.may_miss;
      fields.push_back(f);
    }
  }
}
