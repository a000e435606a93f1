// The form of a room's file, and what its settings may hold.
#include "engine/core/files.hpp"
#include "game/services/rooms/limits.hpp"
#include "game/services/worlds.hpp"
#include "game/side/room/look.hpp"
#include "tools/rooms/rooms.hpp"

namespace {
using Room = RoomCheck::Room;

// What is wrong with a field's word, or "".
std::string wrong_word(const std::string &kind, const std::string &word) {
  // Any word passes for these three kinds, and no word list is looked up.
  if (kind == "$" || kind == "$way" || kind == "$room") return "";
  const WordList *words = kind[0] == '$' ? row<WordList>(kind.substr(1)) : nullptr;
  if (kind[0] == '$' && !words) return format("its form asks for \"%s\", but no row lists such words", {kind});
  std::vector<std::string> known = words ? words->all() : split(kind, "/");
  // A known word that ends in ":" or "@" is a beginning: where "door:" is known, "door:cellar"
  // passes as well.
  for (const std::string &k : known)
    if (word == k || ((ends(k, ":") || ends(k, "@")) && begins(word, k))) return "";
  return !words ? format("\"%s\" is none of %s", {word, join(known, ", ")})
                : format("\"%s\" is no %s; the nearest is \"%s\"", {word, words->key, nearest(word, known)});
}

std::string wrong_field(const Grid &grid, const KeyForm::Field &f, const std::string &field) {
  // A name with a slash is itself the list of choices: "left/right" takes one of these two words.
  if (f.name[0] == '$' || holds(f.name, "/")) return wrong_word(f.name, field);
  if (f.name == "#") return is_color(field) ? "" : format("\"%s\" is no colour", {field});
  // NAN marks what can't be read as a number. Only x and y are bounded by the room: 40 columns
  // allow an x from 0 to just under 40. For other names `cells` is infinite, so they may be
  // negative as far as `f.least` allows.
  double v = real(field, NAN), cells = f.name == "x" ? grid.w : f.name == "y" ? grid.h : INFINITY;
  if (std::isnan(v)) return format("\"%s\" is no number", {field});
  if (v >= cells || (v < 0 && cells < INFINITY)) return format("%s lies outside the room", {field});
  if (v < f.least) return format("%s is less than %s", {field, f.least});
  double most = min(f.most, MOST_NUMBER);
  return v > most ? format("%s is more than %s", {field, most}) : "";
}
// Walks the fields and the form side by side and returns the first thing wrong, or "" if all fit.
std::string wrong_fields(const Grid &grid, const KeyForm &form, const std::vector<std::string> &fields) {
  if (fields.size() < form.needed) return "a field is missing";
  size_t n = 0;
  for (const std::string &field : fields) {
    if (n == form.fields.size()) return "there is a field too many";
    if (std::string what = wrong_field(grid, form.fields[n], field); !what.empty()) return what;
    // A field marked `more` keeps `n` where it is and so takes all the fields that follow. After
    // two plain ones, a third field finds `n` at 2, the form's end, and is one too many.
    n += !form.fields[n].more;
  }
  return "";
}

void check_speech(RoomCheck &check, const Room &room, const RoomCheck::Line &line, const std::string &text) {
  if (trim(text).empty()) return check.warn(room, line.n, "nothing is said; write \"... | Name: line\"");
  for (const std::string &said : split(text, "|"))
    if (size_t colon = said.find(": "); colon == said.npos || colon > 40)
      check.add(
        room, line.n, format("\"%s\" has no speaker; write \"Name: line | Name: line\"", {trim(said).substr(0, 30)}));
}

// Splits the value into fields and free text, then checks record by record: first the form, then
// the place in the room, then the setting's own rule. The first fault found in a record is the one
// told.
void check_setting(RoomCheck &check, const Room &room, const RoomCheck::Line &line, const RoomSetting &key) {
  KeyForm form(key.form);
  // Where the free text begins: nowhere if the form has none, at 0 if it has nothing else,
  // otherwise at the first bar. With npos the whole value counts as fields.
  size_t bar = form.text.empty() ? line.value.npos : form.fields.empty() ? 0 : line.value.find('|');
  std::string fields = line.value.substr(0, bar), text;
  // The bar is skipped only if there are fields before it; a form of text alone has no bar, and
  // would lose its first letter.
  if (bar < line.value.size()) text = trim(line.value.substr(bar + !form.fields.empty()));
  for (const std::string &record : key.build ? split(fields, ";") : std::vector{fields}) {
    Rec r;
    for (std::string &field : split(record, ", "))
      if (!field.empty()) r.fields.push_back(std::move(field));
    std::string what = wrong_fields(room.file.grid, form, r.fields);
    if (!what.empty()) what += format("; it is written \"%s\"", {shown(form, key.build)});
    // The text joins the record after the fields were counted, or it would be one too many. `site`
    // and `wrong` are asked only about records whose fields fit the form.
    if (!form.text.empty()) r.fields.push_back(text);
    if (what.empty() && key.site) what = misplaced(room.file.grid, key.site(r));
    if (what.empty() && key.wrong) what = key.wrong(room.file, r);
    std::string at = trim(record);
    if (!what.empty()) check.add(room, line.n, at.empty() ? what : at + ": " + what);
  }
  if (form.text == "speech") check_speech(check, room, line, text);
  if (!form.with.empty() && !room.file.has(form.with))
    check.add(room, line.n, format("\"%s\" does nothing without \"%s\"", {line.key, form.with}));
}
} // namespace

