// Ice that holds, water that doesn't, and the speed of somebody who has just been hurt.
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double FLIGHT = 3; // seconds after a wound

void grip(Player &p, double) {
  if (p.slick > 0 && mod_value("ice_grip") > 0) p.slick = 0;
}
void wade(Player &p, double) {
  if (!p.liquid_kind().empty() && mod_value("wade") > 0) p.wading = 1;
}
void flee(Player &p, double) {
  if (now.live - p.wounded_at < FLIGHT) p.pace *= 1 + .25 * mod_value("fleet");
}
const Rows<PlayerExtra> here{
  {.key = "ice_grip", .step = grip}, {.key = "wade", .step = wade}, {.key = "fleet", .step = flee}};
const Rows<EffectKey> effects{{"fleet", "guard"}, {"ice_grip", "moving"}, {"wade", "moving"}};
} // namespace
