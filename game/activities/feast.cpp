// Once all that the old watch stood for is back, the lodge holds a feast.
#include "game/activities/activity.hpp"
#include "game/services/titles.hpp"

namespace GameState {
namespace {
constexpr int PURSE = 3000;
constexpr const char *SAID[] = {
  "Lodgewarden Ines: 'That's the warden's chair. Don't look behind you, it isn't for anybody else. Sit.'",
  "Old Hunter Garrow: 'To the watch, and to whoever keeps it now. I had a speech. I've had it for thirty years. It was "
  "about this long.'",
  "Young Hunter Pip: 'Speech! Speech!' Smith Brigid puts a potato in Pip's hand. 'Eat,' she says.",
  "Lodgewarden Ines: 'The last keeper's cloak. I've aired it every spring. I told people it was for the moths.'",
};

// Asked both by sit_down() and by the Haven news row, so the gathering is announced for just as
// long as walking in would start it. Setting watch_feasted ends both.
bool due() {
  return !watch_feasted && lodge_stage >= LODGE_TOP && pip_rank() >= PIP_TOP && spar_wins >= SPAR_TOP &&
    gallery_medal >= 3 && warden_wins > 0 && !pip_trip.size(); // nobody is left out
}
void sit_down(const std::string &room, bool) {
  if (room != "haven_lodge" || !due()) return;
  // Set before anything is paid, so that the next arrival fails due() and the purse isn't granted
  // twice.
  watch_feasted = true;
  note_count("feast");
  grant({.credits = PURSE});
  // The four lines are told 3.2 apart, at 1.2, 4.4, 7.6 and 10.8, which leaves `at` at 14 for the
  // closing toast.
  double at = 1.2;
  for (const char *line : SAID)
    tell_later(std::exchange(at, at + 3.2), [line] {
      // Checked when the line's turn comes, not now: once he has left the lodge it yields an empty
      // string.
      if (current_level != "haven_lodge") return std::string();
      return pip_proven ? replace(line, "Young Hunter Pip", "Hunter Pip") : line;
    });
  toast_later(
    format("The watch's feast: %d credits, the Keeper of the Watch title and the Watch Blue scarf dye.", {PURSE}), at);
  check_dyes();
}
const Rows<Activity> here{{.key = "feast", .order = 7, .arrived = sit_down}};
const Rows<HavenNews> news{
  {{"feast", 10, [] { return std::string(due() ? "everyone's gathering at the lodge for something" : ""); }}}};
} // namespace
} // namespace GameState
