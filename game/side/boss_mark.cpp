// Where a room's boss stands, and what is there once it has fallen.
#include "game/services/game_state.hpp"
#include "game/side/recall_pad.hpp"

namespace {
void place(Level &l, const Spot &s) {
  place_recall_pad(l, s.cell, false);
  // Who left between the fall and the story told after it hears it now, with all that it grants.
  std::string story = l.meta("boss_cutscene");
  if (!story.empty() && GameState::flags.has("boss_" + l.meta("boss", "thornmaw")) &&
    !GameState::flags.has("seen_" + story))
    after(l, .5, [=] { GameState::play_cutscene(story); });
}
const Rows<Legend> here{{"Z", 0, "", place}};
} // namespace
