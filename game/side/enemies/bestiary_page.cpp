// All that was beaten, and what that taught: the creature itself, its weaknesses, what it drops.
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr double TALL = 150, MIDDLE = 86; // of the portrait, and where the creature stands in it
constexpr Color PALE = "#e8f0ff", APEX = "#ffd870";

// --- The portrait

void draw_ground(Draw &d, double w, double floor, double wide, bool flies) {
  for (int i = 0; i < 10; i++)
    d.rect({0, std::round(i * TALL / 10), w, TALL / 10}, mix(Color("#1c2538"), Color("#0b0f18"), i / 9.));
  // Stars are worked out from x alone, so they stand still from one drawing to the next. Only
  // multiples of 5 pass, which leaves one every 35 px: 10, 45, 80. The height is a remainder by
  // floor - 12, so floor has to be well above 12.
  for (int x = 3; x < w; x += 7)
    if (x * 7 % 5 == 0) d.rect({double(x), double(x * 13 % int(floor - 12)), 1, 1}, {1, 1, 1, .22});
  d.rect({0, floor, w, TALL - floor}, "#141a24").rect({0, floor, w, 2}, "#2e3a50");
  // Two strips make the shadow, the second narrower and below the first; under a flier both are
  // fainter.
  for (auto [part, high, dark, light] : {std::tuple{1., 3., .4, .18}, {1 / 1.5, 2., .3, .12}})
    d.rect(
      {std::round((w - wide * part) / 2), floor + 2, std::round(wide * part), high}, {0, 0, 0, flies ? light : dark});
}

// A creature that never joins a room: it rolls no traits, says nothing and is counted nowhere.
void portrait(PageHost &p, const std::string &id) {
  std::shared_ptr<Creature> c = make_creature(id);
  if (!c) return;
  // Entering a room would call this; here nothing else fills in size and colour, which the zoom
  // below needs.
  c->_setup();
  c->_t = .4;
  // No step ever runs to find the ground, so it is told that it stands.
  c->on_floor = true;
  // Small bodies are enlarged more: 14 px at most on both sides gives 4, up to 40 px tall 3, the
  // rest 2.
  double zoom = max(c->size.x, c->size.y) <= 14 ? 4 : c->size.y <= 40 ? 3 : 2;
  p.canvas(TALL, [=](Draw &d, double w) {
    // The floor lies 2 px under the feet: a body 16 px tall at zoom 3 puts it at 86 + 24 + 2 =
    // 112. It goes no lower than 140, so that some ground still shows. The lambda holds the shared
    // pointer, which keeps the creature alive as long as the canvas can draw it.
    draw_ground(
      d, w, min(MIDDLE + c->size.y * zoom / 2 + 2, TALL - 10), .6 * max(c->size.x, 10) * zoom, !c->uses_gravity);
    d.place({std::round(w / 2), MIDDLE}, 0, {zoom, zoom}).node(*c);
    d.place().box({0, 0, w, TALL}, "#3a4660", 2);
  });
  // This takes the last child for the canvas, so it has to follow p.canvas directly.
  p.into->children().back()->clips = true;
}

// --- What is known

// What hunts have brought down, by the name of their record.
bool among(const char *record, const std::string &id) {
  // A record that doesn't exist counts as one without this creature.
  const Field *f = field(record);
  return f && f->get().has(id);
}

void study(PageHost &p, const std::string &id, int kills) {
  const Value &rules = data("bestiary");
  // Shares become whole percents, .15 and .1 where the data says nothing. They add up: 15 for a
  // studied kind, 25 for a mastered one.
  int64_t harder = std::lround(100 * rules("study_bonus", .15)), more = std::lround(100 * rules("master_bonus", .1));
  if (mastered(id)) {
    p.text(format("Mastered: your shots hit them %d%% harder, and they drop more", {harder + more}), GOLD);
    // Once brought down, the apex is named in any case. Before that it is only hinted at for kinds
    // that may have a champion and whose notices isn't set to false.
    if (among("apexes", id))
      p.text("Its apex: brought down", APEX);
    else if (const Kind *k = kind_of(id); k && !k->no_champion && (k->notices || !k->notices.set)) // others have none
      p.text("Its apex is out there somewhere, the oldest of them all", DIM);
  } else if (studied(id))
    p.text(
      format("Studied: your shots hit them %d%% harder (%d more to master them)", {harder, master_kills() - kills}),
      STAT);
  else
    p.text(format("Beat %d more to study them", {study_kills() - kills}), DIM);
}

// An element the explorer hasn't found out yet still gets its place, as a question mark, so he
// sees that there is something to find. The line is dim until at least one of them is known.
void elements(PageHost &p, const std::string &id, const Value &kind) {
  std::vector<std::string> all;
  bool any = false;
  for (auto [what, says] : {std::pair{"weak", "Weak to %s"}, {"resist", "shrugs off %s"}}) {
    if (!kind[what]) continue;
    const Element *e = by_id(ELEMENT_NAMES, kind(what, ""));
    bool known = knows_element(id, what);
    any |= known;
    all.push_back(format(says, {known && e ? e->name : "?"}));
  }
  if (!all.empty()) p.text(join(all, ", "), any ? STAT : DIM);
}