bool is_color(const std::string &text) {
  // Six digits after the "#", in lower case only: "#ff8800" passes, "#FF8800" doesn't.
  return text.size() == 7 && text[0] == '#' && text.find_first_not_of("0123456789abcdef", 1) == text.npos;
}
size_t typos(const std::string &word, const std::string &other) {
  // One row of the edit distance table: `costs[j]` is the price of turning the letters read so far
  // into the first j of `other`. From no letters at all that is j additions.
  std::vector<size_t> costs(other.size() + 1);
  for (size_t j = 0; j <= other.size(); j++) costs[j] = j;
  for (size_t i = 0; i < word.size(); i++) {
    size_t before = std::exchange(costs[0], i + 1);
    // `before` keeps the old `costs[j]`, the diagonal neighbour, which the row has already
    // overwritten. The three prices are adding a letter, leaving one out, and changing or keeping
    // one: "dor" and "door" are 1 apart.
    for (size_t j = 0; j < other.size(); j++)
      before = std::exchange(costs[j + 1], std::min({costs[j] + 1, costs[j + 1] + 1, before + (word[i] != other[j])}));
  }
  return costs.back();
}
std::string nearest(const std::string &word, const std::vector<std::string> &known) {
  auto nearer = [&](const std::string &a, const std::string &b) { return typos(word, a) < typos(word, b); };
  // Among equally near words the first one wins.
  return known.empty() ? "" : *std::min_element(known.begin(), known.end(), nearer);
}

std::string misplaced(const Grid &grid, const Site &site) {
  auto shut = [&](int x, int y) { return closed(grid, x, int(max(y, 0))); }; // it may rise over an open top
  for (Rect r : site.open)
    for (int y = int(r.y); y < r.bottom(); y++)
      for (int x = int(r.x); x < r.right(); x++)
        if (shut(x, y)) return "rock is in its way in " + at({x, y});
  for (Rect r : site.rock)
    for (int x = int(r.x); x < r.right(); x++) {
      // One cell of rock or "=" anywhere in the column's height is enough. With r.y 5 and a height
      // of 2, rock in row 6 will do; only if rows 5 and 6 both lack it is the column at fault.
      int y = int(r.y);
      while (y < r.bottom() && !shut(x, y) && grid.at(x, y) != '=') y++;
      if (y >= r.bottom())
        return "it needs rock in " +
          (r.h > 1 ? format("column %d, rows %d to %d", {x, r.y, min(r.bottom(), grid.h) - 1}) : at({x, int(r.y)}));
    }
  return "";
}

std::string shown(const KeyForm &form, bool records) {
  std::string all;
  for (const KeyForm::Field &f : form.fields) {
    std::string name = f.name == "$" ? "word"
      : f.name == "$way"             ? "room"
      : f.name == "#"                ? "#rrggbb"
      : f.name[0] == '$'             ? f.name.substr(1)
                                     : f.name;
    // The separator goes inside the brackets, because it is left out together with the field.
    std::string field = (all.empty() ? "" : records ? "," : " ") + name + (f.more ? "..." : "");
    all += f.may_miss ? "[" + field + "]" : field;
  }
  if (!form.text.empty())
    all += (all.empty() ? "" : " | ") + (form.text == "speech" ? std::string("Name: line | Name: line") : form.text);
  return all;
}

