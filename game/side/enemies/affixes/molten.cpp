// Embers lie where it walks. A boss that never does drops them.
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/room/strike.hpp"

namespace {
constexpr double EVERY = .45, FALLS = 600;
struct Molten {
  double drips = 0;
};

void drip(Creature &c) {
  bool flies = c.boss() && !c.uses_gravity && c.reachable();
  if ((!flies && c.velocity.length() <= 20) || !due(c.own<Molten>().drips, c.dt, EVERY)) return;
  Vec2 foot = c.pos + Vec2{0, c.size.y / 2 * c.scale.y};
  if (flies) foot.y = floor_y(c.pos, FALLS, INFINITY);
  if (foot.y < INFINITY && (flies || (c.uses_gravity && c.on_floor)))
    lay(*c.parent(), "ember_puddle", foot - Vec2{0, 2});
}
const Rows<Affix> here{{.key = "molten",
  .name = "Molten",
  .suits = [](const Creature &c) { return c.uses_gravity && gets_about(c); },
  .step = drip}};
} // namespace
