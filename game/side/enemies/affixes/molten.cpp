// Embers lie where it walks.
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/patch.hpp"

namespace {
constexpr double EVERY = .45;
struct Molten {
  double drips = 0;
};

void drip(Creature &c) {
  if (c.velocity.length() <= 20 || !due(c.own<Molten>().drips, c.dt, EVERY) || !c.uses_gravity || !c.on_floor) return;
  lay(*c.parent(), "ember_puddle", c.pos + Vec2{0, c.size.y / 2 * c.scale.y - 2});
}
const Rows<Affix> here{{.key = "molten", .name = "Molten",
  .suits = [](const Creature &c) { return c.uses_gravity && gets_about(c); },
  .step = drip}};
} // namespace
