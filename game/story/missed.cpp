// A scene that plays over a room is gone if the game ends under it: what called it up is taken by then. So it comes again
// in the next room that fits.
#include "game/services/record.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"
#include "game/story/over.hpp"

using GameState::flags;

namespace {
void show_missed(Level &l) {
  if (l.has("enter_cutscene")) return; // one at a time
  const char *scene = nullptr;
  if (begins(l.id(), "temple_") && flags.has("artifact") && !flags.has("seen_artifact_found"))
    scene = "artifact_found";
  else if (flags.has("watch_charts") && !flags.has("seen_watch_charts") && !flags.has("rift_open"))
    scene = "watch_charts";
  if (scene) after(l, .5, [=] { play_over(scene); });
}
const Rows<RoomStep> here{{"missed scenes", RoomStage::STORY, show_missed}};
} // namespace
