// It pulls in whoever it strikes.
#include "game/services/audio.hpp"
#include "game/services/hero.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void reel(Shot &, Creature &c) {
  Node *p = hero();
  if (!p || !c.movable() || !c.alive()) return;
  // The shove grows with distance, 300 plus 1.4 a unit and at most 900: from 200 away it is 580.
  // The -120 lifts the creature.
  c._shoved = aim(c.pos, p->pos) * min(900, 300 + 1.4 * distance(c.pos, p->pos)) + Vec2{0, -120};
  Audio::play("dash", -8, 1.5);
}
const Rows<ShotEffect> here{{.key = "reel", .near = true, .hit = reel}};
} // namespace
