/*
 * Answers whether the moon or the omen holds where the player is, counts links and records, and
 * feeds multipliers into sums. The rows test sum.key and leave other sums alone; they read shared
 * state such as _fervor and _pit_call at the moment of asking, so nothing has to be undone when it
 * changes.
 */
#include "game/services/activities.hpp"

namespace GameState {
// Without the test for an empty name, no moon and an empty location would count as a match.
bool moon_here() { return !hunters_moon.empty() && hunters_moon == space_location && on_foot(); }
bool omen_here_on(const std::string &location_id) { return !omen.empty() && omen_world == location_id; }
bool omen_here() { return omen_here_on(space_location) && on_foot(); }

void note_link(const std::string &from, const std::string &to) {
  // The key has a direction: "a>b" and "b>a" are two links.
  if (!from.empty() && !to.empty() && from != to) links_walked.set(from + ">" + to, true);
}
void note_count(const std::string &key) { records.set(key, records(key, int64_t(0)) + 1); }
std::string pay_text(const Cost &pay) {
  std::vector<std::string> parts;
  for (auto &[material, n] : pay)
    parts.push_back(material == "relics" && n == 1 ? "1 relic" : format("%d %s", {n, material_name(material)}));
  return join(parts, ", ");
}

int fervor_max() { return 5 + int(mod_value("fervor_max")); }

// What is worth it to be out there.
const Rows<Source> here{
  {"hunter's moon", 12, false,
    [](Sum &sum) {
      if (sum.key == "loot_mult" && moon_here()) sum.times(1.25);
    }},
  {"blood call", 17, false,
    [](Sum &sum) {
      if (sum.key == "damage_taken_mult" && _pit_call == "blood") sum.times(2);
    }},
  {"fervor", 20, false,
    [](Sum &sum) {
      if (_fervor <= 0) return;
      // Four stacks make it 1.2 times the loot. Damage gains nothing until the stacks reach
      // fervor_max().
      if (sum.key == "loot_mult") sum.times(1 + .05 * double(_fervor));
      if (sum.key == "damage_mult" && _fervor >= fervor_max()) sum.times(1.1);
    }},
  {"styles", 22, false,
    [](Sum &sum) {
      if (sum.key == "damage_mult") sum.times(1 + .01 * double(styles_mastered().size()));
    }},
};

std::string door_shut(const std::string &target) {
  if (target != "haven_lodge_cellar") return "";
  return watch_pages().empty() ? "A low iron door, chained shut. The chain's older than Haven."
                               : "The cellar door, chained shut. The watch's log has more to say first.";
}
} // namespace GameState
