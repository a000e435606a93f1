#include "game/services/activities.hpp"

namespace GameState {
bool moon_here() { return !hunters_moon.empty() && hunters_moon == space_location && on_foot(); }
bool omen_here_on(const std::string &location_id) { return !omen.empty() && omen_world == location_id; }
bool omen_here() { return omen_here_on(space_location) && on_foot(); }

void note_link(const std::string &from, const std::string &to) {
  if (!from.empty() && !to.empty() && from != to) links_walked.set(from + ">" + to, true);
}
void note_count(const std::string &key) { records.set(key, records(key, int64_t(0)) + 1); }
std::string pay_text(const Cost &pay) {
  std::vector<std::string> parts;
  for (auto &[material, n] : pay)
    parts.push_back(material == "relics" && n == 1 ? "1 relic" : format("%d %s", {n, material_name(material)}));
  return join(parts, ", ");
}

std::string door_shut(const std::string &target) {
  if (target != "haven_lodge_cellar") return "";
  return watch_pages().empty() ? "A low iron door, chained shut. The chain's older than Haven."
                               : "The cellar door, chained shut. The watch's log has more to say first.";
}
} // namespace GameState
