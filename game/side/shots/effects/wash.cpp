// It washes creatures away.
#include "game/fx/particles.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void wash(Shot &s, Creature &c) {
  // flight() has length 1, so the push is 1.6 however fast the shot flies.
  c._take_shove(s.flight() * 1.6, true);
  PFX::sparks(*s.parent(), s.pos, "#f0fcff", s.flight({0, -1}), 6, 160, 50);
}
const Rows<ShotEffect> here{{.key = "wash", .hit = wash}};
} // namespace
