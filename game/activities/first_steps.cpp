// Whoever begins is told how one moves and fires, by the buttons of what he holds, once he needs it.
#include "engine/scene/near.hpp"
#include "game/activities/activity.hpp"
#include "game/services/documents.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
constexpr double SEEN = 420; // pixels to the first creature

static void tell_steps(const std::string &room, bool) {
  if (data("story")["cutscenes"]["intro"]("next", "") != "level:" + room || flags.has("steps_told")) return;
  flags.set("steps_told", true);
  toast_later("{move}{ run| runs}, {jump} jumps, {interact} talks.", 1.5);
}
static void tell_fire(Player &p, double) {
  if (flags.has("fire_told") || !ground_weapons.size()) return;
  if (nearest(enemy, p.pos, SEEN, [](Creature &c) { return c.alive(); }))
    hint_now(
      "fire_told", "{The mouse aims, its left button fires. J fires without a mouse|The right stick aims, RT fires}.");
}
static const Rows<Activity> here{{.key = "first_steps", .order = 13, .arrived = tell_steps}};
static const Rows<PlayerExtra> extra{{.key = "first_steps", .walked = tell_fire}};
} // namespace GameState
