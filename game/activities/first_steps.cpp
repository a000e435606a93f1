// Whoever begins is told how one moves, by the buttons of what he holds.
#include "game/activities/activity.hpp"
#include "game/services/controls.hpp"

namespace GameState {
static std::string tell_steps() {
  if (flags.has("steps_told")) return "";
  flags.set("steps_told", true);
  return Controls::pick("A and D run, ", "The left stick runs, ") + Controls::text("{jump} jumps, {interact} talks.");
}
static const Rows<Activity> here{{.key = "first_steps", .order = 13, .arrived = [](const std::string &room, bool) {
                                    if (data("story")["cutscenes"]["intro"]("next", "") == "level:" + room)
                                      tell_later(1.5, tell_steps);
                                  }}};
} // namespace GameState
