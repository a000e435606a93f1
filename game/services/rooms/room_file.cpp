/*
 * Turns the text of a level file into a grid and settings, and keeps each parsed room in a map by
 * its id. room_file fills that map when a room is first asked for, and set_room writes into it
 * directly. apply_lodge then changes a room by the lodge's stage; as room_file gives out a const
 * reference, it has to work on a copy.
 */
#include "game/services/rooms/room_file.hpp"
#include "engine/core/files.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/limits.hpp"

namespace {
// From a stage of the lodge on, the room has a piece of it: "lodge_spar: 2 8 11" becomes "spar: 8 11".
constexpr const char *LODGE_PIECES[] = {"spar", "familiars", "warden", "gallery", "trophies"};

struct Staged {
  int64_t stage;
  std::string rest;
};
// Cuts at the first blank: "2 8 11" gives stage 2 and "8 11". Without a blank the whole text is
// both stage and rest.
Staged staged(const std::string &text) {
  size_t blank = text.find(' ');
  return {whole(text.substr(0, blank)), blank == std::string::npos ? text : text.substr(blank + 1)};
}

const Rows<RoomSetting> here{
  {"lodge_npc", "stage x y $service?... |speech+: somebody at the lodge, from this stage of it on"},
  {"lodge_spar", "stage x y: where one spars, from this stage of the lodge on"},
  {"lodge_familiars", "stage x y: where familiars rest"}, {"lodge_warden", "stage x y: where wardens are tried"},
  {"lodge_gallery", "stage x y: a shooting gallery"}, {"lodge_trophies", "stage x y: a wall of trophies"},
  {"dark_until_lodge", "stage: the room is dark until then"}};
} // namespace

int too_large(const std::vector<std::string> &rows) {
  size_t widest = 0;
  for (size_t i = 0; i < rows.size(); i++)
    if ((widest = std::max(widest, rows[i].size())) * (i + 1) > MOST_CELLS) return int(i + 1);
  return 0;
}

std::string RoomFile::text(std::string_view key, std::string_view otherwise) const {
  auto i = meta.find(key);
  return i == meta.end() ? std::string(otherwise) : i->second;
}
// Only a number from the file is clamped; the fallback for a missing key comes back as it is.
double RoomFile::num(std::string_view key, double otherwise) const {
  auto i = meta.find(key);
  return i == meta.end() ? otherwise : clamp(real(i->second, otherwise), -MOST_NUMBER, MOST_NUMBER);
}
Color RoomFile::color(std::string_view key, Color otherwise) const { return ::color(text(key), otherwise); }
const std::vector<std::string> &RoomFile::list(std::string_view key) const {
  // Lives as long as the program, so that a missing key can answer with a reference too.
  static const std::vector<std::string> none;
  auto i = lists.find(key);
  return i == lists.end() ? none : i->second;
}
std::string RoomFile::line(std::string_view key, size_t n, std::string_view otherwise) const {
  auto &all = list(key);
  return n < all.size() ? all[n] : std::string(otherwise);
}
Value RoomFile::as_value() const {
  Value v = Value::dict();
  for (auto &[key, text] : meta) v.set(key, text);
  for (auto &[key, lines] : lists) v.set(key, lines);
  return v;
}

RoomFile parse_room(std::string id, std::string_view text) {
  RoomFile room{std::move(id), {}, {}, {}};
  std::vector<std::string> rows;
  bool in_grid = true;
  // Carriage returns would otherwise become cells at the end of each row.
  for (std::string &line : split(replace(std::string(text), "\r", ""), "\n")) {
    if (trim(line) == "@@") {
      in_grid = false;
      continue;
    }
    if (in_grid) {
      // Kept untrimmed, because leading blanks are cells and shift all that follows.
      rows.push_back(std::move(line));
      continue;
    }
    // Only the first colon divides, so a value may contain more of them.
    size_t colon = line.find(':');
    if (colon == std::string::npos || colon == 0) continue;
    std::string key = trim(line.substr(0, colon)), value = trim(line.substr(colon + 1));
    if (const RoomSetting *m = row<RoomSetting>(key); m && m->many())
      room.lists[key].push_back(value);
    else
      room.meta[key] = value;
  }
  while (!rows.empty() && trim(rows.back()).empty()) rows.pop_back();
  // Checked before the Grid is built. The grid begins on the file's first line, so the row's
  // number is also the line's.
  if (int line = too_large(rows)) {
    error(format("data/levels/%s.txt:%d: a room has at most %d cells", {room.id, line, MOST_CELLS}));
    rows.clear();
  }
  if (rows.empty()) rows = {"#####", "#S  #", "#####"}; // whoever comes here can leave again
  room.grid = Grid(std::move(rows));
  // Waits until here because it needs the finished grid.
  for (auto &[key, lines] : room.lists) match_lines(room.grid, key, lines);
  return room;
}

bool room_exists(const std::string &id) { return is_id(id) && files::exists(id_path("data/levels/", id, ".txt")); }

// References into this map stay valid while other rooms are added, but set_room changes what a
// reference to the same id shows.
static std::unordered_map<std::string, RoomFile> all;
void set_room(RoomFile room) { all[room.id] = std::move(room); }
const RoomFile &room_file(const std::string &id) {
  if (auto i = all.find(id); i != all.end()) return i->second;
  auto text = is_id(id) ? files::read(id_path("data/levels/", id, ".txt")) : std::nullopt;
  if (!text) error("Missing level file data/levels/" + id + ".txt");
  // The substitute for a missing file is stored as well, so the error is logged once for each id.
  return all[id] = parse_room(id, text.value_or("#####\n#S  #\n#####"));
}

std::vector<std::string> all_rooms() {
  auto names = files::list("data/levels", ".txt");
  for (std::string &name : names) name.resize(name.size() - 4);
  return names;
}

// Run it once on a fresh copy: a second call would add the props again and take a person's first
// number for a stage.
void apply_lodge(RoomFile &room) {
  int64_t now = GameState::lodge_stage;
  for (const std::string &line : room.list("lodge_prop")) {
    auto [stage, rest] = staged(line);
    // A positive stage means from then on, a negative one until then: -3 stays while the lodge is
    // below 3. Zero never appears.
    if (stage > 0 ? now >= stage : stage < 0 && now < -stage) room.lists["prop"].push_back(rest);
  }
  // Gathered apart, since the loop still reads the list that is replaced afterwards.
  std::vector<std::string> people;
  for (const std::string &line : room.list("lodge_npc"))
    if (auto [stage, rest] = staged(line); now >= stage) people.push_back(rest);
  if (room.has("lodge_npc")) room.lists["lodge_npc"] = people;
  for (std::string piece : LODGE_PIECES)
    if (room.has("lodge_" + piece))
      if (auto [stage, rest] = staged(room.text("lodge_" + piece)); now >= stage) room.meta[piece] = rest;
  // Only ever darkens: with 3 it is dark at stages 0 to 2, and later the room's own "dark" stands.
  if (room.has("dark_until_lodge") && now < int64_t(room.num("dark_until_lodge"))) room.meta["dark"] = "true";
}
const Rows<WordList> words{{"room", all_rooms}};
