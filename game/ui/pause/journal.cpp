// Where the story goes on, what is under way, and all that was read at terminals and on data cores.
#include "game/services/galaxy.hpp"
#include "game/services/lang.hpp"
#include "game/services/leads.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
namespace {
void lead(PageHost &p) {
  Control &row = p.into->add(Control::ROW);
  p.inside(row, [&] {
    p.text("CURRENT LEAD", GOLD);
    p.links();
  });
  const Value lead = current_lead();
  if (!lead) return p.text("None. It's all done. Somebody in Haven has put the kettle on.", MILD);
  std::string where = lead("where_name", ""), star = system_info(lead("system", ""))("name", "");
  for (const std::string &deed : lead["done"].texts()) // a great one is at no place: his name stands in the sky there
    if (begins(deed, "flag:space_boss_")) where = "";
  if (!where.empty() && !star.empty()) where += ", ";
  p.text(lead("short", ""), GLEAM);
  p.text(by_now(lead, "text"));
  if (where += star; !where.empty()) p.text("Where: " + where, STAT);
  if (const Lacking lack = lacking(location(lead("where", ""))); !lack.what.empty()) {
    p.text("To land there you still need: " + lack.what, BAD);
    p.text(lack.where, DIM);
  }
}

struct Entry {
  double at; // when it was found
  bool core;
  std::string room, text;
};
// A key is "journal|ROOM|log|2": the third such line of that room's file, where its words are.
std::optional<Entry> entry(const std::string &key, double at) {
  std::vector<std::string> parts = split(key, "|");
  if (parts.size() < 4 || !room_exists(parts[1])) return {};
  const RoomFile &room = room_file(parts[1]);
  bool core = parts[2] == "core";
  const std::vector<std::string> &all = room.list(core ? "datacore" : "log");
  int64_t n = whole(parts[3], -1);
  if (n < 0 || n >= int64_t(all.size())) return {};
  std::string text = core ? all[size_t(n)] : rewritten(room, int(n), all[size_t(n)]);
  if (core) { // "flag | what it says"
    size_t bar = text.find('|');
    text = bar == std::string::npos ? "Data recovered." : trim(text.substr(bar + 1));
  }
  return Entry{
    at, core, room.text("name", room.id), LANG::show(replace(text, "{name}", player_name), room.text("language"))};
}

void records(PageHost &p) {
  std::vector<Entry> all;
  for (auto &[key, at] : flags.items())
    if (begins(key, "journal|"))
      if (auto e = entry(key, at(0.))) all.push_back(*e);
  std::stable_sort(all.begin(), all.end(), [](auto &a, auto &b) { return a.at > b.at; });
  p.section(format("Logs and records  (%d)", {all.size()}));
  if (all.empty()) p.text("Nothing yet. Logs you read at terminals and data cores you take are kept here.", DIM);
  for (const Entry &e : all) {
    p.inside(p.into->add(Control::COLUMN), [&] {
      p.line(e.core ? "core" : "screen", (e.core ? "Data core, " : "") + e.room, DIM);
      p.text(e.text);
      p.into->children().back()->margin = {40, 0, 0, 6};
    });
  }
}

void build(PageHost &p) {
  p.column([&] { lead(p); });
  for (const JournalPart &part : rows<JournalPart>()) part.build(p);
  records(p);
  p.hint("Up / Down or wheel: scroll", "D-pad: scroll");
}
const Rows<PausePage> here{{"journal", "Journal", "book", build, "main", 2}};
} // namespace
} // namespace GameState
