// Cuts from above bite deeper, throw him higher, and leave him keen.
#include "game/services/surge.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/cuts.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void deeper(Player &, ShotSpec &s, const Value &) {
  if (s.swing == DOWNWARD) s.damage *= 1 + .5 * mod_value("pogo");
}
void higher(Player &p) {
  p.velocity.y += .12 * mod_value("pogo") * p.jump_velocity;
  GameState::_keen = max(GameState::_keen, mod_value("pogo_keen"));
}
const Rows<PlayerExtra> here{{.key = "pogo", .bounced = higher, .shot = deeper}};
const Rows<EffectKey> effects{{"pogo", "moving"}, {"pogo_keen", "moving"}};
} // namespace
