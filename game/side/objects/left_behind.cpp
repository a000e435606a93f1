// Rooms are made anew behind each door, and what had fallen there is gone. What is rare comes along with whoever leaves,
// and with who saves from the menu, as he may be about to quit.
#include "engine/core/text.hpp"
#include "game/services/events.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"

namespace {
void take_along() {
  Player *him = player();
  if (!him || him->_dying) return;
  for (Pickup *p : pickups)
    if (!p->placed() && among(p->type(), "relic keelstone mod")) p->met(*him);
}
const Rows<Activity> here{{.key = "rare loot",
  .saving =
    [] {
      if (tree.paused) take_along();
    },
  .leaving = take_along}};
} // namespace
