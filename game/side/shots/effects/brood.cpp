// Grubs hatch out of it, and find their own way.
#include "game/fx/particles.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void hatch(Shot &s) {
  for (int k = 0; k < s.brood_n; k++)
    s.bear(s.pos + s.back() * 4, s.back().turned(rnd.real(-1.2, 1.2)) * rnd.real(160, 240),
      {.weapon_id = "brood_grub",
        .damage = .5 * s.damage,
        .lifetime = 1.1,
        .color = "#ffd0a0",
        .radius = 3,
        .bounces = 3, // on they crawl
        .homing = 9});
  PFX::burst(*s.parent(), s.pos,
    {.tex = "px2",
      .lifetime = .4,
      .spread = 180,
      .speed = {40, 110},
      .gravity = {0, 300},
      .colors = {"#ffd0a0", s.color, darken(s.color, .4)},
      .z = 3});
}
const Rows<ShotEffect> here{{.key = "brood", .ended = hatch}};
} // namespace
