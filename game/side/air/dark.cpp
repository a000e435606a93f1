// Dark rooms.
#include "game/fx/screen_fx.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
void darken(Level &l) {
  if (l.meta("dark") == "true") SCREEN_FX::darkness(l, l.explorer.get());
}
const Rows<RoomStep> steps{{"darkness", RoomStage::DARKNESS, darken}};
const Rows<RoomSetting> settings{{"dark", "true/false: one sees no further than one's lamp"}};
} // namespace