// Checks the file's raw form and fills `room.lines`. If "@@" is missing or the room is too large
// it returns early, and the lines stay empty.
void check_letters(RoomCheck &check, Room &room) {
  if (holds(room.text, "\r")) check.add(room, 0, "its lines end with CR LF; save it with plain line feeds");
  std::vector<std::string> rows = split(room.text, "\n");
  size_t end = size_t(std::find(rows.begin(), rows.end(), "@@") - rows.begin());
  if (end == rows.size()) return check.add(room, 0, "there is no line \"@@\" between its cells and its settings");
  if (int line = too_large({rows.begin(), rows.begin() + long(end)}))
    return check.add(room, line, format("a room has at most %d cells", {MOST_CELLS}));
  for (size_t i = 0; i < end; i++) {
    if (rows[i].size() != rows[0].size())
      check.add(
        room, int(i + 1), format("the row is %d cells long, the first one %d", {rows[i].size(), rows[0].size()}));
    // Only the first unknown letter of a row is told. Columns count from 0, lines of the file from
    // 1.
    auto unknown = std::find_if(rows[i].begin(), rows[i].end(), [](char c) { return !legend(c); });
    if (unknown != rows[i].end())
      check.add(room, int(i + 1),
        format("\"%s\" in column %d means nothing; ./rooms keys lists all letters",
          {std::string(1, *unknown), unknown - rows[i].begin()}));
  }
  for (size_t i = end + 1; i < rows.size(); i++) {
    const std::string &l = rows[i];
    size_t colon = l.find(": ");
    if (l.empty()) continue;
    // The line must equal its own trimmed halves put together again, so a second blank after the
    // colon is caught, too.
    if (colon == l.npos || l != trim(l.substr(0, colon)) + ": " + trim(l.substr(colon + 2)))
      check.add(
        room, int(i + 1), "this is no \"key: value\" with one blank after the colon, and none before or after it all");
    else
      room.lines.push_back({int(i + 1), l.substr(0, colon), l.substr(colon + 2)});
  }
  // Lines are grouped by key, so that `match_lines` sees all values of a key at once. Afterwards
  // `room.lines` is ordered by key, no longer as in the file.
  std::map<std::string, std::vector<RoomCheck::Line>> lists;
  for (const RoomCheck::Line &l : room.lines) lists[l.key].push_back(l);
  room.lines.clear();
  for (auto &[key, lines] : lists) {
    std::vector<std::string> values;
    for (const RoomCheck::Line &l : lines) values.push_back(l.value);
    size_t n = 0;
    // The n-th index says which line `values[n]` gets its number from: a 2 in first place gives
    // `values[0]` the number of the key's third line. An index past the lines has no number to
    // give; its value is left out, but `n` still moves on.
    for (size_t i : match_lines(room.file.grid, key, values)) {
      if (i < lines.size()) room.lines.push_back({lines[i].n, key, values[n]});
      n++;
    }
  }
}

void check_settings(RoomCheck &check, const Room &room) {
  // The id up to its first underscore, or all of it if there is none: "jungle_gate" gives
  // "jungle".
  const std::string &id = room.id(), word = id.substr(0, id.find('_'));
  if (!is_id(id) || id != lower(id) || holds(id, "-")) check.add(room, 0, "an id is written with a-z, 0-9 and _");
  if (worlds::of(id).empty() && !among(word, worlds::BY_THEME))
    check.add(room, 0, format("\"%s\" is no world or station, so the room would look like Verdant", {word}));
  if (!room.file.has("inside") && !worlds::said(id, "place") && place_of(id, "", "") == Place::CAVE)
    check.add(room, 0, "a word in its id makes it a cave; say what it is with \"inside\"");
  bool known = worlds::said(id, "open") || worlds::said(id, "room"); // its world has a ground and a sky
  for (const char *key : {"name", "theme", "ground", "sky"})
    if (!room.file.has(key) && !(known && among(key, "ground sky")))
      check.add(room, 0, format("\"%s\" is missing", {key}));

  std::set<std::string> met;
  for (const RoomCheck::Line &line : room.lines) {
    const RoomSetting *key = row<RoomSetting>(line.key);
    // Without a row there is no form to check the value against, so the line is done.
    if (!key) {
      check.add(room, line.n,
        format("\"%s\" is no setting; the nearest is \"%s\"", {line.key, nearest(line.key, keys_of<RoomSetting>())}));
      continue;
    }
    // The insertion comes first, so that each key is remembered, whether or not it may stand more
    // than once. A repeated line is still checked like the others.
    if (!met.insert(line.key).second && !key->many())
      check.add(room, line.n, format("\"%s\" stands here twice; only the last one counts", {line.key}));
    check_setting(check, room, line, *key);
  }
}
