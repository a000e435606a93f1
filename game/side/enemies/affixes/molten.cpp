// Embers lie where it walks. A boss that never does drops them.
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double EVERY = .45, DROPS = 1.5;
const ShotSpec EMBER{.lifetime = 3, .color = "#ff8c1a", .radius = 5, .fall = 420, .on_end = [](Shot &s, Body *met) {
                       if (met && met->terrain) lay(*s.parent(), "ember_puddle", s.pos);
                     }};
struct Molten {
  double drips = 0;
};

void drip(Creature &c) {
  bool flies = c.boss() && !c.uses_gravity, walks = c.uses_gravity && c.on_floor;
  if (flies) {
    if (c.reachable() && due(c.own<Molten>().drips, c.dt, DROPS)) c.fire(c.pos, {0, 40}, EMBER);
  } else if (c.velocity.length() > 20 && due(c.own<Molten>().drips, c.dt, EVERY) && walks)
    lay(*c.parent(), "ember_puddle", c.pos + Vec2{0, c.size.y / 2 * c.scale.y - 2});
}
const Rows<Affix> here{{.key = "molten",
  .name = "Molten",
  .suits = [](const Creature &c) { return c.uses_gravity && gets_about(c); },
  .step = drip}};
} // namespace