std::string loot_name(const std::string &kind) {
  // Both ends are capped, as substr throws when it starts past the end. "relic" has no colon and
  // gives an empty id, "mod:x" gives "x".
  size_t colon = min(kind.find(':'), kind.size());
  std::string id = kind.substr(min(colon + 1, kind.size()));
  if (kind == "relic") return "Razer relics";
  if (begins(kind, "mod:")) return format("the %s (rare)", {mod_def(id)("name", "?")});
  if (begins(kind, "reagent:")) return lower(shop_entry("items", id)("name", "?"));
  return kind;
}
void drops(PageHost &p, const std::string &id, const Value &kind) {
  std::vector<std::string> all;
  const Value &seen = bestiary_loot[id];
  bool any = false;
  // Every entry of the loot is listed, the unseen ones as "?", so their number shows from the
  // start.
  for (auto &[what, chance] : kind["loot"].items()) {
    // Nobody drops a mod that he has, wherever it came from.
    bool known = seen.has(what) || (begins(what, "mod:") && mods_owned.has(what.substr(4)));
    any |= known;
    std::string name = known ? loot_name(what) : "?";
    // A chance of .05 reads 1 in 20. The lower cap avoids dividing by zero, the upper one a "1 in
    // 0".
    if (known && mastered(id)) name += format(" (1 in %d)", {max(std::lround(1 / max(chance(0.), .0001)), 1L)});
    all.push_back(name);
  }
  if (!all.empty()) p.text("Drops: " + join(all, ", "), any ? GOLD : DIM);
}

// Whoever has studied all of a world is given its mark.
std::string at_home(const std::string &home) {
  // Bosses count neither as known nor towards the total.
  int all = 0, known = 0;
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    if (!kind("boss", false) && kind("home", "") == home) all++, known += studied(id);
  // A home that has no mark to give is shown by its bare name.
  return region_mark(home).empty() ? home : format("%s, %d of %d kind%s studied", {home, known, all, plural(all)});
}

void tell(PageHost &p, const std::string &id) {
  const Value &kind = creature(id);
  // Kills decide how much is told: with none the page stops after the elements, and study, drops
  // and text come with the first.
  int kills = bestiary(id, 0);
  bool boss = kind("boss", false);
  if (!boss) portrait(p, id);
  UI_THEME::label(*p.into, kind("name", id), GLEAM, BIG);
  p.text(boss ? kind("home", "") : at_home(kind("home", "")), DIM);
  if (!kills) { // whoever beat the explorer, and what hurt it: the next try is better for it
    p.text("Not beaten yet.");
    return elements(p, id, kind);
  }
  p.text(format("Beaten %d time%s%s", {kills, plural(kills), flawless.has(id) ? ", once without a scratch" : ""}));
  if (among("pales", id)) p.text("A pale one: brought down", PALE);
  if (!boss) study(p, id, kills);
  elements(p, id, kind);
  drops(p, id, kind);
  p.text(kind("text", ""));
  if (!kind["lore"]) return;
  if (mastered(id))
    p.text("Hunter's note: " + kind("lore", ""), GLEAM);
  else
    p.text("Hunter's note: master them to learn more.", DIM);
}

void build(PageHost &p) {
  std::vector<std::tuple<bool, std::string, std::string, std::string>> kinds; // bosses last; by world, then by name
  for (auto &[id, kind] : data("bestiary")["creatures"].items())
    if (bestiary.has(id) || knows_element(id, "weak") || knows_element(id, "resist"))
      kinds.push_back({kind("boss", false), kind("home", ""), kind("name", id), id});
  if (kinds.empty()) return p.text("No creatures yet. Whatever you fight is written up here.", DIM);
  // Tuples compare field by field and false comes before true, which puts the bosses last and
  // keeps each world's creatures together.
  std::sort(kinds.begin(), kinds.end());
  std::vector<Pick> all;
  for (auto &[boss, home, name, id] : kinds) {
    // The mark is looked up before the star is added to the section, since it goes by the plain
    // name.
    std::string section = boss ? "Bosses" : home, mark = region_mark(section);
    if (!mark.empty() && mods_owned.has(mark)) section += "  *";
    all.push_back({id, name, section, studied(id) ? STAT : UNSET});
  }
  p.into->least.x = 920;
  // p is held by reference, so the host has to outlive the list that calls this.
  p.browse(all, [&p](const std::string &id) { tell(p, id); });
  p.hint("Up/Down: pick     Left/Right: next world", "D-pad: pick, left and right the next world");
}
// The link's label stays empty until something has been beaten.
const Rows<PausePage> here{
  {"bestiary", "Bestiary", "book", build, "main", 3, [] { return Link{bestiary.size() ? "Bestiary" : ""}; }}};
} // namespace
} // namespace GameState
