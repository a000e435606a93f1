/*
 * Reads the text of a room's file and ties it to the grid. Records become fields, and a setting's
 * form becomes the names and limits of such fields. For a list, the legend's rows give the
 * letters, things() finds their cells, and match_lines() deals the lines out in that same order,
 * so that one index serves both.
 */
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/limits.hpp"

Recs recs(const std::string &text, size_t least) {
  Recs all;
  all.text = text;
  for (const std::string &record : split(text, ";")) {
    Rec r;
    // Empty fields drop out and later ones move up, so "5,,3" has two fields. A number beyond the
    // limit counts as 0.
    for (std::string &field : split(record, ", "))
      if (!field.empty()) r.fields.push_back(abs(real(field)) > MOST_NUMBER ? "0" : std::move(field));
    if (!r.fields.empty() && r.fields.size() >= least) all.push_back(std::move(r));
  }
  return all;
}

std::vector<Rect> along(Cell from, Cell to, int high) {
  std::vector<Rect> all;
  int steps = int(max(abs(to.x - from.x), abs(to.y - from.y)));
  for (int i = 0; i <= steps; i++) {
    // A way of one cell has no steps, and 0 / 0 would spoil its position. From 0,0 to 4,2 the
    // second rect lies at 1,1.
    double k = steps ? double(i) / steps : 0;
    all.push_back({std::round(mix(from.x, to.x, k)), std::round(mix(from.y, to.y, k)) - high + 1, 1, double(high)});
  }
  return all;
}

bool closed(const Grid &grid, int x, int y) {
  return x < 0 || y < 0 || x >= grid.w || y >= grid.h || grid.is(x, y, SOLID);
}
// In the lowest row this is always true, since whatever lies outside is closed.
bool held_up(const Grid &grid, int x, int y) { return closed(grid, x, y + 1) || grid.at(x, y + 1) == '='; }

const Legend *legend(char c) {
  // Filled at the first call, so rows added after it are not found.
  static const auto all = [] {
    std::array<const Legend *, 256> table{};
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

static std::string_view words_of(std::string_view form) { return form.substr(0, form.find(": ")); }
bool RoomSetting::many() const { return words_of(form).ends_with('+'); }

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
      // The marks come off from the end inwards, so that the limit's number is bare when it is
      // read: "phase>=2?" loses its "?" first.
      f.more = cut("...");
      f.may_miss = cut("?") || word.empty();
      // The upper limit goes first and cuts the word there, so a field with both must read
      // "n>=1<=5".
      for (auto [mark, limit] : {std::pair{"<=", &f.most}, {">=", &f.least}})
        if (size_t at = word.find(mark); at != word.npos) *limit = real(word.substr(at + 2)), word.resize(at);
      f.name = word.empty() ? "$" : word;
      needed += !f.may_miss;
      fields.push_back(f);
    }
  }
}

// With one door on each side, the lines "a" and "left b" become "b" and "a", and the answer is 1,
// 0.
std::vector<size_t> match_lines(const Grid &grid, std::string_view list, std::vector<std::string> &lines) {
  constexpr size_t NONE = size_t(-1);
  std::string letters;
  bool ways = false;
  for (const Legend &l : rows<Legend>())
    if (l.list == list) letters += l.key, ways |= bool(l.bits & WAY_IN);
  std::vector<Cell> all = letters.empty() ? std::vector<Cell>() : things(grid, letters);
  std::vector<size_t> of(all.size(), NONE), rest;
  for (size_t i = 0; i < lines.size(); i++) {
    std::string first = lines[i].substr(0, lines[i].find(' '));
    size_t comma = first.find(',');
    bool cell = comma != first.npos && first.find_first_not_of("0123456789,") == first.npos,
         side = ways && (first == "left" || first == "right") && first.size() < lines[i].size();
    size_t n = 0;
    auto meant = [&](Cell c) {
      return cell ? c == Cell{int(whole(first.substr(0, comma))), int(whole(first.substr(comma + 1)))}
                  : (c.x < grid.w / 2) == (first == "left");
    };
    if (cell || side)
      while (n < all.size() && (of[n] != NONE || !meant(all[n]))) n++;
    // An address that fits no free thing stays in its line, which then queues with the rest.
    if ((cell || side) && n < all.size()) {
      of[n] = i;
      lines[i] = trim(lines[i].substr(first.size()));
    } else
      rest.push_back(i);
  }
  size_t next = 0;
  for (size_t &i : of)
    if (i == NONE && next < rest.size()) i = rest[next++];
  while (!of.empty() && of.back() == NONE) of.pop_back();
  // When there are more lines than things, the surplus follows at the end, so no line is lost.
  of.insert(of.end(), rest.begin() + long(next), rest.end());
  std::vector<std::string> sorted;
  for (size_t i : of) sorted.push_back(i == NONE ? "" : lines[i]);
  lines = std::move(sorted);
  return of;
}
