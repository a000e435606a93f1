#include "game/activities/echoes.hpp"
#include "game/activities/activity.hpp"

namespace GameState {
constexpr int ECHO_LEVEL = 10, DEEP_ECHO_LEVEL = 15;

int deep_echo_total() {
  int n = 0;
  for (auto &[_, times] : deep_echoes.items()) n += times(0);
  return n;
}

static void stir(int64_t from) {
  auto crossed = [from](int64_t level) { return from < level && level <= hunter_level; };
  if (crossed(ECHO_LEVEL) && bosses_beaten() > 0)
    toast_later("Razer echoes have formed where your bosses fell. They can be fought again.", 2.5);
  if (crossed(DEEP_ECHO_LEVEL) && echoes.size())
    toast_later("The echoes you laid to rest have returned at a deeper level.", 2.5);
}
static const Rows<Activity> here{{.key = "echoes", .grown = stir}};
} // namespace GameState
