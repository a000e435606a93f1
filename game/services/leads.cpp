// The story's leads: the first that may appear and isn't done is where to go. And the journal of what was read.
#include "game/services/leads.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/ships.hpp"
#include <set>

namespace GameState {
constexpr double LEAD_TOLD = 3.4; // by then the news that brought it has been read

static int64_t greenhouse_kinds() { // that have bloomed there, and those that have come up
  std::set<std::string> all;
  for (auto &[world, _] : garden_bloomed.items()) all.insert(world);
  for (auto &[_, bed] : garden.items())
    if (bed("grown", 0) > 0) all.insert(bed("world", ""));
  return int64_t(all.size());
}
static int64_t planted() { // beds in the greenhouse that are, or were
  auto &beds = garden.items();
  return int64_t(garden_bloomed.size()) +
    std::count_if(beds.begin(), beds.end(), [](auto &b) { return b.second.has("world"); });
}
static bool is_true(const std::string &condition) {
  auto part = split(condition, ":");
  const std::string &kind = part[0], value = part.size() > 1 ? condition.substr(kind.size() + 1) : "";
  return kind == "flag" ? flags.has(value)
    : kind == "gear"    ? gear.has(value)
    : kind == "mod"     ? mods_owned.has(value)
    : kind == "taken"   ? collected.has(value)
    : kind == "room"    ? flags.has("room_" + value)
    : kind == "jump"    ? jump_rating() >= whole(value)
    : kind == "level"   ? hunter_level >= whole(value)
    : kind == "lodge"   ? lodge_stage >= whole(value)
    : kind == "planted" ? planted() >= whole(value)
    : kind == "blooms"  ? greenhouse_kinds() >= whole(value)
    : kind == "pit"     ? pit_best >= whole(value)
    : kind == "job"     ? finished_jobs.has(value)
                        : false;
}
static bool all_hold(const std::vector<std::string> &all) {
  return !all.empty() && std::all_of(all.begin(), all.end(), is_true);
}
bool holds_true(const std::string &conditions) { return all_hold(split(conditions, " ")); }
Value value_now(const Value &of, const std::string &key) {
  Value now = of[key];
  for (auto &[condition, since] : of[key + "_later"].items())
    if (holds_true(condition)) now = since;
  return now;
}
std::string by_now(const Value &of, const std::string &text) { return value_now(of, text)(""); }
bool _lead_conds(const Value &conds) { return all_hold(conds.texts()); }
bool lead_done(const Value &lead) { return _lead_conds(lead["done"]); }

Value current_lead() {
  for (auto &[_, lead] : data("leads")["leads"].items()) {
    if ((lead.has("when") && !_lead_conds(lead["when"])) || lead_done(lead)) continue;
    Value found = lead, place = location(lead("where", ""));
    return found.set("where_name", place("name", "")).set("system", place("system", ""));
  }
  return {};
}

// What he has come upon in some room waits in the list until the story is over. Until then the journal keeps it, too.
static std::string come_upon() {
  std::vector<std::string> all;
  for (auto &[_, lead] : data("leads")["leads"].items()) {
    if (!begins(lead["when"].at(0)(""), "room:") || !_lead_conds(lead["when"]) || lead_done(lead)) continue;
    std::string place = location(lead("where", ""))("name", "");
    if (lead("id", "") != current_lead()("id", ""))
      all.push_back(format("%s (%s%s).", {lead("short", ""), place, in_its_system(place)}));
  }
  return join(all, "\n");
}
static const Rows<HuntNote> journal{{"come upon", -1, come_upon}};

std::string owed_ending() {
  for (auto &[id, great] : data("galaxy")["space_bosses"].items()) {
    std::string scene = great("ending", "");
    if (!scene.empty() && space_boss_beaten(id) && !flags.has("seen_" + scene)) return scene;
  }
  return "";
}

// Once somebody is there to show it: many a lead comes with scenes that take longer to read. The story ends before it
// goes on.
static void tell_lead(const std::string &id, const std::string &line) {
  after(tree.root, LEAD_TOLD, [=] {
    if (flags("lead", "") != id) return;
    hud.first() && owed_ending().empty() ? toast(format("New lead: %s", {line})) : tell_lead(id, line);
  });
}

void check_lead() {
  Value lead = current_lead();
  std::string id = lead("id", "");
  bool first = !flags.has("lead"); // a game begins with one, or without any: that is no news
  if (!first && id == flags("lead", "")) return;
  flags.set("lead", id);
  if (first || id.empty()) return;
  tell_lead(id, lead("short", ""));
}

void journal_add(const std::string &room_id, const std::string &kind, int index) {
  std::string key = format("journal|%s|%s|%d", {room_id, kind, index});
  if (flags.has(key)) return;
  flags.set(key, play_time);
  if (kind == "log") discover("log");
}
std::string rewritten(const RoomFile &room, int n, const std::string &text) {
  std::string now = text;
  for (const std::string &entry : room.list("later_log")) { // "0 lodge:1 | Notices."
    size_t blank = entry.find(' '), bar = entry.find('|');
    if (blank < bar && bar != entry.npos && whole(entry.substr(0, blank), -1) == n &&
      holds_true(trim(entry.substr(blank, bar - blank))))
      now = trim(entry.substr(bar + 1));
  }
  return now;
}
const Rows<DataKey> keys{
  {"leads.leads", "<lead>...: the first that may appear and isn't done is where to go"},
  {"lead.id", "$!: in flags and tests"},
  {"lead.where", "$place: marked on the maps"},
  {"lead.when", "$condition...: all must be true"},
  {"lead.done", "$condition...!: then the next one comes"},
  {"lead.short", "|!: a line for the screen"},
  {"lead.text", "|!: for the journal"},
  {"lead.text_later", "$condition=|: and instead, once that is true"},
};
const Rows<WordList> words{
  {"condition", [] {
     std::vector<std::string> all{"flag:", "taken:", "jump:", "level:", "lodge:", "planted:", "blooms:", "pit:"};
     for (const std::string &id : row<WordList>("room")->all()) all.push_back("room:" + id);
     for (const std::string &id : keys_of(data("jobs")["jobs"])) all.push_back("job:" + id);
     for (const std::string &id : row<WordList>("mod")->all()) all.push_back("mod:" + id);
     for (auto &[id, _] : data("galaxy")["requirement_names"].items()) all.push_back("gear:" + id);
     return all;
   }}};
} // namespace GameState
