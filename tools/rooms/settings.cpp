// The form of a room's file, and what its settings may hold.
#include "engine/core/files.hpp"
#include "game/services/game_state.hpp"
#include "game/services/worlds.hpp"
#include "game/side/room/level.hpp"
#include "tools/rooms/rooms.hpp"

namespace {
using Room = RoomCheck::Room;

// What the fields of a setting may be: "x" a column, "y" a row, "#" a colour, "$theme" a word of this list, "|" free
// text from here on, anything else a number, at least the one after ">=". "?" marks what may be left out, "..." any
// number of further fields.
const std::map<std::string, std::string, std::less<>> WORDS{
  {"theme", "jungle ruins station lava ice desert toxic radioactive alien town city garden mine ancient"},
  {"tiles",
    "temple sandstone aqueduct jungle rusty derelict station lava ice desert toxic radioactive alien town city "
    "garden mine mudbrick silt travertine clot cerebral enamel scalp brow"},
  {"inside", "hall works cave out"}, {"doors", "steel iron stone wood root ice bone"},
  {"liquid", "spring sea amber blood minewater silt hydrogen"}, {"language", "qeru nahl"}, {"craft", "ship shuttle"},
  {"tree", "tree column tooth"}, {"pod", "auto sweep"}, {"flood", "amber lava sea spring blood silt eitr"},
  {"bed", "hum void lava swamp cave cold_wind surf chime gale crickets wind jungle river meadow"},
  {"sign", "console tablet none stone wood board crate plate note sheet wall"},
  {"window", "view stained rose void space"},
  {"mural", "sunsets tree crypt regulator bulkhead hook chalk scratch carve paint whitepaint soot pencil stencil"},
  {"set",
    "alien ancient audhumla bale bellow bergelmir bourne braid brow cadence calder city clinker clock coma comb "
    "crown crystal delf desert dune dusk eitr evenfall facet fen firn forge fusee gale garden garth geode glare "
    "glim gore graupel grike grist hair hoar holt hvergel ice iron jaw larchen lava leat linn logan marrow melah "
    "mind mine moss pulse radioactive scoria seethe sky slake smirr spate spore stac swale swell tallow talus "
    "thurse tidal tilth toxic umber ushar veldt verge whorl withy wold wrack"},
  {"prop",
    "fern grass flowers mushrooms sprout boulder bush log rubble urn column slab vine roots pods statue frieze head "
    "arch tent crates mast lamp sign bones wreck totem pod tree crag cinders shards crucible anvil pillar chain bell "
    "house table bunk shelf bench campfire bedroll nest still remains cairn minecart sandbags burst_drum toolrack "
    "noticeboard laundry stained_window wheel runes runes_roof runes_roof_sawn runes_sawn sledge cottage cottage_blue "
    "townhouse greenhouse fountain hive dish hab stalactite glowcaps glowworms bigcap reeds reeds_dry scrub succulent "
    "ore crystals debris berg ice_shards drift drift_small icicle flag barrel console locker pipes cables server tank "
    "cargo bigscreen holotable chair generator medbed specimen planter"}};
constexpr std::string_view SERVICES = "trade repair jobs mods shipyard crew lodge pit comms cantina shrine";

constexpr std::string_view CELLS = " .#!=?h~LP[]SAONnDRB|{}&^w%ktpogvfaCTYUuKEHFGMJIXWQZ1234567890*+$rbVx:";

enum KeyBits {
  MANY = 1,    // one line for each of its things
  RECORDS = 2, // several things in one line, apart by ";"
  FLOOR = 4,   // each cell is open and stands on something; "rise" and "height" are open above it
  ROOF = 8,    // each cell is open and hangs from rock; "length" and "drop" are open below it
  CLEAR = 16   // the straight way between its two cells is open
};
struct Key {
  const char *name, *fields;
  int bits = 0;
};
const Key KEYS[] = {
  // Lists: the n-th line belongs to the n-th thing.
  {"log", "|", MANY}, {"log_look", "n $sign ...", MANY}, {"datacore", "$ |", MANY}, {"door", "$room", MANY},
  {"entrance", "$room", MANY}, {"talk", "|", MANY}, {"shop", "|", MANY},
  // Things by their cells.
  {"prop", "$prop x y variant?", MANY}, {"bare", "x y x y", MANY}, {"hollow", "x y x y", MANY},
  {"window", "$window x y x y ...", MANY}, {"mural", "$mural x y x y ... |", MANY}, {"secret", "x y x y", MANY},
  {"stairs", "x y x y", MANY}, {"lift", "x x y y ...", MANY}, {"inner_door", "x y height?", MANY},
  {"outcrop", "x $ ...", MANY}, {"watch_lamp", "x y", MANY}, {"colossus_hand", "x y", MANY},
  {"lodge_prop", "stage $prop x y variant?", MANY}, {"lodge_npc", "stage x y ... |", MANY}, {"colossus", "x y ..."},
  {"anvil", "x y x y"}, {"hull", "x y x y"}, {"pit", "x y ..."}, {"practice", "x y"}, {"spar", "x y"},
  {"warden", "x y"}, {"garden", "x y"}, {"night_watch", "x y"}, {"gallery", "x y"}, {"trophies", "x y"},
  {"familiars", "x y"}, {"lodge_spar", "stage x y"}, {"lodge_familiars", "stage x y"}, {"lodge_warden", "stage x y"},
  {"lodge_gallery", "stage x y"}, {"lodge_trophies", "stage x y"}, {"dark_until_lodge", "stage"},
  // The room.
  {"name", "|"}, {"theme", "$theme"}, {"tiles", "$tiles"}, {"ground", "#"}, {"sky", "#"}, {"inside", "$inside"},
  {"doors", "$doors"}, {"enemy_set", "$set"}, {"liquid", "$liquid"}, {"dark", "$"}, {"air", "$"}, {"camera_zoom", "n"},
  {"music", "$track"}, {"ambience", "$bed"}, {"enter_cutscene", "$cutscene"}, {"exit_left", "$room"},
  {"exit_right", "$room"}, {"exit", "$target"}, {"exit_requires", "$"}, {"exit_locked", "|"}, {"ship_style", "$craft"},
  {"lock_hatches_until", "$"}, {"switch_timer", "n"}, {"gate_timer", "n"}, {"find", "$pickup"}, {"cache_value", "n"},
  {"language", "$language"}, {"people", "$"}, {"lift_ambush", "n>=1"}, {"boss", "$boss"},
  {"boss_reward", "$pickup $pickup? $pickup? $pickup?"}, {"boss_music", "$track"}, {"boss_lines", "|"},
  {"boss_escape", "seconds $room |"}, {"boss_cutscene", "$cutscene"}, {"boss_after_talk", "|"},
  // Machines and weather.
  {"zip", "x y x y", RECORDS | CLEAR}, {"strands", "x y length>=1", RECORDS | ROOF},
  {"pods", "x y angle $pod?", RECORDS}, {"cart", "|"}, {"rockers", "x y half>=1 tilt?", RECORDS | FLOOR},
  {"wheels", "x y radius>=1 trays>=1 seconds>=3 dir?", RECORDS}, {"belts", "x y tiles>=2 dir?", RECORDS},
  {"caps", "x y width>=1 rise?", RECORDS | FLOOR}, {"pads", "|"}, {"logs", "x ..."},
  {"bubbles", "x y seconds>=1 speed?", RECORDS | FLOOR}, {"balloons", "x y rise>=1 seconds?", RECORDS | FLOOR},
  {"buoys", "x y swing>=1 seconds? phase?", RECORDS}, {"down", "x y x y seconds>=2?", RECORDS | CLEAR},
  {"glim", "x y x x y seconds?", RECORDS | FLOOR}, {"beats", "x y width>=1 phase?", RECORDS},
  {"hagstones", "x y", RECORDS | FLOOR}, {"fey", "x y width>=1", RECORDS}, {"gates", "x y x y", RECORDS | FLOOR},
  {"withy", "x y dir power?", RECORDS | FLOOR}, {"horns", "x y dir reach?", RECORDS | FLOOR},
  {"grain", "x y heap>=1 dir? seconds?", RECORDS | FLOOR}, {"chimes", "|"}, {"beam", "x y dir", RECORDS},
  {"mirrors", "x y lean?", RECORDS}, {"sunlocks", "x y", RECORDS}, {"fell", "x y trunk>=1 dir $tree?", RECORDS | FLOOR},
  {"updraft", "x x y", RECORDS}, {"wind", "n"}, {"glare", "degrees>=-75"}, {"gravity", "n>=0.3"}, {"slick", "|"},
  {"honey", "|"}, {"tide", "y y seconds>=8 flow?"}, {"sluice", "|"}, {"dunesea", "y drift?"}, {"bog", "y"},
  {"frostlake", "y seconds?"}, {"river", "y flow? $?"}, {"flood", "$flood speed y y"}, {"collapse", "speed x x"},
  {"rockslide", "x y seconds>=2 ...", RECORDS}, {"crushers", "x y drop>=1 phase?", RECORDS | ROOF},
  {"hammers", "x y rise>=1 seconds>=2.5 phase?", RECORDS | FLOOR}, {"crates", "x y", RECORDS | ROOF},
  {"kegs", "x y", RECORDS | FLOOR}, {"candles", "x y width>=1", RECORDS | FLOOR},
  {"bale", "x y height?", RECORDS | FLOOR}, {"jets", "x y dir tiles? phase?", RECORDS},
  {"pour", "x y every? phase?", RECORDS}, {"geyser", "x y height?", RECORDS | FLOOR},
  {"gas", "x y height?", RECORDS | FLOOR}, {"pendulums", "x y length>=1 seconds phase?", RECORDS | ROOF},
  {"synapse", "x y x y phase?", RECORDS | CLEAR}, {"sweep", "seconds>=4"}, {"storm", "seconds>=1.2"},
  {"barrage", "seconds>=1.5 $?"}, {"swale", "x x seconds>=4.5 dir? phase?"}, {"stalks", "x y width>=1", RECORDS}};
constexpr std::pair<const char *, const char *> NEEDS[] = {{"logs", "river"}, {"fey", "hagstones"}, {"mirrors", "beam"},
  {"sunlocks", "beam"}, {"lift_ambush", "lift"}, {"boss_reward", "boss"}, {"boss_music", "boss"}};
constexpr const char *WATERS[] = {
  "tide", "dunesea", "frostlake", "bog", "sluice", "river"}; // each fills its whole room

bool is_pickup(const std::string &kind) {
  auto parts = split(kind + ":", ":");
  const std::string &type = parts[0], &what = parts[1];
  if (type == "ability")
    return std::any_of(std::begin(GameState::ABILITY_NAMES), std::end(GameState::ABILITY_NAMES),
      [&](const GameState::Ability &a) { return what == a.id; });
  if (type == "weapon") return GameState::data("ground_weapons").has(what);
  if (type == "mod") return GameState::data("mods")["mods"].has(what);
  if (type == "gear") return GameState::data("galaxy")["requirement_names"].has(what);
  return among(type, "relic energy_tank artifact key flag credits salvage keelstone reagent");
}

// What is wrong with a word of this kind, or "".
std::string wrong_word(const std::string &kind, const std::string &word) {
  size_t colon = word.find(':');
  std::string to = word.substr(0, colon), rest = colon == word.npos ? "" : word.substr(colon + 1);
  bool known = true;
  if (auto i = WORDS.find(kind); i != WORDS.end())
    known = among(word, i->second);
  else if (kind == "track")
    known = word == "none" || GameState::data("music").has(word);
  else if (kind == "cutscene")
    known = GameState::data("story")["cutscenes"].has(word);
  else if (kind == "boss")
    known = GameState::data("bestiary")["creatures"][word]("boss", false);
  else if (kind == "pickup")
    known = is_pickup(word);
  else if (kind == "target" && (to == "cutscene" || to == "level"))
    return wrong_word(to == "level" ? "room" : to, rest);
  else if (kind == "target")
    known = word == "space" || (to == "space" && GameState::location(rest)) ||
      (to == "system" && GameState::data("galaxy")["systems"].has(rest));
  if (known) return "";
  std::string what = format("\"%s\" is no %s", {word, kind});
  if (auto i = WORDS.find(kind); i != WORDS.end() && i->second.size() < 200)
    what += "; there are " + replace(i->second, " ", ", ");
  return what;
}

std::string form_of(const Key &key) { // "x,y,length[,phase]"
  std::string all;
  for (const std::string &field : split(key.fields, " ")) {
    std::string name = replace(replace(field.substr(0, field.find(">=")), "$", ""), "#", "#rrggbb"),
                between = all.empty() ? ""
      : key.bits & RECORDS            ? ","
                                      : " ";
    bool left_out = ends(field, "?");
    name = replace(name, "?", "");
    all += left_out ? "[" + between + name + "]" : between + name;
  }
  return all;
}

void check_record(
  RoomCheck &check, const Room &room, const RoomCheck::Line &line, const Key &key, const std::string &record) {
  const Grid &grid = room.file.grid;
  std::vector<std::string> fields;
  for (const std::string &f : split(record.substr(0, record.find('|')), ", "))
    if (!f.empty()) fields.push_back(f);
  auto wrong = [&](const std::string &what) {
    check.add(room, line.n, format("%s: %s; it is written \"%s\"", {trim(record), what, form_of(key)}));
  };
  std::vector<int> xs, ys;
  int long_way = 0; // what has to be open above or below
  size_t n = 0;
  for (std::string spec : split(key.fields, " ")) {
    if (spec == "|" || spec == "...") break;
    if (n == fields.size()) {
      if (!ends(spec, "?")) return wrong("a field is missing");
      break;
    }
    const std::string &field = fields[n++];
    spec = replace(spec, "?", "");
    size_t least = spec.find(">=");
    if (spec == "#") {
      if (field.size() != 7 || field[0] != '#' || field.find_first_not_of("0123456789abcdef", 1) != field.npos)
        return wrong("no colour");
    } else if (spec[0] == '$') {
      if (std::string what = wrong_word(spec.substr(1), field); !what.empty()) return wrong(what);
    } else if (std::isnan(real(field, NAN)))
      return wrong(format("\"%s\" is no number", {field}));
    else if (int v = int(whole(field)); spec == "x" || spec == "y") {
      if (v < 0 || v >= (spec == "x" ? grid.w : grid.h)) return wrong(format("%d lies outside the room", {v}));
      (spec == "x" ? xs : ys).push_back(v);
    } else if (least != spec.npos && real(field) < real(spec.substr(least + 2)))
      return wrong(format("%s is less than %s", {field, spec.substr(least + 2)}));
    else if (std::string name = spec.substr(0, least); among(name, "rise height length drop"))
      long_way = v;
  }
  if (n < fields.size() && !holds(key.fields, "...") && !holds(key.fields, "|"))
    return wrong("there is a field too many");

  int stands = key.bits & FLOOR ? 1 : key.bits & ROOF ? -1 : 0;
  for (size_t i = 0; stands && i < min(xs.size(), ys.size()); i++) {
    Cell c{xs[i], ys[i]};
    if (closed(grid, c.x, c.y) || !(stands > 0 ? held_up(grid, c.x, c.y) : closed(grid, c.x, c.y - 1)))
      return wrong(
        stands > 0 ? "it doesn't stand: give an open cell over rock" : "it doesn't hang: give an open cell under rock");
    for (int d = 1; d < long_way; d++)
      if (closed(grid, c.x, c.y - d * stands)) return wrong(format("rock is in its way after %d cells", {d}));
  }
  for (double k = 0; key.bits & CLEAR && k <= 1; k += .01) {
    Cell c{int(std::round(std::lerp(xs[0], xs[1], k))), int(std::round(std::lerp(ys[0], ys[1], k)))};
    if (closed(grid, c.x, c.y)) return wrong("rock is in its way at " + at(c));
  }
}

void check_speech(RoomCheck &check, const Room &room, const RoomCheck::Line &line, std::string text) {
  if (line.key == "shop" || line.key == "lodge_npc") {
    size_t bar = text.find('|');
    std::string services = text.substr(0, bar);
    if (line.key == "shop")
      for (const std::string &s : split(services, ","))
        if (!among(trim(s), SERVICES))
          check.add(room, line.n, format("\"%s\" is no service; there are %s", {trim(s), SERVICES}));
    if (bar == text.npos) return check.warn(room, line.n, "nothing is said; write \"... | Name: line\"");
    text = text.substr(bar + 1);
  }
  for (const std::string &said : split(text, "|"))
    if (size_t colon = said.find(": "); colon == said.npos || colon > 40)
      check.add(
        room, line.n, format("\"%s\" has no speaker; write \"Name: line | Name: line\"", {trim(said).substr(0, 30)}));
}

} // namespace

