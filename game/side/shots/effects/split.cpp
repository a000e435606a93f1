// Behind whoever it strikes it fans out into colours.
#include "game/fx/particles.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr Color RAYS[] = {"#ff8a8a", "#fff0a0", "#8ad8ff"};

void split(Shot &s, Creature &) {
  // The rays leave at -.38, 0 and .38 radians. The true at the end hands them this shot's hits, so
  // they spare what it has just struck and begin beside.
  for (int k = 0; k < 3; k++)
    s.bear(s.pos + s.flight() * 6, s.velocity.turned((k - 1) * .38),
      {.weapon_id = s.weapon_id,
        .damage = .55 * s.damage,
        .lifetime = .35,
        .color = RAYS[k],
        .accent = {},
        .radius = max(2, s.radius - 1),
        .flies_on = s.flies_on},
      true);
  PFX::sparkle(*s.parent(), s.pos, "#fff8e0", 10, 10);
}
const Rows<ShotEffect> here{{.key = "split", .hit = split}};
} // namespace
