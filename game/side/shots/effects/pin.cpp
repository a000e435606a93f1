// It nails creatures to the spot for a moment.
#include "game/fx/particles.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double HOLDS = 1.1;

void pin(Shot &s, Creature &c) {
  if (c.boss()) return;
  c._reel = max(c._reel, HOLDS);
  PFX::sparks(*s.parent(), s.pos, s.color, s.back(), 4, 90, 40);
}
const Rows<ShotEffect> here{{.key = "pin", .near = true, .hit = pin}};
} // namespace