void check_letters(RoomCheck &check, Room &room) {
  if (holds(room.text, "\r")) check.add(room, 0, "its lines end with CR LF; save it with plain line feeds");
  std::vector<std::string> rows = split(room.text, "\n");
  size_t end = size_t(std::find(rows.begin(), rows.end(), "@@") - rows.begin());
  if (end == rows.size()) return check.add(room, 0, "there is no line \"@@\" between its cells and its settings");
  for (size_t i = 0; i < end; i++) {
    if (rows[i].size() != rows[0].size())
      check.add(
        room, int(i + 1), format("the row is %d cells long, the first one %d", {rows[i].size(), rows[0].size()}));
    if (size_t x = rows[i].find_first_not_of(CELLS); x != rows[i].npos)
      check.add(room, int(i + 1), format("\"%s\" in column %d means nothing", {rows[i].substr(x, 1), x}));
  }
  for (size_t i = end + 1; i < rows.size(); i++) {
    const std::string &l = rows[i];
    size_t colon = l.find(": ");
    if (l.empty()) continue;
    if (colon == l.npos || l != trim(l.substr(0, colon)) + ": " + trim(l.substr(colon + 2)))
      check.add(
        room, int(i + 1), "this is no \"key: value\" with one blank after the colon, and none before or after it all");
    else
      room.lines.push_back({int(i + 1), l.substr(0, colon), l.substr(colon + 2)});
  }
}

