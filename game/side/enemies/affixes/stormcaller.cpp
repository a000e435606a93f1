// It calls lightning down on the explorer.
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/lightning.hpp"

namespace {
constexpr double EVERY = 4.5, REACH = 520;

void call(Creature &c) {
  if (c.is_frozen() || !due(c.own<Stormcaller>()._trait_storm_t, c.dt, EVERY) || !c.near(REACH)) return;
  if (!c.boss() && !c.line_of_sight(*c.foe())) return; // through rock nobody would know whose it is
  call_down(*c.parent(), c.foe()->pos + Vec2{rnd.real(-10, 10), -10});
  PFX::sparks(*c.parent(), c.pos - Vec2{0, c.size.y / 2}, "#8affc8", {0, -1}, 8, 160, 60);
}
const Rows<Affix> here{{.key = "stormcaller", .name = "Stormcalling", .step = call}};
} // namespace
