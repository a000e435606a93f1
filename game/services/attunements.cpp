// What the points of hunter levels buy: steps along the paths of attunement and, when all are walked, honours.
#include "game/services/attunements.hpp"
#include "game/services/documents.hpp"
#include "game/services/game_state.hpp"

namespace GameState {

// Turns hunter levels into lasting effects in two stages: each level past the first pays for a
// step on a path, and levels beyond the number of all steps pay for honours. Only what was spent
// is stored, in attuned and honours; the points left are worked out from hunter_level. attune and
// take_honour return the reason for a refusal, or an empty string once the point is spent.
static const Value &paths() { return data("attunements")["paths"]; }
static int64_t sum(const Value &points) {
  int64_t n = 0;
  for (auto &[_, v] : points.items()) n += v(int64_t(0));
  return n;
}

int64_t attune_total() {
  int64_t n = 0;
  for (auto &[_, path] : paths().items()) n += int64_t(path["steps"].size());
  return n;
}
int64_t attune_spent() { return sum(attuned); }
// With 30 steps in all, level 12 and 5 steps taken, min(11, 30) - 5 leaves 6.
int64_t attune_points() { return min(hunter_level - 1, attune_total()) - attune_spent(); }

const Value &attune_step(const std::string &path_id) {
  // The number of steps taken is also the index of the next one, so the order of steps in the data
  // is the order of buying.
  return paths()[path_id]["steps"].at(size_t(attuned(path_id, 0)));
}
std::string attune(const std::string &path_id) {
  const Value &step = attune_step(path_id);
  // An empty step, at a path's end, reads as level 0, so the level check below can't trip on it.
  int level = step("level", 0);
  std::string refusal = first_of(
    {{!step, "That path is walked to its end"}, {attune_points() <= 0, "No points: level up by beating creatures"},
      {level > hunter_level, format("That technique needs hunter level %d", {level})}});
  if (!refusal.empty()) return refusal;
  attuned.set(path_id, attuned(path_id, 0) + 1);
  changed();
  mods_changed();
  return "";
}
void unattune() {
  // Clearing the counts gives the points back by itself, as attune_points subtracts what is spent.
  // Honours stay.
  attuned = Value::dict();
  changed();
  mods_changed();
}

// Depends on level, not on steps really taken: with 30 steps in all, level 40 gives 9 honours even
// if no path was begun.
int64_t honour_points() { return max(0, hunter_level - 1 - attune_total()) - sum(honours); }
int honour_cap(const std::string &id) {
  const Honour *h = by_id(HONOURS, id);
  return h ? h->cap : HONOUR_CAP;
}
static bool full(const Honour &h) { return honours(h.id, 0) >= honour_cap(h.id); }
bool honour_open(const std::string &id) {
  const Honour *h = by_id(HONOURS, id);
  // Deep honours are left out of the test, or they would wait for themselves. The four plain ones
  // take 40 points to fill.
  return !h || !h->deep ||
    std::all_of(std::begin(HONOURS), std::end(HONOURS), [](auto &plain) { return plain.deep || full(plain); });
}
bool honour_room() {
  return std::any_of(std::begin(HONOURS), std::end(HONOURS), [](auto &h) { return honour_open(h.id) && !full(h); });
}
std::string take_honour(const std::string &id) {
  const Honour *h = by_id(HONOURS, id);
  // The whole list is built before one is picked, so the test for a full honour must check h
  // itself.
  std::string refusal = first_of(
    {{!h, "No such honour"}, {honour_points() <= 0, "No honours to spend: they come with levels past every attunement"},
      {h && full(*h), "That one's full"}, {!honour_open(id), "The deep honours open once the first four are full"}});
  if (!refusal.empty()) return refusal;
  honours.set(id, honours(id, 0) + 1);
  mods_changed();
  return "";
}

const Rows<Source> here{
  {"honours", 7, true,
    [](Sum &sum) {
      // Points add up within an honour before it multiplies: 10 in edge make 1.1, 17 in bulwark
      // make .83.
      for (const Honour &h : HONOURS)
        if (sum.key == h.key) sum.times(1 + h.per * honours(h.id, 0));
    }},
  {"attunements", 21, false,
    [](Sum &sum) {
      // Counts down from the steps taken, so with 2 taken the first two add their effects and
      // later ones are passed over.
      for (auto &[path, taken] : attuned.items())
        for (int left = taken(0); auto &[_, step] : paths()[path]["steps"].items())
          if (left-- > 0) sum.add(step["effects"]);
    }},
};
const Rows<DataKey> keys{
  {"attunements.boon_every", "levels>=1: between two boons"},
  {"attunements.paths", "$=<path>: each by its id"},
  {"path.name", "|!"},
  {"path.color", "#!"},
  {"path.steps", "<step>...!: one after the other"},
  {"step.name", "|!"},
  {"step.good", "|!: its effects, in words"},
  {"step.text", "|: how to use it"},
  {"step.level", "level: for nobody below"},
  {"step.effects", "$effect=value!"},
};
} // namespace GameState