void check_settings(RoomCheck &check, const Room &room) {
  const std::string &id = room.id(), word = id.substr(0, id.find('_'));
  if (!is_id(id) || id != lower(id) || holds(id, "-")) check.add(room, 0, "an id is written with a-z, 0-9 and _");
  if (worlds::of(id).empty() && !among(word, worlds::BY_THEME))
    check.add(room, 0, format("\"%s\" is no world or station, so the room would look like Verdant", {word}));
  if (!room.file.has("inside") && !worlds::said(id, "place") && (place_of(id, "", "") == Place::CAVE || is_home(id)))
    check.add(room, 0,
      format("a word in its id makes it a %s; say what it is with \"inside\"", {is_home(id) ? "home" : "cave"}));
  bool known = worlds::said(id, "open"); // its world has a ground and a sky
  for (const char *key : {"name", "theme", "ground", "sky"})
    if (!room.file.has(key) && !(known && among(key, "ground sky"))) check.add(room, 0, format("\"%s\" is missing", {key}));
  if (room.file.has("name") && !holds(room.file.text("name"), " - "))
    check.add(room, room.line_of("name"), "a name is written \"World - Room\"");

  std::set<std::string> met;
  for (const RoomCheck::Line &line : room.lines) {
    auto key = std::find_if(std::begin(KEYS), std::end(KEYS), [&](const Key &k) { return line.key == k.name; });
    if (key == std::end(KEYS)) {
      check.add(room, line.n, format("\"%s\" is no setting", {line.key}));
      continue;
    }
    if (!met.insert(line.key).second && !(key->bits & MANY))
      check.add(room, line.n, format("\"%s\" stands here twice; only the last one counts", {line.key}));
    if (key->bits & RECORDS && !row<Mech>(line.key))
      check.warn(room, line.n, format("nothing in the game builds \"%s\" yet", {line.key}));
    for (const std::string &record : key->bits &RECORDS ? split(line.value, ";") : std::vector{line.value})
      check_record(check, room, line, *key, record);
    if (among(line.key, "talk shop boss_after_talk lodge_npc")) check_speech(check, room, line, line.value);
  }
  for (auto [key, other] : NEEDS)
    if (room.file.has(key) && !room.file.has(other))
      check.add(room, room.line_of(key), format("\"%s\" does nothing without \"%s\"", {key, other}));
  int waters = !things(room.file.grid, "~").empty();
  for (const char *key : WATERS) waters += room.file.has(key);
  if (waters > 1)
    check.add(room, 0, "it has two waters: a tide, bog or river fills everything below its line, so keep one");
}
