#include "game/activities/fables.hpp"
#include "game/activities/activity.hpp"

namespace GameState {
constexpr int FABLES = 5; // each beast carries a page

int watch_pages() { return min(int(fables_slain.size()), FABLES); }
bool cellar_open() { return watch_pages() == FABLES && lodge_stage >= LODGE_TOP; }
std::string door_shut(const std::string &target) {
  if (target != "haven_lodge_cellar" || cellar_open()) return "";
  return watch_pages() ? "The cellar door, chained shut. The watch's log has more to say first."
                       : "A low iron door, chained shut. The chain's older than Haven.";
}

static void tell_anew() { // once all are ended
  if (watch_pages() < FABLES) return;
  fable_rounds++;
  fables_slain = Value::list();
  fables_told = Value::dict();
}
static const Rows<Activity> here{{.key = "fables", .renewed = tell_anew}};
} // namespace GameState
