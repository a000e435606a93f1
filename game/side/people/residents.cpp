// Who lives in a room, by its file.
#include "game/services/crew.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hearsay.hpp"
#include "game/services/lang.hpp"
#include "game/services/leads.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr int STROLL_CELLS = 4; // to each side, at most

// A tag before the first line, "[qeru]", tells tongue and people; otherwise the room does.
void learn_speech(const Level &l, Npc &n) {
  bool hand = !n.lines.empty() && !GameState::crew_for(LANG::speaker(n.lines[0])).empty(); // who signs on is no local
  if (!hand) n.language = l.meta("language"), n.race = l.meta("people");
  std::string tag = n.lines.empty() ? "" : LANG::tag_of(n.lines[0]);
  if (tag.empty()) return;
  n.language = LANG::language_of(n.lines[0]);
  if (!n.language.empty()) n.race = tag;
  n.lines[0] = LANG::strip(n.lines[0]);
}

std::vector<std::string> sayings(const std::string &talk) {
  std::vector<std::string> all;
  for (const std::string &line : split(talk, "|"))
    if (!trim(line).empty()) all.push_back(trim(line));
  return all;
}

// Word of the explorer's deeds gets round, but those who flew with him don't know him by hearsay.
constexpr const char *HUGINN[] = {"Sana:", "Brenn:", "Okafor:", "Rafe:", "Net-mender Pell:"};
void gossip(Npc &n) {
  if (n.lines.empty() || !GameState::flags.has("has_ship")) return; // before that people tell where to go
  size_t colon = n.lines[0].find(": ");
  auto heard = GameState::renown_lines();
  std::erase_if(heard, was_told);
  for (Npc *other : npcs) // what one of them says the others don't
    std::erase_if(heard, [&](auto &line) { return !other->lines.empty() && holds(other->lines[0], line); });
  bool quiet = !n.language.empty() || holds(n.lines[0], ": ("); // who only nods or whispers tells no tales
  quiet |= !GameState::system()["traffic"].size();              // word comes by ship
  for (const char *friendly : HUGINN) quiet |= begins(n.lines[0], friendly);
  if (heard.empty() || quiet || colon == std::string::npos || !rnd.chance(.3)) return;
  n.lines.insert(n.lines.begin(), n.lines[0].substr(0, colon + 2) + rnd.pick(heard));
}

double stroll_room(const Grid &g, Cell c) {
  auto free = [&](int way) {
    int n = 0;
    for (int x = c.x + way; n < STROLL_CELLS && !g.is(x, c.y, SOLID) && g.is(x, c.y + 1, SOLID); x += way, n++)
      if (among(std::string(1, g.at(x, c.y)), "U K")) break; // somebody stands there
    return n;
  };
  return max(0, (min(free(-1), free(1)) - .3) * TILE);
}

void talker(Level &l, const Spot &s) {
  add_person(l, s.at, s.line.empty() ? "..." : s.line, [&](Npc &n) {
    n.scientist = s.c == 'u';
    if (n.scientist) n.wander = stroll_room(l.grid, cell_of(s.at));
    gossip(n);
  });
}

std::vector<std::string> services_of(const std::string &list) {
  std::vector<std::string> all;
  for (const std::string &id : split(list, ","))
    if (!trim(id).empty()) all.push_back(trim(id));
  return all;
}

void keeper(Level &l, const Spot &s) { // "trade, repair | Name: line"
  size_t bar = min(s.line.find('|'), s.line.size());
  std::string talk = s.line.substr(bar);
  if (GameState::crew_aboard.has(GameState::crew_for(talk))) return; // nobody waits here for a ship that he is on
  add_person(l, s.at, trim(talk).size() > 1 ? talk : "Shopkeeper: What are you buying?",
    [&](Npc &n) { n.shop = services_of(s.line.empty() ? "trade" : s.line.substr(0, bar)); });
}

// Who has signed on no longer asks for a ship.
const Rows<TalkOffer> signed_on{
  {"crew", 0, [](Npc &who, const std::string &name) {
     std::string id = GameState::crew_for(name);
     if (who.shop.empty() || !GameState::crew_hired.has(id)) return false;
     bool aboard = GameState::crew_aboard.has(id);
     who.lines = {name + ": " + (aboard ? GameState::crew_say(id) : GameState::crew_def(id)("text", ""))};
     return false;
   }}};
const Rows<Legend> here{{"U", "somebody who talks", STANDING, "talk", talker},
  {"u", "somebody who strolls and talks", STANDING, "talk", talker},
  {"K", "somebody who trades", STANDING, "shop", keeper}};

// Where a boss was, somebody may have come out of hiding.
const Rows<AfterBoss> survivor{{"survivor", 4, NEXT_VISIT, [](Level &l, const BossMark &m) {
                                  if (!l.has("boss_after_talk")) return;
                                  add_person(l, l.stand(m.cell), l.meta("boss_after_talk"), [](Npc &n) {
                                    n.scientist = true;
                                    n.language = n.race = "";
                                  });
                                }}};
const Rows<RoomSetting> settings{{"talk", "|speech+: what somebody says"},
  {"shop", "$service... |speech+: what somebody trades in, and says"},
  {"later",
    "$condition... |speech+: what one of them says instead once all are true; of several lines the last counts"},
  {"people", "qeru/nahl: who lives here"},
  {"boss_after_talk", "|speech @boss: what a survivor says, once the boss is gone"}};
const Rows<WordList> words{
  {"service", [] { return split("trade repair jobs mods shipyard crew lodge pit comms cantina shrine", " "); }}};
} // namespace

void catch_up(const Level &l, Npc &n) {
  std::string who = n.own_line.substr(0, n.own_line.find(": ") + 1), latest;
  if (who.empty()) return;
  for (const std::string &entry : l.file.list("later")) { // "flag:rift_open | Name: line | Name: line"
    size_t bar = entry.find('|');
    if (bar == entry.npos || !begins(trim(entry.substr(bar + 1)), who)) continue;
    if (GameState::holds_true(trim(entry.substr(0, bar)))) latest = entry.substr(bar);
  }
  if (latest == n.latest) return;
  n.latest = latest;
  if (!latest.empty()) n.lines = sayings(latest);
}

Npc &add_person(Level &l, Vec2 at, const std::string &talk, const std::function<void(Npc &)> &more) {
  return l.add<Npc>([&](Npc &n) {
    n.pos = {at.x, l.floor_at(cell_of(at)).y - 14}; // natural ground is level only where the room's file has somebody
    n.lines = sayings(talk);
    learn_speech(l, n);
    if (!n.lines.empty()) n.own_line = n.lines[0];
    catch_up(l, n);
    if (more) more(n);
  });
}
