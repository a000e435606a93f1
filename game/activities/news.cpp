// What one hears on landing at Haven.
#include "game/activities/activity.hpp"

namespace GameState {
static void tell_all(const std::string &room, bool first) {
  if (!first || !begins(room, "haven")) return;
  std::vector<std::string> parts;
  for (const HavenNews &n : rows<HavenNews>())
    if (std::string said = n.say(); !said.empty()) parts.push_back(said);
  if (!parts.empty()) toast_later("In Haven: " + in_words(parts) + ".", 2.6);
}
static const Rows<Activity> here{{.key = "news", .order = 8, .arrived = tell_all}};
} // namespace GameState
