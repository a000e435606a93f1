// Embers lie where it walks. A boss that flies drops them, and one that never walks throws them to its sides.
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double EVERY = .45, DROPS = 1.5, SETTLED = 4;
const ShotSpec EMBER{.lifetime = 3, .color = "#ff8c1a", .radius = 5, .fall = 420, .on_end = [](Shot &s, Body *met) {
                       if (met && met->terrain) lay(*s.parent(), "ember_puddle", s.pos);
                     }};
struct Molten {
  double drips = EVERY; // until the next: only as it moves, and who is in the air then leaves it where he comes down
  double still = 0;     // seconds that it has stood, of its own will
};

void drip(Creature &c) {
  if (in_liquid(c.pos)) return; // that puts them out
  auto &[drips, still] = c.own<Molten>();
  bool flies = c.boss() && !c.uses_gravity, moves = c.velocity.length() > 20;
  still = moves || c.held() ? 0 : still + c.dt;
  if (flies || (c.boss() && still > SETTLED)) {
    Vec2 way = flies ? Vec2{0, 40} : Vec2{rnd.real(60, 140) * (rnd.chance(.5) ? 1 : -1), -180};
    if (c.reachable() && due(drips, c.dt, DROPS)) c.fire(c.pos, way, EMBER);
  } else if (drips -= moves * c.dt; c.uses_gravity && c.on_floor && drips <= 0)
    drips = EVERY, lay(*c.parent(), "ember_puddle", c.pos + Vec2{0, c.size.y / 2 * c.scale.y - 2});
}
const Rows<Affix> here{{.key = "molten",
  .name = "Molten",
  .suits = [](const Creature &c) { return c.uses_gravity && gets_about(c); },
  .step = drip}};
} // namespace
